#pragma once
#include "platform/core/YID.h"
#include "platform/core/YRecord.h"
#include "platform/core/YRefBasisSC.h"
#include "platform/fwd.h"

class Y_PictureHolder : public Y_Record {  // an embedded and/or a referenced picture, one of them active
  Y_RECORD(Y_PictureHolder)
  bool IsEmpty() const;
  void Empty();
  bool HasEmbeddedPicture() const;
  bool IsEmbeddedPictureActive() const;
  std::unique_ptr<Y_Picture> LoadEmbeddedPicture(Y_Error& error) const;  // null: failed
  std::unique_ptr<Y_Picture> GetPicture(Y_Error& error) const;  // the active one, embedded or referenced
  Y_UniversalPictureName GetActivePictureName() const;  // empty name when empty
  Y_UniversalPictureName GetEmbeddedPictureName() const;
  bool SetPicture(const Y_UniversalPictureName& name);  // becomes active; an empty name empties the holder
  bool SetPicture(const Y_LStringW& name, const Y_Pixmap& pixmap, Y_Error& error);  // embeds a copy, active
  Y_ArchiveRef GetEmbeddedPictureArchive() const;
  void ChangeEmbeddedPictureArchive(const Y_ArchiveRef& picture);
  void AddToViewContainer(Y_ViewContainer& row, int drawMode = 0) const;  // one cell: embedded picture, else the name
  static bool IsEmbedddedUniversalPictureName(const Y_UniversalPictureName& name);
};
