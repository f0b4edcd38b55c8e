// What holds for every report. With LUMO_REPORT_FILES set, the pages are written into that folder to be looked at.
#include <fstream>
#include <regex>

#include "../entries/AlleArtenFixture.h"
#include "lumo/documents/YAngebot.h"
#include "lumo/documents/YAuftrag.h"
#include "lumo/documents/YBelegListe.h"
#include "lumo/documents/YLieferschein.h"
#include "lumo/gaeb/YBelegGaebX84DatenErsteller.h"
#include "lumo/gaeb/YGaebX84ExportSettings.h"
#include "lumo/measures/YPosTabEntryMenge.h"
#include "lumo/postab/YLumoVisitorHelper.h"
#include "lumo/postab/YPosTabEntryDaten.h"
#include "lumo/pricereports/YBelegMontagePreisReporter.h"
#include "lumo/pricereports/YBelegPreisVergleichReporter.h"
#include "lumo/pricereports/YBelegStatusReporter.h"
#include "lumo/pricereports/YBelegSummenReporter.h"
#include "lumo/pricereports/YPosTabKalkPreisDetailReporter.h"
#include "lumo/pricereports/YPosTabPreisReporter.h"
#include "lumo/production/YBelegGewichtReporter.h"
#include "lumo/reports/YBelegMaterialReporter.h"
#include "lumo/reports/YBelegVertreterSummenReporter.h"
#include "lumo/reports/YBelegZeitenReporter.h"
#include "lumo/reports/YPosTabBAnweisungsVergleichReporter.h"
#include "lumo/reports/YPosTabGewichtJePosReporter.h"
#include "lumo/reports/YPosTabNotizVergleichReporter.h"
#include "lumo/reports/YPosTabVermassungsVergleichReporter.h"
#include "lumo/reports/YPosTabZubehoerVergleichReporter.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/status/YPosTabStatusReporter.h"
#include "lumo/status/YPosUebData.h"
#include "lumo/subentries/YAnbauEntry.h"
#include "lumo/subentries/YFolgeZubehoerListe.h"
#include "platform/appfw/YPictureHolder.h"
#include "platform/core/IWorkerThread.h"
#include "platform/screen/IRTFStream.h"
#include "platform/screen/YResource.h"
#include "platform/trade/IRegionalschema.h"
#include "platform/trade/YAtBelegDruckStatus.h"
#include "support/ReportZeilen.h"
#include "support/TestBild.h"

namespace {
using Aufbau = Y_AtPreisReportAufbau;
using Texte = std::vector<std::string>;

// Turns a finished report into the UTF-8 page that the searches below run on, so they compare
// bytes with the UTF-8 amounts and texts the tests build themselves.
std::string Html(const Y_Report& report) {
  Y_LStringW html;
  Y_HTMLReportFormater().ToString(report, html, NoError());
  return html.ToUtf8();
}

// "Holz|1,00|": every row of data, amounts without " €"
Texte Zeilen(const std::string& html) {
  // The first expression turns the end of a cell, with a euro sign right before it, into a bar;
  // the second then drops the remaining tags. The order matters, since the cell ends are tags too
  // and would be gone without leaving a bar.
  static const std::regex ende("( €)?</td>"), marke("<[^>]*>");
  Texte zeilen;
  // The increment steps past the row start just found, otherwise find would return the same place
  // for ever.
  for (std::size_t at = 0; (at = html.find("<tr", at)) != html.npos; ++at) {
    const std::string zeile = html.substr(at, html.find("</tr>", at) - at);
    // Rows made of th cells alone are headings and are left out. A th beside a td stays in the
    // text, but gets no bar after it.
    if (zeile.find("<td") != zeile.npos)
      zeilen.push_back(std::regex_replace(std::regex_replace(zeile, ende, "|"), marke, ""));
  }
  return zeilen;
}

// Compares the beginning of a row, so a test can name the leading cells and leave the rest open.
// On failure it lists all rows found, which shows at once whether a row is missing or merely
// differs.
testing::AssertionResult Hat(const std::string& html, const std::string& anfang) {
  std::string alle;
  for (const std::string& zeile : Zeilen(html)) {
    if (zeile.starts_with(anfang)) return testing::AssertionSuccess();
    alle += zeile + "\n";
  }
  return testing::AssertionFailure() << "no row begins with " << anfang << "\n" << alle;
}

// The rows of each table have equally many columns.
bool IstBuendig(const std::string& html) {
  // The word boundary keeps thead from being counted as a th cell.
  static const std::regex marke("<(/?table|/tr|td|th)\\b[^>]*>");
  // A stack, because tables may be nested: a cell counts for the innermost open table, and the
  // outer row goes on counting once the inner table is closed.
  std::vector<std::pair<int, int>> tabellen;  // columns of its first row, and of the row at hand
  for (std::sregex_iterator tag(html.begin(), html.end(), marke), end; tag != end; ++tag) {
    // The name decides the branch, while the whole tag is kept to look for a colspan in it. A cell
    // counts as one column, or as the single unquoted digit behind colspan=. So a cell spanning 2
    // and a plain one make 3, and the next row has to reach 3 as well. Rowspan is not considered.
    const std::string name = (*tag)[1], ganz = tag->str();
    if (name == "table") tabellen.emplace_back();
    else if (name == "/table") tabellen.pop_back();
    else if (name != "/tr")
      tabellen.back().second += ganz.find("colspan=") == ganz.npos ? 1 : ganz[ganz.find("colspan=") + 8] - '0';
    else if (auto& [erste, diese] = tabellen.back(); erste && erste != diese) return false;
    else erste = std::exchange(diese, 0);
  }
  // A table still open at the end makes the page fail as well.
  return tabellen.empty();
}

// Two windows of 300.00 with a shutter of 100.00 and two handles of 37.60 each, and three calculated fixed lights
class AlleReports : public AlleArtenFixture {
 protected:
  // The entries below are member initialisers, so they exist before this body runs. The number of
  // handles changes after they were added, hence the window is updated first and the document
  // after it. The resources are loaded in German, the language of the texts the tests look for.
  AlleReports() {
    YGetResource()->Load(Y_FileName(L"res", true), L"de", NoError());
    griffe.SetStueck(2);
    Update(fenster);
    beleg->AktualisiereAlles();
  }
  static Y_PreisReportSettings Settings(const Aufbau& aufbau) {
    Y_PreisReportSettings settings;
    settings.Init();
    settings.SetAufbau(aufbau);
    settings.SetWithSummen(true);
    return settings;
  }
  // Like Settings, but for the comparison, which needs a calculation scheme to compare with
  // besides the layout.
  static Y_PreisVergleichReportSettings Vergleich(const Aufbau& aufbau) {
    Y_PreisVergleichReportSettings settings;
    settings.Init();
    settings.SetAufbau(aufbau);
    settings.SetKalkschema(Y_VkVorgang::GetKennungBelegKalkSchema());
    return settings;
  }
  // Runs any reporter and returns its page. The objects come before the report in DoWork, one for
  // most pages and two for the side by side ones. A failure is recorded with the reporter's own
  // error and the collected messages, but the test goes on with whatever the report holds.
  template <class Reporter, class... Objekt>
  std::string Seite(Reporter&& reporter, Objekt*... objekte) {
    Y_Report report;
    EXPECT_TRUE(reporter.DoWork(objekte..., report)) << reporter.GetError().ToString().ToUtf8() << GetMeldungen();
    return Html(report);
  }
  std::string Preise(const Y_PreisReportSettings& settings) {
    return Seite(Y_BelegPreisReporter(settings, nullptr), beleg);
  }

  // Builds the pages of one document, keyed by a name that the tests use to pick or skip pages.
  // The price pages carry the key of their layout as a suffix, for example preise-POSITIONBELEG,
  // so a test can tell layouts apart by the end of the name.
  std::map<std::string, std::string> SeitenDesBelegs(IBeleg* b) {
    std::map<std::string, std::string> seiten{
        {"summen", Seite(Y_BelegSummenReporter(nullptr), b)},
        {"material", Seite(Y_BelegMaterialReporter(nullptr), b)},
        {"zeiten", Seite(Y_BelegZeitenReporter(nullptr), b)},
        {"gewichte", Seite(Y_BelegGewichtReporter(nullptr), b)},
        {"gewichte-je-pos", Seite(Y_PosTabGewichtJePosReporter(), b)},
        {"provision", Seite(Y_BelegVertreterSummenReporter(nullptr), b)},
        {"status", Seite(Y_BelegStatusReporter(), b)},
        {"montage", Seite(Y_BelegMontagePreisReporter(Settings(Aufbau::PositionZusammengefasst()), nullptr), b)}};
    for (const Aufbau& aufbau :
         {Aufbau::PositionZusammengefasst(), Aufbau::PositionInZeile(), Aufbau::PositionGruppiert(),
          Aufbau::PositionDetailliert(), Aufbau::PositionStueckBezogen()}) {
      const std::string name = aufbau.Get().ToUtf8();
      Y_PreisReportSettings settings = Settings(aufbau);
      seiten["preise-" + name] = Seite(Y_BelegPreisReporter(settings, nullptr), b);
      // The same settings are used again with position headers and all columns switched on, so the
      // plain page has to be made before this line.
      settings.SetWithPosHeader(true);
      settings.SetUsedTM(Y_PreisJePosReportTextMarken::GetAllTM());
      seiten["alles-" + name] = Seite(Y_BelegPreisReporter(settings, nullptr), b);
      // The layout per piece has no comparison page, so a lookup of its name with at() would
      // throw.
      if (!aufbau.IsPositionStueckBezogen())
        seiten["vergleich-" + name] = Seite(Y_BelegPreisVergleichReporter(Vergleich(aufbau), nullptr), b);
    }
    return seiten;
  }

  // The comparing reporters get the window first and the fixed light second, which makes the
  // window the left half of a row and the fixed light the right half.
  std::map<std::string, std::string> SeitenDerPosition() {
    return {{"pos-kalkulation", Seite(Y_PosTabKalkPreisDetailReporter(nullptr), &festfeld)},
            {"pos-status", Seite(Y_PosTabStatusReporter(), &festfeld)},
            {"pos-preise", Seite(Y_PosTabPreisReporter(Settings(Aufbau::PositionZusammengefasst())), &festfeld)},
            {"pos-material", Seite(Y_PosTabMaterialReporter(0), &festfeld)},
            {"pos-zeiten", Seite(Y_PosTabZeitenReporter(0), &festfeld)},
            {"pos-anweisungen", Seite(Y_PosTabBAnweisungsVergleichReporter(0), &fenster, &festfeld)},
            {"pos-notizen", Seite(Y_PosTabNotizVergleichReporter(0), &fenster, &festfeld)},
            {"pos-masse", Seite(Y_PosTabVermassungsVergleichReporter(0), &fenster, &festfeld)},
            {"pos-zubehoer", Seite(Y_PosTabZubehoerVergleichReporter(0), &fenster, &festfeld)}};
  }

  std::map<std::string, std::string> AlleSeiten(IBeleg* b) {
    auto seiten = SeitenDesBelegs(b);
    // merge leaves out keys that are already there. The prefix pos- keeps the two sets apart, so
    // no page is lost.
    seiten.merge(SeitenDerPosition());
    return seiten;
  }

  // The checks that hold for any page: no resource key or unfilled placeholder in the text, tables
  // with even rows, a title, and no raw markup from user input. A page without a body makes substr
  // throw.
  static void Pruefe(const std::string& name, const std::string& html) {
    // Looks only at text between tags, so keys inside attributes are allowed. It finds capitals
    // joined by an underscore, runs of nine or more capitals, the words not found, and
    // placeholders such as @(1). The article number SCHRAUBE has eight letters and passes.
    static const std::regex schluessel(">[^<]*\\b([A-Z]{2,}_[A-Z0-9_]+|[A-Z]{9,}|not found|@\\(\\d\\))");
    // Images go out with their inline data, so that these bytes take no part in the checks. The
    // result needs a name, because the match points into it.
    const std::string body = std::regex_replace(html.substr(html.find("<body")), std::regex("<img[^>]*>"), "");
    std::smatch fund;
    EXPECT_FALSE(std::regex_search(body, fund, schluessel)) << name << ": " << fund[1];
    EXPECT_TRUE(IstBuendig(body)) << name;
    EXPECT_NE(html.find("<title>"), html.npos) << name;
    for (const char* fehler : {"<script", "<span", "Tür & Tor"}) EXPECT_EQ(body.find(fehler), body.npos) << name;
    // The folder has to exist already: ofstream creates the file but no directories, and a failed
    // write does not fail the test.
    if (const char* folder = std::getenv("LUMO_REPORT_FILES")) std::ofstream(folder + ("/" + name + ".html")) << html;
  }

  // Holds the right to see purchase prices as an object, so that a test can end it halfway with
  // reset() and build the same pages again without it.
  std::optional<MitEinkaufsPreisen> rechte{std::in_place};
  Y_KonstruktionsEntry& fenster = AddFenster({.mitRollladen = true}, 2);
  // Refers to fenster and must therefore stay declared after it, since members are initialised in
  // the order of their declaration.
  Y_ZubehoerEntry& griffe = AddZubehoer(fenster, Artikel::Schlossgriff);
  Y_KonstruktionsEntry& festfeld = AddFenster({.typ = Technik::Festfeld, .breite = 2000}, 3);
};

// Puts markup and an ampersand into the texts a user can enter and expects them escaped on each
// page of the order. The overview and size pages, the pages of a single position and those of an
// order without positions then go through the same general checks.
TEST_F(AlleReports, AreWellFormedAndShowNeitherKeysNorMarkup) {
  static constexpr Y_LStringW boese = L"<script>Tür & Tor";
  AddAlleArten();
  IRTFStream text;
  text.SetText(boese);
  Y_LumoVisitorHelper::ForEachEntry(*posTab, [&](IPosTabEntry& entry) {
    // Entries without an article number keep their texts.
    if (entry.GetArtikelNr().IsEmpty()) return true;
    entry.SetArtikelNr(boese);
    entry.SetKurzBez(boese);
    entry.SetNotiz(boese, L"\n");
    return true;
  });
  ASSERT_TRUE(fenster.SetLangText(text, Mandant));
  festfeld.SetPicture(TestBild());
  vorgang->SetBezeichnung(boese, L"\n");
  // The order is derived after the positions have got their texts and the picture, because its
  // pages are the ones examined below.
  auto& auftrag = Folge<Y_Auftrag>(*beleg);
  auftrag.SetBelegNummer(boese);
  auftrag.SetBezeichnung(boese, L"\n");
  for (const auto& [name, html] : SeitenDesBelegs(&auftrag)) {
    Pruefe(name, html);
    EXPECT_NE(html.find("&lt;script&gt;Tür &amp; Tor"), html.npos) << name;
    // Pictures are expected where all columns are shown, except in the summarised layout, whose
    // key POSITIONBELEG is the one that ends in BELEG.
    if (name.starts_with("alles-") && !name.ends_with("BELEG")) {
      EXPECT_NE(html.find("data:image/"), html.npos) << name;
    }
  }
  Y_Report uebersicht, groessen;
  ASSERT_TRUE(vorgang->GetShortReport(uebersicht) && vorgang->GetSizeReport(groessen));
  Pruefe("vorgang", Html(uebersicht));
  Pruefe("groessen", Html(groessen));
  // An order without positions: the pages must still be well formed when there is nothing to list.
  // The user texts are not looked for here, as there are none.
  for (const auto& [name, html] : SeitenDesBelegs(&Neu<Y_Auftrag>())) Pruefe("leer-" + name, html);
  for (const auto& [name, html] : SeitenDerPosition()) Pruefe(name, html);
}

TEST_F(AlleReports, TheBillsOfAnOrderComeToTheirSums) {
  SetAntwort(L"casesvc", L"$get_belegdruckstatus", [](const auto&, auto& answer) {
    answer.AddItem(L"druckstatus", Y_AtBelegDruckStatus::NichtGedruckt().Get());
  });
  AddAlleArten();
  IBeleg& auftrag = Folge<Y_Auftrag>(*beleg);
  errors.Clear();  // the variant stays behind, which is told
  IBeleg& rechnung = Folge(L"Y_Rechnung", auftrag);
  // Both documents are created before the loop body runs for the first time, so the invoice's
  // pages are built when its credit note already exists.
  for (IBeleg* b : {&rechnung, &Folge(L"Y_Gutschrift", rechnung, &rechnung)}) {
    // The expected sum is formatted with the document's own currency format, so it is compared as
    // the text a page has to show and not as a number.
    const std::string summe =
        b->GetMandantenWaehrung().CreateFormat().ToString(b->GetBelegNettoSumme(Mandant)).ToUtf8();
    const auto seiten = SeitenDesBelegs(b);
    for (const char* name : {"summen", "provision", "status"})
      EXPECT_NE(seiten.at(name).find(summe), std::string::npos) << name << " lacks " << summe;
  }
  // Counts from errors.Clear() on: neither the two documents nor their pages may have left a
  // message.
  EXPECT_EQ(GetMeldungen(), "");
}

// The invoice takes over from each position the number that can still be transferred. The line
// break in its designation has to appear as a blank on the page, not run the two words together.
TEST_F(AlleReports, APartialInvoiceIsComparedAndItsDesignationReadable) {
  auto& auftrag = Folge<Y_Auftrag>(*beleg);
  IBeleg& rechnung = Neu(L"Y_TeilRechnung", &auftrag);
  Y_PosUebDataListe auswahl;
  for (const IPositionEntry* position : *auftrag.GetPositionsDaten())
    auswahl.AddTail(Y_PosUebData(position->GetKid(), position->GetUebergebbareStk()));
  Y_BelegListe geaendert;
  ASSERT_TRUE(rechnung.UebernehmePositionenAusBeleg(&auftrag, geaendert, auswahl));
  rechnung.SetBezeichnung(L"Küche\nErdgeschoss", L"\n");
  ASSERT_TRUE(rechnung.AktualisiereAlles());
  EXPECT_NE(Seite(Y_BelegSummenReporter(nullptr), &rechnung).find("Küche Erdgeschoss"), std::string::npos);
  const std::string vergleich =
      Seite(Y_BelegPreisVergleichReporter(Vergleich(Aufbau::PositionInZeile()), nullptr), &rechnung);
  EXPECT_TRUE(Hat(vergleich, "1|Artikelpreis|"));
}

// Optional and on-demand entries are set at all levels: a position, an attachment, an accessory
// and the part that follows an accessory. Whatever a layout does with them, it has to arrive at
// the same sum of positions as the document.
TEST_F(AlleReports, AllLayoutsComeToTheSumOfThePositions) {
  AddAlleArten();
  AddPosition(*beleg, 2, 77).SetPosArt(std::make_unique<Y_PosTabEntryArtOptional>());
  fenster.GetAnbauten().at(0)->SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>());
  griffe.GetFolgeZubehoerListe()->pFirst()->SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>());
  AddZubehoer(festfeld).SetPosArt(std::make_unique<Y_PosTabEntryArtOptional>());
  // Positions are updated before the document, and && leaves the document alone if they fail.
  ASSERT_TRUE(posTab->AktualisiereAlles() && beleg->AktualisiereAlles());
  const std::string summe =
      beleg->GetMandantenWaehrung().CreateFormat().ToString(beleg->GetBelegPositionsSumme(Mandant)).ToUtf8();
  // The layout per piece is left out, since its footer gives the price of one piece and not the
  // sum of the positions.
  for (const auto& [name, html] : SeitenDesBelegs(beleg))
    if ((name.starts_with("preise-") && !name.ends_with("STUECKBEZOGEN")) || name == "summen") {
      // The sum has to stand before the block of totals, where it might appear anyway. If it is
      // missing, find returns npos, the largest value, which is less than nothing, so the check
      // fails then too.
      EXPECT_LT(html.find(summe), html.find("<div class=\"summen\"")) << name << " lacks " << summe;
    }
}

TEST_F(AlleReports, TheyTellTheirProgressAndCanBeCancelledAtEveryQuestion) {
  struct Ungeduldig : IWorkerThread {
    mutable int geduld = 0;
    int meldungen = 0;
    // Says no as often as geduld allows and cancels at the next question: with 2 it lets two
    // questions pass and aborts at the third, leaving -1. The method is const, hence the mutable
    // counter.
    bool HasToAbort() const override { return --geduld < 0; }
    void ReportProgress(const Y_LStringW&, int, int, bool) override { ++meldungen; }
  } thread;
  IBeleg* const auftrag = &Folge<Y_Auftrag>(*beleg);
  // Repeats the report with one more question allowed each time, until it runs through. The
  // type_identity argument only carries the reporter's type, and a new reporter is made for each
  // run.
  const auto pruefe = [&]<class Reporter>(std::type_identity<Reporter>, int meldungen, const auto&... settings) {
    SCOPED_TRACE(Reporter::StaticClassName().ToUtf8());
    bool fertig = false;
    int geduld = 0;
    for (; !fertig && geduld < 100; ++geduld) {
      thread.geduld = geduld;
      thread.meldungen = 0;
      Y_Report report;
      fertig = Reporter(settings..., &thread).DoWork(auftrag, report);
      // A run must succeed exactly when it was not cancelled. If a reporter asks three times,
      // patience 0, 1 and 2 have to return false and 3 returns true with 0 left. The loop then
      // ends with 4, one more than the number of questions, so a value above 2 means at least two
      // questions.
      ASSERT_EQ(fertig, thread.geduld >= 0) << geduld;
    }
    EXPECT_GT(geduld, 2);  // it asked for each of the two positions
    // The counter starts anew with each run, so this is the number of messages from the last one.
    // A minimum of 0 asks nothing of the reporter.
    EXPECT_GE(thread.meldungen, meldungen);
  };
  pruefe(std::type_identity<Y_BelegMaterialReporter>(), 0);
  pruefe(std::type_identity<Y_BelegZeitenReporter>(), 0);
  pruefe(std::type_identity<Y_BelegGewichtReporter>(), 2);
  pruefe(std::type_identity<Y_BelegStatusReporter>(), 2);
  for (const Aufbau& aufbau : {Aufbau::PositionZusammengefasst(), Aufbau::PositionDetailliert()}) {
    pruefe(std::type_identity<Y_BelegPreisReporter>(), 2, Settings(aufbau));
    pruefe(std::type_identity<Y_BelegPreisVergleichReporter>(), 2, Vergleich(aufbau));
  }
  EXPECT_EQ(GetMeldungen(), "");
}

// Without the regional scheme the reporters and the GAEB export have to refuse and give the same
// reason, whether they start from a document or from a single position.
TEST_F(AlleReports, SayThatTheCompanyHasNoRegionAnyMore) {
  ASSERT_TRUE(YGetRegionalschemaServer().Delete(Stammdaten::Inland, NoError()));
  const auto grund = [](auto&& ersteller, auto&&... argumente) {
    EXPECT_FALSE(ersteller.DoWork(argumente...));
    return ersteller.GetError().ToString();
  };
  Y_Report report;
  const Y_LStringW keine = L"Dem Beleg fehlt das Regionalschema der eigenen Firma.";
  EXPECT_EQ(grund(Y_BelegSummenReporter(nullptr), beleg, report), keine);
  EXPECT_EQ(grund(Y_PosTabMaterialReporter(0), &festfeld, report), keine);
  EXPECT_EQ(grund(Y_BelegGaebX84DatenErsteller(nullptr), beleg, Y_GaebX84ExportSettings()), keine);
}

// Recalculates the price ladder from its printed cells, so rounding that makes a column not add up
// on paper is found, even if the amounts behind it are right.
TEST_F(AlleReports, TheLadderAddsUpInEveryColumn) {
  AddAlleArten();
  AddZubehoer(festfeld, Artikel::Abdichtung).SetStueck(2);
  Update(festfeld);
  IPositionEntry& leiste = AddPosition(*beleg, 5, 585.15);  // typed over 50.00
  bool changed = false;
  leiste.CreateMengenBearbeiter(true)->SetGesamtMenge(0.1);  // each amount of a piece is rounded by itself
  leiste.CreatePreisBearbeiter(Mandant, 0)->ChangeRabattProzentInternTo(4, changed);
  leiste.CreatePreisBearbeiter(Mandant, 0)->ChangeRabattProzentExternTo(5, changed);
  const auto seiten = SeitenDesBelegs(beleg);
  for (const std::string name : {"preise-POSITIONBELEG", "montage"}) {
    const std::string& html = seiten.at(name);
    // Holds one running sum in cents per column. A ladder with more than seven amount columns
    // needs a larger array, because spalte is used as the index unchecked.
    std::array<long, 7> summe{};
    int ergebnisse = 0;
    for (const std::string& zeile : Zeilen(html.substr(html.find("Ermittlung des")))) {
      if (zeile.starts_with("Artikelpreis:")) break;
      std::istringstream zellen(zeile.substr(zeile.find('|') + 1));
      std::string zelle;
      ergebnisse += zeile.starts_with("=");
      for (int spalte = 0; std::getline(zellen, zelle, '|'); ++spalte) {
        // Only digits and the minus sign remain, so 1.234,56 becomes 123456 cents and no floating
        // point is involved. An empty cell becomes 0.
        std::erase_if(zelle, [](char c) { return c != '-' && (c < '0' || c > '9'); });
        const long cent = std::atol(zelle.c_str());
        // A row with a plus is added, any other row but a result is subtracted. A result row is
        // compared and does not reset the sum, so the following rows carry on from it.
        if (!zeile.starts_with("=")) summe[spalte] += zeile.starts_with("+") ? cent : -cent;
        else EXPECT_EQ(summe[spalte], cent) << name << ": " << zeile;
      }
    }
    // Together with the next check this keeps the test from passing when no rows were found or all
    // amounts were zero.
    EXPECT_EQ(ergebnisse, 7);
    EXPECT_GT(summe[0], 0);
  }
}

// A fixed light has 6 m of frame at 10.00 and 2 m² of glass at 50.00, with overheads of 5 % and 6.5 %; 232.00 of work
// make it 401.50, 10 % on that 441.65, and 20 % more 529.98. It sells at 557.52, and there are three.
TEST_F(AlleReports, OnlyAUserWithTheRightSeesWhatMaterialCosts) {
  // Names the pages that contain an amount, in alphabetical order because they come from a map.
  // The expected lists have to be sorted the same way.
  const auto zeigt = [&](const std::map<std::string, std::string>& seiten, const char* betrag) {
    Texte namen;
    for (const auto& [name, html] : seiten)
      if (html.find(betrag) != html.npos) namen.push_back(name);
    return namen;
  };
  EXPECT_EQ(zeigt(SeitenDerPosition(), "160,00 €"), (Texte{"pos-kalkulation", "pos-material", "pos-preise"}));
  IBeleg& auftrag = Folge<Y_Auftrag>(*beleg);
  const auto mitRecht = AlleSeiten(&auftrag);
  rechte.reset();
  const auto ohneRecht = AlleSeiten(&auftrag);
  // Three pieces make 480,00 of 160,00. The overheads are 3,00 on 60,00 and 6,50 on 100,00,
  // together 9,50, and its leading bracket keeps it from matching inside 169,50. The profit of
  // 115,87 is 557,52 less 441,65, or 26,24 % of the latter, and three times that is 347,61. Each
  // must be seen with the right, or its absence without it would prove nothing.
  for (const char* geheim :
       {"160,00 €", "480,00 €", ">9,50 €", "169,50 €", "401,50 €", "40,15 €", "441,65 €", "529,98 €", "115,87 €",
        "347,61 €", "26,24 %", "(6,50 %)", "(10,00 %)", "(20,00 %)", "(12,00 %)"}) {
    EXPECT_NE(zeigt(mitRecht, geheim), Texte()) << geheim;
    EXPECT_EQ(zeigt(ohneRecht, geheim), Texte()) << geheim;
  }
  // Work and selling prices must stay on the same pages with and without the right; 1.672,56 is
  // three times 557,52.
  for (const char* offen : {"232,00 €", "557,52 €", "1.672,56 €"})
    EXPECT_EQ(zeigt(ohneRecht, offen), zeigt(mitRecht, offen)) << offen;
}

// The profit of a partly calculated shutter is one surcharge, where the scheme has two.
TEST_F(AlleReports, AShutterOnOfferCostsTheOtherPricesNoneOfTheirSingleSurcharges) {
  Y_KalkSchema schema;
  for (const Y_LStringW& text : Y_String_Array{L"Verwaltung", L"Vertrieb"})
    schema.GetKalkZuschlagIterator().AddTail(Y_KalkZuschlag(Y_AtKalkZuschlagArt::SelbstKosten(), text, 5));
  ASSERT_TRUE(beleg->ChangeKalkulationsSchemaTo(schema, nullptr));
  IPosExtensionEntry& rollladen = *fenster.GetAnbauten().at(0);
  ASSERT_TRUE(rollladen.SetPreisBasis(Y_AtArtikelPreisBasis::VKPreisTeilKalk().Get())) << GetMeldungen();
  // Makes the page anew at each call, so it shows the shutter's state at that moment: first as
  // part of the price, then as optional.
  const auto zeigtVertrieb = [&] {
    const std::string html = Preise(Settings(Aufbau::PositionZusammengefasst()));
    return html.find("Vertrieb (5,00 %)") != html.npos;
  };
  EXPECT_FALSE(zeigtVertrieb());
  rollladen.SetPosArt(std::make_unique<Y_PosTabEntryArtOptional>());
  EXPECT_TRUE(zeigtVertrieb());
}

// Not by an amount, a red figure or an empty cell. The article sells at 50.00.
TEST_F(AlleReports, WithoutTheRightNoPageChangesWithAPurchasePrice) {
  IBeleg& auftrag = Neu<Y_Auftrag>();
  IPositionEntry& position = AddPosition(auftrag, 2, 50);
  const auto seitenBei = [&](double ekPreis) {
    bool changed = false;
    EXPECT_TRUE(position.GetDaten().m_artikelPreis.ChangeEkPreisTo(Betrag(ekPreis), true, false, changed, NoError()) &&
                auftrag.GetPositionsDaten()->AktualisiereAlles() && auftrag.AktualisiereAlles());
    auto seiten = SeitenDesBelegs(&auftrag);
    // The pages are cut before the footer so that only their content is compared. A page without a
    // footer makes resize throw, as npos is no possible length.
    std::erase_if(seiten, [](const auto& seite) { return seite.first.starts_with("vergleich-"); });  // they price anew
    for (auto& [name, html] : seiten) html.resize(html.rfind("<div class=\"footer\""));              // the time
    return seiten;
  };
  // The counter-check: with the right, the page does change between 20 and 70, a profit and a loss
  // on an article sold at 50, so a difference would be noticed below.
  EXPECT_NE(seitenBei(20).at("provision"), seitenBei(70).at("provision"));
  rechte.reset();
  const auto guenstig = seitenBei(20);
  // 0 stands for an article without a purchase price and 70 for a loss; both are compared with the
  // profit at 20.
  for (const double ekPreis : {0, 70})
    for (const auto& [name, html] : seitenBei(ekPreis)) EXPECT_TRUE(html == guenstig.at(name)) << name << ekPreis;
}

TEST_F(AlleReports, PerPieceTheFooterIsThePriceOfOnePieceWithoutAlternatives) {
  Y_PreisReportSettings settings = Settings(Aufbau::PositionStueckBezogen());
  Y_PreisJePosReportTextMarken marken;
  marken.SetUsedTM({L"nummer", L"lumo_artikelpreis", L"lumo_gesamtpreis"});
  settings.SetUsedTM(marken);
  // One window costs 300,00 + 100,00 + 2 × 37,60 = 475,20, and two cost 950,40. The screws show
  // 0,15 each and 0,60 for the four on one window.
  for (const char* zeile : {"|SCHRAUBE|0,15|0,60|", "Einzelpreis||475,20|475,20|", "Gesamtpreis|||950,40|"})
    EXPECT_TRUE(Hat(Preise(settings), zeile));
  fenster.GetAnbauten().at(0)->SetPosArt(std::make_unique<Y_PosTabEntryArtOptional>());
  Update(fenster);
  // Alternatives are shown from here on: the shutter keeps its row with 100,00, but the footer
  // drops by that amount to 375,20.
  settings.SetWithAlt(true);
  for (const char* zeile : {"|ROLL|100,00|100,00|", "Einzelpreis||375,20|375,20|"})
    EXPECT_TRUE(Hat(Preise(settings), zeile));
}

TEST_F(AlleReports, SideBySideEqualRowsMeetAndABarIsText) {
  griffe.SetKurzBez(L"Griff|weiß");
  AddZubehoer(festfeld, Artikel::Schlossgriff).SetKurzBez(L"Griff|weiß");
  AddZubehoer(festfeld, Artikel::Griff).SetKurzBez(L"Olive");
  AddZubehoer(fenster, Artikel::Griff).SetKurzBez(L"olive");
  fenster.SetNotiz(L"A|B\nzwei", L"\n");
  festfeld.SetNotiz(L"A|B", L"\n");
  auto seiten = SeitenDerPosition();
  // Each side has three cells: number, name and quantity. The bar in Griff|weiß belongs to the
  // name and looks like a cell end here. The lock handles differ in quantity, 2 against 1, and
  // stand in separate rows, the right one behind three empty cells.
  for (const char* zeile : {"GRIFF|olive|1 ", "|||GRIFF-S|Griff|weiß|1 ", "GRIFF-S|Griff|weiß|2 "})
    EXPECT_TRUE(Hat(seiten["pos-zubehoer"], zeile));
  for (const char* zeile : {"A|B|A|B|", "zwei||"}) EXPECT_TRUE(Hat(seiten["pos-notizen"], zeile));
  // Olive and olive differ only in their first letter; they share a row, and the difference is
  // marked.
  EXPECT_NE(seiten["pos-zubehoer"].find("\"value_diff\" align=\"left\">Olive"), std::string::npos);
}

TEST_F(AlleReports, AnOrderShowsWhatIsDeliveredAndADeliveryNoteHasNoPrices) {
  auto& auftrag = Folge<Y_Auftrag>(*beleg);
  auto& lieferschein = Folge<Y_Lieferschein>(auftrag, &auftrag);
  const std::string status = Seite(Y_BelegStatusReporter(), &auftrag);
  // The delivery note covers both positions, 2 windows and 3 fixed lights.
  EXPECT_TRUE(Hat(status, "Lieferung||Geliefert|5 von 5 Stück|100"));
  EXPECT_NE(status.find("action:QUENDIDENTITY_BELEG\\" + lieferschein.GetKid().ToString().ToUtf8()), status.npos);
  EXPECT_NE(status.find("data:image/"), status.npos);
  EXPECT_NE(Seite(Y_BelegPreisReporter(Settings(Aufbau::PositionInZeile()), nullptr), &lieferschein)
                .find("keine Preisangaben"),
            status.npos);
  EXPECT_EQ(Seite(Y_BelegStatusReporter(), &lieferschein).find("0,00"), status.npos);

  Y_Report uebersicht, groessen;
  ASSERT_TRUE(vorgang->GetShortReport(uebersicht) && vorgang->GetSizeReport(groessen));
  EXPECT_TRUE(Hat(Html(uebersicht), "Lieferschein|B-3|"));
  EXPECT_TRUE(Hat(Html(groessen), "1.Z1.2|"));
  EXPECT_EQ(Html(groessen).find(">-"), status.npos);  // no size is negative
}

TEST_F(AlleReports, InstructionsOfAConstructionAndItsAccessoriesMeetTheirEquals) {
  const auto liste = [](const Y_LStringW& key, const Y_LStringW& text) {
    Y_ArtikelBAnweisung anweisung;
    anweisung.SetKey(key);
    anweisung.SetBezeichnung(text);
    anweisung.SetMasse(L"40");
    return Y_ArtikelBAnweisungListe{anweisung};
  };
  fenster.SetBearbeitungsListe(liste(L"B2", L"Nut"));
  griffe.SetBearbeitungsListe(liste(L"B1", L"Bohrung 5|8"));
  festfeld.SetBearbeitungsListe(liste(L"B1", L"Bohrung 5|8"));
  const std::string html = Seite(Y_PosTabBAnweisungsVergleichReporter(0), &fenster, &festfeld);
  // Each side has five cells. The drilling of the window's handle meets that of the fixed light
  // itself, while the groove has no partner and leaves five empty cells on the right. Comparing
  // the whole list also proves the order and that there are no further rows.
  EXPECT_EQ(Zeilen(html.substr(html.find("class=\"vergleich\""))),
            (Texte{"B1|Bohrung 5|8|||40|B1|Bohrung 5|8|||40|", "B2|Nut|||40||||||"}));
}

// 6 m of frame at 15 minutes, and 60 at the site
TEST_F(AlleReports, TheTimesOfAPositionAreThoseOfOnePiece) {
  const std::string html = Seite(Y_PosTabZeitenReporter(0), &festfeld);
  // 6 × 15 minutes make 90, or 1,50 hours, and with 60 at the site 150. The three pieces of the
  // position do not multiply them.
  for (const char* zeile : {"ZUS|010|1,000|90,00 min|1,50 Std|", "Gesamtzeit: 150,00 min", "davon Montage: 60,00 min"})
    EXPECT_TRUE(Hat(html, zeile));
}

TEST_F(AlleReports, TheCommissionShowsEachLineWithAllItsPieces) {
  auto& auftrag = Folge<Y_Auftrag>(*beleg);
  const std::string html = Seite(Y_BelegVertreterSummenReporter(nullptr), &auftrag);
  // Amounts are for both windows: 2 × 300,00 = 600,00, less 2 % leaves 588,00; the shutter makes
  // 200,00 and the screws 2 × 0,60 = 1,20.
  for (const char* zeile : {"1|DK|600,00|600,00|0,00 %|588,00|2,00 %|", "1.1|ROLL|200,00|", "1.Z1.1|SCHRAUBE|1,20|"})
    EXPECT_TRUE(Hat(html, zeile));  // 2 % of cash discount

  auftrag.GetPositionsDaten()->pElement(0)->SetProvision(Y_ID(4711));  // a group that was deleted
  Y_Report report;
  Y_BelegVertreterSummenReporter reporter(nullptr);
  // The reporter is called directly, as Seite would record the expected failure as an error.
  // Despite the failure the report still has to contain its rows.
  EXPECT_FALSE(reporter.DoWork(&auftrag, report));
  EXPECT_FALSE(reporter.GetError().IsEmpty());
  EXPECT_TRUE(Hat(Html(report), "1|DK|600,00|"));
}

TEST(PreisReportSettings, OldRecordsLackOptionsAndHeaderColumns) {
  Y_PreisReportTextMarken spalten;
  spalten.SetUsedTM({L"db"});
  // Writes records of versions 2 to 5 by hand, in the order in which they are read. Alternatives
  // came with 4, totals with 5 and the header columns with 3; what a record lacks must keep its
  // value from Init(), such as totals switched on and six header columns.
  for (int version = 2; version <= 5; ++version) {
    Y_Archive alt;
    alt.StoreUByte(version);
    if (version >= 4) alt.StoreBool(true);   // alternatives
    if (version >= 5) alt.StoreBool(false);  // totals
    alt.StoreBool(true);
    Y_LStringW(L"POSITIONBELEG").StoreToArchive(alt);
    spalten.StoreToArchive(alt);
    if (version >= 3) spalten.StoreToArchive(alt);
    alt.Reset();
    Y_PreisReportSettings s;
    s.Init();
    s.LoadFromArchive(alt);
    EXPECT_EQ(std::tuple(s.WithAlt(), s.WithSummen(), s.WithPosHeader(), s.GetAufbau().IsPositionZusammengefasst(),
                         s.GetUsedTM().Anzahl(), s.GetUsedHeaderTM().Anzahl()),
              std::tuple(version >= 4, version < 5, true, true, 1, version >= 3 ? 1 : 6))
        << version;
  }
}

TEST(PreisReportSettings, AreStoredAndOldRecordsBringTheirOwnColumns) {
  Y_PreisReportSettings settings, geladen;
  settings.Init();
  settings.SetWithAlt(true);
  ASSERT_TRUE(settings.UpdateTM({L"menge", L"Stk.", 12, Y_PreisReportTextMarke::Right}));
  Y_Archive archive, alt;
  settings.StoreToArchive(archive);
  archive.Reset();
  geladen.LoadFromArchive(archive);
  EXPECT_TRUE(geladen == settings && geladen.WithAlt());
  EXPECT_EQ(geladen.GetTMForEdit(L"menge").GetAnzeigeText(), L"Stk.");

  alt.StoreUByte(1);
  alt.StoreBool(true);
  Y_LStringW(L"POSITIONGRUPPIERT").StoreToArchive(alt);
  Y_String_Array{L"pos", L"db"}.StoreToArchive(alt);
  alt.Reset();
  // Loads into the object that already has alternatives switched on from the first record. The old
  // record knows nothing of them, so loading has to switch them off and not leave the previous
  // value.
  geladen.LoadFromArchive(alt);
  EXPECT_TRUE(geladen.WithPosHeader() && geladen.WithSummen() && !geladen.WithAlt() &&
              geladen.GetAufbau().IsPositionGruppiert());
  EXPECT_EQ(geladen.GetUsedTM().Anzahl(), 2);
}

TEST(PreisReportSettings, OfAComparisonKeepTheirScheme) {
  Y_PreisVergleichReportSettings settings, geladen;
  settings.Init();
  settings.SetWithAlt(true);
  settings.SetKalkschema(Y_ID(7));
  Y_Archive archive;
  settings.StoreToArchive(archive);
  archive.Reset();
  geladen.LoadFromArchive(archive);
  EXPECT_TRUE(geladen.WithAlt() && geladen.GetKalkschema() == settings.GetKalkschema());
  EXPECT_EQ(geladen.GetUsedTM().Anzahl(), settings.GetUsedTM().Anzahl());
}

TEST(PreisReportSettings, ColumnsMovedTogetherKeepTheirOrder) {
  Y_PreisJePosReportTextMarken marken;
  marken.SetUsedTM({L"nummer", L"pos", L"menge", L"db"});
  marken.MoveUpUsedTM({L"pos", L"nummer"});
  marken.MoveDownUsedTM({L"nummer", L"menge"});
  marken.RemoveUsedTM({L"pos"});
  const auto keys = [&] {
    std::string text;
    for (const Y_PreisReportTextMarke* marke : marken) text += marke->GetKey().ToUtf8() + " ";
    return text;
  };
  // The column pos stays in front and survives its removal, while nummer and menge have moved
  // behind db together.
  EXPECT_EQ(keys(), "pos db nummer menge ");
  // Named in reverse order, yet nummer stays before menge: both pass db and stop behind pos.
  marken.MoveUpUsedTM({L"menge", L"nummer"});
  EXPECT_EQ(keys(), "pos nummer menge db ");
}
}  // namespace
