/*
 * Note is the smallest complete storable class the workspace tests need, with helpers to build
 * one. Its column definition, ToDataContainer and FromDataContainer work by position: the base
 * columns come first, then text, amount and blob. Clone and CloneList let the workspace make
 * further notes from a sample object.
 */
#pragma once
#include "platform/core/YArchive.h"
#include "platform/store/IStorable.h"
#include "platform/store/YDataContainer.h"
#include "platform/store/YDataContainerDef.h"

// A small stored object: a text, an amount and a blob.
class Note : public IStorable {
  Y_CLASS(Note)
  explicit Note(IWorkSpace* workSpace = nullptr) : IStorable(workSpace) {}
  // Serves as a search key for Get: it carries an id and belongs to no workspace.
  explicit Note(const Y_ID& kid) { SetKid(kid); }
  Y_FIELD(X_String, Text)
  Y_FIELD(X_Currency, Amount)
  Y_FIELD(X_Blob, Data)
  bool dependenciesWork = true;

  static const Y_DataContainerDef& Def() {
    // Built once at the first call and shared, so the pointer from GetDataContainerDef stays
    // valid.
    static const Y_DataContainerDef def = [] {
      Y_DataContainerDef columns(L"NOTE");
      columns.AddStorableColumns(L"N_");
      columns.AddStringColumn(L"N_TEXT", 20);
      columns.AddCurrencyColumn(L"N_AMOUNT");
      columns.AddColumn({L"N_DATA", AT_DataType::Blob});
      return columns;
    }();
    return def;
  }
  const Y_DataContainerDef* GetDataContainerDef() const override { return &Def(); }
  std::unique_ptr<IStorable> Clone(IWorkSpace* workSpace) const override { return std::make_unique<Note>(workSpace); }
  std::unique_ptr<IStorableSequenz> CloneList(IWorkSpace* workSpace) const override {
    return std::make_unique<Y_StorableListe<Note>>(workSpace);
  }
  void ToDataContainer(Y_DataContainer* container) const override {
    IStorable::ToDataContainer(container);
    // No column name is given, so a new field must be added at the same place here, in
    // FromDataContainer and in Def.
    container->AddValue(m_Text);
    container->AddValue(m_Amount);
    container->AddValue(m_Data);
  }
  void FromDataContainer(Y_DataContainer* container) override {
    IStorable::FromDataContainer(container);
    container->GetValue(m_Text);
    container->GetValue(m_Amount);
    container->GetValue(m_Data);
  }
  // Tests clear the flag to make an insertion or deletion fail.
  bool CreateDependencies() override { return dependenciesWork; }
  bool DeleteDependencies() override { return dependenciesWork; }
};

inline X_Blob BlobOf(const std::string& bytes) {
  auto archive = std::make_unique<Y_Archive>(int(bytes.size()));
  archive->StoreBytes(bytes.data(), int(bytes.size()));
  return X_Blob(Y_ArchiveRef(std::move(archive)));
}
inline std::unique_ptr<Note> NewNote(IWorkSpace& workSpace, const Y_LStringW& text = {}, std::int64_t kid = 0) {
  auto note = Y_StorableFactory::GetNewObj(Note(), &workSpace);
  note->SetText(text);
  // With 0 the note keeps the id it got from GetNewObj.
  if (kid) note->SetKid(Y_ID(kid));
  return note;
}
