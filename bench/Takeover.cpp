// All positions of a large document go into the next one, and back.
#include "Fenster.h"
#include "Growth.h"
#include "lumo/deductions/YAbzTab.h"
#include "lumo/documents/YAbschlagsZahlung.h"
#include "lumo/documents/YBelegListe.h"
#include "lumo/entries/YSumPosTabEntry.h"
#include "lumo/entries/YSumZubehoerEntry.h"
#include "lumo/pricereports/YBelegStatusReporter.h"
#include "lumo/printdata/YBelegDruckDatenErsteller.h"
#include "lumo/status/YPosUebData.h"
#include "lumo/subentries/YZubehoerListe.h"

namespace {
// The common part of the scenes below: Hin takes the positions over into `ziel`, Zurueck hands
// them back to `beleg`. One is the prepare step of the other, so each round starts from the right
// side. `ziel` is null until the constructor of the derived scene sets it.
struct Weg : FensterBeleg {
  Weg(const Y_LStringW& von, int anzahl) : FensterBeleg(von, anzahl, 0), quelle(beleg) {}
  // Where the positions are is told by the sums alone. That needs a document whose sum is not
  // zero; otherwise both tests would hold at once and neither way would do anything.
  bool IstDort() const { return ziel->GetBelegSumme(Mandant) == beleg->GetBelegSumme(Mandant); }
  bool IstHier() const { return ziel->GetBelegSumme(Mandant).IsZero(); }

  bool Hin() {
    // Lets Hin serve as a prepare step when all is there already, as in the second round of a
    // status report.
    if (IstDort()) return true;
    Y_PosUebDataListe alle;
    // Each position is offered with the quantity that can still be transferred.
    for (const IPositionEntry* position : *quelle->GetPositionsDaten())
      alle.AddTail(Y_PosUebData(position->GetKid(), position->GetUebergebbareStk()));
    return ziel->UebernehmePositionenAusBeleg(quelle, geaendert, alle) && IstDort();
  }
  bool Zurueck() { return IstHier() || (ziel->ReUebergebeAllePositionenAnVorgBeleg(beleg, geaendert) && IstHier()); }
  bool Berichte() const {
    Y_Report report;
    return Y_BelegStatusReporter().DoWork(beleg, report);
  }

  // `quelle` is the document that Hin takes from. It is `beleg` itself unless a derived scene sets
  // another, as InRechnung does.
  IBeleg *quelle, *ziel = nullptr;
  Y_BelegListe geaendert;
};

struct InAuftrag : Weg {  // with numbers that do not ascend
  explicit InAuftrag(int anzahl) : Weg(L"Y_Angebot", anzahl) {
    // For 1,000 positions, the first gets number 1000 and the last number 1.
    for (IPositionEntry* position : PosTab()) position->SetPosNbr(MakeString(anzahl--));
    ziel = &Neu(L"Y_Auftrag");
    ziel->GetPositionsDaten()->SetPosNrInkrMode(InkrErsteEbene);
  }
};
const Growth<InAuftrag> s_auftrag{{"TakeOver", "take over into an order", &Weg::Hin, &Weg::Zurueck},
                                  {"HandBack", "hand back from an order", &Weg::Zurueck, &Weg::Hin}};

struct InRechnung : Weg {
  explicit InRechnung(int anzahl) : Weg(L"Y_Auftrag", anzahl) {
    // The invoice takes from the delivery note, while the sums are still compared with the order,
    // and Zurueck hands back to the order.
    quelle = &Folge(L"Y_Lieferschein", *beleg, beleg);
    ziel = &Neu(L"Y_Rechnung", beleg);
  }
};
const Growth<InRechnung> s_rechnung{
    {"Bill", "bill a delivery", &Weg::Hin, &Weg::Zurueck},
    {"BilledStatusReport", "report of statuses after the invoice", &Weg::Berichte, &Weg::Hin}};

struct Gezaehlt : Weg {  // with an article whose quantity all windows make
  explicit Gezaehlt(int anzahl) : Weg(L"Y_Auftrag", anzahl) {
    auto dichtung = Y_PosTabEntryFactory::CreateSumPosTabEntry(&PosTab());
    Y_Kid_Array alle;
    // Collected before the summed article is added, so that its list refers to the windows only
    // and not to itself.
    for (const IPositionEntry* position : PosTab()) alle.AddTail(position->GetKid());
    Y_ErrorLog log;
    Verlange(dichtung->SetPosTabEntryData(*Artikel::CreateDaten(Artikel::Abdichtung), log) &&
                 dichtung->SetPosBezugsListe(alle) && PosTab().AddTail(std::move(dichtung)) &&
                 beleg->AktualisiereAlles(),
             "a summed position");
    ziel = &Neu(L"Y_Rechnung", beleg);
  }
};
const Growth<Gezaehlt> s_gezaehlt{{"BillSummed", "bill what an article sums", &Weg::Hin, &Weg::Zurueck},
                                  {"HandBackSummed", "hand it back", &Weg::Zurueck, &Weg::Hin}};

// The invoice gets the positions of two orders, one after the other. Only the second takeover is
// measured, when the invoice already holds the first.
struct VonZweien : FensterBeleg {  // orders from one quote, which has a handle for each window in one sum
  explicit VonZweien(int anzahl) : FensterBeleg(L"Y_Angebot", anzahl, 1) {
    auto griffe = Y_PosTabEntryFactory::CreateSumZubehoerEntry(&PosTab());
    // The sum refers to the first accessory of the first position, so the quote needs windows that
    // have one: hence the 1 passed to the base class.
    Verlange(
        griffe->SetRefZubehoerTo(dynamic_cast<Y_ZubehoerEntry*>(*PosTab().pElement(0)->GetZubehoerListe()->begin())) &&
            PosTab().AddTail(std::move(griffe)) && beleg->AktualisiereAlles(),
        "a sum of accessories");
    for (IBeleg*& auftrag : auftraege) {
      auftrag = &Neu(L"Y_Auftrag");
      Y_PosUebDataListe haelfte;
      // Each order takes one piece of each position. What can be transferred is asked anew for the
      // second order, after the first has taken its share.
      for (const IPositionEntry* position : PosTab())
        haelfte.AddTail(Y_PosUebData(position->GetKid(), position->GetUebergebbareStk().First(1)));
      Verlange(auftrag->UebernehmePositionenAusBeleg(beleg, geaendert, haelfte), "an order");
    }
    rechnung = &Neu(L"Y_Rechnung");
  }
  // Restores the state before the measured step: both orders get their pieces back, and then the
  // first is billed again. In the first round the invoice is empty, so there is nothing to hand
  // back.
  bool BerechneErsten() {
    return std::ranges::all_of(auftraege,
                               [&](IBeleg* auftrag) {
                                 return rechnung->GetPosStkZahl() == 0 ||
                                        rechnung->ReUebergebeAllePositionenAnVorgBeleg(auftrag, geaendert);
                               }) &&
           rechnung->UebernehmeAllePositionenAusVorgBeleg(auftraege[0], geaendert, {});
  }
  // Needs BerechneErsten before it. With 1,000 windows, one piece of each from both orders makes
  // at least 2,000; the summed accessories may add to that.
  bool BerechneZweiten() {
    return rechnung->UebernehmeAllePositionenAusVorgBeleg(auftraege[1], geaendert, {}) &&
           rechnung->GetPosStkZahl() >= 2 * positionen;
  }

  IBeleg *auftraege[2] = {}, *rechnung = nullptr;
  Y_BelegListe geaendert;
};
const Growth<VonZweien> s_vonZweien{{"BillSecond", "bill a second order with summed accessories",
                                     &VonZweien::BerechneZweiten, &VonZweien::BerechneErsten}};

struct InBestellung : Weg {
  explicit InBestellung(int anzahl) : Weg(L"Y_Auftrag", anzahl) { ziel = &Neu(L"Y_AusgehendeBestellung", beleg); }
  // Empties the purchase order by deleting its positions, instead of handing them back as Zurueck
  // does.
  bool Leere() {
    ziel->GetPositionsDaten()->RemoveAll();
    return true;
  }
  // Checks the number of positions, not the sums that Hin compares.
  bool Bestelle() {
    return ziel->UebernehmeAllePositionenAusVorgBeleg(beleg, geaendert, {}) &&
           ziel->GetPositionsDaten()->Anzahl() == positionen;
  }
};
const Growth<InBestellung> s_bestellung{
    {"Purchase", "take over into a purchase order", &InBestellung::Bestelle, &InBestellung::Leere}};

// So many screws in one line, each with a state of its own
struct Schrauben : TestVorgang {
  explicit Schrauben(int anzahl) : stueck(anzahl) { AddPosition(*auftrag, stueck, 0.15); }
  bool Bestelle() {
    Y_BelegListe geaendert;
    return bestellung->UebernehmeAllePositionenAusVorgBeleg(auftrag, geaendert, {});
  }
  bool Storniere() {
    bestellung->GetPositionsDaten()->RemoveAll();
    return true;
  }
  // The order matters: the delivered pieces go back first, so that the copy is taken while none is
  // delivered. Then the copy is cut to half, from 1,000 pieces to 500, and all 1,000 are delivered
  // behind its back.
  bool Bearbeite() {  // half of them go in an editor, while they are delivered
    Y_BelegListe geaendert;
    if (!schein->ReUebergebeAllePositionenAnVorgBeleg(auftrag, geaendert)) return false;
    kopie = auftrag->GetPositionsDaten()->CreateCopy(nullptr);
    kopie->pElement(0)->SetStueck(stueck / 2);
    return schein->UebernehmeAllePositionenAusVorgBeleg(auftrag, geaendert, {});
  }
  // Puts the edited copy back into the order. As all pieces are delivered by now, the line must
  // have the full 1,000 again and not the 500 of the copy. The copy is moved away, so Bearbeite
  // has to make a new one for each round.
  bool BeendeBearbeitung() {
    return auftrag->SetPositionen(std::move(kopie)) && auftrag->GetPositionsDaten()->pElement(0)->GetStueck() == stueck;
  }

  // The order of these members counts: the delivery note and the purchase order are made from
  // `auftrag`, which therefore has to be initialised before them.
  IBeleg* const auftrag = &Neu(L"Y_Auftrag");
  IBeleg* const schein = &Neu(L"Y_Lieferschein", auftrag);
  IBeleg* const bestellung = &Neu(L"Y_AusgehendeBestellung", auftrag);
  const int stueck;
  std::unique_ptr<Y_PosTab> kopie;
};
const Growth<Schrauben> s_schrauben{
    {"PurchasePieces", "purchase the pieces of a line", &Schrauben::Bestelle, &Schrauben::Storniere},
    {"EditSoldPieces", "end an editor of pieces that were sold meanwhile", &Schrauben::BeendeBearbeitung,
     &Schrauben::Bearbeite}};

struct InAbschlag : Weg {
  explicit InAbschlag(int anzahl) : Weg(L"Y_Auftrag", anzahl) { ziel = &NeuerAbschlag(); }
  IBeleg& NeuerAbschlag() {
    auto& abschlag = Neu<Y_AbschlagsZahlung>(beleg);
    abschlag.SetPosMode(true);
    return abschlag;
  }
  // Does its work once for a scene: the first down payment is filled, then a second one is made
  // that takes over from it. Later rounds find `zweiter` set and leave it as it is.
  bool BeginneZweiten() {
    return zweiter ||
           (Hin() && (zweiter = &NeuerAbschlag())->UebernehmeAllePositionenAusVorgBeleg(ziel, geaendert, {}));
  }
  bool DruckeZweiten() {
    return Y_BelegDruckDatenErsteller(workSpace.get(), nullptr)
        .DoWork(zweiter, Gp, {}, Y_AtLangtextExportFormat::RTFString(), Y_AtPictureExportFormat::Binaer());
  }

  // The exchange item is written once and then kept, for LiesAbzuege reads it into a table of its
  // own each time.
  bool SchreibeAbzuege() { return abzuege.GetCount() > 0 || (Hin() && Y_AbzTab::Of(*ziel)->ToExchangeItem(&abzuege)); }
  bool LiesAbzuege() {
    Y_AbzTab gelesen(ziel);
    // The table must have more entries than the document has positions: at least 1,001 for 1,000.
    return gelesen.FromExchangeItem(&abzuege) && gelesen.Anzahl() > positionen;
  }

  IBeleg* zweiter = nullptr;
  Y_ExchangeItemClass abzuege{L"abzuege"};
};
// All jobs of a size share one scene, so their order matters. PrintDownPayment stands last,
// because its prepare step leaves a second down payment behind that no other job expects.
const Growth<InAbschlag> s_abschlag{
    {"DownPayment", "take over into a down payment", &Weg::Hin, &Weg::Zurueck},
    {"CancelDownPayment", "hand back from a down payment", &Weg::Zurueck, &Weg::Hin},
    {"PrepaidStatusReport", "report of statuses after a down payment", &Weg::Berichte, &Weg::Hin},
    {"ReadDeductions", "read the table of a down payment", &InAbschlag::LiesAbzuege, &InAbschlag::SchreibeAbzuege},
    {"PrintDownPayment", "print a second down payment", &InAbschlag::DruckeZweiten, &InAbschlag::BeginneZweiten}};
}  // namespace
