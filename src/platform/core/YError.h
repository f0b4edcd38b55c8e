#pragma once
#include "platform/core/YID.h"
#include "platform/core/YMakeString.h"
#include "platform/fwd.h"

class Y_ErrorItem {                                    // one message, a value
 public:
  Y_ErrorItem() = default;
  explicit Y_ErrorItem(const Y_LStringW& text);
  Y_LStringW ErrorString() const;                      // as shown: key resolved, parameters filled in
  const Y_LStringW& GetKey() const;                    // empty for a plain text
  int  GetLevel() const;                               // 0 message, 1 and more: detail of the message before it
  Y_LStringW ClassName() const;                        // "Y_ErrorItem" or, with a key, "Y_ErrorItemKey"
  Y_ARCHIVE_OPS
  Y_EXCHANGE_OPS
  static std::optional<Y_ErrorItem> CreateFromArchive(Y_Archive& archive, Y_ArchiveInfo* info = nullptr);
};
class Y_ErrorItemKey : public Y_ErrorItem {            // adds constructors, no data
 public:
  explicit Y_ErrorItemKey(const Y_LStringW& key = {}, const Y_StringParam_List& params = {});
};

class Y_Error {                                        // a collector: copyable, movable, no allocation while empty
 public:
  void AddTailErrKey(const Y_LStringW& key, const Y_StringParam_List& params = {});  // L"KEY", {name}
  void AddHeadErrKey(const Y_LStringW& key, const Y_StringParam_List& params = {});
  void AddTailDetailErrKey(const Y_LStringW& key, const Y_StringParam_List& params = {});

  void AddTailError(const Y_LStringW& text);           // a plain text, not a resource key
  void AddTailError(const Y_Error& other);             // copies the other's items behind the own ones
  void AddTailError(Y_Error&& other);                  // moves them; other is empty afterwards
  void AddHeadError(const Y_LStringW& text);
  void AddTailDetailError(const Y_LStringW& text);
  void AddTailDetailError(const Y_Error& other);       // all items of other, one level deeper
  void AddHeadDetailError(const Y_LStringW& text);     // in front of the first detail, behind the messages (21.126)

  void CopyErrorDataFrom(const Y_Error& other);        // replaces the items, keeps the own mode
  void ClearErrors();
  bool IsEmpty() const;
  const std::vector<Y_ErrorItem>& ErrorItemListe() const;
  Y_LStringW ToString() const;                         // one line an item, details indented

  void SetSammelModus(bool on);
  Y_Error& MitSammelModus();                           // switches collecting mode on, answers *this
  void HandleErrors();
};
Y_Error& NoError();                                    // swallows everything; always empty
Y_Error& Error();                                      // target of the innermost Y_ErrorHandlerCookie, else NoError()
void YSetErrorTextSource(Y_LStringW (*textOfKey)(const Y_LStringW& key));
