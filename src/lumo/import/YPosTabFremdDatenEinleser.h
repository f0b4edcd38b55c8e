#pragma once
#include "lumo/transfer/YPosTabEinleserBasis.h"

// Reads the positions of orders whose lines bring little more than number, measures and price. It completes each line
// to one of a transfer file; the technique module builds the constructions later.
class Y_PosTabFremdDatenEinleser : public Y_PosTabEinleserBasis {
 protected:
  using Y_PosTabEinleserBasis::Y_PosTabEinleserBasis;
  bool ReadBestellung(Y_PosTab* posTab, int version);

  // What the formats do in their own way
  virtual Y_LStringW GetPreisModus() const = 0;
  virtual bool SetzeTechnikAuswertung(Class& item, Y_ErrorLog& log) = 0;  // of constructions and add-ons
  virtual bool CompleteArtikel(Class& item, Y_ErrorLog& log) = 0;
  virtual bool CompleteZubehoer(Class& item, Y_ErrorLog& log) = 0;  // and lines of parts lists

  // The measures of the line, which are named after their dimensions, become those of a quantity.
  static bool ImportiereKonstruktionsMasse(Class& item, Y_ErrorLog& log);
  static bool ImportiereAufmassListenMasse(Class& item, Y_ErrorLog& log);
  static bool ImportiereEinzelMasse(Class& item, Y_ErrorLog& log);
  static bool ImportiereFormelMasse(Class& item, Y_ErrorLog& log);
  static void SetHandMenge(Class& item);  // whatever the line says; the last two keep its basis

 private:
  bool ErgaenzeImportDaten(Class& item, Y_ErrorLog& log) final;
};
