// Credit notes for a chain of invoices or in parts: what was paid comes back, under the same VAT and in the same books.
#include "host/Artikel.h"
#include "lumo/documents/YBuergschaftsRechnung.h"
#include "lumo/documents/YHauptAuftrag.h"
#include "lumo/documents/YVertrag.h"
#include "lumo/entries/YFreePositionEntry.h"
#include "lumo/positionprice/YPositionsPreis.h"
#include "lumo/prices/YPosTabEntryPreis.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/subentries/YZubehoerEntry.h"
#include "lumo/totals/YUmsatzSummenErsteller.h"
#include "lumo/totals/YVertreterSummenErsteller.h"
#include "lumo/totalstable/YSkontoZahlungsBedingung.h"
#include "lumo/totalstable/YZahlBarSummenEntry.h"
#include "lumo/totalstable/YZahlung.h"
#include "platform/screen/IRTFStream.h"
#include "platform/trade/IMandant.h"
#include "platform/trade/YGeldServer.h"
#include "stories/Abrechnung.h"

namespace {
class Erstattung : public Abrechnung {
 protected:
  Y_Auftrag& DreiFensterMitFracht() {  // at 100.00 each, and 80.00
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 3, 100);
    AddBetragsZeile<Y_LieferartEntry>(auftrag, 80);
    return auftrag;
  }
  void BieteGriffAn(IPositionEntry& fenster) {
    auto griff = std::make_unique<Y_ZubehoerEntry>(Y_KidFactory::GetNewKid(), &fenster);
    Y_ErrorLog log;
    Verlange(griff->SetPosTabEntryData(*Artikel::CreateDaten(Artikel::Griff), log) &&
                 fenster.AppendZubehoer(std::move(griff)) &&
                 fenster.GetZubehoerListe()->pFirst()->SetPosArt(std::make_unique<Y_PosTabEntryArtOptional>()) &&
                 fenster.GetBeleg()->AktualisiereAlles(),
             "a handle on offer");
  }
  Y_Rechnung& BerechneEines(Y_Auftrag& auftrag) {  // and the freight
    auto& rechnung = Neu<Y_Rechnung>();
    Nimm(rechnung, Pos(auftrag), 1);
    Verlange(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&auftrag), "the totals of the order");
    return rechnung;
  }
};

// Two handles at 12.50 come back, of an invoice less 60.00: before VAT, or as a voucher behind it.
TEST_F(Erstattung, WhoRefundsLessThanWasTakenOffHearsThatTheCustomerWouldPayForHisReturn) {
  for (const bool gutschein : {false, true}) {
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 20, 12.50);
    const auto sechzig = [](auto& zeile) { return zeile.SetZuschlagBetragTo(Mandant, Betrag(-60)); };
    if (gutschein) AddZeile<Y_ZuAbschlagNachMwstEntry>(auftrag, sechzig);
    else AddZeile<Y_ZuAbschlagEntry>(auftrag, sechzig);
    auto& rechnung = FolgeMitSummen<Y_Rechnung>(auftrag);
    auto& gutschrift = Neu<Y_Gutschrift>(&rechnung);
    Nimm(gutschrift, Pos(rechnung), 2, &IPositionEntry::GetGutschreibbareStk);
    EXPECT_EQ(GetMeldungen(), "");
    ASSERT_TRUE(gutschrift.UebernehmeZuAbschlagAusVorgBeleg(&rechnung));
    EXPECT_EQ(gutschrift.GetBelegSumme(Mandant), Betrag(gutschein ? -30.25 : -41.65));
    EXPECT_TRUE(errors.Has(L"ERF_HINT_ABSCHLAEGE_UEBER_WARE"));
    errors.Clear();
  }
}

// Two windows for 1,190.00 were agreed at 1,000.00. The first one comes back, so the second one has the 190.00 off. A
// third one would make up for that.
TEST_F(Erstattung, WhoDeletesACreditNoteHearsThatAnotherInvoiceHasItsDiscountByNow) {
  for (const auto& [stueck, vorher, geleert] :
       {std::tuple(2, true, false), {2, false, false}, {2, false, true}, {3, false, false}}) {
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, stueck, 500);
    ASSERT_TRUE(RundeAuf(595 * stueck - 190, auftrag));
    const auto berechne = [&]() -> IBeleg& {
      auto& rechnung = Neu<Y_Rechnung>();
      Nimm(rechnung, Pos(auftrag), 1);
      Verlange(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&auftrag), "totals");
      return rechnung;
    };
    IBeleg& erste = berechne();
    const Y_ID gutschrift = FolgeMitSummen<Y_Gutschrift>(erste, &erste).GetKid();
    if (vorher) {
      ASSERT_TRUE(vorgang->DeleteBeleg(gutschrift));
    }
    EXPECT_EQ(berechne().GetBelegSumme(Mandant), Betrag(vorher ? 595 : 405));
    EXPECT_EQ(GetMeldungen(), "");
    if (vorher) continue;
    if (geleert) GibAllesZurueck(GetBeleg(gutschrift), erste);
    ASSERT_TRUE(vorgang->DeleteBeleg(gutschrift));
    EXPECT_EQ(errors.Has(L"ERF_HINT_ERSTATTETES_IN_BEIDEN"), stueck == 2);
    errors.Clear();
  }
}

// Three windows were billed to the wrong buyer. Two have come back, in a credit note each, and one of them is billed
// anew, with something else: that one alone is in both invoices once no credit note is left, or has goods.
TEST_F(Erstattung, WhoWithdrawsTheLastCreditNoteHearsThatItsWindowIsBilledAnew) {
  for (const bool schluss : {false, true})
    for (const bool geleert : {false, true}) {
      auto& auftrag = Neu<Y_Auftrag>();
      AddPosition(auftrag, 3, 100);
      IBeleg& rechnung = schluss ? static_cast<IBeleg&>(BerechneWeiter<Y_SchlussRechnung>(auftrag))
                                 : FolgeMitSummen<Y_Rechnung>(auftrag);
      IBeleg* gutschriften[2];
      for (IBeleg*& gutschrift : gutschriften) {
        gutschrift = &Neu<Y_Gutschrift>(&rechnung);
        Nimm(*gutschrift, Pos(rechnung), 1, &IPositionEntry::GetGutschreibbareStk);
        ASSERT_TRUE(gutschrift->UebernehmeZuAbschlagAusVorgBeleg(&rechnung));
      }
      auto& neue = Neu<Y_Rechnung>();
      ASSERT_TRUE(neue.KopiereAllePositionenAusVorgBeleg(gutschriften[0], {}) &&
                  neue.UebernehmeZuAbschlagAusVorgBeleg(schluss ? static_cast<IBeleg*>(&auftrag) : &rechnung));
      AddPosition(neue, 1, 50).SetKurzBez(L"Anfahrt");
      for (const int index : {1, 0}) {
        EXPECT_EQ(GetMeldungen(), "");
        if (geleert) GibAllesZurueck(*gutschriften[index], rechnung);
        else ASSERT_TRUE(vorgang->DeleteBeleg(Y_ID(gutschriften[index]->GetKid())));
      }
      EXPECT_TRUE(errors.Has(L"ERF_HINT_ERSTATTETE_WARE_IN_BEIDEN")) << schluss << geleert << GetMeldungen();
      errors.Clear();
    }
}

// The new invoice has the discounts of the credit note, but its sum is to be paid.
TEST_F(Erstattung, OnlyACreditNoteSaysThatItsSumIsPaidBack) {
  auto& rechnung = FolgeMitSummen<Y_Rechnung>(DreiFensterMitFracht());
  auto& gutschrift = FolgeMitSummen<Y_Gutschrift>(rechnung, &rechnung);
  auto& neue = Neu<Y_Rechnung>();
  ASSERT_TRUE(neue.KopiereAllePositionenAusVorgBeleg(&gutschrift, {}) &&
              neue.UebernehmeZuAbschlagAusVorgBeleg(&gutschrift));
  const auto text = [](const IBeleg& beleg) {
    IRTFStream rtf;
    beleg.GetSummenDaten()->FindZahlBarSummenEntry()->GetLangText(rtf, Gp);
    return rtf.GetText(L" ");
  };
  EXPECT_EQ(text(neue), text(rechnung));
  EXPECT_NE(text(neue), text(gutschrift));
}

// Three windows came back, and 20.00 for the trouble. They were only billed too early.
TEST_F(Erstattung, WhatWasGivenBackOnTopStaysBehindWhenTheGoodsAreBilledAnew) {
  auto& rechnung = FolgeMitSummen<Y_Rechnung>(DreiFensterMitFracht());
  auto& gutschrift = FolgeMitSummen<Y_Gutschrift>(rechnung, &rechnung);
  auto betrag = std::make_unique<Y_FreePositionEntry>(Y_KidFactory::GetNewKid(), gutschrift.GetPositionsDaten());
  bool changed = false;
  ASSERT_TRUE(betrag->CreatePositionsPreisBearbeiter(Mandant, 0)->ChangeEinzelPreisTo(Betrag(20), changed, true) &&
              gutschrift.GetPositionsDaten()->AddTail(std::move(betrag)) && gutschrift.AktualisiereAlles());
  EXPECT_EQ(gutschrift.GetBelegNettoSumme(Mandant), Betrag(380 + 20));
  errors.Clear();
  auto& neue = Neu<Y_Rechnung>();
  EXPECT_TRUE(neue.KopiereAllePositionenAusVorgBeleg(&gutschrift, {}));
  EXPECT_EQ(neue.GetBelegNettoSumme(Mandant), Betrag(300));
  EXPECT_TRUE(errors.Has(L"ERF_HINT_ENTRY_NOT_SUPPORTED_BY_BELEG") && errors.messages.size() == 1) << GetMeldungen();
  errors.Clear();
}

// 238.00 would be charged twice. The handles were offered, and not chosen.
TEST_F(Erstattung, WhoBillsARefundAnewHearsThatAnotherInvoiceHasItByNow) {
  for (const auto& [schluss, summenDesAuftrags] : {std::pair(false, false), {true, false}, {true, true}})
    for (const bool summenZuerst : {false, true}) {
      auto& auftrag = Neu<Y_Auftrag>();
      BieteGriffAn(AddPosition(auftrag, 2, 100));
      IBeleg& rechnung = schluss ? static_cast<IBeleg&>(BerechneWeiter<Y_SchlussRechnung>(auftrag))
                                 : FolgeMitSummen<Y_Rechnung>(auftrag);
      auto& gutschrift = FolgeMitSummen<Y_Gutschrift>(rechnung, &rechnung);
      for (const bool nochmals : {false, true}) {
        auto& neue = Neu<Y_Rechnung>();
        for (const bool summen : {summenZuerst, !summenZuerst})
          ASSERT_TRUE(summen ? neue.UebernehmeZuAbschlagAusVorgBeleg(summenDesAuftrags ? &auftrag : &rechnung)
                             : neue.KopiereAllePositionenAusVorgBeleg(&gutschrift, {}));
        EXPECT_EQ(neue.GetBelegSumme(Mandant), Betrag(238));
        EXPECT_EQ(errors.Has(L"ERF_HINT_ERSTATTETE_WARE_IN_BEIDEN"), nochmals) << schluss << GetMeldungen();
      }
      errors.Clear();
    }
}

// Two windows were refunded, and billed anew twice by mistake. The order does not offer them again.
TEST_F(Erstattung, WhoDeletesTheLastInvoiceForARefundBilledAnewHearsThatNoneHasItsWindows) {
  for (const bool nurDieZeile : {false, true}) {
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 2, 100);
    auto& rechnung = FolgeMitSummen<Y_Rechnung>(auftrag);
    auto& gutschrift = FolgeMitSummen<Y_Gutschrift>(rechnung, &rechnung);
    std::vector<Y_ID> neue;
    for (int i = 0; i < 2; ++i) {
      auto& eine = Neu<Y_Rechnung>();
      ASSERT_TRUE(eine.KopiereAllePositionenAusVorgBeleg(&gutschrift, {}) &&
                  eine.UebernehmeZuAbschlagAusVorgBeleg(&rechnung));
      neue.push_back(eine.GetKid());
    }
    SpeichereUndLade();
    errors.Clear();
    for (const Y_ID& kid : neue) {
      EXPECT_EQ(GetMeldungen(), "");
      IBeleg& eine = GetBeleg(kid);
      ASSERT_TRUE(nurDieZeile ? eine.GetPositionsDaten()->RemoveAt(Y_ListPos(0)) && eine.AktualisiereAlles()
                              : vorgang->DeleteBeleg(kid));
    }
    EXPECT_TRUE(errors.Has(L"ERF_HINT_ERSTATTETE_WARE_IN_KEINER")) << nurDieZeile;
    errors.Clear();
  }
}

// The order was put right after its invoice was refunded: 97.50 a window, no freight, or 10 % off. The windows are
// billed anew like the first ones, or the credit note is deleted.
TEST_F(Erstattung, WhoBillsARefundAnewOrWithdrawsItHearsWhatItsOrderHasAgreedOnSince) {
  const std::pair<Y_LStringW, std::function<void(IBeleg&)>> aenderungen[] = {
      {L"", [](IBeleg&) {}},
      {L"ERF_HINT_BERECHNETES_GEAENDERT",
       [this](IBeleg& auftrag) {
         bool changed = false;
         Pos(auftrag).CreatePreisBearbeiter(Mandant, 0)->ChangeArtikelPreisTo(Betrag(97.50), changed);
       }},
      {L"ERF_HINT_ENTFERNTES_GILT_DORT",
       [](IBeleg& auftrag) { auftrag.GetSummenDaten()->EntferneAlle(&ISumTabEntry::IsLieferartEntry); }},
      {L"ERF_HINT_ANDERE_ZUABSCHLAEGE", [this](IBeleg& auftrag) { AddProzentZeile<Y_ZuAbschlagEntry>(auftrag, -10); }}};
  for (const auto& [hinweis, aendere] : aenderungen)
    for (const bool geloescht : {false, true}) {
      auto& auftrag = DreiFensterMitFracht();
      BieteGriffAn(Pos(auftrag));
      auto& rechnung = FolgeMitSummen<Y_Rechnung>(auftrag);
      AddProzentZeile<Y_GewaehrleistungsEinbEntry>(rechnung, -5);  // no matter of the order
      auto& gutschrift = FolgeMitSummen<Y_Gutschrift>(rechnung, &rechnung);
      aendere(auftrag);
      ASSERT_TRUE(auftrag.AktualisiereAlles());
      errors.Clear();
      if (geloescht) {
        ASSERT_TRUE(vorgang->DeleteBeleg(Y_ID(gutschrift.GetKid())));
      } else {
        auto& neue = Neu<Y_Rechnung>();
        ASSERT_TRUE(neue.KopiereAllePositionenAusVorgBeleg(&gutschrift, {}) &&
                    neue.UebernehmeZuAbschlagAusVorgBeleg(&rechnung));
        EXPECT_EQ(neue.GetBelegSumme(Mandant), Betrag(452.20 - 22.61));
      }
      EXPECT_EQ(errors.messages.size(), hinweis.IsEmpty() ? 0U : 1U) << GetMeldungen();
      EXPECT_TRUE(hinweis.IsEmpty() || errors.Has(hinweis)) << geloescht;
      errors.Clear();
    }

  auto& halber = Neu<Y_Auftrag>();
  AddPosition(halber, 2, 100);
  auto& rechnung = Neu<Y_Rechnung>();
  Nimm(rechnung, Pos(halber), 1);
  ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&halber));
  AddBetragsZeile<Y_LieferartEntry>(halber, 80);  // which the next invoice has
  ASSERT_TRUE(vorgang->DeleteBeleg(Y_ID(FolgeMitSummen<Y_Gutschrift>(rechnung, &rechnung).GetKid())));
  EXPECT_EQ(GetMeldungen(), "");
}

// 357.00 were made 350.00, and the first of two invoices has the 7.00 off. Both came back.
TEST_F(Erstattung, WhoBillsTheSecondInvoiceAnewHearsNothingOfWhatTheFirstOneHadOff) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 3, 100);
  ASSERT_TRUE(RundeAuf(350, auftrag));
  Y_Rechnung &erste = BerechneEines(auftrag), &zweite = FolgeMitSummen<Y_Rechnung>(auftrag);
  EXPECT_EQ(erste.GetBelegSumme(Mandant), Betrag(112));
  FolgeMitSummen<Y_Gutschrift>(erste, &erste);
  auto& gutschrift = FolgeMitSummen<Y_Gutschrift>(zweite, &zweite);
  auto& neue = Neu<Y_Rechnung>();
  ASSERT_TRUE(neue.KopiereAllePositionenAusVorgBeleg(&gutschrift, {}) &&
              neue.UebernehmeZuAbschlagAusVorgBeleg(&zweite));
  EXPECT_EQ(neue.GetBelegSumme(Mandant), Betrag(238));
  EXPECT_EQ(GetMeldungen(), "");
}

// Three windows at 100.00 less 5 % are billed, and one or all of them refunded. Those that the customer keeps stay as
// they are. Who bills the others anew hears what is missing then.
TEST_F(Erstattung, WhoChangesAnOrderHearsWhatTheCustomerKeepsAfterARefund) {
  for (const int zurueck : {1, 3}) {
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 3, 100);
    AddProzentZeile<Y_ZuAbschlagEntry>(auftrag, -5);
    auto& rechnung = FolgeMitSummen<Y_Rechnung>(auftrag);
    auto& gutschrift = Neu<Y_Gutschrift>(&rechnung);
    Nimm(gutschrift, Pos(rechnung), zurueck);
    ASSERT_TRUE(gutschrift.UebernehmeZuAbschlagAusVorgBeleg(&rechnung));
    EXPECT_EQ(GetMeldungen(), "");
    bool changed = false;
    ASSERT_TRUE(Pos(auftrag).CreatePreisBearbeiter(Mandant, 0)->ChangeArtikelPreisTo(Betrag(80), changed) &&
                auftrag.AktualisiereAlles());
    EXPECT_EQ(errors.Has(L"ERF_HINT_BERECHNETES_GEAENDERT"), zurueck < 3);
    Y_ListPos pos;
    ASSERT_TRUE(auftrag.GetSummenDaten()->pFind(&ISumTabEntry::IsZuAbschlagEntry, true, pos) &&
                auftrag.GetSummenDaten()->RemoveEntry(pos));
    EXPECT_EQ(errors.Has(L"ERF_HINT_BERECHNETES_ENTFERNT"), zurueck < 3);
    AddProzentZeile<Y_KundenRabattEntry>(auftrag, -3);
    EXPECT_EQ(errors.Has(L"ERF_HINT_OHNE_WEITERE_RECHNUNG"), zurueck < 3);
    errors.Clear();
  }
}

// Two of three windows at 100.00 were refunded, and billed anew for 90.00. The order follows. Nothing is billed any
// more once both have been refunded again.
TEST_F(Erstattung, WhoChangesAnOrderHearsWhatWasBilledAnewAfterARefund) {
  for (const auto& [summenDesAuftrags, zurueck] : {std::pair(false, 0), {true, 0}, {false, 1}, {false, 2}, {true, 2}}) {
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 3, 100);
    auto &rechnung = Neu<Y_Rechnung>(), &neue = Neu<Y_Rechnung>();
    Nimm(rechnung, Pos(auftrag), 2);
    ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
    auto& gutschrift = FolgeMitSummen<Y_Gutschrift>(rechnung, &rechnung);
    ASSERT_TRUE(neue.KopiereAllePositionenAusVorgBeleg(&gutschrift, {}) &&
                neue.UebernehmeZuAbschlagAusVorgBeleg(summenDesAuftrags ? static_cast<IBeleg*>(&auftrag) : &rechnung));
    const auto setzePreis = [&](IBeleg& beleg, double preis) {
      bool changed = false;
      ASSERT_TRUE(Pos(beleg).CreatePreisBearbeiter(Mandant, 0)->ChangeArtikelPreisTo(Betrag(preis), changed) &&
                  beleg.AktualisiereAlles());
    };
    setzePreis(neue, 90);
    setzePreis(auftrag, 90);
    if (zurueck > 0) Nimm(Neu<Y_Gutschrift>(&neue), Pos(neue), zurueck);
    EXPECT_EQ(GetMeldungen(), "");
    setzePreis(auftrag, 80);
    EXPECT_EQ(errors.Has(L"ERF_HINT_BERECHNETES_GEAENDERT"), zurueck < 2);
    errors.Clear();
    AddProzentZeile<Y_ZuAbschlagEntry>(auftrag, -5);
    EXPECT_EQ(GetMeldungen(), "");
    FolgeMitSummen<Y_Rechnung>(auftrag);
    EXPECT_EQ(errors.Has(L"ERF_HINT_PROZENTE_DER_VORIGEN"), zurueck < 2);
    errors.Clear();
  }
}

// A window was billed too early. It is billed anew with that of another order, which is round, or pays freight.
TEST_F(Erstattung, WhoBillsARefundAnewWithAnotherOrderHasItsRoundSumAndHearsOfItsFreight) {
  for (const bool istRund : {true, false}) {
    auto &auftrag = Neu<Y_Auftrag>(), &anderer = Neu<Y_Auftrag>();
    for (Y_Auftrag* const einer : {&auftrag, &anderer}) AddPosition(*einer, 1, 100);
    if (istRund) ASSERT_TRUE(RundeAuf(110, anderer));
    else AddBetragsZeile<Y_LieferartEntry>(anderer, 80);
    auto& rechnung = FolgeMitSummen<Y_Rechnung>(auftrag);
    auto& neue = Neu<Y_Rechnung>();
    ASSERT_TRUE(neue.KopiereAllePositionenAusVorgBeleg(&FolgeMitSummen<Y_Gutschrift>(rechnung, &rechnung), {}) &&
                neue.UebernehmeZuAbschlagAusVorgBeleg(&rechnung));
    EXPECT_EQ(GetMeldungen(), "");
    NimmAlles(neue, anderer);
    EXPECT_EQ(neue.GetBelegSumme(Mandant), Betrag(istRund ? 119 + 110 : 119 + 119));
    EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"), !istRund) << GetMeldungen();
    errors.Clear();
  }
}

// A window of each of two invoices comes back in one credit note. Only the second one, plain or final, was round, or
// had a discount. What it allows for an early payment is nothing to a refund.
TEST_F(Erstattung, WhoRefundsTwoInvoicesAtOnceHasTheirRoundSumAndHearsOfTheirDiscount) {
  for (const auto& [istRund, istSchluss] : {std::pair(true, false), {false, false}, {true, true}, {false, true}}) {
    auto &auftrag = Neu<Y_Auftrag>(), &anderer = Neu<Y_Auftrag>();
    for (Y_Auftrag* const einer : {&auftrag, &anderer}) AddPosition(*einer, 1, 100);
    if (istRund) ASSERT_TRUE(RundeAuf(110, anderer));
    else AddProzentZeile<Y_ZuAbschlagEntry>(anderer, -10);
    auto& rechnung = FolgeMitSummen<Y_Rechnung>(auftrag);
    IBeleg& andere = istSchluss ? static_cast<IBeleg&>(BerechneWeiter<Y_SchlussRechnung>(anderer))
                                : FolgeMitSummen<Y_Rechnung>(anderer);
    andere.GetZahlungsDaten()->GetSkontoZahlungsBedingung()->GetSkontoZahlung().GetSkontoEintrage() = {
        Y_Skontoeintrag(Y_Prozent(5.0), 1)};
    auto& gutschrift = FolgeMitSummen<Y_Gutschrift>(rechnung, &rechnung);
    EXPECT_EQ(GetMeldungen(), "");
    NimmAlles(gutschrift, andere);
    EXPECT_FALSE(errors.Has(L"ERF_HINT_ANDERE_BERECHNUNG")) << GetMeldungen();
    EXPECT_EQ(gutschrift.GetBelegSumme(Mandant), Betrag(istRund ? 119 + 110 : 119 + 119));
    EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"), !istRund) << GetMeldungen();
    errors.Clear();
  }
}

// Both retain 5 %, and the second one has a deposit of 5.00 from its partial invoice. He has paid its retention by now.
TEST_F(Erstattung, WhoRefundsTwoInvoicesAtOnceHearsWhatElseWasPaidForTheSecond) {
  for (const bool summenZuletzt : {false, true})
    for (const bool mitPfand : {false, true}) {
      auto &auftrag = Neu<Y_Auftrag>(), &anderer = Neu<Y_Auftrag>();
      for (Y_Auftrag* const einer : {&auftrag, &anderer}) {
        AddPosition(*einer, 2, 100);
        if (!mitPfand) AddProzentZeile<Y_GewaehrleistungsEinbEntry>(*einer, -5);
      }
      if (mitPfand) AddBetragsZeile<Y_ZuAbschlagNachMwstEntry>(anderer, 5);
      auto& rechnung = FolgeMitSummen<Y_Rechnung>(auftrag);
      BerechneWeiter<Y_TeilRechnung>(anderer, 1);
      auto& schluss = BerechneWeiter<Y_SchlussRechnung>(anderer);
      if (!mitPfand) AddPosition(Neu<Y_BuergschaftsRechnung>(&schluss), 1, 10);
      errors.Clear();
      auto& gutschrift = Neu<Y_Gutschrift>();
      NimmAlles(gutschrift, rechnung);
      ASSERT_TRUE(summenZuletzt || gutschrift.UebernehmeZuAbschlagAusVorgBeleg(&rechnung));
      EXPECT_EQ(GetMeldungen(), "");
      NimmAlles(gutschrift, schluss);
      ASSERT_TRUE(!summenZuletzt || gutschrift.UebernehmeZuAbschlagAusVorgBeleg(&rechnung));
      EXPECT_TRUE(errors.messages.size() == 1 &&
                  errors.Has(mitPfand ? Y_LStringW(L"ERF_HINT_ANDERE_ZUABSCHLAEGE") : L"ERF_HINT_EINBEHALT_BEZAHLT"))
          << summenZuletzt << GetMeldungen();
      errors.Clear();
    }
}

// The first invoice has charged freight. She began the credit note for that one, and then refunds the other.
TEST_F(Erstattung, WhoRefundsOnlyTheSecondOfTwoInvoicesHearsOfTheFirstWhereItsFreightIsLeft) {
  for (const bool hatteErste : {true, false}) {
    auto &auftrag = Neu<Y_Auftrag>(), &anderer = Neu<Y_Auftrag>();
    for (Y_Auftrag* const einer : {&auftrag, &anderer}) AddPosition(*einer, 1, 100);
    AddBetragsZeile<Y_LieferartEntry>(auftrag, 80);
    auto &rechnung = FolgeMitSummen<Y_Rechnung>(auftrag), &andere = FolgeMitSummen<Y_Rechnung>(anderer);
    auto& gutschrift = hatteErste ? FolgeMitSummen<Y_Gutschrift>(rechnung, &rechnung) : Neu<Y_Gutschrift>(&rechnung);
    NimmAlles(gutschrift, andere);
    if (hatteErste) GibAllesZurueck(gutschrift, rechnung);
    else ASSERT_TRUE(gutschrift.UebernehmeZuAbschlagAusVorgBeleg(&andere));
    EXPECT_EQ(gutschrift.GetBelegNettoSumme(Mandant), Betrag(hatteErste ? 180 : 100));
    EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"), hatteErste) << GetMeldungen();
    errors.Clear();
  }
}

// The final one deducts a partial one, and is refunded with that. What makes the others round is taxed otherwise beside
// it.
TEST_F(Erstattung, AFinalInvoiceThatGoesFromACreditNoteLeavesTheSumOfTheOthers) {
  auto &erster = Neu<Y_Auftrag>(), &zweiter = Neu<Y_Auftrag>(), &dritter = Neu<Y_Auftrag>();
  AddPosition(erster, 1, 600, Stammdaten::Mwst7);
  AddPosition(zweiter, 1, 300, Stammdaten::Mwst7);
  for (const int fenster : {1, 3}) AddPosition(dritter, fenster, 300);
  ASSERT_TRUE(erster.AktualisiereAlles() && zweiter.AktualisiereAlles());
  ASSERT_TRUE(RundeAuf(600, erster) && RundeAuf(250, zweiter) && RundeAuf(1420, dritter));
  auto &rechnung = FolgeMitSummen<Y_Rechnung>(erster), &weitere = FolgeMitSummen<Y_Rechnung>(zweiter);
  BerechneWeiter<Y_TeilRechnung>(dritter, 1);
  auto& schluss = BerechneWeiter<Y_SchlussRechnung>(dritter);
  auto& gutschrift = FolgeMitSummen<Y_Gutschrift>(rechnung, &rechnung);
  NimmAlles(gutschrift, weitere);
  NimmAlles(gutschrift, schluss);
  EXPECT_EQ(gutschrift.GetBelegSumme(Mandant), Betrag(600 + 250 + 1420));
  GibAllesZurueck(gutschrift, schluss);
  EXPECT_EQ(gutschrift.GetBelegSumme(Mandant), Betrag(600 + 250));
  EXPECT_EQ(GetMeldungen(), "");
}

// The freight is due with each quarter of a contract. The second one was billed to the wrong address.
TEST_F(Erstattung, WhoBillsAQuarterAnewHearsNothingOfTheFreightThatTheQuarterBeforeHas) {
  auto& vertrag = FolgeMitSummen<Y_Vertrag>(DreiFensterMitFracht());
  errors.Clear();
  FolgeMitSummen<Y_Rechnung>(vertrag, &vertrag);
  auto& rechnung = FolgeMitSummen<Y_Rechnung>(vertrag, &vertrag);
  auto& gutschrift = FolgeMitSummen<Y_Gutschrift>(rechnung, &rechnung);
  auto& neue = Neu<Y_Rechnung>();
  ASSERT_TRUE(neue.KopiereAllePositionenAusVorgBeleg(&gutschrift, {}) &&
              neue.UebernehmeZuAbschlagAusVorgBeleg(&rechnung));
  EXPECT_EQ(neue.GetBelegSumme(Mandant), Betrag(452.20));
  EXPECT_EQ(GetMeldungen(), "");
}

// The new invoice came back as well. Once the first credit note is gone, the first invoice charges its windows again.
TEST_F(Erstattung, WhoBillsTheSecondRefundAnewHearsThatTheFirstInvoiceChargesItsGoodsAgain) {
  for (const bool ersteGeloescht : {false, true}) {
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 2, 100);
    auto& rechnung = FolgeMitSummen<Y_Rechnung>(auftrag);
    auto& gutschrift = FolgeMitSummen<Y_Gutschrift>(rechnung, &rechnung);
    const auto schreibeNeu = [&](IBeleg& erstattete, IBeleg& gutgeschriebene) -> IBeleg& {
      auto& neue = Neu<Y_Rechnung>();
      Verlange(neue.KopiereAllePositionenAusVorgBeleg(&erstattete, {}) &&
                   neue.UebernehmeZuAbschlagAusVorgBeleg(&gutgeschriebene),
               "the refunded goods, billed anew");
      return neue;
    };
    IBeleg& zweite = schreibeNeu(gutschrift, rechnung);
    auto& zweiteGutschrift = FolgeMitSummen<Y_Gutschrift>(zweite, &zweite);
    Verlange(!ersteGeloescht || vorgang->DeleteBeleg(Y_ID(gutschrift.GetKid())), "the first credit note goes");
    EXPECT_EQ(GetMeldungen(), "");
    schreibeNeu(zweiteGutschrift, zweite);
    EXPECT_EQ(errors.Has(L"ERF_HINT_ERSTATTETE_WARE_IN_BEIDEN"), ersteGeloescht) << GetMeldungen();
    errors.Clear();
  }
}

// Two windows are of one kind, at 100.00 and 150.00. The cheaper one is to cost 150.00 as well, after both were billed
// anew.
TEST_F(Erstattung, WhatWasBilledAnewIsComparedWithItsOwnLineOfTheOrder) {
  auto& auftrag = Neu<Y_Auftrag>();
  for (const double preis : {100, 150}) AddPosition(auftrag, 1, preis);
  auto& rechnung = FolgeMitSummen<Y_Rechnung>(auftrag);
  auto& neue = Neu<Y_Rechnung>();
  ASSERT_TRUE(neue.KopiereAllePositionenAusVorgBeleg(&FolgeMitSummen<Y_Gutschrift>(rechnung, &rechnung), {}) &&
              neue.UebernehmeZuAbschlagAusVorgBeleg(&rechnung));
  EXPECT_EQ(GetMeldungen(), "");
  bool changed = false;
  ASSERT_TRUE(Pos(auftrag).CreatePreisBearbeiter(Mandant, 0)->ChangeArtikelPreisTo(Betrag(150), changed) &&
              auftrag.GetPositionsDaten()->UpdateAt(Y_ListPos(0), &Pos(auftrag)) && auftrag.AktualisiereAlles());
  EXPECT_TRUE(errors.Has(L"ERF_HINT_BERECHNETES_GEAENDERT")) << GetMeldungen();
  errors.Clear();
}

// The first window was billed anew, and that invoice refunded as well. So the next one has the freight.
TEST_F(Erstattung, WhoDeletesTheCreditNoteForAnInvoiceWrittenAnewHearsThatAnotherHasItsFreightByNow) {
  auto& auftrag = DreiFensterMitFracht();
  auto& rechnung = BerechneEines(auftrag);
  auto& neue = Neu<Y_Rechnung>();
  ASSERT_TRUE(neue.KopiereAllePositionenAusVorgBeleg(&FolgeMitSummen<Y_Gutschrift>(rechnung, &rechnung), {}) &&
              neue.UebernehmeZuAbschlagAusVorgBeleg(&rechnung));
  const Y_ID gutschrift = FolgeMitSummen<Y_Gutschrift>(neue, &neue).GetKid();
  BerechneEines(auftrag);
  EXPECT_EQ(GetMeldungen(), "");
  ASSERT_TRUE(vorgang->DeleteBeleg(gutschrift));
  EXPECT_TRUE(errors.Has(L"ERF_HINT_ERSTATTETES_IN_BEIDEN")) << GetMeldungen();
  errors.Clear();
}

// 100.00 off for a scratch, typed without a window, and both windows come back after all. The other way round, somebody
// has forgotten that they did.
TEST_F(Erstattung, WhoRefundsMoreThanTheInvoiceHasAskedForHearsIt) {
  for (const bool nachAbschlag : {false, true})
    for (const bool allesZuerst : {false, true}) {
      auto& auftrag = Neu<Y_Auftrag>();
      AddPosition(auftrag, 2, 500);
      AddProzentZeile<Y_ZuAbschlagEntry>(auftrag, -10);
      if (nachAbschlag) FordereProzent(NeuerAbschlag(auftrag), 30);
      IBeleg& rechnung = nachAbschlag ? Neu(L"Y_SchlussRechnung", &auftrag) : Neu(L"Y_Rechnung");
      if (nachAbschlag) SetzeFort(dynamic_cast<Y_SchlussRechnung&>(rechnung));
      NimmAlles(rechnung, auftrag);
      ASSERT_TRUE(nachAbschlag || rechnung.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
      const auto erstatte = [&](bool alles) {
        auto& gutschrift = Neu<Y_Gutschrift>(&rechnung);
        if (!alles) return void(AddPosition(gutschrift, 1, 100));
        NimmAlles(gutschrift, rechnung);
        ASSERT_TRUE(gutschrift.UebernehmeZuAbschlagAusVorgBeleg(&rechnung) && gutschrift.AktualisiereAlles());
      };
      erstatte(allesZuerst);
      EXPECT_EQ(GetMeldungen(), "");
      erstatte(!allesZuerst);
      EXPECT_TRUE(errors.Has(L"ERF_HINT_MEHR_ERSTATTET")) << nachAbschlag << allesZuerst << GetMeldungen();
      errors.Clear();
    }
}

// The freight has come back alone, by a credit note that names no invoice. It is typed once more beside the windows.
TEST_F(Erstattung, AlsoWhereTheFirstRefundHasOnlyTheTotalsOfTheInvoice) {
  auto& rechnung = FolgeMitSummen<Y_Rechnung>(DreiFensterMitFracht());
  ASSERT_TRUE(Neu<Y_Gutschrift>().UebernehmeZuAbschlagAusVorgBeleg(&rechnung));
  auto& gutschrift = FolgeMitSummen<Y_Gutschrift>(rechnung);
  EXPECT_EQ(gutschrift.GetBelegSumme(Mandant), Betrag(357));
  EXPECT_FALSE(errors.Has(L"ERF_HINT_MEHR_ERSTATTET")) << GetMeldungen();
  AddBetragsZeile<Y_LieferartEntry>(gutschrift, 80);
  EXPECT_TRUE(errors.Has(L"ERF_HINT_MEHR_ERSTATTET")) << GetMeldungen();
  errors.Clear();
}

// Old windows were taken back for more than the new one costs, and 10.00 on top.
TEST_F(Erstattung, WhoRefundsAnInvoiceThatPaidTheCustomerHearsNothing) {
  auto& rechnung = Neu<Y_Rechnung>();
  AddPosition(rechnung, 1, 100);
  AddPosition(rechnung, 2, -100);
  AddBetragsZeile<Y_ZuAbschlagEntry>(rechnung, -10);
  auto& gutschrift = Neu<Y_Gutschrift>(&rechnung);
  NimmAlles(gutschrift, rechnung);
  ASSERT_TRUE(gutschrift.UebernehmeZuAbschlagAusVorgBeleg(&rechnung) && gutschrift.AktualisiereAlles());
  EXPECT_EQ(gutschrift.GetBelegSumme(Mandant), Betrag(-130.90));
  EXPECT_EQ(GetMeldungen(), "");
}

// A window, 80.00 of freight, and what makes 452.20 a round 450.00. The credit note has the same totals as its invoice.
TEST_F(Erstattung, WhatARefundedInvoiceChargesOnceItIsWrittenAnewIsNotChargedAgain) {
  for (const bool summenDerGutschrift : {false, true}) {
    auto& auftrag = DreiFensterMitFracht();
    ASSERT_TRUE(RundeAuf(450, auftrag));
    IBeleg& rechnung = BerechneEines(auftrag);
    IBeleg& gutschrift = Neu<Y_Gutschrift>(&rechnung);
    Nimm(gutschrift, Pos(rechnung), 1, &IPositionEntry::GetGutschreibbareStk);
    auto& neue = Neu<Y_Rechnung>();
    ASSERT_TRUE(gutschrift.UebernehmeZuAbschlagAusVorgBeleg(&rechnung) &&
                neue.KopiereAllePositionenAusVorgBeleg(&gutschrift, {}) &&
                neue.UebernehmeZuAbschlagAusVorgBeleg(summenDerGutschrift ? &gutschrift : &rechnung));
    EXPECT_EQ(neue.GetBelegSumme(Mandant), Betrag(212));
    errors.Clear();
    EXPECT_EQ(FolgeMitSummen<Y_Rechnung>(auftrag).GetBelegSumme(Mandant), Betrag(238 + 95.20));
    EXPECT_TRUE(errors.Has(L"ERF_HINT_FESTBETRAG_NOCH_EINMAL")) << GetMeldungen();
    errors.Clear();
  }
}

// The order may have been called off by one of several buyers.
TEST_F(Erstattung, NorIsWhatItsOrderWasChargedBeforeThat) {
  auto& hauptAuftrag = Neu<Y_HauptAuftrag>();
  AddPosition(hauptAuftrag, 3, 100);
  AddBetragsZeile<Y_LieferartEntry>(hauptAuftrag, 80);
  ASSERT_TRUE(vorgang->SetAbrechnungsArt(Y_AtVorgangAbrechnungsArt::Erwerber()));
  for (Y_Auftrag* auftrag : {&FolgeMitSummen<Y_Auftrag>(hauptAuftrag), &DreiFensterMitFracht()}) {
    Y_Rechnung* rechnung = &BerechneEines(*auftrag);
    for (const bool nochmals : {false, true}) {
      auto& gutschrift = FolgeMitSummen<Y_Gutschrift>(*rechnung, rechnung);
      if (!nochmals) FolgeMitSummen<Y_Rechnung>(*auftrag);
      EXPECT_EQ(GetMeldungen(), "");
      auto& neue = Neu<Y_Rechnung>();
      ASSERT_TRUE(neue.KopiereAllePositionenAusVorgBeleg(&gutschrift, {}) &&
                  neue.UebernehmeZuAbschlagAusVorgBeleg(rechnung));
      EXPECT_TRUE(errors.Has(L"ERF_HINT_FESTBETRAG_NOCH_EINMAL")) << nochmals << GetMeldungen();
      errors.Clear();
      rechnung = &neue;
    }
  }
}

// The customer has refused to pay for it, and keeps the window, or he gets back 20.00 of the 80.00 with it. The next
// invoice would ask for all of it again.
TEST_F(Erstattung, WhoChargesFreightAgainThatWasRefundedAloneOrInPartHearsIt) {
  for (const Y_LStringW& art : {Y_LStringW(L"Y_Rechnung"), Y_LStringW(L"Y_SchlussRechnung")})
    for (const bool nurFracht : {true, false}) {
      auto& auftrag = DreiFensterMitFracht();
      auto& rechnung = BerechneEines(auftrag);
      auto& gutschrift = Neu<Y_Gutschrift>(&rechnung);
      if (!nurFracht) Nimm(gutschrift, Pos(rechnung), 1, &IPositionEntry::GetGutschreibbareStk);
      ASSERT_TRUE(gutschrift.UebernehmeZuAbschlagAusVorgBeleg(&rechnung));
      for (ISumTabEntry* zeile : *gutschrift.GetSummenDaten())
        if (!nurFracht && zeile->IsLieferartEntry()) {
          ASSERT_TRUE(zeile->SetZuschlagBetragTo(Mandant, Betrag(20)));
        }
      ASSERT_TRUE(gutschrift.AktualisiereAlles());
      ASSERT_EQ(GetMeldungen(), "");
      IBeleg& naechste = Neu(art, &auftrag);
      NimmAlles(naechste, auftrag);
      ASSERT_TRUE(naechste.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
      EXPECT_TRUE(errors.Has(L"ERF_HINT_FESTBETRAG_NOCH_EINMAL")) << art.ToUtf8() << nurFracht << GetMeldungen();
      errors.Clear();
    }
}

// A window was billed with 80.00 of freight, and comes back. It is billed again, or another one of its order.
TEST_F(Erstattung, WhoChargesFreightAgainThatWasNotRefundedHearsIt) {
  for (const bool erstattet : {false, true})
    for (const bool dasselbe : {false, true}) {
      auto& auftrag = DreiFensterMitFracht();
      auto& rechnung = BerechneEines(auftrag);
      auto& gutschrift = Neu<Y_Gutschrift>(&rechnung);
      Nimm(gutschrift, Pos(rechnung), 1, &IPositionEntry::GetGutschreibbareStk);
      ASSERT_TRUE(!erstattet || gutschrift.UebernehmeZuAbschlagAusVorgBeleg(&rechnung));
      ASSERT_EQ(GetMeldungen(), "");
      auto& naechste = Neu<Y_Rechnung>();
      if (dasselbe) ASSERT_TRUE(naechste.KopiereAllePositionenAusVorgBeleg(&gutschrift, {}));
      else Nimm(naechste, Pos(auftrag), 1);
      ASSERT_TRUE(naechste.UebernehmeZuAbschlagAusVorgBeleg(dasselbe ? static_cast<IBeleg*>(&rechnung) : &auftrag));
      EXPECT_EQ(naechste.GetBelegSumme(Mandant), Betrag(214.20));
      EXPECT_EQ(errors.Has(L"ERF_HINT_FESTBETRAG_NOCH_EINMAL"), !erstattet) << dasselbe << GetMeldungen();
      errors.Clear();
    }
}

// One of three windows is refunded and billed again. The final invoice had deducted the first one, with which a deposit
// of 5.00 behind VAT was charged.
TEST_F(Erstattung, APlainInvoiceInPlaceOfAFinalOneDeductsNothingAndChargesWhatCameBack) {
  for (const bool mitPfand : {true, false}) {
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 3, 100);
    AddBetragsZeile<Y_ZuAbschlagNachMwstEntry>(auftrag, 5);
    BerechneWeiter<Y_TeilRechnung>(auftrag, 1);
    auto& schluss = BerechneWeiter<Y_SchlussRechnung>(auftrag);
    EXPECT_EQ(schluss.GetBelegSumme(Mandant), Betrag(238));
    auto& gutschrift = Neu<Y_Gutschrift>(&schluss);
    Nimm(gutschrift, Pos(schluss), 1, &IPositionEntry::GetGutschreibbareStk);
    ASSERT_TRUE(gutschrift.UebernehmeZuAbschlagAusVorgBeleg(&schluss));
    if (!mitPfand) gutschrift.GetSummenDaten()->EntferneAlle(&ISumTabEntry::IsZuAbschlagNachMwstEntry);
    ASSERT_TRUE(gutschrift.AktualisiereAlles());
    EXPECT_EQ(gutschrift.GetBelegSumme(Mandant), Betrag(mitPfand ? 124 : 119));
    EXPECT_EQ(GetMeldungen(), "");
    auto& neue = Neu<Y_Rechnung>();
    ASSERT_TRUE(neue.KopiereAllePositionenAusVorgBeleg(&gutschrift, {}) &&
                neue.UebernehmeZuAbschlagAusVorgBeleg(&schluss));
    EXPECT_EQ(neue.GetBelegSumme(Mandant), Betrag(124));
    EXPECT_EQ(errors.Has(L"ERF_HINT_FESTBETRAG_NOCH_EINMAL"), !mitPfand) << GetMeldungen();
    errors.Clear();
  }
}

// The final invoice of a cancelled order pays back what was paid down, less a freight that nobody drives.
TEST_F(Erstattung, WhoChargesTheFreightOfACancelledOrderHearsIt) {
  auto& auftrag = DreiFensterMitFracht();
  ASSERT_TRUE(auftrag.SetStateAfterStornierung());
  auto& rechnung = Neu<Y_SchlussRechnung>(&auftrag);
  SetzeFort(rechnung);
  EXPECT_EQ(rechnung.GetBelegSumme(Mandant), Betrag(95.20));
  EXPECT_TRUE(errors.Has(L"ERF_HINT_FESTBETRAG_TROTZ_STORNO"));
  errors.Clear();
  NimmAlles(rechnung, auftrag);
  EXPECT_EQ(rechnung.GetCountPositionen(), 0) << "the customer would read of 0 windows at 100.00";

  auto& nurFracht = Neu<Y_Auftrag>();
  AddBetragsZeile<Y_LieferartEntry>(nurFracht, 80);
  SetzeFort(Neu<Y_SchlussRechnung>(&nurFracht));
  EXPECT_EQ(GetMeldungen(), "") << "nothing of it was cancelled";

  // A down payment by positions has it, too, but no pieces that could be cancelled.
  auto& anderer = DreiFensterMitFracht();
  auto& abschlag = Neu<Y_AbschlagsZahlung>(&anderer);
  abschlag.SetPosMode(true);
  SetzeFort(abschlag);
  Nimm(abschlag, Pos(anderer), 1);
  auto& schluss = Neu<Y_SchlussRechnung>(&anderer);
  SetzeFort(schluss);
  EXPECT_TRUE(schluss.UebernehmeZuAbschlagAusVorgBeleg(&abschlag));
  EXPECT_EQ(GetMeldungen(), "");
}

// Of three invoices for 119.00 each, the last ones hold back 5 %, or only the first one does, or the last one agrees on
// 10 % anew.
TEST_F(Erstattung, ARetentionOfSomeInvoicesIsCreditedAsItWas) {
  for (const int fall : {0, 1, 2, 3}) {
    const int ab = fall % 3;
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 3, 100);
    Y_Currency bezahlt;
    IBeleg* letzte = nullptr;
    for (int i = 0; i < 3; ++i) {
      auto& rechnung =
          i < 2 ? static_cast<Y_KettenRechnung&>(Neu<Y_TeilRechnung>(&auftrag)) : Neu<Y_SchlussRechnung>(&auftrag);
      SetzeFort(rechnung);
      Nimm(rechnung, Pos(auftrag), 1);
      Y_SumTab& summen = *rechnung.GetSummenDaten();
      if (i == ab) AddProzentZeile<Y_GewaehrleistungsEinbEntry>(rechnung, -5);
      if (Y_ListPos pos; ab == 0 && i == 1 && summen.FindGewaehrleistungsEinbEntry(pos)) summen.RemoveEntry(pos);
      if (fall == 3 && i == 2) AddProzentZeile<Y_GewaehrleistungsEinbEntry>(rechnung, -10);
      ASSERT_TRUE(rechnung.AktualisiereAlles());
      bezahlt += rechnung.GetBelegSumme(Mandant);
      letzte = &rechnung;
    }
    EXPECT_EQ(bezahlt, Betrag(357 - std::array{1, 2, 1, 3}[fall] * 5.95));
    auto& gutschrift = FolgeMitSummen<Y_Gutschrift>(*letzte, letzte);
    EXPECT_EQ(gutschrift.GetBelegSumme(Mandant), bezahlt);
  }
}

// 339 and 163 yen are 502, though 9 % of 5,579 are 502.11.
TEST_F(Erstattung, ARetentionInYenIsCreditedAtItsPercentage) {
  auto satz = *YGetWaehrungsServer().GetEntry(Stammdaten::Euro);
  satz.SetWert(Y_Waehrung({.IsoCode = L"JPY", .NkStellen = 0}));
  ASSERT_TRUE(YGetWaehrungsServer().Save(satz, NoError()) &&
              vorgang->SetMandantenData(YGetMandantenServer().GetMandant(), NoError()));
  auto& auftrag = Neu<Y_Auftrag>();
  for (const double preis : {3168, 1520}) AddPosition(auftrag, 1, preis);
  AddProzentZeile<Y_GewaehrleistungsEinbEntry>(auftrag, -9);
  BerechneWeiter<Y_TeilRechnung>(auftrag, 1);
  auto& letzte = BerechneWeiter<Y_SchlussRechnung>(auftrag);
  auto& gutschrift = FolgeMitSummen<Y_Gutschrift>(letzte, &letzte);
  EXPECT_EQ(gutschrift.GetSummenDaten()->FindGewaehrleistungsEinbEntry()->GetZuschlagPrz().GetValue(), -9);
}

// Goods free of charge leave a voucher of 10.00 nothing to be taken off. The freight less 1.00 was paid, and comes
// back.
TEST_F(Erstattung, AFixedDiscountThatFoundNothingIsNotRefunded) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 1, 100);
  AddProzentZeile<Y_ZuAbschlagEntry>(auftrag, -100);
  AddBetragsZeile<Y_ZuAbschlagEntry>(auftrag, -10);
  AddZeile<Y_ZuAbschlagEntry>(auftrag, [](Y_ZuAbschlagEntry& fracht) {
    fracht.SetSummenBezug(Y_AtZuAbschlagsSummenBezug::PosSummenBezug());
    return fracht.SetZuschlagBetragTo(Mandant, Betrag(5));
  });
  AddBetragsZeile<Y_ZuAbschlagEntry>(auftrag, -1);
  auto& rechnung = FolgeMitSummen<Y_Rechnung>(auftrag);
  EXPECT_EQ(rechnung.GetBelegSumme(Mandant), Betrag(4.76));
  EXPECT_EQ(FolgeMitSummen<Y_Gutschrift>(rechnung, &rechnung).GetBelegSumme(Mandant), Betrag(4.76));
}

// Both retain 5 % of 119.00. Only the last one charges 10 % of the rest.
TEST_F(Erstattung, APercentageOfOneInvoiceIsCreditedAsItWas) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 2, 100);
  AddProzentZeile<Y_GewaehrleistungsEinbEntry>(auftrag, -5);
  const auto berechne = [&](auto& rechnung) -> auto& {
    SetzeFort(rechnung);
    Nimm(rechnung, Pos(auftrag), 1);
    return rechnung;
  };
  const IBeleg& erste = berechne(Neu<Y_TeilRechnung>(&auftrag));
  Y_SchlussRechnung& letzte = berechne(Neu<Y_SchlussRechnung>(&auftrag));
  AddProzentZeile<Y_ZuAbschlagNachMwstEntry>(letzte, 10);
  auto& gutschrift = FolgeMitSummen<Y_Gutschrift>(letzte, &letzte);
  EXPECT_EQ(erste.GetBelegSumme(Mandant), Betrag(113.05));
  EXPECT_EQ(gutschrift.GetBelegSumme(Mandant), Betrag(113.05) + letzte.GetBelegSumme(Mandant));
}

// Both retain 5 % of 119.00 and charge 10 %, but only the first one takes these of what is left.
TEST_F(Erstattung, PercentagesInAnotherOrderAreCreditedAsTheyWere) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 2, 100);
  AddProzentZeile<Y_GewaehrleistungsEinbEntry>(auftrag, -5);
  AddProzentZeile<Y_ZuAbschlagNachMwstEntry>(auftrag, 10);
  BerechneWeiter<Y_TeilRechnung>(auftrag, 1);
  auto& letzte = BerechneWeiter<Y_SchlussRechnung>(auftrag, 1);
  Y_ListPos pos;
  ASSERT_TRUE(letzte.GetSummenDaten()->FindGewaehrleistungsEinbEntry(pos));
  letzte.GetSummenDaten()->RemoveEntry(pos);
  AddProzentZeile<Y_GewaehrleistungsEinbEntry>(letzte, -5);  // agreed on anew, it stands last
  auto& gutschrift = FolgeMitSummen<Y_Gutschrift>(letzte, &letzte);
  EXPECT_EQ(gutschrift.GetBelegSumme(Mandant), Betrag(124.36 + 124.95));
}

// One window is billed at 19 %, the other at 16 %: 235.00, and a credit note knows one rate. So it is with a second VAT
// of 7 % that only the first invoice had, 245.00, and with one that has come down to 5 %: 250.00.
TEST_F(Erstattung, WhoRefundsAChainIsToldOfARateThatHasChangedInBetween) {
  struct Saetze {
    double Erster, Zweiter;  // 0: there is no second one
  };
  const std::tuple<Saetze, Saetze, double> wechsel[] = {
      {{19, 0}, {16, 0}, 232}, {{19, 7}, {19, 0}, 238}, {{19, 7}, {19, 5}, 248}};
  for (const auto& [zuerst, zuletzt, erstattet] : wechsel) {
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 2, 100);
    const auto stelle = [&](auto& rechnung, const Saetze& saetze) -> IBeleg& {
      Y_MwstSettings settings = rechnung.GetMwstSettings();
      settings.GetMwstIterator()[0].SetProzent(saetze.Erster);
      if (saetze.Zweiter > 0) settings.GetMwstIterator()[1].SetProzent(saetze.Zweiter);
      settings.SetDoppelBerechnung(saetze.Zweiter > 0);
      Verlange(rechnung.ChangeMwstSettingsTo(settings, nullptr), "the rate");
      SetzeFort(rechnung);
      Nimm(rechnung, Pos(auftrag), 1);
      return rechnung;
    };
    stelle(Neu<Y_TeilRechnung>(&auftrag), zuerst);
    errors.Clear();
    IBeleg& schluss = stelle(Neu<Y_SchlussRechnung>(&auftrag), zuletzt);
    EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERE_MWST"), !zuerst.Zweiter || zuletzt.Zweiter) << "the one who bills the rest";
    EXPECT_EQ(Folge<Y_Gutschrift>(schluss, &schluss).GetBelegSumme(Mandant), Betrag(erstattet));
    EXPECT_TRUE(errors.Has(L"ERF_HINT_TEILRECHNUNG_ANDERER_MWSTSATZ")) << GetMeldungen();
    errors.Clear();
  }
}

// 100.00 off goods at 19 % and at 7 %, which come back one after the other. The first refund takes all of it, half of
// it off goods that it does not have.
TEST_F(Erstattung, AFixedDiscountIsRefundedAtTheVatRatesThatItWasBilledAt) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 1, 1000);
  AddPosition(auftrag, 1, 1000, Stammdaten::Mwst7);
  AddBetragsZeile<Y_ZuAbschlagEntry>(auftrag, -100);
  auto& rechnung = FolgeMitSummen<Y_Rechnung>(auftrag);
  EXPECT_EQ(rechnung.GetBelegSumme(Mandant), Betrag(2147));
  auto &erste = Neu<Y_Gutschrift>(&rechnung), &zweite = Neu<Y_Gutschrift>(&rechnung);
  for (auto [gutschrift, zurueck] : {std::pair(&erste, 0), {&zweite, 1}}) {
    Nimm(*gutschrift, Pos(rechnung, zurueck), 1, &IPositionEntry::GetGutschreibbareStk);
    ASSERT_TRUE(gutschrift->UebernehmeZuAbschlagAusVorgBeleg(&rechnung));
  }
  EXPECT_EQ(zweite.GetBelegSumme(Mandant), Betrag(1070));
  auto& gelesene = SpeichereUndLade(erste);
  EXPECT_TRUE(gelesene.AktualisiereAlles());
  EXPECT_EQ(gelesene.GetBelegSumme(Mandant), Betrag(1077));  // 950.00 and 19 %, less 50.00 and 7 %
  Buchpruefung::Pruefe(*vorgang);
  AddBetragsZeile<Y_ZuAbschlagEntry>(gelesene, -50);
  EXPECT_EQ(gelesene.GetBelegSumme(Mandant), Betrag(1077 - 59.50));  // a fee on the window
  EXPECT_TRUE(gelesene.ChangeMwstKeyTo(Stammdaten::Mwst7, nullptr));
  EXPECT_EQ(gelesene.GetBelegSumme(Mandant), Betrag(963 - 53.50));
}

// Nor does the first refund take the freight and the discount off the turnover, or the commission, of its own goods
// alone.
class ErstattungInTeilen : public Abrechnung {
 protected:
  IPositionEntry& Add(const Y_ID& gruppe, const Y_ID& mwst = Stammdaten::Mwst19) {
    IPositionEntry& position = AddPosition(rechnung, 1, 1000, mwst);
    position.SetWarenGruppe(gruppe);
    position.SetProvision(gruppe);
    return position;
  }
  void Zaehle(IBeleg& beleg, int vorzeichen) {
    Y_UmsatzSummenErsteller summen(Y_AtUmsatzAnalyseArt::JeWarengruppe());
    Y_VertreterSummenErsteller vertreter;
    EXPECT_TRUE(summen.DoWork(&beleg) && vertreter.DoWork(&beleg));
    for (const auto& summe : summen.GetUmsatzSummen()) umsatz[summe.IdUmsatzTraeger] += summe.NettoSumme * vorzeichen;
    for (const auto& summe : vertreter.GetSummenJeProvisionsGruppe())
      provision[summe.IdUmsatzTraeger] += summe.NettoSumme * vorzeichen;
  }
  Y_Gutschrift& Erstatte(const std::vector<int>& positionen) {
    auto& gutschrift = Neu<Y_Gutschrift>(&rechnung);
    for (const int index : positionen) Nimm(gutschrift, Pos(rechnung, index), 1, &IPositionEntry::GetGutschreibbareStk);
    Verlange(gutschrift.UebernehmeZuAbschlagAusVorgBeleg(&rechnung), "the totals of the invoice");
    return gutschrift;
  }
  void ExpectJeGruppe(double rest) const {
    for (const auto& summen : {umsatz, provision})
      for (const auto& [gruppe, summe] : summen) EXPECT_EQ(summe, Betrag(rest)) << gruppe.ToString().ToUtf8();
  }

  Y_Rechnung& rechnung = Neu<Y_Rechnung>();
  std::map<Y_ID, Y_Currency> umsatz, provision;  // by goods group, and by commission group
};

TEST_F(ErstattungInTeilen, LeavesNothingInAnyGroup) {
  Add(Stammdaten::Fenster);
  Add(Stammdaten::Tueren);
  Add(Stammdaten::Tueren, Stammdaten::Mwst7);
  AddBetragsZeile<Y_LieferartEntry>(rechnung, 60);
  AddBetragsZeile<Y_ZuAbschlagEntry>(rechnung, -306);
  Zaehle(rechnung, 1);
  EXPECT_EQ(umsatz[Stammdaten::Fenster], Betrag(927));     // and 30.00 of the freight, less 103.00
  EXPECT_EQ(provision[Stammdaten::Fenster], Betrag(918));  // and 20.00, less 102.00
  for (const int zurueck : {0, 1, 2}) {
    Y_Gutschrift& gutschrift = Erstatte({zurueck});
    if (zurueck < 2)  // a fee that only this window, or this door, is charged with, and what is given back on top
      for (const int betrag : {-10, 30}) AddBetragsZeile<Y_ZuAbschlagEntry>(gutschrift, betrag);
    Zaehle(gutschrift, -1);
  }
  ExpectJeGruppe(-20);
}

// A window of 500.00 was exchanged for one of 499.90. The surcharge was a cent on both, and is 50.00 on one of them.
TEST_F(ErstattungInTeilen, NorDoesOneOfTwoThatCancelledOutMoveMillions) {
  Add(Stammdaten::Tueren);
  for (const auto& [preis, gruppe] : {std::pair(500.0, Stammdaten::Fenster), {-499.9, Stammdaten::Zubehoer}})
    AddPosition(rechnung, 1, preis, Stammdaten::Mwst7).SetWarenGruppe(gruppe);
  AddPosition(rechnung, 1, -1000).SetWarenGruppe(Stammdaten::Tueren);
  AddZeile<Y_ZuAbschlagEntry>(rechnung, [](auto& zeile) {
    zeile.SetMwst(Stammdaten::Mwst7);
    return zeile.SetZuschlagProzentTo(10);
  });
  Zaehle(Erstatte({1}), 1);
  EXPECT_EQ(umsatz[Stammdaten::Fenster] + umsatz[Stammdaten::Zubehoer], Betrag(550));
  EXPECT_EQ(umsatz[Stammdaten::Zubehoer], Betrag(-25));  // not -249,950.00
}

// The discounts are on one of the windows and on the door. The surcharge is on all goods, but taxed as those at 19 %.
TEST_F(ErstattungInTeilen, NorDoLinesThatConcernOnlySomeGoods) {
  Add(Stammdaten::Fenster).SetKundenRabattFaehig(false);
  Add(Stammdaten::Fenster).SetKundenRabattFaehig(true);
  Add(Stammdaten::Tueren).SetKundenRabattFaehig(true);
  Add(Stammdaten::Tueren, Stammdaten::Mwst7).SetKundenRabattFaehig(false);
  ASSERT_TRUE(rechnung.GetPositionsDaten()->AktualisiereAlles() && rechnung.AktualisiereAlles());
  AddBetragsZeile<Y_KundenRabattEntry>(rechnung, -60);
  Zaehle(rechnung, 1);
  EXPECT_EQ(umsatz[Stammdaten::Fenster], Betrag(1970));
  Zaehle(rechnung, -1);
  AddProzentZeile<Y_KundenRabattEntry>(rechnung, -10);
  AddProzentZeile<Y_ZuAbschlagEntry>(rechnung, 10);
  Zaehle(rechnung, 1);
  for (const auto& positionen : {std::vector{1, 2}, {0, 3}}) Zaehle(Erstatte(positionen), -1);
  ExpectJeGruppe(0);
}
}  // namespace
