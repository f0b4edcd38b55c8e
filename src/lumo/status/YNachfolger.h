#pragma once
#include <unordered_map>

#include "lumo/fwd.h"
#include "platform/core/XDataType.h"
#include "platform/core/YObjArray.h"
#include "platform/core/YObjSet.h"

// What the process knows of a document without reading it; null: it has none with that id any more.
Y_Ref1To1Beleg* YFindRef(const Y_VkVorgang& vorgang, const Y_ID& kid);
// The documents of one kind, in the order of their process: all, or those that follow a document. They are read for
// it; one that cannot be is reported and left out.
std::vector<IBeleg*> YGetBelege(const Y_VkVorgang& vorgang, const Y_AtVKBelegArt& art, const X_Id& vorgaenger = {});
// The partial and final invoices of an order, and those of another one that have billed pieces of it, too. The process
// may have hundreds for other orders, which stay unread.
std::vector<IBeleg*> YGetKettenRechnungen(const Y_VkVorgang& vorgang, const Y_ID& auftrag);
// Those that share the amounts of a document, or of one of several: they have taken over some of its pieces, or its
// totals.
std::vector<IBeleg*> YGetTeile(const Y_VkVorgang& vorgang, const Y_AtVKBelegArt& art, std::span<const Y_ID> ganze);
inline std::vector<IBeleg*> YGetTeile(const Y_VkVorgang& vorgang, const Y_AtVKBelegArt& art, const Y_ID& ganzer) {
  return YGetTeile(vorgang, art, std::span(&ganzer, 1));
}
// The documents whose positions it has: its predecessors, and the contract that an invoice bills, which no piece
// leaves.
Y_Kid_Set YGetQuellen(const IBeleg& beleg);
// An invoice has copies of what a contract bills. They keep the id, and name no origin.
bool YIsAusVertragKopiert(const IPositionEntry& position, const IBeleg& vertrag);
std::vector<IBeleg*> YGetGutschriften(const IBeleg& rechnung);  // that refund some of it
IBeleg* YFindHerkunft(const IBeleg& beleg);  // whose totals it has taken over; null: none, or it is gone
// Down payments, partial invoices and the final one bill one order, and each deducts those before it.
bool YIsInEinerKette(const Y_AtVKBelegArt& art);
bool YIsInEinerKette(const IBeleg& beleg);
bool YIsKettenRechnung(const Y_AtVKBelegArt& art);  // of them, those that bill what was delivered
bool YIsKettenRechnung(const IBeleg& beleg);
// The links of a kind right before a document, the nearest first
std::vector<IBeleg*> YGetGliederVor(const IBeleg& beleg, const Y_AtVKBelegArt& art);
bool YFehltAbzug(const IBeleg& beleg);  // it shows what a partial invoice has billed, and has still to deduct that
// An order that is billed through its main order. Reports leave its invoices out, so only a host asks for them.
bool YIsUeberHauptAuftragBerechnet(const IBeleg& beleg);

// Positions keep their ids on their way, so two orders from one quote have the same. True: the position came from such
// a twin, in another document of the same kind, or straight from a quote, or is what production or a delivery note has
// on top of the order, or an order on top of its main order.
bool YIsFromTwin(const Y_ID& vorgaengerBeleg, const Y_AtVKBelegArt& vorgaengerArt, const IBeleg& quelle);
template <class Zeile>
bool YIsFromTwin(const Zeile& zeile, const IBeleg& quelle) {
  return YIsFromTwin(zeile.GetVorgaengerBelegId(), zeile.GetVorgaengerBelegArt(), quelle);
}

// It came from an order, directly or by way of a main order. What its lot has made on top came from there, and is
// billed like what a delivery note has on top: from the note, which gets it back.
bool YIsBestellt(const IPositionEntry& position);
bool YIsZusatz(const IPositionEntry& position, const Y_StueckStatus& stueck);  // which the order behind it has not

// The pieces of a position that the one it took them from had taken over itself
int YCountDurchgereichte(const IPositionEntry& position, const IPositionEntry& quelle);

// Which lines of a table came from which position, for those who ask it of every position.
class Y_HerkunftsIndex {
 public:
  template <class Table>
  explicit Y_HerkunftsIndex(const Table& table) {
    for (const auto* zeile : table) Add(zeile->GetKid(), zeile->GetPosState());
  }
  void Add(const Y_ID& zeile, const Y_PositionsStatus* status);
  std::span<const Y_ID> GetUebernommene(const Y_ID& vorgaengerPos) const;  // in the order in which they were added

 private:
  std::unordered_map<Y_ID, Y_Kid_Array> m_zeilen;
};
