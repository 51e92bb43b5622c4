#pragma once

#include "api/gems.h"
#include "engine/assets.h"
#include "protocol/PlatDefine.msg.h"
#include "rules/wish_gems.h"
#include "ui/panels/one_at_a_time.h"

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
  int& GetAwardBoxLv() override { return openedLevel_; }
  WishGem offered;  // a new one that he is to be asked about

 private:
  void OnInit() override {}
  int openedLevel_ = 0;
};

class WishGemSystem : public AbstractSystem, public IWishGemSystem {
 public:
  static WishGemSystem& Instance();
  static int Level();  // from which he may have them; -1: not known
  static constexpr const char* kNames[] = {"COMMON", "RARE", "EPIC", "LEGENDRARY"};

  // --- Of other features ---
  void ShowThemeEntry() override;
  bool CheckShow() override;
  void DKWishGemMain() override;
  bool ShowWonBox(bool isEntering) override;

  // --- Gems ---
  std::vector<WishGem> Held() const;                 // at most four
  bool IsAsking() const { return open_ || start_; }  // none can be pressed until the answer
  WishGem Offered() const;
  static void Forget();   // until he comes to a machine again
  static bool IsAsked();  // whether he takes a gem; else it finds its free place by itself
  bool IsAnyOpening() const;
  bool IsFull() const;
  int Waiting();  // gems that are ready
  WishGems::State StateOf(const PlatEvent::WinBoxData& gem) const;
  int GetDiamondsNum(const PlatEvent::WinBoxData& gem) const;  // to open it at once
  std::string LockTime(int level) const;                       // how long a gem of that level takes
  std::string TimeLeft(const PlatEvent::WinBoxData& gem) const;
  static std::string FormatTimePrecise(std::int64_t seconds);
  static AssetRef<Sprite> Picture(int level);

  void UnlockGem(const WishGem& gem);  // what a press on it does: it begins to open, opens, or names its price
  void OpenNow(const WishGem& gem);    // for diamonds

  // The first time, each step is pointed at.
  bool WasGuided(Define::C_Common::ClientStatusType step) const;
  void SetGuided(Define::C_Common::ClientStatusType step);

 private:
  void OnInit() override;
  void Store(const msg::Sub<PlatEvent::UserWinBoxInfo>& gems);
  std::int64_t Now() const;
  static msg::Sub<PlatEvent::WinBoxCfg> Cfg();
  OneAtATime open_{*this, PlatEvent::OPEN_WIN_BOX_REWARD}, start_{*this, PlatEvent::UNLOCK_WIN_PASS};
};
