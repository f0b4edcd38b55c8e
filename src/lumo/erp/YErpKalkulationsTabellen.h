#pragma once
#include "lumo/erp/YErpKalkulationsDatenErsteller.h"

// The sheets of the calculation workbook, each with what one of its rows is made from. Spreadsheets of customers read
// them by the names of their columns.
struct Y_ErpKalkulationsDatenErsteller::Tabellen {
  struct Zuschlag {
    Y_LStringW typ{}, art{}, kostenStelle{}, bezeichnung{};
    Y_Prozent satz{};
    double faktor = 0;
  };
  struct Posten {
    const IPosTabEntry& entry;
    int stueck;  // in the whole document
  };
  struct Position : Posten {
    const Y_PosTabEntryPreis& preis;
  };
  struct Material {
    const Y_Material& material;
    int stueck;
    const Y_Waehrung* waehrung;
    Y_Currency preis;  // for the building project
    Y_LStringW objKalkKey;
  };
  struct Zeit : Posten {
    const Y_EinzelZeit& zeit;
    double faktor;
    Y_Currency lohn;
  };

  static const Tabellen& Get();
  Y_DataContainerDefList GetDefs() const;
  Y_String_Array GetLabelKeys() const;  // of the texts that templates show

  Y_ErpTabelle<Posten> label;  // filled by WriteWerte
  Y_ErpTabelle<Zuschlag> kalkSchema;
  Y_ErpTabelle<Position> positionen;
  Y_ErpTabelle<Material> materialien;
  Y_ErpTabelle<Zeit> zeiten;
  Y_ErpTabelle<Posten> bModi;
  Y_ErpTabelle<Y_ExchangeValue> merkmale;
  Y_ErpTabelle<Partner> partner;

 private:
  static Y_ErpTabelle<Position> CreatePositionen();
  static Y_ErpTabelle<Material> CreateMaterialien();
  static Y_ErpTabelle<Zeit> CreateZeiten();
  static Y_ErpTabelle<Posten> CreateBModi();
  static Y_ErpTabelle<Partner> CreatePartner();
};
