#include "server/Server.h"

#include "platform/data/Json.h"

namespace server {

// Refuses pages from elsewhere. One may point a name of its own at this machine: then the host is that name.
// One may post here: then the browser adds its origin. Other clients send none.
static bool IsForThisMachine(const Request& request) {
  const std::string host = request.Header("Host"), origin = request.Header("Origin");
  const std::string name = host.substr(0, host.find(':'));
  return (name == "127.0.0.1" || name == "localhost") && (origin.empty() || origin == "http://" + host);
}

Reply Server::Answer(const Request& request) {
  if (!IsForThisMachine(request)) return {403};
  if (request.path == "/control") return fParts.options.control ? Obey(request) : Reply{404};

  const std::string driven = fParts.options.control ? request.Header("X-Driven") : "";
  if (!driven.empty()) fParts.clock.Drive(std::max<int64_t>(int64_t(LeadingReal(driven)), 0));
  Reply reply = Route(request);
  reply.isCut |= fParts.isOffline;
  if (!driven.empty() && reply.delayMs != 0) {  // the client waits by its own clock
    reply.headers.emplace_back("X-Delay",
                               reply.delayMs == Reply::NEVER ? "never" : std::to_string(reply.delayMs));
    reply.delayMs = 0;
  }
  return reply;
}

Reply Server::Route(const Request& request) {
  if (fParts.isOffline) return {};
  if (request.path == "/anvil") return fParts.storeGateway.Answer(request);
  if (request.path == "/beacon") return fParts.serviceGateway.Answer(request);
  if (request.path.starts_with("/net/")) return fParts.networks.Answer(request, request.path.substr(5));
  for (const auto& [prefix, files] : fParts.folders) {
    if (!request.path.starts_with(prefix)) continue;
    const std::string path = request.path.substr(prefix.size()), part = request.Header("Range");
    if (!part.empty()) fParts.journal.Note("Range", {{"path", path}, {"part", part}});
    return fParts.fileTroubles.Answer(files, request, path.empty() ? "index.html" : path);
  }
  return {404};
}

Reply Server::Obey(const Request& request) {
  if (request.method != "POST") return {405};
  if (request.Header("X-Control") != "1") return {403};  // no foreign page can send it unasked
  Reply reply{200, {{"Content-Type", "application/json"}}};
  Var answer;
  const auto order = platform::ParseJson(request.body.Text());
  try {
    answer = order ? Do(*order) : throw std::invalid_argument(order.error);
  } catch (const std::exception& e) {
    reply.status = 400;
    answer = Make<Bag>(Bag{{"error", e.what()}});
  }
  reply.body = Bytes(platform::WriteJson(answer));
  return reply;
}

}  // namespace server
