/*
 * Builds number validators for prices from the format of a currency, with the unit added to the
 * symbol for article prices. The formats are shared through the format server under a name made of
 * prefix, unit and ISO code, and are registered again when the one found there differs.
 */
#include "lumo/settlement/YValidatorFactory.h"

#include "platform/core/YFormatServer.h"
#include "platform/trade/IEinheit.h"
#include "platform/trade/YWaehrung.h"

namespace {
// Two documents may hold one currency with other places or signs, so a registered format serves only while it fits.
std::unique_ptr<Y_NumberValidator> CreateValidator(const Y_LStringW& name, const Y_CurrencyFormat& format) {
  auto bekannt = YGetFormatServer().GetFormat<Y_CurrencyFormat>(name);
  const auto merkmale = [](const Y_CurrencyFormat& f) {
    return std::tuple(f.GetNbrOfDecimals(), f.GetDecimalSeparator(), f.GetThousandSeparator(), f.GetSymbol());
  };
  // A currency registered with two decimals and now wanted with three differs here, and the new
  // format is registered under the same name.
  if (!bekannt || merkmale(*bekannt) != merkmale(format)) bekannt = YGetFormatServer().RegisterFormat(name, format);
  auto validator = std::make_unique<Y_NumberValidator>(true);
  validator->SetFormat(std::move(bekannt));
  return validator;
}
}  // namespace

std::unique_ptr<Y_NumberValidator> Y_ValidatorFactory::CreatePreisValidator(const Y_Waehrung* waehrung) const {
  return waehrung ? CreateValidator(GetFormatPrefix() + waehrung->GetIsoCode(), CreateFormat(*waehrung)) : nullptr;
}

// The unit is part of the name because it is part of the symbol: prices by the metre and by the
// piece need formats of their own.
std::unique_ptr<Y_NumberValidator> Y_ValidatorFactory::CreateArtikelPreisValidator(const IEinheit* einheit,
                                                                                   const Y_Waehrung* waehrung) const {
  if (!einheit || !waehrung) return nullptr;
  // In any factory the prefix of positions: only they have prices by the unit.
  return CreateValidator(L"LUMO-" + einheit->GetKurzBez() + L"-" + waehrung->GetIsoCode(),
                         CreateArtikelPreisFormat(*einheit, *waehrung));
}

Y_CurrencyFormat Y_ValidatorFactory::CreateFormat(const Y_Waehrung& waehrung) { return waehrung.CreateFormat(); }

Y_CurrencyFormat Y_ValidatorFactory::CreateArtikelPreisFormat(const IEinheit& einheit, const Y_Waehrung& waehrung) {
  // A copy, so the symbol of the plain currency format stays without the unit.
  Y_CurrencyFormat format = CreateFormat(waehrung);
  format.SetSymbol(format.GetSymbol() + L"/" + einheit.GetKurzBez());
  return format;
}
