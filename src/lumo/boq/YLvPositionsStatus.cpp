/*
 * Keeps the account of one bill entry: the amount handed over, its successor document, and a flag
 * for the discarded rest. The discarded amount is not stored but derived from the quantity that
 * the caller passes in, which is first cut to whole pieces if the status counts pieces.
 * Transitions leave the object as it is and return a changed copy or a new one. The same figures
 * feed the info text and the report.
 */
#include "lumo/boq/YLvPositionsStatus.h"

#include "platform/core/YDouble.h"
#include "platform/core/YMakeString.h"
#include "platform/core/YReport.h"
#include "platform/screen/YResource.h"

int Y_LvPositionsStatus::AlsStuecke(double menge) {
  return int(std::clamp(menge + std::copysign(1e-6, menge), -1e9, 1e9));  // an int holds no more
}

// Also a text, which has no quantity, and an entry whose quantity was lowered afterwards
bool Y_LvPositionsStatus::IsGanzUebergeben(double menge) const {
  // Counted in pieces, 4.5 is a total of 4, so 4 handed over are all of it. The successor is
  // required as well, or an untouched entry with quantity 0 would count as handed over.
  const double gesamt = GetGesamt(menge), uebergeben = GetUebergebeneMenge();
  return HasNachfolger() && (AreDoublesEqual(0, gesamt) || uebergeben >= gesamt || AreDoublesEqual(gesamt, uebergeben));
}
bool Y_LvPositionsStatus::IsKomplettVerworfen() const {
  return m_restVerworfen && AreDoublesEqual(0, GetUebergebeneMenge());
}
bool Y_LvPositionsStatus::IsUebergeben(double menge) const {
  if (IsGanzUebergeben(menge)) return true;
  if (AreDoublesEqual(0, menge)) return false;
  // Of 10 with 4 handed over and the rest discarded, nothing is left to hand over: true. If
  // everything was discarded, nothing ever went out: false.
  if (m_restVerworfen) return IsRestVerworfen();
  return AreDoublesEqual(menge, GetUebergebeneMenge());  // a host can make one that names no successor
}

Y_AtPositionStatus Y_LvPositionsStatus::GetLvPositionsStatus(double menge) const {
  // What passes both tests has a successor and an open rest, such as 4 of 10, and is therefore
  // partly settled.
  if (IsErfasst(menge)) return Y_AtPositionStatus::Erfasst();
  return IsAbgewickelt(menge) ? Y_AtPositionStatus::Abgewickelt() : Y_AtPositionStatus::TeilAbgewickelt();
}

// ---- Transitions

Y_LvPositionsStatus::Neu Y_LvPositionsStatus::CreateMitRest(bool verworfen) const {
  Neu status = CreateCopy();
  status->m_restVerworfen = verworfen;
  return status;
}

Y_LvPositionsStatus::Neu Y_LvPositionsStatus::CreateStateForDestAfterReUebernahme(double zurueck, Y_Error&) const {
  // Taking back more than is out, say 5 of 3, ends at 0 and not below.
  const double rest = std::max(GetUebergebeneMenge() - zurueck, 0.0);
  Neu status = CreateMitRest(false);  // or what comes back would count as discarded too
  status->m_menge = m_stkBasiert ? AlsStuecke(rest) : rest;
  // With the successor gone and the discard flag cleared above, the entry counts as Erfasst again.
  if (AreDoublesEqual(0, rest)) {
    status->m_NachfolgerBelegId = {};
    status->m_NachfolgerBelegArt = {};
  }
  return status;
}

Y_LvPositionsStatus::Neu Y_LvPositionsStatus::CreateStateAfterBearbeitung(const Y_LvPositionsStatus& vorher,
                                                                          const Y_LvPositionsStatus& bearbeitet) const {
  const auto uebergabe = [](auto& status) {
    return std::tie(status.m_NachfolgerBelegId, status.m_NachfolgerBelegArt, status.m_menge, status.m_stkBasiert);
  };
  // A three-way merge: this is the current status, vorher the editor's starting point. If 4 were
  // handed over meanwhile and the editor only discarded the rest, the result keeps the 4 with
  // their successor and gets the flag. The handover fields are taken from one side together, never
  // mixed.
  const bool umgebucht = uebergabe(bearbeitet) != uebergabe(vorher);
  Neu status = umgebucht ? bearbeitet.CreateCopy() : CreateCopy();
  const bool entschieden = bearbeitet.m_restVerworfen != vorher.m_restVerworfen;
  status->m_restVerworfen = entschieden ? bearbeitet.m_restVerworfen : m_restVerworfen;
  return status;
}

// ---- Texts and storage

// Without zeros at its end: "10.000" would be read as ten thousand.
static Y_LStringW Zahl(double wert) {
  std::string text = MakeString(wert, 3).ToUtf8();
  // Relies on the three decimals: "2.500" becomes "2.5" and "10.000" becomes "10.", whose point
  // goes next. A bare "100" would shrink to "1".
  text.erase(text.find_last_not_of('0') + 1);
  if (text.ends_with('.')) text.pop_back();
  return Y_LStringW::FromUtf8(text);
}

Y_LStringW Y_LvPositionsStatus::GetStatusInfoAsString(double menge) const {
  // For 10 with 4 handed over and the rest discarded it shows 6 as Verworfen, 4 as Übergeben, and
  // 0 as Erfasst, Verwerfbar and Uebergebbar.
  return L"Gesamt: " + Zahl(menge) + L", Erfasst: " + Zahl(GetUebergebbareMenge(menge)) + L", Verworfen: " +
         Zahl(GetVerworfeneMenge(menge)) + L", Übergeben: " + Zahl(GetUebergebeneMenge()) + L", Verwerfbar: " +
         Zahl(GetVerwerfbareMenge(menge)) + L", Uebergebbar: " + Zahl(GetUebergebbareMenge(menge)) + L", Status: " +
         GetLvPositionsStatus(menge).GetT();
}

void Y_LvPositionsStatus::GetReport(Y_Report& report, double menge) const {
  const auto zeile = [&](const Y_LStringW& key, double wert) {
    report.AddTableDataRow(YTextOf(key) + L": |" + Zahl(wert), L'|');
  };
  report.AddFormat(Y_ReportEntry::Heading3, true);
  report.AddString(YTextOf(L"LUMO_POSITIONSSTATUS"));
  report.AddNewLine();
  report.AddFormat(Y_ReportEntry::Heading3, false);

  report.AddFormat(Y_ReportEntry::Table, true);
  report.AddTableHeadRow({YTextOf(L"BEREICH"), YTextOf(L"STUECK")});
  zeile(L"LUMO_GESAMTSTUECKZAHL", menge);
  zeile(L"LUMO_ERFASSTE_STUECKZAHL", GetUebergebbareMenge(menge));
  zeile(L"LUMO_VERWORFENE_STUECKZAHL", GetVerworfeneMenge(menge));
  zeile(L"LUMO_UEBERGEBENE_STUECKZAHL", GetUebergebeneMenge());
  report.AddFormat(Y_ReportEntry::Table, false);

  report.AddNewLine();
  report.AddString(HasNachfolger() ? YTextOf(L"LUMO_NACHFOLGER_BELEGART") + L": " + m_NachfolgerBelegArt.GetT()
                                   : YTextOf(L"LUMO_KEIN_NACHFOLGER_BELEGART"));
  report.AddNewLine();
  report.AddString(YTextOf(L"LUMO_POSITIONSSTATUS") + L": " + GetLvPositionsStatus(menge).GetT());
  report.AddNewLine();
  report.AddNewLine();
}

void Y_LvPositionsStatus::Fields(Y_Fields& f) {
  const int version = f.Version(StaticClassName(), 3);
  f(L"menge", m_menge);
  f(L"rest_verworfen", m_restVerworfen);
  // Version 1 has one more id at this place. It is read into a throwaway variable, so the order of
  // these calls must stay.
  if (X_Id unbenutzt; version == 1) f({}, unbenutzt);
  f(L"nachfbelegid", m_NachfolgerBelegId);
  f(L"nachfbelegart", m_NachfolgerBelegArt);
  f(L"stk_uebergabe", m_stkBasiert, 3);
}
