// Patience with servers that say nothing, for steps that can go on without them.
//
//   const auto without = [this] { BeginWithTheOldPictures(); };
//   BeaconClient::GetApplicationInfo(Await(without, [this](const auto& told) { … }));
#pragma once

#include "platform/Runtime.h"

namespace core {

constexpr int64_t kPatience = 8000;  // ms

// The same callback. When it isn't called in time `without` is, once; a late answer still arrives.
template <class F>
auto Await(std::function<void()> without, F take) {
  const uint32_t timer = platform::Runtime::Current().setTimeout(kPatience, std::move(without));
  return [ timer, take = std::move(take) ](
      auto&&... answer) mutable requires std::is_invocable_v<F&, decltype(answer)...> {
    platform::Runtime::Current().clearTimeout(timer);
    take(std::forward<decltype(answer)>(answer)...);
  };
}

}  // namespace core
