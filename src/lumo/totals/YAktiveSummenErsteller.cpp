/*
 * Works out net, VAT and gross for the part of a document that can still be taken over. DoWork
 * gets the open net sums from the positions, then walks the totals table. The visit methods add
 * the shares of their lines to the running total m_laufend, and the net and gross lines record
 * what it has reached by then. Shares are also booked into m_summen, from which the VAT lines take
 * their basis.
 */
#include "lumo/totals/YAktiveSummenErsteller.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/totals/YPosTabSummenErsteller.h"
#include "lumo/totalstable/YSumTabZeilenArten.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/core/YErrorHandler.h"
#include "platform/screen/YResource.h"

namespace {
constexpr Y_LumoAnsicht s_ansicht = Y_LumoAnsicht::Mandant();

bool PassOver(const Y_LStringW& hintKey) {
  YGetActiveErrorHandler().HandleHint(hintKey);
  return true;
}
}  // namespace

bool Y_AktiveSummenErsteller::DoWork(IBeleg* beleg) {
  if (!beleg) return false;
  SetSumTab(*beleg->GetSummenDaten());
  Y_PosTabSummenErsteller positionen(Y_PosTabSummenErsteller::MitUebernehmbaren);
  if (!positionen.DoWork(beleg)) return YFail(GetError(), positionen.GetError());
  // Both lists start alike. Book changes m_summen line by line, while m_positionen keeps the sums
  // before any surcharge or discount.
  m_summen = m_positionen = positionen.GetUebernehmbareNettoSummen(s_ansicht);
  m_laufend = m_summen.GetNettoSumme();
  m_rabattFaehig = m_summen.GetRabattFaehigeNettoSumme();
  const Y_Currency alle = positionen.GetPositionsNettoSumme(s_ansicht);
  // With 300 open out of 1200 the share is 0.25, and a fixed discount of 100 then counts as 25. A
  // sum of zero gives the share 0 instead of a division by zero.
  m_offenerAnteil = alle.IsZero() ? 0 : m_laufend.ToDouble() / alle.ToDouble();
  BeginProtokoll();
  const bool ok = VisitSumTab(beleg->GetSummenDaten());
  if (m_logger) m_logger.LogNettoSummen(YTextOf(L"ZW_ERGEBNIS_ZUABSCHLAGSEINTRAEGE"), m_summen);
  CloseProtokoll(L"Protokoll_der_Aktivesummenermittlung_");
  return ok;
}

// A variable line keeps the value that it has for the whole document.
Y_Currency Y_AktiveSummenErsteller::ComputeAnteil(const Y_ZuAbschlagVorMwstEntry& zeile, Y_Currency basis) const {
  if (!zeile.IsAbsolut()) return zeile.ComputeZuschlagAuf(s_ansicht, basis);
  return Runde(s_ansicht, zeile.GetZuschlagBetrag(s_ansicht).ToDouble() * m_offenerAnteil);
}

bool Y_AktiveSummenErsteller::VisitKundenRabattEntry(Y_KundenRabattEntry* zeile) {
  if (!zeile) return false;
  if (zeile->IsInAktiv() || zeile->IsVerrechnet()) return true;
  const Y_Currency anteil = Book(s_ansicht, m_summen, ComputeAnteil(*zeile, m_rabattFaehig), *zeile, m_positionen);
  m_laufend += anteil;
  // A later customer discount thus works on a reduced basis: after -100 on 1000, the next
  // percentage is taken of 900.
  m_rabattFaehig += anteil;
  return true;
}

bool Y_AktiveSummenErsteller::VisitWarenGruppenRabattEntry(Y_WarenGruppenRabattEntry* zeile) {
  if (!zeile) return false;
  if (!zeile->IsWirksam()) return true;
  if (zeile->IsAbsolut() || !zeile->GiltFuerAlleMwstKeys()) return YForbiddenCall();
  const Y_Currency anteil =
      ComputeAnteil(*zeile, m_summen.GetRabattTraegerFaehigeNettoSumme(zeile->GetBezWarenGruppen()));
  m_laufend += Book(s_ansicht, m_summen, anteil, *zeile, m_positionen);
  return true;
}

bool Y_AktiveSummenErsteller::AddZuAbschlag(Y_ZuAbschlagVorMwstEntry& zeile) {
  // A line that refers to the position sum ignores the lines before it; others build on the
  // running total.
  const Y_Currency anteil = ComputeAnteil(zeile, zeile.HasPosSummenBezug() ? m_positionen.GetNettoSumme() : m_laufend);
  m_laufend += Book(s_ansicht, m_summen, anteil, zeile, m_positionen);
  return true;
}

bool Y_AktiveSummenErsteller::VisitNettoSummenEntry(Y_NettoSummenEntry*) {
  m_netto = m_laufend;
  return true;
}

bool Y_AktiveSummenErsteller::VisitMwstSummenEntry(Y_MwstSummenEntry* zeile) {
  if (!zeile) return false;
  if (zeile->IsInAktiv()) return true;
  const Y_Currency basis = m_summen.GetMwstFaehigeNettoSumme(zeile->GetIdMwstKey(), zeile->IsUsedForDoppel());
  // If all 1000 of a line's basis are still open, its stored VAT is taken as it is; if only 400
  // are, a rate of 19 percent gives 76 anew.
  const bool ganz = basis == zeile->GetAusgangsBetrag(s_ansicht);  // then an adjustment counts too
  const Y_Currency mwst = ganz ? zeile->GetZuschlagBetrag(s_ansicht) : zeile->ComputeZuschlagAuf(s_ansicht, basis);
  m_laufend += mwst;
  m_mwst += mwst;
  return true;
}

bool Y_AktiveSummenErsteller::VisitBruttoSummenEntry(Y_BruttoSummenEntry*) {
  m_brutto = m_laufend;
  return true;
}

bool Y_AktiveSummenErsteller::VisitAbschlagZahlungsEntry(Y_AbschlagZahlungsEntry*) {
  return PassOver(L"ERR_ABSCHLAGSRECHNUNGSEINTRAEGE_AKTIVESUMME");
}
bool Y_AktiveSummenErsteller::VisitTeilRechnungsEntry(Y_TeilRechnungsEntry*) {
  return PassOver(L"ERR_TEILRECHNUNGSEINTRAEGE_AKTIVESUMME");
}
bool Y_AktiveSummenErsteller::VisitGewaehrleistungsEinbEntry(Y_GewaehrleistungsEinbEntry*) {
  return true;  // it is paid, too, only later
}
