#include "lumo/deductions/YAbzTabEntryFactory.h"

#include "lumo/deductions/YZeilenFormen.h"

namespace {

using Entry = Y_AbzTabEntryFactory::Entry;

template <class Art>
Y_ID GetKidFor() {
  if constexpr (std::same_as<Art, Y_AftSummeEntry>) return Art::GetIdAftSummeEntry();
  if constexpr (std::same_as<Art, Y_AftOffeneSummeEntry>) return Art::GetIdAftOffeneSummeEntry();
  if constexpr (std::same_as<Art, Y_AftRestSummeEntry>) return Art::GetIdAftRestSummeEntry();
  if constexpr (std::same_as<Art, Y_AbzZuZahlendeSummeEntry>) return Art::GetIdAftZahlbarSummeEntry();
  return Y_KidFactory::GetNewKid();
}

struct Kind {
  Y_LStringW Name;
  Entry (*CreateNew)(Y_AbzTab*);
  Entry (*CreateForLoading)(Y_AbzTab*);
};
#define Y_KIND(Art)                                                                              \
  {L"Y_" #Art, [](Y_AbzTab* table) -> Entry { return Y_AbzTabEntryFactory::Create##Art(table); }, \
   [](Y_AbzTab* table) -> Entry { return std::make_unique<Y_##Art>(table); }},
constexpr Kind s_kinds[] = {Y_ABZTABENTRY_ARTEN(Y_KIND)};

const Kind* FindKind(const Y_LStringW& name) {
  for (const Kind& kind : s_kinds)
    if (kind.Name.CompareNoCase(name) == 0) return &kind;
  YReportUnknownZeile(L"unbekannter AbzTabEntry-Typ: " + name);
  return nullptr;
}

}  // namespace

#define Y_CREATE(Art)                                                           \
  std::unique_ptr<Y_##Art> Y_AbzTabEntryFactory::Create##Art(Y_AbzTab* table) { \
    return std::make_unique<Y_##Art>(GetKidFor<Y_##Art>(), table);              \
  }
Y_ABZTABENTRY_ARTEN(Y_CREATE)

std::unique_ptr<Y_AbzPosEntry> Y_AbzTabEntryFactory::CreateAbzPosEntry(Y_AbzTab* table, const Y_ID& kid) {
  return std::make_unique<Y_AbzPosEntry>(kid, table);
}

Entry Y_AbzTabEntryFactory::CreateEntryByClassName(Y_AbzTab* table, const Y_LStringW& name) {
  const Kind* kind = FindKind(name);
  return kind ? kind->CreateNew(table) : nullptr;
}

Entry Y_AbzTabEntryFactory::CreateEntryByClassNameIntern(Y_AbzTab* table, const Y_LStringW& name) {
  const Kind* kind = FindKind(name);
  return kind ? kind->CreateForLoading(table) : nullptr;
}

Entry Y_AbzTabEntryFactory::CreateEntryFromArchive(Y_AbzTab* table, Y_Archive& archive, Y_ArchiveInfo*) {
  Y_LStringW name;
  name.LoadFromArchive(archive);
  return archive.IsStopped() ? nullptr : CreateEntryByClassNameIntern(table, name);
}

Entry Y_AbzTabEntryFactory::CreateEntryFromExchangeContainer(Y_AbzTab* table, const Y_ExchangeItem* item,
                                                             Y_ExchangeContainerInfo*) {
  return YItemClass(item) ? CreateEntryByClassName(table, item->GetName()) : nullptr;
}
