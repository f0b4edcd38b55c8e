/*
 * Turns lines of a foreign document into entries that keep what they came with until an ordinary
 * entry can be made from them. SetPosTabEntryData reads a line through a Y_StammdatenLeser, first
 * the class name and plain fields, then level data, article and price, and StoreImportData sets
 * aside what the later class will need. CreateOriginalEntry makes an entry of the class named in
 * m_objectName and lets it copy from this one. Level supplies the factory function and the picking
 * function, which differ from base to base; the rest is shared by the four instantiations at the
 * end.
 */
#include "lumo/import/YImportedEntry.h"

#include "lumo/entries/YEntryRow.h"
#include "lumo/entries/YEntrySteps.h"
#include "lumo/entries/YStammdatenLeser.h"
#include "lumo/managers/YImportedPosTabEntryManager.h"
#include "lumo/postab/YPosTabEntryFactory.h"
#include "lumo/pricebases/IPreisBasis.h"
#include "lumo/settlement/YImportedPosTabEntryPreisManager.h"
#include "lumo/transfer/YTransferDatenBasis.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/core/YStepLog.h"

namespace {
// What makes the ordinary entries of a level, and what picks their data out of a foreign line
template <class Base>
struct Level;
// The primary template is declared without a body, so a base that has no specialisation here does
// not compile once Create or Take is used.
template <>
struct Level<Y_PositionEntry> {
  static constexpr auto Create = Y_PosTabEntryFactory::CreatePositionByClassName;
  static constexpr auto Take = &Y_ImportedPosTabEntryManager::TakePositionImportData;
};
template <>
struct Level<Y_SubPositionEntry> {
  static constexpr auto Create = Y_PosTabEntryFactory::CreateZubehoerByClassName;
  static constexpr auto Take = &Y_ImportedPosTabEntryManager::TakeSubPositionImportData;
};
template <>
struct Level<Y_FolgeZubehoerEntry> {
  static constexpr auto Create = Y_PosTabEntryFactory::CreateFolgeZubehoerByClassName;
  static constexpr auto Take = &Y_ImportedPosTabEntryManager::TakeFolgeZubehoerImportData;
};
template <>
struct Level<Y_PosExtensionEntry> {
  static constexpr auto Create = Y_PosTabEntryFactory::CreatePosErgaenzungByClassName;
  static constexpr auto Take = &Y_ImportedPosTabEntryManager::TakePosExtensionImportData;
};
}  // namespace

template <class Base>
Y_ImportedEntry<Base>::Y_ImportedEntry(const Y_ID& kid, Owner* owner) : Y_EntryKind<Base>(kid, owner) {
  // Entries made with an id start with the hand-entry basis, and ReadPreis may replace it. The
  // constructor that takes just an owner does not set it, as loading or copying follows there.
  this->InitPreisBasis(Y_AtArtikelPreisBasis::Handeingabe());
}

template <class Base>
bool Y_ImportedEntry<Base>::SetPreisBasis(const Y_LStringW&) {
  return YForbiddenCall();
}

template <class Base>
bool Y_ImportedEntry<Base>::AfterInsert(const Y_LumoCopySettings*) {
  // It counts before anybody has matched it. An extension is taxed like its position.
  if (!this->IsPosExtension()) Y_EntrySteps::ResolveMwst(*this);
  // Compiled for bases that have an m_owner; the others get the plain true below. Without an
  // owner, an entry that is no extension gives false before IsVerrechnet is even asked, and so
  // does a settled entry whose price display cannot be changed.
  if constexpr (requires { this->m_owner; })
    return (this->m_owner || this->IsPosExtension()) &&
           // What is settled takes the VAT of its owner by this.
           (!this->IsVerrechnet() || this->ChangePreisDarstellungTo(Y_AtZubehoerPreisDarst::Verrechnet()));
  return true;
}

template <class Base>
void Y_ImportedEntry<Base>::FillRow(Y_EntryRow& row, Y_LumoAnsicht ansicht) const {
  Y_EntryKind<Base>::FillRow(row, ansicht);
  // The base has filled the row by now, so these cells are emptied afterwards; in the other order
  // it could fill them again. The symbol is then put back for entries that are not positions.
  row.PosNbrArchitekt = row.LangTextSymbol = {};
  // What the host's table expects of these rows
  if (!this->IsPosition()) row.LangTextSymbol.Value = Y_LStringW(L"Sym");
  if (this->IsAnbauEntry()) row.ClassName = L"Y_ImportedAnbauEntry";
}

// ---- Its own data

template <class Base>
void Y_ImportedEntry<Base>::CopyKindFrom(const IPosTabEntry& other) {
  // Nothing checks this cast: the caller must pass an imported entry of the same Base.
  const auto& source = static_cast<const Y_ImportedEntry&>(other);
  m_objectName = source.m_objectName;
  m_importFehler = source.m_importFehler;
  m_importData = source.m_importData;
}

template <class Base>
void Y_ImportedEntry<Base>::ArchiveFields(Y_Fields& f, Y_Archive&) {
  f.Version(this->ClassName(), 2);
  f({}, m_objectName);
  f({}, m_importFehler, 2);
  m_importData.Field(f, {});
}

template <class Base>
void Y_ImportedEntry<Base>::ItemFields(Y_Fields& f) {
  f.Version(this->ClassName(), 1);
  f(L"objectname", m_objectName, f.Required);
  // Required because CreateOriginalEntry finds the class by this name.
  X_Blob importData(m_importData.GetArchive());
  YNullableField(f, L"importdata", importData);
  // The same code serves loading and saving. The blob starts with the present archive, and just on
  // loading does its content go back into m_importData.
  if (f.IsLoading()) m_importData.SetArchive(importData.ToKArchiveSC());
  f(L"importfehlerliste", m_importFehler);
}

template <class Base>
void Y_ImportedEntry<Base>::AddImportFehler(const Y_Error& error) {
  m_importFehler.RemoveAll();
  m_importFehler.AddError(error);
  this->SetDirty(IPosTabEntry::CauseFehler);
}

template <class Base>
void Y_ImportedEntry<Base>::AddImportFehler(const Y_ErrorLog& log) {
  // The log is folded into one error first. The other overload clears the list before it adds, so
  // passing the errors on one at a time would leave the last alone.
  AddImportFehler(YAsError(log));
}

// ---- The foreign data

template <class Base>
Y_ExchangeItemClass* Y_ImportedEntry<Base>::GetImportDataClass() const {
  return YItemClass(GetImportData());
}

template <class Base>
bool Y_ImportedEntry<Base>::StoreImportData(Y_ExchangeItem* source, Y_Error& error) {
  // A source that is no item class leaves the earlier import data in place and adds nothing to
  // error.
  if (!YItemClass(source)) return false;
  auto item = std::make_unique<Y_ExchangeItemClass>(L"importdata");
  Y_ImportedPosTabEntryManager manager;
  const bool ok = (manager.*Level<Base>::Take)(item.get(), source);
  if (!ok) error.AddTailError(manager.GetError());
  // Stored even when picking failed, so the entry keeps whatever was gathered up to then.
  m_importData.Set(std::move(item));
  return ok;
}

template <class Base>
auto Y_ImportedEntry<Base>::CreateOriginalEntry(Owner* owner) const -> std::unique_ptr<Face> {
  // The owner passed in wins; without one the new entry gets the owner of this one.
  std::unique_ptr<Face> entry = Level<Base>::Create(owner ? owner : this->GetOwnOwner(), m_objectName);
  if (!entry) return nullptr;
  entry->CopyFromImportedPosTabEntry(this);  // what is missing has been reported, and the checks will find it
  const auto istSeiner = [&](const Y_SingleLanguageRTFText& text) {  // whoever has checked the line wrote it
    return text.HasLanguage(this->GetGpIsoSprachCode()) && !text.IsEmpty();
  };
  // The kind is asked of the new entry, but the texts are those of this one. A text in another
  // language or an empty one does not count, and none_of is also true for an empty list, so an
  // entry without texts takes this branch too.
  if ((entry->IsTextEntry() || entry->IsZwSumEntry() || entry->IsFreeArtikelEntry() || entry->IsFreeZubehoerEntry()) &&
      std::ranges::none_of(this->m_langText.GetTexts(), istSeiner))
    Y_EntrySteps::GibKundenSeinenText(*entry, this->GetMandantenIsoSprachCode());
  return entry;
}

// Every step runs even after one has failed, so that the log names all that is wrong with the line.
template <class Base>
bool Y_ImportedEntry<Base>::SetPosTabEntryData(Y_ExchangeItemClass& data, Y_ErrorLog& log) {
  return Y_StammdatenLeser::Run(*this, &data, log, [&](Y_StammdatenLeser& leser) {
    // Has to come before the other steps: ReadArtikel asks IsTextEntry and IsZwSumEntry, and an
    // imported position answers them by comparing this name.
    m_objectName = data.GetName();
    Y_Error error;
    // The one early way out: if a required key is missing, the remaining steps are not tried.
    if (!Y_YappfwModulHelper::CheckXKeyPresence(GetRequiredKeys(), &data, error)) return leser.Check(false, error);
    leser.Read(L"kurzbez", this->m_kurzBez);
    if (Y_LStringW notiz; leser.Read(L"posnotiz", notiz)) this->SetNotiz(notiz, IPosTabEntry::GetNotizNewLineText());
    leser.Read(L"rabattierbar", this->m_kundenRabattFaehig);
    leser.Read(L"skontierbar", this->m_skontoFaehig);

    bool ok = ReadLevelData(leser, error);
    // &= evaluates its right side even when ok is already false, where && would skip the step and
    // its messages.
    ok &= ReadArtikel(leser, error);
    // Stands after the level and article data because it takes the import data out of the line.
    ok &= StoreImportData(&data, error);
    ok &= Y_TransferDatenBasis::ImportiereLangText(this->m_langText, this->GetMandantenIsoSprachCode(), &data, error);
    this->SetLangTextAktuell();
    // Lines of parts lists skip the delivery information. For the others its outcome does not
    // enter ok, so unreadable information does not by itself fail the line.
    if (const Y_ExchangeItem* const info = data.GetItem(L"lieferinfo"); info && !this->IsFolgeZubehoer())
      leser.ReadEntbehrliches(
          [&](Y_Error& grund) { return Y_TransferDatenBasis::ImportiereLieferInfo(this->m_lieferInfo, info, grund); });
    return leser.Check(ok, error);
  });
}

template <class Base>
bool Y_ImportedEntry<Base>::ReadLevelData(const Y_StammdatenLeser& leser, Y_Error&) {
  leser.Read(L"stk", this->m_stueck);
  leser.Read(L"intern", this->m_intern);
  return true;
}

// A text line has nothing of an article, a subtotal only quantity and weight.
template <class Base>
bool Y_ImportedEntry<Base>::ReadArtikel(const Y_StammdatenLeser& leser, Y_Error& error) {
  if (this->IsTextEntry()) return true;
  Y_ExchangeItemClass& data = leser.Data();
  bool ok =
      leser.Menge([&](Y_ArtikelMenge& menge, Y_Error& reason) { return menge.InitByImportedData(&data, reason); });
  if (this->IsPosition()) ok &= leser.Gewicht(&Y_ArtikelGewicht::InitByImportedData);
  if (this->IsZwSumEntry()) return ok;
  leser.Read(L"nr", this->m_artikelNr);
  ok &= Y_TransferDatenBasis::ImportierePicture(this->m_picture, this->m_kid.ToString(), &data, error);
  // ReadPreis stands to the left of && so that it runs, and reports, even when ok is already
  // false.
  return ReadPreis(leser) && ok;
}

template <class Base>
bool Y_ImportedEntry<Base>::ReadPreis(const Y_StammdatenLeser& leser) {
  Y_ArtikelPreis& preis = this->m_artikelPreis;
  Y_ImportedPosTabEntryPreisManager manager(this);
  bool ok = leser.Check(manager.CreateAuswerteBasis(preis, &leser.Data()), manager.GetError());
  // Tried even if the evaluation basis could not be made, so both failures can reach the log.
  ok &= leser.Check(L"ERF_ERR_ARTIKELPREIS_INIT_FAILED",
                    [&](Y_Error& error) { return preis.InitByImportedData(&leser.Data(), error); });
  // A price without a basis leaves m_preisBasis as it was, for instance at the hand entry set by
  // the constructor.
  if (const IPreisBasis* basis = preis.GetPreisBasis()) this->m_preisBasis = basis->GetAtPreisBasis();
  return ok;
}

// The member bodies are visible in this file alone. A further base needs a line here, its extern
// twin in the header and a specialisation of Level.
template class Y_ImportedEntry<Y_PositionEntry>;
template class Y_ImportedEntry<Y_SubPositionEntry>;
template class Y_ImportedEntry<Y_FolgeZubehoerEntry>;
template class Y_ImportedEntry<Y_PosExtensionEntry>;
