#pragma once
// Finished panels that the game doesn't open yet. Only the gallery in tests/gallery shows them.

#include "api/jackpots.h"
#include "engine/random.h"
#include "engine/skeleton.h"
#include "engine/time.h"
#include "slot/events/bars.h"
#include "slot/picks/match_three.h"
#include "slot/picks/taps.h"
#include "slot/sound/slot_sound.h"
#include "slot/views/pop_motion.h"
#include "ui/coins/coins.h"
#include "ui/coins/gold_kinds.h"
#include "ui/delay_manager.h"
#include "ui/panels/abstract_view.h"

namespace Theme10011 {

// Dialog that announces the respins, or shows their win. The announcement also closes by itself.
struct RespinDialogData : UIPanelData {
  enum Type { Collect, NormalStart, SuperStart } type = Collect;
  std::int64_t win = 0;
  UICloseBack closeBack;
};
class UIReSpinDialog_10011 : public AbstractView {
  static constexpr int kClosingState = 10;
  Element<Animator> root{*this, "root"};
  Elements<Node> forms{*this, "Form{}", 3};
  Element<Text> shuzi{*this, "shuzi"};
  Element<Button> collect{*this, "collect"}, clickMask{*this, "clickMask"};
  Ref<Tween> count_;

  void OnListenButton() override {
    collect->Click([this] { Collect(); });
    clickMask->Click([this] { ClickCloseButton(); });
  }
  void OnOpen() override {
    constexpr float kCountTime = 2.5F, kInputDelay = 0.25F, kShowTime = 5;
    constexpr int kDigits = 11;
    const auto data = Data<RespinDialogData>();
    GivePopMotion(*root, kClosingState);
    for (int i = 0; i < forms.Count(); ++i) forms[i]->SetActive(i == data->type);
    clickMask->Show(false);
    if (data->type == RespinDialogData::Collect) {
      SlotSound::Instance().StopAllLoopMusic();
      if (data->win > 0)
        count_ = Coins::ShowCoinAnimation(*shuzi, 0, data->win, {}, EGoldShowType::Default, kDigits, -1, kCountTime);
      return;
    }
    After(kInputDelay, [this] { clickMask->Show(true); });
    After(kShowTime, [this] { ClickCloseButton(); });
  }
  void Collect() {
    if (count_) count_->Complete();
    ClickCloseButton();
  }
  void CloseButton() override {
    constexpr float kExitTime = 1;
    clickMask->Show(false);
    CloseUI(root, kClosingState + Data<RespinDialogData>()->type,
            [this] { After(kExitTime, [this] { CloseSelf(Data<RespinDialogData>()->closeBack); }); });
  }
};

// Shows a flash where something was collected.
class UIReSpinAnimNode_10011 : public AbstractMonoController {
  Prototype<Node> collectEffect{*this, "Effect_Theme10011_ReSpinCollect"};

 public:
  void ShowSymbolEffect(Vec3 at) {
    constexpr float kShowTime = 0.7F;
    const Ref<Node> effect = collectEffect.Make();
    effect->SetLocalPosition(at);
    effect->scale = {0.3F, 0.3F, 1};
    ScaleTo(*effect, 1, kShowTime)->SetEase(Ease::OutQuad);
    FadeTo(*effect, 0, kShowTime)->SetEase(Ease::InQuad)->OnComplete([effect] { effect->DestroyLater(); });
  }
};

// Lets a node fall, and calls `fallEnd` once it has left the screen.
class FruitMove_10011 : public Component {
 public:
  Vec2 speed;      // units per second
  float turn = 0;  // rotation in degrees per second
  std::function<void(FruitMove_10011&)> fallEnd;

 private:
  void OnFrame() override {
    constexpr float kGravity = 300, kMargin = 250;  // kMargin: distance below the screen at which the fall ends
    const auto seconds = float(Time::Delta());
    node->anchoredPosition += speed * seconds;
    node->rotation.z += turn * seconds;
    speed.y -= kGravity * seconds;
    if (node->anchoredPosition.y < -UIKit::Root().GetVisibleSize().Size().y / 2 - kMargin && fallEnd) fallEnd(*this);
  }
};

// Shows fruits that fly up and fall down. A press closes the panel.
class UIFruitPick_10011 : public AbstractView {
  Elements<Node> fruits{*this, "Fruit{}", 4};
  Element<Button> clickMask{*this, "clickMask"};

  void OnListenButton() override {
    clickMask->Click([this] { ClickCloseButton(); });
  }
  void OnOpen() override {
    for (const Element<Node>& fruit : fruits) {
      auto* const falling = fruit->Add<FruitMove_10011>();
      falling->fallEnd = [](FruitMove_10011& again) { Throw(again); };
      Throw(*falling);
    }
  }
  static void Throw(FruitMove_10011& fruit) {
    constexpr float kMaxDistance = 280, kFoot = -900, kMinSpeed = 560, kMaxSpeed = 820, kMaxTurn = 60;
    fruit.node->anchoredPosition = {Random::Float(-kMaxDistance, kMaxDistance), kFoot};
    fruit.speed = {0, Random::Float(kMinSpeed, kMaxSpeed)};
    fruit.turn = Random::Float(-kMaxTurn, kMaxTurn);
  }
  void CloseButton() override { CloseSelf(); }
  void OnClose() override {
    SendCommand<TopBottomMoveDisappearCommand>(TopBottomMoveDisappearEvent{.Type = 2, .IsBottom = true, .IsTop = true});
  }
};

// Dialog that announces the jackpot game. A press closes the dialog.
struct MatchDialogData : UIPanelData {
  bool isSuper = false;
  UICloseBack closeBack;
};
class UIMatchDialog_10011 : public AbstractView {
  static constexpr int kClosingState = 1;
  Element<Animator> animator{*this, "animator"};
  Element<Button> clickMask{*this, "clickMask"};
  Element<Node> normal{*this, "normal"}, super{*this, "super"};

  void OnListenButton() override {
    clickMask->Click([this] { ClickCloseButton(); });
  }
  void OnOpen() override {
    GivePopMotion(*animator, kClosingState);
    normal->SetActive(!Data<MatchDialogData>()->isSuper);
    super->SetActive(Data<MatchDialogData>()->isSuper);
  }
  void CloseButton() override {
    constexpr float kExitTime = 1;
    clickMask->Show(false);
    CloseUI(animator, kClosingState,
            [this] { After(kExitTime, [this] { CloseSelf(Data<MatchDialogData>()->closeBack); }); });
  }
};

// The jackpot game: cards with jackpots under them. The first jackpot that comes up three times is won.
struct JackpotPickData : UIPanelData {
  std::vector<int> kinds;              // jackpots in the order in which they come up; 0: MINI
  std::vector<std::int64_t> jackpots;  // amount of each jackpot
};
class UIJackpot_10011 : public AbstractView {
  static constexpr int kTiers = 4, kWild = 4;
  Element<Node> root{*this, "root"}, mask{*this, "mask"}, tiles{*this, "Tiles"}, marks{*this, "MatchMarks"};
  Elements<Text> amounts{*this, "MatchAmount{}", kTiers};
  SavedProgress<std::vector<int>> taps_{"JackpotChoose"};

  void OnOpen() override { StartRoutine(Play()); }
  Task<> Play() {
    constexpr float kSlideTime = 3.5F, kWinTime = 2.7F, kFadeTime = 0.447F;
    constexpr int kCardCount = 12;
    const std::vector<int> kinds = Data<JackpotPickData>()->kinds;
    const std::vector<std::int64_t> jackpots = Data<JackpotPickData>()->jackpots;
    for (int i = 0; i < std::min(kTiers, int(jackpots.size())); ++i)
      amounts[i]->SetText(Coins::GetNumberIndent(jackpots[std::size_t(i)], GetSystem<IJackPotSystem>()->Indent()));
    marks->GetOrAdd<MatchMarks>()->Show({});
    root->anchoredPosition = {0, -root->Size().y};
    AnchorMoveTo(*root, {0, 0}, kSlideTime)->SetEase(Ease::InOutQuad);
    co_await DelayManager::WaitTimeAsync(kSlideTime);
    auto* const cards = tiles->Add<MatchThree>();
    cards->wild = kWild;
    cards->onSeen = [this](const std::vector<int>& seen) { marks->GetOrAdd<MatchMarks>()->Show(seen, kWild); };
    cards->others = Others(kinds, kCardCount, kTiers);
    co_await cards->Play(kinds, taps_);
    mask->SetActive(true);
    SlotSound::Instance().StopAllLoopMusic();
    co_await DelayManager::WaitTimeAsync(kWinTime);
    FadeTo(*root, 0, kFadeTime);
    co_await DelayManager::WaitTimeAsync(kFadeTime);
    CloseSelf();
  }
};

}  // namespace Theme10011
