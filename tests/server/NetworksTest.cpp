#include <gtest/gtest.h>

#include "base/WebRequest.h"
#include "tests/support/LocalServer.h"

using namespace util;
using base::WebRequest;
using base::WebResponse;
using platform::Runtime;

struct NetworksTest : testing::Test {
  NetworksTest() {
    Runtime::Current().addSource(local);
    for (const char* network : {"1", "7"})
      for (const char* person :
           {"'uid': '100'", "'uid': '500', 'first': 'Carla', 'plays': true, 'app': 7",
            "'uid': '600', 'first': 'Dan', 'last': 'Low', 'male': true, 'picture': '/p.png'"})
        local->Do("{'do': 'user', 'network': " + std::string(network) + ", " + person + "}");
  }
  std::string Ask(const std::string& method, const std::string& path, const Bag& values) {
    std::string answer = "nothing";
    Make<WebRequest>(local->Url("/net/" + path), values, method, [&](const WebResponse& response) {
      answer = response.Success ? ToText(response.Data) : "failed";
    });
    Runtime::Current().advance(1);
    const std::string here = local->Url("");
    for (size_t at; (at = answer.find(here)) != std::string::npos;) answer.replace(at, here.size(), "HERE");
    return answer;
  }

  Ref<LocalServer> local = Make<LocalServer>();
};

TEST_F(NetworksTest, AnswerAsTheyDoOutside) {
  const struct {
    const char *method, *path;
    Bag values;
    const char* answer;
  } cases[] = {
      {"GET",
       "graph/v2.1/100/friends",
       {{"fields", "id"}},
       R"({"data":[{"id":"500","name":"Carla ","first_name":"Carla","last_name":"","gender":"female",)"
       R"("picture":{"data":{"url":""}},"installed":true}]})"},
      {"GET",
       "graph/",
       {{"ids", "600,700"}},
       R"({"600":{"id":"600","name":"Dan Low","first_name":"Dan","last_name":"Low","gender":"male",)"
       R"("picture":{"data":{"url":"HERE/p.png"}}}})"},
      {"GET", "graph/v2.1/100/", {{"fields", "third_party_id"}}, R"({"third_party_id":"third-party-100"})"},
      {"POST",
       "graph/v2.1/100/feed",
       {{"message", "Look!"}, {"access_token", "secret"}},
       R"({"id":"100_1"})"},
      {"POST",
       "graph/v2.1/100/photos",
       {{"source", Bytes{1, 2}}, {"name", "m.jpg"}, {"message", "A & B"}},
       R"({"id":"100_1"})"},
      {"GET",
       "vk/method/users.get",
       {{"user_ids", "600"}},
       R"({"response":[{"id":600,"first_name":"Dan","last_name":"Low","sex":2,"photo_50":"HERE/p.png"}]})"},
      {"GET",
       "vk/method/photos.getUploadServer",
       {{"album_id", 1}},
       R"({"response":{"upload_url":"HERE/net/vk/upload"}})"},
      {"POST",
       "ok/upload",
       {{"source", Bytes{1, 2}}, {"name", "image"}},
       R"({"photos":{"photo-1":{"token":"uploaded"}}})"},
      {"GET", "vk/method/dance", {}, "failed"},
      {"GET", "graph/v2.1/100/friends/more", {}, "failed"},
      {"POST", "paid", {{"order", 77}}, R"({"error":{"code":190,"error_code":5,"error_msg":"refused"}})"},
  };
  for (const auto& c : cases) EXPECT_EQ(c.answer, Ask(c.method, c.path, c.values)) << c.path;

  const std::string journal = platform::WriteJson(local->Do("{'do': 'journal'}"));
  EXPECT_NE(std::string::npos, journal.find(R"("call":"net.graph.v2.1.100.feed","message":"Look!")"));
  EXPECT_NE(std::string::npos, journal.find(R"("message":"A & B")"));
  EXPECT_EQ(std::string::npos, journal.find("secret"));
}

TEST_F(NetworksTest, EveryPlayerHasNeighbours) {
  local->Do("{'do': 'reset'}");
  for (int i = 0; i < 2; ++i) local->Do("{'do': 'neighbours', 'network': 1, 'app': 7}");
  for (const auto& [list, count] : {std::pair("friends", 12u), {"invitable_friends", 3u}}) {
    const auto friends = platform::ParseJson(Ask("GET", std::string("graph/v2.1/100/") + list, {})).value();
    EXPECT_EQ(count, std::get<Ref<Vars>>(Field(friends, "data"))->size()) << list;
  }
}

TEST(NetworkPages, AGameReloadsIntoItself) {
  const struct {
    const char *says, *game, *from, *post, *to;
  } cases[] = {
      {"from the game", "hollowmere", "http://here/play/?uid=5", "", "http://here/play/?uid=5"},
      {"by a friend's post", "motorvale", "", "a&b", "/play/?entry=motorvale-web&beaconguid=a%26b"},
      {"from elsewhere", "hollowmere", "http://there/play/", "", "/play/?entry=hollowmere-web"},
  };
  server::Parts parts({});
  for (const auto& c : cases) {
    const server::Reply reply = parts.networks.Answer(
        {"GET", "", {{"Host", "here"}, {"Referer", c.from}}, {}, {{"mguid", c.post}}}, c.game);
    EXPECT_EQ(302, reply.status) << c.says;
    EXPECT_EQ(c.to, *platform::FindHeader(reply.headers, "Location")) << c.says;
  }
}

TEST_F(NetworksTest, FailOnRequest) {
  local->Do("{'do': 'fail', 'method': 'feed', 'how': 'status', 'status': 500, 'times': 4}");
  EXPECT_EQ("failed", Ask("POST", "graph/v2.1/100/feed", {{"message", "Look!"}}));
  EXPECT_NE("failed", Ask("POST", "graph/v2.1/100/feed", {{"message", "Look!"}}));
}
