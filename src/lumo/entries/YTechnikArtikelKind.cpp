/*
 * Gives a sales article the data, price and storage of a technique module, as one template for
 * positions, accessories and lines of a parts list. Base handles the plain article, and the values
 * of the module are kept through Y_TechnikTeil. The kind of evaluation in m_auswertArt decides
 * whether Base or the technique's own way does the pricing. Data comes in by a first filling, a
 * renewal, an import, an archive or an exchange item; status and technique errors are read for
 * positions only.
 */
#include "lumo/entries/YTechnikArtikelKind.h"

#include "lumo/managers/YArtikelEntryManager.h"
#include "lumo/settlement/YArtikelEntryPreisManager.h"
#include "lumo/settlement/YPosTabEntryVglKalkPreis.h"
#include "platform/appfw/YSubItem.h"

// Base is declared first and therefore already built when Y_TechnikTeil receives this object as an
// entry.
template <class Base>
Y_TechnikArtikelKind<Base>::Y_TechnikArtikelKind(Owner* owner)
    : Base(owner), Y_TechnikTeil(static_cast<IPosTabEntry&>(*this)) {}

template <class Base>
Y_TechnikArtikelKind<Base>::Y_TechnikArtikelKind(const Y_ID& kid, Owner* owner)
    : Base(kid, owner), Y_TechnikTeil(static_cast<IPosTabEntry&>(*this)) {
  this->m_preisBasis = Y_AtArtikelPreisBasis::Handeingabe();  // until its module has named one
  m_technikdaten = LeereDaten();
}

// ---- The price

template <class Base>
Y_ObjKalkKey Y_TechnikArtikelKind<Base>::GetObjKalkKey(int version) const {
  // The key pairs the article number with the key of the first material, so the order of the list
  // matters while later materials do not. Without material the plain article key has to do.
  if (m_materialListe.IsEmpty()) return Base::GetObjKalkKey(version);
  return {this->GetArtikelNr(), m_materialListe.pFirst()->GetObjKalkKey(version).GetKey()};
}

template <class Base>
bool Y_TechnikArtikelKind<Base>::ChangeAuswertungToKalkulation() {
  // An evaluation by material and times is priced as Base does it; the other kinds go through the
  // price manager. CreateVglKalkPreisBearbeiter branches on the same condition, and the two must
  // stay in agreement.
  if (m_auswertArt.IsMatUndZeitenAuswertung()) return Base::ChangeAuswertungToKalkulation();
  Y_ArtikelEntryPreisManager manager(this);
  return SwitchToKalkulation(manager);
}

template <class Base>
std::unique_ptr<Y_PosTabEntryVglKalkPreis> Y_TechnikArtikelKind<Base>::CreateVglKalkPreisBearbeiter(
    Y_LumoAnsicht ansicht, int level) {
  // The level is of use only to Base; the technique's own comparison goes without it.
  if (m_auswertArt.IsMatUndZeitenAuswertung()) return Base::CreateVglKalkPreisBearbeiter(ansicht, level);
  Y_ArtikelEntryPreisManager manager(this);
  return CreateVglKalkPreis(manager, ansicht);
}

// ---- The module's data

template <class Base>
bool Y_TechnikArtikelKind<Base>::ReadModul(const Leser& leser) {
  return ReadKeys(leser) && ReadTeil(leser, L"technikauswertart", L"Auswertart", &m_auswertArt);
}

template <class Base>
bool Y_TechnikArtikelKind<Base>::ReadTechnikError(const Leser& leser) {
  // The compile-time branch keeps the manager call out of the other two levels, where the step
  // simply succeeds.
  if constexpr (s_isPosition) {
    Y_ArtikelEntryManager manager(this);
    return leser.Check(manager.SetTechnikErrorFromExchangeItem(&leser.Data(), leser.Log()), manager.GetError());
  }
  return true;
}

template <class Base>
bool Y_TechnikArtikelKind<Base>::ReadServiceArtikelNr(const Leser& leser) {
  if (Y_LStringW nr; leser.Read(L"artikel_nr", nr) && !nr.IsEmpty()) this->m_artikelNr = nr;
  return true;
}

// The constraint also keeps the explicit instantiation for positions from compiling this body,
// which calls steps of the accessory levels such as CreateFolgeZubehoer. Positions have their own
// chain in SetPosTabEntryData.
template <class Base>
bool Y_TechnikArtikelKind<Base>::FillZubehoer(Y_ExchangeItemClass& data, Y_ErrorLog& log)
  requires(!std::same_as<Base, Y_ArtikelEntry>)
{
  return Leser::Run(*this, &data, log, [&](Leser& leser) {
    if (!leser.Presence()) return false;
    if (!this->SetBasePosTabEntryData(data, log)) return false;
    if (!leser.WarnIfInTrashCan()) return false;
    if (!this->ReadArtikel(leser)) return false;
    if (!ReadModul(leser)) return false;
    if (!ReadDaten(leser, L"technikdaten", m_technikdaten)) return false;
    if (!this->ReadDarstellung(leser)) return false;
    if (!this->ReadBearbeitungen(leser)) return false;
    if (!leser.Picture()) return false;
    if (!this->InitMenge(leser)) return false;
    if (!ReadGewicht(leser)) return false;
    if (!leser.Zeiten()) return false;
    if (!leser.Rabatt(this->m_artikelId)) return false;
    if (!ReadGeliefertesMaterial(leser)) return false;
    if (!this->InitPreisUndTexte(leser)) return false;
    return this->CreateFolgeZubehoer(leser);
  });
}

template <class Base>
bool Y_TechnikArtikelKind<Base>::Renew(const Leser& leser, AT_Preise preise, const X_Bool& texte) {
  // The new kind of evaluation is read into a local and handed to RenewPreise, so m_auswertArt
  // still holds the old one until then.
  Y_TechnikAuswertArt art;
  const Y_LStringW artName = s_isPosition ? Y_LStringW(L"Auswertart") : L"Technik-Auswertart";
  if (!ReadTechnikError(leser)) return false;
  if (!ReadTeil(leser, L"technikauswertart", artName, &art)) return false;
  if (s_isPosition && !ReadStatus(leser)) return false;
  if (!ReadDaten(leser, L"technikdaten", m_technikdaten)) return false;
  if (!ReadLieferInfo(leser)) return false;
  if (!ReadSkizze(leser)) return false;
  // Reads m_technikStatus, so it has to follow ReadStatus above. Measures and article number are
  // taken from the answer only for a service-based article.
  if (m_technikStatus.IsServiceBased() && !(ReadVermassung(leser) && ReadServiceArtikelNr(leser))) return false;
  if (!ReadGewicht(leser)) return false;
  if (!UnterPreisKonstanz(preise, [&] { return leser.UpdateZeiten(); })) return false;
  if (!ReadGeliefertesMaterial(leser)) return false;
  // The evaluation basis reads it beside the price.
  if (preise != AT_Preise::Unberuehrt) leser.Data().SetItem(L"montageart", this->m_montageArt.Get());
  Y_ArtikelEntryPreisManager manager(this);
  Y_Error error;
  // The text comes last and is left alone when the price could not be renewed.
  return RenewPreise(leser, manager, art, preise) && leser.Check(this->RenewLangText(leser, texte, error), error);
}

// The unnamed third flag has no effect. A failure inside Renew ends the run at that step, and the
// steps after it do not happen.
template <class Base>
bool Y_TechnikArtikelKind<Base>::UpdateKonstruktionsDaten(X_Bool preise, X_Bool texte, X_Bool,
                                                          Y_ExchangeItemClass* data, Y_ErrorLog& log) {
  return Leser::Run(*this, data, log, [&](Leser& leser) { return Renew(leser, AlsPreise(preise), texte); });
}

// Unlike UpdateKonstruktionsDaten, this leaves the caller no choice: prices are new and the text
// is renewed.
template <class Base>
bool Y_TechnikArtikelKind<Base>::UpdateAuswertungsDaten(Y_ExchangeItemClass* data, Y_ErrorLog& log) {
  return Leser::Run(*this, data, log, [&](Leser& leser) {
    // The article module may have gone on with what the technique module answers about the type. What was an attachment
    // of a window has no other record.
    const bool nenntTyp = leser.Data().GetItem(L"inputsvc_presence") != nullptr;
    // Without inputsvc_presence the article must be present, whatever its id. With it, the
    // technique must be present, and the article only if its id is valid; a former attachment with
    // no valid id thus needs the technique alone.
    const bool hatArtikel = !nenntTyp || this->m_artikelId.IsValid();
    return (!hatArtikel || leser.Presence(Leser::Artikel, Leser::Technik)) &&
           (!nenntTyp || leser.Presence(Leser::Technik)) && leser.WarnIfInTrashCan() &&
           Renew(leser, AT_Preise::Neu, true);
  });
}

template <class Base>
bool Y_TechnikArtikelKind<Base>::UpdateZuordnungsDaten(Y_ExchangeItemClass* data, const Y_MultiState& zuordnungen,
                                                       const Y_MultiState& optionen, Y_ErrorLog& log) {
  // The module's keys and kind of evaluation are read in a run of their own; Base is not called if
  // that fails.
  return Leser::Run(*this, data, log, [&](Leser& leser) { return ReadModul(leser); }) &&
         Base::UpdateZuordnungsDaten(data, zuordnungen, optionen, log);
}

// ---- Copies

template <class Base>
void Y_TechnikArtikelKind<Base>::CopyKindFrom(const IPosTabEntry& other) {
  Base::CopyKindFrom(other);
  // The cast is unchecked: other must be of this same template level, which the caller has to
  // ensure.
  GetTechnikWerte() = static_cast<const Y_TechnikArtikelKind&>(other).GetTechnikWerte();
}

template <class Base>
bool Y_TechnikArtikelKind<Base>::CopyFromImportedPosTabEntry(const IPosTabEntry* other) {
  // The keys name what is fetched from the imported entry; the service flag is asked for at a
  // position only.
  Y_String_Array keys{L"tecdaten", L"technikauswertart"};
  if (s_isPosition) keys.AddTail(L"servicebased");
  const Y_ExchangeItemClass* daten =
      Base::CopyFromImportedPosTabEntry(other) ? this->GetImportData(other, keys) : nullptr;
  if (!daten) return false;
  const Y_TeilLeser teile(*daten, nullptr);
  bool serviceBased = false;
  if (s_isPosition) YReadValue(*daten, L"servicebased", serviceBased);
  // The status is required only when the flag was read as true. At the other levels serviceBased
  // stays false, so it is never demanded there.
  return teile.Daten(L"tecdaten", m_technikdaten) && teile.Pflicht(L"technikauswertart", m_auswertArt) &&
         (!serviceBased || teile.Pflicht(L"technikposstatus", m_technikStatus));
}

// ---- Storage

template <class Base>
void Y_TechnikArtikelKind<Base>::ArchiveFields(Y_Fields& f, Y_Archive& archive) {
  Base::ArchiveFields(f, archive);
  // Positions and the other levels count their versions separately, up to 5 and up to 3. The
  // number behind a field is the version it came with and must match the default set for older
  // records: a position of version 3 has its kind of evaluation, but gets service-based false and
  // the old supplier. The order of the fields is the format of the record.
  const int version = f.Version(this->ClassName(), s_isPosition ? 5 : 3);
  if (version == 0) return;
  f({}, m_technicKey);
  f({}, m_formKey);
  f({}, m_auswertArt, 3);
  if (version < 3) m_auswertArt = Y_TechnikAuswertArt::MatUndZeitenAuswertung();
  f({}, m_tecDesc);
  f({}, m_technikdaten);
  f({}, m_materialListe, 2);
  // The other levels end at version 3, so without this return the checks for versions below 4 and
  // 5 would apply to them as well.
  if (!s_isPosition) return;
  f({}, m_technikStatus, 4);
  f({}, m_technikError, 4);
  if (version < 4) m_technikStatus.SetServiceBased(false);
  if (version < 5) SetAltenDatengeber(Y_ID(11001));  // the supplier that old records did not name yet
}

template <class Base>
bool Y_TechnikArtikelKind<Base>::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  if (!Base::ToExchangeItem(item, info)) return false;
  Y_ExchangeItemClass& ziel = *YItemClass(item);
  // FromExchangeItem looks for the version under this same name; a new required part needs a
  // higher s_itemVersion and a check there.
  ziel.AddVersionEntry(s_itemVersion, this->LowerClassName());
  ziel.AddItem(L"tecdesc", m_tecDesc);
  bool ok = YAddObject(ziel, L"technikdaten", m_technikdaten, info);
  // The results are gathered with &=, so the remaining parts are still written after one has
  // failed, and the caller gets false.
  ok &= YAddObject(ziel, L"technikmodulkey", m_technicKey, info);
  ok &= YAddObject(ziel, L"technikformkey", m_formKey, info);
  ok &= YAddObject(ziel, L"technikauswertart", m_auswertArt, info);
  if (s_isPosition) ok &= YAddObject(ziel, L"technikposstatus", m_technikStatus, info);
  ok &= YAddList(ziel, L"technische_materialliste", m_materialListe, info);
  if (s_isPosition) ok &= YAddObject(ziel, L"konstruktionsfehlerliste", m_technikError, info);
  return ok;
}

template <class Base>
bool Y_TechnikArtikelKind<Base>::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) {
  const Y_ExchangeItemClass* quelle = YItemClass(item);
  // An item that is no class gives -1 and is turned away before Base reads anything.
  const int version = quelle ? quelle->CheckVersionRange(this->LowerClassName(), 1, s_itemVersion) : -1;
  if (version < 0 || !Base::FromExchangeItem(item, info)) return false;
  return YReadItem(item, [&] {
    const Y_TeilLeser teile(*quelle, info);
    YReadValue(*quelle, L"tecdesc", m_tecDesc);
    // Version 1 gets both defaults. Version 2 must name its kind of evaluation and gets only
    // service-based false; that is also the highest version of the accessory levels, so they are
    // never asked for a status.
    if (version < 2) m_auswertArt = Y_TechnikAuswertArt::MatUndZeitenAuswertung();
    if (version < 3) m_technikStatus.SetServiceBased(false);
    if (!teile.Pflicht(L"technikdaten", m_technikdaten)) return false;
    if (!teile.Pflicht(L"technikmodulkey", m_technicKey)) return false;
    if (!teile.Pflicht(L"technikformkey", m_formKey)) return false;
    if (version >= 2 && !teile.Pflicht(L"technikauswertart", m_auswertArt)) return false;
    if (version >= 3 && !teile.Pflicht(L"technikposstatus", m_technikStatus)) return false;
    if (!teile.SonstLeer(L"technische_materialliste", m_materialListe)) return false;
    return !s_isPosition || teile.SonstLeer(L"konstruktionsfehlerliste", m_technikError);
  });
}

// The method bodies are visible only here, so each level needs its line here and the matching
// extern line in the header.
template class Y_TechnikArtikelKind<Y_ArtikelEntry>;
template class Y_TechnikArtikelKind<Y_ZubehoerEntry>;
template class Y_TechnikArtikelKind<Y_StueckListEntry>;
