// Failures on request: what becomes of the next calls, and of the commands in them.
#pragma once

#include <random>

#include "server/HttpServer.h"

namespace server {

// What becomes of one call and of the packet in which it came.
struct Trouble {
  bool isLost = false;   // nothing of the packet is carried out
  bool isFault = false;  // the call is refused
  bool isNull = false;   // carried out, but answered with nothing
  bool isTwice = false;
  int status = 200;
  int64_t delayMs = 0;
  bool isCut = false;
  std::optional<uint32_t> garble;  // a seed
  std::optional<uint32_t> damage;  // another, for what the call itself answers

  Reply Start(const std::string& contentType) const;  // the answer, as yet without a body
};

class Troubles {
 public:
  // {method, kind, id, command, how, times, …}, see the table of ways. Throws for an unknown way.
  void Add(const Var& order);
  void SetNoise(const Var& order);  // {seed, delay, drop, twice} in %, {longest} delay in ms
  void Clear() { *this = {}; }
  bool AreOrdered() const { return !fOrders.empty(); }

  // `commands`: what a store call holds, as {kind, id, command} each.
  Trouble Meet(std::string_view method, const Vars& commands);
  void AddNoise(Trouble& packet);

  // For the store itself: the order of this way that aims at this call or one of these commands. It is used
  // up.
  Var Take(std::string_view method, std::string_view way, const Vars& commands = {});

  static void Garble(Bytes& answer, uint32_t seed);

 private:
  struct Order {
    Var order;
    int times;
  };
  static bool AimsAt(const Var& order, std::string_view method, const Vars& commands);
  bool Chance(std::string_view name);

  std::vector<Order> fOrders;
  Var fNoise;
  std::mt19937 fRandom;
};

}  // namespace server
