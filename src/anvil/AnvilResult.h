// What the server says of one command.
#pragma once

#include "base/record/Record.h"

namespace anvil {

using namespace util;

struct AnvilResult {
  static constexpr int ERR_SESSION_DESYNC = 101;  // the session is lost; nothing has changed

  AnvilResult() = default;
  explicit AnvilResult(base::BitVector::Reader in);
  static std::vector<AnvilResult> ToList(base::BitVector::Reader& in);

  bool Success = false;
  bool ForceSet = false;      // take Data as the whole value, though the command succeeded
  std::optional<Bytes> Data;  // the object's whole value, as the server has it
  int Index = -1;             // the number that the server gave to a new entry
  int ErrorCode = 0;
  uint32_t CaS1 = 0, CaS2 = 0;  // the server's mark of the value as it is now

  // For listeners of a failure: the object keeps what it has, and takes the mark only if wanted.
  void StopProcessing(bool setCaS = true) {
    fProcess = false;
    fSetCaS = setCaS;
  }
  bool Process() const { return fProcess; }
  bool SetCaS() const { return fSetCaS; }

 private:
  bool fProcess = true, fSetCaS = true;
};

}  // namespace anvil
