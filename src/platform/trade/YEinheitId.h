#pragma once
#include "platform/core/YID.h"

// The basic units, which every installation has under these ids.
namespace Y_EinheitId {
inline constexpr Y_ID Stueck{10101}, Meter{10102}, Millimeter{10104}, Quadratmeter{10105}, Kubikmeter{10106},
    Kilogramm{10107}, Minute{10112}, Stunde{10113}, Arbeiter{10115}, UWert{10116};  // U value: W/(m²K)
}  // namespace Y_EinheitId
