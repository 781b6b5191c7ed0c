// The sentences that the game puts together from texts. Nobody sees them in the texts alone, so the tool
// joins them as the game does.
#pragma once

#include "content/tool/Texts.h"

namespace content {

// No text may be missing, no mark may stand twice.
void CheckSentences(const Tables& tables, const Texts& texts, const std::string& locale,
                    std::vector<std::string>& faults);

// All of them, to be read aloud.
std::string Sentences(const Tables& tables, const Texts& texts, const std::string& locale);

}  // namespace content
