#pragma once
#include "lumo/fwd.h"
#include "platform/core/YID.h"
#include "platform/core/YObjSet.h"

// What the user hears when goods come into a document from one that has agreed on something else than those before. It
// is made before any piece has moved, and asked after that.
class Y_WarenEingang {
 public:
  Y_WarenEingang(const IBeleg& beleg, const IBeleg& quelle);

  const Y_Kid_Set& GetBisherige() const { return m_bisherige; }  // the documents that goods had come from
  void CheckBerechnung() const;                                  // customer, VAT, rate of exchange, cash discount
  void CheckVereinbartes() const;                                // what is new where totals or goods came from before

 private:
  void CheckAbruf() const;
  void CheckSpaetVereinbartes(const IBeleg& summenAus) const;
  void CheckVertrag(const IBeleg& summenAus) const;

  const IBeleg &m_beleg, &m_quelle;
  const Y_Kid_Set m_bisherige;
  const bool m_hatteEigenes, m_hatteKopien;  // goods of its own; copies of what the contract bills
  const IBeleg* const m_neuerAbruf;          // null: the goods come from elsewhere, or it has some of that already
  const Y_ID m_letztesStueck;                // invalid: none had come from there, or the totals had, too
};
