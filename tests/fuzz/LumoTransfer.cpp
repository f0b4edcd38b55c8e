// A damaged transfer file, or a damaged order of another program or the web shop, through each of their readers:
// refused with a reason, or positions that a quote can take. A refusal leaves the document that asked as it was.
#include "Benutze.h"
#include "Seed.h"
#include "XmlMutation.h"
#include "lumo/documents/YBelegListe.h"
#include "lumo/entries/YTechnikArtikelEntry.h"
#include "lumo/managers/YBelegEinstellungen.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YPosTabEntryFactory.h"
#include "lumo/subentries/YTechnikZubehoerEntry.h"
#include "lumo/transfer/YPosTabTransferDatenPruefer.h"
#include "platform/screen/YPictureSourceRegistry.h"
#include "support/ArchiveBytes.h"
#include "support/FremdeDateien.h"
#include "support/TestTechnik.h"
#include "support/TestTransfer.h"

namespace {
// Created once in LLVMFuzzerInitialize and shared by all runs; its vorgang is replaced at the
// start of each.
TestTransfer* s_firma;

IBeleg& Insert(std::unique_ptr<IBeleg> neu) {
  // The reference is taken before the move, since neu is empty afterwards. The process owns the
  // document from then on, so the reference is good only as long as that process.
  IBeleg& beleg = *neu;
  Require(s_firma->vorgang->InsertBeleg(std::move(neu), true), "a new document is inserted");
  return beleg;
}

IBeleg& Neu(const Y_LStringW& className) {  // the fixture's own would remember each one
  auto neu = Y_BelegFactory::CreateBelegByClassName(className);
  neu->SetBelegNummer(Y_LStringW(L"B-1"));
  return Insert(std::move(neu));
}

// The raw text picks the reader before anything is parsed. A change that damages this one value
// therefore sends a web shop order through the other reader.
std::unique_ptr<Y_InTransferBeleg> Empfange(const std::string& datei) {
  return datei.find(">WEBSHOP<") == datei.npos ? s_firma->Empfange(datei) : s_firma->EmpfangeVomShop(datei);
}

// What stayed unknown is read a second time when the user names its article.
void OrdneZu(Y_PosTab& posTab) {
  Y_PosTabTransferDatenPruefer pruefer(Y_PosTabTransferDatenPruefer::ModeBestellung, nullptr);
  Y_ErrorLog log;
  // Visits each position, its extensions, its accessories and their parts. The results are not
  // checked, because an article that cannot be assigned is a valid outcome here; what comes after
  // has to cope with either.
  for (IPositionEntry* const position : posTab) {
    pruefer.CreatePositionEntry(Y_LStringW(position->IsKonstruktionsEntry() ? L"FEST" : L"BANK"), position, log);
    for (auto* const anbau : *position->GetPosExtensionListe()) pruefer.CreatePosExtensionEntry(L"ROLL", anbau, log);
    for (auto* const zubehoer : *position->GetZubehoerListe()) {
      pruefer.CreateSubPositionEntry(L"GRIFF", zubehoer, log);
      for (auto* const teil : *zubehoer->GetFolgeZubehoerListe())
        pruefer.CreateFolgeZubehoerEntry(L"SCHRAUBE", teil, log);
    }
  }
}

// Goes the whole way of a received document: read, insert, assign articles, take over into a new
// document, then use the process with both in it. A refused file has to come with a reason and
// ends the run.
void AlsBeleg(const std::string& datei) {
  auto neu = Empfange(datei);
  if (!neu) return RequireGrund(*s_firma, s_firma->gruende);
  IBeleg& eingang = Insert(std::move(neu));
  // The assignment comes before the takeover, so that the new document receives the positions as
  // they are after it.
  OrdneZu(*eingang.GetPositionsDaten());
  Y_BelegListe geaendert;
  // An incoming order is continued as an order, everything else as a quote.
  Neu(eingang.GetInTransferBeleg()->IsEingehendeBestellung() ? Y_LStringW(L"Y_Auftrag") : L"Y_Angebot")
      .UebernehmeAllePositionenAusVorgBeleg(&eingang, geaendert, {});
  Benutze(*s_firma->vorgang);
}

// Reads positions straight into a quote instead of making a document of the file. The quote is new
// and empty, so after a refusal a single position in it shows that the reader changed it too
// early.
void AlsPositionen(const std::string& datei) {
  IBeleg& angebot = Neu(L"Y_Angebot");
  if (s_firma->EmpfangePositionen(angebot, datei)) return Benutze(angebot);
  RequireGrund(*s_firma, s_firma->gruende);
  Require(!angebot.ContainsPositionen(), "the quote is as it was");
}

Y_Archive Gif() {
  const auto gif = YFromBase64("R0lGODlhAQABAIAAAAAAAP///ywAAAAAAQABAAACAUwAOw==");
  return ArchiveOf({gif->begin(), gif->end()});
}

// Lines on every level, known and unknown, and measures with a price table
std::string Tief(const std::string& quelle) {
  using namespace FremdeDateien;
  // These two parts go below the accessory BANK, which itself goes below the window, so the file
  // reaches the third level.
  const std::string teile = Zeile("y_stuecklistentry", "SCHRAUBE", 2, "0.1", "<masse/>") +
                            Zeile("y_stuecklistentry", "NAGEL", 2, "0.1", "<masse/>");
  const std::string bank = Zeile("y_zubehoerentry", "BANK", 1, "24",
                                 Wert("zub", "1") + Wert("mass_formel", "A1") + Wert("masse", Mass("breite", "900")) +
                                     Wert("folgezubliste", teile));
  // The empty extension list is swapped for a filled one, in which the key ROLL is replaced by
  // RAFF.
  const std::string fenster =
      Ersetzt(Fenster("1", "900", "800", 1, "300", bank + Zubehoer("2", "OLIVE", "5")), "<posextliste/>",
              Wert("posextliste", Ersetzt(Rollladen("900", "800", "70"), ">ROLL<", ">RAFF<")));
  // Two measures take the place of the empty element, and the price table and its formula follow
  // them.
  const std::string gitter = Ersetzt(FremdeDateien::Artikel("2", "GITTER", 2, "80"), "<masse/>",
                                     Wert("masse", Mass("breite", "900") + Mass("hoehe", "800")) +
                                         Wert("preistab_nr", "GITTER") + Wert("preistab_formel", "GEWEBE"));
  Y_ExchangeItemClass art(L"technikauswertart");
  std::string xml;
  Require(Y_TechnikAuswertArt::MatUndZeitenAuswertung().ToExchangeItem(&art) && art.SaveXMLBytes(xml, NoError()),
          "an evaluation is written");
  // The 40 by 40 measures are cut out of the plan and an evaluation is added. The search drops
  // whatever was written ahead of the first tag that begins with technik; without a hit, substr
  // would throw.
  const std::string technik = Ersetzt(Bauplan("ELEMENT", "40", "40"), Mass("breite", "40") + Mass("hoehe", "40"), "") +
                              Wert("tecdaten", "") + xml.substr(xml.find("<technik"));
  // The position and its accessory carry the same technical block, so both levels are read with
  // it.
  const std::string rosette =
      Zeile("y_technikartikelentry", "ROSETTE", 1, "3",
            Wert("pos", "3") + technik + Wert("servicebased", "false") + "<posextliste/>" +
                Wert("zubliste", Zeile("y_technikzubehoerentry", "ROSETTE", 1, "3", Wert("zub", "1") + technik)));
  // The replacement ends with the tag that was searched for, which turns replacing into inserting
  // in front of it. The samples below use the same trick.
  return Ersetzt(Bestellung(quelle, fenster + gitter + rosette), "<notiz>",
                 Wert("y_montagetermin", "2027-03-22") + "<notiz>");
}

// With what few files have: settings, a technical article, a picture, the numbers of pieces, a work instruction
std::string Selten() {
  Y_OutTransferBeleg& ausgang = s_firma->NeuerAusgang();
  // The last setting gets the basic data, and the attachment below refers to this same setting by
  // its key.
  Y_BelegEinstellung& einstellung = *ausgang.GetEinstellungsDaten()->GetIterator().pLast();
  Y_TechnikGrunddaten grunddaten;
  grunddaten.SetKurzBez(L"Eiche 92");
  grunddaten.SetDatenBlob(Technik::CreateSkript({}));
  einstellung.SetGrunddaten(grunddaten);
  auto anbau = Y_BelegEinstellung::CreateBelegEinstellungsAnbautenEntry();
  anbau->SetInputsvcEntryNr(L"ROLL");
  // The key ties the attachment to the setting, so it is taken from there and not made up.
  anbau->SetTechnikKey(einstellung.GetTecKey());
  einstellung.InsertAnbaute(std::move(anbau));
  auto artikel = Y_PosTabEntryFactory::CreateTechnikArtikelEntry(ausgang.GetPositionsDaten());
  Y_ErrorLog log;
  Require(artikel->SetPosTabEntryData(*TechnikArtikel(40, Artikel::Rosette), log) &&
              ausgang.GetPositionsDaten()->AddTail(std::move(artikel)),
          "a technical article");
  // artikel was moved into the list, so the entry is fetched again from its end. The accessory
  // needs it as its parent.
  IPositionEntry& position = *ausgang.GetPositionsDaten()->pLast();
  auto zubehoer = Y_PosTabEntryFactory::CreateTechnikZubehoerEntry(&position);
  Require(zubehoer->SetPosTabEntryData(*TechnikArtikel(40, Artikel::Rosette), log) &&
              position.AppendZubehoer(std::move(zubehoer)),
          "a technical accessory");

  using FremdeDateien::Wert;
  const std::string bild = YToBase64(Gif().Pack());
  const std::string anweisung = Wert("banw_key", "BOHREN") + Wert("banw_bez", "Bohren") + Wert("banw_feld", "1") +
                                Wert("banw_seite", "1") + Wert("banw_masse", "10");
  // These elements are spliced into the finished XML and not set on the entries. The space in the
  // search text keeps longer tag names that begin the same way from matching.
  return Ersetzt(s_firma->Sende(ausgang), "<stk ",
                 "<pic_rawdata t='blob'>" + bild + "</pic_rawdata>" + Wert("pic_universalname", "file:a.gif") +
                     Wert("pic_empty", "false") +
                     Wert("pos_baunr_list", Wert("pos_baunr", "A") + Wert("pos_baunr", "B")) +
                     Wert("pos_banw_list", Wert("banw", anweisung)) + "<stk ");
}
}  // namespace

extern "C" int LLVMFuzzerInitialize(int*, char*** argv) {
  s_firma = new TestTransfer;
  using Item = Y_ExchangeItemClass;
  // Fixed answers stand in for the services that the readers ask, so that a run needs no server.
  s_firma->SetAntwort(L"inputsvc", L"supportsmodul",
                      [](const Item&, Item& antwort) { antwort.AddItem(L"service_result", true); });
  s_firma->SetAntwort(L"inputsvc", L"$check_technik_art",
                      [](const Item&, Item& antwort) { antwort.AddItem(L"with_konstruktionsfehler", false); });
  s_firma->services.SetModul(L"stocksvc", Artikel::CreateModul());
  for (const Y_LStringW& service : Y_String_Array{L"$Y_ArtikelEntry", L"$Y_ZubehoerEntry"})  // the rose is technical
    s_firma->services.Set(
        L"stocksvc", service, [service](const Item& anfrage, Y_ServiceResult& result, Y_Error& error) {
          // Only the key ROSETTE gets the technical article. Every other key is passed on to the
          // ordinary article module with the same request, result and error.
          if (anfrage.GetItemValue(L"key")->GetStringValue() != L"ROSETTE")
            return Artikel::CreateModul()->ProcessService(service, anfrage, nullptr, nullptr, result, error);
          result.answer = TechnikArtikel(40, Artikel::Rosette);
          // Both fields get a script made from the same empty input, so the answer has a blob in
          // each.
          for (const Y_LStringW& key : Y_String_Array{L"tecdaten", L"grunddaten"})
            result.answer->AddItem(key, X_Blob(Technik::CreateSkript({})));
          return result.answer->AddItem(L"grunddaten_kurzbez", L"Standard");
        });
  // The name is ignored: whatever is asked of katalog, the same small picture comes back. The
  // orgadata sample below refers to this source.
  Y_PictureSourceRegistry::GetInstance().RegisterSource(L"katalog", [](const Y_LStringW&, Y_Error& error) {
    Y_Archive gif = Gif();
    return Y_Picture::CreateFromArchiveRaw(error, {}, gif);
  });

  using namespace FremdeDateien;
  // A sample has to be readable before it is written, or the runs would start from a file that is
  // refused at once. Reading is a statement of its own because the reasons are fetched only after
  // it.
  const auto sample = [&](const std::string& name, const std::string& datei) {
    const bool gelesen = Empfange(datei) != nullptr;
    s_firma->Verlange(gelesen, "reading " + name + " " + s_firma->GetGruende());
    WriteSeed(*argv, name, datei);
  };
  sample("selten", Selten());
  sample("anfrage", s_firma->Sende(s_firma->NeuerAusgang(L"Y_AusgehendeAnfrage")));
  sample("bestellung", s_firma->Sende(s_firma->NeuerAusgang()));
  sample("schueco", Ersetzt(s_firma->Sende(s_firma->NeuerAusgang()), ">QUEND<", ">SCHUECO<"));
  sample("austausch", s_firma->Sende(s_firma->NeuerAusgang(L"Y_AusgehenderAustauschBeleg")));
  // Each of the two sources gives three samples: a plain order, one with all levels, and one with
  // an extension. The source is also the start of the file name, which keeps the six apart.
  for (const std::string quelle : {"GUTMANN", "WEBSHOP"}) {
    sample(quelle, Bestellung(quelle));
    sample(quelle + "-tief", Tief(quelle));
    sample(quelle + "-anbau",
           Ersetzt(Bestellung(quelle), "<posextliste/>", Wert("posextliste", Rollladen("1200", "1400", "150"))));
  }
  sample("norlat", Orgadata("norlat"));
  sample("orgadata", Ersetzt(Orgadata(), "<kurzbez>", Wert("add_pic_universalname", "katalog:a.gif") + "<kurzbez>"));
  return 0;
}

// Three of four sizes are read as a document, multiples of four as positions: 1001 bytes go to
// AlsBeleg (1001 % 4 is 1), 1000 bytes to AlsPositionen.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  s_firma->errors.Clear();
  s_firma->services.calls.clear();
  const auto vorgang = NeuerVorgang(*s_firma);
  // s_firma only borrows the process, which ends with this run. It must be set before a reader or
  // Insert uses it.
  s_firma->vorgang = vorgang.get();
  (size % 4 ? AlsBeleg : AlsPositionen)({reinterpret_cast<const char*>(data), size});
  return 0;
}
