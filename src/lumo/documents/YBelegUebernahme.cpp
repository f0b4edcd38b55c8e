// Pieces move into a document and out of it. The document says which; the manager of its kind moves them.
#include <unordered_set>

#include "lumo/agreements/YEntfalleneErstattung.h"
#include "lumo/agreements/YGeaenderteSumme.h"
#include "lumo/agreements/YGeltungsbereich.h"
#include "lumo/agreements/YRundungAnderer.h"
#include "lumo/agreements/YSpaetVereinbartes.h"
#include "lumo/agreements/YVereinbarungenAnderer.h"
#include "lumo/agreements/YVergebeneFestbetraege.h"
#include "lumo/agreements/YWarenEingang.h"
#include "lumo/documents/YBeleg.h"
#include "lumo/documents/YBelegArten.h"
#include "lumo/documents/YBelegListe.h"
#include "lumo/documents/YPosUebAuftraege.h"
#include "lumo/documents/YShortBelegListe.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/entries/YKonstruktionsVarEntry.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YLumoVisitorHelper.h"
#include "lumo/postab/YStueckzahl.h"
#include "lumo/process/YIntakt.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/settlement/YKundenRabattAngleich.h"
#include "lumo/status/YNachfolger.h"
#include "lumo/status/YPositionsStatusManager.h"
#include "lumo/takeover/YPositionsUebernahmeInAbschlagZahlungManager.h"
#include "lumo/takeover/YPositionsUebernahmeInAnfrageManager.h"
#include "lumo/takeover/YPositionsUebernahmeInAngebotManager.h"
#include "lumo/takeover/YPositionsUebernahmeInAuftragManager.h"
#include "lumo/takeover/YPositionsUebernahmeInAustauschBelegManager.h"
#include "lumo/takeover/YPositionsUebernahmeInBestellungManager.h"
#include "lumo/takeover/YPositionsUebernahmeInBetriebsAuftragManager.h"
#include "lumo/takeover/YPositionsUebernahmeInGutschriftManager.h"
#include "lumo/takeover/YPositionsUebernahmeInHauptAuftragManager.h"
#include "lumo/takeover/YPositionsUebernahmeInLieferscheinManager.h"
#include "lumo/takeover/YPositionsUebernahmeInRechnungManager.h"
#include "lumo/takeover/YPositionsUebernahmeInSchlussRechnungManager.h"
#include "lumo/takeover/YPositionsUebernahmeInTeilRechnungManager.h"
#include "lumo/takeover/YPositionsUebernahmeInVertragManager.h"
#include "lumo/takeover/YPositionsUebernahmeManager.h"
#include "lumo/totals/YRundungsAusgleich.h"
#include "lumo/totalstable/YSumTab.h"

namespace {
using namespace Y_PosUebAuftraege;
using Art = Y_AtVKBelegArt;
using Manager = std::unique_ptr<Y_PositionsUebernahmeManager>;

// A kind of document that takes pieces, with its manager
struct Zeile {
  Art art;
  Manager (*create)(Y_VkVorgang*);
  bool takesBack = false;
  Manager (*createSeparating)(Y_VkVorgang*) = nullptr;
};
template <class Kind>
Manager Create(Y_VkVorgang* vorgang) {
  return std::make_unique<Kind>(vorgang);
}
template <class Kind>
Manager CreateSeparating(Y_VkVorgang* vorgang) {
  return std::make_unique<Kind>(Kind::Trennen, vorgang);
}
template <class Kind>
Zeile Takes(Art art) {
  return {art, Create<Kind>};
}
template <class Kind>
Zeile TakesBack(Art art) {
  return {art, Create<Kind>, true};
}
template <class Kind>
Zeile Separates(Art art) {
  return {art, Create<Kind>, true, CreateSeparating<Kind>};
}

bool RenewTotals(IBeleg& beleg) {  // and the statuses: the run has renewed the table
  return beleg.AktualisiereSummenUndZahlung() && beleg.AktualisiereStatusDaten();
}

bool HatWare(const IBeleg& beleg) {
  return std::ranges::any_of(*beleg.GetPositionsDaten(), &IPositionEntry::SupportsPosUebernahme);
}

// An option stays behind. What is sold below it, with a price of its own, goes with it out of the total.
void ReportBleibendeOption(IPositionEntry& option) {
  const auto zaehltNicht = [](const IPosTabEntry& entry) { return !YZaehlt(entry); };
  if (!Y_PositionsStatusManager::IsAbgewickelt(option.GetPosState()) &&
      !Y_LumoVisitorHelper::ForEachEntry(option, zaehltNicht))
    YGetActiveErrorHandler().HandleHint(L"ERF_HINT_OPTION_BLEIBT",
                                        {Y_LumoHelper::GetPosTabEntryIdentification(&option)});
}

// An invoice has its pieces from the order, also when they came by way of a delivery note or a call-off. Handed to that
// one they would stay, and be lost with the invoice.
bool ReportAndereHerkunft(const IPositionEntry& position, const IBeleg& unterwegs) {
  const IBeleg& beleg = *position.GetBeleg();
  if (!beleg.GetVorgang() || !beleg.GetBelegArt().IsValidRechnung() ||
      !(unterwegs.IsLieferschein() || unterwegs.IsAuftrag()) || !position.IsAusVorgBelegUebernommen() ||
      !unterwegs.GetVorgaengerBelegIds().Contains(position.GetVorgaengerBelegId()))
    return false;
  const auto herkunft = beleg.GetVorgang()->GetShortBelegRef(position.GetVorgaengerBelegId());
  YReportError(L"ERR_LUMO_RUECKGABE_AN_HERKUNFT", {beleg.GetBelegNummer(), unterwegs.GetBelegNummer(),
                                                   herkunft ? herkunft->GetBelegNummer() : Y_LStringW()});
  return true;
}

// What has its customer discount in the price does not get that of these totals, too. True: there is something.
bool NimmRabattierteAus(IBeleg& beleg, const Y_Kid_Set& quellen, bool sindNeueRabatte) {
  const Y_SumTab& summen = *beleg.GetSummenDaten();
  std::vector<IPositionEntry*> rabattierte;
  for (const Y_ID& kid : quellen)
    if (const IBeleg* const quelle = beleg.GetVorgang()->GetBeleg(kid);
        quelle && (sindNeueRabatte || !YGibtVerrechnetenNoch(summen, *quelle)))
      YAddRabattierte(*quelle, beleg, summen, rabattierte);
  for (IPositionEntry* const position : rabattierte) YNimmVomKundenRabattAus(*position);
  return !rabattierte.empty();
}

// A customer discount that came along with the goods of an order, into the totals of another one, goes with the last of
// them. Others may have one of their own.
bool EntferneKundenRabattVon(const IBeleg& vorgaenger, IBeleg& beleg) {
  const IBeleg* const summenAus = YFindHerkunft(beleg);
  const Y_Kid_Set quellen = YGetQuellen(beleg);
  if (!summenAus || summenAus == &vorgaenger || YIsKettenRechnung(beleg) || quellen.Contains(vorgaenger.GetKid()))
    return false;
  const auto kamMit = [&](const ISumTabEntry& zeile) {
    return zeile.IsKundenRabattEntry() && vorgaenger.GetSummenDaten()->pFindKey(zeile.GetKid()) &&
           !summenAus->GetSummenDaten()->pFindKey(zeile.GetKid());
  };
  Y_SumTab& summen = *beleg.GetSummenDaten();
  if (std::ranges::none_of(summen, [&](const ISumTabEntry* zeile) { return kamMit(*zeile); }) ||
      !summen.EntferneAlle(kamMit))
    return false;
  if (YErgaenzeKundenRabatteAnderer(summen, *summenAus, beleg)) NimmRabattierteAus(beleg, quellen, true);
  return true;
}

// No document can take a variant: the window goes without it, and costs what it cost before the change. The user hears
// of it, also when an invoice takes single windows of a main order.
void ReportVariantenDerFenster(const IBeleg& quelle, const Y_PosUebDataListe& auftraege) {
  if (!quelle.ContainsVariantenPositionen()) return;
  std::unordered_set<Y_ID> gehen;
  for (const Y_PosUebData* auftrag : auftraege)
    if (!auftrag->IsNurVerwerfen()) gehen.insert(auftrag->PosId);
  for (const IPositionEntry* position : *quelle.GetPositionsDaten()) {
    const auto* const variante = dynamic_cast<const Y_KonstruktionsVarEntry*>(position);
    const Y_KonstruktionsEntry* const fenster = variante ? variante->GetRefKonstruktion() : nullptr;
    const bool fehltImPreis =
        fenster && !variante->IsAlternativ() && !variante->IsBedarf() && gehen.contains(fenster->GetKid());
    if (variante && (fehltImPreis || gehen.contains(variante->GetKid()))) ReportAusgelassen(*variante);
  }
}
}  // namespace

Manager Y_Beleg::CreateUebernahmeManager(Bewegung bewegung) const {
  static const Zeile zeilen[] = {
      TakesBack<Y_PositionsUebernahmeInAngebotManager>(Art::Angebot()),
      Separates<Y_PositionsUebernahmeInAuftragManager>(Art::Auftrag()),
      Separates<Y_PositionsUebernahmeInHauptAuftragManager>(Art::HauptAuftrag()),
      Takes<Y_PositionsUebernahmeInVertragManager>(Art::Vertrag()),
      TakesBack<Y_PositionsUebernahmeInBetriebsAuftragManager>(Art::BetriebsAuftrag()),
      Separates<Y_PositionsUebernahmeInLieferscheinManager>(Art::Lieferschein()),
      TakesBack<Y_PositionsUebernahmeInRechnungManager>(Art::Rechnung()),
      Separates<Y_PositionsUebernahmeInAbschlagZahlungManager>(Art::AbZahlung()),
      Separates<Y_PositionsUebernahmeInTeilRechnungManager>(Art::TeilRechnung()),
      TakesBack<Y_PositionsUebernahmeInSchlussRechnungManager>(Art::SchlussRechnung()),
      Takes<Y_PositionsUebernahmeInGutschriftManager>(Art::Gutschrift()),
      Takes<Y_PositionsUebernahmeInAnfrageManager>(Art::AusgehendeAnfrage()),
      Takes<Y_PositionsUebernahmeInBestellungManager>(Art::AusgehendeBestellung()),
      Takes<Y_PositionsUebernahmeInAustauschBelegManager>(Art::AusgehenderAustauschBeleg()),
  };
  const Zeile* zeile = std::ranges::find(zeilen, m_art.art, &Zeile::art);
  if (zeile == std::end(zeilen) || (bewegung == Bewegung::Ruecknahme && !zeile->takesBack)) return nullptr;
  const auto create = bewegung == Bewegung::Trennung ? zeile->createSeparating : zeile->create;
  return create ? create(m_vorgang) : nullptr;
}

// ---- Into this document

bool Y_Beleg::UebernehmeAllePositionenAusVorgBeleg(IBeleg* vorgaenger, Y_BelegListe& geaendert,
                                                   const Y_MultiState& auswahl) {
  return vorgaenger && TakeAlles(*vorgaenger, geaendert, Gewaehlte(*vorgaenger, auswahl));
}

// What was received and nobody has matched yet stays behind. The user hears of each that counts in the total of the
// other document, and of each that brings something unmatched along: no invoice with it can be booked.
bool Y_Beleg::TakeAlles(IBeleg& vorgaenger, Y_BelegListe& geaendert, const Y_PosUebDatenListe& auftraege) {
  const auto kommtWieder = [&](const Y_ID& kid) {
    return std::ranges::any_of(auftraege, [&](const Y_PosUebData* auftrag) { return auftrag->PosId == kid; });
  };
  const auto geht = [&](const Y_ID& kid) {
    const auto auftrag = std::ranges::find(auftraege, kid, &Y_PosUebData::PosId);
    return auftrag != auftraege.end() && !(*auftrag)->Stuecke.IsEmpty();
  };
  if ((!HatWare(*this) && !RemoveBegleiter(kommtWieder)) ||
      !UebernehmePositionenAusBeleg(&vorgaenger, geaendert, auftraege))
    return false;
  for (IPositionEntry* position : *vorgaenger.GetPositionsDaten()) {
    if (position->IsKonstruktionsVarEntry()) continue;
    if (position->IsAlternativ() || position->IsBedarf()) {
      if (!geht(position->GetKid())) ReportBleibendeOption(*position);
    } else if (!position->SupportsKomplettUebernahme()) ReportAusgelassen(*position);
    else if (position->ContainsImportedEntrys() && geht(position->GetKid()))
      YGetActiveErrorHandler().HandleHint(L"ERF_HINT_VALIDATE_IMPORTED_POSTABENTRY",
                                          {Y_LumoHelper::GetPosTabEntryIdentification(position, true)});
  }
  return true;
}

bool Y_Beleg::UebernehmePositionenAusBeleg(IBeleg* quelle, Y_BelegListe& geaendert,
                                           const Y_PosUebDatenListe& auftraege) {
  if (!quelle) return Move(Bewegung::Uebernahme, quelle, geaendert, auftraege);
  const Y_WarenEingang eingang(*this, *quelle);
  const std::optional<Y_SummeOhne> ohneQuelle = YGetSummeOhne(*this, quelle);
  if (!Move(Bewegung::Uebernahme, quelle, geaendert, auftraege)) return false;
  ReportVariantenDerFenster(*quelle, auftraege);
  eingang.CheckBerechnung();
  if (std::ranges::any_of(auftraege, [](const Y_PosUebData* auftrag) { return !auftrag->Stuecke.IsEmpty(); })) {
    // In this order: what rounds a further document would count twice, and what comes along is not missing.
    if (!FitSummenTo(*quelle, eingang.GetBisherige())) return false;
    eingang.CheckVereinbartes();
  }
  return YGleicheRundungAus(*this, ohneQuelle);
}

// The totals came with the positions of one document. A further one may have agreed on something else, and so may the
// same one by now.
bool Y_Beleg::FitSummenTo(const IBeleg& quelle, const Y_Kid_Set& bisherige) {
  Y_SumTab& summen = *GetSummenDaten();
  const X_Id herkunft = summen.GetHerkunftsBelegId();
  if (herkunft.IsNull()) return true;
  const IBeleg* summenAus = YFindVereinbarenden(*this);
  const auto isBisherige = [&](const Y_ID& kid) { return bisherige.Contains(kid); };
  if (std::ranges::all_of(YGetQuellen(*this), isBisherige))
    return !summenAus || !YErgaenzeRundungDesGanzen(summen, *this, *summenAus, quelle) ||
           AktualisiereSummenUndZahlung();

  const bool istKettenRechnung = YIsKettenRechnung(*this);
  const bool ergaenzt = !istKettenRechnung && summenAus && YErgaenzeKundenRabatteAnderer(summen, *summenAus, *this);
  Y_Kid_Set fruehere = ergaenzt ? YGetQuellen(*this) : bisherige;
  if (summenAus && X_Id(summenAus->GetKid()) != herkunft) fruehere.Add(summenAus->GetKid());  // it was written anew
  const bool ausgenommen = !istKettenRechnung && NimmRabattierteAus(*this, fruehere, ergaenzt);
  if ((ergaenzt || ausgenommen) && !AktualisiereSummenUndZahlung()) return false;

  for (const Y_ID& kid : bisherige)  // deleted since: the user has heard where the others differ from it
    if (const IBeleg* const anderer = summenAus ? nullptr : FindBeleg(kid); anderer && anderer->SupportsBelegSummen())
      summenAus = anderer;
  if (!summenAus) return true;
  // A discount that has come with this one also reaches goods that were sold without any.
  YCheckAndereZuAbschlaege(summen, *this, *summenAus, ergaenzt ? Y_Kid_Set() : bisherige);
  if (summenAus != &quelle) YCheckProzenteDerVorigen(*this, quelle);  // else its totals have told
  return !YErgaenzeRundungAnderer(summen, *this, *summenAus, bisherige) || AktualisiereSummenUndZahlung();
}

// The other one loses what was agreed here with the last position that it has from here.
bool Y_Beleg::ReUebernehmePositionenAusBeleg(IBeleg* quelle, Y_BelegListe& geaendert,
                                             const Y_PosUebDatenListe& auftraege) {
  if (!quelle) return false;
  const X_Id summenAus = quelle->GetSummenDaten()->GetHerkunftsBelegId();
  const auto hatPositionenDavon = [&] {
    return !summenAus.IsNull() && YGetQuellen(*quelle).Contains(summenAus.ToKid());
  };
  const bool hatteSie = hatPositionenDavon(), warNegativ = YIsDurchAbschlaegeNegativ(*quelle);
  const std::optional<Y_SummeOhne> ohneDiesen = YGetSummeOhne(*quelle, this);
  if (!Move(Bewegung::Ruecknahme, quelle, geaendert, auftraege) || !RenewTotals(*quelle) ||
      (EntferneKundenRabattVon(*this, *quelle) && !quelle->AktualisiereSummenUndZahlung()) ||
      (YEntferneRundungVon(*this, *quelle) && !quelle->AktualisiereSummenUndZahlung()) ||
      !YGleicheRundungAus(*quelle, ohneDiesen))
    return false;
  if (hatteSie && !hatPositionenDavon())
    if (const IBeleg* const herkunft = FindBeleg(summenAus)) YCheckZuAbschlaegeOhneHerkunft(*quelle, *herkunft);
  if (!warNegativ) YCheckAbschlaegeUeberWare(*quelle);
  return true;
}

bool Y_Beleg::TrennePositionenVomNachfolger(IBeleg* nachfolger, Y_BelegListe& geaendert,
                                            const Y_PosUebDatenListe& auftraege) {
  return Move(Bewegung::Trennung, nachfolger, geaendert, auftraege);
}

bool Y_Beleg::Move(Bewegung bewegung, IBeleg* anderer, Y_BelegListe& geaendert, const Y_PosUebDatenListe& auftraege,
                   Y_SourceLocation where) {
  const Manager manager = CreateUebernahmeManager(bewegung);
  if (!manager) return Verboten(where);
  if (!anderer || !YIsIntakt(*anderer) || !YIsIntakt(*this)) return false;
  const bool warNegativ = YIsDurchAbschlaegeNegativ(*this);
  const bool bewegt = bewegung == Bewegung::Uebernahme ? manager->UebernehmeInBeleg(anderer, this, auftraege)
                                                       : manager->ReUebernehmeInBeleg(anderer, this, auftraege);
  if (!NachBewegung(*manager, geaendert)) return false;
  if (!warNegativ) YCheckAbschlaegeUeberWare(*this);
  if (bewegung == Bewegung::Ruecknahme && anderer->IsGutschrift()) YCheckErstattungZurueckgenommen(*this);
  if (bewegung == Bewegung::Uebernahme && !bewegt) YGleicheRundungAus(*this);  // what came before a refused request
  return bewegt;
}

bool Y_Beleg::NachBewegung(Y_PositionsUebernahmeManager& manager, Y_BelegListe& geaendert) {
  manager.AddAffectedBelege(geaendert);
  return RenewTotals(*this);
}

// ---- Out of it. The manager of another document puts these brackets around its work here.

bool Y_Beleg::BeginPositionsUebernahme() {
  ++m_offeneUebernahmen;
  return true;
}

bool Y_Beleg::BeginPositionsReUebernahme() {
  ++m_offeneRuecknahmen;
  return true;
}

// Its positions stay, and so do its totals.
bool Y_Beleg::EndPositionsUebernahme() {
  if (--m_offeneUebernahmen > 0) return true;
  const bool aktuell = AktualisiereStatusDaten();
  YNoteBerechneteSumme(*this);
  return aktuell;
}

bool Y_Beleg::EndPositionsReUebernahme() {
  if (--m_offeneRuecknahmen > 0) return true;
  const bool erneuert = RenewTotals(*this);
  // Who has given all pieces back is no part of the whole any more: a cent of its rounding goes to who takes them next.
  // A credit note is one still, as it has refunded the freight, and so is an invoice that goes on charging it.
  if (!IsGutschrift() && !HatWare(*this) && !YBerechnetFestbetraegeWeiter(*this))
    GetSummenDaten()->SetHerkunftsBelegId({});
  return erneuert;
}

bool Y_Beleg::ReUebergebeAllePositionenAnVorgBeleg(IBeleg* vorgaenger, Y_BelegListe& geaendert) {
  if (!m_art.features.Has(Y_BelegFeature::RueckUebergabe)) return Verboten();
  if (!vorgaenger) return false;
  const auto hatWareVonDort = [&] { return GetAusVorgaengerUebernommenePosStkZahl(vorgaenger->GetKid()) > 0; };
  const bool hatteWareVonDort = hatWareVonDort();
  Y_PosUebDatenListe auftraege;
  for (const IPositionEntry* position : *GetPositionsDaten())
    if (!position->SupportsTextUebernahme() && !AddUebPosDataForRueckUebergabe(*position, *vorgaenger, auftraege))
      return false;
  if (vorgaenger->IsVertrag() && auftraege.IsEmpty()) return true;  // what it bills has never left it
  const auto gehtWoandershin = [&](const IPositionEntry* position) {
    return ReportAndereHerkunft(*position, *vorgaenger);
  };
  if (auftraege.IsEmpty() && std::ranges::any_of(*GetPositionsDaten(), gehtWoandershin)) return false;
  if (!ReUebergebePositionenAnBeleg(vorgaenger, geaendert, auftraege)) return false;
  if (!vorgaenger->IsLeistungsVerzeichnis()) {
    if (HatWare(*this) && (!hatteWareVonDort || hatWareVonDort())) return true;
    const auto steht = [](const IBeleg* beleg, const Y_ID& kid) {
      return beleg && beleg->GetPositionsDaten()->pFindPosition(kid);
    };
    Y_Kid_Set andere = YGetQuellen(*this);  // those from one quote have the same headings
    andere.Remove(vorgaenger->GetKid());    // a delivery note still names its order
    return RemoveBegleiter([&](const Y_ID& kid) {
      return steht(vorgaenger, kid) &&
             std::ranges::none_of(andere, [&](const Y_ID& anderer) { return steht(FindBeleg(anderer), kid); });
    });
  }
  const Y_PosUebDatenListe texte = TexteAnLv(*this, *vorgaenger);
  return texte.IsEmpty() || ReUebergebePositionenAnBeleg(vorgaenger, geaendert, texte);
}

// Headings and subtotals came along with the positions. Left by themselves, they have to go before the next takeover,
// which would put its positions behind them.
bool Y_Beleg::RemoveBegleiter(const std::function<bool(const Y_ID& zeile)>& betrifft) {
  Y_PosTab& zeilen = *GetPositionsDaten();
  const int vorher = zeilen.Anzahl();
  {
    const Y_PosTabModeScope einmalAmEnde(zeilen, Y_PosTab::OhneBelegUpdate);
    for (int index = vorher - 1; index >= 0; --index)
      if (const IPositionEntry& zeile = *zeilen.pElement(index);
          !zeile.SupportsPosUebernahme() && betrifft(zeile.GetKid())) {
        Y_ListPos pos(index);
        zeilen.RemoveAt(pos);
      }
  }
  return zeilen.Anzahl() == vorher || AktualisiereAlles();
}

bool Y_Beleg::ReUebergebeEinzelPositionAnVorgBeleg(IBeleg* vorgaenger, const Y_ID& kid, Y_BelegListe& geaendert) {
  if (!m_art.features.Has(Y_BelegFeature::RueckUebergabe)) return Verboten();
  const IPositionEntry* position = GetPositionsDaten()->pFindPosition(kid);
  Y_PosUebDatenListe auftraege;
  return vorgaenger && position && AddUebPosDataForRueckUebergabe(*position, *vorgaenger, auftraege) &&
         !(auftraege.IsEmpty() && ReportAndereHerkunft(*position, *vorgaenger)) &&
         ReUebergebePositionenAnBeleg(vorgaenger, geaendert, auftraege);
}

bool Y_Beleg::AddUebPosDataForRueckUebergabe(const IPositionEntry& position, const IBeleg& vorgaenger,
                                             Y_PosUebDatenListe& auftraege) const {
  const Kandidaten kandidaten = IsBetriebsAuftrag() ? &Y_PositionsStatus::GetInAuftragReUebernehmbareStkFromBA
                                : IsLieferschein()  ? &Y_PositionsStatus::GetInAuftragReUebernehmbareStkFromLiefer
                                : IsVertrag()       ? &Y_PositionsStatus::GetInAuftragReUebernehmbareStkFromVertrag
                                : IsGutschrift()    ? &Y_PositionsStatus::GetInRechnungReUebernehmbareStkFromGutschrift
                                                    : &Y_PositionsStatus::GetReUebernehmbareStkFrom;
  return !ComesFrom(position, vorgaenger) || AddVonHerkunft(auftraege, position, vorgaenger, kandidaten);
}

bool Y_Beleg::ReUebergebePositionenAnBeleg(IBeleg* ziel, Y_BelegListe& geaendert, const Y_PosUebDatenListe& auftraege) {
  return ziel && ziel->ReUebernehmePositionenAusBeleg(this, geaendert, auftraege) && RenewTotals(*this);
}

bool Y_Beleg::TrennePositionenVomVorgaenger(IBeleg* vorgaenger, Y_BelegListe& geaendert,
                                            const Y_PosUebDatenListe& auftraege) {
  if (!vorgaenger || !vorgaenger->TrennePositionenVomNachfolger(this, geaendert, auftraege)) return false;
  // Its totals are its own now, or go with what it has from another document: it is no part of this one any more.
  Y_SumTab& summen = *GetSummenDaten();
  const auto ausVorgaenger = [&](const IPositionEntry& position) { return ComesFrom(position, *vorgaenger); };
  if (!ContainsPosition(&IPositionEntry::IsAusVorgBelegUebernommen)) summen.SetHerkunftsBelegId({});
  else if (summen.GetHerkunftsBelegId() == X_Id(vorgaenger->GetKid()) && !ContainsPosition(ausVorgaenger))
    summen.SetHerkunftsBelegId((*std::ranges::find_if(*GetPositionsDaten(), &IPositionEntry::IsAusVorgBelegUebernommen))
                                   ->GetVorgaengerBelegId());
  return AktualisiereStatusDaten();
}
