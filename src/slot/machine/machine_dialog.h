#pragma once
// Base class of dialogs that a machine waits for. They pop in, count up a win, and pop out after a press, also during
// automatic play.

#include "slot/config/local_cfg.h"
#include "slot/views/pop_motion.h"
#include "ui/panels/abstract_view.h"

class SlotCollectScore;

class MachineDialog : public AbstractView {
 public:
  // The dialog's animations start when the animator's value "IntState" is set. `firstClosing`: the lowest value that
  // starts a closing animation.
  explicit MachineDialog(int firstClosing = 20) : firstClosing_(firstClosing) { BShowMask = true; }

  // Sets the function that lets the machine go on after the dialog. It is called only once: by GoOn, or after something
  // else has closed the dialog.
  void Promise(UICloseBack call);

 protected:
  Element<Animator> root{*this, "root"};

  UICloseBack TakePromise() { return std::exchange(promised_, nullptr); }
  void GoOn();

  void CountUp(const Ref<Text>& total, std::int64_t win);
  void FinishCount(std::function<void()> then);  // shows the whole total, and then calls `then`
  void PassBy(float seconds);                    // closes the dialog by itself, within `seconds`
  // Closes the dialog, once. `kind`: number of the closing animation, counted from `firstClosing`.
  void PopOut(int kind, UICloseBack then, float seconds = kPopOutTime);
  // After a press: closes the dialog, and lets the machine go on, each after its time in `pace`. `before` runs just
  // before the machine goes on.
  void Leave(DialogPace pace, int kind = 0, std::function<Task<>()> before = {});

  void BeforeInit() override;
  void BeforeClose() override;

 private:
  Task<> GoOnAfter(float seconds, std::function<Task<>()> before);

  int firstClosing_;
  // `isLeft_`: Leave was called. `isTimed_`: Leave has closed the dialog, and will let the machine go on after a delay.
  // So BeforeClose doesn't do this.
  bool isLeft_ = false, isTimed_ = false;
  UICloseBack promised_;
  Ref<SlotCollectScore> score_;
};

// Waits until no panel covers the game, so that a dialog doesn't interrupt the player. A table-wide game doesn't wait.
Task<> WhenUncovered();
Task<> AfterPreviousDialog();  // waits until the last dialog has closed

// Returns a promise. Waiting for its value ends if the player leaves the machine.
std::shared_ptr<Promised<bool>> WhileInMachine();

// Opens a dialog, and ends when the machine goes on. Default layout: the one named after the class.
template <std::derived_from<MachineDialog> Panel>
Task<> RunDialog(IUIData data = {}, std::string name = {}) {
  co_await AfterPreviousDialog();
  co_await WhenUncovered();
  const auto goesOn = WhileInMachine();
  const Ref<Panel> panel = UIKit::OpenPanel<Panel>(UILevel::PopUI, std::move(data), {}, std::move(name));
  panel->Promise([goesOn] { goesOn->Set(true); });
  co_await *goesOn;
}
