/*
 * Handles the taxes of a billed part sum: makes net lists under VAT keys that the document knows,
 * sets and compares keys and rates, and carries the second key through storage and exchange. The
 * net lists resolve keys in their entries alone, whereas ReplaceMwstKeys and Besteuere change the
 * row itself.
 */
#include "lumo/deductions/YAbzTeilSumme.h"

#include "lumo/checkers/YMwstSettings.h"
#include "lumo/deductions/YAbzTab.h"
#include "lumo/managers/YBelegManager.h"
#include "platform/appfw/YRequired.h"

Y_NettoSummenListe Y_AbzTeilSumme::GetNettoSummen(Y_LumoAnsicht ansicht) const {
  const Y_AbzBetraege& betraege = GetBetraege(ansicht);
  auto summen =
      Y_NettoSummenListe::CreateFromBetrag(GetMwstId(), betraege.NettoBetrag, betraege.SkontofaehigenNettoBetrag);
  for (Y_NettoSummenListEntry& summe : summen) ResolveMwstKeys(summe);
  return summen;
}

// The list has one entry even if the service share is zero, so front() is there to take the keys.
Y_NettoSummenListe Y_AbzTeilSumme::GetDienstleistungsNettoSummen(Y_LumoAnsicht ansicht) const {
  Y_NettoSummenListe summen;
  summen.AddTail(
      {.NettoSumme = GetBetraege(ansicht).DienstleistungsAnteilNettoBetrag, .SkontoFaehig = IsSkontofaehig()});
  ResolveMwstKeys(summen.front());
  return summen;
}

// Both keys start from the row, whatever the entry held before, and are then replaced in the
// entry. Errors are not reported, and the row keeps its keys.
void Y_AbzTeilSumme::ResolveMwstKeys(Y_NettoSummenListEntry& summe) const {
  summe.IdMwst = GetMwstId();
  summe.IdMwst2 = IsDoppel() ? m_Mwst2Id : Y_KidFactory::GetKidKeinenEintrag();
  Y_BelegManager::GetResultingMwstSettings(GetMwstSettings(), summe.IdMwst, summe.IdMwst2, NoError());
}

// The row needs settings here, as they are used without a test. Rates and amounts stay; if the row
// is not double, its second key is looked up by the first rate.
void Y_AbzTeilSumme::ReplaceMwstKeys() {
  const Y_MwstSettings& mwst = *GetMwstSettings();
  SetMwstId(mwst.GetEigenenMwstKey(GetMwstId(), GetMwstPrz()));
  m_Mwst2Id = mwst.GetEigenenMwstKey(m_Mwst2Id, IsDoppel() ? m_Mwst2Prz : GetMwstPrz());
}

// The second key and rate count even if neither row is double. Amounts do not.
bool Y_AbzTeilSumme::IsTaxedAs(const Y_AbzTeilSumme& other) const {
  return IsDoppel() == other.IsDoppel() && GetMwstId() == other.GetMwstId() && GetMwstPrz() == other.GetMwstPrz() &&
         m_Mwst2Id == other.m_Mwst2Id && m_Mwst2Prz == other.m_Mwst2Prz;
}

void Y_AbzTeilSumme::TakeTaxAndAmountsFrom(const Y_AbzTeilSumme& other) {
  SetDoppel(other.IsDoppel());
  SetMwstId(other.GetMwstId());
  SetMwstPrz(other.GetMwstPrz());
  m_Mwst2Id = other.m_Mwst2Id;
  m_Mwst2Prz = other.m_Mwst2Prz;
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) SetBetraege(ansicht, other.GetBetraege(ansicht));
}

// Both rates are looked up before the first change, so a failure leaves the row as it was. The
// second key must be set beforehand. For a double row the rates are added: 100 net at 19% and 5%
// becomes 124 gross.
bool Y_AbzTeilSumme::Besteuere(const Y_ID& mwstKey, bool doppel) {
  Y_Prozent satz, zweiter;
  if (!Y_BelegManager::GetResultingMwstProzent(GetMwstSettings(), mwstKey, satz) ||
      (doppel && !Y_BelegManager::GetResultingMwstProzent(GetMwstSettings(), m_Mwst2Id, zweiter)))
    return false;
  SetDoppel(doppel);
  SetMwstId(mwstKey);
  SetMwstPrz(satz);
  m_Mwst2Prz = zweiter;
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten)
    SetBetraege(ansicht,
                GetBetraege(ansicht).MitMwst(satz.GetValue() + zweiter.GetValue(), GetAbzTab()->GetWaehrung(ansicht)));
  return true;
}

void Y_AbzTeilSumme::Mwst2Fields(Y_Fields& f) {
  f({}, m_Mwst2Id, 6);
  f({}, m_Mwst2Prz, 6);
}

bool Y_AbzTeilSumme::BaseDataToExchangeItem(Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) const {
  if (!Y_AbzTabEntry::BaseDataToExchangeItem(item, info)) return false;
  item.AddVersionEntry(2, LowerClassName());
  item.AddItem(L"mwst2key", GetMwstKurzBez(m_Mwst2Id));
  item.AddItem(L"mwst2keyid", m_Mwst2Id);  // reading goes by the short name, if there is one
  item.AddItem(L"mwst2prz", m_Mwst2Prz.GetValue());
  return true;
}

// A missing second key or rate is no error and leaves the field as it is, but a key that is
// present must be readable.
bool Y_AbzTeilSumme::BaseDataFromExchangeItem(const Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) {
  if (!Y_AbzTabEntry::BaseDataFromExchangeItem(item, info) || item.CheckVersionRange(LowerClassName(), 1, 2) < 1)
    return false;
  if (double satz = 0; YReadValue(item, L"mwst2prz", satz)) m_Mwst2Prz = satz;
  return !item.GetItem(L"mwst2key") || ReadMwstKey(item, L"mwst2key", m_Mwst2Id);
}
