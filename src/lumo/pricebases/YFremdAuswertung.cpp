/*
 * Carries amounts by kind of material and by component id, and hands them to the price bases in
 * the form each purpose needs. An import fills both lists anew; scaling and the surcharge
 * difference then treat them together, so that material and sales price stay comparable. The Load
 * methods let the base class work first and add the component amounts afterwards.
 */
#include "lumo/pricebases/YFremdAuswertung.h"

#include "lumo/postab/IPosTabEntry.h"
#include "platform/appfw/YRequired.h"
#include "platform/core/YReport.h"
#include "platform/screen/YResource.h"

namespace {
using Art = Y_MaterialPreis::Art;
struct Material {
  Art art;
  Y_LStringW importKey, textKey;
};
// Import and report share these rows: an amount is read under importKey and later labelled by
// textKey. Their order is also that of the materials after an import.
constexpr Material s_materialien[] = {
    {Art::Profil, L"mat_kst_profil_k", L"MATSUMME_PROFIL"},
    {Art::AluProfil, L"mat_kst_profil_a", L"MATSUMME_PROFILA"},
    {Art::Glas, L"mat_kst_glas", L"MATSUMME_GLAS"},
    {Art::Fuellung, L"mat_kst_fuellung", L"MATSUMME_FUELLUNG"},
    {Art::Beschlag, L"mat_kst_beschlag", L"MATSUMME_BESCHLAG"},
    {Art::Beschichtung, L"mat_kst_beschichtung", L"MATSUMME_BESCHICHTUNG"},
    {Art::Holz, L"mat_kst_holz", L"MATSUMME_HOLZ"},
    {Art::Kantel, L"mat_kst_profil_h", L"MATSUMME_PROFILH"},
    {Art::Anstrich, L"mat_kst_anstrich", L"MATSUMME_ANSTRICH"},
    {Art::Sonstiges, L"mat_kst_sonstige", L"MATSUMME_ZUSATZTEILE"},
    {Art::Zubehoer, L"mat_kst_artikel", L"MATSUMME_ZUBEHOER"}};  // last: for all that are not listed

// Pairs an import key with the id under which its amount stands in m_fremdPreise.
constexpr struct {
  int komponente;  // by its id in Y_FremdSystemPreise
  Y_LStringW importKey;
} s_komponenten[] = {{20, L"lohn_kst"},  {21, L"fert_gmk"}, {22, L"herst_zus"},
                     {23, L"sbkst_zus"}, {24, L"verk_zus"}, {25, L"vk_preis"}};

Y_LStringW GetMaterialText(const Y_MaterialPreis& preis) {
  const auto* zeile = std::ranges::find(s_materialien, preis.GetArt(), &Material::art);
  // The end is one past the last row, so stepping back lands on Zubehoer and an unlisted kind gets
  // that text.
  if (zeile == std::end(s_materialien)) --zeile;
  return YTextOf(zeile->textKey);
}
}  // namespace

Y_FremdAuswertung::Y_FremdAuswertung(const Y_Waehrung* waehrung)
    : Y_MaterialAuswertung(Y_AuswerteBasis::Art::Fremd, waehrung) {}

Y_LStringW Y_FremdAuswertung::GetBezeichnung() const { return YTextOf(L"LUMO_FREMDSYSTEM_PREIS"); }

bool Y_FremdAuswertung::GetReport(Y_Report& report) const {
  using Entry = Y_ReportEntry;
  // Each AddFormat with true needs its counterpart with false; the rows are nested in the table.
  report.AddFormat(Entry::Table, true);
  report.AddTableHeadRow({YTextOf(L"LUMO_PREISANTEIL"), YTextOf(L"LUMO_BETRAG")});
  for (const Y_MaterialPreis& preis : m_materialPreise) {
    report.AddFormat(Entry::Row, true);
    report.AddElement(Entry::Cell, GetMaterialText(preis));
    report.AddElement(Entry::Cell, preis.Preis().ToString(L'.', 2)).SetAlign(Entry::Right);
    report.AddFormat(Entry::Row, false);
  }
  report.AddFormat(Entry::Table, false);
  report.AddNewLine();
  return true;
}

void Y_FremdAuswertung::MultiplyPreise(double faktor) {
  // Every amount is scaled on its own, the sales price among the components included: a factor of
  // 0.5 turns 100 into 50 in either list.
  const auto mal = [&](Y_Currency betrag) { return Y_Currency::FromDouble(betrag.ToDouble() * faktor); };
  for (Y_MaterialPreis& preis : m_materialPreise) preis.SetPreis(mal(preis.Preis()));
  for (auto& [komponente, betrag] : m_fremdPreise) betrag = mal(betrag);
}

// Turns this evaluation into the surcharge of the other one over it, component by component: 120
// there and 100 here leave 20. False if the other is null or of another kind, or if the base class
// fails; the component amounts are then untouched.
bool Y_FremdAuswertung::SetAufpreisAuswerteBasisDaten(const IAuswerteBasis* other, Y_Error& error) {
  const auto* const andere = other ? other->GetFremdAuswertung() : nullptr;
  if (!andere || !Y_MaterialAuswertung::SetAufpreisAuswerteBasisDaten(other, error)) return false;
  // Starting from a copy leaves the other evaluation unchanged, and a component that only it has
  // keeps its full amount. One that only this side has, say 30, becomes -30.
  Y_FremdSystemPreise aufpreise = andere->m_fremdPreise;
  for (const auto& [komponente, betrag] : m_fremdPreise) aufpreise[komponente] -= betrag;
  m_fremdPreise = std::move(aufpreise);
  return true;
}

// ---- Data for the price bases

X_Currency Y_FremdAuswertung::GetVkPreisFuer(Fuer fuer, const Y_PreisDBSchema&) const {
  // Without one, a partial calculation would add the profit rate to the costs: there it is taken, even zero.
  return GetVkPreis().IsZero() && fuer != Fuer::TeilKalk ? X_Currency() : GetVkPreis();
}
// An article is tested first and gives a single entry even in a calculation. The entry is
// dereferenced and must not be null.
bool Y_FremdAuswertung::LoadMaterial(Fuer fuer, const IPosTabEntry* entry, const Y_MaterialListe*,
                                     Y_MaterialPreise& preise) const {
  const Y_Currency ekPreis = GetUrEkPreis(), montage = GetMontageUrEkPreis();
  preise.RemoveAll();
  if (IsArtikel(*entry)) preise.AddTail(Y_MaterialPreisArtikel(ekPreis, montage));
  else if (fuer == Fuer::Kalk || fuer == Fuer::TeilKalk) preise = m_materialPreise;
  // Of a construction only a sales price basis shows the material with its share of installation.
  else preise.AddTail(Y_MaterialPreisKonstruktion(ekPreis, fuer == Fuer::VkPreis ? montage : Y_Currency()));
  return true;
}
bool Y_FremdAuswertung::LoadKalkPreisBasisData(const IPosTabEntry* entry, Y_MaterialPreise& preise,
                                               Y_FremdSystemPreise& fremd, double& verschnittSatz, Y_Error& error) {
  // The component amounts are assigned after this call, so they replace whatever it left in fremd.
  // On failure they are not handed out.
  if (!Y_MaterialAuswertung::LoadKalkPreisBasisData(entry, preise, fremd, verschnittSatz, error)) return false;
  fremd = m_fremdPreise;
  return true;
}
bool Y_FremdAuswertung::LoadVkTeilKalkPreisBasisData(const IPosTabEntry* entry, const Y_MaterialListe& material,
                                                     Y_MaterialPreise& preise, Y_FremdSystemPreise& fremd,
                                                     double& verschnittSatz, Y_PreisDBSchema& dbSchema,
                                                     X_Currency& vkPreis, Y_Error& error) {
  if (!Y_MaterialAuswertung::LoadVkTeilKalkPreisBasisData(entry, material, preise, fremd, verschnittSatz, dbSchema,
                                                          vkPreis, error))
    return false;
  fremd = m_fremdPreise;
  return true;
}

// The version has no name here because the set of fields does not depend on it.
void Y_FremdAuswertung::Fields(Y_Fields& f, int) {
  f(L"materialpreise", m_materialPreise);
  f(L"fremdsystempreise", m_fremdPreise);
  f(L"verschnittsatz", m_verschnittSatz);
  f(L"dbschema", m_dbSchema);
}

// ---- Imported data and master data

bool Y_FremdAuswertung::SetAuswerteBasisDatenByImported(const Y_ExchangeItem* item, Y_Error& error) {
  // Without an item class the function ends before anything is emptied, and the old prices stay.
  return YReadItem(item, error, [&] {
    const Y_ExchangeItemClass* const import = YItemClass(item);
    if (!import) return false;
    m_materialPreise.RemoveAll();
    for (const Material& material : s_materialien) {
      // Declared inside the loop, so a missing value leaves zero and not the amount of the
      // material before. Each row of the table gets an entry either way.
      Y_Currency betrag;
      YReadValue(*import, material.importKey, betrag);
      m_materialPreise.AddTail(Y_MaterialPreis(material.art, betrag));
    }
    m_fremdPreise.clear();
    // Unlike a material, a component whose value is not found gets no entry.
    for (const auto& [komponente, key] : s_komponenten)
      if (Y_Currency betrag; YReadValue(*import, key, betrag)) m_fremdPreise[komponente] = betrag;
    // An earlier scheme must not outlive the import, whose rates are read next.
    m_dbSchema.Reset();
    TakeSaetze(*import, L"varkst_satz", L"fixkst_satz", L"gewinn_satz");
    TakeVerschnittSatz(*import);
    return true;
  });
}
// The scheme is required: if it is missing or cannot be read, the result is false and the waste
// rate is not taken either. Imported amounts are not touched.
bool Y_FremdAuswertung::SetAuswerteBasisDatenByArtikel(const Y_ExchangeItem* item, Y_Error& error) {
  const Y_ExchangeItemClass* const artikel = YItemClass(item);
  const Y_ExchangeItemClass* const schema =
      artikel ? YRequiredClass(*artikel, L"saveddeckungsbeitragsschema", &error) : nullptr;
  if (!schema || !m_dbSchema.FromExchangeItem(schema)) return false;
  TakeVerschnittSatz(*artikel);
  return true;
}
