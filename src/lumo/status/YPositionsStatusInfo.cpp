/*
 * Works out how far the follow-up work on a document or one of its lines has got, from order
 * transfer to payment. Init stores the object's reference and a target, the Add methods link
 * related objects and raise the counts, and a status getter turns the progress into a state. Init
 * has to come first, because it restarts the counts and later Adds use the stored id, target or
 * number of done pieces. Procurement counts pieces by stage instead, and billing keeps pieces
 * beside its amounts for what has a price of zero.
 */
#include "lumo/status/YPositionsStatusInfo.h"

#include <array>
#include <limits>
#include <ranges>

#include "lumo/boq/ILvTabEntry.h"
#include "lumo/boq/YLvPositionsStatus.h"
#include "lumo/deductions/YAbzPosEntry.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/entries/IPositionEntry.h"
#include "lumo/positionprice/YPositionsPreis.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YStueckzahl.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/status/YPositionsStatus.h"
#include "lumo/totals/YPosTabSummenErsteller.h"

namespace {

// Prices and document sums are asked for in this one view, so that targets and actual amounts can
// be compared.
constexpr Y_LumoAnsicht s_mandant = Y_LumoAnsicht::Mandant();

// For a document the plain function wins over the template below, so its owner is the process,
// while a line is owned by its document.
const Y_VkVorgang* OwnerOf(const IBeleg& beleg) { return beleg.GetVorgang(); }
const IBeleg* OwnerOf(const auto& zeile) { return zeile.GetBeleg(); }

// Empty if the object is null, has no owner, or if either of the two does not give an identity. A
// result therefore proves that the object is not null, and callers dereference it on that ground.
std::optional<Y_ProzessObjRef> RefOf(const auto* object) {
  const auto* owner = object ? OwnerOf(*object) : nullptr;
  Y_QuendIdentity identity, ownerIdentity;
  if (!owner || !object->GetQuendIdentity(identity, 0) || !owner->GetQuendIdentity(ownerIdentity, 0)) return {};
  Y_ProzessObjRef ref;
  ref.SetIdentity(identity);
  ref.SetOwnerIdentity(ownerIdentity);
  return ref;
}

bool SetObject(Y_ProzessInfo& info, const auto* object) {
  const auto ref = RefOf(object);
  if (ref) info.SetObjRef(*ref);
  return ref.has_value();
}

// Unlike SetObject this adds to the list of related objects and leaves the record's own reference
// alone.
bool Link(Y_ProzessInfo& info, const auto* object) {
  const auto ref = RefOf(object);
  if (ref) info.AddRef(*ref);
  return ref.has_value();
}

// Turns a line without a status into null, which RefOf then refuses. After a success the caller
// may dereference GetPosState without a further check.
template <class Zeile>
const Zeile* WithStatus(const Zeile* zeile) {
  return zeile && zeile->GetPosState() ? zeile : nullptr;
}

// Sets the actual value as well, to zero if none is given, so a second Init does not carry on old
// counts. The constant true lets it end a chain of conditions.
template <class Progress, class Amount>
bool Begin(Y_ProzessInfoT<Progress>& info, Amount soll, Amount ist = {}) {
  info.GetProgress().SetSoll(soll);
  info.GetProgress().SetIst(ist);
  info.SetValid(true);
  return true;
}

// Nobody bills or pays what is only offered below a position. Null: it has no price.
std::unique_ptr<Y_PositionsPreis> CreatePreis(IPositionEntry& position) {
  return Y_PositionsPreis::CreateOhneOptionen(position, s_mandant, Y_PositionsPreis::Default());
}

// Null has two causes: the position has no reference, or it has no price. In the second case the
// reference is already set, but neither the target nor the validity is.
std::unique_ptr<Y_PositionsPreis> BeginWithPreis(Y_ProzessInfoT<Y_BetragProgressInfo>& info, IPositionEntry* position) {
  if (!SetObject(info, position)) return nullptr;
  auto preis = CreatePreis(*position);
  if (preis) Begin(info, preis->GetGesamtPreis().GetValue());
  return preis;
}

Y_Currency Summe(Y_Currency left, Y_Currency right) { return left + right; }
// The addition runs in double: 2,000,000,000 twice gives 4,000,000,000 there, which an int could
// not hold.
int Summe(int left, int right) { return Y_LvPositionsStatus::AlsStuecke(double(left) + right); }  // cannot overflow

// Callers put this behind Link and &&, so the amount is read from the object only once Link has
// shown that it is not null.
bool AddIst(auto& progress, auto amount) {
  progress.SetIst(Summe(progress.GetIst(), amount));
  return true;
}

// Replaces the actual amount and does not add to it. The target must be set before: 25 percent of
// a target of 200.00 gives 50.00.
void SetAnteil(Y_BetragProgressInfo& progress, double prozent) {
  progress.SetIst(Y_Currency::FromDouble(Y_Percent::CalcPercentage(prozent, progress.GetSoll())));
}

// Complete is tested first and so wins if a progress should answer yes to both questions.
template <class Status>
Status StatusOf(const IProgress& progress, Status complete, Status nothing, Status part) {
  return progress.IsComplete() ? complete : progress.IsNothingDone() ? nothing : part;
}

// This is the id that Init stored, so the Adds that pass it on need an Init before them.
const Y_ID& KidOf(const Y_ProzessInfo& info) { return info.GetObjRef().GetIdentity().GetKid(); }

}  // namespace

// ---- Orders

Y_PositionsAuftragsUebergabeStatusInfo::Y_PositionsAuftragsUebergabeStatusInfo(bool mitVerworfen) {
  // The flag lives in the progress, where both Init and GetPositionsStatus look it up.
  GetProgress().SetMitVerworfen(mitVerworfen);
}

bool Y_PositionsAuftragsUebergabeStatusInfo::Init(const IBeleg* beleg) {
  if (!SetObject(*this, beleg)) return false;
  if (GetProgress().GetMitVerworfen()) GetProgress().SetVerworfen(beleg->GetVerworfenePosStkZahl());
  return Begin(*this, beleg->GetPosStkZahl());
}

// A status is required even if rejected pieces are not counted, although the target comes from the
// position itself.
bool Y_PositionsAuftragsUebergabeStatusInfo::Init(const IPositionEntry* position) {
  if (!SetObject(*this, WithStatus(position))) return false;
  if (GetProgress().GetMitVerworfen()) GetProgress().SetVerworfen(position->GetPosState()->GetVerworfeneStkZahl());
  return Begin(*this, position->GetStueck());
}

// An entry that is not counted in pieces is one unit as a whole: a quantity of 12.5 gives a target
// of 1. Without a status the reference is set, but the answer is false and no target is set.
bool Y_PositionsAuftragsUebergabeStatusInfo::Init(const ILvTabEntry* entry) {
  return SetObject(*this, entry) && WithStatus(entry) &&  // named also without one
         Begin(*this, entry->GetPosState()->IsStkBasiert()
                          ? Y_LvPositionsStatus::AlsStuecke(entry->GetMenge().GetValue())
                          : 1);
}

bool Y_PositionsAuftragsUebergabeStatusInfo::AddBeleg(const IBeleg* beleg) {
  return Link(*this, beleg) && AddIst(GetProgress(), beleg->GetAusVorgaengerUebernommenePosStkZahl(KidOf(*this)));
}

bool Y_PositionsAuftragsUebergabeStatusInfo::AddPosition(const IPositionEntry* position) {
  return Link(*this, position) && AddIst(GetProgress(), position->GetAusVorgaengerUebernommeneStkZahl());
}

// With rejected pieces in the count, the end state says settled and not taken over, since some
// pieces may never have been passed on.
Y_AtPositionStatus Y_PositionsAuftragsUebergabeStatusInfo::GetPositionsStatus() const {
  using S = Y_AtPositionStatus;
  if (GetProgress().GetMitVerworfen())
    return StatusOf(GetProgress(), S::Abgewickelt(), S::NichtUebernommen(), S::TeilAbgewickelt());
  return StatusOf(GetProgress(), S::Uebernommen(), S::NichtUebernommen(), S::TeilUebernommen());
}

// ---- Delivery

bool Y_PositionsLieferStatusInfo::Init(const IBeleg* beleg) {
  return SetObject(*this, beleg) && Begin(*this, beleg->GetPosStkZahl());
}

bool Y_PositionsLieferStatusInfo::Init(const IPositionEntry* position) {
  return SetObject(*this, position) && Begin(*this, position->GetStueck());
}

// The null check cannot be left to Link, because the count is read from the document before the
// other overload is entered.
bool Y_PositionsLieferStatusInfo::AddBeleg(const IBeleg* beleg) {
  return beleg && AddBeleg(beleg, beleg->GetAusVorgaengerUebernommenePosStkZahl(KidOf(*this)));
}

// The caller gives the count here, so the document is not asked what it took over.
bool Y_PositionsLieferStatusInfo::AddBeleg(const IBeleg* beleg, int stueck) {
  return Link(*this, beleg) && AddIst(GetProgress(), stueck);
}

bool Y_PositionsLieferStatusInfo::AddPosition(const IPositionEntry* position) {
  return position && AddPosition(position, position->GetAusVorgaengerUebernommeneStkZahl());
}

bool Y_PositionsLieferStatusInfo::AddPosition(const IPositionEntry* position, int stueck) {
  return Link(*this, position) && AddIst(GetProgress(), stueck);
}

Y_AtLieferStatus Y_PositionsLieferStatusInfo::GetLieferStatus() const {
  using S = Y_AtLieferStatus;
  return StatusOf(GetProgress(), S::Geliefert(), S::NichtGeliefert(), S::TeilGeliefert());
}

// ---- Origin

bool Y_PositionsHerkunftsStatusInfo::Init(const IBeleg* beleg) {
  return SetObject(*this, beleg) && Begin(*this, 0, beleg->GetAusVorgaengerUebernommenePosStkZahl());
}

bool Y_PositionsHerkunftsStatusInfo::Init(const IPositionEntry* position) {
  return SetObject(*this, position) && Begin(*this, 0, position->GetAusVorgaengerUebernommeneStkZahl());
}

bool Y_PositionsHerkunftsStatusInfo::Add(const IBeleg* beleg, int (IBeleg::*count)() const) {
  if (!Link(*this, beleg)) return false;
  GetProgress().SetSoll(Summe(GetProgress().GetSoll(), (beleg->*count)()));
  return true;
}

// The counter is a method of the status, so a position without one is refused before the call
// through the member pointer.
bool Y_PositionsHerkunftsStatusInfo::Add(const IPositionEntry* position, int (Y_PositionsStatus::*count)() const) {
  if (!Link(*this, WithStatus(position))) return false;
  GetProgress().SetSoll(Summe(GetProgress().GetSoll(), (position->GetPosState()->*count)()));
  return true;
}

// The remaining quantity is turned into pieces entry by entry, before it is added to the target.
bool Y_PositionsHerkunftsStatusInfo::AddLvTabEntry(const ILvTabEntry* entry) {
  if (!Link(*this, WithStatus(entry))) return false;
  const double rest = entry->GetPosState()->GetUebergebbareMenge(entry->GetMenge().GetValue());
  GetProgress().SetSoll(Summe(GetProgress().GetSoll(), Y_LvPositionsStatus::AlsStuecke(rest)));
  return true;
}

bool Y_PositionsHerkunftsStatusInfo::AddBeleg(const IBeleg* beleg, bool ausHauptAuftrag) {
  return Add(beleg,
             ausHauptAuftrag ? &IBeleg::GetAnAuftragAusHAUebergebbarePosStkZahl : &IBeleg::GetUebergebbarePosStkZahl);
}

bool Y_PositionsHerkunftsStatusInfo::AddPosition(const IPositionEntry* position, bool ausHauptAuftrag) {
  return Add(position, ausHauptAuftrag ? &Y_PositionsStatus::GetAnAuftragAusHAUebergebbareStkZahl
                                       : &Y_PositionsStatus::GetUebergebbareStkZahl);
}

// What is still open for the kind of document that positions were taken into
#define Y_NAMED(Name, Quelle, Offene) \
  bool Y_PositionsHerkunftsStatusInfo::Name(const Quelle* quelle) { return Add(quelle, &Offene); }
// These lines define the public methods that differ just in the counter they hand to Add. Counters
// for documents belong to IBeleg, those for positions to the status, so the overload of Add
// follows from the type of the source.
Y_NAMED(AddBelegFuerRechnung, IBeleg, IBeleg::GetAbrechenbarePosStkZahl)
Y_NAMED(AddPositionFuerRechnung, IPositionEntry, Y_PositionsStatus::GetAnRechnungAusHAUebergebbareStkZahl)
Y_NAMED(AddBelegFuerBetriebsAuftrag, IBeleg, IBeleg::GetAnBAUebergebbarePosStkZahl)
Y_NAMED(AddPositionFuerBetriebsAuftrag, IPositionEntry, Y_PositionsStatus::GetAnBAUebergebbareStkZahl)
Y_NAMED(AddBelegFuerGutschrift, IBeleg, IBeleg::GetGutschreibbarePosStkZahl)
Y_NAMED(AddPositionFuerGutschrift, IPositionEntry, Y_PositionsStatus::GetGutschreibbareStkZahl)
Y_NAMED(AddBelegFuerLieferschein, IBeleg, IBeleg::GetLieferbarePosStkZahl)
Y_NAMED(AddPositionFuerLieferschein, IPositionEntry, Y_PositionsStatus::GetLieferbareStkZahl)
#undef Y_NAMED

Y_AtPositionStatus Y_PositionsHerkunftsStatusInfo::GetPositionsStatus() const {
  using S = Y_AtPositionStatus;
  return StatusOf(GetProgress(), S::Uebernommen(), S::NichtUebernommen(), S::TeilUebernommen());
}

// ---- Purchase and production

void Y_BeschaffungsStatusInfo::Start(int stueck, int reserviert) {
  m_reserviert = reserviert;
  GetProgress().Reset(stueck);
  SetValid(true);
}

// The middle stage gets 0 because the statuses tell only what is being procured and what has been
// procured.
void Y_BeschaffungsStatusInfo::Count(int reserviert, int inBeschaffung, int beschafft) {
  m_reserviert += reserviert;
  GetProgress().AddProcessLevels(inBeschaffung, 0, beschafft);
}

bool Y_BeschaffungsStatusInfo::Init(const IBeleg* beleg) {
  if (!SetObject(*this, beleg)) return false;
  Start(beleg->GetPosStkZahl(), beleg->GetReserviertePosStkZahl());
  return true;
}

bool Y_BeschaffungsStatusInfo::Init(const IPositionEntry* position) {
  if (!SetObject(*this, WithStatus(position))) return false;
  Start(position->GetPosState()->GetStueckZahl(), position->GetPosState()->GetReservierteStkZahl());
  return true;
}

bool Y_BeschaffungsStatusInfo::AddBeleg(const IBeleg* beleg) {
  if (!Link(*this, beleg)) return false;
  Count(beleg->GetReserviertePosStkZahl(), beleg->GetInBeschaffungBefindlichePosStkZahl(),
        beleg->GetBeschafftePosStkZahl());
  return true;
}

// The empty info stands for no answer from production, so the pieces are read from the position's
// status.
bool Y_BeschaffungsStatusInfo::AddPosition(const IPositionEntry* position) { return AddPosition(position, {}); }

bool Y_BeschaffungsStatusInfo::AddBeleg(const IBeleg* beleg, const Y_QorvPosProzessInfo& info) {
  // A null document also goes to the plain overload, where Link refuses it. With a valid info the
  // references come from that info, and the document itself is neither linked nor asked for its
  // reserved pieces.
  if (!beleg || !info.IsValid()) return AddBeleg(beleg);
  // Production answers with a list of all that it makes for the document.
  if (m_produktion && info.GetObjRef().GetIdentity().GetArt().IstFertigung())
    for (const Y_ProzessObjRef& ref : info.GetRefs()) AddRef(ref);
  else AddRef(info.GetObjRef());
  GetProgress().AddProcessLevels(info.GetProgress());
  return true;
}

bool Y_BeschaffungsStatusInfo::AddPosition(const IPositionEntry* position, const Y_QorvPosProzessInfo& info) {
  // The largest int works as no limit, since no stage count can exceed it.
  return AddPosition(position, info, std::numeric_limits<int>::max());
}

bool Y_BeschaffungsStatusInfo::AddPosition(const IPositionEntry* position, const Y_QorvPosProzessInfo& info,
                                           int stueck) {
  // The status is required even when a valid info supplies the numbers.
  if (!WithStatus(position)) return false;
  std::array<int, 3> stufen{};
  if (info.IsValid()) {
    AddRef(info.GetObjRef());
    // Stages are numbered from 1 in the progress and from 0 in the array.
    for (int stufe = 0; stufe < 3; ++stufe) stufen[std::size_t(stufe)] = info.GetProgress().GetLevelCount(stufe + 1);
  } else {
    if (!Link(*this, position)) return false;
    const Y_PositionsStatus& status = *position->GetPosState();
    m_reserviert += status.GetReservierteStkZahl();
    stufen = {status.GetInBeschaffungBefindlicheStkZahl(), 0, status.GetBeschaffteStkZahl()};
  }
  // Goes from the last stage to the first and gives each what is left of the limit. With stages 4,
  // 3, 5 and a limit of 7, the last keeps 5, the middle 2 and the first 0.
  for (int& stufe : std::views::reverse(stufen)) stueck -= stufe = std::min(stufe, stueck);
  GetProgress().AddProcessLevels(stufen[0], stufen[1], stufen[2]);
  return true;
}

Y_AtBetriebsStatus Y_BeschaffungsStatusInfo::GetBetriebsStatus() const {
  using S = Y_AtBetriebsStatus;
  const int stueck = GetProgress().GetStueck();
  const int inArbeit = GetProgress().GetLevelCount(2), fertig = GetProgress().GetLevelCount(3);
  // A reservation matters only while no piece has begun, and only for production; a purchase stays
  // at not prepared.
  if (GetProgress().IsNothingDone()) return m_produktion && m_reserviert > 0 ? S::Reserviert() : S::NichtAufbereitet();
  if (inArbeit + fertig <= 0) return S::InAufbereitung();  // all that has begun is in the first stage
  // One finished piece is enough to leave the states of work in progress. Of 10 pieces, 3 finished
  // and 7 in the second stage give partly prepared, while 10 in the second stage and none finished
  // give in preparation.
  if (fertig > 0) return fertig == stueck ? S::Aufbereitet() : S::TeilAufbereitet();
  return inArbeit == stueck ? S::InAufbereitung() : S::TeilweiseInAufbereitung();
}

// ---- Invoices and credit notes

bool Y_BetragsUebergabeStatusInfo::Init(const IBeleg* beleg) {
  if (!SetObject(*this, beleg)) return false;
  // Pieces are gathered beside the sum because GetProgressIntern falls back on them if the sum is
  // zero. Without position data they stay at 0 of 0.
  m_stuecke = {};
  if (const Y_PosTab* const posTab = beleg->GetPositionsDaten())
    for (const IPositionEntry* position : *posTab)
      if (YZaehlt(*position)) AddStuecke(*position);
  return Begin(*this, GetSumme(*beleg));
}

bool Y_BetragsUebergabeStatusInfo::Init(IPositionEntry* position) {
  const auto preis = BeginWithPreis(*this, position);
  // Leaves before the piece counts are touched, so they change only together with a new target.
  if (!preis) return false;
  m_einzelPreis = preis->GetEinzelPreis().GetValue();
  m_stuecke = {};
  AddStuecke(*position);
  // The pieces that the status reports as done become a stock that AddPosition and AddAbzTabEntry
  // use up. If AddStuecke skipped the position, the stock is 0 and later Adds count no pieces.
  m_erledigte = m_stuecke.GetIst();
  m_offenerAnteil = 0;
  return true;
}

bool Y_BetragsUebergabeStatusInfo::AddBeleg(const IBeleg* beleg) {
  return Link(*this, beleg) && AddIst(GetProgress(), GetSumme(*beleg));
}

// Needs no process around the document, as only its own identity is used. The share overwrites the
// actual amount, so with several calls the last one counts.
bool Y_BetragsUebergabeStatusInfo::AddBeleg(const IBeleg* beleg, Y_Percent anteil) {
  Y_QuendIdentity identity;
  if (!beleg || !beleg->GetQuendIdentity(identity, 0)) return false;
  Y_ProzessObjRef ref;
  ref.SetOwnerIdentity(identity);  // the document as a whole, none of its positions
  AddRef(ref);
  SetAnteil(GetProgress(), anteil.GetValue());
  return true;
}

bool Y_BetragsUebergabeStatusInfo::AddPosition(IPositionEntry* position) {
  if (!Link(*this, position)) return false;
  Y_PosTabSummenErsteller preis(Y_PosTabSummenErsteller::EinStueck | Y_PosTabSummenErsteller::MitSummiertemZubehoer);
  // If no price can be worked out, the position stays linked but takes nothing from the stock of
  // done pieces.
  if (!preis.DoWork(position)) return false;
  const int stueck = TakeErledigte(position->GetAusVorgaengerUebernommeneStkZahl());
  // The price is that of one piece with its summed accessories, multiplied by the pieces just
  // taken from the stock, which may be fewer than the position holds.
  return AddStuecke(stueck, preis.GetPositionsNettoSummen(s_mandant).GetNettoSumme() * stueck);
}

bool Y_BetragsUebergabeStatusInfo::AddAbzTabEntry(const IAbzTabEntry* entry) {
  const Y_AbzPosEntry* zeile = entry ? entry->GetAbzPosEntry() : nullptr;
  if (!Link(*this, zeile)) return false;
  const int stueck = TakeErledigte(zeile->GetAusVorgaengerUebernommeneStkZahl());
  // Collects the part of the pieces that is not yet billed: 2 pieces billed at 40 percent add 2 *
  // 0.6 = 1.2.
  m_offenerAnteil += stueck * (1 - zeile->GetAbrechnungsAnteil().GetValue() / 100);
  return AddStuecke(stueck, zeile->GetAntPosGesamtPreisOhneSummierte());
}

// Pieces that came on top in an earlier partial invoice stand with the others in the next one.
int Y_BetragsUebergabeStatusInfo::TakeErledigte(int stueck) {
  const int erledigte = std::min(stueck, m_erledigte);
  m_erledigte -= erledigte;
  return erledigte;
}

// There they have all their accessories. Those that are in a sum here do not stand for pieces that are still open.
bool Y_BetragsUebergabeStatusInfo::AddStuecke(int stueck, Y_Currency preis) {
  // The amount is capped at the position's own unit price times the pieces: at 100.00 each, 2
  // pieces that come with 230.00 count as 200.00, while 180.00 stays. Comparing absolute values
  // makes the cap work for negative prices too. The unit price comes from Init with a position.
  const Y_Currency hier = m_einzelPreis * stueck;
  return AddIst(GetProgress(), preis.Abs() > hier.Abs() ? hier : preis);
}

void Y_BetragsUebergabeStatusInfo::AddStuecke(const IPositionEntry& position) {
  // CountErledigte dereferences the status unchecked, so this test must stay in front of it.
  if (!position.GetPosState() || !position.SupportsPosUebernahme()) return;
  m_stuecke.SetSoll(m_stuecke.GetSoll() + position.GetPosState()->GetStueckZahl());
  m_stuecke.SetIst(m_stuecke.GetIst() + CountErledigte(position));
}

const IProgress& Y_BetragsUebergabeStatusInfo::GetProgressIntern() const {
  // A target of zero says nothing about progress, so the pieces decide: a free position with 3 of
  // 4 pieces done is partly billed.
  if (GetProgress().GetSoll().IsZero()) return m_stuecke;
  return GetProgress();
}

// What costs nothing itself may have accessories that a sum prices.
double Y_BetragsUebergabeStatusInfo::GetAnteil() const {
  if (!GetProgress().GetSoll().IsZero()) return GetProgress().GetLevel() / 100;
  // Of 4 pieces with 2 done, one of them billed at 40 percent, (2 - 0.6) / 4 = 0.35 is done. No
  // pieces at all give 0 and avoid a division by zero.
  return m_stuecke.GetSoll() ? (m_stuecke.GetIst() - m_offenerAnteil) / m_stuecke.GetSoll() : 0;
}

Y_Currency Y_PositionsRechnungsUebergabeStatusInfo::GetSumme(const IBeleg& beleg) const {
  return beleg.GetBelegBruttoSumme(s_mandant);
}

// A main order goes by its billed pieces, other documents by the pieces passed on. The position
// needs both a status and a document here.
int Y_PositionsRechnungsUebergabeStatusInfo::CountErledigte(const IPositionEntry& position) const {
  const Y_PositionsStatus& status = *position.GetPosState();
  return position.GetBeleg()->IsHauptAuftrag() ? status.GetAbgerechneteStkZahl() : status.GetUebergebeneStkZahl();
}

Y_AtPositionStatus Y_PositionsRechnungsUebergabeStatusInfo::GetAbrechnungsStatus() const {
  using S = Y_AtPositionStatus;
  return StatusOf(GetProgressIntern(), S::Abgerechnet(), S::NichtBerechnet(), S::Teilberechnet());
}

void Y_PositionsRechnungsUebergabeStatusInfo::SetNetto(Y_Currency soll, Y_Currency ist) {
  m_netto.SetSoll(soll);
  m_netto.SetIst(ist);
}

Y_Currency Y_PositionsGutschriftsUebergabeStatusInfo::GetSumme(const IBeleg& beleg) const {
  return beleg.GetBelegNettoSumme(s_mandant);
}

int Y_PositionsGutschriftsUebergabeStatusInfo::CountErledigte(const IPositionEntry& position) const {
  return position.GetPosState()->GetGutgeschriebeneStkZahl();
}

// Has no net comparison as invoices do, because the amounts are already net.
Y_AtGutschriftsStatus Y_PositionsGutschriftsUebergabeStatusInfo::GetGutschriftsStatus() const {
  using S = Y_AtGutschriftsStatus;
  return StatusOf(GetProgressIntern(), S::Gutgeschrieben(), S::NichtGutgeschrieben(), S::TeilweiseGutgeschrieben());
}

// ---- Payment

bool Y_PositionsZahlungsStatusInfo::Init(const IBeleg* beleg) {
  return SetObject(*this, beleg) && Begin(*this, beleg->GetBelegSumme(s_mandant));
}

// The price object is needed only to set the target and is released at once.
bool Y_PositionsZahlungsStatusInfo::Init(IPositionEntry* position) {
  return BeginWithPreis(*this, position) != nullptr;
}

void Y_PositionsZahlungsStatusInfo::AddZahlungsInfo(const Y_ZahlungProzessInfo& info, bool alsBetrag) {
  if (!info.IsValid()) return;
  AddRef(info.GetObjRef());
  // Amounts add up over several calls, whereas a share replaces what was there. If 100.00 of an
  // invoice over 400.00 is paid, a position of 80.00 gets 25 percent, which is 20.00.
  if (alsBetrag) AddIst(GetProgress(), info.GetProgress().GetIst());
  else SetAnteil(GetProgress(), info.GetProgressLevel());
}

// Who is asked for nothing has paid, and gets no reminder.
const IProgress& Y_PositionsZahlungsStatusInfo::GetProgressIntern() const {
  // Static because a reference to it is returned, which must outlive the call. One of one piece
  // reads as complete.
  static const Y_StkProgressInfo bezahlt = [] {
    Y_StkProgressInfo alles;
    alles.SetSoll(1);
    alles.SetIst(1);
    return alles;
  }();
  // A record without a successful Init may have a zero target as well, and the validity test keeps
  // it from passing as paid.
  if (IsValid() && GetProgress().GetSoll().IsZero()) return bezahlt;
  return GetProgress();
}

Y_AtBelegKontoZahlung Y_PositionsZahlungsStatusInfo::GetZahlungsStatus() const {
  using S = Y_AtBelegKontoZahlung;
  // Asks GetProgressIntern and not GetProgress, so that a valid record with a zero target comes
  // out as settled.
  return StatusOf(GetProgressIntern(), S::Ausgeglichen(), S::OhneZahlung(), S::Teilgezahlt());
}
