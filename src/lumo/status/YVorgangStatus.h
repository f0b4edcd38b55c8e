#pragma once
#include "platform/core/YMultiState.h"
#include "platform/core/YObject.h"

// The kinds of documents, with the word and the bit that allow them: CanEnableAuftragCreation,
// SetEnableAuftragCreation.
#define Y_BELEG_CREATION_BITS(B)      \
  B(Angebot, 0, 0x0001)               \
  B(Auftrag, 0, 0x0002)               \
  B(Lieferschein, 0, 0x0004)          \
  B(Rechnung, 0, 0x0008)              \
  B(Gutschrift, 0, 0x0010)            \
  B(AbschlagsZahlung, 0, 0x0020)      \
  B(TeilRechnung, 0, 0x0040)          \
  B(SchlussRechnung, 0, 0x0080)       \
  B(BetriebsAuftrag, 0, 0x0100)       \
  B(Anfrage, 0, 0x0200)               \
  B(Bestellung, 0, 0x0400)            \
  B(AustauschBeleg, 0, 0x0800)        \
  B(HauptAuftrag, 0, 0x1000)          \
  B(PosBezAbschlagsZahlung, 0, 0x2000) \
  B(BuergschaftsRechnung, 0, 0x4000)  \
  B(Vertrag, 0, 0x8000)               \
  B(LeistungsVerzeichnis, 1, 0x0001)  \
  B(LvAbrechnung, 1, 0x0002)

// Which kinds of documents may still be created in a process; at first none. The host sets and asks it.
class Y_VorgangStatus final : public IObject {
  Y_CLASS(Y_VorgangStatus)
#define Y_BIT(Art, Word, Bit)                                                       \
  bool CanEnable##Art##Creation() const { return m_states[Word].IsStateSet(Bit); }  \
  void SetEnable##Art##Creation(bool enable) { enable ? m_states[Word].SetState(Bit) : m_states[Word].ResetState(Bit); }
  Y_BELEG_CREATION_BITS(Y_BIT)
#undef Y_BIT
  bool CanEnableAbschlagsZahlungCreation(bool positionsBezogen) const {
    return positionsBezogen ? CanEnablePosBezAbschlagsZahlungCreation() : CanEnableAbschlagsZahlungCreation();
  }
  bool CanEnableAufmassBelegCreation() const { return CanEnableAngebotCreation(); }
  bool CanEnableTransferBelegCreation() const {
    return CanEnableAnfrageCreation() || CanEnableBestellungCreation() || CanEnableAustauschBelegCreation();
  }

  Y_ARCHIVE_OPS
  // Its values stand in the item of the process. What is read is allowed in addition.
  Y_EXCHANGE_OPS

 private:
  Y_MultiState m_states[2];
};
