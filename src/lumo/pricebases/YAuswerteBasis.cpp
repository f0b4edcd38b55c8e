/*
 * Supplies what the price evaluations of an entry share: creating them by class name, handing
 * their amounts to price bases, storing them and taking in imported prices. A table indexed by the
 * kind decides what each can do. The five loading methods run through one routine, which first
 * lets the kind refresh itself for the purpose and then fills the outputs that were asked for; the
 * kinds plug in through virtual methods. Below this common part stand two families, one with
 * prices for the whole entry and one that sums over materials, and both can be turned into the
 * surcharge against another evaluation.
 */
#include "lumo/pricebases/YAuswerteBasis.h"

#include "lumo/postab/IPosTabEntry.h"
#include "lumo/pricebases/YFremdAuswertung.h"
#include "lumo/pricebases/YMaterialUndZeitenAuswertung.h"
#include "lumo/pricebases/YPreisAusEinzelPreisAuswertung.h"
#include "lumo/pricebases/YPreisAusPreisTabellenAuswertung.h"
#include "lumo/pricebases/YXTechnikAuswertung.h"
#include "platform/appfw/YMaterial.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/calc/YDBPreisBerechner.h"
#include "platform/core/YRowFactory.h"
#include "platform/trade/YPreis.h"
#include "platform/trade/YWaehrung.h"

struct Y_AuswerteBasis::Merkmale {
  bool editable;  // at first
  bool lPreis;
  bool montage;                           // whether all of it is installation can be toggled
  bool zuschlaege, vermassung, material;  // what the prices depend on; with materials go the times
  // StoreToArchive writes this number ahead of the fields, and Fields goes by the number of the
  // record being read. A kind that gets a new archived field therefore needs a higher number here.
  int version;                            // of the archive record
};
const Y_AuswerteBasis::Merkmale& Y_AuswerteBasis::GetMerkmale() const {
  // The index is the numeric value of Art, so the rows must stand in the order of that enum and
  // the columns in the order of the struct's members. A new kind needs its row at the same
  // position, or the lookup reads the wrong row or runs past the end.
  static constexpr Merkmale merkmale[] = {// edit  list   install surch. dimens. material, record
                                          {true, true, true, false, false, false, 5},      // EinzelPreis
                                          {true, true, true, false, true, false, 8},       // PreisTabelle
                                          {false, false, true, false, false, true, 5},     // MaterialUndZeiten
                                          {false, true, true, true, false, false, 5},      // XTechnik
                                          {false, false, false, false, false, false, 1}};  // Fremd
  return merkmale[int(m_art)];
}

Y_AuswerteBasis::Y_AuswerteBasis(Art art, const Y_Waehrung* waehrung) : m_waehrung(waehrung), m_art(art) {
  // Set in the body because GetMerkmale reads m_art. m_art is declared after m_editable, so in the
  // initializer list it would not have a value yet.
  m_editable = GetMerkmale().editable;
}

std::unique_ptr<IAuswerteBasis> Y_AuswerteBasis::CreateAuswerteBasisByClassName(const Y_LStringW& className,
                                                                                const Y_Waehrung* waehrung) {
  const bool alterName = className == L"Y_PreisFindungsAuswertung";  // in old documents
  // A kind has to be in this list to be created from its stored name. The old name is mapped
  // before the search, so such documents get a Y_XTechnikAuswertung.
  if (auto basis = YCreateOneOf<IAuswerteBasis, Y_PreisAusPreisTabellenAuswertung, Y_PreisAusEinzelPreisAuswertung,
                                Y_MaterialUndZeitenAuswertung, Y_XTechnikAuswertung, Y_FremdAuswertung>(
          alterName ? Y_XTechnikAuswertung::StaticClassName() : className, waehrung))
    return basis;
  YReportError(L"ERR_LUMO_UNBEKANNTE_AUSWERTEBASIS", {className});
  return nullptr;
}

// ---- What it can do and tells

bool Y_AuswerteBasis::SupportsLPreis() const { return GetMerkmale().lPreis; }
bool Y_AuswerteBasis::CanToggleMontagePart() const { return GetMerkmale().montage; }
bool Y_AuswerteBasis::DependsOnZuschlaege() const { return GetMerkmale().zuschlaege; }
bool Y_AuswerteBasis::DependsOnVermassung() const { return GetMerkmale().vermassung; }
// Load also relies on this: a kind that answers true can be loaded for Kalk without an entry.
bool Y_AuswerteBasis::DependsOnMaterial() const { return GetMerkmale().material; }

bool Y_AuswerteBasis::IsArtikel(const IPosTabEntry& entry) {
  return !entry.IsKonstruktionsEntry() && !entry.IsKonstruktionsVarEntry() && !entry.IsAnbauEntry();
}

// Load asks SupportsLPreis before it calls this, so a kind without a list price passes on an empty
// X_Currency instead of causing a report.
Y_Currency Y_AuswerteBasis::GetLPreis() const {
  YForbiddenCall();
  return {};
}
// These defaults have to agree with the table: a kind whose row allows a list price or the
// installation toggle must override the matching methods, or a caller that asked first still ends
// up here.
bool Y_AuswerteBasis::SetUseforEkUpdate(bool) { return YForbiddenCall(); }
bool Y_AuswerteBasis::SetAuswertBasisDatenByArtkelPreis(const Y_Currency&, bool) { return YForbiddenCall(); }
bool Y_AuswerteBasis::SetLPreis(const Y_Currency&) { return YForbiddenCall(); }
bool Y_AuswerteBasis::SetUrEkPreis(const Y_Currency&, const Y_Currency&) { return YForbiddenCall(); }
bool Y_AuswerteBasis::ToggleMontagePart() { return YForbiddenCall(); }

// Freezes the current amounts in a unit price that can be neither edited nor used for purchase
// updates. The purchase amounts come through the virtual getters, so a material evaluation hands
// over its sums. List and sales price are not set here; Y_PreisAuswertung adds them in its
// override.
std::unique_ptr<Y_PreisAusEinzelPreisAuswertung> Y_AuswerteBasis::ChangePreisBasisToPreisAusEinzelPreis() const {
  auto einzelPreis = std::make_unique<Y_PreisAusEinzelPreisAuswertung>(m_waehrung);
  einzelPreis->SetEditable(false);
  einzelPreis->SetUseforEkUpdate(false);
  einzelPreis->SetVerschnittSatz(m_verschnittSatz);
  einzelPreis->SetUrEkPreis(GetUrEkPreis(), GetMontageUrEkPreis());
  einzelPreis->SetPreisDbSchema(m_dbSchema);
  return einzelPreis;
}

// ---- Data for the price bases

struct Y_AuswerteBasis::Ladung {  // where to put them; null: not asked for
  // A reference, as every request wants the material prices. The pointers below default to null,
  // so a caller names just the outputs it needs, in the order of declaration.
  Y_MaterialPreise& preise;
  X_Currency* listenPreis = nullptr;
  X_Currency* vkPreis = nullptr;
  Y_PreisDBSchema* dbSchema = nullptr;
  double* verschnittSatz = nullptr;
  // Set for TeilKalk, the one purpose for which Y_PreisAuswertung::LoadMaterial dereferences it.
  const Y_MaterialListe* material = nullptr;  // of the entry
};

// Common path of the five Load...Data methods. A false result doesn't mean that the outputs are
// untouched: once the entry check is passed, they are filled even if Aktualisiere has failed.
bool Y_AuswerteBasis::Load(Fuer fuer, const IPosTabEntry* entry, const Ladung& ladung, Y_Error& error) {
  // With a null entry, a material-dependent kind goes on for Kalk; every other combination returns
  // false before any output is written.
  const bool ohneEntry = fuer == Fuer::Kalk && DependsOnMaterial();
  if (!entry && !ohneEntry) return false;
  const bool aktuell = Aktualisiere(entry, fuer, error);  // the rates are asked for even without a price
  if (ladung.listenPreis) *ladung.listenPreis = SupportsLPreis() ? X_Currency(GetLPreis()) : X_Currency();
  if (ladung.verschnittSatz) *ladung.verschnittSatz = m_verschnittSatz;
  // The entry is dereferenced, which holds because the Kalk request, the one that may come without
  // an entry, doesn't ask for a schema. Adding dbSchema to that request would break this.
  if (ladung.dbSchema) *ladung.dbSchema = GetDbSchemaVon(*entry);
  if (ladung.vkPreis) {
    // The schema has to be filled before this step, so that a sales price that depends on the
    // rates uses those for this entry. Without a requested schema, the evaluation's own one is
    // used.
    const X_Currency vkPreis = GetVkPreisFuer(fuer, ladung.dbSchema ? *ladung.dbSchema : m_dbSchema);
    // Without a sales price the caller's value stays as it was; it is not reset to null.
    if (!vkPreis.IsNull()) *ladung.vkPreis = vkPreis;
  }
  // LoadMaterial stands first on purpose: with the operands swapped, a failed refresh would skip
  // it and leave the caller without material prices.
  return LoadMaterial(fuer, entry, ladung.material, ladung.preise) && aktuell;
}

bool Y_AuswerteBasis::LoadEkPreisBasisData(const IPosTabEntry* entry, X_Currency& listenPreis, Y_MaterialPreise& preise,
                                           Y_Error& error) {
  return Load(Fuer::EkPreis, entry, {.preise = preise, .listenPreis = &listenPreis}, error);
}
bool Y_AuswerteBasis::LoadVkPreisBasisData(const IPosTabEntry* entry, X_Currency& listenPreis, Y_MaterialPreise& preise,
                                           Y_PreisDBSchema& dbSchema, X_Currency& vkPreis, Y_Error& error) {
  return Load(Fuer::VkPreis, entry,
              {.preise = preise, .listenPreis = &listenPreis, .vkPreis = &vkPreis, .dbSchema = &dbSchema}, error);
}
bool Y_AuswerteBasis::LoadHandPreisBasisData(const IPosTabEntry* entry, X_Currency& listenPreis,
                                             Y_MaterialPreise& preise, X_Currency& vkPreis, Y_Error& error) {
  // No schema is requested, so GetVkPreisFuer works with m_dbSchema rather than with the one for
  // the entry.
  return Load(Fuer::HandPreis, entry, {.preise = preise, .listenPreis = &listenPreis, .vkPreis = &vkPreis}, error);
}
// The unnamed Y_FremdSystemPreise argument stays as the caller passed it, here and in the TeilKalk
// method.
bool Y_AuswerteBasis::LoadKalkPreisBasisData(const IPosTabEntry* entry, Y_MaterialPreise& preise, Y_FremdSystemPreise&,
                                             double& verschnittSatz, Y_Error& error) {
  return Load(Fuer::Kalk, entry, {.preise = preise, .verschnittSatz = &verschnittSatz}, error);
}
bool Y_AuswerteBasis::LoadVkTeilKalkPreisBasisData(const IPosTabEntry* entry, const Y_MaterialListe& material,
                                                   Y_MaterialPreise& preise, Y_FremdSystemPreise&,
                                                   double& verschnittSatz, Y_PreisDBSchema& dbSchema,
                                                   X_Currency& vkPreis, Y_Error& error) {
  return Load(Fuer::TeilKalk, entry,
              {.preise = preise,
               .vkPreis = &vkPreis,
               .dbSchema = &dbSchema,
               .verschnittSatz = &verschnittSatz,
               .material = &material},
              error);
}

// ---- Storage and exchange. Naming the fields changes none of them.

bool Y_AuswerteBasis::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  // Reading and writing go through the same Fields list, so the keys can't drift apart. The 0
  // tells Fields that it deals with an item and not with an archive record.
  return Y_Fields::Write(item, info, *this, [](Y_AuswerteBasis& basis, Y_Fields& f) { basis.Fields(f, 0); });
}
bool Y_AuswerteBasis::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) {
  return Y_Fields::Read(item, info, *this, [](Y_AuswerteBasis& basis, Y_Fields& f) { basis.Fields(f, 0); });
}
void Y_AuswerteBasis::StoreToArchive(Y_Archive& archive, Y_ArchiveInfo*) const {
  auto fields = Y_Fields::ToArchive(archive);
  const int version = fields.Version(ClassName(), GetMerkmale().version);
  // Fields is not const because loading uses it too. An override must not alter members on its own
  // while storing, since the object may be const here.
  const_cast<Y_AuswerteBasis*>(this)->Fields(fields, version);
}
void Y_AuswerteBasis::LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo*) {
  auto fields = Y_Fields::FromArchive(archive);
  // The version is read first, as it was written first. If it comes back as 0, no field is read
  // and the object keeps its values; 0 would also make Fields take the record for an item.
  if (const int version = fields.Version(ClassName(), GetMerkmale().version)) Fields(fields, version);
}

// ---- Master data and imported data

bool Y_AuswerteBasis::IsMontage(const Y_ExchangeItemClass& item) {
  // The starting value counts if the item has no "montageart".
  Y_AtMontageArt art = Y_AtMontageArt::InFertigung();
  YReadValue(item, L"montageart", art);
  return Y_Material::IsMontageMaterial(art);
}
void Y_AuswerteBasis::TakeVerschnittSatz(const Y_ExchangeItemClass& item) {
  // Reset first, so that the rate of an item read earlier doesn't survive when this one has none.
  m_verschnittSatz = 0.0;
  YReadValue(item, L"verschnittsatz", m_verschnittSatz);
}
void Y_AuswerteBasis::TakeSaetze(const Y_ExchangeItemClass& item, const Y_LStringW& varKey, const Y_LStringW& fixKey,
                                 const Y_LStringW& gewinnKey) {
  // Each rate is set only after a successful read, so a missing key keeps the former rate in the
  // schema, unlike the waste rate above, which falls back to 0.
  double satz = 0.0;
  if (YReadValue(item, varKey, satz)) m_dbSchema.SetVarKostenSatz(satz);
  if (YReadValue(item, fixKey, satz)) m_dbSchema.SetFixKostenSatz(satz);
  if (!gewinnKey.IsEmpty() && YReadValue(item, gewinnKey, satz)) m_dbSchema.SetGewinnSatz(satz);
}
// Calculates with the schema passed in, which need not be m_dbSchema, and changes no member.
Y_Currency Y_AuswerteBasis::ComputeVkPreis(Y_Currency ekPreis, const Y_PreisDBSchema& dbSchema) const {
  return Y_DBPreisBerechner(m_waehrung)
      .GetVKPreis(ekPreis, dbSchema.GetVarKostenSatz(), dbSchema.GetFixKostenSatz(), dbSchema.GetGewinnSatz());
}

// ---- Prices for the whole entry

bool Y_PreisAuswertung::SetAufpreisAuswerteBasisDaten(const IAuswerteBasis* other, Y_Error&) {
  const auto* const andere = dynamic_cast<const Y_PreisAuswertung*>(other);
  // The cast also rejects null. The class names must match as well, because different kinds share
  // this base and their prices are not to be offset against each other.
  if (!andere || andere->ClassName() != ClassName()) return false;
  // This object holds the basic prices and the other one the new ones; afterwards it holds the
  // difference. With 100 here and 130 there, 30 remains, and a cheaper one gives a negative
  // amount. The rates stay as they are.
  for (const auto preis : {&Y_PreisAuswertung::m_lPreis, &Y_PreisAuswertung::m_vkPreis, &Y_PreisAuswertung::m_ekPreis,
                           &Y_PreisAuswertung::m_montageEkPreis})
    this->*preis = andere->*preis - this->*preis;
  return true;
}
bool Y_PreisAuswertung::ToggleMontagePart() {
  // Any installation amount counts as switched on. With a purchase price of 80, an amount of 0
  // becomes 80, while 80 or a partial 30 becomes 0; a partial amount is not restored by toggling
  // again.
  SetMontage(m_montageEkPreis.IsZero());
  return true;
}
std::unique_ptr<Y_PreisAusEinzelPreisAuswertung> Y_PreisAuswertung::ChangePreisBasisToPreisAusEinzelPreis() const {
  auto einzelPreis = Y_AuswerteBasis::ChangePreisBasisToPreisAusEinzelPreis();
  einzelPreis->SetLPreis(m_lPreis);
  einzelPreis->SetVkPreis(m_vkPreis);
  return einzelPreis;
}
bool Y_PreisAuswertung::HasGleichePreise(const Y_PreisAuswertung& other) const {
  // Compares the four amounts and the schema; the waste rate and the currency are not part of it.
  return std::tie(m_lPreis, m_ekPreis, m_montageEkPreis, m_vkPreis) ==
             std::tie(other.m_lPreis, other.m_ekPreis, other.m_montageEkPreis, other.m_vkPreis) &&
         m_dbSchema == other.m_dbSchema;
}

bool Y_PreisAuswertung::LoadMaterial(Fuer fuer, const IPosTabEntry* entry, const Y_MaterialListe* material,
                                     Y_MaterialPreise& preise) const {
  // Must come before RemoveAll, because for a non-technical entry the partial calculation appends
  // to the prices already in the caller's list.
  if (fuer == Fuer::TeilKalk) return LoadTeilKalkMaterial(*entry, *material, preise);
  preise.RemoveAll();
  preise.AddTail(GetMaterialPreis(*entry));
  return true;
}
Y_MaterialPreis Y_PreisAuswertung::GetMaterialPreis(const IPosTabEntry& entry) const {
  // With a purchase price of 100 and 40 for installation, an article and a variant carry both
  // amounts, while a plain construction or an extension carries 100 and no installation.
  if (IsArtikel(entry)) return Y_MaterialPreisArtikel(m_ekPreis, m_montageEkPreis);
  // A variant takes in the parts of its construction, and so their installation.
  return Y_MaterialPreisKonstruktion(m_ekPreis, entry.IsKonstruktionsVarEntry() ? m_montageEkPreis : Y_Currency());
}
// The materials of a technical entry replace what is in the list; the price of another is added to it.
bool Y_PreisAuswertung::LoadTeilKalkMaterial(const IPosTabEntry& entry, const Y_MaterialListe& material,
                                             Y_MaterialPreise& preise) const {
  if (entry.IsTechnikEntry()) return preise.InitByMaterialListe(material);
  preise.AddTail(Y_MaterialPreisArtikel(m_ekPreis, m_montageEkPreis));
  return true;
}

const Y_String_Array& Y_PreisAuswertung::GetKalkulationsKeys() {
  // Holds each key that TakeKalkulation reads; a key added there belongs here too.
  static const Y_String_Array keys{L"l_preis",       L"ek_preis",   L"vk_preis", L"fixkostensatz",
                                   L"varkostensatz", L"gewinnsatz", L"sk_rech"};
  return keys;
}
bool Y_PreisAuswertung::TakeKalkulation(const Y_ExchangeItemClass& item, Y_Error& error) {
  // Amounts are read into locals and the required keys are checked before the first member is
  // written, which is what leaves the object unchanged on false.
  bool vkGegeben = false;
  Y_Currency ekPreis = m_ekPreis, vkPreis;  // without one, the former would be for other measures
  if (!YReadRequired(item, L"sk_rech", vkGegeben, &error)) return false;
  // The purchase price is required unless the sales price is both flagged as given and present. If
  // it is optional and missing, the former one stays.
  const bool ausKosten = !vkGegeben || !YReadValue(item, L"vk_preis", vkPreis);
  if (ausKosten && !YReadRequired(item, L"ek_preis", ekPreis, &error)) return false;
  YReadValue(item, L"ek_preis", ekPreis);
  YReadValue(item, L"l_preis", m_lPreis);
  // Has to precede ComputeVkPreis, which uses these rates. With a given sales price the empty key
  // leaves the profit rate alone. The installation amount isn't adapted here, so a caller that
  // wants it to follow the new purchase price must set it afterwards.
  TakeSaetze(item, L"varkostensatz", L"fixkostensatz", vkGegeben ? Y_LStringW() : L"gewinnsatz");
  m_ekPreis = ekPreis;
  m_vkPreis = vkGegeben ? vkPreis : ComputeVkPreis(ekPreis, m_dbSchema);
  return true;
}
bool YIsAufAnfrage(const IAuswerteBasis* auswertung) {
  // Null and the evaluations that sum over materials fail the cast and so give false, even if
  // their sum is zero.
  const auto* const preise = dynamic_cast<const Y_PreisAuswertung*>(auswertung);
  return preise && preise->GetVkPreis().IsZero() && preise->GetUrEkPreis().IsZero();
}

// ---- Sums over materials

Y_Currency Y_MaterialAuswertung::GetSumme(Y_Currency (Y_MaterialPreis::*betrag)() const) const {
  Y_Currency summe;
  // The member pointer picks the amount, so purchase and installation sums share this loop; an
  // empty list gives the default amount.
  for (const Y_MaterialPreis& preis : m_materialPreise) summe += (preis.*betrag)();
  return summe;
}
bool Y_MaterialAuswertung::SetAufpreisAuswerteBasisDaten(const IAuswerteBasis* other, Y_Error&) {
  const auto* const andere = dynamic_cast<const Y_MaterialAuswertung*>(other);
  if (!andere || andere->ClassName() != ClassName()) return false;
  // Subtracts on a copy, so that a refused Subtract leaves both evaluations as they were.
  Y_MaterialPreise aufpreise = andere->m_materialPreise;
  if (!aufpreise.Subtract(m_materialPreise)) return false;
  m_materialPreise = std::move(aufpreise);
  return true;
}
