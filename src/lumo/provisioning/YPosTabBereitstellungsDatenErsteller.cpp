// The walk, and what the entries of a level have in common.
#include "lumo/provisioning/YPosTabBereitstellungsDatenErsteller.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/managers/YPositionEntryManager.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YPosTabEntryDaten.h"
#include "lumo/postab/YStueckzahl.h"
#include "lumo/provisioning/YMengeBereitstellungsDatenErsteller.h"
#include "lumo/status/YPositionsStatus.h"
#include "lumo/takeover/YPositionsUebernahmeInBestellungManager.h"
#include "lumo/takeover/YPositionsUebernahmeManager.h"
#include "platform/calc/IVorgabeZeiten.h"
#include "platform/calc/YAtZubehoerPreisDarst.h"
#include "platform/core/YErrorHandler.h"
#include "platform/screen/IRTFStream.h"
#include "platform/trade/YKalkSchema.h"
#include "platform/trade/YStammdaten.h"
#include "platform/trade/YTermin.h"
#include "platform/trade/YYtradeModulHelper.h"

using Ersteller = Y_PosTabBereitstellungsDatenErsteller;

// The two public constructors end here. The base class has already been given ziel as it is, so
// for a null pointer a target has to be created before the version is added.
Ersteller::Y_PosTabBereitstellungsDatenErsteller(IWorkSpace* workSpace, AtMode mode, Item* ziel, IWorkerThread* thread)
    : Y_BereitstellungsDatenErstellerBasis(workSpace, mode, ziel, thread),
      Y_PosTabBaumErsteller({.Geschrieben = AnyGoods}, GetError()) {
  if (!ziel) CreateEigenesZiel(L"service_data");
  AddVersion(1);
}

Ersteller::Y_PosTabBereitstellungsDatenErsteller(IWorkSpace* workSpace, AtMode mode, IWorkerThread* thread)
    : Y_PosTabBereitstellungsDatenErsteller(workSpace, mode, nullptr, thread) {}

Ersteller::Y_PosTabBereitstellungsDatenErsteller(IWorkSpace* workSpace, AtMode mode, Item& ziel, IWorkerThread* thread)
    : Y_PosTabBereitstellungsDatenErsteller(workSpace, mode, &ziel, thread) {}

bool Ersteller::DoWork(Y_PosTab* posTab) { return Write(posTab, std::nullopt); }
// An empty array is still a selection: m_auswahl is then set but contains nothing, and VisitEntry
// passes over every position. Only the overload without the array means all positions.
bool Ersteller::DoWork(Y_PosTab* posTab, const Y_Kid_Array& positionen) { return Write(posTab, Y_Kid_Set(positionen)); }

bool Ersteller::Write(Y_PosTab* posTab, std::optional<Y_Kid_Set> auswahl) {
  if (!posTab || !posTab->GetOwner()) return false;
  // The document and the selection have to be in place before the walk, because VisitEntry and the
  // methods that write the entries read them. Clearing m_ausgelassene keeps the names of an
  // earlier DoWork on this object out of the hint below.
  m_beleg = posTab->GetOwner();
  m_auswahl = std::move(auswahl);
  m_ausgelassene.RemoveAll();
  const bool ok =
      m_auswahl && !HasMode(Mode_AlleEintraege)  // each under its id
          ? WritePositionen(*posTab, GetZiel()->AddNew<Y_ExchangeKIDKeySequence>(L"positionsliste"), GetWorkerThread())
          : WritePositionen(*posTab, GetZiel()->AddNew<Liste>(L"positionsliste"), GetWorkerThread());
  TellUnzugeordnete();
  if (!m_ausgelassene.IsEmpty())
    YGetActiveErrorHandler().HandleHint(L"ERF_HINT_FERTIGUNG_OHNE_POSITION",
                                        {TokenListToString(m_ausgelassene, L", ")});
  return ok;
}

// A position with a discarded piece takes no step in procurement, and is left out. Others of it may be billed, and not
// made yet. Who asks for all entries gets all its pieces.
void Ersteller::CheckVerworfene(const IPositionEntry& position) {
  const Y_PositionsStatus* const status = position.GetPosState();
  if (!status || !status->IsReaktivierbar()) return;
  if (HasMode(Mode_AlleEintraege)) {
    // With all entries wanted, the number of discarded pieces is told instead of naming the
    // position as left out, and only for an order. The two reservation modes stay silent.
    const bool nurOffene = HasMode(Mode_Kompakt) || HasMode(Mode_NeuReservierbar);
    if (m_beleg->IsAuftrag() && !nurOffene) YTellVerworfeneBestellt(position, status->GetVerworfeneStkZahl());
  } else if (std::ranges::any_of(status->GetConstIterator(), [](const Y_StueckStatus& stueck) {
               // One such piece is enough. Of 5 pieces with 1 discarded, 3 delivered and 1 still
               // procurable, the position is named; had that last one been delivered too, it would
               // not be.
               return stueck.IsBeschaffbar() && !stueck.IsGeliefert();
             })) {
    m_ausgelassene.AddTail(Y_LumoHelper::GetPosTabEntryIdentification(&position, true));
  }
}

// Writes into the target itself, without a list and without the walk. m_beleg and the selection
// are not set here, so nothing called from this method may depend on them. The modes are not asked
// either: the picture is tried even without Mode_Bilder.
bool Ersteller::DoSpecialWork_GetKapaPosData(Y_PosTab* posTab, const Y_ID& kid) {
  if (!posTab) return false;
  const IPositionEntry* const position = posTab->pFindPosition(kid);
  if (!position) return YFail(GetError(), L"ERF_ERR_PIS_POSENTRY_NOT_FOUND_KEY", {kid.ToString()});
  Item& item = *GetZiel();
  item.AddItem(L"kurzbezeichnung", position->GetKurzBez());
  item.AddItem(L"nummer", position->GetArtikelNr());
  const bool ok = PictureToExchangeItem(position->GetPicture(), item);
  // The text stands first in the condition so that it is written even when the picture has failed.
  return LangTextToExchangeItem(*position, Y_LumoAnsicht::Mandant(), item) && ok;
}

bool Ersteller::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  if (entry.IsPosition()) {
    // True, because a position that was not chosen is no failure. Only positions are compared with
    // the selection.
    if (m_auswahl && !m_auswahl->Contains(entry.GetKid())) return true;
    ReportPositionProgress(entry);
    // Stands before the visit of the base class and does not ask IsAusgelassen, so the hint can
    // name a position whether or not it gets into the list.
    if (YZaehlt(entry)) CheckVerworfene(static_cast<const IPositionEntry&>(entry));
  }
  return Y_PosTabBaumErsteller::VisitEntry(entry, kind);
}

// The order of the tests matters. Entries on demand are dropped even when all entries are wanted;
// after that Mode_AlleEintraege keeps the rest, alternatives included. For entries below a
// position no further test follows. A position itself stays if it is procurable or if
// IsInBeschaffungAktualisierbar holds, and goes only when both fail.
bool Ersteller::IsAusgelassen(const IPosTabEntry& entry, Kinds) const {
  if (entry.IsBedarf()) return true;
  if (HasMode(Mode_AlleEintraege)) return false;
  if (entry.IsAlternativ()) return true;
  if (!entry.IsPosition()) return false;
  const auto& position = static_cast<const IPositionEntry&>(entry);
  return !position.IsBeschaffbar() && !position.IsInBeschaffungAktualisierbar();
}

// ---- Every entry

bool Ersteller::BaseDataToExchangeItem(const IPosTabEntry& entry, Item& item) {
  item.AddItem(L"id", entry.GetKid());
  item.AddItem(L"is_zukauf", entry.IsZukaufArtikel());
  item.AddItem(L"alternativ", entry.IsAlternativ());
  item.AddItem(L"stueck", entry.GetStueck());
  item.AddItem(L"kurzbezeichnung", entry.GetKurzBez());
  item.AddItem(L"nummer", entry.GetArtikelNr());
  item.AddItem(L"nummerintern", entry.GetArtikelNrIntern());
  item.AddItem(L"sortierkennzeichen", entry.GetSortKz());
  item.AddItem(L"mengenbasis", entry.GetMengenBasis().Get());
  AddStammsatz(item, L"warengruppe_key", L"warengruppe_bez", YGetWarenGruppenServer().GetEntry(entry.GetWarenGruppe()));
  bool ok = LangTextToExchangeItem(entry, m_ansicht, item);
  // HasMode is true if one of the joined flags is set. An order in compact mode, 0x02 | 0x40 =
  // 0x42, shares 0x40 with the mask 0x10 | 0x40 = 0x50, and the second text is dropped. An order
  // with pictures, 0x02 | 0x20 = 0x22, shares nothing with it and gets the text.
  if (!HasMode(Mode_Bestellung | Mode_Kompakt)) ok &= JobsvcLangTextToExchangeItem(entry, m_beschaffungsFormular, item);
  const Y_LieferInfo& lieferung = entry.GetLieferInfo();
  item.AddItem(L"eancode", lieferung.GetEANCode());
  item.AddItem(L"bestellcode", lieferung.GetBestellCode());
  item.AddItem(L"warentarifnummer", lieferung.GetWarenTarifNr());
  item.AddItem(L"liefertage", lieferung.GetLieferTage());
  return ok;
}

// The long text once more, as the form of the production orders wants it; one that the user has typed stays as it is.
bool Ersteller::JobsvcLangTextToExchangeItem(const IPosTabEntry& entry, const X_Id& textSchema, Item& item) {
  IRTFStream text;
  // Without a form, or with a text typed by hand, the entry's own long text is used. A form that
  // is set but not found is an error and does not fall back to that text.
  if (textSchema.IsNull() || entry.GetTextBasis().IstHandeingabe()) {
    if (!entry.GetLangText(text, m_ansicht)) return false;
  } else {
    const IPosTextSchema* const schema = YGetStdPosTextSchemaServer().GetEntry(textSchema.ToKid());
    if (!schema) return YFail(GetError(), L"ERF_ERR_POSTEXTSCHEMA_NOT_FOUND_KEY", {textSchema.ToKid().ToString()});
    if (!entry.GetFormattedLangText(text, m_ansicht, schema, GetError())) return false;
  }
  const auto klartext = GetKlartext(text, L"|");
  return klartext && item.AddItem(L"jobsvc_positionstext", *klartext);
}

void Ersteller::AddRabattGruppe(const IPosTabEntry& entry, Item& item) {
  if (HasRabattGruppe(entry))
    AddStammsatz(item, L"rabattgruppe_key", L"rabattgruppe_bez",
                 YGetRabattGruppenServer().GetEntry(entry.GetRabattGruppe()));
}

bool Ersteller::MasseToExchangeItem(IPosTabEntry& entry, Item& item) {
  // This helper writes into the same item, so "menge" and "masse" stand beside the other fields of
  // the entry. It has an error of its own that ends with this method, which is why a failure is
  // passed on to GetError().
  Y_MengeBereitstellungsDatenErsteller masse(m_workSpace, item, GetWorkerThread());
  return entry.GetDaten().m_artikelMenge.Visit(masse) || YFail(GetError(), masse.GetError());
}

// ---- A position

bool Ersteller::PositionDataToExchangeItem(IPositionEntry& position, Item& item) {
  if (!BaseDataToExchangeItem(position, item)) return false;
  if (Y_PositionEntryManager::CheckPosNbrLength(&position, GetError())) return false;  // true: too long
  item.AddItem(L"posnummer", position.GetPosNbr().ToString());
  item.AddItem(L"posnummerarchitekt", position.GetPosNbrArchitekt().ToString());
  item.AddItem(L"posnummerintern", position.GetPosNbrIntern().ToString());
  // In a purchase order the prices come here, and a failure ends the position at once. Other
  // documents get them further down, where a failure is kept in ok.
  if (HasMode(Mode_Bestellung) && !PositionsPreiseToExchangeItem(position, item)) return false;
  item.AddItem(L"artikelgewicht", position.GetGewicht().GetValue());

  const Y_PositionsStatus* const status = position.GetPosState();
  // What follows counts on a status: AddStueck takes it by reference, and NotizenToExchangeItem
  // reads through the pointer without asking again.
  if (!status) return YFail(GetError(), L"ERF_ERR_POSSTATUS_MISSING", position);
  AddStueck(*status, item);
  AddReferenzen(position, item);
  bool ok = HasMode(Mode_Kompakt) || NotizenToExchangeItem(position, item);
  TerminToExchangeItem(position.GetLieferTermin(), L"liefertermin", item);
  TerminToExchangeItem(position.GetMontageTermin(), L"montagetermin", item);
  AddRabattGruppe(position, item);
  ok &= MasseToExchangeItem(position, item);
  // A purchase order is complete with its measures: times, waste rate and statistics are not
  // written, and its prices are already there.
  if (HasMode(Mode_Bestellung)) return ok;

  ok &= ZeitenlisteToExchangeItem(position, item);
  AddVerschnittSatz(position, item);
  ok &= PositionsPreiseToExchangeItem(position, item);
  return ok && (HasMode(Mode_Kompakt) || StatistikToExchangeItem(position, item));
}

// BaseDataToExchangeItem has to run first, as it writes the "stueck" that SetItem puts right here.
// Mode_NeuReservierbar is asked before Mode_Kompakt: with both set, a position of 10 pieces, 6 of
// them reservable and 2 newly reservable, is written with 2. With Mode_Kompakt alone it is 6, and
// with neither the 10 stay.
void Ersteller::AddStueck(const Y_PositionsStatus& status, Item& item) const {
  if (HasMode(Mode_NeuReservierbar)) item.SetItem(L"stueck", status.GetNeuReservierbareStkZahl());
  else if (HasMode(Mode_Kompakt)) item.SetItem(L"stueck", status.GetReservierbareStkZahl());
}

// The same position in the document that this one comes from, and in the main order. Of a main order's own
// position only the number stands there.
void Ersteller::AddReferenzen(const IPositionEntry& position, Item& item) const {
  const auto vorgaenger = Y_PositionsUebernahmeManager::GetVorgaengerPosition;
  const auto nummer = [](const IPositionEntry* von) {
    return von ? X_String(von->GetPosNbr().ToString()) : X_String();
  };

  item.AddItem(L"posid", position.GetKid());
  if (HasMode(Mode_BetriebsAuftrag)) {
    // Two steps back: to the position in the order, and from that one to the main order, if the
    // document refers to one.
    const IPositionEntry* const imAuftrag = vorgaenger(&position);
    const IPositionEntry* const imHauptAuftrag = m_beleg->HasHauptAuftragRef() ? vorgaenger(imAuftrag) : nullptr;
    item.AddItem(L"urbeleg_posid", YGetKid(imAuftrag));
    item.AddItem(L"urbelegposnummer", nummer(imAuftrag));
    item.AddItem(L"hauptauftrag_posid", YGetKid(imHauptAuftrag));
    item.AddItem(L"hauptaftposnummer", nummer(imHauptAuftrag));
    return;
  }
  // For an order that refers to a main order, the predecessor lies in the main order itself, so
  // the "urbeleg" and "hauptauftrag" fields name the same position. In compact mode no predecessor
  // is looked up.
  const bool abgerufen = HasMode(Mode_Auftrag) && !HasMode(Mode_Kompakt) && m_beleg->HasHauptAuftragRef();
  const IPositionEntry* const imHauptAuftrag = abgerufen ? vorgaenger(&position) : nullptr;
  item.AddItem(L"urbeleg_posid", YGetKid(imHauptAuftrag));
  item.AddItem(L"hauptauftrag_posid", YGetKid(imHauptAuftrag));
  item.AddItem(L"urbelegposnummer", nummer(imHauptAuftrag));
  // Position 3 of a main order gets 3 here, while its "urbelegposnummer" is empty. If Mode_Auftrag
  // is set as well, the reference found above counts instead.
  item.AddItem(L"hauptaftposnummer",
               nummer(HasMode(Mode_HauptAuftrag) && !HasMode(Mode_Auftrag) ? &position : imHauptAuftrag));
}

bool Ersteller::NotizenToExchangeItem(const IPositionEntry& position, Item& item) {
  if (const Y_PositionsStatus& status = *position.GetPosState(); status.ContainsBaunummern()) {
    Y_String_Array nummern;
    status.GetBaunummern(nummern);
    auto& liste = item.AddNew<Liste>(L"baunummernliste");
    for (const Y_LStringW& nummer : nummern) liste.AddItem(L"baunr", nummer);
  }
  item.AddItem(L"bemerkung", position.GetNotiz(L"|"));
  return HinweisToExchangeItem(position.GetHinweisText(), item);
}

// ---- An accessory, a line of its parts list, an attachment

bool Ersteller::UnterEntryDataToExchangeItem(IPosTabEntry& entry, Item& item) {
  if (!BaseDataToExchangeItem(entry, item)) return false;
  item.AddItem(L"intern", IsIntern(entry));
  item.AddItem(L"preisdarstellung", entry.GetPreisDarst().Get());
  AddArtikelPreise(entry, nullptr, item);
  item.AddItem(L"artikelgewicht", entry.GetGewicht().GetValue());
  // The picture of an entry below a position is written here; ArtikelToExchangeItem adds pictures
  // for positions only, so none stands there twice.
  bool ok = !HasMode(Mode_Bilder) || PictureToExchangeItem(entry.GetPicture(), item);
  AddRabattGruppe(entry, item);
  ok &= MasseToExchangeItem(entry, item);
  if (HasMode(Mode_Bestellung)) return ok;

  // An extension gets no times here. For an AnbauEntry they are written by EntryToExchangeItem,
  // which the return for purchase orders above does not affect.
  if (!entry.IsPosExtension()) ok &= ZeitenlisteToExchangeItem(entry, item);
  if (!entry.IsPosExtension() || !HasMode(Mode_Kompakt)) AddVerschnittSatz(entry, item);
  return ok && DruckPreiseToExchangeItem(entry, item);
}

// ---- Lists

void Ersteller::BearbeitungsAnweisungenToExchangeItem(const Y_ArtikelBAnweisungListe& anweisungen, Item& item) {
  auto& liste = item.AddNew<Liste>(L"banweisungen");
  for (const Y_ArtikelBAnweisung& anweisung : anweisungen) {
    Item& block = liste.AddNew<Item>(L"banweisung");
    block.AddItem(L"banw_nr", anweisung.GetKey());
    block.AddItem(L"banw_bez", anweisung.GetBezeichnung());
    block.AddItem(L"banw_feld", anweisung.GetFeld());
    block.AddItem(L"banw_seite", anweisung.GetSeite());
    block.AddItem(L"banw_masse", anweisung.GetMasse());
  }
}

bool Ersteller::ZeitenlisteToExchangeItem(const IPosTabEntry& entry, Item& item) {
  bool ok = true;
  auto& liste = item.AddNew<Liste>(L"zeiten");
  for (const Y_EinzelZeit& zeit : entry.GetArtikelZeit().GetEinzelZeiten()) {
    const IVorgabeZeiten* const platz = zeit.GetArbeitsPlatz();
    const IKostenStelle* const kostenStelle = zeit.GetKostenStelle();
    Y_Currency stundenSatz = zeit.GetStundenSatz();
    // InAnsicht changes the amount in place, here a local one. A failed conversion turns the
    // answer to false, yet the time is still written with its other fields.
    ok &= InAnsicht(stundenSatz);
    double zeitFaktor = 1.0;
    // Without a cost centre the factor stays at the neutral 1.0. The schema comes from m_beleg,
    // which Write has to have set before.
    if (kostenStelle) m_beleg->GetKalkulationsSchema().GetFertFaktorByKid(kostenStelle->GetKid(), zeitFaktor);

    Item& block = liste.AddNew<Item>(L"zeit");
    block.AddItem(L"vorgabezeitminuten", zeit.GetRuestZeitAbhVorgabeZeit().GetArbeitsMinuten());
    block.AddItem(L"reine_vorgabezeitminuten", zeit.GetVorgabeZeit().GetArbeitsMinuten());
    block.AddItem(L"stundensatz", stundenSatz);
    block.AddItem(L"arbeiteranzahl", zeit.GetArbeiterAnzahl());
    block.AddItem(L"arbeitsplatz", YGetKurzBez(platz).GetValue());
    // A time without a workplace still gets these fields, with default constructed values, so the
    // "zeit" blocks keep one layout.
    block.AddItem(L"arbeitsplatz_nr", platz ? X_Int32(platz->GetNummer()) : X_Int32());
    block.AddItem(L"arbeitsplatz_bez", platz ? X_String(platz->GetLangBez()) : X_String());
    block.AddItem(L"arbeitsplatz_hinweis", platz ? X_String(platz->GetBemerkung()) : X_String());
    block.AddItem(L"arbeitsplatz_ruestzeit_tab", platz ? X_String(platz->GetRuestZeitTabelle()) : X_String());
    AddStammsatz(block, L"kostenstelle", L"kostenstelle_bez", kostenStelle);
    block.AddItem(L"zeitfaktor", zeitFaktor);
    block.AddItem(L"ruestzeitfaktor", zeit.GetRuestZeitFaktor());
    block.AddItem(L"arbeitsplatz_ruestzeit", platz ? X_Double(platz->GetRuestZeit()) : X_Double());
  }
  return ok;
}
