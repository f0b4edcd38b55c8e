/*
 * Checks three separate things: relations between partners that fill print fields, alternative
 * texts kept inside a larger item, and the conversion of old status texts. Both lists are also
 * written to an exchange item, read into a fresh list and compared.
 */
#include "platform/trade/YGpToGpRelation.h"

#include "platform/appfw/YFieldContainer.h"
#include "platform/trade/YAtBelegUebernahmeStatus.h"
#include "platform/trade/YNachtragsText.h"

namespace {
TEST(YGpToGpRelationList, PrintsTheFirstPartnerOfAType) {
  Y_GpToGpRelationList relationen;
  // Numbers the partners by their position: the entry at index i gets the id i + 1, so Winter at
  // index 2 has the id 3.
  const auto fuegeEin = [&](const Y_AtGpToGpRelationType& type, const Y_LStringW& name) {
    Y_Anschrift anschrift;
    anschrift.SetName(name);
    Y_GpToGpRelation relation;
    relation.SetRelationType(type);
    relation.SetGp(Y_ID(relationen.Anzahl() + 1));
    relation.SetGpAnschrift(anschrift);
    relation.SetGpItKontaktListe({});
    relationen.AddGpToGpRelation(relation);
  };
  fuegeEin(Y_AtGpToGpRelationType::ServiceMitarbeiter(), L"Sommer");
  fuegeEin(Y_AtGpToGpRelationType::Mitarbeiter(), L"Maier");
  fuegeEin(Y_AtGpToGpRelationType::Mitarbeiter(), L"Winter");
  // Appends a fourth entry made from Sommer's relation and marked as representative, which is what
  // VERTRETER_NAME finds.
  relationen.AddGpToVertreterRelation(relationen[0]);
  EXPECT_TRUE(relationen[3].GetGpToVertreterRelation());

  // A key is a type, an underscore and a field, in upper or lower case. The first entry of the
  // type wins, so Maier is printed and not Winter. A known type without a partner, or a partner
  // without that detail, gives an empty text; an unknown type or field, or a key lacking one of
  // the two, is refused, shown here as "?".
  const std::pair<Y_LStringW, Y_LStringW> felder[] = {{L"MITARBEITER_NAME", L"Maier"},
                                                      {L"ServiceMitarbeiter_Name", L"Sommer"},
                                                      {L"VERTRETER_NAME", L"Sommer"},
                                                      {L"ARCHITEKT_NAME", L""},
                                                      {L"MITARBEITER_EMAIL", L""},
                                                      {L"MITARBEITER_NASE", L"?"},
                                                      {L"NACHBAR_NAME", L"?"},
                                                      {L"MITARBEITER", L"?"},
                                                      {L"_NAME", L"?"}};
  for (const auto& [key, erwartet] : felder) {
    Y_FieldContainerItem item(key);
    const bool gefunden = relationen.FillFieldContainer(key, item, nullptr);
    EXPECT_EQ(gefunden ? item.GetValue().ToString() : Y_LStringW(L"?"), erwartet) << key.ToUtf8();
  }
  // Id and type must both fit. The result points into the list itself and not to a copy.
  EXPECT_EQ(relationen.FindRelation(Y_ID(3), Y_AtGpToGpRelationType::Mitarbeiter()), &relationen[2]);
  EXPECT_EQ(relationen.FindRelation(Y_ID(3), Y_AtGpToGpRelationType::Bauherr()), nullptr);

  Y_ExchangeItemSequence item(L"relationen");
  Y_GpToGpRelationList gelesen;
  EXPECT_TRUE(relationen.ToExchangeItem(&item) && gelesen.FromExchangeItem(&item));
  EXPECT_EQ(gelesen, relationen);
}

TEST(YAlternativTextListe, StandsInTheItemOfTheProcess) {
  Y_AlternativText text;
  text.SetKid(Y_AlternativTextListe::GetIdDefaultAlternativenText());
  text.SetKurzBez(L"Variante");
  Y_AlternativTextListe texte, gelesen;
  // An empty text in front gives the second one the rank 2: ranks count from 1, and 0 means that
  // the id is not in the list.
  texte.AddTail({});
  texte.AddTail(text);
  EXPECT_EQ(texte.GetRank(text.GetKid()), 2);
  EXPECT_EQ(texte.GetRank(Y_ID(1)), 0);
  Y_ExchangeItemClass vorgang(L"vorgang");
  ASSERT_TRUE(texte.ToExchangeItem(&vorgang));
  EXPECT_TRUE(gelesen.FromExchangeItem(&vorgang));
  EXPECT_EQ(gelesen, texte);
  // Emptied first, so that the next comparison rests on the second read alone.
  gelesen.RemoveAll();
  // The list reads from the item around it as well as from its own item.
  EXPECT_TRUE(gelesen.FromExchangeItem(vorgang.GetItem(L"alternativentextliste")));
  EXPECT_EQ(gelesen, texte);
}

TEST(YAtBelegUebernahmeStatus, UnderstandsTheOldStatus) {
  using Status = Y_AtBelegUebernahmeStatus;
  EXPECT_TRUE(Status::ConvertFromBelegStatus(L"BELEGSTATUS_ABGEWICKELT").IsAbgewickelt());
  // The prefix may be missing. Texts that name no known status count as newly entered.
  EXPECT_TRUE(Status::ConvertFromBelegStatus(L"TEILUEBERNOMMEN").IsTeilUebernommen());
  for (const Y_LStringW& text : {Y_LStringW(), Y_LStringW(L"BELEGSTATUS_"), Y_LStringW(L"BELEGSTATUS_GEDRUCKT")})
    EXPECT_TRUE(Status::ConvertFromBelegStatus(text).IsErfasst());
}
}  // namespace
