// Formats and cells
#include "lumo/reports/YLumoReportVisitor.h"

#include "lumo/boq/ILvTabEntry.h"
#include "lumo/boq/YLvTab.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/positionprice/YPositionsPreis.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/process/YIntakt.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/production/YPosTabEntryZeit.h"
#include "platform/appfw/YPictureHolder.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YSettings.h"
#include "platform/appfw/YSubItem.h"
#include "platform/core/YBase64.h"
#include "platform/screen/IRTFStream.h"
#include "platform/screen/YPicture.h"
#include "platform/screen/YResource.h"
#include "platform/trade/YDatenExportHelper.h"
#include "platform/trade/YEinheitenUmrechner.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YPictureSettings.h"
#include "platform/trade/YPreis.h"
#include "platform/trade/YProzent.h"

namespace {
using enum Y_ReportEntry::AT_Format;
using enum Y_ReportEntry::AT_Align;

// Some sources hand out the company's currency by reference and others by pointer. The two
// overloads let InitFrom treat both alike; only the pointer form can yield null.
const Y_Waehrung* Zeiger(const Y_Waehrung& waehrung) { return &waehrung; }
const Y_Waehrung* Zeiger(const Y_Waehrung* waehrung) { return waehrung; }

// With negativ set, "betrag" becomes "betrag_neg". The suffix is put behind whatever class comes
// in, so a style sheet needs a rule for the combined name.
Y_LStringW Markiert(const Y_LStringW& css, bool negativ) { return negativ ? css + L"_neg" : css; }
}  // namespace

// WritePicture draws with these settings at 40 mm. They start from the options of the data export
// and change only the stretch mode, which is set before the options are handed over.
Y_PictureSettings Y_LumoReportVisitor::GetSkizzenSettings(int millimeter) {
  Y_PictureSettings settings;
  settings.SetSize(Y_GUIUnitConverter::GetSquare(millimeter));
  Y_DrawOptions options = Y_DatenExportHelper::GetPictureDrawOptions();
  options.SetStretchMode(3);  // in the numbers of the modules that draw
  settings.SetDrawOptions(options);
  return settings;
}

// All Init overloads end here. The source only needs the three company getters, so documents, both
// kinds of table and processes share one path.
template <class Quelle>
bool Y_LumoReportVisitor::InitFrom(const Quelle* quelle) {
  if (!quelle) return false;
  const Y_Waehrung* waehrung = Zeiger(quelle->GetMandantenWaehrung());
  // A missing currency does not stop the set-up: the formats are still loaded, and only the result
  // at the end turns false.
  InitWaehrung(waehrung);
  if (!InitFormatServer(quelle->GetMandantenRegschema(), quelle->GetMandantenIsoSprachCode()))
    return YFail(GetError(), L"ERR_BELEG_REGSCHEMA_MANDANT");
  return waehrung;
}

// The order counts: InitFrom refuses a null document before the second check dereferences it.
bool Y_LumoReportVisitor::Init(const IBeleg* beleg) {
  return InitFrom(beleg) && YIsIntakt(*beleg, GetError());  // else amounts that could not be read are 0.00
}
// An entry outside a table passes null on, which InitFrom refuses. Unlike the document's overload,
// this one does not ask whether everything could be read.
bool Y_LumoReportVisitor::Init(const IPosTabEntry* entry) { return entry && InitFrom(entry->GetPosTab()); }
bool Y_LumoReportVisitor::Init(const ILvTabEntry* entry) { return entry && InitFrom(entry->GetLvTab()); }
bool Y_LumoReportVisitor::Init(const Y_VkVorgang* vorgang) { return InitFrom(vorgang); }

// Asked once, when m_hideEkPreise is initialised. A right that changes later has no effect on an
// existing visitor.
bool Y_LumoReportVisitor::MaySeeEkPreise() {
  return YGetSettings().GetAccessManager().GetAccess(L"lumo", L"SHOW_EK_MATPREISE");
}

Y_LStringW Y_LumoReportVisitor::GetEkPreisAsString(Y_Currency betrag) const {
  return m_hideEkPreise ? GetValueFormattedAsHiddenPreis() : GetValueFormattedAsPreis(betrag);
}

Y_LStringW Y_LumoReportVisitor::GetKalkSatzAsString(double satz) const {
  // A surcharge rate gives the cost away as surely as the amount does: 150.00 at 25 % leads back
  // to 120.00. So it gets the same placeholder.
  return m_hideEkPreise ? GetValueFormattedAsHiddenPreis() : GetValueFormattedAsProzent(satz, 2);
}

bool Y_LumoReportVisitor::GetKalkSchema(const IBeleg* beleg, const Y_ID& kid, Y_KalkSchema& schema) {
  // The process is required even if the id turns out to mean the document or the master data.
  if (!beleg || !beleg->GetVorgang()) return false;
  // The two fixed ids are compared first, and only an id that is neither is looked up in the
  // master data. The schema is assigned solely in the branch that matches.
  if (kid == Y_VkVorgang::GetKennungVorgangKalkSchema()) schema = beleg->GetVorgang()->GetKalkulationsSchema();
  else if (kid == Y_VkVorgang::GetKennungBelegKalkSchema()) schema = beleg->GetKalkulationsSchema();
  else if (const auto* satz = YGetKalkSchemaServer().GetEntry(kid)) schema = satz->GetWert();
  else return false;
  return true;
}

// The owner of the table is passed on as the document; if there is none, the other overload
// answers false.
bool Y_LumoReportVisitor::GetKalkSchema(const IPosTabEntry* entry, const Y_ID& kid, Y_KalkSchema& schema) {
  return entry && entry->GetPosTab() && GetKalkSchema(entry->GetPosTab()->GetOwner(), kid, schema);
}

// The editor is passed through whether or not it exists. A null one adds an error that identifies
// the entry, so callers have to test the result but need not report it again.
template <class Editor>
Editor Y_LumoReportVisitor::Require(Editor editor, const IPosTabEntry& entry, Text errorKey) {
  if (!editor) GetError().AddTailErrKey(errorKey, {Y_LumoHelper::GetPosTabEntryIdentification(&entry)});
  return editor;
}

std::unique_ptr<Y_PosTabEntryPreis> Y_LumoReportVisitor::CreatePreis(IPosTabEntry& entry, int level) {
  return Require(entry.CreatePreisBearbeiter(m_ansicht, level), entry, L"ERF_ERR_PREISBEARBEITER_CREATION_FAILED");
}

// Fails with the same error key as CreatePreis, so the message does not tell the two editors
// apart.
std::unique_ptr<Y_PositionsPreis> Y_LumoReportVisitor::CreatePositionsPreis(IPositionEntry& position, int level) {
  return Require(Y_PositionsPreis::CreateOhneOptionen(position, m_ansicht, level), position,
                 L"ERF_ERR_PREISBEARBEITER_CREATION_FAILED");
}

// Times depend on neither view nor level, so the editor is created without them.
std::unique_ptr<Y_PosTabEntryZeit> Y_LumoReportVisitor::CreateZeit(IPosTabEntry& entry) {
  return Require(entry.CreateZeitenBearbeiter(), entry, L"ERF_ERR_ZEITENBEARBEITER_CREATION_FAILED");
}

// ---- Collecting cells

template <class Wert>
bool Y_LumoReportVisitor::AddCell(Text key, Text css, const Wert& wert, Text text, bool empty,
                                  Y_ReportEntry::AT_Align align, Item* parent) {
  // The common end of the overloads for plain values; nested items and pictures build their cells
  // themselves. Callers may pass a null parent and get false.
  if (!parent) return false;
  Item& cell = parent->AddNew<Item>(key);
  // The value is kept even if the cell is to look empty. An amount of 0.00 with empty set leaves
  // "orivalue" at zero and "value" without text.
  cell.AddItem(s_oriValue, wert);
  if (!std::same_as<Wert, X_Blob>) cell.AddItem(s_empty, empty);  // only a rich text is without it
  cell.AddItem(s_value, empty ? Y_LStringW() : text);
  cell.AddItem(s_css, css);
  // Stored as a number, which WriteInCell casts back to the alignment.
  return cell.AddItem(s_align, int(align));
}

bool Y_LumoReportVisitor::ReportValueToExchangeItem(Text key, Text css, Text text, bool empty, Item* parent) const {
  return AddCell(key, css, text, text, empty, Left, parent);
}

// "RTF" is only a marker. The content sits in "orivalue" and needs WriteRTFValueToReport;
// WriteRowValueToReport would print the marker itself.
bool Y_LumoReportVisitor::ReportValueToExchangeItem(Text key, Text css, const Y_ArchiveRef& rtf, Item* parent) const {
  return AddCell(key, css, X_Blob(rtf), L"RTF", false, Left, parent);
}

// With mark, -5.00 in class "summe" gets "summe_neg", while zero keeps "summe". The sign is judged
// even if the cell is shown empty.
bool Y_LumoReportVisitor::ReportValueToExchangeItem(Text key, Text css, Y_Currency betrag, bool empty, Item* parent,
                                                    bool mark) const {
  return AddCell(key, Markiert(css, mark && betrag < Y_Currency()), betrag, GetValueFormattedAsPreis(betrag), empty,
                 Right, parent);
}

bool Y_LumoReportVisitor::ReportValueToExchangeItem(Text key, Text css, const Y_Preis& preis, bool empty, Item* parent,
                                                    bool mark) const {
  return ReportValueToExchangeItem(key, css, preis.GetValue(), empty, parent, mark);
}

// The decimals shape the text only; "orivalue" keeps the full number.
bool Y_LumoReportVisitor::ReportValueToExchangeItem(Text key, Text css, const Y_Prozent& satz, bool empty, Item* parent,
                                                    int decimals, bool mark) const {
  const double wert = satz.GetValue();
  return AddCell(key, Markiert(css, mark && wert < 0), wert, GetValueFormattedAsProzent(wert, decimals), empty, Right,
                 parent);
}

// The unit goes into the text alone. Whoever reads "orivalue" gets the bare number and has to know
// the unit.
bool Y_LumoReportVisitor::ReportValueToExchangeItem(Text key, Text css, const Y_Menge& menge, bool empty,
                                                    Item* parent) const {
  return AddCell(key, css, menge.GetValue(), GetValueFormattedAsEinheit(menge.GetValue(), menge.GetEinheit()), empty,
                 Right, parent);
}

// Goes through a quantity in pieces, so the text carries the unit and "orivalue" is what the
// quantity returns, not the int.
bool Y_LumoReportVisitor::ReportValueToExchangeItem(Text key, Text css, int stueck, bool empty, Item* parent) const {
  return ReportValueToExchangeItem(key, css, Y_Menge(stueck, GetEinheit(Y_EinheitId::Stueck)), empty, parent);
}

bool Y_LumoReportVisitor::ReportValueToExchangeItem(Text key, Text css, double zahl, int decimals, bool empty,
                                                    Item* parent) const {
  return AddCell(key, css, zahl, GetValueFormattedAsMenge(zahl, decimals), empty, Right, parent);
}

// A false shows no text but still differs from an empty cell: "orivalue" is false and "empty"
// stays as the caller gave it.
bool Y_LumoReportVisitor::ReportValueToExchangeItem(Text key, Text css, bool ja, bool empty, Item* parent) const {
  return AddCell(key, css, ja, ja ? YTextOf(L"YES") : Y_LStringW(), empty, Right, parent);
}

bool Y_LumoReportVisitor::ReportValueToExchangeItem(Text key, Text css, std::unique_ptr<Y_ExchangeItem> nested,
                                                    bool empty, Item* parent) const {
  // Both are tested before the cell is added, so a missing content leaves no half-filled cell in
  // the row.
  if (!parent || !nested) return false;
  Item& cell = parent->AddNew<Item>(key);
  cell.AddItem(s_value, L"ADD");  // for who writes rows himself: the content is an item
  cell.AddItem(s_css, css);
  cell.AddItem(s_align, int(Left));
  cell.AddItem(s_empty, empty);
  // Readers find the content by this name, so the item loses the one it had. This must come before
  // the move, after which the pointer is null.
  nested->SetName(s_oriValue);
  return cell.AddItem(std::move(nested));
}

bool Y_LumoReportVisitor::ReportValueToExchangeItem(Text key, Text css, const Y_PictureHolder& picture,
                                                    Item* parent) const {
  if (!parent) return false;
  Item& cell = parent->AddNew<Item>(key);
  cell.AddItem(s_value, L"PIC");
  // Taken from the picture itself. WritePICValueToReport uses it to skip reading "orivalue".
  cell.AddItem(s_empty, picture.IsEmpty());
  cell.AddItem(s_css, css);
  cell.AddItem(s_align, int(Left));
  return YAddObject(cell, s_oriValue, picture);
}

// The true amount is not even a parameter: "orivalue" becomes zero, so the row does not betray it
// either. Adding up such cells therefore gives no real sum.
void Y_LumoReportVisitor::VerborgenToExchangeItem(Text key, Text css, bool empty, Item& parent) const {
  AddCell(key, css, Y_Currency(), GetValueFormattedAsHiddenPreis(), empty, Right, &parent);
}

// ---- Writing cells

void Y_LumoReportVisitor::BeginTable(Y_Report& report, const std::vector<Spalte>& spalten, Text headCss,
                                     Text css) const {
  // Only the keys are translated; class and attribute go into the head as they are.
  std::vector<Y_ReportTableHeadDef> head;
  for (const Spalte& spalte : spalten) head.push_back({YTextOf(spalte.Key), spalte.Css, spalte.Attribute});
  // The table is opened but not closed here. The rows follow, and the caller ends it.
  report.AddFormat(Table, true).SetCSSClassID(css);
  WriteTabHeaderToReport(report, headCss, head);
}

// Opens and closes its own row, unlike the cell writers, so it belongs between rows and not into
// an open one.
bool Y_LumoReportVisitor::WriteEmptyTableRowToReport(Y_Report& report, int cells) {
  report.AddFormat(Row, true);
  for (int cell = 0; cell < cells; ++cell) WriteCell(report, {});
  report.AddFormat(Row, false);
  return true;
}

bool Y_LumoReportVisitor::WriteInCell(Y_Report& report, const Item* cell, const std::function<bool()>& content) {
  Y_LStringW css;
  int align = 0;
  // Class and alignment are read before anything is written. An item without them leaves the
  // report untouched, with no cell left open.
  if (!cell || !YReadValue(*cell, s_css, css) || !YReadValue(*cell, s_align, align)) return false;
  report.AddAlignedFormat(Cell, Y_ReportEntry::AT_Align(align), true).SetCSSClassID(css);
  // The result is held back so that the cell is closed even if the content fails; otherwise the
  // following cells would land inside it.
  const bool ok = content();
  report.AddFormat(Cell, false);
  return ok;
}

// The text is read before WriteInCell starts, so a cell without "value" writes nothing at all.
bool Y_LumoReportVisitor::WriteRowValueToReport(Y_Report& report, const Item* cell) {
  Y_LStringW text;
  return cell && YReadValue(*cell, s_value, text) && WriteInCell(report, cell, [&] {
           report.AddString(text);
           return true;
         });
}

bool Y_LumoReportVisitor::WriteRTFValueToReport(Y_Report& report, const Item* cell) {
  return WriteInCell(report, cell, [&] {
    // The lambda may dereference the cell because WriteInCell calls it only after its own test for
    // null.
    const Y_ExchangeValue* wert = cell->GetItemValue(s_oriValue);
    const Y_ArchiveRef rtf = wert ? wert->GetBlobValue().ToKArchiveSC() : Y_ArchiveRef();
    // No rich text is not an error: the cell stays empty and counts as written.
    if (!rtf) return true;
    Y_Archive quelle(*rtf);
    IRTFStream text;
    Y_Error error;
    const bool geladen = text.LoadFromArchive(quelle, error);
    // Written only after it was loaded completely, so no partial text reaches the report. A
    // failure is added to the errors the visitor has collected.
    if (geladen) text.ToReport(report);
    else GetError().AddTailError(error);
    return geladen;
  });
}

bool Y_LumoReportVisitor::WritePICValueToReport(Y_Report& report, const Item* cell) {
  bool empty = false;
  // "empty" is required here. A rich text cell does not have it and is refused before a cell is
  // opened.
  return cell && YReadValue(*cell, s_empty, empty) && WriteInCell(report, cell, [&] {
           Y_PictureHolder picture;
           // "orivalue" is read only if the cell claims to hold a picture; failing then is an
           // error, whereas an empty cell succeeds.
           if (!empty && !picture.FromExchangeItem(cell->GetItem(s_oriValue)))
             return YFail(GetError(), L"STD_ERROR", {L"Pictureholder - FromExchangeItem failed"});
           if (picture.IsEmpty()) return true;
           report.AddNewLine();
           // The result waits until the closing line breaks are written, so the layout is the same
           // after a failure.
           const bool ok = WritePicture(report, picture);
           report.AddNewLine();
           report.AddNewLine();
           return ok;
         });
}

bool Y_LumoReportVisitor::WritePicture(Y_Report& report, const Y_PictureHolder& holder) {
  Y_Error error;
  const auto picture = holder.GetPicture(error.MitSammelModus());  // its source is the host's, and may report by itself
  if (!picture) {
    // Two entries: first the general one, then the cause collected while loading.
    GetError().AddTailErrKey(L"STD_ERROR", {L"Pictureholder - LoadPicture failed"});
    return YFail(GetError(), error);
  }
  // A drawing is always rendered, other pictures only if m_embedPictures is set. The remaining
  // ones go in below with their own bytes and without the 40 mm limit.
  if (m_embedPictures || picture->IsDrawing()) return WriteDrawingToReport(report, holder, GetSkizzenSettings(40));
  Y_Archive datei;
  if (!picture->StoreToArchiveRaw(datei, GetError())) return false;
  // The bytes stand in the page itself as Base64, so it needs no file beside it. The extension
  // tells what kind of picture they are.
  report.AddEmbeddedImage(Y_LStringW::FromUtf8(YToBase64({datei.pBuffer(), std::size_t(datei.Bufsize())})),
                          picture->GetExtension());
  return true;
}

// Loaded at the first request and then served from the map: a symbol in 200 rows is read once. A
// failed load leaves its empty entry behind, so it is neither tried nor reported again. The
// reference stays valid as the map grows, since an unordered_map does not move its elements.
const Y_LStringW& Y_LumoReportVisitor::GetEmbeddedPicture(Text name) {
  const auto [bild, neu] = m_bilder.try_emplace(name);
  if (neu) StoreResourcePictureEmbeddedForReport(name, bild->second, GetError());
  return bild->second;
}

bool Y_LumoReportVisitor::WriteResourcePICValueToReport(Y_Report& report, const Item* cell) {
  Y_LStringW key, css;
  // The alignment is not read, as these cells are always centred.
  if (!cell || !YReadValue(*cell, s_value, key) || !YReadValue(*cell, s_css, css)) return false;
  Y_FileName datei;
  // Only one of the two sources is used: a stored file without m_embedPictures, otherwise data
  // from the map. The other stays empty, which the choice below relies on.
  const bool ok = m_embedPictures || StoreResourcePictureForReport(key, datei, GetError());
  const Y_LStringW daten = m_embedPictures ? GetEmbeddedPicture(key) : Y_LStringW();
  // The cell is written even if there is no picture, so that the row keeps its number of columns.
  report.AddAlignedFormat(Cell, Center, true).SetCSSClassID(css);
  if (!daten.IsEmpty()) report.AddEmbeddedImage(daten, L".jpg");
  else if (!datei.IsEmpty()) report.AddImage(datei, true);
  report.AddFormat(Cell, false);
  return ok;
}

bool Y_LumoReportVisitor::WriteHint(Y_Report* report, Text key) {
  if (!report) return false;
  report->AddLine();
  report->AddElement(Emphasis, YTextOf(key));
  report->AddLine();
  return true;
}
