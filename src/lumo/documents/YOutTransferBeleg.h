#pragma once
#include "lumo/documents/YTransferBeleg.h"

// A document for a partner company, its receiver. The partner's view of its texts is the receiver's.
class Y_OutTransferBeleg : public Y_TransferBeleg {
  Y_CLASSNAME(Y_OutTransferBeleg)
  Y_BELEG_VON_ART(OutTransferBeleg)

  // The receiver
  virtual Y_LStringW GetEmpfaengerKlassenName() const = 0;  // of the document that he makes of it, in lower case
  bool HasEmpfaenger() const { return !m_empfaenger.id.IsNull(); }
  const X_Id& GetEmpfaengerId() const { return m_empfaenger.id; }
  X_String GetEmpfaengerNummer() const;  // asked for at its first use
  const Y_LStringW& GetEmpfaengerIsoSprachCode() const { return m_empfaenger.sprache; }
  const Y_Waehrung* GetEmpfaengerWaehrung() const { return &m_empfaenger.waehrung; }
  const IRegionalschema* GetEmpfaengerRegschema() const;
  virtual bool SetEmpfaengerData(const Y_ExchangeItemClass& partner, Y_Error& error);  // false: nothing has changed
  Y_FormatContext GetFormatContext(Y_LumoAnsicht ansicht) const override;

  // The production order that it was made from; its reference is the order or quote
  bool HasUrReferenzBeleg() const { return !m_UrReferenzBelegId.IsNull(); }
  Y_FIELD(X_Id, UrReferenzBelegId)
  const IBeleg* GetUrReferenzBeleg() const { return FindBeleg(m_UrReferenzBelegId); }
  IBeleg* GetUrReferenzBeleg() { return FindBeleg(m_UrReferenzBelegId); }
  std::unique_ptr<Y_ShortBelegListEntry> GetShortUrReferenzBelegRef() const;

  bool DoAfterInsert() override;
  bool AktualisiereStatusDaten() override;
  bool UebernehmeAllePositionenAusVorgBeleg(IBeleg* vorgaenger, Y_BelegListe& geaendert,
                                            const Y_MultiState& auswahl) override;

 protected:
  using Y_TransferBeleg::Y_TransferBeleg;
  void Fields(Y_Fields& f) override;
  bool BaseDataToExchangeItem(Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) const override;
  bool BaseDataFromExchangeItem(const Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) override;
  void CopyBaseDataFrom(const Y_Beleg& other) override;
  bool TakeKopfTeil(Y_BelegKopfTeil teil, IBeleg& vorgaenger) override;
  Y_LStringW GetTextSprache(Y_LumoAnsicht ansicht) const override;
  virtual bool IsWanted(const IPositionEntry& position, const Y_MultiState& auswahl) const;
  // Whether this line, which the position was once asked for, would come from it today
  virtual bool IsNochGefragt(const IPositionEntry&, const IPositionEntry&) const { return true; }
  // Who takes over all positions once more gets no more of what has gone since, but what came before stays.
  void TellUngefragte(const IBeleg& vorgaenger, const Y_MultiState& auswahl) const;

 private:
  friend class Y_Verweise;
  void LoadEmpfaengerNummer() const;
  bool ReadEmpfaenger(const Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info);

  struct Empfaenger {
    X_Id id{};
    mutable X_String nummer{};
    Y_ID regschemaId{};
    Y_LStringW sprache{};
    Y_Waehrung waehrung{};
  } m_empfaenger;
};

// An inquiry or a purchase order: it can be limited to the positions whose data come from its receiver.
class Y_LieferantenBeleg : public Y_OutTransferBeleg {
 public:
  const X_Id& GetIdDatengeber() const { return m_datengeberId; }
  // The only supplier whose parts such a document asks for. Null: it asks for those of all, or is none.
  static X_Id GetEinzigenDatengeber(const IBeleg* beleg);
  bool SetEmpfaengerData(const Y_ExchangeItemClass& partner, Y_Error& error) override;
  bool UebernehmeAllePositionenAusVorgBeleg(IBeleg* vorgaenger, Y_BelegListe& geaendert,
                                            const Y_MultiState& auswahl) override;

 protected:
  using Y_OutTransferBeleg::Y_OutTransferBeleg;
  void Fields(Y_Fields& f) override;
  bool BaseDataToExchangeItem(Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) const override;
  bool BaseDataFromExchangeItem(const Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) override;
  void CopyBaseDataFrom(const Y_Beleg& other) override;
  bool IsWanted(const IPositionEntry& position, const Y_MultiState& auswahl) const override;
  bool IsNochGefragt(const IPositionEntry& zeile, const IPositionEntry& position) const override;
  virtual bool IsVomDatengeber(const IPositionEntry& position) const;

  X_Id m_datengeberId;  // null: the positions of all suppliers

  friend class Y_Verweise;
};
