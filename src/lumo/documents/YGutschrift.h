#pragma once
#include "lumo/documents/YBeleg.h"

// The credit note. Its reference is the invoice or final invoice that it credits.
class Y_Gutschrift final : public Y_Beleg {
  Y_BELEG(Gutschrift)
  Y_BELEG_CTORS(Gutschrift, Y_Beleg, Gutschrift)

  bool DoAfterInsert() override;
  bool AktualisiereZahlungsDaten() override;
  bool AktualisiereStatusDaten() override;
  bool UebernehmeAllePositionenAusVorgBeleg(IBeleg* vorgaenger, Y_BelegListe& geaendert,
                                            const Y_MultiState& auswahl) override;  // what is not credited yet
  bool UebernehmePositionenAusBeleg(IBeleg* quelle, Y_BelegListe& geaendert,
                                    const Y_PosUebDatenListe& auftraege) override;

 private:
  void Fields(Y_Fields& f) override;
  bool TakeKopfTeil(Y_BelegKopfTeil teil, IBeleg& vorgaenger) override;
  bool CalculateLike(IBeleg& rechnung);
  void ReportAndereSaetze(const IBeleg& rechnung) const;
  bool BeginWith(IBeleg& rechnung);
  void CheckErstattetes();

  bool m_erstattetZuViel = false;  // as the user has heard
};
