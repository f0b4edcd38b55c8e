/*
 * Holds pairs of an id and a number, and a list of them that finds an element by either one.
 * Single elements go into archives and exchange items; the list adds the exchange of all its
 * elements.
 */
#pragma once
#include "platform/core/YID.h"
#include "platform/core/YObject.h"
#include "platform/core/YPtrArray.h"

// The number of one element on the building site, as old position statuses kept it.
class Y_Baunummer : public IObject {
  Y_CLASS(Y_Baunummer)
  explicit Y_Baunummer(const Y_ID& kid = {}, const Y_LStringW& nr = {}) : m_Kid(kid), m_Nr(nr) {}
  Y_FIELD(Y_ID, Kid)
  Y_FIELD(Y_LStringW, Nr)
  Y_ARCHIVE_OPS
  Y_EXCHANGE_OPS

 private:
  void ArchiveFields(Y_Fields& f);
  void Fields(Y_Fields& f);
};

class Y_BauNummernListe : public Y_PtrArray<Y_Baunummer, Y_ListSingleTyp> {
 public:
  // The list is const here but the element found is not, so a caller can change it.
  Y_Baunummer* pFindKey(const Y_ID& kid) const { return pFind(&Y_Baunummer::GetKid, kid); }
  Y_Baunummer* pFindKey(const Y_ID& kid, Y_ListPos& pos) const { return pFind(&Y_Baunummer::GetKid, kid, pos); }
  Y_Baunummer* pFindNr(const Y_LStringW& nr) const { return pFind(&Y_Baunummer::GetNr, nr); }
  Y_Baunummer* pFindNr(const Y_LStringW& nr, Y_ListPos& pos) const { return pFind(&Y_Baunummer::GetNr, nr, pos); }
  Y_EXCHANGE_OPS
};
