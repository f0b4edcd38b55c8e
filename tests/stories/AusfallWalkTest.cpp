// Each question that a job asks another module goes unanswered once, and each table that it reads is locked once. Every
// time the clerk has what he asked for, or is told that he has not; and what he sees adds up, and is stored so.
#include "../../examples/host/Artikel.h"
#include "lumo/boq/YBelegLvDatenEinleser.h"
#include "lumo/boq/YLeistungsVerzeichnis.h"
#include "lumo/boq/YLvFolgePosAnlageManager.h"
#include "lumo/boq/YLvTab.h"
#include "lumo/checkers/YLumoSettings.h"
#include "lumo/documents/YAusgehendeBestellung.h"
#include "lumo/documents/YRechnung.h"
#include "lumo/documents/YVertrag.h"
#include "lumo/entries/YArtikelEntry.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/managers/YErfassungsManager.h"
#include "lumo/postab/YLumoVisitorHelper.h"
#include "lumo/postab/YVKVorgangFactory.h"
#include "lumo/process/YVorgangManager.h"
#include "lumo/subentries/YAnbauEntry.h"
#include "lumo/subentries/YPosExtensionListe.h"
#include "lumo/subentries/YZubehoerEntry.h"
#include "lumo/totals/YBruttoSummenController.h"
#include "lumo/totalstable/YLieferartEntry.h"
#include "platform/trade/YKalkSchema.h"
#include "support/LockedTable.h"
#include "support/TestUebernahme.h"

namespace {
// Drives one process for a job from outside a test body. The using declaration makes inherited
// helpers public, because the job lambdas below are no members and could not call them otherwise.
// Arbeite creates one Tag for each run, so neither documents nor collected reasons pass from one
// run to the next.
class Tag : public TestUebernahme {
 public:
  using TestUebernahme::Nimm, TestUebernahme::Pos, TestUebernahme::Teile, TestUebernahme::FolgeMitSummen,
      TestUebernahme::SetzeFort, TestUebernahme::AddBetragsZeile;
  Tag() { services.SetModul(L"stocksvc", Artikel::CreateModul()); }
  // Overridden so that the class can be created as a local variable in Arbeite; nothing is tested
  // from here.
  void TestBody() override {}

  // ---- What is there
  Y_Angebot& MitFenstern() {  // with shutters, the second a technical article of its own; and three handles
    auto& angebot = Neu<Y_Angebot>();
    angebot.GetPositionsDaten()->SetPosNrInkrMode(InkrErsteEbene);
    auto& fenster = AddKonstruktion(angebot, {.breite = 1200, .farbig = true, .mitRollladen = true}, 2);
    auto griff = std::make_unique<Y_ZubehoerEntry>(Y_KidFactory::GetNewKid(), &fenster);
    Verlange(Fuelle(*griff, Artikel::Schlossgriff) && fenster.AppendZubehoer(std::move(griff)), "a handle");
    // The article is made from the first shutter of the window, then gets a quantity and an id of
    // its own before it is added. The checks below run from left to right and stop at the first
    // refusal, so a null result is not dereferenced. The order in which lines are added matters,
    // since jobs address them by index: Pos(..., 1) is this article and Pos(..., 2) the line after
    // it.
    auto rollladen = Y_BelegManager::ConvertAnbauEntryToTechnikArtikelEntry(angebot.GetPositionsDaten(),
                                                                            fenster.GetAnbauten().at(0));
    if (rollladen) rollladen->SetStueck(2);
    Verlange(rollladen && rollladen->ChangeIdTo(Y_KidFactory::GetNewKid()) &&
                 Y_BelegManager::DuplicateServiceBasedEntry(workSpace.get(), rollladen.get(), NoError()) &&
                 angebot.GetPositionsDaten()->AddTail(std::move(rollladen)),
             "a technical article");
    // Carries the same Datengeber that Bestelle gives its supplier. Bestelle takes lines over with
    // NurDatengeber, so without this mark the purchase would have no such line to ask for.
    AddPosition(angebot, 3, 12.50).GetDaten().m_datengeber = Stammdaten::Datengeber;
    return angebot;
  }
  Y_Auftrag& Bestellt() { return Folge<Y_Auftrag>(MitFenstern()); }
  void Ausgeschrieben() {
    // Stays empty here; BieteAn finds it later with Der and takes the tender's line over into it.
    Neu<Y_Angebot>();
    Y_ExchangeItemClass ausschreibung(L"beleg");
    ausschreibung.AddVersionEntry(1);
    auto& zeile = ausschreibung.AddNew<Y_ExchangeItemSequence>(L"posliste").AddNew<Y_ExchangeItemClass>(L"y_itementry");
    zeile.AddItem(L"gaebnr", L"ID1");
    zeile.AddItem(L"pos_lv", L"1.10");
    zeile.AddItem(L"menge", 2.0);
    zeile.AddItem(L"einheit", L"Stck");
    auto lv = std::make_unique<Y_LeistungsVerzeichnis>(Y_KidFactory::GetNewKid());
    lv->SetBelegNummer(Y_LStringW(L"LV-1"));
    // The tender is tied to the process first, filled from the exchange item next, and handed over
    // last, because lv is empty after the move.
    Verlange(lv->InitFromVorgang(vorgang) && Y_BelegLvDatenEinleser().DoWork(lv.get(), &ausschreibung) &&
                 vorgang->InsertBeleg(std::move(lv), true),
             "a tender");
  }
  template <class Beleg>
  Beleg& Der() {  // the only one of its kind
    // Gives the first match in the order of the process. The cast also accepts classes derived
    // from Beleg, so a second document that fits would be hidden behind the first. Jobs search
    // here because nothing but the Tag is passed from vorher to arbeit.
    for (IBeleg* beleg : vorgang->GetBelegIterator())
      if (auto* const gesucht = dynamic_cast<Beleg*>(beleg)) return *gesucht;
    // Within a job Arbeite catches this and counts the job as not finished; thrown from vorher, it
    // ends the test.
    throw std::runtime_error("no " + Beleg::StaticClassName().ToUtf8());
  }

  // ---- What happens
  bool Merkt(const Y_Error& error) {  // answers false for use after a failure
    gruende += error.ToString().ToUtf8();
    return false;
  }
  bool Merkt(const Y_ErrorLog& log) {
    Y_Error error;
    log.ToError(error);
    return Merkt(error);
  }
  bool Fuelle(IPosTabEntry& neuer, const Y_ID& artikel) {
    Y_ErrorLog log;
    const auto daten = Artikel::CreateDaten(artikel);
    const bool gefuellt = daten && neuer.SetPosTabEntryData(*daten, log);
    // Passed on after success too: a text logged along with a good result also counts as reported.
    Merkt(log);
    return gefuellt;
  }
  bool Erfasse(IBeleg& beleg) {
    Y_ErrorLog log;
    bool cancelled = false;
    auto fenster = Y_ErfassungsManager(workSpace.get())
                       .CreateKonstruktion(beleg.GetPositionsDaten(), Technik::Fenster, log, cancelled);
    Merkt(log);
    return fenster && beleg.GetPositionsDaten()->AddTail(std::move(fenster)) && beleg.AktualisiereAlles();
  }
  // Arbeite clears errors just before the job, so what is found here was said by the job itself.
  // Ask this last, after the steps that may complain.
  bool HatAllesErneuert() const { return errors.IsEmpty(); }  // else each line that stayed as it was is named
  bool Beginne() {
    auto neuer = Y_VKVorgangFactory::CreateVorgang(workSpace.get());
    auto kunde = CreatePartnerDaten(Kunde, L"K-100", Ausland);
    kunde.GetItemClass(L"anschrift")->SetItem(L"land_iso", Y_LStringW(L"AT"));
    Y_Error error;
    if (!neuer || !neuer->SetGpData(kunde, error)) return Merkt(error);
    neuer->SetVorgangsNummer(L"V-2");
    // From here on Anblick, Erneuere and Inhalt look at the new process, since they go through
    // vorgang. If the customer was refused above, the former process stays in place and is checked
    // instead.
    vorgang = workSpace->Insert(neuer);
    if (!vorgang) return false;
    auto& angebot = Neu<Y_Angebot>();
    auto griff = std::make_unique<Y_ArtikelEntry>(Y_KidFactory::GetNewKid(), angebot.GetPositionsDaten());
    return Fuelle(*griff, Artikel::Griff) && angebot.GetPositionsDaten()->AddTail(std::move(griff)) &&
           angebot.AktualisiereAlles();
  }
  bool Bestelle() {
    auto& auftrag = Der<Y_Auftrag>();
    auto& bestellung = Neu<Y_AusgehendeBestellung>(&auftrag);
    auto lieferant = CreatePartnerDaten(Y_ID(9100), L"L-1", Stammdaten::Inland);
    lieferant.AddItem(L"id_datengeber", Stammdaten::Datengeber);
    Y_Error error;
    // The recipient must be accepted before lines are taken over; a refusal leaves the new
    // purchase order without any.
    if (!bestellung.SetEmpfaengerData(lieferant, error)) return Merkt(error);
    Y_BelegListe geaendert;
    return bestellung.UebernehmeAllePositionenAusVorgBeleg(&auftrag, geaendert, Y_MultiState(IBeleg::NurDatengeber));
  }
  bool BieteAn() {
    auto& lv = Der<Y_LeistungsVerzeichnis>();
    // Needs at least one line in the tender; Ausgeschrieben provides exactly one.
    const ILvTabEntry* const zeile = *lv.GetLeistungsVerzeichnisDaten()->begin();
    Y_LvFolgePosAnlageManager anlage(zeile, workSpace.get());
    Y_ErrorLog log;
    bool cancelled = false;
    auto& angebot = Der<Y_Angebot>();
    const auto fenster = anlage.CreateKonstruktion(angebot.GetPositionsDaten(), Technik::Fenster, log, cancelled);
    Merkt(log);
    if (!fenster) return false;
    // The order names the tender's line as source and two pieces, matching the menge of 2 that
    // Ausgeschrieben wrote. AddTail returns the element inside the list, so the target set
    // afterwards reaches the takeover.
    Y_PosUebDataListe auftraege;
    Y_PosUebData& auftrag = *auftraege.AddTail(Y_PosUebData(
        zeile->GetKid(), {Y_PosStkUebData(Y_KidFactory::GetNewKid()), Y_PosStkUebData(Y_KidFactory::GetNewKid())}));
    // A bare pointer: fenster must stay alive until the takeover below has returned.
    auftrag.ZielEntry = fenster.get();
    Y_BelegListe geaendert;
    return angebot.UebernehmePositionenAusBeleg(&lv, geaendert, auftraege);
  }

  // ---- What the clerk sees
  std::string Anblick() const {
    // One paragraph of text for each document: its number, its total if it has one, then a line
    // for each entry with class, quantity, size and price. Arbeite compares these texts, so
    // whatever is added here must neither change through recalculating nor through saving and
    // loading.
    std::string text;
    for (const IBeleg* beleg : vorgang->GetBelegIterator()) {
      Verlange(beleg, "reading a document");
      text += "\n" + beleg->GetBelegNummer().ToUtf8();
      if (beleg->SupportsBelegSummen()) text += " " + beleg->GetBelegSumme(Mandant).ToString().ToUtf8();
      if (!beleg->GetPositionsDaten()) continue;
      Y_LumoVisitorHelper::ForEachEntry(*beleg->GetPositionsDaten(), [&](IPosTabEntry& entry) {
        text += "\n  " + entry.ClassName().ToUtf8() + " " + std::to_string(entry.GetStueck()) + " x " +
                entry.GetVermassungsDescription().ToUtf8() + " " +
                entry.GetAuszuweisendenGesamtPreis(Mandant).ToString().ToUtf8();
        return true;
      });
    }
    return text;
  }
  void Erneuere() {
    for (IBeleg* beleg : vorgang->GetBelegIterator())
      if (beleg->GetPositionsDaten()) {
        // Positions come first, then the document that contains them. If a job left an outdated
        // price or total behind, this changes it and the next Anblick differs.
        beleg->GetPositionsDaten()->AktualisiereAlles();
        beleg->AktualisiereAlles();
      }
  }

  // All that the process says in a file. Ids and times differ from run to run, and some short names are only shown.
  std::vector<std::string> Inhalt() const {
    Y_ExchangeItemClass item(L"vorgang");
    std::string xml, element;
    Verlange(vorgang->ToExchangeItem(&item) && item.SaveXMLBytes(xml, NoError()), "writing the process");
    std::vector<std::string> inhalt;
    std::map<std::string, std::size_t> ids;
    std::istringstream elemente(xml);
    // Splitting at '<' gives pieces such as "menge>2" and "/menge>". The names skipped below are
    // searched in the whole piece, so a closing tag is dropped along with its opening one.
    while (std::getline(elemente, element, '<')) {
      const auto hat = [&](const char* text) { return element.find(text) != element.npos; };
      if (std::ranges::any_of(std::array{"datetime", "stueckstatusliste", "kurzbezeichnung", "rabattgruppe"}, hat))
        continue;
      // Without a '>' find returns npos, and adding 1 wraps to 0, so the whole piece is then taken
      // as the value.
      const std::size_t wert = element.find('>') + 1;
      // Values of ten or more digits and nothing else are taken for ids and numbered by first
      // appearance. In "id>1234567890" wert is 3 and the size 13, more than 12, so it becomes
      // "id>#0". The same value later gives #0 again, because emplace keeps the first entry;
      // another one gives #1. So two runs with different ids compare equal, while a reference to
      // the wrong entry still shows. Shorter numbers stay as they are.
      if (element.size() > wert + 9 && element.find_first_not_of("0123456789", wert) == element.npos)
        element.replace(wert, element.npos,
                        "#" + std::to_string(ids.emplace(element.substr(wert), ids.size()).first->second));
      inhalt.push_back(element);
    }
    return inhalt;
  }

  // Texts that jobs got back as an error or log instead of finding them in errors. Either one
  // being filled counts as reported. Unlike errors, this is not cleared after vorher, so a setup
  // that logs something fails the first assertion of the test.
  std::string gruende;
};

struct Arbeit {
  // Becomes part of the test's name, so it must be unique and consist of letters and digits.
  std::string name;
  // Runs undisturbed, before any failure is switched on.
  std::function<void(Tag&)> vorher;
  // Runs with the failure in force and answers whether the work was completed.
  std::function<bool(Tag&)> arbeit;
};
// Found by GoogleTest through the argument's namespace; without it a failing case would be printed
// as raw bytes.
void PrintTo(const Arbeit& arbeit, std::ostream* out) { *out << arbeit.name; }

class AusfallWalk : public testing::TestWithParam<Arbeit> {
 protected:
  struct Ergebnis {
    bool fertig = false, gemeldet = false;
    std::string anblick;
    // Stays empty unless the job finished.
    std::vector<std::string> inhalt;
    int fragen = 0;
    std::set<std::string, std::less<>> tabellen;
  };
  // Without the answer to the question of this number, if there is one, or while a table is locked
  static Ergebnis Arbeite(int ausfall, const std::string& gesperrt = {}) {
    Tag tag;
    GetParam().vorher(tag);
    // The job then starts from what was stored and not from what the setup still held in memory.
    tag.SpeichereUndLade();
    tag.Anblick();  // it is on his screen
    tag.errors.Clear();
    YSetStammdatenDatabase(tag.stammdaten.GetDatabase());
    // The list is shared by all runs, so it is emptied here, after setup and display; otherwise
    // their tables would be counted as the job's.
    LockedTable::Read().clear();
    std::optional<LockedTable> tabelle;
    if (!gesperrt.empty()) tabelle.emplace(gesperrt);
    Ergebnis ergebnis;
    // Questions are numbered from 0, and the one that fails is counted too. With ausfall 2,
    // questions 0 and 1 are answered, 2 is not, and 3 is answered again. With -1 nothing fails and
    // the run merely counts.
    tag.services.fails = [&](const auto&) { return ergebnis.fragen++ == ausfall; };
    try {
      ergebnis.fertig = GetParam().arbeit(tag);
    } catch (const std::runtime_error&) {  // a step of the fixture was refused
    }
    // The checks below must get their answers, and their questions must not be counted. The table
    // list is likewise copied and the lock released before anything else is read.
    tag.services.fails = nullptr;
    ergebnis.tabellen = LockedTable::Read();
    tabelle.reset();
    YSetStammdatenDatabase(tag.stammdaten.GetDatabase());
    // Decided before the checks, so that what they may report is not credited to the job.
    ergebnis.gemeldet = !tag.errors.IsEmpty() || !tag.gruende.empty();
    ergebnis.anblick = tag.Anblick();
    // Done for refused jobs as well: a job that stopped halfway must still leave documents that
    // add up and are stored as shown.
    tag.Erneuere();
    EXPECT_EQ(tag.Anblick(), ergebnis.anblick) << "does not add up";
    tag.SpeichereUndLade();
    EXPECT_EQ(tag.Anblick(), ergebnis.anblick) << "is stored otherwise";
    // Taken after loading, so the comparison is about what was really stored.
    if (ergebnis.fertig) ergebnis.inhalt = tag.Inhalt();
    return ergebnis;
  }
  static std::string Unterschied(const std::vector<std::string>& ist, const std::vector<std::string>& soll) {
    // Finds the first place where the two differ and shows up to eight pieces from there, first of
    // ist, then of soll. For {a, b, c} against {a, x, c} the text is "\n<b <c\n<x <c". Equal lists
    // give an empty text, which is what the test expects.
    const auto [hier, dort] = std::ranges::mismatch(ist, soll);
    std::string text;
    for (const auto& [von, bis] : {std::pair(hier, ist.end()), std::pair(dort, soll.end())})
      for (auto zeile = von; zeile != bis && zeile - von < 8; ++zeile) text += (zeile == von ? "\n<" : " <") + *zeile;
    return text;
  }
};

TEST_P(AusfallWalk, NothingIsLostWithoutAWord) {
  // The undisturbed run is the measure for the others: it gives the expected content, the number
  // of questions and the tables to lock. If it fails or complains, comparing is pointless, hence
  // the ASSERT.
  const Ergebnis ohne = Arbeite(-1);
  ASSERT_TRUE(ohne.fertig && !ohne.gemeldet);
  // With no tables recorded the second loop would not run at all and would pass unnoticed.
  EXPECT_FALSE(ohne.tabellen.empty());
  for (int frage = 0; frage < ohne.fragen; ++frage) {
    SCOPED_TRACE("question " + std::to_string(frage));
    const Ergebnis mit = Arbeite(frage);
    // After a report the job may be refused or its result may differ. Without one it must be
    // finished and its content equal to that of the undisturbed run.
    if (!mit.gemeldet) {
      EXPECT_TRUE(mit.fertig) << "is refused without a reason";
      EXPECT_EQ(Unterschied(mit.inhalt, ohne.inhalt), "");
    }
  }
  for (const std::string& tabelle : ohne.tabellen) {  // what was entered all the same lacks nothing later
    SCOPED_TRACE("table " + tabelle);
    const Ergebnis mit = Arbeite(-1, tabelle);
    // Stricter than for questions: a finished job must match the undisturbed run even if something
    // was reported. Only a refused one is excused, and then it needs a reason.
    if (mit.fertig) EXPECT_EQ(Unterschied(mit.inhalt, ohne.inhalt), "");
    else EXPECT_TRUE(mit.gemeldet) << "is refused without a reason";
  }
}

constexpr auto Fenster = [](Tag& tag) { tag.MitFenstern(); };
constexpr auto Auftrag = [](Tag& tag) { tag.Bestellt(); };
// Each row gives a name, the setup and the job that is disturbed. A new row is picked up by the
// instantiation below and gets one run for each question and table of its own.
const Arbeit s_arbeiten[] = {
    {"EntersAWindow", Fenster, [](Tag& tag) { return tag.Erfasse(tag.Der<Y_Angebot>()); }},
    {"SplitsATechnicalArticle", Fenster, [](Tag& tag) { return tag.Teile(tag.Pos(tag.Der<Y_Angebot>(), 1), 1); }},
    {"OrdersTechnicalArticles", Fenster,
     [](Tag& tag) { return tag.Folge<Y_Auftrag>(tag.Der<Y_Angebot>()).AktualisiereAlles(); }},
    {"BillsAContract",
     [](Tag& tag) {
       auto& auftrag = tag.Bestellt();
       // Takes 3 pieces of the line that MitFenstern adds last, so the contract holds something to
       // bill.
       tag.Nimm(tag.Neu<Y_Vertrag>(), tag.Pos(auftrag, 2), 3, &IPositionEntry::GetAnVertragUebergebbareStk);
     },
     [](Tag& tag) {
       auto& vertrag = tag.Der<Y_Vertrag>();
       return tag.Folge<Y_Rechnung>(vertrag, &vertrag).AktualisiereAlles();
     }},
    {"PurchasesWhatASupplierMakes", Auftrag, [](Tag& tag) { return tag.Bestelle(); }},
    {"BeginsAProcessWithAHandle", [](Tag&) {}, [](Tag& tag) { return tag.Beginne(); }},
    {"RenewsPrices", Fenster,
     [](Tag& tag) {
       auto& angebot = tag.Der<Y_Angebot>();
       return angebot.AktualisiereAuswertung(nullptr) && angebot.AktualisiereAlles() && tag.HatAllesErneuert();
     }},
    {"CopiesAnOrder", Auftrag,
     [](Tag& tag) {
       auto kopie = Y_VorgangManager::CreateBelegKopie(tag.vorgang, &tag.Der<Y_Auftrag>());
       // The number sets the copy apart from the order it came from, as both now stand in the same
       // process.
       if (kopie) kopie->SetBelegNummer(Y_LStringW(L"K"));
       return kopie && tag.vorgang->InsertBeleg(std::move(kopie), true);
     }},
    {"BillsAnOrder", Auftrag,
     [](Tag& tag) { return tag.FolgeMitSummen<Y_Rechnung>(tag.Der<Y_Auftrag>()).AktualisiereAlles(); }},
    {"BillsAPartOfAnOrder", Auftrag,
     [](Tag& tag) {
       auto& auftrag = tag.Der<Y_Auftrag>();
       auto& rechnung = tag.Neu<Y_TeilRechnung>(&auftrag);
       tag.SetzeFort(rechnung);
       tag.Nimm(rechnung, tag.Pos(auftrag), 1, &IPositionEntry::GetAnRechnungUebergebbareStk);
       return rechnung.AktualisiereAlles();
     }},
    {"RefundsAnInvoice", [](Tag& tag) { tag.FolgeMitSummen<Y_Rechnung>(tag.Bestellt()); },
     [](Tag& tag) {
       return tag.FolgeMitSummen<Y_Gutschrift>(tag.Der<Y_Rechnung>(), &tag.Der<Y_Rechnung>()).AktualisiereAlles();
     }},
    {"MakesAnOrderRound", Auftrag,
     [](Tag& tag) {
       auto& auftrag = tag.Der<Y_Auftrag>();
       // The total changed to 1000 has to outlast the recalculation here and the one in Erneuere,
       // since Anblick is compared across the latter.
       return Y_BruttoSummenController(tag.Mandant, auftrag.GetSummenDaten()).ChangeBruttoSummeTo(tag.Betrag(1000)) &&
              auftrag.AktualisiereAlles();
     }},
    {"CalculatesWindowsAndWithOtherRates", Fenster,
     [](Tag& tag) {
       auto& angebot = tag.Der<Y_Angebot>();
       Y_AuswertungsWechselSettings wechsel;
       wechsel.SetWithKonstruktionen(true);
       // A copy: the quote keeps its old rates until ChangeKalkulationsSchemaTo is called, which
       // happens only after the windows were switched successfully.
       Y_KalkSchema schema = angebot.GetKalkulationsSchema();
       schema.SetMaterialGMKGesamt(20);
       return angebot.ChangeBelegAuswertungTo(wechsel, nullptr) &&
              angebot.ChangeKalkulationsSchemaTo(schema, nullptr) && tag.HatAllesErneuert();
     }},
    {"ReadsAQuoteFromItsFile", [](Tag& tag) { tag.AddBetragsZeile<Y_LieferartEntry>(tag.MitFenstern(), 80); },
     [](Tag& tag) {
       auto& angebot = tag.Der<Y_Angebot>();
       Y_ExchangeItemClass datei(L"beleg");
       // Written and read back into the same quote, so questions from both directions are covered.
       // If writing is refused, nothing is read and the quote stays as it was.
       return angebot.ToExchangeItem(&datei) && angebot.FromExchangeItem(&datei) && angebot.AktualisiereAlles();
     }},
    {"ReadsATender", [](Tag&) {}, [](Tag& tag) { return tag.Ausgeschrieben(), true; }},
    {"OffersAWindowForATender", [](Tag& tag) { tag.Ausgeschrieben(); }, [](Tag& tag) { return tag.BieteAn(); }},
};
INSTANTIATE_TEST_SUITE_P(Arbeiten, AusfallWalk, testing::ValuesIn(s_arbeiten),
                         [](const auto& info) { return info.param.name; });
}  // namespace
