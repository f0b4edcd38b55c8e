#include "lumo/agreements/YGeaenderteZuAbschlaege.h"

#include <algorithm>
#include <map>

#include "lumo/agreements/YBerechneteZeilen.h"
#include "lumo/agreements/YGeaenderteSumme.h"
#include "lumo/agreements/YRestDerRundung.h"
#include "lumo/agreements/YVereinbartes.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/status/YNachfolger.h"
#include "lumo/totals/YTeilung.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YZuAbschlagVorMwstEntry.h"
#include "platform/core/YContains.h"
#include "platform/core/YErrorHandler.h"

using namespace Y_BerechneteZeilen;

namespace {
// Two equal percentages of an order are two there, too, also where they are those of another one.
const ISumTabEntry* FindDasselbe(const ISumTabEntry& zeile, const IBeleg& rechnung) {
  const Y_SumTab& summen = *rechnung.GetSummenDaten();
  auto fehlende =
      summen.pFindKey(zeile.GetKid()) ? 0 : std::ranges::count_if(*zeile.GetSumTab(), [&](const ISumTabEntry* andere) {
        return andere->GetKid() < zeile.GetKid() && andere->IsAktiv() == zeile.IsAktiv() &&
               Y_Vereinbartes::IsGleich(*andere, zeile) && !summen.pFindKey(andere->GetKid());
      });
  const auto dort = std::ranges::find_if(summen, [&](const ISumTabEntry* dortige) {
    return Y_Vereinbartes::SindDasselbe(*dortige, zeile) && fehlende-- == 0;
  });
  return dort == summen.end() ? nullptr : *dort;
}

// A line of the order as an invoice has it: itself, or the same percentage of another order, which holds there for all
// that have agreed on it.
const ISumTabEntry* FindDort(const ISumTabEntry& zeile, const IBeleg& rechnung) {
  const ISumTabEntry* const eigene = rechnung.GetSummenDaten()->pFindKey(zeile.GetKid());
  return eigene || zeile.IsAbsolut() ? eigene : FindDasselbe(zeile, rechnung);
}

// Each order pays its own freight, and has its own round sum: what the invoice has from another one is not this one at
// the same price.
bool IsFestbetragEinesAnderen(const ISumTabEntry& dortige, const IBeleg& rechnung, const IBeleg& auftrag) {
  const auto hat = [&](const IBeleg* beleg) { return beleg->GetSummenDaten()->pFindKey(dortige.GetKid()) != nullptr; };
  return dortige.IsAbsolut() && !hat(&auftrag) &&
         std::ranges::any_of(Y_Teilung::GetGanze(rechnung), [&](const IBeleg* anderer) {
           return (anderer->IsAuftrag() || anderer->IsHauptAuftrag()) && anderer != &auftrag &&
                  !Y_Vereinbartes::GehenWeiter(*anderer, auftrag) && hat(anderer);
         });
}

bool KostetEtwas(const ISumTabEntry& zeile) {  // else its document is empty, or somebody has typed 0 there
  return zeile.IsVerrechnet() || !zeile.GetZuschlagBetrag(Y_LumoAnsicht::Mandant()).IsZero();
}

bool WartetAufWare(const ISumTabEntry& zeile, const IBeleg& rechnung) {
  if (!zeile.IsAktiv()) return false;
  return zeile.IsAbsolut()
             ? KostetEtwas(zeile) && !YIsBerechnetIn(rechnung, zeile.GetKid())
             : zeile.GetZuschlagPrz() != Y_Prozent() && zeile.GetAusgangsBetrag(Y_LumoAnsicht::Mandant()).IsZero();
}

bool HatVergebenes(const IBeleg& auftrag) {  // billed, say
  return auftrag.GetUebergebbarePosStkZahl() + auftrag.GetVerworfenePosStkZahl() < auftrag.GetPosStkZahl();
}

// Its invoices come to the sum that it was made round to. Where they tax the line at other rates, it differs there.
bool IstSoRundBerechnet(const ISumTabEntry& zeile, const IBeleg& beleg, const Belege& rechnungen) {
  const auto letzte = std::ranges::find_if(rechnungen.rbegin(), rechnungen.rend(), [&](const IBeleg* rechnung) {
    return rechnung->GetSummenDaten()->pFindKey(zeile.GetKid());
  });
  if (letzte == rechnungen.rend() || !YIsRundung(zeile, beleg)) return false;
  const bool istDesHauptAuftrags =
      beleg.HasHauptAuftragRef() && X_Id((*letzte)->GetReferenzBelegId()) == beleg.GetRefHauptAuftragId();
  return !YIsAndersGerundet(zeile, beleg, **letzte) ||
         (!istDesHauptAuftrags && Y_Teilung(**letzte).Bilanziere().fehlt == Y_JeAnsicht<Y_Currency>());
}

// As it was before somebody typed another percentage: another order may have agreed on the same.
std::unique_ptr<ISumTabEntry> CreateVorherige(const ISumTabEntry& zeile, const X_Double& wert) {
  auto vorherige = zeile.CreateCopy(zeile.GetSumTab());
  if (!zeile.IsAbsolut() && !wert.IsNull()) vorherige->SetZuschlagProzentTo(wert.GetValue());
  return vorherige;
}

// An invoice with the totals of another order has the same percentage from there: the next one will not tell that this
// has changed here.
bool HatJemandDieEinesAnderen(const ISumTabEntry& prozent, const Belege& rechnungen) {
  return !prozent.IsAbsolut() && KostetEtwas(prozent) && std::ranges::any_of(rechnungen, [&](const IBeleg* rechnung) {
    return !rechnung->GetSummenDaten()->pFindKey(prozent.GetKid()) && FindDasselbe(prozent, *rechnung);
  });
}

// What was agreed on after the first invoice, maybe on another day: the next one would have had it, but the rest has
// been cancelled. Its chain tells of it.
void AddSpaetVereinbarte(const IBeleg& beleg, std::map<Y_ID, X_Double>& geaenderte) {
  const Belege rechnungen = GetRechnungenMitWare(beleg);
  if (rechnungen.empty() || rechnungen.back()->GetReferenzBelegId() == X_Id(beleg.GetKid())) return;
  const Y_ID erste = std::ranges::min(rechnungen, {}, &IBeleg::GetKid)->GetKid();
  for (const ISumTabEntry* zeile : *beleg.GetSummenDaten())
    if (erste < zeile->GetKid()) geaenderte.try_emplace(zeile->GetKid());  // ids grow with time
}

// Which invoice has charged what its order has given up, or waits to do so?
bool ReportBerechnende(const ISumTabEntry& zeile, const IBeleg& beleg) {
  std::vector<Y_ID> ganze = {beleg.GetKid()};
  if (YIsUeberHauptAuftragBerechnet(beleg) && HatVergebenes(beleg))
    ganze.push_back(beleg.GetRefHauptAuftragId().ToKid());
  const Belege rechnungen = GetRechnungen(*beleg.GetVorgang(), ganze);
  const auto berechnet = [&](const IBeleg* rechnung) {
    const ISumTabEntry* const dortige = FindDort(zeile, *rechnung);
    if (!dortige || !KostetEtwas(*dortige)) return false;
    const bool giltFuerRest = !dortige->IsAbsolut() && rechnung->GetGutschreibbarePosStkZahl() > 0;
    return giltFuerRest || YContains(GetBerechnende(*dortige, rechnungen, beleg), rechnung);
  };
  const auto wartet = [&](const IBeleg* rechnung) {  // it charges that with its goods, and the next link of its chain
    const ISumTabEntry* const dortige = FindDort(zeile, *rechnung);
    return dortige && WartetAufWare(*dortige, *rechnung);
  };
  const auto report = [&](const Y_LStringW& hinweis, const auto& trifftZu) {
    const auto letzte = std::ranges::find_if(rechnungen.rbegin(), rechnungen.rend(), trifftZu);
    if (letzte == rechnungen.rend()) return false;
    YReportBerechnetes(beleg, hinweis,
                       {Y_LumoHelper::GetSumTabEntryIdentification(&zeile), (*letzte)->GetBelegNummer()});
    return true;
  };
  return report(L"ERF_HINT_BERECHNETES_ENTFERNT", berechnet) || report(L"ERF_HINT_ENTFERNTES_GILT_DORT", wartet);
}

struct Aenderung {  // of the totals
  const ISumTabEntry* Zeile;
  X_Double Vorher;  // null: it is new
};

std::vector<Aenderung> TakeAenderungen(const IBeleg& beleg, bool folgtEine) {
  Y_SumTab& summen = *beleg.GetSummenDaten();
  std::map<Y_ID, X_Double> werte = summen.TakeGeaenderte();
  if (summen.NoteFolgtEineRechnung(folgtEine) && !folgtEine) AddSpaetVereinbarte(beleg, werte);
  const auto istGeaendert = [&](const ISumTabEntry& zeile) {
    return werte.contains(zeile.GetKid()) && YIsZuAbschlag(zeile);
  };
  Y_Vereinbartes::Zeilen zeilen = Y_Vereinbartes::GetZeilen(beleg, istGeaendert);
  if (zeilen.empty() && !folgtEine)  // the goods may be discounted in another way, for which there is no line
    std::ranges::copy_if(summen, std::back_inserter(zeilen),
                         [&](const ISumTabEntry* zeile) { return zeile->IsInAktiv() && istGeaendert(*zeile); });
  std::vector<Aenderung> aenderungen;
  for (const ISumTabEntry* zeile : zeilen) aenderungen.push_back({zeile, werte.at(zeile->GetKid())});
  return aenderungen;
}

// The next one of its chain says so, but not to whom its main order has billed everything.
bool SagtEsDieNaechste(const IBeleg& beleg, const Belege& rechnungen, bool folgtEine) {
  return rechnungen.back()->IsTeilRechnung() && (folgtEine || !YIsUeberHauptAuftragBerechnet(beleg));
}

// Who bills a refund anew hears what is missing then, but for another round sum.
bool SagtEsDieNeuGeschriebene(const ISumTabEntry& zeile, const IBeleg& beleg, const Belege& rechnungen) {
  return !YIsRundung(zeile, beleg) &&
         std::ranges::all_of(rechnungen, [](const IBeleg* rechnung) { return YIsZurueckgenommen(*rechnung); });
}

bool IstSoBerechnet(const ISumTabEntry& zeile, const IBeleg& beleg, const Belege& rechnungen) {
  const auto hatSie = [&](const IBeleg* rechnung) {  // it may have been discounted in the other way
    const ISumTabEntry* const dortige = FindDasselbe(zeile, *rechnung);
    return dortige && dortige->IsAktiv() == zeile.IsAktiv() && !IsFestbetragEinesAnderen(*dortige, *rechnung, beleg);
  };
  return IstSoRundBerechnet(zeile, beleg, rechnungen) || std::ranges::any_of(rechnungen, hatSie);
}

// The next invoice has what is new, but charges all of another freight again: the difference is for the user.
bool KommtNoch(const ISumTabEntry& zeile, const ISumTabEntry& vorherige, const IBeleg& beleg,
               const Belege& rechnungen) {
  return (YIsRundung(zeile, beleg) || (Y_Vereinbartes::IsVereinbart(zeile) && !YIsFestbetrag(zeile))) &&
         !HatJemandDieEinesAnderen(vorherige, rechnungen);
}

void ReportAenderung(const Aenderung& aenderung, const IBeleg& beleg, const Belege& rechnungen, bool folgtEine) {
  const ISumTabEntry& zeile = *aenderung.Zeile;
  const auto vorherige = CreateVorherige(zeile, aenderung.Vorher);
  Y_SumTab& summen = *beleg.GetSummenDaten();
  if (folgtEine && KommtNoch(zeile, *vorherige, beleg, rechnungen)) return summen.AskAgain(zeile.GetKid());
  if (!zeile.IsVerrechnet() && ReportBerechnende(*vorherige, beleg)) return;
  if (!Y_Vereinbartes::IsVereinbart(zeile)) return;  // 0.00 is as good as deleted
  if (folgtEine) summen.AskAgain(zeile.GetKid());    // unless the rest is cancelled
  else
    YReportBerechnetes(beleg, L"ERF_HINT_OHNE_WEITERE_RECHNUNG",
                       {Y_LumoHelper::GetSumTabEntryIdentification(&zeile), beleg.GetBelegNummer()});
}
}  // namespace

bool YCheckBerechnetesEntfernt(const ISumTabEntry& zeile, const IBeleg& beleg) {
  return YIsZuAbschlag(zeile) && !zeile.IsVerrechnet() && (beleg.IsAuftrag() || beleg.IsHauptAuftrag()) &&
         YIsBerechnetIn(beleg, zeile.GetKid()) && ReportBerechnende(zeile, beleg);
}

void YCheckGeaenderteZuAbschlaege(const IBeleg& beleg) {
  const bool folgtEine = YFolgtEineRechnung(beleg);
  const std::vector<Aenderung> aenderungen = TakeAenderungen(beleg, folgtEine);
  if (aenderungen.empty()) return;  // without reading any other document
  const Belege rechnungen = GetRechnungenMitWare(beleg);
  if (rechnungen.empty() || SagtEsDieNaechste(beleg, rechnungen, folgtEine)) return;
  for (const Aenderung& aenderung : aenderungen)
    if (!SagtEsDieNeuGeschriebene(*aenderung.Zeile, beleg, rechnungen) &&
        !IstSoBerechnet(*aenderung.Zeile, beleg, rechnungen))
      ReportAenderung(aenderung, beleg, rechnungen, folgtEine);
}

void YCheckFestbetraegeGeloescht(const IBeleg& leerer) {
  if (!leerer.IsVertrag() && !leerer.IsRechnung()) return;  // a chain goes on with another one
  const IBeleg* const auftrag = YFindHerkunft(leerer);
  if (!auftrag || !(auftrag->IsAuftrag() || auftrag->IsHauptAuftrag()) || leerer.GetPosStkZahl() > 0 ||
      YFolgtEineRechnung(*auftrag))
    return;
  for (const ISumTabEntry* zeile : *auftrag->GetSummenDaten())
    if (YIsFestbetrag(*zeile) && KostetEtwas(*zeile) && YIsBerechnetIn(leerer, zeile->GetKid()) &&
        !YIsAnderswoBerechnet(*zeile, *auftrag, leerer))
      YGetActiveErrorHandler().HandleHint(
          L"ERF_HINT_OHNE_WEITERE_RECHNUNG",
          {Y_LumoHelper::GetSumTabEntryIdentification(zeile), auftrag->GetBelegNummer()});
}
