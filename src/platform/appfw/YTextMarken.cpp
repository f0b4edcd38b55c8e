/*
 * Decides which marks a text may contain and puts values in their place. The definition functions
 * collect the permitted marks from constant lists; the filler then takes such a definition and
 * asks an object for the value of each mark found in the text. Marks that the definition does not
 * hold are left alone. The remaining functions build the names under which forms are found in a
 * text schema.
 */
#include "platform/appfw/YTextMarken.h"

#include "platform/appfw/YFieldContainer.h"
#include "platform/appfw/YTechnikKey.h"
#include "platform/core/YError.h"
#include "platform/store/IExportable.h"

namespace {
// What every document answers. A mark with "\" at its end stands for all that its part answers.
constexpr Y_LStringW BelegMarken[] = {L"BELEG_ART",
                                      L"BELEG_NUMMER",
                                      L"BELEG_BEZEICHNUNG",
                                      L"REF_BELEG_NUMMER",
                                      L"BELEG_ENTRY_ERLOESKONTO",
                                      L"BELEG_ENTRY_FIBUKOSTENSTELLE",
                                      L"GPX_NP_VERTRIEBSGEBIET",
                                      L"NP_BELEG_ART_SPR",
                                      L"BELEG_NP_UW_WERT_QM",
                                      L"BELEG_NP_UW_WERT_STK",
                                      L"SYSTEM\\NP_MANDANT\\",
                                      L"BELEG_BEARBEITER\\",
                                      L"VSX_ERFASSER\\",
                                      L"BELEG_NP_ANSCHRIFT\\",
                                      L"GPX_NP_LIEFERANSCHRIFT\\",
                                      L"GPX_NP_RECHNUNGSANSCHRIFT\\",
                                      L"NP_MEHRWERTSTEUER\\",
                                      L"NP_TERMINE\\",
                                      L"BELEG_NP_BELEGDATUM\\",
                                      L"BELEG_NP_ERFASSUNGSDATUM\\",
                                      L"BELEG_NP_UEBERNAHMEDATUM\\",
                                      L"BELEG_NP_LIEFERTERMIN\\",
                                      L"BELEG_NP_MONTAGETERMIN\\",
                                      L"BELEG_NP_AUFMASSTERMIN\\",
                                      L"BELEG_NP_VERKAUFSPREISDATUM\\",
                                      L"BELEG_NP_NACHFASSDATUM\\",
                                      L"VERTRAGSKONTO\\"};
// Templates hold these marks, so their spelling stays.
constexpr Y_LStringW VorgangMarken[] = {L"VORGANG_NUMMER",
                                        L"VORGANG_BEZEICHNUNG",
                                        L"VORGANG_PROJECTDIR",
                                        L"HAS_VORGANG_PROJEKTDIR",
                                        L"KUNDEN_NUMMER",
                                        L"GPX_KUNDENNUMMERINTER",
                                        L"GPX_NP_ANSCHRIFT\\",
                                        L"GPX_NP_LIEFERANSCHRIFT\\",
                                        L"GPX_NP_RECHNUNGSANSCHRIFT\\",
                                        L"GPX_NP_ITKONTAKTE\\",
                                        L"GPX_NP_RELATED_GPS\\"};
constexpr Y_LStringW AbschlagMarken[] = {L"BELEG_ZAHLUNGSEINGANGSDATUM\\", L"BELEG_WERTSTELLUNGSDATUM\\"};

// The marks of the Vorgang go under a prefix, so "KUNDEN_NUMMER" is entered as
// "NP_VORGANG\KUNDEN_NUMMER". Without it the marks for delivery and invoice address, which stand
// in both lists, would collide.
void AddBelegMarken(Y_FieldContainerDef& def) {
  for (const Y_LStringW& mark : BelegMarken) def.AddField(mark);
  for (const Y_LStringW& mark : VorgangMarken) def.AddField(L"NP_VORGANG\\" + mark);
}
}  // namespace

// Changes the text in place. The object is asked only for marks that def contains.
bool Y_TextMarkenFueller::GetTextMitGefuelltenMarken(IRTFStream& text, const IExportable& object,
                                                     const Y_FieldContainerDef& def, Y_FieldContainerInfo* info,
                                                     int mode, Y_Error&) {
  // Without an info the values are formatted with a null context.
  const IFormatContext* context = info ? info->GetFormatContext() : nullptr;
  text.FillFields([&](const Y_LStringW& key, IRTFStream& value) {
    // Comes before the mode is looked at, so a mark unknown to def stays in the text even in mode
    // 1.
    if (!def.ContainsField(key)) return false;
    Y_FieldContainerItem item(key);
    // The callback returns whether the mark is to be replaced. In mode 1 an unanswered mark
    // returns true with value untouched, which removes it; in mode 0 it returns false and the mark
    // stays.
    if (!object.FillFieldContainer(key, item, info)) return mode == 1;
    // An object may answer true without setting a value; its mark is then replaced by what the
    // empty item yields, in either mode.
    value = item.GetValue().ToRichText(context);
    return true;
  });
  return true;
}

bool Y_SumTabEntryDruckTextMarken::CreateFieldContainerDef(Y_FieldContainerDef& def) {
  // These two dates belong to the line itself and are not offered by Y_VKBelegMarken.
  for (const Y_LStringW& mark : AbschlagMarken) def.AddField(mark);
  AddBelegMarken(def);  // of the document that the line refers to
  return true;
}

// Checks the workspace but does not keep it. The struct has no state, so CreateVariablenDef gives
// the same marks whether or not Init was called.
bool Y_VKBelegMarken::Init(IWorkSpace* workSpace, Y_Error& error) {
  return workSpace || YFail(error, L"YAPPFW_ERR_NO_WORKSPACE");
}
bool Y_VKBelegMarken::CreateVariablenDef(Y_FieldContainerDef& def) const {
  AddBelegMarken(def);
  return true;
}

Y_LStringW Y_PositionsTextMarken::GetKeyForArtikelForm() { return L"ARTIKELFORM"; }
Y_LStringW Y_PositionsTextMarken::GetKeyForVermassungsArtikelForm() { return L"VERMASSUNGSARTIKELFORM"; }
Y_LStringW Y_PositionsTextMarken::GetKeyForZubehoerForm() { return L"ZUBEHOERFORM"; }
Y_LStringW Y_PositionsTextMarken::GetKeyForSumZubehoerForm() { return L"SUMZUBEHOERFORM"; }
// A key of "fenster", "rund" and "holz" gives "VORTEXT:fenster|rund|holz". The word in front keeps
// the forms before and after the text apart when both have the same key.
Y_LStringW Y_BelegTextMarken::GetKeyForVortextForm(const Y_TechnikFormKey& key) { return L"VORTEXT:" + key.ToString(); }
Y_LStringW Y_BelegTextMarken::GetKeyForNachtextForm(const Y_TechnikFormKey& key) {
  return L"NACHTEXT:" + key.ToString();
}
