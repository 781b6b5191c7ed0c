// How often this thread has taken memory.
#pragma once

#include <cstddef>

size_t Allocations();
