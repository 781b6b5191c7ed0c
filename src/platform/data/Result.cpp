/*
 * Logs why outside data is no good and returns it as a Failure.
 */
#include "platform/data/Result.h"

namespace platform {

Failure Damaged(std::string_view what, std::string_view why) {
  Failure failure{"damaged " + std::string(what) + ": " + std::string(why)};
  Log::Warn(failure.error);
  return failure;
}

}  // namespace platform
