#pragma once
#include "lumo/entries/YEntryKind.h"

// An entry that came from another system and has not become an ordinary one yet. It keeps the name of the class that it
// stands for, what that class will need of the foreign data, and why it could not be made. Base: the base of the level.
//
// The kind questions answer for the class that it stands for; only a cast tells what an entry really is.
template <class Base>
class Y_ImportedEntry : public Y_EntryKind<Base> {
 public:
  using Face = typename Y_EntryKind<Base>::Face;
  using Owner = typename Y_EntryKind<Base>::Owner;

  bool IsImported() const override { return true; }
  bool SupportsMietPreise() const override { return false; }
  bool SupportsDienstleistung() const override { return false; }
  bool SetPreisBasis(const Y_LStringW& key) override;  // refused

  // From one line of a foreign document, whose name is that of the class. It loses what becomes the import data.
  bool SetPosTabEntryData(Y_ExchangeItemClass& data, Y_ErrorLog& log) override;
  bool CopyFromImportedPosTabEntry(const IPosTabEntry* other) override { return this->CopyFromExceptSubPos(other); }

  const Y_LStringW& GetObjectName() const { return m_objectName; }
  Y_ExchangeItem* GetImportData() const { return m_importData.Get(); }  // both null without any
  Y_ExchangeItemClass* GetImportDataClass() const;
  void ResetImportData() { m_importData.Reset(); }  // the decoded item; the data stay
  bool StoreImportData(Y_ExchangeItem* source, Y_Error& error);

  // An entry of the class that it stands for, in no list yet. Null, and reported: there is no such class.
  std::unique_ptr<Face> CreateOriginalEntry(Owner* owner = nullptr) const;

  const Y_PosTabEntryError& GetImportFehler() const { return m_importFehler; }
  void AddImportFehler(const Y_Error& error);  // both in the place of the earlier ones
  void AddImportFehler(const Y_ErrorLog& log);

 protected:
  explicit Y_ImportedEntry(Owner* owner) : Y_EntryKind<Base>(owner) {}
  Y_ImportedEntry(const Y_ID& kid, Owner* owner);
  bool StandsFor(const Y_LStringW& className) const { return m_objectName.CompareNoCase(className) == 0; }

  // What the level needs of the foreign line, and what only it reads there
  virtual Y_String_Array GetRequiredKeys() const { return {L"stk", L"nr", L"intern"}; }
  virtual bool ReadLevelData(const Y_StammdatenLeser& leser, Y_Error& error);

  unsigned GetModes() const override { return ModeHandPreis | ModeHandText | ModeHandMenge; }
  unsigned GetEditCells() const override { return EditPosNbr | EditStueck | EditLangText | EditPreis; }
  void FillRow(Y_EntryRow& row, Y_LumoAnsicht ansicht) const override;
  bool AfterInsert(const Y_LumoCopySettings* copy) override;  // of the entries below a position
  void CopyKindFrom(const IPosTabEntry& other) override;
  void ArchiveFields(Y_Fields& f, Y_Archive& archive) override;
  void ItemFields(Y_Fields& f) override;
  bool WritesBaseDataFirst() const override { return true; }

  Y_ArchivedItem m_importData;

 private:
  bool ReadArtikel(const Y_StammdatenLeser& leser, Y_Error& error);
  bool ReadPreis(const Y_StammdatenLeser& leser);

  Y_LStringW m_objectName;
  Y_PosTabEntryError m_importFehler;
};

extern template class Y_ImportedEntry<Y_PositionEntry>;
extern template class Y_ImportedEntry<Y_SubPositionEntry>;
extern template class Y_ImportedEntry<Y_FolgeZubehoerEntry>;
extern template class Y_ImportedEntry<Y_PosExtensionEntry>;
