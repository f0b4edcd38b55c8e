#pragma once
#include "lumo/fwd.h"
#include "platform/core/YObjArray.h"

// What the host needs around the entries of a bill of quantities.
class Y_LeistungsVerzeichnisManager {
  Y_CLASSNAME(Y_LeistungsVerzeichnisManager)
  // Neither changes the table: the caller puts what the list owns in the place of the old entries. What was offered or
  // discarded is refused, with a message.
  // A main item with the id of the item, and up to 26 parts "a", "b" ..., of which the first has its price
  static bool CreatePositionsZerlegung(Y_LvTab* table, const ILvTabEntry* item, int teile, Y_LvTabEntryListe& entries);
  // An item with the id of the main item, and references to its parts, which must follow that in the table
  static bool UndoPositionsZerlegung(Y_LvTab* table, const ILvTabEntry* mainItem, Y_LvTabEntryListe& entries);

  // For the chooser of what answers an entry in that document. False, nothing changed: it takes none of the kind.
  static bool GetArtikelChooseOptions(const IBeleg* ziel, int& anzahl, Y_String_Array& optionen);
  static bool GetSumZubehoerChooseOptions(const IBeleg* ziel, int& anzahl, Y_String_Array& optionen);
  static bool GetKonstruktionsChooseOptions(const IBeleg* ziel, int& anzahl, Y_String_Array& optionen);
  static bool GetAnbautenChooseOptions(const IBeleg* ziel, int& anzahl, Y_String_Array& optionen);
};
