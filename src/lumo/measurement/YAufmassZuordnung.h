#pragma once
#include <set>

#include "lumo/fwd.h"
#include "platform/calc/YAufmassData.h"

// Which pieces of a position table the items of a measurement file mean. It may be the file of the quote that became
// this order: its positions are the same, but not their pieces, and some may not have been ordered. New pieces are
// known again when the tool has given them a GUID.
class Y_AufmassZuordnung {
 public:
  using Posten = Y_AufmassPosData;
  // Each piece gets the id that it has here; new ones have none. The table may then change.
  Y_AufmassZuordnung(const Y_PosTab& posTab, const Y_BelegAufmassHeader& datei, std::vector<Posten>& alle);

  bool IsVomAngebot() const { return m_vomAngebot; }  // the file, of which an order may have a part only

  // An item for each position that its pieces stand in by now: an earlier file, or the office, may have split it. One
  // that is like a piece of another position gets its measures.
  std::vector<Posten> SplitByPositionen(const Posten& posten) const;

  // Whether a new position is like one that the tool does not know, which may come from an earlier file. Once for each,
  // and not for a file that was read before: of that the user hears as a whole.
  bool TakeGleiche(const IPositionEntry& neue);

 private:
  using Bauart = std::pair<Y_LStringW, Y_LStringW>;  // type and size
  void UseEigeneIds(std::vector<Posten>& alle) const;
  void FindUnbekannte(const std::vector<Posten>& alle);

  const Y_PosTab& m_posTab;
  bool m_vomAngebot;
  std::multiset<Bauart> m_unbekannte;
};
