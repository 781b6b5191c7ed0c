// What the player shows in the network, and may be allowed there. The network itself answers.
#pragma once

#include "beacon/BeaconClient.h"

namespace beacon {

struct SocialShares : Object {
  void SharePhoto(const Bytes& jpeg, const Ref<platform::Bitmap>& picture, const std::string& caption,
                  std::function<void(const std::optional<std::string>& id)> callback) {
    BeaconClient::SN()->PostPhoto(jpeg, picture, caption, std::move(callback));
  }
};

struct SocialCapabilities : Object {
  void RequestPermission(const std::string& permission, ISNConnector::OnPermission callback) {
    BeaconClient::SN()->RequestPermission(permission, std::move(callback));
  }
};

}  // namespace beacon
