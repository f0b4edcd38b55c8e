#pragma once
#include "lumo/documents/YBeleg.h"

// As Y_BELEG, for the six kinds that only an ITransferBelegVisitor knows.
#define Y_TRANSFERBELEG(Kind) \
  Y_CLASS(Y_##Kind)           \
  Y_BELEG_VON_ART(Kind)       \
  using Y_TransferBeleg::Visit; \
  bool Visit(ITransferBelegVisitor& visitor) override { return visitor.Visit##Kind(this); }

// A document that goes to a partner company or comes from one. No piece is ever handed back to it or by it.
class Y_TransferBeleg : public Y_Beleg {
  Y_CLASSNAME(Y_TransferBeleg)
  Y_BELEG_VON_ART(TransferBeleg)

  // Kind: IsEingehendeAnfrage, GetEingehendeAnfrage (null for another kind) and so on
  Y_TRANSFERBELEG_ARTEN(Y_ASK_KIND)
  bool SupportsPosConvertToArtikel() const { return IsOutTransferBeleg(); }
  bool CanSwitchAnsicht() const override { return false; }
  bool CanAdjustGpWaehrung() const override { return false; }
  bool Visit(IBelegVisitor& visitor) override;
  virtual bool Visit(ITransferBelegVisitor& visitor) = 0;

  // Where the goods go
  const Y_Anschrift& GetLieferAnschrift() const override { return m_transferAnschrift; }
  void SetLieferAnschrift(const Y_Anschrift& anschrift) override { m_transferAnschrift = anschrift; }
  const Y_ItKontaktListe& GetLieferItKontakte() const { return m_lieferKontakte; }
  Y_ItKontaktListe& GetLieferItKontakte() { return m_lieferKontakte; }
  bool SetLieferItKontakte(const Y_ItKontaktListe& kontakte);
  const X_String& GetTransferNummer() const { return m_transferNummer; }
  // This company's number at the receiver. To be set before the document is sent: he refuses a file without it.
  void SetTransferNummer(const X_String& nummer) { m_transferNummer = nummer; }

  // It has no states of its own to change
  bool StorniereBeleg() { return true; }
  bool ReaktiviereBeleg() { return true; }
  bool SchliesseBelegAb() { return true; }

  bool GetUebNachfolgerBelegeIds(Y_Kid_Set&) const override { return Verboten(); }
  bool KopiereAllePositionenAusVorgBeleg(IBeleg*, const Y_MultiState&) override { return Verboten(); }

 protected:
  using Y_Beleg::Y_Beleg;
  void Fields(Y_Fields& f) override;
  bool BaseDataToExchangeItem(Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) const override;
  bool BaseDataFromExchangeItem(const Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) override;
  void CopyBaseDataFrom(const Y_Beleg& other) override;

  X_String m_transferNummer;  // each direction stores it at a place of its own

 private:
  Y_Anschrift m_transferAnschrift;
  Y_ItKontaktListe m_lieferKontakte;
};
