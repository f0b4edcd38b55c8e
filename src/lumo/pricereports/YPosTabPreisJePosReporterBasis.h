#pragma once
#include "lumo/pricereports/YPosTabSpaltenReporter.h"
#include "lumo/reports/YPreisReportSettings.h"
#include "lumo/reports/YPreisSpalten.h"
#include "platform/calc/YArbeitsZeit.h"
#include "platform/trade/YProzent.h"

// What the amounts, rates and times of one row are made of. A layout says where they come from.
struct Y_PreisZeilenWerte {
  using Quelle = std::function<Y_Currency(Y_PreisStufe)>;
  Quelle Einzeln, Gesamt;
  bool EinzelnMitListenPreis = true, GesamtMitListenPreis = true;  // else the cell stays empty
  Y_Prozent Rabattsatz, Deckungssatz, Gewinnsatz;
  Y_Currency DbJeStunde;
  Y_ArbeitsZeit EinzelZeit, GesamtZeit;
  Y_ArbeitsZeit ZeitZumGesamt;  // in which the margin of Gesamt is earned
  bool Leer = false;            // the row shows none of all this; the sums count it

  // Those of an entry's own article, and those that follow from the amounts and the time of one piece: for one piece,
  // and for so many. They look at the price while they live.
  static Y_PreisZeilenWerte DesArtikels(const Y_PosTabEntryPreis& preis, const Y_PosTabEntryZeit& zeit, int stueck);
  static Y_PreisZeilenWerte JeStueck(Quelle betrag, const Y_ArbeitsZeit& zeit, int stueck);
  static Y_Currency JeStunde(Y_Currency betrag, double stunden);  // 0 without any
};

// The base of the price reports. It walks a document or one position, lets the layout fill a row item for each entry,
// and writes the page around the layout's tables. One reporter makes one report.
class Y_PosTabPreisJePosReporterBasis : public Y_PosTabSpaltenReporter {
  Y_CLASSNAME(Y_PosTabPreisJePosReporterBasis)
  explicit Y_PosTabPreisJePosReporterBasis(const Y_PreisReportSettings& settings, IWorkerThread* thread = nullptr);
  bool DoWork(IBeleg* beleg, Y_Report& report);  // also after a failure what was collected is written
  bool DoWork(IPositionEntry* position, Y_Report& report);

 protected:
  virtual bool Init(IBeleg* beleg);
  virtual bool Init(IPositionEntry* position);

  // ---- The walk: a row for every entry with a price, except accessories that are summed elsewhere
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) override;
  bool VisitPositionEntry(IPositionEntry* position);
  bool VisitSubPositionEntry(IZubehoerEntry* zubehoer);
  bool VisitFolgeZubehoerEntry(IFolgeZubehoerEntry* teil);
  bool VisitPosExtensionEntry(IPosExtensionEntry* extension);
  bool VisitPosChildEntrys(IPositionEntry* position);
  bool VisitSubPosChildEntrys(IZubehoerEntry* zubehoer);

  // The layout fills the row: first what all levels have, then what the entry's level has.
  virtual bool BaseDataToExchangeItem(IPosTabEntry*, Y_ExchangeItem*) { return true; }
  virtual bool PositionDataToExchangeItem(IPositionEntry*, Y_ExchangeItem*) { return true; }
  virtual bool PosExtensionDataToExchangeItem(IPosExtensionEntry*, Y_ExchangeItem*) { return true; }
  virtual bool SubPositionDataToExchangeItem(IZubehoerEntry*, Y_ExchangeItem*) { return true; }
  virtual bool FolgeZubehoerDataToExchangeItem(IFolgeZubehoerEntry*, Y_ExchangeItem*) { return true; }

  // The rows being filled, and the lists of rows: below the root, below a row, or below the row at hand. Null: none.
  void PushParent(Y_ExchangeItem* item) { m_parentStack.push_back(item); }
  Y_ExchangeItem* PopParent();
  Y_ExchangeItem* GetParent() const { return m_parentStack.empty() ? nullptr : m_parentStack.back(); }
  static Sequence* GetSubPositionsListe(Item* position);
  static Sequence* GetPosExtensionListe(Item* position);
  static Sequence* GetFolgeZubehoerListe(Item* zubehoer);
  static void AddUnterListen(Item& position);
  static void AddFolgeZubehoerListe(Item& zubehoer);
  Sequence* GetSubPositionsListe() const { return GetSubPositionsListe(YItemClass(GetParent())); }
  Sequence* GetPosExtensionListe() const { return GetPosExtensionListe(YItemClass(GetParent())); }
  Sequence* GetFolgeZubehoerListe() const { return GetFolgeZubehoerListe(YItemClass(GetParent())); }

  // ---- Cells; only those of the chosen columns are added
  bool IsAusgeblendet(const IPosTabEntry& entry) const;  // suppressed, or of a kind that the mode leaves out
  // Its three numbers, and whether it is internal; the class is that of a position's own two numbers.
  void KennungToExchangeItem(const IPosTabEntry& entry, Item& row, Text nummernCss = L"value_bt") const;
  void TexteToExchangeItem(const IPosTabEntry& entry, Item& row) const;  // short text and goods group
  void ValuesToExchangeItem(const Y_PreisZeilenWerte& werte, Item& row) const;
  // Of what is suppressed there is no row, and no price. The work on it counts in the sums.
  bool UnterdruecktesToExchangeItem(IPosTabEntry& entry, int stueck, Item& row);
  void BetragToExchangeItem(const Y_PreisSpalte& spalte, Y_Currency betrag, Item& row, Text css, bool empty) const;
  void SatzToExchangeItem(const Y_PreisSpalte& spalte, const Y_Prozent& satz, Item& row, Text css, bool empty) const;
  static void RememberWert(Text key, Y_Currency betrag, Item& row);  // for a sum; it has no cell

  // ---- Sums of the rows below an item. Alternative extensions count only under an alternative, as in its price.
  class Summen {
   public:
    explicit Summen(const Y_ExchangeItem* root);
    Y_Currency operator[](Text key) const;
    double GetStunden() const { return m_stunden; }

   private:
    void Add(const Y_ExchangeItem& item);
    std::unordered_map<Y_LStringW, Y_Currency> m_betraege;
    double m_stunden = 0;
  };
  // A row with the label under "pos", the rates of the sums, and the amounts that the function gives
  using SummeVon = std::function<std::optional<Y_Currency>(const Y_PreisSpalte&)>;
  void SummenToExchangeItem(const Summen& summen, Text labelKey, Text css, const SummeVon& betrag, Item& row) const;

  // ---- The page
  virtual Y_LStringW GetTitelKey() const = 0;
  virtual bool WritePositionenToReport(Y_Report& report, Item* root) = 0;
  virtual bool GetReport(Y_Report& report, IBeleg* beleg);
  virtual bool GetReport(Y_Report& report, IPositionEntry* position);
  bool WriteCSSToReport(Y_Report& report) const override;
  virtual bool WriteSumTabToReport(Y_Report& report, IBeleg* beleg);  // if the settings ask for it

  bool WriteMitSummenToReport(Y_Report& report, Item* root);         // the block of all rows, and their sums
  bool WritePositionRowsToReport(Y_Report& report, Item* position);  // with its extensions, accessories and parts
  bool WriteSubPositionRowsToReport(Y_Report& report, Item* zubehoer);
  bool WritePosSummenRowToReport(Y_Report& report, Item* root);

  const Y_PreisReportSettings m_settings;

 private:
  static constexpr Y_LStringW s_ohneSumme = L"ohnesumme";  // marks a row
  bool VisitZeile(IPosTabEntry& entry, Sequence* liste, Text name, const std::function<bool(Item&)>& fill);

  std::vector<Y_ExchangeItem*> m_parentStack;
};
