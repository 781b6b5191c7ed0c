// How often this thread has taken memory with `new`.
#pragma once

#include <cstddef>

size_t Allocations();
