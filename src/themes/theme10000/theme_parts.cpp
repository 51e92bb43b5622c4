#include "themes/theme10000/theme_parts.h"

#include <algorithm>

#include "engine/log.h"
#include "framework/ui_kit.h"
#include "protocol/ThemeCommon.msg.h"
#include "slot/board/slot_game.h"
#include "slot/commands.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"
#include "themes/theme10000/jackpots.h"

using enum E_FEATURE_GAME;

namespace Theme10000 {

namespace {

const std::map<std::string, std::string> kRollupSounds = {{"rollup01", "th10000_win"},
                                                          {"rollup01_end", "th10000_win_end"},
                                                          {"rollup02", "th10000_nice_win"},
                                                          {"rollup02_end", "th10000_nice_win_end"}};

}  // namespace

// --- Configuration ---

void ThemeLocalCfg::OnInit() { SlotSound::Instance().ThemeAudioList = kRollupSounds; }

void ThemeLocalCfg::LoadResAsync(ResLoader& loader) const {
  loader.Add2Load("reel_stop");
  for (const char* const key : {"rollup01", "rollup01_end", "rollup02", "rollup02_end"})
    loader.Add2Load(kRollupSounds.at(key));
  loader.LoadAsync();
}

float ThemeLocalCfg::GetShowLineTime(const SlotGame& slot) const { return slot.GetWinLineCount() > 0 ? 3.2F : 0.5F; }

void ThemeModel::JpWinIndex(std::vector<int> index) {
  jpWinIndex_ = std::move(index);
  LocalThemeCfg->SetDataById("JpwinIndex_10000", jpWinIndex_);
}

// --- Anticipation: two scatters, or four bonus symbols, slow down all reels that follow ---

bool Anticipation::On(int reel) const {
  return reel >= 0 && reel < SPIN_COL && (ScatterTingPai[std::size_t(reel)] || BonusTingPai[std::size_t(reel)]);
}

Anticipation Anticipate(const std::vector<std::vector<int>>& reels, bool isPreview) {
  constexpr int kScatters = 2, kBonuses = 4;
  Anticipation result;
  int scatters = 0, bonuses = 0;
  for (std::size_t i = 0; i < std::min(reels.size(), std::size_t(SPIN_COL)); ++i) {
    result.ScatterTingPai[i] = !isPreview && scatters >= kScatters;
    result.BonusTingPai[i] = !isPreview && bonuses >= kBonuses;
    for (const int symbol : reels[i]) {
      if (symbol == SpecialSymbolId::SCATTER) {
        result.ScatterSoundList[i] = true;
        ++scatters;
      } else if (symbol > SpecialSymbolId::SCATTER) {
        result.BonusSoundList[i] = true;
        ++bonuses;
      }
    }
  }
  return result;
}

void ThemeSystem::NetMsgReceive(E_FEATURE_GAME eState) {
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  msg::Sub<Slot2::TWheelInfo> wheel;
  if (eState == FeatureMainGame && slot->MainGame) wheel = slot->MainGame->wheel;
  if (eState == FeatureFreeGame && slot->FreeGame) wheel = slot->FreeGame->wheel;
  if (!wheel) return;
  const auto reels = GetSystem<ISlotGameSystem>()->HandleCommonSpinResultMsg(wheel, 0, 0);
  GetModel<IThemeModel>()->Anticipation = Anticipate(reels, slot->AwardPreview());
}

// --- Which state comes next ---

void ThemeSystem::Announce(E_FEATURE_GAME next, TURN_SPIN_STATUS turn, bool isReEnter, bool isChangeNext) {
  GetModel<ISlotGameModel>()->SpinResult->curFeature = int(next);
  GetSystem<ISlotGameSystem>()->LocalCurStatus(next);
  SendEvent(
      RspNotifyCommonSpinEvent{.State = next, .IsReEnter = isReEnter, .TurnState = turn, .isChangeNext = isChangeNext});
}

void ThemeSystem::ChangeNextSpinStatus(E_FEATURE_GAME curState, bool isReEnter) {
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  if (!slot->SpinResult || curState < FeatureMainGame || curState > FeaturePickGame) return;
  const auto has = [&](E_FEATURE_GAME state) {
    return std::ranges::find(slot->SpinResult->featureList, int(state)) != slot->SpinResult->featureList.end();
  };
  const bool hasFree = has(FeatureFreeGame), hasBonus = has(FeatureBonusGame);
  const auto& free = slot->FreeGame;
  const bool isFreeFresh = !free || *free->freeSpins == *free->totalFreeSpins;

  E_FEATURE_GAME next = FeatureNone;
  switch (curState) {
    case FeatureMainGame:
      if (hasBonus && (!hasFree || isFreeFresh))
        next = FeatureBonusGame;
      else if (hasFree)
        next = FeatureFreeGame;
      break;
    case FeatureFreeGame:
      next = hasBonus ? FeatureBonusGame : FeatureNone;
      break;
    case FeatureBonusGame:
      next = hasFree ? FeatureFreeGame : FeatureNone;
      break;
    default:
      next = hasFree ? FeatureFreeGame : hasBonus ? FeatureBonusGame : FeatureNone;
  }
  if (curState == FeatureMainGame && next == FeatureBonusGame) {
    // A bonus without its jackpots is collected at once, and the server says what comes then.
    const auto collected = [this, isReEnter, hasFree](const Slot2::Rsp_CollectCoin& answer) {
      GetArchitecture().SendCommand<RspNotifyCommonSpinCommand>(
          RspNotifyCommonSpinEvent{.State = E_FEATURE_GAME(*answer.curFeature),
                                   .IsReEnter = isReEnter,
                                   .TurnState = TURN_SPIN_STATUS::Finish,
                                   .isChangeNext = !hasFree});
    };
    if (GetSystem<ISlotGameSystem>()->CheckExistErrorFeature(FeatureBonusGame, true, collected)) return;
  }
  TURN_SPIN_STATUS turn = TURN_SPIN_STATUS::Start;
  if (next == FeatureFreeGame && free)
    turn = free->freeSpins < 1 ? TURN_SPIN_STATUS::Finish
           : isFreeFresh       ? TURN_SPIN_STATUS::Start
                               : TURN_SPIN_STATUS::Do;
  Announce(next, turn, isReEnter, curState != FeaturePickGame || next != FeatureNone);
}

// --- Jackpots ---

void ThemeSystem::JpIndexPlus(int jpID) {
  std::vector<int> index = GetModel<IThemeModel>()->JpWinIndex();
  if (std::size_t(jpID) < index.size()) ++index[std::size_t(jpID)];
  GetModel<IThemeModel>()->JpWinIndex(std::move(index));
}

std::int64_t ThemeSystem::GetJpWin(int jpID, const std::vector<msg::Sub<Slot2::TJpWin>>& jpWinList) {
  const auto& index = GetModel<IThemeModel>()->JpWinIndex();
  int place = std::size_t(jpID) < index.size() ? index[std::size_t(jpID)] : 0;
  for (const auto& win : jpWinList)
    if (win->jpId == jpID && place-- == 0) return win->jpWin;
  return 0;
}

Task<> ThemeSystem::JpDialog(int jpId, std::int64_t win, std::function<void()> closeBack) {
  if (win == 0) win = GetSystem<ISlotGameSystem>()->GetJackpotWin(jpId, FeatureBonusGame);
  const auto closed = std::make_shared<Promised<bool>>(*this);
  OpenJpDialog({.jpId = jpId,
                .closeBack =
                    [closeBack = std::move(closeBack), closed] {
                      if (closeBack) closeBack();
                      closed->Set(true);
                    },
                .win = win});
  co_await *closed;
}

// --- The machine's own part of the answers ---

void ThemeNet::Decode(const Spin& spin, E_FEATURE_GAME state) {
  if (spin->curFeature == int(state)) GetSystem<IThemeSystem>()->NetMsgReceive(state);
}
void ThemeNet::SetFeatureMainGame(const Spin& spin, E_FEATURE_GAME state) {
  SlotGameNet::SetFeatureMainGame(spin, state);
  Decode(spin, state);
}
void ThemeNet::SetFeatureFreeGame(const Spin& spin, E_FEATURE_GAME state) {
  SlotGameNet::SetFeatureFreeGame(spin, state);
  Decode(spin, state);
}
void ThemeNet::SetFeatureBonusGame(const Spin& spin, E_FEATURE_GAME state) {
  SlotGameNet::SetFeatureBonusGame(spin, state);
  Decode(spin, state);
}

}  // namespace Theme10000
