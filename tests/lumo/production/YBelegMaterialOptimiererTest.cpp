#include "lumo/production/YBelegMaterialOptimierer.h"

#include <gtest/gtest.h>

#include "platform/appfw/YMaterial.h"
#include "platform/trade/YModification.h"
#include "support/TestServices.h"

namespace {
class YBelegMaterialOptimierer : public testing::Test {
 protected:
  YBelegMaterialOptimierer() {
    services.Set(L"Merovo_SER", L"Optimize_XMLOstra", [this](const auto&, Y_ServiceResult& result, Y_Error&) {
      result.answer = std::make_unique<Y_ExchangeItemClass>(L"result");
      auto& bars = result.answer->AddNew<Y_ExchangeItemSequence>(L"Bars");
      for (const Y_LStringW& laenge : stangen) {
        auto& bar = bars.AddNew<Y_ExchangeItemClass>(L"Bar");
        bar.AddItem(L"Length", laenge);
        bar.AddItem(L"Remnant", 0.0);
      }
      return true;
    });
  }
  Y_Material& AddProfil(const Y_LStringW& key, const Y_Real_Array<>& lager) {
    auto profil = std::make_unique<Y_MaterialProfil>();
    profil->SetKey(key);
    profil->SetMenge(10);
    profil->SetBedarfsLaengen({4000, 4000, 2000});
    profil->SetBestellLaengen(lager);
    return *material.AddTail(std::move(profil));
  }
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
  EXPECT_DOUBLE_EQ(rahmen.GetVerschnittsatz(), 20);

  const Y_ExchangeItemSequence& lager = *Anfrage(0).GetItemSequence(L"OrderLengths");
  ASSERT_EQ(lager.GetCount(), 1);
  EXPECT_EQ(lager.GetItemValueByIdx(0)->GetDoubleValue(), 6000);
  EXPECT_EQ(Anfrage(1).GetItemSequence(L"Demands")->GetItemClassByIdx(0)->GetItemValue(L"Id")->GetInt32Value(), -4);
}

TEST_F(YBelegMaterialOptimierer, EachFailingMaterialIsLoggedWithItsOwnReason) {
  AddProfil(L"OHNE LAGER", {});
  Y_Material& rahmen = AddProfil(L"RAHMEN", {6.0});
  stangen = {L"6000", L"6000,5"};
  EXPECT_FALSE(optimierer.DoWork(material, settings));
  EXPECT_EQ(services.calls.size(), 1u);
  const Y_ErrorLog& log = optimierer.GetErrorLog();
  ASSERT_EQ(log.GetNbrOfErrors(), 2);
  EXPECT_EQ(log[0].Message.ErrorItemListe().back().ErrorString(), L"no orderlengths defined");
  EXPECT_EQ(log[1].Message.ToString().ToUtf8().find("orderlengths"), std::string::npos);
  optimierer.GetOptimierungen().AdjustMaterial(rahmen.GetOptKalkKey(1), rahmen);
  EXPECT_FALSE(rahmen.IsOptimiert());
}
}  // namespace
