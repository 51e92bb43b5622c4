#include "gateway/play/slot_machine.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/ThemeCommon/collecting.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "tables_fixture.h"

struct DrumMachine_10059 : TablesTest {};

// A wild that wins covers its whole reel, but must not hide symbols that pay.
TEST_F(DrumMachine_10059, WildsHideNeitherCoinsNorDrumsThatPay) {
  constexpr std::int32_t kScene = 1059, kGoldDrum = 34, kCoin = 2000;
  constexpr int kTurns = 60;
  ServerPlayer().coins = 10'000'000'000;
  SitDown(kScene);
  int grown = 0, drums = 0;
  const auto look = [&](const auto& game) {
    grown += int(game.winPos.size());
    for (const auto& reel : game.wheel->reels) drums += int(std::ranges::count(reel->symbols, kGoldDrum));
    for (const auto& at : game.winPos)
      for (const std::int32_t symbol : game.wheel->reels.at(std::size_t(at->x))->symbols)
        EXPECT_TRUE(symbol != kGoldDrum && symbol <= kCoin) << symbol;
  };
  for (int i = 0; i < kTurns; ++i) {
    Want("drums 0");
    look(*Spin(30000).themeInfo);
    Ask(CMD_COLLECT_COIN, Req_CollectCoin{.collectType = 1});
    while (machine->spin->freeGame->freeSpins > 0) {
      const Rsp_Spin& spin = Spin(30000);
      look(*spin.freeGame);
      if (spin.featureList.back() == FEATURE_BONUS_GAME) Ask(CMD_COLLECT_COIN, Req_CollectCoin{.collectType = 1});
    }
    Ask(CMD_COLLECT_COIN, Req_CollectCoin{.collectType = 0});
  }
  EXPECT_GT(grown, 20);
  EXPECT_GT(drums, 20);
}

TEST_F(DrumMachine_10059, ADrumThatOpensIsOnTheReels) {
  constexpr std::int32_t kScene = 1059, kBlue = 31, kRed = 33;
  constexpr int kTurns = 20;
  ServerPlayer().coins = 10'000'000'000;
  SitDown(kScene);
  for (const auto& [wish, drum] : {std::pair("drums 1", kBlue), std::pair("pick", kRed)})
    for (int i = 0; i < kTurns; ++i) {
      Want(wish);
      const auto& reels = Spin(30000).themeInfo->wheel->reels;
      EXPECT_TRUE(std::ranges::any_of(reels, [&](const auto& reel) {
        return std::ranges::count(reel->symbols, drum) > 0;
      })) << wish;
      Ask(CMD_COLLECT_COIN, Req_CollectCoin{.collectType = 1});
    }
}
