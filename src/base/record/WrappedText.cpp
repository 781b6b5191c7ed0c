#include "base/record/WrappedText.h"

#include "base/RNG.h"
#include "base/record/BitVector.h"
#include "platform/data/Encoding.h"

namespace base {

std::string WrapText(const std::string& text) {
  BitVector::Writer out;
  out.AddInt(RNG::GetRandomInt(0, 100));
  out.AddBool(RNG::GetRandomInt(0, 2) == 1);
  out.AddInt(RNG::GetRandomInt(0, 100), 7);
  out.AddString(text);
  return platform::Base64(out.GetBytes());
}

std::string UnwrapText(const std::string& wrapped) {
  const std::optional<Bytes> bytes = platform::FromBase64(wrapped);
  if (!bytes) throw std::invalid_argument("This is no wrapped text");
  BitVector::Reader in(*bytes);
  in.GetInt();
  in.GetBool();
  in.GetInt(7);
  return in.GetString().value_or("");
}

}  // namespace base
