/*
 * Takes over prices, description and price table from the answers of the technical module. Each
 * reader first gets the kind of evaluation into a local and calls SetArt only after its checks, so
 * an answer without a valid kind changes no description. The readers differ in what else they
 * touch: a full answer brings prices and report, an assignment leaves both alone, and an import
 * sets the prices to zero. They also differ in whether an old price table key survives.
 */
#include "lumo/pricebases/YXTechnikAuswertung.h"

#include "lumo/postab/IPosTabEntry.h"
#include "platform/appfw/YMaterial.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YTechnikData.h"
#include "platform/appfw/YYappfwModulHelper.h"

Y_XTechnikAuswertung::Y_XTechnikAuswertung(const Y_Waehrung* waehrung) : Y_PreisAuswertung(Art::XTechnik, waehrung) {}
Y_XTechnikAuswertung::Y_XTechnikAuswertung(const Y_Waehrung* waehrung, const Y_TechnikAuswertArt& art)
    : Y_XTechnikAuswertung(waehrung) {
  SetArt(art);
}
void Y_XTechnikAuswertung::SetArt(const Y_TechnikAuswertArt& art) {
  m_editable = art.IsEditable();
  m_bezeichnung = art.GetText();
  m_userDefPart = art.GetUserDefPart();
}

bool Y_XTechnikAuswertung::IsEqual(const IAuswerteBasis* other) const {
  // An evaluation of another kind gives null here and so counts as unequal, as does a missing one.
  const auto* const andere = other ? other->GetXTechnikAuswertung() : nullptr;
  return andere && andere->m_editable == m_editable && andere->m_bezeichnung == m_bezeichnung &&
         andere->m_report == m_report && andere->m_preisTabKey == m_preisTabKey &&
         andere->m_userDefPart == m_userDefPart && HasGleichePreise(*andere);
}
bool Y_XTechnikAuswertung::SetAufpreisAuswerteBasisDaten(const IAuswerteBasis* other, Y_Error& error) {
  if (!Y_PreisAuswertung::SetAufpreisAuswerteBasisDaten(other, error)) return false;
  // What belongs to an answer of the module itself is cleared once the base has succeeded; if it
  // fails, these members stay.
  m_editable = false;
  m_report = {};
  m_userDefPart = {};
  return true;
}

Y_MaterialPreis Y_XTechnikAuswertung::GetMaterialPreis(const IPosTabEntry& entry) const {
  // Both kinds get the same two amounts; only the type of the material tells an article from a
  // construction.
  if (IsArtikel(entry)) return Y_MaterialPreisArtikel(m_ekPreis, m_montageEkPreis);
  return Y_MaterialPreisKonstruktion(m_ekPreis, m_montageEkPreis);
}
bool Y_XTechnikAuswertung::LoadTeilKalkMaterial(const IPosTabEntry& entry, const Y_MaterialListe& material,
                                                Y_MaterialPreise& preise) const {
  // A given material list takes the place of the module's own prices. Without one, those prices
  // become a single material, so the calculation has something to start from.
  if (material.Anzahl() > 0) return preise.InitByMaterialListe(material);
  preise.AddTail(GetMaterialPreis(entry));
  return true;
}

void Y_XTechnikAuswertung::Fields(Y_Fields& f, int) {
  // The number after a field is the version that introduced it. The names belong to the stored
  // records and must not change.
  f(L"lpreis", m_lPreis, 4);
  f(L"ekpreis", m_ekPreis);
  f(L"vkpreis", m_vkPreis);
  f(L"preisfindung", m_bezeichnung);
  f(L"preistabkey", m_preisTabKey, 2);
  f(L"report_as_string", m_report);
  f(L"dbschema", m_dbSchema);
  f(L"montageekpreis", m_montageEkPreis, 3);
  f(L"editable", m_editable, 5);
  f(L"userdefpart", m_userDefPart, 5);
}

// ---- What the technical module answers

static bool ReadArt(const Y_ExchangeItemClass& item, Y_TechnikAuswertArt& art, Y_Error& error) {
  // YRequiredClass gets the error to fill in, but FromExchangeItem only reports success or not, so
  // its message is set here.
  const Y_ExchangeItemClass* const quelle = YRequiredClass(item, L"technikauswertart", &error);
  return quelle && (art.FromExchangeItem(quelle) ||
                    YFail(error, L"STD_ERROR", {L"Y_TechnikAuswertArt::FromExchangeItem() failed"}));
}
void Y_XTechnikAuswertung::SetZeroValue() {
  // The kind of evaluation and the price table key are left alone; the import has set both just
  // before.
  SetZeroPreise();
  m_report = {};
  m_dbSchema.Reset();
}

// Where there were prices, their profit rate makes the new one. What is new needs its own, or it would be free.
bool Y_XTechnikAuswertung::HasVkPreis(const Y_ExchangeItemClass& item, Y_Error& error) const {
  bool vkGegeben = false;
  Y_Currency vkPreis;
  // The conditions stop at the first that holds. With both old prices at zero and sk_rech set, an
  // answer without vk_preis fails; with an old purchase price of 80 the same answer passes. The
  // amount read here is only a test and is dropped.
  return !m_ekPreis.IsZero() || !m_vkPreis.IsZero() || !YReadValue(item, L"sk_rech", vkGegeben) || !vkGegeben ||
         YReadRequired(item, L"vk_preis", vkPreis, &error);
}
bool Y_XTechnikAuswertung::SetAuswerteBasisDaten(const Y_ExchangeItem* item, Y_Error& error) {
  return YReadItem(item, error, [&] {
    const Y_ExchangeItemClass* const daten = YItemClass(item);
    Y_TechnikAuswertArt art;
    // The order matters: HasVkPreis looks at the old prices, so it must run before TakeKalkulation
    // replaces them. The checks that change nothing come first.
    if (!daten || !Y_YappfwModulHelper::CheckXKeyPresence(GetKalkulationsKeys(), daten, error) ||
        !Y_YappfwModulHelper::CheckXKeyPresence({L"preisreport"}, daten, error) || !ReadArt(*daten, art, error) ||
        !HasVkPreis(*daten, error) || !TakeKalkulation(*daten, error))
      return false;
    SetArt(art);
    // Emptied first, so that no report of earlier prices can remain beside the new ones.
    m_report = {};
    YReadValue(*daten, L"preisreport", m_report);
    if (Y_LStringW key; YReadValue(*daten, L"preistabelle", key)) m_preisTabKey = key;
    SetMontage(IsMontage(*daten));
    return true;
  });
}
bool Y_XTechnikAuswertung::UpdateAuswerteBasisDaten(const Y_ExchangeItem* item, Y_Error& error) {
  // With the key emptied first, an answer that names no price table leaves none, whereas
  // SetAuswerteBasisDaten alone would keep the old one. On failure only the key is put back.
  const X_String bisher = std::exchange(m_preisTabKey, Y_LStringW());
  const bool gelesen = SetAuswerteBasisDaten(item, error);
  if (!gelesen) m_preisTabKey = bisher;
  return gelesen;
}
bool Y_XTechnikAuswertung::UpdateZuordnungsDaten(const Y_ExchangeItem* item, Y_Error& error) {
  return YReadItem(item, error, [&] {
    const Y_ExchangeItemClass* const daten = YItemClass(item);
    Y_TechnikAuswertArt art;
    // Neither HasVkPreis nor TakeKalkulation is called, so an answer without prices is enough.
    if (!daten || !ReadArt(*daten, art, error)) return false;
    SetArt(art);
    if (Y_LStringW key; YReadValue(*daten, L"preistabelle", key)) m_preisTabKey = key;
    return true;
  });
}
bool Y_XTechnikAuswertung::SetAuswerteBasisDatenByImported(const Y_ExchangeItem* item, Y_Error& error) {
  return YReadItem(item, error, [&] {
    const Y_ExchangeItemClass* const import = YItemClass(item);
    Y_TechnikAuswertArt art;
    if (!import || !ReadArt(*import, art, error)) return false;
    SetArt(art);
    Y_LStringW key;  // a unit price has none
    if (!art.IsPreisAusEinzelPreisAuswertung()) YReadValue(*import, L"preistab_nr", key);
    // Assigned even when no key was read, so the previous table does not survive an import.
    m_preisTabKey = key;
    // With the prices at zero, the next full answer counts as new in HasVkPreis and must bring a
    // sales price if sk_rech is set.
    SetZeroValue();
    return true;
  });
}
