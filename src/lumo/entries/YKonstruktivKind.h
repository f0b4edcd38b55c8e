#pragma once
#include "lumo/entries/YEntryKind.h"
#include "lumo/entries/YTechnikTeil.h"

// What constructions and attachments do alike: the technique module builds both of materials and times.
template <class Base>
class Y_KonstruktivKind : public Y_EntryKind<Base>, public Y_KonstruktivTeil {
 public:
  bool IsTechnikEntry() const override { return true; }
  bool SupportsNeuAuswertung() const override { return true; }
  const Y_ArchiveRef& GetAddTMData() const { return this->m_textDaten.GetArchive(); }  // the texts of its type

  // The price. A change that is refused is reported.
  bool SetPreisBasis(const Y_LStringW& key) override;
  bool ChangeAuswertungToKalkulation() override;
  std::unique_ptr<Y_PosTabEntryVglKalkPreis> CreateVglKalkPreisBearbeiter(Y_LumoAnsicht ansicht, int level) override;
  bool ApplyKalkSchema(const Y_KalkSchema& schema, const Y_ObjektKalkulationSettings& objekt,
                       const Y_OptimierteKalkulationSettings& optimiert) override;
  bool ApplyKalkSchema(const Y_KalkSchema& schema, const Y_ObjektKalkulationSettings& objekt) override;
  bool ApplyKalkSchema(const Y_KalkSchema& schema) override;
  bool ApplyRabattSchema(const Y_Rabattschema& schema, bool force) override;

 protected:
  using Owner = typename Y_EntryKind<Base>::Owner;
  explicit Y_KonstruktivKind(Owner* owner);
  Y_KonstruktivKind(const Y_ID& kid, Owner* owner);

  void CopyKindFrom(const IPosTabEntry& other) override;
  std::unique_ptr<Y_PosTabEntryTextManager> CreateTextManager() const override;
  bool BaseDataToFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item,
                                Y_FieldContainerInfo* info) const override;

  // The texts of its type, from which the long text is made. They are moved out of the data; a missing one is a
  // warning.
  Y_ExchangeItem* GetTextBasisData() const { return this->m_textDaten.Get(); }
  bool StoreTextBasisData(Y_ExchangeItem* data);
  void UpdateTextBasisData(Y_ExchangeItem* data);  // that of the price table alone

  // Steps on the module's data
  bool InitPreiseUndTexte(const Leser& leser);
  bool RenewPreiseUndTexte(const Leser& leser, const Y_TechnikAuswertArt& art, AT_Preise preise, const X_Bool& texte);
  bool RenewPreisZuordnung(const Leser& leser, const Y_MultiState& zuordnungen);  // with discount and texts

  // Pieces of the exchange item
  void KonstruktivWerteToItem(Y_ExchangeItemClass& item) const;
  bool KonstruktivTeileToItem(Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) const;
  // In older items the id of the type stands as "id", and the kind of evaluation as a key.
  bool KonstruktivFromItem(const Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info, bool alteId, bool alteArt);
};

extern template class Y_KonstruktivKind<Y_PositionEntry>;
extern template class Y_KonstruktivKind<Y_PosExtensionEntry>;

// For all that calculate from a material list: by the scheme and the special prices of a building project, and with
// the waste that the cutting optimisation found. False: reported.
bool YKalkuliere(IPosTabEntry& entry, Y_PosTabEntryPreisManager& manager, const Y_KalkSchema& schema,
                 const Y_ObjektKalkulationSettings& objekt);
bool YOptimiereMaterial(IPosTabEntry& entry, Y_MaterialListe& material,
                        const Y_OptimierteKalkulationSettings& optimiert);
