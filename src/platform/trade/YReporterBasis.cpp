#include "platform/trade/YReporterBasis.h"

#include "platform/appfw/YPictureHolder.h"
#include "platform/core/YArchive.h"
#include "platform/core/YBase64.h"
#include "platform/core/YMakeString.h"
#include "platform/core/YReport.h"
#include "platform/screen/YResource.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YPictureSettings.h"

namespace {
constexpr int s_prozentStellen = 2;

bool ToBase64(const Y_Pixmap& pixmap, Y_LStringW& base64, Y_Error& error) {
  Y_Archive jpeg;
  if (!pixmap.StoreToArchiveRawAs(jpeg, L".jpg", error)) return false;
  const auto bytes = std::span(jpeg.pBuffer(), std::size_t(jpeg.Bufsize()));
  base64 = Y_LStringW::FromUtf8(YToBase64(bytes));
  return true;
}
Y_FileName GetPictureFile(const Y_LStringW& key) {  // of "LUMOINFO_UE.BMP" as well
  const std::wstring_view name = key;
  return YGetResource()->GetPictureFile(Y_LStringW(name.substr(0, name.rfind(L'.'))));
}
}  // namespace

void Y_ReporterBasis::InitWaehrung(const Y_Waehrung* waehrung) {
  m_waehrung = waehrung ? std::optional(*waehrung) : std::nullopt;
}
bool Y_ReporterBasis::InitFormatServer(const IRegionalschema* region, const Y_LStringW& isoSprache) {
  if (!region || isoSprache.IsEmpty()) return false;
  m_format = Y_FormatContext(region, isoSprache);
  return true;
}

Y_LStringW Y_ReporterBasis::GetValueFormattedAsPreis(const Y_Currency& betrag, bool ohneSymbol) const {
  Y_CurrencyFormat format = CreateCurrencyFormat();
  if (ohneSymbol) format.SetSymbol({});
  return format.ToString(betrag);
}
Y_LStringW Y_ReporterBasis::GetValueFormattedAsEinheit(double wert, const IEinheit* einheit) const {
  return m_format.GetValueFormattedAsEinheit(wert, einheit);
}
Y_LStringW Y_ReporterBasis::GetValueFormattedAsProzent(double satz, int nkStellen) const {
  return m_format.GetValueFormattedAsProzent(satz, nkStellen);
}
Y_LStringW Y_ReporterBasis::GetValueFormattedAsMenge(double wert, int nkStellen) const {
  return m_format.GetValueFormattedAsMenge(wert, nkStellen);
}

Y_LStringW Y_ReporterBasis::GetEvaluatedString(const Y_LStringW& key, const Y_LStringW& wert1,
                                               const Y_LStringW& wert2) const {
  return YTextOf(key, {wert1, wert2});
}
Y_LStringW Y_ReporterBasis::GetEvaluatedCurrencyString(const Y_LStringW& key, const Y_Currency& betrag) const {
  return GetEvaluatedString(key, GetValueFormattedAsPreis(betrag));
}
Y_LStringW Y_ReporterBasis::GetEvaluatedPercentString(const Y_LStringW& key, double satz) const {
  return GetEvaluatedString(key, GetValueFormattedAsProzent(satz, s_prozentStellen));
}
Y_LStringW Y_ReporterBasis::GetEvaluatedEinheitenString(const Y_LStringW& key, double wert,
                                                        const IEinheit* einheit) const {
  return GetEvaluatedString(key, GetValueFormattedAsEinheit(wert, einheit));
}
const IEinheit* Y_ReporterBasis::GetEinheit(const Y_ID& id) const { return YGetEinheitenServer().GetEntry(id); }

void Y_ReporterBasis::WriteTabHeaderToReport(Y_Report& report, const Y_LStringW& cssClass,
                                             const std::vector<Y_ReportTableHeadDef>& head) const {
  report.AddFormat(Y_ReportEntry::HeadRow, true).SetCSSClassID(cssClass);
  for (const Y_ReportTableHeadDef& spalte : head) {
    Y_ReportEntry& zelle = report.AddFormat(Y_ReportEntry::HeadCell, true);
    zelle.SetCSSClassID(spalte.CSSClass);
    if (!spalte.Attribute.IsEmpty()) zelle.AddCSSAttribute(spalte.Attribute);
    report.AddString(spalte.Text);
    report.AddFormat(Y_ReportEntry::HeadCell, false);
  }
  report.AddFormat(Y_ReportEntry::HeadRow, false);
}

bool Y_ReporterBasis::WriteDrawingToReport(Y_Report& report, const Y_PictureHolder& bild,
                                           const Y_PictureSettings& settings) {
  if (bild.IsEmpty()) return true;
  const auto picture = bild.GetPicture(GetError());
  const auto pixmap =
      picture ? picture->ToPixmap(settings.GetSize(), settings.GetColours(), settings.GetDrawOptions(), GetError())
              : nullptr;
  Y_LStringW base64;
  if (!pixmap || !ToBase64(*pixmap, base64, GetError())) return false;
  report.AddEmbeddedImage(base64, L".jpg");
  return true;
}

bool Y_ReporterBasis::StoreResourcePictureForReport(const Y_LStringW& key, Y_FileName& file, Y_Error&) {
  file = GetPictureFile(key);
  return true;
}
bool Y_ReporterBasis::StoreResourcePictureEmbeddedForReport(const Y_LStringW& key, Y_LStringW& base64, Y_Error& error) {
  base64 = {};
  const Y_FileName file = GetPictureFile(key);
  if (file.IsEmpty()) return true;
  const auto picture = Y_Picture::CreateFromFile(file, error);
  const auto* const pixmap = dynamic_cast<const Y_Pixmap*>(picture.get());
  return pixmap && ToBase64(*pixmap, base64, error);
}

Y_LStringW Y_ReporterBasis::GetReportTimeStamp() const {
  const Y_DateTime jetzt = Y_DateTime::GetActualDateTime();
  return m_format.GetValueFormattedAsDate(jetzt.GetDate()) + L" " + m_format.GetValueFormattedAsTime(jetzt.GetTime());
}
Y_CurrencyFormat Y_ReporterBasis::CreateCurrencyFormat() const {
  return m_format.CreateCurrencyFormat(m_waehrung ? &*m_waehrung : nullptr);
}
