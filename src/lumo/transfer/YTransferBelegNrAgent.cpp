#include "lumo/transfer/YTransferBelegNrAgent.h"

#include "lumo/process/YVkVorgang.h"
#include "platform/screen/YResource.h"

namespace {
constexpr Y_LStringW s_eingehend = L"LUMO_IN_TRANSFERBELEGNR_PATTERN",
                     s_ausgehend = L"LUMO_OUT_TRANSFERBELEGNR_PATTERN";

Y_LStringW Nummer(const Y_LStringW& muster, const Y_VkVorgang& vorgang, const Y_LStringW& laufNr) {
  return YTextOf(muster, {vorgang.GetVorgangsNummer(), laufNr});
}
}  // namespace

bool Y_TransferBelegNrAgent::CreateInTransferBelegNr(Y_VkVorgang* vorgang, Y_LStringW& nummer) {
  int laufNr = 0;
  if (!GetNewInLaufNr(vorgang, laufNr)) return false;
  nummer = Nummer(s_eingehend, *vorgang, MakeString(laufNr));
  return true;
}

bool Y_TransferBelegNrAgent::CreateOutTransferBelegNr(Y_VkVorgang* vorgang, Y_LStringW& nummer) {
  int laufNr = 0;
  if (!GetNewOutLaufNr(vorgang, laufNr)) return false;
  nummer = Nummer(s_ausgehend, *vorgang, MakeString(laufNr));
  return true;
}

// Numbers of another form were typed, or drawn while the process had another number: none that is drawn now can be
// equal to them, so they count as 0. But what an incoming one has behind an underscore must be a number: else the next
// one is refused until the clerk renames it.
bool Y_TransferBelegNrAgent::GetNewInLaufNr(Y_VkVorgang* vorgang, int& laufNr) {
  const auto hinterDemStrich = [](std::wstring_view nummer) {
    const std::size_t strich = nummer.rfind(L'_');
    return strich == nummer.npos ? Y_LStringW(L"0") : Y_LStringW(nummer.substr(strich + 1));
  };
  return vorgang && FindFreeLaufNr(*vorgang, &Y_AtVKBelegArt::IsValidInTransferBeleg, hinterDemStrich, laufNr);
}

bool Y_TransferBelegNrAgent::GetNewOutLaufNr(Y_VkVorgang* vorgang, int& laufNr) {
  if (!vorgang) return false;
  const Y_LStringW muster = Nummer(s_ausgehend, *vorgang, L"\n");  // which marks the place of the running number
  const std::wstring_view text = muster, davor = text.substr(0, text.find(L'\n'));
  const std::wstring_view danach = text.substr(std::min(davor.size() + 1, text.size()));
  const auto ohneDasMuster = [&](std::wstring_view nummer) {
    const std::size_t fest = davor.size() + danach.size();
    const bool passt = nummer.size() >= fest && nummer.starts_with(davor) && nummer.ends_with(danach);
    return passt ? Y_LStringW(nummer.substr(davor.size(), nummer.size() - fest)) : Y_LStringW(L"0");
  };
  return FindFreeLaufNr(*vorgang, &Y_AtVKBelegArt::IsValidOutTransferBeleg, ohneDasMuster, laufNr);
}

bool Y_TransferBelegNrAgent::FindFreeLaufNr(const Y_VkVorgang& vorgang, bool (Y_AtVKBelegArt::*richtung)() const,
                                            const std::function<Y_LStringW(std::wstring_view)>& laufNrVon,
                                            int& laufNr) {
  std::set<std::int64_t> vergeben;
  for (const Y_Ref1To1Beleg* beleg : vorgang.GetConstStatusIterator()) {
    if (!(beleg->GetBelegArt().*richtung)()) continue;
    std::int64_t nummer = 0;
    if (!laufNrVon(beleg->GetBelegNummer()).ToInt64(nummer))
      return YFail(m_error, L"ERF_ERR_TRANSFERBELEGNUMMER_VALID_KEY", {beleg->GetBelegNummer()});
    vergeben.insert(nummer);
  }
  for (laufNr = 1; vergeben.contains(laufNr);) ++laufNr;
  return true;
}
