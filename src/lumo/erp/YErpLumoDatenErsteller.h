#pragma once
#include "lumo/erp/YErpTabelle.h"
#include "lumo/fwd.h"
#include "lumo/postab/YLumoAnsicht.h"
#include "platform/trade/YVisitor.h"

// Writes the tree of a workbook, of which Y_ErpDatenExcelReporter makes a file: a title, the company's formats, the
// declarations of the tables, and their rows. A run takes every step, also after one has failed.
class Y_ErpLumoDatenErsteller : public Y_ReportingDatenErstellerBasis {
  Y_CLASSNAME(Y_ErpLumoDatenErsteller)
  // A partner of a process as a row of its table
  struct Partner {
    Y_LStringW nummer, nummerIntern, typ;
    const Y_AnschriftBase& anschrift;
    const Y_ItKontaktListe& kontakte;
  };

 protected:
  using Item = Y_ExchangeItemClass;
  using Werte = std::vector<std::pair<Y_LStringW, Y_LStringW>>;
  static constexpr Y_LumoAnsicht s_ansicht = Y_LumoAnsicht::Mandant();
  static constexpr Y_LStringW s_allgemein = L"excel_table_allgemein";
  Y_ErpLumoDatenErsteller(IWorkerThread* thread, Item* root, const Y_LStringW& fortschrittKey);

  bool WriteTitel(const Y_LStringW& key, const Y_StringParam_List& parameter);
  bool WriteTabellen(const Y_DataContainerDefList& defs);
  Y_ExchangeItemSequence* GetTabelle(const Y_LStringW& name) const;  // these two: null when it is not declared
  Item* NeueZeile(const Y_LStringW& tabelle) const;
  template <class Quelle>
  bool WriteZeile(const Y_ErpTabelle<Quelle>& tabelle, const std::type_identity_t<Quelle>& quelle) {
    return tabelle.Fill(NeueZeile(tabelle.GetName()), quelle);
  }
  bool WriteWerte(const Y_LStringW& tabelle, const Werte& werte);  // a row of key and value for each
  bool WriteFreieFelder(const Y_FreieBoFelder& felder, const Y_ObjArray<Y_FreieFeldDefinition>& defs);
  void ReportFortschritt(const Y_LStringW& nummer, int index, int anzahl) const;

  static std::vector<Partner> GetPartner(const Y_VkVorgang& vorgang);  // its own, the related ones, invoice recipients
  static auto AusAnschrift(const Y_LStringW& (Y_AnschriftBase::*feld)() const) {  // for a column
    return [feld](const Partner& partner) { return (partner.anschrift.*feld)(); };
  }

 private:
  const Y_LStringW m_fortschritt;
};
