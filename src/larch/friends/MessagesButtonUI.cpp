#include "larch/friends/MessagesButtonUI.h"

#include "larch/friends/MessagesCenterScreen.h"
#include "larch/parts/InfoPopup.h"
#include "larch/parts/Window.h"
#include "larch/records/GameSettings.h"
#include "larch/theme/Bubble.h"
#include "platform/display/Filter.h"

namespace larch {

void MessagesButtonUI::Initialize() {
  const Ref<Button> open = Add(Make<Button>("", DynamicSprite::Get("ui", LarchTheme::ICON_MESSAGES_ISO),
                                            LarchTheme::BUTTON_NO_INITIALIZER));
  open->SetHelperId("messages-button");
  open->SetCalloutFactory([](Button& button) {
    return ShowBubble(Make<MinimalCallout>(Lang("callout-messages-lb")), RefTo(&button));
  });
  Keep(open->OnHover.add([open] { open->setFilter(Make<platform::GlowFilter>(0xFFFFFF, 1, 4)); }));
  Keep(open->OnHoverOut.add([open] { open->setFilter(nullptr); }));
  Keep(open->OnRelease.add([] {
    Open(Make<MessagesCenterScreen>(), {Lang("header-name-message"), "screen-messages"});
  }));
  fCount = Add(Text(LarchTheme::Fonts().LabelIsoMessage), Settings().MessagesNumber);
  Keep(Requests()->OnRequestsChanged.add([this] { Count(); }));
  Count();
}

void MessagesButtonUI::Count() {
  const size_t waiting = Requests()->OutstandingRequests().size();
  fCount->SetText(std::to_string(waiting));
  setVisible(waiting > 0);
}

}  // namespace larch
