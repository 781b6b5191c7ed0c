// The words in pictures. What is drawn names them in English, and others say them in their language:
// "word Go! size=72" is drawn as "word Вперёд! size=72".
#pragma once

#include <functional>
#include <string>

namespace content {

using Wording = std::function<std::string(const std::string& draw, const std::string& locale)>;

}  // namespace content
