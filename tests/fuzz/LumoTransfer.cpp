// A damaged transfer file, or a damaged order of another program or the web shop, through each of their readers:
// refused with a reason, or positions that a quote can take. A refusal leaves the document that asked as it was.
#include "Benutze.h"
#include "Seed.h"
#include "XmlMutation.h"
#include "lumo/documents/YBelegListe.h"
#include "lumo/postab/YPosTab.h"
#include "support/FremdeDateien.h"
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
  if (!neu) return Require(!s_firma->gruende.IsEmpty(), "a reason");
  IBeleg& eingang = Insert(std::move(neu));
  Y_BelegListe geaendert;
  Neu(eingang.GetInTransferBeleg()->IsEingehendeBestellung() ? Y_LStringW(L"Y_Auftrag") : L"Y_Angebot")
      .UebernehmeAllePositionenAusVorgBeleg(&eingang, geaendert, {});
  Benutze(*s_firma->vorgang);
}

void AlsPositionen(const std::string& datei) {
  IBeleg& angebot = Neu(L"Y_Angebot");
  if (s_firma->EmpfangePositionen(angebot, datei)) Benutze(angebot);
  else Require(!s_firma->gruende.IsEmpty() && !angebot.ContainsPositionen(), "a reason, and no position");
}
}  // namespace

extern "C" int LLVMFuzzerInitialize(int*, char*** argv) {
  s_firma = new TestTransfer;
  WriteSeed(*argv, "anfrage", s_firma->Sende(s_firma->NeuerAusgang(L"Y_AusgehendeAnfrage")));
  WriteSeed(*argv, "bestellung", s_firma->Sende(s_firma->NeuerAusgang()));
  WriteSeed(*argv, "austausch", s_firma->Sende(s_firma->NeuerAusgang(L"Y_AusgehenderAustauschBeleg")));
  WriteSeed(*argv, "gutmann", FremdeDateien::Bestellung("GUTMANN"));
  WriteSeed(*argv, "webshop", FremdeDateien::Bestellung("WEBSHOP"));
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
