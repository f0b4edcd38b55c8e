/*
 * Fills, updates, copies and stores what accessories and the lines of their parts lists share, and
 * moves them into and out of a sum. The work on master data runs as a chain of steps inside
 * Y_StammdatenLeser::Run, where the first step that returns false ends the chain. Being summed
 * rests on m_summiert, m_summe and m_kehrtZurueck, which SetSummiert sets together; ChangePosArtTo
 * can raise m_kehrtZurueck again when an option becomes sold. The template bodies live here, so
 * the bases they are built for are named at the end.
 */
#include "lumo/subentries/YZubehoerKind.h"

#include "lumo/entries/YEntrySteps.h"
#include "lumo/entries/YStammdatenLeser.h"
#include "lumo/entries/YTechnikTeil.h"
#include "lumo/managers/YSubPositionEntryManager.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/transfer/YTransferDatenBasis.h"
#include "platform/calc/YAtArtikelArt.h"

namespace {
// What the web shop has priced in a way of its own: by its technique, or by a design that it has chosen from a table.
bool IsVomShopBewertet(const IPosTabEntry& entry, const Y_StammdatenLeser& leser) {
  // Without an evaluation basis nothing counts as priced by the shop. An entry with a technique is
  // judged by that alone: if it is evaluated by material and times the answer is false, whatever
  // article kind the master data name.
  const IAuswerteBasis* const basis = entry.GetArtikelPreis().GetAuswerteBasis();
  if (!basis) return false;
  if (const Y_TechnikTeil* const technik = Y_TechnikTeil::Von(&entry)) {
    const Y_TechnikAuswertArt& art = technik->GetAuswertBasis();
    return basis->IsXTechnikAuswertung() && !art.IsMatUndZeitenAuswertung() && !art.IsPreisAusEinzelPreisAuswertung();
  }
  // The kind of article must come from the record at hand: if that has no artikelart, the answer
  // is false and the caller does not keep the price.
  Y_AtArtikelArt art;
  return basis->IsPreisAusPreisTabellenAuswertung() && leser.Read(L"artikelart", art) && art.IstPreistabelle();
}
}  // namespace

// ---- Being summed

template <class Base>
bool Y_ZubehoerKind<Base>::CanBeUsedForSummierteDarstellung() const {
  // An entry that is already summed is refused as well, so this has to be asked before
  // SetSummiert, not after.
  return !this->IsBedarf() && !this->IsNachtrag() && !this->IsAlternativ() && !m_summiert &&
         !this->DependsOnVermassung();
}

// A reset passes the old id, so (true, A) becomes (false, A), and a second reset returns early
// without touching the price. A move from sum A to sum B is no early return: it clears
// m_kehrtZurueck and marks the price again.
template <class Base>
bool Y_ZubehoerKind<Base>::SetSummiert(bool summiert, const X_Id& summe) {
  if (summiert == m_summiert && summe == m_summe) return true;
  // ChangePosArtTo reads m_summiert and m_kehrtZurueck, so both need their new values before
  // DetachArtFromSumme can call it.
  const bool warSummiert = std::exchange(m_summiert, summiert);
  m_summe = summe;
  m_kehrtZurueck = false;
  if (!summiert) {
    if (warSummiert) DetachArtFromSumme();
    Y_EntrySteps::TakeMwstOfOwnerIfVerrechnet(*this);
  } else if (this->IsZubehoer()) {
    this->m_intern = false;  // its sum is a position, which the customer sees; that of a line can be internal
  }
  this->SetDirty(IPosTabEntry::CausePreis);  // its share goes out of the price of its owner, or comes back
  return true;
}

// It had the kind of its sum. What that only offered stays an option, and is never settled into a price; else it is
// sold with its owner, or offered with him.
template <class Base>
void Y_ZubehoerKind<Base>::DetachArtFromSumme() {
  const IPosTabEntry* const owner = this->GetOwner();
  // ChangePosArtTo takes ownership of what it gets, hence the copy of a kind that is still in use.
  // Without an owner, what was sold keeps its kind.
  if (this->IsAlternativ() || this->IsBedarf()) this->ChangePosArtTo(this->m_posArt->CreateCopy());
  else if (owner) this->PutPosArt(owner->GetPosArt()->CreateCopy());
}

// The mark is worked out only after the base has accepted the kind; a refusal leaves it as it was.
// From option to sold it becomes true, a further change between kinds that are no option keeps it,
// and a change back to an option clears it. While the entry is summed, the result is false.
template <class Base>
bool Y_ZubehoerKind<Base>::ChangePosArtTo(std::unique_ptr<Y_PosTabEntryArt> art) {
  const bool warOption = this->m_posArt->IsOption();
  if (!Y_ArtikelKind<Base>::ChangePosArtTo(std::move(art))) return false;
  m_kehrtZurueck = (warOption || m_kehrtZurueck) && !m_summiert && !this->m_posArt->IsOption();
  return true;
}

template <class Base>
void Y_ZubehoerKind<Base>::MapIds(const IPosTabEntry::IdMapping& map) {
  Base::MapIds(map);
  // The id outlives a reset, so it is mapped even if the entry is no longer summed.
  if (!m_summe.IsNull()) m_summe = map(m_summe.ToKid());
}

// ---- Master data

template <class Base>
bool Y_ZubehoerKind<Base>::ReadDarstellung(const Y_StammdatenLeser& leser) {
  // Only the step for the internal flag decides the result; that of the display is not asked.
  leser.PreisDarstellung();
  return leser.Intern(L"zubehoerintern", [&](bool intern) { return this->ChangeInternTo(intern); });
}

template <class Base>
bool Y_ZubehoerKind<Base>::ReadBearbeitungen(const Y_StammdatenLeser& leser) {
  const Y_ExchangeItem* liste = leser.Data().GetItem(L"banweisungliste");
  if (!liste) return leser.Fail(L"YAPPFW_ERR_MISSING_XITEM", {L"banweisungliste"});
  // What is no list changes nothing. An instruction that cannot be read is reported, and the record is refused for it.
  m_bearbeitungsListe.FromExchangeItem(liste);
  return true;
}

template <class Base>
bool Y_ZubehoerKind<Base>::InitMenge(const Y_StammdatenLeser& leser) {
  return leser.Menge([&](Y_ArtikelMenge& menge, Y_Error& error) {
    return menge.InitByZubehoerData(&leser.Data(), this->GetMengenServer(), error);
  });
}

template <class Base>
bool Y_ZubehoerKind<Base>::CreateFolgeZubehoer(const Y_StammdatenLeser& leser) {
  // Both levels share this code, so the cast decides at run time: an entry that is no
  // IZubehoerEntry creates nothing and succeeds.
  auto* zubehoer = dynamic_cast<IZubehoerEntry*>(this);
  Y_SubPositionEntryManager manager(zubehoer);
  return !zubehoer ||
         leser.Check(manager.CreateFolgeZubehoerFromStueckliste(&leser.Data(), leser.Log()), manager.GetError());
}

// The parts list comes last, so no lines are created for an entry whose own steps have failed.
template <class Base>
bool Y_ZubehoerKind<Base>::SetPosTabEntryData(Y_ExchangeItemClass& data, Y_ErrorLog& log) {
  return Y_StammdatenLeser::Run(*this, &data, log, [&](Y_StammdatenLeser& leser) {
    if (!leser.Presence()) return false;
    if (!this->SetBasePosTabEntryData(data, log)) return false;
    if (!leser.WarnIfInTrashCan()) return false;
    if (!this->ReadArtikel(leser)) return false;
    if (!ReadDarstellung(leser)) return false;
    if (!ReadBearbeitungen(leser)) return false;
    if (!leser.Picture()) return false;
    if (!InitMenge(leser)) return false;
    if (!leser.Gewicht()) return false;
    if (!leser.Zeiten()) return false;
    if (!leser.Rabatt(this->m_artikelId)) return false;
    if (!this->InitPreisUndTexte(leser)) return false;
    return CreateFolgeZubehoer(leser);
  });
}

template <class Base>
bool Y_ZubehoerKind<Base>::UpdateAuswertungsDaten(Y_ExchangeItemClass* data, Y_ErrorLog& log) {
  return Y_StammdatenLeser::Run(*this, data, log, [&](Y_StammdatenLeser& leser) {
    // Display and internal flag are optional here: a key that the record lacks skips its change
    // and is no failure.
    Y_AtZubehoerPreisDarst darstellung = this->GetPreisDarst();
    bool intern = false;
    if (!leser.Presence()) return false;
    if (!leser.WarnIfInTrashCan()) return false;
    if (leser.Read(L"zubpreisdarst", darstellung) && !this->ChangePreisDarstellungTo(darstellung)) return false;
    if (leser.Read(L"zubehoerintern", intern) && !this->ChangeInternTo(intern)) return false;
    if (!leser.UpdateZeiten()) return false;
    if (!leser.RenewArtikelPreis(this->m_montageArt, true)) return false;
    return this->RenewTexte(leser, true);
  });
}

template <class Base>
bool Y_ZubehoerKind<Base>::UpdateZuordnungsDaten(Y_ExchangeItemClass* data, const Y_MultiState& zuordnungen,
                                                 const Y_MultiState& optionen, Y_ErrorLog& log) {
  // The assignments choose which groups are renewed; the options only matter for the machining
  // instructions. Base data and article are read whatever is chosen.
  return Y_StammdatenLeser::Run(*this, data, log, [&](Y_StammdatenLeser& leser) {
    if (!leser.Presence()) return false;
    if (!leser.WarnIfInTrashCan()) return false;
    if (!this->SetBasePosTabEntryData(*data, log)) return false;
    if (!this->ReadArtikel(leser, !leser.KeepsMontageArt(zuordnungen))) return false;
    // Who asks for a price is answered as he would be served.
    const bool wirdGefragt = zuordnungen.IsStateSet(Y_TransferDatenBasis::ModeAnfrage);
    if ((wirdGefragt || leser.TakesDarstellung(zuordnungen)) && !ReadDarstellung(leser)) return false;
    if (!leser.KeepsBearbeitungen(optionen) && !ReadBearbeitungen(leser)) return false;
    if (leser.TakesPicture(zuordnungen) && !leser.Picture()) return false;
    if (!leser.UpdateMengeGewichtZeiten(zuordnungen)) return false;
    if (!leser.Rabatt(this->m_artikelId, zuordnungen)) return false;
    // A price is kept only if three things meet: the entry is an accessory, the assignments keep
    // the evaluation, and the shop has priced it in its own way. Otherwise UpdatePreisZuordnung
    // decides by the assignments.
    const bool keepsPreis = this->IsZubehoer() && leser.KeepsAuswertung(zuordnungen) && IsVomShopBewertet(*this, leser);
    if (!keepsPreis && !leser.UpdatePreisZuordnung(zuordnungen)) return false;
    if (!this->StoreVkArtikelData(data)) return false;
    this->SetGetippteSprachen(Y_EntrySteps::GetSprachenVonHand(*this));
    return true;
  });
}

// ---- Copies and exchange

template <class Base>
bool Y_ZubehoerKind<Base>::CopyFromImportedPosTabEntry(const IPosTabEntry* other) {
  // Without data nothing is imported and the result is false.
  const Y_ExchangeItemClass* daten = this->CopyImportedArtikel(other);
  Y_Error error;
  const bool ok = daten && Y_TransferDatenBasis::ImportiereBAnweisungen(m_bearbeitungsListe,
                                                                        daten->GetItem(L"pos_banw_list"), true, error);
  YReportError(error);
  return ok;
}

template <class Base>
void Y_ZubehoerKind<Base>::CopyKindFrom(const IPosTabEntry& other) {
  Y_ArtikelKind<Base>::CopyKindFrom(other);
  // The cast is unchecked: the caller must pass an entry of the same kind and level.
  const auto& source = static_cast<const Y_ZubehoerKind&>(other);
  m_summiert = source.m_summiert;
  m_summe = source.m_summe;
  m_kehrtZurueck = source.m_kehrtZurueck;
  m_summenText = source.m_summenText;
  m_bearbeitungsListe = source.m_bearbeitungsListe;
}

template <class Base>
void Y_ZubehoerKind<Base>::ZubehoerItemFields(Y_Fields& f, const Y_LStringW& summeKey) {
  f(L"summiert", m_summiert);
  YNullableField(f, summeKey, m_summe);
  // With x as summeKey, the id goes under x and its text under x_as_string. The text is not read
  // back when loading.
  if (Y_LStringW text = m_summe.ToString(); !f.IsLoading()) f(summeKey + L"_as_string", text);  // for other readers
  this->ArtikelItemFields(f);
  f(L"banweisungliste", m_bearbeitungsListe);
}

// These match the extern declarations in the header. Another base needs a line in both places, or
// its members are not found when linking.
template class Y_ZubehoerKind<Y_SubPositionEntry>;
template class Y_ZubehoerKind<Y_FolgeZubehoerEntry>;
