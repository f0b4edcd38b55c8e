#pragma once
#include <map>

#include "lumo/totals/YBelegSummenErstellerBasis.h"
#include "lumo/totals/YSummenBasisListEntry.h"

class Y_GebuchteZeile;

// What the sums for the books share; all are in the company's currency.
class Y_BuchungsSummenErstellerBasis : public Y_BelegSummenErstellerBasis {
  Y_CLASSNAME(Y_BuchungsSummenErstellerBasis)
  bool VisitKundenRabattEntry(Y_KundenRabattEntry* zeile) override;
  bool VisitZuAbschlagEntry(Y_ZuAbschlagEntry* zeile) override;
  bool VisitLieferartEntry(Y_LieferartEntry* zeile) override;
  bool VisitSicherheitsEinbEntry(Y_SicherheitsEinbEntry* zeile) override;

 protected:
  static constexpr Y_LumoAnsicht s_ansicht = Y_LumoAnsicht::Mandant();

  virtual bool VisitVorMwst(const Y_ZuAbschlagVorMwstEntry& zeile) = 0;  // all four visits above end here
  bool Begin(IBeleg* beleg);                                             // false: none
  bool SumUp();  // the entries, and then the lines even after a failure
  virtual void LogSummen(const Y_LStringW& titel) = 0;
  void LogErgebnis(const Y_LStringW& protokoll);  // and closes it
  Y_ZielwertController CreateController() const { return Y_ZielwertController(GetWaehrung(s_ansicht)); }
  Y_ZielwertController CreateController(const ISumTabEntry& zeile) const {  // for all of its amount
    return Y_SummenErstellerBasis::CreateController(s_ansicht, zeile);
  }
  void SetRabattierung(Y_SummenBasisListEntry& summe, const IPosTabEntry& entry) const;
  void SetRabattierung(Y_SummenBasisListEntry& summe, const ISumTabEntry& zeile) const;
  static bool TakesPart(const Y_SummenBasisListEntry& summe, const ISumTabEntry& zeile);  // in the line's amount
  bool DetermineAnteile(const Y_GebuchteZeile& zeile, Y_NettoSummenListe& anteile);       // of the VAT keys, as billed
  IBeleg* FindRechnung() const;                           // that a credit note refunds; null: none
  IBeleg* FindRechnung(const ISumTabEntry& zeile) const;  // null: the line is not refunded with it, either
  // Whether a line goes by the positions alone, and not by the lines above it. What only a credit note has concerns the
  // goods that are in it: a refund above it may also have left sums for others.
  bool GiltDenPositionen(const Y_ZuAbschlagVorMwstEntry& zeile) const;
};

// Splits the net sum of a document by VAT keys and by what its entries are booked under. A totals line is booked under
// its own assignment; without one it is spread over the sums that it refers to. The lines are visited twice: those
// that are spread over the sum of the positions come first. Partial invoices are taken off, each by its own sums.
template <class Liste>
class Y_BuchungsSummenErsteller : public Y_BuchungsSummenErstellerBasis {
 public:
  bool VisitPositionsSummenEntry(Y_PositionsSummenEntry* zeile) override;
  bool VisitWarenGruppenRabattEntry(Y_WarenGruppenRabattEntry* zeile) override;
  bool VisitTeilRechnungsEntry(Y_TeilRechnungsEntry* zeile) override;

 protected:
  using Entry = typename Liste::Entry;

  // What an entry or a line is booked under
  virtual void AssignAccount(Entry& summe, const IPosTabEntry& entry) const = 0;
  virtual void AssignAccount(Entry& summe, const Y_GebuchteZeile& zeile) const = 0;
  virtual bool IsKontiert(const Y_GebuchteZeile& zeile) const = 0;
  virtual std::unique_ptr<Y_BuchungsSummenErsteller> CreateFuerTeilRechnung() const = 0;
  virtual void Deduct(const Entry& negativ) = 0;

  bool Init(IBeleg* beleg);
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) override;
  bool VisitVorMwst(const Y_ZuAbschlagVorMwstEntry& zeile) override;
  int GetAnzahlDurchlaeufe() const override { return 2; }

  bool VerteileZuAbschlag(const Y_GebuchteZeile& zeile, Y_Currency betrag, const Liste& quelle);  // under its own
  bool VerrechneZuAbschlagInSummenListe(const Y_GebuchteZeile& zeile, Y_Currency betrag);         // without one
  // After either. The document takes its lines in another order, and spreads them over other sums; but what it taxes
  // under a VAT key is what the customer is billed. So the share of each key in the line becomes the document's.
  bool ReconcileMwstKeys(const Y_GebuchteZeile& zeile, const Liste& vorher);
  bool Check(const Y_LStringW& key, Y_Currency soll);  // that the sums add up to it
  const Y_ID& GetGebuchtenKey(const Y_ID& mwstKey) const;
  std::pair<Y_ID, Y_ID> GetGebuchteKeys(const Y_ID& key, const Y_ID& key2) const;  // the second only with two VATs

  Liste m_summen;

 private:
  // An invoice that the document deducts or refunds
  struct Rechnung {
    Liste summen;
    std::map<Y_ID, Liste> jeZeile;  // what a line has changed in them
  };
  // Each partial invoice lists all before it; so each is added up once for the whole run. None: it is being added up.
  using Rechnungen = std::map<Y_ID, std::optional<Rechnung>>;

  void FillEntrySummenListEntry(const IPosTabEntry& entry);
  void FillSummenListEntry(const Y_GebuchteZeile& zeile, const Y_ID& key, const Y_ID& key2, Y_Currency betrag);
  bool DistributeToMwstKey(const Y_GebuchteZeile& zeile, Y_Currency betrag, Liste& quelle);
  bool BookBy(const Y_GebuchteZeile& zeile, const Y_ID& key, const Y_ID& key2, Y_Currency betrag);
  // A credit note may take an amount off other goods than the invoice did. In the books it goes to where that has it.
  // False: there is none, or it cannot be read.
  bool BookWieRechnung(const Y_ZuAbschlagVorMwstEntry& zeile);
  const Liste* FindBerechnetes(const Y_ZuAbschlagVorMwstEntry& zeile);  // what the line changed there; null: none
  using Abzuege = std::vector<const Y_TeilRechnungsEntry*>;
  bool FitToAbzug(Liste& summen, const Abzuege& zeilen) const;
  const Rechnung* GetRechnung(const Y_ID& kid);  // null: failed

  const Y_MwstSettings* m_bucht = nullptr;  // a partial invoice is taken off as the document taxes it that deducts it
  Liste m_positionen;                       // the sums as they were at the sum of the positions
  std::map<Y_ID, Abzuege> m_abzuege;        // the lines of each partial invoice that is still to be deducted
  std::map<Y_ID, Liste> m_jeZeile;
  std::shared_ptr<Rechnungen> m_rechnungen;
};
