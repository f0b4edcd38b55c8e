// Which kind of entry goes into which data, for all creators that walk a position table.
#include "../evaluation/Export.h"
#include "lumo/crm/YBelegCrmDatenErsteller.h"
#include "lumo/crm/YBelegVekaIpsDatenErsteller.h"
#include "lumo/erp/YBelegStatistikObjectErsteller.h"
#include "lumo/erp/YErpBelegUebersichtNorlatDatenErsteller.h"
#include "lumo/erp/YErpKalkulationsDatenErsteller.h"
#include "lumo/evaluation/YBelegAuswertDatenErsteller.h"
#include "lumo/import/YImportedFolgeZubehoerEntry.h"
#include "lumo/import/YImportedPosExtensionEntry.h"
#include "lumo/import/YImportedPositionEntry.h"
#include "lumo/import/YImportedSubPositionEntry.h"
#include "lumo/postab/YLumoVisitorHelper.h"
#include "lumo/provisioning/YBelegBereitstellungsDatenErsteller.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/subentries/YPosExtensionListe.h"
#include "lumo/totals/YVertreterSummenErsteller.h"

namespace {
// Evaluation, CRM, provisioning, calculation workbook, overview workbook, statistics, commission, IPS. What a sum of
// accessories carries has a star.
const std::map<std::string, std::string> s_arten{
    {"Text", "--------"},
    {"ZwSum", "--------"},
    {"Umbruch", "--------"},
    {"Artikel", "xxxxxxxx"},
    {"FreeArtikel", "xxxxxxxx"},
    {"TechnikArtikel", "xxxxxxxx"},
    {"SumPosTab", "xxxxxxxx"},
    {"Konstruktions", "xxxxxxxx"},
    {"KonstruktionsVar", "xx---xx-"},
    {"FreePosition", "xx---xx-"},
    {"Zubehoer", "xxxxxxxx"},
    {"FreeZubehoer", "xxxxxxxx"},
    {"TechnikZubehoer", "xxxxxxxx"},
    {"StueckList", "xxxxxxxx"},
    {"TechnikStueckList", "xxxxxxxx"},
    {"Anbau", "xxxxxxxx"},
    {"ZuschlagFaktor", "xx-xxxxx"},
    {"Zubehoer*", "--xxxxx-"},
    {"StueckList*", "--xxxxx-"},
    {"SumZubehoer", "xx-----x"},
    {"SumFolgeZubehoer", "xx-----x"},
    {"ImportedPosition", "--------"},
    {"ImportedSubPosition", "--------"},
    {"ImportedFolgeZubehoer", "--------"},
    {"ImportedPosExtension", "--------"},
};

// Finds out which kinds of entry reach which creator. The table is filled with one of each kind,
// each entry is named after its kind, and the names found in a creator's output are marked in a
// column. The columns have no heading: the calls to Notiere must come in the order in which the
// expected table lists the creators.
class EntryArten : public Export {
 protected:
  // Each entry gets its kind as its name
  void Fuelle() {
    AddAlleArten();
    // Relies on the second position being the one that has accessories, as the imported entries
    // are hung below it and below its first accessory.
    IPositionEntry& fenster = *posTab->pElement(1);
    IZubehoerEntry& griff = *fenster.GetZubehoerListe()->pFirst();
    Add(Import<Y_ImportedPositionEntry>(posTab, L"Y_ArtikelEntry"));
    Verlange(griff.AppendFolgeZubehoer(Import<Y_ImportedFolgeZubehoerEntry>(&griff, L"Y_StueckListEntry")) &&
                 fenster.AppendZubehoer(Import<Y_ImportedSubPositionEntry>(&fenster, L"Y_ZubehoerEntry")) &&
                 fenster.AppendPosExtension(Import<Y_ImportedPosExtensionEntry>(&fenster, L"Y_ZuschlagFaktorEntry")),
             "imported entries");
    for (IPosExtensionEntry* const extension : *fenster.GetPosExtensionListe())  // it has no VAT key to count under
      if (extension->IsImported()) extension->SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>());
    Verlange(beleg->AktualisiereAlles(), "totals");
    // Comes after the last entry has been added, as an entry without its kind as a name would be
    // missed in the creators' output. The visitor also reaches what stands below the positions.
    Y_LumoVisitorHelper::ForEachEntry(*posTab, [](IPosTabEntry& entry) {
      entry.SetKurzBez(Y_LStringW::FromUtf8(Art(entry)));
      return true;
    });
  }

  // These add a column to the table
  void Notiere(const std::set<std::string>& genannte) {
    // Goes over the expected kinds and not over those found, so each call lengthens each string by
    // one sign. Texts that are no kind, such as numbers or units, are ignored.
    for (const auto& [art, erwartet] : s_arten) gefunden[art] += genannte.contains(art) ? 'x' : '-';
  }
  void Notiere(const Y_ExchangeItem& baum) {
    std::set<std::string> texte;
    Sammle(baum, texte);
    Notiere(texte);
  }
  template <class Ersteller, class... Argumente>
  void NotiereLauf(Ersteller&& ersteller, const Argumente&... argumente) {
    EXPECT_TRUE(ersteller.DoWork(beleg, argumente...)) << ersteller.GetError().ToString().ToUtf8();
    Notiere(*ersteller.GetExchangeData());
  }
  // For creators that return records instead of a tree. The records refer to their entries by id,
  // and kid is the member function that yields it; the id must belong to an entry of the current
  // table.
  template <class Liste>
  void NotiereNachId(const Liste& liste, auto kid) {
    std::set<std::string> arten;
    for (const auto& satz : liste) arten.insert(Art(*posTab->pFindKeyExact(std::invoke(kid, satz))));
    Notiere(arten);
  }

  std::map<std::string, std::string> gefunden;

 private:
  // Makes an entry from a foreign line that claims the given class name. The owner is only passed
  // on; the entry belongs to the caller until it is appended somewhere.
  template <class Imported, class Owner>
  std::unique_ptr<Imported> Import(Owner* owner, const Y_LStringW& className) {
    Item zeile = CreateFremdeZeile(className);
    auto entry = Fill<Imported>(owner, zeile);
    entry->SetMwst(Stammdaten::Mwst19);
    return entry;
  }
  // Cuts the prefix of two characters and the trailing Entry off the class name: Y_ZubehoerEntry
  // gives Zubehoer, and Zubehoer* if a sum of accessories carries it. The results have to match
  // the keys of the expected table.
  static std::string Art(const IPosTabEntry& entry) {
    const std::string name = entry.ClassName().ToUtf8();
    return name.substr(2, name.rfind("Entry") - 2) + (entry.IsSummiertesZubehoer() ? "*" : "");
  }
  void Sammle(const Y_ExchangeItem& item, std::set<std::string>& texte) const {  // an entry is told by its name or id
    if (const Y_ExchangeValue* const wert = item.GetExchangeValue()) {
      // An id that belongs to an entry of the table counts as that entry's kind, any other value
      // as its text. This way creators that export no name are covered, too.
      const IPosTabEntry* const entry = item.Equals(L"id") ? posTab->pFindKeyExact(wert->GetKidValue()) : nullptr;
      texte.insert(entry ? Art(*entry) : wert->GetStringValue().ToUtf8());
    }
    // Descends through the whole tree, as accessories and extensions stand at different depths in
    // the different data.
    if (const Y_ExchangeNode* const node = item.GetExchangeNode())
      for (const auto& kind : *node) Sammle(*kind, texte);
  }
};

// Runs the creators one after the other on one table and compares the finished columns at the end.
// The hints are counted and cleared in between, so that each count belongs to the creators just
// before it.
TEST_F(EntryArten, EachGoesWhereItBelongs) {
  Fuelle();
  const auto texte = Y_AtLangtextExportFormat::String();
  const auto bilder = Y_AtPictureExportFormat::Binaer();
  using Bereitstellung = Y_BelegBereitstellungsDatenErsteller;
  NotiereLauf(Y_BelegAuswertDatenErsteller(nullptr), texte, bilder);
  NotiereLauf(Y_BelegCrmDatenErsteller(nullptr), texte, bilder);
  NotiereLauf(Bereitstellung(workSpace.get(), Bereitstellung::Mode_AlleEintraege, nullptr), Mandant, true);

  // All of these lack the unmatched lines, which were sold, too: the user hears of them.
  EXPECT_EQ(errors.Count(AT_Hint), 3) << GetMeldungen();
  errors.Clear();
  // The two workbooks are written into trees of the caller, and only their sheet of positions is
  // read, so names on other sheets do not count.
  Item kalkulation(L"daten"), uebersicht(L"daten");
  EXPECT_TRUE(Y_ErpKalkulationsDatenErsteller(nullptr, &kalkulation).DoWork(beleg));
  EXPECT_TRUE(Y_ErpBelegUebersichtNorlatDatenErsteller(workSpace.get(), nullptr, &uebersicht).DoWork(beleg));
  EXPECT_EQ(errors.Count(AT_Hint), 2) << GetMeldungen();
  errors.Clear();  // the host has not defined its free fields
  Notiere(*kalkulation.GetItem(L"excel_table_positionen"));
  Notiere(*uebersicht.GetItem(L"excel_table_positionen"));

  Y_BelegStatistikObjectErsteller statistik(0, Y_AtUmlageArt::UmlageOhne(), nullptr);
  Y_VertreterSummenErsteller provision;
  ASSERT_TRUE(statistik.DoWork(beleg, {}) && provision.DoWork(beleg));
  // Statistics and commission have no tree to search; their records are led back to the entries by
  // id.
  NotiereNachId(statistik.GetStatistikObject()->Positionen, &Y_PositionsStatistik::GetKid);
  NotiereNachId(provision.GetSummenJeEintrag(), &Y_VertreterSummenListEntry::IdEntry);

  // The last column needs an order, so a new document is begun and filled again. The ids of the
  // first table are of no use from here on.
  Beginne(L"Y_Auftrag");
  Fuelle();
  NotiereLauf(Y_BelegVekaIpsDatenErsteller(workSpace.get(), nullptr), Y_VekaIpsExportSettings());
  EXPECT_EQ(errors.Count(AT_Hint), 1) << GetMeldungen();
  errors.Clear();
  // One comparison for each kind, with the kind as message: the place of the wrong sign tells
  // which creator has changed.
  for (const auto& [art, erwartet] : s_arten) EXPECT_EQ(gefunden[art], erwartet) << art;
}
}  // namespace
