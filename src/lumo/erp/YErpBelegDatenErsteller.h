#pragma once
#include "lumo/entries/YAnyEntryVisitor.h"
#include "lumo/erp/YErpLumoDatenErsteller.h"

// A workbook of one document. Its walk meets what is made or bought, and surcharges: each position, then its
// extensions, then each accessory with its parts.
class Y_ErpBelegDatenErsteller : public Y_ErpLumoDatenErsteller, public Y_AnyEntryVisitor {
  Y_CLASSNAME(Y_ErpBelegDatenErsteller)
  explicit Y_ErpBelegDatenErsteller(IWorkerThread* thread, Y_ExchangeItemClass* root = nullptr)
      : Y_ErpLumoDatenErsteller(thread, root, L"LUMO_PROCESS_POS") {}
  bool VisitPosTab(Y_PosTab* posTab) override;  // up to the first position that fails, which the error names

 protected:
  virtual bool WriteEntry(IPosTabEntry& entry, Kinds kind) = 0;  // its own rows
  bool VisitPosChildEntrys(IPositionEntry* position);
  bool VisitSubPosChildEntrys(IZubehoerEntry* zubehoer);

  const Y_Waehrung* GetWaehrung() const;  // these two are null without document
  const IRunder* GetRunder() const;
  bool WriteTitel(const Y_LStringW& key);  // with the kind and the number of the document
  static bool WriteFormatInfoToExchangeItem(const IBeleg* beleg, Y_ExchangeItem* item);
  static Werte GetAllgemeineWerte(const IBeleg& beleg, std::span<const Y_LStringW> keys);  // then the address
  std::unique_ptr<Y_PosTabEntryPreis> CreatePreis(IPosTabEntry& entry, int level);         // null: see the error
  bool Fail(const Y_LStringW& key, const IPosTabEntry& entry);                             // false

  IBeleg* m_beleg = nullptr;
  int m_extension = 0, m_zubehoer = 0, m_folgeZubehoer = 0;  // the current ones, from 1 within their owner

 private:
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) final;
};
