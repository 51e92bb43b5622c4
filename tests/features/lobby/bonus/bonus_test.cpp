#include "features/lobby/bonus/bonus.h"

#include "../profile/lobby_fixture.h"
#include "api/plat.h"
#include "api/sound.h"
#include "api/user.h"
#include "api/vip_model.h"
#include "base/numbers.h"
#include "base/texts.h"
#include "base/time_units.h"
#include "changes.h"
#include "features/lobby/lobby_events.h"
#include "features/lobby/panel_ids.h"
#include "gateway/player.h"
#include "heard.h"
#include "protocol/PlatData/lobby.msg.h"
#include "protocol/PlatData/vip.msg.h"
#include "sdk/net/net_work.h"
#include "slot/board/slot_game.h"
#include "startup/sdk/game_sdk.h"
#include "ui/coins/coins.h"
#include "words_in.h"

using namespace PlatEvent;

namespace {

struct Bonus : InLobby {
  template <class T>
  static Ref<T> Model() {
    return GameApp::Interface().GetModel<T>();
  }
  // Returns the server's value of a shown amount. Screens show 1,000 times this value.
  std::int64_t Number(const std::string& text) {
    std::string digits = game.Text(text);
    std::erase(digits, ',');
    return NumberOr<std::int64_t>(digits) / 1000;
  }
};

TEST_F(Bonus, AnEggIsPaidOnceAndComesBackLater) {
  const std::int64_t before = Coins();
  game.Tap("btn_bonus");
  game.Until("btn_silver");
  Changes bonuses(game, "UILobbyBonus"), lobby(game, "UILobby");
  game.Find("btn_silver").Get<Button>()->FireClick();
  game.Find("btn_silver").Get<Button>()->FireClick();
  EXPECT_FALSE(game.Find("btn_gold").Get<Button>()->Interactable()) << "one egg after the other";
  game.Until("UILobbyBonusReward/collect");
  game.Wait(0.1);
  const std::string won = game.Text("UILobbyBonusReward/textNum");
  EXPECT_EQ(won, game.Text("baseReward"));
  EXPECT_EQ(Coins(), before) << "not collected yet";
  Button& collect = *game.Find("UILobbyBonusReward/collect").Get<Button>();
  collect.FireClick();
  collect.FireClick();
  game.Gone("UILobbyBonusReward");
  game.Gone("UILobbyBonusEgg");
  EXPECT_GT(Coins(), before);
  EXPECT_EQ(GroupedText((Coins() - before) * 1000), won);

  EXPECT_EQ(bonuses.ReadNew(),
            "btn_silver: gone\n"
            "countdownSilver: there, Ready in: \n"
            "pro_0: there\n");
  EXPECT_EQ(lobby.ReadNew(), "GlodValue: 1,000,000,000 -> " + GroupedText(Coins() * 1000) + "\n");
  EXPECT_FALSE(game.Sees("btn_silver"));
  game.Wait(2);
  EXPECT_TRUE(game.Text("countdownSilver").starts_with("Ready in: 00:59:5")) << game.Text("countdownSilver");
  EXPECT_TRUE(game.Sees("btn_gold"));
  EXPECT_TRUE(game.Sees("progress_slot/pro_0"));
  EXPECT_FALSE(game.Sees("progress_slot/pro_1"));
  Time::SetWallMillis(Time::WallMillis() + kHourMillis);
  game.Wait(1);
  EXPECT_EQ(bonuses.ReadNew(),
            "countdownSilver: gone\n"
            "btn_silver: there, COLLECT\n");
  EXPECT_TRUE(game.Sees("btn_silver"));
  game.Tap("UILobbyBonus/btn_close");
  game.Gone("UILobbyBonus");
  EXPECT_EQ(game.Text("GlodValue"), GroupedText(Coins() * 1000));

  // The new balance is shown in a machine, and in the lobby afterwards.
  game.Tap("GameEntry_1000");
  game.Until("ButtonSpin");
  game.Wait(1);
  EXPECT_NE(game.Tree().find(GroupedText(Coins() * 1000)), std::string::npos);
  game.Tap("BtnMenu");
  game.Tap("UITop_Menu/Exit");
  game.Until("GameEntry_1000");
  game.Wait(2);
  EXPECT_EQ(game.Text("GlodValue"), GroupedText(Coins() * 1000));
}

TEST_F(Bonus, AnEggCollectedOnAnotherPhoneShowsTheTimeOfTheNextOne) {
  const auto open = [this] {
    game.Tap("btn_bonus");
    game.Until("btn_silver");
    game.Wait(1);
    game.Tap("btn_silver");
  };
  open();
  game.Until("UILobbyBonusReward/collect");
  game.Wait(0.5);
  game.Tap("UILobbyBonusReward/collect");
  game.Gone("UILobbyBonusEgg");
  game.Tap("UILobbyBonus/btn_close");
  game.Gone("UILobbyBonus");
  Model<IPlatModel>()->Section<FixedTimeInfo>()->nextStartTime1 = 0;
  open();
  game.Wait(3);
  EXPECT_FALSE(game.Sees("btn_silver"));
  EXPECT_TRUE(game.Text("countdownSilver").starts_with("Ready in: 00:5")) << game.Text("countdownSilver");
  EXPECT_TRUE(game.Find("btn_gold").Get<Button>()->Interactable());
}

TEST_F(Bonus, TheRewardNamesWhatTheMembershipAdds) {
  const struct {
    int level;
    float mult;
    const char* shares;
    float height;
  } cases[] = {{0, 1.5f, "", 475}, {1, 1.15f, "+ 15%, 150,000,000, ", 660}, {2, 1.2f, "+ 20%, 200,000,000, ", 660}};
  for (const auto& c : cases) {
    SCOPED_TRACE(c.level);
    auto vip = Model<IVipModel>()->VipInfo();
    vip->vipLv = c.level;
    Model<IVipModel>()->GetVipInfo(c.level)->bonusGameMult = c.mult;
    Rsp_ReceiveFixedTimeAward award{.type = kGoldBonus};
    award.winInfo = WinInfo{.totalWin = 1'200'000, .baseWin = 1'000'000};
    const auto panel =
        LayerManager::OpenPanel(LayerID::UILobbyBonusReward, UILobbyBonusRewardData{.Rsp = std::move(award)});
    game.Wait(0.1);
    EXPECT_EQ(WordsIn(game, "UILobbyBonusReward"),
              "YOUR BONUS, Bonus, 1,000,000,000, " + std::string(c.shares) + "1,200,000,000, COLLECT");
    EXPECT_EQ(game.Find("spBg").Size().y, c.height);
    panel->CloseSelf();
    game.Wait(0.1);
  }
}

struct Wheel : Bonus {
  Wheel() {
    LayerManager::OpenPanel(LayerID::UIBonusWheel);
    game.Wait(0.1);
  }
  struct Spin {
    std::vector<std::int32_t> wheel;
    std::int32_t multi;
  };
  static void Answer(const std::vector<Spin>& spins) {
    WinInfo win{.totalWin = 100, .baseWin = 100};
    for (const Spin& spin : spins) {
      win.wheelMulti.push_back(spin.multi);
      if (!spin.wheel.empty()) win.wheelList.push_back(WheelList{.wheel = spin.wheel});
    }
    Rsp_ReceiveFixedTimeAward award{.type = kWheelBonus};
    award.winInfo = std::move(win);
    GameApp::Interface().SendEvent(RspReceiveFixedTimeAward{std::move(award)});
  }
  // Returns the text at the wheel's pointer, and the angle of this text in degrees. An upright text has the angle 0.
  std::pair<std::string, float> Top() {
    const Node* top = nullptr;
    for (int i = 0; i < 7; ++i) {
      const Node& label = *game.Find("big").Find("award_" + std::to_string(i));
      if (!label.Get<Text>()->GetText().empty() && (!top || label.Position().y > top->Position().y)) top = &label;
    }
    return {top->Get<Text>()->GetText(), std::remainder(top->rotation.z + game.Find("big").rotation.z, 360.f)};
  }
};

TEST_F(Wheel, StopsOnWhatWasWonInEverySpin) {
  const ExpectSounds all{"wheel_turn", "wheel_stop1", "wheel_stop2", "wheel_again2"};
  const std::vector<Spin> spins = {{{1, 2, 3, 4, 5, 6, 7}, 6}, {{1, 2, 3, 4, 5}, 3}, {{1, 2, 3}, 3}, {{8, 9}, 9}};
  // Starts the sound of the wheel's button, which must end when the wheel begins to turn.
  GameApp::Interface().GetSystem<ISoundSystem>()->PlaySound("wheel_spin");
  Answer(spins);
  game.Wait(0.1);
  EXPECT_FALSE(IsHeard("wheel_spin"));
  EXPECT_TRUE(IsHeard("wheel_turn"));
  Changes wheel(game, "UIBonusWheel");
  for (const Spin& spin : spins) {
    game.Wait(7.2);
    if (&spin == &spins.front())
      EXPECT_EQ(wheel.ReadNew(),
                "Effect_wheel1: there\n"
                "Effect_wheel2: there\n");
    EXPECT_FALSE(IsHeard("wheel_turn"));
    EXPECT_EQ(Top().first, "X" + std::to_string(spin.multi));
    EXPECT_NEAR(Top().second, 0, 10) << "it must be upright";
    EXPECT_FALSE(game.Sees("UILobbyBonusReward"));
    if (&spin == &spins.back()) break;
    game.Wait(5.5);
    if (&spin == &spins.front())
      EXPECT_EQ(wheel.ReadNew(),
                "wheelBg_7: gone\n"
                "Effect_wheel1: gone\n"
                "Effect_wheel2: gone\n"
                "wheelBg_5: there\n"
                "award_5: X6 -> \n"
                "award_6: X7 -> \n"
                "up_0: arrow_right -> star\n"
                "Effect_wheel5: there, ONE MORE WHEEL!\n");
    game.Wait(0.3);
  }
  game.Wait(2.5);
  EXPECT_TRUE(game.Sees("UILobbyBonusReward"));
}

TEST_F(Wheel, AReplyThatCannotBeShownIsPaidAtOnce) {
  Answer({{{1, 2}, 1}, {{}, 2}});
  game.Wait(0.2);
  EXPECT_TRUE(game.Sees("UILobbyBonusReward"));
}

struct WithThreeEggs {
  WithThreeEggs() { Player::newcomer.wheelSteps = 3; }
};
struct LostWheel : WithThreeEggs, Wheel {};

TEST_F(LostWheel, TurnsOnceTheConnectionIsBack) {
  game.Find("UIBonusWheel/btn_spin").Get<Button>()->FireClick();
  GameSDK::Net().Close();
  game.Wait(12);
  game.Tap("UIBonusWheel/btn_spin");
  game.Until("UILobbyBonusReward", 60);
}

struct BeforeBothGames {
  BeforeBothGames() { Player::newcomer.miniSlotSteps = 3, Player::newcomer.wheelSteps = 2; }
};
struct LastEggs : BeforeBothGames, Bonus {
  int LitLamps(const char* progress) {
    int lit = 0;
    for (const Node* const lamp : game.Find(progress).Children()) lit += lamp->Active();
    return lit;
  }
  // Collects the reward, and checks that the shown coins are paid. Returns these coins.
  std::int64_t CollectReward() {
    game.Until("UILobbyBonusReward/collect", 60);
    game.Wait(0.5);
    const std::int64_t won = Number("UILobbyBonusReward/textNum"), before = Coins();
    game.Tap("UILobbyBonusReward/collect");
    game.Gone("UILobbyBonusReward");
    EXPECT_EQ(Coins(), before + won);
    EXPECT_EQ(ServerValue(), Coins());
    return won;
  }
};

TEST_F(LastEggs, LeadToTheirGamesWhichPayWhatTheyShow) {
  const ExpectSounds all{"Regular_eggs", "Regular_collection", "Regular_slot_spin", "wheel_appear", "wheel_spin"};
  Changes bottom(game, "UILobbyBottom");
  game.Tap("btn_bonus");
  game.Until("btn_silver");
  EXPECT_EQ(LitLamps("progress_slot"), 3);
  EXPECT_EQ(LitLamps("progress_wheel"), 2);
  game.Wait(4);  // until the jackpot has counted up to its amount
  const std::int64_t mostSilver = Number("silverCoin"), mostGold = Number("goldCoin"), jackpot = Number("slotCoin"),
                     mostOfWheel = Number("jpText");
  for (const char* const locked : {"btn_solt", "btn_wheel"}) game.Tap(locked);
  game.Wait(1);
  EXPECT_FALSE(game.Sees("UILobby_LaoHuJi") || game.Sees("UIBonusWheel"));
  game.Tap("btn_silver");
  EXPECT_LE(CollectReward(), mostSilver);
  game.Until("UILobby_LaoHuJi");
  EXPECT_EQ(LitLamps("progress_slot"), 4);
  LayerManager::FindPanel("UILobby_LaoHuJi")->CloseSelf();
  game.Gone("UILobby_LaoHuJi");
  game.Tap("btn_solt");
  game.Until("UILobby_LaoHuJi");
  game.Wait(3);
  game.Tap("UILobby_LaoHuJi/Button");
  game.Until("awardLst/zhongjiang");
  std::string marked;
  for (const Node* const row : game.Find("awardLst").Children())
    if (row->Find("zhongjiang") && row->Find("zhongjiang")->Active())
      marked += row->Find("Text")->Get<Text>()->GetText();
  const std::int64_t won = CollectReward();
  EXPECT_EQ(marked, ::Coins::TransGoldValue(won, 3));
  EXPECT_LE(won, jackpot);
  game.Gone("UILobby_LaoHuJi");
  EXPECT_EQ(LitLamps("progress_slot"), 0);
  EXPECT_EQ(LitLamps("progress_wheel"), 2);

  game.Tap("btn_gold");
  EXPECT_LE(CollectReward(), mostGold);
  game.Until("UIBonusWheel");
  EXPECT_TRUE(game.Text("countdownGlod").starts_with("Ready in: 11:59:")) << game.Text("countdownGlod");
  game.Wait(2);
  EXPECT_EQ(WordsIn(game, "UIBonusWheel/big"), "X1, X2, X1, X2, X1, X1, X3");
  const std::int64_t begins = Number("coinTxt");
  game.Tap("UIBonusWheel/btn_spin");
  const std::int64_t turned = CollectReward();
  EXPECT_EQ(turned % begins, 0);
  EXPECT_GE(turned, begins);
  EXPECT_LE(turned, mostOfWheel);
  game.Gone("UIBonusWheel");
  EXPECT_EQ(LitLamps("progress_wheel"), 0);
  game.Tap("UILobbyBonus/btn_close");
  game.Gone("UILobbyBonus");
  game.Wait(0.5);
  EXPECT_EQ(bottom.ReadNew(),
            "nEffect: gone\n"
            "collectTip: gone\n"
            "staticType: there, BONUS\n")
      << "no bonus is ready";
}

struct MiniSlot : Bonus {
  MiniSlot() {
    LayerManager::OpenPanel(LayerID::UILobby_LaoHuJi);
    game.Wait(0.1);
  }
  static void Answer(std::vector<std::int32_t> items, std::int32_t row) {
    WinInfo win{.totalWin = 100, .baseWin = 100, .winIndex = row};
    win.itemList = std::move(items);
    Rsp_ReceiveFixedTimeAward award{.type = kMiniSlotBonus};
    award.winInfo = std::move(win);
    GameApp::Interface().SendEvent(RspReceiveFixedTimeAward{std::move(award)});
  }
};

TEST_F(MiniSlot, LandsOnItsResultAndMarksWhatThatPays) {
  const ExpectSounds all{"Regular_slot_stop", "Regular_slot_speed", "Regular_slot_reward"};
  game.Wait(1);
  Changes slot(game, "UILobby_LaoHuJi");
  Answer({5, 7, 10}, 4);
  game.Until("tingpai");
  EXPECT_EQ(slot.ReadNew(),
            "tingpai: there\n"
            "gray: there, GOOD LUCK\n");
  game.Until("kuang");
  EXPECT_EQ(slot.ReadNew(),
            "tingpai: gone\n"
            "effect_glow_0: there\n"
            "effect_glow_1: there\n"
            "effect_glow_2: there\n"
            "kuang: there\n"
            "zhongjiang: there\n");
  const Ref<SlotGame> board = game.Find("Slot").Get<SlotGame>();
  std::vector<int> shown;
  for (const Ref<UISGReel>& reel : board->Reels) shown.push_back(reel->ValueAt(reel->TransformAwardIndex(0)));
  EXPECT_EQ(shown, (std::vector<int>{5, 7, 10}));
  EXPECT_TRUE(game.Sees("Image_3/zhongjiang"));
  EXPECT_FALSE(game.Sees("UILobbyBonusReward"));
  game.Wait(3);
  EXPECT_TRUE(game.Sees("UILobbyBonusReward"));
}

struct HighRoller : GameFixture {};
TEST_F(HighRoller, EggsAreWorthSpinsAtTheUsualBet) {
  constexpr std::int64_t kBet = 600'000, kSilver = 6, kGold = 14, kDisplayFactor = 1000;
  Player::newcomer.level = 60, Player::newcomer.usualBet = kBet, Player::newcomer.coins = 1'000 * kBet;
  LogIn();
  game.Until("btn_bonus");
  game.Wait(3);
  game.Tap("btn_bonus");
  game.Until("btn_silver");
  EXPECT_EQ(game.Text("silverCoin"), GroupedText(kSilver * kBet * kDisplayFactor));
  EXPECT_EQ(game.Text("goldCoin"), GroupedText(kGold * kBet * kDisplayFactor));
  game.Tap("btn_silver");
  game.Until("UILobbyBonusReward/collect");
  game.Wait(0.5);
  game.Tap("UILobbyBonusReward/collect");
  game.Gone("UILobbyBonusReward");
  EXPECT_GE(ServerValue() - 1'000 * kBet, 5 * kBet);
}

struct AtLevel30 {
  AtLevel30() {
    Player::newcomer.level = 30;
    Player::newcomer.usualBet = 1'000'000;  // prizes depend on the usual bet
    Player::newcomer.coins = 1'000'000'000;
  }
};
struct GrownMiniSlot : AtLevel30, Bonus {};

TEST_F(GrownMiniSlot, ItsJackpotIsWhatItsBestRowPays) {
  LayerManager::OpenPanel(LayerID::UILobbyBonus);
  game.Wait(4);  // the jackpot counts up to its amount
  EXPECT_EQ(game.Text("slotCoin"), "1,950,000,000");
  LayerManager::OpenPanel(LayerID::UILobby_LaoHuJi);
  game.Wait(4);
  EXPECT_EQ(game.Text("JPText"), "1,950,000,000");
  EXPECT_EQ(game.Text("Image_9/Text"), "1.9B");
  for (int row = 0; row < 10; ++row) {  // no prize is shown as a fraction, such as "0.5B"
    const std::string prize = game.Text("Image_" + std::to_string(row) + "/Text");
    EXPECT_FALSE(prize.starts_with("0.")) << prize;
  }
}

TEST_F(MiniSlot, AReplyThatCannotBeShownIsPaidAtOnce) {
  Answer({5, 7}, 0);
  game.Wait(0.2);
  EXPECT_TRUE(game.Sees("UILobbyBonusReward"));
}

TEST_F(MiniSlot, ThePageCanBeClosedAfterARefusal) {
  // The mini slot is a reward for collected eggs. This player has collected none, so the server refuses.
  game.Tap("UILobby_LaoHuJi/Button");
  game.Wait(1);
  game.Tap("UILobby_LaoHuJi/btn_close");
  game.Gone("UILobby_LaoHuJi");
}

}  // namespace
