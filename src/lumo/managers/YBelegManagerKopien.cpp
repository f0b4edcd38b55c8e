// New entries from old ones.
#include "lumo/checkers/YBestellungsPosTabEntrySettingsChecker.h"
#include "lumo/checkers/YPosTabEntryCopySettingsChecker.h"
#include "lumo/checkers/YPosTabEntryDuplicateSettingsChecker.h"
#include "lumo/checkers/YPosTabEntrySplitSettingsChecker.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/documents/YPosUebAuftraege.h"
#include "lumo/entries/YArtikelEntry.h"
#include "lumo/entries/YEntrySteps.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/entries/YKonstruktionsVarEntry.h"
#include "lumo/entries/YSumPosTabEntry.h"
#include "lumo/entries/YSumZubehoerEntry.h"
#include "lumo/entries/YTechnikArtikelEntry.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/managers/YSumZubehoerManager.h"
#include "lumo/managers/YTechnikSaetze.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YPosTabEntryFactory.h"
#include "lumo/postab/YStueckzahl.h"
#include "lumo/production/YPosTabEntryZeitenManager.h"
#include "lumo/settlement/YKonstruktionsVarEntryPreisManager.h"
#include "lumo/settlement/YKundenRabattAngleich.h"
#include "lumo/settlement/YVariantenKonditionen.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/status/YPositionsStatus.h"
#include "lumo/status/YPositionsStatusManager.h"
#include "lumo/subentries/IFolgeZubehoerEntry.h"
#include "lumo/subentries/IPosExtensionEntry.h"
#include "lumo/subentries/YSumFolgeZubehoerEntry.h"
#include "lumo/subentries/YZubehoerEntry.h"
#include "lumo/subentries/YZubehoerListe.h"
#include "lumo/takeover/YPartnerPreise.h"
#include "lumo/takeover/YPositionsUebernahmeManager.h"
#include "platform/core/YDouble.h"
#include "platform/screen/YResource.h"

namespace {
using Position = Y_BelegManager::Position;
using Factory = Y_PosTabEntryFactory;

// A missing table or document is refused silently, an unsupported class with a message. The class
// to ask for is that of the new entry, which for sums and variants is not the class of the source.
bool Accepts(const Y_PosTab* posTab, const Y_LStringW& entryClass) {
  if (!posTab || !posTab->GetOwner()) return false;
  return posTab->GetOwner()->Supports(entryClass) ||
         YReportError(L"ERF_HINT_ENTRY_NOT_SUPPORTED_BY_BELEG", {YTextOf(entryClass.ToLower())});
}

// The factory picks the class by the name of the source, so the copy has its type. If creating or
// filling fails, the half-made entry is destroyed here and the caller sees null.
Position CopyOf(Y_PosTab* posTab, const IPositionEntry* quelle) {
  Position kopie = posTab && quelle ? Factory::CreatePositionByClassName(posTab, quelle->ClassName()) : nullptr;
  return kopie && kopie->CopyFrom(quelle) ? std::move(kopie) : nullptr;
}

// A line that sums accessories owns them, and nobody else can: what is made of it is an article.
Position ArtikelOf(Y_PosTab* posTab, const IPositionEntry* quelle) {
  const auto* const summe = dynamic_cast<const Y_SumZubehoerEntry*>(quelle);
  if (!summe || !Accepts(posTab, Y_ArtikelEntry::StaticClassName())) return nullptr;
  // The source is const, so its line is looked up again by id in its own table to get a changeable
  // one. Pending quantities must be fetched before the copy below reads them. A source without a
  // table, or one not found there, skips this step.
  IPositionEntry* const zeile = summe->GetPosTab() ? summe->GetPosTab()->pFindPosition(summe->GetKid()) : nullptr;
  if (auto* const offene = dynamic_cast<Y_SumZubehoerEntry*>(zeile)) offene->HoleMengenNach();  // in a bulk change
  auto kopie = Factory::CreateArtikelEntry(posTab);
  return kopie && kopie->CopyFromSumZubehoerEntry(summe) ? std::move(kopie) : nullptr;
}

// The prices compared below are read in this one view, as amounts from different views could not
// be subtracted from each other.
constexpr Y_LumoAnsicht s_mandant = Y_LumoAnsicht::Mandant();

// For one, with its surcharges and attachments
Y_Currency GetPreisJeStueck(const IPositionEntry& position, Y_Currency (*preis)(const IPosTabEntry&)) {
  // The caller chooses the kind of price by passing a function, so both sides of a comparison are
  // summed alike. A position at 100 with an attachment at 10 that has 2 pieces gives 120; parts
  // that do not count in the position are left out.
  Y_Currency summe = preis(position);
  for (const IPosExtensionEntry* const teil : *position.GetPosExtensionListe())
    if (YZaehltInPosition(*teil)) summe += preis(*teil) * teil->GetStueck();
  return summe;
}
Y_Currency Vereinbart(const IPosTabEntry& entry) { return entry.GetEigenAnteilEinzelPreis(s_mandant); }
// Builds the price from the basic one with the external discount alone. A basic price of 200 with
// 10 % and a quantity of 1.5 gives 200 - 20 = 180, then 270. The discount and the product each
// become a Y_Preis in the currency, which is why the result does not follow the basic price
// exactly.
Y_Currency OhneInternenRabatt(const IPosTabEntry& entry) {
  const Y_ArtikelPreis& preis = entry.GetArtikelPreis();
  const Y_Waehrung* const waehrung = preis.GetWaehrung(s_mandant);
  const Y_Currency vkPreis = preis.GetVkBasisPreis(s_mandant);
  const Y_Preis rabatt(vkPreis.ToDouble() * preis.GetRabattProzentExtern(s_mandant) / 100, waehrung);
  return Y_Preis((vkPreis - rabatt).ToDouble() * entry.GetMenge().GetValue(), waehrung);
}

// Who chooses a variant pays what it was offered at beside its window, now and once internal discounts end.
bool TakeAngebotenenPreis(Y_KonstruktionsEntry& fenster, const Y_KonstruktionsVarEntry& variante) {
  const Y_KonstruktionsEntry* const basis = variante.GetRefKonstruktion();
  // A reference into the window: the steps below change this price, and the comparisons read it
  // again each time.
  Y_ArtikelPreis& preis = fenster.GetDaten().m_artikelPreis;
  using Manager = Y_KonstruktionsVarEntryPreisManager;
  // A price can be matched just if the reference window has one and either the new window or the
  // variant brings one too. Otherwise the times are taken over and the price stays as it was
  // copied.
  const bool bepreist =
      basis && Manager::HasPreis(*basis) && (Manager::HasPreis(fenster) || variante.HasEigenenPreis());
  if (bepreist) YTakeKonditionen(*basis, fenster);
  Y_PosTabEntryZeitenManager::AddGetippte(fenster.GetDaten().m_artikelZeit, variante.GetArtikelZeit());
  if (!bepreist) return true;
  const auto& teile = *fenster.GetPosExtensionListe();  // as they will be in their document
  // The schemata can change prices, so they are applied to the window and its parts before
  // anything is measured. The first failure ends the whole copy.
  if (!Y_EntrySteps::ApplySchemata(fenster, nullptr) ||
      !std::all_of(teile.begin(), teile.end(), [](auto* teil) { return Y_EntrySteps::ApplySchemata(*teil, nullptr); }))
    return false;
  const double menge = fenster.GetMenge().GetValue(), anteil = 1 - preis.GetRabattProzentExtern(s_mandant) / 100;
  // The difference is divided by the quantity below; with none there is nothing to match, and that
  // is no failure.
  if (AreDoublesEqual(menge, 0)) return true;
  // What the price for one unit of quantity lacks, computed afresh on each call. If the reference
  // window costs 1000, the variant 150, the new window 1100 and the quantity is 2, it gives (1150
  // - 1100) / 2 = 25. A negative value means that the window is too dear.
  const auto fehlt = [&](auto preisart) {
    return (GetPreisJeStueck(*basis, preisart) + GetPreisJeStueck(variante, preisart) -
            GetPreisJeStueck(fenster, preisart))
               .ToDouble() /
           menge;
  };
  // The discount for the customer is rounded each time: the last cent may take a few steps more.
  const int schritte = AreDoublesEqual(anteil, 0) || preis.GetPreisBasis()->HasError() ? 0 : 5;
  // Five steps at most, so rounding that never meets the target cannot loop for ever. There are
  // none with an external discount of 100 %, where the division would be by zero, or with a faulty
  // price basis.
  for (int i = 0; i < schritte && fehlt(OhneInternenRabatt) != 0; ++i) {
    // The first step allows for the discount: if 45 are missing at 10 %, the basic price has to
    // rise by 45 / 0.9 = 50. Later steps deal with small remainders and add them undivided.
    const double betrag = fehlt(OhneInternenRabatt) / (i == 0 ? anteil : 1);
    if (!Manager::AddToVkPreis(preis, Y_Currency::FromDouble(betrag))) return false;
  }
  bool changed = false;
  // Measured after the loop, which has moved this price too. What is still missing with internal
  // discounts included goes into the corrected article price, so that the basic price found above
  // stays.
  const double rest = fehlt(Vereinbart);
  return rest == 0 || preis.ChangeArtikelPreisTo(s_mandant, preis.GetKorrArtikelPreis(s_mandant) + rest, changed);
}

// Has the checker prepare a copy. One that was prepared only in part is of use all the same, unless it names the
// technique data of its source: deleting it would delete those.
template <class Checker>
bool Prepare(IPosTabEntry& kopie, const std::function<bool(Checker&)>& work) {
  Checker checker(kopie.GetPosTab());
  // Has to be read before the checker works on the copy, because the report at the end starts from
  // this earlier state.
  const auto optionen = Y_PosUebAuftraege::GetOptionen(kopie);
  // A failure of the work is reported but does not decide. The copy is refused for one reason
  // here: it still shares technique data with its source.
  const auto isFitForUse = [&] {
    if (!work(checker)) YReportError(checker.GetError());
    return !checker.SharesTechnikDaten();
  };
  if (!YOhneVerwaisteSaetze(isFitForUse)) return false;
  Y_PosUebAuftraege::ReportVerkaufte(kopie, optionen);
  return true;
}

// For checkers that need no settings. The entry itself passes its type to the checker through
// Visit. A null copy goes through as null, and one that is unfit is destroyed.
template <class Checker>
Position Prepared(Position kopie) {
  const bool ok = kopie && Prepare<Checker>(*kopie, [&](Checker& checker) { return kopie->Visit(checker); });
  return ok ? std::move(kopie) : nullptr;
}

template <class Entry>
std::unique_ptr<Entry> PreparedAsCopy(std::unique_ptr<Entry> kopie, const Y_LumoCopySettings& settings,
                                      const IPosTabEntry* quelle) {  // null only without a copy
  using Checker = Y_PosTabEntryCopySettingsChecker;
  // The checker knows the table of the copy from its constructor and gets that of the source here,
  // as the two may differ. The source is not touched unless there is a copy, so a null source ends
  // here as well.
  if (!kopie || !Prepare<Checker>(*kopie, [&](Checker& checker) {
        return checker.DoWork(kopie.get(), settings, quelle->GetPosTab());
      }))
    return nullptr;
  // VAT and the price step follow the preparation and run for a copy that is certain to be kept.
  // If the price step fails, that is reported and the copy is returned all the same.
  Y_EntrySteps::TakeMwstOfNeuemOwner(*kopie, quelle->GetOwner());
  Y_BestellungsPosTabEntrySettingsChecker preise;
  if (!preise.DoWorkForCopy(*kopie, *quelle)) YReportError(preise.GetError());
  return kopie;
}

// What its window has below it is offered with that only: somebody would miss the handles at the site.
void ReportFehlendesZubehoer(const Y_KonstruktionsVarEntry& variante) {
  const Y_KonstruktionsEntry* const fenster = variante.GetRefKonstruktion();
  if (!fenster) return;
  Y_String_Array fehlendes;
  // Accessories that do not count in the position are not missed. The others are gathered into a
  // single hint, which does not stop the copy.
  for (const IZubehoerEntry* const zubehoer : *fenster->GetZubehoerListe())
    if (YZaehltInPosition(*zubehoer)) fehlendes.AddTail(zubehoer->GetKurzBez());
  if (!fehlendes.IsEmpty())
    YGetActiveErrorHandler().HandleHint(
        L"ERF_HINT_VARIANTE_OHNE_ZUBEHOER",
        {Y_LumoHelper::GetPosTabEntryIdentification(&variante), TokenListToString(fehlendes, L", ")});
}

// A variant is copied as a full window, so the document has to accept windows, not variants. The
// price is matched before the preparation, and the hint about accessories waits until both the
// copy and its price have succeeded.
Position KopieDerVariante(Y_PosTab* posTab, const IPositionEntry* quelle, const Y_LumoCopySettings& settings) {
  const auto* const variante = dynamic_cast<const Y_KonstruktionsVarEntry*>(quelle);
  if (!variante || !Accepts(posTab, Y_KonstruktionsEntry::StaticClassName())) return nullptr;
  auto kopie = Factory::CreateKonstruktionsEntry(posTab);
  if (!kopie || !kopie->CopyFromKonstruktionsVarEntry(variante) || !TakeAngebotenenPreis(*kopie, *variante))
    return nullptr;
  ReportFehlendesZubehoer(*variante);
  // The named template argument passes the window on as a plain position, the way the other
  // positions are prepared.
  return PreparedAsCopy<IPositionEntry>(std::move(kopie), settings, quelle);
}

Position KopieDerSumme(Y_PosTab* posTab, const IPositionEntry* quelle, const Y_LumoCopySettings& settings) {
  return PreparedAsCopy(ArtikelOf(posTab, quelle), settings, quelle);
}

// For single copies: each gets a Y_PartnerPreise of its own, while the copying of many hands one
// object through. Unlike the preparation, a failure here costs the copy.
template <class Entry>
std::unique_ptr<Entry> Bepreist(std::unique_ptr<Entry> kopie, const IPosTabEntry& quelle) {
  return kopie && Y_PartnerPreise().DoWorkForCopy(*kopie, quelle) ? std::move(kopie) : nullptr;
}

// Shared by the plain split and the one that also divides the pieces. It does not change the
// source or the number of pieces.
Position CreateAbgeteilte(Y_PosTab* posTab, const IPositionEntry* quelle) {
  Position neu = Prepared<Y_PosTabEntrySplitSettingsChecker>(CopyOf(posTab, quelle));
  if (!neu) return nullptr;
  // Marked as split off just within the same table; in another one it is an ordinary new position.
  // The source is not null here, since there would be no copy otherwise.
  neu->GetDaten().m_abgeteilt = posTab == quelle->GetPosTab();
  neu->ResetRefsToKonstruktionsVarEntry();  // the variants stay with the source
  return neu;
}

// Stuecke is a number of pieces or a list of their ids. Both new states are computed and tested
// first, then the copy is made, and the source is changed at the very end, so an earlier exit
// leaves it as it was.
template <class Stuecke>
Position Split(Y_PosTab* posTab, IPositionEntry* quelle, const Stuecke& stuecke, Y_Error& error) {
  if (!posTab || !quelle || !quelle->GetPosState()) return nullptr;
  if (!quelle->SupportsSplitting()) {  // a variant, say
    YReportError(L"ERF_HINT_POS_SPLITT_INCOMPLETE");
    return nullptr;
  }
  // All that can be refused comes before the technique module is asked for data of the new position.
  auto bleibt = Y_PositionsStatusManager::CreateStateForSrcAfterSplit(quelle->GetPosState(), stuecke);
  // Of 5 pieces, 2 to go leave 3 and the split goes on. If none would go, 5 is not less than 5 and
  // it ends here.
  const bool gehtEines = bleibt && bleibt->GetStueckZahl() < quelle->GetPosState()->GetStueckZahl();  // else it is told
  auto geht =
      gehtEines ? Y_PositionsStatusManager::CreateStateForDestAfterSplit(quelle->GetPosState(), stuecke) : nullptr;
  if (geht && bleibt->GetStueckZahl() == 0) {  // a line without pieces would stay behind
    YReportError(L"ERF_HINT_POS_SPLITT_INCOMPLETE");
    return nullptr;
  }
  if (!geht || geht->GetStueckZahl() == 0) return nullptr;
  // The manager is declared in the condition so that it still exists when its error is handed on.
  // This message goes to the caller's collector, unlike those above.
  if (Y_SumZubehoerManager summen(posTab); !summen.CheckZubehoerRefsForSplitPosition(quelle)) {
    error.AddTailError(summen.GetError());
    return nullptr;
  }
  // Has to be read now: the source gets another state below.
  const bool ausLv = quelle->GetPosState()->GetVorgaengerBelegArt().IstLv();
  Position neu = CreateAbgeteilte(posTab, quelle);
  // The order matters. The new position takes its state first, so a failure there cannot cost the
  // source any pieces; the source follows as the last step that can fail.
  if (!neu || !neu->SetState(std::move(geht)) || !quelle->SetState(std::move(bleibt))) return nullptr;
  // Tested for both halves after their states are set, because a split can part pieces from the
  // tender from those added later, and each half answers for what it now holds.
  for (IPositionEntry* teil : {quelle, neu.get()})  // what was added by hand answers no tender item
    if (ausLv && !teil->IsAusVorgBelegUebernommen()) teil->ResetLvPosInfo();
  return neu;
}
}  // namespace

Position Y_BelegManager::CreatePositionsKopie(Y_PosTab* posTab, const IPositionEntry* quelle) {
  return CreatePositionsKopie(posTab, quelle, {});
}

Position Y_BelegManager::CreatePositionsKopie(Y_PosTab* posTab, const IPositionEntry* quelle,
                                              const Y_LumoCopySettings& settings) {
  Y_PartnerPreise preise;
  // Beyond the form for many, this one warns of a customer discount that would count twice. With a
  // copy at hand, the table, its document and the source are known to exist.
  Position kopie = CreatePositionsKopie(posTab, quelle, settings, preise);
  if (kopie && YIsKopieDoppeltRabattiert(*quelle, *posTab->GetOwner()))
    YGetActiveErrorHandler().HandleHint(L"ERF_HINT_KOPIE_MIT_KUNDENRABATT", {quelle->GetBeleg()->GetBelegNummer()});
  return kopie;
}

// Sums and variants come first because they turn into another class, and their helpers ask the
// document for that one. For the rest the class of the source itself has to be supported. The
// caller's preise is used for each copy, and a copy it fails for is dropped.
Position Y_BelegManager::CreatePositionsKopie(Y_PosTab* posTab, const IPositionEntry* quelle,
                                              const Y_LumoCopySettings& settings, Y_PartnerPreise& preise) {
  if (!quelle) return nullptr;
  Position kopie;
  if (quelle->IsSumZubehoerEntry()) kopie = KopieDerSumme(posTab, quelle, settings);
  else if (quelle->IsKonstruktionsVarEntry()) kopie = KopieDerVariante(posTab, quelle, settings);
  else if (Accepts(posTab, quelle->ClassName())) kopie = PreparedAsCopy(CopyOf(posTab, quelle), settings, quelle);
  return kopie && preise.DoWorkForCopy(*kopie, *quelle) ? std::move(kopie) : nullptr;
}

Position Y_BelegManager::CreatePositionsKopieFromKonstruktionsVarEntry(Y_PosTab* posTab, const IPositionEntry* quelle,
                                                                       const Y_LumoCopySettings& settings) {
  // A source of another class gives null, as the helper finds no variant in it. The hint about a
  // double discount is not given on this path.
  return quelle ? Bepreist(KopieDerVariante(posTab, quelle, settings), *quelle) : nullptr;
}

Position Y_BelegManager::CreatePositionsKopieFromSumZubehoerEntry(Y_PosTab* posTab, const IPositionEntry* quelle,
                                                                  const Y_LumoCopySettings& settings) {
  return quelle ? Bepreist(KopieDerSumme(posTab, quelle, settings), *quelle) : nullptr;
}

Position Y_BelegManager::CreatePositionsKopieForFertigung(Y_PosTab* posTab, const IPositionEntry* quelle) {
  // Takes the copy that the source makes of itself, without asking the document or running a
  // checker.
  Position kopie = posTab && quelle ? quelle->CreateCopy(posTab) : nullptr;
  if (!kopie) return nullptr;
  if (kopie->IsAlternativ() || kopie->IsBedarf()) kopie->SetPosArt(std::make_unique<Y_PosTabEntryArtStandard>());
  // The copy is to stand alone, so its links to sums and variants are cut, those of its
  // accessories included.
  kopie->ResetRefsToSumPosTabEntry();
  kopie->ResetRefsToKonstruktionsVarEntry();
  for (IZubehoerEntry* zubehoer : *kopie->GetZubehoerListe()) zubehoer->ResetSummiertesZubehoer();
  // The old copy lives until the assignment, so it can serve as the source of its own replacement.
  // The conversion may fail, hence the test that follows.
  if (kopie->IsSumPosTabEntry()) kopie = ConvertSumPosTabEntryToArtikelEntry(posTab, kopie.get());
  if (kopie) kopie->SetDirty(IPosTabEntry::CauseKopie);
  return kopie;
}

Position Y_BelegManager::CreatePositionsDuplikat(Y_PosTab* posTab, const IPositionEntry* quelle) {
  const bool summe = quelle && quelle->IsSumZubehoerEntry();
  return Prepared<Y_PosTabEntryDuplicateSettingsChecker>(summe ? ArtikelOf(posTab, quelle) : CopyOf(posTab, quelle));
}

// Works in place, so after false the entry may be changed in part and should not be used further.
// The positions it sums are noted before the checker and the new id, then set again as the last
// step.
bool Y_BelegManager::MakeDuplikat(IPositionEntry& kopie) {
  using Checker = Y_PosTabEntryDuplicateSettingsChecker;
  Y_Kid_Array gezaehlte;  // beside its source it sums the same positions
  kopie.GetPosBezugsListe(gezaehlte);
  auto* const summe = dynamic_cast<Y_SumPosTabEntry*>(&kopie);
  return Prepare<Checker>(kopie, [&](Checker& checker) { return kopie.Visit(checker); }) &&
         Y_PositionsUebernahmeManager::GiveNeueId(kopie) && (!summe || summe->SetPosBezugsListe(gezaehlte));
}

Position Y_BelegManager::CreatePositionsSplit(Y_PosTab* posTab, const IPositionEntry* quelle) {
  return CreateAbgeteilte(posTab, quelle);
}

Position Y_BelegManager::SplittPosition(Y_PosTab* posTab, IPositionEntry* quelle, int stueck, Y_Error& error) {
  return Split(posTab, quelle, stueck, error);
}

Position Y_BelegManager::SplittPosition(Y_PosTab* posTab, IPositionEntry* quelle, const Y_Kid_Array& stuecke,
                                        Y_Error& error) {
  return Split(posTab, quelle, stuecke, error);
}

std::unique_ptr<IZubehoerEntry> Y_BelegManager::CreateZubehoerKopie(IPositionEntry* owner,
                                                                    const IZubehoerEntry* quelle) {
  if (!owner || !owner->GetPosTab() || !quelle) return nullptr;
  // A sum of this kind cannot be copied as what it is; it becomes an ordinary accessory of the
  // owner.
  if (quelle->IsSumFolgeZubehoerEntry()) return CreateZubehoerKopieFromSumFolgeZubehoerEntry(owner, quelle);
  auto kopie = Factory::CreateZubehoerByClassName(owner, quelle->ClassName());
  return kopie && kopie->CopyFrom(quelle) ? Bepreist(PreparedAsCopy(std::move(kopie), {}, quelle), *quelle) : nullptr;
}

std::unique_ptr<IZubehoerEntry> Y_BelegManager::CreateZubehoerKopieFromSumFolgeZubehoerEntry(
    IPositionEntry* owner, const IZubehoerEntry* quelle) {
  // A null source or one of another class ends as null here, so the source is used below just when
  // it exists.
  const auto* const summe = dynamic_cast<const Y_SumFolgeZubehoerEntry*>(quelle);
  auto kopie = summe && owner && owner->GetPosTab() ? summe->CreateZubehoer(owner) : nullptr;
  return kopie ? Bepreist(PreparedAsCopy<IZubehoerEntry>(std::move(kopie), {}, quelle), *quelle) : nullptr;
}

std::unique_ptr<IFolgeZubehoerEntry> Y_BelegManager::CreateFolgeZubehoerKopie(IZubehoerEntry* owner,
                                                                              const IFolgeZubehoerEntry* quelle) {
  if (!owner || !owner->GetPosTab() || !quelle) return nullptr;
  auto kopie = Factory::CreateFolgeZubehoerByClassName(owner, quelle->ClassName());
  return kopie && kopie->CopyFrom(quelle) ? Bepreist(PreparedAsCopy(std::move(kopie), {}, quelle), *quelle) : nullptr;
}

// The article is created with the id of the attachment. No checker runs, as this replaces an entry
// instead of adding one; until the caller drops the attachment, two entries carry the same id.
Position Y_BelegManager::ConvertAnbauEntryToTechnikArtikelEntry(Y_PosTab* posTab, const IPosExtensionEntry* anbau) {
  if (!posTab || !anbau || !anbau->GetAnbauEntry()) return nullptr;
  auto artikel = Factory::CreateTechnikArtikelEntry(posTab, anbau->GetKid());
  return artikel && artikel->CopyFromAnbauEntry(anbau->GetAnbauEntry()) ? std::move(artikel) : nullptr;
}

Position Y_BelegManager::ConvertSumPosTabEntryToArtikelEntry(Y_PosTab* posTab, const IPositionEntry* summe) {
  // Takes sums of positions, not those of accessories, which go through ArtikelOf and get no id
  // from their source there.
  const auto* const quelle = dynamic_cast<const Y_SumPosTabEntry*>(summe);
  auto artikel = posTab && quelle ? Factory::CreateArtikelEntry(posTab, quelle->GetKid()) : nullptr;
  return artikel && artikel->CopyFromSumPosTabEntry(quelle) ? std::move(artikel) : nullptr;
}
