#include "content/tool/Sentences.h"

#include <regex>

namespace content {

namespace {

// "{unit-named~{db.units-4-name}}": the innermost first, and what stands behind a "~" is filled in.
std::string Joined(const Row& row, const Texts& texts, const std::string& locale) {
  std::string sentence = Unescaped(row.Text("sentence"));
  for (size_t open; (open = sentence.rfind('{')) != std::string::npos;) {
    const size_t close = sentence.find('}', open);
    if (close == std::string::npos) row.Fail("'" + sentence.substr(open) + "' never ends");
    const std::vector<std::string> parts = Split(sentence.substr(open + 1, close - open - 1), '~');
    const std::string* text = texts.Find(locale, parts[0]);
    if (!text) row.Fail("'" + parts[0] + "' has no text");
    std::string filled = *text;
    for (size_t i = 1; i < parts.size(); i++) {
      const std::string mark = "{" + std::to_string(i - 1) + "}";
      for (size_t at; (at = filled.find(mark)) != std::string::npos;)
        filled.replace(at, mark.size(), parts[i]);
    }
    if (filled.find('{') != std::string::npos) row.Fail("'" + parts[0] + "' wants more to be filled in");
    sentence.replace(open, close + 1 - open, filled);
  }
  return sentence;
}

size_t Count(const std::string& text, std::string_view mark) {
  size_t count = 0;
  for (size_t at = text.find(mark); at != std::string::npos; at = text.find(mark, at + mark.size())) count++;
  return count;
}

}  // namespace

void CheckSentences(const Tables& tables, const Texts& texts, const std::string& locale,
                    std::vector<std::string>& faults) {
  static const std::regex twice("[.!?:,] ?[.!?:,]"), meant("\\.\\.\\.|!!!"), stammer("\\b(\\w+) \\1\\b");
  ForEachRow(tables, "sentences", faults, [&](const Row& row) {
    const std::string sentence = Joined(row, texts, locale);
    const auto fail = [&](const std::string& what) {
      row.Fail(what + " in \"" + sentence + "\" (" + locale + ")");
    };
    std::smatch found;
    const std::string plain = std::regex_replace(sentence, meant, "");
    if (std::regex_search(plain, found, twice)) fail("two marks '" + found.str() + "'");
    if (std::regex_search(plain, found, stammer)) fail("'" + found.str() + "'");
    if (locale.starts_with("es"))
      for (const auto& [opens, closes] : {std::pair("¡", "!"), {"¿", "?"}})
        if (Count(plain, opens) != Count(plain, closes)) fail(std::string("a lonely '") + closes + "'");
  });
}

std::string Sentences(const Tables& tables, const Texts& texts, const std::string& locale) {
  std::string all;
  for (const Row& row : tables.Rows("sentences")) {
    std::string sentence = Joined(row, texts, locale);
    for (size_t at; (at = sentence.find('\n')) != std::string::npos;) sentence.replace(at, 1, " / ");
    all += row.Text("where") + std::string(std::max<int>(1, 34 - int(row.Text("where").size())), ' ') +
           sentence + "\n";
  }
  return all;
}

}  // namespace content
