#pragma once
#include "lumo/fwd.h"
#include "platform/core/YKidFactory.h"
#include "platform/core/YObject.h"
#include "platform/core/YPtrArray.h"

// The construction number, under which a window is built and fitted, of one piece or a range of pieces of a position.
// Pieces count from 1.
class Y_BauNummerEintrag : public IObject {
  Y_CLASSNAME(Y_BauNummerEintrag)
  const Y_ID& GetKid() const { return m_kid; }
  Y_FIELD(Y_LStringW, BauNummer)

  bool IsEinzelEintrag() const { return GetEinzelEintrag(); }
  bool IsBereichEintrag() const { return GetBereichEintrag(); }
  const Y_BauNummerEinzelEintrag* GetEinzelEintrag() const;  // null for the other kind
  Y_BauNummerEinzelEintrag* GetEinzelEintrag();
  const Y_BauNummerBereichEintrag* GetBereichEintrag() const;
  Y_BauNummerBereichEintrag* GetBereichEintrag();

  virtual int GetStkNr() const = 0;     // the first piece
  virtual int GetStkNrBis() const = 0;  // and the last
  virtual Y_LStringW GetStueckZuordnungsBeschreibung() const = 0;
  int GetAttForNummerSort() const { return GetStkNr(); }
  const Y_LStringW& GetAttForStringSort() const { return m_BauNummer; }
  bool CheckStkNrAssignment(const Y_BauNummerEintrag* other, Y_Error& error) const;  // true: no piece in common
  virtual std::unique_ptr<Y_BauNummerEintrag> CreateCopy() const = 0;                // keeps the id

 protected:
  explicit Y_BauNummerEintrag(const Y_LStringW& bauNummer) : m_BauNummer(bauNummer) {}

 private:
  Y_ID m_kid = Y_KidFactory::GetNewKid();
};
inline std::unique_ptr<Y_BauNummerEintrag> pCreateElementCopy(const Y_BauNummerEintrag& eintrag) {
  return eintrag.CreateCopy();
}

class Y_BauNummerEinzelEintrag : public Y_BauNummerEintrag {
  Y_CLASS(Y_BauNummerEinzelEintrag)
  explicit Y_BauNummerEinzelEintrag(const Y_LStringW& bauNummer = {}, int stkNr = 0)
      : Y_BauNummerEintrag(bauNummer), m_stkNr(stkNr) {}
  int GetStkNr() const override { return m_stkNr; }
  int GetStkNrBis() const override { return m_stkNr; }
  void SetStkNr(int stkNr) { m_stkNr = stkNr; }
  Y_LStringW GetStueckZuordnungsBeschreibung() const override;
  std::unique_ptr<Y_BauNummerEintrag> CreateCopy() const override;

 private:
  int m_stkNr;
};

class Y_BauNummerBereichEintrag : public Y_BauNummerEintrag {
  Y_CLASS(Y_BauNummerBereichEintrag)
  explicit Y_BauNummerBereichEintrag(const Y_LStringW& bauNummer = {}, int von = 0, int bis = 0)  // in any order
      : Y_BauNummerEintrag(bauNummer), m_von(std::min(von, bis)), m_bis(std::max(von, bis)) {}
  int GetStkNr() const override { return m_von; }
  int GetStkNrVon() const { return m_von; }
  int GetStkNrBis() const override { return m_bis; }
  void SetStkNrVon(int stkNr) { m_von = stkNr; }
  void SetStkNrBis(int stkNr) { m_bis = stkNr; }
  Y_LStringW GetStueckZuordnungsBeschreibung() const override;
  std::unique_ptr<Y_BauNummerEintrag> CreateCopy() const override;

 private:
  int m_von, m_bis;
};

class Y_BauNummerEintragsListe : public Y_PtrArray<Y_BauNummerEintrag> {};

// The construction numbers of a position while they are edited; always sorted, at first by their texts.
class Y_PositionsBauNummer : public IObject {
  Y_CLASS(Y_PositionsBauNummer)
  enum At_Sort { SortByBauNummer = 1, SortByStkNr = 2 };
  Y_FIELD(int, MaxStkNr)

  int GetAnzahl() const { return m_eintraege.Anzahl(); }
  bool IsEmpty() const { return m_eintraege.IsEmpty(); }
  const Y_BauNummerEintragsListe& GetConstIterator() const { return m_eintraege; }
  const Y_BauNummerEintragsListe& GetIterator() { return m_eintraege; }
  Y_BauNummerEintrag* GetPosBauNummerEntry(const Y_ID& kid) const;  // null: none
  Y_BauNummerEintrag* GetPosBauNummerEntry(const Y_LStringW& bauNummer) const;
  At_Sort GetSortMode() const { return m_sort; }

  // False: no entry, no such id, no such order
  bool InsertPosBauNummerEntry(std::unique_ptr<Y_BauNummerEintrag> eintrag);
  bool UpdatePosBauNummerEntry(const Y_ID& kid, std::unique_ptr<Y_BauNummerEintrag> eintrag);
  bool DeletePosBauNummerEntry(const Y_ID& kid);
  bool ResetPosBauNummerEntry(const Y_ID& kid);  // empties its text
  bool Sort(int mode);
  bool ImportFromAufmass(const Y_AufmassPosData& daten, Y_Error& error);  // one element for each entry, by pieces

 private:
  At_Sort m_sort = SortByBauNummer;
  Y_BauNummerEintragsListe m_eintraege;
};
