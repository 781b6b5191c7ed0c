/*
 * Turns the bytes of a packet back into messages, or into nothing as soon as one part can't be
 * read. The packet's frame is read straight from the bytes, and each body gets a Reader of its
 * own, so references never reach from one message into another. A body starts in the plain form
 * and may switch to the newer one, where texts, values and object layouts are numbered as they
 * appear and later named by number. Depth and copied size are counted throughout, and going beyond
 * either limit throws Unreadable, as bad bytes do.
 */
#include <cstring>

#include "platform/net/Amf.h"
#include "platform/net/AmfKinds.h"

namespace platform {

using namespace amf;

namespace {

constexpr size_t kMostCopied = 64 << 20;  // a few bytes of references can stand for any size
constexpr uint32_t kUnknownLength = 0xFFFFFFFF;

struct Unreadable : std::runtime_error {
  Unreadable() : runtime_error("unreadable") {}
};

// Reads one message. References to what came before count as copies, in size and in depth.
class Reader {
 public:
  explicit Reader(ByteReader& in) : fIn(in) {}

  Var PlainValue() {
    const Nesting nesting(*this);
    switch (Byte()) {
      case Plain::NUMBER: return Number(Real());
      case Plain::BOOL: return Byte() != 0;
      case Plain::TEXT: return std::string(Take(Word(2)));
      case Plain::OBJECT: return PlainObject();
      case Plain::NONE:
      case Plain::UNDEFINED: return nullptr;
      case Plain::LIST: {
        const Ref<Vars> list = Make<Vars>();
        // The announced count reserves nothing: every item takes at least one byte, so a count
        // larger than the data ends in a throw at the first missing item.
        for (uint64_t count = Word(4); count > 0; --count) list->push_back(PlainValue());
        return list;
      }
      case Plain::VALUE: return Value();
    }
    throw Unreadable();
  }

 private:
  struct Known {
    Var value;
    size_t size = 0;
    int height = -1;  // -1 while it is being read: a reference from inside would be a cycle
  };
  struct Layout {
    std::vector<std::string> names;
    bool hasFreeMembers;
  };
  // Goes one level deeper for as long as it lives, also when an exception passes through. Both
  // value forms use it, so they share one limit.
  struct Nesting {
    Reader& reader;
    explicit Nesting(Reader& r) : reader(r) { reader.Reach(++reader.fDepth); }
    ~Nesting() { --reader.fDepth; }
  };

  void Reach(int depth) {
    if (depth > kDeepest) throw Unreadable();
    fReached = std::max(fReached, depth);
  }
  void Count(size_t size) {
    fSize += size;
    if (fSize > kMostCopied) throw Unreadable();
  }

  std::string_view Take(uint64_t count) {
    const std::string_view bytes = fIn.Take(size_t(count));
    if (fIn.IsBroken()) throw Unreadable();
    return bytes;
  }
  uint64_t Word(int count) {
    const uint64_t word = fIn.Word(count);
    if (fIn.IsBroken()) throw Unreadable();
    return word;
  }
  int Byte() { return int(Word(1)); }
  // Seven bits a byte, the high bit saying that more follow, and all eight of a fourth: 21 + 8 =
  // 29 bits. The bytes 0x82 0x2C give 2 * 128 + 44 = 300.
  uint32_t ShortNumber() {
    uint32_t n = 0;
    for (int i = 0; i < 3; ++i) {
      const int byte = Byte();
      n = n << 7 | uint32_t(byte & 0x7F);
      if (byte < 0x80) return n;
    }
    return n << 8 | uint32_t(Byte());
  }
  double Real() {
    const uint64_t bits = Word(8);
    double value;
    std::memcpy(&value, &bits, sizeof value);
    return value;
  }
  static Var Number(double value) {
    // Not-a-number and the infinities fail the first comparison and so stay doubles; they never
    // reach the conversion to an integer.
    const bool isWhole = std::abs(value) <= double(1LL << 53) && value == std::trunc(value);
    return isWhole ? Var(int64_t(value)) : Var(value);
  }

  std::string Text() {
    const uint32_t head = ShortNumber();
    // A clear low bit means a reference, with the index in the other bits: 6 is text number 3.
    // With the bit set they are the length of a text that follows.
    if (!(head & 1)) {
      if (head >> 1 >= fTexts.size()) throw Unreadable();
      Count(fTexts[head >> 1].size());
      return fTexts[head >> 1];
    }
    std::string text(Take(head >> 1));
    // Empty texts get no number. Storing them would shift the index of every later text.
    if (!text.empty()) fTexts.push_back(text);
    return text;
  }

  Var Value() {
    const Nesting nesting(*this);
    // Each value counts as one, because a list of nulls would otherwise cost nothing however often
    // it is referred to.
    Count(1);
    const int kind = Byte();
    switch (kind) {
      case Kind::UNDEFINED:
      case Kind::NONE: return nullptr;
      case Kind::FALSE: return false;
      case Kind::TRUE: return true;
      // Moves the 29-bit sign up to bit 31 and back: 0x1FFFFFFF becomes 0xFFFFFFF8 and then -1.
      case Kind::INTEGER: return int64_t(int32_t(ShortNumber() << 3) >> 3);
      case Kind::REAL: return Number(Real());
      case Kind::TEXT: return Text();
      case Kind::DATE:
      case Kind::LIST:
      case Kind::OBJECT:
      case Kind::BYTES: return Referable(kind);
    }
    throw Unreadable();
  }

  Var Referable(int kind) {
    const uint32_t head = ShortNumber();
    if (!(head & 1)) {
      if (head >> 1 >= fKnown.size() || fKnown[head >> 1].height < 0) throw Unreadable();
      const Known& known = fKnown[head >> 1];
      Count(known.size);
      Reach(fDepth + known.height);
      return known.value;
    }
    // The place is taken before the body is read, so values inside get higher numbers. Until the
    // body is complete its height stays -1, which is how a reference from within is recognised.
    const size_t index = fKnown.size(), sizeBefore = fSize;
    fKnown.emplace_back();
    // Measures only what lies beneath this value. A list at depth 2 that holds a list with a
    // number reaches depth 4, so its height is 2; a reference to it at depth 63 would reach 65 and
    // is refused. The greater mark is put back afterwards for the enclosing value.
    const int reachedBefore = std::exchange(fReached, fDepth);
    Known known{Body(kind, head >> 1)};
    known.height = fReached - fDepth;
    // Includes what references inside have added, so references to references count in full. A
    // list of nine numbers has size 9, and referring to it costs 1 + 9.
    known.size = fSize - sizeBefore;
    fReached = std::max(fReached, reachedBefore);
    // Stored by index, since reading the body may have grown the vector and moved its entries.
    return (fKnown[index] = std::move(known)).value;
  }

  Var Body(int kind, uint32_t head) {
    switch (kind) {
      case Kind::DATE: {
        const double ms = Real();
        // A time that is out of range or not a number becomes 0, as converting it to int64_t would
        // be undefined.
        return Date{std::abs(ms) < 1e17 ? int64_t(ms) : 0};
      }
      case Kind::LIST: return List(head);
      case Kind::OBJECT: return Members(head);
    }
    const std::string_view bytes = Take(head);
    Count(bytes.size());
    return Bytes(bytes);
  }

  Var List(uint32_t count) {
    if (!Text().empty()) throw Unreadable();  // a list with named members
    const Ref<Vars> list = Make<Vars>();
    while (count-- > 0) list->push_back(Value());
    return list;
  }

  Var Members(uint32_t head) {
    // With the low bit set a new layout follows; otherwise the other bits are the index of an
    // earlier one.
    const size_t layout = head & 1 ? ReadLayout(head >> 1) : head >> 1;
    if (layout >= fLayouts.size()) throw Unreadable();
    const Ref<Bag> members = Make<Bag>();
    for (size_t i = 0; i < fLayouts[layout].names.size(); ++i) {
      // The name is copied, and the layout looked up anew each time, because reading a member can
      // add layouts and move them all.
      const std::string name = fLayouts[layout].names[i];
      Count(name.size());
      members->emplace_back(name, Value());
    }
    if (!fLayouts[layout].hasFreeMembers) return members;
    for (std::string name = Text(); !name.empty(); name = Text()) members->emplace_back(name, Value());
    return members;
  }

  size_t ReadLayout(uint32_t head) {
    if (head & 1) throw Unreadable();  // a class that writes itself
    Text();                            // its name
    Layout layout{{}, (head & 2) != 0};
    for (uint32_t count = head >> 2; count > 0; --count) layout.names.push_back(Text());
    fLayouts.push_back(std::move(layout));
    return fLayouts.size() - 1;
  }

  Var PlainObject() {
    const Ref<Bag> members = Make<Bag>();
    while (true) {
      std::string name(Take(Word(2)));
      if (name.empty()) break;
      members->emplace_back(std::move(name), PlainValue());
    }
    if (Byte() != Plain::OBJECT_END) throw Unreadable();
    return members;
  }

  ByteReader& fIn;
  std::vector<std::string> fTexts;
  std::vector<Known> fKnown;
  std::vector<Layout> fLayouts;
  int fDepth = 0, fReached = 0;
  size_t fSize = 0;
};

}  // namespace

static std::string ReadShortText(ByteReader& in) { return std::string(in.Take(size_t(in.Word(2)))); }

static Var ReadBody(ByteReader& in) {
  const uint64_t length = in.Word(4);
  // Without a length the value itself has to show where it ends. With one, it must fill the length
  // exactly.
  if (length == kUnknownLength) return Reader(in).PlainValue();
  ByteReader body(in.Take(size_t(length)));
  const Var value = Reader(body).PlainValue();
  if (body.Left() > 0) throw Unreadable();
  return value;
}

std::optional<std::vector<AmfMessage>> ReadAmfPacket(std::string_view packet) {
  ByteReader in(packet);
  std::vector<AmfMessage> messages;
  try {
    if (const uint64_t version = in.Word(2); version != 0 && version != 3) return {};
    for (uint64_t headers = in.Word(2); headers > 0; --headers) {
      // Headers are read only to get past them; a bad one still makes the whole packet unreadable.
      ReadShortText(in);
      in.Word(1);
      ReadBody(in);
    }
    for (uint64_t count = in.Word(2); count > 0; --count) {
      // Braces guarantee evaluation from left to right, so the target is read before the reply.
      AmfMessage message{ReadShortText(in), ReadShortText(in), {}};
      message.value = ReadBody(in);
      messages.push_back(std::move(message));
    }
  } catch (const Unreadable&) {
    return {};
  }
  // Counts and short texts are read without throwing, so a packet that ends within them is noticed
  // here, as are bytes left over.
  if (in.IsBroken() || in.Left() > 0) return {};
  return messages;
}

}  // namespace platform
