#include "data/ConfigManager.h"

#include <gtest/gtest.h>

#include "data/configs/ConfigTables.h"

namespace sixfold {
TEST(ConfigManager, Smoke) { EXPECT_EQ(ConfigManager::GetMaxLevel(), 100); }
}
