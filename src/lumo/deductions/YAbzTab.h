#pragma once
#include "lumo/deductions/YAbzTabEntryListe.h"
#include "lumo/postab/YBelegTabelle.h"
#include "lumo/postab/YNahSuche.h"
#include "lumo/status/YTabelleBeiKopie.h"
#include "platform/core/YCurrency.h"

class IWorkerThread;
struct Y_PosHerkunft;

// The deductions table of a down payment. It owns its rows and keeps them in this order:
//
//   the order's part sums                  = order sum
//   less the part sums of earlier ones     = open sum
//   less positions and new part sums       = rest sum
//                                            amount to pay
//
// The four sums on the right are rows that the document adds. Every change makes them anew.
class Y_AbzTab final : public Y_BelegTabelle, public Y_ListNavigation<Y_AbzTab> {
  Y_CLASS(Y_AbzTab)
  using Entry = std::unique_ptr<IAbzTabEntry>;
  explicit Y_AbzTab(IBeleg* owner) : Y_BelegTabelle(owner) {}
  static Y_AbzTab* Of(const IBeleg& beleg);  // null: no down payment, or one without table
  std::unique_ptr<Y_AbzTab> Clone() const { return std::make_unique<Y_AbzTab>(GetOwner()); }
  std::unique_ptr<Y_AbzTab> CreateCopy(IBeleg* owner) const;  // null: for the own document
  // It becomes that of its document. If it is a copy that was edited, what was billed or handed back since stays so.
  // The one before stays alive, but empty: editors may hold copies of its rows.
  void TakePlaceOf(std::unique_ptr<Y_AbzTab> bisher);

  int Anzahl() const { return m_zeilen.Anzahl(); }
  IAbzTabEntry* pElement(int index) const { return m_zeilen.pElement(index); }
  bool IsPosModeSet() const;
  const Y_AbzTab* GetVorige() const;  // that of the down payment before, brought up to date; null: none
  bool Visit(IAbzTabEntryVisitor& visitor) { return visitor.VisitAbzTab(this); }
  // Ends at the first row that fails, and names it in the error; or when the thread has to abort.
  bool VisitZeilen(IAbzTabEntryVisitor& visitor, Y_Error& error, const IWorkerThread* thread = nullptr) const;

  // Finding the first such row; pos is left on it, or reset
  IAbzTabEntry* pFindKey(const Y_ID& kid, Y_ListPos& pos) const;  // at once, if asked in the order of the table
  IAbzTabEntry* pFindKey(const Y_ID& kid) const;
  IAbzTabEntry* FindAftSummeEntry(Y_ListPos& pos) const;
  IAbzTabEntry* FindAftOffeneSummeEntry(Y_ListPos& pos) const;
  IAbzTabEntry* FindAftRestSummeEntry(Y_ListPos& pos) const;
  IAbzTabEntry* FindAbzZuZahlendeSummeEntry(Y_ListPos& pos) const;
  IAbzTabEntry* FindFirstNeueAbzTeilSummenEntry(Y_ListPos& pos) const;
  IAbzTabEntry* pFindByBelegId(const Y_ID& beleg, Y_ListPos& pos) const;
  IAbzTabEntry* pFindUebernommenePosition(const Y_ID& sourcePos, Y_ListPos& pos) const;
  IAbzTabEntry* pFindUebernommenePosition(const Y_ID& sourcePos, const Y_ID& sourceBeleg, Y_ListPos& pos) const;
  // What a later link of the chain shows again: the row of that origin, or the one that is its origin
  IAbzTabEntry* pFindZeile(const Y_PosHerkunft& herkunft) const;

  // Changes. A new part sum gets the gross amount of its net one. False: no such row, or reported: the sum that it must
  // stand above is missing, or the VAT key has no rate.
  bool AppendEntry(Entry zeile);  // where its kind belongs
  bool AppendAftTeilSummenEntry(Entry zeile);
  bool AppendAftTeilSummenEntry(Y_AbzTabEntryListe& zeilen);  // it must own them, and is empty afterwards
  bool AppendVorgAbzTeilSummenEntry(Entry zeile);             // added to one of the same document and VAT
  bool AppendNeueAbzTeilSummenEntry(Entry zeile) { return AppendAbzPosEntry(std::move(zeile)); }
  bool AppendAbzPosEntry(Entry zeile);
  bool AddTail(Entry zeile);
  bool UebernehmeEntry(Entry zeile);  // in the place of the one with its id, else where its kind belongs
  bool UpdateEntry(Y_ListPos pos, Entry zeile);
  bool UpdateEntry(Y_ListPos pos, const IAbzTabEntry* zeile);  // the one that stands there was changed
  void RemoveEntry(Y_ListPos pos);
  void RemoveAll();
  bool SwapEntrys(Y_ListPos a, Y_ListPos b);  // the later one goes before the earlier
  bool AktualisiereSummen();

  class Sammelaenderung {  // while it lives, changes leave the sums alone; they are made once, at its end
   public:
    explicit Sammelaenderung(Y_AbzTab& table) : m_table(table) { ++m_table.m_sammelt; }
    Sammelaenderung(const Sammelaenderung&) = delete;
    ~Sammelaenderung();

   private:
    Y_AbzTab& m_table;
  };

  // What is read joins the rows that are there, with the sums as they were stored.
  Y_ARCHIVE_OPS
  Y_EXCHANGE_OPS

 private:
  Y_ListPos FindSumme(const Y_ID& kid) const;  // invalid: reported
  bool InsertBefore(Y_ListPos pos, Entry zeile);
  bool Replace(Y_ListPos pos, Entry zeile);
  bool ComputeBrutto(IAbzTabEntry& zeile);  // of a new part sum. False: reported
  void NachAenderung();

  Y_AbzTabEntryListe m_zeilen;
  Y_TabelleBeiKopie<Y_PositionsStatus> m_beiKopie;
  std::vector<std::unique_ptr<Y_AbzTab>> m_bisherige;  // whose place it has taken
  Y_Currency m_betraege[2];                            // only kept
  mutable Y_NahSuche m_suche;
  int m_sammelt = 0;
  bool m_summenVeraltet = false;
};
