#pragma once
// What opens by itself waits its turn: one thing at a time, and never over turning reels or under a finger.
//
//   Task<> PlatSystem::Show(Reward reward) {
//     const Turn mine = co_await MyTurn(Comes::LevelRush, *this);  // while it lives, the others wait
//     co_await Closed(LayerManager::OpenPanel(LayerID::UISprintLevelReward, UISprintLevelRewardData{reward}));
//   }
//
// What the player presses asks nobody and opens at once. What it brings may make the others wait all the same:
//
//   class UIStampCollectAward : public SystemView {
//     const Turn mine_{Comes::Stamps, *this};
//
// A turn ends with its place, with its task, or where it goes out of scope. Await `Closed`, not a panel's own callback:
// a panel that is refused or destroyed never calls.

#include "engine/task.h"
#include "framework/ui_panel.h"

// In this order, whoever came first. What he has bought waits only for awards and their stamps: it comes over pop-ups,
// and over the screen where he has bought it. A large level-up, and all from LevelRush on, also wait until nothing
// covers the lobby or the machine. Nobody waits for what the bars show of a new level; only the balance does.
enum class Comes {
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

class Turn {
 public:
  Turn(Comes what, Object& place);  // has begun
  Turn(Turn&&) noexcept;
  Turn& operator=(Turn&&) noexcept;
  ~Turn();

  static bool IsOn();            // something is shown for which others wait
  static bool CoversReels();     // elsewhere than in the bars: they stand still until its end
  static bool IsOn(Comes what);  // that is
  static bool IsAwaited();       // or is still to come
  static bool IsAwaited(Comes what);
  static bool IsDue();          // or would begin now: automatic play leaves it the time
  static bool MayOpenAtOnce();  // nothing is shown, and no reels turn
  // No award is shown, and no reels turn, or the screen where he has bought it holds them.
  static bool MayShowBought();

  bool IsHis() const;  // the player who has waited for it is still here

 private:
  friend Task<Turn> MyTurn(Comes what, Object& place);
  struct Entry;
  explicit Turn(std::unique_ptr<Entry> entry);
  std::unique_ptr<Entry> entry_;
};

Task<Turn> MyTurn(Comes what, Object& place);  // who waits is dropped with its place
Task<> Closed(Ref<UIPanel> panel);             // at once when there is none
