/*
 * Exercises the planning of bars for the profiles of a document. The fixture answers the
 * optimisation service itself, with the bars that stand in stangen at the time of the call. A test
 * fills the material list, DoWork sends the requests, and AdjustMaterial then carries the result
 * of a plan over to a material by its key. The requests are recorded, so tests can check what was
 * asked as well as the percentage of waste that comes out.
 */
#include "lumo/production/YBelegMaterialOptimierer.h"

#include <gtest/gtest.h>

#include "platform/appfw/YMaterial.h"
#include "platform/screen/YResource.h"
#include "platform/trade/YModification.h"
#include "support/TestServices.h"

namespace {
class YBelegMaterialOptimierer : public testing::Test {
 protected:
  YBelegMaterialOptimierer() {
    YGetResource()->Load(Y_FileName(L"res", true), L"de", NoError());  // for the reasons
    // The bars are read through this when the service is called, so a test may change stangen
    // after construction.
    services.Set(L"Merovo_SER", L"Optimize_XMLOstra", [this](const auto&, Y_ServiceResult& result, Y_Error&) {
      result.answer = std::make_unique<Y_ExchangeItemClass>(L"result");
      auto& bars = result.answer->AddNew<Y_ExchangeItemSequence>(L"Bars");
      for (const Y_LStringW& laenge : stangen) {
        auto& bar = bars.AddNew<Y_ExchangeItemClass>(L"Bar");
        bar.AddItem(L"Length", laenge);
        // The remnant is 0 in each answer, whatever the bars leave over, so the expected waste has
        // to follow from the lengths.
        bar.AddItem(L"Remnant", 0.0);
      }
      return true;
    });
  }
  // The pieces are given in millimetres and add up to 10000, which matches the quantity of 10
  // metres; the order lengths are in metres. The returned reference points into the material list
  // and ends with its RemoveAll.
  Y_Material& AddProfil(const Y_LStringW& key, const Y_Real_Array<>& lager) {
    auto profil = std::make_unique<Y_MaterialProfil>();
    profil->SetKey(key);
    profil->SetMenge(10);
    profil->SetBedarfsLaengen({4000, 4000, 2000});
    profil->SetBestellLaengen(lager);
    return *material.AddTail(std::move(profil));
  }
  // Throws if fewer calls were made, instead of reading past the end.
  const Y_ExchangeItemClass& Anfrage(int index) { return *services.calls.at(index).request->GetExchangeItemClass(); }

  TestServices services;
  Y_String_Array stangen{L"6000", L"6000"};
  Y_MaterialListe material;
  Y_OptimierungSettings settings;
  Y_BelegMaterialOptimierer optimierer{nullptr, nullptr};
};

TEST_F(YBelegMaterialOptimierer, TwoBarsOfSixMetresForTenAreTwentyPercentOfWaste) {
  Y_Material& rahmen = AddProfil(L"RAHMEN", {6.0, 6.5});
  AddProfil(L"FLÜGEL", {6.0});
  settings.Stufe = Y_AtOptimierungsStufe::A();
  ASSERT_TRUE(optimierer.DoWork(material, settings));
  ASSERT_TRUE(optimierer.GetOptimierungen().AdjustMaterial(rahmen.GetOptKalkKey(1), rahmen));
  // 12 m are bought for 10 m, and the waste relates to what is needed: 2 / 10 = 20 %, not 2 / 12.
  EXPECT_DOUBLE_EQ(rahmen.GetVerschnittsatz(), 20);

  // Of 6.0 and 6.5 one order length is sent at this stage, converted to millimetres.
  const Y_ExchangeItemSequence& lager = *Anfrage(0).GetItemSequence(L"OrderLengths");
  ASSERT_EQ(lager.GetCount(), 1);
  EXPECT_EQ(lager.GetItemValueByIdx(0)->GetDoubleValue(), 6000);
  // The ids do not start again with the next request: the three pieces of the first profile come
  // before this one.
  EXPECT_EQ(Anfrage(1).GetItemSequence(L"Demands")->GetItemClassByIdx(0)->GetItemValue(L"Id")->GetInt32Value(), -4);
}

// A variant takes the pieces of its window away; what it has of its own costs another price. Eight metres are left.
TEST_F(YBelegMaterialOptimierer, AProfileIsPlannedOnceForAllThatIsBuiltOfIt) {
  Y_Material &fenster = AddProfil(L"RAHMEN", {6.0}), &ersetzt = AddProfil(L"RAHMEN", {6.0});
  // The negated profile cancels the pieces of the first, so the two of 4000 from the variant are
  // left to plan.
  ersetzt.Multiply(-1);
  auto& variante = dynamic_cast<Y_MaterialPrfBase&>(AddProfil(L"RAHMEN", {6.0, 5.0}));
  variante.SetMenge(8);
  variante.SetBedarfsLaengen({4000, 4000});
  variante.SetPreis(Y_Currency(9, 0));
  ASSERT_TRUE(optimierer.DoWork(material, settings));
  ASSERT_EQ(services.calls.size(), 1u);
  EXPECT_EQ(Anfrage(0).GetItemSequence(L"Demands")->GetCount(), 2);
  // 6.0 and 5.0: the order lengths of the entries are merged, and the different price does not
  // split the request.
  EXPECT_EQ(Anfrage(0).GetItemSequence(L"OrderLengths")->GetCount(), 2);
  ASSERT_TRUE(optimierer.GetOptimierungen().AdjustMaterial(fenster.GetOptKalkKey(1), fenster));
  // Two bars of 6 m for the remaining 8 m leave 4 m, and 4 / 8 = 50 %.
  EXPECT_DOUBLE_EQ(fenster.GetVerschnittsatz(), 50);
}

// Twelve metres are bought for eleven; the variant alone needs one metre more than its window, and has pieces of its
// length.
TEST_F(YBelegMaterialOptimierer, AVariantThatIsPlannedWithoutItsWindowWastesWhatIsLeftOfItsOwnBars) {
  for (const Y_Real_Array<>& laengen : {Y_Real_Array<>{5500, 5500}, {4000, 5000, 2000}}) {
    // Without this the profiles of the first round would be planned again with those of the
    // second.
    material.RemoveAll();
    AddProfil(L"RAHMEN", {6.0}).Multiply(-1);
    auto& variante = dynamic_cast<Y_MaterialPrfBase&>(AddProfil(L"RAHMEN", {6.0}));
    variante.SetMenge(11);
    variante.SetBedarfsLaengen(laengen);
    ASSERT_TRUE(optimierer.DoWork(material, settings));
    ASSERT_TRUE(optimierer.GetOptimierungen().AdjustMaterial(variante.GetOptKalkKey(1), variante));
    // 12 m for 11 m leave 1 m. The share relates to the variant's own 11 m, not to the 1 m by
    // which it exceeds its window.
    EXPECT_NEAR(variante.GetVerschnittsatz(), 100.0 / 11, 1e-9);
  }
}

TEST_F(YBelegMaterialOptimierer, APlanThatCannotHoldThePiecesIsRefused) {
  Y_Material& rahmen = AddProfil(L"RAHMEN", {6.0});
  // In turn: 6 m for 10 m of pieces; a length that was not offered, as the profile has 6 m bars; a
  // sum of 12 m reached with a negative bar; and a length that is no finite number.
  for (const Y_String_Array& plan : {Y_String_Array{L"6000"}, {L"12000"}, {L"18000", L"-6000"}, {L"INF"}}) {
    stangen = plan;
    // A new optimiser for each plan, so that no earlier result can answer AdjustMaterial.
    Y_BelegMaterialOptimierer neuer(nullptr, nullptr);
    EXPECT_FALSE(neuer.DoWork(material, settings)) << plan[0].ToUtf8();
    EXPECT_FALSE(neuer.GetOptimierungen().AdjustMaterial(rahmen.GetOptKalkKey(1), rahmen));
  }
}

TEST_F(YBelegMaterialOptimierer, EachFailingMaterialIsLoggedWithItsOwnReason) {
  AddProfil(L"OHNE LAGER", {});
  Y_Material& rahmen = AddProfil(L"RAHMEN", {6.0});
  // The decimal comma makes the second length unreadable, so the second profile fails on the
  // answer, not on its order lengths.
  stangen = {L"6000", L"6000,5"};
  EXPECT_FALSE(optimierer.DoWork(material, settings));
  // The profile without order lengths fails before the service is asked, and the other one is
  // still tried.
  EXPECT_EQ(services.calls.size(), 1u);
  const Y_ErrorLog& log = optimierer.GetErrorLog();
  ASSERT_EQ(log.GetNbrOfErrors(), 2);
  EXPECT_EQ(log[0].Message.ErrorItemListe().back().ErrorString(), L"no orderlengths defined");
  // The reason of the first material must not be carried into the message of the second.
  EXPECT_EQ(log[1].Message.ToString().ToUtf8().find("orderlengths"), std::string::npos);
  optimierer.GetOptimierungen().AdjustMaterial(rahmen.GetOptKalkKey(1), rahmen);
  EXPECT_FALSE(rahmen.IsOptimiert());
}
}  // namespace
