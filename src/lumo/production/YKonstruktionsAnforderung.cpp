/*
 * Resets, archives and exchanges the demands on a construction, and supplies the units for heights
 * and insulation values. The units are looked up at each call and may be missing, so the short
 * names fall back to fixed texts. YFieldInEinheit also serves the building height of
 * Y_EinsatzEmpfehlung.
 */
#include "lumo/production/YKonstruktionsAnforderung.h"

#include "platform/trade/YEinheitId.h"
#include "platform/trade/YGeldServer.h"

namespace {
Y_LStringW KurzBezOder(const IEinheit* einheit, const Y_LStringW& ersatz) {
  return einheit ? einheit->GetKurzBez() : ersatz;
}
}  // namespace

// Serves both directions. Saving converts the quantity first, so with metres 250 cm is written as
// 2.5; loading reads the number and yields 2.5 m. The unit itself is not archived, so changing the
// one passed here would alter the meaning of existing archives.
void YFieldInEinheit(Y_Fields& f, Y_Menge& menge, const IEinheit* einheit, int since) {
  Y_Menge umgerechnet(einheit);
  if (!f.IsLoading()) umgerechnet.SetValue(menge);
  double wert = umgerechnet.GetValue();
  f({}, wert, since);
  // Replaces the quantity as a whole, including the unit it had before.
  if (f.IsLoading()) menge = Y_Menge(wert, einheit);
}

Y_KonstruktionsAnforderung::Y_KonstruktionsAnforderung(bool reset) {
  if (reset) Reset();
}

void Y_KonstruktionsAnforderung::Reset() {
  // A new quantity that already carries its unit, so no earlier value or unit survives the reset.
  m_WaermeschutzWert = Y_Menge(GetWaermeschutzEinheit());
  m_WindlastWert = Y_AtWindlastWerte::WL_Npd();
  m_LuftdurchlaessigkeitsWert = Y_AtLuftdurchlaessigkeitsWerte::LD_Npd();
  m_SchlagregenDichtheitsWert = Y_AtSchlagregenDichtheitWerte::SRD_Npd();
}

const IEinheit* Y_KonstruktionsAnforderung::GetGebaeudeHoeheEinheit() {
  return YGetEinheitenServer().GetEntry(Y_EinheitId::Meter);
}
const IEinheit* Y_KonstruktionsAnforderung::GetWaermeschutzEinheit() {
  return YGetEinheitenServer().GetEntry(Y_EinheitId::UWert);
}
Y_LStringW Y_KonstruktionsAnforderung::GetGebaeudeHoeheEinheitKurzBez() {
  return KurzBezOder(GetGebaeudeHoeheEinheit(), L"m");
}
Y_LStringW Y_KonstruktionsAnforderung::GetWaermeschutzEinheitKurzBez() {
  return KurzBezOder(GetWaermeschutzEinheit(), L"W/m²K");
}

void Y_KonstruktionsAnforderung::Fields(Y_Fields& f) {
  // Without a usable version nothing further is read. The calls below fix the order of the fields
  // in the archive.
  if (!f.Version(StaticClassName(), 3)) return;
  YFieldInEinheit(f, m_WaermeschutzWert, GetWaermeschutzEinheit());
  f({}, m_WindlastWert);
  f({}, m_LuftdurchlaessigkeitsWert);
  f({}, m_SchlagregenDichtheitsWert);
}

void Y_KonstruktionsAnforderung::Exchange(Y_Fields& f) {
  f(L"windlast", m_WindlastWert, f.IfKnown | f.IfSet);
  f(L"luftdurchlaessigkeit", m_LuftdurchlaessigkeitsWert, f.IfKnown | f.IfSet);
  f(L"schlagregendichtheit", m_SchlagregenDichtheitsWert, f.IfKnown | f.IfSet);
  f(L"waermeschutz", m_WaermeschutzWert, f.Required | f.InClass);
}
Y_EXCHANGE_OF_FIELDS(Y_KonstruktionsAnforderung, Exchange)
