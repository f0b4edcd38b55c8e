#pragma once
#include "lumo/deductions/YAbzTabEntry.h"
#include "lumo/totals/YNettoSummenListe.h"
#include "lumo/totals/YRabattSummenListe.h"
#include "platform/core/YArchive.h"
#include "platform/trade/YMenge.h"

// A share of some pieces of an order position that a down payment bills. The row has the id of that position and keeps
// it as it was then. Its amounts follow from that, the share and the pieces: they cannot be set.
//
// In the names, "Lv" is the position as the order holds it now, "Bv" what is billed, and "Ant" the share of it.
class Y_AbzPosEntry final : public Y_AbzTabEntry {
  Y_ABZ_ZEILE(AbzPosEntry)
  using Y_AbzTabEntry::Y_AbzTabEntry;

  // The order position. After a failure the row is as it was.
  bool SetPositionRef(IPositionEntry* position, Y_Error& error);
  bool UpdatePositionRef(Y_Error& error);  // as it is now
  bool HasPositionRef() const { return m_positionData.Bufsize() > 0; }
  std::unique_ptr<IPositionEntry> GetPositionData() const;  // as it was; null: not stored, or no longer readable
  bool IsDifferentFromVorgPos() const;                      // its total price has changed since
  IPositionEntry* GetLvPosition() const;                    // null: it is gone; the next four then answer nothing
  int GetLvStueck() const;
  Y_Menge GetLvMenge() const;
  Y_Menge GetLvMengeMalStueck() const { return GetLvMenge() * GetLvStueck(); }
  Y_PictureHolder GetLvPicture() const;
  Y_AbzPosEntry* GetVorgAbzPosition() const;                        // its row in the down payment before; null: none
  Y_AbzPosEntry* GetVorgAbzPosition(const Y_AbzTab* vorige) const;  // for who asks it of every row

  // What it said
  Y_FIELD(Y_LStringW, PosNbr)
  Y_FIELD(Y_LStringW, PosNbrArchitekt)
  Y_FIELD(Y_LStringW, PosType)  // its class name
  Y_FIELD(Y_LStringW, ArtikelNr)
  Y_FIELD(X_Double, Breite)
  Y_FIELD(X_Double, Hoehe)
  bool HasBreite() const { return !m_Breite.IsNull(); }
  bool HasHoehe() const { return !m_Hoehe.IsNull(); }
  bool IsKonstruktionsEntry() const { return m_PosType.CompareNoCase(L"Y_KonstruktionsEntry") == 0; }
  bool IsArtikelEntry() const { return !IsKonstruktionsEntry(); }
  const Y_ID& GetMwstId() const override;  // both give a hint when the row has more than one
  Y_Prozent GetMwstPrz() const override;
  void SetMwstPrz(const Y_Prozent&) override;  // forbidden, as the next
  void SetMwstIdKey(const Y_ID&);
  // Takes the keys and rates of its document; the net amounts stay. keinZweiter: a second key that nobody has chosen
  void AktualisiereMwst(const Y_ID& keinZweiter, Y_Error& hinweise);

  // How much of it is billed
  int GetBvStueck() const { return m_stueck; }
  int GetVorgStueck() const { return GetAusVorgaengerKopierteStkZahl(); }  // of these, by earlier down payments
  Y_Menge GetBvMenge() const { return m_menge; }                           // of one piece
  Y_Menge GetBvMengeMalStueck() const { return m_menge * m_stueck; }
  void SetMenge(const Y_Menge& menge) { m_menge = menge; }
  Y_Prozent GetAbrechnungsAnteil() const { return m_anteil; }  // of each piece
  bool SetAbrechnungsAnteil(const Y_Prozent& anteil);
  Y_Prozent GetUebernahmeGrad() const;  // no percentage: 0.5 for half the pieces
  Y_Prozent GetAbrechnungsGrad() const { return m_anteil.GetValue() * GetUebernahmeGrad().GetValue(); }

  // Net prices and sums
  using Ansicht = Y_LumoAnsicht;
  Y_Currency GetPosEinzelPreis(Ansicht ansicht) const { return m_ganz[ansicht].Netto.GetNettoSumme(); }
  Y_Currency GetPosGesamtPreis(Ansicht ansicht) const { return GetPosEinzelPreis(ansicht) * m_stueck; }
  Y_Currency GetAntPosEinzelPreis(Ansicht ansicht) const { return GetAnteilig()[ansicht].Netto.GetNettoSumme(); }
  Y_Currency GetAntPosGesamtPreis(Ansicht ansicht) const { return GetAntPosEinzelPreis(ansicht) * m_stueck; }
  // The company's, without the accessories that a sum prices in the order
  Y_Currency GetAntPosGesamtPreisOhneSummierte() const;
  Y_NettoSummenListe GetPosGesamtSummen(Ansicht ansicht) const { return Mal(m_ganz[ansicht].Netto, m_stueck); }
  Y_NettoSummenListe GetPosDLGesamtSummen(Ansicht ansicht) const { return Mal(m_ganz[ansicht].Dienst, m_stueck); }
  Y_RabattSummenListe GetRabattGesamtSummen(Ansicht ansicht) const { return Mal(m_ganz[ansicht].Rabatt, m_stueck); }
  Y_NettoSummenListe GetVorgPosGesamtSummen(Ansicht ansicht) const {
    return Mal(m_ganz[ansicht].Netto, GetVorgStueck());
  }
  Y_NettoSummenListe GetAntPosGesamtSummen(Ansicht ansicht) const {
    return Mal(GetAnteilig()[ansicht].Netto, m_stueck);
  }
  Y_NettoSummenListe GetAntPosDLGesamtSummen(Ansicht ansicht) const {
    return Mal(GetAnteilig()[ansicht].Dienst, m_stueck);
  }
  Y_RabattSummenListe GetAntRabattGesamtSummen(Ansicht ansicht) const {
    return Mal(GetAnteilig()[ansicht].Rabatt, m_stueck);
  }
  Y_NettoSummenListe GetAntVorgPosGesamtSummen(Ansicht ansicht) const {
    return Mal(GetAnteilig()[ansicht].Netto, GetVorgStueck());
  }

 private:
  friend class Y_Verweise;
  struct Summen {  // of one piece
    Y_NettoSummenListe Netto, Dienst;
    Y_RabattSummenListe Rabatt;
    bool operator==(const Summen&) const = default;
  };
  const Y_JeAnsicht<Summen>& GetAnteilig() const { return m_anteilig ? *m_anteilig : m_ganz; }
  void SetAnteilig(Y_JeAnsicht<Summen> anteilig);
  static bool DetermineSummen(IPositionEntry& position, const IBeleg* auftrag, Y_JeAnsicht<Summen>& ganz,
                              Y_Error& error);
  static Y_NettoSummenListe Mal(Y_NettoSummenListe summen, int stueck);
  static Y_RabattSummenListe Mal(Y_RabattSummenListe summen, int stueck);

  bool ChangeStateTo(std::unique_ptr<Y_PositionsStatus> status) override;
  void SetBetrag(Y_Currency Y_AbzBetraege::*, const Y_JeAnsicht<Y_Currency>&) override;
  void AktualisierePreisDaten();
  void HintAtSeveralMwstKeys() const;
  void TakeDescriptionFrom(IPositionEntry& position);
  void StorePositionData(const IPositionEntry& position);

  void OwnFields(Y_Fields& f, Y_Archive& archive) override;
  bool BaseDataToExchangeItem(Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) const override;
  bool BaseDataFromExchangeItem(const Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) override;
  void ValueFields(Y_Fields& f);
  void PositionDataFields(Y_Fields& f, Y_Archive& archive);
  template <class Besuch>
  void ForEachListe(Y_JeAnsicht<Summen>& anteilig, Besuch visit);
  void SetAnteilFromMenge(const Y_Menge& abgerechnet);

  int m_stueck = 1;
  Y_Menge m_menge;
  Y_Prozent m_anteil{100.0};
  Y_JeAnsicht<Summen> m_ganz;
  std::optional<Y_JeAnsicht<Summen>> m_anteilig;  // none: as m_ganz, which most rows bill
  Y_Archive m_positionData;                       // its class name and its record; empty: not stored
};
