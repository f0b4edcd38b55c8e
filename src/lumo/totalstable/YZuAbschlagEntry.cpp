/*
 * Adds the parts specific to plain surcharges and delivery costs: taking over a template, the
 * standard print text of a rounding line, the record version and the info symbols. The rest comes
 * from the base classes.
 */
#include "lumo/totalstable/YZuAbschlagEntry.h"

#include "lumo/managers/YBelegManager.h"
#include "lumo/process/YZuAbschlagInfoManager.h"
#include "lumo/totalstable/YLieferartEntry.h"
#include "platform/trade/YZuAbschlag.h"

bool Y_ZuAbschlagEntry::CopyFrom(const Y_ZuAbschlag* vorlage) { return CopyBaseDataFrom(vorlage); }
bool Y_LieferartEntry::CopyFrom(const Y_Lieferart* vorlage) { return CopyBaseDataFrom(vorlage); }

bool Y_ZuAbschlagEntry::GetStdDruckText(Y_MultiLanguageRTFText& text) const {
  const Y_LStringW eigene = GetMandantenIsoSprachCode();
  Y_MultiLanguageRTFText rundung;
  Y_LStringW worte, standard;
  // A line counts as rounding if its text in the mandant's language equals the standard rounding
  // text. A renamed line fails the comparison, and then text is left untouched and the result is
  // true.
  const bool rundet = m_druckText.GetText(eigene, worte, NoError()) && !worte.IsEmpty() &&
                      Y_BelegManager::GetRundungsText(rundung, eigene, eigene) &&
                      rundung.GetText(eigene, standard, NoError()) && worte == standard;
  return !rundet || Y_BelegManager::GetRundungsText(text, GetGpIsoSprachCode(), eigene);
}

void Y_FreierZuAbschlag::Fields(Y_Fields& f) {
  Y_ZuAbschlagVorMwstEntry::Fields(f);
  // This class has no Y_SUMTAB_ZEILE of its own, so the version is kept under the name of the
  // concrete line.
  f.Version(ClassName(), 1);
}

Y_SumTabEntry::Zellen Y_FreierZuAbschlag::GetZellen(Y_LumoAnsicht ansicht) const {
  Zellen zellen = Y_SumTabEntry::GetZellen(ansicht);
  zellen.Info = Y_ZuAbschlagInfoManager::GetSymbole({.error = HasError(), .variabel = IsVariabel()});
  return zellen;
}
