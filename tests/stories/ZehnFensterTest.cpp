// Ten windows from the quote to the credit note. Between two steps the process is saved and read again.
#include "lumo/status/YPosTabEntryArt.h"
#include "support/TestUebernahme.h"

namespace {
using ZehnFenster = TestUebernahme;

TEST_F(ZehnFenster, FromTheQuoteToTheCreditNote) {
  const auto angebot = Merke(Neu<Y_Angebot>());
  AddPosition(*angebot, 10, 480);
  ASSERT_TRUE(AddPosition(*angebot, 10, 620).SetPosArt(std::make_unique<Y_PosTabEntryArtOptional>()));
  ASSERT_TRUE(angebot->GetPositionsDaten()->AktualisiereAlles() && angebot->AktualisiereAlles());
  SpeichereUndLade();
  EXPECT_EQ(angebot->GetBelegSumme(Mandant), Betrag(5712));  // 4,800.00 and 19 %; the alternative does not count
  EXPECT_TRUE(angebot->GetUebernahmeStatus().IsErfasst());

  const auto auftrag = Merke(Folge<Y_Auftrag>(*angebot));
  SpeichereUndLade();
  EXPECT_EQ(StueckZahlen(*auftrag), std::vector{10});
  EXPECT_EQ(auftrag->GetBelegSumme(Mandant), Betrag(5712));
  EXPECT_EQ(Status(*angebot, 0).GetUebergebeneStkZahl(), 10);
  EXPECT_EQ(Status(*angebot, 1).GetUebergebeneStkZahl(), 0);
  EXPECT_EQ(angebot->GetUebernahmeStatus(), Y_AtBelegUebernahmeStatus::TeilUebernommen());
  EXPECT_EQ(Pos(*auftrag).GetVorgaengerPosId(), Pos(*angebot).GetKid());
  EXPECT_EQ(auftrag->GetBAStatus(), Y_AtBAStatus::NichtAnBaUebergeben());

  ASSERT_TRUE(angebot->SetStateAfterAbSchluss());  // the customer does not want the alternative
  SpeichereUndLade();
  EXPECT_EQ(Status(*angebot, 1).GetVerworfeneStkZahl(), 10);
  EXPECT_EQ(angebot->GetUebernahmeStatus(), Y_AtBelegUebernahmeStatus::Abgewickelt());

  const auto fertigung = Merke(Folge<Y_BetriebsAuftrag>(*auftrag, &*auftrag));
  SpeichereUndLade();
  EXPECT_EQ(StueckZahlen(*fertigung), std::vector{10});
  EXPECT_EQ(auftrag->GetBAStatus(), Y_AtBAStatus::AnBaUebergeben());
  EXPECT_EQ(auftrag->GetLieferStatus(), Y_AtLieferStatus::NichtGeliefert());

  const auto sechs = Merke(Neu<Y_Lieferschein>(&*auftrag));
  Nimm(*sechs, Pos(*auftrag), 6, &IPositionEntry::GetLieferbareStk);
  SpeichereUndLade();
  EXPECT_EQ(StueckZahlen(*sechs), std::vector{6});
  EXPECT_EQ(auftrag->GetLieferStatus(), Y_AtLieferStatus::TeilGeliefert());
  EXPECT_EQ(auftrag->GetLieferbarePosStkZahl(), 4);

  const auto vier = Merke(Folge<Y_Lieferschein>(*auftrag, &*auftrag));
  SpeichereUndLade();
  EXPECT_EQ(StueckZahlen(*vier), std::vector{4});
  EXPECT_EQ(auftrag->GetLieferStatus(), Y_AtLieferStatus::Geliefert());
  EXPECT_EQ(auftrag->GetUebernahmeStatus(), Y_AtBelegUebernahmeStatus::Erfasst());

  // An order and a delivery note have passed on what is billed.
  const auto rechnung = Merke(Folge<Y_Rechnung>(*sechs, &*auftrag));
  SpeichereUndLade();
  EXPECT_EQ(rechnung->GetBelegSumme(Mandant), Betrag(3427.20));
  EXPECT_EQ(sechs->GetUebernahmeStatus(), Y_AtBelegUebernahmeStatus::Abgewickelt());
  EXPECT_EQ(vier->GetUebernahmeStatus(), Y_AtBelegUebernahmeStatus::Erfasst());
  EXPECT_EQ(auftrag->GetUebernahmeStatus(), Y_AtBelegUebernahmeStatus::TeilUebernommen());

  NimmAlles(*rechnung, *vier);
  SpeichereUndLade();
  EXPECT_EQ(StueckZahlen(*rechnung), std::vector{10});  // both deliveries in one position
  EXPECT_EQ(rechnung->GetBelegSumme(Mandant), Betrag(5712));
  EXPECT_EQ(vier->GetUebernahmeStatus(), Y_AtBelegUebernahmeStatus::Abgewickelt());
  EXPECT_EQ(auftrag->GetUebernahmeStatus(), Y_AtBelegUebernahmeStatus::Abgewickelt());
  EXPECT_EQ(rechnung->GetGutschriftsStatus(), Y_AtGutschriftsStatus::NichtGutgeschrieben());

  const auto gutschrift = Merke(Neu<Y_Gutschrift>(&*rechnung));
  Nimm(*gutschrift, Pos(*rechnung), 1, &IPositionEntry::GetGutschreibbareStk);
  SpeichereUndLade();
  EXPECT_EQ(gutschrift->GetBelegSumme(Mandant), Betrag(571.20));
  EXPECT_EQ(rechnung->GetGutschriftsStatus(), Y_AtGutschriftsStatus::TeilweiseGutgeschrieben());
  EXPECT_EQ(rechnung->GetGutschreibbarePosStkZahl(), 9);
  EXPECT_EQ(rechnung->GetBelegSumme(Mandant), Betrag(5712));
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
}
}  // namespace
