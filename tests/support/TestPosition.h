/*
 * Turns TestEntryOf into entries of four kinds: positions, their accessories, the accessories of
 * those, and extensions. TestLevel adds what they share, a weight and times with the editors for
 * them, and counts how often an editor is asked for. Each kind names its own editor classes as
 * template arguments and forwards the calls of its interface to the two shared functions.
 * Positions and accessories own the lists of entries below them, which a test fills directly.
 * Functions that are only declared must get a body, or an override in a derived test class, before
 * any code calls them.
 */
#pragma once
#include "lumo/entries/IPositionEntry.h"
#include "lumo/production/YArtikelGewicht.h"
#include "lumo/production/YPosTabEntryGewicht.h"
#include "lumo/production/YPosTabEntryZeit.h"
#include "lumo/subentries/YFolgeZubehoerListe.h"
#include "lumo/subentries/YPosExtensionListe.h"
#include "lumo/subentries/YZubehoerListe.h"
#include "support/TestEntry.h"

// Entries of the four levels, each with a weight and working times of its own. What no test asks yet is only declared,
// as weak: it needs no body and no type behind it. (These are templates because a plain class would look for its table
// of virtual operations beside the first of those.)
template <class Face, class Gewicht, class Zeit>
class TestLevel : public TestEntryOf<Face> {
 public:
  // Fills two of the pointers that TestEntryOf leaves null, so GetArtikelGewicht and
  // GetArtikelZeit can be called from the start. They point to members of this very object. The
  // entry also registers itself as the observer of both parts.
  TestLevel() {
    // The base depends on Face, so its members are found only through this->.
    this->artikelGewicht = &gewichtJeEinheit;
    this->artikelZeit = &zeiten;
    gewichtJeEinheit.SetObserver(this);
    zeiten.SetObserver(this);
  }
  // To give an entry a weight or times, change these members and not the pointers in the base; the
  // editors are made from the same objects.
  Y_ArtikelGewicht gewichtJeEinheit;
  Y_ArtikelZeit zeiten;
  bool hatBearbeiter = true;  // false: it makes no editors
  // Counts requests for weight and times together, whether they come through the general function
  // or through that of the level.
  int anfragen = 0;           // for editors

  // Replaces the throwing version of TestEntryOf. The return type is that of the interface, so the
  // pointer to the concrete editor is converted, which requires Gewicht to derive from
  // Y_PosTabEntryGewicht.
  std::unique_ptr<Y_PosTabEntryGewicht> CreateGewichtBearbeiter() override { return CreateGewicht(); }
  std::unique_ptr<Y_PosTabEntryZeit> CreateZeitenBearbeiter() override { return CreateZeit(); }

 protected:
  // Counted before the decision, so refused requests show too: with hatBearbeiter false, one
  // request for weight and one for times leave anfragen at 2, and both callers get null. Otherwise
  // each request makes a new editor that belongs to the caller.
  std::unique_ptr<Gewicht> CreateGewicht() {
    ++anfragen;
    return hatBearbeiter ? std::make_unique<Gewicht>(this, gewichtJeEinheit) : nullptr;
  }
  std::unique_ptr<Zeit> CreateZeit() {
    ++anfragen;
    return hatBearbeiter ? std::make_unique<Zeit>(this, zeiten) : nullptr;
  }
};

// Face can be replaced by an interface derived from the default one, for a test that needs further
// operations. The overrides below compile only if Face declares all of them as virtual.
template <class Face = IFolgeZubehoerEntry>
class TestFolgeZubehoerOf : public TestLevel<Face, Y_FolgeZubehoerGewicht, Y_FolgeZubehoerZeit> {
 public:
  std::unique_ptr<Y_FolgeZubehoerZeit> CreateFolgeZubehoerZeitenBearbeiter() override { return this->CreateZeit(); }
  std::unique_ptr<Y_FolgeZubehoerGewicht> CreateFolgeZubehoerGewichtBearbeiter() override {
    return this->CreateGewicht();
  }

  // The attribute at the front holds for every function of the declaration, while const and
  // override belong to each name and must be repeated. On ELF platforms a weak function without a
  // body links with address 0, so a call compiles and links but crashes when it is reached.
  // Without the attribute the table of virtual functions would ask the linker for every body.
  [[gnu::weak]] bool IsInternesZubehoer() const override, IsTechnikStueckListEntry() const override,
      CanBeUsedForSummierteDarstellung() const override, ResetSummiertesZubehoer() override;
  [[gnu::weak]] Y_LStringW GetPosNbrOwner() const override;
  [[gnu::weak]] const IZubehoerEntry* GetOwnerSubPosition() const override;
  // Does not follow the member owner: setting that answers GetOwner, but not this function.
  [[gnu::weak]] IZubehoerEntry* GetOwnerSubPosition() override;
  [[gnu::weak]] Y_Currency GetVerrechnetenPreisAnteil(Y_LumoAnsicht) const override,
      GetAusgewiesenenPreisAnteil(Y_LumoAnsicht) const override;
  [[gnu::weak]] bool SetPreisBasis(const Y_LStringW&) override, SetTextBasis(const Y_LStringW&) override;
  [[gnu::weak]] void SetPreisDarstellung(const Y_LStringW&) override, SetInternesZubhoer(bool) override;
  // Price and quantity editors behave differently from those above: the general functions of
  // TestEntryOf throw a logic_error, while these have no body to run.
  [[gnu::weak]] std::unique_ptr<Y_FolgeZubehoerPreis> CreateFolgeZubehoerPreisBearbeiter(Y_LumoAnsicht, int) override;
  [[gnu::weak]] std::unique_ptr<Y_FolgeZubehoerMenge> CreateFolgeZubehoerMengenBearbeiter(bool) override;
  // Clone of TestEntryOf does have a body, but gives a plain TestEntry; code that copies through
  // CreateCopy needs an override first.
  [[gnu::weak]] std::unique_ptr<IFolgeZubehoerEntry> CreateCopy(IZubehoerEntry*) const override,
      CreateCopyExceptSubPos(IZubehoerEntry*) const override;
};
using TestFolgeZubehoer = TestFolgeZubehoerOf<>;

template <class Face = IZubehoerEntry>
class TestZubehoerOf : public TestLevel<Face, Y_SubPositionsGewicht, Y_SubPositionsZeit> {
 public:
  // Owned by the entry and reached by both getters, so these never return null; an accessory
  // without further ones has an empty list.
  Y_FolgeZubehoerListe folgeZubehoere;

  const Y_FolgeZubehoerListe* GetFolgeZubehoerListe() const override { return &folgeZubehoere; }
  Y_FolgeZubehoerListe* GetFolgeZubehoerListe() override { return &folgeZubehoere; }
  std::unique_ptr<Y_SubPositionsZeit> CreateZubehoerZeitenBearbeiter() override { return this->CreateZeit(); }
  std::unique_ptr<Y_SubPositionsGewicht> CreateZubehoerGewichtBearbeiter() override { return this->CreateGewicht(); }

  // AppendFolgeZubehoer and its relatives do not reach folgeZubehoere, as they have no body; a
  // test puts entries into the list itself. An operation added to the interface as pure virtual
  // needs a declaration here too, or the class becomes abstract and no test can create one.
  [[gnu::weak]] bool IsInternesZubehoer() const override, IsTechnikZubehoerEntry() const override,
      ContainsImportedEntrys() const override, ContainsServiceBasedEntrys() const override,
      ContainsDatengeberBasedEntrys(const Y_ID&) const override, CanBeUsedForSummierteDarstellung() const override,
      ResetSummiertesZubehoer() override, AppendFolgeZubehoer(std::unique_ptr<IFolgeZubehoerEntry>) override,
      InsertFolgeZubehoer(std::unique_ptr<IFolgeZubehoerEntry>, const Y_ID&) override,
      DeleteFolgeZubehoer(const Y_ID&) override, UpdateFolgeZubehoer(const Y_ID&, const IFolgeZubehoerEntry*) override,
      UpdateFolgeZubehoer(const Y_ID&, Y_ViewContainer&) override,
      ExchangeFolgeZubehoer(const Y_ID&, std::unique_ptr<IFolgeZubehoerEntry>) override,
      HandleMengenChangeEffectOnSubPositions() override;
  [[gnu::weak]] Y_LStringW GetPosNbrOwner() const override;
  [[gnu::weak]] const IPositionEntry* GetOwnerPosition() const override;
  [[gnu::weak]] IPositionEntry* GetOwnerPosition() override;
  [[gnu::weak]] Y_Currency GetVerrechnetenPreisAnteil(Y_LumoAnsicht) const override,
      GetAusgewiesenenPreisAnteil(Y_LumoAnsicht) const override;
  [[gnu::weak]] bool SetPreisBasis(const Y_LStringW&) override, SetTextBasis(const Y_LStringW&) override;
  [[gnu::weak]] void SetPreisDarstellung(const Y_LStringW&) override, SetInternesZubhoer(bool) override,
      RemoveAllFolgeZubehoere() override;
  [[gnu::weak]] std::unique_ptr<Y_ZubehoerPreis> CreateZubehoerPreisBearbeiter(Y_LumoAnsicht, int) override;
  [[gnu::weak]] std::unique_ptr<Y_SubPositionMenge> CreateZubehoerMengenBearbeiter(bool) override;
  // Has no body even when the list is filled; ElementKid of the base does answer, but compares
  // only the entry's own kid.
  [[gnu::weak]] IFolgeZubehoerEntry* FindFolgeZubehoer(const Y_ID&) override;
  [[gnu::weak]] std::unique_ptr<IZubehoerEntry> CreateCopy(IPositionEntry*) const override,
      CreateCopyExceptSubPos(IPositionEntry*) const override;
};
using TestZubehoer = TestZubehoerOf<>;

template <class Face = IPosExtensionEntry>
class TestExtensionOf : public TestLevel<Face, Y_PosExtensionGewicht, Y_PosExtensionZeit> {
 public:
  // Decides between two kinds that exclude each other: IsZuschlagFaktorEntry returns it and
  // IsAnbauEntry its opposite, so exactly one of them is true at any time.
  bool istZuschlagFaktor = false;  // else an attachment

  bool IsZuschlagFaktorEntry() const override { return istZuschlagFaktor; }
  bool IsAnbauEntry() const override { return !istZuschlagFaktor; }

  [[gnu::weak]] bool IsIntern() const override, UseFensterRabattierung() const override;
  // The kind alone gives no concrete entry: IsAnbauEntry answers true by default, yet this getter
  // has no body. Code that goes on from the one to the other needs an override.
  [[gnu::weak]] const Y_AnbauEntry* GetAnbauEntry() const override;
  [[gnu::weak]] Y_AnbauEntry* GetAnbauEntry() override;
  [[gnu::weak]] const Y_ZuschlagFaktorEntry* GetZuschlagFaktorEntry() const override;
  [[gnu::weak]] Y_ZuschlagFaktorEntry* GetZuschlagFaktorEntry() override;
  [[gnu::weak]] int GetRang() const override;
  [[gnu::weak]] Y_LStringW GetPosNbrOwner() const override;
  [[gnu::weak]] const IPositionEntry* GetOwnerPosition() const override;
  [[gnu::weak]] IPositionEntry* GetOwnerPosition() override;
  [[gnu::weak]] Y_Currency GetVerrechnetenPreisAnteil(Y_LumoAnsicht) const override,
      GetAusgewiesenenPreisAnteil(Y_LumoAnsicht) const override;
  [[gnu::weak]] bool SetPreisBasis(const Y_LStringW&) override, SetTextBasis(const Y_LStringW&) override;
  [[gnu::weak]] void SetPreisDarstellung(const Y_LStringW&) override, SetIntern(bool) override;
  [[gnu::weak]] std::unique_ptr<Y_PosExtensionPreis> CreatePosExtensionPreisBearbeiter(Y_LumoAnsicht, int) override;
  // Takes no flag, unlike the quantity editors of the other three kinds; override makes the
  // compiler reject a signature copied from there.
  [[gnu::weak]] std::unique_ptr<Y_PosExtensionMenge> CreatePosExtensionMengenBearbeiter() override;
  [[gnu::weak]] std::unique_ptr<IPosExtensionEntry> CreateCopy(IPositionEntry*) const override,
      CreateCopyExceptSubPos(IPositionEntry*) const override;
};
using TestExtension = TestExtensionOf<>;

template <class Face = IPositionEntry>
class TestPositionOf : public TestLevel<Face, Y_PositionsGewicht, Y_PositionsZeit> {
 public:
  // Accessories and extensions are kept apart, each list with its own pair of getters, which never
  // return null.
  Y_ZubehoerListe zubehoere;
  Y_PosExtensionListe extensions;

  // Answered here for positions only; the other three kinds leave it to their Face.
  bool IsPosition() const override { return true; }
  const Y_ZubehoerListe* GetZubehoerListe() const override { return &zubehoere; }
  Y_ZubehoerListe* GetZubehoerListe() override { return &zubehoere; }
  const Y_PosExtensionListe* GetPosExtensionListe() const override { return &extensions; }
  Y_PosExtensionListe* GetPosExtensionListe() override { return &extensions; }
  std::unique_ptr<Y_PositionsZeit> CreatePositionsZeitenBearbeiter() override { return this->CreateZeit(); }
  std::unique_ptr<Y_PositionsGewicht> CreatePositionsGewichtBearbeiter() override { return this->CreateGewicht(); }

  // None of these follows the state that a test sets: HasZubehoer and HasExtension have no body
  // even if zubehoere or extensions hold entries. To let the code under test ask one of them,
  // derive from TestPositionOf and override that one; the others can stay as they are.
  [[gnu::weak]] bool SupportsSplitting() const override, SupportsPosUebernahme() const override,
      SupportsTextUebernahme() const override, SupportsKomplettUebernahme() const override,
      SupportsQorvPosInfo() const override, SupportsPositionsBezug() const override,
      SupportsComparison() const override, SupportsSummierteZubehoerDarstellung() const override,
      HasZubehoer() const override, HasExtension() const override, HasHinweis() const override,
      HasRefToSumPosTabEntry() const override, HasRefToSumZubehoerEntry() const override,
      HasRefToKonstruktionsVarEntry() const override, IsAnTransferBelegUebergebbar() const override,
      IsAnBAUebergebbar() const override, IsUebergebbar() const override, IsBeschaffbar() const override,
      IsAbrechenbar() const override, IsLieferbar() const override, IsSplittbar() const override,
      IsAusVorgBelegKopiert() const override, IsAusVorgBelegUebernommen() const override,
      IsInBeschaffungAktualisierbar() const override, ContainsBaunummern() const override,
      ContainsImportedEntrys() const override, ContainsServiceBasedEntrys() const override,
      ContainsDatengeberBasedEntrys(const Y_ID&) const override, GetObjInfo(Y_QuendObjInfo&, int) const override,
      GetQuendIdentity(Y_QuendIdentity&, int) const override, GetPosBezugsListe(Y_PositionsListe&) const override,
      GetPosBezugsListe(Y_Kid_Array&) const override, SetState(std::unique_ptr<Y_PositionsStatus>) override,
      SetHinweisText(const Y_SingleLanguageRTFText&) override, SetPreisBasis(const Y_LStringW&) override,
      SetTextBasis(const Y_LStringW&) override, ResetState() override, AddRefToSumPosTabEntry(const Y_ID&) override,
      RemoveRefToSumPosTabEntry(const Y_ID&) override, AddRefToKonstruktionsVarEntry(const Y_ID&) override,
      RemoveRefToKonstruktionsVarEntry(const Y_ID&) override, AppendZubehoer(std::unique_ptr<IZubehoerEntry>) override,
      InsertZubehoer(std::unique_ptr<IZubehoerEntry>, const Y_ID&) override, DeleteZubehoer(const Y_ID&) override,
      UpdateZubehoer(const Y_ID&, const IZubehoerEntry*) override,
      UpdateZubehoer(const Y_ID&, Y_ViewContainer&) override,
      ExchangeZubehoer(const Y_ID&, std::unique_ptr<IZubehoerEntry>) override,
      AppendPosExtension(std::unique_ptr<IPosExtensionEntry>) override,
      InsertPosExtension(std::unique_ptr<IPosExtensionEntry>, const Y_ID&) override,
      DeletePosExtension(const Y_ID&) override, UpdatePosExtension(const Y_ID&, const IPosExtensionEntry*) override,
      UpdatePosExtension(const Y_ID&, Y_ViewContainer&) override,
      ExchangePosExtension(const Y_ID&, std::unique_ptr<IPosExtensionEntry>) override,
      HandleMengenChangeEffectOnSubPositions() override, CopyFromLvTabEntry(const ILvTabEntry*) override,
      ChangeStateTo(std::unique_ptr<Y_PositionsStatus>) override;
  [[gnu::weak]] const X_String& GetExtSysKey() const override;
  // The & belongs to each name and not to the type, so it is repeated; without it the second
  // function would return by value and no longer match the interface.
  [[gnu::weak]] const Y_PosNummer &GetPosNbrIntern() const override, &GetPosNbrArchitekt() const override;
  // GetPosTab of TestEntryOf returns null, but for the document there is no such neutral answer.
  // Code that climbs from a position to its document needs an override, be it one that returns
  // null.
  [[gnu::weak]] const IBeleg* GetBeleg() const override;
  [[gnu::weak]] IBeleg* GetBeleg() override;
  [[gnu::weak]] Y_ID GetVorgaengerPosId() const override, GetVorgaengerBelegId() const override;
  [[gnu::weak]] Y_AtVKBelegArt GetVorgaengerBelegArt() const override;
  [[gnu::weak]] int GetVerworfeneStueckZahl() const override, GetUebernehmbareStueckZahl() const override,
      GetAusVorgaengerUebernommeneStkZahl() const override, GetInNachfolgerUebernommeneStkZahl() const override;
  // A function may be declared to return a type by value while only the name of that type is
  // known. The full type is needed once one of these gets a body or is called.
  [[gnu::weak]] Y_StkUebDataListe GetSplittbareStk() const override, GetLoeschbareStk() const override,
      GetLieferbareStk() const override, GetAbrechenbareStk() const override, GetGutschreibbareStk() const override,
      GetVerwerfbareStk() const override, GetUebergebbareStk() const override, GetReUebergebbareStk() const override,
      GetBeschaffbareStk() const override, GetAnBAUebergebbareStk() const override,
      GetAnVertragUebergebbareStk() const override, GetAnRechnungUebergebbareStk() const override,
      GetAnTransferBelegUebergebbareStk() const override, GetAnAuftragAusHAUebergebbareStk() const override,
      GetAnRechnungAusHAUebergebbareStk() const override, GetVorgaengerStkFrom(const IPositionEntry*) const override,
      GetReUebernehmbareStkFrom(const IPositionEntry*) const override,
      GetInVorgBelegReKopierbareStkFrom(const IPositionEntry*) const override;
  [[gnu::weak]] Y_Termin GetLieferTermin() const override, GetMontageTermin() const override;
  [[gnu::weak]] Y_DateTime GetQorvPosInfo() const override;
  // Returns a reference, so an override needs an object that outlives the call, as m_langText does
  // in TestEntryOf.
  [[gnu::weak]] const Y_SingleLanguageRTFText& GetHinweisText() const override;
  [[gnu::weak]] Y_AtBAStatus GetBAStatus() const override;
  [[gnu::weak]] Y_AtLieferStatus GetLieferStatus() const override;
  [[gnu::weak]] Y_AtVertragStatus GetVertragStatus() const override;
  [[gnu::weak]] Y_AtBetriebsStatus GetBetriebsStatus() const override;
  [[gnu::weak]] Y_AtPositionStatus GetPositionsStatus() const override;
  [[gnu::weak]] Y_AtAbrechnungStatus GetAbrechnungsStatus() const override;
  [[gnu::weak]] Y_AtGutschriftsStatus GetGutschriftsStatus() const override;
  [[gnu::weak]] const Y_PositionsStatus* GetPosState() const override;
  [[gnu::weak]] Y_PositionsStatus* GetPosState() override;
  [[gnu::weak]] Y_LStringW GetPosArtKurzBez() const override;
  // SetPosNbr of TestEntryOf stores its number in posNbr, whereas the further numbers set here
  // have no member to go to.
  [[gnu::weak]] void SetExtSysKey(const X_String&) override, SetPosNbrIntern(const Y_PosNummer&) override,
      SetPosNbrArchitekt(const Y_PosNummer&) override, SetPosNbrArchitekt(const Y_LStringW&) override,
      SetLieferTermin(const Y_Termin&) override, SetMontageTermin(const Y_Termin&) override,
      ResetRefsToSumPosTabEntry() override, ResetRefsToKonstruktionsVarEntry() override,
      RemoveAllZubehoerEintraege() override, RemoveAllPosExtensionEintraege() override;
  [[gnu::weak]] std::unique_ptr<Y_QuendObjInfo> CreateObjInfo(int) const override;
  [[gnu::weak]] std::unique_ptr<Y_QuendIdentity> CreateQuendIdentity(int) const override;
  [[gnu::weak]] IZubehoerEntry* FindZubehoer(const Y_ID&) override;
  [[gnu::weak]] IPosTabEntry* FindZubehoerExact(const Y_ID&) override;
  [[gnu::weak]] IPosExtensionEntry* FindPosExtension(const Y_ID&) override;
  [[gnu::weak]] std::unique_ptr<Y_PositionsPreis> CreatePositionsPreisBearbeiter(Y_LumoAnsicht, int) override;
  [[gnu::weak]] std::unique_ptr<Y_PositionsMenge> CreatePositionsMengenBearbeiter(bool) override;
  // The argument differs with the kind, a Y_PosTab here and an entry in the other three, so this
  // pair cannot move up into TestLevel as it stands.
  [[gnu::weak]] std::unique_ptr<IPositionEntry> CreateCopy(Y_PosTab*) const override,
      CreateCopyExceptSubPos(Y_PosTab*) const override;
};
using TestPosition = TestPositionOf<>;
