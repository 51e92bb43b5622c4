#pragma once

#include "api/game_app.h"
#include "api/gifts.h"
#include "api/pop_scene.h"
#include "features/gifts/limit_gift_times.h"

namespace PlatEvent {
struct BrokenPackGear;
}

// Decides whether and when to offer the regular gift, the limited gift, the month cards, and the rescue packs for
// players without coins.
class GiftSystem : public AbstractSystem, public IGiftSystem {
 public:
  // --- The regular gift ---
  static int GetNormalGiftStyle();  // the current look, 1 to 3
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

  // Returns the rescue packs, which are offered to players without coins; null: this player isn't offered any.
  static msg::Sub<PlatEvent::BrokenPackGear> GetBrokenPackCfg();

  // --- The month cards ---
  void SetMonthCard() override;
  void CheckMonthCardChange() override;
  void CheckMonthCardRed() override;
  bool OpenUIMonthCard(int zfSceneID, PopScene popScene) override;
  void OpenUIThemeAutoSpin() override;

  // --- Pop-ups. These return true if a pop-up has opened ---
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
