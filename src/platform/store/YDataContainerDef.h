#pragma once
#include "platform/core/XDataType.h"
#include "platform/core/YLStringW.h"
#include "platform/core/YMap.h"
#include "platform/core/YObjArray.h"
#include "platform/fwd.h"

class Y_ColumnDef {
 public:
  Y_ColumnDef(const Y_LStringW& name, AT_DataType typ, int length = 0);
  const Y_LStringW& GetName() const;
  AT_DataType GetTyp() const;
  int  GetLength() const;                              // in characters, strings only
  void SetIsPrimaryKey();
  bool IsPrimaryKey() const;
};

class Y_DataContainerDef {
 public:
  explicit Y_DataContainerDef(const Y_LStringW& tableName);
  const Y_LStringW& GetTableName() const;
  void SetVersionNumber(int version);                  // starts at 1
  int  GetVersionNumber() const;
  void AddStorableColumns(const Y_LStringW& prefix);   // prefix + "ID" (primary key), "MODDATE", "MODUSER"
  void AddStringColumn(const Y_LStringW& name, int length);
  void AddIntColumn(const Y_LStringW& name);
  void AddDoubleColumn(const Y_LStringW& name);
  void AddCurrencyColumn(const Y_LStringW& name);
  void AddDateColumn(const Y_LStringW& name);
  void AddColumn(const Y_ColumnDef& column);           // every other type
  const Y_ObjArray<Y_ColumnDef>& GetColumns() const;
};

using Y_DataContainerDefList = Y_ObjArray<Y_DataContainerDef>;
using Y_DataContainerDefMap  = Y_Map<Y_LStringW, Y_DataContainerDef>;  // by table name
Y_DataContainerDefMap& GetGlobalDataContainerDefMap();
