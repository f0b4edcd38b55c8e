#pragma once
#include "lumo/documents/YTransferBeleg.h"

// A document that a partner has sent. It is taken into a process, and then over into a document of our own.
class Y_InTransferBeleg : public Y_TransferBeleg {
  Y_CLASSNAME(Y_InTransferBeleg)
  Y_BELEG_VON_ART(InTransferBeleg)
  virtual Y_AtVKBelegArt GetNachfolgerBelegArt() const = 0;  // what it is to become
  bool UebernehmeInVorgang(Y_VkVorgang* vorgang);            // gives it its defaults, which DoAfterInsert does not

  Y_LStringW GetExterneBelegNr() const override { return m_externeBelegNr; }  // the partner's number for it
  bool SetExterneBelegNr(const Y_LStringW& nummer);
  Y_FIELD(Y_LStringW, SrcTransferBelegNummer)
  bool HasReferenzBeleg() const override { return !m_SrcTransferBelegNummer.IsEmpty(); }  // at the partner's
  bool ContainsConvertedPositionen() const { return m_converted; }
  void SetWithConvertedPositionen(bool converted) { m_converted = converted; }
  bool ContainsImportedPositionen() const override;

  bool DoAfterInsert() override { return true; }
  bool AktualisiereStatusDaten() override;
  bool UebernehmeAllePositionenAusVorgBeleg(IBeleg*, Y_BelegListe&, const Y_MultiState&) override { return Verboten(); }

 protected:
  using Y_TransferBeleg::Y_TransferBeleg;
  void Fields(Y_Fields& f) override;
  bool BaseDataToExchangeItem(Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) const override;
  bool BaseDataFromExchangeItem(const Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) override;
  void CopyBaseDataFrom(const Y_Beleg& other) override;
  bool TakeKopfTeil(Y_BelegKopfTeil teil, IBeleg& vorgaenger) override;

 private:
  Y_LStringW m_externeBelegNr;
  bool m_converted = false;
};
