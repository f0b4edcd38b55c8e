/*
 * A reference is one pointer to a block holding the count, the object and the way to delete it.
 * Copying raises the count, moving hands the block on, and destruction lowers the count through
 * YReleaseShared.
 */
#pragma once
#include <atomic>

#include "platform/fwd.h"

// What all references to one object share.
struct Y_SharedObject {
  std::atomic<std::int32_t> references{1};
  void* object;
  // Restores the type that object has lost as a void pointer, so YReleaseShared needs no template.
  void (*destroy)(void* object);
};
void YReleaseShared(Y_SharedObject* shared) noexcept;
[[noreturn]] void YThrowNullPtr();  // Y_NullPtrException

template <class T>
class Y_RefBasis_SC {  // 8 bytes; copies share the object
 public:
  Y_RefBasis_SC() = default;                  // empty
  Y_RefBasis_SC(std::unique_ptr<T> object) {  // takes over
    if (!object) return;
    m_shared = new Y_SharedObject{{1}, object.get(), [](void* taken) { delete static_cast<T*>(taken); }};
    (void)object.release();  // not before: new may throw
  }
  Y_RefBasis_SC(const Y_RefBasis_SC& other) noexcept : m_shared(other.m_shared) {
    // Relaxed is enough: other holds a reference meanwhile, so the count cannot reach zero here.
    if (m_shared) m_shared->references.fetch_add(1, std::memory_order_relaxed);
  }
  Y_RefBasis_SC(Y_RefBasis_SC&& other) noexcept : m_shared(std::exchange(other.m_shared, nullptr)) {}
  // The parameter is already a copy or a moved reference. After the swap it holds the old block
  // and releases it on return, which also makes self-assignment harmless.
  Y_RefBasis_SC& operator=(Y_RefBasis_SC other) noexcept {
    std::swap(m_shared, other.m_shared);
    return *this;
  }
  ~Y_RefBasis_SC() {
    if (m_shared) YReleaseShared(m_shared);
  }

  T* operator->() const { return &**this; }  // Y_NullPtrException when empty
  T& operator*() const {                     // the same
    if (!m_shared) YThrowNullPtr();
    return *static_cast<T*>(m_shared->object);
  }
  T* get() const { return m_shared ? static_cast<T*>(m_shared->object) : nullptr; }
  explicit operator bool() const { return m_shared != nullptr; }

 private:
  Y_SharedObject* m_shared = nullptr;
};
using Y_ArchiveRef = Y_RefBasis_SC<Y_Archive>;
