/*
 * Stores, loads and copies what both kinds of document have in common, and calls the virtual table
 * methods of the derived class for the lines. There are two stored forms, the archive with its
 * version and the exchange item with its keys, and TextFields serves both. In each of them the
 * table comes after the shared data.
 */
#include "lumo/boq/YLvBeleg.h"

#include "lumo/takeover/YPositionsUebernahmeInLvManager.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YSubItem.h"

namespace {
constexpr Y_LStringW s_split = L"lvepsplitinfo", s_format = L"lvgliederungsformat", s_formeln = L"lvpreiskalksettings";
constexpr Y_LStringW s_positionen = L"lvpositionen";
}  // namespace

bool Y_LvBeleg::GetUebNachfolgerBelegeIds(Y_Kid_Set& belege) const {
  return SearchNachfolger(belege, [](const Y_AtVKBelegArt& art) { return art.IstAngebot() || art.IstHauptAuftrag(); });
}

// It takes back what has gone into a quote or an order. No document hands anything on to it.
std::unique_ptr<Y_PositionsUebernahmeManager> Y_LvBeleg::CreateUebernahmeManager(Bewegung bewegung) const {
  return bewegung == Bewegung::Ruecknahme ? std::make_unique<Y_PositionsUebernahmeInLvManager>(GetVorgang()) : nullptr;
}

// The cast is unchecked, so other must be a Y_LvBeleg. The table is left to the override in the
// derived class, which calls this first.
void Y_LvBeleg::CopyBaseDataFrom(const Y_Beleg& other) {
  Y_Beleg::CopyBaseDataFrom(other);
  const auto& lv = static_cast<const Y_LvBeleg&>(other);
  m_GaebId = lv.m_GaebId;
  m_GaebNr = lv.m_GaebNr;
  m_GaebDesc = lv.m_GaebDesc;
  m_ProjektNr = lv.m_ProjektNr;
  m_ProjektDesc = lv.m_ProjektDesc;
  m_LvTabNummerFormat = lv.m_LvTabNummerFormat;
  m_epSplit = lv.m_epSplit;
  m_formeln = lv.m_formeln;
}

void Y_LvBeleg::TextFields(Y_Fields& f) {
  f(L"gaebid", m_GaebId, 4);
  f(L"gaebnr", m_GaebNr, 6);
  f(L"gaebdesc", m_GaebDesc, 8);
  f(L"projektnr", m_ProjektNr, 8);
  f(L"projektdesc", m_ProjektDesc, 8);
}

void Y_LvBeleg::Fields(Y_Fields& f) {
  Y_Beleg::Fields(f);
  const int version = f.Version(ClassName(), 9);
  if (version < 2) return;  // the record of version 1 ends here
  TextFields(f);
  f({}, m_epSplit, 7);
  // Records of versions 2 to 6 hold only the names of the splits. Each name becomes an entry,
  // after the list is emptied so that none from before remains.
  if (Y_String_Array namen; version < 7) {
    f({}, namen);
    m_epSplit.RemoveAll();
    for (const Y_LStringW& name : namen) m_epSplit.AddTail(Y_EpSplitEntry(name));
  }
  f({}, m_LvTabNummerFormat, 5);
  f({}, m_formeln, 9);
  TabellenFields(f);
}

bool Y_LvBeleg::BaseDataToExchangeItem(Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) const {
  if (!Y_Beleg::BaseDataToExchangeItem(item, info)) return false;
  Y_Fields f = Y_Fields::ToItem(&item, info);
  // TextFields is not const because it also reads into the members. Here it only writes them to
  // the item.
  const_cast<Y_LvBeleg*>(this)->TextFields(f);
  YAddObject(item, s_split, m_epSplit, info);
  YAddObject(item, s_format, m_LvTabNummerFormat, info);
  YAddObject(item, s_formeln, m_formeln, info);
  return TabelleToItem(item.AddNew<Y_ExchangeItemClass>(s_positionen), info);
}

// The table comes last: its entries take the currencies from the document.
bool Y_LvBeleg::BaseDataFromExchangeItem(const Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) {
  Y_Fields f = Y_Fields::FromItem(&item, info);
  TextFields(f);
  YReadObject(item, s_split, m_epSplit, info, Y_IfMissing::Skip);
  YReadObject(item, s_format, m_LvTabNummerFormat, info, Y_IfMissing::Skip);
  // The positions and the formulas must be there, while split and number format may be missing.
  // The positions are looked up before the base data is read, so their absence is noticed early.
  // By then the text fields are already overwritten: after a false the document may hold a mixture
  // of old and new data.
  const Y_ExchangeItemClass* const positionen = YRequiredClass(item, s_positionen);
  return positionen && m_formeln.FromExchangeItem(YRequiredClass(item, s_formeln), info) &&
         Y_Beleg::BaseDataFromExchangeItem(item, info) && TabelleFromItem(*positionen, info);
}
