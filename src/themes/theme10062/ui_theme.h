#pragma once
// A laboratory at night. Zombies and flasks land on the reels, and fifteen prizes are listed above them. Each zombie
// that comes alive gives every flask a prize from this list.

#include "slot/machine/machine_view.h"
#include "slot/machine/super_meter.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10062/prizes.h"

namespace Theme10062 {

// All symbols but the living zombie, `kAlive`, which is added separately because it can stay on its cell as a wild.
constexpr int kSymbols[] = {1, 2, 3, 4, 5, 6, 7, 8, 9, 30, 32, 1001, 1002, 1003};

enum Board { BaseBoard, FreeBoard };

inline void Play(const std::string& sound) { SlotSound::Instance().PlaySound("th10062_" + sound); }

class UITheme_10062 : public MachineView {
 public:
  Ref<Prizes> prizes;
  Ref<SuperMeter> meter;

  void ShowPrizes();           // shows the prizes at the current bet, or those of the free games
  bool CanTakePrizes() const;  // true: the reels have both symbols that win prizes together, living zombies and flasks
  Task<> TakePrizes();         // each living zombie on the reels gives every flask one of the prizes above them
  // Returns the jackpots among the prizes that flasks have won, one entry for each. `jpWin` is the whole amount to pay,
  // already multiplied by the prize's multiplier.
  std::vector<msg::Sub<Slot2::TJpWin>> TakenJackpots() const;
  // On re-entry: shows the jackpots whose dialogs the player hasn't closed yet. The total leaves out their wins until
  // then.
  Task<> ShowUnseenJackpots();
  void ClearTaken();
  using MachineView::ShowEffectFor;
  Task<> ShowFilm();  // a short film before free games; its end fades while they begin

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
  std::vector<Ref<Node>> written_;  // labels on the flask symbols, which show the prizes that these symbols have won
  // multipliers of the prizes at the current bet; if the reply has none for this bet, those that were shown before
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
