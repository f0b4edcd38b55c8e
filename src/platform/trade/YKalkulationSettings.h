#pragma once
#include "platform/core/XDataType.h"
#include "platform/core/YMap.h"
#include "platform/core/YRecord.h"
#include "platform/fwd.h"

template <class Wert>
using Y_ObjKalkMap =  // by article number and key
    Y_Map<std::pair<Y_LStringW, Y_LStringW>, Wert>;

class Y_ObjektKalkulationSettings : public Y_Record {  // special material prices for one building project
  Y_RECORD(Y_ObjektKalkulationSettings)
  explicit Y_ObjektKalkulationSettings(int version = 2);
  Y_FIELD(int, Version)                                          // the argument of GetObjKalkKey
  Y_MaterialCompareMode GetCorrespondingMatCompareMode() const;  // merges by the keys of this version
  bool DoesVersionMatch(const Y_ObjektKalkulationSettings& other) const;
  bool IsEmpty() const;
  void Reset();  // the version stays
  void SetPreis(const Y_ObjKalkKey& key, Y_Currency preis);
  bool AdjustPreis(const Y_ObjKalkKey& key, Y_Currency& preis) const;  // false: no price for the key, unchanged
  template <class TMaterial>                                           // whatever has GetPreis and SetPreis
  bool AdjustPreis(const Y_ObjKalkKey& key, TMaterial& material) const {
    Y_Currency preis = material.GetPreis();
    if (!AdjustPreis(key, preis)) return false;
    material.SetPreis(preis);
    return true;
  }

 private:
  Y_ObjKalkMap<Y_Currency> m_preise;
};
class Y_OptKalkSettingsEntry : public Y_Record {
  Y_RECORD(Y_OptKalkSettingsEntry)
  Y_FIELD(X_Double, Anpassung)  // cutting waste in percent
};
class Y_OptimierteKalkulationSettings : public Y_Record {  // result of the bar optimisation, per material
  Y_RECORD(Y_OptimierteKalkulationSettings)
  void Reset();
  void SetAdjustment(const Y_ObjKalkKey& key, const Y_OptKalkSettingsEntry& eintrag);
  bool AdjustMaterial(const Y_ObjKalkKey& key, Y_Material& material) const;  // Y_Material::SetOptimierung

 private:
  Y_ObjKalkMap<Y_OptKalkSettingsEntry> m_anpassungen;
};
