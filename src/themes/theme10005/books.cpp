#include "themes/theme10005/books.h"

#include "slot/machine/machine_dialog.h"
#include "slot/picks/taps.h"
#include "slot/sound/slot_sound.h"
#include "ui/delay_manager.h"

namespace Theme10005 {

struct UIPickDialog_10005Data : UIPanelData {
  bool haveFreeGames = false;
};

class UIPickDialog_10005 : public MachineDialog {
  Elements<Button> books{*this, "book{}", 2};
  Elements<Node> closed{*this, "closed{}", 2}, free{*this, "free{}", 2}, link{*this, "link{}", 2};

  void OnOpen() override {
    SlotSound::Instance().PlaySound("th10005_secret_choose");
    SlotSound::Instance().PlaySound("th10005_Which magic book will bring you good luck");
    StartRoutine(Pick());
  }
  void Open(int book, bool hasFreeGames) {
    closed[book]->SetActive(false);
    (hasFreeGames ? free : link)[book]->SetActive(true);
    PunchScale(*books[book]->node, {0.15F, 0.15F, 0}, 0.3F, 1);
  }
  Task<> Pick() {
    constexpr float kPrizeShowTime = 0.8F, kShowTime = 1, kStayTime = 2.2F;
    const bool haveFreeGames = Data<UIPickDialog_10005Data>()->haveFreeGames;
    const int touched = co_await AwaitTap({books[0].Get(), books[1].Get()}, "th10005_secret_click");
    SlotSound::Instance().StopSound("th10005_secret_choose");
    if (haveFreeGames) SlotSound::Instance().PlaySound("th10005_Free games awarded");
    Open(touched, haveFreeGames);
    co_await DelayManager::WaitTimeAsync(kPrizeShowTime);
    Open(1 - touched, !haveFreeGames);
    books[1 - touched]->node->GetOrAdd<CanvasGroup>()->alpha = 0.5F;
    co_await DelayManager::WaitTimeAsync(kShowTime);
    CloseUIMask();
    GoOn();
    co_await DelayManager::WaitTimeAsync(kStayTime);
    PopOut(0, [this] { CloseSelf(); });
  }
};

Task<> ShowBooks(bool haveFreeGames) {
  return RunDialog<UIPickDialog_10005>(UIPickDialog_10005Data{.haveFreeGames = haveFreeGames});
}

}  // namespace Theme10005
