#pragma once
#include "platform/core/YError.h"
#include "platform/fwd.h"
#include "platform/screen/YPicture.h"

// Pictures by name, from whoever keeps them. A name may come from an imported file: a source that reads files must not
// let it leave the source's folder.
class Y_PictureSourceRegistry {
 public:
  using Source = std::function<std::unique_ptr<Y_Picture>(const Y_LStringW& pictureName, Y_Error& error)>;
  static Y_PictureSourceRegistry& GetInstance();
  void RegisterSource(const Y_LStringW& sourceName, Source source);
  std::unique_ptr<Y_Picture> GetPicture(const Y_UniversalPictureName& name, Y_Error& error) const;

 private:
  std::map<Y_LStringW, Source> m_sources;
};
