#pragma once
#include "lumo/fwd.h"
#include "lumo/postab/YLumoAnsicht.h"
#include "platform/trade/YAtUmlageArt.h"
#include "platform/trade/YVisitor.h"

// What the creators of statistics and the apportioner share: whether totals lines are spread over the positions, and
// which of them stay lines of their own.
class Y_StatistikObjectErsteller : public Y_Visitor {
  Y_CLASS(Y_StatistikObjectErsteller)
  enum AT_Mode {
    MitKomponenten = 1,  // pictures, texts, materials and times too; every line stays
    NachMwstKey = 2      // the lines stay that have a VAT key of their own
  };
  Y_StatistikObjectErsteller(int mode, const Y_AtUmlageArt& umlageArt, IWorkerThread* thread)
      : Y_Visitor(thread, mode), m_umlageArt(umlageArt) {}

  bool IsVerrechnungBenoetigt() const { return m_mode & NachMwstKey || !m_umlageArt.IsUmlageOhne(); }

 protected:
  // The statistics are made of what the apportioner leaves.
  bool IsUmgelegt() const { return !(m_mode & MitKomponenten || m_umlageArt.IsUmlageOhne()); }
  // Whether the line stays: it has what the kind of apportioning goes by.
  bool DoesEntryMatchUmlageArt(const Y_ZuAbschlagVorMwstEntry* zeile) const;
  bool DoesEntryMatchUmlageArt(const Y_ZuAbschlagNachMwstEntry* zeile) const;
  // The line as one that changes the net sum; null for another kind, and for a discount without effect.
  static const Y_ZuAbschlagVorMwstEntry* AlsZuAbschlag(const ISumTabEntry& zeile, Y_LumoAnsicht ansicht);

  const Y_AtUmlageArt m_umlageArt;
  Y_String_Set m_komponenten;  // keys of Y_AtSqlExportKomponente

 private:
  bool Stays(const class Y_GebuchteZeile& zeile, const Y_ID& provisionsGruppe) const;
};
