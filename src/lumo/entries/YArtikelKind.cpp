/*
 * Implements what entries standing for a sales article share on the three levels: changing the
 * price basis, applying schemas, storing the article data, and reading or renewing them from
 * master data. Changes of the price basis go through a Y_ArtikelEntryPreisManager made for the
 * single call. Texts from the master data are first put into m_textDaten, and the long text is
 * made after that. The free functions at the end reach the article data of an entry of unknown
 * kind and copy master data between sums and the entries they sum.
 */
#include "lumo/entries/YArtikelKind.h"

#include "lumo/entries/YStammdatenLeser.h"
#include "lumo/managers/YPosTabEntryTextManager.h"
#include "lumo/settlement/YArtikelEntryPreisManager.h"
#include "platform/appfw/YMaterial.h"

template <class Base>
bool Y_ArtikelKind<Base>::IsMontageArtikel() const {
  return Y_Material::IsMontageMaterial(m_montageArt);
}

// ---- The price

template <class Base>
bool Y_ArtikelKind<Base>::SetPreisBasis(const Y_LStringW& key) {
  // The present key succeeds at once, even without stored texts; only a real change needs them.
  return key == this->m_preisBasis.Get() ||
         (GetAdditionalArtikelData() && SetPreisBasisInternTo(Y_AtArtikelPreisBasis(key)));
}

template <class Base>
bool Y_ArtikelKind<Base>::ChangeAuswertungToKalkulation() {
  return SetPreisBasisInternTo(Y_AtArtikelPreisBasis::Kalkulation());
}

template <class Base>
bool Y_ArtikelKind<Base>::SetPreisBasisInternTo(const Y_AtArtikelPreisBasis& art) {
  Y_ArtikelEntryPreisManager manager(this);
  // The switch itself is done by Y_EntryKind, which is handed the price manager for sales
  // articles.
  return Y_EntryKind<Base>::SetPreisBasisInternTo(manager, art);
}

template <class Base>
bool Y_ArtikelKind<Base>::ApplyKalkSchema(const Y_KalkSchema& schema, const Y_ObjektKalkulationSettings& objekt) {
  // An entry that does not depend on the schema is left untouched and counts as success.
  if (!this->DependsOnKalkSchema()) return true;
  Y_ArtikelEntryPreisManager manager(this);
  return manager.ApplyKalkSchema(this->m_artikelPreis, this->m_artikelZeit, schema, objekt) ||
         YReportError(manager.GetError());
}

template <class Base>
bool Y_ArtikelKind<Base>::ApplyKalkSchema(const Y_KalkSchema& schema) {
  return !this->DependsOnKalkSchema() || this->m_artikelPreis.ApplyKalkSchema(this->m_artikelZeit, schema);
}

template <class Base>
bool Y_ArtikelKind<Base>::ApplyRabattSchema(const Y_Rabattschema& schema, bool force) {
  return this->m_artikelPreis.ApplyRabattSchema(schema, m_artikelId, force);
}

// ---- Copies and storage

template <class Base>
void Y_ArtikelKind<Base>::CopyKindFrom(const IPosTabEntry& other) {
  Y_EntryKind<Base>::CopyKindFrom(other);
  // Takes over the whole Y_ArtikelDaten, id included. The cast is unchecked, so other must be a
  // Y_ArtikelKind of the same Base; callers that accept other kinds have to test first.
  GetArtikelDaten() = static_cast<const Y_ArtikelKind&>(other).GetArtikelDaten();
}

template <class Base>
const Y_ExchangeItemClass* Y_ArtikelKind<Base>::CopyImportedArtikel(const IPosTabEntry* other) {
  const Y_ExchangeItemClass* daten = this->CopyImportedBaseData(other, {L"montageart"});
  // After a failed copy daten is null, m_montageArt keeps its value and the caller gets the null
  // as the sign of failure.
  if (daten) YReadValue(*daten, L"montageart", m_montageArt);
  return daten;
}

template <class Base>
void Y_ArtikelKind<Base>::MontageArtField(Y_Fields& f, int version, int since) {
  f({}, m_montageArt, since);
  // A record older than the field gets the default instead of whatever the entry held before. With
  // since 9, version 8 sets InFertigung and version 9 keeps what was read; version 0 changes
  // nothing.
  if (version > 0 && version < since) m_montageArt = Y_AtMontageArt::InFertigung();
}

template <class Base>
void Y_ArtikelKind<Base>::ArtikelItemFields(Y_Fields& f) {
  // Filled beforehand because the same calls serve storing and loading. On loading the blob is
  // overwritten and then handed back, which also discards the texts decoded so far.
  X_Blob texte = GetAdditionalArtikelData();
  f(L"vkartikelid", m_artikelId);
  YNullableField(f, L"vkartikeldata", texte);
  if (f.IsLoading()) SetAdditionalArtikelData(texte.ToKArchiveSC());
  YNullableField(f, L"stangenlaenge", m_stangenLaenge);
  f(L"basisartikelnr", m_basisArtikelNr);
  // Storing and loading share this condition, so the other kinds neither write the key nor expect
  // it.
  if (this->IsArtikelEntry() || this->IsSumPosTabEntry()) f(L"elementkennung", m_elementKennung);
  f(L"montageart", m_montageArt);
}

// ---- Master data

template <class Base>
bool Y_ArtikelKind<Base>::ReadArtikel(const Y_StammdatenLeser& leser, bool withMontageArt) {
  // These values are mandatory, and the first one missing ends the step before the rest are read.
  // The results of the two Read calls below are ignored, so an article without length or
  // m_elementKennung is accepted.
  if (!leser.Require(L"kid_vkartikel", m_artikelId) || !leser.Require(L"basis_artikelnummer", m_basisArtikelNr) ||
      (withMontageArt && !leser.Require(L"montageart", m_montageArt)))
    return false;
  leser.Read(L"stangenlaenge", m_stangenLaenge);
  if (this->IsPosition()) leser.Read(L"elementkennung", m_elementKennung);
  return true;
}

template <class Base>
bool Y_ArtikelKind<Base>::StoreVkArtikelData(Y_ExchangeItem* data) {
  const auto manager = this->CreateTextManager();
  // Leaves before anything is changed: without a text manager or a class item the old texts remain
  // stored.
  if (!manager || !YItemClass(data)) return false;
  auto texte = std::make_unique<Y_ExchangeItemClass>(L"vkartikeldata");
  // The step still succeeds after a warning, and texte replaces the old texts with whatever the
  // manager has put into it.
  if (!manager->StoreVkArtikelData(texte.get(), data)) YGetActiveErrorHandler().HandleWarnings(manager->GetError());
  this->m_textDaten.Set(std::move(texte));
  return true;
}

template <class Base>
bool Y_ArtikelKind<Base>::InitTexte(const Y_StammdatenLeser& leser) {
  // InitLangText must come last, as the long text is made from the texts that StoreVkArtikelData
  // has just replaced.
  return leser.TextBasisArt() && StoreVkArtikelData(&leser.Data()) && this->InitLangText(leser.Log());
}

template <class Base>
bool Y_ArtikelKind<Base>::InitPreisUndTexte(const Y_StammdatenLeser& leser) {
  // The kind of price basis is settled before the price is determined from it; if either step
  // fails, the texts are not touched.
  return leser.PreisBasisArt() && leser.ArtikelPreis(this->GetBelegEinstellung()) && InitTexte(leser);
}

template <class Base>
bool Y_ArtikelKind<Base>::RenewTexte(const Y_StammdatenLeser& leser, bool readTextBasis) {
  Y_AtTextBasis basis;
  Y_Error error;
  // True only if the basis may be read, the record has one and it differs from the present one.
  // Otherwise RenewLangText gets a null pointer and the present basis stays.
  const bool andere = readTextBasis && leser.ReadArt(L"textbasis", basis) && basis != this->m_textBasis;
  return leser.Check(this->RenewLangText(andere ? &basis : nullptr, error), error);
}

template <class Base>
bool Y_ArtikelKind<Base>::RenewSumme(Y_ExchangeItemClass* data, Y_ErrorLog& log, bool withLangText) {
  return Y_StammdatenLeser::Run(*this, data, log, [&](Y_StammdatenLeser& leser) {
    if (!leser.Presence()) return false;
    if (!leser.WarnIfInTrashCan()) return false;
    if (!leser.UpdateZeiten()) return false;
    if (!leser.RenewArtikelPreis(m_montageArt, false)) return false;
    // Without the long text the chain ends here as a success, with times and price renewed.
    return !withLangText || RenewTexte(leser, false);
  });
}

// The member bodies exist only in this source file, so a further Base needs a line here and its
// extern declaration in the header, or the linker will not find them.
template class Y_ArtikelKind<Y_PositionEntry>;
template class Y_ArtikelKind<Y_SubPositionEntry>;
template class Y_ArtikelKind<Y_FolgeZubehoerEntry>;

const Y_ArtikelDaten* YArtikelDatenVon(const IPosTabEntry& entry) {
  // The three instantiations have no common Y_ArtikelKind base, so each needs its own cast. An
  // instantiation not listed here would answer null as if it had no article.
  if (const auto* kind = dynamic_cast<const Y_ArtikelKind<Y_PositionEntry>*>(&entry)) return &kind->GetArtikelDaten();
  if (const auto* kind = dynamic_cast<const Y_ArtikelKind<Y_SubPositionEntry>*>(&entry))
    return &kind->GetArtikelDaten();
  const auto* kind = dynamic_cast<const Y_ArtikelKind<Y_FolgeZubehoerEntry>*>(&entry);
  return kind ? &kind->GetArtikelDaten() : nullptr;
}

bool YCopySummenBuchung(Y_PosTabEntryDaten& target, const Y_PosTabEntryDaten& source) {
  using W = Y_PosTabEntryWerte;
  bool andere = false;
  const auto copy = [&](auto... member) {
    ((andere |= target.*member != source.*member, target.*member = source.*member), ...);
  };
  copy(&W::m_mwstKey, &W::m_mwst2Key, &W::m_warenGruppe, &W::m_skontoFaehig, &W::m_kundenRabattFaehig,
       &W::m_dienstleistung, &W::m_provision, &W::m_erloeskonto, &W::m_fibuKostenStelle);
  return andere;
}

void YCopySummenStammdaten(Y_PosTabEntryDaten& target, Y_ArtikelDaten& targetArtikel, const Y_PosTabEntryDaten& source,
                           const Y_ArtikelDaten& sourceArtikel) {
  using W = Y_PosTabEntryWerte;
  const auto copy = [&](auto... member) { ((target.*member = source.*member), ...); };
  copy(&W::m_kurzBez, &W::m_reserveText, &W::m_artikelNr, &W::m_artikelNrIntern, &W::m_sortKz, &W::m_lieferInfo);
  copy(&W::m_artikelPreis, &W::m_preisBasis, &W::m_mietSatz, &W::m_artikelZeit, &W::m_artikelGewicht);
  copy(&W::m_picture, &W::m_skizzeDrucken, &W::m_dbSchema);
  // Whether something differed is of no interest here, since the copy is unconditional.
  YCopySummenBuchung(target, source);
  // The members are named one by one because m_artikelId and m_elementKennung of the target must
  // stay as they are.
  targetArtikel.m_basisArtikelNr = sourceArtikel.m_basisArtikelNr;
  targetArtikel.m_stangenLaenge = sourceArtikel.m_stangenLaenge;
  targetArtikel.m_montageArt = sourceArtikel.m_montageArt;
}
