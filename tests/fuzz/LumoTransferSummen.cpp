// A damaged list of discounts and surcharges through its reader and its checker: refused with a reason, or lines that
// a quote can take and store.
#include "Benutze.h"
#include "Seed.h"
#include "XmlMutation.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/transfer/YSumTabTransferDatenEinleser.h"
#include "lumo/transfer/YSumTabTransferDatenPruefer.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "support/FremdeDateien.h"
#include "support/TestTransfer.h"

extern "C" int LLVMFuzzerInitialize(int*, char*** argv) {
  using FremdeDateien::Wert;
  // The amounts agree with each other: 4 percent of 1000 is 40, and 1000 plus 40 is 1040. Every
  // line starts again from 1000 and does not build on the one before.
  const auto zeile = [](const std::string& art, const std::string& name, const std::string& absolut) {
    return Wert(art, Wert("kurzbez", name) + Wert("is_absolut", absolut) + Wert("is_abschlag", "false") +
                         Wert("aus_betr", "1000") + Wert("end_betr", "1040") + Wert("zusch_betr", "40") +
                         Wert("zusch_prz", "4") + Wert("langtext", "Kran"));
  };
  return WriteSeed(*argv, "summen",
                   Wert("daten", Wert("version_y_sumtabtransferdatenersteller", "1") +
                                     Wert("sumliste", zeile("y_zuabschlagentry", "KRAN", "true") +
                                                          zeile("y_zuabschlagentry", "MONTAGE", "true") +
                                                          zeile("y_lieferartentry", "SPED", "true") +
                                                          zeile("y_kundenrabattentry", "STAMM", "false"))));
}

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  // Made in the first run and never destroyed. vorlage is a document of firma, so firma has to
  // come first.
  static TestTransfer& firma = *new TestTransfer;
  static const IBeleg& vorlage = *firma.AddPosition(firma.Neu(L"Y_Angebot"), 1, 1000).GetBeleg();
  firma.errors.Clear();
  firma.services.calls.clear();
  const std::string datei(reinterpret_cast<const char*>(data), size);
  const auto baum = Y_YappfwModulHelper::ReadXMLFile(firma.ordner.Write("summen.xml", datei), NoError());
  // XML that cannot be read ends the run without asking for a reason, since the reader of the list
  // has not been reached yet.
  if (!YItemClass(baum.get())) return 0;

  const auto angebot = vorlage.CreateCopy(firma.vorgang);
  // The reader fills a copy, so the totals of the quote stay untouched until the checked ones
  // replace them.
  const auto gelesen = angebot->GetSummenDaten()->CreateCopy(nullptr);
  Y_SumTabTransferDatenEinleser einleser(YItemClass(baum.get()), 0, nullptr);
  if (!einleser.DoWork(gelesen.get(), {})) {
    RequireGrund(firma, einleser.GetError());
    return 0;
  }
  auto geprueft = angebot->GetSummenDaten()->CreateCopyExeptPos(nullptr);
  // The checker fills geprueft from what was read. What the reader has accepted must get through
  // here, so a failure counts as a finding and not as a refusal.
  Require(Y_SumTabTransferDatenPruefer(0, nullptr).DoWork(gelesen.get(), geprueft.get(), {}), "it is checked");
  // Only checked lines reach the quote, which is then used with them.
  angebot->SetSummen(std::move(geprueft));
  Benutze(*angebot);
  return 0;
}
