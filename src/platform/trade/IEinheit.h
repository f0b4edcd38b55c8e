#pragma once
#include "platform/appfw/YMultiLanguageRTFText.h"
#include "platform/core/YID.h"
#include "platform/core/YRecord.h"
#include "platform/fwd.h"
#include "platform/trade/YStammdatenServer.h"

// A unit of quantities. Its places and its format only serve to show them.
class IEinheit : public Y_Stammsatz {
  Y_RECORD(IEinheit)
  IEinheit() : m_Zaehler(1), m_Nenner(1) {}
  Y_FIELD(Y_LStringW, BasisEinheitKey)  // units with the same key convert into each other
  // 1 of this unit = Zaehler / Nenner of the base unit, both whole numbers.
  Y_FIELD(double, Zaehler)
  Y_FIELD(double, Nenner)
  Y_FIELD(int, NkStellen)
  Y_FIELD(Y_LStringW, FormatName)  // for Y_NumberValidator::LoadFormat; empty: no format of its own
  Y_FIELD(Y_MultiLanguageRTFText, Text)
  const IEinheit* GetBasisEinheit() const { return m_basis; }  // of its key; null: the server has none
  double ToBasis(double wert) const { return m_Zaehler == m_Nenner ? wert : wert * m_Zaehler / m_Nenner; }
  double FromBasis(double wert) const { return m_Zaehler == m_Nenner ? wert : wert * m_Nenner / m_Zaehler; }
  bool IsStueckKompatibel() const;                              // its base unit is the piece
  std::shared_ptr<const Y_NumberBaseFormat> GetFormat() const;  // the named one, else plain numbers with its places
  std::unique_ptr<Y_Validator> CreateValidator() const;

 private:
  friend class Y_UC_Einheiten;
  mutable const IEinheit* m_basis = nullptr;  // set by the server whenever units change
};
