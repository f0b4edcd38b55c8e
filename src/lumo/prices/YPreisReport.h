#pragma once
#include "lumo/prices/YPreisAufbau.h"

// The table in which a price object shows what it is made of, a label and a value in each row. It is open while this
// object lives. The labels are German whatever the language.
class Y_PreisReport {
 public:
  enum Art { FolgeZubehoer = 1, Extension = 2, Zubehoer = 4, Position = 8 };  // each has its components, in its order
  struct Anteil {
    Y_LStringW label;
    const Y_PreisAnteil& anteil;
    bool mitMaterialwert = true;
  };
  using Anteile = std::initializer_list<Anteil>;

  explicit Y_PreisReport(Y_Report& report);
  ~Y_PreisReport();
  Y_PreisReport(const Y_PreisReport&) = delete;

  void Write(const Y_LStringW& label, const Y_Preis& preis) { WriteText(label, preis.ToString()); }
  void WriteEinzelUndGesamtPreis(const Y_PreisAufbau& preis);
  void WriteKomponenten(const Y_PreisAufbau& preis, Art art, Anteile anteile);  // those of its level
  void WriteArtikel(const Y_PreisAufbau& preis, Art art);                       // all of an entry without scopes

 private:
  struct Gruppe;
  void WriteText(const Y_LStringW& label, const Y_LStringW& text);
  void WriteBetraege(const Y_PreisAufbau& preis, const Gruppe& gruppe, Anteile anteile);
  void WriteRabattProzente(const Y_PreisAufbau& preis, Anteile anteile);
  void WriteMietProzente(const Y_PreisAufbau& preis, Anteile anteile);

  Y_Report& m_report;
};
