#pragma once

#include "api/challenge.h"
#include "features/challenge/blevel_model.h"
#include "framework/ui_panel.h"
#include "rules/bits.h"
#include "ui/panels/blocking_request.h"

namespace PlatEvent {
struct ChallengeGameInfo;
struct MergeGame;
struct PassInfo;
struct ProductInfo;
struct RewardInfo;
struct Rsp_CollectRankReward;
struct Rsp_NotifyPayResult;
struct Rsp_NotifySpinChallenge;
}  // namespace PlatEvent

// Opens and closes the challenge's two games, and invites the player to them.
class BLevelSystem : public AbstractSystem, public IBLevelSystem {
 public:
  enum Game { kMerge, kPipes };
  static constexpr auto kUnseenTitle = "CHALLENGE";

  static BLevelSystem& Instance();

  void Reset() override;
  void InitChallengeData() override;
  int NormalItemNum() const;   // number of tokens that the player has
  static int PropNum(int id);  // how many tokens or boosts with this goods ID the player has
  int BaseCostNum() const;     // number of tokens that a turn costs with the multiplier 1
  int Multi() const;
  // Texts that explain what a multiplier does to the tokens, the rewards and the boosts.
  struct MultiWords {
    std::string tokens, rewards, boosts;
  };
  static MultiWords WordsOfMulti(int multi);
  msg::Sub<PlatEvent::ChallengeGameInfo> GameInfo() const;  // state of the current game; null before the login
  msg::Sub<PlatEvent::MergeGame> Merging() const;           // state of the merge game; null during the pipe game

  std::string GetTips(int index) override;
  int GetBLevelType() override;
  std::string GetIconPath() override;
  void CacheData() override;
  void OpenGame() override;
  void CountSpin() override;

  void ShowLoading(bool shown) { shown ? wait_.Begin() : wait_.End(); }
  bool KeepFinalPrize(const msg::Sub<PlatEvent::RewardInfo>& prize);
  void AskForMulti();  // requests the multipliers, and lets the player choose one for a new game

  int PassRewards() const;  // number of unclaimed rewards in the pass
  // the golden pass as the store offers it to this player; null: no offer
  msg::Sub<PlatEvent::ProductInfo> GoldenPass() const;
  void ShowPass();  // opens the pass if it has unclaimed rewards
  void BuyPass();
  std::int64_t PeriodEnd() const;  // end of the current period, in Unix seconds; 0: not known yet
  bool IsOver() const;             // true after the period's end, when no more turns are possible

  static bool IsLevelReceive(std::int64_t status, int level) { return HasBit(status, level % 63); }

 private:
  void OnInit() override;
  void ListenToGames();
  void EnterBLevelGame();
  void ExitBLevelGame();
  // Saves the pass's levels and rewards. Each period has new ones.
  void TakePass(const msg::Sub<PlatEvent::PassInfo>& pass);
  void TakeProgress(const PlatEvent::Rsp_NotifySpinChallenge& notice);
  void CheckTime();
  void ShowRankReward(const PlatEvent::Rsp_CollectRankReward& result);
  void ShowPurchase(const PlatEvent::Rsp_NotifyPayResult& result);
  Task<> Invite();
  bool GetBLevelPopShow();
  // PeriodEnd() when the player opened the game; if it differs later, a new period has begun
  std::int64_t entered_ = 0;
  bool isEntering_ = false;    // true: the game opens when the server has sent its state
  bool isOut = false;          // true: the period has ended, and the next one has been requested
  std::int64_t outSince_ = 0;  // when the next period was requested last, in Unix seconds
  BlockingRequest wait_{*this};
};
