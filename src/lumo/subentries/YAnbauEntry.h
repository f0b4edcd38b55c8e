#pragma once
#include "lumo/entries/YKonstruktivKind.h"
#include "platform/calc/YAtAnbauType.h"

// A piece that is built onto a construction, such as a roller shutter. A service-based one has data of its own in the
// technique module; any other is a part of the data of its construction.
class Y_AnbauEntry : public Y_KonstruktivKind<Y_PosExtensionEntry> {
  Y_ENTRY_KIND(AnbauEntry)
  explicit Y_AnbauEntry(IPositionEntry* owner) : Y_KonstruktivKind(owner) {}  // to be loaded or copied into
  Y_AnbauEntry(const Y_ID& kid, IPositionEntry* owner);

  // What it is
  bool IsAnbauEntry() const override { return true; }
  const Y_AnbauEntry* GetAnbauEntry() const override { return this; }
  Y_AnbauEntry* GetAnbauEntry() override { return this; }
  int GetRang() const override { return 2; }
  bool UseFensterRabattierung() const override { return false; }
  bool IsServiceBased() const override { return m_technikStatus.IsServiceBased(); }
  bool HasOwnTecData() const { return IsServiceBased(); }
  bool DependsOnZuschlaege() const override { return m_artikelPreis.DependsOnZuschlaege(); }
  bool DependsOnVermassung() const override { return m_artikelPreis.DependsOnVermassung(); }

  // Data. Those that it shares with its construction are empty under another position.
  const Y_AtAnbauType& GetAnbauTyp() const { return m_anbauTyp; }
  const Y_AnbauMassVorgaben& GetAnbauMassVorgaben() const { return m_massVorgaben; }
  const Y_TechnikBerModiList& GetTechnikBerModi() const { return m_artikelMenge.GetTechnikBerModi(); }
  Y_ArchiveRef GetTechnikdaten() const override;
  Y_ArchiveRef GetGrunddaten() const override;
  Y_LStringW GetGrunddatenKurzBez() const override;
  const Y_BelegEinstellung* GetBelegEinstellung() const override;
  Y_ObjKalkKey GetObjKalkKey(int version) const override;         // refused when its materials have their own
  bool FillBerModus(Y_BerModus&) const override { return true; }  // in formulas it counts as zero
  void SetZukaufArtikel(bool zukauf) override { m_zukaufArtikel = zukauf; }

  // From the module. It is evaluated anew with its construction, never by itself.
  bool SetPosTabEntryData(Y_ExchangeItemClass& data, Y_ErrorLog& log) override;
  bool UpdateZuordnungsDaten(Y_ExchangeItemClass* data, const Y_MultiState& zuordnungen, const Y_MultiState& optionen,
                             Y_ErrorLog& log) override;
  bool UpdateAuswertungsDaten(Y_ExchangeItemClass*, Y_ErrorLog&) override { return true; }
  // texte: null leaves the long text alone, false makes it a hand-entered one.
  bool UpdateKonstruktionsDaten(const X_Int32& preisModus, const X_Bool& texte, Y_ExchangeItemClass* data,
                                Y_ErrorLog& log);
  bool CopyFromImportedPosTabEntry(const IPosTabEntry* other) override;
  bool DoAfterUebernahme() override { return DuplicateServiceSatz(); }

  bool ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) const override;
  bool FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) override;

 protected:
  unsigned GetModes() const override { return ModeAlle & ~ModeTeilMengen; }
  unsigned GetEditCells() const override { return EditLangText | EditPreis; }
  bool AfterInsert(const Y_LumoCopySettings* copy) override;
  bool ChangePosArtTo(std::unique_ptr<Y_PosTabEntryArt> art) override;  // its surcharges follow
  void CopyKindFrom(const IPosTabEntry& other) override;
  void ArchiveFields(Y_Fields& f, Y_Archive& archive) override;

 private:
  const Y_KonstruktionsEntry* GetKonstruktion() const;  // null under another position
  void ModulFields(Y_Fields& f, int version);
  void CorrectAltenFormKey();

  bool ReadEigeneDaten(const Leser& leser);  // of a service-based one
  bool ReadKontierung(const Leser& leser);
  bool ReadBildName(const Leser& leser, const Y_LStringW& key);
  bool ReadBild(const Leser& leser);
  bool RenewBildName(const Leser& leser);
  bool ReadLieferant();
  bool ReadMaterialDaten(const Leser& leser, bool sonstLeer);
  bool ReadKonstruktionsFehler(const Leser& leser);

  Y_AtAnbauType m_anbauTyp;
  Y_AnbauMassVorgaben m_massVorgaben;
};
