#include "player/config/qh_model.h"

#include <nlohmann/json.hpp>

#include "api/constants.h"
#include "api/game_app.h"
#include "api/json.h"
#include "api/lobby_modules.h"
#include "api/plat.h"
#include "base/numbers.h"
#include "base/texts.h"
#include "base/time_units.h"
#include "engine/log.h"
#include "protocol/PlatData/independent.msg.h"
#include "sdk/modules/gfw_qh_key.h"
#include "ui/release_manager.h"

using namespace QHModelData;

namespace {

// Number of moments at which pop-ups can open, such as the login. Each gift has a counter for each of these moments.
constexpr std::size_t kPopOccasions = 11;

// Settings that the server often leaves out. Then the game's own settings are used, and nothing is logged.
constexpr std::string_view mIgnoreList[] = {"CiinZoomCfg", "HallTSCfg"};

// Returns one part of a text such as "3_50" as a number, or 0 if the part is missing or isn't a number.
int Part(const std::vector<std::string>& parts, std::size_t at) {
  return at < parts.size() ? NumberOr<int>(parts[at]) : 0;
}

template <class Row>
std::vector<Row> Weighted(const std::vector<std::string>& texts) {
  std::vector<Row> rows;
  for (const std::string& text : texts) {
    const auto parts = Split(text, '_');
    rows.push_back({.mult = Part(parts, 0), .probability = float(Part(parts, 1)) / 100});
  }
  return rows;
}

template <class Cfg>
void ResolveRising(Cfg& cfg) {
  if (cfg.multResolveLst) return;
  cfg.multResolveLst = Weighted<RateUsMultCfg>(cfg.multLst);
  std::ranges::stable_sort(*cfg.multResolveLst, std::less(), &RateUsMultCfg::mult);
}

void ResolveFalling(std::vector<BetTimeCfg>& list) {
  for (BetTimeCfg& cfg : list) {
    if (cfg.multResolveLst) continue;
    cfg.multResolveLst = Weighted<BetTimeMultCfg>(cfg.multLst);
    std::ranges::stable_sort(*cfg.multResolveLst, std::greater(), &BetTimeMultCfg::mult);
  }
}

AutoSpinItemCfg GetAutoSpinItemCfg(std::string_view data) {
  const auto parts = Split(data, '_');
  float numbers[4];
  for (std::size_t i = 0; i < 4; ++i) {
    const auto number = i < parts.size() ? ParseNumber<float>(parts[i]) : std::nullopt;
    if (!number) throw std::invalid_argument("AutoSpinCfg: \"" + std::string(data) + "\" is not min_max_step_init");
    numbers[i] = *number;
  }
  return {numbers[0], numbers[1], numbers[2], numbers[3]};
}

void ReplaceIdByAB(int ab, int oldID, int abID, std::vector<int>& idLst) {
  if (ab == 1) std::ranges::replace(idLst, oldID, abID);
}

template <class T>
void LogConfig(std::string_view name, const T& cfg) {
  LogInfo(std::string(name) + "  === " + ToJson(cfg));
}

}  // namespace

QHModel::QHModel() = default;
QHModel::~QHModel() = default;

void QHModel::OnInit() {
  BaseModule::Module<GFW_QHKey>().gfw_QHKeyHandle.Add(
      *this, [](bool success, const auto*) { LogInfo("QH 回调  = " + TextOf(success)); });
  ReleaseManager::Instance().LoadJson("QHConfig", {}, [this](const AssetRef<TextAsset>& text) {
    auto tree = nlohmann::ordered_json::parse(text->text, nullptr, false);
    if (tree.is_object())
      mQHConfig = std::make_unique<nlohmann::ordered_json>(std::move(tree));
    else
      LogError("QHConfig is no JSON object");
  });
}

std::string QHModel::ServerText(std::string_view key) {
  return BaseModule::Module<GFW_QHKey>().GetQHByKey(std::string(key));
}

// Returns the setting that comes with the game, as JSON.
std::optional<std::string> QHModel::LocalText(std::string_view key) {
  if (!mQHConfig) return {};
  const auto found = mQHConfig->find(std::string(key));
  if (found == mQHConfig->end()) {
    LogError("ParseQHJson Error Local Undefine" + std::string(key));
    return {};
  }
  return found->is_string() ? found->get<std::string>() : found->dump();
}

template <class T>
std::optional<T> QHModel::GetLocalJsonCfg(std::string_view key) {
  if (std::ranges::find(mIgnoreList, key) == std::end(mIgnoreList)) LogInfo("ParseQHJson Error " + std::string(key));
  const std::optional<std::string> text = LocalText(key);
  return text ? GetUtility<IJson>()->Decode<T>(*text) : std::nullopt;
}

template <class T>
std::optional<T> QHModel::ParseQHJson(std::string_view key) {
  if (const std::string text = ServerText(key); !text.empty())
    if (auto cfg = GetUtility<IJson>()->Decode<T>(text)) return cfg;
  return GetLocalJsonCfg<T>(key);
}

HallButtonModuleCfg QHModel::GetHallButtonModuleCfg() {
  auto cfg = ParseQHJson<HallButtonModuleCfg>(GetShowTS() ? "HallButtonModuleCfg_TS" : "HallButtonModuleCfg")
                 .value_or(HallButtonModuleCfg{});
  // The notices scroll in a circle. So the last one is also added before the first, and the first one after the last.
  for (std::vector<int>& notices : cfg.noticeLst) {
    if (notices.size() < 2) continue;
    const int first = notices.front(), last = notices.back();
    notices.push_back(first);
    notices.insert(notices.begin(), last);
  }
  const auto abInfo = GameApp::Interface().GetModel<IPlatModel>()->Section<PlatEvent::UserABInfo>();
  if (abInfo) {
    constexpr int kJourney = int(Define::C_UILobby::LobbyBtnIDEnum::Journey);
    constexpr int kQuest = int(Define::C_UILobby::LobbyBtnIDEnum::Quest);
    for (auto* ids : {&cfg.leftLst, &cfg.rightLst, &cfg.bottomLst})
      ReplaceIdByAB(abInfo->oldNewAB, kJourney, kQuest, *ids);
  }
  return cfg;
}

HallPlayModuleCfg QHModel::GetHallPlayModuleCfg() {
  auto cfg = ParseQHJson<HallPlayModuleCfg>(GetShowTS() ? "HallPlayModuleCfg_TS" : "HallPlayModuleCfg")
                 .value_or(HallPlayModuleCfg{});
  if (cfg.playResolveLst) return cfg;
  cfg.playResolveLst.emplace();
  for (const auto& entry : cfg.playLst) {
    const auto labels = entry.size() > 1 ? Split(entry[1], '_') : std::vector<std::string>();
    cfg.playResolveLst->push_back(
        {Part(entry, 0), Part(labels, 0), Part(labels, 1), Part(labels, 2), Part(labels, 3), Part(labels, 4)});
  }
  return cfg;
}

std::optional<ScenePopSort> QHModel::ScenePopSort() { return ParseQHJson<QHModelData::ScenePopSort>("ScenePopSort"); }

std::optional<SceneGiftCfg> QHModel::SceneGiftCfg() {
  auto cfg = ParseQHJson<QHModelData::SceneGiftCfg>("SceneGiftCfg");
  if (!cfg || !cfg->resolveGiftLst.empty()) return cfg;
  for (const std::string& gift : cfg->sceneGiftLst) {
    const auto parts = Split(gift, '_');
    cfg->resolveGiftLst.push_back({Part(parts, 0), Part(parts, 1), std::vector<int>(kPopOccasions)});
  }
  return cfg;
}

bool QHModel::GetShowTS() {
  const bool shown = ParseQHJson<HallTSCfg>("HallTSCfg").value_or(HallTSCfg{}).bDKShow;
  return tsShowTest_ || Define::C_Common::TestPackage || shown;
}

CiinZoomCfg QHModel::GetHallZoomCfg() {
  return ParseQHJson<CiinZoomCfg>("CiinZoomCfg").value_or(CiinZoomCfg{.bDKShow = true, .scale = 1000});
}

RateUsCfg QHModel::GetRateUsCfg() {
  auto cfg = ParseQHJson<RateUsCfg>("RateUsCfg").value_or(RateUsCfg{});
  ResolveRising(cfg);
  LogConfig("RateUsCfg", cfg);
  if (GetShowTS()) cfg.bDKShow = false;
  return cfg;
}

RateStarCfg QHModel::GetRateStarCfg() {
  auto cfg = ParseQHJson<RateStarCfg>("RateStarCfg").value_or(RateStarCfg{});
  ResolveRising(cfg);
  LogConfig("RateStarCfg", cfg);
  if (GetShowTS()) cfg.bDKShow = false;
  return cfg;
}

std::optional<ForceXZCfg> QHModel::GetForceXZCfg() {
  auto cfg = ParseQHJson<ForceXZCfg>("ForceXZCfg");
  if (cfg)
    LogConfig("ForceXZCfg", *cfg);
  else
    LogInfo("ForceXZCfg  === ");
  return cfg;
}

AutoSpinCfg QHModel::GetAutoSpinCfg() {
  auto cfg = ParseQHJson<AutoSpinCfg>("AutoSpinCfg").value_or(AutoSpinCfg{});
  cfg.winData = GetAutoSpinItemCfg(cfg.win);
  cfg.loseData = GetAutoSpinItemCfg(cfg.lose);
  cfg.spinData = GetAutoSpinItemCfg(cfg.spin);
  cfg.loseData.step = float(RoundEven(cfg.loseData.step, 1));
  LogConfig("AutoSpinCfg", cfg);
  return cfg;
}

ThemeEntryInfo QHModel::GetThemeEntryInfo() {
  auto cfg =
      ParseQHJson<ThemeEntryInfo>(GetShowTS() ? "ThemeEntryInfo_TS" : "ThemeEntryInfo").value_or(ThemeEntryInfo{});
  if (Define::C_Common::TestPackage && cfg.ThemeEntryCfg.size() == 2)
    cfg.ThemeEntryCfg.push_back({.area = 4,
                                 .mainLabel = "1_35_0_4001_1",
                                 .mainLst = {std::to_string(Define::C_Common::TestNewThemeID) + "_0"}});
  return cfg;
}

std::optional<LimitGiftCfg> QHModel::GetLimitGiftCfg() {
  auto cfg = ParseQHJson<LimitGiftCfg>("LimitGiftCfg");
  if (cfg)
    for (float* wait : {&cfg->CDLogin, &cfg->CDLobby, &cfg->CDBankrupt, &cfg->CDZF, &cfg->CDGenInter})
      *wait *= kHourMillis;
  return cfg;
}

AddBetCfg QHModel::GetAddBetCfg() {
  auto cfg = ParseQHJson<AddBetCfg>("AddBetCfg").value_or(AddBetCfg{});
  ResolveFalling(cfg.NewBetCfg);
  ResolveFalling(cfg.OldBetCfg);
  LogConfig("AddBetCfg", cfg);
  return cfg;
}

HallEntryCfg QHModel::GetHallEntryCfg() {
  return ParseQHJson<HallEntryCfg>("HallEnterPlayCfg")
      .value_or(HallEntryCfg{.playLst = {1001, 1002, 1003, 1004, 1005, 1006, 1007}});
}

// Each of these lines defines a function that reads a setting. PLAIN returns the whole record, FIELD only one member.
#define PLAIN(getter, key, Cfg) \
  Cfg QHModel::getter() { return ParseQHJson<Cfg>(key).value_or(Cfg{}); }
#define FIELD(getter, key, Cfg, field) \
  decltype(Cfg::field) QHModel::getter() { return ParseQHJson<Cfg>(key).value_or(Cfg{}).field; }

FIELD(GetExpandShow, "HallExpandCfg", HallExpandCfg, bExpandShow)
FIELD(GetNewPlayerGuideShow, "ShowPlayerGuide", ShowPlayerGuide, bShow)
FIELD(GetShowTestCfg, "ShowTestCfg", ShowTestCfg, bDKShow)
FIELD(GetLoginExImg, "LoginExImg", LoginExImg, exImg)
FIELD(GetShowAutoSpinCfg, "ShowAutoSpinCfg", ShowAutoSpinCfg, bDKShow)
FIELD(GetPassCoinShow, "PassCTrans2M", PassCTrans2M, C2Mab)
PLAIN(GetSpeedGiftLvUpCfg, "SpeedGiftLvUpCfg", SpeedGiftLvUpCfg)
PLAIN(GetFirstPayLvUpCfg, "FirstZFGiftLvUpCfg", FirstPayLvUpCfg)
PLAIN(GetQuestShowCfg, "QuestShowCfg", QuestShowCfg)
PLAIN(GetNewSlotLockCfg, "NewSlotsLock", NewSlotsLockCfg)
PLAIN(GetEmailCommunity, "EmailCommunity", EmailCommunity)
PLAIN(GetNewLevelRushCfg, "NewLevelRushCfg", NewLevelRushCfg)
PLAIN(GetWorldHuntShowCfg, "WorldHuntShowCfg", WorldHuntShowCfg)
PLAIN(GetSlotsSymbolShowType, "SlotsSymbolShowType", SlotsSymbolShowType)
PLAIN(GetExtraBetTimesCfg, "ExtraBetTimesCfg", ExtraBetTimesCfg)
PLAIN(GetMaxBetTipCfg, "MaxBetTipCfg", MaxBetTipCfg)
PLAIN(GetVersionTipCfg, "VersionTipCfg", VersionTipCfg)
PLAIN(GetBrokeGiftCfg, "BrokeGiftCfg", BrokeGiftCfg)
