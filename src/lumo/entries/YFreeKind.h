#pragma once
#include "lumo/entries/YArtikelPosition.h"

// What free articles and free accessories do alike: they begin as a sales article, often a template, and are the
// user's from then on, who types number, text and price. Base: the kind of article on their level.
template <class Base>
class Y_FreeKind : public Base {
 public:
  bool SupportsArtikelNrEdit() const override { return true; }
  bool SupportsNeuAuswertung() const override { return false; }
  bool SupportsVermassungsEdit() const override { return m_vorlage; }
  void SetLieferInfo(const Y_LieferInfo& info) { this->m_lieferInfo = info; }
  bool SetPreisBasis(const Y_LStringW& key) override { return this->SetPreisBasisInternTo(Y_AtArtikelPreisBasis(key)); }
  bool SetTextBasis(const Y_LStringW& key) override;  // refused

  bool CopyFromImportedPosTabEntry(const IPosTabEntry* other) override { return this->CopyImportedArtikel(other); }
  bool UpdateAuswertungsDaten(Y_ExchangeItemClass*, Y_ErrorLog&) override { return true; }
  bool UpdateZuordnungsDaten(Y_ExchangeItemClass* data, const Y_MultiState& zuordnungen, const Y_MultiState& optionen,
                             Y_ErrorLog& log) override;  // accounts, groups and codes; not what the user typed

 protected:
  using Base::Base;
  void CopyKindFrom(const IPosTabEntry& other) override;
  void ItemFields(Y_Fields& f) override;
  void FillRow(Y_EntryRow& row, Y_LumoAnsicht ansicht) const override;
  static void SkipOldTextDaten(Y_Archive& archive);  // at the end of the records of one early version

  // Discounts and price from master data. Only a template follows the setting of the document, and brings a text.
  bool InitPreisUndText(const Y_StammdatenLeser& leser, const Y_BelegEinstellung* einstellung,
                        Y_PosTabEntryTextManager&& manager);

  bool m_vorlage = false;
};

extern template class Y_FreeKind<Y_ArtikelPosition>;
extern template class Y_FreeKind<Y_ArtikelKind<Y_SubPositionEntry>>;
