#include "platform/net/RemoteConnection.h"

#include <algorithm>

namespace platform {

// In calls. An evening without a connection leaves many, and servers have limits.
constexpr size_t kFullPacket = 500;

class RemoteConnection::Packet : public Loader {
 public:
  struct Call {
    std::string reply;
    Responder responder;
    const AmfMessage* answer = nullptr;
  };
  AmfPacket bytes;
  std::vector<Call> calls;
  bool hasLeft = false;
};

void RemoteConnection::connect(std::string url, int64_t patienceMs) {
  fUrl = std::move(url);
  fPatience = patienceMs;
}

void RemoteConnection::DoDispose() { fPackets.clear(); }

void RemoteConnection::call(std::string_view method, Responder responder, const Vars& arguments) {
  if (!isConnected()) throw std::logic_error("Not connected");
  const std::string reply = "/" + std::to_string(fCalls + 1);
  Packet& packet = NextPacket();
  packet.bytes.addCall(method, reply, arguments);
  packet.calls.push_back({reply, std::move(responder)});
  ++fCalls;
  if (!packet.isLoading()) Send(packet);
}

RemoteConnection::Packet& RemoteConnection::NextPacket() {
  if (fPackets.empty() || fPackets.back()->hasLeft || fPackets.back()->bytes.count() == kFullPacket)
    fPackets.push_back(Make<Packet>());
  return *fPackets.back();
}

void RemoteConnection::Send(Packet& packet) {
  packet.Keep(packet.onComplete.add(WhileAlive(this, [this, &packet] { Read(packet); })));
  packet.Keep(packet.onError.add(
      WhileAlive(this, [this, &packet](const HttpError& error) { Fail(packet, error.message); })));

  HttpRequest request{fUrl, "POST", {{"Content-Type", "application/x-amf"}}};
  request.patienceMs = fPatience;
  request.lateBody = [&packet] {  // asked for only while the packet lives: it holds the request
    packet.hasLeft = true;
    return packet.bytes.bytes();
  };
  packet.load(std::move(request));
}

void RemoteConnection::Read(Packet& packet) {
  if (packet.status() != 200) return Fail(packet, "status " + std::to_string(packet.status()));
  const auto answers = ReadAmfPacket(packet.data().Text());
  if (!answers) return Fail(packet, "unreadable answer");

  std::vector<Packet::Call*> answered;
  for (const AmfMessage& answer : *answers)
    for (Packet::Call& call : packet.calls)
      if (!call.answer &&
          (answer.target == call.reply + "/onResult" || answer.target == call.reply + "/onStatus")) {
        call.answer = &answer;
        answered.push_back(&call);
      }
  if (answered.size() < packet.calls.size()) return Fail(packet, "a call without an answer");

  const Ref<Packet> held = RefTo(&packet);
  std::erase(fPackets, held);
  for (const Packet::Call* call : answered) {
    const bool isResult = call->answer->target.ends_with("/onResult");
    const auto& respond = isResult ? call->responder.onResult : call->responder.onStatus;
    if (respond && !isDisposed()) Runtime::Current().deliver([&] { respond(call->answer->value); });
  }
}

void RemoteConnection::Fail(Packet& packet, const std::string& why) {
  std::erase(fPackets, RefTo(&packet));
  onNetStatus.dispatch(Make<Bag>(Bag{{"level", "error"}, {"code", "Call.Failed"}, {"description", why}}));
}

}  // namespace platform
