#pragma once
#include "lumo/managers/YPosTabEntryManager.h"

// Moves out of a foreign line what the class that it names will need when an entry is made of it.
class Y_ImportedPosTabEntryManager : public Y_PosTabEntryManager {
  Y_CLASS(Y_ImportedPosTabEntryManager)
  // False: a key is missing (the others are moved all the same), or the class is none of that level.
  bool TakePositionImportData(Y_ExchangeItem* target, Y_ExchangeItem* source);
  bool TakeSubPositionImportData(Y_ExchangeItem* target, Y_ExchangeItem* source);
  bool TakePosExtensionImportData(Y_ExchangeItem* target, Y_ExchangeItem* source);
  bool TakeFolgeZubehoerImportData(Y_ExchangeItem* target, Y_ExchangeItem* source);

  bool TakeArtikelData(Y_ExchangeItemClass* target, Y_ExchangeItemClass* source);
  bool TakeTechnikArtikelData(Y_ExchangeItemClass* target, Y_ExchangeItemClass* source);
  bool TakeKonstruktionsData(Y_ExchangeItemClass* target, Y_ExchangeItemClass* source);
  bool TakeZubehoerData(Y_ExchangeItemClass* target, Y_ExchangeItemClass* source);
  bool TakeTechnikZubehoerData(Y_ExchangeItemClass* target, Y_ExchangeItemClass* source);
  bool TakeAnbauData(Y_ExchangeItemClass* target, Y_ExchangeItemClass* source);
  bool TakeZuschlagFaktorData(Y_ExchangeItemClass* target, Y_ExchangeItemClass* source);

 private:
  using Keys = std::initializer_list<Y_LStringW>;
  struct Kind {
    Y_LStringW ClassName;
    bool (Y_ImportedPosTabEntryManager::*Take)(Y_ExchangeItemClass*, Y_ExchangeItemClass*);  // null: needs nothing
  };
  bool Dispatch(Y_ExchangeItem* target, Y_ExchangeItem* source, std::initializer_list<Kind> kinds);
  bool Move(Y_ExchangeItemClass* target, Y_ExchangeItemClass* source, Keys required, Keys optional = {});
};
