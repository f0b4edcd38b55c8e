#pragma once
#include "platform/core/YFileName.h"
#include "platform/fwd.h"

using Y_ResourceKey = Y_LStringW;

// The texts that users see, by key, and the pictures and templates that come with the system. A host loads it once,
// before other threads ask.
class Y_Resource {
 public:
  static Y_FileName GetInstalledDirectory();  // share/lumo beside the folder of the library, installed or just built
  bool Load(const Y_FileName& directory, const Y_LStringW& isoLanguageCode, Y_Error& error);
  Y_LStringW GetText(const Y_LStringW& key) const;                         // no such key: the key itself
  std::unique_ptr<Y_Picture> GetPicture(const Y_ResourceKey& name) const;  // null: none
  Y_FileName GetPictureFile(const Y_ResourceKey& name) const;              // empty: none
  const Y_LStringW& GetResourcePath() const { return m_path; }             // the loaded directory, ends with "/"

 private:
  std::unordered_map<Y_LStringW, Y_LStringW> m_texts;
  Y_LStringW m_path;
};
Y_Resource* YGetResource();                                                   // never null
Y_LStringW YTextOf(const Y_LStringW& key);                                    // its text of that key
Y_LStringW YTextOf(const Y_LStringW& key, const Y_StringParam_List& params);  // with its places filled
