/*
 * Puts together the text of an info cell from the properties of an entry and the piece counts of
 * its status. CreatePosTabEntryInfoCell appends tokens in a fixed order, beginning with the icon
 * from GetKeyPartStataus. The helpers answer with an empty string where nothing is to be shown,
 * and such tokens are dropped.
 */
#include "lumo/status/YPositionsInfoManager.h"

#include "lumo/entries/IPositionEntry.h"
#include "lumo/postab/YPosTabEntryError.h"
#include "lumo/status/YPositionsStatus.h"
#include "platform/trade/YAtBetriebsStatus.h"

namespace {
// Nothing before the first piece, then "in part" until none is left
Y_LStringW Fortschritt(const Y_LStringW& status, const Y_LStringW& zustand, int erledigt, int offen) {
  // Example for LIEFERSTATUS and GELIEFERT: 2 done and 3 open give LIEFERSTATUS_TEILGELIEFERT, 5
  // done and 0 open give LIEFERSTATUS_GELIEFERT.
  if (erledigt <= 0) return {};
  return status + (offen < 1 ? Y_LStringW(L"_") : L"_TEIL") + zustand;
}

// The first match wins, so the order of the tests decides which text is shown when several apply.
Y_LStringW BetriebsText(const Y_AtBetriebsStatus& status) {
  if (status.IstAufbereitet()) return L"BETRIEBSAUFTRAG_BEREIT";
  if (status.IstInAufbereitung()) return L"BETRIEBSAUFTRAG_INAUFBEREITUNG";
  if (status.IstReserviert()) return L"BETRIEBSAUFTRAG_RESERVIERT";
  if (status.IstTeilAufbereitet()) return L"BETRIEBSAUFTRAG_TEILBEREIT";
  if (status.IstWartendInAufbereitung()) return L"BETRIEBSAUFTRAG_WARTEND";
  if (status.IstTeilweiseInAufbereitung()) return L"BETRIEBSAUFTRAG_TEILINAUFBEREI";
  return {};
}
}  // namespace

Y_LStringW Y_PositionsInfoManager::CreatePosTabEntryInfoCell(const IPosTabEntry* entry, int errorLevel, bool hint,
                                                             bool notizIsEmpty) {
  if (!entry) return {};
  const auto* position = dynamic_cast<const IPositionEntry*>(entry);
  const bool summe = entry->IsSumFolgeZubehoerEntry() || entry->IsSumZubehoerEntry();
  // Summed accessories and imported entries get no status, and so neither the icon for the pieces
  // nor the progress texts further down.
  const Y_PositionsStatus* s = position && !summe && !entry->IsImported() ? position->GetPosState() : nullptr;
  Y_LStringW cell;
  const auto add = [&](const Y_LStringW& token, bool applies = true) {
    // The separator is set only between two tokens, so the cell has no empty parts, not even when
    // the first icon is missing.
    if (applies && !token.IsEmpty()) cell += cell.IsEmpty() ? token : L"|" + token;
  };
  add(GetKeyPartStataus(s));
  add(L"LUMOINFO_BP.BMP", entry->IsSumPosTabEntry());
  add(L"LUMOINFO_SU.BMP", summe);
  add(L"LUMOINFO_IM.BMP", entry->IsImported());
  add(L"LUMOINFO_FI.BMP", errorLevel == Y_PosTabEntryError::LevelHint);
  add(L"LUMOINFO_FA.BMP", errorLevel == Y_PosTabEntryError::LevelWarning);
  add(L"LUMOINFO_FB.BMP", errorLevel == Y_PosTabEntryError::LevelError);
  add(L"LUMOINFO_HI.BMP", hint);
  add(L"LUMOINFO_IN.BMP", position && position->HasHinweis());
  add(L"LUMOINFO_NO.BMP", !notizIsEmpty);
  if (s) {
    add(Fortschritt(L"BASTATUS", L"UEBERGEBEN", s->GetAnBAUebergebeneStkZahl(), s->GetAnBAUebergebbareStkZahl()));
    add(BetriebsText(s->GetBetriebsStatus()));
    add(Fortschritt(L"LIEFERSTATUS", L"GELIEFERT", s->GetGelieferteStkZahl(), s->GetLieferbareStkZahl()));
    add(Fortschritt(L"VERTRAGSTATUS", L"UEBERGEBEN", s->GetAnVertragUebergebeneStkZahl(),
                    s->GetAnVertragUebergebbareStkZahl()));
    add(Fortschritt(L"ABRECHNUNGSSTATUS", L"ABGERECHNET", s->GetAbgerechneteStkZahl(), s->GetAbrechenbareStkZahl()));
    add(Fortschritt(L"GUTSCHRIFTSSTATUS", L"GUTGESCHRIEBEN", s->GetGutgeschriebeneStkZahl(),
                    s->GetGutschreibbareStkZahl()));
  }
  add(L"LUMOINFO_MO.BMP", entry->IsMontageArtikel());
  add(L"LUMOINFO_DI.BMP", entry->IsDienstleistung());
  return cell;
}

Y_LStringW Y_PositionsInfoManager::GetKeyPartStataus(const Y_PositionsStatus* status) {
  if (!status) return {};
  // Both flags choose the icon. For a partly settled position, nothing discarded gives TU, passed
  // on and discarded TU_RV, discarded alone ER_TV; for a settled one it is UE, UE_RV and ER_RV.
  // With pieces from a preceding document, TU_RV becomes LUMOINFO_V_TU_RV.BMP.
  const bool uebergeben = status->GetUebergebeneStkZahl() > 0, verworfen = status->GetVerworfeneStkZahl() > 0;
  Y_LStringW icon;
  if (status->IsErfasst()) {
    icon = L"ER";
  } else if (status->IsTeilAbgewickelt()) {
    icon = !verworfen ? Y_LStringW(L"TU") : uebergeben ? L"TU_RV" : L"ER_TV";
  } else if (status->IsAbgewickelt()) {
    icon = !verworfen ? Y_LStringW(L"UE") : uebergeben ? L"UE_RV" : L"ER_RV";
  } else {  // a damaged record: a piece is both passed on and discarded
    YGetActiveErrorHandler().ShowMessage(L"Y_PositionsInfoManager::GetKeyPartStataus");
    return {};
  }
  return (status->IsAusVorgBelegUebernommen() ? Y_LStringW(L"LUMOINFO_V_") : L"LUMOINFO_") + icon + L".BMP";
}
