// What the kinds of positions take from an item of a bill of quantities
#include "lumo/documents/YAngebot.h"
#include "lumo/entries/IPositionEntry.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YPosTabEntryFactory.h"
#include "platform/core/YFileName.h"
#include "platform/screen/YResource.h"
#include "support/TestLv.h"

namespace {
// The bill gets one title and three items before Lies() is called, and Nimm then looks an entry up
// by its number and offers it to a new position of the named class.
struct AusLv : TestLv {
  AusLv() {
    Titel(L"1");
    Position(L"1.10", 2.9);
    Position(L"1.20", 2.5, L"m²");
    // In binary floating point this sum ends just below 1, at 0.9999999999999999, so plainly
    // cutting off the fraction would leave no piece at all.
    Position(L"1.30", 0.7 + 0.2 + 0.1);  // the parts of a quantity that is split
    Lies();
  }
  // Null means that the kind refused the entry. One that was taken belongs to the caller and is
  // not added to posTab.
  std::unique_ptr<IPositionEntry> Nimm(const Y_LStringW& klasse, const Y_LStringW& nummer) {
    auto position = Y_PosTabEntryFactory::CreatePositionByClassName(posTab, klasse);
    return position->CopyFromLvTabEntry(&Entry(nummer)) ? std::move(position) : nullptr;
  }
  Y_PosTab* const posTab = Neu<Y_Angebot>().GetPositionsDaten();
};

TEST_F(AusLv, TextAndSubtotalTakeNumberAndTextOfATitle) {
  for (const Y_LStringW& klasse : Y_String_Array{L"Y_TextEntry", L"Y_ZwSumEntry"}) {
    const auto zeile = Nimm(klasse, L"1");
    ASSERT_TRUE(zeile);
    EXPECT_EQ(zeile->GetPosNbr().ToString(), L"1");
    EXPECT_EQ(zeile->GetKurzBez(), L"Text 1");
  }
  EXPECT_FALSE(Nimm(L"Y_UmbruchEntry", L"1"));
}

TEST_F(AusLv, AVariantTakesWholePiecesAndNoOtherUnit) {
  // The refusal at the end is compared with its German wording.
  YGetResource()->Load(Y_FileName(L"res", true), L"de", NoError());
  const auto variante = Nimm(L"Y_KonstruktionsVarEntry", L"1.10");
  ASSERT_TRUE(variante) << GetMeldungen();
  // 2.9 loses its fraction and is not rounded up to 3.
  EXPECT_EQ(variante->GetStueck(), 2);
  EXPECT_EQ(variante->GetPosNbrArchitekt().ToString(), L"1.10");
  const auto geteilte = Nimm(L"Y_KonstruktionsVarEntry", L"1.30");
  ASSERT_TRUE(geteilte) << GetMeldungen();
  EXPECT_EQ(geteilte->GetStueck(), 1);
  EXPECT_FALSE(Nimm(L"Y_KonstruktionsVarEntry", L"1.20"));
  EXPECT_NE(GetMeldungen().find("„m²“ und „Stck“"), std::string::npos) << GetMeldungen();
}
}  // namespace
