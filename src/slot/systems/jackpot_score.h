#pragma once
// Jackpots whose amounts grow on the screen.

#include <functional>

#include "api/base_classes.h"
#include "api/jackpots.h"
#include "engine/ui.h"

class SlotJPScoreChange;

enum class JackPotType { Mini = 1, Minor, Major, Maxi, Grand };

struct SlotJPScoreData {
  // seconds in which a machine's jackpot grows, before it starts again from its lowest amount
  float TotalIncreaseTime = 0;
  float RefreshInter = 0.08F;
  std::int64_t InitValue = 0;
  int JpMul = 0, PlayId = 0;
  std::int64_t baseValue = 0, minValue = 0, maxValue = 0;
  float increSpeed = 0;
  JPSystemType type = JPSystemType::Theme;
  // called when the amount has reached its highest value
  std::function<void(JPSystemType, SlotJPScoreChange&)> callback;
  int indentLevel = 0;
};

// Shows a jackpot's growing amount in the text on the same node.
class SlotJPScoreChange : public AbstractMonoController {
 public:
  int JPType = 0;

  void InitJpScoreData(SlotJPScoreData data);
  void StartScoreAnimation();
  void SetStartAni(bool isStarted, bool isInit);
  void SetDefaultValue();
  void Hold();                    // stops at the current amount
  void Hold(std::int64_t coins);  // stops at this amount
  void ResetTime();
  void OnFrame() override;

 protected:
  void OnListenEvent() override;

 private:
  bool IsTheme() const { return data_->type <= JPSystemType::ThemeIcon; }
  double Climbed() const;      // how much the jackpot has grown: 0.1 is 10 percent of its base
  std::int64_t Worth() const;  // the jackpot's amount in whole coins, calculated as on the server
  void Show(double amount);
  void ShowClimbed();

  std::optional<SlotJPScoreData> data_;
  double nowTime_ = 0;  // seconds since the jackpot was last won
  double addScore_ = 0, current_ = 0, sinceRefresh_ = 0;
  bool isStarted_ = false, isInit_ = false;
};

class JackPotSystem : public AbstractSystemEx, public IJackPotSystem {
 public:
  void Reset() override { AbstractSystemEx::Reset(); }
  int GetJpMultiple(int typeID) const override;
  int Indent() const override;
  bool CheckJackPotState(int type, std::int64_t theBet) override;
  bool CheckServerJackPotState(int serverType, std::int64_t theBet) override;
  void StartScoreAnimation(std::int64_t theBet, const std::vector<Ref<SlotJPScoreChange>>& jpList,
                           const std::vector<bool>& listBLock, std::optional<int> indentLevel) override;
  SlotJPScoreData GetJpScoreData(JPSystemType type, int jpMul, std::int64_t theBet, int playId) override;
  void StartThemeIconAnimation(int playID, SlotJPScoreChange& jpChange) override;
  void StartSystemAnimation(JPSystemType type, SlotJPScoreChange& jpChange) override;
  void StartSystemAnimation(JPSystemType type, SlotJPScoreChange& jpChange, std::int64_t jpCoin, int percent) override;
  void UpdateThemeResetTime() override;

 protected:
  void OnInit() override {}
  void OnReset() override {}

 private:
  bool Reaches(const std::vector<std::int64_t>& list, int type, std::int64_t theBet);
};
