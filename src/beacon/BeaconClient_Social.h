// The player's people: who they are, what they ask of each other, and whom one could get to know.
#pragma once

#include "beacon/social/SocialCollections.h"
#include "beacon/social/SocialRequests.h"
#include "beacon/social/SocialShares.h"
#include "beacon/social/SocialUsers.h"

namespace beacon {

class BeaconClient_Social : public IBeaconExtension {
 public:
  const Ref<SocialCollections> Collections = Make<SocialCollections>();
  const Ref<SocialRequests> Requests = Make<SocialRequests>();
  const Ref<SocialUsers> Users = Make<SocialUsers>();
  const Ref<SocialShares> Shares = Make<SocialShares>();
  const Ref<SocialCapabilities> Capabilities = Make<SocialCapabilities>();

  void SoftInit() override {
    Collections->SoftInit();
    Requests->SoftInit();
    Users->SoftInit();
  }
};

}  // namespace beacon
