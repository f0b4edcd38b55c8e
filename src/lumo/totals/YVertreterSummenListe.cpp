/*
 * Does the arithmetic on the amounts of a commission sum and writes its fields. Adding and
 * changing the sign run over one table of members, so an amount missing there would be left out of
 * both. A new net amount moves the others by rules that differ: by proportion, by difference or
 * not at all.
 */
#include "lumo/totals/YVertreterSummenListe.h"

#include "platform/trade/YPreis.h"
#include "platform/trade/YWaehrung.h"

static constexpr Y_Currency Y_VertreterSummenListEntry::* s_betraege[] = {
    &Y_VertreterSummenListEntry::NettoSumme, &Y_VertreterSummenListEntry::NettoSummeUnrabattiert,
    &Y_VertreterSummenListEntry::NettoSummeSkontoBereinigt, &Y_VertreterSummenListEntry::DeckungsBeitrag,
    &Y_VertreterSummenListEntry::Gewinn};

bool Y_VertreterSummenListEntry::AddSummeFrom(const Y_VertreterSummenListEntry& other) {
  for (const auto betrag : s_betraege) this->*betrag += other.*betrag;
  return true;
}

void Y_VertreterSummenListEntry::Negate() {
  for (const auto betrag : s_betraege) this->*betrag = -(this->*betrag);
}

bool Y_VertreterSummenListEntry::ChangeNettoSummeTo(const Y_Currency& netto, const Y_Waehrung* waehrung) {
  // Without a currency there is no rounder to take: false, and nothing changes.
  return waehrung && ChangeNettoSummeTo(netto, waehrung, waehrung->GetRunder());
}

bool Y_VertreterSummenListEntry::ChangeNettoSummeTo(const Y_Currency& netto, const Y_Waehrung* waehrung,
                                                    const IRunder* runder) {
  if (netto == NettoSumme) return true;
  // Zero allows no factor, so the new amount is taken over as it is, without a cash discount.
  if (NettoSumme.IsZero()) {
    NettoSummeSkontoBereinigt = netto;
    if (NettoSummeUnrabattiert.IsZero()) NettoSummeUnrabattiert = netto;
  } else {
    // From 200.00 to 190.00 the factor is 0.95: 194.00 after cash discount becomes 184.30, while a
    // contribution of 80.00 falls by the full 10.00 to 70.00. The undiscounted amount stays.
    const double faktor = netto.ToDouble() / NettoSumme.ToDouble();
    NettoSummeSkontoBereinigt = Y_Preis(NettoSummeSkontoBereinigt.ToDouble() * faktor, waehrung, runder);
  }
  DeckungsBeitrag += netto - NettoSumme;  // what is given away has its costs all the same
  Gewinn += netto - NettoSumme;
  NettoSumme = netto;
  return true;
}

void Y_VertreterSummenListEntry::ArchiveFields(Y_Fields& f) {
  Y_UmsatzSummenListEntry::ArchiveFields(f);
  // The base has to be read first, as this copies its carrier.
  if (f.Version(StaticClassName(), 2) == 1) IdEntry = IdUmsatzTraeger;  // the only id of an old record
  f({}, IdEntry, 2);
  f({}, NettoSummeSkontoBereinigt);
  f({}, NettoSummeUnrabattiert);
  f({}, DeckungsBeitrag);
  f({}, Gewinn);
}

void Y_VertreterSummenListEntry::ItemFields(Y_Fields& f) {
  Y_UmsatzSummenListEntry::ItemFields(f);
  f(L"id_entry", IdEntry);
  f(L"nettosummeunrabattiert", NettoSummeUnrabattiert);
  f(L"nettosummeskontobereinigt", NettoSummeSkontoBereinigt);
  f(L"deckungsbeitrag", DeckungsBeitrag);
  f(L"gewinn", Gewinn);
}
