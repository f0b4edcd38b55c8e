// What other systems get of a large order or invoice of windows with an accessory each.
#include "Fenster.h"
#include "Growth.h"
#include "host/ERechnung.h"
#include "lumo/crm/YBelegCrmDatenErsteller.h"
#include "lumo/crm/YBelegLeistungserklaerungsDatenErsteller.h"
#include "lumo/crm/YBelegVekaIpsDatenErsteller.h"
#include "lumo/erp/YBelegFibuDatenErsteller.h"
#include "lumo/erp/YBelegStatistikObjectErsteller.h"
#include "lumo/erp/YBelegUmsatzDatenErsteller.h"
#include "lumo/erp/YBelegVertreterUmsatzDatenErsteller.h"
#include "lumo/erp/YBuchungsErsteller.h"
#include "lumo/erp/YErpBelegUebersichtNorlatDatenErsteller.h"
#include "lumo/erp/YErpDatenExportManager.h"
#include "lumo/evaluation/YBelegAuswertDatenErsteller.h"
#include "lumo/provisioning/YBelegBereitstellungsDatenErsteller.h"
#include "lumo/totalstable/YSumTabZeilenArten.h"
#include "platform/appfw/YSettings.h"
#include "platform/calc/YExportSettings.h"
#include "support/TempFolder.h"

namespace {
using Item = Y_ExchangeItemClass;

struct MitRabatt : FensterBeleg {  // which the books spread over all entries
  // One accessory for each window. The base class has filled and totalled the document before the
  // discount is added here.
  MitRabatt(const Y_LStringW& className, int anzahl) : FensterBeleg(className, anzahl, 1) {
    Y_SumTab& summen = *beleg->GetSummenDaten();
    auto rabatt = std::make_unique<Y_ZuAbschlagEntry>(Y_KidFactory::GetNewKid(), &summen);
    // The order matters: the entry gets its reference and its percentage while rabatt still owns
    // it, then it is moved into the totals, and only then is the document updated. The negative
    // surcharge of -3 percent is what makes it a discount. The first step that fails ends the
    // chain.
    Verlange(rabatt->SetSummenBezug(Y_AtZuAbschlagsSummenBezug::PosSummenBezug()) && rabatt->SetZuschlagProzentTo(-3) &&
                 summen.AppendEntry(std::move(rabatt)) && beleg->AktualisiereAlles(),
             "a discount");
  }
  // Belongs to the document, so the workbook and the e-invoices of one document share a folder.
  TempFolder ordner;
};

// ---- The order

struct Auftrag : MitRabatt {
  explicit Auftrag(int anzahl) : MitRabatt(L"Y_Auftrag", anzahl) {
    // Registered under the name that the settings give for the standard format server, once for
    // each order and before a run starts.
    YGetFormatServer().RegisterFormat(YGetSettings().GetStdFormatServer().GetFormatName(), Y_DateFormat(L"yyyy"));
  }
};

// For the creators that take a single pointer and whose DoWork wants the two export formats:
// evaluation data and CRM data. The others differ in their arguments and have functions of their
// own.
template <class Ersteller>
bool Daten(Auftrag& a) {
  return Ersteller(nullptr).DoWork(a.beleg, Y_AtLangtextExportFormat::String(), Y_AtPictureExportFormat::Binaer());
}

bool IpsDaten(Auftrag& a) { return Y_BelegVekaIpsDatenErsteller(a.workSpace.get(), nullptr).DoWork(a.beleg, {}); }

bool Erklaerungen(Auftrag& a) {
  // Local to the run, so each run fills a fresh item and nothing piles up from one to the next. It
  // has to outlive the creator, which is given its address.
  Item daten(L"daten");
  return Y_BelegLeistungserklaerungsDatenErsteller(a.workSpace.get(), &daten, nullptr).DoWork(a.beleg, {});
}

bool Bereitstellung(Auftrag& a) {
  using Ersteller = Y_BelegBereitstellungsDatenErsteller;
  // DoWork expects the keys of the lines as a list. They are gathered anew in each run, along with
  // the creator's own work.
  Y_Kid_Array alle;
  for (const IPositionEntry* position : a.PosTab()) alle.AddTail(position->GetKid());
  return Ersteller(a.workSpace.get(), Ersteller::Mode_AlleEintraege, nullptr).DoWork(a.beleg, a.Gp, alle);
}

bool Arbeitsmappe(Auftrag& a) {
  Y_ErpDatenExportSettings settings;
  // The source is a small file holding nothing but the word "template". It lies in a subfolder,
  // while the results go to the folder above it, so source and output are kept apart.
  settings.SetSrcFileName(a.ordner.Write("vorlagen/Kalk.xlsx", "template"));
  settings.SetDestDirectory(a.ordner.Directory());
  return Y_ErpDatenExportManager(nullptr, nullptr).DoWork(a.beleg, settings);
}

bool Uebersicht(Auftrag& a) {
  Item daten(L"daten");
  return Y_ErpBelegUebersichtNorlatDatenErsteller(a.workSpace.get(), nullptr, &daten).DoWork(a.beleg);
}

// Each row has a name, a description and a function that works on the order and returns whether it
// succeeded. All seven take the same Auftrag type, so a function should leave the order fit for
// another run.
const Growth<Auftrag> s_auftrag{{"EvaluationData", "evaluation data", Daten<Y_BelegAuswertDatenErsteller>},
                                {"CrmData", "CRM data", Daten<Y_BelegCrmDatenErsteller>},
                                {"IpsData", "IPS data", IpsDaten},
                                {"Declarations", "declarations of performance", Erklaerungen},
                                {"Provision", "provisioning data", Bereitstellung},
                                {"Workbook", "calculation workbook", Arbeitsmappe},
                                {"Overview", "ERP overview", Uebersicht}};

// ---- The invoice

struct Rechnung : MitRabatt {
  // The answer is in place before a run starts. It is set for invoices only, orders do without it.
  explicit Rechnung(int anzahl) : MitRabatt(L"Y_Rechnung", anzahl) { SetAntwort(L"partysvc", L"$GpMerkmaleForLumo"); }
};

bool Statistik(Rechnung& r) {
  // With UmlageWg as the kind of allocation and an empty second argument to DoWork.
  return Y_BelegStatistikObjectErsteller(0, Y_AtUmlageArt::UmlageWg(), nullptr).DoWork(r.beleg, {});
}

// Four evaluations of one invoice, joined by && so that the first failure skips the rest and makes
// the run fail. The booking goes by the process and the key of the document, the accounts and the
// representatives' turnover by the document itself, and the turnover by goods group is collected
// by a visitor that the document is given.
bool Buche(Rechnung& r) {
  // Each consumer gets an item of its own, fresh in each run, so the results neither mix nor add
  // up over the runs.
  Item satz(L"satz"), fibu(L"fibu"), vertreter(L"vertreter");
  Y_BelegUmsatzDatenErsteller umsatz(Y_AtUmsatzAnalyseArt::JeWarengruppe());
  return Y_BuchungsErsteller(&satz).DoWork(r.vorgang, r.beleg->GetKid(), false) &&
         Y_BelegFibuDatenErsteller(&fibu, nullptr).DoWork(r.beleg, true, false) &&
         Y_BelegVertreterUmsatzDatenErsteller(&vertreter).DoWork(r.beleg, {}) && r.beleg->Visit(umsatz);
}

// Returns a function for one country. The country is captured by value, because the table below
// keeps the function long after this call and its parameter are gone.
auto ERechnungFuer(const Y_LStringW& land) {
  return [land](Rechnung& r) {
    const auto root = ERechnung::Erstelle(*r.beleg, *r.workSpace, {land}, NoError());
    // Written only if a root was created; a null root makes the run fail. Both countries use the
    // same file name.
    return root && ERechnung::Schreibe(*root, r.ordner.File("rechnung.xml"), NoError());
  };
}

const Growth<Rechnung> s_rechnung{{"Statistics", "statistics", Statistik},
                                  {"Books", "booking, accounts and turnover", Buche},
                                  {"GermanInvoice", "German e-invoice", ERechnungFuer(L"DEU")},
                                  {"ItalianInvoice", "Italian e-invoice", ERechnungFuer(L"ITA")}};
}  // namespace
