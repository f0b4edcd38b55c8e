/*
 * Adds up the price steps of the visited positions and writes them as three tables: material,
 * production, and the way to the article price. Init takes the calculation scheme and sizes the
 * lists of surcharge lines, VisitEntry adds to m_spalten, and WritePosTabToReport reads the sums
 * at the end. Ladder amounts come from the position's price by area, while the scheme's single
 * surcharges are fetched from the position, its extensions and its accessories one by one. Both
 * land in the same columns, so the last table can show as a rest what the single lines leave open.
 */
#include "lumo/pricereports/YPosTabPreisLeiterReporter.h"

#include <numeric>

#include "lumo/checkers/YPosTabKalkZuschlagsChecker.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/entries/IPositionEntry.h"
#include "lumo/positionprice/YPositionsPreis.h"
#include "lumo/postab/YStueckzahl.h"
#include "lumo/settlement/YZielwertController.h"
#include "lumo/subentries/YFolgeZubehoerListe.h"
#include "lumo/subentries/YPosExtensionListe.h"
#include "lumo/subentries/YZubehoerListe.h"
#include "platform/calc/YAtArtikelPreisBasis.h"
#include "platform/screen/YResource.h"

namespace {
using Reporter = Y_PosTabPreisLeiterReporter;
using K = Y_PreisKomponente;
using B = Y_PreisBereich;
using P = Y_PosTabEntryPreis;
using enum Y_ReportEntry::AT_Format;

// The row is picked by the same stage index as m_stufen, the column by the number behind
// Y_KostenAnteil, so Artikel has to be 0 and Montage 1. Reordering the stages in SetSchema without
// these rows would pair surcharges with the wrong price step.
bool (P::* const s_einzelZuschlaege[3][2])(Y_ArtikelPreis::Betraege&) const = {  // by stage and Y_KostenAnteil
    {&P::GetEinzelHerstellKostenZuschlaege, &P::GetMontageEinzelHerstellKostenZuschlaege},
    {&P::GetEinzelSelbstKostenZuschlaege, &P::GetMontageEinzelSelbstKostenZuschlaege},
    {&P::GetEinzelVerkaufsZuschlaege, &P::GetMontageEinzelVerkaufsZuschlaege}};

constexpr auto IsEinzeln = &Y_PositionsPreis::IsEinzeln;
constexpr auto Counts = &Y_PositionsPreis::Counts;
}  // namespace

// The two mode bits exclude each other, and VisitEntry reads GanzerBeleg to decide whether piece
// counts matter. The scheme is set before the base class goes on, because visits add into lists
// that SetSchema sizes.
bool Reporter::Init(IBeleg* beleg) {
  m_mode = (m_mode | GanzerBeleg) & ~EinzelPosition;
  SetSchema(beleg->GetKalkulationsSchema(), CheckKalkZuschlaege(beleg));
  return Y_PosTabPreisJePosReporterBasis::Init(beleg);
}

// Shows the price of one piece, as VisitEntry then takes 1 for the count. The scheme is the
// position's own, and its surcharge lines are used without the check that a whole document goes
// through.
bool Reporter::Init(IPositionEntry* position) {
  m_mode = (m_mode | EinzelPosition) & ~GanzerBeleg;
  Y_KalkSchema schema;
  position->GetKalkulationsSchema(schema);
  SetSchema(schema, true);
  return Y_PosTabPreisJePosReporterBasis::Init(position);
}

bool Reporter::CheckKalkZuschlaege(const IBeleg* beleg) const {
  return Y_PosTabKalkZuschlagsChecker(m_settings.WithAlt()).DoWork(beleg);
}

// Each stage ends where the next begins: Bis of one is Von of the following.
// WriteArtikelPreisToReport counts on this, as it writes only Von of each stage and leaves the
// last Bis to the steps after its loop.
void Reporter::SetSchema(const Y_KalkSchema& schema, bool zuschlaegePassen) {
  m_kalkSchema = schema;
  m_zuschlaegePassen = zuschlaegePassen;
  // "ZUSCHAG": so the texts name it.
  m_stufen = {{{K::HerstellKosten, K::HerstellKostenZuschlag, K::SelbstKosten, L"STOCKSVC_HERSTELLZUSCHAG",
                schema.GetHerstellZuschlagTexte(), schema.GetHerstellZuschlagSaetze()},
               {K::SelbstKosten, K::SelbstKostenZuschlag, K::VerkaufsKosten, L"STOCKSVC_SELBSTZUSCHLAG",
                schema.GetSelbstKstZuschlagTexte(), schema.GetSelbstKstZuschlagSaetze()},
               {K::VerkaufsKosten, K::VerkaufsZuschlag, K::VerkaufsPreis, L"STOCKSVC_VKZUSCHLAG",
                schema.GetVerkaufsPreisZuschlagTexte(), schema.GetVerkaufsPreisZuschlagSaetze()}}};
  // Lists of the same length in each column, DavonMontage included, let one line index serve
  // across the columns. If the surcharges do not fit the scheme the lists are empty, and each
  // stage is later shown as one undivided line.
  for (Betraege& spalte : m_spalten)
    for (int stufe = 0; stufe < 3; ++stufe)
      spalte.Zuschlaege[stufe].resize(zuschlaegePassen ? m_stufen[stufe].Texte.size() : 0);
}

// ---- Collecting. The position's price has all lines for all below it; only the single surcharges need each entry.

bool Reporter::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  if (!(kind & MitPreis)) return true;
  auto& position = dynamic_cast<IPositionEntry&>(entry);
  const auto preis = CreatePositionsPreis(position, P::MontageAnteilLevel());
  // Nothing has been added yet when this fails, so the sums stay as they were. A failure in the
  // surcharges comes after AddPreis, whose amounts then remain.
  if (!preis || !preis->IsBerechenbar()) return false;
  const int stueck = IsModeSet(GanzerBeleg) ? position.GetStueck() : 1;
  AddPreis(*preis, stueck);
  return !m_zuschlaegePassen || (AddZuschlaege(position, Artikel, stueck) && AddZuschlaegeDerKinder(position, stueck));
}

// Each area goes into one column and its installation part also into DavonMontage. If m_anteil is
// the installation share itself, both reads are the same and DavonMontage equals the sum of the
// other ladders.
void Reporter::AddPreis(const Y_PositionsPreis& preis, int stueck) {
  static constexpr std::pair<B, AT_Spalte> bereiche[] = {
      {B::VerrechnetesZubehoer, Zubehoer},  {B::AuszuweisendesZubehoer, EinzelZubehoer},
      {B::VerrechneteZuschlaege, Zuschlag}, {B::AuszuweisendeZuschlaege, EinzelZuschlag},
      {B::VerrechneteAnbauten, Zuschlag},   {B::AuszuweisendeAnbauten, EinzelZuschlag}};
  Y_PreisLeiter& montage = m_spalten[DavonMontage].Leiter;
  m_spalten[Artikel].Leiter.AddArtikel(preis, stueck, m_anteil);
  montage.AddArtikel(preis, stueck, Y_KostenAnteil::Montage);
  for (const auto& [bereich, spalte] : bereiche) {
    m_spalten[spalte].Leiter.Add(preis, bereich, stueck, m_anteil);
    montage.Add(preis, bereich, stueck, Y_KostenAnteil::Montage);
  }
}

// Exactly those that Y_PositionsPreis counts, each in the column of its scope
bool Reporter::AddZuschlaegeDerKinder(IPositionEntry& position, int stueck) {
  // The results are joined with &=, so the remaining children are still added after one has
  // failed.
  bool ok = true;
  for (IPosExtensionEntry* extension : *position.GetPosExtensionListe())
    if (Counts(*extension) && (extension->IsVerrechnet() || IsEinzeln(*extension)))
      ok &=
          AddZuschlaege(*extension, IsEinzeln(*extension) ? EinzelZuschlag : Zuschlag, YStueckFuer(stueck, *extension));
  for (IZubehoerEntry* zubehoer : *position.GetZubehoerListe()) {
    // This passes over its follow-on parts as well, since the inner loop is not reached.
    if (zubehoer->IsSummiertesZubehoer()) continue;
    const bool zaehlt = Counts(*zubehoer) && (zubehoer->IsVerrechnet() || IsEinzeln(*zubehoer));
    const AT_Spalte spalte = IsEinzeln(*zubehoer) ? EinzelZubehoer : Zubehoer;
    const int anzahl = YStueckFuer(stueck, *zubehoer);
    if (zaehlt) ok &= AddZuschlaege(*zubehoer, spalte, anzahl);
    // A part priced on its own goes by its own Counts, even if its accessory does not count. Any
    // other part needs zaehlt and goes into the accessory's column. Its number builds on anzahl,
    // the count for the accessory, not on that of the position.
    for (IFolgeZubehoerEntry* teil : *zubehoer->GetFolgeZubehoerListe())
      if (IsEinzeln(*teil) ? Counts(*teil) : zaehlt && teil->IsVerrechnet())
        ok &= AddZuschlaege(*teil, IsEinzeln(*teil) ? EinzelZubehoer : spalte, YStueckFuer(anzahl, *teil));
  }
  return ok;
}

// What gets no line of the scheme stays in the rest of its stage: with a column for installation that is also what a
// partly calculated price has.
bool Reporter::AddZuschlaege(IPosTabEntry& entry, AT_Spalte spalte, int stueck) {
  // Leaving here loses no money: AddPreis has already put the amounts into the ladder, and only
  // the split into lines is missing.
  if (MitMontageSpalte() ? !entry.GetPreisBasis().IstArtikelKalkulation() : !entry.DependsOnKalkSchema()) return true;
  const auto preis = CreatePreis(entry, P::Default());
  if (!preis) return false;
  const auto add = [&](std::vector<Y_Currency>& zeilen, const std::vector<Y_Currency>& teile) {
    // The shorter list sets the bound, so lines beyond the scheme's length end in the rest of the
    // stage. The amounts are per piece: 2.50 with stueck 4 adds 10.00.
    for (std::size_t i = 0; i < std::min(zeilen.size(), teile.size()); ++i) zeilen[i] += teile[i] * stueck;
  };
  const int stufen = entry.IsVkUnterdrueckt() ? 1 : 3;  // what is given away has costs, and nothing upon them
  for (int stufe = 0; stufe < stufen; ++stufe) {
    std::vector<Y_Currency> teile, &zeilen = m_spalten[spalte].Zuschlaege[stufe];
    if (!ErmittleEpZuschlaege(*preis, stufe, m_anteil, teile)) return false;
    // Beside an installation column, a list of another length is not matched at all: the entry's
    // whole stage goes to the rest, its installation part with it. Without that column the common
    // leading lines are still added.
    if (MitMontageSpalte() && teile.size() != zeilen.size()) continue;
    add(zeilen, teile);
    if (!ErmittleEpZuschlaege(*preis, stufe, Y_KostenAnteil::Montage, teile)) return false;
    add(m_spalten[DavonMontage].Zuschlaege[stufe], teile);
  }
  return true;
}

// The single surcharges of a stage for one piece, rounded so that they add up to it
bool Reporter::ErmittleEpZuschlaege(const P& preis, int stufe, Y_KostenAnteil anteil,
                                    std::vector<Y_Currency>& teile) const {
  Y_ArtikelPreis::Betraege jeEinheit;
  const auto getZuschlaege = s_einzelZuschlaege[stufe][int(anteil)];
  if (!(preis.*getZuschlaege)(jeEinheit)) return false;
  // Reads the step by the same path as AddArtikel, with GetStufe turning the component into its
  // installation counterpart where that share is asked for.
  const auto betrag = [&](K kosten) {
    return Y_PreisLeiter::GetAnteil(preis, Y_PreisLeiter::GetStufe(kosten, anteil));
  };
  // The surcharges are per unit and are scaled by the article quantity. With 1.11 and 2.22 per
  // unit and a quantity of 2.5 the products are 2.775 and 5.55, together 8.325. If the stage goes
  // from 100.00 to 108.33, the target handed over for the correction is 8.33.
  Y_ZielwertController controller(GetWaehrung());
  for (const Y_Currency zuschlag : jeEinheit)
    controller.AddTail(Y_Preis(zuschlag.ToDouble() * preis.GetArtikelMenge().GetValue(), GetWaehrung()));
  // Having no single surcharges is a valid answer: there is nothing to spread the step over, so
  // the list stays empty and the call succeeds.
  if (!controller.IsEmpty())
    controller.KorrigiereRundungsDifferenz(betrag(m_stufen[stufe].Bis) - betrag(m_stufen[stufe].Von));
  teile = controller;
  return true;
}

Y_Currency Reporter::GetGesamt(const Wert& wert) const {
  Y_Currency summe;
  // Stops before DavonMontage, which has to stay last in the enum, because its amounts are
  // contained in the columns before it. With 80 in Artikel, 20 in Zubehoer and 30 in DavonMontage
  // the total is 100, not 130.
  for (int spalte = Artikel; spalte < DavonMontage; ++spalte) summe += wert(m_spalten[spalte]);
  return summe;
}

Y_Currency Reporter::GetSummeMaterial() const {
  return GetGesamt([](const Betraege& b) { return b.Leiter.GetMaterial() + b.Leiter.GetMaterialGMKosten(); });
}
Y_Currency Reporter::GetSummeFertigungsKosten() const {
  return GetGesamt([](const Betraege& b) { return b.Leiter.GetFertigungsKosten(); });
}
Y_Currency Reporter::GetSummeArtikelPreis() const {
  return GetGesamt([](const Betraege& b) { return b.Leiter[y_derPreis]; });
}

// ---- The page

class Reporter::Tabelle {
 public:
  using Zeichen = Y_KalkStufe::AT_Zeichen;
  Tabelle(Reporter& reporter, Y_Report& report, Text titelKey) : m_reporter(reporter), m_report(report) {
    // The five headings at the end stand in the order of AT_Spalte from Artikel to EinzelZubehoer,
    // because WriteRowToReport fills the cells by counting through that enum. The installation
    // heading and its cell hang on the same condition, or headings and cells would differ in
    // number.
    std::vector<Spalte> spalten{{{}, L"key"}, {L"MGK_GESAMT", L"value_ges_l"}};
    if (reporter.MitMontageSpalte()) spalten.push_back({L"MONTAGE", L"value_ges_r"});
    for (Text key : Y_String_Array{L"POSITION", L"LUMO_ZUSCHLAGANTEIL", L"LUMO_ZUBEHOERANTEIL",
                                   L"LUMO_ZUSCHLAGSFAKTOREN", L"LUMO_EINZELZUBEHOER"})
      spalten.push_back({key, L"value"});
    WriteAbschnitt(report, titelKey);
    reporter.BeginTable(report, spalten);
  }

  void Write(const Y_KalkStufe& stufe, Text suffix) {
    const Y_LStringW label = m_reporter.GetStufenText(stufe, m_reporter.m_kalkSchema);
    WriteRowToReport(label, suffix, stufe.Komponente, [&](const Betraege& b) { return b.Leiter[stufe.Komponente]; });
  }
  // teilVon: the component that the amounts are, or are a part of
  void Write(Zeichen zeichen, Text label, Text suffix, K teilVon, const Wert& wert) {
    WriteRowToReport(Y_KalkStufe{{}, {}, zeichen}.GetZeichenText() + label, suffix, teilVon, wert);
  }
  void WriteSumme(Zeichen zeichen, K zeile, Text suffix, Y_Currency (Y_PreisLeiter::*summe)() const) {
    Write(zeichen, YTextOf(Y_KalkStufe::Get(zeile).Key), suffix, zeile,
          [&](const Betraege& b) { return (b.Leiter.*summe)(); });
  }

  // Closes the table that the constructor began, so it has to come after the last row. One stage
  // decides whether both sums are hidden, and a zero sum is printed.
  void WriteSummenFooterToReport(Text key, Y_PreisStufe stufe, Y_Currency summe, Y_Currency montage,
                                 Text hinweis = {}) {
    m_report.AddFormat(Table, false);
    if (!hinweis.IsEmpty()) WriteHinweis(m_report, hinweis);
    Y_String_Array zeilen{m_reporter.GetEvaluatedString(key, GetPreisAsString(summe, false, stufe))};
    if (m_reporter.MitMontageSpalte())
      zeilen.AddTail(m_reporter.GetEvaluatedString(L"REPORT_MONTAGEANTEIL", GetPreisAsString(montage, false, stufe)));
    WriteSummenZeilen(m_report, zeilen, Heading3, false);
  }

  static void WriteHinweis(Y_Report& report, Text key) {
    report.AddElement(Block, YTextOf(key)).SetCSSClassID(L"footer");
  }

 private:
  Y_LStringW GetPreisAsString(Y_Currency betrag, bool ohneNull, Y_PreisStufe stufe) const {
    // Hiding is tested before zero, so a hidden amount gets the placeholder even where a blank
    // cell would otherwise stand.
    if (m_reporter.IsVerborgen(stufe)) return m_reporter.GetValueFormattedAsHiddenPreis();
    return ohneNull && betrag.IsZero() ? Y_LStringW() : m_reporter.GetValueFormattedAsPreis(betrag);
  }

  void WriteRowToReport(Text label, Text suffix, Y_PreisStufe stufe, const Wert& wert) {
    // The start of the suffix marks a result: _sum and _sum_bb are bold and print their zeros,
    // while an empty suffix or _bb leaves zero cells blank. The total over the columns is printed
    // in either case.
    const bool ergebnis = std::wstring_view(suffix).starts_with(L"_sum");
    Y_ReportEntry& zeile = m_report.AddFormat(Row, true);
    // The count belongs to one Tabelle, so each table starts with a plain row and colours its
    // second, fourth and so on.
    if (m_zeilen++ % 2) zeile.SetCSSClassID(L"coloured");
    if (ergebnis) zeile.AddCSSAttribute(L"style=\"font-weight: bold\"");
    const auto zelle = [&](int spalte, Text css) {
      WriteZahl(m_report, GetPreisAsString(wert(m_reporter.m_spalten[spalte]), !ergebnis, stufe), css + suffix);
    };
    WriteCell(m_report, label, L"key" + suffix);
    WriteZahl(m_report, GetPreisAsString(m_reporter.GetGesamt(wert), false, stufe), L"value_ges_l" + suffix);
    if (m_reporter.MitMontageSpalte()) zelle(DavonMontage, L"value_ges_r");
    for (int spalte = Artikel; spalte < DavonMontage; ++spalte) zelle(spalte, L"value");
  }

  Reporter& m_reporter;
  Y_Report& m_report;
  int m_zeilen = 0;
};

bool Reporter::WritePosTabToReport(Y_Report& report) {
  report.AddFormat(Block, true).SetCSSClassID(L"positionen");
  WriteMaterialToReport(report);
  WriteFertigungToReport(report);
  WriteArtikelPreisToReport(report);
  if (m_zuschlaegePassen) Tabelle::WriteHinweis(report, L"PREISREPORT_HINT_KALKSCHEMA");
  report.AddFormat(Block, false);
  return true;
}

void Reporter::WriteMaterialToReport(Y_Report& report) {
  Tabelle tabelle(*this, report, L"STOCKSVC_MATERIALKOSTEN");
  // The last step of each group is found by its address, so the inner loop has to go by reference;
  // a copy would never match.
  for (const auto& stufen : {Y_KalkStufe::GetMaterialPreise(), Y_KalkStufe::GetMaterialGMKosten()})
    for (const Y_KalkStufe& stufe : stufen)
      tabelle.Write(stufe, &stufe == &stufen.back() ? Y_LStringW(L"_bb") : Y_LStringW());
  tabelle.WriteSumme(Y_KalkStufe::Summe, K::MaterialPreis, L"_sum", &Y_PreisLeiter::GetMaterial);
  tabelle.WriteSumme(Y_KalkStufe::Summe, K::MaterialGMKosten, L"_sum_bb", &Y_PreisLeiter::GetMaterialGMKosten);
  const bool mitHinweis = MitMontageSpalte() && m_kalkSchema.IsKalkAufRohMaterial();
  tabelle.WriteSummenFooterToReport(
      L"MATSUMME_P1", K::MaterialKosten, GetSummeMaterial(),
      GetMontage().GetMaterial() + GetMontage().GetMaterialGMKosten(),
      mitHinweis ? Y_LStringW(L"PREISREPORT_HINT_KALK_ONLY_ON_ROHMATERIAL") : Y_LStringW());
}

void Reporter::WriteFertigungToReport(Y_Report& report) {
  Tabelle tabelle(*this, report, L"STOCKSVC_FERTIGUNGSKOSTEN");
  tabelle.Write(Y_KalkStufe::Get(K::LohnKosten), {});
  tabelle.Write(Y_KalkStufe::Get(K::FertigungsGMKosten), L"_bb");
  tabelle.WriteSumme(Y_KalkStufe::Summe, K::FertigungsKosten, L"_sum_bb", &Y_PreisLeiter::GetFertigungsKosten);
  tabelle.WriteSummenFooterToReport(L"FERTIGUNGSKOSTEN_P1", K::FertigungsKosten, GetSummeFertigungsKosten(),
                                    GetMontage().GetFertigungsKosten());
}

void Reporter::WriteArtikelPreisToReport(Y_Report& report) {
  constexpr auto Plus = Y_KalkStufe::Plus, Gleich = Y_KalkStufe::Gleich;
  Tabelle tabelle(*this, report, L"ARTIKELPREISERMITTLUNG");
  tabelle.WriteSumme(Plus, K::MaterialPreis, {}, &Y_PreisLeiter::GetMaterial);
  tabelle.WriteSumme(Plus, K::MaterialGMKosten, {}, &Y_PreisLeiter::GetMaterialGMKosten);
  tabelle.WriteSumme(Plus, K::FertigungsKosten, {}, &Y_PreisLeiter::GetFertigungsKosten);
  tabelle.Write(Plus, YTextOf(L"HANDKORREKTUR"), L"_bb", K::HerstellKosten,
                [](const Betraege& b) { return b.Leiter.GetHandKorrektur(); });
  for (int index = 0; index < 3; ++index) {
    const Stufe& stufe = m_stufen[index];
    // The costs of sale have a line only here.
    const Y_LStringW von = stufe.Von == K::VerkaufsKosten ? L"VERKAUFSKOSTEN" : Y_KalkStufe::Get(stufe.Von).Key;
    tabelle.Write(Gleich, YTextOf(von), L"_sum", stufe.Von, [&](const Betraege& b) { return b.Leiter[stufe.Von]; });
    // The length of one column serves for the others, since SetSchema sizes them alike. Texte and
    // Saetze are read with the same index, so the scheme has to give a rate for each text.
    for (std::size_t i = 0; i < m_spalten[Artikel].Zuschlaege[index].size(); ++i)
      tabelle.Write(Plus, GetEvaluatedString(L"P1_LEER_P2_HINT", stufe.Texte[i], GetKalkSatzAsString(stufe.Saetze[i])),
                    {}, stufe.Zuschlag, [&](const Betraege& b) { return b.Zuschlaege[index][i]; });
    // The accumulation starts from the lower price and adds the lines, so the difference is what
    // they leave open: 110 - (100 + 5 + 3) = 2. If the surcharges do not fit the scheme there are
    // no lines, and the whole step of 10 stands under the stage's own key.
    tabelle.Write(Plus, YTextOf(m_zuschlaegePassen ? Y_LStringW(L"SONSTIGE") : stufe.Key), L"_bb", stufe.Zuschlag,
                  [&](const Betraege& b) {
                    return b.Leiter[stufe.Bis] -
                           std::accumulate(b.Zuschlaege[index].begin(), b.Zuschlaege[index].end(), b.Leiter[stufe.Von]);
                  });
  }
  // Steps with the sign Gleich are prices and are written as results; the changes between them
  // leave their zero cells blank. The step without a component stands for the final price.
  for (const Y_KalkStufe& stufe : Y_KalkStufe::GetAb(K::VerkaufsPreis)) {
    if (stufe.Zeichen != Gleich) tabelle.Write(stufe, L"_bb");
    else tabelle.Write(stufe, stufe.Komponente ? Y_LStringW(L"_sum") : L"_sum_bb");
  }
  tabelle.WriteSummenFooterToReport(L"ARTIKELPREIS_P1", y_derPreis, GetSummeArtikelPreis(), GetMontage()[y_derPreis]);
}
