// The tables of materials
#include "lumo/reports/YPosTabPosReporter.h"
#include "platform/trade/IRunder.h"
#include "platform/trade/YKalkulationSettings.h"
#include "platform/trade/YPictureSettings.h"
#include "platform/trade/YPreis.h"

namespace {
using enum Y_ReportEntry::AT_Format;

enum class Form { Holz, Kantel, Menge, Beschichtung, Profil, Scheibe, Zubehoer };  // the columns in the middle
// What sets the table of one kind apart: its form, the head of the number column and the text for
// the sum. The constants below are found by name, since Y_TABELLE joins s_ and the kind; a kind in
// Y_MATERIAL_KINDS without a constant does not compile.
struct MaterialArt {
  Form form;
  Y_LStringW nummerKey, summenKey;
};
constexpr MaterialArt s_Holz{Form::Holz, L"HOLZART", L"REPORT_HOLZSUMME"},
    s_Kantel{Form::Kantel, L"HOLZART", L"REPORT_KANTELSUMME"},
    s_Anstrich{Form::Menge, L"ANSTRICH", L"REPORT_ANSTRICHSUMME"},
    s_Sonstiges{Form::Menge, L"MGK_ZUBHOLZ", L"REPORT_SONSTIGESSUMME"},
    s_Profil{Form::Profil, L"PROFIL", L"REPORT_PROFILSUMME"},
    s_AluProfil{Form::Profil, L"PROFIL", L"REPORT_ALUPROFILSUMME"}, s_Glas{Form::Scheibe, L"GLAS", L"REPORT_GLASSUMME"},
    s_Fuellung{Form::Scheibe, L"FUELLUNG", L"REPORT_FUELLUNGSSUMME"},
    s_Beschlag{Form::Menge, L"BESCHLAG", L"REPORT_BESCHLAGSSUMME"},
    s_Beschichtung{Form::Beschichtung, L"BESCHICHTUNG", L"REPORT_BESCHICHTUNGSSUMME"},
    s_Zubehoer{Form::Zubehoer, L"STOCKSVC_ARTIKELNR", L"REPORT_ZUBEHOERSUMME"};

double Runde(double wert, int stellen) {
  Y_RunderAufNkStellen(stellen).Runde(wert);
  return wert;
}

// The quantity that is paid for, as the table shows it; panes are counted
double GetPreisMenge(Form form, const Y_Material& material) {
  switch (form) {
    case Form::Holz:
    case Form::Kantel: return Runde(material.GetMenge(), 6);
    case Form::Menge: return Runde(material.GetMenge(), 3);
    case Form::Scheibe: return material.GetMenge();
    // Coatings, profiles and accessories are paid for with their waste: 10 at 5 percent gives 10 *
    // 1.05 = 10.5.
    default: return Runde(material.GetMenge() * (1 + material.GetVerschnittsatz() / 100), 3);
  }
}
}  // namespace

// Writes the table for one kind of material. It keeps references to the reporter, the report and
// the MaterialArt, so it must not outlive them; the methods made by Y_TABELLE use it as a
// temporary within one statement.
class Y_PosTabPosReporter::MaterialTabelle {
 public:
  // The address is compared, not the content: s_Fuellung has the same form as s_Glas but gets no
  // sketches. A copy of s_Glas would get none either.
  MaterialTabelle(Y_PosTabPosReporter& reporter, Y_Report& report, const MaterialArt& art)
      : m_reporter(reporter), m_report(report), m_art(art), m_mitSkizze(&art == &s_Glas && reporter.m_mitGlasSkizzen) {}

  // Goes through the list once and takes the materials for which istArt holds. The table is begun
  // at the first of them, so a kind that does not occur leaves neither head nor footer and counts
  // as success. The table's total is added to summe, not assigned, so that several kinds can share
  // one sum.
  bool Write(const Y_MaterialListe& liste, bool (Y_Material::*istArt)() const,
             const Y_ObjektKalkulationSettings& settings, Y_Currency& summe) {
    const std::vector<Spalte> spalten = GetSpalten();
    Y_Currency tabellenSumme;
    int zeilen = 0;
    for (const Y_Material* material : liste) {
      if (!(material->*istArt)()) continue;
      if (zeilen == 0) m_reporter.BeginTable(m_report, spalten);
      BeginRow(m_report, zeilen++);
      WriteMaterial(*material);
      tabellenSumme += WritePreis(*material, settings);
      // A pane can bring up to two more rows with text below its own. They carry no price and
      // leave zeilen as it is, which counts materials only.
      if (const Y_MaterialFuellBase* scheibe = material->GetMaterialFuellBase())
        for (const Y_LStringW& text : {scheibe->GetGlasText1(), scheibe->GetGlasText2()})
          if (!text.IsEmpty()) WritePosMaterialSonderGlasToReport(m_report, text, int(spalten.size()));
    }
    if (zeilen == 0) return true;
    m_report.AddFormat(Table, false);
    summe += tabellenSumme;
    return WritePosMaterialFooterToReport(
        m_report, m_reporter.GetEvaluatedString(m_art.summenKey, m_reporter.GetEkPreisAsString(tabellenSumme)));
  }

 private:
  // The heads depend only on the form and the sketch, and WriteMaterial and WritePreis have to
  // write the same number of cells in the same order. For Form::Scheibe without a sketch that is 2
  // + 6 + 1 + 3 = 12.
  std::vector<Spalte> GetSpalten() const {
    const Form form = m_art.form;
    std::vector<Spalte> spalten;
    const auto add = [&](const Y_String_Array& keys, Text css = L"key20") {
      for (const Y_LStringW& key : keys) spalten.push_back({key, css});
    };
    if (m_mitSkizze) add({L"SKIZZE"}, L"key25");
    add({m_art.nummerKey}, form == Form::Profil ? Y_LStringW(L"key20") : L"key25");
    add({L"BEZEICHNUNG"}, L"key50");
    if (form == Form::Kantel) add({L"RASTER"}, L"key25");
    if (form == Form::Profil) {
      add({L"NR"});
      add({L"AUSFUEHRUNG"}, L"key50");
      add({L"BASESVC_PREISFINDUNG_DICHTUNG"});
    }
    if (form == Form::Scheibe)
      add({L"STOCKSVC_BREITE", L"STOCKSVC_HOEHE", L"LUMO_SPROSSEN_FELDER", L"LUMO_MODELL_ZUSCHLAG",
           L"LUMO_GLAS_ZUSCHLAG", L"LUMO_ART"});
    add({L"MENGE"});
    if (form == Form::Profil || form == Form::Zubehoer) add({L"VERSCHNITT", L"GESAMTMENGE"});
    add({L"EKPREIS"});
    add({L"LEERTEXT"}, L"key5");
    add({L"EKGESAMT"});
    return spalten;
  }

  void Zahl(double wert, int stellen) const { WriteZahl(m_report, m_reporter.GetValueFormattedAsMenge(wert, stellen)); }
  void Satz(double wert) const { WriteZahl(m_report, m_reporter.GetValueFormattedAsProzent(wert, 2)); }
  void Mass(double wert, const Y_ID& einheit) const {
    WriteZahl(m_report, m_reporter.GetValueFormattedAsEinheit(wert, m_reporter.GetEinheit(einheit)));
  }

  void WriteMaterial(const Y_Material& material) const {
    // GetMaterialGlas() is used without a test for null: m_mitSkizze is set only for s_Glas, whose
    // materials have passed IsMaterialGlas in Write.
    if (m_mitSkizze) WriteSkizze(material.GetMaterialGlas()->GetSkizze());
    WriteCell(m_report, material.GetKey());
    WriteCell(m_report, material.GetText());
    switch (m_art.form) {
      // The grid cell comes before the quantity, which the fallthrough adds as for Form::Holz.
      case Form::Kantel: Zahl(material.GetMaterialKantel()->GetRaster(), 1); [[fallthrough]];
      case Form::Holz: return Zahl(material.GetMenge(), 6);
      case Form::Menge:
      case Form::Beschichtung: return Zahl(GetPreisMenge(m_art.form, material), 3);
      case Form::Scheibe: return WriteScheibe(*material.GetMaterialFuellBase());
      // The cast is to a reference, so a material of another class would throw std::bad_cast here.
      // The last three cells are shared with Form::Zubehoer.
      case Form::Profil: WriteProfil(dynamic_cast<const Y_MaterialPrfBase&>(material)); [[fallthrough]];
      case Form::Zubehoer:
        Zahl(material.GetMenge(), 3);
        Satz(material.GetVerschnittsatz());
        Zahl(GetPreisMenge(m_art.form, material), 3);
    }
  }

  void WriteSkizze(const Y_PictureHolder& skizze) const {
    // The cell is opened and closed even without a sketch, or the rest of the row would move one
    // column to the left.
    m_report.AddFormat(Cell, true);
    if (!skizze.IsEmpty()) m_reporter.WriteDrawingToReport(m_report, skizze, GetSkizzenSettings(25));
    m_report.AddFormat(Cell, false);
  }

  void WriteProfil(const Y_MaterialPrfBase& profil) const {
    WriteCell(m_report, profil.GetAusfuehrungKey());
    WriteCell(m_report, profil.GetAusfuehrungText());
    WriteCell(m_report, profil.GetDichtungsVariante());
  }

  void WriteScheibe(const Y_MaterialFuellBase& scheibe) const {
    Mass(scheibe.GetBreite(), Y_EinheitId::Millimeter);
    Mass(scheibe.GetHoehe(), Y_EinheitId::Millimeter);
    Mass(scheibe.GetSprossenFelder(), Y_EinheitId::Stueck);
    Satz(scheibe.GetModellZuschlag());
    Satz(scheibe.GetGlasZuschlag());
    WriteZahl(m_report, scheibe.GetGlasArt());
    Mass(scheibe.GetMenge(), Y_EinheitId::Stueck);
  }

  // Writes the three price cells, closes the row that BeginRow opened and returns the amount for
  // the sum. With m_hideEkPreise the two prices stay blank, yet the amount is still returned and
  // added up.
  Y_Currency WritePreis(const Y_Material& material, const Y_ObjektKalkulationSettings& settings) const {
    Y_Currency preis = material.GetPreis();
    // The settings work on a copy of the price, so the comparison with GetPreis() below shows
    // whether they changed it and the flag is due.
    settings.AdjustPreis(material.GetObjKalkKey(settings.GetVersion()), preis);
    // The price is multiplied by the rounded quantity, not the raw one: 2.5 for 10.5 gives 26.25.
    const Y_Preis gesamt(preis.ToDouble() * GetPreisMenge(m_art.form, material), m_reporter.GetWaehrung());
    const bool hide = m_reporter.m_hideEkPreise;
    WriteZahl(m_report, hide ? Y_LStringW() : m_reporter.GetValueFormattedAsMenge(preis.ToDouble(), 3));
    WriteCell(m_report, preis != material.GetPreis() ? m_reporter.m_flagText : Y_LStringW(), L"red",
              Y_ReportEntry::Center);
    WriteZahl(m_report, hide ? Y_LStringW() : m_reporter.GetValueFormattedAsPreis(gesamt));
    m_report.AddFormat(Row, false);
    return gesamt;
  }

  Y_PosTabPosReporter& m_reporter;
  Y_Report& m_report;
  const MaterialArt& m_art;
  const bool m_mitSkizze;
};

// Defines one method per kind. The name of the kind also picks the constant and the test, so Holz
// leads to s_Holz and Y_Material::IsMaterialHolz.
#define Y_TABELLE(Kind, ...) \
  bool Y_PosTabPosReporter::WritePosMaterial##Kind##ToReport(Y_Report& report, const Y_MaterialListe& liste, \
      const Y_ObjektKalkulationSettings& settings, Y_Currency& summe) { \
    return MaterialTabelle(*this, report, s_##Kind).Write(liste, &Y_Material::IsMaterial##Kind, settings, summe); \
  }
Y_MATERIAL_KINDS(Y_TABELLE)
#undef Y_TABELLE

bool Y_PosTabPosReporter::WritePosMaterialienToReport(Y_Report& report, const Y_MaterialListe& liste,
                                                      const Y_ObjektKalkulationSettings& settings, Y_Currency& summe) {
  // With &= each kind is still written after another has failed. The tables follow one another in
  // the order of Y_MATERIAL_KINDS.
  bool ok = true;
#define Y_TABELLE(Kind, ...) ok &= WritePosMaterial##Kind##ToReport(report, liste, settings, summe);
  Y_MATERIAL_KINDS(Y_TABELLE)
#undef Y_TABELLE
  return ok;
}
