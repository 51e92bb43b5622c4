#pragma once
// A queue for what opens by itself: one thing at a time, and never over turning reels or during a press.
//
//   Task<> PlatSystem::Show(Reward reward) {
//     // While it lives, the others wait.
//     const QueuedPopUp mine = co_await WaitInPopUpQueue(PopUpPriority::LevelRush, *this);
//     co_await Closed(LayerManager::OpenPanel(LayerID::UISprintLevelReward, UISprintLevelRewardData{reward}));
//   }
//
// What the player opens by a press doesn't queue. While it is open, it may make the queue wait:
//
//   class UIStampCollectAward : public SystemView {
//     const QueuedPopUp mine_{PopUpPriority::Stamps, *this};
//
// A turn ends when the `QueuedPopUp` goes out of scope, or when its task or its place ends. Await `Closed`, not a
// callback of the panel: if the panel is refused or destroyed, that is never called.

#include "engine/task.h"
#include "framework/ui_panel.h"

// The order of the queue, whoever came first. Purchase waits only for Award and Stamps: it opens over pop-ups, and over
// the page of sale. LevelUp, and all from LevelRush on, also wait until no panel covers the lobby or the machine.
// Nothing waits for Level, which the bars show; only the balance does.
enum class PopUpPriority {
  Purchase,
  Award,
  Level,
  LevelUp,
  VipTier,
  Stamps,
  PassLevel,
  LevelRush,
  TableGame,
  AfterSpin,
  PopUps,
  Tips
};

class QueuedPopUp {
 public:
  QueuedPopUp(PopUpPriority what, Object& place);  // starts at once
  QueuedPopUp(QueuedPopUp&&) noexcept;
  QueuedPopUp& operator=(QueuedPopUp&&) noexcept;
  ~QueuedPopUp();

  static bool IsOn();                    // something is shown that others wait for
  static bool CoversReels();             // the reels must not turn: something is shown outside the bars
  static bool IsOn(PopUpPriority what);  // this one is shown
  static bool IsAwaited();               // something is shown or queued
  static bool IsAwaited(PopUpPriority what);
  static bool IsDue();          // something is shown, or may open now: automatic play waits for it
  static bool MayOpenAtOnce();  // nothing is shown, and no reels turn
  // No award is shown, and no reels turn, or the page of sale has paused them.
  static bool MayShowPurchase();

  bool IsHis() const;  // the same player is still logged in

 private:
  friend Task<QueuedPopUp> WaitInPopUpQueue(PopUpPriority what, Object& place);
  struct Entry;
  explicit QueuedPopUp(std::unique_ptr<Entry> entry);
  std::unique_ptr<Entry> entry_;
};

Task<QueuedPopUp> WaitInPopUpQueue(PopUpPriority what, Object& place);  // ends without a turn if `place` is destroyed
Task<> Closed(Ref<UIPanel> panel);                                      // returns at once if there is no panel
