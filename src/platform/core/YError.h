#pragma once
#include "platform/core/YMakeString.h"
#include "platform/fwd.h"

class Y_ErrorItem {  // one message, a value
 public:
  Y_ErrorItem() = default;
  explicit Y_ErrorItem(const Y_LStringW& text) : m_text(text) {}
  Y_LStringW ErrorString() const;                     // as shown: key resolved, parameters filled in
  const Y_LStringW& GetKey() const { return m_key; }  // empty for a plain text
  int GetLevel() const { return m_level; }            // 0 message, 1 and more: detail of the message before it
  Y_LStringW ClassName() const;                       // "Y_ErrorItem" or, with a key, "Y_ErrorItemKey"
  // By the class name that an owner stores in front of the item's record; the item then loads that itself.
  static std::optional<Y_ErrorItem> CreateFromArchive(Y_Archive& archive, Y_ArchiveInfo* info = nullptr);
  Y_ARCHIVE_OPS
  Y_EXCHANGE_OPS  // "text" or "key" and "params"; "level"

 private:
  friend class Y_Error;
  friend class Y_ErrorItemKey;
  Y_LStringW m_text;  // a key's items leave it empty
  Y_LStringW m_key;
  Y_StringParam_List m_params;
  int m_level = 0;
};
class Y_ErrorItemKey : public Y_ErrorItem {  // adds constructors, no data
 public:
  explicit Y_ErrorItemKey(const Y_LStringW& key = {}, const Y_StringParam_List& params = {});
};

// Collects the reasons why something failed: who can fail takes one and answers false. Copyable, movable, and without
// allocation while it is empty.
class Y_Error {
 public:
  Y_Error() = default;
  Y_Error(const Y_Error&) = default;
  Y_Error(Y_Error&&) noexcept = default;
  Y_Error& operator=(Y_Error other);

  void AddTailErrKey(const Y_LStringW& key, const Y_StringParam_List& params = {});  // L"KEY", {name}
  void AddHeadErrKey(const Y_LStringW& key, const Y_StringParam_List& params = {});
  void AddTailDetailErrKey(const Y_LStringW& key, const Y_StringParam_List& params = {});

  void AddTailError(const Y_LStringW& text) { Add(Y_ErrorItem(text), 0); }  // a plain text, not a resource key
  void AddTailError(const Y_Error& other);  // copies the other's items behind the own ones
  void AddTailError(Y_Error&& other);       // moves them; other is empty afterwards
  void AddTailError(const Y_ErrorItem& item) { Add(item, item.m_level); }  // a copy at the item's own level
  void AddHeadError(const Y_LStringW& text) { AddHead(Y_ErrorItem(text)); }
  void AddTailDetailError(const Y_LStringW& text) { Add(Y_ErrorItem(text), 1); }
  void AddTailDetailError(const Y_Error& other);    // all items of other, one level deeper
  void AddHeadDetailError(const Y_LStringW& text);  // in front of the first detail, behind the messages

  void CopyErrorDataFrom(const Y_Error& other);  // replaces the items, keeps the own mode
  void ClearErrors();
  bool IsEmpty() const { return m_items.empty(); }
  const std::vector<Y_ErrorItem>& ErrorItemListe() const { return m_items; }
  Y_LStringW ToString() const;  // one line an item, details indented

  void SetSammelModus(bool on);
  Y_Error& MitSammelModus();  // switches collecting mode on, answers *this
  void HandleErrors();        // to the active handler, unless it collects

 private:
  bool Discards() const;                  // it is NoError(), which threads share
  void Add(Y_ErrorItem item, int level);  // last; a message goes in front of details that lack one
  void AddHead(Y_ErrorItem item);

  std::vector<Y_ErrorItem> m_items;
  bool m_collects = false;
};
// Note the reason, answer false: `return YFail(error, L"KEY", {name});`
bool YFail(Y_Error& error, const Y_LStringW& key, const Y_StringParam_List& params = {});
bool YFail(Y_Error& error, const Y_LStringW& key, const Y_StringParam_List& params, const Y_Error& details);
bool YFail(Y_Error& error, const Y_Error& reasons);  // those of a helper

Y_Error& NoError();  // swallows everything; always empty
Y_Error& Error();    // target of the innermost Y_ErrorHandlerCookie, else NoError()
void YSetErrorTextSource(Y_LStringW (*textOfKey)(const Y_LStringW& key));
