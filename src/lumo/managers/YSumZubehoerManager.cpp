/*
 * Joins accessories to the sum position that counts them, and renews, releases or relinks them
 * after edits. The link is double: the accessory holds a flag and the sum's id, the sum lists the
 * accessory in GetBezug(), and lines of parts lists are tied to the sum's parts in the same way.
 * The public calls mostly lead to the InitRef, UpdateRef, DeleteRef and RestoreRef steps, which
 * handle the lines through Run. The Give and Keep methods copy price, VAT booking and kind from
 * the counterpart that FindVorbild names.
 */
#include "lumo/managers/YSumZubehoerManager.h"

#include <set>
#include <unordered_set>

#include "lumo/checkers/YPosTabEntryBaseSettingsChecker.h"
#include "lumo/entries/YAnyEntryVisitor.h"
#include "lumo/entries/YEntrySteps.h"
#include "lumo/entries/YSumZubehoerEntry.h"
#include "lumo/managers/YSumFolgeZubehoerManager.h"
#include "lumo/postab/YLumoVisitorHelper.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YStueckzahl.h"
#include "lumo/postab/YSumZubehoerFinder.h"
#include "lumo/production/YTechnikStueckListEntry.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/subentries/YStueckListEntry.h"
#include "lumo/subentries/YSumFolgeZubehoerEntry.h"
#include "lumo/subentries/YZubehoerEntry.h"
#include "lumo/takeover/YPositionsUebernahmeManager.h"
#include "lumo/totals/YJeAnsicht.h"
#include "platform/core/YDouble.h"
#include "platform/core/YErrorHandler.h"
#include "platform/screen/YResource.h"

using Self = Y_SumZubehoerManager;
using Lines = Y_SumFolgeZubehoerManager;

namespace {
template <class Test>
Y_StueckListEntry* FindLine(Y_ZubehoerEntry& zubehoer, Test test) {
  // Takes the first match in list order. Entries of another class are passed over, and null means
  // that there is none.
  for (IFolgeZubehoerEntry* entry : *zubehoer.GetFolgeZubehoerListe())
    if (auto* line = dynamic_cast<Y_StueckListEntry*>(entry); line && test(*line)) return line;
  return nullptr;
}

template <class Test>
void RemoveLines(Y_ZubehoerEntry& zubehoer, Test test) {
  Y_FolgeZubehoerListe& lines = *zubehoer.GetFolgeZubehoerListe();
  // Runs from the back, because removing an element moves up those behind it. With three lines,
  // removing index 1 shifts index 2, which has been tested already.
  for (int i = lines.Anzahl() - 1; i >= 0; --i)
    if (auto* line = dynamic_cast<Y_StueckListEntry*>(lines.pElement(i)); line && test(*line))
      lines.RemoveAt(Y_ListPos(i));
}

Y_SumFolgeZubehoerEntry* FindSumOfLine(Y_SumZubehoerEntry& summe, const Y_StueckListEntry& line) {
  // Null if the sum no longer has that part, or if the id belongs to an entry of another kind.
  return dynamic_cast<Y_SumFolgeZubehoerEntry*>(summe.FindZubehoer(line.GetSumFolgeZubId().ToKid()));
}

// Whose part the user has deleted below the sum
void RemoveEntfalleneLines(Y_ZubehoerEntry& zubehoer, Y_SumZubehoerEntry& summe) {
  RemoveLines(zubehoer, [&](const Y_StueckListEntry& line) {
    // A line that is not summed belongs to the accessory alone and stays.
    return line.IsSummiertesZubehoer() && !FindSumOfLine(summe, line);
  });
}

bool IsBezahlt(const Y_AtZubehoerPreisDarst& darstellung) {
  // Both ways of showing a price count as paid, so KostetWie sees no difference between them.
  return darstellung.IstEinzelpreis() || darstellung.IstVerrechnet();
}

bool KostetWie(const Y_ArtikelPreis& preis, const Y_ArtikelPreis& summe) {
  return IsBezahlt(preis.GetPreisDarst()) == IsBezahlt(summe.GetPreisDarst()) &&
         preis.GetSichtbarenVkPreis() == summe.GetSichtbarenVkPreis() &&
         preis.GetKosten(Y_LumoAnsicht::Mandant(), Y_PreisKomponente::EinkaufsPreis) ==
             summe.GetKosten(Y_LumoAnsicht::Mandant(), Y_PreisKomponente::EinkaufsPreis) &&
         std::ranges::all_of(y_beideAnsichten, [&](Y_LumoAnsicht ansicht) {
           // These are doubles, hence AreDoublesEqual, and they have to agree for the company as
           // well as for the partner.
           return AreDoublesEqual(preis.GetKorrArtikelPreis(ansicht), summe.GetKorrArtikelPreis(ansicht));
         });
}

// By its number, as far as it has one already
Y_LStringW NameOfPosition(const IPosTabEntry& entry) {
  const IPositionEntry* const position = YPositionVon(entry);
  const Y_LStringW nummer = position ? position->GetPosNbr().ToString() : Y_LStringW();
  return position && nummer.IsEmpty() ? position->GetKurzBez() : nummer;
}

// With its parts, of which it may lack some
bool KostetWieSumme(const Y_ZubehoerEntry& zubehoer, const Y_SumZubehoerEntry& summe) {
  const auto getPreis = [](const IPosTabEntry& entry) {
    // Y_Currency gives the prices an exact order and equality, which the multiset comparison below
    // relies on.
    return Y_Currency::FromDouble(entry.GetArtikelPreis().GetKorrArtikelPreis(Y_LumoAnsicht::Mandant()));
  };
  const auto getTeile = [&](const auto& liste) {
    // A multiset, so that repeated parts count, and sorted, as std::includes requires. Parts {A 2,
    // A 2} are not contained in a sum with {A 2, B 1}, but {A 2} alone is.
    std::multiset<std::pair<Y_LStringW, Y_Currency>> teile;
    for (const IPosTabEntry* teil : liste) teile.emplace(teil->GetArtikelNr(), getPreis(*teil));
    return teile;
  };
  return getPreis(zubehoer) == getPreis(summe) &&
         std::ranges::includes(getTeile(*summe.GetZubehoerListe()), getTeile(*zubehoer.GetFolgeZubehoerListe()));
}

bool IsVersteuertWieSumme(const Y_ZubehoerEntry& zubehoer, const Y_SumZubehoerEntry& summe) {
  return zubehoer.GetIdMwstKey() == summe.GetIdMwstKey() && zubehoer.GetIdMwst2Key() == summe.GetIdMwst2Key();
}

// Can it join, and have the same parts, price and VAT as before?
bool IsWieSumme(const Y_ZubehoerEntry& zubehoer, const Y_SumZubehoerEntry& summe) {
  return zubehoer.CanBeUsedForSummierteDarstellung() && zubehoer.GetArtikelId() == summe.GetArtikelId() &&
         zubehoer.GetFolgeZubehoerListe()->Anzahl() == summe.GetZubehoerListe()->Anzahl() &&
         summe.CanSum(zubehoer, NoError()) && IsVersteuertWieSumme(zubehoer, summe) && KostetWieSumme(zubehoer, summe);
}

// The user may have deleted a part of the accessory in the document that it has come from. What is billed gets no more.
bool FehltDort(const Y_ZubehoerEntry& zubehoer, const Y_SumFolgeZubehoerEntry& teil) {
  const IPositionEntry* const hier = YPositionVon(zubehoer);
  // True stops TakeStammdaten from appending the part to an accessory that returns.
  if (hier && hier->IsAusVorgBelegKopiert()) return true;
  IPositionEntry* const dort = Y_PositionsUebernahmeManager::GetVorgaengerPosition(hier);
  const IZubehoerEntry* const dortiges = dort ? dort->FindZubehoer(zubehoer.GetKid()) : nullptr;
  // Without a predecessor, or without this accessory in it, nothing shows that the part was
  // deleted, and it may be appended.
  return dortiges && std::ranges::none_of(*dortiges->GetFolgeZubehoerListe(), [&](const IFolgeZubehoerEntry* line) {
           return line->GetArtikelNr() == teil.GetArtikelNr();
         });
}

// Does a document show the accessory below its position, and not in the sum?
bool StehtFuerSich(const IPositionEntry& dort, const Y_ZubehoerEntry& zubehoer, const Y_SumZubehoerEntry& summe) {
  const auto istGleiches = [&](const IZubehoerEntry* entry) {
    return entry->GetArtikelNr() == zubehoer.GetArtikelNr();
  };
  const auto istSummiert = [&](const IZubehoerEntry* entry) {
    const auto* const dortiges = dynamic_cast<const Y_ZubehoerEntry*>(entry);
    return dortiges && dortiges->IsSummiertesZubehoer() && dortiges->GetSumZubId() == X_Id(summe.GetKid());
  };
  // Both must hold: the other document has the article below this position, and none of the
  // accessories there is summed in this sum.
  return std::ranges::any_of(*dort.GetZubehoerListe(), istGleiches) &&
         std::ranges::none_of(*dort.GetZubehoerListe(), istSummiert);
}

// The copy of a sum may be older than what has joined or left it since.
void KeepBezug(IPositionEntry& bisher, IPositionEntry& neu) {
  const auto keep = [](auto* alte, auto* neue) {
    // The lists of the old copy replace those of the new one. A part that exists only in the new
    // copy has no partner in the old and keeps its own list.
    if (alte && neue) neue->GetBezug() = alte->GetBezug();
  };
  keep(dynamic_cast<Y_SumZubehoerEntry*>(&bisher), dynamic_cast<Y_SumZubehoerEntry*>(&neu));
  for (IZubehoerEntry* teil : *neu.GetZubehoerListe())
    keep(dynamic_cast<Y_SumFolgeZubehoerEntry*>(bisher.FindZubehoer(teil->GetKid())),
         dynamic_cast<Y_SumFolgeZubehoerEntry*>(teil));
}

bool VerliertVereinbarten(const IPosTabEntry& entry, const IPosTabEntry& summe) {
  const Y_ArtikelPreis& preis = entry.GetArtikelPreis();
  const auto vereinbart = preis.GetVereinbarung(preis.GetRabattBasis().IsHandEingabe());
  // Without an agreement nothing can be lost. With one, only a differing corrected price for the
  // company counts: agreed 10 and a sum at 12 is a loss, 12 and 12 is not.
  return vereinbart && !AreDoublesEqual(vereinbart->Mandant.KorrArtikelPreis,
                                        summe.GetArtikelPreis().GetKorrArtikelPreis(Y_LumoAnsicht::Mandant()));
}

void ReportPreisDerSumme(const IPosTabEntry& artikel, const Y_String_Array& positionen) {
  YGetActiveErrorHandler().HandleHint(L"ERF_HINT_PREIS_DER_SUMME",
                                      {artikel.GetArtikelNr(), TokenListToString(positionen, L" ")});
}

void ReportBuchungDerSumme(const IPosTabEntry& entry) {
  YGetActiveErrorHandler().HandleHint(L"ERF_HINT_STEUER_DER_SUMME", {entry.GetArtikelNr(), NameOfPosition(entry)});
}
}  // namespace

// Messages name a kind of entry by its text, one by that of a key in capitals; those about a changed id by its class.

// ---- One accessory

bool Self::AddZubehoerRefToSumZubehoer(const Y_ID& kid) {
  Y_ListPos pos;
  auto* zubehoer = m_posTab ? dynamic_cast<Y_ZubehoerEntry*>(m_posTab->pFindKeyExact(kid, pos)) : nullptr;
  if (!zubehoer || !zubehoer->CanBeUsedForSummierteDarstellung()) return false;
  // The search starts at the index that the lookup has just filled in, so a sum before it is not
  // found. With none found, InitSumZubehoerRef gets null and returns false without a message.
  Y_SumZubehoerEntry* const summe = FindSumZubehoerEntryByArtikelId(pos, zubehoer->GetArtikelId());
  // `details` collects the reasons of CanSum, which then become the error of this manager.
  if (Y_Error details; summe && !summe->CanSum(*zubehoer, details.MitSammelModus())) return YFail(m_error, details);
  return InitSumZubehoerRef(zubehoer, summe);
}

bool Self::RemoveZubehoerRefFromSumZubehoer(const Y_ID& kid) {
  auto* zubehoer = m_posTab ? dynamic_cast<Y_ZubehoerEntry*>(m_posTab->pFindKeyExact(kid)) : nullptr;
  if (!zubehoer || !zubehoer->IsSummiertesZubehoer()) return false;
  Y_SumZubehoerEntry* summe = FindSumme(*zubehoer, YTextOf(L"Y_SumZubehoerEntry"));
  return summe && DeleteRefToSumZubehoer(*zubehoer, *summe);
}

bool Self::InitSumZubehoerRef(Y_ZubehoerEntry* zubehoer, Y_SumZubehoerEntry* summe) {
  // InitRefToSumZubehoer is an argument and so runs first; m_neuBepreiste is filled by the time
  // TellNeuBepreiste reads it.
  return zubehoer && summe && TellNeuBepreiste(*summe, InitRefToSumZubehoer(*zubehoer, *summe));
}

bool Self::ReturnToSumme(Y_ZubehoerEntry& zubehoer, Y_SumZubehoerEntry& summe) {
  // Unlike a first joining, a return does not add parts that the accessory lacks in the document
  // it came from.
  return TellNeuBepreiste(summe, InitRefToSumZubehoer(zubehoer, summe, Anlass::Rueckkehr));
}

bool Self::IsAndersBerechnet(const Y_ZubehoerEntry& zubehoer, const Y_SumZubehoerEntry& summe) {
  using Uebernahme = Y_PositionsUebernahmeManager;
  const IPositionEntry* const position = YPositionVon(zubehoer);
  const IPositionEntry* const dort = position ? Uebernahme::GetVereinbartePosition(*position) : nullptr;
  if (!dort) return false;
  // An accessory that was neither copied nor shown on its own there is judged by how its sum was
  // made up. In the other cases its own VAT, price and conditions are compared, and one difference
  // is enough.
  if (!position->IsAusVorgBelegKopiert() && !StehtFuerSich(*dort, zubehoer, summe))
    return Uebernahme::IsAndersSummiert(*position, summe);
  return !(IsVersteuertWieSumme(zubehoer, summe) && KostetWieSumme(zubehoer, summe) &&
           Uebernahme::HabenGleicheKonditionen(zubehoer, summe));
}

void Self::ReleaseAndersBerechnete(Y_SumZubehoerEntry& summe) {
  // Taken before the loop, which removes from and adds to the list itself.
  const Y_Kid_Set gelistete(summe.GetBezug());
  // Walks the positions rather than the list of the sum, because it must also meet accessories
  // that name the sum but are not listed. Each of these is either released or entered in the list.
  for (const IPositionEntry* const position : *m_posTab)  // the sum may stand above some of them
    for (IZubehoerEntry* const entry : *position->GetZubehoerListe()) {
      auto* const zubehoer = dynamic_cast<Y_ZubehoerEntry*>(entry);
      if (!zubehoer || !zubehoer->IsSummiertesZubehoer() || zubehoer->GetSumZubId() != X_Id(summe.GetKid())) continue;
      if (IsAndersBerechnet(*zubehoer, summe)) {
        summe.RemoveRefToZubehoer(zubehoer);
        Y_PosTabEntryBaseSettingsChecker::ResetSummiertesZubehoer(*zubehoer);
      } else if (!gelistete.Contains(zubehoer->GetKid())) {
        summe.GetBezug().AddTail(zubehoer->GetKid());
      }
    }
}

bool Self::RenewFromSumZubehoer(Y_ZubehoerEntry& zubehoer) {
  Y_SumZubehoerEntry* const summe = zubehoer.FindSumme();
  // Without a sum there is nothing to renew, which counts as success.
  return !summe || UpdateRefToSumZubehoer(zubehoer, *summe);
}

bool Self::ChangeIdInSumZubehoer(Y_ZubehoerEntry* zubehoer, const Y_ID& oldId) {
  Y_SumZubehoerEntry* summe = zubehoer && m_posTab ? FindSumme(*zubehoer, L"Y_SumZubehoerEntry") : nullptr;
  // The accessory must already have its new id, as that is what takes the place of `oldId`.
  if (summe) summe->GetBezug().Replace(oldId, zubehoer->GetKid());
  return summe != nullptr;
}

bool Self::CheckZubehoerRefsForSplitPosition(IPositionEntry* position) {
  // Accessories that are not summed pass. The first one whose sum cannot be found ends the check,
  // with the error left by FindSumme.
  return position && m_posTab && std::ranges::all_of(*position->GetZubehoerListe(), [&](IZubehoerEntry* entry) {
           auto* zubehoer = dynamic_cast<Y_ZubehoerEntry*>(entry);
           return !zubehoer || !zubehoer->IsSummiertesZubehoer() ||
                  FindSumme(*zubehoer, YTextOf(L"Y_SumZubehoerEntry"));
         });
}

void Self::RejoinSumme(Y_ZubehoerEntry& zubehoer) {
  if (!zubehoer.IsSummiertesZubehoer()) return;
  Y_SumZubehoerEntry* const summe = zubehoer.FindSumme();
  if (!summe || summe->GetArtikelId() == Y_ID()) {  // gone, or still to be read
    zubehoer.ResetSummiertesZubehoer();
    return;
  }
  // Comes before the lines are listed again: it removes those whose part is gone, which
  // ForSummedLines would otherwise report as not found.
  UpdateRefToSumZubehoer(zubehoer, *summe);
  summe->AddRefToZubehoer(&zubehoer);
  ForSummedLines(zubehoer, *summe, &Lines::RestoreRefToSumFolgeZubehoer);
}

void Self::RejoinZubehoer(Y_SumZubehoerEntry& summe, const Y_Kid_Array& bisherige) {
  // Starts from the union of both lists. With {1, 2} listed and {2, 3} from before, 1, 2 and 3 are
  // looked up, and 3 is dropped below if it now names another sum.
  for (const Y_ID& kid : bisherige) summe.GetBezug().AddIfNew(kid);
  // The list is emptied while its entries are held aside, so only those that rejoin are listed
  // again.
  const std::vector<IPosTabEntry*> entries = std::exchange(summe.GetBezug(), {}).Find(*m_posTab);
  // The lists of the parts start empty too, or lines that are gone would stay in them.
  for (IZubehoerEntry* entry : *summe.GetZubehoerListe())
    if (auto* const teil = dynamic_cast<Y_SumFolgeZubehoerEntry*>(entry)) teil->GetBezug() = {};
  for (IPosTabEntry* entry : entries) {
    auto* const zubehoer = dynamic_cast<Y_ZubehoerEntry*>(entry);
    if (!zubehoer || zubehoer->GetSumZubId() != X_Id(summe.GetKid())) continue;
    // The flag has to be set before RejoinSumme, which returns at once for an accessory that is
    // not summed.
    zubehoer->SetSummiert(true, summe.GetKid());
    for (IFolgeZubehoerEntry* line : *zubehoer->GetFolgeZubehoerListe())
      if (auto* const teil = dynamic_cast<Y_StueckListEntry*>(line); teil && FindSumOfLine(summe, *teil))
        teil->SetSummiert(true, teil->GetSumFolgeZubId());
    RejoinSumme(*zubehoer);
  }
}

bool Self::ExchangeZubehoerRefs(IPositionEntry& bisher, IPositionEntry& neu) {
  // Only the same sum in two copies may pass on its lists; with differing ids they would concern
  // another sum.
  if (bisher.IsSumZubehoerEntry() && neu.IsSumZubehoerEntry() && bisher.GetKid() == neu.GetKid())
    KeepBezug(bisher, neu);
  // Done before the comparison, so that a line whose part has been deleted is not taken for one
  // that was newly added.
  for (IZubehoerEntry* entry : *neu.GetZubehoerListe())  // an editor's copy may be older
    if (auto* const zubehoer = dynamic_cast<Y_ZubehoerEntry*>(entry))
      if (Y_SumZubehoerEntry* const summe = zubehoer->FindSumme()) RemoveEntfalleneLines(*zubehoer, *summe);
  const auto summedOnlyIn = [](IPositionEntry& position, IPositionEntry& other) {
    std::vector<IPosTabEntry*> found;
    if (!position.HasRefToSumZubehoerEntry()) return found;
    const auto add = [&](IPosTabEntry* entry) {
      IPosTabEntry* there = nullptr;
      // Summed here, and over there missing, not summed, or summed by another counterpart. An
      // accessory that moved from one sum to another is therefore found in both directions: it
      // leaves the first and joins the second.
      const bool only = entry->IsSummiertesZubehoer() &&
                        !(other.ElementKid(entry->GetKid(), there) && there->IsSummiertesZubehoer() &&
                          FindVorbild(*there) == FindVorbild(*entry));  // another sum may have it by now
      if (only) found.push_back(entry);
      return only;
    };
    for (IZubehoerEntry* zubehoer : *position.GetZubehoerListe())
      if (!add(zubehoer)) std::ranges::for_each(*zubehoer->GetFolgeZubehoerListe(), add);
    return found;
  };
  bool ok = true;
  // What has left is signed off before what is new is signed on.
  for (IPosTabEntry* entry : summedOnlyIn(bisher, neu)) ok &= entry->DoAfterDelete();
  for (IPosTabEntry* entry : summedOnlyIn(neu, bisher)) {
    auto* const line = dynamic_cast<Y_StueckListEntry*>(entry);
    auto* const zubehoer = dynamic_cast<Y_ZubehoerEntry*>(line ? line->GetOwner() : entry);
    if (!zubehoer) continue;
    Y_SumZubehoerEntry* const summe = zubehoer->FindSumme();
    if (line) {  // put back below an accessory that has stayed
      if (auto* const teil = summe ? FindSumOfLine(*summe, *line) : nullptr) teil->AddRefToFolgeZubehoer(line);
      continue;
    }
    // taken out first: one that is listed would pass for restored, and its lines with it
    if (summe) ok &= summe->RemoveRefToZubehoer(zubehoer) && RestoreRefToSumZubehoer(*zubehoer, *summe);
    else ok &= zubehoer->ResetSummiertesZubehoer();  // deleted meanwhile: it would be in no total
  }
  // Comes last, because the counterparts are found through the links that have just been mended.
  if (neu.HasRefToSumZubehoerEntry()) KeepSummenPreise(neu);
  return ok;
}

// What an option would cost is read below it: no sum counts its accessories, and they would be on no paper. Sold after
// all, it has them in their sum again, if they cost there what was offered.
bool Self::PasseZuSummen(IPositionEntry& position) {
  const bool istOption = position.IsAlternativ() || position.IsBedarf();
  bool ok = true;
  if (auto* const geaenderte = dynamic_cast<Y_SumZubehoerEntry*>(&position); geaenderte && !istOption)
    for (IPosTabEntry* entry : geaenderte->GetBezug().Find(*m_posTab))  // an option as well, it kept those of others
      if (IPositionEntry* const owner = entry ? YPositionVon(*entry) : nullptr; owner && !YZaehlt(*owner))
        ok &= PasseZuSummen(*owner);
  for (IZubehoerEntry* entry : *position.GetZubehoerListe()) {
    auto* const zubehoer = dynamic_cast<Y_ZubehoerEntry*>(entry);
    // An id without the flag marks an accessory that was released but may come back; one without
    // an id has no sum to suit.
    if (!zubehoer || zubehoer->GetSumZubId().IsNull()) continue;
    auto* const summe = dynamic_cast<Y_SumZubehoerEntry*>(m_posTab->pFindPosition(zubehoer->GetSumZubId().ToKid()));
    if (!summe) continue;
    if (!zubehoer->IsSummiertesZubehoer()) {
      // The return is asked for only once the position has ceased to be an option, so a call made
      // while it still is one leaves it pending.
      if (istOption || !zubehoer->TakeRueckkehr() || !YZaehlt(*summe)) continue;
      // Has to precede IsWieSumme, which compares the VAT keys. If the accessory does not join
      // after all, it takes those of its owner again.
      if (zubehoer->IsVerrechnet()) Y_EntrySteps::RestoreEigeneMwst(*zubehoer);  // by which it was taxed in the sum
      if (IsWieSumme(*zubehoer, *summe)) ok &= InitSumZubehoerRef(zubehoer, summe);
      else Y_EntrySteps::TakeMwstOfOwnerIfVerrechnet(*zubehoer);
    } else if (istOption && YZaehlt(*summe)) {
      // DeleteRefToSumZubehoer clears the id, so it is set again without the flag. By it a later
      // call finds the sum to return to.
      ok &= DeleteRefToSumZubehoer(*zubehoer, *summe) && zubehoer->SetSummiert(false, summe->GetKid());
    } else if (FindLine(*zubehoer, [](const Y_StueckListEntry& line) { return !line.IsSummiertesZubehoer(); }) ||
               !summe->CanSum(*zubehoer, NoError())) {
      ok &= DeleteRefToSumZubehoer(*zubehoer, *summe);
      // The release has given it the kind of its owner, so it would count although its sum does
      // not.
      if (!YZaehlt(*summe)) ok &= zubehoer->SetPosArt(summe->GetPosArt()->CreateCopy());  // still only offered
    }
  }
  return ok || YReportError(m_error);
}

// ---- All accessories of a sum

bool Self::InitSumZubehoerReferenzen(Y_SumZubehoerEntry* summe) {
  if (!summe || !m_posTab) return false;
  Y_SumZubehoerFinder finder(Y_SumZubehoerFinder::Summierbare, m_posTab);
  Y_SummenBezug found;
  // The candidates are gathered completely before the first one joins.
  if (!finder.DoWork(summe->GetKid()) || !finder.GetZubehoerIds(found)) return YFail(m_error, finder.GetError());
  const auto join = [&](Y_ZubehoerEntry& zubehoer) { return InitRefToSumZubehoer(zubehoer, *summe); };
  // One hint names the positions of all that joined with a changed price, instead of one hint for
  // each.
  return TellNeuBepreiste(*summe,
                          found.ForEach<Y_ZubehoerEntry>(*m_posTab, YTextOf(L"Y_ZUBEHOERENTRY"), m_error, join));
}

bool Self::UpdateSumZubehoerReferenzen(Y_SumZubehoerEntry* summe) {
  if (!summe || !m_posTab) return false;
  std::vector<Y_SumFolgeZubehoerEntry*> neueTeile;  // what some accessories have, the user has deleted below the others
  for (IZubehoerEntry* entry : *summe->GetZubehoerListe()) {
    // A part counts as new if none of the lines it lists can be found. It also needs its original
    // quantity, from which a new line is filled.
    auto* const teil = dynamic_cast<Y_SumFolgeZubehoerEntry*>(entry);
    if (!teil || !teil->GetOriginalMenge() || std::ranges::any_of(teil->GetBezug().Find(*m_posTab), std::identity()))
      continue;
    teil->GetBezug() = {};  // put back, it lists the lines that went with it
    neueTeile.push_back(teil);
  }
  const auto update = [&](Y_ZubehoerEntry& zubehoer) {
    // Lines for new parts must be appended first, since a renewal does not create missing ones.
    // With part A already in use and B new, an accessory gets a line for B, but a line for A that
    // it lacks stays missing.
    return std::ranges::all_of(neueTeile, [&](auto* teil) { return AppendLine(zubehoer, teil); }) &&
           UpdateRefToSumZubehoer(zubehoer, *summe);
  };
  return summe->GetBezug().ForEach<Y_ZubehoerEntry>(*m_posTab, YTextOf(L"Y_ZubehoerEntry"), m_error, update);
}

bool Self::DeleteSumZubehoerReferenzen(Y_SumZubehoerEntry* summe) {
  // The lambda dereferences `summe`, yet it is called only behind the null checks below.
  const auto release = [&](Y_ZubehoerEntry& zubehoer) { return DeleteRefToSumZubehoer(zubehoer, *summe); };
  return summe && m_posTab &&
         summe->GetBezug().ForEach<Y_ZubehoerEntry>(*m_posTab, YTextOf(L"Y_ZubehoerEntry"), m_error, release);
}

bool Self::ChangeIdInZubehoer(Y_SumZubehoerEntry* summe) {
  const auto rename = [&](Y_ZubehoerEntry& zubehoer) {
    // Keeps the flag as it stands and changes nothing but the id.
    return zubehoer.SetSummiert(zubehoer.IsSummiertesZubehoer(), summe->GetKid());
  };
  return summe && m_posTab &&
         summe->GetBezug().ForEach<Y_ZubehoerEntry>(*m_posTab, L"Y_ZubehoerEntry", m_error, rename);
}

bool Self::RestoreSumZubehoerReferenzen() {
  if (!m_posTab) return false;
  std::unordered_map<Y_ID, Y_SumZubehoerEntry*> summen;
  std::unordered_set<Y_ID> listed;
  // A first pass collects the sums and what they list, because a sum may stand before or behind
  // its accessories.
  for (IPositionEntry* position : *m_posTab)
    if (auto* summe = dynamic_cast<Y_SumZubehoerEntry*>(position)) {
      summen[summe->GetKid()] = summe;
      listed.insert(summe->GetBezug().begin(), summe->GetBezug().end());
    }

  bool ok = true;
  Y_LumoVisitorHelper::ForEachEntry(*m_posTab, [&](IPosTabEntry& entry) {
    auto* zubehoer = dynamic_cast<Y_ZubehoerEntry*>(&entry);
    // What is listed already needs no repair, so a second call finds nothing more to do for it.
    if (!zubehoer || !zubehoer->IsSummiertesZubehoer() || listed.contains(zubehoer->GetKid())) return true;
    const auto summe = summen.find(zubehoer->GetSumZubId().ToKid());
    if (summe == summen.end()) {  // summed, it would be in no total
      const X_Id bisherige = zubehoer->GetSumZubId();
      Y_PosTabEntryBaseSettingsChecker::ResetSummiertesZubehoer(*zubehoer);
      // The reset releases the accessory; the id is then put back without the flag.
      zubehoer->SetSummiert(false, bisherige);  // which may still come
    } else {
      ok &= RestoreRefToSumZubehoer(*zubehoer, *summe->second);
    }
    return true;
  });
  return ok;
}

// ---- Their prices

bool Self::TellNeuBepreiste(const Y_SumZubehoerEntry& summe, bool ok) {
  // Empties the list while reporting it, so the same positions are not named again with the next
  // sum.
  if (!m_neuBepreiste.IsEmpty()) ReportPreisDerSumme(summe, std::exchange(m_neuBepreiste, {}));
  return ok;
}

void Self::GiveSummenPreise() const {
  for (IPositionEntry* position : *m_posTab)
    if (auto* const summe = dynamic_cast<Y_SumZubehoerEntry*>(position)) GiveSummenPreise(*summe);
}

void Self::GiveSummenPreise(Y_SumZubehoerEntry& summe) const {
  for (IPosTabEntry* zubehoer : summe.GetBezug().Find(*m_posTab)) {
    // An id in the list may name nothing, in which case Find gives null.
    if (!zubehoer || !zubehoer->IsSummiertesZubehoer()) continue;
    GiveSummenPreis(*zubehoer);
    GiveSummenBuchung(*zubehoer);
    // The lines need only the price here, since GiveSummenBuchung goes down to them itself.
    for (IPosTabEntry* line : Y_AnyEntryVisitor::GetChildren(*zubehoer)) GiveSummenPreis(*line);
  }
}

void Self::KeepSummenPreise(IPosTabEntry& entry) const {
  // Unlike GiveSummenPreise, this tells the user about each change. The price goes first, then the
  // VAT booking, then the kind, and after that the children in the same way.
  if (GiveSummenPreis(entry)) ReportPreisDerSumme(entry, {NameOfPosition(entry)});
  if (GiveSummenBuchung(entry)) ReportBuchungDerSumme(entry);
  if (GiveSummenArt(entry) && entry.IsZubehoer())  // its lines go with it
    YGetActiveErrorHandler().HandleHint(L"ERF_HINT_ART_DER_SUMME", {entry.GetArtikelNr(), NameOfPosition(entry)});
  for (IPosTabEntry* child : Y_AnyEntryVisitor::GetChildren(entry)) KeepSummenPreise(*child);
}

void Self::KeepSummenBuchung(IPositionEntry& position) const {
  for (IPosTabEntry* zubehoer : *position.GetZubehoerListe())
    if (GiveSummenBuchung(*zubehoer)) ReportBuchungDerSumme(*zubehoer);
}

// An accessory is matched with its sum, a line with the part of that sum. Null means that the
// entry is not summed or that its counterpart is gone, and the Give methods then change nothing.
const IPosTabEntry* Self::FindVorbild(IPosTabEntry& entry) {
  if (!entry.IsSummiertesZubehoer()) return nullptr;
  auto* const line = dynamic_cast<Y_StueckListEntry*>(&entry);
  auto* const zubehoer = dynamic_cast<Y_ZubehoerEntry*>(line ? line->GetOwner() : &entry);
  Y_SumZubehoerEntry* const summe = zubehoer ? zubehoer->FindSumme() : nullptr;
  if (summe && line) return FindSumOfLine(*summe, *line);
  return summe;
}

// An option by itself is offered nowhere, and would be billed as soon as somebody edits the sum.
bool Self::GiveSummenArt(IPosTabEntry& entry) {
  const IPosTabEntry* const vorbild = FindVorbild(entry);
  // Compared by key, because each entry has its own copy of the kind and the pointers would
  // differ.
  const auto key = [](const IPosTabEntry& eine) { return eine.GetPosArt()->GetPosArtBeschreibungKey(); };
  if (!vorbild || key(*vorbild) == key(entry)) return false;
  entry.GetDaten().PutPosArt(vorbild->GetPosArt()->CreateCopy());
  entry.SetDirty(IPosTabEntry::CausePreis);
  return true;
}

bool Self::GiveSummenPreis(IPosTabEntry& entry) {
  const IPosTabEntry* const vorbild = FindVorbild(entry);
  if (!vorbild) return false;
  // Must be worked out before the assignment below makes both prices equal.
  const bool andererPreis = !KostetWie(entry.GetArtikelPreis(), vorbild->GetArtikelPreis());
  if (!andererPreis && entry.GetPreisDarst() == vorbild->GetPreisDarst()) return false;
  entry.GetDaten().m_artikelPreis = vorbild->GetArtikelPreis();
  entry.GetDaten().m_preisBasis = vorbild->GetPreisBasis();
  if (entry.IsAusgewiesen()) entry.GetDaten().m_intern = false;  // the partner is to see its price
  entry.SetDirty(IPosTabEntry::CausePreis);
  // A different way of showing the price is copied as well, but is not reported as a changed
  // price.
  return andererPreis;
}

// With its lines, which follow its VAT key
bool Self::GiveSummenBuchung(IPosTabEntry& entry) {
  const IPosTabEntry* const vorbild = FindVorbild(entry);
  if (!vorbild) return false;
  bool andere = YCopySummenBuchung(entry.GetDaten(), vorbild->GetDaten());
  if (andere) entry.GetDaten().m_reserveText = vorbild->GetDaten().m_reserveText;  // its own VAT keys, if it is offset
  // With |= each line is visited even after a difference has been found; || would skip the rest.
  for (IPosTabEntry* line : Y_AnyEntryVisitor::GetChildren(entry)) andere |= GiveSummenBuchung(*line);
  return andere;
}

// ---- Finding

Y_SumZubehoerEntry* Self::FindSumZubehoerEntryByArtikelId(Y_ListPos from, const Y_ID& artikel) const {
  // A negative start index counts as 0: from -1 the whole table is searched, from 3 the entries
  // before index 3 are passed over. Without a table the loop does not start.
  for (int i = std::max(from.GetIndex(), 0); m_posTab && i < m_posTab->Anzahl(); ++i)
    if (auto* summe = dynamic_cast<Y_SumZubehoerEntry*>(m_posTab->pElement(i));
        summe && summe->GetArtikelId() == artikel)
      return summe;
  return nullptr;
}

Y_SumZubehoerEntry* Self::FindSumme(const Y_ZubehoerEntry& zubehoer, const Y_LStringW& kind) {
  // Uses m_posTab unchecked, so callers have to test it first, as the three here do.
  auto* summe = dynamic_cast<Y_SumZubehoerEntry*>(m_posTab->pFindPosition(zubehoer.GetSumZubId().ToKid()));
  if (!summe) m_error.AddTailErrKey(L"ERF_ERR_POSTABENTRY_NOT_FOUND", {kind, zubehoer.GetSumZubId().ToString()});
  return summe;
}

// ---- The steps

// An accessory that joins keeps only the lines of its parts list that the sum has too.
bool Self::InitRefToSumZubehoer(Y_ZubehoerEntry& zubehoer, Y_SumZubehoerEntry& summe, Anlass anlass) {
  zubehoer.SetAdditionalArtikelData(summe.GetAdditionalArtikelData());
  if (!TakeStammdaten(zubehoer, summe, anlass)) return false;
  // Works only after TakeStammdaten, which marks the lines it matches or adds; before it, this
  // would remove them all. With lines A and B and a sum of A and C, A is matched, C is appended
  // and B goes.
  RemoveLines(zubehoer, [](const Y_StueckListEntry& line) { return !line.IsSummiertesZubehoer(); });
  return zubehoer.SetSummiert(true, summe.GetKid()) && summe.AddRefToZubehoer(&zubehoer);
}

bool Self::UpdateRefToSumZubehoer(Y_ZubehoerEntry& zubehoer, Y_SumZubehoerEntry& summe) {
  if (!TakeStammdaten(zubehoer, summe, Anlass::Erneuerung)) return false;
  // Renewal looks only at the parts that the sum still has, so lines of deleted parts are cleared
  // here.
  RemoveEntfalleneLines(zubehoer, summe);
  zubehoer.SetDirty(IPosTabEntry::CausePreis);
  return true;
}

// Only what goes with its owner can join a sum. It does so again, also where the sum was made an option.
// A line whose sum is gone is released all the same: left summed, it would be in no total.
bool Self::DeleteRefToSumZubehoer(Y_ZubehoerEntry& zubehoer, Y_SumZubehoerEntry& summe) {
  // Tested before the first change, because the kind is taken from the owner.
  if (!zubehoer.GetOwner()) return false;
  zubehoer.GetDaten().PutPosArt(zubehoer.GetOwner()->GetPosArt()->CreateCopy());
  zubehoer.SetSummiert(false, {});
  const bool ok = ForSummedLines(zubehoer, summe, &Lines::DeleteRefToSumFolgeZubehoer);
  // `ok` stands last so that the accessory is released and taken off the list even if one of its
  // lines failed; the caller still learns of the failure.
  return zubehoer.ResetSummiertesZubehoer() && summe.RemoveRefToZubehoer(&zubehoer) && ok;
}

bool Self::RestoreRefToSumZubehoer(Y_ZubehoerEntry& zubehoer, Y_SumZubehoerEntry& summe) {
  // If the sum lists the accessory already, its lines count as restored too and are left alone.
  const bool warGelistet = !summe.AddRefToZubehoer(&zubehoer);
  return warGelistet || ForSummedLines(zubehoer, summe, &Lines::RestoreRefToSumFolgeZubehoer);
}

// With a line for each summed follow-up accessory: the one that it has for it, or a new one when it joins. Later the
// user has deleted what it lacks.
bool Self::TakeStammdaten(Y_ZubehoerEntry& zubehoer, Y_SumZubehoerEntry& summe, Anlass anlass) {
  const bool attach = anlass == Anlass::Beitritt || anlass == Anlass::Rueckkehr;
  // Compared before the sum's data is copied over the accessory, while its own agreed price can
  // still be read.
  bool neuBepreist = attach && VerliertVereinbarten(zubehoer, summe);
  YCopySummenStammdaten(zubehoer, summe);
  zubehoer.GetDaten().PutPosArt(summe.GetPosArt()->CreateCopy());
  const bool ok = std::ranges::all_of(*summe.GetZubehoerListe(), [&](IZubehoerEntry* entry) {
    auto* teil = dynamic_cast<Y_SumFolgeZubehoerEntry*>(entry);
    if (!teil) return true;
    Y_StueckListEntry* line = FindLine(zubehoer, [&](const Y_StueckListEntry& line) {
      // A joining line has no link yet and is found by article, a renewed one by the id it holds.
      // Matched lines become summed, so when two parts share an article, the second takes the next
      // free line.
      return attach ? !line.IsSummiertesZubehoer() && line.GetArtikelId() == teil->GetArtikelId()
                    : line.IsSummiertesZubehoer() && line.GetSumFolgeZubId() == X_Id(teil->GetKid());
    });
    if (!line)
      return anlass == Anlass::Erneuerung || !teil->GetOriginalMenge() ||
             (anlass == Anlass::Rueckkehr && FehltDort(zubehoer, *teil)) || AppendLine(zubehoer, teil);
    neuBepreist |= attach && VerliertVereinbarten(*line, *teil);
    return Run(attach ? &Lines::InitRefToSumFolgeZubehoer : &Lines::UpdateRefToSumFolgeZubehoer, line, teil);
  });
  // One entry for the accessory, however many of its lines lost an agreed price.
  if (neuBepreist) m_neuBepreiste.AddTail(NameOfPosition(zubehoer));
  return ok;
}

// What a technique module has configured for the others is configured here as well: else it could not be renewed.
bool Self::AppendLine(Y_ZubehoerEntry& zubehoer, Y_SumFolgeZubehoerEntry* summe) {
  const Y_StueckListEntry* const vorhandene = summe ? summe->FindZeile() : nullptr;
  std::unique_ptr<Y_StueckListEntry> line;
  if (vorhandene && vorhandene->IsTechnikStueckListEntry()) {
    line = std::make_unique<Y_TechnikStueckListEntry>(Y_KidFactory::GetNewKid(), &zubehoer);
    line->CopyFrom(vorhandene);
  } else {
    line = std::make_unique<Y_StueckListEntry>(Y_KidFactory::GetNewKid(), &zubehoer);
  }
  // Until it is appended, the line belongs to this method and vanishes if it cannot be filled. A
  // null `summe` ends here too, with false.
  return Run(&Lines::InitNewRefToSumFolgeZubehoer, line.get(), summe) && zubehoer.AppendFolgeZubehoer(std::move(line));
}

bool Self::ForSummedLines(Y_ZubehoerEntry& zubehoer, Y_SumZubehoerEntry& summe, Step step) {
  bool ok = true;
  for (IFolgeZubehoerEntry* entry : *zubehoer.GetFolgeZubehoerListe()) {
    auto* line = dynamic_cast<Y_StueckListEntry*>(entry);
    if (!line || !line->IsSummiertesZubehoer()) continue;
    Y_SumFolgeZubehoerEntry* teil = FindSumOfLine(summe, *line);
    if (!teil)
      m_error.AddTailErrKey(L"ERF_ERR_POSTABENTRY_NOT_FOUND",
                            {YTextOf(L"Y_SumFolgeZubehoerEntry"), line->GetSumFolgeZubId().ToString()});
    // Goes on after a failure, so each line gets its step and each missing part its own message.
    ok &= teil && Run(step, line, teil);
  }
  return ok;
}

bool Self::Run(Step step, Y_StueckListEntry* line, Y_SumFolgeZubehoerEntry* summe) {
  // A fresh manager for each step, so that its error holds nothing from an earlier line; whatever
  // it collects is added to m_error.
  Lines manager(m_posTab);
  const bool ok = (manager.*step)(line, summe);
  m_error.AddTailError(manager.GetError());
  return ok;
}
