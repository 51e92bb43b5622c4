#pragma once
// The mails of the players, with gifts in them.
//
//   mailbox_.Send(player, "Ranking", "You were No. 3!", {.coin = 5'000'000});

#include "gateway/features/features.h"
#include "gateway/player_record.h"
#include "protocol/Mail.msg.h"
#include "protocol/PlatData/rewards.msg.h"

class Mailbox {
 public:
  // Kinds of packages in a mail. kGift: any goods except coins and diamonds
  enum Package : std::int32_t { kCoins = 2, kDiamonds = 6, kGift = 70 };

  explicit Mailbox(const FeatureHost& host) : host_(host) {}

  // Sends a mail, and notifies the player if online. `expireTime`: in Unix seconds; 0: after the usual time
  void Send(const Player& player, const std::string& title, const std::string& words,
            const PlatEvent::RewardInfo& gift = {}, std::int32_t expireTime = 0) const;
  // Sends a mail with the unclaimed rewards of an event that has ended, if there are any.
  void SendLeft(const Player& player, const std::string& of, const PlatEvent::RewardInfo& left) const;

  // The mails that haven't expired. New players get a first one with a gift.
  msg::Sub<basehall::Rsp_MailsListMsg> Of(const Player& player) const;
  void Keep(const Player& player, const basehall::Rsp_MailsListMsg& mails) const { mails_.Keep(player, mails); }
  // The goods that are still in a mail's package.
  PlatEvent::RewardInfo GiftIn(const Player& player, const basehall::Mail& mail) const;

 private:
  std::int64_t Now() const { return host_.gateway.nowMillis() / 1000; }
  PlayerRecord<PlatEvent::RewardInfo> GiftOf(std::int32_t mailID) const {
    return {host_.players, "mail gift " + std::to_string(mailID)};
  }

  const FeatureHost host_;
  const PlayerRecord<basehall::Rsp_MailsListMsg> mails_{host_.players, "mail"};
};
