/*
 * Sends web requests to a small local server and checks both what arrives there and what the
 * caller is told. Exchange carries out one request from start to end in its constructor, and the
 * tests then look into the two lists it filled.
 */
#include "base/WebRequest.h"

#include <gtest/gtest.h>

#include "tests/support/RawServer.h"

using namespace base;

// What the server heard, and what the caller was told.
struct Exchange {
  std::vector<std::string> requests;
  std::vector<WebResponse> answers;

  Exchange(const std::string& method, const Bag& values, int failures = 0) {
    const RawServer server([&](const std::string& request) {
      requests.push_back(request);
      // failures counts down with each request, so 3 lets the first three fail and serves the
      // fourth.
      return failures-- > 0 ? "" : RawServer::Ok("done");
    });
    Make<WebRequest>(server.url + "/a", values, method, [&](const WebResponse& r) { answers.push_back(r); });
    platform::Runtime::Current().advance(1);
  }
  bool Heard(const std::string& text) const { return requests.at(0).find(text) != std::string::npos; }
};

TEST(WebRequest, SendsItsValuesWhereTheMethodPutsThem) {
  // The list is joined to "2,x & y" and then escaped: the comma to %2C, a space to +, the & to
  // %26.
  const Bag values = {{"a", 1}, {"ids", Make<Vars>(Vars{2, "x & y"})}};
  const Exchange get("get", values), post("Post", values), bare("GET", {}), empty("POST", {});
  EXPECT_TRUE(get.Heard("GET /a?a=1&ids=2%2Cx+%26+y HTTP"));
  EXPECT_TRUE(post.Heard("POST /a HTTP") && post.Heard("\r\n\r\na=1&ids=2%2Cx+%26+y"));
  EXPECT_TRUE(bare.Heard("GET /a? HTTP"));
  EXPECT_TRUE(empty.Heard("POST /a HTTP"));
  ASSERT_EQ(1u, get.answers.size());
  EXPECT_TRUE(get.answers[0].Success && get.answers[0].Data == Var("done"));
  EXPECT_THROW(Exchange("PUT", {}), std::invalid_argument);
}

TEST(WebRequest, UploadsAFileWithTheOtherValues) {
  const Exchange upload("POST", {{"source", Bytes("JPEG")}, {"fileName", "m.jpg"}, {"name", "image"}});
  EXPECT_TRUE(upload.Heard("multipart/form-data; boundary=-----\r\n"));
  EXPECT_TRUE(upload.Heard("name=\"fileName\"\r\n\r\nm.jpg\r\n"));
  EXPECT_TRUE(upload.Heard("name=\"image\"; filename=\"m.jpg\"\r\n"));
  // Nine dashes close the body: two, the boundary's five, and two more.
  EXPECT_TRUE(upload.Heard("\r\n\r\nJPEG\r\n---------"));
  EXPECT_FALSE(upload.Heard("source"));
}

TEST(WebRequest, TriesThreeTimesMore) {
  // One try and three more make four. With 3 failures the last one succeeds; with 4 the caller
  // gets a single failure, not one for each try.
  const Exchange late("GET", {}, 3), never("GET", {}, 4);
  EXPECT_EQ(4u, late.requests.size());
  EXPECT_EQ(4u, never.requests.size());
  ASSERT_TRUE(late.answers.size() == 1 && never.answers.size() == 1);
  EXPECT_TRUE(late.answers[0].Success);
  const WebResponse& failure = never.answers[0];
  EXPECT_TRUE(!failure.Success && failure.Data == Var() && failure.ErrorCode == "0");
  EXPECT_EQ("ioError", failure.ErrorMessage);
}
