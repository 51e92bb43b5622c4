#pragma once

#include "features/challenge/blevel_model.h"
#include "framework/ui_panel.h"
#include "rules/bits.h"
#include "ui/panels/blocking_request.h"

namespace PlatEvent {
struct ChallengeGameInfo;
struct PassInfo;
struct ProductInfo;
struct Rsp_CollectRankReward;
struct Rsp_NotifyPayResult;
}  // namespace PlatEvent

// Opens and closes the challenge's games, and invites the player to them.
class BLevelSystem : public AbstractSystem, public IBLevelSystem {
 public:
  enum Game { kMerge, kPipes };
  static constexpr auto kUnseenTitle = "CHALLENGE";

  static BLevelSystem& Instance();

  void Reset() override;
  void InitChallengeData() override;
  int NormalItemNum() const;   // tokens owned
  static int PropNum(int id);  // number of these tokens or boosts that the player owns
  int BaseCostNum() const;     // tokens per step, before the multiplier
  int Multi() const;
  // Texts that explain what a multiplier does.
  struct MultiWords {
    std::string tokens, rewards, boosts;
  };
  static MultiWords WordsOfMulti(int multi);
  msg::Sub<PlatEvent::ChallengeGameInfo> GameInfo() const;  // null before the login
  msg::Sub<PlatEvent::MergeGame> Merging() const;           // null while another game runs

  std::string GetTips(int index) override;
  int GetBLevelType() override;
  std::string GetIconPath() override;
  void CacheData() override;
  void OpenGame() override;
  void CountSpin() override;

  void ShowLoading(bool shown) { shown ? wait_.Begin() : wait_.End(); }
  void AskForMulti();  // lets the player choose a new game's multiplier

  int PassRewards() const;                              // number of unclaimed rewards in the pass
  msg::Sub<PlatEvent::ProductInfo> GoldenPass() const;  // null if it isn't sold
  void ShowPass();                                      // opens the pass if it has unclaimed rewards
  void BuyPass();
  std::int64_t PeriodEnd() const;  // in seconds
  bool IsOver() const;             // the period has ended: no more turns

  static bool IsLevelReceive(std::int64_t status, int level) { return HasBit(status, level % 63); }

 private:
  void OnInit() override;
  void ListenToGames();
  void EnterBLevelGame();
  void ExitBLevelGame();
  void TakePass(const msg::Sub<PlatEvent::PassInfo>& pass);  // saves the configuration of a new period's pass
  void TakeProgress(const PlatEvent::Rsp_NotifySpinChallenge& notice);
  void CheckTime();
  void ShowRankReward(const PlatEvent::Rsp_CollectRankReward& result);
  void ShowPurchase(const PlatEvent::Rsp_NotifyPayResult& result);
  Task<> Invite();
  bool GetBLevelPopShow();
  std::int64_t entered_ = 0;   // end of the period in which the player entered the game
  bool isEntering_ = false;    // the game opens with the next reply
  bool isOut = false;          // the period has ended, and the new one is being requested
  std::int64_t outSince_ = 0;  // when the new period was requested
  BlockingRequest wait_{*this};
};
