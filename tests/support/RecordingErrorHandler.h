/*
 * Installs itself on construction and from then on collects messages and status texts, which a
 * test queries or reads directly. Both ways in take the same lock, since several threads may
 * report at once; the queries take none, so ask after the threads have finished.
 */
#pragma once
#include <algorithm>
#include <mutex>
#include <vector>

#include "platform/core/YErrorHandler.h"

// The active error handler of all threads while it lives: keeps in order what it is told.
class RecordingErrorHandler final : public IErrorHandler {
 public:
  RecordingErrorHandler() { YSetErrorHandler(this); }
  // Sets no handler rather than the former one, so two of these must not be nested.
  ~RecordingErrorHandler() override { YSetErrorHandler(nullptr); }

  bool IsEmpty() const { return messages.empty(); }
  int Count(AT_ErrorType type) const {
    return int(std::count_if(messages.begin(), messages.end(), [&](const auto& m) { return m.Type == type; }));
  }
  bool Has(const Y_LStringW& keyOrText) const {  // anywhere in a message, details included
    return std::any_of(messages.begin(), messages.end(), [&](const Y_ErrorLogEntry& message) {
      const auto& items = message.Message.ErrorItemListe();
      return std::any_of(items.begin(), items.end(), [&](const Y_ErrorItem& item) {
        // Compares the whole key or the whole text; a part of it does not match.
        return item.GetKey() == keyOrText || item.ErrorString() == keyOrText;
      });
    });
  }
  void Clear() {
    messages.clear();
    statusTexts.clear();
  }

  std::vector<Y_ErrorLogEntry> messages;
  std::vector<Y_LStringW> statusTexts;

  void ShowStatusText(const Y_LStringW& text) override {
    const std::lock_guard lock(m_mutex);
    statusTexts.push_back(text);
  }

 private:
  void Handle(AT_ErrorType type, const Y_Error& error) override {
    const std::lock_guard lock(m_mutex);
    messages.push_back({type, error});
  }
  std::mutex m_mutex;
};
