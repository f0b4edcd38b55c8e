#include "lumo/documents/YVergebeneFestbetraege.h"

#include <algorithm>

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
#include "platform/trade/YAtGutschriftsStatus.h"
#include "platform/trade/YWaehrung.h"

// A fixed discount has to wait for something to be taken off.
bool YIsBerechnetIn(const IBeleg& beleg, const Y_ID& zeile) {
  const ISumTabEntry* const dort = beleg.GetSummenDaten()->pFindKey(zeile);
  const auto* const vorMwst = dynamic_cast<const Y_ZuAbschlagVorMwstEntry*>(dort);
  return dort && dort->IsAktiv() && (!vorMwst || vorMwst->HasWirkung());
}

namespace {
bool IsErstattet(const IBeleg& rechnung, const Y_ID& zeile) {
  return std::ranges::any_of(YGetTeile(*rechnung.GetVorgang(), Y_AtVKBelegArt::Gutschrift(), rechnung.GetKid()),
                             [&](const IBeleg* gutschrift) { return YIsBerechnetIn(*gutschrift, zeile); });
}

// By another document than this one, and not refunded since
bool IsVergeben(const IBeleg& teil, const IBeleg& beleg, const Y_ID& zeile) {
  return teil.GetKid() != beleg.GetKid() && !teil.GetGutschriftsStatus().IsGutgeschrieben() &&
         YIsBerechnetIn(teil, zeile) && !IsErstattet(teil, zeile);
}

// The last invoice of a chain has charged what the chain has. Beside it a contract can bill a part of the order, and
// the buyers behind a main order have invoices of their own. Null: none
IBeleg* FindKettenRechnung(const X_Id& auftrag, const IBeleg& beleg) {
  if (auftrag.IsNull() || YIsUeberHauptAuftragBerechnet(beleg)) return nullptr;
  std::vector<IBeleg*> kette = YGetKettenRechnungen(*beleg.GetVorgang(), auftrag.ToKid());
  std::erase_if(kette, [&](const IBeleg* rechnung) { return rechnung->GetReferenzBelegId() != auftrag; });
  return kette.empty() ? nullptr : kette.back();
}

// An invoice that was refunded is written anew, with its totals and copies of its goods: it charges the same again.
void AddNeuGeschriebene(std::vector<IBeleg*>& teile, const Y_VkVorgang& vorgang) {
  for (std::size_t bekannt = 0; bekannt < teile.size();) {
    std::vector<Y_ID> rechnungen;
    for (; bekannt < teile.size(); ++bekannt)
      if (teile[bekannt]->IsRechnung()) rechnungen.push_back(teile[bekannt]->GetKid());
    if (rechnungen.empty()) return;
    for (IBeleg* neue : YGetTeile(vorgang, Y_AtVKBelegArt::Rechnung(), rechnungen))
      if (!YContains(teile, neue)) teile.push_back(neue);
  }
}

// A chain of invoices deducts its own: only a plain one before it may have charged the same, also for an order that
// comes from its main order. A contract is billed in full each time, and a quote or an order that another one was
// copied from is no whole of which that has a part.
std::vector<IBeleg*> GetAndereTeile(const IBeleg& ganzer, const IBeleg& beleg) {
  if (ganzer.IsVertrag() || (ganzer.GetBelegArt() == beleg.GetBelegArt() && !beleg.IsRechnung())) return {};
  const Y_VkVorgang& vorgang = *beleg.GetVorgang();
  const Y_AtVKBelegArt art = YIsInEinerKette(beleg) ? Y_AtVKBelegArt::Rechnung() : beleg.GetBelegArt();
  std::vector<Y_ID> ganze = {ganzer.GetKid()};
  std::vector<IBeleg*> teile;
  if (art.IstRechnung() && ganzer.IsHauptAuftrag())
    for (const IBeleg* abruf : YGetTeile(vorgang, Y_AtVKBelegArt::Auftrag(), ganzer.GetKid())) {
      ganze.push_back(abruf->GetKid());
      if (IBeleg* const rechnung = FindKettenRechnung(abruf->GetKid(), *abruf)) teile.push_back(rechnung);
    }
  std::vector arten = {art};
  const bool istVerkauft = ganzer.IsAuftrag() || ganzer.IsHauptAuftrag();
  if (istVerkauft && (art.IstRechnung() || art.IstVertrag()))  // a contract may bill the maintenance alone
    arten = {Y_AtVKBelegArt::Rechnung(), Y_AtVKBelegArt::Vertrag()};
  for (const Y_AtVKBelegArt& eine : arten)
    std::ranges::copy(YGetTeile(vorgang, eine, ganze), std::back_inserter(teile));
  if (ganzer.IsHauptAuftrag() ? beleg.IsAuftrag() : beleg.IsVertrag())
    if (IBeleg* const rechnung = FindKettenRechnung(ganzer.GetKid(), beleg)) teile.push_back(rechnung);
  AddNeuGeschriebene(teile, vorgang);
  return teile;
}

std::vector<const IBeleg*> GetBerechnende(const ISumTabEntry& zeile, const std::vector<IBeleg*>& andereTeile,
                                          const IBeleg& beleg) {
  std::vector<const IBeleg*> berechnende;
  std::ranges::copy_if(andereTeile, std::back_inserter(berechnende),
                       [&](const IBeleg* teil) { return IsVergeben(*teil, beleg, zeile.GetKid()); });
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

// All of it comes into the first document, and later what a sum that was agreed on since differs by. An order may have
// been negotiated again since. That is between it and its customer: the next one from the quote does not pay for it,
// nor gets more off than the quote says. Nor do they share that line for cents: an invoice for both would have only one
// part of it.
bool LeaveRest(ISumTabEntry& rundung, const IBeleg& ganzer, const std::vector<const IBeleg*>& andere,
               const IBeleg& beleg) {
  constexpr Y_LumoAnsicht mandant = Y_LumoAnsicht::Mandant();
  const ISumTabEntry* const dort = ganzer.GetSummenDaten()->pFindKey(rundung.GetKid());
  const Y_Currency ganze = (dort ? dort : &rundung)->GetZuschlagBetrag(mandant), keine;
  if (andere.empty() && rundung.GetZuschlagBetrag(mandant) == ganze) return true;
  Y_Currency rest = ganze;
  for (const IBeleg* anderer : andere)
    rest -= anderer->GetSummenDaten()->pFindKey(rundung.GetKid())->GetZuschlagBetrag(mandant);
  if (beleg.IsAuftrag()) rest = std::clamp(rest, std::min(ganze, keine), std::max(ganze, keine));
  const bool gibtEinen = beleg.IsAuftrag() ? !YSindNurCents(rest, *rundung.GetSumTab()) : !rest.IsZero();
  return gibtEinen && rundung.SetZuschlagBetragTo(mandant, rest);
}

// What makes an order round is charged once, and a contract in each period: then its invoices have that, unless they
// have nothing to bill.
bool IsGanzUnterVertrag(const IBeleg& auftrag) {
  return std::ranges::none_of(*auftrag.GetPositionsDaten(), [](const IPositionEntry* position) {
    return position->SupportsKomplettUebernahme() && Y_PosUebAuftraege::IsGewaehlt(*position, {}) &&
           !position->GetAnVertragUebergebbareStk().IsEmpty();
  });
}

bool HatUnberechnetes(const IBeleg& auftrag) {
  return std::ranges::any_of(*auftrag.GetPositionsDaten(), [](const IPositionEntry* position) {
    const Y_PositionsStatus* const status =
        Y_PosUebAuftraege::IsGewaehlt(*position, {}) ? position->GetPosState() : nullptr;
    return status && std::ranges::any_of(status->GetIterator(), [](const Y_StueckStatus& stueck) {
             return stueck.IsUebergebbar() && !stueck.IsAnVertragUebergeben();
           });
  });
}

// What is called off after the main order has billed something itself gets what that has left of a round sum: all of
// them together give no more off than was agreed. Before, both have all of it.
bool HatRestDerRundung(const ISumTabEntry& zeile, const IBeleg& abruf, const IBeleg& rechnung) {
  const IBeleg* const hauptAuftrag = abruf.GetRefHauptAuftrag();
  if (!hauptAuftrag || !YIsRundung(zeile, abruf)) return false;
  const auto getBetrag = [&](const IBeleg& beleg) {
    if (!YIsBerechnetIn(beleg, zeile.GetKid())) return Y_Currency();  // an order without goods gives nothing off
    return beleg.GetSummenDaten()->pFindKey(zeile.GetKid())->GetZuschlagBetrag(Y_LumoAnsicht::Mandant());
  };
  Y_Currency vergeben = getBetrag(rechnung);
  for (const IBeleg* einer : YGetTeile(*abruf.GetVorgang(), Y_AtVKBelegArt::Auftrag(), hauptAuftrag->GetKid()))
    vergeben += getBetrag(*einer);
  const Y_Currency vereinbart = getBetrag(*hauptAuftrag);
  return getBetrag(abruf) < Y_Currency() ? vergeben >= vereinbart : vergeben <= vereinbart;
}

// Who deletes the freight of an order and types it anew has another line there: an earlier invoice may still charge the
// old one, as it may charge one that was typed only there. One with the totals of another order charges the freight of
// that.
std::vector<const IBeleg*> GetBerechnendeAnstatt(const ISumTabEntry& zeile, const std::vector<IBeleg*>& andereTeile,
                                                 const IBeleg& beleg, const IBeleg& vorgaenger) {
  const auto istErsetzt = [&](const IBeleg& teil, const ISumTabEntry& alte) {
    const X_Id& herkunft = teil.GetSummenDaten()->GetHerkunftsBelegId();
    const bool istVonHier = herkunft.IsNull() || herkunft == X_Id(vorgaenger.GetKid()) ||
                            YContains(andereTeile, herkunft.ToKid(), &IBeleg::GetKid);  // written anew
    return istVonHier && YIsFestbetrag(alte) && alte.ClassName() == zeile.ClassName() &&
           alte.GetKurzBez() == zeile.GetKurzBez() && !vorgaenger.GetSummenDaten()->pFindKey(alte.GetKid()) &&
           IsVergeben(teil, beleg, alte.GetKid()) && !YIsRundung(alte, teil);
  };
  std::vector<const IBeleg*> berechnende;
  std::ranges::copy_if(andereTeile, std::back_inserter(berechnende), [&](const IBeleg* teil) {
    return std::ranges::any_of(*teil->GetSummenDaten(),
                               [&](const ISumTabEntry* alte) { return istErsetzt(*teil, *alte); });
  });
  return berechnende;
}
}  // namespace

bool YIsAnderswoBerechnet(const ISumTabEntry& zeile, const IBeleg& ganzer, const IBeleg& beleg) {
  return !GetBerechnende(zeile, GetAndereTeile(ganzer, beleg), beleg).empty();
}

bool YIsRundung(const ISumTabEntry& zeile, const IBeleg& beleg) {
  Y_Kid_Set besuchte;
  return IsRundungVon(zeile, beleg, besuchte);
}

bool YSindNurCents(const Y_Currency& betrag, const Y_SumTab& summen) {
  return betrag.Abs() < summen.GetWaehrung(Y_LumoAnsicht::Mandant())->GetKleinstenBetrag() * 100;
}

bool YLeaveRestDerRundung(ISumTabEntry& rundung, const IBeleg& ganzer, const IBeleg& beleg, Y_Error& hinweis) {
  const std::vector<const IBeleg*> andere = GetBerechnende(rundung, GetAndereTeile(ganzer, beleg), beleg);
  if (!LeaveRest(rundung, ganzer, andere, beleg)) return false;
  const bool bleibt = YIsBerechnetIn(beleg, rundung.GetKid());  // it had all of an order that has grown since
  if (beleg.IsVertrag() && !bleibt && !IsGanzUnterVertrag(ganzer)) {
    if (!HatUnberechnetes(ganzer))  // and there will be no further invoice for what was agreed on since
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
  if (ware <= null || std::min(beleg.GetBelegNettoSumme(mandant), beleg.GetBelegSumme(mandant)) >= null) return false;
  Y_Currency abschlaege;
  for (const ISumTabEntry* zeile : *beleg.GetSummenDaten())
    if (YIsFestbetrag(*zeile) && zeile->GetZuschlagBetrag(mandant) < null)
      abschlaege += zeile->GetZuschlagBetrag(mandant);
  return ware + abschlaege < null && !YFehltAbzug(beleg);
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
    return YIsFestbetrag(*zeile) && !(voriges && YIsBerechnetIn(*voriges, zeile->GetKid()));
  });
  if (feste.empty()) return;  // without reading any other document
  const std::vector<IBeleg*> teile = GetAndereTeile(*ganzer, beleg);
  const IBeleg* const daneben =
      beleg.GetBelegArt().IsValidRechnung() ? FindKettenRechnung(ganzer->GetRefHauptAuftragId(), beleg) : nullptr;
  const bool jedesMal = beleg.IsVertrag() && !IsGanzUnterVertrag(*ganzer);
  Y_Error hinweis;
  Y_Kid_Array entfallende;
  for (ISumTabEntry* zeile : feste) {
    std::vector<const IBeleg*> andere;
    bool entfaellt = false;
    if (YIsRundung(*zeile, *ganzer)) {
      entfaellt = !YLeaveRestDerRundung(*zeile, *ganzer, beleg, hinweis);
    } else {
      andere = GetBerechnende(*zeile, teile, beleg);
      entfaellt = beleg.IsGutschrift() && !andere.empty();
      if (andere.empty()) andere = GetBerechnendeAnstatt(*zeile, teile, beleg, *ganzer);
      if (jedesMal && andere.empty())
        hinweis.AddTailErrKey(L"ERF_HINT_FESTBETRAG_JEDES_MAL",
                              {Y_LumoHelper::GetSumTabEntryIdentification(zeile), ganzer->GetBelegNummer()});
    }
    if (entfaellt) entfallende.AddTail(zeile->GetKid());
    else if (daneben && IsVergeben(*daneben, beleg, zeile->GetKid()) && !HatRestDerRundung(*zeile, *ganzer, *daneben))
      andere.push_back(daneben);  // it was promised
    const Y_LStringW grund(entfaellt ? L"ERF_HINT_FESTBETRAG_SCHON_ERSTATTET" : L"ERF_HINT_FESTBETRAG_NOCH_EINMAL");
    for (const IBeleg* anderer : andere)
      hinweis.AddTailErrKey(grund, {Y_LumoHelper::GetSumTabEntryIdentification(zeile), anderer->GetBelegNummer()});
  }
  for (const Y_ID& kid : entfallende)
    if (Y_ListPos pos; summen.pFindKey(kid, pos)) summen.RemoveEntry(pos);
  YGetActiveErrorHandler().HandleHints(hinweis);
}

void YCheckBerechnetesEntfernt(const ISumTabEntry& zeile, const IBeleg& beleg) {
  using Art = Y_AtVKBelegArt;
  const bool istVereinbart = zeile.IsZuAbschlagNachMwstEntry() || dynamic_cast<const Y_ZuAbschlagVorMwstEntry*>(&zeile);
  if (!istVereinbart || !(beleg.IsAuftrag() || beleg.IsHauptAuftrag()) || !YIsBerechnetIn(beleg, zeile.GetKid()))
    return;
  std::vector<Art> arten = {Art::TeilRechnung(), Art::SchlussRechnung()};
  if (zeile.IsAbsolut()) arten.push_back(Art::Rechnung());
  std::vector<IBeleg*> rechnungen;
  for (const Art& art : arten)
    std::ranges::copy(YGetTeile(*beleg.GetVorgang(), art, beleg.GetKid()), std::back_inserter(rechnungen));
  AddNeuGeschriebene(rechnungen, *beleg.GetVorgang());
  const auto berechnende = GetBerechnende(zeile, rechnungen, beleg);
  if (!berechnende.empty())
    YGetActiveErrorHandler().HandleHint(
        L"ERF_HINT_BERECHNETES_ENTFERNT",
        {Y_LumoHelper::GetSumTabEntryIdentification(&zeile), berechnende.back()->GetBelegNummer()});
}
