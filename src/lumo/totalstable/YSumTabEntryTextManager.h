#pragma once
#include "lumo/fwd.h"
#include "lumo/totalstable/YSumTabEntryManager.h"

// Generates the text of a line from a schema of the company, in the languages of its document.
class Y_SumTabEntryTextManager : public Y_SumTabEntryManager {
  Y_CLASS(Y_SumTabEntryTextManager)
  static constexpr Y_LStringW ZahlungsEingangsDatum = L"BELEG_ZAHLUNGSEINGANGSDATUM";  // heads of marks
  static constexpr Y_LStringW WertstellungsDatum = L"BELEG_WERTSTELLUNGSDATUM";
  explicit Y_SumTabEntryTextManager(const ISumTabEntry* zeile) : m_zeile(zeile) {}
  bool AktualisiereLangText(Y_MultiLanguageRTFText& text);
  bool ContainsCriticalTMLangText() const;  // the schema shows a date of payment
  bool GetTextSchema(Y_MultiLanguageRTFText& schema) const;
  virtual const Y_FieldContainerDef* GetFieldContainerDef() const = 0;

 private:
  virtual const Y_MultiLanguageRTFText& GetSchemaOf(const IMandant& mandant) const = 0;

  const ISumTabEntry* const m_zeile;  // may be null
};

class Y_AbschlagsZahlungsEntryTextManager : public Y_SumTabEntryTextManager {
 public:
  using Y_SumTabEntryTextManager::Y_SumTabEntryTextManager;
  const Y_FieldContainerDef* GetFieldContainerDef() const override;

 private:
  const Y_MultiLanguageRTFText& GetSchemaOf(const IMandant& mandant) const override;
};

class Y_TeilRechnungsEntryTextManager : public Y_SumTabEntryTextManager {
 public:
  using Y_SumTabEntryTextManager::Y_SumTabEntryTextManager;
  const Y_FieldContainerDef* GetFieldContainerDef() const override;

 private:
  const Y_MultiLanguageRTFText& GetSchemaOf(const IMandant& mandant) const override;
};
