#pragma once
#include "lumo/positionprice/YPreisBereich.h"
#include "lumo/postab/YPosTabEntryAccess.h"
#include "lumo/production/YArtikelZeit.h"
#include "lumo/production/YUnterPositionen.h"

// The working time of an entry with all that belongs to it, by its calculation scheme. Without entry or scheme
// the times that were computed last stay, at first 0.
class Y_PosTabEntryZeit : public Y_PosTabEntryAccess {
  Y_CLASSNAME(Y_PosTabEntryZeit)
  Y_PosTabEntryZeit(IPosTabEntry* entry, Y_ArtikelZeit& zeit) : Y_PosTabEntryAccess(entry), m_zeit(zeit) {}

  Y_ArbeitsZeit GetEinzelZeit() const;               // of one piece
  Y_ArbeitsZeit GetGesamtZeit() const;               // of all pieces
  Y_ArbeitsZeit GetEinzelZeitAnteilArtikel() const;  // the same without the entries below
  Y_ArbeitsZeit GetGesamtZeitAnteilArtikel() const;
  Y_ArbeitsZeit GetEinzelZeitAnteil(Y_PreisBereich bereich) const;  // what the entries of a scope add to one piece
  // False: no scheme, or an entry below has no times; the next reading tries again.
  bool AktualisiereZeit() const;

  // The times of the article, as they tell and change them themselves
  int Anzahl() const { return m_zeit.Anzahl(); }
  bool IsEmpty() const { return m_zeit.IsEmpty(); }
  const Y_EinzelZeit* pElement(int index) const { return m_zeit.pElement(index); }
  const Y_EinzelZeit* pFindKey(const Y_ID& id, Y_ListPos& pos) const { return m_zeit.pFindKey(id, pos); }
  const Y_EinzelZeiten& GetEinzelZeiten() const { return std::as_const(m_zeit).GetEinzelZeiten(); }
  bool AddTail(Y_EinzelZeit zeit) { return Change().AddTail(std::move(zeit)); }
  void UpdateAt(Y_ListPos pos, Y_EinzelZeit zeit) { Change().UpdateAt(pos, std::move(zeit)); }
  void RemoveAt(Y_ListPos pos) { Change().RemoveAt(pos); }
  std::optional<Y_EinzelZeit> ExtractAliveAt(Y_ListPos pos) { return Change().ExtractAliveAt(pos); }
  void RemoveAll() { Change().RemoveAll(); }
  bool UsesRuestZeiten() const { return m_zeit.UsesRuestZeiten(); }
  int GetRuestZeitMenge() const { return m_zeit.GetRuestZeitMenge(); }
  bool SetRuestZeitMenge(int menge, Y_Error& error) { return m_zeit.SetRuestZeitMenge(menge, error); }

 private:
  Y_ArtikelZeit& Change();  // the user hears when the price cannot follow

  Y_ArtikelZeit& m_zeit;                                     // of the entry
  mutable Y_ArbeitsZeit m_jeEinheit;                         // of the article, for each unit of its quantity
  mutable Y_UnterPositionen::JeBereich m_unterPositionen{};  // minutes that the entries below add to each piece
};

class Y_PositionsZeit : public Y_PosTabEntryZeit {
  Y_CLASS(Y_PositionsZeit)
  using Y_PosTabEntryZeit::Y_PosTabEntryZeit;
  Y_ArbeitsZeit GetEinzelZeitAnteilVerrechnetesZubehoer() const {
    return GetEinzelZeitAnteil(Y_PreisBereich::VerrechnetesZubehoer);
  }
  Y_ArbeitsZeit GetEinzelZeitAnteilVerrechneteZuschlaege() const {
    return GetEinzelZeitAnteil(Y_PreisBereich::VerrechneteZuschlaege);
  }
  Y_ArbeitsZeit GetEinzelZeitAnteilVerrechneteAnbauten() const {
    return GetEinzelZeitAnteil(Y_PreisBereich::VerrechneteAnbauten);
  }
  Y_ArbeitsZeit GetEinzelZeitAnteilAuszuweisendesZubehoer() const {
    return GetEinzelZeitAnteil(Y_PreisBereich::AuszuweisendesZubehoer);
  }
  Y_ArbeitsZeit GetEinzelZeitAnteilAuszuweisendeZuschlaege() const {
    return GetEinzelZeitAnteil(Y_PreisBereich::AuszuweisendeZuschlaege);
  }
  Y_ArbeitsZeit GetEinzelZeitAnteilAuszuweisendeAnbauten() const {
    return GetEinzelZeitAnteil(Y_PreisBereich::AuszuweisendeAnbauten);
  }
};
class Y_SubPositionsZeit : public Y_PosTabEntryZeit {
  Y_CLASS(Y_SubPositionsZeit)
  using Y_PosTabEntryZeit::Y_PosTabEntryZeit;
};
class Y_FolgeZubehoerZeit : public Y_PosTabEntryZeit {
  Y_CLASS(Y_FolgeZubehoerZeit)
  using Y_PosTabEntryZeit::Y_PosTabEntryZeit;
};
class Y_PosExtensionZeit : public Y_PosTabEntryZeit {
  Y_CLASS(Y_PosExtensionZeit)
  using Y_PosTabEntryZeit::Y_PosTabEntryZeit;
};
