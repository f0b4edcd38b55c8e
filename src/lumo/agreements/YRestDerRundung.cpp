#include "lumo/agreements/YRestDerRundung.h"

#include <algorithm>

#include "lumo/agreements/YBerechneteZeilen.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/status/YNachfolger.h"
#include "lumo/totalstable/YBruttoSummenEntry.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YZuAbschlagEntry.h"
#include "platform/trade/YWaehrung.h"

using namespace Y_BerechneteZeilen;

namespace {
constexpr Y_LumoAnsicht s_mandant = Y_LumoAnsicht::Mandant();

// A document for two orders has that of each, and so has what is made from it.
bool IsRundungVon(const ISumTabEntry& zeile, const IBeleg& beleg, Y_Kid_Set& besuchte) {
  if (!YIsFestbetrag(zeile) || !besuchte.Add(beleg.GetKid())) return false;
  const Y_BruttoSummenEntry* const brutto =
      beleg.SupportsBelegSummen() ? beleg.GetSummenDaten()->FindBruttoSummenEntry() : nullptr;
  const ISumTabEntry* const eigene = brutto ? brutto->GetRefZuAbschlagEntry() : nullptr;
  if (eigene && eigene->GetKid() == zeile.GetKid()) return true;  // of which this one may have a part
  return std::ranges::any_of(YGetQuellen(beleg), [&](const Y_ID& kid) {
    const IBeleg* const davor = beleg.GetVorgang()->GetBeleg(kid);
    return davor && IsRundungVon(zeile, *davor, besuchte);
  });
}

// What the others leave of the line as it stands in the whole
Y_Currency GetRest(const ISumTabEntry& zeile, const IBeleg& ganzer, const Belege& andere) {
  const ISumTabEntry* const dort = ganzer.GetSummenDaten()->pFindKey(zeile.GetKid());
  Y_Currency rest = (dort ? dort : &zeile)->GetZuschlagBetrag(s_mandant);
  for (const IBeleg* anderer : andere)
    rest -= anderer->GetSummenDaten()->pFindKey(zeile.GetKid())->GetZuschlagBetrag(s_mandant);
  return rest;
}

// An order may have been negotiated again since. That is between it and its customer: the next one from the quote does
// not pay for it, nor gets more off than the quote says. Nor do they share that line for cents: an invoice for both
// would have only one part of it.
bool LeaveRest(ISumTabEntry& rundung, const IBeleg& ganzer, const Belege& andere, const IBeleg& beleg) {
  const Y_Currency ganze = GetRest(rundung, ganzer, {}), keine;
  if (andere.empty() && rundung.GetZuschlagBetrag(s_mandant) == ganze) return true;
  Y_Currency rest = GetRest(rundung, ganzer, andere);
  const bool wirdBestellt = beleg.IsAngebot() || beleg.IsHauptAuftrag() || beleg.IsAuftrag();
  if (wirdBestellt) rest = std::clamp(rest, std::min(ganze, keine), std::max(ganze, keine));
  const bool gibtEinen = wirdBestellt ? !YSindNurCents(rest, *rundung.GetSumTab()) : !rest.IsZero();
  return gibtEinen && rundung.SetZuschlagBetragTo(s_mandant, rest);
}
}  // namespace

bool YIsRundung(const ISumTabEntry& zeile, const IBeleg& beleg) {
  Y_Kid_Set besuchte;
  return IsRundungVon(zeile, beleg, besuchte);
}

bool YIsAndersGerundet(const ISumTabEntry& rundung, const IBeleg& ganzer, const IBeleg& beleg) {
  if (!YIsRundung(rundung, ganzer)) return false;
  Belege berechnende = GetBerechnende(rundung, GetTeile(ganzer, beleg), beleg);
  if (beleg.GetSummenDaten()->pFindKey(rundung.GetKid())) berechnende.push_back(&beleg);
  return !GetRest(rundung, ganzer, berechnende).IsZero();
}

bool YLeaveRestDerRundung(ISumTabEntry& rundung, const IBeleg& ganzer, const IBeleg& beleg, Y_Error& hinweis) {
  const Belege teile = GetTeile(ganzer, beleg);
  const Belege andere = GetBerechnende(rundung, teile, beleg);
  if (!LeaveRest(rundung, ganzer, andere, beleg)) return false;
  // It is charged once, and a contract in each period: then the invoices beside that have it, if they have anything to
  // bill.
  const bool bleibt = YIsBerechnetIn(beleg, rundung.GetKid());  // it had all of an order that has grown since
  if (beleg.IsVertrag() && !bleibt && !YIsGanzUnterVertrag(ganzer)) {
    // Where invoices have billed all the rest, none will charge what was agreed on since.
    if (!YFolgtEineRechnung(ganzer) && !std::ranges::all_of(teile, &IBeleg::IsVertrag))
      hinweis.AddTailErrKey(L"ERF_HINT_ANDERE_ZUABSCHLAEGE", {beleg.GetBelegNummer(), ganzer.GetBelegNummer()});
    return false;
  }
  // Either the sum was agreed on anew, or somebody has given more off in the other invoice: then it would come back.
  if (!andere.empty() && beleg.GetBelegArt().IsValidRechnung())
    hinweis.AddTailErrKey(L"ERF_HINT_RUNDUNG_GEAENDERT", {ganzer.GetBelegNummer(), andere.back()->GetBelegNummer()});
  return true;
}

// What was called off later has the rest only: all of them together give no more off than was agreed.
Belege YGetDoppeltRundende(const ISumTabEntry& rundung, const IBeleg& ganzer, const IBeleg& beleg) {
  const IBeleg* const darueber = FindDarueber(ganzer, beleg);
  if (!darueber) return {};
  const Belege andere = GetBerechnende(rundung, GetTeile(*darueber, ganzer), ganzer);
  const Y_Currency eigener = rundung.GetZuschlagBetrag(s_mandant), keiner, rest = GetRest(rundung, *darueber, andere);
  const bool istMehr = eigener < keiner ? eigener < rest : eigener > rest;
  return istMehr ? GetBerechnende(rundung, GetDaneben(ganzer, beleg), beleg) : Belege();
}

bool YSindNurCents(const Y_Currency& betrag, const Y_SumTab& summen) {
  return betrag.Abs() < summen.GetWaehrung(s_mandant)->GetKleinstenBetrag() * 100;
}
