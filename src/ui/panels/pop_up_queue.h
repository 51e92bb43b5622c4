#pragma once
// The queue for everything that opens by itself. It shows one pop-up at a time, and none over turning reels.
//
//   Task<> PlatSystem::Show(Reward reward) {
//     // While `mine` exists, other pop-ups wait.
//     const QueuedPopUp mine = co_await WaitInPopUpQueue(PopUpPriority::LevelRush, *this);
//     co_await Closed(LayerManager::OpenPanel(LayerID::UISprintLevelReward, UISprintLevelRewardData{reward}));
//   }
//
// Panels that the player opens by a press don't wait in the queue. They can make the queue wait while they are open:
//
//   class UIStampCollectAward : public SystemView {
//     const QueuedPopUp mine_{PopUpPriority::Stamps, *this};

#include "engine/task.h"
#include "framework/ui_panel.h"

// Kinds of pop-ups, in the order in which they open.
enum class PopUpPriority {
  Purchase,  // waits only for Award and Stamps
  Award,
  Level,    // no other pop-up waits for it
  LevelUp,  // opens only when no panel covers the game
  VipTier,
  Stamps,
  PassLevel,
  LevelRush,  // this and all below open only when no panel covers the game
  TableGame,
  AfterSpin,
  PopUps,
  Tips
};

class QueuedPopUp {
 public:
  QueuedPopUp(PopUpPriority what, Object& place);  // makes other pop-ups wait, but doesn't wait itself
  QueuedPopUp(QueuedPopUp&&) noexcept;
  QueuedPopUp& operator=(QueuedPopUp&&) noexcept;
  ~QueuedPopUp();

  static bool IsOn();  // true if a pop-up is shown; all others wait then
  // True if an open pop-up may cover the reels, so that they must not turn.
  static bool CoversReels();
  static bool IsOn(PopUpPriority what);  // true if a pop-up of this kind is shown
  static bool IsAwaited();               // true if a pop-up is shown or waits in the queue
  static bool IsAwaited(PopUpPriority what);
  static bool IsNextReady();    // true if the next pop-up may open as soon as the one that is shown has closed
  static bool IsDue();          // true if a pop-up is shown or may open now; automatic play waits then
  static bool MayOpenAtOnce();  // true if no pop-up is shown, and no reels turn
  // True if the result of a purchase may be shown: no reward is shown, and the reels rest or are paused.
  static bool MayShowPurchase();

  bool IsHis() const;  // true if the player for whom the pop-up was queued is still logged in

 private:
  friend Task<QueuedPopUp> WaitInPopUpQueue(PopUpPriority what, Object& place);
  struct Entry;
  explicit QueuedPopUp(std::unique_ptr<Entry> entry);
  std::unique_ptr<Entry> entry_;
};

// Waits until the pop-up may open. Never returns if `place` is destroyed before that.
Task<QueuedPopUp> WaitInPopUpQueue(PopUpPriority what, Object& place);
Task<> Closed(Ref<UIPanel> panel);  // waits until the panel is closed; returns at once if there is no panel
