/*
 * Hands the sales price to the one-parameter formula as a double, and stores a version byte of its
 * own ahead of the base class's data, so loading must read the two in that order.
 */
#include "lumo/prices/YVkPreisFormel.h"

#include "platform/core/YArchive.h"

bool Y_VkPreisFormel::FillSingleParameterValue(Y_FormularValue& value) const {
  value.SetDoubleValue(m_VkPreis.ToDouble());
  return true;
}

void Y_VkPreisFormel::StoreToArchive(Y_Archive& archive, Y_ArchiveInfo* info) const {
  archive.StoreUByte(1);
  Y_SingleParamFormel::StoreToArchive(archive, info);
}
void Y_VkPreisFormel::LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo* info) {
  if (archive.LoadVersion(StaticClassName(), 1)) Y_SingleParamFormel::LoadFromArchive(archive, info);
}
