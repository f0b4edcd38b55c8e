#pragma once
#include "platform/core/XDataType.h"
#include "platform/core/YRecord.h"
#include "platform/core/YRefBasisSC.h"
#include "platform/fwd.h"

// An embedded and/or a referenced picture, one of them active. Copies share the embedded one, which never changes.
class Y_PictureHolder : public Y_Record {
  Y_RECORD(Y_PictureHolder)
  bool IsEmpty() const { return !HasEmbeddedPicture() && m_reference.IsEmpty(); }
  void Empty() { *this = Y_PictureHolder(); }
  bool HasEmbeddedPicture() const { return !m_picture.IsNull(); }
  bool IsEmbeddedPictureActive() const { return HasEmbeddedPicture() && (m_embeddedActive || m_reference.IsEmpty()); }
  std::unique_ptr<Y_Picture> LoadEmbeddedPicture(Y_Error& error) const;  // null: failed
  std::unique_ptr<Y_Picture> GetPicture(Y_Error& error) const;           // the active one, embedded or referenced
  Y_UniversalPictureName GetActivePictureName() const;                   // empty name when empty
  Y_UniversalPictureName GetEmbeddedPictureName() const;
  bool SetPicture(const Y_UniversalPictureName& name);  // becomes active; an empty name empties the holder
  bool SetPicture(const Y_LStringW& name, const Y_Pixmap& pixmap, Y_Error& error);  // embeds a copy, active
  Y_ArchiveRef GetEmbeddedPictureArchive() const { return m_picture.ToKArchiveSC(); }
  void ChangeEmbeddedPictureArchive(const Y_ArchiveRef& picture) { m_picture = picture; }
  void ChangeEmbeddedPictureName(const Y_LStringW& name) { m_name = name; }
  void ChangeEmbeddedPictureNameAndActivate(const Y_LStringW& name);
  void RemoveEmbeddedPicture();  // a referenced one that was chosen stays; else the next embedded one will be active
  bool AwaitsEmbeddedPicture() const { return m_embeddedActive && !HasEmbeddedPicture(); }
  void AddToViewContainer(Y_ViewContainer& row, int drawMode = 0) const;  // one cell: embedded picture, else the name
  static bool IsEmbedddedUniversalPictureName(const Y_UniversalPictureName& name);

 private:
  X_Blob m_picture;        // the picture's file
  Y_LStringW m_name;       // of the embedded picture
  Y_LStringW m_reference;  // universal name of the referenced one
  bool m_embeddedActive = false;
};
