#pragma once
#include "platform/core/YID.h"
#include "platform/fwd.h"

// The business partners of the example host, behind the service gateway. All are in Stammdaten::Inland and pay by
// Stammdaten::Zahlung.
namespace Partner {
inline constexpr Y_ID Berger{5001};   // "K-100", a private customer without conditions
inline constexpr Y_ID Hofmann{5002};  // "K-200", a builder: the discount scheme, the customer discount, Keller as agent
inline constexpr Y_ID Keller{5003};   // "V-10", the agent

void Register();  // as the module "partysvc"; the entry-module settings that were saved for partners begin empty

// What Y_VkVorgang::SetGpData takes; null: no such partner, or his conditions cannot be read just now.
std::unique_ptr<Y_ExchangeItemClass> CreateDaten(const Y_ID& kid);
}  // namespace Partner
