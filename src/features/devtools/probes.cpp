#include "features/devtools/probes.h"

#include "api/challenge.h"
#include "api/club.h"
#include "api/game_app.h"
#include "api/machine.h"
#include "api/panels/features.h"
#include "api/seasonal.h"
#include "api/social.h"
#include "api/stamp.h"
#include "base/texts.h"
#include "engine/animator.h"
#include "engine/effects.h"
#include "engine/frame.h"
#include "engine/log.h"
#include "engine/scenes.h"
#include "engine/skeleton.h"
#include "engine/time.h"
#include "engine/tween.h"
#include "framework/ui_kit.h"
#include "framework/widgets/ui_particles.h"
#include "protocol/Club.msg.h"
#include "protocol/PlatData/challenge.msg.h"
#include "protocol/PlatData/dream_town.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/stamp_packages.msg.h"
#include "protocol/PlatData/stamps.msg.h"
#include "protocol/ThemeCommon/table_games.msg.h"
#include "slot/social/table_panels.h"
#include "ui/coins/coins.h"
#include "ui/coins/gold_kinds.h"
#include "ui/delay_manager.h"
#include "ui/panels/layer_manager.h"
#include "ui/widgets/timer.h"

using namespace PlatEvent;
namespace LayerID = Define::C_Layer::LayerID;

namespace {

template <class T>
std::vector<T*> All() {
  return UIKit::Root().node->GetAllBelow<T>();
}

// Starts one wait of each kind, and logs the end of each.
Task<> TestLogic(bool pause) {
  const std::string when = pause ? "true" : "false";
  Node& owner = *UIKit::Root().node;
  LogInfo("TestLog " + when);
  Timer::Schedule({owner, [when] { LogInfo("TestLog Schedule " + when); }}, 5, false, 1);
  DelayManager::WaitTime(2, [when] { LogInfo("TestLog Coroutine wait " + when); });
  Sequence(owner)->AppendInterval(3)->OnComplete([when] { LogInfo("TestLog Tween wait " + when); });
  co_await DelayManager::WaitTimeAsync(4);
  LogInfo("TestLog Task wait " + when);
}

int CountBelow(const Node& node, bool onlyActive) {
  int count = !onlyActive || node.Active();
  for (const Node* child : node.Children()) count += CountBelow(*child, onlyActive);
  return count;
}

template <class Event>
void Tell(const Event& event) {
  GameApp::Interface().SendEvent(event);
}

Task<> ShowLastTableWin() {
  const GameApp& game = GameApp::Interface();
  const auto last = game.GetModel<ISocialModel>()->CBResult;
  const std::string panel = "UISocialReplay_" + std::to_string(game.GetSystem<IMachineSystem>()->GetCurLocalThemeId());
  co_await ShowTableWin(panel, last ? last : msg::Sub<Slot2::TCbResult>(Slot2::TCbResult()));
  UIKit::ClosePanel("UITestPanel");
}

}  // namespace

namespace Probes {

void PauseGame() {
  TestLogic(false).Detach();
  Time::SetScale(0);
  TestLogic(true).Detach();
}

void AnimateAll(bool runs) {
  for (Animator* animator : All<Animator>()) animator->SetEnabled(runs);
  for (Skeleton* skeleton : All<Skeleton>()) skeleton->speed = runs ? 1 : 0;
  for (ParticleSystem* particles : All<ParticleSystem>()) runs ? particles->Play() : particles->Pause();
  runs ? Tweens::PlayAll() : Tweens::PauseAll();
}

void ShowParticles(bool shown) {
  for (UIParticleComponent* particles : UIKit::Root().node->GetAllBelow<UIParticleComponent>(Inactive::Include))
    particles->SetEnabled(shown);
}

void CountObjects() {
  const Node& root = *UIKit::Root().node;
  const int all = CountBelow(root, false), active = CountBelow(root, true);
  LogInfo(FormatText("ShowObjectsCount 总计: {0} 个, 激活节点: {1} 个,未激活节点: {2} 个", all, active, all - active));
}

void ConvertCoins() {
  constexpr std::pair<char, EGoldShowType> kForms[] = {
      {'1', EGoldShowType::DefaultUP}, {'2', EGoldShowType::DefaultUP_1}, {'6', EGoldShowType::DefaultUP_2}};
  for (const int overPower : {3, 6, 9}) {
    LogInfo("TransGoldByType : start  overPower :" + std::to_string(overPower));
    for (const auto& [digit, form] : kForms)
      for (std::size_t digits = 3; digits <= 10; ++digits) {
        const std::string amount(digits, digit);
        LogInfo("TransGoldByType : before = " + amount +
                " ,after = " + Coins::TransGoldByType(amount, form, overPower));
      }
    LogInfo("TransGoldByType : end  ");
  }
}

void NotifyClubPoints() {
  Tell(RspNotifyClubAddPointEvent{Rsp_NotifyClubAddPoint{.addPoint = 100, .point = 10000, .clubCurPt = 1000}});
}
void NotifyChallenge() { Tell(ChallengeSpinChallengeEvent{Rsp_NotifySpinChallenge{.speed = 100, .toolNum = 1}}); }
void NotifyStamp() {
  StampPackage package{.source = 1, .type = 1, .star = 4, .num = 1};
  package.stampList.push_back(StampInfo{.season = 1, .stampID = 1, .num = 1});
  Tell(RspGetStampSpinEvent{std::move(package)});
}
void ShowDreamPoints() {
  RewardInfo reward{.coin = 5'000'000};
  reward.rewardGoods.push_back(Pro_GoodsInfo{.id = 100015, .type = 1, .num = 100});
  LayerManager::OpenPanel(
      LayerID::UIBuildDreamOpenBox4,
      UIBuildDreamOpenBox4Data{.info = DreamTownRankPointAdd{
                                   .beforeRankPoint = 1, .afterRankPoint = 3, .rankRewardInfo = std::move(reward)}});
}
void ShowClubSeason() {
  LayerManager::OpenPanel(LayerID::UIClubRankEnd, UIClubRankEndData{.award = ClubAward{.rank = 1}});
}
void LeaveReplay() {
  // Does nothing where there is no table-wide game, such as in the lobby.
  if (GameApp::Interface().GetSystem<ISocialSystem>()->GetSocialCfg())
    AskToLeaveReplay([] { ShowLastTableWin().Detach(); });
}

}  // namespace Probes
