#include "larch/racerules/RaceTrackSpec.h"

#include "base/RNG.h"
#include "larch/records/RaceSpeeds.h"

namespace larch {

using base::RNG;

namespace {

bool Has(const std::vector<int>& list, int item) {
  return std::find(list.begin(), list.end(), item) != list.end();
}

// How long a runner needs for so many pixels that begins with `speed`; nothing when it stops before.
std::optional<double> TimeOver(double distance, double speed, double acceleration) {
  const double root = speed * speed + 2 * acceleration * distance;
  if (root < 0) return std::nullopt;
  return (std::sqrt(root) - speed) / acceleration;
}

}  // namespace

RaceTrackSpec::RaceTrackSpec(std::vector<int> favoredElements, int requiredBudget, int favoredRaceType)
    : fFavoredRaceType(favoredRaceType), fFavored(std::move(favoredElements)) {
  if (fFavored.empty() || fFavored.size() > 3)
    throw std::invalid_argument("Tracks should always have elements between 1 and 3");
  constexpr std::array<double, 6> kByType = {1, 0.8, 0.9, 1, 1.1, 1.2};
  fRequiredBudget = ToInt32(requiredBudget * kByType.at(size_t(favoredRaceType)));
  DrawElements();
  DrawTiles(favoredRaceType);
  DrawBoosts();
  fBaseTime = Emulate(fFavored, favoredRaceType, fRequiredBudget);
}

// ---- The track

void RaceTrackSpec::DrawElements() {
  const double share = std::array{0.1, 0.25, 0.18}.at(fFavored.size() - 1);
  const int fillers = RNG::GetRandomInt(2, 4);
  const size_t favored = fFavored.size() + 1;  // and one extra
  fElements = fFavored;
  while (fElements.size() < favored + size_t(fillers)) {
    const int element = RNG::GetRandomInt(Element::AIR, Element::THUNDER + 1);
    if (!Has(fElements, element)) fElements.push_back(element);
  }
  for (size_t i = 0; i < fElements.size(); i++)
    fShares[fElements[i]] = i < favored ? share : (1 - double(favored) * share) / fillers;
}

std::vector<int> RaceTrackSpec::InvolvedElements() const {
  std::vector<int> involved;
  for (const auto& [element, share] : fShares) involved.push_back(element);
  return involved;
}
std::vector<Ref<Element>> RaceTrackSpec::Elements() const {
  std::vector<Ref<Element>> elements;
  for (const int id : InvolvedElements()) elements.push_back(Element::Get(id));
  return elements;
}

void RaceTrackSpec::DrawTiles(int favoredRaceType) {
  const int length = std::array{1, 4, 4, 2, 1, 1}.at(size_t(favoredRaceType)), count = TILES / length;
  std::vector<int> items;
  auto element = fShares.begin();
  double end = element->second;
  for (int i = 0; i < count; i++) {
    if (double(i) / count >= end && std::next(element) != fShares.end()) end += (++element)->second;
    items.push_back(element->first);
  }
  fTiles.assign(BEFORE, 0);
  for (const int item : base::Shuffle(items)) fTiles.insert(fTiles.end(), size_t(length), item);
  fTiles.insert(fTiles.end(), AFTER, 0);
}

void RaceTrackSpec::DrawBoosts() {
  constexpr int kFirst = 5;
  while (fBoosts.size() < BOOSTS) {
    const int tile = RNG::GetRandomInt(0, TILES);
    if (tile >= kFirst && !fBoosts.contains(tile - 1) && !fBoosts.contains(tile + 1)) fBoosts.insert(tile);
  }
}

std::string RaceTrackSpec::Signature() const {
  std::string signature;
  for (int tile = 0; tile < int(fTiles.size()); tile++)
    signature += std::to_string(fTiles[size_t(tile)]) + (fBoosts.contains(tile) ? "B" : "");
  return signature;
}

std::string ToText(const RaceTrackSpec& track) {
  std::string elements;
  for (const int element : track.fFavored)
    elements += (elements.empty() ? "" : ",") + std::to_string(element);
  return "Elements=" + elements + " Required Budget=" + std::to_string(track.fRequiredBudget) +
         " Favored Unit Type=" + std::to_string(track.fFavoredRaceType);
}

// ---- Time

double RaceTrackSpec::Emulate(const Unit& kind, int level, int trainingLevel) const {
  return Emulate(kind.ElementIds, kind.RaceType(),
                 RaceSpeeds::CalculateBudget(kind.RaceBudget(), level, trainingLevel));
}

double RaceTrackSpec::Emulate(const std::vector<int>& elements, int raceType, int budget) const {
  const double slowest = RaceSpeeds::GetMinSpeed(budget, raceType), fastest = 3 * slowest,
               acceleration = RaceSpeeds::GetAcceleration(budget, raceType);
  double speed = slowest, total = 0, boost = 0;
  for (int tile = BEFORE; tile < BEFORE + TILES; tile++) {
    if (fBoosts.contains(tile)) boost += BOOST_NORMAL;
    const double factor = boost > 0                             ? BOOST_FACTOR
                          : Has(elements, fTiles[size_t(tile)]) ? OWN_FACTOR
                                                                : FOREIGN_FACTOR;
    std::optional<double> time = TimeOver(TILE_WIDTH, speed, factor * acceleration);
    if (factor < 0 && speed == slowest) time = TILE_WIDTH / speed;
    if (!time) time = TILE_WIDTH / (speed = slowest);
    total += *time;
    boost = std::max(0.0, boost - *time);
    speed = std::clamp(speed + factor * acceleration * *time, slowest, fastest);
  }
  return total;
}

// ---- Rivals

std::vector<Ref<Unit>> RaceTrackSpec::Candidates(Search search) const {
  const auto favored = fElements.begin() + std::ptrdiff_t(fFavored.size());
  switch (search) {
    case Search::EXACT: return Unit::GetUnitsWithElements(fFavored);
    case Search::NEAR:
      return Unit::GetUnitsWithElements({fElements.begin(), favored + 1}, int(fFavored.size()));
    case Search::WIDE: return Unit::GetUnitsWithElements(fElements, int(fFavored.size()));
    case Search::SUPER_WIDE: break;
  }
  return Unit::GetUnitsWithElements(fElements, 1);
}

// Any kind that would be too slow at level 1, grown until it is no more than a second behind.
RaceTrackSpec::Pet RaceTrackSpec::CreateOpponent(double percentile, Search search,
                                                 std::vector<int> excluded) const {
  if (percentile < 0.25 || percentile > 1.5) throw std::invalid_argument("Percentile needs to be 0.25-1.50");
  constexpr int kHighestLevel = 28, kMostSteps = 100;
  constexpr double kNear = 1;
  const double target = fBaseTime / percentile;
  std::vector<Ref<Unit>> kinds = Candidates(search);
  if (kinds.empty()) throw std::runtime_error("No units found with matching elements");
  std::erase_if(kinds,
                [&](const Ref<Unit>& kind) { return Has(excluded, kind->Id) || Emulate(*kind) <= target; });
  if (kinds.empty()) {
    if (search == Search::SUPER_WIDE) throw std::runtime_error("Failed to find Canditates");
    return CreateOpponent(percentile, search == Search::WIDE ? Search::SUPER_WIDE : Search::WIDE, excluded);
  }
  const Ref<Unit> kind = kinds[size_t(RNG::GetRandomInt(0, int(kinds.size())))];
  int level = 1, training = 0;
  for (int step = 0; step < kMostSteps && Emulate(*kind, level, training) - target > kNear; step++)
    ++(level < kHighestLevel ? level : training);
  const Pet pet = PlayerUnit::Create(kind->Id, -1);
  pet->SetLevel(level);
  pet->OverrideTrainingLevel(training);
  return pet;
}

const std::vector<RaceTrackSpec::Pet>& RaceTrackSpec::Opponents(const std::array<double, 4>& percentiles) {
  if (!fOpponents.empty()) return fOpponents;
  constexpr std::array kSearches = {Search::NEAR, Search::WIDE, Search::WIDE, Search::SUPER_WIDE};
  std::vector<Pet> found;
  std::vector<int> kinds;
  for (size_t i = 0; i < kSearches.size(); i++) {
    found.push_back(CreateOpponent(percentiles[i], kSearches[i], kinds));
    kinds.push_back(found.back()->UnitId);
  }
  return fOpponents = found;
}
const std::vector<RaceTrackSpec::Pet>& RaceTrackSpec::Opponents() { return Opponents({1, 1, 1, 1.03}); }
const std::vector<RaceTrackSpec::Pet>& RaceTrackSpec::TutorialOpponents() {
  return Opponents({0.9, 0.9, 0.9, 0.9});
}
const RaceTrackSpec::Pet& RaceTrackSpec::RecommendedPet() {
  if (!fRecommended) fRecommended = CreateOpponent(1.07, Search::EXACT);
  return fRecommended;
}

}  // namespace larch
