#pragma once
#include "lumo/entries/YAnyEntryVisitor.h"
#include "lumo/transfer/YTransferDatenErstellerBasis.h"

// Writes the positions of an outgoing document, each with the entries below it. Sums and page breaks stay behind, and
// with a hint free positions, imported entries, alternatives and what is on demand. For a receiver without the
// technique module ("converted") all technical entries go as plain articles, and extensions as accessories.
class Y_PosTabTransferDatenErsteller final : public Y_TransferDatenErstellerBasis, public Y_AnyEntryVisitor {
  Y_CLASS(Y_PosTabTransferDatenErsteller)
  Y_PosTabTransferDatenErsteller(Y_ExchangeItemClass* item, int mode, IWorkerThread* thread);
  bool PosTabToExchangeItem(Y_PosTab* posTab, const Y_TransferBelegExportSettings& settings);
  bool VisitPosTab(Y_PosTab* posTab) override;  // goes on behind a position that fails

 protected:
  bool EntryBaseDataToExchangeItem(IPosTabEntry* entry, Y_ExchangeItem* item);

 private:
  using Class = Y_ExchangeItemClass;
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) override;
  Y_LStringW GetItemName(const IPosTabEntry& entry, Kinds kind) const;
  Y_LStringW GetNummer(const IPosTabEntry& entry, Kinds kind) const;  // as the receiver knows it
  bool WriteMenge(IPosTabEntry& entry, Class& item);
  bool WritePreise(IPosTabEntry& entry, Class& item);
  void WritePreisBasis(const IPreisBasis& basis, Class& item) const;
  void WriteAuswerteBasis(const IAuswerteBasis& basis, bool technik, Class& item) const;
  bool WriteLevelData(const IPosTabEntry& entry, Class& item);
  bool WritePositionData(const IPositionEntry& position, Class& item);
  bool WriteKindData(const IPosTabEntry& entry, Kinds kind, Class& item);
  void WriteAnbau(const IPosExtensionEntry& extension, Class& item) const;
  bool WriteTechnik(const IPosTabEntry& entry, Kinds kind, Class& item);
  template <class Entry>
  bool WriteServiceStatus(const Entry& entry, Class& item);
  bool WriteKonstruktion(const Y_KonstruktionsEntry& konstruktion, Class& item);
  bool WriteBearbeitungen(const Y_ArtikelBAnweisungListe& liste, Class& item) const;
  bool WriteChildren(IPosTabEntry& entry, Class& item);

  const int m_mode;
  int m_zubehoerNr = 0;      // of the last converted accessory of the position
  Class* m_owner = nullptr;  // the item whose lists take the next entries
};
