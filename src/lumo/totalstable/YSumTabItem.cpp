/*
 * Runs a caller's walk over an exchange item, either to write or to read. Write sets m_ziel and
 * Read sets m_quelle, and the pointer that is set decides what each step of the walk does. An
 * error while reading clears m_quelle, so later steps find nothing to read, and m_failed carries
 * the result to the end.
 */
#include "lumo/totalstable/YSumTabItem.h"

#include "lumo/checkers/YMwstSettings.h"
#include "platform/trade/YGeldServer.h"

bool Y_SumTabItem::Write(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info, const Walk& walk) {
  Y_SumTabItem writer(YItemClass(item), nullptr, info);
  if (!writer.m_ziel) return false;
  walk(writer);
  return !writer.m_failed;
}

bool Y_SumTabItem::Read(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info, const Walk& walk) {
  return YReadItem(item, [&] {
    Y_SumTabItem reader(nullptr, YItemClass(item), info);
    if (!reader.m_quelle) return false;
    walk(reader);
    return !reader.m_failed;
  });
}

Y_LStringW Y_SumTabItem::GetText(const Y_LStringW& key) const {
  Y_LStringW text;
  if (m_quelle) YReadValue(*m_quelle, key, text);
  return text;
}

void Y_SumTabItem::Stop() {
  m_failed = true;
  m_quelle = nullptr;
}

void Y_SumTabItem::Fail(const Y_LStringW& errorKey, const Y_LStringW& detail) {
  YReportError(errorKey, {YExcerpt(detail)});
  Stop();
}

int Y_SumTabItem::Version(const Y_LStringW& lowerClassName, int lowest, int current) {
  if (m_ziel) {
    m_ziel->AddVersionEntry(current, lowerClassName);
    return current;
  }
  // After a stop there is no source, so this gives 0 without asking the item again.
  const int version = m_quelle ? m_quelle->CheckVersionRange(lowerClassName, lowest, current) : -1;
  if (version < 0) Stop();
  return std::max(version, 0);
}

void Y_SumTabItem::MwstKey(const Y_LStringW& key, Y_ID& kid, const Y_MwstSettings* settings,
                           const X_String& unbekannt) {
  X_String name = IsLoading() ? X_String() : GetKurzBez(YGetMWSTKeySystemServer().GetEntry(kid), unbekannt);
  // While writing, Required answers false once the name is written, so the lookup below belongs to
  // reading.
  if (!Required(key, name)) return;
  const IMWSTKey* satz = YGetMWSTKeySystemServer().GetEntryByKurzBez(name.GetValue());
  if (!satz) return Fail(L"ERF_ERR_MWST_NOT_FOUND_KEY", name.GetValue());
  kid = satz->GetKid();
  // Missing settings count as supporting no key. The key has been stored by then, but the walk
  // fails.
  if (!settings || !settings->SupportsMwstKey(kid)) Fail(L"ERF_ERR_MWST_SETTINGS_NOT_SUPPORTED", name.GetValue());
}

X_String Y_SumTabItem::GetKurzBez(const Y_Stammsatz* satz, const X_String& unbekannt) {
  return satz ? X_String(satz->GetKurzBez()) : unbekannt;
}

Y_ID Y_SumTabItem::GetKid(const Y_Stammsatz* satz, const Y_LStringW& name, const Y_LStringW& hint) {
  if (satz) return satz->GetKid();
  if (!name.IsEmpty()) YGetActiveErrorHandler().HandleHint(hint, {YExcerpt(name)});  // else the sender had none either
  return Y_KidFactory::GetKidKeinenEintrag();
}
