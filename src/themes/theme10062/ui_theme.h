#pragma once
// A laboratory at night: zombies that come alive on the reels make glowing flasks take prizes from above.

#include "slot/machine/machine_view.h"
#include "slot/machine/super_meter.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10062/prizes.h"

namespace Theme10062 {

constexpr int kSymbols[] = {1, 2, 3, 4, 5, 6, 7, 8, 9, 30, 32, 1001, 1002, 1003};  // and those that come alive

enum Board { BaseBoard, FreeBoard };

inline void Play(const std::string& sound) { SlotSound::Instance().PlaySound("th10062_" + sound); }

class UITheme_10062 : public MachineView {
 public:
  Ref<Prizes> prizes;
  Ref<SuperMeter> meter;

  void ShowPrizes();    // for the bet, or of the free games
  Task<> TakePrizes();  // all that the last spin's zombies bring
  // Each flask that takes one gets it anew, as often as it was raised.
  std::vector<msg::Sub<Slot2::TJpWin>> TakenJackpots() const;
  Task<> TellMissedJackpots();  // to who left before he was told; the total has them already
  void ClearTaken();
  using MachineView::SeenFor;
  Task<> Awaken();  // free games are coming; its end leaves the screen while they begin

 private:
  Elements<Node> places{*this, "Board{}", 2};
  Element<Node> jpNode{*this, "jpNode"}, amounts{*this, "Amounts"}, collect{*this, "collect"},
      boardFlash{*this, "boardFlash"}, bigPreview{*this, "bigPreview"}, body{*this, "FilmBody"},
      cry{*this, "FilmWords"};
  Element<Text> words{*this, "FreeWords"};
  Element<Image> flash{*this, "FilmFlash"};
  Element<CanvasGroup> fgTrans{*this, "fgTrans"};
  Element<Button> bgClickButton{*this, "bgClickButton"};
  Prototype<Node> taken{*this, "Taken"};
  Ref<MachineState> base, free;
  std::vector<Ref<Node>> written_;  // on flasks: what they have taken
  std::vector<int> saved_;          // multipliers of the last bet for which the server has told them
  int click_ = 1;                   // of the background's sounds

  void OnInit() override;
  std::vector<Ref<SlotGame>> MakeBoards() override;
  MachineState* StateOf(E_FEATURE_GAME feature) override;
  void BoardShown(int board) override;
  void AwardEffect() override;
  void Welcome() override;
  Task<> TakeOne(Cell flask, int prize, int times);
  void Accompany();
};

MachineState* AddBaseSpins(Node& on);
MachineState* AddFreeSpins(Node& on, SlotGame& board);
void AddBolts();  // their pictures

}  // namespace Theme10062
