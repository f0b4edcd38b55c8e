// The archive record and the exchange item of a deduction position.
#include "lumo/deductions/YAbzPosEntry.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YSubItem.h"
#include "platform/trade/IEinheit.h"
#include "platform/trade/YEinheitenUmrechner.h"

namespace {

// The archive record and the exchange item count their versions apart: {7, 4} is a list that
// records hold from version 7 on and items from version 4 on.
struct Seit {  // the first versions that hold a list
  int Archive, Item;
};

}  // namespace

// The twelve lists in the order of both forms.
template <class Besuch>
void Y_AbzPosEntry::ForEachListe(Y_JeAnsicht<Summen>& anteilig, Besuch visit) {
  // Each call visits two lists, first that of Mandant, then that of Gp: L"ant_" and L"possummen"
  // give the keys ant_possummen and ant_gppossummen. The archive gets no keys and finds a list by
  // its place alone, so the order of the calls must stay.
  const auto both = [&](Y_JeAnsicht<Summen>& summen, auto liste, const Y_LStringW& prefix, const Y_LStringW& key,
                        Seit seit) {
    visit(summen.Mandant.*liste, prefix + key, seit);
    visit(summen.Gp.*liste, prefix + L"gp" + key, seit);
  };
  both(m_ganz, &Summen::Netto, {}, L"possummen", {1, 1});
  both(m_ganz, &Summen::Dienst, {}, L"dienstleistungsanteil", {7, 4});
  both(m_ganz, &Summen::Rabatt, {}, L"rabattsummen", {2, 1});
  both(anteilig, &Summen::Netto, L"ant_", L"possummen", {5, 2});
  both(anteilig, &Summen::Dienst, L"ant_", L"dienstleistungsanteil", {7, 4});
  both(anteilig, &Summen::Rabatt, L"ant_", L"rabattsummen", {5, 2});
}

// For a while, the share was stored as a billed quantity.
void Y_AbzPosEntry::SetAnteilFromMenge(const Y_Menge& abgerechnet) {
  // 5 billed of 20 make 25 percent. A quantity of zero cannot be divided by, and the row then
  // counts as billed in full.
  const bool ohneMenge = m_menge.GetValue() == Y_Menge::m_kZeroValue;
  m_anteil = ohneMenge ? 100.0 : abgerechnet.GetValue() / m_menge.GetValue() * 100.0;
}

// ---- Archive

void Y_AbzPosEntry::OwnFields(Y_Fields& f, Y_Archive& archive) {
  const int version = f.Version(ClassName(), 9);
  if (version == 0) return;
  f({}, m_stueck);
  // The number still has to be read from those records, or the texts after it would start at the
  // wrong place.
  if (version < 4) archive.LoadInt32();  // no longer used
  for (Y_LStringW* text : {&m_PosNbr, &m_PosNbrArchitekt, &m_ArtikelNr, &m_PosType}) f({}, *text);
  f({}, m_Breite);
  f({}, m_Hoehe);
  if (version >= 3) {
    const IEinheit* einheit = m_menge.GetEinheit();
    YEinheitFields(f, einheit, Y_KidFactory::GetKidKeinenEintrag());
    if (f.IsLoading() && !f.HasFailed()) m_menge.SetEinheit(einheit, false);
  }
  // The number alone: f would store the unit once more.
  if (f.IsLoading()) m_menge.LoadFromArchive(archive);
  else m_menge.StoreToArchive(archive);
  // The quantity is read at its place in the record but used only at the end: m_anteil, which is
  // read after it, would overwrite the share made from it.
  const bool mitAbgerechneterMenge = version >= 6 && version <= 8;
  Y_Menge abgerechnet;
  if (mitAbgerechneterMenge) abgerechnet.LoadFromArchive(archive);
  f({}, m_anteil, 4);
  // A row that has no lists for its share stores those of m_ganz in their place, so the layout of
  // the record does not depend on it.
  Y_JeAnsicht<Summen> anteilig = GetAnteilig();
  ForEachListe(anteilig, [&](auto& liste, const Y_LStringW&, Seit seit) { f({}, liste, seit.Archive); });
  if (f.IsLoading()) {
    SetAnteilig(std::move(anteilig));
    // Not every record brings position data; without this the row would keep what it held before
    // loading.
    m_positionData = Y_Archive();
  }
  if (version >= 8) PositionDataFields(f, archive);

  // The share has to be final before the prices are renewed from it.
  if (mitAbgerechneterMenge) SetAnteilFromMenge(abgerechnet);
  if (version < 9) AktualisierePreisDaten();  // whose sums old records lack, or have for another share
}

// A flag, then the length and the bytes. The flag tells the state of the row when storing and that
// of the record when loading.
void Y_AbzPosEntry::PositionDataFields(Y_Fields& f, Y_Archive& archive) {
  bool vorhanden = HasPositionRef();
  f({}, vorhanden);
  if (!vorhanden) return;
  if (f.IsLoading()) {
    if (const Y_ArchiveRef stored = archive.LoadBytes(archive.LoadCount())) m_positionData = *stored;
    return;
  }
  archive.StoreInt32(m_positionData.Bufsize());
  archive.StoreBytes(m_positionData.pBuffer(), m_positionData.Bufsize());
}

// ---- Exchange item

void Y_AbzPosEntry::ValueFields(Y_Fields& f) {
  double anteil = m_anteil.GetValue();
  X_Blob positionData;
  if (HasPositionRef()) positionData = Y_ArchiveRef(std::make_unique<Y_Archive>(m_positionData));
  f(L"positionsnummer", m_PosNbr);
  f(L"posnummerarchitekt", m_PosNbrArchitekt);
  f(L"vkartikelnummer", m_ArtikelNr);
  f(L"postype", m_PosType);
  f(L"bv_stk", m_stueck);
  f(L"breite", m_Breite, f.IfSet);
  f(L"hoehe", m_Hoehe, f.IfSet);
  f(L"abrechnungsfaktor", anteil);
  f(L"positiondata", positionData);
  if (!f.IsLoading()) return;
  m_anteil = anteil;
  m_positionData = positionData.IsNull() ? Y_Archive() : *positionData.ToKArchiveSC();
}

bool Y_AbzPosEntry::BaseDataToExchangeItem(Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) const {
  if (!Y_AbzTabEntry::BaseDataToExchangeItem(item, info)) return false;
  auto& self = const_cast<Y_AbzPosEntry&>(*this);
  item.AddVersionEntry(6, LowerClassName());
  Y_Fields f = Y_Fields::ToItem(&item, info);
  self.ValueFields(f);
  Y_JeAnsicht<Summen> anteilig = GetAnteilig();
  bool geschrieben = true;
  self.ForEachListe(anteilig, [&](const auto& liste, const Y_LStringW& key, Seit) {
    geschrieben &= YAddList(item, key, liste, info);
  });
  // YAddObject stands first, so the quantity is written even after a list has failed.
  return YAddObject(item, L"artikelmenge", m_menge, info) && geschrieben;
}

bool Y_AbzPosEntry::BaseDataFromExchangeItem(const Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) {
  if (!Y_AbzTabEntry::BaseDataFromExchangeItem(item, info)) return false;
  const int version = item.CheckVersionRange(LowerClassName(), 1, 6);
  if (version < 1) return false;
  Y_Fields f = Y_Fields::FromItem(&item, info);
  ValueFields(f);
  if (f.HasFailed() || !YReadObject(item, L"artikelmenge", m_menge)) return false;
  if (version >= 3 && version <= 5) {
    // The billed quantity replaces the factor that ValueFields has read. It starts with the unit
    // of m_menge, which therefore has to be read before it.
    Y_Menge abgerechnet(m_menge.GetEinheit());
    if (!YReadObject(item, L"abrechnungsmenge", abgerechnet)) return false;
    SetAnteilFromMenge(abgerechnet);
  }

  Y_JeAnsicht<Summen> anteilig;
  bool gelesen = true;
  // A version 1 item has four of the lists, version 2 eight and version 4 all twelve. If a
  // required one is missing the result is false, but the others are still read.
  ForEachListe(anteilig, [&](auto& liste, const Y_LStringW& key, Seit seit) {
    if (version < seit.Item) return;
    const Y_ExchangeItemSequence* const stored = YRequiredSequence(item, key);
    gelesen &= stored && liste.FromExchangeItem(stored, info);
  });
  SetAnteilig(std::move(anteilig));
  if (version < 6) AktualisierePreisDaten();
  return gelesen;
}
