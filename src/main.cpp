#include "engine/core/Log.h"

int main() { return sixfold::Log::ErrorCount() > 0 ? 1 : 0; }
