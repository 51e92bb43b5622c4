#include <gtest/gtest.h>

#include "api/base_classes.h"
#include "api/quest.h"
#include "api/storage.h"
#include "engine/frame.h"

namespace {

TEST(GameApp, HoldsEveryPartFromTheFirstAccessOn) {
  Engine engine;
  EXPECT_TRUE(GameApp::Interface().GetSystem<IStorageSystem>());
  EXPECT_TRUE(GameApp::Interface().GetModel<IQuestModel>());
  EXPECT_EQ(&GameApp::Interface(), &GameApp::Interface());
}

}  // namespace
