#include "player/plat/plat_model.h"

#include "api/game_app.h"
#include "api/level.h"
#include "api/lifecycle.h"
#include "api/lobby_button.h"
#include "api/lobby_modules.h"
#include "api/player_flags.h"
#include "api/server_clock.h"
#include "base/numbers.h"
#include "base/texts.h"
#include "engine/log.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/clubs.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/gifts.msg.h"
#include "protocol/PlatData/hunts.msg.h"
#include "protocol/PlatData/independent.msg.h"
#include "protocol/PlatData/invites.msg.h"
#include "protocol/PlatData/jackpots.msg.h"
#include "protocol/PlatData/levels.msg.h"
#include "protocol/PlatData/missions.msg.h"
#include "protocol/PlatData/players.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatData/promotions.msg.h"
#include "protocol/PlatData/props.msg.h"
#include "protocol/PlatData/ranks.msg.h"
#include "protocol/PlatData/road.msg.h"
#include "protocol/PlatData/scenes.msg.h"
#include "protocol/PlatData/shop.msg.h"
#include "protocol/PlatData/vip.msg.h"
#include "protocol/fields.h"
#include "ui/words.h"

using namespace PlatEvent;
using msg::Sub;

namespace {

// Returns the first row whose `field` has this value, or null if there is none.
template <class T, class Field>
Sub<T> Find(const std::vector<Sub<T>>& rows, Field T::* field, int value) {
  for (const auto& row : rows)
    if (row.get()->*field == value) return row;
  return {};
}

// Returns a section of the player's data. If it hasn't arrived yet, returns an empty one.
template <class T>
const T& OrEmpty(const Sub<T>& section) {
  static const T kNone;
  return section ? *section : kNone;
}

// Returns the section of `whole` that has this message type. Throws if there is none, or more than one.
msg::Any SectionOf(const msg::Any& whole, const msg::MessageType& kind) {
  if (!whole) return {};
  const msg::Message& message = *whole.get();
  const msg::Any* found = nullptr;
  for (const msg::FieldInfo& field : msg::TypeOf(message).fields) {
    if (field.repeated || field.kind != msg::Kind::Message || field.message != &kind) continue;
    if (found) throw std::logic_error("several sections are a " + std::string(kind.name));
    found = &msg::Access::At<msg::Any>(message, field);
  }
  if (!found) throw std::logic_error("no section is a " + std::string(kind.name));
  return *found;
}

int WholePrice(double price) { return int(BoundedAmount(RoundEven(price))); }

std::int64_t CoinsOf(const ProductInfo& product) {
  constexpr int kCoins = 2;
  std::int64_t coins = 1;
  for (const auto& goods : product.goods)
    if (goods->type == kCoins) coins = goods->num;
  return coins;
}

constexpr std::size_t kThemePlace = 2;  // index of the lobby's theme in `propUses`, the list of props in use

}  // namespace

void PlatModel::Register(IArchitecture& game, PlatModel* model) {
  game.RegisterModel<IPlatModel>(model);
  game.RegisterModel<IPlatConfig>(model);
  game.RegisterModel<ILevelModel>(model);
  game.RegisterModel<IVipModel>(model);
  game.RegisterModel<ITablesModel>(model);
  game.RegisterModel<IProfileModel>(model);
  game.RegisterModel<IProductModel>(model);
  game.RegisterModel<IClientState>(model);
}

PlatModel& PlatModel::Instance() { return dynamic_cast<PlatModel&>(*GameApp::Interface().GetModel<IPlatModel>()); }

// When another player logs in, resets the state of guides and banners, which belongs to the last player.
void PlatModel::OnInit() {
  Lifecycle::At(LifecycleEvent::PlayerChanged, *this, [this] {
    localUserHuntInfos.clear();
    performPopLevel = 0;
    missionGude = piggyBankGuide = -1;
    bShowLevelRush = bShowNewLevelRush = true;
  });
}

// ---- Data from the server ----

void PlatModel::SetPlatInfo(const Sub<Rsp_GetPlatInfo>& msg) {
  mPlatCfg = msg->cfg;
  // Forgets the cached product, because it may bring a different number of coins in the new data.
  baseProductInfo = nullptr;
  userInfo = msg->info;
  if (!IsNewVip()) {
    // The old VIP scheme has no level 0, but players without VIP points are in it. Adds a row for them.
    VipCfg none{.level = 0, .needExp = 0, .coinMult = 1, .storeCoinMult = 1, .bonusGameMult = 1};
    none.clubPtMult = none.vipPtMult = none.betMult = 1;
    mPlatCfg->vipCfg.insert(mPlatCfg->vipCfg.begin(), std::move(none));
  }
  PerformLevel(userInfo->level);
  lastMult = std::exchange(multInfo, userInfo->multInfo);
  if (multInfo && multInfo->lvMult > 0) mMult = multInfo->lvMult;
  needExp = OrEmpty(userInfo->nextLevelInfo).needExp;
  lastNeedExp = userInfo->needExp;
  propExpireInfos.clear();
  userStatsInfo = userInfo->userStatsInfo;
  signInfo = userInfo->signInfo;
  LogInfo(FormatText("PlatInfo: {0}, needExp {1}, machines {2}", mLevel_S0, needExp, mPlatCfg->hallPlayCfg.size()));
}

msg::Any PlatModel::PlayersSection(const msg::MessageType& kind) const { return SectionOf(userInfo, kind); }
msg::Any PlatModel::ConfiguredSection(const msg::MessageType& kind) const { return SectionOf(mPlatCfg, kind); }

Sub<UserVipInfo> PlatModel::VipInfo() const { return OrEmpty(userInfo).userVipInfo; }
void PlatModel::VipInfo(const Sub<UserVipInfo>& info) { userInfo->userVipInfo = info; }
Sub<UserStatsCfg> PlatModel::StatsCfg() const { return OrEmpty(mPlatCfg).userStatsCfg; }
Sub<ClubCfg> PlatModel::ClubCfg() const { return OrEmpty(mPlatCfg).clubCfg; }
Sub<LimitedTimePackCfg> PlatModel::LimitGiftCfg() const { return OrEmpty(mPlatCfg).ltPackCfg; }
Sub<PassInfo> PlatModel::GrowthFundPassCfg() const { return OrEmpty(OrEmpty(mPlatCfg).growUpFundCfg).lvCfg; }
Sub<UserPassInfo> PlatModel::UserGrowthFundPassInfo() const {
  return OrEmpty(OrEmpty(userInfo).userGrowUpInfo).passInfo;
}
void PlatModel::UserGrowthFundPassInfo(const Sub<UserPassInfo>& info) { userInfo->userGrowUpInfo->passInfo = info; }

std::string PlatModel::Country() const { return OrEmpty(OrEmpty(userStatsInfo).userBaseInfo).ipInfo; }
void PlatModel::Country(const std::string& country) { userStatsInfo->userBaseInfo->ipInfo = country; }
int PlatModel::HeadFrame() const { return userStatsInfo ? *OrEmpty(userStatsInfo->userBaseInfo).frame : 0; }
void PlatModel::HeadFrame(int id) { userStatsInfo->userBaseInfo->frame = id; }
int PlatModel::SectionRank() const { return OrEmpty(OrEmpty(userStatsInfo).userBaseInfo).rankDan; }
void PlatModel::SectionRank(int rankDan) { userStatsInfo->userBaseInfo->rankDan = rankDan; }

int PlatModel::HeadTheme() const {
  const auto& used = OrEmpty(userStatsInfo).propUses;
  return used.size() > kThemePlace ? NumberOr<int>(used[kThemePlace]) : 0;
}
void PlatModel::HeadTheme(int id) {
  auto& used = userStatsInfo->propUses;
  if (used.size() <= kThemePlace) used.resize(kThemePlace + 1, "0");
  used[kThemePlace] = std::to_string(id);
}

bool PlatModel::IsNewQuest() const { return OrEmpty(OrEmpty(userInfo).userAbInfo).oldNewAB == 1; }
bool PlatModel::IsNewVip() const { return OrEmpty(VipInfo()).abNew == 1; }

bool PlatModel::GetClientStatus(Define::C_Common::ClientStatusType type) const {
  return std::uint64_t(*OrEmpty(OrEmpty(userInfo).userIndepInfo).clientSt) >> (int(type) & 63) & 1;
}
bool PlatModel::GetVipCollectStatus(int vipLv) const {
  return std::uint32_t(*OrEmpty(VipInfo()).upLvSt) >> (vipLv & 31) & 1;
}

// ---- Level ----

void PlatModel::PerformLevel(int level) {
  mLevel = level;
  mLevel_S0 = Words::Level(level);
}

void PlatModel::SetPointLevelUp(const Sub<Rsp_PointLevelUp>& msg) {
  const std::int64_t nextNeedExp = msg->nextLevelInfo->needExp;
  userInfo->nextLevelInfo = msg->nextLevelInfo;
  pointLevelUp = msg;
  machineInfo = msg->machineInfo;
  const auto& levels = msg->levelUpInfo;
  lastNeedExp = levels.size() > 1 ? *levels[levels.size() - 2]->needExp : needExp;
  needExp = nextNeedExp;
  SendEvent<LvlUpEvent>();
}

bool PlatModel::CheckMultChange(const Pro_PointLevelUpInfo& info) const {
  LogInfo(FormatText("oldMult:{0},newMult:{1},level.{2}", mMult, *info.mult, *info.pointLvl));
  return info.mult != 0 && info.mult != mMult;
}

int PlatModel::GetModuleLimitLv(Define::C_UILobby::LobbyBtnIDEnum pluginID) const {
  constexpr int kUnknown = -1;
  const LobbyButton* const button = FindLobbyButton(pluginID);
  const int own = button && button->level ? button->level() : kUnknown;
  if (own != kUnknown) return own;
  // Other buttons need a level only during the new-player guide. The lowest bit is set while the player is in this
  // guide.
  if ((OrEmpty(userInfo).pbStatus & 1) == 0) return kUnknown;
  const auto step = Find(OrEmpty(mPlatCfg).roadCfg, &UserNoviceRoadCfg::pluginID, int(pluginID));
  return step ? *step->needLv : kUnknown;
}

// ---- Configured rows ----

Sub<VipCfg> PlatModel::GetVipInfo(int vipLv) const {
  const auto& rows = OrEmpty(mPlatCfg).vipCfg;
  if (const auto row = Find(rows, &VipCfg::level, vipLv)) return row;
  LogError("GetVipInfo Not Exist Level " + std::to_string(vipLv));
  if (rows.empty()) return {};
  return rows[std::clamp(vipLv, 0, int(rows.size()) - 1)];
}
Sub<VipCfg> PlatModel::GetMaxVipInfo() const {
  const auto& rows = OrEmpty(mPlatCfg).vipCfg;
  return rows.empty() ? Sub<VipCfg>() : rows.back();
}

Sub<HallPlayCfg> PlatModel::GetPlayCfg(int playID) const {
  const auto play = Find(OrEmpty(mPlatCfg).hallPlayCfg, &HallPlayCfg::playID, playID);
  if (!play) LogError(FormatText("GetPlayCfg {0} Not Find", playID));
  return play;
}
Sub<SocialCfg> PlatModel::GetSocialCfg(int playID) const {
  const auto play = GetPlayCfg(playID);
  return play ? Find(mPlatCfg->socialCfg, &SocialCfg::socialCfgID, play->socialCfgId) : Sub<SocialCfg>();
}

Sub<SceneInfo> PlatModel::GetSceneCfg(int playID, int sceneID) const {
  constexpr int kLastScene = -1;
  for (const auto& play : OrEmpty(mPlatCfg).hallPlayCfg) {
    if (play->playID != playID) continue;
    if (play->sceneInfo.empty()) {
      LogError(FormatText("GetSceneCfg {0} Count 0", playID));
      return {};
    }
    if (sceneID == kLastScene) return play->sceneInfo.back();
    if (const auto scene = Find(play->sceneInfo, &SceneInfo::sceneID, sceneID)) return scene;
  }
  LogWarning(FormatText("GetSceneCfg {0} Not Find", playID));
  return {};
}

int PlatModel::GetPlayID(int sceneID) const {
  constexpr int kFirstMachine = 1001;
  for (const auto& play : OrEmpty(mPlatCfg).hallPlayCfg)
    if (Find(play->sceneInfo, &SceneInfo::sceneID, sceneID)) return play->playID;
  return kFirstMachine;
}

Sub<JPGroupCfg> PlatModel::GetJPGroupCfg(int jpGroupID) const {
  const auto group = Find(OrEmpty(mPlatCfg).jpGroupCfg, &JPGroupCfg::jpGroupID, jpGroupID);
  if (!group) LogWarning(FormatText("GetJPGroupCfg {0} Not Find", jpGroupID));
  return group;
}
Sub<SpecialActiveTime> PlatModel::GetSpecialActiveCfg(int activeType) const {
  return Find(OrEmpty(mPlatCfg).specialActive, &SpecialActiveTime::activeType, activeType);
}

// ---- Ranks ----

std::int64_t PlatModel::TransRankPoint(std::int64_t point) const {
  return WrapMul<std::int64_t>(point, OrEmpty(OrEmpty(mPlatCfg).rankCfg).baseRankPoint);
}
Sub<RankMachineDanRewardCfg> PlatModel::GerRankRewardCfg(int rankDan) const {
  const auto& rows = OrEmpty(OrEmpty(mPlatCfg).rankCfg).danReward;
  const auto row = Find(rows, &RankMachineDanRewardCfg::rankDan, rankDan);
  return row || rows.empty() ? row : rows[0];
}
bool PlatModel::GetRankDoubleExist() const { return OrEmpty(OrEmpty(mPlatCfg).rankCfg).rankDoubleExist == 1; }

// ---- What products are worth ----

const ProductInfo* PlatModel::BaseProduct() {
  constexpr int kBaseProduct = 339;
  if (!baseProductInfo)
    baseProductInfo = Find(OrEmpty(OrEmpty(mPlatCfg).storeInfo).productInfos, &ProductInfo::itemID, kBaseProduct);
  return baseProductInfo.get();
}

double PlatModel::GetGoldCostRate(const ProductInfo& product) {
  const double rate = GetBaseGoldRate(CoinsOf(product), product.price);
  LogInfo(FormatText("Gold ItemID {0}, Cost mult:{1}", *product.itemID, rate));
  return rate;
}
double PlatModel::GetBaseGoldRate(std::int64_t coins, double price) {
  const ProductInfo* base = BaseProduct();
  if (!base) return 1;
  const double atBase = double(WholePrice(price)) * double(CoinsOf(*base));
  return atBase == 0 ? 1 : double(WholePrice(base->price)) * double(coins) / atBase;
}
std::int64_t PlatModel::GetGoldBaseNum(const ProductInfo& product) {
  const ProductInfo* base = BaseProduct();
  const int price = base ? WholePrice(base->price) : 0;
  return price == 0 ? 0 : BoundedAmount(double(WholePrice(product.price)) * double(CoinsOf(*base)) / price);
}

// ---- Timed props and hunts ----

// The player's goods may still have expired boosts. These are left out. Boosts always have an end: only pictures and
// frames can be valid forever.
void PlatModel::AddPropExpireInfos(const List<ExpireProp>& props) {
  const std::int64_t now = GameApp::Interface().GetSystem<IServerClock>()->GetServerTime();
  for (const auto& prop : props)
    if (prop->totalNum > 0 && prop->expireTime > now) propExpireInfos[prop->propID].try_emplace(prop->subPropID, prop);
  SendEvent<UpdateDoubleEvent>();
}
void PlatModel::RemovePropExpireInfo(int propID, int subPropID) {
  if (const auto found = propExpireInfos.find(propID); found != propExpireInfos.end()) found->second.erase(subPropID);
}
bool PlatModel::TakeNewHuntRun(int huntID) {
  const auto run = localUserHuntInfos.find(huntID);
  return run != localUserHuntInfos.end() && std::exchange(run->second.bNext, false);
}

void PlatModel::ClearLevelRushInfo() { SendEvent<UpdateDoubleEvent>(); }

Sub<HuntInfo> PlatModel::GetCollectSys(int huntID) const {
  const auto hunt = Find(OrEmpty(OrEmpty(userInfo).userHuntInfo).huntInfos, &HuntInfo::huntID, huntID);
  return hunt ? hunt : HuntInfo{.open = 0};
}
