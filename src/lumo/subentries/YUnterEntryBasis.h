#pragma once
#include "lumo/postab/YPosTabEntryBasis.h"
#include "lumo/subentries/YPosTabEntryListe.h"

// What the entries below a position do alike: accessories, their follow-up accessories, and extensions. Each has an
// owner, and a price display: shown on its own line, offset into the price of the owner, hidden or suppressed.
//
// An internal entry is never shown. An option (an alternative or demand entry under an owner that is none) is never
// offset and never internal, or the customer would pay for what he has not chosen.
template <class Face, class Owner>
class Y_UnterEntryBasis : public Y_PosTabEntryBasis<Face> {
 public:
  const IPosTabEntry* GetOwner() const override { return m_owner; }
  IPosTabEntry* GetOwner() override { return m_owner; }
  virtual void SetOwner(Owner* owner);  // that takes it in
  Y_PosTab* GetPosTab() const override { return m_owner ? m_owner->GetPosTab() : nullptr; }
  const Y_BelegEinstellung* GetBelegEinstellung() const override {
    return m_owner ? m_owner->GetBelegEinstellung() : nullptr;
  }
  Y_LStringW GetPosNbrOwner() const override;

  bool IsAusgewiesen() const override { return this->m_artikelPreis.IsAusgewiesen(); }
  bool IsVerrechnet() const override { return this->m_artikelPreis.IsVerrechnet(); }
  bool IsVerborgen() const override { return this->m_artikelPreis.IsVerborgen(); }
  bool IsUnterdrueckt() const override { return this->m_artikelPreis.IsUnterdrueckt(); }
  bool IsEkUnterdrueckt() const override { return this->m_artikelPreis.IsEkUnterdrueckt(); }
  bool IsVkUnterdrueckt() const override { return this->m_artikelPreis.IsVkUnterdrueckt(); }

  // The two shares are for one piece of the owner, the total price is for the whole position.
  Y_Currency GetVerrechnetenPreisAnteil(Y_LumoAnsicht ansicht) const override;
  Y_Currency GetAusgewiesenenPreisAnteil(Y_LumoAnsicht ansicht) const override;
  Y_Currency GetAuszuweisendenGesamtPreis(Y_LumoAnsicht ansicht) const override;

  void SetDirty(IPosTabEntry::AT_CauseForDirty cause) override;
  void SetPreisDarstellung(const Y_LStringW& key) override;
  virtual void SetArtikelPreis(Y_LumoAnsicht ansicht, const Y_Currency& preis);

  // For the grid row: how each cell is drawn
  enum AT_DrawMode {
    DrawLeer = 1,
    DrawIntern = 2,
    DrawSummiert = 4,
    DrawZweifachEingerueckt = 32,
    DrawEingerueckt = 64
  };
  Y_LStringW GetMengenSymbol() const;
  int GetDrawModePosNbr() const { return DrawLeer; }
  int GetDrawModeInfo() const { return DrawLeer; }
  int GetDrawModeKurzBez() const { return GetDrawMode(); }
  int GetDrawModeLangBez() const { return GetDrawMode(); }
  int GetDrawModeLangTextSymbol() const { return GetDrawMode(); }
  int GetDrawModeMenge() const { return GetDrawMode(); }
  int GetDrawModeEinheitenText() const { return GetDrawMode(); }
  int GetDrawModeArtikelPreis() const { return GetDrawMode(); }
  int GetDrawModeArtikelPreisSymbol() const { return GetDrawMode(); }
  virtual int GetDrawModeStueck() const = 0;
  virtual int GetDrawModeEinzelPreis() const { return GetPreisDrawMode(IsVkUnterdrueckt()); }
  int GetDrawModeEinzelPreisSymbol() const { return GetPreisDrawMode(false); }
  int GetDrawModeGesamtPreis() const { return GetPreisDrawMode(IsVkUnterdrueckt() || IsVerrechnet()); }

 protected:
  Y_UnterEntryBasis(const Y_ID& kid, Owner* owner);

  bool ChangePosArtTo(std::unique_ptr<Y_PosTabEntryArt> art) override;
  // What an option may not have is left undone, with the answer true.
  virtual bool ChangePreisDarstellungTo(const Y_AtZubehoerPreisDarst& darstellung);
  bool ChangeInternTo(bool intern);
  virtual Y_AtZubehoerPreisDarst GetInterneDarstellung() const { return Y_AtZubehoerPreisDarst::Verrechnet(); }
  bool IsOption(const Y_PosTabEntryArt& art) const;

  bool BerechneEinzelPreisSymbol() const override;
  virtual Y_AtLumoSymbol GetPreisSymbol(bool verrechnet) const = 0;  // while the price counts
  int GetDrawMode() const;
  int GetPreisDrawMode(bool leer) const;

  Owner* m_owner;  // a copy that is given no owner keeps that of its source
};
