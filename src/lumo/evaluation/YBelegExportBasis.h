#pragma once
#include "lumo/evaluation/YExportErstellerBasis.h"
#include "platform/trade/YAtLangtextExportFormat.h"
#include "platform/trade/YAtPictureExportFormat.h"

// Evaluation data and CRM data are twins: a document with its positions, totals lines and payment terms, in the
// company's currency and language. These are the blocks that they write under the same keys.
class Y_BelegExportBasis : public Y_ExportErstellerBasis {
 public:
  Y_CLASSNAME(Y_BelegExportBasis)
  int GetBelegDataVersionNbr() const { return 1; }
  int GetPosTabDataVersionNbr() const { return 1; }
  int GetSumTabDataVersionNbr() const { return 1; }

 protected:
  explicit Y_BelegExportBasis(IWorkerThread* thread) : Y_ExportErstellerBasis(thread) {}
  Y_BelegExportBasis(Item* ziel, IWorkerThread* thread) : Y_ExportErstellerBasis(thread, ziel) {}

  bool LangTextToExchangeItem(const IRTFStream& text, Item& item);

  // Short name and rate of a VAT key, and of a second one; null values where the document charges none.
  bool MwstDataToExchangeItem(const Y_ID& key, const Y_MwstSettings& settings, Item& item);
  bool MwstDataToExchangeItem(const Y_ID& key, const Y_ID& key2, const Y_MwstSettings& settings, Item& item);
  static void AddMwst(Item& item, const X_String& kurzBez = {}, const X_Double& prozent = {});
  static void AddMwst2(Item& item, const X_String& kurzBez = {}, const X_Double& prozent = {});

  // Of the document
  static void AddKennung(Item& item, const IBeleg& beleg);
  static void AddBearbeiter(Item& item, const IBeleg& beleg);
  static void AddRegionUndKonten(Item& item, const IBeleg& beleg);
  static void AddKennung(Item& item, const Y_VkVorgang& vorgang);
  static bool AddKunde(Item& item, const Y_VkVorgang& vorgang);  // address and contacts
  bool ZahlungsDataToExchangeItem(const IBeleg& beleg, Item& item);

  // A table of the document, by a creator of its own in the same tree
  template <class Ersteller, class Tabelle>
  bool TabelleToExchangeItem(Tabelle* tabelle, Item& item) {
    if (HasToAbort()) return false;
    Ersteller ersteller(&item, GetWorkerThread());
    return ersteller.DoWork(tabelle, m_langTextFormat) || YFail(GetError(), ersteller.GetError());
  }

  Y_AtLangtextExportFormat m_langTextFormat;

 private:
  using MwstSchreiber = void (*)(Item&, const X_String&, const X_Double&);
  bool MwstKeyToExchangeItem(const Y_ID& key, const Y_MwstSettings& settings, MwstSchreiber add, Item& item);
};
