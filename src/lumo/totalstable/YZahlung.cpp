/*
 * Holds the amounts payable for a document, per view, as a snapshot of its totals table.
 * UpdateZahlungsSummen evaluates the table and overwrites the snapshot; until then the getters
 * answer the old figures. The currency for each amount comes from the document, so one should be
 * attached before amounts are set. Copies are made in two virtual steps, Clone for the class and
 * CopyFrom for the content, and the same fields go out through an archive and through exchange
 * items.
 */
#include "lumo/totalstable/YZahlung.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/managers/YBelegZahlBedManager.h"
#include "lumo/totals/YSumTabSummenErsteller.h"
#include "lumo/totalstable/YSkontoZahlungsBedingung.h"
#include "lumo/totalstable/YSumTab.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YPreis.h"

std::unique_ptr<Y_Zahlung> Y_Zahlung::CreateZahlungByClassName(const Y_LStringW& name, IBeleg* beleg) {
  // Case is ignored because Exchange writes the class name in lower case.
  if (name.CompareNoCase(StaticClassName()) == 0) return std::make_unique<Y_Zahlung>(beleg);
  if (name.CompareNoCase(Y_SkontoZahlungsBedingung::StaticClassName()) == 0)
    return std::make_unique<Y_SkontoZahlungsBedingung>(beleg);
  return nullptr;
}

// Only the document is handed on. A derived class has to override this, or CreateCopy would build
// a plain Y_Zahlung from it.
std::unique_ptr<Y_Zahlung> Y_Zahlung::Clone() const { return std::make_unique<Y_Zahlung>(m_beleg); }

std::unique_ptr<Y_Zahlung> Y_Zahlung::CreateCopy(IBeleg* beleg) const {
  std::unique_ptr<Y_Zahlung> kopie = Clone();
  // With null the copy keeps the document that Clone gave it.
  if (beleg) kopie->m_beleg = beleg;
  kopie->CopyFrom(this);
  return kopie;
}

bool Y_Zahlung::CopyFrom(const Y_Zahlung* other) {
  if (!other) return false;
  // The document pointer is left out deliberately from these assignments: the target goes on
  // belonging to its own document, and only the content changes.
  m_ZahlungsKey = other->m_ZahlungsKey;
  m_HandeingabeZahlungsReferenzText = other->m_HandeingabeZahlungsReferenzText;
  m_summen = other->m_summen;
  return true;
}

// The class names are compared first, so on a mismatch nothing has been copied.
bool Y_Zahlung::TakeInhalt(const Y_Zahlung& neue) { return ClassName() == neue.ClassName() && CopyFrom(&neue); }

// ---- The document

const Y_Waehrung* Y_Zahlung::GetWaehrung(Y_LumoAnsicht ansicht) const {
  return m_beleg ? &m_beleg->GetWaehrung(ansicht) : nullptr;
}
const IRegionalschema* Y_Zahlung::GetGpRegschema() const { return m_beleg ? m_beleg->GetGpRegschema() : nullptr; }
const IRegionalschema* Y_Zahlung::GetMandantenRegschema() const {
  return m_beleg ? m_beleg->GetMandantenRegschema() : nullptr;
}
Y_LStringW Y_Zahlung::GetIsoSprachCode(Y_LumoAnsicht ansicht) const {
  return m_beleg ? m_beleg->GetIsoSprachCode(ansicht) : Y_LStringW();
}

bool Y_Zahlung::ErmittleZahlungsReferenzText(Y_LStringW& text, const Y_FormatContext& context, Y_Error& error) const {
  Y_BelegZahlBedManager manager;
  if (manager.ErmittleZahlungsReferenz(this, text, context)) return true;
  return YFail(error, manager.GetError());
}

// ---- Amounts

void Y_Zahlung::Put(Y_Currency Summen::* summe, const Y_JeAnsicht<Y_Currency>& betrag) {
  // The member pointer selects which amount is set; each view's value goes through Y_Preis with
  // that view's own currency, which is null without a document.
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten)
    m_summen[ansicht].*summe = Y_Preis(betrag[ansicht], GetWaehrung(ansicht));
}
void Y_Zahlung::SetSkontoFaehigeSumme(const Y_Currency& gp, const Y_Currency& mandant) {
  Put(&Summen::SkontoFaehig, {gp, mandant});
}

// Caps the discountable sum so that the discount cannot exceed what is payable. With at most 3 %
// and 1000 open, the discount is 30: if 500 is payable the answer is 1000, if only 10 is payable
// it is 10. A negative open sum counts as 0, and a negative payable amount also gives 0.
Y_Currency Y_Zahlung::GetSkontofaehigVon(Y_Currency zahlbar, Y_Currency offen) const {
  const Y_Currency faehig = std::max(offen, Y_Currency());
  return Y_Percent::CalcPercentage(GetMaximalenSkontoProzentSatz(), faehig) > zahlbar.ToDouble()
             ? std::max(zahlbar, Y_Currency())  // who gets money back gets all of it
             : faehig;
}

bool Y_Zahlung::UpdateZahlungsSummen(const Y_SumTabSummenErsteller& summen) {
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) {
    const Y_SummenJeMwstListe& zahlbar = summen.GetZuZahlendeBetraegeJeMwst(ansicht);
    const auto gerundet = [&](Y_Currency betrag) { return Y_Preis(betrag, GetWaehrung(ansicht)).GetValue(); };
    // The values are matched to Summen by position: Betrag, SkontoFaehig, Dienstleistung, JeMwst.
    // The three amounts are converted one by one, while the list per VAT key is taken over as it
    // is.
    m_summen[ansicht] = {gerundet(zahlbar.GetBruttoSumme()), gerundet(zahlbar.GetSkontofaehigeBruttoSumme()),
                         gerundet(zahlbar.GetDienstleistungsAnteilBruttoSumme()), zahlbar};
  }
  return true;
}

bool Y_Zahlung::UpdateZahlungsSummen(Y_SumTab* table) {
  // Runs before the evaluation, so the print texts are completed even if that fails and the
  // amounts stay as they were.
  CompleteDruckTexte();  // the partner may read another language by now
  Y_SumTabSummenErsteller summen(Y_SumTabSummenErsteller::MitDienstleistung);
  if (summen.DoWork(table)) return UpdateZahlungsSummen(summen);
  return YReportError(summen.GetError());
}

// ---- Stored forms

Y_ARCHIVE_OF_FIELDS(Y_Zahlung, Fields)

void Y_Zahlung::Fields(Y_Fields& f) {
  // The last argument is the version that introduced a field: a version 1 record holds just the
  // four amounts of the loop. Order is part of the format, so the later fields cannot be moved
  // into the loop.
  f.Version(StaticClassName(), 5);
  f({}, m_ZahlungsKey, 2);
  f({}, m_HandeingabeZahlungsReferenzText, 4);
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) {
    f({}, m_summen[ansicht].Betrag);
    f({}, m_summen[ansicht].SkontoFaehig);
  }
  f({}, m_summen.Gp.Dienstleistung, 3);
  f({}, m_summen.Mandant.Dienstleistung, 3);
  f({}, m_summen.Gp.JeMwst, 5);
  f({}, m_summen.Mandant.JeMwst, 5);
}

bool Y_Zahlung::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  // Writing fails without a document; reading below does not ask for one.
  return m_beleg && Y_Fields::Write(item, info, *this, &Y_Zahlung::Exchange);
}

bool Y_Zahlung::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) {
  return Y_Fields::Read(item, info, *this, &Y_Zahlung::Exchange);
}

void Y_Zahlung::Exchange(Y_Fields& f) {
  f.WriteOnly(L"classname", LowerClassName());
  // The short name is written for information only; the id on the next line is what gets read
  // back.
  f.WriteShortName(L"zahlung", YGetSkontoZahlungServer(), m_ZahlungsKey.GetValue());
  f(L"zahlungid", m_ZahlungsKey);
  f(L"handeingabezahlungsreferenz", m_HandeingabeZahlungsReferenzText);
  for (const Y_LumoAnsicht ansicht : y_gpZuerst) {
    f(YKey(ansicht, L"skontofaehigesumme"), m_summen[ansicht].SkontoFaehig);
    f(YKey(ansicht, L"zuzahlenderbetrag"), m_summen[ansicht].Betrag);
    f(YKey(ansicht, L"dienstleistunganteil"), m_summen[ansicht].Dienstleistung);
    f(YKey(ansicht, L"zahlbarsummen"), m_summen[ansicht].JeMwst, f.Required | f.InSequence);
  }
}
