#pragma once
#include "lumo/settlement/YZielwertController.h"
#include "lumo/totals/YSummenListe.h"

// Net amounts that discounts and surcharges are spread over. An entry has NettoSumme, KdRabFaehig and IdRabattTraeger,
// changes its sign (Negate) and takes its new amount after a spreading (SetTeil).
template <class Entry>
class Y_VerteilbareSummen : public Y_SummenListe<Entry> {
 public:
  using Y_SummenListe<Entry>::Y_SummenListe;

  // Merging; all answer true
  bool SubtractCondensed(Entry entry) {  // from the entry that it matches before its sign changes
    Entry* const gleicher = this->FindMatch(entry);
    entry.Negate();
    if (gleicher) gleicher->AddSummen(entry);
    else this->AddTail(entry);
    return true;
  }
  bool SubtractCondensed(const Y_VerteilbareSummen& other) {
    for (const Entry& entry : Y_VerteilbareSummen(other)) SubtractCondensed(entry);  // the other may be this one
    return true;
  }
  bool Condense() { return CondenseBy(&Entry::Matches); }  // reverses the order
  bool ResetRabattTraegerId() {
    for (Entry& entry : *this) entry.IdRabattTraeger = {};
    return Condense();
  }

  // Spreads an amount over entries, by a controller for the currency. False: all amounts stay.
  bool VerrechneInNettoSumme(Y_ZielwertController& controller, Y_Currency betrag) {
    return Verrechne(controller, betrag, Y_VerteilbareSummen::Alle);
  }
  bool VerrechneInRabattFaehigeNettoSumme(Y_ZielwertController& controller, Y_Currency betrag) {
    return Verrechne(controller, betrag, &Entry::KdRabFaehig);
  }
  bool VerrechneInRabattTraegerFaehigeNettoSumme(Y_ZielwertController& controller, const Y_ID& traeger,
                                                 Y_Currency betrag) {
    return Verrechne(controller, betrag, Von(traeger));
  }
  bool VerrechneInRabattTraegerFaehigeNettoSumme(Y_ZielwertController& controller, const Y_Kid_Set& traeger,
                                                 Y_Currency betrag) {
    return Verrechne(controller, betrag, Von(traeger));
  }

 protected:
  static auto Von(const Y_ID& traeger) {
    return [=](const Entry& entry) { return entry.IdRabattTraeger == traeger; };
  }
  static auto Von(const Y_Kid_Set& traeger) {
    return [&](const Entry& entry) { return traeger.Contains(entry.IdRabattTraeger); };
  }
  bool CondenseBy(auto gleich) {
    for (const Entry& entry : std::exchange(*this, {})) {
      Entry* const erster = this->pFind([&](const Entry& eigener) { return (eigener.*gleich)(entry); }, true);
      if (erster) erster->AddSummen(entry);
      else this->AddTail(entry);
    }
    std::ranges::reverse(*this);  // as reports and the books list them
    return true;
  }

 private:
  bool Verrechne(Y_ZielwertController& controller, Y_Currency betrag, auto auswahl) {
    controller.RemoveAll();
    for (const Entry& entry : *this)
      if (std::invoke(auswahl, entry)) controller.AddTail(entry.NettoSumme);
    if (!controller.VerrechneBetrag(betrag)) return false;
    auto teil = controller.begin();
    for (Entry& entry : *this)
      if (std::invoke(auswahl, entry)) entry.SetTeil(*teil++, controller);
    return true;
  }
};
