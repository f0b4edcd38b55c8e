#pragma once
#include "lumo/managers/YPosTabEntryManager.h"
#include "lumo/postab/YLumoAnsicht.h"
#include "platform/appfw/YRTFFormProcessor.h"
#include "platform/appfw/YTechnikKey.h"
#include "platform/core/YRefBasisSC.h"

// Makes the long text of an entry, in the company's language and the partner's. A hand-entered text begins as a text
// of the master data and is the user's from then on. A form text is the form of the document's text schema with its
// marks filled: by the entry, from the master-data texts stored with it (`daten`), and last by the technique module.
class Y_PosTabEntryTextManager : public Y_RTFTextGeneration::Y_RTFFormProcessor, public Y_PosTabEntryManager {
  Y_CLASS(Y_PosTabEntryTextManager)
  explicit Y_PosTabEntryTextManager(const IPosTabEntry* entry) : m_entry(entry) {}
  ~Y_PosTabEntryTextManager() override;

  // The first text. A form that fails is reported and turns the basis into hand entry; so that a new entry has a text.
  bool InitLangText(Y_MultiLanguageRTFText& text, Y_AtTextBasis& basis, const Y_ExchangeItem* daten);
  bool IsOhneModul() const { return m_ohneModul; }  // none has answered which marks it fills in
  // A form text anew, in the languages of the document; a hand-entered one stays.
  bool CreateLangText(Y_MultiLanguageRTFText& text, const Y_AtTextBasis& basis, const Y_ExchangeItem* daten);
  bool ChangeTextBasis(Y_MultiLanguageRTFText& text, const Y_AtTextBasis& basis, const Y_ExchangeItem* daten);
  // The form of another schema, for one view
  bool GetFormattedLangText(Y_ArchiveRef& text, Y_LumoAnsicht ansicht, const IPosTextSchema* schema,
                            const Y_ExchangeItem* daten);
  bool GetFormattedLangText(IRTFStream& text, Y_LumoAnsicht ansicht, const IPosTextSchema* schema,
                            const Y_ExchangeItem* daten);

  // Moves the texts of a sales article out of its master data. The text of a price table is built when it is missing.
  virtual bool StoreVkArtikelData(Y_ExchangeItem* target, Y_ExchangeItem* source);
  // The same for a type template; later only the text of its price table
  bool StoreTextBasisData(Y_ExchangeItem* target, Y_ExchangeItem* source);
  bool UpdateTextBasisData(Y_ExchangeItem* target, Y_ExchangeItem* source);
  bool UpdatePreisTabellenLangText(const IAuswerteBasis* basis, Y_ExchangeItem* daten);  // asks the article module
  static Y_LStringW GetFieldKeyWithoutSubField(const Y_LStringW& key);

 protected:
  enum { ArtikelMarken = 1, TypVorlageMarke = 2 };  // beside that of the price table, which every kind has
  struct Technik {
    Y_TechnikModulKey ModulKey;
    Y_TechnikFormKey FormKey;
    std::optional<Y_ArchiveRef> Grunddaten;
    Y_ArchiveRef Technikdaten;
  };

  // What a kind of entry decides
  virtual Y_LStringW GetFormularKey() const = 0;
  virtual int GetMarken() const = 0;
  virtual Y_LStringW GetHandeingabeKey() const { return L"vk_langtext"; }  // of the stored text that it begins with
  virtual std::optional<Technik> GetTechnik() const { return {}; }         // none: no module is asked
  virtual bool CompleteAnfrage(Y_ExchangeItemClass&) { return true; }      // what else its module is told

  bool GetHandeingabeText(Y_MultiLanguageRTFText& text, const Y_ExchangeItem* daten);
  bool CopyVkArtikelTexte(Y_ExchangeItem* target, Y_ExchangeItem* source, bool buildPreisTabellenText);

  const IPosTabEntry* const m_entry;  // not owned; without one it makes no text

 private:
  bool CreateFormularLangText(Y_MultiLanguageRTFText& text, const Y_ExchangeItem* daten);
  bool CreateHandeingabeLangText(Y_MultiLanguageRTFText& text, const Y_ExchangeItem* daten);
  bool ChangeToHandeingabe(const Y_MultiLanguageRTFText& text);
  bool ProcessPosTextFormular(IRTFStream& text, const IPosTextSchema* schema, const IFormatContext& context,
                              const Y_ExchangeItem* daten);

  // One run over a form
  bool ProcessInitFieldData() override;
  bool ProcessCleanupFieldData() override;
  bool FillFormField(Y_FieldContainerItem& item, Y_FieldContainerInfo* info) override;
  bool FillTextField(const Y_LStringW& key, Y_FieldContainerItem& item, Y_FieldContainerInfo* info) const;
  std::unique_ptr<Y_ExchangeItemClass> FetchTextMarkenBaum(const Technik& technik, const Y_LStringW& isoCode);

  bool CopyText(Y_ExchangeItemClass& target, Y_ExchangeItemClass& source, const Y_LStringW& key);
  bool BuildPreisTabellenText(Y_ExchangeItemClass& target, const Y_ExchangeItemClass& tabellenDaten);

  const Y_ExchangeItemClass* m_textBasisData = nullptr;  // during a run; not owned
  std::unique_ptr<Y_ExchangeItemClass> m_textMarkenBaum;
  bool m_ohneModul = false;
};
