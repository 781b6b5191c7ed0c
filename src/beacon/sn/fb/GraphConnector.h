// Facebook's graph of people, as a page and a device ask it alike.
#pragma once

#include "beacon/sn/SocialConnector.h"

namespace beacon {

class GraphConnector : public SocialConnector {
 public:
  int RequestsBatchCount() const override { return 40; }

 protected:
  // "me/friends" is the player's; the empty path leads to anybody, by "ids".
  virtual void AskGraph(const std::string& path, const Bag& parameters, OpenCalls::Answer callback) = 0;

  const Words& Speech() const override;
  void AskForFriends(OpenCalls::Answer callback) override;
  void AskForPeople(const std::vector<std::string>& uids, OpenCalls::Answer callback) override;

  static std::optional<SentRequest> ReadSent(const Var& dialog);
};

}  // namespace beacon
