// What all documents do: changes of the whole, old records, parts of other documents, and print marks.
#include "Belege.h"
#include "lumo/boq/YLeistungsVerzeichnis.h"
#include "lumo/boq/YLvAbrechnung.h"
#include "lumo/boq/YLvTab.h"
#include "lumo/checkers/YLumoSettings.h"
#include "lumo/checkers/YRegionSettings.h"
#include "lumo/deductions/YAbrTab.h"
#include "lumo/deductions/YAbzTab.h"
#include "lumo/documents/YAbschlagsZahlung.h"
#include "lumo/documents/YAngebot.h"
#include "lumo/documents/YAuftrag.h"
#include "lumo/documents/YBelegFactory.h"
#include "lumo/documents/YHauptAuftrag.h"
#include "lumo/documents/YLieferschein.h"
#include "lumo/documents/YRechnung.h"
#include "lumo/documents/YVerrechnungsSettings.h"
#include "lumo/documents/YVertrag.h"
#include "lumo/documents/YVertragsKonto.h"
#include "lumo/entries/YZwSumEntry.h"
#include "lumo/managers/YBelegEinstellungen.h"
#include "lumo/managers/YBelegTerminManager.h"
#include "lumo/postab/YPosTabEntryFactory.h"
#include "lumo/process/YBelegBackup.h"
#include "lumo/totalstable/YZahlung.h"
#include "platform/appfw/YMessage.h"
#include "platform/core/IWorkerThread.h"
#include "platform/core/YReport.h"
#include "platform/screen/YResource.h"
#include "platform/trade/IMandant.h"
#include "platform/trade/YAtBelegDruckStatus.h"
#include "platform/trade/YFormatContext.h"
#include "platform/trade/YRabattschema.h"
#include "support/TestBeleg.h"

namespace {
// Base fixture for most tests here. It takes over the constructors of Belege, so a derived fixture
// can choose another partner by passing it on, and adds two helpers: one that reads a single print
// mark and one that moves a part from one document into another.
class Beleg : public Belege {
 protected:
  using Belege::Belege;
  // Formats in the document's own context for the Mandant view. A mark that the document does not
  // fill comes back as "?", which keeps an unknown mark apart from one that is filled with an
  // empty text.
  static Y_LStringW Marke(const IBeleg& beleg, const Y_LStringW& key) {
    const Y_FormatContext context = beleg.GetFormatContext(Mandant);
    Y_FieldContainerInfo info(&context);
    Y_FieldContainerItem item(key);
    return beleg.FillFieldContainer(key, item, &info) ? item.GetValue().ToString() : Y_LStringW(L"?");
  }

  // Getter and setter are passed as member pointers, so one body serves parts declared in IBeleg
  // as well as those of a single kind of document. Teil is deduced from both and has to agree. The
  // ASSERT inside needs the void return type, and when it fails it leaves this helper only, not
  // the test that called it.
  template <class Kind, class Basis, class Teil>
  void TakeCopy(Teil* (Basis::*get)() const, bool (Basis::*set)(std::unique_ptr<Teil>),
                const IBeleg* referenz = nullptr) {
    const auto& anderer = Neu<Kind>(referenz);
    auto& neuer = Neu<Kind>(referenz);
    // The copy is made with nullptr as its owner and handed over as a unique_ptr, so the setter
    // has to enter the receiving document as owner. Without that the part would have no owner, or
    // still point to the document it was copied from.
    ASSERT_TRUE((neuer.*set)((anderer.*get)()->CreateCopy(nullptr)));
    EXPECT_EQ((neuer.*get)()->GetOwner(), &neuer) << (neuer.*get)()->ClassName().ToUtf8();
  }
};

TEST_F(Beleg, WhatItTakesInFromAnotherIsItsOwn) {
  TakeCopy<Y_Angebot>(&IBeleg::GetPositionsDaten, &IBeleg::SetPositionen);
  TakeCopy<Y_Angebot>(&IBeleg::GetSummenDaten, &IBeleg::SetSummen);
  TakeCopy<Y_Angebot>(&IBeleg::GetEinstellungsDaten, &IBeleg::SetEinstellungen);
  // A payment on account is created here with an order as its reference. Both documents that
  // TakeCopy makes share this one order, because the argument is evaluated once, before the call.
  TakeCopy<Y_AbschlagsZahlung>(&Y_AbschlagsZahlung::GetAbschlagsZahlungsDaten,
                               &Y_AbschlagsZahlung::SetAbschlagsZahlungsDaten, &Neu<Y_Auftrag>());
  TakeCopy<Y_Vertrag>(&Y_Vertrag::GetVertragsKontoDaten, &Y_Vertrag::SetVertragsKontoDaten);
  TakeCopy<Y_LvAbrechnung>(&Y_LvAbrechnung::GetLvAbrechnungDaten, &Y_LvAbrechnung::SetLvAbrechnungDaten);
  TakeCopy<Y_LeistungsVerzeichnis>(&Y_LeistungsVerzeichnis::GetLeistungsVerzeichnisDaten,
                                   &Y_LeistungsVerzeichnis::SetLeistungsVerzeichnisDaten);
}

// Each change is made on top of the one before, so the sums build on each other: 2 * 100 + 1 * 300
// = 500, and with 7 % tax 535. The order of the steps therefore matters to the expected values.
TEST_F(Beleg, ChangesOfTheWholeRenewItsSums) {
  auto& angebot = Neu<Y_Angebot>();
  AddPosition(angebot, 2, 100);
  AddPosition(angebot, 1, 300);
  ASSERT_TRUE(angebot.ChangeMwstKeyTo(Stammdaten::Mwst7, nullptr));
  EXPECT_EQ(angebot.GetBelegSumme(Mandant), Betrag(535));
  // 10 % off 500 leaves 450, and 450 * 1.07 = 481.50.
  ASSERT_TRUE(angebot.ChangeInternenRabattTo(Y_Prozent(10), nullptr));
  EXPECT_EQ(angebot.GetBelegSumme(Mandant), Betrag(481.5));
  // The target is the net sum of the positions: 400 * 1.07 = 428. The customer discount added
  // afterwards is 20, which is 5 % of these 400. Abs is taken so that the sign under which a
  // discount is kept does not matter.
  ASSERT_TRUE(angebot.ChangePositionsSummeTo(Betrag(400), Mandant, nullptr));
  EXPECT_EQ(angebot.GetBelegSumme(Mandant), Betrag(428));
  AddKundenRabatt(angebot);
  EXPECT_EQ(angebot.GetBelegKundenRabattSumme(Mandant).Abs(), Betrag(20));

  // A delivery note refuses an internal discount with an error of its own, instead of accepting
  // the call without effect.
  EXPECT_FALSE(Neu<Y_Lieferschein>().ChangeInternenRabattTo(Y_Prozent(10), nullptr));
  EXPECT_TRUE(Gemeldet(L"ERF_ERR_FEATURE_NOT_SUPPORTED_BY_BELEGART"));
}

TEST_F(Beleg, HasEachSumOnceAlsoWhenAModuleAddsItUpWhileItAnswers) {
  // The answer to this request calls back into the process and updates its documents while a new
  // document may still be waiting for that very answer. This stands for a module that reenters the
  // document code in the middle of its setup.
  SetAntwort(L"partysvc", L"$GpVortextForLumo", [this](const auto&, const auto&) {
    for (IBeleg* beleg : vorgang->GetBelegIterator()) EXPECT_TRUE(beleg->AktualisiereAlles());
  });
  // Five sum lines are expected. If the nested update and the outer one both put in their lines,
  // the table would hold some of them twice.
  EXPECT_EQ(Neu<Y_Angebot>().GetSummenDaten()->Anzahl(), 5);
}

// Starts the process with the partner Ausland, whose currency and language differ from those of
// the Mandant. The tests on it can thus tell the Mandant and Gp views of an amount apart.
struct BelegInsAusland : Beleg {
  BelegInsAusland() : Beleg(Ausland) {}
};
TEST_F(BelegInsAusland, SharesCurrenciesAndLanguagesWithItsProcessAndItsEntries) {
  auto& angebot = Neu<Y_Angebot>();
  const Y_RegionSettings region(&angebot);
  EXPECT_TRUE(region.IsGpWaehrungDifferent() && region.IsGpIsoSprachCodeDifferent());
  EXPECT_TRUE(region.GetGpWaehrung().IsEqualTo(angebot.GetGpWaehrung()));
  EXPECT_EQ(region.GetGpIsoSprachCode(), angebot.GetGpIsoSprachCode());
  // The process, the document and a line in its table must lead to equal settings, whichever of
  // them is asked. A null entry is allowed and gives the same as default settings.
  EXPECT_TRUE(Y_RegionSettings(vorgang) == region);
  EXPECT_TRUE(Y_RegionSettings(&AddPosition(angebot, 1, 100)) == region);
  EXPECT_TRUE(Y_RegionSettings(static_cast<const IPosTabEntry*>(nullptr)) == Y_RegionSettings());
}

// 4 % from 1,000.00 on, which is his own step, or 10 % on accessories alone
TEST_F(BelegInsAusland, BeginsWithWhatItsCustomerUsuallyGetsAndPays) {
  Y_WarenGruppenRab aufZubehoer;
  aufZubehoer.SetKid(Y_ID(414));
  aufZubehoer.SetKurzBez(L"ZUBEHOER");
  aufZubehoer.SetAbschlag(true);
  aufZubehoer.SetProzentWert(true);
  aufZubehoer.SetValue(10);
  aufZubehoer.SetWarenGruppen({Stammdaten::Zubehoer});
  // The discount must be saved before the document is created, since the answer below names it by
  // its id only.
  ASSERT_TRUE(YGetWarenGruppenRabattServer().Save(aufZubehoer, NoError()));
  // Captures by reference, so aufZubehoer has to outlive the requests. The answer lists four
  // surcharges and discounts, each as an element with id, type and steps.
  SetAntwort(L"partysvc", L"$ZuAbschlaegeForLumo", [&](const auto&, Y_ExchangeItemClass& answer) {
    auto& liste = answer.AddNew<Y_ExchangeItemSequence>(L"zuabschlagsliste");
    for (const auto& [typ, kid] : {std::pair<Y_LStringW, Y_ID>(L"zuabschlag", Stammdaten::Montage),
                                   {L"kundenrabatt", Stammdaten::KundenRabatt},
                                   {L"warengruppenrabatt", aufZubehoer.GetKid()},
                                   {L"lieferbedingung", Stammdaten::Spedition}}) {
      auto& element = liste.AddNew<Y_ExchangeItemClass>(L"zuabschlag");
      element.AddItem(L"id", kid);
      element.AddItem(L"type", typ);
      // Only the customer discount is marked as changed for this partner. All four elements carry
      // the same steps, yet the expected sums show them applied to the customer discount alone:
      // the group discount stays at its saved 10 %.
      element.AddItem(L"gpchanged", typ == L"kundenrabatt");
      Y_StaffelRabatt staffel;
      // Two steps: 2 % from 0 and 4 % from 1000. Positions worth 1500 reach the second one, which
      // gives 1500 * 4 % = 60.
      for (const auto& [ab, prozent] : {std::pair(0, 2), {1000, 4}}) {
        Y_RabattStufe stufe;
        stufe.SetAbBetrag(Betrag(ab));
        stufe.SetProzent(prozent);
        staffel.AddStufe(stufe);
      }
      staffel.ToExchangeItem(&element.AddNew<Y_ExchangeItemSequence>(L"staffelrabattliste"));
    }
  });
  auto& angebot = Neu<Y_Angebot>();
  AddPosition(angebot, 1, 1000).SetWarenGruppe(Stammdaten::Fenster);
  AddPosition(angebot, 1, 500).SetWarenGruppe(Stammdaten::Zubehoer);
  ASSERT_TRUE(angebot.AktualisiereAlles());
  // Goods for 1500, less 60 of customer discount, plus 250 and 80 for the two surcharges, give
  // 1770.
  EXPECT_EQ(angebot.GetBelegNettoSumme(Mandant), Betrag(1500 - 60 + 250 + 80));
  // At a rate of 1.0837 each amount is converted and rounded by itself: 60 becomes 65.02, 250
  // becomes 270.93 and 80 becomes 86.70, together 1918.16. Converting the finished sum of 1770
  // would give 1918.15, so a change in the order of rounding and adding shows up here.
  EXPECT_EQ(angebot.GetBelegNettoSumme(Gp), Betrag(1625.55 - 65.02 + 270.93 + 86.70));
  // Changes from the customer discount to the one by goods group. That counts on the accessories
  // alone, 10 % of 500 = 50, and replaces the 60 rather than being added to it.
  ASSERT_TRUE(angebot.ChangeKdRabBerechnungsArtTo(Y_AtKdRabBerechnungsArt::WarenGruppenRabatt(), nullptr));
  EXPECT_EQ(angebot.GetBelegNettoSumme(Mandant), Betrag(1500 - 50 + 250 + 80));
}

using BelegMitArtikeln = TestBeleg;
// The eight handles cost 8 * 12.50 = 100 and the five rosettes 12. The scheme takes 20 % off the
// handles, which leaves 80, while the rosettes stay at 12 under both schemes.
TEST_F(BelegMitArtikeln, FollowsAnotherDiscountScheme) {
  AddArtikel(Artikel::Griff, 8);
  AddArtikel(Artikel::Rosette, 5);
  Y_Rabattschema schema;
  schema.AddEintrag(Y_Rabatteintrag::FuerRabattGruppe(Stammdaten::RabattGruppe, L"BESCHLAG", -20));
  Y_LumoRabattierungsSettings auchUnrabattierte;
  auchUnrabattierte.SetUseInitialRG(true);
  ASSERT_TRUE(beleg->ChangeRabattSchemaTo(schema, auchUnrabattierte, nullptr));
  EXPECT_EQ(beleg->GetBelegNettoSumme(Mandant), Betrag(80 + 12));
  // An empty scheme with default settings takes the discount back, so the full 100 returns. The
  // change has to start from the undiscounted price, not from the 80 reached before.
  ASSERT_TRUE(beleg->ChangeRabattSchemaTo({}, {}, nullptr));
  EXPECT_EQ(beleg->GetBelegNettoSumme(Mandant), Betrag(100 + 12));
}

TEST_F(BelegMitArtikeln, ItsSumsFollowAChangeThatIsStoppedHalfway) {
  const IPositionEntry& erste = AddArtikel(Artikel::Griff, 8);
  AddArtikel(Artikel::Griff, 8);
  ASSERT_TRUE(beleg->AktualisiereAlles());
  // Lets the work begin and asks for a stop from the first progress report on. HasToAbort is false
  // until then, so one line gets processed before the change is broken off.
  struct NachDerErsten : IWorkerThread {
    bool HasToAbort() const override { return begonnen; }
    void ReportProgress(const Y_LStringW&, int, int, bool) override { begonnen = true; }
    bool begonnen = false;
  } stopp;
  Y_RundungsSettings rundung;
  rundung.SetArtikelRundung(Y_AtRundung::Ganze());
  // The call reports false because it was stopped, but what it has done until then remains. The
  // document must not be left with sums that belong to the old prices.
  EXPECT_FALSE(beleg->ChangeBelegRundungTo(rundung, &stopp));
  // The first line is already rounded from 12.50 to 13, the second still has 12.50. The net sum
  // must match this mixed state: 104 + 100 = 204.
  EXPECT_EQ(erste.GetAuszuweisendenEinzelPreis(Mandant), Betrag(13));
  EXPECT_EQ(beleg->GetBelegNettoSumme(Mandant), Betrag(8 * 13 + 8 * 12.5));
}

TEST_F(BelegMitArtikeln, SpecialPricesOfTheProjectLastThroughANewEvaluation) {
  const auto& fenster = AddFenster({}, 2);
  Y_AuswertungsWechselSettings wechsel;
  wechsel.SetWithKonstruktionen(true);
  Y_KalkSchema zehnProzent;
  zehnProzent.SetKurzBez(L"ZEHN");
  zehnProzent.SetMaterialGMKGesamt(10);
  // The scheme comes first, then the evaluation is switched with constructions included. After
  // that the window takes its price from the calculation, which the next check confirms; otherwise
  // a special price for its material could not change the sum.
  ASSERT_TRUE(beleg->ChangeKalkulationsSchemaTo(zehnProzent, nullptr) &&
              beleg->ChangeBelegAuswertungTo(wechsel, nullptr))
      << GetMeldungen();
  EXPECT_EQ(fenster.GetPreisBasis(), Y_AtArtikelPreisBasis::Kalkulation());
  const Y_Currency vorher = beleg->GetBelegNettoSumme(Mandant);

  // Works on a copy of the document's settings. The special price is entered under a key that
  // depends on the version of these settings, so the key must be formed with objekt.GetVersion()
  // and not with a fixed number.
  Y_ObjektKalkulationSettings objekt = beleg->GetObjektKalkulationSettings();
  for (const Y_Material* material : fenster.GetMaterialListe())
    if (material->GetKey() == L"GLAS") objekt.SetPreis(material->GetObjKalkKey(objekt.GetVersion()), Betrag(40));
  // These settings are refused, and the expected difference below is still counted from the sum
  // taken before, so the refused call must leave the prices alone.
  EXPECT_FALSE(beleg->ChangeKalkulationsSchemaTo(zehnProzent, Y_ObjektKalkulationSettings(1), nullptr));
  ASSERT_TRUE(beleg->ChangeKalkulationsSchemaTo(zehnProzent, objekt, nullptr));
  const Y_Currency nachher = vorher - Betrag(22);  // two panes for 10.00 less, and the overheads on that
  EXPECT_EQ(beleg->GetBelegNettoSumme(Mandant), nachher);

  // A document loaded again is evaluated, given its settings anew and checked. The special price
  // must be stored with it, or the new evaluation would return to the ordinary price and the sum
  // would be 22 higher.
  IBeleg& geladen = SpeichereUndLade(*beleg);
  Y_ErrorLog log;
  ASSERT_TRUE(geladen.AktualisiereAuswertung(nullptr) && geladen.AktualisiereBelegEinstellungen(nullptr) &&
              geladen.PruefeBeleg(log, nullptr));
  EXPECT_EQ(geladen.GetBelegNettoSumme(Mandant), nachher);
  EXPECT_EQ(log.GetNbrOfErrors(), 0);
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
}

// The house in Ulm is paid for by a head office, and supplied at a site.
TEST_F(Beleg, BeginsAsItsProcessSaysAndFollowsTheOneBeforeIt) {
  auto& auftrag = Neu<Y_Auftrag>();  // begun before that was known
  const auto in = [](const Y_LStringW& ort) {
    Y_Anschrift anschrift;
    anschrift.SetOrt(ort);
    return anschrift;
  };
  // From here on the process gets its defaults. The order above was created earlier and has none
  // of them; the quote created later begins with them and hands them on to the order at the end.
  vorgang->SetRechnungsAnschrift(in(L"Bonn"));
  vorgang->SetLieferAnschrift(in(L"Kiel"));
  Y_ItKontaktListe kontakte;
  kontakte.AddTail({Y_AtVerbindungsArt::Phone(), L"0731 5"});
  vorgang->SetItKontakte(kontakte);
  vorgang->SetVertriebsGebiet(Stammdaten::Sueden);
  vorgang->SetDefaultErloesKonto(Stammdaten::ErloesInland);
  vorgang->SetDefaultFIBUKostenStelle(Stammdaten::Verwaltung);
  Y_RabattEinstellungen rabatt = vorgang->GetRabattEinstellungen();
  rabatt.SetRabattSchema(YGetRabattSchemaServer().GetEntry(Stammdaten::RabattSchema)->GetWert());
  vorgang->SetRabattEinstellungen(rabatt);
  Y_KalkSchema zehnProzent;
  zehnProzent.SetKurzBez(L"ZEHN");
  zehnProzent.SetMaterialGMKGesamt(10);
  vorgang->SetKalkulationsSchema(zehnProzent);
  // Used for two ways to the same state: a document that starts from the process, and one that
  // takes the parts of its head from a predecessor. The two towns are joined into one text, so
  // mixing up the billing and the delivery address fails as well.
  const auto pruefe = [&](const IBeleg& beleg) {
    EXPECT_EQ(beleg.GetDefaultErloesKonto()->GetKid(), Stammdaten::ErloesInland);
    EXPECT_EQ(beleg.GetDefaultFIBUKostenStelle()->GetKid(), Stammdaten::Verwaltung);
    EXPECT_TRUE(beleg.GetRabattEinstellungen().HasValidRabattschema());
    EXPECT_TRUE(beleg.GetKalkulationsSchema() == zehnProzent);
    EXPECT_EQ(beleg.GetVertriebsGebiet()->GetKid(), Stammdaten::Sueden);
    EXPECT_EQ(beleg.GetItKontakte().GetAnzahl(), 1);
    EXPECT_EQ(beleg.GetRechnungsAnschrift().GetOrt() + beleg.GetLieferAnschrift().GetOrt(), L"BonnKiel");
  };
  IMandant mandant = *YGetMandantenServer().GetMandant();
  // Both switches are turned together and saved, and new documents are created after each save.
  // Without the switches, invoice and delivery note go to the partner's address in Ulm; with them,
  // each goes to its own address of the process.
  for (const bool dorthin : {false, true}) {
    mandant.SetRechnungAnRechnungsAnschrift(dorthin);
    mandant.SetLieferscheinAnLieferAnschrift(dorthin);
    ASSERT_TRUE(YGetMandantenServer().Save(mandant, NoError()));
    EXPECT_EQ(Neu<Y_Rechnung>().GetAnschrift().GetOrt(), dorthin ? L"Bonn" : L"Ulm");
    EXPECT_EQ(Neu<Y_Lieferschein>().GetAnschrift().GetOrt(), dorthin ? L"Kiel" : L"Ulm");
  }
  // The last round of the loop has left the switch on, so this invoice goes to Bonn. That address
  // was given a town and nothing else, and the country has to be filled in.
  EXPECT_EQ(Neu<Y_Rechnung>().GetAnschrift().GetLandId(), Stammdaten::Deutschland) << "the head office names none";

  auto& angebot = Neu<Y_Angebot>();
  pruefe(angebot);
  // Runs through the numeric values of the enumeration from 0 to ZahlungsBed. A part of the head
  // that is added behind ZahlungsBed is not reached unless the bound is moved.
  for (int teil = 0; teil <= int(Y_BelegKopfTeil::ZahlungsBed); ++teil)
    EXPECT_TRUE(auftrag.UebernehmeAusVorgBeleg(Y_BelegKopfTeil(teil), &angebot)) << teil;
  pruefe(auftrag);
}

TEST_F(Beleg, GoesToThePartnerOfItsProcessOrToOneBesideHim) {
  auto& angebot = Neu<Y_Angebot>();
  const Y_ID anderer(9002);
  // The document starts with another partner and an empty address. A refused change can then be
  // seen by the partner staying 9002, and a successful one by the address being filled again.
  angebot.SetGpAssignment(anderer);
  angebot.SetAnschrift({});
  // An assignment has the form id|role. Refused are an id without a bar, a role without an id and
  // an id with an empty role.
  for (const Y_LStringW& kaputt : Y_String_Array{Kunde.ToString(), L"|vorgangsgp", Kunde.ToString() + L"|"})
    EXPECT_TRUE(Verweigert(angebot.ChangeGpAssignmentTo(kaputt, {}, nullptr)));
  EXPECT_EQ(angebot.GetGpId(), X_Id(anderer));

  ASSERT_TRUE(angebot.ChangeGpAssignmentTo(Kunde.ToString() + L"|vorgangsgp", {}, nullptr));
  EXPECT_FALSE(angebot.HasDifferentGpAssignment());
  EXPECT_EQ(angebot.GetAnschrift().GetName(), L"Berger");

  using Rolle = Y_AtGpToGpRelationType;  // the architect pays
  // Builds a list with one partner in the given role. The town serves as the value of the contact
  // too, so that address and contacts can both be traced back to the same entry.
  const auto beteiligt = [&](const Rolle& rolle, const Y_LStringW& ort) {
    Y_GpToGpRelationList beteiligte;
    Y_GpToGpRelation& beteiligter = beteiligte.emplace_back();
    beteiligter.SetRelationType(rolle);
    beteiligter.SetGp(anderer);
    Y_Anschrift anschrift;
    anschrift.SetOrt(ort);
    beteiligter.SetGpAnschrift(anschrift);
    Y_ItKontaktListe kontakte;
    kontakte.AddTail({Y_AtVerbindungsArt::Phone(), ort});
    beteiligter.SetGpItKontaktListe(kontakte);
    return beteiligte;
  };
  vorgang->SetGpRelationen(beteiligt(Rolle::Architekt(), L"Kiel"));
  vorgang->SetRechnungsEmpfaenger(beteiligt(Rolle::RechnungsEmpfaenger(), L"Bonn"));
  // The same partner id stands in two lists of the process, as architect with Kiel and as payer
  // with Bonn. The id alone cannot decide between them; the role behind the bar has to select the
  // address and the contacts.
  for (const auto& [rolle, ort] :
       {std::pair(Rolle::Architekt(), L"Kiel"), std::pair(Rolle::RechnungsEmpfaenger(), L"Bonn")}) {
    ASSERT_TRUE(angebot.ChangeGpAssignmentTo(anderer.ToString() + L"|" + rolle.Get(), {}, nullptr));
    EXPECT_TRUE(angebot.HasGpChanged() && angebot.HasDifferentGpAssignment());
    EXPECT_EQ(angebot.GetAnschrift().GetOrt(), ort);
    EXPECT_EQ(angebot.GetItKontakte().GetItKontaktAt(0)->GetWert(), ort);
  }
}

TEST_F(Beleg, ResetFreesItsPiecesAndMayKeepTheirOrigin) {
  auto& angebot = Neu<Y_Angebot>();
  AddPosition(angebot, 2, 100);
  auto& auftrag = Folge<Y_Auftrag>(angebot);
  // The delivery note takes over both pieces, so none is left to deliver. Only then does the 2
  // after the reset prove that they were freed.
  Folge<Y_Lieferschein>(auftrag, &auftrag);
  ASSERT_TRUE(auftrag.SetStateAfterResetExceptHerkunft());
  EXPECT_EQ(auftrag.GetLieferbarePosStkZahl(), 2);
  EXPECT_EQ(auftrag.GetVorgaengerBelegIds(), Ids({&angebot}));
  // The full reset comes second, since it drops the link to the quote that the first one has to
  // keep.
  ASSERT_TRUE(auftrag.SetStateAfterReset());
  EXPECT_EQ(auftrag.GetVorgaengerBelegIds(), Ids({}));
}

// Uses the same foreign partner, here for the rate itself: 100 in the Mandant's currency are
// 108.37 in the partner's.
struct BelegInDollar : Beleg {
  BelegInDollar() : Beleg(Ausland) {}
};
TEST_F(BelegInDollar, FollowsANewRate) {
  auto& angebot = Neu<Y_Angebot>();
  AddPosition(angebot, 1, 100);
  EXPECT_TRUE(angebot.CanSwitchAnsicht());
  EXPECT_EQ(angebot.GetBelegNettoSumme(Gp), Betrag(108.37));
  Y_PosTab* const tabelle = angebot.GetPositionsDaten();
  // The subtotal goes in before the rate changes, because it holds a converted amount as well and
  // must follow: 100 * 1.25 = 125. It is built with the table that takes it over.
  ASSERT_TRUE(tabelle->AddTail(std::make_unique<Y_ZwSumEntry>(Y_KidFactory::GetNewKid(), tabelle)));
  ASSERT_TRUE(angebot.AktualisiereGpPreise(1.25, nullptr));
  EXPECT_EQ(tabelle->pLast()->GetAuszuweisendenGesamtPreis(Gp), Betrag(125)) << "the subtotal";
  auto& anderes = Neu<Y_Angebot>();  // with the rate of the day
  // Copying the lines does not carry the rate of 1.25 along. The receiving quote converts with its
  // own, so its sum is 108.37 again.
  ASSERT_TRUE(anderes.KopiereAllePositionenAusVorgBeleg(&angebot, {}));
  EXPECT_EQ(anderes.GetBelegNettoSumme(Gp), Betrag(108.37));
  // The changed rate is stored with the document, and loading does not replace it. The Mandant's
  // amount stays 100 throughout, and a rate of 0 is refused.
  auto& geladen = SpeichereUndLade(angebot);
  EXPECT_EQ(geladen.GetBelegNettoSumme(Gp), Betrag(125));
  EXPECT_EQ(geladen.GetBelegNettoSumme(Mandant), Betrag(100));
  EXPECT_TRUE(Verweigert(geladen.AktualisiereGpPreise(0, nullptr)));
}

TEST_F(Beleg, ASecondVatRateReachesTheLinesThatStandThereAlready) {
  auto& angebot = Neu<Y_Angebot>();
  AddPosition(angebot, 1, 100);
  Y_MwstSettings settings = angebot.GetMwstSettings();
  settings.SetDoppelBerechnung(true);
  // The line was there before double taxation was switched on, so the change itself has to give it
  // a second rate: 100 + 19 + 7 = 126.
  ASSERT_TRUE(angebot.ChangeMwstSettingsTo(settings, nullptr));
  EXPECT_EQ(angebot.GetBelegSumme(Mandant), Betrag(126));  // 19 and 7 %
  IPositionEntry& position = *angebot.GetPositionsDaten()->pFirst();
  position.SetMwst2(Stammdaten::Mwst19);  // chosen: the next change of the settings leaves it
  // The same settings are passed once more to start the adjustment of the lines again. The second
  // rate set by hand has to survive it: 100 + 19 + 19 = 138.
  ASSERT_TRUE(angebot.ChangeMwstSettingsTo(angebot.GetMwstSettings(), nullptr));
  EXPECT_EQ(angebot.GetBelegSumme(Mandant), Betrag(138));
}

TEST_F(Beleg, DatesMoveWithTheOneThatTheyCountFrom) {
  // Builds a rule that sets a date automatically, a number of days after the date named by ab.
  const auto regel = [](const Y_AtBelegTerminArt& ab, int tage) {
    Y_TerminRegel neue;
    neue.SetAutomatisch(true);
    neue.SetAb(ab);
    neue.SetTage(tage);
    return neue;
  };
  IMandant mandant = *YGetMandantenServer().GetMandant();
  mandant.SetGueltigkeitsRegel(regel(Y_AtBelegTerminArt::BelegDatum(), 30));
  mandant.SetNachfassRegel(regel(Y_AtBelegTerminArt::ErfassungsDatum(), 7));
  // The rules are kept with the Mandant, so the changed copy must be saved before a document is
  // created or updated by them.
  ASSERT_TRUE(YGetMandantenServer().Save(mandant, NoError()));
  auto& angebot = Neu<Y_Angebot>();
  EXPECT_GT(angebot.GetNachfassTermin().GetStart(), Y_Date::GetCurrentDate());

  // The document date moves the validity: 1 March plus 30 days is 31 March 2024, a Sunday, and it
  // moves on to the Monday. The entry date moves the follow-up: 10 January plus 7 days is 17
  // January, which stays as it is.
  ASSERT_TRUE(angebot.ChangeBelegDatumTo({2024, 3, 1}) && angebot.ChangeErfassungsDatumTo({2024, 1, 10}));
  EXPECT_EQ(angebot.GetPlanungsDaten(false).GetTermine().GetGueltigkeitsTermin().GetStart(),
            Y_Date(2024, 4, 1));  // a Monday
  EXPECT_EQ(angebot.GetNachfassTermin().GetStart(), Y_Date(2024, 1, 17));

  mandant.SetGueltigkeitsRegel(regel(Y_AtBelegTerminArt::VerkaufpreisDatum(), 14));
  ASSERT_TRUE(YGetMandantenServer().Save(mandant, NoError()));
  // A copy of the list. The manager adapts the list it is given, here for a price date of 3 June
  // plus 14 days, which is 17 June; the document gets the dates only when the list is set back
  // further down.
  Y_BelegTerminListe termine = angebot.GetPlanungsDaten(false).GetTermine();
  ASSERT_TRUE(
      Y_BelegTerminManager::AdaptBelegTermineByChangeOfVerkaufsPreisDatum(&angebot, termine, Termin({2024, 6, 3})));
  EXPECT_EQ(termine.GetGueltigkeitsTermin().GetStart(), Y_Date(2024, 6, 17));

  Y_Termin preise = Termin({2024, 6, 3});
  preise.SetBemerkung(L"Katalog 2024");
  termine.SetVerkaufsPreisTermin(preise);
  angebot.GetPlanungsDaten(false).SetTermine(termine);
  // Computes the validity anew from the price date now held by the document. Only the date may be
  // carried over, not the remark attached to it.
  const Y_Termin gueltig = Y_BelegTerminManager::InitGueltigkeitsTermin(&angebot);
  EXPECT_EQ(gueltig.GetStart(), Y_Date(2024, 6, 17));
  EXPECT_EQ(gueltig.GetBemerkung(), L"");  // that of the price list is no remark on the quote's validity
}

TEST_F(Beleg, RecordOfVersion21GetsTheRestFromItsProcess) {
  auto& vorlage = Neu<Y_Angebot>();
  AddPosition(vorlage, 2, 100);
  Y_Anschrift baustelle;
  baustelle.SetOrt(L"Blaubeuren");
  // Set on the process after the template was created, and not written into the record. The
  // delivery address checked at the end can therefore only come from the process.
  vorgang->SetLieferAnschrift(baustelle);
  Y_BelegTerminListe termine;
  termine.SetLieferTermin(Termin({2008, 2, 4}));
  const X_Date tag = Y_Date(2008, 1, 7);

  Y_Archive record;
  // Writes its arguments one after the other from left to right, which the comma fold guarantees.
  // The order of the arguments is thus the order of the fields in the record, and swapping two of
  // them would make the record unreadable.
  const auto store = [&](const auto&... werte) { (werte.StoreToArchive(record), ...); };
  // The version comes first and decides how the rest is read. This sequence is written by hand and
  // must stay as it is when the current format changes, otherwise the test would no longer cover
  // old records.
  record.StoreUByte(21);
  store(Y_ID(55), vorlage.GetMandantenWaehrung(), vorlage.GetGpWaehrung(), Y_ID(4711), Y_Nummernkreis(),
        Y_LStringW(L"Maier"), Y_LStringW(L"Altbau"), tag, tag);
  store(Stammdaten::ErloesInland, Stammdaten::Verwaltung, Stammdaten::PosTexte, Stammdaten::BelegTexte, X_Id(), Kunde,
        X_Date());
  store(vorlage.GetBAStatus(), vorlage.GetLieferStatus(), vorlage.GetBetriebsStatus(), vorlage.GetAbrechnungsStatus(),
        vorlage.GetUebernahmeStatus());
  store(Y_Rabattschema(), Y_KalkSchema(), vorlage.GetObjektKalkulationSettings(), vorlage.GetMwstSettings(), termine);
  store(vorlage.GetAnschrift(), Y_ItKontaktListe(), *vorlage.GetEinstellungsDaten(), Y_MultiLanguageRTFText(),
        Y_MultiLanguageRTFText(), Y_SingleLanguageRTFText(), Y_Kid_Set());
  // A true flag stands before the position table and another before the sum table. The false after
  // them has no table behind it.
  record.StoreBool(true);
  store(*vorlage.GetPositionsDaten());
  record.StoreBool(true);
  store(*vorlage.GetSummenDaten());
  record.StoreBool(false);
  record.StoreUByte(3);

  const auto angebot =
      Lade(L"Y_Angebot", {reinterpret_cast<const char*>(record.pBuffer()), std::size_t(record.Bufsize())});
  EXPECT_EQ(angebot->GetBezeichnung({}), L"Altbau");
  EXPECT_EQ(angebot->GetLieferAnschrift().GetOrt(), L"Blaubeuren");
  ASSERT_TRUE(angebot->Backup());  // which saves nothing
  // Asked after the backup, so taking one must not clear the mark for dates from an old record.
  // The delivery date of the record is still found then.
  EXPECT_TRUE(angebot->ContainsLegacyTermine());
  EXPECT_EQ(angebot->GetLieferTermin().GetStart(), Y_Date(2008, 2, 4));
  EXPECT_EQ(angebot->GetUebergebbarePosStkZahl(), 2);
  // Two pieces at 100 with 19 % tax: 200 * 1.19 = 238.
  EXPECT_EQ(angebot->GetBelegBruttoSumme(Mandant), Betrag(238));
}

TEST_F(Beleg, KeepsTheTablesAndTermsThatAHostHoldsWhenTheyAreRenewed) {
  auto &quelle = Neu<Y_Auftrag>(), &beleg = Neu<Y_Auftrag>();
  AddPosition(quelle, 2, 100);
  AddKundenRabatt(quelle);
  // These addresses are taken once, as a host would hold them, and compared after each way of
  // renewing the data. Contents may be exchanged, but the objects must stay the same.
  const Y_SumTab* const summen = beleg.GetSummenDaten();
  const Y_Zahlung* const zahlung = beleg.GetZahlungsDaten();
  Y_PosTab* const zeilen = beleg.GetPositionsDaten();
  Y_Message frage = Y_Message::Frage({}, {});
  // Set on the table once and not again in the loop. If a way replaced the table or reset its
  // output, the question sent further down would find no answer.
  zeilen->SetMessageOutput([](Y_Message&) { return true; });
  const Y_ExchangeItemClass item = Item(quelle);
  // The ways run one after the other on the same document, so each has to cope with the state the
  // one before has left. The lambdas refer to local objects and are used only within this test.
  const std::pair<const char*, std::function<bool()>> wege[] = {
      {"a backup", [&] { return beleg.Backup() && beleg.Restore(); }},
      {"another document", [&] { return beleg.CopyFrom(&quelle); }},
      {"its totals", [&] { return beleg.UebernehmeZuAbschlagAusVorgBeleg(&quelle); }},
      {"its terms", [&] { return beleg.UebernehmeZahlungsBedAusVorgBeleg(&quelle); }},
      {"a file", [&] { return beleg.FromExchangeItem(&item); }}};
  for (const auto& [woher, nimm] : wege) {
    SCOPED_TRACE(woher);
    ASSERT_TRUE(nimm() && beleg.AktualisiereAlles());
    ASSERT_TRUE(beleg.GetSummenDaten() == summen && beleg.GetZahlungsDaten() == zahlung);
    ASSERT_EQ(beleg.GetPositionsDaten(), zeilen);
    EXPECT_TRUE(zeilen->ProcessMessage(frage));
    // Lines that came from the source must point to the table they now stand in. A pointer left to
    // the source's table would survive the renewal unnoticed and lead to the wrong document.
    for (const IPositionEntry* zeile : *zeilen) EXPECT_EQ(zeile->GetPosTab(), zeilen);
    for (const ISumTabEntry* zeile : *summen) EXPECT_EQ(zeile->GetSumTab(), summen);
  }
  // Read through the pointer taken at the beginning, which shows that the terms were renewed in
  // place and now count from the source's sum.
  EXPECT_EQ(zahlung->GetZuZahlenderBetrag(Mandant), quelle.GetBelegSumme(Mandant));
}

TEST_F(Beleg, KeepsItsIdWhenItTakesTheDataOfAnother) {
  // Only the ids are kept, because the documents are loaded anew in each round and references to
  // them would not outlast that. GetBeleg fetches the current object each time.
  const Y_ID quelle = Neu<Y_Angebot>().GetKid(), ziel = Neu<Y_Angebot>().GetKid();
  AddPosition(GetBeleg(quelle), 2, 100);
  for (const bool ausItem : {true, false}) {
    // Empties the target first, so that the second round cannot pass with the lines brought in by
    // the first.
    GetBeleg(ziel).GetPositionsDaten()->RemoveAll();
    Y_BelegBackup backup;
    const Y_ExchangeItemClass item = Item(GetBeleg(quelle));
    ASSERT_TRUE(ausItem ? GetBeleg(ziel).FromExchangeItem(&item)
                        : backup.Backup(&GetBeleg(quelle)) && backup.Restore(&GetBeleg(ziel)))
        << GetMeldungen();
    // If the target had taken over the id of its source, two documents would be saved under one
    // id. Finding both by their own ids after loading, with 238 in the target, shows that this did
    // not happen.
    SpeichereUndLade();
    EXPECT_EQ(GetBeleg(ziel).GetBelegSumme(Mandant), Betrag(238));
  }
}

TEST_F(Beleg, ReadsAnItemBesideADocumentWithoutAnId) {
  auto& angebot = Neu<Y_Angebot>();
  AddPosition(angebot, 2, 100);
  const Y_ExchangeItemClass item = Item(angebot);
  // Puts a freshly made document into the same process without giving it an id. Reading the item
  // for the quote has to get along with such a neighbour in the list.
  ASSERT_TRUE(vorgang->InsertBeleg(Y_BelegFactory::CreateBelegByClassName(vorgang, L"Y_Angebot"), false));
  ASSERT_TRUE(angebot.FromExchangeItem(&item)) << GetMeldungen();
  EXPECT_EQ(angebot.GetBelegSumme(Mandant), Betrag(238));
}

// Each would be charged twice: a shutter, a handle and a discount.
TEST_F(Beleg, RefusesAnItemThatNamesALineTwice) {
  auto& angebot = Neu<Y_Angebot>();
  auto& fenster = AddKonstruktion(angebot, {.mitRollladen = true});
  ASSERT_TRUE(fenster.AppendZubehoer(Y_PosTabEntryFactory::CreateZubehoerEntry(&fenster)));
  AddKundenRabatt(angebot);
  // Leads to the first position within the item, where the lists of the shutter and the handle are
  // found. The list of sums stands directly in the item.
  const auto zeile = [](Y_ExchangeItemClass& item) {
    return item.GetItemSequence(L"positionen.positionsliste")->GetItemClassByIdx(0)->GetExchangeItemClass();
  };
  const std::function<Y_ExchangeItemSequence*(Y_ExchangeItemClass&)> listen[] = {
      [&](auto& item) { return zeile(item)->GetItemSequence(L"posergaenzungsliste"); },
      [&](auto& item) { return zeile(item)->GetItemSequence(L"zubehoerliste"); },
      [&](auto& item) { return item.GetItemSequence(L"summen.summenliste"); }};
  for (const auto& finde : listen) {
    // A new item for each round, so that only one list holds a repeated line at a time. The copy
    // of the first element has the same id as the original, and by that it must be recognized.
    Y_ExchangeItemClass item = Item(angebot);
    Y_ExchangeItemSequence& liste = *finde(item);
    liste.AddItem(liste.GetItemByIdx(0)->CreateCopy());
    EXPECT_FALSE(angebot.FromExchangeItem(&item));
    EXPECT_TRUE(Gemeldet(L"YSTORE_ERR_EXISTS"));
  }
}

TEST_F(Beleg, ItemNamesOnlyAReferenceOfTheRightKind) {
  const auto& auftrag = Neu<Y_Auftrag>();
  const Y_ExchangeItemClass item = Item(Neu<Y_Lieferschein>(&Neu<Y_Angebot>()));
  Y_Lieferschein gelesen(vorgang);
  // The document already refers to an order before it reads. The item names a quote instead, and
  // reading must fail rather than be satisfied with the reference that was there.
  gelesen.SetReferenzBelegId(auftrag.GetKid());
  EXPECT_FALSE(gelesen.FromExchangeItem(&item));
  EXPECT_TRUE(Gemeldet(L"ERF_ERR_BELEG_NR_NOT_FOUND_KEY"));
}

TEST_F(Beleg, ItemOfAnInvoiceNamesItsMainOrderAndNotAnOrderOfTheSameNumber) {
  auto& auftrag = Neu<Y_Auftrag>();
  auto& hauptAuftrag = Neu<Y_HauptAuftrag>();
  // The order and the main order get the same number on purpose. Looking up the reference by
  // number alone could return either of them; the kind has to be considered too. The casts give
  // the list a common element type.
  for (IBeleg* beleg : {static_cast<IBeleg*>(&auftrag), static_cast<IBeleg*>(&hauptAuftrag)})
    beleg->SetBelegNummer(L"7");
  const Y_ExchangeItemClass item = Item(Neu<Y_Rechnung>(&hauptAuftrag));
  Y_Rechnung gelesen(vorgang);
  EXPECT_TRUE(gelesen.FromExchangeItem(&item)) << GetMeldungen();
  EXPECT_EQ(gelesen.GetReferenzBelegId(), hauptAuftrag.GetKid());
}

TEST_F(Beleg, ImportsPartsOfAnotherDocument) {
  auto& quelle = Neu<Y_Angebot>();
  AddPosition(quelle, 2, 100);
  AddKundenRabatt(quelle);
  Y_Anschrift anschrift;
  anschrift.SetName(L"Huber");
  quelle.SetAnschrift(anschrift);
  Y_EinsatzEmpfehlung empfehlung(true);
  empfehlung.SetWindZone(L"3");
  quelle.SetEinsatzEmpfehlungsDaten(empfehlung);
  quelle.SetWaermeschutzEmpfehlungsDaten({0.95, Y_KonstruktionsAnforderung::GetWaermeschutzEinheit()});
  // The second item has the name of a quote but no contents, which makes it an input in which none
  // of the parts can be found.
  const Y_ExchangeItemClass item = Item(quelle), leer(L"y_angebot");

  auto& ziel = Neu<Y_Auftrag>();
  AddPosition(ziel, 1, 800);
  // The stored bytes serve as a picture of the whole document. Comparing them after all the
  // refused imports shows that none of them changed part of it before failing.
  const std::string vorher = Bytes(ziel);
  const auto importe = {&IBeleg::ImportiereAnschriftAusXML,     &IBeleg::ImportiereVortextAusXML,
                        &IBeleg::ImportiereNachtextAusXML,      &IBeleg::ImportiereNotizAusXML,
                        &IBeleg::ImportiereZuAbschlagAusXML,    &IBeleg::ImportiereZahlungsBedAusXML,
                        &IBeleg::ImportiereEinstellungenAusXML, &IBeleg::ImportierePositionenAusXML};
  for (const auto importiere : importe) EXPECT_TRUE(Verweigert((ziel.*importiere)(&leer, nullptr)));
  Y_ExchangeItemClass beschaedigt = Item(quelle);
  // One unreadable element is added behind valid settings. The import must be refused as a whole,
  // not after the valid settings have been taken over.
  beschaedigt.GetItemSequence(L"belegeinstellungen.einstellungsliste")->AddNew<Y_ExchangeItemClass>(L"unlesbar");
  EXPECT_TRUE(Verweigert(ziel.ImportiereEinstellungenAusXML(&beschaedigt, nullptr)));
  EXPECT_TRUE(Bytes(ziel) == vorher);
  // The discount is imported before the positions, yet it has to count for the lines that come
  // later: 800 + 200 = 1000, less 5 % is 950. The existing line stays, which makes 1 + 2 = 3
  // pieces.
  for (const auto importiere : importe) EXPECT_TRUE((ziel.*importiere)(&item, nullptr));
  EXPECT_EQ(ziel.GetAnschrift().GetName(), L"Huber");
  // One import brings both recommendations, the wind zone and the value for heat protection.
  ASSERT_TRUE(ziel.ImportiereEinsatzEmpfehlungAusXML(&item, nullptr));
  EXPECT_EQ(ziel.GetEinsatzEmpfehlungsDaten().GetWindZone(), L"3");
  EXPECT_EQ(ziel.GetWaermeschutzEmpfehlungsDaten().GetValue(), 0.95);
  EXPECT_EQ(ziel.GetPosStkZahl(), 3);
  EXPECT_EQ(ziel.GetBelegNettoSumme(Mandant), Betrag(950));
}

TEST_F(Beleg, OneUnknownPositionKeepsAllOthersOut) {
  auto& angebot = Neu<Y_Angebot>();
  AddPosition(angebot, 1, 100);
  Y_ExchangeItemClass item = Item(angebot);
  // The item now holds one valid position, followed by one of an unknown kind. The count staying
  // at 1 shows that the valid one is not added either.
  item.GetItemSequence(L"positionen.positionsliste")->AddNew<Y_ExchangeItemClass>(L"y_unbekannt");
  EXPECT_FALSE(angebot.ImportierePositionenAusXML(&item, nullptr));
  EXPECT_TRUE(Gemeldet(L"ERF_ERR_POS_IMPORT_FAILED"));
  EXPECT_EQ(angebot.GetCountPositionen(), 1);
}

TEST(VerrechnungsSettings, AreKeptInSixBytes) {
  Y_VerrechnungsSettings settings, geladen;
  settings.SetAbsolutMode();
  settings.SetWithAlternativen(true);
  Y_Archive archive;
  settings.StoreToArchive(archive);
  // The size is part of the stored format. One byte more or less would shift whatever is read
  // behind these settings in a record.
  EXPECT_EQ(archive.Bufsize(), 6);
  archive.Reset();
  geladen.LoadFromArchive(archive);
  EXPECT_TRUE(geladen.UseAbsolutMode() && geladen.WithAlternativen());
}

TEST_F(Beleg, LinesImportedTwiceAreTwoLines) {
  auto& angebot = Neu<Y_Angebot>();
  AddPosition(angebot, 1, 100);
  AddKundenRabatt(angebot);
  const Y_ExchangeItemClass item = Item(angebot);
  ASSERT_TRUE(angebot.ImportierePositionenAusXML(&item, nullptr) && angebot.ImportiereZuAbschlagAusXML(&item, nullptr));
  // Both lines count, and the two discounts are applied one after the other: 200 * 0.95 = 190, and
  // 190 * 0.95 = 180.50. Taken together as 10 % they would give 180.
  EXPECT_EQ(angebot.GetBelegNettoSumme(Mandant), Betrag(180.50));
  // One set for both tables, so an id may appear neither twice in one table nor once in each.
  // Imported lines therefore need new ids instead of those in the item.
  Y_Kid_Set kids;
  for (const IPositionEntry* position : *angebot.GetPositionsDaten()) EXPECT_TRUE(kids.Add(position->GetKid()));
  for (const ISumTabEntry* zeile : *angebot.GetSummenDaten()) EXPECT_TRUE(kids.Add(zeile->GetKid()));
}

TEST_F(Beleg, AsksTheHostForItsStatus) {
  const auto& angebot = Neu<Y_Angebot>();
  // No answer is set for this request yet. The status then counts as NichtGedruckt, so the
  // comparison yields false, the value that stands for a refused call in the other uses of
  // Verweigert.
  EXPECT_TRUE(Verweigert(angebot.GetDruckStatus() != Y_AtBelegDruckStatus::NichtGedruckt()));
  SetAntwort(L"casesvc", L"$get_belegdruckstatus",
             [](const auto&, auto& answer) { answer.AddItem(L"druckstatus", Y_AtBelegDruckStatus::Gedruckt().Get()); });
  EXPECT_EQ(angebot.GetDruckStatus(), Y_AtBelegDruckStatus::Gedruckt());
  // A key that the enumeration does not know leads to an empty status and an error. It is not
  // turned into NichtGedruckt, so an unreadable answer stays distinguishable from a document that
  // was not printed.
  SetAntwort(L"casesvc", L"$get_belegdruckstatus",
             [](const auto&, auto& answer) { answer.AddItem(L"druckstatus", Y_LStringW(L"DRUCKSTATUS_GEFAXT")); });
  EXPECT_TRUE(angebot.GetDruckStatus().IsEmpty());
  EXPECT_TRUE(Gemeldet(L"YAPPFW_ERR_ENUM_KEY"));
}

TEST_F(Beleg, StateReportNamesTheStatusesOfItsKindAndItsOrigin) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 2, 100);
  const auto bericht = [](const IBeleg& beleg) {
    Y_Report report;
    Y_LStringW html;
    EXPECT_TRUE(beleg.GetBelegStateReport(report) && Y_HTMLReportFormater().ToString(report, html, NoError()));
    return html.ToUtf8();
  };
  // Created before the order's report is made, because the order counts as delivered only through
  // this delivery note.
  const std::string lieferschein = bericht(Folge<Y_Lieferschein>(auftrag, &auftrag));
  // The brackets of the surrounding tags are included, so the status must be the whole text of an
  // element and is not found inside a longer word.
  const std::string geliefert = ">" + Y_AtLieferStatus::Geliefert().GetT().ToUtf8() + "<";
  EXPECT_NE(bericht(auftrag).find(geliefert), std::string::npos);
  EXPECT_NE(bericht(auftrag).find(YTextOf(L"YTRADE_ACTIVITY_MATERIALOPTIMIERUNG").ToUtf8()), std::string::npos);
  EXPECT_EQ(lieferschein.find(geliefert), std::string::npos);
  // The first and the last occurrence differ only if the number appears at least twice. If it were
  // missing, both searches would return npos and the comparison would fail too.
  EXPECT_LT(lieferschein.find("B-1"),
            lieferschein.rfind("B-1"));  // as its reference, and as where its pieces come from
}

TEST_F(Beleg, FillsPrintMarks) {
  auto& auftrag = Neu<Y_Auftrag>();
  auto& lieferschein = Neu<Y_Lieferschein>(&auftrag);
  EXPECT_EQ(Marke(lieferschein, L"beleg_nummer"), L"B-2");
  EXPECT_EQ(Marke(lieferschein, L"REF_BELEG_NUMMER"), L"B-1");
  EXPECT_EQ(Marke(lieferschein, L"NP_TERMINE\\BELEG_NUMMER"), L"B-2");
  EXPECT_EQ(Marke(auftrag, L"BELEG_ENTRY_ERLOESKONTO"), L"8400");
  EXPECT_EQ(Marke(auftrag, L"UNBEKANNT"), L"?");
}

// As those of a contract's period and of the document's own dates.
TEST_F(Beleg, PrintsAnAppointmentAsDateOrWeek) {
  auto& auftrag = Neu<Y_Auftrag>();
  Y_Termin lieferung;
  ASSERT_TRUE(lieferung.SetTermin(Y_AtTerminArt::Datum(), {2026, 3, 18}, {2026, 3, 25}));
  // Written directly into the list held by the document, so no setter is needed afterwards.
  auftrag.GetPlanungsDaten(false).GetTermine().SetLieferTermin(lieferung);
  const Y_LStringW von = Y_Date(2026, 3, 18).ToString(), bis = Y_Date(2026, 3, 25).ToString();
  // Without a further form the start is printed as a date, and DATUM or KW alone also mean the
  // start. 18 March 2026 lies in week 12 and 25 March in week 13, so start and end can be told
  // apart in both forms.
  for (const auto& [form, text] :
       std::initializer_list<std::pair<Y_LStringW, Y_LStringW>>{{L"TERMIN_NP_STARTDATUM", von},
                                                                {L"TERMIN_NP_STARTDATUM\\DATUM", von},
                                                                {L"TERMIN_NP_STARTDATUM\\KW", L"12"},
                                                                {L"TERMIN_NP_ENDDATUM\\DATUM", bis},
                                                                {L"TERMIN_NP_ENDDATUM\\KW", L"13"},
                                                                {L"DATUM", von},
                                                                {L"KW", L"12"},
                                                                {L"UNBEKANNT", L"?"}})
    EXPECT_EQ(Marke(auftrag, L"BELEG_NP_LIEFERTERMIN\\" + form), text) << form.ToUtf8();
  // No installation date was set, so the mark remains unfilled even though its form is known.
  EXPECT_EQ(Marke(auftrag, L"BELEG_NP_MONTAGETERMIN\\KW"), L"?");
}
}  // namespace
