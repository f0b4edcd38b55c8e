// What the kinds of entries of a bill of quantities have of their own.
#include "lumo/boq/YCategoryEntry.h"
#include "lumo/boq/YItemEntry.h"
#include "lumo/boq/YLvTab.h"
#include "lumo/boq/YMainItemEntry.h"
#include "lumo/boq/YMarkupItemEntry.h"
#include "lumo/boq/YSubItemEntry.h"
#include "platform/trade/YPreis.h"

// ---- Items and their parts

bool Y_ItemEntry::CopyFromMainItemEntry(const ILvTabEntry* entry) {
  // A null entry gives false and copies nothing.
  return entry && CopyBaseDataFrom(entry->GetMainItemEntry());
}
bool Y_SubItemEntry::CopyFromItemEntry(const ILvTabEntry* entry) {
  return entry && CopyBaseDataFrom(entry->GetItemEntry());
}
// A part goes over by itself only where no item above it takes it along. From its own row the loop
// climbs over neighbouring parts to the first entry that is none: with an item in row 3 and parts
// in rows 4 and 5, the part in row 5 passes row 4, meets the item and gives false. Under a main
// item, or where the rows run out, the answer is true.
bool Y_SubItemEntry::IsUebergebbar() const {
  if (!Y_LvTabEntry::IsUebergebbar()) return false;
  Y_ListPos pos;
  if (!GetLvTab() || !GetLvTab()->pFindKey(GetKid(), pos)) return true;  // not there yet
  const ILvTabEntry* kopf = this;
  for (int index = pos.GetIndex(); kopf && kopf->IsSubItemEntry();) kopf = GetLvTab()->pElement(--index);
  return !kopf || !kopf->IsItemEntry();
}
bool Y_MainItemEntry::CopyFromItemEntry(const ILvTabEntry* entry) {
  return entry && CopyBaseDataFrom(entry->GetItemEntry());
}

// The ids in m_teile are looked up at each call, in their stored order. An id that the table does
// not know, or that belongs to something other than a part, is left out, so the list can be
// shorter than m_teile. The entries stay the property of the table.
Y_LvTabEntryListe Y_MainItemEntry::GetTeile() const {
  Y_LvTabEntryListe teile;
  for (const Y_ID& kid : m_teile)
    if (ILvTabEntry* const teil = GetLvTab() ? GetLvTab()->pFindKey(kid) : nullptr; teil && teil->IsSubItemEntry())
      teile.AddTail(teil);
  return teile;
}

bool Y_MainItemEntry::IsVereinbar() const {
  const Y_LvTabEntryListe teile = GetTeile();
  // Equal counts prove that GetTeile dropped no id: with three ids and two parts found, the answer
  // is false.
  return GetLvTab() && GetPosState() && teile.Anzahl() == m_teile.Anzahl() &&
         !teile.pFind(&ILvTabEntry::IsErfasst, false);
}

bool Y_MainItemEntry::AktualisierePreisDaten() {
  // Without a table no part can be found, and the price would fall to zero. So it is left as it
  // stands.
  if (!GetLvTab()) return false;
  // Both sums start from zero, otherwise a second call would add the parts once more.
  m_preis.SetArtikelPreisToZeroValue();
  m_preis.SetPreisAnteileToZeroValue();
  for (const ILvTabEntry* const teil : GetTeile()) {
    // For a split price the shares are enough, since the computation below adds them up to the
    // unit price.
    if (m_preis.IsSplit()) m_preis.AddPreisAnteile(teil->GetArtikelPreis());
    else m_preis.AddArtikelPreis(teil->GetArtikelPreis());
  }
  return m_preis.AktualisierePreisDaten();
}
// Reading recomputes, so that a changed part shows up without any notice to the main item. A
// reference taken earlier sees the new figures too, as it is the same m_preis.
Y_LvTabEntryPreis& Y_MainItemEntry::GetArtikelPreis() {
  AktualisierePreisDaten();
  return m_preis;
}
const Y_LvTabEntryPreis& Y_MainItemEntry::GetArtikelPreis() const {
  return const_cast<Y_MainItemEntry*>(this)->GetArtikelPreis();
}

// The part's share of an amount is the difference of two rounded running sums. For 10.00 over
// three parts of equal price, in a currency of two places, the sums are 3.33, 6.67 and 10.00, so
// the shares are 3.33, 3.34 and 3.33 and lose no cent.
Y_Currency Y_MainItemEntry::GetAnteilVon(const ILvTabEntry& gefragter, const Y_Currency& preis,
                                         Y_LumoAnsicht ansicht) const {
  const Y_LvTabEntryListe teile = GetTeile();
  const Y_Currency einzelPreis = GetEinzelPreis(ansicht);
  // Where the unit price is zero, the parts count one each: with four of them, each takes a
  // quarter. Without parts the loop below does not run, so nothing is divided by zero.
  const double alle = einzelPreis.IsZero() ? teile.Anzahl() : einzelPreis.ToDouble();  // a lump sum for what has none
  const bool fuerEines = GetMenge().GetValue() == 0 && GetGesamtPreis(ansicht).IsZero();  // thousands may follow
  double bisher = 0;  // rounded by what all up to a part cost, the shares add up
  const auto berechne = [&] {
    const double betrag = preis.ToDouble() * bisher / alle;
    return fuerEines ? Y_Currency::FromDouble(betrag) : Y_Preis(betrag, GetLvTab()->GetWaehrung(ansicht)).GetValue();
  };
  for (const ILvTabEntry* const teil : teile) {
    const Y_Currency vorher = berechne();
    bisher += einzelPreis.IsZero() ? 1 : teil->GetEinzelPreis(ansicht).ToDouble();
    // Compared by id, so a copy of the part will do as well. What is no part of this item gets
    // zero.
    if (teil->GetKid() == gefragter.GetKid()) return berechne() - vorher;
  }
  return {};
}

// Only the id is kept, and it is not checked. An id appended twice would bring its part twice into
// GetTeile and into the price.
bool Y_MainItemEntry::AppendSubItem(const Y_ID& kid) {
  m_teile.AddTail(kid);
  return true;
}
bool Y_MainItemEntry::DeleteSubItem(const Y_ID& kid) {
  std::erase(m_teile, kid);
  return true;
}
bool Y_MainItemEntry::RemoveAllSubItemEintraege() {
  m_teile.RemoveAll();
  return true;
}

void Y_MainItemEntry::GibTeilenFreieMenge() {
  if (!m_menge.IsFreieMenge()) return;
  for (ILvTabEntry* const teil : GetTeile()) {
    if (teil->GetMenge() == GetMenge()) continue;
    // This assignment goes past the methods that tell the observer, so the part has to be marked
    // as changed by hand in the next line.
    teil->GetArtikelMenge() = m_menge;
    teil->SetDirty(CauseMenge);
  }
}

void Y_MainItemEntry::SetIdMwstKey(const Y_ID& kid) {
  // The old key comes back from the exchange. If it is the same, the parts are not touched, even
  // where one has another key.
  if (std::exchange(m_mwstKey, kid) == kid) return;
  for (ILvTabEntry* const teil : GetTeile()) teil->SetIdMwstKey(kid);
}
void Y_MainItemEntry::SetIdMwst2Key(const Y_ID& kid) {
  if (std::exchange(m_mwst2Key, kid) == kid) return;
  for (ILvTabEntry* const teil : GetTeile()) teil->SetIdMwst2Key(kid);
}

// ---- Category

bool Y_CategoryEntry::AddRefToPosition(const Y_ID& kid) {
  m_positionen.Add(kid);
  return true;
}
bool Y_CategoryEntry::RemoveRefToPosition(const Y_ID& kid) {
  m_positionen.Remove(kid);
  return true;
}
bool Y_CategoryEntry::GetPositionsListe(Y_Kid_Set& kids) const {
  kids = m_positionen;
  return true;
}

// The net sums of its positions become the price of the category, and SetArtikelPreis recomputes
// the total at once. The partner's sum counts only where the price has two currencies.
void Y_CategoryEntry::SetPositionsNettoSummen(const Y_NettoSummenListe& gp, const Y_NettoSummenListe& mandant) {
  m_gpSummen = gp;
  m_summen = mandant;
  m_preis.SetArtikelPreis(m_gpSummen.GetNettoSumme(), m_summen.GetNettoSumme());
}

// Both the archive and the exchange form come through here, after the base fields. The order
// belongs to the stored form.
void Y_CategoryEntry::Fields(Y_Fields& f) {
  f(L"refposidliste", m_positionen, f.Required | f.InClass);
  f(L"nettosummenliste", m_summen, f.Required | f.InSequence);
  f(L"gpnettosummenliste", m_gpSummen, f.Required | f.InSequence);
}
void Y_CategoryEntry::CopyEigeneDatenFrom(const ILvTabEntry& other) {
  // The other entry must be a category: the pointer is used without a test.
  const Y_CategoryEntry& category = *other.GetCategoryEntry();
  m_positionen = category.m_positionen;
  m_summen = category.m_summen;
  m_gpSummen = category.m_gpSummen;
}

// ---- Markup item

bool Y_MarkupItemEntry::AddRefToPosition(const Y_ID& kid) {
  m_positionen.Add(kid);
  return true;
}
bool Y_MarkupItemEntry::RemoveRefToPosition(const Y_ID& kid) {
  m_positionen.Remove(kid);
  return true;
}
bool Y_MarkupItemEntry::GetRefPosListe(Y_Kid_Set& kids) const {
  kids = m_positionen;
  return true;
}

// Here too the other entry must be of the same kind.
void Y_MarkupItemEntry::CopyEigeneDatenFrom(const ILvTabEntry& other) {
  m_positionen = other.GetMarkupItemEntry()->m_positionen;
}
