/*
 * Checks that an object seen through a base pointer still reports its own class name, and that the
 * kind test accepts derived objects but refuses base objects and null.
 */
#include "platform/core/YObject.h"

namespace {
class Y_Fenster : public IObject {
  Y_CLASS(Y_Fenster)
};
class Y_RundFenster : public Y_Fenster {
  Y_CLASS(Y_RundFenster)
};

TEST(YObject, KnowsItsNameAndKind) {
  const std::unique_ptr<IObject> object = std::make_unique<Y_RundFenster>();
  EXPECT_EQ(object->ClassName(), L"Y_RundFenster");
  EXPECT_EQ(object->LowerClassName(), L"y_rundfenster");
  EXPECT_TRUE(IsKindOf<Y_Fenster>(object.get()));
  EXPECT_FALSE(IsKindOf<Y_RundFenster>(std::make_unique<Y_Fenster>().get()));
  EXPECT_FALSE(IsKindOf<Y_Fenster>(static_cast<IObject*>(nullptr)));
}
}  // namespace
