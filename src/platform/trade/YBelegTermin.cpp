/*
 * Keeps the dates of a document as a list with a kind for each, and moves them to and from
 * exchange items. One macro list of kinds generates the enum, the names, the tests, the accessors
 * and the factory methods, so they share one order. The generated accessors all go through
 * GetBelegTermin and SetBelegTermin.
 */
#include "platform/trade/YBelegTermin.h"

namespace {
// The prefix and the stringized kind join into one wide literal, which is then lowered.
#define Y_TERMIN_NAME(Kind) y_lowerCaseName<L"Y_" #Kind>,
constexpr Y_LStringW s_namen[] = {Y_BELEG_TERMINE(Y_TERMIN_NAME)};

AT_BelegTermin GetKindOf(const Y_ExchangeItem& item) {
  const auto name =
      std::find_if(std::begin(s_namen), std::end(s_namen), [&](const Y_LStringW& einer) { return item.Equals(einer); });
  // The position in s_namen is the enum value: a match at index 1 gives LieferTermin.
  return name != std::end(s_namen) ? AT_BelegTermin(name - std::begin(s_namen)) : AT_BelegTermin::UserTermin;
}
}  // namespace

Y_BelegTermin::Y_BelegTermin(AT_BelegTermin kind, const Y_Termin& termin) : Y_Termin(termin), m_kind(kind) {}
// Depends on the order of the list: a new kind placed before KapaLieferTermin is kept at a reset,
// one placed after it is not.
bool Y_BelegTermin::HasToKeepAtReset() const { return m_kind < AT_BelegTermin::KapaLieferTermin; }
#define Y_TERMIN_TEST_BODY(Kind) \
  bool Y_BelegTermin::Is##Kind() const { return m_kind == AT_BelegTermin::Kind; }
Y_BELEG_TERMINE(Y_TERMIN_TEST_BODY)

void Y_BelegTermin::Fields(Y_Fields& f) {
  Y_Termin::Fields(f);
  f.Version(L"Y_BelegTermin", 1);
  f({}, m_kind);  // an item tells it by its name
  // A stored number may lie beyond the list. It must not stay, because ToExchangeItem uses the
  // kind as an index into s_namen.
  if (std::size_t(m_kind) >= std::size(s_namen)) m_kind = AT_BelegTermin::UserTermin;
}

#define Y_TERMIN_LIST_BODY(Kind) \
  bool Y_BelegTerminListe::Contains##Kind() const { return Get##Kind().IsSet(); } \
  Y_Termin Y_BelegTerminListe::Get##Kind() const { return GetBelegTermin(AT_BelegTermin::Kind); } \
  void Y_BelegTerminListe::Set##Kind(const Y_Termin& termin) { SetBelegTermin(AT_BelegTermin::Kind, termin); }
Y_BELEG_TERMINE(Y_TERMIN_LIST_BODY)

Y_Termin Y_BelegTerminListe::GetBelegTermin(AT_BelegTermin kind) const {
  const Y_BelegTermin* const termin = pFind(&Y_BelegTermin::GetKind, kind);
  // The cast drops the kind, and the caller gets a copy.
  return termin ? static_cast<const Y_Termin&>(*termin) : Y_Termin();
}
void Y_BelegTerminListe::SetBelegTermin(AT_BelegTermin kind, const Y_Termin& termin) {
  const Y_BelegTermin neu(kind, termin);
  if (Y_BelegTermin* const alt = pFind(&Y_BelegTermin::GetKind, kind)) *alt = neu;
  else AddTail(neu);
}
// Removes every entry of the kind, as a list that was read may hold several.
bool Y_BelegTerminListe::RemoveBelegTermin(AT_BelegTermin kind) {
  return std::erase_if(*this, [&](const Y_BelegTermin& termin) { return termin.GetKind() == kind; }) > 0;
}

bool Y_BelegTerminListe::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  Y_ExchangeItemSequence* const ziel = YItemSequence(item);
  return ziel && std::all_of(begin(), end(), [&](const Y_BelegTermin& termin) {
           return termin.ToExchangeItem(&ziel->AddNew<Y_ExchangeItemClass>(s_namen[std::size_t(termin.GetKind())]),
                                        info);
         });
}
bool Y_BelegTerminListe::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) {
  return YReadItem(item, [&] {
    const Y_ExchangeItemSequence* const quelle = YItemSequence(item);
    if (!quelle) return false;
    // Filled aside, so that a failed read leaves the present list unchanged.
    Y_BelegTerminListe termine;
    for (const auto& element : *quelle) {
      if (!element->GetExchangeItemClass()) continue;
      // Appends without looking for the same kind, so duplicates and their order survive.
      termine.AddTail(Y_BelegTermin(GetKindOf(*element)));
      if (!termine.back().FromExchangeItem(element.get(), info)) return false;
    }
    *this = std::move(termine);
    return true;
  });
}

#define Y_TERMIN_CREATE_BODY(Kind) \
  Y_BelegTermin Y_BelegTerminFactory::Create##Kind() { return Y_BelegTermin(AT_BelegTermin::Kind); }
Y_BELEG_TERMINE(Y_TERMIN_CREATE_BODY)
Y_BelegTermin Y_BelegTerminFactory::CreateVerkaufsPreisTermin(const Y_Date& datum) {
  Y_BelegTermin termin = CreateVerkaufsPreisTermin();
  termin.MoveStartTo(datum);
  return termin;
}
