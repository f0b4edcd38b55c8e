#pragma once
#include "lumo/fwd.h"
#include "platform/core/XDataType.h"
#include "platform/core/YError.h"
#include "platform/core/YObject.h"

// Makes the position that answers an entry of a bill of quantities in a quote or an order: from the master data of the
// host's modules, with the texts and the quantity of the entry. Nothing is inserted. Null: see the log, unless the
// user has cancelled, which `abbruch` then says.
class Y_LvFolgePosAnlageManager : public IObject {
  Y_CLASS(Y_LvFolgePosAnlageManager)
  using Position = std::unique_ptr<IPositionEntry>;
  Y_LvFolgePosAnlageManager(const ILvTabEntry* lvEntry, IWorkSpace* workSpace)
      : m_lvEntry(lvEntry), m_workSpace(workSpace) {}
  Y_Error& GetError() { return m_error; }  // empty: every operation takes a log

  Position CreateArtikel(Y_PosTab* posTab, const Y_ID& kid, Y_ErrorLog& log, bool& abbruch);
  Position CreateFreeArtikel(Y_PosTab* posTab, const Y_ID& kid, Y_ErrorLog& log, bool& abbruch);
  Position CreateKonstruktion(Y_PosTab* posTab, const Y_ID& kid, Y_ErrorLog& log, bool& abbruch);
  Position CreateText(Y_PosTab* posTab, const Y_ID&, Y_ErrorLog&, bool&);
  Position CreateZwSum(Y_PosTab* posTab, const Y_ID&, Y_ErrorLog&, bool&);
  Position CreateKonstruktionsVariante(Y_PosTab* posTab, const IPositionEntry* basis, const X_Blob& skript,
                                       Y_ErrorLog& log);
  Position CreatePositionsKopie(Y_PosTab* posTab, const IPositionEntry* quelle, Y_ErrorLog& log);
  std::unique_ptr<IZubehoerEntry> CreateZubehoer(IPositionEntry* position, const Y_ID& kid, Y_ErrorLog& log,
                                                 bool& abbruch);

  struct SumZubehoer {  // both or none
    Position position;
    std::unique_ptr<IZubehoerEntry> zubehoer;  // made for the position, and not in its list
  };
  SumZubehoer CreateZubehoerForSumZub(Y_PosTab* posTab, const Y_ID& kid, Y_ErrorLog& log, bool& abbruch);

 private:
  using Daten = std::unique_ptr<Y_ExchangeItemClass>;
  Daten AskArtikelModul(const Y_PosTab* posTab, const Y_ID& kid, const Y_LStringW& service, Y_ErrorLog& log) const;
  Daten ImportArtikelData(Y_PosTab* posTab, const Y_ID& kid, const Y_LStringW& service, Y_ErrorLog& log,
                          bool& abbruch) const;
  Daten ImportZubehoerData(Y_PosTab* posTab, const Y_ID& kid, Y_ErrorLog& log, bool& abbruch) const;
  Position Link(Position position) const;
  Position Fill(Position position, const Daten& daten, Y_ErrorLog& log) const;

  const ILvTabEntry* m_lvEntry;
  IWorkSpace* m_workSpace;
  Y_Error m_error;
};
