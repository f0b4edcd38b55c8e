#include "lumo/totalstable/YImportedZuAbschlagEntry.h"

#include "lumo/postab/YSumTabEntryFactory.h"
#include "lumo/totalstable/YSumTabItem.h"
#include "platform/appfw/YYappfwModulHelper.h"

std::unique_ptr<Y_ZuAbschlagVorMwstEntry> Y_ImportedZuAbschlagEntry::CreateZuAbschlagVorMwstEntry(
    Y_SumTab* table) const {
  auto zeile = Y_SumTabEntryFactory::CreateZuAbschlagVorMwstEntryByClassName(table ? table : GetSumTab(), m_klasse);
  if (zeile) zeile->CopyFromImportedSumTabEntry(this);
  return zeile;
}

bool Y_ImportedZuAbschlagEntry::DoAfterInsert() { return m_abschlag ? BestimmeMwstKeys() : GetSumTab() != nullptr; }

void Y_ImportedZuAbschlagEntry::GetCauseInValid(Y_Error& error) const {
  Y_SumTabEntry::GetCauseInValid(error);
  m_importFehler.ToError(error);
}

void Y_ImportedZuAbschlagEntry::AddImportFehler(const Y_ErrorLog& log) {
  Y_Error error;
  log.ToError(error);
  SetImportFehler(error);
}

void Y_ImportedZuAbschlagEntry::SetImportFehler(const Y_Error& error) {
  m_importFehler.RemoveAll();
  m_importFehler.AddError(error);
}

void Y_ImportedZuAbschlagEntry::Fields(Y_Fields& f) {
  Y_ZuAbschlagVorMwstEntry::Fields(f);
  f.Version(StaticClassName(), 2);
  f({}, m_klasse);
  f({}, m_importFehler, 2);
}

void Y_ImportedZuAbschlagEntry::Exchange(Y_SumTabItem& item) {
  Y_ZuAbschlagVorMwstEntry::Exchange(item);
  item.Version(StaticLowerClassName(), 1, 1);
  item.Required(L"objectname", m_klasse);
  item.OptionalChild(L"importfehlerliste", m_importFehler);
}

Y_SumTabEntry::Zellen Y_ImportedZuAbschlagEntry::GetZellen(Y_LumoAnsicht ansicht) const {
  Zellen zellen = Y_SumTabEntry::GetZellen(ansicht);
  zellen.InfoOhneSymbol = Normal;
  return zellen;
}
