#pragma once
#include "lumo/subentries/IPosExtensionEntry.h"
#include "lumo/subentries/YUnterEntryBasis.h"

extern template class Y_PosTabEntryBasis<IPosExtensionEntry>;
extern template class Y_UnterEntryBasis<IPosExtensionEntry, IPositionEntry>;

// The base of every extension of a position. Its record and its exchange item hold neither the sort mark nor the
// accounts and VAT keys: a kind stores them itself, or answers them from its position.
class Y_PosExtensionEntry : public Y_UnterEntryBasis<IPosExtensionEntry, IPositionEntry> {
  Y_CLASSNAME(Y_PosExtensionEntry)

  bool IsPosExtension() const override { return true; }
  bool IsIntern() const override { return m_intern; }
  bool DependsOnVermassung() const override { return false; }
  bool SupportsMietPreise() const override { return false; }
  bool SupportsDienstleistung() const override { return false; }
  const Y_AnbauEntry* GetAnbauEntry() const override { return nullptr; }
  Y_AnbauEntry* GetAnbauEntry() override { return nullptr; }
  const Y_ZuschlagFaktorEntry* GetZuschlagFaktorEntry() const override { return nullptr; }
  Y_ZuschlagFaktorEntry* GetZuschlagFaktorEntry() override { return nullptr; }
  const IPositionEntry* GetOwnerPosition() const override { return m_owner; }
  IPositionEntry* GetOwnerPosition() override { return m_owner; }
  int GetDrawModeStueck() const override { return DrawLeer; }
  int GetDrawModeEinzelPreis() const override { return GetDrawMode(); }

  void SetIntern(bool intern) override;
  using Y_UnterEntryBasis::SetPosNbr;  // a typed number

  // What an extension does not have, or only from master data
  void SetPosNbr(const Y_PosNummer&) override {}
  void SetArtikelNr(const Y_LStringW&) override {}
  void SetSkizzeDrucken(bool) override {}
  void SetZukaufArtikel(bool) override {}
  void SetDienstleistung(bool) override {}
  void SetMietSatzPrz(const Y_Prozent&) override {}

  // Editors
  std::unique_ptr<Y_PosTabEntryVglKalkPreis> CreateVglKalkPreisBearbeiter(Y_LumoAnsicht, int) override;  // refused
  std::unique_ptr<Y_PosTabEntryPreis> CreatePreisBearbeiter(Y_LumoAnsicht ansicht, int level) override;
  std::unique_ptr<Y_PosTabEntryMenge> CreateMengenBearbeiter(bool withSubPositions) override;
  std::unique_ptr<Y_PosTabEntryZeit> CreateZeitenBearbeiter() override;
  std::unique_ptr<Y_PosTabEntryGewicht> CreateGewichtBearbeiter() override;
  std::unique_ptr<Y_PosExtensionPreis> CreatePosExtensionPreisBearbeiter(Y_LumoAnsicht ansicht, int level) override;
  std::unique_ptr<Y_PosExtensionMenge> CreatePosExtensionMengenBearbeiter() override;
  std::unique_ptr<Y_PosExtensionZeit> CreatePosExtensionZeitenBearbeiter();
  std::unique_ptr<Y_PosExtensionGewicht> CreatePosExtensionGewichtBearbeiter();

 protected:
  explicit Y_PosExtensionEntry(IPositionEntry* owner);  // to be loaded or copied into
  Y_PosExtensionEntry(const Y_ID& kid, IPositionEntry* owner);

  void BaseFields(Y_Fields& f, Y_Archive& archive) override;
  bool SetBasePosTabEntryData(const Y_ExchangeItemClass& data, Y_ErrorLog& log);  // of an article or a surcharge

  bool ChangeInterneExtPositionDarstellungTo(bool intern) { return ChangeInternTo(intern); }
  Y_AtLumoSymbol GetPreisSymbol(bool verrechnet) const override;
};
