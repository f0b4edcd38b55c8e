/*
 * Answers the library's questions about articles from a catalogue held in the code. ArtikelModul,
 * which Register announces as "stocksvc", picks a function by the name of the service, and that
 * function turns the request into an answer. Requests for an article lead through FindeGefragten
 * to a Satz, from which CreateSatzDaten builds the record with its texts, measures, price and
 * parts; Liefere leaves the shutter to Technik. A null answer means failure, so an unknown article
 * gets a record marked as deleted instead. SetzeMasse goes the other way and enters measures into
 * an existing position.
 */
#include "Artikel.h"

#include "Stammdaten.h"
#include "Technik.h"
#include "lumo/entries/IPositionEntry.h"
#include "lumo/measures/IMass.h"
#include "lumo/measures/YPosTabEntryMenge.h"
#include "platform/appfw/IForeignServiceProvider.h"
#include "platform/appfw/YAtMontageArt.h"
#include "platform/appfw/YDynamicForeignServiceRegistry.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YViewContainer.h"
#include "platform/calc/YAtArtikelArt.h"
#include "platform/calc/YAtArtikelPreisBasis.h"
#include "platform/calc/YAtMassZugriff.h"
#include "platform/calc/YAtTextBasis.h"
#include "platform/calc/YAtVermassungsArt.h"
#include "platform/calc/YAtZubehoerPreisDarst.h"
#include "platform/calc/YPreisTabelle.h"
#include "platform/screen/YResource.h"
#include "platform/trade/YAtPresence.h"
#include "platform/trade/YMenge.h"

namespace {
using Item = Y_ExchangeItemClass;
using Sequence = Y_ExchangeItemSequence;

// One line of a parts list. The article must be in the catalogue itself, and formel replaces the
// formula the article has there.
struct Teil {
  Y_ID artikel;
  Y_LStringW formel;
};
// One article of the catalogue. The entries fill the members by position, so a new member belongs
// at the end, with a default, or every entry has to change.
struct Satz {
  Y_ID kid;
  Y_LStringW nummer, deutsch, englisch;
  // AddPreis decides by vkPreis alone, so an article with a fixed price needs a vkPreis other than
  // 0.
  double ekPreis, vkPreis;  // 0: by the price table
  double gewicht;           // kg
  Y_ID einheit = Stammdaten::Stueck;
  // Gives the quantity when the article belongs to a window, with A1 as the width and A2 as the
  // height. For Abdichtung, 2*A1+2*A2 is the way round the window: 1200 x 1400 mm make 5200 mm, or
  // 5.2 m. Twelve such windows need 62.4 m, the quantity of P20 in the tender.
  Y_LStringW formel = L"1";
  // Also the index into the array in AddMenge, so only 0, 1 and 2 are allowed.
  int masse = 0;  // beside the count: none, the width, width and height
  std::vector<Teil> stueckliste = {};
};

const std::vector<Satz>& Katalog() {
  using namespace Artikel;
  using Stammdaten::Meter, Stammdaten::Stueck;
  // Built on the first call, so it does not depend on the order in which static objects are set
  // up. It never changes afterwards, which keeps the pointers from Finde valid until the program
  // ends.
  static const std::vector<Satz> katalog{
      {Griff, L"GRIFF", L"Fenstergriff weiß", L"Window handle, white", 7.00, 12.50, 0.2},
      {Schlossgriff,
       L"GRIFF-S",
       L"Fenstergriff abschließbar",
       L"Window handle with lock",
       19.00,
       34.90,
       0.3,
       Stueck,
       L"1",
       0,
       {{Schraube, L"2*A8"}, {Rosette, L"A8"}}},
      {Schraube, L"SCHRAUBE", L"Schraube M5 x 40", L"Screw M5 x 40", 0.05, 0.15, 0.01},
      {Rosette, L"ROSETTE", L"Rosette oval", L"Oval rose", 1.10, 2.40, 0.05},
      {Fensterbank, L"BANK", L"Fensterbank Aluminium 150 mm", L"Aluminium sill, 150 mm", 14.00, 24.00, 1.1, Meter,
       L"A1", 1},
      {Abdichtung, L"FUGE", L"Anschlussfuge abdichten", L"Sealing the joint", 2.00, 4.50, 0.1, Meter, L"2*A1+2*A2"},
      {Insektenschutz, L"GITTER", L"Insektenschutzrahmen", L"Insect screen", 0, 0, 1.5, Stueck, L"1", 2},
      {Sonderteil, L"SONDER", L"Sonderteil nach Zeichnung", L"Special part to drawing", 30.00, 50.00, 0},
      {Rollladen, L"ROLLO", L"Vorbaurollladen", L"Front-mounted shutter", 50.00, 100.00, 5},
  };
  return katalog;
}

template <class Member, class Wert>
const Satz* Finde(Member member, const Wert& wert) {
  // Compares one member of each entry with wert and stops at the first match, so IDs and numbers
  // have to be unique in the catalogue.
  const auto satz = std::ranges::find(Katalog(), wert, member);
  return satz == Katalog().end() ? nullptr : &*satz;
}

Y_MultiLanguageRTFText Text(const Y_LStringW& deutsch, const Y_LStringW& englisch) {
  Y_MultiLanguageRTFText text;
  text.SetText(L"de", deutsch, NoError());
  text.SetText(L"en", englisch, NoError());
  return text;
}

// ---- The price tables; what they list is bought at half the price

constexpr Y_LStringW s_standardGewebe = L"GEWEBE";

using Preise = std::vector<std::vector<int>>;  // by width, then by height
// Adds one variant with a price for each cell. The shape of preise must fit the raster set before:
// one row for each width, one column for each height.
void AddAusfuehrung(Y_PreisTabelle& tabelle, const Y_LStringW& name, const Y_MultiLanguageRTFText& text,
                    const Preise& preise) {
  const int marke = tabelle.AddMarke(name, text);
  for (int breite = 0; breite < std::ssize(preise); ++breite)
    for (int hoehe = 0; hoehe < std::ssize(preise[breite]); ++hoehe) {
      // In the mesh table preise[1][0] is 110, the cell for width 2000 and height 1000: it sells
      // at 110 and is bought at 55.
      const Y_Currency vk(preise[breite][hoehe], 0), ek = vk / 2;
      tabelle.SetPreis(marke, breite, hoehe, {ek, ek, vk});
    }
}

Y_PreisTabelle CreateGitterTabelle() {
  Y_PreisTabelle tabelle;
  tabelle.SetKurzBez(L"GITTER");
  tabelle.SetRaster({1000, 2000}, {1000, 2000});
  // The name of the variant is also the formula that selects it, which is why AddPreis uses
  // s_standardGewebe for both.
  AddAusfuehrung(tabelle, s_standardGewebe, Text(L"Gewebe grau", L"Grey mesh"), {{80, 120}, {110, 160}});
  return tabelle;
}

// ---- The master data of an article

void AddTexte(Item& daten, const Satz& satz) {
  const Y_MultiLanguageRTFText text = Text(satz.deutsch, satz.englisch);
  daten.AddItem(L"vk_bezeichnung", satz.deutsch);
  daten.AddItem(L"basis_bezeichnung", satz.deutsch);
  text.ToExchangeItem(&daten.AddNew<Sequence>(L"vk_langtext"));
  // The basis text holds a single language, the first one in text, while vk_langtext above takes
  // them all.
  text.GetTexts().front().ToExchangeItem(&daten.AddNew<Item>(L"basis_langtext"));
}

void AddMenge(Item& daten, const Satz& satz) {
  // Indexed by satz.masse: 0 is the count alone, 1 adds the width as for the sill, 2 adds the
  // height as for the insect screen.
  const Y_AtVermassungsArt arten[] = {Y_AtVermassungsArt::Anzahl(), Y_AtVermassungsArt::AnzBre(),
                                      Y_AtVermassungsArt::AnzBreHoe()};
  daten.AddItem(L"kid_einheit", satz.einheit);
  daten.AddItem(L"vermassungsart", arten[satz.masse].Get());
  daten.AddItem(L"startmenge", 1.0);
  daten.AddItem(L"posaufmasstab", false);
  daten.AddItem(L"posmengebilden", satz.masse == 1);
  daten.AddItem(L"zubmengebilden", false);
  daten.AddItem(L"zubformel", satz.formel);
  daten.AddItem(L"gewicht", satz.gewicht);
  // Both lists must exist before the first AddMass, which looks them up by name and adds to them.
  daten.AddNew<Sequence>(L"artikeldimliste");
  daten.AddNew<Sequence>(L"massformelliste");
  Artikel::AddMass(daten, L"y_artikeldimanzahl", L"Anzahl", Stammdaten::Stueck, L"1");
  // Index 0 is the count, because it was the first measure added. It starts at 1, in line with
  // startmenge.
  daten.GetItemSequence(L"artikeldimliste")->GetItemClassByIdx(0)->AddItem(L"mass", 1.0);
  if (satz.masse > 0) Artikel::AddMass(daten, L"y_artikeldimbreite", L"Breite", Stammdaten::Millimeter, L"A1");
  if (satz.masse > 1) Artikel::AddMass(daten, L"y_artikeldimhoehe", L"Höhe", Stammdaten::Millimeter, L"A2");
}

void AddPreis(Item& daten, const Satz& satz) {
  // True only for the insect screen, whose prices in the catalogue are both 0.
  const bool nachTabelle = satz.vkPreis == 0;
  daten.AddItem(L"artikelart", (nachTabelle ? Y_AtArtikelArt::Preistabelle() : Y_AtArtikelArt::Einzelpreis()).Get());
  daten.AddItem(L"ekupdate", true);
  Item& preis = daten.AddNew<Item>(nachTabelle ? Y_LStringW(L"artikelpreistabelle") : L"artikeleinzelpreis");
  Y_PreisDBSchema().ToExchangeItem(&preis.AddNew<Item>(L"saveddeckungsbeitragsschema"));
  if (nachTabelle) {
    const Y_ArchiveRef tabelle = std::make_unique<Y_Archive>();
    CreateGitterTabelle().StoreToArchive(*tabelle);
    // The whole table travels in the record, packed into an archive.
    preis.AddItem(L"preistabelle_preistab_as_blob", X_Blob(tabelle));
    preis.AddItem(L"preistabellenformel", s_standardGewebe);
    daten.AddItem(L"preistabformel", s_standardGewebe);  // where a new line asks the user for another
    Y_MultiLanguageRTFText text;
    CreateGitterTabelle().GetPreisTabellenMarkenText(s_standardGewebe, text);
    text.ToExchangeItem(&preis.AddNew<Sequence>(L"preistabellenlangtext"));
    // An article priced by table gets none of the three fixed prices below.
    return;
  }
  preis.AddItem(L"listenpreis", Y_Currency::FromDouble(satz.ekPreis));
  preis.AddItem(L"ekpreis", Y_Currency::FromDouble(satz.ekPreis));
  preis.AddItem(L"vkpreis", Y_Currency::FromDouble(satz.vkPreis));
}

// Builds the full record of one article. The flags that set single articles apart are derived from
// their IDs here and not kept in the catalogue, so a new article of a special kind needs a change
// in this function.
std::unique_ptr<Item> CreateSatzDaten(const Satz& satz) {
  auto daten = std::make_unique<Item>(L"service_data");
  // The sealing is the one article that counts as a service and has its own assembly; the others
  // are fitted in production.
  const bool amBau = satz.kid == Artikel::Abdichtung;
  daten->AddItem(L"vk_presence", Y_AtPresence::Available().Get());
  daten->AddItem(L"kid_vkartikel", satz.kid);
  daten->AddItem(L"vk_artikelnummer", satz.nummer);
  daten->AddItem(L"basis_artikelnummer", satz.nummer);
  daten->AddItem(L"vorlage", satz.kid == Artikel::Sonderteil);
  daten->AddItem(L"technik", satz.kid == Artikel::Rollladen);
  daten->AddItem(L"kid_mwst", Stammdaten::Mwst19);
  daten->AddItem(L"kid_warengruppe", Stammdaten::Zubehoer);
  // Only the plain handle belongs to a discount group; for the others the key is left out
  // altogether.
  if (satz.kid == Artikel::Griff) daten->AddItem(L"kid_rabattgruppe", Stammdaten::RabattGruppe);
  daten->AddItem(L"rabattierbar", true);
  daten->AddItem(L"skontierbar", true);
  daten->AddItem(L"dienstleistung", amBau);
  daten->AddItem(L"montageart", (amBau ? Y_AtMontageArt::Eigenmontage() : Y_AtMontageArt::InFertigung()).Get());
  daten->AddItem(L"preisbasis", Y_AtArtikelPreisBasis::VKPreis().Get());
  daten->AddItem(L"textbasis", Y_AtTextBasis::Formular().Get());
  daten->AddItem(L"zubpreisdarst", Y_AtZubehoerPreisDarst::EinzelPreis().Get());
  daten->AddItem(L"zubehoerintern", false);
  daten->AddNew<Sequence>(L"banweisungliste");
  daten->AddNew<Sequence>(L"zeitenliste");
  AddTexte(*daten, satz);
  AddMenge(*daten, satz);
  AddPreis(*daten, satz);

  Sequence& stueckliste = daten->AddNew<Sequence>(L"stueckliste");
  for (const Teil& teil : satz.stueckliste) {
    // This leads back into CreateSatzDaten for the part. It ends because the screw and the rose
    // have no parts of their own; an article that contained itself would recurse without end.
    std::unique_ptr<Item> zeile = Artikel::CreateDaten(teil.artikel);
    // SetItem, not AddItem, since the part's record already has both keys from its own entry. The
    // handle needs 2*A8 screws, not the 1 from the catalogue.
    zeile->SetItem(L"zubformel", teil.formel);
    zeile->SetItem(L"zubpreisdarst", Y_AtZubehoerPreisDarst::Verrechnet().Get());
    stueckliste.AddItem(std::move(zeile));
  }
  return daten;
}

// ---- The services

const Satz* FindeGefragten(const Item& anfrage) {  // by id, else by number
  Y_ID kid;
  Y_LStringW nummer;
  // An ID that is missing or not in the catalogue is no failure yet: the search goes on with the
  // number. An unknown ID together with the key GRIFF still finds the handle.
  if (const Satz* satz = YReadValue(anfrage, L"id", kid) ? Finde(&Satz::kid, kid) : nullptr) return satz;
  if (!YReadValue(anfrage, L"key", nummer)) return nullptr;
  // The surcharges of a converted window come from another company as free articles under this number.
  const bool frei = nummer == YGetResource()->GetText(L"STOCKSVC_FREIERARTIKEL");
  return frei ? Finde(&Satz::kid, Artikel::Sonderteil) : Finde(&Satz::nummer, nummer);
}

// An article that is not found yields a record marked as deleted, not null, because ProcessService
// takes null for a failure of the service.
std::unique_ptr<Item> Liefere(const Item& anfrage, Y_Error&) {
  const Satz* const satz = FindeGefragten(anfrage);
  // The shutter is kept out here because its record comes from Technik and depends on its size.
  if (satz && satz->kid != Artikel::Rollladen) return CreateSatzDaten(*satz);
  if (satz) {
    auto rollladen = Technik::CreateArtikelDaten(1000, 1000);  // until it is measured
    rollladen->AddItem(L"kid_datengeber", X_Id());
    return rollladen;
  }
  auto antwort = std::make_unique<Item>(L"service_data");
  antwort->AddItem(L"vk_presence", Y_AtPresence::Deleted().Get());
  return antwort;
}

// What the user chose for the entry stays, unless the standards are asked for.
std::unique_ptr<Item> Erneuere(const Item& anfrage, Y_Error& error) {
  std::unique_ptr<Item> antwort = Liefere(anfrage, error);
  // Only entries that bring technical data need this step. If it fails the whole renewal fails,
  // and the half-finished answer is dropped.
  if (anfrage.GetItem(L"technikdaten") && !Technik::ErgaenzeArtikel(*antwort, anfrage, error)) return nullptr;
  bool standards = false;
  YReadValue(anfrage, L"renew_artikel_use_std", standards);
  if (!standards)
    for (const Y_LStringW& key : Y_String_Array{L"preisbasis", L"textbasis", L"zubpreisdarst", L"zubehoerintern"})
      antwort->ExtractItemAlive(key);
  // A price basis named in the request wins, even over the standards. This has to come after the
  // loop, which would otherwise take the key out again.
  if (Y_LStringW basis; YReadValue(anfrage, L"preisbasis", basis)) antwort->SetItem(L"preisbasis", basis);
  return antwort;
}

// A missing article is a normal answer here, with service_result false. If it exists, the answer
// also gives its number, so a caller who asked by ID learns it.
std::unique_ptr<Item> Existiert(const Item& anfrage, Y_Error&) {
  auto antwort = std::make_unique<Item>(L"service_data");
  const Satz* satz = FindeGefragten(anfrage);
  antwort->AddItem(L"service_result", satz != nullptr);
  if (satz) antwort->AddItem(L"key", satz->nummer);
  return antwort;
}

// The common start of the two services that look into a table: it fills tabelle and formel, or
// leaves a message in error and returns false.
bool LiesTabellenFormel(const Item& anfrage, Y_PreisTabelle& tabelle, Y_LStringW& formel, Y_Error& error) {
  Y_LStringW name;
  if (!YReadRequired(anfrage, L"key", name, &error) || !YReadRequired(anfrage, L"preistabformel", formel, &error))
    return false;
  // Any name but FENSTER gets the mesh table at first, and the comparison below sorts out the
  // wrong ones: for TOR the table is called GITTER, the names differ, and the request fails.
  tabelle = name == L"FENSTER" ? Artikel::CreateFensterTabelle() : CreateGitterTabelle();
  if (name == tabelle.GetKurzBez()) return true;
  error.AddTailError(L"Die Preistabelle " + name + L" gibt es nicht.");
  return false;
}

std::unique_ptr<Item> LadeTabelle(const Item& anfrage, Y_Error& error) {
  Y_LStringW name;
  if (!YReadRequired(anfrage, L"kurzbez", name, &error)) return nullptr;
  const Y_ArchiveRef tabelle = std::make_unique<Y_Archive>();
  (name == L"FENSTER" ? Artikel::CreateFensterTabelle() : CreateGitterTabelle()).StoreToArchive(*tabelle);
  auto antwort = std::make_unique<Item>(L"service_data");
  antwort->AddItem(L"preistabelle_preistab_as_blob", X_Blob(tabelle));
  return antwort;
}

std::unique_ptr<Item> TabellenText(const Item& anfrage, Y_Error& error) {
  Y_LStringW formel;
  Y_MultiLanguageRTFText text;
  Y_PreisTabelle tabelle;
  if (!LiesTabellenFormel(anfrage, tabelle, formel, error) || !tabelle.GetPreisTabellenMarkenText(formel, text))
    return nullptr;
  auto antwort = std::make_unique<Item>(L"service_data");
  text.ToExchangeItem(&antwort->AddNew<Sequence>(L"preistab_drucktext"));
  return antwort;
}

std::unique_ptr<Item> TabellenPreis(const Item& anfrage, Y_Error& error) {
  Y_LStringW text;
  Y_Menge breite, hoehe;
  Y_PreisTabelle tabelle;
  if (!LiesTabellenFormel(anfrage, tabelle, text, error) ||
      !breite.FromExchangeItem(anfrage.GetItem(L"zugriffsbreite")) ||
      !hoehe.FromExchangeItem(anfrage.GetItem(L"zugriffshoehe")))
    return nullptr;
  // Holds a pointer to tabelle, so it is created only after the table has been filled, and tabelle
  // must outlive it.
  Y_PreisTabellenFormel formel(&tabelle);
  Y_PreisTabellenLookUpResult zelle;
  Y_TabellenPreisValue preis;
  // The formula picks the variant and the two measures pick the cell; only both together give a
  // price. Whichever of the three steps fails, the message is the same.
  if (!formel.SetFormel(text) || !tabelle.LookUp(breite, hoehe, zelle) || !zelle.GetFormelResult(formel, preis)) {
    error.AddTailError(L"Die Preistabelle hat für diese Maße und diese Ausführung keinen Preis.");
    return nullptr;
  }
  auto antwort = std::make_unique<Item>(L"service_data");
  antwort->AddItem(L"lppreis", preis.ListenPreis);
  antwort->AddItem(L"ekpreis", preis.EkPreis);
  antwort->AddItem(L"vkpreis", preis.VkPreis);
  return antwort;
}

// Links the library's service interface to the functions above. It keeps no state of its own, so
// each request stands alone.
class ArtikelModul : public IForeignServiceProvider {
  Y_CLASS(ArtikelModul)
  bool Init(const Y_LStringW&, Y_Error&) override { return true; }

  bool ProcessService(const Y_LStringW& service, const Item& request, Y_ExchangeContainerInfo*, IWorkSpace*,
                      Y_ServiceResult& result, Y_Error& error) override {
    // Built once and shared by all instances. The functions must have the same signature to fit
    // in, which is why Liefere and Existiert take an error they do not use.
    static const std::map<Y_LStringW, std::unique_ptr<Item> (*)(const Item&, Y_Error&)> dienste{
        {L"$Y_ArtikelEntry", Liefere},       {L"$Y_FreeArtikelEntry", Liefere}, {L"$Y_ZubehoerEntry", Liefere},
        {L"$Y_FreeZubehoerEntry", Liefere},  {L"$Y_StueckListEntry", Liefere},  {L"$renew_artikelentry", Erneuere},
        {L"$renew_zubehoerentry", Erneuere}, {L"$vkartikel_exist", Existiert},  {L"$preistab_text", TabellenText},
        {L"$preistab_preis", TabellenPreis}, {L"LoadPreisTabelle", LadeTabelle}};
    const auto dienst = dienste.find(service);
    if (dienst == dienste.end()) error.AddTailError(L"Die Artikelverwaltung kennt den Dienst " + service + L" nicht.");
    else result.answer = dienst->second(request, error);
    // Having an answer is what counts as success. For an unknown service the answer is left as it
    // came in, so the caller has to pass an empty result.
    return result.answer != nullptr;
  }

  bool GetReport(const Item&, IWorkSpace*, Y_Report&, Y_Error& error) override {
    error.AddTailError(L"Die Artikelverwaltung hat keine Berichte.");
    return false;
  }
};
}  // namespace

// Has to run before the library asks for the first article, since the module is found by this
// name.
void Artikel::Register() { Y_DynamicForeignServiceRegistry::GetInstance().RegisterFactory(L"stocksvc", CreateModul); }
std::unique_ptr<IForeignServiceProvider> Artikel::CreateModul() { return std::make_unique<ArtikelModul>(); }

// Gives null for an unknown ID, unlike Liefere. The shutter gets its plain catalogue record here,
// without Technik.
std::unique_ptr<Y_ExchangeItemClass> Artikel::CreateDaten(const Y_ID& kid) {
  const Satz* satz = Finde(&Satz::kid, kid);
  return satz ? CreateSatzDaten(*satz) : nullptr;
}

// Returns whether the measures are different afterwards, not whether the call worked: entering the
// values a position already has gives false.
bool Artikel::SetzeMasse(IPositionEntry& position, const Masse& masse) {
  const auto editor = position.CreatePositionsMengenBearbeiter(true);
  Y_ViewContainerSequenz zeilen;  // one for each measure: its text, its value, and that it was typed
  for (const IMass* mass : std::as_const(*editor).GetEinzelMengen()) {
    // Whatever is neither count, width nor height is taken to be the depth.
    const X_Double& neu = mass->IsAnzahl()   ? masse.anzahl
                          : mass->IsBreite() ? masse.breite
                          : mass->IsHoehe()  ? masse.hoehe
                                             : masse.tiefe;
    Y_ViewContainer& zeile = *zeilen.AddTail(std::make_unique<Y_ViewContainer>());
    zeile.Add(mass->GetMassText());
    // A measure left null in masse keeps its present value but still gets its row, so the rows
    // stay in step with the measures. With only anzahl set to 10, a width of 1200 stays 1200.
    zeile.Add(neu.IsNull() ? mass->GetMenge().GetValue() : neu.GetValue());
    zeile.Add(true);
  }
  editor->SetVermassungsDaten(zeilen);
  return editor->HasVermassungChanged();
}

// Needs artikeldimliste in daten, and massformelliste as well if there is a formula; both have to
// be created by the caller.
void Artikel::AddMass(Item& daten, const Y_LStringW& klasse, const Y_LStringW& name, const Y_ID& einheit,
                      const Y_LStringW& formel) {
  Item& mass = daten.GetItemSequence(L"artikeldimliste")->AddNew<Item>(klasse);
  mass.AddItem(L"kid_einheit", einheit);
  mass.AddItem(L"masstext", name);
  mass.AddItem(L"masszugriff", Y_AtMassZugriff::None().Get());
  // With both checks off, the limits of 0.0 below are mere placeholders.
  mass.AddItem(L"mincheck", false);
  mass.AddItem(L"maxcheck", false);
  mass.AddItem(L"minmass", 0.0);
  mass.AddItem(L"maxmass", 0.0);
  mass.AddNew<Sequence>(L"rastermassliste");
  // The formula is filed under the same class name as its measure, which ties the two together.
  // With an empty formula the measure stands without one.
  if (!formel.IsEmpty()) daten.GetItemSequence(L"massformelliste")->AddNew<Item>(klasse).AddItem(L"formel", formel);
}

// LiesTabellenFormel and LadeTabelle know this table by the name FENSTER, so the name must stay
// the same in all three places.
Y_PreisTabelle Artikel::CreateFensterTabelle() {
  Y_PreisTabelle tabelle;
  tabelle.SetKurzBez(L"FENSTER");
  tabelle.SetRaster({1000, 1500}, {1000, 1500, 2000});
  // Two rows for the widths, three columns for the heights: a window in the cell for 1500 x 2000
  // sells at 600 and is bought at 300.
  AddAusfuehrung(tabelle, FensterAusfuehrung, Text(L"Kunststoff weiß", L"White PVC"),
                 {{300, 380, 460}, {400, 500, 600}});
  return tabelle;
}
