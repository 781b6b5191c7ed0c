// Runs our work and a peer's in turn and prints one line:
//   NAME: ratio R goal G (ours X, PEER Y)
// R is our time divided by the peer's. Each side counts with its best round, which a busy machine disturbs
// least.
#pragma once

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <string>

namespace bench {

template <class F>
double Milliseconds(F&& work) {
  const auto start = std::chrono::steady_clock::now();
  work();
  return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
}

inline void Print(const std::string& name, double goal, double ours, const std::string& peerName,
                  double peer) {
  std::printf("%s: ratio %.2f goal %g (ours %.3g ms, %s %.3g ms)\n", name.c_str(), ours / peer, goal, ours,
              peerName.c_str(), peer);
}

template <class Ours, class Peer>
void Compare(const std::string& name, double goal, Ours&& ours, const std::string& peerName, Peer&& peer,
             int rounds = 15) {
  double best = 1e30, peerBest = 1e30;
  for (int i = 0; i < rounds; ++i) {
    best = std::min(best, Milliseconds(ours));
    peerBest = std::min(peerBest, Milliseconds(peer));
  }
  Print(name, goal, best, peerName, peerBest);
}

}  // namespace bench
