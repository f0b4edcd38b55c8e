/*
 * Computes net turnover per carrier in one of two ways. For the kinds that go by document, a
 * separate totals run yields the net sums by VAT keys, and all are booked under the one carrier
 * that the document names. For the others SumUp does the work, and the overrides here give it the
 * carrier of an entry or line and check the net sum. Init has to succeed before either way, and
 * both leave their result in m_summen.
 */
#include "lumo/totals/YUmsatzSummenErsteller.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/postab/IPosTabEntry.h"
#include "lumo/totals/YSumTabSummenErsteller.h"
#include "lumo/totalstable/YSumTabZeilenArten.h"
#include "platform/trade/YStammdaten.h"

bool Y_UmsatzSummenErsteller::DoWork(IBeleg* beleg) {
  if (m_art.IsEmpty() || !Init(beleg)) return false;
  const ISumTabEntry* const brutto = beleg->GetSummenDaten()->FindBruttoSummenEntry();
  m_brutto = brutto ? brutto->GetEndBetrag(s_ansicht) : Y_Currency();
  const bool jeBeleg = m_art.IsJeBelegErloesKonto() || m_art.IsJeBelegFibuKostenstelle();
  // Without a gross line a kind by document answers false, as its totals run needs the id of that
  // line. The other kinds still run, with a gross sum of zero.
  const bool summiert = jeBeleg ? brutto && ErmittleBelegSummen(*brutto) : SumUp();
  if (!jeBeleg) m_summen.VerdichteSummen();  // the others were added up as they came
  LogErgebnis(L"Protokoll_Umsatzsummenermittlung_");
  return summiert;
}

bool Y_UmsatzSummenErsteller::ErmittleBelegSummen(const ISumTabEntry& brutto) {
  Y_SumTabSummenErsteller summen;
  if (!summen.DoWork(m_beleg, brutto.GetKid())) return YFail(GetError(), summen.GetError());
  const Y_Stammsatz* traeger = m_beleg->GetDefaultErloesKonto();
  if (m_art.IsJeBelegFibuKostenstelle()) traeger = m_beleg->GetDefaultFIBUKostenStelle();
  for (const Y_NettoSummenListEntry& netto : summen.GetNettoBetraegeJeMwst(s_ansicht)) {
    Entry summe;
    summe.NettoSumme = netto.NettoSumme;
    summe.IdUmsatzTraeger = Y_KidFactory::GetKidOf(traeger);
    // The keys are exchanged for the booked ones before AddCondensed sees them, so that sums are
    // compared by what is booked.
    std::tie(summe.IdMwst, summe.IdMwst2) = GetGebuchteKeys(netto.IdMwst, netto.IdMwst2);
    m_summen.AddCondensed(summe);
  }
  return true;
}

bool Y_UmsatzSummenErsteller::VisitNettoSummenEntry(Y_NettoSummenEntry* zeile) {
  // The first pass accepts the line as it is; from the second on its amount is checked. Null fails
  // in any pass.
  return zeile && (m_durchlauf == 0 || Check(L"ERF_ERR_NETTOSUMME", zeile->GetEndBetrag(s_ansicht)));
}

void Y_UmsatzSummenErsteller::AssignAccount(Entry& summe, const IPosTabEntry& entry) const {
  summe.IdUmsatzTraeger = m_art.IsJeErloesKonto()        ? entry.GetErloeskonto()
                          : m_art.IsJeWarengruppe()      ? entry.GetWarenGruppe()
                          : m_art.IsJeFibuKostenstelle() ? entry.GetFibuKostenStelle()
                                                         : entry.GetProvision();
}

// Lines after VAT are no turnover, so each has a commission group.
Y_ID Y_UmsatzSummenErsteller::GetTraeger(const Y_GebuchteZeile& zeile) const {
  return m_art.IsJeErloesKonto()        ? zeile.GetErloesKontoID()
         : m_art.IsJeWarengruppe()      ? zeile.GetWarengruppeID()
         : m_art.IsJeFibuKostenstelle() ? zeile.GetFibuKostenStelleID()
                                        : static_cast<const Y_ZuAbschlagVorMwstEntry&>(zeile).GetProvisionsGruppeID();
}

// A discount for all commission groups has a sum of its own, which none of them gets; one on goods groups is spread.
bool Y_UmsatzSummenErsteller::IsKontiert(const Y_GebuchteZeile& zeile) const {
  // No carrier means no booking. The id for all entries is refused only to a goods group discount;
  // any other line with that id is booked under it.
  const Y_ID traeger = GetTraeger(zeile);
  return traeger != Y_KidFactory::GetKidKeinenEintrag() &&
         (traeger != Y_KidFactory::GetKidAlleEintraege() || !zeile.IsWarenGruppenRabattEntry());
}
