#include "slot/systems/spin_counters.h"

#include "api/account.h"
#include "api/slot.h"
#include "api/storage.h"
#include "api/storage_keys.h"
#include "api/user.h"
#include "engine/log.h"
#include "slot/board/slot_game.h"
#include "slot/events/auto_play.h"

// --- Free games ---

void FreeGameSystem::UpdateFreeTimes(int remainTime, int totalTime, int extraTime) {
  const Ref<IFreeGameModel> model = GetModel<IFreeGameModel>();
  model->RemainTimes = remainTime;
  model->TotalTimes = totalTime;
  model->ExtraTimes = extraTime;
  LogInfo("Free,remainTime:" + std::to_string(remainTime) + ",totalTime:" + std::to_string(totalTime) +
          ",extraTime:" + std::to_string(extraTime));
}

void FreeGameSystem::UpdateReSpinTimes(int remainTime, bool isContinue) {
  const Ref<IFreeGameModel> model = GetModel<IFreeGameModel>();
  model->RemainTimes = remainTime;
  model->IsContinue = isContinue;
  LogInfo("Free,remainTime:" + std::to_string(remainTime) + ",IsContinue:" + (isContinue ? "True" : "False"));
}

void FreeGameSystem::UpdateRollTimes(int remainTime, int totalTime) {
  const Ref<IFreeGameModel> model = GetModel<IFreeGameModel>();
  model->RemainRollTime = remainTime;
  model->TotalRoll = totalTime;
}

bool FreeGameSystem::InFreeSpin() const {
  const Ref<IFreeGameModel> model = GetModel<IFreeGameModel>();
  return model->RemainTimes >= 1 && model->RemainTimes <= model->TotalTimes;
}
bool FreeGameSystem::InRollSpin() const {
  const Ref<IFreeGameModel> model = GetModel<IFreeGameModel>();
  return model->RemainRollTime >= 1 && model->RemainRollTime <= model->TotalRoll;
}
bool FreeGameSystem::IsFirstFreeSpin() const {
  const Ref<IFreeGameModel> model = GetModel<IFreeGameModel>();
  return model->RemainTimes >= 1 && model->RemainTimes == model->TotalTimes;
}

// --- Respins ---

void ReSpinGameSystem::UpdateFreeTimes(bool isContinue) {
  GetModel<IReSpinGmaeModel>()->isContinue = isContinue;
  if (SlotGame::instance) SlotGame::instance->InReSpin = isContinue;
  LogInfo(std::string("ReSpinGmae ,curTimes:,isContinue:") + (isContinue ? "True" : "False"));
}

bool ReSpinGameSystem::InReSpin() {
  const Ref<IReSpinGmaeModel> model = GetModel<IReSpinGmaeModel>();
  if (SlotGame::instance) SlotGame::instance->InReSpin = model->isContinue;
  return model->isContinue || model->InEpicSpin;
}

bool ReSpinGameSystem::StartReSpin() const {
  const Ref<IReSpinGmaeModel> model = GetModel<IReSpinGmaeModel>();
  return model->isContinue && model->curTime == 0;
}

// --- Automatic play ---

const QHModelData::AutoSpinCfg& AutoSpinSystem::Steps() {
  if (!steps_) steps_ = GetModel<IQHModel>()->GetAutoSpinCfg();
  return *steps_;
}

LocalAutoSpinData& AutoSpinSystem::Rules() {
  const std::int64_t player = GetModel<IAccountModel>()->UserID();
  if (!rules_ || rulesOwner_ != player) {  // another player may have logged in
    rulesOwner_ = player;
    const auto start = [](const QHModelData::AutoSpinItemCfg& item) {
      return item.step == 0 ? 0 : item.init / item.step;
    };
    const auto& [win, lose, spin, w, l, s] = Steps();
    const LocalAutoSpinData fresh{
        .fWin = start(win), .fLose = start(lose), .fSpin = start(spin), .gold = GetModel<IUserModel>()->Gold()};
    rules_ = GetSystem<IStorageSystem>()->GetDataByIdOr<LocalAutoSpinData>(Define::S_UIThemeUser::ThemeAutoSpin, fresh);
  }
  rules_->speedIdx = GetModel<ISlotGameModel>()->SelectSpinIndex;
  return *rules_;
}

void AutoSpinSystem::AutoSpinTimes(int times) {
  times_ = times;
  if (CheckIsMonthCardMode() && AutoSpinData().bDKSpin)
    SendEvent(AutoSpinTimesEvent{.iTimes = int(AutoSpinData().fSpin * Steps().spinData.step) - times});
  else if (totalTimes_ != -1)
    SendEvent(NormalAutoSpinTimesEvent{.iTimes = totalTimes_ - times});
}

void AutoSpinSystem::AutoSpinTotalTimes(int times) {
  totalTimes_ = times;
  if (times == -1) SendEvent(NormalAutoSpinTimesEvent{.isLoop = true});
}

void AutoSpinSystem::StartAutoSpin() {
  AutoSpinTimes(0);
  Rules().gold = GetModel<IUserModel>()->Gold();
}

bool AutoSpinSystem::CheckCanAutoSpin() {
  // Stops after the number of spins that the player has chosen in the SPIN button's menu.
  if (totalTimes_ > 0 && times_ >= totalTimes_) return false;
  const LocalAutoSpinData& rules = AutoSpinData();
  const float start = float(rules.gold), now = float(GetModel<IUserModel>()->Gold());
  if (rules.bDKWin && rules.fWin * start * Steps().winData.step <= now) return false;
  if (rules.bDKLose && (1 - rules.fLose * Steps().loseData.step) * start >= now) return false;
  return !rules.bDKSpin || rules.fSpin * Steps().spinData.step > float(times_);
}
