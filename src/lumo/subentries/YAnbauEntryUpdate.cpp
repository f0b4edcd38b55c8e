// How an attachment is filled and renewed from the data of the technique module.
#include "lumo/entries/YStammdatenLeser.h"
#include "lumo/managers/YAnbauEntryManager.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/services/YLumoServiceCallProcessor.h"
#include "lumo/subentries/YAnbauEntry.h"
#include "platform/calc/YAtZubehoerPreisDarst.h"
#include "platform/screen/YPicture.h"

// Leser::Run carries a chain of steps in which the first one that returns false ends the filling,
// so a later step can rely on the earlier ones having succeeded.
bool Y_AnbauEntry::SetPosTabEntryData(Y_ExchangeItemClass& data, Y_ErrorLog& log) {
  return Leser::Run(*this, &data, log, [&](Leser& leser) {
    const auto menge = [&](Y_ArtikelMenge& ziel, Y_Error& error) { return ziel.InitByAnbauData(&data, error); };
    if (!leser.Presence(Leser::Technik) || !leser.WarnIfInTrashCan() || !SetBasePosTabEntryData(data, log))
      return false;
    leser.Read(L"notiz", m_notiz);
    if (!leser.Require(L"id", m_inputsvcEntryId)) return false;
    if (!leser.Require(L"anbautyp", m_anbauTyp)) return false;
    if (!ReadStatus(leser)) return false;
    if (!ReadEigeneDaten(leser)) return false;
    if (!ReadKontierung(leser)) return false;
    // ReadLieferant gets no reader because it works from m_datengeber, and it returns true on each
    // path, so this line does not end the chain.
    if (!ReadLieferant()) return false;
    if (!ReadBild(leser)) return false;
    if (!leser.PreisDarstellung(L"preisdarstellung")) return false;
    if (!ReadKeys(leser, L"Technik-FormKey")) return false;
    if (!ReadAuswertArt(leser, m_auswertArt)) return false;
    if (!InitRuestZeiten(leser)) return false;
    if (!leser.Menge(menge)) return false;
    if (!ReadGewicht(leser)) return false;
    if (!InitZeiten(leser)) return false;
    if (!InitRabatt(leser)) return false;
    // With false, data that report no material list leave the material alone;
    // UpdateKonstruktionsDaten passes true and so calls ReadMaterial in that case too.
    if (!ReadMaterialDaten(leser, false)) return false;
    if (!ReadTechnikInfos(leser)) return false;
    if (!InitPreiseUndTexte(leser)) return false;
    return ReadKonstruktionsFehler(leser);
  });
}

bool Y_AnbauEntry::UpdateKonstruktionsDaten(const X_Int32& preisModus, const X_Bool& texte, Y_ExchangeItemClass* data,
                                            Y_ErrorLog& log) {
  return Leser::Run(*this, data, log, [&](Leser& leser) {
    if (!ReadStatus(leser)) return false;
    // The status is renewed before this test, so it arrives even if the rest is unchanged. A
    // missing key counts as changed; only a key that is present and false ends the run here, as a
    // success.
    if (bool geaendert = true; leser.Read(L"anbauchanged", geaendert) && !geaendert) return true;
    if (!ReadEigeneDaten(leser)) return false;
    if (IsServiceBased() && data->GetItem(L"picture")) leser.Picture();  // one that cannot be read is only logged
    const AT_Preise preise = AlsPreise(preisModus);
    // The kind goes into a local and from there to RenewPreiseUndTexte, whereas the other two runs
    // read it straight into m_auswertArt.
    Y_TechnikAuswertArt art;
    if (!ReadLieferInfo(leser)) return false;
    if (!ReadAuswertArt(leser, art)) return false;
    if (!ReadVermassung(leser)) return false;
    if (!ReadGewicht(leser)) return false;
    if (!RenewZeiten(leser, preise)) return false;
    if (!ReadMaterialDaten(leser, true)) return false;
    if (!ReadTechnikInfos(leser)) return false;
    if (!RenewPreiseUndTexte(leser, art, preise, texte)) return false;
    return ReadKonstruktionsFehler(leser);
  });
}

bool Y_AnbauEntry::UpdateZuordnungsDaten(Y_ExchangeItemClass* data, const Y_MultiState& zuordnungen,
                                         const Y_MultiState&, Y_ErrorLog& log) {
  return Leser::Run(*this, data, log, [&](Leser& leser) {
    const auto menge = [&](Y_ArtikelMenge& ziel, Y_Error& error) {
      return ziel.UpdateZuordnungsDaten(data, zuordnungen, error);
    };
    const bool mitDarstellung = leser.TakesDarstellung(zuordnungen);
    // Wider than mitDarstellung: with ModeAnfrage or ModeWebShop alone the price display is
    // renewed further down, but m_auswertArt is not.
    const bool vomKunden = mitDarstellung || zuordnungen.IsStateSet(Leser::Von::ModeAnfrage) ||
                           zuordnungen.IsStateSet(Leser::Von::ModeWebShop);
    if (!leser.Presence(Leser::Technik, Leser::Artikel) || !leser.WarnIfInTrashCan()) return false;
    leser.Read(L"nrintern", m_artikelNrIntern);
    leser.Read(L"id_dbschema", m_dbSchema);
    leser.Read(L"anbautyp", m_anbauTyp);
    if (!leser.Require(L"id", m_inputsvcEntryId)) return false;
    if (!ReadLieferInfo(leser, false)) return false;
    if (!ReadKontierung(leser)) return false;
    // RenewBildName empties the picture when the data name none, so it must not run for an
    // assignment that takes no picture.
    if (leser.TakesPicture(zuordnungen) && !RenewBildName(leser)) return false;
    if (vomKunden) {  // here is said what costs something
      // A suppressed sales price is first set back to the single price, so that the display read
      // next from the data can still replace it. The result of that reading is not tested here,
      // while in the first fill a failure ends the chain.
      if (IsVkUnterdrueckt()) SetPreisDarstellung(Y_AtZubehoerPreisDarst::EinzelPreis().Get());
      leser.PreisDarstellung(L"preisdarstellung");
    }
    if (!ReadKeys(leser)) return false;
    if (mitDarstellung && !ReadAuswertArt(leser, m_auswertArt)) return false;
    if (!InitRuestZeiten(leser)) return false;
    if (!leser.Menge(menge)) return false;
    return RenewPreisZuordnung(leser, zuordnungen);
  });
}

// ---- Steps

bool Y_AnbauEntry::ReadEigeneDaten(const Leser& leser) {
  if (!IsServiceBased()) return true;
  // Stops at the first part that fails. Without the item anbau_massvorgaben the step succeeds, but
  // an item that is there must be readable.
  return ReadGrunddaten(leser) && ReadDaten(leser, L"technikdaten", m_technikdaten) &&
         (!leser.Data().GetItem(L"anbau_massvorgaben") ||
          ReadTeil(leser, L"anbau_massvorgaben", L"Y_AnbauMassVorgaben", &m_massVorgaben));
}

bool Y_AnbauEntry::ReadKontierung(const Leser& leser) {
  leser.Read(L"rabattierbar", m_kundenRabattFaehig);
  leser.Read(L"skontierbar", m_skontoFaehig);
  leser.Read(L"is_zukauf", m_zukaufArtikel);
  return KontierungFromStammdaten(leser.Data());
}

// A data supplier without a known supplier is no fault.
bool Y_AnbauEntry::ReadLieferant() {
  if (!IsServiceBased() || m_datengeber.IsNull()) return true;
  X_Id lieferant;
  Y_Error error;
  // m_lieferInfo gets the supplier only if the call succeeds and otherwise stays as it was; the
  // error object goes to the handler in both cases.
  if (Y_LumoServiceCallProcessor::GetLieferantForDatengeber(Y_LumoHelper::GetDefaultWorkSpace(),
                                                            m_datengeber.GetValue(), lieferant, error))
    m_lieferInfo.SetIdLieferant(lieferant);
  YGetActiveErrorHandler().HandleHints(error);
  return true;
}

bool Y_AnbauEntry::ReadBildName(const Leser& leser, const Y_LStringW& key) {
  Y_LStringW text;
  if (!leser.Read(key, text)) return true;
  Y_UniversalPictureName name;
  // The name is parsed into a local first, so a text that cannot be parsed ends in an error and
  // leaves m_picture as it was.
  if (!name.FromString(text)) return leser.Fail(L"STD_ERROR", {L"Y_UniversalPictureName::FromString failed: " + text});
  m_picture.SetPicture(name);
  return true;
}

bool Y_AnbauEntry::ReadBild(const Leser& leser) {
  if ((IsServiceBased() && leser.Data().GetItem(L"picture") && !leser.Picture()) || !ReadBildName(leser, L"picturekey"))
    return false;
  // Comes last so that it wins: data with a valid picturekey and with pictureempty set to true
  // leave an empty picture.
  if (bool leer = false; leser.Read(L"pictureempty", leer) && leer) m_picture.Empty();
  return true;
}

bool Y_AnbauEntry::RenewBildName(const Leser& leser) {
  // The first key that can be read decides, even if its text is then rejected: picturekey is not
  // tried after a bad picture_key.
  for (const Y_LStringW& key : Y_String_Array{L"picture_key", L"picturekey"})  // the module uses either
    if (Y_LStringW text; leser.Read(key, text)) return ReadBildName(leser, key);
  m_picture.Empty();
  return true;
}

bool Y_AnbauEntry::ReadMaterialDaten(const Leser& leser, bool sonstLeer) {
  bool vorhanden = false;
  // The key itself is required. The value true calls ReadMaterial with true; the value false calls
  // it with false if sonstLeer is set, and otherwise succeeds without a call.
  return leser.Require(L"with_materialliste", vorhanden) &&
         ((!vorhanden && !sonstLeer) || ReadMaterial(leser, vorhanden));
}

bool Y_AnbauEntry::ReadKonstruktionsFehler(const Leser& leser) {
  Y_AnbauEntryManager manager(this);
  return leser.Check(manager.UebernehmeKonstruktionsDaten(&leser.Data(), leser.Log()), manager.GetError());
}
