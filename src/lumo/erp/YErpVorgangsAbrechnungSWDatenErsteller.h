#pragma once
#include "lumo/erp/YErpVorgangDatenErsteller.h"

// The billing overview of a process: its head, free fields and partners, its orders with the down payments that bill
// them, and the main order, these down payments and the final invoices. Without a main order there are no documents.
// The user is told so, and which down payments bill none of the orders.
class Y_ErpVorgangsAbrechnungSWDatenErsteller : public Y_ErpVorgangDatenErsteller {
  Y_CLASS(Y_ErpVorgangsAbrechnungSWDatenErsteller)
  Y_ErpVorgangsAbrechnungSWDatenErsteller(IWorkSpace* workSpace, IWorkerThread* thread, Y_ExchangeItemClass* root)
      : Y_ErpVorgangDatenErsteller(thread, root), m_workSpace(workSpace) {}
  bool DoWork(Y_VkVorgang* vorgang);

  bool VisitHauptAuftrag(Y_HauptAuftrag* auftrag) override;
  bool VisitAuftrag(Y_Auftrag* auftrag) override;
  bool VisitAbschlagsZahlung(Y_AbschlagsZahlung* abschlag) override;
  bool VisitSchlussRechnung(Y_SchlussRechnung* rechnung) override;

 protected:
  bool WriteTitleToExchangeItem();
  bool WriteTableDefsToExchangeItem();
  bool WriteKopfDatenToExchangeItem(const Y_VkVorgang* vorgang);
  bool WriteGpsToExchangeItem(const Y_VkVorgang* vorgang);
  bool WriteFreieFelderToExchangeItem(const Y_VkVorgang* vorgang);
  bool VisitVorgang(Y_VkVorgang* vorgang);
  static bool DoesAuftragMatch(const Y_LStringW& auftragsNummer, const Y_AbschlagsZahlung* abschlag);

 private:
  static const Y_ErpTabelle<Partner>& GetPartnerTabelle();
  bool VisitKid(const Y_ID& beleg, int index);
  bool CollectAbschlaege(const Y_LStringW& auftragsNummer, std::vector<IBeleg*>& abschlaege);
  void ReportFehlendeAbschlaege(const Y_VkVorgang& vorgang) const;
  Y_LStringW GetKlartext(const Y_SingleLanguageRTFText& notiz);

  IWorkSpace* const m_workSpace;
  Y_ID m_hauptAuftrag;
  Y_Kid_Set m_abschlaege;  // that are listed
};
