// Invoices of every kind from random business. Betrieb::Erstelle checks their sums, tools/check-standards the rest.

#include "Betrieb.h"
#include "host/Artikel.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/postab/YPosTabEntryFactory.h"
#include "lumo/prices/YPosTabEntryPreis.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/subentries/IPosExtensionEntry.h"
#include "lumo/subentries/IZubehoerEntry.h"
#include "lumo/subentries/YPosExtensionListe.h"
#include "platform/screen/IRTFStream.h"
#include "platform/trade/YServiceRecords.h"
#include "support/Walk.h"

namespace {
// Draws one invoice per object: the constructor draws the business, Erstelle picks one of three
// routes, and each route starts from MitPositionen and may add conditions and deductions before
// Betrieb checks the result. All draws come from the Wuerfel base and run in a fixed order,
// through separate statements or braces, so one series of numbers stands for one invoice. Adding,
// removing or moving a draw changes what is drawn after it.
class Zufall : Wuerfel {
 public:
  // The base gets the seed and is constructed before the members, so Selten can already draw while
  // m_b is initialised.
  Zufall(Land land, int saat)
      : Wuerfel(unsigned(saat)),
        m_name("random-" + std::to_string(saat)),
        m_b(land, Selten(4) ? Betrieb::Ausland : Stammdaten::Inland) {
    if (Selten(6))
      m_b.SetMwstArt(Selten(2) ? Y_AtMWSTBerechnungsArt::NachParagraph13() : Y_AtMWSTBerechnungsArt::OhneBerechnung());
    if (Selten(4)) m_b.ansicht = Betrieb::Mandant;
    m_b.italienisch.SetVerrechnen(Selten(4));
    if (Selten(3)) m_b.anschrift.SetName(L"Bau " + Text());
    if (Selten(3)) m_b.anschrift.SetStrasse(L"Weg " + Text());
    // Comes after SetMwstArt because it asks whether VAT is still calculated; only then, and only
    // in Germany, is the VAT id emptied.
    if (land == Deutschland && m_b.vorgang->GetMwstSettings().IsMwstBerechnungAktiv() && Selten(3)) m_b.umstId = {};
  }

  // The handler spans the whole body and adds a failure that does not end the test, so the loop
  // goes on with the next seed. m_name carries the seed to repeat.
  void Erstelle() try {
    IBeleg& beleg = Selten(2) ? RechnungOderGutschrift() : Selten(2) ? Abschlaege() : Teilrechnungen();
    if (Selten(3)) beleg.SetBezeichnung(Text(), L"\n");
    m_b.Erstelle(Selten(4) ? m_b.SpeichereUndLade(beleg) : beleg, m_name);
  } catch (const std::runtime_error& fehler) {
    ADD_FAILURE() << m_name << ": " << fehler.what() << "\n" << m_b.GetMeldungen();
  }

 private:
  // Picks a number from 1 to einmalIn and is true for the 1, so Selten(2) holds about every second
  // time and Selten(12) once in twelve.
  bool Selten(int einmalIn) { return Zahl(1, einmalIn) == 1; }
  // Whole cents, never zero: Betrag(900) gives 0.01 to 900.00. A price of zero has to be chosen by
  // the caller, as AddPosition does.
  double Betrag(int bis) { return Zahl(1, bis * 100) / 100.0; }
  Y_ID Key() {
    return std::array{Betrieb::Mwst19, Betrieb::Mwst19, Betrieb::Mwst7, Betrieb::Montage19,
                      Betrieb::Steuerfrei}[Zahl(0, 4)];
  }

  Y_LStringW Text() {  // as pasted from anywhere
    const Y_LStringW stuecke[] = {L"Tür ", L"<b>&\"'", L"]]>", L"5 €",  L"„–“",  L"\n", L"\t",
                                  L" ",    L"Łódź",    L"🪟",  L"\x01", L"\x85", L"#"};
    Y_LStringW text;
    for (int n = Selten(6) ? 500 : Zahl(0, 4); n > 0; --n) text += stuecke[Zahl(0, std::size(stuecke) - 1)];
    return text;
  }
  Y_LStringW Darstellung() {
    using Art = Y_AtZubehoerPreisDarst;
    return std::array{Art::EinzelPreis(), Art::Verrechnet(), Art::Verborgen(), Art::Unterdrueckt()}[Zahl(0, 3)].Get();
  }

  IPositionEntry& AddPosition(IBeleg& beleg) {
    const int stueck = Selten(20) ? Zahl(20, 60) : Zahl(1, 12);
    const Y_ID key = Key();
    const double preis = Selten(12) ? 0 : Betrag(Selten(4) ? 1 : 900);
    switch (Zahl(0, 6)) {
      case 0: return m_b.AddFlaeche(beleg, stueck, Zahl(1000, 90000) / 10000.0, preis, key);
      // A negative area of 0.1 to 0.9 makes the position a deduction, and a quarter of the price
      // brings in fractions of a cent: 10.01 / 4 = 2.5025.
      case 1: return m_b.AddFlaeche(beleg, 1, -Zahl(1000, 9000) / 10000.0, preis / 4, key);
      case 2:
        // Of the values drawn above, a construction takes only stueck. The braces evaluate their
        // draws from left to right, which the arguments of a call would not promise.
        return m_b.AddKonstruktion(
            beleg, {Technik::Festfeld, double(Zahl(400, 1500)), double(Zahl(400, 2000)), Selten(2), Selten(2)}, stueck);
      case 3: return m_b.AddPosition(beleg, Zahl(1, 3), -preis, key);
      case 4: return m_b.AddFlaeche(beleg, stueck, Selten(8) ? 0 : 1.0 / Zahl(3, 3000), preis, key);
      default: return m_b.AddPosition(beleg, stueck, preis, key);
    }
  }

  void SetArt(IPosTabEntry& entry) {
    if (!Selten(12)) return;
    // Each of the three kinds gets a third: 1/3, then half of the remaining 2/3 twice. With the
    // 1/12 above that is about 1 in 36 entries each.
    if (Selten(3)) entry.SetPosArt(std::make_unique<Y_PosTabEntryArtNachtrag>());
    else if (Selten(2)) entry.SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>());
    else entry.SetPosArt(std::make_unique<Y_PosTabEntryArtOptional>());
  }

  void Bearbeite(IPositionEntry& position) {
    if (Y_PosExtensionListe* const extensions = position.GetPosExtensionListe())
      for (IPosExtensionEntry* extension : *extensions)
        if (Selten(2)) extension->SetPreisDarstellung(Darstellung());
    position.SetKundenRabattFaehig(!Selten(5));
    position.SetSkontoFaehig(!Selten(5));
    if (bool changed = false; Selten(4))
      position.CreatePreisBearbeiter(Betrieb::Mandant, 0)->ChangeRabattProzentExternTo(Betrag(30), changed);
    else if (Selten(6))
      position.CreatePreisBearbeiter(Betrieb::Mandant, 0)->ChangeGesamtPreisTo(Zahl(1, 20) * 100, true);
    if (Selten(4)) position.SetPosNbr(Y_LStringW(std::array{L"1", L"1.0", L"2.0", L"S1", L"1-2"}[Zahl(0, 4)]));
    if (IRTFStream text; Selten(3)) {
      text.SetText(Text());
      position.SetLangText(text, Betrieb::Gp);
      position.SetKurzBez(Text());
      position.SetArtikelNr(Text());
    }
    m_b.Aktualisiere(position);
  }

  template <class Beleg>
  Beleg& MitPositionen() {
    Beleg& beleg = m_b.Beginne<Beleg>();
    // This first position brings at least 4 x 1000.01 = 4000.04, against which a position with a
    // negative price takes off at most 3 x 900 = 2700.
    m_b.AddPosition(beleg, 4, 1000 + Betrag(2000));
    // The last accessory that qualifies becomes the model for Summiere; null means that there is
    // nothing to sum up.
    const IZubehoerEntry* vorbild = nullptr;
    for (int n = Zahl(0, 5); n > 0; --n) {
      IPositionEntry& position = AddPosition(beleg);
      // Only 1 and 2 enter the loop, so about three of five positions stay without accessories.
      for (int z = Zahl(-2, 2); z > 0; --z) {
        const Y_ID artikel = Selten(2) ? Artikel::Griff : Artikel::Schlossgriff, key = Key();
        IZubehoerEntry& zubehoer = m_b.AddZubehoer(position, artikel, Selten(2), key);
        if (Selten(3)) zubehoer.SetPreisDarstellung(Darstellung());
        SetArt(zubehoer);
        if (zubehoer.IsAusgewiesen() && zubehoer.CanBeUsedForSummierteDarstellung()) vorbild = &zubehoer;
      }
      // Once there is a model, positions keep their kind, its own position included.
      if (!vorbild) SetArt(position);
      Bearbeite(position);
    }
    for (const Y_LStringW& art : Y_String_Array{L"Y_TextEntry", L"Y_ZwSumEntry", L"Y_FreePositionEntry"})
      if (Y_PosTab* const table = beleg.GetPositionsDaten(); Selten(6))
        m_b.Verlange(table->AddTail(Y_PosTabEntryFactory::CreatePositionByClassName(table, art)), art.ToUtf8());
    if (vorbild && Selten(2)) m_b.Summiere(beleg, *vorbild);
    return beleg;
  }

  IBeleg& MitKonditionen(IBeleg& beleg) {
    if (Selten(2)) m_b.AddProzent<Y_KundenRabattEntry>(beleg, -Betrag(20));
    if (Selten(4)) m_b.AddBetrag<Y_KundenRabattEntry>(beleg, -Betrag(50));
    if (Selten(3)) m_b.AddBetrag<Y_LieferartEntry>(beleg, Betrag(200));
    if (Selten(3)) m_b.AddProzent<Y_ZuAbschlagEntry>(beleg, Betrag(16) - 8);
    if (Selten(4)) {
      const Y_ID key = Key();
      m_b.AddBetrag<Y_ZuAbschlagEntry>(beleg, Betrag(200)).SetMwst(key);
      // SetMwst comes after the entry was added, so everything is worked out once more with the
      // new key.
      m_b.Verlange(beleg.AktualisiereAlles(), "a surcharge with a key of its own");
    }
    if (Selten(4))
      m_b.AddBetrag<Y_ZuAbschlagEntry>(beleg, -Betrag(100))
          .SetSummenBezug(Y_AtZuAbschlagsSummenBezug::PosSummenBezug());
    if (Selten(4)) {
      m_b.AddProzent<Y_WarenGruppenRabattEntry>(beleg, -Betrag(10))
          .SetBezWarenGruppen(Y_Kid_Set(std::vector<Y_ID>{Stammdaten::Fenster}));
      m_b.Verlange(beleg.AktualisiereAlles(), "a discount on windows");
    }
    return beleg;
  }

  IBeleg& MitAbzuegen(IBeleg& beleg) {  // after VAT, which only Germany knows
    if (m_b.land == Deutschland && Selten(4)) m_b.AddBetrag<Y_ZuAbschlagNachMwstEntry>(beleg, Betrag(100) - 50);
    if (m_b.land == Deutschland && Selten(4)) m_b.AddProzent<Y_GewaehrleistungsEinbEntry>(beleg, -5);
    return beleg;
  }

  IBeleg& RechnungOderGutschrift() {
    IBeleg& rechnung = MitPositionen<Y_Rechnung>();
    // The invoice gets conditions only if it is itself the result; otherwise the credit note takes
    // over its positions and gets conditions of its own.
    if (!Selten(4)) return MitAbzuegen(MitKonditionen(rechnung));
    IBeleg& gutschrift = m_b.Beginne<Y_Gutschrift>(&rechnung);
    m_b.NimmAlles(gutschrift, rechnung);
    return MitAbzuegen(MitKonditionen(gutschrift));
  }

  IBeleg& Abschlaege() {
    IBeleg& auftrag = MitPositionen<Y_Auftrag>();
    if (Selten(4)) {
      IBeleg& abschlag = m_b.AbschlagNachPositionen(auftrag, Betrag(100));
      return Selten(2) ? abschlag : Selten(2) ? MitKonditionen(abschlag) : m_b.Schlussrechnung(auftrag);
    }
    IBeleg* letzter = nullptr;
    Y_ZahlungsEingangsListe eingaenge;
    for (int n = Zahl(1, 3); n > 0; --n) {
      const double netto = Betrag(1000);
      letzter = Selten(3) ? &m_b.Abschlag(auftrag, {{Betrieb::Mwst19, netto}, {Betrieb::Mwst7, Betrag(100)}})
                          : &m_b.Abschlag(auftrag, {{Betrieb::Mwst19, netto}});
      Y_ZahlungsEingang& eingang = eingaenge.emplace_back();
      eingang.SetBeleg(letzter->GetKid());
      // The payment equals the net at 19 percent alone, even if the bill also has a part at 7
      // percent.
      eingang.SetBetrag(Betrieb::Betrag(netto));
    }
    // The loop ran at least once, so letzter is set.
    IBeleg& beleg = Selten(2) ? *letzter : MitAbzuegen(MitKonditionen(m_b.Schlussrechnung(auftrag)));
    if (Selten(3))
      m_b.Verlange(Y_BelegManager::VerrechneZahlungsEingaenge(beleg.GetSummenDaten(), eingaenge, false), "payments");
    return beleg;
  }

  IBeleg& Teilrechnungen() {
    IBeleg& auftrag = MitPositionen<Y_Auftrag>();
    IBeleg* letzte = nullptr;
    for (int n = Zahl(1, 2); n > 0; --n) {
      letzte = &m_b.Teilrechnung(auftrag);
      for (IPositionEntry* position : *auftrag.GetPositionsDaten())
        if (!position->GetUebergebbareStk().IsEmpty()) m_b.Nimm(*letzte, *position, 1);
      MitKonditionen(*letzte);
      if (m_b.land == Deutschland && Selten(3)) m_b.AddProzent<Y_SicherheitsEinbEntry>(*letzte, -5);
    }
    if (Selten(2)) return *letzte;
    IBeleg& schluss = MitAbzuegen(MitKonditionen(m_b.Schlussrechnung(auftrag)));
    if (!Selten(4)) return schluss;
    IBeleg& gutschrift = m_b.Beginne<Y_Gutschrift>(&schluss);
    m_b.NimmAlles(gutschrift, schluss);
    return gutschrift;
  }

  const std::string m_name;
  Betrieb m_b;
};

void ErstelleZufaellige(Land land) {
  const int anzahl = std::getenv("LUMO_INVOICE_FILES") ? 200 : 60;  // for the official rules, or only for the sums
  // The country keeps the seeds apart, as anzahl stays far below 100000: a land of 2 would give
  // 200001 to 200060. Each seed gets a fresh object, so one invoice can be repeated without those
  // before it.
  for (int saat = 1; saat <= anzahl; ++saat) Zufall(land, 100000 * land + saat).Erstelle();
}

TEST(ZufallsRechnungen, Deutschland) { ErstelleZufaellige(Deutschland); }
TEST(ZufallsRechnungen, Italien) { ErstelleZufaellige(Italien); }
}  // namespace
