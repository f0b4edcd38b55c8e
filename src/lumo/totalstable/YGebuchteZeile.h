#pragma once
#include "lumo/postab/YAtZuAbschlagsSummenBezug.h"
#include "lumo/totalstable/YSumTabEntry.h"

// A surcharge or deduction, before VAT or after it: how it is taxed and booked, and which sum it refers to. A VAT key
// of "all entries" spreads it over the keys of the document. The setters only store.
class Y_GebuchteZeile : public Y_SumTabEntry {
 public:
  using Y_SumTabEntry::Y_SumTabEntry;

  bool IsSkontoFaehig() const { return m_skontoFaehig; }
  bool IsDienstleistung() const { return m_dienstleistung; }
  const Y_ID& GetErloesKontoID() const { return m_erloesKonto; }
  const Y_ID& GetFibuKostenStelleID() const { return m_kostenStelle; }
  const Y_ID& GetWarengruppeID() const { return m_warenGruppe; }
  const Y_ID& GetMwstId() const { return m_mwst; }
  const Y_ID& GetMwst2Id() const { return m_mwst2; }
  bool GiltFuerAlleMwstKeys() const { return m_mwst == Y_KidFactory::GetKidAlleEintraege(); }
  const Y_AtZuAbschlagsSummenBezug& GetSummenBezug() const { return m_bezug; }

  virtual void SetSkontoFaehig(bool faehig) { m_skontoFaehig = faehig; }
  virtual void SetDienstleistung(bool dienstleistung) { m_dienstleistung = dienstleistung; }
  virtual void SetErloesKontoID(const Y_ID& kid) { m_erloesKonto = kid; }
  virtual void SetFibuKostenStelleID(const Y_ID& kid) { m_kostenStelle = kid; }
  virtual void SetWarengruppeID(const Y_ID& kid) { m_warenGruppe = kid; }
  void SetMwst(const Y_ID& key) { m_mwst = key; }
  void SetMwst2(const Y_ID& key) { m_mwst2 = key; }

  virtual bool SetSummenBezug(const Y_AtZuAbschlagsSummenBezug& bezug);  // and starts at that sum; false: there is none
  bool RecalcGpPreis() { return ConvertZuschlagToGp(); }
  bool FromViewContainer(Y_ViewContainer& row) override { return ReadZuAbschlagRow(row); }

 protected:
  virtual std::optional<Y_JeAnsicht<Y_Currency>> GetBezugsSumme() const = 0;
  static std::optional<Y_JeAnsicht<Y_Currency>> GetEndBetraege(const ISumTabEntry* zeile);

  // What is missing or unknown becomes the document's standard
  bool CompleteMwstKeys();
  bool CompleteKonten();
  void ExchangeIds(Y_Fields& f, bool mitMwst2);              // of what the short names may not tell
  void ExchangeKonten(Y_Fields& f, const X_String& keiner);  // keiner: what is written where a record has no name
  void ExchangeMwstKeys(Y_Fields& f, const X_String& keiner);
  // In the place of a record whose name this company does not know; the sender may have had none either
  static void SetNone(Y_ID& kid, const X_String& fremd, const Y_LStringW& hinweis);
  static constexpr Y_LStringW s_alleKurzBez = L"ALLE";  // the name of "all entries"

  bool m_skontoFaehig = false, m_dienstleistung = false;
  Y_ID m_erloesKonto = Y_KidFactory::GetKidKeinenEintrag();
  Y_ID m_kostenStelle = Y_KidFactory::GetKidKeinenEintrag();
  Y_ID m_warenGruppe = Y_KidFactory::GetKidKeinenEintrag();
  Y_ID m_mwst, m_mwst2;
  Y_AtZuAbschlagsSummenBezug m_bezug = Y_AtZuAbschlagsSummenBezug::VorgaengerSummenBezug();
};
