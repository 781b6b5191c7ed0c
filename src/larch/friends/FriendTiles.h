// Tiles that no screen shows yet: a gift for friends, and a friend who was picked to get it.
#pragma once

#include "beacon/sn/SNUser.h"
#include "larch/theme/ScreenWords.h"

namespace larch {

struct Gift : Object {
  explicit Gift(int requiredLevel) : RequiredLevel(requiredLevel) {}
  const int RequiredLevel;
};
// The game sends no gifts yet: the button does nothing.
class SendGiftsTileRenderer : public TileOf<Gift> {
 protected:
  void Initialize() override;
  void Render(Gift& gift) override;

 private:
  Ref<Button> fSend;
  Ref<Label> fUnlock;
};

class SelectedInviteFriendsTileRenderer : public TileOf<beacon::SNUser> {
 protected:
  void Initialize() override;
  void Render(beacon::SNUser& who) override { fName->SetText(who.Name()); }

 private:
  Ref<Label> fName;
};

}  // namespace larch
