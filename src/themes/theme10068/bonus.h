#pragma once
// The bonus: coins stay on the board, and genies improve the coins. bonus_acts.cpp has what the genies do.

#include "rules/theme10068/genies.h"
#include "slot/board/cell_board.h"
#include "slot/board/sticky_cells.h"
#include "slot/machine/flights.h"
#include "slot/machine/saved_progress.h"
#include "slot/machine/spin_steps.h"
#include "themes/theme10068/ui_theme.h"

namespace Theme10068 {

constexpr float kAutoCloseDelay = 5.5F;  // seconds until dialogs close by themselves

void PlayOneOf(const std::vector<int>& voices);

class GenieBonus : public MachineState {
 public:
  Ref<CellBoard> low, high;

  Task<> Result(StepContext) override { co_return; }
  Task<> Enter(StepContext now) override;
  void OnStopPressed() override;

 private:
  Elements<Text> textSpins{*this, "TextSpins{}", 2, 1};  // number of spins left, on the low and on the high board
  Elements<Node> lowGuests{*this, "LowGuest{}", Genies::kGenies}, highGuests{*this, "HighGuest{}", Genies::kGenies};
  Elements<Node> tiers{*this, "Tier{}", Genies::kJackpots};
  Elements<Node> lights{*this, "Light{}", Genies::kJackpots* Genies::Tracks::kNeeded};
  Element<Node> lowTip{*this, "LowTip"}, bonusTips{*this, "BonusTips"}, tracks{*this, "Tracks"}, lid{*this, "Lid"},
      flights{*this, "Flights"}, sign{*this, "Sign"};
  Element<Text> textSign{*this, "TextSign"};
  Element<Skeleton> people{*this, "People"};
  Element<Button> scatter3Button{*this, "scatter3Button"};

  void OnInit() override;

  // --- From board to board ---
  void Read();
  Task<> Open();
  std::vector<msg::Sub<Slot2::TJpWin>> Begin(bool isReEnter);  // returns the jackpots won before a re-entry
  Task<> SetUpBoard();
  Task<> ShowSign(std::string words, float seconds);
  void ShowBoardFor(int type);
  void PlayMusic(int type);
  Task<> Spin(int next);
  Task<> ActAfterSpin(const Genies::Step& step);
  Task<> Collect();
  Task<> PayCoins(std::vector<Prize> prizes, const std::map<Cell, Vec2>& places);
  float FlightTime(Cell coin, const Node& total) const;
  void ForEachAwake(const std::function<void(Node& guest)>& call);
  void ShowSpins(int left);
  void ShowTips(bool isShown);  // shows or hides the tips and the number of spins left

  CellBoard& Cells() const { return isHigh_ ? *high : *low; }
  Cell OnBoard(Cell at) const { return {at.x, at.y - (isHigh_ ? 0 : Genies::kRows - Genies::kLowRows)}; }
  void ShowOpenCells(bool isShown);
  Grid OpenRows(Grid grid) const;  // returns only the rows that the current board has
  Node* HeldAt(Cell at) { return Cells().Held().At(OnBoard(at)); }
  int& SymbolAt(Cell at) { return held_[std::size_t(at.x)][std::size_t(at.y)]; }
  void ReplaceSymbol(Cell at, int symbol);  // 0: removes the symbol
  void ShowFires();

  // --- What happens between two spins ---
  Node& GuestOf(int genie) { return isHigh_ ? *highGuests[genie] : *lowGuests[genie]; }
  void ShowGuests(int type);
  int Lit(int jackpot) const { return jackpot == Genies::kGrand && isGrandPaid_ ? 0 : jackpots_.Lit(jackpot); }
  void ShowTracks();
  void MakeRoomForTracks(bool isShown);
  // Returns the cells on the current board whose symbol passes `test`, column by column.
  std::vector<Cell> Find(const std::function<bool(int symbol)>& test) const;
  void GrowBurningCoins(const Grid& landing);
  static bool IsForLamp(int symbol, int type);
  Task<> SendToLamp(Cell at, int genie);
  Task<> PayJackpot(int jackpot);
  Task<> WakeGenies(const Genies::Step& step);
  void RaiseLid();
  Task<> LetAct(Genies::Genie genie, const Genies::Step& step);
  Task<> Appear(Genies::Genie genie);
  void ShowPerson();
  void HidePerson();
  void ColourPlace(Genies::Genie genie, bool acts);
  Task<> SetOnFire(Genies::Step step, std::vector<Cell> calls);
  Task<> SendFire(Cell call, std::optional<Cell> to);
  Task<> Double(Genies::Step step, std::vector<Cell> calls);
  Task<> BringJackpots(Genies::Step step, std::vector<Cell> calls);
  Task<> BringJackpot(Cell at, int symbol, int light);
  Task<> ThrowOnto(const AssetRef<Template>& what, Cell from, Node& to, float seconds);

  AssetRef<Template> fire_, twice_;
  std::string music_;
  std::vector<Genies::Step> steps_;
  Grid held_;  // symbols that stay on the board
  std::vector<Cell> lit_;
  Genies::Tracks jackpots_;
  JackpotWins wins_;
  SavedProgress<> place_{"ReSpinByTheme"}, paid_{"ReSpinPaid"};
  bool isHigh_ = false;
  // True once the GRAND jackpot was paid. The bonus can't win GRAND again.
  bool isGrandPaid_ = false;
};

}  // namespace Theme10068
