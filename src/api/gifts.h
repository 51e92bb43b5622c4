#pragma once
// Offers for money: regular and limited gifts, the first purchase, month cards.

#include <cstdint>
#include <string>

#include "framework/ui_panel.h"

enum class PopScene;

struct IGiftSystem {
  virtual void LoadLocalValue() = 0;
  virtual void SetShowNormalGift() = 0;         // updates whether the regular gift is offered
  virtual void CheckShowLimitGiftChange() = 0;  // updates whether the limited gift is offered
  virtual void SetMonthCard() = 0;              // updates whether the player has a month card
  virtual void CheckMonthCardRed() = 0;
  virtual bool CheckShowNormalGift() = 0;
  virtual void CheckMonthCardChange() = 0;
  virtual std::string GetNormalGiftIconPath() = 0;
  virtual void OpenUINormalGift(int zfSceneID, PopScene popScene) = 0;
  virtual void OpenUILimitGift(int zfSceneID, PopScene popScene) = 0;
  // opens the panel of the month card; returns false if the panel did not open
  virtual bool OpenUIMonthCard(int zfSceneID, PopScene popScene) = 0;
  virtual void OpenUIThemeAutoSpin() = 0;  // opens the panel with the rules for ending automatic play

 protected:
  ~IGiftSystem() = default;
};

struct ISpeedGiftSystem {
  virtual void CheckSpeedGift() = 0;
  virtual bool CheckIsShowGift() = 0;

 protected:
  ~ISpeedGiftSystem() = default;
};

struct IFirstPayGiftSystem {
  virtual bool GetFirstPayGiftShow(bool checkLevel) = 0;
  virtual int GetFirstPayGiftState() = 0;

 protected:
  ~IFirstPayGiftSystem() = default;
};

struct IGiftModel {
  virtual bool HasMonthCard() const = 0;
  // when the month card expires, in Unix milliseconds; 0: the player has none
  virtual std::int64_t GetEndTime() const = 0;
  virtual bool IsShowLimitGift() const = 0;
  virtual void IsShowLimitGift(bool show) = 0;  // sends ShowLimitGiftChangeEvent if this changes

 protected:
  ~IGiftModel() = default;
};

// --- Panel data ---
struct UIFirstGiftData : UIPanelData {
  int id = 0;
  PopScene popScene{};
};
struct UIFirstGift2Data : UIPanelData {
  int id = 0;
  int zfSceneID = 0;
  PopScene popScene{};
};
