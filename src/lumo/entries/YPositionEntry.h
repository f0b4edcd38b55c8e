#pragma once
#include "lumo/entries/IPositionEntry.h"
#include "lumo/entries/YGefragterPreis.h"
#include "lumo/postab/YPosTabEntryBasis.h"
#include "lumo/status/YStatusBeiKopie.h"
#include "lumo/subentries/YPosExtensionListe.h"
#include "lumo/subentries/YZubehoerListe.h"
#include "platform/trade/YTermin.h"

extern template class Y_PosTabEntryBasis<IPositionEntry>;

// The lists of pieces that a position has from its status, and whether a kind that is never taken over has them too.
#define Y_POSITION_STUECKLISTEN(L)                                                                              \
  L(GetSplittbareStk, false) L(GetLoeschbareStk, false) L(GetAbrechenbareStk, false)                            \
  L(GetGutschreibbareStk, false) L(GetVerwerfbareStk, false) L(GetUebergebbareStk, false)                       \
  L(GetReUebergebbareStk, true) L(GetBeschaffbareStk, false) L(GetAnBAUebergebbareStk, false)                   \
  L(GetAnVertragUebergebbareStk, false) L(GetAnTransferBelegUebergebbareStk, true)                              \
  L(GetAnAuftragAusHAUebergebbareStk, false) L(GetAnRechnungAusHAUebergebbareStk, false)

// The base of every top-level line: it owns its accessories, its extensions and the status of its pieces.
class Y_PositionEntry : public Y_PosTabEntryBasis<IPositionEntry> {
  Y_CLASSNAME(Y_PositionEntry)
  ~Y_PositionEntry() override;

  // What it is and takes part in
  bool IsPosition() const override { return true; }
  bool IsAusgewiesen() const override { return true; }
  bool DependsOnZuschlaege() const override { return m_artikelPreis.DependsOnZuschlaege(); }
  bool SupportsSplitting() const override { return true; }
  bool SupportsPosUebernahme() const override { return true; }
  bool SupportsTextUebernahme() const override { return false; }
  bool SupportsKomplettUebernahme() const override { return true; }
  bool SupportsQorvPosInfo() const override { return false; }
  bool SupportsPositionsBezug() const override { return true; }
  bool SupportsComparison() const override { return false; }
  bool SupportsSummierteZubehoerDarstellung() const override { return true; }
  virtual bool SupportsVariantenBezug() const { return false; }
  bool ContainsBaunummern() const override { return false; }

  // Where it stands
  Y_PosTab* GetPosTab() const override { return m_posTab; }
  virtual void SetPosTab(Y_PosTab* posTab) { m_posTab = posTab; }  // that takes it over
  const IPosTabEntry* GetOwner() const override { return nullptr; }
  IPosTabEntry* GetOwner() override { return nullptr; }
  const IBeleg* GetBeleg() const override;
  IBeleg* GetBeleg() override;

  // Numbers, texts and dates. The position number changes only within a document.
  const Y_PosNummer& GetPosNbrIntern() const override { return m_posNbrIntern; }
  const Y_PosNummer& GetPosNbrArchitekt() const override { return m_posNbrArchitekt; }
  const X_String& GetExtSysKey() const override { return m_extSysKey; }
  bool HasHinweis() const override { return !m_hinweis.IsEmpty(); }
  const Y_SingleLanguageRTFText& GetHinweisText() const override { return m_hinweis; }
  Y_LStringW GetPosArtKurzBez() const override;
  Y_Termin GetLieferTermin() const override;  // both without one of its own: that of the document
  Y_Termin GetMontageTermin() const override;
  Y_DateTime GetQorvPosInfo() const override { return {}; }
  void SetPosNbr(const Y_PosNummer& nummer) override;
  void SetPosNbr(const Y_LStringW& text) override;
  void SetPosNbrIntern(const Y_PosNummer& nummer) override { PutNummer(m_posNbrIntern, nummer); }
  void SetPosNbrArchitekt(const Y_PosNummer& nummer) override;
  void SetPosNbrArchitekt(const Y_LStringW& text) override;
  void SetExtSysKey(const X_String& key) override { m_extSysKey = key; }
  bool SetHinweisText(const Y_SingleLanguageRTFText& text) override;
  void SetLieferTermin(const Y_Termin& termin) override { m_lieferTermin = termin; }
  void SetMontageTermin(const Y_Termin& termin) override { m_montageTermin = termin; }
  void SetDirty(AT_CauseForDirty cause) override;

  // What others are told about it
  bool GetObjInfo(Y_QuendObjInfo& info, int flags) const override;
  bool GetQuendIdentity(Y_QuendIdentity& identity, int flags) const override;
  std::unique_ptr<Y_QuendObjInfo> CreateObjInfo(int flags) const override;
  std::unique_ptr<Y_QuendIdentity> CreateQuendIdentity(int flags) const override;

  // The summed positions and the variants that refer to it, and the positions that it refers to itself
  bool HasRefToSumPosTabEntry() const override { return SupportsPositionsBezug() && !m_sumPosRefs.IsEmpty(); }
  bool HasRefToKonstruktionsVarEntry() const override { return SupportsVariantenBezug() && !m_variantenRefs.IsEmpty(); }
  const Y_Kid_Set& GetRefsToSumPosTabEntry() const { return m_sumPosRefs; }
  bool AddRefToSumPosTabEntry(const Y_ID& kid) override;
  bool RemoveRefToSumPosTabEntry(const Y_ID& kid) override;
  void ResetRefsToSumPosTabEntry() override { m_sumPosRefs.RemoveAll(); }
  bool AddRefToKonstruktionsVarEntry(const Y_ID& kid) override;
  bool RemoveRefToKonstruktionsVarEntry(const Y_ID& kid) override;
  void ResetRefsToKonstruktionsVarEntry() override { m_variantenRefs.RemoveAll(); }
  bool GetPosBezugsListe(Y_PositionsListe&) const override { return true; }
  bool GetPosBezugsListe(Y_Kid_Array&) const override { return true; }
  bool ChangeIdTo(const Y_ID& kid) override;  // those that refer to it follow
  void MapIds(const IdMapping& map) override;

  // Pieces. A count that the status refuses changes nothing.
  const Y_PositionsStatus* GetPosState() const override { return m_status.get(); }
  Y_PositionsStatus* GetPosState() override { return m_status.get(); }
  void SetStueck(int stueck) override;
  bool SetState(std::unique_ptr<Y_PositionsStatus> status) override;
  bool ResetState() override;  // leaves no piece
  // Of a copy that was edited and takes the place of the original. What others have done to that since stays: it may
  // have been billed or handed back, and got sums and variants that refer to it.
  virtual void TakeSeither(const Y_PositionEntry& original);
  // The document with the line that it was copied of, if it has its id: then it also has what happened to the pieces.
  Y_ID GetKopierterBelegId() const;
  void BecomeZeile() { m_statusBeiKopie = {}; }  // a copy that has taken its place in a table is one no more
  Y_ID GetVorgaengerPosId() const override;
  Y_ID GetVorgaengerBelegId() const override;
  Y_AtVKBelegArt GetVorgaengerBelegArt() const override;
  bool IsAnTransferBelegUebergebbar() const override { return true; }
  bool IsAnBAUebergebbar() const override;
  bool IsUebergebbar() const override;
  bool IsBeschaffbar() const override;
  bool IsAbrechenbar() const override;
  bool IsLieferbar() const override;
  bool IsSplittbar() const override;
  bool IsAusVorgBelegKopiert() const override;
  bool IsAusVorgBelegUebernommen() const override;
  bool IsInBeschaffungAktualisierbar() const override;
  int GetVerworfeneStueckZahl() const override;
  int GetUebernehmbareStueckZahl() const override;
  int GetAusVorgaengerUebernommeneStkZahl() const override;
  int GetInNachfolgerUebernommeneStkZahl() const override;
  Y_StkUebDataListe GetLieferbareStk() const override;
  Y_StkUebDataListe GetAnRechnungUebergebbareStk() const override;
#define Y_GETTER(Name, Immer) Y_StkUebDataListe Name() const override;
  Y_POSITION_STUECKLISTEN(Y_GETTER)
#undef Y_GETTER
  Y_StkUebDataListe GetVorgaengerStkFrom(const IPositionEntry* other) const override;
  Y_StkUebDataListe GetReUebernehmbareStkFrom(const IPositionEntry* other) const override;
  Y_StkUebDataListe GetInVorgBelegReKopierbareStkFrom(const IPositionEntry* other) const override;
  Y_AtBAStatus GetBAStatus() const override;
  Y_AtLieferStatus GetLieferStatus() const override;
  Y_AtVertragStatus GetVertragStatus() const override;
  Y_AtBetriebsStatus GetBetriebsStatus() const override;
  Y_AtPositionStatus GetPositionsStatus() const override;
  Y_AtAbrechnungStatus GetAbrechnungsStatus() const override;
  Y_AtGutschriftsStatus GetGutschriftsStatus() const override;

  // The entries below it
  bool HasChildren() const override { return HasZubehoer() || HasExtension(); }
  bool HasZubehoer() const override { return !m_zubehoere.IsEmpty(); }
  bool HasExtension() const override { return !m_extensions.IsEmpty(); }
  bool HasError() const override;
  bool HasRefToSumZubehoerEntry() const override;
  bool ContainsImportedEntrys() const override;
  bool ContainsServiceBasedEntrys() const override;
  bool ContainsDatengeberBasedEntrys(const Y_ID& datengeber) const override;
  bool ElementKid(const Y_ID& kid, IPosTabEntry*& found) override;
  using Y_PosTabEntryBasis::ElementKid;
  bool CopySubPosFrom(const IPosTabEntry* other) override;
  bool HandleMengenChangeEffectOnSubPositions() override;

  const Y_ZubehoerListe* GetZubehoerListe() const override { return &m_zubehoere; }
  Y_ZubehoerListe* GetZubehoerListe() override { return &m_zubehoere; }
  IZubehoerEntry* FindZubehoer(const Y_ID& kid) override { return m_zubehoere.pFindKey(kid); }
  IPosTabEntry* FindZubehoerExact(const Y_ID& kid) override;
  bool AppendZubehoer(std::unique_ptr<IZubehoerEntry> zubehoer) override;
  bool InsertZubehoer(std::unique_ptr<IZubehoerEntry> zubehoer, const Y_ID& before) override;
  bool DeleteZubehoer(const Y_ID& kid) override;
  bool UpdateZubehoer(const Y_ID& kid, const IZubehoerEntry* source) override;
  bool UpdateZubehoer(const Y_ID& kid, Y_ViewContainer& row) override;
  bool ExchangeZubehoer(const Y_ID& kid, std::unique_ptr<IZubehoerEntry> zubehoer) override;
  void RemoveAllZubehoerEintraege() override;

  const Y_PosExtensionListe* GetPosExtensionListe() const override { return &m_extensions; }
  Y_PosExtensionListe* GetPosExtensionListe() override { return &m_extensions; }
  IPosExtensionEntry* FindPosExtension(const Y_ID& kid) override { return m_extensions.pFindKey(kid); }
  bool AppendPosExtension(std::unique_ptr<IPosExtensionEntry> extension) override;
  bool InsertPosExtension(std::unique_ptr<IPosExtensionEntry> extension, const Y_ID& before) override;
  bool DeletePosExtension(const Y_ID& kid) override;
  bool UpdatePosExtension(const Y_ID& kid, const IPosExtensionEntry* source) override;
  bool UpdatePosExtension(const Y_ID& kid, Y_ViewContainer& row) override;
  bool ExchangePosExtension(const Y_ID& kid, std::unique_ptr<IPosExtensionEntry> extension) override;
  void RemoveAllPosExtensionEintraege() override;  // without their hooks

  // Prices and editors
  Y_Currency GetAuszuweisendenGesamtPreis(Y_LumoAnsicht ansicht) const override;
  std::unique_ptr<Y_PosTabEntryPreis> CreatePreisBearbeiter(Y_LumoAnsicht ansicht, int level) override;
  std::unique_ptr<Y_PosTabEntryMenge> CreateMengenBearbeiter(bool withSubPositions) override;
  std::unique_ptr<Y_PosTabEntryZeit> CreateZeitenBearbeiter() override;
  std::unique_ptr<Y_PosTabEntryGewicht> CreateGewichtBearbeiter() override;
  std::unique_ptr<Y_PositionsPreis> CreatePositionsPreisBearbeiter(Y_LumoAnsicht ansicht, int level) override;
  std::unique_ptr<Y_PositionsMenge> CreatePositionsMengenBearbeiter(bool withSubPositions) override;
  std::unique_ptr<Y_PositionsZeit> CreatePositionsZeitenBearbeiter() override;
  std::unique_ptr<Y_PositionsGewicht> CreatePositionsGewichtBearbeiter() override;
  Y_GefragterPreis& GetGefragterPreis() { return m_gefragterPreis; }  // an editor's copy answers for its original, too

  bool CopyFromLvTabEntry(const ILvTabEntry* entry) override;  // refused

 protected:
  void PutNummer(Y_PosNummer& eigene, const Y_PosNummer& nummer);  // and tells the table
  explicit Y_PositionEntry(Y_PosTab* posTab);                      // to be loaded or copied into
  Y_PositionEntry(const Y_ID& kid, Y_PosTab* posTab);
  Y_PositionEntry(const Y_ID& kid, const Y_LStringW& isoWaehrungsCode);  // outside any document; the kind empties it
  void SetEmpty();                                                       // and one piece with a new status

  void CopyEbenenDatenFrom(const Y_PosTabEntryBasis& source) override;
  void AppendSubPosCopies(const Y_PosTabEntryBasis& source) override;
  void BaseFields(Y_Fields& f, Y_Archive& archive) override;
  bool EbenenDatenToItem(Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) const override;
  bool EbenenDatenFromItem(const Y_ExchangeItemClass& item, int version, Y_ExchangeContainerInfo* info) override;
  bool BaseDataToFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item,
                                Y_FieldContainerInfo* info) const override;
  // With any state the note of the record goes behind the own one, else it replaces it.
  bool SetBasePosTabEntryData(const Y_ExchangeItemClass& data, const Y_MultiState& states, Y_ErrorLog& log);

  bool ChangeStateTo(std::unique_ptr<Y_PositionsStatus> status) override;  // the piece count follows
  void ChangeStueckTo(int stueck, bool& changed);
  bool ChangePosArtTo(std::unique_ptr<Y_PosTabEntryArt> art) override;
  void ChangeMwstTo(const Y_ID& mwst, const Y_ID& mwst2) override;
  bool ChangeLvPosInfoTo(std::unique_ptr<Y_QuendObjInfo> info) override;

  bool HasVerrechnetenErgAnteil() const;
  bool HasVerrechnetenZubAnteil() const;
  bool BerechneEinzelPreisSymbol() const override;
  Y_Currency GetVerrechneteAnteile(Y_LumoAnsicht ansicht) const override;

  bool IsZeile() const;  // of its table, not a copy of one

  Y_PosTab* m_posTab;                           // null while the position is free
  std::unique_ptr<Y_PositionsStatus> m_status;  // null only until the position is emptied or loaded
  Y_StatusBeiKopie<Y_PositionsStatus> m_statusBeiKopie;
  Y_SingleLanguageRTFText m_hinweis;
  Y_Termin m_lieferTermin, m_montageTermin;
  Y_Kid_Set m_sumPosRefs, m_variantenRefs;
  Y_PosExtensionListe m_extensions;
  Y_ZubehoerListe m_zubehoere;

 private:
  Y_GefragterPreis m_gefragterPreis;
  std::unique_ptr<Y_PositionsStatus> CreateStateSeither(const Y_PositionEntry& original) const;  // null: it was no copy
  bool NachListenAenderung(bool geaendert);                                                      // answers it
  // Of an attachment that goes, unless one of its type takes its place
  void RemoveZuschlaege(const Y_ID& kid, const IPosExtensionEntry* nachfolger);
  bool BezugsNummernToField(const Y_LStringW& key, Y_FieldContainerItem& item) const;
};
