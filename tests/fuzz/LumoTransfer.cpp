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
#include "support/ArchiveBytes.h"
#include "support/FremdeDateien.h"
#include "support/TestTechnik.h"
#include "support/TestTransfer.h"

namespace {
TestTransfer* s_firma;

IBeleg& Insert(std::unique_ptr<IBeleg> neu) {
  IBeleg& beleg = *neu;
  Require(s_firma->vorgang->InsertBeleg(std::move(neu), true), "a new document is inserted");
  return beleg;
}

IBeleg& Neu(const Y_LStringW& className) {  // the fixture's own would remember each one
  auto neu = Y_BelegFactory::CreateBelegByClassName(className);
  neu->SetBelegNummer(Y_LStringW(L"B-1"));
  return Insert(std::move(neu));
}

void AlsBeleg(const std::string& datei) {
  auto neu = datei.find(">WEBSHOP<") == datei.npos ? s_firma->Empfange(datei) : s_firma->EmpfangeVomShop(datei);
  if (!neu) return RequireGrund(*s_firma, s_firma->gruende);
  IBeleg& eingang = Insert(std::move(neu));
  Y_BelegListe geaendert;
  Neu(eingang.GetInTransferBeleg()->IsEingehendeBestellung() ? Y_LStringW(L"Y_Auftrag") : L"Y_Angebot")
      .UebernehmeAllePositionenAusVorgBeleg(&eingang, geaendert, {});
  Benutze(*s_firma->vorgang);
}

void AlsPositionen(const std::string& datei) {
  IBeleg& angebot = Neu(L"Y_Angebot");
  if (s_firma->EmpfangePositionen(angebot, datei)) return Benutze(angebot);
  RequireGrund(*s_firma, s_firma->gruende);
  Require(!angebot.ContainsPositionen(), "the quote is as it was");
}

// With what few files have: settings, a technical article, a picture, the numbers of pieces, a work instruction
std::string Selten() {
  Y_OutTransferBeleg& ausgang = s_firma->NeuerAusgang();
  Y_BelegEinstellung& einstellung = *ausgang.GetEinstellungsDaten()->GetIterator().pLast();
  Y_TechnikGrunddaten grunddaten;
  grunddaten.SetKurzBez(L"Eiche 92");
  grunddaten.SetDatenBlob(Technik::CreateSkript({}));
  einstellung.SetGrunddaten(grunddaten);
  auto anbau = Y_BelegEinstellung::CreateBelegEinstellungsAnbautenEntry();
  anbau->SetInputsvcEntryNr(L"ROLL");
  anbau->SetTechnikKey(einstellung.GetTecKey());
  einstellung.InsertAnbaute(std::move(anbau));
  auto artikel = Y_PosTabEntryFactory::CreateTechnikArtikelEntry(ausgang.GetPositionsDaten());
  Y_ErrorLog log;
  Require(artikel->SetPosTabEntryData(*TechnikArtikel(40, Artikel::Rosette), log) &&
              ausgang.GetPositionsDaten()->AddTail(std::move(artikel)),
          "a technical article");

  using FremdeDateien::Wert;
  const auto gif = YFromBase64("R0lGODlhAQABAIAAAAAAAP///ywAAAAAAQABAAACAUwAOw==");
  const std::string bild = YToBase64(ArchiveOf({gif->begin(), gif->end()}).Pack());
  const std::string anweisung = Wert("banw_key", "BOHREN") + Wert("banw_bez", "Bohren") + Wert("banw_feld", "1") +
                                Wert("banw_seite", "1") + Wert("banw_masse", "10");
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
  s_firma->SetAntwort(L"inputsvc", L"supportsmodul",
                      [](const Item&, Item& antwort) { antwort.AddItem(L"service_result", true); });
  s_firma->SetAntwort(L"inputsvc", L"$check_technik_art",
                      [](const Item&, Item& antwort) { antwort.AddItem(L"with_konstruktionsfehler", false); });
  WriteSeed(*argv, "selten", Selten());
  WriteSeed(*argv, "anfrage", s_firma->Sende(s_firma->NeuerAusgang(L"Y_AusgehendeAnfrage")));
  WriteSeed(*argv, "bestellung", s_firma->Sende(s_firma->NeuerAusgang()));
  WriteSeed(*argv, "austausch", s_firma->Sende(s_firma->NeuerAusgang(L"Y_AusgehenderAustauschBeleg")));
  WriteSeed(*argv, "gutmann", FremdeDateien::Bestellung("GUTMANN"));
  WriteSeed(*argv, "webshop", FremdeDateien::Bestellung("WEBSHOP"));
  WriteSeed(*argv, "anbau",
            Ersetzt(FremdeDateien::Bestellung("GUTMANN"), "<posextliste/>",
                    FremdeDateien::Wert("posextliste", FremdeDateien::Rollladen("1200", "1400", "150"))));
  WriteSeed(*argv, "norlat", FremdeDateien::Orgadata("norlat"));
  return WriteSeed(*argv, "orgadata", FremdeDateien::Orgadata());
}

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  s_firma->errors.Clear();
  s_firma->services.calls.clear();
  const auto vorgang = NeuerVorgang(*s_firma);
  s_firma->vorgang = vorgang.get();
  (size % 4 ? AlsBeleg : AlsPositionen)({reinterpret_cast<const char*>(data), size});
  return 0;
}
