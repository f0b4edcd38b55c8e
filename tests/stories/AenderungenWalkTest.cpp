// A clerk edits a quote at random. Whatever he does, the prices add up to the cent in both currencies, and nothing
// shows an amount from before.

#include "lumo/checkers/YLumoSettings.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/measures/YPosTabEntryMenge.h"
#include "lumo/positionprice/YPositionsPreis.h"
#include "lumo/prices/YZubehoerPreis.h"
#include "lumo/subentries/YFolgeZubehoerListe.h"
#include "lumo/subentries/YPosExtensionListe.h"
#include "lumo/subentries/YZubehoerListe.h"
#include "lumo/totals/YJeAnsicht.h"
#include "platform/appfw/YMessage.h"
#include "platform/trade/YGeldServer.h"
#include "support/Buchpruefung.h"
#include "support/Print.h"
#include "support/TestBeleg.h"
#include "support/Walk.h"

namespace {
using Darst = Y_AtZubehoerPreisDarst;

// One run of the walk. The schema goes to the base document and the seed to the random draws.
// Pruefe reads the schema again to decide whether both views must agree.
struct Lauf {
  Y_ID regionalschema;
  unsigned seed;
};

// Each step draws a position, often one line within it, changes it through the line or an editor
// and updates the position. Then Pruefe works out the prices afresh with Rechne and compares them
// with what positions, editors and document report. The editors in m_offene stay open from step to
// step, so an amount that was not refreshed shows up there. A step that removes a position or
// replaces the document has to empty that map first.
class AenderungenWalk : public TestBeleg, public testing::WithParamInterface<Lauf>, public Wuerfel {
 protected:
  void TearDown() override { Buchpruefung::Pruefe(*vorgang); }

  // The base has set posTab by the time the body runs, and BeantworteFragen needs it.
  AenderungenWalk() : TestBeleg(GetParam().regionalschema), Wuerfel(GetParam().seed) { BeantworteFragen(); }

  // ---- The steps

  void NeuePosition() {
    // Keeps the document small. Kopie has its own limit, so a copy can still bring a sixth
    // position.
    if (posTab->Anzahl() >= 5) return;
    const int stueck = Zahl(1, 7);
    // Draws 2 and 3 both end in the default, so half of the new positions are windows.
    switch (Zahl(0, 3)) {
      case 0: AddArtikel(Eines({Artikel::Griff, Artikel::Schlossgriff}), stueck); break;
      case 1: AddPosition(*beleg, stueck, Preis().ToDouble()); break;
      default: AddFenster(Entwurf(), stueck);
    }
  }
  void NeuesZubehoer() {
    IPositionEntry& position = Position();
    if (position.GetZubehoerListe()->Anzahl() >= 4) return;
    // Only a window can get a sill or a seal, and then on every second draw or so. Everything else
    // gets a handle.
    AddZubehoer(position, position.IsKonstruktionsEntry() && Zahl(0, 1)
                              ? Eines({Artikel::Fensterbank, Artikel::Abdichtung})
                              : Eines({Artikel::Griff, Artikel::Schlossgriff}));
  }
  void Masse() {
    IPositionEntry& position = Position();
    // A window gets a new design. Any other position has no measures, so its total quantity
    // changes instead.
    if (auto* const fenster = dynamic_cast<Y_KonstruktionsEntry*>(&position)) {
      const Technik::Entwurf entwurf = Entwurf();
      Y_ErrorLog log;
      // A failed ASSERT leaves only this step. Pruefe still runs after it, and the loop in the
      // test then stops.
      ASSERT_TRUE(fenster->UpdateKonstruktionsDaten({}, {}, true, Technik::CreateDaten(entwurf).get(), log));
      Update(position);
      for (const IZubehoerEntry* const zubehoer : *position.GetZubehoerListe())
        if (zubehoer->GetArtikelNr() == L"BANK" && zubehoer->GetMenge().GetEinheit()->GetKid() == Stammdaten::Meter) {
          EXPECT_DOUBLE_EQ(zubehoer->GetMenge().GetValue(), entwurf.breite / 1000);
        }
    } else {
      // From 0.001 to 3.999, so the quantity is never zero.
      position.CreateMengenBearbeiter(true)->SetGesamtMenge(Zahl(1, 3999) / 1000.0);
      Update(position);
    }
  }
  void Stueckzahl() {
    IPositionEntry& position = Position();
    Zeile(position).SetStueck(Zahl(1, 9));
    Update(position);
  }
  void Rabatt() {
    IPositionEntry& position = Position();
    const auto preis = Zeile(position).CreatePreisBearbeiter(Ansicht(), Y_PosTabEntryPreis::Default());
    // 33.33 percent seldom comes out at whole cents, and the negative rate raises the price
    // instead of lowering it.
    const double prozent = Eines({0.0, 3.0, 12.5, 33.33, -5.0});
    // The assertion below expects the change to be accepted, so hidden and suppressed lines leave
    // before it.
    if (preis->IsVerborgen() || preis->IsUnterdrueckt()) return;
    ASSERT_TRUE(Zahl(0, 1) ? preis->ChangeRabattProzentExternTo(prozent, m_changed)
                           : preis->ChangeRabattProzentInternTo(prozent, m_changed));
    Update(position);
  }
  void Rabattierbar() {
    IPositionEntry& position = Position();
    Zeile(position).SetKundenRabattFaehig(Zahl(0, 1) == 1);
    Update(position);
  }
  void Darstellung() {
    IPositionEntry& position = Position();
    IPosTabEntry& zeile = Zeile(position);
    const Y_LStringW key =
        Eines({Darst::Verrechnet(), Darst::EinzelPreis(), Darst::Verborgen(), Darst::Unterdrueckt()}).Get();
    // The key is set through the interface of each kind of line below a position. If none of the
    // three casts fits, the line stays as it is.
    if (auto* const zubehoer = dynamic_cast<IZubehoerEntry*>(&zeile)) zubehoer->SetPreisDarstellung(key);
    if (auto* const teil = dynamic_cast<IFolgeZubehoerEntry*>(&zeile)) teil->SetPreisDarstellung(key);
    if (auto* const extension = dynamic_cast<IPosExtensionEntry*>(&zeile)) extension->SetPreisDarstellung(key);
    Update(position);
  }
  void GetippterPreis() {
    IPositionEntry& position = Position();
    const Y_LumoAnsicht ansicht = Ansicht();
    const Y_Currency ziel = Preis();
    // Opens a new editor at each call. The price read back after the update therefore does not
    // come from the editor it was typed into.
    const auto editor = [&] { return position.CreatePositionsPreisBearbeiter(ansicht, Y_PositionsPreis::Default()); };
    const int art = Zahl(0, 2);
    if (art == 0) ASSERT_TRUE(editor()->ChangeStueckPreisTo(ziel, m_changed));
    else if (art == 1) ASSERT_TRUE(editor()->ChangeEinzelPreisTo(ziel, m_changed, false));
    else ASSERT_TRUE(editor()->ChangeGesamtPreisTo((ziel * position.GetStueck()).ToDouble(), false));
    Update(position);
    // After a typed total, too, it is the single price that has to equal the target.
    EXPECT_EQ((art == 0 ? editor()->GetStueckPreis() : editor()->GetEinzelPreis()).GetValue(), ziel);
  }
  void GetippterPreisEinerZeile() {
    IPositionEntry& position = Position();
    IPosTabEntry& zeile = Zeile(position);
    const Y_LumoAnsicht ansicht = Ansicht();
    // A multiple of the line's piece count, so that the total can be met exactly.
    const Y_Currency ziel = Preis() * zeile.GetStueck();
    const auto editor = [&] { return zeile.CreatePreisBearbeiter(ansicht, Y_PosTabEntryPreis::Default()); };
    const bool angenommen = editor()->ChangeGesamtPreisTo(ziel.ToDouble(), false);
    Update(position);
    // An accepted total must be read back unchanged. A refusal is fine only with its message, and
    // only for a line that is hidden or suppressed.
    if (angenommen) EXPECT_EQ(editor()->GetGesamtPreis().GetValue(), ziel);
    else EXPECT_TRUE(errors.Has(L"ERR_LUMO_GESAMTPREIS_AENDERN") && (zeile.IsVerborgen() || zeile.IsUnterdrueckt()));
    // The expected refusal has to go, because Pruefe fails on any message left over.
    errors.messages.clear();
  }
  void Preiskette() {
    IPositionEntry& position = Position();
    IPosTabEntry& zeile = Zeile(position);
    if (zeile.IsVerborgen() || zeile.IsUnterdrueckt()) return;
    const auto preis = zeile.CreatePreisBearbeiter(Ansicht(), Y_PosTabEntryPreis::Default());
    const Y_Currency rabatt = Betrag(Zahl(-5, 20));
    // Each case takes hold of the price chain at another point. Rechne starts from the article
    // price that results, and Pruefe compares the links of the chain between the views for the
    // domestic schema.
    switch (Zahl(0, 4)) {
      case 0: ASSERT_TRUE(preis->ChangeVerkaufsPreisTo(Preis(), m_changed)); break;
      case 1: ASSERT_TRUE(preis->ChangeRabattBetragInternTo(rabatt, m_changed)); break;
      case 2: ASSERT_TRUE(preis->ChangeRabattBetragExternTo(rabatt, m_changed)); break;
      case 3: ASSERT_TRUE(preis->ChangeGrundPreisByFaktor(Eines({0.5, 1.1, 3.0}), false)); break;
      default: ASSERT_TRUE(preis->ChangeArtikelPreisTo(Preis(), m_changed));
    }
    Update(position);
  }
  void Einkauf() {  // refused where it is calculated
    IPositionEntry& position = Position();
    IPosTabEntry& zeile = Zeile(position);
    if (zeile.IsVerborgen() || zeile.IsUnterdrueckt()) return;
    const auto preis = zeile.CreatePreisBearbeiter(Ansicht(), Y_PosTabEntryPreis::Default());
    const bool vkBleibt = Zahl(0, 1) == 1, montage = Zahl(0, 1) == 1;
    Y_Error error;
    switch (Zahl(0, 3)) {
      case 0: preis->ChangeEkPreisTo(Preis(), vkBleibt, montage, m_changed, error); break;
      case 1: preis->ChangeEkRabattProzentTo(Y_Prozent(double(Zahl(0, 50))), vkBleibt, montage, error); break;
      case 2: preis->ChangeAuswertBasisPreisTo(Preis(), vkBleibt, montage, m_changed, error); break;
      default: preis->ToggleMontagePart(error);
    }
    // A refusal is a valid outcome here, so its messages are dropped. Pruefe still checks that the
    // sums hold, whether the change was taken or not.
    errors.Clear();
    Update(position);
  }
  void Einheit() {
    IPositionEntry& position = Position();
    const auto menge = Zeile(position).CreateMengenBearbeiter(true);
    const IEinheit* const einheit =
        YGetEinheitenServer().GetEntry(Eines({Stammdaten::Stueck, Stammdaten::Meter, Stammdaten::Millimeter}));
    // Changes either the unit of the quantity or the one it is displayed in.
    ASSERT_TRUE(Zahl(0, 1) ? menge->ChangeEinheitTo(einheit, m_changed)
                           : menge->ChangeAnzeigeEinheitTo(einheit, m_changed));
    Update(position);
  }
  void Kopie() {
    if (posTab->Anzahl() >= 6) return;
    IPositionEntry& vorlage = Position();
    ASSERT_TRUE(posTab->CopyTail(Y_BelegManager::CreatePositionsKopie(posTab, &vorlage), Y_LumoCopySettings()));
    // Compares the totals of all lines in both views, so a line lost in copying is noticed as
    // well.
    EXPECT_EQ(Preise(*posTab->pLast()), Preise(vorlage));
  }
  void Loeschen() {
    IPositionEntry& position = Position();
    IPosTabEntry& zeile = Zeile(position);
    // Taken before anything is deleted, since the line cannot be asked afterwards.
    const Y_ID kid = zeile.GetKid();
    if (zeile.IsPosition()) {
      Y_ListPos pos;
      // The map is keyed by the position's address, and an editor left in it would outlive its
      // position in the table. All are dropped, and Pruefe opens new ones for the positions that
      // remain.
      m_offene.clear();
      ASSERT_TRUE(posTab->pFindKey(kid, pos) && posTab->RemoveAt(pos));
      return;
    }
    if (zeile.IsZubehoer()) ASSERT_TRUE(position.DeleteZubehoer(kid));
    else if (zeile.IsFolgeZubehoer()) ASSERT_TRUE(position.FindZubehoer(kid)->DeleteFolgeZubehoer(kid));
    else ASSERT_TRUE(position.DeletePosExtension(kid));
    Update(position);
  }
  void Laden() {
    // Reads posTab at the time of the call, so the second call goes through the table that was
    // loaded.
    const auto alle = [&] {
      std::string text;
      for (IPositionEntry* const position : *posTab) text += Preise(*position) + "\n";
      return text;
    };
    const std::string vorher = alle();
    // The keys and editors belong to the positions of the old document.
    m_offene.clear();
    beleg = &SpeichereUndLade(*beleg);
    posTab = beleg->GetPositionsDaten();
    // The answers were set on the old table, so the new one needs them again.
    BeantworteFragen();
    EXPECT_EQ(alle(), vorher);
  }

  // ---- What always holds

  void Pruefe() {
    for (const Y_LumoAnsicht ansicht : y_beideAnsichten) {
      SCOPED_TRACE(ansicht.IsMandantActive() ? "company" : "partner");
      Y_Currency summe;
      for (IPositionEntry* const position : *posTab) {
        // A reference into the map, so that the editor opened below is kept for later steps.
        auto& preis = m_offene[position][ansicht];  // open since the position was first seen
        if (!preis) preis = position->CreatePositionsPreisBearbeiter(ansicht, Y_PositionsPreis::ExtLevel());
        const auto [verrechnet, ausgewiesen] = Rechne(*position, ansicht);
        EXPECT_EQ(preis->GetStueckPreis().GetValue(), verrechnet);
        // If 320.00 is charged within the position and 10.00 shown separately, the piece price is
        // 320.00 and the single price 330.00. Two pieces then add 660.00 to the net sum.
        EXPECT_EQ(preis->GetEinzelPreis().GetValue(), verrechnet + ausgewiesen);
        // An editor opened just now is the measure for the old one: both must give the same
        // discountable share.
        const auto neuer = position->CreatePositionsPreisBearbeiter(ansicht, Y_PositionsPreis::ExtLevel());
        EXPECT_EQ(preis->GetEp(Y_PreisKomponente::KundenRabattFaehig),
                  neuer->GetEp(Y_PreisKomponente::KundenRabattFaehig));
        EXPECT_EQ(position->GetAuszuweisendenEinzelPreis(ansicht), verrechnet);
        EXPECT_EQ(position->GetAuszuweisendenGesamtPreis(ansicht), verrechnet * position->GetStueck());
        summe += (verrechnet + ausgewiesen) * position->GetStueck();
      }
      // The totals have to be brought up to date before the net sum is read.
      ASSERT_TRUE(beleg->AktualisiereSummenUndZahlung());
      EXPECT_EQ(beleg->GetBelegNettoSumme(ansicht), summe);
    }
    // In the domestic runs every line must have the same price chain in both views. The other runs
    // are not held to that.
    if (GetParam().regionalschema == Stammdaten::Inland) {
      for (IPositionEntry* const position : *posTab)
        for (const IPosTabEntry* const zeile : Zeilen(*position)) EXPECT_EQ(Kette(*zeile, Gp), Kette(*zeile, Mandant));
    }
    EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
  }

 private:
  // What one piece costs in its own line and in the lines below, from nothing but article prices and quantities
  std::pair<Y_Currency, Y_Currency> Rechne(const IPositionEntry& position, Y_LumoAnsicht ansicht) const {
    // The amount for one piece of the line alone, in the currency of the view. Piece counts are
    // left to the callers.
    const auto eigener = [&](const IPosTabEntry& zeile) {
      const double preis = zeile.GetArtikelPreis().GetKorrArtikelPreis(ansicht) * zeile.GetMenge().GetValue();
      return Y_Preis(preis, posTab->GetWaehrung(ansicht)).GetValue();
    };
    Y_Currency verrechnet = eigener(position), ausgewiesen;
    const auto addiere = [&](const IPosTabEntry& zeile, Y_Currency einzelPreis) {
      // A line that is neither charged nor shown separately adds to neither sum.
      if (zeile.IsVerrechnet()) verrechnet += einzelPreis * zeile.GetStueck();
      if (zeile.IsAusgewiesen()) ausgewiesen += einzelPreis * zeile.GetStueck();
    };
    for (const IPosExtensionEntry* const extension : *position.GetPosExtensionListe())
      addiere(*extension, eigener(*extension));
    for (const IZubehoerEntry* const zubehoer : *position.GetZubehoerListe()) {
      Y_Currency einzelPreis = eigener(*zubehoer);
      for (const IFolgeZubehoerEntry* const teil : *zubehoer->GetFolgeZubehoerListe()) {
        // A charged part goes into the accessory's price and shares its fate: 20.00 plus 2 parts
        // at 5.00 makes 30.00, and 3 accessories make 90.00, charged, shown or left out as the
        // accessory is.
        if (teil->IsVerrechnet()) einzelPreis += eigener(*teil) * teil->GetStueck();
        // A part shown separately counts whatever the accessory's own display is, so the
        // accessory's pieces are multiplied in here: 2 parts at 5.00 on 3 accessories make 30.00.
        if (teil->IsAusgewiesen()) ausgewiesen += eigener(*teil) * teil->GetStueck() * zubehoer->GetStueck();
      }
      addiere(*zubehoer, einzelPreis);
    }
    return {verrechnet, ausgewiesen};
  }

  static std::array<Y_Currency, 5> Kette(const IPosTabEntry& zeile, Y_LumoAnsicht ansicht) {
    const Y_ArtikelPreis& preis = zeile.GetArtikelPreis();
    return {preis.GetVkBasisPreis(ansicht), preis.GetRabattBetragIntern(ansicht), preis.GetGrundPreis(ansicht),
            preis.GetRabattBetragExtern(ansicht), preis.GetArtikelPreis(ansicht)};
  }
  // The position comes first, so the list is never empty and Zeile can always draw from it. The
  // fixed order makes the texts from Preise comparable.
  static std::vector<IPosTabEntry*> Zeilen(IPositionEntry& position) {
    std::vector<IPosTabEntry*> zeilen{&position};
    for (IPosExtensionEntry* const extension : *position.GetPosExtensionListe()) zeilen.push_back(extension);
    for (IZubehoerEntry* const zubehoer : *position.GetZubehoerListe()) {
      zeilen.push_back(zubehoer);
      for (IFolgeZubehoerEntry* const teil : *zubehoer->GetFolgeZubehoerListe()) zeilen.push_back(teil);
    }
    return zeilen;
  }
  static std::string Preise(IPositionEntry& position) {
    std::string text;
    for (const IPosTabEntry* const zeile : Zeilen(position))
      for (const Y_LumoAnsicht ansicht : y_beideAnsichten)
        text += zeile->GetAuszuweisendenGesamtPreis(ansicht).ToString(L'.').ToUtf8() + " ";
    return text;
  }

  // Needs at least one position. The test sees to that by choosing NeuePosition while the table is
  // empty.
  IPositionEntry& Position() { return *posTab->pElement(Zahl(0, posTab->Anzahl() - 1)); }
  IPosTabEntry& Zeile(IPositionEntry& position) { return *Eines(Zeilen(position)); }
  Y_LumoAnsicht Ansicht() { return Eines({Mandant, Gp}); }
  // From 0.01 to 999.99, never zero.
  Y_Currency Preis() { return Betrag(Zahl(1, 99999) / 100.0); }
  Technik::Entwurf Entwurf() {
    return {.breite = double(Zahl(500, 1500)),
            .hoehe = double(Zahl(500, 2000)),
            .farbig = Zahl(0, 1) == 1,
            .mitRollladen = Zahl(0, 1) == 1};
  }
  // Yes or no at random, since the prices must add up whichever way a question is answered.
  void BeantworteFragen() {
    posTab->SetMessageOutput([this](Y_Message& frage) {
      frage.SetAntwort(Zahl(0, 1) ? Y_Message::AntwortJa : Y_Message::AntwortNein);
      return true;
    });
  }

  // Owns one editor per position and view. The positions themselves belong to the document.
  std::map<IPositionEntry*, Y_JeAnsicht<std::unique_ptr<Y_PositionsPreis>>> m_offene;
  bool m_changed = false;
};

TEST_P(AenderungenWalk, PricesAddUpAfterEveryStep) {
#define SCHRITT(Name) {#Name, [this] { Name(); }}
  // A step listed twice is drawn twice as often, here 2 times in 17. NeuePosition has to stay
  // first, because the loop takes index 0 when there is no position.
  const std::pair<const char*, std::function<void()>> schritte[] = {SCHRITT(NeuePosition),
                                                                    SCHRITT(NeuesZubehoer),
                                                                    SCHRITT(NeuesZubehoer),
                                                                    SCHRITT(Masse),
                                                                    SCHRITT(Stueckzahl),
                                                                    SCHRITT(Rabatt),
                                                                    SCHRITT(Rabattierbar),
                                                                    SCHRITT(Darstellung),
                                                                    SCHRITT(Darstellung),
                                                                    SCHRITT(Kopie),
                                                                    SCHRITT(Loeschen),
                                                                    SCHRITT(GetippterPreis),
                                                                    SCHRITT(GetippterPreisEinerZeile),
                                                                    SCHRITT(Preiskette),
                                                                    SCHRITT(Einkauf),
                                                                    SCHRITT(Einheit),
                                                                    SCHRITT(Laden)};
#undef SCHRITT
  // Ends at the first failure, as later steps would only build on a document that is already
  // wrong.
  for (int i = 0; i < 250 && !HasFailure(); ++i) {
    const auto& [name, schritt] = schritte[posTab->IsEmpty() ? 0 : Zahl(0, int(std::size(schritte)) - 1)];
    SCOPED_TRACE("step " + std::to_string(i) + ": " + name);
    schritt();
    Pruefe();
  }
}

// The seed alone names a run, so each seed may appear only once, even under different schemas.
INSTANTIATE_TEST_SUITE_P(, AenderungenWalk,
                         testing::Values(Lauf{Stammdaten::Inland, 1}, Lauf{Stammdaten::Inland, 2},
                                         Lauf{TestVorgang::Ausland, 3}, Lauf{TestVorgang::Ausland, 4}),
                         [](const auto& lauf) { return "Seed" + std::to_string(lauf.param.seed); });
}  // namespace
