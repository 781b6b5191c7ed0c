// Counts what a program allocates. For the one source file of a benchmark.
#pragma once

#include <atomic>
#include <cstdio>
#include <cstdlib>
#include <new>

// Out of line, for the compiler takes half a pair that it sees for a mismatch.
static std::atomic<int64_t> allocations = 0;
[[gnu::noinline]] void* operator new(size_t size) {
  ++allocations;
  if (void* memory = std::malloc(size)) return memory;
  throw std::bad_alloc();
}
[[gnu::noinline]] void operator delete(void* memory) noexcept { std::free(memory); }
[[gnu::noinline]] void operator delete(void* memory, size_t) noexcept { std::free(memory); }

namespace bench {

template <class F>
int64_t AllocationsOf(F&& work) {
  const int64_t before = allocations;
  work();
  return allocations - before;
}

inline void Expect(bool isSo, const char* claim) {
  if (isSo) return;
  std::fprintf(stderr, "Not so: %s\n", claim);
  std::exit(1);
}

}  // namespace bench
