// How a construction is filled and renewed from the data of the technique module.
#include "lumo/entries/YEntrySteps.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/entries/YStammdatenLeser.h"
#include "lumo/managers/YKonstruktionsEntryManager.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YPosTabEntryAccess.h"
#include "lumo/status/YPositionsStatus.h"
#include "lumo/subentries/YAnbauEntry.h"
#include "platform/screen/YPicture.h"
#include "platform/screen/YResource.h"

// Fills the entry from the data of the module, both for a new entry and for one that is recreated
// in place. A failed step ends the run. The sub-positions come last, after the steps for the
// entry's own quantity, times, prices and texts.
bool Y_KonstruktionsEntry::SetPosTabEntryData(Y_ExchangeItemClass& data, Y_ErrorLog& log) {
  return Leser::Run(*this, &data, log, [&](Leser& leser) {
    const auto menge = [&](Y_ArtikelMenge& ziel, Y_Error& error) { return ziel.InitByTechnikData(&data, error); };
    // Required, because it decides three things below: whether the state is set from the pieces,
    // whether the tax is resolved here, and whether old sub-positions are removed first.
    bool recreate = false;
    if (!leser.Require(L"recreate", recreate) || !leser.Presence(Leser::Technik) ||
        !SetBasePosTabEntryData(data, {}, log))
      return false;
    leser.WarnIfInTrashCan();
    leser.Read(L"einsatzbereich", m_einsatzBereich);
    if (!leser.Require(L"id", m_inputsvcEntryId)) return false;
    if (!ReadKeys(leser)) return false;
    if (!ReadAuswertArt(leser, m_auswertArt)) return false;
    if (!StoreGrunddaten(leser)) return false;
    if (!StoreTechnikDaten(leser)) return false;
    if (!ReadZuordnungen(leser, true)) return false;
    if (!ReadBild(leser)) return false;
    // A recreated entry keeps the state it has, so the number of pieces is demanded only for a new
    // one.
    if (!recreate && !ReadStueck(leser)) return false;
    if (!InitRuestZeiten(leser)) return false;
    if (!leser.Menge(menge)) return false;
    if (!ReadGewicht(leser)) return false;
    if (!InitZeiten(leser)) return false;
    if (!InitRabatt(leser)) return false;
    if (!StoreMaterialDaten(leser)) return false;
    if (!ReadInfos(leser)) return false;
    if (!InitPreiseUndTexte(leser)) return false;
    if (recreate && !Y_EntrySteps::ResolveMwst(*this)) return false;  // a new one has it done when it is inserted
    return CreateUnterPositionen(leser, recreate);
  });
}

// Renews the keys, assignments, set-up times, quantity and price assignment, without the steps
// that store technical data and materials. The picture name and the kind of evaluation are taken
// only when zuordnungen asks for them.
bool Y_KonstruktionsEntry::UpdateZuordnungsDaten(Y_ExchangeItemClass* data, const Y_MultiState& zuordnungen,
                                                 const Y_MultiState& optionen, Y_ErrorLog& log) {
  return Leser::Run(*this, data, log, [&](Leser& leser) {
    const auto menge = [&](Y_ArtikelMenge& ziel, Y_Error& error) {
      return ziel.UpdateZuordnungsDaten(data, zuordnungen, error);
    };
    if (!leser.Presence(Leser::Technik)) return false;
    leser.WarnIfInTrashCan();
    if (!SetBasePosTabEntryData(*data, zuordnungen, log)) return false;
    if (!leser.Require(L"id", m_inputsvcEntryId)) return false;
    if (!ReadKeys(leser)) return false;
    if (leser.TakesPicture(zuordnungen) && !ReadBildName(leser)) return false;
    if (leser.TakesDarstellung(zuordnungen) && !ReadAuswertArt(leser, m_auswertArt)) return false;
    // When they are to be kept, the instructions are not read at all and m_bearbeitungen stays
    // untouched.
    if (!ReadZuordnungen(leser, !leser.KeepsBearbeitungen(optionen))) return false;
    if (!InitRuestZeiten(leser)) return false;
    if (!leser.Menge(menge)) return false;
    return RenewPreisZuordnung(leser, zuordnungen);
  });
}

// Renews the entry after an evaluation and warns of attachments that were lost by it. With A, B
// and C before and A and C after, B is left in entfallene, and its article number goes into the
// hint.
bool Y_KonstruktionsEntry::UpdateAuswertungsDaten(Y_ExchangeItemClass* data, Y_ErrorLog& log) {
  return Leser::Run(*this, data, log, [&](Leser& leser) {
    std::map<Y_ID, Y_LStringW> entfallene;  // the user has taken none off
    // Ids and numbers are noted before Renew, since an attachment may be gone afterwards.
    for (const Y_AnbauEntry* anbau : GetAnbauten()) entfallene.emplace(anbau->GetKid(), anbau->GetArtikelNr());
    const std::size_t bisher = entfallene.size();
    if (!leser.Presence(Leser::Technik) || !leser.WarnIfInTrashCan() || !Renew(leser, NachAuswertung, true, true))
      return false;
    const std::vector<Y_AnbauEntry*> anbauten = GetAnbauten();
    for (const Y_AnbauEntry* anbau : anbauten) entfallene.erase(anbau->GetKid());
    // The count decides, not the map: if one of 3 attachments was replaced by another, 3 remain
    // and there is no warning, although the old id is still in entfallene.
    if (anbauten.size() >= bisher) return true;
    Y_Error hint;
    for (const auto& [kid, nummer] : entfallene) hint.AddTailErrKey(L"ERF_HINT_TECHNIK_OHNE_ANBAU", {nummer});
    leser.Warn(hint);
    return true;
  });
}

bool Y_KonstruktionsEntry::UpdateKonstruktionsDaten(const X_Int32& preisModus, const X_Bool& texte,
                                                    const X_Bool& zubehoerFolgt, Y_ExchangeItemClass* data,
                                                    Y_ErrorLog& log) {
  return Leser::Run(*this, data, log, [&](Leser& leser) { return Renew(leser, preisModus, texte, zubehoerFolgt); });
}

// Takes over the data, the sketch and the technical errors, and calls no step for prices or texts.
// A failed step does not stop the next ones; even the error list is still set, as its call stands
// before ok.
bool Y_KonstruktionsEntry::UpdateKonstruktionsDaten(Y_ExchangeItemClass* data, Y_ErrorLog& log) {
  return Leser::Run(*this, data, log, [&](Leser& leser) {
    bool ok = StoreGrunddaten(leser);
    ok &= StoreTechnikDaten(leser);
    if (!data->GetItem(L"picture")) m_picture.RemoveEmbeddedPicture();
    ok &= ReadSkizze(leser);
    return Y_KonstruktionsEntryManager(this).SetTechnikErrorFromExchangeItem(data, log) && ok;
  });
}

// Does the work for UpdateAuswertungsDaten and the first UpdateKonstruktionsDaten, with two short
// ways out. A changed attachment alone ends it before the entry's own data is stored, changed base
// data alone right after that is stored. Otherwise the entry's own values are renewed before its
// surcharge factors and attachments.
bool Y_KonstruktionsEntry::Renew(const Leser& leser, const X_Int32& preisModus, const X_Bool& texte,
                                 const X_Bool& zubehoerFolgt) {
  Y_ExchangeItemClass* data = &leser.Data();
  Y_KonstruktionsEntryManager manager(this);
  bool nurAnbau = false, nurGrunddaten = false;
  if (leser.Read(L"only_anbaudata_changed", nurAnbau) && nurAnbau) {  // said only for a changed attachment
    const Y_PosTabEntryAccess aenderung(this);
    return manager.UpdateAnbau(data, leser.Log());
  }
  if (!StoreGrunddaten(leser)) return false;
  // An absent flag for attachments counts as false, but this one must be there: without it the
  // update fails.
  if (!leser.Read(L"only_basedata_changed", nurGrunddaten))
    return leser.Fail(L"YAPPFW_ERR_MISSING_XITEM", {L"only_basedata_changed"});
  if (nurGrunddaten) return true;

  const AT_Preise preise = AlsPreise(preisModus);
  // The new kind goes into a local, not into m_auswertArt as in SetPosTabEntryData, and is handed
  // to RenewPreiseUndTexte together with the price mode.
  Y_TechnikAuswertArt art;
  if (!StoreTechnikDaten(leser)) return false;
  if (!RenewBild(leser)) return false;
  if (!ReadAuswertArt(leser, art)) return false;
  // Only an explicit false cuts the link. UpdateAuswertungsDaten passes true, so its accessories
  // go on following.
  if (zubehoerFolgt == X_Bool(false)) ResetZubehoerMengenBezug();  // null: it goes on following
  if (!ReadVermassung(leser)) return false;
  if (!ReadGewicht(leser)) return false;
  if (!RenewZeiten(leser, preise)) return false;
  if (!StoreMaterialDaten(leser)) return false;
  if (!ReadInfos(leser)) return false;
  if (!RenewPreiseUndTexte(leser, art, preise, texte)) return false;
  if (!manager.SetTechnikErrorFromExchangeItem(data, leser.Log())) return false;
  // The object lives until the return value has been computed, so its destructor runs after
  // UpdateAnbauten. Declared further up, it would also span the steps for the entry's own values.
  const Y_PosTabEntryAccess aenderung(this);  // its variants follow when all parts are there
  if (!manager.UpdateZuschlagsFaktoren(data, preise == AT_Preise::Neu, leser.Log())) return false;
  return manager.UpdateAnbauten(preisModus, texte, data, leser.Log());
}

// ---- Steps

bool Y_KonstruktionsEntry::StoreGrunddaten(const Leser& leser) {
  // A failed read ends the step before RenewTechnikStand and before m_merkmale is replaced.
  if (!ReadGrunddaten(leser)) return false;
  RenewTechnikStand();
  m_merkmale = Y_ItemValue(leser.Data().GetItem(L"tec_merkmale"));
  return true;
}

bool Y_KonstruktionsEntry::StoreTechnikDaten(const Leser& leser) {
  if (!ReadDaten(leser, L"technikdaten", m_technikdaten)) return false;
  RenewTechnikStand();
  return true;
}

// New materials wait for the cutting optimisation; so do those that replace optimised ones.
bool Y_KonstruktionsEntry::StoreMaterialDaten(const Leser& leser) {
  // Must be asked before ReadMaterial replaces the list. If the old list was optimised, the new
  // one is marked even when it requires no optimisation itself; if neither holds, the mark stays
  // as it was. Without a list it is cleared.
  const bool warOptimiert = m_materialListe.ContainsOptimierung();
  bool vorhanden = false;
  if (!leser.Require(L"with_materialliste", vorhanden) || !ReadMaterial(leser, vorhanden)) return false;
  if (!vorhanden) m_dirty.ResetState(DirtyMaterial);
  else if (warOptimiert || m_materialListe.RequiresOptimierung()) m_dirty.SetState(DirtyMaterial);
  return true;
}

bool Y_KonstruktionsEntry::ReadInfos(const Leser& leser) {
  if (!ReadTechnikInfos(leser)) return false;
  if (const Y_ExchangeItemClass* ips = leser.Data().GetItemClass(L"ipsdaten"))
    m_technikInfos.UpdateTechnikIpsDataInfo(std::make_unique<Y_TechnikIpsDataInfo>(*ips));
  return true;
}

// With mitBearbeitungen false, m_bearbeitungen is left alone. A price display that cannot be read
// is no failure: the log gets a warning with the value that the entry then has.
bool Y_KonstruktionsEntry::ReadZuordnungen(const Leser& leser, bool mitBearbeitungen) {
  if (!ReadTeil(leser, L"cetextzuordnungen", L"Y_CETextZuordnungListe", &m_ceTexte) ||
      (mitBearbeitungen && !ReadTeil(leser, L"banweisungliste", L"Y_ArtikelBAnweisungListe", &m_bearbeitungen)))
    return false;
  if (!leser.ReadArt(L"preisdarstellung", m_zuschlagPreisDarst))
    leser.WarnDefault(YTextOf(L"STOCKSVC_PREISDARSTELLUNG"), m_zuschlagPreisDarst.GetT());
  return true;
}

bool Y_KonstruktionsEntry::ReadStueck(const Leser& leser) {
  int stueck = 0;
  return leser.Require(L"stueck", stueck) && ChangeStateTo(leser.CreateStatus(stueck));
}

// A key that is absent or cannot be parsed keeps the present picture; the result is true in either
// case.
bool Y_KonstruktionsEntry::ReadBildName(const Leser& leser) {
  Y_UniversalPictureName name;
  if (Y_LStringW text; leser.Read(L"picturekey", text) && name.FromString(text)) m_picture.SetPicture(name);
  return true;
}

bool Y_KonstruktionsEntry::ReadBild(const Leser& leser) {
  if (!leser.Data().GetItem(L"picture")) {
    // Empty comes first, since it would otherwise undo the activation. The name is the entry's own
    // id, as in RenewBild.
    m_picture.Empty();
    m_picture.ChangeEmbeddedPictureNameAndActivate(m_kid.ToString());  // the first sketch will be shown
    return true;
  }
  if (!leser.Picture()) return false;
  ReadBildName(leser);
  // Stands last, so that a picture declared empty wins over the name that was just set.
  if (bool leer = false; leser.Read(L"pictureempty", leer) && leer) m_picture.Empty();
  return true;
}

// The module's picture replaces all but the user's choice: to show none, as an empty holder says, or one of the
// catalogue.
bool Y_KonstruktionsEntry::RenewBild(const Leser& leser) {
  if (!leser.Data().GetItem(L"picture")) {
    m_picture.RemoveEmbeddedPicture();
    return true;
  }
  // Both answers have to be taken before ReadTeil replaces the whole holder, and with it what the
  // user had chosen.
  const bool zeigteSkizze = m_picture.IsEmbeddedPictureActive() || m_picture.AwaitsEmbeddedPicture();
  const Y_UniversalPictureName gewaehlt = m_picture.GetActivePictureName();
  if (!ReadTeil(leser, L"picture", L"Y_PictureHolder", &m_picture)) return false;
  if (zeigteSkizze) {
    m_picture.ChangeEmbeddedPictureNameAndActivate(m_kid.ToString());
  } else {
    // The new sketch gets its name without being activated, and then the former choice is put
    // back.
    m_picture.ChangeEmbeddedPictureName(m_kid.ToString());
    m_picture.SetPicture(gewaehlt);
  }
  return true;
}

// Creates what hangs on the entry: technical errors, surcharge factors, attachments, accessories,
// and at last what is taken from the former data.
bool Y_KonstruktionsEntry::CreateUnterPositionen(const Leser& leser, bool recreate) {
  Y_ExchangeItemClass* data = &leser.Data();
  Y_ErrorLog& log = leser.Log();
  // Accessories stay only when an entry is recreated in a table with the mode KeepZubehoer. A new
  // entry, or one without a table, gets them from the parts list.
  const bool zubehoerBleibt = recreate && m_posTab && m_posTab->IsModeSet(Y_PosTab::KeepZubehoer);
  Y_KonstruktionsEntryManager manager(this);
  if (!manager.SetTechnikErrorFromExchangeItem(data, log)) return false;
  // Old factors and attachments go before the new ones are inserted; otherwise the entry would
  // have both.
  if (recreate) {
    RemoveAllZuschlagsFaktorEintraege();
    RemoveAllAnbauEintraege();
  }
  if (!manager.InsertZuschlagsFaktoren(data, log) || !manager.InsertAnbauten(data, log)) return false;
  if (!zubehoerBleibt) {
    if (recreate) RemoveAllZubehoerEintraege();
    if (!leser.Check(manager.CreateSubPositionsFromStueckliste(data, log), manager.GetError())) return false;
    // A recreated entry is not inserted again, so its new accessories need their own insertion
    // step.
    if (recreate && !Y_EntrySteps::AfterInsert(m_zubehoere, nullptr)) return false;  // else they enter with it
  }
  return manager.TakeFormerData(data, log);
}
