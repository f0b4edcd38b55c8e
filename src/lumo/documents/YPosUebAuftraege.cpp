/*
 * Builds and trims the lists of requests by which one document asks another for positions and
 * pieces, and tells the user what such a move leaves behind or changes. A list starts with a walk
 * over a document's positions, where a test picks them and a member function names their pieces.
 * Later steps take finished pieces out and clear Komplett on summed positions that lose part of
 * what they count. Nothing is kept between calls: the list belongs to the caller, and messages go
 * to the error handler.
 */
#include "lumo/documents/YPosUebAuftraege.h"

#include <unordered_map>

#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YLumoVisitorHelper.h"
#include "lumo/postab/YStueckzahl.h"
#include "lumo/status/YNachfolger.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/status/YPositionsStatusManager.h"
#include "lumo/takeover/YPositionsUebernahmeManager.h"
#include "platform/core/YAnswerScope.h"
#include "platform/core/YContains.h"
#include "platform/core/YErrorHandler.h"
#include "platform/screen/YResource.h"
#include "platform/trade/YMenge.h"

namespace Y_PosUebAuftraege {
// The reference is taken before the list gets the pointer, so that callers can set flags or fill
// in pieces right in the stored request.
Y_PosUebData& Add(Y_PosUebDataListe& auftraege, const Y_ID& position, Y_StkUebDataListe stuecke) {
  auto auftrag = std::make_unique<Y_PosUebData>(position, std::move(stuecke));
  Y_PosUebData& added = *auftrag;
  auftraege.AddTail(std::move(auftrag));
  return added;
}

bool IsGewaehlt(const IPositionEntry& position, const Y_MultiState& auswahl) {
  return !YIsUnerwuenscht(YGetGezeigteArt(position), auswahl.IsStateSet(IBeleg::MitAlternativen),
                          auswahl.IsStateSet(IBeleg::MitBedarf));
}

void TakeWahl(Y_PosUebData& auftrag, const Y_MultiState& auswahl) {
  auftrag.MitAlternativen = auswahl.IsStateSet(IBeleg::MitAlternativen);
  auftrag.MitBedarf = auswahl.IsStateSet(IBeleg::MitBedarf);
}

// The test alone decides: a position with no pieces left gets a request too. Who does not want
// that must say so in the test, as Abzurechnende does.
Y_PosUebDataListe Komplett(const IBeleg& quelle, const Test& test, Stuecke stuecke, const Y_MultiState& auswahl) {
  Y_PosUebDataListe auftraege;
  for (const IPositionEntry* position : *quelle.GetPositionsDaten()) {
    if (!test(*position)) continue;
    Y_PosUebData& auftrag = Add(auftraege, position->GetKid(), (position->*stuecke)());
    auftrag.PosUebernahme = position->SupportsPosUebernahme();
    TakeWahl(auftrag, auswahl);
    auftrag.Komplett = true;
  }
  return auftraege;
}

Y_PosUebDataListe Abzurechnende(const IBeleg& quelle, const IBeleg& ziel, const Test& test, Stuecke stuecke,
                                const Y_MultiState& auswahl) {
  const Y_PosTab& posTab = *quelle.GetPositionsDaten();
  // Of 5 windows with 1 discarded, 4 to hand over give 4 + 1 = 5, so none has gone ahead. With 2
  // it is 2 + 1 = 3, less than 5: the position is begun.
  const auto istAngebrochen = [&](const Y_ID& kid) {
    const IPositionEntry* position = posTab.pFindPosition(kid);
    return position && position->SupportsPosUebernahme() &&
           (position->*stuecke)().Anzahl() + position->GetVerworfeneStueckZahl() < position->GetStueck();
  };
  // They are compared with what they are in the source by now. Two orders of one quote have lines with the same id.
  std::set<std::pair<Y_ID, Y_ID>> dortige;
  for (const IPositionEntry* position : *ziel.GetPositionsDaten())
    if (position->IsAusVorgBelegUebernommen())
      dortige.emplace(position->GetVorgaengerBelegId(), position->GetVorgaengerPosId());
  // The first lookup finds a target line made from this very position, the second one made from
  // the same origin as this position.
  const auto istDort = [&](const IPositionEntry& position) {  // also by way of a delivery note
    return dortige.contains({quelle.GetKid(), position.GetKid()}) ||
           dortige.contains({position.GetVorgaengerBelegId(), position.GetVorgaengerPosId()});
  };
  // A position that does not move by pieces cannot run out of them, so the test is enough for it.
  const auto kommt = [&](const IPositionEntry& position) {
    return test(position) &&
           (!position.SupportsPosUebernahme() || istDort(position) || !(position.*stuecke)().IsEmpty());
  };
  // One window that comes is enough for the whole sum. A sum that names no windows is judged like
  // any other position, since any_of over an empty list would drop it.
  const auto istGefragt = [&](const IPositionEntry& position) {  // summed handles come with one of their windows
    Y_Kid_Array fenster;
    if (!position.IsSumZubehoerEntry() || !position.GetPosBezugsListe(fenster) || fenster.IsEmpty())
      return kommt(position);
    return test(position) && std::ranges::any_of(fenster, [&](const Y_ID& kid) {
             const IPositionEntry* const eines = posTab.pFindPosition(kid);
             return eines && kommt(*eines);
           });
  };
  Y_PosUebDataListe auftraege = Komplett(quelle, istGefragt, stuecke, auswahl);
  for (Y_PosUebData* auftrag : auftraege) {
    const IPositionEntry& position = *posTab.pFindPosition(auftrag->PosId);
    if (Y_Kid_Array bezug; position.IsSumPosTabEntry() && position.GetPosBezugsListe(bezug))
      auftrag->Komplett = std::ranges::none_of(bezug, istAngebrochen);
  }
  return auftraege;
}

namespace {
// All conditions must hold: a sum that lists no handles but has a quantity still moves, and so
// does one whose list cannot be read.
bool IsLeereSumme(const IPositionEntry& position) {  // all windows with these handles have gone, or are options by now
  Y_Kid_Array griffe;
  return position.IsSumZubehoerEntry() && position.GetMenge().GetValue() == 0 && position.GetPosBezugsListe(griffe) &&
         griffe.IsEmpty();
}

// The test keeps a reference to the choice, so it must not outlive the caller's auswahl.
Test GetWahl(const Y_MultiState& auswahl) {
  return [&auswahl](const IPositionEntry& position) {
    // The floor of 1 keeps a position of quantity 0 from counting as cancelled: 0 >= 0 would be
    // true, 0 >= 1 is not. With quantity 3, all 3 must be discarded.
    const bool istStorniert = position.SupportsPosUebernahme() &&  // summed accessories follow their windows
                              position.GetVerworfeneStueckZahl() >= std::max(position.GetStueck(), 1);
    return position.SupportsKomplettUebernahme() && IsGewaehlt(position, auswahl) && !IsLeereSumme(position) &&
           !istStorniert;
  };
}
}  // namespace

Y_PosUebDataListe Gewaehlte(const IBeleg& quelle, const Y_MultiState& auswahl) {
  return Komplett(quelle, GetWahl(auswahl), &IPositionEntry::GetUebergebbareStk, auswahl);
}

Y_PosUebDataListe Unberechnete(const IBeleg& auftrag, const IBeleg& ziel, const Y_MultiState& auswahl) {
  return Abzurechnende(auftrag, ziel, GetWahl(auswahl), &IPositionEntry::GetUebergebbareStk, auswahl);
}

// Needs two passes, since a sum may stand in the list before the windows that it counts. The
// answer points to positions of quelle and is only good while these exist.
std::vector<std::pair<const IPositionEntry*, int>> Lasse(Y_PosUebDataListe& auftraege, const IBeleg& quelle,
                                                         const Bleibende& bleibende) {
  const Y_PosTab& posTab = *quelle.GetPositionsDaten();
  std::vector<std::pair<const IPositionEntry*, int>> gebliebene;
  std::set<Y_ID> angebrochene;
  Y_PosUebDataListe rest;
  for (Y_PosUebData* auftrag : auftraege) {
    const IPositionEntry* const position = posTab.pFindPosition(auftrag->PosId);
    if (position && auftrag->PosUebernahme && !auftrag->Stuecke.IsEmpty()) {
      const std::set<Y_ID> kids = bleibende(*position);
      const auto bleibt = [&](const Y_PosStkUebData& stueck) { return kids.contains(stueck.Kid); };
      // If 3 of 4 requested pieces are to stay, the answer gets the position with 3 and the
      // request goes on with 1. If all 4 stay, the request drops out, unless it also has
      // Verworfene.
      if (const auto anzahl = std::erase_if(auftrag->Stuecke, bleibt); anzahl > 0) {
        gebliebene.emplace_back(position, int(anzahl));
        angebrochene.insert(auftrag->PosId);
        if (auftrag->Stuecke.IsEmpty() && auftrag->Verworfene.IsEmpty()) continue;
      }
    }
    rest.AddTail(*auftrag);
  }
  // The flag is only ever cleared here: a sum that came without Komplett does not get it back.
  for (Y_PosUebData* auftrag : rest) {
    const IPositionEntry* const position = posTab.pFindPosition(auftrag->PosId);
    if (Y_Kid_Array bezug; position && position->IsSumPosTabEntry() && position->GetPosBezugsListe(bezug))
      auftrag->Komplett &= std::ranges::none_of(bezug, [&](const Y_ID& kid) { return angebrochene.contains(kid); });
  }
  auftraege = std::move(rest);
  return gebliebene;
}

std::set<Y_ID> GetStuecke(const IPositionEntry& position, Y_StueckStatus::Test test) {
  std::set<Y_ID> kids;
  if (position.GetPosState())
    for (const Y_StueckStatus& stueck : position.GetPosState()->GetConstIterator())
      if ((stueck.*test)()) kids.insert(stueck.GetKid());
  return kids;
}

// Lasse works on a copy, because it may empty the list. If nothing would be left, the caller's
// list stays as it was, finished pieces included.
void LasseErledigte(Y_PosUebDataListe& auftraege, const IBeleg& quelle, const Bleibende& erledigte) {
  Y_PosUebDataListe offene = auftraege;
  Lasse(offene, quelle, erledigte);
  if (!offene.IsEmpty()) auftraege = std::move(offene);
}

void LasseErledigte(Y_PosUebDataListe& auftraege, const IBeleg& quelle, Y_StueckStatus::Test erledigt) {
  LasseErledigte(auftraege, quelle, [&](const IPositionEntry& position) {
    const IPositionEntry* const vorige = Y_PositionsUebernahmeManager::GetVorgaengerPosition(&position);
    return vorige ? GetStueckeAus(*vorige, erledigt, position) : std::set<Y_ID>();
  });
}

// Pieces are matched by the id of their origin, but the answer has the ids of this position. With
// 11 and 12 in dort, and pieces 21 from 11, 22 from 12 and 23 from 13, it is 21 and 22.
static std::set<Y_ID> GetStueckeAus(const std::set<Y_ID>& dort, const IPositionEntry& position) {
  std::set<Y_ID> kids;
  if (position.GetPosState())
    for (const Y_StueckStatus& stueck : position.GetPosState()->GetConstIterator())
      if (dort.contains(stueck.GetVorgKid().ToKid())) kids.insert(stueck.GetKid());
  return kids;
}

std::set<Y_ID> GetStueckeAus(const IPositionEntry& herkunft, Y_StueckStatus::Test test,
                             const IPositionEntry& position) {
  return GetStueckeAus(GetStuecke(herkunft, test), position);
}

// A call-off looks straight at its main order; a delivery note asks its call-off and maps the
// answer to its own pieces. If billed piece 11 became 21 in the call-off and 31 in the delivery
// note, the inner call gives 21 and the outer one 31.
std::set<Y_ID> GetVorAbrufBerechnete(const IPositionEntry& position) {
  const IBeleg* const beleg = position.GetBeleg();
  const bool abgerufen = beleg && YIsUeberHauptAuftragBerechnet(*beleg);
  if (!abgerufen && !(beleg && beleg->IsLieferschein())) return {};
  const IPositionEntry* const vorige = Y_PositionsUebernahmeManager::GetVorgaengerPosition(&position);
  // This also limits the recursion to one step, as the inner call is never for a delivery note.
  if (!vorige || vorige->GetBeleg()->IsLieferschein()) return {};  // a damaged record may name itself
  return GetStueckeAus(abgerufen ? GetStuecke(*vorige, &Y_StueckStatus::IsAbgerechnet) : GetVorAbrufBerechnete(*vorige),
                       position);
}

Y_PosUebDataListe Rest(const IBeleg& quelle, const Y_MultiState& auswahl) {
  Y_PosUebDataListe auftraege;
  for (const IPositionEntry* position : *quelle.GetPositionsDaten())
    if (position->SupportsPosUebernahme() && position->IsUebergebbar() && IsGewaehlt(*position, auswahl))
      TakeWahl(Add(auftraege, position->GetKid(), position->GetUebergebbareStk()), auswahl);
  return auftraege;
}

// Goes back from the production lines to the order, so what production added itself is skipped, as
// is a line whose order position is gone. PosUebernahme has to be set, since Lasse takes pieces
// only out of requests that have it.
Y_PosUebDataListe Gefertigte(const IBeleg& auftrag, const IBeleg& betriebsAuftrag, const Test& test) {
  Y_PosUebDataListe auftraege;
  for (const IPositionEntry* gefertigte : *betriebsAuftrag.GetPositionsDaten()) {
    if (!ComesFrom(*gefertigte, auftrag)) continue;
    const IPositionEntry* position = auftrag.GetPositionsDaten()->pFindPosition(gefertigte->GetVorgaengerPosId());
    if (position && test(*position))
      Add(auftraege, position->GetKid(), position->GetVorgaengerStkFrom(gefertigte)).PosUebernahme =
          position->SupportsPosUebernahme();
  }
  return auftraege;
}

void ReportAndersGefertigte(const IBeleg& auftrag, const Y_PosUebDataListe& auftraege) {
  if (!auftrag.IsAuftrag() || !auftrag.GetVorgang()) return;
  std::unordered_map<Y_ID, const Y_PosUebData*> gefragte;
  for (const Y_PosUebData* daten : auftraege) gefragte.emplace(daten->PosId, daten);
  Y_String_Array andere;
  for (IBeleg* los : YGetBelege(*auftrag.GetVorgang(), Y_AtVKBelegArt::BetriebsAuftrag(), auftrag.GetKid()))
    for (const IPositionEntry* gefertigte : *los->GetPositionsDaten()) {
      const auto daten = gefragte.find(gefertigte->GetVorgaengerPosId());
      // The id alone is not enough, as a line of another origin may carry the same one. For a line
      // that was not asked for, bestellte is null; IsAndersGebaut has to answer false then,
      // because bestellte is dereferenced below.
      const IPositionEntry* const bestellte = daten != gefragte.end() && ComesFrom(*gefertigte, auftrag)
                                                  ? auftrag.GetPositionsDaten()->pFindPosition(daten->first)
                                                  : nullptr;
      if (!Y_PositionsUebernahmeManager::IsAndersGebaut(gefertigte, bestellte))
        continue;  // what production adds to it does not count
      // The change matters only if this lot made a piece that is asked for. With 1 and 2
      // requested, a lot of 3 and 4 gives no hint, one of 2 and 3 does.
      const Y_StkUebDataListe gemachte = bestellte->GetVorgaengerStkFrom(gefertigte);
      if (std::ranges::any_of(daten->second->Stuecke, [&](const auto& stueck) {
            return YContains(gemachte, stueck.Kid, &Y_PosStkUebData::Kid);
          }))
        andere.AddTail(Y_LumoHelper::GetPosTabEntryIdentification(bestellte));
    }
  if (!andere.IsEmpty())
    YGetActiveErrorHandler().HandleHint(L"ERF_HINT_ANDERS_GEFERTIGT", {TokenListToString(andere, L", ")});
}

IBeleg* RequireBeleg(const std::function<IBeleg*()>& finde, const Y_LStringW& geloescht) {
  // Has to stand before the lookup, whose answers it watches. Null proves a deletion only if these
  // were complete, so geloescht is reported only then.
  const Y_AnswerScope answers;
  IBeleg* const beleg = finde();
  if (!beleg && answers.AreCompleteOrReport()) YReportError(geloescht);
  return beleg;
}

// An empty hint means that there is nothing to say. It must be caught before the name is appended,
// or the name alone would be shown.
static void ReportHinweis(const IPositionEntry& position, Y_Error hinweis) {  // and names the position in it
  if (hinweis.IsEmpty()) return;
  hinweis.AddTailDetailError(Y_LumoHelper::GetPosTabEntryIdentification(&position));
  YGetActiveErrorHandler().HandleHints(hinweis);
}

void ReportOffene(const IBeleg& beleg, const std::function<Y_Error(const Y_PositionsStatus& status)>& gruende) {
  for (const IPositionEntry* position : *beleg.GetPositionsDaten())
    if (const Y_PositionsStatus* status = position->GetPosState();
        status && !Y_PositionsStatusManager::IsAbgewickelt(status))
      ReportHinweis(*position, gruende(*status));
}

void ReportAusgelassen(const IPositionEntry& position) {
  Y_Error hinweis;
  hinweis.AddTailErrKey(L"ERF_HINT_ENTRY_NOT_SUPPORTED_BY_BELEG", {YTextOf(position.LowerClassName())});
  ReportHinweis(position, hinweis);
}

void ReportVerkauft(const IPositionEntry& option) {
  YGetActiveErrorHandler().HandleHint(L"ERF_HINT_OPTION_WIRD_BERECHNET",
                                      {Y_LumoHelper::GetPosTabEntryIdentification(&option)});
}

// What belongs to an option goes without saying, but not what would still be one if that were sold.
bool IsEigeneOption(const IPosTabEntry& entry) {
  const IPosTabEntry* const owner = entry.GetOwner();
  return YOptionVon(entry) == &entry &&
         (!owner || entry.GetPosArt()->CreateUnter(Y_PosTabEntryArtStandard(), *owner->GetPosArt())->IsOption());
}

// The name is stored now, as the later report finds the entry by its id and uses this name.
Optionen GetOptionenIn(auto& kopie) {
  Optionen optionen;
  Y_LumoVisitorHelper::ForEachEntry(kopie, [&](IPosTabEntry& entry) {
    if (IsEigeneOption(entry))
      optionen.emplace_back(entry.GetKid(), Y_LumoHelper::GetPosTabEntryIdentification(&entry));
    return true;
  });
  return optionen;
}

void ReportVerkaufteIn(auto& kopie, const Optionen& optionen) {
  if (optionen.empty()) return;
  const std::unordered_map<Y_ID, Y_LStringW> namen(optionen.begin(), optionen.end());
  Y_Error hinweis;
  Y_LumoVisitorHelper::ForEachEntry(kopie, [&](IPosTabEntry& entry) {
    const auto option = namen.find(entry.GetKid());
    if (option != namen.end() && YZaehlt(entry))
      hinweis.AddTailErrKey(L"ERF_HINT_OPTION_WIRD_BERECHNET", {option->second});
    return true;
  });
  YGetActiveErrorHandler().HandleHints(hinweis);
}

Optionen GetOptionen(const Y_PosTab& kopie) { return GetOptionenIn(kopie); }
Optionen GetOptionen(IPosTabEntry& kopie) {  // who takes an option by itself wants it, an accessory with its parts
  if (!kopie.IsPosition() && !YZaehlt(kopie)) return {};
  Optionen optionen = GetOptionenIn(kopie);
  // Only the entry itself is taken out: of an alternative position with an optional accessory, the
  // accessory stays.
  std::erase_if(optionen, [&](const auto& option) { return option.first == kopie.GetKid(); });
  return optionen;
}
void ReportVerkaufte(const Y_PosTab& kopie, const Optionen& optionen) { ReportVerkaufteIn(kopie, optionen); }
void ReportVerkaufte(IPosTabEntry& kopie, const Optionen& optionen) { ReportVerkaufteIn(kopie, optionen); }

// The request carries the id of the line, but its pieces come from the origin. The checks stand
// before Add, so that a failure leaves the list as it was. The answer of kandidaten is not used,
// so true does not mean that pieces were found.
bool AddVonHerkunft(Y_PosUebDataListe& auftraege, const Y_ID& zeile, const Y_PositionsStatus* status,
                    const IBeleg& vorgaenger, Kandidaten kandidaten) {
  const IPositionEntry* herkunft =
      status ? vorgaenger.GetPositionsDaten()->pFindPosition(status->GetVorgaengerPosId()) : nullptr;
  if (!herkunft || !herkunft->GetPosState()) return YReportError(L"ERR_LUMO_VORGAENGERPOSITION_GELOESCHT");
  (herkunft->GetPosState()->*kandidaten)(Add(auftraege, zeile, {}).Stuecke, status);
  return true;
}

void AddRueckgabeAnLv(Y_PosUebDataListe& auftraege, const IPositionEntry& zeile, const IBeleg& lv) {
  // A text itself says that it was not taken over.
  if (zeile.GetPosState() && ComesFrom(*zeile.GetPosState(), lv))
    // A construction comes back by its pieces, anything else with its whole quantity.
    Add(auftraege, zeile.GetKid(), zeile.GetReUebergebbareStk()).Komplett =
        !zeile.IsKonstruktionsEntry() && !zeile.IsKonstruktionsVarEntry();
}

// One line from lv that is no text discards all texts gathered so far. With two headings and a
// window from lv the answer is empty; once the window is gone, it has both headings.
Y_PosUebDataListe TexteAnLv(const IBeleg& beleg, const IBeleg& lv) {
  Y_PosUebDataListe auftraege;
  for (const IPositionEntry* zeile : *beleg.GetPositionsDaten())
    if (zeile->SupportsTextUebernahme()) AddRueckgabeAnLv(auftraege, *zeile, lv);
    else if (ComesFrom(*zeile, lv)) return {};
  return auftraege;
}
}  // namespace Y_PosUebAuftraege
