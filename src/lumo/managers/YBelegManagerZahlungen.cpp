// The booking of received payments into the down-payment lines of a totals table.
#include "lumo/documents/YKettenRechnung.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/process/YIntakt.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/settlement/YBruttoZielwertController.h"
#include "lumo/settlement/YZielwertController.h"
#include "lumo/status/YNachfolger.h"
#include "lumo/totalstable/YAbschlagZahlungsEntry.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YSumTabEntryTextManager.h"
#include "platform/core/YAnswerScope.h"
#include "platform/core/YContains.h"
#include "platform/trade/YPreis.h"
#include "platform/trade/YWaehrung.h"

namespace {
using Zeilen = std::vector<Y_AbschlagZahlungsEntry*>;
using Abzuege = std::vector<const Y_AbschlagZahlungsEntry*>;
using Betraege = Y_JeAnsicht<Y_Currency>;
using Summen = Y_JeAnsicht<Y_NettoSummenListe>;

// One payment for each document, with the dates of its last.
Y_ZahlungsEingangsListe AddUp(const Y_ZahlungsEingangsListe& eingaenge) {
  Y_ZahlungsEingangsListe summen;
  for (Y_ZahlungsEingang eingang : eingaenge) {
    const auto earlier = std::ranges::find(summen, eingang.GetBeleg(), &Y_ZahlungsEingang::GetBeleg);
    if (earlier == summen.end()) {
      summen.AddTail(eingang);
      continue;
    }
    eingang.SetBetrag(eingang.GetBetrag() + earlier->GetBetrag());
    eingang.SetAbzug(eingang.GetAbzug() + earlier->GetAbzug());
    *earlier = eingang;
  }
  return summen;
}

// Nobody knows what a damaged invoice before this one has taken off, nor whether one of the same order was behind it.
// False: reported.
bool IsKetteIntakt(const IBeleg& rechnung) {
  const Y_VkVorgang* const vorgang = rechnung.GetVorgang();
  if (!vorgang) return true;
  const std::vector<IBeleg*> glieder = YGetGliederVor(rechnung, Y_AtVKBelegArt::TeilRechnung());
  const IBeleg& erste = glieder.empty() ? rechnung : *glieder.back();
  const IBeleg* const davor =
      erste.HasVorgaengerBeleg() ? vorgang->GetBeleg(erste.GetVorgaengerBelegId().ToKid()) : nullptr;
  if (davor && davor->IsTeilRechnung() && !YIsIntakt(*davor)) return false;
  return !rechnung.IsTeilRechnung() ||
         std::ranges::all_of(YGetKettenRechnungen(*vorgang, rechnung.GetReferenzBelegId().ToKid()),
                             [](const IBeleg* andere) { return YIsIntakt(*andere); });
}

// When the other invoices of the chain have taken off all that was asked for, the customer may pay more, or get some of
// it back.
bool AddSpaeteZahlungen(Y_KettenRechnung& rechnung, Y_SumTab& sumTab, const Abzuege& anderswo,
                        const Y_ZahlungsEingangsListe& summen) {
  std::map<Y_ID, Y_Currency> offen;
  for (const Y_AbschlagZahlungsEntry* const abzug : anderswo)
    if (abzug->IsZEMode()) offen[abzug->GetBelegId()] -= abzug->GetRechnungsBetragBrutto(Y_LumoAnsicht::Mandant());
  for (const Y_ZahlungsEingang& eingang : summen)
    if (const auto summe = offen.find(eingang.GetBeleg()); summe != offen.end())
      summe->second += Y_Preis(eingang.GetBetrag(), &rechnung.GetMandantenWaehrung()).GetValue();
  Y_Kid_Set abschlaege;
  for (const auto& [beleg, betrag] : offen)
    if (!betrag.IsZero()) abschlaege.Add(beleg);
  return abschlaege.IsEmpty() || rechnung.DeductRestlicheAbschlaege(sumTab, abschlaege);
}

// The line of a VAT may be missing here, deleted or left out for its cents: what the others take off under it comes off
// the payment.
Y_ZahlungsEingang OhneFehlendeZeilen(Y_ZahlungsEingang eingang, const Zeilen& zeilen, const Abzuege& anderswo) {
  for (const Y_AbschlagZahlungsEntry* const abzug : anderswo) {
    if (abzug->GetBelegId() != eingang.GetBeleg() ||
        YContains(zeilen, abzug->GetIdMwstKey(), &Y_AbschlagZahlungsEntry::GetIdMwstKey))
      continue;
    eingang.SetBetrag(eingang.GetBetrag() - abzug->GetRechnungsBetragBrutto(Y_LumoAnsicht::Mandant()));
    eingang.SetAbzug(eingang.GetAbzug() - abzug->GetRechnungsAbzugsBetragBrutto(Y_LumoAnsicht::Mandant()));
  }
  return eingang;
}

class Buchung {
 public:
  explicit Buchung(const Y_SumTab& sumTab) : m_sumTab(sumTab) {}

  // False: reported; the lines are as they were.
  bool Book(const Y_ZahlungsEingang& eingang, const Zeilen& zeilen) const {
    Betraege gezahlt, abzug;
    Summen netto;
    if (!InBothViews(eingang.GetBetrag(), zeilen, gezahlt) || !InBothViews(eingang.GetAbzug(), zeilen, abzug) ||
        !ScaleNettoSummen(zeilen, gezahlt, netto))
      return false;
    for (Y_AbschlagZahlungsEntry* zeile : zeilen) {
      SetNettoSummen(*zeile, netto);
      zeile->SetZEDatum(eingang.GetDatum());
      zeile->SetWSTDatum(eingang.GetWertstellungsDatum());
    }
    SetBruttoBetraege(zeilen, gezahlt, abzug);
    return true;
  }

  static void BookNothing(Y_AbschlagZahlungsEntry& zeile) {
    zeile.SetZEMode(true);
    zeile.SetZEDatum({});
    zeile.SetWSTDatum({});
    zeile.SetNettoSummen({}, {});
    zeile.SetDienstleistungsNettoSummen({}, {});
    zeile.SetRechnungsBetragBrutto({}, {});
    zeile.SetRechnungsAbzugsBetragBrutto({}, {});
  }

 private:
  // The customer has paid at the rate at which he was billed, whatever it is by now.
  bool InBothViews(const Y_Currency& mandant, const Zeilen& zeilen, Betraege& betraege) const {
    Betraege berechnet;
    for (const Y_LumoAnsicht ansicht : y_beideAnsichten)
      for (const Y_AbschlagZahlungsEntry* zeile : zeilen)
        berechnet[ansicht] += zeile->GetOriginalRechnungsBetragBrutto(ansicht);
    double gp = mandant.ToDouble();
    if (mandant == berechnet.Mandant) {
      gp = berechnet.Gp.ToDouble();
    } else if (!berechnet.Mandant.IsZero()) {
      gp *= berechnet.Gp.ToDouble() / berechnet.Mandant.ToDouble();
    } else if (Y_Error error;
               !Y_WaehrungenUmrechner::Convert(gp, m_sumTab.GetMandantenWaehrung(), m_sumTab.GetGpWaehrung(), error)) {
      return YReportError(error);
    }
    betraege = {Y_Preis(gp, m_sumTab.GetGpWaehrung()).GetValue(),
                Y_Preis(mandant, m_sumTab.GetMandantenWaehrung()).GetValue()};
    return true;
  }

  // What the lines billed together, brought to the paid gross amount.
  bool ScaleNettoSummen(const Zeilen& zeilen, const Betraege& gezahlt, Summen& netto) const {
    for (const Y_LumoAnsicht ansicht : y_beideAnsichten) {
      Y_Currency berechnet;
      for (const Y_AbschlagZahlungsEntry* zeile : zeilen) {
        netto[ansicht].AddCondensed(zeile->GetOriginalNettoSummen(ansicht));
        berechnet += zeile->GetOriginalRechnungsBetragBrutto(ansicht);
      }
      Y_BruttoZielwertController controller(m_sumTab.GetMwstSettings(), m_sumTab.GetWaehrung(ansicht));
      if (controller.PasseNettoSummenAn(gezahlt[ansicht], berechnet, netto[ansicht])) continue;
      return YReportError(controller.GetError());
    }
    return true;
  }

  // The line takes the sums of its VAT key; its share of services shrinks with them.
  void SetNettoSummen(Y_AbschlagZahlungsEntry& zeile, const Summen& netto) const {
    zeile.SetZEMode(true);
    Summen eigene, dienst;
    for (const Y_LumoAnsicht ansicht : y_beideAnsichten)
      netto[ansicht].GetMwstFaehigeNettoSummen(zeile.GetIdMwstKey(), false, eigene[ansicht]);
    zeile.SetNettoSummen(eigene.Gp, eigene.Mandant);
    for (const Y_LumoAnsicht ansicht : y_beideAnsichten) {
      Y_ZielwertController controller(m_sumTab.GetWaehrung(ansicht));
      dienst[ansicht] = zeile.GetOriginalDienstleistungsNettoSummen(ansicht);
      dienst[ansicht].ReduceNettoSumme(controller, zeile.GetNettoAbrechnungsAnteil(ansicht));
    }
    zeile.SetDienstleistungsNettoSummen(dienst.Gp, dienst.Mandant);
  }

  // To the cent: the gross amounts add up to what was paid, their deductions to what was taken off.
  void SetBruttoBetraege(const Zeilen& zeilen, const Betraege& gezahlt, const Betraege& abzug) const {
    Y_JeAnsicht<Y_ZielwertController::Betraege> brutto, abzuege;
    for (const Y_LumoAnsicht ansicht : y_beideAnsichten) {
      Y_ZielwertController teile(m_sumTab.GetWaehrung(ansicht));
      Y_Currency berechnet;
      for (const Y_AbschlagZahlungsEntry* zeile : zeilen) berechnet += zeile->GetOriginalRechnungsBetragBrutto(ansicht);
      const double teil = berechnet.IsZero() ? 0 : gezahlt[ansicht].ToDouble() / berechnet.ToDouble();
      for (const Y_AbschlagZahlungsEntry* zeile : zeilen) {
        const bool nurKorrektur = zeile->GetOriginalRechnungsBetragNetto(ansicht).IsZero();  // of earlier VAT
        const Y_Currency gefordert = zeile->GetOriginalRechnungsBetragBrutto(ansicht);
        teile.AddTail(berechnet == gezahlt[ansicht] ? gefordert
                      : nurKorrektur                ? teile.Runde(gefordert.ToDouble() * teil)
                                                    : zeile->GetRechnungsBetragBrutto(ansicht));
      }
      if (!teile.KorrigiereRundungsDifferenz(gezahlt[ansicht])) teile.back() += gezahlt[ansicht] - teile.GetSumme();
      teile.VerteileZahlungsBetrag(abzug[ansicht], abzuege[ansicht]);
      brutto[ansicht] = teile;
    }
    for (std::size_t i = 0; i < zeilen.size(); ++i) {
      zeilen[i]->SetRechnungsBetragBrutto(brutto.Gp[i], brutto.Mandant[i]);
      zeilen[i]->SetRechnungsAbzugsBetragBrutto(abzuege.Gp[i], abzuege.Mandant[i]);
    }
  }

  const Y_SumTab& m_sumTab;
};

// Do they know all that their down payment asks for by now? It may have asked for more when an earlier link deducted
// it.
bool IsAllesBerechnete(const Zeilen& abzug) {
  constexpr Y_LumoAnsicht mandant = Y_LumoAnsicht::Mandant();
  const IBeleg* const abschlag = abzug.front()->GetReferenzBeleg();
  Y_Currency berechnet;
  for (const Y_AbschlagZahlungsEntry* zeile : abzug) berechnet += zeile->GetOriginalRechnungsBetragBrutto(mandant);
  return abschlag && berechnet == abschlag->GetBelegSumme(mandant);
}

void RenewDruckText(Y_AbschlagZahlungsEntry& zeile) {
  Y_AbschlagsZahlungsEntryTextManager manager(&zeile);
  Y_MultiLanguageRTFText text = zeile.GetMultiLanguageDruckTxt();  // it stays where the company has no words for it
  if (!manager.AktualisiereLangText(text))
    YGetActiveErrorHandler().HandleHint(L"ERF_ERR_DRUTXT_SUMABZENTRY", {}, manager.GetError());
  zeile.SetMultiLanguageDruckTxt(text);
}
}  // namespace

bool Y_BelegManager::VerrechneZahlungsEingaenge(Y_SumTab* sumTab, const Y_ZahlungsEingangsListe& eingaenge,
                                                bool mitDruckTexten) {
  if (!sumTab) return false;
  // Each payment counts once in a chain of invoices: all that came in is booked here, less what the others take off.
  auto* const rechnung = dynamic_cast<Y_KettenRechnung*>(sumTab->GetOwner());
  const Y_AnswerScope answers;
  if (rechnung && !IsKetteIntakt(*rechnung)) return false;
  const Abzuege anderswo = rechnung ? rechnung->GetAnderswoAbgezogeneAbschlaege() : Abzuege();
  if (!answers.AreCompleteOrReport()) return false;
  const Y_ZahlungsEingangsListe summen = AddUp(eingaenge);
  if (rechnung && !AddSpaeteZahlungen(*rechnung, *sumTab, anderswo, summen)) return false;
  std::map<Y_ID, Zeilen> zeilen;  // by their down payment
  for (ISumTabEntry* line : *sumTab)
    if (Y_AbschlagZahlungsEntry* zeile = line->GetAbschlagZahlungsEntry()) zeilen[zeile->GetBelegId()].push_back(zeile);

  for (const auto& [beleg, abzug] : zeilen) {
    const Y_ZahlungsEingang* const eingang = summen.pFind(&Y_ZahlungsEingang::GetBeleg, beleg);
    if (!IsAllesBerechnete(abzug))
      for (Y_AbschlagZahlungsEntry* const zeile : abzug) zeile->CompleteBerechnetes(anderswo);
    if (eingang && !Buchung(*sumTab).Book(OhneFehlendeZeilen(*eingang, abzug, anderswo), abzug)) return false;
    for (Y_AbschlagZahlungsEntry* const zeile : abzug) {
      if (!eingang) Buchung::BookNothing(*zeile);
      if (!zeile->LeaveRest(anderswo)) return false;
      if (mitDruckTexten) RenewDruckText(*zeile);
    }
  }
  return true;
}
