/*
 * Replaces the foreign ids in a process and its documents by those that the header assigns to
 * them. DoWork first builds the replacement map from the header's lists, then has the process
 * visited; VisitVkVorgang sets partner, regions and sales area and goes on to the documents.
 * VisitBeleg replaces the references of one document and runs a helper for each of its tables. The
 * header's version decides which lists are expected and which ids are left as they are. Errors end
 * the work, while hints only collect.
 */
#include "lumo/transfer/YVorgangReferenzAktualisierer.h"

#include "lumo/boq/YLeistungsVerzeichnis.h"
#include "lumo/boq/YLvTabReferenzAktualisierer.h"
#include "lumo/deductions/YAbzTab.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/transfer/YAbzTabReferenzAktualisierer.h"
#include "lumo/transfer/YPosTabReferenzAktualisierer.h"
#include "lumo/transfer/YSumTabReferenzAktualisierer.h"
#include "lumo/transfer/YVerweise.h"
#include "platform/appfw/YRequired.h"
#include "platform/trade/IMandant.h"
#include "platform/trade/IRegionalschema.h"

using Self = Y_VorgangReferenzAktualisierer;
using enum Y_HeaderListe;

namespace {
// A missing key gives an empty id without an error, which suits optional entries such as the sales
// area.
X_Id IdAus(const Y_ExchangeItemClass& header, const Y_LStringW& key) {
  const Y_ExchangeValue* const wert = header.GetItemValue(key);
  return wert ? wert->Get<X_Id>() : X_Id();
}
}  // namespace

bool Self::DoWork() { return m_vorgang && PrepareErsetzungsMap() && m_vorgang->Visit(*this); }

// An older header lacks some lists. What they would have named keeps its id, in most places without a hint.
bool Self::PrepareErsetzungsMap() {
  Y_String_Array listen{L"gprelationliste",   L"bearbeiterliste",       L"postextschemaliste",
                        L"rabattgruppeliste", L"vkartikelliste",        L"anbautenliste",
                        L"einheitenliste",    L"erloeskontoliste",      L"fibukostenstellenliste",
                        L"mwstkeyliste",      L"mwstregschemakeyliste", L"arbeitsplatzliste",
                        L"kostenstelleliste", L"dbschemaliste",         L"landliste",
                        L"datengeberliste"};
  // Each step adds to the one before: version 1 expects the 16 lists above, version 2 expects 18,
  // version 4 expects 19 and version 5 expects 21.
  if (m_headerVersion > 1) listen.insert(listen.end(), {L"typenliste", L"vertreterrolleliste"});
  if (m_headerVersion > 3) listen.AddTail(L"belegtextschemaliste");
  if (m_headerVersion > 4) listen.insert(listen.end(), {L"empfaengerliste", L"empfaengerregionalschemaliste"});
  return Y_ReferenzAktualisiererBasis::PrepareErsetzungsMap(listen);
}

bool Self::VisitVkVorgang(Y_VkVorgang* vorgang) {
  Y_ID kunde, mandantenRegion, kundenRegion;
  // The three ids are read before the first change, so a header that lacks one of them fails while
  // the process is still as it came.
  if (!vorgang || !m_header || !YReadRequired(*m_header, L"kunden_idnew", kunde, &GetError()) ||
      !YReadRequired(*m_header, L"mandantenregionalschemaid", mandantenRegion, &GetError()) ||
      !YReadRequired(*m_header, L"kundenregionalschemaid", kundenRegion, &GetError()))
    return false;
  // VisitBeleg finds the tables by the address of the document, so the documents must stay the
  // same objects until the visit is over.
  for (const IBeleg* beleg : vorgang->GetBelegIterator())
    if (beleg) m_abzTabs[beleg] = Y_AbzTab::Of(*beleg);
  Y_Verweise::SetPartnerUndRegionen(*vorgang, kunde, mandantenRegion, kundenRegion);
  // Both ids are kept for VisitBeleg, which still has to recognise the sender's area after the
  // process has got the own one.
  m_fremdesGebiet = IdAus(*m_header, L"vertriebsgebiet_id");
  m_eigenesGebiet = IdAus(*m_header, L"vertriebsgebiet_idnew");
  vorgang->SetVertriebsGebiet(m_eigenesGebiet);
  DiscardFremdesVerzeichnis(*vorgang);
  // Stands after SetPartnerUndRegionen because it reads the region of the process.
  CheckWaehrung(*vorgang);

  const auto ersetze = [&](Y_HeaderListe liste, Y_ID& kid, const X_String&) {
    // The limits match PrepareErsetzungsMap. With version 3 a VetreterRolle is replaced (3 > 1),
    // but a BelegTextSchema keeps its id (3 > 3 is false), as its list comes only with version 4.
    const int letzteOhne = liste == VetreterRolle ? 1 : liste == BelegTextSchema ? 3 : 0;  // version without that list
    if (m_headerVersion > letzteOhne) ReplaceRef(kid, kid);
  };
  Y_Verweise(ersetze).Von(*vorgang);
  return Y_Verweise::VisitBelege(*vorgang, *this, GetError(), GetWorkerThread());
}

// The process goes on in the sender's currency, but the own modules answer prices in that of this company.
void Self::CheckWaehrung(const Y_VkVorgang& vorgang) {
  const IRegionalschema* const region = vorgang.GetMandantenRegschema();
  const Y_Waehrung* const eigene = region ? region->GetStdWaehrung() : nullptr;
  const Y_Waehrung& seine = vorgang.GetMandantenWaehrung();
  // Without a region or a standard currency there is nothing to compare, and no hint is given. The
  // process itself is not changed here.
  if (eigene && !YIsSameMoney(eigene, &seine))
    GetHint().AddTailErrKey(L"ERF_HINT_VORGANG_IN_FREMDER_WAEHRUNG", {seine.GetIsoCode(), eigene->GetIsoCode()});
}

// Files are written into the project folder and moved with it, so the sender must not choose where it lies.
void Self::DiscardFremdesVerzeichnis(Y_VkVorgang& vorgang) {
  const IMandant* const mandant = YGetMandantenServer().GetMandant();
  const Y_FileName stamm = mandant ? mandant->GetProjektStammVerzeichnis() : Y_FileName();
  const Y_ProjektVerzeichnis& verzeichnis = vorgang.GetProjektVerzeichnis();
  Y_ProjektVerzeichnis imEigenenStamm = verzeichnis;
  imEigenenStamm.SetRootFolder(stamm);
  // The copy has the own root put in, so it equals the original only if that root was there
  // already. If this company has no root folder, a folder that is not empty is always discarded.
  if (verzeichnis.IsEmpty() || (!stamm.IsEmpty() && verzeichnis == imEigenenStamm)) return;
  // The hint takes the name before the reset, because verzeichnis is a reference and may show the
  // emptied folder afterwards.
  GetHint().AddTailErrKey(L"REFCHECKMSG_REF_CHANGE_FAILED", {verzeichnis.GetFolder().GetFileName()});
  vorgang.SetProjektVerzeichnis({});
}

template <class Aktualisierer, class Table>
bool Self::UpdateTabelle(Table* table) {
  if (!table) return true;
  Aktualisierer aktualisierer(table, m_header, GetWorkerThread());
  const bool ok = aktualisierer.DoWork();
  // Errors and hints are handed over even after a failure, since the helper ends with this method.
  GetError().AddTailError(aktualisierer.GetError());
  GetHint().AddTailError(aktualisierer.GetHint());
  return ok;
}

// Only receivers are left alone for an older header: a text scheme that it does not list is told.
bool Self::VisitBeleg(IBeleg& beleg) {
  const auto ersetze = [&](Y_HeaderListe liste, Y_ID& kid, const X_String&) {
    // For version 4 the two receiver kinds are skipped and all others go to ReplaceRef; from
    // version 5 on nothing is skipped.
    if (m_headerVersion > 4 || (liste != Empfaenger && liste != EmpfaengerRegSchema)) ReplaceRef(kid, kid);
  };
  Y_Verweise(ersetze).Von(beleg);
  // A document in the same area as the process follows it to the own area. Another area has no
  // counterpart in the header and is cleared. Two empty ids do not count as a match.
  const bool desVorgangs = !m_fremdesGebiet.IsNull() && Y_Verweise::GetVertriebsGebietId(beleg) == m_fremdesGebiet;
  beleg.SetVertriebsGebiet(desVorgangs ? m_eigenesGebiet : X_Id());

  const Y_LeistungsVerzeichnis* const lv = beleg.GetLeistungsVerzeichnis();
  if (Y_Verweise::HasPositionen(beleg) && !UpdateTabelle<Y_PosTabReferenzAktualisierer>(beleg.GetPositionsDaten()))
    return false;
  const auto abzTab = m_abzTabs.find(&beleg);
  // A document that was not collected is asked for its table now. A collected null stays null,
  // which UpdateTabelle accepts as done.
  Y_AbzTab* const abzuege = abzTab == m_abzTabs.end() ? Y_AbzTab::Of(beleg) : abzTab->second;
  if (!UpdateTabelle<Y_AbzTabReferenzAktualisierer>(abzuege)) return false;
  if (lv && !UpdateTabelle<Y_LvTabReferenzAktualisierer>(lv->GetLeistungsVerzeichnisDaten())) return false;
  return UpdateTabelle<Y_SumTabReferenzAktualisierer>(beleg.GetSummenDaten());
}
