#pragma once
#include "lumo/documents/IBeleg.h"
#include "lumo/documents/IBelegVisitor.h"

// Makes documents. Names ignore case; an unknown kind is reported and gives null.
class Y_BelegFactory {
 public:
  // New documents with a new id, for a process to take in
#define Y_CREATE(Kind) static std::unique_ptr<Y_##Kind> Create##Kind(); /* CreateAngebot and so on */
  Y_BELEG_ARTEN(Y_CREATE)
  Y_TRANSFERBELEG_ARTEN(Y_CREATE)
#undef Y_CREATE
  static std::unique_ptr<IBeleg> CreateBelegByClassName(const Y_LStringW& className);
  static std::unique_ptr<IBeleg> CreateBelegByEnum(const Y_AtVKBelegArt& art);  // all kinds but LvAbrechnung
  // With its number, designation, date and editor
  static std::unique_ptr<IBeleg> CreateBelegFromXML(const Y_ExchangeItemClass& item);

  // Empty documents of a process, which the caller then lets read themselves
  static std::unique_ptr<IBeleg> CreateBelegByClassName(Y_VkVorgang* vorgang, const Y_LStringW& className);
  static std::unique_ptr<IBeleg> CreateBelegFromArchive(Y_VkVorgang* vorgang, Y_Archive& archive,
                                                        Y_ArchiveInfo* info = nullptr);
  static std::unique_ptr<IBeleg> CreateBelegFromExchangeContainer(Y_VkVorgang* vorgang, const Y_ExchangeItem* item,
                                                                  Y_ExchangeContainerInfo* info = nullptr);
};
