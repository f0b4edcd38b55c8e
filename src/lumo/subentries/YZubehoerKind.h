#pragma once
#include "lumo/entries/YArtikelKind.h"
#include "platform/calc/YArtikelBAnweisung.h"

// What accessories and the lines of their parts lists do alike when they come from the master data: they have
// machining instructions, and can be summed. Base: the base of the level.
template <class Base>
class Y_ZubehoerKind : public Y_ArtikelKind<Base> {
 public:
  const Y_ArtikelBAnweisungListe& GetBearbeitungsListe() const { return m_bearbeitungsListe; }
  Y_ArtikelBAnweisungListe& GetBearbeitungsListe() { return m_bearbeitungsListe; }
  void SetBearbeitungsListe(const Y_ArtikelBAnweisungListe& liste) { m_bearbeitungsListe = liste; }

  // Being summed. Ask the flag, never the id: after a reset that stays.
  bool IsSummiertesZubehoer() const override { return m_summiert; }
  bool CanBeUsedForSummierteDarstellung() const override;
  bool SetSummiert(bool summiert, const X_Id& summe);
  bool ResetSummiertesZubehoer() override { return SetSummiert(false, m_summe); }
  // Once after it was an option and is sold: its sum may take it back. Who is taken out by hand stands for itself.
  bool TakeRueckkehr() { return std::exchange(m_kehrtZurueck, false); }
  void MapIds(const IPosTabEntry::IdMapping& map) override;

  // From master data. A new evaluation renews display, times, price and long text; an assignment update all but the
  // long text, and with the option 0x1 not the machining instructions.
  bool SetPosTabEntryData(Y_ExchangeItemClass& data, Y_ErrorLog& log) override;
  bool UpdateAuswertungsDaten(Y_ExchangeItemClass* data, Y_ErrorLog& log) override;
  bool UpdateZuordnungsDaten(Y_ExchangeItemClass* data, const Y_MultiState& zuordnungen, const Y_MultiState& optionen,
                             Y_ErrorLog& log) override;
  bool CopyFromImportedPosTabEntry(const IPosTabEntry* other) override;

 protected:
  using Y_ArtikelKind<Base>::Y_ArtikelKind;
  unsigned GetModes() const override { return ModeAlle; }
  bool WritesBaseDataFirst() const override { return true; }
  bool ChangePosArtTo(std::unique_ptr<Y_PosTabEntryArt> art) override;
  void CopyKindFrom(const IPosTabEntry& other) override;
  void ZubehoerItemFields(Y_Fields& f, const Y_LStringW& summeKey);

  // Steps on master data
  bool ReadDarstellung(const Y_StammdatenLeser& leser);  // of the price, and whether it is internal
  bool ReadBearbeitungen(const Y_StammdatenLeser& leser);
  bool InitMenge(const Y_StammdatenLeser& leser);
  bool CreateFolgeZubehoer(const Y_StammdatenLeser& leser);  // from the parts list, on the level that can have one

  void DetachArtFromSumme();

  bool m_summiert = false, m_kehrtZurueck = false;
  X_Id m_summe;
  Y_LStringW m_summenText;  // only stored
  Y_ArtikelBAnweisungListe m_bearbeitungsListe;
};

extern template class Y_ZubehoerKind<Y_SubPositionEntry>;
extern template class Y_ZubehoerKind<Y_FolgeZubehoerEntry>;
