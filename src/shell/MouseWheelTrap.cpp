#include "shell/MouseWheelTrap.h"

#include "platform/Input.h"
#include "platform/native/NativeStage.h"
#include "platform/page/WebPage.h"

namespace shell {

using namespace util;
using platform::Input, platform::NativeStage, platform::WebPage;

constexpr const char* kScript = R"(
  var allowsScrolling = true;
  function allowBrowserScroll(allows) { allowsScrolling = allows; }
  function registerEventListeners() {
    const listener = (event) => { if (!allowsScrolling) event.preventDefault(); };
    addEventListener("wheel", listener, { capture: true, passive: false });
  })";
constexpr double kPageUnitsANotch = 3;

namespace {
struct Trap {
  bool isOver = false;
  Connection moves, leaves;
};
}  // namespace

static void SetOver(bool isOver) {
  if (std::exchange(Context::Of<Trap>().isOver, isOver) == isOver) return;
  WebPage::Current().call("allowBrowserScroll", {!isOver});
}

void MouseWheelTrap::Setup() {
  WebPage& page = WebPage::Current();
  if (!page.available()) return;
  const Ref<NativeStage> stage = NativeStage::Current();
  Trap& trap = Context::Of<Trap>();
  trap.moves = stage->onPointerMove.add([] { SetOver(true); });
  trap.leaves = stage->onPointerLeave.add([] { SetOver(false); });
  page.call("eval", {kScript});
  // For pages that take the wheel before the game hears of it.
  page.addCallback("scrollHappened", [](const Vars& arguments) {
    const double notches = ToInt32(ToNumber(arguments.at(0))) / kPageUnitsANotch;
    Input::Current().turnWheel(NativeStage::Current()->pointer(), notches);
    return Var();
  });
  page.call("registerEventListeners");
}

}  // namespace shell
