#pragma once
#include "lumo/fwd.h"
#include "lumo/pricebases/YKosten.h"
#include "platform/calc/YEinzelZeit.h"
#include "platform/core/YListPos.h"

// The working times of an article for each unit of its quantity, one for each operation at a workplace. It keeps their
// totals, and answers what they take and cost by a calculation scheme.
class Y_ArtikelZeit : public Y_Record, public Y_ListNavigation<Y_ArtikelZeit> {
  Y_RECORD(Y_ArtikelZeit)
  Y_ArtikelZeit() = default;
  Y_ArtikelZeit(const Y_ArtikelZeit& other);             // also its observer: the entry of the copy sets itself
  Y_ArtikelZeit& operator=(const Y_ArtikelZeit& other);  // the observer stays
  void SetObserver(IPosTabEntry* observer) { m_observer = observer; }  // the entry that owns it: is told of changes

  // The single times. Every change renews the totals.
  int Anzahl() const { return m_einzelZeiten.Anzahl(); }
  const Y_EinzelZeit* pElement(int index) const {  // null outside the list
    return std::size_t(index) < m_einzelZeiten.size() ? &m_einzelZeiten[std::size_t(index)] : nullptr;
  }
  const Y_EinzelZeit* pFindKey(const Y_ID& id, Y_ListPos& pos) const { return pFind(&Y_EinzelZeit::GetId, id, pos); }
  const Y_EinzelZeiten& GetEinzelZeiten() const { return m_einzelZeiten; }
  Y_EinzelZeiten& GetEinzelZeiten() { return m_einzelZeiten; }     // between the two that follow
  void StartMultipleOperations() { m_multipleOperations = true; }  // the totals wait until the end
  void EndMultipleOperations();
  bool AddTail(Y_EinzelZeit zeit);                  // true
  void UpdateAt(Y_ListPos pos, Y_EinzelZeit zeit);  // tells the observer also when the totals stay
  void RemoveAt(Y_ListPos pos) { ExtractAliveAt(pos); }
  std::optional<Y_EinzelZeit> ExtractAliveAt(Y_ListPos pos);
  void RemoveAll();

  // Set-up times grow with the quantity that the workplaces are set up for.
  bool UsesRuestZeiten() const { return m_useRuestZeiten; }
  void SetUseRuestZeiten(bool use) { m_useRuestZeiten = use; }  // counts from the next change of the quantity on
  int GetRuestZeitMenge() const { return m_ruestZeitMenge; }    // -1: not set
  bool SetRuestZeitMenge(int menge, Y_Error& error);            // false: a workplace is unknown, the others are renewed

  // By a calculation scheme: what all single times take and cost, or those at the site
  struct Aufwand {
    Y_ArbeitsZeit zeit;
    Y_Currency lohn, gemeinKosten;
  };
  Aufwand GetAufwand(Y_KostenAnteil anteil, Y_ArtikelZeitBerechner& rechner, const Y_KalkSchema& schema) const;
#define Y_AUFWAND(Wert, Getter, Anteil, was)                                        \
  Wert Getter(Y_ArtikelZeitBerechner& rechner, const Y_KalkSchema& schema) const { \
    return GetAufwand(Y_KostenAnteil::Anteil, rechner, schema).was;                 \
  }
  Y_AUFWAND(Y_ArbeitsZeit, GetVorgabeZeit, Artikel, zeit)
  Y_AUFWAND(Y_ArbeitsZeit, GetMontageVorgabeZeit, Montage, zeit)
  Y_AUFWAND(Y_Currency, GetVorgabeZeitKosten, Artikel, lohn)
  Y_AUFWAND(Y_Currency, GetMontageVorgabeZeitKosten, Montage, lohn)
  Y_AUFWAND(Y_Currency, GetFertigungsGMKosten, Artikel, gemeinKosten)
  Y_AUFWAND(Y_Currency, GetMontageFertigungsGMKosten, Montage, gemeinKosten)
#undef Y_AUFWAND

  bool GetReport(Y_Report&) const { return true; }  // times add nothing to a diagnostic report

  // Reading neither renews the totals nor tells the observer.
  bool ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) const override;
  bool FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) override;

 private:
  void ItemFields(Y_Fields& f);            // all but the single times
  void AktualisiereZeitDaten(bool force);  // force: tells the observer also when the totals stay

  IPosTabEntry* m_observer = nullptr;         // not owned
  Y_ArbeitsZeit m_gesamtZeit, m_montageZeit;  // set-up times included
  Y_EinzelZeiten m_einzelZeiten;
  int m_ruestZeitMenge = -1;
  bool m_useRuestZeiten = false;
  bool m_multipleOperations = false;
};
