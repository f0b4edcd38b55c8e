/*
 * Joins the list of statistics records with a visitor for entries: DoWork prepares the settings
 * and the rate, VisitPosTab walks the table, and the Fill methods write the parts of one record.
 */
#pragma once
#include "lumo/entries/YAnyEntryVisitor.h"
#include "lumo/erp/YStatistikListenErsteller.h"
#include "platform/trade/YProzent.h"

// Appends a record for each entry that counts: its assignments, and the prices and costs of its own article.
class Y_PosTabStatistikObjectErsteller : public Y_StatistikListenErsteller, public Y_AnyEntryVisitor {
  Y_CLASS(Y_PosTabStatistikObjectErsteller)
  using Y_StatistikListenErsteller::Y_StatistikListenErsteller;
  bool DoWork(Y_PosTab* posTab, const Y_String_Set& komponenten);
  // Returns false until DoWork has stored the VAT settings, so DoWork is the way in.
  bool VisitPosTab(Y_PosTab* posTab) override;

 private:
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) override;
  bool BerechneKundenRabattProzent(IBeleg* beleg, Y_Prozent& prozent);
  static Y_Currency GetPreisNachKundenRabatt(const Y_Preis& preis, const Y_Waehrung* waehrung,
                                             const Y_Percent& prozent);

  bool FillPositionsStatistik(IPosTabEntry& entry, Y_PositionsStatistik& satz);
  void FillZuordnungen(const IPosTabEntry& entry, Y_PositionsStatistik& satz) const;
  static void FillPositionsStatus(const IPositionEntry& position, Y_PositionsStatistik& satz);  // and its numbers
  static void FillTechnik(const IPosTabEntry& entry, Y_PositionsStatistik& satz);
  bool FillPreise(IPosTabEntry& entry, Y_PositionsStatistik& satz);
  bool FillKomponenten(IPosTabEntry& entry, Y_PositionsStatistik& satz);

  // Set by DoWork, and only with MitKomponenten; FillPreise reads it only in that mode too.
  Y_Prozent m_kundenRabatt;
};
