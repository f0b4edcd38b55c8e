/*
 * Computes, copies and compares the totals of a document. A summing pass over positions,
 * deductions or a bill of quantities fills m_summen for both views; AktualisiereBelegSummen then
 * brings the lines up to date from there, restores a typed gross sum that lacks some VAT, and
 * checks the result. Copies are built line by line in Copy, and CreateCopy and CreateCopyExeptPos
 * then convert them to the rates of their new document. A copy for the same document also notes
 * which documents were deducted when it was made, so that KeepNeueAbzuege can later tell new
 * deductions from ones removed on purpose.
 */
#include "lumo/totalstable/YSumTab.h"

#include "lumo/boq/YLvTabSummenErsteller.h"
#include "lumo/checkers/YMwstSettings.h"
#include "lumo/checkers/YSumTabErrorChecker.h"
#include "lumo/deductions/YAbzTabSummenErsteller.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/totals/YBruttoSummenController.h"
#include "lumo/totals/YMwstBerechner.h"
#include "lumo/totals/YMwstVisitorBasis.h"
#include "lumo/totals/YPosTabSummenErsteller.h"
#include "lumo/totals/YSumTabGpPreisAktualisierer.h"
#include "lumo/totals/YSumTabSummenAktualisierer.h"
#include "lumo/totalstable/YBelegAbzugZeile.h"
#include "lumo/totalstable/YBruttoSummenEntry.h"
#include "lumo/totalstable/YMwstSummenEntry.h"
#include "lumo/totalstable/YPositionsSummenUnrabattiertEntry.h"
#include "platform/core/YEntlasse.h"
#include "platform/core/YErrorHandler.h"
#include "platform/core/YHostCall.h"
#include "platform/trade/YWaehrung.h"

// ---- Copies

// The company may have replaced a VAT key since the other document.
static void ReplaceMwstKeys(Y_SumTab& summen, const Y_MwstSettings& von, const Y_MwstSettings& nach) {
  // The old settings turn a key into its rate, and the new settings turn key and rate into a key
  // of their own. A key that the old settings don't know stays as it is.
  for (const Y_LumoAnsicht a : y_beideAnsichten)
    for (Y_NettoSummenListe* const liste :
         {&summen.GetPositionsNettoSummen(a), &summen.GetDienstleistungsNettoSummen(a)})
      for (Y_NettoSummenListEntry& summe : *liste)
        for (Y_ID* const key : {&summe.IdMwst, &summe.IdMwst2})
          if (Y_Prozent satz; von.GetMwstProzent(satz, *key)) *key = nach.GetEigenenMwstKey(*key, satz);
}

// From the rates of the document that they were copied from to those of their own, of VAT and of exchange
static bool RechneUm(Y_SumTab& summen, const IBeleg* von) {
  // The target is not null once von is set, because Copy falls back to the owner of its source,
  // which is von.
  const IBeleg* const nach = summen.GetOwner();
  if (!von || von == nach) return true;
  // Keys go first: the visitor below works with the settings of the new document and must find
  // keys that belong to them.
  ReplaceMwstKeys(summen, von->GetMwstSettings(), nach->GetMwstSettings());
  Y_MwstVisitorBasis steuern;
  steuern.SetKeinZweiter(Y_BelegManager::GetUngewaehltenMwstKey2(von->GetMwstSettings()));
  if (!steuern.DoWork(summen, nach->GetMwstSettings())) return YReportError(steuern.GetError());
  // Prices need recalculating only between different currencies.
  if (nach->GetGpWaehrung().IsEqualTo(von->GetGpWaehrung())) return true;
  Y_SumTabGpPreisAktualisierer preise(nullptr);
  return preise.DoWork(&summen) || YReportError(preise.GetError());
}

std::unique_ptr<Y_SumTab> Y_SumTab::Clone() const { return std::make_unique<Y_SumTab>(GetOwner()); }

std::unique_ptr<Y_SumTab> Y_SumTab::CreateCopy(IBeleg* owner) const {
  auto kopie = CreateExactCopy(owner);
  // Without an owner, Copy takes the own document, so RechneUm sees the same one twice and
  // computes nothing. A failed conversion drops the copy, so no half-converted table gets out.
  return RechneUm(*kopie, GetOwner()) ? std::move(kopie) : nullptr;
}

std::unique_ptr<Y_SumTab> Y_SumTab::CreateExactCopy(IBeleg* owner) const {
  return Copy(owner, [](const ISumTabEntry&) { return true; });
}

std::unique_ptr<Y_SumTab> Y_SumTab::CreateCopyExeptPos(IBeleg* owner) const {
  auto kopie = Copy(owner, [](const ISumTabEntry& zeile) {
    return zeile.IsPositionsSummenEntry() || zeile.IsRabattSummenEntry() || zeile.IsNettoSummenEntry() ||
           zeile.IsMwstSummenEntry() || zeile.IsBruttoSummenEntry() || zeile.IsZahlBarSummenEntry();
  });
  return RechneUm(*kopie, GetOwner()) ? std::move(kopie) : nullptr;
}

std::unique_ptr<Y_SumTab> Y_SumTab::Copy(IBeleg* owner, bool (*auswahl)(const ISumTabEntry&)) const {
  auto kopie = std::make_unique<Y_SumTab>(owner ? owner : GetOwner());
  kopie->m_modes = m_modes;
  kopie->m_messageOutput = m_messageOutput;
  kopie->m_summen = m_summen;
  // Only a copy for the same document can replace its original later. A copy of a copy keeps the
  // older note, so deductions are still compared with the first state.
  if (kopie->GetOwner() == GetOwner())
    kopie->m_abgezogeneBeiKopie = m_abgezogeneBeiKopie ? m_abgezogeneBeiKopie : GetAbgezogene();
  kopie->m_herkunftsBelegId = m_herkunftsBelegId;
  // Lines go straight into the list, without hooks or update, so they keep the amounts that they
  // had.
  for (const ISumTabEntry* zeile : m_zeilen)
    if (auswahl(*zeile)) kopie->m_zeilen.AddTail(zeile->CreateCopy(kopie.get()));
  return kopie;
}

bool Y_SumTab::TakeInhalt(Y_SumTab& neue) {
  std::swap(m_zeilen, neue.m_zeilen);
  std::swap(m_modes, neue.m_modes);
  std::swap(m_ausgleichOffen, neue.m_ausgleichOffen);
  std::swap(m_herkunftsBelegId, neue.m_herkunftsBelegId);
  std::swap(m_abgezogeneBeiKopie, neue.m_abgezogeneBeiKopie);
  std::swap(m_summen, neue.m_summen);
  // Each line refers to its table, so after the swap both sides must be set right, also the old
  // lines that neue now holds. The message output and the values noted for TakeGeaenderte are not
  // swapped.
  for (Y_SumTab* const table : {this, &neue})
    for (ISumTabEntry* zeile : table->m_zeilen) zeile->SetSumTab(table);
  return true;
}

// ---- Deductions

Y_Kid_Set Y_SumTab::GetAbgezogene() const {
  Y_Kid_Set abgezogene;
  for (const ISumTabEntry* zeile : m_zeilen)
    if (const auto* abzug = dynamic_cast<const Y_BelegAbzugZeile*>(zeile)) abgezogene.Add(abzug->GetBelegId());
  return abgezogene;
}

void Y_SumTab::KeepAbzuege(const Y_SumTab& eigene, Y_Kid_Set abgezogene) {
  // Documents deducted here already are excluded too, or their amounts would be deducted twice.
  // The set does not grow during the copying below, so several lines for one document all come
  // over.
  for (const Y_ID& beleg : GetAbgezogene()) abgezogene.Add(beleg);
  for (const ISumTabEntry* zeile : eigene)
    if (const auto* abzug = dynamic_cast<const Y_BelegAbzugZeile*>(zeile);
        abzug && !abgezogene.Contains(abzug->GetBelegId()))
      AppendEntry(zeile->CreateCopy(this));
}

void Y_SumTab::KeepNeueAbzuege(const Y_SumTab& original) {
  // The note is used up here, so a second call adds nothing. Example: the copy was made with A
  // deducted, the original has got B since, and the editor removed A. Only B is added, and A stays
  // removed.
  const auto vorher = std::exchange(m_abgezogeneBeiKopie, std::nullopt);
  if (!vorher) return;
  // All modes are saved and put back, so an update that was already suspended stays suspended.
  const Y_MultiState modes = m_modes;
  SetMode(OhneSummenAktualisierung);  // the document does that, with the sums that its positions have now
  KeepAbzuege(original, *vorher);
  m_modes = modes;
}

// ---- The sums of the positions

bool Y_SumTab::UpdatePositionsSummen(Y_PosTab* posTab, Y_Error& error) {
  // The sums are built in a local object first, so a failure leaves m_summen untouched.
  Y_PosTabSummenErsteller summen;
  if (!summen.DoWork(posTab)) return YFail(error, summen.GetError());
  for (const Y_LumoAnsicht a : y_beideAnsichten)
    m_summen[a] = {summen.GetSummeEk(a), summen.GetSummeBasis(a), summen.GetPositionsNettoSummen(a),
                   summen.GetDienstleistungsNettoSummen(a), summen.GetRabattSummen(a)};
  CompleteUnrabattierteSumme();
  return AktualisiereBelegSummen(error);
}

bool Y_SumTab::UpdatePositionsSummen(Y_AbzTab* abzTab, Y_Error& error) {
  if (!abzTab) return false;
  Y_AbzTabSummenErsteller summen(abzTab);
  if (!summen.DoWork()) return YFail(error, summen.GetError());
  // The first two values, Ek and Basis, are emptied, so none from an earlier table remain.
  for (const Y_LumoAnsicht a : y_beideAnsichten)
    m_summen[a] = {{},
                   {},
                   summen.GetPositionsNettoSummen(a),
                   summen.GetDienstleistungsNettoSummen(a),
                   summen.GetRabattNettoSummen(a)};
  CompleteUnrabattierteSumme();
  return AktualisiereBelegSummen(error);
}

bool Y_SumTab::UpdatePositionsSummen(Y_LvTab* lvTab, Y_Error& error) {
  if (!lvTab) return false;
  Y_LvTabSummenErsteller summen;
  if (!summen.DoWork(lvTab)) return YFail(error, summen.GetError());
  for (const Y_LumoAnsicht a : y_beideAnsichten) {  // a bill of quantities knows no other sums
    m_summen[a].Ek = m_summen[a].Basis = {};
    m_summen[a].Netto = summen.GetNettoSummen(a);
  }
  return AktualisiereBelegSummen(error);
}

void Y_SumTab::CompleteUnrabattierteSumme() {
  // The line enters the list directly and its hook is called by hand. No update runs here, as the
  // callers start one right afterwards, when the sums are complete.
  if (!FindPositionsSummenUnrabattiertEntry())
    m_zeilen.AddHead(std::make_unique<Y_PositionsSummenUnrabattiertEntry>(Y_KidFactory::GetNewKid(), this))
        ->DoAfterInsert();
}

// The smallest amount more of net would pass the sum that lacks this.
static bool IsNurMitMwstErreichbar(const Y_SumTab& summen, Y_LumoAnsicht ansicht, Y_Currency fehlt) {
  const Y_Waehrung* const waehrung = summen.GetWaehrung(ansicht);
  return std::ranges::any_of(summen, [&](const ISumTabEntry* zeile) {
    const Y_MwstSummenEntry* const mwst = zeile->GetMwstSummenEntry();
    if (!mwst) return false;
    // Tries the next possible net amount. Example with 19 % and rounding to cents: net 100.02
    // gives 119.02, and net 100.03 gives 119.04. If 0.01 is missing, 119.03 lies between them and
    // only a change of VAT reaches it. From net 100.00 the next gross is 119.01, which is not
    // above the target, so the net amount could reach it.
    const Y_Currency netto = mwst->GetAusgangsBetrag(ansicht) + waehrung->GetKleinstenBetrag();
    return Y_MwstBerechner(waehrung).GetBruttoBetrag(netto, mwst->GetZuschlagPrz()) >
           mwst->GetEndBetrag(ansicht) + fehlt;
  });
}

// The cent of VAT of a typed sum went while it was another one. False: none is missing, or a price is a cent lower.
static bool RestoreGetippteSumme(const Y_SumTab& summen) {
  const Y_BruttoSummenEntry* const brutto = summen.FindBruttoSummenEntry();
  // True means that a VAT line was adjusted, so the lines that depend on it are out of date and
  // the caller must compute again.
  return brutto && std::ranges::any_of(y_beideAnsichten, [&](Y_LumoAnsicht ansicht) {
           const Y_Currency fehlt = brutto->GetFehlendeMwst(ansicht);
           if (fehlt.IsZero() || !IsNurMitMwstErreichbar(summen, ansicht, fehlt)) return false;
           Y_MwstSummenEntry* const mwst = Y_BruttoSummenController::FindGroessteMwst(summen, ansicht);
           return mwst && mwst->SetAnpassungsBetragTo(ansicht, fehlt);
         });
}

bool Y_SumTab::AktualisiereBelegSummen(Y_Error& error) {
  // A change made while an update is running must not start another one. It is answered as
  // success, without computing or checking.
  if (IsModeSet(OhneSummenAktualisierung) || m_wirdAktualisiert) return true;
  Y_SumTabSummenAktualisierer aktualisierer;
  // The second pass runs only after an adjustment, to carry the restored VAT into the lines that
  // follow from it.
  const bool aktuell = (aktualisierer.DoWork(this) && (!RestoreGetippteSumme(*this) || aktualisierer.DoWork(this))) ||
                       YFail(error, aktualisierer.GetError());
  // The check stands first so that it runs even when the update failed.
  return CheckForErrors() && aktuell;
}

bool Y_SumTab::CheckForErrors() { return Y_SumTabErrorChecker(this).DoWork(); }

bool Y_SumTab::NachAenderung() {
  Y_Error error;
  const bool aktuell = AktualisiereBelegSummen(error);
  YReportError(error);
  return aktuell;
}

// ---- All lines

bool Y_SumTab::VisitZeilen(ISumTabEntryVisitor& visitor, Y_Error& error, const IWorkerThread* thread) const {
  for (ISumTabEntry* zeile : YHoldZeilen(m_zeilen)) {
    // An abort answers false like a failure, but leaves the error as it was.
    if (YHasToAbort(thread)) return false;
    if (!YNamed(zeile->Visit(visitor), error, zeile)) return false;
  }
  return true;
}

std::map<Y_ID, X_Double> Y_SumTab::TakeGeaenderte() {
  std::map<Y_ID, double> werte;
  std::map<Y_ID, X_Double> geaenderte;
  for (const ISumTabEntry* zeile : m_zeilen) {
    // An inactive line counts as 0, so switching it off or on is a change of value. Example: a
    // line of 3 % that is switched off is reported with 3, and noted with 0.
    const double wert = zeile->IsInAktiv()   ? 0
                        : zeile->IsAbsolut() ? zeile->GetZuschlagBetrag(Y_LumoAnsicht::Mandant()).ToDouble()
                                             : zeile->GetZuschlagPrz().GetValue();
    const auto vorher = m_gefragteWerte.find(zeile->GetKid());
    if (vorher == m_gefragteWerte.end()) geaenderte[zeile->GetKid()] = {};
    else if (vorher->second != wert) geaenderte[zeile->GetKid()] = vorher->second;
    werte[zeile->GetKid()] = wert;
  }
  // The new values replace the old map as a whole, so lines that are gone are forgotten without
  // being reported, and a second call without changes in between returns nothing.
  m_gefragteWerte = std::move(werte);
  return geaenderte;
}

void Y_SumTab::SetDirty(int cause) {
  // The cause comes in as a plain number. One outside the range of the enum is treated as a
  // change, so it is never cast to a value that the lines don't know.
  const bool bekannt = cause >= ISumTabEntry::CauseTextMarken && cause <= ISumTabEntry::CauseAenderung;
  for (ISumTabEntry* zeile : m_zeilen)
    zeile->SetDirty(bekannt ? ISumTabEntry::AT_CauseForDirty(cause) : ISumTabEntry::CauseAenderung);
}
