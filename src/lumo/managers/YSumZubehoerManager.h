#pragma once
#include "lumo/fwd.h"
#include "platform/core/YError.h"
#include "platform/core/YID.h"
#include "platform/core/YListPos.h"
#include "platform/core/YObject.h"

// Keeps a sum-accessory position and the accessories that it sums in step. Each of them names the position, which
// lists their ids; and each has the position's master data, its position kind and its parts list.
class Y_SumZubehoerManager : public IObject {
  Y_CLASS(Y_SumZubehoerManager)
  explicit Y_SumZubehoerManager(Y_PosTab* posTab) : m_posTab(posTab) {}
  Y_Error& GetError() { return m_error; }

  // One accessory
  bool AddZubehoerRefToSumZubehoer(const Y_ID& zubehoer);  // to the next sum of its article below it
  bool RemoveZubehoerRefFromSumZubehoer(const Y_ID& zubehoer);
  bool InitSumZubehoerRef(Y_ZubehoerEntry* zubehoer, Y_SumZubehoerEntry* summe);
  // One that has come from another document before its sum gets no part that it lacked there.
  bool ReturnToSumme(Y_ZubehoerEntry& zubehoer, Y_SumZubehoerEntry& summe);
  // Whether an earlier invoice of the chain has asked for another price or VAT than a sum that has just arrived, or
  // another document before this one has agreed on that. It keeps that, and stands for itself. Those that were in the
  // sum then leave it, and it lists the others.
  static bool IsAndersBerechnet(const Y_ZubehoerEntry& zubehoer, const Y_SumZubehoerEntry& summe);
  void ReleaseAndersBerechnete(Y_SumZubehoerEntry& summe);
  bool RenewFromSumZubehoer(Y_ZubehoerEntry& zubehoer);  // after a renewal of its own; true also without a sum
  bool ChangeIdInSumZubehoer(Y_ZubehoerEntry* zubehoer, const Y_ID& oldId);
  bool CheckZubehoerRefsForSplitPosition(IPositionEntry* position);  // that the sums of its accessories are there
  // Lists one that says it is summed, and its parts list, unless that is done.
  bool RestoreRefToSumZubehoer(Y_ZubehoerEntry& zubehoer, Y_SumZubehoerEntry& summe);
  // After one has been read in its table, as it may have been before the other was changed. It follows its sum, and
  // until that is there it stands for itself. A sum also takes back those that did so.
  void RejoinSumme(Y_ZubehoerEntry& zubehoer);
  void RejoinZubehoer(Y_SumZubehoerEntry& summe, const Y_Kid_Array& bisherige);
  bool ExchangeZubehoerRefs(IPositionEntry& bisher, IPositionEntry& neu);  // those that go leave, those that come join
  // After a change of the position. An accessory that has got a part which its sum lacks, or is counted in another
  // unit, is no longer like the others: it leaves, and is shown with it. Those of an option leave until that is sold.
  bool PasseZuSummen(IPositionEntry& position);

  // All accessories of a sum. One that fails does not stop the others; an id that names none is reported and dropped.
  bool InitSumZubehoerReferenzen(Y_SumZubehoerEntry* summe);  // those above it that can be summed
  bool UpdateSumZubehoerReferenzen(Y_SumZubehoerEntry* summe);
  bool DeleteSumZubehoerReferenzen(Y_SumZubehoerEntry* summe);
  bool ChangeIdInZubehoer(Y_SumZubehoerEntry* summe);
  // A sum that is taken over lists only what it finds then. This lists each other accessory in the sum that it names,
  // and one whose sum has not come along stands for itself.
  bool RestoreSumZubehoerReferenzen();

  // What a summed accessory or a line of its parts list costs by itself is in no total. It costs what its sum says, is
  // taxed, discounted and booked as that, and stays so when it is copied, billed or taken out.
  void GiveSummenPreise() const;  // to all, when the table is read: an older one may have others
  void GiveSummenPreise(Y_SumZubehoerEntry& summe) const;  // to its own, when it has come with another
  void KeepSummenPreise(IPosTabEntry& entry) const;  // and its kind, after an edit of it or below it; tells the user
  void KeepSummenBuchung(IPositionEntry& position) const;  // of its accessories, but not what they cost

  Y_SumZubehoerEntry* FindSumZubehoerEntryByArtikelId(Y_ListPos from, const Y_ID& artikel) const;  // downwards

 private:
  static const IPosTabEntry* FindVorbild(IPosTabEntry& entry);  // its sum, or the line there; null: none
  static bool GiveSummenPreis(IPosTabEntry& entry);             // these three: true, it had another
  static bool GiveSummenArt(IPosTabEntry& entry);
  static bool GiveSummenBuchung(IPosTabEntry& entry);
  bool TellNeuBepreiste(const Y_SumZubehoerEntry& summe, bool ok);  // answers ok
  enum class Anlass { Beitritt, Rueckkehr, Erneuerung };  // it joins, or joins again; it or its sum has changed
  bool InitRefToSumZubehoer(Y_ZubehoerEntry& zubehoer, Y_SumZubehoerEntry& summe, Anlass anlass = Anlass::Beitritt);
  bool UpdateRefToSumZubehoer(Y_ZubehoerEntry& zubehoer, Y_SumZubehoerEntry& summe);
  bool DeleteRefToSumZubehoer(Y_ZubehoerEntry& zubehoer, Y_SumZubehoerEntry& summe);

  using Step = bool (Y_SumFolgeZubehoerManager::*)(Y_StueckListEntry*, Y_SumFolgeZubehoerEntry*);
  bool Run(Step step, Y_StueckListEntry* line, Y_SumFolgeZubehoerEntry* summe);
  bool AppendLine(Y_ZubehoerEntry& zubehoer, Y_SumFolgeZubehoerEntry* summe);
  bool ForSummedLines(Y_ZubehoerEntry& zubehoer, Y_SumZubehoerEntry& summe, Step step);
  bool TakeStammdaten(Y_ZubehoerEntry& zubehoer, Y_SumZubehoerEntry& summe, Anlass anlass);
  Y_SumZubehoerEntry* FindSumme(const Y_ZubehoerEntry& zubehoer, const Y_LStringW& kind);  // null: reported by kind

  Y_Error m_error;
  Y_String_Array m_neuBepreiste;  // the positions whose accessories lost an agreed price when they joined
  Y_PosTab* const m_posTab;       // not owned, may be null
};
