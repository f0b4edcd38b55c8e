/*
 * Describes the tables of the calculation workbook as data: a name, a version and columns, most of
 * them with a getter that computes the cell from the source of a row. Small functions build the
 * getters that recur, and the Create methods put the larger tables together from them. Get makes
 * the set once, on first use, and shares it among the exports, so a getter must not hold anything
 * of a single document; what it needs comes with the row. GetDefs gives the definitions that are
 * written before the rows, and the data creator then fills the rows through the same tables, which
 * keeps heads and cells in step.
 */
#include "lumo/erp/YErpKalkulationsTabellen.h"

#include "lumo/postab/YPosNummer.h"
#include "lumo/postab/YStueckzahl.h"
#include "lumo/pricebases/IAuswerteBasis.h"
#include "lumo/pricereports/YPreisLeiter.h"
#include "lumo/prices/YPosTabEntryPreis.h"
#include "platform/appfw/YMaterial.h"
#include "platform/calc/YAtABerModi.h"
#include "platform/calc/YAtArtikelPreisBasis.h"
#include "platform/calc/YAtZubehoerPreisDarst.h"
#include "platform/calc/YBerModus.h"
#include "platform/calc/YEinzelZeit.h"
#include "platform/trade/YAnschrift.h"
#include "platform/trade/YAtVerbindungsArt.h"
#include "platform/trade/YEinheitId.h"
#include "platform/trade/YErpDatenExport.h"
#include "platform/trade/YStammdaten.h"
#include "platform/trade/YYtradeModulHelper.h"

namespace {
using K = Y_PreisKomponente;
using Zahl = Y_ErpZelle::Zahl;

// The rows of entries begin with the columns that WriteRowKeys fills.
template <class Quelle>
Y_ErpTabelle<Quelle> JeEntry(const Y_LStringW& name, int version, typename Y_ErpTabelle<Quelle>::Spalten spalten) {
  // The key columns go in front of those of the caller and have no getter: WriteRowKeys adds their
  // values by name. A column renamed here must be renamed there too.
  spalten.insert(spalten.begin(), {{L"pos", 10}, {L"zub", 10}, {L"zus", 10}, {L"folgezub", 10}});
  return {name, version, std::move(spalten)};
}

// Getters for the columns
auto Vom(auto getter) {
  // With std::invoke the getter may be a member function of the entry or a free function such as
  // GetPreisDarstellung. The row only needs a member called entry.
  return [getter](const auto& zeile) { return std::invoke(getter, zeile.entry); };
}
auto Stueck() {
  // The row is generic, so the tables of positions, materials, times and calculation modes can
  // share this column as long as their source has a stueck.
  return [](const auto& zeile) { return Y_ErpZelle::Stueck(zeile.stueck); };
}
auto KurzBez(auto server, Y_ID (IPosTabEntry::*zuordnung)() const) {
  // The server is passed as a function and called for each cell. Called while the columns are
  // built, it would be fixed for as long as the shared tables live.
  return [=](const auto& zeile) {
    const Y_Stammsatz* const satz = server().GetEntry((zeile.entry.*zuordnung)());
    return YGetKurzBez(satz).GetValue();
  };
}
// The fold subtracts from left to right and leaves betrag alone if nothing follows. For
// handkorrektur, production costs of 200 less 100 for material, 10 for its overheads and 70 for
// manufacturing leave 20.
auto Ep(K betrag, std::same_as<K> auto... weniger) {  // of the own article, for one piece
  return [=](const auto& zeile) {
    return (zeile.preis.GetEpAnteilArtikel(betrag) - ... - zeile.preis.GetEpAnteilArtikel(weniger));
  };
}
auto Schritt(K betrag) {  // from one price of the chain to the next
  return [=](const auto& zeile) { return Y_PreisLeiter::GetAnteil(zeile.preis, betrag); };
}
auto Gp(K betrag) {
  // The share is that of one piece, so it is multiplied by the number of pieces: 12.50 for each of
  // 4 gives 50.
  return [=](const auto& zeile) { return zeile.preis.GetEpAnteilArtikel(betrag) * zeile.stueck; };
}

Y_LStringW GetPreisDarstellung(const IPosTabEntry& entry) {
  using Darstellung = Y_AtZubehoerPreisDarst;
  // The order decides where more than one state applies: an entry that is both suppressed and
  // charged is written as suppressed. If none applies the cell is empty.
  if (entry.IsUnterdrueckt()) return Darstellung::Unterdrueckt().Get();
  if (entry.IsVerborgen()) return Darstellung::Verborgen().Get();
  if (entry.IsAusgewiesen()) return Darstellung::EinzelPreis().Get();
  return entry.IsVerrechnet() ? Darstellung::Verrechnet().Get() : Y_LStringW();
}

// The value of a material of that family; empty for the others
template <class Wert, class Familie>
auto Nur(auto getter) {
  return [getter](const auto& zeile) {
    // The cast of a pointer gives null for another family, where one of a reference would throw.
    // Wert must therefore have a default that can stand for an empty cell.
    const auto* const material = dynamic_cast<const Familie*>(&zeile.material);
    return material ? Wert(std::invoke(getter, *material)) : Wert();
  };
}
// The getters return bare numbers, to which the unit is added here. The optional keeps a material
// without dimensions apart from one that measures 0 mm.
auto Mass(const double& (Y_MaterialFuellBase::*mass)() const) {
  return Nur<std::optional<Y_Menge>, Y_MaterialFuellBase>(
      [mass](const Y_MaterialFuellBase& fuellung) { return Y_Menge((fuellung.*mass)(), Y_EinheitId::Millimeter); });
}

Y_Menge Minuten(const Y_ArbeitsZeit& zeit) { return Y_Menge(zeit.GetArbeitsMinuten(), Y_EinheitId::Minute); }
}  // namespace

auto Y_ErpKalkulationsDatenErsteller::Tabellen::Get() -> const Tabellen& {
  // A local static is initialised once, even if two threads come here together. The values are
  // assigned by position, so their order must follow that of the members. The label table has
  // columns without getters because WriteLabelTable writes its pairs through WriteWerte.
  static const Tabellen tabellen{{L"excel_table_label", 1, {{L"ytrade_reference_key", 50}, {L"wert", 250}}},
                                 {L"excel_table_kalkschema",
                                  1,
                                  {{L"typ", 25, &Zuschlag::typ},
                                   {L"lumo_art", 25, &Zuschlag::art},
                                   {L"kstnr", 25, &Zuschlag::kostenStelle},
                                   {L"bezeichnung", 150, &Zuschlag::bezeichnung},
                                   {L"stocksvc_zuschlag", &Zuschlag::satz},
                                   {L"basesvc_faktor", [](const Zuschlag& z) { return Zahl{z.faktor, 2}; }}}},
                                 CreatePositionen(),
                                 CreateMaterialien(),
                                 CreateZeiten(),
                                 CreateBModi(),
                                 JeEntry<Y_ExchangeValue>(L"excel_table_merkmale", 1,
                                                          {{L"ytrade_reference_key", 100, &Y_ExchangeValue::GetName},
                                                           {L"wert", 200, &Y_ExchangeValue::GetStringValue}}),
                                 CreatePartner()};
  return tabellen;
}

Y_DataContainerDefList Y_ErpKalkulationsDatenErsteller::Tabellen::GetDefs() const {
  Y_DataContainerDefList defs{label.GetDef()};
  // The table of general values has no member here; a helper supplies its definition, and
  // WriteAllgemeinTable fills it by name.
  Y_ErpDatenExportHelper::AddAllgemeinTableDef(defs);
  // A table added as a member must be listed here as well, or it is not defined in the tree
  // although rows may be written for it.
  defs.insert(defs.end(), {kalkSchema.GetDef(), positionen.GetDef(), materialien.GetDef(), zeiten.GetDef(),
                           bModi.GetDef(), merkmale.GetDef(), partner.GetDef()});
  return defs;
}

// The sums and prices are for one piece, except lumo_gesamtpreis, db and gewinn, which cover the
// whole number of pieces. Surcharges are differences between neighbouring stages of the price:
// with production costs of 200 and own costs of 230, stocksvc_herstellzuschag is 30. Such a column
// must change along with the stages on both sides of it.
auto Y_ErpKalkulationsDatenErsteller::Tabellen::CreatePositionen() -> Y_ErpTabelle<Position> {
  using P = const Position&;
  // A price may have no basis of evaluation, and the cell is then an empty text. The getter is
  // captured by value because the column outlives this method.
  const auto auswertung = [](auto getter) {
    return [getter](P p) { return p.preis.GetAuswerteBasis() ? getter(*p.preis.GetAuswerteBasis()) : Y_LStringW(); };
  };
  // Templates know the columns by these names, misspelt ones included.
  return JeEntry<Position>(
      L"excel_table_positionen", 1,
      {
          {L"alternativ",
           [](P p) {
             // The cell is 1 only for an option that is an alternative; other options and entries
             // that belong to no option get 0.
             const IPosTabEntry* const option = YOptionVon(p.entry);
             return int(option && option->IsAlternativ());
           }},
          {L"typ", 25, Vom(&IPosTabEntry::ClassName)},
          {L"artikel", 25, Vom(&IPosTabEntry::GetArtikelNr)},
          {L"bezeichnung", 50, Vom(&IPosTabEntry::GetKurzBez)},
          {L"stocksvc_preisbasis", 25, [](P p) { return p.entry.GetPreisBasis().Get(); }},
          {L"matsumme_holz", Ep(K::HolzMaterialPreis)},
          {L"matsumme_profil", Ep(K::ProfilMaterialPreis)},
          {L"matsumme_anstrich", Ep(K::AnstrichMaterialPreis)},
          {L"matsumme_glas", Ep(K::GlasMaterialPreis)},
          {L"matsumme_fuellung", Ep(K::FuellungMaterialPreis)},
          {L"matsumme_beschlag", Ep(K::BeschlagMaterialPreis)},
          {L"matsumme_beschichtung", Ep(K::BeschichtungMaterialPreis)},
          {L"matsumme_zubehoer", Ep(K::ArtikelMaterialPreis)},
          {L"matsumme_zusatzteile", Ep(K::ZusatzTeileMaterialPreis)},
          {L"matgmksumme_holz", Ep(K::HolzMaterialGMKosten)},
          {L"matgmksumme_profil", Ep(K::ProfilMaterialGMKosten)},
          {L"matgmksumme_anstrich", Ep(K::AnstrichMaterialGMKosten)},
          {L"matgmksumme_glas", Ep(K::GlasMaterialGMKosten)},
          {L"matgmksumme_fuellung", Ep(K::FuellungMaterialGMKosten)},
          {L"matgmksumme_beschlag", Ep(K::BeschlagMaterialGMKosten)},
          {L"matgmksumme_beschichtung", Ep(K::BeschichtungMaterialGMKosten)},
          {L"matgmksumme_zubehoer", Ep(K::ArtikelMaterialGMKosten)},
          {L"matgmksumme_zusatzteile", Ep(K::ZusatzTeileMaterialGMKosten)},
          {L"stocksvc_lohnkosten", Ep(K::LohnKosten)},
          {L"stocksvc_fertikungsgmk", Ep(K::FertigungsGMKosten)},
          {L"matsumme_gesamt", Ep(K::MaterialPreis)},
          {L"matgmksumme_gesamt", Ep(K::MaterialGMKosten)},
          {L"stocksvc_fertigungskosten", Ep(K::FertigungsKosten)},
          {L"handkorrektur", Ep(K::HerstellKosten, K::MaterialPreis, K::MaterialGMKosten, K::FertigungsKosten)},
          {L"stocksvc_herstellkosten", Ep(K::HerstellKosten)},
          {L"stocksvc_herstellzuschag", Ep(K::SelbstKosten, K::HerstellKosten)},
          {L"stocksvc_selbstkosten", Ep(K::SelbstKosten)},
          {L"stocksvc_selbstzuschlag", Ep(K::VerkaufsKosten, K::SelbstKosten)},
          {L"stocksvc_vkzuschlag", Ep(K::VerkaufsPreis, K::VerkaufsKosten)},
          {L"stocksvc_verkaufspreis", Ep(K::VerkaufsPreis)},
          {L"formelkorrektur", Schritt(K::FormelKorrektur)},
          {L"korrektur_intern", Schritt(K::Korrektur)},
          {L"lumo_artikelgrundpreis", Ep(K::GrundPreis)},
          {L"lumo_rabatt_extern", Schritt(K::Rabatt)},
          {L"rabattsatz", [](P p) { return Y_Prozent(p.preis.GetRabattProzentExtern()); }},
          {L"menge", Vom(&IPosTabEntry::GetMenge)},
          {L"lumo_einzelpreis", [](P p) { return p.preis.GetEpAnteilArtikel(); }},
          {L"stueck", Stueck()},
          {L"lumo_gesamtpreis", [](P p) { return p.preis.GetEpAnteilArtikel() * p.stueck; }},
          {L"db", Gp(K::DeckungsBeitrag)},
          {L"gewinn", Gp(K::Gewinn)},
          {L"warengruppe", 25, KurzBez(YGetWarenGruppenServer, &IPosTabEntry::GetWarenGruppe)},
          {L"provisionsgruppe", 25, KurzBez(YGetProvisionsGruppenServer, &IPosTabEntry::GetProvision)},
          {L"erloeskonto", 25, KurzBez(YGetErloesKontenServer, &IPosTabEntry::GetErloeskonto)},
          {L"fibukostenstelle", 25, KurzBez(YGetFIBUKostenStelleServer, &IPosTabEntry::GetFibuKostenStelle)},
          {L"auswert_basis", 25, auswertung([](const IAuswerteBasis& basis) { return basis.ClassName(); })},
          {L"stocksvc_preisdarstellung", 25, Vom(GetPreisDarstellung)},
          {L"stocksvc_preistabelle", 25,
           auswertung([](const IAuswerteBasis& basis) { return basis.GetPreisTabKurzBez().GetValue(); })},
          {L"lumo_lvnr", 25,
           [](P p) {
             // Only the position itself carries the architect's number. Its accessories and
             // extensions leave the cell empty instead of repeating it.
             return p.entry.IsPosition() ? YPositionVon(p.entry)->GetPosNbrArchitekt().ToString() : Y_LStringW();
           }},
      });
}

auto Y_ErpKalkulationsDatenErsteller::Tabellen::CreateMaterialien() -> Y_ErpTabelle<Material> {
  using M = const Material&;
  using Fuellung = Y_MaterialFuellBase;
  using Profil = Y_MaterialPrfBase;
  using Prozent = std::optional<Y_Prozent>;
  // Turns the waste from a percentage into a factor: 8 becomes 1.08. Materials without waste have
  // 0 and so the factor 1.
  const auto mitVerschnitt = [](M m) { return 1 + GetVerschnittProzent(&m.material).GetValue() / 100; };
  // The quantity for the whole number of pieces, waste included: 2.5 with 8 percent waste is 2.7
  // for one piece and 10.8 for four. The lambda captured here is copied, since the columns are
  // used after this method has returned.
  const auto gesamt = [=](M m) { return m.stueck * mitVerschnitt(m) * m.material.GetMenge(); };
  // The total price multiplies the adjusted price by the same total quantity, so a price of 10 and
  // a quantity of 10.8 give 108. Because waste is already in that quantity, it must not be added
  // to the price again. The columns built with Nur and Mass belong to fillings or to profiles; a
  // row of another family leaves them empty, so one table can hold all sorts of material.
  return JeEntry<Material>(
      L"excel_table_materialien", 2,
      {
          {L"typ", 25, [](M m) { return m.material.ClassName(); }},
          {L"material", 50, [](M m) { return m.material.GetKey(); }},
          {L"bezeichnung", 150, [](M m) { return m.material.GetText(); }},
          {L"menge_vor_verschnitt", [](M m) { return Zahl{m.material.GetMenge(), 3}; }},
          {L"verschnitt", [](M m) { return GetVerschnittProzent(&m.material); }},
          {L"stueckmenge", [=](M m) { return Zahl{mitVerschnitt(m) * m.material.GetMenge(), 3}; }},
          {L"stueck", Stueck()},
          {L"gesamtmenge", [=](M m) { return Zahl{gesamt(m), 3}; }},
          {L"urekpreis", [](M m) { return m.material.GetPreis(); }},
          {L"ekpreis", &Material::preis},
          {L"lumo_gesamtpreis", [=](M m) { return Y_Preis(m.preis.ToDouble() * gesamt(m), m.waehrung); }},
          {L"ausfuehrung", 50, [](M m) { return GetAusfuehrungKey(&m.material); }},
          {L"stocksvc_breite", Mass(&Fuellung::GetBreite)},
          {L"stocksvc_hoehe", Mass(&Fuellung::GetHoehe)},
          {L"lumo_sprossenfelder", Nur<X_Int32, Fuellung>(&Fuellung::GetSprossenFelder)},
          {L"lumo_modellzuschlag", Nur<Prozent, Fuellung>(&Fuellung::GetModellZuschlag)},
          {L"lumo_glaszuschlag", Nur<Prozent, Fuellung>(&Fuellung::GetGlasZuschlag)},
          {L"lumo_art", 25, Nur<Y_LStringW, Fuellung>(&Fuellung::GetGlasArt)},
          {L"stocksvc_sortkennz", 100, &Material::objKalkKey},
          {L"stocksvc_ausftext", 50, Nur<Y_LStringW, Profil>(&Profil::GetAusfuehrungText)},
          {L"basesvc_preisfindung_dichtung", 50, Nur<Y_LStringW, Profil>(&Profil::GetDichtungsVariante)},
      });
}

auto Y_ErpKalkulationsDatenErsteller::Tabellen::CreateZeiten() -> Y_ErpTabelle<Zeit> {
  using Z = const Zeit&;
  // Multiplies the time by workers, quantity, pieces and factor: 6 minutes, 2 workers, a quantity
  // of 1.5, 4 pieces and a factor of 1.1 give 79.2 minutes. It starts from the time that depends
  // on setup, as the wage does, and not from the one shown as fertigungsminuten, so the total need
  // not be the product of the cells beside it.
  const auto gesamt = [](Z z) {
    return Y_Menge(z.zeit.GetRuestZeitAbhVorgabeZeit().GetArbeitsMinuten() * z.zeit.GetArbeiterAnzahl() *
                       z.entry.GetMenge().GetValue() * z.stueck * z.faktor,
                   Y_EinheitId::Minute);
  };
  // The wage was worked out in WriteZeitenTable and is only passed through. It is for a single
  // unit of one piece, while the last column covers the whole number.
  return JeEntry<Zeit>(
      L"excel_table_zeiten", 1,
      {
          {L"stocksvc_platznr", [](Z z) { return z.zeit.GetArbeitsPlatzNr(); }},
          {L"bezeichnung", 50, [](Z z) { return z.zeit.GetArbeitsPlatzBez(); }},
          {L"basesvc_vorgabezeiten_stundensatz", [](Z z) { return z.zeit.GetStundenSatz(); }},
          {L"stocksvc_arbeiter", [](Z z) { return Y_Menge(z.zeit.GetArbeiterAnzahl(), Y_EinheitId::Arbeiter); }},
          {L"kstnr", 25, [](Z z) { return z.zeit.GetKostenStelleNr(); }},
          {L"kostenstelle", 50, [](Z z) { return z.zeit.GetKostenStelleBez(); }},
          {L"basesvc_faktor", [](Z z) { return Zahl{z.faktor, 2}; }},
          {L"fertigungsminuten", [](Z z) { return Minuten(z.zeit.GetVorgabeZeit()); }},
          {L"basesvc_ruestzeit", [](Z z) { return Minuten(z.zeit.GetReineRuestZeit()); }},
          {L"stocksvc_lohnkosten", &Zeit::lohn},
          {L"menge", Vom(&IPosTabEntry::GetMenge)},
          {L"stueck", Stueck()},
          {L"gesamt_fertigungsminuten", gesamt},
      });
}

auto Y_ErpKalkulationsDatenErsteller::Tabellen::CreateBModi() -> Y_ErpTabelle<Posten> {
  // The number of pieces comes first, then a column for each calculation mode; JeEntry puts the
  // key columns before them.
  Y_ErpTabelle<Posten>::Spalten spalten{{L"stueck", Stueck()}};
  // The columns follow the list of modes at the time the tables are first used. Each getter keeps
  // its own copy of the empty mode, as the loop's list is gone when rows are filled.
  for (const Y_BerModus& leer : YCreateABerModi())
    spalten.emplace_back(leer.GetName(), [leer](const Posten& posten) {
      // FillBerModus writes into the mode it is given, so each row works on a fresh copy. Filling
      // the captured one would carry the values of one entry over to the next.
      Y_BerModus modus = leer;
      // A mode that the entry does not fill is written as a count of 0, not as an empty cell.
      return posten.entry.FillBerModus(modus) ? modus.GetMenge() : Y_ErpZelle::Stueck(0);
    });
  return JeEntry<Posten>(L"excel_table_bmodi", 1, std::move(spalten));
}

// Partners belong to the document and not to an entry, so the table is built without JeEntry and
// has no key columns. The first name goes to anschrift_name1, the name to anschrift_name2 and the
// addition to anschrift_name3.
auto Y_ErpKalkulationsDatenErsteller::Tabellen::CreatePartner() -> Y_ErpTabelle<Partner> {
  return {L"excel_table_gps",
          1,
          {
              {L"ytrade_reference_key", 30, &Partner::nummer},
              {L"typ", 50, &Partner::typ},
              {L"anschrift_name1", 50, AusAnschrift(&Y_AnschriftBase::GetVorname)},
              {L"anschrift_name2", 50, AusAnschrift(&Y_AnschriftBase::GetName)},
              {L"anschrift_name3", 50, AusAnschrift(&Y_AnschriftBase::GetZusatz)},
              {L"anschrift_strasse", 50, AusAnschrift(&Y_AnschriftBase::GetStrasse)},
              {L"anschrift_plz", 20, AusAnschrift(&Y_AnschriftBase::GetPlzStrasse)},
              {L"anschrift_ort", 50, AusAnschrift(&Y_AnschriftBase::GetOrt)},
              {L"itkontakt_wert", 50,
               [](const Partner& gp) {
                 // Asks for the phone contact just as WriteAllgemeinTable does for the document,
                 // so a change of the kind of contact concerns both places.
                 return Y_YtradeModulHelper::GetKontakt(gp.kontakte, {Y_AtVerbindungsArt::Phone()});
               }},
          }};
}
