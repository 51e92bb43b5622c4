#pragma once
// The mails of the players, with gifts in them.
//
//   mailbox_.Send(player, "Ranking", "You were No. 3!", {.coin = 5'000'000});

#include "gateway/features/features.h"
#include "gateway/kept.h"
#include "protocol/Mail.msg.h"
#include "protocol/PlatData/rewards.msg.h"

class Mailbox {
 public:
  // Coins and diamonds lie in a mail as they are. A package holds all else; what that is, is asked by itself.
  enum Package : std::int32_t { kCoins = 2, kDiamonds = 6, kGift = 70 };

  explicit Mailbox(const FeatureHost& host) : host_(host) {}

  // He hears of it when he is here. `expireTime`: Unix seconds; without one it is kept for long.
  void Send(const Player& player, const std::string& title, const std::string& words,
            const PlatEvent::RewardInfo& gift = {}, std::int32_t expireTime = 0) const;
  // What was his when its time was over. Whoever ends something calls this, and pays nothing by himself.
  void SendLeft(const Player& player, const std::string& of, const PlatEvent::RewardInfo& left) const;

  // Those that have not run out. The first one is a welcome.
  msg::Sub<basehall::Rsp_MailsListMsg> Of(const Player& player) const;
  void Keep(const Player& player, const basehall::Rsp_MailsListMsg& mails) const { mails_.Keep(player, mails); }
  // What is still in its package.
  PlatEvent::RewardInfo GiftIn(const Player& player, const basehall::Mail& mail) const;

 private:
  std::int64_t Now() const { return host_.gateway.nowMillis() / 1000; }
  Kept<PlatEvent::RewardInfo> GiftOf(std::int32_t mailID) const {
    return {host_.players, "mail gift " + std::to_string(mailID)};
  }

  const FeatureHost host_;
  const Kept<basehall::Rsp_MailsListMsg> mails_{host_.players, "mail"};
};
