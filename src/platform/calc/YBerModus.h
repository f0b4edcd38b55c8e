#pragma once
#include "platform/core/YObjArray.h"
#include "platform/core/YRecord.h"
#include "platform/fwd.h"
#include "platform/trade/YMenge.h"

// A calculation mode: a named quantity that formulas and price tables ask an entry for. Names ignore case.
class Y_BerModus : public Y_Record {
  Y_RECORD(Y_BerModus)
  explicit Y_BerModus(const Y_LStringW& name = {}) : m_name(name) {}
  const Y_LStringW& GetName() const { return m_name; }
  Y_FIELD(Y_Menge, Menge)
  int GetANummer() const {  // 1 to 9 for "A1" to "A9", else 0
    const wchar_t* const name = m_name.c_str();
    if (m_name.Length() != 2 || (name[0] != L'A' && name[0] != L'a')) return 0;
    return name[1] >= L'1' && name[1] <= L'9' ? name[1] - L'0' : 0;
  }
  bool IsTechnikVar() const;      // "B" or "b" and digits
  bool NichtBeantwortet = false;  // neither a measure nor the technique module has it; not stored

 private:
  Y_LStringW m_name;
};
using Y_BerModiList = Y_ObjArray<Y_BerModus>;

class Y_TechnikBerModus : public Y_Record {  // one that the technique module delivers
  Y_RECORD(Y_TechnikBerModus)
  Y_TechnikBerModus(const Y_LStringW& name = {}, const Y_Menge& menge = {}, const Y_Menge& exakt = {})
      : m_name(name), m_menge(menge), m_exakt(exakt) {}
  const Y_LStringW& GetName() const { return m_name; }
  const Y_Menge& GetMenge() const { return m_menge; }
  const Y_Menge& GetMengeExact() const { return m_exakt; }

 private:
  Y_LStringW m_name;
  Y_Menge m_menge, m_exakt;
};
class Y_TechnikBerModiList : public Y_ObjArray<Y_TechnikBerModus> {
 public:
  Y_TechnikBerModiList() = default;
  explicit Y_TechnikBerModiList(const Y_BerModiList& alt);  // from old records
};
