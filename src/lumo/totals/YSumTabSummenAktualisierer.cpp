/*
 * Brings a totals table up to date in one walk from top to bottom. Init takes the sums of the
 * positions as start values and appends the lines that are missing; after that the visit of a line
 * gives it its starting amount and carries its result on. Net sums per key, the amount open to
 * customer discount and the running sum move along with the walk. A line therefore relies on those
 * above it: VAT lines tax what is left of the net sums by then, and the split per VAT key reads
 * what the payable line has worked out.
 */
#include "lumo/totals/YSumTabSummenAktualisierer.h"

#include "lumo/checkers/YMwstSettings.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/totals/YSumTabSummenErsteller.h"
#include "lumo/totalstable/YSumTabZeilenArten.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/core/YContains.h"
#include "platform/core/YErrorHandler.h"

namespace {
// The VAT keys that amounts have, each once, and whether it is a second one
class BesteuerteKeys {
 public:
  void Add(const Y_ID& key, const Y_ID& key2, bool mitZweitem) {
    Add(key, false);
    if (mitZweitem) Add(key2, true);
  }
  void Add(const Y_NettoSummenListe& summen, bool mitZweitem) {
    for (const Y_NettoSummenListEntry& summe : summen) Add(summe.IdMwst, summe.IdMwst2, mitZweitem);
  }
  const std::vector<std::pair<Y_ID, bool>>& Get() const { return m_keys; }

 private:
  // The two special keys stand for no single rate, so they get no line. One key may be listed
  // twice, once as a first and once as a second key, as these need separate lines.
  void Add(const Y_ID& key, bool istZweiter) {
    if (key != Y_KidFactory::GetKidAlleEintraege() && key != Y_KidFactory::GetKidIgnoreEintrag() &&
        !YContains(m_keys, std::pair(key, istZweiter)))
      m_keys.emplace_back(key, istZweiter);
  }
  std::vector<std::pair<Y_ID, bool>> m_keys;
};
}  // namespace

// A nested call for a table that is being updated does nothing and reports success, so an update
// that is set off by a change to a line cannot run into itself.
bool Y_SumTabSummenAktualisierer::DoWork(Y_SumTab* table, const X_Id& stopZeile) {
  if (!table || !table->GetOwner()) return false;
  if (table->m_wirdAktualisiert) return true;
  // Creating the object sets the flag, and its destructor clears it on every way out. Otherwise a
  // failed run would block all later updates of this table.
  struct Lauf {
    bool& laeuft;
    ~Lauf() { laeuft = false; }
  } const lauf{table->m_wirdAktualisiert = true};
  m_sumTab = table;
  m_stopZeile = stopZeile;
  // If a line could not be added, the walk still takes place and the other lines get their
  // amounts; only the result turns false.
  const bool vollstaendig = Init();
  BeginProtokoll();
  m_logger.LogNettoSummen(L"Start", m_netto.Mandant);
  const bool ok = VisitSumTab(table);
  m_logger.LogNettoSummen(L"End", m_netto.Mandant);
  CloseProtokoll(L"Protokoll_der_Aktualisierung_der_SumTab_");
  return ok && vollstaendig;
}

void Y_SumTabSummenAktualisierer::LogZeile(const ISumTabEntry& zeile) {
  if (IsAufgliederung(zeile)) return;
  m_logger.LogNettoSummen(L"After " + Y_LumoHelper::GetSumTabEntryIdentification(&zeile), m_netto.Mandant);
  if (zeile.IsZahlBarSummenEntry()) m_logger.LogSummenJeMwst({}, m_zahlbar.Mandant);
}

// The order matters: the settings come from the table, the keys are looked up in the net sums, and
// the services are prepared once the missing lines are there.
bool Y_SumTabSummenAktualisierer::Init() {
  SetSumTab(*m_sumTab);
  m_zahlbar = {};
  m_positionsSumme = m_bruttoSumme = {};
  // The net sums start after the position discounts, the running sum before them. With a net sum
  // of 1150, of which 950 were 1000 before discount, it starts at 1150 - 950 + 1000 = 1200, and
  // the discount lines take the 50 off again.
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) {
    const Y_SumTab::PositionsSummen& positionen = m_sumTab->GetPositionsSummen(ansicht);
    m_netto[ansicht] = positionen.Netto;
    m_rabattFaehig[ansicht] = positionen.Netto.GetRabattFaehigeNettoSumme();
    // Without their discounts. What a down payment asks for beside its positions has none.
    m_laufend[ansicht] = positionen.Netto.GetNettoSumme() - positionen.Rabatt.GetGesamtNettoSumme() +
                         positionen.Rabatt.GetGesamtNettoSummeUnrabattiert();
  }

  bool vollstaendig = true;
  // The keys are collected into a list of their own first, so appending lines does not disturb the
  // loop. The &= still makes the call after a failure, so one missing line does not keep the
  // others away.
  for (const auto& [key, doppel] : GetBesteuerteKeys(false)) vollstaendig &= CheckMwstEntryPresence(key, false, doppel);
  for (const auto& [key, doppel] : GetBesteuerteKeys(true))
    vollstaendig &= CheckZahlBetrJeMwstEntryPresence(key, doppel);
  if (GetMwstSettings()->Is$13MwstBerechnungAktiv())
    vollstaendig &= CheckMwstEntryPresence(GetMwstSettings()->GetParagraph13MWSTKeyID(), true, false);
  // A group with several percentages comes up more than once here; the second time its line is
  // found and nothing is added.
  for (const Y_RabattSummenListEntry& summe : m_sumTab->GetRabattSummen(Y_LumoAnsicht::Mandant()))
    vollstaendig &= CheckRabattEntryPresence(summe.IdRabattTraeger);
  {
    const Y_ErrorHandlerCookie still(NoError());  // a text that cannot be had was missing before, too
    for (ISumTabEntry* const zeile : *m_sumTab) zeile->CompleteDruckText();
  }
  // Stands in front of the flag so that it runs even when a line could not be added: the walk
  // needs its sums in any case.
  return m_dienst.DoWork(m_sumTab) && vollstaendig;
}

// By now all lines that are needed are there, so each is visited once at most. The share of services follows line by
// line, so that the VAT lines can read it.
bool Y_SumTabSummenAktualisierer::VisitSumTab(Y_SumTab* table) {
  if (!table) return false;
  int index = 0;
  // offen counts the visits, index is the place. If the line at 2 of five is removed, the next one
  // moves up to 2 while offen falls from 3 to 2, so the walk still ends behind the last line. The
  // stop is checked before the visit, so the line it stops at stays untouched.
  for (int offen = table->Anzahl(); offen > 0 && !NeedsToStop(table->pElement(index)); --offen) {
    ISumTabEntry& zeile = *table->pElement(index);
    // The mark holds for one line only; left standing, it would remove the next one too.
    m_entfernen = false;
    // The services come second, as they read what the first visit has just written into the line.
    if (!VisitZeile(zeile, *this) || !VisitZeile(zeile, m_dienst)) return false;
    if (m_logger) LogZeile(zeile);
    if (m_entfernen) table->RemoveEntry(Y_ListPos(index));
    else ++index;
  }
  return true;
}

// ---- The running sum

bool Y_SumTabSummenAktualisierer::Begin(Y_SumTabEntry& zeile, const Betrag& ausgang) {
  // Sets the starting amount only. The running sum stays as it is until AddUp, BookAndAddUp or
  // Continue moves it.
  return zeile.SetAusgangsBetragTo(ausgang.Gp, ausgang.Mandant);
}

// For lines whose amount the net sums contain already, or that stand behind them, such as VAT. The
// net sums are not changed.
bool Y_SumTabSummenAktualisierer::AddUp(const Y_SumTabEntry& zeile) {
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) m_laufend[ansicht] += zeile.GetZuschlagBetrag(ansicht);
  return true;
}

// A line before VAT changes the running sum by what the net sums take up of it.
bool Y_SumTabSummenAktualisierer::BookAndAddUp(const Y_ZuAbschlagVorMwstEntry& zeile) {
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) m_laufend[ansicht] += Book(ansicht, m_netto[ansicht], zeile);
  return true;
}

// For lines that take up the whole running sum: their end amount replaces it instead of being
// added. A line that starts at 1000 and ends at 800 hands 800 on to the next.
bool Y_SumTabSummenAktualisierer::Continue(Y_SumTabEntry& zeile) {
  if (!Begin(zeile, m_laufend)) return false;
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) m_laufend[ansicht] = zeile.GetEndBetrag(ansicht);
  return true;
}

// ---- Down to the sum of the positions

bool Y_SumTabSummenAktualisierer::VisitPositionsSummenUnrabattiertEntry(Y_PositionsSummenUnrabattiertEntry* zeile) {
  return zeile && Continue(*zeile);
}

bool Y_SumTabSummenAktualisierer::VisitRabattSummenEntry(Y_RabattSummenEntry* zeile) {
  if (!zeile) return false;
  const Y_ID& gruppe = zeile->GetIdWarenGruppe();
  const Y_RabattSummenListe& gp = m_sumTab->GetRabattSummen(Y_LumoAnsicht::Gp());
  const Y_RabattSummenListe& mandant = m_sumTab->GetRabattSummen(Y_LumoAnsicht::Mandant());
  // No position has a discount in this group any more, so the line goes.
  if (!mandant.ContainsRabattTraegerKey(gruppe)) return SetDeleteMark();
  // The line starts before the discount and its charge is the difference: 1000 before and 950
  // after give -50.
  const Betrag ausgang{gp.GetNettoSummeUnrabattiert(gruppe), mandant.GetNettoSummeUnrabattiert(gruppe)};
  if (!Begin(*zeile, ausgang) || !zeile->SetZuschlagBetragTo(gp.GetNettoSumme(gruppe) - ausgang.Gp,
                                                             mandant.GetNettoSumme(gruppe) - ausgang.Mandant))
    return false;
  // A percentage is set only if the group has a single one, and the same in both views. With 5 and
  // 10 mixed, just the amount is set here.
  if (Y_Prozent satz, gpSatz;
      mandant.HasEqualRabattProzent(gruppe, satz) && gp.HasEqualRabattProzent(gruppe, gpSatz) && satz == gpSatz)
    zeile->SetZuschlagProzentTo(zeile->IsAbschlag() ? 0 - satz.GetValue() : satz.GetValue());  // never -0
  // Not booked into the net sums: these came from the positions with the discount already taken
  // off, and it would count twice.
  return AddUp(*zeile);
}

bool Y_SumTabSummenAktualisierer::VisitPositionsSummenEntry(Y_PositionsSummenEntry* zeile) {
  if (!zeile || !Continue(*zeile)) return false;
  // Kept for charges further down that refer to the positions, whatever stands in between.
  m_positionsSumme = m_laufend;
  return true;
}

// ---- Down to the net sum

bool Y_SumTabSummenAktualisierer::VisitWarenGruppenRabattEntry(Y_WarenGruppenRabattEntry* zeile) {
  if (!zeile) return false;
  // An inactive line keeps its old starting amount and leaves all sums alone.
  if (zeile->IsInAktiv()) return true;
  const Y_Kid_Set& gruppen = zeile->GetBezWarenGruppen();
  zeile->SetHasBezSumme(m_netto.Mandant.ContainsRabattTraegerKey(gruppen));
  if (!Begin(*zeile,
             YJeAnsicht([&](Y_LumoAnsicht a) { return m_netto[a].GetRabattTraegerFaehigeNettoSumme(gruppen); })))
    return false;
  // The booking goes over the net sums of all VAT keys, so a line that is limited to some of them
  // is refused.
  return zeile->GiltFuerAlleMwstKeys() ? BookAndAddUp(*zeile) : YForbiddenCall();
}

bool Y_SumTabSummenAktualisierer::VisitKundenRabattEntry(Y_KundenRabattEntry* zeile) {
  if (!zeile) return false;
  // Asked entry by entry, not of the total: 100 and -100 add up to nothing, but there is still
  // something to discount.
  const auto kostetEtwas = [](const Y_NettoSummenListEntry& summe) {
    return summe.KdRabFaehig && !summe.NettoSumme.IsZero();
  };
  if (!zeile->UpdateAktiv(std::ranges::any_of(m_netto.Mandant, kostetEtwas))) return true;
  if (!Begin(*zeile, m_rabattFaehig)) return false;
  // The starting amount is brought up to date even for these lines, but they take nothing off the
  // sums.
  if (zeile->IsInAktiv() || zeile->IsVerrechnet()) return true;
  // A further customer discount works on what this one leaves: after 10 % of 1000 it starts at
  // 900.
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) m_rabattFaehig[ansicht] = zeile->GetEndBetrag(ansicht);
  return BookAndAddUp(*zeile);
}

bool Y_SumTabSummenAktualisierer::VisitZuAbschlagEntry(Y_ZuAbschlagEntry* zeile) {
  return zeile && AddZuAbschlag(*zeile);
}
bool Y_SumTabSummenAktualisierer::VisitLieferartEntry(Y_LieferartEntry* zeile) {
  return zeile && AddZuAbschlag(*zeile);
}

bool Y_SumTabSummenAktualisierer::AddZuAbschlag(Y_ZuAbschlagVorMwstEntry& zeile) {
  // With positions of 1000 and 50 added since, a line that refers to the positions starts at 1000,
  // another at 1050.
  return Begin(zeile, zeile.HasPosSummenBezug() ? m_positionsSumme : m_laufend) && BookAndAddUp(zeile);
}

bool Y_SumTabSummenAktualisierer::VisitImportedZuAbschlagEntry(Y_ImportedZuAbschlagEntry* zeile) {
  // Gets a starting amount but is neither booked nor added up, which is why GetBesteuerteKeys
  // passes over its VAT keys.
  return zeile && Begin(*zeile, zeile->IsKundenRabattEntry() ? m_rabattFaehig : m_laufend);
}

// Subtracted entry by entry, as the evaluation does: a security that follows is spread over what is left of each, and
// the next invoice deducts just what this one has taxed.
bool Y_SumTabSummenAktualisierer::VisitTeilRechnungsEntry(Y_TeilRechnungsEntry* zeile) {
  if (!zeile) return false;
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten)
    m_netto[ansicht].SubtractCondensed(GetAbzug(*zeile, zeile->GetNettoSummen(ansicht)));
  return Continue(*zeile);
}

bool Y_SumTabSummenAktualisierer::VisitSicherheitsEinbEntry(Y_SicherheitsEinbEntry* zeile) {
  return zeile && AddZuAbschlag(*zeile);
}

bool Y_SumTabSummenAktualisierer::VisitNettoSummenEntry(Y_NettoSummenEntry* zeile) { return zeile && Continue(*zeile); }

// ---- Down to the gross sum

bool Y_SumTabSummenAktualisierer::IsNeeded(const Y_MwstSummenEntry& zeile) const {
  const Y_MwstSettings& settings = *GetMwstSettings();
  Y_ListPos pos;  // a table that came from outside may have two lines of one key
  // Only the line that the search finds first is kept; a second one with the same key and flags is
  // not needed and gets removed, or the tax would be added twice.
  if (m_sumTab->FindMwstSummenEntry(pos, zeile.GetIdMwstKey(), zeile.IsUsedFor$13(), zeile.IsUsedForDoppel()) != &zeile)
    return false;
  if (zeile.IsUsedFor$13())
    return settings.Is$13MwstBerechnungAktiv() && zeile.GetIdMwstKey() == settings.GetParagraph13MWSTKeyID();
  // One view with an amount under this key is enough to keep the line.
  return (m_doppelBerechnung || !zeile.IsUsedForDoppel()) && std::ranges::any_of(y_beideAnsichten, [&](auto ansicht) {
           return m_netto[ansicht].ContainsMwstKey(zeile.GetIdMwstKey(), zeile.IsUsedForDoppel());
         });
}

bool Y_SumTabSummenAktualisierer::VisitMwstSummenEntry(Y_MwstSummenEntry* zeile) {
  if (!zeile) return false;
  // Init adds lines for all keys that may turn up. Only here, with the lines before VAT done, does
  // it show which keys the net sums really have.
  if (!IsNeeded(*zeile)) return SetDeleteMark();
  const auto besteuert = [&](const Y_NettoSummenListe& summen) {
    Y_NettoSummenListe desKeys;
    summen.GetMwstFaehigeNettoSummen(zeile->GetIdMwstKey(), zeile->IsUsedForDoppel(), desKeys);
    // A line for $13 is based on the whole net sums, whatever their keys; the others take just
    // those of their own key.
    return zeile->IsUsedFor$13() ? summen : desKeys;
  };
  const auto netto = YJeAnsicht([&](Y_LumoAnsicht a) { return besteuert(m_netto[a]); });
  const auto dienst = YJeAnsicht([&](Y_LumoAnsicht a) { return besteuert(m_dienst.GetDienstleistungsNettoSummen(a)); });
  if (!Begin(*zeile, {netto.Gp.GetNettoSumme(), netto.Mandant.GetNettoSumme()})) return false;
  zeile->SetSkontofaehigenAnteilNetto(netto.Gp.GetSkontoFaehigeNettoSumme(),
                                      netto.Mandant.GetSkontoFaehigeNettoSumme());
  zeile->SetDienstleistungsAnteilNetto(dienst.Gp.GetNettoSumme(), dienst.Mandant.GetNettoSumme());
  zeile->SetAktiv(zeile->IsUsedFor$13() || GetMwstSettings()->IsMwstBerechnungAktiv());
  // When inactive, the line still shows its base but adds nothing to the running sum.
  return zeile->IsInAktiv() || AddUp(*zeile);
}

bool Y_SumTabSummenAktualisierer::VisitBruttoSummenEntry(Y_BruttoSummenEntry* zeile) {
  if (!zeile || !Continue(*zeile)) return false;
  // Kept for the lines below that refer to the gross sum, even after others have changed the
  // running sum.
  m_bruttoSumme = m_laufend;
  return true;
}

// ---- Down to the amount payable

bool Y_SumTabSummenAktualisierer::VisitZuAbschlagNachMwstEntry(Y_ZuAbschlagNachMwstEntry* zeile) {
  return zeile && Begin(*zeile, zeile->HasBruttoSummenBezug() ? m_bruttoSumme : m_laufend) && AddUp(*zeile);
}

bool Y_SumTabSummenAktualisierer::VisitAbschlagZahlungsEntry(Y_AbschlagZahlungsEntry* zeile) {
  return zeile && Continue(*zeile);
}
bool Y_SumTabSummenAktualisierer::VisitGewaehrleistungsEinbEntry(Y_GewaehrleistungsEinbEntry* zeile) {
  // Starts at the gross sum, not at what earlier lines have left of it, but its amount goes into
  // the running sum.
  return zeile && Begin(*zeile, m_bruttoSumme) && AddUp(*zeile);
}

bool Y_SumTabSummenAktualisierer::VisitZahlBarSummenEntry(Y_ZahlBarSummenEntry* zeile) {
  if (!zeile || !Begin(*zeile, m_laufend)) return false;
  // Without VAT m_zahlbar stays empty, as Init left it, and the lines per VAT key further down are
  // removed.
  if (!GetMwstSettings()->IsMwstBerechnungAktiv()) return true;
  Y_SumTabSummenErsteller summen(Y_SumTabSummenErsteller::MitDienstleistung);
  // Evaluates the table itself, so the lines above must have their new amounts by now.
  if (!summen.DoWork(m_sumTab)) return YFail(GetError(), summen.GetError());
  m_zahlbar = YJeAnsicht([&](Y_LumoAnsicht ansicht) { return summen.GetZuZahlendeBetraegeJeMwst(ansicht); });
  return true;
}

bool Y_SumTabSummenAktualisierer::VisitZahlBarTeilSummenJeMwstEntry(Y_ZahlBarTeilSummenJeMwstEntry* zeile) {
  if (!zeile) return false;
  const auto [gp, mandant] =
      YJeAnsicht([&](Y_LumoAnsicht a) { return m_zahlbar[a].Find(zeile->GetIdMwstKey(), zeile->IsUsedForDoppel()); });
  // The company's view decides whether the line stays. A key that is there but lacks its
  // counterpart in the Gp view is an error.
  if (!mandant) return SetDeleteMark();
  // Net as the starting amount and VAT as the charge: 100 and 19 make a line that ends at 119.
  return gp && Begin(*zeile, {gp->NettoSumme, mandant->NettoSumme}) &&
         zeile->SetZuschlagBetragTo(gp->GetMwstSumme(), mandant->GetMwstSumme());
}

// ---- Missing lines

// Those of the positions, and of the lines that have their own, also behind the VAT lines if what is payable is asked
// for; each with whether it is a second one.
std::vector<std::pair<Y_ID, bool>> Y_SumTabSummenAktualisierer::GetBesteuerteKeys(bool zahlbar) const {
  // Rather one key too many than too few: an unneeded line is removed when it is visited, but
  // amounts whose key is missing here would find no VAT line.
  constexpr Y_LumoAnsicht mandant = Y_LumoAnsicht::Mandant();
  BesteuerteKeys keys;
  keys.Add(m_netto.Mandant, m_doppelBerechnung);
  for (const ISumTabEntry* zeile : *m_sumTab) {
    const auto* vorMwst = dynamic_cast<const Y_ZuAbschlagVorMwstEntry*>(zeile);
    if (vorMwst && !vorMwst->IsImportedZuAbschlagEntry())
      keys.Add(vorMwst->GetMwstId(), vorMwst->GetMwst2Id(), m_doppelBerechnung);
    for (const Y_LumoAnsicht ansicht : y_beideAnsichten)  // 0.00 EUR may be 10 yen
      if (const auto* anteile = vorMwst ? vorMwst->GetBerechneteAnteile(ansicht) : nullptr)
        keys.Add(*anteile, m_doppelBerechnung);
    const auto* nachMwst = dynamic_cast<const Y_ZuAbschlagNachMwstEntry*>(zeile);
    // Charges after VAT do not change the base of the VAT lines, so their keys matter only for the
    // split of what is payable.
    if (zahlbar && nachMwst) keys.Add(nachMwst->GetMwstId(), nachMwst->GetMwst2Id(), m_doppelBerechnung);
    if (const Y_AbschlagZahlungsEntry* abschlag = zeile->GetAbschlagZahlungsEntry(); zahlbar && abschlag)
      keys.Add(abschlag->WithEigenenMwstKeys(abschlag->GetNettoSummen(mandant)), abschlag->IsDoppelBerechnungActive());
    const Y_TeilRechnungsEntry* teilRechnung = zeile->GetTeilRechnungsEntry();
    if (!teilRechnung) continue;
    // Its own key counts beside those of its deduction, and only as a first one.
    keys.Add(teilRechnung->GetEigenenMwstKey(), {}, false);
    for (const Y_LumoAnsicht ansicht : y_beideAnsichten)
      keys.Add(GetAbzug(*teilRechnung, teilRechnung->GetNettoSummen(ansicht)),
               teilRechnung->IsDoppelBerechnungActive());
  }
  return keys.Get();
}

// A line that exists already is left alone, its rate included; only a new one takes its rate from
// the settings.
bool Y_SumTabSummenAktualisierer::CheckMwstEntryPresence(const Y_ID& key, bool paragraph13, bool doppel) {
  if (Y_ListPos pos; m_sumTab->FindMwstSummenEntry(pos, key, paragraph13, doppel)) return true;
  auto zeile = std::make_unique<Y_MwstSummenEntry>(Y_KidFactory::GetNewKid(), m_sumTab);
  zeile->SetIdMwstKey(key);
  zeile->LabelBySettings();
  zeile->SetUsedFor$13(paragraph13);
  zeile->SetUsedForDoppel(doppel);
  if (!paragraph13) zeile->SetZuschlagProzentTo(BerechneMwstPrz(GetMwstSettings(), key));
  return m_sumTab->AppendMwstSummenEntry(std::move(zeile));
}

// A line whose text cannot be had just now counts all the same. The user is told, and who reads the text asks again.
bool Y_SumTabSummenAktualisierer::CheckZahlBetrJeMwstEntryPresence(const Y_ID& key, bool doppel) {
  // With VAT switched off there is nothing to split, so a missing line is no failure.
  if (Y_ListPos pos;
      !GetMwstSettings()->IsMwstBerechnungAktiv() || m_sumTab->FindZahlBarTeilSummeJeMwstEntry(pos, key, doppel))
    return true;
  auto zeile = std::make_unique<Y_ZahlBarTeilSummenJeMwstEntry>(Y_KidFactory::GetNewKid(), m_sumTab);
  zeile->SetIdMwstKey(key);
  zeile->SetUsedForDoppel(doppel);
  zeile->CompleteDruckText();
  return m_sumTab->AppendZahlBarTeilSummenJeMwstEntry(std::move(zeile));
}

bool Y_SumTabSummenAktualisierer::CheckRabattEntryPresence(const Y_ID& warenGruppe) {
  // One line per goods group is enough, however many percentages its positions have.
  if (Y_ListPos pos; m_sumTab->FindRabattSummenEntry(pos, warenGruppe)) return true;
  auto zeile = std::make_unique<Y_RabattSummenEntry>(Y_KidFactory::GetNewKid(), m_sumTab);
  zeile->SetIdWarenGruppe(warenGruppe);
  zeile->CompleteDruckText();
  return m_sumTab->AppendRabattSummenEntry(std::move(zeile));
}
