// Calls methods of one server. The calls of a turn travel together, in order, unless there are hundreds;
// answers come later and in any order.
//
// A fault that the server reports goes to that call's onStatus. When a packet of calls gets no readable
// answer for each of them, none of its responders is called; the listeners of onNetStatus are, since
// then it isn't known what the server has done.
#pragma once

#include "platform/net/Amf.h"
#include "platform/net/Loader.h"

namespace platform {

struct Responder {
  std::function<void(const Var& result)> onResult;
  std::function<void(const Var& fault)> onStatus;  // {code, description, info}, as far as present
};

class RemoteConnection : public Object {
 public:
  // Tells where the server is; says nothing about whether it's there.
  void connect(std::string url, int64_t patienceMs = 40000);
  bool isConnected() const { return !fUrl.empty(); }
  const std::string& url() const { return fUrl; }

  // Throws when the call cannot be made: not connected, or an argument that cannot travel.
  void call(std::string_view method, Responder responder, const Vars& arguments = {});

  Signal<const Var&> onNetStatus;  // {level, code, description}

 protected:
  void DoDispose() override;

 private:
  class Packet;
  Packet& NextPacket();
  void Send(Packet& packet);
  void Read(Packet& packet);
  void Fail(Packet& packet, const std::string& why);

  std::string fUrl;
  int64_t fPatience = 0;
  int fCalls = 0;
  std::vector<Ref<Packet>> fPackets;
};

}  // namespace platform
