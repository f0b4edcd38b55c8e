#pragma once
#include "lumo/boq/YLvPreisKalkSettings.h"
#include "lumo/boq/YLvTabEpSplitInfo.h"
#include "lumo/boq/YLvTabNummerFormat.h"
#include "lumo/documents/YBeleg.h"

// What a bill of quantities and its billing share: the data of the tender, and lines in a table of their own. Their
// position table stays empty, so that all questions about positions answer no, none and zero.
class Y_LvBeleg : public Y_Beleg {
 public:
  Y_FIELD(Y_LStringW, GaebId)
  Y_FIELD(Y_LStringW, GaebNr)
  Y_FIELD(Y_LStringW, GaebDesc)
  Y_FIELD(Y_LStringW, ProjektNr)
  Y_FIELD(Y_LStringW, ProjektDesc)
  Y_FIELD(Y_LvTabNummerFormat, LvTabNummerFormat)
  const Y_LvTabEpSplitInfo& GetEpSplitInfo() const { return m_epSplit; }
  Y_LvTabEpSplitInfo& GetEpSplitInfo() { return m_epSplit; }
  void SetLvTabEpSplitInfo(const Y_LvTabEpSplitInfo& info) { m_epSplit = info; }
  int GetAnzEpSplits() const { return m_epSplit.Anzahl(); }
  const Y_LvPreisKalkSettings& GetLvPreisKalkSettings() const { return m_formeln; }

  bool HasPosTextSchema() const override { return false; }
  bool HasBelegTextSchema() const override { return false; }
  bool HasRabattSchema() const override { return false; }
  bool HasKalkulationsSchema() const override { return false; }
  bool HasObjektKalkulationSettings() const override { return false; }
  bool CanSwitchAnsicht() const override { return false; }
  bool CanAdjustGpWaehrung() const override { return false; }
  bool ContainsEstablishedKapaTermine() const override { return false; }
  int GetAbrechenbarePosStkZahl() const override { return Verboten(); }
  bool GetAbrechenbarePositionen(Y_PositionsListe&) const override { return Verboten(); }
  bool GetUebernehmbarePositionen(Y_PositionsListe&) const override { return Verboten(); }
  bool GetUebNachfolgerBelegeIds(Y_Kid_Set& belege) const override;  // quotes and main orders

 protected:
  using Y_Beleg::Y_Beleg;
  void Fields(Y_Fields& f) override;
  bool BaseDataToExchangeItem(Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) const override;
  bool BaseDataFromExchangeItem(const Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) override;
  void CopyBaseDataFrom(const Y_Beleg& other) override;
  std::unique_ptr<Y_PositionsUebernahmeManager> CreateUebernahmeManager(Bewegung bewegung) const override;

  // The table of the kind
  virtual void TabellenFields(Y_Fields& f) = 0;
  virtual bool TabelleToItem(Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) const = 0;
  virtual bool TabelleFromItem(const Y_ExchangeItem& item, Y_ExchangeContainerInfo* info) = 0;

  bool NachNeuerTabelle() {
    return AktualisiereSummenDaten() && AktualisiereZahlungsDaten() && AktualisiereStatusDaten();
  }

  Y_LvPreisKalkSettings m_formeln;

 private:
  void TextFields(Y_Fields& f);  // with their keys

  Y_LvTabEpSplitInfo m_epSplit;
};
