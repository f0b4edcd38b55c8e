// Whatever was agreed for a window, in euros or in the dollars of its customer, it costs the same on every way that it
// can take: as an order and its invoices, whole and in parts, as a copy, and through a file.
#include "host/Artikel.h"
#include "lumo/checkers/YLumoSettings.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/positionprice/YPositionsPreis.h"
#include "lumo/prices/YPosTabEntryPreis.h"
#include "lumo/process/YVorgangManager.h"
#include "lumo/subentries/YPosExtensionListe.h"
#include "lumo/subentries/YPositionsListe.h"
#include "lumo/subentries/YZubehoerEntry.h"
#include "lumo/subentries/YZubehoerListe.h"
#include "support/TestUebernahme.h"

namespace {

// Agrees a price for a window in one of nine ways, sends the quote along one of eight, and expects
// the same sums in euros and dollars at the end. Angebot builds three windows with a shutter and a
// handle, an entry of the first table sets the price, and an entry of the second returns the
// documents that together hold all pieces. Summe refreshes and adds up these documents, so that
// parts can be held against the whole. A changed position has to go through Melde before totals
// are formed from it.
class PreisWege : public TestUebernahme {
 protected:
  PreisWege() : TestUebernahme(Ausland) {}
  using Belege = std::vector<IBeleg*>;  // which together have all pieces

  // Returns a document without positions that has the rate of its predecessor, so that what is put
  // in later is converted at the agreed rate.
  IBeleg& Neuer(IBeleg& vorgaenger, const Y_LStringW& art, const IBeleg* referenz = nullptr) {
    IBeleg& beleg = Neu(art, referenz);
    Verlange(beleg.UebernehmeWaehrungAusVorgBeleg(&vorgaenger), "rate");
    return beleg;
  }
  IBeleg& Alles(IBeleg& vorgaenger, const Y_LStringW& art, const IBeleg* referenz = nullptr) {
    IBeleg& beleg = Neuer(vorgaenger, art, referenz);
    NimmAlles(beleg, vorgaenger);
    return beleg;
  }
  // Makes two documents: of three windows the first gets one, and the second the other two. The
  // argument offene is the method that tells how many pieces are still open for this kind of
  // document, as deliveries and credit notes count them differently from orders.
  Belege InTeilen(IBeleg& vorgaenger, const Y_LStringW& art, Stuecke offene = &IPositionEntry::GetUebergebbareStk,
                  const IBeleg* referenz = nullptr) {
    IBeleg& erster = Neuer(vorgaenger, art, referenz);
    Nimm(erster, Pos(vorgaenger), 1, offene);
    return {&erster, &Alles(vorgaenger, art, referenz)};
  }
  // Hands a position that was changed in place back to its table, at the place where its key is
  // found. It must be in the table already.
  static void Melde(IPositionEntry& position) {
    Y_ListPos pos;
    position.GetPosTab()->pFindKey(position.GetKid(), pos);
    position.GetPosTab()->UpdateAt(pos, &position);
  }
  IBeleg& Angebot() {
    auto& angebot = Neu<Y_Angebot>();
    IPositionEntry& fenster = AddKonstruktion(angebot, {.farbig = true, .mitRollladen = true}, 3);
    auto griff = std::make_unique<Y_ZubehoerEntry>(Y_KidFactory::GetNewKid(), &fenster);
    Y_ErrorLog log;
    // The data must go in before the move, after which the window owns the handle and griff is
    // null.
    Verlange(griff->SetPosTabEntryData(*Artikel::CreateDaten(Artikel::Griff), log) &&
                 fenster.AppendZubehoer(std::move(griff)),
             "an accessory");
    Melde(fenster);
    return angebot;
  }
  // Refreshes the positions before the document, and then reads the sum of the positions, in which
  // totals lines such as freight have no part.
  static Y_Currency Summe(const Belege& belege, Y_LumoAnsicht ansicht) {
    Y_Currency summe;
    for (IBeleg* beleg : belege) {
      EXPECT_TRUE(beleg->GetPositionsDaten()->AktualisiereAlles() && beleg->AktualisiereAlles());
      summe += beleg->GetBelegPositionsSumme(ansicht);
    }
    return summe;
  }
  // The price editors want a place to report a change to. The test does not read it.
  bool changed = false;
};

TEST_F(PreisWege, AnAgreedPriceStaysToTheCent) {
  // Works on a single entry, and so serves the window as well as its shutter and its handle.
  const auto zeile = [](IPosTabEntry& entry, Y_LumoAnsicht ansicht) { return entry.CreatePreisBearbeiter(ansicht, 0); };
  const auto ganze = [](IPositionEntry& fenster, Y_LumoAnsicht ansicht) {
    return fenster.CreatePositionsPreisBearbeiter(ansicht, 0);
  };
  // Each entry tells whether the price was accepted. The first leaves the list price as it is.
  const std::pair<const char*, std::function<bool(IPositionEntry&)>> preise[] = {
      {"of the list", [](auto&) { return true; }},
      {"euros", [&](auto& f) { return zeile(f, Mandant)->ChangeArtikelPreisTo(Betrag(251.37), changed); }},
      {"dollars", [&](auto& f) { return zeile(f, Gp)->ChangeArtikelPreisTo(Betrag(251.37), changed); }},
      {"dollars a piece", [&](auto& f) { return ganze(f, Gp)->ChangeEinzelPreisTo(Betrag(611.11), changed, true); }},
      {"dollars in all", [&](auto& f) { return ganze(f, Gp)->ChangeGesamtPreisTo(1999.99, true); }},
      {"euros in all", [&](auto& f) { return ganze(f, Mandant)->ChangeGesamtPreisTo(1999.99, true); }},
      {"discount", [&](auto& f) { return zeile(f, Mandant)->ChangeRabattProzentExternTo(12.5, changed); }},
      {"of its shutter",
       [&](auto& f) {
         // Relies on the shutter that Angebot gives the window, as the next one relies on the
         // handle.
         return zeile(*f.GetPosExtensionListe()->pLast(), Gp)->ChangeArtikelPreisTo(Betrag(77.77), changed);
       }},
      {"of its handle", [&](auto& f) {
         return zeile(*f.GetZubehoerListe()->pFirst(), Gp)->ChangeArtikelPreisTo(Betrag(7.77), changed);
       }}};
  const std::pair<const char*, std::function<Belege(IBeleg&)>> wege[] = {
      {"orders in parts", [&](IBeleg& angebot) { return InTeilen(angebot, L"Y_Auftrag"); }},
      {"invoices in parts", [&](IBeleg& angebot) { return InTeilen(Alles(angebot, L"Y_Auftrag"), L"Y_Rechnung"); }},
      {"deliveries in parts",
       [&](IBeleg& angebot) {
         // The order is declared first because the invoice is made from it. Both deliveries go
         // into that one invoice, which is returned alone: the deliveries hold the same pieces,
         // and would count them twice.
         IBeleg &auftrag = Alles(angebot, L"Y_Auftrag"), &rechnung = Neuer(auftrag, L"Y_Rechnung");
         for (IBeleg* lieferung : InTeilen(auftrag, L"Y_Lieferschein", &IPositionEntry::GetLieferbareStk, &auftrag))
           NimmAlles(rechnung, *lieferung);
         return Belege{&rechnung};
       }},
      {"credit notes in parts",
       [&](IBeleg& angebot) {
         IBeleg& rechnung = Alles(Alles(angebot, L"Y_Auftrag"), L"Y_Rechnung");
         // Credit notes refer to their invoice, and their sums are positive here, so they can be
         // compared with the quote directly.
         return InTeilen(rechnung, L"Y_Gutschrift", &IPositionEntry::GetGutschreibbareStk, &rechnung);
       }},
      {"partial and final invoice",
       [&](IBeleg& angebot) {
         IBeleg& auftrag = Alles(angebot, L"Y_Auftrag");
         auto& teil = Neu<Y_TeilRechnung>(&auftrag);
         Verlange(teil.UebernehmeWaehrungAusVorgBeleg(&auftrag), "rate");
         SetzeFort(teil);
         Nimm(teil, Pos(auftrag), 1);
         // The final invoice goes on from the partial one by SetzeFort, and so needs no call for
         // the rate.
         auto& schluss = Neu<Y_SchlussRechnung>(&auftrag);
         SetzeFort(schluss);
         NimmAlles(schluss, auftrag);
         return Belege{&schluss};  // which shows all
       }},
      {"copied lines",
       [&](IBeleg& angebot) {
         IBeleg& kopie = Neuer(angebot, L"Y_Angebot");
         Y_PositionsListe fenster;
         fenster.AddTail(&Pos(angebot));
         Verlange(kopie.KopierePositionen(fenster, {}), "copying");
         return Belege{&kopie};
       }},
      {"a file",
       [&](IBeleg& angebot) {
         IBeleg& gelesen = Neuer(angebot, L"Y_Angebot");
         // The file is an exchange item in memory: what the quote writes into it is read straight
         // into a second quote.
         Y_ExchangeItemClass datei(angebot.LowerClassName());
         Verlange(angebot.ToExchangeItem(&datei) && gelesen.ImportierePositionenAusXML(&datei, nullptr), "reading");
         return Belege{&gelesen};
       }},
      {"split", [&](IBeleg& angebot) {
         // One window gets a line of its own within the quote, so the quote itself still holds all
         // three.
         Verlange(Teile(Pos(angebot), 1), "splitting");
         return Belege{&angebot};
       }}};
  for (const auto& [preis, vereinbare] : preise)
    for (const auto& [weg, gehe] : wege) {
      SCOPED_TRACE(std::string(preis) + ", " + weg);
      IBeleg& angebot = Angebot();
      ASSERT_TRUE(vereinbare(Pos(angebot)));
      Melde(Pos(angebot));
      // At this rate rounding shows: 251.37 euros are 335.25 dollars, and three times that is
      // 1,005.75, but 754.11 euros converted at once are 1,005.76.
      ASSERT_TRUE(angebot.AktualisiereAlles() && angebot.AktualisiereGpPreise(1.3337, nullptr));
      // Both sums are taken before the quote goes its way, since splitting changes the quote
      // itself.
      const Y_Currency euro = Summe({&angebot}, Mandant), dollar = Summe({&angebot}, Gp);
      const Belege belege = gehe(angebot);
      EXPECT_EQ(Summe(belege, Mandant), euro);
      EXPECT_EQ(Summe(belege, Gp), dollar);
      // The ids are collected first because deleting would change the list while it is walked. The
      // next pass then starts without documents whose pieces could count.
      Y_Kid_Array alle;
      for (const IBeleg* beleg : vorgang->GetBelegIterator()) alle.AddTail(beleg->GetKid());
      for (const Y_ID& kid : alle) ASSERT_TRUE(vorgang->DeleteBeleg(kid));
    }
}

}  // namespace
