/*
 * Holds net sums per discount carrier, before and after the discount, so that the difference of
 * two queries is the discount. A carrier can have several entries, which differ in percentage or
 * sign, so the queries by carrier add up over the entries instead of taking the first.
 */
#include "lumo/totals/YRabattSummenListe.h"

#include "platform/trade/YPercentage.h"

void Y_RabattSummenListEntry::Fields(Y_Fields& f, int version) {
  // Of this old leading part only the net sum is kept; the flags and the key go into locals, just
  // to get past them.
  if (version < 3) {  // it was a net sum then, whose record stands in front of its own
    bool flag = false;
    Y_ID key;
    f({}, flag);
    f({}, flag);
    f({}, NettoSumme);
    f({}, key);
    f({}, key, 2);
    f.Version(StaticClassName(), 3);
  }
  f(L"idrabatttraeger", IdRabattTraeger);
  f(L"nettosummeunrabattiert", NettoSummeUnrabattiert);
  f(L"nettosumme", NettoSumme, 3);
  f(L"rabattprozent", RabattProzent, 2);
}

// 5 % on 100.00 and 5 % on -20.00 of one carrier stay two entries.
bool Y_RabattSummenListEntry::Matches(const Y_RabattSummenListEntry& other) const {
  return IdRabattTraeger == other.IdRabattTraeger && RabattProzent == other.RabattProzent &&
         YGleichesVorzeichen(NettoSumme, other.NettoSumme);
}

void Y_RabattSummenListEntry::AddSummen(const Y_RabattSummenListEntry& other) {
  NettoSumme += other.NettoSumme;
  NettoSummeUnrabattiert += other.NettoSummeUnrabattiert;
}

int Y_RabattSummenListe::GetCountRabattTraegerKeys() const {
  Y_Kid_Set traeger;
  GetContainedRabattTraegerKeys(traeger);
  return traeger.Anzahl();
}

Y_Currency Y_RabattSummenListe::GetNettoSumme(const Y_ID& traeger) const {
  return Summe(&Entry::NettoSumme, [&](const Entry& entry) { return entry.IdRabattTraeger == traeger; });
}

Y_Currency Y_RabattSummenListe::GetNettoSummeUnrabattiert(const Y_ID& traeger) const {
  return Summe(&Entry::NettoSummeUnrabattiert, [&](const Entry& entry) { return entry.IdRabattTraeger == traeger; });
}

// Entries with 5 and 5 yield 5; with 5 and 10 the caller's value is left alone.
bool Y_RabattSummenListe::HasEqualRabattProzent(const Y_ID& traeger, Y_Prozent& prozent) const {
  Y_Percentage saetze;
  for (const Entry& entry : *this)
    if (entry.IdRabattTraeger == traeger) saetze.AddPrzToPercentage(entry.RabattProzent);
  if (saetze.AllValuesAreEqual()) prozent = saetze.GetValue().GetValue();
  return saetze.AllValuesAreEqual();
}
