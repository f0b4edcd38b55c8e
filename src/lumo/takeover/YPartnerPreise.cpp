#include "lumo/takeover/YPartnerPreise.h"

#include "lumo/checkers/YLumoSettings.h"
#include "lumo/checkers/YPosTabEntryBaseSettingsChecker.h"
#include "lumo/checkers/YRabattEinstellungen.h"
#include "lumo/documents/YInTransferBeleg.h"
#include "lumo/entries/IPositionEntry.h"
#include "lumo/evaluation/YPosTabAuswertungsAktualisierer.h"
#include "lumo/postab/YLumoVisitorHelper.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YPosTabEntryDaten.h"
#include "lumo/pricebases/IAuswerteBasis.h"
#include "lumo/pricebases/IPreisBasis.h"
#include "lumo/prices/YArtikelPreis.h"
#include "lumo/totals/YBelegRabatteAktualisierer.h"
#include "platform/calc/YMaterialPreis.h"
#include "platform/core/YErrorHandler.h"
#include "platform/core/YStepLog.h"
#include "platform/screen/YDialog.h"
#include "platform/screen/YResource.h"

using Auswertung = Y_PosTabAuswertungsAktualisierer;

const Y_InTransferBeleg* Y_PartnerPreise::FindAnfrage(const IPositionEntry& position) {
  const Y_InTransferBeleg* const beleg = position.GetBeleg() ? position.GetBeleg()->GetInTransferBeleg() : nullptr;
  return beleg && !beleg->IsEingehenderAustauschBeleg() ? beleg : nullptr;
}

bool Y_PartnerPreise::Ersetze(IPosTabEntry& entry, const Y_InTransferBeleg& quelle, const IBeleg& ziel) {
  return quelle.IsEingehenderAustauschBeleg() ? ErsetzeAusgetauschte(entry, quelle.ContainsConvertedPositionen())
                                              : ErsetzeGefragte(entry, ziel);
}

bool Y_PartnerPreise::ErsetzeAusgetauschte(IPosTabEntry& entry, bool umgewandelt) {
  if (!Bewerte(entry, Auswertung::FolgeBelegAustausch(umgewandelt))) return false;
  // No module knows what a free article costs, but its file does.
  Y_LumoVisitorHelper::ForEachEntry(entry, [](IPosTabEntry& teil) {
    const IAuswerteBasis* const auswertung = teil.GetArtikelPreis().GetAuswerteBasis();
    if ((teil.IsFreeArtikelEntry() || teil.IsFreeZubehoerEntry()) && auswertung && !HatKosten(teil)) {
      teil.GetDaten().m_artikelPreis.ChangeAuswerteBasisTo(auswertung->CreateCopy(nullptr), true);
      teil.SetDirty(IPosTabEntry::CausePreis);
    }
    return true;
  });
  return true;
}

bool Y_PartnerPreise::DoWorkForCopy(IPosTabEntry& kopie, const IPosTabEntry& quelle) {
  const auto getBeleg = [](const IPosTabEntry& entry) -> const IBeleg* {
    return entry.GetPosTab() ? entry.GetPosTab()->GetOwner() : nullptr;
  };
  const IBeleg *const ziel = getBeleg(kopie), *const herkunft = getBeleg(quelle);
  const Y_InTransferBeleg* const transfer = herkunft ? herkunft->GetInTransferBeleg() : nullptr;
  if (!transfer && kopie.UseBestellMode() && !HatKosten(kopie)) ErsetzeAusgetauschte(kopie, false);
  if (!transfer || !ziel || ziel->GetInTransferBeleg()) return true;
  if (kopie.IsPosition() && transfer->IsEingehenderAustauschBeleg() && !ziel->IsTransferBeleg()) {
    ErgaenzeTechnik(kopie, *transfer);  // what no module can tell is reported: it is sold all the same
    return true;
  }
  // What came by an exchange is sold over no costs: bought, it would cost nothing.
  const bool fehlt = transfer->IsEingehenderAustauschBeleg() ? kopie.UseBestellMode() : !ziel->IsTransferBeleg();
  return !fehlt || Ersetze(kopie, *transfer, *ziel);
}

void Y_PartnerPreise::ErgaenzeTechnik(IPosTabEntry& kopie, const Y_InTransferBeleg& quelle) {
  std::map<Y_ID, std::optional<Y_ArtikelPreis::Vereinbarung>> gesendete;
  Y_LumoVisitorHelper::ForEachEntry(kopie, [&](IPosTabEntry& teil) {
    gesendete[teil.GetKid()] = teil.GetArtikelPreis().GetVereinbarung(true);
    return true;
  });
  if (!ErsetzeAusgetauschte(kopie, quelle.ContainsConvertedPositionen())) return;
  Y_LumoVisitorHelper::ForEachEntry(kopie, [&](IPosTabEntry& teil) {
    const auto gesendeter = gesendete.find(teil.GetKid());
    if (gesendeter != gesendete.end() && gesendeter->second)
      teil.GetDaten().m_artikelPreis.SetVereinbarung(gesendeter->second);
    return true;
  });
}

bool Y_PartnerPreise::HatEigeneKosten(const IPosTabEntry& entry) {
  const IPreisBasis* const basis = entry.GetArtikelPreis().GetPreisBasis();
  Y_MaterialPreise kosten;
  return !basis || !basis->GetModifiedEkPreise(kosten) || !kosten.IsEmpty();
}

bool Y_PartnerPreise::HatKosten(IPosTabEntry& entry) {
  bool alle = true;
  Y_LumoVisitorHelper::ForEachEntry(entry, [&](IPosTabEntry& teil) { return alle = HatEigeneKosten(teil); });
  return alle;
}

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
  if (!Bewerte(entry, Auswertung::FolgeBelegBestellung())) return false;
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
  if (!std::exchange(m_stammdatenGelesen, true)) Auswertung::AktualisiereStdData();
  return YEndStep(Auswertung(mode | Auswertung::StammdatenGelesen, nullptr).DoWork(&entry, log), log, details) ||
         YReportError(L"STD_ERROR", {L"Auswertungsfehler"}, details);
}
