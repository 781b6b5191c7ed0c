#include "anvil/AnvilResult.h"

namespace anvil {

AnvilResult::AnvilResult(base::BitVector::Reader in) {
  ForceSet = in.GetInt(2) == 1;
  Success = in.GetBool().value_or(false);
  const bool hasData = in.GetBool().value_or(false), hasPair = in.GetBool().value_or(false);
  const bool hasErrorCode = in.GetBool().value_or(false);
  in.GetBool();  // reserved
  const bool hasIndex = in.GetBool().value_or(false);
  if (hasData) Data = in.GetByteArray();
  if (hasIndex) Index = in.GetInt().value_or(-1);
  if (hasPair) {
    CaS1 = uint32_t(in.GetBits(32));
    CaS2 = uint32_t(in.GetBits(32));
  }
  if (hasErrorCode) ErrorCode = in.GetByte().value_or(0);
}

std::vector<AnvilResult> AnvilResult::ToList(base::BitVector::Reader& in) {
  std::vector<AnvilResult> results;
  for (int count = in.GetShort().value_or(0); count > 0; --count) {
    const std::optional<base::BitVector::Reader> record = in.GetRecord();
    results.push_back(record ? AnvilResult(*record) : AnvilResult());
  }
  return results;
}

}  // namespace anvil
