// Which kind of document has which data, for all five creators.
#include "../evaluation/Export.h"
#include "lumo/crm/YBelegCrmDatenErsteller.h"
#include "lumo/crm/YBelegLeistungserklaerungsDatenErsteller.h"
#include "lumo/crm/YBelegVekaIpsDatenErsteller.h"
#include "lumo/evaluation/YBelegAuswertDatenErsteller.h"
#include "lumo/provisioning/YBelegBereitstellungsDatenErsteller.h"
#include "platform/appfw/YSettings.h"

namespace {
struct Zeile {
  std::string art;
  std::string
      daten;  // Auswertung, CRM, IPS, Leistungserklärung, Bereitstellung: x has some, Z with payment terms, ! refused
};
// GoogleTest builds the test names from this output, so the kind has to be unique in the table and
// consist of letters, digits or underscores.
void PrintTo(const Zeile& zeile, std::ostream* out) { *out << zeile.art; }

const Zeile s_zeilen[] = {
    {"Angebot", "ZZ-xx"},
    {"Auftrag", "ZZxxx"},
    {"HauptAuftrag", "Z--xx"},
    {"BetriebsAuftrag", "--x-x"},
    {"Lieferschein", "-x-xx"},
    {"Rechnung", "ZZ---"},
    {"TeilRechnung", "ZZ---"},
    {"SchlussRechnung", "ZZ---"},
    {"Gutschrift", "xx---"},
    {"AbschlagsZahlung", "-----"},
    {"BuergschaftsRechnung", "-----"},
    {"Vertrag", "-----"},
    {"LeistungsVerzeichnis", "-----"},
    {"LvAbrechnung", "-----"},
    {"EingehendeAnfrage", "!!!!-"},
    {"EingehendeBestellung", "!!!!-"},
    {"EingehenderAustauschBeleg", "!!!!-"},
    {"AusgehenderAustauschBeleg", "!!!!-"},
    {"AusgehendeAnfrage", "!!!!-"},
    {"AusgehendeBestellung", "!!!!x"},
};

struct ExportArten : Export, testing::WithParamInterface<Zeile> {
  // Turns one creator's run into a letter. A refusal has to show in the collected errors, not in
  // the creator's own, and these are cleared so that the next creator starts without them. The
  // exchange data are fetched even after a refusal, so they must exist then too.
  template <class Ersteller, class... Argumente>
  char Ergebnis(Ersteller&& ersteller, const Argumente&... argumente) {
    const bool ok = ersteller.DoWork(beleg, argumente...);
    EXPECT_EQ(ersteller.GetError().ToString().ToUtf8(), "");
    EXPECT_EQ(errors.IsEmpty(), ok) << GetMeldungen();
    errors.Clear();
    const Item& baum = *ersteller.GetExchangeData();
    // The order decides: a refusal counts before payment terms, and these before other data. A
    // tree with a single item counts as empty.
    return !ok ? '!' : baum.GetItem(L"belegzahlung") ? 'Z' : baum.GetCount() > 1 ? 'x' : '-';
  }
};
INSTANTIATE_TEST_SUITE_P(Alle, ExportArten, testing::ValuesIn(s_zeilen), testing::PrintToStringParamName());

TEST_P(ExportArten, HasItsData) {
  YGetFormatServer().RegisterFormat(YGetSettings().GetStdFormatServer().GetFormatName(), Y_DateFormat(L"yyyy"));
  beleg = &BelegDerArt(GetParam().art);
  const auto texte = Y_AtLangtextExportFormat::String();
  const auto bilder = Y_AtPictureExportFormat::Binaer();
  // The creator gets only a pointer to this item, so it has to outlive the call.
  Item erklaerungen(L"daten");
  // A braced list is evaluated from left to right, so the letters follow the columns of the table
  // and each run finds the errors of the one before it cleared. Comparing all five at once shows
  // the whole row when one differs.
  const std::string daten{
      Ergebnis(Y_BelegAuswertDatenErsteller(nullptr), texte, bilder),
      Ergebnis(Y_BelegCrmDatenErsteller(nullptr), texte, bilder),
      Ergebnis(Y_BelegVekaIpsDatenErsteller(workSpace.get(), nullptr), Y_VekaIpsExportSettings()),
      Ergebnis(Y_BelegLeistungserklaerungsDatenErsteller(workSpace.get(), &erklaerungen, nullptr),
               Y_LeistungserklaerungsSettings()),
      Ergebnis(Y_BelegBereitstellungsDatenErsteller(workSpace.get(),
                                                    Y_BelegBereitstellungsDatenErsteller::Mode_AlleEintraege, nullptr),
               Gp, true)};
  EXPECT_EQ(daten, GetParam().daten);
}
}  // namespace
