/*
 * Finds prices in a grid of widths and heights and computes with them. LookUp turns two measures
 * into a cell index, and the result object evaluates an access formula over that cell of each mark
 * it names. Every mark holds one cell for each pair of width and height, and SetRaster, AddMarke
 * and Fields keep it so. A lookup result points into the table, which must therefore outlive it
 * unchanged.
 */
#include "platform/calc/YPreisTabelle.h"

#include <cmath>

#include "platform/appfw/YRequired.h"
#include "platform/core/YDouble.h"
#include "platform/core/YError.h"
#include "platform/core/YHostCall.h"
#include "platform/core/YMap.h"
#include "platform/screen/IRTFStream.h"
#include "platform/screen/IScreenHost.h"
#include "platform/trade/IEinheit.h"
#include "platform/trade/YEinheitId.h"
#include "platform/trade/YEinheitenUmrechner.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YMenge.h"

namespace {

// Strictly ascending: 500, 500, 800 is refused, while an empty raster passes. The finite test is
// needed because comparisons with NaN are false and would let it through.
bool IsAufsteigend(const Y_Real_Array<>& raster) {
  return std::ranges::all_of(raster, [](double wert) { return std::isfinite(wert); }) &&
         std::ranges::adjacent_find(raster, std::greater_equal()) == raster.end();
}

// The index of the first value at or above the measure; false: beyond the last one, or no length.
bool FindRaster(const Y_Real_Array<>& raster, const Y_Menge& mass, std::size_t& index) {
  double mm = mass.GetValue();
  const IEinheit* const millimeter = YGetEinheitenServer().GetEntry(Y_EinheitId::Millimeter);
  if (!Y_EinheitenUmrechner::ConvertDoubleValue(mm, mass.GetEinheit(), millimeter, NoError())) return false;
  // In a raster of 500, 800, 1000 a measure of 620 takes index 1, and 1200 finds nothing. There is
  // no lower limit, so 10 takes index 0. The tolerance keeps a conversion error just above 800
  // from moving the measure to 1000.
  const auto stufe = std::ranges::find_if(raster, [&](double wert) { return wert >= mm || AreDoublesEqual(wert, mm); });
  index = std::size_t(stufe - raster.begin());
  return stufe != raster.end();
}

// An access formula at one cell. It looks at one kind of price at a time.
class ZellenFormel : public Y_PreisTabellenFormel {
 public:
  using Y_PreisTabellenFormel::Y_PreisTabellenFormel;
  // Has to run parallel to GetVariablen, since FillVariable uses the same index. Both this and art
  // must be set before Evaluate.
  std::vector<const Y_TabellenPreisValue*> preise;  // of its variables
  Y_Currency Y_TabellenPreisValue::* art = nullptr;

 protected:
  bool FillVariable(int index, double& value) const override {
    value = (preise[index]->*art).ToDouble();
    return true;
  }
};
}  // namespace

bool Y_PreisTabelle::LookUp(const Y_Menge& breite, const Y_Menge& hoehe, Y_PreisTabellenLookUpResult& result) const {
  std::size_t spalte = 0, zeile = 0;
  result.m_tabelle = FindRaster(m_breiten, breite, spalte) && FindRaster(m_hoehen, hoehe, zeile) ? this : nullptr;
  // Cells lie row by row: with 4 widths, column 1 in row 2 is cell 9. After a failed search the
  // number means nothing, and IsValid tells.
  result.m_zelle = zeile * m_breiten.size() + spalte;
  return result.IsValid();
}

bool Y_PreisTabellenLookUpResult::GetFormelResult(const Y_PreisTabellenFormel& formel,
                                                  Y_TabellenPreisValue& preis) const {
  ZellenFormel rechnung;
  // The text is parsed anew without a table, so only its syntax is checked here. The loop below
  // finds out whether its marks exist.
  if (!IsValid() || !rechnung.SetFormel(formel.GetFormel())) return false;
  for (const Y_FormularValue& variable : rechnung.GetVariablen()) {
    const Y_PreisTabelle::Marke* const marke = m_tabelle->FindMarke(variable.GetName());
    // A cell nobody has set differs from a price of zero, which is a valid operand.
    if (!marke || !marke->Zellen[m_zelle].IstGesetzt) return false;
    rechnung.preise.push_back(&marke->Zellen[m_zelle].Preis);
  }
  Y_TabellenPreisValue ergebnis;
  Y_Error error;
  for (const auto art :
       {&Y_TabellenPreisValue::ListenPreis, &Y_TabellenPreisValue::EkPreis, &Y_TabellenPreisValue::VkPreis}) {
    rechnung.art = art;
    // "A + 0.5 * B" with list prices 100 and 30 gives 115, and sales prices 80 and 20 give 90.
    // Rounding comes after the whole formula, so that partial results add no error.
    ergebnis.*art = m_tabelle->m_runder.Runde(rechnung.Evaluate(&error));
  }
  // The caller's price is replaced only if all three evaluations went well.
  if (error.IsEmpty()) preis = ergebnis;
  return error.IsEmpty();
}

bool Y_PreisTabelle::GetPreisTabellenMarkenText(const Y_LStringW& formel, Y_MultiLanguageRTFText& text) const {
  text.SetEmpty();
  if (formel.IsEmpty()) return true;
  Y_PreisTabellenFormel zugriff(this);
  if (!zugriff.SetFormel(formel, &Error())) return false;
  // Each language collects its paragraphs in its own stream, so a mark without a text in one
  // language leaves no gap there.
  Y_Map<Y_LStringW, IRTFStream> absaetze;  // by language
  for (const Y_FormularValue& marke : zugriff.GetVariablen()) {
    // FindMarke finds an entry here because the formula was bound to this table and accepted its
    // names.
    for (const Y_SingleLanguageRTFText& absatz : FindMarke(marke.GetName())->Text.GetTexts()) {
      IRTFStream stream;
      if (absatz.IsEmpty()) continue;
      if (!absatz.GetText(stream, Error())) return false;
      if (!absaetze[absatz.GetLanguage()].InsertRTFStream(Error(), stream, 2)) return false;
    }
  }
  return std::ranges::all_of(absaetze,
                             [&](const auto& absatz) { return text.SetText(absatz.first, absatz.second, Error()); });
}

Y_String_Array Y_PreisTabelle::GetMarken() const {
  Y_String_Array namen;
  for (const Marke& marke : m_marken) namen.AddTail(marke.Name);
  return namen;
}
// The pointer is good until the list of marks changes, for instance through AddMarke.
const Y_PreisTabelle::Marke* Y_PreisTabelle::FindMarke(const Y_LStringW& name) const {
  for (const Marke& marke : m_marken)
    if (marke.Name.CompareNoCase(name) == 0) return &marke;
  return nullptr;
}

bool Y_PreisTabelle::LoadFromStammdaten(const Y_ExchangeItemClass& daten, Y_Error& error) {
  const Y_ExchangeValue* const blob = YRequiredValue(daten, L"preistabelle_preistab_as_blob", &error);
  if (!blob) return false;
  const Y_ArchiveRef stored = blob->GetBlobValue().ToKArchiveSC();
  // When the blob yields no archive an empty one is loaded, so both cases meet the same damage
  // check.
  Y_Archive archive = stored ? *stored : Y_Archive();
  const Y_ErrorHandlerCookie cookie(error);  // a table of a newer version names itself
  LoadFromArchive(archive);
  return !archive.IsDamaged() || YFail(error, L"ERF_ERR_PREISTAB_DAMAGED");
}

void Y_PreisTabelle::CopyFrom(const Y_PreisTabelle& other) {
  // The assignment would overwrite the rounding too, so it is saved and put back. Amounts are
  // taken over as numbers, without conversion.
  const Y_BetragsRunder runder = m_runder;
  *this = other;
  m_runder = runder;
}

bool Y_PreisTabelle::SetRaster(const Y_Real_Array<>& breitenMm, const Y_Real_Array<>& hoehenMm) {
  // Both rasters are checked before either is changed, so a refusal leaves the table intact.
  if (!IsAufsteigend(breitenMm) || !IsAufsteigend(hoehenMm)) return false;
  m_breiten = breitenMm;
  m_hoehen = hoehenMm;
  // Cell numbers depend on the count of widths, so old prices would land at wrong measures. 3
  // widths and 2 heights give each mark 6 empty cells.
  for (Marke& marke : m_marken) marke.Zellen.assign(GetZellenZahl(), Zelle());
  return true;
}

int Y_PreisTabelle::AddMarke(const Y_LStringW& name, const Y_MultiLanguageRTFText& text) {
  Y_PreisTabellenFormel probe;  // of the name alone
  // The name must parse as exactly one variable that equals it: "A+B" has two and "12" has none.
  // Otherwise no formula could refer to the mark.
  if (!probe.SetFormel(name) || probe.GetVariablen().Anzahl() != 1 || probe.GetVariablen()[0].GetName() != name ||
      FindMarke(name))
    return -1;
  m_marken.push_back({name, text, std::vector<Zelle>(GetZellenZahl())});
  return int(m_marken.size()) - 1;
}

// Indexes outside the table are ignored without a report.
void Y_PreisTabelle::SetPreis(int marke, int breite, int hoehe, const Y_TabellenPreisValue& preis) {
  if (marke < 0 || marke >= int(m_marken.size()) || breite < 0 || breite >= m_breiten.Anzahl() || hoehe < 0 ||
      hoehe >= m_hoehen.Anzahl())
    return;
  m_marken[marke].Zellen[std::size_t(hoehe) * m_breiten.size() + breite] = {preis, true};
}

void Y_PreisTabelle::Zelle::Fields(Y_Fields& f) {
  f(L"gesetzt", IstGesetzt);
  f(L"listenpreis", Preis.ListenPreis);
  f(L"ekpreis", Preis.EkPreis);
  f(L"vkpreis", Preis.VkPreis);
}
void Y_PreisTabelle::Marke::Fields(Y_Fields& f) {
  f(L"name", Name);
  f(L"text", Text);
  f(L"zellen", Zellen);
}
void Y_PreisTabelle::Fields(Y_Fields& f) {
  f.Version(L"Y_PreisTabelle", 1);
  f(L"kurzbez", m_KurzBez);
  f(L"schema", m_Schema);
  f(L"breiten", m_breiten);
  f(L"hoehen", m_hoehen);
  f(L"marken", m_marken);
  // Runs after the rasters are read, as the expected cell count comes from them. LookUp relies on
  // it to stay within each mark's cells.
  const auto istVoll = [zahl = GetZellenZahl()](const Marke& marke) { return marke.Zellen.size() == zahl; };
  if (IsAufsteigend(m_breiten) && IsAufsteigend(m_hoehen) && std::ranges::all_of(m_marken, istVoll)) return;
  // Inconsistent data leaves a table without marks or rasters, in which every lookup fails. Short
  // name and schema stay as read.
  m_marken.clear();
  SetRaster({}, {});
  f.Fail();
}

Y_Formel::NameTest Y_PreisTabellenFormel::GetVariablenTest() const {
  if (!m_tabelle) return [](const Y_LStringW&) { return true; };
  // The test owns a copy of the names, so marks added later are unknown to a test already handed
  // out.
  return [marken = m_tabelle->GetMarken()](const Y_LStringW& name) { return marken.pFindText(name) != nullptr; };
}

bool Y_PreisTabellenAusfuehrungsChooser::ChooseAusfuehrungen(const Y_PreisTabelle& tabelle, Y_LStringW& formel) {
  const Y_HostCall call;
  return YGetScreenHost().ChooseAusfuehrungen(tabelle, formel);
}
