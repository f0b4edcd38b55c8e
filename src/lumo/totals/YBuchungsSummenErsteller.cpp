/*
 * Splits the net value of a document into sums by account and VAT keys, and keeps them in step
 * with its totals lines. Init clears the state, and SumUp adds the entries to m_summen before it
 * visits the lines in passes: the first takes lines that apply to the positions and collects
 * partial invoices, the second takes the other lines and the deductions. Lines are spread over the
 * sums they concern or booked by themselves, then corrected to the VAT shares of the totals. Other
 * invoices are worked out by nested builders, which share m_rechnungen with the outer one.
 */
#include "lumo/totals/YBuchungsSummenErsteller.h"

#include <ranges>

#include "lumo/documents/IBeleg.h"
#include "lumo/postab/YLumoVisitorHelper.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YStueckzahl.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/totals/YFibuSummenListe.h"
#include "lumo/totals/YSumTabSummenErsteller.h"
#include "lumo/totals/YUmsatzSummenListe.h"
#include "lumo/totalstable/YSumTabZeilenArten.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/screen/YResource.h"

// ---- Y_BuchungsSummenErstellerBasis

bool Y_BuchungsSummenErstellerBasis::Begin(IBeleg* beleg) {
  if (!beleg) return false;
  SetSumTab(*beleg->GetSummenDaten());
  BeginProtokoll();
  return true;
}

bool Y_BuchungsSummenErstellerBasis::VisitKundenRabattEntry(Y_KundenRabattEntry* zeile) {
  // A discount that is inactive or already offset is passed over with success; only a missing line
  // is a failure.
  return zeile && (zeile->IsInAktiv() || zeile->IsVerrechnet() || VisitVorMwst(*zeile));
}
bool Y_BuchungsSummenErstellerBasis::VisitZuAbschlagEntry(Y_ZuAbschlagEntry* zeile) {
  return zeile && VisitVorMwst(*zeile);
}
bool Y_BuchungsSummenErstellerBasis::VisitLieferartEntry(Y_LieferartEntry* zeile) {
  return zeile && VisitVorMwst(*zeile);
}
bool Y_BuchungsSummenErstellerBasis::VisitSicherheitsEinbEntry(Y_SicherheitsEinbEntry* zeile) {
  return zeile && VisitVorMwst(*zeile);
}

bool Y_BuchungsSummenErstellerBasis::SumUp() {
  bool ok = VisitPosTab(m_beleg->GetPositionsDaten());
  if (m_logger) LogSummen(YTextOf(L"ZW_ERGEBNIS_POSEINTRAEGE"));
  // Runs even if the positions have failed, so that the errors and the log cover both parts.
  ok &= VisitSumTab(m_beleg->GetSummenDaten());
  if (m_logger) LogSummen(YTextOf(L"ZW_ERGEBNIS_ZUABSCHLAGSEINTRAEGE"));
  return ok;
}

void Y_BuchungsSummenErstellerBasis::LogErgebnis(const Y_LStringW& protokoll) {
  if (m_logger) LogSummen(YTextOf(L"ENDERGEBNIS"));
  CloseProtokoll(protokoll);
}

void Y_BuchungsSummenErstellerBasis::SetRabattierung(Y_SummenBasisListEntry& summe, const IPosTabEntry& entry) const {
  // A sum carries either its goods group or the flag for the customer discount, depending on the
  // kind of discount. BookBy and TakesPart choose the sums by these marks.
  if (m_kdRabArt.IsWarenGruppenRabatt()) summe.IdRabattTraeger = entry.GetWarenGruppe();
  else summe.KdRabFaehig = !m_kdRabArt.IsOhneBerechnung() && entry.IsKundenRabattFaehig();
}

// A customer discount lowers what the next one is taken of. Other lines are no part of that.
void Y_BuchungsSummenErstellerBasis::SetRabattierung(Y_SummenBasisListEntry& summe, const ISumTabEntry& zeile) const {
  summe.KdRabFaehig =
      zeile.IsKundenRabattEntry() && !m_kdRabArt.IsOhneBerechnung() && !m_kdRabArt.IsWarenGruppenRabatt();
}

bool Y_BuchungsSummenErstellerBasis::TakesPart(const Y_SummenBasisListEntry& summe, const ISumTabEntry& zeile) {
  // Only customer discounts are choosy and need the flag. Any other line concerns all sums.
  return summe.KdRabFaehig || !zeile.IsKundenRabattEntry();
}

bool Y_BuchungsSummenErstellerBasis::DetermineAnteile(const Y_GebuchteZeile& zeile, Y_NettoSummenListe& anteile) {
  if (const Y_GewaehrleistungsEinbEntry* const einbehalt = zeile.GetGewaehrleistungsEinbEntry()) {
    // Nothing to share out: the list stays empty, as both callers pass it.
    if (einbehalt->GetZuschlagBetrag(s_ansicht).IsZero()) return true;
    anteile = einbehalt->GetNettoSummen(s_ansicht);  // they aim at the gross amount, and may miss the net by a cent
    // The shares are rounded one by one, and what they then miss is spread over them. Shares of
    // 33.33 and 66.66 for a net amount of 100.00 leave 0.01 to spread.
    for (Y_NettoSummenListEntry& anteil : anteile) anteil.NettoSumme = Runde(s_ansicht, anteil.NettoSumme.ToDouble());
    Y_ZielwertController teile = CreateController();
    return anteile.VerrechneInNettoSumme(teile,
                                         einbehalt->GetZuschlagBetragNetto(s_ansicht) - anteile.GetNettoSumme()) ||
           YFail(GetError(), teile.GetError());
  }
  const auto jeAnsicht = Y_SumTabSummenErsteller::GetAnteile(zeile, GetError());
  if (jeAnsicht) anteile = jeAnsicht->Mandant;
  return jeAnsicht.has_value();
}

IBeleg* Y_BuchungsSummenErstellerBasis::FindRechnung() const {
  const X_Id& kid = m_beleg->GetSummenDaten()->GetHerkunftsBelegId();
  // Only a credit note that names its source and belongs to a process has an invoice to look at.
  // In other cases, and if that document cannot be had, the answer is null and no error is noted.
  const Y_VkVorgang* const vorgang = m_beleg->IsGutschrift() && !kid.IsNull() ? m_beleg->GetVorgang() : nullptr;
  return vorgang ? vorgang->GetIntactBeleg(kid.ToKid(), NoError()) : nullptr;
}
IBeleg* Y_BuchungsSummenErstellerBasis::FindRechnung(const ISumTabEntry& zeile) const {
  IBeleg* const rechnung = FindRechnung();
  // The same line is recognised by its key, which it must have in both documents.
  return rechnung && rechnung->GetSummenDaten()->pFindKey(zeile.GetKid()) ? rechnung : nullptr;
}

bool Y_BuchungsSummenErstellerBasis::GiltDenPositionen(const Y_ZuAbschlagVorMwstEntry& zeile) const {
  if (zeile.GetSummenBezug().IsPosSummenBezug() || zeile.IsNebenErstattung()) return true;
  // An absolute line of a credit note that its invoice does not have cannot be booked as it was
  // there. It is treated as one on the positions, provided that there are any.
  const IBeleg* const rechnung = zeile.IsAbsolut() ? FindRechnung() : nullptr;
  return rechnung && !rechnung->GetSummenDaten()->pFindKey(zeile.GetKid()) &&
         !m_beleg->GetSummenDaten()->GetPositionsNettoSummen(s_ansicht).IsEmpty();
}

// ---- The run

template <class Liste>
bool Y_BuchungsSummenErsteller<Liste>::Init(IBeleg* beleg) {
  // Clears what an earlier run has left. The store of invoices is new as well, so a nested builder
  // must be given the shared one after Init and not before.
  m_summen = m_positionen = {};
  m_abzuege.clear();
  m_jeZeile.clear();
  m_rechnungen = std::make_shared<Rechnungen>();
  if (!Begin(beleg)) return false;
  m_bucht = GetMwstSettings();
  return true;
}

// Compares to the cent, without tolerance; the error names the actual and the expected sum.
template <class Liste>
bool Y_BuchungsSummenErsteller<Liste>::Check(const Y_LStringW& key, Y_Currency soll) {
  const Y_Currency ist = m_summen.GetNettoSumme();
  if (ist != soll) GetError().AddTailErrKey(key, {ist.ToString(), soll.ToString()});
  return ist == soll;
}

template <class Liste>
const Y_ID& Y_BuchungsSummenErsteller<Liste>::GetGebuchtenKey(const Y_ID& mwstKey) const {
  Y_Prozent satz;  // none: the line of a damaged document
  // The rate comes from the document's own settings, but the booked key from m_bucht, which a
  // nested builder gets from the outer one. So the sums of both documents carry keys that can be
  // compared. A key without a known rate skips the step by rate.
  const bool bekannt = GetMwstSettings()->GetMwstProzent(satz, mwstKey);
  return m_bucht->GetGebuchtenMwstKey(bekannt ? m_bucht->GetEigenenMwstKey(mwstKey, satz) : mwstKey);
}

template <class Liste>
std::pair<Y_ID, Y_ID> Y_BuchungsSummenErsteller<Liste>::GetGebuchteKeys(const Y_ID& key, const Y_ID& key2) const {
  // Without double VAT the second key stays empty, so sums that differ in it alone fall together.
  return {GetGebuchtenKey(key), m_doppelBerechnung ? GetGebuchtenKey(key2) : Y_ID()};
}

// ---- Entries

// Only quotes and main orders have variants.
template <class Liste>
bool Y_BuchungsSummenErsteller<Liste>::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  if (kind & (WithoutGoods | AnyImported)) return true;
  if (kind == KonstruktionsVarEntry) return YForbiddenCall();
  if (!YPositionVon(entry)) return false;
  // Such an accessory gets no sum of its own, but the visit still goes on to its children if its
  // kind has any.
  const bool summiert = (kind & (AnyZubehoer | AnyStueckListe | SumFolgeZubehoerEntry)) && entry.IsSummiertesZubehoer();
  if (!summiert && YZaehlt(entry)) FillEntrySummenListEntry(entry);
  return !(kind & Parents) || VisitChildren(entry, GetError());
}

template <class Liste>
void Y_BuchungsSummenErsteller<Liste>::FillEntrySummenListEntry(const IPosTabEntry& entry) {
  Entry summe;
  // Only the entry's own share counts, as the children add theirs when they are visited. An own
  // share of 12.50 with 4 pieces in the document gives 50.00.
  summe.NettoSumme = entry.GetEigenAnteilEinzelPreis(s_ansicht) * YStueckImBeleg(&entry);
  // Keys, discount marks and account must be complete before the sum is added, because it may be
  // merged with a like one there.
  std::tie(summe.IdMwst, summe.IdMwst2) = GetGebuchteKeys(entry.GetIdMwstKey(), entry.GetIdMwst2Key());
  SetRabattierung(summe, entry);
  AssignAccount(summe, entry);
  m_summen.AddCondensed(summe);
}

// ---- Lines

template <class Liste>
bool Y_BuchungsSummenErsteller<Liste>::VisitPositionsSummenEntry(Y_PositionsSummenEntry* zeile) {
  if (m_durchlauf > 0) return true;
  // A snapshot of the goods, which lines on the positions use as their base while m_summen goes on
  // changing. The check below needs m_summen to hold the goods alone, so this line has to come
  // before those that book.
  m_positionen = m_summen;
  if (!zeile) return false;
  if (Check(L"ERF_ERR_POSITIONSSUMME", zeile->GetEndBetrag(s_ansicht))) return true;
  GetError().AddTailDetailError(Y_LumoVisitorHelper::GetUnzugeordnete(*m_beleg->GetPositionsDaten(), s_ansicht));
  return false;
}

template <class Liste>
bool Y_BuchungsSummenErsteller<Liste>::VisitVorMwst(const Y_ZuAbschlagVorMwstEntry& zeile) {
  const bool aufPositionen = GiltDenPositionen(zeile);
  const bool kontiert = IsKontiert(zeile);
  // Each line is booked in one pass only: the first is for lines on the positions, unless they
  // have an account of their own or are customer discounts.
  if (m_durchlauf != (aufPositionen && !kontiert && !zeile.IsKundenRabattEntry() ? 0 : 1)) return true;
  // The copy is needed although m_summen is at hand: the booking changes that list, and the share
  // of this line is found afterwards by comparing the two.
  const Liste vorher = m_summen, &quelle = aufPositionen ? m_positionen : vorher;
  if ((zeile.GiltFuerAlleMwstKeys() && quelle.IsEmpty()) || !zeile.HasWirkung()) return true;  // as in the totals
  // Answers false before it has changed any sum, so the usual way can follow.
  if (!kontiert && BookWieRechnung(zeile)) return true;
  const Y_Currency betrag = zeile.GetZuschlagBetrag(s_ansicht);
  if (!(kontiert ? VerteileZuAbschlag(zeile, betrag, quelle) : VerrechneZuAbschlagInSummenListe(zeile, betrag)) ||
      !ReconcileMwstKeys(zeile, vorher))
    return false;
  Liste& anteile = m_jeZeile[zeile.GetKid()] = m_summen;  // entries change their amount, and new ones come last
  // A sum of 100.00 that is 90.00 after the line leaves -10.00 as its share. GetRechnung hands
  // these shares on to a credit note.
  for (std::size_t i = 0; i < vorher.size(); ++i) anteile[i].NettoSumme -= vorher[i].NettoSumme;
  return true;
}

template <class Liste>
bool Y_BuchungsSummenErsteller<Liste>::ReconcileMwstKeys(const Y_GebuchteZeile& zeile, const Liste& vorher) {
  // A line with VAT keys of its own was booked under these alone, and there is no split to
  // compare.
  if (!zeile.GiltFuerAlleMwstKeys()) return true;
  Y_NettoSummenListe anteile;
  if (!DetermineAnteile(zeile, anteile)) return false;
  std::map<std::pair<Y_ID, Y_ID>, Y_Currency> fehlend;
  const auto zaehle = [&](const auto& summen, int vorzeichen) {
    for (const auto& summe : summen)
      fehlend[GetGebuchteKeys(summe.IdMwst, summe.IdMwst2)] += summe.NettoSumme * vorzeichen;
  };
  // What should be booked, less what the line has changed so far. If the totals give -10.00 for a
  // key and the sums went down by 9.99, then -0.01 is left and booked by BookBy.
  zaehle(anteile, 1);
  zaehle(m_summen, -1);
  zaehle(vorher, 1);
  return std::ranges::all_of(fehlend, [&](const auto& teil) {
    return teil.second.IsZero() || BookBy(zeile, teil.first.first, teil.first.second, teil.second);
  });
}

template <class Liste>
bool Y_BuchungsSummenErsteller<Liste>::BookBy(const Y_GebuchteZeile& zeile, const Y_ID& key, const Y_ID& key2,
                                              Y_Currency betrag) {
  const Y_WarenGruppenRabattEntry* const gruppen = zeile.GetWarenGruppenRabattEntry();
  // A view and not a copy, so the loop below writes into m_summen itself. The selection does not
  // look at amounts and stays the same while they change.
  auto betroffene =
      m_summen | std::views::filter([&](const Entry& summe) {
        return summe.HasMwstKeys(key, key2) &&
               (gruppen ? gruppen->HasBezugToWarenGruppe(summe.IdRabattTraeger) : TakesPart(summe, zeile));
      });
  if (IsKontiert(zeile) || betroffene.empty()) {  // none: only a partial invoice that is left out had these keys
    FillSummenListEntry(zeile, key, key2, betrag);
    return true;
  }
  Y_ZielwertController teile = CreateController();
  // The parts keep the order of the view, and the loop below relies on it to give each sum its own
  // new amount.
  for (const Entry& summe : betroffene) teile.AddTail(summe.NettoSumme);
  if (!teile.VerrechneBetrag(betrag)) return YFail(GetError(), teile.GetError());
  for (auto teil = teile.begin(); Entry & summe : betroffene) summe.NettoSumme = *teil++;
  return true;
}

// A percentage changes all goods that come back alike, unless it has a VAT key of its own: then it is booked with those
// of that key alone, and these may be elsewhere.
template <class Liste>
auto Y_BuchungsSummenErsteller<Liste>::FindBerechnetes(const Y_ZuAbschlagVorMwstEntry& zeile) -> const Liste* {
  if (!zeile.IsAbsolut() && zeile.GiltFuerAlleMwstKeys()) return nullptr;
  const IBeleg* const beleg = FindRechnung(zeile);
  const Rechnung* const rechnung = beleg ? GetRechnung(beleg->GetKid()) : nullptr;
  const auto hatDieKeysDesErsten = [&](const Entry& summe) {
    return summe.HasMwstKeys(rechnung->summen.front().IdMwst, rechnung->summen.front().IdMwst2);
  };
  // The first sum is read only while there is one: on an empty list nothing is compared, the
  // answer is true, and a percentage ends here with null. The same holds if the whole invoice has
  // one pair of keys.
  if (!rechnung || (!zeile.IsAbsolut() && std::ranges::all_of(rechnung->summen, hatDieKeysDesErsten))) return nullptr;
  const auto berechnet = rechnung->jeZeile.find(zeile.GetKid());
  // Points into the shared store of invoices, so it is for use at once and not for keeping.
  return berechnet == rechnung->jeZeile.end() ? nullptr : &berechnet->second;
}

template <class Liste>
bool Y_BuchungsSummenErsteller<Liste>::BookWieRechnung(const Y_ZuAbschlagVorMwstEntry& zeile) {
  const Liste* const berechnet = FindBerechnetes(zeile);
  Y_NettoSummenListe anteile;
  if (!berechnet || !DetermineAnteile(zeile, anteile)) return false;
  // Several shares can lead to the same booked keys. They are joined first, so that each pair is
  // measured against the invoice once.
  std::map<std::pair<Y_ID, Y_ID>, Y_Currency> jeKey;
  for (const Y_NettoSummenListEntry& anteil : anteile)
    jeKey[GetGebuchteKeys(anteil.IdMwst, anteil.IdMwst2)] += anteil.NettoSumme;
  for (const auto& [keys, betrag] : jeKey) {
    Liste summen;
    // Copies, since the amounts are changed below while the invoice's result must stay as it is.
    // Sums of zero are left out.
    std::ranges::copy_if(*berechnet, std::back_inserter(summen), [&](const Entry& summe) {
      return summe.HasMwstKeys(keys.first, keys.second) && !summe.NettoSumme.IsZero();
    });
    const Y_Currency bisher = summen.GetNettoSumme();
    Y_ZielwertController teile = CreateController();
    // If the line had 50.00 under these keys in the invoice and 20.00 comes back, the share is
    // 0.4. The controller then gets -60 percent, and the difference to spread is -30.00.
    const double anteil = bisher.IsZero() ? 0 : betrag.ToDouble() / bisher.ToDouble();
    if (anteil > 0 && anteil < 1) teile.SetProzent((anteil - 1) * 100);  // else other goods made up for these there
    // Where the invoice has no amount to go by, or the difference cannot be spread, the amount is
    // booked by the line's own account.
    if (bisher.IsZero() || !summen.VerrechneInNettoSumme(teile, betrag - bisher))
      FillSummenListEntry(zeile, keys.first, keys.second, betrag);
    else m_summen.AddCondensed(summen);
  }
  return true;
}

template <class Liste>
void Y_BuchungsSummenErsteller<Liste>::FillSummenListEntry(const Y_GebuchteZeile& zeile, const Y_ID& key,
                                                           const Y_ID& key2, Y_Currency betrag) {
  Entry summe;
  summe.NettoSumme = betrag;
  std::tie(summe.IdMwst, summe.IdMwst2) = GetGebuchteKeys(key, key2);
  SetRabattierung(summe, zeile);
  AssignAccount(summe, zeile);
  m_summen.AddCondensed(summe);
}

template <class Liste>
bool Y_BuchungsSummenErsteller<Liste>::VerteileZuAbschlag(const Y_GebuchteZeile& zeile, Y_Currency betrag,
                                                          const Liste& quelle) {
  if (!zeile.GiltFuerAlleMwstKeys()) {
    FillSummenListEntry(zeile, zeile.GetMwstId(), zeile.GetMwst2Id(), betrag);
    return true;
  }
  // Sets, so each key comes once. The parts are formed for every combination of first and second
  // key.
  Y_Kid_Set keys, keys2;
  quelle.GetContainedMwstKeys(keys, zeile.IsKundenRabattEntry());
  quelle.GetContainedMwst2Keys(keys2, zeile.IsKundenRabattEntry());
  Y_ZielwertController teile = CreateController(zeile);
  for (const Y_ID& key : keys)
    for (const Y_ID& key2 : keys2)
      teile.AddTail(quelle.GetNettoSumme(
          [&](const Entry& summe) { return summe.HasMwstKeys(key, key2) && TakesPart(summe, zeile); }));
  // An amount of zero that cannot be spread is no failure, as there is nothing to book.
  if (!teile.VerteileBetrag(betrag)) return betrag.IsZero() || YFail(GetError(), teile.GetError());
  auto teil = teile.begin();
  // Must run in the same order as the loops above, since a part is matched to its keys by position
  // alone.
  for (const Y_ID& key : keys)
    for (const Y_ID& key2 : keys2) FillSummenListEntry(zeile, key, key2, *teil++);
  return true;
}

template <class Liste>
bool Y_BuchungsSummenErsteller<Liste>::VerrechneZuAbschlagInSummenListe(const Y_GebuchteZeile& zeile,
                                                                        Y_Currency betrag) {
  if (zeile.GiltFuerAlleMwstKeys()) {
    Y_ZielwertController teile = CreateController(zeile);
    return (zeile.IsKundenRabattEntry() ? m_summen.VerrechneInRabattFaehigeNettoSumme(teile, betrag)
                                        : m_summen.VerrechneInNettoSumme(teile, betrag)) ||
           YFail(GetError(), teile.GetError());
  }
  // In the first pass the goods are the measure and m_summen is the target; later both are the
  // same list.
  return DistributeToMwstKey(zeile, betrag, m_durchlauf == 0 ? m_positionen : m_summen);
}

// Over the sums of the source that take part and have the line's own VAT keys; without any it stands by itself.
template <class Liste>
bool Y_BuchungsSummenErsteller<Liste>::DistributeToMwstKey(const Y_GebuchteZeile& zeile, Y_Currency betrag,
                                                           Liste& quelle) {
  const auto [key, key2] = GetGebuchteKeys(zeile.GetMwstId(), zeile.GetMwst2Id());
  // The pointers stay valid because the source never grows here: if it is m_summen, existing sums
  // are changed in place, and if it is m_positionen, only m_summen gets new ones.
  std::vector<Entry*> beteiligte;
  Y_ZielwertController teile = CreateController(zeile);
  for (Entry& summe : quelle) {
    if (!summe.HasMwstKeys(key, key2) || !TakesPart(summe, zeile)) continue;
    beteiligte.push_back(&summe);
    teile.AddTail(summe.NettoSumme);
  }
  if (beteiligte.empty()) return VerteileZuAbschlag(zeile, betrag, quelle);
  // Leaves the parts of the amount in the controller, not the changed sums as VerrechneBetrag does
  // in BookBy. So they are added below and not assigned.
  if (!teile.VerteileBetrag(betrag)) return YFail(GetError(), teile.GetError());
  for (std::size_t i = 0; i < beteiligte.size(); ++i) {
    Entry anteil = *beteiligte[i];
    anteil.NettoSumme = teile[i];
    if (&quelle == &m_summen) {
      // Changes the sum where it stands, which keeps its account and its discount marks.
      beteiligte[i]->AddSummen(anteil);
      continue;
    }
    anteil.IdRabattTraeger = {};
    SetRabattierung(anteil, zeile);  // the discounts follow in the second run, and are on the goods alone
    m_summen.AddCondensed(anteil);
  }
  return true;
}

template <class Liste>
bool Y_BuchungsSummenErsteller<Liste>::VisitWarenGruppenRabattEntry(Y_WarenGruppenRabattEntry* zeile) {
  if (!zeile) return false;
  if (m_durchlauf == 0 || !zeile->IsWirksam()) return true;
  if (IsKontiert(*zeile) || (zeile->HasBezWarenGruppen() && !zeile->GiltFuerAlleMwstKeys())) return YForbiddenCall();
  const Liste vorher = m_summen;
  Y_ZielwertController teile = CreateController(*zeile);
  // A line without named groups spreads nothing here. If it applies to all VAT keys, the
  // comparison below finds its whole amount missing and books it key by key.
  if (zeile->HasBezWarenGruppen() && !m_summen.VerrechneInRabattTraegerFaehigeNettoSumme(
                                         teile, zeile->GetBezWarenGruppen(), zeile->GetZuschlagBetrag(s_ansicht)))
    return YFail(GetError(), teile.GetError());
  // The groups are given up only after the last discount of this kind, because each one finds its
  // sums by them.
  return ReconcileMwstKeys(*zeile, vorher) &&
         (m_letzterWgRabatt != X_Id(zeile->GetKid()) || m_summen.ResetRabattTraegerId());
}

// ---- Partial invoices; each has a line for every VAT key

template <class Liste>
bool Y_BuchungsSummenErsteller<Liste>::VisitTeilRechnungsEntry(Y_TeilRechnungsEntry* zeile) {
  if (!zeile || !m_beleg || !m_beleg->GetVorgang()) return false;
  if (m_durchlauf == 0) {
    // Only collected in the first pass, so that all lines of one invoice are known before it is
    // deducted.
    m_abzuege[zeile->GetBelegId()].push_back(zeile);
    return true;
  }
  // Takes the whole group out, so the first line of an invoice deducts for all of them. With two
  // VAT keys there are two lines: the first finds both, the second finds nothing and is done.
  const auto abzuege = m_abzuege.extract(zeile->GetBelegId());
  if (!abzuege) return true;
  const Rechnung* const abgezogene = GetRechnung(zeile->GetBelegId());
  if (!abgezogene) return false;
  // A copy, as the stored result may be asked for again and must not take on the amounts of this
  // deduction.
  Liste summen = abgezogene->summen;
  if (!FitToAbzug(summen, abzuege.mapped())) return false;
  for (Entry& summe : summen) {
    summe.Negate();
    Deduct(summe);
  }
  return true;
}

// That invoice may ask for something else by now. It still has the accounts, but not the amounts and the VAT that are
// deducted here. Those of an empty one are among the own, which show again what it had billed.
template <class Liste>
bool Y_BuchungsSummenErsteller<Liste>::FitToAbzug(Liste& summen, const Abzuege& zeilen) const {
  // The amounts to reach, by booked keys, added up over all lines of that invoice.
  std::map<std::pair<Y_ID, Y_ID>, Y_Currency> abgezogen;
  for (const Y_TeilRechnungsEntry* abzug : zeilen)
    for (const Y_NettoSummenListEntry& summe : abzug->WithEigenenMwstKeys(abzug->GetNettoSummen(s_ansicht)))
      abgezogen[GetGebuchteKeys(summe.IdMwst, summe.IdMwst2)] += summe.NettoSumme;
  // An empty invoice has no accounts to go by, so the own sums so far serve as the pattern. In the
  // other case the list is emptied here, to be filled again key by key.
  const Liste jetzige = summen.IsEmpty() ? m_summen : std::exchange(summen, {});
  return jetzige.IsEmpty() || std::ranges::all_of(abgezogen, [&](const auto& teil) {
           const auto& [keys, betrag] = teil;
           Liste passende;
           std::ranges::copy_if(jetzige, std::back_inserter(passende),
                                [&](const Entry& summe) { return summe.HasMwstKeys(keys.first, keys.second); });
           // If the invoice has nothing under these keys by now, all its sums serve as the pattern
           // and take on the deducted keys.
           if (passende.IsEmpty()) passende = jetzige;
           for (Entry& summe : passende) std::tie(summe.IdMwst, summe.IdMwst2) = keys;
           Y_ZielwertController teile = CreateController();
           // If 500.00 is deducted and the invoice has 450.00 under these keys now, the missing
           // 50.00 is spread over its sums. A failure ends the loop and the deduction.
           if (!passende.VerrechneInNettoSumme(teile, betrag - passende.GetNettoSumme())) return false;
           std::ranges::copy(passende, std::back_inserter(summen));
           return true;
         });
}

template <class Liste>
auto Y_BuchungsSummenErsteller<Liste>::GetRechnung(const Y_ID& kid) -> const Rechnung* {
  // The empty place is made before the work starts and marks the invoice as being worked on. A
  // result found there is used again.
  const auto [platz, neu] = m_rechnungen->try_emplace(kid);
  std::optional<Rechnung>& ergebnis = platz->second;
  if (ergebnis) return &*ergebnis;
  Y_Error grund;
  IBeleg* const rechnung = m_beleg->GetVorgang()->GetIntactBeleg(kid, grund);
  if (!rechnung) {
    YFail(GetError(), L"ERF_ERR_BELEG_NOT_FOUND_KEY", {kid.ToString()}, grund);
    return nullptr;
  }
  // The place was there but still empty: the invoice is reached again from within its own
  // calculation. Without this check it would go on without end.
  if (!neu) {
    GetError().AddTailErrKey(L"ERF_ERR_TEILRECHNUNG_ZIRKULAER", {rechnung->GetBelegNummer()});
    return nullptr;
  }
  const auto ersteller = CreateFuerTeilRechnung();
  // Has to come before the three assignments, since it resets two of these members.
  if (!ersteller->Init(rechnung)) return nullptr;
  ersteller->m_rechnungen = m_rechnungen;
  ersteller->m_bucht = m_bucht;
  ersteller->m_doppelBerechnung = m_doppelBerechnung;
  if (!ersteller->SumUp()) {
    GetError().AddTailError(ersteller->GetError());
    m_rechnungen->erase(kid);  // else it would seem to deduct itself when it is asked for again
    return nullptr;
  }
  ersteller->m_summen.VerdichteSummen();
  // The reference was taken before the nested builders added their own places, so the store has to
  // keep its elements where they are.
  return &ergebnis.emplace(Rechnung{std::move(ersteller->m_summen), std::move(ersteller->m_jeZeile)});
}

// The members are defined in this .cpp, so a further kind of list needs its instance here too.
template class Y_BuchungsSummenErsteller<Y_FibuSummenListe>;
template class Y_BuchungsSummenErsteller<Y_UmsatzSummenListe>;
