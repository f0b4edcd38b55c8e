/*
 * Prices, calculates, describes and stores the two kinds of entry that rest on technical data, the
 * construction and its attachment, from one template whose base class tells them apart. That base
 * picks at compile time the price manager and the text manager; one is made on the stack for a
 * call and asked for its error when a step fails. Calculation adjusts the material first, then the
 * prices that are evaluated from it, and last, for a construction, the dirty state. The steps on
 * the module's data settle prices before texts, and the exchange functions write and read the same
 * values under fixed names.
 */
#include "lumo/entries/YKonstruktivKind.h"

#include "lumo/entries/YEntrySteps.h"
#include "lumo/entries/YStammdatenLeser.h"
#include "lumo/managers/YAnbauEntryTextManager.h"
#include "lumo/managers/YKonstruktionsEntryTextManager.h"
#include "lumo/postab/YAtPosTabEntryArt.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/pricebases/YMaterialUndZeitenAuswertung.h"
#include "lumo/settlement/YAnbauEntryPreisManager.h"
#include "lumo/settlement/YKonstruktionsEntryPreisManager.h"
#include "lumo/settlement/YPosTabEntryVglKalkPreis.h"
#include "platform/appfw/YFieldContainer.h"
#include "platform/appfw/YSubItem.h"
#include "platform/trade/YKalkulationSettings.h"

namespace {
// The one test for the kind of entry. Any base other than Y_PositionEntry counts as an attachment,
// here and in both aliases below.
template <class Base>
constexpr bool s_isKonstruktion = std::same_as<Base, Y_PositionEntry>;
template <class Base>
using PreisManager =
    std::conditional_t<s_isKonstruktion<Base>, Y_KonstruktionsEntryPreisManager, Y_AnbauEntryPreisManager>;
template <class Base>
using TextManager =
    std::conditional_t<s_isKonstruktion<Base>, Y_KonstruktionsEntryTextManager, Y_AnbauEntryTextManager>;
}  // namespace

// An entry that does not depend on the schema counts as done and keeps its prices. The manager
// must belong to the same entry, as it writes into that entry's article price and its error is the
// one reported.
bool YKalkuliere(IPosTabEntry& entry, Y_PosTabEntryPreisManager& manager, const Y_KalkSchema& schema,
                 const Y_ObjektKalkulationSettings& objekt) {
  return !entry.DependsOnKalkSchema() ||
         manager.ApplyKalkSchema(entry.GetDaten().m_artikelPreis, entry.GetArtikelZeit(), schema, objekt) ||
         YReportError(manager.GetError());
}

// Expects the list of the entry itself. The parts are adjusted before the evaluation is looked up,
// because UpdateMaterialPreise takes its prices from the adjusted list; a missing evaluation is an
// error, but one without materials and times, or an empty list, is success.
bool YOptimiereMaterial(IPosTabEntry& entry, Y_MaterialListe& material,
                        const Y_OptimierteKalkulationSettings& optimiert) {
  constexpr int version = 1;  // of the keys under which the cutting optimisation keeps its results
  for (Y_Material* teil : material) optimiert.AdjustMaterial(teil->GetOptKalkKey(version), *teil);
  IAuswerteBasis* auswertung = entry.GetArtikelPreis().GetAuswerteBasis();
  if (!auswertung) return YReportError(L"ERF_ERR_AUSWERTBASIS_MISSING");
  Y_MaterialUndZeitenAuswertung* preise = auswertung->GetMaterialUndZeitenAuswertung();
  if (!preise || material.IsEmpty()) return true;  // evaluated as a whole: nothing of it is cut
  // Asked once before and once after the prices are updated, so it has to stay a lambda. With an
  // original purchase price of 0 before and 50 after, the answers are false and true, and the part
  // is toggled if it can be.
  const auto istMontage = [&] { return preise->GetMontageUrEkPreis() != Y_Currency(); };
  const bool warMontage = istMontage();
  preise->UpdateMaterialPreise(material);
  // The user has chosen whether that is an installation; the new prices do not know it.
  if (istMontage() != warMontage && preise->CanToggleMontagePart()) preise->ToggleMontagePart();
  return true;
}

template <class Base>
Y_KonstruktivKind<Base>::Y_KonstruktivKind(Owner* owner)
    : Y_EntryKind<Base>(owner), Y_KonstruktivTeil(static_cast<IPosTabEntry&>(*this)) {
  // Members inherited through Base need this-> in a template; without it the compiler would not
  // look for them there.
  this->m_artikelZeit.SetUseRuestZeiten(true);
}

template <class Base>
Y_KonstruktivKind<Base>::Y_KonstruktivKind(const Y_ID& kid, Owner* owner)
    : Y_EntryKind<Base>(kid, owner), Y_KonstruktivTeil(static_cast<IPosTabEntry&>(*this)) {
  this->m_artikelZeit.SetUseRuestZeiten(true);
  // LeereDaten is called once for both: m_technikdaten is assigned first, and m_grunddaten from
  // it.
  m_grunddaten = m_technikdaten = LeereDaten();
}

template <class Base>
void Y_KonstruktivKind<Base>::CopyKindFrom(const IPosTabEntry& other) {
  // The cast below is unchecked, so other must be an entry of the same kind with the same Base.
  Y_EntryKind<Base>::CopyKindFrom(other);
  const auto& quelle = static_cast<const Y_KonstruktivKind&>(other);
  GetTechnikWerte() = quelle.GetTechnikWerte();
  GetKonstruktivWerte() = quelle.GetKonstruktivWerte();
}

template <class Base>
bool Y_KonstruktivKind<Base>::BaseDataToFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item,
                                                       Y_FieldContainerInfo* info) const {
  // Only the head of a compound key is compared; the rest goes to the technical key, which answers
  // for its own fields. Keys that match neither name fall through to Base.
  if (Y_LStringW kopf, rest; item.SplitKey(key, kopf, rest) && item.CompareKeys(kopf, L"TECHNICKEY"))
    return m_technicKey.FillFieldContainer(rest, item, info);
  if (!item.CompareKeys(key, L"POSITIONSTYP")) return Base::BaseDataToFieldContainer(key, item, info);
  item.GetValue().SetStringValue(
      (s_isKonstruktion<Base> ? Y_AtPosTabEntryArt::Konstruktion() : Y_AtPosTabEntryArt::Anbau()).Get());
  return true;
}

// ---- The price

template <class Base>
bool Y_KonstruktivKind<Base>::SetPreisBasis(const Y_LStringW& key) {
  PreisManager<Base> manager(this);
  return this->SetPreisBasisInternTo(manager, Y_AtArtikelPreisBasis(key));
}

template <class Base>
bool Y_KonstruktivKind<Base>::ChangeAuswertungToKalkulation() {
  PreisManager<Base> manager(this);
  // Without an evaluation by materials and times, changing the price basis alone is not enough,
  // and the entry has to be switched over. With one, the basis is simply set to calculation.
  if (!m_auswertArt.IsMatUndZeitenAuswertung()) return SwitchToKalkulation(manager);
  return this->SetPreisBasisInternTo(manager, Y_AtArtikelPreisBasis::Kalkulation());
}

template <class Base>
std::unique_ptr<Y_PosTabEntryVglKalkPreis> Y_KonstruktivKind<Base>::CreateVglKalkPreisBearbeiter(Y_LumoAnsicht ansicht,
                                                                                                 int) {
  PreisManager<Base> manager(this);
  return CreateVglKalkPreis(manager, ansicht);
}

template <class Base>
bool Y_KonstruktivKind<Base>::ApplyKalkSchema(const Y_KalkSchema& schema, const Y_ObjektKalkulationSettings& objekt,
                                              const Y_OptimierteKalkulationSettings& optimiert) {
  if (!this->DependsOnKalkSchema()) return true;
  // The order matters: the schema has to work on the material prices just updated. If either step
  // fails, the dirty state stays as it was.
  if (!YOptimiereMaterial(*this, m_materialListe, optimiert) || !ApplyKalkSchema(schema, objekt)) return false;
  if (!s_isKonstruktion<Base>) return true;
  // Set or reset on each successful run, so that a state left by an earlier calculation cannot
  // outlive it.
  if (m_materialListe.AreRequiredOptimiert()) this->m_dirty.ResetState(IPosTabEntry::DirtyMaterial);
  else this->m_dirty.SetState(IPosTabEntry::DirtyMaterial);
  return true;
}

template <class Base>
bool Y_KonstruktivKind<Base>::ApplyKalkSchema(const Y_KalkSchema& schema, const Y_ObjektKalkulationSettings& objekt) {
  PreisManager<Base> manager(this);
  return YKalkuliere(*this, manager, schema, objekt);
}

template <class Base>
bool Y_KonstruktivKind<Base>::ApplyKalkSchema(const Y_KalkSchema& schema) {
  // Goes straight to the article price with the entry's times, without a manager, so nothing is
  // reported from here on failure.
  return !this->DependsOnKalkSchema() || this->m_artikelPreis.ApplyKalkSchema(this->m_artikelZeit, schema);
}

template <class Base>
bool Y_KonstruktivKind<Base>::ApplyRabattSchema(const Y_Rabattschema& schema, bool force) {
  return this->m_artikelPreis.ApplyRabattSchema(schema, Y_ID(), force);
}

// ---- The texts

template <class Base>
std::unique_ptr<Y_PosTabEntryTextManager> Y_KonstruktivKind<Base>::CreateTextManager() const {
  return std::make_unique<TextManager<Base>>(this);
}

template <class Base>
bool Y_KonstruktivKind<Base>::StoreTextBasisData(Y_ExchangeItem* data) {
  // The only failure returned. When the manager cannot gather everything, that becomes a warning,
  // and what it did gather still replaces the former data.
  if (!YItemClass(data)) return false;
  TextManager<Base> manager(this);
  auto texte = std::make_unique<Y_ExchangeItemClass>(L"textbasisdata");
  if (!manager.StoreTextBasisData(texte.get(), data)) YGetActiveErrorHandler().HandleWarnings(manager.GetError());
  this->m_textDaten.Set(std::move(texte));
  return true;
}

template <class Base>
void Y_KonstruktivKind<Base>::UpdateTextBasisData(Y_ExchangeItem* data) {
  if (!GetTextBasisData()) return;  // an attachment of an older document
  TextManager<Base> manager(this);
  if (!manager.UpdateTextBasisData(GetTextBasisData(), data))
    YGetActiveErrorHandler().HandleWarnings(manager.GetError());
  // Reached after a warning too, so a partial update is stored as well.
  this->m_textDaten.Store();
}

// ---- Steps on the module's data

template <class Base>
bool Y_KonstruktivKind<Base>::InitPreiseUndTexte(const Leser& leser) {
  PreisManager<Base> manager(this);
  // Each step runs only if the one before succeeded; the long text comes last, when the text basis
  // data is in place.
  return InitPreise(leser, manager) && leser.TextBasisArt() && StoreTextBasisData(&leser.Data()) &&
         this->InitLangText(leser.Log());
}

template <class Base>
bool Y_KonstruktivKind<Base>::RenewPreiseUndTexte(const Leser& leser, const Y_TechnikAuswertArt& art, AT_Preise preise,
                                                  const X_Bool& texte) {
  PreisManager<Base> manager(this);
  const bool ok = RenewPreise(leser, manager, art, preise);
  // Done even when the prices failed, but not when they were left untouched.
  if (preise != AT_Preise::Unberuehrt) UpdateTextBasisData(&leser.Data());
  Y_Error error;
  // After failed prices the long text is not tried and false is returned; with both done, true.
  // Only a failed text after good prices goes on below, where a construction fails and an
  // attachment merely warns.
  if (!ok || this->RenewLangText(leser, texte, error)) return ok;
  if (s_isKonstruktion<Base>) return leser.Check(false, error);
  YNamed(false, error, this);
  leser.Warn(error);  // an attachment does not stop its construction: its text is written when it is next read
  this->m_dirty.SetState(IPosTabEntry::DirtyText);
  return true;
}

template <class Base>
bool Y_KonstruktivKind<Base>::RenewPreisZuordnung(const Leser& leser, const Y_MultiState& zuordnungen) {
  PreisManager<Base> manager(this);
  if (!InitRabatt(leser, zuordnungen)) return false;
  // If the evaluation is kept, the manager's update is skipped, but the text basis data below is
  // still built anew.
  if (!leser.KeepsAuswertung(zuordnungen) &&
      !leser.Check(manager.UpdateZuordnungsDaten(this->m_artikelPreis, zuordnungen, &leser.Data()), manager.GetError()))
    return false;
  if (!StoreTextBasisData(&leser.Data())) return false;
  this->SetGetippteSprachen(Y_EntrySteps::GetSprachenVonHand(*this));
  return true;
}

// ---- The exchange item

template <class Base>
void Y_KonstruktivKind<Base>::KonstruktivWerteToItem(Y_ExchangeItemClass& item) const {
  item.AddItem(L"tecdesc", m_tecDesc);
  item.AddItem(L"grunddatenkurzbez", m_grunddatenKurzBez);
  item.AddItem(L"textbasisdata", X_Blob(GetAddTMData()));
}

template <class Base>
bool Y_KonstruktivKind<Base>::KonstruktivTeileToItem(Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) const {
  // Joined with &= and with the call placed before && at the end, so that a failed part does not
  // keep the later ones from being written.
  bool ok = YAddObject(item, L"technikdaten", m_technikdaten, info);
  ok &= YAddObject(item, L"grunddaten", m_grunddaten, info);
  ok &= YAddObject(item, L"technikmodulkey", m_technicKey, info);
  ok &= YAddObject(item, L"technikformkey", m_formKey, info);
  return YAddObject(item, L"technikauswertart", m_auswertArt, info) && ok;
}

template <class Base>
bool Y_KonstruktivKind<Base>::KonstruktivFromItem(const Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info,
                                                  bool alteId, bool alteArt) {
  // Stops at the first mandatory part that cannot be read; what was read before it is already in
  // the entry, so after false the entry must not be used as complete.
  const Y_TeilLeser teile(item, info);
  YReadValue(item, alteId ? Y_LStringW(L"id") : L"inputsvcentry_id", m_inputsvcEntryId);
  YReadValue(item, L"tecdesc", m_tecDesc);
  YReadValue(item, L"grunddatenkurzbez", m_grunddatenKurzBez);
  if (const Y_ArchiveRef texte = teile.Blob(L"textbasisdata")) this->m_textDaten.SetArchive(texte);
  // Older items hold the kind of evaluation as a string key. If even that is absent, m_auswertArt
  // keeps its value, whereas for newer items the part is mandatory.
  if (Y_LStringW key; alteArt && YReadValue(item, L"auswertbasis", key)) m_auswertArt.FromOldStringKey(key);
  if (!teile.Pflicht(L"technikmodulkey", m_technicKey)) return false;
  if (!teile.Pflicht(L"technikformkey", m_formKey)) return false;
  if (!alteArt && !teile.Pflicht(L"technikauswertart", m_auswertArt)) return false;
  if (!teile.Pflicht(L"technische_materialliste", m_materialListe)) return false;
  return teile.SonstLeer(L"technische_infos", m_technikInfos);
}

// The member definitions are visible only here, so a further Base needs its own line, or its users
// would not link.
template class Y_KonstruktivKind<Y_PositionEntry>;
template class Y_KonstruktivKind<Y_PosExtensionEntry>;
