#pragma once
#include "lumo/postab/YPosTabQueryObj.h"
#include "platform/appfw/ISearchPattern.h"

// The criteria that every search in a position table has. One that is null takes no part; the id of "no entry" finds
// the entries that have no such assignment.
class Y_PosTabSearchPattern : public ISearchPattern {
  Y_CLASSNAME(Y_PosTabSearchPattern)
  Y_FIELD(X_String, PosNbr)
  Y_FIELD(X_String, PosArt)  // "STANDARDPOSITION" and the like
  Y_FIELD(X_String, PosTyp)  // a key of Y_AtPosTabEntryArt
  Y_FIELD(X_String, ArtikelNr)
  Y_FIELD(X_Id, WarenGruppe)

  Y_LStringW GetModulname() const override { return L"PosTab"; }
  std::unique_ptr<Y_PosTabQueryObj> CreateQueryObject() const;  // null: an id names no master data

 protected:
  class Kriterien;
  virtual void AddKriterien(Kriterien& kriterien) const = 0;
};

// The patterns of one class that a user keeps.
template <class Pattern>
class Y_PosTabSearchPatternListe : public ISearchPatternListe {
 public:
  Y_LStringW GetModulname() const override { return L"PosTab"; }
  Y_LStringW GetUserDataKey() const override { return ISearchPatternListe::GetUserDataKey() + m_userDataKey; }
  void SetUserDataKey(const Y_LStringW& suffix) { m_userDataKey = suffix; }
  std::unique_ptr<ISearchPattern> CreatePattern() const override { return std::make_unique<Pattern>(); }
  Pattern* GetAt(const Y_LStringW& name) const { return dynamic_cast<Pattern*>(ISearchPatternListe::GetAt(name)); }

 private:
  Y_LStringW m_userDataKey;
};
