#pragma once
#include <set>

#include "support/TestTransfer.h"

// A company with the master data of TestTransfer under the same names, but with ids of its own: in its database, in its
// article and technique modules, and for its partners. It knows none of the other's.
class AndereFirma : public TestTransfer {
 public:
  static constexpr Y_ID Lieferant{9100}, Vertreter{9200};  // partners, as the other company knows them
  AndereFirma();
  Y_ID Hier(const Y_ID& kid) const;  // the own id for one of the other company; those fixed in the system stay

  // The paths of the values in it that are ids of the other company
  std::set<std::string> FremdeIds(const Y_ExchangeItem& item) const;
  // What a host does with the header of a process that moves here: it finds its own record for each one named.
  void OrdneZu(Y_ExchangeItemClass& header) const;

 private:
  class Modul;
  void Uebersetze(Y_ExchangeItem& item) const;
  void Verschiebe(auto& server);

  std::set<Y_ID> m_fremde;
};
