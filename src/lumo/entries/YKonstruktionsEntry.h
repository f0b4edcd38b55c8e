#pragma once
#include "lumo/entries/YKonstruktivKind.h"
#include "lumo/production/YKonstruktionsAnforderung.h"
#include "platform/appfw/YAtEinsatzBereich.h"
#include "platform/calc/YArtikelBAnweisung.h"
#include "platform/calc/YZuordnung.h"

struct Y_KonstruktionsWerte {
  Y_LStringW m_archivText;  // only stored
  Y_PosNummer m_posNbrOnline;
  Y_DateTime m_technikStand;  // when base data or technical data last came
  Y_ItemValue m_merkmale;     // of the base data
  Y_CETextZuordnungListe m_ceTexte;
  Y_ArtikelBAnweisungListe m_bearbeitungen;
  Y_AtEinsatzBereich m_einsatzBereich;
  std::optional<Y_KonstruktionsAnforderung> m_anforderungen;  // none: those of the document
  Y_AtZubehoerPreisDarst m_zuschlagPreisDarst;                // for its surcharge factors
};

// A window, a door or another element that the technique module has built: a position with its surcharge factors and
// attachments as extensions.
class Y_KonstruktionsEntry : public Y_KonstruktivKind<Y_PositionEntry>, protected Y_KonstruktionsWerte {
  Y_ENTRY_KIND(KonstruktionsEntry)
  explicit Y_KonstruktionsEntry(Y_PosTab* posTab) : Y_KonstruktivKind(posTab) {}  // to be loaded or copied into
  Y_KonstruktionsEntry(const Y_ID& kid, Y_PosTab* posTab);

  // What it is and takes part in
  bool IsKonstruktionsEntry() const override { return true; }
  bool IsKonstruktionsTeil() const { return GetTechnikMerkmale() && GetTechnikMerkmale()->IsKonstruktionsTeil(); }
  bool SupportsMietPreise() const override { return false; }
  bool SupportsDienstleistung() const override { return false; }
  bool SupportsQorvPosInfo() const override { return true; }
  bool SupportsComparison() const override { return true; }
  bool SupportsVariantenBezug() const override { return true; }

  // Data
  bool IsMaterialOptimierungOffen() const { return IsDirty(DirtyMaterial); }
  const Y_BelegEinstellung* GetBelegEinstellung() const override;
  Y_ObjKalkKey GetObjKalkKey(int version) const override;  // empty when its materials have their own
  Y_DateTime GetQorvPosInfo() const override { return m_technikStand; }
  const Y_PosNummer& GetPosNbrOnline() const { return m_posNbrOnline; }
  void SetPosNbrOnline(const Y_PosNummer& nummer) { PutNummer(m_posNbrOnline, nummer); }
  int GetRuestZeitMenge() const { return m_artikelZeit.GetRuestZeitMenge(); }
  const Y_AtZubehoerPreisDarst& GetDefaultZuschPreisDarst() const { return m_zuschlagPreisDarst; }
  bool HasGrunddatenMerkmale() const { return m_merkmale.Get(); }
  const Y_ExchangeItem* GetGrunddatenMerkmale() const { return m_merkmale.Get(); }
  const Y_TechnikMerkmalInfo* GetTechnikMerkmale() const { return m_technikInfos.GetTechnikMerkmalInfo(); }
  bool HasCETextNr() const { return !m_ceTexte.IsEmpty(); }
  const Y_CETextZuordnungListe& GetCETextListe() const { return m_ceTexte; }
  const Y_ArtikelBAnweisungListe& GetBearbeitungsListe() const { return m_bearbeitungen; }
  void SetBearbeitungsListe(const Y_ArtikelBAnweisungListe& liste) { m_bearbeitungen = liste; }
  const Y_KonstruktionsWerte& GetKonstruktionsWerte() const { return *this; }
  Y_KonstruktionsWerte& GetKonstruktionsWerte() { return *this; }

  // Where it is built in, and what it must withstand there
  const Y_AtEinsatzBereich& GetEinsatzBereich() const { return m_einsatzBereich; }
  void SetEinsatzBereich(const Y_AtEinsatzBereich& bereich) { m_einsatzBereich = bereich; }
  Y_KonstruktionsAnforderung GetAnforderungsDaten() const;
  bool UseBelegAnforderungen() const { return !m_anforderungen; }
  void SetUseBelegAnforderungen(bool use);                                   // its own begin as those of the document
  void SetAnforderungsDaten(const Y_KonstruktionsAnforderung& anforderung);  // only while it has its own

  // The building numbers of its pieces; false or empty without a status
  bool ContainsBaunummern() const override;
  bool GetPosBauNummer(Y_PositionsBauNummer& nummern) const;
  bool SetPosBauNummer(const Y_PositionsBauNummer& nummern);
  Y_LStringW GetBaunummernAsString(const Y_LStringW& separator, const X_Int32& anzahl = {}) const;

  // Its extensions. They are removed without their hooks.
  std::vector<Y_AnbauEntry*> GetAnbauten() const;
  int GetCountAnbauten() const { return int(GetAnbauten().size()); }
  IPosExtensionEntry* FindFirstAnbauEntry(Y_ListPos& pos) const;
  void RemoveAllAnbauEintraege();
  void RemoveAllZuschlagsFaktorEintraege();
  void RemoveAllPosZuschlagsFaktorEintraege();
  void RemoveAllAnbauZuschlagsFaktorEintraege(const X_Id& anbau);  // null: of all attachments
  void RemoveExtensionsIf(const std::function<bool(const IPosExtensionEntry&)>& entfaellt);

  // From the module. What was read before a failure stays; the runs that ask the module put the old data back.
  bool SetPosTabEntryData(Y_ExchangeItemClass& data, Y_ErrorLog& log) override;  // with "recreate": one that is there
  bool UpdateZuordnungsDaten(Y_ExchangeItemClass* data, const Y_MultiState& zuordnungen, const Y_MultiState& optionen,
                             Y_ErrorLog& log) override;
  bool UpdateAuswertungsDaten(Y_ExchangeItemClass* data, Y_ErrorLog& log) override;
  // texte: null leaves the long text alone, false makes it a hand-entered one. zubehoerFolgt false: the accessories
  // keep the quantities that they have.
  bool UpdateKonstruktionsDaten(const X_Int32& preisModus, const X_Bool& texte, const X_Bool& zubehoerFolgt,
                                Y_ExchangeItemClass* data, Y_ErrorLog& log);
  bool UpdateKonstruktionsDaten(Y_ExchangeItemClass* data, Y_ErrorLog& log);  // only data, picture and errors
  // Surcharge factors follow to a partial calculation and back.
  bool SetPreisBasis(const Y_LStringW& key) override;
  bool ChangeAuswertungToKalkulation() override;

  // From entries of other kinds
  bool CopyFromKonstruktionsVarEntry(const IPosTabEntry* other);
  bool CopyFromImportedPosTabEntry(const IPosTabEntry* other) override;
  bool CopyFromLvTabEntry(const ILvTabEntry* entry) override;

  void TakeSeither(const Y_PositionEntry& original) override;  // older technical data are new again, for its variants

  // Life cycle. The summed positions and the variants that refer to it follow.
  bool DoAfterUpdate() override;
  bool DoAfterDelete() override;
  bool DoAfterUebernahme() override;

  bool ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) const override;
  bool FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) override;
  bool FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item, Y_FieldContainerInfo* info) const override;

 protected:
  unsigned GetModes() const override { return ModeAlle & ~(ModeMengenFormel | ModeTeilMengen); }
  bool AfterInsert(const Y_LumoCopySettings* copy) override;
  void ChangeMwstTo(const Y_ID& mwst, const Y_ID& mwst2) override;  // its variants follow
  void CopyKindFrom(const IPosTabEntry& other) override;
  void ArchiveFields(Y_Fields& f, Y_Archive& archive) override;
  void FillRow(Y_EntryRow& row, Y_LumoAnsicht ansicht) const override;

  bool StoreGrunddaten(const Leser& leser);  // moves their characteristics out of the data
  bool StoreTechnikDaten(const Leser& leser);
  bool StoreMaterialDaten(const Leser& leser);
  bool ResetZubehoerMengenBezug();

 private:
  bool ChangeMitZuschlaegen(const std::function<bool()>& change);
  bool NumberOnline(bool keep);
  void TellVarianten(bool (Y_KonstruktionsVarEntry::*tell)(const Y_ID&)) const;
  void RenewTechnikStand();  // later than it was, and than its variants were built
  void AlteDatenField(Y_Archive& archive, int version, Y_CompressedArchive& daten);
  void AddAltenCEText(const X_Id& text);

  bool ReadZuordnungen(const Leser& leser, bool mitBearbeitungen);
  bool ReadBild(const Leser& leser);
  bool ReadBildName(const Leser& leser);
  bool RenewBild(const Leser& leser);
  bool ReadStueck(const Leser& leser);
  bool ReadInfos(const Leser& leser);
  bool CreateUnterPositionen(const Leser& leser, bool recreate);
  bool Renew(const Leser& leser, const X_Int32& preisModus, const X_Bool& texte, const X_Bool& zubehoerFolgt);
};

// The whole pieces of an item of a bill of quantities, as a new status; null: they are no pieces, which is reported.
std::unique_ptr<Y_PositionsStatus> YCreateStatusFuer(const ILvTabEntry& entry);
