#pragma once
#include "lumo/fwd.h"
#include "platform/fwd.h"

// Makes sales processes. Null: reported.
class Y_VKVorgangFactory {
 public:
  static std::unique_ptr<Y_VkVorgang> CreateObjectByClassName(IWorkSpace* workSpace, const Y_LStringW& name);  // empty
  static std::unique_ptr<Y_VkVorgang> CreateVorgang(IWorkSpace* workSpace);  // for the current company and user
  static std::unique_ptr<Y_VkVorgang> CreateVorgangFromXML(IWorkSpace* workSpace, const Y_ExchangeItemClass& item);
};
