/*
 * Holds one number for each state a piece can be in, all defined by a single list. Y_STATUS_COUNTS
 * passes every entry to a macro that its user defines just before and undefines just after; the
 * enumerators, the counting and the labels all come from it and so agree in order. Count fills the
 * numbers from pieces, += sums them over several positions, and reports and archive read them.
 * Since the archive holds bare numbers in list order, moving, inserting or removing an entry
 * changes the stored format.
 */
#pragma once
#include <array>
#include <span>

#include "lumo/fwd.h"
#include "platform/core/YObject.h"

// The counters in their stored order, each with its getter, the pieces that it counts, and its label.
#define Y_STATUS_COUNTS(C)                                                                                 \
  C(Verworfene, GetVerworfeneStkZahl, IsVerworfen, L"LUMO_VERWORFENE_STUECKZAHL")                          \
  C(Gelieferte, GetGelieferteStkZahl, IsGeliefert, L"LUMO_GELIEFERTE_STUECKZAHL")                          \
  C(Abgerechnete, GetAbgerechneteStkZahl, IsAbgerechnet, L"LUMO_ABGERECHNETE_STUECKZAHL")                  \
  C(Gutgeschriebene, GetGutgeschriebeneStkZahl, IsGutgeschrieben, L"LUMO_GUTGESCHRIEBENE_STUECKZAHL")      \
  C(AnBAUebergebene, GetAnBAUebergebeneStkZahl, IsAnBAUebergeben, L"LUMO_ANBAUEBERGEBENE_STUECKZAHL")      \
  C(AnVertragUebergebene, GetAnVertragUebergebeneStkZahl, IsAnVertragUebergeben,                           \
    L"LUMO_ANVERTRAGUEBERGEBENE_STUECKZAHL")                                                               \
  C(Reservierte, GetReservierteStkZahl, IsReserviert, L"LUMO_RESERVIERTE_STUECKZAHL")                      \
  C(Beschaffte, GetBeschaffteStkZahl, IsBeschafft, L"LUMO_BESCHAFFTE_STUECKZAHL")                          \
  C(InBeschaffungWartende, GetInBeschaffungWartendeStkZahl, IsWartendInBeschaffung,                        \
    L"LUMO_IN_BESCHAFFUNG_WARTENDE_STUECKZAHL")                                                            \
  C(InBeschaffungBefindliche, GetInBeschaffungBefindlicheStkZahl, IsInBeschaffung,                         \
    L"LUMO_IN_BESCHAFFUNG_BEFINDLICHE_STUECKZAHL")                                                         \
  C(Uebergebene, GetUebergebeneStkZahl, IsUebergeben, L"LUMO_UEBERGEBENE_STUECKZAHL")                      \
  C(AusVorgaengerUebernommene, GetAusVorgaengerUebernommeneStkZahl, IsAusVorgUebernommen,                  \
    L"LUMO_AUS_VORGAENGER_UEBERNOMMENE_STUECKZAHL")                                                        \
  C(AusVorgaengerKopierte, GetAusVorgaengerKopierteStkZahl, IsAusTRKopiert,                                \
    L"LUMO_AUS_REF_BELEG_UEBERNOMMENE_STUECKZAHL")                                                         \
  C(Uebergebbare, GetUebergebbareStkZahl, IsUebergebbar, L"LUMO_UEBERNEHMBARE_STUECKZAHL")                 \
  C(ReUebernehmbare, GetReUebernehmbareStkZahl, IsReUebernehmbar, L"LUMO_RE_UEBERNEHMBARE_STUECKZAHL")     \
  C(Lieferbare, GetLieferbareStkZahl, IsLieferbar, L"LUMO_LIEFERBARE_STUECKZAHL")                          \
  C(Abrechenbare, GetAbrechenbareStkZahl, IsAbrechenbar, L"LUMO_ABRECHENBARE_STUECKZAHL")                  \
  C(Gutschreibbare, GetGutschreibbareStkZahl, IsGutschreibbar, L"LUMO_GUTSCHREIBBARE_STUECKZAHL")          \
  C(AnBAUebergebbare, GetAnBAUebergebbareStkZahl, IsAnBAUebergebBar, L"LUMO_ANBAUEBERGEBBARE_STUECKZAHL")  \
  C(AnVertragUebergebbare, GetAnVertragUebergebbareStkZahl, IsAnVertragUebergebBar,                        \
    L"LUMO_ANVERTRAGUEBERGEBBARE_STUECKZAHL")                                                              \
  C(AnAuftragAusHAUebergebbare, GetAnAuftragAusHAUebergebbareStkZahl, IsAnAuftragAusHAUebergebbar,         \
    L"LUMO_ANAUFAUSHAUEBERGEBBARE_STUECKZAHL")                                                             \
  C(AnRechnungAusHAUebergebbare, GetAnRechnungAusHAUebergebbareStkZahl, IsAnRechnungAusHAUebergebbar,      \
    L"LUMO_ANRECAUSHAUEBERGEBBARE_STUECKZAHL")                                                             \
  C(Reservierbare, GetReservierbareStkZahl, IsReservierbar, L"LUMO_RESERVIERBARE_STUECKZAHL")              \
  C(NeuReservierbare, GetNeuReservierbareStkZahl, IsNeuReservierbar, L"LUMO_NEU_RESERVIERBARE_STUECKZAHL") \
  C(Beschaffbare, GetBeschaffbareStkZahl, IsBeschaffbar, L"LUMO_BESCHAFFBARE_STUECKZAHL")                  \
  C(Verwerfbare, GetVerwerfbareStkZahl, IsVerwerfbar, L"LUMO_VERWERFBARE_STUECKZAHL")

// How many pieces of a position, or of a document, are in each state: counts[Y_StatusCounts::Gelieferte]. A piece
// counts wherever it fits, so the counters do not add up to the number of pieces.
class Y_StatusCounts final : public IObject {
  Y_CLASS(Y_StatusCounts)
#define Y_COUNT(Name, ...) Name,
  enum AT_Count { Y_STATUS_COUNTS(Y_COUNT) Anzahl };
#undef Y_COUNT

  // Takes an int so that loops can run from 0 up to Anzahl; the enumerators convert by themselves.
  // The index is not checked, and Anzahl itself is the number of counters, not a valid index.
  int operator[](int count) const { return m_counts[std::size_t(count)]; }
  // Returns an int reference to a std::int32_t element, which compiles only where the two are the
  // same type.
  int& operator[](int count) { return m_counts[std::size_t(count)]; }
  bool operator==(const Y_StatusCounts& other) const { return m_counts == other.m_counts; }
  // Adds counter by counter. Two delivered pieces here and three in the other give five under
  // Gelieferte.
  Y_StatusCounts& operator+=(const Y_StatusCounts& other);
  void Reset() { m_counts = {}; }
  // Discards the earlier numbers first, so calling it for one position after another leaves just
  // the last; to sum them, count each separately and use +=. Of three pieces, two delivered and
  // one of these also billed, Gelieferte becomes 2 and Abgerechnete 1.
  void Count(std::span<const Y_StueckStatus> stuecke);  // anew

  // Gives the key for the text resources, not the text to display. Anzahl has no label and must
  // not be passed.
  static Y_LStringW GetLabelKey(AT_Count count);
  void GetReport(Y_Report& report) const;
  // Not tied to an enumerator, so that a table can also show numbers that are no counters, such as
  // the total of a position.
  struct ReportRow {
    Y_LStringW LabelKey;
    int Stueck;
  };
  // Static and free of the counters, so that a position can print its own choice of rows in the
  // same layout.
  static void AddCountTable(Y_Report& report, std::span<const ReportRow> rows);
  Y_ARCHIVE_OPS

 private:
  // The fixed width matches the 32-bit values in the archive. The braces start the counters at
  // zero, so a new object can be added to at once.
  std::array<std::int32_t, Anzahl> m_counts{};
};
