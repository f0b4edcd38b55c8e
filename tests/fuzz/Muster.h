/*
 * Builds small sample processes and hands each to a callback, which the targets use to write their
 * first samples. ForEach makes a fresh Muster for each of the four filling methods, then adds a
 * process with a received order and one with an imported tender, each from a fixture of its own. A
 * process belongs to its fixture, so the callback has to be done with it when it returns. The
 * filling methods start from the document and position list of TestBeleg.
 */
#pragma once
#include "lumo/deductions/YAbzTab.h"
#include "lumo/deductions/YAbzTabEntryFactory.h"
#include "lumo/deductions/YNeueAbzTeilSummenEntry.h"
#include "lumo/documents/YAbschlagsZahlung.h"
#include "lumo/entries/YKonstruktionsVarEntry.h"
#include "lumo/entries/YSumPosTabEntry.h"
#include "lumo/entries/YSumZubehoerEntry.h"
#include "lumo/entries/YTechnikArtikelEntry.h"
#include "lumo/postab/YPosTabEntryFactory.h"
#include "lumo/postab/YSumTabEntryFactory.h"
#include "lumo/totalstable/YSumTabZeilenArten.h"
#include "support/FremdeDateien.h"
#include "support/TestBeleg.h"
#include "support/TestGaeb.h"
#include "support/TestTechnik.h"
#include "support/TestTransfer.h"
#include "support/TestVariante.h"

// Processes to start from: several small ones, since a run takes as long as its input is large.
class Muster : public TestBeleg {
 public:
  // The callers use the names as file names, so two equal ones would overwrite each other.
  static void ForEach(const std::function<void(const std::string& name, Y_VkVorgang& vorgang)>& take) {
    using Fuelle = void (Muster::*)();
    for (const auto& [name, fuelle] :
         std::initializer_list<std::pair<const char*, Fuelle>>{{"fenster", &Muster::Fenster},
                                                               {"artikel", &Muster::Waren},
                                                               {"auftrag", &Muster::Auftrag},
                                                               {"raten", &Muster::Raten}}) {
      // A new object for each method keeps the entries of one sample out of the next and the
      // samples small.
      Muster muster;
      (muster.*fuelle)();
      take(name, *muster.vorgang);
    }
    {
      TestTransfer firma;
      firma.vorgang->InsertBeleg(firma.Empfange(FremdeDateien::Bestellung("GUTMANN")), true);
      take("eingang", *firma.vorgang);
    }
    using namespace X83;
    TestGaeb gaeb;
    gaeb.Import(Tender(
        Category("01", List(Item("10", "<Qty>2</Qty>" + Description("Fenster", Gap(1))) + Markup("20", "AllInCat")))));
    // The price is set after the import, on the entry that item 10 of the tender became.
    gaeb.SetPrice(gaeb.Entry(L"ID10"), 100);
    take("lv", *gaeb.vorgang);
  }

 private:
  using Factory = Y_PosTabEntryFactory;
  Muster() : TestBeleg(Ausland) {}
  void TestBody() override {}

  void Fenster() {
    // The window has to exist first, since the variant is made from it.
    Verlange(posTab->AddTail(CreateVariante(AddFenster({.farbig = true, .mitRollladen = true}, 2))), "variant");
    Fill(AddZeile(L"Y_TechnikArtikelEntry"), TechnikArtikel());
  }

  void Waren() {
    Y_ArtikelEntry& gitter = AddArtikel(Artikel::Insektenschutz, 2);
    const Y_ZubehoerEntry& griff = AddZubehoer(gitter, Artikel::Schlossgriff);
    auto griffe = Factory::CreateSumZubehoerEntry(posTab);
    // The summed entry refers to the handle, which must already hang on its article. The reference
    // is set before the entry is moved into the list.
    Verlange(griffe->SetRefZubehoerTo(&griff) && posTab->AddTail(std::move(griffe)), "summed accessories");
    auto fugen = Factory::CreateSumPosTabEntry(posTab);
    Fill(*fugen, Artikel::CreateDaten(Artikel::Abdichtung));
    // The article is referred to by its id here, not by pointer.
    fugen->SetPosBezugsListe({gitter.GetKid()});
    Verlange(posTab->AddTail(std::move(fugen)), "summed positions");
    for (const Y_LStringW& art : Y_String_Array{L"Y_TextEntry", L"Y_ZwSumEntry", L"Y_UmbruchEntry"}) AddZeile(art);
  }

  void Auftrag() {
    AddPosition(*beleg, 2, 100, Stammdaten::Mwst7);
    Y_SumTab* const summen = beleg->GetSummenDaten();
    auto kran = Y_SumTabEntryFactory::CreateZuAbschlagEntry(summen);
    auto rabatt = Y_SumTabEntryFactory::CreateKundenRabattEntry(summen);
    // The position has one tax rate and the crane another, so the totals have to deal with two.
    kran->SetMwst(Stammdaten::Mwst19);
    Verlange(kran->SetZuschlagBetragTo(Mandant, Betrag(40)) && rabatt->SetZuschlagProzentTo(-5) &&
                 summen->AppendEntry(std::move(kran)) && summen->AppendEntry(std::move(rabatt)) &&
                 beleg->AktualisiereAlles(),
             "totals");
    // The totals are up to date before the order is derived from the quote. The last two documents
    // both follow from the order, not from each other.
    IBeleg& auftrag = Folge(L"Y_Auftrag", *beleg);
    Folge(L"Y_BetriebsAuftrag", auftrag, &auftrag);
    Folge(L"Y_Lieferschein", auftrag, &auftrag);
  }

  void Raten() {
    IBeleg& auftrag = Neu(L"Y_Auftrag");
    AddPosition(auftrag, 2, 100);
    auto& abschlag = Neu<Y_AbschlagsZahlung>(&auftrag);
    auto rate = Y_AbzTabEntryFactory::CreateNeueAbzTeilSummenEntry(abschlag.GetAbschlagsZahlungsDaten());
    rate->SetMwstId(Stammdaten::Mwst19);
    // The amounts fit the rate: 100 net plus 19 percent is 119 gross.
    rate->SetMwstPrz(Y_Prozent(19));
    rate->SetNettoBetrag(Betrag(100), Betrag(100));
    rate->SetBruttoBetrag(Betrag(119), Betrag(119));
    Verlange(abschlag.GetAbschlagsZahlungsDaten()->AppendEntry(std::move(rate)) && abschlag.AktualisiereAlles(),
             "rate");
    // The inner call runs first, so the credit note follows a final invoice that is already there.
    Neu(L"Y_Gutschrift", &Folge(L"Y_SchlussRechnung", auftrag, &auftrag));
  }
};
