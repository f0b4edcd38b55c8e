#include "lumo/takeover/YPositionsUebernahmeInAbschlagZahlungManager.h"

#include "lumo/deductions/YAbzPosEntry.h"
#include "lumo/deductions/YAbzTab.h"
#include "lumo/deductions/YAbzTabEntryFactory.h"
#include "lumo/deductions/YVorgAbzTeilSummenEntry.h"
#include "lumo/managers/YAbschlagZahlungsManager.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/status/YPositionsStatusManager.h"
#include "platform/core/YErrorHandler.h"

bool Y_PositionsUebernahmeInAbschlagZahlungManager::Uebernehme(const Schritt& schritt) {
  if (schritt.Von.IsAuftrag() || schritt.Von.IsHauptAuftrag() || schritt.Von.IsLieferschein())
    return Bill(schritt, Y_Uebergabe::AbschlagsZahlung);
  if (!schritt.Von.IsAbschlagsZahlung()) return YReportError(L"ERR_LUMO_ABSCHLAGSZAHLUNG");
  const Y_StatusZeile zeile = FindAngefragte(schritt);
  if (!zeile) return false;
  return zeile.Abzug->IsAbzPosEntry() ? TakeAbgerechnetes(schritt, Y_Uebergabe::AbschlagsZahlung)
                                      : TakeTeilSumme(schritt, zeile);
}

bool Y_PositionsUebernahmeInAbschlagZahlungManager::ReUebernehme(const Schritt& schritt) {
  if (!schritt.Von.IsAbschlagsZahlung() && !schritt.Von.IsSchlussRechnung())
    return YReportError(L"ERR_LUMO_RUECKUEBERNAHME_ABZTAB");
  const Y_StatusZeile zeile = TakeBack(schritt, Y_Rueckgabe::AbschlagsZahlung, Y_Ruecknahme::Rechnung);
  const Y_AbzTeilSumme* teilSumme = zeile.Abzug ? zeile.Abzug->GetNeueAbzTeilSummenEntry() : nullptr;
  if (!teilSumme || !teilSumme->IsUebergebbar()) return bool(zeile);

  // The successor had added up all part sums of the same VAT in one row, which names only the first.
  for (IAbzTabEntry* andere : *schritt.Lauf.GetAbzTab(schritt.Nach))
    if (andere->IsNeueAbzTeilSummenEntry() && andere->GetNeueAbzTeilSummenEntry()->IsTaxedAs(*teilSumme))
      andere->SetState(Y_PositionsStatusManager::CreateStateAfterResetUebergabeState(andere->GetPosState()));
  return true;
}

// A row has the id of its position, unless that of another document has taken it.
bool Y_PositionsUebernahmeInAbschlagZahlungManager::TakeAsNew(const Schritt& schritt, Y_StueckWeg& weg,
                                                              const Y_StatusZeile& vorlage,
                                                              std::unique_ptr<Y_PositionsStatus> status) {
  Y_AbzTab* ziel = schritt.Lauf.GetAbzTab(schritt.Nach);
  if (!ziel) return false;
  std::unique_ptr<IAbzTabEntry> zeile =
      vorlage.Abzug ? vorlage.Abzug->CreateCopy(ziel)
                    : Y_AbschlagZahlungsManager::CreateAbschlagsPosition(ziel, vorlage.Position);
  if (zeile && schritt.Lauf.Holds(schritt.Nach, zeile->GetKid())) {
    auto mitEigenerId = zeile->Clone();
    mitEigenerId->CopyFrom(zeile.get());
    zeile = std::move(mitEigenerId);
  }
  if (Y_AbzPosEntry* const kopie = vorlage.Abzug && zeile ? zeile->GetAbzPosEntry() : nullptr) {
    Y_Error hinweise;
    kopie->AktualisiereMwst(Y_BelegManager::GetUngewaehltenMwstKey2(schritt.Von.GetMwstSettings()), hinweise);
    YGetActiveErrorHandler().HandleHints(hinweise);
  }
  if (!zeile || !zeile->SetState(std::move(status)) || !schritt.Lauf.TakeOver(schritt.Nach, std::move(zeile)))
    return false;
  weg.Book(schritt.Lauf);
  return true;
}

// What the source has billed itself is passed on. What it only shows of still earlier ones is shown again.
bool Y_PositionsUebernahmeInAbschlagZahlungManager::TakeTeilSumme(const Schritt& schritt, const Y_StatusZeile& zeile) {
  using StatusManager = Y_PositionsStatusManager;
  constexpr Y_Uebergabe an = Y_Uebergabe::AbschlagsZahlung;
  Y_AbzTab* ziel = schritt.Lauf.GetAbzTab(schritt.Nach);
  if (!ziel) return false;
  Y_StueckWeg weg(schritt.Auftrag);
  std::unique_ptr<IAbzTabEntry> neu;
  if (const Y_AbzTeilSumme* teilSumme = zeile.Abzug->GetNeueAbzTeilSummenEntry()) {
    if (!weg.Give(zeile, an)) return false;
    if (schritt.Auftrag.Stuecke.IsEmpty()) return true;  // its amount would be deducted once more
    neu = CreateVorgTeilSumme(ziel, *teilSumme);
    neu->SetState(StatusManager::CreateStateForDestAfterUebernahme(an, schritt.Auftrag, zeile.AlsHerkunft(), true));
  } else if (zeile.Abzug->IsVorgAbzTeilSummenEntry()) {
    if (!StatusManager::IsUebergebbarIn(an, zeile.GetStatus(), schritt.Auftrag)) return false;
    neu = zeile.Abzug->CreateCopy(ziel);
    neu->SetState(StatusManager::CreateStateDefault(1));
  } else {
    return YReportError(L"ERR_LUMO_ABSCHLAGSZAHLUNG");
  }
  neu->GetVorgAbzTeilSummenEntry()->ReplaceMwstKeys();
  if (!schritt.Lauf.TakeOver(schritt.Nach, std::move(neu))) return false;
  weg.Book(schritt.Lauf);
  return true;
}

std::unique_ptr<IAbzTabEntry> Y_PositionsUebernahmeInAbschlagZahlungManager::CreateVorgTeilSumme(
    Y_AbzTab* ziel, const Y_AbzTeilSumme& teilSumme) {
  const IBeleg& quelle = *teilSumme.GetBeleg();
  Y_MultiLanguageRTFText text;
  Y_Error details;
  if (!GetLangBezVorgBeleg(&quelle, ziel->GetMwstSettings(), teilSumme.GetMwstId(), text, details)) {
    Y_Error warning;
    YFail(warning, L"ERF_ERR_DRUTXT_SUMABZENTRY", {}, details);
    YGetActiveErrorHandler().HandleWarnings(warning);
  }
  auto zeile = Y_AbzTabEntryFactory::CreateVorgAbzTeilSummenEntry(ziel);
  zeile->SetMultiLanguageLangBez(text);
  zeile->SetKurzBez(quelle.GetBelegNummer());
  zeile->SetBelegId(quelle.GetKid());
  zeile->SetTimeStamp(quelle.GetAenderungsTimeStamp());
  zeile->TakeTaxAndAmountsFrom(teilSumme);
  return zeile;
}
