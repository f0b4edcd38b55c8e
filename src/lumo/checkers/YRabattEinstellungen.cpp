#include "lumo/checkers/YRabattEinstellungen.h"

#include "platform/appfw/YRequired.h"
#include "platform/core/YArchive.h"

void Y_RabattEinstellungen::SetEmpty() {
  *this = {};
  SetKdRabBerechnungsArt(Y_AtKdRabBerechnungsArt::OhneBerechnung());
}

void Y_RabattEinstellungen::StoreToArchive(Y_Archive& archive, Y_ArchiveInfo*) const {
  archive.StoreUByte(1);
  m_schema.StoreToArchive(archive);
  GetKdRabBerechnungsArt().StoreToArchive(archive);
  archive.StoreBool(m_wgRabSupport);
}

void Y_RabattEinstellungen::LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo*) {
  if (!archive.LoadVersion(StaticClassName(), 1)) return;
  m_schema.LoadFromArchive(archive);
  m_KdRabBerechnungsArt.LoadFromArchive(archive);
  m_wgRabSupport = archive.LoadBool();
}

bool Y_RabattEinstellungen::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  Y_ExchangeItemClass* target = YItemClass(item);
  if (!target) return false;
  const bool success = m_schema.ToExchangeItem(&target->AddNew<Y_ExchangeItemClass>(L"rabeinst_rabschema"), info);
  target->AddItem(L"rabeinst_art", GetKdRabBerechnungsArt().Get());
  target->AddItem(L"rabeinst_wgrab", m_wgRabSupport);
  return success;
}

bool Y_RabattEinstellungen::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) {
  return YReadItem(item, [&] {
    const Y_ExchangeItemClass* source = YItemClass(item);
    const Y_ExchangeItemClass* schema = source ? YRequiredClass(*source, L"rabeinst_rabschema") : nullptr;
    if (!schema) return false;
    const bool success = m_schema.FromExchangeItem(schema, info);
    const Y_ExchangeValue* art = YRequiredValue(*source, L"rabeinst_art");
    if (!art) return false;
    m_KdRabBerechnungsArt.Set(art->GetStringValue());
    const Y_ExchangeValue* wgRabatt = YRequiredValue(*source, L"rabeinst_wgrab");
    if (wgRabatt) m_wgRabSupport = wgRabatt->GetBoolValue();
    return wgRabatt && success;
  });
}
