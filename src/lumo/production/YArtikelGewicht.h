#pragma once
#include "lumo/fwd.h"
#include "platform/core/YObject.h"
#include "platform/trade/YMenge.h"

// What an article weighs for each unit of its quantity: a piece, a metre or a square metre.
class Y_ArtikelGewicht : public IObject {
  Y_CLASS(Y_ArtikelGewicht)
  Y_ArtikelGewicht();                                          // 0 in the weight unit
  Y_ArtikelGewicht(const Y_ArtikelGewicht&) = default;         // also its observer: the entry of the copy sets itself
  Y_ArtikelGewicht& operator=(const Y_ArtikelGewicht& other);  // the observer stays
  void SetObserver(IPosTabEntry* observer) { m_observer = observer; }  // the entry that owns it: is told of changes

  static const IEinheit* GetGewichtsEinheit();  // null: missing in the master data
  static Y_LStringW GetGewichtsEinheitKurzBez();
  const Y_Menge& GetGewicht() const { return m_gewicht; }
  bool ChangeGewichtTo(double wert, bool& changed);  // by the user; false: no number, reported
  bool SetToZeroValue();                             // without telling the observer; true

  // From master data, which must know the weight (a null one is 0) ...
  bool InitByArtikelData(const Y_ExchangeItem* item, Y_Error& error);
  bool InitByZubehoerData(const Y_ExchangeItem* item, Y_Error& error) { return InitByArtikelData(item, error); }
  bool UpdateZuordnungsDaten(const Y_ExchangeItem* item, const Y_MultiState& zuordnungen, Y_Error& error);
  // ... and from data that may be without; the weight then stays. The observer is never told.
  bool InitByTechnikData(const Y_ExchangeItem* item, Y_Error& error);
  bool InitByImportedData(const Y_ExchangeItem* item, Y_Error& error) { return InitByTechnikData(item, error); }

  bool GetReport(Y_Report&) const { return true; }  // a weight adds nothing to a diagnostic report
  Y_ARCHIVE_OPS
  Y_EXCHANGE_OPS

 private:
  IPosTabEntry* m_observer = nullptr;  // not owned
  Y_Menge m_gewicht;
};
