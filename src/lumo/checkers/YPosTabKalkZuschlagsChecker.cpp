/*
 * Compares the number of surcharges that prices carry with the number in the calculation scheme,
 * for sales price, own costs and production costs. Both DoWork methods first store the three
 * counts and whether a single position or a whole document is looked at, and only then start the
 * visit, since IsLeftOut and CheckPreis read them. Only the numbers are compared, not the rates.
 */
#include "lumo/checkers/YPosTabKalkZuschlagsChecker.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/entries/IPositionEntry.h"
#include "lumo/positionprice/YPositionsPreis.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/prices/YPosTabEntryPreis.h"
#include "platform/trade/YKalkSchema.h"

bool Y_PosTabKalkZuschlagsChecker::DoWork(const IBeleg* beleg) {
  if (!beleg) return false;
  SetSchema(beleg->GetKalkulationsSchema());
  m_einzelPosition = false;
  return VisitPosTab(beleg->GetPositionsDaten());
}

bool Y_PosTabKalkZuschlagsChecker::DoWork(IPositionEntry* position) {
  if (!position) return false;
  Y_KalkSchema schema;
  position->GetKalkulationsSchema(schema);
  SetSchema(schema);
  m_einzelPosition = true;
  return position->Visit(*this);
}

// SetSchema must have run before: on a new checker the counts are 0, and a price with a single
// surcharge would already fail.
bool Y_PosTabKalkZuschlagsChecker::VisitPosTab(Y_PosTab* posTab) {
  return VisitPositions(posTab, GetError(), GetWorkerThread());
}

void Y_PosTabKalkZuschlagsChecker::SetSchema(const Y_KalkSchema& schema) {
  m_verkaufsZuschlaege = schema.GetVerkaufsPreisZuschlagSaetze().size();
  m_selbstKostenZuschlaege = schema.GetSelbstKstZuschlagSaetze().size();
  m_herstellZuschlaege = schema.GetHerstellZuschlagSaetze().size();
}

bool Y_PosTabKalkZuschlagsChecker::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  constexpr Kinds withChildren = (Parents | KonstruktionsVarEntry) & ~SumZubehoerEntry;  // a sum counts by itself
  // Returning here leaves out the children as well, so a skipped alternative hides whatever stands
  // below it.
  if (IsLeftOut(entry, kind)) return true;
  return CheckPreis(entry) && (!(kind & withChildren) || VisitChildren(entry, GetError()));
}

// A summed accessory counts where it stands in a whole document, and by its sum when one position is looked at.
bool Y_PosTabKalkZuschlagsChecker::IsLeftOut(const IPosTabEntry& entry, Kinds kind) const {
  if (kind & (WithoutGoods | FreePositionEntry | AnyImported)) return true;
  if (kind & (SumZubehoerEntry | SumFolgeZubehoerEntry)) return !m_einzelPosition;
  if (kind & (AnyZubehoer | AnyStueckListe) && m_einzelPosition && entry.IsSummiertesZubehoer()) return true;
  if (!entry.IsPosition() && !Y_PositionsPreis::Counts(entry)) return true;  // in no sum of the report
  // Attachments are tested even when alternatives are not wanted, and so is the one position that
  // was asked for.
  const bool countsAlways = kind == AnbauEntry || (m_einzelPosition && entry.IsPosition());
  return entry.IsAlternativ() && !m_mitAlternativen && !countsAlways;
}

bool Y_PosTabKalkZuschlagsChecker::CheckPreis(IPosTabEntry& entry) {
  if (!entry.DependsOnKalkSchema()) return true;
  const auto preis = entry.CreatePreisBearbeiter(Y_LumoAnsicht::Mandant(), Y_PosTabEntryPreis::KalkLevel());
  if (!preis) return YFail(GetError(), L"ERF_ERR_PREISBEARBEITER_CREATION_FAILED", entry);
  Y_ArtikelPreis::Betraege verkauf, selbstKosten, herstell;
  // With 3 sales surcharges in the scheme, a price with 2 gives false here, and the two kinds of
  // costs are no longer asked.
  if (!preis->GetEinzelVerkaufsZuschlaege(verkauf) || verkauf.size() != m_verkaufsZuschlaege) return false;
  if (!preis->GetEinzelSelbstKostenZuschlaege(selbstKosten) || selbstKosten.size() != m_selbstKostenZuschlaege)
    return false;
  return preis->GetEinzelHerstellKostenZuschlaege(herstell) && herstell.size() == m_herstellZuschlaege;
}
