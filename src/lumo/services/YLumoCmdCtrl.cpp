/*
 * Fills in what an article item still lacks, from a batch line or by asking the user.
 * ProcessBatchArtikelCmd copies amounts and measures and applies a given price table formula;
 * ProcessNewArtikelCmd first has a technical article specified by a service and then lets an
 * execution of the price table be chosen. Both paths meet in ProcessPreisTabellenSpecifikation,
 * which writes the formula and its text into the item. The steps share m_error for their reasons.
 */
#include "lumo/services/YLumoCmdCtrl.h"

#include "lumo/managers/YPosTabEntryManager.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/services/YServiceCall.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YTechnikKey.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/calc/YAufmassData.h"
#include "platform/calc/YMengenFormel.h"
#include "platform/calc/YPreisTabelle.h"
#include "platform/core/YErrorHandler.h"
#include "platform/core/YKidFactory.h"

namespace {
constexpr Y_LStringW PreisTabelle = L"artikelpreistabelle";

template <class X>
X ValueOf(const Y_ExchangeItemClass& item, const Y_LStringW& key) {
  const Y_ExchangeValue* const value = item.GetItemValue(key);
  return value ? value->Get<X>() : X();
}

// Null means either that the dimension is none of these four or that the batch line has no such
// measure; ProcessBatchArtikelCmd fails on both alike.
X_Double MassFor(const Y_ExchangeItem& dimension, const Y_BatchImportPosData& batch) {
  if (dimension.Equals(Y_ArtikelDimAnzahl::StaticClassName())) return batch.Anzahl;
  if (dimension.Equals(Y_ArtikelDimBreite::StaticClassName())) return batch.Breite;
  if (dimension.Equals(Y_ArtikelDimHoehe::StaticClassName())) return batch.Hoehe;
  return dimension.Equals(Y_ArtikelDimTiefe::StaticClassName()) ? batch.Tiefe : X_Double();
}
}  // namespace

bool Y_LumoCmdCtrl::RequiresPreisTabellenSpecifikation(const Y_ExchangeItem* item) {
  return YItemClass(item) && YItemClass(item)->GetItem(PreisTabelle);
}

bool Y_LumoCmdCtrl::RequiresTechnikArtikelSpecifikation(const Y_ExchangeItem* item) {
  const Y_ExchangeItemClass* const artikel = YItemClass(item);
  return artikel && Y_YappfwModulHelper::CheckXKeyPresence({L"technik"}, artikel, m_error) &&
         ValueOf<X_Bool>(*artikel, L"technik").GetValue();
}

bool Y_LumoCmdCtrl::ProcessBatchArtikelCmd(Y_ExchangeItemClass* item, const Y_BatchImportPosData& batch) {
  if (!item) return false;
  item->SetItem(L"stueck", batch.Stueck);
  // Without a start amount in the batch the item keeps its own.
  if (!batch.StartMenge.IsNull()) item->SetItem(L"startmenge", batch.StartMenge);
  const Y_ExchangeItemSequence* const dimensionen = YRequiredSequence(*item, L"artikeldimliste", &m_error);
  if (!dimensionen) return false;
  for (const auto& dimension : *dimensionen) {
    const X_Double mass = MassFor(*dimension, batch);
    if (mass.IsNull() || !dimension->GetExchangeItemClass())
      return YFail(m_error, L"STD_ERROR",
                   {L"Y_LumoCmdCtrl::ProcessBatchArtikelCmd - unbekannter Klassenname; " + dimension->GetName()});
    dimension->GetExchangeItemClass()->SetItem(L"mass", mass);
  }
  // No price table or no formula counts as success: the item is then left without a chosen
  // execution.
  return !RequiresPreisTabellenSpecifikation(item) || batch.PreisTabellenFormel.IsNull() ||
         ProcessPreisTabellenSpecifikation(*item, batch.PreisTabellenFormel.GetValue(), false);
}

bool Y_LumoCmdCtrl::ProcessNewArtikelCmd(Y_ExchangeItemClass* item, bool& cancelled) {
  if (!item) return false;
  // Goes first, as its answer is merged into the item and the question about the price table below
  // has to see the result.
  bool ok = !RequiresTechnikArtikelSpecifikation(item) || ProcessTechnikArtikelSpecifikation(*item, cancelled);
  // Also taken when cancelled was already set on entry, so callers have to start with false.
  if (cancelled) return true;
  // The &= does not short-circuit: the price table is handled even if the technical part failed,
  // and the answer stays false.
  if (RequiresPreisTabellenSpecifikation(item))
    ok &= ProcessPreisTabellenSpecifikation(*item, ValueOf<X_String>(*item, L"preistabformel").GetValue(), true);
  return ok;
}

bool Y_LumoCmdCtrl::ProcessPreisTabellenSpecifikation(Y_ExchangeItemClass& item, Y_LStringW formel, bool mitAuswahl) {
  Y_ExchangeItemClass* const daten = item.GetItemClass(PreisTabelle);
  if (!daten) return YFail(m_error, L"YAPPFW_ERR_MISSING_XITEM", {PreisTabelle});
  Y_PreisTabelle tabelle;
  if (!tabelle.LoadFromStammdaten(*daten, m_error)) return false;
  // Only the interactive path asks; a batch takes its formula as it came.
  if (mitAuswahl) Y_PreisTabellenAusfuehrungsChooser::ChooseAusfuehrungen(tabelle, formel);
  const Y_ErrorHandlerCookie cookie(m_error);  // the table names there what it lacks
  Y_MultiLanguageRTFText text;
  auto textItem = std::make_unique<Y_ExchangeItemSequence>(L"preistabellenlangtext");
  // Both steps have to succeed before the item changes, so a formula that yields no text leaves
  // the old formula and text in place.
  if (!tabelle.GetPreisTabellenMarkenText(formel, text) || !text.ToExchangeItem(textItem.get())) return false;
  daten->SetItem(L"preistabellenformel", formel);
  return daten->SetItem(std::move(textItem));
}

bool Y_LumoCmdCtrl::ProcessTechnikArtikelSpecifikation(Y_ExchangeItemClass& item, bool& cancelled) {
  const Y_String_Array keys{L"technikmodulkey", L"technikposstatus", L"technikauswertart",
                            L"technikdaten",    L"kid_datengeber",   L"basis_artikelnummer"};
  // Has to precede the loop below, which copies the items without testing for null.
  if (!Y_YappfwModulHelper::CheckXKeyPresence(keys, &item, m_error)) return false;
  Y_TechnikModulKey modul;
  modul.FromExchangeItem(item.GetItem(L"technikmodulkey"));

  Y_ServiceCall call(Y_LumoHelper::GetDefaultWorkSpace(), &m_error);
  for (const Y_LStringW& key : Y_String_Array{L"technikposstatus", L"technikauswertart", L"technikdaten"})
    call.GetRequest().AddItem(item.GetItem(key)->CreateCopy());
  const auto answer = call.With(L"iddatengeber", ValueOf<X_Id>(item, L"kid_datengeber"))
                          .With(L"key", ValueOf<X_String>(item, L"basis_artikelnummer"))
                          .With(L"id", Y_KidFactory::GetNewKid())
                          .WithModulKey(modul)
                          .AskInputsvc(L"specify_technikartikel", cancelled);
  // No answer counts as success only if the user cancelled; otherwise it is a failure.
  return answer ? Y_PosTabEntryManager::MergeTechnikArtikelServiceData(&item, answer.get(), m_error) : cancelled;
}
