#pragma once
// What the machines with three pots have in common: the pots themselves, the jackpots above them, and the effects of
// their characters. A machine says what the server's answer means.

#include "slot/machine/feature_pots.h"
#include "slot/machine/machine_view.h"

class Character;
class JackpotBar;

class PotsView : public MachineView {
 public:
  FeaturePots& ThreePots() const { return *pots_; }
  JackpotBar& Jackpots() const { return *jackpots_; }
  virtual FeaturePots::Levels Levels() const = 0;        // as the server last said them
  virtual std::vector<int> Opened() const = 0;           // the pots whose features the last spin has won
  virtual int PotOf(int symbol) const = 0;               // into which one it flies; -1: none
  const std::string& Number() const { return number_; }  // "10054"
  Task<> BigWinEffect() override;
  // A symbol that lives lands above its reel and stays there until the next spin. Then all such ones do something, and
  // go on with something else.
  void Wake(SlotGame& board, int symbol, int reel, const std::string& then);
  void Move(int symbol, const std::string& motion, const std::string& then);

 protected:
  explicit PotsView(std::string number);
  ~PotsView() override;
  void PutPots(std::set<int> fixedJackpots = {});  // after the boards
  virtual bool IsBonusBoard(int board) const = 0;
  virtual bool HasPots(int board) const { return !IsBonusBoard(board); }  // they are seen there
  struct Fanfare {
    std::vector<std::string> sounds;  // the last one ends with it
    float seconds = 0;
  };
  virtual Fanfare BigWin() const { return {{"reward_transition"}, 4}; }
  virtual Fanfare Preview() const { return {{"reward_tips"}, 3.33F}; }
  // The characters act now and then, each time with the next one of these sounds, and tips are seen by turns.
  void LetThemAct(std::vector<std::string> sounds = {});

  void BoardShown(int board) override;
  void AwardEffect() override;

 private:
  Element<Node> collectNode{*this, "CollectNode"}, jpNode{*this, "JpNode"}, bigPrize{*this, "bigPrize"},
      preview{*this, "preview"};
  Elements<Skeleton> hosts{*this, "Scene{}/Rim/Host", 2};  // of the base game and of the free games
  void Begin(const Fanfare& fanfare) const;
  void End(const Fanfare& fanfare) const;
  std::string number_;
  Ref<FeaturePots> pots_;
  Ref<JackpotBar> jackpots_;
  std::vector<Character> characters_;
};
