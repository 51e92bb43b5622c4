#pragma once

#include "slot/machine/machine_view.h"
#include "slot/machine/table_meter.h"
#include "themes/theme10016/define.h"

class JackpotBar;

namespace Theme10016 {

class UITheme_10016 : public MachineView {
 public:
  Task<> BigWinEffect() override;
  Task<> GrandEffect(float seconds);
  Ref<TableMeter> meter;

 private:
  Elements<Node> places{*this, "Board{}", 2};
  Element<Node> jpNode{*this, "jpNode"}, tips{*this, "Tips"}, tableMeter{*this, "TableMeter"},
      preview{*this, "preview"}, bigPrize{*this, "bigPrize"}, grandPrize{*this, "grandPrize"};
  Ref<MachineState> base, respin;

  void OnInit() override;
  std::vector<Ref<SlotGame>> MakeBoards() override;
  MachineState* StateOf(E_FEATURE_GAME feature) override;
  void OnBoardShown(int board) override;
  void PreviewEffect() override;
  void Welcome() override { meter->ShowTip(true); }
};

MachineState* AddBaseSpins(Node& on);
MachineState* AddRespin(Node& on, SlotGame& board, JackpotBar& jackpots);

// Plays the table-wide board game. Returns the player's win.
Task<std::int64_t> PlayTown(Ref<TableMeter> meter, TableMeter::Result answer);
Task<> EndTown(std::int64_t won);

void Play(const std::string& sound);

}  // namespace Theme10016
