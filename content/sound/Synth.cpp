#include "content/sound/Synth.h"

#include <complex>

namespace content {

namespace {

constexpr double kRate = Wave::kRate;

double Frequency(double pitch) { return 440 * std::exp2((pitch - 69) / 12); }

// "c4", "f#5", "bb3".
double PitchOf(const Row& row, const std::string& name) {
  static const std::string letters = "c d ef g a b";
  const size_t letter = name.empty() ? std::string::npos : letters.find(name[0]);
  if (letter == std::string::npos || name[0] == ' ') row.Fail("'" + name + "' is no note such as c4 or f#5");
  double pitch = 12 + double(letter);
  size_t at = 1;
  if (at < name.size() && name[at] == '#') pitch++, at++;
  if (at < name.size() && name[at] == 'b') pitch--, at++;
  const std::optional<double> octave = WholeReal(name.substr(at));
  if (!octave) row.Fail("'" + name + "' is no note such as c4 or f#5");
  return pitch + 12 * *octave;
}

// The same little differences each time.
double Chance(int seed) {
  uint32_t bits = uint32_t(seed) * 2654435761u;
  bits ^= bits >> 15, bits *= 2246822519u, bits ^= bits >> 13, bits *= 3266489917u, bits ^= bits >> 16;
  return bits / 4294967296.0;
}

// Lets low tones pass; the higher ones fall by half for each octave above the edge.
struct LowPass {
  double part, value = 0;
  explicit LowPass(double edge) : part(1 - std::exp(-2 * M_PI * edge / kRate)) {}
  double Next(double input) { return value += part * (input - value); }
};

// Walls that give back a little, and less of the high tones.
class Room {
 public:
  explicit Room(int shift) {
    for (const int length : {1557, 1617, 1491, 1422, 1277, 1356})
      fCombs.push_back({std::vector<double>(size_t(length + shift)), 0, LowPass(2600)});
    for (const int length : {225, 556, 341})
      fPasses.push_back({std::vector<double>(size_t(length + shift)), 0});
  }
  double Next(double input) {
    double sum = 0;
    for (Comb& comb : fCombs) {
      double& cell = comb.line[comb.at];
      sum += cell;
      cell = input + comb.soft.Next(cell) * 0.8;
      comb.at = (comb.at + 1) % comb.line.size();
    }
    sum /= double(fCombs.size());
    for (Pass& pass : fPasses) {
      double& cell = pass.line[pass.at];
      const double out = cell - 0.5 * sum;
      cell = sum + 0.5 * cell;
      sum = out;
      pass.at = (pass.at + 1) % pass.line.size();
    }
    return sum;
  }

 private:
  struct Comb {
    std::vector<double> line;
    size_t at;
    LowPass soft;
  };
  struct Pass {
    std::vector<double> line;
    size_t at;
  };
  std::vector<Comb> fCombs;
  std::vector<Pass> fPasses;
};

// One curve of the weighting that stands for the ear (ITU-R BS.1770).
struct Biquad {
  double b0, b1, b2, a1, a2;
  double x1 = 0, x2 = 0, y1 = 0, y2 = 0;
  double Next(double x) {
    const double y = b0 * x + b1 * x1 + b2 * x2 - a1 * y1 - a2 * y2;
    x2 = x1, x1 = x, y2 = y1, y1 = y;
    return y;
  }
};
// At 44,100 samples a second.
const Biquad kHead{1.5308412300503478, -2.6509799951547297, 1.1690790799215869, -1.6636551132560204,
                   0.7125954280732254};
const Biquad kEar{0.9999999999999999, -2.0, 0.9999999999999999, -1.9891696736297957, 0.9891990357870394};

}  // namespace

const Row& Synth::InstrumentOf(const Row& score) const {
  const Row* instrument = fTables.Find("instruments", "name", score.Text("instrument"));
  if (!instrument) score.Fail("there is no instrument '" + score.Text("instrument") + "'");
  return *instrument;
}

void Synth::CheckScore(const Row& score) const {
  InstrumentOf(score);
  if (NotesOf(score, 1).empty()) score.Fail("there is nothing to play");
}

std::vector<Synth::Note> Synth::NotesOf(const Row& score, double beat) const {
  std::string text;
  for (const std::string& word : score.Words("notes")) {  // a phrase by its name, or notes
    const Row* phrase = fTables.Find("phrases", "name", word);
    text += (phrase ? phrase->Text("notes") : word) + " ";
  }
  const std::string& style = score.Text("play");
  const double shift = score.HasColumn("shift") ? score.Number("shift") : 0;
  std::vector<Note> notes;
  double now = 0;
  int seed = int(text.size());
  auto add = [&](double begin, double length, double pitch, double level = 1) {
    const double late = 0.008 * Chance(++seed), soft = 0.86 + 0.14 * Chance(++seed);
    notes.push_back({begin * beat + late, length * beat, pitch + shift, level * soft});
  };
  for (const std::string& word : Split(text, ' ')) {
    if (word.empty()) continue;
    const size_t slash = std::min(word.find('/'), word.size());
    const double length = slash < word.size() ? LeadingReal(word.substr(slash + 1)) : 1;
    if (length <= 0) score.Fail("'" + word + "' has no length");
    std::vector<double> chord;
    for (const std::string& name : Split(word.substr(0, slash), '.'))
      if (name != "-") chord.push_back(PitchOf(score, name));
    if (!chord.empty()) {
      if (style == "broken") {  // one note after the other, up and down, in eighths
        const size_t count = chord.size(), turn = count > 1 ? 2 * count - 2 : 1;
        for (size_t i = 0; double(i) * 0.5 < length; i++) {
          const size_t step = i % turn;
          add(now + double(i) * 0.5, 0.5, chord[step < count ? step : turn - step], i % 4 ? 0.75 : 1);
        }
      } else if (style == "bass") {  // the lowest, with a step to its fifth
        const double root = chord.front() - (chord.front() > 53 ? 24 : 12);
        add(now, std::min(length, 1.5), root);
        if (length > 1.5) add(now + 1.5, 0.5, root, 0.6);
        if (length > 2) add(now + 2, length - 2, root + 7, 0.8);
      } else if (style.empty()) {
        for (double pitch : chord) add(now, length, pitch);
      } else {
        score.Fail("one plays plain, 'broken' or 'bass', not '" + style + "'");
      }
    }
    now += length;
  }
  return notes;
}

void Synth::Sound(const Row& instrument, const Note& note, double level, double side, Wave& onto,
                  bool goesRound) const {
  struct Partial {
    double ratio, level, fade;
  };
  std::vector<Partial> partials;
  for (const std::string& part : instrument.Parts("partials: times, level, fading")) {
    const std::vector<std::string> numbers = Split(part, ' ');
    if (numbers.size() != 3)
      instrument.Fail("'" + part + "' wants how many times the tone, a level and seconds");
    partials.push_back({LeadingReal(numbers[0]), LeadingReal(numbers[1]), LeadingReal(numbers[2])});
  }
  auto number = [&](std::string_view column) { return LeadingReal(instrument.Text(column)); };
  const double attack = std::max(number("attack"), 0.002), release = std::max(number("release"), 0.01);
  const double glide = number("glide"), sway = number("sway"), noise = number("noise");
  double longest = 0;
  bool holds = false;
  for (const Partial& partial : partials)
    partial.fade > 0 ? longest = std::max(longest, partial.fade) : holds = true;
  const double length =
      holds ? note.length + release * 1.4 : std::max(longest, noise > 0 ? note.length : 0.0);
  const size_t count = size_t(length * kRate), start = size_t(note.begin * kRate);
  const double left = std::cos((side + 1) * M_PI / 4), right = std::sin((side + 1) * M_PI / 4);
  const double loud = level * note.level * std::min(1.0, 1.25 - note.pitch / 240);  // high tones softer
  LowPass breath(number("noise tone") > 0 ? number("noise tone") : 3000), under(120);
  uint32_t seed = uint32_t(start) + 17;

  struct Oscillator {  // a pointer that turns by `step` with each sample, and grows shorter
    std::complex<double> now, step;
  };
  std::vector<Oscillator> tones(partials.size());
  for (size_t k = 0; k < partials.size(); k++) tones[k].now = partials[k].level;
  constexpr size_t kStride = 32;  // samples between two looks at glide, sway and shape
  double shape = 0, shapeStep = 0;
  for (size_t i = 0; i < count; i++) {
    const size_t at = goesRound ? (start + i) % onto.Length() : start + i;
    if (at >= onto.Length()) break;
    if (i % kStride == 0) {
      const double t = double(i) / kRate, end = t + kStride / kRate;
      const double bend =
          glide * std::exp(-t * 22) + sway * std::sin(2 * M_PI * 5.2 * t) * std::min(1.0, t * 2);
      const double turn = 2 * M_PI * Frequency(note.pitch + bend) / kRate;
      for (size_t k = 0; k < partials.size(); k++) {
        const Partial& partial = partials[k];
        const double fading = partial.fade > 0 ? std::exp(-6.9 / partial.fade / kRate) : 1;
        tones[k].step = std::polar(fading, turn * partial.ratio);
        if (turn * partial.ratio > 1.9) tones[k].now = 0;  // above what should be heard
      }
      auto shapeAt = [&](double time) {
        double part = std::min(1.0, time / attack);
        part *= part * (3 - 2 * part);
        if (holds && time > note.length) part *= std::exp(-(time - note.length) * 5 / release);
        return part * std::clamp((length - time) * 200, 0.0, 1.0);  // never ends with a step
      };
      shape = shapeAt(t), shapeStep = (shapeAt(end) - shape) / kStride;
    }
    double sample = 0;
    for (Oscillator& tone : tones) sample += tone.now.imag(), tone.now *= tone.step;
    if (noise > 0) {
      seed = seed * 1664525 + 1013904223;
      const double hiss = breath.Next(seed / 2147483648.0 - 1);
      sample +=
          noise * (hiss - under.Next(hiss)) * std::exp(-double(i) / kRate * 5 / std::max(note.length, 0.01));
    }
    onto.left[at] += float(sample * shape * loud * left);
    onto.right[at] += float(sample * shape * loud * right);
    shape += shapeStep;
  }
}

Wave Synth::Play(const Row& sound) const {
  const double seconds = LeadingReal(sound.Text("seconds")), beat = 60 / LeadingReal(sound.Text("tempo"));
  const bool goesRound = sound.Has("loop");
  if (!(seconds > 0) || !(beat > 0)) sound.Fail("a sound has a length and a tempo");
  Wave dry(size_t(seconds * kRate));
  bool isHeard = false;
  for (const Row* score : fTables.FindAll("scores", "sound", sound.Text("name"))) {
    const Row& instrument = InstrumentOf(*score);
    for (const Note& note : NotesOf(*score, beat)) {
      Sound(instrument, note, LeadingReal(score->Text("level")), LeadingReal(score->Text("side")), dry,
            goesRound);
      isHeard = true;
    }
  }
  if (!isHeard) sound.Fail("nobody plays in it");

  const double echo = LeadingReal(sound.Text("room"));
  Room leftRoom(0), rightRoom(23);
  LowPass leftSoft(7500), rightSoft(7500);
  Wave wave(dry.Length());
  const int rounds = goesRound && echo > 0 ? 6 : 1;  // until the room is as full as it gets
  for (int round = 0; round < rounds; round++) {
    for (size_t i = 0; i < dry.Length(); i++) {
      const double l = leftSoft.Next(dry.left[i]), r = rightSoft.Next(dry.right[i]);
      wave.left[i] = float(l + echo * leftRoom.Next(l * 0.8 + r * 0.2));
      wave.right[i] = float(r + echo * rightRoom.Next(r * 0.8 + l * 0.2));
    }
  }
  if (!goesRound) {
    const double fadeIn = std::min(0.004, seconds / 20), fadeOut = std::min(seconds * 0.2, 3.0);
    for (size_t i = 0; i < wave.Length(); i++) {
      const double t = double(i) / kRate, part = std::min({1.0, t / fadeIn, (seconds - t) / fadeOut});
      const float shape = float(part * part * (3 - 2 * part));
      wave.left[i] *= shape, wave.right[i] *= shape;
    }
  }

  // As loud as the others, and what would be too much is bent, not cut.
  const double gain = std::pow(10, (LeadingReal(sound.Text("loudness")) - Listen(wave).loudness) / 20);
  auto bend = [gain](float value) {
    constexpr double knee = 0.6, room = 0.3;
    const double loud = std::abs(value * gain);
    return float(std::copysign(loud < knee ? loud : knee + room * std::tanh((loud - knee) / room), value));
  };
  for (size_t i = 0; i < wave.Length(); i++)
    wave.left[i] = bend(wave.left[i]), wave.right[i] = bend(wave.right[i]);
  return wave;
}

// The loudest 0.4 seconds, or all of less, count for short sounds; for long ones the mean of all that is no
// pause.
Hearing Listen(const Wave& wave) {
  Hearing hearing;
  Biquad head[2] = {kHead, kHead}, ear[2] = {kEar, kEar};
  const size_t block = std::clamp<size_t>(wave.Length(), size_t(0.05 * kRate), size_t(0.4 * kRate)),
               hop = block / 4;
  std::vector<double> power;  // of each quarter of a block
  double sum = 0, all = 0, high = 0;
  LowPass below[2] = {LowPass(5000), LowPass(5000)};
  for (size_t i = 0; i < wave.Length(); i++) {
    const float samples[2] = {wave.left[i], wave.right[i]};
    for (int side = 0; side < 2; side++) {
      hearing.peak = std::max(hearing.peak, std::abs(double(samples[side])));
      const double above = samples[side] - below[side].Next(samples[side]);
      all += samples[side] * samples[side], high += above * above;
      const double heard = ear[side].Next(head[side].Next(samples[side]));
      sum += heard * heard;
    }
    if ((i + 1) % hop == 0 || i + 1 == wave.Length()) power.push_back(std::exchange(sum, 0));
  }
  std::vector<double> blocks;
  for (size_t i = 0; i + 4 <= power.size() || i == 0; i++) {
    double all = 0;
    for (size_t k = i; k < std::min(i + 4, power.size()); k++) all += power[k];
    blocks.push_back(all / double(block));
  }
  const double loudest = *std::max_element(blocks.begin(), blocks.end());
  double mean = loudest;
  if (wave.Seconds() > 10) {
    double whole = 0, count = 0;
    for (double value : blocks)
      if (value > loudest / 100) whole += value, count++;
    mean = whole / count;
  }
  hearing.loudness = -0.691 + 10 * std::log10(std::max(mean, 1e-12));
  hearing.sharpness = high / std::max(all, 1e-12);
  if (wave.Length() > 0)
    hearing.seam = std::max(std::abs(wave.left.back() - wave.left.front()),
                            std::abs(wave.right.back() - wave.right.front()));
  return hearing;
}

}  // namespace content
