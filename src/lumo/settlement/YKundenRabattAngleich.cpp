/*
 * Keeps a customer discount from being given twice or lost when positions move between documents.
 * A discount line is either settled, so that it is already in the prices, or open, so that the
 * total still takes it off. The functions compare this state in the origin and in the target,
 * following the chain of origins where needed. Depending on the result, lines are reopened or
 * copied, positions are barred from the discount or admitted to it again, or it is worked into the
 * price of a new position.
 */
#include "lumo/settlement/YKundenRabattAngleich.h"

#include "lumo/agreements/YBerechneteZeilen.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/entries/IPositionEntry.h"
#include "lumo/postab/YLumoVisitorHelper.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/settlement/YBelegPreisVerrechner.h"
#include "lumo/status/YNachfolger.h"
#include "lumo/subentries/YPositionsListe.h"
#include "lumo/totals/YSumTabGpPreisAktualisierer.h"
#include "lumo/totalstable/YSumTab.h"

bool YHatRabattFaehiges(const IBeleg& beleg) {
  // The visit ends at the first entry that can be discounted, and an ended visit returns false;
  // hence the two negations. A document without entries gives false.
  return !Y_LumoVisitorHelper::ForEachEntry(*beleg.GetPositionsDaten(),
                                            [](IPosTabEntry& entry) { return !entry.IsKundenRabattFaehig(); });
}

// An order leaves the lines of such discounts behind in its quote, and takes the prices. One that still has the line
// was made before that went into the prices there.
bool YHatKundenRabattImPreis(const IBeleg& beleg) {
  // Remembers the documents already seen, so that origins which refer to each other in a circle
  // end the loop.
  Y_Kid_Set besuchte;
  const auto isImPreis = [&](const ISumTabEntry* zeile) {
    const ISumTabEntry* const hier = beleg.GetSummenDaten()->pFindKey(zeile->GetKid());
    // An earlier settled line does not count if this document still has the same line open,
    // because its own total then gives the discount.
    return zeile->IsKundenRabattEntry() && zeile->IsVerrechnet() && (!hier || hier->IsVerrechnet());
  };
  for (const IBeleg* einer = &beleg; einer && einer->SupportsBelegSummen() && besuchte.Add(einer->GetKid());
       einer = YFindHerkunft(*einer))
    if (std::ranges::any_of(*einer->GetSummenDaten(), isImPreis)) return true;
  return false;
}

namespace {
// A line that the document does not know is no matter of its prices, unless another one has brought it here.
bool IsImPreis(const ISumTabEntry& rabatt, const IBeleg& herkunft, const IBeleg& ziel) {
  // If the origin has the line itself, its state there decides alone. Other sources are asked only
  // about a line that the origin does not know.
  if (const ISumTabEntry* dort = herkunft.GetSummenDaten()->pFindKey(rabatt.GetKid())) return dort->IsVerrechnet();
  if (!ziel.GetVorgang() || !YHatKundenRabattImPreis(herkunft)) return false;
  Y_Kid_Set andere = YGetQuellen(ziel);
  if (const X_Id& summenAus = ziel.GetSummenDaten()->GetHerkunftsBelegId(); !summenAus.IsNull())
    andere.Add(summenAus.ToKid());  // also before its positions come
  return std::ranges::any_of(andere, [&](const Y_ID& kid) {
    const IBeleg* const anderer = ziel.GetVorgang()->GetBeleg(kid);
    return anderer && anderer->GetSummenDaten()->pFindKey(rabatt.GetKid());
  });
}

bool IsOffenerKundenRabatt(const ISumTabEntry* zeile) {
  // An absolute discount counts whatever its amount, a percentage only if it is not zero.
  const bool gibtEtwas = zeile->IsAbsolut() || zeile->GetZuschlagPrz().GetValue() != 0;
  return zeile->IsKundenRabattEntry() && zeile->IsAktiv() && !zeile->IsVerrechnet() && gibtEtwas;
}

// Refunded goods that are billed anew name no origin. Their totals come from the first invoice: if that takes a
// customer discount off, they say themselves who gets it.
bool IsNeuGeschriebenFuer(const IBeleg& auftrag, const IPositionEntry& position) {
  // The position must belong to a document. The chain runs from there to the invoice that gave the
  // totals, on to the first invoice, and to the order that this one came from.
  const IBeleg* const summenAus = YFindHerkunft(*position.GetBeleg());
  return !position.IsAusVorgBelegUebernommen() && summenAus && summenAus->IsRechnung() &&
         std::ranges::none_of(*summenAus->GetSummenDaten(), IsOffenerKundenRabatt) &&
         YFindHerkunft(YGetErsteRechnung(*summenAus)) == &auftrag;
}

// A sum of accessories names no origin, and twins from one quote have the same id: it comes with what it counts.
bool IsVon(const IBeleg& herkunft, const IPositionEntry& position) {
  if (!position.IsSumZubehoerEntry())
    return position.GetVorgaengerBelegId() == herkunft.GetKid() || YIsAusVertragKopiert(position, herkunft) ||
           IsNeuGeschriebenFuer(herkunft, position);
  // The sum is traced through the positions that it counts, and a single one from the origin is
  // enough.
  Y_PositionsListe gezaehlte;
  return position.GetPosBezugsListe(gezaehlte) &&
         std::ranges::any_of(gezaehlte, [&](const IPositionEntry* gezaehltes) { return IsVon(herkunft, *gezaehltes); });
}
}  // namespace

bool YErgaenzeKundenRabatteAnderer(Y_SumTab& summen, const IBeleg& vorgaenger, const IBeleg& ziel) {
  const Y_VkVorgang* const vorgang = ziel.GetVorgang();  // null: a loose copy
  // Totals that already take a customer discount off are left alone, so no second one is added.
  if (!vorgang || std::ranges::any_of(summen, IsOffenerKundenRabatt)) return false;
  // The first source with an outstanding discount decides: its lines are taken over and the search
  // ends.
  for (const Y_ID& kid : YGetQuellen(ziel)) {
    const IBeleg* const anderer = vorgang->GetBeleg(kid);
    const auto stehtNochAus = [&](const ISumTabEntry* zeile) {  // an earlier invoice may have given a fixed one
      return IsOffenerKundenRabatt(zeile) && !(zeile->IsAbsolut() && YIsAnderswoBerechnet(*zeile, *anderer, ziel));
    };
    // The null check has to come first, since stehtNochAus dereferences anderer.
    if (!anderer || !anderer->SupportsBelegSummen() || std::ranges::none_of(*anderer->GetSummenDaten(), stehtNochAus))
      continue;
    if (!YHatKundenRabattImPreis(vorgaenger)) return false;  // this may read earlier documents
    for (const ISumTabEntry* zeile : *anderer->GetSummenDaten()) {
      if (!stehtNochAus(zeile)) continue;
      // A line that is already there is opened again instead of being added twice under the same
      // id.
      if (ISumTabEntry* const hier = summen.pFindKey(zeile->GetKid())) hier->SetVerrechnet(false);
      else summen.AppendEntry(Y_SumTabGpPreisAktualisierer::CreateCopy(*zeile, summen));
    }
    return true;
  }
  return false;
}

bool YIsKundenRabattImPreis(const IBeleg& herkunft, const IBeleg& ziel, const Y_SumTab& summen) {
  return std::ranges::any_of(summen, [&](const ISumTabEntry* zeile) {
    // Only open lines matter: a settled one takes nothing off the total, so it cannot count twice.
    return zeile->IsKundenRabattEntry() && !zeile->IsVerrechnet() && IsImPreis(*zeile, herkunft, ziel);
  });
}

bool YGibtVerrechnetenNoch(const Y_SumTab& summen, const IBeleg& herkunft) {
  return std::ranges::any_of(summen, [&](const ISumTabEntry* zeile) {
    if (!IsOffenerKundenRabatt(zeile)) return false;
    // The same line is compared in both places: open in these totals, settled in the origin.
    const ISumTabEntry* const dort = herkunft.GetSummenDaten()->pFindKey(zeile->GetKid());
    return dort && dort->IsVerrechnet();
  });
}

void YAddRabattierte(const IBeleg& herkunft, const IBeleg& ziel, const Y_SumTab& summen,
                     std::vector<IPositionEntry*>& rabattierte) {
  if (!YIsKundenRabattImPreis(herkunft, ziel, summen)) return;
  for (IPositionEntry* position : *ziel.GetPositionsDaten())
    if (IsVon(herkunft, *position)) rabattierte.push_back(position);
}

bool YIsKundenRabattNurEinmalImPreis(const IBeleg& a, const IBeleg& b) {
  const auto isImPreisVon = [](const IBeleg& einer, const IBeleg& anderer) {
    return einer.GetSummenDaten()->ContainsVerrechneteKundenRabatte() &&
           std::ranges::any_of(*anderer.GetSummenDaten(), IsOffenerKundenRabatt);
  };
  // Asked in both directions, so the order of the two documents does not matter.
  return isImPreisVon(a, b) || isImPreisVon(b, a);
}

// What has one in its price is left out anyway.
bool YIsRabattVergleichbar(const IPositionEntry& vereinbarte, const IPositionEntry& berechnete) {
  const IBeleg *const dort = vereinbarte.GetBeleg(), *const hier = berechnete.GetBeleg();
  return dort && hier && hier->SupportsBelegSummen() &&
         std::ranges::any_of(*hier->GetSummenDaten(), IsOffenerKundenRabatt) && !YHatKundenRabattImPreis(*dort) &&
         !YHatKundenRabattImPreis(*hier);
}

bool YIsKopieDoppeltRabattiert(const IPositionEntry& original, const IBeleg& ziel) {
  const IBeleg* const herkunft = original.GetBeleg();
  // A copy within the same document is no case of this, as position and total share one state
  // there.
  return herkunft && herkunft != &ziel && YHatKundenRabattImPreis(*herkunft) && ziel.SupportsBelegSummen() &&
         original.IsKundenRabattFaehig() && std::ranges::any_of(*ziel.GetSummenDaten(), IsOffenerKundenRabatt);
}

void YNimmVomKundenRabattAus(IPositionEntry& position) {
  Y_LumoVisitorHelper::ForEachEntry(position, [](IPosTabEntry& entry) {
    // The position itself is visited as well as what belongs to it; returning true keeps the visit
    // going.
    entry.SetKundenRabattFaehig(false);
    return true;
  });
}

void YNimmInKundenRabattAuf(IPositionEntry& position, const IBeleg& herkunft) {
  // Without a valid predecessor the position's own id is looked up. If the origin has no such
  // position, nothing changes.
  const Y_ID dort = position.GetVorgaengerPosId();
  IPositionEntry* const original =
      herkunft.GetPositionsDaten()->pFindPosition(dort.IsValid() ? dort : position.GetKid());
  if (!original) return;
  // Collected from the original first, then applied to the copy. The position itself is matched by
  // the id of the original, because its own may differ; the entries below it are matched by their
  // own ids.
  Y_Kid_Set rabattFaehige;
  Y_LumoVisitorHelper::ForEachEntry(*original, [&](IPosTabEntry& entry) {
    if (entry.IsKundenRabattFaehig()) rabattFaehige.Add(entry.GetKid());
    return true;
  });
  Y_LumoVisitorHelper::ForEachEntry(position, [&](IPosTabEntry& entry) {
    if (rabattFaehige.Contains(entry.IsPosition() ? original->GetKid() : entry.GetKid()))
      entry.SetKundenRabattFaehig(true);
    return true;
  });
}

bool YGleicheKundenRabatteAn(IPositionEntry& neue, const IBeleg& herkunft, const IBeleg& ziel, Y_Error& error) {
  Y_SumTabEntryListe verrechnete;
  // Collects lines that are settled here and still open in the origin: the prices of the new
  // position lack exactly these discounts. A line unknown to the origin is left out.
  for (ISumTabEntry* zeile : *ziel.GetSummenDaten()) {
    if (!zeile->IsKundenRabattEntry() || !zeile->IsVerrechnet()) continue;
    const ISumTabEntry* const dort = herkunft.GetSummenDaten()->pFindKey(zeile->GetKid());
    if (dort && !dort->IsVerrechnet()) verrechnete.AddTail(zeile);
  }
  Y_VerrechnungsSettings settings;
  settings.SetPercentageMode();
  Y_BelegPreisVerrechner preise(Y_LumoAnsicht::Mandant(), settings);
  const bool verrechnet = preise.VerrechneKundenRabatt(neue, verrechnete) || YFail(error, preise.GetError());
  // The opposite case: the price already contains what this total still takes off, so the position
  // is barred from it. This happens even if the settling above failed.
  if (YIsKundenRabattImPreis(herkunft, ziel, *ziel.GetSummenDaten())) YNimmVomKundenRabattAus(neue);
  return verrechnet;
}
