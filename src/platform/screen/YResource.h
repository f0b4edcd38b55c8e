#pragma once
#include "platform/core/YID.h"
#include "platform/fwd.h"

using Y_ResourceKey = Y_LStringW;

class Y_Resource {
 public:
  bool Load(const Y_FileName& directory, const Y_LStringW& isoLanguageCode, Y_Error& error);
  Y_LStringW GetText(const Y_LStringW& key) const;     // no such key: the key itself
  std::unique_ptr<Y_Picture> GetPicture(const Y_ResourceKey& name) const;  // null: none
  const Y_LStringW& GetResourcePath() const;           // the loaded directory, ends with "/"
};
Y_Resource* YGetResource();                            // never null
