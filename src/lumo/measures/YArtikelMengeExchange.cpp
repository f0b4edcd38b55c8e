/*
 * Writes a quantity into an exchange item under text keys and reads it back from there. Switches
 * and quantities go through two tables of keys and member pointers that both directions share,
 * while kind, basis, formula and measures are handled one by one. Reading ends at the first
 * required part that is missing or does not load, and by then the members before it are already
 * overwritten.
 */
#include "lumo/measures/YArtikelMenge.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YSubItem.h"
#include "platform/calc/YAtABerModi.h"
#include "platform/core/YErrorHandler.h"
#include "platform/core/YRowFactory.h"

// A new switch or quantity needs just a row here to be written and read. Being nested in the class
// lets the tables point to its private members.
struct Y_ArtikelMenge::Felder {
  struct Schalter {
    Y_LStringW key;
    bool Y_ArtikelMenge::* wert;
  };
  static constexpr Schalter schalter[] = {
      {L"aufmassaktiv", &Y_ArtikelMenge::m_aufmassBilden},
      {L"enableformelsupport", &Y_ArtikelMenge::m_formelSupport},
      {L"enablestkzahlberuecksichtigung", &Y_ArtikelMenge::m_stkZahlBeruecksichtigung},
      {L"enablemindestmenge", &Y_ArtikelMenge::m_mindestMengeEnabled},
      {L"mindestmengenkorrektur", &Y_ArtikelMenge::m_mindestMengenKorrektur}};
  struct Menge {
    Y_LStringW key;
    Y_Menge Y_ArtikelMenge::* wert;
    // If false, a missing item leaves the member as it is; one that is there but does not load
    // fails in either case.
    bool istPflicht;
  };
  static constexpr Menge mengen[] = {{L"anzeigemenge", &Y_ArtikelMenge::m_anzeigeMenge, true},
                                     {L"gesamtmenge", &Y_ArtikelMenge::m_gesamtMenge, true},
                                     {L"handeingabemenge", &Y_ArtikelMenge::m_handeingabeMenge, true},
                                     {L"formelmenge", &Y_ArtikelMenge::m_formelMenge, false},
                                     {L"mindestmenge", &Y_ArtikelMenge::m_mindestMenge, true}};
};

namespace {
// For readers outside: the quantity itself does not take them back.
bool AddBerModi(const Y_ArtikelMenge& menge, Y_ExchangeItemSequence& sequenz, Y_ExchangeContainerInfo* info) {
  bool geschrieben = true;
  // Each mode gets an entry, so a reader can tell one that is not supported from one that was left
  // out.
  for (Y_BerModus& modus : YCreateABerModi()) {
    auto& item = sequenz.AddNew<Y_ExchangeItemClass>(L"a_modus");
    if (menge.FillBerModus(modus, false)) {
      // The call stands on the right of &=, so it also runs after an earlier failure and the
      // remaining modes are still written.
      geschrieben &= modus.ToExchangeItem(&item, info);
    } else {
      item.AddItem(L"bermodus_name", modus.GetName());
      item.AddItem(L"bermodus_wert", L"not supported");
    }
  }
  return geschrieben;
}

// Reports an unknown class itself; the caller only has to test for null.
std::unique_ptr<IMass> CreateMass(const Y_LStringW& className) {
  auto mass = Y_Mass::CreateMassByClassName(className);
  if (mass) return mass;
  Y_Error error;
  error.AddTailError(L"Can't create Mass-Entry: " + className);
  YReportError(error);
  return nullptr;
}
}  // namespace

bool Y_ArtikelMenge::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  Y_ExchangeItemClass* const ziel = YItemClass(item);
  if (!ziel) return false;
  ziel->AddItem(L"vermassungsart", m_vermassungsArt.Get());
  ziel->AddItem(L"mengenbasis", m_basis.Get());
  m_formel.ToItem(*ziel, L"mengenformeldecsep");
  for (const auto& [key, wert] : Felder::schalter) ziel->AddItem(key, this->*wert);
  bool geschrieben = true;
  for (const Felder::Menge& menge : Felder::mengen)
    geschrieben &= YAddObject(*ziel, menge.key, this->*menge.wert, info);
  geschrieben &= AddBerModi(*this, ziel->AddNew<Y_ExchangeItemSequence>(L"a_modi"), info);
  geschrieben &= YAddList(*ziel, L"technische_bermodi", m_technikBerModi, info);

  // Built apart and attached last: if a measure fails, the target has no "einzelmengen", and
  // FromExchangeItem refuses such an item.
  auto masse = std::make_unique<Y_ExchangeItemSequence>(L"einzelmengen");
  if (!YTableToItem(m_masse, *masse, info)) return false;  // half a quantity is another one
  return ziel->AddItem(std::move(masse)) && geschrieben;
}

bool Y_ArtikelMenge::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) {
  return YReadItem(item, [&] {
    const Y_ExchangeItemClass* const werte = YItemClass(item);
    if (!werte) return false;
    for (const auto& [key, wert, istPflicht] : Felder::mengen) {
      const Y_ExchangeItemClass* const menge = istPflicht ? YRequiredClass(*werte, key) : werte->GetItemClass(key);
      if (menge ? !(this->*wert).FromExchangeItem(menge, info) : istPflicht) return false;
    }
    // An empty one would make the line free. A text has none, and other programs leave out its zeros.
    const bool hatMenge = m_anzeigeMenge.GetValue() != 0 || m_handeingabeMenge.GetValue() != 0;
    // With 3 as the shown quantity, a total without "wert" is refused; with 0 shown and 0 typed it
    // passes. The item can be dereferenced because the loop above has already required it.
    if (hatMenge && !YRequiredValue(*werte->GetItemClass(L"gesamtmenge"), L"wert")) return false;
    YReadValue(*werte, L"vermassungsart", m_vermassungsArt);
    YReadValue(*werte, L"mengenbasis", m_basis);
    m_formel.FromItem(*werte, L"mengenformeldecsep");
    for (const auto& [key, wert] : Felder::schalter) YReadValue(*werte, key, this->*wert);
    const Y_ExchangeItemSequence* const modi = werte->GetItemSequence(L"technische_bermodi");
    if (modi && !m_technikBerModi.FromExchangeItem(modi, info)) return false;

    const Y_ExchangeItemSequence* const masse = YRequiredSequence(*werte, L"einzelmengen");
    if (!masse) return false;
    // Cleared only once the new list is found. If an element fails later, the measures read before
    // it remain.
    m_masse.RemoveAll();
    for (const auto& element : *masse) {
      // The element's name is the class of the measure, so the object is made from it before it
      // can read its own values.
      auto mass = CreateMass(element->GetName());
      if (!mass || !mass->FromExchangeItem(element.get(), info)) return false;
      m_masse.AddTail(std::move(mass));
    }
    return true;
  });
}
