#include "lumo/subentries/YStueckListEntry.h"

#include "lumo/entries/YEntrySteps.h"
#include "lumo/managers/YStueckListEntryTextManager.h"
#include "lumo/managers/YSumFolgeZubehoerManager.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/subentries/YSumFolgeZubehoerEntry.h"
#include "platform/screen/YPicture.h"

std::unique_ptr<Y_PosTabEntryTextManager> Y_StueckListEntry::CreateTextManager() const {
  return std::make_unique<Y_StueckListEntryTextManager>(this);
}

// ---- Life cycle

bool Y_StueckListEntry::AfterInsert(const Y_LumoCopySettings*) {
  if (!m_owner || !Y_EntrySteps::ApplySchemata(*this) || !Y_EntrySteps::ResolveMwst(*this) ||
      (IsVerrechnet() && !ChangePreisDarstellungTo(Y_AtZubehoerPreisDarst::Verrechnet())))
    return false;
  SetDirty(CauseOwnerMenge);
  return true;
}

bool Y_StueckListEntry::DoAfterDelete() {
  if (!GetPosTab()) return false;
  if (!m_summiert) return true;
  auto* summe = dynamic_cast<Y_SumFolgeZubehoerEntry*>(GetPosTab()->pFindKeyExact(m_summe.ToKid()));
  return summe ? summe->RemoveRefToFolgeZubehoer(this)
               : Y_EntrySteps::ReportNotFound(Y_SumFolgeZubehoerEntry::StaticClassName(), m_summe.ToKid());
}

bool Y_StueckListEntry::ChangeIdTo(const Y_ID& kid) {
  const Y_ID oldId = std::exchange(m_kid, kid);
  Y_SumFolgeZubehoerManager manager(GetPosTab());
  if (!m_summiert || manager.ChangeIdInSumFolgeZubehoer(this, oldId)) return true;
  YGetActiveErrorHandler().HandleErrors(manager.GetError());
  return false;
}

// ---- Storage

void Y_StueckListEntry::ItemFields(Y_Fields& f) {
  if (f.Version(StaticClassName(), 2) > 0) ZubehoerItemFields(f, L"sumfolgezubid");
}

void Y_StueckListEntry::BaseFields(Y_Fields& f, Y_Archive& archive) {
  if (f.IsLoading() && archive.PeekUByte() <= 12) return LoadFromArchiveUntilVersion12(f, archive);
  Y_ZubehoerKind::BaseFields(f, archive);
  const int version = f.Version(StaticClassName(), 4);
  f({}, m_summiert);
  f({}, m_summe);
  f({}, m_summenText);
  f({}, m_artikelId);
  f({}, m_basisArtikelNr, 2);
  f({}, m_stangenLaenge);
  MontageArtField(f, version, 3);
  f({}, m_bearbeitungsListe, 4);
  m_textDaten.Field(f, {});
}

void Y_StueckListEntry::LoadFromArchiveUntilVersion12(Y_Fields& f, Y_Archive& archive) {
  const int version = f.Version(StaticClassName(), 12);
  if (version == 0) return;
  m_dienstleistung = false;
  m_zukaufArtikel = true;
  m_montageArt = Y_AtMontageArt::InFertigung();
  LoadOldKopf(f, archive, version);
  f({}, m_reserveText);
  f({}, m_artikelPreis);
  for (Y_EntryPreise* preise : {&m_mandantPreise, &m_gpPreise}) {
    f({}, preise->Einzel);
    f({}, preise->Gesamt);
  }
  SymbolField(f);
  AltePreisDarstellungField(f);
  f({}, m_textBasis);
  f({}, m_preisBasis);
  f({}, m_artikelId);
  f({}, m_artikelNr);
  f({}, m_artikelNrIntern, 10);
  for (bool* flag : {&m_skontoFaehig, &m_kundenRabattFaehig, &m_intern}) f({}, *flag);
  LoadOldZubehoerDaten(f, version);
  for (Y_ID* kid : {&m_warenGruppe, &m_provision, &m_erloeskonto, &m_fibuKostenStelle, &m_mwstKey}) f({}, *kid);
  f({}, m_dbSchema, 9);
  f({}, m_stangenLaenge, 12);
  f({}, m_artikelZeit);
  PosArtField(f, archive);
  m_textDaten.Field(f, {});
  m_dirty.SetState(DirtyPreis);  // the price of one piece was not stored then
}

void Y_StueckListEntry::LoadOldKopf(Y_Fields& f, Y_Archive& archive, int version) {
  const auto skipReference = [&] {
    archive.LoadUByte();
    Y_ID().LoadFromArchive(archive);
  };
  if (version == 3) skipReference();
  KopfFields(f);
  if (version == 3) {
    archive.LoadUByte();
    for (int count = archive.LoadCount(); count > 0; --count) skipReference();
  }
  if (version < 5) m_artikelMenge.LoadFromZubehoerMengenArchive(archive);
  else m_artikelMenge.LoadFromArchive(archive);
}

void Y_StueckListEntry::LoadOldZubehoerDaten(Y_Fields& f, int version) {
  m_summiert = false;
  f({}, m_summiert, 6);
  if (Y_ID summe; version == 6 || version == 7) {
    f({}, summe);
    m_summe = summe;
  }
  f({}, m_summe, 8);
  f({}, m_summenText, 8);
  Y_LStringW text;
  if (Y_UniversalPictureName name; version == 1) {
    f({}, text);
    m_picture.Empty();
    if (name.FromString(text)) m_picture.SetPicture(name);
  }
  f({}, m_picture, 2);
  f({}, m_skizzeDrucken);
  f({}, m_sortKz);
  f({}, m_notiz, 11);
  f({}, text);  // no longer used
  f({}, m_lieferDatum);
}
