// The totals table as a list: finding, placing and removing lines.
#include "lumo/agreements/YGeaenderteZuAbschlaege.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/totalstable/YAbschlagZahlungsEntry.h"
#include "lumo/totalstable/YMwstSummenEntry.h"
#include "lumo/totalstable/YRabattSummenEntry.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YTeilRechnungsEntry.h"
#include "lumo/totalstable/YWarenGruppenRabattEntry.h"
#include "lumo/totalstable/YZahlBarTeilSummenJeMwstEntry.h"
#include "platform/core/YEntlasse.h"
#include "platform/core/YErrorHandler.h"

// ---- Finders

namespace {
using Z = ISumTabEntry;

// By the accessor, not the test: an imported line answers only that.
template <class Art, class Passt = bool (*)(const Art&)>
Art* Find(const Y_SumTab& table, Y_ListPos& pos, Art* (Z::*als)(), Passt passt = [](const Art&) { return true; }) {
  // On success pos stands on the line found, and callers go on from there; without a match it is
  // reset.
  for (table.Reset(pos); Z* zeile = table.pNext(pos);)
    if (Art* gesuchte = (zeile->*als)(); gesuchte && passt(*gesuchte)) return gesuchte;
  table.Reset(pos);
  return nullptr;
}

// Before a warranty retention, but behind every other line after VAT: a percentage is due of the whole sum, not of what
// a down payment has left of it. A retention may stand before such lines.
std::optional<Y_ListPos> GetPlatzFuerAbschlag(const Y_SumTab& table) {
  std::optional<Y_ListPos> platz;
  // With a retention at 6, a down payment at 7, another retention at 8 and the payable sum at 9,
  // the place is first 6, is dropped at 7 and becomes 8. Without retentions it is 9, right before
  // the payable sum.
  for (int i = 0; i < table.Anzahl(); ++i) {
    const Z& zeile = *table.pElement(i);
    if (zeile.IsZahlBarSummenEntry()) return platz ? platz : Y_ListPos(i);
    if (!zeile.IsZuAbschlagNachMwstEntry()) continue;
    if (!zeile.IsGewaehrleistungsEinbEntry()) platz.reset();
    else if (!platz) platz = Y_ListPos(i);
  }
  // Without a payable sum only a retention with no other line after VAT behind it gives a place.
  // Otherwise there is none, and Place refuses the line.
  return platz;
}

// Did the partial invoice that the line deducts keep a security back? Null: it deducts none, or that is not known.
std::optional<bool> HatEinbehalten(const Z& abzug) {
  const Y_TeilRechnungsEntry* const zeile = abzug.GetTeilRechnungsEntry();
  const IBeleg* const rechnung = zeile ? zeile->GetReferenzBeleg() : nullptr;
  if (!rechnung) return std::nullopt;
  return rechnung->GetSummenDaten()->ContainsSicherheitsEinbehalt();
}

// What an invoice has asked for lacks the security that it kept back. So the retention is taken of all that is billed,
// before such invoices are deducted, but not of what one without a retention has asked for in full.
bool PutEinbehaltBehindVolle(Y_SumTab& table) {
  Y_ListPos einbehalt;
  if (!table.FindSicherheitsEinbEntry(einbehalt)) return true;
  // Looks from the end for the last invoice known to have kept nothing back. An unknown answer
  // differs from false too, so such lines are passed over. With the retention at 4, a full invoice
  // at 5 and one with a security at 6, the target is 5. If there is no full invoice, the target is
  // the retention's own place and nothing moves.
  int ziel = table.Anzahl() - 1;
  while (ziel > einbehalt.GetIndex() && HatEinbehalten(*table.pElement(ziel)) != false) --ziel;
  bool ok = true;
  // Going step by step moves each line that is passed up by one, so those lines keep their order
  // among themselves.
  for (int i = einbehalt.GetIndex(); i < ziel; ++i) ok &= table.SwapElements(Y_ListPos(i), Y_ListPos(i + 1));
  return ok;
}
}  // namespace

// Each call in a thread gives the same position, so its content lasts only until the next use
// there. Threads do not share it.
Y_ListPos& Y_SumTab::Egal() {
  static thread_local Y_ListPos pos;
  return pos;
}

// The kind supplies both the return type and the accessor: NettoSummenEntry gives a finder that
// returns Y_NettoSummenEntry* and searches with GetNettoSummenEntry. It stops at the first such
// line.
#define Y_FINDER(Name, Art) \
  Y_##Art* Y_SumTab::Name(Y_ListPos& pos) const { return Find(*this, pos, &Z::Get##Art); }
Y_FINDER(FindPositionsSummenEntry, PositionsSummenEntry)
Y_FINDER(FindPositionsSummenUnrabattiertEntry, PositionsSummenUnrabattiertEntry)
Y_FINDER(FindNettoSummenEntry, NettoSummenEntry)
Y_FINDER(FindBruttoSummenEntry, BruttoSummenEntry)
Y_FINDER(FindZahlBarSummenEntry, ZahlBarSummenEntry)
Y_FINDER(FindSicherheitsEinbEntry, SicherheitsEinbEntry)
Y_FINDER(FindGewaehrleistungsEinbEntry, GewaehrleistungsEinbEntry)
Y_FINDER(FindFirstKundenrabattEntry, KundenRabattEntry)
Y_FINDER(FindFirstWarenGruppenRabattEntry, WarenGruppenRabattEntry)
Y_FINDER(FindFirstRabattSummenEntry, RabattSummenEntry)
Y_FINDER(FindFirstTeilRechnungsEntry, TeilRechnungsEntry)
#undef Y_FINDER

Y_MwstSummenEntry* Y_SumTab::FindMwstSummenEntry(Y_ListPos& pos, const Y_ID& key, bool paragraph13, bool doppel) const {
  return Find(*this, pos, &Z::GetMwstSummenEntry, [&](const Y_MwstSummenEntry& zeile) {
    // The key alone does not identify a line: one with the same key but another paragraph 13 or
    // double mark is passed over.
    return zeile.GetIdMwstKey() == key && zeile.IsUsedFor$13() == paragraph13 && zeile.IsUsedForDoppel() == doppel;
  });
}

Y_ZahlBarTeilSummenJeMwstEntry* Y_SumTab::FindZahlBarTeilSummeJeMwstEntry(Y_ListPos& pos, const Y_ID& key,
                                                                          bool doppel) const {
  return Find(*this, pos, &Z::GetZahlBarTeilSummenJeMwstEntry,
              [&](const auto& zeile) { return zeile.GetIdMwstKey() == key && zeile.IsUsedForDoppel() == doppel; });
}

Y_RabattSummenEntry* Y_SumTab::FindRabattSummenEntry(Y_ListPos& pos, const Y_ID& warenGruppe) const {
  return Find(*this, pos, &Z::GetRabattSummenEntry,
              [&](const auto& zeile) { return zeile.GetIdWarenGruppe() == warenGruppe; });
}

Y_TeilRechnungsEntry* Y_SumTab::FindLastTeilRechnungsEntry(Y_ListPos& pos) const {
  // From a reset position pPrev begins at the end of the table, so the first hit is the last
  // partial invoice.
  for (Reset(pos); Z* zeile = pPrev(pos);)
    if (Y_TeilRechnungsEntry* gesuchte = zeile->GetTeilRechnungsEntry()) return gesuchte;
  return nullptr;
}

Y_WarenGruppenRabattEntry* Y_SumTab::FindLastWarenGruppenRabattEntry(Y_ListPos& pos, const X_Id& warenGruppe) const {
  if (!FindNettoSummenEntry(pos)) return nullptr;
  // Goes back from the net sum and stops at the positions sum, so a discount outside that stretch
  // is not found. A null group accepts the first discount met, which is the last one in the
  // table's order.
  for (Z* zeile = pPrev(pos); zeile && !zeile->IsPositionsSummenEntry(); zeile = pPrev(pos)) {
    Y_WarenGruppenRabattEntry* rabatt = zeile->GetWarenGruppenRabattEntry();
    if (rabatt && (warenGruppe.IsNull() || rabatt->HasBezugToWarenGruppe(warenGruppe.GetValue()))) return rabatt;
  }
  Reset(pos);
  return nullptr;
}

// Matches are added to what the list already holds, and the answer is whether it holds anything at
// the end. To learn whether this document has payments here, start with an empty list.
bool Y_SumTab::FindAbschlagZahlungsEntrys(Y_SumTabEntryListe& zeilen, const Y_ID& beleg) const {
  for (Z* zeile : m_zeilen)
    if (const auto* zahlung = zeile->GetAbschlagZahlungsEntry(); zahlung && zahlung->GetBelegId() == beleg)
      zeilen.AddTail(zeile);
  return !zeilen.IsEmpty();
}

bool Y_SumTab::ContainsVerrechneteKundenRabatte() const {
  return pFind([](const Z& zeile) { return zeile.IsKundenRabattEntry() && zeile.IsVerrechnet(); }, true);
}

// ---- Changes at a place

bool Y_SumTab::Put(Y_ListPos pos, Zeile zeile) {
  // The line must know its table before its hook runs. NachAenderung is left to the callers, so
  // that a whole list can be placed with one such call.
  zeile->SetSumTab(this);
  Z* gesetzte = m_zeilen.InsertBefore(pos, std::move(zeile));
  return IsModeSet(OhneEntryHooks) || gesetzte->DoAfterInsert();
}

bool Y_SumTab::Remove(Y_ListPos pos) {
  // The pointer held here keeps the line alive after it has left the table, since its hook is
  // called after that.
  const std::shared_ptr<ISumTabEntry> zeile = m_zeilen.ExtractAliveAt(pos);
  YEntlasse(zeile);
  return IsModeSet(OhneEntryHooks) || zeile->DoAfterDelete();
}

bool Y_SumTab::InsertBefore(Y_ListPos pos, Zeile zeile) {
  if (!zeile) return false;
  const bool gesetzt = Put(pos, std::move(zeile));
  // NachAenderung comes first in the condition: the table has changed even if the hook has failed,
  // and the failure still shows in the result.
  return NachAenderung() && gesetzt;
}

bool Y_SumTab::UpdateEntry(Y_ListPos pos, Zeile zeile) {
  if (!zeile || !IsValid(pos)) return false;
  zeile->SetSumTab(this);
  // This must be compared before UpdateAt, because afterwards the new line stands at pos.
  const bool istNeu = zeile->GetKid() != pCurr(pos)->GetKid();  // and has no VAT key and no accounts yet
  ISumTabEntry* const gesetzte = m_zeilen.UpdateAt(pos, std::move(zeile));
  const bool ergaenzt = !istNeu || IsModeSet(OhneEntryHooks) || gesetzte->DoAfterInsert();
  return UpdateEntry(pos, gesetzte) && ergaenzt;
}

bool Y_SumTab::UpdateEntry(Y_ListPos pos, const ISumTabEntry* zeile) {
  if (!zeile || !IsValid(pos)) return false;
  // A line from elsewhere is copied and goes through the other overload, which replaces the one at
  // pos and comes back here with the line now standing there. The pointers then agree, so the
  // update hook runs and the calls end.
  if (zeile != pCurr(pos)) return UpdateEntry(pos, zeile->CreateCopy(this));
  const bool geaendert = IsModeSet(OhneEntryHooks) || pCurr(pos)->DoAfterUpdate();
  return NachAenderung() && geaendert;
}

bool Y_SumTab::SwapElements(Y_ListPos a, Y_ListPos b) {
  if (!IsValid(a) || !IsValid(b)) return false;
  // The later line is taken out first, which leaves the earlier position valid, and is then put
  // before it. For the neighbours 4 and 5 that exchanges the two. No hook of a line is called
  // here.
  m_zeilen.InsertBefore(std::min(a, b), m_zeilen.ExtractAliveAt(std::max(a, b)));
  return NachAenderung();
}

bool Y_SumTab::RemoveEntry(Y_ListPos pos) {
  if (!IsValid(pos)) return false;
  // The check needs the line, so it runs before the removal. It applies only where this table is
  // the one that its document uses for its sums and the document has a Vorgang; for a table used
  // otherwise it is left out.
  if (const IBeleg* const beleg = GetOwner(); beleg && beleg->GetVorgang() && beleg->GetSummenDaten() == this)
    YCheckBerechnetesEntfernt(*pCurr(pos), *beleg);
  const bool entfernt = Remove(pos);
  return NachAenderung() && entfernt;
}

bool Y_SumTab::EntferneAlle(const std::function<bool(const ISumTabEntry&)>& auswahl) {
  bool entfernt = true;
  // The search is repeated after each removal, as positions shift. A failed hook does not stop the
  // rest, and NachAenderung runs once at the end, even if nothing matched.
  for (Y_ListPos pos; pFind(auswahl, true, pos);) entfernt &= Remove(pos);
  return NachAenderung() && entfernt;
}

bool Y_SumTab::RemoveAllAbschlagsZahlungsEntrys() { return EntferneAlle(&Z::IsAbschlagZahlungsEntry); }
bool Y_SumTab::RemoveAllTeilRechnungsEntrys() { return EntferneAlle(&Z::IsTeilRechnungsEntry); }
bool Y_SumTab::RemoveAllRabattSummenEntrys() { return EntferneAlle(&Z::IsRabattSummenEntry); }
bool Y_SumTab::RemoveAllWarenGruppenRabattEntrys() { return EntferneAlle(&Z::IsWarenGruppenRabattEntry); }
// Null removes the customer discounts of both kinds; true or false removes just those whose
// IsVerrechnet has that value.
bool Y_SumTab::RemoveAllKundenRabattEntrys(const X_Bool& verrechnet) {
  return EntferneAlle([&](const Z& zeile) {
    return zeile.IsKundenRabattEntry() && (verrechnet.IsNull() || verrechnet.GetValue() == zeile.IsVerrechnet());
  });
}

// ---- The place of each kind

Y_SumTab::Platz Y_SumTab::Vor(std::initializer_list<Test> anker) const {
  // The order in the table decides, not the order of the anchors: if the retention stands at 4 and
  // the net sum at 6, a search for both gives 4. With no anchor in the table there is no place.
  const auto istAnker = [&](const Z& zeile) {
    return std::ranges::any_of(anker, [&](Test art) { return (zeile.*art)(); });
  };
  Y_ListPos pos;
  return pFind(istAnker, true, pos) ? Platz(pos) : std::nullopt;
}

Y_SumTab::Platz Y_SumTab::Hinter(Test anker, Test art) const {
  Platz platz = Vor({anker});
  // pNext moves the place on before the kind is tested, so the anchor itself is not tested. With
  // the anchor at 5, lines of the kind at 6 and 7 and another at 8, the result is 8.
  while (platz && pNext(*platz) && (pCurr(*platz)->*art)()) {
  }
  return platz;
}

Y_SumTab::Platz Y_SumTab::HinterDenRabatten(Test art) const {
  // If there is a line of the kind, the first one is the anchor and the new line goes behind the
  // run that starts there. If there is none, it goes directly behind the positions sum.
  return Hinter(Vor({art}) ? art : &Z::IsPositionsSummenEntry, art);
}

Y_SumTab::Platz Y_SumTab::FuerEinbehalt(Test anker, Test art, const Y_LStringW& name) const {
  // A table takes one retention of each kind. A second is reported and gets no place, so Place
  // answers false and the table stays as it was.
  if (!pFind(art, true)) return Vor({anker});
  YReportError(L"STD_ERROR", {L"list already contains element of type: " + name});
  return std::nullopt;
}

bool Y_SumTab::Place(Platz platz, Zeile zeile) {
  if (!platz || !zeile) return false;
  InsertBefore(*platz, std::move(zeile));
  return true;  // the table has the line now, also when a step after that has failed
}

bool Y_SumTab::Place(Platz platz, Y_SumTabEntryListe& zeilen) {
  if (!platz) return false;
  bool gesetzt = true;
  // The list is emptied from the front while the index counts up, so A and B placed at 3 land at 3
  // and 4 in their old order. Where extraction yields no line, a copy made for this table goes in.
  // Without a place the list is left untouched.
  for (int index = platz->GetIndex(); const Z* erste = zeilen.pFirst(); ++index) {
    Zeile eigene = zeilen.ExtractAliveAt(zeilen.GetFirstPos());
    gesetzt &= Put(Y_ListPos(index), eigene ? std::move(eigene) : erste->CreateCopy(this));
  }
  return NachAenderung() && gesetzt;
}

bool Y_SumTab::AppendKundenRabattEntry(Zeile zeile) {
  return Place(HinterDenRabatten(&Z::IsKundenRabattEntry), std::move(zeile));
}
bool Y_SumTab::AppendWarenGruppenRabattEntry(Zeile zeile) {
  return Place(HinterDenRabatten(&Z::IsWarenGruppenRabattEntry), std::move(zeile));
}
Y_SumTab::Platz Y_SumTab::FuerZuAbschlag() const {
  // A surcharge or discount thus comes before partial invoices and the retention, whichever stands
  // first, and before the net sum if there are neither.
  return Vor({&Z::IsTeilRechnungsEntry, &Z::IsSicherheitsEinbEntry, &Z::IsNettoSummenEntry});
}
bool Y_SumTab::AppendZuAbschlagEntry(Zeile zeile) { return Place(FuerZuAbschlag(), std::move(zeile)); }
bool Y_SumTab::AppendZuAbschlagEntry(Y_SumTabEntryListe& zeilen) { return Place(FuerZuAbschlag(), zeilen); }
bool Y_SumTab::AppendSicherheitsEinbehaltEntry(Zeile zeile) {
  Platz platz = FuerEinbehalt(&Z::IsNettoSummenEntry, &Z::IsSicherheitsEinbEntry, L"y_sicherheitseinbentry");
  // Steps back over the invoices directly before the net sum that kept a security. With the net
  // sum at 7, two such at 5 and 6 and a full invoice at 4, the retention goes to 5. An unknown
  // answer ends the walk as well.
  while (platz && platz->GetIndex() > 0 && HatEinbehalten(*pElement(platz->GetIndex() - 1)) == true)
    platz = Y_ListPos(platz->GetIndex() - 1);  // before what PutEinbehaltBehindVolle leaves behind it
  return Place(platz, std::move(zeile));
}
bool Y_SumTab::AppendTeilRechnungsEntry(Zeile zeile) {
  return Place(Vor({&Z::IsNettoSummenEntry}), std::move(zeile)) && PutEinbehaltBehindVolle(*this);
}
bool Y_SumTab::AppendMwstSummenEntry(Zeile zeile) { return Place(Vor({&Z::IsBruttoSummenEntry}), std::move(zeile)); }
bool Y_SumTab::AppendZuAbschlagNachMwstEntry(Zeile zeile) {
  return Place(Hinter(&Z::IsBruttoSummenEntry, &Z::IsZuAbschlagNachMwstEntry), std::move(zeile));
}
bool Y_SumTab::AppendAbschlagZahlungsEntry(Zeile zeile) { return Place(GetPlatzFuerAbschlag(*this), std::move(zeile)); }
bool Y_SumTab::AppendGewaehrleistungsEinbehaltEntry(Zeile zeile) {
  return Place(FuerEinbehalt(&Z::IsZahlBarSummenEntry, &Z::IsGewaehrleistungsEinbEntry, L"y_gewaehrleistungseinbentry"),
               std::move(zeile));
}
bool Y_SumTab::AppendRabattSummenEntry(Zeile zeile) {
  return Place(Vor({&Z::IsPositionsSummenEntry}), std::move(zeile));
}

bool Y_SumTab::AddTailList(Y_SumTabEntryListe& zeilen) { return Place(Y_ListPos(Anzahl()), zeilen); }
bool Y_SumTab::AppendAbschlagZahlungsEntry(Y_SumTabEntryListe& zeilen) {
  return Place(GetPlatzFuerAbschlag(*this), zeilen);
}
bool Y_SumTab::AppendTeilRechnungsEntry(Y_SumTabEntryListe& zeilen) {
  const bool gesetzt = Place(Vor({&Z::IsNettoSummenEntry}), zeilen);
  // The retention is moved in any case, because gesetzt may be false through one failed hook
  // although the lines are in the table.
  return PutEinbehaltBehindVolle(*this) && gesetzt;
}
bool Y_SumTab::AppendWarenGruppenRabattEntryList(Y_SumTabEntryListe& zeilen) {
  return Place(HinterDenRabatten(&Z::IsWarenGruppenRabattEntry), zeilen);
}

// A warranty retention is a line after VAT too, and is placed as one.
bool Y_SumTab::AppendEntry(Zeile zeile) {
  // The rows are tried from the top and the first match decides, so a line that answers to two
  // tests is placed by the earlier one.
  static constexpr std::pair<Test, bool (Y_SumTab::*)(Zeile)> regeln[] = {
      {&Z::IsKundenRabattEntry, &Y_SumTab::AppendKundenRabattEntry},
      {&Z::IsWarenGruppenRabattEntry, &Y_SumTab::AppendWarenGruppenRabattEntry},
      {&Z::IsLieferartEntry, &Y_SumTab::AppendLieferartEntry},
      {&Z::IsZuAbschlagEntry, &Y_SumTab::AppendZuAbschlagEntry},
      {&Z::IsSicherheitsEinbEntry, &Y_SumTab::AppendSicherheitsEinbehaltEntry},
      {&Z::IsZuAbschlagNachMwstEntry, &Y_SumTab::AppendZuAbschlagNachMwstEntry},
      {&Z::IsMwstSummenEntry, &Y_SumTab::AppendMwstSummenEntry},
      {&Z::IsAbschlagZahlungsEntry, &Y_SumTab::AppendAbschlagZahlungsEntry},
      {&Z::IsTeilRechnungsEntry, &Y_SumTab::AppendTeilRechnungsEntry},
  };
  for (const auto& [art, append] : regeln)
    if (zeile && (*zeile.*art)()) return (this->*append)(std::move(zeile));
  // Kinds without a rule go to the end. A null line passes all the rules by and is refused here.
  return Place(Y_ListPos(Anzahl()), std::move(zeile));
}
