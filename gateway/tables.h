#pragma once
// The machines' side of the gateway: players enter, spin, play free games, win jackpots, and find all as they left it.

#include <deque>

#include "gateway/players.h"
#include "gateway/slot_machine.h"

// What the next spin shall bring, in words:
//   nothing          neither a win nor a feature
//   win 20           lines worth at least so many stakes
//   free game        also within a free game: more free spins
//   jackpot 2        the jackpot with that number, also when the stake is too low for it
struct Wish {
  enum Kind { Nothing, Win, FreeGame, Jackpot } kind = Nothing;
  std::int64_t number = 0;
  static std::optional<Wish> Read(const std::string& line);
};

class Tables : public GatewayPart {
 public:
  Tables(Gateway& gateway, Players& players, std::uint64_t seed);

  SlotMachine& Add(SlotMachine machine) { return machines_.emplace_back(std::move(machine)); }
  void AddFolder(const std::string& folder);  // a machine each file

  // For the next spins, whoever makes them.
  void Want(Wish wish) { wishes_.push_back(wish); }
  // Takes wishes also from this file, a line for each spin. It may be written while the game runs.
  void WatchWishes(const std::string& file) { wishFile_ = file; }

  void Overheard(GatewayClient& client, const GatewayMessage& message) override;
  bool Received(GatewayClient& client, const GatewayMessage& message) override;
  void Left(GatewayClient& client) override;

 private:
  // A player at a machine. It stays his for a while after he left.
  struct Seat {
    SlotMachine* machine = nullptr;
    std::int32_t table = 0;
    std::int64_t leftAt = 0;  // Unix seconds; while he is there, when he last did something
    msg::Sub<Slot2::Rsp_Spin> last;
    std::vector<std::int64_t> jackpotResets;  // Unix seconds
    // When the connection ends before he says anything after an answer, he may not have got it. Then he asks again as
    // soon as he sits here again.
    bool answered = false, mayAskAgain = false;
    msg::Sub<Slot2::Rsp_Spin> uncollected;  // a free game whose coins he may not have seen come
  };

  bool Enter(GatewayClient& client, const GatewayMessage& message);
  void Leave(GatewayClient& client);
  Seat* SeatOf(const GatewayClient& client);  // none while he sits nowhere
  void AnswerAgain(GatewayClient& client, Seat& seat);
  void Spin(GatewayClient& client, Seat& seat, const Slot2::Req_Spin& request);
  void BaseSpin(GatewayClient& client, Seat& seat, std::int64_t bet);
  void FreeSpin(Seat& seat);
  void Collect(GatewayClient& client, Seat& seat, const Slot2::Req_CollectCoin& request);
  void TakeBack(GatewayClient& client, Seat& seat);
  void Help(GatewayClient& client, const Seat& seat);

  Seat& SeatAt(std::int64_t userID, SlotMachine& machine);
  void Keep(std::int64_t userID, const Seat& seat);
  std::optional<Wish> NextWish();
  SlotMachine::Result Draw(const SlotMachine& machine, std::int32_t wheel, std::int64_t bet,
                           const std::optional<Wish>& wish);
  void WinJackpot(Seat& seat, Slot2::TThemeInfo& info, std::int64_t bet, const std::optional<Wish>& wish);
  std::int64_t Now() const { return gateway_.nowMillis() / 1000; }

  Gateway& gateway_;
  Players& players_;
  Chance chance_;
  std::list<SlotMachine> machines_;
  std::map<std::pair<std::int64_t, std::int32_t>, Seat> seats_;  // by player and machine
  std::map<std::int64_t, Seat*> sitting_;                        // by player
  std::deque<Wish> wishes_;
  std::string wishFile_;
};
