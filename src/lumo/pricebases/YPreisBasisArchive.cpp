#include "lumo/pricebases/YPreisBasis.h"
#include "lumo/pricebases/YPreisBasisFields.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YYappfwModulHelper.h"

void Y_PreisBasis::Fields(Y_PreisBasisFields& f) {
  const int version = f.Version(StaticClassName(), 7);
  if (Y_Formel formel; version == 1) f({}, formel);  // once stored beside the other
  f({}, m_formel);
  if (Y_Preis preis; version == 1 || version == 2) f({}, preis);  // once stored, now computed
  f(L"error", m_error, 5);
  f(L"ekanpassung", m_ekAnpassung, 6);
  f(L"preisdarstellung", m_preisDarst, 7);
}

// Naming the fields changes none of them.
void Y_PreisBasis::StoreToArchive(Y_Archive& archive, Y_ArchiveInfo*) const {
  Y_PreisBasisFields fields(Y_Fields::ToArchive(archive), &archive);
  const_cast<Y_PreisBasis*>(this)->Fields(fields);
}
void Y_PreisBasis::LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo*) {
  Y_PreisBasisFields fields(Y_Fields::FromArchive(archive), &archive);
  Fields(fields);
}
int Y_PreisBasis::ArchiveSize(Y_ArchiveInfo* info) const { return YArchiveSize(*this, info); }

bool Y_PreisBasis::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  Y_PreisBasisFields fields(Y_Fields::ToItem(item, info));
  if (fields.HasFailed()) return false;
  const_cast<Y_PreisBasis*>(this)->Fields(fields);
  Y_ExchangeItemClass& ziel = *item->GetExchangeItemClass();
  ziel.AddItem(L"preisformel", m_formel.GetFormel());
  ziel.AddItem(L"preisformelergebnis", GetVkPreisFormelErgebnis());  // for others: never read
  return !fields.HasFailed();
}

bool Y_PreisBasis::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) {
  return YReadItem(item, [&] {
    Y_PreisBasisFields fields(Y_Fields::FromItem(item, info));
    if (fields.HasFailed()) return false;
    const Y_ExchangeItemClass& quelle = *item->GetExchangeItemClass();
    const Y_ExchangeValue* const formel = quelle.GetItemValue(L"preisformel");
    if (formel && !formel->IsNull() && !m_formel.SetFormel(formel->GetStringValue()))
      m_formel.SetFormel(Y_VkPreisFormel::GetParamName());  // a refused one counts as none
    Fields(fields);
    if (m_materialArt == Material::Liste && !YRequiredSequence(quelle, L"materialpreise")) return false;
    return !fields.HasFailed();
  });
}

const Y_ExchangeItemClass* Y_PreisBasis::TakeImport(const Y_ExchangeItem* item, const Y_String_Array& keys,
                                                    Y_Error& error) {
  const Y_ExchangeItemClass* const quelle = YItemClass(item);
  Y_String_Array alle{L"vk_formel"};
  alle.insert(alle.end(), keys.begin(), keys.end());
  if (!quelle || !Y_YappfwModulHelper::CheckXKeyPresence(alle, quelle, error)) return nullptr;
  Y_LStringW formel;
  if (!YReadValue(*quelle, L"vk_formel", formel) || formel.IsEmpty()) return quelle;
  formel.Replace(L",", L".");  // both stand only in numbers, whatever the sender has between their digits
  m_formel.SetFormel(formel, &error);
  return quelle;
}
