// Invoices of every kind from random business. Betrieb::Erstelle checks their sums, tools/check-standards the rest.
#include <random>

#include "Betrieb.h"
#include "host/Artikel.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/prices/YPosTabEntryPreis.h"
#include "lumo/subentries/IZubehoerEntry.h"

namespace {
class Zufall {
 public:
  Zufall(Land land, int saat)
      : m_zufall(std::uint32_t(saat)),
        m_name("random-" + std::to_string(saat)),
        m_b(land, Selten(4) ? Betrieb::Ausland : Stammdaten::Inland) {
    if (Selten(6))
      m_b.SetMwstArt(Selten(2) ? Y_AtMWSTBerechnungsArt::NachParagraph13() : Y_AtMWSTBerechnungsArt::OhneBerechnung());
    if (Selten(4)) m_b.ansicht = Betrieb::Mandant;
    m_b.italienisch.SetVerrechnen(Selten(4));
  }

  void Erstelle() try {
    IBeleg& beleg = Selten(2) ? RechnungOderGutschrift() : Selten(2) ? Abschlaege() : Teilrechnungen();
    m_b.Erstelle(beleg, m_name);
  } catch (const std::runtime_error& fehler) {
    ADD_FAILURE() << m_name << ": " << fehler.what() << "\n" << m_b.GetMeldungen();
  }

 private:
  int Zahl(int von, int bis) { return von + int(m_zufall() % std::uint32_t(bis - von + 1)); }
  bool Selten(int einmalIn) { return Zahl(1, einmalIn) == 1; }
  double Betrag(int bis) { return Zahl(1, bis * 100) / 100.0; }
  Y_ID Key() {
    return std::array{Betrieb::Mwst19, Betrieb::Mwst19, Betrieb::Mwst7, Betrieb::Montage19,
                      Betrieb::Steuerfrei}[Zahl(0, 4)];
  }

  IPositionEntry& AddPosition(IBeleg& beleg) {
    const int stueck = Zahl(1, 12);
    const Y_ID key = Key();
    const double preis = Selten(12) ? 0 : Betrag(900);
    switch (Zahl(0, 4)) {
      case 0: return m_b.AddFlaeche(beleg, stueck, Zahl(1000, 90000) / 10000.0, preis, key);
      case 1: return m_b.AddFlaeche(beleg, 1, -Zahl(1000, 9000) / 10000.0, preis / 4, key);
      case 2:
        return m_b.AddKonstruktion(
            beleg, {Technik::Festfeld, double(Zahl(400, 1500)), double(Zahl(400, 2000)), false, Selten(2)}, stueck);
      default: return m_b.AddPosition(beleg, stueck, preis, key);
    }
  }

  template <class Beleg>
  Beleg& MitPositionen() {
    Beleg& beleg = m_b.Beginne<Beleg>();
    m_b.AddPosition(beleg, 4, 1000 + Betrag(2000));
    const IZubehoerEntry* vorbild = nullptr;
    for (int n = Zahl(0, 5); n > 0; --n) {
      IPositionEntry& position = AddPosition(beleg);
      for (int z = Zahl(-2, 2); z > 0; --z) {
        const Y_ID artikel = Selten(2) ? Artikel::Griff : Artikel::Schlossgriff, key = Key();
        IZubehoerEntry& zubehoer = m_b.AddZubehoer(position, artikel, Selten(2), key);
        using Darstellung = Y_AtZubehoerPreisDarst;
        if (Selten(3))
          zubehoer.SetPreisDarstellung((Selten(2) ? Darstellung::Verborgen() : Darstellung::Unterdrueckt()).Get());
        if (zubehoer.IsAusgewiesen() && zubehoer.CanBeUsedForSummierteDarstellung()) vorbild = &zubehoer;
      }
      position.SetKundenRabattFaehig(!Selten(5));
      position.SetSkontoFaehig(!Selten(5));
      if (bool changed = false; Selten(4))
        position.CreatePreisBearbeiter(Betrieb::Mandant, 0)->ChangeRabattProzentExternTo(Betrag(30), changed);
      m_b.Aktualisiere(position);
    }
    if (vorbild && Selten(2)) m_b.Summiere(beleg, *vorbild);
    return beleg;
  }

  IBeleg& MitKonditionen(IBeleg& beleg) {
    if (Selten(2)) m_b.AddProzent<Y_KundenRabattEntry>(beleg, -Betrag(20));
    if (Selten(3)) m_b.AddBetrag<Y_LieferartEntry>(beleg, Betrag(200));
    if (Selten(3)) m_b.AddProzent<Y_ZuAbschlagEntry>(beleg, Betrag(16) - 8);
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
    if (!Selten(4)) return MitAbzuegen(MitKonditionen(rechnung));
    IBeleg& gutschrift = m_b.Beginne<Y_Gutschrift>(&rechnung);
    m_b.NimmAlles(gutschrift, rechnung);
    return MitKonditionen(gutschrift);
  }

  IBeleg& Abschlaege() {
    IBeleg& auftrag = MitPositionen<Y_Auftrag>();
    if (Selten(4)) return m_b.AbschlagNachPositionen(auftrag, Betrag(100));
    IBeleg* letzter = nullptr;
    for (int n = Zahl(1, 3); n > 0; --n) letzter = &m_b.Abschlag(auftrag, {{Betrieb::Mwst19, Betrag(1000)}});
    return Selten(2) ? *letzter : MitKonditionen(m_b.Schlussrechnung(auftrag));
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
    return Selten(2) ? *letzte : MitKonditionen(m_b.Schlussrechnung(auftrag));
  }

  std::mt19937 m_zufall;
  const std::string m_name;
  Betrieb m_b;
};

void ErstelleZufaellige(Land land) {
  for (int saat = 1; saat <= 200; ++saat) Zufall(land, 1000 * land + saat).Erstelle();
}

TEST(ZufallsRechnungen, Deutschland) { ErstelleZufaellige(Deutschland); }
TEST(ZufallsRechnungen, Italien) { ErstelleZufaellige(Italien); }
}  // namespace
