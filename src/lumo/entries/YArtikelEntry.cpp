/*
 * Fills a sales article position from master data, from imported and Lv entries and from sums, and
 * stores its own fields. The three master data paths are chains of steps run by
 * Y_StammdatenLeser::Run, in which the first step that fails ends the chain with false. Their
 * order counts, because later steps use what earlier ones have set, such as the article id. The
 * copies from sums first check the kind of the source, then take over base data and article data.
 */
#include "lumo/entries/YArtikelEntry.h"

#include "lumo/entries/YEntrySteps.h"
#include "lumo/entries/YStammdatenLeser.h"
#include "lumo/entries/YSumPosTabEntry.h"
#include "lumo/entries/YSumZubehoerEntry.h"
#include "lumo/managers/YArtikelEntryTextManager.h"
#include "lumo/pricebases/YFremdAuswertung.h"
#include "lumo/settlement/YArtikelEntryPreisManager.h"
#include "lumo/status/YPositionsStatus.h"
#include "lumo/subentries/YSumFolgeZubehoerEntry.h"
#include "lumo/subentries/YZubehoerEntry.h"

Y_ArtikelEntry::Y_ArtikelEntry(const Y_ID& kid, Y_PosTab* posTab) : Y_ArtikelPosition(kid, posTab) {
  m_artikelMenge.SetMindestMengenSupport(true);
  InitPreisBasis(Y_AtArtikelPreisBasis::VKPreis());
}

Y_ArtikelEntry::Y_ArtikelEntry(const Y_ID& kid, const Y_LStringW& isoWaehrungsCode)
    : Y_ArtikelPosition(kid, isoWaehrungsCode) {
  SetEmpty();
  InitPreisBasis(Y_AtArtikelPreisBasis::VKPreis());
}

bool Y_ArtikelEntry::CopyFromImportedPosTabEntry(const IPosTabEntry* other) {
  if (!CopyImportedArtikel(other)) return false;
  return m_artikelMenge.SetMindestMengenSupport(true);  // an imported line has none
}

std::unique_ptr<Y_PosTabEntryTextManager> Y_ArtikelEntry::CreateTextManager() const {
  return std::make_unique<Y_ArtikelEntryTextManager>(this);
}

void Y_ArtikelEntry::ArchiveFields(Y_Fields& f, Y_Archive&) {
  // The number behind a field is the record version that brought it in. A record of version 8 thus
  // holds m_basisArtikelNr (8) and m_stangenLaenge (7), but neither m_elementKennung (10) nor the
  // installation kind (9). A new field needs a higher version and its own number, or older records
  // are read out of step.
  const int version = f.Version(StaticClassName(), 10, f.Free, 5);
  f({}, m_artikelId);
  f({}, m_basisArtikelNr, 8);
  f({}, m_elementKennung, 10);
  f({}, m_stangenLaenge, 7);
  MontageArtField(f, version, 9);
  // Records of version 5 have a flag at this place. It is read and dropped so that the texts
  // behind it are read from the right position.
  if (bool unbenutzt = false; version == 5) f({}, unbenutzt);
  m_textDaten.Field(f, {});
}

// ---- Master data

bool Y_ArtikelEntry::SetPosTabEntryData(Y_ExchangeItemClass& data, Y_ErrorLog& log) {
  return Y_StammdatenLeser::Run(*this, &data, log, [&](Y_StammdatenLeser& leser) {
    if (!leser.Presence()) return false;
    if (!SetBasePosTabEntryData(data, {}, log)) return false;
    if (!leser.WarnIfInTrashCan()) return false;
    if (!ReadArtikel(leser)) return false;
    if (!leser.Picture()) return false;
    if (!ReadStueck(leser)) return false;
    if (!leser.Menge([&](Y_ArtikelMenge& menge, Y_Error& error) { return menge.InitByArtikelData(&data, error); }))
      return false;
    if (!leser.Gewicht()) return false;
    if (!leser.Zeiten()) return false;
    // Needs the id that ReadArtikel has set above.
    if (!leser.Rabatt(m_artikelId)) return false;
    if (!InitPreisUndTexte(leser)) return false;
    // Comes last, so that the accessories are created below an entry that already has its amount,
    // price and texts.
    return CreateZubehoer(leser);
  });
}

bool Y_ArtikelEntry::ReadStueck(const Y_StammdatenLeser& leser) {
  int stueck = 0;
  // If the record yields no value, the status stays as it is and the step succeeds; it fails only
  // when ChangeStateTo refuses the new status.
  return !leser.Read(L"stueck", stueck) || ChangeStateTo(leser.CreateStatus(stueck));
}

bool Y_ArtikelEntry::UpdateAuswertungsDaten(Y_ExchangeItemClass* data, Y_ErrorLog& log) {
  return Y_StammdatenLeser::Run(*this, data, log, [&](Y_StammdatenLeser& leser) {
    return leser.Presence() && leser.WarnIfInTrashCan() && leser.UpdateZeiten() &&
           leser.RenewArtikelPreis(m_montageArt, true) && RenewTexte(leser, true);
  });
}

bool Y_ArtikelEntry::UpdateZuordnungsDaten(Y_ExchangeItemClass* data, const Y_MultiState& zuordnungen,
                                           const Y_MultiState&, Y_ErrorLog& log) {
  constexpr Y_LumoAnsicht mandant = Y_LumoAnsicht::Mandant();
  return Y_StammdatenLeser::Run(*this, data, log, [&](Y_StammdatenLeser& leser) {
    // Without a new price basis among the assignments, the existing price is just updated.
    // Otherwise the basis is built anew, and a price that came from another program may have to be
    // put back afterwards.
    const auto renewPreis = [&] {
      if (!leser.TakesPreisBasis(zuordnungen)) return leser.UpdatePreisZuordnung(zuordnungen);
      Y_ArtikelEntryPreisManager manager(this);
      // Has to be read before CreatePreisBasis, which works on m_artikelPreis; afterwards the
      // price that was sent could no longer be told.
      const double gesendeter = m_artikelPreis.GetKorrArtikelPreis(mandant);
      if (!leser.PreisBasisArt() ||
          !leser.Check(manager.CreatePreisBasis(m_artikelPreis, m_preisBasis, m_artikelZeit), manager.GetError()))
        return false;
      // It is sold at the price of the other program, with what that has taken off or added.
      const Y_FremdAuswertung* const fremd = m_artikelPreis.GetAuswerteBasis()->GetFremdAuswertung();
      bool changed = false;
      // The earlier price returns only if the foreign sales price equals that of the new basis.
      // With 100 in both and 90 read above, the article goes back to 90; with a new basis price of
      // 105 the newly built price stays. Without a foreign evaluation there is nothing to put
      // back.
      return !fremd || fremd->GetVkPreis() != m_artikelPreis.GetVkBasisPreis(mandant).GetValue() ||
             m_artikelPreis.ChangeArtikelPreisTo(mandant, gesendeter, changed);
    };
    if (!leser.Presence()) return false;
    if (!leser.WarnIfInTrashCan()) return false;
    if (!SetBasePosTabEntryData(*data, zuordnungen, log)) return false;
    // The installation kind is left out when the assignments say that the entry keeps its own; id
    // and numbers are still required.
    if (!ReadArtikel(leser, !leser.KeepsMontageArt(zuordnungen))) return false;
    if (leser.TakesPicture(zuordnungen) && !leser.Picture()) return false;
    if (!leser.UpdateMengeGewichtZeiten(zuordnungen)) return false;
    if (!leser.Rabatt(m_artikelId, zuordnungen)) return false;
    if (!renewPreis()) return false;
    if (!StoreVkArtikelData(data)) return false;
    // Determined after the stored texts have been replaced. The long text itself is not renewed on
    // this path.
    SetGetippteSprachen(Y_EntrySteps::GetSprachenVonHand(*this));
    return true;
  });
}

// ---- Entries of other kinds

bool Y_ArtikelEntry::CopyFromLvTabEntry(const ILvTabEntry* entry) {
  // The closing true is the opposite of what the base class passes to take the amount in any unit.
  return Y_EntrySteps::TakeLvBezug(*this, entry) && Y_EntrySteps::TakeLvMenge(*this, *entry, true);
}

bool Y_ArtikelEntry::CopyFromSumPosTabEntry(const IPosTabEntry* other) {
  // The cast turns away null and other kinds. CopyKindFrom below relies on that, as it casts its
  // argument without a check.
  const auto* summe = dynamic_cast<const Y_SumPosTabEntry*>(other);
  if (!summe || !CopyBaseDataFrom(summe, true)) return false;
  Y_ArtikelKind::CopyKindFrom(*summe);
  return m_artikelMenge.SetFormelSupport(false);  // it counted the positions of the sum
}

bool Y_ArtikelEntry::CopyFromSumZubehoerEntry(const IPosTabEntry* other) {
  const auto* summe = dynamic_cast<const Y_SumZubehoerEntry*>(other);
  if (!summe || !CopyBaseDataFrom(summe, false)) return false;
  Y_ArtikelKind::CopyKindFrom(*summe);
  for (const IZubehoerEntry* entry : *summe->GetZubehoerListe()) {
    const auto* const teil = dynamic_cast<const Y_SumFolgeZubehoerEntry*>(entry);
    // A summed part has to create a real accessory from itself, while other entries are simply
    // copied. Both results get this entry as their parent and pass into the ownership of
    // m_zubehoere. If one cannot be made, the answer is false and the entry is only partly filled.
    std::unique_ptr<IZubehoerEntry> zubehoer = teil ? teil->CreateZubehoer(this) : entry->CreateCopy(this);
    if (!zubehoer) return false;
    m_zubehoere.AddTail(std::move(zubehoer));
  }
  return true;
}
