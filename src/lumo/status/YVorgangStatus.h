/*
 * Holds the rights to create documents as single bits in two words, with a getter and a setter for
 * each bit written out by Y_BIT. A setter touches only its own bit, so rights can be switched one
 * by one in any order. Some questions have no bit of their own and are answered from the bits of
 * other kinds. Archive and exchange item carry the raw words, not the single rights.
 */
#pragma once
#include "platform/core/YMultiState.h"
#include "platform/core/YObject.h"

// Which kinds of documents may still be created in a process, which renews it by its rules; the host asks it.
class Y_VorgangStatus final : public IObject {
  Y_CLASS(Y_VorgangStatus)
#define Y_BIT(Getter, Setter, Word, Bit)                               \
  bool Getter() const { return m_states[Word].IsStateSet(Bit); }       \
  void Setter(bool enable) {                                             \
    if (enable) m_states[Word].SetState(Bit);                            \
    else m_states[Word].ResetState(Bit);                                 \
  }
  Y_BIT(CanEnableAngebotCreation, SetEnableAngebotCreation, 0, 0x0001)
  Y_BIT(CanEnableAuftragCreation, SetEnableAuftragCreation, 0, 0x0002)
  Y_BIT(CanEnableLieferscheinCreation, SetEnableLieferscheinCreation, 0, 0x0004)
  Y_BIT(CanEnableRechnungCreation, SetEnableRechnungCreation, 0, 0x0008)
  Y_BIT(CanEnableGutschriftCreation, SetEnableGutschriftCreation, 0, 0x0010)
  Y_BIT(CanEnableAbschlagsZahlungCreation, SetEnableAbschlagsZahlungCreation, 0, 0x0020)
  Y_BIT(CanEnableTeilRechnungCreation, SetEnableTeilRechnungCreation, 0, 0x0040)
  Y_BIT(CanEnableSchlussRechnungCreation, SetEnableSchlussRechnungCreation, 0, 0x0080)
  Y_BIT(CanEnableBetriebsAuftragCreation, SetEnableBetriebsAuftragCreation, 0, 0x0100)
  Y_BIT(CanEnableAnfrageCreation, SetEnableAnfrageCreation, 0, 0x0200)
  Y_BIT(CanEnableBestellungCreation, SetEnableBestellungCreation, 0, 0x0400)
  Y_BIT(CanEnableAustauschBelegCreation, SetEnableAustauschBelegCreation, 0, 0x0800)
  Y_BIT(CanEnableHauptAuftragCreation, SetEnableHauptAuftragCreation, 0, 0x1000)
  Y_BIT(CanEnablePosBezAbschlagsZahlungCreation, SetEnablePosBezAbschlagsZahlungCreation, 0, 0x2000)
  Y_BIT(CanEnableBuergschaftsRechnungCreation, SetEnableBuergschaftsRechnungCreation, 0, 0x4000)
  Y_BIT(CanEnableVertragCreation, SetEnableVertragCreation, 0, 0x8000)
  Y_BIT(CanEnableLeistungsVerzeichnisCreation, SetEnableLeistungsVerzeichnisCreation, 1, 0x0001)
  Y_BIT(CanEnableLvAbrechnungCreation, SetEnableLvAbrechnungCreation, 1, 0x0002)
#undef Y_BIT
  bool CanEnableAbschlagsZahlungCreation(bool positionsBezogen) const {
    // The two kinds have separate bits (0x2000 and 0x0020), so one may be allowed while the other
    // is not.
    return positionsBezogen ? CanEnablePosBezAbschlagsZahlungCreation() : CanEnableAbschlagsZahlungCreation();
  }
  // Has no setter: it changes together with the right to create an Angebot.
  bool CanEnableAufmassBelegCreation() const { return CanEnableAngebotCreation(); }
  bool CanEnableTransferBelegCreation() const {
    // One of the three rights is enough; to forbid it, all three must be reset.
    return CanEnableAnfrageCreation() || CanEnableBestellungCreation() || CanEnableAustauschBelegCreation();
  }

  Y_ARCHIVE_OPS
  // Its values stand in the item of the process. What is read is allowed in addition.
  Y_EXCHANGE_OPS

 private:
  // The bit numbers are part of the stored format, so a new right needs a free bit and no old one
  // may move. The same number means different things in each word: 0x0001 is Angebot in word 0 and
  // LeistungsVerzeichnis in word 1.
  Y_MultiState m_states[2];
};
