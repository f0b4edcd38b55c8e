/*
 * Describes a table by its name, its version and its columns in order. The database derives its
 * SQL text from this, creates or extends the table by it and matches values to columns by
 * position. A connection looks at the columns again only when the version differs from the one it
 * has prepared.
 */
#pragma once
#include "platform/core/XDataType.h"
#include "platform/core/YLStringW.h"
#include "platform/core/YMap.h"
#include "platform/core/YObjArray.h"
#include "platform/fwd.h"

class Y_ColumnDef {
 public:
  Y_ColumnDef(const Y_LStringW& name, AT_DataType typ, int length = 0) : m_name(name), m_length(length), m_typ(typ) {}
  const Y_LStringW& GetName() const { return m_name; }
  AT_DataType GetTyp() const { return m_typ; }
  int GetLength() const { return m_length; }  // in characters, strings only
  void SetIsPrimaryKey() { m_isPrimaryKey = true; }
  bool IsPrimaryKey() const { return m_isPrimaryKey; }

 private:
  Y_LStringW m_name;
  int m_length;
  AT_DataType m_typ;
  bool m_isPrimaryKey = false;
};

class Y_DataContainerDef {
 public:
  explicit Y_DataContainerDef(const Y_LStringW& tableName) : m_tableName(tableName) {}
  const Y_LStringW& GetTableName() const { return m_tableName; }
  void SetVersionNumber(int version) { m_version = version; }  // starts at 1; one more for every added column
  int GetVersionNumber() const { return m_version; }
  // To be called before other columns are added: the database takes the second column for the time
  // stamp when it checks that a record is unchanged.
  void AddStorableColumns(const Y_LStringW& prefix);  // prefix + "ID" (primary key), "MODDATE", "MODUSER"
  void AddStringColumn(const Y_LStringW& name, int length);
  void AddIntColumn(const Y_LStringW& name);
  void AddDoubleColumn(const Y_LStringW& name);
  void AddCurrencyColumn(const Y_LStringW& name);
  void AddDateColumn(const Y_LStringW& name);
  void AddColumn(const Y_ColumnDef& column);  // every other type
  const Y_ObjArray<Y_ColumnDef>& GetColumns() const { return m_columns; }

 private:
  Y_LStringW m_tableName;
  Y_ObjArray<Y_ColumnDef> m_columns;
  // 0 is taken: a connection marks a table with it that it has yet to check.
  int m_version = 1;
};

using Y_DataContainerDefList = Y_ObjArray<Y_DataContainerDef>;
using Y_DataContainerDefMap = Y_Map<Y_LStringW, Y_DataContainerDef>;  // by table name
Y_DataContainerDefMap& GetGlobalDataContainerDefMap();
