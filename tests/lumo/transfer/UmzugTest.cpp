// Whatever a process holds: after its move to another company it names none of the sender's records, and costs the
// same.
#include <regex>

#include "../entries/AlleArtenFixture.h"
#include "lumo/checkers/YLumoSettings.h"
#include "lumo/process/YVorgangArchivierer.h"
#include "lumo/totalstable/YKundenRabattEntry.h"
#include "lumo/totalstable/YSicherheitsEinbEntry.h"
#include "lumo/totalstable/YZuAbschlagEntry.h"
#include "lumo/transfer/YVorgangHeaderDatenErsteller.h"
#include "lumo/transfer/YVorgangReferenzAktualisierer.h"
#include "platform/trade/YRabattschema.h"
#include "support/AndereFirma.h"
#include "support/ArchiveBytes.h"
#include "support/TestLv.h"
#include "support/TestSummen.h"
#include "support/TestUebernahme.h"

namespace {
// The typed test calls TestBody by hand, so this fixture serves as a builder that leaves its
// filled process in vorgang. Deriving from the fixture and overriding the pure virtual TestBody is
// what makes it an object that can be created outside a registered test.
struct AlleArten : AlleArtenFixture {
  void TestBody() override { AddAlleArten(); }
};
// Covers the entries that work on sums: discounts on groups, on the customer and as security, plus
// a surcharge with its own VAT rate and revenue account. The last two are set through the returned
// reference, because they point to master data of the sender and so must be translated by the
// move.
struct Summenzeilen : TestSummen {
  void TestBody() override {
    SetMwst(Y_AtMWSTBerechnungsArt::ViaMandant(), true);
    Add({.Preis = 1000, .Rabatt = -5});
    Add({.Preis = 300, .Gruppe = Tueren, .Montage = true});
    AddGruppenRabatt(-3, {Fenster, Zubehoer});
    Add<Y_KundenRabattEntry>(Prozent(-5));
    auto& fracht = Add<Y_ZuAbschlagEntry>(Absolut(80));
    fracht.SetMwst(Mwst7);
    fracht.SetErloesKontoID(Stammdaten::ErloesInland);
    Add<Y_SicherheitsEinbEntry>(Prozent(-10));
  }
};
// Builds a chain in which later documents refer to earlier ones: order, works order, partial
// invoice, final invoice and credit note. The order of the calls matters, since the final invoice
// takes what the partial invoice left and the credit note draws on positions and discounts of the
// final invoice.
struct Rechnungskette : TestUebernahme {
  void TestBody() override {
    auto& auftrag = Neu<Y_Auftrag>();
    Y_Rabattschema rabatte;  // for handles that are added there
    rabatte.AddEintrag(Y_Rabatteintrag::FuerRabattGruppe(Stammdaten::RabattGruppe, L"BESCHLAG", -20));
    rabatte.AddEintrag(Y_Rabatteintrag::FuerArtikel(Stammdaten::RabattArtikel, L"GRIFF", -15));
    Verlange(auftrag.ChangeRabattSchemaTo(rabatte, {}, nullptr), "discounts");
    AddKonstruktion(auftrag, {.typ = Technik::Haustuer}, 4);
    AddPosition(auftrag, 2, 100, Stammdaten::Mwst7);
    AddBetragsZeile<Y_ZuAbschlagEntry>(auftrag, -50);
    Folge<Y_BetriebsAuftrag>(auftrag, &auftrag);
    Nimm(Neu<Y_TeilRechnung>(&auftrag), Pos(auftrag), 1);
    auto& schluss = Neu<Y_SchlussRechnung>(&auftrag);
    SetzeFort(schluss);
    NimmAlles(schluss, auftrag);
    auto& gutschrift = Neu<Y_Gutschrift>(&schluss);  // which remembers at what rates the discount was billed
    // The amount on offer is what can still be credited, so the getter is passed explicitly here.
    Nimm(gutschrift, Pos(schluss, 1), 1, &IPositionEntry::GetGutschreibbareStk);
    Verlange(gutschrift.UebernehmeZuAbschlagAusVorgBeleg(&schluss), "totals");
  }
};
struct Abschlaege : TestUebernahme {
  void TestBody() override {
    // Both kinds of down payment end up in one process, each with its own order and final invoice:
    // first a requested amount of 50 at a VAT rate, then one that takes over a position.
    for (const bool nachPositionen : {false, true}) {
      auto& auftrag = Neu<Y_Auftrag>();
      AddPosition(auftrag, 4, 100, Stammdaten::Mwst7);
      auto& abschlag = Neu<Y_AbschlagsZahlung>(&auftrag);
      abschlag.SetPosMode(nachPositionen);
      SetzeFort(abschlag);
      if (nachPositionen) Nimm(abschlag, Pos(auftrag), 1);
      else Fordere(abschlag, Stammdaten::Mwst7, 50);
      auto& schluss = Neu<Y_SchlussRechnung>(&auftrag);
      SetzeFort(schluss);
      NimmAlles(schluss, auftrag);
    }
  }
};
struct Ausschreibung : TestLv {
  void TestBody() override { LiesBeispiel(); }
};

template <class Absender>
class Umzug : public testing::Test {};
using Absender = testing::Types<AlleArten, Summenzeilen, Rechnungskette, Abschlaege, Ausschreibung>;
TYPED_TEST_SUITE(Umzug, Absender);

// Recalculates each document before reading its total, so the comparison rests on fresh results
// and not on stored sums. Totals are kept in the order of the iterator, so comparing two lists
// also checks the number and order of the documents.
std::vector<Y_Currency> Summen(Y_VkVorgang& vorgang) {
  std::vector<Y_Currency> summen;
  for (IBeleg* beleg : vorgang.GetBelegIterator()) {
    EXPECT_TRUE(beleg->AktualisiereAlles());
    summen.push_back(beleg->GetBelegSumme(Y_LumoAnsicht::Mandant()));
  }
  return summen;
}

TYPED_TEST(Umzug, LeavesNoIdOfTheSender) {
  Y_ExchangeItemClass header(L"lumo_header");
  std::string archiv;
  std::vector<Y_Currency> summen;
  {
    // The sender lives only in this block. Just the header, the archive bytes and the totals get
    // out, so the receiver cannot lean on objects of the old company.
    TypeParam alt;
    alt.TestBody();
    summen = Summen(*alt.vorgang);
    Y_VorgangHeaderDatenErsteller ersteller(alt.vorgang, header, nullptr);
    ASSERT_TRUE(ersteller.DoWork()) << ersteller.GetError().ToString().ToUtf8() << alt.GetMeldungen();
    Y_VorgangArchivierer archivierer;
    ASSERT_TRUE(archivierer.DoWork(alt.vorgang));
    archiv = BytesOf(*archivierer.GetVorgangsArchiv());
  }

  AndereFirma neu;
  // Assigns the receiver's records to the header entries, which has to happen before the updater
  // below reads the header to replace the references in the imported process.
  neu.OrdneZu(header);
  Y_VkVorgang vorgang(neu.workSpace.get());
  Y_Archive archive = ArchiveOf(archiv);
  ASSERT_TRUE(vorgang.ImportFromArchive(archive, nullptr, NoError()));
  Y_VorgangReferenzAktualisierer aktualisierer(&vorgang, &header, nullptr);
  ASSERT_TRUE(aktualisierer.DoWork()) << aktualisierer.GetError().ToString().ToUtf8();

  Y_ExchangeItemClass alles(L"vorgang");
  ASSERT_TRUE(vorgang.ToExchangeItem(&alles));
  // Places where a foreign id is tolerated: the VAT of text, subtotal and break entries, and two
  // fields of the works order. The search matches anywhere in the reported place, so a longer path
  // around these names passes too.
  const std::regex ohneBedeutung(R"(y_(text|zwsum|umbruch)entry\.mwst|y_betriebsauftrag\.(summen|zahlung))");
  for (const std::string& ort : neu.FremdeIds(alles)) EXPECT_TRUE(std::regex_search(ort, ohneBedeutung)) << ort;
  EXPECT_EQ(Summen(vorgang), summen);
  EXPECT_EQ(neu.GetMeldungen(), "");
}
}  // namespace
