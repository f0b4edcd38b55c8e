/*
 * Checks the five kinds of price evaluation: unit price, price table, material, technical module
 * and imported foreign system. The fixture fills one of each with round amounts, and the tests
 * store, convert, subtract, update and load them. Results are mostly compared as short texts made
 * by Lade and Prices, or as whole archives made by Record, so that a value changed by mistake
 * shows up as well. Many tests change the fixture's objects step by step, so later expectations
 * build on the state left by earlier lines.
 */
#include "lumo/pricebases/YAuswerteBasis.h"

#include <gtest/gtest.h>

#include "lumo/measures/Masse.h"
#include "lumo/pricebases/YFremdAuswertung.h"
#include "lumo/pricebases/YMaterialUndZeitenAuswertung.h"
#include "lumo/pricebases/YPreisAusEinzelPreisAuswertung.h"
#include "lumo/pricebases/YPreisAusPreisTabellenAuswertung.h"
#include "lumo/pricebases/YXTechnikAuswertung.h"
#include "platform/appfw/YMaterial.h"
#include "platform/appfw/YTechnikData.h"
#include "platform/core/YReport.h"
#include "platform/trade/YGeldServer.h"
#include "support/RecordingErrorHandler.h"
#include "support/TestEntry.h"
#include "support/TestStammdaten.h"

namespace {
using Werte = std::vector<std::pair<Y_LStringW, Y_LStringW>>;

Y_PreisDBSchema Schema(double var, double fix, double gewinn) {
  Y_PreisDBSchema schema;
  schema.SetVarKostenSatz(var);
  schema.SetFixKostenSatz(fix);
  schema.SetGewinnSatz(gewinn);
  return schema;
}
void AddWerte(Y_ExchangeItemClass& item, const Werte& werte) {
  for (const auto& [key, wert] : werte) item.SetItem(key, wert);
}
void AddSchema(Y_ExchangeItemClass& item, const Y_LStringW& key, const Y_PreisDBSchema& schema) {
  schema.ToExchangeItem(&item.AddNew<Y_ExchangeItemClass>(key));
}

// The master data of an article with a unit price: 120 / 100 / 150, and the rates 10 / 10 / 25.
std::unique_ptr<Y_ExchangeItemClass> Artikel(const Y_LStringW& montageArt) {
  auto artikel = std::make_unique<Y_ExchangeItemClass>(L"artikel");
  AddWerte(*artikel, {{L"ekupdate", L"true"}, {L"lpreis", L"120"}, {L"ekpreis", L"100"}, {L"vkpreis", L"150"}});
  // Without an installation kind the key is left out altogether instead of being stored empty,
  // which lets the tests tell a missing entry from a given one.
  if (!montageArt.IsEmpty()) artikel->AddItem(L"montageart", montageArt);
  // The amounts stand twice, on the article itself and in this nested item, because the loading
  // methods read different places. Tests that spoil a price must change the right one.
  auto& preise = artikel->AddNew<Y_ExchangeItemClass>(L"artikeleinzelpreis");
  AddWerte(preise, {{L"listenpreis", L"120"}, {L"ekpreis", L"100"}, {L"vkpreis", L"150"}, {L"verschnittsatz", L"7"}});
  AddSchema(preise, L"saveddeckungsbeitragsschema", Schema(10, 10, 25));
  return artikel;
}
// What the technical module answers; surcharges have the same.
std::unique_ptr<Y_ExchangeItemClass> Technik(const Werte& werte) {
  auto item = std::make_unique<Y_ExchangeItemClass>(L"technik");
  AddWerte(*item, {{L"l_preis", L"120"},
                   {L"ek_preis", L"100"},
                   {L"vk_preis", L"150"},
                   {L"varkostensatz", L"10"},
                   {L"fixkostensatz", L"10"},
                   {L"gewinnsatz", L"25"},
                   {L"sk_rech", L"true"},
                   {L"preisreport", L"Report"},
                   {L"montageart", L"MONTAGEART_EIGENMONTAGE"}});
  // Comes after the defaults so that a test's own values replace them; {L"ek_preis", L"200"} turns
  // the 100 from above into 200.
  AddWerte(*item, werte);
  Y_TechnikAuswertArt art = Y_TechnikAuswertArt::Preisfindung();
  art.SetText(L"Preisfindung");
  art.ToExchangeItem(&item->AddNew<Y_ExchangeItemClass>(L"technikauswertart"));
  return item;
}

// A table entry that answers the questions about its kind from one value fixed at construction, so
// at most one of the three can be true. With the default, Artikel, all of them are false.
class Entry : public TestEntry {
 public:
  enum Art { Artikel, Konstruktion, Technik, Zuschlag };
  explicit Entry(Art art = Artikel) : m_art(art) {}
  Y_ID dbSchema;
  bool IsKonstruktionsEntry() const override { return m_art == Konstruktion; }
  bool IsTechnikEntry() const override { return m_art == Technik; }
  bool IsZuschlagFaktorEntry() const override { return m_art == Zuschlag; }
  Y_ID GetIdDbSchema() const override { return dbSchema; }

 private:
  Art m_art;
};

std::string Text(Y_Currency betrag) { return betrag.ToString().ToUtf8(); }
std::string Text(const Y_MaterialPreise& preise) {
// The macro writes out the list of material kinds as strings. The array is indexed with the number
// of the kind, so it relies on the enumeration having the same order as that list.
#define Y_NAME(Art) #Art,
  static const char* const namen[] = { Y_MATERIAL_PREISE(Y_NAME) };
#undef Y_NAME
  std::string text;
  for (const Y_MaterialPreis& preis : preise)
    text += namen[int(preis.GetArt())] + (" " + Text(preis.Preis()) + "/" + Text(preis.MontagePreis()) + " ");
  return text;
}

enum class Fuer { Ek, Hand, Vk, Kalk, TeilKalk };
// All that a load hands out, in one line. What it leaves alone is missing there.
std::string Lade(IAuswerteBasis& auswertung, Fuer fuer, const IPosTabEntry* entry,
                 const Y_MaterialListe& material = {}) {
  // Every output starts with a marker of -1, and whatever still holds it after the load is left
  // out of the text. A load that really delivered -1 would look untouched, so the test data must
  // avoid that amount.
  const X_Currency unberuehrt = Y_Currency(-1, 0);
  X_Currency lPreis = unberuehrt, vkPreis = unberuehrt;
  Y_MaterialPreise preise;
  Y_FremdSystemPreise fremd;
  Y_PreisDBSchema schema = Schema(0, 0, -1);
  double verschnitt = -1;
  Y_Error error;
  // The five loads have different outputs; those a load doesn't take keep their marker. Only the
  // part calculation is given the material list.
  const bool geladen =
      fuer == Fuer::Ek     ? auswertung.LoadEkPreisBasisData(entry, lPreis, preise, error)
      : fuer == Fuer::Hand ? auswertung.LoadHandPreisBasisData(entry, lPreis, preise, vkPreis, error)
      : fuer == Fuer::Vk   ? auswertung.LoadVkPreisBasisData(entry, lPreis, preise, schema, vkPreis, error)
      : fuer == Fuer::Kalk
          ? auswertung.LoadKalkPreisBasisData(entry, preise, fremd, verschnitt, error)
          : auswertung.LoadVkTeilKalkPreisBasisData(entry, material, preise, fremd, verschnitt, schema, vkPreis, error);
  std::string text = (geladen ? "" : "failed ") + Text(preise);
  // Null and untouched are different answers: a list price that the load sets to null is printed
  // as "null", one it leaves alone doesn't appear.
  if (lPreis != unberuehrt) text += "list " + (lPreis.IsNull() ? "null" : Text(lPreis.ToCurrency())) + " ";
  if (vkPreis != unberuehrt) text += "sales " + Text(vkPreis.ToCurrency()) + " ";
  if (schema.GetGewinnSatz() != -1) text += "profit " + std::to_string(int(schema.GetGewinnSatz())) + " ";
  if (verschnitt != -1) text += "cut-off " + std::to_string(int(verschnitt)) + " ";
  for (const auto& [komponente, betrag] : fremd) text += std::to_string(komponente) + ": " + Text(betrag) + " ";
  // Cuts the blank after the last part. If nothing was written at all, the search yields npos, and
  // npos + 1 wraps to 0, giving an empty text.
  return text.substr(0, text.find_last_not_of(' ') + 1);
}

// The order is list price, cost price, the installation share of the cost price, sales price. "120
// 100 0 150" thus means that nothing of the 100 is installation.
std::string Prices(const Y_PreisAuswertung& auswertung) {
  return Text(auswertung.GetLPreis()) + " " + Text(auswertung.GetUrEkPreis()) + " " +
         Text(auswertung.GetMontageUrEkPreis()) + " " + Text(auswertung.GetVkPreis());
}
// Two evaluations count as the same in these tests if they write equal archives. The currency is
// not part of that: a euro and a dollar object can have equal records.
Y_Archive Record(const IAuswerteBasis& auswertung) {
  Y_Archive archive;
  auswertung.StoreToArchive(archive);
  return archive;
}

// Holds one filled evaluation of each kind, built anew for each test. Members are initialised in
// the order of their declaration, so the currencies must stay above the evaluations that are
// constructed with them; the constructor body then loads the data.
class YAuswerteBasis : public testing::Test {
 protected:
  YAuswerteBasis() {
    LoadTexte();
    einzelPreis.SetAuswerteBasisDatenByArtikel(Artikel(L"MONTAGEART_EIGENMONTAGE").get(), error);
    // sk_rech is "true" here, so the sales price of 150 is taken as given and the profit rate ends
    // up as 0, although the item says 25.
    technik.SetAuswerteBasisDaten(Technik({{L"preistabelle", L"ROLLO"}}).get(), error);
    Y_ExchangeItemClass import(L"import");
    AddWerte(import, {{L"mat_kst_glas", L"60"},
                      {L"mat_kst_holz", L"40"},
                      {L"lohn_kst", L"12"},
                      {L"vk_preis", L"150"},
                      {L"gewinn_satz", L"25"},
                      {L"verschnittsatz", L"7"}});
    // The two material costs add up to a cost price of 60 + 40 = 100. Wages and sales price are
    // handed on as numbered components, 20 and 25 in the expected texts below.
    fremd.SetAuswerteBasisDatenByImported(&import, error);
    tabelle.SetPreisTabFormelUntranslated(L"A + 0.5 * B");
  }
  // Returns the addresses of the members themselves, so callers change the fixture and may compare
  // pointers to see whether two are the same object.
  const std::vector<IAuswerteBasis*> Alle() { return {&einzelPreis, &tabelle, &material, &technik, &fremd}; }

  TestStammdaten stammdaten;
  RecordingErrorHandler handler;
  Y_Error error;
  const Y_Waehrung* const euro = &YGetWaehrungsServer().GetEntry(Stammdaten::Euro)->GetWert();
  const Y_Waehrung* const dollar = &YGetWaehrungsServer().GetEntry(Stammdaten::Dollar)->GetWert();
  Y_PreisAusEinzelPreisAuswertung einzelPreis{euro};
  Y_PreisAusPreisTabellenAuswertung tabelle{euro};
  Y_MaterialUndZeitenAuswertung material{
      [] {
        Y_MaterialPreise preise;
        preise.AddTail(Y_MaterialPreisGlas(Y_Currency(100, 0)));
        // The second argument counts ten-thousandths: (50, 2500) is 50.25. Wood is wholly
        // installation here and glass not at all, so the list has a mixed share.
        preise.AddTail(Y_MaterialPreisHolz(Y_Currency(50, 2500), Y_Currency(50, 2500)));
        return preise;
      }(),
      euro};
  Y_XTechnikAuswertung technik{euro};
  Y_FremdAuswertung fremd{euro};
};

TEST_F(YAuswerteBasis, GoesThroughArchivesItemsAndCopiesWhole) {
  ASSERT_TRUE(error.IsEmpty() && handler.IsEmpty());
  for (IAuswerteBasis* original : Alle()) {
    SCOPED_TRACE(original->ClassName().ToUtf8());
    const Y_Archive record = Record(*original);
    auto geladen = Y_AuswerteBasis::CreateAuswerteBasisByClassName(original->ClassName(), euro);
    ASSERT_TRUE(geladen);
    // A freshly made object must differ from the record, or the comparison after loading would
    // prove nothing.
    EXPECT_FALSE(Record(*geladen).IsEqualTo(record));
    // Reading moves the position in the archive, so it is done on a copy, rewound to its start;
    // the record itself stays untouched for the comparisons that follow.
    Y_Archive quelle(record);
    quelle.Reset();
    geladen->LoadFromArchive(quelle);
    EXPECT_TRUE(Record(*geladen).IsEqualTo(record));

    Y_ExchangeItemClass item(L"auswertung");
    // Made in another currency on purpose, so that the checks below can show which operations
    // carry the currency along.
    const auto gelesen = original->Clone(dollar);
    EXPECT_TRUE(original->ToExchangeItem(&item) && gelesen->FromExchangeItem(&item));
    EXPECT_TRUE(Record(*gelesen).IsEqualTo(record));
    EXPECT_FALSE(gelesen->FromExchangeItem(nullptr));

    // Without a currency the copy takes over that of its source.
    const auto kopie = original->CreateCopy(nullptr);
    EXPECT_EQ(kopie->GetWaehrung(), euro);
    EXPECT_TRUE(gelesen->CopyFrom(kopie.get()));
    EXPECT_EQ(gelesen->GetWaehrung(), dollar);  // its own
    EXPECT_TRUE(Record(*gelesen).IsEqualTo(record));
    // Copying works only between objects of the same kind. As each kind occurs once in the list,
    // success is expected exactly where the pointers are equal.
    for (const IAuswerteBasis* andere : Alle()) EXPECT_EQ(gelesen->CopyFrom(andere), andere == original);
  }
}

TEST_F(YAuswerteBasis, IsMadeByItsNameAndOneThatNobodyKnowsIsReported) {
  // This name differs from that of the class it creates, and it is still accepted without a
  // report. A null currency is no obstacle either.
  const auto alte = Y_AuswerteBasis::CreateAuswerteBasisByClassName(L"Y_PreisFindungsAuswertung", nullptr);
  EXPECT_TRUE(alte->IsXTechnikAuswertung());
  EXPECT_TRUE(handler.IsEmpty());
  // The name of the common base creates nothing, and the lookup respects case. The handler is
  // cleared after each name so that the second one has to cause its own report.
  for (const Y_LStringW& name : {Y_LStringW(L"Y_AuswerteBasis"), Y_LStringW(L"y_fremdauswertung")}) {
    EXPECT_FALSE(Y_AuswerteBasis::CreateAuswerteBasisByClassName(name, euro));
    EXPECT_TRUE(handler.Has(L"ERR_LUMO_UNBEKANNTE_AUSWERTEBASIS"));
    handler.Clear();
  }
}

// What each kind gives to each kind of price basis.
TEST_F(YAuswerteBasis, FeedsThePriceBases) {
  const Entry artikel, konstruktion(Entry::Konstruktion), technikEntry(Entry::Technik), zuschlag(Entry::Zuschlag);
  // Carries the id of a stored schema. The material evaluation, whose own rates are zero, takes
  // its rates from there, which turns the sales price of 150.25 at cost into one with surcharges
  // and profit.
  Entry mitSchema;
  mitSchema.dbSchema = Stammdaten::PreisDBSchema;  // 60 / 30 / 10
  Y_MaterialListe glas;
  auto scheibe = std::make_unique<Y_MaterialGlas>();
  // Two panes at 25 make the "Glas 50/0" that a part calculation for a technical entry delivers in
  // place of the evaluation's own 100.
  scheibe->SetMenge(2);
  scheibe->SetPreis(Y_Currency(25, 0));
  glas.AddTail(std::move(scheibe));
  // The entry decides how the same evaluation is split up. The unit price gives an article
  // 100/100, a construction 100/0, and a surcharge entry 0/0 in the part calculation. Without an
  // entry the unit price fails, while the material evaluation still delivers, since it has its own
  // list. The foreign system names all eleven material kinds for a construction, even those at
  // zero, but sums them up as 100/0 for an article.
  const struct {
    IAuswerteBasis& auswertung;
    Fuer fuer;
    const IPosTabEntry* entry;
    std::string erwartet;
  } faelle[] = {{einzelPreis, Fuer::Ek, &artikel, "Artikel 100/100 list 120"},
                {einzelPreis, Fuer::Ek, &konstruktion, "Konstruktion 100/0 list 120"},
                {einzelPreis, Fuer::Hand, &artikel, "Artikel 100/100 list 120 sales 150"},
                {einzelPreis, Fuer::Vk, &artikel, "Artikel 100/100 list 120 sales 150 profit 25"},
                {einzelPreis, Fuer::Kalk, &artikel, "Artikel 100/100 cut-off 7"},
                {einzelPreis, Fuer::TeilKalk, &artikel, "Artikel 100/100 sales 150 profit 25 cut-off 7"},
                {einzelPreis, Fuer::TeilKalk, &technikEntry, "Glas 50/0 sales 150 profit 25 cut-off 7"},
                {einzelPreis, Fuer::TeilKalk, &zuschlag, "Artikel 0/0 sales 150 profit 25 cut-off 7"},
                {einzelPreis, Fuer::Kalk, nullptr, "failed"},
                {material, Fuer::Ek, &artikel, "Glas 100/0 Holz 50.25/50.25 list null"},
                {material, Fuer::Hand, &artikel, "Glas 100/0 Holz 50.25/50.25 list null sales 150.25"},
                {material, Fuer::Vk, &artikel, "Glas 100/0 Holz 50.25/50.25 list null sales 150.25 profit 0"},
                // 150.25 + 60 % + 30 % = 285.48 (rounded share by share: 90.15, 45.08), and 10 % profit: 314.03
                {material, Fuer::Vk, &mitSchema, "Glas 100/0 Holz 50.25/50.25 list null sales 314.028 profit 10"},
                {material, Fuer::Kalk, nullptr, "Glas 100/0 Holz 50.25/50.25 cut-off 0"},
                {material, Fuer::TeilKalk, &mitSchema, "Glas 100/0 Holz 50.25/50.25 profit 10 cut-off 0"},
                {technik, Fuer::Ek, &konstruktion, "Konstruktion 100/100 list 120"},
                {technik, Fuer::Vk, &artikel, "Artikel 100/100 list 120 sales 150 profit 0"},
                {technik, Fuer::Kalk, &artikel, "Artikel 100/100 cut-off 0"},
                {technik, Fuer::TeilKalk, &technikEntry, "Glas 50/0 sales 150 profit 0 cut-off 0"},
                {fremd, Fuer::Ek, &artikel, "Artikel 100/0 list null"},
                {fremd, Fuer::Hand, &konstruktion, "Konstruktion 100/0 list null sales 150"},
                {fremd, Fuer::Kalk, &artikel, "Artikel 100/0 cut-off 7 20: 12 25: 150"},
                {fremd, Fuer::TeilKalk, &konstruktion,
                 "Profil 0/0 AluProfil 0/0 Glas 60/0 Fuellung 0/0 Beschlag 0/0 Beschichtung 0/0 Holz 40/0 Kantel 0/0 "
                 "Anstrich 0/0 Sonstiges 0/0 Zubehoer 0/0 sales 150 profit 25 cut-off 7 20: 12 25: 150"}};
  // The number in the failure message is the position in Fuer, from 0 for Ek to 4 for TeilKalk.
  for (const auto& fall : faelle)
    EXPECT_EQ(Lade(fall.auswertung, fall.fuer, fall.entry, glas), fall.erwartet)
        << fall.auswertung.ClassName().ToUtf8() << " for " << int(fall.fuer);
  einzelPreis.SetVkPreis({});  // an unknown sales price takes the place of none
  // With an unknown sales price the load by hand leaves the caller's value alone, so "sales" is
  // missing from the text, whereas the part calculation overwrites it with 0.
  EXPECT_EQ(Lade(einzelPreis, Fuer::Hand, &artikel), "Artikel 100/100 list 120");
  EXPECT_EQ(Lade(einzelPreis, Fuer::TeilKalk, &artikel), "Artikel 100/100 sales 0 profit 25 cut-off 7");
}

TEST_F(YAuswerteBasis, BecomesAUnitPrice) {
  // What survives the change differs by kind. Material becomes one cost price, 100 + 50.25, and
  // loses the installation share of its wood; with rates of zero its sales price equals the cost.
  // The foreign system keeps its cut-off and profit rates but not its sales price, which becomes
  // 0.
  const struct {
    const IAuswerteBasis& auswertung;
    std::string preise;
    double verschnitt, gewinn;
  } faelle[] = {{material, "0 150.25 0 150.25", 0, 0}, {technik, "120 100 100 150", 0, 0}, {fremd, "0 100 0 0", 7, 25}};
  for (const auto& fall : faelle) {
    SCOPED_TRACE(fall.auswertung.ClassName().ToUtf8());
    const auto neu = fall.auswertung.ChangePreisBasisToPreisAusEinzelPreis();
    EXPECT_EQ(Prices(*neu), fall.preise);
    EXPECT_EQ(neu->GetVerschnittSatz(), fall.verschnitt);
    EXPECT_EQ(neu->GetPreisDbSchema().GetGewinnSatz(), fall.gewinn);
    EXPECT_FALSE(neu->IsAuswerteBasisBearbeitbar() || neu->CanBeUsedforEkUpdate());
  }
  // A unit price turned into a unit price is equal to itself.
  EXPECT_TRUE(einzelPreis.IsEqual(einzelPreis.ChangePreisBasisToPreisAusEinzelPreis().get()));
}

// The surcharge of a variant over its reference: other minus own, whatever the amount.
TEST_F(YAuswerteBasis, SurchargesAreTheOtherAmountsMinusTheOwn) {
  Y_PreisAusEinzelPreisAuswertung variante(euro);
  variante.SetLPreis(Y_Currency(150, 0));
  // No installation share is given, so the difference for it is 0 - 100 = -100. The others are 150
  // - 120, 110 - 100 and 140 - 150.
  variante.SetUrEkPreis(Y_Currency(110, 0), {});
  variante.SetVkPreis(Y_Currency(140, 0));
  EXPECT_TRUE(einzelPreis.SetAufpreisAuswerteBasisDaten(&variante, error));
  EXPECT_EQ(Prices(einzelPreis), "30 10 -100 -10");
  EXPECT_FALSE(einzelPreis.IsAuswerteBasisBearbeitbar() || einzelPreis.CanBeUsedforEkUpdate());

  Y_FremdAuswertung teurer(euro);
  Y_ExchangeItemClass import(L"import");
  // Glass costs 15 more and wood the same, hence a cost price of 15. Among the components, wages
  // rise from 12 to 15, verk_zus exists only here and gives 3, and the sales price exists only on
  // the other side and gives 0 - 150. The cut-off rate is no amount and stays at 7.
  AddWerte(import, {{L"mat_kst_glas", L"75"}, {L"mat_kst_holz", L"40"}, {L"lohn_kst", L"15"}, {L"verk_zus", L"3"}});
  teurer.SetAuswerteBasisDatenByImported(&import, error);
  EXPECT_TRUE(fremd.SetAufpreisAuswerteBasisDaten(&teurer, error));
  EXPECT_EQ(fremd.GetUrEkPreis(), Y_Currency(15, 0));  // not 100
  EXPECT_EQ(Lade(fremd, Fuer::Kalk, std::make_unique<Entry>().get()), "Artikel 15/0 cut-off 7 20: 3 24: 3 25: -150");

  Y_XTechnikAuswertung motor(euro), kurbel(euro);
  // With sk_rech "false" the sales price is computed from the rates. The first costs 100 + 10 + 10
  // plus 25 %, which is 150; the second 200 + 20 + 20 plus 25 %, which is 300. The difference is
  // 150, although both items state the same vk_preis.
  ASSERT_TRUE(kurbel.SetAuswerteBasisDaten(Technik({{L"sk_rech", L"false"}}).get(), error) &&
              motor.SetAuswerteBasisDaten(Technik({{L"ek_preis", L"200"}, {L"sk_rech", L"false"}}).get(), error));
  EXPECT_FALSE(kurbel.IsEqual(&motor));
  EXPECT_TRUE(kurbel.SetAufpreisAuswerteBasisDaten(&motor, error));
  EXPECT_EQ(Prices(kurbel), "0 100 100 150");

  // Materials can't be set against another kind or against nothing, and a refused call must leave
  // the object exactly as it was.
  const Y_Archive vorher = Record(material);
  // The element type is spelled out because it can't be deduced from pointers to different classes
  // and a nullptr.
  for (const IAuswerteBasis* andere : std::initializer_list<const IAuswerteBasis*>{&fremd, &technik, nullptr})
    EXPECT_FALSE(material.SetAufpreisAuswerteBasisDaten(andere, error));
  EXPECT_TRUE(Record(material).IsEqualTo(vorher));
}

TEST_F(YAuswerteBasis, TogglesWhatIsInstallation) {
  einzelPreis.SetUrEkPreis(Y_Currency(100, 0), Y_Currency(30, 0));
  // Starts with a partial share of 30. A share above zero is switched off first, and only from
  // zero does it become the full price; the 30 doesn't come back.
  for (const int montage : {0, 100, 0}) {
    EXPECT_TRUE(einzelPreis.ToggleMontagePart());
    EXPECT_EQ(einzelPreis.GetMontageUrEkPreis(), Y_Currency(montage, 0));
  }
  EXPECT_FALSE(material.CanToggleMontagePart());  // two materials
  Y_MaterialUndZeitenAuswertung leer(euro);
  // An empty material list is refused quietly, as the next line checks, while the foreign system
  // reports each refusal.
  EXPECT_FALSE(leer.ToggleMontagePart() || leer.CanToggleMontagePart());
  EXPECT_TRUE(handler.IsEmpty());
  // Both calls return false, so neither is skipped by the || and the count reaches 2.
  EXPECT_FALSE(fremd.ToggleMontagePart() || fremd.SetLPreis({}));
  EXPECT_EQ(handler.Count(AT_Error), 2);
}

// Records of earlier programs: what they lack keeps its value, and the next record begins where they end.
TEST_F(YAuswerteBasis, ReadsOldRecords) {
  // Each writer below puts down the bare fields of one version in their stored order; the version
  // byte in front and the marker behind are added by the loop.
  const auto betraege = [](Y_Archive& archive, std::initializer_list<int> werte) {
    for (const int wert : werte) Y_Currency(wert, 0).StoreToArchive(archive);
  };
  const auto satzUndSchema = [](Y_Archive& archive) {
    archive.StoreDouble(9);
    Schema(1, 2, 3).StoreToArchive(archive);
  };
  const auto text = [](Y_Archive& archive, const Y_LStringW& wert) { wert.StoreToArchive(archive); };
  Y_MaterialPreise holz;
  holz.AddTail(Y_MaterialPreisHolz(Y_Currency(5, 0)));
  Y_PreisTabelle rollo;
  rollo.SetKurzBez(L"ROLLO");
  rollo.SetSchema(Schema(1, 2, 3));
  // The cases run on the same objects in this order, and that matters. Version 1 of the price
  // table holds only table and formula, so its "4 5 7 0" and the 9 are what the version 6 case
  // before it left behind. Version 1 of the unit price has neither list price nor installation
  // share, so the fixture's 120 and 100 remain, while version 3 appends the share, 7, after the
  // schema.
  const struct {
    Y_AuswerteBasis& auswertung;
    int version;
    std::function<void(Y_Archive&)> schreibe;
    std::string preise;
    double verschnitt;
  } faelle[] = {{einzelPreis, 1,
                 [&](auto& a) {
                   betraege(a, {5, 6});
                   satzUndSchema(a);
                 },
                 "120 5 100 6", 9},
                {einzelPreis, 3,
                 [&](auto& a) {
                   betraege(a, {4, 5, 6});
                   satzUndSchema(a);
                   betraege(a, {7});
                 },
                 "4 5 7 6", 9},
                {technik, 1,
                 [&](auto& a) {
                   betraege(a, {5, 6});
                   text(a, L"x");
                   text(a, L"y");
                   Schema(1, 2, 3).StoreToArchive(a);
                 },
                 "120 5 100 6", 0},
                {tabelle, 6,
                 [&](auto& a) {
                   rollo.StoreToArchive(a);
                   text(a, L"A");
                   a.StoreDouble(9);
                   betraege(a, {4, 5, 7});
                   a.StoreBool(true);
                 },
                 "4 5 7 0", 9},
                {tabelle, 1,
                 [&](auto& a) {
                   rollo.StoreToArchive(a);
                   text(a, L"A");
                 },
                 "4 5 7 0", 9},
                {material, 1,
                 [&](auto& a) {
                   Y_ID(1).StoreToArchive(a);
                   holz.StoreToArchive(a);
                 },
                 "", 0},
                {material, 4,
                 [&](auto& a) {
                   holz.StoreToArchive(a);
                   a.StoreDouble(9);
                   a.StoreBool(true);
                   Schema(1, 2, 3).StoreToArchive(a);
                 },
                 "", 9}};
  for (const auto& [auswertung, version, schreibe, preise, verschnitt] : faelle) {
    SCOPED_TRACE(auswertung.ClassName().ToUtf8() + " " + std::to_string(version));
    Y_Archive archive;
    archive.StoreUByte(std::uint8_t(version));
    schreibe(archive);
    // A marker directly behind the record. Reading it back correctly proves that the load consumed
    // exactly the fields of its version, neither fewer nor more.
    archive.StoreInt32(4711);
    archive.Reset();
    auswertung.LoadFromArchive(archive);
    EXPECT_EQ(archive.LoadInt32(), 4711);
    // The material evaluation isn't a Y_PreisAuswertung and has no set of four prices, so its
    // cases leave the text empty and are checked by the sum of their one wood price.
    if (const auto* mitPreisen = dynamic_cast<const Y_PreisAuswertung*>(&auswertung))
      EXPECT_EQ(Prices(*mitPreisen), preise);
    else EXPECT_EQ(auswertung.GetUrEkPreis(), Y_Currency(5, 0));
    EXPECT_EQ(auswertung.GetVerschnittSatz(), verschnitt);
  }
  EXPECT_EQ(tabelle.GetPreisTabKurzBez(), Y_LStringW(L"ROLLO"));
  // The records held no schema of their own for the price table evaluation; these rates come from
  // the table stored inside them.
  EXPECT_EQ(tabelle.GetPreisDbSchema(), Schema(1, 2, 3));
  EXPECT_TRUE(tabelle.GetPreisTabelle() && handler.IsEmpty());

  const Y_Archive vorher = Record(technik);
  Y_Archive neuer;
  // Versions are counted per kind: 6 was readable for the price table evaluation above, but is
  // refused here with one error and without touching the values.
  neuer.StoreUByte(6);
  neuer.Reset();
  technik.LoadFromArchive(neuer);
  EXPECT_TRUE(Record(technik).IsEqualTo(vorher));
  EXPECT_EQ(handler.Count(AT_Error), 1);
}

// ---- Master data

TEST_F(YAuswerteBasis, AUnitPriceFollowsItsArticle) {
  Y_PreisAusEinzelPreisAuswertung neu(euro);
  // Installation by others counts like one's own: either makes the whole cost price the
  // installation share, so the result equals the fixture's object.
  EXPECT_TRUE(neu.SetAuswerteBasisDatenByTechnikArtikel(Artikel(L"MONTAGEART_FREMDMONTAGE").get(), error));
  EXPECT_TRUE(neu.IsEqual(&einzelPreis));
  EXPECT_TRUE(neu.SetAuswerteBasisDatenByArtikel(Artikel({}).get(), error));
  EXPECT_EQ(Prices(neu), "120 100 0 150");  // made in the works
  EXPECT_TRUE(neu.UpdateZuordnungsDaten(Artikel({}).get(), error));
  EXPECT_EQ(Prices(neu), "120 100 0 150");
  EXPECT_EQ(neu.GetPreisDbSchema(), Schema(10, 10, 25));

  // An installation article that becomes cheaper: its installation share must not stay above the price.
  Y_ExchangeItemClass billiger(L"artikel");
  // Holds neither a sales price nor the nested price item. That is enough for updating by a
  // technical article, which reads the article itself, but SetAuswerteBasisDatenByArtikel refuses
  // the same item further down.
  AddWerte(billiger, {{L"lpreis", L"90"}, {L"ekpreis", L"80"}});
  EXPECT_TRUE(einzelPreis.UpdateAuswerteBasisDatenByTechnikArtikel(&billiger, error));
  EXPECT_EQ(Prices(einzelPreis), "90 80 80 120");  // 80 + 8 + 8, and 25 % profit
  // Copied after the update, so it starts with a sales price of 120. Without rates none can be
  // computed: a missing price or a 0 leaves the 120 standing, and only the 130 replaces it. The
  // item and the copy are carried from one round to the next.
  Y_PreisAusEinzelPreisAuswertung ohneSaetze(einzelPreis);
  ohneSaetze.SetPreisDbSchema({});
  for (const Y_LStringW& vkPreis : Y_String_Array{L"", L"0", L"130"}) {
    if (!vkPreis.IsEmpty()) AddWerte(billiger, {{L"vkpreis", vkPreis}});
    EXPECT_TRUE(ohneSaetze.UpdateAuswerteBasisDatenByTechnikArtikel(&billiger, error));
    EXPECT_EQ(Prices(ohneSaetze), vkPreis == L"130" ? "90 80 80 130" : "90 80 80 120") << "never at cost, or free";
  }
  Y_ExchangeItemClass teurer(L"artikel");
  AddWerte(teurer, {{L"lpreis", L"110"}, {L"ekpreis", L"95"}});
  for (const int bisher : {80, 0}) {  // what was sold at cost follows it, and what had no price gets one
    Y_PreisAusEinzelPreisAuswertung zumEkPreis(einzelPreis);
    zumEkPreis.SetPreisDbSchema({});
    zumEkPreis.SetVkPreis(Y_Currency(bisher, 0));
    EXPECT_TRUE(zumEkPreis.UpdateAuswerteBasisDatenByTechnikArtikel(&teurer, error));
    EXPECT_EQ(Prices(zumEkPreis), "110 95 95 95");
  }

  // One that had no price yet is all installation, too, once it has got one.
  auto ohnePreis = Artikel(L"MONTAGEART_FREMDMONTAGE");
  // Changes the price on the article only; the nested item keeps its 100. The first load therefore
  // sees no price, and the update afterwards has to recognise the installation without a previous
  // share to go by.
  AddWerte(*ohnePreis, {{L"ekpreis", L"0"}});
  EXPECT_TRUE(neu.SetAuswerteBasisDatenByTechnikArtikel(ohnePreis.get(), error));
  EXPECT_TRUE(neu.UpdateAuswerteBasisDatenByTechnikArtikel(Artikel(L"MONTAGEART_FREMDMONTAGE").get(), error));
  EXPECT_EQ(Prices(neu), "120 100 100 150");
  EXPECT_TRUE(error.IsEmpty());

  // Something is missing: its name is reported, and the old prices stand.
  auto ohneMontageArt = Artikel({});
  // The changed amount is a tracer: had the refused update taken over part of its data, the 1
  // would appear in the prices compared below.
  AddWerte(*ohneMontageArt->GetItemClass(L"artikeleinzelpreis"), {{L"ekpreis", L"1"}});
  EXPECT_FALSE(einzelPreis.UpdateAuswerteBasisDaten(ohneMontageArt.get(), error));
  EXPECT_FALSE(einzelPreis.SetAuswerteBasisDatenByArtikel(&billiger, error));
  EXPECT_FALSE(einzelPreis.SetAuswerteBasisDatenByArtikel(nullptr, error));
  auto ohneSchema = Artikel({});
  ohneSchema->GetItemClass(L"artikeleinzelpreis")->ExtractItemAlive(L"saveddeckungsbeitragsschema");
  EXPECT_FALSE(einzelPreis.SetAuswerteBasisDatenByTechnikArtikel(ohneSchema.get(), error));
  EXPECT_EQ(Prices(einzelPreis), "90 80 80 120");
  // The refusals above collect in the same error object, so one text must contain the name of each
  // missing item.
  const std::string meldung = error.ToString().ToUtf8();
  EXPECT_NE(meldung.find("montageart"), std::string::npos) << meldung;
  EXPECT_NE(meldung.find("artikeleinzelpreis"), std::string::npos) << meldung;
  EXPECT_NE(meldung.find("saveddeckungsbeitragsschema"), std::string::npos) << meldung;

  const auto unlesbar = Artikel(L"MONTAGEART_EIGENMONTAGE");
  // A price that is present but no number is refused like a missing one.
  unlesbar->GetItemClass(L"artikeleinzelpreis")->SetItem(L"ekpreis", L"viel");
  EXPECT_FALSE(einzelPreis.UpdateAuswerteBasisDaten(unlesbar.get(), error));
}

TEST_F(YAuswerteBasis, TheSalesPriceIsGivenOrFollowsFromTheRates) {
  Y_PreisAusEinzelPreisAuswertung zuschlag(euro);
  EXPECT_TRUE(zuschlag.SetAuswerteBasisDatenByZuschlag(Technik({}).get(), error));
  EXPECT_EQ(Prices(zuschlag), "120 100 100 150");
  // The cost rates are taken over, but the profit rate is 0 because the sales price was given.
  EXPECT_EQ(zuschlag.GetPreisDbSchema(), Schema(10, 10, 0));
  EXPECT_TRUE(technik.SetAuswerteBasisDaten(Technik({{L"sk_rech", L"false"}, {L"montageart", L""}}).get(), error));
  EXPECT_EQ(Prices(technik), "120 100 0 150");  // 100 + 10 + 10 and 25 % profit
  EXPECT_EQ(technik.GetPreisDbSchema(), Schema(10, 10, 25));
  EXPECT_EQ(technik.GetPreisTabKurzBez(), Y_LStringW(L"ROLLO"));  // as nobody named another one
  EXPECT_TRUE(technik.UpdateAuswerteBasisDaten(Technik({{L"ek_preis", L"200"}, {L"sk_rech", L"false"}}).get(), error));
  EXPECT_EQ(Prices(technik), "120 200 200 300");
  // An update without a table name clears the old one, unlike the setting of new data just before.
  EXPECT_EQ(technik.GetPreisTabKurzBez(), Y_LStringW());
  // Null and empty text both mean that there is no sales price. An existing evaluation accepts
  // this and drops to 0, while one being filled for the first time refuses it.
  for (const X_String& keiner : {X_String(), X_String(L"")}) {
    auto ohneVkPreis = Technik({});
    ohneVkPreis->SetItem(L"vk_preis", keiner);
    EXPECT_TRUE(technik.UpdateAuswerteBasisDaten(ohneVkPreis.get(), error));
    EXPECT_EQ(Prices(technik), "120 100 100 0") << "the price of its former size";
    EXPECT_FALSE(Y_XTechnikAuswertung(euro).SetAuswerteBasisDaten(ohneVkPreis.get(), error)) << "a new one for nothing";
    // Puts back 200 and 300 so that the next round again starts with a sales price that has to
    // disappear. It also leaves the state that the rest of the test expects.
    EXPECT_TRUE(
        technik.UpdateAuswerteBasisDaten(Technik({{L"ek_preis", L"200"}, {L"sk_rech", L"false"}}).get(), error));
  }

  const Y_Archive vorher = Record(technik);
  // With either of these missing, the calculation has no basis; the call fails before anything in
  // the object has changed.
  for (const Y_LStringW& key : Y_String_Array{L"sk_rech", L"ek_preis"}) {  // from which the sales price follows
    auto ohne = Technik({{L"sk_rech", L"false"}});
    ohne->SetItem(key, X_String());
    EXPECT_FALSE(technik.UpdateAuswerteBasisDaten(ohne.get(), error) ||
                 zuschlag.SetAuswerteBasisDatenByZuschlag(ohne.get(), error));
    EXPECT_TRUE(Record(technik).IsEqualTo(vorher));
  }
  Y_ExchangeItemClass leer(L"technik");
  EXPECT_FALSE(technik.SetAuswerteBasisDaten(&leer, error) || technik.UpdateAuswerteBasisDaten(&leer, error) ||
               technik.UpdateZuordnungsDaten(&leer, error) || technik.SetAuswerteBasisDatenByImported(&leer, error));
  EXPECT_TRUE(Record(technik).IsEqualTo(vorher));
  // Only the assignment is updated: the table name changes, while the prices stay at 200 and 300
  // although the item says 100 and 150.
  EXPECT_TRUE(technik.UpdateZuordnungsDaten(Technik({{L"preistabelle", L"PLISSEE"}}).get(), error));
  EXPECT_EQ(Prices(technik), "120 200 200 300");
  EXPECT_EQ(technik.GetPreisTabKurzBez(), Y_LStringW(L"PLISSEE"));
}

TEST_F(YAuswerteBasis, MaterialsComeFromTheEntryAndTheSchemaFromMasterData) {
  Y_MaterialListe holz;
  auto balken = std::make_unique<Y_MaterialHolz>();
  balken->SetMenge(3);
  balken->SetPreis(Y_Currency(20, 0));
  holz.AddTail(std::move(balken));
  Y_ExchangeItemClass daten(L"artikel");
  AddWerte(daten, {{L"verschnittsatz", L"7"}, {L"montageart", L"MONTAGEART_EIGENMONTAGE"}});
  // Three beams at 20 make 60, and the installation kind of the article makes all of it
  // installation.
  EXPECT_TRUE(material.SetAuswerteBasisDaten(&daten, holz, error));
  EXPECT_EQ(material.GetUrEkPreis(), Y_Currency(60, 0));
  EXPECT_EQ(material.GetMontageUrEkPreis(), Y_Currency(60, 0));
  // Now the material itself is marked as installation too. The share must stay at 60 and not be
  // counted twice.
  for (Y_Material* teil : holz) teil->SetMontageArt(Y_AtMontageArt::Eigenmontage());
  EXPECT_TRUE(material.UpdateAuswerteBasisDaten(&daten, holz, error));
  EXPECT_EQ(material.GetMontageUrEkPreis(), Y_Currency(60, 0));
  EXPECT_TRUE(error.IsEmpty());
  EXPECT_FALSE(material.UpdateAuswerteBasisDaten(&daten, {}, error));
  EXPECT_FALSE(error.IsEmpty()) << "an installation without material is refused with a reason";
  error.ClearErrors();
  // The nested price item is there but has no schema yet, which is enough to refuse the data. The
  // reference stays in use below, where the schema is added inside the same article.
  auto& preis = daten.AddNew<Y_ExchangeItemClass>(L"y_artikelmehrfachpreis");
  EXPECT_FALSE(material.SetAuswerteBasisDaten(&daten, holz, error));
  EXPECT_FALSE(error.IsEmpty());
  AddSchema(preis, L"preisdbschema", Schema(1, 2, 3));
  // Takes over the rates only; the material prices and the cut-off rate from the first load
  // remain.
  EXPECT_TRUE(material.UpdateZuordnungsDaten(&daten, error));
  EXPECT_EQ(material.GetPreisDbSchema(), Schema(1, 2, 3));
  EXPECT_EQ(material.GetUrEkPreis(), Y_Currency(60, 0));
  EXPECT_EQ(material.GetVerschnittSatz(), 7);
}

TEST_F(YAuswerteBasis, TheReportOfAnotherSystemListsItsMaterials) {
  Y_Report report(false, false);
  EXPECT_TRUE(fremd.GetReport(report));
  Y_LStringW html;
  ASSERT_TRUE(Y_HTMLReportFormater().ToString(report, html, error));
  const std::string text = html.ToUtf8();
  // Both texts come from the mat_kst_glas of 60 that the fixture imported: the name of the
  // material kind and its amount, written with two decimals.
  EXPECT_NE(text.find("Glas"), std::string::npos) << text;
  EXPECT_NE(text.find("60.00"), std::string::npos) << text;
}
}  // namespace
