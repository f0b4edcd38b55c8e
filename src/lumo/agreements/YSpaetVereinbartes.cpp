/*
 * Compares the discounts, surcharges, tax rates and exchange rate of an invoice with those of its
 * order or of earlier invoices, and gives the user a hint where they differ. The comparison of
 * lines rests on two lists from which StreicheGemeinsame strikes the pairs that say the same. What
 * is left of the order's list is new to the invoice, and what is left of the billed list goes
 * through IsAufgegeben, which tells whether the order has dropped it. Links of a chain, final
 * invoices, plain invoices and further pieces each have their own entry point, and only the one
 * for chains returns whether it found something.
 */
#include "lumo/agreements/YSpaetVereinbartes.h"

#include <algorithm>

#include "lumo/agreements/YAndereBerechnung.h"
#include "lumo/agreements/YBerechneteZeilen.h"
#include "lumo/agreements/YGeltungsbereich.h"
#include "lumo/agreements/YRestDerRundung.h"
#include "lumo/agreements/YVereinbartes.h"
#include "lumo/agreements/YVereinbarungenAnderer.h"
#include "lumo/documents/YKettenRechnung.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/status/YNachfolger.h"
#include "lumo/totalstable/YSumTab.h"
#include "platform/core/YErrorHandler.h"

using namespace Y_Vereinbartes;

// Has that one given up a line that came from there? One that it lacks may also have been added here, unless its own
// predecessor has it, too.
static bool IsAufgegeben(const ISumTabEntry& zeile, const IBeleg& dort, const IBeleg& beleg) {
  // If the other document still has the line under its id, that line decides. A 3 % discount set
  // to 0 % there no longer counts and is given up, unless it is a variable one. A line with
  // IsVerrechnet set is not given up, nor is an equal fixed discount that only waits for goods.
  if (!IsVereinbart(zeile)) return false;
  if (const ISumTabEntry* const dortige = dort.GetSummenDaten()->pFindKey(zeile.GetKid()))
    return !dortige->IsVerrechnet() && !IsVereinbart(*dortige) &&
           !(WartetAufWare(*dortige) && IsGleich(*dortige, zeile));
  const auto hatSie = [&](const IBeleg* anderer) {
    return anderer && anderer->SupportsBelegSummen() && anderer->GetSummenDaten()->pFindKey(zeile.GetKid());
  };
  // Without the line there, two things must hold: a predecessor of that document has the id, and
  // no other source of this document has it, since the line may then have come from that source.
  const Y_Kid_Set davor = dort.GetVorgaengerBelegIds();
  return std::ranges::none_of(YGetQuellenWie(beleg, dort, {}), hatSie) &&
         std::ranges::any_of(davor, [&](const Y_ID& kid) { return hatSie(dort.GetVorgang()->GetBeleg(kid)); });
}

bool YCheckSpaetVereinbarte(const Y_KettenRechnung& rechnung, const IBeleg& vorgaenger) {
  const IBeleg *const auftrag = rechnung.GetReferenzBeleg(), *const voriges = rechnung.GetVorgaengerBeleg();
  // Compared before the early return, because the rate matters even if no partial invoice came
  // before. When the predecessor is the order itself, there is no second document to compare.
  const bool hatAnderenKurs = auftrag && voriges && voriges != auftrag && YCheckKurs(rechnung, *voriges, *auftrag);
  if (!auftrag || !vorgaenger.IsTeilRechnung()) return hatAnderenKurs;
  const auto gilt = [&](const ISumTabEntry& zeile) { return GiltIn(rechnung, zeile); };
  const auto entfaellt = [&](const ISumTabEntry* zeile) {
    return gilt(*zeile) && IsAufgegeben(*zeile, *auftrag, rechnung);
  };
  // From here on fehlende holds what the order asks for and no link looked at so far has charged.
  // It can only shrink.
  Zeilen fehlende = GetZeilen(*auftrag, gilt), eigene = GetZeilen(rechnung);
  StreicheGemeinsame(fehlende, eigene, rechnung);  // links that have charged nothing yet leave it the new amount
  bool istEineEntfallen = false;
  const std::vector<IBeleg*> glieder = YGetGliederVor(rechnung, Y_AtVKBelegArt::TeilRechnung());
  for (const IBeleg* glied : glieder) {
    // The direct predecessor is looked at even when nothing is missing any more, because its own
    // lines must still be checked for ones that the order gave up.
    if (fehlende.empty() && glied != &vorgaenger) continue;  // each has a line for every one before it
    Zeilen berechnete = GetZeilen(*glied);
    StreicheGemeinsame(fehlende, berechnete, rechnung);
    // What is left in berechnete may include lines that an earlier link has already struck from
    // fehlende. They raise no hint, as IsAufgegeben is false while the order has them as lines
    // that count.
    istEineEntfallen |= glied == &vorgaenger && std::ranges::any_of(berechnete, entfaellt);
  }
  const bool istNeuGerundet = std::ranges::any_of(
      *auftrag->GetSummenDaten(), [&](const auto* zeile) { return YIsAndersGerundet(*zeile, *auftrag, rechnung); });
  const bool hatAndere = !fehlende.empty() || istEineEntfallen || istNeuGerundet;
  if (hatAndere) YReportAndereZuAbschlaege(vorgaenger, {auftrag});
  const auto besteuertes = std::ranges::find_if(glieder, [](const IBeleg* glied) {  // not one whose goods are free
    return !glied->GetBelegNettoSumme(Y_LumoAnsicht::Mandant()).IsZero();
  });
  // YCheckSaetze has to stay first: behind a true hatAndere the || would skip it, and its hint
  // would be lost. If no link has a net sum, the order takes its place in the comparison.
  return YCheckSaetze(rechnung, {besteuertes == glieder.end() ? auftrag : *besteuertes, auftrag}) || hatAndere ||
         hatAnderenKurs;
}

// Looks from the partial invoice to the final one: GetFehlende leaves the lines agreed on in the
// partial invoice that the final one lacks. Without a document of origin there is no such hint,
// but the rates are compared all the same.
void YCheckSpaetGeaenderte(const Y_KettenRechnung& schlussRechnung, const IBeleg& teilRechnung) {
  const IBeleg* const herkunft = YFindHerkunft(schlussRechnung);
  const auto istEigene = [](const ISumTabEntry* zeile) {  // it has no security, and what is behind VAT stays there
    return !zeile->IsSicherheitsEinbEntry() && !zeile->IsZuAbschlagNachMwstEntry();
  };
  if (herkunft && std::ranges::any_of(GetFehlende(teilRechnung, schlussRechnung, schlussRechnung), istEigene))
    YReportAndereZuAbschlaege(*herkunft, {&teilRechnung});
  YCheckSaetze(schlussRechnung, {&teilRechnung});
}

// Or the same one, if the invoice has the totals of another order
static bool HatZeile(const IBeleg& rechnung, const ISumTabEntry& zeile) {
  // The same id is enough, even if the value differs: a line changed from 2 % to 3 % in the order
  // is still found.
  return std::ranges::any_of(*rechnung.GetSummenDaten(), [&](const ISumTabEntry* hiesige) {
    return hiesige->GetKid() == zeile.GetKid() || SindDasselbe(*hiesige, zeile);
  });
}

// After a refund, that bills its goods anew; null: none does
static const IBeleg* FindGeltende(const IBeleg& rechnung) {
  if (rechnung.GetGutschreibbarePosStkZahl() > 0) return &rechnung;
  const auto neue = YGetNeuGeschriebene(rechnung);
  return neue.empty() ? nullptr : neue.back();
}

// Finds the invoice to compare with, then compares percentages only. Final invoices stand first in
// the list and plain ones with this order's totals after them, and the last that still holds wins,
// so a plain invoice goes before a final one.
static const IBeleg* FindVorigeMitAnderen(const IBeleg& rechnung, const IBeleg& auftrag) {
  using Art = Y_AtVKBelegArt;
  std::vector<IBeleg*> alle = YGetTeile(*rechnung.GetVorgang(), Art::SchlussRechnung(), auftrag.GetKid());
  std::ranges::copy_if(YGetTeile(*rechnung.GetVorgang(), Art::Rechnung(), auftrag.GetKid()), std::back_inserter(alle),
                       [&](const IBeleg* andere) {
                         return andere->GetKid() != rechnung.GetKid() &&
                                andere->GetSummenDaten()->GetHerkunftsBelegId() == X_Id(auftrag.GetKid());
                       });
  const IBeleg* vorige = nullptr;
  for (const IBeleg* const andere : alle)
    if (const IBeleg* const geltende = FindGeltende(*andere)) vorige = geltende;
  if (!vorige) return nullptr;
  // Only percentages that the new invoice has, too, are of interest. If the order went from 2 % to
  // 3 % since, the 3 % finds no equal partner in the earlier invoice, stays in neue and makes that
  // invoice the result.
  Zeilen neue = GetZeilen(auftrag,
                          [&](const ISumTabEntry& zeile) {
                            return !zeile.IsAbsolut() && GiltIn(*vorige, zeile) && HatZeile(rechnung, zeile);
                          }),
         bisherige = GetZeilen(*vorige, [](const ISumTabEntry& zeile) { return !zeile.IsAbsolut(); });
  StreicheGemeinsame(neue, bisherige, rechnung);
  const auto entfaellt = [&](const ISumTabEntry* zeile) { return IsAufgegeben(*zeile, auftrag, rechnung); };
  return !neue.empty() || std::ranges::any_of(bisherige, entfaellt) ? vorige : nullptr;
}

// With the totals of another order, an invoice lacks what this one has agreed on since.
static const IBeleg* FindRechnungEinesAnderenOhne(const IBeleg& rechnung, const IBeleg& auftrag) {
  for (const IBeleg* andere : YGetTeile(*rechnung.GetVorgang(), Y_AtVKBelegArt::Rechnung(), auftrag.GetKid())) {
    if (andere->GetKid() == rechnung.GetKid() ||
        andere->GetSummenDaten()->GetHerkunftsBelegId() == X_Id(auftrag.GetKid()))
      continue;
    const IBeleg* const geltende = FindGeltende(*andere);
    if (!geltende) continue;
    Zeilen neue = GetZeilen(auftrag,
                            [&](const ISumTabEntry& zeile) {
                              return !zeile.IsAbsolut() && GiltIn(*geltende, zeile) && HatZeile(rechnung, zeile);
                            }),
           dortige = GetZeilen(*geltende);
    StreicheGemeinsame(neue, dortige, rechnung);
    // Compared with the id of the original invoice, not of the one that replaced it. Beside
    // invoice 50, a percentage with id 60 is new, while one with id 40 was there before and is
    // passed over.
    const auto istNeu = [&](const auto* zeile) { return andere->GetKid() < zeile->GetKid(); };  // ids grow with time
    if (std::ranges::any_of(neue, istNeu)) return geltende;
  }
  return nullptr;
}

// Gives one hint at most: invoices with the totals of another order are searched only if those
// with this order's totals show no difference. The process is checked first because both searches
// dereference it.
void YCheckProzenteDerVorigen(const IBeleg& rechnung, const IBeleg& auftrag) {
  if (!rechnung.GetVorgang() || !rechnung.IsRechnung() || !(auftrag.IsAuftrag() || auftrag.IsHauptAuftrag())) return;
  const IBeleg* vorige = FindVorigeMitAnderen(rechnung, auftrag);
  if (!vorige) vorige = FindRechnungEinesAnderenOhne(rechnung, auftrag);
  if (vorige)
    YGetActiveErrorHandler().HandleHint(L"ERF_HINT_PROZENTE_DER_VORIGEN",
                                        {vorige->GetBelegNummer(), auftrag.GetBelegNummer()});
}

void YCheckNeuVereinbarte(const IBeleg& beleg, const IBeleg& vorgaenger, const IBeleg* erstattete) {
  // A later link of a chain is compared with the ones before it.
  if (beleg.IsAbschlagsZahlung() || !YGetGliederVor(beleg, Y_AtVKBelegArt::TeilRechnung()).empty() ||
      beleg.IsGutschrift() || beleg.IsTransferBeleg() || !beleg.SupportsBelegSummen())
    return;
  Zeilen fehlende = GetZeilen(vorgaenger, [&](const ISumTabEntry& zeile) { return GiltIn(beleg, zeile); }),
         eigene = GetZeilen(beleg);
  StreicheGemeinsame(fehlende, eigene, beleg);
  // A fixed amount older than the refunded invoice is passed over if it rounds the predecessor or
  // if this document has no line with its id.
  const auto hatteAnderer = [&](const ISumTabEntry& zeile) {
    return erstattete && zeile.GetKid() < erstattete->GetKid() &&
           (YIsRundung(zeile, vorgaenger) || !beleg.GetSummenDaten()->pFindKey(zeile.GetKid()));
  };
  // Only fixed amounts are dropped here. A percentage that is missing always leads to the hint.
  std::erase_if(fehlende, [&](const ISumTabEntry* zeile) {
    return zeile->IsAbsolut() &&
           (YSindNurCents(zeile->GetZuschlagBetrag(Y_LumoAnsicht::Mandant()), *vorgaenger.GetSummenDaten()) ||
            hatteAnderer(*zeile) ||
            (beleg.IsVertrag() && YIsRundung(*zeile, vorgaenger)) ||  // the invoices beside it have that
            (beleg.IsRechnung() && YFolgtEineRechnung(vorgaenger)));  // or the next one
  });
  const auto entfaellt = [&](const ISumTabEntry* zeile) { return IsAufgegeben(*zeile, vorgaenger, beleg); };
  YCheckKurs(beleg, beleg, vorgaenger);
  // Both hints are collected and handed over in one call, so the user gets them together.
  Y_Error hinweis;
  if (!fehlende.empty() || std::ranges::any_of(eigene, entfaellt))
    hinweis.AddTailErrKey(L"ERF_HINT_ANDERE_ZUABSCHLAEGE", {beleg.GetBelegNummer(), vorgaenger.GetBelegNummer()});
  if (!YHatGleicheMwst(beleg, vorgaenger))
    hinweis.AddTailErrKey(L"ERF_HINT_ANDERE_MWST", {beleg.GetBelegNummer(), vorgaenger.GetBelegNummer()});
  YGetActiveErrorHandler().HandleHints(hinweis);
}
