/*
 * Writes a construction to an exchange item and reads it back, accepting the versions 1 to 6. Both
 * ways include the part of the base class, which the writer calls last and the reader first.
 * Whether a missing part is a failure depends, for several parts, on the version of the item.
 */
#include "lumo/entries/YKonstruktionsEntry.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YSubItem.h"

namespace {
constexpr int s_version = 6;
}

bool Y_KonstruktionsEntry::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  Y_ExchangeItemClass* ziel = YItemClass(item);
  if (!ziel) return false;
  ziel->AddVersionEntry(s_version, StaticLowerClassName());
  ziel->AddItem(L"id", m_kid);
  ziel->AddItem(L"inputsvcentry_id", m_inputsvcEntryId);
  KonstruktivWerteToItem(*ziel);
  ziel->AddItem(L"defaultpreisdarstzuschlaege", m_zuschlagPreisDarst.Get());
  ziel->AddItem(L"posnummeronline", m_posNbrOnline.ToString());
  ziel->AddItem(L"qorvposinfo", m_technikStand);
  ziel->AddItem(L"einsatzbereich", m_einsatzBereich.Get());
  // The results are gathered in ok, so a list that fails does not keep the later ones from being
  // written.
  bool ok = KonstruktivTeileToItem(*ziel, info);
  ok &= YAddList(*ziel, L"technische_materialliste", m_materialListe, info);
  ok &= YAddList(*ziel, L"cetextzuordnungen", m_ceTexte, info);
  ok &= YAddList(*ziel, L"banweisungliste", m_bearbeitungen, info);
  ok &= YAddList(*ziel, L"technische_infos", m_technikInfos, info);
  ok &= YAddObject(*ziel, L"konstruktionsfehlerliste", m_technikError, info);
  if (m_anforderungen) ok &= YAddObject(*ziel, L"konstruktionsanforderungen", *m_anforderungen, info);
  if (m_merkmale.Get()) ziel->AddItem(m_merkmale.Get()->CreateCopy());
  // The base class stands before ok and so writes its part even after a failure above.
  return Y_KonstruktivKind::ToExchangeItem(item, info) && ok;
}

bool Y_KonstruktionsEntry::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) {
  const Y_ExchangeItemClass* quelle = YItemClass(item);
  // An item of another kind gives -1 and is refused here, before the lambda below dereferences
  // quelle.
  const int version = quelle ? quelle->CheckVersionRange(StaticLowerClassName(), 1, s_version) : -1;
  if (version < 0 || !Y_KonstruktivKind::FromExchangeItem(item, info)) return false;
  const bool gelesen = YReadItem(item, [&] {
    YReadValue(*quelle, L"defaultpreisdarstzuschlaege", m_zuschlagPreisDarst);
    if (Y_LStringW nummer; YReadValue(*quelle, L"posnummeronline", nummer)) m_posNbrOnline.Restore(nummer);
    YReadValue(*quelle, L"qorvposinfo", m_technikStand);
    if (!YReadValue(*quelle, L"einsatzbereich", m_einsatzBereich))
      m_einsatzBereich = Y_AtEinsatzBereich::FensterMittenbereich();
    // Up to version 5 an item has one text id in place of the list cetextzuordnungen; it becomes
    // an entry of that list.
    if (Y_ID text; version < 6 && YReadValue(*quelle, L"id_cetext", text)) AddAltenCEText(text);
    m_merkmale = Y_ItemValue(quelle->GetItem(L"tec_merkmale"));
    m_anforderungen.reset();

    const Y_TeilLeser teile(*quelle, info);
    // A version 1 item may lack the key, and ziel then stays as it is. From version 2 on the
    // result of Daten counts.
    const auto daten = [&](const Y_LStringW& key, Y_CompressedArchive& ziel) {
      return (version == 1 && !quelle->GetItem(key)) || teile.Daten(key, ziel);
    };
    if (!daten(L"technikdaten", m_technikdaten)) return false;
    if (!daten(L"grunddaten", m_grunddaten)) return false;
    if (!KonstruktivFromItem(*quelle, info, version < 4, version < 5)) return false;
    if (!teile.Pflicht(L"konstruktionsfehlerliste", m_technikError)) return false;
    if (version >= 6 && !teile.Wahlweise(L"cetextzuordnungen", m_ceTexte)) return false;
    if (version >= 3 && !teile.Pflicht(L"banweisungliste", m_bearbeitungen)) return false;
    // Requirements are optional: without the item the entry ends up with none, since they were
    // reset above.
    if (!quelle->GetItem(L"konstruktionsanforderungen")) return true;
    m_anforderungen.emplace().Reset();  // what the item does not name is not determined
    return teile.Pflicht(L"konstruktionsanforderungen", *m_anforderungen);
  });
  // Materials whose required optimisation is still open set the same mark that StoreMaterialDaten
  // sets and clears.
  if (!m_materialListe.AreRequiredOptimiert()) m_dirty.SetState(DirtyMaterial);
  return gelesen;
}
