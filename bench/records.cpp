// Player records against protobuf messages with the same fields, 100,000 of each kind: the thousand records
// of one player, a hundred times. Every one is written into bytes of its own and read into an object of its
// own.
#include "base/record/Record.h"
#include "bench/Compare.h"
#include "bench/PlayerRecords.h"
#include "records.pb.h"

using namespace base;
using bench::BuildState, bench::Pet, bench::WorldObject;

constexpr size_t kRecords = 1000, kPlayers = 100;
constexpr int kRounds = 40;

static Ref<Pet> MakePet(int i) {
  Ref<Pet> pet = Make<Pet>();
  pet->Kind = i % 300;
  pet->Host = i % 700;
  pet->LastCollected = {1704067200000 + i * int64_t(977)};
  pet->Coins = i % 5000;
  pet->XP = i * 3;
  return pet;
}
static void Copy(const Pet& from, peer::Pet& to) {
  to.set_kind(from.Kind);
  to.set_host(from.Host);
  to.set_last_collected(from.LastCollected.ms);
  to.set_coins(from.Coins);
  to.set_xp(from.XP);
}
static bool Same(const Pet& a, const peer::Pet& b) {
  return a.Kind == b.kind() && a.Host == b.host() && a.LastCollected.ms == b.last_collected() &&
         a.Coins == b.coins() && a.XP == b.xp();
}

static Ref<WorldObject> MakeObject(int i) {
  Ref<WorldObject> object = Make<WorldObject>();
  object->X = i % 97;
  object->Y = i % 89;
  object->Building = i % 900;
  object->State = Make<BuildState>();
  object->State->State = i % 20 == 0   ? BuildState::kWaits
                         : i % 20 == 1 ? BuildState::kBuilds
                                       : BuildState::kComplete;
  if (i % 20 == 0) object->State->Friends = {5000000001 + i, -7};
  if (i % 20 == 1) object->State->Begun = {1704067200000 + i};
  for (int slot = 0; slot < i % 4; ++slot) object->Slots.push_back(i % 1000 + slot);
  object->Flipped = i % 3 == 0;
  return object;
}
static void Copy(const WorldObject& from, peer::WorldObject& to) {
  to.set_x(from.X);
  to.set_y(from.Y);
  to.set_building(from.Building);
  to.mutable_state()->set_state(from.State->State);
  to.mutable_state()->mutable_friends()->Assign(from.State->Friends.begin(), from.State->Friends.end());
  to.mutable_state()->set_begun(from.State->Begun.ms);
  to.mutable_slots()->Assign(from.Slots.begin(), from.Slots.end());
  to.set_flipped(from.Flipped);
}
static bool Same(const WorldObject& a, const peer::WorldObject& b) {
  return a.X == b.x() && a.Y == b.y() && a.Building == b.building() && a.State->State == b.state().state() &&
         std::equal(a.State->Friends.begin(), a.State->Friends.end(), b.state().friends().begin(),
                    b.state().friends().end()) &&
         a.State->Begun.ms == b.state().begun() &&
         std::equal(a.Slots.begin(), a.Slots.end(), b.slots().begin(), b.slots().end()) &&
         a.Flipped == b.flipped();
}

template <class Results, class Items, class Work>
static void ForEachPlayer(Results& results, const Items& items, Work work) {
  for (size_t player = 0; player < kPlayers; ++player) {
    results.clear();
    for (const auto& item : items) results.push_back(work(item));
  }
}

template <class Ours, class Peer>
[[gnu::noinline]] static void Compare(const std::string& kind, Ref<Ours> (*make)(int)) {
  std::vector<Ref<Ours>> ours, read;
  std::vector<std::unique_ptr<Peer>> peers, peerRead;
  std::vector<Bytes> bytes, written;
  std::vector<std::string> peerBytes, peerWritten;
  for (size_t i = 0; i < kRecords; ++i) {
    ours.push_back(make(int(i)));
    peers.push_back(std::make_unique<Peer>());
    Copy(*ours[i], *peers[i]);
    bytes.push_back(ours[i]->GetBytes());
    peerBytes.push_back(peers[i]->SerializeAsString());
  }
  const auto write = [](const Ref<Ours>& record) { return record->GetBytes(); };
  const auto peerWrite = [](const std::unique_ptr<Peer>& message) { return message->SerializeAsString(); };
  bench::Compare(
      "records write " + kind, 1, [&] { ForEachPlayer(written, ours, write); }, "protobuf",
      [&] { ForEachPlayer(peerWritten, peers, peerWrite); }, kRounds);

  const auto readOne = [](const Bytes& record) { return Make<Ours>(record); };
  const auto peerReadOne = [](const std::string& message) {
    auto made = std::make_unique<Peer>();
    if (!made->ParseFromString(message)) throw std::logic_error("The peer cannot read its own message");
    return made;
  };
  bench::Compare(
      "records read " + kind, 1, [&] { ForEachPlayer(read, bytes, readOne); }, "protobuf",
      [&] { ForEachPlayer(peerRead, peerBytes, peerReadOne); }, kRounds);
  for (size_t i = 0; i < kRecords; ++i)
    if (!Same(*read[i], *peerRead[i])) throw std::logic_error("Both sides must read the same");
}

int main() {
  Context context;
  Context::Use turn(context);
  Compare<Pet, peer::Pet>("pets", MakePet);
  Compare<WorldObject, peer::WorldObject>("world objects", MakeObject);
}
