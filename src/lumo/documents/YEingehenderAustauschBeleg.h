#pragma once
#include "lumo/documents/YInTransferBeleg.h"

// Positions that a partner company has passed to us. The sender says what they are to become.
class Y_EingehenderAustauschBeleg final : public Y_InTransferBeleg {
  Y_TRANSFERBELEG(EingehenderAustauschBeleg)
  Y_BELEG_CTORS(EingehenderAustauschBeleg, Y_InTransferBeleg, EingehenderAustauschBeleg)
  Y_AtVKBelegArt GetNachfolgerBelegArt() const override { return m_nachfolgerArt; }
  void SetNachfolgerBelegArt(const Y_AtVKBelegArt& art) { m_nachfolgerArt = art; }
  bool DoAfterDelete() override { return true; }  // also outside a process

 private:
  void Fields(Y_Fields& f) override;
  bool BaseDataToExchangeItem(Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) const override;
  bool BaseDataFromExchangeItem(const Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) override;
  void CopyBaseDataFrom(const Y_Beleg& other) override;

  Y_AtVKBelegArt m_nachfolgerArt;
};
