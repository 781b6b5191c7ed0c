// The small files that a build embeds beside the database and the texts.
#pragma once

#include "content/tool/Database.h"
#include "content/tool/Secrets.h"

namespace content {

// What a new player owns: the file that the client embeds and the server answers from.
Bytes NewPlayer(const Tables& tables, const Database& database, std::string_view edition,
                std::vector<std::string>& faults);

// A cloud of particles as an XML document:
//   <particles most="90" blending="add">
//     <life value="0.5" variance="0.2"/> <speed …/> <angle …/> <gravity value="0"/>
//     <size value="46" variance="14" end="8"/> <colour value="FFE08A" alpha="0.9" end="F2434F" endAlpha="0"/>
//   </particles>
Bytes Particles(const Row& row);

// Addresses, ids and keys as an XML document.
Bytes Configuration(const Tables& tables, Secrets& secrets);

}  // namespace content
