// What is wrong with a file is named, whichever way it comes in, and the process stays as it was to the byte.
#include "lumo/measurement/YAufmassImportManager.h"
#include "lumo/measurement/YAufmassPositionsImportManager.h"
#include "lumo/process/YVorgangArchivierer.h"
#include "support/ArchiveBytes.h"
#include "support/FremdeDateien.h"
#include "support/Messgeraet.h"
#include "support/RecordingScreenHost.h"
#include "support/TestTransfer.h"

namespace {
// Each way is a bit of its own, so that one row of the table can name several of them in a mask.
// The parameter of a test is a single bit, which is why the fixture may test it with & against a
// group as well as with == against one way.
enum Weg { Eigen = 1, Gutmann = 2, Shop = 4, Orgadata = 8, Positionen = 16, InBeleg = 32, InTabelle = 64 };
constexpr int Aufmass = InBeleg | InTabelle;
// For example, Zeilen is 1 | 6 | 8 | 16 = 31, and Alle adds both ways of a measurement, 96, to
// make 127.
constexpr int Fremd = Gutmann | Shop, Zeilen = Eigen | Fremd | Orgadata | Positionen, Alle = Zeilen | Aufmass;
using Schaden = std::function<std::string(std::string)>;

// Into the last element of that name, which holds no elements
Schaden Setze(const std::string& name, const std::string& inhalt) {
  return [=](std::string xml) {
    // Searched from the back: the closing tag first, then the nearest '>' before it, which ends
    // the opening tag. In "<stk>1</stk>" ende is 6 and anfang 5, so just the "1" is replaced. With
    // child elements inside, anfang would lie behind the last of them, and they would stay.
    const std::size_t ende = xml.rfind("</" + name + ">"), anfang = xml.rfind('>', ende) + 1;
    // A name that the good file does not contain ends the test here, instead of passing an
    // undamaged file off as a damaged one. "<name/>" has no closing tag and counts as absent, too.
    if (ende == xml.npos) throw std::invalid_argument(name);
    return xml.replace(anfang, ende - anfang, inhalt);
  };
}
Schaden Benenne(const std::string& alt, const std::string& neu) {  // the first element of that name
  // The opening tag is matched without its '>', so that attributes behind the name are kept. A
  // longer name that begins with alt would match as well.
  return [=](const std::string& xml) { return Ersetzt(Ersetzt(xml, "<" + alt, "<" + neu), "</" + alt, "</" + neu); };
}
Schaden Ersetze(const std::string& alt, const std::string& neu) {
  return [=](const std::string& xml) { return Ersetzt(xml, alt, neu); };
}
// For a depth of 2 this gives "<a><a></a></a>": well-formed, so that nothing but the depth is
// wrong with it.
std::string Geschachtelt(int tiefe) {
  std::string auf, zu;
  for (int i = 0; i < tiefe; ++i) auf += "<a>", zu += "</a>";
  return auf + zu;
}

// Each row damages a good file in one respect, for the ways in its mask, and names what the
// refusal has to mention. A row must fit the good file of each of its ways, as they differ in
// their elements.
const struct Fall {
  const char* was;
  int wege;
  Schaden schaden;
  const char* grund;  // a part of the message
} s_faelle[] = {
    {"partner", Eigen | Fremd, Ersetze(">K-100</gp_nr", ">K-200</gp_nr"), "K-200"},
    {"partner, unchecked", Eigen,
     [](const std::string& xml) {
       // The file itself asks for no check of the number here, and is refused for the wrong
       // partner all the same.
       return Setze("check_gp_nr", "false")(Ersetzt(xml, ">K-100</gp_nr", ">K-200</gp_nr"));
     },
     "K-200"},
    {"currency", Zeilen, Setze("ma_isocode", "CHF"), "CHF"},
    {"currency", InBeleg, Setze("iso_currency", "CHF"), "CHF"},
    {"decimals", Zeilen, Setze("ma_nachkommastellen", "7"), "7"},
    {"version", Eigen | Orgadata, Setze("version_y_belegtransferdatenersteller", "12"), "Version 12"},
    {"version", Fremd, Setze("version", "2"), "Version 2"},
    {"version of the positions", Eigen | Orgadata | Positionen, Setze("version_y_postabtransferdatenersteller", "8"),
     "Version 8"},
    {"source", Zeilen, Setze("source", "GAEBX83"), "Quelle"},
    {"source", Gutmann, Setze("source", "WEBSHOP"), "Quelle"},
    {"kind", Eigen | Fremd, Benenne("y_eingehendebestellung", "y_angebot"), "y_angebot"},
    {"kind of the format", Gutmann, Benenne("y_eingehendebestellung", "y_eingehendeanfrage"), "Quelle"},
    {"kind of a line", Fremd, Ersetze("<posliste>", "<posliste><y_umbruchentry/>"), "y_umbruchentry"},
    {"line of that kind", Fremd, Benenne("y_artikelentry", "y_umbruchentry"), "Position 2 (UNBEKANNT)"},
    {"a line that is only a text", Zeilen,
     Ersetze("</posliste>", FremdeDateien::Wert("y_artikelentry", "4711") + "</posliste>"), "y_artikelentry"},
    {"a measure that is only a number", Eigen | Positionen,
     Ersetze("</masse>", FremdeDateien::Wert("y_einzelmassbreite", "1200") + "</masse>"), "y_einzelmassbreite"},
    {"a second list", Eigen | Positionen | Fremd,
     Ersetze("<zubliste", "<zubliste>" + FremdeDateien::Zubehoer("9", "GRIFF", "48") + "</zubliste><zubliste"),
     "„zubliste“"},
    {"a second list of positions", Zeilen,
     Ersetze("</posliste>", "</posliste><posliste>" + FremdeDateien::Artikel("9", "GRIFF", 4, "12") + "</posliste>"),
     "„posliste“"},
    {"list", Eigen | Positionen | Fremd, Benenne("zubliste", "anderes"), "zubliste"},
    {"cut", Alle, [](const std::string& xml) { return xml.substr(0, xml.size() / 2); }, ".xml"},
    {"cut at its end", Alle, [](const std::string& xml) { return xml.substr(0, xml.rfind("</")); }, ".xml"},
    {"empty", Alle, [](const std::string&) { return std::string(); }, ".xml"},
    {"depth", Alle, Ersetze("</header>", Geschachtelt(5000) + "</header>"), "tief"},
    {"pieces", Zeilen, Setze("stk", "2000000000"), "Stück"},
    {"pieces beyond a number", Zeilen, Setze("stk", "99999999999"), "99999999999"},
    {"fewer than no pieces", Zeilen, Setze("stk", "-3"), "Stückzahl"},
    {"no pieces", Zeilen, Setze("stk", ""), "„stk“"},
    {"no quantity", Zeilen, Setze("menge", ""), "„menge“"},
    {"an empty text for the pieces", Zeilen & ~Orgadata, Ersetze("<stk", "<stk t=\"string\"/><stk"), "„stk“"},
    {"an empty text for the quantity", Eigen | Positionen, Ersetze("<menge", "<menge t=\"string\"/><menge"), "„menge“"},
    {"pieces of an accessory", Fremd, Ersetze("<stk>1</stk>\n<a_preis>11", "<stk>2000000000</stk><a_preis>11"),
     "Stückzahl"},
    {"quantity", Fremd | Orgadata, Setze("menge", "1e18"), "Menge"},
    {"endless quantity", Zeilen, Setze("menge", "INF"), "„INF“ von „menge“"},
    {"price", Fremd, Setze("a_preis", "900000000000000"), "Preis"},
    {"no price", Zeilen & ~Orgadata, Setze("a_preis", "4,80"), "4,80"},
    {"rows of a measure", Eigen | Positionen, Setze("mass_count", "2000000000"), "unvollständig"},
    {"measures", Fremd, Ersetze("<masse/>", FremdeDateien::Wert("masse", FremdeDateien::Mass("tiefe", "5"))),
     "vermassungsart"},
    {"no measure", Aufmass, Setze("width", "breit"), "breit"},
    {"endless measure", Aufmass, Setze("width", "inf"), "inf"},
    {"absurd measure", Aufmass, Setze("width", "1e18"), "Maß"},
    {"negative measure", Aufmass, Setze("height", "-900"), "Maß"},
    {"action", Aufmass, Setze("action", "moved"), "MOVED"},
    {"measured pieces", Aufmass, Ersetze("<item_key>FEST<", "<item_piece>99999999999</item_piece><item_key>FEST<"),
     "99999999999"},
    {"date", Fremd, Setze("y_liefertermin", "bald"), "bald"}};

// Runs the whole table once for each way: GuteDatei makes a file that this way accepts, Lies reads
// a damaged copy of it, and Stand shows whether the process has changed.
class SchlechteDateien : public testing::TestWithParam<Weg>, public TestTransfer {
 protected:
  std::string GuteDatei() {
    if (GetParam() & (Eigen | Positionen)) return Sende(NeuerAusgang());
    if (GetParam() & Fremd) return FremdeDateien::Bestellung(GetParam() == Shop ? "WEBSHOP" : "GUTMANN");
    if (GetParam() == Orgadata) return FremdeDateien::Orgadata();
    Messgeraet geraet(*this, angebot);
    geraet.Miss(0, 1, 1010, 1000);
    // Setze hits the last element of a name, so the damage falls on this new row while the one
    // measured before it stays good. The row of the measured pieces looks for its key FEST, too.
    geraet.Neu(L"FEST", {{900, 900}});  // what is damaged comes last
    geraet.Abgabe();
    return geraet.ordner.Read(geraet.name);
  }

  // Tells whether the file was accepted. The test reads the reasons from gruende afterwards,
  // before the next file is read.
  bool Lies(const std::string& datei) {
    if (GetParam() == Positionen) return EmpfangePositionen(angebot, datei);
    if (!(GetParam() & Aufmass)) return bool(GetParam() == Shop ? EmpfangeVomShop(datei) : Empfange(datei));
    Y_AufmassImportSettings settings;
    settings.SetDatei(ordner.Write("aufmass.xml", datei));
    // Generic, because the two managers and their targets differ in type. The manager is gone when
    // this returns, so its errors are copied to gruende first.
    const auto lies = [&](auto manager, auto* ziel) {
      const bool gelesen = manager.DoWork(ziel, settings);
      gruende = manager.GetError();
      return gelesen;
    };
    if (GetParam() == InBeleg) return lies(Y_AufmassImportManager(workSpace.get(), this), &angebot);
    return lies(Y_AufmassPositionsImportManager(workSpace.get(), this), angebot.GetPositionsDaten());
  }

  // The whole process as archived bytes, so that a change in any archived part shows without a
  // comparison field by field.
  std::string Stand() {
    Y_VorgangArchivierer archivierer;
    Verlange(archivierer.DoWork(vorgang), "archiving");
    return BytesOf(*archivierer.GetVorgangsArchiv());
  }

  IBeleg& angebot = Neu(L"Y_Angebot");
  RecordingScreenHost benutzer;
};
INSTANTIATE_TEST_SUITE_P(, SchlechteDateien,
                         testing::Values(Eigen, Gutmann, Shop, Orgadata, Positionen, InBeleg, InTabelle));

TEST_P(SchlechteDateien, AreRefusedWithTheirReasonAndLeaveNothing) {
  AddKonstruktion(angebot, {}, 2);
  // The order counts: gut is made first, so that whatever sending or measuring does to the process
  // is already part of vorher.
  const std::string gut = GuteDatei(), vorher = Stand();
  // Whoever is asked declines, so a file that only raises a question, as another currency does,
  // must be refused like the others.
  benutzer.answer = Y_Message::AntwortNein;
  for (const Fall& fall : s_faelle) {
    if (!(fall.wege & GetParam())) continue;
    EXPECT_FALSE(Lies(fall.schaden(gut))) << fall.was;
    EXPECT_NE(gruende.ToString().ToUtf8().find(fall.grund), std::string::npos) << fall.was << ": " << GetGruende();
    // Stops at the first change, since each later row would be compared with a state that is
    // already spoilt. The bytes are compared within ASSERT_TRUE, which keeps the archive out of
    // the message.
    ASSERT_TRUE(Stand() == vorher) << fall.was;
  }
  benutzer.answer = Y_Message::AntwortJa;  // to another currency, where he is asked
  // The counterpart to the loop: the currency that was refused with a no is accepted with a yes,
  // and a measurement goes in undamaged. Without it, a way that refuses everything for the
  // expected reasons would pass.
  EXPECT_TRUE(Lies(GetParam() & Aufmass ? gut : Setze("ma_isocode", "CHF")(gut))) << GetGruende();
}
}  // namespace
