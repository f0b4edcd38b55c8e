// What a new document takes over from the one before it, part by part, apart from the positions.
#include "lumo/agreements/YEntfalleneErstattung.h"
#include "lumo/agreements/YGeltungsbereich.h"
#include "lumo/agreements/YNachMwstDerTeile.h"
#include "lumo/agreements/YRundungAnderer.h"
#include "lumo/agreements/YSpaetVereinbartes.h"
#include "lumo/agreements/YVereinbartes.h"
#include "lumo/agreements/YVereinbarungenAnderer.h"
#include "lumo/agreements/YVergebeneFestbetraege.h"
#include "lumo/documents/YBeleg.h"
#include "lumo/documents/YBelegArten.h"
#include "lumo/documents/YKettenBeleg.h"
#include "lumo/entries/IPositionEntry.h"
#include "lumo/managers/YBelegEinstellungen.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/process/YIntakt.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/settlement/YBelegKdRabBerechnungWechsler.h"
#include "lumo/settlement/YKundenRabattAngleich.h"
#include "lumo/status/YNachfolger.h"
#include "lumo/totals/YBelegGpPreisAktualisierer.h"
#include "lumo/totals/YMwstVisitorBasis.h"
#include "lumo/totals/YRundungsAusgleich.h"
#include "lumo/totals/YSumTabGpPreisAktualisierer.h"
#include "lumo/totals/YSumTabSummenErsteller.h"
#include "lumo/totalstable/YBruttoSummenEntry.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YZahlBarSummenEntry.h"
#include "lumo/totalstable/YZahlung.h"
#include "lumo/totalstable/YZuAbschlagVorMwstEntry.h"
#include "platform/appfw/YRTFTextHelper.h"
#include "platform/core/YAnswerScope.h"
#include "platform/trade/IMandant.h"
#include "platform/trade/YStammdaten.h"

namespace {
// A customer may have got another currency since: that has a rate of its own.
void TakeKurs(Y_Waehrung& waehrung, const Y_Waehrung& vorlage) {
  if (!YIsSameMoney(&waehrung, &vorlage)) return;
  double betrag = 1;
  Y_Error keinKurs;  // with none, no amount would ever convert again
  if (!Y_WaehrungenUmrechner::Convert(betrag, &vorlage, &vorlage, keinKurs))
    return YGetActiveErrorHandler().HandleHints(keinKurs);
  waehrung.SetUmrechnungswert(vorlage.GetUmrechnungswert());
  waehrung.SetIsUmrechnungswertFaktor(vorlage.IsUmrechnungswertFaktor());
}

// A fixed discount on goods of two VAT rates would else be refunded at those of the goods that come back first.
bool RememberBerechneteAnteile(const Y_SumTab& summen, const Y_SumTab& rechnung) {
  for (ISumTabEntry* zeile : summen) {
    auto* const vorMwst = dynamic_cast<Y_ZuAbschlagVorMwstEntry*>(zeile);
    const ISumTabEntry* const berechnete = rechnung.pFindKey(zeile->GetKid());
    if (!vorMwst || !vorMwst->IsAbsolut() || !vorMwst->GiltFuerAlleMwstKeys() || !berechnete) continue;
    Y_Error error;
    auto anteile = Y_SumTabSummenErsteller::GetAnteile(*berechnete, error);
    if (!anteile) return YReportError(error);
    vorMwst->SetBerechneteAnteile(std::move(*anteile));
  }
  return true;
}

// A document from outside hardly says more than when its goods are wanted. How long the own offer holds, when to ask
// after it, its prices' date and its tour were set as it began.
void KeepEigenePlanung(Y_BelegPlanung& planung, const Y_BelegPlanung& eigene) {
  for (const Y_BelegTermin& termin : eigene.GetTermine())
    if (!planung.GetTermine().pFind(&Y_BelegTermin::GetKind, termin.GetKind())) planung.GetTermine().AddTail(termin);
  if (planung.GetTourInfos().IsEmpty()) planung.SetTourInfos(eigene.GetTourInfos());
}

// A customer discount may have gone into the prices of only one of the two documents: the new totals open the lines
// that are open in the own ones, or settle those that are settled there.
void SettleLike(Y_SumTab& summen, const Y_SumTab& eigene, bool verrechnet) {
  for (ISumTabEntry* zeile : summen) {
    const ISumTabEntry* const eigener = zeile->IsKundenRabattEntry() ? eigene.pFindKey(zeile->GetKid()) : nullptr;
    if (eigener && eigener->IsVerrechnet() == verrechnet && (verrechnet || eigener->IsAktiv()))
      zeile->SetVerrechnet(verrechnet);
  }
}

// The order behind a delivery note or a production order. A chain of invoices has its own. A common delivery note names
// none: it is that of the totals which the invoice has already, or the first of which it has goods, or of those that
// were delivered. Without any, it speaks for itself.
IBeleg* GetAuftragHinter(IBeleg& davor, IBeleg& beleg) {
  if (!davor.IsLieferschein()) return davor.GetReferenzBeleg();
  if (YIsInEinerKette(beleg)) {
    IBeleg* const auftrag = beleg.GetReferenzBeleg();
    return auftrag ? auftrag : &davor;
  }
  if (davor.HasReferenzBeleg()) return davor.GetReferenzBeleg();
  std::vector<Y_ID> auftraege;
  if (const X_Id herkunft = beleg.GetSummenDaten()->GetHerkunftsBelegId();
      !herkunft.IsNull() && beleg.GetVorgaengerBelegIds().Contains(herkunft.ToKid()))
    auftraege.push_back(herkunft.ToKid());
  for (const IBeleg* einer : {&beleg, &davor})
    for (const IPositionEntry* position : *einer->GetPositionsDaten())
      if (position->IsAusVorgBelegUebernommen()) auftraege.push_back(position->GetVorgaengerBelegId());
  const auto getBeleg = [&](const X_Id& kid) {
    return davor.GetVorgang() && !kid.IsNull() ? davor.GetVorgang()->GetBeleg(kid.ToKid()) : nullptr;
  };
  for (const Y_ID& kid : auftraege) {
    if (!davor.GetVorgaengerBelegIds().Contains(kid)) continue;
    IBeleg* const quelle = getBeleg(X_Id(kid));
    IBeleg* const auftrag = quelle && quelle->IsBetriebsAuftrag() ? getBeleg(quelle->GetReferenzBelegId()) : quelle;
    if (auftrag) return auftrag;  // none: it was made for the stock
  }
  return &davor;
}
}  // namespace

bool Y_Beleg::UebernehmeAusVorgBeleg(Y_BelegKopfTeil teil, IBeleg* vorgaenger) {
  if (vorgaenger && m_art.ausDessenReferenz.Has(teil) && vorgaenger->GetBelegArt() == m_art.zwischenBeleg)
    vorgaenger = GetAuftragHinter(*vorgaenger, *this);
  if (vorgaenger && teil == Y_BelegKopfTeil::Kondition && vorgaenger->IsAbschlagsZahlung() && !IsAbschlagsZahlung())
    vorgaenger = vorgaenger->GetReferenzBeleg();  // its own accounts are those for money on account
  if (!vorgaenger || !YIsIntakt(*vorgaenger)) return false;
  // What it does not have stays as it is here: what a partner orders, say, has no totals, a credit note no terms.
  using enum Y_BelegKopfTeil;
  if ((teil == ZuAbschlag && !vorgaenger->SupportsBelegSummen()) ||
      (teil == ZahlungsBed && !vorgaenger->SupportsBelegZahlungsBedingungen()) ||
      (teil == RechnungsAnschrift && !vorgaenger->SupportsBelegRechnungsAnschrift()))
    return true;
  // Nor does a partner set the VAT or the conditions.
  if ((teil == MwstSystem || teil == Kondition) && vorgaenger->GetBelegArt().IsValidInTransferBeleg()) return true;
  if (!TakeKopfTeil(teil, *vorgaenger)) return false;
  if (teil == Y_BelegKopfTeil::ZuAbschlag) YCheckAbschlaegeUeberWare(*this);
  return true;
}

bool Y_Beleg::TakeKopfTeil(Y_BelegKopfTeil teil, IBeleg& vorgaenger) {
  using enum Y_BelegKopfTeil;
  switch (teil) {
    case GpAssignment:
      m_gpChanged |= GetGpId() != vorgaenger.GetGpId();
      m_gp.SetKid(vorgaenger.GetGpId());
      return true;
    case Vertriebsgebiet:
      m_vertriebsGebietId = dynamic_cast<const Y_Beleg&>(vorgaenger).m_vertriebsGebietId;  // also of a deleted one
      return true;
    case Anschrift: return TakeAnschrift(vorgaenger);
    case LieferAnschrift: SetLieferAnschrift(vorgaenger.GetLieferAnschrift()); return true;
    case RechnungsAnschrift: SetRechnungsAnschrift(vorgaenger.GetRechnungsAnschrift()); return true;
    case Vortext:
      return SetMultiLanguageVortext(Y_RTFTextHelper::GetReplacement(vorgaenger.GetMultiLanguageVortext(), m_vortext));
    case Nachtext:
      return SetMultiLanguageNachtext(
          Y_RTFTextHelper::GetReplacement(vorgaenger.GetMultiLanguageNachtext(), m_nachtext));
    case Notiz: return SetNotiz(vorgaenger.GetNotiz());
    case Termine: return TakeTermine(vorgaenger);
    case Bezeichnung: m_bezeichnung = vorgaenger.GetBezeichnung(L"|"); return true;
    case Waehrung: return TakeWaehrung(vorgaenger);
    case Kondition: return TakeKonditionen(vorgaenger);
    case EinsatzEmpfehlung:
      return SetEinsatzEmpfehlungsDaten(vorgaenger.GetEinsatzEmpfehlungsDaten()) &&
             SetWaermeschutzEmpfehlungsDaten(vorgaenger.GetWaermeschutzEmpfehlungsDaten());
    case Einstellungen: {
      auto einstellungen = vorgaenger.GetEinstellungsDaten()->CreateCopy(this);
      return einstellungen->DuplicateTechnikSaetze() && SetEinstellungen(std::move(einstellungen));
    }
    case MwstSystem: {
      const Y_MwstSettings vorher = m_mwst;
      m_mwst = vorgaenger.GetMwstSettings();  // which may be the own ones
      return FolgeMwstSettings(vorher);
    }
    case PostextSchema:  // false: there is none, and the own one stays
      return vorgaenger.GetPosTextSchema() && ChangePosTextSchemaTo(vorgaenger.GetPosTextSchema(), nullptr);
    case BelegTextSchema:
      return vorgaenger.GetBelegTextSchema() && ChangeBelegTextSchemaTo(vorgaenger.GetBelegTextSchema(), nullptr);
    case ZuAbschlag: return TakeZuAbschlaege(vorgaenger);
    case ZahlungsBed: return RenewZahlung(vorgaenger.GetZahlungsDaten()->CreateCopy(this));
  }
  return false;
}

bool Y_Beleg::TakeAnschrift(const IBeleg& vorgaenger) {
  using V = Y_BelegVorbelegung;
  const bool waehlt = (m_art.Has(V::AnRechnungsAnschrift) || m_art.Has(V::AnLieferAnschrift)) &&
                      !m_art.Has(Y_BelegEigenart::AnschriftWieVorgaenger);
  // Which address it is to be cannot be told without the company's settings.
  if (waehlt && !YGetMandantenServer().GetMandant()) return YReportError(L"ERF_ERR_MANDANT_ACCESS");
  m_anschrift = waehlt ? ChooseAnschrift(vorgaenger.GetAnschrift(), vorgaenger.GetRechnungsAnschrift(),
                                         vorgaenger.GetLieferAnschrift())
                       : vorgaenger.GetAnschrift();
  return SetItKontakte(vorgaenger.GetItKontakte());
}

bool Y_Beleg::TakeTermine(const IBeleg& vorgaenger) {
  const bool beimHost = !vorgaenger.ContainsLegacyTermine();  // else asking it would wipe out those of the record
  const Y_AnswerScope answers;
  Y_BelegPlanung planung = vorgaenger.GetPlanungsDaten(beimHost);
  if (!answers.AreCompleteOrReport()) return false;                               // the own dates stay
  planung.GetTermine().RemoveBelegTermin(Y_BelegTermin::GetKidNachfassTermin());  // each quote has its own
  if (vorgaenger.GetBelegArt().IsValidInTransferBeleg()) KeepEigenePlanung(planung, GetPlanungsDaten(false));
  SetPlanungsDaten(planung);
  return true;
}

bool Y_Beleg::TakeWaehrung(const IBeleg& vorgaenger) {
  const Y_Waehrung bisher = m_gpWaehrung;
  TakeKurs(m_mandantenWaehrung, vorgaenger.GetMandantenWaehrung());  // differs only in a document from a file
  TakeKurs(m_gpWaehrung, vorgaenger.GetGpWaehrung());
  if (m_gpWaehrung.IsEqualTo(bisher)) return true;
  Y_BelegGpPreisAktualisierer preise(nullptr);  // what it holds already, if only the partner's usual charges
  return (preise.Aktualisiere(this) || YReportError(preise.GetError())) && AktualisiereSummenUndZahlung();
}

bool Y_Beleg::TakeKonditionen(const IBeleg& vorgaenger) {
  const auto& andere = dynamic_cast<const Y_Beleg&>(vorgaenger);
  const auto uebernimm = [](Y_ID& eigenes, const Y_ID& anderes) {
    if (anderes != Y_KidFactory::GetKidKeinenEintrag()) eigenes = anderes;
  };
  uebernimm(m_erloesKontoId, andere.GetDefaultErloesKontoId());
  uebernimm(m_kostenStelleId, andere.GetDefaultFIBUKostenStelleId());
  if (Y_BelegArtInfo::Get(vorgaenger.GetBelegArt()).Has(Y_BelegVorbelegung::Konditionen)) {  // else the own ones stay
    m_rabatt = vorgaenger.GetRabattEinstellungen();
    m_kalkSchema = vorgaenger.GetKalkulationsSchema();
  }
  return TakeObjektKalkulation(vorgaenger);
}

bool Y_Beleg::TakeObjektKalkulation(const IBeleg& vorgaenger) {
  if (!m_objektKalkulation.DoesVersionMatch(vorgaenger.GetObjektKalkulationSettings())) return false;
  m_objektKalkulation = vorgaenger.GetObjektKalkulationSettings();
  return true;
}

// Whatever the partner pays in by now, and at which rate
bool Y_Beleg::StayInWaehrung(const IBeleg& vorgaenger) {
  if (m_gpWaehrung.IsEqualTo(vorgaenger.GetGpWaehrung())) return true;
  m_gpWaehrung = vorgaenger.GetGpWaehrung();
  Y_SumTabGpPreisAktualisierer preise(nullptr);
  return preise.DoWork(GetSummenDaten()) || YReportError(preise.GetError());
}

// Only a link of a chain of invoices deducts the earlier ones: a plain one that is written for it, after a refund,
// would pay them back.
bool Y_Beleg::TakeZuAbschlaege(const IBeleg& vorgaenger) {
  auto summen = CopySummen(vorgaenger);
  if (!summen ||
      !(YIsInEinerKette(*this) ||
        (summen->RemoveAllAbschlagsZahlungsEntrys() && summen->RemoveAllTeilRechnungsEntrys())) ||
      !TakeSummen(std::move(summen)))
    return false;
  YCheckNeuGeschriebene(*this);
  YCheckProzenteDerVorigen(*this, vorgaenger);
  for (const IBeleg* weiterer : YGetQuellenWie(*this, vorgaenger, {}))
    if (weiterer != &vorgaenger) YCheckProzenteDerVorigen(*this, *weiterer);
  return true;
}

// What new totals change at the positions
struct Y_Beleg::RabattFolge {
  std::vector<IPositionEntry*> ohne;    // whose price has the customer discount already
  std::vector<IPositionEntry*> wieder;  // the discount that was not for them has gone, and their own one comes
};

// What is written anew after a refund shares the fixed amounts of the invoice that was refunded, also with the totals
// of the credit note.
static const IBeleg& GetGanzenHinter(const IBeleg& vorgaenger) {
  const IBeleg* const rechnung = vorgaenger.IsGutschrift() ? YFindHerkunft(vorgaenger) : nullptr;
  return rechnung ? *rechnung : vorgaenger;
}

// At the rates of this document. Its discounts count only under their own kind of calculation.
std::unique_ptr<Y_SumTab> Y_Beleg::CopySummen(const IBeleg& vorgaenger) {
  if (!vorgaenger.GetSummenDaten()->FindNettoSummenEntry()) {  // it was never inserted: this one would lose its sums
    YReportError(L"ERF_ERR_SUM_IMPORT_FAILED");
    return nullptr;
  }
  const Y_AnswerScope answers;  // another document that cannot be read may have given a discount, or refunded it
  struct Art {
    Y_RabattEinstellungen& rabatt;
    Y_AtKdRabBerechnungsArt bleibende = rabatt.GetKdRabBerechnungsArt();
    ~Art() { rabatt.SetKdRabBerechnungsArt(bleibende); }
  } art{m_rabatt};  // the own lines that stay after a failure count only under the own one
  m_rabatt.SetKdRabBerechnungsArt(vorgaenger.GetRabattEinstellungen().GetKdRabBerechnungsArt());
  auto summen = vorgaenger.GetSummenDaten()->CreateCopy(this);
  if (!summen) return nullptr;
  Y_ZahlBarSummenEntry* const zahlBar = summen->FindZahlBarSummenEntry();
  if (zahlBar && IsGutschrift() != vorgaenger.IsGutschrift() && !zahlBar->RenewDruckText()) return nullptr;
  if (!YIsInEinerKette(*this)) YErgaenzeNachMwstDerTeile(*summen, vorgaenger);
  const auto rabattFolge = FitKundenRabatte(*summen, vorgaenger);
  if (!rabattFolge) return nullptr;

  // Fixed amounts, rounding and deductions, which the other documents have a share in
  const IBeleg& ganzer = GetGanzenHinter(vorgaenger);
  summen->KeepAbzuege(*GetSummenDaten());
  YCheckVergebeneFestbetraege(*summen, *this, ganzer);
  YErgaenzeRundungAnderer(*summen, *this, vorgaenger, {});
  if (Y_BruttoSummenEntry* const brutto = summen->FindBruttoSummenEntry()) brutto->ForgetEntferntenAusgleich();
  if (GetSummenDaten()->GetHerkunftsBelegId() != X_Id(ganzer.GetKid()))  // else the user knows
    YCheckAndereZuAbschlaege(*summen, *this, vorgaenger, {});
  if (IsGutschrift() && !RememberBerechneteAnteile(*summen, *vorgaenger.GetSummenDaten())) return nullptr;
  summen->SetHerkunftsBelegId(ganzer.GetKid());

  if (!answers.AreCompleteOrReport()) return nullptr;  // until here, no position has changed
  for (IPositionEntry* const position : rabattFolge->ohne) YNimmVomKundenRabattAus(*position);
  for (IPositionEntry* const position : rabattFolge->wieder) YNimmInKundenRabattAuf(*position, vorgaenger);
  art.bleibende = m_rabatt.GetKdRabBerechnungsArt();
  return summen;
}

// What something here still needs is opened first: the settled lines go.
auto Y_Beleg::FitKundenRabatte(Y_SumTab& summen, const IBeleg& vorgaenger) -> std::optional<RabattFolge> {
  const bool istKettenRechnung = YIsKettenRechnung(*this);
  if (YHatRabattFaehiges(*this)) SettleLike(summen, *GetSummenDaten(), false);
  if (!istKettenRechnung) YErgaenzeKundenRabatteAnderer(summen, vorgaenger, *this);
  // Graduated rates are fixed at what they have come to there. A chain of invoices grows, and looks them up again.
  Y_BelegKdRabBerechnungWechsler wechsler(Y_BelegKdRabBerechnungWechsler::VariabelAlle, nullptr);
  if (istKettenRechnung) Y_Vereinbartes::BehalteGetippteSaetze(summen);
  else if (!wechsler.DoWork(&summen, false)) return {};
  if (!summen.RemoveAllKundenRabattEntrys(true)) return {};  // the settled ones
  SettleLike(summen, *GetSummenDaten(), true);

  RabattFolge folge;
  for (const Y_ID& kid : YGetQuellen(*this))
    if (const IBeleg* const beleg = FindBeleg(kid); beleg && !YGibtVerrechnetenNoch(*GetSummenDaten(), *beleg))
      YAddRabattierte(*beleg, *this, summen, folge.ohne);
  if (!istKettenRechnung && !YIsKundenRabattImPreis(vorgaenger, *this, summen))
    YAddRabattierte(vorgaenger, *this, *GetSummenDaten(), folge.wieder);
  if (std::ranges::any_of(folge.wieder, &IPositionEntry::IsKundenRabattFaehig))
    folge.wieder.clear();  // it would have left out all of them: the user chose these
  return folge;
}

bool Y_Beleg::TakeSummen(std::unique_ptr<Y_SumTab> summen) {
  return RenewSummen(std::move(summen)) && YGleicheRundungAus(*this);
}
