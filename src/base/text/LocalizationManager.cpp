#include "base/text/LocalizationManager.h"

#include "base/record/BitVector.h"

namespace base {

using Tokens = std::map<std::string, std::string>;

struct Languages {
  std::map<std::string, Tokens> all;
  std::string language = LocalizationManager::DEFAULT_LANGUAGE;
  Tokens* tokens = &all[language];
  std::optional<std::string> pictureSuffix;

  void Use(const std::string& name) {
    language = name;
    tokens = &all[name];
  }
};
static Languages& State() { return Context::Of<Languages>(); }

std::string Lang(const std::string& token) {
  const Tokens& tokens = *State().tokens;
  const auto found = tokens.find(token);
  return found == tokens.end() ? token : found->second;
}

std::string LangAfter(int number, const std::string& token) {
  const Tokens& tokens = *State().tokens;
  const int ones = std::abs(number) % 10;
  const bool isTeen = std::abs(number) / 10 % 10 == 1;
  // Where a few have a form of their own, 21 is like 1.
  const bool hasFew = tokens.count(token + "-few");
  const bool isOne = hasFew ? ones == 1 && !isTeen : std::abs(number) == 1;
  const bool isFew = ones >= 2 && ones <= 4 && !isTeen;
  const auto form = tokens.find(token + (isOne ? "-one" : hasFew && isFew ? "-few" : "-many"));
  return form == tokens.end() ? Lang(token) : form->second;
}

void LocalizationManager::SetLanguage(const std::string& language) { State().Use(language); }

const std::string& LocalizationManager::Language() { return State().language; }

std::string LocalizationManager::Nearest(const std::string& language) {
  const std::string family = language.substr(0, language.find('_')) + "_";
  std::string nearest = DEFAULT_LANGUAGE;
  for (const auto& [name, tokens] : State().all)
    if (!tokens.empty() && nearest != language && name.starts_with(family)) nearest = name;
  return nearest;
}

void LocalizationManager::RegisterToken(const std::string& token, const std::string& text) {
  (*State().tokens)[token] = text;
}

void LocalizationManager::RegisterBundle(const Bundle& bundle, const std::string& prefix,
                                         const std::string& suffix) {
  for (const auto& [key, text] : bundle) {
    const std::string token = prefix + key + suffix;
    const auto [present, isNew] = State().tokens->try_emplace(token, text);
    if (isNew) continue;
    Log::Warn("Duplicate token found in localization manager, Token=" + token + " Values=" + present->second +
              ", " + text);
    present->second = text;
  }
}

static void ReadBundle(BitVector::Reader& in, const std::string& prefix, const std::string& suffix) {
  LocalizationManager::Bundle bundle;
  if (const auto tokens = in.GetHash<std::string, Var>(EDataType::STRING, EDataType::STRING))
    for (const auto& [key, text] : *tokens)
      if (!IsNull(text)) bundle.emplace(key, ToText(text));
  LocalizationManager::RegisterBundle(bundle, prefix, suffix);
}

void LocalizationManager::RegisterBinary(const Bytes& bundle, const std::string& prefix,
                                         const std::string& suffix) {
  BitVector::Reader in(bundle);
  in.GetByte();
  for (int unused = 0; unused < 3; ++unused) in.GetString();
  ReadBundle(in, prefix, suffix);
}

void LocalizationManager::RegisterMultiBinary(const Bytes& bundles) {
  BitVector::Reader in(bundles);
  for (int left = in.GetInt().value_or(0); left > 0; --left) {
    in.GetByte();
    in.GetString();
    const std::string prefix = in.GetString().value_or(""), suffix = in.GetString().value_or("");
    ReadBundle(in, prefix, suffix);
  }
}

static void ReadPack(BitVector::Reader in) {
  for (int languages = in.GetInt().value_or(0); languages > 0; --languages) {
    State().Use(in.GetString().value_or(""));
    in.GetString();
    for (int bundles = in.GetInt().value_or(0); bundles > 0; --bundles) {
      const std::string prefix = in.GetString().value_or(""), suffix = in.GetString().value_or("");
      in.GetInt();
      ReadBundle(in, prefix, suffix);
    }
  }
}

void LocalizationManager::RegisterLangBinary(const Bytes& pack) {
  const std::string former = Language();
  try {
    ReadPack(BitVector::Reader(pack));
  } catch (...) {
    State().Use(former);
    throw;
  }
  State().Use(former);
}

std::string LocalizationManager::GetGfxId(const std::string& id) {
  std::optional<std::string>& suffix = State().pictureSuffix;
  if (!suffix) suffix = UseMultilingualFont() ? "_" + Language().substr(0, Language().find('_')) : "";
  return id + *suffix;
}

}  // namespace base
