/*
 * Declares two small value records. One holds the currencies and languages of the two parties to a
 * document and can tell whether they differ between the parties or between two documents. The
 * other holds two independent roundings, for articles and for constructions, that may each be
 * absent. For those, ask the Has method before using the value.
 */
#pragma once
#include "lumo/fwd.h"
#include "lumo/postab/YLumoAnsicht.h"
#include "platform/core/YRecord.h"
#include "platform/trade/YAtRundung.h"
#include "platform/trade/YWaehrung.h"

// Currencies and languages of a document: positions move unchanged between two documents only when these are equal.
class Y_RegionSettings : public Y_Record {
  Y_RECORD(Y_RegionSettings)
  Y_RegionSettings() = default;
  Y_RegionSettings(const Y_Waehrung& mandant, const Y_Waehrung& gp, const Y_LStringW& mandantIsoSprache,
                   const Y_LStringW& gpIsoSprache);
  // The constructors from a pointer are explicit, so that a process, document, table or entry does
  // not turn into settings unnoticed, for example in a comparison.
  explicit Y_RegionSettings(const Y_VkVorgang* vorgang);  // null, or outside any document: the defaults
  explicit Y_RegionSettings(const IBeleg* beleg);
  explicit Y_RegionSettings(const Y_PosTab* posTab);
  explicit Y_RegionSettings(const IPosTabEntry* entry);

  const Y_Waehrung& GetMandantenWaehrung() const { return m_mandantenWaehrung; }
  const Y_Waehrung& GetGpWaehrung() const { return m_gpWaehrung; }
  const Y_LStringW& GetMandantenIsoSprachCode() const { return m_mandantenIsoSprachCode; }
  const Y_LStringW& GetGpIsoSprachCode() const { return m_gpIsoSprachCode; }

  // Compares the two parties inside one document; comparing two documents is the task of
  // operator==.
  bool IsGpWaehrungDifferent() const { return IsWaehrungDifferent(m_mandantenWaehrung, m_gpWaehrung); }
  bool IsGpIsoSprachCodeDifferent() const {
    return IsIsoSprachCodeDifferent(m_mandantenIsoSprachCode, m_gpIsoSprachCode);
  }
  bool operator==(const Y_RegionSettings& other) const;
  static bool IsEqual(const Y_RegionSettings& a, const Y_RegionSettings& b) { return a == b; }
  // Built on operator==, so the two answers cannot drift apart when a field is added to the
  // comparison.
  static bool IsDifferent(const Y_RegionSettings& a, const Y_RegionSettings& b) { return !(a == b); }
  static bool IsWaehrungEqual(const Y_Waehrung& a, const Y_Waehrung& b) { return a.IsEqualTo(b); }
  static bool IsWaehrungDifferent(const Y_Waehrung& a, const Y_Waehrung& b) { return !a.IsEqualTo(b); }
  // Case does not count: "EN" equals "en". The counterpart below has to use the same comparison,
  // or a pair could be both equal and different.
  static bool IsIsoSprachCodeEqual(const Y_LStringW& a, const Y_LStringW& b) { return a.CompareNoCase(b) == 0; }
  static bool IsIsoSprachCodeDifferent(const Y_LStringW& a, const Y_LStringW& b) { return a.CompareNoCase(b) != 0; }

 private:
  Y_Waehrung m_mandantenWaehrung, m_gpWaehrung;
  Y_LStringW m_mandantenIsoSprachCode, m_gpIsoSprachCode;
};

// To what the prices of articles and constructions are rounded, in one of the two views.
class Y_RundungsSettings : public Y_Record {
  Y_RECORD(Y_RundungsSettings)
  void Reset();
  bool HasArtikelRundung() const { return m_hasArtikelRundung; }
  // Returns the stored value even when HasArtikelRundung is false; it is then a default or a
  // leftover.
  const Y_AtRundung& GetArtikelRundung() const { return m_artikelRundung; }
  void SetArtikelRundung(const Y_AtRundung& rundung);
  // Clears only the flag. The old value stays in the member and can still be read, so it must not
  // be taken as proof of a rounding.
  void ResetArtikelRundung() { m_hasArtikelRundung = false; }
  bool HasKonstruktionsRundung() const { return m_hasKonstruktionsRundung; }
  const Y_AtRundung& GetKonstruktionsRundung() const { return m_konstruktionsRundung; }
  void SetKonstruktionsRundung(const Y_AtRundung& rundung);
  void ResetKonstruktionsRundung() { m_hasKonstruktionsRundung = false; }
  Y_LumoAnsicht GetAnsicht() const { return m_ansicht; }  // not stored
  void SetAnsicht(Y_LumoAnsicht ansicht) { m_ansicht = ansicht; }

 private:
  bool m_hasArtikelRundung = false, m_hasKonstruktionsRundung = false;
  Y_AtRundung m_artikelRundung, m_konstruktionsRundung;
  // Reset leaves the view as it is, because it only clears the two rounding flags.
  Y_LumoAnsicht m_ansicht = Y_LumoAnsicht::Mandant();
};
