#pragma once
#include <map>
#include <set>

#include "lumo/fwd.h"
#include "lumo/totals/YJeAnsicht.h"
#include "platform/core/YCurrency.h"
#include "platform/core/YID.h"

// The documents that share something: three invoices for two orders, say. These are the whole, and those its parts. Do
// they ask together for what the whole comes to?
class Y_Teilung {
 public:
  struct NachKid {  // not by their place in memory, which differs from day to day
    bool operator()(const IBeleg* a, const IBeleg* b) const;
  };
  using Belege = std::set<const IBeleg*, NachKid>;
  static Belege GetGanze(const IBeleg& teil);                  // what it is made from
  static void AddGanzen(Belege& ganze, const IBeleg& ganzer);  // a final invoice with all that it deducts
  // Does a line make its gross sum round, or a cent on its VAT? Also when that is another one since.
  static bool IsGerundet(const IBeleg* beleg);
  // Is it made from a round one, or are documents beside it, which may lack what this one has to make up for?
  static bool IsVonGerundetem(const IBeleg& teil);

  Y_Teilung() = default;
  explicit Y_Teilung(const IBeleg& teil) { Add(teil); }  // with all that share something with it
  Y_Teilung(Belege ganze, const IBeleg& teil);           // as if nobody else had anything of them
  bool HatMehrereTeile() const { return m_teile.size() > 1; }
  bool HatUeberall(const Y_Waehrung& gpWaehrung) const;

  // What the parts lack of the whole
  struct Bilanz {
    bool hatAlleWare;
    bool istKomplett;   // nothing else is missing than what rounding comes to
    bool fehltNurMwst;  // or than the VAT on fixed amounts that are taxed at another rate there
    Y_JeAnsicht<Y_Currency> fehlt;
  };
  Bilanz Bilanziere() const;

 private:
  void Add(const IBeleg& teil);
  void ForEach(const auto& besuche) const;

  Belege m_ganze;
  std::map<Y_ID, const IBeleg*> m_teile;  // one that is edited on a copy of itself stands here once
};
