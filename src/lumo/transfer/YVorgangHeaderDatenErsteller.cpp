/*
 * Builds the header from one process: DoWork has the process visited, which leads to
 * VisitVkVorgang for the process itself and then to VisitBeleg for its documents. The process step
 * writes customer, sales area and regions; both steps collect the master data that is referred to.
 * For the tables of a document, helper objects write into the same exchange item, so the header
 * grows in one place. The first failure ends the walk, and what was written until then stays in
 * the item.
 */
#include "lumo/transfer/YVorgangHeaderDatenErsteller.h"

#include "lumo/boq/YLeistungsVerzeichnis.h"
#include "lumo/boq/YLvTabHeaderDatenErsteller.h"
#include "lumo/deductions/YAbzTab.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/transfer/YAbzTabHeaderDatenErsteller.h"
#include "lumo/transfer/YPosTabHeaderDatenErsteller.h"
#include "lumo/transfer/YSumTabHeaderDatenErsteller.h"
#include "lumo/transfer/YVerweise.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/core/YAnswerScope.h"
#include "platform/trade/IRegionalschema.h"
#include "platform/trade/YStammdaten.h"

using Self = Y_VorgangHeaderDatenErsteller;

bool Self::DoWork() {
  const Y_AnswerScope antworten;  // the receiver could not find what the header does not name
  const bool ok = m_vorgang && InsertXSeqKeys() && m_vorgang->Visit(*this);
  // AreComplete stands first because it can add to the error. Behind ok it would be skipped
  // whenever the visit has failed.
  if (!antworten.AreComplete(GetError()) || !ok) return false;
  Y_YappfwModulHelper::LogXMLData(L"vorgangsheader", L"LOG_VORGANGSEXPORTHEADERDATA", GetExchangeData());
  return true;
}

bool Self::VisitVkVorgang(Y_VkVorgang* vorgang) {
  if (!vorgang) return false;
  Y_ExchangeItemClass& header = *GetExchangeData();
  header.AddItem(L"classname", vorgang->ClassName());
  header.AddItem(L"kunden_id", vorgang->GetGpId());
  header.AddItem(L"kundennr", vorgang->GetKundenNummer());
  // Without a sales area both keys are left out, and Y_VorgangReferenzAktualisierer reads a
  // missing id as an empty one.
  if (const IVertriebsGebiet* gebiet = vorgang->GetVertriebsGebiet()) {
    header.AddItem(L"vertriebsgebiet_id", gebiet->GetKid());
    header.AddItem(L"vertriebsgebiet_key", gebiet->GetKurzBez());
  }
  if (!AddRegion(L"mandanten", vorgang->GetMandantenRegschema(), vorgang->GetMandantenIsoSprachCode(),
                 L"ERF_ERR_VORGANG_MANDANT_REGSCHEMA_MISSING_KEY") ||
      !AddRegion(L"kunden", vorgang->GetGpRegschema(), vorgang->GetGpIsoSprachCode(),
                 L"ERF_ERR_VORGANG_GP_REGSCHEMA_MISSING_KEY"))
    return false;
  Verweise().Von(*vorgang->CreateCopyExceptBelege());  // a module that is asked for a partner may reload the process
  return Y_Verweise::VisitBelege(*vorgang, *this, GetError(), GetWorkerThread()) && IsComplete();
}

// The prefix keeps the two regions apart: L"kunden" gives kundenregionalschemakurzbez and
// kundenregionalschemaisosprachcode. A missing scheme fails with the caller's key before anything
// is written.
bool Self::AddRegion(const Y_LStringW& wessen, const IRegionalschema* schema, const Y_LStringW& sprache,
                     const Y_LStringW& fehlerKey) {
  if (!schema) return YFail(GetError(), fehlerKey);
  GetExchangeData()->AddItem(wessen + L"regionalschemakurzbez", schema->GetKurzBez());
  return GetExchangeData()->AddItem(wessen + L"regionalschemaisosprachcode", sprache);
}

template <class Ersteller, class Table>
bool Self::AddTabelle(Table* table) {
  Ersteller ersteller(table, *GetExchangeData(), GetWorkerThread());
  // A null table counts as done. Errors are passed on in either case, since the helper is gone
  // after this call.
  const bool ok = !table || ersteller.DoWork();
  GetError().AddTailError(ersteller.GetError());
  return ok;
}

bool Self::VisitBeleg(IBeleg& beleg) {
  Verweise().Von(beleg);
  const Y_LeistungsVerzeichnis* const lv = beleg.GetLeistungsVerzeichnis();
  // HasPositionen is asked first, so that GetPositionsDaten is not called for a document without
  // positions.
  if (Y_Verweise::HasPositionen(beleg) && !AddTabelle<Y_PosTabHeaderDatenErsteller>(beleg.GetPositionsDaten()))
    return false;
  if (!AddTabelle<Y_AbzTabHeaderDatenErsteller>(Y_AbzTab::Of(beleg))) return false;
  if (lv && !AddTabelle<Y_LvTabHeaderDatenErsteller>(lv->GetLeistungsVerzeichnisDaten())) return false;
  return AddTabelle<Y_SumTabHeaderDatenErsteller>(beleg.GetSummenDaten());
}
