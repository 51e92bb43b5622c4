#pragma once
// The view of two machines, 10032 and 10050. In both, coins stay in columns.

#include "protocol/Theme1032.msg.h"
#include "slot/machine/character.h"
#include "slot/machine/coin_payment.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/machine_view.h"
#include "themes/theme10032/cell_glass.h"
#include "themes/theme10032/define.h"
#include "themes/theme10032/held_columns.h"
#include "themes/theme10032/side_wheel.h"

class JackpotBar;

enum { ForScatters, ForLastCoin };  // reasons why a reel turns longer

class LinkView : public MachineView {
 public:
  LinkView(std::string number, LockLink::Coins coins) : number(std::move(number)), coins(coins) {}
  const std::string number;  // the machine's number, e.g. "10032"
  const LockLink::Coins coins;

  HeldColumns& ColumnsOf(int board) const { return *columns_[std::size_t(board)]; }
  Hearts& Lives() const { return *hearts_; }
  std::vector<int> HeartsLeft(std::int64_t bet) const;  // for each column: number of spins until its coins vanish
  SideWheel& Wheel() const { return *wheel_; }
  // Returns the machine's own name for a sound, or an empty text if the machine doesn't play this sound.
  virtual std::string OwnName(const std::string& sound) const { return sound; }
  std::string Sound(const std::string& name) const { return "th" + number + "_" + OwnName(name); }
  void Play(const std::string& name) const;

  std::int64_t CoinsOf(int symbol, std::int64_t bet) const { return bet * coins.Of(symbol).tenths / 10; }
  // Returns one prize for each coin of a column, from the row `fromRow` down.
  std::vector<Prize> PrizesOf(const Grid& board, int column, int fromRow, std::int64_t bet,
                              JackpotWins& jackpots) const;
  Task<> PayCoins(std::vector<Prize> prizes, SavedProgress<>& paid, PrizeSequence walk);
  Task<> PayColumn(HeldColumns& columns, int column, JackpotWins& jackpots, std::int64_t bet);
  void SetPaying(bool isPaying);  // true: from now on, STOP can pay all remaining coins at once
  void Stopped() const;
  // Lets a coin fly into the total. If the coin has a jackpot, shows the jackpot first.
  Task<> ShowPaid(CoinPayment payment, Prize prize);
  CoinPayment PaymentTo(Node* total, std::function<Node*(Cell at)> coin) const;

  // ---- What differs between the machines ----
  virtual bool SkipsFrameDelay() const { return false; }  // true: no wait for the frames around new coins
  // True if a reel of the base game turns longer when its column needs only one more coin.
  virtual bool IsLastCoinPromised(int /*column*/) const { return true; }
  virtual bool MagnifiesLastCell() const { return true; }
  virtual bool CanTapHost() const { return true; }  // true: a tap makes the host move
  // Called for a full column. Returns true if the machine plays its own sound, in place of the coins' sound.
  virtual bool OnColumnFull(int /*column*/) { return false; }
  virtual const char* LinkSound() const { return "land"; }  // sound of a fire link (a special coin) that lands
  virtual std::optional<Transition> FreeGamesTransition() const;
  virtual const char* BonusTransition() const { return "Effect_Theme10032_FireLink_popup_chufa"; }
  // The side wheel can raise the values of coins. True if it shows "???" instead of the new values until it stops.
  virtual bool HasSecretRaises() const { return false; }
  // True if a respin plays the sound of a landing coin once in each column. False: only when a coin brings back all
  // respins.
  virtual bool IsCoinHeardInEachColumn() const { return false; }
  // an effect before the side wheel turns for a full column
  virtual Task<> FlyColumnToWheel(int /*column*/) { co_return; }
  // an effect before the bonus that a full column has won
  virtual Task<> FlyColumnToBonus(int /*column*/) { co_return; }
  // Shows one of the coins with which the bonus begins.
  virtual Task<> ShowFirstCoin(Node& held);
  virtual float ReelsDelay() const { return 0.5F; }  // seconds from the last of these coins to the reels between them
  virtual Task<> OnCoinsShown();
  virtual void OnRespinStart() {}
  virtual float AutoStartDelay() const { return 0; }  // seconds; 0: only when the player presses START
  // Called at the end of the free games, before a column's coins are paid.
  virtual Task<> HighlightColumn(int /*column*/) { co_return; }
  virtual void OnColumnWinPaid() {}  // called when a column's win has reached the total
  virtual const char* CoinFlightSound() const { return "bonus_fly"; }
  // Returns the sound of a paid coin. `number`: the coin's number in its column, from 1; 0: a coin of the bonus.
  virtual const char* PaidCoinSound(int /*number*/) const { return "coin_result"; }
  virtual bool LocksAppearInTurn() const { return false; }
  // True if the sound of a column's win starts before the win flies to the total.
  virtual bool IsColumnWinHeardFirst() const { return true; }
  virtual bool RingsInBonus() const { return false; }  // true: a bell rings for jackpots in the bonus, too
  // True if STOP pays all remaining coins at once, without jackpot dialogs.
  virtual bool StopPaysRest() const { return false; }
  virtual bool MutesForPreview() const { return true; }  // true: the preview of a large win mutes the music
  struct WheelPace {                                     // times of the side wheel, in seconds
    float lightTime = 1.5F;                              // seconds from the wheel's lighting up to its turn
    float pauseTime = 0.5F;                              // seconds from the wheel's stop to the result's sound
    float pauseBeforeRoll = 1;
  };
  virtual WheelPace PaceOfWheel() const { return {}; }

  Task<> BigWinEffect() override;
  // Shows on the column what a bonus has won; 0: hides the amount.
  void ShowColumnWin(int column, std::int64_t coins);
  void HideColumnWins();
  Task<> PayColumnWin(int column, std::int64_t coins);
  // Column wins of the current free games, saved for a re-entry.
  using ColumnWins = std::vector<std::int64_t>;
  ColumnWins KeptWins() const;
  void KeepColumnWin(int column, std::int64_t coins) const;
  void ForgetColumnWins() const;

 protected:
  void OnInit() override;
  std::vector<Ref<SlotGame>> MakeBoards() override;
  MachineState* StateOf(E_FEATURE_GAME feature) override;
  void OnBoardShown(int board) override;
  void LightReel(int reel, int rule, bool isOn) override;
  void PreviewEffect() override;
  JackpotBar& Jackpots() const { return *jackpots_; }

 private:
  Grid KeptBoard() const;
  void ShowKeptReels();
  void ShowHeld();
  void Landed(HeldColumns& columns, int reel);
  void DarkenColumnWin(int column, float light);

  Elements<Node> places{*this, "Board{}", 3};
  Elements<Text> columnWins{*this, "ColumnWin{}", LockLink::kColumns};
  Element<Skeleton> host{*this, "Around/Host"};
  Element<Node> hearts{*this, "Hearts"}, around{*this, "Around"}, jpNode{*this, "JpNode"},
      sideWheel{*this, "SideWheel"}, columnLight{*this, "columnLight"}, bigPrize{*this, "bigPrize"},
      preview{*this, "preview"};
  std::optional<Character> character_;
  bool isPaying_ = false;
  Ref<MachineState> base_, free_, bonus_;
  std::array<Ref<HeldColumns>, 2> columns_;
  Ref<Hearts> hearts_;
  Ref<JackpotBar> jackpots_;
  Ref<SideWheel> wheel_;
  Ref<CellGlass> glass_;
};

MachineState* AddLinkBaseSpins(Node& on);
MachineState* AddLinkFreeSpins(Node& on);
MachineState* AddLinkBonus(Node& on, SlotGame& board);
Grid GridOf(const msg::Sub<Slot2::TWheelInfo>& wheel);
// Adds the pictures of all symbols. Those from 1 to `lastBlinking` blink when they win. A jackpot coin can also show an
// amount.
void AddLinkSymbols(const std::string& number, LockLink::Coins coins, int lastBlinking = 0);
void AddLinkFrames();  // pictures of the frames around coins

namespace Theme10032 {

class UITheme_10032 : public LinkView {
 public:
  UITheme_10032() : LinkView("10032", kCoins) {}
};

}  // namespace Theme10032
