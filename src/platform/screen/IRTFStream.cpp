#include "platform/screen/IRTFStream.h"

#include "platform/core/YError.h"
#include "platform/core/YReport.h"
#include "platform/screen/YRTFPicture.h"

namespace {
std::size_t LengthOf(const Y_RTFContent& content) {
  std::size_t length = 0;
  for (const Y_RTFParagraph& paragraph : content) {
    for (const Y_RTFRun& run : paragraph.runs) length += run.text.Length();
  }
  return length;
}

// RTF knows JPEG and PNG. A drawing becomes a picture half as wide as a page.
std::unique_ptr<Y_Picture> PixmapFor(const Y_Picture& picture, Y_Error& error) {
  const auto* pixmap = dynamic_cast<const Y_Pixmap*>(&picture);
  if (!pixmap) {
    Y_DrawOptions options;
    options.SetBackgroundColor(Y_ColorValue{255, 255, 255});
    return picture.ToPixmap({4536, 4536}, 256, options, error);
  }
  if (pixmap->GetExtension() == L".jpg" || pixmap->GetExtension() == L".png") return pixmap->Clone();
  Y_Archive png;
  if (!pixmap->StoreToArchiveRawAs(png, L".png", error)) return nullptr;
  return Y_Picture::CreateFromArchiveRaw(error, L".png", png);
}

void GiveSpace(Y_ParagraphInfo& format, int Y_ParagraphSpacing::* side, const Y_ParagraphInfo& of) {
  Y_ParagraphSpacing spacing = format.GetSpacing();
  if (!(spacing.*side)) spacing.*side = of.GetSpacing().*side;
  format.SetSpacing(spacing);
}
}  // namespace

bool IRTFStream::IsEmpty() const {
  return std::all_of(m_paragraphs.begin(), m_paragraphs.end(), [](const auto& line) { return line.runs.empty(); });
}

void IRTFStream::SetText(const Y_LStringW& text) {
  const Y_LStringW kept = text;  // it may come from this stream
  Clear();
  InsertText(kept);
}

Y_LStringW IRTFStream::GetText(const Y_LStringW& separator) const {
  std::wstring text;
  text.reserve(m_length + m_paragraphs.size() * separator.Length());
  for (const Y_RTFParagraph& paragraph : m_paragraphs) {
    if (&paragraph != &m_paragraphs.front()) text += separator;
    for (const Y_RTFRun& run : paragraph.runs) {
      if (!run.IsText()) continue;
      for (const wchar_t c : std::wstring_view(run.text)) {
        if (c == L'\v') text += separator;
        else text += c;
      }
    }
  }
  return Y_LStringW(text);
}

Y_RTFParagraph& IRTFStream::Line() {
  if (m_paragraphs.empty() || m_lineEnded) m_paragraphs.emplace_back();
  m_lineEnded = false;
  return m_paragraphs.back();
}

void IRTFStream::EndLine() {
  if (m_paragraphs.empty()) m_paragraphs.emplace_back();
  m_paragraphs.emplace_back();
  m_lineEnded = false;
}

void IRTFStream::InsertText(const Y_LStringW& text) {
  const std::wstring_view all = text;
  for (std::size_t start = 0; start < all.size();) {
    const std::size_t end = std::min(all.find_first_of(L"\r\n\f", start), all.size());  // "\f" ends a page
    if (const std::wstring_view piece = all.substr(start, end - start); !piece.empty()) {
      std::vector<Y_RTFRun>& runs = Line().runs;
      if (!runs.empty() && runs.back().IsText() && runs.back().font == Y_FontInfo()) runs.back().text += piece;
      else runs.emplace_back().text = piece.size() == all.size() ? text : Y_LStringW(piece);  // a whole text is shared
    }
    if (end < all.size()) EndLine();
    start = end + (all.substr(end, 2) == L"\r\n" ? 2 : 1);
  }
  m_length += all.size();
}

bool IRTFStream::InsertRTFStream(Y_Error& error, const IRTFStream& source, int kind) {
  if (source.IsEmpty()) return true;
  if (m_length + source.m_length > y_longestRTF) return YFail(error, L"YSCREEN_ERR_RTF_LENGTH");
  const bool ownLines = kind == 2;
  Y_RTFContent pieces = source.m_paragraphs;  // a copy, since the source may be this stream
  const bool lineEnded = source.m_lineEnded;
  const std::size_t length = source.m_length;
  if (ownLines && !lineEnded && pieces.size() > 1 && pieces.back().runs.empty()) pieces.pop_back();  // its own line end
  if (ownLines && !m_paragraphs.empty() && !m_paragraphs.back().runs.empty()) m_lineEnded = true;

  Y_RTFParagraph& line = Line();
  if (line.runs.empty()) line = std::move(pieces.front());
  else std::move(pieces.front().runs.begin(), pieces.front().runs.end(), std::back_inserter(line.runs));
  m_paragraphs.insert(m_paragraphs.end(), std::move_iterator(pieces.begin() + 1), std::move_iterator(pieces.end()));
  m_lineEnded = ownLines || lineEnded;
  m_length += length;
  return true;
}

bool IRTFStream::InsertPicture(const Y_Picture& picture, Y_Error& error) {
  const std::unique_ptr<Y_Picture> copy = PixmapFor(picture, error);
  const auto* pixmap = dynamic_cast<const Y_Pixmap*>(copy.get());
  if (!pixmap) return false;
  Line().runs.emplace_back().picture = std::make_shared<Y_RTFPicture>(Y_RTFPicture{*pixmap, pixmap->GetSize()});
  return true;
}

bool IRTFStream::EndsWithParagraph() const {
  return m_lineEnded || (m_paragraphs.size() > 1 && m_paragraphs.back().runs.empty());
}

void IRTFStream::RemoveLastParagraph() {
  m_lineEnded = false;
  while (m_paragraphs.size() > 1 && m_paragraphs.back().runs.empty()) m_paragraphs.pop_back();
}

void IRTFStream::SetFont(const Y_FontInfo& font) {
  for (Y_RTFParagraph& paragraph : m_paragraphs) {
    for (Y_RTFRun& run : paragraph.runs) {
      if (run.font == Y_FontInfo()) run.font = font;
    }
  }
}

void IRTFStream::SetParagraphFormat(const Y_ParagraphInfo& format) {
  for (Y_RTFParagraph& paragraph : m_paragraphs) {
    Y_ParagraphInfo& own = paragraph.format;
    if (!own.GetAlignment() && format.IsAlignmentValid()) own.SetAlignment(format.GetAlignment());
    if (!own.GetEnumerationStyle()) own.SetEnumerationStyle(format.GetEnumerationStyle());
    if (own.GetTabStops().empty()) own.SetTabStops(format.GetTabStops());
    if (own.GetSpacing() == Y_ParagraphSpacing()) own.SetSpacing(format.GetSpacing());
  }
}

bool IRTFStream::GetRTFString(Y_Error& error, Y_LStringW& text) const {
  std::string source;
  if (!YWriteRTF(m_paragraphs, source, error)) return false;
  text = Y_LStringW::FromUtf8(source);
  return true;
}

bool IRTFStream::SetRTFString(Y_Error& error, const Y_LStringW& text) { return Load(text, error); }

bool IRTFStream::StoreToArchive(Y_Archive& archive, Y_Error& error) const {
  std::string source;
  if (!YWriteRTF(m_paragraphs, source, error)) return false;
  archive.StoreBytes(source.data(), int(source.size()));
  return true;
}

bool IRTFStream::LoadFromArchive(Y_Archive& archive, Y_Error& error) {
  const Y_ArchiveRef bytes = archive.LoadBytes(archive.Bufsize() - archive.CurrentPos());
  const std::uint8_t* source = bytes ? bytes->pBuffer() : nullptr;
  return Load(std::wstring(source, source + (source ? bytes->Bufsize() : 0)), error);
}

bool IRTFStream::Load(std::wstring_view source, Y_Error& error) {
  Y_RTFContent content;
  const bool result = YReadRTF(source, content, error);
  Clear();
  m_paragraphs = std::move(content);
  m_length = LengthOf(m_paragraphs);
  return result;
}

void IRTFStream::ToReport(Y_Report& report) const { report.AddString(GetText(L"\n")); }

void IRTFStream::EnumFields(Y_String_Set& keys) const {
  for (const Y_RTFParagraph& paragraph : m_paragraphs) {
    for (const Y_RTFRun& run : paragraph.runs) {
      if (run.isMark) keys.Add(run.text);
    }
  }
}

void IRTFStream::FillFields(const std::function<bool(const Y_LStringW& key, IRTFStream& value)>& fill) {
  Y_RTFContent filled;
  for (const Y_RTFParagraph& paragraph : m_paragraphs) {
    Y_ParagraphInfo format = paragraph.format;  // of each line; the space of the paragraph stands around all of them
    Y_ParagraphSpacing within = format.GetSpacing();
    within.before = within.behind = 0;
    format.SetSpacing(within);
    Y_RTFContent lines = {{format, {}}};
    for (const Y_RTFRun& run : paragraph.runs) {
      IRTFStream value;
      if (!run.isMark || !fill(run.text, value)) {
        lines.back().runs.push_back(run);
        continue;
      }
      value.SetFont(run.font);
      value.SetParagraphFormat(format);
      const bool goesOn = &run != &paragraph.runs.back();
      for (Y_RTFParagraph& line : value.m_paragraphs) {
        if (&line != &value.m_paragraphs.front()) lines.push_back({line.format, {}});
        else if (lines.back().runs.empty() && !line.runs.empty() && (value.m_paragraphs.size() > 1 || !goesOn))
          lines.back().format = line.format;  // nothing else stands in that line
        std::move(line.runs.begin(), line.runs.end(), std::back_inserter(lines.back().runs));
      }
    }
    GiveSpace(lines.front().format, &Y_ParagraphSpacing::before, paragraph.format);
    GiveSpace(lines.back().format, &Y_ParagraphSpacing::behind, paragraph.format);
    std::move(lines.begin(), lines.end(), std::back_inserter(filled));
  }
  m_paragraphs = std::move(filled);
  m_length = LengthOf(m_paragraphs);
}

void IRTFStream::RenameField(const Y_LStringW& key, const Y_LStringW& newKey) {
  for (Y_RTFParagraph& paragraph : m_paragraphs) {
    for (Y_RTFRun& run : paragraph.runs) {
      if (run.isMark && run.text == key) run.text = newKey;
    }
  }
}
