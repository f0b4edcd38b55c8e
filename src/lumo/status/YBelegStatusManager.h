#pragma once
#include "lumo/status/YPositionsStatus.h"
#include "platform/core/YPtrArray.h"
#include "platform/trade/YAtBelegUebernahmeStatus.h"

// The statuses of a document, from the number of its pieces and the sum of its positions' counts.
class Y_BelegStatusManager : public IObject {
  Y_CLASS(Y_BelegStatusManager)
  static Y_AtAbrechnungStatus GetAbrechnungsStatus(int stueck, const Y_StatusCounts& counts);
  static Y_AtAbrechnungStatus GetAbrechnungsStatus(const Y_VertragsKonto* konto);  // null: no value
  static Y_AtBAStatus GetBAStatus(int stueck, const Y_StatusCounts& counts);
  static Y_AtGutschriftsStatus GetGutschriftsStatus(int stueck, const Y_StatusCounts& counts);
  static Y_AtLieferStatus GetLieferStatus(int stueck, const Y_StatusCounts& counts);
  static Y_AtVertragStatus GetVertragStatus(int stueck, const Y_StatusCounts& counts);
  // The reservation of the whole order ends as soon as its pieces tell more.
  static Y_AtBetriebsStatus GetBetriebsStatus(int stueck, bool& reserviertInKapa, const Y_StatusCounts& counts);
  static Y_AtBetriebsStatus GetBetriebsStatus(int stueck, const Y_StatusCounts& counts);
  static Y_AtBelegUebernahmeStatus GetUebernahmeStatus(int stueck, const Y_StatusCounts& counts);
  static X_Date GetUebernahmeDatum(const Y_AtBelegUebernahmeStatus& alt, const Y_AtBelegUebernahmeStatus& neu,
                                   const X_Date& datum);  // of the last change; null: nothing is taken
};

// The same statuses from those of positions, in which a position without pieces counts as "nothing done".
using Y_PositionsStatusListe = Y_PtrArray<const Y_PositionsStatus>;

class Y_AbrechnungsStatusManager : public IObject {
  Y_CLASS(Y_AbrechnungsStatusManager)
  static Y_AtAbrechnungStatus GetAbrechnungsStatus(const Y_PositionsStatusListe& positionen);
  static Y_AtAbrechnungStatus GetAbrechnungsStatus(const Y_VertragsKonto* konto) {
    return Y_BelegStatusManager::GetAbrechnungsStatus(konto);
  }
};

class Y_BAStatusManager : public IObject {
  Y_CLASS(Y_BAStatusManager)
  static Y_AtBAStatus GetBAStatus(const Y_PositionsStatusListe& positionen);
};

class Y_BetriebsStatusManager : public IObject {
  Y_CLASS(Y_BetriebsStatusManager)
  static Y_AtBetriebsStatus GetBetriebsStatus(const Y_PositionsStatusListe& positionen);
};

class Y_LieferStatusManager : public IObject {
  Y_CLASS(Y_LieferStatusManager)
  static Y_AtLieferStatus GetLieferStatus(const Y_PositionsStatusListe& positionen);
};

class Y_GutschriftsStatusManager : public IObject {
  Y_CLASS(Y_GutschriftsStatusManager)
  static Y_AtGutschriftsStatus GetGutschriftsStatus(const Y_PositionsStatusListe& positionen);
};

class Y_UebernahmeStatusManager : public IObject {
  Y_CLASS(Y_UebernahmeStatusManager)
  static Y_AtBelegUebernahmeStatus GetUebernahmeStatus(const Y_PositionsStatusListe& positionen);
  static Y_AtBelegUebernahmeStatus GetUebernahmeStatus(const Y_PtrArray<ILvTabEntry>& entries);
  static X_Date GetUebernahmeDatum(const Y_AtBelegUebernahmeStatus& status);
  static bool IsAktiv(const Y_AtBelegUebernahmeStatus& status) {
    return status.IsErfasst() || status.IsTeilUebernommen();
  }
};
