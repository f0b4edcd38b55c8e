/*
 * Writes an article's amounts out in two ways: as a readable report and as answers to field keys.
 * The report is a heading with basic data followed by three tables, each opened and closed by the
 * lifetime of a small helper object. The key lookup answers questions about the article as a whole
 * itself and hands the others to the measures in m_masse, where the first one that accepts the key
 * fills the item.
 */
#include "lumo/measures/YArtikelMenge.h"
#include "platform/appfw/YFieldContainer.h"
#include "platform/calc/YAtABerModi.h"
#include "platform/core/YMakeString.h"
#include "platform/core/YReport.h"
#include "platform/trade/IEinheit.h"
#include "platform/trade/IRunder.h"
#include "platform/trade/YYtradeModulHelper.h"

namespace {
// Yields three cells in the order of the headings Betrag, Einheit and Runder; the callers put
// their own leading cells in front.
Y_LStringW Zellen(const Y_Menge& menge) {
  const IEinheit* const einheit = menge.GetEinheit();
  return menge.ToString() + L"|" + YGetKurzBez(einheit).GetValue() + L"|" + menge.GetRunder()->ClassName();
}

// Opens a table, and closes it at the end of its rows.
class Tabelle {
 public:
  Tabelle(Y_Report& report, const Y_LStringW& kopf) : m_report(report) {
    m_report.AddFormat(Y_ReportEntry::Table, true);
    m_report.AddTableHeadRow(kopf, L'|');
  }
  ~Tabelle() {
    m_report.AddFormat(Y_ReportEntry::Table, false);
    m_report.AddNewLine();
  }
  void Zeile(const Y_LStringW& zellen) { m_report.AddTableDataRow(zellen, L'|'); }

 private:
  Y_Report& m_report;
};

struct DimensionsMarken {
  Y_LStringW vorhanden, text;
  bool (IMass::*inMass)() const;
};
constexpr DimensionsMarken s_marken[] = {
    {L"DIM_ARTIKELMASS_ANZAHL_VORHANDEN", L"DIM_ARTIKELMASS_ANZAHL_TEXT", &IMass::IsAnzahl},
    {L"DIM_ARTIKELMASS_BREITE_VORHANDEN", L"DIM_ARTIKELMASS_BREITE_TEXT", &IMass::IsBreite},
    {L"DIM_ARTIKELMASS_HOEHE_VORHANDEN", L"DIM_ARTIKELMASS_HOEHE_TEXT", &IMass::IsHoehe},
    {L"DIM_ARTIKELMASS_TIEFE_VORHANDEN", L"DIM_ARTIKELMASS_TIEFE_TEXT", &IMass::IsTiefe}};
}  // namespace

bool Y_ArtikelMenge::GetReport(Y_Report& report) const {
  report.AddElement(Y_ReportEntry::Heading2, ClassName());
  report.AddNewLine();
  report.AddString(L"VermassungsArt: " + m_vermassungsArt.GetT());
  report.AddNewLine();
  report.AddString(L"MengenBasis: " + m_basis.GetT());
  report.AddNewLine();
  report.AddString(L"MengenFormel: " + GetFormel());
  report.AddNewLine();
  report.AddNewLine();

  {
    // The block ends the table's life, so its closing mark reaches the report before the next
    // table opens.
    Tabelle masse(report, L"Dimension|Masstext|Betrag|Einheit|Runder");
    for (const IMass* mass : m_masse)
      masse.Zeile(mass->ClassName() + L"|" + mass->GetMassText() + L"|" + Zellen(mass->GetMenge()));
  }
  {
    Tabelle mengen(report, L"Menge|Betrag|Einheit|Runder");
    mengen.Zeile(L"AnzeigeMenge|" + Zellen(m_anzeigeMenge));
    mengen.Zeile(L"GesamtMenge|" + Zellen(m_gesamtMenge));
    mengen.Zeile(L"HandeingabeMenge|" + Zellen(m_handeingabeMenge));
    mengen.Zeile(L"FormelMenge|" + Zellen(m_formelMenge));
    mengen.Zeile(L"MindestMenge|" + Zellen(m_mindestMenge));
  }
  Tabelle modi(report, L"Bermodus|Betrag|Exact");
  for (Y_BerModus& modus : YCreateABerModi()) {
    // A mode that cannot be filled still gets its row, with the text in both amount columns.
    const Y_LStringW wert = FillBerModus(modus, false) ? MakeString(modus.GetMenge().GetValue(), 6) : L"not supported";
    const Y_LStringW name = Y_AtABerModi(modus.GetName()).GetT();
    modi.Zeile(name + L"|" + wert + L"|" + wert + L"|");  // never rounded; the last cell is empty
  }
  // These rows join the same table, because modi lives until the function returns. Betrag and
  // Exact come from two separate quantities here, so they can differ.
  for (const Y_TechnikBerModus& modus : m_technikBerModi)
    modi.Zeile(modus.GetName() + L"|" + MakeString(modus.GetMenge().GetValue(), 3) + L"|" +
               MakeString(modus.GetMengeExact().GetValue(), 6) + L"|");
  return true;
}

bool Y_ArtikelMenge::FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item,
                                        Y_FieldContainerInfo* info) const {
  const auto fragMasse = [&](const Y_LStringW& marke) {
    // Stops at the first measure that returns true, so no later one touches item; without measures
    // the answer is false.
    return std::any_of(m_masse.begin(), m_masse.end(),
                       [&](const IMass* mass) { return mass->FillFieldContainer(marke, item, info); });
  };
  if (Y_LStringW kopf, rest; Y_FieldContainerItem::SplitKey(key, kopf, rest))
    return fragMasse(rest);  // it names the dimension
  if (Y_FieldContainerItem::IsKeyForSequence(key)) {
    item.GetValue().SetInt32Value(m_masse.Anzahl());
    return true;
  }
  if (Y_FieldContainerItem::CompareKeys(key, L"DIM_VERMASSUNGART")) {
    item.GetValue().SetStringValue(m_vermassungsArt.Get());
    return true;
  }
  for (const DimensionsMarken& marken : s_marken) {
    if (Y_FieldContainerItem::CompareKeys(key, marken.text)) return fragMasse(key);
    if (!Y_FieldContainerItem::CompareKeys(key, marken.vorhanden)) continue;
    // The key counts as answered even if no measure matches: with a height alone, the key for
    // BREITE sets false but returns true.
    item.GetValue().SetBoolValue(std::any_of(m_masse.begin(), m_masse.end(), std::mem_fn(marken.inMass)));
    return true;
  }
  return false;
}
