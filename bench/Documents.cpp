// A large quote of calculated windows with five accessories each, for a customer who pays in another currency.
#include <malloc.h>

#include "../examples/host/Artikel.h"
#include "../examples/host/Technik.h"
#include "Ratio.h"
#include "lumo/comparison/YPosTabPreisVergleichJePosGruppiertReporter.h"
#include "lumo/crm/YBelegCrmDatenErsteller.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/erp/YBelegStatistikObjectErsteller.h"
#include "lumo/erp/YErpKalkulationsDatenErsteller.h"
#include "lumo/evaluation/YBelegAuswertDatenErsteller.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YPosTabEntryFactory.h"
#include "lumo/pricereports/YBelegStatusReporter.h"
#include "lumo/pricereports/YPosTabPreisJePosDetailliertReporter.h"
#include "lumo/pricereports/YPosTabPreisReporter.h"
#include "lumo/printdata/YBelegDruckDatenErsteller.h"
#include "lumo/provisioning/YBelegBereitstellungsDatenErsteller.h"
#include "lumo/reports/YBelegMaterialReporter.h"
#include "lumo/subentries/YZubehoerEntry.h"
#include "lumo/totals/YFibuSummenErsteller.h"
#include "lumo/totals/YVertreterSummenErsteller.h"
#include "lumo/totalstable/YSumTabZeilenArten.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YKalkSchema.h"
#include "support/TestVorgang.h"

namespace {
constexpr int s_zubehoere = 5, s_klein = 1000, s_gross = 10000;
constexpr double s_preiseDesMassstabs = 100000;  // RecalculateArticlePrices

class Angebot : public TestVorgang {
 public:
  explicit Angebot(int positionen) : TestVorgang(Ausland) {
    beleg = &Neu(L"Y_Angebot");
    Fuelle(positionen);
  }

  void Fuelle(int positionen) {
    Y_PosTab& posTab = *beleg->GetPositionsDaten();
    const auto fenster = Technik::CreateDaten({.typ = Technik::Festfeld}), griff = Artikel::CreateDaten(Artikel::Griff);
    Y_ErrorLog log;
    {
      const Y_PosTabModeScope ohneSummen(posTab, Y_PosTab::OhneBelegUpdate);
      for (int i = 0; i < positionen; ++i) {
        auto neu = Y_PosTabEntryFactory::CreateKonstruktionsEntry(&posTab);
        Y_KonstruktionsEntry& position = *neu;
        bool ok = position.SetPosTabEntryData(*fenster, log) && posTab.AddTail(std::move(neu));
        for (int z = 0; ok && z < s_zubehoere; ++z) {
          auto zubehoer = Y_PosTabEntryFactory::CreateZubehoerEntry(&position);
          ok = zubehoer->SetPosTabEntryData(*griff, log) && position.AppendZubehoer(std::move(zubehoer));
        }
        Verlange(ok, "filling");
      }
    }
    Verlange(beleg->AktualisiereAlles(), "totalling");
  }

  void Kalkuliere() {
    m_schema.SetMaterialGMKGesamt(++m_runde % 2 ? 6 : 5);
    Verlange(beleg->ChangeKalkulationsSchemaTo(m_schema, nullptr), "calculating");
  }

  std::unique_ptr<IBeleg> Lade(Y_Archive archive) const {
    std::unique_ptr<IBeleg> geladen = beleg->Clone();
    geladen->SetOwner(vorgang);
    geladen->LoadFromArchive(archive);
    Verlange(geladen->GetPositionsDaten()->Anzahl() == beleg->GetPositionsDaten()->Anzahl(), "loading");
    return geladen;
  }

  IBeleg* beleg;

 private:
  Y_KalkSchema m_schema = YGetKalkSchemaServer().GetEntry(Stammdaten::KalkSchema)->GetWert();
  int m_runde = 0;
};

void ChangeOneQuantity(benchmark::State& state) {
  Angebot angebot(s_klein);
  Y_PosTab& posTab = *angebot.beleg->GetPositionsDaten();
  const Y_ListPos mitte(s_klein / 2);
  for (auto _ : state) {
    posTab.pCurr(mitte)->SetStueck(3 - posTab.pCurr(mitte)->GetStueck());
    angebot.Verlange(posTab.UpdateAt(mitte, posTab.pCurr(mitte)) && angebot.beleg->AktualisiereSummenUndZahlung(),
                     "changing");
  }
}
BENCHMARK(ChangeOneQuantity)->Unit(benchmark::kMillisecond);

void Fill(benchmark::State& state, int positionen) {
  Angebot angebot(0);
  for (auto _ : state) {
    angebot.Fuelle(positionen);
    angebot.beleg->GetPositionsDaten()->RemoveAll();
  }
}

void Recalculate(benchmark::State& state, int positionen) {
  Angebot angebot(positionen);
  for (auto _ : state) angebot.Kalkuliere();
}

void Total(benchmark::State& state, int positionen) {
  Angebot angebot(positionen);
  for (auto _ : state) angebot.Verlange(angebot.beleg->AktualisiereAlles(), "totalling");
}

void Copy(benchmark::State& state, int positionen) {
  Angebot angebot(positionen);
  for (auto _ : state) benchmark::DoNotOptimize(angebot.beleg->CreateCopy(angebot.vorgang));
}

void Save(benchmark::State& state, int positionen) {
  Angebot angebot(positionen);
  for (auto _ : state) angebot.Speichere();
}

void Load(benchmark::State& state, int positionen) {
  Angebot angebot(positionen);
  Y_Archive archive;
  angebot.beleg->StoreToArchive(archive);
  for (auto _ : state) benchmark::DoNotOptimize(angebot.Lade(archive));
  const std::size_t vorher = mallinfo2().uordblks;
  const auto geladen = angebot.Lade(archive);
  state.counters["kB"] = double(mallinfo2().uordblks - vorher) / 1000 / (positionen * (1 + s_zubehoere));
}

void PrintData(benchmark::State& state, int positionen) {
  Angebot angebot(positionen);
  for (auto _ : state) {
    Y_BelegDruckDatenErsteller druck(angebot.workSpace.get(), nullptr);
    angebot.Verlange(druck.DoWork(angebot.beleg, angebot.Gp, {}, Y_AtLangtextExportFormat::RTFString(),
                                  Y_AtPictureExportFormat::Binaer()),
                     "printing");
  }
}

void CalculationData(benchmark::State& state, int positionen) {
  Angebot angebot(positionen);
  for (auto _ : state) {
    Y_ExchangeItemClass daten(L"daten");
    angebot.Verlange(Y_ErpKalkulationsDatenErsteller(nullptr, &daten).DoWork(angebot.beleg), "calculation data");
  }
}

void GibRabatt(Angebot& angebot) {  // which the books spread over all entries
  Y_SumTab& summen = *angebot.beleg->GetSummenDaten();
  auto rabatt = std::make_unique<Y_ZuAbschlagEntry>(Y_KidFactory::GetNewKid(), &summen);
  angebot.Verlange(rabatt->SetSummenBezug(Y_AtZuAbschlagsSummenBezug::PosSummenBezug()) &&
                       rabatt->SetZuschlagProzentTo(-3) && summen.AppendEntry(std::move(rabatt)),
                   "a discount");
}

void Statistics(benchmark::State& state, int positionen) {
  Angebot angebot(positionen);
  GibRabatt(angebot);
  for (auto _ : state)
    angebot.Verlange(Y_BelegStatistikObjectErsteller(0, Y_AtUmlageArt::UmlageWg(), nullptr).DoWork(angebot.beleg, {}),
                     "statistics");
}

void AccountsAndCommission(benchmark::State& state, int positionen) {
  Angebot angebot(positionen);
  GibRabatt(angebot);
  for (auto _ : state)
    angebot.Verlange(Y_FibuSummenErsteller().DoWork(angebot.beleg, false, false) &&
                         Y_VertreterSummenErsteller().DoWork(angebot.beleg),
                     "sums for the books");
}

template <class Ersteller>
void WriteData(benchmark::State& state, int positionen) {
  Angebot angebot(positionen);
  for (auto _ : state) {
    Ersteller ersteller(nullptr);
    angebot.Verlange(
        ersteller.DoWork(angebot.beleg, Y_AtLangtextExportFormat::String(), Y_AtPictureExportFormat::Binaer()),
        "writing");
  }
}
constexpr auto EvaluationData = WriteData<Y_BelegAuswertDatenErsteller>, CrmData = WriteData<Y_BelegCrmDatenErsteller>;

void Provision(benchmark::State& state, int positionen) {
  using Ersteller = Y_BelegBereitstellungsDatenErsteller;
  Angebot angebot(positionen);
  Y_Kid_Array alle;
  for (const IPositionEntry* position : *angebot.beleg->GetPositionsDaten()) alle.AddTail(position->GetKid());
  for (auto _ : state) {
    Ersteller ersteller(angebot.workSpace.get(), Ersteller::Mode_AlleEintraege, nullptr);
    angebot.Verlange(ersteller.DoWork(angebot.beleg, angebot.Gp, alle), "provisioning");
  }
}

void PriceReport(benchmark::State& state, int positionen) {
  Angebot angebot(positionen);
  Y_PreisReportSettings settings;
  settings.Init();
  for (auto _ : state) {
    Y_Report report;
    angebot.Verlange(Y_PosTabPreisJePosDetailliertReporter(settings).DoWork(angebot.beleg, report), "reporting");
  }
}

void OtherReports(benchmark::State& state, int positionen) {
  Angebot angebot(positionen);
  for (auto _ : state) {
    Y_Report report;
    angebot.Verlange(Y_PosTabPreisReporter(Y_PreisReportSettings()).DoWork(angebot.beleg, report) &&
                         Y_BelegMaterialReporter(nullptr).DoWork(angebot.beleg, report) &&
                         Y_BelegStatusReporter().DoWork(angebot.beleg, report),
                     "reporting");
  }
}

void PriceComparison(benchmark::State& state, int positionen) {
  Angebot angebot(positionen);
  const auto kopie = angebot.beleg->CreateCopy(angebot.vorgang);
  Y_PreisVergleichReportSettings settings;
  settings.Init();
  settings.SetKalkschema(Stammdaten::KalkSchema);
  for (auto _ : state) {
    Y_Report report;
    angebot.Verlange(Y_PosTabPreisVergleichJePosGruppiertReporter(settings).DoWork(angebot.beleg, kopie.get(), report),
                     "comparing");
  }
}

#define Y_IN_BOTH_SIZES(Work, what) \
  BENCHMARK_CAPTURE(Work, 1000, s_klein)->Unit(benchmark::kMillisecond); \
  BENCHMARK_CAPTURE(Work, 10000, s_gross)->Unit(benchmark::kMillisecond); \
  const Ratio s_##Work(what " a position among 10,000, against one among 1,000", #Work "/10000", #Work "/1000", 1.5, s_gross / s_klein)
Y_IN_BOTH_SIZES(Fill, "add");
Y_IN_BOTH_SIZES(Recalculate, "recalculate");
Y_IN_BOTH_SIZES(Total, "total");
Y_IN_BOTH_SIZES(Copy, "copy");
Y_IN_BOTH_SIZES(Save, "save");
Y_IN_BOTH_SIZES(Load, "load");
Y_IN_BOTH_SIZES(PriceReport, "report the prices of");
Y_IN_BOTH_SIZES(OtherReports, "report the calculation, material and status of");
Y_IN_BOTH_SIZES(PriceComparison, "compare the prices of");
Y_IN_BOTH_SIZES(PrintData, "print");
Y_IN_BOTH_SIZES(CalculationData, "export the calculation of");
Y_IN_BOTH_SIZES(Statistics, "make the statistics of");
Y_IN_BOTH_SIZES(AccountsAndCommission, "book");
Y_IN_BOTH_SIZES(EvaluationData, "write the evaluation data of");
Y_IN_BOTH_SIZES(CrmData, "write the CRM data of");
Y_IN_BOTH_SIZES(Provision, "provision");

constexpr double s_preise = s_klein * (1 + s_zubehoere) / s_preiseDesMassstabs;
const Ratio s_menge("change a quantity among 1,000 positions, with the new totals", "ChangeOneQuantity",
                    "RecalculateArticlePrices", 1, s_preise);
const Ratio s_schema("another scheme for 1,000 positions, with the new totals", "Recalculate/1000",
                     "RecalculateArticlePrices", 10, s_preise);
const Count s_speicher("kB of a loaded entry, its long text included", "Load/1000", "kB", 5);
}  // namespace
