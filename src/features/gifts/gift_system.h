#pragma once

#include "api/game_app.h"
#include "api/gifts.h"
#include "api/pop_scene.h"
#include "features/gifts/limit_gift_times.h"

namespace PlatEvent {
struct BrokenPackGear;
}

// The regular gift, the limited one, the packs for those without coins, and the month cards: whether they are offered,
// and when they show by themselves.
class GiftSystem : public AbstractSystem, public IGiftSystem {
 public:
  // --- The regular gift ---
  static int GetNormalGiftStyle();  // 1 to 3: how it looks these days
  bool CheckShowNormalGift() override;
  void SetShowNormalGift() override;
  std::string GetNormalGiftIconPath() override;
  void OpenUINormalGift(int zfSceneID, PopScene popScene) override;

  // --- The limited gift ---
  enum class What { Seen, Bought };
  static void SaveToLocal_LimitGift(PopScene popScene, What what);
  bool CheckShowLimitGift(PopScene popScene);
  void LoadLocalValue() override;
  void CheckShowLimitGiftChange() override;
  void OpenUILimitGift(int zfSceneID, PopScene popScene) override;

  // The packs for those without coins; none: there are none for him.
  static msg::Sub<PlatEvent::BrokenPackGear> GetBrokenPackCfg();

  // --- The month cards ---
  void SetMonthCard() override;
  void CheckMonthCardChange() override;
  void CheckMonthCardRed() override;
  bool OpenUIMonthCard(int zfSceneID, PopScene popScene) override;
  void OpenUIThemeAutoSpin() override;

  // --- By themselves ---
  bool ShowNormalGift(PopScene at);
  bool ShowLimitGift(PopScene at);
  bool ShowMonthCard(PopScene at) { return JudgeMonthCard(at); }
  bool ShowBrokeGift(PopScene at) { return at == PopScene::Bankruptcy && JudgeBrokeGift(); }

 private:
  void OnInit() override;
  bool JudgeBrokeGift();
  bool JudgeMonthCard(PopScene popScene);
  void EndLimitGift();

  bool isFirstOffered_ = false, isShowNormalGift_ = false, hadMonthCard_ = false, asksAgain_ = false;
};
