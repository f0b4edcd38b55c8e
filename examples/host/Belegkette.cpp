#include "host/Belegkette.h"

#include <algorithm>

#include "lumo/deductions/YAbzTab.h"
#include "lumo/deductions/YNeueAbzTeilSummenEntry.h"
#include "lumo/documents/YAbschlagsZahlung.h"
#include "lumo/documents/YBelegListe.h"
#include "lumo/documents/YKettenRechnung.h"
#include "lumo/managers/YAbschlagZahlungsManager.h"
#include "lumo/totalstable/YMwstSummenEntry.h"
#include "lumo/totalstable/YSumTab.h"
#include "platform/core/YErrorHandler.h"
#include "platform/trade/YPreis.h"
#include "platform/trade/YWaehrung.h"

// How much of the order's amount at that rate is open to cash discount, or for services: a part of it is so to the same
// extent.
static double GetAnteil(const Y_MwstSummenEntry& auftrag, Y_Currency (Y_MwstSummenEntry::*teil)(Y_LumoAnsicht) const) {
  constexpr Y_LumoAnsicht mandant = Y_LumoAnsicht::Mandant();
  return std::clamp((auftrag.*teil)(mandant).ToDouble() / auftrag.GetAusgangsBetrag(mandant).ToDouble(), 0.0, 1.0);
}

// Once: a link that is continued again keeps what has been typed into its totals since, a retention say, or has come
// from the order.
static bool NimmSummen(IBeleg& glied, IBeleg* quelle) {
  return !glied.GetSummenDaten()->GetHerkunftsBelegId().IsNull() || glied.UebernehmeZuAbschlagAusVorgBeleg(quelle);
}

bool Belegkette::SetzeFort(Y_AbschlagsZahlung& abschlag, Y_BelegListe& geaendert) {
  IBeleg* const voriger = abschlag.GetVorgaengerBeleg();                    // the order, for the first one
  if (!voriger) return YReportError(L"LUMO_ERR_VORGAENGERBELEG_NULL_KEY");  // damaged, say
  // The positions that it shows have the discounts and charges of the order. One on account shows only those that were
  // billed before it, as they were, and need not pass them on to new ones.
  const Y_AbschlagsZahlung* const frueherer = voriger->GetAbschlagsZahlung();
  const bool neueHinterKonto = abschlag.IsPosModeSet() && frueherer && !frueherer->IsPosModeSet();
  IBeleg* const bedingungen = neueHinterKonto ? abschlag.GetReferenzBeleg() : voriger;
  if ((abschlag.IsPosModeSet() || (frueherer && frueherer->ShowsPositionen())) && !NimmSummen(abschlag, bedingungen))
    return false;
  geaendert.AddIfNew(voriger);  // it is settled now
  return !voriger->IsAbschlagsZahlung() ||
         (abschlag.UebernehmeAllePositionenAusVorgBeleg(voriger, geaendert, {}) &&
          abschlag.UebernehmeAbschlagsZahlungsSummenAusVorgBeleg(voriger->GetAbschlagsZahlung()));
}

bool Belegkette::SetzeFort(Y_KettenRechnung& rechnung, Y_BelegListe& geaendert) {
  IBeleg *const voriger = rechnung.GetVorgaengerBeleg(), *const auftrag = rechnung.GetReferenzBeleg();
  if (!voriger || !auftrag) return YReportError(L"LUMO_ERR_VORGAENGERBELEG_NULL_KEY");
  if (!NimmSummen(rechnung, voriger->IsTeilRechnung() ? voriger : auftrag)) return false;
  if (voriger == auftrag) return true;
  geaendert.AddIfNew(voriger);
  return rechnung.UebernehmeAllePositionenAusVorgBeleg(voriger, geaendert, {}) &&
         (voriger->IsTeilRechnung() ? rechnung.UebernehmeTeilRechnungsSummeAusVorgBeleg(voriger)
                                    : rechnung.UebernehmeAbschlagZahlungsSummenAusVorgBeleg(voriger));
}

bool Belegkette::Fordere(Y_AbschlagsZahlung& abschlag, const Y_ID& mwstKey, const Y_JeAnsicht<Y_Currency>& netto) {
  Y_AbzTab* const table = abschlag.GetAbschlagsZahlungsDaten();
  auto zeile = Y_AbschlagZahlungsManager::CreateAbschlagsPosition(table);
  if (!zeile) return false;
  zeile->SetNettoBetrag(netto.Gp, netto.Mandant);
  const IBeleg* const auftrag = abschlag.GetReferenzBeleg();
  if (auftrag) zeile->SetKurzBez(auftrag->GetBelegNummer());  // what it is for: else the customer reads an amount alone
  Y_ListPos pos;
  const auto* mwst = auftrag ? auftrag->GetSummenDaten()->FindMwstSummenEntry(pos, mwstKey, false, false) : nullptr;
  if (mwst && mwst->GetAusgangsBetrag(Y_LumoAnsicht::Mandant()).IsZero()) mwst = nullptr;
  const auto davon = [&](double anteil) {
    return YJeAnsicht([&](Y_LumoAnsicht ansicht) {
      return Y_Preis(netto[ansicht].ToDouble() * anteil, &abschlag.GetWaehrung(ansicht)).GetValue();
    });
  };
  const auto skonto = davon(mwst ? GetAnteil(*mwst, &Y_MwstSummenEntry::GetSkontofaehigenAnteilNetto) : 1);
  const auto dienst = davon(mwst ? GetAnteil(*mwst, &Y_MwstSummenEntry::GetDienstleistungsAnteilNetto) : 0);
  zeile->SetSkontofaehigenNettoBetrag(skonto.Gp, skonto.Mandant);
  zeile->SetDienstleistungsAnteilNettoBetrag(dienst.Gp, dienst.Mandant);
  const Y_ID& eigener =  // the company may have replaced that of the order
      mwst ? abschlag.GetMwstSettings().GetEigenenMwstKey(mwstKey, mwst->GetZuschlagPrz()) : mwstKey;
  if (!zeile->GetNeueAbzTeilSummenEntry()->Besteuere(eigener, zeile->IsDoppel())) return false;
  return table->AppendEntry(std::move(zeile)) && abschlag.AktualisiereAlles();
}

bool Belegkette::FordereProzent(Y_AbschlagsZahlung& abschlag, int prozent) {
  const IBeleg* const auftrag = abschlag.GetReferenzBeleg();
  if (!auftrag) return false;
  Y_AbzTab& tabelle = *abschlag.GetAbschlagsZahlungsDaten();
  for (Y_ListPos pos; tabelle.FindFirstNeueAbzTeilSummenEntry(pos);) tabelle.RemoveEntry(pos);  // 30 % become 40 %
  const Y_Waehrung &mandant = abschlag.GetMandantenWaehrung(), &gp = abschlag.GetGpWaehrung();
  const bool andererKurs = !gp.IsEqualTo(auftrag->GetGpWaehrung());  // the order has got it since the first one
  for (const ISumTabEntry* zeile : *auftrag->GetSummenDaten()) {
    const Y_MwstSummenEntry* const mwst = zeile->GetMwstSummenEntry();
    if (!mwst || mwst->IsUsedForDoppel() || mwst->IsUsedFor$13()) continue;
    Y_JeAnsicht<Y_Currency> anteil;
    for (const Y_LumoAnsicht ansicht : y_beideAnsichten) {
      const bool umrechnen = andererKurs && !ansicht.IsMandantActive();
      double betrag = mwst->GetAusgangsBetrag(umrechnen ? Y_LumoAnsicht::Mandant() : ansicht).ToDouble();
      if (umrechnen && !Y_WaehrungenUmrechner::Convert(betrag, &mandant, &gp, NoError())) return false;
      anteil[ansicht] = Y_Preis(betrag * prozent / 100, &abschlag.GetWaehrung(ansicht)).GetValue();
    }
    if (!Fordere(abschlag, mwst->GetIdMwstKey(), anteil)) return false;
  }
  return true;
}
