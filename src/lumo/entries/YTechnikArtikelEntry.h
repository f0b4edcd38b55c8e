#pragma once
#include "lumo/entries/YTechnikArtikelKind.h"

// A position that is a sales article configured by a technique module: a roller shutter sold without its window.
class Y_TechnikArtikelEntry : public Y_TechnikArtikelKind<Y_ArtikelEntry> {
  Y_ENTRY_KIND(TechnikArtikelEntry)
  explicit Y_TechnikArtikelEntry(Y_PosTab* posTab) : Y_TechnikArtikelKind(posTab) {}  // to be loaded or copied into
  Y_TechnikArtikelEntry(const Y_ID& kid, Y_PosTab* posTab) : Y_TechnikArtikelKind(kid, posTab) {}

  bool IsTechnikArtikelEntry() const override { return true; }
  bool IsServiceBased() const override { return m_technikStatus.IsServiceBased(); }
  bool SetPosTabEntryData(Y_ExchangeItemClass& data, Y_ErrorLog& log) override;
  bool CopyFromAnbauEntry(const Y_AnbauEntry* anbau);
  bool DoAfterUebernahme() override { return DuplicateServiceSatz() && Y_ArtikelEntry::DoAfterUebernahme(); }

 private:
  bool InitMenge(const Leser& leser);
};
