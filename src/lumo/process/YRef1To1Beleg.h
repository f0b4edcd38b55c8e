#pragma once
#include "lumo/fwd.h"
#include "platform/appfw/YAtVKBelegArt.h"
#include "platform/core/XDataType.h"
#include "platform/core/YObjSet.h"
#include "platform/store/YModFlag.h"
#include "platform/trade/YAtAbrechnungStatus.h"
#include "platform/trade/YAtBAStatus.h"
#include "platform/trade/YAtBelegUebernahmeStatus.h"
#include "platform/trade/YAtBetriebsStatus.h"
#include "platform/trade/YAtLieferStatus.h"
#include "platform/trade/YAtVertragStatus.h"

// How a process holds one document: its id, what rules and lists ask about it most, the document itself once it was
// read, and a mark that says what the next save must do.
class Y_Ref1To1Beleg : public IObject, public Y_ModFlag {
  Y_CLASS(Y_Ref1To1Beleg)
  explicit Y_Ref1To1Beleg(IWorkSpace* workSpace);
  Y_Ref1To1Beleg(const Y_ID& kid, IWorkSpace* workSpace);  // of a stored document
  Y_Ref1To1Beleg(std::unique_ptr<IBeleg> beleg, IWorkSpace* workSpace);
  ~Y_Ref1To1Beleg() override;

  // Answered by the document when it is in memory and whole, else as it was stored. None of these reads it.
  const Y_ID& GetKid() const { return m_kid; }
  Y_LStringW GetBelegNummer() const;
  Y_LStringW GetExtBelegNummer() const;
  bool HasExternenBeleg() const { return !GetExtBelegNummer().IsEmpty(); }
  Y_AtVKBelegArt GetBelegArt() const;
  Y_ID GetGpId() const;
  bool IsAktiv() const;
  bool IsInAktiv() const;
  bool IsPosModeSet() const;  // a down payment by positions
  bool HasHauptAuftragRef() const;
  X_Id GetReferenzBelegId() const;
  bool HasReferenzBeleg() const { return !GetReferenzBelegId().IsNull(); }
  int GetAnzVorgBelege() const;
  Y_AtBAStatus GetBAStatus() const;
  Y_AtLieferStatus GetLieferStatus() const;
  Y_AtVertragStatus GetVertragStatus() const;
  Y_AtBetriebsStatus GetBetriebsStatus() const;
  Y_AtAbrechnungStatus GetAbrechnungsStatus() const;
  Y_AtBelegUebernahmeStatus GetUebernahmeStatus() const;

  // These read the document only when the reference comes from an old record that does not know the answer.
  Y_Kid_Set GetVorgaengerIds(const Y_VkVorgang* vorgang);
  X_Id GetReferenzBelegId(const Y_VkVorgang* vorgang);
  bool IsBelegMyRefBeleg(const Y_ID& kid, const Y_VkVorgang* vorgang);
  bool IsBelegMyVorgaengerBeleg(const Y_ID& kid, const Y_VkVorgang* vorgang);
  bool IsBelegMyVorgaengerBeleg(const IBeleg* beleg);
  bool HasSummenAus(const Y_ID& kid) const;  // its totals were taken over from that document; reads nothing

  // The document, and its record without the data. Null: it cannot be read, which is reported.
  IBeleg* GetObj(const Y_VkVorgang* vorgang) { return EnsureRefObjPresence(vorgang) ? m_beleg.get() : nullptr; }
  const Y_StorableBeleg* GetSrcObj(const Y_VkVorgang* vorgang);
  bool IsRefObjectPresent() const { return m_beleg != nullptr; }
  bool IsDamaged() const { return m_damaged; }  // only a part of it could be read: it is never stored again

  bool SaveChanges();
  bool RejectChanges();
  bool Reload(const Y_VkVorgang* vorgang);
  bool ReloadByObject(const Y_VkVorgang* vorgang, Y_Ref1To1Beleg* other);
  bool RemoveFromWorkSpace();
  std::unique_ptr<Y_Ref1To1Beleg> CreateUngelesene() const;  // to the same document, which it has yet to read
  std::unique_ptr<IBeleg> Reset();                           // refers to nothing afterwards; gives the document away
  Y_ARCHIVE_OPS

 private:
  friend class Y_VorgangRef1ToNBelege;
  struct Summary {
    Y_LStringW nummer, externeNummer;
    Y_AtVKBelegArt art;
    bool aktiv = false, posMode = false, hauptAuftragRef = false;
    Y_ID gp;
    X_Id referenzBeleg;  // the id of all entries: not known
    X_Id summenHerkunft;
    Y_Kid_Set vorgaenger;
    bool vorgaengerKnown = false;
    Y_AtBAStatus baStatus;
    Y_AtLieferStatus lieferStatus;
    Y_AtVertragStatus vertragStatus;
    Y_AtBetriebsStatus betriebsStatus;
    Y_AtAbrechnungStatus abrechnungsStatus;
    Y_AtBelegUebernahmeStatus uebernahmeStatus;
    static Summary Of(const IBeleg& beleg);
  };
  static void Fields(Y_Fields& f, Y_ID& kid, Summary& summary);
  const IBeleg* Whole() const { return m_damaged ? nullptr : m_beleg.get(); }
  bool EnsureRefObjPresence(const Y_VkVorgang* vorgang);
  bool LoadBelegFromSrcObj(const Y_VkVorgang* vorgang, const Y_StorableBeleg& record);  // false: not just now
  bool StoreBelegToSrcObj(Y_StorableBeleg& record) const;
  void Remember(const Y_StorableBeleg& record);
  bool WriteRecord();
  bool DeleteRecord();

  IWorkSpace* m_workSpace;
  Y_ID m_kid;
  Summary m_summary;
  std::unique_ptr<IBeleg> m_beleg;
  // The record as the document was read from it or written to it. Its time stamp tells when somebody else was faster.
  std::shared_ptr<const Y_StorableBeleg> m_record;
  bool m_busy = false, m_damaged = false, m_recordMissing = false;
};
