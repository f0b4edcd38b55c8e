/*
 * Builds the exchange tree of a tender in memory, without a file, and has it read into a bill of
 * quantities. Titel, Position and Zuschlag append rows to zeilen in the order of the calls; Lies
 * turns the whole tree into lv and puts that into the process. Rows must therefore be added before
 * Lies, while Entry, SetPreis, SetRabatt and Zerlege work on lv and need Lies to be done.
 */
#pragma once
#include "lumo/boq/YBelegLvDatenEinleser.h"
#include "lumo/boq/YLeistungsVerzeichnis.h"
#include "lumo/boq/YLeistungsVerzeichnisManager.h"
#include "lumo/boq/YLvTab.h"
#include "lumo/boq/YLvTabEntryPreis.h"
#include "lumo/postab/YPosNummer.h"
#include "support/TestVorgang.h"

// A tender, as the reader of its file hands it over, and the bill of quantities that comes of it.
class TestLv : public testing::Test, public TestVorgang {
 protected:
  using Item = Y_ExchangeItemClass;
  explicit TestLv(const Y_ID& regionalschema = Stammdaten::Inland) : TestVorgang(regionalschema) {
    ausschreibung.AddVersionEntry(1);
  }

  // The id is derived from the number, "1.1.10" giving "ID1.1.10", and Zuschlag relies on the same
  // rule. The row is returned so that a caller can add further fields before Lies.
  Item& Zeile(const Y_LStringW& klasse, const Y_LStringW& nummer) {
    Item& zeile = zeilen.AddNew<Item>(klasse);
    zeile.AddItem(L"gaebnr", L"ID" + nummer);
    zeile.AddItem(L"pos_lv", nummer);
    zeile.AddItem(L"kurzbez", L"Text " + nummer);
    return zeile;
  }
  Item& Titel(const Y_LStringW& nummer) { return Zeile(L"y_categoryentry", nummer); }
  Item& Position(const Y_LStringW& nummer, double menge, const Y_LStringW& einheit = L"Stck") {
    Item& zeile = Zeile(L"y_itementry", nummer);
    zeile.AddItem(L"menge", menge);
    zeile.AddItem(L"einheit", einheit);
    return zeile;
  }
  void NachLohnUndStoffen(Item& position) {  // its price is asked for in these two shares
    position.AddItem(L"preis_split", true);
    position.AddItem(L"preis_anz_split", 2);
    // The list of shares belongs to the whole tender and is added once, however many positions are
    // split.
    if (ausschreibung.GetItem(L"einheitspreisanteile")) return;
    Y_LvTabEpSplitInfo anteile;
    anteile.AddTail({L"Wages", L"Lohn"});
    anteile.AddTail({L"Materials", L"Stoffe"});
    anteile.ToExchangeItem(&ausschreibung.AddNew<Item>(L"einheitspreisanteile"));
  }
  void Zuschlag(const Y_LStringW& nummer, const Y_String_Array& auf) {
    auto& liste = Zeile(L"y_markupitementry", nummer).AddNew<Y_ExchangeItemSequence>(L"posliste");
    // Only ids are noted, so a position may be named before its row exists, as 2.10 is in
    // LiesBeispiel.
    for (const Y_LStringW& position : auf) liste.AddItem(L"gaebnr", L"ID" + position);
  }

  void Lies() {
    auto neu = std::make_unique<Y_LeistungsVerzeichnis>(Y_KidFactory::GetNewKid());
    // Kept as a raw pointer, because neu is moved into the process at the end and is empty
    // afterwards.
    lv = neu.get();
    lv->SetBelegNummer(Y_LStringW(L"LV-1"));
    Verlange(lv->InitFromVorgang(vorgang), "defaults");
    Y_BelegLvDatenEinleser einleser;
    const bool gelesen = einleser.DoWork(lv, &ausschreibung);
    Verlange(gelesen, "reading the tender " + einleser.GetError().ToString().ToUtf8());
    Verlange(vorgang->InsertBeleg(std::move(neu), true), "inserting");
  }
  // 1.1: 400 at 19 % and 200 at 7 %, beside an alternative. 1.2: 10 % on 400 and 1000. 2: 1000.
  void LiesBeispiel() {
    Titel(L"1");
    Titel(L"1.1");
    Position(L"1.1.10", 4);
    Position(L"1.1.20", 2.5, L"m²").AddItem(L"mwst_prz", 7.0);
    Position(L"1.1.30", 1).AddItem(L"alternativ", true);
    Titel(L"1.2");
    Zuschlag(L"1.2.10", {L"1.1.10", L"1.1.30", L"2.10"});
    Titel(L"2");
    Position(L"2.10", 1);
    Lies();
    // Prices come after reading, since the rows carry none: 4 at 100 make 400, and 2.5 at 80 make
    // 200.
    SetPreis(L"1.1.10", 100);
    SetPreis(L"1.1.20", 80);
    SetPreis(L"1.1.30", 999);
    SetPreis(L"2.10", 1000);
    // A negative discount is a surcharge: 10 % of 400 + 1000 is 140. With the alternative at 999
    // counted in, it would be 239.90.
    SetRabatt(L"1.2.10", -10);
  }

  Y_LvTab& Tabelle() const { return *lv->GetLeistungsVerzeichnisDaten(); }
  ILvTabEntry& Entry(const Y_LStringW& nummer) const {
    for (ILvTabEntry* const entry : Tabelle())
      if (entry->GetLvNbr().ToString() == nummer) return *entry;
    throw std::runtime_error("no entry " + nummer.ToUtf8());
  }
  Y_Currency Gesamt(const Y_LStringW& nummer) const { return Entry(nummer).GetGesamtPreis(Mandant); }
  void SetPreis(const Y_LStringW& nummer, double preis) {
    Verlange(Entry(nummer).GetArtikelPreis().ChangeArtikelPreisTo(Mandant, Betrag(preis), changed), "price");
    Verlange(lv->AktualisiereAlles(), "sums");
  }
  void SetRabatt(const Y_LStringW& nummer, double prozent) {
    Verlange(Entry(nummer).GetArtikelPreis().ChangeRabattProzentTo(Mandant, prozent, changed), "discount");
    Verlange(lv->AktualisiereAlles(), "sums");
  }
  // The entry becomes a main item with parts "a", "b" ..., of which the first has its price.
  void Zerlege(const Y_LStringW& nummer, int teile) {
    Y_ListPos pos;
    Y_LvTabEntryListe neue;
    const ILvTabEntry* const item = Tabelle().pFindKey(Entry(nummer).GetKid(), pos);
    // item points into the table, so the parts are made before RemoveAt takes the entry out. neue
    // is local, hence the copies that go into the table. A reference to the old entry must not be
    // used afterwards.
    Verlange(Y_LeistungsVerzeichnisManager::CreatePositionsZerlegung(&Tabelle(), item, teile, neue), "parts");
    Tabelle().RemoveAt(pos);
    for (int i = neue.Anzahl() - 1; i >= 0; --i) Tabelle().InsertBefore(pos, neue.pElement(i)->CreateCopy(nullptr));
  }

  Item ausschreibung{L"beleg"};
  // Refers into ausschreibung, which must therefore stay declared before it; members are
  // initialised in the order of their declaration.
  Y_ExchangeItemSequence& zeilen = ausschreibung.AddNew<Y_ExchangeItemSequence>(L"posliste");
  Y_LeistungsVerzeichnis* lv = nullptr;
  bool changed = false;
};
