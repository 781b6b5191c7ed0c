// What must hold between the records, so that the game can be played. Each broken rule gives a line that says
// which row breaks it and why.
#pragma once

#include "content/tool/Texts.h"

namespace content {

void CheckDatabase(const Tables& tables, const Database& database, std::vector<std::string>& faults);

// The names in a list of needed/, braces spread out.
std::vector<std::string> Needed(const std::string& file);

// Whether the game finds all names that it asks for.
void CheckTexts(const std::string& needed, const Texts& texts, const Database& database,
                std::vector<std::string>& faults);
void CheckFrames(const std::string& needed, const std::string& edition,
                 const std::vector<std::string>& frames, std::vector<std::string>& faults);

// Reads the database again and compares: an error in the stream would silently cost the rest of its block.
void CheckStream(const Bytes& stream, const Database& database, std::vector<std::string>& faults);

}  // namespace content
