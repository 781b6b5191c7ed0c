// Plays the scores of sounds.table on the instruments described there: warm tones made of a few partials, a
// breath of noise, and a small room around them.
#pragma once

#include "content/tool/Tables.h"

namespace content {

struct Wave {
  static constexpr int kRate = 44100;
  std::vector<float> left, right;

  explicit Wave(size_t length = 0) : left(length), right(length) {}
  size_t Length() const { return left.size(); }
  double Seconds() const { return double(Length()) / kRate; }
};

class Synth {
 public:
  explicit Synth(const Tables& tables) : fTables(tables) {}

  // By the row of [sounds]; as loud as all others.
  Wave Play(const Row& sound) const;

  void CheckScore(const Row& score) const;  // a Fault for what cannot be played

 private:
  struct Note {
    double begin, length;  // seconds
    double pitch;          // half tones, 69 is the tuning fork
    double level = 1;
  };
  const Row& InstrumentOf(const Row& score) const;
  std::vector<Note> NotesOf(const Row& score, double beat) const;
  void Sound(const Row& instrument, const Note& note, double level, double side, Wave& onto,
             bool goesRound) const;

  const Tables& fTables;
};

// What can be heard of a wave.
struct Hearing {
  double peak = 0;       // 1 is the most that a file can hold
  double loudness = 0;   // as people hear it, in decibels below the most
  double sharpness = 0;  // how much of it lies above 5000 hertz, as a part
  double seam = 0;       // the step from the last sample to the first
};
Hearing Listen(const Wave& wave);

}  // namespace content
