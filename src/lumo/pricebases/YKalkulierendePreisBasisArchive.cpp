#include "lumo/pricebases/YKalkPreisBasis.h"
#include "lumo/pricebases/YPreisBasisFields.h"
#include "lumo/pricebases/YTeilKalkPreisBasis.h"
#include "platform/appfw/YRequired.h"

void Y_KalkulierendePreisBasis::Fields(Y_PreisBasisFields& f) {
  const int version = IsTeilKalkPreisBasis() ? f.Version(Y_TeilKalkPreisBasis::StaticClassName(), 4)
                                             : f.Version(Y_KalkPreisBasis::StaticClassName(), 11);
  if (version != 1 || IsTeilKalkPreisBasis())
    f.Inner([this](Y_PreisBasisFields& inner) { Y_PreisBasis::Fields(inner); });
  KettenFelder(f, version);
}

void Y_KalkulierendePreisBasis::KettenFelder(Y_PreisBasisFields& f, int version) {
  const bool teilKalk = IsTeilKalkPreisBasis();
  constexpr int nie = 0;
  // In archives since which version: of the calculation, and of the partial calculation
  const auto feld = [&](int seitKalk, int seitTeilKalk, const Y_LStringW& key, auto& wert) {
    if (const int seit = teilKalk ? seitTeilKalk : seitKalk; seit != nie) f(key, wert, seit);
  };
  auto& [artikel, montage] = m_anteile;
  feld(1, 1, L"einkaufspreis", m_ek[0]);
  feld(nie, 1, L"verkaufspreis", m_vk);
  feld(1, 1, L"lohnkosten", artikel.lohn);
  feld(1, 1, L"fertigungsgmkosten", artikel.fertigungsGMK);
  feld(5, 1, L"fertigungsgmkostensatz_res", artikel.fertigungsGMKSatz);
  feld(1, 1, L"verschnittsatz", m_verschnittSatz);
  if (!teilKalk && version >= 1 && version <= 7) {  // one surcharge for each stage, between two unused numbers
    double unbenutzt = 0, herstell = 0, selbstKosten = 0;
    if (version <= 2) f({}, unbenutzt);
    f({}, herstell);
    f({}, selbstKosten);
    f({}, unbenutzt);
    m_herstellSaetze.AddTail(herstell);
    m_selbstKostenSaetze.AddTail(selbstKosten);
  }
  feld(1, 1, L"fixanteilmgk", m_fixAnteilMGK);
  feld(1, 1, L"fixanteillohn", m_fixAnteilLohn);
  feld(1, 1, L"fixanteilfgk", m_fixAnteilFGK);
  feld(1, 1, L"fixanteilhsk", m_fixAnteilHSK);
  feld(11, 4, L"fremdkalkschema", m_fremdKalkSchema);
  feld(9, 2, L"kalkgmkonrohmenge", m_kalkAufRohMaterial);
  feld(1, 1, L"zeit", artikel.minuten);
  feld(3, 1, L"materialgemeinkostenliste", artikel.gemeinKosten);
  feld(8, 1, {}, m_herstellSaetze);
  feld(8, nie, {}, m_selbstKostenSaetze);
  feld(4, nie, {}, m_verkaufsSaetze);
  feld(6, 1, L"montagezeit", montage.minuten);
  feld(6, 1, L"montageeinkaufspreis", m_ek[1]);
  feld(6, 1, L"montagelohnkosten", montage.lohn);
  feld(6, 1, L"montagefertigungsgmkosten", montage.fertigungsGMK);
  feld(6, 1, L"montagefertigungsgmkostensatz_res", montage.fertigungsGMKSatz);
  feld(6, 1, L"montagematerialgemeinkostenliste", montage.gemeinKosten);
  feld(10, 3, {}, artikel.rechner);
  feld(10, 3, {}, montage.rechner);

  if (!teilKalk && version >= 1 && version <= 2) SetGemeinKosten(0.0);  // else the material would cost nothing
  if (!teilKalk && version >= 3 && version <= 5) MirrorGemeinKosten();
  if (teilKalk || !(f.IsLoading() || m_fremdKalkSchema)) return;
  // The sales price that another system gave: archives have it with the calculated amounts.
  if (!f.IsArchive()) f(L"verkaufspreis", m_vk);
  else if (f.IsLoading() && m_fremdKalkSchema) m_vk.SetValue(artikel.rechner.GetKalkVerkaufsPreis());
}

// ---- Exchange

namespace {
// The single surcharges in an item: a sequence, and the key of the only one that the first versions knew.
struct SatzListe {
  Y_LStringW key, element, einziger;
  Y_Real_Array<>& saetze;

  void ToItem(Y_ExchangeItemClass& ziel) const {
    auto& liste = ziel.AddNew<Y_ExchangeItemSequence>(key);
    for (const double satz : saetze) liste.AddItem(element, satz);
  }
  bool FromItem(const Y_ExchangeItemClass& quelle) const {  // false: one is no value
    saetze.RemoveAll();
    if (double satz; YReadValue(quelle, einziger, satz)) saetze.AddTail(satz);
    const Y_ExchangeItemSequence* const liste = quelle.GetItemSequence(key);
    if (!liste) return true;
    saetze.RemoveAll();
    for (const auto& element : *liste) {
      if (!element->GetExchangeValue()) return false;
      saetze.AddTail(element->GetExchangeValue()->GetDoubleValue());
    }
    return true;
  }
};
std::vector<SatzListe> GetSatzListen(bool teilKalk, Y_Real_Array<>& herstell, Y_Real_Array<>& selbstKosten,
                                     Y_Real_Array<>& verkauf) {
  if (teilKalk) return {{L"herstellkostenZuschlagSaetze", L"hkzuschlag", {}, herstell}};  // readers ignore the case
  return {{L"verkaufszuschlagsaetze", L"vkzuschlag", {}, verkauf},
          {L"selbstkostenzuschlagsaetze", L"skzuschlag", L"selbstkostenzuschlagsatz", selbstKosten},
          {L"herstellkostenzuschlagsaetze", L"hkzuschlag", L"herstellzuschlagsatz", herstell}};
}
}  // namespace

bool Y_KalkulierendePreisBasis::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  if (!Y_PreisBasis::ToExchangeItem(item, info)) return false;
  Y_ExchangeItemClass& ziel = *item->GetExchangeItemClass();
  ziel.AddVersionEntry(3, LowerClassName());
  auto& eigene = const_cast<Y_KalkulierendePreisBasis&>(*this);  // which are only read
  for (const SatzListe& liste : GetSatzListen(IsTeilKalkPreisBasis(), eigene.m_herstellSaetze,
                                              eigene.m_selbstKostenSaetze, eigene.m_verkaufsSaetze))
    liste.ToItem(ziel);
  return true;
}

bool Y_KalkulierendePreisBasis::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) {
  return YReadItem(item, [&] {
    const Y_ExchangeItemClass* const quelle = YItemClass(item);
    const int version = quelle ? quelle->CheckVersionRange(LowerClassName(), 1, 3) : -1;
    if (version < 0 || !Y_PreisBasis::FromExchangeItem(item, info)) return false;
    if (!YRequiredSequence(*quelle, L"materialgemeinkostenliste")) return false;
    if (version == 1) MirrorGemeinKosten();
    else if (!YRequiredSequence(*quelle, L"montagematerialgemeinkostenliste")) return false;
    for (const SatzListe& liste :
         GetSatzListen(IsTeilKalkPreisBasis(), m_herstellSaetze, m_selbstKostenSaetze, m_verkaufsSaetze))
      if (!liste.FromItem(*quelle)) return false;
    KalkuliereArtikelPreis();  // the item has no calculated amounts
    return true;
  });
}

bool Y_KalkulierendePreisBasis::SetPreisBasisDatenByImported(const Y_ExchangeItem* item, Y_Error& error) {
  return YReadItem(item, error, [&] {
    const Y_ExchangeItemClass* const quelle = TakeImport(item, {L"verschnittsatz"}, error);
    if (quelle) YReadValue(*quelle, L"verschnittsatz", m_verschnittSatz);
    return quelle != nullptr;
  });
}
