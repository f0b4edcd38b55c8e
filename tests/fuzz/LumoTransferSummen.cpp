// A damaged list of discounts and surcharges through its reader and its checker: refused with a reason, or lines that
// a quote can take and store.
#include <array>

#include "Seed.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/transfer/YSumTabTransferDatenEinleser.h"
#include "lumo/transfer/YSumTabTransferDatenPruefer.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "support/FremdeDateien.h"
#include "support/TestTransfer.h"

extern "C" int LLVMFuzzerInitialize(int*, char*** argv) {
  using FremdeDateien::Wert;
  const std::string zeile = Wert("kurzbez", "KRAN") + Wert("is_absolut", "true") + Wert("is_abschlag", "false") +
                            Wert("aus_betr", "1000") + Wert("end_betr", "1040") + Wert("zusch_betr", "40") +
                            Wert("langtext", "Kran");
  return WriteSeed(
      *argv, "summen",
      Wert("daten", Wert("version_y_sumtabtransferdatenersteller", "1") +
                        Wert("sumliste", Wert("y_zuabschlagentry", zeile) + Wert("y_kundenrabattentry", zeile))));
}

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  static TestTransfer& firma = *new TestTransfer;
  static IBeleg& angebot = firma.Neu(L"Y_Angebot");
  firma.errors.Clear();
  firma.services.calls.clear();
  const std::string datei(reinterpret_cast<const char*>(data), size);
  const auto baum = Y_YappfwModulHelper::ReadXMLFile(firma.ordner.Write("summen.xml", datei), NoError());
  if (!YItemClass(baum.get())) return 0;

  const auto gelesen = angebot.GetSummenDaten()->CreateCopyExeptPos(&angebot);
  Y_SumTabTransferDatenEinleser einleser(YItemClass(baum.get()), 0, nullptr);
  if (!einleser.DoWork(gelesen.get(), {})) {
    if (einleser.GetError().IsEmpty()) std::abort();
    return 0;
  }
  auto geprueft = gelesen->CreateCopyExeptPos(&angebot);
  if (!Y_SumTabTransferDatenPruefer(0, nullptr).DoWork(gelesen.get(), geprueft.get(), {})) std::abort();
  angebot.SetSummen(std::move(geprueft));
  angebot.AktualisiereAlles();
  angebot.ArchiveSize();
  return 0;
}
