// What the imported entries of the single levels do in their own way
#include "lumo/entries/YEntrySteps.h"
#include "lumo/entries/YStammdatenLeser.h"
#include "lumo/import/YImportedPosExtensionEntry.h"
#include "lumo/import/YImportedPositionEntry.h"
#include "lumo/import/YImportedSubPositionEntry.h"
#include "lumo/postab/IPosNummerAgent.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YPosTabEntryFactory.h"
#include "lumo/postab/YPositionsBauNummer.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/status/YPositionsStatus.h"
#include "lumo/subentries/YAnbauZuschlaege.h"
#include "lumo/transfer/YTransferDatenBasis.h"
#include "platform/trade/YBelegTermin.h"

namespace {
// A missing key counts as success and leaves the number as it was. For a text that is no number,
// the collected reasons are passed on to error.
bool ReadPosNummer(const Y_StammdatenLeser& leser, const Y_LStringW& key, Y_PosNummer& nummer, Y_Error& error) {
  Y_LStringW text;
  Y_Error gruende;
  return !leser.Read(key, text) || nummer.FromString(text, gruende.MitSammelModus()) || YFail(error, gruende);
}
}  // namespace

// ---- Position

bool Y_ImportedPositionEntry::AfterInsert(const Y_LumoCopySettings* copy) {
  Y_EntrySteps::ResolveMwst(*this);
  // The chain stops at the first failure, so extensions and accessories are only inserted once the
  // position has both its numbers.
  return Y_EntrySteps::NumberPosition(*this, false) &&
         m_posTab->GetPosNbrInternManager()->CreatePosNbr(this, m_posNbrIntern) &&
         Y_EntrySteps::AfterInsert(m_extensions, copy) && Y_EntrySteps::AfterInsert(m_zubehoere, copy);
}

bool Y_ImportedPositionEntry::DoAfterDelete() {
  Y_EntrySteps::LeaveSumPositionen(*this);
  return Y_EntrySteps::AfterDelete(m_zubehoere);
}

Y_String_Array Y_ImportedPositionEntry::GetRequiredKeys() const {
  // Texts and ZwSum entries can do without nr, which other positions must have.
  if (IsTextEntry() || IsZwSumEntry()) return {L"stk", L"pos"};
  return {L"stk", L"pos", L"nr"};
}

bool Y_ImportedPositionEntry::ReadLevelData(const Y_StammdatenLeser& leser, Y_Error& error) {
  // The quantity is read first because the status is made from it. A negative one counts as 0
  // there, so -2 gives the status for 0, while m_stueck keeps the -2.
  leser.Read(L"stk", m_stueck);
  bool ok = ChangeStateTo(leser.CreateStatus(std::max(m_stueck, 0)));
  ok &= ReadPosNummer(leser, L"pos", m_posNbr, error);
  ReadPosNummer(leser, L"pos_lv", m_posNbrArchitekt, NoError());  // a tender's number may be too long to count
  ok &= ReadPosNummer(leser, L"pos_int", m_posNbrIntern, error);
  if (const Y_ExchangeItemSequence* liste = leser.Data().GetItemSequence(L"pos_baunr_list"))
    ok &= ReadBauNummern(*liste);
  // Without this item both dates stay as they are. With it they are taken over even if reading the
  // list failed, and the failure shows in the result.
  if (const Y_ExchangeItem* liste = leser.Data().GetItem(L"termine")) {
    Y_BelegTerminListe termine;
    ok &= termine.FromExchangeItem(liste);
    m_lieferTermin = termine.GetLieferTermin();
    m_montageTermin = termine.GetMontageTermin();
  }
  // The hint is dispensable: its outcome does not enter ok.
  leser.ReadEntbehrliches(
      [&](Y_Error& grund) { return Y_TransferDatenBasis::ImportiereHinweis(m_hinweis, &leser.Data(), grund); });
  return ok;
}

bool Y_ImportedPositionEntry::ReadBauNummern(const Y_ExchangeItemSequence& liste) {
  Y_PositionsBauNummer nummern;
  // The number follows the place in the list, not the count of values: if the second of three has
  // no value, the others get 1 and 3.
  for (int i = 0; i < liste.GetCount(); ++i)
    if (const Y_ExchangeValue* nummer = liste.GetItemValueByIdx(i))
      nummern.InsertPosBauNummerEntry(std::make_unique<Y_BauNummerEinzelEintrag>(nummer->GetStringValue(), i + 1));
  return m_status->SetPositionsBaunummer(nummern);
}

// ---- Accessory

bool Y_ImportedSubPositionEntry::AfterInsert(const Y_LumoCopySettings* copy) {
  return Y_ImportedEntry::AfterInsert(copy) && Y_EntrySteps::AfterInsert(m_folgeZubehoere, copy);
}

// Other than in a position, the own number is only read if the basic data could be read.
bool Y_ImportedSubPositionEntry::ReadLevelData(const Y_StammdatenLeser& leser, Y_Error& error) {
  return Y_ImportedEntry::ReadLevelData(leser, error) && ReadPosNummer(leser, L"zub", m_posNbr, error);
}

// ---- Extension

Y_ID Y_ImportedPosExtensionEntry::GetIdMwstKey() const {
  // An extension has no tax key of its own. It uses its owner's, and without an owner the key for
  // no entry.
  return m_owner ? m_owner->GetIdMwstKey() : Y_KidFactory::GetKidKeinenEintrag();
}

Y_ID Y_ImportedPosExtensionEntry::GetIdMwst2Key() const {
  return m_owner ? m_owner->GetIdMwst2Key() : Y_KidFactory::GetKidKeinenEintrag();
}

X_Id Y_ImportedPosExtensionEntry::GetAnbauId() const {
  const Y_ExchangeItemClass* const daten = GetImportDataClass();
  Y_ID kid;
  return daten && YReadValue(*daten, L"anbauid", kid) ? X_Id(kid) : X_Id();
}

void Y_ImportedPosExtensionEntry::SetAnbauId(const X_Id& anbau) {
  // Without import data there is nowhere to keep the id, and GetAnbauId goes on returning an empty
  // one.
  if (!GetImportDataClass()) return;
  GetImportDataClass()->SetItem(L"anbauid", anbau);
  m_importData.Store();
}

bool Y_ImportedPosExtensionEntry::ChangePosArtTo(std::unique_ptr<Y_PosTabEntryArt> art) {
  // The former kind is copied before the base class changes it, since the surcharges are adjusted
  // afterwards and need it for that. If the change fails, they are left alone.
  const auto bisher = m_posArt->CreateCopy();
  return Y_ImportedEntry::ChangePosArtTo(YGetArtUnterAnbau(*this, std::move(art))) &&
         YGiveArtToZuschlaege(*this, *bisher);
}

int Y_ImportedPosExtensionEntry::GetRang() const {
  if (IsAnbauEntry()) return 2;
  if (IsZuschlagFaktorEntry()) return 1;
  // Any other kind is reported as unknown but does not stop the caller, who gets the lowest rank,
  // 0.
  Y_Error error;
  error.AddTailError(Y_PosTabEntryFactory::DescribeUnknown(GetObjectName()));
  YReportError(error);
  return 0;
}
