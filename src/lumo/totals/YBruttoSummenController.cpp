#include "lumo/totals/YBruttoSummenController.h"

#include "lumo/checkers/YMwstSettings.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/status/YNachfolger.h"
#include "lumo/totals/YMwstBerechner.h"
#include "lumo/totals/YSumTabSummenAktualisierer.h"
#include "lumo/totals/YSumTabSummenErsteller.h"
#include "lumo/totalstable/YSumTabZeilenArten.h"

namespace {
constexpr int s_meisteVersuche = 1000;

// Also when it only has the cent of VAT that another one was rounded by
bool IsGerundet(const IBeleg* beleg, Y_LumoAnsicht ansicht) {
  return beleg && std::ranges::any_of(*beleg->GetSummenDaten(), [&](const ISumTabEntry* zeile) {
           const Y_BruttoSummenEntry* const brutto = zeile->GetBruttoSummenEntry();
           const Y_MwstSummenEntry* const mwst = zeile->GetMwstSummenEntry();
           return (brutto && brutto->IsGerundet(ansicht)) || (mwst && mwst->IsAngepasst(ansicht));
         });
}

using Belege = std::set<const IBeleg*>;

// What an invoice of a chain bills, or a credit note gives back; null: the document is neither, or nobody knows.
const IBeleg* GetQuelle(const IBeleg& beleg) {
  if (!beleg.IsTeilRechnung() && !beleg.IsSchlussRechnung() && !beleg.IsGutschrift()) return nullptr;
  if (const IBeleg* referenz = beleg.GetReferenzBeleg()) return referenz;
  const Y_Kid_Set& vorgaenger = beleg.GetVorgaengerBelegIds();
  return beleg.IsGutschrift() && vorgaenger.Anzahl() == 1 ? beleg.GetVorgang()->GetBeleg(*vorgaenger.begin()) : nullptr;
}

void AddAbgezogene(const IBeleg& rechnung, Belege& belege) {  // null for one that is gone
  for (const ISumTabEntry* zeile : *rechnung.GetSummenDaten())
    if (const Y_TeilRechnungsEntry* abzug = zeile->GetTeilRechnungsEntry())
      belege.insert(rechnung.GetVorgang()->GetBeleg(abzug->GetBelegId()));
}

// What the parts lack of the gross sum of the whole. Zero unless they have all of its net sums: what is still open, or
// has moved from one VAT key or rate to another, differs by more than rounding.
Y_Currency GetRundungsRest(const Belege& ganze, const Belege& teile, Y_LumoAnsicht ansicht) {
  std::map<std::tuple<Y_ID, bool, bool, double>, Y_Currency> netto;
  Y_Currency brutto;
  const auto zaehle = [&](const IBeleg& einer, int vorzeichen) {
    brutto += einer.GetBelegBruttoSumme(ansicht) * vorzeichen;
    for (const ISumTabEntry* zeile : *einer.GetSummenDaten())
      if (const Y_MwstSummenEntry* mwst = zeile->GetMwstSummenEntry())
        netto[{mwst->GetIdMwstKey(), mwst->IsUsedFor$13(), mwst->IsUsedForDoppel(),
               mwst->GetZuschlagPrz().GetValue()}] += mwst->GetAusgangsBetrag(ansicht) * vorzeichen;
  };
  for (const IBeleg* ganzer : ganze) zaehle(*ganzer, 1);
  for (const IBeleg* teil : teile) zaehle(*teil, -1);
  return std::ranges::all_of(netto, [](const auto& offen) { return offen.second.IsZero(); }) ? brutto : Y_Currency();
}
}  // namespace

bool Y_BruttoSummenController::ChangeBruttoSummeTo(Y_Currency ziel) {
  return m_sumTab && ChangeBruttoSummeTo(m_sumTab->FindBruttoSummenEntry(), ziel);
}

bool Y_BruttoSummenController::ChangeBruttoSummeTo(Y_BruttoSummenEntry* zeile, Y_Currency ziel) {
  if (!m_sumTab || !zeile) return false;
  const std::unique_ptr<Y_SumTab> vorher = m_sumTab->CreateCopy(nullptr);
  Y_ZuAbschlagEntry* ausgleich = zeile->GetRefZuAbschlagEntry();
  if (!ausgleich) {
    auto neue = std::make_unique<Y_ZuAbschlagEntry>(Y_KidFactory::GetNewKid(), m_sumTab);
    ausgleich = neue.get();
    ausgleich->SetZuschlagBetragTo(m_ansicht, {});
    if (!m_sumTab->AppendZuAbschlagEntry(std::move(neue))) return false;
  }
  if (Suche(*ausgleich, ziel)) return zeile->SetGerundet(m_ansicht, ziel, ausgleich->GetKid());

  for (ISumTabEntry* eigene : *m_sumTab) eigene->CopyFrom(vorher->pFindKey(eigene->GetKid()));
  if (Y_ListPos pos; !vorher->pFindKey(ausgleich->GetKid()) && m_sumTab->pFindKey(ausgleich->GetKid(), pos))
    m_sumTab->RemoveEntry(pos);
  Y_SumTabSummenAktualisierer().DoWork(m_sumTab);
  return false;
}

// From a first guess in steps of 1, 0.1 and 0.01. Where rounded VAT jumps over the target, a shortfall comes again
// behind an excess. On the way up it may come twice, too: below a retention, a cent more often changes nothing.
bool Y_BruttoSummenController::Suche(Y_ZuAbschlagEntry& ausgleich, Y_Currency ziel) {
  Y_SummenJeMwstListe summen;
  if (!Aktualisiere(summen)) return false;
  if (ziel > summen.GetBruttoSumme() && summen.GetAnzahlMwstKeys(false) > 1)
    return YFail(m_error, L"ERF_ERR_RUNDE_BRUTTOSUMME_MWST_ERR");
  const Y_MwstSettings* settings = m_sumTab->GetMwstSettings();
  const Y_Prozent satz = summen.IsEmpty() ? Y_MwstBerechner::GetGesamtSatz(settings, settings->GetDefaultMWSTKeyID(),
                                                                           settings->GetDefaultMWSTKey2ID())
                                                .value_or(0.0)
                                          : summen.GetMinMwstPrz(false);
  Y_Currency netto =
      ausgleich.GetZuschlagBetrag(m_ansicht) +
      Y_MwstBerechner(m_sumTab->GetWaehrung(m_ansicht)).GetNettoBetrag(ziel - summen.GetBruttoSumme(), satz);
  Y_Currency schritt(1, 0);
  std::set<Y_Currency> fehlBetraege, uebersprungene;
  for (int versuch = 0; versuch < s_meisteVersuche; ++versuch) {
    if (!ausgleich.SetZuschlagBetragTo(m_ansicht, netto) || !Aktualisiere(summen)) return false;
    const Y_Currency fehlt = ziel - summen.GetBruttoSumme();
    if (fehlt.IsZero()) return true;
    if (fehlt < Y_Currency()) uebersprungene.merge(fehlBetraege);
    else if (!uebersprungene.contains(fehlt)) fehlBetraege.insert(fehlt);
    else if (AdaptMwstSumme(fehlt) && Aktualisiere(summen) && summen.GetBruttoSumme() == ziel) return true;
    else break;
    while (schritt > fehlt.Abs()) schritt = schritt / 10;
    const int richtung = fehlt > Y_Currency() ? 1 : -1;
    const auto sichere = std::int64_t(fehlt.Abs().ToDouble() / 2);  // so many steps of 1 cannot pass the target
    netto += (schritt == Y_Currency(1, 0) ? schritt * std::max<std::int64_t>(sichere, 1) : schritt) * richtung;
  }
  return YFail(m_error, L"ERF_ERR_RUNDE_BRUTTOSUMME_UNERREICHBAR", {ziel.ToString()});
}

bool Y_BruttoSummenController::Aktualisiere(Y_SummenJeMwstListe& brutto) {
  Y_SumTabSummenAktualisierer aktualisierer;
  Y_SumTabSummenErsteller summen;
  const bool aktuell = aktualisierer.DoWork(m_sumTab) && summen.DoWork(m_sumTab);
  m_error.AddTailError(aktualisierer.GetError());
  m_error.AddTailError(summen.GetError());
  brutto = summen.GetBruttoBetraegeJeMwst(m_ansicht);
  return aktuell;
}

bool Y_BruttoSummenController::AdaptMwstSumme(Y_Currency betrag) {
  Y_MwstSummenEntry* groesste = nullptr;
  for (ISumTabEntry* zeile : *m_sumTab) {
    Y_MwstSummenEntry* mwst = zeile->GetMwstSummenEntry();
    const Y_Currency bisher = groesste ? groesste->GetZuschlagBetrag(m_ansicht) : Y_Currency();
    if (mwst && !mwst->IsUsedForDoppel() && mwst->GetZuschlagBetrag(m_ansicht).Abs() > bisher.Abs()) groesste = mwst;
  }
  return groesste && groesste->SetAnpassungsBetragTo(m_ansicht, betrag);
}

bool Y_BruttoSummenController::VollendeRunden(IBeleg& beleg) {
  const IBeleg* const quelle = GetQuelle(beleg);
  if (!quelle) return true;
  Belege ganze{quelle}, teile{&beleg};
  if (beleg.IsGutschrift()) {  // it gives back what was asked for, whatever the order says by now
    AddAbgezogene(*quelle, ganze);
    for (const IBeleg* andere : YGetBelege(*beleg.GetVorgang(), beleg.GetBelegArt(), quelle->GetKid()))
      teile.insert(andere);
  } else {
    AddAbgezogene(beleg, teile);
  }
  if (ganze.contains(nullptr) || teile.contains(nullptr)) return true;

  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) {
    const auto gerundet = [&](const IBeleg* ganzer) { return IsGerundet(ganzer, ansicht); };
    if (std::ranges::none_of(ganze, gerundet) && !gerundet(quelle->GetReferenzBeleg())) continue;
    const Y_Currency rest = GetRundungsRest(ganze, teile, ansicht);
    if (!rest.IsZero() && Y_BruttoSummenController(ansicht, beleg.GetSummenDaten()).AdaptMwstSumme(rest) &&
        !beleg.AktualisiereSummenUndZahlung())
      return false;
  }
  return true;
}
