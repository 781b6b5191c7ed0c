#include <gtest/gtest.h>

#include <set>

#include "beacon/BeaconClient_Leaderboards.h"
#include "beacon/BeaconClient_Social.h"
#include "beacon/social/AbstractRequestData.h"
#include "tests/support/LocalServer.h"
#include "tests/support/ServicePlayer.h"
#include "tests/support/TemporaryFolder.h"

using namespace util;
using namespace beacon;

static std::string Names(const SocialUserVector& users) {
  std::string names;
  for (const Ref<SocialUser>& user : users) names += user->FirstName.value_or("?") + " ";
  return names;
}

// Ann knows Bob, who plays, and Cid, who doesn't.
struct SocialTest : testing::Test {
  SocialTest() {
    ServicePlayer::SetUp(folder.path);
    const Ref<SNUser> annHerself = Make<SNUser>("100", "Ann", "Lee", false),
                      bobHimself = Make<SNUser>("200", "Bob", "Karr", true, "b.png", true);
    ann.network->people = {annHerself};
    ann.network->friends = {bobHimself, Make<SNUser>("300", "Cid", "", true)};
    bob.network->people = {bobHimself};
    bob.network->friends = {annHerself};
    bob.Start();
    ann.Start();
  }
  template <class F>
  std::string Of(F list) {
    return ann.Do([&] { return Names(list(BeaconClient::Social()->Users)->All()); });
  }

  TemporaryFolder folder;
  Ref<LocalServer> server = Make<LocalServer>(server::Options{.content = folder.path});
  ServicePlayer ann{server->Url(""), "100", server}, bob{server->Url(""), "200", server};
};

TEST_F(SocialTest, KnowsThePlayerAndTheFriends) {
  ann.Do([] {
    const Ref<SocialUsers>& users = BeaconClient::Social()->Users;
    ASSERT_TRUE(users->IsInit());
    EXPECT_EQ(1002, users->Self()->UserId);
    EXPECT_EQ("Ann L.", users->Self()->ShortNameF());
    EXPECT_EQ(users->GetBySnuid("200"), users->GetByUserId(1001));
    EXPECT_EQ("Bob K.", users->GetByUserId(1001)->ShortNameF());
    EXPECT_EQ("Cid", users->GetBySnuid("300")->ShortNameF());
  });
  EXPECT_EQ("Bob Cid ", Of([](const auto& users) { return users->Friends(); }));
  EXPECT_EQ("Bob ", Of([](const auto& users) { return users->AppUsers(); }));
  EXPECT_EQ("Cid ", Of([](const auto& users) { return users->NonAppUsers(); }));
}

TEST_F(SocialTest, TheNetworkAnswersForItself) {
  std::string told;
  ann.Do([&] {
    const Connection all = BeaconClient::OnConnections().add(
        [&](const SNUsers& friends) { told += std::to_string(friends.size()) + " friends"; });
    BeaconClient::GetConnections();
    const SocialUser user("200", 1001);
    EXPECT_EQ(SNUser::FromSocialUser(user), SNUser::FromSocialUser(user));
    EXPECT_EQ("200", SNUser::FromSocialUser(user)->SNUID);
  });
  EXPECT_EQ("2 friends", told);
  EXPECT_EQ("In App Purchase", EEventTypes::ToString(EEventTypes::IN_APP_PURCHASE));
  EXPECT_EQ("", EEventTypes::ToString(9));
}

TEST_F(SocialTest, AListFillsWhenItsSourceHas) {
  ann.network->people.push_back(Make<SNUser>("400", "Dora", "Day", false));
  Ref<SocialUserList> strangers, all;
  ann.Do([&] {
    strangers = SocialUserList::CreateWithSnuids({"400", "100", "200"});
    all = BeaconClient::Social()
              ->Users->Friends()
              ->Combine(strangers->ExcludeSelf())
              ->Sort([](const auto& a, const auto& b) { return b->FirstName->compare(*a->FirstName); });
  });
  EXPECT_FALSE(all->IsReady());
  ann.Wait(100);
  EXPECT_EQ("Dora Ann Bob ", Names(strangers->All()));
  EXPECT_EQ("Dora Cid Bob ", Names(all->All()));
  EXPECT_EQ("Dora Cid ", Names(ann.Do([&] { return all->Take(2)->All(); })));
  ann.Do([&] {
    EXPECT_EQ(3u, all->TakeAtRandom(60)->All().size());
    EXPECT_EQ(0u, all->Take(-1)->All().size());
    EXPECT_THROW(all->LoadBySnuids({}), std::logic_error);
    strangers = all = nullptr;
  });
}

TEST_F(SocialTest, AListWaitsForWhatOthersKnowOfItsUsers) {
  std::function<void(const SocialUsers::ExternalData&)> answer;
  int readies = 0;
  ann.Do([&] {
    const Ref<SocialUsers>& users = BeaconClient::Social()->Users;
    users->RegisterExternalData(SocialUser::BASIC_GAME_DATA,
                                [&](const std::string&, const std::vector<int64_t>& ids, auto done) {
                                  EXPECT_EQ(std::vector<int64_t>{1001}, ids);
                                  answer = done;
                                });
    const Ref<SocialUserList> friends = users->Friends();
    const Connection listener = friends->OnReady.add([&] { ++readies; });
    friends->WithBasicGameData()->WithBasicGameData();
    EXPECT_FALSE(friends->IsReady());
    answer({{1001, 900}, {5, 1}});
    EXPECT_TRUE(friends->IsReady());
    EXPECT_EQ(Var(900), users->GetByUserId(1001)->GetExternalData(SocialUser::BASIC_GAME_DATA));
    friends->WithExternalData("unheard-of");
    EXPECT_TRUE(friends->IsReady());
  });
  EXPECT_EQ(2, readies);
}

TEST_F(SocialTest, ARequestIsReceivedOnceAndUsedOnce) {
  server->Do("{'do': 'ids', 'request': 5000000000}");
  std::string reached, received;
  ann.Do([&] {
    const Ref<SocialUsers>& users = BeaconClient::Social()->Users;
    BeaconClient::Social()->Requests->SendUserRequestsTo(
        users->Friends()->All(), "Help me!", {.Group = "ask-building-help", .DataInt = 18},
        [&](const SocialUserVector& to) { reached += Names(to); });
    ann.network->Send();
    EXPECT_EQ("Bob Cid ", reached);
  });
  ann.Wait(100);
  const auto listener = bob.Do([&] {
    return BeaconClient::Social()->Requests->OnRequestsAdded.add([&](const SocialRequests::Requests& added) {
      for (const Ref<Request>& request : added)
        received += request->MetricGroup + std::to_string(request->DataInt) + " ";
    });
  });
  bob.Wait(200000);
  EXPECT_EQ("ask-building-help18 ", received);

  ann.Do([&] {
    Ref<SocialUserList> others =
        BeaconClient::Social()->Users->Friends()->FilterForRequests("ask-building-help");
    platform::Runtime::Current().advance(100);
    EXPECT_EQ("", Names(others->All())) << "everybody was asked today";
  });
  bob.Do([&] {
    const Ref<SocialRequests>& requests = BeaconClient::Social()->Requests;
    Make<Request>(requests->OutstandingRequests().at(0)->GetBytes())->Use();  // as good as the same
    EXPECT_TRUE(requests->OutstandingRequests().empty());
  });
  bob.Wait(100);
  ServicePlayer later{server->Url(""), "200", server};
  later.Start();
  EXPECT_TRUE(later.Do([] { return BeaconClient::Social()->Requests->OutstandingRequests().empty(); }));
}

// The player can pick friends, though the service doesn't say who was asked today.
TEST_F(SocialTest, AListWaitsNotForLong) {
  server->Do("{'do': 'fail', 'method': 'GetRequestRecipientsSentTodayByGroup', 'how': 'withhold'}");
  const Ref<SocialUserList> others =
      ann.Do([] { return BeaconClient::Social()->Users->Friends()->FilterForRequests("ask"); });
  ann.Wait(9000);
  EXPECT_EQ("Bob Cid ", Names(others->All()));
  EXPECT_TRUE(others->IsReady());
}

// A damaged number may be larger than all that follow.
TEST_F(SocialTest, NoDamagedAnswerHidesLaterRequests) {
  constexpr int kAnswers = 60;
  for (int seed = 1; seed <= kAnswers; ++seed) {
    server->Do(
        "{'do': 'fail', 'method': 'GetOutstandingRequestsApplicationLimited', 'how': 'damage', 'seed': " +
        std::to_string(seed) + "}");
    ann.Do([&] {
      BeaconClient::Social()->Requests->LogRequest(1001, ERequestTypes::INTERNAL,
                                                   {.Group = "ask", .DataInt = seed});
    });
    ann.Wait(100);
    bob.Wait(60000);
  }
  bob.Wait(600000);
  std::set<int64_t> received;
  for (const auto& request : bob.Do([] { return BeaconClient::Social()->Requests->OutstandingRequests(); }))
    if (request->DataInt <= kAnswers) received.insert(request->DataInt);
  EXPECT_GE(received.size(), size_t(kAnswers));
}

struct GardenHelp : AbstractRequestData {
  std::string Group() const override { return "RQ:garden-help"; }
  std::string SNText() const override { return "My garden is dry!"; }
  std::string Text() const override { return FromName + " has a dry garden"; }
  std::string ActionText() const override { return "Water it"; }
  void Use() override { SendInternalResponse(); }
  void Write(Writer& out) const override { out.AddInt(flower); }
  void Read(Reader& in) override { flower = in.GetInt().value_or(0); }
  int flower = 0;
};

TEST_F(SocialTest, AnAnswerNamesWhoAnswers) {
  ann.Do([&] {
    const auto help = Make<GardenHelp>();
    help->flower = 7;
    help->SendTo(BeaconClient::Social()->Users->AppUsers()->All());
    ann.network->Send();
  });
  const auto receive = [](ServicePlayer& player) {
    player.Wait(61000);
    return player.Do([] {
      AbstractRequestData::Register<GardenHelp>("garden-help");
      const SocialRequests::Requests& requests = BeaconClient::Social()->Requests->OutstandingRequests();
      return As<GardenHelp>(AbstractRequestData::CreateFromRequest(requests.at(0)));
    });
  };
  ann.Wait(100);
  const Ref<GardenHelp> asked = receive(bob);
  EXPECT_EQ("Ann L. has a dry garden", asked->Text());
  bob.Do([&] { asked->Use(); });
  bob.Wait(100);
  const Ref<GardenHelp> answered = receive(ann);
  EXPECT_EQ("Bob K.", answered->FromName);
  EXPECT_EQ(7, answered->flower);
  EXPECT_EQ("RS:garden-help", answered->RequestRef->MetricGroup);
  EXPECT_TRUE(answered->IsResponse() && !asked->IsResponse() && asked->IsRequest());
  EXPECT_TRUE(bob.Do([] { return BeaconClient::Social()->Requests->OutstandingRequests().empty(); }));
}

TEST_F(SocialTest, TheServiceLearnsHowANetworkDescribesThePlayer) {
  const Ref<platform::Loader> loader = Make<platform::Loader>();
  bob.Do([&] {
    BeaconClient::UpdateNetworkUserDetails(*bob.network->people[0], Network::FACEBOOK);
    platform::Runtime::Current().advance(100);
    loader->load({server->Url("/net/graph/v2.1/100/friends?access_token=t")});
    platform::Runtime::Current().advance(100);
  });
  EXPECT_NE(std::string::npos, loader->data().Text().find("b.png")) << loader->data().Text();
}

TEST_F(SocialTest, ManyReceiversTakeSeveralDialogs) {
  ann.Do([&] {
    SocialUserVector many;
    for (int i = 0; i < 45; ++i)
      many.push_back(BeaconClient::Social()->Users->Add(0, std::to_string(1000 + i)));
    int calls = 0;
    BeaconClient::Social()->Requests->SendUserRequestsTo(many, "Come!", {.Group = "m-invite"},
                                                         [&](const SocialUserVector&) { ++calls; });
    EXPECT_EQ(5u, ann.network->dialogs.at(0).to.size());
    ann.network->dialogs[0].callback(std::nullopt);  // the player gives up this one
    EXPECT_EQ(40u, ann.network->dialogs.at(1).to.size());
    ann.network->Send();
    EXPECT_EQ(2u, ann.network->dialogs.size());
    EXPECT_EQ(1, calls);
  });
}

TEST_F(SocialTest, AScoreStandsInTheListOfFriends) {
  const auto board = [] {
    return Leaderboard::Get(12, Leaderboard::TYPE_HIGHER_IS_BETTER, 999)->OnlyFriends()->WithUsers();
  };
  bob.Do([&] { board()->SubmitScore(70, {1, 2}); });
  bob.Wait(100);
  server->Do("{'do': 'fail', 'method': 'GetScores', 'how': 'fault', 'times': 5}");
  ann.Do([&] { board()->Refresh(); });
  ann.Wait(20000);
  ann.Do([&] {
    ASSERT_TRUE(board()->IsReady());
    ASSERT_EQ(1u, board()->Scores().size());
    EXPECT_EQ(70, board()->Scores()[0]->Value);
    EXPECT_EQ("Bob", BeaconClient::Social()->Users->GetByUserId(board()->Scores()[0]->UserId)->FirstName);
  });
  ann.Wait(601000);
  EXPECT_FALSE(ann.Do([&] { return board()->IsReady(); }));
  bool isReady = false;
  ann.Do([&] { Leaderboard::Get(12, 1, 998)->SetUsers({1002})->Refresh([&] { isReady = true; }); });
  ann.Wait(100);
  EXPECT_TRUE(isReady);
  EXPECT_TRUE(ann.Do([] { return Leaderboard::Get(12, 1, 998)->Scores().empty(); })) << "only Bob has one";
}

TEST_F(SocialTest, RecommendedUsersComeWithTheirCollection) {
  bob.Do([] { BeaconClient::Social()->Collections->OptInForRecommended(); });
  bob.Wait(100);
  Ref<SocialUserList> found = ann.Do([] { return SocialUserList::CreateWithRecommendedUsers(20, 20); });
  ann.Wait(100);
  ann.Do([&] {
    ASSERT_EQ("Bob ", Names(found->All()));
    EXPECT_EQ(Var(1), found->All()[0]->GetExternalData(SocialUser::RECOMMENDED_LIST_DATA));
    BeaconClient::Social()->Collections->Increment(found->All());
    BeaconClient::Social()->Collections->IncrementUserCollection(7, {1001});
    found = SocialUserList::CreateWithRecommendedUsersLegacy(5);
  });
  ann.Wait(100);
  EXPECT_EQ("Bob ", Names(found->All()));
  ann.Do([&] { found = nullptr; });
}
