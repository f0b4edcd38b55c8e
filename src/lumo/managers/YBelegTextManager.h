#pragma once
#include "lumo/fwd.h"
#include "platform/appfw/YRTFFormProcessor.h"
#include "platform/appfw/YTechnikKey.h"
#include "platform/core/YError.h"
#include "platform/core/YExchangeItem.h"

// Fills the marks in the text before or after the positions of a document, for its print: first those that stand for
// the text of a technique module, then the document's own.
class Y_BelegTextManager : private Y_RTFTextGeneration::Y_RTFFormProcessor {
  Y_CLASS(Y_BelegTextManager)
  using IObject::operator new, IObject::operator delete;  // which the private base hides
  explicit Y_BelegTextManager(IWorkSpace* workSpace) : m_workSpace(workSpace) {}

  bool CreateText(const IBeleg* beleg, IRTFStream& text, const IFormatContext* context);
  bool FillTextMarken(const IBeleg* beleg, IRTFStream& text, const IFormatContext* context);
  Y_Error& GetError() { return m_error; }
  static Y_LStringW GetLastKeyPart(const Y_LStringW& key);
  // Tells a technique module in which language, and with which of its own texts, it has to fill the marks of a text.
  static bool AddModulTexte(Y_ExchangeItemClass& anfrage, const Y_LStringW& modul, const Y_LStringW& isoCode,
                            Y_Error& error);

 private:
  virtual Y_LStringW GetServiceName() const = 0;
  virtual Y_LStringW GetFormularKey(const Y_LStringW& modulName) const = 0;

  bool FillModulField(Y_FieldContainerItem& item, Y_FieldContainerInfo& info);
  bool FillFormField(Y_FieldContainerItem& item, Y_FieldContainerInfo* info) override;
  std::unique_ptr<Y_ExchangeItemClass> FetchTextMarkenBaum(const Y_LStringW& isoSprache);
  void AddModulSektionen(Y_ExchangeItemClass& request) const;
  const Y_FieldContainerDef* GetDef();

  Y_Error m_error;
  IWorkSpace* m_workSpace;
  const IBeleg* m_beleg = nullptr;
  Y_TechnikFormKeyList m_formKeys;

  // Of the module whose text is being made
  Y_LStringW m_modulName;
  Y_TechnikFormKeyList m_modulFormKeys;
  std::optional<std::unique_ptr<Y_ExchangeItemClass>> m_textMarkenBaum;  // asked for once; null: in vain
};

class Y_BelegVorTextManager final : public Y_BelegTextManager {
 public:
  using Y_BelegTextManager::Y_BelegTextManager;

 private:
  Y_LStringW GetServiceName() const override { return L"$fill_vortextmarken_baum"; }
  Y_LStringW GetFormularKey(const Y_LStringW& modulName) const override;
};

class Y_BelegNachTextManager final : public Y_BelegTextManager {
 public:
  using Y_BelegTextManager::Y_BelegTextManager;

 private:
  Y_LStringW GetServiceName() const override { return L"$fill_nachtextmarken_baum"; }
  Y_LStringW GetFormularKey(const Y_LStringW& modulName) const override;
};
