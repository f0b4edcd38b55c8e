// Ten windows from the quote to the credit note. Between two steps the process is saved and read again.
#include "Buero.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "support/Buchpruefung.h"
#include "support/TestUebernahme.h"

namespace {
// Schritt renders the whole process as one line per document and returns only the lines that
// differ from the previous call. An expected string thus also states that the documents it leaves
// out have kept their pieces and statuses.
class ZehnFenster : public TestUebernahme {
 protected:
  void TearDown() override { Buchpruefung::Pruefe(*vorgang); }

  // What a step has changed in the list of all documents, which shows their pieces and statuses
  std::string Schritt() {
    // The list is built from what came back from storage, so a status held only in memory would
    // not pass.
    SpeichereUndLade();
    // Sorting by number as text fixes the order in the expected strings; B-10 would come before
    // B-2.
    std::map<std::string, std::string> liste;
    for (const IBeleg* beleg : vorgang->GetBelegIterator()) {
      std::string& zeile = liste[beleg->GetBelegNummer().ToUtf8()] = std::to_string(beleg->GetPosStkZahl());
      const auto add = [&](const IEnum& status) { zeile += ", " + Kurz(status.Get().ToUtf8()); };
      if (beleg->IsAngebot() || beleg->IsAuftrag() || beleg->IsLieferschein()) add(beleg->GetUebernahmeStatus());
      if (beleg->IsAuftrag()) add(beleg->GetBAStatus());
      if (beleg->IsAuftrag()) add(beleg->GetLieferStatus());
      if (beleg->IsRechnung()) add(beleg->GetGutschriftsStatus());
    }
    std::string neues;
    // A new document has an empty old line, so it is reported. A deleted one is not, because only
    // the present documents are walked.
    for (const auto& [nummer, zeile] : liste)
      if (std::exchange(m_liste[nummer], zeile) != zeile) neues += nummer + ": " + zeile + "; ";
    return neues;
  }

 private:
  // A key without an underscore stays whole: find returns npos, and npos + 1 wraps to 0.
  static std::string Kurz(const std::string& key) { return key.substr(key.find('_') + 1); }
  std::map<std::string, std::string> m_liste;
};

// The numbers B-1 to B-7 follow the order in which the documents are created, so one more document
// in between shifts the later expectations.
TEST_F(ZehnFenster, FromTheQuoteToTheCreditNote) {
  const auto angebot = Merke(Neu<Y_Angebot>());
  AddPosition(*angebot, 10, 480);
  ASSERT_TRUE(AddPosition(*angebot, 10, 620).SetPosArt(std::make_unique<Y_PosTabEntryArtOptional>()));
  ASSERT_TRUE(angebot->GetPositionsDaten()->AktualisiereAlles() && angebot->AktualisiereAlles());
  EXPECT_EQ(Schritt(), "B-1: 20, ERFASST; ");
  EXPECT_EQ(angebot->GetBelegSumme(Mandant), Betrag(5712));  // 4,800.00 and 19 %; the alternative does not count

  const auto auftrag = Merke(Folge<Y_Auftrag>(*angebot));
  EXPECT_EQ(Schritt(), "B-1: 20, TEILUEBERNOMMEN; B-2: 10, ERFASST, NICHTUEBERGEBEN, NICHTGELIEFERT; ");
  EXPECT_EQ(auftrag->GetBelegSumme(Mandant), Betrag(5712));
  EXPECT_EQ(Status(*angebot, 0).GetUebergebeneStkZahl(), 10);
  EXPECT_EQ(Status(*angebot, 1).GetUebergebeneStkZahl(), 0);
  EXPECT_EQ(Pos(*auftrag).GetVorgaengerPosId(), Pos(*angebot).GetKid());

  ASSERT_TRUE(angebot->SetStateAfterAbSchluss());  // the customer does not want the alternative
  EXPECT_EQ(Schritt(), "B-1: 20, ABGEWICKELT; ");
  // Ten pieces passed on and ten discarded account for all 20, which settles the quote.
  EXPECT_EQ(Status(*angebot, 1).GetVerworfeneStkZahl(), 10);

  Folge<Y_BetriebsAuftrag>(*auftrag, &*auftrag);
  EXPECT_EQ(Schritt(), "B-2: 10, ERFASST, UEBERGEBEN, NICHTGELIEFERT; B-3: 10; ");

  const auto sechs = Merke(Neu<Y_Lieferschein>(&*auftrag));
  Nimm(*sechs, Pos(*auftrag), 6, &IPositionEntry::GetLieferbareStk);
  EXPECT_EQ(Schritt(), "B-2: 10, ERFASST, UEBERGEBEN, TEILGELIEFERT; B-4: 6, ERFASST; ");
  // The order counts deliveries apart from billing: 10 - 6 leaves 4 to deliver, while its takeover
  // status is still ERFASST.
  EXPECT_EQ(auftrag->GetLieferbarePosStkZahl(), 4);

  const auto vier = Merke(Folge<Y_Lieferschein>(*auftrag, &*auftrag));
  EXPECT_EQ(Schritt(), "B-2: 10, ERFASST, UEBERGEBEN, GELIEFERT; B-5: 4, ERFASST; ");

  // An order and a delivery note have passed on what is billed.
  const auto rechnung = Merke(Folge<Y_Rechnung>(*sechs));
  EXPECT_EQ(Schritt(),
            "B-2: 10, TEILUEBERNOMMEN, UEBERGEBEN, GELIEFERT; B-4: 6, ABGEWICKELT; B-6: 6, NICHTGUTGESCHRIEBEN; ");
  // 6 x 480.00 = 2,880.00, and 19 % of that is 547.20.
  EXPECT_EQ(rechnung->GetBelegSumme(Mandant), Betrag(3427.20));

  NimmAlles(*rechnung, *vier);
  EXPECT_EQ(Schritt(),
            "B-2: 10, ABGEWICKELT, UEBERGEBEN, GELIEFERT; B-5: 4, ABGEWICKELT; B-6: 10, NICHTGUTGESCHRIEBEN; ");
  EXPECT_EQ(StueckZahlen(*rechnung), std::vector{10});  // both deliveries in one position
  EXPECT_EQ(rechnung->GetBelegSumme(Mandant), Betrag(5712));

  const auto gutschrift = Merke(Neu<Y_Gutschrift>(&*rechnung));
  Nimm(*gutschrift, Pos(*rechnung), 1, &IPositionEntry::GetGutschreibbareStk);
  EXPECT_EQ(Schritt(), "B-6: 10, TEILGUTGESCHRIEBEN; B-7: 1; ");
  EXPECT_EQ(gutschrift->GetBelegSumme(Mandant), Betrag(571.20));
  // The credit note lowers what can still be credited, 10 - 1 = 9, but not the sum of the invoice.
  EXPECT_EQ(rechnung->GetGutschreibbarePosStkZahl(), 9);
  EXPECT_EQ(rechnung->GetBelegSumme(Mandant), Betrag(5712));

  auto& leerer = Neu<Y_Lieferschein>(&*auftrag);
  // The refunded window does not become deliverable again. Taking over an amount of nothing adds
  // no position and reports no error.
  Buero(*vorgang).Uebernimm(leerer, Pos(*auftrag), Pos(*auftrag).GetLieferbareStk());
  EXPECT_TRUE(leerer.GetPositionsDaten()->IsEmpty()) << "all were delivered";
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
}
}  // namespace
