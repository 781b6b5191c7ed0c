/*
 * Reads JSON text into Var and writes Var as JSON text. Reading follows the parser's events:
 * JsonReader keeps a stack of the containers still open, and a value goes into the innermost one
 * or becomes the root. Writing walks the value recursively and appends to one string. Both limit
 * the depth; beyond it ParseJson() returns a Failure, while WriteJson() throws.
 */
#include "platform/data/Json.h"

#include <nlohmann/json.hpp>

#include "platform/data/Encoding.h"

namespace platform {

constexpr size_t kDeepest = 200;

// Builds the value from what the parser meets.
class JsonReader : public nlohmann::json_sax<nlohmann::json> {
 public:
  Var root;
  std::string error;

  bool null() override { return Add(nullptr); }
  bool boolean(bool value) override { return Add(value); }
  bool number_integer(int64_t value) override { return Add(value); }
  // Numbers without a minus sign arrive here. Above INT64_MAX they become double and may lose
  // digits: 9223372036854775809 turns into 9223372036854775808.
  bool number_unsigned(uint64_t value) override {
    return value > INT64_MAX ? Add(double(value)) : Add(int64_t(value));
  }
  bool number_float(double value, const std::string&) override { return Add(value); }
  bool string(std::string& value) override { return Add(std::move(value)); }
  bool binary(nlohmann::json::binary_t&) override { return false; }
  // Adds the member with null at once; Add() fills in the value that follows. A repeated name adds
  // a second member.
  bool key(std::string& name) override {
    std::get<Ref<Bag>>(fOpen.back())->emplace_back(std::move(name), nullptr);
    return true;
  }
  bool start_object(size_t) override { return Open(Make<Bag>()); }
  bool start_array(size_t) override { return Open(Make<Vars>()); }
  bool end_object() override { return Close(); }
  bool end_array() override { return Close(); }
  // The parser's own message quotes the text, which may hold secrets.
  bool parse_error(size_t position, const std::string&, const nlohmann::json::exception&) override {
    error = "not understood at byte " + std::to_string(position);
    return false;
  }

 private:
  bool Add(Var value) {
    if (fOpen.empty())
      root = std::move(value);
    else if (const Ref<Vars>* list = std::get_if<Ref<Vars>>(&fOpen.back()))
      (*list)->push_back(std::move(value));
    else
      std::get<Ref<Bag>>(fOpen.back())->back().second = std::move(value);
    return true;
  }
  bool Open(const Var& holder) {
    // Joins its parent before it becomes the innermost itself. Stack and tree share the container
    // through its Ref, so later items show up in both.
    Add(holder);
    fOpen.push_back(holder);
    // 200 open containers are allowed, the 201st stops the parser. That way parse_error() isn't
    // called, so the reason is set here.
    if (fOpen.size() <= kDeepest) return true;
    error = "nested too deeply";
    return false;
  }
  bool Close() {
    fOpen.pop_back();
    return true;
  }

  std::vector<Var> fOpen;  // lists and bags not yet ended, outermost first
};

Result<Var> ParseJson(std::string_view text) {
  JsonReader reader;
  // Empty text fails too, and so does anything but white space after the first value.
  if (!nlohmann::json::sax_parse(text, &reader)) return Damaged("JSON", reader.error);
  return reader.root;
}

static std::string Quoted(std::string_view text) {
  std::string quoted = "\"";
  for (size_t at = 0; at < text.size();) {
    const char32_t letter = NextCodePoint(text, at);
    if (letter < ' ' || (letter >= 0xD800 && letter < 0xE000)) {
      char code[8];
      std::snprintf(code, sizeof code, "\\u%04x", unsigned(letter));
      quoted += code;
    } else {
      if (letter == '"' || letter == '\\') quoted += '\\';
      AppendUtf8(quoted, letter);
    }
  }
  return quoted + "\"";
}

static void Write(std::string& json, const Var& value, size_t depth) {
  // Also stops at a list that holds itself. Nesting that ParseJson() accepts fits: of 200 nested
  // lists the innermost has depth 199, its items 200.
  if (depth > kDeepest) throw std::invalid_argument("Value is nested too deeply for JSON");
  if (IsNull(value)) {
    json += "null";
  } else if (const Ref<Vars>* list = std::get_if<Ref<Vars>>(&value)) {
    json += '[';
    for (const Var& item : **list) {
      // An opening bracket at the end means that no item was written yet, so no comma is due.
      if (json.back() != '[') json += ',';
      Write(json, item, depth + 1);
    }
    json += ']';
  } else if (const Ref<Bag>* bag = std::get_if<Ref<Bag>>(&value)) {
    json += '{';
    for (const auto& [name, member] : **bag) {
      if (json.back() != '{') json += ',';
      json += Quoted(name) + ":";
      Write(json, member, depth + 1);
    }
    json += '}';
  } else if (const std::string* text = std::get_if<std::string>(&value)) {
    json += Quoted(*text);
  } else if (const Bytes* bytes = std::get_if<Bytes>(&value)) {
    json += Quoted(Base64(*bytes));
  } else {
    // Times 0, infinity becomes NaN and a finite number 0, so one test finds both kinds of number
    // that JSON lacks.
    json += std::holds_alternative<Ref<Object>>(value) || std::isnan(ToNumber(value) * 0) ? "null"
                                                                                          : ToText(value);
  }
}

std::string WriteJson(const Var& value) {
  std::string json;
  Write(json, value, 0);
  return json;
}

}  // namespace platform
