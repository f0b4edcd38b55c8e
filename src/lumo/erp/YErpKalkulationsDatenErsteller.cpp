/*
 * Writes the calculation of a document into an exchange tree, first the tables that exist once,
 * then the rows of the entries while VisitPosTab walks through them. The columns come from
 * Tabellen; the methods here find the source of a row and hand it to the table's Fill. Rows of
 * entries start with the position number and the counters of the walk, by which rows of different
 * tables can be matched. Most steps add their result with &=, so a failure makes the whole result
 * false without stopping the steps after it. The document and its object prices must be stored
 * before the first row is written.
 */
#include "lumo/erp/YErpKalkulationsDatenErsteller.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/erp/YErpKalkulationsTabellen.h"
#include "lumo/positionprice/YPositionsPreis.h"
#include "lumo/postab/YStueckzahl.h"
#include "lumo/process/YIntakt.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/production/YPosTabEntryZeit.h"
#include "lumo/production/YPosTabMaterialErmittler.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/calc/YArtikelZeitBerechner.h"
#include "platform/screen/YResource.h"
#include "platform/trade/YStammdaten.h"
#include "platform/trade/YYtradeModulHelper.h"

using Ermittler = Y_PosTabMaterialErmittler;

bool Y_ErpKalkulationsDatenErsteller::DoWork(IBeleg* beleg) {
  // The key is spelled so.
  if (!beleg) return YFail(GetError(), L"LUMO_ERR_REF_POSDATEN_nullptr_KEY");
  // Both members are set before the export starts: WriteFormatInfo reads m_beleg, and
  // WriteMaterial adjusts its prices by m_objektPreise.
  m_beleg = beleg;
  m_objektPreise = beleg->GetObjektKalkulationSettings();
  const bool ok = YExport(*beleg, GetError(), [&] {
    // Unlike &&, the operator &= evaluates its right side even when alle is already false, so a
    // failed title does not keep the partners from being written. The containers are defined
    // before the first rows go into them.
    bool alle = WriteTitle();
    alle &= WriteFormatInfo();
    alle &= DefineDataContainers();
    alle &= WriteLabelTable();
    alle &= WriteGeschaeftsPartner(*beleg);
    alle &= WriteAllgemeinTable(*beleg);
    alle &= WriteKalkSchemaTable(beleg->GetKalkulationsSchema());
    // The walk stands left of &&, so the entries are written even if a table above failed.
    return VisitPosTab(beleg->GetPositionsDaten()) && alle;
  });
  // The tree is logged whatever the result, so that a failed export can be looked into as well.
  Y_YappfwModulHelper::LogXMLData(L"ErpKalkulationsDaten", L"LOG_ERPKALKULATIONSDATEN", GetZiel());
  return ok;
}

// ---- Once for the document

bool Y_ErpKalkulationsDatenErsteller::DefineDataContainers() { return WriteTabellen(Tabellen::Get().GetDefs()); }

bool Y_ErpKalkulationsDatenErsteller::WriteLabelTable() {
  Werte texte;
  // Here the key is kept beside its text, whereas WriteAllgemeinTable replaces the key by the
  // text.
  for (const Y_LStringW& key : Tabellen::Get().GetLabelKeys()) texte.emplace_back(key, YTextOf(key));
  return WriteWerte(Tabellen::Get().label.GetName(), texte);
}

bool Y_ErpKalkulationsDatenErsteller::WriteGeschaeftsPartner(const IBeleg& beleg) {
  // A document without a Vorgang fails. With an empty list of partners all_of is true; at the
  // first partner that fails it stops, and those after it get no row.
  return beleg.GetVorgang() &&
         std::ranges::all_of(GetPartner(*beleg.GetVorgang()), [&](const Partner& gp) { return WriteGpsTable(gp); });
}

bool Y_ErpKalkulationsDatenErsteller::WriteGpsTable(const Partner& partner) {
  const auto& tabelle = Tabellen::Get().partner;
  Item* const zeile = NeueZeile(tabelle.GetName());
  // Fill comes first, so the row is dereferenced only after it has been filled.
  return tabelle.Fill(zeile, partner) && zeile->AddItem(L"nummer_intern", partner.nummerIntern);  // has no column
}

bool Y_ErpKalkulationsDatenErsteller::WriteAllgemeinTable(const IBeleg& beleg) {
  static constexpr Y_LStringW keys[] = {L"KUNDENNUMMER",    L"VORGANGSNUMMER",  L"VORGANGSBEZEICHNUNG",
                                        L"BELEGNUMMER",     L"BELEGART",        L"BELEGBEZEICHNUNG",
                                        L"WAEHRUNGISOCODE", L"LUMO_BEARBEITER", L"BELEGDATUM"};
  if (!beleg.GetVorgang()) return false;
  Werte werte = GetAllgemeineWerte(beleg, keys);
  // The phone contact is appended before the loop, so its key is turned into a text like the
  // others.
  werte.emplace_back(L"ITKONTAKT_WERT",
                     Y_YtradeModulHelper::GetKontakt(beleg.GetItKontakte(), {Y_AtVerbindungsArt::Phone()}));
  // The keys may be replaced only now, since GetAllgemeineWerte needs them to find the values.
  for (auto& wert : werte) wert.first = YTextOf(wert.first);
  return WriteWerte(s_allgemein, werte);
}

bool Y_ErpKalkulationsDatenErsteller::WriteKalkSchemaTable(const Y_KalkSchema& schema) {
  constexpr Y_LStringW gesamt = L"MGK_KOSTEN_GESAMT";
  const auto& tabelle = Tabellen::Get().kalkSchema;
  // The first row holds the overall material surcharge, which the predefined surcharges below
  // include in their own rates.
  bool ok = WriteZeile(
      tabelle, {.typ = gesamt, .art = gesamt, .bezeichnung = YTextOf(gesamt), .satz = schema.GetMaterialGMKGesamt()});
  for (const Y_KalkZuschlag& zuschlag : schema.GetConstKalkZuschlagIterator()) {
    // The limit of three keeps substr within the text: "KZ_ABC" becomes "ABC", and a sort of two
    // characters becomes empty, where a fixed start at 3 would throw.
    const Y_LStringW art = zuschlag.GetArt().Get(), name = zuschlag.GetKalkBezeichnung();
    // For a predefined surcharge the name is a text key, so it goes to art and its text to
    // bezeichnung; for others the name is already the text. With an overall surcharge of 5 and an
    // own rate of 3, the predefined one is written with 8, another with 3.
    const bool material = zuschlag.IsVordefiniert();
    // The sort is written without its "KZ_".
    ok &= WriteZeile(tabelle, {.typ = Y_LStringW(std::wstring_view(art).substr(std::size_t(std::min(art.Length(), 3)))),
                               .art = material ? name : Y_LStringW(),
                               .bezeichnung = material ? YTextOf(name) : name,
                               .satz = zuschlag.GetSatz() + (material ? schema.GetMaterialGMKGesamt() : 0)});
  }
  for (const Y_FertZuschlag& zuschlag : schema.GetConstFertZuschlagIterator()) {
    // A surcharge may have no cost centre; bezeichnung is then empty. Of the three sorts of rows,
    // only this one sets faktor.
    const IKostenStelle* const stelle = zuschlag.GetKostenStelle();
    ok &= WriteZeile(tabelle, {.typ = L"BASESVC_FERTZUSCHLAG",
                               .kostenStelle = YGetKurzBez(stelle).GetValue(),
                               .bezeichnung = stelle ? stelle->GetLangBez() : Y_LStringW(),
                               .satz = zuschlag.GetGemeinKostenZuschlag(),
                               .faktor = zuschlag.GetZeitFaktor()});
  }
  return ok;
}

// ---- For each entry

bool Y_ErpKalkulationsDatenErsteller::WriteEntry(IPosTabEntry& entry, Kinds kind) {
  const int stueck = YStueckImBeleg(&entry);
  bool ok = WritePositionenTable(entry, stueck);
  // An entry of kind ZuschlagFaktorEntry has no material rows, and that counts as success. The
  // other tables still get their rows for it.
  ok &= kind == ZuschlagFaktorEntry || WriteMaterialien(entry, kind, stueck);
  ok &= WriteZeitenTable(entry, stueck);
  ok &= WriteBModiTable(entry, stueck);
  // The cast is unchecked and relies on kind, which is tested first.
  ok &= kind != KonstruktionsEntry || WriteMerkmaleTable(static_cast<Y_KonstruktionsEntry&>(entry));
  return ok;
}

// With type_identity_t, Quelle is deduced from the table alone. That lets callers pass the source
// as a braced list, such as {entry, stueck}.
template <class Quelle>
bool Y_ErpKalkulationsDatenErsteller::WriteEntryZeile(const Y_ErpTabelle<Quelle>& tabelle, const IPosTabEntry& entry,
                                                      const std::type_identity_t<Quelle>& quelle) {
  Item* const zeile = NeueZeile(tabelle.GetName());
  // The keys are written before Fill, and their result is kept so that the remaining cells are
  // filled even if the keys could not be.
  const bool keys = WriteRowKeys(zeile, &entry);
  return tabelle.Fill(zeile, quelle) && keys;
}

bool Y_ErpKalkulationsDatenErsteller::WriteRowKeys(Y_ExchangeItem* zeile, const IPosTabEntry* entry) const {
  Item* const item = YItemClass(zeile);
  const IPositionEntry* const position = entry ? YPositionVon(*entry) : nullptr;
  if (!item || !position) return false;
  // A counter that does not apply becomes an empty text, not 0. With m_zubehoer at 2 and
  // m_folgeZubehoer at 1, a follow-up accessory gets zub 2 and folgezub 1, a plain accessory zub 2
  // and an empty folgezub.
  const auto nummer = [](bool gilt, int zaehler) { return gilt ? MakeString(zaehler) : Y_LStringW(); };
  item->AddItem(L"pos", position->GetPosNbr().ToString());
  item->AddItem(L"zub", nummer(entry->IsZubehoer() || entry->IsFolgeZubehoer(), m_zubehoer));
  item->AddItem(L"zus", nummer(entry->IsPosExtension(), m_extension));
  item->AddItem(L"folgezub", nummer(entry->IsFolgeZubehoer(), m_folgeZubehoer));
  return true;
}

bool Y_ErpKalkulationsDatenErsteller::WritePositionenTable(IPosTabEntry& entry, int stueck) {
  // The columns split the price by sorts of material, hence this level and not the default one
  // that WriteArtikelMaterial uses.
  const auto preis = CreatePreis(entry, Y_PosTabEntryPreis::MaterialLevel());
  return preis && WriteEntryZeile(Tabellen::Get().positionen, entry, {{entry, stueck}, *preis});
}

bool Y_ErpKalkulationsDatenErsteller::WriteZeitenTable(IPosTabEntry& entry, int stueck) {
  // The scheme is that of the entry, which is asked for its own, not the one written for the
  // document.
  Y_KalkSchema schema;
  if (!entry.GetKalkulationsSchema(schema)) return YFail(GetError(), L"ERF_ERR_KALKSCHEMA_MISSING");
  const auto zeiten = entry.CreateZeitenBearbeiter();
  if (!zeiten) return Fail(L"ERF_ERR_ZEITENBEARBEITER_CREATION_FAILED", entry);
  Y_ArtikelZeitBerechner rechner(GetWaehrung());
  bool ok = true;
  for (const Y_EinzelZeit& zeit : zeiten->GetEinzelZeiten()) {
    // Starts at 1, which changes nothing when times are multiplied by it, in case the scheme sets
    // no factor for the cost centre.
    double faktor = 1;
    schema.GetFertFaktorByKid(zeit.GetKostenStelleId(), faktor);
    // The wage includes workers and factor, but neither the quantity of the entry nor its number
    // of pieces.
    const Y_Currency lohn = rechner.BerechneVGZeitKosten(zeit.GetRuestZeitAbhVorgabeZeit(), zeit.GetStundenSatz(),
                                                         zeit.GetArbeiterAnzahl(), faktor);
    ok &= WriteEntryZeile(Tabellen::Get().zeiten, entry, {{entry, stueck}, zeit, faktor, lohn});
  }
  return ok;
}

bool Y_ErpKalkulationsDatenErsteller::WriteBModiTable(const IPosTabEntry& entry, int stueck) {
  return WriteEntryZeile(Tabellen::Get().bModi, entry, {entry, stueck});
}

bool Y_ErpKalkulationsDatenErsteller::WriteMerkmaleTable(const Y_KonstruktionsEntry& konstruktion) {
  const Y_ExchangeItem* const merkmale = konstruktion.GetGrunddatenMerkmale();
  // Having no features is fine and gives true; features without a sequence give false.
  if (!merkmale || !merkmale->GetExchangeItemSequence()) return !merkmale;
  bool ok = true;
  // Items that hold no value are passed over without counting as a failure.
  for (const auto& merkmal : *merkmale->GetExchangeItemSequence())
    if (const Y_ExchangeValue* const wert = merkmal->GetExchangeValue())
      ok &= WriteEntryZeile(Tabellen::Get().merkmale, konstruktion, *wert);
  return ok;
}

// ---- Materials

Y_LStringW Y_ErpKalkulationsDatenErsteller::GetAusfuehrungKey(const Y_Material* material) {
  // The cast gives null for a null material as well as for one that is no profile, so both end
  // with an empty key.
  const auto* const profil = dynamic_cast<const Y_MaterialPrfBase*>(material);
  return profil ? profil->GetAusfuehrungKey() : Y_LStringW();
}

Y_Prozent Y_ErpKalkulationsDatenErsteller::GetVerschnittProzent(const Y_Material* material) {
  // The other materials, and null, get 0, which leaves their quantity unchanged when the waste is
  // added.
  const bool geschnitten =
      material && (material->IsMaterialProfil() || material->IsMaterialAluProfil() || material->IsMaterialZubehoer());
  return geschnitten ? material->GetVerschnittsatz() : 0.0;
}

bool Y_ErpKalkulationsDatenErsteller::WriteMaterialien(IPosTabEntry& entry, Kinds kind, int stueck) {
  // An entry without a technical part is treated like one whose list is empty: a single row stands
  // for the entry itself, priced by its kind.
  const Y_TechnikTeil* const technik = Y_TechnikTeil::Von(&entry);
  if (!technik || technik->GetMaterialListe().IsEmpty())
    return kind == KonstruktionsEntry ? WriteKonstruktionsMaterialien(static_cast<IPositionEntry&>(entry), stueck)
                                      : WriteArtikelMaterial(entry, stueck);
  // The kinds are bits, so one mask tests for both. These two get a row for each material; the
  // other kinds are condensed into one material on the next line.
  if (kind & (KonstruktionsEntry | AnbauEntry)) return WriteMaterialListe(entry, technik->GetMaterialListe(), stueck);
  return WriteMaterial(entry, *Ermittler::AlsMaterial(entry, technik->GetMaterialListe()), stueck);
}

bool Y_ErpKalkulationsDatenErsteller::WriteArtikelMaterial(IPosTabEntry& entry, int stueck) {
  const auto preis = CreatePreis(entry, Y_PosTabEntryPreis::Default());
  // The entry's own quantity goes with the purchase price here, while a construction is written
  // with the quantity 1.
  return preis &&
         WriteMaterial(entry, *Ermittler::AlsMaterial(entry, entry.GetMenge().GetValue(), preis->GetEkPreis()), stueck);
}

// The price is that of a whole piece, whatever its area.
bool Y_ErpKalkulationsDatenErsteller::WriteKonstruktionsMaterialien(IPositionEntry& konstruktion, int stueck) {
  const auto preis = Y_PositionsPreis::CreateOhneOptionen(konstruktion, s_ansicht, Y_PositionsPreis::KalkLevel());
  if (!preis) return Fail(L"ERF_ERR_PREISBEARBEITER_CREATION_FAILED", konstruktion);
  // Charged and separately shown surcharges both belong to the purchase price: an own share of 400
  // with surcharges of 30 and 20 gives 450.
  const Y_Currency zuschlaege =
      preis->GetEpAnteil(Y_PreisKomponente::EinkaufsPreis, Y_PreisBereich::VerrechneteZuschlaege) +
      preis->GetEpAnteil(Y_PreisKomponente::EinkaufsPreis, Y_PreisBereich::AuszuweisendeZuschlaege);
  const Y_Currency einkauf = preis->GetEpEinkaufsPreisAnteilArtikel().GetValue() + zuschlaege;
  return WriteMaterial(konstruktion, *Ermittler::AlsMaterial(konstruktion, 1, einkauf), stueck);
}

bool Y_ErpKalkulationsDatenErsteller::WriteMaterialListe(const IPosTabEntry& entry, const Y_MaterialListe& liste,
                                                         int stueck) {
  bool ok = true;
  // A composite profile is replaced by its parts and gets no row itself, or its quantity would be
  // counted twice. A list of one composite with three parts and one pane gives four rows. The
  // parts are not taken apart further.
  for (const Y_Material* const material : liste) {
    if (const Y_MaterialAluProfil* const verbund = material->GetMaterialAluProfil())
      for (const Y_Material* const teil : verbund->GetAsMaterialListe()) ok &= WriteMaterial(entry, *teil, stueck);
    else ok &= WriteMaterial(entry, *material, stueck);
  }
  return ok;
}

bool Y_ErpKalkulationsDatenErsteller::WriteMaterial(const IPosTabEntry& entry, const Y_Material& material, int stueck) {
  const Y_ObjKalkKey key = material.GetObjKalkKey(m_objektPreise.GetVersion());
  // A local variable is adjusted, so the material keeps its own price. The table shows both: if
  // the settings turn 10 into 8, urekpreis is 10 and ekpreis 8.
  Y_Currency preis = material.GetPreis();
  m_objektPreise.AdjustPreis(key, preis);
  return WriteEntryZeile(Tabellen::Get().materialien, entry, {material, stueck, GetWaehrung(), preis, key.GetKey()});
}
