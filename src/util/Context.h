// All static state of one player. Context::Of<T>() is the current player's T, made at first use, so two
// players live in one process and every test starts fresh.
#pragma once

#include <cstddef>
#include <memory>
#include <vector>

#include "util/Object.h"

namespace util {

class Context {
 public:
  Context() = default;
  Context(const Context&) = delete;
  ~Context();

  template <class T>
  static T& Of() {
    static const size_t index = NextIndex();
    Context& context = Current();
    if (index < context.fStatics.size() && context.fStatics[index])
      return *static_cast<T*>(context.fStatics[index].get());
    auto made = std::make_shared<T>();
    context.Store(index, made);
    return *made;
  }

  static Context& Current();
  static bool HasCurrent() { return fCurrent; }

  // Makes a context the current one for a while.
  class Use {
   public:
    explicit Use(Context& context) : fFormer(std::exchange(fCurrent, &context)) {}
    Use(const Use&) = delete;
    ~Use() { fCurrent = fFormer; }

   private:
    Context* fFormer;
  };

  // Holds an object until the end of the turn, so that a handler may dispose what it runs in.
  static void HoldForTurn(Ref<Object> object);
  void EndTurn();

 private:
  static size_t NextIndex();
  void Store(size_t index, std::shared_ptr<void> made);

  static inline constinit thread_local Context* fCurrent = nullptr;
  std::vector<std::shared_ptr<void>> fStatics;  // by type
  std::vector<size_t> fOrder;                   // of making
  std::vector<Ref<Object>> fHeld;
};

}  // namespace util
