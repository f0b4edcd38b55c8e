#pragma once
#include <functional>
#include <unordered_map>

#include "lumo/fwd.h"
#include "lumo/status/YPositionsStatusNames.h"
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
  bool operator==(const Y_PosHerkunft&) const = default;
};

// The status of a position: where it came from, and each of its pieces. The states of the pieces never change in
// place. A transition answers a new status, never null, with all that could be done; the error says what could not.
class Y_PositionsStatus final : public IObject, public Y_PositionsStatusNames<Y_PositionsStatus> {
  Y_CLASS(Y_PositionsStatus)
  using Neu = std::unique_ptr<Y_PositionsStatus>;
  using Liste = Y_StkUebDataListe;

  Y_PositionsStatus() = default;
  explicit Y_PositionsStatus(int stueck) { AddStueckZahl(stueck); }
  static Neu Create(int stueck, const X_String& positionsStatus, const X_String& betriebsStatus,
                    const X_String& lieferStatus, const X_String& baStatus, const X_String& vertragStatus);
  Neu CreateCopy() const { return std::make_unique<Y_PositionsStatus>(*this); }
  bool CopyFrom(const Y_PositionsStatus* other);
  bool operator==(const Y_PositionsStatus& other) const;  // the same pieces, to which the same has happened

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
  bool IsLeer() const { return m_stuecke.empty(); }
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

  // Counts: also GetGelieferteStkZahl and so on
  const Y_StatusCounts& GetStatusCounts() const { return m_counts; }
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

  // Candidates, appended to the list; always true. Others by name: GetLieferbareStk, GetReUebernehmbareStkFrom ...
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

  // After an editor that held a copy, made when the status was that of vorher, hands it back. The free pieces are as
  // in the copy, but for those that stand elsewhere by now. What has happened to the others since stays.
  Neu CreateStateAfterBearbeitung(
      const Y_PositionsStatus& vorher, const Y_PositionsStatus& bearbeitet,
      const std::function<bool(const Y_ID&)>& istAnderswo = [](const Y_ID&) { return false; }) const;
  // For all lines of a table, by their ids, before that: a piece that was split off or joined since the copy was made
  // moves to one and the same line in all three. That is where the document has sold it, else where the editor has it.
  using Zeilen = std::unordered_map<Y_ID, Y_PositionsStatus>;
  static void PlaceStuecke(Zeilen& vorher, Zeilen& jetzt, Zeilen& bearbeitet);

  // Closing a document and opening it again. A delivery note discards nothing that an order gave it.
  Neu CreateStateAfterVerwerfenInAngebot() const;
  Neu CreateStateAfterVerwerfenInAuftrag() const { return CreateStateAfterVerwerfenInAngebot(); }
  Neu CreateStateAfterVerwerfenInLieferschein() const;
  Neu CreateStateAfterReaktivierungInAngebot() const;
  Neu CreateStateAfterReaktivierungInAuftrag() const { return CreateStateAfterReaktivierungInAngebot(); }
  Neu CreateStateAfterReaktivierungInLieferschein() const;

  // Resets; those of one state, and the steps of procurement, are in the base of names
  Neu CreateStateAfterReset() const;
  Neu CreateStateAfterResetHerkunftState() const;
  Neu CreateStateAfterResetHerkunftState(const Liste& vorgaengerStuecke, Y_Error& error) const;  // separates them
  Neu CreateStateAfterUebergabe() const;  // all that is not discarded counts as passed on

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
  friend class Y_PositionsStatusNames<Y_PositionsStatus>;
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
