#pragma once
#include "lumo/entries/YArtikelEntry.h"
#include "lumo/entries/YStammdatenLeser.h"
#include "lumo/entries/YTechnikTeil.h"
#include "lumo/subentries/YStueckListEntry.h"
#include "lumo/subentries/YZubehoerEntry.h"

// A sales article that a technique module has configured, on any of the three levels. Base: the plain kind of the
// level. Only a position can have a record in the module and errors from it.
template <class Base>
class Y_TechnikArtikelKind : public Base, public Y_TechnikTeil {
 public:
  bool IsTechnikEntry() const override { return true; }
  bool SupportsGewichtsEdit() const override { return false; }
  bool ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) const override;
  bool FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) override;
  bool CopyFromImportedPosTabEntry(const IPosTabEntry* other) override;

  // The price
  Y_ObjKalkKey GetObjKalkKey(int version) const override;  // by its first material
  bool ChangeAuswertungToKalkulation() override;
  std::unique_ptr<Y_PosTabEntryVglKalkPreis> CreateVglKalkPreisBearbeiter(Y_LumoAnsicht ansicht, int level) override;

  // From the module's answers. A null flag leaves price or text alone; false keeps the sales price, and makes the text
  // a hand-entered one.
  bool UpdateKonstruktionsDaten(X_Bool preise, X_Bool texte, X_Bool, Y_ExchangeItemClass* data, Y_ErrorLog& log);
  bool UpdateAuswertungsDaten(Y_ExchangeItemClass* data, Y_ErrorLog& log) override;
  bool UpdateZuordnungsDaten(Y_ExchangeItemClass* data, const Y_MultiState& zuordnungen, const Y_MultiState& optionen,
                             Y_ErrorLog& log) override;

 protected:
  using Owner = typename Base::Owner;
  explicit Y_TechnikArtikelKind(Owner* owner);          // for a record or a copy, which fills it
  Y_TechnikArtikelKind(const Y_ID& kid, Owner* owner);  // new and empty

  void CopyKindFrom(const IPosTabEntry& other) override;
  void ArchiveFields(Y_Fields& f, Y_Archive& archive) override;

  // Steps on the module's data
  bool ReadModul(const Leser& leser);                 // keys, description and kind of evaluation
  bool ReadGeliefertesMaterial(const Leser& leser) {  // none may be left out, but not what is announced
    bool angekuendigt = false;
    leser.Read(L"with_materialliste", angekuendigt);
    return ReadMaterial(leser, angekuendigt || leser.Data().GetItem(L"materialliste"));
  }
  bool ReadTechnikError(const Leser& leser);
  bool ReadServiceArtikelNr(const Leser& leser);  // true: without one, the old number stays
  bool FillZubehoer(Y_ExchangeItemClass& data, Y_ErrorLog& log)
    requires(!std::same_as<Base, Y_ArtikelEntry>);

 private:
  static constexpr bool s_isPosition = std::same_as<Base, Y_ArtikelEntry>;
  static constexpr int s_itemVersion = s_isPosition ? 3 : 2;
  bool Renew(const Leser& leser, AT_Preise preise, const X_Bool& texte);
};

extern template class Y_TechnikArtikelKind<Y_ArtikelEntry>;
extern template class Y_TechnikArtikelKind<Y_ZubehoerEntry>;
extern template class Y_TechnikArtikelKind<Y_StueckListEntry>;
