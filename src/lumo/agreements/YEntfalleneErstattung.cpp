/*
 * Raises hints when a refund is deleted or taken back although its goods were billed anew, and
 * when such a new invoice goes and leaves goods unbilled. Both directions start from the first
 * invoice and weigh its pieces against those that it and the invoices written anew still charge.
 * Fixed amounts are compared by the key of their line, and agreed lines against the documents that
 * the first invoice came from. The checks for a new invoice run only if
 * YGetNeuBerechneteGutschriften finds credit notes for it.
 */
#include "lumo/agreements/YEntfalleneErstattung.h"

#include <algorithm>
#include <map>

#include "lumo/agreements/YBerechneteZeilen.h"
#include "lumo/agreements/YGeaendertePositionen.h"
#include "lumo/agreements/YRestDerRundung.h"
#include "lumo/agreements/YSpaetVereinbartes.h"
#include "lumo/agreements/YVereinbartes.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/status/YNachfolger.h"
#include "lumo/status/YPositionsStatus.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YZuAbschlagVorMwstEntry.h"
#include "platform/core/YErrorHandler.h"

namespace {
// What was refunded is billed anew in copies. All these invoices together may charge more of an article than the first
// one has, without a credit note that goes.
void CheckNeuBerechnete(const IBeleg& rechnung, const IBeleg* gutschrift, Y_Error& hinweis) {
  const IBeleg& erste = YGetErsteRechnung(rechnung);
  // Each article starts at minus the pieces of the first invoice, so a count above zero means that
  // some are charged twice. With 10 pieces there, 6 still charged and 4 in the credit note, it
  // comes to -10 + 6 + 4 = 0. A copy of those 4 in another invoice lifts it to 4 and gives the
  // hint.
  std::map<std::pair<Y_LStringW, Y_LStringW>, int> ueberzaehlige;
  for (const IPositionEntry* position : *erste.GetPositionsDaten())
    if (position->SupportsPosUebernahme())
      ueberzaehlige[{position->GetArtikelNr(), position->GetKurzBez()}] -= position->GetPosState()->GetStueckZahl();
  const auto add = [&](const IBeleg& beleg) {
    bool zuviel = false;
    for (const IPositionEntry* position : *beleg.GetPositionsDaten()) {
      const auto artikel = ueberzaehlige.find({position->GetArtikelNr(), position->GetKurzBez()});
      // A credit note has them from its invoice, and one that is written anew as copies.
      const bool zaehlt = &beleg == &erste || position->IsAusVorgBelegUebernommen() == beleg.IsGutschrift();
      const int stueck = zaehlt ? position->GetGutschreibbareStk().Anzahl() : 0;
      // An article that the first invoice lacks has no count to exceed. A line that adds no pieces
      // is left out as well, else its document could be named for an excess that others have made.
      if (artikel == ueberzaehlige.end() || stueck == 0) continue;
      artikel->second += stueck;
      zuviel |= artikel->second > 0;
    }
    return zuviel;
  };
  // These two only fill the counts, whatever they return, because the hint has to name another
  // invoice beside this one. They come before the loop, which stops at the first invoice that
  // brings an article above zero.
  add(rechnung);
  if (gutschrift) add(*gutschrift);
  std::vector<const IBeleg*> alle = YGetNeuGeschriebene(erste);
  alle.insert(alle.begin(), &erste);
  for (const IBeleg* andere : alle)
    if (andere != &rechnung && add(*andere))
      return hinweis.AddTailErrKey(L"ERF_HINT_ERSTATTETE_WARE_IN_BEIDEN",
                                   {rechnung.GetBelegNummer(), andere->GetBelegNummer()});
}

void CheckNeueFestbetraege(const IBeleg& gutschrift, const IBeleg& rechnung, const IBeleg& ganzer, Y_Error& hinweis) {
  for (const ISumTabEntry* zeile : *rechnung.GetSummenDaten()) {
    const bool istInBeiden =  // the goods of the credit note may have gone back before
        YIsBerechnetIn(rechnung, zeile->GetKid()) && gutschrift.GetSummenDaten()->pFindKey(zeile->GetKid());
    const bool gleichtSichAus = YIsRundung(*zeile, rechnung) && YFolgtEineRechnung(ganzer);  // which gets the rest
    if (!YIsFestbetrag(*zeile) || !istInBeiden || gleichtSichAus) continue;
    for (const IBeleg* andere : YGetAndereBerechnende(*zeile, ganzer, rechnung))
      hinweis.AddTailErrKey(L"ERF_HINT_ERSTATTETES_IN_BEIDEN", {Y_LumoHelper::GetSumTabEntryIdentification(zeile),
                                                                rechnung.GetBelegNummer(), andere->GetBelegNummer()});
  }
}

// An invoice has the totals of its day, also when its order has been put right since it was refunded.
void CheckVereinbartes(const IBeleg& rechnung) {
  const IBeleg& erste = YGetErsteRechnung(rechnung);
  const IBeleg* const auftrag = YFindHerkunft(erste);
  if (!auftrag || !(auftrag->IsAuftrag() || auftrag->IsHauptAuftrag()) || !rechnung.ContainsPositionen()) return;
  YCheckNeuVereinbarte(rechnung, *auftrag, &erste);
  const Y_Kid_Set quellen = YGetQuellen(erste);
  Y_Error hinweis;
  for (const ISumTabEntry* zeile : *rechnung.GetSummenDaten()) {
    const auto hatSie = [&](const Y_ID& kid) {
      const IBeleg* const quelle = rechnung.GetVorgang()->GetBeleg(kid);
      // A source that cannot be found counts as having the line, so no hint claims that it was
      // removed there.
      return !quelle || (quelle->SupportsBelegSummen() && quelle->GetSummenDaten()->pFindKey(zeile->GetKid()));
    };
    // Ids grow with time: if the first invoice has 500, a line with 480 was there before it, and
    // one with 510 came later.
    const bool istVonDort = zeile->GetKid() < erste.GetKid();  // else it was typed into the invoice
    if (istVonDort && Y_Vereinbartes::IsVereinbart(*zeile) && std::ranges::none_of(quellen, hatSie))
      hinweis.AddTailErrKey(L"ERF_HINT_ENTFERNTES_GILT_DORT",
                            {Y_LumoHelper::GetSumTabEntryIdentification(zeile), rechnung.GetBelegNummer()});
  }
  YGetActiveErrorHandler().HandleHints(hinweis);
}
}  // namespace

void YCheckErstattungGeloescht(const IBeleg& gutschrift) {
  const IBeleg* const rechnung = gutschrift.IsGutschrift() ? YFindHerkunft(gutschrift) : nullptr;
  if (!rechnung) return;
  // Goods and fixed amounts share one list, which is handled before the two checks at the end
  // raise hints of their own.
  Y_Error hinweis;
  if (gutschrift.GetPosStkZahl() > 0) CheckNeuBerechnete(*rechnung, &gutschrift, hinweis);
  if (const IBeleg* const ganzer = YFindHerkunft(*rechnung))
    CheckNeueFestbetraege(gutschrift, *rechnung, *ganzer, hinweis);
  YGetActiveErrorHandler().HandleHints(hinweis);
  YCheckErstattetePreise(gutschrift);
  CheckVereinbartes(*rechnung);
}

void YCheckErstattungZurueckgenommen(const IBeleg& rechnung) {
  Y_Error hinweis;
  // Without a credit note only the invoices are counted, so the pieces given back count as far as
  // the invoice can credit them again.
  CheckNeuBerechnete(rechnung, nullptr, hinweis);
  YGetActiveErrorHandler().HandleHints(hinweis);
}

void YCheckNeuGeschriebene(const IBeleg& beleg) {
  if (YGetNeuBerechneteGutschriften(beleg).empty()) return;
  YCheckErstattungZurueckgenommen(beleg);
  CheckVereinbartes(beleg);
}

static bool IsGespeichert(const IBeleg& beleg) {
  for (const Y_Ref1To1Beleg* ref : beleg.GetVorgang()->GetConstStatusIterator())
    if (ref->GetKid() == beleg.GetKid()) return !ref->IsInserted();
  // An invoice that its process does not list counts as not saved, and CheckOhne stays silent
  // about it.
  return false;
}

static void CheckOhne(int stueck, const IBeleg& rechnung) {
  if (stueck == 0 || !IsGespeichert(rechnung)) return;
  const IBeleg& erste = YGetErsteRechnung(rechnung);
  // Pieces of the first invoice that nobody charges once stueck are gone. Those are added because
  // the invoice that loses them, while it is among the new ones, is still subtracted in full
  // below. With 10 pieces, 6 of them still charged by the first invoice, and a copy of 4 to be
  // deleted, this is 10 - 6 + 4 - 4 = 4 and gives a hint. A second copy of the 4 would bring it to
  // 0.
  int unberechnete = erste.GetPosStkZahl() - erste.GetGutschreibbarePosStkZahl() + stueck;
  for (const IBeleg* neue : YGetNeuGeschriebene(erste)) unberechnete -= neue->GetGutschreibbarePosStkZahl();
  if (unberechnete > 0)
    YGetActiveErrorHandler().HandleHint(L"ERF_HINT_ERSTATTETE_WARE_IN_KEINER",
                                        {rechnung.GetBelegNummer(), erste.GetBelegNummer()});
}

void YCheckNeuGeschriebeneGeloescht(const IBeleg& rechnung) {
  if (rechnung.IsRechnung() && !YGetNeuBerechneteGutschriften(rechnung).empty())
    CheckOhne(rechnung.GetGutschreibbarePosStkZahl(), rechnung);
}

void YCheckNeuGeschriebeneGeloescht(const IPositionEntry& position) {
  const IBeleg* const rechnung = position.GetBeleg();
  if (!rechnung || !rechnung->IsRechnung() || !rechnung->GetVorgang() || position.IsAusVorgBelegUebernommen() ||
      YGetNeuBerechneteGutschriften(*rechnung).empty())
    return;
  const auto istSie = [&](const IPositionEntry* erste) {
    return erste->GetArtikelNr() == position.GetArtikelNr() && erste->GetKurzBez() == position.GetKurzBez();
  };
  // CheckOhne adds up all articles, so it cannot tell which one is missing. A line whose article
  // the first invoice does not have takes away nothing that was refunded, and must not set it off.
  if (std::ranges::any_of(*YGetErsteRechnung(*rechnung).GetPositionsDaten(), istSie))
    CheckOhne(position.GetGutschreibbareStk().Anzahl(), *rechnung);
}

std::vector<IBeleg*> YGetNeuBerechneteGutschriften(const IBeleg& rechnung) {
  const IBeleg& erste = YGetErsteRechnung(rechnung);
  // The first invoice bills nothing anew. Callers take the empty list as their sign to stop.
  if (&erste == &rechnung) return {};
  const Y_ID erstattete[] = {erste.GetKid(), rechnung.GetSummenDaten()->GetHerkunftsBelegId().ToKid()};
  return YGetTeile(*rechnung.GetVorgang(), Y_AtVKBelegArt::Gutschrift(), erstattete);
}
