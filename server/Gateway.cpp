#include "server/Gateway.h"

#include "platform/net/Amf.h"

namespace server {

constexpr size_t kMostCalls = 1000;  // in a packet: nobody else is answered meanwhile

struct Gateway::Call {
  const platform::AmfMessage& message;
  const Method* method = nullptr;
  Trouble trouble;
  Var answer;
  bool isFault = false;

  const Vars& Arguments() const { return *std::get<Ref<Vars>>(message.value); }
  void Refuse(const std::string& code, const std::string& why) {
    isFault = true;
    answer = Make<Bag>(Bag{{"code", code}, {"description", why}});
  }
};

void Gateway::Add(std::string_view nameSpace, std::vector<Method> methods) {
  for (Method& method : methods) {
    const std::string name = std::string(nameSpace) + method.name;
    fMethods[name] = std::move(method);
  }
}

// For orders that aim at them; what cannot be read is refused later.
static Vars CommandsOf(const Method* method, const Vars& arguments) {
  Vars commands;
  if (method && method->commands) try {
      commands = method->commands(arguments);
    } catch (const std::logic_error&) {
    }
  return commands;
}

static void Merge(Trouble& packet, const Trouble& call) {
  packet.isLost |= call.isLost;
  packet.isCut |= call.isCut;
  if (call.status != 200) packet.status = call.status;
  if (call.garble) packet.garble = call.garble;
  if (call.delayMs == Reply::NEVER || packet.delayMs == Reply::NEVER)
    packet.delayMs = Reply::NEVER;
  else
    packet.delayMs = std::max(packet.delayMs, call.delayMs);
}

Reply Gateway::Answer(const Request& request) {
  // No page of another origin can send this type unasked.
  if (request.method != "POST") return {405};
  if (request.Header("Content-Type") != "application/x-amf") return {415};
  const auto messages = platform::ReadAmfPacket(request.body.Text());
  if (!messages) return {400};
  if (messages->size() > kMostCalls) return {413};

  Trouble packet;
  std::vector<Call> calls;
  for (const platform::AmfMessage& message : *messages) {
    if (!std::holds_alternative<Ref<Vars>>(message.value)) return {400};
    Call& call = calls.emplace_back(Call{message});
    const auto method = fMethods.find(message.target);
    if (method != fMethods.end()) call.method = &method->second;
    if (fTroubles.AreOrdered())
      call.trouble = fTroubles.Meet(message.target, CommandsOf(call.method, call.Arguments()));
    Merge(packet, call.trouble);
  }
  fTroubles.AddNoise(packet);

  Reply reply = packet.Start("application/x-amf");
  if (packet.isLost) return reply;
  platform::AmfPacket answer;
  for (Call& call : calls) {
    try {
      CarryOut(call);
    } catch (const Unavailable&) {
      return {503};
    }
    for (int i = packet.isTwice || call.trouble.isTwice ? 2 : 1; i > 0; --i)
      answer.addAnswer(call.message.reply + (call.isFault ? "/onStatus" : "/onResult"), call.answer);
  }
  reply.body = answer.bytes();
  if (packet.garble) Troubles::Garble(reply.body, *packet.garble);
  return reply;
}

void Gateway::CarryOut(Call& call) {
  fJournal.Begin(call.message.target);
  if (call.trouble.isFault) {
    call.Refuse("on-request", "refused on request");
  } else if (!call.method) {
    call.Refuse("bad-call", "unknown method");
  } else {
    try {
      Database::Transaction transaction(fDatabase);
      call.answer = call.method->run(call.Arguments());
      transaction.Commit();
    } catch (const Unavailable&) {
      throw;
    } catch (const std::logic_error& e) {
      call.Refuse("bad-call", e.what());
    } catch (const std::exception& e) {
      call.Refuse("failed", e.what());
    }
  }
  if (call.isFault) {
    fJournal.Tell("fault", call.answer);
    Log::Warn(call.message.target + ": " + ToText(Field(call.answer, "description")));
  }
  if (Bytes* record = std::get_if<Bytes>(&call.answer); record && call.trouble.damage)
    Troubles::Garble(*record, *call.trouble.damage);
  if (call.trouble.isNull) call.answer = nullptr;
  fJournal.End();
}

}  // namespace server
