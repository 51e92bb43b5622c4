#pragma once
// Living zombies and flasks that land together win prizes from a list above the reels.

#include "slot/machine/machine_view.h"
#include "slot/machine/super_meter.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10062/prizes.h"

namespace Theme10062 {

// All symbols except the living zombie, `kAlive`, which is added separately.
constexpr int kSymbols[] = {1, 2, 3, 4, 5, 6, 7, 8, 9, 30, 32, 1001, 1002, 1003};

enum Board { BaseBoard, FreeBoard };

inline void Play(const std::string& sound) { SlotSound::Instance().PlaySound("th10062_" + sound); }

class UITheme_10062 : public MachineView {
 public:
  Ref<Prizes> prizes;
  Ref<SuperMeter> meter;

  void ShowPrizes();           // shows the prizes at the current bet, or those of the free games
  bool CanTakePrizes() const;  // true if living zombies and flasks have landed together
  Task<> TakePrizes();         // each living zombie gives every flask a prize
  // Returns the jackpots that flasks have won. `jpWin` already includes the prize's multiplier.
  std::vector<msg::Sub<Slot2::TJpWin>> TakenJackpots() const;
  // After re-entry, shows the jackpots whose dialogs the player hasn't closed yet.
  Task<> ShowUnseenJackpots();
  void ClearTaken();
  using MachineView::ShowEffectFor;
  Task<> ShowFilm();  // a short film before free games

 private:
  Elements<Node> places{*this, "Board{}", 2};
  Element<Node> jpNode{*this, "jpNode"}, collect{*this, "collect"}, boardFlash{*this, "boardFlash"},
      bigPreview{*this, "bigPreview"}, body{*this, "FilmBody"}, cry{*this, "FilmWords"};
  Element<Text> words{*this, "FreeWords"};
  Element<Image> flash{*this, "FilmFlash"};
  Element<CanvasGroup> fgTrans{*this, "fgTrans"};
  Element<Button> bgClickButton{*this, "bgClickButton"};
  Prototype<Node> taken{*this, "Taken"};
  Ref<MachineState> base, free;
  std::vector<Ref<Node>> written_;  // labels on the board with the prizes of this spin
  // the prizes' multipliers that the server has sent last
  std::vector<int> saved_;
  int click_ = 1;  // number of the next sound that a press on the background plays

  void OnInit() override;
  std::vector<Ref<SlotGame>> MakeBoards() override;
  MachineState* StateOf(E_FEATURE_GAME feature) override;
  void OnBoardShown(int board) override;
  void PreviewEffect() override;
  void Welcome() override;
  Task<> TakeOne(Cell flask, int prize, int times);
};

MachineState* AddBaseSpins(Node& on);
MachineState* AddFreeSpins(Node& on, SlotGame& board);
void AddBolts();  // adds the pictures of the lightning

}  // namespace Theme10062
