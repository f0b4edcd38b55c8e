#pragma once
#include "lumo/fwd.h"
#include "platform/core/YError.h"
#include "platform/core/YObject.h"

// Completes the data of an article or an accessory before an entry is made from them. What was changed before a
// failure stays changed.
class Y_LumoCmdCtrl : public IObject {
  Y_CLASS(Y_LumoCmdCtrl)
  explicit Y_LumoCmdCtrl(const Y_PosTab*) {}  // the table that the entry is for is not touched
  const Y_Error& GetError() const { return m_error; }

  // From a line of a batch import, without asking anybody.
  bool ProcessBatchArtikelCmd(Y_ExchangeItemClass* item, const Y_BatchImportPosData& batch);
  // With the user. True with cancelled set, which is never cleared here: the item is to be dropped.
  bool ProcessNewArtikelCmd(Y_ExchangeItemClass* item, bool& cancelled);
  bool ProcessNewZubehoerCmd(Y_ExchangeItemClass* item, bool& cancelled) {
    return ProcessNewArtikelCmd(item, cancelled);
  }

  static bool RequiresPreisTabellenSpecifikation(const Y_ExchangeItem* item);
  bool RequiresTechnikArtikelSpecifikation(const Y_ExchangeItem* item);  // one that does not say is in GetError

 protected:
  bool ProcessPreisTabellenSpecifikation(Y_ExchangeItemClass& item, Y_LStringW formel, bool mitAuswahl);
  bool ProcessTechnikArtikelSpecifikation(Y_ExchangeItemClass& item, bool& cancelled);

 private:
  Y_Error m_error;
};
