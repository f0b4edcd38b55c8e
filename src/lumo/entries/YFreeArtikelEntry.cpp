/*
 * Creates, archives and fills from master data a position whose price basis starts as manual
 * entry. Filling runs as one chain of reading steps that ends at the first failure, with the log
 * passed through.
 */
#include "lumo/entries/YFreeArtikelEntry.h"

#include "lumo/entries/YStammdatenLeser.h"
#include "lumo/managers/YArtikelEntryTextManager.h"

Y_FreeArtikelEntry::Y_FreeArtikelEntry(const Y_ID& kid, Y_PosTab* posTab) : Y_FreeKind(kid, posTab) {
  InitPreisBasis(Y_AtArtikelPreisBasis::Handeingabe());
}

Y_FreeArtikelEntry::Y_FreeArtikelEntry(const Y_ID& kid, const Y_LStringW& isoWaehrungsCode)
    : Y_FreeKind(kid, isoWaehrungsCode) {
  SetEmpty();
  // Set after SetEmpty, so that the basis holds whatever that resets.
  InitPreisBasis(Y_AtArtikelPreisBasis::Handeingabe());
}

void Y_FreeArtikelEntry::ArchiveFields(Y_Fields& f, Y_Archive& archive) {
  const int version = f.Version(StaticClassName(), 7, f.Free, 2);
  f({}, m_artikelId);
  f({}, m_elementKennung, 7);
  MontageArtField(f, version, 5);
  f({}, m_vorlage, 6);
  // Archives of version 3 have old text data behind these fields; it must be skipped for reading
  // to go on at the right place.
  if (version == 3) SkipOldTextDaten(archive);
}

bool Y_FreeArtikelEntry::SetPosTabEntryData(Y_ExchangeItemClass& data, Y_ErrorLog& log) {
  return Y_StammdatenLeser::Run(*this, &data, log, [&](Y_StammdatenLeser& leser) {
    if (!leser.Presence() || !leser.Require(L"vorlage", m_vorlage) || !SetBasePosTabEntryData(data, {}, log) ||
        !leser.WarnIfInTrashCan() || !leser.Require(L"kid_vkartikel", m_artikelId) ||
        !leser.Require(L"montageart", m_montageArt))
      return false;
    leser.Read(L"elementkennung", m_elementKennung);
    if (!leser.Picture()) return false;
    if (!leser.Menge([&](Y_ArtikelMenge& menge, Y_Error& error) { return menge.InitByArtikelData(&data, error); }))
      return false;
    if (!leser.Gewicht()) return false;
    if (!leser.Zeiten()) return false;
    // Price and text follow quantity, weight and times; accessories are created last, once the
    // position itself is filled.
    if (!InitPreisUndText(leser, GetBelegEinstellung(), Y_ArtikelEntryTextManager(this))) return false;
    return CreateZubehoer(leser);
  });
}
