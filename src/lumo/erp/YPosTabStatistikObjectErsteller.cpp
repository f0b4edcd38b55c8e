/*
 * Turns the entries of a position table into flat statistics records. DoWork stores the VAT
 * settings, works out the customer discount rate if components are wanted, and then walks the
 * positions; VisitEntry appends a record, has it filled and goes on to the entries below. The
 * order matters, because the Fill methods read the settings and the rate from members. A position
 * that fails stops the walk, and its identification is put at the head of the error.
 */
#include "lumo/erp/YPosTabStatistikObjectErsteller.h"

#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YStueckzahl.h"
#include "lumo/prices/YPosTabEntryPreis.h"
#include "lumo/production/YPosTabEntryZeit.h"
#include "lumo/production/YPosTabMaterialErmittler.h"
#include "lumo/status/YPositionsStatus.h"
#include "lumo/totals/YSumTabSummenErsteller.h"
#include "platform/calc/YAtABerModi.h"
#include "platform/core/YEntlasse.h"
#include "platform/trade/YAtPositionsArt.h"
#include "platform/trade/YWaehrung.h"

namespace {
using Satz = Y_PositionsStatistik;
using Preis = Y_PosTabEntryPreis;

// Links a field of the record with the getter that supplies it, both as member pointers, so that
// one loop in FillPreise can copy all these amounts under the same rule of visibility.
struct PreisFeld {
  X_Currency Satz::* feld;
  Y_Preis (Preis::*betrag)() const;
  bool auchVerborgen = false;  // what is bought is paid, whether the customer sees it or not
};
// A further amount needs one row here and no change to the loop. Entries below an article get
// records of their own, so the Ep rows read the AnteilArtikel getters; an amount that included the
// entries below would be counted twice.
constexpr PreisFeld s_preise[] = {
    {&Satz::ArtikelPreis, &Preis::GetArtikelPreis},
    {&Satz::DeckungsBeitrag, &Preis::GetDeckungsBeitrag},
    {&Satz::Gewinn, &Preis::GetGewinn},
    {&Satz::RabattBetragExtern, &Preis::GetRabattBetragExtern},
    {&Satz::GrundPreis, &Preis::GetGrundPreis},
    {&Satz::VkBasisPreis, &Preis::GetVkBasisPreis},
    {&Satz::VkPreisBasis, &Preis::GetVkPreisBasis},
    {&Satz::MaterialKosten, &Preis::GetMaterialKosten},
    {&Satz::MaterialGMKosten, &Preis::GetMaterialGMKosten},
    {&Satz::FertigungsKosten, &Preis::GetFertigungsKosten},
    {&Satz::FertigungsGMKosten, &Preis::GetFertigungsGMKosten},
    {&Satz::EkPreis, &Preis::GetEkPreis, true},
    {&Satz::LPreis, &Preis::GetLPreis, true},
    {&Satz::ArtikelStueckPreis, &Preis::GetArtikelStueckPreis},
    {&Satz::EpDeckungsBeitrag, &Preis::GetEpDeckungsBeitragAnteilArtikel},
    {&Satz::EpGewinn, &Preis::GetEpGewinnAnteilArtikel},
    {&Satz::EpRabatt, &Preis::GetEpRabattAnteilArtikel},
    {&Satz::EpGrundPreis, &Preis::GetEpGrundPreisAnteilArtikel},
    {&Satz::EpBasisPreis, &Preis::GetEpBasisPreisAnteilArtikel},
    {&Satz::EpVerkaufsPreis, &Preis::GetEpVerkaufsPreisAnteilArtikel},
    {&Satz::EpMaterialKosten, &Preis::GetEpMaterialKostenAnteilArtikel},
    {&Satz::EpMaterialGMKosten, &Preis::GetEpMaterialGMKostenAnteilArtikel},
    {&Satz::EpFertigungsKosten, &Preis::GetEpFertigungsKostenAnteilArtikel},
    {&Satz::EpFertigungsGMKosten, &Preis::GetEpFertigungsGMKostenAnteilArtikel},
    {&Satz::EpEinkaufsPreis, &Preis::GetEpEinkaufsPreisAnteilArtikel, true},
    {&Satz::EpListenPreis, &Preis::GetEpListenPreisAnteilArtikel, true},
};
}  // namespace

bool Y_PosTabStatistikObjectErsteller::DoWork(Y_PosTab* posTab, const Y_String_Set& komponenten) {
  if (!posTab || !Init(posTab->GetMwstSettings(), komponenten)) return false;
  // The rate must be known before the walk, because FillPreise applies it to each record as it is
  // made. Without MitKomponenten the totals are not calculated at all.
  if (m_mode & MitKomponenten && !BerechneKundenRabattProzent(posTab->GetOwner(), m_kundenRabatt)) return false;
  return VisitPosTab(posTab);
}

// The rate comes from two sums of the totals, the discount and the amount open to it, so it is one
// average rate for the whole document. If the totals fail, prozent stays untouched.
bool Y_PosTabStatistikObjectErsteller::BerechneKundenRabattProzent(IBeleg* beleg, Y_Prozent& prozent) {
  Y_SumTabSummenErsteller summen;
  if (!summen.DoWork(beleg)) return YFail(GetError(), summen.GetError());
  prozent = Y_Percent::CalcPercent(summen.GetSummeKundenRabatt(s_ansicht), summen.GetSummePosKdRabFaehig(s_ansicht));
  return true;
}

Y_Currency Y_PosTabStatistikObjectErsteller::GetPreisNachKundenRabatt(const Y_Preis& preis, const Y_Waehrung* waehrung,
                                                                      const Y_Percent& prozent) {
  // A rate of zero hands the price on as it is, without the detour through double.
  return prozent.GetValue() == 0 ? preis
                                 : Y_Preis(Y_Percent::CalcPercentageRemainder(prozent, preis.ToDouble()), waehrung);
}

bool Y_PosTabStatistikObjectErsteller::VisitPosTab(Y_PosTab* posTab) {
  if (!posTab || !m_mwstSettings) return false;
  // The list may already hold records, so the room is asked for on top of them: 10 records and 20
  // positions give 10 + 3 * 20 = 70.
  m_liste.SetMemoryTo(m_liste.Anzahl() + 3 * posTab->Anzahl());  // with some entries below each
  return std::ranges::all_of(YHoldZeilen(*posTab), [&](IPositionEntry* position) {
    return !HasToAbort() && (position->Visit(*this) || Fail(Y_LumoHelper::GetPosTabEntryIdentification(position)));
  });
}

// Summed accessories count where they stand, not through their sums.
bool Y_PosTabStatistikObjectErsteller::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  if (kind & (WithoutGoods | SumZubehoerEntry | SumFolgeZubehoerEntry | AnyImported)) return true;
  // An entry that does not count has nothing to fill, so gefuellt is true for it. The reference
  // from emplace_back is used only until the fill returns; the children append to the same list
  // afterwards and could move its records.
  const bool gefuellt = !YZaehlt(entry) || FillPositionsStatistik(entry, m_liste.emplace_back(entry.GetKid()));
  // The children are visited even if this record failed, and the failure is returned after that.
  // Records appended up to then stay in the list.
  return (!(kind & Parents) || VisitChildren(entry, GetError())) && gefuellt;
}

// ---- One record

bool Y_PosTabStatistikObjectErsteller::FillPositionsStatistik(IPosTabEntry& entry, Y_PositionsStatistik& satz) {
  const IPositionEntry* const position = YPositionVon(entry);
  if (!position || !m_mwstSettings) return false;
  FillZuordnungen(entry, satz);
  FillPositionsStatus(*position, satz);
  FillTechnik(entry, satz);
  // FillKomponenten multiplies the times by this quantity, so it has to be set before that call.
  satz.SetMenge(entry.GetMenge());
  satz.Stueck = YStueckImBeleg(&entry);
  if (!FillPreise(entry, satz)) return false;
  Y_BerModiList modi = YCreateABerModi();
  for (Y_BerModus& modus : modi) entry.FillBerModus(modus);
  satz.SetAModi(modi);
  return !(m_mode & MitKomponenten) || FillKomponenten(entry, satz);
}

void Y_PosTabStatistikObjectErsteller::FillZuordnungen(const IPosTabEntry& entry, Y_PositionsStatistik& satz) const {
  satz.SetPosTyp(Y_AtPositionsArt(entry.LowerClassName()));
  satz.ArtikelNr = entry.GetArtikelNr();
  satz.ArtikelNrIntern = entry.GetArtikelNrIntern();
  satz.WarenTarifNr = entry.GetLieferInfo().GetWarenTarifNr();
  satz.KurzBez = entry.GetKurzBez();
  satz.SortKz = entry.GetSortKz();
  satz.SkontoFaehig = entry.IsSkontoFaehig();
  satz.KundenRabattFaehig = entry.IsKundenRabattFaehig();
  satz.WarenGruppe = entry.GetWarenGruppe();
  satz.Provision = entry.GetProvision();
  satz.Erloeskonto = entry.GetErloeskonto();
  satz.FibuKostenStelle = entry.GetFibuKostenStelle();
  // GetMwstKey dereferences the settings, which FillPositionsStatistik has checked before it calls
  // this method.
  satz.Mwst = GetMwstKey(entry.GetIdMwstKey());
  satz.Mwst2 = GetMwstKey(entry.GetIdMwst2Key());
}

void Y_PosTabStatistikObjectErsteller::FillPositionsStatus(const IPositionEntry& position, Y_PositionsStatistik& satz) {
  satz.PosNbr = position.GetPosNbr().ToString();
  satz.PosNbrIntern = position.GetPosNbrIntern().ToString();
  satz.PosNbrArchitekt = position.GetPosNbrArchitekt().ToString();
  // A position may have no status; both fields then keep their initial values.
  if (const Y_PositionsStatus* const status = position.GetPosState()) {
    satz.Baunummern = status->GetBaunummernAsString(L", ");
    satz.PosStatus = status->GetPositionsStatus().GetT();
  }
}

void Y_PosTabStatistikObjectErsteller::FillTechnik(const IPosTabEntry& entry, Y_PositionsStatistik& satz) {
  if (const auto* const technik = dynamic_cast<const Y_KonstruktivTeil*>(&entry)) {
    satz.SetBModi(entry.GetArtikelMenge().GetTechnikBerModi());
    satz.TechnikInfos = technik->GetTechnikInfos();
  } else {
    satz.TechnikInfos.AddTail(std::make_unique<Y_TechnikMerkmalInfo>());  // an empty one, so that each row has features
  }
}

bool Y_PosTabStatistikObjectErsteller::FillPreise(IPosTabEntry& entry, Y_PositionsStatistik& satz) {
  const auto preis = entry.CreatePreisBearbeiter(s_ansicht, Preis::KalkLevel());
  if (!preis) return YFail(GetError(), L"ERF_ERR_PREISBEARBEITER_CREATION_FAILED", entry);
  const Y_Waehrung* const waehrung = preis->GetWaehrung();
  if (waehrung) satz.Waehrung = waehrung->GetIsoCode();
  // A suppressed entry is neither bought nor sold, and all amounts of the table become zero. A
  // hidden one is bought but not sold: the four rows flagged true keep their amounts, and the
  // others become zero.
  const bool gekauft = !entry.IsUnterdrueckt(), verkauft = gekauft && !entry.IsVerborgen();
  for (const auto& [feld, betrag, auchVerborgen] : s_preise)
    satz.*feld = (auchVerborgen ? gekauft : verkauft) ? (*preis.*betrag)().GetValue() : Y_Currency();
  if (!(m_mode & MitKomponenten)) return true;

  // An entry that is not open to the discount gets a rate of zero, so its prices after the
  // discount equal those before it.
  const Y_Prozent rabatt = entry.IsKundenRabattFaehig() ? m_kundenRabatt : Y_Prozent();
  const auto nachRabatt = [&](const Y_Preis& betrag) {
    return verkauft ? GetPreisNachKundenRabatt(betrag, waehrung, rabatt) : Y_Currency();
  };
  satz.ArtikelPreisNachRabatt = nachRabatt(preis->GetArtikelPreis());
  satz.ArtikelStueckPreisNachRabatt = nachRabatt(preis->GetArtikelStueckPreis());
  return true;
}

bool Y_PosTabStatistikObjectErsteller::FillKomponenten(IPosTabEntry& entry, Y_PositionsStatistik& satz) {
  if (!entry.GetPicture().IsEmpty()) satz.Picture = entry.GetPicture();
  // If several texts have the language, the last one wins; if none has it, LangText stays as it
  // was.
  for (const Y_SingleLanguageRTFText& text : entry.GetMultiLanguageLangText().GetTexts())
    if (text.HasLanguage(entry.GetMandantenIsoSprachCode())) satz.LangText = text;

  Y_PosTabMaterialErmittler material(0);
  if (!material.DoWorkOnSingleObject(&entry)) return YFail(GetError(), material.GetError());
  satz.MaterialListe = material.GetCompleteMaterialListe();

  const auto bearbeiter = entry.CreateZeitenBearbeiter();
  if (!bearbeiter) return YFail(GetError(), L"ERF_ERR_ZEITENBEARBEITER_CREATION_FAILED", entry);
  // The times are scaled in this local list from one unit to the quantity of the record: 12
  // minutes at a quantity of 5 become 60.
  Y_EinzelZeiten zeiten = bearbeiter->GetEinzelZeiten();
  for (Y_EinzelZeit& zeit : zeiten)
    zeit.SetVorgabeZeit(Y_ArbeitsZeit(zeit.GetVorgabeZeit().GetArbeitsMinuten() * satz.GetMenge().GetValue()));
  satz.SetZeitenListe(zeiten);
  return true;
}
