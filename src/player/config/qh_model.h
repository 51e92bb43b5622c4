#pragma once

#include <nlohmann/json_fwd.hpp>

#include "api/remote_config.h"
#include "framework/architecture.h"

// Structs and members are named like the keys in the configuration texts.
namespace QHModelData {

struct HallEntryCfg {
  bool bShowAd = false;
  std::vector<int> playLst;
  template <class T>
  using Members = MemberTable<&T::bShowAd, &T::playLst>;
};

struct HallTSCfg {
  bool bDKShow = false;
  template <class T>
  using Members = MemberTable<&T::bDKShow>;
};

struct HallExpandCfg {
  bool bExpandShow = false;
  template <class T>
  using Members = MemberTable<&T::bExpandShow>;
};

struct ShowPlayerGuide {
  bool bShow = false;
  template <class T>
  using Members = MemberTable<&T::bShow>;
};

struct LoginExImg {
  std::string exImg;
  template <class T>
  using Members = MemberTable<&T::exImg>;
};

struct ShowTestCfg {
  bool bDKShow = false;
  template <class T>
  using Members = MemberTable<&T::bDKShow>;
};

struct PassCTrans2M {
  bool C2Mab = false;
  template <class T>
  using Members = MemberTable<&T::C2Mab>;
};

struct ShowAutoSpinCfg {
  bool bDKShow = false;
  template <class T>
  using Members = MemberTable<&T::bDKShow>;
};

}  // namespace QHModelData

class QHModel : public AbstractModel, public IQHModel {
 public:
  QHModel();
  ~QHModel() override;

  void UseLocalZoomTest(bool on) override { useLocalZoomTest_ = on; }
  bool DeleteTest() const override { return deleteTest_; }
  void DeleteTest(bool on) override { deleteTest_ = on; }
  void TSShowTest(bool on) override { tsShowTest_ = on; }

  QHModelData::HallButtonModuleCfg GetHallButtonModuleCfg() override;
  QHModelData::HallPlayModuleCfg GetHallPlayModuleCfg() override;
  std::optional<QHModelData::ScenePopSort> ScenePopSort() override;
  std::optional<QHModelData::SceneGiftCfg> SceneGiftCfg() override;
  bool GetShowTS() override;
  QHModelData::CiinZoomCfg GetHallZoomCfg() override;
  bool GetExpandShow() override;
  bool GetNewPlayerGuideShow() override;
  QHModelData::RateUsCfg GetRateUsCfg() override;
  QHModelData::RateStarCfg GetRateStarCfg() override;
  std::optional<QHModelData::ForceXZCfg> GetForceXZCfg() override;
  bool GetShowTestCfg() override;
  std::string GetLoginExImg() override;
  QHModelData::AutoSpinCfg GetAutoSpinCfg() override;
  bool GetShowAutoSpinCfg() override;
  QHModelData::SpeedGiftLvUpCfg GetSpeedGiftLvUpCfg() override;
  QHModelData::FirstPayLvUpCfg GetFirstPayLvUpCfg() override;
  QHModelData::ThemeEntryInfo GetThemeEntryInfo() override;
  std::optional<QHModelData::LimitGiftCfg> GetLimitGiftCfg() override;
  QHModelData::AddBetCfg GetAddBetCfg() override;
  QHModelData::QuestShowCfg GetQuestShowCfg() override;
  QHModelData::NewSlotsLockCfg GetNewSlotLockCfg() override;
  bool GetPassCoinShow() override;
  QHModelData::EmailCommunity GetEmailCommunity() override;
  QHModelData::NewLevelRushCfg GetNewLevelRushCfg() override;
  QHModelData::WorldHuntShowCfg GetWorldHuntShowCfg() override;
  QHModelData::SlotsSymbolShowType GetSlotsSymbolShowType() override;
  QHModelData::ExtraBetTimesCfg GetExtraBetTimesCfg() override;
  QHModelData::MaxBetTipCfg GetMaxBetTipCfg() override;
  QHModelData::VersionTipCfg GetVersionTipCfg() override;
  QHModelData::BrokeGiftCfg GetBrokeGiftCfg() override;
  QHModelData::HallEntryCfg GetHallEntryCfg();

 private:
  void OnInit() override;
  template <class T>
  std::optional<T> ParseQHJson(std::string_view key);
  template <class T>
  std::optional<T> GetLocalJsonCfg(std::string_view key);
  std::string ServerText(std::string_view key);  // returns an empty text if the server hasn't sent this setting
  std::optional<std::string> LocalText(std::string_view key);

  std::unique_ptr<nlohmann::ordered_json> mQHConfig;  // the settings that come with the game; null: not loaded yet
  bool useLocalZoomTest_ = false, deleteTest_ = false, tsShowTest_ = false;
};
