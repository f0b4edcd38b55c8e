/*
 * Holds one document as a table row: number, state bits and two blobs, beside the id, time stamp
 * and user that IStorable carries. The document stays a packed archive in here, so a number or
 * date can be shown without building it. GetBelegData and SetBelegData belong together, because
 * they keep the compressed bit in step with the blob.
 */
#pragma once
#include "platform/store/IStorable.h"

// The record of one document in the table VKVORGANGBELEG. It knows nothing of documents: Y_Ref1To1Beleg fills it.
class Y_StorableBeleg : public IStorable {
  Y_CLASS(Y_StorableBeleg)
  explicit Y_StorableBeleg(IWorkSpace* workSpace = nullptr) : IStorable(workSpace) {}
  // Without a workspace the record can still be filled and copied, but Reload returns false.
  explicit Y_StorableBeleg(const Y_ID& kid, IWorkSpace* workSpace = nullptr) : IStorable(workSpace) { SetKid(kid); }

  const Y_LStringW& GetBelegNummer() const { return m_nummer.GetValue(); }
  void SetBelegNummer(const Y_LStringW& nummer) { m_nummer = nummer; }
  Y_ArchiveRef GetBelegData() const;  // class name and archive of the document; empty: none, or damaged
  void SetBelegData(const Y_ArchiveRef& data);
  // Unlike the document data, this blob is passed through as it is, with no packing and no state
  // bit.
  const Y_ArchiveRef& GetQorvInfoData() const { return m_qorvInfo.ToKArchiveSC(); }
  void SetQorvInfoData(const Y_ArchiveRef& data) { m_qorvInfo = data; }
  // Tells that the column has a value, not that it can be unpacked: GetBelegData may still come
  // back empty.
  bool HasBelegData() const { return !m_data.IsNull(); }
  Y_Date GetAenderungsDatum() const { return GetTimestamp().GetValue().GetDate(); }
  const X_DateTime& GetAenderungsTimeStamp() const { return GetTimestamp(); }

  bool CopyDataTo(Y_StorableBeleg* target) const;
  bool ReloadByObject(const Y_StorableBeleg* other);  // copies it unless the time stamps are equal
  bool Reload();

  // Also the key under which the table definition is registered in the global map.
  static Y_LStringW TableName() { return L"VKVORGANGBELEG"; }
  static Y_LStringW ColPrefix() { return L"VKB_"; }
  static Y_LStringW IdxPrefix() { return L"VKB_IDX_ON_"; }
  static Y_LStringW GetColNameId() { return L"VKB_ID"; }
  static Y_LStringW GetColNameModDate() { return L"VKB_MODDATE"; }
  static Y_LStringW GetColNameModUser() { return L"VKB_MODUSER"; }
  static Y_LStringW GetColNameNummer() { return L"VKB_NUMMER"; }
  static Y_LStringW GetColNameState() { return L"VKB_STATE"; }
  static Y_LStringW GetColNameQorvInfo() { return L"VKB_QORVINFO"; }
  static Y_LStringW GetColNameData() { return L"VKB_DATA"; }
  static int FixColCount();
  static const Y_DataContainerDef* GetStaticDataContainerDef();
  const Y_DataContainerDef* GetDataContainerDef() const override { return GetStaticDataContainerDef(); }
  void ToDataContainer(Y_DataContainer* container) const override;
  void FromDataContainer(Y_DataContainer* container) override;
  std::unique_ptr<IStorable> Clone(IWorkSpace* workSpace) const override;
  std::unique_ptr<IStorableSequenz> CloneList(IWorkSpace* workSpace) const override;
  bool SaveData(IStorable*) override { return false; }
  bool RejectData(IStorable*) override { return false; }
  // Leaves the fields as they are; a caller that needs an empty record can get one from Clone.
  void SetEmpty() override {}
  bool FillFieldContainer(const Y_LStringW&, Y_FieldContainerItem&, Y_FieldContainerInfo*) const override {
    return true;
  }

 private:
  static constexpr int s_compressed = 1;  // a bit of the state; the others are kept as they were read
  // Combined by bits: SetBelegData adds its bit with an or, and a plain assignment would lose the
  // others.
  X_Int32 m_state;
  X_String m_nummer;
  X_Blob m_qorvInfo, m_data;
};

// The list type that CloneList creates for these records.
class Y_StorableBelegListe : public Y_StorableListe<Y_StorableBeleg> {
  Y_CLASS(Y_StorableBelegListe)
  using Y_StorableListe::Y_StorableListe;
};
