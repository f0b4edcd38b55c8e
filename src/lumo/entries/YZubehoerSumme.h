#pragma once
#include "lumo/entries/YEntryKind.h"
#include "lumo/entries/YEntrySteps.h"
#include "lumo/entries/YSummenBezug.h"
#include "lumo/prices/YPosTabEntryPreis.h"

// What the sum of accessories and the sum of the lines of their parts lists do alike: they list what they sum, and
// have no measures, weight or purchase price basis of their own. Base: the article kind of the sum's level.
template <class Base>
class Y_ZubehoerSumme : public Base {
 public:
  bool SupportsGewichtsEdit() const override { return false; }
  bool SupportsVermassungsEdit() const override { return false; }
  Y_SummenBezug& GetBezug() { return m_bezug; }

  virtual bool AktualisiereMengen() = 0;
  virtual void HoleMengenNach() {
    if (m_bezug.IsVeraltet(this->GetPosTab())) AktualisiereMengen();
  }
  std::unique_ptr<Y_PosTabEntryPreis> CreatePreisBearbeiter(Y_LumoAnsicht ansicht, int level) override {
    HoleMengenNach();
    return Base::CreatePreisBearbeiter(ansicht, level);
  }

  void MapIds(const IPosTabEntry::IdMapping& map) override {
    Base::MapIds(map);
    m_bezug.Map(map);
  }
  bool ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) const override {
    return Base::ToExchangeItem(item, info) && m_bezug.ToItem(item, L"refposidliste");
  }
  bool FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) override {
    return m_bezug.FromItem(item, L"refposidliste") && Base::FromExchangeItem(item, info);
  }

 protected:
  using Base::Base;
  unsigned GetModes() const override { return ModeAlle & ~ModeEkPreis; }
  void CopyKindFrom(const IPosTabEntry& other) override {
    Base::CopyKindFrom(other);
    if (!Y_EntrySteps::IsInTabelle(*this))  // else a copy may be older than what has joined or left since
      m_bezug = static_cast<const Y_ZubehoerSumme&>(other).m_bezug;
  }

  // Each false without an entry; the first also when it is listed already
  bool AddRef(const IPosTabEntry* entry) { return entry && m_bezug.AddIfNew(entry->GetKid()); }
  bool RemoveRef(const IPosTabEntry* entry) {
    if (entry) m_bezug.Remove(entry->GetKid());
    return entry != nullptr;
  }

  template <class Kind>
  bool AddUp() {
    bool ok = false, neueNummern = false;
    this->RenewMenge([&] { ok = m_bezug.AddUp<Kind>(*this, neueNummern); });
    if (neueNummern) this->m_dirty.SetState(IPosTabEntry::DirtyText);
    return ok;
  }

  // The record of the kind; what it has of its own stands before the list.
  void SummenFields(Y_Fields& f, auto&... eigene) {
    const int version = f.Version(this->ClassName(), 4);
    f({}, this->m_artikelId);
    f({}, this->m_basisArtikelNr, 3);
    f({}, this->m_stangenLaenge, 2);
    this->MontageArtField(f, version, 4);
    this->m_textDaten.Field(f, {});
    (f({}, eigene), ...);
    f({}, static_cast<Y_Kid_Array&>(m_bezug));
  }

  Y_SummenBezug m_bezug;
};
