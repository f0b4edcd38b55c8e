/*
 * Fills, prices and stores the record of one window. Vermesse sets the area first, takes the
 * length of the sealing from it by a formula, then adds weight, working times and sills.
 * Kalkuliere builds the price from fixed material costs, these times and a scheme, so it has to
 * come after Vermesse. For the database the six parts travel in one blob, written and read in the
 * same order.
 */
#include "Fenster.h"

#include "host/Stammdaten.h"
#include "lumo/measures/YAufmassListenMass.h"
#include "lumo/pricebases/YKalkPreisBasis.h"
#include "lumo/subentries/YPosTabEntryListe.h"
#include "platform/appfw/YViewContainer.h"
#include "platform/core/YArchive.h"
#include "platform/store/YDataContainer.h"
#include "platform/store/YDataContainerDef.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YStammdaten.h"
#include "support/TestEntry.h"

namespace {
// The window as others see it who measure by its width A1 and its height A2.
class FensterEntry : public TestEntry {
 public:
  // Element 0 is the width and element 1 the height, as Vermesse fills them. They are read here,
  // so the area has to be measured before.
  explicit FensterEntry(const Y_ArtikelMenge& flaeche) {
    modi[L"A1"] = flaeche.GetEinzelMengen().pElement(0)->GetMenge();
    modi[L"A2"] = flaeche.GetEinzelMengen().pElement(1)->GetMenge();
  }
};

// Sills come in fixed lengths: what was measured at the site is cut from the next longer one.
bool VermesseBaenke(Y_ArtikelMenge& baenke, std::initializer_list<double> gemessen, Y_Error& error) {
  // The measure gets its grid in the form of article data: 865 is to be cut from 900, 1190 from
  // 1200 and 1230 from 1500.
  Y_ExchangeItemClass artikel(L"fensterbank");
  artikel.AddItem(L"einheit_key", L"mm");
  artikel.AddItem(L"masstext", L"Länge");
  artikel.AddItem(L"masszugriff", L"MASSZUGRIFF_NEXTRASTER");
  artikel.AddItem(L"mincheck", false);
  artikel.AddItem(L"maxcheck", false);
  artikel.AddItem(L"minmass", 0.0);
  artikel.AddItem(L"maxmass", 0.0);
  auto& raster = artikel.AddNew<Y_ExchangeItemSequence>(L"rastermassliste");
  for (const double laenge : {900.0, 1200.0, 1500.0})
    raster.AddNew<Y_ExchangeItemClass>(L"rastermass").AddItem(L"mass", laenge);
  IMass& mass = *baenke.GetEinzelMengen().pElement(0);
  if (!mass.InitByArtikelDimData(&artikel, error)) return false;
  int zeile = 0;
  for (const double laenge : gemessen) {  // as the grid hands over what was typed
    // Each length takes two messages: one appends a row, the other writes the value into it. zeile
    // counts from 0, in step with the rows added here.
    Y_ViewContainer neu, wert;
    neu.Add(int(Y_AufmassListenMass::ZeileNeu));
    wert.Add(int(Y_AufmassListenMass::ZeileAendern));
    wert.Add(true);
    wert.Add(zeile++);
    wert.Add(laenge);
    bool changed;
    if (!mass.SetVermassungsDaten(neu, changed) || !mass.SetVermassungsDaten(wert, changed)) return false;
  }
  baenke.SetMengenBasis(Y_AtMengenBasis::TeilMengen());
  baenke.SetDirty(nullptr);
  return true;
}

const Y_Waehrung* Waehrung(const Y_ID& kid) { return &YGetWaehrungsServer().GetEntry(kid)->GetWert(); }
}  // namespace

Fenster::Fenster(IWorkSpace* workSpace)
    : IStorable(workSpace),
      flaeche(L"m²", L"ARTMASSE_BRE+HOE", false),
      dichtung(L"m", L"ARTMASSE_OHNE", false),
      fensterbaenke(L"m", L"ARTMASSE_BREITE", true) {
  preis.SetWaehrung(Y_LumoAnsicht::Mandant(), Waehrung(Stammdaten::Euro));
  preis.SetWaehrung(Y_LumoAnsicht::Gp(), Waehrung(Stammdaten::Dollar));
}

bool Fenster::Vermesse(double breite, double hoehe, Y_Error& error) {
  // Stops at the first size that is refused. When that is the height, the new width has already
  // been set.
  for (const auto& [index, wert] : {std::pair(0, breite), {1, hoehe}})
    if (!flaeche.GetEinzelMengen().pElement(index)->SetMassDaten(wert, error)) return false;
  flaeche.SetMengenBasis(Y_AtMengenBasis::TeilMengen());
  flaeche.SetDirty(nullptr);

  FensterEntry fenster(flaeche);
  Y_PosTabEntryListe andere;
  andere.AddTail(&fenster);
  dichtung.EnableFormelSupport();
  dichtung.SetMengenBasis(Y_AtMengenBasis::MengenFormel());
  // The perimeter: a window 1 m wide and 1.5 m high needs 2*(1+1.5) = 5 m. A1 and A2 are found in
  // the entry above.
  dichtung.SetMengenFormel(L"2*(A1+A2)", &andere);

  bool changed;
  gewicht.ChangeGewichtTo(32.5, changed);  // for each square metre
  zeit.AddTail({Stammdaten::Zuschnitt, Y_ArbeitsZeit(130), Y_Currency(48, 0)});
  zeit.AddTail({Stammdaten::Montagetrupp, Y_ArbeitsZeit(75), Y_Currency(52, 0)});
  return VermesseBaenke(fensterbaenke, {865, 1190, 1230}, error);
}

bool Fenster::Kalkuliere() {
  using enum Y_MaterialPreis::Art;
  Y_MaterialPreise material;
  // The three amounts add up to 283.15, in the euros named below.
  for (const auto& [art, betrag] : {std::pair(Profil, 60.0), {Glas, 144.3}, {Beschlag, 78.85}})
    material.AddTail(Y_MaterialPreis(art, Y_Currency::FromDouble(betrag)));
  const Y_KalkSchema& schema = YGetKalkSchemaServer().GetEntry(Stammdaten::KalkSchema)->GetWert();
  return preis.ChangePreisBasisTo(std::make_unique<Y_KonstruktionsKalkPreisBasis>(
      Waehrung(Stammdaten::Euro), Y_AtZubehoerPreisDarst::EinzelPreis(), material, zeit, schema));
}

const Y_DataContainerDef* Fenster::GetDataContainerDef() const {
  // Built at the first call and shared by all windows, so the pointer stays valid. The blob comes
  // after the columns of the base class, as in ToDataContainer.
  static const Y_DataContainerDef def = [] {
    Y_DataContainerDef columns(L"FENSTER");
    columns.AddStorableColumns(L"F_");
    columns.AddColumn({L"F_DATEN", AT_DataType::Blob});
    return columns;
  }();
  return &def;
}

// An empty window, not a copy: none of the parts is taken over.
std::unique_ptr<IStorable> Fenster::Clone(IWorkSpace* workSpace) const { return std::make_unique<Fenster>(workSpace); }

std::unique_ptr<IStorableSequenz> Fenster::CloneList(IWorkSpace* workSpace) const {
  return std::make_unique<Y_StorableListe<Fenster>>(workSpace);
}

void Fenster::ToDataContainer(Y_DataContainer* container) const {
  IStorable::ToDataContainer(container);
  auto archive = std::make_unique<Y_Archive>();
  // The comma fold runs from left to right, so the argument list fixes the order in the archive.
  const auto store = [&](const auto&... teile) { (teile.StoreToArchive(*archive), ...); };
  store(flaeche, dichtung, fensterbaenke, gewicht, zeit, preis);
  container->AddValue(X_Blob(Y_ArchiveRef(std::move(archive))));
}

void Fenster::FromDataContainer(Y_DataContainer* container) {
  IStorable::FromDataContainer(container);
  X_Blob daten;
  // Without a blob the parts stay as they were.
  if (!container->GetValue(daten) || daten.IsNull()) return;
  Y_Archive archive(*daten.ToKArchiveSC());
  const auto load = [&](auto&... teile) { (teile.LoadFromArchive(archive), ...); };
  // The list has to match the one in ToDataContainer, or a part would read what another has
  // written.
  load(flaeche, dichtung, fensterbaenke, gewicht, zeit, preis);
  if (archive.IsDamaged()) SetDamaged(true);
}
