#pragma once
#include "lumo/documents/YAnyBelegVisitor.h"
#include "lumo/status/YNachfolger.h"
#include "lumo/status/YPositionsStatusInfo.h"
#include "platform/trade/YVisitor.h"

// A finder walks the documents that follow, or precede, one document and fills status info records. It serves one
// question; after a false answer, GetError has what the sibling modules said.
class Y_PosStatusInfoErmittlerBasis : public Y_Visitor, public Y_AnyBelegVisitor {
  Y_CLASS(Y_PosStatusInfoErmittlerBasis)

 protected:
  // False: there is none, or it is outside a process.
  bool SetBeleg(IBeleg* beleg);
  bool SetPosition(IPositionEntry* position);
  bool SetPositionen(const Y_PositionsListe& positionen);
  bool SetLvTabEntry(ILvTabEntry* entry);
  bool SetLvTabEntries(const Y_LvTabEntryListe& entries);
  IBeleg* GetBeleg(const Y_ID& kid) const;
  bool IsSingleGp() const;

  // The documents of a kind that follow this one visit the finder, until one answers false.
  bool VisitAuftraege(const Y_ID& vorgaenger);
  bool VisitBetriebsAuftraege(const Y_ID& vorgaenger);
  bool VisitGutschriften(const Y_ID& vorgaenger);
  bool VisitLieferscheine(const Y_ID& vorgaenger);
  bool VisitRechnungen(const Y_ID& vorgaenger);
  // The end of its chain of partial invoices; mitAbschlag: or of down payments
  bool VisitLetzteRechnung(const Y_ID& auftrag, bool mitAbschlag);
  bool VisitBeleg(IBeleg&) override { return true; }

  // The walks that are the same for a document and for its positions
  bool VisitAuftragsNachfolger();
  bool VisitLieferNachfolger();
  bool VisitRechnungsNachfolger();

  // What the examined document took from a predecessor, and so which of its counts is left for it.
  enum class Herkunft { Keine, Uebergabe, AusHauptAuftrag, Rechnung, BetriebsAuftrag, Gutschrift, Lieferschein };
  Herkunft GetHerkunft(const IBeleg& vorgaenger) const;

  // Questions to the sibling modules. False: no answer.
  bool AskQorv(const Y_LStringW& service, const IBeleg& beleg, const Y_Kid_Set* positionen,
               const std::function<bool(const Y_ExchangeItem*)>& read);
  bool GetZahlungProzessInfo(const IBeleg& beleg, Y_ZahlungProzessInfo& info);  // stays invalid if it knows no payment

  IBeleg* m_beleg = nullptr;  // the examined one
  Y_VkVorgang* m_vorgang = nullptr;

 private:
  bool VisitNachfolger(const Y_AtVKBelegArt& art, const Y_ID& vorgaenger);
  bool VisitKettenAnderer(const Y_ID& auftrag);
};
