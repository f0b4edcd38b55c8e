/*
 * Makes rows of each kind, either for a stored form by class name or directly through one Create
 * function per kind. Both come from the list Y_ABZTABENTRY_ARTEN, so a kind added there gets both.
 */
#include "lumo/deductions/YAbzTabEntryFactory.h"

namespace {

// Sums get their fixed id, other kinds a new one. A new kind of sum needs its own line here.
template <class Art>
Y_ID GetKidFor() {
  if constexpr (std::same_as<Art, Y_AftSummeEntry>) return Art::GetIdAftSummeEntry();
  if constexpr (std::same_as<Art, Y_AftOffeneSummeEntry>) return Art::GetIdAftOffeneSummeEntry();
  if constexpr (std::same_as<Art, Y_AftRestSummeEntry>) return Art::GetIdAftRestSummeEntry();
  if constexpr (std::same_as<Art, Y_AbzZuZahlendeSummeEntry>) return Art::GetIdAftZahlbarSummeEntry();
  return Y_KidFactory::GetNewKid();
}

// An item may lack the id of its row, so that one begins with its own.
template <class Art>
std::unique_ptr<IAbzTabEntry> Create(Y_AbzTab* table, Y_RowStart start) {
  // From an archive the id and state follow, so none are made.
  return start == Y_RowStart::FromArchive ? std::make_unique<Art>(table)
                                          : std::make_unique<Art>(GetKidFor<Art>(), table);
}

#define Y_KIND(Art) {L"Y_" #Art, Create<Y_##Art>},
constexpr Y_RowKind<IAbzTabEntry, Y_AbzTab> s_kinds[] = {Y_ABZTABENTRY_ARTEN(Y_KIND)};

}  // namespace
Y_ROW_OPERATIONS_BY(Y_AbzTabEntryFactory, Entry, s_kinds, L"unbekannter AbzTabEntry-Typ: ")

#define Y_CREATE(Art)                                                           \
  std::unique_ptr<Y_##Art> Y_AbzTabEntryFactory::Create##Art(Y_AbzTab* table) { \
    return std::make_unique<Y_##Art>(GetKidFor<Y_##Art>(), table);              \
  }
Y_ABZTABENTRY_ARTEN(Y_CREATE)

std::unique_ptr<Y_AbzPosEntry> Y_AbzTabEntryFactory::CreateAbzPosEntry(Y_AbzTab* table, const Y_ID& kid) {
  // The caller must make sure that the table has no row with this id.
  return std::make_unique<Y_AbzPosEntry>(kid, table);
}
