// A network of friends. Connectors say how theirs is asked and how it speaks of people; the rest is the same
// for all of them.
#pragma once

#include "beacon/sn/ISNConnector.h"
#include "beacon/sn/OpenCalls.h"

namespace beacon {

class SocialConnector : public ISNConnector {
 public:
  std::string UID() const override { return fUID; }
  void Override(const std::string& uid, const Var&) override { fUID = uid; }
  void RequestNetworkFriends(std::function<void(const SNUsers&)> callback) override;
  void RequestUserInfo(const std::vector<std::string>& uids,
                       std::function<void(const SNUsers&)> callback) override;

 protected:
  // What the fields of a person are called, and how the gender of a man is written.
  struct Words {
    Literal uid, gender, male, picture;
  };
  virtual const Words& Speech() const = 0;
  // Both answer with people: a list, or members whose values they are. Null when the network failed.
  virtual void AskForFriends(OpenCalls::Answer callback) = 0;
  virtual void AskForPeople(const std::vector<std::string>& uids, OpenCalls::Answer callback) = 0;
  virtual int NetworkOfPeople() const { return NetworkId(); }
  bool IsSocial() const override { return true; }

  // Lets the page call: its arguments are a list.
  void Offer(const std::string& callback, std::function<void(const Var& arguments)> handle);
  static Vars Records(const Var& people);
  static std::string Joined(const std::vector<std::string>& texts, char separator = ',');

  std::string fUID;
  const Ref<OpenCalls> fCalls = Make<OpenCalls>();

 private:
  void LoadFriends(int64_t pause);
  SNUsers Read(const Var& people);  // the player's own details go on to the service

  bool fIsLoadingFriends = false;
  std::vector<std::function<void(const SNUsers&)>> fWaiting;  // for the friends
};

}  // namespace beacon
