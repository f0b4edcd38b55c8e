// The four lines that only show a sum.
#include "lumo/documents/IBeleg.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/totalstable/YNettoSummenEntry.h"
#include "lumo/totalstable/YPositionsSummenEntry.h"
#include "lumo/totalstable/YPositionsSummenUnrabattiertEntry.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YZahlBarSummenEntry.h"
#include "platform/appfw/YAtVKBelegArt.h"

// The text is requested in the partner's and the company's language together, as for the other
// sums below.
bool Y_PositionsSummenUnrabattiertEntry::GetStdDruckText(Y_MultiLanguageRTFText& text) const {
  return Y_BelegManager::GetPositionsSummenUnrabattiertText(text, GetGpIsoSprachCode(), GetMandantenIsoSprachCode());
}
bool Y_PositionsSummenEntry::GetStdDruckText(Y_MultiLanguageRTFText& text) const {
  return Y_BelegManager::GetPositionsSummenText(text, GetGpIsoSprachCode(), GetMandantenIsoSprachCode());
}
bool Y_NettoSummenEntry::GetStdDruckText(Y_MultiLanguageRTFText& text) const {
  return Y_BelegManager::GetNettoSummenText(text, GetGpIsoSprachCode(), GetMandantenIsoSprachCode());
}
bool Y_ZahlBarSummenEntry::GetStdDruckText(Y_MultiLanguageRTFText& text) const {
  // Without a table or an owning document the line takes the wording for an amount to be paid; a
  // credit note turns it into one to be refunded.
  const IBeleg* const beleg = GetSumTab() ? GetSumTab()->GetOwner() : nullptr;
  const auto quelle = beleg && beleg->GetBelegArt().IstGutschrift() ? Y_BelegManager::GetZuErstattenderBetragText
                                                                    : Y_BelegManager::GetZuZahlenderBetragText;
  return quelle(text, GetGpIsoSprachCode(), GetMandantenIsoSprachCode());
}
bool Y_ZahlBarSummenEntry::RenewDruckText() {
  Y_MultiLanguageRTFText text;
  // The wording depends on the kind of document, so the text given on insertion may need
  // replacing. If no standard text can be had, the present one stays.
  return GetStdDruckText(text) && SetMultiLanguageDruckTxt(text);
}

Y_SumTabEntry::Zellen Y_PositionsSummenUnrabattiertEntry::GetZellen(Y_LumoAnsicht ansicht) const {
  Zellen zellen = Y_SummenZeile::GetZellen(ansicht);
  // The row still goes to the view when this is false; only its visibility cell changes.
  zellen.Sichtbar = IsTabModeSet(Y_SumTab::MitRabattSummen);
  return zellen;
}

void Y_SummenZeile::Fields(Y_Fields& f) {
  // The base fields come first, then a version entry and no values, as these lines add none to
  // store.
  Y_SumTabEntry::Fields(f);
  f.Version(ClassName(), 1);
}
