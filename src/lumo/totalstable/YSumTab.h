#pragma once
#include <map>
#include <vector>

#include "lumo/postab/YBelegTabelle.h"
#include "lumo/totals/YJeAnsicht.h"
#include "lumo/totals/YNettoSummenListe.h"
#include "lumo/totals/YRabattSummenListe.h"
#include "lumo/totalstable/YSumTabEntryListe.h"
#include "platform/core/YObjSet.h"

// The lines below the positions of a document, from their sum down to the amount payable, and the sums of the positions
// that they start from. After each change it brings all lines up to date and checks them; that update may remove lines
// for VAT keys and goods groups, also one that has just been inserted.
//   for (ISumTabEntry* zeile : table)
class Y_SumTab : public Y_BelegTabelle, public Y_ListNavigation<Y_SumTab> {
  Y_CLASS(Y_SumTab)
  enum AT_StabMode {
    MitRabattSummen = 0x20,  // these three let the grid show lines
    MitTeilSummenJeMwst = 0x40,
    MitLeerenWarenGruppenRabatten = 0x200,
    OhneEntryHooks = 0x80,
    OhneSummenAktualisierung = 0x100
  };
  struct PositionsSummen {
    Y_Currency Ek, Basis;
    Y_NettoSummenListe Netto, Dienstleistung;
    Y_RabattSummenListe Rabatt;
  };
  using Zeile = std::unique_ptr<ISumTabEntry>;
  using MessageOutput = bool (*)(Y_Message& message);

  explicit Y_SumTab(IBeleg* owner) : Y_BelegTabelle(owner) {}  // may be null
  std::unique_ptr<Y_SumTab> Clone() const;                     // an empty one of the same document

  // For the same document (null) or another one, at whose rates of VAT and of exchange it is; null: one is missing
  std::unique_ptr<Y_SumTab> CreateCopy(IBeleg* owner) const;
  std::unique_ptr<Y_SumTab> CreateCopyExeptPos(IBeleg* owner) const;  // only the lines that are sums
  std::unique_ptr<Y_SumTab> CreateExactCopy(IBeleg* owner) const;     // of the whole document: nothing is computed

  bool TakeInhalt(Y_SumTab& neue);  // its lines and sums, for the own ones; this stays the table of its document

  // Loading and reading add to the lines that are there
  Y_ARCHIVE_OPS
  Y_EXCHANGE_OPS

  // Modes
  void SetMode(int mode) { m_modes.SetState(std::uint32_t(mode)); }
  void ResetMode(int mode) { m_modes.ResetState(std::uint32_t(mode)); }
  bool IsModeSet(int mode) const { return m_modes.IsStateSet(std::uint32_t(mode)); }
  Y_MultiState GetModes() const { return m_modes; }
  void SetModes(const Y_MultiState& modes) { m_modes = modes; }

  void SetMessageOutput(MessageOutput output) { m_messageOutput = output; }
  bool ProcessMessage(Y_Message& message) const { return m_messageOutput && m_messageOutput(message); }

  // The sums of the positions. A table that cannot be added up leaves them as they were.
  bool UpdatePositionsSummen(Y_PosTab* posTab, Y_Error& error);
  bool UpdatePositionsSummen(Y_AbzTab* abzTab, Y_Error& error);
  bool UpdatePositionsSummen(Y_LvTab* lvTab, Y_Error& error);
  const PositionsSummen& GetPositionsSummen(Y_LumoAnsicht ansicht) const { return m_summen[ansicht]; }
  const Y_NettoSummenListe& GetPositionsNettoSummen(Y_LumoAnsicht ansicht) const { return m_summen[ansicht].Netto; }
  Y_NettoSummenListe& GetPositionsNettoSummen(Y_LumoAnsicht ansicht) { return m_summen[ansicht].Netto; }
  const Y_NettoSummenListe& GetDienstleistungsNettoSummen(Y_LumoAnsicht ansicht) const {
    return m_summen[ansicht].Dienstleistung;
  }
  Y_NettoSummenListe& GetDienstleistungsNettoSummen(Y_LumoAnsicht ansicht) { return m_summen[ansicht].Dienstleistung; }
  const Y_RabattSummenListe& GetRabattSummen(Y_LumoAnsicht ansicht) const { return m_summen[ansicht].Rabatt; }
  Y_RabattSummenListe& GetRabattSummen(Y_LumoAnsicht ansicht) { return m_summen[ansicht].Rabatt; }
  bool ContainsRabattSummen() const { return !m_summen.Mandant.Rabatt.IsEmpty(); }

  // The document whose totals were taken over into these; null: none, or nobody noted it yet
  const X_Id& GetHerkunftsBelegId() const { return m_herkunftsBelegId; }
  void SetHerkunftsBelegId(const X_Id& kid) { m_herkunftsBelegId = kid; }

  // VAT that was brought to that of other documents is computed anew when its net amount changes, and then has to be
  // brought there again: whoever takes the request sees to it.
  void RequestAusgleich() { m_ausgleichOffen = true; }
  bool TakeAusgleichRequest() { return std::exchange(m_ausgleichOffen, false); }

  // The lines that are new, or have got another value, since this was asked last, and the percentage or amount of then.
  // Null: new, or to be asked for again. New totals answer for the own ones.
  std::map<Y_ID, X_Double> TakeGeaenderte();
  void AskAgain(const Y_ID& zeile) { m_gefragteWerte.erase(zeile); }
  void AnswerFor(const Y_SumTab& eigene) {
    m_gefragteWerte = eigene.m_gefragteWerte;
    m_folgteEineRechnung = eigene.m_folgteEineRechnung;
    m_berechneteSumme = eigene.m_berechneteSumme;
    m_bekannteSummen = eigene.m_bekannteSummen;
  }
  // Answers what was noted last.
  bool NoteFolgtEineRechnung(bool folgtEine) { return std::exchange(m_folgteEineRechnung, folgtEine); }
  // What an order came to when this was noted last, and all of it was billed. Null: some was not, or the user has heard
  // that it is changing.
  using Summe = std::optional<Y_JeAnsicht<Y_Currency>>;
  const Summe& GetBerechneteSumme() const { return m_berechneteSumme; }
  void SetBerechneteSumme(const Summe& summe) { m_berechneteSumme = summe; }
  // All that it came to since then: who takes a change back knows it.
  std::vector<Y_JeAnsicht<Y_Currency>>& GetBekannteSummen() { return m_bekannteSummen; }

  Y_Kid_Set GetAbgezogene() const;  // the documents that an invoice deducts
  // Their lines stay, or they would be billed again. New totals get those of the own ones; the copy of an editor, which
  // takes the place of its original, only those that came there since it was made.
  void KeepAbzuege(const Y_SumTab& eigene, Y_Kid_Set abgezogene = {});
  void KeepNeueAbzuege(const Y_SumTab& original);

  // The lines
  int Anzahl() const { return m_zeilen.Anzahl(); }
  ISumTabEntry* pElement(int index) const { return m_zeilen.pElement(index); }
  bool Visit(ISumTabEntryVisitor& visitor) { return visitor.VisitSumTab(this); }
  // For a visitor's walk: up to the first line that fails, which is named in the error. A thread can abort it.
  bool VisitZeilen(ISumTabEntryVisitor& visitor, Y_Error& error, const IWorkerThread* thread = nullptr) const;
  void SetDirty(int cause);
  bool ContainsKundenRabatte() const { return pFind(&ISumTabEntry::IsKundenRabattEntry, true); }
  bool ContainsVerrechneteKundenRabatte() const;
  bool ContainsWarenGruppenRabatte() const { return pFind(&ISumTabEntry::IsWarenGruppenRabattEntry, true); }
  bool ContainsSicherheitsEinbehalt() const { return pFind(&ISumTabEntry::IsSicherheitsEinbEntry, true); }
  bool ContainsGewaehrleistungsEinbehalt() const { return pFind(&ISumTabEntry::IsGewaehrleistungsEinbEntry, true); }

  // Finders: the first such line and, for who asks, its position; else null and a position that is reset
  ISumTabEntry* pFindKey(const Y_ID& kid, Y_ListPos& pos = Egal()) const { return m_zeilen.pFindKey(kid, pos); }
  Y_PositionsSummenEntry* FindPositionsSummenEntry(Y_ListPos& pos = Egal()) const;
  Y_PositionsSummenUnrabattiertEntry* FindPositionsSummenUnrabattiertEntry(Y_ListPos& pos = Egal()) const;
  Y_NettoSummenEntry* FindNettoSummenEntry(Y_ListPos& pos = Egal()) const;
  Y_BruttoSummenEntry* FindBruttoSummenEntry(Y_ListPos& pos = Egal()) const;
  Y_ZahlBarSummenEntry* FindZahlBarSummenEntry(Y_ListPos& pos = Egal()) const;
  Y_SicherheitsEinbEntry* FindSicherheitsEinbEntry(Y_ListPos& pos = Egal()) const;
  Y_GewaehrleistungsEinbEntry* FindGewaehrleistungsEinbEntry(Y_ListPos& pos = Egal()) const;
  Y_KundenRabattEntry* FindFirstKundenrabattEntry(Y_ListPos& pos = Egal()) const;
  Y_WarenGruppenRabattEntry* FindFirstWarenGruppenRabattEntry(Y_ListPos& pos = Egal()) const;
  Y_RabattSummenEntry* FindFirstRabattSummenEntry(Y_ListPos& pos = Egal()) const;
  Y_TeilRechnungsEntry* FindFirstTeilRechnungsEntry(Y_ListPos& pos = Egal()) const;
  Y_TeilRechnungsEntry* FindLastTeilRechnungsEntry(Y_ListPos& pos = Egal()) const;
  // Between the sum of the positions and the net sum; with a goods group, one that refers to it
  Y_WarenGruppenRabattEntry* FindLastWarenGruppenRabattEntry(Y_ListPos& pos = Egal(),
                                                             const X_Id& warenGruppe = {}) const;
  Y_MwstSummenEntry* FindMwstSummenEntry(Y_ListPos& pos, const Y_ID& key, bool paragraph13, bool doppel) const;
  Y_ZahlBarTeilSummenJeMwstEntry* FindZahlBarTeilSummeJeMwstEntry(Y_ListPos& pos, const Y_ID& key, bool doppel) const;
  Y_RabattSummenEntry* FindRabattSummenEntry(Y_ListPos& pos, const Y_ID& warenGruppe) const;
  bool FindAbschlagZahlungsEntrys(Y_SumTabEntryListe& zeilen, const Y_ID& beleg) const;  // appends; true: not empty

  // Changes at a place. They stand even when a hook or the update fails, and false is answered.
  bool AddHead(Zeile zeile) { return InsertBefore(GetFirstPos(), std::move(zeile)); }
  bool AddTail(Zeile zeile) { return InsertAfter(GetLastPos(), std::move(zeile)); }
  bool AddTailList(Y_SumTabEntryListe& zeilen);  // all that take a list empty it, and copy lines that it did not own
  bool InsertBefore(Y_ListPos pos, Zeile zeile);
  bool InsertAfter(Y_ListPos pos, Zeile zeile) { return InsertBefore(Y_ListPos(pos.GetIndex() + 1), std::move(zeile)); }
  bool UpdateEntry(Y_ListPos pos, Zeile zeile);
  bool UpdateEntry(Y_ListPos pos,
                   const ISumTabEntry* zeile);  // after it was changed where it stands; another is copied
  bool SwapElements(Y_ListPos a, Y_ListPos b);  // the later one goes before the earlier one
  bool RemoveEntry(Y_ListPos pos);
  void RemoveAll() { m_zeilen.RemoveAll(); }  // without hooks and update
  bool RemoveAllAbschlagsZahlungsEntrys();
  bool RemoveAllTeilRechnungsEntrys();
  bool RemoveAllRabattSummenEntrys();
  bool RemoveAllWarenGruppenRabattEntrys();
  bool RemoveAllKundenRabattEntrys(const X_Bool& verrechnet);  // null: settled or not
  bool EntferneAlle(const std::function<bool(const ISumTabEntry&)>& auswahl);

  // A line goes to the place of its kind. False: the table lacks the line that it is placed by, or has that retention
  // already; the line is then dropped.
  bool AppendEntry(Zeile zeile);
  bool AppendKundenRabattEntry(Zeile zeile);
  bool AppendWarenGruppenRabattEntry(Zeile zeile);
  bool AppendLieferartEntry(Zeile zeile) { return AppendZuAbschlagEntry(std::move(zeile)); }
  bool AppendZuAbschlagEntry(Zeile zeile);
  bool AppendSicherheitsEinbehaltEntry(Zeile zeile);
  bool AppendTeilRechnungsEntry(Zeile zeile);
  bool AppendMwstSummenEntry(Zeile zeile);
  bool AppendZuAbschlagNachMwstEntry(Zeile zeile);
  bool AppendAbschlagZahlungsEntry(Zeile zeile);
  bool AppendGewaehrleistungsEinbehaltEntry(Zeile zeile);
  bool AppendZahlBarTeilSummenJeMwstEntry(Zeile zeile) { return Place(Y_ListPos(Anzahl()), std::move(zeile)); }
  bool AppendRabattSummenEntry(Zeile zeile);
  // With one update for all, whose failure is answered too; without a place the list keeps its lines
  bool AppendAbschlagZahlungsEntry(Y_SumTabEntryListe& zeilen);
  bool AppendTeilRechnungsEntry(Y_SumTabEntryListe& zeilen);
  bool AppendZuAbschlagEntry(Y_SumTabEntryListe& zeilen);
  bool AppendWarenGruppenRabattEntryList(Y_SumTabEntryListe& zeilen);

 private:
  friend class Y_SumTabSummenAktualisierer;
  using Test = bool (ISumTabEntry::*)() const;
  using Platz = std::optional<Y_ListPos>;
  static Y_ListPos& Egal();  // a position that nobody reads

  Platz Vor(std::initializer_list<Test> anker) const;  // before the first line of any of these kinds
  Platz FuerZuAbschlag() const;
  Platz HinterDenRabatten(Test art) const;
  Platz Hinter(Test anker, Test art) const;  // the first such line, and those of that kind that follow it
  Platz FuerEinbehalt(Test anker, Test art, const Y_LStringW& name) const;
  bool Place(Platz platz, Zeile zeile);
  bool Place(Platz platz, Y_SumTabEntryListe& zeilen);
  bool Put(Y_ListPos pos, Zeile zeile);  // with its hook
  bool Remove(Y_ListPos pos);            // the same

  bool NachAenderung();                          // the next, with its errors for the active handler
  bool AktualisiereBelegSummen(Y_Error& error);  // and checks the lines, unless updates are suspended
  bool CheckForErrors();
  void CompleteUnrabattierteSumme();
  std::unique_ptr<Y_SumTab> Copy(IBeleg* owner, bool (*auswahl)(const ISumTabEntry&)) const;
  void Fields(Y_Fields& f);
  void ExchangeSummen(Y_Fields& f);

  std::map<Y_ID, double> m_gefragteWerte;
  Y_SumTabEntryListe m_zeilen;
  MessageOutput m_messageOutput = nullptr;
  Y_MultiState m_modes;
  bool m_wirdAktualisiert = false, m_ausgleichOffen = false, m_folgteEineRechnung = false;
  X_Id m_herkunftsBelegId;
  std::optional<Y_Kid_Set> m_abgezogeneBeiKopie;
  Summe m_berechneteSumme;
  std::vector<Y_JeAnsicht<Y_Currency>> m_bekannteSummen;
  Y_JeAnsicht<PositionsSummen> m_summen;
};
