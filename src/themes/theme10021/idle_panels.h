#pragma once
// Finished panels that the game doesn't open yet. Only the gallery in tests/gallery shows them.

#include "engine/skeleton.h"
#include "slot/events/bars.h"
#include "slot/sound/slot_sound.h"
#include "ui/delay_manager.h"
#include "ui/panels/abstract_view.h"

struct ChangeData : UIPanelData {
  UICloseBack closeBack;
};

// A transition effect, which plays once and closes itself.
class UIBonusChange_10021 : public AbstractView {
  Element<Skeleton> ske{*this, "ske"};

  void OnShow() override {
    constexpr float kPlayTime = 1.5F;
    AbstractView::OnShow();
    ske->Set(0, "play", false);
    After(kPlayTime, [this] { CloseSelf(Data<ChangeData>()->closeBack); });
  }
};

// Shows how many free games were added. The screen has a picture for each number.
class UIFreeAdd_10021 : public AbstractView {
  Elements<Image> times{*this, "times{}", 4};
  Element<Animator> root{*this, "root"};
  Element<Image> counts{*this, "counts"};

 public:
  Task<> PlayAddAnim(int more) {
    constexpr float kOpenTime = 0.55F;
    counts->SetSprite(times[more]->sprite);
    root->SetInteger("IntState", 1);
    co_await DelayManager::WaitTimeAsync(kOpenTime);
  }
};

class UIFreeTimes_10021 : public AbstractView {
  Element<Text> times{*this, "times"};
};

class UIFreeStartAdd_10021 : public AbstractView {};

// Announces more free games for five seconds, or until a press.
class UIFreeAddDialog_10021 : public AbstractView {
  Element<Animator> root{*this, "root"};
  Element<Button> clickMask{*this, "clickMask"};

  void OnListenButton() override {
    clickMask->Click([this] { ClickCloseButton(); });
  }
  void OnOpen() override {
    constexpr float kShowTime = 5;
    SlotSound::Instance().PlayFadeToMinVlomeMusic();
    root->SetInteger("IntState", 1);
    After(kShowTime, [this] { ClickCloseButton(); });
  }
  void CloseButton() override {
    constexpr int kClosingState = 21;
    constexpr float kExitTime = 1;
    SendCommand<UpdateBottomFreeGameTimeCommand>();
    clickMask->Show(false);
    CloseUI(root, kClosingState, [this] { After(kExitTime, [this] { CloseSelf(Data<ChangeData>()->closeBack); }); });
  }
};

// The panel of a pick game. When the panel closes, the top and bottom bars come back.
class UIFruitPick_10021 : public AbstractView {
  void OnClose() override {
    SendCommand<TopBottomMoveDisappearCommand>(TopBottomMoveDisappearEvent{.Type = 2, .IsBottom = true, .IsTop = true});
  }
};
