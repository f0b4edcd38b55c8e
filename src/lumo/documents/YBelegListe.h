/*
 * Keeps pointers to documents, which can be looked up by id or by document number and sorted by
 * that number. AddIfNew goes by the id alone, so two documents with equal numbers can both be
 * listed.
 */
#pragma once
#include "lumo/documents/IBeleg.h"

// Documents that an operation has changed, for its caller to save.
class Y_BelegListe : public Y_PtrArray<IBeleg> {
 public:
  Y_BelegListe() = default;
  explicit Y_BelegListe(const Y_LStringW& name) : m_name(name) {}
  const Y_LStringW& GetName() const { return m_name; }

  void AddIfNew(IBeleg* beleg);  // by its id; ignores null
  IBeleg* pFindKey(const Y_ID& kid, Y_ListPos& pos) const { return pFind(&IBeleg::GetKid, kid, pos); }
  IBeleg* pFindKey(const Y_ID& kid) const { return pFind(&IBeleg::GetKid, kid); }
  IBeleg* pFindBelegNr(const Y_LStringW& nummer, Y_ListPos& pos) const { return pFind(ElementString, nummer, pos); }
  IBeleg* pFindBelegNr(const Y_LStringW& nummer) const { return pFind(ElementString, nummer); }
  // The number searches and the sort share this key, so a change here affects both.
  static Y_LStringW ElementString(const IBeleg& beleg) { return beleg.GetBelegNummer(); }
  void SetSortByBelegNummer() { Sort(ElementString); }

 private:
  Y_LStringW m_name;
};

inline std::unique_ptr<IBeleg> pCreateElementCopy(const IBeleg& beleg) { return beleg.CreateCopy(nullptr); }
