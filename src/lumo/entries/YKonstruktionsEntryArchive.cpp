/*
 * Stores and loads the fields of a construction in an archive, one routine serving both
 * directions. The order of the calls is the stored layout, and the number at the end of a call is
 * the version from which the field exists, so both have to stay as they are. Older layouts are
 * turned into today's members on the way.
 */
#include "lumo/entries/YKonstruktionsEntry.h"

void Y_KonstruktionsEntry::ArchiveFields(Y_Fields& f, Y_Archive& archive) {
  const int version = f.Version(StaticClassName(), 30, f.Free, 6);
  if (version == 0) return;
  if (version < 12) m_zuschlagPreisDarst = Y_AtZubehoerPreisDarst::EinzelPreis();
  if (version < 30) m_einsatzBereich = Y_AtEinsatzBereich::FensterMittenbereich();

  f({}, m_inputsvcEntryId, 16);
  f({}, m_technicKey);
  f({}, m_formKey, 7);
  AuswertArtField(f, version, 8, 26);
  f({}, m_tecDesc, 18);
  f({}, m_grunddatenKurzBez, 11);
  if (version >= 10 && version <= 16) AltePreisTabellenFields(f);
  f({}, m_materialListe, 9);
  f({}, m_technikInfos, 20);
  f({}, m_zuschlagPreisDarst, 12);
  f({}, m_technikError, 14);
  for (Y_CompressedArchive* daten : {&m_grunddaten, &m_technikdaten}) {
    if (version >= 19) f({}, *daten);
    else AlteDatenField(archive, version, *daten);
  }
  f({}, m_archivText, 21);
  if (version >= 21 && version <= 27) {
    X_String nummer;  // of the text, which the id names
    X_Id text;
    f({}, nummer);
    f({}, text);
    // Versions 21 to 27 named a single text. It becomes an entry of m_ceTexte and is not
    // overwritten, because that list is itself read only from version 28 on.
    if (text.GetValue() != Y_KidFactory::GetKidKeinenEintrag()) AddAltenCEText(text);
  }
  f({}, m_posNbrOnline, 22);
  f({}, m_ceTexte, 28);
  f({}, m_bearbeitungen, 24);
  f({}, m_technikStand, 25);
  f({}, m_einsatzBereich, 30);
  m_textDaten.Field(f, {});
  f({}, m_merkmale, 23);
  bool eigeneAnforderungen = m_anforderungen.has_value();
  // When saving, the flag says whether there are requirements; when loading, it is overwritten and
  // decides whether they are created or dropped.
  f({}, eigeneAnforderungen, 29);
  if (!eigeneAnforderungen) m_anforderungen.reset();
  else f({}, m_anforderungen ? *m_anforderungen : m_anforderungen.emplace(), 29);
}

void Y_KonstruktionsEntry::AlteDatenField(Y_Archive& archive, int version, Y_CompressedArchive& daten) {
  daten = {};
  if (!archive.LoadBool()) return;
  // Version 14 holds a flag, the count and the bytes; version 15 puts a second flag and a 32-bit
  // size before the count.
  const bool komprimiert = version >= 15 && archive.LoadBool();
  const int groesse = version >= 15 ? archive.LoadInt32() : 0;
  const Y_ArchiveRef bytes = archive.LoadBytes(archive.LoadCount());
  if (komprimiert) daten.SetDataCompressed(bytes, groesse);
  else daten.SetDataUncompressed(bytes);
}

void Y_KonstruktionsEntry::AddAltenCEText(const X_Id& text) {
  if (!text.IsNull()) m_ceTexte.emplace_back().SetCETextRef(text);
}
