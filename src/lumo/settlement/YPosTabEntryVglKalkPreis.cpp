/*
 * Works out what an entry would cost by comparison, from a supplied price basis and in the
 * currency of the chosen view. The constructor settles the currencies once; amounts then come from
 * Lies, which multiplies by the quantity, converts where needed and rounds last. GetKosten asks it
 * for a quantity of 1, GetEpAnteilArtikel for the quantity of the article, and GetReport prints
 * the amounts for all pieces.
 */
#include "lumo/settlement/YPosTabEntryVglKalkPreis.h"

#include "lumo/postab/YPosTab.h"
#include "lumo/prices/YBetrag.h"
#include "lumo/prices/YPreisReport.h"
#include "platform/core/YErrorHandler.h"
#include "platform/trade/YWaehrung.h"

using K = Y_PreisKomponente;

Y_PosTabEntryVglKalkPreis::Y_PosTabEntryVglKalkPreis(IPosTabEntry* entry, std::unique_ptr<IPreisBasis> basis,
                                                     Y_LumoAnsicht ansicht, int)
    : Y_PosTabEntryAccess(entry), m_basis(std::move(basis)) {
  const Y_PosTab* const posTab = entry ? entry->GetPosTab() : nullptr;
  if (!posTab) return;
  const Y_Waehrung* const mandant = posTab->GetMandantenWaehrung();
  if (!mandant || !posTab->GetGpWaehrung()) {
    YReportError(L"ERR_WAEHRUNG_FUER_PREISUMRECHNUNG");
    return;
  }
  m_waehrung = posTab->GetWaehrung(ansicht);
  if (!m_waehrung->IsEqualTo(*mandant)) m_umrechnenVon = mandant;
}

Y_Preis Y_PosTabEntryVglKalkPreis::GetKosten(K komponente) const {
  // Added up from its rounded parts, which its shares in a price need not agree with.
  if (komponente != K::MontageMaterialKosten) return Lies(komponente, 1);
  return Y_Preis(Lies(K::MontageMaterialPreis, 1) + Lies(K::MontageMaterialGMKosten, 1), m_waehrung);
}
Y_Preis Y_PosTabEntryVglKalkPreis::GetEpAnteilArtikel(K komponente) const {
  return Lies(komponente, GetArtikelMenge().GetValue());
}

Y_Preis Y_PosTabEntryVglKalkPreis::Lies(K komponente, double menge) const {
  // Adding parts that are already rounded keeps the total equal to the parts shown beside it:
  // 1.004 and 1.004, rounded to cents, give 2.00, while their exact sum would give 2.01.
  if (komponente == K::MaterialKosten)
    return Y_Preis(Lies(K::MaterialPreis, menge) + Lies(K::MaterialGMKosten, menge), m_waehrung);
  if (!m_basis) {
    YReportError(L"ERF_ERR_PREISBASIS_MISSING");
    return Y_Preis(0.0, m_waehrung);
  }
  const Y_Currency jeEinheit = komponente == K::MontageMaterialKosten
                                   ? m_basis->GetKosten(Y_Kosten::MaterialKosten, Y_KostenAnteil::Montage)
                                   : Y_ArtikelPreis::GetKostenAus(*m_basis, komponente);
  double betrag = jeEinheit.ToDouble() * menge;
  // Converts the amount for the whole quantity, before it is rounded as a price; a conversion
  // without a result counts as 0.
  if (m_umrechnenVon) betrag = YUmgerechnet(betrag, m_umrechnenVon, m_waehrung).value_or(0);
  return Y_Preis(betrag, m_waehrung);
}

void Y_PosTabEntryVglKalkPreis::GetReport(Y_Report& report) const {
  Y_PreisReport tabelle(report);
#define Y_ZEILE(Name, JeEinheit, Ep, Gp, Label) tabelle.Write(Label, Gp());
  Y_VGLKALK_KOMPONENTEN(Y_ZEILE)
#undef Y_ZEILE
}
