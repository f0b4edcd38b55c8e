/*
 * Generates the print text of a totals line by filling the marks in a schema text of the company,
 * once for each language of the document. The base class does the work; the two derived classes
 * supply the schema and the definition of its marks. Errors are collected in m_error for the
 * caller.
 */
#include "lumo/totalstable/YSumTabEntryTextManager.h"

#include "lumo/documents/YBeleg.h"
#include "lumo/totalstable/YSumTab.h"
#include "platform/appfw/YRTFTextHelper.h"
#include "platform/appfw/YTextMarken.h"
#include "platform/core/YAnswerScope.h"
#include "platform/trade/IMandant.h"
#include "platform/trade/YFormatContext.h"

// Fails when there is no company to ask; the schema is then left as it was.
bool Y_SumTabEntryTextManager::GetTextSchema(Y_MultiLanguageRTFText& schema) const {
  const IMandant* mandant = YGetMandantenServer().GetMandant();
  if (mandant) schema = GetSchemaOf(*mandant);
  else m_error.AddTailErrKey(L"ERF_ERR_MANDANT_ACCESS");
  return mandant;
}

// It changes as a whole or not at all: a document that cannot be read just now would leave gaps in it.
bool Y_SumTabEntryTextManager::AktualisiereLangText(Y_MultiLanguageRTFText& text) {
  const Y_AnswerScope answers(Y_AnswerScope::Step);
  Y_MultiLanguageRTFText schema, neu;  // what stands in other languages tells what was
  if (!m_zeile || !m_zeile->GetSumTab() || !GetTextSchema(schema)) return false;
  const Y_FieldContainerDef* marken = GetFieldContainerDef();
  if (!marken) return YFail(m_error, L"ERF_ERR_MANDANT_TEXTSCHEMA_MISSING");
  constexpr int entferneUnbekannte = 1;
  const auto erzeuge = [&](Y_LumoAnsicht ansicht) {
    // The context belongs to the view and decides both the language of the schema and how values
    // such as dates are written.
    const Y_FormatContext context = m_zeile->GetSumTab()->GetFormatContext(ansicht);
    const Y_LStringW sprache = context.GetISOLanguageCode();
    Y_FieldContainerInfo info(&context);
    IRTFStream stream;
    // An empty schema text is not filled but stored as it is, and does not count as a failure.
    return schema.GetText(sprache, stream, m_error) &&
           (stream.IsEmpty() || Y_TextMarkenFueller::GetTextMitGefuelltenMarken(stream, *m_zeile, *marken, &info,
                                                                                entferneUnbekannte, m_error)) &&
           neu.SetText(sprache, stream, m_error);
  };
  // The views differ in their words and in how a date is written, not in amounts.
  const bool eineSprache = m_zeile->GetGpIsoSprachCode() == m_zeile->GetMandantenIsoSprachCode();
  // With one language for both views a single text is made, in the format of Mandant; a second run
  // would write to the same language again.
  if (!erzeuge(Y_LumoAnsicht::Mandant()) || (!eineSprache && !erzeuge(Y_LumoAnsicht::Gp()))) return false;
  // Checked before the result is handed over, so every failure leaves the caller's text untouched.
  if (!answers.AreComplete(m_error)) return false;
  text = std::move(neu);
  return true;
}

// Looks at the schema and not at the finished text, in which the marks have already been replaced.
// One mark in either language is enough.
bool Y_SumTabEntryTextManager::ContainsCriticalTMLangText() const {
  Y_MultiLanguageRTFText schema;
  if (!m_zeile || !m_zeile->GetSumTab() || !GetTextSchema(schema)) return false;
  Y_String_Set keys;
  for (const Y_LStringW& sprache : {m_zeile->GetMandantenIsoSprachCode(), m_zeile->GetGpIsoSprachCode()}) {
    IRTFStream text;
    // A language that the schema cannot deliver is passed over without a report.
    if (schema.GetText(sprache, text, NoError())) Y_RTFTextHelper::EnumContainedFieldsByKey(text, keys);
  }
  return std::ranges::any_of(keys, [](std::wstring_view key) {
    // Compares just the head, so a mark that continues after BELEG_WERTSTELLUNGSDATUM counts too.
    return key.starts_with(ZahlungsEingangsDatum) || key.starts_with(WertstellungsDatum);
  });
}

// Has to match the schema below: marks that this definition does not know are removed from the
// text.
const Y_FieldContainerDef* Y_AbschlagsZahlungsEntryTextManager::GetFieldContainerDef() const {
  return Y_Beleg::GetFieldContainerDefAbschlagsSummenEntry();
}
const Y_MultiLanguageRTFText& Y_AbschlagsZahlungsEntryTextManager::GetSchemaOf(const IMandant& mandant) const {
  return mandant.GetTextAbschlagsZahlung();
}

const Y_FieldContainerDef* Y_TeilRechnungsEntryTextManager::GetFieldContainerDef() const {
  return Y_Beleg::GetFieldContainerDefTeilRechnungsSummenEntry();
}
const Y_MultiLanguageRTFText& Y_TeilRechnungsEntryTextManager::GetSchemaOf(const IMandant& mandant) const {
  return mandant.GetTextTeilRechnung();
}
