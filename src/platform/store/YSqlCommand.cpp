/*
 * Joins SQL keywords, a definition's table name and the text form of an id into fragments, and
 * runs nothing itself.
 */
#include "platform/store/YSqlCommand.h"

#include "platform/store/YDataContainerDef.h"

Y_LStringW Y_SqlCommand::Select() { return L"SELECT "; }
Y_LStringW Y_SqlCommand::From(const Y_DataContainerDef& def) { return L" FROM " + def.GetTableName(); }
Y_LStringW Y_SqlCommand::Where() { return L" WHERE "; }
Y_LStringW Y_SqlCommand::Equals(const Y_LStringW& column, const Y_ID& value) {
  return column + L" = " + value.ToString();
}
