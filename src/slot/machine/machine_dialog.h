#pragma once
// Base class of a machine's dialogs, such as the one that shows a win. The machine waits until the dialog is closed.

#include "slot/config/local_cfg.h"
#include "slot/views/pop_motion.h"
#include "ui/panels/abstract_view.h"

class SlotCollectScore;

class MachineDialog : public AbstractView {
 public:
  // `firstClosing`: the lowest value of the animator's "IntState" that closes the dialog
  explicit MachineDialog(int firstClosing = 20) : firstClosing_(firstClosing) { BShowMask = true; }

  // Sets the function that lets the machine go on. It is called only once, however the dialog closes.
  void Promise(UICloseBack call);

 protected:
  Element<Animator> root{*this, "root"};

  UICloseBack TakePromise() { return std::exchange(promised_, nullptr); }
  void GoOn();

  void CountUp(const Ref<Text>& total, std::int64_t win, float seconds = 2);
  void FinishCount(std::function<void()> then);  // shows the whole total, and then calls `then`
  void PassBy(float seconds);  // plays the closing animation without a press, so that it ends after `seconds`
  // Closes the dialog. `kind`: number of the closing animation, from 0.
  void PopOut(int kind, UICloseBack then, float seconds = kPopOutTime);
  // Closes the dialog, and lets the machine go on. `before` runs just before the machine goes on.
  void Leave(DialogPace pace, int kind = 0, std::function<Task<>()> before = {});

  void BeforeInit() override;
  void BeforeClose() override;

 private:
  Task<> GoOnAfter(float seconds, std::function<Task<>()> before);

  int firstClosing_;
  // isLeft_: Leave was called
  // isTimed_: Leave has set a time at which the machine goes on
  bool isLeft_ = false, isTimed_ = false;
  UICloseBack promised_;
  Ref<SlotCollectScore> score_;
};

// Waits until no panel covers the reels. Doesn't wait during a table-wide game, which covers the reels until its end.
Task<> WhenUncovered();
Task<> AfterPreviousDialog();  // waits until the previous dialog has closed
// Waits until no dialog with this layout is open. The player may have opened one during a feature, such as the dialog
// of 10007's purse. A second one would replace it, and the step that waits for the first one would never end.
Task<> AfterSameDialog(std::string layout);

// Returns a promise that also ends when the player leaves the machine.
std::shared_ptr<Promised<bool>> WhileInMachine();

// Opens a dialog, and ends when the machine goes on. `name`: the layout; default: the class's name.
template <std::derived_from<MachineDialog> Panel>
Task<> RunDialog(IUIData data = {}, std::string name = {}) {
  co_await AfterPreviousDialog();
  co_await WhenUncovered();
  co_await AfterSameDialog(name);
  const auto goesOn = WhileInMachine();
  const Ref<Panel> panel = UIKit::OpenPanel<Panel>(UILevel::PopUI, std::move(data), {}, std::move(name));
  panel->Promise([goesOn] { goesOn->Set(true); });
  co_await *goesOn;
}
