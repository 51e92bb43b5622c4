#pragma once

#include "api/mail.h"
#include "protocol/Mail.msg.h"

enum class PopScene;

namespace PlatEvent {
struct RewardInfo;
}

constexpr int kBingoMail = -1;  // type of mails that the game creates for the player's bingo cards

class MailSystem : public AbstractSystem, public IMailSystem {
 public:
  static MailSystem& Instance();
  void CheckAllMailRemove() override;
  void CollectAll() override;
  void DeleteAllRead() override;
  SlotMap<int, msg::Sub<basehall::Mail>>& GetAllMails() override;

  // --- Red points of the inbox, by tab ---
  int WaitingMails() const;
  int WaitingWins() const;   // of table-wide games
  int WaitingPages() const;  // community pages whose first visit brings a reward
  int Waiting() const { return WaitingMails() + WaitingWins() + WaitingPages(); }
  void SeenWins();

 private:
  void OnInit() override;
  std::vector<int> IdsOf(bool (*wanted)(const basehall::Mail& mail));

  msg::Sub<PlatEvent::RewardInfo> stamps_;  // drawn from packages, until the mails themselves are collected
};

class MailModel : public AbstractModel, public IMailModel {
  void OnInit() override {}
};

std::int64_t ExpireTimeOf(const basehall::Mail& mail);  // in seconds

std::vector<int> StampPackagesIn(const basehall::Mail& mail);  // IDs of the mail's stamp packages

// The coins and diamonds in mails.
struct MailGoods {
  std::int64_t coins = 0, diamonds = 0;
  void Add(const basehall::Mail& mail);
  // Adds the coins and diamonds to the server's other rewards.
  msg::Sub<PlatEvent::RewardInfo> Reward(msg::Sub<PlatEvent::RewardInfo> others) const;
};
