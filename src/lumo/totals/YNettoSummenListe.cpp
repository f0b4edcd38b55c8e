/*
 * Adds up, filters, compares and spreads net amounts that are kept apart by VAT keys, goods group
 * and discount flags. The sums and lookups combine the small predicates below with helpers of the
 * base list. Two notions of sameness are in use: Matches respects the sign, so additions and
 * deductions stay separate entries, while HasGleicheKeys ignores it. Spreading goes through a
 * controller, which splits an amount in proportion to the entries, and gives up before any entry
 * has changed.
 */
#include "lumo/totals/YNettoSummenListe.h"

#include "platform/trade/YProzent.h"

void Y_NettoSummenListEntry::Fields(Y_Fields& f, int version) {
  f(L"kdrabfaehig", KdRabFaehig);
  f(L"skontofaehig", SkontoFaehig);
  f(L"nettosumme", NettoSumme, f.Required);
  f(L"id_mwst", IdMwst);
  // Version 2 has one more id at this place. It is taken into a local and dropped, so that the
  // fields behind it are still met in their order.
  if (Y_ID entfallen; version == 2) f({}, entfallen);
  f(L"id_mwst2", IdMwst2, 4);
  f(L"id_rabatttraeger", IdRabattTraeger, 5);
}

bool Y_NettoSummenListEntry::HasGleicheKeys(const Y_NettoSummenListEntry& other) const {
  return IdMwst == other.IdMwst && IdMwst2 == other.IdMwst2 && IdRabattTraeger == other.IdRabattTraeger &&
         KdRabFaehig == other.KdRabFaehig && SkontoFaehig == other.SkontoFaehig;
}
// With the same keys, 100 and 50 match but 100 and -20 do not.
bool Y_NettoSummenListEntry::Matches(const Y_NettoSummenListEntry& other) const {
  return HasGleicheKeys(other) && YGleichesVorzeichen(NettoSumme, other.NettoSumme);
}

namespace {
using Entry = Y_NettoSummenListEntry;
constexpr auto s_betrag = &Entry::NettoSumme;

// The flag chooses which of the two keys is compared; the overload below wants both to agree. The
// keys are captured as copies, so a predicate may outlive the arguments it was made from.
auto Mit(const Y_ID& key, bool doppel) {
  return [=](const Entry& entry) { return entry.GetMwstKey(doppel) == key; };
}
auto Mit(const Y_ID& key, const Y_ID& key2) {
  return [=](const Entry& entry) { return entry.IdMwst == key && entry.IdMwst2 == key2; };
}
auto SkontoFaehig(auto auswahl) {
  return [=](const Entry& entry) { return entry.SkontoFaehig && auswahl(entry); };
}

// Returns the change and not the new sum: 90 % of 200 sets -10 in the controller and gives 180 -
// 200 = -20. The target is rounded before the subtraction, so the sum lands on a rounded amount.
Y_Currency GetDifferenzZu(const Y_Prozent& auf, Y_Currency summe, Y_ZielwertController& controller) {
  controller.SetProzent(auf.GetValue() - 100);
  return controller.Runde(Y_Percent::CalcPercentage(auf, summe)) - summe;
}
}  // namespace

Y_NettoSummenListe Y_NettoSummenListe::CreateFromBetrag(const Y_ID& mwstKey, Y_Currency netto,
                                                        Y_Currency skontoFaehig) {
  Y_NettoSummenListe summen;
  // Of 100 with 30 open to cash discount, 70 and 30 become two entries; if all 100 are, there is
  // only the second. Without such a part the first is added even for a net amount of zero, so the
  // list is never empty.
  if (skontoFaehig.IsZero() || skontoFaehig != netto)
    summen.AddTail({.NettoSumme = netto - skontoFaehig, .IdMwst = mwstKey, .IdMwst2 = mwstKey});
  if (!skontoFaehig.IsZero())
    summen.AddTail({.NettoSumme = skontoFaehig, .SkontoFaehig = true, .IdMwst = mwstKey, .IdMwst2 = mwstKey});
  return summen;
}

// ---- Sums

Y_Currency Y_NettoSummenListe::GetNettoSumme() const { return Summe(s_betrag); }
Y_Currency Y_NettoSummenListe::GetRabattFaehigeNettoSumme() const { return Summe(s_betrag, &Entry::KdRabFaehig); }
Y_Currency Y_NettoSummenListe::GetRabattTraegerFaehigeNettoSumme(const Y_ID& traeger) const {
  return Summe(s_betrag, Von(traeger));
}
Y_Currency Y_NettoSummenListe::GetRabattTraegerFaehigeNettoSumme(const Y_Kid_Set& traeger) const {
  return Summe(s_betrag, Von(traeger));
}
Y_Currency Y_NettoSummenListe::GetMwstFaehigeNettoSumme(const Y_ID& key, bool doppel) const {
  return Summe(s_betrag, Mit(key, doppel));
}
Y_Currency Y_NettoSummenListe::GetMwstFaehigeNettoSumme(const Y_ID& key, const Y_ID& key2) const {
  return Summe(s_betrag, Mit(key, key2));
}
Y_Currency Y_NettoSummenListe::GetSkontoFaehigeNettoSumme() const { return Summe(s_betrag, &Entry::SkontoFaehig); }
Y_Currency Y_NettoSummenListe::GetSkontoFaehigeNettoSumme(const Y_ID& key, bool doppel) const {
  return Summe(s_betrag, SkontoFaehig(Mit(key, doppel)));
}
Y_Currency Y_NettoSummenListe::GetSkontoFaehigeNettoSumme(const Y_ID& key, const Y_ID& key2) const {
  return Summe(s_betrag, SkontoFaehig(Mit(key, key2)));
}

// ---- What it holds

int Y_NettoSummenListe::GetCountRabattFaehigeEntrys() const {
  return int(std::ranges::count_if(*this, &Entry::KdRabFaehig));
}
int Y_NettoSummenListe::GetCountSkontoFaehigeEntrys() const {
  return int(std::ranges::count_if(*this, &Entry::SkontoFaehig));
}
bool Y_NettoSummenListe::ContainsMwstKey(const Y_ID& key, bool doppel) const { return pFind(Mit(key, doppel), true); }
bool Y_NettoSummenListe::ContainsRabattTraegerKey(const Y_ID& traeger) const { return pFind(Von(traeger), true); }
bool Y_NettoSummenListe::ContainsRabattTraegerKey(const Y_Kid_Set& traeger) const { return pFind(Von(traeger), true); }

bool Y_NettoSummenListe::GetMwstFaehigeNettoSummen(const Y_ID& key, bool doppel, Y_NettoSummenListe& summen) const {
  // Entries are copied one by one and not merged with those already there; the answer is true even
  // if none fits.
  std::ranges::copy_if(*this, std::back_inserter(summen), Mit(key, doppel));
  return true;
}

bool Y_NettoSummenListe::GetSkontoFaehigeNettoSummen(const Y_ID& key, bool doppel, Y_NettoSummenListe& summen) const {
  std::ranges::copy_if(*this, std::back_inserter(summen), SkontoFaehig(Mit(key, doppel)));
  return true;
}

// ---- Whatever the sign

void Y_NettoSummenListe::AddJeKey(const Entry& entry) {
  // The largest amount without regard to its sign takes the new one: with 100 and -30 under the
  // same keys, -20 leads to 80 and -30. Among equals the first is taken.
  Entry* groesster = nullptr;
  for (Entry& eigener : *this)
    if (eigener.HasGleicheKeys(entry) && (!groesster || eigener.NettoSumme.Abs() > groesster->NettoSumme.Abs()))
      groesster = &eigener;
  if (groesster) groesster->AddSummen(entry);
  else AddTail(entry);
}

Y_NettoSummenListe Y_NettoSummenListe::GetDifferenzJeKey(const Y_NettoSummenListe& abzug) const {
  Y_NettoSummenListe differenz;
  // Entries of the same keys are first brought together, so that 100 and -20 here against 80 there
  // leave nothing.
  for (const Entry& entry : *this) differenz.AddJeKey(entry);
  for (Entry entry : abzug) {
    entry.Negate();
    differenz.AddJeKey(entry);
  }
  // Removed only at the end, since a sum that is zero in between may still receive a further
  // deduction.
  std::erase_if(differenz, [](const Entry& entry) { return entry.NettoSumme.IsZero(); });
  return differenz;
}

// ---- Spreading

bool Y_NettoSummenListe::AddAnteile(Y_ZielwertController& controller, Y_NettoSummenListe verhaeltnis,
                                    Y_Currency betrag) {
  // Ratios of 60 and 30 split an amount of -9 into -6 and -3. The list of ratios is a copy,
  // because its amounts are overwritten with the shares below; the caller may therefore pass this
  // very list.
  controller.RemoveAll();
  for (const Entry& entry : verhaeltnis) controller.AddTail(entry.NettoSumme);
  if (!controller.VerteileBetrag(betrag)) return false;
  // A share goes to the sum that it is a share of, whatever its sign: else the next fixed amount would be spread over
  // what was taken off, too. Behind the last discount of goods groups the sums no longer name any.
  const auto findHerkunft = [&](Entry quelle) {
    if (Entry* const gleicher = FindMatch(quelle)) return gleicher;
    quelle.IdRabattTraeger = {};
    return FindMatch(quelle);
  };
  for (std::size_t i = 0; i < verhaeltnis.size(); ++i) {
    // The origin must be found while the ratio still has its own amount: once 60 has become -6,
    // Matches would see another sign. A share without origin becomes an entry of its own.
    Entry* const herkunft = findHerkunft(verhaeltnis[i]);
    verhaeltnis[i].NettoSumme = controller[i];
    if (herkunft) herkunft->AddSummen(verhaeltnis[i]);
    else AddTail(verhaeltnis[i]);
  }
  return true;
}

bool Y_NettoSummenListe::ReduceNettoSumme(Y_ZielwertController& controller, const Y_Prozent& auf) {
  // The difference is worked out before the call begins, so the controller already has its
  // percentage when the spreading starts.
  return VerrechneInNettoSumme(controller, GetDifferenzZu(auf, GetNettoSumme(), controller));
}
// Only the discountable part counts: with 50 of 200 discountable, 90 % takes off 5 and leaves 195.
bool Y_NettoSummenListe::ReduceRabattFaehigeNettoSumme(Y_ZielwertController& controller, const Y_Prozent& auf) {
  return VerrechneInRabattFaehigeNettoSumme(controller, GetDifferenzZu(auf, GetRabattFaehigeNettoSumme(), controller));
}
