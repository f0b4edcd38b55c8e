#include "lumo/crm/YLeistungserklaerungsDatenErstellerBasis.h"

#include "platform/appfw/IEnum.h"

// The keys are the property and the class: "WINDLAST_B3", "SCHLAGREGENDICHTHEIT_NPD".
Y_LStringW Y_LeistungserklaerungsDatenErstellerBasis::GetIftDinValue(const IEnum& klasse) {
  const Y_LStringW key = klasse.Get();
  const std::wstring_view text = key, name = text.substr(text.find(L'_') + 1);
  return name.empty() || name == L"NPD" ? L"npd" : Y_LStringW(name);
}
