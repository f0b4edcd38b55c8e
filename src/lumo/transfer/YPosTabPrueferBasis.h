#pragma once
#include "lumo/entries/YAnyEntryVisitor.h"
#include "lumo/transfer/YTransferDatenEinleserBasis.h"

class Y_ServiceCall;

// The second pass of every import of positions: each imported entry becomes one of the kind that it stands for, with
// the master data of this company, and each position is then checked as a whole. What fails stays an imported entry
// that carries its errors, and the user gets a hint; the run goes on. With ModePositionsImport it is an error instead,
// and what cannot be made is left out.
class Y_PosTabPrueferBasis : public Y_TransferDatenEinleserBasis, public Y_AnyEntryVisitor {
 public:
  // False: aborted, and the table that was being filled is of no use.
  bool DoWork(Y_PosTab* source, Y_PosTab* target);     // only the imported positions of the source
  bool DoWork(Y_PosTab* table, const Y_Kid_Set& ids);  // in place; they end up behind the others
  const Y_Kid_Set& GetCheckedPositions() const { return m_geprueft; }

  // One imported entry anew, as that article or type, with copies of what is below it. It is in no list. Null: see the
  // log, and GetError for its check. Only the checker of the format that it came from knows how it is built.
  std::unique_ptr<IPositionEntry> CreatePositionEntry(const Y_LStringW& key, IPositionEntry* source, Y_ErrorLog& log);
  std::unique_ptr<IZubehoerEntry> CreateSubPositionEntry(const Y_LStringW& key, IZubehoerEntry* source,
                                                         Y_ErrorLog& log);
  std::unique_ptr<IPosExtensionEntry> CreatePosExtensionEntry(const Y_LStringW& key, IPosExtensionEntry* source,
                                                              Y_ErrorLog& log);
  std::unique_ptr<IFolgeZubehoerEntry> CreateFolgeZubehoerEntry(const Y_LStringW& key, IFolgeZubehoerEntry* source,
                                                                Y_ErrorLog& log);

 protected:
  using Class = Y_ExchangeItemClass;
  Y_PosTabPrueferBasis(int mode, IWorkerThread* thread, const Y_LStringW& fortschrittsKey);

  // What a format says of itself
  virtual bool Knows(const IPosTabEntry&) const { return true; }  // of the kinds that can be imported at all
  virtual bool RegisterAssemblySteps(const Y_ID& kid, const Class* importDaten, Y_ErrorLog& log);
  virtual Y_String_Array GetAufbauKeys(const IPosTabEntry& entry) const;    // that its master data add to those steps
  virtual void ExtendAnfrage(const IPosTabEntry&, Y_ServiceCall&) const {}  // for a type or an add-on
  virtual bool Check(IPosTabEntry& entry, Kinds kind) = 0;                  // without the entries below

  // For their checks. The assembly steps of an entry are how the sender would have it built, and from what.
  Class* GetAssemblySteps(const IPosTabEntry& entry);  // null: it has none
  bool PruefeArtikelDaten(IPosTabEntry& entry);        // true: an unusable evaluation is noted at its price
  bool PruefeTechnikDaten(IPosTabEntry& artikel);      // of any level; the technique module only looks at it
  bool IsAuswertbar(IPosTabEntry& entry);              // a construction with all its extensions
  bool ImportServiceSatz(IPosTabEntry& entry, Kinds kind);
  Y_ServiceCall MakeCall();                                                        // with its reasons in GetError
  void AddKonstruktion(const Y_KonstruktionsEntry& konstruktion, Class& anfrage);  // its assembly steps move there
  void AddAnbau(const Y_AnbauEntry& anbau, Class& anfrage);                        // the same
  void AddTechnikArtikel(const IPosTabEntry& entry, Class& anfrage);

 private:
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) final;
  bool ProcessPositionen(Y_PosTab& target, std::span<IPositionEntry* const> positionen);
  bool ProcessPositionEntry(Y_PosTab& target, IPositionEntry& source);  // true: it has passed its check
  void ProcessExtensions(IPositionEntry& position, IPositionEntry& source);
  void ProcessUnterEntries(IPositionEntry& position, IPositionEntry& source);
  template <class Imported, class Face, class Owner>
  std::unique_ptr<Face> Rebuild(Owner* owner, const Y_LStringW& key, Face* source, Y_ErrorLog& log);
  template <class Imported, class Face, class Owner>
  std::unique_ptr<Face> RebuildOrKeep(Owner& owner, Face& source);
  template <class Imported, class Face>
  std::unique_ptr<Face> RebuildAndCheck(const Y_LStringW& key, Face* source, Y_ErrorLog& log);
  bool ImportStammdaten(const Y_LStringW& key, IPosTabEntry& entry, const Class* importDaten, Y_ErrorLog& log);
  bool RegisterTechnikData(const IPosTabEntry& entry, Class& stammdaten, Y_ErrorLog& log);
  bool IsStreng() const { return m_mode.IsStateSet(ModePositionsImport); }

  Y_Kid_Set m_geprueft;
  std::unordered_map<Y_ID, std::unique_ptr<Class>> m_aufbauSchritte;  // of the entries of one position
};
