#pragma once
#include "lumo/settlement/YBelegWechsler.h"
#include "lumo/totalstable/ISumTabEntryVisitor.h"
#include "platform/trade/YAtKdRabBerechnungsArt.h"

// Switches a document between one customer discount and discounts by goods group, or the lines before VAT between a
// fixed and a graduated rate.
class Y_BelegKdRabBerechnungWechsler final : public Y_BelegWechsler, public ISumTabEntryVisitor {
  Y_CLASS(Y_BelegKdRabBerechnungWechsler)
  enum AT_Mode {
    WechsleArt = 0x01,  // the lines of the chosen kind become active, those of the other do not
    VariabelWarenGruppenRabatt = 0x10,
    VariabelKundenRabatt = 0x20,
    VariabelLieferart = 0x40,
    VariabelZuAbschlag = 0x80,
    VariabelAlle = 0xF0
  };
  Y_BelegKdRabBerechnungWechsler(int mode, IWorkerThread* thread)
      : Y_BelegWechsler(L"LUMO_CHANGE_RABATTSETTINGS", thread, mode) {}
  explicit Y_BelegKdRabBerechnungWechsler(IWorkerThread* thread = nullptr)
      : Y_BelegKdRabBerechnungWechsler(WechsleArt, thread) {}

  bool DoWork(IBeleg* beleg, const Y_AtKdRabBerechnungsArt& art);  // only this one renews the sums
  bool DoWork(Y_SumTab* sumTab, bool variabel);
  bool DoWork(ISumTabEntry* zeile, bool variabel);

  bool VisitWarenGruppenRabattEntry(Y_WarenGruppenRabattEntry* zeile) override;
  bool VisitKundenRabattEntry(Y_KundenRabattEntry* zeile) override;
  bool VisitZuAbschlagEntry(Y_ZuAbschlagEntry* zeile) override;
  bool VisitLieferartEntry(Y_LieferartEntry* zeile) override;

 private:
  bool SetVariabel(auto* zeile, AT_Mode bit) const;

  bool m_variabel = false;
  Y_AtKdRabBerechnungsArt m_art;
};
