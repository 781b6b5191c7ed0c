// A player with a full world logs in, loads everything and has it as typed records; the server is the real
// one, beside the client in this process. Waiting on the driven clock costs nothing and isn't counted.
#include <malloc.h>

#include "anvil/SyncedAnvilHash.h"
#include "bench/Compare.h"
#include "bench/PlayerRecords.h"
#include "tests/support/LocalServer.h"
#include "tests/support/StorePlayer.h"

using namespace anvil;

template <class T>
using Mirror = Ref<SyncedAnvilHash<T>>;

static size_t Megabytes() { return mallinfo2().uordblks >> 20; }

int main() {
  Context context;
  Context::Use use(context);
  const Ref<LocalServer> server =
      Make<LocalServer>(server::Options{.content = StorePlayer::FreshFolder() + "/content"});
  const StorePlayer::Options options{.url = server->Url("/anvil"), .server = server};
  {
    StorePlayer player(options);
    player.Wait(300);
    player.Do([] {
      const auto world = SyncedAnvilHash<bench::WorldObject>::Hash::GetInstance(11);
      const auto pets = SyncedAnvilHash<bench::Pet>::Hash::GetInstance(15);
      for (int i = 1; i <= 1000; ++i) world->AddOrUpdate(i, Make<bench::WorldObject>()->GetBytes());
      for (int i = 1; i <= 500; ++i) pets->AddOrUpdate(i, Make<bench::Pet>()->GetBytes());
    });
    player.Wait(2000);
  }

  double best = 1e30;
  size_t objects = 0, memory = 0;
  for (int round = 0; round < 10; ++round) {
    const size_t before = Megabytes();
    best = std::min(best, bench::Milliseconds([&] {
                      StorePlayer player(options);
                      player.Do([&] {
                        const Mirror<bench::WorldObject> world =
                            Make<SyncedAnvilHash<bench::WorldObject>>(11);
                        const Mirror<bench::Pet> pets = Make<SyncedAnvilHash<bench::Pet>>(15);
                        world->Load();
                        pets->Load();
                        for (int wait = 0; wait < 100 && !(world->IsInit() && pets->IsInit()); ++wait)
                          platform::Runtime::Current().advance(10);
                        objects = world->List().size() + pets->List().size();
                        memory = Megabytes() - before;
                      });
                    }));
  }
  if (objects != 1500) {
    std::fprintf(stderr, "%zu of 1500 records arrived\n", objects);
    return 1;
  }
  bench::Print("full world loads, " + std::to_string(memory) + " MB", 0.5, best, "a second is", 1000);
}
