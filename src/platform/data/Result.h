// What an operation on outside data gives: a value, or the reason why there is none. T is what can be empty,
// a Ref or a std::optional, and the result is used like it:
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
struct Result : T {
  std::string error;

  template <class U>
  requires(std::is_convertible_v<U, T> && !std::is_same_v<std::remove_cvref_t<U>, Result>) Result(U&& value)
      : T(std::forward<U>(value)) {}
  Result(Failure failure) : T(), error(std::move(failure.error)) {}
};

// Bytes from outside that are no good: logged here, so that no caller forgets.
Failure Damaged(std::string_view what, std::string_view why);

}  // namespace platform
