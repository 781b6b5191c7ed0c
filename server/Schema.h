// All that the server remembers, as tables, and what stands in them on the first day.
#pragma once

namespace server {

extern const char* const kSchema;

}  // namespace server
