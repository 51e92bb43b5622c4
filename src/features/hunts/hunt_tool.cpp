#include "features/hunts/hunt_tool.h"

#include "api/guide.h"
#include "api/lobby.h"
#include "api/panels/features.h"
#include "api/plat_system.h"
#include "api/server_clock.h"
#include "api/sound.h"
#include "api/theme_tools.h"
#include "base/time_units.h"
#include "engine/frame.h"
#include "engine/random.h"
#include "engine/ui/markup.h"
#include "features/hunts/extra_bet_system.h"
#include "features/hunts/hunt_events.h"
#include "features/hunts/hunt_offers.h"
#include "features/hunts/hunt_panels.h"
#include "features/hunts/messages.h"
#include "features/hunts/panel_ids.h"
#include "features/hunts/world_hunt_system.h"
#include "protocol/PlatData/hunts.msg.h"
#include "rules/fortune_lines.h"
#include "slot/events/board.h"
#include "slot/events/wins.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/pop_up_queue.h"
#include "ui/widgets/time_left_update.h"
#include "ui/words.h"

namespace LayerID = Define::C_Layer::LayerID;

bool HuntTool::Runs() const { return GetSystem<IPlatSystem>()->GetCollectSys(int(hunt_))->onSt != 0; }

void HuntTool::InitUI() {
  timeNode->SetActive(false);
  Refresh();
}

// Shows or hides the hunt's button: a hunt may begin or end while the player is in the machine.
void HuntTool::Refresh() {
  node->SetActive(Runs() && !GetSystem<ILobbySystem>()->GetIsCloseEntry(type));
  if (!Runs()) return;
  ResetUI();
  CountDown();
}

void HuntTool::ResetUI() {
  const bool isLocked = GetSystem<ILobbySystem>()->GetIsLock(type);
  UpdateOpenState(isLocked ? 0 : *GetSystem<IPlatSystem>()->GetCollectSys(int(hunt_))->open);
  if (newPoints_.empty()) UpdatePoint();
  ChangeState(isLocked);
}

void HuntTool::ChangeState(bool locked) {
  constexpr float kLockedAlpha = 0.55F;
  ThemeToolItem::ChangeState(locked);
  nDi->GetOrAdd<CanvasGroup>()->alpha = locked ? kLockedAlpha : 1;
  for (const Element<Button>* const button : {&BtnOn, &BtnOff}) (*button)->SetInteractable(!locked);
}

// --- The extra stake ---

void HuntTool::OnListenButton() {
  const auto choose = [this](int select) {
    return [this, select] {
      if (choice_.Begin()) ReqChangeHuntSwitch(select, int(hunt_));
    };
  };
  BtnOn->Click(choose(1));
  BtnOff->Click(choose(0));
}

void HuntTool::UpdateOpenState(int open) {
  curSelect_ = open;
  BtnOn->Show(open != 1);
  BtnOff->Show(open == 1);
}

void HuntTool::ShowBetTip() {
  // Distance between the reels and the tip, which leaves room for the bar of bets.
  constexpr float kDistanceFromReels = 48;
  if (IsLocked() || curSelect_ != 1 || !GetSystem<IThemeToolSystem>()->GetToolVisible(type)) return;
  if (!betTip_) {
    betTip_ = CreateToolTips<HuntBetTip>(look_.tip);
    if (!betTip_) return;
    betTip_->HideTip();
    if (const Node* const reels = GetSystem<IThemeToolSystem>()->GetRankFlyArea()) {
      const Rect area = reels->WorldRect();
      betTip_->node->SetPosition({betTip_->node->Position().x, area.y + area.height + kDistanceFromReels, 0});
    }
  }
  if (betTip_) betTip_->ShowFor(hunt_);
}

// --- Events ---

void HuntTool::OnListenEvent() {
  Listen<RspChangeHuntSwitchEvent>([this](const RspChangeHuntSwitchEvent& event) {
    if (event.type != int(hunt_)) return;
    choice_.End();
    UpdateOpenState(event.open);
  });
  Listen<RspGetUserHuntInfoEvent>([this](const RspGetUserHuntInfoEvent&) {
    const bool wasThere = node->ActiveSelf();
    Refresh();
    if (!wasThere && node->ActiveSelf()) GetSystem<IThemeToolSystem>()->ResetOrder();
  });
  Listen<CheckRookieEvent>([this](const CheckRookieEvent&) {
    if (IsLocked() && node->ActiveSelf()) ResetUI();
  });
  Listen<BetChangeEvent>([this](const BetChangeEvent& event) {
    if (!event.IsInit) ShowBetTip();
  });
  // Keeps the points of a spin until the reels have stopped. Then the points fly to the hunt's button.
  Listen<RspHuntPointAddEvent>([this](const RspHuntPointAddEvent& event) {
    if (event.msg->huntID == int(hunt_)) newPoints_ = PartsOf(event.msg->addPt);
  });
  Listen<SpinEndEvent>([this](const SpinEndEvent&) {
    if (auto parts = std::exchange(newPoints_, {}); !parts.empty() && node->Active()) StartRoutine(FlyPoints(parts));
  });
}

// --- The last day ---

void HuntTool::CountDown() {
  TimeTxt->node->GetOrAdd<TimeLeftUpdate>();
  const std::int64_t left =
      GetSystem<IPlatSystem>()->GetCollectSys(int(hunt_))->endTime / 1000 - GetSystem<IServerClock>()->GetServerTime();
  constexpr double kInterval = 5;
  if (!tipCycle_ && left > 0) tipCycle_ = Every(*this, kInterval, [this] { CycleTips(); });
}

void HuntTool::CycleTips() {
  const std::int64_t left =
      GetSystem<IPlatSystem>()->GetCollectSys(int(hunt_))->endTime / 1000 - GetSystem<IServerClock>()->GetServerTime();
  const bool showsTime = left > 0 && left < kDaySeconds && !timeNode->ActiveSelf();
  timeNode->SetActive(showsTime);
  points->Show(!showsTime);
  if (showsTime) TimeTxt->SetText(Words::RemainingTime(std::chrono::seconds(left)));
}

// --- Points ---

void HuntTool::ShowPoints(const std::string& text) { points->SetText(text); }
void HuntTool::ShowPoints(int all, int needed) {
  ShowPoints(Tagged("<color=#FFEA00>" + std::to_string(all) + "/</color>" + std::to_string(needed)));
}

Task<> HuntTool::FlyPoints(std::vector<int> parts) {
  constexpr double kPauseOfWorldHunt = 1, kPauseOfExtraBet = 0.9;
  const int all = std::accumulate(parts.begin(), parts.end(), 0);
  for (std::size_t i = 0; i < parts.size(); ++i) StartRoutine(FlyPoint(parts[i], int(i), all));
  co_await Seconds(hunt_ == Hunt::WorldHunt ? kPauseOfWorldHunt : kPauseOfExtraBet);
  GetArchitecture().SendEvent(ThemeToolTopEvent{.pushType = type});
}

// Lets some of the won points fly to the hunt's button, from a random place on the reels.
Task<> HuntTool::FlyPoint(int amount, int order, int all) {
  constexpr float kGrownScale = 1.2F, kLandingScale = 0.8F, kMargin = 0.1F;
  constexpr float kGrowTime = 0.225F, kSettleTime = 0.1F, kPause = 1.3F, kFlightTime = 0.35F, kCountTime = 0.23F,
                  kBurstTime = 0.5F;
  const Ref<IThemeToolSystem> column = GetSystem<IThemeToolSystem>();
  const Ref<ISoundSystem> sound = GetSystem<ISoundSystem>();
  // In the world hunt, each label with points has a sound. In the extra bet, only the first label has one.
  const bool isExtraBet = hunt_ == Hunt::ThreeDExtraBet, isHeard = order == 0 || !isExtraBet;
  const Node* const area = column->GetRankFlyArea();
  const Ref<Node> label = area ? mResLoader->Instantiate(look_.label, column->NodeTip()) : nullptr;
  if (!label) co_return UpdatePoint();
  const Rect reels = area->WorldRect();
  label->SetPosition({reels.x + reels.width * Random::Float(kMargin, 1 - kMargin),
                      reels.y + reels.height * Random::Float(kMargin, 1 - kMargin), 0});
  const auto write = [&label](int points) {
    if (const Node* const text = label->FindDeep("Text")) text->Get<Text>()->SetText("+" + std::to_string(points));
  };
  write(amount);
  Sequence(*label)->Append(ScaleTo(*label, kGrownScale, kGrowTime))->Append(ScaleTo(*label, 1, kSettleTime));
  if (isHeard) sound->PlaySound(look_.appearSound);
  co_await Seconds(kPause);
  if (isExtraBet && isHeard) sound->PlaySound(look_.appearSound);
  sound->PlaySound(look_.flightSound);
  const Node* const goal = column->GetItemByID(type);
  if (label && goal) {
    ScaleTo(*label, kLandingScale, kFlightTime);
    co_await MoveTo(*label, goal->WorldRect().Center(), kFlightTime)->SetEase(Ease::InQuad)->Finished();
  }
  // In the extra bet, the parts meet at the button, where they show their sum.
  if (isExtraBet && label) write(all);
  if (!isExtraBet) sound->PlaySound(look_.landingSound);
  co_await Seconds(kCountTime);
  if (isExtraBet && isHeard) sound->PlaySound(look_.landingSound);
  UpdatePoint();
  if (!label) co_return;
  co_await FadeTo(*label, 0, kBurstTime)->Finished();
  if (label) label->Destroy();
}

// --- The world hunt ---

ToolWorldHunt::ToolWorldHunt()
    : HuntTool(Hunt::WorldHunt,
               {"UIThemeWorldHuntFly", "ToolBetChangeTip", "worldhunt_collection", "", "worldhunt_hit"}) {}

void ToolWorldHunt::OnListenEvent() {
  HuntTool::OnListenEvent();
  Listen<RspOpenHuntTreasureEvent>([this](const RspOpenHuntTreasureEvent&) { UpdatePoint(); });
}

void ToolWorldHunt::UpdatePoint() {
  const auto info = GetModel<IWorldHuntModel>()->TreaHuntInfo();
  const auto cfg = HuntOffers::WorldCfg();
  if (!info || !cfg) return;
  ShowPoints(WorldHuntSystem::Points());
  const int before = std::exchange(openings_, WorldHuntSystem::Openings());
  if (before < 0 || before >= openings_) return;
  if (auto* const tip = CreateToolTips<WorldHuntTips>("WorldHuntTips")) tip->Show();
}

// --- The extra bet ---

ToolThreeDExtraBet::ToolThreeDExtraBet()
    : HuntTool(Hunt::ThreeDExtraBet,
               {"UIThemeThreeDExBetFly", "UIThreeDExtraBetTip", "extra3D_collect", "extra3D_fly", "extra3D_hit"}) {}

static ThreeDExtraBetSystem& ExtraBet() {
  return dynamic_cast<ThreeDExtraBetSystem&>(*GameApp::Interface().GetSystem<IThreeDExtraBetSystem>());
}

bool ToolThreeDExtraBet::Runs() const { return ExtraBet().GetShow(); }

void ToolThreeDExtraBet::OnListenEvent() {
  HuntTool::OnListenEvent();
  Listen<FlushThreeDPointEvent>([this](const FlushThreeDPointEvent&) { UpdatePoint(); });
  if (const auto fortune = GetModel<IThreeDExtraBetModel>()->TExtraBetRisingInfo(); fortune && fortune->result)
    ShowKeptPrize(fortune->result->lineID, fortune->result->totalWin).Detach();
}
// Shows an unclaimed prize of the small slot again, unless the player has opened the slot and collected it meanwhile.
Task<> ToolThreeDExtraBet::ShowKeptPrize(int line, std::int64_t win) {
  const QueuedPopUp mine = co_await WaitInPopUpQueue(PopUpPriority::Award, *this);
  const auto fortune = GetModel<IThreeDExtraBetModel>()->TExtraBetRisingInfo();
  if (!fortune || !fortune->result) co_return;
  co_await Closed(LayerManager::OpenPanel(
      line < FortuneLines::kFirstBoss ? LayerID::UIThreeDExtraBetNormalPop : LayerID::UIThreeDExtraBetBossPop,
      ExtraBetPrizeData{.line = line, .win = win}));
}

void ToolThreeDExtraBet::UpdatePoint() {
  const auto fortune = GetModel<IThreeDExtraBetModel>()->TExtraBetRisingInfo();
  if (!fortune) return;
  ShowPoints(fortune->pt, fortune->spinCost);
}

// Splits the points into two or three random parts, which fly to the button from different places.
std::vector<int> ToolThreeDExtraBet::PartsOf(const std::vector<int>& gained) const {
  if (gained.empty()) return {};
  const int all = gained.front();
  std::vector<int> parts;
  if (Random::Int(0, 2) == 0) {
    const int first = Random::Int(all / 3, all);
    parts = {first, all - first};
  } else {
    const int first = Random::Int(all / 4, all / 3), second = Random::Int(all / 2, all * 8 / 10);
    parts = {first, second - first, all - second};
  }
  std::erase_if(parts, [](int part) { return part < 1; });
  return parts;
}
