#include "features/dream_town/build_dream_model.h"

#include "api/game_app.h"
#include "api/json.h"
#include "api/plat_config.h"
#include "engine/log.h"
#include "protocol/PlatData/dream_town.msg.h"
#include "ui/release_manager.h"

using namespace PlatEvent;

namespace {

// Returns the element, or an empty value if the list is too short.
template <class T>
T At(const std::vector<T>& list, int index) {
  return index >= 0 && std::size_t(index) < list.size() ? list[std::size_t(index)] : T();
}

}  // namespace

BuildDreamModel& BuildDreamModel::Instance() { return *GameApp::Interface().GetModel<BuildDreamModel>(); }

void BuildDreamModel::OnInit() {
  ReleaseManager::Instance().LoadJson("BuildDreamConfig", {}, [this](const AssetRef<TextAsset>& text) {
    if (const auto texts = GetUtility<IJson>()->Decode<BuildDreamConfig>(text->text)) TakeTexts(*texts);
  });
}

void BuildDreamModel::TakeTexts(const BuildDreamConfig& texts) {
  for (const LocalBuildDreamCfg& town : texts.Season1)
    if (std::ranges::count(towns_, town.cardID, &LocalBuildDreamCfg::cardID) == 0)
      towns_.push_back(town);
    else
      LogWarning("error repeat season: 1, cardID: " + std::to_string(town.cardID));
  LogInfo("HandleLocalBuildDreamCfg Finish ");
}

void BuildDreamModel::GuideBit(std::int64_t steps) {
  if (userDreamData_) userDreamData_->guideBit = steps;
}

// --- The player's state ---

msg::Sub<DreamTownCfg> BuildDreamModel::Cfg() const {
  const auto dreamTownCfg = GameApp::Interface().GetModel<IPlatConfig>()->Section<DreamTownCfg>();
  return dreamTownCfg ? dreamTownCfg : msg::Sub<DreamTownCfg>(DreamTownCfg());
}
int BuildDreamModel::Exp(int book) const { return userDreamData_ ? At(userDreamData_->bookExp, book) : 0; }
int BuildDreamModel::Level(int book) const { return userDreamData_ ? At(userDreamData_->bookLevel, book) : 0; }
std::int64_t BuildDreamModel::FreeBoxAt(int book) const {
  return userDreamData_ ? At(userDreamData_->bookRFRTime, book) : 0;
}
std::int64_t BuildDreamModel::RandomBoxAt() const { return userDreamData_ ? *userDreamData_->bookRBTime : 0; }
bool BuildDreamModel::IsFinished() const {
  return userDreamData_ && std::ranges::any_of(userDreamData_->bookLevel, [](int level) { return level > kStars; });
}

// --- Books and crowns ---

const LocalBuildDreamCfg* BuildDreamModel::GetLocalBuildDreamCfg(int cardID) const {
  constexpr int kPlaces = 100;
  if (cardID >= kPlaces) cardID /= kPlaces;
  const auto town = std::ranges::find(towns_, cardID, &LocalBuildDreamCfg::cardID);
  if (town != towns_.end()) return &*town;
  LogError(std::string("error GetLocalBuildDreamCfg") + (towns_.empty() ? "222" : "111") +
           " season: 1, cardID: " + std::to_string(cardID));
  return towns_.empty() ? nullptr : &towns_.front();
}

ServerBuildDreamData BuildDreamModel::GetServerBuildDreamData(int cardID, int star) const {
  const int book = cardID - 1;
  if (star == kNow) star = Level(book);
  ServerBuildDreamData data{.cardID = cardID, .exp = Exp(book), .star = star};
  if (const auto cfg = At(Cfg()->bookCfg, book)) {
    data.totalExp = At(cfg->lvExp, std::min(star, int(cfg->lvExp.size()) - 1));
    data.goodsCfg = At(cfg->lvReward, star);
    data.wildAddPoint = cfg->wildAddPoint;
  }
  return data;
}

ServerBuildDreamRankData BuildDreamModel::GetDreamTownCrownProgress(std::int64_t points) const {
  const auto cfg = Cfg();
  const DreamTownUpCrown none;
  const DreamTownUpCrown& up = cfg->upCrown ? *cfg->upCrown : none;
  if (cfg->upCrown && points >= up.crownUpNum) {
    const std::int64_t steps = up.intervalNum > 0 ? (points - up.crownUpNum) / up.intervalNum + 1 : 0;
    return {.totalExp = up.crownUpNum + up.intervalNum * steps, .goodsCfg = up.crownGoods};
  }
  for (const auto& crown : cfg->crownProgress)
    if (crown->crownNum > points) return {.totalExp = crown->crownNum, .goodsCfg = crown->crownGoods};
  return {};
}
