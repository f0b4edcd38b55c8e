#include "lumo/pricebases/YPreisTabellenZugriff.h"

#include "lumo/measures/YArtikelMenge.h"
#include "lumo/postab/IPosTabEntry.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/services/YServiceCall.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YSubItem.h"
#include "platform/trade/YMenge.h"
#include "platform/trade/YYtradeModulHelper.h"

static constexpr Y_LStringW s_ohnePreis = L"ERF_ERR_PREISTAB_NO_PRICE";

template <class LookUp>
bool Y_PreisTabellenZugriff::SumUp(Y_TabellenPreisValue& summe, Y_Error& error, LookUp lookUp) const {
  summe = {};
  Y_ObjArray<Y_Menge> breiten, hoehen;
  int anzahl = 0;
  if (!m_entry.GetArtikelMenge().GetPreisTabellenZugriffsMasse(breiten, hoehen, anzahl))
    return YFail(error, L"ERF_ERR_PREISTAB_ACCESS_RASTER_INVALID");
  for (std::size_t i = 0; i < std::size_t(anzahl); ++i) {
    Y_TabellenPreisValue preis;
    if (!lookUp(breiten[i], hoehen[i], preis)) return false;
    summe.ListenPreis += preis.ListenPreis;
    summe.EkPreis += preis.EkPreis;
    summe.VkPreis += preis.VkPreis;
  }
  return true;
}

bool Y_PreisTabellenZugriff::ErmittlePreisTabellenPreis(const Y_PreisTabelle& tabelle, const Y_LStringW& formelText,
                                                        Y_TabellenPreisValue& summe, Y_Error& error) const {
  Y_PreisTabellenFormel formel(&tabelle);
  const bool gelesen = formel.SetFormel(formelText, &error);  // if not, the user is still told of missing measures
  return SumUp(summe, error,
               [&](const Y_Menge& breite, const Y_Menge& hoehe, Y_TabellenPreisValue& preis) {
                 if (!gelesen) return false;
                 Y_PreisTabellenLookUpResult zelle;
                 return (tabelle.LookUp(breite, hoehe, zelle) && zelle.GetFormelResult(formel, preis)) ||
                        YFail(error, s_ohnePreis, {breite.ToString(), hoehe.ToString()});
               }) &&
         gelesen;  // also where nothing had to be looked up
}

bool Y_PreisTabellenZugriff::ErmittlePreisTabellenPreisPerService(const Y_LStringW& kurzBez, const Y_LStringW& formel,
                                                                  bool zumVerkauf, Y_TabellenPreisValue& summe,
                                                                  Y_Error& error) const {
  Y_LumoServiceCallProcessor service(Y_LumoHelper::GetDefaultWorkSpace());
  Y_ExchangeContainerInfo info;
  return SumUp(summe, error, [&](const Y_Menge& breite, const Y_Menge& hoehe, Y_TabellenPreisValue& preis) {
    Y_ExchangeItemClass anfrage(L"service_data");
    anfrage.AddItem(L"key", kurzBez);
    anfrage.AddItem(L"preistabformel", formel);
    if (!m_entry.IsKonstruktionsEntry() && !m_entry.IsAnbauEntry())  // which that module does not know
      anfrage.AddItem(L"vk_artikelnummer", m_entry.GetArtikelNr());
    YAddObject(anfrage, L"zugriffsbreite", breite, &info);
    YAddObject(anfrage, L"zugriffshoehe", hoehe, &info);
    if (!service.ProcessStocksvcServiceCall(L"$preistab_preis", anfrage, &info))
      return YFail(error, service.GetError());
    const auto antwort = service.ExtractAnswer();
    if (!Y_YtradeModulHelper::IsServiceResultOK(antwort.get(), error) ||
        !Y_ServiceCall::Holds(antwort.get(), {L"lppreis", L"ekpreis", L"vkpreis"}, &error))
      return false;
    return YReadItem(antwort.get(), error, [&] {
      const bool einkauf = YReadValue(*antwort, L"ekpreis", preis.EkPreis);
      const bool verkauf = YReadValue(*antwort, L"vkpreis", preis.VkPreis);
      const bool gefunden = YReadValue(*antwort, L"lppreis", preis.ListenPreis) || einkauf || verkauf;
      return (zumVerkauf ? verkauf : gefunden) || YFail(error, s_ohnePreis, {breite.ToString(), hoehe.ToString()});
    });
  });
}
