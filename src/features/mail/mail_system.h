#pragma once

#include "api/mail.h"
#include "protocol/Mail.msg.h"

enum class PopScene;

namespace PlatEvent {
struct RewardInfo;
}

constexpr int kBingoMail = -1;  // type of mails that the game creates for the player's bingo cards

// The coins and diamonds in mails.
struct MailGoods {
  std::int64_t coins = 0, diamonds = 0;
  void Add(const basehall::Mail& mail);
  // Returns `others` with these coins and diamonds added.
  msg::Sub<PlatEvent::RewardInfo> Reward(msg::Sub<PlatEvent::RewardInfo> others) const;
};

class MailSystem : public AbstractSystem, public IMailSystem {
 public:
  static MailSystem& Instance();
  void CheckAllMailRemove() override;
  void CollectAll() override;
  void DeleteAllRead() override;
  const SlotMap<int, msg::Sub<basehall::Mail>>& GetAllMails() override;

  // --- Red points of the inbox, by tab ---
  int UnreadMails() const;
  int UnclaimedWins() const;   // number of unclaimed wins of table-wide games
  int UnclaimedPages() const;  // number of community pages whose first visit still brings a reward
  int BadgeCount() const { return UnreadMails() + UnclaimedWins() + UnclaimedPages(); }
  void MarkWinsSeen();

  // Collects these mails. If some have packs of stamps, the server first chooses the stamps.
  void Collect(const std::vector<int>& ids);
  // Shows the coins and diamonds of collected mails, and what their packages have given.
  void ShowAward(const std::vector<int>& ids, std::function<void()> closed = {});
  int shownByMail = 0;  // ID of an open mail that is being collected, and shows its reward itself; 0: none

 private:
  void OnInit() override;
  std::vector<int> IdsOf(bool (*wanted)(const basehall::Mail& mail));

  void TakePackages(const msg::Sub<PlatEvent::RewardInfo>& reward);
  msg::Sub<PlatEvent::RewardInfo> TakeReward(const std::vector<int>& ids);
  void SweepTwiceADay();

  std::vector<int> opening_;  // mails that are collected as soon as the server has opened their packages
  // What the mails' packages have given. The mails' award shows it, together with their coins.
  std::vector<msg::Sub<PlatEvent::RewardInfo>> packageRewards_;
  std::optional<std::int64_t> lastHalfDay_;
};

std::int64_t ExpireTimeOf(const basehall::Mail& mail);  // when the mail expires, in seconds since 1970

std::vector<int> StampPackagesIn(const basehall::Mail& mail);  // IDs of the mail's stamp packages
