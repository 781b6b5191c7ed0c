#include "content/tool/Sentences.h"

#include <regex>

namespace content {

namespace {

std::string Joined(const Row& row, const Texts& texts, const std::string& locale) {
  std::string sentence;
  const std::string pattern = Unescaped(row.Text("sentence"));
  for (size_t at = 0; at < pattern.size();) {
    const size_t open = std::min(pattern.find('{', at), pattern.size());
    sentence += pattern.substr(at, open - at);
    const size_t close = std::min(pattern.find('}', open), pattern.size());
    if (open == pattern.size()) break;
    const std::string token = pattern.substr(open + 1, close - open - 1);
    const std::string* text = texts.Find(locale, token);
    if (!text) row.Fail("'" + token + "' has no text in " + locale);
    sentence += *text;
    at = close + 1;
  }
  return sentence;
}

}  // namespace

void CheckSentences(const Tables& tables, const Texts& texts, std::vector<std::string>& faults) {
  static const std::regex twice("[.!?:,] ?[.!?:,]"), meant("\\.\\.\\.|!!!"), stammer("\\b(\\w+) \\1\\b");
  for (const std::string& locale : texts.Locales()) {
    ForEachRow(tables, "sentences", faults, [&](const Row& row) {
      const std::string sentence = Joined(row, texts, locale);
      std::smatch found;
      const std::string plain = std::regex_replace(sentence, meant, "");
      if (std::regex_search(plain, found, twice))
        row.Fail("two marks '" + found.str() + "' in \"" + sentence + "\" (" + locale + ")");
      if (std::regex_search(plain, found, stammer))
        row.Fail("'" + found.str() + "' in \"" + sentence + "\" (" + locale + ")");
    });
  }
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
