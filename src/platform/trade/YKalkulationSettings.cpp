#include "platform/trade/YKalkulationSettings.h"

#include "platform/appfw/YMaterial.h"

namespace {
// Null: no entry. The empty key stands for "no material" and never has one. What is set for a material also
// holds where a technical article consists of it, unless that article has an entry of its own.
template <class Wert>
const Wert* Find(const Y_ObjKalkMap<Wert>& werte, const Y_ObjKalkKey& key) {
  if (key.IsEmpty()) return nullptr;
  const Wert* const wert = werte.pFindValueAt({key.GetArtikelNr(), key.GetKey()});
  return wert || key.GetArtikelNr().IsEmpty() ? wert : Find(werte, Y_ObjKalkKey(key.GetKey()));
}
}  // namespace

Y_ObjektKalkulationSettings::Y_ObjektKalkulationSettings(int version) : m_Version(version) {}

Y_MaterialCompareMode Y_ObjektKalkulationSettings::GetCorrespondingMatCompareMode() const {
  return {m_Version >= 3 ? 0x2 : 0};  // the bit that its GetVersion reads
}
bool Y_ObjektKalkulationSettings::DoesVersionMatch(const Y_ObjektKalkulationSettings& other) const {
  return m_Version == other.m_Version;
}
bool Y_ObjektKalkulationSettings::IsEmpty() const { return m_preise.empty(); }
void Y_ObjektKalkulationSettings::Reset() { m_preise.clear(); }
void Y_ObjektKalkulationSettings::SetPreis(const Y_ObjKalkKey& key, Y_Currency preis) {
  if (!key.IsEmpty()) m_preise.SetValueAt({key.GetArtikelNr(), key.GetKey()}, preis);
}
bool Y_ObjektKalkulationSettings::AdjustPreis(const Y_ObjKalkKey& key, Y_Currency& preis) const {
  const Y_Currency* const eigener = Find(m_preise, key);
  if (eigener) preis = *eigener;
  return eigener;
}
void Y_ObjektKalkulationSettings::Fields(Y_Fields& f) {
  f.Version(L"Y_ObjektKalkulationSettings", 1);
  f(L"keyversion", m_Version);
  f(L"preise", m_preise);
}

void Y_OptKalkSettingsEntry::Fields(Y_Fields& f) {
  f.Version(L"Y_OptKalkSettingsEntry", 1);
  f(L"anpassung", m_Anpassung);
}

void Y_OptimierteKalkulationSettings::Reset() { m_anpassungen.clear(); }
void Y_OptimierteKalkulationSettings::SetAdjustment(const Y_ObjKalkKey& key, const Y_OptKalkSettingsEntry& eintrag) {
  if (!key.IsEmpty()) m_anpassungen.SetValueAt({key.GetArtikelNr(), key.GetKey()}, eintrag);
}
bool Y_OptimierteKalkulationSettings::AdjustMaterial(const Y_ObjKalkKey& key, Y_Material& material) const {
  const Y_OptKalkSettingsEntry* const eintrag = Find(m_anpassungen, key);
  if (!eintrag || eintrag->GetAnpassung().IsNull()) return false;  // without value: the optimisation failed
  material.SetOptimierung(eintrag->GetAnpassung().ToDouble());
  return true;
}
void Y_OptimierteKalkulationSettings::Fields(Y_Fields& f) {
  f.Version(L"Y_OptimierteKalkulationSettings", 1);
  f(L"anpassungen", m_anpassungen);
}
