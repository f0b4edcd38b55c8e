/*
 * Stores a quantity in the binary archive and loads it again. One field routine runs in both
 * directions, so the order of its calls is the layout of the record, and the measures follow
 * behind it as rows. Tests of the version number let it take in records of older layouts. A second
 * loader reads a separate accessory layout with its own version count and order of fields.
 */
#include "lumo/measures/YArtikelMenge.h"
#include "platform/appfw/YMaterial.h"
#include "platform/core/YRecord.h"
#include "platform/core/YRowFactory.h"

namespace {
void LoadMasse(Y_Archive& archive, Y_MassListe& masse) {
  masse.RemoveAll();
  YLoadRows(masse, archive, Y_Mass::CreateMassFromArchive);
}
}  // namespace

void Y_ArtikelMenge::Fields(Y_Fields& f) {
  const int version = f.Version(StaticClassName(), 12, f.Free, 4);
  if (f.IsLoading() && version > 0)  // what the record is too old to hold was not there yet
    m_stkZahlBeruecksichtigung = m_mindestMengeEnabled = m_mindestMengenKorrektur = false;
  f({}, m_aufmassBilden);
  f({}, m_stkZahlBeruecksichtigung, 9);
  f({}, m_mindestMengeEnabled, 11);
  f({}, m_mindestMengenKorrektur, 12);
  for (Y_Menge* menge : {&m_anzeigeMenge, &m_gesamtMenge, &m_handeingabeMenge}) Y_Mass::MengeFields(f, *menge);
  if (version > 6) {
    for (Y_Menge* menge : {&m_mindestMenge, &m_formelMenge}) Y_Mass::MengeFields(f, *menge);
    f({}, m_formelSupport);
    m_formel.TextFields(f);
    m_formel.DecSepFields(f);
  } else if (version > 0) {
    // Both take the unit of the total, which therefore has to be loaded before this point.
    for (Y_Menge* menge : {&m_mindestMenge, &m_formelMenge}) menge->SetEinheit(m_gesamtMenge.GetEinheit(), true);
    m_formel.Set({});
    m_formel.SetDecimalSeparator(Y_FormelText::GetStdDecimalSeparator());
  }
  f({}, m_basis);
  f({}, m_vermassungsArt);
  // Read only to get past it, as the fields behind it would otherwise start at the wrong place.
  if (version == 6 || version == 7) {
    Y_MaterialListe materialien;  // entries keep them elsewhere by now
    f({}, materialien);
  }
  // Versions 5 to 9 hold a plain list that is converted here; from 10 on the last field below
  // reads the present form.
  if (version > 4 && version < 10) {
    Y_BerModiList modi;
    f({}, modi);
    m_technikBerModi = Y_TechnikBerModiList(modi);
  }
  f({}, m_technikBerModi, 10);
}

void Y_ArtikelMenge::StoreToArchive(Y_Archive& archive, Y_ArchiveInfo*) const {
  auto fields = Y_Fields::ToArchive(archive);
  const_cast<Y_ArtikelMenge*>(this)->Fields(fields);  // changes nothing while it stores
  YStoreRows(m_masse, archive);
}

void Y_ArtikelMenge::LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo*) {
  auto fields = Y_Fields::FromArchive(archive);
  Fields(fields);
  // When the archive has stopped, the measures stay as they were, since only LoadMasse clears
  // them.
  if (!archive.IsStopped()) LoadMasse(archive, m_masse);
}

void Y_ArtikelMenge::LoadFromZubehoerMengenArchive(Y_Archive& archive, Y_ArchiveInfo*) {
  auto f = Y_Fields::FromArchive(archive);
  const int version = f.Version(StaticClassName(), 6, f.Free, 3);
  if (version == 0) return;
  m_formelSupport = m_mindestMengeEnabled = true;  // so accessories were computed then
  for (Y_Menge* menge : {&m_anzeigeMenge, &m_mindestMenge, &m_gesamtMenge, &m_handeingabeMenge})
    Y_Mass::MengeFields(f, *menge);
  if (version > 5) Y_Mass::MengeFields(f, m_formelMenge);
  else m_formelMenge.SetEinheit(m_gesamtMenge.GetEinheit(), true);
  f({}, m_vermassungsArt, 5);
  f({}, m_basis);
  m_formel.TextFields(f);
  m_formel.DecSepFields(f, version == 3);
  if (!archive.IsStopped()) LoadMasse(archive, m_masse);
}
