#pragma once
#include "lumo/postab/IPosTabEntryVisitor.h"
#include "platform/trade/YVisitor.h"

// The mean thermal transmittance of the windows and doors of a document, as a text with its unit. It is empty when no
// construction counts, or when one that counts has no value.
class Y_BelegUwWertErmittler : public Y_Visitor, public IPosTabEntryVisitor {
  Y_CLASS(Y_BelegUwWertErmittler)
  explicit Y_BelegUwWertErmittler(IWorkerThread* thread = nullptr) : Y_Visitor(thread) {}
  bool DoWorkJeQm(const IBeleg* beleg, const Y_LStringW& isoSprache, Y_LStringW& text);  // weighted by area
  bool DoWorkJeQm(const Y_KonstruktionsEntry* entry, const Y_LStringW& isoSprache, Y_LStringW& text);
  bool DoWorkJeStk(const IBeleg* beleg, const Y_LStringW& isoSprache, Y_LStringW& text);
  bool DoWorkJeStk(const Y_KonstruktionsEntry* entry, const Y_LStringW& isoSprache, Y_LStringW& text);

  bool VisitPosTab(Y_PosTab* posTab) override;
  bool VisitKonstruktionsEntry(Y_KonstruktionsEntry* entry) override { return Zaehle(entry); }

 private:
  struct Mittel {
    double Summe = 0, Gewicht = 0;
  };
  struct Summen {
    Mittel JeQm, JeStk;
    bool Vollstaendig = true;
  };
  bool Ermittle(const IBeleg* beleg);
  bool Ermittle(const Y_KonstruktionsEntry* entry);
  bool Zaehle(const Y_KonstruktionsEntry* entry);
  bool GetUwWertText(const Mittel& mittel, const Y_LStringW& isoSprache, Y_LStringW& text) const;

  Summen m_summen;
  const Y_PosTab* m_posTab = nullptr;  // whose region writes the number
};
