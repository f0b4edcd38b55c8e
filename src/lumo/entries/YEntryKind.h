#pragma once
#include "lumo/entries/YArchivedItem.h"
#include "lumo/entries/YPositionEntry.h"
#include "lumo/postab/IPosTabEntryVisitor.h"
#include "lumo/subentries/YFolgeZubehoerEntry.h"
#include "lumo/subentries/YPosExtensionEntry.h"
#include "lumo/subentries/YSubPositionEntry.h"

class Y_StammdatenLeser;
struct Y_EntryRow;

// The bases of prices, texts and quantities that a kind supports
enum Y_EntryMode : unsigned {
  ModeEkPreis = 0x1,
  ModeVkPreis = 0x2,
  ModeTeilKalk = 0x4,
  ModeKalkulation = 0x8,
  ModeHandPreis = 0x10,
  ModeFormular = 0x20,
  ModeHandText = 0x40,
  ModeMengenFormel = 0x80,
  ModeTeilMengen = 0x100,
  ModeHandMenge = 0x200,
  ModeAlle = 0x3FF,
  ModeMasseMitAnzahl = 0x400  // the user may choose among the measuring kinds that begin with a count
};

// The cells of its grid row that a kind takes back
enum Y_EditCell : unsigned {
  EditPosNbr = 0x1,
  EditPosNbrArchitekt = 0x2,
  EditStueck = 0x4,
  EditLangText = 0x8,
  EditMenge = 0x10,
  EditPreis = 0x20,
  EditAlle = 0x3F
};

// The interface and the owner of the entries of each level
template <class Base>
struct Y_EntryLevel {
  template <class Level, class Then, class Else>
  using If = std::conditional_t<std::derived_from<Base, Level>, Then, Else>;
  using Face = If<IPositionEntry, IPositionEntry,
                  If<IZubehoerEntry, IZubehoerEntry, If<IPosExtensionEntry, IPosExtensionEntry, IFolgeZubehoerEntry>>>;
  using Owner = If<IPositionEntry, Y_PosTab, If<IFolgeZubehoerEntry, IZubehoerEntry, IPositionEntry>>;
};

// Begins the class of a concrete kind, Y_ENTRY_KIND(TextEntry) that of Y_TextEntry: its names, its visit, and how more
// of it are made. The kind has the constructors (owner) and (id, owner).
#define Y_ENTRY_KIND(Kind)                                                                         \
  Y_CLASS(Y_##Kind)                                                                                \
  bool Visit(IPosTabEntryVisitor& visitor) override { return visitor.Visit##Kind(this); }          \
                                                                                                   \
 protected:                                                                                        \
  bool IsOfKind(const IPosTabEntry* other) const override { return IsKindOf<Y_##Kind>(other); }    \
  std::unique_ptr<Face> CreateOfKind(const Y_ID* kid, Owner* owner) const override {               \
    return std::unique_ptr<Face>(kid ? new Y_##Kind(*kid, owner) : new Y_##Kind(owner));           \
  }                                                                                                \
                                                                                                   \
 public:

// What the concrete kinds of all levels do alike: copies, the grid row, the long text. Base: the base of the level.
// Whatever needs master data or a price of its own is refused here, so that a kind shows only what it can do.
template <class Base>
class Y_EntryKind : public Base {
 public:
  using Face = typename Y_EntryLevel<Base>::Face;
  using Owner = typename Y_EntryLevel<Base>::Owner;

  Y_LStringW GetStringKey() const override { return this->GetPosNbr().ToString(); }
  bool Supports(const Y_LStringW& mode) const override;
  bool FillBerModus(Y_BerModus& modus) const override;  // from its quantity
  bool ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) const override;
  bool FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) override;
  bool ToViewContainer(Y_ViewContainerSequenz& rows) const override;  // and the rows of the entries below
  bool FromViewContainer(Y_ViewContainer& row) override;

  // Copies. Without an owner the copy gets that of this entry.
  std::unique_ptr<IPosTabEntry> Clone() const override;
  std::unique_ptr<Face> CreateCopy(Owner* owner) const override { return Copy(owner, true); }
  std::unique_ptr<Face> CreateCopyExceptSubPos(Owner* owner) const override { return Copy(owner, false); }
  bool CopyFrom(const IPosTabEntry* other) override { return Assign(other, true); }
  bool CopyFromExceptSubPos(const IPosTabEntry* other) override { return Assign(other, false); }

  // The long text of a kind that has a text manager. A switch that fails is reported and changes nothing.
  bool AktualisiereLangText() override;
  bool SetTextBasis(const Y_LStringW& key) override;
  bool SetLangText(const Y_ArchiveRef& text, Y_LumoAnsicht ansicht) override;
  bool SetLangText(const IRTFStream& text, Y_LumoAnsicht ansicht) override;
  bool GetFormattedLangText(Y_ArchiveRef& text, Y_LumoAnsicht ansicht, const IPosTextSchema* schema,
                            Y_Error& error) const override;
  bool GetFormattedLangText(IRTFStream& text, Y_LumoAnsicht ansicht, const IPosTextSchema* schema,
                            Y_Error& error) const override;

  // Life cycle
  bool DoAfterInsert() override { return AfterInsert(nullptr); }
  bool DoAfterCopy(const Y_LumoCopySettings& settings) override { return AfterInsert(&settings); }
  bool DoAfterUpdate() override { return true; }
  bool DoAfterDelete() override { return true; }
  bool DoAfterUebernahme() override { return true; }

  bool SetPreisBasis(const Y_LStringW&) override { return true; }  // it stays as it is

  // Refused
  bool SetPosTabEntryData(Y_ExchangeItemClass& data, Y_ErrorLog& log) override;
  bool UpdateZuordnungsDaten(Y_ExchangeItemClass* data, const Y_MultiState& zuordnungen, const Y_MultiState& optionen,
                             Y_ErrorLog& log) override;
  bool UpdateAuswertungsDaten(Y_ExchangeItemClass* data, Y_ErrorLog& log) override;
  bool ApplyKalkSchema(const Y_KalkSchema& schema, const Y_ObjektKalkulationSettings& objekt,
                       const Y_OptimierteKalkulationSettings& optimiert) override;
  bool ApplyKalkSchema(const Y_KalkSchema& schema, const Y_ObjektKalkulationSettings& objekt) override;
  bool ApplyKalkSchema(const Y_KalkSchema& schema) override;
  bool ApplyRabattSchema(const Y_Rabattschema& schema, bool force) override;
  bool ChangeAuswertungToKalkulation() override;
  bool CopyFromImportedPosTabEntry(const IPosTabEntry* other) override;

 protected:
  using Base::Base;

  // What a kind says of itself. Those that name data call their base's first.
  virtual bool IsOfKind(const IPosTabEntry* other) const = 0;                           // by Y_ENTRY_KIND
  virtual std::unique_ptr<Face> CreateOfKind(const Y_ID* kid, Owner* owner) const = 0;  // by Y_ENTRY_KIND
  virtual unsigned GetModes() const = 0;                                                // of Y_EntryMode
  virtual bool AfterInsert(const Y_LumoCopySettings* copy) = 0;                         // null: it is no copy
  virtual void CopyKindFrom(const IPosTabEntry& other);       // its own data; other is of its kind
  virtual void ItemFields(Y_Fields&) {}                       // its own values in the exchange item
  virtual bool WritesBaseDataFirst() const { return false; }  // into the exchange item, whose order stays
  virtual std::unique_ptr<Y_PosTabEntryTextManager> CreateTextManager() const;  // null: its text is only typed

  // The grid
  virtual bool IsShownInGrid() const;                                  // by the modes of the table
  virtual void FillRow(Y_EntryRow& row, Y_LumoAnsicht ansicht) const;  // as articles and accessories do
  virtual unsigned GetEditCells() const { return EditAlle; }           // of Y_EditCell
  virtual void SetMengeIntern(double menge);                           // typed, in the unit that is shown
  virtual void SetPreisIntern(Y_LumoAnsicht ansicht, const Y_Currency& preis);

  // Steps for the kinds
  Owner* GetOwnOwner() const;
  void InitPreisBasis(const Y_AtArtikelPreisBasis& art);  // of a new entry: a sales price, or one by hand; it is shown
  bool SetPreisBasisInternTo(Y_PosTabEntryPreisManager& manager, const Y_AtArtikelPreisBasis& art);  // false: reported
  bool ChangeMontageArt(Y_AtMontageArt& art, const Y_AtMontageArt& neu);  // the price follows; false: reported
  bool ApplyAuswerteBasisAenderung() override;                            // the text of its price table anew
  bool InitLangText(Y_ErrorLog& log);
  bool RenewLangText(const Y_AtTextBasis* basis, Y_Error& error);  // by that basis from now on; null: by its own
  // After an update from a technique module. Null: it stays; true: anew, by the basis that the module names; false: it
  // becomes a hand-entered one.
  bool RenewLangText(const Y_StammdatenLeser& leser, const X_Bool& neu, Y_Error& error);
  static bool Names(const Y_LStringW& sprachen, const Y_LStringW& sprache);  // a list of them is "de;en;"
  // The languages in which the text of the form or the module was replaced by hand, while that in the other one goes on
  // following it. Null: there never was such a text.
  virtual X_String GetGetippteSprachen() const;
  virtual void SetGetippteSprachen(const Y_LStringW& sprachen);
  void SetLangTextAktuell() { this->m_dirty.ResetState(IPosTabEntry::DirtyText); }
  // The base data of an imported entry of the level. Answers its foreign data when they hold the keys, else null.
  const Y_ExchangeItemClass* CopyImportedBaseData(const IPosTabEntry* other, const Y_String_Array& keys);
  static const Y_ExchangeItemClass* GetImportData(const IPosTabEntry* other, const Y_String_Array& keys);  // only those

  Y_ArchivedItem m_textDaten;  // the texts of the master data from which the long text is made

 private:
  std::unique_ptr<Face> Copy(Owner* owner, bool withSubPositions) const;
  bool Assign(const IPosTabEntry* other, bool withSubPositions);
  template <class Text>
  bool FormatLangText(Text& text, Y_LumoAnsicht ansicht, const IPosTextSchema* schema, Y_Error& error) const;
  bool NoteGetippteSprache(bool gesetzt, Y_LumoAnsicht ansicht);  // answers it

  bool m_textEntsteht = false;
};

extern template class Y_EntryKind<Y_PositionEntry>;
extern template class Y_EntryKind<Y_SubPositionEntry>;
extern template class Y_EntryKind<Y_FolgeZubehoerEntry>;
extern template class Y_EntryKind<Y_PosExtensionEntry>;

// A value of an exchange item that may be null there; the field then stays as it is.
template <class Value>
void YNullableField(Y_Fields& f, const Y_LStringW& key, Value& field) {
  Value value = field;
  f(key, value);
  if (f.IsLoading() && !value.IsNull()) field = value;
}
