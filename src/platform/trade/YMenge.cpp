/*
 * Keeps a number together with a pointer to its unit, converts between units, formats the number
 * and moves it in and out of archives, exchange items and records. Conversion goes through
 * Y_EinheitenUmrechner, while the unit decides on the decimal places or names a format. When data
 * are read, the unit is looked up again by id and short name, and a unit that is named but not
 * found is told apart from no unit at all.
 */
#include "platform/trade/YMenge.h"

#include "platform/core/YArchive.h"
#include "platform/core/YDouble.h"
#include "platform/core/YError.h"
#include "platform/core/YExchangeItem.h"
#include "platform/core/YFormatServer.h"
#include "platform/core/YItemParts.h"
#include "platform/core/YMakeString.h"
#include "platform/core/YRecord.h"
#include "platform/trade/IRunder.h"
#include "platform/trade/YEinheitenUmrechner.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YYtradeModulHelper.h"

namespace {
constexpr int s_nkStellenOhneEinheit = 2;

// False: they name a unit that is gone, and the target keeps its own.
bool TakeEinheit(const IEinheit*& ziel, const Y_ID& kid, const Y_LStringW& kurzBez) {
  const IEinheit* const einheit = YFindeEinheit(kid, kurzBez);
  // Neither id nor short name means a quantity without unit, which is valid: the target is then
  // set to null.
  const bool bekannt = einheit || (!kid.IsValid() && kurzBez.IsEmpty());
  if (bekannt) ziel = einheit;
  return bekannt;
}
}  // namespace

const Y_Menge& Y_Menge::GetNullMenge() {
  static const Y_Menge menge;
  return menge;
}

Y_Menge::Y_Menge(const Y_ID& einheit) : m_einheit(YGetEinheitenServer().GetEntry(einheit)) {}
Y_Menge::Y_Menge(double wert, const Y_ID& einheit) : m_wert(wert), m_einheit(YGetEinheitenServer().GetEntry(einheit)) {}

void Y_Menge::SetEinheit(const IEinheit* einheit, bool umrechnen) {
  // The conversion needs the old unit, so it comes before the assignment. 1200 mm set to m becomes
  // 1.2 with conversion and 1200 m without.
  if (umrechnen) Y_EinheitenUmrechner::ConvertDoubleValue(m_wert, m_einheit, einheit, NoError());
  m_einheit = einheit;
}
void Y_Menge::SetValue(double wert, const IEinheit* von) {
  // Here the number is converted and the own unit stays: 1200 given in mm to a quantity in m is
  // stored as 1.2.
  if (von != m_einheit) Y_EinheitenUmrechner::ConvertDoubleValue(wert, von, m_einheit, NoError());
  m_wert = wert;
}

const IRunder* Y_Menge::GetRunder() const {
  return Y_RunderAufNkStellen::Get(m_einheit ? m_einheit->GetNkStellen() : s_nkStellenOhneEinheit);
}

Y_LStringW Y_Menge::ToString() const {
  if (!m_einheit) return MakeString(m_wert, s_nkStellenOhneEinheit);
  // A unit need not name a format. Without a name, or when the server has no such format, its
  // decimal places are used.
  const auto format = m_einheit->GetFormatName().IsEmpty()
                          ? nullptr
                          : YGetFormatServer().GetFormat<Y_NumberBaseFormat>(m_einheit->GetFormatName());
  if (!format) return MakeString(m_wert, m_einheit->GetNkStellen());
  if (format->GetSymbol().IsEmpty()) return format->ToString(m_wert);
  // The symbol is removed from a copy, because the format belongs to the server and others use it
  // too. The text is thus the number without a symbol.
  Y_NumberBaseFormat ohneSymbol = *format;
  ohneSymbol.SetSymbol({});
  return ohneSymbol.ToString(m_wert);
}

Y_Menge& Y_Menge::operator+=(double wert) {
  m_wert += wert;
  return *this;
}
Y_Menge Y_Menge::operator-(double wert) const { return Y_Menge(m_wert - wert, m_einheit); }
Y_Menge Y_Menge::operator*(int anzahl) const { return Y_Menge(m_wert * anzahl, m_einheit); }

bool Y_Menge::operator==(const Y_Menge& other) const {
  // Units are compared by id, so two objects for the same unit are equal. Nothing is converted:
  // 1000 mm and 1 m are different.
  const auto kid = [](const IEinheit* einheit) { return einheit ? einheit->GetKid() : Y_ID(); };
  return (m_einheit == other.m_einheit || kid(m_einheit) == kid(other.m_einheit)) &&
         AreDoublesEqual(m_wert, other.m_wert);
}

void Y_Menge::StoreToArchive(Y_Archive& archive, Y_ArchiveInfo*) const { archive.StoreDouble(m_wert); }
// The unit is not in the archive, so the number is read in whatever unit the quantity already has.
void Y_Menge::LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo*) { m_wert = archive.LoadDouble(); }

bool Y_Menge::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo*) const {
  Y_ExchangeItemClass* const ziel = YItemClass(item);
  if (!ziel) return false;
  ziel->AddItem(L"wert", m_wert);
  ziel->AddItem(L"einheitid", YGetKid(m_einheit));
  ziel->AddItem(L"einheit", YGetKurzBez(m_einheit));
  // The text is only for display by the receiver; FromExchangeItem does not read it back.
  ziel->AddItem(L"text", ToString());
  return true;
}

bool Y_Menge::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo*) {
  return YReadItem(item, [&] {
    const Y_ExchangeItemClass* const quelle = YItemClass(item);
    const Y_ExchangeValue* const wert = YItemValue(quelle, L"wert");
    const std::optional<X_Double> zahl = wert ? wert->Convert<X_Double>() : std::nullopt;
    // A missing or unconvertible number refuses the item before anything is changed.
    if (!zahl) return false;
    m_wert = zahl->GetValue();
    const Y_ExchangeValue* const kid = quelle->GetItemValue(L"einheitid");
    const Y_ExchangeValue* const kurzBez = quelle->GetItemValue(L"einheit");
    if (!kid && !kurzBez) return true;  // the number alone, in the unit that the target has
    return TakeEinheit(m_einheit, kid ? kid->GetKidValue() : Y_ID(),
                       kurzBez ? kurzBez->GetStringValue() : Y_LStringW());
  });
}

void Y_Menge::Fields(Y_Fields& f) {
  // These locals carry the current unit when storing. When loading, Y_Fields overwrites them, and
  // TakeEinheit turns them back into a pointer.
  Y_ID kid = m_einheit ? m_einheit->GetKid() : Y_ID();
  Y_LStringW kurzBez = YGetKurzBez(m_einheit).GetValue();
  f(L"einheitid", kid);
  f(L"einheit", kurzBez);
  f(L"wert", m_wert);
  // 1200 mm without the unit would be 1200 m to a formula: an item is refused, but a stored document has to open.
  if (!f.IsLoading() || f.HasFailed() || TakeEinheit(m_einheit, kid, kurzBez)) return;
  YReportError(L"ERF_ERR_EINHEIT_NOT_FOUND_KEY", {kurzBez});
  // With keys the read fails; without them the message is all, and the document opens with the
  // number in the unit that the target had.
  if (f.Has(L"wert")) f.Fail();  // only an item has keys
}
