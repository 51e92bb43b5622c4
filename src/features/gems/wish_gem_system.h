#pragma once

#include "api/gems.h"
#include "engine/assets.h"
#include "protocol/PlatDefine.msg.h"
#include "rules/wish_gems.h"
#include "ui/panels/button_request.h"

namespace Define::C_Common {
enum class ClientStatusType;
}

namespace PlatEvent {
struct UserWinBoxInfo;
struct WinBoxCfg;
struct WinBoxData;
}  // namespace PlatEvent

using WishGem = msg::Sub<PlatEvent::WinBoxData>;

class WishGemModel : public AbstractModel, public IWishGemModel {
 public:
  static WishGemModel& Instance();
  int OpenedLevel = 0;  // level of the gem that is being opened
  WishGem offered;      // a won gem, to be accepted or refused; null: none

 private:
  void OnInit() override {}
};

class WishGemSystem : public AbstractSystem, public IWishGemSystem {
 public:
  static WishGemSystem& Instance();
  static int Level();  // player level that unlocks gems; -1: unknown
  static constexpr const char* kNames[] = {"COMMON", "RARE", "EPIC", "LEGENDRARY"};

  // --- For other features ---
  void ShowThemeEntry() override;
  bool CheckShow() override;
  void DKWishGemMain() override;
  bool ShowWonBox(bool isEntering) override;

  // --- Gems ---
  std::vector<WishGem> OwnGems() const;                  // the player's gems, at most four
  bool IsRequesting() const { return open_ || start_; }  // true: a request is pending, and gems can't be pressed
  WishGem Offered() const;
  static void DropOffer();       // forgets the offered gem, until the player enters a machine again
  static bool HasChoice();       // true: the player can accept or refuse gems; false: all are accepted
  static bool ExplainsChoice();  // true: a guide points at the button that accepts the first gem
  bool IsAnyOpening() const;
  bool IsFull() const;
  int ReadyCount();
  WishGems::State StateOf(const PlatEvent::WinBoxData& gem) const;
  int GetDiamondsNum(const PlatEvent::WinBoxData& gem) const;  // price in diamonds for opening the gem at once
  std::string LockTime(int level) const;                       // how long a gem of this level takes to open, as text
  std::string TimeLeft(const PlatEvent::WinBoxData& gem) const;
  static std::string FormatTimePrecise(std::int64_t seconds);
  static AssetRef<Sprite> Picture(int level);
  static AssetRef<Sprite> RewardPicture(int level);  // the most valuable goods in a gem of that level

  void UnlockGem(const WishGem& gem);              // handles a press on a gem, depending on the gem's state
  void OpenNow(const WishGem& gem, int diamonds);  // `diamonds`: the price that the player was first shown

  // Each guide is shown once. The server keeps which ones the player has seen.
  bool HasSeenGuide(Define::C_Common::ClientStatusType step) const;
  void MarkGuideSeen(Define::C_Common::ClientStatusType step);

 private:
  void OnInit() override;
  void Store(const msg::Sub<PlatEvent::UserWinBoxInfo>& gems);
  std::int64_t Now() const;
  static msg::Sub<PlatEvent::WinBoxCfg> Cfg();
  ButtonRequest open_{*this, PlatEvent::OPEN_WIN_BOX_REWARD}, start_{*this, PlatEvent::UNLOCK_WIN_PASS};
};
