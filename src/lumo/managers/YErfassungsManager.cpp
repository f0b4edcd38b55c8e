#include "lumo/managers/YErfassungsManager.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/managers/YBelegEinstellung.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YPosTabEntryFactory.h"
#include "lumo/production/YTechnikAnfrage.h"
#include "lumo/services/YServiceCall.h"
#include "platform/appfw/YAtVKBelegArt.h"
#include "platform/appfw/YSubItem.h"
#include "platform/calc/YExportSettings.h"
#include "platform/core/YStepLog.h"

namespace {
void AddAnbaute(Y_ExchangeItemClass& item, const Y_BelegEinstellungAnbautenEntry& anbaute) {
  const Y_TechnikModulKey& modul = anbaute.GetTechnikKey();
  item.AddItem(L"service_obj", anbaute.IsServiceBased());
  Y_TechnikAnfrage::AddModul(item, modul);
  item.AddItem(L"id", anbaute.GetInputsvcEntryId());
  item.AddItem(L"nr", anbaute.GetInputsvcEntryNr());
  item.AddItem(L"kurzbez", anbaute.GetInputsvcEntryBezeichnung());
  item.AddItem(L"anbautyp", anbaute.GetAnbauTyp().Get());
  item.AddItem(L"preisbasis", anbaute.GetPreisBasis().Get());
  item.AddItem(L"preistabelle", anbaute.GetPreisTabellenBez());
  item.AddItem(L"preistabellenformel", anbaute.GetPreisTabellenFormel());
  item.AddItem(L"iddatengeber", anbaute.GetDatengeber());
  YAddObject(item, L"technikauswertart", anbaute.GetAuswertBasis());
  YAddObject(item, L"technikmodulkey", modul);
  if (!anbaute.IsServiceBased()) return;
  item.AddItem(L"anbaugrunddaten", X_Blob(anbaute.GetGrunddaten()));
  item.AddItem(L"anbaugrunddaten_kurzbez", anbaute.GetGrunddatenKurzBez());
  item.AddItem(L"technikdaten", X_Blob(anbaute.GetTechnikdaten()));
  YAddObject(item, L"anbau_massvorgaben", anbaute.GetAnbauMassVorgaben());
  YAddObject(item, L"technikposstatus", anbaute.GetTechnikPosStatus());
}

void AddEinstellung(Y_ServiceCall& call, const Y_BelegEinstellung& einstellung) {
  if (!einstellung.GetAuswertBasis().IsEmpty()) call.WithItem(L"technikauswertart", einstellung.GetAuswertBasis());
  if (!einstellung.GetPosPreisBasis().IsNull()) call.With(L"preisbasis", einstellung.GetPosPreisBasis());
  const bool mitGrunddaten = einstellung.SupportsGrunddaten() && einstellung.HasGrunddaten();
  call.With(L"with_beleggrunddaten", mitGrunddaten);
  if (mitGrunddaten)
    call.With(L"beleggrunddaten", X_Blob(einstellung.GetGrunddaten().GetDatenBlob()))
        .With(L"beleggrunddaten_kurzbez", einstellung.GetGrunddatenKurzBez());
  auto& anbauten = call.GetRequest().AddNew<Y_ExchangeItemSequence>(L"anbauten");
  for (const Y_BelegEinstellungAnbautenEntry* anbaute : einstellung.GetAnbautenListe())
    AddAnbaute(anbauten.AddNew<Y_ExchangeItemClass>(L"anbaute"), *anbaute);
}
}  // namespace

std::unique_ptr<IPositionEntry> Y_ErfassungsManager::CreateKonstruktion(Y_PosTab* posTab, const Y_ID& konstruktion,
                                                                        Y_ErrorLog& log, bool& cancelled) {
  const auto daten = ImportKonstruktionsData(posTab, konstruktion, log, cancelled);
  std::unique_ptr<IPositionEntry> entry = daten ? Y_PosTabEntryFactory::CreateKonstruktionsEntry(posTab) : nullptr;
  return entry && entry->SetPosTabEntryData(*daten, log) ? std::move(entry) : nullptr;
}

std::unique_ptr<Y_ExchangeItemClass> Y_ErfassungsManager::ImportKonstruktionsData(Y_PosTab* posTab,
                                                                                  const Y_ID& konstruktion,
                                                                                  Y_ErrorLog& log, bool& cancelled) {
  const IBeleg* const beleg = posTab ? posTab->GetOwner() : nullptr;
  Y_TechnikModulKey modul;
  if (!beleg || !Y_LumoHelper::GetTechnikKey(m_workSpace, konstruktion, {}, modul)) return nullptr;
  const Y_BelegEinstellung* const einstellung = posTab->GetBelegEinstForKonstruktion(modul);
  if (!einstellung) {
    YFail(log, L"ERF_HINT_BELGEINST_POS_MISSING");
    return nullptr;
  }

  Y_Error error;
  Y_ServiceCall call(m_workSpace, &error);
  call.WithLanguages(posTab->GetGpIsoSprachCode(), posTab->GetMandantenIsoSprachCode())
      .With(L"id", konstruktion)
      .With(L"vorgangnr", beleg->GetVorgangsNr())
      .With(L"belegnr", beleg->GetBelegNummer())
      .With(L"belegart", beleg->GetBelegArt().GetT())
      .With(L"key_belegart", beleg->GetBelegArt().Get())
      .With(L"gp_sprachcode", posTab->GetGpIsoSprachCode())
      .With(L"sprachcode", posTab->GetMandantenIsoSprachCode())
      .With(L"einsatzbereich", Y_AtEinsatzBereich::FensterMittenbereich().Get())  // until the user chooses another
      .WithItem(L"windlastsettings", beleg->GetWindlastAnforderungen());
  AddEinstellung(call, *einstellung);
  auto daten = call.AskInputsvc(L"Y_KonstruktionsEntry", cancelled);
  log.AddError(error);
  if (daten && posTab->IsModeSet(Y_PosTab::MitBelegZubehoer)) AddZubehoere(*posTab, *einstellung, *daten, log);
  return daten;
}

void Y_ErfassungsManager::AddZubehoere(const Y_PosTab& posTab, const Y_BelegEinstellung& einstellung,
                                       Y_ExchangeItemClass& daten, Y_ErrorLog& log) {
  Y_ExchangeItemSequence* stueckliste = daten.GetItemSequence(L"stueckliste");
  if (!stueckliste) stueckliste = &daten.AddNew<Y_ExchangeItemSequence>(L"stueckliste");
  for (const Y_StcklistenArtikel& artikel : einstellung.GetZubehoerListe())
    if (!stueckliste->AddItem(GetBelegEinstellungsZubehoerData(&posTab, &artikel))) log.AddError(m_error);
}

std::unique_ptr<Y_ExchangeItemClass> Y_ErfassungsManager::GetBelegEinstellungsZubehoerData(
    const Y_PosTab* posTab, const Y_StcklistenArtikel* artikel) {
  if (!posTab || !artikel || !m_workSpace) return nullptr;
  m_error.ClearErrors();
  Y_ServiceCall call(m_workSpace, &m_error);
  call.WithLanguages(posTab->GetGpIsoSprachCode(), posTab->GetMandantenIsoSprachCode())
      .With(L"id", artikel->GetIdVKArtikel());
  auto& used = call.GetRequest().AddNew<Y_ExchangeItemClass>(L"used_stcklisten_artikel");
  YAddObject(used, artikel->LowerClassName(), *artikel);
  return call.Ask(Y_ServiceCall::Stocksvc, L"$Y_ZubehoerEntry");
}
