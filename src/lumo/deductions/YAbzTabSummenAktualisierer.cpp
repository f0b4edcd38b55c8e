/*
 * Walks the rows of a deductions table once, in their order, and fills the sum rows from what has
 * been gathered on the way. Part sums of the order go to Auftrag; billed amounts go as net lists
 * to Alles, those of earlier down payments to Bisher. GetBetraege makes gross amounts of these
 * lists when a sum row asks for them. Before the walk, the totals of the document are searched for
 * deductions and for discounts or charges, and what is found there takes the place of the figures
 * from the rows.
 */
#include "lumo/deductions/YAbzTabSummenAktualisierer.h"

#include "lumo/checkers/YMwstSettings.h"
#include "lumo/deductions/YAbzTab.h"
#include "lumo/deductions/YAbzTabEntryFactory.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/totals/YMwstBerechner.h"
#include "lumo/totals/YSumTabSummenErsteller.h"
#include "lumo/totalstable/YAbschlagZahlungsEntry.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YZuAbschlagVorMwstEntry.h"

bool Y_AbzTabSummenAktualisierer::VisitAbzTab(Y_AbzTab* table) {
  m_summen = {};
  // This has to come before GetAbzuege, which reads m_geforderte to decide whether the deductions
  // of the totals count.
  m_geforderte = GetGeforderteMitKonditionen();
  m_abzuege = GetAbzuege();
  // The first row that returns false ends the walk, and the sum rows after it keep the amounts
  // they had.
  return table && std::ranges::all_of(*table, [&](IAbzTabEntry* zeile) { return zeile->Visit(*this); });
}

// ---- The rows

// The net amount of a double part sum stands in another one already.
bool Y_AbzTabSummenAktualisierer::VisitAftTeilSummenEntry(Y_AftTeilSummenEntry* zeile) {
  if (!zeile) return false;
  // If 100 net is taxed by 19% and 5%, the double part sum adds just its 5 of VAT, so the order
  // comes to 100 net and 124 gross, not 200 net.
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten)
    m_summen[ansicht].Auftrag +=
        zeile->IsDoppel() ? zeile->GetBetraege(ansicht).GetNurMwst() : zeile->GetBetraege(ansicht);
  return true;
}

bool Y_AbzTabSummenAktualisierer::VisitVorgAbzTeilSummenEntry(Y_VorgAbzTeilSummenEntry* zeile) {
  if (!zeile) return false;
  // This touches gross amounts alone. Add reads the net ones, so the running sums are the same
  // whether a deduction is found or not.
  ShowGefordertes(*zeile);
  Add(*zeile, &Summen::Bisher);
  if (!m_table->IsPosModeSet()) Add(*zeile, &Summen::Alles);  // else it has paid for positions below
  return true;
}

bool Y_AbzTabSummenAktualisierer::VisitNeueAbzTeilSummenEntry(Y_NeueAbzTeilSummenEntry* zeile) {
  if (!zeile) return false;
  Add(*zeile, &Summen::Alles);
  return true;
}

// With it went what the ones before it had too much or too little VAT, as the line that deducts it says.
void Y_AbzTabSummenAktualisierer::ShowGefordertes(Y_VorgAbzTeilSummenEntry& zeile) const {
  // Without a document there are no totals to search. A double row keeps its gross amounts.
  if (!m_table->GetOwner() || zeile.IsDoppel()) return;
  for (const ISumTabEntry* abzug : *m_table->GetOwner()->GetSummenDaten()) {
    const Y_AbschlagZahlungsEntry* const gefordert = abzug->GetAbschlagZahlungsEntry();
    if (!gefordert || gefordert->GetBelegId() != zeile.GetBelegId() ||
        gefordert->GetEigenenMwstKey() != zeile.GetMwstId())
      continue;
    for (const Y_LumoAnsicht ansicht : y_beideAnsichten) {
      Y_AbzBetraege betraege = zeile.GetBetraege(ansicht);
      const Y_SummeJeMwstEntry summe = gefordert->GetSumme(ansicht, true);
      if (summe.NettoSumme != betraege.NettoBetrag) continue;  // it had discounts or charges of its own
      betraege.BruttoBetrag = summe.BruttoSumme;
      betraege.SkontofaehigenBruttoBetrag = summe.SkontofaehigeBruttoSumme;
      betraege.DienstleistungsAnteilBruttoBetrag = summe.DienstleistungsAnteilBruttoSumme;
      zeile.SetBetraege(ansicht, betraege);
    }
  }
}

// The member pointer picks Bisher or Alles, so that the same row can be added to both, one call
// after the other.
void Y_AbzTabSummenAktualisierer::Add(const Y_AbzTeilSumme& zeile, Berechnetes Summen::* summen) {
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) {
    (m_summen[ansicht].*summen).Netto.AddCondensed(zeile.GetNettoSummen(ansicht));
    (m_summen[ansicht].*summen).Dienst.AddCondensed(zeile.GetDienstleistungsNettoSummen(ansicht));
  }
}

bool Y_AbzTabSummenAktualisierer::VisitAbzPosEntry(Y_AbzPosEntry* zeile) {
  if (!zeile) return false;
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) {
    // Positions go to Alles alone. What was billed earlier comes from the rows of earlier down
    // payments or from the totals, and taking that off leaves what is new.
    m_summen[ansicht].Alles.Netto.AddCondensed(zeile->GetAntPosGesamtSummen(ansicht));
    m_summen[ansicht].Alles.Dienst.AddCondensed(zeile->GetAntPosDLGesamtSummen(ansicht));
  }
  return true;
}

// ---- The sums

Y_AbzBetraege Y_AbzTabSummenAktualisierer::GetBetraege(const Berechnetes& summen, Y_LumoAnsicht ansicht) const {
  // The discountable part needs a list of its own, because its VAT is worked out from its own net
  // amounts and not as a share of the whole VAT.
  Y_NettoSummenListe skonto = summen.Netto;
  std::erase_if(skonto, std::not_fn(&Y_NettoSummenListEntry::SkontoFaehig));
  Y_AbzBetraege betraege{.NettoBetrag = summen.Netto.GetNettoSumme(),
                         .SkontofaehigenNettoBetrag = skonto.GetNettoSumme(),
                         .DienstleistungsAnteilNettoBetrag = summen.Dienst.GetNettoSumme()};
  const Y_MwstSettings* settings = m_table->GetMwstSettings();
  // VAT is taken on the whole list at once: at 19%, three rows of 0.33 would carry 0.06 each, 0.18
  // together, but their sum of 0.99 carries 0.19. Without settings, gross equals net.
  const auto brutto = [&](const Y_NettoSummenListe& netto) {
    return netto.GetNettoSumme() +
           (settings ? Y_MwstBerechner(m_table->GetWaehrung(ansicht)).GetMwstBetrag(netto, *settings) : Y_Currency());
  };
  betraege.BruttoBetrag = brutto(summen.Netto);
  betraege.SkontofaehigenBruttoBetrag = brutto(skonto);
  betraege.DienstleistungsAnteilBruttoBetrag = brutto(summen.Dienst);
  return betraege;
}

// They stay in the totals when the rows are given back, until the document goes.
auto Y_AbzTabSummenAktualisierer::GetAbzuege() const -> std::vector<const Y_AbschlagZahlungsEntry*> {
  const auto istFrueheres = [](const IAbzTabEntry* zeile) {
    return zeile->IsVorgAbzTeilSummenEntry() || (zeile->IsAbzPosEntry() && zeile->IsAusVorgBelegKopiert());
  };
  std::vector<const Y_AbschlagZahlungsEntry*> abzuege;
  // If m_geforderte is set, there is a table with a document, or GetGeforderteMitKonditionen would
  // have returned nothing; the loop relies on that. With neither conditions nor earlier rows the
  // list stays empty.
  if (m_geforderte || (m_table && m_table->GetOwner() && std::ranges::any_of(*m_table, istFrueheres)))
    for (const ISumTabEntry* zeile : *m_table->GetOwner()->GetSummenDaten())
      if (const Y_AbschlagZahlungsEntry* abzug = zeile->GetAbschlagZahlungsEntry()) abzuege.push_back(abzug);
  return abzuege;
}

// What each had asked for, with its own rates of VAT, discounts and retentions, or what has come in.
Y_AbzBetraege Y_AbzTabSummenAktualisierer::GetBisherGeforderte(Y_LumoAnsicht ansicht) const {
  // Bisher holds just the rows visited so far, whereas the deductions of the totals count in full
  // wherever the sum row stands.
  if (m_abzuege.empty()) return GetBetraege(m_summen[ansicht].Bisher, ansicht);
  Y_AbzBetraege betraege;
  for (const Y_AbschlagZahlungsEntry* abzug : m_abzuege) {
    const Y_SummeJeMwstEntry summe = abzug->GetSumme(ansicht, false);
    betraege += {.NettoBetrag = summe.NettoSumme,
                 .SkontofaehigenNettoBetrag = summe.SkontofaehigeNettoSumme,
                 .DienstleistungsAnteilNettoBetrag = summe.DienstleistungsAnteilNettoSumme,
                 .BruttoBetrag = summe.BruttoSumme,
                 .SkontofaehigenBruttoBetrag = summe.SkontofaehigeBruttoSumme,
                 .DienstleistungsAnteilBruttoBetrag = summe.DienstleistungsAnteilBruttoSumme};
  }
  return betraege;
}

std::optional<Y_JeAnsicht<Y_AbzBetraege>> Y_AbzTabSummenAktualisierer::GetGeforderteMitKonditionen() const {
  Y_SumTab* const totals = m_table && m_table->GetOwner() ? m_table->GetOwner()->GetSummenDaten() : nullptr;
  // A discount or charge that comes to zero in the Mandant view does not count as a condition.
  const auto istKondition = [](const ISumTabEntry* zeile) {
    return YIsZuAbschlag(*zeile) && !zeile->GetZuschlagBetrag(Y_LumoAnsicht::Mandant()).IsZero();
  };
  Y_SumTabSummenErsteller summen(Y_SumTabSummenErsteller::MitDienstleistung);
  // The totals are worked out only if there is such a line. If that fails, the result is empty
  // too, and the sums are made from the rows.
  if (!totals || std::ranges::none_of(*totals, istKondition) || !summen.DoWork(totals)) return std::nullopt;
  return YJeAnsicht([&](Y_LumoAnsicht ansicht) {
    const Y_SummenJeMwstListe& zahlbar = summen.GetZuZahlendeBetraegeJeMwst(ansicht);
    return Y_AbzBetraege{.NettoBetrag = zahlbar.GetNettoSumme(),
                         .SkontofaehigenNettoBetrag = zahlbar.GetSkontofaehigeNettoSumme(),
                         .DienstleistungsAnteilNettoBetrag = zahlbar.GetDienstleistungsAnteilNettoSumme(),
                         .BruttoBetrag = zahlbar.GetBruttoSumme(),
                         .SkontofaehigenBruttoBetrag = zahlbar.GetSkontofaehigeBruttoSumme(),
                         .DienstleistungsAnteilBruttoBetrag = zahlbar.GetDienstleistungsAnteilBruttoSumme()};
  });
}

// The rows count in their order: at the sum of the order nothing is billed yet.
bool Y_AbzTabSummenAktualisierer::ShowOffenes(Y_AbzTabEntry* zeile) {
  if (!zeile) return false;
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) {
    // With an order of 1000, 300 billed earlier and 200 now, a sum row above the billed rows shows
    // 1000 and one below them 500.
    Y_AbzBetraege offen = m_summen[ansicht].Auftrag;
    zeile->SetBetraege(ansicht, offen -= GetBetraege(m_summen[ansicht].Alles, ansicht));
  }
  return true;
}

bool Y_AbzTabSummenAktualisierer::VisitAftSummeEntry(Y_AftSummeEntry* zeile) { return ShowOffenes(zeile); }
bool Y_AbzTabSummenAktualisierer::VisitAftOffeneSummeEntry(Y_AftOffeneSummeEntry* zeile) {
  if (!zeile) return false;
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) {
    // New amounts do not lower this sum, even if their rows stand above it: 1000 less 300 stays
    // 700.
    Y_AbzBetraege offen = m_summen[ansicht].Auftrag;
    zeile->SetBetraege(ansicht, offen -= GetBisherGeforderte(ansicht));
  }
  return true;
}
bool Y_AbzTabSummenAktualisierer::VisitAftRestSummeEntry(Y_AftRestSummeEntry* zeile) {
  // ShowOffenes also answers for a null row, with false.
  if (!m_geforderte || !zeile) return ShowOffenes(zeile);
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) {
    Y_AbzBetraege offen = m_summen[ansicht].Auftrag;
    offen -= GetBisherGeforderte(ansicht);
    zeile->SetBetraege(ansicht, offen -= (*m_geforderte)[ansicht]);
  }
  return true;
}

bool Y_AbzTabSummenAktualisierer::VisitAbzZuZahlendeSummeEntry(Y_AbzZuZahlendeSummeEntry* zeile) {
  if (!zeile) return false;
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) {
    // Alles includes the earlier amounts, so 500 less 300 gives 200 as new. If a discount makes
    // the totals ask for 180, this row shows 180, and the rest of the order becomes 1000 - 300 -
    // 180 = 520.
    Y_AbzBetraege neu = GetBetraege(m_summen[ansicht].Alles, ansicht);
    neu -= GetBisherGeforderte(ansicht);
    zeile->SetBetraege(ansicht, m_geforderte ? (*m_geforderte)[ansicht] : neu);
  }
  return true;
}
