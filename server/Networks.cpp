#include "server/Networks.h"

#include <algorithm>

#include "platform/data/Encoding.h"
#include "platform/data/Json.h"
#include "platform/data/Picture.h"

namespace server {

using beacon::Network;

constexpr size_t kLongestTold = 1000;  // pictures are longer

static Var Object(Bag bag) { return Make<Bag>(std::move(bag)); }
template <class F>
static Var List(const std::vector<Profile>& people, F describe) {
  const Ref<Vars> list = Make<Vars>();
  for (const Profile& profile : people) list->push_back(describe(profile));
  return list;
}

std::vector<Profile> Networks::Find(int network, const std::string& uids) const {
  std::vector<Profile> people = fPeople.Profiles(network);
  std::erase_if(people, [&](const Profile& profile) {
    return ("," + uids + ",").find("," + profile.uid + ",") == std::string::npos;
  });
  return people;
}

std::vector<Profile> Networks::FriendsOf(int network, const std::string& uid) const {
  std::vector<Profile> people = fPeople.Profiles(network);
  std::erase_if(people, [&](const Profile& profile) { return profile.uid == uid; });
  return people;
}

// A player who was never described is simply called so.
static std::string FirstName(const Profile& profile) {
  return profile.firstName.empty() ? "Player" : profile.firstName;
}

// Pictures of our own are named without the server, which may be anywhere on this machine.
static std::string PictureOf(const Profile& profile, const Request& request) {
  return (profile.picture.starts_with('/') ? "http://" + request.Header("Host") : "") + profile.picture;
}

static Var GraphUser(const Profile& profile, const Request& request) {
  Bag user = {{"id", profile.uid},
              {"name", FirstName(profile) + " " + profile.lastName},
              {"first_name", FirstName(profile)},
              {"last_name", profile.lastName},
              {"gender", profile.isMale ? "male" : "female"},
              {"picture", Object({{"data", Object({{"url", PictureOf(profile, request)}})}})}};
  if (profile.user) user.emplace_back("installed", true);
  return Object(std::move(user));
}

static Var VkUser(const Profile& profile, const Request& request) {
  return Object({{"id", profile.Number().value_or(0)},
                 {"first_name", FirstName(profile)},
                 {"last_name", profile.lastName},
                 {"sex", profile.isMale ? 2 : 1},
                 {"photo_50", PictureOf(profile, request)}});
}

// What the graph knows of the player, by the name of the field.
static Var GraphField(const std::string& field, const std::string& uid) {
  if (field == "third_party_id") return "third-party-" + uid;
  if (field == "is_eligible_promo") return "1";
  if (field == "currency")
    return Object({{"user_currency", "USD"},
                   {"currency_exchange_inverse", 1},
                   {"currency_offset", 100},
                   {"usd_exchange", 1},
                   {"usd_exchange_inverse", 1}});
  if (field == "payment_mobile_pricepoints")
    return Object({{"user_currency", "USD"},
                   {"mobile_country", "US"},
                   {"phone_number_last4", "0100"},
                   {"predicted_mobile_country", "US"},
                   {"pricepoints", Make<Vars>(Vars{Object({{"pricepoint_id", "1"},
                                                           {"payer_amount", "4.99"},
                                                           {"payout_base_amount", "4.49"},
                                                           {"currency", "USD"},
                                                           {"country", "US"}})})}});
  return nullptr;
}

struct Networks::Asked {
  const Networks& net;
  const Request& request;
  std::string uid;  // of the path

  Var Graph(bool playing) const {
    auto friends = net.FriendsOf(Network::FACEBOOK, uid);
    std::erase_if(friends, [&](const Profile& profile) { return (profile.user != 0) != playing; });
    return Object({{"data", List(friends, [&](const Profile& p) { return GraphUser(p, request); })}});
  }
  Var Vk(const std::vector<Profile>& people) const {
    return List(people, [&](const Profile& p) { return VkUser(p, request); });
  }
};

// One call of a network. In its path UID and ANY stand for any one part.
struct Networks::Call {
  Literal method, path;
  Var (*answer)(const Asked& asked);
};

const Networks::Call Networks::kCalls[] = {
    {"GET", "graph/v2.1/UID/friends", [](const Asked& a) { return a.Graph(true); }},
    {"GET", "graph/v2.1/UID/invitable_friends", [](const Asked& a) { return a.Graph(false); }},
    {"GET", "graph/v2.1/UID/permissions",
     [](const Asked&) {
       const Var granted = Object({{"permission", "user_friends"}, {"status", "granted"}});
       return Object({{"data", Make<Vars>(Vars{granted})}});
     }},
    {"GET", "graph/v2.1/UID/",
     [](const Asked& a) {
       const std::string field = a.request.Value("fields");
       return Object({{field, GraphField(field, a.uid)}});
     }},
    {"GET", "graph/",
     [](const Asked& a) {
       Bag users;
       for (const Profile& profile : a.net.Find(Network::FACEBOOK, a.request.Value("ids")))
         users.emplace_back(profile.uid, GraphUser(profile, a.request));
       return Object(std::move(users));
     }},
    // A message, a picture, a like, or something done in the game.
    {"POST", "graph/v2.1/UID/ANY",
     [](const Asked& a) {
       return Object({{"id", a.uid + "_1"}});
     }},

    {"POST", "paid",
     [](const Asked& a) {
       a.net.fShop.Settle(int64_t(LeadingReal(a.request.Value("order"))),
                          beacon::EOrderStatus::GATEWAY_SETTLED);
       return Object({});
     }},

    {"GET", "vk/method/friends.get",
     [](const Asked& a) {
       return Object({{"items", a.Vk(a.net.FriendsOf(Network::VKONTAKTE, a.request.Value("user_id")))}});
     }},
    {"GET", "vk/method/users.get",
     [](const Asked& a) { return a.Vk(a.net.Find(Network::VKONTAKTE, a.request.Value("user_ids"))); }},
    {"GET", "vk/method/photos.getAlbums",
     [](const Asked&) {
       return Object({{"items", Make<Vars>()}});
     }},
    {"GET", "vk/method/photos.createAlbum",
     [](const Asked&) {
       return Object({{"id", 1}});
     }},
    {"GET", "vk/method/photos.getUploadServer",
     [](const Asked& a) {
       return Object({{"upload_url", "http://" + a.request.Header("Host") + "/net/vk/upload"}});
     }},
    {"GET", "vk/method/photos.save",
     [](const Asked&) {
       return Var(Make<Vars>(Vars{Object({{"id", 1}})}));
     }},
    {"GET", "vk/method/account.getActiveOffers",
     [](const Asked&) {
       return Object({{"count", 1}});
     }},
    {"POST", "vk/upload",
     [](const Asked&) {
       return Object({{"server", 1}, {"photos_list", "[]"}, {"hash", "0"}});
     }},

    {"POST", "ok/upload",
     [](const Asked&) {
       return Object({{"photos", Object({{"photo-1", Object({{"token", "uploaded"}})}})}});
     }},
};

// As both networks say it.
static Var Refusal() {
  return Object({{"error", Object({{"code", 190}, {"error_code", 5}, {"error_msg", "refused"}})}});
}

// Whether a path is the one of a call, and who stands in it.
static std::optional<std::string> Match(std::string_view pattern, std::string_view path) {
  std::string uid;
  while (true) {
    const std::string_view wanted = pattern.substr(0, pattern.find('/')),
                           part = path.substr(0, path.find('/'));
    if (wanted == "UID")
      uid = part;
    else if (wanted != "ANY" && wanted != part)
      return std::nullopt;
    const bool isLast = wanted.size() == pattern.size();
    if (isLast != (part.size() == path.size())) return std::nullopt;
    if (isLast) return uid;
    pattern.remove_prefix(wanted.size() + 1);
    path.remove_prefix(part.size() + 1);
  }
}

// A wall without offers lies above the game unseen.
static Reply EmptyWall() { return {200, {{"Content-Type", "image/png"}}, platform::EncodePng({1, 1})}; }

// A player who has begun goes back to the last session; a friend's post leads into the game with its name.
static Reply OpenGame(const Request& request, const std::string& game) {
  const std::string from = request.Header("Referer"), host = "http://" + request.Header("Host") + "/play/",
                    post = request.Value("mguid");
  const std::string anew =
      "/play/?entry=" + game + "-web" + (post.empty() ? "" : "&beaconguid=" + platform::PercentEscaped(post));
  return {302, {{"Location", post.empty() && from.starts_with(host) ? from : anew}}};
}

// Pages that a network or a shop has, and this server hasn't.
static Reply ShowEmptyPage() {
  return {200,
          {{"Content-Type", "text/html; charset=utf-8"}},
          Bytes("<!doctype html><title>Not on this machine</title><p>On this machine there is only the game. "
                "This page stands where it is published.")};
}

Reply Networks::Answer(const Request& request, const std::string& path) {
  if (path == "trialpay") return EmptyWall();
  if (path == "hollowmere" || path == "motorvale") return OpenGame(request, path);
  for (const char* page : {"terms", "privacy", "portal", "og", "price", "store/apps/details"})
    if (path == page) return ShowEmptyPage();
  for (const Call& call : kCalls) {
    const auto uid = call.method == request.method ? Match(call.path, path) : std::nullopt;
    if (!uid) continue;
    std::string name = "net." + path;
    std::replace(name.begin(), name.end(), '/', '.');  // orders for trouble name it like a remote method
    fJournal.Begin(name);
    for (const auto& [field, value] : request.values)
      if (field != "access_token" && value.size() < kLongestTold) fJournal.Tell(field, value);
    fJournal.End();

    Trouble trouble = fTroubles.Meet(name, {});
    fTroubles.AddNoise(trouble);
    Reply reply = trouble.Start("application/json");
    if (trouble.isLost) return reply;
    Var answer;
    if (!trouble.isNull)
      trouble.isFault |= !Guard(Log::LEVEL_WARNING, "A network refuses " + name + ", e=", [&] {
        Database::Transaction transaction(fDatabase);
        answer = call.answer({*this, request, *uid});
        transaction.Commit();
      });
    reply.body = Bytes(platform::WriteJson(trouble.isFault                  ? Refusal()
                                           : path.starts_with("vk/method/") ? Object({{"response", answer}})
                                                                            : answer));
    if (trouble.garble) Troubles::Garble(reply.body, *trouble.garble);
    return reply;
  }
  return {404};
}

}  // namespace server
