// How often the program has asked for memory with `new`, on all threads.
#pragma once
#include <cstdint>

int64_t Allocations();
