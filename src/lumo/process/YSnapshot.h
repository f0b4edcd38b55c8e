#pragma once
#include "lumo/process/YGuarded.h"
#include "platform/core/YArchive.h"
#include "platform/core/YErrorHandler.h"

// A table or a document that can go back to what it was keeps a snapshot, which is its archive. What fails, to
// take it or to go back, is reported in the words of failure, with its reason.
template <class Work>
bool YSnapshotStep(const Y_LStringW& failure, Work work) {
  const Y_ErrorItemKey message(L"STD_ERROR", {failure});
  Y_Error error;
  if (YGuarded(error, message, work)) return true;
  if (error.IsEmpty()) error.AddTailError(message);
  return YReportError(error);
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

// What cannot be read whole, as a unit whose table is locked just now or an item of a newer program, leaves an object
// as it is: an empty one of its kind reads it first. Of that only the reasons of a failure are heard.
template <class Work>
bool YProbe(Work read) {
  Y_Error error;
  const auto probe = [&] {
    const Y_ErrorHandlerCookie cookie(error);
    return read();
  };
  return probe() || YReportError(error);
}

template <class T, class Create>
bool YLoadSnapshot(T* object, const Y_ArchiveRef& snapshot, const Y_LStringW& failure, Create createEmpty) {
  const auto load = [&](T& ziel) {
    Y_Archive archive(*snapshot);
    ziel.LoadFromArchive(archive);
    return !archive.IsDamaged();
  };
  return YSnapshotStep(
      failure, [&] { return object && snapshot && YProbe([&] { return load(*createEmpty()); }) && load(*object); });
}
