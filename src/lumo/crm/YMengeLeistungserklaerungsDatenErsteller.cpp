/*
 * Writes the single measures of one position into a list "masse", one item per measure with its
 * unit and value. Success does not depend on the count: without single measures the list stays
 * empty.
 */
#include "lumo/crm/YMengeLeistungserklaerungsDatenErsteller.h"

#include "lumo/measures/IMass.h"
#include "lumo/measures/YPosTabEntryMenge.h"

bool Y_MengeLeistungserklaerungsDatenErsteller::DoWork(const Y_PosTabEntryMenge* menge,
                                                       const Y_LeistungserklaerungsSettings&) {
  if (!menge || !GetZiel()) return false;
  auto& masse = GetZiel()->AddNew<Liste>(L"masse");
  for (const IMass* mass : menge->GetEinzelMengen()) {
    if (!mass->IsEinzelMass()) continue;
    Item& item = masse.AddNew<Item>(GetMassKey(*mass));
    item.AddItem(L"einheit", mass->GetEinheitKurzBez());
    item.AddItem(L"mass", mass->GetMenge().GetValue());
  }
  return true;
}
