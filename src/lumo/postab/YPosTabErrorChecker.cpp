/*
 * Checks one entry and keeps two outcomes apart: findings about the entry go into the caller's
 * error collection, while a false result means that a check could not be carried out, as with an
 * entry that has no price basis. VisitEntry picks the checks by the kind bits, from number and
 * price to references, technical errors and import errors. Findings do not change the result, so a
 * caller has to look at both.
 */
#include "lumo/postab/YPosTabErrorChecker.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/entries/YKonstruktionsVarEntry.h"
#include "lumo/import/YImportedEntry.h"
#include "lumo/managers/YPosTabEntryManager.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YStueckzahl.h"
#include "platform/appfw/YAtVKBelegArt.h"

namespace {

// The imported template is a different type for each level, so all the given levels are tried by
// cast; those that do not fit give null and add nothing.
template <class... Ebenen>
void AddImportFehler(const IPosTabEntry& entry, Y_PosTabEntryError& fehler) {
  const auto add = [&](const auto* imported) {
    if (imported) fehler.AddError(imported->GetImportFehler());
  };
  (add(dynamic_cast<const Y_ImportedEntry<Ebenen>*>(&entry)), ...);
}

}  // namespace

// The collection is held by reference: it must not be null and has to outlive the checker. It is
// emptied only here, so the findings of further visits add up.
Y_PosTabErrorChecker::Y_PosTabErrorChecker(Y_PosTabEntryError* fehler) : m_fehler(*fehler) { m_fehler.RemoveAll(); }

bool Y_PosTabErrorChecker::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  if (kind & WithoutGoods) return true;

  const auto* const position = dynamic_cast<const IPositionEntry*>(&entry);
  bool ok = !position || CheckPosNbr(entry);
  // With &= instead of && the price is checked even if the number could not be.
  ok &= CheckPreis(entry);
  constexpr Kinds mitGrenzen =
      ArtikelEntry | TechnikArtikelEntry | ZubehoerEntry | TechnikZubehoerEntry | AnyStueckListe;
  if ((kind & mitGrenzen) && Y_PosTabEntryManager::ValidateMassOutOfRange(entry.GetArtikelMenge()))
    m_fehler.AddErrKey(L"ERF_ERR_MASS_OUT_OF_RANGE");

  if (kind & SumPosTabEntry) CheckBezuege(*position, L"ERF_ERR_SUMPOSTABENTRY_REF");
  if (kind & SumZubehoerEntry) CheckBezuege(*position, L"ERF_ERR_SUMZUBEHOERENTRY_REF");
  if (kind & (TechnikArtikelEntry | KonstruktionsEntry | AnbauEntry))
    m_fehler.AddError(Y_TechnikTeil::Von(&entry)->GetTechnikError());
  if (kind & AnyImported)
    AddImportFehler<Y_PositionEntry, Y_SubPositionEntry, Y_FolgeZubehoerEntry, Y_PosExtensionEntry>(entry, m_fehler);
  if (kind & KonstruktionsVarEntry) {
    const auto& variante = static_cast<const Y_KonstruktionsVarEntry&>(entry);
    if (const Y_KonstruktionsEntry* konstruktion = variante.GetVarKonstruktion()) {
      ok &= CheckPreis(*konstruktion);
      m_fehler.AddError(konstruktion->GetTechnikError());
    }
    const bool istOption = entry.IsAlternativ() || entry.IsBedarf();  // else it looks like a line that counts
    if (!istOption && !YZaehlt(entry)) m_fehler.AddErrKey(L"ERF_ERR_VARIANTE_OHNE_BASIS");
  }
  return ok;
}

bool Y_PosTabErrorChecker::CheckPosNbr(const IPosTabEntry& position) {
  const Y_PosTab* const posTab = position.GetPosTab();
  const IBeleg* const beleg = posTab ? posTab->GetOwner() : nullptr;
  if (!beleg) return false;
  if (Y_PosTabEntryManager::ValidatePosNbrLength(position.GetPosNbr(), beleg->GetBelegArt()))
    m_fehler.AddErrKey(L"ERF_ERR_POSNBRLENGTH");
  return true;
}

bool Y_PosTabErrorChecker::CheckPreis(const IPosTabEntry& entry) {
  if (Y_PosTabEntryManager::ValidateKalkPreisBasis(&entry)) m_fehler.AddErrKey(L"ERF_ERR_KALKSCHEMA_MISSING");
  const IPreisBasis* const basis = entry.GetArtikelPreis().GetPreisBasis();
  if (!basis) return YFail(m_error, L"ERF_ERR_PREISBASIS_MISSING");
  if (basis->HasError()) m_fehler.AddError(basis->GetError());
  return true;
}

// A sum belongs behind all that it sums.
void Y_PosTabErrorChecker::CheckBezuege(const IPositionEntry& summe, const Y_LStringW& key) {
  const Y_PosTab* const posTab = summe.GetPosTab();
  Y_ListPos eigene;
  if (!posTab || !posTab->pFindPosition(summe.GetKid(), eigene)) return;
  Y_Kid_Array ids;
  summe.GetPosBezugsListe(ids);
  for (const Y_ID kid : ids) {
    Y_ListPos pos;
    const IPositionEntry* const position = posTab->pFindPosition(kid, pos);
    if (!position || pos <= eigene) continue;
    Y_Error error;
    error.AddTailErrKey(key);
    error.AddTailDetailError(Y_LumoHelper::GetPosTabEntryIdentification(position));
    // The first misplaced reference ends the search, so a sum gets at most one such finding per
    // visit.
    return m_fehler.AddError(error);
  }
}
