/*
 * Writes the kind of a position to an exchange item and reads it back, to see which supplement
 * text it then refers to. The lookup goes by key first, then by short name, and last to the
 * default text with a reported error. Each stage takes away what the one before relied on, so
 * their order matters.
 */
#include "lumo/status/YPosTabEntryArt.h"

#include "support/TestUebernahme.h"

namespace {
using PosTabEntryArt = TestUebernahme;

TEST_F(PosTabEntryArt, ASupplementIsFoundByItsNameWhereItHasAnotherId) {
  Y_NachtragsText text;
  text.SetKid(Y_ID(4241));
  text.SetKurzBez(L"Dachgeschoss");
  vorgang->GetNachtragsTexte().AddTail(text);  // a user has called two the same
  text.SetKid(Y_ID(4242));
  vorgang->GetNachtragsTexte().AddTail(text);
  IPositionEntry& position = AddPosition(Neu<Y_Auftrag>(), 1, 10);
  // The key is 4242, the second of the two. The name alone would fit 4241 as well, so getting 4242
  // back shows that a key that exists wins.
  Y_PosTabEntryArtNachtrag art(text.GetKid());
  art.SetOwner(&position);
  EXPECT_EQ(art.GetPosArtKurzBez(), L"Dachgeschoss");
  Y_ExchangeItemClass item(L"posart");
  ASSERT_TRUE(art.ToExchangeItem(&item) && art.FromExchangeItem(&item));
  EXPECT_EQ(art.GetNachtragsBeschreibungKey(), text.GetKid());

  // The item still says 4242, which is gone; the remaining text has the same name under 77.
  vorgang->GetNachtragsTexte().pop_back();
  vorgang->GetNachtragsTexte().back().SetKid(Y_ID(77));
  ASSERT_TRUE(art.FromExchangeItem(&item));
  EXPECT_EQ(art.GetNachtragsBeschreibungKey(), Y_ID(77));
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();

  vorgang->GetNachtragsTexte().pop_back();
  ASSERT_TRUE(art.FromExchangeItem(&item));
  EXPECT_EQ(art.GetNachtragsBeschreibungKey(), Y_NachtragsTextListe::GetIdDefaultNachtragsText());
  EXPECT_TRUE(errors.Has(L"ERF_HINT_NACHTRAG_SET_TO_STANDART"));

  errors.Clear();  // that needs no text, and nothing has changed
  Y_ExchangeItemClass standard(L"posart");
  ASSERT_TRUE(art.ToExchangeItem(&standard) && art.FromExchangeItem(&standard));
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
}

TEST_F(PosTabEntryArt, AnOptionWithoutANameHasLostNone) {
  Y_PosTabEntryArtOptional art;
  art.SetOwner(&AddPosition(Neu<Y_Angebot>(), 1, 10));
  Y_ExchangeItemClass item(L"posart");
  // No name was ever set, so an empty one must not be reported as a lost text.
  ASSERT_TRUE(art.ToExchangeItem(&item) && art.FromExchangeItem(&item));
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
}
}  // namespace
