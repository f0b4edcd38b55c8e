#pragma once
#include "lumo/documents/YBeleg.h"

// The guarantee invoice. Its reference is a final invoice, or a plain one. Its positions are typed in, without status.
class Y_BuergschaftsRechnung final : public Y_Beleg {
  Y_BELEG(BuergschaftsRechnung)
  Y_BELEG_CTORS(BuergschaftsRechnung, Y_Beleg, Buergschaft)

  bool HasRabattSchema() const override { return false; }
  bool HasKalkulationsSchema() const override { return false; }
  bool HasObjektKalkulationSettings() const override { return false; }
  bool ContainsEstablishedKapaTermine() const override { return false; }

  bool DoAfterInsert() override;
  bool AktualisiereStatusDaten() override { return true; }
  bool UebernehmeAbschlagZahlungsSummenAusVorgBeleg(IBeleg*) { return true; }  // it deducts none
  bool UebernehmePositionenAusBeleg(IBeleg* quelle, Y_BelegListe&, const Y_PosUebDatenListe&) override {
    return quelle;
  }

 private:
  void Fields(Y_Fields& f) override;
  bool TakeKopfTeil(Y_BelegKopfTeil teil, IBeleg& vorgaenger) override;
};
