#pragma once
#include "lumo/documents/YVerrechnungsSettings.h"
#include "lumo/totals/YBruttoSummenController.h"
#include "lumo/totalstable/YSumTabZeilenArten.h"
#include "support/Buchpruefung.h"
#include "support/TestUebernahme.h"

// Orders are billed to a customer who pays in dollars (1 EUR = 1.0837 USD). At the end, the books of all documents are
// checked.
class Abrechnung : public TestUebernahme {
 protected:
  void TearDown() override { Buchpruefung::Pruefe(*vorgang); }

  Abrechnung() : TestUebernahme(Ausland) { inDiePreise.SetPercentageMode(); }

  static bool RundeAuf(double brutto, IBeleg& beleg) {
    return Y_BruttoSummenController(Mandant, beleg.GetSummenDaten()).ChangeBruttoSummeTo(Betrag(brutto)) &&
           beleg.AktualisiereAlles();
  }
  Y_Auftrag& NeuerAuftragMitFracht() {  // 1,285.00 in place of 1,285.20
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 1, 1000);
    AddBetragsZeile<Y_LieferartEntry>(auftrag, 80);
    EXPECT_TRUE(RundeAuf(1285, auftrag));
    return auftrag;
  }
  Y_Auftrag& NeuerAuftragMitRabatt(int stueck) {  // at 100.00, with the 5 % of its quote
    auto& angebot = Neu<Y_Angebot>();
    AddPosition(angebot, stueck, 100);
    AddProzentZeile<Y_ZuAbschlagEntry>(angebot, -5);
    auto& auftrag = Folge<Y_Auftrag>(angebot);
    EXPECT_TRUE(auftrag.UebernehmeZuAbschlagAusVorgBeleg(&angebot));
    return auftrag;
  }
  // The next link in the chain of an order's invoices, with so many of its first windows, or with all that is left
  template <class Rechnung>
  Rechnung& BerechneWeiter(IBeleg& auftrag, int fenster = 0) {
    auto& rechnung = Neu<Rechnung>(&auftrag);
    SetzeFort(rechnung);
    if (fenster > 0) Nimm(rechnung, Pos(auftrag), fenster);
    else NimmAlles(rechnung, auftrag);
    return rechnung;
  }

  Y_VerrechnungsSettings inDiePreise;
};
