#pragma once
// A queue for everything that opens by itself: one pop-up at a time, and never over turning reels or during a press.
//
//   Task<> PlatSystem::Show(Reward reward) {
//     // While `mine` exists, other pop-ups wait.
//     const QueuedPopUp mine = co_await WaitInPopUpQueue(PopUpPriority::LevelRush, *this);
//     co_await Closed(LayerManager::OpenPanel(LayerID::UISprintLevelReward, UISprintLevelRewardData{reward}));
//   }
//
// Panels that the player opens by a press don't queue. They can make the queue wait while they are open:
//
//   class UIStampCollectAward : public SystemView {
//     const QueuedPopUp mine_{PopUpPriority::Stamps, *this};
//
// The next pop-up follows when the `QueuedPopUp` is destroyed, or when its task or `place` ends. Await `Closed`, not a
// callback of the panel: if the panel is refused or destroyed, that callback is never called.

#include "engine/task.h"
#include "framework/ui_panel.h"

// The order of the queue, whatever was queued first. Purchase waits only for Award and Stamps: it opens over pop-ups,
// and over the page where the player has bought something. LevelUp, and everything from LevelRush on, also wait until
// no panel covers the lobby or the machine. Nothing in the queue waits for Level, which the bars show; only the balance
// does.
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
  QueuedPopUp(PopUpPriority what, Object& place);  // doesn't wait in the queue
  QueuedPopUp(QueuedPopUp&&) noexcept;
  QueuedPopUp& operator=(QueuedPopUp&&) noexcept;
  ~QueuedPopUp();

  static bool IsOn();                    // something is shown, and other pop-ups wait for its end
  static bool CoversReels();             // something is shown outside the bars, so the reels must not turn
  static bool IsOn(PopUpPriority what);  // something with this priority is shown
  static bool IsAwaited();               // something is shown or queued
  static bool IsAwaited(PopUpPriority what);
  static bool IsDue();          // something is shown, or may open now: automatic play waits for it
  static bool MayOpenAtOnce();  // nothing is shown, and no reels turn
  // No award is shown; and no reels turn, or the page of sale has paused them.
  static bool MayShowPurchase();

  bool IsHis() const;  // the same player is still logged in

 private:
  friend Task<QueuedPopUp> WaitInPopUpQueue(PopUpPriority what, Object& place);
  struct Entry;
  explicit QueuedPopUp(std::unique_ptr<Entry> entry);
  std::unique_ptr<Entry> entry_;
};

// returns nothing if `place` is destroyed in the meantime
Task<QueuedPopUp> WaitInPopUpQueue(PopUpPriority what, Object& place);
Task<> Closed(Ref<UIPanel> panel);  // returns at once if there is no panel
