#include "base/RNG.h"

#include "platform/Device.h"
#include "platform/data/Encoding.h"

namespace base {

// Every number that is drawn swaps places with the one whose turn it is; only swapped ones are remembered, as
// the range may be large.
std::vector<int32_t> RNG::GetUniqueSequenceInt(int32_t min, int32_t max, int count) {
  const int64_t range = int64_t(max) - min;
  if (count > range)
    throw std::invalid_argument("GetUniqueSequenceInt, max-min cannot me less than totalItems");
  std::map<int64_t, int64_t> swapped;
  const auto at = [&](int64_t place) {
    const auto found = swapped.find(place);
    return found == swapped.end() ? place : found->second;
  };
  std::vector<int32_t> drawn;
  for (int64_t turn = 0; turn < count; ++turn) {
    const int64_t place = turn + int64_t(GetRandomNumber(0, double(range - turn)));
    drawn.push_back(int32_t(min + at(place)));
    swapped[place] = at(turn);
  }
  return drawn;
}

struct GuidCounter {
  int64_t next = 0;
};

std::string GUID::Create() {
  const std::string random = NumberText(platform::Runtime::Current().random() * 1.7976931348623157e308);
  const std::string digits =
      platform::Sha1(std::to_string(Date::OnDevice().ms) + platform::Device::Current().description() +
                     random + std::to_string(Context::Of<GuidCounter>().next++));
  std::string id;
  for (size_t at = 0; const size_t length : {8, 4, 4, 4, 12}) {
    id += (at ? "-" : "") + digits.substr(at, length);
    at += length;
  }
  return id;
}

}  // namespace base
