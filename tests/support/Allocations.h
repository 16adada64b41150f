// How often the program has asked for memory with `new`, on all threads.
#pragma once
#include <cstdint>

int64_t Allocations();
int64_t AllocationsOnThisThread();  // where other threads work at their own pace, as a video's decoder does
