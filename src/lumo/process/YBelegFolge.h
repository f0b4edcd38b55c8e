#pragma once
#include <map>
#include <unordered_map>
#include <vector>

#include "lumo/fwd.h"
#include "platform/core/YID.h"

// Which documents of a process follow a document: the answers to one question, which may ask it of hundreds. Each kind
// is gone through once, when it is first asked for. A later question needs a new one.
class Y_BelegFolge {
 public:
  using Refs = std::vector<Y_Ref1To1Beleg*>;
  Y_BelegFolge(const Y_VkVorgang* vorgang) : m_vorgang(vorgang) {}  // null: no document follows any
  const Y_VkVorgang* GetVorgang() const { return m_vorgang; }

  // Those of a kind, in the order of the process, that have taken positions from the document, or that refer to it
  const Refs& GetNachfolger(const Y_ID& beleg, const Y_AtVKBelegArt& art) const;
  const Refs& GetBezogene(const Y_ID& beleg, const Y_AtVKBelegArt& art) const;

 private:
  using Verzeichnis = std::unordered_map<Y_ID, Refs>;
  using Verzeichnisse = std::map<int, Verzeichnis>;  // by kind
  template <class AddIds>
  const Refs& Find(Verzeichnisse& verzeichnisse, const Y_ID& beleg, const Y_AtVKBelegArt& art, AddIds addIds) const;

  const Y_VkVorgang* m_vorgang;
  mutable Verzeichnisse m_nachfolger, m_bezogene;
};

// What was delivered on top of the orders is billed from the delivery note alone, also when they are settled.
bool YHatZusatz(const Y_VkVorgang* vorgang, Y_Ref1To1Beleg& schein);
