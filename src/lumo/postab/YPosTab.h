#pragma once
#include "lumo/entries/IPositionEntry.h"
#include "lumo/postab/IPosNummerAgent.h"
#include "lumo/postab/YBelegTabelle.h"
#include "lumo/postab/YNahSuche.h"
#include "lumo/status/YTabelleBeiKopie.h"
#include "platform/appfw/YTechnikKey.h"
#include "platform/core/YCurrency.h"
#include "platform/core/YPtrArray.h"

// The position table of a document: its top-level lines in their order. It owns them.
//
// Every change ends alike: the hook of the entry, then the summed quantities and the subtotals. False after that does
// not undo the change; the totals wait for the document's AktualisiereAlles. Many changes in a row belong in a
// Y_PosTabModeScope with OhneBelegUpdate, followed by one AktualisiereAlles.
class Y_PosTab : public Y_BelegTabelle, public Y_ListNavigation<Y_PosTab> {
  Y_CLASS(Y_PosTab)
  enum AT_LumoMode : std::uint32_t {
    // Modes: what the host wants to see in its grid, and how it edits
    MitBelegZubehoer = 0x1,  // a new position gets the accessories that the document's settings prescribe
    ShowInterne = 0x2,
    ShowZubehoer = 0x4,
    ShowZuschlagFaktoren = 0x8,
    ShowTextKorrektur = 0x10,
    ShowPreisKorrektur = 0x20,
    ShowNurPositionen = 0x100,  // each with the whole price of all that belongs to it
    ShowSummiertesZubehoer = 0x200,
    ShowAnbauten = 0x2000,
    KeepZubehoer = 0x4000,  // when a construction is made anew

    // Static modes: what the document is, and what a change leaves out
    MitAlternativen = 0x10,
    Fertigung = 0x20,
    ExactBModi = 0x40,
    OhneHooks = 0x80,
    MitNachtragsPositionen = 0x100,
    MitBedarfsPositionen = 0x200,
    BestellMode = 0x1000,
    OhneBelegUpdate = 0x2000,
    MitKonstruktionsVarianten = 0x4000
  };
  using Entry = std::unique_ptr<IPositionEntry>;
  using MessageOutput = std::function<bool(Y_Message&)>;

  explicit Y_PosTab(IBeleg* owner) : Y_BelegTabelle(owner) {}  // may be null
  ~Y_PosTab() override;
  void SetOwner(IBeleg* owner) override;
  std::unique_ptr<Y_PosTab> Clone() const;  // an empty one of the same document
  // For the given document, or without one for the own. The entries keep their ids; no hook runs.
  std::unique_ptr<Y_PosTab> CreateCopy(IBeleg* owner) const;
  std::unique_ptr<Y_PosTab> CreateCopyExeptPos(IBeleg* owner) const;
  // It becomes that of its document. If it is a copy that was edited, what was billed or handed back since stays so.
  // The one before stays alive, but empty: editors may hold copies of its lines.
  void TakePlaceOf(std::unique_ptr<Y_PosTab> bisher);
  // A change of many lines that may fail is made in a copy, whose lines the document's table then takes over. False:
  // its sums cannot be made, which is reported.
  bool TakeArbeitsKopie(std::unique_ptr<Y_PosTab> kopie);
  // The lines and modes of another one, for the own; this stays the table that a host has and answers the questions of.
  // False: the host is called, and the caller goes on with the own lines.
  bool TakeInhalt(Y_PosTab& neue);

  int Anzahl() const { return m_entries.Anzahl(); }
  IPositionEntry* pElement(int index) const { return m_entries.pElement(index); }
  bool Visit(IPosTabEntryVisitor& visitor);  // its VisitPosTab

  // Finding. pos is left on the line, or reset; ids that are asked for in the order of the table are found at once.
  IPositionEntry* pFindKey(const Y_ID& kid, Y_ListPos& pos) const;     // the line that is or holds the entry
  IPosTabEntry* pFindKeyExact(const Y_ID& kid, Y_ListPos& pos) const;  // the entry itself
  IPositionEntry* pFindPosition(const Y_ID& kid, Y_ListPos& pos) const { return pFindKey(kid, pos); }
  IPositionEntry* pFindPosition(const Y_LStringW& posNbr, Y_ListPos& pos) const;
  IPositionEntry* pFindPosition(const Y_ID& kid) const;
  IPosTabEntry* pFindKeyExact(const Y_ID& kid) const;
  bool IsZeile(const IPositionEntry* position) const;  // itself: a copy of a line has its id, and names this table, too
  IPositionEntry* pFindUebernommenePosition(const Y_ID& sourcePos, const Y_ID& sourceBeleg, Y_ListPos& pos) const;
  IPositionEntry* pFindUebernommenePosition(const Y_ID& sourcePos, Y_ListPos& pos) const;
  std::unique_ptr<Y_PosTabEntryListe> FindUebernommenePositionen(const Y_ID& sourcePos) const;
  std::unique_ptr<Y_PosTabEntryListe> FindUebernommeneLvPosTabEntrys(const Y_ID& lvPos);
  // By the kinds of Y_PosTabSubSetCreator, on all levels; null: failed
  std::unique_ptr<Y_PosTabEntryListe> FindPosTabEntrys(const Y_MultiState& auswahl);
  std::unique_ptr<Y_PosTabEntryListe> FindPosTabEntrys(const Y_MultiState& auswahl, const Y_PosTabQueryObj* query);
  bool CheckPosNrEindeutigkeit(const Y_PosNummer& nummer) const;
  bool GetContainedTechnikFormKeys(Y_TechnikFormKeyList& keys) const;
  bool GetContainedTechnikModulKeys(Y_TechnikModulKeyList& keys) const;

  // The construction that was inserted, copied or exchanged last
  bool HasLatestPosition() const { return !m_latestPosition.IsNull(); }
  IPositionEntry* GetLatestPosition() const;
  const X_Id& GetLatestPositionId() const { return m_latestPosition; }
  void SetLatestPositionId(const X_Id& kid) { m_latestPosition = kid; }

  // Changes. The copy of a line gets pieces that nobody has ordered yet, and beside that line a new id.
  bool InsertAfter(Y_ListPos pos, Entry entry);
  bool InsertBefore(Y_ListPos pos, Entry entry);
  bool AddHead(Entry entry) { return InsertAfter({}, std::move(entry)); }
  bool AddTail(Entry entry);
  bool CopyAfter(Y_ListPos pos, Entry entry, const Y_LumoCopySettings& settings);
  bool CopyBefore(Y_ListPos pos, Entry entry, const Y_LumoCopySettings& settings);
  bool CopyHead(Entry entry, const Y_LumoCopySettings& settings) { return CopyAfter({}, std::move(entry), settings); }
  bool CopyTail(Entry entry, const Y_LumoCopySettings& settings);
  bool UpdateAt(Y_ListPos pos, const IPosTabEntry* entry);  // the one that stands there was changed
  bool UpdateAt(Y_ListPos pos, Entry entry);                // takes its place
  bool ExchangeAt(Y_ListPos pos, Entry entry);
  bool UebernehmePosition(Entry position);  // in the place of the one with its id, else as a new one
  bool TakeNeuePosition(Entry position);    // last, its id must be new. Only this one goes again if its hook fails.
  bool RemoveAt(Y_ListPos pos);             // pos then names the line that followed
  Entry ExtractAliveAt(Y_ListPos pos);      // it still refers to this table
  void RemoveAll();                         // without hooks and updates
  bool MoveElementsTo(const Y_ObjArray<Y_ListPos>& positions, Y_ListPos target);  // ascending ones, before the target
  bool MoveElementsToEnd(const Y_ObjArray<Y_ListPos>& positions);
  bool SwapElements(Y_ListPos a, Y_ListPos b);  // the later one goes before the earlier
  bool OrderElements(const Y_Kid_Array& ids);   // those not named stay in front; without updates
  // Destroys an entry that has gone. While the host is called it may be about that: then it only goes with the table.
  void Entlasse(std::unique_ptr<IPosTabEntry> entry);
  void SetDirty(IPosTabEntry::AT_CauseForDirty cause);
  bool AktualisiereAlles();  // what fails is reported
  bool AktualisiereBelegMengen();
  bool AktualisiereBelegSummen();

  // The document; null, empty or false without one, as what all tables have
  bool CanAdjustGpWaehrung() const;
  const IPosTextSchema* GetPosTextSchema() const;
  bool HasRabattSchema() const;
  bool HasKalkulationsSchema() const;
  bool HasObjektKalkulationSettings() const;
  bool GetRabattSchema(Y_Rabattschema& schema) const;  // these three also while the document has only empty ones
  bool GetKalkulationsSchema(Y_KalkSchema& schema) const;
  bool GetObjektKalkulationSettings(Y_ObjektKalkulationSettings& settings) const;
  const Y_BelegEinstellung* GetBelegEinstForArtikel() const;
  const Y_BelegEinstellung* GetBelegEinstForKonstruktion(const Y_TechnikModulKey& key) const;

  // Modes: one or more of AT_LumoMode
  void SetMode(std::uint32_t modes) { m_modes.SetState(modes); }
  void ResetMode(std::uint32_t modes) { m_modes.ResetState(modes); }
  bool IsModeSet(std::uint32_t modes) const { return m_modes.IsStateSet(modes); }
  Y_MultiState GetModes() const { return m_modes; }
  void SetModes(const Y_MultiState& modes) { m_modes = modes; }
  void SetStaticMode(std::uint32_t modes) { m_staticModes.SetState(modes); }
  void ResetStaticMode(std::uint32_t modes) { m_staticModes.ResetState(modes); }
  bool IsStaticModeSet(std::uint32_t modes) const { return m_staticModes.IsStateSet(modes); }
  Y_MultiState GetStaticModes() const { return m_staticModes; }
  bool SupportsAlternativen() const { return IsStaticModeSet(MitAlternativen); }
  bool SupportsBedarfsPositionen() const { return IsStaticModeSet(MitBedarfsPositionen); }
  bool SupportsKonstruktionsVarianten() const { return IsStaticModeSet(MitKonstruktionsVarianten); }
  bool SupportsNachtragsPositionen() const { return IsStaticModeSet(MitNachtragsPositionen); }

  // From which amount on a corrected purchase price gets its symbol
  const Y_Currency& GetPriceThreshold() const { return m_priceThreshold; }
  void SetPriceThreshold(const Y_Currency& threshold) { m_priceThreshold = threshold; }

  // Questions of the entries to the user; false: the host takes none
  void SetMessageOutput(MessageOutput output) { m_messageOutput = std::move(output); }
  bool ProcessMessage(Y_Message& message) const;

  // Numbering. In a new table that of positions and that of the architect are off.
  IPosNummerAgent* GetPosNbrManager();
  IPosNummerAgent* GetPosNbrManager(const IPositionEntry* entry);  // the one for its kind; null without entry
  IPosNummerAgent* GetPosNbrInternManager();
  IPosNummerAgent* GetPosNbrOnlineManager();
  IPosNummerAgent* GetTxtNbrManager();
  IPosNummerAgent* GetZwSumNbrManager();
  IPosNummerAgent* GetZubNbrManager();
  IPosNummerAgent* GetLvNbrManager();
  // Under OhneBelegUpdate the table notes the lines that come and go and the numbers that change, so that the agents
  // need not look at all lines for each. Every other change begins a new journal.
  struct NummernJournal {
    enum AT_Art { Neu, Entfernt, Geaendert };  // a changed line may have never stood in the table, and be gone
    struct Vermerk {
      const IPosTabEntry* Entry;
      AT_Art Art;
    };
    unsigned Stand = 1;
    std::vector<Vermerk> Vermerke = {};
  };
  const NummernJournal& GetNummernJournal() const { return m_journal; }
  void NummerGeaendert(const IPosTabEntry& entry) { Note({&entry, NummernJournal::Geaendert}); }
  bool IsLastPosNbr(Y_ListPos pos) { return GetPosNbrManager()->IsLastPosNbr(pos); }
  bool IsLastLvNbr(Y_ListPos pos) { return GetLvNbrManager()->IsLastPosNbr(pos); }
  At_PosNrInkrMode GetPosNrInkrMode() const { return m_posNrMode; }
  At_PosNrInkrMode GetLvNrInkrMode() const { return m_lvNrMode; }
  void SetPosNrInkrMode(At_PosNrInkrMode mode);
  void SetLvNrInkrMode(At_PosNrInkrMode mode);
  // For a while: the stored mode stays, internal numbers go on, and the answer is the mode to go back to
  At_PosNrInkrMode ChangePosNrInkrMode(At_PosNrInkrMode mode);
  At_PosNrInkrMode ChangeLvNrInkrMode(At_PosNrInkrMode mode);
  At_PosNrInkrMode DeactivatePosNbrManager() { return ChangePosNrInkrMode(InkrAus); }
  At_PosNrInkrMode DeactivateLvNbrManager() { return ChangeLvNrInkrMode(InkrAus); }
  void ActivatePosNbrManager(At_PosNrInkrMode mode) { ChangePosNrInkrMode(mode); }
  void ActivateLvNbrManager(At_PosNrInkrMode mode) { ChangeLvNrInkrMode(mode); }

  // Storage and exchange. What is read replaces all entries; no hook runs.
  Y_ARCHIVE_OPS
  Y_EXCHANGE_OPS

 private:
  using Agent = std::unique_ptr<IPosNummerAgent>;
  using Hook = std::function<bool(IPositionEntry&)>;

  void Fields(Y_Fields& f);  // all but the entries
  bool GiveEigeneStuecke(IPositionEntry& entry);
  bool Einfuegen(int index, Entry entry, const Hook& hook);
  Entry Entnehmen(Y_ListPos pos, bool& ok);
  void Adopt(IPositionEntry& entry);
  Y_PtrArray<IPositionEntry>& Umbauen();  // the lines, for a change that the journal does not note
  void Note(NummernJournal::Vermerk vermerk);
  void BeginJournal() { m_journal = {m_journal.Stand + 1}; }
  void RememberKonstruktion(const IPositionEntry& entry);
  bool RunHook(IPositionEntry& entry, const Hook& hook) { return IsStaticModeSet(OhneHooks) || hook(entry); }
  bool NachAenderung(bool ok) { return (IsStaticModeSet(OhneBelegUpdate) || AktualisiereAlles()) && ok; }

  Y_PtrArray<IPositionEntry> m_entries;
  Y_TabelleBeiKopie<Y_PositionsStatus> m_beiKopie;
  std::vector<std::unique_ptr<Y_PosTab>> m_bisherige;     // whose place it has taken
  std::vector<std::unique_ptr<IPosTabEntry>> m_gefragte;  // gone while the host was called, perhaps about them
  mutable Y_NahSuche m_suche;
  NummernJournal m_journal;
  X_Id m_latestPosition;
  Y_Currency m_priceThreshold{1, 0};
  Y_MultiState m_modes, m_staticModes;
  At_PosNrInkrMode m_posNrMode = InkrAus, m_lvNrMode = InkrAus;
  MessageOutput m_messageOutput;
  Agent m_posAgent, m_internAgent, m_onlineAgent, m_textAgent, m_zwSumAgent, m_zubehoerAgent, m_lvAgent;
};

// Sets static modes of a table while it lives; those that were set before stay so.
class Y_PosTabModeScope {
 public:
  Y_PosTabModeScope(Y_PosTab& posTab, std::uint32_t modes)
      : m_posTab(posTab), m_modes(modes & ~posTab.GetStaticModes().GetStates()) {
    m_posTab.SetStaticMode(m_modes);
  }
  Y_PosTabModeScope(const Y_PosTabModeScope&) = delete;
  ~Y_PosTabModeScope() { m_posTab.ResetStaticMode(m_modes); }

 private:
  Y_PosTab& m_posTab;
  const std::uint32_t m_modes;
};

// A snapshot of a table, to go back to. What fails is reported.
class Y_PosTabBackup : public IObject {
  Y_CLASS(Y_PosTabBackup)
  void Backup(const Y_PosTab* posTab);
  void Restore(Y_PosTab* posTab);

 private:
  Y_ArchiveRef m_archive;
};
