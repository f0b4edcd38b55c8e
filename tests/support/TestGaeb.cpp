/*
 * Puts together tender files from string pieces and takes them through import and export by way of
 * a temporary folder. The X83 functions nest: items go into List, that into Category, that into
 * Tender. Text is pasted in unescaped, so callers pass valid XML. TestGaeb writes the result to a
 * file, reads it into lv and, once prices are set, writes the bid and returns its text. Export,
 * Entry and LongText need a successful import before them.
 */
#include "support/TestGaeb.h"

#include "lumo/boq/YLeistungsVerzeichnisImportManager.h"
#include "lumo/gaeb/YGaebX84ExportManager.h"
#include "lumo/gaeb/YGaebX84ExportSettings.h"
#include "platform/screen/IRTFStream.h"

namespace X83 {
// Number "0010" without an id becomes ID='ID0010' RNoPart='0010'. Items with the same number in
// two categories would share that id, so give one of them its own.
static Xml Numbered(const std::string& tag, const std::string& number, const std::string& id, const Xml& content) {
  return "<" + tag + " ID='" + (id.empty() ? "ID" + number : id) + "' RNoPart='" + number + "'>" + content + "</" +
         tag + ">";
}

Xml Tender(const Xml& body, const Xml& boqInfo, const Xml& award) {
  return "<?xml version='1.0'?><GAEB><GAEBInfo><Version>3.2</Version><VersDate>2013-10</VersDate></GAEBInfo>"
         "<PrjInfo><NamePrj>P-7</NamePrj><LblPrj>Schule</LblPrj></PrjInfo><Award><DP>83</DP>" +
         award + "<BoQ ID='B'><BoQInfo><Name>Los 3</Name>" +
         (boqInfo.empty() ? Level("BoQLevel") + Level("Item") + Level("Index") : boqInfo) + "</BoQInfo><BoQBody>" +
         body + "</BoQBody></BoQ></Award></GAEB>";
}
Xml Level(const std::string& type) {
  return "<BoQBkdn><Type>" + type + "</Type><Length>4</Length><Num>Yes</Num></BoQBkdn>";
}
Xml Category(const std::string& number, const Xml& body, const std::string& id) {
  return Numbered("BoQCtgy", number, id,
                  "<LblTx>" + Paragraph("Titel " + number) + "</LblTx><BoQBody>" + body + "</BoQBody>");
}
Xml List(const Xml& entries) { return "<Itemlist>" + entries + "</Itemlist>"; }
Xml Item(const std::string& number, const Xml& content, const std::string& id) {
  return Numbered("Item", number, id, content);
}
Xml Markup(const std::string& number, const std::string& type, const Xml& content) {
  return Numbered("MarkupItem", number, {},
                  "<MarkupType>" + type + "</MarkupType>" + content + Description("Zuschlag"));
}
Xml Description(const std::string& shortText, const Xml& detail) {
  return "<Description><CompleteText><DetailTxt>" + detail + "</DetailTxt><OutlineText><OutlTxt><TextOutlTxt>" +
         Paragraph(shortText) + "</TextOutlTxt></OutlTxt></OutlineText></CompleteText></Description>";
}
Xml Paragraph(const std::string& text) { return "<p><span>" + text + "</span></p>"; }
Xml Gap(int label) {
  return "<TextComplement MarkLbl='" + std::to_string(label) +
         "' Kind='Bidder'><ComplCaption><span>Fabrikat</span></ComplCaption><ComplBody/></TextComplement>";
}
}  // namespace X83

bool TestGaeb::TryImport(const X83::Xml& tender) {
  settings.SetDatei(folder.Write("tender.x83", tender));
  settings.SetBelegNummer(Y_LStringW(L"LV-1"));
  Y_LeistungsVerzeichnisImportManager manager(vorgang, workSpace.get(), this);
  std::unique_ptr<IBeleg> beleg;
  const bool imported = manager.DoWork(beleg, settings);
  // Taken over after a success too, which replaces the error of an earlier attempt.
  failure = manager.GetError();
  Verlange(imported == bool(beleg), "a document exactly when the import succeeds");
  // The raw pointer is taken before beleg is moved away; the process holds the document from then
  // on. After a failed import lv is null.
  lv = dynamic_cast<Y_LeistungsVerzeichnis*>(beleg.get());
  if (imported) Verlange(vorgang->InsertBeleg(std::move(beleg), true), "inserting");
  return imported;
}

X83::Xml TestGaeb::Export() {
  Y_GaebX84ExportSettings target;
  target.SetDestDirectory(folder.Directory());
  Y_GaebX84ExportManager manager(workSpace.get(), this);
  // The sums are refreshed before writing, because SetPrice leaves them behind; if that fails, the
  // export does not run.
  const bool exported = lv->AktualisiereAlles() && manager.DoWork(lv, target);
  Verlange(exported, "export: " + manager.GetError().ToString().ToUtf8());
  // The file is looked up under the document number that TryImport sets, so the two must change
  // together.
  return folder.Read("LV-1.X84");
}

ILvTabEntry& TestGaeb::Entry(const Y_LStringW& number) const {
  // A number or an id will do; the first entry in table order that fits either is returned.
  for (ILvTabEntry* const entry : Table())
    if (entry->GetLvNbr().ToString() == number || entry->GetGaebId() == number) return *entry;
  throw std::runtime_error("no entry " + number.ToUtf8());
}

std::string TestGaeb::LongText(const Y_LStringW& number) const {
  IRTFStream text;
  Verlange(Entry(number).GetLangText(text), "long text");
  return text.GetText(L"|").ToUtf8();
}

void TestGaeb::SetPrice(ILvTabEntry& item, double price) {
  Y_LvTabEntryPreis& preis = item.GetArtikelPreis();
  bool changed = false;
  if (!preis.IsSplit()) Verlange(preis.ChangeArtikelPreisTo(Mandant, Betrag(price), changed), "price");
  // Each share gets the full price: with two shares and a price of 10, both become 10. A count of
  // 0 ends the loop at once.
  for (int i = 0; i < preis.GetAnzEpSplit().GetValue(); ++i)
    Verlange(preis.ChangePreisAnteilTo(Mandant, Betrag(price), i, changed), "share of a price");
}
