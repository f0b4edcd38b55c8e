// A window and variants of it go through whatever changes prices. After each step they cost the same when their lines
// are saved again, and when the quote is. Who chooses a variant pays what the window and the variant were offered at.

#include "lumo/checkers/YLumoSettings.h"
#include "lumo/checkers/YRegionSettings.h"
#include "lumo/documents/YVerrechnungsSettings.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/evaluation/YPosTabAuswertungsAktualisierer.h"
#include "lumo/postab/YLumoVisitorHelper.h"
#include "lumo/postab/YStueckzahl.h"
#include "lumo/prices/YPosTabEntryPreis.h"
#include "lumo/production/YBelegTechnikDatenBearbeiter.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/subentries/YPosExtensionListe.h"
#include "lumo/subentries/YPositionsListe.h"
#include "lumo/totalstable/YSumTabZeilenArten.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YKalkSchema.h"
#include "support/TestUebernahme.h"
#include "support/TestVariante.h"
#include "support/Walk.h"

namespace {
using Darst = Y_AtZubehoerPreisDarst;
using Basis = Y_AtArtikelPreisBasis;

// A walk sets up a quote with one window and a first variant, and the test then draws random steps
// that change the quote. Pruefe follows each step and compares prices by saving, reloading and
// building variants anew. Waehle at the end puts each variant into an order of its own. The steps
// share m_folgende, the variants whose price must still follow the window. A step that gives a
// variant a price for another reason has to take it out there, or Pruefe compares it with a new
// one that never had that reason.
class VariantenWalk : public Walk<TestUebernahme> {
 protected:
  // Odd parameters run with Ausland, even ones with Inland, so the thirty walks are split evenly.
  VariantenWalk() : Walk(GetParam() % 2 ? Ausland : Stammdaten::Inland) {
    AddKonstruktion(*angebot,
                    {.typ = Eines({Technik::Fenster, Technik::Festfeld}), .farbig = Ja(), .mitRollladen = Ja()}, 2);
    const Y_Rabattschema& rabatte = YGetRabattSchemaServer().GetEntry(Stammdaten::RabattSchema)->GetWert();
    // The scheme changes only where Ja() is true. Otherwise the left side already satisfies
    // Verlange and the call is skipped.
    Verlange(!Ja() || angebot->ChangeRabattSchemaTo(rabatte, {}, nullptr), "discounts");
    NeueVariante();
    AddProzentZeile<Y_KundenRabattEntry>(*angebot, -5);
  }

  // ---- The steps

  void NeueVariante() {
    const auto aenderung = Eines<Technik::Aenderung>({{.hoehe = 1900.0},
                                                      {.farbig = true},
                                                      {.breite = 1400.0},
                                                      {.hoehe = 1973.0, .farbig = true},
                                                      {.mitRollladen = true}});
    auto variante = CreateVariante(Fenster(), aenderung);
    if (Ja()) variante->SetPosArt(std::make_unique<Y_PosTabEntryArtOptional>());
    // Of the five changes only the height of 1900 and the width of 1400 are remembered. The height
    // of 1973 comes with a colour and is left out. This has to stand before the move below, which
    // leaves variante empty.
    if (aenderung.farbig.IsNull() && aenderung.mitRollladen.IsNull()) m_folgende[variante->GetKid()] = aenderung;
    Verlange(Tabelle().AddTail(std::move(variante)), "a variant");
  }
  void Preis() {  // of the window, of a part of it, or of a variant
    IPosTabEntry& entry = Ja() ? Teil() : *Tabelle().pElement(Bis(Tabelle().Anzahl()));
    // A variant with a price of its own no longer follows the window. For the window or a part of
    // it the erase finds nothing, so the variants must follow that change.
    m_folgende.erase(entry.GetKid());
    const auto preis = entry.CreatePreisBearbeiter(Mandant, 0);
    switch (Bis(6)) {
      case 0: preis->ChangeArtikelPreisTo(Betrag(Eines({0.0, 77.77, 250.0})), m_changed); break;
      case 1: preis->ChangeVerkaufsPreisTo(Betrag(Eines({0.0, 88.0, 310.0})), m_changed); break;
      case 2: preis->ChangeRabattProzentInternTo(Eines({0.0, 15.0}), m_changed); break;
      case 3: preis->ChangeRabattProzentExternTo(Stammdaten::RabattGruppe, m_changed); break;
      case 4: preis->ChangeRabattProzentExternTo(m_changed); break;
      default: preis->ChangeRabattProzentExternTo(Eines({0.0, 20.0}), m_changed);
    }
  }
  void Darstellung() {
    // Teil() hands back the window where it has no parts, and an entry that is no
    // IPosExtensionEntry is left as it is.
    if (auto* const teil = dynamic_cast<IPosExtensionEntry*>(&Teil()))
      teil->SetPreisDarstellung(Eines({Darst::Verrechnet(), Darst::EinzelPreis(), Darst::Verborgen()}).Get());
  }
  void Bedarf() {
    // The window that Teil() falls back to must stay a normal position. The first branch names the
    // base pointer because the two make_unique types have no common type for the conditional.
    if (IPosTabEntry& teil = Teil(); !teil.IsPosition())
      teil.SetPosArt(Ja() ? std::unique_ptr<Y_PosTabEntryArt>(std::make_unique<Y_PosTabEntryArtBedarf>())
                          : std::make_unique<Y_PosTabEntryArtStandard>());
  }
  void PreisBasis() { Fenster().SetPreisBasis(Eines({Basis::VKPreis(), Basis::Kalkulation()}).Get()); }
  void Masse() {
    // m_folgende stays as it is: Pruefe builds its new variants from the resized window, so the
    // old ones must have followed it.
    Y_ErrorLog log;
    Y_PosTabAuswertungsAktualisierer(0, nullptr)
        .DoWork(&Fenster(), X_Double(Eines({900.0, 1200.0})), X_Double(1000), log);
  }
  void Skript() {  // the window itself is changed, as its variants are
    const auto aenderung = Eines<Technik::Aenderung>(
        {{.farbig = true}, {.farbig = false}, {.mitRollladen = true}, {.mitRollladen = false}});
    Y_ErrorLog log;
    ASSERT_TRUE(Y_BelegTechnikDatenBearbeiter(log, nullptr).DoWork(&Fenster(), Technik::CreateSkript(aenderung)));
  }
  void Stueck() {
    // One to three pieces, never none.
    if (auto* const teil = dynamic_cast<IPosExtensionEntry*>(&Teil())) teil->SetStueck(1 + Bis(3));
  }
  void Kurs() {
    // Where the rate cannot be adjusted, the step passes without doing anything.
    ASSERT_TRUE(!angebot->CanAdjustGpWaehrung() || angebot->AktualisiereGpPreise(Eines({1.5, 0.7}), nullptr));
  }
  bool HatFreies() const {
    bool frei = false;
    // The callback returns true for each entry, so the visit does not end at the first hit.
    Y_LumoVisitorHelper::ForEachEntry(Fenster(), [&](IPosTabEntry& entry) {
      frei |= !YZaehlt(entry) || entry.GetEigenAnteilEinzelPreis(Mandant).IsZero();
      return true;
    });
    return frei;
  }
  void InternerRabatt() { ASSERT_TRUE(angebot->ChangeInternenRabattTo(Eines({0.0, 12.0}), nullptr)); }
  void KundenRabatt() {
    Y_VerrechnungsSettings settings;
    Ja() ? settings.SetPercentageMode() : settings.SetAbsolutMode();
    settings.SetWithAlternativen(Ja());
    angebot->VerrechneKundenRabatt(settings, nullptr);
    m_folgende.clear();  // a variant has its share also of what is free or on demand for its window
  }
  void Summe() {
    // Five percent less, rounded to a whole amount: 1,234.56 becomes 1,172.83 and then 1,173.
    angebot->ChangePositionsSummeTo(Betrag(std::round(angebot->GetBelegPositionsSumme(Mandant).ToDouble() * 0.95)),
                                    Mandant, nullptr);
    if (HatFreies()) m_folgende.clear();  // as above
    // One that costs less than its window is a credit, which grows when the total falls.
    std::erase_if(m_folgende,
                  [&](const auto& variante) { return Einzel(*Tabelle().pFindPosition(variante.first)) < 0; });
  }
  void Rundung() {
    Y_RundungsSettings rundung;
    rundung.SetKonstruktionsRundung(Eines({Y_AtRundung::Ganze(), Y_AtRundung::Zehntel()}));
    ASSERT_TRUE(angebot->ChangeBelegRundungTo(rundung, nullptr));
  }
  void KalkSchema() {
    // Changed in a copy, so that the rest of the scheme goes back as it was.
    Y_KalkSchema schema = angebot->GetKalkulationsSchema();
    schema.SetMaterialGMKGesamt(Eines({7.0, 33.0}));
    ASSERT_TRUE(angebot->ChangeKalkulationsSchemaTo(schema, nullptr));
  }
  void Erneuerung() { ASSERT_TRUE(angebot->AktualisiereAuswertung(nullptr)); }

  // ---- What always holds

  void SpeichereZeilen() {
    // Each line is replaced by itself, as when a user opens and saves it. The totals are brought
    // up to date once, after the last line.
    for (int i = 0; i < Tabelle().Anzahl(); ++i) ASSERT_TRUE(Tabelle().UpdateAt(Y_ListPos(i), Tabelle().pElement(i)));
    ASSERT_TRUE(angebot->AktualisiereAlles());
    errors.Clear();
  }
  std::string Preise() const {
    std::string preise;
    for (IPositionEntry* const position : Tabelle())
      for (const Y_LumoAnsicht ansicht : {Mandant, Gp})
        preise += position->GetAuszuweisendenEinzelPreis(ansicht).ToString(L'.', 2).ToUtf8() + " ";
    return preise;
  }
  void Pruefe() {
    // Saved once before the prices are read, because a step may leave them behind. Only from then
    // on must saving change nothing.
    SpeichereZeilen();
    const std::string preise = Preise();
    SpeichereZeilen();
    EXPECT_EQ(Preise(), preise);
    SpeichereUndLade(*angebot);
    SpeichereZeilen();
    EXPECT_EQ(Preise(), preise) << "read again";
    // The new variant is made from the window as it is now and is not added to the table. Up to
    // 1.00 of difference passes: 412.30 against 413.10 does, against 413.50 does not.
    for (const auto& [kid, aenderung] : m_folgende)  // but for the cents of a rounding
      EXPECT_NEAR(Einzel(*Tabelle().pFindPosition(kid)), Einzel(*CreateVariante(Fenster(), aenderung)), 1)
          << "a new one";
  }
  static double Einzel(const IPositionEntry& position) {
    return position.GetAuszuweisendenEinzelPreis(Mandant).ToDouble();
  }
  // The price of a variant is its difference to the window. With two windows whose counted entries
  // come to 900.00 and a variant at -50.00, one piece was offered at 900 / 2 - 50 = 400.00. The
  // order gets the variant alone and must come to that.
  void Waehle(IPositionEntry& variante) {
    Y_Currency offeriert;
    Y_LumoVisitorHelper::ForEachEntry(Fenster(), [&](IPosTabEntry& entry) {
      if (YZaehltInPosition(entry)) offeriert += entry.GetAuszuweisendenGesamtPreis(Mandant);
      return true;
    });
    offeriert = offeriert / Fenster().GetStueck() + variante.GetAuszuweisendenEinzelPreis(Mandant);
    Y_PositionsListe gewaehlt;
    gewaehlt.AddTail(&variante);
    auto& auftrag = Neu<Y_Auftrag>();
    ASSERT_TRUE(auftrag.KopierePositionen(gewaehlt, {}) && auftrag.AktualisiereAlles());
    EXPECT_EQ(auftrag.GetBelegPositionsSumme(Mandant), offeriert);
  }

  Y_PosTab& Tabelle() const { return *angebot->GetPositionsDaten(); }
  // The window stays first because variants are added at the tail.
  Y_KonstruktionsEntry& Fenster() const { return dynamic_cast<Y_KonstruktionsEntry&>(*Tabelle().pFirst()); }
  IPosTabEntry& Teil() {  // the window where it has none
    // An empty list is caught before Bis() would have to draw from nothing.
    auto& teile = *Fenster().GetPosExtensionListe();
    return teile.IsEmpty() ? static_cast<IPosTabEntry&>(Fenster()) : *teile.pElement(Bis(teile.Anzahl()));
  }
  bool Ja() { return Bis(2); }

 private:
  bool m_changed = false;
  // Kept by id, so that a variant is found again after loading. Each id must be in the table,
  // since the result of pFindPosition is used unchecked; no step removes a variant.
  std::map<Y_ID, Technik::Aenderung> m_folgende;  // variants of another size, without a price of their own

 protected:
  const Ref<IBeleg> angebot = Merke<IBeleg>(Neu<Y_Angebot>());
};

TEST_P(VariantenWalk, CostTheSameUntilSomethingChangesThem) {
#define SCHRITT(Name) {#Name, [this] { Name(); }}
  // Preis stands here three times to be drawn more often, with three of seventeen places.
  const std::pair<const char*, std::function<void()>> schritte[] = {
      SCHRITT(NeueVariante), SCHRITT(Preis),      SCHRITT(Preis),      SCHRITT(Preis),      SCHRITT(Darstellung),
      SCHRITT(Bedarf),       SCHRITT(PreisBasis), SCHRITT(Masse),      SCHRITT(Summe),      SCHRITT(InternerRabatt),
      SCHRITT(KundenRabatt), SCHRITT(Rundung),    SCHRITT(KalkSchema), SCHRITT(Erneuerung), SCHRITT(Skript),
      SCHRITT(Stueck),       SCHRITT(Kurs)};
#undef SCHRITT
  std::string weg;
  // An ASSERT leaves only the step it is in, so the loop itself has to stop after a failure.
  for (int i = 0; i < 8 && !HasFailure(); ++i) {
    const auto& [name, schritt] = schritte[Bis(std::size(schritte))];
    // The path grows with each step, so a failure shows all steps that led to it.
    SCOPED_TRACE(weg += std::string(name) + " ");
    schritt();
    Pruefe();
  }
  // The traces of the loop ended with it, and the checks below need the path too.
  SCOPED_TRACE(weg);
  // Starts at 1, as the window is at 0.
  for (int i = 1; i < Tabelle().Anzahl(); ++i) Waehle(*Tabelle().pElement(i));
}
INSTANTIATE_TEST_SUITE_P(, VariantenWalk, testing::Range(0u, 30u));
}  // namespace
