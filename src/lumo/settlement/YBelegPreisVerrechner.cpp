/*
 * Works an amount or a set of customer discounts into the prices of a document's entries. The
 * document calls choose the entries, SettleIn lets the table's price calculator spread the value
 * over them, and TakeOver brings the result into the table and renews it. An amount is worked into
 * the listed entries themselves, a document's discount into working copies that reach the table
 * only when all went well. A position that is not yet in its table is priced directly, without
 * SettleIn and TakeOver.
 */
#include "lumo/settlement/YBelegPreisVerrechner.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/entries/YKonstruktionsVarEntry.h"
#include "lumo/postab/YLumoVisitorHelper.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YStueckzahl.h"
#include "lumo/settlement/YPosTabPreisVerrechner.h"
#include "lumo/settlement/YPreisArten.h"
#include "lumo/settlement/YSumTabPreisVerrechner.h"
#include "lumo/subentries/IFolgeZubehoerEntry.h"
#include "lumo/subentries/IPosExtensionEntry.h"
#include "lumo/subentries/IZubehoerEntry.h"
#include "lumo/totalstable/YSumTabEntryListe.h"
#include "platform/core/YErrorHandler.h"
#include "platform/trade/YFormatContext.h"
#include "platform/trade/YProzent.h"

namespace {
// Used for the refusals in SettleIn and also for its hint about a rounding rest, each time with
// the amount concerned.
constexpr Y_LStringW s_differenz = L"ERF_ERR_DIFF_VERRECH_KEY";

// Variants that cost what their windows would cost more, with their internal discounts
using Folgende = std::vector<std::pair<Y_KonstruktionsVarEntry*, double>>;
// The percentages must be read while the variants still have their old prices, because TakeOver
// hands them back to ShareVerrechnetes after the table is renewed.
Folgende FindFolgende(Y_PosTab& posTab, const Y_PosTabEntryListe& entries) {
  Folgende folgende;
  // A Kid that finds no position gives null, which the cast passes on, so such an entry is left
  // out, as is a variant with a price of its own.
  for (const IPosTabEntry* const entry : entries)
    if (auto* const variante = dynamic_cast<Y_KonstruktionsVarEntry*>(posTab.pFindPosition(entry->GetKid()));
        variante && !variante->HasEigenenPreis())
      folgende.emplace_back(variante, variante->GetArtikelPreis().GetRabattProzentIntern(Y_LumoAnsicht::Mandant()));
  return folgende;
}

// The table is told of each position that is or holds one: the accessories of a sum have its price.
bool TakeOver(Y_PosTab& posTab, const Y_PosTabEntryListe& geaenderte, const Folgende& folgende) {
  {
    const Y_PosTabModeScope ohneUpdate(posTab, Y_PosTab::OhneBelegUpdate);
    // The list may hold the table's own entries or copies of them; the key leads to the table's
    // entry in both cases. One that the table no longer has is skipped and is no failure.
    for (const IPosTabEntry* const geaendert : geaenderte) {
      Y_ListPos pos;
      IPosTabEntry* const entry = posTab.pFindKeyExact(geaendert->GetKid(), pos);
      if (!entry) continue;
      if (entry != geaendert) {  // a copy of it was worked on
        entry->CopyFromExceptSubPos(geaendert);
        entry->SetDirty(IPosTabEntry::CausePreis);
      }
      // Needed for entries changed in place too, since the table has not been told of their new
      // prices.
      posTab.UpdateAt(pos, posTab.pCurr(pos));
    }
  }
  // The mode scope has ended with its block, so this one renewal runs without the suppression that
  // held for the single updates.
  const bool erfolg = posTab.AktualisiereAlles();
  // Comes after the renewal and also runs when that failed; each variant gets the percentage it
  // had before.
  for (const auto& [variante, bisher] : folgende) variante->ShareVerrechnetes(bisher);
  return erfolg;
}
}  // namespace

// The first class that fits decides how the copy is made. Positions and accessories are copied
// without their sub-positions, because those are entries of the list in their own right.
std::unique_ptr<IPosTabEntry> Y_BelegPreisVerrechner::CreateArbeitsKopie(const IPosTabEntry& entry) {
  if (auto* const position = dynamic_cast<const IPositionEntry*>(&entry))
    return position->CreateCopyExceptSubPos(nullptr);
  if (auto* const zubehoer = dynamic_cast<const IZubehoerEntry*>(&entry))
    return zubehoer->CreateCopyExceptSubPos(nullptr);
  if (auto* const teil = dynamic_cast<const IFolgeZubehoerEntry*>(&entry)) return teil->CreateCopy(nullptr);
  if (auto* const extension = dynamic_cast<const IPosExtensionEntry*>(&entry)) return extension->CreateCopy(nullptr);
  YReportError(L"ERF_ERR_UNBEKANNTER_POSTABENTRY_TYP", {entry.ClassName()});
  return nullptr;
}

Y_Currency Y_BelegPreisVerrechner::GetKundenRabattBetrag(Y_LumoAnsicht ansicht, const Y_SumTabEntryListe& rabatte) {
  return Y_SumTabPreisVerrechner(ansicht, nullptr).BerechneGesamtSumme(rabatte);
}
// Multiplies the factors, so each discount applies to what the one before has left. For -10 and -5
// percent that is 0.9 * 0.95 = 0.855, a share of -14.5 and not -15. An empty list gives 0.
Y_Prozent Y_BelegPreisVerrechner::GetKundenRabattAnteil(Y_LumoAnsicht, const Y_SumTabEntryListe& rabatte) {
  double faktor = 1;
  for (const ISumTabEntry* const rabatt : rabatte) faktor *= 1 + rabatt->GetZuschlagPrz().GetValue() / 100;
  return (faktor - 1) * 100;
}

bool Y_BelegPreisVerrechner::VerrechneBetrag(IBeleg* beleg, const Y_Currency& betrag) {
  Y_PosTab* const posTab = beleg ? beleg->GetPositionsDaten() : nullptr;
  if (!posTab) return false;
  // Nothing to spread is a success, and the table is not even searched.
  if (betrag.IsZero()) return true;
  const auto positionen = posTab->FindPosTabEntrys(Y_MultiState(Y_PreisArten::Positionen));
  if (!positionen) return false;
  Y_PosTabEntryListe standard;
  for (IPosTabEntry* const position : *positionen)
    if (YZaehlt(*position) && !position->IsNachtrag()) standard.AddTail(position);
  // Must come before SettleIn, which changes these very entries.
  const Folgende folgende = FindFolgende(*posTab, standard);
  return SettleIn(*beleg, standard, betrag, nullptr) && TakeOver(*posTab, standard, folgende);
}

bool Y_BelegPreisVerrechner::VerrechneKundenRabatt(IBeleg* beleg, const Y_SumTabEntryListe& rabatte) {
  Y_PosTab* const posTab = beleg ? beleg->GetPositionsDaten() : nullptr;
  if (!posTab) return false;
  if (rabatte.IsEmpty()) return true;
  const auto entries = posTab->FindPosTabEntrys(Y_MultiState(Y_PreisArten::Alle));
  if (!entries) return false;
  // All pricing below is done on copies, so a return before TakeOver leaves the table's entries as
  // they were.
  Y_PosTabEntryListe kopien;
  for (IPosTabEntry* const entry : *entries)
    if (SharesRabatt(*entry) && !kopien.AddTail(CreateArbeitsKopie(*entry))) return false;

  const Y_Currency betrag = GetKundenRabattBetrag(m_ansicht, rabatte);
  const Y_Prozent anteil = GetKundenRabattAnteil(m_ansicht, rabatte);
  if (m_settings.UseAbsolutMode() && !SettleIn(*beleg, kopien, betrag, nullptr)) return false;
  // With a share given, the amount no longer sets the prices; SettleIn needs it only to refuse an
  // empty list.
  if (m_settings.UsePercentageMode() && !SettleIn(*beleg, kopien, betrag, &anteil)) return false;
  // The variants can be looked up this late because only copies have changed so far; the table
  // still has the old prices.
  return TakeOver(*posTab, kopien, FindFolgende(*posTab, kopien));
}

// Changes the entries of the new position in place. There is no document total to meet here, so
// the percentage is used whatever mode the settings name.
bool Y_BelegPreisVerrechner::VerrechneKundenRabatt(IPositionEntry& neue, const Y_SumTabEntryListe& rabatte) {
  if (rabatte.IsEmpty()) return true;
  Y_PosTabEntryListe entries;
  Y_LumoVisitorHelper::ForEachEntry(neue, [&](IPosTabEntry& entry) {
    if (SharesRabatt(entry)) entries.AddTail(&entry);
    return true;
  });
  Y_PosTabPreisVerrechner verrechner(m_ansicht, neue.GetPosTab());
  Y_Currency rest;  // tells nothing: the position counts with its parts, which are in the list too
  return verrechner.VerrechneAnteil(entries, GetKundenRabattAnteil(m_ansicht, rabatte), rest) ||
         YFail(GetError(), verrechner.GetError());
}

// Decides on each entry by itself. What belongs to no option takes part; an option on demand does
// so only in percentage mode, any other option only if the settings include alternatives.
bool Y_BelegPreisVerrechner::SharesRabatt(const IPosTabEntry& entry) const {
  if (!entry.IsKundenRabattFaehig() || entry.IsUnterdrueckt() || entry.IsVerborgen() || entry.IsSummiertesZubehoer())
    return false;
  const IPosTabEntry* const option = YOptionVon(entry);
  if (!option) return true;
  // No total has what is on demand: it can take up no part of an amount, but cost a percentage less.
  return option->IsBedarf() ? m_settings.UsePercentageMode() : m_settings.WithAlternativen();
}

// A null share means that the amount is to be met, otherwise the percentage counts. Entries worth
// 100 refuse an amount of -120, and the error names the 20 that are too much; -80 goes through.
bool Y_BelegPreisVerrechner::SettleIn(IBeleg& beleg, const Y_PosTabEntryListe& entries, Y_Currency betrag,
                                      const Y_Prozent* anteil) {
  if (entries.IsEmpty() && !betrag.IsZero()) return YFail(GetError(), s_differenz, {ToText(beleg, betrag)});
  const Y_PosTabModeScope ohneHooks(*beleg.GetPositionsDaten(), Y_PosTab::OhneHooks);  // they run in TakeOver
  Y_PosTabPreisVerrechner verrechner(m_ansicht, beleg.GetPositionsDaten());
  // More than they cost, as where the supplements alone are dearer than the agreed sum: windows would cost less than
  // nothing.
  if (const Y_Currency summe = verrechner.BerechneGesamtSumme(entries), zuViel = -(summe + betrag);
      !anteil && summe > Y_Currency() && zuViel > Y_Currency())
    return YFail(GetError(), s_differenz, {ToText(beleg, zuViel)});
  Y_Currency rest;
  if (anteil ? !verrechner.VerrechneAnteil(entries, *anteil, rest) : !verrechner.VerrechneBetrag(entries, betrag, rest))
    return YFail(GetError(), verrechner.GetError());
  // What could not be spread does not undo the result: the user is told and the call still
  // succeeds.
  if (!rest.IsZero()) YGetActiveErrorHandler().HandleHint(s_differenz, {ToText(beleg, rest)});
  return true;
}

// Relies on the document having a position table, which both callers of SettleIn check first.
Y_LStringW Y_BelegPreisVerrechner::ToText(IBeleg& beleg, Y_Currency betrag) const {
  const Y_Waehrung* const waehrung = beleg.GetPositionsDaten()->GetWaehrung(m_ansicht);
  return beleg.GetFormatContext(m_ansicht).GetValueFormattedAsPreis(betrag, waehrung);
}
