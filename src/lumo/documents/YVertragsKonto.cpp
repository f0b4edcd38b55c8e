/*
 * Works out when a contract falls due next and records what was billed as bookings, one period
 * each. The first gap in the chain of bookings, or the day after the last one, starts the next
 * period; its end and due date follow from the interval. Both due dates are stored values, so the
 * methods that change the term, the interval or the bookings compute them again. While the next
 * one is empty, nothing can be booked. After loading, bookings without a period are completed by
 * the same calculation.
 */
#include "lumo/documents/YVertragsKonto.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/documents/YShortBelegListe.h"
#include "lumo/documents/YVertrag.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/totalstable/YSatzName.h"
#include "platform/appfw/YSettings.h"
#include "platform/trade/YNummernkreis.h"
#include "platform/trade/YQuendPrinting.h"
#include "platform/trade/YStammdaten.h"
#include "platform/trade/YTermin.h"

// ---- Bookings

Y_VertragsKontoBuchung::Y_VertragsKontoBuchung(const Y_ID& kid)
    : m_kid(kid), m_zeitpunkt(Y_DateTime::GetActualDateTime()) {}

void Y_VertragsKontoBuchung::SetAbrechnungsZeitraum(const Y_Date& start, const Y_Date& ende) {
  m_start = start;
  m_ende = ende;
}

Y_AtVKBelegArt Y_VertragsKontoBuchung::GetBuchungsArt() const { return Y_AtVKBelegArt(m_beleg.GetTyp()); }

void Y_VertragsKontoBuchung::Fields(Y_Fields& f) {
  const int version = f.Version(StaticClassName(), 2);
  f(L"id", m_kid);
  f(L"zeitpunkt", m_zeitpunkt);
  f(L"faelligkeit", m_faelligkeit);
  f(L"buchwert", m_BuchungsWert);
  f(L"beleginfo", m_beleg);
  f(L"abrechnung", m_AbrechnungsArt);
  f(L"start", m_start, 2);
  f(L"end", m_ende, 2);
  // Has to wait until the due date and the billing terms are read, as the period is derived from
  // them.
  if (version == 1) CompleteZeitraum();
}

// The first records had no period; the next due date needs one.
void Y_VertragsKontoBuchung::CompleteZeitraum() {
  const int monate = m_AbrechnungsArt.GetAusfuehrungsArt().GetAbrechnungsIntervall().GetMonate();
  // In arrears the way back starts from the following day to get month ends right. Due on 28
  // February, monthly: 1 March less a month gives 1 to 28 February, whereas going back from the
  // 28th itself would begin on 29 January.
  const Y_Date faellig = GetFaelligkeitsDatum(), folgeTag = faellig.AddDays(1);
  if (m_AbrechnungsArt.IsVorschuessig())
    SetAbrechnungsZeitraum(faellig, faellig.AddMonths(monate, faellig.GetDay()).AddDays(-1));
  else SetAbrechnungsZeitraum(folgeTag.AddMonths(-monate, folgeTag.GetDay()), faellig);
}

// Nor does such a record know on which day periods begin. What is due on 28 February may last until 30 March.
void Y_VertragsKontoBuchung::ExtendBis(int sollTag) {
  const int monate = m_AbrechnungsArt.GetAusfuehrungsArt().GetAbrechnungsIntervall().GetMonate();
  const bool anMonatsEnde = m_start.AddDays(1).GetDay() == 1 && m_start.GetDay() < sollTag;
  // Replaces just the end that CompleteZeitraum gives: with day 31, a start on 28 February and an
  // end on 27 March, it becomes 30 March. That no longer matches the condition, so the next load
  // leaves it alone.
  if (m_AbrechnungsArt.IsVorschuessig() && anMonatsEnde &&
      m_ende == m_start.AddMonths(monate, m_start.GetDay()).AddDays(-1))
    m_ende = m_start.AddMonths(monate, sollTag).AddDays(-1);
}

Y_VertragsKontoBuchung* Y_VertragsKontoBuchungen::FindBuchung(const Y_ID& kid, Y_ListPos& pos) const {
  return pFind(&Y_VertragsKontoBuchung::GetKid, kid, pos);
}

const Y_VertragsKontoBuchung* Y_VertragsKontoBuchungen::FindBuchung(const Y_ID& kid) const {
  return pFind(&Y_VertragsKontoBuchung::GetKid, kid);
}

bool Y_VertragsKontoBuchungen::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  return YListToItem(item, *this, info);
}
bool Y_VertragsKontoBuchungen::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) {
  return YListFromItem(item, *this, info);
}

// ---- The account

void Y_VertragsKonto::Init() {
  m_Laufzeit.Init();
  m_Abrechnung.SetVorschuessig(false);
  m_Abrechnung.SetAusfuehrungsArt(Y_AtWiederholungsZeitraum::Monatlich());
  const IUser* user = YGetSettings().GetUserPtr();
  const X_Id eigener = user ? user->GetNummernkreisKid() : X_Id();
  // The user's own number range goes first; without a user, or if the user has none, it is the
  // standard one for invoices.
  m_Nummernkreis = eigener.IsNull() ? Y_StdNummernkreis::GetNKreisKidRechnung() : eigener.ToKid();
  // Last, because the dates depend on the term, the interval and the mode set above.
  ComputeFaelligkeiten();
}

void Y_VertragsKonto::Reset() {
  Init();
  m_ersteFaelligkeit = m_naechsteFaelligkeit = {};  // computed when an item names none
}

std::unique_ptr<Y_VertragsKonto> Y_VertragsKonto::CreateCopy(IBeleg* owner) const {
  // Until a contract holds the copy as its account, deleting a booking in it does not mark the
  // contract, even if that is its owner.
  auto copy = std::make_unique<Y_VertragsKonto>(*this);
  if (owner) copy->m_owner = owner;
  return copy;
}

Y_ZeitraumDef Y_VertragsKonto::GetAbrechnungsIntervall() const {
  return m_Abrechnung.GetAusfuehrungsArt().GetAbrechnungsIntervall();
}

X_Date Y_VertragsKonto::GetDatumLetzteFaelligkeit() const {
  return IsAbrechnungBegonnen() ? m_buchungen.pLast()->GetFaelligkeitsDatum() : Y_Date();
}

bool Y_VertragsKonto::IsLaufzeitExceedet() const {
  return GetDatumLetzteFaelligkeit().GetValue() > m_Laufzeit.GetEndDatumLaufzeitGeplant();
}

// In arrears the last period falls due on the last day of the term.
bool Y_VertragsKonto::ExceedsLaufzeit(const Y_Date& faelligkeit) const {
  if (HasAutoVerlaengerung()) return false;
  const Y_Date& ende = m_Laufzeit.GetEndDatumLaufzeitGeplant();
  // If the term ends on 31 December, a period in arrears may still fall due on that day, but one
  // in advance would only begin then and is not billed.
  return m_Abrechnung.IsVorschuessig() ? faelligkeit >= ende : faelligkeit > ende;
}

Y_Currency Y_VertragsKonto::GetAbrechnungsBetrag() const {
  return m_owner ? m_owner->GetBelegSumme(Y_LumoAnsicht::Mandant()) : Y_Currency();
}
int Y_VertragsKonto::GetAnzGeplanteAusfuehrungen() const {
  // Only whole periods count: 14 months at an interval of 3 make 14 / 3 = 4.
  return m_Abrechnung.GetAnzAusfuehrungen(m_Laufzeit.GetLaufzeit());
}

const Y_VertragsKontoBuchung* Y_VertragsKonto::FindBelegBuchung(const Y_ID& beleg) const {
  return m_buchungen.pFind(&Y_VertragsKontoBuchung::GetBelegId, beleg);
}

bool Y_VertragsKonto::AddBuchung(const Y_QuendObjInfo& beleg, const Y_Currency& wert) {
  // Nothing is due: the term is over, or the interval has no months. The contract reports it to
  // the user.
  if (m_naechsteFaelligkeit.IsNull()) return false;
  Y_VertragsKontoBuchung buchung(Y_KidFactory::GetNewKid());
  buchung.SetBuchungsRef(beleg);
  buchung.SetBuchungsWert(wert);
  buchung.SetFaelligkeit(m_naechsteFaelligkeit.GetValue());
  buchung.SetAbrechnungsArt(m_Abrechnung);
  // Asked for before the booking is in the list; afterwards it would be the start of the period
  // that follows.
  const Y_Date start = GetOffenerStart();
  buchung.SetAbrechnungsZeitraum(start, GetPeriodenEnde(start));
  // The booking may fill a gap before later ones. GetOffenerStart stops at the first later start,
  // so it needs them in order of their start.
  m_buchungen.AddSorted(std::make_unique<Y_VertragsKontoBuchung>(std::move(buchung)),
                        &Y_VertragsKontoBuchung::GetAbrechnungsStartDatum);
  return ComputeFaelligkeiten();
}

void Y_VertragsKonto::KeepBuchungenOf(const Y_VertragsKonto& original) {
  // This account may be a copy made before the original lost these bookings; without this step
  // they would come back.
  for (const Y_ID& geloeschte : original.m_geloeschte) DelBuchung(geloeschte);
  for (const Y_VertragsKontoBuchung* buchung : original.m_buchungen) {
    // What is missing here is taken over unless the original could delete it. So a booking stays
    // as long as its document exists in the process, and also if there is no process to ask.
    if (m_buchungen.FindBuchung(buchung->GetKid()) || original.CanDelBuchung(buchung->GetKid(), NoError())) continue;
    m_buchungen.AddSorted(std::make_unique<Y_VertragsKontoBuchung>(*buchung),
                          &Y_VertragsKontoBuchung::GetAbrechnungsStartDatum);
    ComputeFaelligkeiten();
  }
}

bool Y_VertragsKonto::CanDelBuchung(const Y_ID& kid, Y_Error& error) const {
  const Y_VkVorgang* vorgang = m_owner ? m_owner->GetVorgang() : nullptr;
  const Y_VertragsKontoBuchung* buchung = m_buchungen.FindBuchung(kid);
  // Refused without a message; the error is filled only if the document still exists.
  if (!vorgang || !buchung) return false;
  // While the invoice exists its booking has to stay, or its period would be open again and billed
  // twice.
  if (!vorgang->GetShortBelegRef(buchung->GetBelegId())) return true;
  return YFail(error, L"ERR_LUMO_VERTRAG_BUCHUNGSREF_EXISTS", {buchung->GetBuchungsNr()});
}

// Does not ask CanDelBuchung itself; a caller who is bound by that rule has to do so first.
bool Y_VertragsKonto::DelBuchung(const Y_ID& kid) {
  Y_ListPos pos;
  if (!m_buchungen.FindBuchung(kid, pos)) return false;
  m_geloeschte.AddTail(kid);  // first: it may be the id of the booking itself
  if (!m_buchungen.RemoveAt(pos) || !ComputeFaelligkeiten()) return false;
  Y_Vertrag* const vertrag = m_owner ? m_owner->GetVertrag() : nullptr;
  // Only the account that the contract itself holds marks it as changed. What is deleted in a copy
  // reaches the contract with SetVertragsKontoDaten.
  const bool istKopie = !vertrag || vertrag->GetVertragsKontoDaten() != this;  // of an editor
  return istKopie || vertrag->NoteBuchungen();
}

// ---- The schedule

// The period of a booking that was deleted is billed anew, though later ones are billed already.
Y_Date Y_VertragsKonto::GetOffenerStart() const {
  Y_Date start = GetDatumStart();
  for (const Y_VertragsKontoBuchung* buchung : m_buchungen) {
    // With a start on 1 January and bookings for January and March, January moves the start to 1
    // February; March begins later, so the loop ends and February is open.
    if (buchung->GetAbrechnungsStartDatum() > start) break;
    start = buchung->GetAbrechnungsEndDatum().AddDays(1);
  }
  return start;
}

Y_Date Y_VertragsKonto::GetPeriodenEnde(const Y_Date& start) const {
  // The target day brings back the 31st after a short month: from 28 February the next period
  // begins on 31 March, not on the 28th.
  Y_Date folgende = Y_DateHelper::AddZeitraum(start, GetAbrechnungsIntervall(), m_Laufzeit.GetSollTag());
  // A gap ends where the next booking begins, so that no day is billed twice. From 1 February at 3
  // months the next start would be 1 May, but with a booking from 1 March the period ends with
  // February.
  for (const Y_VertragsKontoBuchung* buchung : m_buchungen)
    if (buchung->GetAbrechnungsStartDatum() > start) folgende = std::min(folgende, buchung->GetAbrechnungsStartDatum());
  return folgende.AddDays(-1);
}

Y_Date Y_VertragsKonto::GetFaelligkeit(const Y_Date& periodenStart) const {
  if (GetAbrechnungsIntervall().GetMonate() == 0) return {};  // a period without a day could be billed for ever
  return m_Abrechnung.IsVorschuessig() ? periodenStart : GetPeriodenEnde(periodenStart);
}

X_Date Y_VertragsKonto::ErmittleDatumErsteFaelligkeit() const {
  // Once something is booked the first due date is history, and a new interval no longer moves it.
  return IsAbrechnungBegonnen() ? m_ersteFaelligkeit : GetFaelligkeit(GetDatumStart());
}

// In arrears a last period that the term cuts short never falls due: only whole ones are billed. One before an invoice
// does in any case: the contract ran on, also when it is no longer extended.
X_Date Y_VertragsKonto::ErmittleDatumNaechsteFaelligkeit() const {
  if (!IsAbrechnungBegonnen()) return m_ersteFaelligkeit;
  const Y_Date start = GetOffenerStart(), faelligkeit = GetFaelligkeit(start);
  const bool istLuecke = start < m_buchungen.pLast()->GetAbrechnungsStartDatum();
  // A term up to 15 June, monthly in arrears: the period from 1 June would be due on 30 June,
  // after the end, so the date stays empty.
  return !istLuecke && ExceedsLaufzeit(faelligkeit) ? Y_Date() : faelligkeit;
}

bool Y_VertragsKonto::ComputeFaelligkeiten() {
  // Must be set first: without bookings the next due date is read from this one and would
  // otherwise be the old value.
  m_ersteFaelligkeit = ErmittleDatumErsteFaelligkeit();
  m_naechsteFaelligkeit = ErmittleDatumNaechsteFaelligkeit();
  return true;
}

// Due dates were once computed only when somebody edited the schedule. A contract that had kept the proposed one never
// fell due, and what was billed of it all the same has no period.
void Y_VertragsKonto::CompleteFaelligkeiten() {
  // Before the return below, so that accounts with due dates get it too, and before the open
  // starts are computed from these ends.
  for (Y_VertragsKontoBuchung* buchung : m_buchungen) buchung->ExtendBis(m_Laufzeit.GetSollTag());
  if (!m_ersteFaelligkeit.IsNull()) return;
  // The list is emptied and filled again one by one, so that GetOffenerStart sees just the
  // bookings before the present one. Two without a period, monthly from 1 January, thus get
  // January and February.
  for (const Y_VertragsKontoBuchung* gelesene : std::exchange(m_buchungen, {})) {
    const Y_Date start = GetOffenerStart();
    Y_VertragsKontoBuchung& buchung = *m_buchungen.AddTail(*gelesene);
    // A booking that has its period keeps it, and the next one follows on from its end.
    if (buchung.GetAbrechnungsEndDatum().IsValid()) continue;
    buchung.SetFaelligkeit(GetFaelligkeit(start));
    buchung.SetAbrechnungsZeitraum(start, GetPeriodenEnde(start));
  }
  ComputeFaelligkeiten();
}

bool Y_VertragsKonto::IsUnberuehrt(Y_Error& error) const {
  if (IsAbrechnungBegonnen()) error.AddTailErrKey(L"ERR_LUMO_VERTRAG_ABRECHNUNG_STARTED");
  return !IsAbrechnungBegonnen();
}

// Without one nothing would ever fall due.
bool Y_VertragsKonto::CanChangeStartDatum(const Y_Date& start, Y_Error& error) const {
  return IsUnberuehrt(error) && (start.IsValid() || YFail(error, L"ERR_LUMO_VERTRAG_OHNE_START"));
}

bool Y_VertragsKonto::CanChangeLaufzeit(const Y_ZeitraumDef& laufzeit, Y_Error& error) const {
  if (HasMindestLaufzeit() && laufzeit < m_Laufzeit.GetMindestLaufzeit())
    return YFail(error, L"ERR_LUMO_LAUFZEIT_SMALLER_MINLAUFZEIT");
  // Tried on a copy, since the end date follows from the term and the account must not change by
  // being asked.
  Y_VertragsLaufzeit neu = m_Laufzeit;
  neu.ChangeLaufzeit(laufzeit);
  // The last due date may be the new end itself: billed up to 31 March, the term can end on that
  // day but not earlier.
  if (GetDatumLetzteFaelligkeit().GetValue() <= neu.GetEndDatumLaufzeitGeplant()) return true;
  return YFail(error, L"ERR_LUMO_LAUFZEITENDE_SMALLER_LASTBUCHUNG");
}

bool Y_VertragsKonto::ChangeLaufzeit(const Y_ZeitraumDef& laufzeit) {
  // If the term refuses the change, the due dates are not touched.
  return m_Laufzeit.ChangeLaufzeit(laufzeit) && ComputeFaelligkeiten();
}
bool Y_VertragsKonto::ChangeMindestLaufzeit(const Y_ZeitraumDef& laufzeit) {
  return m_Laufzeit.ChangeMindestLaufzeit(laufzeit) && ComputeFaelligkeiten();
}

bool Y_VertragsKonto::ChangeVerlaengerungsZeit(const Y_ZeitraumDef& verlaengerung) {
  m_Laufzeit.SetVerlaengerungsZeit(verlaengerung);
  return ComputeFaelligkeiten();
}

bool Y_VertragsKonto::ToggleHasVerlaengerungsZeit(bool has) {
  m_Laufzeit.SetAutoVerlaengern(has);
  return ComputeFaelligkeiten();
}

bool Y_VertragsKonto::ChangeAusfuehrungsArt(const Y_AtWiederholungsZeitraum& intervall) {
  // Bookings keep the interval they were made with. Billed up to 31 March and changed to 3 months,
  // the next period runs from 1 April to 30 June.
  m_Abrechnung.SetAusfuehrungsArt(intervall);
  return ComputeFaelligkeiten();
}

bool Y_VertragsKonto::ToggleIsVorSchuessig(bool vorschuessig) {
  m_Abrechnung.SetVorschuessig(vorschuessig);
  return ComputeFaelligkeiten();
}

// ---- Storage, exchange and print

void Y_VertragsKonto::RecordFields(Y_Fields& f) {
  const int version = f.Version(StaticClassName(), 4);
  f({}, m_ersteFaelligkeit);
  // Before version 3 another date stood here; it is read and dropped to keep the following fields
  // in step.
  if (X_Date ungenutzt; version < 3) f({}, ungenutzt);
  f({}, m_naechsteFaelligkeit);
  f({}, m_Nummernkreis, 4);
  f({}, m_Laufzeit);
  f({}, m_Abrechnung);
  f({}, m_buchungen, 2);
  // Last, since it needs the term, the billing terms and the bookings.
  if (f.IsLoading()) CompleteFaelligkeiten();
}

void Y_VertragsKonto::Exchange(Y_Fields& f) {
  f(L"erstefaelligkeit", m_ersteFaelligkeit);
  f(L"naechstefaelligkeit", m_naechsteFaelligkeit);
  const auto& kreise = YGetNummernkreisServer();
  // Id and name are read into copies. The account takes only a number range that is found by them,
  // and otherwise keeps the one it had.
  Y_ID kreis = m_Nummernkreis;
  X_String name = kreise.GetKurzBez(kreis).GetValue();
  f(L"nummernkreis_id", kreis);
  f(L"nummernkreis_key", name);
  if (const X_Id gemeinter = YFindSatz(kreise, name.GetValue(), kreis); !gemeinter.IsNull())
    m_Nummernkreis = gemeinter.ToKid();
  f(L"laufzeit", m_Laufzeit, f.Required);
  f(L"abrechnung", m_Abrechnung, f.Required);
  f(L"buchungen", m_buchungen, f.Required | f.InSequence);
  // The due dates are not required in an item; if the first is missing, bookings without a period
  // get one here.
  if (f.IsLoading()) CompleteFaelligkeiten();
}
Y_ARCHIVE_OF_FIELDS(Y_VertragsKonto, RecordFields)
Y_EXCHANGE_OF_FIELDS(Y_VertragsKonto, Exchange)

bool Y_VertragsKonto::FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item,
                                         Y_FieldContainerInfo* info) const {
  Y_LStringW head, rest;
  const auto is = [&](const Y_LStringW& mark) { return Y_FieldContainerItem::CompareKeys(head, mark); };
  const auto fill = [&](const Y_Date& datum) {
    Y_QuendPrinting::Y_DateValue value;
    value.Set(datum);
    return value.FillFieldContainer(rest, item, info);
  };
  if (!Y_FieldContainerItem::SplitKey(key, head, rest)) return false;
  if (is(L"VERTRAGSBEGINN")) return fill(GetDatumStart());
  if (is(L"VERTRAGSENDE")) return fill(m_Laufzeit.GetEndDatumLaufzeitGeplant());
  if (!is(L"ABRECHNUNGSINTERVALL")) return false;

  const auto* rechnung = dynamic_cast<const Y_VertragsKontoFieldContainerInfo*>(info);
  if (!rechnung) return true;  // the contract itself has no period
  // The period comes from the booking of the document being printed, not from the present
  // interval, so it stays the same after the schedule has changed.
  const Y_VertragsKontoBuchung* buchung = FindBelegBuchung(rechnung->GetBelegId());
  if (!buchung) return false;
  Y_Termin intervall;
  return intervall.SetTermin(Y_AtTerminArt::Datum(), buchung->GetAbrechnungsStartDatum(),
                             buchung->GetAbrechnungsEndDatum()) &&
         intervall.FillFieldContainer(rest, item, info);
}
