/*
 * Describes the materials of a calculation, stores them field by field and keeps them in a list
 * that joins equal ones. AddMerged scales an incoming material, looks for a partner with CanMerge
 * and either adds it to that one with Merge or sorts it in. Sort strings, keys and CanMerge all
 * depend on a version: from 3 on, text and finish tell materials apart as well. The list is
 * ordered by kind and then by sort string, and the search for a partner relies on that order.
 */
#include "platform/appfw/YMaterial.h"

#include <cmath>
#include <ranges>
#include <typeinfo>

#include "platform/appfw/YRecordListe.h"

namespace {
constexpr auto& Kinds =
    y_recordKinds<Y_Material, Y_MaterialHolz, Y_MaterialKantel, Y_MaterialAnstrich, Y_MaterialSonstiges,
                  Y_MaterialProfil, Y_MaterialAluProfil, Y_MaterialGlas, Y_MaterialFuellung, Y_MaterialBeschlag,
                  Y_MaterialBeschichtung, Y_MaterialZubehoer>;
}  // namespace

void Y_ObjKalkKey::Fields(Y_Fields& f) {
  f.Version(L"Y_ObjKalkKey", 1);
  f(L"artikelnr", m_artikelNr);
  f(L"key", m_key);
}
std::strong_ordering Y_ObjKalkKey::operator<=>(const Y_ObjKalkKey& other) const {
  const std::strong_ordering artikel = m_artikelNr <=> other.m_artikelNr;
  return artikel != 0 ? artikel : m_key <=> other.m_key;
}

// ---- Materials

void Y_Material::Fields(Y_Fields& f) {
  f.Version(L"Y_Material", 1);
  f(L"key", m_Key);
  f(L"text", m_Text);
  f(L"menge", m_Menge);
  f(L"preis", m_Preis);
  f(L"verschnittsatz", m_Verschnittsatz);
  f(L"montageart", m_MontageArt);
  f(L"technik", m_Technik);
  f(L"liefertage", m_LieferTage);
  f(L"optimiert", m_optimiert);
}
void Y_MaterialPrfBase::Fields(Y_Fields& f) {
  Y_Material::Fields(f);
  f.Version(L"Y_MaterialPrfBase", 1);
  f(L"ausfuehrungkey", m_AusfuehrungKey);
  f(L"ausfuehrungtext", m_AusfuehrungText);
  f(L"dichtungsvariante", m_DichtungsVariante);
  f(L"bedarfslaengen", m_BedarfsLaengen);
  f(L"bestelllaengen", m_BestellLaengen);
}
void Y_MaterialFuellBase::Fields(Y_Fields& f) {
  Y_Material::Fields(f);
  f.Version(L"Y_MaterialFuellBase", 1);
  f(L"breite", m_Breite);
  f(L"hoehe", m_Hoehe);
  f(L"sprossenfelder", m_SprossenFelder);
  f(L"modellzuschlag", m_ModellZuschlag);
  f(L"glaszuschlag", m_GlasZuschlag);
  f(L"skizze", m_Skizze);
  f(L"glasart", m_GlasArt);
  f(L"glastext1", m_GlasText1);
  f(L"glastext2", m_GlasText2);
}
void Y_MaterialKantel::Fields(Y_Fields& f) {
  Y_Material::Fields(f);
  f.Version(L"Y_MaterialKantel", 1);
  f(L"raster", m_Raster);
}
void Y_MaterialAluProfil::Fields(Y_Fields& f) {
  Y_MaterialPrfBase::Fields(f);
  f.Version(L"Y_MaterialAluProfil", 1);
  f(L"komponenten", m_Komponenten);
}

// The waste is a percentage on top: price 10, quantity 3 and waste 5 give 10 * 3 * 1.05 = 31.5.
// The sum is worked out in double and converted back once, at the end.
Y_Currency Y_Material::GetMaterialGesamtPreis() const {
  return Y_Currency::FromDouble(m_Preis.ToDouble() * m_Menge * (1.0 + m_Verschnittsatz / 100.0));
}

Y_ObjKalkKey Y_Material::GetObjKalkKey(int version) const {
  return version >= 3 ? GetOptKalkKey(version) : Y_ObjKalkKey(LowerClassName() + L"|" + m_Key);
}
// Unlike GetObjKalkKey, this tells the finishes of a profile apart below version 3 too. For a
// profile with key P1, text T and finish W, version 2 gives "class|P1|W" here and "class|P1"
// there; version 3 gives "class|P1|T|W" in both.
Y_ObjKalkKey Y_Material::GetOptKalkKey(int version) const {
  const auto* profil = dynamic_cast<const Y_MaterialPrfBase*>(this);
  Y_LStringW key = LowerClassName() + L"|" + m_Key;
  if (version >= 3) key += L"|" + m_Text;
  if (profil) key += L"|" + profil->GetAusfuehrungKey();
  return Y_ObjKalkKey(key);
}
Y_LStringW Y_Material::GetSortString(int version) const {
  const auto* profil = version >= 3 ? dynamic_cast<const Y_MaterialPrfBase*>(this) : nullptr;
  const Y_LStringW text = m_Key + L" " + m_Text;
  return profil && !profil->GetAusfuehrungKey().IsEmpty() ? text + L" " + profil->GetAusfuehrungKey() : text;
}

bool Y_Material::IsOptimierbar() const {
  const auto* profil = dynamic_cast<const Y_MaterialPrfBase*>(this);
  return profil && !profil->GetBedarfsLaengen().IsEmpty();
}
void Y_Material::SetOptimierung(double verschnittsatz) {
  m_Verschnittsatz = verschnittsatz;
  m_optimiert = true;
}

void Y_Material::Multiply(double factor) { m_Menge *= factor; }
// The lengths are single pieces, so a whole factor repeats them: 3 turns two lengths into six.
// Zero clears them, and a negative factor flips their signs first, so -2 gives four negative ones.
// A fraction such as 1.5 changes the quantity but not the number of pieces.
void Y_MaterialPrfBase::Multiply(double factor) {
  Y_Material::Multiply(factor);
  const double times = std::abs(factor);
  if (times == 0.0) m_BedarfsLaengen.clear();
  if (factor < 0.0)
    for (double& length : m_BedarfsLaengen) length = -length;
  if (times <= 1.0 || times != std::floor(times)) return;
  // A copy is needed: inserting a vector's own range into itself is not allowed, and the list
  // would double at each round.
  const Y_Real_Array<> once = m_BedarfsLaengen;
  for (int i = 1; i < int(times); ++i) m_BedarfsLaengen.insert(m_BedarfsLaengen.end(), once.begin(), once.end());
}
void Y_MaterialAluProfil::Multiply(double factor) {
  Y_MaterialPrfBase::Multiply(factor);
  for (Y_Material* komponente : m_Komponenten) komponente->Multiply(factor);
}

// The exact type is compared first. The derived versions call this before their static_cast of the
// other material, so the order of their conditions must stay.
bool Y_Material::CanMerge(const Y_Material& other, int version) const {
  return typeid(*this) == typeid(other) && m_Key == other.m_Key && (version < 3 || m_Text == other.m_Text) &&
         m_Preis == other.m_Preis && m_MontageArt == other.m_MontageArt && m_Verschnittsatz == other.m_Verschnittsatz;
}
bool Y_MaterialPrfBase::CanMerge(const Y_Material& other, int version) const {
  return Y_Material::CanMerge(other, version) &&
         (version < 3 || m_AusfuehrungKey == static_cast<const Y_MaterialPrfBase&>(other).m_AusfuehrungKey);
}
bool Y_MaterialAluProfil::CanMerge(const Y_Material& other, int version) const {
  return m_Komponenten.IsEmpty() && Y_MaterialPrfBase::CanMerge(other, version) &&
         static_cast<const Y_MaterialAluProfil&>(other).m_Komponenten.IsEmpty();
}
void Y_Material::Merge(const Y_Material& other) {
  m_Menge += other.m_Menge;
  m_LieferTage = std::max(m_LieferTage, other.m_LieferTage);
}
// Call it only after CanMerge has agreed, because the cast is not checked. Needed lengths are
// appended with duplicates, as each is a piece to cut; order lengths are kept once, so 6.0 joined
// with 6.0 stays one entry.
void Y_MaterialPrfBase::Merge(const Y_Material& other) {
  Y_Material::Merge(other);
  const auto& profil = static_cast<const Y_MaterialPrfBase&>(other);
  m_BedarfsLaengen.insert(m_BedarfsLaengen.end(), profil.m_BedarfsLaengen.begin(), profil.m_BedarfsLaengen.end());
  for (const double laenge : profil.m_BestellLaengen) m_BestellLaengen.AddIfNew(laenge);
}

#define Y_MATERIAL_TEST_BODY(Kind, View) \
  bool Y_Material::IsMaterial##Kind() const { return typeid(*this) == typeid(Y_Material##Kind); } \
  const View* Y_Material::GetMaterial##Kind() const { \
    return IsMaterial##Kind() ? static_cast<const View*>(this) : nullptr; \
  }
Y_MATERIAL_KINDS(Y_MATERIAL_TEST_BODY)
const Y_MaterialFuellBase* Y_Material::GetMaterialFuellBase() const {
  return dynamic_cast<const Y_MaterialFuellBase*>(this);
}
// The kind is the position in Y_MATERIAL_KINDS, so reordering that list reorders the materials. A
// type not listed there gets the number of kinds and sorts last.
int Y_Material::GetSortKind() const {
  int kind = 0;
#define Y_MATERIAL_COUNT(Kind, View) if (IsMaterial##Kind()) return kind; ++kind;
  Y_MATERIAL_KINDS(Y_MATERIAL_COUNT)
  return kind;
}

Y_MaterialListe Y_MaterialAluProfil::GetAsMaterialListe() const {
  if (!m_Komponenten.IsEmpty()) return m_Komponenten;
  Y_MaterialListe list;
  list.AddTail(CreateCopy());
  return list;
}

// ---- The list

bool Y_MaterialListe::AddMerged(std::unique_ptr<Y_Material> material, int count) {
  if (!material) return false;
  material->Multiply(count);
  // In a list that is sorted as these two keep it, those that it may join stand together: there may be thousands.
  const int version = m_CompareMode.GetVersion(), kind = material->GetSortKind();
  // Below version 3 the text may differ between partners, so only the key and the blank behind it
  // are searched for; the blank keeps key "A1" from matching "A10". From version 3 on, the whole
  // sort string is the start to look for.
  const Y_LStringW begin = version >= 3 ? material->GetSortString(version) : material->GetKey() + L" ";
  const auto isBefore = [&](int index) {
    const int ownKind = pElement(index)->GetSortKind();
    return ownKind < kind || (ownKind == kind && pElement(index)->GetSortString(version) < begin);
  };
  const auto all = std::views::iota(0, Anzahl());
  // The binary search finds the first candidate and the loop stops at the first entry of another
  // kind or beginning. This holds only while the list is in the order AddSorted gives it under the
  // same version.
  for (const int index : std::ranges::subrange(std::ranges::partition_point(all, isBefore), all.end())) {
    Y_Material* const own = pElement(index);
    if (own->GetSortKind() != kind || !std::wstring_view(own->GetSortString(version)).starts_with(begin)) break;
    // Neighbours with the same beginning may still differ, in price for instance, so the search
    // goes on. Merge leaves key, text and finish alone, so the entry keeps its place in the order.
    if (!own->CanMerge(*material, version)) continue;
    own->Merge(*material);
    return true;
  }
  AddSorted(std::move(material));
  return true;
}
void Y_MaterialListe::AddSorted(std::unique_ptr<Y_Material> material) {
  const int version = m_CompareMode.GetVersion();
  Y_PtrArray::AddSorted(std::move(material), [version](const Y_Material& own) {
    return std::pair(own.GetSortKind(), own.GetSortString(version));
  });
}

#define Y_MATERIAL_CONTAINS_BODY(Kind, View) \
  bool Y_MaterialListe::ContainsMaterial##Kind() const { \
    return std::ranges::any_of(*this, [](const Y_Material* own) { return own->IsMaterial##Kind(); }); \
  }
Y_MATERIAL_KINDS(Y_MATERIAL_CONTAINS_BODY)

bool Y_MaterialListe::RequiresOptimierung() const {
  return std::ranges::any_of(*this, [](const Y_Material* own) { return own->IsOptimierbar(); });
}
bool Y_MaterialListe::ContainsOptimierung() const {
  return std::ranges::any_of(*this, [](const Y_Material* own) { return own->IsOptimiert(); });
}
// Materials that need no optimisation do not count, so an empty list gives true.
bool Y_MaterialListe::AreRequiredOptimiert() const {
  return std::ranges::all_of(*this, [](const Y_Material* own) { return own->IsOptimiert() || !own->IsOptimierbar(); });
}

void Y_MaterialListe::StoreToArchive(Y_Archive& archive, Y_ArchiveInfo*) const { YStoreRecords(*this, archive); }
void Y_MaterialListe::LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo*) {
  YLoadRecords<Y_Material>(*this, Kinds, archive);
}
bool Y_MaterialListe::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  return YRecordsToItem(*this, item, info);
}
bool Y_MaterialListe::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) {
  return YRecordsFromItem<Y_Material>(*this, Kinds, item, info);
}
