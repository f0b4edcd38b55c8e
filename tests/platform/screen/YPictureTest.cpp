/*
 * Sample pictures are drawn with gd, encoded to bytes and loaded through Y_Picture, then drawn or
 * stored again and judged by their pixels. Sizes passed to and returned by the picture classes
 * count 15 units to a pixel. Loading looks at the head of a file, while damage further on may show
 * only when pixels are needed, so some tests expect a successful load followed by a failure. The
 * last tests look up pictures in a resource folder and split picture names.
 */
#include "platform/screen/YPicture.h"

#include <gd.h>

#include "platform/core/YError.h"
#include "platform/screen/YResource.h"
#include "support/Mutations.h"
#include "support/TempFolder.h"

// The fuzz target is compiled into this test under another name, so that SurvivesDamage can call
// it without a fuzzer and its entry point does not clash with one.
#define LLVMFuzzerTestOneInput FuzzPicture
#include "fuzz/Picture.cpp"
#undef LLVMFuzzerTestOneInput

namespace {
// The encoder is a parameter because gd's functions for PNG and GIF share this signature. Those
// that need a further argument are wrapped in a lambda without captures, which converts to the
// same pointer type.
std::string Red(int width, int height, void* (*encode)(gdImagePtr, int*)) {
  const gdImagePtr image = gdImageCreateTrueColor(width, height);
  gdImageFilledRectangle(image, 0, 0, width - 1, height - 1, gdTrueColor(255, 0, 0));
  int size = 0;
  void* bytes = encode(image, &size);
  const std::string file(static_cast<char*>(bytes), size);
  // The bytes were allocated by gd and must go back through gdFree, after they have been copied
  // into the string.
  gdFree(bytes);
  gdImageDestroy(image);
  return file;
}
std::string RedBmp(int width, int height) {
  return Red(width, height, [](gdImagePtr image, int* size) { return gdImageBmpPtr(image, size, 0); });
}
// Returns null when the bytes are refused, with the reason in the error. Several callers
// dereference the result at once, so they also rely on the load succeeding.
std::unique_ptr<Y_Picture> Load(const std::string& bytes, Y_Error& error, const Y_LStringW& extension = {}) {
  Y_Archive archive;
  archive.StoreBytes(bytes.data(), int(bytes.size()));
  return Y_Picture::CreateFromArchiveRaw(error, extension, archive);
}
std::string BytesOf(const Y_Archive& archive) {
  return {reinterpret_cast<const char*>(archive.pBuffer()), std::size_t(archive.Bufsize())};
}

TEST(YPicture, KnowsFormatsByTheirBytes) {
  const struct {
    std::string file;
    Y_LStringW extension;
  } s_cases[] = {{Red(4, 2, gdImagePngPtr), L".png"},
                 {Red(4, 2, gdImageGifPtr), L".gif"},
                 {RedBmp(4, 2), L".bmp"},
                 {Red(4, 2, [](gdImagePtr image, int* size) { return gdImageJpegPtr(image, size, 90); }), L".jpg"}};
  for (const auto& [file, extension] : s_cases) {
    Y_Error error;
    // The extension .tif is wrong for all four samples and must not count against the bytes.
    const std::unique_ptr<Y_Picture> picture = Load(file, error, L".tif");
    ASSERT_TRUE(picture) << extension.ToUtf8();
    EXPECT_EQ(picture->GetExtension(), extension);
    const auto& pixmap = dynamic_cast<const Y_Pixmap&>(*picture);
    // 4 x 2 pixels at 15 units each give 60 x 30.
    EXPECT_EQ(pixmap.GetSize().width, 60);
    EXPECT_EQ(pixmap.GetSize().height, 30);
    for (const auto& [other, target] : s_cases) {
      Y_Archive stored;
      // PNG, GIF and JPEG can be made from each of the four formats. BMP can be stored only if the
      // picture already was one.
      EXPECT_EQ(pixmap.StoreToArchiveRawAs(stored, target, error), target != L".bmp" || extension == L".bmp");
      if (target == extension) {
        // Storing in the picture's own format hands back the original bytes, so a JPEG loses
        // nothing by being encoded again.
        EXPECT_EQ(BytesOf(stored), file);
      } else if (target != L".bmp") {
        EXPECT_EQ(Load(BytesOf(stored), error)->GetExtension(), target);
      }
    }
  }
}

// The red part of a red picture drawn on white: left, top, width, height.
std::array<int, 4> RedPart(int width, int height, const Y_Size& size) {
  Y_DrawOptions options;
  options.SetBackgroundColor(5);
  Y_Error error;
  const std::unique_ptr<Y_Pixmap> pixmap = Load(RedBmp(width, height), error)->ToPixmap(size, 256, options, error);
  Y_Archive png;
  if (!pixmap || !pixmap->StoreToArchiveRawAs(png, L".png", error)) return {};
  // gd takes a plain void pointer although it only reads, hence the cast.
  const gdImagePtr image = gdImageCreateFromPngPtr(png.Bufsize(), const_cast<std::uint8_t*>(png.pBuffer()));
  EXPECT_EQ(gdImageSX(image), size.width / 15);
  EXPECT_EQ(gdImageSY(image), size.height / 15);
  // The bounds start inside out, so the first pixel that is not white sets all four.
  int left = 1000, top = 1000, right = 0, bottom = 0;
  for (int y = 0; y < gdImageSY(image); ++y) {
    for (int x = 0; x < gdImageSX(image); ++x) {
      if (gdImageGetTrueColorPixel(image, x, y) == gdTrueColor(255, 255, 255)) continue;
      left = std::min(left, x), top = std::min(top, y), right = std::max(right, x), bottom = std::max(bottom, y);
    }
  }
  gdImageDestroy(image);
  return {left, top, right - left + 1, bottom - top + 1};
}

TEST(YPicture, FitsIntoItsArea) {
  // 600 units are 40 pixels. 80 x 20 is halved to 40 x 10 and centred, which leaves (40 - 10) / 2
  // = 15 rows above.
  EXPECT_EQ(RedPart(80, 20, {600, 600}), (std::array{0, 15, 40, 10}));
  // The height decides here: 80 rows shrink to 20, so the width becomes 5. (40 - 5) / 2 is 17.5
  // and is rounded down to 17.
  EXPECT_EQ(RedPart(20, 80, {600, 300}), (std::array{17, 0, 5, 20}));
  EXPECT_EQ(RedPart(4, 2, {600, 600}), (std::array{18, 19, 4, 2}));  // never enlarged
}

// Goes through PNG because that keeps colours exactly. Gives -1, which is no colour, when the
// pixels cannot be produced.
int PixelOf(const Y_Picture& picture, int x, int y) {
  Y_Archive png;
  Y_Error error;
  if (!dynamic_cast<const Y_Pixmap&>(picture).StoreToArchiveRawAs(png, L".png", error)) return -1;
  const gdImagePtr image = gdImageCreateFromPngPtr(png.Bufsize(), const_cast<std::uint8_t*>(png.pBuffer()));
  const int pixel = gdImageGetTrueColorPixel(image, x, y);
  gdImageDestroy(image);
  return pixel;
}

TEST(YPicture, ReadsBitmapsThatSayWhereTheirColoursAre) {
  // The lengths are passed explicitly because the literals contain zero bytes, at which a string
  // would otherwise end.
  const std::string head("BM\0\0\0\0\0\0\0\0\x42\0\0\0\x28\0\0\0\1\0\0\0\2\0\0\0\1\0\x10\0\3\0\0\0", 34);
  const std::string masks("\0\xF8\0\0\xE0\7\0\0\x1F\0\0\0", 12), pixels("\0\xF8\0\0\xE0\7\0\0", 8);
  std::string file = head + std::string(20, 0) + masks + pixels;  // red below green
  Y_Error error;
  EXPECT_EQ(PixelOf(*Load(file, error), 0, 1), 0xFF0000);
  EXPECT_EQ(PixelOf(*Load(file, error), 0, 0), 0x00FF00);
  // A negative height means that the first stored row is the top one, so red moves from y = 1 to y
  // = 0.
  file.replace(22, 4, "\xFE\xFF\xFF\xFF");  // top down
  EXPECT_EQ(PixelOf(*Load(file, error), 0, 0), 0xFF0000);
  // Load must still return a picture, since it is dereferenced; the missing byte is noticed when
  // the pixels are read. It is mere padding of the last row, yet the file counts as damaged.
  EXPECT_EQ(PixelOf(*Load(file.substr(0, file.size() - 1), error), 0, 0), -1);
}

TEST(YPicture, ATransparentColourIsNotSeen) {
  const std::string logo = Red(2, 2, [](gdImagePtr image, int* size) {
    gdImageColorTransparent(image, gdTrueColor(255, 0, 0));
    return gdImagePngPtr(image, size);
  });
  Y_DrawOptions options;
  options.SetBackgroundColor(Y_ColorValue{0, 255, 0});
  Y_Error error;
  // The picture fills its area of 2 x 2 pixels exactly, so the pixel at 1, 1 lies within it and
  // green can only be the background showing through.
  EXPECT_EQ(PixelOf(*Load(logo, error)->ToPixmap({30, 30}, 256, options, error), 1, 1), 0x00FF00);
}

TEST(YPicture, TurnsPhotosAsTheCameraWasHeld) {
  const gdImagePtr image = gdImageCreateTrueColor(48, 32);  // white at the left above, else black
  gdImageFilledRectangle(image, 0, 0, 15, 15, gdTrueColor(255, 255, 255));
  int size = 0;
  void* bytes = gdImageJpegPtr(image, &size, 90);
  const std::string photo(static_cast<char*>(bytes), size);
  gdFree(bytes);
  gdImageDestroy(image);
  // Both tables are indexed by held - 1 and say in which corner the white square must appear once
  // the picture has been turned.
  const bool fromRight[] = {false, true, true, false, false, true, true, false};
  const bool fromBelow[] = {false, false, true, true, false, false, true, true};
  for (int held = 1; held <= 8; ++held) {
    // The segment has 36 bytes: two for the marker and the 0x22 = 34 that its length field states,
    // which counts itself. The explicit length is needed because of the zeros.
    std::string notes(
        "\xFF\xE1\0\x22"
        "Exif\0\0MM\0\x2A\0\0\0\x8\0\1\1\x12\0\3\0\0\0\1\0\0\0\0\0\0\0\0",
        36);
    // The orientation is a 16-bit number with its high byte first (MM), so its low byte sits at
    // 29.
    notes[29] = char(held);
    Y_Error error;
    // The segment goes directly behind the two bytes that open a JPEG.
    const std::string file = photo.substr(0, 2) + notes + photo.substr(2);
    Y_Archive archive;
    archive.StoreBytes(file.data(), int(file.size()));
    Y_Pixmap stored;  // as the camera wrote it
    ASSERT_TRUE(stored.LoadFromArchiveRaw(archive, {}, error));
    const auto picture = Load(file, error);
    // The picture must come out turned whichever way it was loaded, through LoadFromArchiveRaw or
    // CreateFromArchiveRaw.
    for (const Y_Pixmap* pixmap : {&stored, dynamic_cast<Y_Pixmap*>(picture.get())}) {
      // From 5 on the picture lies on its side, so width and height change places.
      const int width = held < 5 ? 48 : 32, height = held < 5 ? 32 : 48;
      EXPECT_EQ(pixmap->GetSize().width, width * 15) << held;
      EXPECT_EQ(pixmap->GetSize().height, height * 15) << held;
      // The square is 16 pixels wide, so 8 from the edges is its middle. For 6, fromRight is true
      // and fromBelow false: in 32 x 48 pixels, white is expected at 24, 8 and black opposite at
      // 8, 40.
      const int x = fromRight[held - 1] ? width - 8 : 8, y = fromBelow[held - 1] ? height - 8 : 8;
      // JPEG does not keep colours exactly, so the checks allow nearly white and nearly black.
      EXPECT_GT(PixelOf(*pixmap, x, y), 0xF00000) << held;
      EXPECT_LT(PixelOf(*pixmap, width - x, height - y), 0x100000) << held;
    }
  }
}

TEST(YPicture, RefusesWhatItCannotShow) {
  std::string huge = Red(4, 2, gdImagePngPtr);
  // The checksum of the PNG head is not adapted, yet the size must be the reason reported.
  huge.replace(16, 8, std::string("\0\1\0\0\0\1\0\0", 8));  // claims 65536 x 65536
  std::string high = RedBmp(1, 1);
  high.replace(22, 4, std::string("\7\0\0\2", 4));  // claims 1 x 33554439
  const struct {
    std::string file;
    Y_LStringW key;
  } s_cases[] = {{"", L"YSCREEN_ERR_PICTURE_FORMAT"},
                 {"<svg/>", L"YSCREEN_ERR_PICTURE_FORMAT"},
                 {"\xFF\xD8\xFF", L"YSCREEN_ERR_PICTURE_DAMAGED"},
                 {huge, L"YSCREEN_ERR_PICTURE_SIZE"},
                 {high, L"YSCREEN_ERR_PICTURE_SIZE"}};
  for (const auto& [file, key] : s_cases) {
    Y_Error error;
    EXPECT_FALSE(Load(file, error));
    EXPECT_EQ(error.ErrorItemListe().at(0).GetKey(), key);
  }
  Y_Error error;  // the head is sound, the rest is missing
  // The first 60 bytes are enough for Load, whose result is used at once; the damage has to be
  // reported by ToPixmap.
  EXPECT_FALSE(Load(Red(40, 20, gdImagePngPtr).substr(0, 60), error)->ToPixmap({600, 600}, 256, {}, error));
  EXPECT_EQ(error.ErrorItemListe().at(0).GetKey(), L"YSCREEN_ERR_PICTURE_DAMAGED");
}

TEST(YPicture, SurvivesDamage) {
  const auto jpeg = [](gdImagePtr image, int* size) { return gdImageJpegPtr(image, size, 90); };
  const std::vector<std::string> samples = {Red(9, 7, gdImagePngPtr), Red(9, 7, gdImageGifPtr), Red(9, 7, jpeg),
                                            RedBmp(9, 7)};
  // The capture must be closed by GetCapturedStderr, which also drops the text.
  testing::internal::CaptureStderr();  // libpng complains there
  ForEachMutation(samples, 300, [](const std::string& file) {
    // Nothing is compared: the test passes if the fuzz target gets through every mutation without
    // a crash.
    FuzzPicture(reinterpret_cast<const std::uint8_t*>(file.data()), file.size());
  });
  testing::internal::GetCapturedStderr();
}

TEST(YPicture, StoresFiles) {
  const TempFolder folder;
  Y_Error error;
  const std::string png = Red(4, 2, gdImagePngPtr);
  const std::unique_ptr<Y_Picture> picture = Load(png, error);
  EXPECT_TRUE(picture->StoreToFile(folder.File("a.png"), error));
  EXPECT_EQ(folder.Read("a.png"), png);
  // The format follows the extension of the target file, here from PNG to JPEG.
  EXPECT_TRUE(picture->StoreToPixmap(folder.File("a.jpg"), {600, 600}, 256, {}, error));
  EXPECT_EQ(Load(folder.Read("a.jpg"), error)->GetExtension(), L".jpg");
  EXPECT_FALSE(picture->StoreToFile(folder.File("none/a.png"), error));
}

TEST(YPicture, ComesFromTheResources) {
  const TempFolder folder;
  folder.Write("texts/de/a.txt", "A=a\n");
  folder.Write("pictures/LOGO_1.png", Red(4, 2, gdImagePngPtr));
  // A real picture one level above the pictures folder: the lookup of ../secret must fail because
  // of its path and not because the file is absent.
  folder.Write("secret.png", Red(4, 2, gdImagePngPtr));
  Y_Resource resource;
  ASSERT_TRUE(resource.Load(folder.Directory(), L"de", Error()));
  EXPECT_TRUE(resource.GetPicture(L"LOGO_1"));
  // LOGO is only the beginning of an existing name, and a partial match does not count.
  for (const Y_LStringW& name : {Y_LStringW(L"LOGO"), Y_LStringW(L""), Y_LStringW(L"../secret")}) {
    EXPECT_FALSE(resource.GetPicture(name));
  }
}

TEST(YUniversalPictureName, NamesSourceAndPicture) {
  const struct {
    Y_LStringW text;
    bool isName;
    Y_LStringW source, name;
  } s_cases[] = {{L"", true, L"", L""},   {L"a:b", true, L"a", L"b"}, {L"a:b:c", true, L"a", L"b:c"},
                 {L"a", false, L"", L""}, {L":b", false, L"", L""},   {L"a:", false, L"", L""}};
  for (const auto& [text, isName, source, picture] : s_cases) {
    // Starting from old values shows that a failed FromString clears both parts and does not keep
    // them.
    Y_UniversalPictureName name(L"old", L"old");
    EXPECT_EQ(name.FromString(text), isName) << text.ToUtf8();
    // The first colon separates, so a:b:c gives a and b:c. Both parts must be non-empty, except
    // that an empty text stands for the empty name.
    EXPECT_EQ(name, Y_UniversalPictureName(source, picture)) << text.ToUtf8();
    EXPECT_EQ(name.ToString(), isName ? text : Y_LStringW()) << text.ToUtf8();
  }
}
}  // namespace
