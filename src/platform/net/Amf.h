// Remote calls and their answers as bytes: the public AMF packet, shared by the client and the server.
#pragma once

#include <optional>

#include "util/util.h"

namespace platform {

using namespace util;

class AmfPacket {
 public:
  // A value of an unknown kind, an object say, throws and leaves the packet as it was.
  void addCall(std::string_view method, std::string_view reply, const Vars& arguments);
  void addAnswer(std::string_view target, const Var& value);

  size_t count() const { return fCount; }
  Bytes bytes() const;

 private:
  void Add(std::string_view target, std::string_view reply, const Bytes& body);
  Bytes fMessages;
  size_t fCount = 0;
};

struct AmfMessage {
  std::string target, reply;
  Var value;  // of a call: the list of its arguments
};

// Nothing when any part is unreadable. Whole numbers up to 2^53 arrive as int64_t, however they travelled.
std::optional<std::vector<AmfMessage>> ReadAmfPacket(std::string_view packet);

}  // namespace platform
