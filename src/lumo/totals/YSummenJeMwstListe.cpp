/*
 * Does the arithmetic on the sums of a VAT key and reads figures off the list. Subtraction rests
 * on addition: an entry is negated and given to AddCondensed, which adds it to the entry of the
 * same key and kind or appends it. The count and the rates look at one kind of entry at a time,
 * chosen by doppel.
 */
#include "lumo/totals/YSummenJeMwstListe.h"

namespace {
using Entry = Y_SummeJeMwstEntry;
// Adding, subtracting and negating all walk this table, so an amount left out of it would be
// skipped by all three.
constexpr Y_Currency Entry::* s_betraege[] = {&Entry::NettoSumme,
                                              &Entry::BruttoSumme,
                                              &Entry::SkontofaehigeNettoSumme,
                                              &Entry::SkontofaehigeBruttoSumme,
                                              &Entry::DienstleistungsAnteilNettoSumme,
                                              &Entry::DienstleistungsAnteilBruttoSumme};
}  // namespace

void Y_SummeJeMwstEntry::Fields(Y_Fields& f, int version) {
  f(L"doppel", Doppel, 6);
  f(L"nettosumme", NettoSumme);
  f(L"bruttosumme", BruttoSumme);
  f(L"skontofaehigenettosumme", SkontofaehigeNettoSumme, 2);
  f(L"skontofaehigebruttosumme", SkontofaehigeBruttoSumme, 3);
  f(L"dienstleistungsanteilnettosumme", DienstleistungsAnteilNettoSumme, 6);
  f(L"dienstleistungsanteilbruttosumme", DienstleistungsAnteilBruttoSumme, 4);
  if (version == 5) f({}, DienstleistungsAnteilNettoSumme);  // there it stood behind the gross one
  f(L"mwstprz", MwstPrz);
  f(L"mwstid", MwstId);
}

void Y_SummeJeMwstEntry::AddSummen(const Entry& other) {
  for (const auto betrag : s_betraege) this->*betrag += other.*betrag;
}

void Y_SummeJeMwstEntry::SubtractSummen(const Entry& other) {
  for (const auto betrag : s_betraege) this->*betrag -= other.*betrag;
}

void Y_SummeJeMwstEntry::Negate() {
  for (const auto betrag : s_betraege) this->*betrag = -(this->*betrag);
}

// The entry is a copy, so the caller's keeps its signs. Without a match the negated one is
// appended: 100 net taken from an empty list leaves an entry of -100.
bool Y_SummenJeMwstListe::SubtractCondensed(Entry entry) {
  entry.Negate();
  return AddCondensed(entry);
}

bool Y_SummenJeMwstListe::SubtractCondensed(const Y_SummenJeMwstListe& other) {
  for (const Entry& entry : other) SubtractCondensed(entry);
  return true;
}

int Y_SummenJeMwstListe::GetAnzahlMwstKeys(bool doppel) const {
  return int(std::ranges::count(*this, doppel, &Entry::Doppel));
}

Y_Prozent Y_SummenJeMwstListe::GetMaxMwstPrz(bool doppel) const {
  Y_Prozent satz = 0.0;
  for (const Entry& entry : *this)
    if (entry.Doppel == doppel) satz = std::max(satz, entry.MwstPrz);
  return satz;
}

Y_Prozent Y_SummenJeMwstListe::GetMinMwstPrz(bool doppel) const {
  // With no entry of this kind the start value remains, so the minimum is 100 while GetMaxMwstPrz
  // gives 0.
  Y_Prozent satz = 100.0;
  for (const Entry& entry : *this)
    if (entry.Doppel == doppel) satz = std::min(satz, entry.MwstPrz);
  return satz;
}
