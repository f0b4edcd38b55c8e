#include "lumo/documents/YGutschrift.h"

#include "lumo/agreements/YRestDerRundung.h"
#include "lumo/documents/YPosUebAuftraege.h"
#include "lumo/process/YIntakt.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/process/YVorgangManager.h"
#include "lumo/status/YNachfolger.h"
#include "lumo/status/YStueckIndex.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YTeilRechnungsEntry.h"
#include "platform/core/YErrorHandler.h"
#include "platform/trade/YAtWorkFlowFault.h"

bool Y_Gutschrift::DoAfterInsert() {
  const bool alle = Y_Beleg::DoAfterInsert();
  return (!GetReferenzBeleg() || CalculateLike(*GetReferenzBeleg())) && alle;
}

// At its rates, of VAT and of exchange
bool Y_Gutschrift::CalculateLike(IBeleg& rechnung) {
  if (!UebernehmeMwstSystemAusVorgBeleg(&rechnung) || !StayInWaehrung(rechnung)) return false;
  ReportAndereSaetze(rechnung);
  return true;
}

// A final invoice is refunded with its parts, under one rate for each key, and with a second VAT only if it has that.
void Y_Gutschrift::ReportAndereSaetze(const IBeleg& rechnung) const {
  const auto istAnderer = [&](const Y_ID& key, const Y_Prozent& berechneter) {
    Y_Prozent satz;
    return m_mwst.GetBerechnetenMwstProzent(satz, m_mwst.GetEigenenMwstKey(key, berechneter)) && satz != berechneter;
  };
  const auto istAndererZweiter = [&](const Y_MWSTTabellenEntry& zweiter) {
    return istAnderer(zweiter.GetMWSTKeyID(), Y_Prozent(zweiter.GetProzent()));
  };
  Y_Error hinweise;
  for (const ISumTabEntry* zeile : *rechnung.GetSummenDaten()) {
    const Y_TeilRechnungsEntry* const teil = zeile->GetTeilRechnungsEntry();
    if (!teil || (!istAnderer(teil->GetIdMwstKey(), teil->GetMwstPrz()) &&
                  std::ranges::none_of(teil->GetMwst2(), istAndererZweiter) &&
                  m_mwst.IsDoppelBerechnungAktiv() >= teil->IsDoppelBerechnungActive()))
      continue;
    const IBeleg* const teilRechnung = teil->GetReferenzBeleg();
    hinweise.AddTailErrKey(L"ERF_HINT_TEILRECHNUNG_ANDERER_MWSTSATZ",
                           {teilRechnung ? teilRechnung->GetBelegNummer() : Y_LStringW()});
  }
  YGetActiveErrorHandler().HandleHints(hinweise);
}

// Without a reference, the invoice that it begins with takes its place. A damaged one is refused by the next step,
// which says why.
bool Y_Gutschrift::BeginWith(IBeleg& rechnung) {
  return HasReferenzBeleg() || ContainsPositionen() || !YIsIntakt(rechnung, NoError()) || CalculateLike(rechnung);
}

// The customer has paid by now what was retained, and a guarantee invoice cannot be refunded itself.
static void ReportBezahltenEinbehalt(const Y_SumTab& summen, const IBeleg& rechnung) {
  if (summen.FindGewaehrleistungsEinbEntry() &&
      Y_VorgangManager::IsBelegInBuergschaftsRechnungUebergeben(rechnung.GetVorgang(), rechnung.GetKid()))
    YGetActiveErrorHandler().HandleHint(L"ERF_HINT_EINBEHALT_BEZAHLT", {rechnung.GetBelegNummer()});
}

bool Y_Gutschrift::TakeKopfTeil(Y_BelegKopfTeil teil, IBeleg& vorgaenger) {
  using enum Y_BelegKopfTeil;
  if (teil == Einstellungen || teil == Termine || teil == ZahlungsBed) return Verboten();  // it has none
  if (teil != ZuAbschlag) return Y_Beleg::TakeKopfTeil(teil, vorgaenger);
  auto summen = BeginWith(vorgaenger) ? CopySummen(vorgaenger) : nullptr;
  if (!summen) return false;
  ReportBezahltenEinbehalt(*summen, vorgaenger);
  for (const Y_ID& kid : YGetQuellen(*this))
    if (const IBeleg* const weitere = FindBeleg(kid); weitere && weitere != &vorgaenger)
      ReportBezahltenEinbehalt(*summen, *weitere);
  return summen->RemoveAllAbschlagsZahlungsEntrys() && summen->RemoveAllTeilRechnungsEntrys() &&
         TakeSummen(std::move(summen));
}

bool Y_Gutschrift::AktualisiereStatusDaten() {
  static constexpr int zaehler[] = {Y_StatusCounts::AusVorgaengerUebernommene, Y_StatusCounts::AusVorgaengerKopierte};
  m_vorgaengerIds.RemoveAll();
  AddVorgaengerId(m_referenzId);
  CollectVorgaengerIds(Umfang::Alle);
  return CountStuecke(zaehler, Umfang::Alle);
}

// What the customer was asked for, a final invoice with its partial ones, and what he held back at first. Down payments
// were a part of that.
static Y_Currency GetGefordertes(const IBeleg& rechnung) {
  std::vector<const IBeleg*> glieder = {&rechnung};
  std::ranges::copy(YGetBelege(*rechnung.GetVorgang(), Y_AtVKBelegArt::Buergschaft(), rechnung.GetKid()),
                    std::back_inserter(glieder));
  std::ranges::copy(YGetGliederVor(rechnung, Y_AtVKBelegArt::TeilRechnung()), std::back_inserter(glieder));
  Y_Currency summe;
  for (const IBeleg* glied : glieder) {
    summe += glied->GetBelegSumme(Y_LumoAnsicht::Mandant());
    for (const ISumTabEntry* zeile : *glied->GetSummenDaten())
      if (zeile->IsAbschlagZahlungsEntry()) summe -= zeile->GetZuschlagBetrag(Y_LumoAnsicht::Mandant());
  }
  return summe;
}

bool Y_Gutschrift::AktualisiereZahlungsDaten() {
  if (!Y_Beleg::AktualisiereZahlungsDaten()) return false;
  if (GetVorgang() && GetVorgang()->GetBeleg(GetKid()) == this) CheckErstattetes();  // no copy of it
  return true;
}

// A reduction that somebody has typed belongs to no piece, and comes back once more with the pieces: only the sums
// tell. One for several invoices has no share in each, and until the totals of its invoice are here, its discounts are
// missing.
void Y_Gutschrift::CheckErstattetes() {
  const IBeleg* const rechnung = HasReferenzBeleg() ? GetReferenzBeleg() : YFindHerkunft(*this);
  if (!rechnung || !rechnung->GetBelegArt().IsValidRechnung()) return;
  const auto istFertig = [&](const IBeleg& gutschrift) {
    const bool mitSummen = !gutschrift.GetSummenDaten()->GetHerkunftsBelegId().IsNull();
    return std::ranges::all_of(*gutschrift.GetPositionsDaten(), [&](const IPositionEntry* position) {
      return !position->IsAusVorgBelegUebernommen() ||
             (mitSummen && position->GetVorgaengerBelegId() == rechnung->GetKid());
    });
  };
  if (!istFertig(*this)) return;
  const Y_Currency erstattet = GetBelegSumme(Y_LumoAnsicht::Mandant());
  Y_Currency rest = GetGefordertes(*rechnung) - erstattet;
  for (const IBeleg* gutschrift : YGetGutschriften(*rechnung)) {
    if (!istFertig(*gutschrift)) return;
    if (gutschrift != this) rest -= gutschrift->GetBelegSumme(Y_LumoAnsicht::Mandant());
  }
  const bool zuViel = erstattet > Y_Currency() && rest < Y_Currency() && !YSindNurCents(rest, *GetSummenDaten());
  if (zuViel && !m_erstattetZuViel)
    YGetActiveErrorHandler().HandleHint(L"ERF_HINT_MEHR_ERSTATTET", {rechnung->GetBelegNummer()});
  m_erstattetZuViel = zuViel;
}

bool Y_Gutschrift::UebernehmeAllePositionenAusVorgBeleg(IBeleg* vorgaenger, Y_BelegListe& geaendert,
                                                        const Y_MultiState& auswahl) {
  using namespace Y_PosUebAuftraege;
  if (!vorgaenger) return false;
  if (vorgaenger->GetGutschriftsStatus().IsGutgeschrieben())  // its lines without pieces would be credited once more
    return YReportWorkFlowFault(Y_AtWorkFlowFault::WorkFlowFaultUebStkGroesserStk());
  const auto gewaehlt = [&](const IPositionEntry& position) {
    return position.SupportsKomplettUebernahme() && IsGewaehlt(position, auswahl) &&
           (!position.SupportsPosUebernahme() || !position.GetGutschreibbareStk().IsEmpty());
  };
  return UebernehmePositionenAusBeleg(
      vorgaenger, geaendert,
      Abzurechnende(*vorgaenger, *this, gewaehlt, &IPositionEntry::GetGutschreibbareStk, auswahl));
}

bool Y_Gutschrift::UebernehmePositionenAusBeleg(IBeleg* quelle, Y_BelegListe& geaendert,
                                                const Y_PosUebDatenListe& auftraege) {
  if (!quelle || !BeginWith(*quelle)) return false;
  const X_Id herkunft = GetSummenDaten()->GetHerkunftsBelegId();
  const bool kommtDazu =
      !herkunft.IsNull() && herkunft != X_Id(quelle->GetKid()) && !YGetQuellen(*this).Contains(quelle->GetKid());
  if (!Y_Beleg::UebernehmePositionenAusBeleg(quelle, geaendert, auftraege)) return false;
  if (kommtDazu) ReportBezahltenEinbehalt(*GetSummenDaten(), *quelle);
  return true;
}

void Y_Gutschrift::Fields(Y_Fields& f) {
  Y_Beleg::Fields(f);
  const int version = f.Version(ClassName(), 2);
  f({}, m_referenzId);
  if (f.IsLoading() && !m_referenzId.ToKid().IsValid()) m_referenzId = {};  // records may name no document so
  if (version == 1) AddVorgaengerId(m_referenzId);                          // not yet among those stored
}
