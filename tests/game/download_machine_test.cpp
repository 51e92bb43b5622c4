// A machine that is not on the device yet.

#include "base/files/file_io.h"
#include "engine/folders.h"
#include "game_fixture.h"
#include "gateway/stand_in.h"

namespace {

TEST_F(WholeGame, APressedMachineIsDownloadedAndOpens) {
  const std::string modules = Folders::Data() + "/modules", art = modules + "/10000/machine/art";
  Files::MakeFolderOf(art);
  Files::Write(art, std::string(3 << 20, 'x'));
  OfferModules(modules);
  game.Until("BtnLogin");
  game.Tap("BtnLogin");
  game.Until("GameEntry_1000/nLabel4");
  game.Wait(0.1);  // the banners above it push it down
  game.Tap("GameEntry_1000");
  game.Until("UILobbyXZTip/lProgress");
  game.Until("ButtonSpin");
  EXPECT_EQ(Files::Read(Folders::Persistent() + "/AssetBundles/Android/machine/art").size(), 3u << 20);
  EXPECT_EQ(failures, std::vector<std::string>{});
}

}  // namespace
