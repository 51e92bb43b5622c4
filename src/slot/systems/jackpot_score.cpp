#include "slot/systems/jackpot_score.h"

#include <algorithm>
#include <cmath>

#include "api/bets.h"
#include "api/config_texts/jackpots.h"
#include "api/level_model.h"
#include "api/server_clock.h"
#include "api/slot.h"
#include "api/table.h"
#include "api/tables_model.h"
#include "base/numbers.h"
#include "engine/random.h"
#include "engine/time.h"
#include "protocol/PlatData/levels.msg.h"
#include "protocol/PlatData/scenes.msg.h"
#include "slot/config/config_rows.h"
#include "slot/events/wins.h"
#include "ui/coins/coins.h"
#include "ui/coins/gold_kinds.h"
#include "ui/current_clock.h"

namespace {

constexpr double kGrowth = 0.2;  // a machine's jackpot grows by 20 percent, and then starts again
constexpr int kDigits = 12;
// If the highest bet has more characters than this, jackpots are shortened by a unit, such as K.
constexpr int kWidestBet = 11;

}  // namespace

// --- A jackpot's text ---

void SlotJPScoreChange::OnListenEvent() {
  Listen<ReSetJpEvent>([this](const ReSetJpEvent& event) {
    if (!data_ || event.JpMul != data_->JpMul) return;
    ResetTime();
    GetSystem<IJackPotSystem>()->UpdateThemeResetTime();
  });
}

void SlotJPScoreChange::InitJpScoreData(SlotJPScoreData data) {
  data_ = std::move(data);
  const std::int64_t now = GetSystem<IServerClock>()->GetServerTime();
  if (data_->type == JPSystemType::ThemeIcon) {
    const auto& resets = GetModel<IJackPotModel>()->ThemeResetTime;
    const auto found = resets.find(data_->PlayId);
    nowTime_ = found == resets.end() ? double(Random::Float(0, data_->TotalIncreaseTime)) : double(now - found->second);
  } else if (data_->type == JPSystemType::Theme) {
    const double since = double(now - GetModel<ISlotGameModel>()->GetJpResetTime(data_->JpMul));
    // The server's time has only whole seconds. Within the same second, the more exact local time is kept.
    if (nowTime_ < since || nowTime_ >= since + 1) nowTime_ = since;
  }
  current_ = double(data_->InitValue);
  addScore_ = 0;
}

void SlotJPScoreChange::Show(double amount) {
  node->GetOrAdd<Text>()->SetText(
      Coins::GetShownNumberIndent(amount, data_->indentLevel, EGoldShowType::NotScale, kDigits));
}

void SlotJPScoreChange::StartScoreAnimation() {
  if (data_ && IsTheme()) ShowClimbed();
  if (data_ && !IsTheme()) Show(Coins::MultiplyGold_1(current_));
  SetStartAni(true, false);
}
void SlotJPScoreChange::SetStartAni(bool isStarted, bool isInit) {
  isStarted_ = isStarted;
  isInit_ = isInit;
}
void SlotJPScoreChange::SetDefaultValue() {
  if (data_) Show(Coins::MultiplyGold_1(double(data_->baseValue)));
}
double SlotJPScoreChange::Climbed() const {
  return data_->TotalIncreaseTime > 0
             ? std::fmod(std::max(nowTime_, 0.0), double(data_->TotalIncreaseTime)) / data_->TotalIncreaseTime * kGrowth
             : 0;
}
std::int64_t SlotJPScoreChange::Worth() const { return std::llround(double(data_->baseValue) * (1 + Climbed())); }
void SlotJPScoreChange::ShowClimbed() { Show(Coins::MultiplyGold_1(double(Worth()))); }
void SlotJPScoreChange::Hold() { Hold(Worth()); }
void SlotJPScoreChange::Hold(std::int64_t coins) {
  SetStartAni(false, false);
  Show(Coins::MultiplyGold_1(double(coins)));
}
void SlotJPScoreChange::ResetTime() {
  nowTime_ =
      double(GetSystem<IServerClock>()->GetServerTime() - GetModel<ISlotGameModel>()->GetJpResetTime(data_->JpMul));
  SetDefaultValue();
}

void SlotJPScoreChange::OnFrame() {
  if (!data_) return;
  const double seconds = CurrentClock() == Clocked::Real ? Time::RealDelta() : Time::Delta();
  nowTime_ += seconds;
  if (!isStarted_) {
    if (isInit_) SetDefaultValue();
    return;
  }
  sinceRefresh_ += seconds;
  if (sinceRefresh_ < data_->RefreshInter) return;
  const double passed = std::exchange(sinceRefresh_, 0);
  const double base = Coins::MultiplyGold_1(double(data_->baseValue));
  if (IsTheme()) return ShowClimbed();
  addScore_ += base * passed * data_->increSpeed;
  const double sum = Coins::MultiplyGold_1(current_) + addScore_;
  const double most = Coins::MultiplyGold_1(double(data_->maxValue));
  if (sum < most) return Show(sum);
  addScore_ = 0;
  current_ = double(data_->minValue);
  Show(most);
  if (const auto call = data_->callback) call(data_->type, *this);
}

// --- All jackpots ---

int JackPotSystem::GetJpMultiple(int typeID) const {
  const auto& rows = GetModel<ISlotGameModel>()->JpMultiple;
  const auto row = std::ranges::find(rows, typeID, &BaseJpMultipleConfig::type);
  return row == rows.end() ? 0 : row->multiple;
}

bool JackPotSystem::Reaches(const std::vector<std::int64_t>& list, int type, std::int64_t theBet) {
  if (type < 1 || std::size_t(type) > list.size()) return false;
  return (theBet == -1 ? GetSystem<IBetSystem>()->GetCurBet() : theBet) >= list[std::size_t(type) - 1];
}
bool JackPotSystem::CheckJackPotState(int type, std::int64_t theBet) {
  return Reaches(GetModel<ISlotGameModel>()->UnLockJPList, type, theBet);
}
bool JackPotSystem::CheckServerJackPotState(int serverType, std::int64_t theBet) {
  return Reaches(GetModel<ISlotGameModel>()->BonusLevel(), serverType, theBet);
}

int JackPotSystem::Indent() const { return Coins::GetIndent(GetSystem<IBetSystem>()->GetMaxBet(), kWidestBet); }

void JackPotSystem::StartScoreAnimation(std::int64_t theBet, const std::vector<Ref<SlotJPScoreChange>>& jpList,
                                        const std::vector<bool>& listBLock, std::optional<int> indentLevel) {
  const int indent = indentLevel.value_or(Indent());
  for (std::size_t i = 0; i < jpList.size(); ++i) {
    SlotJPScoreData data = GetJpScoreData(JPSystemType::Theme, GetJpMultiple(jpList[i]->JPType), theBet, 0);
    data.indentLevel = indent;
    jpList[i]->InitJpScoreData(std::move(data));
    if (i < listBLock.size() && listBLock[i]) {
      jpList[i]->SetStartAni(false, false);
      jpList[i]->SetDefaultValue();
    } else {
      jpList[i]->StartScoreAnimation();
    }
  }
}

SlotJPScoreData JackPotSystem::GetJpScoreData(JPSystemType type, int jpMul, std::int64_t theBet, int playId) {
  if (type <= JPSystemType::ThemeIcon)
    return {.TotalIncreaseTime = float(jpMul) * 80,
            .JpMul = jpMul,
            .PlayId = playId,
            .baseValue = BoundedMul(theBet, jpMul),
            .type = type};
  const Ref<IJackPotModel> model = GetModel<IJackPotModel>();
  std::int64_t base = -1;
  if (const auto mult = GetModel<ILevelModel>()->Mult(); type == JPSystemType::SlotCash && mult)
    base = BoundedAmount(float(*mult->vipMult) * (float(*mult->lvMult) * float(model->GetJPSystemBaseValue(type))));
  const JPSystemCfg* const cfg = model->GetJPSystemCfg(type);
  return {.InitValue = std::min(model->GetJPSystemInitValue(type, base), model->GetJPSystemMaxValue(type, base)),
          .baseValue = base == -1 ? model->GetJPSystemBaseValue(type) : base,
          .minValue = model->GetJPSystemMinValue(type, base),
          .maxValue = model->GetJPSystemMaxValue(type, base),
          .increSpeed = cfg ? cfg->incre_speed : 0,
          .type = type,
          .callback = [this, jpMul, theBet, playId](JPSystemType kind, SlotJPScoreChange& score) {
            GetModel<IJackPotModel>()->ResetJPSystemRandomValue(kind);
            score.InitJpScoreData(GetJpScoreData(kind, jpMul, theBet, playId));
          }};
}

void JackPotSystem::StartThemeIconAnimation(int playID, SlotJPScoreChange& jpChange) {
  const auto scene = GetModel<ITablesModel>()->GetSceneCfg(playID, -1);
  if (!scene) return;
  SlotJPScoreData data =
      GetJpScoreData(JPSystemType::ThemeIcon, GetModel<IJackPotModel>()->GetJPMaxMul(playID), scene->maxBet, playID);
  data.indentLevel = Coins::GetIndent(scene->maxBet, kWidestBet);
  jpChange.InitJpScoreData(std::move(data));
  jpChange.StartScoreAnimation();
}

void JackPotSystem::StartSystemAnimation(JPSystemType type, SlotJPScoreChange& jpChange) {
  jpChange.InitJpScoreData(GetJpScoreData(type, 1, 1, 1001));
  jpChange.StartScoreAnimation();
}
void JackPotSystem::StartSystemAnimation(JPSystemType type, SlotJPScoreChange& jpChange, std::int64_t jpCoin,
                                         int percent) {
  SlotJPScoreData data = GetJpScoreData(type, 1, 1, 1001);
  data.InitValue = data.baseValue = data.minValue = BoundedMul(jpCoin, percent) / 100;
  data.maxValue = jpCoin;
  // Counts up to the highest amount, and stops there.
  data.callback = [](JPSystemType, SlotJPScoreChange& score) { score.SetStartAni(false, false); };
  jpChange.InitJpScoreData(std::move(data));
  jpChange.StartScoreAnimation();
}

void JackPotSystem::UpdateThemeResetTime() {
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  const auto largest = std::ranges::max_element(slot->JpMultiple, {}, &BaseJpMultipleConfig::multiple);
  if (largest == slot->JpMultiple.end()) return;
  GetModel<IJackPotModel>()->ThemeResetTime[GetModel<ITableModel>()->GetCurThemeId()] =
      slot->GetJpResetTime(largest->multiple);
}
