#pragma once
#include "lumo/postab/IPosNummerAgent.h"
#include "lumo/postab/YNummernVerzeichnis.h"
#include "lumo/postab/YPosNummer.h"
#include "platform/core/YError.h"

// Numbers between the neighbours: 5 between 4 and 6, 4.1 between 4 and 5; the highest plus one at the end of the list,
// the lowest minus one at its start. A scheme says which entries and which of their numbers it means.
class Y_PosTabEntryNummerAgent : public IPosNummerAgent {
  Y_CLASSNAME(Y_PosTabEntryNummerAgent)
  static int GetMaxLength(const Y_AtVKBelegArt& art);

  bool IsLastPosNbr(Y_ListPos pos) const override;
  Y_PosNummer GetInitialPosNbr() override;
  bool CreatePosNbr(IPosTabEntry* entry, Y_PosNummer& nummer) override;
  At_PosNrInkrMode GetInkrMode() const override { return m_mode; }
  void SetInkrMode(At_PosNrInkrMode mode) override { m_mode = mode; }
  bool ValidatePosNbr(const Y_LStringW& text) const override;
  bool CheckForUniquePosNbr(const IPosTabEntry* entry, const Y_LStringW& text) const override;
  const Y_Error& GetError() const { return m_error; }

  virtual bool IsResponsibleFor(const IPosTabEntry* entry) const = 0;
  virtual const Y_PosNummer& GetPosNbr(const IPosTabEntry* entry) const;
  bool GetHighestPosNbr(Y_PosNummer& nummer) const;  // false, unchanged: none has a number
  bool GetLowestPosNbr(Y_PosNummer& nummer) const;
  IPosTabEntry* GetNextEntry(Y_ListPos pos) const { return FindNachbarn(pos, 1); }  // of the scheme; null: none
  IPosTabEntry* GetPrevEntry(Y_ListPos pos) const { return FindNachbarn(pos, -1); }

 protected:
  enum class AT_Verfahren {
    Eindeutig,  // between the neighbours, and on from there until no other entry has the number
    Einmal,     // between the neighbours
    Anhaengen   // always behind the highest
  };
  struct Schema {
    Y_LStringW InitialKey, ErrorKey;
    AT_Verfahren Verfahren;
    Y_LStringW BelegNr = {};  // of the first number
  };
  Y_PosTabEntryNummerAgent(Y_PosTab* posTab, At_PosNrInkrMode mode, const Schema& schema);

  // The list in which the neighbours stand
  virtual IPosTabEntry* GetEntry(int index) const = 0;  // null outside it
  virtual Y_ListPos FindEntry(const Y_ID& kid) const = 0;
  virtual const Y_NummernVerzeichnis* GetVerzeichnis() const { return nullptr; }  // null: look through the list

  bool CreateNewHighestPosNbr(Y_PosNummer& nummer);
  bool CreateNewLowestPosNbr(Y_PosNummer& nummer);
  bool DeterminePosNbr(Y_PosNummer& nummer, const Y_PosNummer& before, const Y_PosNummer& after);

  Y_PosTab* const m_posTab;  // may be null

 private:
  bool FindNummer(const IPosTabEntry* entry, Y_PosNummer& nummer);
  bool FindExtrem(Y_PosNummer& nummer, std::weak_ordering richtung) const;
  IPosTabEntry* FindNachbarn(Y_ListPos pos, int schritt) const;

  At_PosNrInkrMode m_mode;
  const Schema m_schema;
  Y_Error m_error;
};

class Y_PositionEntryNummerAgent : public Y_PosTabEntryNummerAgent {  // among the lines of the table
  Y_CLASSNAME(Y_PositionEntryNummerAgent)
 protected:
  using Y_PosTabEntryNummerAgent::Y_PosTabEntryNummerAgent;
  IPosTabEntry* GetEntry(int index) const override;
  Y_ListPos FindEntry(const Y_ID& kid) const override;
  const Y_NummernVerzeichnis* GetVerzeichnis() const override;

 private:
  mutable Y_NummernVerzeichnis m_verzeichnis;
};

class Y_SubPositionEntryNummerAgent : public Y_PosTabEntryNummerAgent {  // among the accessories of one position
  Y_CLASSNAME(Y_SubPositionEntryNummerAgent)
  bool CreatePosNbr(IPosTabEntry* entry, Y_PosNummer& nummer) override;

 protected:
  using Y_PosTabEntryNummerAgent::Y_PosTabEntryNummerAgent;
  IPosTabEntry* GetEntry(int index) const override;
  Y_ListPos FindEntry(const Y_ID& kid) const override;

 private:
  const Y_ZubehoerListe* m_liste = nullptr;  // only while a number is made
};

// The class names of an agent, and its Clone.
#define Y_NUMMERAGENT(Name) \
  Y_CLASS(Name) \
  std::unique_ptr<IPosNummerAgent> Clone() const override { return std::make_unique<Name>(*this); }

class Y_PosNummerAgent : public Y_PositionEntryNummerAgent {  // the numbers of positions that the document shows
  Y_NUMMERAGENT(Y_PosNummerAgent)
  Y_PosNummerAgent(Y_PosTab* posTab, At_PosNrInkrMode mode);
  Y_PosNummerAgent(Y_PosTab* posTab, At_PosNrInkrMode mode, const Y_LStringW& belegNr);
  bool IsResponsibleFor(const IPosTabEntry* entry) const override;

 protected:
  using Y_PositionEntryNummerAgent::Y_PositionEntryNummerAgent;
};

class Y_PosNummerInternAgent : public Y_PosNummerAgent {
  Y_NUMMERAGENT(Y_PosNummerInternAgent)
  Y_PosNummerInternAgent(Y_PosTab* posTab, At_PosNrInkrMode mode);
  const Y_PosNummer& GetPosNbr(const IPosTabEntry* entry) const override;
};

class Y_PosNummerArchitektAgent : public Y_PosNummerAgent {  // the numbers of the architect's bill of quantities
  Y_NUMMERAGENT(Y_PosNummerArchitektAgent)
  Y_PosNummerArchitektAgent(Y_PosTab* posTab, At_PosNrInkrMode mode);
  const Y_PosNummer& GetPosNbr(const IPosTabEntry* entry) const override;
};

class Y_PosNummerOnlineAgent : public Y_PosNummerAgent {  // of constructions, for the machines
  Y_NUMMERAGENT(Y_PosNummerOnlineAgent)
  Y_PosNummerOnlineAgent(Y_PosTab* posTab, At_PosNrInkrMode mode);
  bool IsResponsibleFor(const IPosTabEntry* entry) const override;
  const Y_PosNummer& GetPosNbr(const IPosTabEntry* entry) const override;
};

class Y_TextNummerAgent : public Y_PositionEntryNummerAgent {
  Y_NUMMERAGENT(Y_TextNummerAgent)
  Y_TextNummerAgent(Y_PosTab* posTab, At_PosNrInkrMode mode);
  bool IsResponsibleFor(const IPosTabEntry* entry) const override;
};

class Y_ZwSumNummerAgent : public Y_PositionEntryNummerAgent {
  Y_NUMMERAGENT(Y_ZwSumNummerAgent)
  Y_ZwSumNummerAgent(Y_PosTab* posTab, At_PosNrInkrMode mode);
  bool IsResponsibleFor(const IPosTabEntry* entry) const override;
};

class Y_ZubehoerNummerAgent : public Y_SubPositionEntryNummerAgent {
  Y_NUMMERAGENT(Y_ZubehoerNummerAgent)
  Y_ZubehoerNummerAgent(Y_PosTab* posTab, At_PosNrInkrMode mode);
  bool IsResponsibleFor(const IPosTabEntry* entry) const override;
};
