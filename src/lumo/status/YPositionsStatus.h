#pragma once
#include "lumo/fwd.h"
#include "lumo/status/YStatusCounts.h"
#include "lumo/status/YStkUebDataListe.h"
#include "lumo/status/YStueckStatus.h"
#include "lumo/status/YUebergabeArten.h"
#include "platform/appfw/YAtVKBelegArt.h"
#include "platform/core/YListPos.h"
#include "platform/trade/YAtAbrechnungStatus.h"
#include "platform/trade/YAtBAStatus.h"
#include "platform/trade/YAtBetriebsStatus.h"
#include "platform/trade/YAtGutschriftsStatus.h"
#include "platform/trade/YAtLieferStatus.h"
#include "platform/trade/YAtPositionStatus.h"
#include "platform/trade/YAtVertragStatus.h"

// Where the pieces of a position came from.
struct Y_PosHerkunft {
  Y_ID PosId{}, BelegId{};
  Y_AtVKBelegArt BelegArt{};
};

// The pieces that an operation may take, with their test: GetLieferbareStk.
#define Y_STK_KANDIDATEN(K)                                     \
  K(UebergebbareStk, IsUebergebbar)                             \
  K(ReUebergebbareStk, IsReUebergebbar)                         \
  K(LieferbareStk, IsLieferbar)                                 \
  K(AbrechenbareStk, IsAbrechenbar)                             \
  K(GutschreibbareStk, IsGutschreibbar)                         \
  K(AnBAUebergebbareStk, IsAnBAUebergebBar)                     \
  K(AnVertragUebergebbareStk, IsAnVertragUebergebBar)           \
  K(BeschaffbareStk, IsBeschaffbar)                             \
  K(LoeschbareStk, IsLoeschbar)                                 \
  K(SplittbareStk, IsSplittbar)                                 \
  K(VerwerfbareStk, IsVerwerfbar)                               \
  K(AnAuftragAusHAUebergebbareStk, IsAnAuftragAusHAUebergebbar) \
  K(AnRechnungAusHAUebergebbareStk, IsAnRechnungAusHAUebergebbar) \
  K(AnRechnungUebergebbareStk, IsAnRechnungUebergebbar)         \
  K(AusVorgUebernommeneStk, IsAusVorgUebernommen)

// The pieces that can come back from a successor, with the test here and the test there: GetReUebernehmbareStkFrom.
#define Y_STK_RUECKKANDIDATEN(K)                                                          \
  K(ReUebernehmbareStkFrom, IsReUebernehmbar, IsReUebergebbar)                            \
  K(InAuftragReUebernehmbareStkFromBA, IsAusBAReUebernehmBar, IsReUebergebbar)            \
  K(InAuftragReUebernehmbareStkFromLiefer, IsReLieferbar, IsReUebergebbar)                \
  K(InAuftragReUebernehmbareStkFromRechnung, IsAusRechnungReUebernehmbar, IsReUebergebbar) \
  K(InAuftragReUebernehmbareStkFromVertrag, IsAusVertragReUebernehmBar, IsReUebergebbar)  \
  K(InHauptAuftragReUebernehmbareStkFromAuftrag, IsReUebernehmbar, IsReUebergebbar)       \
  K(InHauptAuftragReUebernehmbareStkFromRechnung, IsReAbrechenbar, IsReUebergebbar)       \
  K(InRechnungReUebernehmbareStkFromGutschrift, IsReGutschreibbar, IsReUebergebbar)       \
  K(InVorgBelegReKopierbareStkFrom, IsReUebernehmbar, IsAnTRReUebergebbar)

// Transitions of all pieces alike, with the transition of one: CreateStateAfterResetLieferState.
#define Y_STK_RESETS(T)                           \
  T(ResetAbrechnungsState, ResetAbrechnungsState) \
  T(ResetBAState, ResetBAState)                   \
  T(ResetBeschaffungsState, ResetBeschaffungsState) \
  T(ResetGutschriftsState, ResetGutschriftsState) \
  T(ResetLieferState, ResetLieferState)           \
  T(ResetUebergabeState, RueckUebernahme)         \
  T(ResetVertragState, ResetVertragState)

// The same for all pieces or for those of a list: CreateStateAfterSetBeschafft.
#define Y_STK_BETRIEBSZUSTAENDE(T)                    \
  T(SetReserviert, SetReserviert)                     \
  T(SetInBeschaffung, SetInBeschaffung)               \
  T(SetWartendInBeschaffung, SetWartendInBeschaffung) \
  T(SetBeschafft, SetBeschafft)                       \
  T(SetNichtInBeschaffung, ResetBeschaffungsState)    \
  T(UpdateReserviert, UpdateReserviert)

// Steps for so many of the pieces that pass a test: CreateStateAfterMovingToBeschaffung.
#define Y_STK_BESCHAFFUNGSSCHRITTE(T)                                                        \
  T(MovingToBeschaffung, IsBeschaffbar, MovingToBeschaffung)                                 \
  T(FreigabeInBeschaffung, IsWartendInBeschaffungSetzbar, FreigabeInBeschaffung)             \
  T(AktualisierungInBeschaffung, IsInBeschaffungAktualisierbar, AktualisierungInBeschaffung) \
  T(FinishedBeschaffung, IsBeschafftSetzbar, FinishedBeschaffung)                            \
  T(ReaktivierungInBeschaffung, IsInBeschaffungReaktivierbar, ReaktivierungInBeschaffung)    \
  T(HerausnahmeAusBeschaffung, IsAusBeschaffungHerausnehmbar, ResetBeschaffungsState)

// The status of a position: where it came from, and each of its pieces. The states of the pieces never change in
// place. A transition answers a new status, never null, with all that could be done; the error says what could not.
class Y_PositionsStatus final : public IObject {
  Y_CLASS(Y_PositionsStatus)
  using Neu = std::unique_ptr<Y_PositionsStatus>;
  using Liste = Y_StkUebDataListe;

  Y_PositionsStatus() = default;
  explicit Y_PositionsStatus(int stueck) { AddStueckZahl(stueck); }
  static Neu Create(int stueck, const X_String& positionsStatus, const X_String& betriebsStatus,
                    const X_String& lieferStatus, const X_String& baStatus, const X_String& vertragStatus);
  Neu CreateCopy() const { return std::make_unique<Y_PositionsStatus>(*this); }
  bool CopyFrom(const Y_PositionsStatus* other);

  // Origin; empty ids: none
  const Y_PosHerkunft& GetHerkunft() const { return m_herkunft; }
  const Y_ID& GetVorgaengerPosId() const { return m_herkunft.PosId; }
  const Y_ID& GetVorgaengerBelegId() const { return m_herkunft.BelegId; }
  const Y_AtVKBelegArt& GetVorgaengerBelegArt() const { return m_herkunft.BelegArt; }
  void SetHerkunft(const Y_PosHerkunft& herkunft) { m_herkunft = herkunft; }
  void SetVorgaengerPosId(const Y_ID& kid) { m_herkunft.PosId = kid; }
  void SetVorgaengerBelegId(const Y_ID& kid) { m_herkunft.BelegId = kid; }
  void SetVorgaengerBelegArt(const Y_AtVKBelegArt& art) { m_herkunft.BelegArt = art; }

  // Pieces
  int GetStueckZahl() const { return int(m_stuecke.size()); }
  std::span<const Y_StueckStatus> GetConstIterator() const { return m_stuecke; }
  std::span<const Y_StueckStatus> GetIterator() const { return m_stuecke; }
  const Y_StueckStatus* GetStueckStatus(Y_ListPos pos) const;  // this and the next: null for none
  const Y_StueckStatus* FindStueck(const Y_ID& kid) const;
  const Y_StueckStatus* FindStueckByVorgaenger(const Y_ID& vorgKid, Y_ListPos& pos) const;
  void SetStueckZahl(int stueck);                        // new, entered pieces in place of all
  void SetStueckZahl(const Liste& stuecke, bool kopie);  // new ones that were taken over from these
  void AddStueckZahl(int stueck);
  bool CanChangeStkZahlTo(int stueck) const;  // false: the active error handler is told why

  // Construction numbers and keys of other systems; pieces without one are left out
  bool ContainsBaunummern() const { return Any(&Y_StueckStatus::HasBaunummer); }
  bool ContainsExtSysKeys() const { return Any(&Y_StueckStatus::HasExtSysKey); }
  bool GetBaunummern(Y_String_Array& nummern) const;
  bool GetExtSysKeys(Y_String_Array& keys) const;
  Y_LStringW GetBaunummernAsString(const Y_LStringW& separator, const X_Int32& ignored = {}) const;
  Y_LStringW GetExtSysKeysAsString(const Y_LStringW& separator, const X_Int32& ignored = {}) const;
  void SetExtSysKeys(const Y_String_Array& keys);  // in the order of the pieces
  bool GetPositionsBaunummer(Y_PositionsBauNummer& nummern) const;
  bool SetPositionsBaunummer(const Y_PositionsBauNummer& nummern);

  // Counts: GetGelieferteStkZahl and so on
  const Y_StatusCounts& GetStatusCounts() const { return m_counts; }
#define Y_COUNT(Name, Test, Label) int Get##Name##StkZahl() const { return m_counts[Y_StatusCounts::Name]; }
  Y_STATUS_COUNTS(Y_COUNT)
#undef Y_COUNT
  int GetErfassteStkZahl() const { return GetStueckZahl() - GetUebergebeneStkZahl() - GetVerworfeneStkZahl(); }
  int GetAnTransferBelegUebergebbareStkZahl() const { return GetStueckZahl(); }
  int GetReUebergebbareStkZahl() const { return Count(&Y_StueckStatus::IsReUebergebbar); }

  // Progress. A fresh position is partly done, too: ask IsErfasst first.
  bool IsErfasst() const { return GetErfassteStkZahl() == GetStueckZahl(); }
  bool IsTeilAbgewickelt() const { return GetErfassteStkZahl() > 0; }
  bool IsAbgewickelt() const { return GetStueckZahl() > 0 && GetErfassteStkZahl() == 0; }
  bool IsAusVorgBelegUebernommen() const { return GetAusVorgaengerUebernommeneStkZahl() > 0; }
  bool IsAusVorgBelegKopiert() const { return GetAusVorgaengerKopierteStkZahl() > 0; }
  Y_AtPositionStatus GetPositionsStatus() const;
  Y_AtAbrechnungStatus GetAbrechnungsStatus() const;
  Y_AtLieferStatus GetLieferStatus() const;
  Y_AtGutschriftsStatus GetGutschriftsStatus() const;
  Y_AtBAStatus GetBAStatus() const;
  Y_AtVertragStatus GetVertragStatus() const;
  Y_AtBetriebsStatus GetBetriebsStatus() const;

  // Whether there is a piece for it
  bool IsUebergebbar() const { return GetUebergebbareStkZahl() > 0; }
  bool IsReUebernehmbar() const { return GetReUebernehmbareStkZahl() > 0; }
  bool IsReUebergebbar() const { return Any(&Y_StueckStatus::IsReUebergebbar); }
  bool IsLieferbar() const { return GetLieferbareStkZahl() > 0; }
  bool IsAbrechenbar() const { return GetAbrechenbareStkZahl() > 0; }
  bool IsGutschreibbar() const { return GetGutschreibbareStkZahl() > 0; }
  bool IsAnBAUebergebbar() const { return GetAnBAUebergebbareStkZahl() > 0; }
  bool IsAnVertragUebergebbar() const { return GetAnVertragUebergebbareStkZahl() > 0; }
  bool IsReservierbar() const { return GetReservierbareStkZahl() > 0; }
  bool IsNeuReservierbar() const { return GetNeuReservierbareStkZahl() > 0; }
  bool IsReaktivierbar() const { return GetVerworfeneStkZahl() > 0; }
  bool IsVerwerfbar() const { return GetVerwerfbareStkZahl() > 0; }
  bool IsSplittbar() const { return Any(&Y_StueckStatus::IsSplittbar); }
  bool IsAusBeschaffungHerausnehmbar() const {
    return GetInBeschaffungBefindlicheStkZahl() + GetReservierteStkZahl() > 0;
  }
  // A position with a discarded piece takes no step in procurement.
  bool IsBeschaffbar() const { return !IsReaktivierbar() && GetBeschaffbareStkZahl() > 0; }
  bool IsBeschafftSetzbar() const { return !IsReaktivierbar() && GetInBeschaffungBefindlicheStkZahl() > 0; }
  bool IsWartendInBeschaffungSetzbar() const { return IsBeschafftSetzbar(); }
  bool IsInBeschaffungAktualisierbar() const { return !IsReaktivierbar() && GetInBeschaffungWartendeStkZahl() > 0; }
  bool IsInBeschaffungReaktivierbar() const { return !IsReaktivierbar() && GetBeschaffteStkZahl() > 0; }
  bool IsInBeschaffungStornierbar() const { return IsBeschafftSetzbar() || IsInBeschaffungAktualisierbar(); }

  // Candidates, appended to the list; always true. Without a successor nothing can come back.
#define Y_KANDIDATEN(Name, Test) bool Get##Name(Liste& stuecke) const { return Append(stuecke, &Y_StueckStatus::Test); }
  Y_STK_KANDIDATEN(Y_KANDIDATEN)
#undef Y_KANDIDATEN
#define Y_KANDIDATEN(Name, Hier, Dort)                                               \
  bool Get##Name(Liste& stuecke, const Y_PositionsStatus* nachfolger) const {        \
    return Append(stuecke, &Y_StueckStatus::Hier, nachfolger, &Y_StueckStatus::Dort); \
  }
  Y_STK_RUECKKANDIDATEN(Y_KANDIDATEN)
#undef Y_KANDIDATEN
  bool GetAnTransferBelegUebergebbareStk(Liste& stuecke) const { return Append(stuecke, nullptr); }
  bool GetVorgaengerStkFrom(Liste& stuecke, const Y_PositionsStatus* nachfolger) const {
    return Append(stuecke, nullptr, nachfolger, nullptr);
  }
  // The own pieces from which the chosen ones of the successor came
  bool GetSpezielleVorgaengerStkFrom(Liste& stuecke, const Liste& auswahl, const Y_PositionsStatus* nachfolger) const;
  // The own pieces that came from these and were passed on again
  Liste GetWeitergegebeneStk(const Liste& vorgaengerStuecke) const;

  // Takeover and hand-back, for every kind of document. nurWeitergegebene: an invoice takes only what the position
  // has handed to the document that is billed.
  Neu CreateStateForSrcAfterUebergabe(Y_Uebergabe an, const Liste& stuecke, const Liste& verworfene,
                                      bool nurWeitergegebene, Y_Error& error) const;
  Neu CreateStateForDestAfterUebernahme(Y_Uebergabe an, const Liste& stuecke, const Y_PosHerkunft& herkunft,
                                        bool kopie) const;
  Neu CreateStateForSrcAfterReUebergabe(Y_Rueckgabe an, const Liste& stuecke, Y_Error& error) const;
  Neu CreateStateForDestAfterReUebernahme(Y_Ruecknahme aus, const Liste& stuecke, Y_Error& error) const;

  // The same by name: CreateStateForSrcAfterUebergabeInLieferschein and so on
#define Y_NAMED(Art)                                                                          \
  Neu CreateStateForSrcAfterUebergabeIn##Art(const Liste& stuecke, Y_Error& error) const {    \
    return CreateStateForSrcAfterUebergabe(Y_Uebergabe::Art, stuecke, {}, false, error);      \
  }
  Y_UEBERGABEN_MIT_MARKE(Y_NAMED)
#undef Y_NAMED
#define Y_NAMED(Art)                                                                                                \
  Neu CreateStateForSrcAfterUebergabeIn##Art(const Liste& stuecke, const Liste& verworfene, Y_Error& error) const { \
    return CreateStateForSrcAfterUebergabe(Y_Uebergabe::Art, stuecke, verworfene, false, error);                    \
  }
  Y_UEBERGABEN_MIT_REST(Y_NAMED)
#undef Y_NAMED
#define Y_NAMED(Name, Art)                                                                                        \
  Neu CreateStateForSrcAfterUebergabe##Name(const Liste& stuecke, const Liste& verworfene, bool nurWeitergegebene, \
                                            Y_Error& error) const {                                               \
    return CreateStateForSrcAfterUebergabe(Y_Uebergabe::Art, stuecke, verworfene, nurWeitergegebene, error);      \
  }
  Y_UEBERGABEN_IN_RECHNUNGEN(Y_NAMED)
#undef Y_NAMED
#define Y_NAMED(Art)                                                                                          \
  Neu CreateStateForDestAfterUebernahmeIn##Art(const Liste& stuecke, const Y_ID& posId, const Y_ID& belegId,  \
                                               const Y_AtVKBelegArt& art, Y_Error&) const {                   \
    return CreateStateForDestAfterUebernahme(Y_Uebergabe::Art, stuecke, {posId, belegId, art}, false);        \
  }
  Y_UEBERNAHMEN(Y_NAMED)
#undef Y_NAMED
#define Y_NAMED(Art)                                                                                          \
  Neu CreateStateForDestAfterUebernahmeIn##Art(const Liste& stuecke, const Y_ID& posId, const Y_ID& belegId,  \
                                               const Y_AtVKBelegArt& art, bool kopie, Y_Error&) const {       \
    return CreateStateForDestAfterUebernahme(Y_Uebergabe::Art, stuecke, {posId, belegId, art}, kopie);        \
  }
  Y_UEBERNAHMEN_MIT_KOPIE(Y_NAMED)
#undef Y_NAMED
#define Y_NAMED(Art)                                                                          \
  Neu CreateStateForSrcAfterReUebergabeIn##Art(const Liste& stuecke, Y_Error& error) const {  \
    return CreateStateForSrcAfterReUebergabe(Y_Rueckgabe::Art, stuecke, error);               \
  }
  Y_RUECKGABEN(Y_NAMED)
#undef Y_NAMED
#define Y_NAMED(Art)                                                                             \
  Neu CreateStateForDestAfterReUebernahmeAus##Art(const Liste& stuecke, Y_Error& error) const {  \
    return CreateStateForDestAfterReUebernahme(Y_Ruecknahme::Art, stuecke, error);               \
  }
  Y_RUECKNAHMEN(Y_NAMED)
#undef Y_NAMED

  // More and fewer pieces. Those named by id go whatever their state.
  Neu CreateStateAfterIncreasingStkZahl(int stueck, Y_Error& error) const;
  Neu CreateStateAfterIncreasingStkZahl(const X_String& baunummer, Y_Error& error) const;  // one more
  Neu CreateStateAfterDecreasingStkZahl(int stueck, Y_Error& error) const;
  Neu CreateStateAfterDecreasingStkZahl(const Y_Kid_Array& stuecke, Y_Error& error) const;
  Neu CreateStateForSplittSrc(int stueck, Y_Error& error) const;  // what stays
  Neu CreateStateForSplittSrc(const Y_Kid_Array& stuecke, Y_Error& error) const;
  Neu CreateStateForSplittDest(int stueck, Y_Error& error) const;  // what goes
  Neu CreateStateForSplittDest(const Y_Kid_Array& stuecke, Y_Error& error) const;
  Neu CreateStateForMerge(const Y_Kid_Array& stuecke, const Y_PositionsStatus* other, Y_Error& error) const;

  // Closing a document and opening it again. A delivery note discards nothing that an order gave it.
  Neu CreateStateAfterVerwerfenInAngebot() const;
  Neu CreateStateAfterVerwerfenInAuftrag() const { return CreateStateAfterVerwerfenInAngebot(); }
  Neu CreateStateAfterVerwerfenInLieferschein() const;
  Neu CreateStateAfterReaktivierungInAngebot() const;
  Neu CreateStateAfterReaktivierungInAuftrag() const { return CreateStateAfterReaktivierungInAngebot(); }
  Neu CreateStateAfterReaktivierungInLieferschein() const;

  // Resets
  Neu CreateStateAfterReset() const;
  Neu CreateStateAfterResetHerkunftState() const;
  Neu CreateStateAfterResetHerkunftState(const Liste& vorgaengerStuecke, Y_Error& error) const;  // separates them
  Neu CreateStateAfterUebergabe() const;  // all that is not discarded counts as passed on
#define Y_NAMED(Name, Wechsel) \
  Neu CreateStateAfter##Name() const { return Changed(nullptr, &Y_StueckStatus::CreateStateAfter##Wechsel); }
  Y_STK_RESETS(Y_NAMED)

  // Procurement
  Y_STK_BETRIEBSZUSTAENDE(Y_NAMED)
#undef Y_NAMED
#define Y_NAMED(Name, Wechsel)                                              \
  Neu CreateStateAfter##Name(const Liste& stuecke, Y_Error& error) const {  \
    return Changed(stuecke, &Y_StueckStatus::CreateStateAfter##Wechsel, error); \
  }
  Y_STK_BETRIEBSZUSTAENDE(Y_NAMED)
#undef Y_NAMED
#define Y_NAMED(Name, Test, Wechsel)                                                          \
  Neu CreateStateAfter##Name(int stueck) const {                                              \
    return Changed(&Y_StueckStatus::Test, &Y_StueckStatus::CreateStateAfter##Wechsel, stueck); \
  }
  Y_STK_BESCHAFFUNGSSCHRITTE(Y_NAMED)
#undef Y_NAMED

  // What was measured on site: for all pieces in their order, or for the one with its id
  Neu CreateStateAfterAufmassImport(const Y_AufmassPosData& aufmass, Y_Error& error) const;
  Neu CreateStateAfterAufmassImport(const Y_AufmassStkData& aufmass, Y_Error& error) const;

  // For people
  void GetReport(Y_Report& report) const;
  Y_LStringW GetStatusInfoAsString() const;
  static Y_LStringW GetStueckStatusInfoAsString(const Y_StueckStatus* stueck);

  Y_ARCHIVE_OPS
  Y_EXCHANGE_OPS

 private:
  using Stuecke = std::vector<Y_StueckStatus>;
  using Test = Y_StueckStatus::Test;  // null: every piece passes
  using Wechsel = Y_StueckStatus::Wechsel;

  static Neu Make(const Y_PosHerkunft& herkunft, Stuecke stuecke);
  void UpdateStatusCounts() { m_counts.Count(m_stuecke); }
  int Count(Test test) const;
  bool Any(Test test) const;
  bool Append(Liste& stuecke, Test test) const;
  bool Append(Liste& stuecke, Test hier, const Y_PositionsStatus* nachfolger, Test dort) const;
  Neu Changed(Test test, Wechsel wechsel, int atMost = std::numeric_limits<int>::max()) const;
  Neu Changed(const Liste& stuecke, Wechsel wechsel, Y_Error& error) const;
  Neu Without(const std::vector<int>& places) const;
  Neu SplitOff(const std::vector<int>& places) const;
  Y_StueckStatus CreateWeiteresStueck(const X_String& baunummer) const;

  Y_PosHerkunft m_herkunft;
  Stuecke m_stuecke;
  Y_StatusCounts m_counts;  // always those of the pieces
};
