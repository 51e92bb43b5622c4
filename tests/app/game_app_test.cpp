#include <gtest/gtest.h>

#include "app/bases.h"
#include "app/interfaces/quest.h"
#include "app/interfaces/storage.h"
#include "engine/frame.h"

namespace {

TEST(GameApp, HoldsEveryPartFromTheFirstAccessOn) {
  Engine engine;
  EXPECT_TRUE(GameApp::Interface().GetSystem<IStorageSystem>());
  EXPECT_TRUE(GameApp::Interface().GetModel<IQuestModel>());
  EXPECT_EQ(&GameApp::Interface(), &GameApp::Interface());
}

}  // namespace
