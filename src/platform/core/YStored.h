#pragma once
#include "platform/core/YArchive.h"

Y_ArchiveRef YStored(const auto& object) {  // what it stores, in an archive of its own
  auto archive = std::make_unique<Y_Archive>();
  object.StoreToArchive(*archive);
  return Y_ArchiveRef(std::move(archive));
}
