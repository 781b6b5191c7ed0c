// What an operation on outside data gives: a value, or the reason why there is none. It is used like the Ref
// that it holds, or like a std::optional:
//
//   Result<Ref<Bitmap>> picture = DecodePicture(bytes);
//   if (!picture) return Fail(picture.error);
//   Show(picture->width());
#pragma once

#include "util/util.h"

namespace platform {

using namespace util;

struct Failure {
  std::string error;
};

template <class T>
struct MaybeEmpty {
  using Type = std::optional<T>;
};
template <class T>
struct MaybeEmpty<Ref<T>> {
  using Type = Ref<T>;
};

template <class T>
struct Result : MaybeEmpty<T>::Type {
  using Maybe = typename MaybeEmpty<T>::Type;
  std::string error;

  template <class U>
  requires(std::is_convertible_v<U, Maybe> && !std::is_same_v<std::remove_cvref_t<U>, Result>)
      Result(U&& value)
      : Maybe(std::forward<U>(value)) {}
  Result(Failure failure) : Maybe(), error(std::move(failure.error)) {}
};

// Bytes from outside that are no good: logged here, so that no caller forgets.
Failure Damaged(std::string_view what, std::string_view why);

}  // namespace platform
