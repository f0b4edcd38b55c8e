// Is a position the same in two documents, and does it cost the same?
#include <functional>

#include "lumo/agreements/YRestDerRundung.h"
#include "lumo/checkers/YPosTabEntryBaseSettingsChecker.h"
#include "lumo/documents/YPosUebAuftraege.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/measures/IMass.h"
#include "lumo/measures/YArtikelMenge.h"
#include "lumo/positionprice/YPositionsPreis.h"
#include "lumo/postab/YLumoVisitorHelper.h"
#include "lumo/postab/YStueckzahl.h"
#include "lumo/settlement/YKundenRabattAngleich.h"
#include "lumo/subentries/YPosExtensionListe.h"
#include "lumo/subentries/YPositionsListe.h"
#include "lumo/subentries/YZubehoerEntry.h"
#include "lumo/subentries/YZubehoerListe.h"
#include "lumo/takeover/YGleicheTeile.h"
#include "lumo/takeover/YPositionsUebernahmeManager.h"
#include "lumo/totals/YJeAnsicht.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YWarenGruppenRabattEntry.h"
#include "platform/core/YDouble.h"

namespace {
// Article number and piece count must match exactly. The amounts go through AreDoublesEqual, so a
// mere rounding difference between two doubles does not make two parts different.
bool IsGleicherTeil(const IPosTabEntry* a, const IPosTabEntry* b) {
  return a->GetArtikelNr() == b->GetArtikelNr() && a->GetStueck() == b->GetStueck() &&
         AreDoublesEqual(a->GetMenge().GetValue(), b->GetMenge().GetValue());
}

// Not what is only offered there. The position may have got more since.
bool HasZubehoerVon(const IPositionEntry& position, const IPositionEntry& vorlage) {
  // The check runs one way: it asks whether the position has what the template counts. Accessories
  // that the position has beyond that do not make it false.
  const Y_ZubehoerListe &eigene = *position.GetZubehoerListe(), &dortige = *vorlage.GetZubehoerListe();
  // Comparing counts rather than looking for a single match keeps duplicates right. If the
  // template counts the same accessory twice and offers it a third time, the position needs two of
  // them. An accessory that is merely offered, with no counting twin, needs zero and passes.
  return std::ranges::all_of(dortige, [&](const IZubehoerEntry* zubehoer) {
    const auto istGleich = [&](const IZubehoerEntry* entry) { return IsGleicherTeil(entry, zubehoer); };
    const auto zaehlt = [&](const IZubehoerEntry* entry) { return YZaehlt(*entry) && istGleich(entry); };
    return std::ranges::count_if(eigene, istGleich) >= std::ranges::count_if(dortige, zaehlt);
  });
}

// The sums are gathered as a set of kids, so the order of the accessories does not matter, and two
// accessories in the same sum give one entry. Callers compare these sets or ask whether they are
// empty.
std::set<Y_ID> GetZubehoerSummen(const IPositionEntry& position) {
  std::set<Y_ID> summen;
  for (const IZubehoerEntry* entry : *position.GetZubehoerListe())
    if (const auto* zubehoer = dynamic_cast<const Y_ZubehoerEntry*>(entry); zubehoer && entry->IsSummiertesZubehoer())
      summen.insert(zubehoer->GetSumZubId().ToKid());
  return summen;
}

using Betrag = Y_Preis (Y_PositionsPreis::*)() const;
// True needs both prices in both views, and in each view at least one of the amounts must differ.
// A price that cannot be created therefore means "not different", and so does a difference that
// shows in one view alone.
bool HabenAnderenPreis(IPositionEntry& eine, IPositionEntry& andere, std::initializer_list<Betrag> betraege) {
  // What the customer has chosen in one of them is no other price. What both only offer may cost what it likes.
  const bool mitOptionen = Y_PositionsUebernahmeManager::IsNurEinmalVerkauft(eine, andere);
  // Both positions go through the same branch, so a price with options is not held against one
  // without.
  const auto erstelle = [&](IPositionEntry& position, Y_LumoAnsicht ansicht) {
    constexpr int level = Y_PositionsPreis::ExtLevel();  // knows what can be discounted
    return mitOptionen ? position.CreatePositionsPreisBearbeiter(ansicht, level)
                       : Y_PositionsPreis::CreateOhneOptionen(position, ansicht, level);
  };
  return std::ranges::all_of(y_beideAnsichten, [&](Y_LumoAnsicht ansicht) {
    const auto preis = erstelle(eine, ansicht), andererPreis = erstelle(andere, ansicht);
    return preis && andererPreis && std::ranges::any_of(betraege, [&](Betrag betrag) {
             return (*preis.*betrag)() != (*andererPreis.*betrag)();
           });
  });
}

// As a copy in a document that has none of its sums: each accessory costs there what its sum asks for it. What a sum
// only offers is in the price where the other position has it, too: it was chosen there.
std::unique_ptr<IPositionEntry> CreateOhneSummen(const IPositionEntry& position, const IPositionEntry& andere) {
  const Y_ZubehoerListe &eigene = *position.GetZubehoerListe(), &dortige = *andere.GetZubehoerListe();
  // These pointers lead into the original, not into the copy made below. The flags of the original
  // can still be read there after those of the copy have been reset.
  const std::vector<const IZubehoerEntry*> zubehoere(eigene.begin(), eigene.end());
  std::vector<const IZubehoerEntry*> andereZubehoere(dortige.begin(), dortige.end());
  // The result runs parallel to zubehoere: gleiche[i] belongs to zubehoere[i] and is null where
  // the other position has no match.
  const std::vector<const IZubehoerEntry*> gleiche = YFindGleiche(zubehoere, andereZubehoere);
  auto kopie = position.CreateCopy(position.GetPosTab());
  // This has to come before a price is made from the copy, or its accessories would still count as
  // part of a sum and not cost anything of their own here.
  for (IZubehoerEntry* zubehoer : *kopie->GetZubehoerListe())
    Y_PosTabEntryBaseSettingsChecker::ResetSummiertesZubehoer(*zubehoer);
  // What goes is summed, does not count and has no match in the other position. Whether it is
  // summed is asked of the original, since the loop above has cleared that in the copy. Deleting
  // goes by kid, so it relies on the copied accessories keeping theirs.
  for (std::size_t i = 0; i < zubehoere.size(); ++i)
    if (!gleiche[i] && zubehoere[i]->IsSummiertesZubehoer() && !YZaehlt(*zubehoere[i]))
      kopie->DeleteZubehoer(zubehoere[i]->GetKid());
  return kopie;
}

// What counts below a position
std::vector<const IPosTabEntry*> GetTeile(const IPositionEntry& position) {
  // The list holds plain pointers into the position and must not outlive it. Callers that pass a
  // temporary copy would be left with dangling entries.
  std::vector<const IPosTabEntry*> teile;
  const auto add = [&](const auto& liste) {
    for (const IPosTabEntry* teil : liste)
      if (YZaehlt(*teil)) teile.push_back(teil);
  };
  add(*position.GetPosExtensionListe());
  add(*position.GetZubehoerListe());
  // Follow-up accessories hang below an accessory, not in the list of the position, so they need a
  // pass of their own. Each is judged by its own YZaehlt.
  for (const IZubehoerEntry* zubehoer : *position.GetZubehoerListe()) add(*zubehoer->GetFolgeZubehoerListe());
  return teile;
}
}  // namespace

// ---- Its make

// A large document is compared whole, so no text is made of what is equal.
bool Y_PositionsUebernahmeManager::IsGleicheBauart(const IPositionEntry& eine, const IPositionEntry& andere) {
  // Measures are equal if their values are, or else if both print the same text. The text is made
  // just when the values differ, which keeps the usual case cheap.
  const auto istGleichesMass = [](const IMass* a, const IMass* b) {
    const Y_Menge hier = a->GetMenge(), dort = b->GetMenge();
    return hier == dort || hier.ToString() == dort.ToString();
  };
  // Measures and extensions are compared in order and must be equal in number. The same two
  // extensions in reverse order count as another make. Accessories are left out here;
  // IsAndersGebaut looks at them.
  return std::ranges::equal(eine.GetArtikelMenge().GetEinzelMengen(), andere.GetArtikelMenge().GetEinzelMengen(),
                            istGleichesMass) &&
         eine.GetArtikelNr() == andere.GetArtikelNr() &&
         std::ranges::equal(*eine.GetPosExtensionListe(), *andere.GetPosExtensionListe(), IsGleicherTeil);
}

// With a position missing, or with a sum on either side, the answer is false: there is nothing to
// compare. The order of the arguments matters, because an accessory that only the position has is
// no difference, while one that only the template counts is.
bool Y_PositionsUebernahmeManager::IsAndersGebaut(const IPositionEntry* position, const IPositionEntry* vorlage) {
  return position && vorlage && !position->IsSumPosTabEntry() && !vorlage->IsSumPosTabEntry() &&
         (!IsGleicheBauart(*position, *vorlage) ||
          !AreDoublesEqual(position->GetMenge().GetValue(), vorlage->GetMenge().GetValue()) ||
          !HasZubehoerVon(*position, *vorlage));
}

// ---- Its price

bool Y_PositionsUebernahmeManager::IsNurEinmalVerkauft(IPositionEntry& eine, IPositionEntry& andere) {
  // Parts that do not count are collected too, because the question is whether a part counts on
  // one side and not on the other. GetTeile would drop just those.
  const auto getTeile = [](IPositionEntry& position) {
    std::vector<const IPosTabEntry*> teile;
    Y_LumoVisitorHelper::ForEachEntry(position, [&](IPosTabEntry& teil) { return teile.push_back(&teil), true; });
    return teile;
  };
  // Parts without a partner do not show up in the pairs and so do not make this true.
  return YZaehlt(eine) != YZaehlt(andere) ||
         std::ranges::any_of(YFindPaare(getTeile(eine), getTeile(andere)),
                             [](const auto& paar) { return YZaehlt(*paar.first) != YZaehlt(*paar.second); });
}

// For sums the arguments are not interchangeable: the need of the origin, from YGetBedarf, is held
// against the amount of the position. For other positions the sets of sums decide alone.
bool Y_PositionsUebernahmeManager::IsGleichSummiert(const IPositionEntry& herkunft, const IPositionEntry& position) {
  return GetZubehoerSummen(herkunft) == GetZubehoerSummen(position) &&
         herkunft.IsSumPosTabEntry() == position.IsSumPosTabEntry() &&
         (!herkunft.IsSumPosTabEntry() || AreDoublesEqual(YGetBedarf(herkunft), position.GetMenge().GetValue()));
}

bool Y_PositionsUebernahmeManager::IsGleicheSumme(const IPositionEntry& eine, const IPositionEntry& andere) {
  // Prices are compared in the client's view only. The same test serves the sum itself and its
  // accessories, which are matched by their order in the list.
  const auto istGleich = [](const IPosTabEntry* a, const IPosTabEntry* b) {
    constexpr Y_LumoAnsicht mandant = Y_LumoAnsicht::Mandant();
    return a->GetArtikelPreis().GetArtikelPreis(mandant) == b->GetArtikelPreis().GetArtikelPreis(mandant) &&
           a->GetIdMwstKey() == b->GetIdMwstKey() && HabenGleicheKonditionen(*a, *b);
  };
  return istGleich(&eine, &andere) &&
         std::ranges::equal(*eine.GetZubehoerListe(), *andere.GetZubehoerListe(), istGleich);
}

// The customer may pay at another rate here.
bool Y_PositionsUebernahmeManager::IsAndersSummiert(const IPositionEntry& position, const IPositionEntry& summe) {
  // The sum is looked up by its kid in the document where the position was agreed. If there is no
  // such agreement, or the kid is not a sum of accessories there, nothing speaks against the sum
  // and the answer is false.
  const IPositionEntry* const dort = GetVereinbartePosition(position);
  const IPositionEntry* const dortige = dort ? dort->GetPosTab()->pFindPosition(summe.GetKid()) : nullptr;
  return dortige && dortige->IsSumZubehoerEntry() && !IsGleicheSumme(*dortige, summe);
}

bool Y_PositionsUebernahmeManager::IsSummeEinesAnderen(const Schritt& schritt, const IPositionEntry& summe) {
  if (!schritt.Lauf.Holds(schritt.Nach, summe.GetKid())) return false;  // found faster than that it is not there
  const IPositionEntry* const hiesige = schritt.Lauf.Find(schritt.Nach, summe.GetKid()).Position;
  // The list is filled by GetPosBezugsListe with the positions that the sum counts here. One of
  // them agreed at other terms is enough.
  Y_PositionsListe gezaehlte;
  return hiesige && hiesige->IsSumZubehoerEntry() && hiesige->GetPosBezugsListe(gezaehlte) &&
         std::ranges::any_of(gezaehlte,
                             [&](const IPositionEntry* position) { return IsAndersSummiert(*position, summe); });
}

bool Y_PositionsUebernahmeManager::HatAndereSummen(const Schritt& schritt, const IPositionEntry& vorlage) const {
  return std::ranges::any_of(GetZubehoerSummen(vorlage), [&](const Y_ID& kid) {
    // This returns before the map is touched, so "not there yet" is not remembered and a later
    // call can still find the sum.
    if (!schritt.Lauf.Holds(schritt.Nach, kid)) return false;  // it may still come
    // The answer is kept per sum and source document. The first call inserts false and works it
    // out below; later calls leave summe null and return the stored value. A sum that the
    // template's table does not hold stays at false. A change of the sum after the first call is
    // thus not noticed.
    const auto [andere, istNeu] = m_andereSummen.try_emplace({kid, vorlage.GetBeleg()->GetKid()});
    const IPositionEntry* const summe = istNeu ? vorlage.GetPosTab()->pFindPosition(kid) : nullptr;
    const IPositionEntry* const hiesige = summe ? schritt.Lauf.Find(schritt.Nach, kid).Position : nullptr;
    Y_Kid_Array gezaehlte;  // none: it came before its windows, maybe from another order
    // An empty sum has no positions whose agreements could be asked, so it is compared directly
    // with the one in the template's document. Otherwise IsSummeEinesAnderen asks the positions it
    // counts.
    const bool istLeer = hiesige && hiesige->GetPosBezugsListe(gezaehlte) && gezaehlte.IsEmpty();
    if (summe) andere->second = istLeer ? !IsGleicheSumme(*hiesige, *summe) : IsSummeEinesAnderen(schritt, *summe);
    return andere->second;
  });
}

// Asks merely whether one of the template's sums is there already, not whether its terms fit.
// HatAndereSummen answers that.
bool Y_PositionsUebernahmeManager::HatSummeVon(const Schritt& schritt, const IPositionEntry& vorlage) {
  return std::ranges::any_of(GetZubehoerSummen(vorlage),
                             [&](const Y_ID& kid) { return schritt.Lauf.Holds(schritt.Nach, kid); });
}

// One of the two has the customer discount in its price. The other one may be some cents off with it.
static bool KostetMitKundenRabattAnders(IPositionEntry& vereinbarte, IPositionEntry& berechnete) {
  // Only one side is asked, so the caller must have made sure that exactly one of the two has the
  // discount in its price. IsAndersBerechnet does so before it calls this.
  const bool hatIhnDieVereinbarte = vereinbarte.GetBeleg()->GetSummenDaten()->ContainsVerrechneteKundenRabatte();
  IPositionEntry &mit = hatIhnDieVereinbarte ? vereinbarte : berechnete,
                 &ohne = hatIhnDieVereinbarte ? berechnete : vereinbarte;
  // The copy is made in the table of the document with the discount, then given the same
  // discounts, so that both prices are made on equal terms. The original stays as it is.
  const auto kopie = ohne.CreateCopy(mit.GetPosTab());
  const auto getPreis = [](IPositionEntry& position) {
    const auto preis = Y_PositionsPreis::CreateOhneOptionen(position, Y_LumoAnsicht::Mandant(), 0);
    return preis ? preis->GetEinzelPreis().GetValue() : Y_Currency();
  };
  Y_Error error;
  // If the discounts cannot be applied to the copy, the positions count as not different.
  // Otherwise the difference must be more than YSindNurCents lets pass for that document.
  return YGleicheKundenRabatteAn(*kopie, *ohne.GetBeleg(), *mit.GetBeleg(), error) &&
         !YSindNurCents(getPreis(*kopie) - getPreis(mit), *mit.GetBeleg()->GetSummenDaten());
}

bool Y_PositionsUebernahmeManager::IsAndersBerechnet(IPositionEntry& vereinbarte, IPositionEntry& berechnete) {
  if (YIsKundenRabattNurEinmalImPreis(*vereinbarte.GetBeleg(), *berechnete.GetBeleg()))
    return KostetMitKundenRabattAnders(vereinbarte, berechnete);
  const Betrag preis = &Y_PositionsPreis::GetEinzelPreis;
  // Where the discount cannot be compared, this is the unit price once more, and the second
  // comparison adds nothing.
  const Betrag rabattierter =
      YIsRabattVergleichbar(vereinbarte, berechnete) ? &Y_PositionsPreis::GetEpKundenRabattFaehig : preis;
  const auto istAnders = [&](IPositionEntry& eine, IPositionEntry& andere) {
    return HabenAnderenPreis(eine, andere, {preis, rabattierter});
  };
  // For sums the price of the whole says little, so the article prices of the sum and of its
  // counting parts are compared instead, along with the piece counts of the parts.
  if (vereinbarte.IsSumPosTabEntry() || berechnete.IsSumPosTabEntry()) {  // of which each may count other windows
    const auto kostetAnders = [](const IPosTabEntry& eine, const IPosTabEntry& andere) {
      return std::ranges::all_of(y_beideAnsichten, [&](Y_LumoAnsicht ansicht) {
        return eine.GetArtikelPreis().GetArtikelPreis(ansicht) != andere.GetArtikelPreis().GetArtikelPreis(ansicht);
      });
    };
    const auto hier = GetTeile(vereinbarte), dort = GetTeile(berechnete);
    const auto paare = YFindPaare(hier, dort);
    // A part without a partner makes the sums different. With three parts here and two there, at
    // most two pairs are found, and 2 is less than 3.
    return kostetAnders(vereinbarte, berechnete) || paare.size() < std::max(hier.size(), dort.size()) ||
           std::ranges::any_of(
               paare,
               [&](const auto& paar) {
                 const auto& [teil, dortiger] = paar;
                 return teil->GetStueck() != dortiger->GetStueck() || kostetAnders(*teil, *dortiger);
               });
  }
  // Without sums on either side no copies are needed.
  if (GetZubehoerSummen(vereinbarte).empty() && GetZubehoerSummen(berechnete).empty())
    return istAnders(vereinbarte, berechnete);
  // Each copy is made with a view to the other position, so both originals are needed twice. The
  // temporaries live until the call has returned, which is long enough since it keeps no reference
  // to them.
  return istAnders(*CreateOhneSummen(vereinbarte, berechnete),  // one sum may cost more by now
                   *CreateOhneSummen(berechnete, vereinbarte));
}

// What the customer has chosen of the first ones is no other price: beside options, that of the article tells.
bool Y_PositionsUebernahmeManager::KostenWeitereAnders(IPositionEntry& weitere, IPositionEntry& fruehere) {
  // The condition before the question mark is the whole "or". Without options, or with the
  // customer discount in just one of the prices, the full comparison is made; otherwise the
  // article's piece price alone decides.
  return Y_PosUebAuftraege::GetOptionen(weitere).empty() ||
                 YIsKundenRabattNurEinmalImPreis(*weitere.GetBeleg(), *fruehere.GetBeleg())
             ? IsAndersBerechnet(weitere, fruehere)
             : HabenAnderenPreis(weitere, fruehere, {&Y_PositionsPreis::GetArtikelStueckPreis});
}

using Vergleich = std::function<bool(const IPosTabEntry&, const IPosTabEntry&)>;

// Does what has terms of its own differ? Below a position that is only what is shown: by itself, or in a sum of
// accessories. Sums that come along hold for all that is there by then, but for what an earlier invoice has billed.
enum class Verrechnetes { FolgtPosition, HatEigenes };
static bool IsAnders(const IPositionEntry& position, const IPositionEntry& andere, const Y_Kid_Set& gefragte,
                     Verrechnetes verrechnetes, const Vergleich& unterscheidetSich) {
  if (position.IsSumPosTabEntry()) return false;
  // Accessories in a sum normally follow that sum and are skipped below. In a position copied from
  // an earlier document they are compared after all.
  const bool istBerechnet = position.IsAusVorgBelegKopiert();
  const auto hatEigene = [&](const IPosTabEntry& teil) {
    return teil.IsAusgewiesen() || (verrechnetes == Verrechnetes::HatEigenes && teil.IsVerrechnet());
  };
  const auto istAnders = [&](const auto& paar) {
    const auto& [teil, dortiger] = paar;
    if (teil->IsSummiertesZubehoer() && !istBerechnet) return false;
    const auto* const summiertes =
        dortiger->IsSummiertesZubehoer() ? dynamic_cast<const Y_ZubehoerEntry*>(dortiger) : nullptr;
    // If the other part is in a sum, it counts when this position is already billed or when its
    // sum is not among those asked about. If it is in none, both parts must have terms of their
    // own.
    const bool zaehlt = summiertes ? istBerechnet || !gefragte.Contains(summiertes->GetSumZubId().ToKid())
                                   : hatEigene(*teil) && hatEigene(*dortiger);
    return zaehlt && unterscheidetSich(*teil, *dortiger);
  };
  // The position itself is compared first, without regard to what counts below it. A part that
  // only one side has is not a difference here.
  return unterscheidetSich(position, andere) ||
         std::ranges::any_of(YFindPaare(GetTeile(position), GetTeile(andere)), istAnders);
}

// Would a copy of the other one cost another VAT in the document of the position?
bool Y_PositionsUebernahmeManager::IsAndersVersteuert(const IPositionEntry* position, const IPositionEntry* andere,
                                                      const Y_Kid_Set& gefragte) {
  if (!position || !andere) return false;
  // Both keys are resolved with the settings of the position, so a difference comes from the keys
  // and not from the two documents.
  const Y_MwstSettings* const mwst = position->GetMwstSettings();
  // Rates are compared, not keys: two keys that both lead to 19 percent are no difference. A key
  // without settings gives a default rate, so two such keys are equal as well.
  const auto getSatz = [&](const IPosTabEntry& entry) {
    Y_ID key = entry.GetIdMwstKey();
    return Y_BelegManager::GetResultingMwstSettings(mwst, key, NoError())
               ? Y_BelegManager::GetResultingMwstProzent(mwst, key)
               : Y_Prozent();
  };
  return IsAnders(*position, *andere, gefragte, Verrechnetes::HatEigenes,
                  [&](const IPosTabEntry& a, const IPosTabEntry& b) { return getSatz(a) != getSatz(b); });
}

// Would the document book the one under another account, cost centre or commission group than the other?
static bool IsAndersGebucht(const IBeleg* beleg, const IPosTabEntry& eine, const IPosTabEntry& andere) {
  using Ermittle = bool (*)(const IBeleg*, const Y_ID&, Y_ID&);
  // Both lookups must succeed before the results are compared. If one side has no account or cost
  // centre to be found, that is no difference.
  const auto istAnders = [&](Ermittle ermittle, Y_ID (IPosTabEntry::*getKid)() const) {
    Y_ID hier, dort;
    return ermittle(beleg, (eine.*getKid)(), hier) && ermittle(beleg, (andere.*getKid)(), dort) && hier != dort;
  };
  return istAnders(&Y_BelegManager::GetResultingErloesKonto, &IPosTabEntry::GetErloeskonto) ||
         istAnders(&Y_BelegManager::GetResultingKostenStelle, &IPosTabEntry::GetFibuKostenStelle) ||
         eine.GetProvision() != andere.GetProvision();
}

static bool HabenGleichenRabatt(const IPosTabEntry& eine, const IPosTabEntry& andere) {
  // Both entries must belong to a position, since the result is dereferenced without a check.
  const IPositionEntry &hier = *YPositionVon(eine), &dort = *YPositionVon(andere);
  // A different discount flag matters only where the discounts of the two positions can be
  // compared at all.
  if (eine.IsKundenRabattFaehig() != andere.IsKundenRabattFaehig() && YIsRabattVergleichbar(dort, hier)) return false;
  const Y_ID gruppe = eine.GetWarenGruppe(), dortige = andere.GetWarenGruppe();
  if (gruppe == dortige || !hier.GetBeleg()) return true;
  // Different groups are harmless unless an active group discount in the first entry's document
  // covers one and not the other. If a line covers both groups or neither, both entries get the
  // same from it. The second document is not asked.
  return std::ranges::none_of(*hier.GetBeleg()->GetSummenDaten(), [&](const ISumTabEntry* zeile) {
    const Y_WarenGruppenRabattEntry* const rabatt = zeile->GetWarenGruppenRabattEntry();
    return rabatt && !rabatt->IsInAktiv() &&
           rabatt->HasBezugToWarenGruppe(gruppe) != rabatt->HasBezugToWarenGruppe(dortige);
  });
}

// Accounts and cost centres are resolved in the document of the first entry, so swapping the
// arguments may change the answer.
bool Y_PositionsUebernahmeManager::HabenGleicheKonditionen(const IPosTabEntry& eine, const IPosTabEntry& andere) {
  return eine.IsSkontoFaehig() == andere.IsSkontoFaehig() && eine.IsDienstleistung() == andere.IsDienstleistung() &&
         !IsAndersGebucht(YPositionVon(eine)->GetBeleg(), eine, andere) && HabenGleichenRabatt(eine, andere);
}

// Unlike HatAndereKonditionen this looks at discounts alone, and at each pair of counting parts,
// whether or not they have terms of their own.
bool Y_PositionsUebernahmeManager::IsAndersRabattiert(const IPositionEntry& position, const IPositionEntry& andere) {
  return !HabenGleichenRabatt(position, andere) ||
         std::ranges::any_of(YFindPaare(GetTeile(position), GetTeile(andere)),
                             [](const auto& paar) { return !HabenGleichenRabatt(*paar.first, *paar.second); });
}

// FolgtPosition means that a part which is billed but not shown by itself is taken to follow its
// position, whereas IsAndersVersteuert compares such parts too. A missing position gives false.
bool Y_PositionsUebernahmeManager::HatAndereKonditionen(const IPositionEntry* position, const IPositionEntry* andere,
                                                        const Y_Kid_Set& gefragte) {
  return position && andere &&
         IsAnders(*position, *andere, gefragte, Verrechnetes::FolgtPosition, std::not_fn(HabenGleicheKonditionen));
}
