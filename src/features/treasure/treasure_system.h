#pragma once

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
  msg::Sub<const PlatEvent::Rsp_GetTreasureUserInfo> TreasureInfo() const override { return info_; }
  void TreasureInfo(const msg::Sub<PlatEvent::Rsp_GetTreasureUserInfo>& info) { info_ = info; }
  void UpdateTreasureStatus(const msg::Sub<PlatEvent::UserTreasureChestInfo>& status) override;
  bool IsGetTipKey() const override { return isGetTipKey_; }
  void MarkTipKeyWon() { isGetTipKey_ = true; }
  void MarkTipKeySeen() override { isGetTipKey_ = false; }
  bool isoping() const override { return info_ && info_->isoping == 1; }
  bool IsShow() const;  // true: the treasure week is unlocked for this player, and running
  bool CheckIsExistOpenBox() override;

  // Status of the seven daily keys of one kind, from Sunday on. Empty before the server has sent them.
  std::vector<int> Keys(int kind) const;
  int Untried(int kind) const { return int(std::ranges::count(Keys(kind), int(TreasureKeys::kUntried))); }
  // Returns the chest's status, a value from TreasureKeys. Returns kFailed before the server has sent the status.
  int ChestStatus(int kind) const;
  int Today() const;
  bool IsOver() const;  // true: the player can't win any more keys this week
  // Returns the product with all missing keys of this kind, or null if it isn't for sale.
  msg::Sub<PlatEvent::ProductInfo> KeyPack(int kind) const;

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
  // explains the key if it is the player's first one of its kind; else returns null
  Ref<UIPanel> ExplainKey(EnumTreasureKey kind);
  void ShowKeyPack(const msg::Sub<PlatEvent::Rsp_NotifyPayResult>& result);
  bool isShowing_ = false;
};
