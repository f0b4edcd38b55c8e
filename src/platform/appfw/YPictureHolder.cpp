/*
 * Holds an embedded picture file next to a reference by universal name and decides which of the
 * two is shown. SetPicture switches between them or embeds a new picture, while GetPicture either
 * decodes the embedded file or asks the source registry. The stored flag alone does not decide: an
 * embedded picture is also active when there is no reference.
 */
#include "platform/appfw/YPictureHolder.h"

#include "platform/appfw/YViewContainer.h"
#include "platform/core/YArchive.h"
#include "platform/core/YError.h"
#include "platform/screen/YPicture.h"
#include "platform/screen/YPictureSourceRegistry.h"

namespace {
constexpr Y_LStringW EmbeddedSource = L"EMBEDDED";
}

void Y_PictureHolder::Fields(Y_Fields& f) {
  f.Version(L"Y_PictureHolder", 1);
  f(L"binarypicture", m_picture);  // receivers know the form by this key
  f(L"bildname", m_name);
  f(L"verweis", m_reference);
  f(L"eingebettet", m_embeddedActive);
}

std::unique_ptr<Y_Picture> Y_PictureHolder::LoadEmbeddedPicture(Y_Error& error) const {
  if (!HasEmbeddedPicture()) {
    error.AddTailErrKey(L"YAPPFW_ERR_NO_PICTURE");
    return nullptr;
  }
  Y_Archive reader(*m_picture.ToKArchiveSC());
  auto picture = std::make_unique<Y_Pixmap>();  // a list shows many: a photo is turned upright only where it is drawn
  return picture->LoadFromArchiveRaw(reader, {}, error) ? std::move(picture) : nullptr;
}
std::unique_ptr<Y_Picture> Y_PictureHolder::GetPicture(Y_Error& error) const {
  // An empty holder takes the embedded path too, so the caller gets the missing picture error
  // instead of a registry lookup with an empty name.
  if (IsEmpty() || IsEmbeddedPictureActive()) return LoadEmbeddedPicture(error);
  return Y_PictureSourceRegistry::GetInstance().GetPicture(GetActivePictureName(), error);
}

Y_UniversalPictureName Y_PictureHolder::GetActivePictureName() const {
  if (IsEmbeddedPictureActive()) return GetEmbeddedPictureName();
  Y_UniversalPictureName name;
  name.FromString(m_reference);
  return name;
}
Y_UniversalPictureName Y_PictureHolder::GetEmbeddedPictureName() const {
  if (!HasEmbeddedPicture()) return {};
  // The fallback keeps the name part filled for a picture embedded without a name.
  return {EmbeddedSource, m_name.IsEmpty() ? Y_LStringW(L"BILD") : m_name};
}
bool Y_PictureHolder::IsEmbedddedUniversalPictureName(const Y_UniversalPictureName& name) {
  return name.GetPictureSourceName().CompareNoCase(EmbeddedSource) == 0;
}

bool Y_PictureHolder::SetPicture(const Y_UniversalPictureName& name) {
  if (name.IsEmpty()) {
    Empty();
    return true;
  }
  const bool embedded = IsEmbedddedUniversalPictureName(name);
  // An embedded name can only reactivate a picture that is already here; without one the holder
  // stays unchanged. The name part is not compared with m_name.
  if (embedded && !HasEmbeddedPicture()) return false;
  // Choosing the embedded picture keeps the old reference, and choosing a reference keeps the
  // embedded picture, so either can be activated again later.
  if (!embedded) m_reference = name.ToString();
  m_embeddedActive = embedded;
  return true;
}
bool Y_PictureHolder::SetPicture(const Y_LStringW& name, const Y_Pixmap& pixmap, Y_Error& error) {
  auto archive = std::make_unique<Y_Archive>();
  // The picture is written to a new archive first, so a failure leaves the old picture, name and
  // flag in place.
  if (!pixmap.StoreToArchiveRaw(*archive, error)) return false;
  m_picture = Y_ArchiveRef(std::move(archive));
  ChangeEmbeddedPictureNameAndActivate(name);
  return true;
}
void Y_PictureHolder::ChangeEmbeddedPictureNameAndActivate(const Y_LStringW& name) {
  ChangeEmbeddedPictureName(name);
  m_embeddedActive = true;
}
void Y_PictureHolder::RemoveEmbeddedPicture() {
  // Must be determined before the members are cleared, as it depends on them. Example: a picture
  // without a reference is active even with the flag false; the flag then becomes true, and the
  // next embedded archive is active at once. Counting the awaiting state lets a second call keep
  // that flag.
  const bool wasActive = IsEmbeddedPictureActive() || AwaitsEmbeddedPicture();
  if (wasActive) m_reference = {};
  m_picture = {};
  m_name = {};
  m_embeddedActive = wasActive;
}

void Y_PictureHolder::AddToViewContainer(Y_ViewContainer& row, int drawMode) const {
  std::shared_ptr<const Y_Picture> picture;
  // A load error is dropped on purpose of the row: the cell then shows the picture's name instead.
  if (IsEmbeddedPictureActive()) picture = LoadEmbeddedPicture(NoError());
  if (picture) row.Add(std::move(picture), drawMode);
  else row.Add(GetActivePictureName().ToString(), drawMode);
}
