/*
 * Keeps one callback for each source name in a single shared registry, and finds a picture by
 * letting the first half of its name choose the callback that gets the second half.
 */
#include "platform/screen/YPictureSourceRegistry.h"

#include "platform/core/YHostCall.h"

Y_PictureSourceRegistry& Y_PictureSourceRegistry::GetInstance() {
  static Y_PictureSourceRegistry registry;
  return registry;
}

void Y_PictureSourceRegistry::RegisterSource(const Y_LStringW& sourceName, Source source) {
  // A later registration under the same name replaces the earlier one.
  m_sources[sourceName] = std::move(source);
}

std::unique_ptr<Y_Picture> Y_PictureSourceRegistry::GetPicture(const Y_UniversalPictureName& name,
                                                               Y_Error& error) const {
  const Y_HostCall call;
  const auto source = m_sources.find(name.GetPictureSourceName());
  // An empty function counts as no source, as calling it would throw.
  if (source != m_sources.end() && source->second) return source->second(name.GetPictureName(), error);
  error.AddTailErrKey(L"YSCREEN_ERR_PICTURE_SOURCE", {name.ToString()});
  return nullptr;
}
