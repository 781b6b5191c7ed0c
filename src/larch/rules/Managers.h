// All that makes up the player's state, and what begins with it. A new part of the game is one line in
// Managers.cpp.
#pragma once

#include "anvil/AnvilTransaction.h"
#include "base/IInitializable.h"

namespace larch {

using namespace util;

struct Managers {
  // Asked for in one transaction, in this order. The game begins when all are ready.
  using Loader = Ref<base::IInitializable> (*)(const Ref<anvil::AnvilTransaction>&);
  static const std::vector<Loader>& Loaded();

  // Just before the game begins, and when it has begun.
  using Step = void (*)();
  static const std::vector<Step>& Before();
  static const std::vector<Step>& After();
};

}  // namespace larch
