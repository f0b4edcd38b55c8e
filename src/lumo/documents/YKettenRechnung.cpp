#include "lumo/documents/YKettenRechnung.h"

#include "lumo/agreements/YSpaetVereinbartes.h"
#include "lumo/documents/YAbschlagsZahlung.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/postab/YSumTabEntryFactory.h"
#include "lumo/process/YIntakt.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/settlement/YZielwertController.h"
#include "lumo/status/YNachfolger.h"
#include "lumo/takeover/YPositionsUebernahmeManager.h"
#include "lumo/totals/YMwstBerechner.h"
#include "lumo/totals/YRundungsAusgleich.h"
#include "lumo/totalstable/YAbschlagZahlungsEntry.h"
#include "lumo/totalstable/YMwstSummenEntry.h"
#include "lumo/totalstable/YNettoSummenEntry.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YTeilRechnungsEntry.h"
#include "platform/core/YErrorHandler.h"

namespace {
Y_MWSTTabellenEntry MitSatz(Y_MWSTTabellenEntry mwst, const Y_MwstSettings& settings) {
  mwst.SetProzent(Y_BelegManager::GetResultingMwstProzent(&settings, mwst.GetMWSTKeyID()).GetValue());
  return mwst;
}

// The VAT as the partial invoice had it.
bool SetMwst(Y_TeilRechnungsEntry& zeile, const IBeleg& rechnung, const Y_ID& key) {
  const Y_MwstSettings& settings = rechnung.GetMwstSettings();
  Y_ListPos pos;
  const Y_MwstSummenEntry* const berechnete = rechnung.GetSummenDaten()->FindMwstSummenEntry(pos, key, false, false);
  Y_JeAnsicht<Y_Currency> brutto, mwst;
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) {
    const Y_NettoSummenListe& netto = zeile.GetNettoSummen(ansicht);
    const Y_MwstBerechner rechner(&rechnung.GetWaehrung(ansicht));
    if (!rechner.GetBruttoBetrag(netto, &settings, brutto[ansicht])) return false;
    if (berechnete)  // with a cent from rounding its gross sum
      brutto[ansicht] += berechnete->GetZuschlagBetrag(ansicht) -
                         rechner.GetMwstBetrag(berechnete->GetAusgangsBetrag(ansicht), berechnete->GetZuschlagPrz());
    mwst[ansicht] = brutto[ansicht] - netto.GetNettoSumme();
  }
  zeile.SetRechnungsBetragMwst(mwst.Gp, mwst.Mandant);
  zeile.SetRechnungsBetragBrutto(brutto.Gp, brutto.Mandant);

  Y_Kid_Set zweiteKeys;
  if (settings.IsDoppelBerechnungAktiv())
    zeile.GetNettoSummen(Y_LumoAnsicht::Mandant()).GetContainedMwst2Keys(zweiteKeys);
  Y_MWSTTabellenEntry erste;
  erste.SetMWSTKeyID(key);
  Y_MWSTTabelle zweite;
  for (const Y_MWSTTabellenEntry& eintrag : settings.GetMwstSystem().GetConstIterator()) {
    if (eintrag.GetMWSTKeyID() == key) erste = eintrag;
    if (zweiteKeys.Contains(eintrag.GetMWSTKeyID())) zweite.AddTail(MitSatz(eintrag, settings));
  }
  zeile.SetMwst(MitSatz(erste, settings));
  zeile.SetMwst2(zweite);
  return true;
}

// With two VATs each line has its own part of the second one, rounded by itself. Together they are what was asked for.
void AdjustBruttoBetraege(const Y_SumTabEntryListe& zeilen, const IBeleg& rechnung) {
  const auto brutto = YJeAnsicht([&](Y_LumoAnsicht ansicht) {
    Y_ZielwertController betraege(&rechnung.GetWaehrung(ansicht));
    for (const ISumTabEntry* zeile : zeilen)
      betraege.AddTail(zeile->GetTeilRechnungsEntry()->GetRechnungsBetragBrutto(ansicht));
    betraege.KorrigiereRundungsDifferenz(rechnung.GetBelegBruttoSumme(ansicht));
    return betraege;
  });
  std::size_t i = 0;
  for (ISumTabEntry* eine : zeilen) {
    Y_TeilRechnungsEntry& zeile = *eine->GetTeilRechnungsEntry();
    const Y_Currency gp = brutto.Gp[i], mandant = brutto.Mandant[i++];
    zeile.SetRechnungsBetragBrutto(gp, mandant);
    zeile.SetRechnungsBetragMwst(gp - zeile.GetRechnungsBetragNetto(Y_LumoAnsicht::Gp()),
                                 mandant - zeile.GetRechnungsBetragNetto(Y_LumoAnsicht::Mandant()));
  }
}

bool GetAbzugsText(const IBeleg& vorgaenger, const Y_ID& key, Y_MultiLanguageRTFText& text, Y_Error& error) {
  return Y_PositionsUebernahmeManager::GetLangBezVorgBeleg(&vorgaenger, &vorgaenger.GetMwstSettings(), key, text,
                                                           error);
}

// A down payment may have got another window or amount after the next one had deducted it. Booked payments stay.
bool FordertAnderes(const IBeleg& abschlag, const Y_SumTab& abzuege) {
  Y_Currency abgezogen;
  for (const ISumTabEntry* zeile : abzuege) {
    const Y_AbschlagZahlungsEntry* const abzug = zeile->GetAbschlagZahlungsEntry();
    if (!abzug || abzug->GetBelegId() != abschlag.GetKid()) continue;
    if (abzug->IsZEMode()) return false;
    abgezogen += abzug->GetOriginalRechnungsBetragBrutto(Y_LumoAnsicht::Mandant());
  }
  return abgezogen != abschlag.GetBelegSumme(Y_LumoAnsicht::Mandant());
}

auto GetAbzugsTexte(const IBeleg& abschlag) {
  return [&](Y_AbschlagZahlungsEntry&, const Y_ID& key, Y_MultiLanguageRTFText& text, Y_Error& error) {
    return GetAbzugsText(abschlag, key, text, error);
  };
}
}  // namespace

// ---- The amounts of the predecessor

bool Y_KettenRechnung::TakeKopfTeil(Y_BelegKopfTeil teil, IBeleg& vorgaenger) {
  return teil == Y_BelegKopfTeil::ZuAbschlag ? TakeSummenOhneAbzuege(vorgaenger)
                                             : Y_Beleg::TakeKopfTeil(teil, vorgaenger);
}

// A fixed amount behind the VAT of a partial invoice was settled with it, also when the totals come from the order
// again; a percentage is due of each. The final invoice retains no security.
bool Y_KettenRechnung::TakeSummenOhneAbzuege(const IBeleg& vorgaenger) {
  auto summen = CopySummen(vorgaenger);
  Y_Kid_Set beglichene;
  if (summen)
    for (ISumTabEntry* zeile : *summen)
      if (zeile->IsZuAbschlagNachMwstEntry() && zeile->IsAbsolut() &&
          (vorgaenger.IsTeilRechnung() || !LeaveOffenes(*zeile)))
        beglichene.Add(zeile->GetKid());
  const auto entfaellt = [&](const ISumTabEntry& zeile) {
    return (vorgaenger.IsTeilRechnung() && zeile.IsAbschlagZahlungsEntry()) ||
           (IsSchlussRechnung() && zeile.IsSicherheitsEinbEntry()) || beglichene.Contains(zeile.GetKid());
  };
  if (!summen || !summen->EntferneAlle(entfaellt)) return false;
  summen->KeepAbzuege(*GetSummenDaten());
  if (!TakeSummen(std::move(summen))) return false;
  std::vector<IBeleg*> abgezogene = YGetGliederVor(*this, Y_AtVKBelegArt::TeilRechnung());
  std::erase_if(abgezogene, [kids = GetSummenDaten()->GetAbgezogene()](const IBeleg* glied) {
    return !kids.Contains(glied->GetKid());
  });
  if (!RenewAbzuege(abgezogene)) return false;
  m_hoertAndere = YCheckSpaetVereinbarte(*this, vorgaenger);
  return true;
}

// The order may have agreed on another amount since. False: the partial invoices before this one have all of it.
bool Y_KettenRechnung::LeaveOffenes(ISumTabEntry& festbetrag) const {
  constexpr Y_LumoAnsicht mandant = Y_LumoAnsicht::Mandant();
  const Y_Currency ganzer = festbetrag.GetZuschlagBetrag(mandant);
  Y_Currency offen = ganzer;
  for (const IBeleg* glied : YGetGliederVor(*this, Y_AtVKBelegArt::TeilRechnung()))
    if (const ISumTabEntry* const dort = glied->GetSummenDaten()->pFindKey(festbetrag.GetKid()))
      offen -= dort->GetZuschlagBetrag(mandant);
  return offen == ganzer || (!offen.IsZero() && festbetrag.SetZuschlagBetragTo(mandant, offen));
}

// They come with the totals of the predecessor, but not with those of the order.
bool Y_KettenRechnung::TakeFruehereAbzuege(const IBeleg& vorgaenger) {
  Y_SumTab& summen = *GetSummenDaten();
  const Y_Kid_Set abgezogene = summen.GetAbgezogene();
  Y_SumTabEntryListe zeilen;
  for (const ISumTabEntry* zeile : *vorgaenger.GetSummenDaten())
    if (const auto* abzug = zeile->GetTeilRechnungsEntry(); abzug && !abgezogene.Contains(abzug->GetBelegId()))
      zeilen.AddTail(zeile->CreateCopy(&summen));
  return zeilen.IsEmpty() || summen.AppendTeilRechnungsEntry(zeilen);
}

bool Y_KettenRechnung::UebernehmeTeilRechnungsSummeAusVorgBeleg(IBeleg* vorgaenger) {
  if (!vorgaenger || !YIsIntakt(*vorgaenger)) return false;
  if (GetSummenDaten()->GetAbgezogene().Contains(vorgaenger->GetKid()))
    return AktualisiereSummenUndZahlung();  // never twice
  Y_SumTabEntryListe zeilen;
  return TakeFruehereAbzuege(*vorgaenger) &&
         RenewAbzuege(YGetGliederVor(*vorgaenger, Y_AtVKBelegArt::TeilRechnung())) &&
         CreateTeilRechnungsAbzuege(*vorgaenger, zeilen) &&
         (zeilen.IsEmpty() || GetSummenDaten()->AppendTeilRechnungsEntry(zeilen)) &&
         DeductRestlicheAbschlaege(*GetSummenDaten()) && AktualisiereSummenUndZahlung() && YGleicheRundungAus(*this);
}

// A line for each VAT key of what the partial invoice bills
bool Y_KettenRechnung::CreateTeilRechnungsAbzuege(const IBeleg& teilRechnung, Y_SumTabEntryListe& zeilen) {
  const Y_NettoSummenEntry* netto = teilRechnung.GetSummenDaten()->FindNettoSummenEntry();
  Y_SumTabSummenErsteller summen(Y_SumTabSummenErsteller::MitDienstleistung);
  if (!netto || !summen.DoWork(teilRechnung.GetSummenDaten(), netto->GetKid())) return YReportError(summen.GetError());
  Y_Kid_Set keys;
  summen.GetNettoBetraegeJeMwst(Y_LumoAnsicht::Mandant()).GetContainedMwstKeys(keys);

  const Y_JeAnsicht<Abzug> abzug = GetAbzug(summen);
  if (IsOhneBetrag(abzug, YJeAnsicht([&](Y_LumoAnsicht a) { return teilRechnung.GetBelegBruttoSumme(a); })))
    keys.RemoveAll();
  for (const Y_ID& key : keys) {
    auto zeile = Y_SumTabEntryFactory::CreateTeilRechnungsEntry(GetSummenDaten());
    FillAbzug(*zeile, teilRechnung, abzug, key);
    if (!SetMwst(*zeile, teilRechnung, key)) return false;
    SetAbzugsText(*zeile, [&](Y_MultiLanguageRTFText& text, Y_Error& error) {
      return GetAbzugsText(teilRechnung, key, text, error);
    });
    zeilen.AddTail(std::move(zeile));
  }
  if (teilRechnung.GetMwstSettings().IsDoppelBerechnungAktiv()) AdjustBruttoBetraege(zeilen, teilRechnung);
  return true;
}

// A partial invoice may have changed after the next one had deducted it. The final invoice has all windows again, so it
// deducts what each asks for by now. A discount that only one of them has got is charged by that: the user hears it.
bool Y_KettenRechnung::RenewAbzuege(const std::vector<IBeleg*>& fruehere) {
  if (!IsSchlussRechnung()) return true;
  constexpr Y_LumoAnsicht mandant = Y_LumoAnsicht::Mandant();
  Y_SumTab& summen = *GetSummenDaten();
  return std::ranges::all_of(std::views::reverse(fruehere), [&](const IBeleg* glied) {
    const auto istAbzug = [&](const ISumTabEntry& zeile) {
      const auto* const abzug = zeile.GetTeilRechnungsEntry();
      return abzug && abzug->GetBelegId() == glied->GetKid();
    };
    Y_Currency netto = glied->GetBelegNettoSumme(mandant), brutto = glied->GetBelegBruttoSumme(mandant);
    for (const ISumTabEntry* zeile : summen) {
      if (!istAbzug(*zeile)) continue;
      netto -= zeile->GetTeilRechnungsEntry()->GetRechnungsBetragNetto(mandant);
      brutto -= zeile->GetTeilRechnungsEntry()->GetRechnungsBetragBrutto(mandant);
    }
    if (netto.IsZero() && brutto.IsZero()) return true;
    YCheckSpaetGeaenderte(*this, *glied);
    Y_SumTabEntryListe zeilen;
    return CreateTeilRechnungsAbzuege(*glied, zeilen) && summen.EntferneAlle(istAbzug) &&
           (zeilen.IsEmpty() || summen.AppendTeilRechnungsEntry(zeilen)) && AktualisiereSummenUndZahlung();
  });
}

// Down payments stand in the first partial invoice behind them. What that has left, as it was not paid yet, or more
// than its windows cost, comes off the next ones.
bool Y_KettenRechnung::DeductRestlicheAbschlaege(Y_SumTab& summen, const Y_Kid_Set& spaetBezahlte) {
  const std::vector<IBeleg*> glieder = YGetGliederVor(*this, Y_AtVKBelegArt::TeilRechnung());
  const IBeleg* const abschlag = glieder.empty() ? nullptr : glieder.back()->GetVorgaengerBeleg();
  if (!abschlag || !abschlag->IsAbschlagsZahlung()) return true;

  const auto abgezogene = GetAnderswoAbgezogeneAbschlaege();
  Y_SumTabEntryListe zeilen;
  if (!CreateAbschlagsAbzuege(summen, *abschlag, {}, zeilen)) return false;
  Y_Currency rest;                   // below zero: more was paid than asked for
  std::map<Y_ID, Y_Currency> reste;  // by their down payment, whose lines may differ by a cent
  for (ISumTabEntry* const zeile : zeilen) {
    Y_AbschlagZahlungsEntry& abzug = *zeile->GetAbschlagZahlungsEntry();
    if (!abzug.LeaveRest(abgezogene)) return false;
    if (abzug.IsZEMode()) rest += abzug.GetRechnungsBetragBrutto(Y_LumoAnsicht::Mandant());
    reste[abzug.GetBelegId()] += abzug.GetRechnungsBetragBrutto(Y_LumoAnsicht::Mandant());
  }
  for (int i = zeilen.Anzahl() - 1; i >= 0; --i)
    if (const Y_ID& beleg = zeilen.pElement(i)->GetAbschlagZahlungsEntry()->GetBelegId();
        reste[beleg].IsZero() && !spaetBezahlte.Contains(beleg))
      zeilen.RemoveAt(Y_ListPos(i));
  return (rest < Y_Currency() && spaetBezahlte.IsEmpty()) || zeilen.IsEmpty() ||
         summen.AppendAbschlagZahlungsEntry(zeilen);
}

// The pieces of a down payment by positions go into the final invoice: a partial one would deduct what it does not
// bill.
bool Y_KettenRechnung::RefusesAbschlag(const IBeleg& vorgaenger) const {
  const Y_AbschlagsZahlung* const abschlag = vorgaenger.GetAbschlagsZahlung();
  return IsTeilRechnung() && abschlag && abschlag->ShowsPositionen() &&
         !YReportError(L"ERF_ERR_TEILRECHNUNG_NACH_POS_ABSCHLAG", {vorgaenger.GetBelegNummer()});
}

bool Y_KettenRechnung::UebernehmeAbschlagZahlungsSummenAusVorgBeleg(IBeleg* vorgaenger) {
  return vorgaenger && !RefusesAbschlag(*vorgaenger) && DeductAbschlag(*vorgaenger, {});
}

bool Y_KettenRechnung::DeductAbschlag(const IBeleg& abschlag, const Y_Kid_Set& anderswoAbgezogene) {
  Y_SumTabEntryListe zeilen;
  return CreateAbschlagsAbzuege(*GetSummenDaten(), abschlag, anderswoAbgezogene, zeilen) && AppendAbzuege(zeilen);
}

// Those before it come with what it had deducted of them, but for one that has changed since.
bool Y_KettenRechnung::CreateAbschlagsAbzuege(Y_SumTab& summen, const IBeleg& abschlag, Y_Kid_Set anderswoAbgezogene,
                                              Y_SumTabEntryListe& zeilen) {
  std::vector<IBeleg*> davor = YGetGliederVor(abschlag, Y_AtVKBelegArt::AbZahlung());
  std::erase_if(davor, [&](const IBeleg* einer) { return !FordertAnderes(*einer, *abschlag.GetSummenDaten()); });
  std::vector<const IBeleg*> einzelne(davor.rbegin(), davor.rend());
  einzelne.push_back(&abschlag);
  return std::ranges::all_of(einzelne, [&](const IBeleg* einer) {
    if (!CreateAbzuege(summen, *einer, GetAbzugsTexte(*einer), anderswoAbgezogene, zeilen)) return false;
    for (const ISumTabEntry* zeile : zeilen) anderswoAbgezogene.Add(zeile->GetAbschlagZahlungsEntry()->GetBelegId());
    return true;
  });
}

// The links that those before this one deduct. A partial invoice deducts all before it, but a down payment stands only
// in the first one that has it.
Y_Kid_Set Y_KettenRechnung::GetVorherAbgezogene(const IBeleg& vorgaenger) const {
  Y_Kid_Set abgezogene = vorgaenger.GetSummenDaten()->GetAbgezogene();
  for (const IBeleg* glied : YGetGliederVor(*this, Y_AtVKBelegArt::TeilRechnung()))
    for (const Y_ID& davor : glied->GetSummenDaten()->GetAbgezogene()) abgezogene.Add(davor);
  return abgezogene;
}

// ---- Storage and exchange

void Y_KettenRechnung::RechnungsFields(Y_Fields& f, int current) {
  Y_Beleg::Fields(f);
  const int version = f.Version(ClassName(), current);
  if (version == 0) return;
  KettenFields(f, version < 3);
  if (version < current) SetStatusVeraltet();
}

bool Y_KettenRechnung::BaseDataToExchangeItem(Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) const {
  if (!Y_Beleg::BaseDataToExchangeItem(item, info)) return false;
  WriteKette(item);
  return true;
}

bool Y_KettenRechnung::BaseDataFromExchangeItem(const Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) {
  if (!ReadKette(item) || !Y_Beleg::BaseDataFromExchangeItem(item, info)) return false;
  AddVorgaengerId(m_vorgaengerId);
  return true;
}
