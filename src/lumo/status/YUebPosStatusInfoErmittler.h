#pragma once
#include <set>

#include "lumo/documents/YAnyBelegVisitor.h"
#include "platform/appfw/YAtVKBelegArt.h"
#include "platform/core/YID.h"
#include "platform/core/YPtrArray.h"

// One step on the way of a position's pieces through the documents of a process.
class Y_UebPosStatusInfo : public IObject {
  Y_CLASS(Y_UebPosStatusInfo)
  Y_FIELD(int, Art)  // an At_Direction
  Y_FIELD(Y_ID, PosId)
  Y_FIELD(int, Stueck)  // a predecessor's: all that it passed on; a successor's: what it took over
  Y_FIELD(Y_LStringW, PosNbr)
  Y_FIELD(Y_LStringW, BelegNummer)
  Y_FIELD(Y_AtVKBelegArt, BelegArt)
  bool IsCurrent() const;
  bool IsVorgaenger() const;
  bool IsNachfolger() const;
};

// Lists that way: the predecessors from the earliest on, the position itself, then its successors, each followed by
// its own.
class Y_UebPosStatusInfoErmittler final : public Y_AnyBelegVisitor {
  Y_CLASS(Y_UebPosStatusInfoErmittler)
  enum At_Direction { Current = 0, Vorgaenger = 1, Nachfolger = 2 };
  explicit Y_UebPosStatusInfoErmittler(IPositionEntry* position) : m_position(position) {}
  bool DoWork();  // false: the position has no status or is outside a process
  Y_PtrArray<Y_UebPosStatusInfo>& GetPosStatusInfoListe() { return m_liste; }
  const Y_PtrArray<Y_UebPosStatusInfo>& GetPosStatusInfoListe() const { return m_liste; }

 private:
  bool VisitBeleg(IBeleg& beleg) override;
  bool VisitVorgaengerOf(const IPositionEntry& position);
  bool VisitNachfolgerOf(const Y_ID& position, const IBeleg& quelle, std::span<const Y_AtVKBelegArt> arten);
  bool ListVorgaenger(const IBeleg& beleg);
  bool ListNachfolger(const IBeleg& beleg);
  bool IsNachfolger(const IPositionEntry& position, const Y_ID& gesucht, const IBeleg& quelle);  // of that position
  bool IsGutgeschrieben(const IPositionEntry& position);  // a credit note's, for one that is listed
  std::unique_ptr<Y_UebPosStatusInfo> CreateUebPosStatusInfo(At_Direction direction, const IBeleg& beleg,
                                                             const IPositionEntry& position) const;
  void RememberStuecke(const IBeleg& auftrag);
  bool HatStueckeDavon(const IPositionEntry& nachfolger, bool nenntPosition);  // and remembers them there

  At_Direction m_direction = Current;
  Y_ID m_gesucht;
  const IBeleg* m_quelle = nullptr;            // the document of that position
  const IBeleg* m_auftrag = nullptr;           // that is examined, or stands behind a delivery note that is
  std::set<Y_ID> m_stuecke;                    // the examined pieces, under all ids that a successor may name
  std::set<const IPositionEntry*> m_gelistet;  // several ways lead to the same invoice
  IPositionEntry* m_position;
  Y_VkVorgang* m_vorgang = nullptr;
  Y_PtrArray<Y_UebPosStatusInfo> m_liste;
};
