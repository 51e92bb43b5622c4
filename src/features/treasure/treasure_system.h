#pragma once

#include <array>

#include "api/game_app.h"
#include "api/treasure.h"
#include "protocol/PlatData/treasure.msg.h"
#include "rules/treasure_keys.h"

namespace PlatEvent {
struct ProductInfo;
struct Rsp_NotifyPayResult;
}  // namespace PlatEvent

enum class PopScene;

class TreasureModel : public AbstractModel, public ITreasureModel {
 public:
  msg::Sub<PlatEvent::Rsp_GetTreasureUserInfo>& TreasureInfo() override { return info_; }
  void UpdateTreasureStatus(const msg::Sub<PlatEvent::UserTreasureChestInfo>& status) override;
  bool& IsGetTipKey() override { return isGetTipKey_; }
  bool isoping() const override { return info_ && info_->isoping == 1; }
  bool IsShow() const;  // the week runs for this player
  bool CheckIsExistOpenBox() override;

  // The status of each day's key, for one kind; empty: unknown.
  std::vector<int> Keys(int kind) const;
  int Untried(int kind) const { return int(std::ranges::count(Keys(kind), int(TreasureKeys::kUntried))); }
  int ChestStatus(int kind) const;  // from TreasureKeys; kFailed also if unknown
  int Today() const;
  bool IsOver() const;                                       // no key can be won any more
  msg::Sub<PlatEvent::ProductInfo> KeyPack(int kind) const;  // all missing keys; null: not for sale

 private:
  void OnInit() override {}
  msg::Sub<PlatEvent::Rsp_GetTreasureUserInfo> info_;
  bool isGetTipKey_ = false;
};
TreasureModel& Treasures();

class TreasureSystem : public AbstractSystem, public ITreasureSystem {
 public:
  void PlayGetKeyAnim(EnumTreasureKey kind, const std::function<void()>& callback) override;
  Node* CreateTreasureAddEntry(Node& parent, EnumTreasureKey kind, Vec3 position, float scale) override;

  bool ShowOpenDay(PopScene at);

 private:
  void OnInit() override;
  Task<> ShowKey(EnumTreasureKey kind, std::function<void()> goOn);
  Ref<UIPanel> ExplainKey(EnumTreasureKey kind);  // if it is the first of its kind
  void ShowKeyPack(const msg::Sub<PlatEvent::Rsp_NotifyPayResult>& result);
  bool isShowing_ = false;
  std::array<bool, TreasureKeys::kKinds> isDue_{};  // a key of this kind is still to be shown
};
