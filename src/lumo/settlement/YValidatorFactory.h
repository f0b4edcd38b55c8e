#pragma once
#include "platform/core/YValidator.h"

// Makes the validators with which the host checks and shows typed prices. Null: no currency, or no unit.
class Y_ValidatorFactory : public IObject {
  Y_CLASSNAME(Y_ValidatorFactory)
  virtual Y_LStringW GetFormatPrefix() const = 0;  // of the names under which the format server keeps its formats
  std::unique_ptr<Y_NumberValidator> CreatePreisValidator(const Y_Waehrung* waehrung) const;
  std::unique_ptr<Y_NumberValidator> CreateArtikelPreisValidator(const IEinheit* einheit,
                                                                 const Y_Waehrung* waehrung) const;  // "€/m"
  static Y_CurrencyFormat CreateFormat(const Y_Waehrung& waehrung);
  static Y_CurrencyFormat CreateArtikelPreisFormat(const IEinheit& einheit, const Y_Waehrung& waehrung);
};

class Y_PosTabValidatorFactory final : public Y_ValidatorFactory {
  Y_CLASS(Y_PosTabValidatorFactory)
  Y_LStringW GetFormatPrefix() const override { return L"LUMO-"; }
};

class Y_SumTabValidatorFactory final : public Y_ValidatorFactory {
  Y_CLASS(Y_SumTabValidatorFactory)
  Y_LStringW GetFormatPrefix() const override { return L"STAB-"; }
};
