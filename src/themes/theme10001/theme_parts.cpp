#include "themes/theme10001/theme_parts.h"

#include "slot/board/slot_game.h"
#include "slot/commands.h"
#include "slot/machine/spin_steps.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"

using enum E_FEATURE_GAME;

namespace Theme10001 {

// --- Configuration ---

void ThemeLocalCfg::OnInit() {
  SlotSound::Instance().ThemeAudioList = {{"rollup01", "th10001_win1"},
                                          {"rollup01_end", "th10001_win1end"},
                                          {"rollup02", "th10001_win2"},
                                          {"rollup02_end", "th10001_win2end"}};
}

void ThemeLocalCfg::Take(const FirstGame& config) {
  AbstractSlotLocalCfg::Take(config);
  for (const Theme10001::MapNodeInfo& node : config.MapNodeInfo)
    if (!NodeAt(node.step)) MapNodeInfo.push_back(node);
}

const MapNodeInfo* ThemeLocalCfg::NodeAt(int step) const {
  const auto found = std::ranges::find(MapNodeInfo, step, &Theme10001::MapNodeInfo::step);
  return found == MapNodeInfo.end() ? nullptr : &*found;
}

void ThemeLocalCfg::LoadResAsync(ResLoader& loader) const {
  constexpr const char* kPanels[] = {"UIFreeDialog_10001", "UIWheelDialog_10001", "UISuperFreeDialog_10001",
                                     "UIJPDialog_10001",   "UIPayTable_10001",    "UIMap_10001",
                                     "UICollect_10001"};
  constexpr const char* kSounds[] = {"click_btn",
                                     "coin_collect",
                                     "coin_fly",
                                     "coinsmart_stop",
                                     "collect_lock",
                                     "collect_unlock",
                                     "jp_dialog",
                                     "jp_lock",
                                     "jp_unlock",
                                     "jpsymbolsmart_stop",
                                     "symbol_coin",
                                     "tip_out",
                                     "tip_show",
                                     "transition",
                                     "win1",
                                     "win1end",
                                     "win2",
                                     "win2end",
                                     "fg_bell",
                                     "free_bgm",
                                     "free_dialog_collect_show",
                                     "free_intro",
                                     "free_piggy_value",
                                     "piggysmart_stop",
                                     "building",
                                     "map_bgm",
                                     "map_collect",
                                     "map_start",
                                     "box_open",
                                     "map_close",
                                     "map_open",
                                     "piggy_move",
                                     "popup_out",
                                     "wheel_celebration",
                                     "wheel_click_spinbtn",
                                     "wheel_end",
                                     "wheel_in",
                                     "wheel_out",
                                     "wheel_popup_collect",
                                     "wheel_popup_trigger",
                                     "wheel_spin"};
  for (const char* const panel : kPanels) loader.Add2Load<Template>(panel);
  loader.Add2Load("reel_stop");
  for (const char* const sound : kSounds) loader.Add2Load(std::string("th10001_") + sound);
  loader.LoadAsync();
}

float ThemeLocalCfg::GetShowLineTime(const SlotGame& slot) const { return slot.GetWinLineCount() < 1 ? 1.0F : 2.4F; }

void ThemeModel::CurProcess(int credits) {
  const bool isFirst = std::exchange(curProcess_, credits) == -1;
  if (isFirst) SendEvent(CollectProgressEvent{});
}

// --- What stands out in a result ---

CoinMarks MarkCoins(const std::vector<std::vector<int>>& reels) {
  constexpr int kPromise = 3, kFourth = 2, kFifth = 5;  // coins; the late reels sound only when there are more
  CoinMarks marks;
  for (std::size_t reel = 0; reel < std::min(reels.size(), std::size_t(SPIN_COL)); ++reel)
    for (const int symbol : reels[reel]) {
      if (!IsCoin(symbol)) continue;
      ++marks.count;
      if (reel < 3 || marks.count > (reel == 3 ? kFourth : kFifth)) marks.sound[reel] = true;
      if (marks.count < kPromise) continue;
      for (std::size_t later = reel + 1; later < std::size_t(SPIN_COL); ++later) marks.anticipation[later] = true;
      break;
    }
  return marks;
}

namespace {

template <class Game>
bool WinsJackpot(const Game& game) {
  return !game.jpWin.empty() && game.jpWin.front()->jpWin > 0;
}

}  // namespace

void ThemeSystem::StopControl(E_FEATURE_GAME eState) {
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  const Ref<IThemeModel> model = GetModel<IThemeModel>();
  const auto reelsOf = [this](const msg::Sub<Slot2::TWheelInfo>& wheel) {
    return GetSystem<ISlotGameSystem>()->HandleCommonSpinResultMsg(wheel, 0, 0);
  };
  const auto hasKey = [](const std::vector<std::vector<int>>& reels) {
    return !reels.empty() && std::ranges::count(reels.front(), kJackpotKey) != 0;
  };
  if (eState == FeatureMainGame && slot->MainGame && slot->MainGame->wheel) {
    const auto reels = reelsOf(slot->MainGame->wheel);
    CoinMarks marks = MarkCoins(reels);
    model->CoinSoundList = std::move(marks.sound);
    model->CoinCounts = marks.count;
    model->CoinAnticipationList = std::move(marks.anticipation);
    model->JpSymbolLandSound = WinsJackpot(*slot->MainGame);
    model->HasJpKey = hasKey(reels);
  } else if (eState == FeatureFreeGame && slot->FreeGame && slot->FreeGame->wheel) {
    const auto reels = reelsOf(slot->FreeGame->wheel);
    for (std::size_t reel = 0; reel < model->PiggySoundList.size(); ++reel)
      model->PiggySoundList[reel] = reel < reels.size() && std::ranges::any_of(reels[reel], IsPiggy);
    if (model->FreeGame->mapFg) return;
    model->CoinAnticipationList.assign(SPIN_COL, false);
    model->JpSymbolLandSound = WinsJackpot(*slot->FreeGame);
    model->HasJpKey = hasKey(reels);
  }
}

// --- The bottom bar ---

void ThemeSystem::TellFreeTimes() {
  if (const auto free = GetModel<ISlotGameModel>()->FreeGame)
    GetSystem<IFreeGameSystem>()->UpdateFreeTimes(free->freeSpins, free->totalFreeSpins, free->triggerFreeSpins);
}

void ThemeSystem::HandleServerSpinResult(E_FEATURE_GAME eState, bool isReEnter, TURN_SPIN_STATUS eTurnState) {
  const SlotBetCfg bet = GetSystem<ISlotGameSystem>()->FeatureSlotBetCfg(eState);
  const auto tell = [this](BettingDisplayStatus status, const SlotBetCfg& stake) {
    SendEvent(BottomSpinResultEvent{.State = int(status), .SlotBetCfg = stake});
  };
  if (eState == FeatureFreeGame && (isReEnter || eTurnState == TURN_SPIN_STATUS::Start)) {
    TellFreeTimes();
    tell(BettingDisplayStatus::FreeSpin, bet);
  } else if (eState == FeatureMainGame) {
    tell(BettingDisplayStatus::Normal, isReEnter ? SlotBetCfg{} : bet);
  } else if (eState == FeatureNone) {
    tell(BettingDisplayStatus::Empty, bet);
  }
}

void ThemeSystem::AddSmallWin(E_FEATURE_GAME eState, AddTotalWinType type) {
  const SpinWin win = SpinWin::Of(eState);
  if (!win.HasDisplay()) AddToTurn(win, type);
}

// What was won before the player came back is in the total already.
void ThemeSystem::HandleSpinEnd(E_FEATURE_GAME eState, bool isReEnter) {
  const auto tell = [this](BettingDisplayStatus status, bool freeTimesMayChange) {
    SendEvent(BottomSpinEndEvent{.State = int(status), .CanUpdateFreeGameTime = freeTimesMayChange});
  };
  if (eState == FeatureBonusGame) {
    if (!isReEnter)
      GetArchitecture().SendCommand<AddTotalWinCommand>(AddTotalWin{.type = AddTotalWinType::BONUS_WIN, .winType = -1});
    tell(BettingDisplayStatus::FreeSpin, true);
  } else if (eState == FeatureFreeGame) {
    TellFreeTimes();
    if (!isReEnter) AddSmallWin(eState, AddTotalWinType::FREE_BASE_WIN);
    const auto free = GetModel<ISlotGameModel>()->FreeGame;
    tell(BettingDisplayStatus::FreeSpin, free && free->triggerFreeSpins < 1);
  } else if (eState == FeatureMainGame) {
    if (!isReEnter) AddSmallWin(eState, AddTotalWinType::NORMAL_BASE_WIN);
    tell(BettingDisplayStatus::Normal, true);
  }
}

// --- Coins and the map ---

std::int64_t ThemeSystem::GetSymbolGold(int symbolID) const {
  constexpr int kTimes[kDrawnCoins] = {2, 5, 10, 20, 30, 40, 50, 70, 100, 150, 250, 500};
  const std::int64_t tenth = GetSystem<IBetSystem>()->GetCurBet() / 10;
  const int coin = symbolID - kFirstCoin;
  return coin < kDrawnCoins ? tenth * kTimes[coin] : tenth;
}

// The last step counts while its free game is played; then the map begins anew.
int ThemeSystem::Stage() const {
  const Ref<IThemeModel> model = GetModel<IThemeModel>();
  const int stage = model->MapInfo->stage;
  if (stage != kMapSteps) return stage;
  return GetModel<ISlotGameModel>()->HasFreeGame && model->FreeGame->mapFg ? stage : 0;
}

// Between two buildings the nearest one counts, or the first of them.
BuildingBoard BoardOfBuilding(int stage, bool isOneRow, bool isTwoRow) {
  using enum SpinBoardType;
  constexpr BuildingBoard kClosed[] = {
      {3, FreeSpin_map_35}, {7, FreeSpin_map_45_35}, {12, FreeSpin_map_65_35}, {18, FreeSpin_map_65_35}};
  const auto distance = [stage](const BuildingBoard& board) { return std::abs(board.stage - stage); };
  BuildingBoard board = *std::ranges::min_element(kClosed, {}, distance);
  const int closed = BoardOf(board.type).closedRows;
  const int opened = (closed > 0 && isOneRow ? 1 : 0) + (closed > 1 && isTwoRow ? 2 : 0);
  board.type = SpinBoardType(int(board.type) + opened);
  return board;
}

// --- The machine's own part of the answers. What does not parse leaves the last one standing ---

void ThemeNet::SetFeatureMainGame(const Spin& spin, E_FEATURE_GAME state) {
  SlotGameNet::SetFeatureMainGame(spin, state);
  if (spin->curFeature == int(state)) GetSystem<IThemeSystem>()->StopControl(state);
}
void ThemeNet::SetFeatureFreeGame(const Spin& spin, E_FEATURE_GAME state) {
  SlotGameNet::SetFeatureFreeGame(spin, state);
  if (!spin->freeGame) return;
  if (auto own = msg::Parse<Slot2::TPiggyFreeGame>(*spin->freeGame->msgBytes))
    GetModel<IThemeModel>()->FreeGame = std::move(own);
  if (spin->curFeature == int(state)) GetSystem<IThemeSystem>()->StopControl(state);
}
void ThemeNet::SetFeatureBonusGame(const Spin& spin, E_FEATURE_GAME state) {
  SlotGameNet::SetFeatureBonusGame(spin, state);
  if (!spin->bonusGame) return;
  if (auto own = msg::Parse<Slot2::TPiggyBonusGame>(*spin->bonusGame->msgBytes))
    GetModel<IThemeModel>()->BonusGame = std::move(own);
}
// The slot core has no use for this machine's map.
void ThemeNet::SetMapInfo(const Spin& spin) {
  if (!spin->mapInfo) return;
  const Ref<IThemeModel> model = GetModel<IThemeModel>();
  if (auto own = msg::Parse<Slot2::TPiggyMapInfo>(*spin->mapInfo->msgBytes)) {
    model->MapInfo = std::move(own);
    model->CurProcess(model->MapInfo->mapCredits);
  }
}

}  // namespace Theme10001
