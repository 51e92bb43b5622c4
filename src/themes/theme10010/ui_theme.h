#pragma once
// Coins fill three buckets. Each full bucket adds its own feature to the free games.

#include "protocol/Theme1010.msg.h"
#include "slot/machine/machine_view.h"
#include "slot/machine/reel_windows.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10010/meters.h"

class JackpotBar;

namespace Theme10010 {

constexpr int kSymbols[] = {1,    2,    3,    4,    5,    6,    7,    8,    9,    10,  11,
                            1001, 1002, 1003, 2000, 2001, 2002, 2003, 2010, 2011, 2012};

enum Board { BaseBoard, FreeBoard, HighBoard };

inline void Play(const std::string& sound) { SlotSound::Instance().PlaySound("th10010_" + sound); }

// What full buckets add to the free games:
// - red: gold buffaloes
// - green: bags with prizes
// - purple: more rows
struct Features {
  bool red = false, green = false, purple = false;
  bool Has(int colour) const { return colour == Buckets::Red ? red : colour == Buckets::Green ? green : purple; }
  int Count() const { return red + green + purple; }
};
Features FeaturesOf(const Slot2::TBuffaloFreeGame& free);

class UITheme_10010 : public MachineView {
 public:
  Ref<BucketRow> buckets;
  Ref<FreeMeters> meters;

  msg::Sub<Slot2::TBuffaloFreeGame> Free() const;
  BucketRow::Progress Progress() const;  // returns how full the buckets are at the current bet
  void FlyCoins();                       // the spin's coins fall into their buckets
  void RemoveGreeter();                  // removes the figure that has greeted the player
  void ShowFreeBackground(const Features& features);
  void LowerRows();
  Task<> RaiseRows(bool isAtOnce);  // opens the upper rows of HighBoard

 private:
  Elements<Node> places{*this, "Board{}", 3}, flying{*this, "Flying{}", Buckets::kColours};
  Element<Node> jpNode{*this, "jpNode"}, flights{*this, "Flights"}, bucketRow{*this, "Buckets"},
      freeAdd{*this, "freeAdd"}, spinButtonMask{*this, "spinButtonMask"};
  Element<Image> lowPlace{*this, "Scene1/Place"}, highPlace{*this, "Scene2/Place"};
  Element<Text> lowWords{*this, "Scene1/FreeWords"}, highWords{*this, "Scene2/FreeWords"};
  Element<Node> frame5{*this, "Frame5"}, frame6{*this, "Frame6"};  // the reels' frame for five rows, and for six
  Element<Skeleton> nPrincess{*this, "nPrincess"};
  Ref<MachineState> base, free, bags;
  Ref<JackpotBar> jackpots_;
  std::optional<ReelWindows> lowWindows_, highWindows_;
  bool isDismissed_ = false;

  void GrowFrame(Node& frame, int rows, float seconds);
  void OnInit() override;
  std::vector<Ref<SlotGame>> MakeBoards() override;
  MachineState* StateOf(E_FEATURE_GAME feature) override;
  void OnBoardShown(int board) override;
};

// Returns the worth of all bags after the last free spin. Before that, returns 0.
std::int64_t BagsWin(const ISlotGameModel& slot);
Task<> OpenBags(UITheme_10010& theme);  // lets the player open the bags that are still closed

MachineState* AddBaseSpins(Node& on);
MachineState* AddFreeSpins(Node& on);
MachineState* AddBags(Node& on);

}  // namespace Theme10010
