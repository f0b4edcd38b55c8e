#pragma once
#include "lumo/fwd.h"
#include "platform/core/YPtrArray.h"
#include "platform/trade/YQuendQuery.h"

// A query under the key by which the host finds and runs it.
class Y_LumoAbfrage : public IObject {
  Y_CLASS(Y_LumoAbfrage)
  explicit Y_LumoAbfrage(const Y_LStringW& key = {}, std::unique_ptr<Y_QuendQueryBasis> daten = nullptr)
      : m_Key(key), m_daten(std::move(daten)) {}
  Y_LumoAbfrage(const Y_LumoAbfrage& other);
  Y_LumoAbfrage& operator=(const Y_LumoAbfrage& other);

  Y_FIELD(Y_LStringW, Key)
  Y_QuendQueryBasis* GetQueryDaten() const { return m_daten.get(); }  // may be null
  Y_LStringW GetTitel() const { return m_daten ? m_daten->GetTitel() : Y_LStringW(); }
  Y_ARCHIVE_OPS
  Y_EXCHANGE_OPS

 private:
  std::unique_ptr<Y_QuendQueryBasis> m_daten;
};

class Y_LumoAbfragenListe : public Y_PtrArray<Y_LumoAbfrage, Y_ListSingleTyp> {
  Y_CLASSNAME(Y_LumoAbfragenListe)
  Y_LumoAbfrage* pFindKey(const Y_LStringW& key) const;  // ignores case
  Y_ARCHIVE_OPS
  Y_EXCHANGE_OPS
};
