/*
 * Fills a table definition. Each helper ends in AddColumn, so the order of the calls is the order
 * of the columns, and the database matches the values of a row to them by that position.
 */
#include "platform/store/YDataContainerDef.h"

void Y_DataContainerDef::AddStorableColumns(const Y_LStringW& prefix) {
  AddColumn({prefix + L"ID", AT_DataType::Id});
  m_columns.back().SetIsPrimaryKey();
  AddColumn({prefix + L"MODDATE", AT_DataType::DateTime});
  AddColumn({prefix + L"MODUSER", AT_DataType::Id});
}

void Y_DataContainerDef::AddStringColumn(const Y_LStringW& name, int length) {
  AddColumn({name, AT_DataType::String, length});
}
void Y_DataContainerDef::AddIntColumn(const Y_LStringW& name) { AddColumn({name, AT_DataType::Int32}); }
void Y_DataContainerDef::AddDoubleColumn(const Y_LStringW& name) { AddColumn({name, AT_DataType::Double}); }
void Y_DataContainerDef::AddCurrencyColumn(const Y_LStringW& name) { AddColumn({name, AT_DataType::Currency}); }
void Y_DataContainerDef::AddDateColumn(const Y_LStringW& name) { AddColumn({name, AT_DataType::Date}); }
void Y_DataContainerDef::AddColumn(const Y_ColumnDef& column) { m_columns.push_back(column); }

// Created at the first call, so that static initialisers elsewhere can use the map whatever order
// they run in.
Y_DataContainerDefMap& GetGlobalDataContainerDefMap() {
  static Y_DataContainerDefMap definitions;
  return definitions;
}
