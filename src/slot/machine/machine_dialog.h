#pragma once
// A dialog that a machine waits for. It pops in, counts up what was won, and pops out when the player goes on, also in
// automatic play.

#include "slot/config/local_cfg.h"
#include "slot/views/pop_motion.h"
#include "ui/panels/abstract_view.h"

class SlotCollectScore;

class MachineDialog : public AbstractView {
 public:
  // `firstClosing`: from this "IntState" on it pops out.
  explicit MachineDialog(int firstClosing = 20) : firstClosing_(firstClosing) { BShowMask = true; }

  // The machine goes on with it, once: when the dialog says so, or after something else has closed the dialog.
  void Promise(UICloseBack call);

 protected:
  Element<Animator> root{*this, "root"};

  UICloseBack TakePromise() { return std::exchange(promised_, nullptr); }
  void GoOn();

  void CountUp(const Ref<Text>& total, std::int64_t win);
  void FinishCount(std::function<void()> then);  // `then`: the player has seen the whole total
  void PassBy(float seconds);                    // it pops out by itself, so that it is gone by then
  // Once; `kind` counts from the first "IntState" that closes.
  void PopOut(int kind, UICloseBack then, float seconds = kPopOutTime);
  // He has pressed. Each in its time, it pops out and the machine goes on, after `before` if there is such a step.
  void Leave(DialogPace pace, int kind = 0, std::function<Task<>()> before = {});

  void BeforeInit() override;
  void BeforeClose() override;

 private:
  Task<> GoOnAfter(float seconds, std::function<Task<>()> before);

  int firstClosing_;
  bool isLeft_ = false, isTimed_ = false;  // `isTimed_`: the machine goes on in its time, also when this has gone
  UICloseBack promised_;
  Ref<SlotCollectScore> score_;
};

// What he reads isn't covered by a dialog that comes meanwhile. What a whole table watches waits for nobody.
Task<> OnceHeIsBack();
Task<> LastHasGone();  // it may still leave

std::shared_ptr<Promised<bool>> WhileInMachine();  // nobody waits once it is left

// Opens one, and ends when the machine goes on. Without a name the layout is named after the class.
template <std::derived_from<MachineDialog> Panel>
Task<> Shown(IUIData data = {}, std::string name = {}) {
  co_await LastHasGone();
  co_await OnceHeIsBack();
  const auto goesOn = WhileInMachine();
  const Ref<Panel> panel = UIKit::OpenPanel<Panel>(UILevel::PopUI, std::move(data), {}, std::move(name));
  panel->Promise([goesOn] { goesOn->Set(true); });
  co_await *goesOn;
}
