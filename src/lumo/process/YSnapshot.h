#pragma once
#include "lumo/process/YGuarded.h"
#include "platform/core/YArchive.h"
#include "platform/core/YErrorHandler.h"

// A table or a document that can go back to what it was keeps a snapshot, which is its archive. What fails is reported
// in the words of failure, with its reason.
template <class Work>
bool YSnapshotStep(const Y_LStringW& failure, Work work) {
  const Y_ErrorItemKey message(L"STD_ERROR", {failure});
  Y_Error error;
  if (YGuarded(error, message, work)) return true;
  if (error.IsEmpty()) error.AddTailError(message);
  YGetActiveErrorHandler().HandleErrors(error);
  return false;
}

template <class T>
Y_ArchiveRef YTakeSnapshot(const T* object, const Y_LStringW& failure) {  // empty: it failed
  auto archive = std::make_unique<Y_Archive>();
  const bool taken = YSnapshotStep(failure, [&] {
    if (object) object->StoreToArchive(*archive);
    return object != nullptr;
  });
  return taken ? Y_ArchiveRef(std::move(archive)) : Y_ArchiveRef();
}

// An empty object of the same kind goes first: what cannot be read just now, as a unit whose table is locked, leaves
// the object as it is.
template <class T, class Create>
bool YLoadSnapshot(T* object, const Y_ArchiveRef& snapshot, const Y_LStringW& failure, Create createEmpty) {
  return YSnapshotStep(failure, [&] {
    if (!object || !snapshot) return false;
    const std::unique_ptr<T> probe = createEmpty();
    for (T* const each : {probe.get(), object}) {
      Y_Archive archive(*snapshot);
      if (each) each->LoadFromArchive(archive);
      if (!each || archive.IsDamaged()) return false;
    }
    return true;
  });
}
