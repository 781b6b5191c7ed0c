// The marks by which values are told apart in a packet of remote calls.
#pragma once

namespace platform::amf {

inline constexpr int kDeepest = 64;  // lists in lists; also ends cycles

// The forms of a message's body. Ours switch to the newer values at once; other servers may not.
struct Plain {
  static constexpr int NUMBER = 0, BOOL = 1, TEXT = 2, OBJECT = 3, NONE = 5, UNDEFINED = 6, OBJECT_END = 9,
                       LIST = 10, VALUE = 17;
};
struct Kind {
  static constexpr int UNDEFINED = 0, NONE = 1, FALSE = 2, TRUE = 3, INTEGER = 4, REAL = 5, TEXT = 6,
                       DATE = 8, LIST = 9, OBJECT = 10, BYTES = 12;
};

}  // namespace platform::amf
