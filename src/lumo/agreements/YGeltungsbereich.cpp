#include "lumo/agreements/YGeltungsbereich.h"

#include <algorithm>

#include "lumo/agreements/YBerechneteZeilen.h"
#include "lumo/agreements/YRestDerRundung.h"
#include "lumo/agreements/YVereinbartes.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/documents/YPosUebAuftraege.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/settlement/YKundenRabattAngleich.h"
#include "lumo/status/YNachfolger.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YWarenGruppenRabattEntry.h"

using namespace Y_Vereinbartes;

const IBeleg* YFindVereinbarenden(const IBeleg& beleg) {
  const IBeleg* const summenAus = YFindHerkunft(beleg);
  return summenAus && summenAus->IsRechnung() && !beleg.IsGutschrift() ? YFindHerkunft(YGetErsteRechnung(*summenAus))
                                                                       : summenAus;
}

bool YSindVonEinerArt(const IBeleg& a, const IBeleg& b) {
  const auto verkauft = [](const IBeleg& beleg) { return beleg.IsAuftrag() || beleg.IsVertrag(); };
  const auto angeboten = [](const IBeleg& beleg) {
    return beleg.IsAngebot() || beleg.IsHauptAuftrag() || beleg.GetBelegArt().IstLv();
  };
  const auto erstattbar = [](const IBeleg& beleg) { return beleg.IsRechnung() || beleg.IsSchlussRechnung(); };
  return a.GetBelegArt() == b.GetBelegArt() || (verkauft(a) && verkauft(b)) || (angeboten(a) && angeboten(b)) ||
         (erstattbar(a) && erstattbar(b));
}

std::vector<const IBeleg*> YGetQuellenWie(const IBeleg& beleg, const IBeleg& quelle, const Y_Kid_Set& bekannte) {
  std::vector<const IBeleg*> andere;
  if (!beleg.GetVorgang()) return andere;
  for (const Y_ID& kid : YGetQuellen(beleg))
    if (!bekannte.Contains(kid))
      if (const IBeleg* const anderer = beleg.GetVorgang()->GetBeleg(kid);
          anderer && YSindVonEinerArt(*anderer, quelle) && anderer->SupportsBelegSummen())
        andere.push_back(anderer);
  return andere;
}

// Who takes some windows of one quote and some of another chooses between them: what made the sum of the other one
// round was for all of it, and nobody orders the rest.
bool YIsNurZumTeilBestellt(const IBeleg& quelle) {
  return quelle.IsAngebot() && std::ranges::any_of(*quelle.GetPositionsDaten(), [](const IPositionEntry* position) {
           return position->SupportsPosUebernahme() && position->IsUebergebbar() &&
                  Y_PosUebAuftraege::IsGewaehlt(*position, {});
         });
}

namespace {
// Beside a customer discount in its prices, an order may have a further one, which its goods get only by themselves.
bool HatWeiterenRabatt(const IBeleg& auftrag, const Y_SumTab& andere) {
  return YHatKundenRabattImPreis(auftrag) &&
         std::ranges::any_of(*auftrag.GetSummenDaten(), [&](const ISumTabEntry* zeile) {
           return zeile->IsKundenRabattEntry() && !zeile->IsAbsolut() && IsVereinbart(*zeile) &&
                  !andere.pFindKey(zeile->GetKid());
         });
}

// Their handles may be summed in one line. That gets it for both orders, or for none.
bool HatWeiterenRabattNebenSumme(const IBeleg& a, const IBeleg& b, const IBeleg& beleg) {
  return std::ranges::any_of(*beleg.GetPositionsDaten(), &IPositionEntry::IsSumZubehoerEntry) &&
         (HatWeiterenRabatt(a, *b.GetSummenDaten()) || HatWeiterenRabatt(b, *a.GetSummenDaten()));
}

// A quote beside the main order may have been ordered without the discounts of that.
bool IsAbgerufen(const IBeleg& auftrag, const IBeleg& vorgaenger) {
  return vorgaenger.IsHauptAuftrag() &&
         auftrag.GetAusVorgaengerUebernommenePosStkZahl(vorgaenger.GetKid()) == auftrag.GetPosStkZahl();
}

// A chain of invoices stays with the line that makes its own order round. Who has called off all of that may have typed
// the same sum there.
bool FehltRundungDerKette(const IBeleg& anderer, const IBeleg& auftrag) {
  constexpr Y_LumoAnsicht mandant = Y_LumoAnsicht::Mandant();
  return !IsAbgerufen(anderer, auftrag) || anderer.GetBelegBruttoSumme(mandant) != auftrag.GetBelegBruttoSumme(mandant);
}

// A discount on doors, or on what the customer gets his discount for, is no matter of who has sold nothing of that.
bool BetrifftWare(const ISumTabEntry& zeile, const IBeleg& auftrag) {
  const Y_WarenGruppenRabattEntry* const rabatt = zeile.GetWarenGruppenRabattEntry();
  if (!rabatt) return !zeile.IsKundenRabattEntry() || YHatRabattFaehiges(auftrag);
  const Y_RabattSummenListe& verkauft = auftrag.GetSummenDaten()->GetRabattSummen(Y_LumoAnsicht::Mandant());
  return std::ranges::any_of(rabatt->GetBezWarenGruppen(),
                             [&](const Y_ID& gruppe) { return verkauft.ContainsRabattTraegerKey(gruppe); });
}

// Then it is taken off the goods of another one, unless that has it, too.
bool HatWartendenRabatt(const IBeleg& auftrag, const IBeleg& anderer) {
  return std::ranges::any_of(*auftrag.GetSummenDaten(), [&](const ISumTabEntry* zeile) {
    const ISumTabEntry* const dort = anderer.GetSummenDaten()->pFindKey(zeile->GetKid());
    return WartetAufWare(*zeile) && BetrifftWare(*zeile, anderer) &&
           !(dort && IsVereinbart(*dort) && IsGleich(*dort, *zeile));
  });
}

bool IsFestNachMwst(const ISumTabEntry& zeile) {
  return zeile.IsZuAbschlagNachMwstEntry() && zeile.IsAbsolut() && IsVereinbart(zeile);
}

// The totals of a document, which came from its predecessor, beside another one that has goods there
struct Abgleich {
  const Y_SumTab& summen;
  const IBeleg &anderer, &vorgaenger, &beleg;

  // What only the other one has agreed on, and the percentages that only these totals have: its goods get them, too.
  // But what has a customer discount in its price gets only a further one of its own order.
  std::pair<Zeilen, Zeilen> GetUnterschiede(bool nurVorMwst) const {
    const auto gilt = [&](const ISumTabEntry& zeile) {
      return GiltIn(beleg, zeile) && BetrifftWare(zeile, anderer) && !(nurVorMwst && zeile.IsZuAbschlagNachMwstEntry());
    };
    // Whether a fixed amount has an effect takes a walk through all lines, and many orders may have brought one each.
    Zeilen dort = GetZeilen(anderer, gilt),
           hier = GetZeilen(summen, [&](const ISumTabEntry& zeile) { return !zeile.IsAbsolut() && gilt(zeile); });
    if (beleg.IsGutschrift())  // a final invoice is refunded with what its partial ones have charged behind VAT
      for (const IBeleg* teil : YGetGliederVor(anderer, Y_AtVKBelegArt::TeilRechnung()))
        std::ranges::copy(GetZeilen(*teil, IsFestNachMwst), std::back_inserter(dort));
    const bool imPreis = YHatKundenRabattImPreis(anderer);
    std::erase_if(hier, [&](const ISumTabEntry* zeile) {
      const auto istSie = [&](const ISumTabEntry* dortige) { return dortige->GetKid() == zeile->GetKid(); };
      return imPreis && zeile->IsKundenRabattEntry() && std::ranges::none_of(dort, istSie);
    });
    StreicheGemeinsame(dort, hier, beleg);
    return {std::move(dort), std::move(hier)};
  }

  // A fixed amount stands for no other. Orders from one quote have the same, each for itself.
  bool KommtMit(const ISumTabEntry& zeile) const {
    if (!zeile.IsAbsolut()) return false;
    return (YIsRundung(zeile, anderer) && KommtRundungMit()) ||
           (IsHier(zeile) && (GehtWeiter(zeile) || !HatEinWeiterer(zeile)));
  }

  // Has somebody else agreed on it, who may have it in his prices since? What the user has given on the document itself
  // is for all of it.
  bool HatEinWeiterer(const ISumTabEntry& zeile) const {
    std::vector<const IBeleg*> weitere = YGetQuellenWie(beleg, anderer, {});
    weitere.push_back(&vorgaenger);
    if (const IBeleg* const summenAus = YFindHerkunft(beleg); summenAus && summenAus->IsRechnung())  // written anew
      std::ranges::copy(YGetQuellenWie(YGetErsteRechnung(*summenAus), anderer, {}), std::back_inserter(weitere));
    return std::ranges::any_of(weitere, [&](const IBeleg* weiterer) {
      const ISumTabEntry* const dort = weiterer->GetSummenDaten()->pFindKey(zeile.GetKid());
      return weiterer != &anderer && dort && (IsVereinbart(*dort) || dort->IsVerrechnet());
    });
  }

 private:
  bool KommtRundungMit() const {
    return YIsInEinerKette(beleg) ? !FehltRundungDerKette(anderer, vorgaenger) : !YIsNurZumTeilBestellt(anderer);
  }
  bool IsHier(const ISumTabEntry& zeile) const {  // 0.00 is as good as deleted
    const ISumTabEntry* const hiesige = summen.pFindKey(zeile.GetKid());
    return hiesige && !hiesige->GetZuschlagBetrag(Y_LumoAnsicht::Mandant()).IsZero();
  }
  bool GehtWeiter(const ISumTabEntry& zeile) const {  // each call-off may have a part of what rounds the sum
    const ISumTabEntry* const dort = vorgaenger.GetSummenDaten()->pFindKey(zeile.GetKid());
    return dort && GehenWeiter(vorgaenger, anderer) && (IsGleich(*dort, zeile) || YIsRundung(zeile, anderer));
  }
};
}  // namespace

// What was called off has the terms of its main order, which may have more.
bool YHatGleicheZuAbschlaege(const Y_SumTab& summen, const IBeleg& anderer, const IBeleg& vorgaenger,
                             const IBeleg& beleg, bool nurVorMwst) {
  if (anderer.GetKid() == vorgaenger.GetKid()) return true;
  if (HatWeiterenRabattNebenSumme(anderer, vorgaenger, beleg)) return false;
  const Abgleich abgleich{summen, anderer, vorgaenger, beleg};
  const auto [fehlende, weitere] = abgleich.GetUnterschiede(nurVorMwst);
  const auto kommtMit = [&](const ISumTabEntry* zeile) { return abgleich.KommtMit(*zeile); };
  const auto istVonAnderen = [&](const ISumTabEntry* zeile) { return abgleich.HatEinWeiterer(*zeile); };
  return std::ranges::all_of(fehlende, kommtMit) &&
         (IsAbgerufen(anderer, vorgaenger) ||
          (std::ranges::none_of(weitere, istVonAnderen) && !HatWartendenRabatt(vorgaenger, anderer)));
}
