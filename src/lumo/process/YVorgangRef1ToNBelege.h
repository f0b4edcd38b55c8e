#pragma once
#include "lumo/postab/YNahSuche.h"
#include "lumo/process/YRef1To1Beleg.h"
#include "platform/core/YListPos.h"

// The references of a process to its documents, in their order. One that is marked deleted stays in the list until the
// next save or reject; the others are the live ones.
class Y_VorgangRef1ToNBelege : public IObject, public Y_ModFlag {
  Y_CLASS(Y_VorgangRef1ToNBelege)
  explicit Y_VorgangRef1ToNBelege(IWorkSpace* workSpace = nullptr);
  Y_VorgangRef1ToNBelege(const Y_VorgangRef1ToNBelege&) = delete;
  ~Y_VorgangRef1ToNBelege() override;
  void SetOwner(Y_VkVorgang* owner) { m_owner = owner; }

  int Anzahl() const { return GetSize() - AnzahlDeleted(); }
  int AnzahlDeleted() const;
  bool HasDeleted() const { return AnzahlDeleted() > 0; }
  bool IsEmpty() const { return Anzahl() == 0; }
  bool GetBelegRefs(Y_Kid_Array& kids) const;  // live or not
  bool GetDeleted(Y_Kid_Array& kids) const;

  // Changes, marked for the next save
  void AddHead(std::unique_ptr<IBeleg> beleg);
  void AddTail(std::unique_ptr<IBeleg> beleg);
  Y_ListPos InsertBefore(Y_ListPos pos, std::unique_ptr<IBeleg> beleg);
  Y_ListPos InsertAfter(Y_ListPos pos, std::unique_ptr<IBeleg> beleg);
  bool UpdateAt(Y_ListPos pos, const IBeleg* beleg);  // false, reported: not the object that the reference holds
  void RemoveAt(Y_ListPos pos);
  void RemoveAll();
  std::unique_ptr<IBeleg> ExtractAliveAt(Y_ListPos pos);  // its record stays
  bool AddInitialBelegRef(const Y_ID& kid);               // of a stored document
  bool SetInitialBelegRefs(const Y_Kid_Array& kids);

  // All references, live or not
  Y_Ref1To1Beleg* pElement(int index) const;
  Y_Ref1To1Beleg* pCurr(Y_ListPos pos) const { return pElement(pos.GetIndex()); }
  Y_Ref1To1Beleg* pFirst() const { return pElement(0); }
  Y_Ref1To1Beleg* pLast() const { return pElement(GetSize() - 1); }
  Y_Ref1To1Beleg* pNext(Y_ListPos& pos) const;
  Y_Ref1To1Beleg* pPrev(Y_ListPos& pos) const;
  Y_Ref1To1Beleg* pCycleF(Y_ListPos& pos) const { return Cycle(&Y_VorgangRef1ToNBelege::pNext, pos); }
  Y_Ref1To1Beleg* pCycleB(Y_ListPos& pos) const { return Cycle(&Y_VorgangRef1ToNBelege::pPrev, pos); }
  Y_Ref1To1Beleg* pFindStatus(const Y_ID& kid) const;
  void Reset(Y_ListPos& pos) const { pos = {}; }
  bool IsValid(Y_ListPos pos) const { return pCurr(pos); }
  bool IsBeforeFirst(Y_ListPos pos) const { return pos.GetIndex() < 0; }
  bool IsAfterLast(Y_ListPos pos) const { return pos.GetIndex() >= GetSize(); }
  bool IsAtFirst(Y_ListPos pos) const { return IsValid(pos) && pCurr(pos) == pFirst(); }
  bool IsAtLast(Y_ListPos pos) const { return IsValid(pos) && pCurr(pos) == pLast(); }

  // The live references
  Y_Ref1To1Beleg* pCurrStatus(Y_ListPos pos) const { return pCurr(pos); }
  Y_Ref1To1Beleg* pNextStatus(Y_ListPos& pos) const;
  Y_Ref1To1Beleg* pPrevStatus(Y_ListPos& pos) const;
  Y_Ref1To1Beleg* pCycleFStatus(Y_ListPos& pos) const { return Cycle(&Y_VorgangRef1ToNBelege::pNextStatus, pos); }
  Y_Ref1To1Beleg* pCycleBStatus(Y_ListPos& pos) const { return Cycle(&Y_VorgangRef1ToNBelege::pPrevStatus, pos); }

  // Their documents, read on demand. One that cannot be read is null too: only an invalid position is the end.
  IBeleg* pCurrBeleg(Y_ListPos pos) const { return BelegOf(pCurr(pos)); }
  IBeleg* pNextBeleg(Y_ListPos& pos) const { return BelegOf(pNextStatus(pos)); }
  IBeleg* pPrevBeleg(Y_ListPos& pos) const { return BelegOf(pPrevStatus(pos)); }
  IBeleg* pCycleFBeleg(Y_ListPos& pos) const { return BelegOf(pCycleFStatus(pos)); }
  IBeleg* pCycleBBeleg(Y_ListPos& pos) const { return BelegOf(pCycleBStatus(pos)); }
  IBeleg* pFirstBeleg() const { return pBeleg(0); }
  IBeleg* pLastBeleg() const;
  IBeleg* pBeleg(int index) const;
  IBeleg* pFindKey(const Y_ID& kid, Y_ListPos& pos) const;
  IBeleg* pFindKey(const Y_ID& kid) const;
  X_DateTime GetAenderungsDatumForBeleg(const Y_ID& kid) const;
  X_Id GetLastBearbeiterForBeleg(const Y_ID& kid) const;
  bool ChangeBelegLoadStrategy(int strategy);  // 1 reads them all now

  // The database. Whatever a transaction of the caller undoes is marked again afterwards.
  bool SaveChanges();  // all or nothing
  bool RejectChanges() { return RejectChangesExcept({}); }
  bool RejectChangesExcept(const Y_Kid_Set& keep);
  bool ReloadByObject(Y_VkVorgang* vorgang, const Y_VorgangRef1ToNBelege* other, const Y_Kid_Set& keep);
  bool DeleteDependencies();
  bool RemoveDependenciesFromWorkSpace();
  Y_ARCHIVE_OPS  // the live references

 private:
  using Refs = std::vector<std::shared_ptr<Y_Ref1To1Beleg>>;  // shared with a transaction that may bring them back
  using Step = Y_Ref1To1Beleg* (Y_VorgangRef1ToNBelege::*)(Y_ListPos&) const;
  int GetSize() const { return int(m_refs.size()); }
  Y_Ref1To1Beleg* Cycle(Step step, Y_ListPos& pos) const;
  IBeleg* BelegOf(Y_Ref1To1Beleg* ref) const { return ref ? ref->GetObj(m_owner) : nullptr; }
  Y_ListPos Insert(int index, std::unique_ptr<IBeleg> beleg);
  void RestoreOnRollback(Y_Transaction& transaction);

  IWorkSpace* m_workSpace;
  Y_VkVorgang* m_owner = nullptr;
  Refs m_refs;
  mutable Y_NahSuche m_suche;
  const std::shared_ptr<Y_VorgangRef1ToNBelege*> m_self;  // tells a transaction whether the list still lives
};

// The live references of a list, or their documents, for a range-based loop, which may delete the one that it is at.
template <class Element>
class Y_VorgangRefIterator {
 public:
  Y_VorgangRefIterator(const Y_VorgangRef1ToNBelege& list) : m_list(&list) { ++*this; }
  Y_VorgangRefIterator begin() const { return *this; }
  std::default_sentinel_t end() const { return {}; }
  bool operator==(std::default_sentinel_t) const { return !m_list->IsValid(m_pos); }
  void operator++() {
    if (m_list->pCurr(m_pos) != m_ref) m_pos = Y_ListPos(m_pos.GetIndex() - 1);  // deleted: the next one has its place
    m_ref = m_list->pNextStatus(m_pos);
  }
  Element* operator*() const {
    if constexpr (std::same_as<const Element, const IBeleg>) return m_list->pCurrBeleg(m_pos);
    else return m_list->pCurrStatus(m_pos);
  }
  template <class Test>
  Element* Find(Test test) const {  // the first that passes; null: none does
    for (Element* element : *this)
      if (element && test(*element)) return element;
    return nullptr;
  }

 private:
  const Y_VorgangRef1ToNBelege* m_list;
  Y_ListPos m_pos;
  const Y_Ref1To1Beleg* m_ref = nullptr;
};
// A document that cannot be read is null.
class Y_VorgangRef1ToNBelegeIterator : public Y_VorgangRefIterator<IBeleg> {};
class Y_ConstVorgangRef1ToNBelegeIterator : public Y_VorgangRefIterator<const IBeleg> {};
class Y_VorgangRef1ToNStatusIterator : public Y_VorgangRefIterator<Y_Ref1To1Beleg> {};
class Y_ConstVorgangRef1ToNStatusIterator : public Y_VorgangRefIterator<const Y_Ref1To1Beleg> {};
