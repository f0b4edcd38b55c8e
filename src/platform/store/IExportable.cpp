/*
 * Supplies the defaults: an empty key, and no field answered.
 */
#include "platform/store/IExportable.h"

Y_LStringW IExportable::GetStringKey() const { return {}; }

bool IExportable::FillFieldContainer(const Y_LStringW&, Y_FieldContainerItem&, Y_FieldContainerInfo*) const {
  return false;
}
