#pragma once
#include "platform/core/YClass.h"
#include "platform/fwd.h"

// A quantity in a unit. It is never rounded, only its text is. Between units that do not match the number stays.
class Y_Menge {
 public:
  static constexpr double m_kZeroValue = 0.0;
  static const Y_Menge& GetNullMenge();  // 0, no unit
  Y_Menge() = default;
  explicit Y_Menge(double wert) : m_wert(wert) {}                    // no unit
  explicit Y_Menge(const IEinheit* einheit) : m_einheit(einheit) {}  // 0 in that unit
  explicit Y_Menge(const Y_ID& einheit);  // from the server; no unit when it has none of that id
  Y_Menge(double wert, const IEinheit* einheit) : m_wert(wert), m_einheit(einheit) {}
  Y_Menge(double wert, const Y_ID& einheit);

  double GetValue() const { return m_wert; }
  const IEinheit* GetEinheit() const { return m_einheit; }   // may be null
  void SetEinheit(const IEinheit* einheit, bool umrechnen);  // false: relabelled, the number stays
  void SetValue(double wert) { m_wert = wert; }              // in the own unit
  void SetValue(double wert, const IEinheit* von);           // converted into the own unit
  void SetValue(const Y_Menge& menge) { SetValue(menge.m_wert, menge.m_einheit); }  // the same with the other's unit
  const IRunder* GetRunder() const;  // to the unit's places, for display; never null
  Y_LStringW ToString() const;
  Y_Menge& operator+=(double wert);
  Y_Menge operator-(double wert) const;
  Y_Menge operator*(int anzahl) const;
  bool operator==(const Y_Menge& other) const;
  Y_ARCHIVE_OPS  // the number alone
  Y_EXCHANGE_OPS
  void Fields(Y_Fields& f);  // in a Y_Record: unit id, short name and number

 private:
  double m_wert = m_kZeroValue;
  const IEinheit* m_einheit = nullptr;  // of the server: stays valid
};
