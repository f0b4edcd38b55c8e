#pragma once
#include "lumo/production/YLaufBericht.h"
#include "platform/trade/YVisitor.h"

// The base of the runs that have the host's modules evaluate entries anew: the modes, and what the modules are told.
class Y_AuswertungsVisitorBasis : public Y_Visitor, public Y_LaufBericht {
  Y_CLASS(Y_AuswertungsVisitorBasis)
  enum AT_Mode {
    EigeneBasis = 0x1,           // by the entry's own price basis, table, data supplier and kind of evaluation
    StandardDaten = 0x2,         // by the standards of the master data
    AlsKalkulation = 0x4,        // by materials and times
    NurErneuerbare = 0x1000,     // an entry whose evaluation is fixed gets only a new long text
    SchemaBasisBleibt = 0x2000,  // an article that is calculated by the scheme keeps its price basis
    VonPartner = 0x4000,         // the own price takes the place of one that a partner has sent
    StammdatenGelesen = 0x10000  // by who renews many entries, each with a run of its own
  };
  static constexpr int RenewAllMode() { return EigeneBasis; }
  static constexpr int RenewMode() { return EigeneBasis | NurErneuerbare; }
  static constexpr int FolgeBelegAnfrage() { return StandardDaten | VonPartner; }
  static constexpr int FolgeBelegBestellung() { return StandardDaten | VonPartner; }
  static constexpr int FolgeBelegAustausch(bool nurErneuerbare) {
    return SchemaBasisBleibt | VonPartner | (nurErneuerbare ? RenewMode() : RenewAllMode());
  }
  static constexpr int VglKalkMode() { return AlsKalkulation; }

  Y_AuswertungsVisitorBasis(int mode, IWorkerThread* thread)
      : Y_Visitor(thread, mode), Y_LaufBericht(L"LUMO_WERTEAUS_POS", nullptr, thread) {}

 protected:
  bool IsModeSet(AT_Mode mode) const { return m_mode & mode; }
  // All answer true.
  bool FillServiceCallParams(Y_ExchangeItemClass& params, const Y_KonstruktionsEntry* entry) const;
  bool FillServiceCallParams(Y_ExchangeItemClass& params, const Y_TechnikArtikelEntry* entry) const;
  bool FillServiceCallParams(Y_ExchangeItemClass& params, const Y_TechnikStueckListEntry* entry) const;
  bool FillServiceCallParams(Y_ExchangeItemClass& params, const Y_TechnikZubehoerEntry* entry) const;
  void FillArtikelParams(Y_ExchangeItemClass& params, const Y_ID& artikel) const;  // what every article begins with

 private:
  template <class Entry>
  bool FillTechnikArtikelParams(Y_ExchangeItemClass& params, const Entry& entry) const;
  void FillKonstruktivBasis(const class Y_TechnikAnfrage& werte) const;
};
