#pragma once
#include "platform/core/XDataType.h"
#include "platform/core/YFileName.h"
#include "platform/core/YID.h"
#include "platform/core/YObjArray.h"
#include "platform/core/YRecord.h"
#include "platform/fwd.h"
#include "platform/trade/YAtAufmassObjAction.h"

class Y_AddDataRef : public Y_Record {
  Y_RECORD(Y_AddDataRef)
  Y_FIELD(Y_FileName, File)
};
class Y_AddDataRefs : public Y_ObjArray<Y_AddDataRef> {  // additional files of a piece
 public:
  const Y_AddDataRef* GetEntry(int index) const;  // null past the end
  std::unique_ptr<Y_AddDataRefs> CreateCopy() const { return std::make_unique<Y_AddDataRefs>(*this); }
  void Merge(const Y_AddDataRefs& andere);  // appends the files not yet listed
  // In the given directory. References come from outside: only plain names count, none that leads elsewhere.
  void GetAddDataFileNames(const Y_FileName& directory, Y_FileNameList& files) const;
};

// What the measuring tool made of a position and of each of its pieces.
class Y_AufmassStkData : public Y_Record {
  Y_RECORD(Y_AufmassStkData)
  X_Id StueckId;
  X_Double Breite, Hoehe;
  X_String BauNummer, FremdSystemKey;
  Y_LStringW Notiz;
  Y_AtAufmassObjAction Aktion;
  Y_AddDataRefs Refs;
  bool HasAddDataRefs() const { return !Refs.IsEmpty(); }
};
class Y_AufmassPosData : public Y_Record {
  Y_RECORD(Y_AufmassPosData)
  X_Id ItemId;
  Y_LStringW Key, Nummer, LvNummer;
  Y_AtAufmassObjAction Aktion;
  Y_FIELD(int, Stk)                                          // pieces of the position
  int GetAufmassAnzahl() const { return Stuecke.Anzahl(); }  // measured pieces
  Y_ObjArray<Y_AufmassStkData> Stuecke;                      // in file order
};

class Y_BatchImportPosData : public Y_Record {  // a position to be created from outside
  Y_RECORD(Y_BatchImportPosData)
  int Art = 0, Stueck = 1;  // Art 2: construction
  X_Double StartMenge, Anzahl, Breite, Hoehe, Tiefe;
  X_String PreisTabellenFormel;
};
