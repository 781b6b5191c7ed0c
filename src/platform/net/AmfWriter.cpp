/*
 * Builds a packet from calls and answers. Each body is written on its own, starting in the plain
 * form and switching to the newer one for its values, and is appended to the collected messages
 * only when complete. The frame with the count is put around them when the bytes are asked for.
 * Nothing is written as a reference, so a value that occurs twice is written twice.
 */
#include <cstring>

#include "platform/net/Amf.h"
#include "platform/net/AmfKinds.h"

namespace platform {

using namespace amf;

namespace {

constexpr int64_t kLongest = (1 << 28) - 1;  // what a length can say
// In Reader's terms, bit by bit from the lowest: the object itself, not a reference; a new layout;
// no class that writes itself; free members. The count above these bits is 0, so no fixed names
// follow.
constexpr uint8_t kFreeMembersOnly = 0x0B;

struct Writer {
  Bytes& out;
  int depth = 0;

  void Length(size_t length) {
    if (length > size_t(kLongest)) throw std::invalid_argument("Too long for a remote call");
    // The low bit says that the content follows instead of a reference: length 3 is written as 7.
    Number(uint32_t(length) << 1 | 1);
  }
  void Number(uint32_t n) {  // 29 bits: seven a byte, eight in a fourth
    if (n >= 1 << 21) {
      for (const int shift : {22, 15, 8}) out.push_back(uint8_t(n >> shift | 0x80));
      out.push_back(uint8_t(n));
      return;
    }
    // Leading groups that are zero are left out: 300 becomes 0x82 0x2C, while 5 is the single byte
    // 0x05.
    for (const int shift : {14, 7})
      if (n >> shift) out.push_back(uint8_t(n >> shift | 0x80));
    out.push_back(n & 0x7F);
  }
  void Text(std::string_view text) {
    Length(text.size());
    out.Append(text);
  }
  void Real(double value) {
    uint64_t bits;
    std::memcpy(&bits, &value, sizeof bits);
    out.AppendWord(bits, 8);
  }
  void Value(const Var& value) {
    // A list that contains itself ends here too, as it would otherwise be written without end.
    if (++depth > kDeepest) throw std::invalid_argument("Nested too deeply for a remote call");
    if (IsNull(value))
      out.push_back(Kind::NONE);
    else
      std::visit(*this, static_cast<const Var::variant&>(value));
    --depth;
  }

  void operator()(std::monostate) {}
  void operator()(bool value) { out.push_back(value ? Kind::TRUE : Kind::FALSE); }
  void operator()(int64_t value) {
    // Beyond 29 signed bits the number travels as a double: 268435455 still fits, 268435456
    // doesn't.
    if (value < -(kLongest + 1) || value > kLongest) return (*this)(double(value));
    out.push_back(Kind::INTEGER);
    // Keeps the low 29 bits, sign included, so -1 is written as 0x1FFFFFFF.
    Number(uint32_t(value) & 0x1FFFFFFF);
  }
  void operator()(double value) {
    out.push_back(Kind::REAL);
    Real(value);
  }
  void operator()(const std::string& text) {
    out.push_back(Kind::TEXT);
    Text(text);
  }
  void operator()(Date date) {
    out.push_back(Kind::DATE);
    Length(0);
    Real(double(date.ms));
  }
  void operator()(const Bytes& bytes) {
    out.push_back(Kind::BYTES);
    Text(bytes.Text());
  }
  void operator()(const Ref<Vars>& list) {
    out.push_back(Kind::LIST);
    Length(list->size());
    // An empty name ends the named members of a list, of which there are none; ReadAmfPacket
    // refuses lists that have some.
    Text("");
    for (const Var& item : *list) Value(item);
  }
  void operator()(const Ref<Bag>& members) {
    out.push_back(Kind::OBJECT);
    out.push_back(kFreeMembersOnly);
    Text("");
    for (const auto& [name, value] : *members) {
      // An empty name marks the end of the object, so such a member would cut it short.
      if (name.empty()) throw std::invalid_argument("A member without a name in a remote call");
      Text(name);
      Value(value);
    }
    Text("");
  }
  void operator()(const Ref<Object>& object) {
    throw std::invalid_argument("No kind for a remote call: " + ClassName(*object));
  }
};

}  // namespace

static void AppendShortText(Bytes& out, std::string_view text) {
  if (text.size() > 0xFFFF) throw std::invalid_argument("Too long a name for a remote call");
  out.AppendWord(text.size(), 2);
  out.Append(text);
}

void AmfPacket::addCall(std::string_view method, std::string_view reply, const Vars& arguments) {
  Bytes body{uint8_t(Plain::LIST)};
  body.AppendWord(arguments.size(), 4);
  for (const Var& argument : arguments) {
    body.push_back(Plain::VALUE);
    Writer{body}.Value(argument);
  }
  Add(method, reply, body);
}

void AmfPacket::addAnswer(std::string_view target, const Var& value) {
  Bytes body{uint8_t(Plain::VALUE)};
  Writer{body}.Value(value);
  Add(target, "null", body);
}

void AmfPacket::Add(std::string_view target, std::string_view reply, const Bytes& body) {
  // The count has two bytes in the packet.
  if (fCount == 0xFFFF) throw std::length_error("Too many remote calls at once");
  // Both names are checked while the message is still apart, so one that is too long leaves the
  // packet unchanged.
  Bytes message;
  AppendShortText(message, target);
  AppendShortText(message, reply);
  message.AppendWord(body.size(), 4);
  fMessages.Append(message);
  fMessages.Append(body);
  ++fCount;
}

Bytes AmfPacket::bytes() const {
  Bytes packet;
  packet.AppendWord(3, 2);
  packet.AppendWord(0, 2);
  packet.AppendWord(fCount, 2);
  packet.Append(fMessages);
  return packet;
}

}  // namespace platform
