#include "lumo/takeover/YPartnerPreise.h"

#include "lumo/checkers/YLumoSettings.h"
#include "lumo/checkers/YRabattEinstellungen.h"
#include "lumo/documents/YInTransferBeleg.h"
#include "lumo/entries/IPositionEntry.h"
#include "lumo/entries/YAnyEntryVisitor.h"
#include "lumo/evaluation/YPosTabAuswertungsAktualisierer.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YPosTabEntryDaten.h"
#include "lumo/pricebases/IAuswerteBasis.h"
#include "lumo/pricebases/IPreisBasis.h"
#include "lumo/subentries/IFolgeZubehoerEntry.h"
#include "lumo/subentries/IZubehoerEntry.h"
#include "lumo/takeover/YGleicheTeile.h"
#include "lumo/totals/YBelegRabatteAktualisierer.h"
#include "platform/core/YDouble.h"
#include "platform/core/YErrorHandler.h"
#include "platform/core/YStepLog.h"
#include "platform/screen/YDialog.h"
#include "platform/screen/YResource.h"

using Auswertung = Y_PosTabAuswertungsAktualisierer;

namespace {
std::unique_ptr<IPosTabEntry> CreateCopyOf(IPosTabEntry& entry) {
  if (entry.IsPosition()) return static_cast<IPositionEntry&>(entry).CreateCopy(entry.GetPosTab());
  if (entry.IsZubehoer()) {
    auto& zubehoer = static_cast<IZubehoerEntry&>(entry);
    return zubehoer.CreateCopy(zubehoer.GetOwnerPosition());
  }
  auto& teil = static_cast<IFolgeZubehoerEntry&>(entry);
  return teil.CreateCopy(teil.GetOwnerSubPosition());
}

// What was agreed, also in the partner's currency: that need not be what the rate makes of it.
void KeepArtikelPreis(Y_ArtikelPreis& preis, double mandant, double gp) {
  bool changed = false;
  if (!AreDoublesEqual(preis.GetKorrArtikelPreis(Y_LumoAnsicht::Mandant()), mandant))
    preis.ChangeArtikelPreisTo(Y_LumoAnsicht::Mandant(), mandant, changed);
  auto vereinbart = preis.GetVereinbarung(true);
  if (!vereinbart || AreDoublesEqual(preis.GetKorrArtikelPreis(Y_LumoAnsicht::Gp()), gp)) return;
  Y_PreisKette kette{vereinbart->Gp, preis.GetWaehrung(Y_LumoAnsicht::Gp())};
  kette.ChangeArtikelPreisTo(gp);
  vereinbart->Gp = kette;
  preis.SetVereinbarung(vereinbart);
}

void TakeKosten(IPosTabEntry& entry, IPosTabEntry& bewertete) {
  Y_ArtikelPreis& preis = entry.GetDaten().m_artikelPreis;
  const double mandant = preis.GetKorrArtikelPreis(Y_LumoAnsicht::Mandant());
  const double gp = preis.GetKorrArtikelPreis(Y_LumoAnsicht::Gp());
  const IAuswerteBasis* const kosten = bewertete.GetArtikelPreis().GetAuswerteBasis();
  if (kosten && preis.ChangeAuswerteBasisTo(kosten->CreateCopy(nullptr), true)) {
    // A calculated one lacks the surcharges of the document's scheme still: with them the agreed one would rise.
    if (preis.GetPreisBasis()->GetAtPreisBasis().IstArtikelKalkulation())
      preis.ChangePreisBasisTo(bewertete.GetArtikelPreis().GetPreisBasis()->CreateCopy(nullptr));
    KeepArtikelPreis(preis, mandant, gp);
  }
  entry.SetDirty(IPosTabEntry::CausePreis);
  const std::vector<IPosTabEntry*> teile = Y_AnyEntryVisitor::GetChildren(entry);
  std::vector<IPosTabEntry*> bewerteteTeile = Y_AnyEntryVisitor::GetChildren(bewertete);  // surcharges come anew
  const std::vector<IPosTabEntry*> gleiche = YFindGleiche(teile, bewerteteTeile);
  for (std::size_t i = 0; i < teile.size(); ++i)
    if (gleiche[i]) TakeKosten(*teile[i], *gleiche[i]);
}
}  // namespace

Y_PartnerPreise::Y_PartnerPreise() = default;
Y_PartnerPreise::~Y_PartnerPreise() = default;

const Y_InTransferBeleg* Y_PartnerPreise::FindAnfrage(const IPositionEntry& position) {
  const Y_InTransferBeleg* const beleg = position.GetBeleg() ? position.GetBeleg()->GetInTransferBeleg() : nullptr;
  return beleg && !beleg->IsEingehenderAustauschBeleg() ? beleg : nullptr;
}

bool Y_PartnerPreise::Ersetze(IPosTabEntry& entry, const Y_InTransferBeleg& quelle, const IBeleg& ziel) {
  return quelle.IsEingehenderAustauschBeleg() ? BewerteAustausch(entry, quelle.ContainsConvertedPositionen())
                                              : ErsetzeGefragte(entry, ziel);
}

bool Y_PartnerPreise::BewerteAustausch(IPosTabEntry& entry, bool umgewandelt) {
  constexpr int eigene = Auswertung::EigeneBasis | Auswertung::SchemaBasisBleibt;
  return Bewerte(entry, umgewandelt ? eigene | Auswertung::NurErneuerbare : eigene);
}

bool Y_PartnerPreise::DoWorkForCopy(IPosTabEntry& kopie, const IPosTabEntry& quelle) {
  const auto getBeleg = [](const IPosTabEntry& entry) -> const IBeleg* {
    return entry.GetPosTab() ? entry.GetPosTab()->GetOwner() : nullptr;
  };
  const IBeleg *const ziel = getBeleg(kopie), *const herkunft = getBeleg(quelle);
  const Y_InTransferBeleg* const transfer = herkunft ? herkunft->GetInTransferBeleg() : nullptr;
  if (!transfer || !ziel || ziel->GetInTransferBeleg()) return true;
  if (transfer->IsEingehenderAustauschBeleg())
    return kopie.UseBestellMode() ? Ersetze(kopie, *transfer, *ziel)
                                  : ErgaenzeKosten(kopie, transfer->ContainsConvertedPositionen());
  return ziel->IsTransferBeleg() || Ersetze(kopie, *transfer, *ziel);
}

bool Y_PartnerPreise::ErgaenzeKosten(IPosTabEntry& entry, bool umgewandelt) {
  const std::unique_ptr<IPosTabEntry> bewertete = CreateCopyOf(entry);
  if (!bewertete) return false;
  Y_Error gruende;  // an article that only the partner has is sold all the same
  const bool bewertet = [&] {
    const Y_ErrorHandlerCookie cookie(gruende);
    return BewerteAustausch(*bewertete, umgewandelt);
  }();
  YGetActiveErrorHandler().HandleHints(gruende);
  if (!bewertet) return true;
  Y_Error bekannte;  // where no costs are found, the evaluation has told it
  const Y_ErrorHandlerCookie cookie(bekannte);
  TakeKosten(entry, *bewertete);
  return true;
}

bool Y_PartnerPreise::ErsetzeGefragte(IPosTabEntry& entry, const IBeleg& ziel) {
  if (!Bewerte(entry, Auswertung::StandardDaten)) return false;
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
  if (!m_auswertung) m_auswertung = std::make_unique<Auswertung>(mode, nullptr);  // all are of one source
  return YEndStep(m_auswertung->DoWork(&entry, log), log, details) ||
         YReportError(L"STD_ERROR", {L"Auswertungsfehler"}, details);
}
