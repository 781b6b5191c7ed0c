// Runs tests, each with a fresh context of its own; what a test logged is shown only when it failed.
#include <gtest/gtest.h>

#include <optional>

#include "util/Context.h"
#include "util/Machine.h"

// SDL's off-screen windows lose a little memory each.
extern "C" const char* __lsan_default_suppressions() { return "leak:libSDL2"; }

struct FreshContext : testing::EmptyTestEventListener {
  std::optional<util::Context> context;
  std::optional<util::Context::Use> use;
  std::string lines;

  void OnTestStart(const testing::TestInfo&) override {
    lines.clear();
    use.emplace(context.emplace());
    util::Machine::Current().debugLine = [this](const std::string& line) { lines += line + "\n"; };
  }
  void OnTestEnd(const testing::TestInfo& test) override {
    context.reset();
    use.reset();
    if (test.result()->Failed()) fputs(lines.c_str(), stderr);
  }
};

int main(int argc, char** argv) {
  testing::InitGoogleTest(&argc, argv);
  testing::UnitTest::GetInstance()->listeners().Append(new FreshContext);
  return RUN_ALL_TESTS();
}
