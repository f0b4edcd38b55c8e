/*
 * Puts one VAT key on the positions, partial sums and surcharges of a document and renews its
 * sums. The DoWork overloads fetch the tables of their kind of document; SwitchBeleg checks the
 * key, stores it in m_key and picks the Switch overload by the type of the table. The key must be
 * stored first, because the Switch methods and SwitchZuschlag read m_key. Positions go before sum
 * lines, and UpdatePositionsSummen runs last, only if both succeeded.
 */
#include "lumo/settlement/YBelegMwstWechsler.h"

#include "lumo/boq/YLeistungsVerzeichnis.h"
#include "lumo/boq/YLvTab.h"
#include "lumo/checkers/YMwstSettings.h"
#include "lumo/deductions/YAbzTab.h"
#include "lumo/deductions/YNeueAbzTeilSummenEntry.h"
#include "lumo/documents/YAbschlagsZahlung.h"
#include "lumo/entries/YAnyEntryVisitor.h"
#include "lumo/entries/YKonstruktionsVarEntry.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YPosNummer.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YZuAbschlagVorMwstEntry.h"

namespace {
// Sets the key on an entry and goes down into its children. At an entry without goods, or one
// taxed like its base, it stops with success, and the children there are not visited from here.
class KeySetzer final : public Y_AnyEntryVisitor {
  Y_CLASS(KeySetzer)
  KeySetzer(const Y_ID& key, Y_Error& error) : m_key(key), m_error(error) {}

 private:
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) override {
    if ((kind & WithoutGoods) || Y_KonstruktionsVarEntry::IsBesteuertWieBasis(entry)) return true;
    entry.SetMwst({});  // offset, it may have the key already, but would get back another when it is shown again
    entry.SetMwst(m_key);
    return VisitChildren(entry, m_error);
  }

  const Y_ID m_key;
  Y_Error& m_error;
};
}  // namespace

bool Y_BelegMwstWechsler::SwitchBeleg(auto* tabelle, Y_SumTab* sumTab, const Y_ID& mwstKey) {
  if (!tabelle || !sumTab) return false;
  // Under a key that is newer than the document, or under all keys, which surcharges may have, nothing would be taxed.
  if (!sumTab->GetMwstSettings() || !sumTab->GetMwstSettings()->SupportsMwstKey(mwstKey))
    return YFail(GetError(), L"ERF_ERR_CALCULATING_MWSTSATZ");
  m_key = mwstKey;
  Begin(tabelle->Anzahl() + sumTab->Anzahl());
  return Switch(*tabelle) && SwitchSummen(*sumTab, [&](ISumTabEntry& zeile) { return SwitchZuschlag(zeile); }) &&
         sumTab->UpdatePositionsSummen(tabelle, GetError());
}

bool Y_BelegMwstWechsler::DoWork(IBeleg* beleg, const Y_ID& mwstKey) {
  return beleg && SwitchBeleg(beleg->GetPositionsDaten(), beleg->GetSummenDaten(), mwstKey);
}
bool Y_BelegMwstWechsler::DoWork(Y_AbschlagsZahlung* beleg, const Y_ID& mwstKey) {
  return beleg && SwitchBeleg(beleg->GetAbschlagsZahlungsDaten(), beleg->GetSummenDaten(), mwstKey);
}
bool Y_BelegMwstWechsler::DoWork(Y_LeistungsVerzeichnis* beleg, const Y_ID& mwstKey) {
  return beleg && SwitchBeleg(beleg->GetLeistungsVerzeichnisDaten(), beleg->GetSummenDaten(), mwstKey);
}

bool Y_BelegMwstWechsler::Switch(Y_PosTab& posTab) {
  KeySetzer setzer(m_key, GetError());
  return SwitchAll(
      posTab, [](const IPosTabEntry& entry) { return entry.GetPosNbr().ToString(); },
      [&](IPosTabEntry& entry) { return entry.Visit(setzer); },
      [](const IPosTabEntry* entry) { return Y_LumoHelper::GetPosTabEntryIdentification(entry); });
}

bool Y_BelegMwstWechsler::Switch(Y_LvTab& lvTab) {
  // The lock must live until SwitchAll is done; as a local it ends after the return value has been
  // computed.
  const Y_LvTab::SummenSperre sperre(lvTab);  // at its end the sums of the categories get the key
  const auto wechsle = [&](ILvTabEntry& entry) {
    if (entry.SupportsPreise()) entry.SetIdMwstKey(m_key);
    return true;
  };
  return SwitchAll(
      lvTab, [](const ILvTabEntry& entry) { return entry.GetLvNbr().ToString(); }, wechsle,
      &Y_LumoHelper::GetLvTabEntryIdentification);
}

bool Y_BelegMwstWechsler::Switch(Y_AbzTab& abzTab) {
  const auto wechsle = [&](IAbzTabEntry& zeile) { return SwitchTeilSumme(zeile); };
  return SwitchAll(abzTab, std::mem_fn(&IAbzTabEntry::GetKurzBez), wechsle,
                   &Y_LumoHelper::GetAbzTabEntryIdentification) &&
         abzTab.AktualisiereSummen();
}

bool Y_BelegMwstWechsler::SwitchTeilSumme(IAbzTabEntry& zeile) const {
  Y_NeueAbzTeilSummenEntry* const summe = zeile.GetNeueAbzTeilSummenEntry();
  // A line without such a sum is no failure. IsDoppel goes back in as it is, so the call asks for
  // a new key and no other change.
  return !summe || summe->Besteuere(m_key, summe->IsDoppel());
}

// What is spread over all keys stays so, as each reduction before VAT is: also where it was refunded under those of an
// invoice.
bool Y_BelegMwstWechsler::SwitchZuschlag(ISumTabEntry& zeile) const {
  // Null for lines of another type; those that reach SetMwst below must derive from
  // Y_GebuchteZeile.
  auto* const gebucht = dynamic_cast<Y_GebuchteZeile*>(&zeile);
  const bool vorMwst = zeile.IsKundenRabattEntry() || zeile.IsWarenGruppenRabattEntry() || zeile.IsZuAbschlagEntry() ||
                       zeile.IsLieferartEntry();
  // Before VAT, a customer discount with IsAbschlag true keeps its keys, while the same line with
  // IsAbschlag false gets m_key. After VAT, IsAbschlag does not count, only whether the line holds
  // for all keys.
  if (vorMwst ? !zeile.IsAbschlag() : zeile.IsZuAbschlagNachMwstEntry() && !gebucht->GiltFuerAlleMwstKeys())
    gebucht->SetMwst(m_key);
  // Emptied also for reductions that kept their keys, and before UpdatePositionsSummen runs.
  if (auto* const abschlag = dynamic_cast<Y_ZuAbschlagVorMwstEntry*>(&zeile)) abschlag->SetBerechneteAnteile({});
  return true;
}
