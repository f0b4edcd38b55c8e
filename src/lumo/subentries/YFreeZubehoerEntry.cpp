/*
 * Sets up an accessory priced by hand, stores the fields of its own and fills it from exchange
 * data. The filling is a chain that ends at the first failing step; the follow-up accessories come
 * last, made by a Y_SubPositionEntryManager from the same data. Insertion likewise deals with the
 * accessory first and then with its follow-up accessories.
 */
#include "lumo/subentries/YFreeZubehoerEntry.h"

#include "lumo/entries/YEntrySteps.h"
#include "lumo/entries/YStammdatenLeser.h"
#include "lumo/managers/YSubPositionEntryManager.h"
#include "lumo/managers/YZubehoerEntryTextManager.h"

Y_FreeZubehoerEntry::Y_FreeZubehoerEntry(const Y_ID& kid, IPositionEntry* owner) : Y_FreeKind(kid, owner) {
  // Only a new entry starts with manual input as its price basis; the constructor for loading and
  // copying leaves the basis alone.
  InitPreisBasis(Y_AtArtikelPreisBasis::Handeingabe());
}

bool Y_FreeZubehoerEntry::FillBerModus(Y_BerModus& modus) const {
  // The owner is asked only after the entry's own part has succeeded, and both must succeed.
  return Y_FreeKind::FillBerModus(modus) && Y_EntrySteps::FillBerModusByOwner(*this, modus);
}

bool Y_FreeZubehoerEntry::AfterInsert(const Y_LumoCopySettings* copy) {
  // If the position cannot be entered, the entry is not marked as changed and the follow-up
  // accessories are not touched.
  if (!Y_EntrySteps::EnterPosition(*this, copy)) return false;
  SetDirty(CauseOwnerMenge);
  return Y_EntrySteps::AfterInsert(m_folgeZubehoere, copy);
}

void Y_FreeZubehoerEntry::ArchiveFields(Y_Fields& f, Y_Archive& archive) {
  const int version = f.Version(StaticClassName(), 5);
  f({}, m_artikelId);
  MontageArtField(f, version, 4);
  f({}, m_vorlage, 5);
  // Records of version 2 carry old text data after the other fields, which have to be skipped for
  // the archive to stand at the right place.
  if (version == 2) SkipOldTextDaten(archive);
}

bool Y_FreeZubehoerEntry::SetPosTabEntryData(Y_ExchangeItemClass& data, Y_ErrorLog& log) {
  const auto initMenge = [&](Y_ArtikelMenge& menge, Y_Error& error) {
    return menge.InitByZubehoerData(&data, GetMengenServer(), error);
  };
  Y_SubPositionEntryManager manager(this);
  return Y_StammdatenLeser::Run(*this, &data, log, [&](Y_StammdatenLeser& leser) {
    if (!leser.Presence()) return false;
    if (!leser.Require(L"vorlage", m_vorlage)) return false;
    if (!SetBasePosTabEntryData(data, log)) return false;
    if (!leser.WarnIfInTrashCan()) return false;
    if (!leser.Require(L"kid_vkartikel", m_artikelId)) return false;
    if (!leser.PreisDarstellung()) return false;
    // The value goes through ChangeInternTo instead of straight into the field.
    if (!leser.Intern(L"zubehoerintern", [&](bool intern) { return ChangeInternTo(intern); })) return false;
    if (!leser.Require(L"montageart", m_montageArt)) return false;
    if (!leser.Picture()) return false;
    if (!leser.Menge(initMenge)) return false;
    if (!leser.Gewicht()) return false;
    if (!leser.Zeiten()) return false;
    if (!InitPreisUndText(leser, GetBelegEinstellung(), Y_ZubehoerEntryTextManager(this))) return false;
    return leser.Check(manager.CreateFolgeZubehoerFromStueckliste(&data, log), manager.GetError());
  });
}
