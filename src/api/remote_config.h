#pragma once
// Settings that the server can change.

#include <optional>
#include <string>
#include <vector>

#include "base/reflection/members.h"

// Structs and members are named like the keys in the configuration texts.
namespace QHModelData {

// IDs of the lobby's buttons, in lists for each edge of the screen.
struct HallButtonModuleCfg {
  std::vector<int> bottomLst, rightLst, topLst;
  std::vector<std::vector<int>> noticeLst;
  std::vector<int> leftLst;
  bool bShowBottom = false, bShowNotice = false;
  template <class T>
  using Members = MemberTable<&T::bottomLst, &T::rightLst, &T::topLst, &T::noticeLst, &T::leftLst, &T::bShowBottom,
                              &T::bShowNotice>;
};

// The pop-ups that open by themselves. Each list has one entry for each moment (PopScene), such as the login.
struct ScenePopSort {
  std::vector<int> sceneLst, ctrlTimesLst, ctrlGiftNumLst;
  std::vector<std::vector<int>> sceneGiftLst, scenePopUILst;
  template <class T>
  using Members = MemberTable<&T::sceneLst, &T::ctrlTimesLst, &T::ctrlGiftNumLst, &T::sceneGiftLst, &T::scenePopUILst>;
};

struct SceneGiftData {
  int giftId = 0;
  int ctrlTimes = 0;  // how often a day the gift may be shown at each moment, such as a login (PopScene); -1: no limit
  std::vector<int> showTimeLst;  // how often the gift was shown today; one entry for each moment
  template <class T>
  using Members = MemberTable<&T::giftId, &T::ctrlTimes, &T::showTimeLst>;
};

struct SceneGiftCfg {
  std::vector<std::string> sceneGiftLst;      // "101_3": gift 101, at most 3 times a day
  std::vector<SceneGiftData> resolveGiftLst;  // sceneGiftLst as numbers
  template <class T>
  using Members = MemberTable<&T::sceneGiftLst, &T::resolveGiftLst>;
};

struct HallPlayLabelCfg {
  int playID = 0, lable1 = 0, lable2 = 0, lable3 = 0, unLockLv = 0, lable5 = 0;
  template <class T>
  using Members = MemberTable<&T::playID, &T::lable1, &T::lable2, &T::lable3, &T::unLockLv, &T::lable5>;
};

struct HallPlayModuleCfg {
  std::vector<std::vector<std::string>> playLst;  // each entry: a machine and its labels, such as ["1001", "0_1_0_1"]
  std::optional<std::vector<HallPlayLabelCfg>> playResolveLst;  // playLst as numbers
  template <class T>
  using Members = MemberTable<&T::playLst, &T::playResolveLst>;
};

struct CiinZoomCfg {
  bool bDKShow = false;
  int scale = 0;
  template <class T>
  using Members = MemberTable<&T::bDKShow, &T::scale>;
};

// The game asks for a rating after a win of `mult` times the bet or more, with this probability (0 to 1).
struct RateUsMultCfg {
  int mult = 0;
  float probability = 0;
  template <class T>
  using Members = MemberTable<&T::mult, &T::probability>;
};

struct RateUsCfg {
  bool bDKShow = false;
  int closeCD = 0, okCD = 0;
  std::vector<std::string> multLst;  // "3_50": after a win of 3 times the bet, with a probability of 50 %
  std::optional<std::vector<RateUsMultCfg>> multResolveLst;  // multLst as numbers, the smallest win first
  template <class T>
  using Members = MemberTable<&T::bDKShow, &T::closeCD, &T::okCD, &T::multLst, &T::multResolveLst>;
};

struct RateStarCfg {
  bool bDKShow = false;
  int downLv = 0, upLv = 0;
  std::vector<std::string> multLst;
  std::optional<std::vector<RateUsMultCfg>> multResolveLst;
  template <class T>
  using Members = MemberTable<&T::bDKShow, &T::downLv, &T::upLv, &T::multLst, &T::multResolveLst>;
};

struct ForceXZCfg {
  bool bDKShow = false;
  int platVer = 0, gameVer = 0, type = 0;
  template <class T>
  using Members = MemberTable<&T::bDKShow, &T::platVer, &T::gameVer, &T::type>;
};

struct AutoSpinItemCfg {
  float min = 0, max = 0, step = 0, init = 0;
  template <class T>
  using Members = MemberTable<&T::min, &T::max, &T::step, &T::init>;
};

struct AutoSpinCfg {
  AutoSpinItemCfg winData, loseData, spinData;
  std::string win, lose, spin;  // range and start value of each slider: "min_max_step_init"
  template <class T>
  using Members = MemberTable<&T::winData, &T::loseData, &T::spinData, &T::win, &T::lose, &T::spin>;
};

struct SpeedGiftLvUpCfg {
  std::vector<int> lvUpCfg;
  template <class T>
  using Members = MemberTable<&T::lvUpCfg>;
};

struct FirstPayLvUpCfg {
  std::vector<int> lvUpCfg;
  int lockDay = 0;
  template <class T>
  using Members = MemberTable<&T::lvUpCfg, &T::lockDay>;
};

// Machines in one area of the lobby.
struct ThemeEntryCfg {
  int area = 0;
  std::string mainLabel;
  std::vector<std::string> mainLst;
  std::string secLabel;
  std::vector<std::string> secLst;
  template <class T>
  using Members = MemberTable<&T::area, &T::mainLabel, &T::mainLst, &T::secLabel, &T::secLst>;
};

struct ThemeEntryInfo {
  std::vector<QHModelData::ThemeEntryCfg> ThemeEntryCfg;
  template <class T>
  using Members = MemberTable<&T::ThemeEntryCfg>;
};

// Pauses between two offers of the limited gift, in milliseconds. In the configuration text, they are in hours.
struct LimitGiftCfg {
  float CDLogin = 0, CDLobby = 0, CDBankrupt = 0, CDZF = 0, CDGenInter = 0;
  int LobbyLvLimit = 0, LobbyMult = 0;
  template <class T>
  using Members =
      MemberTable<&T::CDLogin, &T::CDLobby, &T::CDBankrupt, &T::CDZF, &T::CDGenInter, &T::LobbyLvLimit, &T::LobbyMult>;
};

struct BetTimeMultCfg {
  int mult = 0;
  float probability = 0;
  template <class T>
  using Members = MemberTable<&T::mult, &T::probability>;
};

struct BetTimeCfg {
  int betTimes = 0;
  std::vector<std::string> multLst;
  std::optional<std::vector<BetTimeMultCfg>> multResolveLst;  // multLst as numbers, the largest first
  template <class T>
  using Members = MemberTable<&T::betTimes, &T::multLst, &T::multResolveLst>;
};

struct AddBetCfg {
  bool bDKShow = false;
  int TotalTimes = 0, NewLevel = 0;
  std::vector<BetTimeCfg> NewBetCfg, OldBetCfg;
  template <class T>
  using Members = MemberTable<&T::bDKShow, &T::TotalTimes, &T::NewLevel, &T::NewBetCfg, &T::OldBetCfg>;
};

struct QuestShowCfg {
  bool bDKShow = false;
  int star = 0, minLv = 0, maxLv = 0, interLv = 0;
  template <class T>
  using Members = MemberTable<&T::bDKShow, &T::star, &T::minLv, &T::maxLv, &T::interLv>;
};

struct NewSlotsTime {
  int ThemeID = 0;
  std::int64_t StartTime = 0;
  template <class T>
  using Members = MemberTable<&T::ThemeID, &T::StartTime>;
};

struct NewSlotsLockCfg {
  int LockDay = 0, TotalTime = 0;
  std::vector<NewSlotsTime> NewSlotsTimes;
  template <class T>
  using Members = MemberTable<&T::LockDay, &T::TotalTime, &T::NewSlotsTimes>;
};

struct CommunityLst {
  int type = 0;
  bool bShow = false;
  template <class T>
  using Members = MemberTable<&T::type, &T::bShow>;
};

struct EmailCommunity {
  bool bShow = false;
  int ShowCount = 0;
  std::vector<QHModelData::CommunityLst> CommunityLst;
  template <class T>
  using Members = MemberTable<&T::bShow, &T::ShowCount, &T::CommunityLst>;
};

struct NewLevelRushCfg {
  int group = 0;
  template <class T>
  using Members = MemberTable<&T::group>;
};

struct WorldHuntShowCfg {
  int times = 0;
  bool bDKShow = false;
  template <class T>
  using Members = MemberTable<&T::times, &T::bDKShow>;
};

struct SlotsSymbolShowType {
  bool ShowType = false;
  template <class T>
  using Members = MemberTable<&T::ShowType>;
};

struct ExtraBetTimesCfg {
  bool bDKShow = false;
  int nWHTimes = 0, n3DTimes = 0;
  template <class T>
  using Members = MemberTable<&T::bDKShow, &T::nWHTimes, &T::n3DTimes>;
};

struct MaxBetTipCfg {
  bool bDKShow = false;
  int lv = 0, times = 0;
  template <class T>
  using Members = MemberTable<&T::bDKShow, &T::lv, &T::times>;
};

struct VersionTipCfg {
  bool bDKShow = false;
  int platVer = 0, gameVer = 0;
  std::string tip;
  template <class T>
  using Members = MemberTable<&T::bDKShow, &T::platVer, &T::gameVer, &T::tip>;
};

struct BrokeGiftCfg {
  bool bDKShow = false;
  template <class T>
  using Members = MemberTable<&T::bDKShow>;
};

}  // namespace QHModelData

// The current settings: from the server, or else the built-in ones.
struct IQHModel {
  // Switches in the developer panel.
  virtual void UseLocalZoomTest(bool on) = 0;
  virtual bool DeleteTest() const = 0;
  virtual void DeleteTest(bool on) = 0;
  virtual void TSShowTest(bool on) = 0;

  virtual QHModelData::HallButtonModuleCfg GetHallButtonModuleCfg() = 0;
  virtual QHModelData::HallPlayModuleCfg GetHallPlayModuleCfg() = 0;
  virtual std::optional<QHModelData::ScenePopSort> ScenePopSort() = 0;
  virtual std::optional<QHModelData::SceneGiftCfg> SceneGiftCfg() = 0;
  virtual bool GetShowTS() = 0;
  virtual QHModelData::CiinZoomCfg GetHallZoomCfg() = 0;
  virtual bool GetExpandShow() = 0;
  virtual bool GetNewPlayerGuideShow() = 0;
  virtual QHModelData::RateUsCfg GetRateUsCfg() = 0;
  virtual QHModelData::RateStarCfg GetRateStarCfg() = 0;
  virtual std::optional<QHModelData::ForceXZCfg> GetForceXZCfg() = 0;
  virtual bool GetShowTestCfg() = 0;
  virtual std::string GetLoginExImg() = 0;
  virtual QHModelData::AutoSpinCfg GetAutoSpinCfg() = 0;
  virtual bool GetShowAutoSpinCfg() = 0;
  virtual QHModelData::SpeedGiftLvUpCfg GetSpeedGiftLvUpCfg() = 0;
  virtual QHModelData::FirstPayLvUpCfg GetFirstPayLvUpCfg() = 0;
  virtual QHModelData::ThemeEntryInfo GetThemeEntryInfo() = 0;
  virtual std::optional<QHModelData::LimitGiftCfg> GetLimitGiftCfg() = 0;
  virtual QHModelData::AddBetCfg GetAddBetCfg() = 0;
  virtual QHModelData::QuestShowCfg GetQuestShowCfg() = 0;
  virtual QHModelData::NewSlotsLockCfg GetNewSlotLockCfg() = 0;
  virtual bool GetPassCoinShow() = 0;
  virtual QHModelData::EmailCommunity GetEmailCommunity() = 0;
  virtual QHModelData::NewLevelRushCfg GetNewLevelRushCfg() = 0;
  virtual QHModelData::WorldHuntShowCfg GetWorldHuntShowCfg() = 0;
  virtual QHModelData::SlotsSymbolShowType GetSlotsSymbolShowType() = 0;
  virtual QHModelData::ExtraBetTimesCfg GetExtraBetTimesCfg() = 0;
  virtual QHModelData::MaxBetTipCfg GetMaxBetTipCfg() = 0;
  virtual QHModelData::VersionTipCfg GetVersionTipCfg() = 0;
  virtual QHModelData::BrokeGiftCfg GetBrokeGiftCfg() = 0;

 protected:
  ~IQHModel() = default;
};
