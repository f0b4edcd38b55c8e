#pragma once
#include "lumo/fwd.h"
#include "platform/core/YError.h"
#include "platform/core/YID.h"
#include "platform/core/YObject.h"

// Has the data-entry module capture a new construction, with the add-ons and accessories that the document prescribes.
class Y_ErfassungsManager : public IObject {
  Y_CLASS(Y_ErfassungsManager)
  explicit Y_ErfassungsManager(IWorkSpace* workSpace = nullptr) : m_workSpace(workSpace) {}

  // For the table, but not yet in it. Null: failed, or the user cancelled.
  std::unique_ptr<IPositionEntry> CreateKonstruktion(Y_PosTab* posTab, const Y_ID& konstruktion, Y_ErrorLog& log,
                                                     bool& cancelled);
  // Null: see GetError.
  std::unique_ptr<Y_ExchangeItemClass> GetBelegEinstellungsZubehoerData(const Y_PosTab* posTab,
                                                                        const Y_StcklistenArtikel* artikel);
  Y_Error& GetError() { return m_error; }
  // What the entry reads: with the add-ons and, where the table's mode asks for them, the accessories of the setting.
  std::unique_ptr<Y_ExchangeItemClass> ImportKonstruktionsData(Y_PosTab* posTab, const Y_ID& konstruktion,
                                                               Y_ErrorLog& log, bool& cancelled);
  void AddZubehoere(const Y_PosTab& posTab, const Y_BelegEinstellung& einstellung, Y_ExchangeItemClass& daten,
                    Y_ErrorLog& log);

 private:
  Y_Error m_error;
  IWorkSpace* m_workSpace;
};
