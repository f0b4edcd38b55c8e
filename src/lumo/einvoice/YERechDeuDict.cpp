#include "lumo/einvoice/YERechDeuDict.h"

#include "platform/appfw/YSettings.h"
#include "platform/core/YSingletonManager.h"
#include "platform/core/YUnicodeTextFile.h"

Y_ERechDeuDict::Y_ERechDeuDict() {
  const Y_FileName name(YGetSettings().GetSystemSetting().GetSystemDir() + L"erechdeuunit.ini");
  Y_UnicodeTextFile datei;
  if (name.Exists() && datei.Open(name, Y_UnicodeTextFile::Read, NoError()))
    for (Y_LStringW zeile; datei.ReadLine(zeile);)
      if (const Y_String_Array teile = StringToTokenList(zeile, L'|'); teile.size() == 2)
        m_codes.emplace(teile[0], teile[1]);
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
