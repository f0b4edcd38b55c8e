// What a document tells the technique modules, the planning and the suppliers about its positions.
#include "lumo/checkers/YPosTabDatengeberErmittler.h"
#include "lumo/documents/YBeleg.h"
#include "lumo/documents/YBelegArten.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/entries/YTechnikArtikelEntry.h"
#include "lumo/managers/YBelegEinstellungen.h"
#include "lumo/postab/YOhneWare.h"
#include "lumo/postab/YPosTab.h"
#include "platform/core/YContains.h"
#include "platform/core/YErrorHandler.h"

namespace {
using enum Y_BelegEigenart;

// The key belongs to the position, so the pointer is good only as long as that lives. Null means
// that the position is neither a construction nor a technique article.
const Y_TechnikModulKey* GetTechnikKey(const IPositionEntry& position) {
  if (const auto* konstruktion = dynamic_cast<const Y_KonstruktionsEntry*>(&position))
    return &konstruktion->GetTechnicKey();
  if (const auto* artikel = dynamic_cast<const Y_TechnikArtikelEntry*>(&position)) return &artikel->GetTechnicKey();
  return nullptr;
}
}  // namespace

// Kinds without technique answer false before any position is looked at. A position counts also
// when only something inside it is service-based.
bool Y_Beleg::ContainsServiceBasiertePositionen() const {
  return !m_art.Has(OhneTechnik) && ContainsPosition([](const IPositionEntry& position) {
    return position.IsServiceBased() || position.ContainsServiceBasedEntrys();
  });
}

bool Y_Beleg::ContainsTechnikPositionen(const Y_LStringW& modul) const {
  return !m_art.Has(OhneTechnik) && ContainsPosition([&](const IPositionEntry& position) {
    const Y_TechnikModulKey* key = GetTechnikKey(position);
    // Upper and lower case do not matter, and a position without a key never matches.
    return key && key->GetModulName().CompareNoCase(modul) == 0;
  });
}

// Adds to what the caller has already collected. Technique articles also go under the collective
// name, although they have a key of their own.
bool Y_Beleg::GetTechnikPosInfos(Y_String_Set& module) const {
  for (const IPositionEntry* position : *GetPositionsDaten()) {
    if (YIsOhneWare(*position)) continue;
    const auto* konstruktion = dynamic_cast<const Y_KonstruktionsEntry*>(position);
    // "cmodul" stands for all that is no construction.
    module.Add(konstruktion ? konstruktion->GetTechnicKey().GetModulName() : Y_LStringW(L"cmodul"));
  }
  return true;
}

bool Y_Beleg::GetContainedTechnikFormKeys(Y_TechnikFormKeyList& keys) const {
  keys.RemoveAll();
  Y_TechnikFormKeyList verwendete;
  if (!GetEinstellungsDaten()->GetContainedTechnikFormKeys(keys) ||
      !GetPositionsDaten()->GetContainedTechnikFormKeys(verwendete))
    return false;
  // What remains are the keys of the settings that the positions really use: A, B and C in the
  // settings and B and D in the positions leave B.
  std::erase_if(keys, [&](const Y_TechnikFormKey& key) { return !YContains(verwendete, key); });
  return true;
}

// A kind without this planning returns false before the map is cleared, so the caller's entries
// stay.
bool Y_Beleg::GetQorvPosInfos(Y_QorvPosInfoMap& infos) const {
  if (!m_art.Has(MitKapaPlanung)) return false;
  infos.clear();
  for (const IPositionEntry* position : *GetPositionsDaten())
    if (position->SupportsQorvPosInfo()) infos[position->GetKid()] = position->GetQorvPosInfo();
  return true;
}

bool Y_Beleg::GetContainedDatengeber(Y_Kid_Set& datengeber) const {
  Y_PosTabDatengeberErmittler ermittler;
  // On failure the caller's set keeps its old content; only a successful run replaces it.
  if (!ermittler.DoWork(GetPositionsDaten())) return YReportError(ermittler.GetError());
  datengeber = ermittler.GetDatengeberListe();
  return true;
}
