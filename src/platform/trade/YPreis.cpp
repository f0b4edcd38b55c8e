/*
 * Keeps an amount of money and rounds it where it is set. The constructors that take an amount, +=
 * and division by a number other than zero all end in SetValue, which rounds; multiplication,
 * SetZeroValue and loading write m_wert directly. The currency supplies the format for ToString
 * and, where the caller names none, the rounder.
 */
#include "platform/trade/YPreis.h"

#include "platform/trade/IRunder.h"
#include "platform/trade/YWaehrung.h"

Y_Preis::Y_Preis() = default;
Y_Preis::Y_Preis(double wert, const Y_Waehrung* waehrung)
    : Y_Preis(wert, waehrung, waehrung ? waehrung->GetRunder() : nullptr) {}
Y_Preis::Y_Preis(Y_Currency wert, const Y_Waehrung* waehrung)
    : Y_Preis(wert, waehrung, waehrung ? waehrung->GetRunder() : nullptr) {}
// The rounder is set before the body runs, because SetValue already rounds with it.
Y_Preis::Y_Preis(double wert, const Y_Waehrung* waehrung, const IRunder* runder) : m_runder(runder) {
  SetWaehrung(waehrung);
  SetValue(wert);
}
Y_Preis::Y_Preis(Y_Currency wert, const Y_Waehrung* waehrung, const IRunder* runder) : m_runder(runder) {
  SetWaehrung(waehrung);
  SetValue(wert);
}

// Only the address of the data is kept, so they must outlive the price.
void Y_Preis::SetWaehrung(const Y_Waehrung* waehrung) { m_waehrung = waehrung ? &waehrung->GetDaten() : nullptr; }

void Y_Preis::SetValue(double wert) {
  if (wert == 0) return SetZeroValue();  // as most discounts and shares: nothing to round
  if (m_runder) m_runder->Runde(wert);
  m_wert = Y_Currency::FromDouble(wert);
}
void Y_Preis::SetValue(Y_Currency wert) {
  if (m_runder) m_runder->Runde(wert);
  m_wert = wert;
}

Y_Preis::operator Y_Currency() const { return m_wert; }
bool Y_Preis::IsZeroValue() const { return m_wert.IsZero(); }

Y_LStringW Y_Preis::ToString() const {
  static const Y_WaehrungsDaten ohneWaehrung;
  const Y_WaehrungsDaten& daten = m_waehrung ? *m_waehrung : ohneWaehrung;
  return m_wert.ToString(daten.DezimalTrenner, daten.NkStellen);
}

Y_Preis& Y_Preis::operator+=(Y_Currency betrag) {
  SetValue(m_wert + betrag);
  return *this;
}
Y_Preis Y_Preis::operator*(int anzahl) const {
  Y_Preis produkt = *this;
  // Bypasses SetValue, as a whole multiple of an amount on the grid lies on it too: 3 times 0.05
  // is 0.15.
  produkt.m_wert = m_wert * anzahl;
  return produkt;
}
Y_Preis Y_Preis::operator/(int anzahl) const {
  Y_Preis teil = *this;
  // Zero is caught before the division, which would give infinity or no number at all. With a
  // rounder to the nearest 0.01, 10.00 / 3 gives 3.33, so the parts need not add up to the whole.
  if (anzahl == 0) teil.SetZeroValue();
  else teil.SetValue(ToDouble() / anzahl);
  return teil;
}

Y_Currency operator+(const Y_Preis& a, const Y_Preis& b) { return a.GetValue() + b.GetValue(); }
Y_Currency operator-(const Y_Preis& a, const Y_Preis& b) { return a.GetValue() - b.GetValue(); }
bool operator==(const Y_Preis& a, const Y_Preis& b) { return a.GetValue() == b.GetValue(); }
std::strong_ordering operator<=>(const Y_Preis& a, const Y_Preis& b) { return a.GetValue() <=> b.GetValue(); }

void Y_Preis::StoreToArchive(Y_Archive& archive, Y_ArchiveInfo* info) const { m_wert.StoreToArchive(archive, info); }
void Y_Preis::LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo* info) { m_wert.LoadFromArchive(archive, info); }
