// The extra bet: for a higher stake, players win points, which pay for spins of this small slot machine.

#include "api/bets.h"
#include "api/effect3d.h"
#include "api/lobby.h"
#include "api/lobby_areas.h"
#include "api/lobby_model.h"
#include "api/machine_events.h"
#include "api/plat_system.h"
#include "api/scene.h"
#include "api/sound.h"
#include "base/texts.h"
#include "engine/frame.h"
#include "engine/log.h"
#include "features/hunts/extra_bet_system.h"
#include "features/hunts/hunt_events.h"
#include "features/hunts/hunt_offers.h"
#include "features/hunts/hunt_panels.h"
#include "features/hunts/messages.h"
#include "features/hunts/panel_ids.h"
#include "player/net/enter_table_command.h"
#include "protocol/PlatData/hunts.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "rules/extra_stake.h"
#include "rules/fortune_lines.h"
#include "slot/board/three_reels.h"
#include "slot/views/slot_collect_score.h"
#include "ui/coins/coins.h"
#include "ui/panels/button_request.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/panel_transitions.h"
#include "ui/popup/pop_back_view.h"
#include "ui/widgets/time_left_update.h"
#include "ui/widgets/ui_collect_coin.h"

namespace LayerID = Define::C_Layer::LayerID;
using HuntOffers::Hunt;

namespace {

msg::Sub<const PlatEvent::RisingFortuneInfo> Fortune() {
  return GameApp::Interface().GetModel<IThreeDExtraBetModel>()->TExtraBetRisingInfo();
}

// Shows the time left: "3 Days Left", and a clock on the last day.
void CountDown(Text& text, std::function<void()> end) {
  text.node->GetOrAdd<TimeLeftUpdate>()->InitData(
      GameApp::Interface().GetSystem<IPlatSystem>()->GetCollectSys(int(Hunt::ThreeDExtraBet))->endTime / 1000,
      [&text](const std::string& left, std::chrono::seconds time) {
        text.SetText(time < std::chrono::days(1) ? left : left + " Left");
      },
      std::move(end));
}

}  // namespace

class UIThreeDExtraBetSlot : public SystemView {
  Element<Node> Slot{*this, "Slot"}, progressBg{*this, "progressBg"}, NotOpen{*this, "NotOpen"},
      lineWin{*this, "lineWin"}, waits{*this, "Effect_CF_tingpai"};
  Element<Image> progress{*this, "progressBg/progress"};
  Element<Node> Stakes{*this, "Stakes"}, Other{*this, "Other"};
  Element<Text> Ask_{*this, "NotOpen/Ask"}, num{*this, "progressBg/num"}, lBase{*this, "lBase"},
      lExtra{*this, "lExtra"}, lTotal{*this, "lTotal"}, lOther{*this, "lOther"}, lLeftTime{*this, "lLeftTime"};
  Elements<Node> lines_{*this, "line_{}", FortuneLines::kLines};
  Element<Button> btn_spin{*this, "btn_spin"}, btn_open{*this, "btn_open"}, btn_rule{*this, "btn_rule"},
      btn_closeRule{*this, "btn_closeRule"}, btn_close{*this, "btn_close"}, btn_rank{*this, "btn_rank"};
  Element<Node> ruleNode{*this, "ruleNode"};

  Ref<SlotGame> board_;
  msg::Sub<PlatEvent::RisingSpinResult> result_;  // result of the current spin; null until the server's reply
  ButtonRequest spin_{*this, PlatEvent::RISING_FORTUNE_SPIN, {&btn_spin}},
      choice_{*this, PlatEvent::CHANGE_HUNT_SWITCH, {&btn_open}};

  void Play(std::string_view sound) { GetSystem<ISoundSystem>()->PlaySound(sound); }
  // True if the player has enough points for a spin, or an unclaimed prize.
  static bool IsDue() {
    return Fortune() && (Fortune()->result || (Fortune()->spinCost > 0 && Fortune()->pt >= Fortune()->spinCost));
  }

  // --- Display ---

  void OnInit() override {
    ruleNode->SetActive(false);
    lineWin->SetActive(false);
    waits->SetActive(false);
    btn_rank->Show(Fortune() && Fortune()->showRank == 1);
    ShowLines(Fortune() ? *Fortune()->sLevel : 0);
    ShowStakes();
    ShowPoints();
    CountDown(*lLeftTime, [this] {
      if (!spin_ && !result_) CloseSelf();
    });
    Play("extra3D_enter");
    // Creates the reels in the next frame, because opening this panel pauses all boards that exist now.
    StartRoutine(Begin());
  }

  void ShowLines(int level) {
    constexpr int kDigits = 3;
    constexpr float kRemovedAlpha = 0.35F;
    const auto fortune = Fortune();
    for (int i = 0; i < lines_.Count(); ++i) {
      const bool isThere = fortune && std::size_t(i) < fortune->lineCoin.size();
      lines_[i]->Find("mult")->Get<Text>()->SetText(
          isThere ? Coins::TransGoldValue(fortune->lineCoin[std::size_t(i)], kDigits) : "");
      lines_[i]->GetOrAdd<CanvasGroup>()->alpha = i > 0 && i < FortuneLines::LowestAt(level) ? kRemovedAlpha : 1;
    }
  }

  void ShowStakes() {
    constexpr int kMaxCharacters = 9;
    const bool isOpen = GetSystem<IPlatSystem>()->GetCollectSysisoping(int(Hunt::ThreeDExtraBet));
    NotOpen->SetActive(!isOpen && !IsDue());
    btn_spin->Show(isOpen || IsDue());
    // In a machine, shows what a spin costs with all extra stakes. In the lobby there is no bet, so only the percentage
    // is shown.
    const Ref<IBetSystem> bets = GetSystem<IBetSystem>();
    const std::int64_t bet = GetSystem<ISceneSystem>()->IsInGame() ? bets->GetCurBet() : 0,
                       other = bets->GetExtraBet(Hunt::WorldHunt, false);
    Stakes->SetActive(bet > 0);
    Ask_->SetText(bet > 0 ? "Take part? Each spin then costs:"
                          : FormatText("Take part? Spins in all machines will cost {0}% more and earn points.",
                                       HuntOffers::Percent(Hunt::ThreeDExtraBet)));
    Ask_->node->SetHeight(bet > 0 ? 44 : 120);
    const std::int64_t extra = ExtraStake(bet, HuntOffers::Percent(Hunt::ThreeDExtraBet));
    Other->SetActive(other > 0);
    const int indent = Coins::GetIndent(bet, kMaxCharacters);
    lBase->SetText(Coins::GetNumberIndent(bet, indent));
    lOther->SetText(Coins::GetNumberIndent(other, indent));
    lExtra->SetText(Coins::GetNumberIndent(extra, indent));
    lTotal->SetText(Coins::GetNumberIndent(bet + other + extra, indent));
  }

  void ShowPoints() {
    const int all = Fortune() ? *Fortune()->pt : 0, needed = Fortune() ? *Fortune()->spinCost : 0;
    num->SetText(FormatText("{0}/{1} points", all, needed));
    progress->SetFill(needed > 0 ? std::min(1.F, float(all) / float(needed)) : 0);
    progressBg->SetActive(all < needed);
  }

  // --- Buttons ---

  void OnListenButton() override {
    constexpr float kFadeTime = 0.4F;
    btn_close->Click([this] { ClickCloseButton(); });
    btn_rank->Click([] { LayerManager::OpenPanel(LayerID::UIThreeDRank); });
    btn_spin->Click([this] {
      if (IsDue())
        RequestSpin();
      else
        ShakePosition(*progressBg, 0.4F, {12, 0, 0});
    });
    btn_open->Click([this] {
      if (!choice_.Begin()) return;
      ReqChangeHuntSwitch(1, int(Hunt::ThreeDExtraBet));
      if (GetSystem<ISceneSystem>()->IsInGame()) return;
      CloseSelf();
      SendCommand<EnterLastTableCommand>();
    });
    btn_rule->Click([this] {
      ruleNode->SetActive(true);
      ruleNode->GetOrAdd<CanvasGroup>()->alpha = 0;
      FadeTo(*ruleNode, 1, kFadeTime);
    });
    btn_closeRule->Click([this] { ruleNode->SetActive(false); });
    // If a reply gets lost, the player can spin again or close the panel. The server keeps the result.
    spin_.lost = [this] { ShowWaysOut(true); };
  }
  void CloseButton() override {
    const bool isInMachine = GetSystem<ISceneSystem>()->IsInGame();
    CloseSelf();
    if (isInMachine) HuntOffers::Show(Hunt::ThreeDExtraBet);
  }
  void OnClose() override { GetArchitecture().SendEvent(FlushThreeDPointEvent{}); }

  void OnListenEvent() override {
    Listen<ThreeDExtraBetSlotEvent>([this](const ThreeDExtraBetSlotEvent& event) {
      if (!result_ && event.msg->result) PlaySpin(event.msg->result);
    });
    Listen<RspChangeHuntSwitchEvent>([this](const RspChangeHuntSwitchEvent& event) {
      if (event.type == int(Hunt::ThreeDExtraBet)) ClickCloseButton();
    });
  }

  // --- The spin ---

  // Shows or hides the buttons that close this page or cover it. During a spin there are none.
  void ShowWaysOut(bool isShown) {
    btn_close->Show(isShown);
    btn_rule->Show(isShown);
    btn_rank->Show(isShown && Fortune() && Fortune()->showRank == 1);
  }

  // Creates the reels. If the player has enough points for a spin, the slot then spins without a press.
  Task<> Begin() {
    constexpr float kPause = 1, kPauseBeforeResult = 1.5F, kChargeTime = 2.5F, kPauseBeforeSpin = 0.5F;
    ShowWaysOut(!IsDue());
    co_await NextFrame();
    board_ = ThreeReels::Make(*Slot, "Symbol_extraBet_", FortuneLines::kSymbols, mResLoader,
                              FortuneLines::LowestAt(Fortune() ? *Fortune()->sLevel : 0));
    if (!IsDue()) co_return;
    co_await Seconds(Fortune()->result ? kPauseBeforeResult : kPause);
    if (result_) co_return;  // the player has pressed SPIN meanwhile, so the slot has already spun
    if (const auto kept = Fortune()->result) co_return PlaySpin(kept);
    if (!spin_) {
      progress->SetFill(0);
      progressBg->SetActive(true);
    }
    co_await FillTo(*progress, 1, kChargeTime)->Finished();
    progressBg->SetActive(false);
    co_await Seconds(kPauseBeforeSpin);
    RequestSpin();
  }

  void RequestSpin() {
    if (result_ || !spin_.Begin()) return;
    progressBg->SetActive(false);
    PunchScale(*btn_spin->node, {0.1F, 0.1F, 0}, 0.2F);
    ReqRisingFortuneSpin();
  }

  void PlaySpin(const msg::Sub<PlatEvent::RisingSpinResult>& result) {
    result_ = result;
    spin_.End();
    ShowWaysOut(false);
    btn_spin->SetInteractable(false);
    if (board_ && result_->itemList.size() >= 3)
      StartRoutine(Turn());
    else
      OpenPrize();
  }

  Task<> Turn() {
    constexpr float kFirstStopDelay = 0.5F, kSecondStopDelay = 1.3F, kSuspensePause = 0.5F, kThirdStopDelay = 1.5F,
                    kLateStopDelay = 3.5F, kSuspense = 2;
    constexpr float kPauseBeforeGlow = 1.5F, kPauseBeforeRemoval = 0.8F, kGlowTime = 2.5F, kReturnTime = 0.5F;
    const int line = result_->lineID;
    const bool isLate = line > 0;
    if (line >= FortuneLines::kFirstBoss) GetSystem<IEffect3DSystem>()->PreloadEffect(ShowOf(line));
    Play(isLate ? "extra3D_spin" : "extra3D_normalSpin");
    co_await ThreeReels::Spin(board_, {.items = {result_->itemList[0], result_->itemList[1], result_->itemList[2]},
                                       .lowest = FortuneLines::LowestAt(Fortune()->sLevel),
                                       .highest = FortuneLines::kSymbols,
                                       .suspense = isLate ? kSuspense : 0});
    co_await Seconds(kFirstStopDelay);
    Play("reel_stop");
    co_await Seconds(kSecondStopDelay);
    Play("reel_stop");
    if (isLate) {
      waits->SetActive(true);
      Play("extra3D_round");
      co_await Seconds(kSuspensePause);
    }
    Play("Regular_slot_speed");
    co_await Seconds(isLate ? kLateStopDelay : kThirdStopDelay);
    waits->SetActive(false);
    GetSystem<ISoundSystem>()->StopSound("Regular_slot_speed");
    Play("extra3D_stop");
    Play("extra3D_result");
    lineWin->SetActive(true);
    co_await Seconds(kPauseBeforeGlow);
    if (line >= 0 && line < lines_.Count()) PunchScale(*lines_[line], {0.2F, 0.2F, 0}, kGlowTime, 4)->SetTarget(*this);
    if (line >= FortuneLines::kFirstBoss) Play("extra3D_reward_maker");
    Play("Regular_slot_reward");
    Play("extra3D_light");
    const int level = FortuneLines::LevelAfter(Fortune()->sLevel, line);
    if (level > 0) After(kPauseBeforeRemoval, [this, level] { ShowLines(level); });
    co_await Seconds(kGlowTime);
    if (level == 0) {  // a new round begins, in which no line is dimmed
      co_await Seconds(kReturnTime);
      ShowLines(level);
      co_await Seconds(kReturnTime);
    }
    OpenPrize();
  }

  static EnumEffect3DType ShowOf(int line) { return EnumEffect3DType(line - FortuneLines::kFirstBoss + 1); }

  // Opens the panel with the prize. The three best prizes have a figure (a "boss"), whose animation is played first.
  void OpenPrize() {
    const int line = result_->lineID;
    if (line < FortuneLines::kFirstBoss || line > FortuneLines::kSymbols)
      return ShowPrize(LayerID::UIThreeDExtraBetNormalPop);
    FadeOver(*node);
    node->GetOrAdd<CanvasGroup>()->Set(false);
    const Ref<UIPanel> news =
        LayerManager::OpenPanel(LayerID::UIThreeDExtraBetBossComing, ExtraBetPrizeData{.line = line});
    if (!news) return PlayShow();
    news->OnClosed([self = Ref(this)] {
      if (self) self->PlayShow();
    });
  }
  void PlayShow() {
    GetSystem<IEffect3DSystem>()->Play3DEffectByType(ShowOf(result_->lineID), result_->gear, result_->totalWin,
                                                     [self = Ref(this)] {
                                                       if (self) self->ShowPrize(LayerID::UIThreeDExtraBetBossPop);
                                                     });
  }
  void ShowPrize(int panel) {
    const Ref<UIPanel> prize =
        LayerManager::OpenPanel(panel, ExtraBetPrizeData{.line = result_->lineID, .win = result_->totalWin});
    if (!prize) return CloseButton();
    prize->OnClosed([self = Ref(this)] {
      if (self) self->CloseButton();
    });
  }
};
template const PanelClass& PanelOf<UIThreeDExtraBetSlot>();

// --- The prize ---

class UIThreeDExtraBetNormalPop : public SystemView {
  Element<Text> shuzi{*this, "shuzi"};
  Element<Node> coin{*this, "coin"};
  Element<Button> collect{*this, "collect"};
  ButtonRequest prize_{*this, PlatEvent::COLLECT_RISING_SPIN, {&collect}};

 protected:
  void OnInit() override {
    GetSystem<ISoundSystem>()->PauseMusic();
    GetSystem<ISoundSystem>()->PlaySound("extra3D_end");
    node->GetOrAdd<SlotCollectScore>()->ShowCoinCollect(
        {.parent = node, .textTotalWin = shuzi, .totalWin = Data<ExtraBetPrizeData>()->win});
  }
  void OnClose() override {
    GetSystem<ISoundSystem>()->ResumeMusic();
    GetArchitecture().SendEvent(FlushThreeDPointEvent{});
  }

 private:
  void OnListenButton() override {
    collect->Click([this] {
      if (prize_.Begin()) ReqCollectRising();
    });
    // Called if the reply is lost. The server keeps the prize, so the player can collect it later.
    prize_.lost = [this] { CloseSelf(); };
  }
  void OnListenEvent() override {
    Listen<ThreeDExtraBetCollectEvent>([this](const ThreeDExtraBetCollectEvent& event) {
      if (!prize_.End()) return;
      if (event.msg->risiInfo) ThreeDExtraBetModel::Instance().TakeFortune(event.msg->risiInfo);
      Coins::ShowCoinFlyAnimation({.btn = collect,
                                   .parent = node,
                                   .startTrans = coin,
                                   .type = UICollectCoinType::Coin,
                                   .coins = Data<ExtraBetPrizeData>()->win},
                                  *node, [self = Ref(this)] {
                                    if (self) self->CloseSelf();
                                  });
    });
  }
};
class UIThreeDExtraBetBossPop : public UIThreeDExtraBetNormalPop {
  Element<Image> Picture{*this, "Picture"};
  void OnInit() override {
    constexpr const char* kBosses[] = {"🍯", "🐸", "🐲"};
    UIThreeDExtraBetNormalPop::OnInit();
    const auto boss = std::size_t(Data<ExtraBetPrizeData>()->line - FortuneLines::kFirstBoss);
    if (boss < std::size(kBosses)) Picture->SetSprite(mResLoader->LoadSync<Sprite>(kBosses[boss]));
  }
};
template const PanelClass& PanelOf<UIThreeDExtraBetNormalPop>();
template const PanelClass& PanelOf<UIThreeDExtraBetBossPop>();

// --- Other panels ---

// Each of the three best prizes has a figure, its "boss". This panel shows the figure before the prize.
class UIThreeDExtraBetBossComing : public SystemView {
  Elements<Node> bosses_{*this, "boss{}", 3, 1};
  void OnOpen() override {
    constexpr double kShowTime = 2.5;
    const int boss = Data<ExtraBetPrizeData>()->line - FortuneLines::kFirstBoss;
    for (int i = 0; i < bosses_.Count(); ++i) bosses_[i]->SetActive(i == boss);
    GetSystem<ISoundSystem>()->PlaySound("extra3D_transition");
    After(kShowTime, [this] { CloseSelf(); });
  }
};
template const PanelClass& PanelOf<UIThreeDExtraBetBossComing>();

// Invites the player to the extra bet, in the lobby.
class UIThreeDExtraBetPop : public PopBackView {
  Element<Text> left_{*this, "Text"};
  Element<Button> anniu{*this, "anniu"}, cha{*this, "cha"};

  void OnInit() override {
    CountDown(*left_, [this] { CloseSelf(); });
  }
  // Returns the first open machine of the lobby's "hot" area, or the lobby's first machine if there is none.
  int Machine() {
    constexpr int kHot = int(Define::C_UILobby::LobbyEntryAreaEnum::High_Hot), kOpen = 0, kFirstMachine = 1001;
    for (const auto& area : GetSystem<ILobbySystem>()->GetHallThemeEntryCfg())
      for (const auto& machine : area.mainLst)
        if (area.area == kHot && machine.playID >= kFirstMachine && machine.state == kOpen) return machine.playID;
    const Ref<ILobbyModel> lobby = GetModel<ILobbyModel>();
    return lobby->HallPlayList.empty() ? 0 : lobby->HallPlayList.front();
  }
  void OnListenButton() override {
    cha->Click([this] { ClickCloseButton(); });
    anniu->Click([this] {
      const int machine = Machine();
      if (machine < 1) return CloseSelf();
      NavigateTo([machine] { GameApp::Interface().SendEvent(EnterThreeDSpinEvent{.playID = machine}); }, false);
    });
  }
  void CloseButton() override { CloseSelf(); }
};
template const PanelClass& PanelOf<UIThreeDExtraBetPop>();
