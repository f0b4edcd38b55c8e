/*
 * Gives positions that came through a transfer document new costs and prices by evaluating them
 * again. Ersetze and DoWorkForCopy choose the path by the kind of that document: an incoming
 * exchange goes to the evaluation for exchanged positions, everything else to the one for
 * requests, which also applies the discounts of the target. Both paths end in Bewerte, which reads
 * the master data before its first evaluation only. For sold copies, what was agreed is saved
 * before the evaluation and put back after it, so that only the costs beneath it change.
 */
#include "lumo/takeover/YPartnerPreise.h"

#include "lumo/checkers/YLumoSettings.h"
#include "lumo/checkers/YPosTabEntryBaseSettingsChecker.h"
#include "lumo/checkers/YRabattEinstellungen.h"
#include "lumo/documents/YInTransferBeleg.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/evaluation/YPosTabAuswertungsAktualisierer.h"
#include "lumo/postab/YLumoVisitorHelper.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YPosTabEntryDaten.h"
#include "lumo/pricebases/IAuswerteBasis.h"
#include "lumo/prices/YFehlenderPreis.h"
#include "lumo/subentries/YAnbauZuschlaege.h"
#include "lumo/subentries/YPosExtensionListe.h"
#include "lumo/totals/YBelegRabatteAktualisierer.h"
#include "platform/core/YErrorHandler.h"
#include "platform/core/YStepLog.h"
#include "platform/screen/YDialog.h"
#include "platform/screen/YResource.h"

using Auswertung = Y_PosTabAuswertungsAktualisierer;

namespace {
// A step that has a window built anew, and its surcharges with it. Those that it had stay, over the costs of the new,
// but for those of an attachment that is no more.
void KeepZuschlaege(IPosTabEntry& entry, const auto& schritt) {
  auto* const fenster = dynamic_cast<Y_KonstruktionsEntry*>(&entry);
  if (!fenster) return schritt();
  Y_PosExtensionListe& liste = *fenster->GetPosExtensionListe();
  std::vector<std::unique_ptr<IPosExtensionEntry>> bisherige;
  // Copies are needed, since the step may replace the entries of the list.
  for (const IPosExtensionEntry* extension : liste)
    if (extension->IsZuschlagFaktorEntry()) bisherige.push_back(extension->CreateCopy(fenster));
  schritt();
  // These pointers lead into the list, so everything needed from the new surcharges must be taken
  // before they are removed below.
  std::vector<IPosExtensionEntry*> neue(liste.begin(), liste.end());
  for (const auto& zuschlag : bisherige) {
    const auto neuer = std::ranges::find_if(neue, [&](const IPosExtensionEntry* extension) {
      return extension->IsZuschlagFaktorEntry() && extension->GetArtikelNr() == zuschlag->GetArtikelNr() &&
             YGetAnbauId(*extension) == YGetAnbauId(*zuschlag);
    });
    // Without a counterpart a surcharge keeps the text and costs it came with.
    if (neuer == neue.end()) continue;
    Y_MultiLanguageRTFText text = (*neuer)->GetMultiLanguageLangText();  // the file has none for the customer
    for (const auto& gesendeter : zuschlag->GetMultiLanguageLangText().GetTexts())
      if (!gesendeter.IsEmpty()) text.AddText(gesendeter);
    zuschlag->GetDaten().m_langText = text;
    // The new bases are copied, as their surcharge is removed further down; they are taken only
    // where both exist, so that costs and price do not come from different evaluations.
    const Y_ArtikelPreis& eigener = (*neuer)->GetArtikelPreis();
    if (eigener.GetAuswerteBasis() && eigener.GetPreisBasis()) {
      Y_ArtikelPreis& preis = zuschlag->GetDaten().m_artikelPreis;
      preis.ChangeAuswerteBasisTo(eigener.GetAuswerteBasis()->CreateCopy(nullptr), true);
      preis.ChangePreisBasisTo(eigener.GetPreisBasis()->CreateCopy(nullptr));
    }
    // Each new surcharge serves once: of two with the same article number and attachment, the
    // second old one gets the second new one.
    neue.erase(neuer);
  }
  fenster->RemoveAllZuschlagsFaktorEintraege();
  // By now the list has no surcharges of this kind, so one cannot keep another alive: the
  // attachment id must be found on some other extension. A null id belongs to no attachment and
  // stays.
  std::erase_if(bisherige, [&](const auto& zuschlag) {
    const X_Id anbau = YGetAnbauId(*zuschlag);
    return !anbau.IsNull() &&
           std::ranges::none_of(liste, [&](auto* extension) { return YGetAnbauId(*extension) == anbau; });
  });
  for (auto& zuschlag : bisherige) liste.InsertElement(std::move(zuschlag));
}
}  // namespace

// Null where the position has no document, where that has no transfer document, or where that is
// an incoming exchange.
const Y_InTransferBeleg* Y_PartnerPreise::FindAnfrage(const IPositionEntry& position) {
  const Y_InTransferBeleg* const beleg = position.GetBeleg() ? position.GetBeleg()->GetInTransferBeleg() : nullptr;
  return beleg && !beleg->IsEingehenderAustauschBeleg() ? beleg : nullptr;
}

bool Y_PartnerPreise::Ersetze(IPosTabEntry& entry, const Y_InTransferBeleg& quelle, const IBeleg& ziel) {
  return quelle.IsEingehenderAustauschBeleg() ? ErsetzeAusgetauschte(entry, quelle.ContainsConvertedPositionen())
                                              : ErsetzeGefragte(entry, ziel);
}

bool Y_PartnerPreise::ErsetzeAusgetauschte(IPosTabEntry& entry, bool umgewandelt) {
  return Bewerte(entry, Auswertung::FolgeBelegAustausch(umgewandelt));
}

bool Y_PartnerPreise::DoWorkForCopy(IPosTabEntry& kopie, const IPosTabEntry& quelle) {
  const auto getBeleg = [](const IPosTabEntry& entry) -> const IBeleg* {
    return entry.GetPosTab() ? entry.GetPosTab()->GetOwner() : nullptr;
  };
  const IBeleg *const ziel = getBeleg(kopie), *const herkunft = getBeleg(quelle);
  const Y_InTransferBeleg* const transfer = herkunft ? herkunft->GetInTransferBeleg() : nullptr;
  // A bought copy without a transfer document is evaluated only if some part lacks costs; the copy
  // goes on even if that fails.
  if (!transfer && kopie.UseBestellMode() && !HatKosten(kopie)) ErsetzeAusgetauschte(kopie, false);
  // A target that is itself a transfer document gets the copy as it is.
  if (!transfer || !ziel || ziel->GetInTransferBeleg()) return true;
  if (transfer->IsEingehenderAustauschBeleg())
    return BepreiseAusgetauschte(kopie, transfer->ContainsConvertedPositionen(), kopie.UseBestellMode());
  return ErsetzeGefragte(kopie, *ziel);
}

bool Y_PartnerPreise::BepreiseAusgetauschte(IPosTabEntry& kopie, bool umgewandelt, bool gekauft) {
  if (gekauft) return ErsetzeAusgetauschte(kopie, umgewandelt);
  std::map<Y_ID, std::optional<Y_ArtikelPreis::Vereinbarung>> gesendete;
  Y_LumoVisitorHelper::ForEachEntry(kopie, [&](IPosTabEntry& teil) {
    // Keyed by the id of the part: one that appears only during the evaluation finds no entry
    // below and is given an empty agreement.
    gesendete[teil.GetKid()] = teil.GetArtikelPreis().GetVereinbarung(true);
    return true;
  });
  // What no module can tell is reported: it is sold all the same.
  KeepZuschlaege(kopie, [&] { ErsetzeAusgetauschte(kopie, umgewandelt); });
  Y_LumoVisitorHelper::ForEachEntry(kopie, [&](IPosTabEntry& teil) {
    teil.GetDaten().m_artikelPreis.SetVereinbarung(gesendete[teil.GetKid()]);
    return true;
  });
  return true;
}

bool Y_PartnerPreise::HatKosten(IPosTabEntry& entry) {
  bool alle = true;
  // The assigned value is also returned to the walk: the answer is that of the part visited last,
  // so it relies on the walk ending at the first false.
  Y_LumoVisitorHelper::ForEachEntry(entry, [&](IPosTabEntry& teil) { return alle = YHatKosten(teil); });
  return alle;
}

// Null means that the position has all its costs and can be used itself. Otherwise the caller owns
// an evaluated copy, and the sold position stays unchanged.
std::unique_ptr<IPositionEntry> Y_PartnerPreise::CreateMitKosten(IPositionEntry& verkaufte) {
  if (HatKosten(verkaufte)) return nullptr;
  auto bewertete = verkaufte.CreateCopy(verkaufte.GetPosTab());
  // A summed part has its price at the sum, so that its own is not evaluated.
  Y_LumoVisitorHelper::ForEachEntry(*bewertete, [](IPosTabEntry& teil) {
    Y_PosTabEntryBaseSettingsChecker::ResetSummiertesZubehoer(teil);
    return true;
  });
  ErsetzeAusgetauschte(*bewertete, false);
  return bewertete;
}

bool Y_PartnerPreise::ErsetzeGefragte(IPosTabEntry& entry, const IBeleg& ziel) {
  // The evaluation comes first, because the discounts are applied to the prices it leaves.
  if (!Bewerte(entry, Auswertung::FolgeBelegBestellung())) return false;
  if (entry.UseBestellMode()) return true;  // the own supplier has other discounts
  Y_LumoRabattierungsSettings settings;
  settings.SetUseInitialRG(true);
  Y_BelegRabatteAktualisierer rabatte(ziel.GetRabattEinstellungen().GetRabattSchema());
  return rabatte.VisitEntry(&entry, settings) ||
         YReportError(L"STD_ERROR", {L"Rabattierungsfehler"}, rabatte.GetError());
}

bool Y_PartnerPreise::Bewerte(IPosTabEntry& entry, int mode) {
  const Y_WaitIndicator warten(YTextOf(L"PROGRESS_NEWTYPE"));
  Y_ErrorLog log;
  Y_Error details;
  // The exchange sets the flag and yields its old value, so only the first call reads the master
  // data; the mode below tells the evaluation that this is done.
  if (!std::exchange(m_stammdatenGelesen, true)) Auswertung::AktualisiereStdData();
  return YEndStep(Auswertung(mode | Auswertung::StammdatenGelesen, nullptr).DoWork(&entry, log), log, details) ||
         YReportError(L"STD_ERROR", {L"Auswertungsfehler"}, details);
}
