// The small files that a build embeds beside the database and the texts.
#pragma once

#include "content/tool/Database.h"
#include "content/tool/Secrets.h"

namespace content {

// What a new player owns: the file that the client embeds and the server answers from.
Bytes NewPlayer(const Tables& tables, const Database& database, std::string_view edition,
                std::vector<std::string>& faults);

// Addresses, ids and keys as an XML document.
Bytes Configuration(const Tables& tables, Secrets& secrets);

}  // namespace content
