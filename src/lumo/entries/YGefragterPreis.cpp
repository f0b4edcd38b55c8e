/*
 * Remembers what one piece of a position cost and how it was built, and tells on the next question
 * whether that is news. TakeAenderung walks the position with all below it, gathers a fresh state,
 * swaps it in and compares it with the previous one. Each question therefore moves the point of
 * comparison, even when the answer is no.
 */
#include "lumo/entries/YGefragterPreis.h"

#include "lumo/checkers/YMwstSettings.h"
#include "lumo/measures/YArtikelMenge.h"
#include "lumo/postab/YLumoVisitorHelper.h"
#include "lumo/postab/YStueckzahl.h"
#include "platform/trade/YProzent.h"

Y_GefragterPreis::Abzuege::Abzuege(const IPosTabEntry& entry)
    : MwstKey(entry.GetIdMwstKey()),
      WarenGruppe(entry.GetWarenGruppe()),
      IstRabattFaehig(entry.IsKundenRabattFaehig()) {
  Y_Prozent satz;
  if (const Y_MwstSettings* const mwst = entry.GetMwstSettings()) mwst->GetBerechnetenMwstProzent(satz, MwstKey);
  MwstSatz = satz.GetValue();
}

Y_GefragterPreis::Bauteil::Bauteil(const IPosTabEntry& entry)
    : ArtikelNr(entry.GetArtikelNr()),
      Erloeskonto(entry.GetErloeskonto()),
      KostenStelle(entry.GetFibuKostenStelle()),
      Provision(entry.GetProvision()),
      IstSkontoFaehig(entry.IsSkontoFaehig()),
      IstDienstleistung(entry.IsDienstleistung()) {
  for (const IMass* mass : entry.GetArtikelMenge().GetEinzelMengen()) Masse.push_back(mass->GetMenge().GetValue());
}

bool Y_GefragterPreis::TakeAenderung(IPositionEntry& position) {
  Y_GefragterPreis jetziger;
  jetziger.m_mwstKey = position.GetIdMwstKey();
  Y_LumoVisitorHelper::ForEachEntry(position, [&](const IPosTabEntry& entry) {
    if (!YZaehlt(entry)) return true;
    // Prices with equal deductions share one sum: 10.00 once and 5.00 for two pieces each position
    // make 20.00. A different VAT rate opens a second sum.
    jetziger.m_preise[Abzuege(entry)] +=
        entry.GetEigenAnteilEinzelPreis(Y_LumoAnsicht::Mandant()) * YStueckJePosition(entry);
    jetziger.m_bauart.emplace_back(entry);
    return true;
  });
  // A sum of 0.00 would otherwise make the maps differ although nothing costs more or less.
  std::erase_if(jetziger.m_preise, [](const auto& preis) { return preis.second.IsZero(); });
  if (!position.IsUebergebbar()) jetziger.m_bauart = m_bauart;  // that is asked when there is more to bill
  // Must come before the exchange, while *this still holds the previous state. A new price thus
  // ends what the user was told.
  jetziger.m_istBekannt = m_istBekannt && jetziger.KostetWie(*this);
  const Y_GefragterPreis voriger = std::exchange(*this, std::move(jetziger));
  return !KostetWie(voriger) || (m_bauart != voriger.m_bauart && !m_istBekannt);
}
