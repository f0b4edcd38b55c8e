/*
 * Moves positions and their pieces between two documents of a process, forward into a successor or
 * back into the predecessor. A list of requests enters through UebernehmeInBeleg or
 * ReUebernehmeInBeleg, and Run hands them one by one to the virtual step of the derived manager,
 * which is built from Copy, UebernehmeStuecke, Take and TakeBack. The steps of a run share one
 * Y_UebernahmeLauf, through which they find rows and book new states, and which is finished once
 * at the end. Price comparisons are queued meanwhile and run after that, and their hints are shown
 * only if the run succeeded.
 */
#include "lumo/takeover/YPositionsUebernahmeManager.h"

#include <functional>

#include "lumo/checkers/YMwstSettings.h"
#include "lumo/documents/YPosUebAuftraege.h"
#include "lumo/entries/YSumPosTabEntry.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/status/YNachfolger.h"
#include "lumo/status/YPositionsStatusManager.h"
#include "platform/appfw/YTextMarken.h"
#include "platform/core/YAnswerScope.h"
#include "platform/core/YErrorHandler.h"
#include "platform/core/YKidFactory.h"
#include "platform/trade/IMandant.h"
#include "platform/trade/YAtWorkFlowFault.h"
#include "platform/trade/YFormatContext.h"
#include "platform/trade/YStammdaten.h"

namespace {

using Richtung = Y_UebernahmeLauf::Richtung;
using StatusManager = Y_PositionsStatusManager;

// Null, and reported, if one is refused: it would leave the successor and arrive nowhere.
std::unique_ptr<Y_PositionsStatus> TakeAllBack(Y_Ruecknahme aus, const Y_PositionsStatus* status,
                                               const Y_StkUebDataListe& stuecke) {
  // A row without a status also gives null, but nothing is reported for it here. TakeBack treats
  // both cases alike and stops before it has changed either document.
  if (!status) return nullptr;
  Y_Error faults;
  auto neu = status->CreateStateForDestAfterReUebernahme(aus, stuecke, faults);
  StatusManager::ReportStatusChangeFault(faults);
  return faults.IsEmpty() ? std::move(neu) : nullptr;
}

// A sum of accessories has no pieces: taken over by its pieces it would cost nothing, so it is copied. What nobody has
// matched and a variant have none either, and do cost nothing: as copies, each document that asks would bill them
// again.
std::optional<Y_PosUebData> AlsKopie(const Y_PosUebData& auftrag, const Y_StatusZeile& zeile) {
  // An empty result tells Run to pass on the request as it came. Only the switch is changed in the
  // copy, so the pieces named in the request stay in it.
  if (!auftrag.PosUebernahme || !zeile.Position || !zeile.Position->IsSumZubehoerEntry()) return {};
  Y_PosUebData kopie = auftrag;
  kopie.PosUebernahme = false;
  return kopie;
}

// The list must have been readable and empty: if GetPosBezugsListe fails, the sum does not count
// as empty.
bool IsLeereZubehoerSumme(const IPositionEntry& summe) {
  Y_Kid_Array gezaehlte;
  return summe.IsSumZubehoerEntry() && summe.GetPosBezugsListe(gezaehlte) && gezaehlte.IsEmpty();
}

// One piece that is not deletable is enough. A row that is missing, has no status or has a status
// without pieces binds nothing, so a copy may take its place.
bool HasGebundeneStuecke(const Y_StatusZeile& zeile) {  // another document knows them
  const Y_PositionsStatus* status = zeile ? zeile.GetStatus() : nullptr;
  return status && !std::ranges::all_of(status->GetConstIterator(), &Y_StueckStatus::IsLoeschbar);
}

// A summed position is delivered, billed or credited once, with its whole quantity. Where it stays while the hand-back
// takes away pieces that it counts, it becomes an article with the quantity that it had.
bool HoldSummen(Y_UebernahmeLauf& lauf, IBeleg& beleg, const std::function<bool()>& rueckgabe) {
  // Documents outside the kinds tested here, and down payments in any case, run the hand-back
  // without their sums being watched.
  const Y_AtVKBelegArt art = beleg.GetBelegArt();
  if (art.IstAbZahlung() ||
      !(art.IstLieferschein() || art.IstVertrag() || art.IsValidRechnung() || art.IstGutschrift()))
    return rueckgabe();
  // Adds up the pieces of the positions that the sum refers to. One that is gone by now adds
  // nothing, so its loss shows as a smaller number. With positions of 3 and 2 pieces the result is
  // 5, and after one of them is handed back it is 4.
  const auto gezaehlte = [&](const IPositionEntry& summe) {
    Y_Kid_Array bezug;
    summe.GetPosBezugsListe(bezug);
    std::int64_t stueck = 0;
    for (const Y_ID& kid : bezug)
      if (const IPositionEntry* position = lauf.Find(beleg, kid).Position) stueck += position->GetStueck();
    return stueck;
  };

  Y_PosTab* const posTab = beleg.GetPositionsDaten();
  // The articles must be made before the hand-back, because they keep the quantity that the sum
  // has now. Afterwards it could only be read with the pieces already missing. Entries for which
  // no article can be made are not watched.
  std::vector<std::pair<Y_BelegManager::Position, std::int64_t>> vorher;
  for (const IPositionEntry* position : *posTab)
    if (auto artikel = Y_BelegManager::ConvertSumPosTabEntryToArtikelEntry(posTab, position))
      vorher.emplace_back(std::move(artikel), gezaehlte(*position));

  bool ok = rueckgabe();
  for (auto& [artikel, stueck] : vorher) {
    // Looked up again by its id, since the hand-back may have removed or replaced the entry. One
    // that is gone or is no longer a sum is left alone, and so is one whose count is unchanged,
    // for instance 5 before and 5 after.
    auto* const summe = dynamic_cast<Y_SumPosTabEntry*>(lauf.Find(beleg, artikel->GetKid()).Position);
    if (!summe || gezaehlte(*summe) == stueck) continue;
    Y_ListPos pos;
    posTab->pFindPosition(summe->GetKid(), pos);
    summe->ResetPosBezugsListe();
    // The article goes to the place of the sum, so the order of the positions stays. A failed
    // update makes the whole result false, but the remaining sums are still handled.
    ok &= posTab->UpdateAt(pos, std::move(artikel));
  }
  return ok;
}

void ReportPositionen(const Y_LStringW& hinweis, const IBeleg& beleg, const Y_String_Array& positionen) {
  if (!positionen.IsEmpty())
    YGetActiveErrorHandler().HandleHint(hinweis, {beleg.GetBelegNummer(), TokenListToString(positionen, L", ")});
}
}  // namespace

// Without a process the settlement type falls back to that of a single business partner.
Y_PositionsUebernahmeManager::Y_PositionsUebernahmeManager(int mode, const Y_VkVorgang* vorgang)
    : m_trennen((mode & Trennen) != 0),
      m_abrechnungsArt(vorgang ? vorgang->GetAbrechnungsArt() : Y_AtVorgangAbrechnungsArt::SingleGp()) {}
Y_PositionsUebernahmeManager::~Y_PositionsUebernahmeManager() = default;

// ---- Lists of requests

bool Y_PositionsUebernahmeManager::UebernehmeInBeleg(IBeleg* quelle, IBeleg* ziel, const Y_PosUebDataListe& auftraege) {
  // The manager can be used for several runs, so the positions noted for the hints of an earlier
  // one must go first.
  m_andererPreis.RemoveAll();
  m_andererMwstSatz.RemoveAll();
  // The settings come first because the steps build their copies with them. If a document is null
  // they fail, and Run is not reached.
  const bool ok =
      InitUebernahmeSettings(quelle, ziel) &&
      Run(quelle, ziel, Richtung::Vor, auftraege, [&](const Schritt& schritt) { return Uebernehme(schritt); });
  // Done after a failed run too, so that no comparison is left over for the next call, where its
  // positions might be gone. The exchange empties the member before the first one runs.
  for (const auto& vergleiche : std::exchange(m_vergleiche, {})) vergleiche();
  if (!ok) return false;
  ReportPositionen(L"ERF_HINT_PREIS_FRUEHERER_STUECKE", *quelle, m_andererPreis);
  // What an earlier invoice shows again was compared with its order.
  const IBeleg* const auftrag = quelle->IsTeilRechnung() ? quelle->GetReferenzBeleg() : nullptr;
  ReportPositionen(L"ERF_HINT_MWST_FRUEHERER_STUECKE", auftrag ? *auftrag : *quelle, m_andererMwstSatz);
  return true;
}

bool Y_PositionsUebernahmeManager::UebernehmeInBeleg(IBeleg* quelle, IBeleg* ziel, const Y_PosUebData& auftrag) {
  return UebernehmeInBeleg(quelle, ziel, Nur(auftrag));
}

bool Y_PositionsUebernahmeManager::ReUebernehmeInBeleg(IBeleg* nachfolger, IBeleg* beleg,
                                                       const Y_PosUebDataListe& auftraege) {
  // Who orders a window again that was measured for its order gets the old one.
  const bool ausAuftrag = !m_trennen && nachfolger && beleg &&
                          (nachfolger->IsAuftrag() || nachfolger->IsHauptAuftrag()) &&
                          (beleg->IsAngebot() || beleg->IsHauptAuftrag());
  Y_String_Array andere;
  // The two positions are compared before the step, because afterwards the row of the successor
  // may be gone. A request without pieces hands nothing back and needs no hint. The hints wait for
  // the end and are dropped if the run fails.
  const bool ok = Run(nachfolger, beleg, Richtung::Zurueck, auftraege, [&](const Schritt& schritt) {
    const Y_StatusZeile zeile = schritt.Lauf.Find(schritt.Von, schritt.Auftrag.PosId);
    const Y_StatusZeile bisherige =
        ausAuftrag && zeile ? schritt.Lauf.Find(schritt.Nach, zeile.GetHerkunft().PosId) : Y_StatusZeile();
    if (!schritt.Auftrag.Stuecke.IsEmpty() && IsAndersGebaut(bisherige.Position, zeile.Position))
      andere.AddTail(Y_LumoHelper::GetPosTabEntryIdentification(bisherige.Position));
    return ReUebernehme(schritt);
  });
  if (ok) ReportPositionen(L"ERF_HINT_ZURUECK_ANDERS_GEBAUT", *beleg, andere);
  return ok;
}

bool Y_PositionsUebernahmeManager::ReUebernehmeInBeleg(IBeleg* nachfolger, IBeleg* beleg, const Y_PosUebData& auftrag) {
  return ReUebernehmeInBeleg(nachfolger, beleg, Nur(auftrag));
}

void Y_PositionsUebernahmeManager::CompareAmEnde(const IPositionEntry& eine, const IPositionEntry& andere,
                                                 std::function<void(IPositionEntry&, IPositionEntry&)> vergleich) {
  // Keeps the table and the id instead of the entry, since later steps of the run may replace or
  // remove the entry. The table itself must live until the comparisons have run.
  const auto merke = [](const IPositionEntry& position) {
    return [table = position.GetPosTab(), kid = position.GetKid()] { return table->pFindPosition(kid); };
  };
  CompareAmEnde([findEine = merke(eine), findAndere = merke(andere), vergleich = std::move(vergleich)] {
    IPositionEntry *const a = findEine(), *const b = findAndere();
    // If either position no longer exists there is nothing left to compare.
    if (a && b) vergleich(*a, *b);
  });
}

// Collects the ids from the requests on first use and keeps them until the next Run resets them.
// The requests are only pointed at, so the list of the caller must still exist when this is first
// called.
auto Y_PositionsUebernahmeManager::GetGefragte() const -> const Gefragte& {
  if (m_gefragte) return *m_gefragte;
  std::vector<Y_ID> positionen, stuecke, verworfene;
  for (const Y_PosUebData* auftrag : *m_auftraege) {
    positionen.push_back(auftrag->PosId);
    for (const Y_PosStkUebData& stueck : auftrag->Stuecke) stuecke.push_back(stueck.Kid);
    for (const Y_PosStkUebData& stueck : auftrag->Verworfene) verworfene.push_back(stueck.Kid);
  }
  return m_gefragte.emplace(Y_Kid_Set(positionen), Y_Kid_Set(stuecke), Y_Kid_Set(verworfene));
}

Y_PosUebDataListe Y_PositionsUebernahmeManager::Nur(const Y_PosUebData& auftrag) {
  Y_PosUebDataListe auftraege;
  auftraege.AddTail(auftrag);
  return auftraege;
}

bool Y_PositionsUebernahmeManager::Run(IBeleg* von, IBeleg* nach, Richtung richtung, const Y_PosUebDataListe& auftraege,
                                       const std::function<bool(const Schritt&)>& schritt) {
  if (!von || !nach) return false;
  // All that is remembered about the requests belongs to one run. Without the reset, GetGefragte
  // would answer with the ids of the previous list.
  m_auftraege = &auftraege;
  m_gefragte.reset();
  m_andereSummen.clear();
  Y_UebernahmeLauf lauf(*von, *nach, richtung);
  const auto alleSchritte = [&] {
    bool ok = true;
    for (const Y_PosUebData* auftrag : auftraege) {
      // Only the forward direction looks the row up. For a hand-back it stays empty, so the two
      // filters and the change into a copy below do not apply there.
      const Y_StatusZeile zeile = richtung == Richtung::Vor ? lauf.Find(*von, auftrag->PosId) : Y_StatusZeile();
      if (zeile.Position && zeile.Position->IsKonstruktionsVarEntry()) continue;  // the document tells the user
      if (zeile.Position && nach->IsTransferBeleg() && !zeile.Position->IsAnTransferBelegUebergebbar()) {
        Y_PosUebAuftraege::ReportAusgelassen(*zeile.Position);  // a partner gets each accessory with its position
        continue;
      }
      const std::optional<Y_PosUebData> alsKopie = AlsKopie(*auftrag, zeile);
      ok &= schritt({lauf, *von, *nach, alsKopie ? *alsKopie : *auftrag});
      // The first failure ends the run, except for hand-backs of managers with JedeRueckgabe:
      // there the remaining requests are still tried. The result stays false either way, since
      // later successes cannot set it back to true.
      if (!ok && !(richtung == Richtung::Zurueck && Applies(JedeRueckgabe))) break;
    }
    return ok;
  };
  const bool rueckgabe = richtung == Richtung::Zurueck && !m_trennen;
  // In a hand-back the document in von is the successor that loses pieces, so its sums are the
  // ones to hold. When documents are only being separated, no sums are held.
  const bool ok = rueckgabe ? HoldSummen(lauf, *von, alleSchritte) : alleSchritte();
  // Finish stands first so that it is called even after a failed step, and m_affected is passed to
  // it in both cases.
  return lauf.Finish(m_affected) && ok;
}

bool Y_PositionsUebernahmeManager::AddAffectedBelege(Y_BelegListe& belege) const {
  for (IBeleg* beleg : m_affected) belege.AddIfNew(beleg);
  return true;
}

bool Y_PositionsUebernahmeManager::InitUebernahmeSettings(const IBeleg* quelle, const IBeleg* ziel) {
  // Both flags are set anew on each call, also with a null document, where they become false. So
  // nothing is carried over from an earlier pair of documents.
  m_adjustGpPreise = IsGpWaehrungDifferent(quelle, ziel);
  m_rebuildPosText = IsPosTextSchemaDifferent(quelle, ziel);
  return quelle && ziel;
}

bool Y_PositionsUebernahmeManager::IsGpWaehrungDifferent(const IBeleg* a, const IBeleg* b) {
  return a && b && a->GetGpWaehrung() != b->GetGpWaehrung();
}

bool Y_PositionsUebernahmeManager::IsPosTextSchemaDifferent(const IBeleg* a, const IBeleg* b) {
  const IPosTextSchema *schemaA = a ? a->GetPosTextSchema() : nullptr, *schemaB = b ? b->GetPosTextSchema() : nullptr;
  // A document without a schema counts as not different, so a missing one never causes the texts
  // to be rebuilt.
  return schemaA && schemaB && schemaA->GetKid() != schemaB->GetKid();
}

// ---- Taking over

Y_StatusZeile Y_PositionsUebernahmeManager::FindAngefragte(const Schritt& schritt) {
  const Y_StatusZeile zeile = schritt.Lauf.Find(schritt.Von, schritt.Auftrag.PosId);
  if (!zeile) YReportError(L"ERF_ERR_POS_NOT_FOUND_KEY", {schritt.Auftrag.PosId.ToString()});
  return zeile;
}

bool Y_PositionsUebernahmeManager::HasNurFreie(const Schritt& schritt, Y_StueckStatus::Test vergeben) {
  // A position that is not found passes here, and the step that follows reports it. A copy passes
  // too, as it claims no pieces.
  const IPositionEntry* const position = schritt.Lauf.Find(schritt.Von, schritt.Auftrag.PosId).Position;
  if (!position || !schritt.Auftrag.PosUebernahme) return true;
  const std::set<Y_ID> kids = Y_PosUebAuftraege::GetStuecke(*position, vergeben);
  // One taken piece refuses the whole request. If pieces 1 and 2 are asked for and 2 is in the
  // set, 1 is not moved either.
  return std::ranges::none_of(schritt.Auftrag.Stuecke, [&](const auto& stueck) { return kids.contains(stueck.Kid); }) ||
         YReportError(Y_AtWorkFlowFault::WorkFlowFaultUebStkGroesserAbgerechneteStk().Get());
}

bool Y_PositionsUebernahmeManager::Copy(const Schritt& schritt) {
  const IPositionEntry* vorlage = FindAngefragte(schritt).Position;
  Position kopie = vorlage ? CreatePositionsKopieForUebernahme(schritt, *vorlage) : nullptr;
  if (!kopie) return false;
  // A copy shows the full quantity of its source, whatever pieces the request names.
  kopie->SetStueck(vorlage->GetStueck());
  // Remembered before the copy may get a new id, because NoteKopie links the old id with the new
  // one.
  const Y_ID kid = kopie->GetKid();
  // Without its windows, a delivered sum leads to no order that has agreed on its price.
  const bool sagtNichts = schritt.Von.IsLieferschein() && IsLeereZubehoerSumme(*vorlage);
  // Leaving the copy out here is a success: the request is done, though nothing is added to the
  // target.
  if ((sagtNichts && schritt.Lauf.Holds(schritt.Nach, kid)) || IsSummeEinesAnderen(schritt, *kopie)) return true;
  // It takes the place of an earlier copy, but not of a position that has got or passed on pieces.
  if (schritt.Lauf.Holds(schritt.Nach, kid) && HasGebundeneStuecke(schritt.Lauf.Find(schritt.Nach, kid))) {
    if (!GiveNeueId(*kopie)) return false;
    schritt.Lauf.NoteKopie(schritt.Nach, kid, kopie->GetKid());
  }
  return schritt.Lauf.TakeOver(schritt.Nach, std::move(kopie));
}

bool Y_PositionsUebernahmeManager::UebernehmeStuecke(const Schritt& schritt, Y_Uebergabe an) {
  if (!schritt.Auftrag.PosUebernahme) return Copy(schritt);
  const Y_StatusZeile quelle = FindAngefragte(schritt);
  Y_StueckWeg weg(schritt.Auftrag);
  // Give comes before the search in the target. If the source cannot give the pieces up, the
  // request ends before anything has been put there.
  if (!quelle.Position || !weg.Give(quelle, an)) return false;
  const Ankunft ankunft{an, quelle.AlsHerkunft(), quelle};
  const bool kostet = !schritt.Nach.IsLieferschein() && !schritt.Nach.IsBetriebsAuftrag();
  // Must be looked up before Take. Afterwards the search could find the line that Take has just
  // made, and the position would be compared with itself. Delivery notes and work orders are not
  // compared by price.
  IPositionEntry* const fruehere = kostet ? FindUebernommenePosition(schritt, ankunft).Position : nullptr;
  // Put off to the end of the run, when the other requests have also arrived and the prices of
  // both positions are complete.
  if (fruehere && !schritt.Auftrag.IsNurVerwerfen())
    CompareAmEnde(*quelle.Position, *fruehere, [this](IPositionEntry& neue, IPositionEntry& vorige) {
      Y_PosUebAuftraege::ReportVerkaufte(vorige, Y_PosUebAuftraege::GetOptionen(neue));
      if (KostenWeitereAnders(neue, vorige))
        m_andererPreis.AddTail(Y_LumoHelper::GetPosTabEntryIdentification(&vorige));
    });
  return Take(schritt, weg, ankunft);
}

bool Y_PositionsUebernahmeManager::Take(const Schritt& schritt, Y_StueckWeg& weg, const Ankunft& ankunft) {
  // Discarded pieces leave the source and arrive nowhere, so only the source side is booked and no
  // line is looked for.
  if (schritt.Auftrag.IsNurVerwerfen()) {
    weg.Book(schritt.Lauf);
    return true;
  }
  const Y_PosUebData& stuecke = weg.GetAuftrag();
  const Y_StatusZeile bisher = FindUebernommenePosition(schritt, ankunft);
  // Stands before the branch, so that the rate is compared both when the pieces join a line and
  // when they get a new one.
  CompareMwst(schritt, ankunft, bisher);
  if (!bisher)
    return TakeAsNew(
        schritt, weg, ankunft.Vorlage,
        StatusManager::CreateStateForDestAfterUebernahme(ankunft.An, stuecke, ankunft.Herkunft, ankunft.Kopie));
  auto status = StatusManager::CreateStateForDestAfterUebernahme(ankunft.An, bisher.GetStatus(), stuecke,
                                                                 ankunft.Herkunft, ankunft.Kopie);
  // The new state of the target is made before the source is booked. If it is refused, the source
  // keeps its pieces, and none are lost between the documents.
  if (!status) return false;
  weg.Book(schritt.Lauf);
  return schritt.Lauf.Put(bisher, std::move(status));
}

// The rate may have been corrected in one of the documents. What an earlier invoice shows again was compared there.
void Y_PositionsUebernahmeManager::CompareMwst(const Schritt& schritt, const Ankunft& ankunft,
                                               const Y_StatusZeile& bisher) {
  const bool istVerglichen = ankunft.Kopie || (schritt.Auftrag.Stuecke.IsEmpty() && bisher.Position &&
                                               bisher.Position->IsAusVorgBelegKopiert());
  if (istVerglichen || schritt.Nach.IsLieferschein() || schritt.Nach.IsBetriebsAuftrag()) return;
  // Without a line to join, the rate is compared with all lines of the same origin. A line that
  // was ruled out because its rate differs is thus still found, and the user is told why there are
  // two. The source position is noted once, however many lines differ.
  const std::vector<Y_StatusZeile> fruehere =
      bisher ? std::vector{bisher} : schritt.Lauf.FindUebernommene(schritt.Nach, ankunft.Herkunft);
  if (std::ranges::any_of(fruehere, [&](const Y_StatusZeile& zeile) {
        return IsAndersVersteuert(zeile.Position, ankunft.Vorlage.Position, GetGefragte().Positionen);
      }))
    m_andererMwstSatz.AddTail(Y_LumoHelper::GetPosTabEntryIdentification(ankunft.Vorlage.Position));
}

// Finds the line of the target that new pieces may join; an empty row means that they need one of
// their own. A suitable target named in the request wins, then the lines of the same origin are
// searched.
Y_StatusZeile Y_PositionsUebernahmeManager::FindUebernommenePosition(const Schritt& schritt,
                                                                     const Ankunft& ankunft) const {
  const Y_PosHerkunft& herkunft = ankunft.Herkunft;
  if (herkunft.BelegArt.IsValidInTransferBeleg()) return {};  // what a partner has sent keeps no origin
  if (Applies(MitZielPosition) && !schritt.Auftrag.ZielPosId.IsNull()) {
    const Y_StatusZeile ziel = schritt.Lauf.Find(schritt.Nach, schritt.Auftrag.ZielPosId.ToKid());
    // A text or a subtotal has no pieces: they would be in no price. And a line has one origin: pieces that came from
    // another position could never go back to it.
    const bool hatStuecke = ziel && ziel.GetStatus() && (!ziel.Position || ziel.Position->SupportsPosUebernahme());
    // A named target that does not fit is no error: the search goes on as if none had been named.
    if (hatStuecke && (!ziel.GetStatus()->IsAusVorgBelegUebernommen() || ziel.ComesFrom(herkunft))) return ziel;
  }
  // An earlier invoice may have divided a position, and billed its parts at different prices: each stays by itself.
  const Y_StatusZeile& vorlage = ankunft.Vorlage;
  const auto zeigtAnderenTeil = [&](const Y_StatusZeile& zeile) {
    return ankunft.Kopie && zeile.GetKid() != vorlage.GetKid() && schritt.Lauf.Find(*vorlage.Beleg, zeile.GetKid());
  };
  // Nor do windows join those that were taken before the others got another size, colour or handle. An earlier invoice
  // can no longer change, so there neither do those that have lost one since, or got another rate of VAT or other
  // terms. Where none is left, there is no need for a line of their own. What an earlier invoice got late joins the
  // rest of its line.
  const auto istAnders = [&](const Y_StatusZeile& zeile) {
    const IPositionEntry* const bisherige = zeile.Position;
    const bool istSeineZeile = ankunft.Kopie && zeile.GetKid() == vorlage.GetKid();
    // For a line that was copied, the construction is compared in both directions, because a
    // difference may show in one of them only. Rate and terms are not compared for the line with
    // the same id as the source, since that is its own line.
    return IsAndersGebaut(bisherige, vorlage.Position) ||
           (bisherige && bisherige->IsAusVorgBelegKopiert() &&
            (IsAndersGebaut(vorlage.Position, bisherige) ||
             (!istSeineZeile && (IsAndersVersteuert(bisherige, vorlage.Position, GetGefragte().Positionen) ||
                                 HatAndereKonditionen(bisherige, vorlage.Position, GetGefragte().Positionen)))));
  };
  // A request without open pieces, for instance one that only adds finished ones, would bring no
  // window that could differ. Its lines are therefore not sorted out by construction, rate or
  // terms.
  const bool hatOffene = !schritt.Auftrag.Stuecke.IsEmpty();
  std::vector<Y_StatusZeile> zeilen = schritt.Lauf.FindUebernommene(schritt.Nach, herkunft);
  std::erase_if(zeilen,
                [&](const Y_StatusZeile& zeile) { return zeigtAnderenTeil(zeile) || (hatOffene && istAnders(zeile)); });
  if (zeilen.size() < 2) return zeilen.empty() ? Y_StatusZeile() : zeilen.front();
  // Of several lines that a position was divided into, new pieces join one that costs what they do.
  const auto gleiche = std::ranges::find_if(zeilen, [&](const Y_StatusZeile& zeile) {
    return zeile.Position && vorlage.Position && !IsAndersBerechnet(*vorlage.Position, *zeile.Position);
  });
  return gleiche == zeilen.end() ? zeilen.front() : *gleiche;
}

// ---- Taking back

// What a link of a chain has billed names the order as its origin, and stands in the link before in a line of its own.
Y_StatusZeile Y_PositionsUebernahmeManager::FindEmpfaenger(const Schritt& schritt, Y_Rueckgabe an,
                                                           const Y_PosHerkunft& herkunft) {
  if (an == Y_Rueckgabe::AbschlagsZahlung || an == Y_Rueckgabe::TeilRechnung) {
    // A target named in the request is final: if it is not found, the empty row goes back and
    // TakeBack reports the predecessor as deleted, instead of trying another line.
    if (!schritt.Auftrag.ZielPosId.IsNull()) return schritt.Lauf.Find(schritt.Nach, schritt.Auftrag.ZielPosId.ToKid());
    const std::vector<Y_StatusZeile> zeilen = schritt.Lauf.FindUebernommene(schritt.Nach, herkunft);
    if (!zeilen.empty()) return zeilen.front();
  }
  // Reached by the other kinds directly, and by the chained invoices when no line has this origin.
  // Here the origin itself names the position.
  return schritt.Lauf.Find(schritt.Nach, herkunft.PosId);
}

// The returned row is the predecessor that got the pieces, and an empty one means failure. Callers
// turn it into a bool or go on from it to later documents.
Y_StatusZeile Y_PositionsUebernahmeManager::TakeBack(const Schritt& schritt, Y_Rueckgabe an, Y_Ruecknahme aus) {
  const Y_PosUebData& auftrag = schritt.Auftrag;
  const Y_StatusZeile nachfolger = FindAngefragte(schritt);
  if (!nachfolger || !StatusManager::IsReUebergebbarIn(an, nachfolger.GetStatus(), auftrag)) return {};
  // Both new states are made before either document is changed. A refusal or a missing predecessor
  // on the way to Leave therefore leaves both as they were. When separating, only the origin of
  // the pieces is reset.
  auto rest = m_trennen ? StatusManager::CreateStateAfterResetHerkunftState(nachfolger.GetStatus(), auftrag)
                        : StatusManager::CreateStateForSrcAfterReUebergabe(an, nachfolger.GetStatus(), auftrag);
  if (!rest) return {};
  const Y_StatusZeile vorgaenger = FindEmpfaenger(schritt, an, nachfolger.GetHerkunft());
  if (!vorgaenger) {
    YReportError(L"ERR_LUMO_VORGAENGERPOSITION_GELOESCHT");
    return {};
  }
  auto zurueck = TakeAllBack(aus, vorgaenger.GetStatus(), auftrag.Stuecke);
  if (!zurueck) return {};

  schritt.Lauf.Leave(nachfolger, std::move(rest));
  // With no pieces in the request only the successor changes, and the predecessor keeps its state
  // though it is returned.
  return auftrag.Stuecke.IsEmpty() || schritt.Lauf.Put(vorgaenger, std::move(zurueck)) ? vorgaenger : Y_StatusZeile();
}

namespace {
bool AreFolgeBelegeLesbar(const IBeleg& beleg, std::span<const Y_AtVKBelegArt> arten) {  // false: reported
  if (!beleg.GetVorgang() || arten.empty()) return true;
  const Y_AnswerScope answers;
  // Goes down one kind of document per level: the first kind is looked up for this document, and
  // the rest of the list for each one found. With two kinds it ends after the second level. The
  // scope is opened before the search so that it covers the answers of all levels below.
  return std::ranges::all_of(YGetBelege(*beleg.GetVorgang(), arten.front(), beleg.GetKid()),
                             [&](IBeleg* folge) { return AreFolgeBelegeLesbar(*folge, arten.subspan(1)); }) &&
         answers.AreCompleteOrReport();
}

bool AdjustPosStatesInFolgeBelegen(Y_UebernahmeLauf& lauf, const Y_StatusZeile& position,
                                   const Y_StkUebDataListe& stuecke, std::span<const Y_AtVKBelegArt> arten) {
  const Y_VkVorgang* vorgang = position.Beleg->GetVorgang();
  if (!vorgang || arten.empty() || stuecke.IsEmpty()) return true;
  bool ok = true;
  // The same walk as in the check before, but from row to row, so only lines that come from this
  // position are touched.
  for (IBeleg* beleg : YGetBelege(*vorgang, arten.front(), position.Beleg->GetKid()))
    for (const Y_StatusZeile& folge : lauf.FindUebernommene(*beleg, position.AlsHerkunft())) {
      // Each level goes on with just the pieces that this row has passed on. If 1, 2 and 3 are
      // taken back and the row passed on 1 and 3, then only these two are changed in it and looked
      // for further down. With none left, the branch ends.
      const Y_PosUebData auftrag(folge.GetKid(), folge.GetStatus()->GetWeitergegebeneStk(stuecke));
      if (auftrag.Stuecke.IsEmpty()) continue;
      ok &= lauf.Put(folge, StatusManager::CreateStateForDestAfterReUebernahmeAusRechnung(folge.GetStatus(), auftrag));
      ok &= AdjustPosStatesInFolgeBelegen(lauf, folge, auftrag.Stuecke, arten.subspan(1));
    }
  return ok;
}
}  // namespace

bool Y_PositionsUebernahmeManager::TakeBackBerechnetes(const Schritt& schritt, Y_Rueckgabe an, Y_Ruecknahme aus,
                                                       std::span<const Y_AtVKBelegArt> folgende) {
  // The later documents are read before the first change. If one could not be read after TakeBack,
  // its state would no longer match the pieces that were taken back.
  if (!AreFolgeBelegeLesbar(schritt.Nach, folgende)) return false;
  const Y_StatusZeile position = TakeBack(schritt, an, aus);
  return position && AdjustPosStatesInFolgeBelegen(schritt.Lauf, position, schritt.Auftrag.Stuecke, folgende);
}

// ---- For others

IBeleg* Y_PositionsUebernahmeManager::GetVorgaengerBeleg(const IPositionEntry* position) {
  const IBeleg* beleg = position ? position->GetBeleg() : nullptr;
  const Y_VkVorgang* vorgang = beleg ? beleg->GetVorgang() : nullptr;
  // A position entered by hand has no predecessor. The flags are asked first, so that its stored
  // document id is not used.
  if (!vorgang || !(position->IsAusVorgBelegKopiert() || position->IsAusVorgBelegUebernommen())) return nullptr;
  return vorgang->GetBeleg(position->GetVorgaengerBelegId());
}

IPositionEntry* Y_PositionsUebernahmeManager::GetVorgaengerPosition(const IPositionEntry* position) {
  const IBeleg* beleg = GetVorgaengerBeleg(position);
  const Y_PosTab* positionen = beleg ? beleg->GetPositionsDaten() : nullptr;
  // For a null position there is no document either, so the id is not read from it.
  return positionen ? positionen->pFindPosition(position->GetVorgaengerPosId()) : nullptr;
}

// An invoice position copied from a contract keeps the id that it has there, so it is looked up by
// its own id. Others are found through the predecessor that they name.
const IPositionEntry* Y_PositionsUebernahmeManager::GetVereinbartePosition(const IPositionEntry& position) {
  const IBeleg* const beleg = position.GetBeleg();
  const IBeleg* const vertrag = beleg && beleg->IsRechnung() ? beleg->GetReferenzBeleg() : nullptr;
  return vertrag && YIsAusVertragKopiert(position, *vertrag)
             ? vertrag->GetPositionsDaten()->pFindPosition(position.GetKid())
             : GetVorgaengerPosition(&position);
}

bool Y_PositionsUebernahmeManager::GetLangBezVorgBeleg(const IBeleg* vorgaenger, const Y_MwstSettings* mwst,
                                                       const Y_ID& mwstKey, Y_MultiLanguageRTFText& text,
                                                       Y_Error& error) {
  const IMandant* mandant = YGetMandantenServer().GetMandant();
  if (!vorgaenger || !mwst || !mandant) return false;
  const bool teilRechnung = vorgaenger->IsTeilRechnung();
  // Only these two kinds have a pattern text at the client, so another kind is a mistake of the
  // caller and is put into error.
  if (!teilRechnung && !vorgaenger->IsAbschlagsZahlung())
    return YFail(error, L"STD_ERROR", {L"Y_PositionsUebernahmeManager::GetLangBezVorgBeleg() - unbekannte BelegArt"});
  const Y_MultiLanguageRTFText& muster =
      teilRechnung ? mandant->GetTextTeilRechnung() : mandant->GetTextAbschlagsZahlung();
  Y_FieldContainerDef marken(teilRechnung ? L"Tre_DruckText" : L"Abz_DruckText");
  if (!Y_SumTabEntryDruckTextMarken::CreateFieldContainerDef(marken)) return false;

  for (int i = 0; i < vorgaenger->GetAnzSprachCodes(); ++i) {
    // The first language is formatted in the view of the client, and later ones in that of the
    // business partner.
    const Y_FormatContext format =
        vorgaenger->GetFormatContext(i == 0 ? Y_LumoAnsicht::Mandant() : Y_LumoAnsicht::Gp());
    Y_MwstSettingsFieldContainerInfo info(&format);
    info.SetMwstKey(mwstKey);
    info.SetMwstSettingsRef(mwst);
    IRTFStream gefuellt;
    // The order matters: the pattern is read into the stream, its marks are filled in there, and
    // the result is stored under the same language. If a later language fails, those already
    // stored stay in text, so it should be used only after true.
    if (!muster.GetText(format.GetISOLanguageCode(), gefuellt, error) ||
        !Y_TextMarkenFueller::GetTextMitGefuelltenMarken(gefuellt, *vorgaenger, marken, &info, 0, error) ||
        !text.SetText(format.GetISOLanguageCode(), gefuellt, error))
      return false;
  }
  return true;
}
