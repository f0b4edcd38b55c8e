#pragma once
#include "lumo/postab/YPosTabQueryObj.h"
#include "platform/appfw/ISearchPattern.h"

// The criteria that every search in a position table has. One that is null takes no part; the id of "no entry" finds
// the entries that have no such assignment.
class Y_PosTabSearchPattern : public ISearchPattern {
  Y_CLASSNAME(Y_PosTabSearchPattern)
  const X_String& GetPosNbr() const { return m_PosNbr; }
  const X_String& GetPosArt() const { return m_PosArt; }  // "STANDARDPOSITION" and the like
  const X_String& GetPosTyp() const { return m_PosTyp; }  // a key of Y_AtPosTabEntryArt
  const X_String& GetArtikelNr() const { return m_ArtikelNr; }
  const X_Id& GetWarenGruppe() const { return m_WarenGruppe; }
  void SetPosNbr(const X_String& nummer) { m_PosNbr = nummer; }
  void SetPosArt(const X_String& art) { m_PosArt = art; }
  void SetPosTyp(const X_String& typ) { m_PosTyp = typ; }
  void SetArtikelNr(const X_String& nummer) { m_ArtikelNr = nummer; }
  void SetWarenGruppe(const X_Id& kid) { m_WarenGruppe = kid; }

  Y_LStringW GetModulname() const override { return L"PosTab"; }
  std::unique_ptr<Y_PosTabQueryObj> CreateQueryObject() const;  // null: an id names no master data

 protected:
  class Kriterien;
  virtual void AddKriterien(Kriterien& kriterien) const = 0;

  X_String m_PosNbr, m_PosArt, m_PosTyp, m_ArtikelNr;
  X_Id m_WarenGruppe;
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
