#pragma once
// The view of machines whose coins stay in columns. Another one with the same rules has a number, coins and a screen of
// its own.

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

class LinkView : public MachineView {
 public:
  LinkView(std::string number, LockLink::Coins coins) : number(std::move(number)), coins(coins) {}
  const std::string number;  // "10032"
  const LockLink::Coins coins;

  HeldColumns& ColumnsOf(int board) const { return *columns_[std::size_t(board)]; }
  Hearts& Lives() const { return *hearts_; }
  std::vector<int> HeartsLeft(std::int64_t bet) const;  // of each column, as the server last said
  SideWheel& Wheel() const { return *wheel_; }
  virtual std::string OwnName(const std::string& sound) const { return sound; }  // none: it is silent there
  std::string Sound(const std::string& name) const { return "th" + number + "_" + OwnName(name); }
  void Play(const std::string& name) const;

  std::int64_t CoinsOf(int symbol, std::int64_t bet) const { return bet * coins.Of(symbol).tenths / 10; }
  // What the coins of a column pay, from the top. One that is worth a jackpot and coins flies once.
  std::vector<Prize> PrizesOf(const Grid& board, int column, int fromRow, std::int64_t bet,
                              JackpotWins& jackpots) const;
  Task<> PayCoins(std::vector<Prize> prizes, KeptPlace<>& paid, PrizeWalk walk);
  Task<> PayColumn(HeldColumns& columns, int column, JackpotWins& jackpots, std::int64_t bet);
  void Pays(bool isPaying);  // one column after the other, or what the bonus has collected
  void Stopped() const;
  // A jackpot catches the eye above the reels, and is told, before its coin flies.
  Task<> ShowPaid(CoinPayment payment, Prize prize);
  CoinPayment PaymentTo(Node* total, std::function<Node*(Cell at)> coin) const;

  // ---- What another machine shows otherwise ----
  virtual bool HurriesFrames() const { return false; }                    // nobody waits for them
  virtual bool IsLastCoinPromised(int /*column*/) const { return true; }  // in the base game
  virtual bool MagnifiesLastCell() const { return true; }
  virtual bool HasTameHost() const { return true; }            // a tap makes it move
  virtual bool ColumnFilled(int /*column*/) { return false; }  // true: louder than its coins
  virtual const char* LinkLands() const { return "land"; }     // its sound
  virtual std::optional<Transition> WayToFreeGames() const;
  virtual const char* WayToBonus() const { return "Effect_Theme10032_FireLink_popup_chufa"; }
  virtual bool HasSecretRaises() const { return false; }    // on the wheel
  virtual Task<> FeedWheel(int /*column*/) { co_return; }   // before it stops for this one
  virtual Task<> LiftColumn(int /*column*/) { co_return; }  // that begins the bonus
  virtual Task<> BringCoin(Node& held);                     // onto its first board
  virtual Task<> CoinsAreThere();
  virtual void RespinBegins() {}
  virtual float RespinsBeginAfter() const { return 0; }        // seconds; 0: only when he presses START
  virtual Task<> BeforeLastPay(int /*column*/) { co_return; }  // of a free game, and it had no wheel
  virtual void ColumnWinArrives() {}                           // in the total
  virtual const char* CoinFlies() const { return "bonus_fly"; }
  virtual const char* CoinIsPaid(int /*number*/) const { return "coin_result"; }  // in its column; 0: in the bonus
  virtual bool LocksCloseInTurn() const { return false; }
  virtual bool IsColumnWinHeardAhead() const { return true; }  // before it flies
  virtual bool RingsInBonus() const { return false; }          // for a jackpot, once it has lit up
  virtual bool StopPaysRest() const { return false; }          // at once, without a word about its jackpots
  virtual bool IsPreviewAlone() const { return true; }         // the music is silent for it
  struct WheelPace {                                           // of that beside the free games, in seconds
    float lit = 1.5F;                                          // until it spins
    float rests = 0.5F;                                        // on its result, until that is heard
    float fades = 1;                                           // until it rolls again
  };
  virtual WheelPace PaceOfWheel() const { return {}; }

  Task<> BigWinEffect() override;
  // What the fire link has won for a column; 0: nothing. It flies into the total, that of a free game at its end.
  void ShowColumnWin(int column, std::int64_t coins);
  Task<> PayColumnWin(int column, std::int64_t coins);
  // Those of this free game, which the player finds again when he comes back to it.
  using ColumnWins = std::vector<std::int64_t>;
  ColumnWins KeptWins() const;
  void KeepColumnWin(int column, std::int64_t coins) const;
  void ForgetColumnWins() const;

 protected:
  void OnInit() override;
  std::vector<Ref<SlotGame>> MakeBoards() override;
  MachineState* StateOf(E_FEATURE_GAME feature) override;
  void BoardShown(int board) override;
  void LightReel(int reel, int promise, bool isOn) override;
  void AwardEffect() override;
  JackpotBar& Jackpots() const { return *jackpots_; }

 private:
  Grid KeptBoard() const;
  void ShowKeptReels();
  void ShowHeld();
  void Landed(HeldColumns& columns, int reel);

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
void AddLinkSymbols(const std::string& number, LockLink::Coins coins);
void AddLinkFrames();  // their pictures

namespace Theme10032 {

class UITheme_10032 : public LinkView {
 public:
  UITheme_10032() : LinkView("10032", kCoins) {}
};

}  // namespace Theme10032
