/*
 * Maps the short names of units to the codes of the German e-invoice, from a file and a built-in
 * table, for one shared instance.
 */
#include "lumo/einvoice/YERechDeuDict.h"

#include "platform/appfw/YSettings.h"
#include "platform/core/YSingletonManager.h"
#include "platform/core/YUnicodeTextFile.h"

Y_ERechDeuDict::Y_ERechDeuDict() {
  const Y_LStringW folder = YGetSettings().GetSystemSetting().GetSystemDir();
  // The file comes before the built-in units, because the insertion below leaves entries already
  // present alone; reversed, the file could not override them.
  Y_UnicodeTextFile::ReadDictionary(Y_FileName(folder + L"erechdeuunit.ini"), m_codes);
  m_codes.insert({{L"Stck", L"H87"},
                  {L"m", L"MTR"},
                  {L"mm", L"MMT"},
                  {L"m²", L"MTK"},
                  {L"m³", L"MTQ"},
                  {L"Kg", L"KGM"},
                  {L"min", L"MIN"},
                  {L"Std", L"HUR"},
                  {L"h", L"HUR"}});
}

Y_LStringW Y_ERechDeuDict::GetCode(const Y_LStringW& kurzBez) const {
  const Y_LStringW* const code = m_codes.pFindValueAt(kurzBez);
  return code ? *code : kurzBez;
}

const Y_ERechDeuDict& YGetERechDeuDict() { return Y_Singleton<Y_ERechDeuDict>::GetInstance(); }
