/*
 * Renders the status of a position as text in three forms: a formatted report, a single line for
 * the whole position, and a message about one piece. The report and the line both read the
 * position through its getters and leave it unchanged; the report also walks the pieces for their
 * Baunummern. The message needs no position, because it works from the tests of the piece it is
 * given. The local helpers either build the count table or reduce several overlapping tests of a
 * piece to one status value.
 */
#include "lumo/status/YPositionsStatus.h"
#include "platform/core/YMakeString.h"
#include "platform/core/YReport.h"
#include "platform/screen/YResource.h"

namespace {

// Picks and orders the rows by hand instead of running through the counters in their stored order.
// A counter added to Y_STATUS_COUNTS therefore does not show up here until it gets a row of its
// own. Reservierbare, Verwerfbare and the two counters for pieces from an HA have none.
void AddCounts(Y_Report& report, const Y_PositionsStatus& status) {
  using enum Y_StatusCounts::AT_Count;
  // Takes label and number from the same enumerator, so that the two cannot drift apart. What it
  // puts in the row is still the key of the label; AddCountTable looks up the text.
  const auto row = [&](Y_StatusCounts::AT_Count count) {
    return Y_StatusCounts::ReportRow{Y_StatusCounts::GetLabelKey(count), status.GetStatusCounts()[count]};
  };
  // Three rows spell out their key and call a getter of the position, because total, recorded and
  // returnable pieces are no counters of Y_StatusCounts.
  const Y_StatusCounts::ReportRow rows[] = {{L"LUMO_GESAMTSTUECKZAHL", status.GetStueckZahl()},
                                            {L"LUMO_ERFASSTE_STUECKZAHL", status.GetErfassteStkZahl()},
                                            row(Verworfene),
                                            row(AnBAUebergebene),
                                            row(Gelieferte),
                                            row(AnVertragUebergebene),
                                            row(Abgerechnete),
                                            row(Gutgeschriebene),
                                            row(Reservierte),
                                            row(InBeschaffungBefindliche),
                                            row(InBeschaffungWartende),
                                            row(Beschaffte),
                                            row(Uebergebene),
                                            row(Uebergebbare),
                                            row(ReUebernehmbare),
                                            {L"LUMO_RE_UEBERGEBBARE_STUECKZAHL", status.GetReUebergebbareStkZahl()},
                                            row(AnBAUebergebbare),
                                            row(Lieferbare),
                                            row(AnVertragUebergebbare),
                                            row(Abrechenbare),
                                            row(Gutschreibbare),
                                            row(NeuReservierbare),
                                            row(Beschaffbare),
                                            row(AusVorgaengerUebernommene),
                                            row(AusVorgaengerKopierte)};
  Y_StatusCounts::AddCountTable(report, rows);
}

// A piece can pass both tests, and then having been handed on wins over having been discarded.
// Erfasst is what remains when neither holds.
Y_AtPositionStatus GetFortschritt(const Y_StueckStatus& stueck) {
  if (stueck.IsUebergeben()) return Y_AtPositionStatus::Uebernommen();
  return stueck.IsVerworfen() ? Y_AtPositionStatus::Verworfen() : Y_AtPositionStatus::Erfasst();
}

// The first test that holds decides, so the order of the lines is a ranking: a piece that is both
// reserved and procured is shown as Reserviert. The counters differ here, since they would count
// such a piece under both states.
Y_AtBetriebsStatus GetBetrieb(const Y_StueckStatus& stueck) {
  if (stueck.IsReserviert()) return Y_AtBetriebsStatus::Reserviert();
  if (stueck.IsBeschafft()) return Y_AtBetriebsStatus::Aufbereitet();
  if (stueck.IsInBeschaffung()) return Y_AtBetriebsStatus::InAufbereitung();
  if (stueck.IsWartendInBeschaffung()) return Y_AtBetriebsStatus::WartendInAufbereitung();
  return Y_AtBetriebsStatus::NichtAufbereitet();
}

}  // namespace

// Appends to whatever the report already holds: first the counts, then predecessor and status,
// then the Baunummern.
void Y_PositionsStatus::GetReport(Y_Report& report) const {
  report.AddElement(Y_ReportEntry::Heading3, YTextOf(L"LUMO_POSITIONSSTATUS"));
  report.AddNewLine();
  AddCounts(report, *this);
  report.AddNewLine();

  // The type of the predecessor document is asked for only if the position was taken over from
  // one; otherwise a fixed text stands in its place.
  report.AddString(IsAusVorgBelegUebernommen()
                       ? YTextOf(L"LUMO_VORGAENGER_BELEGART") + L": " + GetVorgaengerBelegArt().GetT()
                       : YTextOf(L"LUMO_KEIN_VORGAENGER_BELEGART"));
  report.AddNewLine();
  report.AddString(YTextOf(L"LUMO_POSITIONSSTATUS") + L": " + GetPositionsStatus().GetT());
  report.AddNewLine();
  report.AddNewLine();

  // Opens the table that the second AddFormat call closes with false; rows belong between the two.
  // The heading appears even if no piece has a Baunummer.
  report.AddFormat(Y_ReportEntry::Table, true);
  report.AddTableHeadRow(YTextOf(L"BAUNUMMERN"), L'|');
  // Rows follow the order of the pieces, and a piece without a Baunummer leaves no gap: five
  // pieces of which two have one give two rows.
  for (const Y_StueckStatus& stueck : m_stuecke)
    if (stueck.HasBaunummer()) report.AddTableDataRow(stueck.GetBaunummerAsString(), L'|');
  report.AddFormat(Y_ReportEntry::Table, false);
  report.AddNewLine();
}

// Puts counts and statuses into one line without line breaks, zero counts included. The labels are
// fixed German text here, whereas GetReport takes its labels from the resources. Three pieces,
// none discarded, start as "Ges. Stk: 3, Erfasst: 3, Verworfen: 0", provided all three are
// recorded.
Y_LStringW Y_PositionsStatus::GetStatusInfoAsString() const {
  // The labels bring their own separators. The first has none, so it has to stay first; a new
  // entry further down must begin with a comma and a space.
  const std::pair<Y_LStringW, int> counts[] = {
      {L"Ges. Stk: ", GetStueckZahl()},
      {L", Erfasst: ", GetErfassteStkZahl()},
      {L", Verworfen: ", GetVerworfeneStkZahl()},
      {L", Geliefert: ", GetGelieferteStkZahl()},
      {L", Abgerechnet: ", GetAbgerechneteStkZahl()},
      {L", Gutgeschrieben: ", GetGutgeschriebeneStkZahl()},
      {L", An BA über.: ", GetAnBAUebergebeneStkZahl()},
      {L", An Vertrag über.: ", GetAnVertragUebergebeneStkZahl()},
      {L", Reserviert in Beschaffung: ", GetReservierteStkZahl()},
      {L", Beschafft: ", GetBeschaffteStkZahl()},
      {L", In Beschaffung: ", GetInBeschaffungBefindlicheStkZahl()},
      {L", Wartend in Beschaffung: ", GetInBeschaffungWartendeStkZahl()},
      {L", Übergeben: ", GetUebergebeneStkZahl()},
      {L", Aus Vorg. über.: ", GetAusVorgaengerUebernommeneStkZahl()},
      {L", Aus Vorg. kop.: ", GetAusVorgaengerKopierteStkZahl()},
      {L", Uebergebbar: ", GetUebergebbareStkZahl()},
      {L", Zurück-Uebergebbar: ", GetReUebergebbareStkZahl()},
      {L", Zurück-Uebernehmbar: ", GetReUebernehmbareStkZahl()},
      {L", Lieferbar: ", GetLieferbareStkZahl()},
      {L", Abrechenbar: ", GetAbrechenbareStkZahl()},
      {L", Gutschreibbar: ", GetGutschreibbareStkZahl()},
      {L", An BA übergebbar: ", GetAnBAUebergebbareStkZahl()},
      {L", An Vertrag übergebbar: ", GetAnVertragUebergebbareStkZahl()},
      {L", An Transferbeleg übergebbar: ", GetAnTransferBelegUebergebbareStkZahl()},
      {L", An AUF aus HA übergebbar: ", GetAnAuftragAusHAUebergebbareStkZahl()},
      {L", An REC aus HA übergebbar: ", GetAnRechnungAusHAUebergebbareStkZahl()},
      {L", Reservierbar: ", GetReservierbareStkZahl()},
      {L", Neu Reservierbar: ", GetNeuReservierbareStkZahl()},
      {L", Beschaffbar: ", GetBeschaffbareStkZahl()}};
  // These follow the counts in the same line, which is why even the first label here starts with a
  // comma.
  const std::pair<Y_LStringW, Y_LStringW> statuses[] = {{L", Vorg. BelegArt: ", GetVorgaengerBelegArt().GetT()},
                                                        {L", Status: ", GetPositionsStatus().GetT()},
                                                        {L", AbrechnungStatus: ", GetAbrechnungsStatus().GetT()},
                                                        {L", GutschriftsStatus: ", GetGutschriftsStatus().GetT()},
                                                        {L", BetriebsStatus: ", GetBetriebsStatus().GetT()},
                                                        {L", VertragStatus: ", GetVertragStatus().GetT()},
                                                        {L", LieferStatus: ", GetLieferStatus().GetT()},
                                                        {L", BAStatus: ", GetBAStatus().GetT()}};
  Y_LStringW text;
  for (const auto& [label, count] : counts) text += label + MakeString(count);
  for (const auto& [label, status] : statuses) text += label + status;
  return text;
}

// Describes one piece and gives an empty string for null. The values in the list carry no names,
// so their order alone ties them to the text; changing it means changing the text too.
Y_LStringW Y_PositionsStatus::GetStueckStatusInfoAsString(const Y_StueckStatus* stueck) {
  if (!stueck) return {};
  // Takes the functions that create the status values, not the values, and calls just the chosen
  // one. Both must have the same signature, or the conditional expression has no common type.
  const auto either = [](bool done, auto yes, auto no) { return (done ? yes : no)().GetT(); };
  const Y_LStringW baunummer = stueck->GetBaunummerAsString();  // most have none
  // A Baunummer brings its leading space and its quotes along, so 17 becomes " „17“". An empty one
  // stays empty and leaves neither a pair of quotes nor a stray space in the text.
  return YTextOf(
      L"ERF_ERR_POS_STK_STATE",
      {stueck->GetKid().ToString(), baunummer.IsEmpty() ? baunummer : L" „" + baunummer + L"“",
       stueck->GetVorgKid().ToString(), GetFortschritt(*stueck).GetT(),
       either(stueck->IsGeliefert(), Y_AtLieferStatus::Geliefert, Y_AtLieferStatus::NichtGeliefert),
       either(stueck->IsAbgerechnet(), Y_AtAbrechnungStatus::Abgerechnet, Y_AtAbrechnungStatus::NichtBerechnet),
       either(stueck->IsAnBAUebergeben(), Y_AtBAStatus::AnBaUebergeben, Y_AtBAStatus::NichtAnBaUebergeben),
       GetBetrieb(*stueck).GetT(),
       either(stueck->IsGutgeschrieben(), Y_AtGutschriftsStatus::Gutgeschrieben,
              Y_AtGutschriftsStatus::NichtGutgeschrieben),
       either(stueck->IsAnVertragUebergeben(), Y_AtVertragStatus::AnVertragUebergeben,
              Y_AtVertragStatus::NichtAnVertragUebergeben)});
}
