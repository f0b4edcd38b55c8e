/*
 * Moves the parts of an entry's record between the archive and the entry's data, with the same
 * statements for saving and loading. The constructor settles the version, and later steps use it
 * to leave out fields that a record does not have yet, or to read and convert those of older
 * layouts. The order of the calls, and of the fields within them, is the layout of the record and
 * must not change. Some steps derive a value from others, which therefore have to be loaded first.
 */
#include "lumo/postab/YEntryRecord.h"

#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/totals/YJeAnsicht.h"
#include "platform/screen/YPicture.h"

Y_EntryRecord::Y_EntryRecord(Y_Fields& f, Y_Archive& archive, IPosTabEntry& entry, int lowest, int current)
    : m_f(f), m_archive(archive), m_entry(entry), m_daten(entry.GetDaten()) {
  m_version = f.Version(entry.ClassName(), current, f.Free, lowest);
}

void Y_EntryRecord::Kopf(Y_MultiState& dirty) {
  // The record holds the flags as a signed 32-bit number; the way back through the unsigned type
  // keeps the bits as they were.
  auto states = std::int32_t(dirty.GetStates());
  (*this)(m_daten.m_fehler);
  (*this)(states);
  dirty = std::uint32_t(states);
  (*this)(m_daten.m_kid);
  (*this)(m_daten.m_posNbr);
  (*this)(m_daten.m_stueck);
  (*this)(m_daten.m_kurzBez);
  (*this)(m_daten.m_langText);
}

void Y_EntryRecord::ZubehoerKopf(Y_MultiState& dirty) {
  // Nobody needs the byte and the id any more, but they must be read so that the next field is
  // found at its place.
  const auto verwirfBezug = [&] { Old<std::uint8_t>(3, 3), Old<Y_ID>(3, 3); };
  verwirfBezug();
  Kopf(dirty);
  Old<std::uint8_t>(3, 3);  // of a list of them
  for (int count = Has(3, 3) ? m_archive.LoadCount() : 0; count > 0; --count) verwirfBezug();
  // Exactly one of these two steps applies to a record: up to version 4 the quantity has a format
  // of its own, from 5 the common one.
  if (Has(1, 4)) m_daten.m_artikelMenge.LoadFromZubehoerMengenArchive(m_archive);
  (*this)(m_daten.m_artikelMenge, 5);
}

void Y_EntryRecord::Preise(int stueckPreisSince) {
  (*this)(m_daten.m_reserveText);
  (*this)(m_daten.m_artikelPreis);
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) {
    Y_EntryPreise& preise = m_daten.Preise(ansicht);
    (*this)(preise.Stueck, stueckPreisSince);
    // Older records lack this price, so it is worked out: 12.50 at a quantity of 3 gives 37.50.
    // The quantity must be loaded before.
    if (Has(1, stueckPreisSince - 1))
      preise.Stueck.SetValue(m_daten.m_artikelPreis.GetKorrArtikelPreis(ansicht) * m_entry.GetMenge().GetValue());
    (*this)(preise.Einzel);
    (*this)(preise.Gesamt);
  }
}

void Y_EntryRecord::UnterPreise() {
  (*this)(m_daten.m_reserveText);
  (*this)(m_daten.m_artikelPreis);
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) {
    Y_EntryPreise& preise = m_daten.Preise(ansicht);
    (*this)(preise.Einzel);
    (*this)(preise.Gesamt);
    // No such price is in these records; it equals the unit price.
    if (m_f.IsLoading()) preise.Stueck.SetValue(preise.Einzel);
  }
}

// A key that the enumeration does not have leaves its value. Records may have "LEERTEXT" for no symbol.
void Y_EntryRecord::Key(IEnum& wert) {
  Y_LStringW key = wert.Get();
  (*this)(key);
  if (m_f.IsLoading()) wert.Set(key == L"LEERTEXT" ? Y_LStringW() : key);
}

void Y_EntryRecord::Darstellung(int preisDarstellungUntil) {
  Key(m_daten.m_preisSymbol);
  if (Has(1, preisDarstellungUntil)) m_daten.SetAltePreisDarstellung(Old<Y_LStringW>(1, preisDarstellungUntil));
  Key(m_daten.m_textBasis);
  Key(m_daten.m_preisBasis);
}

void Y_EntryRecord::Picture(int since) {
  (*this)(m_daten.m_picture, since);
  // Before version since the picture was a name in a text. Emptying first means that an unreadable
  // name leaves no picture rather than the previous one.
  if (!Has(1, since - 1)) return;
  m_daten.m_picture.Empty();
  if (Y_UniversalPictureName name; name.FromString(Old<Y_LStringW>(1, since - 1))) m_daten.m_picture.SetPicture(name);
}

void Y_EntryRecord::Flags(int dienstleistungSince, int zukaufSince) {
  (*this)(m_daten.m_skizzeDrucken);
  (*this)(m_daten.m_dienstleistung, dienstleistungSince);
  (*this)(m_daten.m_zukaufArtikel, zukaufSince);
  if (Has(1, dienstleistungSince - 1)) m_daten.m_dienstleistung = false;
  // Records without the flag count as bought in, except for constructions.
  if (Has(1, zukaufSince - 1)) m_daten.m_zukaufArtikel = !m_entry.IsKonstruktionsEntry();  // windows are made
}

void Y_EntryRecord::BestellCode(int since, int until) {
  if (Has(since, until)) m_daten.m_lieferInfo.SetBestellCode(Old<Y_LStringW>(since, until));
}

void Y_EntryRecord::WarenTarifNr(int since, int until) {
  if (Has(since, until)) m_daten.m_lieferInfo.SetWarenTarifNr(Old<Y_LStringW>(since, until));
}

void Y_EntryRecord::Kontierung(int mwst2Since, int dbSchemaSince, int datengeberSince) {
  (*this)(m_daten.m_warenGruppe);
  (*this)(m_daten.m_provision);
  (*this)(m_daten.m_erloeskonto);
  (*this)(m_daten.m_fibuKostenStelle);
  (*this)(m_daten.m_mwstKey);
  (*this)(m_daten.m_mwst2Key, mwst2Since);
  (*this)(m_daten.m_dbSchema, dbSchemaSince);
  (*this)(m_daten.m_datengeber, datengeberSince);
}

void Y_EntryRecord::PosArt() {
  bool vorhanden = true;
  Y_LStringW className = m_daten.m_posArt->ClassName();
  (*this)(vorhanden);
  // The present kind stays.
  if (!vorhanden) return;
  (*this)(className);
  // After a failed read the class name cannot be relied on, so no object is created from it.
  if (m_f.IsLoading() && !m_f.HasFailed()) {
    std::unique_ptr<Y_PosTabEntryArt> art = Y_PosTabEntryArt::CreateObjByClassName(className);
    if (!art) {
      YReportError(L"ERF_ERR_POSITIONSART_UNKNOWN", {YExcerpt(className)});
      // The fields of an unknown kind cannot be skipped, so nothing after them could be read
      // correctly.
      return m_f.Fail();
    }
    // The new object must be in place before the last step, which loads its fields into it.
    m_daten.PutPosArt(std::move(art));
  }
  (*this)(*m_daten.m_posArt);
}
