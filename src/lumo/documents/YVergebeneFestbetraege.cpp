#include "lumo/documents/YVergebeneFestbetraege.h"

#include <algorithm>
#include <functional>

#include "lumo/documents/IBeleg.h"
#include "lumo/documents/YHauptAuftrag.h"
#include "lumo/documents/YPosUebAuftraege.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/status/YNachfolger.h"
#include "lumo/status/YPositionsStatus.h"
#include "lumo/totalstable/YBruttoSummenEntry.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YZuAbschlagEntry.h"
#include "platform/core/YContains.h"
#include "platform/core/YErrorHandler.h"
#include "platform/trade/YWaehrung.h"

// A fixed discount has to wait for something to be taken off.
bool YIsBerechnetIn(const IBeleg& beleg, const Y_ID& zeile) {
  const ISumTabEntry* const dort = beleg.GetSummenDaten()->pFindKey(zeile);
  const auto* const vorMwst = dynamic_cast<const Y_ZuAbschlagVorMwstEntry*>(dort);
  return dort && dort->IsAktiv() && (!vorMwst || vorMwst->HasWirkung());
}

namespace {
using Belege = std::vector<const IBeleg*>;

// All that bill one of the documents, and what is written anew for such an invoice after its refund
Belege GetRechnungen(const Y_VkVorgang& vorgang, const std::vector<Y_ID>& ganze) {
  using Art = Y_AtVKBelegArt;
  Belege rechnungen;
  for (std::vector<Y_ID> neue = ganze; !neue.empty();) {
    const std::vector<Y_ID> davor = std::exchange(neue, {});
    for (const Art& art : {Art::Vertrag(), Art::Rechnung(), Art::TeilRechnung(), Art::SchlussRechnung()})
      for (const IBeleg* rechnung : YGetTeile(vorgang, art, davor)) {
        const bool istFremd = YIsInEinerKette(art) && !YContains(ganze, rechnung->GetReferenzBelegId().ToKid());
        if (istFremd || YContains(rechnungen, rechnung)) continue;  // that one has the terms of its own order
        rechnungen.push_back(rechnung);
        if (art.IstRechnung()) neue.push_back(rechnung->GetKid());
      }
  }
  return rechnungen;
}

// Who shares the fixed amounts of a whole with a document? Who bills it shares them with all that do, or bill what was
// called off from it. Others share them with those of their kind, and a call-off also with what its main order bills
// itself. A contract is billed in full each time, and what a document was copied from is no whole of which it has a
// part. But a refunded invoice that is written anew may still charge what was not refunded.
Belege GetTeile(const IBeleg& ganzer, const IBeleg& beleg) {
  const Y_VkVorgang& vorgang = *beleg.GetVorgang();
  const Y_AtVKBelegArt art = beleg.GetBelegArt();
  std::vector<Y_ID> ganze = {ganzer.GetKid()};
  if (ganzer.IsVertrag()) return {};
  if (art.IsValidRechnung() || art.IstVertrag()) {
    if (ganzer.IsHauptAuftrag())
      for (const IBeleg* abruf : YGetTeile(vorgang, Y_AtVKBelegArt::Auftrag(), ganzer.GetKid()))
        ganze.push_back(abruf->GetKid());
    Belege rechnungen = GetRechnungen(vorgang, ganze);
    if (!YGetGutschriften(ganzer).empty()) rechnungen.push_back(&ganzer);
    return rechnungen;
  }
  if (ganzer.GetBelegArt() == art) return {};
  const bool rechnetMit = ganzer.IsHauptAuftrag() && !YIsUeberHauptAuftragBerechnet(beleg);
  Belege teile = rechnetMit ? GetRechnungen(vorgang, ganze) : Belege();
  std::ranges::copy(YGetTeile(vorgang, art, ganzer.GetKid()), std::back_inserter(teile));
  return teile;
}

// What stands above the whole of an invoice or a contract: what was called off shares with what else bills its main
// order, and an invoice that is written anew after its refund with what has billed the order since. Each period of a
// contract has its own.
const IBeleg* FindDarueber(const IBeleg& ganzer) {
  if (!ganzer.IsRechnung() || YGetGutschriften(ganzer).empty()) return ganzer.GetRefHauptAuftrag();
  const IBeleg* const herkunft = YFindHerkunft(YGetErsteRechnung(ganzer));
  return herkunft && herkunft->IsVertrag() ? nullptr : herkunft;
}

// What bills that, or the main order above it
Belege GetDaneben(const IBeleg* darueber, const Y_VkVorgang& vorgang) {
  if (!darueber) return {};
  std::vector<Y_ID> hoehere = {darueber->GetKid()};
  if (darueber->HasHauptAuftragRef()) hoehere.push_back(darueber->GetRefHauptAuftragId().ToKid());
  return GetRechnungen(vorgang, hoehere);
}

Belege Vereine(Belege alle, const Belege& weitere) {
  std::ranges::copy_if(weitere, std::back_inserter(alle), [&](const IBeleg* b) { return !YContains(alle, b); });
  return alle;
}

bool SindInEinerKette(const IBeleg& a, const IBeleg& b) {
  return YIsInEinerKette(a) && YIsInEinerKette(b) && a.GetReferenzBelegId() == b.GetReferenzBelegId();
}

// The credit notes that have given back a line of an invoice, or some of it
Belege GetErstattende(const Y_ID& zeile, const IBeleg& rechnung) {
  Belege erstattende;
  std::ranges::copy_if(YGetGutschriften(rechnung), std::back_inserter(erstattende),
                       [&](const IBeleg* gutschrift) { return YIsBerechnetIn(*gutschrift, zeile); });
  return erstattende;
}

bool IsErstattet(const Y_ID& zeile, const IBeleg& rechnung) { return !GetErstattende(zeile, rechnung).empty(); }

// What was refunded in part, or alone while the goods stayed, is not due anew: the customer would pay it after all.
bool IsWiederFaellig(const Y_ID& zeile, const IBeleg& rechnung) {
  const auto getBetrag = [&](const IBeleg& dort) {
    return dort.GetSummenDaten()->pFindKey(zeile)->GetZuschlagBetrag(Y_LumoAnsicht::Mandant()).Abs();
  };
  const Belege erstattende = GetErstattende(zeile, rechnung);
  return !erstattende.empty() && std::ranges::none_of(erstattende, [&](const IBeleg* gutschrift) {
    const bool nurDas = gutschrift->GetPosStkZahl() == 0 && rechnung.GetGutschreibbarePosStkZahl() > 0;
    return nurDas || getBetrag(*gutschrift) < getBetrag(rechnung);
  });
}

// Which of them have charged a line, other than the document itself, and not given it back since? Each link of a chain
// of invoices has what the earlier ones have charged, and deducts it: the last one counts. A line behind VAT stands
// only in the first one that has it.
Belege GetBerechnende(const ISumTabEntry& zeile, const Belege& teile, const IBeleg& beleg,
                      bool (*istZurueck)(const Y_ID& zeile, const IBeleg& rechnung) = &IsErstattet) {
  Belege berechnende;
  for (const IBeleg* teil : teile) {
    if (teil->GetKid() == beleg.GetKid() || SindInEinerKette(*teil, beleg)) continue;
    if (!zeile.IsZuAbschlagNachMwstEntry())
      std::erase_if(berechnende, [&](const IBeleg* voriger) { return SindInEinerKette(*voriger, *teil); });
    if (YIsBerechnetIn(*teil, zeile.GetKid())) berechnende.push_back(teil);
  }
  std::erase_if(berechnende, [&](const IBeleg* teil) { return istZurueck(zeile.GetKid(), *teil); });
  return berechnende;
}

// Who deletes the freight of an order and types it anew has another line there: an earlier invoice may still charge the
// old one, as it may charge one that was typed only there. One with the totals of another order charges the freight of
// that.
Belege GetBerechnendeAnstatt(const ISumTabEntry& zeile, const Belege& teile, const IBeleg& beleg,
                             const IBeleg& ganzer) {
  Belege berechnende;
  for (const IBeleg* teil : teile) {
    const X_Id& herkunft = teil->GetSummenDaten()->GetHerkunftsBelegId();
    if (!herkunft.IsNull() && herkunft != X_Id(ganzer.GetKid())) continue;
    for (const ISumTabEntry* alte : *teil->GetSummenDaten())
      if (YIsFestbetrag(*alte) && alte->ClassName() == zeile.ClassName() && alte->GetKurzBez() == zeile.GetKurzBez() &&
          !ganzer.GetSummenDaten()->pFindKey(alte->GetKid()) && !YIsRundung(*alte, *teil))
        berechnende = Vereine(std::move(berechnende), GetBerechnende(*alte, teile, beleg));
  }
  return berechnende;
}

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

Y_Currency GetRest(const ISumTabEntry& zeile, const IBeleg& ganzer, const Belege& andere) {
  constexpr Y_LumoAnsicht mandant = Y_LumoAnsicht::Mandant();
  const ISumTabEntry* const dort = ganzer.GetSummenDaten()->pFindKey(zeile.GetKid());
  Y_Currency rest = (dort ? dort : &zeile)->GetZuschlagBetrag(mandant);
  for (const IBeleg* anderer : andere)
    rest -= anderer->GetSummenDaten()->pFindKey(zeile.GetKid())->GetZuschlagBetrag(mandant);
  return rest;
}

// All of it comes into the first document, and later what a sum that was agreed on since differs by. An order may have
// been negotiated again since. That is between it and its customer: the next one from the quote does not pay for it,
// nor gets more off than the quote says. Nor do they share that line for cents: an invoice for both would have only one
// part of it.
bool LeaveRest(ISumTabEntry& rundung, const IBeleg& ganzer, const Belege& andere, const IBeleg& beleg) {
  constexpr Y_LumoAnsicht mandant = Y_LumoAnsicht::Mandant();
  const Y_Currency ganze = GetRest(rundung, ganzer, {}), keine;
  if (andere.empty() && rundung.GetZuschlagBetrag(mandant) == ganze) return true;
  Y_Currency rest = GetRest(rundung, ganzer, andere);
  if (beleg.IsAuftrag()) rest = std::clamp(rest, std::min(ganze, keine), std::max(ganze, keine));
  const bool gibtEinen = beleg.IsAuftrag() ? !YSindNurCents(rest, *rundung.GetSumTab()) : !rest.IsZero();
  return gibtEinen && rundung.SetZuschlagBetragTo(mandant, rest);
}

// Has the order sold a piece of which that is so? Texts and summed accessories follow what has them.
bool HatStueck(const IBeleg& auftrag, const std::function<bool(const Y_StueckStatus&)>& trifftZu) {
  return std::ranges::any_of(*auftrag.GetPositionsDaten(), [&](const IPositionEntry* position) {
    return position->SupportsPosUebernahme() && Y_PosUebAuftraege::IsGewaehlt(*position, {}) &&
           std::ranges::any_of(position->GetPosState()->GetIterator(), trifftZu);
  });
}

// What makes an order round is charged once, and a contract in each period: then its invoices have that, unless they
// have nothing to bill.
bool IsGanzUnterVertrag(const IBeleg& auftrag) { return !HatStueck(auftrag, &Y_StueckStatus::IsAnVertragUebergebBar); }

// What was called off after the main order has billed something itself gets what that has left of a round sum: all of
// them together give no more off than was agreed. Before, both have all of it.
bool IsMehrAlsDerRest(const ISumTabEntry& rundung, const IBeleg& abruf, const IBeleg& hauptAuftrag) {
  const Belege andere = GetBerechnende(rundung, GetTeile(hauptAuftrag, abruf), abruf);
  const Y_Currency eigener = rundung.GetZuschlagBetrag(Y_LumoAnsicht::Mandant()), keiner;
  const Y_Currency rest = GetRest(rundung, hauptAuftrag, andere);
  return eigener < keiner ? eigener < rest : eigener > rest;
}

// A link of a chain shows the goods of those before it, too. A host may add them last.
bool FehltBerechneteWare(const IBeleg& beleg) {
  constexpr Y_LumoAnsicht mandant = Y_LumoAnsicht::Mandant();
  if (!YIsInEinerKette(beleg)) return false;
  const std::vector<IBeleg*> davor = YGetGliederVor(beleg, Y_AtVKBelegArt::TeilRechnung());
  return !davor.empty() && beleg.GetBelegPositionsSumme(mandant) < davor.front()->GetBelegPositionsSumme(mandant);
}
}  // namespace

bool YIsAnderswoBerechnet(const ISumTabEntry& zeile, const IBeleg& ganzer, const IBeleg& beleg) {
  return !GetBerechnende(zeile, GetTeile(ganzer, beleg), beleg).empty();
}

Belege YGetAndereBerechnende(const ISumTabEntry& zeile, const IBeleg& ganzer, const IBeleg& beleg) {
  const Belege daneben = GetDaneben(FindDarueber(ganzer), *beleg.GetVorgang());
  return GetBerechnende(zeile, Vereine(GetTeile(ganzer, beleg), daneben), beleg);
}

const IBeleg& YGetErsteRechnung(const IBeleg& rechnung) {
  const IBeleg *erste = &rechnung, *davor = erste;
  for (Y_Kid_Set besuchte; davor && davor->IsRechnung() && besuchte.Add(davor->GetKid()); davor = YFindHerkunft(*davor))
    erste = davor;
  if (!davor || !erste->IsRechnung() || erste->ContainsUebernommenePositionen()) return *erste;
  const auto schluss = YGetTeile(*rechnung.GetVorgang(), Y_AtVKBelegArt::SchlussRechnung(), davor->GetKid());
  return schluss.empty() ? *erste : *schluss.front();
}

Belege YGetNeuGeschriebene(const IBeleg& erste) {
  std::vector<Y_ID> ganze = {erste.GetKid()};
  if (YIsInEinerKette(erste)) ganze.push_back(erste.GetReferenzBelegId().ToKid());
  Belege neue = GetRechnungen(*erste.GetVorgang(), ganze);
  std::erase_if(neue, [](const IBeleg* neu) { return !neu->IsRechnung(); });
  return neue;
}

bool YFolgtEineRechnung(const IBeleg& auftrag) {
  return HatStueck(
      auftrag, [](const Y_StueckStatus& stueck) { return stueck.IsUebergebbar() && stueck.IsAnVertragUebergebBar(); });
}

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

bool YSindNurCents(const Y_Currency& betrag, const Y_SumTab& summen) {
  return betrag.Abs() < summen.GetWaehrung(Y_LumoAnsicht::Mandant())->GetKleinstenBetrag() * 100;
}

bool YLeaveRestDerRundung(ISumTabEntry& rundung, const IBeleg& ganzer, const IBeleg& beleg, Y_Error& hinweis) {
  const Belege teile = GetTeile(ganzer, beleg);
  const Belege andere = GetBerechnende(rundung, teile, beleg);
  if (!LeaveRest(rundung, ganzer, andere, beleg)) return false;
  const bool bleibt = YIsBerechnetIn(beleg, rundung.GetKid());  // it had all of an order that has grown since
  if (beleg.IsVertrag() && !bleibt && !IsGanzUnterVertrag(ganzer)) {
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

bool YIsDurchAbschlaegeNegativ(const IBeleg& beleg) {
  constexpr Y_LumoAnsicht mandant = Y_LumoAnsicht::Mandant();
  const Y_Currency ware = beleg.SupportsBelegSummen() ? beleg.GetBelegPositionsSumme(mandant) : Y_Currency(), null;
  if (ware <= null || beleg.GetBelegSumme(mandant) >= null) return false;
  Y_Currency abschlaege;
  for (const ISumTabEntry* zeile : *beleg.GetSummenDaten())
    if (YIsFestbetrag(*zeile) && zeile->IsAktiv() && zeile->GetZuschlagBetrag(mandant) < null)
      abschlaege += zeile->GetZuschlagBetrag(mandant);
  return ware + abschlaege < null && !YFehltAbzug(beleg) && !FehltBerechneteWare(beleg);
}

void YCheckAbschlaegeUeberWare(const IBeleg& beleg) {
  if (YIsDurchAbschlaegeNegativ(beleg))
    YGetActiveErrorHandler().HandleHint(L"ERF_HINT_ABSCHLAEGE_UEBER_WARE", {beleg.GetBelegNummer()});
}

bool YBerechnetFestbetraegeWeiter(const IBeleg& beleg) {
  const IBeleg* const ganzer = YFindHerkunft(beleg);
  return ganzer && std::ranges::any_of(*ganzer->GetSummenDaten(), [&](const ISumTabEntry* zeile) {
           return YIsFestbetrag(*zeile) && YIsBerechnetIn(beleg, zeile->GetKid()) && !YIsRundung(*zeile, *ganzer);
         });
}

void YCheckVergebeneFestbetraege(Y_SumTab& summen, const IBeleg& beleg, const IBeleg& vorgaenger) {
  // A link deducts what the one before it has charged. What found no goods there may be charged elsewhere by now.
  const IBeleg* const voriges = YIsInEinerKette(beleg) && vorgaenger.IsTeilRechnung() ? &vorgaenger : nullptr;
  const IBeleg* const ganzer = voriges ? beleg.GetReferenzBeleg() : &vorgaenger;
  if (beleg.IsAbschlagsZahlung() || !ganzer || ganzer->IsVertrag() || !beleg.SupportsBelegSummen() ||
      beleg.GetBelegArt().IstAusgehendeAnfrage() || !beleg.GetVorgang())
    return;
  std::vector<ISumTabEntry*> feste;
  std::ranges::copy_if(summen, std::back_inserter(feste), [&](const ISumTabEntry* zeile) {
    const bool istFrei = zeile->GetZuschlagBetrag(Y_LumoAnsicht::Mandant()).IsZero();  // delivery, say
    return YIsFestbetrag(*zeile) && !(istFrei && !YIsRundung(*zeile, *ganzer)) &&
           !(voriges && YIsBerechnetIn(*voriges, zeile->GetKid()));
  });
  if (feste.empty()) return;  // without reading any other document
  const Belege teile = GetTeile(*ganzer, beleg);
  const bool rechnet = beleg.GetBelegArt().IsValidRechnung() || beleg.IsVertrag();
  const IBeleg* const darueber = rechnet ? FindDarueber(*ganzer) : nullptr;
  const Belege daneben = GetDaneben(darueber, *beleg.GetVorgang()), alle = Vereine(teile, daneben);
  const bool jedesMal = beleg.IsVertrag() && !IsGanzUnterVertrag(*ganzer);
  const bool storniert = beleg.GetBelegArt().IsValidRechnung() && !ganzer->IsAbschlagsZahlung() &&
                         ganzer->GetPosStkZahl() > 0 && ganzer->GetVerworfenePosStkZahl() == ganzer->GetPosStkZahl();
  Y_Error hinweis;
  Y_Kid_Array entfallende;
  for (ISumTabEntry* zeile : feste) {
    Belege andere;
    bool entfaellt = false;
    if (YIsRundung(*zeile, *ganzer)) {
      entfaellt = !YLeaveRestDerRundung(*zeile, *ganzer, beleg, hinweis);
      if (!entfaellt && darueber && IsMehrAlsDerRest(*zeile, *ganzer, *darueber))
        andere = GetBerechnende(*zeile, daneben, beleg);  // it was promised
    } else {
      andere = GetBerechnende(*zeile, alle, beleg, &IsWiederFaellig);
      entfaellt = beleg.IsGutschrift() && !andere.empty();
      if (andere.empty()) andere = GetBerechnendeAnstatt(*zeile, teile, beleg, *ganzer);
      if (jedesMal && andere.empty())
        hinweis.AddTailErrKey(L"ERF_HINT_FESTBETRAG_JEDES_MAL",
                              {Y_LumoHelper::GetSumTabEntryIdentification(zeile), ganzer->GetBelegNummer()});
      if (storniert && zeile->GetZuschlagBetrag(Y_LumoAnsicht::Mandant()) > Y_Currency())
        hinweis.AddTailErrKey(L"ERF_HINT_FESTBETRAG_TROTZ_STORNO",
                              {Y_LumoHelper::GetSumTabEntryIdentification(zeile), ganzer->GetBelegNummer()});
    }
    if (entfaellt) entfallende.AddTail(zeile->GetKid());
    const Y_LStringW grund(entfaellt ? L"ERF_HINT_FESTBETRAG_SCHON_ERSTATTET" : L"ERF_HINT_FESTBETRAG_NOCH_EINMAL");
    for (const IBeleg* anderer : andere)
      hinweis.AddTailErrKey(grund, {Y_LumoHelper::GetSumTabEntryIdentification(zeile), anderer->GetBelegNummer()});
  }
  for (const Y_ID& kid : entfallende)
    if (Y_ListPos pos; summen.pFindKey(kid, pos)) summen.RemoveEntry(pos);
  if (Y_BruttoSummenEntry* const brutto = entfallende.IsEmpty() ? nullptr : summen.FindBruttoSummenEntry())
    brutto->ForgetEntferntenAusgleich();  // a sum that is typed here now is no share of the whole one
  YGetActiveErrorHandler().HandleHints(hinweis);
}

void YCheckBerechnetesEntfernt(const ISumTabEntry& zeile, const IBeleg& beleg) {
  if (!YIsZuAbschlag(zeile) || !(beleg.IsAuftrag() || beleg.IsHauptAuftrag()) || !YIsBerechnetIn(beleg, zeile.GetKid()))
    return;
  const Belege rechnungen = GetRechnungen(*beleg.GetVorgang(), {beleg.GetKid()});
  Belege bindende = rechnungen;
  if (!zeile.IsAbsolut()) std::erase_if(bindende, [](const IBeleg* r) { return !YIsInEinerKette(*r); });
  const auto berechnende = GetBerechnende(zeile, bindende, beleg);
  if (!berechnende.empty())
    YGetActiveErrorHandler().HandleHint(
        L"ERF_HINT_BERECHNETES_ENTFERNT",
        {Y_LumoHelper::GetSumTabEntryIdentification(&zeile), berechnende.back()->GetBelegNummer()});
  // One that is still empty charges it with its goods, and the next link of a chain takes it from there.
  const auto wartet = [&](const IBeleg* rechnung) {
    constexpr Y_LumoAnsicht mandant = Y_LumoAnsicht::Mandant();
    const ISumTabEntry* const dortige = rechnung->GetSummenDaten()->pFindKey(zeile.GetKid());
    if (!dortige || !dortige->IsAktiv()) return false;
    return dortige->IsAbsolut()
               ? !dortige->GetZuschlagBetrag(mandant).IsZero() && !YIsBerechnetIn(*rechnung, zeile.GetKid())
               : dortige->GetZuschlagPrz() != Y_Prozent() && dortige->GetAusgangsBetrag(mandant).IsZero();
  };
  const auto leere = std::ranges::find_if(rechnungen, wartet);
  if (berechnende.empty() && leere != rechnungen.end())
    YGetActiveErrorHandler().HandleHint(
        L"ERF_HINT_ENTFERNTES_GILT_DORT",
        {Y_LumoHelper::GetSumTabEntryIdentification(&zeile), (*leere)->GetBelegNummer()});
}
