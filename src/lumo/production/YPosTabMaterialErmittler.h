#pragma once
#include "lumo/production/YPosTabZaehlVisitor.h"
#include "platform/appfw/YMaterial.h"

// Collects the material that entries stand for. Technical entries bring their own lists; every other one is itself a
// material, at its purchase price. Each run adds to the ones before.
class Y_PosTabMaterialErmittler : public Y_PosTabZaehlVisitor {
  Y_CLASS(Y_PosTabMaterialErmittler)
  enum AT_MaterialMode {
    NurKalkuliertes = 0x10,  // an entry's own list counts only where its purchase price is made of it
    MitLieferTagen = 0x20,
    OhneKinder = 0x100
  };
  explicit Y_PosTabMaterialErmittler(int flags, IWorkerThread* thread = nullptr)
      : Y_PosTabZaehlVisitor(flags, thread) {}

  bool DoWork(IPosTabEntry* entry, const Y_MaterialCompareMode& mode);
  // The filter may be null.
  bool DoWork(Y_PosTab* posTab, const Y_PosTabEntryListe* filter, const Y_MaterialCompareMode& mode);
  bool DoWorkOnSingleObject(IPosTabEntry* entry);  // without the entries below it, from now on

  const Y_MaterialListe& GetMaterialListe() const { return m_material; }
  const Y_MaterialListe& GetMontageMaterialien() const { return m_montageMaterial; }
  Y_MaterialListe GetCompleteMaterialListe() const;  // both
  // The entry itself as the one thing to buy
  static std::unique_ptr<Y_Material> AlsMaterial(const IPosTabEntry& entry, double menge, Y_Currency preis,
                                                 const Y_AtMontageArt& art = Y_AtMontageArt::OhneMontage());
  // A technical article, which is described by the first record of its list, in the quantity of its entry
  static std::unique_ptr<Y_Material> AlsMaterial(const IPosTabEntry& entry, const Y_MaterialListe& liste);
  // Panes and panels keep their own records, a composite profile counts through its components, the rest is merged.
  static bool AddTo(Y_MaterialListe& liste, const Y_Material& material, int anzahl);

 protected:
  virtual bool AddEinzelMaterial(IPosTabEntry* entry, const Y_Material* material, int anzahl);
  bool Zaehle(IPosTabEntry& entry, int stueck) override;
  bool VisitsKinder() const override { return !IsModeSet(OhneKinder); }

  Y_MaterialListe m_material;

 private:
  void Begin(const Y_PosTabEntryListe* filter, const Y_MaterialCompareMode& mode);
  bool AddEntrySelbst(IPosTabEntry& entry, int anzahl);
  bool AddKonstruktionSelbst(IPositionEntry& konstruktion, int anzahl);
  bool AddKalkulierteZuschlaege(IPositionEntry& konstruktion, Y_Currency& preis);

  Y_MaterialListe m_montageMaterial;
};
