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

// How one player plays.
struct Way {
  const char* says;
  int devices;  // 0: in a page
  bool fillsDisk = false;
  bool loadsApart = false;  // one object after another
};
constexpr Way kWays[] = {
    {"in a page", 0},
    {"on a phone", 1},
    {"on a phone that is full at times", 1, true},
    {"on two devices", 2},
    {"on a phone, loading step by step", 1, false, true},
    {"on two devices, loading step by step", 2, false, true},
};

class RandomSession {
 public:
  RandomSession(uint32_t seed, const Ref<LocalServer>& server, const std::string& folder)
      : fWay(kWays[seed % std::size(kWays)]),
        fRandom(seed),
        fServer(server),
        fDevices(size_t(std::max(fWay.devices, 1))) {
    for (size_t i = 0; i < fDevices.size(); ++i) {
      fDevices[i].options = {.url = server->Url("/anvil"), .player = 5000 + seed, .server = server};
      if (fWay.devices > 0)
        fDevices[i].options.storage = folder + "/" + std::to_string(seed) + "-" + std::to_string(i);
    }
  }

  void Play() {
    Start();
    for (int step = 0; step < 25; ++step) {
      Act();
      Wait(Pick(5) ? Pick(200) : Pick(40000));
      if (Pick(8) == 0) fNow = size_t(Pick(int(fDevices.size())));
    }
    fServer->Do("{'do': 'calm'}");
    for (Device& device : fDevices) device.isFull = false;
    for (int day = 0; day < 2; ++day)
      for (fNow = 0; fNow < fDevices.size(); ++fNow) {
        Start();
        Wait(1000);
        Wait(1000);
      }
    fNow = 0;
    Start();
    Wait(1000);
  }

  void Check() {
    const std::vector<int32_t> here =
        Player().Do([] { return AnvilList<int32_t>::GetInstance(11)->Value(); });
    int sum = 500;
    for (const int item : here) sum += item;
    EXPECT_EQ(std::set(here.begin(), here.end()).size(), here.size()) << "counted twice";
    for (const int item : fHasChosen&& fWay.devices > 1 ? std::set<int>() : fConfirmed)
      EXPECT_NE(here.end(), std::find(here.begin(), here.end(), item)) << item << " is lost";
    EXPECT_EQ(sum, Player().Coins());
    EXPECT_EQ(sum, OnServer("'kind': 1, 'id': 12, 'types': 4"));
    const Var list = OnServer("'kind': 2, 'id': 11, 'types': 4");
    ASSERT_EQ(here.size(), std::holds_alternative<Ref<Vars>>(list) ? std::get<Ref<Vars>>(list)->size() : 0);
    const bool isHonest = fWay.devices == 1 && !fWay.fillsDisk;
    EXPECT_TRUE(!isHonest || fNews.empty()) << "nobody else has played, and yet: " << fNews;
  }

 private:
  struct Device {
    StorePlayer::Options options;
    std::unique_ptr<StorePlayer> player;
    Connection load, next;
    bool isFull = false;
  };
  StorePlayer& Player() { return *fDevices[fNow].player; }
  int Pick(int below) { return int(fRandom() % uint32_t(below)); }

  void Start() {  // again, when the power has failed
    Device& device = fDevices[fNow];
    device.player = nullptr;
    device.player = std::make_unique<StorePlayer>(device.options);
    Fill(device.isFull);
    device.player->Do([this, &device] {
      const auto load = [this, &device] {
        if (fWay.loadsApart) {
          device.next =
              AnvilInt::GetInstance(12)->OnInit.add([] { AnvilList<int32_t>::GetInstance(11)->Load(); });
          return;
        }
        const Ref<AnvilTransaction> start = AnvilTransaction::New();
        start->Load(AnvilInt::GetInstance(12));
        start->Load(AnvilList<int32_t>::GetInstance(11));
        start->Exec();
      };
      device.load = Core::OnInit().addOnce(load);
    });
  }
  void Fill(bool isFull) {
    fDevices[fNow].isFull = isFull;
    Player().Do([&] { platform::Files::Current().open("", isFull ? "" : fDevices[fNow].options.storage); });
  }

  // Time passes on all devices, and the game does what the store tells it.
  void Wait(int ms) {
    const size_t now = fNow;
    for (fNow = 0; fNow < fDevices.size(); ++fNow) {
      if (!fDevices[fNow].player) continue;
      Player().Wait(ms);
      const std::string news = std::exchange(Player().news, "");
      fNews += news;
      if (news.empty()) continue;
      if (news == "conflict ") {
        fConfirmed
            .clear();  // one of the two games is given up, and what the other device adds to it meanwhile
        fHasChosen = true;
        Player().Do([this] { Pick(2) ? Player().withLocal() : Player().withServer(); });
      } else {
        Start();
        Player().Wait(1000);
      }
    }
    fNow = now;
  }

  void Buy() {
    Player().Do([this] {
      if (!AnvilInt::GetInstance(12)->IsInit() || !AnvilList<int32_t>::GetInstance(11)->IsInit()) return;
      const int item = ++fItems;
      const Ref<AnvilTransaction> buy = AnvilTransaction::New();
      AnvilInt::GetInstance(12)->Add(item, {.commit = Pick(2) == 0, .transaction = buy});
      AnvilList<int32_t>::GetInstance(11)->Push(item, {.transaction = buy});
      buy->Exec([this, item, device = &fDevices[fNow]](bool success) {
        if (success && !(device->isFull && !Core::Online())) fConfirmed.insert(item);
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
    if (!fDevices[fNow].player) Start();
    switch (Pick(fWay.fillsDisk ? 11 : 10)) {
      case 0: fServer->Do("{'do': 'offline', 'on': " + std::string(Pick(2) ? "true" : "false") + "}"); break;
      case 1: Start(); break;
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
      case 10: Fill(!fDevices[fNow].isFull); break;
      default:
        for (int i = Pick(4); i >= 0; --i) Buy();
    }
  }

  Var OnServer(const std::string& object) {
    return fServer->Do("{'do': 'object', 'app': 8, 'player': " + std::to_string(fDevices[0].options.player) +
                       ", " + object + "}");
  }

  Way fWay;
  std::mt19937 fRandom;
  Ref<LocalServer> fServer;
  std::vector<Device> fDevices;
  size_t fNow = 0;  // the device in the player's hands
  std::set<int> fConfirmed;
  int fItems = 0;
  std::string fNews;  // all that the store has told
  bool fHasChosen = false;
};

// A quarter of the sessions, with a server and a context of its own.
static void PlayEvery(uint32_t first, uint32_t step, const std::string& folder) {
  Context context;
  Context::Use use(context);
  Machine::Current().debugLine = [](const std::string&) {};
  const Ref<LocalServer> server = Make<LocalServer>(server::Options{.content = folder + "/content"});
  for (uint32_t seed = first; seed <= kSessions; seed += step) {
    SCOPED_TRACE("seed " + std::to_string(seed) + ", " + kWays[seed % std::size(kWays)].says);
    RandomSession session(seed, server, folder);
    session.Play();
    session.Check();
  }
}

// SEED=167 in the environment plays that one alone.
TEST(RandomSessions, EndWithClientAndServerEqual) {
  const std::string folder = StorePlayer::FreshFolder();
  if (const char* seed = std::getenv("SEED")) return PlayEvery(uint32_t(std::atoi(seed)), kSessions, folder);
  std::vector<std::thread> players;
  for (uint32_t first = 1; first <= 4; ++first) players.emplace_back(PlayEvery, first, 4, folder);
  for (std::thread& player : players) player.join();
}
