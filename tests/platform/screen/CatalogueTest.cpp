/*
 * Compares the keys that the source code names with the text catalogues. ForEachKey cuts the wide
 * literals out of a source, and IsKey decides by the literal and the code in front of it whether
 * it is a key; the tests then look each key up in the loaded resource. A further test checks the
 * print texts of each language against the German lines. The paths are relative, so the tests must
 * run in the folder that holds src and res.
 */
#include <filesystem>
#include <fstream>

#include "platform/core/YError.h"
#include "platform/core/YFileName.h"
#include "platform/screen/YResource.h"

namespace {
// The key of a text is a literal that belongs to an enumeration value, whose key it is as well, or one without small
// letters that is handed to an operation that looks texts up or begins as only such keys do.
constexpr std::string_view s_lookups[] = {"GetText(",        "YTextOf(",    "ErrKey(",
                                          "Y_ErrorItemKey(", "HandleHint(", "SetMessageText("};
// Keys with a beginning that is not listed here are found only in a lookup call or an
// enumeration's table, so a new family of keys needs its entry.
constexpr std::string_view s_beginnings[] = {
    "BASESVC_",   "BELEGTRANSFER_", "BESTELLDRUCK_",  "CAPTION_",       "CASESVC_",         "CREATE_POSNUMBER_",
    "CRM_POSNR_", "ERF_",           "ERP_",           "ERR_",           "EXCEL_",           "GAEB_IMPORT_",
    "LUMO_",      "POS_NR_",        "PREISREPORT_",   "PROCESS_BELEG_", "RASTERMASS_CTRL_", "REFCHECKMSG_",
    "REPORT_",    "STD_ERROR",      "STD_FILEERROR_", "STOCKSVC_",      "USER_HINT_",       "USER_QUESTION_",
    "YAPPFW_",    "YCALC_",         "YCORE_",         "YLINK_",         "YSCREEN_",         "YSTORE_",
    "YTRADE_"};
// They begin so and are no texts: print fields, and pictures in reports.
constexpr std::string_view s_others[] = {"ERF_ARTNR",
                                         "ERF_ARTNR_INTERN",
                                         "ERF_KURZBEZ",
                                         "ERF_STUECK",
                                         "LUMO_MASSERR",
                                         "LUMO_MASSKORR",
                                         "LUMO_REPORT_PIC_ISTGLEICH",
                                         "LUMO_REPORT_PIC_MINUS",
                                         "LUMO_REPORT_PIC_PLUS",
                                         "LUMO_REPORT_PIC_SUMME"};

// A text of blanks gives an empty result: start becomes the size, and the length wraps around to a
// large number, which substr cuts to nothing.
std::string_view Trim(std::string_view text) {
  const std::size_t start = std::min(text.find_first_not_of(" \r\n"), text.size());
  return text.substr(start, text.find_last_not_of(" \r\n") + 1 - start);
}

// Takes the literal without its quotes and the whole source up to the L in front of it.
bool IsKey(std::string_view literal, std::string_view before) {
  const auto hasAny = [](const auto& list, auto fits) { return std::any_of(std::begin(list), std::end(list), fits); };
  const auto isForeign = [](char c) { return (c >= 'a' && c <= 'z') || c <= ' ' || c == '\\'; };
  // On the first line rfind finds nothing, and npos + 1 is 0, so the whole text counts as the
  // line.
  const std::string_view line = before.substr(before.rfind('\n') + 1);
  // Comes before the other checks because a key in such a table may hold characters that they
  // refuse, such as the + in ART_BRE+HOE.
  if (!literal.empty() && Trim(line).starts_with("V(")) return true;  // a row of an enumeration's table
  if (literal.empty() || hasAny(literal, isForeign)) return false;
  const bool isName = literal.find_first_not_of("ABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789_") == literal.npos;
  if (!isName || literal.ends_with('_')) return false;  // the beginning of a key
  // Stands in front of the lookups, so a listed name is no key even where it is handed to one of
  // them.
  if (hasAny(s_others, [&](auto other) { return other == literal; })) return false;
  return hasAny(s_beginnings, [&](auto beginning) { return literal.starts_with(beginning); }) ||
         hasAny(s_lookups, [&](auto lookup) { return Trim(before).ends_with(lookup); });
}

// Finds the literals of a source file: L"...", but nothing in comments, characters and raw texts.
void ForEachKey(std::string_view source, const std::function<void(std::string_view)>& take) {
  // Each branch leaves at on the last character it has dealt with, and ++at steps behind it. A
  // quote that were left over would be taken for the start of a literal and turn the rest of the
  // source inside out.
  for (std::size_t at = 0; (at = source.find_first_of("\"'/", at)) != source.npos; ++at) {
    if (source[at] == '/') {
      if (source.substr(at, 2) == "//") at = std::min(source.find('\n', at), source.size());
    } else if (source[at] == '\'') {
      // Measures the way to the closing quote: 2 for 'x', 3 for an escape such as '\n'. If no
      // quote stands there, as in 1'000, just the one sign is passed.
      const std::size_t length = source.substr(at, 2) == "'\\" ? 3 : 2;
      if (source.substr(at + length, 1) == "'") at += length;
    } else if (at > 0 && source[at - 1] == 'R') {
      // The delimiter stands between the quote and the bracket. The raw text ends at bracket,
      // delimiter and quote, so at moves on by the delimiter's length and 1 to the closing quote.
      // A raw text without an end moves it past the source, which ends the loop.
      const std::string_view delimiter = source.substr(at + 1, source.find('(', at) - at - 1);
      at = std::min(source.find(")" + std::string(delimiter) + "\"", at), source.size()) + delimiter.size() + 1;
    } else {
      const std::size_t start = at + 1;
      // A backslash takes the next character with it, so \" does not end the literal.
      for (at = start; at < source.size() && source[at] != '"'; ++at) at += source[at] == '\\';
      const std::string_view literal = source.substr(start, at - start);
      // Narrow literals are passed over. The check on start keeps the index from falling below 0
      // for a quote at the very beginning.
      if (start > 1 && source[start - 2] == 'L' && IsKey(literal, source.substr(0, start - 2))) take(literal);
    }
  }
}

TEST(Catalogue, FindsKeysInSource) {
  // Collects the keys in the order found, with a blank behind each one. The sample sets a trap in
  // nearly every line, and its own raw text needs the delimiter - because it contains a raw text
  // itself.
  std::string keys;
  ForEachKey(R"-(
    // GetText(L"COMMENT"), don't
    if (c == L'"' || c == '\'') error.AddTailErrKey(
        L"WRAPPED", {L"PARAMETER"});
    text = R"(L"ERF_RAW")"; name = "ERF_NARROW"; GetText(L"\n"); GetText(L"Name"); count = 1'000;
    V(Breite, IsBreite, L"ART_BRE+HOE", 1) \
    const Y_LStringW key = isNew ? L"LUMO_NEW" : L"LUMO_" + name; item.Add(L"ERF_STUECK"); a / b; GetText(L"LAST"))-",
             [&](std::string_view key) { (keys += key) += ' '; });
  // LUMO_ is only the beginning of a key, ERF_STUECK is a print field, and PARAMETER does not
  // follow a lookup directly. LAST proves that the scanner has not lost its way over the quotes,
  // the apostrophe in 1'000 or the division.
  EXPECT_EQ(keys, "WRAPPED ART_BRE+HOE LUMO_NEW LAST ");
}

TEST(Catalogue, HoldsEveryTextThatTheSourceNames) {
  Y_Error error;
  // Loads into the shared resource, which the loop below asks for each key.
  ASSERT_TRUE(YGetResource()->Load(Y_FileName(L"res", true), L"de", error));
  EXPECT_TRUE(error.IsEmpty()) << error.ToString().ToUtf8();  // a key that stands twice, a line without key

  std::set<std::string> missing;
  for (const auto& entry : std::filesystem::recursive_directory_iterator("src")) {
    if (!entry.is_regular_file()) continue;
    // The last folder name picks the catalogue: a source in src/platform/screen belongs to
    // res/texts/de/screen.txt. It serves the message only, since the lookup goes through all
    // loaded texts.
    const std::string catalogue = "res/texts/de/" + entry.path().parent_path().filename().string() + ".txt";
    std::string source(entry.file_size(), '\0');
    std::ifstream(entry.path()).read(source.data(), std::streamsize(source.size()));
    ForEachKey(source, [&](std::string_view name) {
      const Y_LStringW key = Y_LStringW::FromUtf8(name);
      // GetText gives the key itself back if it has no text, so a text equal to its key counts as
      // missing too. The set names a key once per catalogue, however many sources use it.
      if (YGetResource()->GetText(key) == key) missing.insert("  " + catalogue + ": " + std::string(name) + "=\n");
    });
  }
  std::string lines;
  for (const std::string& line : missing) lines += line;
  EXPECT_TRUE(missing.empty()) << "Users would see these keys. Write their German texts into the files:\n" << lines;
}

TEST(Catalogue, TellsForeignCustomersWhatTheDocumentAndItsLinesAre) {
  for (const auto& folder : std::filesystem::directory_iterator("res/print/texts")) {
    const std::string language = folder.path().filename().string();
    // Each language gets a resource of its own, so the texts of another one cannot hide a gap.
    Y_Resource texts;
    Y_Error error;
    ASSERT_TRUE(texts.Load(Y_FileName(L"res/print", true), Y_LStringW::FromUtf8(language), error));
    EXPECT_TRUE(error.IsEmpty()) << error.ToString().ToUtf8();
    for (const auto& german : std::filesystem::directory_iterator("res/texts/de")) {
      std::ifstream file(german.path());
      for (std::string line; std::getline(file, line);) {
        // The German lines say which keys are needed; of these only the two families that are
        // printed for customers matter here.
        if (!line.starts_with("DRUCKTEXT_") && !line.starts_with("VKBELEGART_")) continue;
        const std::string name = line.substr(0, line.find('='));
        const std::string text = texts.GetText(Y_LStringW::FromUtf8(name)).ToUtf8();
        // The name itself coming back means that this language has no such text.
        EXPECT_NE(text, name) << language;
        // Behind the short name comes a long one in the company's language, which only its own texts show.
        EXPECT_EQ(text.find("@(1)") != text.npos, line.find("@(1)") != line.npos) << language << " " << text;
        EXPECT_EQ(text.find("@(2)"), text.npos) << language << " " << text;
      }
    }
  }
}
}  // namespace
