/*
 * Tells the user when positions of one document come from several others that have agreed on
 * different discounts and surcharges. One check runs against the document that the totals come
 * from, the other after all positions of that document have gone back. Both get the other sources
 * from YGetQuellenWie, narrow them down to those that differ and pass them to
 * YReportAndereZuAbschlaege.
 */
#include "lumo/agreements/YVereinbarungenAnderer.h"

#include <algorithm>
#include <functional>

#include "lumo/agreements/YBerechneteZeilen.h"
#include "lumo/agreements/YGeltungsbereich.h"
#include "lumo/agreements/YRestDerRundung.h"
#include "lumo/agreements/YVereinbartes.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/settlement/YKundenRabattAngleich.h"
#include "lumo/status/YNachfolger.h"
#include "lumo/totalstable/YSumTab.h"
#include "platform/core/YErrorHandler.h"

using namespace Y_Vereinbartes;

// Two orders share the line that rounds their quote if its sum was changed in between. Here it comes only once.
static bool HatGeteilteRundung(const IBeleg& anderer, const IBeleg& vorgaenger, const IBeleg& beleg) {
  if (anderer.GetKid() == vorgaenger.GetKid() || vorgaenger.IsHauptAuftrag()) return false;
  // GetFehlende does not match fixed amounts unless a main order hands them on, so a rounding line
  // that both orders have under one id is still in its list. It no longer matters once it is
  // charged elsewhere.
  return std::ranges::any_of(GetFehlende(anderer, vorgaenger, beleg), [&](const ISumTabEntry* zeile) {
    const ISumTabEntry* const dort = vorgaenger.GetSummenDaten()->pFindKey(zeile->GetKid());
    return dort && YIsRundung(*zeile, anderer) && !YIsAnderswoBerechnet(*dort, vorgaenger, beleg);
  });
}

void YCheckAndereZuAbschlaege(const Y_SumTab& summen, const IBeleg& beleg, const IBeleg& vorgaenger,
                              const Y_Kid_Set& bekannte) {
  // A chain of invoices has the terms of its order, also from the link before it.
  const IBeleg* const summenAus = YIsInEinerKette(beleg) ? beleg.GetReferenzBeleg() : &vorgaenger;
  if (!summenAus) return;
  std::vector<const IBeleg*> andere = YGetQuellenWie(beleg, *summenAus, bekannte);
  std::erase_if(andere, [&](const IBeleg* anderer) {
    return YHatGleicheZuAbschlaege(summen, *anderer, *summenAus, beleg) &&
           !HatGeteilteRundung(*anderer, *summenAus, beleg);
  });
  YReportAndereZuAbschlaege(*summenAus, andere);
}

// A percentage has to hold for each of the others, and a fixed amount is that of one of them.
void YCheckZuAbschlaegeOhneHerkunft(const IBeleg& beleg, const IBeleg& herkunft) {
  const auto wirkt = [](const ISumTabEntry& zeile) {
    return IsVereinbart(zeile) && !zeile.GetZuschlagBetrag(Y_LumoAnsicht::Mandant()).IsZero();
  };
  const auto bleibtVonDort = [&](const ISumTabEntry* zeile) {
    return herkunft.GetSummenDaten()->pFindKey(zeile->GetKid()) != nullptr;
  };
  // Split because they are compared differently: rest is a fresh copy of the percentages for each
  // document, while feste is used up across the loop. With fixed amounts of 20 and 30, one
  // document may account for the 20 and the next for the 30.
  Zeilen prozente = GetZeilen(beleg, wirkt), feste = prozente;
  std::erase_if(prozente, std::mem_fn(&ISumTabEntry::IsAbsolut));
  std::erase_if(feste, std::not_fn(std::mem_fn(&ISumTabEntry::IsAbsolut)));
  std::vector<const IBeleg*> alle = YGetQuellenWie(beleg, herkunft, {}), andere;
  for (const IBeleg* anderer : alle) {
    Zeilen fehlende = GetZeilen(*anderer, wirkt), rest = prozente;
    StreicheGemeinsame(fehlende, feste, beleg);
    StreicheGemeinsame(fehlende, rest, beleg);
    // With the customer's discount already in its prices, that document need not have the line.
    if (YHatKundenRabattImPreis(*anderer)) std::erase_if(rest, std::mem_fn(&ISumTabEntry::IsKundenRabattEntry));
    // A percentage left over counts only if the document of origin has it, so one that was added
    // here raises no hint.
    if (!fehlende.empty() || std::ranges::any_of(rest, bleibtVonDort)) andere.push_back(anderer);
  }
  // A fixed amount from there that none of the others accounts for concerns them all, so all are
  // named.
  YReportAndereZuAbschlaege(herkunft, std::ranges::any_of(feste, bleibtVonDort) ? alle : andere);
}

// Adds one entry per document and hands them over in a single call. The pointers must not be null.
void YReportAndereZuAbschlaege(const IBeleg& vorgaenger, const std::vector<const IBeleg*>& andere) {
  Y_Error hinweis;
  for (const IBeleg* anderer : andere)
    hinweis.AddTailErrKey(L"ERF_HINT_ANDERE_ZUABSCHLAEGE", {vorgaenger.GetBelegNummer(), anderer->GetBelegNummer()});
  YGetActiveErrorHandler().HandleHints(hinweis);
}
