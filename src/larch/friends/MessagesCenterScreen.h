// What friends ask of the player, and what they have sent. Each message is answered or put away.
#pragma once

#include "beacon/BeaconClient_Social.h"
#include "larch/theme/ScreenWords.h"

namespace larch {

class MessagesCenterScreen : public Screen {
 public:
  void Construct() override;

 protected:
  void Initialize() override;
  void Draw() override;

 private:
  Ref<List> fMessages;
  Ref<Label> fAllAnswered;
};

inline const Ref<beacon::SocialRequests>& Requests() { return beacon::BeaconClient::Social()->Requests; }

}  // namespace larch
