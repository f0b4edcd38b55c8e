/*
 * Covers a holder that can keep an embedded picture and the name of a catalogue picture, with one
 * of them active. The fixture loads a tiny GIF into a pixmap, and each test embeds it under a key
 * before it switches, stores or displays. Both kinds are addressed by a Y_UniversalPictureName, so
 * the name of the embedded picture can be kept and used to activate it again.
 */
#include "platform/appfw/YPictureHolder.h"

#include "platform/appfw/YViewContainer.h"
#include "platform/core/YError.h"
#include "platform/core/YExchangeItem.h"

namespace {
constexpr unsigned char Gif[] = {  // one black pixel
    0x47, 0x49, 0x46, 0x38, 0x39, 0x61, 1, 0, 1, 0, 0x80, 0, 0, 0,    0, 0, 0xff, 0xff,
    0xff, 0x2c, 0,    0,    0,    0,    1, 0, 1, 0, 0,    2, 2, 0x44, 1, 0, 0x3b};

class YPictureHolder : public testing::Test {
 protected:
  YPictureHolder() {
    Y_Archive archive;
    archive.StoreBytes(Gif, sizeof Gif);
    // The bytes were just written, so the archive must be rewound before the pixmap can read them.
    archive.Reset();
    EXPECT_TRUE(pixmap.LoadFromArchiveRaw(archive, L".gif", error)) << error.ToString().ToUtf8();
  }
  Y_Pixmap pixmap;
  Y_Error error;
  Y_PictureHolder holder;
  const Y_UniversalPictureName katalog{L"KATALOG", L"fenster.png"};
};

TEST_F(YPictureHolder, HoldsBothPicturesAndOneIsActive) {
  EXPECT_TRUE(holder.IsEmpty());
  EXPECT_TRUE(holder.SetPicture(L"4711", pixmap, error));
  EXPECT_TRUE(holder.IsEmbeddedPictureActive());
  EXPECT_TRUE(Y_PictureHolder::IsEmbedddedUniversalPictureName(holder.GetActivePictureName()));
  // Taken while the embedded picture is active, because the catalogue name replaces it as the
  // active one in the next step.
  const Y_UniversalPictureName embedded = holder.GetActivePictureName();
  EXPECT_TRUE(holder.SetPicture(katalog));
  EXPECT_TRUE(holder.HasEmbeddedPicture());
  EXPECT_EQ(holder.GetActivePictureName(), katalog);
  EXPECT_TRUE(holder.SetPicture(embedded));
  EXPECT_TRUE(holder.IsEmbeddedPictureActive());
  // An empty name drops the embedded picture as well, so the saved name no longer leads anywhere.
  EXPECT_TRUE(holder.SetPicture(Y_UniversalPictureName()));
  EXPECT_TRUE(holder.IsEmpty());
  EXPECT_FALSE(holder.SetPicture(embedded));  // there is none any more
}

TEST_F(YPictureHolder, ItemCarriesTheEmbeddedPicture) {
  holder.SetPicture(L"4711", pixmap, error);
  Y_ExchangeItemClass item(L"picture");
  EXPECT_TRUE(holder.ToExchangeItem(&item));
  ASSERT_NE(item.GetItemValue(L"binarypicture"), nullptr);
  EXPECT_FALSE(item.GetItemValue(L"binarypicture")->IsNull());
  Y_PictureHolder read;
  EXPECT_TRUE(read.FromExchangeItem(&item));
  EXPECT_EQ(read, holder);
  // Equality alone would not show that the image data can be turned into a picture again.
  EXPECT_NE(read.GetPicture(error), nullptr);
}

TEST_F(YPictureHolder, GivesTheGridThePictureOrItsName) {
  Y_ViewContainer row;
  holder.SetPicture(L"4711", pixmap, error);
  holder.AddToViewContainer(row);
  holder.SetPicture(katalog);
  holder.AddToViewContainer(row);
  // Cell 0 was added while the embedded picture was active and holds the picture itself; cell 1
  // holds the catalogue name as text.
  EXPECT_NE(std::get<std::shared_ptr<const Y_Picture>>(row.GetAt(0)->value), nullptr);
  EXPECT_EQ(std::get<Y_LStringW>(row.GetAt(1)->value), katalog.ToString());
}
}  // namespace
