#pragma once
#include "platform/appfw/YAtVKBelegArt.h"
#include "platform/core/YRecord.h"
#include "platform/trade/YAtPositionStatus.h"

// How much of an entry of a bill of quantities went into which quote or main order, and whether its rest is discarded.
// It does not know the entry's quantity, which the questions take as `menge`. A transition makes a new one.
class Y_LvPositionsStatus : public Y_Record {
  Y_RECORD(Y_LvPositionsStatus)
  using Neu = std::unique_ptr<Y_LvPositionsStatus>;
  Y_LvPositionsStatus() = default;
  explicit Y_LvPositionsStatus(int stueck, bool restVerworfen = false)
      : m_menge(double(stueck)), m_stkBasiert(true), m_restVerworfen(restVerworfen) {}
  explicit Y_LvPositionsStatus(double menge, bool restVerworfen = false)
      : m_menge(menge), m_restVerworfen(restVerworfen) {}
  static Neu Create(double menge, bool restVerworfen) {
    return std::make_unique<Y_LvPositionsStatus>(menge, restVerworfen);
  }

  static int AlsStuecke(double menge);  // the whole ones, also when the sum of parts is a trace too small

  Y_FIELD(X_Id, NachfolgerBelegId)  // null: nothing is handed over
  Y_FIELD(Y_AtVKBelegArt, NachfolgerBelegArt)
  double GetUebergebeneMenge() const { return m_menge.ToDouble(); }
  void SetUebergebeneMenge(const X_Double& menge) { m_menge = menge; }
  bool IsStkBasiert() const { return m_stkBasiert; }  // each unit counts as a piece, else the whole entry as one
  bool IsMengeBasiert() const { return !m_stkBasiert; }

  bool IsLeer() const { return !HasNachfolger(); }  // nothing is handed over
  bool IsErfasst(double /*menge*/) const { return !HasNachfolger() && !m_restVerworfen; }
  bool IsAbgewickelt(double menge) const { return m_restVerworfen || IsGanzUebergeben(menge); }
  bool IsTeilAbgewickelt(double menge) const { return HasNachfolger() && !IsAbgewickelt(menge); }
  bool IsUebergebbar(double menge) const { return !IsAbgewickelt(menge); }
  bool IsVerwerfbar(double menge) const { return !IsAbgewickelt(menge); }
  bool IsReaktivierbar(double /*menge*/) const { return m_restVerworfen; }
  bool IsKomplettVerworfen() const;
  bool IsRestVerworfen() const { return m_restVerworfen && !IsKomplettVerworfen(); }
  bool IsUebergeben(double menge) const;  // all of it that is not discarded
  double GetUebergebbareMenge(double menge) const { return m_restVerworfen ? 0 : GetRest(menge); }
  double GetVerwerfbareMenge(double menge) const { return GetUebergebbareMenge(menge); }
  double GetVerworfeneMenge(double menge) const { return m_restVerworfen ? GetRest(menge) : 0; }
  Y_AtPositionStatus GetLvPositionsStatus(double menge) const;
  Y_LStringW GetStatusInfoAsString(double menge) const;
  void GetReport(Y_Report& report, double menge) const;

  Neu CreateCopy() const { return std::make_unique<Y_LvPositionsStatus>(*this); }
  Neu CreateStateAfterVerwerfen() const { return CreateMitRest(true); }
  Neu CreateStateAfterReaktivierung() const { return CreateMitRest(false); }
  Neu CreateStateAfterReset() const { return Create(0.0, false); }
  Neu CreateStateAfterResetUebergabeState() const { return CreateStateAfterReset(); }
  template <Y_OneOf<int, double> Anzahl>  // pieces, or a quantity
  Neu CreateStateForSrcAfterUebergabe(Anzahl anzahl, bool restVerworfen, const Y_ID& nachfolger,
                                      const Y_AtVKBelegArt& art, Y_Error&) const {
    auto status = std::make_unique<Y_LvPositionsStatus>(anzahl, restVerworfen);
    status->SetNachfolgerBelegId(nachfolger);
    status->SetNachfolgerBelegArt(art);
    return status;
  }
  Neu CreateStateForDestAfterReUebernahme(double zurueck, Y_Error& error) const;
  // After an editor that held a copy, made when the status was vorher, hands it back. What has gone into a quote since
  // stays there. It has no pieces that could stand in another entry.
  Neu CreateStateAfterBearbeitung(const Y_LvPositionsStatus& vorher, const Y_LvPositionsStatus& bearbeitet) const;
  static void PlaceStuecke(auto&...) {}

 private:
  bool HasNachfolger() const { return !m_NachfolgerBelegId.IsNull(); }
  bool IsGanzUebergeben(double menge) const;
  double GetGesamt(double menge) const { return m_stkBasiert ? AlsStuecke(menge) : menge; }
  double GetRest(double menge) const { return std::max(GetGesamt(menge) - GetUebergebeneMenge(), 0.0); }
  Neu CreateMitRest(bool verworfen) const;

  X_Double m_menge;
  bool m_stkBasiert = false, m_restVerworfen = false;
};
