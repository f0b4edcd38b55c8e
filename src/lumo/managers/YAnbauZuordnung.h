#pragma once
#include <optional>

#include "lumo/fwd.h"
#include "platform/core/YID.h"

// Which attachments of a construction new data of the technique module go to, and whose its surcharge factors are.
//
// Each attachment waits for new data once in a run. A surcharge factor names its attachment; in older records it names
// only the type of that, and in the oldest nothing. There the new data tell whose each is.
class Y_AnbauZuordnung {
 public:
  using Elemente = std::vector<Y_ExchangeItemClass*>;
  using Zuschlaege = std::vector<Y_ZuschlagFaktorEntry*>;
  struct Anbau {
    Y_AnbauEntry* entry;
    Zuschlaege zuschlaege;
    Y_ID GetTyp() const;
  };
  explicit Y_AnbauZuordnung(const Y_KonstruktionsEntry* konstruktion) : m_konstruktion(konstruktion) {}  // null: none

  // Among those that wait
  std::vector<Anbau*> Find(const Elemente& elemente);  // that each element has data of; null: it is a new one
  Anbau* FindErsten(const Y_ID& typ);                  // null: none
  // These wait no longer.
  std::optional<Anbau> Take(const Anbau* anbau);  // null: nothing
  std::vector<Anbau> TakeAlleAusser(const std::vector<Anbau*>& anbauten);

  // Older records, before any surcharge factor changes: each gets to name its attachment. The attachments are those
  // that `Find` has found.
  void AssignZuschlaege(const Elemente& elemente, const std::vector<Anbau*>& anbauten);
  // The oldest. The construction's own stand in front, and its new data name them; null: there are none, so the first
  // of each number may be its own.
  void AssignUnbekannte(const Y_ExchangeItemClass* konstruktion, const Elemente& elemente, Y_ErrorLog& log);

  static bool IsGeaendert(const Y_ExchangeItemClass& anbau);  // false: it keeps its surcharges, and need not name them

 private:
  std::vector<Anbau>& GetWartende();
  void NameAnbauten();
  static void Give(Y_ZuschlagFaktorEntry* zuschlag, Anbau& anbau);
  static void GiveUebrige(const Zuschlaege& uebrige, const std::vector<Y_LStringW>& eigene,
                          const std::vector<Anbau*>& unveraenderte, Y_ErrorLog& log);

  const Y_KonstruktionsEntry* const m_konstruktion;
  std::optional<std::vector<Anbau>> m_wartende;  // none before the first question
};
