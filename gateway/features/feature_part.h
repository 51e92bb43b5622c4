#pragma once
// Base class for the server's side of a feature. It answers requests of players who are logged in:
//
//   class VipClub : public FeaturePart {
//    public:
//     explicit VipClub(const FeatureHost& host) : FeaturePart(host) {
//       Answer(COLLECT_VIP_DAILY, &VipClub::GiveWeekly);
//       OnWish("vip", [this](Player& player, const Wish& wish) { Set(player, wish.Number()); });
//     }
//
//    private:
//     void GiveWeekly(GatewayClient& client, Player& player, const Req_CollectVipDaily& request);
//
// All passes share the same commands, and so do all rankings and all activities. Their requests have a type, and a
// feature answers only those of its own type:
//
//   Answer(GET_RANK_LIST, kRank, &League::TellRanking);
//
// To save a player's data, use a PlayerRecord (gateway/player_record.h).

#include <map>

#include "gateway/features/features.h"
#include "gateway/play/wishes.h"
#include "gateway/player_record.h"
#include "protocol/PlatData/errors.msg.h"
#include "protocol/PlatData/pass_awards.msg.h"
#include "protocol/PlatDefine.msg.h"

class FeaturePart : public GatewayPart {
 public:
  // Returns false if this feature doesn't answer the message. The gateway then asks the other features.
  bool Received(GatewayClient& client, const GatewayMessage& message) override {
    const auto [first, last] = answers_.equal_range(message.id);
    return std::any_of(first, last, [&](const auto& each) { return each.second(client, message); });
  }
  void Overheard(GatewayClient& client, const GatewayMessage& message) override {
    const auto [first, last] = before_.equal_range(message.id);
    Player* const player = first == last ? nullptr : host_.players.Of(client);
    if (player) std::for_each(first, last, [player](const auto& each) { each.second(*player); });
  }

 protected:
  explicit FeaturePart(const FeatureHost& host) : host_(host) {}

  // --- Requests ---

  template <class Request, class Call>
  void Answer(MessageId id, Call call) {
    AnswerIf<Request>(id, [](const Request&) { return true; }, std::move(call));
  }
  template <class Request, class Call>
  void Answer(std::int32_t command, Call call) {
    Answer<Request>(Lobby(command), std::move(call));
  }
  template <class Part, class Request>
  void Answer(std::int32_t command, void (Part::*answer)(GatewayClient&, Player&, const Request&)) {
    Answer<Request>(Lobby(command), Bound(answer));
  }
  template <class Request, class Call>
  void Answer(std::int32_t command, std::int32_t type, Call call) {
    AnswerIf<Request>(
        Lobby(command), [type](const Request& request) { return TypeOf(request) == type; }, std::move(call));
  }
  template <class Part, class Request>
  void Answer(std::int32_t command, std::int32_t type, void (Part::*answer)(GatewayClient&, Player&, const Request&)) {
    Answer<Request>(command, type, Bound(answer));
  }
  // Refuses a request. `code`: an error code, whose meaning depends on the command.
  static void Refuse(GatewayClient& client, std::int32_t command, std::int32_t code = 2) {
    client.Send(Lobby(PlatEvent::NOTIFY_EXCEPTION), PlatEvent::Rsp_Exception{.cmd = command, .code = code});
  }

  // --- Replies to which several features add their data ---

  // Adds the message that `call` returns to the reply for the login.
  template <class Call>
  void TellAtLogin(Call call) {
    AddToAnswer(PlatEvent::GET_PLAT_INFO, std::move(call));
  }
  template <class Call>
  void AddToAnswer(std::int32_t command, Call call) {
    host_.gateway.additions.emplace(Lobby(command), [this, call = Bound(std::move(call))](const GatewayClient& client) {
      Player* const player = host_.players.Of(client);
      if (!player) return std::string();
      if constexpr (requires { call(client, *player); })
        return msg::Serialize(call(client, *player));
      else
        return msg::Serialize(call(*player));
    });
  }

  // --- Notices about the player's actions ---

  // Calls `call` when the player requests this command, before any feature replies.
  template <class Call>
  void Before(std::int32_t command, Call call) {
    before_.emplace(Lobby(command), Bound(std::move(call)));
  }

  // A wish is a line in next_events.txt with which a tester triggers an event. Calls `call` for the wish `what`. List
  // new wishes in gateway/README.md.
  template <class Call>
  void OnWish(const std::string& what, Call call) {
    host_.events.On(what, [this, call = Bound(std::move(call))](GatewayClient& client, const Wish& wish) {
      Player* const player = host_.players.Of(client);
      if (!player) return;
      if constexpr (requires { call(client, *player, wish); })
        call(client, *player, wish);
      else if constexpr (requires { call(*player, wish); })
        call(*player, wish);
      else
        call(*player, wish.Number());
    });
  }
  // Calls `hear` when a player has paid for a spin, before its result is drawn.
  template <class Part>
  void OnStake(void (Part::*hear)(GatewayClient&, Player&, const Seat&, std::int64_t bet)) {
    host_.tables.OnStake(
        {.paid = [this, call = Bound(hear)](GatewayClient& client, const Seat& seat, std::int64_t bet) {
          if (Player* const player = host_.players.Of(client)) call(client, *player, seat, bet);
        }});
  }
  // Calls `hear` with the result of each new spin. Also calls it when a player collects a bonus or chooses a feature.
  template <class Part>
  void OnSpin(void (Part::*hear)(GatewayClient&, Player&, const SlotMachine&, const Slot2::Rsp_Spin&)) {
    host_.tables.OnAnswer([this, call = Bound(hear)](GatewayClient& client, const SlotMachine& machine,
                                                     Slot2::Rsp_Spin& spin, bool isNew) {
      Player* const player = isNew ? host_.players.Of(client) : nullptr;
      if (player) call(client, *player, machine, spin);
    });
    host_.tables.OnFeature(
        [this, call = Bound(hear)](GatewayClient& client, const SlotMachine& machine, const Slot2::Rsp_Spin& bonus) {
          if (Player* const player = host_.players.Of(client)) call(client, *player, machine, bonus);
        });
  }

  // Returns true if a page may now open over the player's reels. Such pages come at least ten minutes apart. Call this
  // last, because a page is expected to follow.
  bool MayInterrupt(const Player& player) {
    constexpr const char* kLastPage = "page amid spins";
    constexpr std::int64_t kPause = 10 * 60'000;
    const std::int64_t now = host_.gateway.nowMillis();
    if (std::abs(now - host_.players.Number(player.userID, kLastPage)) < kPause) return false;
    host_.players.SaveValue(player.userID, kLastPage, std::to_string(now));
    return true;
  }

  const FeatureHost host_;

 private:
  template <class Part, class Function>
  auto Bound(Function Part::* call) {
    return [part = static_cast<Part*>(this), call](auto&... args) -> decltype((part->*call)(args...)) {
      return (part->*call)(args...);
    };
  }
  template <class Call>
  static Call Bound(Call call) {
    return call;
  }
  template <class Request>
  static std::int32_t TypeOf(const Request& request) {
    if constexpr (requires { request.rankType; })
      return request.rankType;
    else
      return request.type;
  }
  template <class Request, class Is, class Call>
  void AnswerIf(MessageId id, Is is, Call call) {
    answers_.emplace(id, [this, is, call = std::move(call)](GatewayClient& client, const GatewayMessage& message) {
      const auto request = msg::Parse<Request>(message.body);
      Player* const player = host_.players.Of(client);
      if (!request || !player || !is(*request)) return false;
      call(client, *player, *request);
      return true;
    });
  }

  std::multimap<MessageId, std::function<bool(GatewayClient&, const GatewayMessage&)>> answers_;
  std::multimap<MessageId, std::function<void(Player&)>> before_;
};
