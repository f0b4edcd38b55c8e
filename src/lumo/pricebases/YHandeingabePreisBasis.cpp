/*
 * Holds purchase, list and sales price as separate amounts and moves the sales price along when an
 * evaluation brings another purchase price. A surcharge is not stored: changing it only sets a new
 * sales price. An update remembers the old pair of prices, replaces the purchase side and then
 * lets FolgeEkPreis carry the old ratio over, so these steps cannot change places.
 */
#include "lumo/pricebases/YHandeingabePreisBasis.h"

#include "lumo/pricebases/IAuswerteBasis.h"
#include "lumo/pricebases/YPreisBasisFields.h"
#include "platform/appfw/YRequired.h"
#include "platform/core/YMultiState.h"
#include "platform/trade/YProzent.h"

Y_HandeingabePreisBasis::Y_HandeingabePreisBasis(const Y_Waehrung* waehrung)
    : Y_PreisBasis(Art::Handeingabe, Material::EinPreis, waehrung) {}
Y_HandeingabePreisBasis::Y_HandeingabePreisBasis(const Y_Waehrung* waehrung, const Y_AtZubehoerPreisDarst& darstellung,
                                                 const X_Currency& listenPreis, const Y_Currency& ekPreis,
                                                 const Y_Currency& vkPreis)
    : Y_HandeingabePreisBasis(waehrung) {
  m_preisDarst = darstellung;
  m_listenPreis = listenPreis;
  m_ek[0].SetValue(ekPreis);
  m_vk.SetValue(vkPreis);
}
// Purchase and sales price start equal, that is, with a surcharge of zero.
Y_HandeingabePreisBasis::Y_HandeingabePreisBasis(const Y_Waehrung* waehrung, const Y_AtZubehoerPreisDarst& darstellung,
                                                 const X_Currency& listenPreis, const Y_Currency& preis)
    : Y_HandeingabePreisBasis(waehrung, darstellung, listenPreis, preis, preis) {}
Y_HandeingabePreisBasis::Y_HandeingabePreisBasis(const Y_Waehrung* waehrung, const Y_AtZubehoerPreisDarst& darstellung,
                                                 const X_Currency& listenPreis, const Y_MaterialPreise& material)
    : Y_HandeingabePreisBasis(waehrung, darstellung, listenPreis, Y_Currency()) {
  // The purchase amounts have to be taken from the list before it is emptied, and before m_vk
  // copies the first of them. The installation amount does not enter the sales price.
  SetMaterial(material);
  m_material.RemoveAll();  // only its sums count
  m_vk.SetValue(m_ek[0]);
}
Y_HandeingabePreisBasis::Y_HandeingabePreisBasis(const Y_Waehrung* waehrung, const Y_AtZubehoerPreisDarst& darstellung,
                                                 const X_Currency& listenPreis, const Y_MaterialPreise& material,
                                                 const Y_Currency& vkPreis)
    : Y_HandeingabePreisBasis(waehrung, darstellung, listenPreis, material) {
  m_vk.SetValue(vkPreis);
}

// ---- Changes

bool Y_HandeingabePreisBasis::SetLPreis(const Y_Currency& preis) {
  // The list price belongs to the purchase side, so hiding the sales price does not block it.
  if (IsEkUnterdrueckt()) return false;
  m_listenPreis = preis;
  return true;
}
bool Y_HandeingabePreisBasis::SetVkPreis(const Y_Currency& preis) {
  if (IsVkUnterdrueckt()) return false;
  m_vk.SetValue(preis);
  return true;
}
bool Y_HandeingabePreisBasis::ChangeVkZuschlagBetragTo(const Y_Currency& betrag, bool) {
  return SetVkPreis(m_ek[0] + betrag);
}
// The percentage is taken of the purchase price and rounded before it is added: 12.5 percent on 80
// are 10, which gives a sales price of 90. On a purchase price of zero it would always come to
// nothing; CanChangeVkZuschlag tells that beforehand.
bool Y_HandeingabePreisBasis::ChangeVkZuschlagProzentTo(const Y_Prozent& prozent, bool keepVkPreis) {
  return ChangeVkZuschlagBetragTo(Runde(Y_Percent::CalcPercentage(prozent, m_ek[0].GetValue())), keepVkPreis);
}

// A sales price has no ratio to a purchase price of zero, and stays.
void Y_HandeingabePreisBasis::FolgeEkPreis(Y_Currency bisherEk, Y_Currency bisherVk, bool keepVkPreis) {
  if (keepVkPreis || bisherEk.IsZero()) return;
  // The old pair gives the ratio, and m_ek[0] must already hold the new price: 80 and 100 make 125
  // percent, so a new purchase price of 96 leads to 120.
  const Y_Percent verhaeltnis = Y_Percent::CalcPercent(bisherVk, bisherEk);
  m_vk.SetValue(Y_Percent::CalcPercentage(verhaeltnis, m_ek[0].GetValue()));
}

bool Y_HandeingabePreisBasis::UpdatePreisBasisDatenFromAuswertBasis(IPosTabEntry* entry, int update,
                                                                    IAuswerteBasis* auswertung) {
  if (!auswertung) return false;
  const Y_MultiState grund(update);
  const bool neueAuswertung = grund.IsStateSet(NeueAuswertung), keepVkPreis = grund.IsStateSet(KeepVkPreis);
  // Read before the load, so that it describes the basis as it was before this update.
  const bool abhaengig = auswertung->DependsOnVermassung(), nochOhnePreis = HasError() && IsZeroValuePrice();
  if (neueAuswertung || abhaengig) {  // the evaluation looks up anew what it answers below
    X_Currency listenPreis, vkPreis;
    Y_MaterialPreise material;
    if (!Load([&](Y_Error& error) {
          return auswertung->LoadHandPreisBasisData(entry, listenPreis, material, vkPreis, error);
        }))
      return true;
    // A new price table names a sales price, and then that is the one to keep. So is the first one that is found.
    if (((neueAuswertung && abhaengig && keepVkPreis) || nochOhnePreis) && HasWert(vkPreis))
      m_vk.SetValue(vkPreis.ToCurrency());
  }

  // Remembered after a loaded sales price may have been taken over, but before SetEkPreise
  // overwrites the purchase price. If that was zero, FolgeEkPreis leaves the sales price alone.
  const Y_Currency bisherEk = m_ek[0], bisherVk = m_vk;
  // An evaluation without a list price empties the stored one, so no outdated amount remains.
  m_listenPreis = auswertung->SupportsLPreis() ? X_Currency(auswertung->GetLPreis()) : X_Currency();
  const bool behalten = m_ekAnpassung && !grund.IsStateSet(DropEkAnpassung) && !(neueAuswertung && abhaengig);
  if (!behalten) SetEkPreise(auswertung->GetUrEkPreis(), auswertung->GetMontageUrEkPreis());
  // Judged for the purchase prices that now stand, whether kept or taken, hence after SetEkPreise.
  m_ekAnpassung = IsEkAngepasst(*auswertung);
  FolgeEkPreis(bisherEk, bisherVk, keepVkPreis);
  if (!keepVkPreis && m_vk.IsZeroValue()) m_vk.SetValue(auswertung->GetUrEkPreis());  // it is not sold for nothing
  return true;
}

// ---- Storage and exchange

void Y_HandeingabePreisBasis::Fields(Y_PreisBasisFields& f) {
  // Version 1 has no block of the base class. Versions 1 and 2 have no sales price, so it is set
  // to the purchase price once that is read.
  const int version = f.Version(StaticClassName(), 3);
  if (version != 1) f.Inner([this](Y_PreisBasisFields& inner) { Y_PreisBasis::Fields(inner); });
  f(L"listenpreis", m_listenPreis, 3);
  f(L"einkaufspreis", m_ek[0]);
  f(L"montageeinkaufspreis", m_ek[1], 3);
  f(L"verkaufspreis", m_vk, 3);
  if (version == 1 || version == 2) m_vk = m_ek[0];
}

bool Y_HandeingabePreisBasis::SetPreisBasisDatenByImported(const Y_ExchangeItem* item, Y_Error& error) {
  return YReadItem(item, error, [&] {
    const Y_ExchangeItemClass* const quelle = TakeImport(item, {L"a_preis"}, error);
    if (!quelle) return false;
    // Amounts are cleared only when a source was found; otherwise the old ones stay.
    SetToZeroValue();
    Y_Currency preis, listenPreis;
    YReadValue(*quelle, L"a_preis", preis);
    // Both sides start from a_preis and are replaced only by a value of their own: a_preis 50 with
    // just a vk_preis of 70 gives purchase 50 and sales 70.
    Y_Currency ekPreis = preis, vkPreis = preis;
    YReadValue(*quelle, L"ek_preis", ekPreis);
    YReadValue(*quelle, L"vk_preis", vkPreis);
    if (YReadValue(*quelle, L"l_preis", listenPreis)) m_listenPreis = listenPreis;
    m_ek[0].SetValue(ekPreis);
    m_vk.SetValue(vkPreis);
    return true;
  });
}
