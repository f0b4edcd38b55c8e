/*
 * Answers the host's requests about windows, doors and shutters, and stores the workplaces, words
 * and text forms that this needs. A request comes in by its service name, a table picks the
 * function for it, and most of these functions fill an Entwurf from plain values or from the
 * archive under "technikdaten". Konstruiere turns that into the full answer: prices, materials,
 * times, texts and, if wanted, a shutter. The answer carries the Entwurf again as an archive, so a
 * later request can bring it back and the module need not remember elements between calls. A null
 * answer means failure all the way up to ProcessService.
 */
#include "host/Technik.h"

#include "host/Artikel.h"
#include "host/Stammdaten.h"
#include "platform/appfw/YDynamicForeignServiceRegistry.h"
#include "platform/appfw/YMaterial.h"
#include "platform/appfw/YMultiLanguageRTFText.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YTechnikData.h"
#include "platform/appfw/YTechnikInfos.h"
#include "platform/appfw/YTechnikKey.h"
#include "platform/calc/IVorgabeZeiten.h"
#include "platform/calc/YAtAnbauType.h"
#include "platform/calc/YAtArtikelPreisBasis.h"
#include "platform/calc/YAtTextBasis.h"
#include "platform/calc/YAtVermassungsArt.h"
#include "platform/calc/YAtZubehoerPreisDarst.h"
#include "platform/calc/YAufmassData.h"
#include "platform/calc/YBerModus.h"
#include "platform/calc/YPreisTabelle.h"
#include "platform/core/YKidFactory.h"
#include "platform/trade/IRegionalschema.h"
#include "platform/trade/YAtPresence.h"

namespace {
using Item = Y_ExchangeItemClass;
using Sequence = Y_ExchangeItemSequence;
using Technik::Entwurf;

// The module name is in the keys of the answers, in the stored words and in the names of the text
// forms, so a change here must go with newly saved data. The constructions all share the class
// "ELEMENT"; the shutter has its number as class instead.
constexpr Y_LStringW s_modul = L"fensterbau", s_element = L"ELEMENT";

// One thing the module can build: kid is how the host names it, nummer is how measuring tools and
// other programs do.
struct Typ {
  Y_ID kid;
  Y_LStringW nummer, deutsch, englisch;
  Y_ID warenGruppe;
};
// Only what stands in this table can be built as an element; Konstruiere refuses the rest.
constexpr Typ s_typen[] = {
    {Technik::Fenster, L"DK", L"Dreh-Kipp-Fenster", L"Tilt and turn window", Stammdaten::Fenster},
    {Technik::Festfeld, L"FEST", L"Festverglasung", L"Fixed light", Stammdaten::Fenster},
    {Technik::Haustuer, L"TUER", L"Haustür mit Füllung", L"Panelled front door", Stammdaten::Tueren}};
// Kept out of s_typen, so that a shutter can be an attachment or an article but not an element by
// itself.
constexpr Typ s_rollladen{Technik::Rollladen, L"ROLL", L"Aufsatzrollladen", L"Roller shutter", Stammdaten::Zubehoer};

// Gives a pointer into the static table, which stays valid, or null for an unknown id. The
// shutter's id counts as unknown here.
const Typ* FindeTyp(const Y_ID& kid) {
  const Typ* typ = std::ranges::find(s_typen, kid, &Typ::kid);
  return typ == std::end(s_typen) ? nullptr : typ;
}

// From mm to square metres: 1200 x 1500 gives 1.8.
double Flaeche(const Entwurf& entwurf) { return entwurf.breite * entwurf.hoehe / 1e6; }
// From mm to metres: 1200 x 1500 gives 2 * 2700 / 1000 = 5.4.
double Umfang(const Entwurf& entwurf) { return 2 * (entwurf.breite + entwurf.hoehe) / 1000; }

// ---- The module's own data, which the library keeps for it unread

void Felder(Y_Fields& f, Entwurf& entwurf) {
  // The same list serves for writing and for reading, so the two cannot drift apart. The fields
  // have no names in the archive, only their order: whoever inserts, removes or moves one changes
  // how archives already stored in documents are read.
  f({}, entwurf.typ);
  f({}, entwurf.breite);
  f({}, entwurf.hoehe);
  f({}, entwurf.farbig);
  f({}, entwurf.mitRollladen);
}

// The nullable fields go in as they are, so that Aendere can still tell "not named" from a value
// such as false.
void Felder(Y_Fields& f, Technik::Aenderung& aenderung) {
  f({}, aenderung.breite);
  f({}, aenderung.hoehe);
  f({}, aenderung.farbig);
  f({}, aenderung.mitRollladen);
}

// Takes its argument by value because Felder wants something it can change, even when it only
// writes.
template <class Daten>
Y_ArchiveRef Packe(Daten daten) {
  const Y_ArchiveRef archive = std::make_unique<Y_Archive>();
  auto f = Y_Fields::ToArchive(*archive);
  Felder(f, daten);
  return archive;
}

// Hands out a copy, since reading takes an archive that may be changed and the request is const.
// Without a blob the result is an empty archive, not a null one.
Y_Archive Lesbar(const Y_ExchangeValue& wert) {
  const Y_ArchiveRef daten = wert.GetBlobValue().ToKArchiveSC();
  return daten ? Y_Archive(*daten) : Y_Archive();
}

// The counterpart of Packe for a value in a request. A missing key and an archive that does not
// fit both add an error and give false. The fields are read straight into daten before the check,
// so after false its contents must not be used.
template <class Daten>
bool Entpacke(const Item& anfrage, const Y_LStringW& key, Daten& daten, Y_Error& error) {
  const Y_ExchangeValue* wert = YRequiredValue(anfrage, key, &error);
  if (!wert) return false;
  Y_Archive archive = Lesbar(*wert);
  auto f = Y_Fields::FromArchive(archive);
  Felder(f, daten);
  if (f.HasFailed()) error.AddTailError(L"Die Daten unter " + key + L" stammen nicht aus dem Fensterbau.");
  return !f.HasFailed();
}

// The status is filled by way of an exchange item that carries a fresh id under "satz". Each call
// therefore makes another record; call it only where no former one is to be kept.
Y_TechnikPosStatus NeuerSatz() {
  Item satz(L"technikposstatus");
  satz.AddItem(L"satz", Y_KidFactory::GetNewKid());
  Y_TechnikPosStatus status;
  status.FromExchangeItem(&satz);
  status.SetServiceBased(true);
  return status;
}

// ---- What the module works out

template <class Material>
Material& AddMaterial(Y_MaterialListe& liste, const Y_LStringW& key, const Y_LStringW& text, double menge,
                      double preis) {
  // The cast holds because the object was made as Material on the same line. The list owns it, and
  // the reference handed back lets the caller add what only this kind of material has; it must not
  // outlive the list.
  auto& material = static_cast<Material&>(*liste.AddTail(std::make_unique<Material>()));
  material.SetKey(key);
  material.SetText(text);
  material.SetMenge(menge);
  material.SetPreis(Y_Currency::FromDouble(preis));
  material.SetMontageArt(Y_AtMontageArt::InFertigung());
  return material;
}

// A pane counts as one piece, so the price is that of the whole pane and not of a square metre:
// glass at 50 for 1200 x 1500 mm costs 50 * 1.8 = 90.
template <class Material>
void AddScheibe(Y_MaterialListe& liste, const Y_LStringW& key, const Y_LStringW& text, const Entwurf& entwurf,
                double preisJeQm) {
  auto& scheibe = AddMaterial<Material>(liste, key, text, 1, preisJeQm * Flaeche(entwurf));
  scheibe.SetBreite(entwurf.breite);
  scheibe.SetHoehe(entwurf.hoehe);
}

void AddMaterialUndZeiten(Item& daten, const Entwurf& entwurf) {
  Y_MaterialListe material;
  // The frame is counted in metres with a price for one metre, while its cut lengths stay in mm.
  // For 1200 x 1500 that is 5.4 at 10.00, cut as twice 1200 and twice 1500.
  auto& rahmen = AddMaterial<Y_MaterialProfil>(material, L"RAHMEN", L"Blendrahmen", Umfang(entwurf), 10);
  rahmen.SetBedarfsLaengen({entwurf.breite, entwurf.breite, entwurf.hoehe, entwurf.hoehe});
  rahmen.SetBestellLaengen({6.0});
  if (entwurf.typ == Technik::Haustuer) {
    AddScheibe<Y_MaterialFuellung>(material, L"FÜLLUNG", L"Türfüllung", entwurf, 200);
    AddMaterial<Y_MaterialBeschlag>(material, L"SCHLOSS", L"Mehrfachverriegelung", 1, 150);
  } else {
    AddScheibe<Y_MaterialGlas>(material, L"GLAS", L"Dreifachglas", entwurf, 50);
  }
  // AddTeil has already written this flag as false, hence SetItem. AddTeil must run first, or its
  // false would come after the list.
  daten.SetItem(L"with_materialliste", true);
  material.ToExchangeItem(&daten.AddNew<Sequence>(L"materialliste"));

  daten.SetItem(L"with_zeitenliste", true);
  Sequence& zeiten = daten.AddNew<Sequence>(L"kalkzeitliste");
  // The saw takes 15 minutes a metre of frame, the site a flat hour: 1200 x 1500 mm gives 15 * 5.4
  // = 81 and 60 minutes. The first pair sets the type for both, so the 60.0 must stay a double.
  for (const auto& [platz, minuten] : {std::pair(Technik::Saege, 15 * Umfang(entwurf)), {Technik::Baustelle, 60.0}}) {
    Item& zeit = zeiten.AddNew<Item>(L"kalkzeit");
    zeit.AddItem(L"platznr", platz);
    zeit.AddItem(L"zeit", minuten);
  }
}

// The one source of this value, both for the technical information of an element and for its
// declaration of performance, so that the two agree.
double UwWert(const Entwurf& entwurf) { return entwurf.typ == Technik::Haustuer ? 1.3 : 0.9; }

// The value goes along with the area it holds for, in square metres. As with the materials, the
// flag from AddTeil is turned to true.
void AddUwWert(Item& daten, const Entwurf& entwurf) {
  auto uwWert = std::make_unique<Y_TechnikUwWertInfo>();
  uwWert->SetUwWert(UwWert(entwurf));
  uwWert->SetFlaeche(Flaeche(entwurf));
  Y_TechnikInfos infos;
  infos.AddTail(std::move(uwWert));
  daten.SetItem(L"with_technikinfoliste", true);
  infos.ToExchangeItem(&daten.AddNew<Sequence>(L"technikinfos"));
}

// Makes one sequence with both languages under the given key. Errors in setting a text are not
// passed on.
void AddText(Item& daten, const Y_LStringW& key, const Y_LStringW& deutsch, const Y_LStringW& englisch) {
  Y_MultiLanguageRTFText text;
  text.SetText(L"de", deutsch, NoError());
  text.SetText(L"en", englisch, NoError());
  text.ToExchangeItem(&daten.AddNew<Sequence>(key));
}

// All three prices come from the selling price: 180.00 gives 90.00 as list and purchase price. The
// rates for costs and profit are zero.
void AddEigenenPreis(Item& daten, double vkPreis) {  // bought at half of it
  daten.AddItem(L"l_preis", Y_Currency::FromDouble(vkPreis / 2));
  daten.AddItem(L"ek_preis", Y_Currency::FromDouble(vkPreis / 2));
  daten.AddItem(L"vk_preis", Y_Currency::FromDouble(vkPreis));
  for (const Y_LStringW& satz : Y_String_Array{L"fixkostensatz", L"varkostensatz", L"gewinnsatz"})
    daten.AddItem(satz, 0.0);
  daten.AddItem(L"sk_rech", true);
  daten.AddItem(L"montageart", Y_AtMontageArt::InFertigung().Get());
}

// A calculation has the colour in its materials.
void AddFarbZuschlag(Item& daten, const Entwurf& entwurf, const Y_TechnikAuswertArt& art, double preis) {
  // The flag is written in either case, the list only when there is a surcharge. A coloured window
  // priced by the table gets one, the same window as a calculation does not.
  const bool zuschlag = entwurf.farbig && !art.IsMatUndZeitenAuswertung();
  daten.AddItem(L"with_zuschlagsliste", zuschlag);
  if (!zuschlag) return;
  Item& farbe = daten.AddNew<Sequence>(L"zuschlaege").AddNew<Item>(L"zuschlag");
  farbe.AddItem(L"zuschlag_kurzbez", L"FARBE");
  farbe.AddItem(L"zuschlag_langbezeichnung", L"Außen anthrazit");
  AddText(farbe, L"zuschlag_drucktextliste", L"Außen anthrazit", L"Anthracite outside");
  farbe.AddItem(L"zuschlag_ideinheit", Stammdaten::Stueck);
  farbe.AddItem(L"zuschlag_menge", 1.0);
  farbe.AddItem(L"zuschlag_preisdarst", Y_AtZubehoerPreisDarst::Verrechnet().Get());
  farbe.AddItem(L"zuschlag_intern", false);
  farbe.AddItem(L"rabattnichtuebernehmen", false);
  // For an element, preis is 50, so the surcharge is sold at 50.00 and bought at 25.00; the
  // shutter passes 20.
  AddEigenenPreis(farbe, preis);
}

// ---- The answers

void AddKeys(Item& daten, const Y_LStringW& klasse) {
  Y_TechnikModulKey(s_modul, L"kunststoff", klasse).ToExchangeItem(&daten.AddNew<Item>(L"technikmodulkey"));
  Y_TechnikFormKey(s_modul).ToExchangeItem(&daten.AddNew<Item>(L"technikformkey"));
}

void AddMasse(Item& daten, const Entwurf& entwurf) {
  daten.AddItem(L"id_einheit", Stammdaten::Stueck);
  daten.AddItem(L"vermassungsart", Y_AtVermassungsArt::BreHoe().Get());
  daten.AddItem(L"startmenge", 1.0);
  daten.AddNew<Sequence>(L"artikeldimliste");
  Artikel::AddMass(daten, L"y_artikeldimbreite", L"Breite", Stammdaten::Millimeter);
  Artikel::AddMass(daten, L"y_artikeldimhoehe", L"Höhe", Stammdaten::Millimeter);
  // The measures are written twice, once on the item itself and once in the list of construction
  // measures. The loop keeps both the same.
  for (Item* masse : {&daten, &daten.AddNew<Sequence>(L"konstruktionsmasse").AddNew<Item>(L"masse")}) {
    masse->AddItem(L"breite", entwurf.breite);
    masse->AddItem(L"hoehe", entwurf.hoehe);
  }
  // The list of modes is empty, but it still goes out as an archive of an empty sequence and is
  // not left out.
  Sequence modi(L"bermodi");
  const Y_ArchiveRef archive = std::make_unique<Y_Archive>();
  modi.StoreToArchive(*archive);
  daten.AddItem(L"bermodibin", X_Blob(archive));
}

// What constructions and attachments have in common
void AddTeil(Item& daten, const Typ& typ, const Entwurf& entwurf, const Y_TechnikAuswertArt& art) {
  daten.AddItem(L"inputsvc_presence", Y_AtPresence::Available().Get());
  daten.AddItem(L"id", typ.kid);
  daten.AddItem(L"nr", typ.nummer);
  daten.AddItem(L"kurzbez", typ.deutsch);
  daten.AddItem(L"id_mwst", Stammdaten::Mwst19);
  daten.AddItem(L"id_warengruppe", typ.warenGruppe);
  daten.AddItem(L"rabattierbar", true);
  daten.AddItem(L"skontierbar", true);
  // Calculation by materials and times makes the price basis a calculation; any other evaluation,
  // also the price finding of the shutter, makes it a selling price. Konstruiere and
  // BehaltePreisBasis may still change or remove what is set here.
  const bool kalkuliert = art.IsMatUndZeitenAuswertung();
  daten.AddItem(L"preisbasis",
                (kalkuliert ? Y_AtArtikelPreisBasis::Kalkulation() : Y_AtArtikelPreisBasis::VKPreis()).Get());
  daten.AddItem(L"textbasis", Y_AtTextBasis::Formular().Get());
  AddText(daten, L"langbezeichnung", typ.deutsch, typ.englisch);

  // KenntAuswertArt tells the shutter from the constructions by this class.
  AddKeys(daten, typ.kid == Technik::Rollladen ? typ.nummer : s_element);
  art.ToExchangeItem(&daten.AddNew<Item>(L"technikauswertart"));
  // This is what Entpacke reads in later requests, so it must hold the whole design. For an
  // attached shutter it is the design of its window, with that window's type.
  daten.AddItem(L"technikdaten", X_Blob(Packe(entwurf)));
  // The basic data name just the type; the rest are the defaults, so 1000 x 1000 mm, without
  // colour or shutter, whatever the element measures.
  daten.AddItem(L"grunddaten", X_Blob(Packe(Entwurf{.typ = typ.kid})));
  daten.AddItem(L"grunddaten_kurzbez", L"Kunststoff 76");
  // All four start as false. For a construction, AddMaterialUndZeiten and AddUwWert turn the first
  // three to true; a shutter keeps them, as it has no such lists.
  for (const Y_LStringW& liste : Y_String_Array{L"with_zeitenliste", L"with_materialliste", L"with_technikinfoliste",
                                                L"with_konstruktionsfehler"})
    daten.AddItem(liste, false);
  AddMasse(daten, entwurf);
}

// The shutter keeps the record that the request names.
void AddRollladen(Item& daten, const Entwurf& entwurf, const Item* anfrage) {
  const Y_TechnikAuswertArt art = Y_TechnikAuswertArt::Preisfindung();
  AddTeil(daten, s_rollladen, entwurf, art);
  daten.AddItem(L"preisdarstellung", Y_AtZubehoerPreisDarst::EinzelPreis().Get());
  daten.AddItem(L"anbautyp", Y_AtAnbauType::Rollladen().Get());
  // The former record is used only if the request has one and it can be read. Otherwise a new one
  // is made, also when there is no request at all.
  Y_TechnikPosStatus status;
  const Item* bisher = anfrage ? anfrage->GetItemClass(L"technikposstatus") : nullptr;
  if (!bisher || !status.FromExchangeItem(bisher)) status = NeuerSatz();
  status.ToExchangeItem(&daten.AddNew<Item>(L"technikposstatus"));
  daten.AddItem(L"gewicht", 5 * Flaeche(entwurf));
  daten.AddItem(L"preisreport", L"100,00 je m²");
  // By area alone: 1200 x 1500 mm is 1.8 square metres, so 180.00 to sell and 90.00 to buy.
  AddEigenenPreis(daten, 100 * Flaeche(entwurf));
  AddFarbZuschlag(daten, entwurf, art, 20);
}

// The whole price table goes along with the name of its formula, so the answer holds no price
// looked up here.
void AddPreisTabelle(Item& daten) {
  const Y_PreisTabelle tabelle = Artikel::CreateFensterTabelle();
  const Y_ArchiveRef archive = std::make_unique<Y_Archive>();
  tabelle.StoreToArchive(*archive);
  daten.AddItem(L"preistabelle_preistab_as_blob", X_Blob(archive));
  daten.AddItem(L"preistabellenformel", Artikel::FensterAusfuehrung);
}

// Every construction can be calculated; the window has a table too, and takes that unless it is asked otherwise.
std::unique_ptr<Item> Konstruiere(const Entwurf& entwurf, const Item& anfrage, Y_Error& error) {
  // A null or unknown type and a measure below 300 mm end here with an error; 300 itself is
  // allowed. There is no upper limit, and a size beyond the price table is not refused either.
  const Typ* typ = FindeTyp(entwurf.typ);
  if (!typ || entwurf.breite < 300 || entwurf.hoehe < 300) {
    error.AddTailError(L"Der Fensterbau kann diesen Typ in diesen Maßen nicht bauen.");
    return nullptr;
  }
  Y_TechnikAuswertArt art;
  // What the request wants is read first and then narrowed to what the type can do. A window is
  // calculated only when asked for that, and otherwise takes the table; fixed light and front door
  // are calculated whatever was asked.
  if (const Item* gewuenscht = anfrage.GetItemClass(L"technikauswertart")) art.FromExchangeItem(gewuenscht);
  art = entwurf.typ == Technik::Fenster && !art.IsMatUndZeitenAuswertung()
            ? Y_TechnikAuswertArt::PreisAusPreistabellenAuswertung()
            : Y_TechnikAuswertArt::MatUndZeitenAuswertung();

  auto daten = std::make_unique<Item>(L"service_data");
  AddTeil(*daten, *typ, entwurf, art);
  // The basis that the request names replaces the one AddTeil derived from the evaluation, so this
  // must come after AddTeil.
  if (Y_LStringW basis; YReadValue(anfrage, L"preisbasis", basis)) daten->SetItem(L"preisbasis", basis);
  for (const Y_LStringW& flag :
       Y_String_Array{L"recreate", L"only_basedata_changed", L"use_former_zubehoer", L"use_former_notiz"})
    daten->AddItem(flag, false);
  daten->AddItem(L"preisdarstellung", Y_AtZubehoerPreisDarst::Verrechnet().Get());  // of its surcharges
  daten->AddItem(L"stueck", 1);
  daten->AddItem(L"gewicht", 30 * Flaeche(entwurf));
  daten->AddNew<Sequence>(L"cetextzuordnungen");
  daten->AddNew<Sequence>(L"banweisungliste");
  if (art.IsPreisAusPreistabellenAuswertung()) AddPreisTabelle(*daten);
  // Materials, times and the Uw value are given for a window with a table price too.
  AddMaterialUndZeiten(*daten, entwurf);
  AddUwWert(*daten, entwurf);
  AddFarbZuschlag(*daten, entwurf, art, 50);
  daten->AddItem(L"with_anbautenliste", entwurf.mitRollladen);
  // A new element gets the add-ons that the document's settings name, but no record of theirs.
  const Sequence* bisher = anfrage.GetItem(L"technikdaten") ? anfrage.GetItemSequence(L"anbauten") : nullptr;
  // There is at most one attachment, so the first former one is the shutter whose record is kept.
  // Without "technikdaten" in the request bisher is null, and the shutter gets a new record.
  if (entwurf.mitRollladen)
    AddRollladen(daten->AddNew<Sequence>(L"anbauten").AddNew<Item>(L"anbaute"), entwurf,
                 bisher ? bisher->GetItemClassByIdx(0) : nullptr);
  return daten;
}

// ---- The services

// What the document's window has is sold: a shutter that was taken off does not come back from the drawing.
bool NenntAnbauten(const Item& anfrage) {
  // A missing list and an empty one both mean that there is no shutter.
  const Sequence* anbauten = anfrage.GetItemSequence(L"anbauten");
  return anbauten && anbauten->GetCount() > 0;
}

std::unique_ptr<Item> ErfasseAusAufmass(const Item& anfrage, Y_Error& error) {
  Y_LStringW nummer;
  Y_BatchImportPosData position;
  if (!YReadRequired(anfrage, L"key", nummer, &error) || !position.FromExchangeItem(anfrage.GetItem(L"position")))
    return nullptr;
  // An unknown number becomes a null id, so that Konstruiere refuses it with its usual error.
  const Typ* typ = std::ranges::find(s_typen, nummer, &Typ::nummer);
  auto daten = Konstruiere({.typ = typ == std::end(s_typen) ? Y_ID() : typ->kid,
                            .breite = position.Breite.GetValue(),
                            .hoehe = position.Hoehe.GetValue()},
                           anfrage, error);
  // Konstruiere has put in 1 piece, which the count from the measurement now replaces.
  if (daten) daten->SetItem(L"stueck", position.Stueck);
  return daten;
}

std::unique_ptr<Item> Erfasse(const Item& anfrage, Y_Error& error) {
  Entwurf entwurf{.mitRollladen = NenntAnbauten(anfrage)};
  // A position counts only without an id. With an id the type is taken from there, at the default
  // size of 1000 x 1000 mm.
  if (anfrage.GetItem(L"position") && !anfrage.GetItem(L"id")) return ErfasseAusAufmass(anfrage, error);
  return YReadRequired(anfrage, L"id", entwurf.typ, &error) ? Konstruiere(entwurf, anfrage, error) : nullptr;
}

// What the measuring tool draws: the outline, and one field in it.
std::unique_ptr<Item> NenneAufbau(const Item& anfrage, Y_Error& error) {
  Entwurf entwurf;
  if (!Entpacke(anfrage, L"technikdaten", entwurf, error)) return nullptr;
  auto antwort = std::make_unique<Item>(L"service_data");
  antwort->AddItem(L"service_result", true);
  Item& aufbau = antwort->AddNew<Item>(L"typaufbauinfo");
  Item& gesamt = aufbau.AddNew<Item>(L"massinformationen").AddNew<Item>(L"gesamt");
  gesamt.AddItem(L"breite", entwurf.breite);
  gesamt.AddItem(L"hoehe", entwurf.hoehe);
  Item& feld = aufbau.AddNew<Sequence>(L"feldliste").AddNew<Item>(L"feld");
  feld.AddItem(L"fibfeld", entwurf.typ == Technik::Festfeld);
  // A fixed light does not open, so its answer ends before the fittings.
  if (entwurf.typ == Technik::Festfeld) return antwort;
  Item& beschlag = feld.AddNew<Item>(L"beschlaginformationen");
  beschlag.AddItem(L"bedienrichtung", L"Links");
  beschlag.AddItem(L"griffdarstellen", true);
  return antwort;
}

// Of an add-on, only its price is known here: it keeps the price basis that the user chose, unless its costs are asked
// for. Who does that gets the list price.
void BehaltePreisBasis(Item& anbau, const Item& bisher) {
  // Without a wish in the request this counts as price finding, and the basis that AddTeil wrote
  // is taken out of the answer. With another evaluation it stays in, as selling price.
  Y_TechnikAuswertArt art = Y_TechnikAuswertArt::Preisfindung();
  if (const Item* gewuenscht = bisher.GetItemClass(L"technikauswertart")) art.FromExchangeItem(gewuenscht);
  if (art.IsPreisfindung()) anbau.ExtractItemAlive(L"preisbasis");
}

// Pairs new and former add-ons by their place in the list, up to the end of the shorter one. An
// add-on without a former one is not visited and keeps all its values; if either list is missing,
// nothing happens.
void ForEachAnbau(Item& daten, const Item& anfrage, void (*tue)(Item& anbau, const Item& bisher)) {
  const Sequence* bisher = anfrage.GetItemSequence(L"anbauten");
  Sequence* anbauten = daten.GetItemSequence(L"anbauten");
  for (int i = 0; bisher && anbauten && i < std::min(bisher->GetCount(), anbauten->GetCount()); ++i)
    tue(*anbauten->GetItemClassByIdx(i), *bisher->GetItemClassByIdx(i));
}

// What the user chose for an element and its add-ons stays, unless the standards are asked for: a text of his own is
// no form text, and a price by hand no list price. An element that a script builds otherwise is described anew.
std::unique_ptr<Item> MitSeinerWahl(std::unique_ptr<Item> daten, const Item& anfrage) {
  bool standards = false;
  YReadValue(anfrage, L"renew_use_std", standards);
  // Null is passed on, so the result of Konstruiere can be handed in unchecked.
  if (!daten || standards) return daten;
  daten->ExtractItemAlive(L"textbasis");
  // This lambda must stay without captures, because ForEachAnbau takes a plain function pointer.
  ForEachAnbau(*daten, anfrage, [](Item& anbau, const Item& bisher) {
    anbau.ExtractItemAlive(L"textbasis");
    BehaltePreisBasis(anbau, bisher);
  });
  return daten;
}

// Type and colour come from the stored design, the measures from the request if it names them, and
// the shutter from the request's list of add-ons. A design of 1000 x 1000 with a "breite" of 1200
// is built as 1200 x 1000, and the limits of Konstruiere hold for the new size.
std::unique_ptr<Item> Erneuere(const Item& anfrage, Y_Error& error) {
  Entwurf entwurf;
  if (!Entpacke(anfrage, L"technikdaten", entwurf, error)) return nullptr;
  YReadValue(anfrage, L"breite", entwurf.breite);
  YReadValue(anfrage, L"hoehe", entwurf.hoehe);
  entwurf.mitRollladen = NenntAnbauten(anfrage);
  return MitSeinerWahl(Konstruiere(entwurf, anfrage, error), anfrage);
}

std::unique_ptr<Item> Aendere(const Item& anfrage, Y_Error& error) {
  Entwurf entwurf;
  Technik::Aenderung aenderung;
  if (!Entpacke(anfrage, L"technikdaten", entwurf, error) || !Entpacke(anfrage, L"change_skript", aenderung, error))
    return nullptr;
  // A null in the script keeps the value of the design; a false or a number replaces it. So a
  // script can take the shutter off, which leaving the field out does not do.
  const auto nimm = [](auto& wert, const auto& neu) { wert = neu.IsNull() ? wert : neu.GetValue(); };
  nimm(entwurf.breite, aenderung.breite);
  nimm(entwurf.hoehe, aenderung.hoehe);
  nimm(entwurf.farbig, aenderung.farbig);
  nimm(entwurf.mitRollladen, aenderung.mitRollladen);
  // Without "service_obj" the whole element is built anew. Here the shutter follows design and
  // script, not the request's add-ons as in Erneuere, and the form text stays as basis.
  if (!anfrage.GetItem(L"service_obj")) {
    auto daten = Konstruiere(entwurf, anfrage, error);
    if (daten) ForEachAnbau(*daten, anfrage, BehaltePreisBasis);
    return daten;
  }
  auto antwort = std::make_unique<Item>(L"service_data");
  // Only the shutter is answered. The request itself describes it, so its record and its price
  // basis are looked for at the top level and not in a list of add-ons.
  AddRollladen(*antwort, entwurf, &anfrage);
  BehaltePreisBasis(*antwort, anfrage);
  return antwort;
}

// The answer holds nothing but a new record, so that the copy does not share one with its origin.
std::unique_ptr<Item> Kopiere(const Item&, Y_Error&) {
  auto antwort = std::make_unique<Item>(L"service_data");
  NeuerSatz().ToExchangeItem(&antwort->AddNew<Item>(L"technikposstatus"));
  return antwort;
}

std::unique_ptr<Item> Ergebnis(bool ja) {
  auto antwort = std::make_unique<Item>(L"service_data");
  antwort->AddItem(L"service_result", ja);
  return antwort;
}

// Yes if the request names a record. The module stores none itself, so there is nothing more to
// do.
std::unique_ptr<Item> Loesche(const Item& anfrage, Y_Error&) { return Ergebnis(anfrage.GetItem(L"technikposstatus")); }

std::unique_ptr<Item> KenntAuswertArt(const Item& anfrage, Y_Error&) {
  Y_TechnikModulKey key;
  Y_TechnikAuswertArt art;
  // A key or an evaluation that cannot be read is answered with no, not with an error.
  if (!key.FromExchangeItem(anfrage.GetItem(L"technikmodulkey")) ||
      !art.FromExchangeItem(anfrage.GetItem(L"technikauswertart")))
    return Ergebnis(false);
  // A shutter has neither materials nor times, so it can only be priced directly. This has to be
  // decided before the line below, which holds for the constructions.
  if (key.GetModulClass() == s_rollladen.nummer) return Ergebnis(art.IsPreisfindung());
  return Ergebnis(art.IsMatUndZeitenAuswertung() || (art.IsPreisAusPreistabellenAuswertung() &&
                                                     key.GetModulClass() == FindeTyp(Technik::Fenster)->nummer));
}

std::unique_ptr<Item> Beschreibe(const Item& anfrage, Y_Error& error) {
  Y_ID kid;
  YReadValue(anfrage, L"id", kid);
  // The shutter is looked at first because FindeTyp does not know it.
  const Typ* typ = kid == s_rollladen.kid ? &s_rollladen : FindeTyp(kid);
  if (!typ) {
    error.AddTailError(L"Der Fensterbau kennt den Typ " + kid.ToString() + L" nicht.");
    return nullptr;
  }
  auto antwort = std::make_unique<Item>(L"service_data");
  antwort->AddItem(L"nr", typ->nummer);
  AddKeys(*antwort, s_element);
  return antwort;
}

// ---- For what other companies and programs send

std::unique_ptr<Item> LiefereTyp(const Item& anfrage, Y_Error& error) {
  Y_LStringW nummer;
  YReadValue(anfrage, L"key", nummer);
  const Typ* typ = std::ranges::find(s_typen, nummer, &Typ::nummer);
  const bool bekannt = typ != std::end(s_typen);
  // A known type is built in its default size, which is above the limits of Konstruiere; daten is
  // therefore not null in the lines below. If the defaults of Entwurf or those limits change, this
  // must still hold.
  auto daten = bekannt ? Konstruiere({.typ = typ->kid}, anfrage, error) : std::make_unique<Item>(L"service_data");
  // An unknown number is no failure: it is answered as deleted. The shutter is not in s_typen
  // either, so it has to be caught before that.
  if (nummer == s_rollladen.nummer) AddRollladen(*daten, {}, nullptr);
  else if (!bekannt) daten->AddItem(L"inputsvc_presence", Y_AtPresence::Deleted().Get());
  daten->AddItem(L"ekennung", nummer);
  return daten;
}

// Another program says in "technik_update" how large the element is.
std::unique_ptr<Item> Baue(const Item& anfrage, Y_Error& error) {
  Entwurf entwurf{.mitRollladen = NenntAnbauten(anfrage)};
  const Item* schritte = YRequiredClass(anfrage, L"technik_update", &error);
  // The chain stops at the first value that is missing. Both measures are required, so the
  // defaults of Entwurf do not slip in.
  const bool gelesen = schritte && YReadRequired(anfrage, L"id", entwurf.typ, &error) &&
                       YReadRequired(*schritte, L"breite", entwurf.breite, &error) &&
                       YReadRequired(*schritte, L"hoehe", entwurf.hoehe, &error);
  return gelesen ? Konstruiere(entwurf, anfrage, error) : nullptr;
}

// With "technik_update" the element is built from the plain values there, without it from its
// stored design. Only the second way keeps the user's choices.
std::unique_ptr<Item> Pruefe(const Item& anfrage, Y_Error& error) {
  return anfrage.GetItem(L"technik_update") ? Baue(anfrage, error) : Erneuere(anfrage, error);
}

std::unique_ptr<Item> FuelleTextMarken(const Item& anfrage, Y_Error& error) {
  Entwurf entwurf;
  const Y_ExchangeValue* sprachTexte = YRequiredValue(anfrage, L"gp_sprachtexte", &error);
  if (!sprachTexte || !Entpacke(anfrage, L"technikdaten", entwurf, error)) return nullptr;
  Y_Archive archive = Lesbar(*sprachTexte);
  Y_StringKeyValueMap texte;
  texte.LoadFromArchive(archive);
  auto antwort = std::make_unique<Item>(L"service_data");
  // The word comes from the language texts in the request, under the key that SaveModulTexte
  // stores; the numbers are rounded to whole mm. With the German word this gives "Maße: 1200 x
  // 1500 mm".
  antwort->AddItem(L"masse", texte[L"masse"] + L": " + MakeString(entwurf.breite, 0) + L" x " +
                                 MakeString(entwurf.hoehe, 0) + L" mm");
  return antwort;
}

// What an element reaches, for its declaration of performance
std::unique_ptr<Item> ErklaereLeistung(const Item& anfrage, Y_Error& error) {
  Entwurf entwurf;
  if (!Entpacke(anfrage, L"technikdaten", entwurf, error)) return nullptr;
  auto antwort = std::make_unique<Item>(L"service_data");
  antwort->AddNew<Item>(L"technik_daten").AddItem(L"uwwert", UwWert(entwurf));
  return antwort;
}

std::unique_ptr<Item> NenneModule(const Item&, Y_Error&) {
  auto antwort = std::make_unique<Item>(L"service_data");
  Item& modul = antwort->AddNew<Sequence>(L"technikmodule").AddNew<Item>(L"technikmodul");
  AddKeys(modul, s_element);
  modul.AddItem(L"modulname_translated", L"Fensterbau");
  modul.AddItem(L"modulsektion_translated", L"Kunststoff");
  modul.AddItem(L"grunddaten_support", false);
  modul.AddItem(L"grunddaten_bem_support", false);
  modul.AddItem(L"anbauten_support", true);
  // Must agree with Konstruiere, which builds one shutter and reads only the first former add-on.
  modul.AddItem(L"anbauten_maxanz", 1);
  return antwort;
}

std::unique_ptr<Item> KenntModul(const Item& anfrage, Y_Error&) {
  Y_TechnikModulKey key;
  // The request itself is the key here. Only the module name is compared, not the class.
  return Ergebnis(key.FromExchangeItem(&anfrage) && key.GetModulName() == s_modul);
}

std::unique_ptr<Item> PruefeArtikel(const Item&, Y_Error&) {  // any shutter can be built
  auto antwort = std::make_unique<Item>(L"service_data");
  antwort->AddItem(L"with_konstruktionsfehler", false);
  return antwort;
}
std::unique_ptr<Item> Nein(const Item&, Y_Error&) { return Ergebnis(false); }
// Gives an empty answer and not null, since null would make the service fail.
std::unique_ptr<Item> Nichts(const Item&, Y_Error&) { return std::make_unique<Item>(L"service_data"); }

std::unique_ptr<Item> Skizziere(const Item&, Y_Error&) {  // a purchase order is understood without
  auto antwort = std::make_unique<Item>(L"service_data");
  antwort->AddNew<Item>(L"bestell_skizze");
  return antwort;
}

// There is no dialog: what the article comes with is taken as it is.
std::unique_ptr<Item> Spezifiziere(const Item& anfrage, Y_Error& error) {
  auto antwort = std::make_unique<Item>(L"service_data");
  return Technik::ErgaenzeArtikel(*antwort, anfrage, error) ? std::move(antwort) : nullptr;
}

// Has no members, so it does not matter which instance gets a request; what a service needs must
// be in the request.
class TechnikModul : public IForeignServiceProvider {
  Y_CLASS(TechnikModul)
  bool Init(const Y_LStringW&, Y_Error&) override { return true; }

  bool ProcessService(const Y_LStringW& service, const Item& request, Y_ExchangeContainerInfo*, IWorkSpace*,
                      Y_ServiceResult& result, Y_Error& error) override {
    // Built once, at the first call. A new service needs a function of this shape and a line here;
    // several names may share one function. A function that returns null makes the service fail,
    // so it should add an error that says why.
    static const std::map<Y_LStringW, std::unique_ptr<Item> (*)(const Item&, Y_Error&)> dienste{
        {L"erfassungsmodul_liste", NenneModule},
        {L"Y_KonstruktionsEntry", Erfasse},
        {L"$get_typaufbaudata", NenneAufbau},
        {L"$renew_technik_pos", Erneuere},
        {L"$explode_technikdaten", Erneuere},  // these types have one part
        {L"$change_technikdaten", Aendere},
        {L"y_inputsvcentry_for_transfer", LiefereTyp},
        {L"$check_technik_pos", Pruefe},
        {L"$assemble_technik_pos", Baue},
        {L"copy_technik_pos", Kopiere},
        {L"del_technik_pos", Loesche},
        {L"$y_inputsvcentry_supports_auswertart", KenntAuswertArt},
        {L"get_technikentry_info", Beschreibe},
        {L"y_inputsvcentry_key", Beschreibe},
        {L"$get_pos_ift_le_daten", ErklaereLeistung},
        {L"$fill_textmarken_baum", FuelleTextMarken},
        {L"$fill_vortextmarken_baum", Nichts},
        {L"$fill_nachtextmarken_baum", Nichts},
        {L"$get_bem_beleggrunddaten", Nichts},
        {L"y_inputsvcentry_for_belegeinst", LiefereTyp},
        {L"$get_bestellskizze", Skizziere},
        {L"$check_technik_art", PruefeArtikel},
        {L"$datengeber_supports_bestellung", Nein},
        {L"supportsmodul", KenntModul},
        {L"specify_technikartikel", Spezifiziere}};
    const auto dienst = dienste.find(service);
    // An unknown service leaves the answer as it came in, which the last line then judges.
    if (dienst == dienste.end()) error.AddTailError(L"Der Fensterbau kennt den Dienst " + service + L" nicht.");
    else result.answer = dienst->second(request, error);
    return result.answer != nullptr;
  }

  bool GetReport(const Item&, IWorkSpace*, Y_Report&, Y_Error& error) override {
    error.AddTailError(L"Der Fensterbau hat keine Berichte.");
    return false;
  }
};

bool SaveArbeitsplatz(int nummer, const Y_LStringW& name, const Y_ID& kostenStelle, double stundenSatz,
                      Y_Error& error) {
  IVorgabeZeiten platz;
  // The id is derived from the number, 2210 for the saw and 2290 for the site, so saving again
  // uses the same ids.
  platz.SetKid(Y_ID(2200 + nummer));
  platz.SetNummer(nummer);
  platz.SetKurzBez(MakeString(nummer));
  platz.SetLangBez(name);
  platz.SetKostenStelleId(kostenStelle);
  platz.SetStundenSatz(stundenSatz);
  return YGetVorgabeZeitenServer().Save(platz, error);
}

bool SaveModulTexte(const Y_ID& kid, const Y_LStringW& masse, Y_Error& error) {
  // The language must be there already, which is why the master data are saved first. The entry is
  // copied and only this module's words are set, so its other data go back as they were.
  const ISprache* bisher = YGetSpracheServer().GetEntry(kid);
  if (!bisher) {
    error.AddTailError(L"Die Sprache " + kid.ToString() + L" fehlt in den Stammdaten.");
    return false;
  }
  ISprache sprache = *bisher;
  Y_StringKeyValueMap texte;
  texte[L"masse"] = masse;
  sprache.SetModulTexte(s_modul, texte);
  return YGetSpracheServer().Save(sprache, error);
}

// An article is described in the article module, a construction here.
Y_TechnikFormKey ArtikelFormular() {
  // Used both for saving the form and for the key in an article's data, so the two match. The
  // class keeps it apart from the form of the constructions.
  Y_TechnikFormKey key(s_modul);
  key.SetModulClass(L"ARTIKEL");
  return key;
}
}  // namespace

void Technik::Register() { Y_DynamicForeignServiceRegistry::GetInstance().RegisterFactory(L"inputsvc", CreateModul); }
std::unique_ptr<IForeignServiceProvider> Technik::CreateModul() { return std::make_unique<TechnikModul>(); }

bool Technik::Save(Y_Error& error) {
  // Stops at the first part that fails; nothing here takes back what was saved before it.
  return SaveModulTexte(Stammdaten::Deutsch, L"Maße", error) && SaveModulTexte(Stammdaten::Englisch, L"Size", error) &&
         SaveArbeitsplatz(Saege, L"Säge", Stammdaten::Zuschnitt, 48, error) &&
         SaveArbeitsplatz(Baustelle, L"Baustelle", Stammdaten::Montagetrupp, 52, error) &&
         Stammdaten::SavePosTextFormular(Y_TechnikFormKey(s_modul).ToString(),
                                         {L"POSTEXT_TYPVORLAGELANGTEXT\\RTF", L"MASSE"}, error) &&
         Stammdaten::SavePosTextFormular(ArtikelFormular().ToString(), {L"POSTEXT_VKARTIKELLANGTEXT\\RTF", L"MASSE"},
                                         error);
}

std::unique_ptr<Y_ExchangeItemClass> Technik::CreateDaten(const Entwurf& entwurf, int stueck) {
  // The empty request asks for nothing special, so a window takes its table and a shutter gets a
  // new record. The error is dropped: null is the only sign of a failure, also for measures below
  // 300 mm.
  auto daten = Konstruiere(entwurf, Item(L"service_data"), NoError());
  if (daten) daten->SetItem(L"stueck", stueck);
  return daten;
}

Y_ArchiveRef Technik::CreateArtikelTechnik(double breite, double hoehe) {
  // With this type Konstruiere would refuse the design. It is meant for ErgaenzeArtikel, which
  // goes straight to AddRollladen.
  return Packe(Entwurf{.typ = Rollladen, .breite = breite, .hoehe = hoehe});
}

std::unique_ptr<Y_ExchangeItemClass> Technik::CreateArtikelDaten(double breite, double hoehe) {
  auto daten = Artikel::CreateDaten(Artikel::Rollladen);
  // Packs the measures into a request of its own, so that the article is filled in the same way as
  // by a service call.
  Item auftrag(L"service_data");
  auftrag.AddItem(L"technikdaten", X_Blob(CreateArtikelTechnik(breite, hoehe)));
  return ErgaenzeArtikel(*daten, auftrag, NoError()) ? std::move(daten) : nullptr;
}

bool Technik::ErgaenzeArtikel(Item& artikel, const Item& anfrage, Y_Error& error) {
  Entwurf entwurf;
  // On failure artikel has not been touched yet.
  if (!Entpacke(anfrage, L"technikdaten", entwurf, error)) return false;
  Item technik(L"service_data");
  AddRollladen(technik, entwurf, &anfrage);
  auto formular = std::make_unique<Item>(L"technikformkey");
  ArtikelFormular().ToExchangeItem(formular.get());
  // Replaces the form key for constructions that AddRollladen has put in, so it must come after
  // that call.
  technik.SetItem(std::move(formular));
  // Values of the same name in the article are replaced, its others stay. Copies are needed
  // because technik owns its items and ends with this function.
  for (const auto& wert : technik) artikel.SetItem(wert->CreateCopy());
  return true;
}

// Aendere reads this back from "change_skript"; fields left null change nothing there.
Y_ArchiveRef Technik::CreateSkript(const Aenderung& aenderung) { return Packe(aenderung); }
