#pragma once

#include "features/challenge/blevel_model.h"
#include "framework/ui_panel.h"
#include "rules/bits.h"
#include "ui/panels/please_wait.h"

namespace PlatEvent {
struct ChallengeGameInfo;
struct PassInfo;
struct ProductInfo;
struct Rsp_CollectRankReward;
struct Rsp_NotifyPayResult;
}  // namespace PlatEvent

// The way into the challenge's game and out of it, and the player's invitations.
class BLevelSystem : public AbstractSystem, public IBLevelSystem {
 public:
  enum Game { kMerge, kPipes };
  static constexpr auto kUntold = "CHALLENGE";

  static BLevelSystem& Instance();

  void Reset() override;
  void InitChallengeData() override;
  int NormalItemNum() const;   // his tokens
  static int PropNum(int id);  // of any of the challenge's things
  int BaseCostNum() const;     // tokens that a step costs, before his multiplier
  int Multi() const;
  // What it means to play for so many times as much.
  struct MultiWords {
    std::string tokens, rewards, boosts;
  };
  static MultiWords WordsOfMulti(int multi);
  msg::Sub<PlatEvent::ChallengeGameInfo> GameInfo() const;  // none before the login
  msg::Sub<PlatEvent::MergeGame> Merging() const;           // none while another game runs

  std::string GetTips(int index) override;
  int GetBLevelType() override;
  std::string GetIconPath() override;
  void CacheData() override;
  void OpenGame() override;
  void CountSpin() override;

  void ShowLoading(bool shown) { shown ? wait_.Begin() : wait_.End(); }
  void AskForMulti();  // before a new game; he chooses how much it costs and pays

  int PassRewards() const;                              // that wait for him
  msg::Sub<PlatEvent::ProductInfo> GoldenPass() const;  // none: it isn't sold
  void ShowPass();                                      // when something waits in it
  void BuyPass();
  std::int64_t PeriodEnd() const;  // in seconds
  bool IsOver() const;             // no turn is taken any more

  static bool IsLevelReceive(std::int64_t status, int level) { return HasBit(status, level % 63); }

 private:
  void OnInit() override;
  void ListenToGames();
  void EnterBLevelGame();
  void ExitBLevelGame();
  void TakePass(const msg::Sub<PlatEvent::PassInfo>& pass);  // that of a new game
  void TakeProgress(const PlatEvent::Rsp_NotifySpinChallenge& told);
  void CheckTime();
  void ShowRankReward(const PlatEvent::Rsp_CollectRankReward& result);
  void ShowPurchase(const PlatEvent::Rsp_NotifyPayResult& result);
  Task<> Invite();
  bool GetBLevelPopShow();
  std::int64_t entered_ = 0;   // the end of the period whose game he has entered
  bool isEntering_ = false;    // the game opens when it has been told
  bool isOut = false;          // the period has ended, and the new one is being read
  std::int64_t outSince_ = 0;  // when that was asked for
  PleaseWait wait_{*this};
};
