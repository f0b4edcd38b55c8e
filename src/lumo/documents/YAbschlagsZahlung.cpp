// The down payment and its table of deductions. YAbschlagsZahlungStatus.cpp has what concerns its pieces.
#include "lumo/documents/YAbschlagsZahlung.h"

#include "lumo/deductions/YAbzTab.h"
#include "lumo/deductions/YAbzTabEntryFactory.h"
#include "lumo/deductions/YAftSummeEntry.h"
#include "lumo/deductions/YAftTeilSummenEntry.h"
#include "lumo/deductions/YVorgAbzTeilSummenEntry.h"
#include "lumo/documents/YBelegTeil.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/postab/YSumTabEntryFactory.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/process/YVorgangManager.h"
#include "lumo/takeover/YPositionsUebernahmeManager.h"
#include "lumo/totals/YAbzTabMwstAktualisierer.h"
#include "lumo/totalstable/YAbschlagZahlungsEntry.h"
#include "lumo/totalstable/YMwstSummenEntry.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YSumTabEntryTextManager.h"
#include "platform/appfw/YRTFTextHelper.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YSubItem.h"
#include "platform/core/YErrorHandler.h"
#include "platform/screen/IRTFStream.h"

namespace {
using Factory = Y_AbzTabEntryFactory;

template <class Quelle>
using Betrag = Y_Currency (Quelle::*)(Y_LumoAnsicht) const;

void Transfer(const Y_MwstSummenEntry& mwst, const IBeleg& auftrag, Y_AbzTabEntry& zeile) {
  using Setter = void (IAbzTabEntry::*)(const Y_Currency&, const Y_Currency&);
  // Getter and setter in pairs, so that net, gross, discountable and service amounts go through
  // one loop. The setters take the partner's amount first and the company's second; both have the
  // same type, so a swap would compile.
  static const std::pair<Betrag<Y_MwstSummenEntry>, Setter> betraege[] = {
      {&Y_MwstSummenEntry::GetAusgangsBetrag, &IAbzTabEntry::SetNettoBetrag},
      {&Y_MwstSummenEntry::GetEndBetrag, &IAbzTabEntry::SetBruttoBetrag},
      {&Y_MwstSummenEntry::GetSkontofaehigenAnteilNetto, &IAbzTabEntry::SetSkontofaehigenNettoBetrag},
      {&Y_MwstSummenEntry::GetSkontofaehigenAnteilBrutto, &IAbzTabEntry::SetSkontofaehigenBruttoBetrag},
      {&Y_MwstSummenEntry::GetDienstleistungsAnteilNetto, &IAbzTabEntry::SetDienstleistungsAnteilNettoBetrag},
      {&Y_MwstSummenEntry::GetDienstleistungsAnteilBrutto, &IAbzTabEntry::SetDienstleistungsAnteilBruttoBetrag}};
  for (const auto& [get, set] : betraege)
    (zeile.*set)((mwst.*get)(Y_LumoAnsicht::Gp()), (mwst.*get)(Y_LumoAnsicht::Mandant()));
  // The amounts just copied for the partner are in the order's currency. If the row has another
  // one, say the order in USD and the row in EUR, they are worked out anew. That has to come after
  // the loop, which would otherwise overwrite them.
  if (!zeile.GetGpWaehrungIntern()->IsEqualTo(auftrag.GetGpWaehrung())) zeile.RecalcGpBetraege();
  zeile.SetDoppel(mwst.IsUsedForDoppel());
}

// An order under reverse charge has its net sum twice: key by key, and whole in the line for that.
std::vector<const Y_MwstSummenEntry*> GetSummenJeMwst(const IBeleg& auftrag, const Y_MwstSettings& settings) {
  // Both documents have to use reverse charge. Say the order has 100 and 50 net under two keys and
  // a line of 150 for the whole: with true the 150 is taken, with false the 100 and the 50. Either
  // way 150 is counted once, and not 300.
  const bool paragraph13 = settings.Is$13MwstBerechnungAktiv() && auftrag.GetMwstSettings().Is$13MwstBerechnungAktiv();
  std::vector<const Y_MwstSummenEntry*> summen;
  for (const ISumTabEntry* zeile : *auftrag.GetSummenDaten())
    if (const Y_MwstSummenEntry* mwst = zeile->GetMwstSummenEntry(); mwst && mwst->IsUsedFor$13() == paragraph13)
      summen.push_back(mwst);
  return summen;
}

std::vector<Y_AftTeilSummenEntry*> GetAuftragEntrys(const Y_AbzTab& table) {
  Y_ListPos summe;
  // The rows of the order stand above its sum row, so that index ends the search: with the sum row
  // at 2, rows 0 and 1 are looked at. Right after AddDefaultAbzTabEntrys it is at 0 and the result
  // is empty.
  table.FindAftSummeEntry(summe);
  std::vector<Y_AftTeilSummenEntry*> zeilen;
  for (int index = 0; index < summe.GetIndex(); ++index)
    if (Y_AftTeilSummenEntry* zeile = table.pElement(index)->GetAftTeilSummenEntry()) zeilen.push_back(zeile);
  return zeilen;
}

// The time stamp of an order tells only what was saved.
bool Shows(const Y_AbzTab& table, const IBeleg& auftrag, const std::vector<const Y_MwstSummenEntry*>& summen) {
  static constexpr Y_LumoAnsicht mandant = Y_LumoAnsicht::Mandant();
  const Y_LStringW nummer = auftrag.GetBelegNummer();
  // Compares pair by pair and is also false when the counts differ. If a row shows 119 gross and
  // the order now has 238, the rows are renewed. The partner's amounts are left out, as Transfer
  // may rightly have worked out others than the order's.
  return std::ranges::equal(GetAuftragEntrys(table), summen, [&](const auto* zeile, const auto* mwst) {
    return zeile->GetKurzBez() == nummer && zeile->GetBruttoBetrag(mandant) == mwst->GetEndBetrag(mandant) &&
           zeile->GetMwstId() ==
               table.GetMwstSettings()->GetEigenenMwstKey(mwst->GetIdMwstKey(), mwst->GetZuschlagPrz());
  });
}
}  // namespace

Y_AbschlagsZahlung::Y_AbschlagsZahlung(const Y_ID& kid)
    : Y_KettenBeleg(kid, Y_AtVKBelegArt::AbZahlung()), m_abzTab(std::make_unique<Y_AbzTab>(this)) {}
// Leaves m_abzTab null; the table comes by loading, copying or SetAbschlagsZahlungsDaten. Until
// then ContainsPositionen is false and AddDefaultAbzTabEntrys fails.
Y_AbschlagsZahlung::Y_AbschlagsZahlung(Y_VkVorgang* vorgang) : Y_KettenBeleg(vorgang, Y_AtVKBelegArt::AbZahlung()) {}
Y_AbschlagsZahlung::~Y_AbschlagsZahlung() = default;

bool Y_AbschlagsZahlung::DoAfterInsert() {
  // A failure of the base step is kept for the result but does not stop the rest. The accounts are
  // set after it, so that they replace a default it may have put there.
  const bool alle = Y_Beleg::DoAfterInsert();
  m_erloesKontoId = KontoFuerAnzahlungen;
  m_kostenStelleId = KostenStelleFuerAnzahlungen;
  if (!AddDefaultAbzTabEntrys()) return YReportError(L"ERF_ERR_ADD_DEFAULT_SUMTABENTRY");
  // An earlier one may have been deducted there already, and would be once more.
  if (const IBeleg* const auftrag = GetReferenzBeleg();
      auftrag && Y_VorgangManager::IsBelegInTeilOderSchlussRechnungUebergeben(GetVorgang(), auftrag->GetKid()))
    return YReportError(L"ERF_ERR_ABSCHLAG_NACH_TEILRECHNUNG", {auftrag->GetBelegNummer()});
  // FolgeAuf stands before the test of alle, so the link to the predecessor is made even if the
  // base step failed.
  return FolgeAuf(Y_VorgangManager::ErmittleVorgaengerBelegFuerAbschlagsZahlung(GetVorgang(), this)) && alle;
}

// ---- Its table

bool Y_AbschlagsZahlung::AddDefaultAbzTabEntrys() {
  Y_AbzTab* abzTab = m_abzTab.get();
  if (!abzTab) return false;
  const Y_AbzTab::Sammelaenderung summenAmEnde(*abzTab);
  // This is the order of the rows in the table. The first one matters to the code: rows of the
  // order are looked for above it. A failure stops the chain and leaves the rows already added.
  return abzTab->AddTail(Factory::CreateAftSummeEntry(abzTab)) &&
         abzTab->AddTail(Factory::CreateAftOffeneSummeEntry(abzTab)) &&
         abzTab->AddTail(Factory::CreateAftRestSummeEntry(abzTab)) &&
         abzTab->AddTail(Factory::CreateAbzZuZahlendeSummeEntry(abzTab));
}

// Const, yet reading the table can rewrite the rows of the order. Code that runs during that
// update has to use m_abzTab, because this getter would start the update again.
Y_AbzTab* Y_AbschlagsZahlung::GetAbschlagsZahlungsDaten() const {
  AktualisiereVorgaengerBelegSummen();
  return m_abzTab.get();
}

bool Y_AbschlagsZahlung::SetAbschlagsZahlungsDaten(std::unique_ptr<Y_AbzTab> abzTab) {
  if (!abzTab) return false;
  // After the swap the parameter holds the former table, or null if there was none, and that one
  // is handed to the new table.
  m_abzTab.swap(abzTab);
  if (abzTab) m_abzTab->TakePlaceOf(std::move(abzTab));
  m_abzTab->SetOwner(this);  // it may be a copy of another one's
  return AktualisiereAlles();
}

void Y_AbschlagsZahlung::AktualisiereVorgaengerBelegSummen() const {
  if (Y_ListPos pos; !m_abzTab || !m_abzTab->FindAftSummeEntry(pos)) return;
  if (const IBeleg* auftrag = GetReferenzBeleg()) AktualisiereAuftragsSummen(*auftrag);
}

void Y_AbschlagsZahlung::AktualisiereAuftragsSummen(const IBeleg& auftrag) const {
  Y_ListPos pos;
  const IAbzTabEntry* erste = m_abzTab->pFindByBelegId(auftrag.GetKid(), pos);
  // Three reasons to renew: no row for this order, another time stamp, other contents. The
  // contents are compared last, when the stamp is equal, and reveal an order changed in memory.
  if (!erste || erste->GetTimeStamp() != auftrag.GetAenderungsTimeStamp() ||
      !Shows(*m_abzTab, auftrag, GetSummenJeMwst(auftrag, m_mwst)))
    UpdateAuftragEntrys(auftrag);
}

// The rows stay the same objects while the order has as many sums: a host may hold them when it asks for the table
// again, and an order that was never saved counts as changed at each time.
void Y_AbschlagsZahlung::UpdateAuftragEntrys(const IBeleg& auftrag) const {
  const auto summen = GetSummenJeMwst(auftrag, m_mwst);
  const Y_AbzTab::Sammelaenderung summenAmEnde(*m_abzTab);
  // With two rows and two sums the rows are filled again in place. With two rows and three sums
  // both go and three empty ones come, so that the loop below can advance through rows and sums
  // together without testing for the end.
  if (GetAuftragEntrys(*m_abzTab).size() != summen.size()) {
    DeleteAuftragEntrys();
    InsertAuftragEntrys(std::ssize(summen));
  }

  IRTFStream bezeichnung;
  bezeichnung.SetText(auftrag.GetBezeichnung(IRTFStream::GetNewLineText()));
  Y_MultiLanguageRTFText langBez;
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten)
    langBez.SetText(GetIsoSprachCode(ansicht), bezeichnung, NoError());

  auto mwst = summen.begin();
  for (Y_AftTeilSummenEntry* zeile : GetAuftragEntrys(*m_abzTab)) {
    zeile->SetMultiLanguageLangBez(langBez);
    zeile->SetKurzBez(auftrag.GetBelegNummer());
    zeile->SetBelegId(auftrag.GetKid());
    zeile->SetTimeStamp(auftrag.GetAenderungsTimeStamp());
    // The order's key is translated into the one of this document. The rate on the next line is
    // read for that key, so the key has to be set first.
    zeile->SetMwstId(m_mwst.GetEigenenMwstKey((*mwst)->GetIdMwstKey(), (*mwst)->GetZuschlagPrz()));
    zeile->SetMwstPrz(Y_BelegManager::GetResultingMwstProzent(&m_mwst, zeile->GetMwstId()));
    Transfer(**mwst++, auftrag, *zeile);
  }
  m_abzTab->AktualisiereSummen();
}

void Y_AbschlagsZahlung::DeleteAuftragEntrys() const {
  // Backwards, because a removal moves up the rows behind it: taking out row 1 of 0 to 2 does not
  // touch index 0, which comes next.
  for (int index = m_abzTab->Anzahl() - 1; index >= 0; --index)
    if (m_abzTab->pElement(index)->IsAftTeilSummenEntry()) m_abzTab->RemoveEntry(Y_ListPos(index));
}

void Y_AbschlagsZahlung::InsertAuftragEntrys(std::ptrdiff_t anzahl) const {
  for (; anzahl > 0; --anzahl) m_abzTab->AppendAftTeilSummenEntry(Factory::CreateAftTeilSummenEntry(m_abzTab.get()));
}

// The rows of deductions stand for positions here. The fixed sum rows count as well, so the answer
// is true as soon as DoAfterInsert has added them.
bool Y_AbschlagsZahlung::ContainsPositionen() const { return m_abzTab && m_abzTab->Anzahl() > 0; }

// ---- Its totals

// The partner may have moved abroad since the row of an earlier down payment was written.
static void CompleteLangText(IAbzTabEntry& zeile, const Y_VkVorgang& vorgang) {
  Y_MultiLanguageRTFText text = zeile.GetMultiLanguageLangBez(), neuer;
  if (!zeile.IsVorgAbzTeilSummenEntry() || text.IsLanguageAvailable(vorgang.GetGpIsoSprachCode())) return;
  const IBeleg* const quelle = vorgang.GetBeleg(zeile.GetVorgAbzTeilSummenEntry()->GetBelegId());
  Y_PositionsUebernahmeManager::GetLangBezVorgBeleg(quelle, zeile.GetAbzTab()->GetMwstSettings(), zeile.GetMwstId(),
                                                    neuer, NoError());
  Y_RTFTextHelper::AddMissingLanguages(text, neuer);
  zeile.SetMultiLanguageLangBez(text);
}

bool Y_AbschlagsZahlung::AktualisiereSummenDaten() {
  if (m_abzTab && GetVorgang())
    for (IAbzTabEntry* zeile : *m_abzTab) CompleteLangText(*zeile, *GetVorgang());
  Y_Error error;
  // The getter renews the rows of the order first, so that the totals are formed from current
  // amounts.
  if (GetSummenDaten()->UpdatePositionsSummen(GetAbschlagsZahlungsDaten(), error))
    return !m_abzTab || m_abzTab->AktualisiereSummen();  // they follow the deductions in the totals
  return YReportError(error);
}

bool Y_AbschlagsZahlung::AktualisiereMwst(const Y_ID& keinZweiter) {
  Y_AbzTabMwstAktualisierer aktualisierer;
  aktualisierer.SetKeinZweiter(keinZweiter);
  return aktualisierer.DoWork(this) || YReportError(aktualisierer.GetError());
}

bool Y_AbschlagsZahlung::UebernehmeAbschlagsZahlungsSummenAusVorgBeleg(const Y_AbschlagsZahlung* vorgaenger) {
  const auto erstelle = [](Y_AbschlagZahlungsEntry& zeile, const Y_ID&, Y_MultiLanguageRTFText& text, Y_Error& error) {
    Y_AbschlagsZahlungsEntryTextManager manager(&zeile);
    if (manager.AktualisiereLangText(text)) return true;
    error.AddTailDetailError(manager.GetError());
    return false;
  };
  Y_SumTabEntryListe zeilen;
  // The rows are gathered first and appended after CreateAbzuege has succeeded, so a text that
  // cannot be written does not leave some of them in the totals. A null predecessor gives false.
  return vorgaenger && CreateAbzuege(*GetSummenDaten(), *vorgaenger, erstelle, {}, zeilen) && AppendAbzuege(zeilen);
}

// ---- What its order knows

// A damaged or foreign record may name a down payment, which would ask its own order in turn, or itself.
const IBeleg* Y_AbschlagsZahlung::GetAuftragOrReport() const {
  const IBeleg* auftrag = GetReferenzBeleg();
  if (auftrag && !auftrag->IsAbschlagsZahlung()) return auftrag;
  YReportError(L"ERF_ERR_REFBELEG_NULL_KEY");
  return nullptr;
}

bool Y_AbschlagsZahlung::GetTechnikPosInfos(Y_String_Set& module) const {
  const IBeleg* auftrag = GetAuftragOrReport();
  return auftrag && auftrag->GetTechnikPosInfos(module);
}

bool Y_AbschlagsZahlung::GetContainedDatengeber(Y_Kid_Set& datengeber) const {
  const IBeleg* auftrag = GetAuftragOrReport();
  return auftrag && auftrag->GetContainedDatengeber(datengeber);
}

bool Y_AbschlagsZahlung::GetContainedTechnikFormKeys(Y_TechnikFormKeyList& keys) const {
  const IBeleg* auftrag = GetAuftragOrReport();
  return auftrag && auftrag->GetContainedTechnikFormKeys(keys);
}

// ---- Storage, exchange and copies

void Y_AbschlagsZahlung::Fields(Y_Fields& f) {
  Y_Beleg::Fields(f);
  const int version = f.Version(ClassName(), 6);
  if (version == 0) return;
  f({}, m_posMode, 3);
  KettenFields(f, version < 4);
  f({}, m_kids);
  YTeilField(f, m_abzTab, this);

  // The steps add up by age: a record of version 3 passes through all three, one of version 5
  // through the first, one of version 6 through none. The last one calculates from the tables and
  // is skipped after a failed read.
  if (version < 6) AddVorgaengerId(m_vorgaengerId);
  if (version < 5) SetStatusVeraltet(true);
  if (version < 4 && !f.HasFailed()) FixUpBelegLoadedFromArchiveVersionLessThenFive();
}

// Before version 4, whatever the name says, earlier down payments were deducted in the table of deductions alone.
void Y_AbschlagsZahlung::FixUpBelegLoadedFromArchiveVersionLessThenFive() {
  Y_SumTab* summen = GetSummenDaten();
  if (!summen->FindNettoSummenEntry()) AddDefaultSumTabEntrys();
  for (int index = 0; m_abzTab && index < m_abzTab->Anzahl(); ++index) {
    const Y_VorgAbzTeilSummenEntry* alte = m_abzTab->pElement(index)->GetVorgAbzTeilSummenEntry();
    if (!alte) continue;
    const Y_ID& key = alte->GetMwstId();
    // One old row becomes a list with one key for each view: 100 net with 40 of it discountable is
    // passed on as key, 100 and 40. The service share below is passed without a discountable part.
    const auto netto = YJeAnsicht([&](Y_LumoAnsicht ansicht) {
      return Y_NettoSummenListe::CreateFromBetrag(key, alte->GetNettoBetrag(ansicht),
                                                  alte->GetSkontofaehigenNettoBetrag(ansicht));
    });
    const auto dienste = YJeAnsicht([&](Y_LumoAnsicht ansicht) {
      return Y_NettoSummenListe::CreateFromBetrag(key, alte->GetDienstleistungsAnteilNettoBetrag(ansicht), {});
    });
    auto zeile = Y_SumTabEntryFactory::CreateAbschlagZahlungsEntry(summen);
    zeile->SetMultiLanguageDruckTxt(alte->GetMultiLanguageLangBez());
    zeile->SetKurzBez(alte->GetKurzBez());
    zeile->SetBelegId(alte->GetBelegId());
    zeile->SetMwst(key);
    zeile->SetNettoSummen(netto.Gp, netto.Mandant);
    zeile->SetDienstleistungsNettoSummen(dienste.Gp, dienste.Mandant);
    summen->AppendEntry(std::move(zeile));
  }
  // Statuses are not renewed here: Fields has already marked them as out of date, since a version
  // below 4 is also below 5.
  AktualisiereSummenUndZahlung();
}

bool Y_AbschlagsZahlung::BaseDataToExchangeItem(Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) const {
  if (!Y_Beleg::BaseDataToExchangeItem(item, info)) return false;
  item.AddItem(L"posmode", m_posMode);
  WriteKette(item);
  // Without its table the document gives false. The getter, not the field, is used so that the
  // item shows the order as it is now.
  return m_abzTab && YAddObject(item, L"abschlaege", *GetAbschlagsZahlungsDaten(), info);
}

bool Y_AbschlagsZahlung::BaseDataFromExchangeItem(const Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) {
  // Its rows look for their keys in the VAT settings.
  if (!Y_Beleg::BaseDataFromExchangeItem(item, info) || !ReadKette(item)) return false;
  AddVorgaengerId(m_vorgaengerId);
  YReadValue(item, L"posmode", m_posMode);
  const Y_ExchangeItemClass* abschlaege = YRequiredClass(item, L"abschlaege");
  if (!abschlaege) return false;
  m_abzTab = std::make_unique<Y_AbzTab>(this);
  return m_abzTab->FromExchangeItem(abschlaege, info);
}

void Y_AbschlagsZahlung::CopyBaseDataFrom(const Y_Beleg& other) {
  // The template must be a down payment: GetAbschlagsZahlung gives null for another kind, and the
  // result is dereferenced at once.
  const Y_AbschlagsZahlung& vorlage = *other.GetAbschlagsZahlung();
  Y_Beleg::CopyBaseDataFrom(other);
  m_posMode = vorlage.m_posMode;
  m_kids = vorlage.m_kids;
  // The copied table gets this document as its owner. If the template has none, a table held here
  // before is dropped as well.
  m_abzTab = vorlage.m_abzTab ? vorlage.m_abzTab->CreateCopy(this) : nullptr;
}
