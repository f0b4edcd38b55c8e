#pragma once
#include "lumo/documents/YAnyBelegVisitor.h"
#include "lumo/entries/YAnyEntryVisitor.h"
#include "platform/core/YError.h"

// Before a supplement text or an alternative text is deleted: tells the host's query which entries still name it, but
// not what below such an entry names it too.
// False: the search did not get to its end, so the text may be in use.
class Y_PosTabTextRefChecker : public Y_AnyEntryVisitor {
 public:
  Y_PosTabTextRefChecker(Y_PosTab* posTab, IReferenceInfo* info) : m_posTab(posTab), m_info(info) {}
  bool DoWork() { return VisitPosTab(m_posTab); }
  bool VisitPosTab(Y_PosTab* posTab) override;
  Y_Error& GetError() { return m_error; }

 private:
  virtual Y_ID GetTextKey(const Y_PosTabEntryArt& art) const = 0;
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) override;
  Y_PosTab* const m_posTab;
  IReferenceInfo* const m_info;
  Y_Error m_error;
};

class Y_PosTabNachtragsTextRefChecker : public Y_PosTabTextRefChecker {
  Y_CLASS(Y_PosTabNachtragsTextRefChecker)
  using Y_PosTabTextRefChecker::Y_PosTabTextRefChecker;

 private:
  Y_ID GetTextKey(const Y_PosTabEntryArt& art) const override;
};

class Y_PosTabAlternativenTextRefChecker : public Y_PosTabTextRefChecker {
  Y_CLASS(Y_PosTabAlternativenTextRefChecker)
  using Y_PosTabTextRefChecker::Y_PosTabTextRefChecker;

 private:
  Y_ID GetTextKey(const Y_PosTabEntryArt& art) const override;
};

// The same for a whole process. It reads only the documents that can hold such entries.
class Y_VorgangTextRefChecker : public Y_AnyBelegVisitor {
 public:
  Y_VorgangTextRefChecker(Y_VkVorgang* vorgang, IReferenceInfo* info) : m_info(info), m_vorgang(vorgang) {}
  bool DoWork() { return VisitVkVorgang(m_vorgang); }
  bool VisitVkVorgang(Y_VkVorgang* vorgang) override;

 protected:
  IReferenceInfo* const m_info;

 private:
  virtual bool IsSearched(const Y_AtVKBelegArt& art) const = 0;
  virtual bool Search(Y_PosTab* posTab) const = 0;
  bool VisitBeleg(IBeleg& beleg) override;
  Y_VkVorgang* const m_vorgang;
};

class Y_VorgangNachtragsTextRefChecker : public Y_VorgangTextRefChecker {  // in orders and main orders
  Y_CLASS(Y_VorgangNachtragsTextRefChecker)
  using Y_VorgangTextRefChecker::Y_VorgangTextRefChecker;

 private:
  bool IsSearched(const Y_AtVKBelegArt& art) const override;
  bool Search(Y_PosTab* posTab) const override { return Y_PosTabNachtragsTextRefChecker(posTab, m_info).DoWork(); }
};

class Y_VorgangAlternativenTextRefChecker : public Y_VorgangTextRefChecker {  // in quotes
  Y_CLASS(Y_VorgangAlternativenTextRefChecker)
  using Y_VorgangTextRefChecker::Y_VorgangTextRefChecker;

 private:
  bool IsSearched(const Y_AtVKBelegArt& art) const override;
  bool Search(Y_PosTab* posTab) const override { return Y_PosTabAlternativenTextRefChecker(posTab, m_info).DoWork(); }
};
