/*
 * Builds invoices whose positions and surcharge lines carry accounts, commission groups and tax
 * keys, and turns exchange trees into short strings that a test can compare. The constructor saves
 * the master data first and then opens an invoice; Buche and AddZeile add to whichever document
 * beleg points to at that moment. The static readers need no fixture state and work on the item
 * handed to them. Both forms of Werte have a text for what is not there, while Summe takes the
 * list and its values for granted.
 */
#pragma once
#include "platform/trade/YStammdaten.h"
#include "support/TestSummen.h"

// An invoice to be filled as a quote of TestSummen, two revenue accounts and two commission groups, and the means to
// read the trees that go to the books.
class TestBuecher : public TestSummen {
 protected:
  using Item = Y_ExchangeItemClass;
  static constexpr Y_ID Ware{8400}, Leistung{8401};  // "8400", "8401"
  static constexpr Y_ID GruppeA{901}, GruppeB{902};  // "A", "B"

  explicit TestBuecher(const Y_ID& regionalschemaDesKunden = Stammdaten::Inland) : TestSummen(regionalschemaDesKunden) {
    for (const Y_ID& konto : {Ware, Leistung}) Lege<IErloesKonto>(YGetErloesKontenServer(), konto, konto.ToString());
    Lege<Y_Stammsatz>(YGetProvisionsGruppenServer(), GruppeA, L"A");
    Lege<Y_Stammsatz>(YGetProvisionsGruppenServer(), GruppeB, L"B");
    Beginne(L"Y_Rechnung");
  }
  // Points beleg to a new document, so lines added afterwards go there and no longer to the
  // invoice of the constructor.
  void Beginne(const Y_LStringW& className) {
    beleg = &Neu(className);
    Verlange(beleg->ChangeKdRabBerechnungsArtTo(Y_AtKdRabBerechnungsArt::QuendKundenRabatt(), nullptr), "discounts");
  }

  IPositionEntry& Buche(const Posten& posten, const Y_ID& konto = Ware, const Y_ID& gruppe = GruppeA) {
    IPositionEntry& position = Add(posten);
    position.SetErloeskonto(konto);
    position.SetFibuKostenStelle(Y_KidFactory::GetKidKeinenEintrag());
    position.SetProvision(gruppe);
    return position;
  }
  struct Zeile {
    double Betrag = 0, Prozent = 0;
    Y_ID Mwst = Mwst19, Konto = Y_KidFactory::GetKidKeinenEintrag();
    bool AufPositionen = false;
  };
  template <class Art = Y_ZuAbschlagEntry>
  Art& AddZeile(const Zeile& werte) {
    // A percentage other than 0 wins over the amount: {50, 3} gives a line of 3 percent and drops
    // the 50, {50, 0} gives one of 50. The reference to the positions is set only on request; if
    // it is refused, the value is skipped and the lambda returns false.
    Art& zeile = Add<Art>([&](Art& neue) {
      neue.SetMwst(werte.Mwst);
      neue.SetMwst2(Mwst7);
      return (!werte.AufPositionen || neue.SetSummenBezug(Y_AtZuAbschlagsSummenBezug::PosSummenBezug())) &&
             (werte.Prozent ? Prozent(werte.Prozent)(neue) : Absolut(werte.Betrag)(neue));
    });
    zeile.SetErloesKontoID(werte.Konto);
    zeile.SetFibuKostenStelleID(Y_KidFactory::GetKidKeinenEintrag());
    // Comes last, so that the update sees the account and the cost centre set above.
    Verlange(beleg->AktualisiereAlles(), "a line");
    return zeile;
  }

 public:
  // The values of an item, with blanks between them; "-" is null and "?" missing. A number is that of a cell too.
  static std::string Werte(const Item& item, const Y_String_Array& keys) {
    std::string text;
    for (const Y_LStringW& key : keys) {
      // A key that names a cell leads to an item class, whose value lies one level deeper: for a
      // cell "preis" the key read is "preis.wert".
      const Y_ExchangeValue* wert = item.GetItemValue(item.GetItemClass(key) ? key + L".wert" : key);
      text += text.empty() ? "" : " ";
      text += !wert                                      ? "?"
              : wert->IsNull()                           ? "-"
              : wert->GetType() == AT_DataType::Currency ? Text(wert->GetCurrencyValue())
                                                         : wert->GetStringValue().ToUtf8();
    }
    return text;
  }
  static Texte Werte(const Item& item, const Y_LStringW& liste, const Y_String_Array& keys) {
    // A list that is not there answers with the one line "no list", an empty one with no lines, so
    // a test can tell them apart.
    if (!item.GetItemSequence(liste)) return {"no list"};
    Texte zeilen;
    for (const auto& zeile : *item.GetItemSequence(liste))
      zeilen.push_back(Werte(*zeile->GetExchangeItemClass(), keys));
    return zeilen;
  }
  // The list must exist and every row must have the key, since neither pointer is tested; an empty
  // list gives a default-constructed Y_Currency.
  static Y_Currency Summe(const Item& item, const Y_LStringW& liste, const Y_LStringW& key) {
    Y_Currency summe;
    for (const auto& zeile : *item.GetItemSequence(liste))
      summe += zeile->GetExchangeItemClass()->GetItemValue(key)->GetCurrencyValue();
    return summe;
  }
  static bool Nennt(const Y_Error& error, const Y_LStringW& key) {
    return std::ranges::count(error.ErrorItemListe(), key, &Y_ErrorItem::GetKey) > 0;
  }
  static std::string Gruende(const Y_Visitor& ersteller) { return ersteller.GetError().ToString().ToUtf8(); }

 private:
  template <class Satz>
  void Lege(Y_StammdatenServer<Satz>& server, const Y_ID& kid, const Y_LStringW& kurzBez) {
    Satz satz;
    satz.SetKid(kid);
    satz.SetKurzBez(kurzBez);
    Verlange(server.Save(satz, NoError()), "master data");
  }
};
