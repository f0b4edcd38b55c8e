#pragma once
#include "lumo/boq/YLvTabEntry.h"

// The head of an item that was split. Its unit price is the sum of those of its parts, whatever their quantities and
// discounts: only its own count.
class Y_MainItemEntry final : public Y_LvTabEntry {
  Y_LVTABENTRY(MainItemEntry)
  bool SupportsPreise() const override { return true; }
  bool SupportsMengen() const override { return true; }
  bool SupportsPosJoin() const override { return true; }
  bool IsVereinbar() const override;  // all parts are there, and nothing has been done with them
  const Y_LvTabEntryPreis& GetArtikelPreis() const override;  // summed at every call
  Y_LvTabEntryPreis& GetArtikelPreis() override;

  // A part's share of what the item costs
  Y_Currency GetAnteilVon(const ILvTabEntry& teil, const Y_Currency& preis, Y_LumoAnsicht ansicht) const;

  const Y_Kid_Array& GetSubItemIds() const { return m_teile; }
  Y_Kid_Array& GetSubItemIds() { return m_teile; }
  bool AppendSubItem(const Y_ID& kid);  // these three: true
  bool DeleteSubItem(const Y_ID& kid);
  bool RemoveAllSubItemEintraege();
  void GibTeilenFreieMenge();                   // that the bidder has given it: it is theirs as well
  void SetIdMwstKey(const Y_ID& kid) override;  // the parts follow
  void SetIdMwst2Key(const Y_ID& kid) override;
  bool CopyFromItemEntry(const ILvTabEntry* entry);                                          // false: of another kind
  bool SetEntryData(const Y_ExchangeItemClass&, const Y_MultiState&, Y_ErrorLog&) override;  // no tender has one

 private:
  Y_LvTabEntryListe GetTeile() const;  // those that the table has
  bool AktualisierePreisDaten();
  void Fields(Y_Fields& f) override { f(L"teilpositionsliste", m_teile, f.Required | f.InClass); }
  void CopyEigeneDatenFrom(const ILvTabEntry& other) override { m_teile = other.GetMainItemEntry()->m_teile; }

  Y_Kid_Array m_teile;
};
