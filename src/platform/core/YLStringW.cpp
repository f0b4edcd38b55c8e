#include "platform/core/YLStringW.h"

#include <atomic>
#include <limits>

#include "platform/core/YObject.h"

namespace {
// Stands in front of the characters of every text made at run time.
struct Head {
  std::atomic<std::int32_t> references;
  std::int32_t capacity;                               // characters, without the closing zero
};
Head* HeadOf(const wchar_t* text) {
  return reinterpret_cast<Head*>(const_cast<wchar_t*>(text)) - 1;
}
wchar_t* NewText(std::size_t capacity) {
  if (capacity > std::size_t(std::numeric_limits<std::int32_t>::max() / 8)) throw std::bad_alloc();
  void* memory = GetMemory(sizeof(Head) + (capacity + 1) * sizeof(wchar_t));
  return reinterpret_cast<wchar_t*>(new (memory) Head{1, std::int32_t(capacity)} + 1);
}
}  // namespace

Y_LStringW::Y_LStringW(std::wstring_view text) {
  if (text.empty()) return;
  wchar_t* copy = NewText(text.size());
  text.copy(copy, text.size());
  copy[text.size()] = 0;
  m_text = copy;
  m_length = std::int32_t(text.size());
  m_owned = true;
}

void Y_LStringW::AddRef() const noexcept { HeadOf(m_text)->references.fetch_add(1, std::memory_order_relaxed); }

void Y_LStringW::Release() noexcept {
  Head* head = HeadOf(m_text);
  if (head->references.fetch_sub(1, std::memory_order_acq_rel) == 1) ReleaseMemory(head);
}

Y_LStringW& Y_LStringW::operator+=(std::wstring_view text) {
  if (text.empty()) return *this;
  const std::size_t length = m_length + text.size();
  const bool fits = m_owned && HeadOf(m_text)->references == 1 && length <= std::size_t(HeadOf(m_text)->capacity);
  wchar_t* target = fits ? const_cast<wchar_t*>(m_text) : NewText(m_length ? length + length / 2 : length);
  if (!fits) std::wstring_view(*this).copy(target, m_length);
  std::wmemmove(target + m_length, text.data(), text.size());  // the text may be a part of this one
  target[length] = 0;
  if (!fits) {
    if (m_owned) Release();
    m_text = target;
    m_owned = true;
  }
  m_length = std::int32_t(length);
  return *this;
}

Y_LStringW operator+(const Y_LStringW& left, const Y_LStringW& right) {
  Y_LStringW sum = left;
  sum += right;
  return sum;
}

int Y_LStringW::Compare(const Y_LStringW& other) const noexcept {
  return std::wstring_view(*this).compare(other);
}
