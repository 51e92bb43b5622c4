#include "panel_fixture.h"
#include "player/config/sprite_atlas_manager.h"
#include "ui/release_manager.h"

namespace {

using SharedAssets = PanelFixture;

TEST_F(SharedAssets, SpritesOfAnAtlasLastUntilItIsUnloaded) {
  SpriteAtlasManager& atlases = SpriteAtlasManager::Instance();
  const auto badge = atlases.GetSprite("ABBadge", "1");
  ASSERT_TRUE(badge);
  EXPECT_EQ(atlases.GetSprite("ABBadge", "1"), badge);
  const auto other = atlases.GetSprite("ABBadge_2", "1");
  atlases.UnloadAtlas("ABBadge");
  EXPECT_NE(atlases.GetSprite("ABBadge", "1"), badge);
  EXPECT_EQ(atlases.GetSprite("ABBadge_2", "1"), other) << "another atlas, though its name begins alike";
}

TEST_F(SharedAssets, AnswersComeWhenTheyAreDue) {
  ReleaseManager& assets = ReleaseManager::Instance();
  const auto say = [this](const char* word) { return [this, word](auto&&...) { story += word; }; };
  const std::function<void()> missing = [this] { story += "missing "; };
  assets.LoadPrefab("", nullptr, {}, say("none "), missing);
  assets.LoadJson("NoSuchConfig", {}, say("none "), missing);
  assets.LoadPrefab("Badge", nullptr, {}, say("made "), missing);
  EXPECT_EQ(TakeLog(), "missing ");
  Run(0.03);
  EXPECT_EQ(TakeLog(), "made ");

  // The parent is destroyed before the new object is ready. So the callback must not be called.
  Node* parent = Node::Create("parent", UIKit::Root().node);
  assets.LoadPrefab("Badge", parent, {}, say("made "), missing);
  parent->Destroy();
  Run(0.03);
  EXPECT_EQ(TakeLog(), "");
}

}  // namespace
