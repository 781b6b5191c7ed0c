// All that the server remembers, as tables, and what stands in them on the first day. A stored world comes
// from whichever build was played last, so no step ever changes: other tables take a step of their own.
#pragma once

#include <vector>

namespace server {

extern const std::vector<const char*> kSchemaSteps;

}  // namespace server
