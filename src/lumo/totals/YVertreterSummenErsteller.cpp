/*
 * Works out the amounts that commissions are based on, as one list of sums that grows and changes
 * in place. DoWork fixes the cash discount, then SumUp brings the entries, which append sums, and
 * the totals lines, which append more or lower those that are there. At the sum of the positions
 * the accessories are settled and the list is copied, as later lines may refer to that state. Sums
 * in m_summen are not reordered, since several steps match them by place; only copies are
 * condensed.
 */
#include "lumo/totals/YVertreterSummenErsteller.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/entries/YSumZubehoerEntry.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YStueckzahl.h"
#include "lumo/prices/YPosTabEntryPreis.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/subentries/YSumFolgeZubehoerEntry.h"
#include "lumo/totalstable/YSumTabZeilenArten.h"
#include "lumo/totalstable/YZahlung.h"
#include "platform/appfw/YYappfwModulHelper.h"

namespace {
bool IsAusgeschlossen(const Y_ZuAbschlagVorMwstEntry& zeile) {
  return zeile.GetProvisionsGruppeID() == Y_KidFactory::GetKidIgnoreEintrag();
}
// Zero pieces make the amounts of a hidden entry zero, but it still gets its sum in the list.
int GetBerechneteStueck(const IPosTabEntry& entry) {
  return entry.IsUnterdrueckt() || entry.IsVerborgen() ? 0 : YStueckImBeleg(&entry);
}
bool IsFuerAlleGruppen(const Y_ZuAbschlagVorMwstEntry& zeile) {
  return !Y_KidFactory::IsKidOfEntry(zeile.GetProvisionsGruppeID());
}
// A credit note has no terms of payment. It takes back what its invoice has earned, also one that it does not refer to.
Y_Prozent GetSkonto(const IBeleg& beleg) {
  Y_Prozent skonto = beleg.GetZahlungsDaten()->GetMaximalenSkontoProzentSatz();
  if (!beleg.IsGutschrift() || !beleg.GetVorgang()) return skonto;
  // The highest rate wins: with 2 percent on one invoice and 3 on another, the credit note counts
  // with 3. An invoice that the process does not find is passed over.
  Y_Kid_Set rechnungen = beleg.GetVorgaengerBelegIds();
  if (beleg.HasReferenzBeleg()) rechnungen.Add(beleg.GetReferenzBelegId().ToKid());  // its lines may be typed
  for (const Y_ID& kid : rechnungen)
    if (const IBeleg* const rechnung = beleg.GetVorgang()->GetBeleg(kid))
      skonto = std::max(skonto, rechnung->GetZahlungsDaten()->GetMaximalenSkontoProzentSatz());
  return skonto;
}
}  // namespace

bool Y_VertreterSummenErsteller::DoWork(IBeleg* beleg) {
  m_summen = m_jeGruppe = m_positionen = {};
  if (!Begin(beleg)) return false;
  // Has to be known before SumUp, because Add applies it to each sum as it comes.
  m_skonto = GetSkonto(*beleg);
  const bool summiert = SumUp();
  m_jeGruppe = m_summen;
  m_jeGruppe.VerdichteSummen();
  LogErgebnis(L"Protokoll_Vertretersummenermittlung_");
  return summiert;
}

void Y_VertreterSummenErsteller::Add(Entry summe) {
  summe.IdMwst = summe.IdMwst2 = Y_KidFactory::GetKidKeinenEintrag();  // one sum for all VAT keys
  BereinigeSkonto(summe);
  m_summen.AddTail(std::move(summe));
}
void Y_VertreterSummenErsteller::BereinigeSkonto(Entry& summe) const {
  // Starts from the net amount each time, so it can be repeated after that has changed, as
  // GleicheZubehoerAn does. With 3 percent, 200.00 becomes 194.00.
  summe.NettoSummeSkontoBereinigt = summe.NettoSumme;
  if (summe.SkontoFaehig)
    summe.NettoSummeSkontoBereinigt -= Runde(s_ansicht, summe.NettoSumme.ToDouble() * m_skonto.GetValue() * 0.01);
}

// ---- Entries. Summed accessories count where they stand, and together come to what their sum costs.

bool Y_VertreterSummenErsteller::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  // Goods-free and imported entries are passed over with all below them. A sum of accessories is
  // only noted, with the ids it refers to: what it lacks can be told once the sums of those
  // accessories are in the list.
  if (kind & (WithoutGoods | AnyImported)) return true;
  if (!YPositionVon(entry)) return false;
  if (kind == SumZubehoerEntry)
    m_zubehoerSummen.emplace_back(&entry, static_cast<Y_SumZubehoerEntry&>(entry).GetBezug());
  else if (kind == SumFolgeZubehoerEntry)
    m_zubehoerSummen.emplace_back(&entry, static_cast<Y_SumFolgeZubehoerEntry&>(entry).GetBezug());
  else if (YZaehlt(entry) && !FillEntrySummenListEntry(entry, kind)) return false;
  return !(kind & Parents) || VisitChildren(entry, GetError());
}

// Each accessory was rounded by itself, the sum once. What is between them goes to the largest.
void Y_VertreterSummenErsteller::GleicheZubehoerAn() {
  // The map points into m_summen, so nothing may be appended to that list while it is in use. The
  // difference is therefore added to a sum that exists.
  std::map<Y_ID, Entry*> jeEntry;
  if (!m_zubehoerSummen.empty())
    for (Entry& summe : m_summen) jeEntry.emplace(summe.IdEntry, &summe);
  for (const auto& [summe, zubehoer] : std::exchange(m_zubehoerSummen, {})) {
    const auto preis =
        YZaehlt(*summe) ? summe->CreatePreisBearbeiter(s_ansicht, Y_PosTabEntryPreis::ExtLevel()) : nullptr;
    Entry* groesstes = nullptr;
    Y_Currency einzeln;
    for (const Y_ID& kid : zubehoer) {
      const auto teil = jeEntry.find(kid);
      if (teil == jeEntry.end()) continue;
      einzeln += teil->second->NettoSumme;
      if (!groesstes || teil->second->NettoSumme.Abs() > groesstes->NettoSumme.Abs()) groesstes = teil->second;
    }
    // A sum that does not count, or none of whose accessories has a sum, changes nothing.
    if (!preis || !groesstes) continue;
    Entry rest;
    // Three accessories at 3.33 make 9.99. If their sum costs 10.00, the rest of 0.01 goes to the
    // largest, and among equals to the first.
    rest.NettoSumme = preis->GetEpAnteilArtikel() * GetBerechneteStueck(*summe) - einzeln;
    // The rest has no costs, so contribution and profit take all of it. The amount after cash
    // discount is not set here, as BereinigeSkonto computes it anew below.
    rest.NettoSummeUnrabattiert = rest.DeckungsBeitrag = rest.Gewinn = rest.NettoSumme;
    groesstes->AddSummeFrom(rest);
    BereinigeSkonto(*groesstes);
  }
}

bool Y_VertreterSummenErsteller::FillEntrySummenListEntry(IPosTabEntry& entry, Kinds kind) {
  const auto preis = entry.CreatePreisBearbeiter(s_ansicht, Y_PosTabEntryPreis::ExtLevel());
  if (!preis) return YFail(GetError(), L"ERF_ERR_PREISBEARBEITER_CREATION_FAILED", entry);
  Entry summe;
  SetRabattierung(summe, entry);
  summe.SkontoFaehig = entry.IsSkontoFaehig();
  summe.IdEntry = entry.GetKid();
  summe.IdUmsatzTraeger = entry.GetProvision();
  const int stueck = GetBerechneteStueck(entry);
  summe.NettoSumme = preis->GetEpAnteilArtikel() * stueck;
  // The correction is negative: this adds the internal discount back.
  summe.NettoSummeUnrabattiert =
      (preis->GetEpGrundPreisAnteilArtikel() - preis->GetEpKorrekturAnteilArtikel()) * stueck;
  if (kind != FreePositionEntry) {  // nobody knows what that costs
    summe.DeckungsBeitrag = preis->GetEpDeckungsBeitragAnteilArtikel() * stueck;
    summe.Gewinn = preis->GetEpGewinnAnteilArtikel() * stueck;
  }
  Add(std::move(summe));
  return true;
}

// ---- Lines

bool Y_VertreterSummenErsteller::VisitPositionsSummenEntry(Y_PositionsSummenEntry* zeile) {
  // Settling comes before the copy, or lines that refer to the positions would reckon with
  // unsettled amounts.
  GleicheZubehoerAn();
  m_positionen = m_summen;
  return zeile;
}

bool Y_VertreterSummenErsteller::VisitVorMwst(const Y_ZuAbschlagVorMwstEntry& zeile) {
  // A percentage of nothing is none: a fixed discount goes on waiting for something to be taken off.
  if (IsAusgeschlossen(zeile) || zeile.GetZuschlagBetrag(s_ansicht).IsZero() || !zeile.HasWirkung()) return true;
  // Only a run started by BookWieRechnung asks for a line; for it the sums are compared before and
  // after booking.
  if (m_gefragt != X_Id(zeile.GetKid())) return Book(zeile);
  Y_VertreterSummenListe vorher = m_summen;
  if (!Book(zeile)) return false;
  m_anteile = m_summen;  // entries change their amounts, and new ones come last
  // After minus before, matched by index: a sum lowered from 50.00 to 47.00 leaves -3.00, and one
  // that the line appended stays whole. Booking must therefore keep the order of m_summen.
  for (std::size_t i = 0; i < vorher.size(); ++i) {
    vorher[i].Negate();
    m_anteile[i].AddSummen(vorher[i]);
  }
  return m_anteile.Condense();
}

bool Y_VertreterSummenErsteller::BookWieRechnung(const Y_ZuAbschlagVorMwstEntry& zeile) {
  IBeleg* const rechnung = zeile.IsAbsolut() ? FindRechnung(zeile) : nullptr;
  if (!rechnung) return false;
  // Computes the whole invoice again in an object of its own to learn the shares. Shares of -6.00
  // and -3.00 are taken only if this line comes to -9.00 as well. Otherwise the answer is false
  // with m_summen untouched, and Book goes on as usual.
  Y_VertreterSummenErsteller berechnet;
  berechnet.m_gefragt = X_Id(zeile.GetKid());
  if (!berechnet.DoWork(rechnung) || berechnet.m_anteile.GetNettoSumme() != zeile.GetZuschlagBetrag(s_ansicht))
    return false;  // another amount was typed
  for (Entry& anteil : berechnet.m_anteile) {
    if (anteil.NettoSumme.IsZero()) continue;
    anteil.IdEntry = Y_KidFactory::GetKidAlleEintraege();
    // Appended directly and not through Add, so a share keeps the amount after cash discount that
    // the invoice's run found.
    m_summen.AddTail(anteil);
  }
  return true;
}

bool Y_VertreterSummenErsteller::Book(const Y_ZuAbschlagVorMwstEntry& zeile) {
  // A line with a commission group of its own is booked whole, even if no entry has that group.
  // The order matters for the rest: the invoice's shares are tried before the amount is spread
  // anew.
  if (!IsFuerAlleGruppen(zeile)) {
    FillSummenListEntry(zeile, zeile.GetProvisionsGruppeID(), zeile.GetZuschlagBetrag(s_ansicht));
    return true;
  }
  if (BookWieRechnung(zeile)) return true;
  if (!zeile.IsAbschlag()) return DistributeZuschlag(zeile);
  SettleAbschlag(zeile);
  return true;
}

void Y_VertreterSummenErsteller::FillSummenListEntry(const Y_ZuAbschlagVorMwstEntry& zeile, const Y_ID& gruppe,
                                                     Y_Currency betrag) {
  Entry summe;
  SetRabattierung(summe, zeile);
  summe.SkontoFaehig = zeile.IsSkontoFaehig();
  summe.IdEntry = Y_KidFactory::GetKidAlleEintraege();
  summe.IdUmsatzTraeger = gruppe;
  summe.NettoSumme = summe.NettoSummeUnrabattiert = betrag;
  Add(std::move(summe));
}

// Lowers the sums that are there. Where there are none, nobody has a commission to lose.
void Y_VertreterSummenErsteller::SettleAbschlag(const Y_ZuAbschlagVorMwstEntry& zeile) {
  // A line on the current sums replaces their amounts. One on the positions takes its shares from
  // the copied amounts, but adds them to the current ones: positions of 100.00 and 50.00,
  // meanwhile lowered to 90.00 and 45.00, end at 80.00 and 40.00 if the shares are -10.00 and
  // -5.00.
  const Y_Currency betrag = zeile.GetZuschlagBetrag(s_ansicht);
  Y_ZielwertController teile = CreateController(zeile);
  if (!GiltDenPositionen(zeile)) {
    if (zeile.IsKundenRabattEntry()) m_summen.VerrechneInRabattFaehigeNettoSumme(teile, betrag);
    else m_summen.VerrechneInNettoSumme(teile, betrag);
    return;
  }
  for (const Entry& summe : m_positionen)
    if (TakesPart(summe, zeile)) teile.AddTail(summe.NettoSumme);
  if (!teile.VerteileBetrag(betrag)) return;
  // The first sums of m_summen are the same entries as in m_positionen, in the same order.
  // TakesPart has to choose alike in both lists, as the shares are handed out by place. Sums
  // appended by later lines are left out.
  auto teil = teile.begin();
  for (Entry& summe : std::span(m_summen).first(m_positionen.size()))
    if (TakesPart(summe, zeile)) summe.SetTeil(summe.NettoSumme + *teil++, teile);
}

// Adds a sum for each commission group.
bool Y_VertreterSummenErsteller::DistributeZuschlag(const Y_ZuAbschlagVorMwstEntry& zeile) {
  // Groups are added up before anything is appended, so the charge does not count towards its own
  // base. The map also gives the same order when filling the controller and when reading it.
  std::map<Y_ID, Y_Currency> gruppen;
  for (const Entry& summe : GiltDenPositionen(zeile) ? m_positionen : m_summen)
    if (TakesPart(summe, zeile)) gruppen[summe.IdUmsatzTraeger] += summe.NettoSumme;
  if (gruppen.empty()) {  // an invoice for the charge alone
    FillSummenListEntry(zeile, Y_KidFactory::GetKidKeinenEintrag(), zeile.GetZuschlagBetrag(s_ansicht));
    return true;
  }
  Y_ZielwertController teile = CreateController(zeile);
  for (const auto& gruppe : gruppen) teile.AddTail(gruppe.second);
  if (!teile.VerrechneBetrag(zeile.GetZuschlagBetrag(s_ansicht))) return YFail(GetError(), teile.GetError());
  auto teil = teile.begin();
  // The controller holds new totals, not shares: a group that goes from 200.00 to 220.00 gets a
  // sum of 20.00.
  for (const auto& [gruppe, vorher] : gruppen) FillSummenListEntry(zeile, gruppe, *teil++ - vorher);
  return true;
}

bool Y_VertreterSummenErsteller::VisitWarenGruppenRabattEntry(Y_WarenGruppenRabattEntry* zeile) {
  if (!zeile) return false;
  if (!zeile->IsWirksam() || IsAusgeschlossen(*zeile)) return true;
  // Without goods groups there is nothing to lower. A line with a commission group of its own does
  // not leave here, but is refused below.
  if (IsFuerAlleGruppen(*zeile) && !zeile->HasBezWarenGruppen()) return true;
  if (!IsFuerAlleGruppen(*zeile) || !zeile->IsAbschlag())  // the line refuses both
    return YForbiddenCall();
  Y_ZielwertController teile = CreateController(*zeile);
  // Lowers only sums whose discount carrier is among the line's goods groups. Unlike in
  // SettleAbschlag, a failed spreading is an error.
  return m_summen.VerrechneInRabattTraegerFaehigeNettoSumme(teile, zeile->GetBezWarenGruppen(),
                                                            zeile->GetZuschlagBetrag(s_ansicht)) ||
         YFail(GetError(), teile.GetError());
}
