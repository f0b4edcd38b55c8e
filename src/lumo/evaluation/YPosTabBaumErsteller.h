#pragma once
#include "lumo/entries/YAnyEntryVisitor.h"
#include "lumo/fwd.h"
#include "platform/core/YExchangeItem.h"

// Writes the entries of a position table as a tree: an item for each, in the list of its level below the item of its
// owner. The walk ends with the first entry that fails, whose item stays with what it has.
class Y_PosTabBaumErsteller : public Y_AnyEntryVisitor {
 protected:
  struct Aufbau {
    Kinds Geschrieben = ~(WithoutGoods | AnyImported);
    Kinds MitKindern = Parents;                 // these have their lists also when they are empty
    Kinds NurVollstaendig = FreePositionEntry;  // these leave no item when they fail
    Y_LStringW Zubehoere = L"zubehoerliste", Extensions = L"posextensionliste", FolgeZubehoere = L"folgezubehoerliste";
  };

  Y_PosTabBaumErsteller(const Aufbau& aufbau, Y_Error& error) : m_aufbau(aufbau), m_fehler(error) {}

  // A list with ids as keys gets each position under its own.
  bool WritePositionen(const Y_PosTab& posTab, Y_ExchangeNode& liste, const IWorkerThread* thread);
  // The "positionsliste" of an item; its entries name their VAT by m_mwst. Without settings it fails, with that reason.
  bool WriteMitMwst(const Y_PosTab* posTab, Y_ExchangeItemClass* ziel, const IWorkerThread* thread);
  int GetAnzahlGeschrieben(const IPosTabEntry& entry) const;  // in the list that the entry is about to enter
  // For who makes or buys what was written: what nobody has matched is missing there, also when it costs nothing.
  void TellUnzugeordnete() const;

  bool VisitEntry(IPosTabEntry& entry, Kinds kind) override;
  virtual bool IsAusgelassen(const IPosTabEntry& entry, Kinds kind) const;      // what a sum of accessories carries
  virtual Y_LStringW GetItemName(const IPosTabEntry& entry, Kinds kind) const;  // that of its class
  virtual bool EntryToExchangeItem(IPosTabEntry& entry, Kinds kind, Y_ExchangeItemClass& item) = 0;

  const Y_MwstSettings* m_mwst = nullptr;

 private:
  Y_ExchangeNode* GetListe(const IPosTabEntry& entry) const;  // null outside a walk
  bool ChildrenToExchangeItem(IPosTabEntry& entry, Y_ExchangeItemClass& item);

  const Aufbau m_aufbau;
  Y_Error& m_fehler;
  Y_String_Array m_unzugeordnete;  // that the walk has come by
  struct {
    Y_ExchangeNode *Positionen = nullptr, *Zubehoere = nullptr, *Extensions = nullptr, *FolgeZubehoere = nullptr;
  } m_offen;  // the lists that are being filled
};
