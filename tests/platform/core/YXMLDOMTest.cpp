/*
 * Feeds the XML wrapper and the text file class real bytes and checks what comes back. XML goes in
 * from memory through Document or from disk through TempFolder, is walked node by node or built up
 * with the Create and Add calls, and is saved and compared byte for byte. The tests of
 * Y_UnicodeTextFile read the same two lines from several encodings and follow a write up to Close.
 * Y_Error collects one entry for each failed load, so a single object can serve a row of them.
 */
#include "platform/core/YXMLDOM.h"

#include <zlib.h>

#include "platform/core/YError.h"
#include "platform/core/YUnicodeTextFile.h"
#include "support/RecordingErrorHandler.h"
#include "support/TempFolder.h"

namespace {
// Parses in the constructor and moves root to the first element. A failed parse is told only by
// isRead, so a test that expects success asserts it before it uses root.
struct Document {  // and its root element
  explicit Document(std::string xml) {
    isRead = document.LoadBytes(std::move(xml), L"test", error);
    // The first child may be a comment or another node in front of the root element. The loop
    // passes these and ends with a null root if no element follows.
    document.GetFirstChild(root);
    while (!root.IsNULL() && !root.IsElement()) root.GetNextSibling(root);
  }
  Y_XMLDOMDocument document;
  Y_XMLDOMElement root;
  Y_Error error;
  bool isRead;
};
}  // namespace

TEST(YXMLDOMTest, WalksAsReadersExpect) {
  Document d("<?xml version='1.0'?><!--x--><Award Id='7' a='&amp;'>\n <Provis/> <p>1 &lt; <![CDATA[2]]></p>\n</Award>");
  ASSERT_TRUE(d.isRead);
  EXPECT_EQ(d.root.GetNodeName(), L"Award");
  EXPECT_EQ(d.root.GetNodeType(), 1);
  Y_XMLDOMNode node;
  EXPECT_TRUE(d.root.GetFirstChild(node));  // not the blanks in front of it
  EXPECT_EQ(node.GetNodeName(), L"Provis");
  Y_XMLDOMNode none;
  // True with a null node means that there is nothing there, and false means that the call itself
  // had no node to work on, as in the next line.
  EXPECT_TRUE(node.GetFirstChild(none) && none.IsNULL());
  EXPECT_FALSE(none.GetFirstChild(none));
  // The node is its own target here, which lets callers walk siblings with a single variable.
  EXPECT_TRUE(node.GetNextSibling(node));
  EXPECT_EQ(node.GetText(), L"1 < 2");
  Y_XMLDOMNode text;
  node.GetFirstChild(text);
  EXPECT_EQ(text.GetNodeValue(), L"1 < 2");  // text and CDATA as one
  EXPECT_TRUE(text.GetNextSibling(text) && text.IsNULL());
  EXPECT_TRUE(node.GetNextSibling(node) && node.IsNULL());

  Y_XMLDOMNodeList list;
  EXPECT_TRUE(d.root.GetChildNodes(list));
  // Provis and p count; the blanks around them do not.
  EXPECT_EQ(list.GetLength(), 2);
  Y_XMLDOMNamedNodeMap attributes;
  EXPECT_TRUE(d.root.GetAttributes(attributes));
  EXPECT_TRUE(attributes.GetNamedItem(L"a", node));
  EXPECT_EQ(node.GetNodeValue(), L"&");
  EXPECT_TRUE(attributes.GetNamedItem(L"b", node) && node.IsNULL());

  EXPECT_TRUE(d.document.IsDocument());
  EXPECT_TRUE(d.document.ToXMLDomNode(d.document));
  // The declaration is not handed out as a child, so the comment behind it comes first.
  EXPECT_TRUE(d.document.GetFirstChild(node) && node.IsComment());
  Document blank("<span> </span>");
  // An element that holds nothing but blanks has no child to walk to, yet its text is kept.
  EXPECT_FALSE(blank.root.HasChilds());
  EXPECT_EQ(blank.root.GetText(), L" ");
}

TEST(YXMLDOMTest, ReadsEveryEncodingPlainAndPacked) {
  // Puts the little-endian byte order mark in front and a zero byte behind each character, which
  // is right for ASCII only. That is why its case writes ä and € as character references.
  const auto utf16 = [](std::string_view text) {
    std::string bytes = "\xFF\xFE";
    for (char c : text) bytes += {c, '\0'};
    return bytes;
  };
  // Each case has to give "ä€", whatever its declaration claims. ä is C3 A4 in UTF-8 and E4 in
  // Windows-1252, € is E2 82 AC and 80. So E4 80 under a declared UTF-8 is still read as
  // Windows-1252, because these bytes are not valid UTF-8.
  const std::string cases[] = {
      "<a>\xC3\xA4\xE2\x82\xAC</a>",
      "\xEF\xBB\xBF<a>\xC3\xA4\xE2\x82\xAC</a>",
      "<?xml version=\"1.0\" encoding=\"Windows-1252\"?><a>\xE4\x80</a>",
      "<a cut=\"\xC3\">\xC3\xA4\xE2\x82\xAC</a>",  // by a program that counts bytes
      "<?xml version=\"1.0\" encoding=\"ISO-8859-1\"?><a>\xE4&#8364;</a>",
      "<a>\xE4\x80</a>",
      "<?xml version=\"1.0\" encoding=\"UTF-8\"?><a>\xE4\x80</a>",
      "<?xml version=\"1.0\" encoding=\"ISO-8859-15\"?><a>\xE4\xA4</a>",
      "<?xml version=\"1.0\" encoding=\"ISO-8859-15\"?><a>\xE4\x80</a>",  // a text that was saved as Windows-1252
      "<?xml version='1.0' encoding='IBM850'?><a>\x84&#8364;</a>",
      "<?xml version=\"1.0\" encoding=\"utf-16\"?><a>\xC3\xA4\xE2\x82\xAC</a>",  // texts that were saved as UTF-8
      "<?xml version=\"1.0\" encoding=\"Windows-1250\"?><a>\xC3\xA4\xE2\x82\xAC</a>",
      utf16("<a>&#228;&#8364;</a>"),
  };
  const TempFolder folder;
  // Each call overwrites the same a.xml.gz, so a packed file must be loaded before the next one is
  // made.
  const auto pack = [&](const std::string& bytes) {
    const gzFile packed = gzopen((folder.Path() / "a.xml.gz").c_str(), "wb1");
    gzwrite(packed, bytes.data(), unsigned(bytes.size()));
    gzclose(packed);
    return folder.File("a.xml.gz");
  };
  for (const std::string& bytes : cases) {
    for (const Y_FileName& file : {folder.Write("a.xml", bytes), pack(bytes)}) {
      Y_XMLDOMDocument document;
      Y_XMLDOMNode root;
      Y_Error error;
      ASSERT_TRUE(document.Load(file, error)) << error.ToString().ToUtf8();
      document.GetFirstChild(root);
      EXPECT_EQ(root.GetText(), L"ä€") << bytes;
    }
  }
  // The last case's packed file is still in the folder. A gzip file ends with 8 bytes of checksum
  // and length, so taking 9 off cuts into the packed data as well.
  std::string cut = folder.Read("a.xml.gz");
  cut.resize(cut.size() - 9);
  Y_XMLDOMDocument document;
  Y_Error error;
  EXPECT_FALSE(document.Load(folder.Write("cut.gz", cut), error));
  EXPECT_FALSE(document.Load(folder.File("missing.xml"), error));
  EXPECT_FALSE(document.Load(pack("<a>" + std::string(70'000'000, 'x') + "</a>"), error));  // 300 kB that fill memory
  // One entry for each of the three failures: cut, missing and too large.
  EXPECT_EQ(error.ErrorItemListe().size(), 3u);
}

TEST(YXMLDOMTest, ExpandsNoEntityAndOpensNoOtherFile) {
  const TempFolder folder;
  folder.Write("secret.txt", "geheim");
  // The file exists and can be read, so its word would show up in the text if the entity were
  // followed. The entity y needs no file and tests expansion alone.
  Document d("<!DOCTYPE a [<!ENTITY x SYSTEM \"" + (folder.Path() / "secret.txt").string() +
             "\"><!ENTITY y \"yyyy\">]><a>&x;&y;</a>");
  ASSERT_TRUE(d.isRead);
  // The references stay in the text as they were written, and the document still counts as read.
  EXPECT_EQ(d.root.GetText(), L"&x;&y;");
}

TEST(YXMLDOMTest, WritesWhatWasBuilt) {
  Document part("<p>x</p>");
  Y_XMLDOMDocument document;
  Y_XMLDOMNode node;
  Y_Error error;
  const TempFolder folder;
  // The target has content beforehand, so a save that emptied it before failing would be noticed.
  const Y_FileName file = folder.Write("out.xml", "old");
  EXPECT_FALSE(document.Save(file, error));  // nothing in it: the old file stays
  ASSERT_TRUE(document.CreateInstance(error));
  // An instance without any node is refused just like no instance at all.
  EXPECT_FALSE(document.Save(file, error));
  EXPECT_EQ(folder.Read("out.xml"), "old");

  ASSERT_TRUE(document.CreateProcessingInstruction(L"xml", L"version=\"1.0\" encoding=\"UTF-8\"", node));
  EXPECT_TRUE(document.AppendChild(node));
  // Data with "?>" in it would end the instruction early and let the rest through as markup.
  EXPECT_FALSE(document.CreateProcessingInstruction(L"xml", L"?><evil/><?x", node));
  Y_XMLDOMElement root = document.AddElement(L"g:GAEB");
  root.SetAttribute(L"xmlns:g", L"a\"<b");
  // Characters that a name may not have become underscores: the leading 2, the blank and the >
  // give "__Namen_". In the text the control character, which XML 1.0 does not allow, is dropped
  // and the others are escaped.
  root.AddElement(L"2 Namen>").SetText(L"<&\x01>");
  // The element comes from another document and arrives with its content.
  EXPECT_TRUE(root.AppendChild(part.root));
  ASSERT_TRUE(document.Save(file, error)) << error.ToString().ToUtf8();
  EXPECT_EQ(folder.Read("out.xml"),
            "<?xml version=\"1.0\" encoding=\"UTF-8\"?><g:GAEB xmlns:g=\"a&quot;&lt;b\">"
            "<__Namen_>&lt;&amp;&gt;</__Namen_><p>x</p></g:GAEB>");
  // Just out.xml is left in the folder, with no temporary file beside it.
  EXPECT_EQ(std::distance(std::filesystem::directory_iterator(folder.Path()), {}), 1);
}

TEST(YUnicodeTextFileTest, ReadsWhatSpreadsheetsAndEditorsWrite) {
  // The length is given because the text holds zero bytes, at the first of which a plain literal
  // would end. Five units of two bytes make 10.
  const std::string utf16("\xFF\xFE\xE4\0;\0\n\0b\0", 10);
  const TempFolder folder;
  for (const std::string& bytes : {std::string("\xC3\xA4;\nb"), std::string("\xEF\xBB\xBF\xC3\xA4;\r\nb\r\n"),
                                   std::string("\xE4;\r\nb"), std::string("\xE4;\rb\r"), utf16}) {
    Y_UnicodeTextFile file;
    Y_LStringW line;
    Y_Error error;
    ASSERT_TRUE(file.Open(folder.Write("a.csv", bytes), Y_UnicodeTextFile::Read, error));
    // ToBof runs behind each pass, so the second one shows that rewinding finds the same first
    // line again, with no byte order mark in it.
    for (int pass = 0; pass < 2; ++pass, file.ToBof()) {
      EXPECT_TRUE(file.ReadLine(line) && line == L"ä;") << bytes;
      EXPECT_TRUE(file.ReadLine(line) && line == L"b");
      // A line end behind the last line opens no further, empty line.
      EXPECT_FALSE(file.ReadLine(line));
    }
  }
}

TEST(YUnicodeTextFileTest, ReplacesTheFileAtClose) {
  const TempFolder folder;
  const Y_FileName target = folder.Write("a.csv", "old");
  Y_UnicodeTextFile file;
  Y_Error error;
  EXPECT_FALSE(file.WriteLine(L"x"));
  // The temporary object is destroyed without Close, which must leave the target as it was.
  EXPECT_TRUE(Y_UnicodeTextFile().Open(target, Y_UnicodeTextFile::Write, error));  // and given up
  EXPECT_EQ(folder.Read("a.csv"), "old");
  ASSERT_TRUE(file.Open(target, Y_UnicodeTextFile::Write, error));
  EXPECT_TRUE(file.WriteLine(L"ä;1"));
  // What was written does not reach the target before Close.
  EXPECT_EQ(folder.Read("a.csv"), "old");
  EXPECT_TRUE(file.Close());
  // The file begins with the UTF-8 byte order mark, and WriteLine ends the line with CR LF.
  EXPECT_EQ(folder.Read("a.csv"), "\xEF\xBB\xBF\xC3\xA4;1\r\n");
  // The folder does not exist, and this shows at Open already, not only at Close after the lines
  // were written.
  EXPECT_FALSE(file.Open(folder.File("none/a.csv"), Y_UnicodeTextFile::Write, error));
  EXPECT_FALSE(error.IsEmpty());
}
