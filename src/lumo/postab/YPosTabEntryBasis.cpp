/*
 * Implements what the four kinds of table entry share, as one template that is instantiated at the
 * end. Prices, long text and errors are kept beside dirty flags: a setter calls SetDirty with a
 * cause, which marks what depends on it, and a change of price also goes on to the owner and the
 * observers. The getters compute anew when their flag is set. Currencies, languages and schemas
 * are asked from the table at each call and are empty without one. Init hands the currencies to
 * the prices and has to run again when they change.
 */
#include "lumo/postab/YPosTabEntryBasis.h"

#include "lumo/managers/YBelegManager.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YPosTabEntryAccess.h"
#include "lumo/postab/YPosTabErrorChecker.h"
#include "lumo/postab/YStueckzahl.h"
#include "lumo/prices/YVereinbarung.h"
#include "lumo/settlement/YArtikelEntryPreisManager.h"
#include "lumo/settlement/YPosTabEntryVglKalkPreis.h"
#include "lumo/settlement/YValidatorFactory.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/subentries/IFolgeZubehoerEntry.h"
#include "lumo/subentries/IPosExtensionEntry.h"
#include "lumo/subentries/IZubehoerEntry.h"
#include "lumo/totals/YJeAnsicht.h"
#include "platform/appfw/YMaterial.h"
#include "platform/appfw/YQuendObjInfo.h"
#include "platform/screen/IRTFStream.h"
#include "platform/trade/YKalkSchema.h"
#include "platform/trade/YWaehrung.h"

namespace {

// Whatever is not named in the chain falls through to Extension. That is right for
// IPosExtensionEntry, the only other interface instantiated below; a fifth one would need a branch
// of its own.
template <class Face>
constexpr Y_PosTabEntryDaten::AT_Ebene s_ebene =
    std::same_as<Face, IPositionEntry>        ? Y_PosTabEntryDaten::Position
    : std::same_as<Face, IZubehoerEntry>      ? Y_PosTabEntryDaten::Zubehoer
    : std::same_as<Face, IFolgeZubehoerEntry> ? Y_PosTabEntryDaten::FolgeZubehoer
                                              : Y_PosTabEntryDaten::Extension;

// What was read may have no words: only then are the texts of all languages asked, each of which is unpacked for that.
bool MayBeEmpty(const IRTFStream& text) { return text.IsEmpty(); }
bool MayBeEmpty(const Y_ArchiveRef&) { return true; }  // only who unpacks it can tell

// What the table of the entry answers; without a table the empty answer.
template <class Frage, class... Args>
auto AskTabelle(const IPosTabEntry& entry, Frage frage, Args&&... args) {
  using Antwort = std::invoke_result_t<Frage, const Y_PosTab*, Args...>;
  // An lvalue argument is deduced as a reference, so an out parameter such as a schema is filled
  // in the caller's own object. Without a table it is not touched, and Antwort() yields false or
  // null for the simple types.
  const Y_PosTab* const posTab = entry.GetPosTab();
  return posTab ? std::invoke(frage, posTab, std::forward<Args>(args)...) : Antwort();
}

Y_LStringW IsoCode(const Y_Waehrung* waehrung) { return waehrung ? waehrung->GetIsoCode() : Y_LStringW(); }

// The text comes by value, so the stored note is not changed by a conversion for a reader. With
// "\n" as bisher and "\r\n" as neu, "a\nb" becomes "a\r\nb". An empty bisher gives nothing to look
// for and leaves the text as it is.
Y_LStringW WithZeilenende(Y_LStringW text, const Y_LStringW& bisher, const Y_LStringW& neu) {
  if (!bisher.IsEmpty() && bisher != neu) text.Replace(bisher, neu);
  return text;
}

// The key that a line has twice, since its document had one rate, means nothing in one with two.
void FolgeMwstSettings(Y_ID& key2, const Y_MwstSettings* vorher, const Y_MwstSettings* settings) {
  if (!vorher || !settings || settings == vorher || !key2.IsValid()) return;
  // Only a second key equal to the one that GetUngewaehltenMwstKey2 gives for the former settings
  // is replaced. A line with any other second key keeps it.
  if (key2 != Y_BelegManager::GetUngewaehltenMwstKey2(*vorher)) return;
  // The first key that comes back lands in this local and is dropped, so the line keeps its own
  // first key and only key2 follows the new settings.
  Y_ID erster;
  key2 = Y_KidFactory::GetKidKeinenEintrag();
  Y_BelegManager::GetResultingMwstSettings(settings, erster, key2, NoError());
}

}  // namespace

// ---- Construction and copies

template <class Face>
Y_PosTabEntryBasis<Face>::Y_PosTabEntryBasis(const Y_ID& kid) : Y_PosTabEntryDaten(*this, s_ebene<Face>, kid) {}

template <class Face>
Y_PosTabEntryBasis<Face>::~Y_PosTabEntryBasis() = default;

// Gives the prices of both views their currency. A view whose currency the table cannot tell, or
// an entry without a table, keeps the one it had.
template <class Face>
void Y_PosTabEntryBasis<Face>::Init() {
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten)
    if (const Y_Waehrung* const waehrung = GetWaehrungIntern(ansicht)) PutWaehrung(ansicht, *waehrung);
}

template <class Face>
void Y_PosTabEntryBasis<Face>::SetEmpty() {
  m_artikelMenge.SetToZeroValue();
  m_artikelGewicht.SetToZeroValue();
  m_artikelPreis.SetToZeroValue();
  // The zeroed values make everything computed from them stale, so all flags are set and the next
  // reading of prices, text or errors starts from the empty entry.
  this->m_dirty.SetState(Face::DirtyAlles);
}

// Shared by both directions of copying. The flags of the source replace the own ones first,
// because data that was stale there is stale here too; the flags set afterwards come on top. Set
// before that assignment, they would be lost.
template <class Face>
void Y_PosTabEntryBasis<Face>::TakeOver(const Y_PosTabEntryBasis& source, bool withSubPositions) {
  CopyDaten(source);
  this->m_dirty = source.m_dirty;
  CopyEbenenDatenFrom(source);
  this->m_dirty.SetState(Face::DirtyZeile);
  if (typeid(*this) != typeid(source)) this->m_dirty.SetState(Face::DirtyFehler);  // each kind has errors of its own
  // The entry may now hang in a table with other tax settings than the source, so the copied
  // second key is adapted by comparing the two.
  FolgeMwstSettings(m_mwst2Key, source.GetMwstSettings(), GetMwstSettings());

  // The prices of the source hold only in its currencies, and only with its children.
  const Y_Waehrung* const waehrung = m_artikelPreis.GetWaehrung(Y_LumoAnsicht::Gp());
  const Y_Waehrung* const bisher = source.m_artikelPreis.GetWaehrung(Y_LumoAnsicht::Gp());
  // Prices contain shares of children. They are stale if this entry already has children of its
  // own, or if the source has some that are not copied along. An entry without children copied
  // from another without children in the same currency keeps the prices.
  const bool andereKinder = this->HasChildren() || (!withSubPositions && source.HasChildren());
  if (andereKinder || !waehrung || !bisher || *waehrung != *bisher) this->m_dirty.SetState(Face::DirtyPreis);
  this->NotifyObservers();
}

// Null gives false, and copying onto itself is a success that changes nothing. The own id stays,
// unlike in CopyBaseDataTo. The observers are told within TakeOver, so before the children have
// been copied.
template <class Face>
bool Y_PosTabEntryBasis<Face>::CopyBaseDataFrom(const Y_PosTabEntryBasis* source, bool withSubPositions) {
  if (!source || source == this) return source != nullptr;
  TakeOver(*source, withSubPositions);
  return !withSubPositions || CopySubPosFrom(source);
}

template <class Face>
bool Y_PosTabEntryBasis<Face>::CopyBaseDataTo(Y_PosTabEntryBasis* target, bool withSubPositions) const {
  if (!target || target == this) return target != nullptr;
  // This direction passes the id on as well, so the target answers ElementKid for the same id as
  // this entry from here on.
  target->m_kid = m_kid;
  target->TakeOver(*this, withSubPositions);
  // The children are appended to those that the target has; none of them is removed here.
  if (withSubPositions) target->AppendSubPosCopies(*this);
  return true;
}

// ---- Storage, exchange and print

// The walk only names the members; nothing is changed while it stores.
template <class Face>
void Y_PosTabEntryBasis<Face>::StoreToArchive(Y_Archive& archive, Y_ArchiveInfo*) const {
  auto* const entry = const_cast<Y_PosTabEntryBasis*>(this);
  Y_Fields f = Y_Fields::ToArchive(archive);
  // The order has to be the same as in LoadFromArchive: first the base fields, then those of the
  // kind. Changing it in one of the two methods makes the other read the wrong members.
  entry->BaseFields(f, archive);
  entry->ArchiveFields(f, archive);
}

template <class Face>
void Y_PosTabEntryBasis<Face>::LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo*) {
  Y_Fields f = Y_Fields::FromArchive(archive);
  BaseFields(f, archive);
  // After a failure in the base fields the position in the archive means nothing any more, so the
  // fields of the kind are not read at all.
  if (!f.HasFailed()) ArchiveFields(f, archive);
}

template <class Face>
int Y_PosTabEntryBasis<Face>::ArchiveSize(Y_ArchiveInfo* info) const {
  return YArchiveSize(*this, info);
}

template <class Face>
bool Y_PosTabEntryBasis<Face>::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  return BaseDataToExchangeItem(item, info);
}

template <class Face>
bool Y_PosTabEntryBasis<Face>::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) {
  return BaseDataFromExchangeItem(item, info);
}

template <class Face>
bool Y_PosTabEntryBasis<Face>::BaseDataToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  Y_ExchangeItemClass* const node = YItemClass(item);
  if (!node) return false;
  // Brings prices and long text up to date first, so that what is written does not depend on
  // whether somebody has read them since the last change.
  UpdateStaleDaten();
  const bool ok = DatenToItem(*node, info);
  // EbenenDatenToItem stands on the left of && so that it runs even if the base data failed. The
  // item then holds as much as could be written, and the result is still false.
  return EbenenDatenToItem(*node, info) && ok;
}

template <class Face>
bool Y_PosTabEntryBasis<Face>::BaseDataFromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) {
  const Y_ExchangeItemClass* const node = YItemClass(item);
  const bool ok = YReadItem(item, [&] {
    // Version 0 stands for base data that could not be read, or for an item of another class. The
    // data of the kind is then skipped and the result is false, since its layout depends on the
    // version.
    const int version = node ? DatenFromItem(*node, info) : 0;
    return version > 0 && EbenenDatenFromItem(*node, version, info);
  });
  // The errors are not read, and the prices that were may be stale or in another currency.
  ReportPreisAenderung(Face::DirtyFehler);
  return ok;
}

template <class Face>
bool Y_PosTabEntryBasis<Face>::FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item,
                                                  Y_FieldContainerInfo* info) const {
  return BaseDataToFieldContainer(key, item, info);
}

template <class Face>
bool Y_PosTabEntryBasis<Face>::BaseDataToFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item,
                                                        Y_FieldContainerInfo* info) const {
  return DatenToField(key, item, info);
}

template <class Face>
bool Y_PosTabEntryBasis<Face>::SetBasePosTabEntryData(const Y_ExchangeItemClass& data, Y_ErrorLog& log) {
  return DatenFromStammdaten(data, log);
}

// ---- What it tells

template <class Face>
bool Y_PosTabEntryBasis<Face>::HasDatengeber() const {
  // Two values mean that there is none: a null field, and the key for "no entry" that can be
  // stored explicitly.
  return !m_datengeber.IsNull() && m_datengeber.GetValue() != Y_KidFactory::GetKidKeinenEintrag();
}

template <class Face>
bool Y_PosTabEntryBasis<Face>::IsBedarf() const {
  return m_posArt->IsBedarf();
}

template <class Face>
bool Y_PosTabEntryBasis<Face>::IsNachtrag() const {
  return m_posArt->IsNachtrag();
}

template <class Face>
bool Y_PosTabEntryBasis<Face>::IsAlternativ() const {
  return m_posArt->IsAlternativ();
}

template <class Face>
Y_LStringW Y_PosTabEntryBasis<Face>::GetNotiz(const Y_LStringW& newLine) const {
  return WithZeilenende(m_notiz, Face::GetNotizNewLineText(), newLine);
}

template <class Face>
const Y_PosTabEntryError& Y_PosTabEntryBasis<Face>::GetCauseInValid() const {
  // The errors are checked only when somebody asks for them. If the check itself fails, the flag
  // stays set, so the old result is returned now and the next call tries again.
  if (this->IsDirty(Face::DirtyFehler)) AktualisiereFehlerDaten();
  return m_fehler;
}

template <class Face>
bool Y_PosTabEntryBasis<Face>::AktualisiereFehlerDaten() const {
  Y_PosTabErrorChecker checker(&m_fehler);
  // Visit is not const, hence the cast; the checker gets only m_fehler to write to. The flag is
  // cleared after success only.
  if (!const_cast<Y_PosTabEntryBasis*>(this)->Visit(checker)) return YReportError(checker.GetError());
  this->m_dirty.ResetState(Face::DirtyFehler);
  return true;
}

template <class Face>
Y_ObjKalkKey Y_PosTabEntryBasis<Face>::GetObjKalkKey(int version) const {
  Y_MaterialZubehoer material;
  material.SetKey(m_artikelNr);
  material.SetText(m_kurzBez);
  material.SetTechnik(this->IsTechnikEntry());
  return material.GetObjKalkKey(version);
}

// A miss sets found to null, so a result of an earlier search in the same variable does not
// survive. Only the entry itself is compared here, not its children.
template <class Face>
bool Y_PosTabEntryBasis<Face>::ElementKid(const Y_ID& kid, IPosTabEntry*& found) {
  found = kid == m_kid ? this : nullptr;
  return found != nullptr;
}

template <class Face>
bool Y_PosTabEntryBasis<Face>::ElementKid(const Y_ID& kid) const {
  IPosTabEntry* found = nullptr;
  return const_cast<Y_PosTabEntryBasis*>(this)->ElementKid(kid, found);
}

// ---- The document

// GetMwstSettings and the like: the answer of the table to the same question
#define Y_FRAGE(Antwort, Name, Frage, ...) \
  template <class Face> Antwort Y_PosTabEntryBasis<Face>::Name() const { \
    return AskTabelle(*this, &Y_PosTab::Frage __VA_OPT__(,) __VA_ARGS__); \
  }
// Each line defines one const getter that asks the table through AskTabelle. The optional last
// argument is passed on to the question: UseExactBModi, for instance, becomes
// IsStaticModeSet(Y_PosTab::ExactBModi). The macro is undefined right after its last use.
Y_FRAGE(bool, HasRabattSchema, HasRabattSchema)
Y_FRAGE(bool, HasKalkulationsSchema, HasKalkulationsSchema)
Y_FRAGE(bool, HasObjektKalkulationSettings, HasObjektKalkulationSettings)
Y_FRAGE(bool, UseExactBModi, IsStaticModeSet, Y_PosTab::ExactBModi)
Y_FRAGE(bool, UseBestellMode, IsStaticModeSet, Y_PosTab::BestellMode)
Y_FRAGE(Y_LStringW, GetGpIsoSprachCode, GetGpIsoSprachCode)
Y_FRAGE(Y_LStringW, GetMandantenIsoSprachCode, GetMandantenIsoSprachCode)
Y_FRAGE(const Y_Waehrung*, GetGpWaehrungIntern, GetGpWaehrung)
Y_FRAGE(const Y_Waehrung*, GetMandantenWaehrungIntern, GetMandantenWaehrung)
Y_FRAGE(const Y_MwstSettings*, GetMwstSettings, GetMwstSettings)
#undef Y_FRAGE

template <class Face>
bool Y_PosTabEntryBasis<Face>::GetRabattSchema(Y_Rabattschema& schema) const {
  return AskTabelle(*this, &Y_PosTab::GetRabattSchema, schema);
}

template <class Face>
bool Y_PosTabEntryBasis<Face>::GetKalkulationsSchema(Y_KalkSchema& schema) const {
  return AskTabelle(*this, &Y_PosTab::GetKalkulationsSchema, schema);
}

template <class Face>
bool Y_PosTabEntryBasis<Face>::GetObjektKalkulationSettings(Y_ObjektKalkulationSettings& settings) const {
  return AskTabelle(*this, &Y_PosTab::GetObjektKalkulationSettings, settings);
}

template <class Face>
bool Y_PosTabEntryBasis<Face>::ProcessMessage(Y_Message& message) {
  return AskTabelle(*this, &Y_PosTab::ProcessMessage, message);
}

template <class Face>
const Y_Waehrung* Y_PosTabEntryBasis<Face>::GetWaehrungIntern(Y_LumoAnsicht ansicht) const {
  return ansicht.IsMandantActive() ? GetMandantenWaehrungIntern() : GetGpWaehrungIntern();
}

template <class Face>
Y_LStringW Y_PosTabEntryBasis<Face>::GetGpIsoWaehrungsCode() const {
  return IsoCode(GetGpWaehrungIntern());
}

template <class Face>
Y_LStringW Y_PosTabEntryBasis<Face>::GetMandantenIsoWaehrungsCode() const {
  return IsoCode(GetMandantenWaehrungIntern());
}

// ---- Long text

// A form can write every language that the document asks for, also where the words of another were typed. Those that
// are there may have been typed over since.
template <class Face>
const Y_MultiLanguageRTFText& Y_PosTabEntryBasis<Face>::GetMultiLanguageLangText() const {
  // A view without a language code does not count as missing. Otherwise an entry that has no
  // languages to ask for could renew its text at every reading.
  const auto fehlt = [&](Y_LumoAnsicht ansicht) {
    const Y_LStringW sprache = this->GetIsoSprachCode(ansicht);
    return !sprache.IsEmpty() && !m_langText.IsLanguageAvailable(sprache);
  };
  auto& entry = const_cast<Y_PosTabEntryBasis&>(*this);
  if (this->IsDirty(Face::DirtyText)) {
    entry.AktualisiereLangText();
  } else if (std::ranges::any_of(y_beideAnsichten, fehlt)) {
    // This has to be a copy and not a reference, because AktualisiereLangText may rewrite
    // m_langText. Adding the saved texts afterwards keeps the words that were there, and only the
    // missing language comes from the renewal.
    const Y_MultiLanguageRTFText vorhandener = m_langText;
    entry.AktualisiereLangText();
    for (const Y_SingleLanguageRTFText& text : vorhandener.GetTexts()) entry.m_langText.AddText(text);
  }
  return m_langText;
}

template <class Face>
template <class Text>
bool Y_PosTabEntryBasis<Face>::FetchLangText(Text& text, Y_LumoAnsicht ansicht) const {
  const Y_MultiLanguageRTFText& texte = GetMultiLanguageLangText();
  const Y_LStringW sprache = this->GetIsoSprachCode(ansicht);
  // A missing language is not an error: the call succeeds and the caller's text stays as it was. A
  // caller that reuses a variable has to empty it before.
  if (!texte.IsLanguageAvailable(sprache)) return true;
  // Reading goes into a local first, so a failure leaves the caller's text untouched. It is handed
  // over only if it has words, or if at least one of the languages has some.
  Text gelesen;
  Y_Error error;
  if (!texte.GetText(sprache, gelesen, error)) return YReportError(error);
  if (!MayBeEmpty(gelesen) || !texte.IsEmpty()) text = std::move(gelesen);  // no words at all count as no text
  return true;
}

template <class Face>
template <class Text>
bool Y_PosTabEntryBasis<Face>::PutLangText(const Text& text, Y_LumoAnsicht ansicht) {
  GetMultiLanguageLangText();  // what is due is written now, and not over this one
  Y_Error error;
  if (!m_langText.SetText(this->GetIsoSprachCode(ansicht), text, error)) return YReportError(error);
  // The text just set is the current one. With the flag still set, the next reading would renew
  // the text and could replace what was set here. CauseBaseData then marks the row alone and not
  // the text.
  this->m_dirty.ResetState(Face::DirtyText);
  SetDirty(Face::CauseBaseData);
  return true;
}

template <class Face>
bool Y_PosTabEntryBasis<Face>::GetLangText(Y_ArchiveRef& text, Y_LumoAnsicht ansicht) const {
  return FetchLangText(text, ansicht);
}
// View and schema play no part at this place: the stored text of the Mandant view is returned as
// it is.
template <class Face>
bool Y_PosTabEntryBasis<Face>::GetFormattedLangText(Y_ArchiveRef& text, Y_LumoAnsicht, const IPosTextSchema*,
                                                    Y_Error&) const {
  return GetLangText(text, Y_LumoAnsicht::Mandant());
}
template <class Face>
bool Y_PosTabEntryBasis<Face>::SetLangText(const Y_ArchiveRef& text, Y_LumoAnsicht ansicht) {
  return PutLangText(text, ansicht);
}
template <class Face>
bool Y_PosTabEntryBasis<Face>::GetLangText(IRTFStream& text, Y_LumoAnsicht ansicht) const {
  return FetchLangText(text, ansicht);
}
template <class Face>
bool Y_PosTabEntryBasis<Face>::GetFormattedLangText(IRTFStream& text, Y_LumoAnsicht, const IPosTextSchema*,
                                                    Y_Error&) const {
  return GetLangText(text, Y_LumoAnsicht::Mandant());
}
template <class Face>
bool Y_PosTabEntryBasis<Face>::SetLangText(const IRTFStream& text, Y_LumoAnsicht ansicht) {
  return PutLangText(text, ansicht);
}

// Nothing is generated here; the stored text counts as current from now on. Clearing the flag
// keeps GetMultiLanguageLangText from coming back here at each reading.
template <class Face>
bool Y_PosTabEntryBasis<Face>::AktualisiereLangText() {
  this->m_dirty.ResetState(Face::DirtyText);
  return true;
}

// ---- Changes

template <class Face>
void Y_PosTabEntryBasis<Face>::SetDirty(AT_CauseForDirty cause) {
  this->m_dirty.SetState(Face::DirtyZeile);
  switch (cause) {
    case Face::CauseStueck:
    case Face::CauseSubPosition: return ReportPreisAenderung();
    case Face::CausePreis: return ReportPreisAenderung(Face::DirtyFehler);  // the price basis has errors of its own
    case Face::CauseMenge:
    case Face::CauseGewicht: return ReportPreisAenderung(Face::DirtyText);  // editors of its owners add both up
    case Face::CauseNotiz: return this->m_dirty.SetState(Face::DirtyText);
    case Face::CauseFehler: return this->m_dirty.SetState(Face::DirtyFehler);
    // The schema is applied before the report, so that observers and owner already find the new
    // price basis when they react.
    case Face::CauseZeiten: ApplyKalkSchemaIntern(); return ReportPreisAenderung();
    case Face::CauseAuswerteBasis: ApplyAuswerteBasisAenderung(); return ReportPreisAenderung(Face::DirtyFehler);
    case Face::CauseVermassung:
      this->m_dirty.SetState(Face::DirtyFehler);
      m_artikelPreis.OnVermassungChanged(true);
      return;
    default: return;
  }
}

// The own flags are set before anyone is told, since an observer may read a price at once and
// would otherwise get the old one. The owner is marked before the observers are called for the
// same reason: its price contains the shares of this entry.
template <class Face>
void Y_PosTabEntryBasis<Face>::ReportPreisAenderung(std::uint32_t dirty) {
  this->m_dirty.SetState(Face::DirtyZeile | Face::DirtyPreis | dirty);
  if (IPosTabEntry* const owner = this->GetOwner()) owner->SetDirty(Face::CauseSubPosition);
  this->NotifyObservers();
}

// Runs a renewal that may mark the text as stale although the amount comes out the same. If the
// text was current before, and both the total amount and the description of the dimensions are
// unchanged, the mark is taken back. A text that was stale already stays stale, because the reason
// for that lies elsewhere.
template <class Face>
void Y_PosTabEntryBasis<Face>::RenewMenge(const std::function<void()>& renew) {
  const bool aktuell = !this->IsDirty(Face::DirtyText);
  const Y_Menge bisher = m_artikelMenge.GetGesamtMenge(Y_ArtikelMenge::AnzeigeEinheit);
  const Y_LStringW masse = m_artikelMenge.GetVermassungsDescription();
  renew();
  if (aktuell && bisher == m_artikelMenge.GetGesamtMenge(Y_ArtikelMenge::AnzeigeEinheit) &&
      masse == m_artikelMenge.GetVermassungsDescription())
    this->m_dirty.ResetState(Face::DirtyText);
}

template <class Face>
bool Y_PosTabEntryBasis<Face>::ParsePosNbr(const Y_LStringW& text, Y_PosNummer& nummer) {
  // Parsing works on a copy, so a text that is refused leaves the number as it was. The reasons
  // are collected and reported together under one error.
  Y_PosNummer gelesen = nummer;
  Y_Error gruende;
  if (gelesen.FromString(text, gruende.MitSammelModus())) {
    nummer = std::move(gelesen);
    return true;
  }
  return YReportError(L"ERF_ERR_POSNUMMER_SET_BY_STRING", {text}, gruende);
}

// The result can be dropped here because ParsePosNbr has already reported the error and left
// m_posNbr alone.
template <class Face>
void Y_PosTabEntryBasis<Face>::SetPosNbr(const Y_LStringW& text) {
  ParsePosNbr(text, m_posNbr);
}

template <class Face>
void Y_PosTabEntryBasis<Face>::SetStueck(int stueck) {
  // The sign is removed for the check only: -3 is tested as 3 and stored as -3. The conversion to
  // double comes before abs because the smallest int, -2147483648, has no positive counterpart in
  // int.
  if (YIsStueckZahl(std::abs(double(stueck)))) PutStueck(stueck);  // what is returned counts below zero
  else YReportError(L"LUMO_ERR_KEINE_STUECKZAHL", {MakeString(stueck)});
}

template <class Face>
void Y_PosTabEntryBasis<Face>::PutStueck(int stueck) {
  // An unchanged count reports nothing, which spares the owners and observers a needless
  // recalculation.
  if (std::exchange(m_stueck, stueck) != stueck) SetDirty(Face::CauseStueck);
}

template <class Face>
void Y_PosTabEntryBasis<Face>::SetNotiz(const Y_LStringW& text, const Y_LStringW& newLine) {
  // The note is kept with the line end of GetNotizNewLineText whatever the caller uses, and
  // GetNotiz converts it back the other way.
  m_notiz = WithZeilenende(text, newLine, Face::GetNotizNewLineText());
  SetDirty(Face::CauseNotiz);
}

// Open editors of its owners add up what can be discounted.
template <class Face>
void Y_PosTabEntryBasis<Face>::SetKundenRabattFaehig(bool faehig) {
  if (std::exchange(m_kundenRabattFaehig, faehig) != faehig) SetDirty(Face::CauseSubPosition);
}

template <class Face>
void Y_PosTabEntryBasis<Face>::SetSkontoFaehig(bool faehig) {
  if (std::exchange(m_skontoFaehig, faehig) != faehig) SetDirty(Face::CauseSubPosition);
}

template <class Face>
void Y_PosTabEntryBasis<Face>::SetDienstleistung(bool dienstleistung) {
  // This cause has no case in SetDirty, so only the row is marked; prices and owners are left
  // alone.
  if (std::exchange(m_dienstleistung, dienstleistung) != dienstleistung) SetDirty(Face::CauseDienstleistung);
}

template <class Face>
Y_PictureHolder& Y_PosTabEntryBasis<Face>::GetPictureForChange() {
  // The row is marked when the reference is handed out, because a write through it cannot be
  // noticed here. Ask for the reference anew for each change instead of keeping it.
  SetDirty(Face::CauseBaseData);
  return m_picture;
}

template <class Face>
void Y_PosTabEntryBasis<Face>::SetMwst(const Y_ID& kid) {
  if (kid == m_mwstKey) return;
  // Cleared only when the key really changes; the comparison above keeps the reserve when the same
  // key is set again.
  m_reserveText = {};  // the keys that it had before it was offset
  ChangeMwstTo(kid, m_mwst2Key);
}

template <class Face>
void Y_PosTabEntryBasis<Face>::SetMwst2(const Y_ID& kid) {
  if (kid == m_mwst2Key) return;
  m_reserveText = {};
  ChangeMwstTo(m_mwstKey, kid);
}

template <class Face>
void Y_PosTabEntryBasis<Face>::ChangeMwstTo(const Y_ID& mwst, const Y_ID& mwst2) {
  m_mwstKey = mwst;
  m_mwst2Key = mwst2;
}

template <class Face>
void Y_PosTabEntryBasis<Face>::GiveMwst(IPosTabEntry& entry) const {
  // SetMwst and SetMwst2 clear the reserve text of an entry whose keys change. Here the keys are
  // only passed on, so the receiver gets its own reserve back afterwards.
  const Y_LStringW eigene = entry.GetDaten().m_reserveText;
  entry.SetMwst(m_mwstKey);
  entry.SetMwst2(m_mwst2Key);
  entry.GetDaten().m_reserveText = eigene;
}

template <class Face>
bool Y_PosTabEntryBasis<Face>::SetPosArt(std::unique_ptr<Y_PosTabEntryArt> art) {
  // The named object observes the entry until the method returns. As an unnamed temporary it would
  // be gone before the change begins, and lines that take their price from this one would not
  // follow.
  const Y_PosTabEntryAccess aenderung(this);
  return ChangePosArtTo(std::move(art));
}

template <class Face>
bool Y_PosTabEntryBasis<Face>::ResetPosArt() {
  return SetPosArt(std::make_unique<Y_PosTabEntryArtStandard>());
}

template <class Face>
bool Y_PosTabEntryBasis<Face>::ChangePosArtTo(std::unique_ptr<Y_PosTabEntryArt> art) {
  // Null is refused before anything is touched, so the entry has a kind at any time and IsBedarf
  // and its neighbours can use m_posArt without a check.
  if (!art) return false;
  PutPosArt(std::move(art));
  SetDirty(Face::CauseFehler);  // a variant that is an option needs no window that counts
  ReportPreisAenderung();       // another one counts, also above it
  return true;
}

template <class Face>
bool Y_PosTabEntryBasis<Face>::SetLvPosInfo(std::unique_ptr<Y_QuendObjInfo> info) {
  return ChangeLvPosInfoTo(std::move(info));
}

template <class Face>
bool Y_PosTabEntryBasis<Face>::ResetLvPosInfo() {
  return ChangeLvPosInfoTo(nullptr);
}

template <class Face>
bool Y_PosTabEntryBasis<Face>::ChangeLvPosInfoTo(std::unique_ptr<Y_QuendObjInfo> info) {
  // Null is allowed and removes the info; ResetLvPosInfo relies on that.
  m_lvPosInfo = std::move(info);
  SetDirty(Face::CauseBaseData);
  return true;
}

template <class Face>
bool Y_PosTabEntryBasis<Face>::ChangeIdTo(const Y_ID& kid) {
  m_kid = kid;
  return true;
}

// ---- Prices

template <class Face>
const Y_EntryPreise& Y_PosTabEntryBasis<Face>::GetPreise(Y_LumoAnsicht ansicht) const {
  // If the calculation fails, the flag stays set: the amounts of the last success are returned,
  // and the next call calculates again.
  if (this->IsDirty(Face::DirtyPreis)) AktualisierePreisDaten();
  return Preise(ansicht);
}

template <class Face>
bool Y_PosTabEntryBasis<Face>::AktualisierePreisDaten() const {
  // The symbol is kept in a variable so that the prices are calculated even if it fails. Both have
  // to succeed before the flag is cleared, because GetEinzelPreisSymbolIntern relies on the same
  // flag.
  const bool symbol = BerechneEinzelPreisSymbol();
  if (!BerechneEinzelUndGesamtPreis() || !symbol) return false;
  this->m_dirty.ResetState(Face::DirtyPreis);
  return true;
}

template <class Face>
void Y_PosTabEntryBasis<Face>::UpdateStaleDaten() const {
  if (this->IsDirty(Face::DirtyPreis)) AktualisierePreisDaten();
  GetMultiLanguageLangText();
}

// The order counts, as each amount is built on the one before after its rounding. With an article
// price of 10.00, an amount of 2.5, shares of 5.00 and 3 pieces, Stueck is 25.00, Einzel 30.00 and
// Gesamt 90.00. With 1.23 times 1.7 and two places, Stueck is 2.09 and not 2.091, so without
// shares ten pieces make 20.90.
template <class Face>
bool Y_PosTabEntryBasis<Face>::BerechneEinzelUndGesamtPreis() const {
  const double menge = GetMenge().GetValue();
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) {
    Y_EntryPreise& preise = Preise(ansicht);
    preise.Stueck.SetValue(m_artikelPreis.GetKorrArtikelPreis(ansicht) * menge);
    preise.Einzel.SetValue(preise.Stueck.GetValue() + GetVerrechneteAnteile(ansicht));
    preise.Gesamt.SetValue(preise.Einzel.GetValue() * m_stueck);
  }
  return true;
}

// Rounded as the unit price of the level is: that of an entry without children is its piece price.
template <class Face>
Y_Currency Y_PosTabEntryBasis<Face>::MalMenge(Y_LumoAnsicht ansicht, Y_Currency preis) const {
  // The copy is taken for its currency and rounding, and its value is overwritten in the next
  // line. That is why the stored prices need not be up to date here.
  Y_Preis produkt = HasKinder() ? Preise(ansicht).Einzel : Preise(ansicht).Stueck;
  produkt.SetValue(preis.ToDouble() * GetMenge().GetValue());
  return produkt;
}

// A suppressed price counts as zero to the outside, while the stored amounts keep their values.
template <class Face>
Y_Currency Y_PosTabEntryBasis<Face>::GetEigenAnteilEinzelPreis(Y_LumoAnsicht ansicht) const {
  return this->IsVkUnterdrueckt() ? Y_Currency() : GetPreise(ansicht).Stueck.GetValue();
}

// Rounded as the discounted price is: the totals begin with this one and take the difference off, each line rounded.
template <class Face>
Y_Currency Y_PosTabEntryBasis<Face>::GetEigenAnteilEinzelPreisUnrabattiert(Y_LumoAnsicht ansicht) const {
  if (this->IsVkUnterdrueckt()) return {};
  Y_Preis preis = Preise(ansicht).Stueck;
  preis.SetValue(m_artikelPreis.GetKorrGrundPreis(ansicht) * GetMenge().GetValue());
  return preis;
}

template <class Face>
Y_Prozent Y_PosTabEntryBasis<Face>::GetEigenAnteilEinzelPreisRabatt(Y_LumoAnsicht ansicht) const {
  return m_artikelPreis.GetRabattProzentExtern(ansicht);
}

template <class Face>
Y_Currency Y_PosTabEntryBasis<Face>::GetEigenAnteilEinzelPreisBasis(Y_LumoAnsicht ansicht) const {
  return this->IsVkUnterdrueckt() ? Y_Currency() : MalMenge(ansicht, m_artikelPreis.GetVkBasisPreis(ansicht));
}

template <class Face>
Y_Currency Y_PosTabEntryBasis<Face>::GetEigenAnteilEinzelPreisEk(Y_LumoAnsicht ansicht) const {
  return this->IsEkUnterdrueckt() ? Y_Currency() : MalMenge(ansicht, m_artikelPreis.GetEKPreis(ansicht));
}

template <class Face>
Y_Currency Y_PosTabEntryBasis<Face>::GetAuszuweisendenEinzelPreis(Y_LumoAnsicht ansicht) const {
  // An entry for which IsSummiertesZubehoer holds shows no price of its own either. Only the
  // answer is zero; GetPreise still gives the real amount to those that calculate with it.
  if (this->IsVkUnterdrueckt() || this->IsSummiertesZubehoer()) return {};
  return GetPreise(ansicht).Einzel;
}

template <class Face>
void Y_PosTabEntryBasis<Face>::SetArtikelPreisIntern(Y_LumoAnsicht ansicht, const Y_Currency& preis) {
  bool changed = false;
  const bool ok = m_artikelPreis.ChangeArtikelPreisTo(ansicht, preis.ToDouble(), changed);
  // A refusal is reported only if the suppressed sales price is the cause. Whether anything has to
  // be recalculated depends on changed alone and not on ok.
  if (!ok && m_artikelPreis.IsVkUnterdrueckt()) YReportError(L"ERR_LUMO_GESAMTPREIS_AENDERN");
  if (changed) SetDirty(Face::CausePreis);
}

template <class Face>
void Y_PosTabEntryBasis<Face>::SetVerkaufsPreisIntern(Y_LumoAnsicht ansicht, const Y_Currency& preis) {
  bool changed = false;
  m_artikelPreis.ChangeVerkaufsPreisTo(ansicht, preis, changed);
  if (changed) SetDirty(Face::CausePreis);
}

template <class Face>
bool Y_PosTabEntryBasis<Face>::RecalcGpPreis() {
  Init();  // the currency itself may be another one by now, with other places
  const bool ok = m_artikelPreis.RecalcGpPreis();
  // Reported even if the recalculation failed, because Init may already have changed the currency
  // and with it the rounding of the stored prices.
  ReportPreisAenderung();
  return ok;
}

// True also covers the cases with nothing to do: a price that does not depend on the schema, and
// an empty schema. False means that no schema could be had, for example without a table, or that
// applying it failed. YKeepVereinbartenPreis wraps the call so that an agreed price outlasts it.
template <class Face>
bool Y_PosTabEntryBasis<Face>::ApplyKalkSchemaIntern() {
  if (!DependsOnKalkSchema()) return true;
  Y_KalkSchema schema;
  if (!GetKalkulationsSchema(schema)) return false;
  return schema.IsEmpty() || YKeepVereinbartenPreis(m_artikelPreis, [&] { return this->ApplyKalkSchema(schema); });
}

template <class Face>
std::unique_ptr<Y_PosTabEntryVglKalkPreis> Y_PosTabEntryBasis<Face>::CreateVglKalkPreisBearbeiter(Y_LumoAnsicht ansicht,
                                                                                                  int) {
  Y_ArtikelEntryPreisManager manager(this);
  // If the price already rests on an article calculation, the comparison starts from a copy of
  // that basis, so that working on it leaves the entry alone. In all other cases the manager
  // builds a basis from the evaluation basis and the times. If that gives none, its error is
  // reported and the result is null.
  const IPreisBasis* const eigene = m_artikelPreis.GetPreisBasis();
  std::unique_ptr<IPreisBasis> basis =
      eigene && m_preisBasis.IstArtikelKalkulation()
          ? eigene->CreateCopy(GetMandantenWaehrungIntern())
          : manager.CreateKalkPreisBasis(m_artikelPreis.GetAuswerteBasis(), m_artikelZeit);
  if (basis) return std::make_unique<Y_PosTabEntryVglKalkPreis>(this, std::move(basis), ansicht);

  YReportError(L"ERF_ERR_CHANGE_PREISBASIS", {}, manager.GetError());
  return nullptr;
}

// ---- For the grid row

template <class Face>
Y_LStringW Y_PosTabEntryBasis<Face>::GetEinzelPreisSymbolIntern() const {
  if (this->IsDirty(Face::DirtyPreis)) AktualisierePreisDaten();
  return m_preisSymbol.Get();
}

template <class Face>
Y_LStringW Y_PosTabEntryBasis<Face>::GetArtikelPreisSymbolIntern() const {
  // The order of the two conditions matters: without a table AskTabelle gives false, and
  // GetPosTab() on the right is then not reached.
  const bool korrigiert = AskTabelle(*this, &Y_PosTab::IsModeSet, Y_PosTab::ShowPreisKorrektur) &&
                          m_artikelPreis.ContainsEkAnpassung(this->GetPosTab()->GetPriceThreshold());
  return (korrigiert ? Y_AtLumoSymbol::Preiskorr() : Y_AtLumoSymbol::NoSymbol()).Get();
}

template <class Face>
Y_LStringW Y_PosTabEntryBasis<Face>::GetLangTextSymbolIntern() const {
  // The mark needs both: the mode of the table that shows it, and a text entered by hand.
  const bool korrigiert =
      AskTabelle(*this, &Y_PosTab::IsModeSet, Y_PosTab::ShowTextKorrektur) && m_textBasis.IstHandeingabe();
  return (korrigiert ? Y_AtLumoSymbol::Textkorr() : Y_AtLumoSymbol::NoSymbol()).Get();
}

// A change drops them all: the row is clean again as soon as it is written in one of the views.
template <class Face>
template <class Create>
auto Y_PosTabEntryBasis<Face>::GetValidator(Spalte spalte, Y_LumoAnsicht ansicht, Create create) const -> Validator {
  // The set is also built when the first validator is asked for. While the row stays dirty, each
  // call starts an empty set, so validators are reused only once the row has been written.
  if (!m_validatoren || this->IsDirty(Face::DirtyZeile)) m_validatoren = std::make_unique<Validatoren>();
  // One slot for each column and view; the bool serves as index, 0 for the business partner's view
  // and 1 for the Mandant.
  Validator& validator = (*m_validatoren)[std::size_t(spalte)][ansicht.IsMandantActive()];
  if (!validator) validator = create();
  return validator;
}

template <class Face>
auto Y_PosTabEntryBasis<Face>::GetMengenValidatorIntern() const -> Validator {
  // An amount has no currency and is the same in both views, so the default view is passed and a
  // single slot is used.
  return GetValidator(Spalte::Menge, {},
                      [&] { return m_artikelMenge.CreateGesamtMengenValidator(Y_ArtikelMenge::AnzeigeEinheit); });
}

template <class Face>
auto Y_PosTabEntryBasis<Face>::GetArtikelPreisValidatorIntern(Y_LumoAnsicht ansicht) const -> Validator {
  return GetValidator(Spalte::ArtikelPreis, ansicht, [&] {
    const Y_PosTabValidatorFactory factory;
    // If amounts are shown in the original unit, a plain price format will do. Otherwise the
    // validator also gets the unit of the amount, since the price then refers to a unit that
    // differs from the original one.
    return m_artikelMenge.IsAnzeigeEinheitGleichOriginalEinheit()
               ? factory.CreatePreisValidator(GetWaehrungIntern(ansicht))
               : factory.CreateArtikelPreisValidator(GetMenge().GetEinheit(), GetWaehrungIntern(ansicht));
  });
}

template <class Face>
auto Y_PosTabEntryBasis<Face>::GetEinzelPreisValidatorIntern(Y_LumoAnsicht ansicht) const -> Validator {
  return GetValidator(Spalte::Preis, ansicht,
                      [&] { return Y_PosTabValidatorFactory().CreatePreisValidator(GetWaehrungIntern(ansicht)); });
}

// The method bodies are visible only in this source, so other sources can link just against the
// interfaces listed here. A further kind of entry needs its own line, and its own branch in
// s_ebene.
template class Y_PosTabEntryBasis<IPositionEntry>;
template class Y_PosTabEntryBasis<IZubehoerEntry>;
template class Y_PosTabEntryBasis<IFolgeZubehoerEntry>;
template class Y_PosTabEntryBasis<IPosExtensionEntry>;
