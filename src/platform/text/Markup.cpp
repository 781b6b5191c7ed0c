#include "platform/text/Markup.h"

namespace platform {

static std::string Unescaped(std::string_view text) {
  constexpr std::pair<Literal, char> kEntities[] = {{"&amp;", '&'},  {"&lt;", '<'},   {"&gt;", '>'},
                                                    {"&quot;", '"'}, {"&#39;", '\''}, {"&apos;", '\''}};
  std::string plain;
  while (!text.empty()) {
    size_t taken = 1;
    char c = text[0];
    for (const auto& [entity, meaning] : kEntities)
      if (text.substr(0, entity.size()) == entity) {
        taken = entity.size();
        c = meaning;
      }
    plain += c;
    text.remove_prefix(taken);
  }
  return plain;
}

ColouredText ReadMarkup(std::string_view markup, uint32_t colour) {
  ColouredText read;
  std::vector<uint32_t> open = {colour};
  while (!markup.empty()) {
    const size_t tag = std::min(markup.find('<'), markup.size());
    read.text += Utf16(Unescaped(markup.substr(0, tag)));
    markup.remove_prefix(tag);
    const size_t end = markup.find('>');
    if (end == std::string_view::npos) break;
    const std::string_view name = markup.substr(1, end - 1);
    markup.remove_prefix(end + 1);

    if (name.substr(0, 4) == "font") {
      const size_t hash = name.find('#');
      const std::string digits(hash == std::string_view::npos ? "" : name.substr(hash + 1, 6));
      open.push_back(digits.empty() ? open.back() : uint32_t(std::strtoul(digits.c_str(), nullptr, 16)));
    } else if (name == "/font" && open.size() > 1) {
      open.pop_back();
    }
    read.colours.push_back({int(read.text.size()), open.back()});
  }
  return read;
}

}  // namespace platform
