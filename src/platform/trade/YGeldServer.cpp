/*
 * Looks up currencies and units in the master data and ties each unit to the base unit it can be
 * converted to. Units are referred to by pointer, so a reload exchanges their contents and keeps
 * the objects, and Link then has to find base units by key again. The accessor functions for all
 * the servers of the header are defined at the end.
 */
#include "platform/trade/YGeldServer.h"

#include "platform/trade/YKalkSchema.h"
#include "platform/trade/YMWSTSystem.h"
#include "platform/trade/YPreisDBSchema.h"
#include "platform/trade/YRabattschema.h"
#include "platform/trade/YSkontoZahlung.h"
#include "platform/trade/YZuAbschlag.h"

const Y_Waehrung* Y_UC_Waehrungen::GetStdWaehrung(const Y_LStringW& isoCode) const {
  // Case does not matter, so "eur" finds "EUR". The result points into the server's record and is
  // no copy.
  const auto* const satz =
      Search([&](const auto& einer) { return einer.GetWert().GetIsoCode().CompareNoCase(isoCode) == 0; });
  return satz ? &satz->GetWert() : nullptr;
}

namespace {
bool IsBasisEinheit(const IEinheit& einheit) {  // 0 / 0: never filled in
  // Equal and not zero is enough, so 5 / 5 counts like 1 / 1.
  const bool eins = einheit.GetZaehler() == einheit.GetNenner() && einheit.GetZaehler() != 0;
  return eins && !einheit.GetBasisEinheitKey().IsEmpty();
}
}  // namespace

const IEinheit* Y_UC_Einheiten::GetBasisEinheit(const Y_LStringW& basisKey) const {
  return Search(
      [&](const IEinheit& einheit) { return IsBasisEinheit(einheit) && einheit.GetBasisEinheitKey() == basisKey; });
}
void Y_UC_Einheiten::Exchange(Satz& bisher, Satz& neuer) const {
  // Swapping the contents keeps the address that documents hold: the old object now carries the
  // new data, and the old data leaves with the other one.
  std::swap(static_cast<IEinheit&>(*bisher), static_cast<IEinheit&>(*neuer));
}
void Y_UC_Einheiten::Link(const Saetze& saetze) const {
  std::map<Y_LStringW, const IEinheit*> basisEinheiten;
  const auto einheiten =
      saetze | std::views::transform([](const Y_Stammsatz* satz) { return static_cast<const IEinheit*>(satz); });
  // All base units are gathered before any unit is linked, since a unit may stand in front of its
  // base. If two share a key, emplace keeps the first.
  for (const IEinheit* einheit : einheiten)
    if (IsBasisEinheit(*einheit)) basisEinheiten.emplace(einheit->GetBasisEinheitKey(), einheit);
  for (const IEinheit* einheit : einheiten) {
    const auto basis = basisEinheiten.find(einheit->GetBasisEinheitKey());
    // A unit with 1 / 1000 gets the base of its key, one with 0 / 1000 gets null, because its
    // factor could not be used in both directions. A 1 / 1 unit finds itself.
    const bool umrechenbar = basis != basisEinheiten.end() && einheit->GetZaehler() > 0 && einheit->GetNenner() > 0;
    const IEinheit* const neue = umrechenbar ? basis->second : nullptr;
    if (einheit->m_basis != neue) einheit->m_basis = neue;  // other threads may read units that have not changed
  }
}

Y_STAMMDATEN_SERVER_BODY(YGetWaehrungsServer, Y_UC_Waehrungen, L"WAEHRUNG")
Y_STAMMDATEN_SERVER_BODY(YGetEinheitenServer, Y_UC_Einheiten, L"EINHEIT")
Y_STAMMDATEN_SERVER_BODY(YGetMWSTKeySystemServer, Y_UC_MWSTKeys, L"MWSTKEY")
Y_STAMMDATEN_SERVER_BODY(YGetRabattSchemaServer, Y_UC_RabattSchema, L"RABATTSCHEMA")
Y_STAMMDATEN_SERVER_BODY(YGetKundenRabattServer, Y_UC_KundenRabatte, L"KUNDENRABATT")
Y_STAMMDATEN_SERVER_BODY(YGetWarenGruppenRabattServer, Y_UC_WarenGruppenRabatte, L"WARENGRUPPENRABATT")
Y_STAMMDATEN_SERVER_BODY(YGetZuAbschlagServer, Y_UC_ZuAbschlaege, L"ZUABSCHLAG")
Y_STAMMDATEN_SERVER_BODY(YGetLieferartServer, Y_UC_Lieferarten, L"LIEFERART")
Y_STAMMDATEN_SERVER_BODY(YGetKalkSchemaServer, Y_UC_KalkSchema, L"KALKSCHEMA")
Y_STAMMDATEN_SERVER_BODY(YGetPreisDBSchemaServer, Y_UC_PreisDBSchema, L"PREISDBSCHEMA")
Y_STAMMDATEN_SERVER_BODY(YGetSkontoZahlungServer, Y_UC_SkontoZahlung, L"SKONTOZAHLUNG")
