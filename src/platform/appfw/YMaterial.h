#pragma once
#include "platform/appfw/YAtMontageArt.h"
#include "platform/appfw/YPictureHolder.h"
#include "platform/core/YCurrency.h"
#include "platform/core/YID.h"
#include "platform/core/YObjArray.h"
#include "platform/core/YPtrArray.h"
#include "platform/core/YRecord.h"
#include "platform/fwd.h"

class Y_ObjKalkKey : public Y_Record {  // key of an adjustment in the object calculation settings
  Y_RECORD(Y_ObjKalkKey)
  Y_ObjKalkKey() = default;
  explicit Y_ObjKalkKey(const Y_LStringW& key) : m_key(key) {}
  Y_ObjKalkKey(const Y_LStringW& artikelNr, const Y_LStringW& key) : m_artikelNr(artikelNr), m_key(key) {}
  const Y_LStringW& GetArtikelNr() const { return m_artikelNr; }
  const Y_LStringW& GetKey() const { return m_key; }
  bool IsEmpty() const { return m_artikelNr.IsEmpty() && m_key.IsEmpty(); }
  std::strong_ordering operator<=>(const Y_ObjKalkKey& other) const;
  bool operator==(const Y_ObjKalkKey& other) const { return *this <=> other == 0; }

 private:
  Y_LStringW m_artikelNr, m_key;
};
struct Y_MaterialCompareMode {
  int value = 0;  // bit 0x2: keys of version 3, else of version 2
  int GetVersion() const { return value & 0x2 ? 3 : 2; }
};

// The kinds in sort order, each with the class that GetMaterial… answers.
#define Y_MATERIAL_KINDS(K) \
  K(Holz, Y_MaterialHolz)        K(Kantel, Y_MaterialKantel)             K(Anstrich, Y_MaterialAnstrich) \
  K(Sonstiges, Y_MaterialSonstiges) K(Profil, Y_MaterialPrfBase)         K(AluProfil, Y_MaterialAluProfil) \
  K(Glas, Y_MaterialFuellBase)   K(Fuellung, Y_MaterialFuellBase)        K(Beschlag, Y_MaterialBeschlag) \
  K(Beschichtung, Y_MaterialBeschichtung) K(Zubehoer, Y_MaterialZubehoer)
#define Y_MATERIAL_TEST(Kind, View) /* null for another kind */ \
  bool IsMaterial##Kind() const; \
  const View* GetMaterial##Kind() const;
#define Y_MATERIAL_CONTAINS(Kind, View) bool ContainsMaterial##Kind() const;

// A material that a position needs, with its quantity and price. Its class is its kind.
class Y_Material : public Y_Record {
  Y_RECORD(Y_Material)
  Y_Material() { m_LieferTage = -1; }
  Y_FIELD(Y_LStringW, Key)
  Y_FIELD(Y_LStringW, Text)
  Y_FIELD(double, Menge)
  Y_FIELD(Y_Currency, Preis)       // price per unit
  Y_FIELD(double, Verschnittsatz)  // waste in percent of the quantity
  Y_FIELD(Y_AtMontageArt, MontageArt)
  Y_FLAG(Is, Technik)
  Y_FIELD(int, LieferTage)  // -1: unknown
  bool IsMontageMaterial() const { return IsMontageMaterial(m_MontageArt); }
  static bool IsMontageMaterial(const Y_AtMontageArt& art) { return art.IsEigenmontage() || art.IsFremdmontage(); }
  virtual void Multiply(double factor);           // the quantity; a whole factor repeats the pieces to cut
  Y_Currency GetMaterialGesamtPreis() const;      // price x quantity x (1 + waste / 100)
  Y_ObjKalkKey GetObjKalkKey(int version) const;  // class and key, from version 3 also text and finish
  Y_ObjKalkKey GetOptKalkKey(int version) const;  // always with the finish
  Y_LStringW GetSortString(int version) const;    // within its kind; also shown to users
  int GetSortKind() const;                        // place of the kind in Y_MATERIAL_KINDS
  bool IsOptimierbar() const;                     // a profile with pieces to cut
  bool IsOptimiert() const { return m_optimiert; }
  void SetOptimierung(double verschnittsatz);
  virtual bool CanMerge(const Y_Material& other, int version) const;  // one row for both, as prices are typed by key
  virtual void Merge(const Y_Material& other);
  virtual std::unique_ptr<Y_Material> CreateCopy() const = 0;
  Y_MATERIAL_KINDS(Y_MATERIAL_TEST)
  const Y_MaterialFuellBase* GetMaterialFuellBase() const;  // glass and infill
 private:
  bool m_optimiert = false;
};
inline std::unique_ptr<Y_Material> pCreateElementCopy(const Y_Material& material) { return material.CreateCopy(); }

class Y_MaterialPrfBase : public Y_Material {  // profiles
  Y_RECORD(Y_MaterialPrfBase)
  Y_FIELD(Y_LStringW, AusfuehrungKey)
  Y_FIELD(Y_LStringW, AusfuehrungText)
  Y_FIELD(Y_LStringW, DichtungsVariante)
  Y_FIELD(Y_Real_Array<>, BedarfsLaengen)  // pieces to cut; a negative one takes away another's
  Y_FIELD(Y_Real_Array<>, BestellLaengen)  // stock bars
  void Multiply(double factor) override;
  bool CanMerge(const Y_Material& other, int version) const override;
  void Merge(const Y_Material& other) override;
};
class Y_MaterialFuellBase : public Y_Material {  // panes and panels
  Y_RECORD(Y_MaterialFuellBase)
  Y_FIELD(double, Breite)
  Y_FIELD(double, Hoehe)
  Y_FIELD(int, SprossenFelder)
  Y_FIELD(double, ModellZuschlag)
  Y_FIELD(double, GlasZuschlag)
  Y_FIELD(Y_PictureHolder, Skizze)
  Y_FIELD(Y_LStringW, GlasArt)
  Y_FIELD(Y_LStringW, GlasText1)
  Y_FIELD(Y_LStringW, GlasText2)
};

#define Y_MATERIAL(Name) \
  Y_CLASS(Name) \
  std::unique_ptr<Y_Material> CreateCopy() const override { return std::make_unique<Name>(*this); }
class Y_MaterialHolz : public Y_Material {
  Y_MATERIAL(Y_MaterialHolz)
};
class Y_MaterialAnstrich : public Y_Material {
  Y_MATERIAL(Y_MaterialAnstrich)
};
class Y_MaterialSonstiges : public Y_Material {
  Y_MATERIAL(Y_MaterialSonstiges)
};
class Y_MaterialBeschlag : public Y_Material {
  Y_MATERIAL(Y_MaterialBeschlag)
};
class Y_MaterialBeschichtung : public Y_Material {
  Y_MATERIAL(Y_MaterialBeschichtung)
};
class Y_MaterialZubehoer : public Y_Material {
  Y_MATERIAL(Y_MaterialZubehoer)
};
class Y_MaterialKantel : public Y_Material {
  Y_MATERIAL(Y_MaterialKantel)
  Y_FIELD(double, Raster)
 protected:
  void Fields(Y_Fields& f) override;
};
class Y_MaterialProfil : public Y_MaterialPrfBase {
  Y_MATERIAL(Y_MaterialProfil)
};
class Y_MaterialGlas : public Y_MaterialFuellBase {
  Y_MATERIAL(Y_MaterialGlas)
};
class Y_MaterialFuellung : public Y_MaterialFuellBase {
  Y_MATERIAL(Y_MaterialFuellung)
};

class Y_MaterialListe : public Y_PtrArray<Y_Material> {  // its item: one class item per material, named by its class
 public:
  Y_FIELD(Y_MaterialCompareMode, CompareMode)                       // not stored
  bool AddMerged(std::unique_ptr<Y_Material> material, int count);  // false: no material
  void AddSorted(std::unique_ptr<Y_Material> material);  // keeps its own record, as panes with their sizes need
  Y_MATERIAL_KINDS(Y_MATERIAL_CONTAINS)
  bool RequiresOptimierung() const;   // some material can be optimised
  bool ContainsOptimierung() const;   // some material is optimised
  bool AreRequiredOptimiert() const;  // every material that can be is
  Y_ARCHIVE_OPS
  Y_EXCHANGE_OPS
};

class Y_MaterialAluProfil : public Y_MaterialPrfBase {  // made of components, which count in its place
  Y_MATERIAL(Y_MaterialAluProfil)
  Y_MaterialListe GetAsMaterialListe() const;  // its components; without any the profile itself
  Y_FIELD(Y_MaterialListe, Komponenten)
  void Multiply(double factor) override;
  bool CanMerge(const Y_Material& other, int version) const override;

 protected:
  void Fields(Y_Fields& f) override;
};
