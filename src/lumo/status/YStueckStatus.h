/*
 * Holds the state of a piece as a set of bits and answers from it what has happened to the piece
 * and what may happen next. The tests come down to Any and Only on m_states, the transitions to
 * copies of the piece with other bits. A caller therefore asks the test, calls the transition that
 * goes with it and keeps the answer; dropping it loses the change. The texts and the files are
 * changed in place instead. A transition keeps the id, while the functions for new pieces draw a
 * fresh one.
 */
#pragma once
#include <optional>

#include "platform/calc/YAufmassData.h"
#include "platform/core/XDataType.h"
#include "platform/core/YObject.h"

// One physical piece of a position: where it came from and what has happened to it. A transition answers the changed
// piece and tests nothing: the caller asks first whether it is possible.
class Y_StueckStatus final : public IObject {
  Y_CLASS(Y_StueckStatus)
  enum AT_State : std::uint32_t {  // stored: the numbers never change
    AusVorg = 0x0001,
    Uebergeben = 0x0002,
    Verworfen = 0x0004,
    Geliefert = 0x0008,
    // Independent of the three procurement states, so it stays set while these move on; the ViaBA
    // tests read both.
    AnBA = 0x0010,
    Kopiert = 0x0020,  // shown again from an earlier down payment or partial invoice
    Abgerechnet = 0x0040,
    Gutgeschrieben = 0x0080,
    Reserviert = 0x0100,
    AnVertrag = 0x1000,
    InBeschaffung = 0x2000,
    Wartend = 0x4000,
    Beschafft = 0x8000
  };
  using Test = bool (Y_StueckStatus::*)() const;
  using Wechsel = Y_StueckStatus (Y_StueckStatus::*)() const;

  Y_StueckStatus() = default;  // without id
  explicit Y_StueckStatus(const Y_ID& kid, const Y_LStringW& baunummer = {}) : m_kid(kid), m_baunummer(baunummer) {}

  // New pieces, each with a new id
  static Y_StueckStatus CreateStueckStatusErfasst(const X_String& baunummer = {});
  static Y_StueckStatus CreateStueckStatusAusVorgUebernommen(const Y_ID& vorgKid, const X_String& baunummer,
                                                             bool kopie);
  static Y_StueckStatus CreateStueckStatusWartendInBeschaffung(const X_Id& vorgKid = {},
                                                               const X_String& baunummer = {});
  static Y_StueckStatus Create(const Y_LStringW& stateName);  // "G", "StatusGeliefert" ...
  static Y_StueckStatus Create(const X_String& positionsStatus, const X_String& betriebsStatus,
                               const X_String& lieferStatus, const X_String& baStatus, const X_String& vertragStatus);
  // A piece of the oldest lists. Unless it is complete, its record follows. None: the archive is damaged.
  static std::optional<Y_StueckStatus> CreateFromArchive(bool& complete, Y_Archive& archive,
                                                         Y_ArchiveInfo* info = nullptr);

  const Y_ID& GetKid() const { return m_kid; }
  const X_Id& GetVorgKid() const { return m_vorgKid; }
  std::uint32_t GetStates() const { return m_states; }

  // What has happened to it
  bool IsErfasst() const { return !Any(s_erledigt); }
  bool IsAusVorgUebernommen() const { return Any(AusVorg); }
  bool IsUebergeben() const { return Any(Uebergeben); }
  bool IsVerworfen() const { return Any(Verworfen); }
  bool IsGeliefert() const { return Any(Geliefert); }
  bool IsAnBAUebergeben() const { return Any(AnBA); }
  bool IsAusTRKopiert() const { return Any(Kopiert); }
  bool IsAbgerechnet() const { return Any(Abgerechnet); }
  bool IsGutgeschrieben() const { return Any(Gutgeschrieben); }
  bool IsReserviert() const { return Any(Reserviert); }
  bool IsAnVertragUebergeben() const { return Any(AnVertrag); }
  bool IsInBeschaffung() const { return Any(InBeschaffung); }
  bool IsWartendInBeschaffung() const { return Any(Wartend); }
  bool IsBeschafft() const { return Any(Beschafft); }
  // Two calls, as Any on both bits together would be content with one of them: 0x2000 alone must
  // not count, 0x2010 does.
  bool IsViaBAInBeschaffung() const { return Any(AnBA) && Any(InBeschaffung); }
  bool IsViaBABeschafft() const { return Any(AnBA) && Any(Beschafft); }
  bool IsOhneBeschaffung() const { return !Any(s_beschaffung); }  // it may be reserved

  // What can happen to it
  bool IsUebergebbar() const { return !Any(s_erledigt); }
  bool IsReUebernehmbar() const { return Any(Uebergeben); }
  bool IsReaktivierbar() const { return Any(Verworfen); }
  // Having been passed on is no hindrance here, nor for billing or credit below: a piece with
  // 0x0002 can still be delivered.
  bool IsLieferbar() const { return !Any(Geliefert | Verworfen); }
  bool IsReLieferbar() const { return Any(Geliefert); }
  bool IsAbrechenbar() const { return !Any(Abgerechnet | Verworfen); }
  bool IsReAbrechenbar() const { return Any(Abgerechnet); }
  bool IsGutschreibbar() const { return !Any(Gutgeschrieben | Verworfen); }
  bool IsReGutschreibbar() const { return Any(Gutgeschrieben); }
  // A reservation does not block it: 0x0100 passes, 0x2100 does not.
  bool IsAnBAUebergebBar() const { return !Any(Verworfen | AnBA | s_beschaffung); }
  bool IsReservierbar() const { return IsAnBAUebergebBar(); }
  bool IsBeschaffbar() const { return IsAnBAUebergebBar(); }
  // Once procurement has begun or is finished, there is no taking back: 0x0010 passes, 0x8010 does
  // not.
  bool IsAusBAReUebernehmBar() const { return Any(AnBA) && !Any(Verworfen | s_beschaffung); }
  bool IsAnVertragUebergebBar() const { return !Any(Verworfen | AnVertrag); }
  bool IsAusVertragReUebernehmBar() const { return Any(AnVertrag); }
  bool IsAusBeschaffungHerausnehmbar() const { return Any(InBeschaffung); }
  bool IsBeschafftSetzbar() const { return Any(InBeschaffung); }
  bool IsWartendInBeschaffungSetzbar() const { return Any(InBeschaffung); }
  bool IsInBeschaffungAktualisierbar() const { return Any(Wartend); }
  bool IsInBeschaffungReaktivierbar() const { return Any(Beschafft); }
  bool IsNeuReservierbar() const {
    // InBeschaffung blocks unless Reserviert is set as well: 0x0000 and 0x2100 pass, 0x2000 does
    // not. Wartend and Beschafft block in either case.
    return !Any(Verworfen | Wartend | Beschafft) && (Any(Reserviert) || !Any(InBeschaffung));
  }
  // Only would also accept a piece with no state, hence the separate test for AusVorg: 0x0101
  // passes, 0x0100 and 0x0109 do not.
  bool IsReUebergebbar() const { return Any(AusVorg) && Only(AusVorg | Reserviert); }
  // Looser than the test above: a delivered or billed piece passes if it was copied. So 0x0061
  // passes, while 0x00A1 fails because of the credit.
  bool IsAnTRReUebergebbar() const { return Any(AusVorg) && Any(Kopiert) && !Any(s_erledigt | Gutgeschrieben); }
  // Passes for a piece without any state as well. Reserviert blocks, so a reservation has to be
  // cleared first.
  bool IsVerwerfbar() const { return Only(AusVorg); }
  bool IsSplittbar() const { return Only(AusVorg | Reserviert | Wartend); }
  // AusVorg is missing from the mask on purpose of the result: 0x0001 passes the two tests above
  // and fails here, so a piece taken over from a predecessor cannot be deleted.
  bool IsLoeschbar() const { return Only(Reserviert | Wartend); }
  bool IsAnAuftragAusHAUebergebbar() const { return IsUebergebbar() && !IsAbgerechnet(); }
  bool IsAnRechnungAusHAUebergebbar() const { return IsAbrechenbar() && !IsUebergeben(); }
  bool IsAnRechnungUebergebbar() const { return IsUebergebbar() && !IsGeliefert(); }
  bool IsAusRechnungReUebernehmbar() const { return IsReUebernehmbar() && !IsGeliefert(); }

  // Transitions
  Y_StueckStatus CreateStateAfterUebergabe() const { return With(Uebergeben); }
  Y_StueckStatus CreateStateAfterRueckUebernahme() const { return Without(Uebergeben); }
  Y_StueckStatus CreateStateAfterVerwerfen() const { return With(Verworfen); }
  Y_StueckStatus CreateStateAfterReaktivierung() const { return Without(Verworfen); }
  Y_StueckStatus CreateStateAfterLieferung() const { return With(Geliefert); }
  Y_StueckStatus CreateStateAfterResetLieferState() const { return Without(Geliefert); }
  Y_StueckStatus CreateStateAfterMovingToBA() const { return With(AnBA); }
  Y_StueckStatus CreateStateAfterResetBAState() const { return Without(AnBA); }
  // Leaves m_vorgKid in place, so the predecessor's id can still be read while
  // IsAusVorgUebernommen answers false.
  Y_StueckStatus CreateStateAfterResetHerkunftState() const { return Without(AusVorg | Kopiert); }
  Y_StueckStatus CreateStateAfterAbrechnung() const { return With(Abgerechnet); }
  Y_StueckStatus CreateStateAfterResetAbrechnungsState() const { return Without(Abgerechnet); }
  Y_StueckStatus CreateStateAfterGutschrift() const { return With(Gutgeschrieben); }
  Y_StueckStatus CreateStateAfterResetGutschriftsState() const { return Without(Gutgeschrieben); }
  // Adds the bit next to the procurement states; CreateStateAfterSetReserviert replaces them
  // instead. From 0x2000 this gives 0x2100, the other 0x0100.
  Y_StueckStatus CreateStateAfterReservierung() const { return With(Reserviert); }
  Y_StueckStatus CreateStateAfterMovingToVertrag() const { return With(AnVertrag); }
  Y_StueckStatus CreateStateAfterResetVertragState() const { return Without(AnVertrag); }
  Y_StueckStatus CreateStateAfterMovingToBeschaffung() const { return Moved(Reserviert, InBeschaffung); }
  // This and the next three lead from one procurement state to another. They clear the one they
  // start from and no other, so the piece must be in that state: 0x8000 would become 0xC000 here.
  Y_StueckStatus CreateStateAfterFreigabeInBeschaffung() const { return Moved(InBeschaffung, Wartend); }
  Y_StueckStatus CreateStateAfterAktualisierungInBeschaffung() const { return Moved(Wartend, InBeschaffung); }
  Y_StueckStatus CreateStateAfterFinishedBeschaffung() const { return Moved(InBeschaffung, Beschafft); }
  Y_StueckStatus CreateStateAfterReaktivierungInBeschaffung() const { return Moved(Beschafft, InBeschaffung); }
  // AnBA stays, as it is not part of s_betrieb: 0x8110 becomes 0x0010.
  Y_StueckStatus CreateStateAfterResetBeschaffungsState() const { return Without(s_betrieb); }
  // This and the next three clear the whole group first, so they lead to one state from whatever
  // was there: 0xC000 becomes 0x0100.
  Y_StueckStatus CreateStateAfterSetReserviert() const { return Moved(s_betrieb, Reserviert); }
  Y_StueckStatus CreateStateAfterSetInBeschaffung() const { return Moved(s_betrieb, InBeschaffung); }
  Y_StueckStatus CreateStateAfterSetWartendInBeschaffung() const { return Moved(s_betrieb, Wartend); }
  Y_StueckStatus CreateStateAfterSetBeschafft() const { return Moved(s_betrieb, Beschafft); }
  // A piece in procurement comes back unchanged: 0x2000 stays, 0x0010 becomes 0x0110.
  Y_StueckStatus CreateStateAfterUpdateReserviert() const { return IsOhneBeschaffung() ? With(Reserviert) : *this; }
  Y_StueckStatus CreateStateForSplittDest() const { return Without(Wartend); }
  Y_StueckStatus CreateStateAfterTrennung() const;  // forgets its origin, and the piece that it came from
  Y_StueckStatus CreateStateAfterReset() const;     // forgets every state, too
  // Edited in a copy that was made when the piece was like vorher. What has happened to it since stays.
  Y_StueckStatus CreateStateAfterBearbeitung(const Y_StueckStatus& vorher, const Y_StueckStatus& bearbeitet) const;

  // What the piece is known by outside; an empty text is none. Who takes input keeps to the lengths.
  static constexpr int GetMaxLengthBauNummer() { return 255; }
  static constexpr int GetMaxLengthExtSysKey() { return 255; }
  bool HasBaunummer() const { return !m_baunummer.IsEmpty(); }
  const Y_LStringW& GetBaunummerAsString() const { return m_baunummer; }
  void SetBaunummer(const Y_LStringW& text) { m_baunummer = text; }
  void ResetBaunummer() { m_baunummer = {}; }
  bool HasExtSysKey() const { return !m_extSysKey.IsEmpty(); }
  const Y_LStringW& GetExtSysKeyAsString() const { return m_extSysKey; }
  void SetExtSysKey(const Y_LStringW& text) { m_extSysKey = text; }
  void ResetExtSysKey() { m_extSysKey = {}; }

  // Files that belong to it
  bool HasAddDataRefs() const { return m_refs.has_value(); }
  // Null without files. The pointer leads into the piece itself, so it ends with ResetAddDataRefs,
  // SetAddDataRefs or the piece.
  const Y_AddDataRefs* GetAddDataRefs() const { return m_refs ? &*m_refs : nullptr; }
  Y_AddDataRefs* GetAddDataRefs() { return m_refs ? &*m_refs : nullptr; }
  void SetAddDataRefs(std::unique_ptr<Y_AddDataRefs> refs);
  void MergeAddDataRefs(std::unique_ptr<Y_AddDataRefs> refs);
  void ResetAddDataRefs() { m_refs.reset(); }
  bool GetAddDataFileNames(const Y_FileName& directory, Y_FileNameList& files) const;

  bool ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) const;
  Y_ARCHIVE_OPS

 private:
  static constexpr std::uint32_t s_erledigt = Uebergeben | Verworfen;
  static constexpr std::uint32_t s_beschaffung = InBeschaffung | Wartend | Beschafft;
  static constexpr std::uint32_t s_betrieb = Reserviert | s_beschaffung;
  // Has to grow with AT_State: Only ignores a bit that is missing here, and IsLoeschbar, for one,
  // would then accept a piece in the new state.
  static constexpr std::uint32_t s_alle = 0xF1FF;  // of AT_State; the other bits are free

  static Y_StueckStatus CreateNew(std::uint32_t states, const X_Id& vorgKid = {}, const X_String& baunummer = {});
  bool Any(std::uint32_t states) const { return (m_states & states) != 0; }
  // True when nothing outside the mask is set, so a piece with no state passes and the named bits
  // need not be there: for Only(AusVorg) 0x0000 and 0x0001 pass, 0x0009 does not.
  bool Only(std::uint32_t states) const { return !Any(s_alle & ~states); }
  Y_StueckStatus With(std::uint32_t states) const { return Moved(0, states); }
  Y_StueckStatus Without(std::uint32_t states) const { return Moved(states, 0); }
  Y_StueckStatus Moved(std::uint32_t from, std::uint32_t to) const;
  void Fields(Y_Fields& f);
  void LoadStateNames(Y_Fields& f, int version);

  Y_ID m_kid;
  // The id of the piece that this one came from, null if there is none; CreateStateAfterTrennung
  // clears it together with AusVorg.
  X_Id m_vorgKid;
  // Saved as a number, including bits outside AT_State, which transitions carry along;
  // CreateStateAfterReset drops them too.
  std::uint32_t m_states = 0;
  Y_LStringW m_baunummer, m_extSysKey;
  // Held by value, so copying a piece, as a transition does, copies the refs as well.
  std::optional<Y_AddDataRefs> m_refs;
};
