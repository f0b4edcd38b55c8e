#pragma once
#include "lumo/einvoice/YERechnungDatenErstellerBasis.h"
#include "platform/calc/YExportSettings.h"

// The form of a German e-invoice (UBL 2.1, XRechnung 1.2): amounts with their currency, quantities with the code of
// their unit, VAT categories, and the line.
class Y_ERechnungDeuDatenErstellerBasis : public Y_ERechnungDatenErstellerBasis {
  Y_CLASSNAME(Y_ERechnungDeuDatenErstellerBasis)
  Y_ERechnungDeuDatenErstellerBasis(Y_ExchangeItemClass& root, IWorkerThread* thread)
      : Y_ERechnungDatenErstellerBasis(root, thread) {}
  explicit Y_ERechnungDeuDatenErstellerBasis(IWorkerThread* thread);  // with a root of its own
  bool AddZeile(const Y_ERechnungZeile& zeile) override;              // to the main sequence

 protected:
  // False also when the worker has to abort.
  bool Begin(IBeleg* beleg, const Y_LumoAnsicht& ansicht, const Y_ERechnungDeExportSettings& settings);
  bool Init(IBeleg* beleg);

  Y_LStringW GetMainKey() const { return m_gutschrift ? Y_LStringW(L"creditnote") : L"invoice"; }
  Sequence* GetMainSequence();  // null until the document's creator has made it

  // False, and nothing is written: no node, no currency, no unit.
  bool AddPriceValue(Y_ExchangeNode* node, const Y_LStringW& key, const Y_Currency& betrag, bool force = false) const;
  static bool AddUnitValue(Y_ExchangeNode* node, const Y_LStringW& key, const Y_Menge& menge, int stellen);
  static bool AddWithAttribut(Y_ExchangeNode* node, const Y_LStringW& key, const Y_LStringW& text,
                              const Y_LStringW& attribut, const Y_LStringW& wert, bool force);
  static void AddTaxScheme(Item& parent, const Y_LStringW& art = L"VAT");

  static int GetStellen(const Y_Menge& menge, const Y_ERechnungZeile& zeile);  // decimals of the quantity
  static Y_LStringW GetCodeForEinheit(const IEinheit* einheit);
  Y_LStringW GetCodeForMwstBerechnung(const Y_Prozent& satz) const;  // the category: "S", "Z" or "AE"
  Y_LStringW GetCodeForWaehrung() const;

  bool m_gutschrift = false;
  Y_ERechnungDeExportSettings m_settings;
};
