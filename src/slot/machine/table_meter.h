#pragma once
// The meter that all players at a table fill together. When it is full, they play a game.
//
//   meter = tableNode->Add<TableMeter>();  // its layout may have the part "table_meter"
//   meter->Init({.machine = kMachine, .waiting = "UICbWaiting_10016", .collect = {.panel = "UICbCollect_10016"},
//                .play = [this](TableMeter::Result game) { return PlayTown(game); }});

#include <deque>

#include "api/base_classes.h"
#include "engine/element.h"
#include "engine/ui.h"
#include "slot/board/slot_game.h"
#include "slot/config/local_cfg.h"
#include "slot/machine/feature_dialog.h"

namespace Slot2 {
struct TCbResult;
struct TCbType1Game;
struct TCbUser;
}  // namespace Slot2

class TableMeter : public AbstractMonoController {
 public:
  using Result = msg::Sub<Slot2::TCbResult>;
  struct Setup {
    std::string machine;                  // number of the machine, such as "10016"
    std::string waiting;                  // panel with the countdown to the game; empty: none
    int starts = 8;                       // seconds from the full meter to the game
    DialogPace leaves = {.exitTime = 1};  // how the panel `waiting` closes
    FeatureDialog collect;                // dialog with the player's win
    // If `interrupts` is true, a game that another player has started may interrupt a spin.
    bool interrupts = false;
    bool endsMissed = false;     // true: also tells the server about the end of a game that wasn't shown
    bool showsOwnHead = false;   // true: the player's own picture appears beside the meter, like a neighbour's
    bool tellsProgress = false;  // true: also sends the meter's count at the end of a game
    // After an absence of this many seconds during the game, the player has to log in again; 0: no limit.
    int longestAbsence = 0;
    std::string flyingPart;  // part of a symbol that flies into the meter, such as its amount; empty: the whole symbol
    std::string flightSound = "land_fly", arrivalSound = "land_collect";  // sounds of symbols that fly into the meter
    // In seconds:
    //  pauseTime: landed symbols swell
    //  flightTime: they fly into the meter
    //  rises: from the start of the swelling until the meter rises
    //  continueDelay: from the end of the spin until the machine goes on
    float pauseTime = 0.3F, flightTime = 0.6F, continueDelay = 0.8F, rises = 1.6F;
    float full = 0.5F;                                    // seconds for which the full meter is shown
    std::function<void()> calls;                          // plays sounds while the player waits for the others
    std::vector<std::string> won;                         // sounds of the player's win, with their full names
    std::function<Task<std::int64_t>(Result game)> play;  // shows the game, and returns the player's win
    std::function<Task<>(std::int64_t won)> ends;         // runs after the payment, and returns to the reels
  };
  void Init(Setup setup) { setup_ = std::move(setup); }

  void ShowTip(bool isShown);
  // Lets the landed symbols for which `counts` is true fly into the meter.
  Task<> Collect(SlotGame& board, std::function<bool(int symbol)> counts);

  // For games in which players choose something:
  //  Choose: sends the player's choice to the server
  //  Answer: returns the next state of the game, or none if the game has to end
  void Choose(int round, int pick);
  Task<Result> Answer();

  // The player's index in the game; -1: the player doesn't take part.
  int PlaceOf(const Slot2::TCbResult& game) const;

 protected:
  void OnListenEvent() override;
  void OnListenButton() override;
  void OnFrame() override;
  void OnDestroy() override;

 private:
  // Stores a game that can begin. Ignores a game without this player, or one that is already paid.
  void Take(const Result& game, bool wasAway);
  void TakeMissed(const Result& game);                 // stores a game that is over, but not paid yet
  msg::Sub<Slot2::TCbType1Game> StateInReply() const;  // the meter's state in the last reply
  void ReadAnswer();
  void Show(bool isSeen);
  void SetAway(bool isAway);
  void ShowOwnCredits();
  void ShowHead(const Slot2::TCbUser& who);  // shows a player who has filled the meter further
  bool IsIdle() const;
  bool MayInterrupt() const;  // true: the game may begin now, during a spin
  Task<> Rise(std::vector<Ref<Node>> landed);
  Task<> Play(Result game, bool isAmidSpin);
  Task<> ShowAndPay(Result game, bool isShown);
  void TellEnd() const;
  Task<> TellWin(std::int64_t won);
  Task<> WaitForAll(const Slot2::TCbResult& game);
  Task<bool> WaitForReply(std::function<bool()> hasCome);
  // Returns the paid coins; none: the payment failed.
  Task<std::optional<std::int64_t>> Pay(const Slot2::TCbResult& game);

  Element<Image> fill{*this, "TableFill"};
  Element<Text> textCount{*this, "TableCount"}, textOwn{*this, "TableOwn"};
  Element<Node> neighbour{*this, "TableNeighbour"}, neighbourHead{*this, "TableHead"};

  Setup setup_;
  Result game_;                   // a game that begins when the player's turn is over
  bool wasAway_ = false;          // true: the player was away when the game began
  bool isOthers_ = false;         // true: another player has filled the meter
  std::int64_t lastGame_ = 0;     // trigger time of the last game that was played
  msg::Sub<Slot2::TCbUser> own_;  // this player, as the server has described it last
  int needed_ = 0, filled_ = 0;
  std::int64_t credits_ = 0, won_ = 0;
  bool isTold_ = false;         // true: the dialog with the player's win comes before the payment
  std::int64_t awaySince_ = 0;  // when the player has left the game or lost the connection, in seconds; 0: present
  bool hasEntered_ = false, isPlaying_ = false;
  bool othersPlay_ = false;  // true: other players are playing a game without this player
  bool hasChosen_ = false;   // true: the next state of the game is the reply to this player's choice
  std::deque<Result> answers_;
  std::optional<std::int64_t> paid_;
  bool isRefused_ = false;
  std::function<void()> repeatRequest_;  // sends the last request again
};

// A row in the list of players and their wins. The best player comes first.
struct TablePlayer {
  msg::Sub<Slot2::TCbUser> user;
  std::string detail;         // explains the win, such as "6.38M X 66"
  std::string tone = "blue";  // colour of the row
  double rank = 0;            // players with a higher value come first in the list
};
// returns a text such as "6.38M X 66"
std::string TimesOf(std::int64_t credit, std::int64_t times);
Task<> ShowTablePlayers(std::string panel, std::vector<TablePlayer> players);
