#pragma once
#include "platform/core/YError.h"
#include "platform/core/YID.h"
#include "platform/screen/YPicture.h"
#include "platform/fwd.h"

class Y_PictureSourceRegistry {
 public:
  using Source = std::function<std::unique_ptr<Y_Picture>(const Y_LStringW& pictureName, Y_Error& error)>;
  static Y_PictureSourceRegistry& GetInstance();
  void RegisterSource(const Y_LStringW& sourceName, Source source);
  std::unique_ptr<Y_Picture> GetPicture(const Y_UniversalPictureName& name, Y_Error& error) const;
};
