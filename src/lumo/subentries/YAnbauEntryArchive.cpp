/*
 * Describes the archive layout of an attachment as one sequence of fields. The number behind a
 * field is the version that introduced it, and older archives get substitutes. The order is the
 * format itself: a field moved or dropped would shift whatever is read after it.
 */
#include "lumo/subentries/YAnbauEntry.h"
#include "platform/trade/YNummernkreis.h"

void Y_AnbauEntry::ArchiveFields(Y_Fields& f, Y_Archive&) {
  const int version = f.Version(StaticClassName(), 21);
  if (version == 0) return;
  for (Y_ID* kid : {&m_warenGruppe, &m_provision, &m_erloeskonto, &m_fibuKostenStelle, &m_mwstKey}) f({}, *kid);
  f({}, m_mwst2Key, 20);
  f({}, m_datengeber, 4);
  f({}, m_inputsvcEntryId, 2);
  f({}, m_grunddatenKurzBez, 13);
  f({}, m_grunddaten, 13);
  f({}, m_technikdaten, 13);
  f({}, m_technikStatus, 13);
  if (version < 13) m_grunddaten = m_technikdaten = LeereDaten();
  if (version >= 3) ModulFields(f, version);
  f({}, m_technikInfos, 9);
  f({}, m_massVorgaben, 14);
  // Filled beforehand so that the same field line can also write it.
  Y_LStringW typ = m_anbauTyp.Get();
  f({}, typ, 15);
  // Older archives hold no type. It is derived from the class of m_technicKey, so ModulFields has
  // to run before.
  if (version >= 15) m_anbauTyp = Y_AtAnbauType(typ);
  else m_anbauTyp = Y_AtAnbauType::FromModulClass(m_technicKey.GetModulClass());
  f({}, m_technikError, 16);
  m_textDaten.Field(f, {}, 6);
  if (version < 19) SetAltenDatengeber(Y_StdRomaKonfiguratorConfig::StaticDatengeberId());
}

void Y_AnbauEntry::ModulFields(Y_Fields& f, int version) {
  f({}, m_technicKey);
  f({}, m_formKey);
  if (version < 10) CorrectAltenFormKey();
  f({}, m_sortKz, 5);
  // These versions kept the number here. It must still be read at this place, or the next field
  // would start in its data.
  if (version >= 17 && version <= 20) {
    Y_LStringW warenTarifNr;
    f({}, warenTarifNr);
    m_lieferInfo.SetWarenTarifNr(warenTarifNr);
  }
  f({}, m_zukaufArtikel, 18);
  AuswertArtField(f, version, 3, 11);
  f({}, m_tecDesc, 8);
  // The old price tables lie between these two fields, so the call cannot be moved.
  if (version <= 6) AltePreisTabellenFields(f);
  f({}, m_materialListe);
}

void Y_AnbauEntry::CorrectAltenFormKey() {
  // Works on a copy of the class, which has to be put back.
  Y_LStringW klasse = m_formKey.GetModulClass();
  klasse.Replace(L"ys_rolladen", L"ROLLADEN");
  m_formKey.SetModulClass(klasse);
}
