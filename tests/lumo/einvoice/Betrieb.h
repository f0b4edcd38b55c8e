#pragma once
#include "lumo/totalstable/YSumTabZeilenArten.h"
#include "platform/calc/YExportSettings.h"
#include "platform/calc/YZuordnung.h"
#include "platform/trade/IMandant.h"
#include "support/TestUebernahme.h"

using Texte = std::vector<std::string>;
enum Land { Deutschland, Italien };

// The tree of an invoice, read in few words.
class Rechnung {
 public:
  explicit Rechnung(std::unique_ptr<Y_ExchangeItemClass> root) : m_root(std::move(root)) {}
  const Y_ExchangeItemClass& Root() const { return *m_root; }

  // All items of that name, at any depth, each as those of its values that the keys name: "19.00 190.00"
  Texte Alle(const Y_LStringW& name, const Y_String_Array& keys = {}) const;
  std::string Wert(const Y_LStringW& name) const;  // all values below the items of that name
  Texte Zeilen() const;   // "1 H87 2 100.00 200.00 S 19.00", "1 2.000 Stck 100.00 200.00 19.00"
  Texte Steuern() const;  // "S 19.00 200.00 38.00", "19.00 200.00 38.00"

 private:
  std::unique_ptr<Y_ExchangeItemClass> m_root;
};

// A window maker in one of the two countries, and his customer there, with all that an invoice must say of them.
class Betrieb : public TestUebernahme {
 public:
  static constexpr Y_ID Mwst19 = Stammdaten::Mwst19, Mwst7 = Stammdaten::Mwst7;
  static constexpr Y_ID Montage19{203}, Steuerfrei{204};  // a second key of 19 %, and "N3.2 EU" of 0 %

  explicit Betrieb(Land land, const Y_ID& regionalschemaDesKunden = Stammdaten::Inland);
  using TestUebernahme::NimmAlles, TestUebernahme::Nimm, TestUebernahme::Pos;

  void SetMwstArt(const Y_AtMWSTBerechnungsArt& art);  // of the documents to come
  template <class Beleg>
  Beleg& Beginne(const IBeleg* referenz = nullptr) {
    Beleg& beleg = Neu<Beleg>(referenz);
    Richte(beleg);
    return beleg;
  }
  Y_AbschlagsZahlung& Abschlag(IBeleg& auftrag, std::initializer_list<std::pair<Y_ID, double>> netto);
  Y_AbschlagsZahlung& AbschlagNachPositionen(IBeleg& auftrag, double anteil);
  Y_TeilRechnung& Teilrechnung(IBeleg& auftrag);  // with the positions of the one before it, which it deducts
  Y_SchlussRechnung& Schlussrechnung(IBeleg& auftrag);

  IPositionEntry& AddFlaeche(IBeleg& beleg, int stueck, double quadratmeter, double preis,
                             const Y_ID& mwstKey = Mwst19);
  IZubehoerEntry& AddZubehoer(IPositionEntry& position, const Y_ID& artikel, bool ausgewiesen,
                              const Y_ID& mwstKey = Mwst19);
  void Summiere(IBeleg& beleg, const IZubehoerEntry& vorbild);  // all of its kind, in a position at the end
  template <class Zeile>
  Zeile& AddProzent(IBeleg& beleg, double prozent) {
    return AddSumme<Zeile>(beleg, [&](Zeile& zeile) { return zeile.SetZuschlagProzentTo(prozent); });
  }
  template <class Zeile>
  Zeile& AddBetrag(IBeleg& beleg, double betrag) {
    return AddSumme<Zeile>(beleg, [&](Zeile& zeile) { return zeile.SetZuschlagBetragTo(Mandant, Betrag(betrag)); });
  }
  void Aktualisiere(IPositionEntry& position);
  void AendereMandant(const std::function<void(IMandant&)>& aendere);

  // Fails the test unless the lines add up to the sums and the amount payable is the document's. Under that name the
  // XML goes into the folder $LUMO_INVOICE_FILES, where tools/check-standards holds it against the official rules.
  Rechnung Erstelle(IBeleg& beleg, const std::string& name);
  std::string Fehler(IBeleg& beleg);  // the key of the first reason why there is no invoice

  const Land land;
  Y_LumoAnsicht ansicht = Gp;
  Y_Anschrift anschrift;  // of the documents to come
  Y_LStringW umstId;
  Y_MerkmalZuordnungListe merkmale{L"partysvc"};
  Y_ERechnungDeExportSettings deutsch;
  Y_ERechnungItExportSettings italienisch;

 private:
  template <class Zeile>
  Zeile& AddSumme(IBeleg& beleg, const std::function<bool(Zeile&)>& fuelle) {
    auto neue = std::make_unique<Zeile>(Y_KidFactory::GetNewKid(), beleg.GetSummenDaten());
    Zeile& zeile = *neue;
    zeile.SetKurzBez(L"Kondition");
    Verlange(fuelle(zeile) && beleg.GetSummenDaten()->AppendEntry(std::move(neue)) && beleg.AktualisiereAlles(),
             "a totals line");
    return zeile;
  }
  void Richte(IBeleg& beleg);
  std::unique_ptr<Y_ExchangeItemClass> CreateBaum(IBeleg& beleg, Y_Error& error);
  void PruefeSummen(const Rechnung& rechnung, const IBeleg& beleg) const;
  void TestBody() override {}
};
