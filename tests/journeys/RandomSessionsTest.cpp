// Random sessions with faults of every kind: the network goes and comes, answers are lost, doubled, delayed
// and damaged, the power fails. Whatever happens, each purchase counts once or not at all, and those that
// were confirmed to the player are never lost.
#include <gtest/gtest.h>

#include <random>
#include <thread>

#include "tests/support/LocalServer.h"
#include "tests/support/StorePlayer.h"

using namespace anvil;

#ifdef __SANITIZE_ADDRESS__
constexpr uint32_t kSessions = 200;  // they take their time there
#else
constexpr uint32_t kSessions = 1000;
#endif

class RandomSession {
 public:
  RandomSession(uint32_t seed, const Ref<LocalServer>& server, const std::string& folder)
      : fRandom(seed),
        fServer(server),
        fOptions{.url = server->Url("/anvil"), .player = 5000 + seed, .server = server} {
    if (seed % 2) fOptions.storage = folder + "/device-" + std::to_string(seed);  // else in a page
  }

  void Play() {
    Start();
    for (int step = 0; step < 25; ++step) {
      Act();
      fPlayer->Wait(Pick(5) ? Pick(200) : Pick(40000));
      Follow();
    }
    fServer->Do("{'do': 'calm'}");
    for (int day = 0; day < 2; ++day) {
      Start();
      fPlayer->Wait(1000);
      Follow();
      fPlayer->Wait(1000);
    }
  }

  void Check() {
    const std::vector<int32_t> here =
        fPlayer->Do([] { return AnvilList<int32_t>::GetInstance(11)->Value(); });
    int sum = 500;
    for (const int item : here) sum += item;
    EXPECT_EQ(std::set(here.begin(), here.end()).size(), here.size()) << "counted twice";
    for (const int item : fConfirmed)
      EXPECT_NE(here.end(), std::find(here.begin(), here.end(), item)) << item << " is lost";
    EXPECT_EQ(sum, fPlayer->Coins());
    EXPECT_EQ(sum, OnServer("'kind': 1, 'id': 12, 'types': 4"));
    const Var list = OnServer("'kind': 2, 'id': 11, 'types': 4");
    ASSERT_EQ(here.size(), std::holds_alternative<Ref<Vars>>(list) ? std::get<Ref<Vars>>(list)->size() : 0);
  }

 private:
  int Pick(int below) { return int(fRandom() % uint32_t(below)); }

  void Start() {
    fPlayer = nullptr;
    fPlayer = std::make_unique<StorePlayer>(fOptions);
    fPlayer->Do([this] {
      const auto load = [] {
        const Ref<AnvilTransaction> start = AnvilTransaction::New();
        start->Load(AnvilInt::GetInstance(12));
        start->Load(AnvilList<int32_t>::GetInstance(11));
        start->Exec();
      };
      fLoad = Core::OnInit().addOnce(load);
    });
  }

  // What the game does when the store tells it something.
  void Follow() {
    const std::string news = std::exchange(fPlayer->news, "");
    if (news.empty()) return;
    if (news == "conflict ") return fPlayer->Do([this] { fPlayer->withLocal(); });
    Start();
    fPlayer->Wait(1000);
  }

  void Buy() {
    fPlayer->Do([this] {
      if (!AnvilInt::GetInstance(12)->IsInit()) return;
      const int item = ++fItems;
      const Ref<AnvilTransaction> buy = AnvilTransaction::New();
      AnvilInt::GetInstance(12)->Add(item, {.commit = Pick(2) == 0, .transaction = buy});
      AnvilList<int32_t>::GetInstance(11)->Push(item, {.transaction = buy});
      buy->Exec([this, item](bool success) {
        if (success) fConfirmed.insert(item);
      });
    });
  }

  void Act() {
    constexpr const char* ways[] = {"'withhold'",
                                    "'lose'",
                                    "'cut'",
                                    "'cut', 'before': true",
                                    "'twice'",
                                    "'fault'",
                                    "'null'",
                                    "'status', 'n': 500",
                                    "'garble', 'seed': 7",
                                    "'delay', 'ms': 35000"};
    switch (Pick(10)) {
      case 0: fServer->Do("{'do': 'offline', 'on': " + std::string(Pick(2) ? "true" : "false") + "}"); break;
      case 1: Start(); break;  // the power failed
      case 2:
        fServer->Do("{'do': 'noise', 'seed': " + std::to_string(Pick(1000)) +
                    ", 'delay': 20, 'drop': 10, 'twice': 10, 'longest': 40000}");
        break;
      case 3:
      case 4: {
        const std::string method = Pick(2) ? "ExecCG" : Pick(2) ? "SyncTo" : "Login";
        fServer->Do("{'do': 'fail', 'method': '" + method + "', 'how': " + ways[Pick(int(std::size(ways)))] +
                    "}");
        break;
      }
      default:
        for (int i = Pick(4); i >= 0; --i) Buy();
    }
  }

  Var OnServer(const std::string& object) {
    return fServer->Do("{'do': 'object', 'app': 8, 'player': " + std::to_string(fOptions.player) + ", " +
                       object + "}");
  }

  std::mt19937 fRandom;
  Ref<LocalServer> fServer;
  StorePlayer::Options fOptions;
  std::unique_ptr<StorePlayer> fPlayer;
  Connection fLoad;
  std::set<int> fConfirmed;
  int fItems = 0;
};

// A quarter of the sessions, with a server and a context of its own.
static void PlayEvery(uint32_t first, uint32_t step, const std::string& folder) {
  Context context;
  Context::Use use(context);
  Machine::Current().debugLine = [](const std::string&) {};
  const Ref<LocalServer> server = Make<LocalServer>(server::Options{.content = folder + "/content"});
  for (uint32_t seed = first; seed <= kSessions && !testing::Test::HasFailure(); seed += step) {
    SCOPED_TRACE("seed " + std::to_string(seed));
    RandomSession session(seed, server, folder);
    session.Play();
    session.Check();
  }
}

TEST(RandomSessions, EndWithClientAndServerEqual) {
  const std::string folder = StorePlayer::FreshFolder();
  std::vector<std::thread> players;
  for (uint32_t first = 1; first <= 4; ++first) players.emplace_back(PlayEvery, first, 4, folder);
  for (std::thread& player : players) player.join();
}
