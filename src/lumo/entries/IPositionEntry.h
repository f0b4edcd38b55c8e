/*
 * Declares what a position offers beyond a general table entry. It has no fields, and its methods
 * are pure virtual, so a new one has to be implemented in every concrete kind of position. A
 * caller asks what the kind supports and which pieces are open for a step, then changes the
 * position through the setters, the accessory and extension methods or an editor that it creates.
 * New parts come in as unique_ptr, while the Find methods lend plain pointers that the caller must
 * not delete. A change that returns bool can fail, so its result has to be checked.
 */
#pragma once
#include "lumo/postab/IPosTabEntry.h"

// A top-level line of a position table: it owns its accessories and extensions and carries the status of its pieces.
class IPositionEntry : public IPosTabEntry {
 public:
  Y_CLASSNAME(IPositionEntry)

  // What the kind takes part in
  virtual bool SupportsSplitting() const = 0;
  virtual bool SupportsPosUebernahme() const = 0;
  virtual bool SupportsTextUebernahme() const = 0;
  virtual bool SupportsKomplettUebernahme() const = 0;
  virtual bool SupportsQorvPosInfo() const = 0;
  virtual bool SupportsPositionsBezug() const = 0;
  virtual bool SupportsComparison() const = 0;
  virtual bool SupportsSummierteZubehoerDarstellung() const = 0;

  // What it holds
  virtual bool HasZubehoer() const = 0;
  virtual bool HasExtension() const = 0;
  virtual bool HasHinweis() const = 0;
  virtual bool HasRefToSumPosTabEntry() const = 0;
  // Methods to add, remove and reset references exist below for the other two kinds, but not for
  // this one.
  virtual bool HasRefToSumZubehoerEntry() const = 0;
  virtual bool HasRefToKonstruktionsVarEntry() const = 0;

  // What can be done with its pieces
  virtual bool IsAnTransferBelegUebergebbar() const = 0;
  // A yes gives no number of pieces; for that there are the lists below, here
  // GetAnBAUebergebbareStk.
  virtual bool IsAnBAUebergebbar() const = 0;
  virtual bool IsUebergebbar() const = 0;
  virtual bool IsBeschaffbar() const = 0;
  virtual bool IsAbrechenbar() const = 0;
  virtual bool IsLieferbar() const = 0;
  virtual bool IsSplittbar() const = 0;
  virtual bool IsAusVorgBelegKopiert() const = 0;
  virtual bool IsAusVorgBelegUebernommen() const = 0;
  virtual bool IsInBeschaffungAktualisierbar() const = 0;

  virtual bool ContainsBaunummern() const = 0;
  virtual bool ContainsImportedEntrys() const = 0;
  virtual bool ContainsServiceBasedEntrys() const = 0;
  virtual bool ContainsDatengeberBasedEntrys(const Y_ID& datengeber) const = 0;

  // Data
  virtual const X_String& GetExtSysKey() const = 0;
  // The lines of an e-invoice are named by GetPosNbr, not by this number or the architect's.
  virtual const Y_PosNummer& GetPosNbrIntern() const = 0;
  virtual const Y_PosNummer& GetPosNbrArchitekt() const = 0;
  virtual const Y_ZubehoerListe* GetZubehoerListe() const = 0;
  // Changes made directly in this list do not pass through AppendZubehoer or DeleteZubehoer, so
  // what an implementation does there is left out unless the list sees to it.
  virtual Y_ZubehoerListe* GetZubehoerListe() = 0;
  virtual const Y_PosExtensionListe* GetPosExtensionListe() const = 0;
  virtual Y_PosExtensionListe* GetPosExtensionListe() = 0;
  virtual const IBeleg* GetBeleg() const = 0;  // null without table
  // The e-invoice lines read the currency through the document without asking for null, so they
  // need a position that stands in a table.
  virtual IBeleg* GetBeleg() = 0;
  virtual Y_ID GetVorgaengerPosId() const = 0;
  virtual Y_ID GetVorgaengerBelegId() const = 0;
  virtual Y_AtVKBelegArt GetVorgaengerBelegArt() const = 0;

  // Pieces
  virtual int GetVerworfeneStueckZahl() const = 0;
  virtual int GetUebernehmbareStueckZahl() const = 0;
  virtual int GetAusVorgaengerUebernommeneStkZahl() const = 0;
  virtual int GetInNachfolgerUebernommeneStkZahl() const = 0;
  virtual Y_StkUebDataListe GetSplittbareStk() const = 0;
  virtual Y_StkUebDataListe GetLoeschbareStk() const = 0;
  virtual Y_StkUebDataListe GetLieferbareStk() const = 0;
  virtual Y_StkUebDataListe GetAbrechenbareStk() const = 0;
  virtual Y_StkUebDataListe GetGutschreibbareStk() const = 0;
  virtual Y_StkUebDataListe GetVerwerfbareStk() const = 0;
  virtual Y_StkUebDataListe GetUebergebbareStk() const = 0;
  virtual Y_StkUebDataListe GetReUebergebbareStk() const = 0;
  virtual Y_StkUebDataListe GetBeschaffbareStk() const = 0;
  virtual Y_StkUebDataListe GetAnBAUebergebbareStk() const = 0;
  virtual Y_StkUebDataListe GetAnVertragUebergebbareStk() const = 0;
  virtual Y_StkUebDataListe GetAnRechnungUebergebbareStk() const = 0;
  virtual Y_StkUebDataListe GetAnTransferBelegUebergebbareStk() const = 0;
  virtual Y_StkUebDataListe GetAnAuftragAusHAUebergebbareStk() const = 0;
  virtual Y_StkUebDataListe GetAnRechnungAusHAUebergebbareStk() const = 0;
  // The answer depends on a second position too, which is only read and stays with the caller.
  virtual Y_StkUebDataListe GetVorgaengerStkFrom(const IPositionEntry* other) const = 0;
  virtual Y_StkUebDataListe GetReUebernehmbareStkFrom(const IPositionEntry* other) const = 0;
  virtual Y_StkUebDataListe GetInVorgBelegReKopierbareStkFrom(const IPositionEntry* other) const = 0;

  // Dates and statuses
  virtual Y_Termin GetLieferTermin() const = 0;
  virtual Y_Termin GetMontageTermin() const = 0;
  virtual Y_DateTime GetQorvPosInfo() const = 0;  // when its technical data last came, for the planning
  // This is a reference: copy the text first if the old one is still needed after SetHinweisText.
  virtual const Y_SingleLanguageRTFText& GetHinweisText() const = 0;
  virtual Y_AtBAStatus GetBAStatus() const = 0;
  virtual Y_AtLieferStatus GetLieferStatus() const = 0;
  virtual Y_AtVertragStatus GetVertragStatus() const = 0;
  virtual Y_AtBetriebsStatus GetBetriebsStatus() const = 0;
  virtual Y_AtPositionStatus GetPositionsStatus() const = 0;
  virtual Y_AtAbrechnungStatus GetAbrechnungsStatus() const = 0;
  virtual Y_AtGutschriftsStatus GetGutschriftsStatus() const = 0;
  virtual const Y_PositionsStatus* GetPosState() const = 0;
  // Writing through this pointer goes past SetState and its result.
  virtual Y_PositionsStatus* GetPosState() = 0;
  virtual Y_LStringW GetPosArtKurzBez() const = 0;

  // What others are told about it
  virtual bool GetObjInfo(Y_QuendObjInfo& info, int flags) const = 0;
  virtual bool GetQuendIdentity(Y_QuendIdentity& identity, int flags) const = 0;
  // GetObjInfo fills an object of the caller and reports by bool; this one hands over a new
  // object, and only an empty pointer can tell of a failure.
  virtual std::unique_ptr<Y_QuendObjInfo> CreateObjInfo(int flags) const = 0;
  virtual std::unique_ptr<Y_QuendIdentity> CreateQuendIdentity(int flags) const = 0;
  virtual bool GetPosBezugsListe(Y_PositionsListe& positionen) const = 0;  // those that a summed position sums
  // The type of the argument picks the overload. Nothing here promises that the list is emptied
  // first, so pass an empty one.
  virtual bool GetPosBezugsListe(Y_Kid_Array& positionen) const = 0;

  // Changes
  virtual void SetExtSysKey(const X_String& key) = 0;
  virtual void SetPosNbrIntern(const Y_PosNummer& nummer) = 0;
  virtual void SetPosNbrArchitekt(const Y_PosNummer& nummer) = 0;
  virtual void SetPosNbrArchitekt(const Y_LStringW& text) = 0;
  // The status is given away even when the answer is false: the caller's pointer is empty after
  // the move, and a second try needs a new object.
  virtual bool SetState(std::unique_ptr<Y_PositionsStatus> status) = 0;
  virtual bool SetHinweisText(const Y_SingleLanguageRTFText& text) = 0;
  virtual bool SetPreisBasis(const Y_LStringW& key) = 0;
  virtual bool SetTextBasis(const Y_LStringW& key) = 0;
  virtual void SetLieferTermin(const Y_Termin& termin) = 0;
  virtual void SetMontageTermin(const Y_Termin& termin) = 0;
  virtual bool ResetState() = 0;
  // Drops all of these references at once and reports nothing, where RemoveRefToSumPosTabEntry
  // takes one id and returns a bool.
  virtual void ResetRefsToSumPosTabEntry() = 0;
  virtual void ResetRefsToKonstruktionsVarEntry() = 0;
  virtual bool AddRefToSumPosTabEntry(const Y_ID& kid) = 0;
  virtual bool RemoveRefToSumPosTabEntry(const Y_ID& kid) = 0;
  virtual bool AddRefToKonstruktionsVarEntry(const Y_ID& kid) = 0;
  virtual bool RemoveRefToKonstruktionsVarEntry(const Y_ID& kid) = 0;

  // Accessories. An Update copies or reads into the one that is there, an Exchange replaces it.
  virtual bool AppendZubehoer(std::unique_ptr<IZubehoerEntry> zubehoer) = 0;
  // With accessories A and B, inserting C before B gives A, C, B.
  virtual bool InsertZubehoer(std::unique_ptr<IZubehoerEntry> zubehoer, const Y_ID& before) = 0;
  virtual bool DeleteZubehoer(const Y_ID& kid) = 0;
  virtual bool UpdateZubehoer(const Y_ID& kid, const IZubehoerEntry* source) = 0;
  // The row is not const, so reading from it may change it; the source of the other overload stays
  // as it is.
  virtual bool UpdateZubehoer(const Y_ID& kid, Y_ViewContainer& row) = 0;
  // A pointer to the old accessory, as from FindZubehoer, must not be used after a successful
  // exchange. An Update keeps the object and so the pointer.
  virtual bool ExchangeZubehoer(const Y_ID& kid, std::unique_ptr<IZubehoerEntry> zubehoer) = 0;
  virtual void RemoveAllZubehoerEintraege() = 0;
  virtual IZubehoerEntry* FindZubehoer(const Y_ID& kid) = 0;  // also by the id of a part of it
  // The result is a general entry. FindZubehoer returns an accessory, whose own id can differ from
  // the one asked for when that belongs to a part.
  virtual IPosTabEntry* FindZubehoerExact(const Y_ID& kid) = 0;

  // Extensions, in the order of their rank
  virtual bool AppendPosExtension(std::unique_ptr<IPosExtensionEntry> extension) = 0;
  virtual bool InsertPosExtension(std::unique_ptr<IPosExtensionEntry> extension, const Y_ID& before) = 0;
  virtual bool DeletePosExtension(const Y_ID& kid) = 0;
  virtual bool UpdatePosExtension(const Y_ID& kid, const IPosExtensionEntry* source) = 0;
  virtual bool UpdatePosExtension(const Y_ID& kid, Y_ViewContainer& row) = 0;
  virtual bool ExchangePosExtension(const Y_ID& kid, std::unique_ptr<IPosExtensionEntry> extension) = 0;
  // Pointers from FindPosExtension must not be used after this.
  virtual void RemoveAllPosExtensionEintraege() = 0;
  virtual IPosExtensionEntry* FindPosExtension(const Y_ID& kid) = 0;

  // Editors, as those of every entry but with the operations of a position
  virtual std::unique_ptr<Y_PositionsPreis> CreatePositionsPreisBearbeiter(Y_LumoAnsicht ansicht, int level) = 0;
  // Editors cannot be had from a const position, and the one returned belongs to the caller.
  virtual std::unique_ptr<Y_PositionsMenge> CreatePositionsMengenBearbeiter(bool withSubPositions) = 0;
  virtual std::unique_ptr<Y_PositionsZeit> CreatePositionsZeitenBearbeiter() = 0;
  virtual std::unique_ptr<Y_PositionsGewicht> CreatePositionsGewichtBearbeiter() = 0;
  virtual bool HandleMengenChangeEffectOnSubPositions() = 0;  // asked once, before the quantity changes

  // Original and copy cannot be told apart by id, so a search by id must not run over both. The
  // copy belongs to the caller; passing a table does not hand it over to that table.
  virtual std::unique_ptr<IPositionEntry> CreateCopy(Y_PosTab* posTab) const = 0;  // keeps the id
  virtual std::unique_ptr<IPositionEntry> CreateCopyExceptSubPos(Y_PosTab* posTab) const = 0;
  // Fills this position instead of creating one. Nothing promises that it is unchanged after
  // false.
  virtual bool CopyFromLvTabEntry(const ILvTabEntry* entry) = 0;

 protected:
  // Only for derived classes; other code changes the status through SetState or ResetState.
  virtual bool ChangeStateTo(std::unique_ptr<Y_PositionsStatus> status) = 0;
};
