/*
 * Builds a SELECT for VKV_MODDATE of the row whose VKV_ID is the given ID; the workspace is only
 * checked for null.
 */
#include "lumo/services/YLumoSqlCommandFactory.h"

#include "lumo/process/YVkVorgang.h"
#include "platform/store/YSqlCommand.h"

Y_LStringW Y_LumoSqlCommandFactory::GetSqlCmd_GetVorgangTimestamp(const IWorkSpace* workSpace, const Y_ID& vorgang) {
  if (!workSpace) return {};
  return Y_SqlCommand::Select() + L"VKV_MODDATE" + Y_SqlCommand::From(*Y_VkVorgang::GetStaticDataContainerDef()) +
         Y_SqlCommand::Where() + Y_SqlCommand::Equals(L"VKV_ID", vorgang);
}
