#include "lumo/managers/YKonstruktionsEntryManager.h"

#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YPosTabEntryFactory.h"
#include "lumo/production/YLaufBericht.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/subentries/YAnbauEntry.h"
#include "lumo/subentries/YZuschlagFaktorEntry.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YYappfwModulHelper.h"

namespace {
bool Fail(Y_ErrorLog& log, const Y_LStringW& key, const Y_LStringW& detail = {}) {
  Y_Error error;
  error.AddTailErrKey(key, {detail});
  log.AddError(error);
  return false;
}

template <class T>
bool LiesPflicht(const Y_ExchangeItemClass& data, const Y_LStringW& key, T& wert, Y_ErrorLog& log) {
  return YReadValue(data, key, wert) || Fail(log, L"YAPPFW_ERR_MISSING_XVALUE", key);
}

Y_LStringW NameVon(const IPosTabEntry* entry) { return Y_LumoHelper::GetPosTabEntryIdentification(entry, false); }
}  // namespace

Y_KonstruktionsEntry* Y_KonstruktionsEntryManager::GetKonstruktionsEntry() const {
  return dynamic_cast<Y_KonstruktionsEntry*>(m_position);
}

bool Y_KonstruktionsEntryManager::SetTechnikErrorFromExchangeItem(const Y_ExchangeItem* data, Y_ErrorLog& log) {
  Y_KonstruktionsEntry* konstruktion = GetKonstruktionsEntry();
  return konstruktion &&
         ReadKonstruktionsLog(data, log, [&](const Y_ErrorLog& fehler) { konstruktion->SetTechnikError(fehler); });
}

bool Y_KonstruktionsEntryManager::LiesListe(Y_ExchangeItem* item, const Y_LStringW& flag, const Y_LStringW& key,
                                            std::optional<Elemente>& elemente, Y_ErrorLog& log) const {
  Y_ExchangeItemClass* data = YItemClass(item);
  bool mitListe = false;
  if (!GetKonstruktionsEntry() || !data || !LiesPflicht(*data, flag, mitListe, log)) return false;
  if (!mitListe) return true;
  Y_ExchangeItemSequence* liste = data->GetItemSequence(key);
  if (!liste) return Fail(log, L"YAPPFW_ERR_MISSING_XITEM", key);
  elemente.emplace();
  for (const auto& element : *liste) {
    if (!element->GetExchangeItemClass()) return Fail(log, L"YCORE_ERR_XITEM_KIND", YExcerpt(element->GetName()));
    elemente->push_back(element->GetExchangeItemClass());
  }
  return true;
}

// ---- Surcharge factors

bool Y_KonstruktionsEntryManager::InsertZuschlaege(Y_ExchangeItem* data, const X_Id& anbau, Y_ErrorLog& log) {
  std::optional<Elemente> elemente;
  if (!LiesListe(data, L"with_zuschlagsliste", L"zuschlaege", elemente, log)) return false;
  for (Y_ExchangeItemClass* element : elemente.value_or(Elemente())) InsertZuschlag(*element, anbau, log);
  return true;
}

// By its rank it stands behind the other surcharge factors and in front of the first attachment.
void Y_KonstruktionsEntryManager::InsertZuschlag(Y_ExchangeItemClass& data, const X_Id& anbau, Y_ErrorLog& log) {
  auto zuschlag = Y_PosTabEntryFactory::CreateZuschlagFaktorEntry(m_position);
  if (!zuschlag) return void(Fail(log, L"ERF_ERR_POSEXT_CREATION_KEY"));
  if (!anbau.IsNull()) zuschlag->SetAnbauRef(anbau);
  if (!zuschlag->SetPosTabEntryData(data, log)) return;
  const Y_LStringW name = NameVon(zuschlag.get());
  if (!m_position->AppendPosExtension(std::move(zuschlag)))
    Fail(log, L"STD_ERROR", name + L" InsertZuschlagsFaktor failed!");
}

void Y_KonstruktionsEntryManager::RemoveZuschlaege(const X_Id& anbau) {
  if (anbau.IsNull()) GetKonstruktionsEntry()->RemoveAllPosZuschlagsFaktorEintraege();
  else GetKonstruktionsEntry()->RemoveAllAnbauZuschlagsFaktorEintraege(anbau);
}

bool Y_KonstruktionsEntryManager::UpdateAnbauZuschlagsFaktoren(Y_ExchangeItem* anbauData, const Y_ID& anbau,
                                                               const X_Bool& neu, Y_ErrorLog& log) {
  const Y_ExchangeItemClass* data = YItemClass(anbauData);
  if (!GetKonstruktionsEntry() || !data) return false;
  bool geaendert = true;
  YReadValue(*data, L"anbauchanged", geaendert);
  return !geaendert || UpdateZuschlaege(anbauData, anbau, neu, log);
}

bool Y_KonstruktionsEntryManager::UpdateZuschlaege(Y_ExchangeItem* item, const X_Id& anbau, const X_Bool& neu,
                                                   Y_ErrorLog& log) {
  const Y_ExchangeItemClass* data = YItemClass(item);
  bool mitListe = false;
  if (!GetKonstruktionsEntry() || !data || !LiesPflicht(*data, L"with_zuschlagsliste", mitListe, log)) return false;
  if (mitListe && !neu.GetValue()) return true;
  std::optional<Elemente> elemente;
  if (!LiesListe(item, L"with_zuschlagsliste", L"zuschlaege", elemente, log)) return false;
  ZuschlagWahlen wahlen;
  SaveAnbauZuschlagsFaktorDaten(wahlen, anbau);
  RemoveZuschlaege(anbau);
  for (Y_ExchangeItemClass* element : elemente.value_or(Elemente())) InsertZuschlag(*element, anbau, log);
  RestoreZuschlagsFaktorDaten(wahlen, anbau);
  return true;
}

void Y_KonstruktionsEntryManager::SaveAnbauZuschlagsFaktorDaten(ZuschlagWahlen& wahlen, const X_Id& anbau) const {
  for (const IPosExtensionEntry* extension : *m_position->GetPosExtensionListe()) {
    const Y_ZuschlagFaktorEntry* zuschlag = extension->GetZuschlagFaktorEntry();
    if (!zuschlag || zuschlag->GetAnbauRef() != anbau) continue;
    const X_Id alternative =
        zuschlag->IsAlternativ() ? X_Id(zuschlag->GetPosArt()->GetAlternativBeschreibungKey()) : X_Id();
    wahlen.try_emplace(zuschlag->GetArtikelNr(), ZuschlagWahl{alternative, zuschlag->GetPreisDarst().Get()});
  }
}

void Y_KonstruktionsEntryManager::RestoreZuschlagsFaktorDaten(const ZuschlagWahlen& wahlen, const X_Id& anbau) const {
  for (IPosExtensionEntry* extension : *m_position->GetPosExtensionListe()) {
    Y_ZuschlagFaktorEntry* zuschlag = extension->GetZuschlagFaktorEntry();
    const auto wahl = wahlen.find(extension->GetArtikelNr());
    if (!zuschlag || zuschlag->GetAnbauRef() != anbau || wahl == wahlen.end()) continue;
    if (const X_Id& alternative = wahl->second.alternative; !alternative.IsNull())
      zuschlag->SetPosArt(std::make_unique<Y_PosTabEntryArtOptional>(alternative.GetValue()));
    zuschlag->SetPreisDarstellung(wahl->second.preisDarstellung);
  }
}

// ---- Attachments

bool Y_KonstruktionsEntryManager::InsertAnbauten(Y_ExchangeItem* data, Y_ErrorLog& log) {
  std::optional<Elemente> elemente;
  if (!LiesListe(data, L"with_anbautenliste", L"anbauten", elemente, log)) return false;
  for (Y_ExchangeItemClass* element : elemente.value_or(Elemente())) InsertAnbau(*element, log);
  return true;
}

const Y_AnbauEntry* Y_KonstruktionsEntryManager::InsertAnbau(Y_ExchangeItemClass& data, Y_ErrorLog& log) {
  auto neu = Y_PosTabEntryFactory::CreateAnbauEntry(m_position);
  if (!neu) Fail(log, L"ERF_ERR_ANBAU_CREATION_KEY");
  if (!neu || !neu->SetPosTabEntryData(data, log)) return nullptr;
  const Y_AnbauEntry* anbau = neu.get();
  const Y_LStringW name = NameVon(anbau);
  if (!m_position->AppendPosExtension(std::move(neu))) {
    Fail(log, L"STD_ERROR", name + L" InsertAnbau failed!");
    return nullptr;
  }
  InsertZuschlaege(&data, anbau->GetInputsvcEntryId(), log);
  return anbau;
}

Y_AnbauEntry* Y_KonstruktionsEntryManager::FindAnbauEntry(const Y_ID& kid) const {
  if (Y_KonstruktionsEntry* konstruktion = GetKonstruktionsEntry())
    for (Y_AnbauEntry* anbau : konstruktion->GetAnbauten())
      if (anbau->GetInputsvcEntryId() == kid) return anbau;
  return nullptr;
}

bool Y_KonstruktionsEntryManager::UpdateAnbau(Y_ExchangeItem* anbauData, Y_ErrorLog& log) {
  Y_ExchangeItemClass* data = YItemClass(anbauData);
  Y_ID kid;
  if (!GetKonstruktionsEntry() || !data || !LiesPflicht(*data, L"id", kid, log)) return false;
  Y_AnbauEntry* anbau = FindAnbauEntry(kid);
  if (!anbau) return Fail(log, L"ERR_ERR_ANBAU_NOT_FOUND", kid.ToString());
  return UpdateAnbau(*anbau, Y_KonstruktivTeil::NachAuswertung, true, *data, log);
}

// One that cannot take the data keeps its old ones, and its surcharge factors with them.
bool Y_KonstruktionsEntryManager::UpdateAnbau(Y_AnbauEntry& anbau, const X_Int32& preisModus, const X_Bool& texte,
                                              Y_ExchangeItemClass& data, Y_ErrorLog& log) {
  const auto update = [&] { return anbau.UpdateKonstruktionsDaten(preisModus, texte, &data, log); };
  if (!Y_LaufBericht::UebernimmAntwort(anbau, &data, log, update)) return false;
  if (!m_position->UpdatePosExtension(anbau.GetKid(), &anbau))
    return Fail(log, L"STD_ERROR", NameVon(&anbau) + L" UpdateAnbau failed!");
  return UpdateAnbauZuschlagsFaktoren(&data, anbau.GetInputsvcEntryId(), Y_KonstruktivTeil::MitNeuenPreisen(preisModus),
                                      log);
}

bool Y_KonstruktionsEntryManager::UpdateAnbauten(const X_Int32& preisModus, const X_Bool& texte, Y_ExchangeItem* data,
                                                 Y_ErrorLog& log) {
  std::optional<Elemente> elemente;
  if (!LiesListe(data, L"with_anbautenliste", L"anbauten", elemente, log)) return false;
  Y_Kid_Set bleiben, genannt;  // the entries' own ids, and those of the module
  for (Y_ExchangeItemClass* element : elemente.value_or(Elemente())) {
    Y_ID kid;
    if (!LiesPflicht(*element, L"id", kid, log)) return false;
    Y_AnbauEntry* vorhanden = FindAnbauEntry(kid);
    if (vorhanden) UpdateAnbau(*vorhanden, preisModus, texte, *element, log);
    if (const Y_AnbauEntry* anbau = vorhanden ? vorhanden : InsertAnbau(*element, log)) {
      bleiben.Add(anbau->GetKid());
      genannt.Add(kid);
    }
  }
  GetKonstruktionsEntry()->RemoveExtensionsIf([&](const IPosExtensionEntry& extension) {
    const Y_ZuschlagFaktorEntry* zuschlag = extension.GetZuschlagFaktorEntry();
    if (!zuschlag) return extension.IsAnbauEntry() && !bleiben.Contains(extension.GetKid());
    return !zuschlag->GetAnbauRef().IsNull() && !genannt.Contains(zuschlag->GetAnbauRef().GetValue());
  });
  return true;
}

// ---- The former position

bool Y_KonstruktionsEntryManager::TakeFormerData(const Y_ExchangeItem* item, Y_ErrorLog& log) {
  const Y_ExchangeItemClass* data = YItemClass(item);
  if (!m_position || !m_position->GetPosTab() || !data ||
      !Y_YappfwModulHelper::CheckXKeyPresence({L"use_former_zubehoer", L"use_former_notiz"}, data, log))
    return false;
  if (bool notiz = false; YReadValue(*data, L"use_former_notiz", notiz) && notiz) TakeFormerNotiz(log);
  if (bool zubehoer = false; YReadValue(*data, L"use_former_zubehoer", zubehoer) && zubehoer) TakeFormerZubehoer(log);
  return true;
}

const IPositionEntry* Y_KonstruktionsEntryManager::FindFormerPosition(const Y_LStringW& hintKey,
                                                                      Y_ErrorLog& log) const {
  Y_PosTab& posTab = *m_position->GetPosTab();
  if (posTab.IsEmpty() || !posTab.HasLatestPosition()) return nullptr;
  if (const IPositionEntry* former = posTab.GetLatestPosition())
    return former->GetKid() == m_position->GetKid() ? nullptr : former;
  Y_Error hint;
  hint.AddTailErrKey(hintKey);
  hint.AddTailDetailErrKey(L"ERF_ERR_FORMER_POS_NOT_FOUND_KEY");
  log.AddHint(hint);
  return nullptr;
}

bool Y_KonstruktionsEntryManager::TakeFormerNotiz(Y_ErrorLog& log) {
  if (!m_position || !m_position->GetPosTab()) return false;
  const IPositionEntry* former = FindFormerPosition(L"ERF_ERR_TAKE_FORMER_NOTIZ_NOT_POSSIBLE", log);
  if (!former) return true;
  const Y_LStringW newLine = IPosTabEntry::GetNotizNewLineText(), eigene = m_position->GetNotiz(newLine);
  m_position->SetNotiz((eigene.IsEmpty() ? eigene : eigene + newLine) + former->GetNotiz(newLine), newLine);
  return true;
}

bool Y_KonstruktionsEntryManager::TakeFormerZubehoer(Y_ErrorLog& log) {
  if (!m_position || !m_position->GetPosTab()) return false;
  const IPositionEntry* former = FindFormerPosition(L"ERF_ERR_TAKE_FORMER_ZUBEHOER_NOT_POSSIBLE", log);
  if (!former) return true;
  for (const IZubehoerEntry* zubehoer : *former->GetZubehoerListe())
    if (!m_position->AppendZubehoer(Y_BelegManager::CreateZubehoerKopie(m_position, zubehoer)))
      Fail(log, L"STD_ERROR", NameVon(zubehoer) + L" InsertZubehör failed!");
  return true;
}
