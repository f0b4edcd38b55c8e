// A document has one set of terms. Who adds something that was agreed on otherwise, or goes on after a change, is told.
#include "../../examples/Buero.h"
#include "lumo/documents/YHauptAuftrag.h"
#include "lumo/documents/YVerrechnungsSettings.h"
#include "lumo/documents/YVertrag.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/entries/YSumPosTabEntry.h"
#include "lumo/entries/YSumZubehoerEntry.h"
#include "lumo/positionprice/YPositionsPreis.h"
#include "lumo/postab/YPosTabEntryFactory.h"
#include "lumo/process/YVorgangManager.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/subentries/IPosExtensionEntry.h"
#include "lumo/subentries/YPosExtensionListe.h"
#include "lumo/subentries/YZubehoerEntry.h"
#include "lumo/subentries/YZubehoerListe.h"
#include "lumo/totalstable/YZahlung.h"
#include "platform/trade/YZuAbschlag.h"
#include "stories/Abrechnung.h"

namespace {
class Vereinbarungen : public Abrechnung {
 protected:
  Y_Auftrag& NeuerAuftragMitRabatt(int stueck) {  // at 100.00, with the 5 % of its quote
    auto& angebot = Neu<Y_Angebot>();
    AddPosition(angebot, stueck, 100);
    AddProzentZeile<Y_ZuAbschlagEntry>(angebot, -5);
    auto& auftrag = Folge<Y_Auftrag>(angebot);
    EXPECT_TRUE(auftrag.UebernehmeZuAbschlagAusVorgBeleg(&angebot));
    return auftrag;
  }
};

// Both pay for their own freight: one invoice for them has only one of the two. The price of the first is less 10 %.
TEST_F(Vereinbarungen, WhoBillsTwoOrdersHearsThatTheFreightOfOneIsMissing) {
  auto& rechnung = Neu<Y_Rechnung>();
  for (const bool zweiter : {false, true}) {
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 1, 100).SetKundenRabattFaehig(true);
    AddBetragsZeile<Y_LieferartEntry>(auftrag, 80);
    if (!zweiter) AddProzentZeile<Y_KundenRabattEntry>(auftrag, -10);
    ASSERT_TRUE(zweiter || auftrag.VerrechneKundenRabatt(inDiePreise, nullptr));
    NimmAlles(rechnung, auftrag);
    ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
    EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"), zweiter);
  }
  EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(270));
  errors.Clear();
}

// Each order has 20 % off its goods. Where that is for windows in the first and for doors in the second, the invoice
// has it for windows only. Where the doors have none, their order was made round, from 119.00 to 117.81.
TEST_F(Vereinbarungen, WhoBillsTwoOrdersHearsThatTheirDiscountsAreForOtherGoods) {
  for (const auto& [fuerBeide, auchTueren] : {std::pair(true, true), {false, true}, {false, false}}) {
    auto& rechnung = Neu<Y_Rechnung>();
    for (const Y_ID& gruppe : {Stammdaten::Fenster, Stammdaten::Tueren}) {
      auto& auftrag = Neu<Y_Auftrag>();
      AddPosition(auftrag, 1, 100).SetWarenGruppe(gruppe);
      ASSERT_TRUE(auftrag.ChangeKdRabBerechnungsArtTo(Y_AtKdRabBerechnungsArt::WarenGruppenRabatt(), nullptr));
      const Y_Kid_Set gruppen =
          fuerBeide ? Y_Kid_Set(std::array{Stammdaten::Fenster, Stammdaten::Tueren}) : Y_Kid_Set(std::array{gruppe});
      if (auchTueren || gruppe == Stammdaten::Fenster)
        AddZeile<Y_WarenGruppenRabattEntry>(auftrag, [&](auto& rabatt) {
          rabatt.SetBezWarenGruppen(gruppen);
          return rabatt.SetZuschlagProzentTo(-20);
        });
      else ASSERT_TRUE(RundeAuf(117.81, auftrag));
      NimmAlles(rechnung, auftrag);
      if (gruppe == Stammdaten::Fenster) {
        ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
      }
    }
    EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(fuerBeide ? 160 : auchTueren ? 180 : 179));
    EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"), !fuerBeide && auchTueren) << GetMeldungen();
    errors.Clear();
  }
}

// Both have a surcharge of 20 %. The invoice has it once, at the rate of the first.
TEST_F(Vereinbarungen, WhoBillsTwoOrdersHearsThatTheirSurchargesAreTaxedApart) {
  for (const Y_ID& key : {Stammdaten::Mwst19, Stammdaten::Mwst7}) {
    auto& rechnung = Neu<Y_Rechnung>();
    for (const Y_ID& eigener : {Stammdaten::Mwst19, key}) {
      auto& auftrag = Neu<Y_Auftrag>();
      AddPosition(auftrag, 1, 100);
      AddZeile<Y_ZuAbschlagEntry>(auftrag, [&](auto& zuschlag) {
        zuschlag.SetMwst(eigener);
        return zuschlag.SetZuschlagProzentTo(20);
      });
      NimmAlles(rechnung, auftrag);
      ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
    }
    EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"), key == Stammdaten::Mwst7) << GetMeldungen();
    errors.Clear();
  }
}

// An invoice for the whole month has a window of each. The second order pays for freight from then on.
TEST_F(Vereinbarungen, WhoAddsTheNextWindowsHearsWhatTheirOrderHasAgreedOnSince) {
  auto &erster = Neu<Y_Auftrag>(), &zweiter = Neu<Y_Auftrag>();
  for (Y_Auftrag* auftrag : {&erster, &zweiter}) AddPosition(*auftrag, 4, 100);
  auto& rechnung = FolgeMitSummen<Y_Rechnung>(erster);
  Nimm(rechnung, Pos(zweiter), 1);
  EXPECT_EQ(GetMeldungen(), "");
  AddBetragsZeile<Y_LieferartEntry>(zweiter, 80);
  for (const bool erstes : {true, false}) {
    Nimm(rechnung, Pos(zweiter), 1);
    EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"), erstes);
    errors.Clear();
  }
  AddProzentZeile<Y_ZuAbschlagEntry>(zweiter, -10);
  FolgeMitSummen<Y_Rechnung>(zweiter);
  EXPECT_TRUE(errors.Has(L"ERF_HINT_PROZENTE_DER_VORIGEN")) << "three of its windows have no discount";
}

TEST_F(Vereinbarungen, ThenAlsoWhenTheGoodsOfTheOtherOneComeFirst) {
  IBeleg* const auftraege[] = {&Neu<Y_Auftrag>(), &Neu<Y_Auftrag>()};
  for (IBeleg* const auftrag : auftraege) {
    AddPosition(*auftrag, 1, 100);
    AddBetragsZeile<Y_LieferartEntry>(*auftrag, 80);
  }
  auto& rechnung = Neu<Y_Rechnung>(auftraege[0]);
  ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(auftraege[0]));
  NimmAlles(rechnung, *auftraege[1]);
  EXPECT_TRUE(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"));
  errors.Clear();
  NimmAlles(rechnung, *auftraege[0]);
  EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(280));
}

// A chain of invoices has the terms of the main order, and goes to its customer.
TEST_F(Vereinbarungen, WhoBillsAMainOrderHearsOfFreightOrABuyerThatOnlyACallOffHas) {
  auto& hauptAuftrag = Neu(L"Y_HauptAuftrag");
  AddPosition(hauptAuftrag, 5, 100);
  AddProzentZeile<Y_ZuAbschlagEntry>(hauptAuftrag, -10);
  auto& rechnung = Neu<Y_SchlussRechnung>(&hauptAuftrag);
  SetzeFort(rechnung);
  for (const bool mitFracht : {false, true}) {
    auto& abruf = Neu<Y_Auftrag>();
    Nimm(abruf, Pos(hauptAuftrag), 2, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
    ASSERT_TRUE(abruf.UebernehmeZuAbschlagAusVorgBeleg(&hauptAuftrag));
    if (mitFracht) AddBetragsZeile<Y_LieferartEntry>(abruf, 80);
    for (const bool erstes : {true, false}) {
      Nimm(rechnung, Pos(abruf), 1);
      EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"), mitFracht && erstes);
      errors.Clear();
    }
  }
  auto& abruf = Neu<Y_Auftrag>();
  Nimm(abruf, Pos(hauptAuftrag), 1, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
  ASSERT_TRUE(abruf.UebernehmeZuAbschlagAusVorgBeleg(&hauptAuftrag) && abruf.SetGpAssignment(Y_ID(9002)));
  Nimm(rechnung, Pos(abruf), 1);
  EXPECT_TRUE(errors.Has(L"ERF_HINT_ANDERE_BERECHNUNG"));
  EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(450));
}

// 200.00 in place of 238.00, or what was typed in both. Another house for 200.00 was agreed on by itself.
TEST_F(Vereinbarungen, SoDoesWhoBillsItOfASumThatWasAgreedForACallOff) {
  auto& hauptAuftrag = Neu<Y_HauptAuftrag>();
  AddPosition(hauptAuftrag, 2, 100);
  auto& abruf = Neu<Y_Auftrag>();
  Nimm(abruf, Pos(hauptAuftrag), 2, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
  ASSERT_TRUE(RundeAuf(200, abruf));
  for (const bool inBeiden : {false, true}) {
    ASSERT_TRUE(!inBeiden || RundeAuf(200, hauptAuftrag));
    auto& rechnung = Neu<Y_SchlussRechnung>(&hauptAuftrag);
    SetzeFort(rechnung);
    Nimm(rechnung, Pos(abruf), 2);
    EXPECT_NE(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"), inBeiden);
    EXPECT_EQ(rechnung.GetBelegSumme(Mandant), Betrag(inBeiden ? 200 : 238));
    errors.Clear();
    if (inBeiden) {
      auto& daneben = Neu<Y_Auftrag>();
      AddPosition(daneben, 2, 100);
      ASSERT_TRUE(RundeAuf(200, daneben));
      Nimm(rechnung, Pos(daneben), 2);
      EXPECT_TRUE(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"));
      EXPECT_EQ(rechnung.GetBelegSumme(Mandant), Betrag(438));
      errors.Clear();
    }
    GibAllesZurueck(rechnung);
    ASSERT_TRUE(vorgang->DeleteBeleg(Y_ID(rechnung.GetKid())));
  }
}

// Where each buyer pays for his own, an invoice of its own has given the 20 % of a call-off for its first window.
TEST_F(Vereinbarungen, SoDoesWhoBillsItOfTheRestOfACallOffThatHasAnotherDiscount) {
  auto& hauptAuftrag = Neu<Y_HauptAuftrag>();
  ASSERT_TRUE(vorgang->SetAbrechnungsArt(Y_AtVorgangAbrechnungsArt::Erwerber()));
  AddPosition(hauptAuftrag, 4, 100);
  auto& abruf = Neu<Y_Auftrag>();
  Nimm(abruf, Pos(hauptAuftrag), 4, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
  AddProzentZeile<Y_ZuAbschlagEntry>(abruf, -20);
  auto& erste = Neu<Y_Rechnung>();
  Nimm(erste, Pos(abruf), 1);
  ASSERT_TRUE(erste.UebernehmeZuAbschlagAusVorgBeleg(&abruf));
  auto& rechnung = Neu<Y_SchlussRechnung>(&hauptAuftrag);
  SetzeFort(rechnung);
  for (const bool erstes : {true, false}) {
    errors.Clear();
    Nimm(rechnung, Pos(abruf), 1);
    EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"), erstes);
  }
  EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(200));
}

// A call-off has the 20 % of its main order. What was ordered from a quote beside that for 400.00 gets them, too.
TEST_F(Vereinbarungen, SoDoesWhoBillsItOfGoodsThatWereSoldWithoutItsDiscount) {
  auto& hauptAuftrag = Neu<Y_HauptAuftrag>();
  AddPosition(hauptAuftrag, 4, 100);
  AddProzentZeile<Y_ZuAbschlagEntry>(hauptAuftrag, -20);
  auto& angebot = Neu<Y_Angebot>();
  AddPosition(angebot, 4, 100);
  auto& abruf = Neu<Y_Auftrag>();
  Nimm(abruf, Pos(hauptAuftrag), 4, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
  auto& daneben = FolgeMitSummen<Y_Auftrag>(angebot);
  auto& rechnung = Neu<Y_SchlussRechnung>(&hauptAuftrag);
  SetzeFort(rechnung);
  for (IBeleg* const auftrag : std::initializer_list<IBeleg*>{&abruf, &daneben}) {
    errors.Clear();
    Nimm(rechnung, Pos(*auftrag), 4);
    EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"), auftrag == &daneben);
  }
  EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(640));
}

// Two trips, though the second freight is that of the same quote. A call-off has that of its main order.
TEST_F(Vereinbarungen, SoDoesWhoBillsItOfFreightThatAnOrderBesideItPaysOnceMore) {
  auto& angebot = Neu<Y_Angebot>();
  AddPosition(angebot, 4, 100);
  AddBetragsZeile<Y_LieferartEntry>(angebot, 80);
  auto& hauptAuftrag = Neu<Y_HauptAuftrag>();
  auto& daneben = Neu<Y_Auftrag>();
  for (IBeleg* const auftrag : std::initializer_list<IBeleg*>{&hauptAuftrag, &daneben}) {
    Nimm(*auftrag, Pos(angebot), 2);
    ASSERT_TRUE(auftrag->UebernehmeZuAbschlagAusVorgBeleg(&angebot));
  }
  auto& abruf = FolgeMitSummen<Y_Auftrag>(hauptAuftrag);
  auto& rechnung = Neu<Y_SchlussRechnung>(&hauptAuftrag);
  SetzeFort(rechnung);
  for (IBeleg* const auftrag : std::initializer_list<IBeleg*>{&abruf, &daneben}) {
    errors.Clear();
    Nimm(rechnung, Pos(*auftrag), 2);
    EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"), auftrag == &daneben);
  }
  EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(480));
}

// Both orders have 10 % off. It was deleted from the invoice for the first one.
TEST_F(Vereinbarungen, WhoBillsAnotherOrderWithoutItsDiscountHearsOfIt) {
  auto &erster = Neu<Y_Auftrag>(), &zweiter = Neu<Y_Auftrag>();
  for (Y_Auftrag* const auftrag : {&erster, &zweiter}) {
    AddPosition(*auftrag, 1, 1000);
    AddProzentZeile<Y_ZuAbschlagEntry>(*auftrag, -10);
  }
  auto& rechnung = FolgeMitSummen<Y_Rechnung>(erster);
  ASSERT_TRUE(rechnung.GetSummenDaten()->EntferneAlle(&ISumTabEntry::IsZuAbschlagEntry) &&
              rechnung.AktualisiereAlles());
  EXPECT_EQ(GetMeldungen(), "");
  NimmAlles(rechnung, zweiter);
  EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(2000));
  EXPECT_TRUE(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"));
  errors.Clear();
}

// Both have 5 % off. He gives 3 % more on the invoice for the first one, which hold for the second one, too. That was
// made round, from 1,130.50 to 1,120.00, and stays so.
TEST_F(Vereinbarungen, WhoHasGivenADiscountOnTheInvoiceItselfBillsAnotherOrderWithItWithoutAWord) {
  auto &erster = Neu<Y_Auftrag>(), &zweiter = Neu<Y_Auftrag>();
  for (Y_Auftrag* const auftrag : {&erster, &zweiter}) {
    AddPosition(*auftrag, 1, 1000);
    AddProzentZeile<Y_ZuAbschlagEntry>(*auftrag, -5);
  }
  auto& rechnung = FolgeMitSummen<Y_Rechnung>(erster);
  AddProzentZeile<Y_ZuAbschlagEntry>(rechnung, -3);
  ASSERT_TRUE(RundeAuf(1120, zweiter));
  NimmAlles(rechnung, zweiter);
  EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(1843 - 8.82));
  EXPECT_EQ(GetMeldungen(), "");
}

// No invoice gives back what an earlier one has charged, so the user hears of it while he deletes the line: also of the
// 10 % off one of two windows, which then cost 90.00 and 100.00.
TEST_F(Vereinbarungen, WhoDeletesFreightFromAnOrderHearsWhichInvoiceHasChargedIt) {
  for (const auto& [art, stueck, prozent] : {std::tuple(Y_LStringW(L"Y_Rechnung"), 1, false),
                                             {Y_LStringW(L"Y_Rechnung"), 1, true},
                                             {Y_LStringW(L"Y_Rechnung"), 2, true},
                                             {Y_LStringW(L"Y_TeilRechnung"), 1, false},
                                             {Y_LStringW(L"Y_TeilRechnung"), 1, true}})
    for (const bool ausKopie : {false, true}) {
      auto& auftrag = Neu<Y_Auftrag>();
      AddPosition(auftrag, 2, 100);
      if (prozent) AddProzentZeile<Y_ZuAbschlagEntry>(auftrag, -10);
      else AddBetragsZeile<Y_ZuAbschlagEntry>(auftrag, 80);
      IBeleg& rechnung = Neu(art, &auftrag);
      Nimm(rechnung, Pos(auftrag), stueck);
      ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
      auto kopie = auftrag.GetSummenDaten()->CreateCopy(&auftrag);
      Y_ListPos pos;
      ASSERT_TRUE(kopie->pFind(&ISumTabEntry::IsZuAbschlagEntry, true, pos) && kopie->RemoveEntry(pos));
      EXPECT_EQ(GetMeldungen(), "") << "an editor may be cancelled";
      ASSERT_TRUE(ausKopie ? auftrag.SetSummen(std::move(kopie)) : auftrag.GetSummenDaten()->RemoveEntry(pos));
      ASSERT_TRUE(auftrag.AktualisiereAlles());
      EXPECT_TRUE(errors.Has(L"ERF_HINT_BERECHNETES_ENTFERNT")) << art.ToUtf8() << stueck << prozent << ausKopie;
      errors.Clear();
    }

  for (const bool getippt : {false, true}) {                       // 0 % in its place
    auto &erster = Neu<Y_Auftrag>(), &zweiter = Neu<Y_Auftrag>();  // their invoice has the 10 % of the first for both
    for (Y_Auftrag* auftrag : {&erster, &zweiter}) {
      AddPosition(*auftrag, 1, 100);
      AddProzentZeile<Y_ZuAbschlagEntry>(*auftrag, -10);
    }
    NimmAlles(FolgeMitSummen<Y_Rechnung>(erster), zweiter);
    EXPECT_EQ(GetMeldungen(), "");
    Y_SumTab& summen = *zweiter.GetSummenDaten();
    Y_ListPos pos;
    ASSERT_TRUE(summen.pFind(&ISumTabEntry::IsZuAbschlagEntry, true, pos) &&
                (getippt ? summen.pElement(pos.GetIndex())->SetZuschlagProzentTo(0) : summen.RemoveEntry(pos)) &&
                zweiter.AktualisiereAlles());
    EXPECT_TRUE(errors.Has(L"ERF_HINT_BERECHNETES_ENTFERNT")) << getippt;
    errors.Clear();
  }

  auto& runder = Neu<Y_Auftrag>();  // by itself: what makes it so takes off 0.00
  AddPosition(runder, 1, 100);
  ASSERT_TRUE(RundeAuf(119, runder));
  FolgeMitSummen<Y_Rechnung>(runder);
  Y_ListPos pos;
  ASSERT_TRUE(runder.GetSummenDaten()->pFind(&ISumTabEntry::IsZuAbschlagEntry, true, pos) &&
              runder.GetSummenDaten()->RemoveEntry(pos) && runder.AktualisiereAlles());
  EXPECT_EQ(GetMeldungen(), "");
}

// Two of three windows are billed. No invoice asks for what they cost more or less afterwards, so the user hears it at
// once: not again on the next day, nor when it is as before, nor when the windows were not billed or refunded.
TEST_F(Vereinbarungen, WhoChangesAWindowThatIsBilledHearsOnceThatItsInvoiceStays) {
  Buero buero(*vorgang);
  const auto setzePreis = [&](IPositionEntry& fenster, double preis) {
    bool changed = false;
    Verlange(fenster.CreatePositionsPreisBearbeiter(Mandant, 0)->ChangeEinzelPreisTo(Betrag(preis), changed, true),
             "a price");
    buero.Aktualisiere(*fenster.GetBeleg());
  };
  const std::map<std::string, std::function<void(IPositionEntry&)>> aenderungen = {
      {"price", [&](IPositionEntry& fenster) { setzePreis(fenster, 250); }},
      {"size", [&](IPositionEntry& fenster) { buero.Miss(fenster, {.breite = 1500}); }},
      {"colour", [&](IPositionEntry& fenster) { buero.Zeichne(fenster, {.farbig = true}); }},
      {"handle", [&](IPositionEntry& fenster) { buero.AddZubehoer(fenster, Artikel::Griff); }},
      {"without its handle",
       [&](IPositionEntry& fenster) {
         Verlange(fenster.DeleteZubehoer(fenster.GetZubehoerListe()->pFirst()->GetKid()), "no handle");
         buero.Aktualisiere(*fenster.GetBeleg());
       }},
      {"handle on demand",
       [&](IPositionEntry& fenster) {
         Verlange(fenster.GetZubehoerListe()->pFirst()->SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>()),
                  "a handle on demand");
         buero.Aktualisiere(*fenster.GetBeleg());
       }},
      {"VAT",
       [&](IPositionEntry& fenster) {
         fenster.SetMwst(Stammdaten::Mwst7);
         buero.Aktualisiere(*fenster.GetBeleg());
       }},
      {"option",
       [&](IPositionEntry& fenster) {
         Verlange(fenster.SetPosArt(std::make_unique<Y_PosTabEntryArtOptional>()), "an option");
         buero.Aktualisiere(*fenster.GetBeleg());
       }},
      {"in an editor", [&](IPositionEntry& fenster) {
         auto kopie = fenster.CreateCopy(fenster.GetPosTab());
         bool changed = false;
         kopie->CreatePositionsPreisBearbeiter(Mandant, 0)->ChangeEinzelPreisTo(Betrag(250), changed, true);
         IBeleg& auftrag = *fenster.GetBeleg();
         Verlange(auftrag.GetPositionsDaten()->UpdateAt(Y_ListPos(0), std::move(kopie)), "the line");
         buero.Aktualisiere(auftrag);
       }}};
  enum { Offen, Berechnet, Teilberechnet, Erstattet };
  const std::set<std::string> sagtDieNaechste = {"price", "in an editor", "VAT"};  // of a chain
  for (const auto& [name, aendere] : aenderungen)
    for (const int stand : {Offen, Berechnet, Teilberechnet, Erstattet}) {
      auto& auftrag = Neu<Y_Auftrag>();
      IPositionEntry& fenster = buero.AddFenster(auftrag, {}, 3);
      buero.AddZubehoer(fenster, Artikel::Schlossgriff);
      auto* const rechnung = stand == Berechnet || stand == Erstattet ? &Neu<Y_Rechnung>() : nullptr;
      if (rechnung) Nimm(*rechnung, fenster, 2);
      if (stand == Teilberechnet) BerechneWeiter<Y_TeilRechnung>(auftrag, 2);
      if (stand == Erstattet) Folge<Y_Gutschrift>(*rechnung, rechnung);
      errors.Clear();
      aendere(fenster);
      EXPECT_EQ(errors.Has(L"ERF_HINT_BERECHNETES_GEAENDERT"),
                stand == Berechnet || (stand == Teilberechnet && !sagtDieNaechste.contains(name)))
          << name << stand;
      errors.Clear();
      buero.AddArtikel(auftrag, Artikel::Griff, 1);
      EXPECT_FALSE(errors.Has(L"ERF_HINT_BERECHNETES_GEAENDERT")) << name << stand;
    }

  auto* auftrag = &Neu<Y_Auftrag>();
  setzePreis(buero.AddFenster(*auftrag, {}, 3), 300);
  Folge<Y_Rechnung>(*auftrag);
  setzePreis(Pos(*auftrag), 250);
  EXPECT_TRUE(errors.Has(L"ERF_HINT_BERECHNETES_GEAENDERT"));
  auftrag = &SpeichereUndLade(*auftrag);
  buero = Buero(*vorgang);
  errors.Clear();
  Buchpruefung::PruefeAustausch(*vorgang);  // nor where it is read from a file
  buero.AddArtikel(*auftrag, Artikel::Griff, 1);
  setzePreis(Pos(*auftrag), 300);
  EXPECT_FALSE(errors.Has(L"ERF_HINT_BERECHNETES_GEAENDERT"));
  setzePreis(Pos(*auftrag), 200);
  EXPECT_TRUE(errors.Has(L"ERF_HINT_BERECHNETES_GEAENDERT"));
  errors.Clear();
  const auto vergleich = Y_VorgangManager::CreateBelegForVergleichsKalkulation(vorgang, auftrag);
  bool changed = false;
  Pos(*vergleich).CreatePositionsPreisBearbeiter(Mandant, 0)->ChangeEinzelPreisTo(Betrag(150), changed, true);
  ASSERT_TRUE(changed && vergleich->AktualisiereAlles());
  EXPECT_FALSE(errors.Has(L"ERF_HINT_BERECHNETES_GEAENDERT"));
  ASSERT_TRUE(auftrag->CopyFrom(vergleich.get()) && auftrag->AktualisiereAlles());  // as from an editor
  EXPECT_TRUE(errors.Has(L"ERF_HINT_BERECHNETES_GEAENDERT"));

  auto& stueckweise = Neu<Y_Auftrag>();  // the next invoice would tell, had it no line of its own for the other size
  buero.AddFenster(stueckweise, {}, 3);
  BerechneWeiter<Y_TeilRechnung>(stueckweise, 2);
  setzePreis(Pos(stueckweise), 250);
  errors.Clear();
  buero.Miss(Pos(stueckweise), {.breite = 950});
  EXPECT_EQ(stueckweise.GetBelegPositionsSumme(Mandant), Betrag(750));
  EXPECT_TRUE(errors.Has(L"ERF_HINT_BERECHNETES_GEAENDERT"));

  auto& rabattierter = Neu<Y_Auftrag>();  // it takes his discount into its price after that was billed with it
  buero.AddFenster(rabattierter, {}, 1);
  AddProzentZeile<Y_KundenRabattEntry>(rabattierter, -10);
  FolgeMitSummen<Y_Rechnung>(rabattierter);
  Y_VerrechnungsSettings inProzent;
  inProzent.SetPercentageMode();
  errors.Clear();
  ASSERT_TRUE(rabattierter.VerrechneKundenRabatt(inProzent, nullptr) && rabattierter.AktualisiereAlles());
  EXPECT_EQ(GetMeldungen(), "");
  for (const bool griff : {true, false}) {
    if (griff) buero.AddZubehoer(Pos(rabattierter), Artikel::Griff);
    else setzePreis(Pos(rabattierter), 200);
    EXPECT_TRUE(errors.Has(L"ERF_HINT_BERECHNETES_GEAENDERT")) << griff;
    errors.Clear();
  }

  auto& steuerfreier = Neu<Y_Auftrag>();
  auto& ohneMwst = Neu<Y_Rechnung>();
  for (IBeleg* beleg : {static_cast<IBeleg*>(&steuerfreier), static_cast<IBeleg*>(&ohneMwst)})
    ASSERT_TRUE(beleg->ChangeMwstBerechnungTo(Y_AtMWSTBerechnungsArt::OhneBerechnung(), nullptr));
  IPositionEntry& fenster = buero.AddFenster(steuerfreier, {}, 1);
  Nimm(ohneMwst, fenster, 1);
  errors.Clear();
  fenster.SetMwst(Stammdaten::Mwst7);  // no matter of who pays none
  buero.Aktualisiere(steuerfreier);
  EXPECT_FALSE(errors.Has(L"ERF_HINT_BERECHNETES_GEAENDERT"));

  auto &anderer = Neu<Y_Auftrag>(), &mitberechneter = Neu<Y_Auftrag>();
  AddPosition(anderer, 1, 100);
  setzePreis(buero.AddFenster(mitberechneter, {}, 1), 300);
  NimmAlles(BerechneWeiter<Y_SchlussRechnung>(anderer), mitberechneter);
  errors.Clear();
  setzePreis(Pos(mitberechneter), 250);
  EXPECT_TRUE(errors.Has(L"ERF_HINT_BERECHNETES_GEAENDERT"));
  errors.Clear();
  buero.Miss(Pos(mitberechneter), {.breite = 950});
  EXPECT_FALSE(errors.Has(L"ERF_HINT_BERECHNETES_GEAENDERT")) << "for the same price";

  auto& bunter = Neu<Y_Auftrag>();
  Y_KonstruktionsEntry& buntes = AddKonstruktion(bunter, {.farbig = true}, 2);
  Folge<Y_Rechnung>(bunter);
  errors.Clear();
  ASSERT_TRUE(buntes.GetPosExtensionListe()->pFirst()->SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>()));
  buero.Aktualisiere(bunter);
  EXPECT_TRUE(errors.Has(L"ERF_HINT_BERECHNETES_GEAENDERT")) << "the colour is only offered by now";

  for (const bool nurPreis : {true, false}) {  // handles at 12.50, in a line of their own
    auto& mitGriffen = Neu<Y_Auftrag>();
    Y_PosTab& positionen = *mitGriffen.GetPositionsDaten();
    IPositionEntry& fenster = buero.AddFenster(mitGriffen, {}, 3);
    buero.AddZubehoer(fenster, Artikel::Griff);
    IZubehoerEntry* const griff = fenster.GetZubehoerListe()->pFirst();
    auto griffe = Y_PosTabEntryFactory::CreateSumZubehoerEntry(&positionen);
    ASSERT_TRUE(griffe->SetRefZubehoerTo(dynamic_cast<Y_ZubehoerEntry*>(griff)) &&
                positionen.AddTail(std::move(griffe)));
    Folge<Y_Rechnung>(mitGriffen);
    errors.Clear();
    if (nurPreis) setzePreis(Pos(mitGriffen, 1), 30);
    else ASSERT_TRUE(fenster.DeleteZubehoer(griff->GetKid()));
    ASSERT_TRUE(positionen.UpdateAt(Y_ListPos(nurPreis), &Pos(mitGriffen, nurPreis)) && mitGriffen.AktualisiereAlles());
    EXPECT_TRUE(errors.Has(L"ERF_HINT_BERECHNETES_GEAENDERT")) << nurPreis;
    errors.Clear();
  }

  IPositionEntry& mitBank = buero.AddFenster(Neu<Y_Auftrag>(), {}, 3);
  buero.AddZubehoer(mitBank, Artikel::Fensterbank);
  ASSERT_TRUE(mitBank.GetZubehoerListe()->pFirst()->SetPosArt(std::make_unique<Y_PosTabEntryArtOptional>()));
  setzePreis(mitBank, 300);
  Nimm(Neu<Y_Rechnung>(), mitBank, 1);
  setzePreis(mitBank, 350);
  errors.Clear();
  setzePreis(mitBank, 300);
  EXPECT_FALSE(errors.Has(L"ERF_HINT_BERECHNETES_GEAENDERT")) << "the sill is only offered in both";
  ASSERT_TRUE(mitBank.DeleteZubehoer(mitBank.GetZubehoerListe()->pFirst()->GetKid()));
  buero.Aktualisiere(*mitBank.GetBeleg());
  EXPECT_FALSE(errors.Has(L"ERF_HINT_BERECHNETES_GEAENDERT")) << "it was only offered";

  auto& mitFuge = Neu<Y_Auftrag>();  // a joint around the window, with a part of its own
  const Y_ID dichtes = buero.AddFenster(mitFuge, {}, 1).GetKid();
  auto neue = Y_PosTabEntryFactory::CreateSumPosTabEntry(mitFuge.GetPositionsDaten());
  Y_ErrorLog log;
  ASSERT_TRUE(neue->SetPosTabEntryData(*Artikel::CreateDaten(Artikel::Abdichtung), log) &&
              neue->SetPosBezugsListe({dichtes}) && mitFuge.GetPositionsDaten()->AddTail(std::move(neue)));
  IPositionEntry& fuge = Pos(mitFuge, 1);
  buero.AddZubehoer(fuge, Artikel::Rosette);
  Folge<Y_Rechnung>(mitFuge);
  errors.Clear();
  buero.Aktualisiere(mitFuge);
  EXPECT_FALSE(errors.Has(L"ERF_HINT_BERECHNETES_GEAENDERT"));
  buero.AddZubehoer(fuge, Artikel::Griff);
  EXPECT_TRUE(errors.Has(L"ERF_HINT_BERECHNETES_GEAENDERT")) << "a second part";
  ASSERT_TRUE(fuge.DeleteZubehoer(fuge.GetZubehoerListe()->pLast()->GetKid()));
  errors.Clear();
  buero.Aktualisiere(mitFuge);
  EXPECT_FALSE(errors.Has(L"ERF_HINT_BERECHNETES_GEAENDERT")) << "as it is billed";
  fuge.GetZubehoerListe()->pFirst()->CreatePreisBearbeiter(Mandant, 0)->ChangeArtikelPreisTo(Betrag(20), changed);
  buero.Aktualisiere(mitFuge);
  EXPECT_TRUE(errors.Has(L"ERF_HINT_BERECHNETES_GEAENDERT"));
}

// What is agreed for the whole order comes into its next invoice: who agrees on it when there is none hears that, once.
TEST_F(Vereinbarungen, WhoGivesADiscountOnABilledOrderHearsThatNoInvoiceHasIt) {
  for (const bool alles : {false, true})
    for (const bool prozent : {false, true}) {
      auto* auftrag = &NeuerAuftragMitRabatt(2);
      auto& rechnung = Neu<Y_Rechnung>();
      Nimm(rechnung, Pos(*auftrag), alles ? 2 : 1);
      ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(auftrag) && auftrag->AktualisiereAlles());
      EXPECT_EQ(GetMeldungen(), "");
      if (prozent) AddProzentZeile<Y_ZuAbschlagEntry>(*auftrag, -3);
      else AddBetragsZeile<Y_LieferartEntry>(*auftrag, 80);
      EXPECT_EQ(errors.Has(L"ERF_HINT_OHNE_WEITERE_RECHNUNG"), alles) << prozent;
      errors.Clear();
      ASSERT_TRUE(auftrag->CreateCopy(vorgang)->AktualisiereAlles());  // to print a part of it, say
      auftrag = &SpeichereUndLade(*auftrag);
      ASSERT_TRUE(auftrag->AktualisiereAlles());
      EXPECT_EQ(GetMeldungen(), "");
    }

  auto& hauptAuftrag = Neu<Y_HauptAuftrag>();  // its windows can still be called off, but they are paid for
  AddPosition(hauptAuftrag, 2, 100);
  auto& schluss = Neu<Y_SchlussRechnung>(&hauptAuftrag);
  SetzeFort(schluss);
  Nimm(schluss, Pos(hauptAuftrag), 2, &IPositionEntry::GetAnRechnungAusHAUebergebbareStk);
  EXPECT_EQ(GetMeldungen(), "");
  AddBetragsZeile<Y_LieferartEntry>(hauptAuftrag, 80);
  EXPECT_TRUE(errors.Has(L"ERF_HINT_OHNE_WEITERE_RECHNUNG"));
  errors.Clear();

  // To bill that, too, would be wrong: 30.00 less or 40.00 more are due.
  for (const auto& [fracht, fenster] : {std::pair(50, 2), {0, 2}, {120, 1}, {50, 1}}) {
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 2, 100);
    AddBetragsZeile<Y_LieferartEntry>(auftrag, 80);
    auto& rechnung = Neu<Y_Rechnung>();
    Nimm(rechnung, Pos(auftrag), fenster);
    ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
    Y_ListPos pos;
    ASSERT_TRUE(auftrag.GetSummenDaten()->pFind(&ISumTabEntry::IsLieferartEntry, true, pos) &&
                auftrag.GetSummenDaten()->pElement(pos.GetIndex())->SetZuschlagBetragTo(Mandant, Betrag(fracht)) &&
                auftrag.AktualisiereAlles());
    EXPECT_TRUE(errors.Has(L"ERF_HINT_BERECHNETES_ENTFERNT")) << fracht;
    EXPECT_FALSE(errors.Has(L"ERF_HINT_OHNE_WEITERE_RECHNUNG")) << fracht;
    errors.Clear();
  }

  auto& auftrag = NeuerAuftragMitRabatt(2);
  AddProzentZeile<Y_ZuAbschlagEntry>(FolgeMitSummen<Y_Rechnung>(auftrag), -3);
  AddProzentZeile<Y_ZuAbschlagEntry>(auftrag, -3);
  EXPECT_EQ(GetMeldungen(), "") << "he has given it on the invoice, too";

  for (const bool fracht : {false, true})
    for (const bool amNaechstenTag : {false, true}) {
      IBeleg* kleinerer = &Neu<Y_Auftrag>();  // the customer does without the second window
      AddPosition(*kleinerer, 2, 100);
      Nimm(Neu<Y_Rechnung>(), Pos(*kleinerer), 1);
      if (fracht) AddBetragsZeile<Y_LieferartEntry>(*kleinerer, 80);
      else AddProzentZeile<Y_ZuAbschlagEntry>(*kleinerer, -3);
      if (amNaechstenTag) kleinerer = &SpeichereUndLade(*kleinerer);
      EXPECT_EQ(GetMeldungen(), "");
      Pos(*kleinerer).SetStueck(1);
      ASSERT_TRUE(kleinerer->AktualisiereAlles());
      EXPECT_TRUE(errors.Has(L"ERF_HINT_OHNE_WEITERE_RECHNUNG")) << fracht << amNaechstenTag;
      errors.Clear();
    }

  for (const Y_ID& mwst : {Stammdaten::Mwst19, Stammdaten::Mwst7}) {  // each invoice takes off a part
    auto& runder = Neu<Y_Auftrag>();
    AddPosition(runder, 1, 1000);
    AddPosition(runder, 1, 1000, mwst);
    for (const int i : {0, 1}) {
      ASSERT_TRUE(RundeAuf(i ? 2000 : 2200, runder));
      auto& rechnung = Neu<Y_Rechnung>();
      Nimm(rechnung, Pos(runder, i), 1);
      ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&runder) && rechnung.AktualisiereAlles());
    }
    errors.Clear();
    ASSERT_TRUE(runder.AktualisiereAlles());
    EXPECT_EQ(GetMeldungen(), "");
  }
}

// So it is with a main order, but not once the freight was refunded.
TEST_F(Vereinbarungen, WhoDeletesFreightThatWasRefundedHearsNothing) {
  for (const bool erstattet : {false, true}) {
    IBeleg& auftrag = Neu(Y_LStringW(erstattet ? L"Y_Auftrag" : L"Y_HauptAuftrag"));
    AddPosition(auftrag, 2, 100);
    AddBetragsZeile<Y_LieferartEntry>(auftrag, 80);
    IBeleg& rechnung = Neu(Y_LStringW(erstattet ? L"Y_Rechnung" : L"Y_TeilRechnung"), &auftrag);
    Nimm(rechnung, Pos(auftrag), 1,
         erstattet ? &IPositionEntry::GetUebergebbareStk : &IPositionEntry::GetAnRechnungAusHAUebergebbareStk);
    ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
    if (erstattet) FolgeMitSummen<Y_Gutschrift>(rechnung, &rechnung);
    Y_ListPos pos;
    ASSERT_TRUE(auftrag.GetSummenDaten()->pFind(&ISumTabEntry::IsLieferartEntry, true, pos) &&
                auftrag.GetSummenDaten()->RemoveEntry(pos) && auftrag.AktualisiereAlles());
    EXPECT_EQ(errors.IsEmpty(), erstattet) << GetMeldungen();
    errors.Clear();
  }
}

// Else it charges that with its first goods, or the final one takes it over from there, and nobody has agreed on it.
TEST_F(Vereinbarungen, WhoDeletesADiscountFromAnOrderHearsWhichEmptyInvoiceStillHasIt) {
  for (const bool fest : {false, true})
    for (const bool dortNull : {false, true}) {
      auto& auftrag = Neu<Y_Auftrag>();
      AddPosition(auftrag, 2, 100);
      if (fest) AddBetragsZeile<Y_ZuAbschlagEntry>(auftrag, -20);
      else AddProzentZeile<Y_ZuAbschlagEntry>(auftrag, -10);
      IBeleg& leere = fest ? Neu(L"Y_TeilRechnung", &auftrag) : Neu(L"Y_Rechnung");
      ASSERT_TRUE(leere.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
      Y_ListPos pos;
      ASSERT_TRUE(auftrag.GetSummenDaten()->pFind(&ISumTabEntry::IsZuAbschlagEntry, true, pos));
      if (dortNull)
        for (ISumTabEntry* zeile : *leere.GetSummenDaten())
          if (zeile->IsZuAbschlagEntry()) {
            ASSERT_TRUE(fest ? zeile->SetZuschlagBetragTo(Mandant, Betrag(0)) : zeile->SetZuschlagProzentTo(0));
          }
      ASSERT_TRUE(auftrag.GetSummenDaten()->RemoveEntry(pos) && auftrag.AktualisiereAlles());
      EXPECT_EQ(errors.Has(L"ERF_HINT_ENTFERNTES_GILT_DORT"), !dortNull) << fest << GetMeldungen();
      errors.Clear();
    }
}

// Where its buyers are billed, it may still bill some windows itself. They share the freight, and what makes 809.20 a
// round 800.00.
TEST_F(Vereinbarungen, WhoBillsAMainOrderBesideItsOrdersHearsOfFreightThatOneOfThemHasCharged) {
  auto& hauptAuftrag = Neu<Y_HauptAuftrag>();
  ASSERT_TRUE(vorgang->SetAbrechnungsArt(Y_AtVorgangAbrechnungsArt::Erwerber()));
  AddPosition(hauptAuftrag, 6, 100);
  AddBetragsZeile<Y_LieferartEntry>(hauptAuftrag, 80);
  const Y_ID fracht =
      (*std::ranges::find(*hauptAuftrag.GetSummenDaten(), L"Y_LieferartEntry", &ISumTabEntry::ClassName))->GetKid();
  ASSERT_TRUE(RundeAuf(800, hauptAuftrag));
  const auto streicheFracht = [&](IBeleg& beleg, bool istDoppelt) {
    EXPECT_EQ(errors.Has(L"ERF_HINT_FESTBETRAG_NOCH_EINMAL"), istDoppelt) << GetMeldungen();
    errors.Clear();
    Y_ListPos pos;
    Verlange(!istDoppelt || (beleg.GetSummenDaten()->pFindKey(fracht, pos) &&
                             beleg.GetSummenDaten()->RemoveEntry(pos) && beleg.AktualisiereAlles()),
             "removing the freight");
  };
  const auto rufeAb = [&](bool istDoppelt) {
    auto& abruf = Neu<Y_Auftrag>();
    Nimm(abruf, Pos(hauptAuftrag), 2, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
    Verlange(abruf.UebernehmeZuAbschlagAusVorgBeleg(&hauptAuftrag), "totals");
    streicheFracht(abruf, istDoppelt);
    return FolgeMitSummen<Y_Rechnung>(abruf).GetBelegSumme(Mandant);
  };
  EXPECT_EQ(rufeAb(false), Betrag(324));
  auto& eigene = Neu<Y_TeilRechnung>(&hauptAuftrag);
  SetzeFort(eigene);
  Nimm(eigene, Pos(hauptAuftrag), 2, &IPositionEntry::GetAnRechnungAusHAUebergebbareStk);
  streicheFracht(eigene, true);
  EXPECT_EQ(eigene.GetBelegSumme(Mandant), Betrag(238));
  EXPECT_EQ(rufeAb(true), Betrag(238));
}

TEST_F(Vereinbarungen, WhoBillsACallOffThroughItsMainOrderHearsThatTheFreightOfThatCounts) {
  for (const bool imAbruf : {true, false}) {
    auto& hauptAuftrag = Neu<Y_HauptAuftrag>();
    AddPosition(hauptAuftrag, 4, 500);
    AddBetragsZeile<Y_LieferartEntry>(hauptAuftrag, 80);
    auto& abruf = Neu<Y_Auftrag>();
    Nimm(abruf, Pos(hauptAuftrag), 2, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
    ASSERT_TRUE(abruf.UebernehmeZuAbschlagAusVorgBeleg(&hauptAuftrag));
    IBeleg& geaenderter = imAbruf ? static_cast<IBeleg&>(abruf) : hauptAuftrag;
    const auto fracht = std::ranges::find_if(*geaenderter.GetSummenDaten(), &ISumTabEntry::IsLieferartEntry);
    ASSERT_TRUE((*fracht)->SetZuschlagBetragTo(Mandant, Betrag(imAbruf ? 50 : 0)) && geaenderter.AktualisiereAlles());
    auto& schluss = Neu<Y_SchlussRechnung>(&hauptAuftrag);
    SetzeFort(schluss);
    NimmAlles(schluss, abruf);
    EXPECT_EQ(schluss.GetBelegNettoSumme(Mandant), Betrag(imAbruf ? 1080 : 1000));
    EXPECT_TRUE(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE")) << GetMeldungen();
    for (const Y_ID& kid : {Y_ID(schluss.GetKid()), Y_ID(abruf.GetKid()), Y_ID(hauptAuftrag.GetKid())})
      ASSERT_TRUE(vorgang->DeleteBeleg(kid));  // a process has one main order
    errors.Clear();
  }
}

// One of three windows is billed. The final invoice asks for the others as the chain began, for 2,380.00, whatever was
// agreed on before or after somebody has begun it: he hears that once.
TEST_F(Vereinbarungen, WhoFillsTheFinalInvoiceHearsWhatItsOrderHasAgreedOnSinceHeBeganIt) {
  const std::vector<std::pair<std::function<void(IBeleg&)>, Y_LStringW>> faelle = {
      {[&](IBeleg& auftrag) { AddProzentZeile<Y_ZuAbschlagEntry>(auftrag, -8); }, L"ERF_HINT_ANDERE_ZUABSCHLAEGE"},
      {[&](IBeleg& auftrag) { AddBetragsZeile<Y_LieferartEntry>(auftrag, 80); }, L"ERF_HINT_ANDERE_ZUABSCHLAEGE"},
      {[](IBeleg& auftrag) {
         EXPECT_TRUE(auftrag.ChangeMwstBerechnungTo(Y_AtMWSTBerechnungsArt::NachParagraph13(), nullptr));
       },
       L"ERF_HINT_ANDERE_MWST"}};
  for (const auto& [vereinbare, hinweis] : faelle)
    for (const bool vorher : {false, true}) {
      auto& auftrag = Neu<Y_Auftrag>();
      AddPosition(auftrag, 3, 1000);
      BerechneWeiter<Y_TeilRechnung>(auftrag, 1);
      auto& schluss = Neu<Y_SchlussRechnung>(&auftrag);
      if (vorher) vereinbare(auftrag);
      SetzeFort(schluss);
      if (!vorher) vereinbare(auftrag);
      NimmAlles(schluss, auftrag);
      EXPECT_EQ(schluss.GetBelegSumme(Mandant), Betrag(2380));
      EXPECT_TRUE(errors.Has(hinweis) && errors.messages.size() == 1) << GetMeldungen();
      errors.Clear();
    }
}

// The first invoice has the deposit, and no later one. The discount comes after that, which he hears when he begins the
// next one.
TEST_F(Vereinbarungen, WhoBillsACallOffHearsNothingOfWhatItHasFromItsMainOrder) {
  auto& hauptAuftrag = Neu<Y_HauptAuftrag>();
  AddPosition(hauptAuftrag, 4, 500);
  AddBetragsZeile<Y_ZuAbschlagNachMwstEntry>(hauptAuftrag, 30);
  const auto berechneAbruf = [&](IBeleg& rechnung) {
    auto& abruf = Neu<Y_Auftrag>();
    Nimm(abruf, Pos(hauptAuftrag), 2, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
    EXPECT_TRUE(abruf.UebernehmeZuAbschlagAusVorgBeleg(&hauptAuftrag));
    errors.Clear();  // each has the deposit
    Nimm(rechnung, Pos(abruf), 2);
    EXPECT_EQ(GetMeldungen(), "");
    return rechnung.GetBelegSumme(Mandant);
  };
  auto& teil = Neu<Y_TeilRechnung>(&hauptAuftrag);
  SetzeFort(teil);
  EXPECT_EQ(berechneAbruf(teil), Betrag(1220));
  AddProzentZeile<Y_ZuAbschlagEntry>(hauptAuftrag, -4);
  auto& schluss = Neu<Y_SchlussRechnung>(&hauptAuftrag);
  SetzeFort(schluss);
  EXPECT_TRUE(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE")) << GetMeldungen();
  EXPECT_EQ(berechneAbruf(schluss), Betrag(1190));
}

// The chain and its call-off have it.
TEST_F(Vereinbarungen, WhoBillsACallOffHearsNothingOfADiscountThatItsMainOrderHasGivenUpSince) {
  auto& hauptAuftrag = Neu<Y_HauptAuftrag>();
  AddPosition(hauptAuftrag, 4, 500);
  AddProzentZeile<Y_ZuAbschlagEntry>(hauptAuftrag, -4);
  auto& abruf = Neu<Y_Auftrag>();
  Nimm(abruf, Pos(hauptAuftrag), 2, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
  ASSERT_TRUE(abruf.UebernehmeZuAbschlagAusVorgBeleg(&hauptAuftrag));
  auto& teil = Neu<Y_TeilRechnung>(&hauptAuftrag);
  SetzeFort(teil);
  Nimm(teil, Pos(hauptAuftrag), 2, &IPositionEntry::GetAnRechnungAusHAUebergebbareStk);
  Y_ListPos pos;
  ASSERT_TRUE(hauptAuftrag.GetSummenDaten()->pFind(&ISumTabEntry::IsZuAbschlagEntry, true, pos) &&
              hauptAuftrag.GetSummenDaten()->RemoveEntry(pos) && hauptAuftrag.AktualisiereAlles());
  auto& schluss = Neu<Y_SchlussRechnung>(&hauptAuftrag);
  SetzeFort(schluss);
  errors.Clear();  // he has heard that it is billed, and goes on
  Nimm(schluss, Pos(abruf), 2);
  EXPECT_EQ(schluss.GetBelegNettoSumme(Mandant), Betrag(960));
  EXPECT_EQ(GetMeldungen(), "");
}

TEST_F(Vereinbarungen, WhoBillsAMainOrderHearsOnceOfFreightThatAnInvoiceOfItsOwnHasCharged) {
  auto& hauptAuftrag = Neu<Y_HauptAuftrag>();
  AddPosition(hauptAuftrag, 6, 100);
  AddBetragsZeile<Y_LieferartEntry>(hauptAuftrag, 80);
  ASSERT_TRUE(Neu<Y_Rechnung>(&hauptAuftrag).UebernehmeZuAbschlagAusVorgBeleg(&hauptAuftrag));
  EXPECT_EQ(GetMeldungen(), "");
  SetzeFort(Neu<Y_TeilRechnung>(&hauptAuftrag));
  ASSERT_TRUE(errors.Has(L"ERF_HINT_FESTBETRAG_NOCH_EINMAL"));
  EXPECT_EQ(errors.messages.front().Message.ErrorItemListe().size(), 1u) << GetMeldungen();
  errors.Clear();
  ASSERT_TRUE(Neu<Y_Auftrag>().UebernehmeZuAbschlagAusVorgBeleg(&hauptAuftrag));
  EXPECT_EQ(GetMeldungen(), "") << "what is called off is billed by way of the main order";
}

// 650.00 for 714.00, billed to several buyers: the first order that is called off has the 64.00. If it is billed first,
// if only by a chain of its own, the main order's invoice for its own windows leaves them to it.
class HauptAuftragMitKaeufern : public Vereinbarungen {
 protected:
  HauptAuftragMitKaeufern() : hauptAuftrag(Neu<Y_HauptAuftrag>()) {
    Verlange(vorgang->SetAbrechnungsArt(Y_AtVorgangAbrechnungsArt::Erwerber()), "billing the buyers");
    AddPosition(hauptAuftrag, 6, 100);
    Verlange(RundeAuf(650, hauptAuftrag), "a round sum");
  }
  IBeleg& RufeAb() {
    auto& abruf = Neu<Y_Auftrag>();
    Nimm(abruf, Pos(hauptAuftrag), 2, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
    Verlange(abruf.UebernehmeZuAbschlagAusVorgBeleg(&hauptAuftrag), "totals");
    return abruf;
  }
  Y_Currency BerechneEigene() {
    auto& rechnung = Neu<Y_TeilRechnung>(&hauptAuftrag);
    SetzeFort(rechnung);
    Nimm(rechnung, Pos(hauptAuftrag), 2, &IPositionEntry::GetAnRechnungAusHAUebergebbareStk);
    return rechnung.GetBelegSumme(Mandant);
  }
  Y_Currency Berechne(IBeleg& abruf) { return FolgeMitSummen<Y_SchlussRechnung>(abruf, &abruf).GetBelegSumme(Mandant); }

  Y_HauptAuftrag& hauptAuftrag;
};

TEST_F(HauptAuftragMitKaeufern, GivesNothingOffThatACallOffHasGot) {
  EXPECT_EQ(Berechne(RufeAb()), Betrag(238 - 64));
  EXPECT_EQ(BerechneEigene(), Betrag(238));
  EXPECT_EQ(GetMeldungen(), "");
}

TEST_F(HauptAuftragMitKaeufern, GivesNothingOffAgainForTheSameHouseOnceMore) {
  IBeleg& erstes = RufeAb();
  auto neu = Y_VorgangManager::CreateTeilAuftragsKopie(vorgang, &erstes);
  IBeleg& zweites = *neu;
  Y_BelegListe geaendert;
  ASSERT_TRUE(vorgang->InsertBeleg(std::move(neu), true) &&
              hauptAuftrag.SynchePositionenMitFolgeBeleg(&zweites, geaendert, true));
  EXPECT_EQ(zweites.GetBelegSumme(Mandant), Betrag(238));
  ASSERT_TRUE(RundeAuf(230, zweites));  // by itself
  EXPECT_EQ(Berechne(erstes), Betrag(238 - 64));
  EXPECT_EQ(Berechne(zweites), Betrag(230));
  EXPECT_EQ(BerechneEigene(), Betrag(238));
  EXPECT_EQ(GetMeldungen(), "");
}

// The first one has 64.00 off, the second one the 20.00 agreed since. Each link of a chain shows what those before it
// have given off.
TEST_F(HauptAuftragMitKaeufern, CountsOnceWhatAChainGivesOffWhileAnotherOneGoesOn) {
  IBeleg& erster = RufeAb();
  ASSERT_TRUE(RundeAuf(630, hauptAuftrag));
  IBeleg& zweiter = RufeAb();
  for (IBeleg* const abruf : {&erster, &zweiter, &erster}) {
    auto& rechnung = Neu<Y_TeilRechnung>(abruf);
    SetzeFort(rechnung);
    Nimm(rechnung, Pos(*abruf), 1, &IPositionEntry::GetUebergebbareStk);
  }
  EXPECT_EQ(BerechneEigene(), Betrag(238));
  EXPECT_EQ(GetMeldungen(), "");
}

// So does who puts it under a contract, of the freight, too.
TEST_F(HauptAuftragMitKaeufern, WhoBillsTheCallOffLastHearsOfWhatBothGiveOff) {
  AddBetragsZeile<Y_LieferartEntry>(hauptAuftrag, 30);
  IBeleg &abruf = RufeAb(), &zweiter = RufeAb();
  EXPECT_EQ(BerechneEigene(), Betrag(238 - 64 + 35.70));
  errors.Clear();
  Berechne(abruf);
  EXPECT_EQ(errors.messages.front().Message.ErrorItemListe().size(), 2u) << GetMeldungen();
  errors.Clear();
  auto& vertrag = Neu<Y_Vertrag>();
  Nimm(vertrag, Pos(zweiter), 2, &IPositionEntry::GetAnVertragUebergebbareStk);
  ASSERT_TRUE(vertrag.UebernehmeZuAbschlagAusVorgBeleg(&zweiter));
  EXPECT_TRUE(errors.Has(L"ERF_HINT_FESTBETRAG_NOCH_EINMAL")) << GetMeldungen();
}

TEST_F(HauptAuftragMitKaeufern, ALaterCallOffHasWhatWasAgreedSinceAndNobodyIsToldToStrikeIt) {
  EXPECT_EQ(BerechneEigene(), Betrag(238 - 64));
  ASSERT_TRUE(RundeAuf(630, hauptAuftrag));
  ASSERT_TRUE(Neu<Y_Auftrag>().UebernehmeZuAbschlagAusVorgBeleg(&hauptAuftrag));  // nothing is called off by it yet
  EXPECT_EQ(Berechne(RufeAb()), Betrag(238 - 20));
  EXPECT_FALSE(errors.Has(L"ERF_HINT_FESTBETRAG_NOCH_EINMAL")) << GetMeldungen();
}

// The first order has its 64.00, and the main order's own invoice the 20.00 since: the second order has them, too.
TEST_F(HauptAuftragMitKaeufern, WhoBillsALaterCallOffLastHearsOfWhatWasGivenOffSince) {
  Berechne(RufeAb());
  ASSERT_TRUE(RundeAuf(630, hauptAuftrag));
  IBeleg& zweiter = RufeAb();
  EXPECT_EQ(BerechneEigene(), Betrag(238 - 20));
  errors.Clear();
  EXPECT_EQ(Berechne(zweiter), Betrag(238 - 20));
  EXPECT_TRUE(errors.Has(L"ERF_HINT_FESTBETRAG_NOCH_EINMAL"));
}

TEST_F(Vereinbarungen, WhoBillsFreightForTheFourthTimeReadsItOnce) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 4, 100);
  AddBetragsZeile<Y_LieferartEntry>(auftrag, 30);
  for (int i = 0; i < 4; ++i) {
    errors.Clear();
    auto& rechnung = Neu<Y_Rechnung>();
    Nimm(rechnung, Pos(auftrag), 1);
    ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
  }
  ASSERT_TRUE(errors.Has(L"ERF_HINT_FESTBETRAG_NOCH_EINMAL"));
  EXPECT_EQ(errors.messages.front().Message.ErrorItemListe().size(), 1u) << GetMeldungen();
}

// 650.00 for 714.00. The totals of the invoice come first, and then two of six windows from an order that was called
// off.
TEST_F(Vereinbarungen, WhoBillsAMainOrderWithItsCallOffsAsksForItsRoundSum) {
  for (const auto& abrechnung : {Y_AtVorgangAbrechnungsArt::SingleGp(), Y_AtVorgangAbrechnungsArt::Erwerber()}) {
    auto& hauptAuftrag = Neu<Y_HauptAuftrag>();
    ASSERT_TRUE(vorgang->SetAbrechnungsArt(abrechnung));
    AddPosition(hauptAuftrag, 6, 100);
    ASSERT_TRUE(RundeAuf(650, hauptAuftrag));
    auto& abruf = Neu<Y_Auftrag>();
    Nimm(abruf, Pos(hauptAuftrag), 2, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
    ASSERT_TRUE(abruf.UebernehmeZuAbschlagAusVorgBeleg(&hauptAuftrag));
    auto& rechnung = Neu<Y_SchlussRechnung>(&hauptAuftrag);
    SetzeFort(rechnung);
    Nimm(rechnung, Pos(abruf), 2);
    Nimm(rechnung, Pos(hauptAuftrag), 4, &IPositionEntry::GetAnRechnungAusHAUebergebbareStk);
    EXPECT_EQ(rechnung.GetBelegSumme(Mandant), Betrag(650));
    EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
  }
}

TEST_F(Vereinbarungen, SoDoesWhoBillsASecondMainOrder) {
  Neu<Y_HauptAuftrag>();
  auto& zweiter = Neu<Y_HauptAuftrag>();
  ASSERT_TRUE(vorgang->SetAbrechnungsArt(Y_AtVorgangAbrechnungsArt::Erwerber()));
  AddPosition(zweiter, 2, 100);
  AddBetragsZeile<Y_LieferartEntry>(zweiter, 30);
  auto& abruf = Neu<Y_Auftrag>();
  Nimm(abruf, Pos(zweiter), 1, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
  ASSERT_TRUE(abruf.UebernehmeZuAbschlagAusVorgBeleg(&zweiter));
  FolgeMitSummen<Y_Rechnung>(abruf);
  errors.Clear();
  SetzeFort(Neu<Y_TeilRechnung>(&zweiter));
  EXPECT_TRUE(errors.Has(L"ERF_HINT_FESTBETRAG_NOCH_EINMAL"));
}

// Those of another main order from the same quote are none of them, though their invoice has a part of the same round
// sum. 680.00 were agreed since for the 700.00.
TEST_F(Vereinbarungen, AMainOrderIsBilledAsAgreedWhateverAnotherOneHasCharged) {
  auto& angebot = Neu<Y_Angebot>();
  AddPosition(angebot, 6, 100);
  const auto bestelle = [&](double summe) -> IBeleg& {
    auto& hauptAuftrag = Neu<Y_HauptAuftrag>();
    Verlange(RundeAuf(summe, angebot), "the round sum");
    Nimm(hauptAuftrag, Pos(angebot), 3);
    Verlange(hauptAuftrag.UebernehmeZuAbschlagAusVorgBeleg(&angebot), "totals");
    return hauptAuftrag;
  };
  IBeleg& erster = bestelle(700);
  ASSERT_TRUE(vorgang->SetAbrechnungsArt(Y_AtVorgangAbrechnungsArt::Erwerber()));
  auto& abruf = Neu<Y_Auftrag>();
  Nimm(abruf, Pos(erster), 3, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
  ASSERT_TRUE(abruf.UebernehmeZuAbschlagAusVorgBeleg(&erster));
  FolgeMitSummen<Y_Rechnung>(abruf);
  IBeleg& zweiter = bestelle(680);
  auto& rechnung = Neu<Y_TeilRechnung>(&zweiter);
  SetzeFort(rechnung);
  Nimm(rechnung, Pos(zweiter), 3, &IPositionEntry::GetAnRechnungAusHAUebergebbareStk);
  EXPECT_EQ(rechnung.GetBelegSumme(Mandant), zweiter.GetBelegSumme(Mandant));
}

// Nor is a price or a rate of VAT that only the call-off has, also from its delivery note. The customer's 10 % are the
// same in the prices. A new price of the main order comes too late for a position that is billed already.
TEST_F(Vereinbarungen, WhoBillsAMainOrderHearsOfAPriceThatOnlyACallOffHas) {
  enum { Gleicher, Getippter, Rabattierter, Versteuerter, Verrechneter };
  auto& hauptAuftrag = Neu<Y_HauptAuftrag>();
  AddPosition(hauptAuftrag, 12, 300).SetKundenRabattFaehig(true);
  AddProzentZeile<Y_KundenRabattEntry>(hauptAuftrag, -10);
  auto& rechnung = Neu<Y_SchlussRechnung>(&hauptAuftrag);
  SetzeFort(rechnung);
  for (const int preis : {Gleicher, Getippter, Rabattierter, Versteuerter, Verrechneter})
    for (const bool geliefert : {false, true}) {
      auto& abruf = Neu<Y_Auftrag>();
      Nimm(abruf, Pos(hauptAuftrag), 1, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
      ASSERT_TRUE(abruf.UebernehmeZuAbschlagAusVorgBeleg(&hauptAuftrag));
      bool geaendert = preis == Gleicher || preis == Versteuerter;
      const auto bearbeiter = Pos(abruf).CreatePositionsPreisBearbeiter(Mandant, Y_PositionsPreis::Default());
      if (preis == Getippter) bearbeiter->ChangeEinzelPreisTo(Betrag(250), geaendert, true);
      if (preis == Rabattierter) bearbeiter->ChangeRabattProzentExternTo(10, geaendert);
      if (preis == Versteuerter) Pos(abruf).SetMwst(Stammdaten::Mwst7);
      if (preis == Verrechneter) geaendert = abruf.VerrechneKundenRabatt(inDiePreise, nullptr);
      ASSERT_TRUE(geaendert && abruf.AktualisiereAlles());
      IBeleg& quelle = geliefert ? Folge(L"Y_Lieferschein", abruf) : abruf;
      Nimm(rechnung, Pos(quelle), 1);
      EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERER_PREIS_ALS_IM_AUFTRAG"), preis == Getippter || preis == Rabattierter)
          << preis << geliefert << GetMeldungen();
      EXPECT_EQ(errors.Has(L"ERF_HINT_MWST_FRUEHERER_STUECKE"), preis == Versteuerter) << GetMeldungen();
      errors.Clear();
    }
  auto &alter = Neu<Y_Auftrag>(), &neuer = Neu<Y_Auftrag>();
  for (IBeleg* const abruf : {&alter, &neuer}) {
    Nimm(*abruf, Pos(hauptAuftrag), 1, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
    bool geaendert = false;
    Pos(hauptAuftrag).CreatePositionsPreisBearbeiter(Mandant, 0)->ChangeEinzelPreisTo(Betrag(310), geaendert, true);
    ASSERT_TRUE(hauptAuftrag.AktualisiereAlles());
  }
  for (IBeleg* const abruf : {&alter, &neuer}) {
    Nimm(rechnung, Pos(*abruf), 1);
    EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERER_PREIS_ALS_IM_AUFTRAG"), abruf == &neuer) << GetMeldungen();
    errors.Clear();
  }
  EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(3240));
}

// One of three is billed, and those that are called off will cost the same. The third may still be called off at a new
// price, of which its invoice tells.
TEST_F(Vereinbarungen, WhoChangesThePriceOfAMainOrderHearsThatItComesTooLateForWhatIsCalledOff) {
  auto& hauptAuftrag = Neu<Y_HauptAuftrag>();
  AddPosition(hauptAuftrag, 3, 100);
  auto& abruf = Neu<Y_Auftrag>();
  Nimm(abruf, Pos(hauptAuftrag), 2, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
  auto& rechnung = Neu<Y_TeilRechnung>(&hauptAuftrag);
  SetzeFort(rechnung);
  Nimm(rechnung, Pos(abruf), 1);
  for (const bool alle : {false, true}) {
    if (alle) Nimm(Neu<Y_Auftrag>(), Pos(hauptAuftrag), 1, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
    EXPECT_EQ(GetMeldungen(), "");
    bool changed = false;
    Pos(hauptAuftrag)
        .CreatePositionsPreisBearbeiter(Mandant, 0)
        ->ChangeEinzelPreisTo(Betrag(alle ? 150 : 120), changed, true);
    ASSERT_TRUE(changed && hauptAuftrag.AktualisiereAlles());
    EXPECT_EQ(errors.Has(L"ERF_HINT_BERECHNETES_GEAENDERT"), alle);
  }
  errors.Clear();
}

// A contract, or a first invoice, has given its window back, but not the freight. The next invoice may do without that.
TEST_F(Vereinbarungen, WhoDeletesAnEmptyDocumentHearsThatItsFreightIsInNoOther) {
  for (const Y_LStringW& art : Y_String_Array{L"Y_Vertrag", L"Y_Rechnung"})
    for (const bool gestrichen : {false, true}) {
      auto& auftrag = Neu<Y_Auftrag>();
      AddPosition(auftrag, 1, 100);
      AddBetragsZeile<Y_LieferartEntry>(auftrag, 80);
      IBeleg& erster = Folge(art, auftrag);
      ASSERT_TRUE(erster.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
      GibAllesZurueck(erster, auftrag);
      auto& rechnung = Folge<Y_Rechnung>(auftrag);
      ASSERT_TRUE(gestrichen || rechnung.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
      errors.Clear();
      ASSERT_TRUE(vorgang->DeleteBeleg(Y_ID(erster.GetKid())));
      EXPECT_EQ(errors.Has(L"ERF_HINT_OHNE_WEITERE_RECHNUNG"), gestrichen) << art.ToUtf8() << GetMeldungen();
      errors.Clear();
    }
}

// One of three windows is billed when they get 10 % off. The final invoice has the terms of the main order: none.
TEST_F(Vereinbarungen, WhoBillsTheRestOfACallOffHearsOfADiscountThatItHasGotSince) {
  auto& hauptAuftrag = Neu<Y_HauptAuftrag>();
  AddPosition(hauptAuftrag, 3, 100);
  auto& abruf = Neu<Y_Auftrag>();
  Nimm(abruf, Pos(hauptAuftrag), 3, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
  auto& erste = Neu<Y_TeilRechnung>(&hauptAuftrag);
  SetzeFort(erste);
  Nimm(erste, Pos(abruf), 1);
  AddProzentZeile<Y_ZuAbschlagEntry>(abruf, -10);
  EXPECT_EQ(GetMeldungen(), "");
  auto& schluss = Neu<Y_SchlussRechnung>(&hauptAuftrag);
  SetzeFort(schluss);
  for (const bool erstes : {true, false}) {
    Nimm(schluss, Pos(abruf), 1);
    EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"), erstes);
    errors.Clear();
  }
}

// Its main order has 10 % off, and so has the invoice. Who has never taken that over has struck nothing.
TEST_F(Vereinbarungen, WhoBillsACallOffHearsOfADiscountThatWasStruckThere) {
  auto& hauptAuftrag = Neu<Y_HauptAuftrag>();
  AddPosition(hauptAuftrag, 3, 100);
  AddProzentZeile<Y_ZuAbschlagEntry>(hauptAuftrag, -10);
  auto& rechnung = Neu<Y_SchlussRechnung>(&hauptAuftrag);
  SetzeFort(rechnung);
  enum { Ohne, Mit, Gestrichen };
  for (const int rabatt : {Ohne, Mit, Gestrichen}) {
    auto& abruf = Neu<Y_Auftrag>();
    Nimm(abruf, Pos(hauptAuftrag), 1, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
    ASSERT_TRUE(rabatt == Ohne || abruf.UebernehmeZuAbschlagAusVorgBeleg(&hauptAuftrag));
    ASSERT_TRUE(rabatt != Gestrichen || abruf.GetSummenDaten()->EntferneAlle(&ISumTabEntry::IsZuAbschlagEntry));
    ASSERT_TRUE(abruf.AktualisiereAlles());
    Nimm(rechnung, Pos(abruf), 1);
    EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"), rabatt == Gestrichen) << rabatt;
    if (rabatt != Mit) continue;
    Y_ListPos pos;
    ASSERT_TRUE(abruf.GetSummenDaten()->pFind(&ISumTabEntry::IsZuAbschlagEntry, true, pos) &&
                abruf.GetSummenDaten()->RemoveEntry(pos) && abruf.AktualisiereAlles());
    EXPECT_TRUE(errors.Has(L"ERF_HINT_BERECHNETES_ENTFERNT")) << "it is billed by now";
  }
  EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(270));
  errors.Clear();
}

// The invoices of its main order have what was called off, but not all of it yet.
TEST_F(Vereinbarungen, WhoMeasuresACallOffAnewThatIsBilledHearsThatItsInvoiceStays) {
  Buero buero(*vorgang);
  auto& hauptAuftrag = Neu<Y_HauptAuftrag>();
  buero.AddFenster(hauptAuftrag, {}, 6);
  const auto rufeAb = [&]() -> IBeleg& {
    auto& abruf = Neu<Y_Auftrag>();
    Nimm(abruf, Pos(hauptAuftrag), 2, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
    return abruf;
  };
  IBeleg& offener = rufeAb();
  for (const Y_LStringW& art : Y_String_Array{L"Y_TeilRechnung", L"Y_SchlussRechnung"}) {
    IBeleg& berechneter = rufeAb();
    auto& rechnung = dynamic_cast<Y_KettenRechnung&>(Neu(art, &hauptAuftrag));
    SetzeFort(rechnung);
    Nimm(rechnung, Pos(berechneter), 2);
    errors.Clear();
    for (IBeleg* abruf : {&offener, &berechneter}) {
      buero.Miss(Pos(*abruf), {.breite = 1500});
      EXPECT_EQ(errors.Has(L"ERF_HINT_BERECHNETES_GEAENDERT"), abruf == &berechneter) << art.ToUtf8();
      AddBetragsZeile<Y_LieferartEntry>(*abruf, 80);
      EXPECT_EQ(errors.Has(L"ERF_HINT_OHNE_WEITERE_RECHNUNG"), abruf == &berechneter) << art.ToUtf8();
    }
    errors.Clear();
  }
}

// At 400.00 a piece. Three more come on top of the call-off, and the next invoice has a line of their own for them,
// which tells nothing of the price before it.
TEST_F(Vereinbarungen, WhoChangesThePriceOfACallOffWithWindowsOnTopHearsThatTheFirstIsBilled) {
  auto& hauptAuftrag = Neu<Y_HauptAuftrag>();
  AddPosition(hauptAuftrag, 1, 400);
  auto& abruf = Neu<Y_Auftrag>();
  Nimm(abruf, Pos(hauptAuftrag), 1, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
  auto& rechnung = Neu<Y_TeilRechnung>(&hauptAuftrag);
  SetzeFort(rechnung);
  Nimm(rechnung, Pos(abruf), 1);
  Pos(abruf).SetStueck(4);
  bool changed = false;
  Pos(abruf).CreatePositionsPreisBearbeiter(Mandant, 0)->ChangeEinzelPreisTo(Betrag(200), changed, true);
  ASSERT_TRUE(abruf.AktualisiereAlles());
  EXPECT_TRUE(errors.Has(L"ERF_HINT_BERECHNETES_GEAENDERT"));
  errors.Clear();
  auto& schluss = Neu<Y_SchlussRechnung>(&hauptAuftrag);
  SetzeFort(schluss);
  Nimm(schluss, Pos(abruf), 3);
  EXPECT_EQ(schluss.GetBelegNettoSumme(Mandant), Betrag(600));
  EXPECT_EQ(GetMeldungen(), "");
}

// A final invoice may get windows of another order with those of its own: the discount of that one is missing, or the
// line that makes its sum round.
TEST_F(Vereinbarungen, WhoBillsACommonDeliveryHearsOfTheDiscountThatOnlyTheOtherOrderHas) {
  for (const bool gerundet : {false, true}) {
    auto &auftrag = Neu<Y_Auftrag>(), &anderer = Neu<Y_Auftrag>();
    AddPosition(auftrag, 1, 100);
    AddPosition(anderer, 1, 200);
    if (!gerundet) AddProzentZeile<Y_ZuAbschlagEntry>(anderer, -10);
    ASSERT_TRUE(!gerundet || RundeAuf(237, anderer));
    auto& lieferung = Neu<Y_Lieferschein>(&auftrag);
    for (Y_Auftrag* von : {&auftrag, &anderer}) Nimm(lieferung, Pos(*von), 1, &IPositionEntry::GetLieferbareStk);
    auto& rechnung = Neu<Y_SchlussRechnung>(&auftrag);
    SetzeFort(rechnung);
    for (const int fremde : {0, 1}) {
      Nimm(rechnung, Pos(lieferung, fremde), 1);
      EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"), fremde == 1);
    }
    errors.Clear();
  }
}

// The chain has the terms of its first partial invoice. What was agreed on only there is no news.
TEST_F(Vereinbarungen, WhoGoesOnHearsOfADiscountThatTheOrderHasGotOrLostInBetween) {
  Y_Auftrag& auftrag = NeuerAuftragMitRabatt(2);
  auto& erste = BerechneWeiter<Y_TeilRechnung>(auftrag, 1);
  AddProzentZeile<Y_ZuAbschlagEntry>(erste, -3);
  for (const int rabatte : {1, 2, 0}) {
    if (rabatte == 2) AddProzentZeile<Y_ZuAbschlagEntry>(auftrag, -5);
    if (rabatte == 0) {
      ASSERT_TRUE(auftrag.GetSummenDaten()->EntferneAlle(&ISumTabEntry::IsZuAbschlagEntry));
    }
    auto& rechnung = Neu<Y_SchlussRechnung>(&auftrag);
    SetzeFort(rechnung);
    EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"), rabatte != 1) << GetMeldungen();
    errors.Clear();
    GibAllesZurueck(rechnung);
    ASSERT_TRUE(vorgang->DeleteBeleg(Y_ID(rechnung.GetKid())));
  }
}

// The customer gets 10 % off his windows instead of his usual discount, which was none. Both kinds of invoices that
// have begun bill the rest without it, and none follows where all is billed.
TEST_F(Vereinbarungen, WhoGoesOnHearsThatTheOrderHasGotTheDiscountsOfItsGoodsInBetween) {
  const auto neuerAuftrag = [&]() -> IBeleg& {
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 2, 100).SetWarenGruppe(Stammdaten::Fenster);
    AddZeile<Y_WarenGruppenRabattEntry>(auftrag, [](auto& rabatt) {
      rabatt.SetBezWarenGruppen(Y_Kid_Set(std::array{Stammdaten::Fenster}));
      return rabatt.SetZuschlagProzentTo(-10);
    });
    Verlange(auftrag.ChangeKdRabBerechnungsArtTo(Y_AtKdRabBerechnungsArt::QuendKundenRabatt(), nullptr),
             "the usual discount");
    return auftrag;
  };
  for (const bool inEinerKette : {true, false}) {
    IBeleg& auftrag = neuerAuftrag();
    IBeleg* rechnung = inEinerKette ? static_cast<IBeleg*>(&Neu<Y_TeilRechnung>(&auftrag)) : &Neu<Y_Rechnung>();
    ASSERT_TRUE(rechnung->UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
    Nimm(*rechnung, Pos(auftrag), 1);
    ASSERT_TRUE(auftrag.ChangeKdRabBerechnungsArtTo(Y_AtKdRabBerechnungsArt::WarenGruppenRabatt(), nullptr));
    EXPECT_EQ(GetMeldungen(), "");
    if (inEinerKette) SetzeFort(Neu<Y_SchlussRechnung>(&auftrag));
    else Nimm(*rechnung, Pos(auftrag), 1);
    EXPECT_TRUE(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"));
    errors.Clear();
  }
  IBeleg& berechneter = neuerAuftrag();
  FolgeMitSummen<Y_Rechnung>(berechneter);
  EXPECT_EQ(GetMeldungen(), "");
  ASSERT_TRUE(berechneter.ChangeKdRabBerechnungsArtTo(Y_AtKdRabBerechnungsArt::WarenGruppenRabatt(), nullptr) &&
              berechneter.AktualisiereAlles());
  EXPECT_TRUE(errors.Has(L"ERF_HINT_OHNE_WEITERE_RECHNUNG"));
  errors.Clear();
}

// The first invoice has the freight, a surcharge for express delivery and a voucher. Then a second drive is agreed on.
// Samples are delivered for nothing each time.
TEST_F(Vereinbarungen, WhoBillsTheRestHearsOnlyOfWhatWasCharged) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 2, 100);
  AddBetragsZeile<Y_LieferartEntry>(auftrag, 80);
  AddBetragsZeile<Y_LieferartEntry>(auftrag, 0);
  auto& erste = Neu<Y_Rechnung>();
  Nimm(erste, Pos(auftrag), 1);
  ASSERT_TRUE(erste.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
  AddZeile<Y_LieferartEntry>(erste, [](Y_LieferartEntry& express) {
    express.SetKurzBez(L"Express");
    return express.SetZuschlagBetragTo(Mandant, Betrag(15));
  });
  AddBetragsZeile<Y_ZuAbschlagNachMwstEntry>(erste, -5);
  AddBetragsZeile<Y_LieferartEntry>(auftrag, 30);
  FolgeMitSummen<Y_Rechnung>(auftrag);
  ASSERT_TRUE(errors.Has(L"ERF_HINT_FESTBETRAG_NOCH_EINMAL"));
  EXPECT_EQ(errors.messages.front().Message.ErrorItemListe().size(), 1u) << GetMeldungen();
  errors.Clear();

  auto& abschlag = Neu<Y_AbschlagsZahlung>(&auftrag);
  abschlag.SetPosMode(true);
  SetzeFort(abschlag);
  EXPECT_EQ(GetMeldungen(), "") << "the final invoice deducts it";
}

// Packing is charged behind VAT, and stands only in the first of two partial invoices.
TEST_F(Vereinbarungen, WhoGoesOnHearsOfNewFreightAndWhoBillsTheRestBesideOfAllThatWasCharged) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 3, 100);
  AddBetragsZeile<Y_LieferartEntry>(auftrag, 80);
  AddBetragsZeile<Y_ZuAbschlagNachMwstEntry>(auftrag, 40);
  for (const bool erste : {true, false}) {
    BerechneWeiter<Y_TeilRechnung>(auftrag, 1);
    EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"), !erste) << GetMeldungen();
    errors.Clear();
    Y_ListPos fracht;
    ASSERT_TRUE(auftrag.GetSummenDaten()->pFind(&ISumTabEntry::IsLieferartEntry, true, fracht));
    ASSERT_TRUE(auftrag.GetSummenDaten()->pElement(fracht.GetIndex())->SetZuschlagBetragTo(Mandant, Betrag(100)));
    ASSERT_TRUE(auftrag.AktualisiereAlles());
  }
  FolgeMitSummen<Y_Rechnung>(auftrag);
  EXPECT_TRUE(errors.Has(L"ERF_HINT_FESTBETRAG_NOCH_EINMAL"));
  EXPECT_EQ(errors.messages.front().Message.ErrorItemListe().size(), 2u) << GetMeldungen();
}

// That of a customer's record follows the size of a document, if it has steps. Another rate was agreed on.
TEST_F(Vereinbarungen, WhoGoesOnHearsOfAnotherRateForTheUsualDiscountOfTheCustomer) {
  for (const bool gestaffelt : {false, true}) {
    Y_ZuAbschlag ueblicher;
    ueblicher.SetAbschlag(true);
    ueblicher.SetProzentWert(true);
    ueblicher.SetValue(5);
    Y_StaffelRabatt staffel;
    for (const int ab : {0, 200}) {
      Y_RabattStufe stufe;
      stufe.SetAbBetrag(Betrag(ab));
      stufe.SetProzent(ab ? 10.0 : 5.0);
      staffel.AddStufe(stufe);
    }
    if (gestaffelt) ueblicher.SetStaffelRab(staffel);

    const auto bestelle = [&]() -> Y_Auftrag& {
      auto& auftrag = Neu<Y_Auftrag>();
      AddPosition(auftrag, 3, 100);
      AddZeile<Y_ZuAbschlagEntry>(auftrag, [&](auto& zeile) { return zeile.CopyFrom(&ueblicher); });
      return auftrag;
    };
    const auto berechneEines = [&](Y_Auftrag& auftrag) {
      auto& rechnung = BerechneWeiter<Y_TeilRechnung>(auftrag, 1);
      return rechnung.GetBelegNettoSumme(Mandant);
    };
    const auto vereinbareZwanzig = [&](const Y_Auftrag& auftrag) {
      ISumTabEntry* const rabatt = auftrag.GetSummenDaten()->pFind(&ISumTabEntry::IsZuAbschlagEntry, true);
      ASSERT_TRUE(rabatt->SetZuschlagProzentTo(-20));
    };
    auto &spaeter = bestelle(), &gleich = bestelle();
    berechneEines(spaeter);
    berechneEines(spaeter);
    vereinbareZwanzig(gleich);
    EXPECT_EQ(berechneEines(gleich), Betrag(80));
    EXPECT_EQ(GetMeldungen(), "");
    vereinbareZwanzig(spaeter);
    berechneEines(spaeter);
    EXPECT_TRUE(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"));
    errors.Clear();
    ASSERT_TRUE(spaeter.AktualisiereAlles() && gleich.AktualisiereAlles());
  }
}

// What was typed into the invoice is not missed in the order.
TEST_F(Vereinbarungen, WhoAddsToAnInvoiceHearsThatItsOrderHasLostTheDiscountOfItsQuote) {
  Y_Auftrag& auftrag = NeuerAuftragMitRabatt(3);
  auto& rechnung = Neu<Y_Rechnung>();
  Nimm(rechnung, Pos(auftrag), 1);
  ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
  AddProzentZeile<Y_ZuAbschlagEntry>(rechnung, -3);
  for (const bool entfernt : {false, true}) {
    if (entfernt) {
      ASSERT_TRUE(auftrag.GetSummenDaten()->EntferneAlle(&ISumTabEntry::IsZuAbschlagEntry) &&
                  auftrag.AktualisiereAlles());
    }
    Nimm(rechnung, Pos(auftrag), 1);
    EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"), entfernt) << GetMeldungen();
  }
  errors.Clear();
}

// Ten per cent are to be kept back until the end. The final invoice asks for all anyway.
TEST_F(Vereinbarungen, WhoMakesAnotherPartialInvoiceHearsOfASecurityThatTheOrderHasGotInBetween) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 3, 100);
  auto &erste = Neu<Y_TeilRechnung>(&auftrag), &zweite = Neu<Y_TeilRechnung>(&auftrag);
  SetzeFort(erste);
  Nimm(erste, Pos(auftrag), 1);
  AddProzentZeile<Y_SicherheitsEinbEntry>(auftrag, -10);
  SetzeFort(zweite);
  EXPECT_TRUE(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"));
  errors.Clear();
  Nimm(zweite, Pos(auftrag), 1);
  SetzeFort(Neu<Y_SchlussRechnung>(&auftrag));
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
}

TEST_F(Vereinbarungen, WhoBillsCallOffsLastHearsNothingOfTheirSecurity) {
  auto& hauptAuftrag = Neu<Y_HauptAuftrag>();
  AddPosition(hauptAuftrag, 3, 100);
  AddProzentZeile<Y_SicherheitsEinbEntry>(hauptAuftrag, -10);
  auto& abruf = Neu<Y_Auftrag>();
  Nimm(abruf, Pos(hauptAuftrag), 2, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
  ASSERT_TRUE(abruf.UebernehmeZuAbschlagAusVorgBeleg(&hauptAuftrag));
  auto& rechnung = Neu<Y_SchlussRechnung>(&hauptAuftrag);
  SetzeFort(rechnung);
  Nimm(rechnung, Pos(abruf), 2);
  EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(200));
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
}

// 100.00 off a window has come along to the order for its installation, and would be taken off the window of another
// one.
TEST_F(Vereinbarungen, WhoBillsTwoOrdersHearsOfADiscountThatOneOfThemCouldNotTakeUp) {
  auto &montage = Neu<Y_Auftrag>(), &fenster = Neu<Y_Auftrag>();
  AddPosition(montage, 1, 500).SetKundenRabattFaehig(false);
  AddPosition(fenster, 1, 1000).SetKundenRabattFaehig(true);
  AddBetragsZeile<Y_KundenRabattEntry>(montage, -100);
  auto& rechnung = FolgeMitSummen<Y_Rechnung>(montage);
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
  NimmAlles(rechnung, fenster);
  EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(1400));
  EXPECT_TRUE(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"));
  errors.Clear();
}

// Also when both are delivered together.
TEST_F(Vereinbarungen, ButNothingWhereTheirQuoteGaveItForThatWindow) {
  for (const bool geliefert : {false, true}) {
    auto& angebot = Neu<Y_Angebot>();
    AddPosition(angebot, 1, 500).SetKundenRabattFaehig(false);
    AddPosition(angebot, 1, 1000).SetKundenRabattFaehig(true);
    AddBetragsZeile<Y_KundenRabattEntry>(angebot, -100);
    auto &montage = Neu<Y_Auftrag>(), &fenster = Neu<Y_Auftrag>();
    auto& lieferung = Neu<Y_Lieferschein>();
    for (IBeleg* const auftrag : {&montage, &fenster}) {
      Nimm(*auftrag, Pos(angebot, auftrag == &fenster), 1);
      ASSERT_TRUE(auftrag->UebernehmeZuAbschlagAusVorgBeleg(&angebot));
      if (geliefert) Nimm(lieferung, Pos(*auftrag), 1, &IPositionEntry::GetLieferbareStk);
    }
    auto& rechnung = FolgeMitSummen<Y_Rechnung>(montage);
    auto& abfuhr = Neu<Y_Auftrag>();  // which gets none either, and stays as round
    AddPosition(abfuhr, 1, 100).SetKundenRabattFaehig(false);
    ASSERT_TRUE(RundeAuf(110, abfuhr));
    NimmAlles(rechnung, abfuhr);
    EXPECT_EQ(rechnung.GetBelegSumme(Mandant), Betrag(595 + 110));
    NimmAlles(rechnung, geliefert ? static_cast<IBeleg&>(lieferung) : fenster);
    EXPECT_EQ(rechnung.GetBelegSumme(Mandant), Betrag(595 + 110 + 1071));
    EXPECT_EQ(GetMeldungen(), "");
  }
}

// One order has 10 % off its total, the other nothing or the same.
TEST_F(Vereinbarungen, WhoBillsTwoOrdersHearsWhenTheyHaveAgreedOnOtherDiscounts) {
  for (const int prozent : {0, 10}) {
    std::vector<IBeleg*> auftraege;
    for (const int rabatt : {10, prozent}) {
      auto& auftrag = Neu<Y_Auftrag>();
      AddPosition(auftrag, 2, 1000).SetKundenRabattFaehig(true);
      if (rabatt > 0) AddProzentZeile<Y_KundenRabattEntry>(auftrag, -rabatt);
      auftraege.push_back(&auftrag);
    }
    auto& rechnung = Neu<Y_Rechnung>();
    Nimm(rechnung, Pos(*auftraege[0]), 1);
    ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(auftraege[0]));
    EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
    for (int stueck = 0; stueck < 2; ++stueck) {
      Nimm(rechnung, Pos(*auftraege[1]), 1);
      EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"), prozent == 0 && stueck == 0);
      errors.Clear();
    }
    for (const bool wieder : {false, true}) {  // a host may take them with each position
      ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(auftraege[1]));
      EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"), prozent == 0 && !wieder);
      errors.Clear();
    }
  }
}

// The customer gets 8 % in place of 5 %, a further 5 %, only the discounts of goods groups, a round sum, owes the VAT
// himself, or pays at another rate of exchange.
TEST_F(Vereinbarungen, WhoOrdersTheRestHearsWhatTheQuoteHasAgreedOnSince) {
  using Aenderung = std::function<bool(IBeleg & quelle)>;
  for (const auto& [aendere, hinweis] : std::initializer_list<std::pair<Aenderung, Y_LStringW>>{
           {[](IBeleg&) { return true; }, L""},
           {[](IBeleg& quelle) {
              Y_SumTab& summen = *quelle.GetSummenDaten();
              return (*std::ranges::find_if(summen, &ISumTabEntry::IsKundenRabattEntry))
                  ->SetZuschlagProzentTo(Y_Prozent(-8.0));
            },
            L"ERF_HINT_ANDERE_ZUABSCHLAEGE"},
           {[](IBeleg& quelle) {
              return quelle.ChangeKdRabBerechnungsArtTo(Y_AtKdRabBerechnungsArt::WarenGruppenRabatt(), nullptr);
            },
            L"ERF_HINT_ANDERE_ZUABSCHLAEGE"},
           {[this](IBeleg& quelle) {
              AddProzentZeile<Y_KundenRabattEntry>(quelle, -5);
              return true;
            },
            L"ERF_HINT_ANDERE_ZUABSCHLAEGE"},
           {[](IBeleg& quelle) { return RundeAuf(3300, quelle); }, L"ERF_HINT_RUNDUNG_DES_GANZEN"},
           {[](IBeleg& quelle) {
              return quelle.ChangeMwstBerechnungTo(Y_AtMWSTBerechnungsArt::NachParagraph13(), nullptr);
            },
            L"ERF_HINT_ANDERE_MWST"},
           {[](IBeleg& quelle) { return quelle.AktualisiereGpPreise(1.5, nullptr); }, L"ERF_HINT_ANDERER_KURS"}}) {
    auto& quelle = Neu<Y_Angebot>();
    AddPosition(quelle, 10, 300);
    AddProzentZeile<Y_KundenRabattEntry>(quelle, -5);
    auto& auftrag = Neu<Y_Auftrag>();
    Nimm(auftrag, Pos(quelle), 5);
    ASSERT_TRUE(auftrag.UebernehmeZuAbschlagAusVorgBeleg(&quelle));
    Nimm(auftrag, Pos(quelle), 1);
    EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
    ASSERT_TRUE(aendere(quelle) && quelle.AktualisiereAlles());
    NimmAlles(auftrag, quelle);
    const bool istRund = hinweis == L"ERF_HINT_RUNDUNG_DES_GANZEN";
    EXPECT_EQ(auftrag.GetBelegSumme(Mandant), Betrag(istRund ? 3300 : 2850 * 1.19));
    EXPECT_EQ(errors.IsEmpty(), hinweis.IsEmpty()) << GetMeldungen();
    EXPECT_TRUE(hinweis.IsEmpty() || errors.Has(hinweis)) << GetMeldungen();
    errors.Clear();
    NimmAlles(auftrag, quelle);  // there is nothing left, and no news
    EXPECT_EQ(GetMeldungen(), "");
  }
}

TEST_F(Vereinbarungen, WhoPaysInEurosByNowIsBilledWindowByWindowWithoutAHintOfHisDollars) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 2, 100);
  ASSERT_TRUE(vorgang->SetGpData(CreatePartnerDaten(Kunde, L"K-100", Stammdaten::Inland), NoError()));
  auto& rechnung = Neu<Y_Rechnung>();
  Nimm(rechnung, Pos(auftrag), 1);
  ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
  Nimm(rechnung, Pos(auftrag), 1);
  EXPECT_EQ(rechnung.GetBelegSumme(Gp), Betrag(238));
  EXPECT_EQ(GetMeldungen(), "");
}

// The customer gets 10 % after all. His invoice, plain or final, was emptied for that, and goes on charging the
// freight.
TEST_F(Vereinbarungen, WhoFillsAnInvoiceAgainHearsWhatItsOrderHasAgreedOnSince) {
  for (const bool istSchluss : {false, true}) {
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 2, 100);
    AddBetragsZeile<Y_LieferartEntry>(auftrag, 80);
    IBeleg& rechnung = istSchluss ? static_cast<IBeleg&>(BerechneWeiter<Y_SchlussRechnung>(auftrag))
                                  : FolgeMitSummen<Y_Rechnung>(auftrag);
    for (const bool neu : {false, true}) {
      GibAllesZurueck(rechnung, auftrag);
      if (neu) AddProzentZeile<Y_ZuAbschlagEntry>(auftrag, -10);
      NimmAlles(rechnung, auftrag);
      EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"), neu) << GetMeldungen();
    }
    errors.Clear();
  }
}

// The order costs 200.00 less 10 %, its invoices 100.00 and 90.00. A third one has no news, and neither has one behind
// an invoice with the customer's discount in its prices.
TEST_F(Vereinbarungen, WhoWritesPlainInvoicesHearsOfAPercentageThatTheOneBeforeHadNotYet) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 4, 100).SetKundenRabattFaehig(true);
  AddProzentZeile<Y_KundenRabattEntry>(auftrag, -5);
  for (const int nummer : {1, 2, 3, 4}) {
    if (nummer == 3) AddProzentZeile<Y_ZuAbschlagEntry>(auftrag, -10);
    auto& rechnung = Neu<Y_Rechnung>();
    Nimm(rechnung, Pos(auftrag), 1);
    ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
    EXPECT_EQ(errors.Has(L"ERF_HINT_PROZENTE_DER_VORIGEN"), nummer == 3) << GetMeldungen();
    errors.Clear();
    ASSERT_TRUE(nummer != 1 || rechnung.VerrechneKundenRabatt(inDiePreise, nullptr));
  }
}

// A window is ordered behind the final invoice, maybe with 10 % off all. That has asked for the security anyway.
TEST_F(Vereinbarungen, OrThatTheFinalOneHadNotYet) {
  for (const bool mitRabatt : {false, true}) {
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 1, 100);
    AddProzentZeile<Y_SicherheitsEinbEntry>(auftrag, -5);
    BerechneWeiter<Y_SchlussRechnung>(auftrag);
    AddPosition(auftrag, 1, 100);
    if (mitRabatt) AddProzentZeile<Y_ZuAbschlagEntry>(auftrag, -10);
    FolgeMitSummen<Y_Rechnung>(auftrag);
    EXPECT_EQ(errors.Has(L"ERF_HINT_PROZENTE_DER_VORIGEN"), mitRabatt) << GetMeldungen();
    errors.Clear();
  }
}

// An invoice had the 10 % of the quote. Who has only typed them anew hears nothing.
TEST_F(Vereinbarungen, OrThatItsOrderHasGivenUpSince) {
  auto& angebot = Neu<Y_Angebot>();
  AddPosition(angebot, 4, 100);
  AddProzentZeile<Y_ZuAbschlagEntry>(angebot, -10);
  for (const bool neuGetippt : {false, true}) {
    auto& auftrag = Neu<Y_Auftrag>();
    Nimm(auftrag, Pos(angebot), 2);
    ASSERT_TRUE(auftrag.UebernehmeZuAbschlagAusVorgBeleg(&angebot));
    for (const bool weitere : {false, true}) {
      auto& rechnung = Neu<Y_Rechnung>();
      Nimm(rechnung, Pos(auftrag), 1);
      ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
      EXPECT_EQ(errors.Has(L"ERF_HINT_PROZENTE_DER_VORIGEN"), weitere && !neuGetippt) << GetMeldungen();
      errors.Clear();
      ASSERT_TRUE(weitere || (auftrag.GetSummenDaten()->EntferneAlle(&ISumTabEntry::IsZuAbschlagEntry) &&
                              auftrag.AktualisiereAlles()));
      if (!weitere && neuGetippt) AddProzentZeile<Y_ZuAbschlagEntry>(auftrag, -10);
    }
  }
}

// The customer owes the VAT of one himself, or pays it at an older rate of exchange, or another one has ordered it.
TEST_F(Vereinbarungen, WhoBillsTwoOrdersHearsWhatTheyComputeInAnotherWay) {
  using Aenderung = std::function<bool(IBeleg & auftrag)>;
  for (const Aenderung& aendere : std::initializer_list<Aenderung>{
           [](IBeleg&) { return true; },
           [](IBeleg& a) { return a.ChangeMwstBerechnungTo(Y_AtMWSTBerechnungsArt::NachParagraph13(), nullptr); },
           [](IBeleg& a) { return a.AktualisiereGpPreise(1.5, nullptr); },
           [](IBeleg& a) { return a.SetGpAssignment(Y_ID(9002)); }}) {
    auto &auftrag = Neu<Y_Auftrag>(), &anderer = Neu<Y_Auftrag>();
    for (IBeleg* einer : {&auftrag, &anderer}) AddPosition(*einer, 1, 100);
    ASSERT_TRUE(aendere(anderer));
    auto& rechnung = Folge<Y_Rechnung>(auftrag);
    EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
    NimmAlles(rechnung, anderer);
    const bool gleich = anderer.GetBelegSumme(Gp) == auftrag.GetBelegSumme(Gp) && !anderer.HasDifferentGpAssignment();
    EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERE_BERECHNUNG"), !gleich);
    errors.Clear();

    auto& lieferung = Neu<Y_Lieferschein>();  // both in one stroke, and a third one like the second
    GibAllesZurueck(rechnung);
    auto& dritter = Neu<Y_Auftrag>();
    AddPosition(dritter, 1, 100);
    ASSERT_TRUE(aendere(dritter));
    for (IBeleg* einer : {&auftrag, &anderer, &dritter}) NimmAlles(lieferung, *einer);
    errors.Clear();
    NimmAlles(rechnung, lieferung);
    EXPECT_EQ(errors.messages.size(), gleich ? 0 : 1) << GetMeldungen();
    errors.Clear();
  }
}

// He was asked for its freight again, also where nothing else was in the invoice.
TEST_F(Vereinbarungen, WhoBillsAnOrderThatIsBilledAlreadyPaysForNothingAlsoBesideAnotherOne) {
  auto &berechnet = Neu<Y_Auftrag>(), &offen = Neu<Y_Auftrag>();
  AddPosition(berechnet, 1, 100);
  AddBetragsZeile<Y_LieferartEntry>(berechnet, 80);
  AddPosition(offen, 1, 200);
  AddProzentZeile<Y_ZuAbschlagEntry>(offen, -5);
  Buero buero(*vorgang);
  buero.Uebernimm(Neu<Y_Rechnung>(), berechnet);
  auto& rechnung = Neu<Y_Rechnung>();
  buero.Uebernimm(rechnung, berechnet);
  EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(0));
  AddPosition(rechnung, 1, 50);
  for (IBeleg* auftrag : std::initializer_list<IBeleg*>{&berechnet, &offen}) buero.Uebernimm(rechnung, *auftrag);
  EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(237.50));

  IBeleg &nurFracht = Neu<Y_Auftrag>(), &ihre = Neu<Y_Rechnung>();
  AddBetragsZeile<Y_LieferartEntry>(nurFracht, 80);
  buero.Uebernimm(ihre, nurFracht);
  EXPECT_EQ(ihre.GetBelegNettoSumme(Mandant), Betrag(80));
  EXPECT_EQ(GetMeldungen(), "");
}

// The delivery note names one of them. A new invoice has the customer's usual discount, which nobody has typed there.
TEST_F(Vereinbarungen, WhoBillsACommonDeliveryOfTwoOrdersHasTheFreightOfTheFirst) {
  auto &erster = Neu<Y_Auftrag>(), &zweiter = Neu<Y_Auftrag>();
  AddBetragsZeile<Y_LieferartEntry>(erster, 80);
  Buero buero(*vorgang);
  auto& lieferung = Neu<Y_Lieferschein>(&erster);
  for (Y_Auftrag* auftrag : {&erster, &zweiter}) {
    AddPosition(*auftrag, 1, 100);
    buero.Uebernimm(lieferung, *auftrag);
  }
  auto& rechnung = Neu<Y_Rechnung>(&lieferung);
  AddProzentZeile<Y_KundenRabattEntry>(rechnung, -5);
  buero.Uebernimm(rechnung, lieferung);
  EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(280));
  EXPECT_EQ(GetMeldungen(), "");
}

// Behind a line that was typed there. An order that has given up the usual discount gets it, and he hears that.
TEST_F(Vereinbarungen, TheUsualDiscountOfANewInvoiceKeepsNoFreightAway) {
  for (const bool hatRabatt : {true, false}) {
    auto& auftrag = Neu<Y_Auftrag>();
    auto& rechnung = Neu<Y_Rechnung>();
    AddPosition(auftrag, 1, 100);
    AddPosition(rechnung, 1, 20);
    AddBetragsZeile<Y_LieferartEntry>(auftrag, 80);
    AddProzentZeile<Y_KundenRabattEntry>(rechnung, -5);
    if (hatRabatt) AddProzentZeile<Y_KundenRabattEntry>(auftrag, -5);
    Buero(*vorgang).Uebernimm(rechnung, auftrag);
    EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(hatRabatt ? 114 + 80 : 114));
    EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"), !hatRabatt) << GetMeldungen();
  }
  errors.Clear();
}

// The totals came with the first one, and so did the freight that is left.
TEST_F(Vereinbarungen, WhoHandsOneOfTwoOrdersBackHearsOnlyOfWhatIsWrongForTheOther) {
  for (const auto& [fracht, stueckweise] : {std::pair(80, false), {70, false}, {80, true}, {70, true}}) {
    auto &erster = Neu<Y_Auftrag>(), &zweiter = Neu<Y_Auftrag>();
    for (Y_Auftrag* auftrag : {&erster, &zweiter}) AddPosition(*auftrag, 1, 100);
    AddBetragsZeile<Y_LieferartEntry>(erster, 80);
    AddBetragsZeile<Y_LieferartEntry>(zweiter, fracht);
    auto& rechnung = FolgeMitSummen<Y_Rechnung>(erster);
    NimmAlles(rechnung, zweiter);
    errors.Clear();
    if (stueckweise) {
      Y_BelegListe geaendert;
      Y_StkUebDataListe stuecke;
      Pos(erster).GetPosState()->GetInAuftragReUebernehmbareStkFromRechnung(stuecke, Pos(rechnung).GetPosState());
      ASSERT_TRUE(erster.ReUebernehmePositionenAusBeleg(&rechnung, geaendert, Nur(Pos(rechnung).GetKid(), stuecke)));
    } else GibAllesZurueck(rechnung, erster);
    EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(180));
    EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"), fracht == 70);
    errors.Clear();
  }
}

// A delivery note has no discounts, and one for several orders does not name any of them.
TEST_F(Vereinbarungen, WhatIsBilledThroughADeliveryHasTheDiscountOfItsOrder) {
  for (const Y_LStringW& art : {Y_LStringW(L"Y_Rechnung"), Y_LStringW(L"Y_TeilRechnung")}) {
    auto &auftrag = Neu<Y_Auftrag>(), &anderer = Neu<Y_Auftrag>();
    auto& lieferung = Neu<Y_Lieferschein>();
    for (IBeleg* einer : {&auftrag, &anderer}) {
      AddPosition(*einer, 2, 100);
      AddProzentZeile<Y_ZuAbschlagEntry>(*einer, -10);
      Nimm(lieferung, Pos(*einer), 1, &IPositionEntry::GetLieferbareStk);
    }
    IBeleg& rechnung = Neu(art, art == L"Y_Rechnung" ? nullptr : &auftrag);
    for (const int stueck : {0, 1}) Nimm(rechnung, Pos(lieferung, stueck), 1);
    ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&lieferung));
    EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(180));
    EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
  }

  auto &ohneRabatt = Neu<Y_Auftrag>(), &mitRabatt = Neu<Y_Auftrag>();  // only the second one is billed, or left
  auto& gemeinsame = Neu<Y_Lieferschein>();
  for (IBeleg* einer : {&ohneRabatt, &mitRabatt}) {
    AddPosition(*einer, 2, 100);
    if (einer == &mitRabatt) AddProzentZeile<Y_ZuAbschlagEntry>(*einer, -10);
    NimmAlles(gemeinsame, *einer);
  }
  auto &eine = Neu<Y_Rechnung>(), &andere = Neu<Y_Rechnung>();
  Nimm(eine, Pos(gemeinsame, 1), 1);
  ASSERT_TRUE(eine.UebernehmeZuAbschlagAusVorgBeleg(&gemeinsame));
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
  NimmAlles(andere, gemeinsame);
  ASSERT_TRUE(andere.UebernehmeZuAbschlagAusVorgBeleg(&gemeinsame));
  GibAllesZurueck(andere, ohneRabatt);
  ASSERT_TRUE(andere.UebernehmeZuAbschlagAusVorgBeleg(&gemeinsame));
  for (const IBeleg* rechnung : {&eine, &andere}) EXPECT_EQ(rechnung->GetBelegNettoSumme(Mandant), Betrag(90));
  errors.Clear();

  auto &auftrag = Neu<Y_Auftrag>(), &geloeschter = Neu<Y_Auftrag>();  // it speaks for itself when they are gone
  for (IBeleg* einer : {&auftrag, &geloeschter}) AddPosition(*einer, 1, 100);
  auto &leere = Folge<Y_Lieferschein>(auftrag), &verwaiste = Folge<Y_Lieferschein>(geloeschter);
  ASSERT_TRUE(leere.GetPositionsDaten()->RemoveAt(Y_ListPos(0)) && vorgang->DeleteBeleg(Y_ID(geloeschter.GetKid())));
  for (IBeleg* lieferung : {&leere, &verwaiste})
    EXPECT_TRUE(Neu<Y_Rechnung>().UebernehmeZuAbschlagAusVorgBeleg(lieferung)) << GetMeldungen();
  errors.Clear();
}

// Without VAT, at 1.50 dollars: neither stands on the delivery note or the production order, which keep their defaults.
TEST_F(Vereinbarungen, WhatIsBilledThroughAnotherDocumentHasTheVatAndTheRateOfItsOrder) {
  using Arten = std::pair<Y_LStringW, Y_LStringW>;
  for (const auto& [zwischen, art] :
       {Arten(L"Y_Lieferschein", L"Y_Rechnung"), Arten(L"Y_Lieferschein", L"Y_SchlussRechnung"),
        Arten(L"Y_BetriebsAuftrag", L"Y_AusgehenderAustauschBeleg")}) {
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 1, 100);
    ASSERT_TRUE(auftrag.ChangeMwstBerechnungTo(Y_AtMWSTBerechnungsArt::OhneBerechnung(), nullptr) &&
                auftrag.AktualisiereGpPreise(1.5, nullptr));
    IBeleg& davor = Folge(zwischen, auftrag, &auftrag);
    IBeleg& beleg = Neu(art, art == L"Y_SchlussRechnung" ? &auftrag : nullptr);
    ASSERT_TRUE(beleg.UebernehmeWaehrungAusVorgBeleg(&davor) && beleg.UebernehmeMwstSystemAusVorgBeleg(&davor));
    Nimm(beleg, Pos(davor), 1);
    EXPECT_EQ(beleg.GetBelegSumme(Mandant), Betrag(100)) << art.ToUtf8();
    EXPECT_EQ(beleg.GetBelegSumme(Gp), Betrag(150)) << art.ToUtf8();
  }
}

// The builder's two orders in the process of the owner: one delivery for both stands under the owner.
TEST_F(Vereinbarungen, WhatIsBilledThroughACommonDeliveryIsOwedByTheCustomerOfItsOrders) {
  const Y_ID bauherr(9002);
  auto& lieferung = Neu<Y_Lieferschein>();
  for (int mal = 0; mal < 2; ++mal) {
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 1, 100);
    ASSERT_TRUE(auftrag.SetGpAssignment(bauherr));
    NimmAlles(lieferung, auftrag);
  }
  auto& rechnung = Folge<Y_Rechnung>(lieferung);
  ASSERT_TRUE(rechnung.UebernehmeGpAssignmentAusVorgBeleg(&lieferung));
  EXPECT_EQ(rechnung.GetGpId(), X_Id(bauherr));
}

TEST_F(Vereinbarungen, WhatProductionHasMadeOnTopHasTheDiscountOfItsOrderAlsoInACommonDelivery) {
  auto& auftrag = NeuerAuftragMitRabatt(1);
  auto& los = Folge<Y_BetriebsAuftrag>(auftrag, &auftrag);
  AddPosition(los, 1, 100);
  auto& lieferung = Neu<Y_Lieferschein>();
  Nimm(lieferung, Pos(los, 1), 1, &IPositionEntry::GetLieferbareStk);
  auto& rechnung = Folge<Y_Rechnung>(lieferung);
  ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&lieferung));
  EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(95));
}

TEST_F(Vereinbarungen, WhatWasMadeForTheStockIsBilledToWhomItWasDelivered) {
  auto& los = Neu<Y_BetriebsAuftrag>();
  AddPosition(los, 1, 100);
  auto& lieferung = Neu<Y_Lieferschein>();
  Nimm(lieferung, Pos(los), 1, &IPositionEntry::GetLieferbareStk);
  const Y_ID kunde(9002);
  ASSERT_TRUE(lieferung.SetGpAssignment(kunde));
  auto& rechnung = Folge<Y_Rechnung>(lieferung);
  EXPECT_TRUE(rechnung.UebernehmeGpAssignmentAusVorgBeleg(&lieferung) &&
              rechnung.UebernehmeZuAbschlagAusVorgBeleg(&lieferung));
  EXPECT_EQ(rechnung.GetGpId(), X_Id(kunde));
  EXPECT_EQ(rechnung.GetBelegSumme(Mandant), Betrag(119));
}

TEST_F(Vereinbarungen, AnOrderKeepsItsDiscountWhenThePartnersDocumentHasNoTotals) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 1, 100);
  AddProzentZeile<Y_ZuAbschlagEntry>(auftrag, -10);
  IBeleg& bestellung = Neu(L"Y_EingehendeBestellung");
  ASSERT_TRUE(auftrag.UebernehmeZuAbschlagAusVorgBeleg(&bestellung));
  EXPECT_EQ(auftrag.GetBelegNettoSumme(Mandant), Betrag(90));

  // Nor has it VAT, terms of payment or an address for invoices.
  Y_Anschrift buchhaltung;
  buchhaltung.SetName(L"Buchhaltung");
  auftrag.SetRechnungsAnschrift(buchhaltung);
  ASSERT_TRUE(auftrag.UebernehmeMwstSystemAusVorgBeleg(&bestellung) &&
              auftrag.UebernehmeKonditionAusVorgBeleg(&bestellung) &&
              auftrag.UebernehmeRechnungsAnschriftAusVorgBeleg(&bestellung) &&
              auftrag.UebernehmeZahlungsBedAusVorgBeleg(&bestellung) && auftrag.AktualisiereAlles());
  EXPECT_EQ(auftrag.GetBelegSumme(Mandant), Betrag(107.10));
  EXPECT_EQ(auftrag.GetZahlungsDaten()->GetMaximalenSkontoProzentSatz().GetValue(), 2);
  EXPECT_EQ(auftrag.GetRechnungsAnschrift().GetName(), L"Buchhaltung");
}

// The order that the totals came from was cancelled.
TEST_F(Vereinbarungen, WhoAddsAnOrderHearsOfItsDiscountAlsoWhenTheFirstOneIsDeleted) {
  for (const bool gerundet : {false, true}) {
    auto &erster = Neu<Y_Auftrag>(), &zweiter = Neu<Y_Auftrag>(), &dritter = Neu<Y_Auftrag>();
    for (IBeleg* auftrag : {&erster, &zweiter, &dritter}) AddPosition(*auftrag, 1, 168.50);  // 200.52
    if (!gerundet) AddProzentZeile<Y_ZuAbschlagEntry>(dritter, -10);
    ASSERT_TRUE(!gerundet || RundeAuf(200, dritter));
    auto& rechnung = FolgeMitSummen<Y_Rechnung>(erster);
    NimmAlles(rechnung, zweiter);
    GibAllesZurueck(rechnung, erster);
    ASSERT_TRUE(vorgang->DeleteBeleg(Y_ID(erster.GetKid())));
    NimmAlles(rechnung, dritter);
    EXPECT_EQ(rechnung.GetBelegSumme(Mandant), Betrag(gerundet ? 400.52 : 401.03));
    EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"), !gerundet);
    errors.Clear();
  }
}

// 1.50 dollars for a euro instead of 1.0837: the last two windows cost what the first one did, unless the clerk, who is
// told, takes the new rate over.
TEST_F(Vereinbarungen, WhoBillsTheRestHearsThatTheOrderHasGotAnotherRate) {
  for (const auto& [neuerKurs, rest] : {std::pair(false, 216.74), {true, 450 - 108.37}}) {
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 3, 100);
    BerechneWeiter<Y_TeilRechnung>(auftrag, 1);
    ASSERT_TRUE(auftrag.AktualisiereGpPreise(1.5, nullptr));
    auto& schluss = Neu<Y_SchlussRechnung>(&auftrag);
    ASSERT_TRUE(!neuerKurs || schluss.UebernehmeWaehrungAusVorgBeleg(&auftrag));
    EXPECT_FALSE(errors.Has(L"ERF_HINT_ANDERER_KURS"));
    SetzeFort(schluss);
    EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERER_KURS"), !neuerKurs);
    errors.Clear();
    Nimm(schluss, Pos(auftrag), 2);
    EXPECT_EQ(schluss.GetBelegNettoSumme(Gp), Betrag(rest));
  }
}

// The next invoice is taxed as the one before, unless the clerk, who is told either way, takes that over from the
// order.
TEST_F(Vereinbarungen, WhoBillsTheRestHearsThatTheCustomerOwesTheVatHimselfByNow) {
  for (const auto& [ausAuftrag, rest] : {std::pair(false, 119), {true, 100}}) {
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 2, 100);
    auto& erste = BerechneWeiter<Y_TeilRechnung>(auftrag, 1);
    EXPECT_EQ(GetMeldungen(), "");
    ASSERT_TRUE(auftrag.ChangeMwstBerechnungTo(Y_AtMWSTBerechnungsArt::NachParagraph13(), nullptr));
    auto& schluss = Neu<Y_SchlussRechnung>(&auftrag);
    ASSERT_TRUE(schluss.UebernehmeMwstSystemAusVorgBeleg(ausAuftrag ? static_cast<IBeleg*>(&auftrag) : &erste));
    SetzeFort(schluss);
    EXPECT_TRUE(errors.Has(L"ERF_HINT_ANDERE_MWST"));
    errors.Clear();
    Nimm(schluss, Pos(auftrag), 1);
    EXPECT_EQ(schluss.GetBelegSumme(Mandant), Betrag(rest));
  }
}
}  // namespace
