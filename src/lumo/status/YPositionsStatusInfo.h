#pragma once
#include "lumo/fwd.h"
#include "platform/appfw/YProzessInfo.h"
#include "platform/core/YPercent.h"
#include "platform/trade/YAtBelegKontoZahlung.h"
#include "platform/trade/YAtBetriebsStatus.h"
#include "platform/trade/YAtGutschriftsStatus.h"
#include "platform/trade/YAtLieferStatus.h"
#include "platform/trade/YAtPositionStatus.h"

// How far one kind of follow-up work has got for a document or a position. Init sets the target and makes a record
// valid; each Add links one related object and counts its share. Both answer false, and change nothing, for an object
// that is null or outside a process. Amounts are in the company's currency.

class Y_PositionsAuftragsUebergabeStatusInfo : public Y_UebergabeProzessInfo {
  Y_CLASS(Y_PositionsAuftragsUebergabeStatusInfo)
  explicit Y_PositionsAuftragsUebergabeStatusInfo(bool mitVerworfen = false);
  bool Init(const IBeleg* beleg);
  bool Init(const IPositionEntry* position);
  bool Init(const ILvTabEntry* entry);
  bool AddBeleg(const IBeleg* beleg);
  bool AddPosition(const IPositionEntry* position);
  Y_AtPositionStatus GetPositionsStatus() const;
};

class Y_PositionsLieferStatusInfo : public Y_LieferProzessInfo {
  Y_CLASS(Y_PositionsLieferStatusInfo)
  bool Init(const IBeleg* beleg);
  bool Init(const IPositionEntry* position);
  bool AddBeleg(const IBeleg* beleg);
  bool AddPosition(const IPositionEntry* position);
  // Of a delivery note that follows only through an order
  bool AddBeleg(const IBeleg* beleg, int stueck);
  bool AddPosition(const IPositionEntry* position, int stueck);
  Y_AtLieferStatus GetLieferStatus() const;
};

// The target is what the predecessors can still pass on, the actual count what was taken from them.
class Y_PositionsHerkunftsStatusInfo : public Y_HerkunftsProzessInfo {
  Y_CLASS(Y_PositionsHerkunftsStatusInfo)
  bool Init(const IBeleg* beleg);
  bool Init(const IPositionEntry* position);
  bool AddBeleg(const IBeleg* beleg, bool ausHauptAuftrag);
  bool AddBelegFuerRechnung(const IBeleg* beleg);
  bool AddBelegFuerBetriebsAuftrag(const IBeleg* beleg);
  bool AddBelegFuerGutschrift(const IBeleg* beleg);
  bool AddBelegFuerLieferschein(const IBeleg* beleg);
  bool AddPosition(const IPositionEntry* position, bool ausHauptAuftrag);
  bool AddPositionFuerRechnung(const IPositionEntry* position);
  bool AddPositionFuerBetriebsAuftrag(const IPositionEntry* position);
  bool AddPositionFuerGutschrift(const IPositionEntry* position);
  bool AddPositionFuerLieferschein(const IPositionEntry* position);
  bool AddLvTabEntry(const ILvTabEntry* entry);
  Y_AtPositionStatus GetPositionsStatus() const;

 private:
  bool Add(const IBeleg* beleg, int (IBeleg::*count)() const);
  bool Add(const IPositionEntry* position, int (Y_PositionsStatus::*count)() const);
};

// Purchase and production: the pieces by stage, as the production module tells them or else as their statuses do.
class Y_BeschaffungsStatusInfo : public Y_ProdProzessInfo {
 public:
  bool Init(const IBeleg* beleg);
  bool Init(const IPositionEntry* position);
  bool AddBeleg(const IBeleg* beleg);
  bool AddBeleg(const IBeleg* beleg, const Y_QorvPosProzessInfo& info);
  bool AddPosition(const IPositionEntry* position);
  bool AddPosition(const IPositionEntry* position, const Y_QorvPosProzessInfo& info);
  // Only so many of its pieces count, the most advanced first.
  bool AddPosition(const IPositionEntry* position, const Y_QorvPosProzessInfo& info, int stueck);
  template <class Infos>
  void CountOnly(const Infos& positionen) {  // what these have reached, by id, in place of all that was added
    Start(GetProgress().GetStueck(), 0);
    for (const auto& [kid, position] : positionen) {
      m_reserviert += position.m_reserviert;
      GetProgress().AddProcessLevels(position.GetProgress());
    }
  }
  Y_AtBetriebsStatus GetBetriebsStatus() const;

 protected:
  explicit Y_BeschaffungsStatusInfo(bool produktion) : m_produktion(produktion) {}

 private:
  void Start(int stueck, int reserviert);
  void Count(int reserviert, int inBeschaffung, int beschafft);
  bool m_produktion;
  int m_reserviert = 0;
};
class Y_PositionsBestellStatusInfo : public Y_BeschaffungsStatusInfo {
  Y_CLASS(Y_PositionsBestellStatusInfo)
  Y_PositionsBestellStatusInfo() : Y_BeschaffungsStatusInfo(false) {}
};
class Y_PositionsProduktionsStatusInfo : public Y_BeschaffungsStatusInfo {
  Y_CLASS(Y_PositionsProduktionsStatusInfo)
  Y_PositionsProduktionsStatusInfo() : Y_BeschaffungsStatusInfo(true) {}
};

// Invoices and credit notes: amounts in place of pieces.
class Y_BetragsUebergabeStatusInfo : public Y_RechnungProzessInfo {
 public:
  bool Init(const IBeleg* beleg);
  bool Init(IPositionEntry* position);
  bool AddBeleg(const IBeleg* beleg);
  bool AddBeleg(const IBeleg* beleg, Y_Percent anteil);  // this share of the target becomes the actual amount
  bool AddPosition(IPositionEntry* position);
  bool AddAbzTabEntry(const IAbzTabEntry* entry);
  double GetAnteil() const;  // that is done of a position: 0 to 1

 protected:
  const IProgress& GetProgressIntern() const override;

 private:
  virtual Y_Currency GetSumme(const IBeleg& beleg) const = 0;  // invoices count gross, credit notes net
  int TakeErledigte(int stueck);
  bool AddStuecke(int stueck, Y_Currency preis);
  virtual int CountErledigte(const IPositionEntry& position) const = 0;  // by what its pieces say
  void AddStuecke(const IPositionEntry& position);
  Y_StkProgressInfo m_stuecke;  // what costs nothing is billed with its pieces
  Y_Currency m_einzelPreis;     // of the position
  int m_erledigte = 0;          // not yet found in another document
  double m_offenerAnteil = 0;   // pieces that down payments bill in part: 0.6 of one that is billed at 40 %
};
class Y_PositionsRechnungsUebergabeStatusInfo : public Y_BetragsUebergabeStatusInfo {
  Y_CLASS(Y_PositionsRechnungsUebergabeStatusInfo)
  Y_AtPositionStatus GetAbrechnungsStatus() const;
  void SetNetto(Y_Currency soll, Y_Currency ist);

 private:
  Y_Currency GetSumme(const IBeleg& beleg) const override;
  int CountErledigte(const IPositionEntry& position) const override;
  // Each invoice rounds its own VAT, so the cents that several of them differ by are not open.
  const IProgress& GetProgressIntern() const override {
    return m_netto.IsComplete() ? m_netto : Y_BetragsUebergabeStatusInfo::GetProgressIntern();
  }
  Y_BetragProgressInfo m_netto;
};
class Y_PositionsGutschriftsUebergabeStatusInfo : public Y_BetragsUebergabeStatusInfo {
  Y_CLASS(Y_PositionsGutschriftsUebergabeStatusInfo)
  Y_AtGutschriftsStatus GetGutschriftsStatus() const;

 private:
  Y_Currency GetSumme(const IBeleg& beleg) const override;
  int CountErledigte(const IPositionEntry& position) const override;
};

class Y_PositionsZahlungsStatusInfo : public Y_ZahlungProzessInfo {
  Y_CLASS(Y_PositionsZahlungsStatusInfo)
  bool Init(const IBeleg* beleg);
  bool Init(IPositionEntry* position);
  // Adds what was paid, or else takes the share that was paid as the share of the own target.
  void AddZahlungsInfo(const Y_ZahlungProzessInfo& info, bool alsBetrag);
  Y_AtBelegKontoZahlung GetZahlungsStatus() const;

 protected:
  const IProgress& GetProgressIntern() const override;
};
