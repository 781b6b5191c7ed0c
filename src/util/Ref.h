// References: one kind owns an object, the other only looks at it. An access through an empty Ref throws, so
// the next boundary logs it and play goes on.
#pragma once

#include <memory>
#include <stdexcept>
#include <type_traits>
#include <utility>

namespace util {

struct NullError : std::logic_error {
  using std::logic_error::logic_error;
};

[[noreturn]] void ThrowNull(const char* function);

template <class T>
struct Ref : std::shared_ptr<T> {
  Ref(std::nullptr_t = nullptr) {}
  template <class U>
  requires std::is_convertible_v<U*, T*> Ref(std::shared_ptr<U> p) : std::shared_ptr<T>(std::move(p)) {}

  T& operator*() const {
    if (!this->get()) ThrowNull(__PRETTY_FUNCTION__);
    return *this->get();
  }
  T* operator->() const { return &**this; }
};

template <class T>
struct Weak : std::weak_ptr<T> {
  using std::weak_ptr<T>::weak_ptr;
  Ref<T> lock() const { return std::weak_ptr<T>::lock(); }
};

// A Ref to oneself; throws in a constructor and in a destructor.
template <class T>
Ref<T> RefTo(T* self) {
  return std::static_pointer_cast<T>(self->shared_from_this());
}

// The same object seen as a T, null when it is none.
template <class T, class U>
Ref<T> As(const Ref<U>& object) {
  return std::dynamic_pointer_cast<T>(object);
}

}  // namespace util
