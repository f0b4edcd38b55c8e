/*
 * Derives a document's statuses by two routes: from the number of its pieces and their summed
 * counts, or from the statuses of its positions. Most of them have the steps "nothing", "partly"
 * and "all", and one table for each serves both routes. The preparation status has more values, so
 * it follows an order of precedence, and its position route turns positions into counts to reuse
 * that order. Nothing is stored here; the caller keeps the old status, the date and the
 * reservation flag.
 */
#include "lumo/status/YBelegStatusManager.h"

#include "lumo/boq/ILvTabEntry.h"
#include "lumo/documents/YVertragsKonto.h"

namespace {

using enum Y_StatusCounts::AT_Count;

// A status with the three values "nothing", "partly" and "all".
template <class Status>
struct Stufen {
  // Functions instead of values, so that the tables below can be constexpr whatever Status is.
  Status (*Nichts)(), (*Teil)(), (*Alles)();

  // Without pieces the result is "nothing", though 0 == 0 would otherwise read as "all". Of 5
  // pieces, 0 done give Nichts, 3 give Teil and 5 give Alles.
  Status Of(int erledigt, int stueck) const {
    if (erledigt == 0 || stueck == 0) return Nichts();
    return erledigt == stueck ? Alles() : Teil();
  }
  template <class Liste, class Getter>
  Status Of(const Liste& positionen, Getter get) const {
    // One position with another status is enough to fail, so a finished and an untouched position
    // together give Teil.
    const auto all = [&](const Status& status) {
      return std::ranges::all_of(positionen, [&](auto* position) { return std::invoke(get, *position) == status; });
    };
    // Must come before the test for Alles: both hold for an empty list, and that has to count as
    // "nothing".
    if (all(Nichts())) return Nichts();
    return all(Alles()) ? Alles() : Teil();
  }
};
// In each table the order is nothing, partly, all. The three have the same type, so a swap would
// still compile.
constexpr Stufen<Y_AtAbrechnungStatus> s_abrechnung{
    Y_AtAbrechnungStatus::NichtBerechnet, Y_AtAbrechnungStatus::Teilberechnet, Y_AtAbrechnungStatus::Abgerechnet};
constexpr Stufen<Y_AtBAStatus> s_ba{Y_AtBAStatus::NichtAnBaUebergeben, Y_AtBAStatus::TeilAnBaUebergeben,
                                    Y_AtBAStatus::AnBaUebergeben};
constexpr Stufen<Y_AtGutschriftsStatus> s_gutschrift{Y_AtGutschriftsStatus::NichtGutgeschrieben,
                                                     Y_AtGutschriftsStatus::TeilweiseGutgeschrieben,
                                                     Y_AtGutschriftsStatus::Gutgeschrieben};
constexpr Stufen<Y_AtLieferStatus> s_lieferung{Y_AtLieferStatus::NichtGeliefert, Y_AtLieferStatus::TeilGeliefert,
                                               Y_AtLieferStatus::Geliefert};
constexpr Stufen<Y_AtVertragStatus> s_vertrag{Y_AtVertragStatus::NichtAnVertragUebergeben,
                                              Y_AtVertragStatus::TeilAnVertragUebergeben,
                                              Y_AtVertragStatus::AnVertragUebergeben};
constexpr Stufen<Y_AtBelegUebernahmeStatus> s_uebernahme{Y_AtBelegUebernahmeStatus::Erfasst,
                                                         Y_AtBelegUebernahmeStatus::TeilUebernommen,
                                                         Y_AtBelegUebernahmeStatus::Abgewickelt};

// Reduces whatever is neither Erfasst nor Abgewickelt to Teil, so that the comparison in Of sees
// just three values. It is generic because positions and entries of a bill of quantities both pass
// through it.
constexpr auto s_uebernahmeOf = [](const auto& position) {
  if (position.IsErfasst()) return s_uebernahme.Nichts();
  return position.IsAbgewickelt() ? s_uebernahme.Alles() : s_uebernahme.Teil();
};

}  // namespace

// ---- From counts

Y_AtAbrechnungStatus Y_BelegStatusManager::GetAbrechnungsStatus(int stueck, const Y_StatusCounts& counts) {
  return s_abrechnung.Of(counts[Abgerechnete], stueck);
}

Y_AtAbrechnungStatus Y_BelegStatusManager::GetAbrechnungsStatus(const Y_VertragsKonto* konto) {
  if (!konto) return {};
  // The start is tested first, so the end counts only for an account whose billing has begun.
  if (!konto->IsAbrechnungBegonnen()) return s_abrechnung.Nichts();
  return konto->IsAbrechnungBeendet() ? s_abrechnung.Alles() : s_abrechnung.Teil();
}

Y_AtBAStatus Y_BelegStatusManager::GetBAStatus(int stueck, const Y_StatusCounts& counts) {
  return s_ba.Of(counts[AnBAUebergebene], stueck);
}

Y_AtGutschriftsStatus Y_BelegStatusManager::GetGutschriftsStatus(int stueck, const Y_StatusCounts& counts) {
  return s_gutschrift.Of(counts[Gutgeschriebene], stueck);
}

Y_AtLieferStatus Y_BelegStatusManager::GetLieferStatus(int stueck, const Y_StatusCounts& counts) {
  return s_lieferung.Of(counts[Gelieferte], stueck);
}

Y_AtVertragStatus Y_BelegStatusManager::GetVertragStatus(int stueck, const Y_StatusCounts& counts) {
  return s_vertrag.Of(counts[AnVertragUebergebene], stueck);
}

Y_AtBelegUebernahmeStatus Y_BelegStatusManager::GetUebernahmeStatus(int stueck, const Y_StatusCounts& counts) {
  // A discarded piece is as settled as one passed on: 2 discarded and 3 passed on of 5 give
  // Abgewickelt.
  return s_uebernahme.Of(counts[Verworfene] + counts[Uebergebene], stueck);
}

// The first match wins. A single waiting piece outranks all others, and procured pieces outrank
// those in progress: of 4 pieces, 1 procured and 3 in progress give TeilAufbereitet. A reservation
// counts only if it covers every piece; 2 reserved of 4 give NichtAufbereitet.
Y_AtBetriebsStatus Y_BelegStatusManager::GetBetriebsStatus(int stueck, const Y_StatusCounts& counts) {
  using Status = Y_AtBetriebsStatus;
  if (stueck == 0) return Status::NichtAufbereitet();
  if (counts[InBeschaffungWartende] > 0) return Status::WartendInAufbereitung();
  if (counts[Beschaffte] > 0) return counts[Beschaffte] == stueck ? Status::Aufbereitet() : Status::TeilAufbereitet();
  if (counts[InBeschaffungBefindliche] == stueck) return Status::InAufbereitung();
  if (counts[InBeschaffungBefindliche] > 0) return Status::TeilweiseInAufbereitung();
  return counts[Reservierte] == stueck ? Status::Reserviert() : Status::NichtAufbereitet();
}

Y_AtBetriebsStatus Y_BelegStatusManager::GetBetriebsStatus(int stueck, bool& reserviertInKapa,
                                                           const Y_StatusCounts& counts) {
  const Y_AtBetriebsStatus status = GetBetriebsStatus(stueck, counts);
  // The caller's flag is changed here and has to be kept. Once cleared it stays so, even if the
  // pieces later fall back to NichtAufbereitet.
  if (!status.IstNichtAufbereitet()) reserviertInKapa = false;
  return reserviertInKapa ? Y_AtBetriebsStatus::Reserviert() : status;
}

X_Date Y_BelegStatusManager::GetUebernahmeDatum(const Y_AtBelegUebernahmeStatus& alt,
                                                const Y_AtBelegUebernahmeStatus& neu, const X_Date& datum) {
  // An unchanged status keeps its date, so a second partial transfer does not move it. Erfasst is
  // excepted, so that an old date is dropped there even without a change.
  return alt == neu && !neu.IsErfasst() ? datum : Y_UebernahmeStatusManager::GetUebernahmeDatum(neu);
}

// ---- From the statuses of positions

Y_AtAbrechnungStatus Y_AbrechnungsStatusManager::GetAbrechnungsStatus(const Y_PositionsStatusListe& positionen) {
  return s_abrechnung.Of(positionen, &Y_PositionsStatus::GetAbrechnungsStatus);
}

Y_AtBAStatus Y_BAStatusManager::GetBAStatus(const Y_PositionsStatusListe& positionen) {
  return s_ba.Of(positionen, &Y_PositionsStatus::GetBAStatus);
}

Y_AtLieferStatus Y_LieferStatusManager::GetLieferStatus(const Y_PositionsStatusListe& positionen) {
  return s_lieferung.Of(positionen, &Y_PositionsStatus::GetLieferStatus);
}

Y_AtGutschriftsStatus Y_GutschriftsStatusManager::GetGutschriftsStatus(const Y_PositionsStatusListe& positionen) {
  return s_gutschrift.Of(positionen, &Y_PositionsStatus::GetGutschriftsStatus);
}

// The rule for pieces, with each position as two halves: one that is partly in a state has one half in it.
Y_AtBetriebsStatus Y_BetriebsStatusManager::GetBetriebsStatus(const Y_PositionsStatusListe& positionen) {
  // A position that is ready and one that is partly ready give 3 of 4 halves, thus
  // TeilAufbereitet. The other half of a partial position enters no count, which keeps it from
  // ever reading as complete.
  Y_StatusCounts halves;
  for (const Y_PositionsStatus* position : positionen) {
    const Y_AtBetriebsStatus status = position->GetBetriebsStatus();
    halves[InBeschaffungWartende] += 2 * status.IstWartendInAufbereitung();
    halves[Beschaffte] += 2 * status.IstAufbereitet() + status.IstTeilAufbereitet();
    halves[InBeschaffungBefindliche] += 2 * status.IstInAufbereitung() + status.IstTeilweiseInAufbereitung();
    halves[Reservierte] += 2 * status.IstReserviert();
  }
  return Y_BelegStatusManager::GetBetriebsStatus(2 * positionen.Anzahl(), halves);
}

Y_AtBelegUebernahmeStatus Y_UebernahmeStatusManager::GetUebernahmeStatus(const Y_PositionsStatusListe& positionen) {
  return s_uebernahme.Of(positionen, s_uebernahmeOf);
}

Y_AtBelegUebernahmeStatus Y_UebernahmeStatusManager::GetUebernahmeStatus(const Y_PtrArray<ILvTabEntry>& entries) {
  return s_uebernahme.Of(entries, s_uebernahmeOf);
}

X_Date Y_UebernahmeStatusManager::GetUebernahmeDatum(const Y_AtBelegUebernahmeStatus& status) {
  return status.IsErfasst() ? X_Date() : X_Date(Y_Date::GetCurrentDate());
}
