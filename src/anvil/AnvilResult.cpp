#include "anvil/AnvilResult.h"

namespace anvil {

AnvilResult::AnvilResult(base::BitVector::Reader in) {
  ForceSet = in.GetInt(2) == 1;
  Success = in.GetBool().value_or(false);
  const bool hasData = in.GetBool().value_or(false), hasPair = in.GetBool().value_or(false);
  const bool hasErrorCode = in.GetBool().value_or(false);
  in.GetBool();  // kept free
  const bool hasIndex = in.GetBool().value_or(false);
  if (hasData) Data = in.GetByteArray();
  if (hasIndex) Index = in.GetInt().value_or(-1);
  if (hasPair) {  // a version mark of the value, which no command sends back
    in.GetBits(32);
    in.GetBits(32);
  }
  if (hasErrorCode) ErrorCode = in.GetByte().value_or(0);
}

}  // namespace anvil
