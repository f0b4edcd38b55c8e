/*
 * Averages the thermal transmittance over the constructions of a document, or takes that of a
 * single one, and writes it as text. Each run clears the sums, lets Zaehle add up the
 * constructions, and hands one of the two means to GetUwWertText. Both means are summed in the
 * same pass, and the callers differ only in which one they print. When the counting fails, the
 * caller's text stays untouched.
 */
#include "lumo/production/YBelegUwWertErmittler.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/postab/YLumoVisitorHelper.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YStueckzahl.h"
#include "platform/appfw/YTechnikInfos.h"
#include "platform/core/YDouble.h"
#include "platform/screen/YResource.h"
#include "platform/trade/IRunder.h"
#include "platform/trade/YEinheitId.h"
#include "platform/trade/YFormatContext.h"
#include "platform/trade/YGeldServer.h"

namespace {
int GetNkStellen(double wert) { return wert < 1 ? 2 : 1; }  // 0.95, but 1.3; asked again once 0.996 is rounded
}  // namespace

bool Y_BelegUwWertErmittler::DoWorkJeQm(const IBeleg* beleg, const Y_LStringW& isoSprache, Y_LStringW& text) {
  return Ermittle(beleg) && GetUwWertText(m_summen.JeQm, isoSprache, text);
}
bool Y_BelegUwWertErmittler::DoWorkJeQm(const Y_KonstruktionsEntry* entry, const Y_LStringW& isoSprache,
                                        Y_LStringW& text) {
  return Ermittle(entry) && GetUwWertText(m_summen.JeQm, isoSprache, text);
}
bool Y_BelegUwWertErmittler::DoWorkJeStk(const IBeleg* beleg, const Y_LStringW& isoSprache, Y_LStringW& text) {
  return Ermittle(beleg) && GetUwWertText(m_summen.JeStk, isoSprache, text);
}
bool Y_BelegUwWertErmittler::DoWorkJeStk(const Y_KonstruktionsEntry* entry, const Y_LStringW& isoSprache,
                                         Y_LStringW& text) {
  return Ermittle(entry) && GetUwWertText(m_summen.JeStk, isoSprache, text);
}

bool Y_BelegUwWertErmittler::Ermittle(const IBeleg* beleg) {
  m_summen = {};
  if (!beleg) return false;
  m_posTab = beleg->GetPositionsDaten();
  return VisitPosTab(beleg->GetPositionsDaten());
}

bool Y_BelegUwWertErmittler::Ermittle(const Y_KonstruktionsEntry* entry) {
  m_summen = {};
  m_posTab = entry ? entry->GetPosTab() : nullptr;
  return Zaehle(entry);
}

bool Y_BelegUwWertErmittler::VisitPosTab(Y_PosTab* posTab) {
  // The helper walks the table and comes back through VisitKonstruktionsEntry, which adds to
  // m_summen.
  return Y_LumoVisitorHelper::VisitPosTabEntrys(posTab, *this, GetError(), this);
}

// False only for a null entry. An entry that does not count, or that lacks a value, gives true, so
// neither makes the run fail.
bool Y_BelegUwWertErmittler::Zaehle(const Y_KonstruktionsEntry* entry) {
  if (!entry) return false;
  if (!YZaehlt(*entry)) return true;
  const Y_TechnikUwWertInfo* info = entry->GetTechnikInfos().GetTechnikUwWertInfo();
  // A value of zero is taken as missing. A single such construction makes the whole result
  // incomplete, since a mean without it would mislead.
  if (!info || AreDoublesEqual(0, info->GetUwWert())) {
    m_summen.Vollstaendig = false;
    return true;
  }
  // Two pieces of 3 m² at 1.0 and one of 2 m² at 1.8 give 9.6 / 8 = 1.2 by area, but 3.8 / 3,
  // about 1.27, by piece.
  const auto addiere = [&](Mittel& mittel, double gewicht) {
    mittel.Summe += entry->GetStueck() * (gewicht * info->GetUwWert());
    mittel.Gewicht += entry->GetStueck() * gewicht;
  };
  addiere(m_summen.JeQm, info->GetFlaeche());
  addiere(m_summen.JeStk, 1);
  return true;
}

bool Y_BelegUwWertErmittler::GetUwWertText(const Mittel& mittel, const Y_LStringW& isoSprache, Y_LStringW& text) const {
  text = {};
  // No mean is a success with an empty text; false is left for a failed rounding. The test for
  // zero also guards the division below.
  if (!m_summen.Vollstaendig || AreDoublesEqual(0, mittel.Gewicht)) return true;
  double wert = mittel.Summe / mittel.Gewicht;
  if (!Y_RunderAufNkStellen(GetNkStellen(wert)).Runde(wert)) return false;
  const IEinheit* const satz = YGetEinheitenServer().GetEntry(Y_EinheitId::UWert);
  const Y_LStringW einheit =
      satz ? Y_FormatContext(nullptr, isoSprache).GetEinheitText(satz) : YTextOf(L"BASESVC_UWERT_EINHEIT");
  // The language decides the view: that of the Mandant when it is the Mandant's own, that of the
  // Gp for any other. Without a position table a default format writes the number.
  const bool mandant = m_posTab && m_posTab->GetMandantenIsoSprachCode() == isoSprache;
  const Y_FormatContext format =
      m_posTab ? m_posTab->GetFormatContext(mandant ? Y_LumoAnsicht::Mandant() : Y_LumoAnsicht::Gp())
               : Y_FormatContext();
  // The places are determined anew from the rounded value: 0.996 has become 1.00, which is no
  // longer below 1, and so gets one place.
  text = YTextOf(L"UW_WERT_W/QMK", {format.GetValueFormattedAsMenge(wert, GetNkStellen(wert)), einheit});
  return true;
}
