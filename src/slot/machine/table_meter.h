#pragma once
// The meter that a whole table fills with credits, and the way into the game that it then plays together. A game waits
// until the player's own turn is over, and his spins wait until it is. Where it doesn't wait, his spin stands still.
//
//   meter = tableNode->Add<TableMeter>();  // its layout may have the part "table_meter"
//   meter->Init({.machine = kMachine, .waiting = "UICbWaiting_10016", .collect = {.panel = "UICbCollect_10016"},
//                .play = [this](TableMeter::Result game) { return PlayTown(game); }});
//
// A layout may have a "TableTip" with "TipWords" and "OthersPlay", and a "TableButton" that shows it.

#include <deque>

#include "api/bases.h"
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
    std::string machine;                // "10016"
    std::string waiting;                // the panel until all begin together, if they do
    int starts = 8;                     // seconds after the meter was full
    DialogPace leaves = {.leaves = 1};  // that panel, once they begin
    FeatureDialog collect;              // what he has won
    bool interrupts = false;            // it comes amid a spin when another player has filled the meter, and automatic
                                        // play ends for it
    bool endsMissed = false;            // the player's end is also told for a game that was missed
    bool tellsProgress = false;         // and the meter's progress with it
    std::string flies = "land_fly", arrives = "land_collect";  // the machine's sounds of what fills it
    // Seconds: what has landed swells, and flies. The spin goes on so long after its end, and the bar rises.
    float rests = 0.3F, way = 0.6F, goesOn = 0.8F, rises = 1.6F;
    float full = 0.5F;                                    // he sees it fill up
    std::function<void()> calls;                          // what he hears while he waits for the others
    std::vector<std::string> won;                         // and with his win, by their whole names
    std::function<Task<std::int64_t>(Result game)> play;  // the machine shows it; ends with his win
    std::function<Task<>(std::int64_t won)> ends;         // and leads back to the reels, when he has been paid
  };
  void Init(Setup setup) { setup_ = std::move(setup); }

  void ShowTip(bool isShown);
  // At a spin's end the symbols that count fly into the meter. It doesn't wait when there are none.
  Task<> Collect(SlotGame& board, std::function<bool(int symbol)> counts);

  // Within the game: he chooses, and the server answers with what has become of the game. It also tells what others
  // have chosen. No answer: the server refuses or is silent, and the game has to end.
  void Choose(int round, int pick);
  Task<Result> Answer();

  // His place among the players; -1: he doesn't take part.
  int PlaceOf(const Slot2::TCbResult& game) const;

 protected:
  void OnListenEvent() override;
  void OnListenButton() override;
  void OnFrame() override;
  void OnDestroy() override;

 private:
  void Take(const Result& game, bool isBack);  // he takes part in it, and has not been paid for it
  void TakeMissed(const Result& game);         // takes one that is over and not paid yet
  msg::Sub<Slot2::TCbType1Game> Told() const;  // by the last answer
  void ReadAnswer();
  void Show(bool isSeen);
  void ShowNeighbour(const Slot2::TCbUser& who);
  bool IsIdle() const;
  bool MayInterrupt() const;  // his spin
  Task<> Rise(std::vector<Ref<Node>> landed);
  Task<> Play(Result game, bool isAmidSpin);
  Task<> ShowAndPay(Result game, bool isShown);
  void TellEnd() const;
  Task<> TellWin(std::int64_t won);
  Task<> WaitForAll(const Slot2::TCbResult& game);
  Task<bool> Hears(std::function<bool()> hasCome);
  Task<std::optional<std::int64_t>> Pay(const Slot2::TCbResult& game);  // none: it waits for him, as one that he missed

  Element<Image> fill{*this, "TableFill"};
  Element<Text> textCount{*this, "TableCount"}, textOwn{*this, "TableOwn"};
  Element<Node> neighbour{*this, "TableNeighbour"}, neighbourHead{*this, "TableHead"};

  Setup setup_;
  Result game_;                // it waits for the end of his turn
  bool isBack_ = false;        // he was away when it began
  bool isOthers_ = false;      // another player has filled the meter
  std::int64_t lastGame_ = 0;  // the trigger of that which he has played
  int needed_ = 0, filled_ = 0;
  std::int64_t credits_ = 0, won_ = 0;
  bool isIn_ = false, isPlaying_ = false;
  bool othersPlay_ = false;  // a game without him
  std::deque<Result> answers_;
  std::optional<std::int64_t> paid_;
  bool isRefused_ = false;
  std::function<void()> asked_;  // once more after a lost connection, or when no answer comes
};

// Who has won what, the best first. The layout has the part "table_players".
struct TablePlayer {
  msg::Sub<Slot2::TCbUser> user;
  std::string detail;         // what his win is made of
  std::string tone = "blue";  // of his row
  double rank = 0;            // decides before the wins do
};
std::string TimesOf(std::int64_t credit, std::int64_t times);  // "6.38M X 66", exact enough to be checked
Task<> ShowTablePlayers(std::string panel, std::vector<TablePlayer> players);
