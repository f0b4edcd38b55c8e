/*
 * Recognises, measures, decodes and converts pictures with the gd library. The first bytes of the
 * content, not the file's name, pick an entry of s_formats, whose functions do the work for that
 * format. Loading takes the size from the header, checks it and keeps the file's bytes; pixels are
 * decoded only to turn a photo upright, to change the format or to draw on a canvas. The decoders
 * rely on that check, since they cast sizes to int.
 */
#include "platform/screen/YPicture.h"

#include <gd.h>
#include <gd_errors.h>

#include "platform/core/YError.h"
#include "platform/core/YFileContent.h"

namespace {
constexpr std::int64_t s_mostPixels = 65'000'000, s_longestSide = 65'535;  // phones take photos of 50 and 64 million
// Sizes outside are in twips, 1440 to the inch; at 96 pixels to the inch a pixel has 15.
constexpr int s_twipsPerPixel = 1440 / 96;
constexpr int s_jpegQuality = 90;  // of 100

using Bytes = std::span<const std::uint8_t>;
// The size that a header claims; a side of 0 means that it could not be read. AreTooMany compares
// the sides before it multiplies, as the product of two 32-bit sides could overflow even 64 bits.
struct Pixels {
  std::int64_t width = 0, height = 0;
  // Each row is a block of its own, so that millions of rows take seconds even when a pixel wide.
  bool AreTooMany() const { return std::max(width, height) > s_longestSide || width * height > s_mostPixels; }
};
using Image = std::unique_ptr<gdImage, decltype(&gdImageDestroy)>;

// Reads up to four bytes as an unsigned number: 01 02 is 258 if big-endian, else 513. Beyond the
// end of the file it gives 0, so the callers parse cut files without bounds checks of their own.
std::int64_t Number(Bytes bytes, std::size_t at, int count, bool bigEndian) {
  if (at + count > bytes.size()) return 0;
  std::uint32_t value = 0;
  for (int i = 0; i < count; ++i) value = value << 8 | bytes[bigEndian ? at + i : at + count - 1 - i];
  return value;
}

// The first chunk begins behind the 8 bytes of signature; its length and type take 8 more, then
// come width and height.
Pixels PngSize(Bytes file) { return {Number(file, 16, 4, true), Number(file, 20, 4, true)}; }
Pixels GifSize(Bytes file) { return {Number(file, 6, 2, false), Number(file, 8, 2, false)}; }
Pixels BmpSize(Bytes file) {
  if (Number(file, 14, 4, false) == 12)  // the oldest head is that long, and has smaller numbers
    return {Number(file, 18, 2, false), Number(file, 20, 2, false)};
  // A negative height says that the top row comes first. It is read as signed and widened before
  // abs, because the smallest 32-bit number has no positive counterpart.
  return {Number(file, 18, 4, false), std::abs(std::int64_t(std::int32_t(Number(file, 22, 4, false))))};  // or top down
}

// The place of the first part that is wanted; 0: none.
std::size_t FindInJpeg(Bytes file, bool (*isWanted)(int marker, Bytes content)) {
  // Begins behind the two bytes that open the file. A part is 0xFF, its marker and a length that
  // counts its own two bytes, so a length of 16 leads 18 bytes on. A second 0xFF is mere filling
  // and is skipped singly. Each step moves forward, so damaged lengths can't keep the loop
  // running.
  for (std::size_t at = 2; at + 4 <= file.size() && file[at] == 0xFF;) {
    const int marker = file[at + 1];
    // The content begins behind the length and runs to the end of the file, not of the part.
    if (marker != 0xFF && isWanted(marker, file.subspan(at + 4))) return at;
    at += marker == 0xFF ? 1 : 2 + std::size_t(Number(file, at + 2, 2, true));
  }
  return 0;
}

// How the camera was held, as it notes that in a photo: 1 is upright, from 5 on it lay on its side.
int GetOrientation(Bytes file) {
  // The length is given because the view would otherwise end before the first zero byte.
  static constexpr std::string_view s_start("Exif\0\0", 6);
  const std::size_t part = FindInJpeg(file, [](int marker, Bytes content) {
    return marker == 0xE1 && std::ranges::equal(content.first(std::min(content.size(), s_start.size())), s_start);
  });
  if (!part) return 1;
  // Offsets inside the notes count from here, not from the start of the file. The first two bytes
  // tell the byte order of all numbers that follow.
  const std::size_t notes = part + 4 + s_start.size();
  const bool bigEndian = Number(file, notes, 2, true) == 0x4D4D;
  const std::size_t list = notes + std::size_t(Number(file, notes + 4, 4, bigEndian));
  for (std::int64_t i = Number(file, list, 2, bigEndian); i > 0; --i) {
    // The entries have 12 bytes each and follow a count of two bytes: entry 1 is at list + 2,
    // entry 2 at list + 14.
    const std::size_t entry = list + std::size_t(i) * 12 - 10;
    const std::int64_t held = Number(file, entry + 8, 2, bigEndian);
    // 0x112 is the Exif tag for the orientation. A value outside 1 to 8 counts as upright, so
    // DecodeJpeg needs no case for it.
    if (Number(file, entry, 2, bigEndian) == 0x112) return held >= 1 && held <= 8 ? int(held) : 1;
  }
  return 1;
}

Pixels JpegSize(Bytes file) {  // from the first frame's header; these three among them are tables and extensions
  const std::size_t frame = FindInJpeg(file, [](int marker, Bytes) {
    return marker >= 0xC0 && marker <= 0xCF && marker != 0xC4 && marker != 0xC8 && marker != 0xCC;
  });
  if (!frame) return {};
  // Marker, length and one byte of precision come before the height, which precedes the width.
  const std::int64_t height = Number(file, frame + 5, 2, true), width = Number(file, frame + 7, 2, true);
  // Swapped for a photo on its side, so that the size agrees with the image that DecodeJpeg
  // returns.
  return GetOrientation(file) < 5 ? Pixels{width, height} : Pixels{height, width};
}

gdImagePtr DecodeJpeg(int size, void* bytes) {  // as it was seen
  const int orientation = GetOrientation({static_cast<const std::uint8_t*>(bytes), std::size_t(size)});
  Image photo(gdImageCreateFromJpegPtr(size, bytes), gdImageDestroy);
  if (!photo || orientation == 1) return photo.release();
  const int lastColumn = gdImageSX(photo) - 1, lastRow = gdImageSY(photo) - 1;
  const bool onSide = orientation >= 5;
  // Goes through the pixels of the result and fetches each from its place in the photo. With
  // orientation 6, a photo of 4000 by 3000 becomes 3000 by 4000, and its top left pixel comes from
  // column 0, row 2999, the lower left corner.
  const bool fromRight = orientation == 2 || orientation == 3 || orientation >= 7;
  const bool fromBelow = orientation == 3 || orientation == 4 || orientation == 6 || orientation == 7;
  const gdImagePtr turned =
      gdImageCreateTrueColor((onSide ? lastRow : lastColumn) + 1, (onSide ? lastColumn : lastRow) + 1);
  // Without memory for the turned image the loop is skipped and null returned, which Decode
  // reports as an error.
  for (int y = 0; turned && y < gdImageSY(turned); ++y) {
    for (int x = 0; x < gdImageSX(turned); ++x) {
      const int column = onSide ? y : x, row = onSide ? x : y;
      const int color = gdImageGetTrueColorPixel(photo.get(), fromRight ? lastColumn - column : column,
                                                 fromBelow ? lastRow - row : row);
      gdImageSetPixel(turned, x, y, color);
    }
  }
  return turned;
}

// The library does not know those that say where each colour has its bits, as today's programs write them.
gdImagePtr DecodeBmp(int size, void* bytes) {
  const Bytes file(static_cast<const std::uint8_t*>(bytes), std::size_t(size));
  const std::int64_t depth = Number(file, 28, 2, false);
  const bool saysBits = Number(file, 14, 4, false) >= 40 && Number(file, 30, 4, false) == 3;
  // Only files of 16 or 32 bits with colour masks are read here; the library gets all others.
  if (!saysBits || (depth != 16 && depth != 32)) return gdImageCreateFromBmpPtr(size, bytes);
  const Pixels area = BmpSize(file);
  // Rows are padded to multiples of 4 bytes: 3 pixels of 16 bits are 6 bytes and take 8.
  const std::int64_t start = Number(file, 10, 4, false), row = (area.width * depth + 31) / 32 * 4;
  // A file too short for the rows it claims is given up before memory is taken for its pixels.
  const gdImagePtr image = start + row * area.height > std::ssize(file)
                               ? nullptr
                               : gdImageCreateTrueColor(int(area.width), int(area.height));
  // Red, green and blue, right behind the file head of 14 bytes and the 40 bytes of the basic
  // picture head.
  const std::array masks = {Number(file, 54, 4, false), Number(file, 58, 4, false), Number(file, 62, 4, false)};
  const bool topDown = std::int32_t(Number(file, 22, 4, false)) < 0;
  for (int y = 0; image && y < area.height; ++y) {
    const std::int64_t from = start + row * (topDown ? y : area.height - 1 - y);
    for (int x = 0; x < area.width; ++x) {
      const std::int64_t pixel = Number(file, std::size_t(from + x * depth / 8), int(depth / 8), false);
      // Scales a colour to 0 to 255 without shifting, as value and mask sit at the same bits:
      // 0x400 under the mask 0x7E0 gives 1024 * 255 / 2016 = 129. An empty mask gives 0 instead of
      // a division by zero.
      const auto part = [&](std::int64_t mask) { return mask ? int((pixel & mask) * 255 / mask) : 0; };
      gdImageSetPixel(image, x, y, gdTrueColor(part(masks[0]), part(masks[1]), part(masks[2])));
    }
  }
  return image;
}

// What is needed to handle one kind of file. The decoder returns an image that the caller has to
// destroy, or null.
struct Format {
  Y_LStringW extension;
  std::string_view start;
  Pixels (*size)(Bytes file);
  gdImagePtr (*decode)(int size, void* bytes);
  void* (*encode)(gdImagePtr image, int* size);  // null: only read
};
// The entries .jpg and .png have to stay, with their encoders: FormatNamed is dereferenced for
// them without a check.
const Format s_formats[] = {
    {L".jpg", "\xFF\xD8\xFF", JpegSize, DecodeJpeg,
     [](gdImagePtr image, int* size) { return gdImageJpegPtr(image, size, s_jpegQuality); }},
    {L".png", "\x89PNG\r\n\x1A\n", PngSize, gdImageCreateFromPngPtr, gdImagePngPtr},
    {L".gif", "GIF8", GifSize, gdImageCreateFromGifPtr, gdImageGifPtr},
    {L".bmp", "BM", BmpSize, DecodeBmp, nullptr},
};

// Only a view: the archive has to outlive it unchanged.
Bytes BytesOf(const Y_Archive& archive) { return {archive.pBuffer(), std::size_t(archive.Bufsize())}; }

const Format* FormatOf(Bytes file) {
  const std::string_view text(reinterpret_cast<const char*>(file.data()), file.size());
  for (const Format& format : s_formats)
    if (text.starts_with(format.start)) return &format;
  return nullptr;
}
// Expects the dot, ignores case and takes ".jpeg" for ".jpg".
const Format* FormatNamed(const Y_LStringW& extension) {
  const Y_LStringW name = extension.CompareNoCase(L".jpeg") == 0 ? Y_LStringW(L".jpg") : extension;
  for (const Format& format : s_formats)
    if (name.CompareNoCase(format.extension) == 0) return &format;
  return nullptr;
}

// A picture in full colours may name one that nobody shall see, as programs do that make files small.
void HideTransparentColour(gdImage& image) {
  const int hidden = gdImageGetTransparent(&image);
  if (!gdImageTrueColor(&image) || hidden < 0) return;
  // Blending is switched off so that the transparent pixel replaces the old one; drawn over it, it
  // would change nothing.
  gdImageAlphaBlending(&image, 0);
  for (int y = 0; y < gdImageSY(&image); ++y) {
    for (int x = 0; x < gdImageSX(&image); ++x) {
      if (gdImageGetPixel(&image, x, y) == hidden)
        gdImageSetPixel(&image, x, y, gdTrueColorAlpha(255, 255, 255, gdAlphaTransparent));
    }
  }
}

Image Decode(const Y_Archive& file, Y_Error& error) {
  // The library would write its reasons to stderr; the error below tells the user.
  [[maybe_unused]] static const bool quiet = (gdSetErrorMethod([](int, const char*, va_list) {}), true);
  const Format* format = FormatOf(BytesOf(file));
  Image image(format ? format->decode(file.Bufsize(), const_cast<std::uint8_t*>(file.pBuffer())) : nullptr,
              gdImageDestroy);
  if (image) HideTransparentColour(*image);
  else YFail(error, L"YSCREEN_ERR_PICTURE_DAMAGED");
  return image;
}

// The format needs an encoder, which .bmp has not; StoreToArchiveRawAs checks that first. The
// library allocates the bytes, so they go back through gdFree.
bool Encode(gdImage& image, const Format& format, Y_Archive& archive, Y_Error& error) {
  int size = 0;
  const std::unique_ptr<void, decltype(&gdFree)> bytes(format.encode(&image, &size), gdFree);
  if (!bytes) return YFail(error, L"YSCREEN_ERR_PICTURE_WRITE", {format.extension});
  archive.StoreBytes(bytes.get(), size);
  return true;
}

// Filled because a new true colour image is black. The corners are inclusive, hence the - 1. Null
// if there is no memory.
Image NewCanvas(Pixels size, Y_ColorValue color) {
  Image canvas(gdImageCreateTrueColor(int(size.width), int(size.height)), gdImageDestroy);
  if (canvas)
    gdImageFilledRectangle(canvas.get(), 0, 0, int(size.width) - 1, int(size.height) - 1,
                           gdTrueColor(color.red, color.green, color.blue));
  return canvas;
}

bool WriteFile(const Y_FileName& name, const Y_Archive& bytes, Y_Error& error) {
  Y_FileWriter file;
  if (!file.Open(name, error)) return false;
  file.Write({reinterpret_cast<const char*>(bytes.pBuffer()), std::size_t(bytes.Bufsize())});
  return file.Close(error);
}
}  // namespace

void Y_DrawOptions::SetBackgroundColor(int systemColour) {
  // Other numbers leave the colour as it is.
  if (systemColour == 5) SetBackgroundColor(Y_ColorValue{255, 255, 255});
}

Y_LStringW Y_UniversalPictureName::ToString() const { return IsEmpty() ? Y_LStringW() : m_source + L":" + m_name; }
bool Y_UniversalPictureName::FromString(const Y_LStringW& text) {
  *this = {};
  if (text.IsEmpty()) return true;
  const std::wstring_view all = text;
  const std::size_t colon = all.find(L':');
  // Splits at the first colon, so "a:b:c" gives "a" and "b:c". Both parts must have text; without
  // a colon, find returns the largest number and the test fails too. After a failure the name is
  // empty.
  if (colon == 0 || colon >= all.size() - 1) return false;
  *this = {Y_LStringW(all.substr(0, colon)), Y_LStringW(all.substr(colon + 1))};
  return true;
}

std::unique_ptr<Y_Picture> Y_Picture::CreateFromArchiveRaw(Y_Error& error, const Y_LStringW& extension,
                                                           Y_Archive& archive) {
  auto picture = std::make_unique<Y_Pixmap>();
  if (!picture->LoadFromArchiveRaw(archive, extension, error)) return nullptr;
  // Not everybody who shows a photo looks how the camera was held.
  Y_Archive file, upright;
  // Only a JPEG that was not held upright is decoded and written anew; others keep their bytes.
  const bool isTurned = picture->GetExtension() == L".jpg" && picture->StoreToArchiveRaw(file, error) &&
                        GetOrientation(BytesOf(file)) != 1;
  // Errors are dropped from here on because the picture is already loaded: if turning fails, it is
  // returned as it came. The new file carries no orientation, so it isn't turned a second time.
  const Image image = isTurned ? Decode(file, NoError()) : Image(nullptr, gdImageDestroy);
  if (image && Encode(*image, *FormatNamed(L".jpg"), upright, NoError()))
    picture->LoadFromArchiveRaw(upright, extension, error);
  return picture;
}

std::unique_ptr<Y_Picture> Y_Picture::CreateFromFile(const Y_FileName& name, Y_Error& error) {
  std::string bytes;
  if (!YReadFile(name, bytes, error)) return nullptr;
  Y_Archive archive;
  archive.StoreBytes(bytes.data(), int(bytes.size()));
  return CreateFromArchiveRaw(error, name.GetExtenstion(), archive);
}

bool Y_Picture::StoreToFile(const Y_FileName& file, Y_Error& error) const {
  Y_Archive bytes;
  // The bytes are gathered before the file is opened, so a picture that yields none leaves an
  // existing file alone.
  return StoreToArchiveRaw(bytes, error) && WriteFile(file, bytes, error);
}

bool Y_Picture::StoreToPixmap(const Y_FileName& file, const Y_Size& size, int colours, const Y_DrawOptions& options,
                              Y_Error& error) const {
  const std::unique_ptr<Y_Pixmap> pixmap = ToPixmap(size, colours, options, error);
  Y_Archive bytes;
  // The extension of the file's name decides the format written.
  return pixmap && pixmap->StoreToArchiveRawAs(bytes, file.GetExtenstion(), error) && WriteFile(file, bytes, error);
}

bool Y_Pixmap::LoadFromArchiveRaw(Y_Archive& archive, const Y_LStringW& extension, Y_Error& error) {
  const Y_ArchiveRef file = archive.LoadBytes(archive.Bufsize() - archive.CurrentPos());
  const Format* format = file ? FormatOf(BytesOf(*file)) : nullptr;
  // The extension serves the message only; a PNG named .jpg loads as PNG.
  if (!format) return YFail(error, L"YSCREEN_ERR_PICTURE_FORMAT", {extension});
  const Pixels size = format->size(BytesOf(*file));
  if (!size.width || !size.height) return YFail(error, L"YSCREEN_ERR_PICTURE_DAMAGED");
  // Checked on the header alone, before a decoder would take memory for the claimed pixels.
  if (size.AreTooMany()) return YFail(error, L"YSCREEN_ERR_PICTURE_SIZE");
  // Assigned last: a failed load leaves the former picture, which CreateFromArchiveRaw relies on
  // when it loads the upright one.
  m_file = *file;
  return true;
}

bool Y_Pixmap::StoreToArchiveRawAs(Y_Archive& archive, const Y_LStringW& extension, Y_Error& error) const {
  const Format* format = FormatNamed(extension);
  // The same format goes out byte for byte, so a JPEG loses no quality. This has to precede the
  // test for an encoder, or a .bmp could not be stored as .bmp.
  if (format && format == FormatOf(BytesOf(m_file))) return StoreToArchiveRaw(archive, error);
  if (!format || !format->encode) return YFail(error, L"YSCREEN_ERR_PICTURE_WRITE", {extension});
  const Image image = Decode(m_file, error);
  if (!image) return false;
  if (format->extension != L".jpg") return Encode(*image, *format, archive, error);
  const Image opaque = NewCanvas({gdImageSX(image), gdImageSY(image)}, {255, 255, 255});  // JPEG knows no transparency
  if (!opaque) return YFail(error, L"YSCREEN_ERR_PICTURE_SIZE");
  // Copying blends, so white shows through wherever the picture is transparent.
  gdImageCopy(opaque.get(), image.get(), 0, 0, 0, 0, gdImageSX(image), gdImageSY(image));
  return Encode(*opaque, *format, archive, error);
}

Y_Size Y_Pixmap::GetSize() const {
  const Format* format = FormatOf(BytesOf(m_file));
  const Pixels size = format ? format->size(BytesOf(m_file)) : Pixels();
  // In twips: 200 pixels give 3000. The longest side allowed stays far within an int.
  return {int(size.width) * s_twipsPerPixel, int(size.height) * s_twipsPerPixel};
}

std::unique_ptr<Y_Picture> Y_Pixmap::Clone() const { return std::make_unique<Y_Pixmap>(*this); }

Y_LStringW Y_Pixmap::GetExtension() const {
  const Format* format = FormatOf(BytesOf(m_file));
  return format ? format->extension : Y_LStringW();
}

bool Y_Pixmap::StoreToArchiveRaw(Y_Archive& archive, Y_Error& error) const {
  if (!m_file.Bufsize()) return YFail(error, L"YSCREEN_ERR_PICTURE_DAMAGED");
  archive.StoreBytes(m_file.pBuffer(), m_file.Bufsize());
  return true;
}

// Files keep their proportions and are never enlarged: they lie in the middle, with the background around them.
std::unique_ptr<Y_Pixmap> Y_Pixmap::ToPixmap(const Y_Size& size, int, const Y_DrawOptions& options,
                                             Y_Error& error) const {
  // Rounds down to whole pixels, so a side under 15 twips becomes 0 and is refused.
  const Pixels area{size.width / s_twipsPerPixel, size.height / s_twipsPerPixel};
  if (area.width < 1 || area.height < 1 || area.AreTooMany()) {
    YFail(error, L"YSCREEN_ERR_PICTURE_SIZE");
    return nullptr;
  }
  const Image image = Decode(m_file, error);
  if (!image) return nullptr;
  // The tighter side decides, and 1.0 prevents enlarging: 400 by 300 in an area of 200 by 200
  // gives 0.5, thus 200 by 150, placed 25 pixels from the top.
  const double scale = std::min({1.0, double(area.width) / gdImageSX(image), double(area.height) / gdImageSY(image)});
  // A very thin picture would otherwise round to 0 pixels and vanish.
  const int width = std::max(1, int(std::lround(gdImageSX(image) * scale)));
  const int height = std::max(1, int(std::lround(gdImageSY(image) * scale)));
  const Image canvas = NewCanvas(area, options.GetBackgroundColor());
  if (!canvas) {
    YFail(error, L"YSCREEN_ERR_PICTURE_SIZE");
    return nullptr;
  }
  gdImageCopyResampled(canvas.get(), image.get(), int(area.width - width) / 2, int(area.height - height) / 2, 0, 0,
                       width, height, gdImageSX(image), gdImageSY(image));
  auto pixmap = std::make_unique<Y_Pixmap>();
  // The move has to be written out, since a unique_ptr named inside a conditional expression would
  // be copied, which it forbids.
  return Encode(*canvas, *FormatNamed(L".png"), pixmap->m_file, error) ? std::move(pixmap) : nullptr;
}
