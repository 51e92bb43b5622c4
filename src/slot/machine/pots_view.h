#pragma once
// Base view of machines with three pots above the reels, into which symbols fly.

#include "slot/machine/feature_pots.h"
#include "slot/machine/machine_view.h"

class Character;
class JackpotBar;

class PotsView : public MachineView {
 public:
  FeaturePots& ThreePots() const { return *pots_; }
  JackpotBar& Jackpots() const { return *jackpots_; }
  virtual FeaturePots::Levels Levels() const = 0;        // returns the pots' levels in the last reply
  virtual std::vector<int> Opened() const = 0;           // the pots whose features the last spin has won
  virtual int PotOf(int symbol) const = 0;               // the pot for a symbol; -1: none
  const std::string& Number() const { return number_; }  // number of the machine, such as "10054"
  Task<> BigWinEffect() override;
  // Wake animates the symbols of one kind that have just landed on a reel. Move plays another animation on all these
  // symbols. After that, both repeat the animation `then`.
  void Wake(SlotGame& board, int symbol, int reel, const std::string& then);
  void Move(int symbol, const std::string& motion, const std::string& then);

 protected:
  explicit PotsView(std::string number);
  ~PotsView() override;
  void PutPots(std::set<int> fixedJackpots = {});  // creates the pots; call it after creating the boards
  virtual bool IsBonusBoard(int board) const = 0;
  virtual bool HasPots(int board) const { return !IsBonusBoard(board); }  // true: the pots are shown with this board
  struct Fanfare {
    std::vector<std::string> sounds;  // the last sound stops when the effect ends
    float seconds = 0;
  };
  virtual Fanfare BigWin() const { return {{"reward_transition"}, 4}; }
  virtual Fanfare Preview() const { return {{"reward_tips"}, 3.33F}; }
  // Lets the figures beside the reels move every 8 seconds, with a sound. Also changes the tips above the reels.
  void LetThemAct(std::vector<std::string> sounds = {}, std::function<void(const std::string& sound)> heard = {});

  void OnBoardShown(int board) override;
  void PreviewEffect() override;

 private:
  Element<Node> collectNode{*this, "CollectNode"}, jpNode{*this, "JpNode"}, bigPrize{*this, "bigPrize"},
      preview{*this, "preview"};
  // the figures beside the reels, in the base game and in free games
  Elements<Skeleton> hosts{*this, "Scene{}/Rim/Host", 2};
  void Begin(const Fanfare& fanfare) const;
  void End(const Fanfare& fanfare) const;
  std::string number_;
  Ref<FeaturePots> pots_;
  Ref<JackpotBar> jackpots_;
  std::vector<Character> characters_;
};
