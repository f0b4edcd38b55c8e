/*
 * Decides whether two kinds of connection are of the same sort, whatever address they belong to: a
 * delivery mobile number matches an invoice phone number, but no fax.
 */
#include "platform/trade/YAtVerbindungsArt.h"

bool Y_AtVerbindungsArt::IsSameVerbindungsGruppe(const Y_AtVerbindungsArt& other) const {
  using Gruppe = std::initializer_list<int>;
  for (const Gruppe& gruppe :
       {Gruppe{ePhone, eMobil, ePhone_Liefer, eMobil_Liefer, ePhone_Rechnung, eMobil_Rechnung},
        Gruppe{eFax, eFax_Liefer, eFax_Rechnung}, Gruppe{eEMail, eEMail_Liefer, eEMail_Rechnung}}) {
    const auto enthaelt = [&](int row) { return std::find(gruppe.begin(), gruppe.end(), row) != gruppe.end(); };
    // No kind stands in two groups, so the first group that holds this one settles the answer.
    if (enthaelt(m_row)) return enthaelt(other.m_row);
  }
  // Http, IsdnData and Telex stand in no group and match only themselves.
  return *this == other;
}
