#include "slot/board/slot_game.h"

#include <algorithm>

#include "api/constants.h"
#include "api/pop_scene.h"
#include "base/slot_map.h"
#include "engine/frame.h"
#include "engine/log.h"
#include "engine/time.h"
#include "engine/ui.h"
#include "framework/ui_root.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "protocol/command_ids.h"
#include "sdk/modules/gfw_game_private.h"
#include "sdk/net/net_work.h"
#include "slot/board/object_pool.h"
#include "slot/board/reel_cfg.h"
#include "slot/config/config_rows.h"
#include "slot/events/board.h"
#include "slot/machine/feature_dialog.h"
#include "slot/systems/turn.h"
#include "startup/sdk/game_sdk.h"
#include "ui/current_clock.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/open_panels.h"
#include "ui/panels/panel_transitions.h"
#include "ui/popup/pop_scene_manager.h"

namespace {

constexpr float kSpinTimeout = 25;     // seconds until a spin counts as too long
constexpr unsigned kLeastFrames = 48;  // minimum number of frames for which the reels turn
// Each reel stops this long after the reel before, in sixtieths of a second.
constexpr int kReelsBetweenStops = 12;

}  // namespace

SlotGame::SlotGame() = default;
SlotGame::~SlotGame() = default;

// --- Setting up ---

void SlotGame::ApplyWinLine(std::vector<BaseLineWinConfig> rows) { lineWinConfigs_ = std::move(rows); }

void SlotGame::OnWake() {
  std::erase_if(all_, [](const Ref<SlotGame>& board) { return !board; });
  all_.emplace_back(this);
  unscaledTime = CurrentClock() == Clocked::Real;
  if (!mResLoader) mResLoader = ResLoader::Allocate(*this);
  InitInstance();
  AbstractMonoController::OnWake();
}

bool SlotGame::IsCovered() const { return ::IsCovered(node); }

FrameWait SlotGame::AfterEntryPopUps() {
  return Until([] {
    if (Define::C_Common::IsEnterSocial) return true;  // during a table-wide game, features go on at once
    return !LayerManager::IsShown("UILoadingTable") &&
           PopSceneManager::Instance().CheckPopSceneFinish(PopScene::EnterTheme);
  });
}

void SlotGame::InitInstance() {
  if (setInstance) instance = this;
}

void SlotGame::SymbolAddList(std::vector<Symbol> symbols) {
  Symbols = std::move(symbols);
  for (Symbol& symbol : Symbols)
    if (!symbol.resLoader) symbol.resLoader = mResLoader;
}

void SlotGame::SetReelCount(int count) {
  while (!Reels.empty()) RemoveReel();
  if (!reelsParent_) {
    reelsParent_ = Node::Create("ReelsParent", node);
    reelsParent_->SetAsFirstSibling();
    reelsParent_->Add<Image>()->rayTarget = false;
    reelsParent_->Add<Mask>()->showGraphic = false;
  }
  count = std::clamp(count, 2, 50);
  const Vec2 step = SymbolSpacing + Vec2{float(SymbolSize + MarginSize), float(SymbolSize)};
  reelsParent_->SetSize({step.x * float(count), step.y * float(RowCount)});
  for (int i = 0; i < count; ++i) AddReel(*reelsParent_);
  RepositionSymbols();
}

UISGReel* SlotGame::AddReel(Node& parent) {
  const int index = int(Reels.size());
  auto* const reel = Node::Create("Reel" + std::to_string(index), &parent)->Add<UISGReel>();
  Reels.push_back(reel);
  reel->Init(*this, index);
  return reel;
}
void SlotGame::RemoveReel() {
  const Ref<UISGReel> last = Reels.back();
  Reels.pop_back();
  if (!last) return;
  last->ReturnCells();
  last->node->Destroy();
}
void SlotGame::RebuildReels() {
  for (std::size_t i = 0; i < Reels.size(); ++i) Reels[i]->Init(*this, int(i));
}

void SlotGame::RepositionSymbols() {
  const float step = SymbolSpacing.x + float(SymbolSize + MarginSize);
  for (std::size_t i = 0; i < Reels.size(); ++i)
    Reels[i]->node->SetLocalPosition({step * (float(i) - float(Reels.size() - 1) / 2), 0, 0});
}

void SlotGame::SetLineAnimParent(Node& parent) {
  lineAnim_ = parent.GetOrAdd<UILineAnim>();
  lineAnim_->Init(*this);
}

// --- Starting ---

std::vector<SlotStartSpinCfg> SlotGame::GetStartSpinConfig(const std::function<ReelStartCfg(int)>& action) const {
  std::vector<SlotStartSpinCfg> cfgs;
  for (int i = 0; i < int(Reels.size()); ++i)
    cfgs.push_back({.col = i, .action = std::make_shared<ReelStartCfg>(action(i))});
  return cfgs;
}
std::vector<SlotStopSpinCfg> SlotGame::GetStopSpinConfig(const std::function<ReelStopCfg(int)>& action) const {
  std::vector<SlotStopSpinCfg> cfgs;
  for (int i = 0; i < int(Reels.size()); ++i)
    cfgs.push_back({.col = i, .action = std::make_shared<ReelStopCfg>(action(i))});
  return cfgs;
}

SlotReturnCode SlotGame::StartSpin(const std::vector<SlotStartSpinCfg>* startCfgs) {
  if (running_) return SlotReturnCode::InSpin;
  animLayers_.clear();
  if (const SlotReturnCode code = Spin(); code != SlotReturnCode::Success) return code;
  endCallFunc_ = nullptr;
  running_ = true;
  rotatedTime_ = 0;
  const auto common = [this](int col) { return GetSystem<ISlotGameSystem>()->GetCommonReelStartCfg(col, SymbolSize); };
  const auto cfgs = startCfgs ? *startCfgs : GetStartSpinConfig(common);
  for (std::size_t i = 0; i < std::min(Reels.size(), cfgs.size()); ++i) Reels[i]->StartSpin(*cfgs[i].action);
  spinReelTimes_ = 0;
  return SlotReturnCode::Success;
}

SlotReturnCode SlotGame::Spin() {
  if (InSpin) return SlotReturnCode::InSpin;
  // True if the machine still shows something after the last spin.
  const bool isHeld = CheckInSplashShow();
  if (isHeld && mIsNeedSendCommond) return SlotReturnCode::InSplahShow;
  LogInfo(std::string("StartSpin ") + (InResult ? "False" : "True") +
          ", SplashActive = " + std::to_string(splashActive_));
  splashCount_ = {false, false, isHeld};
  resultBefore_ = gameResult.FinalValues;
  shownBefore_.assign(Reels.size(), {});
  for (const Ref<UISGReel>& reel : Reels) {
    for (int row = 0; row < RowCount; ++row)
      shownBefore_[std::size_t(reel->ID)].push_back(reel->ValueAt(reel->TransformAwardIndex(row)));
    reel->SymbolScaleReset();
    reel->node->SetActive(true);
    reel->Spin();
  }
  Lines.clear();
  winOffset_ = 0;
  splashActive_ = -1;
  InSpin = true;
  if (lineAnim_) lineAnim_->Spin();
  InSplashShow = isPauseShowLine_ = false;
  SendExCommand<SpinStartCommand>(this);
  return SlotReturnCode::Success;
}

// --- Stopping ---

float SlotGame::GetExtraDelayTime(float mulSpeed) const {
  return spinReelTimes_ >= kLeastFrames ? 0 : float(kLeastFrames - spinReelTimes_) / 60 / mulSpeed;
}

static std::vector<msg::Sub<Slot2::TWinWays>> Lower(std::vector<msg::Sub<Slot2::TWinWays>> ways, int rows) {
  if (rows == 0) return ways;
  for (auto& way : ways) {
    way = msg::Clone(*way);
    for (auto& at : way->winPos) at->y = at->y + rows;
  }
  return ways;
}

template <class Game>
static CommonSpinResult ResultOf(const Game& game, const std::vector<BaseLineWinConfig>& lines, int rowOffset) {
  CommonSpinResult result{.Wheel = game.wheel, .UpWheel = game.upWheel, .DownWheel = game.downWheel};
  result.WinWays = Lower(game.winWays, rowOffset);
  result.AddWinLinesPos(game.winLines, lines, rowOffset);
  return result;
}

void SlotGame::StopSpin(const Slot2::TThemeInfo& game, bool isReEnter, std::vector<SlotStopSpinCfg> stopCfgs,
                        std::function<void()> endCallFunc, int rowOffset) {
  StopSpin(ResultOf(game, lineWinConfigs_, ClosedRows + rowOffset), isReEnter, std::move(stopCfgs),
           std::move(endCallFunc));
}
void SlotGame::StopSpin(const Slot2::TFreeGame& game, bool isReEnter, std::vector<SlotStopSpinCfg> stopCfgs,
                        std::function<void()> endCallFunc, int rowOffset) {
  StopSpin(ResultOf(game, lineWinConfigs_, ClosedRows + rowOffset), isReEnter, std::move(stopCfgs),
           std::move(endCallFunc));
}

void SlotGame::StopSpin(const Slot2::TSlotsReelInfo& game, const std::vector<msg::Sub<Slot2::TWinLines>>& winLines,
                        bool isReEnter, std::vector<SlotStopSpinCfg> stopCfgs, std::function<void()> endCallFunc,
                        int rowOffset) {
  CommonSpinResult result{.Wheel = game.wheel, .UpWheel = game.upWheel, .DownWheel = game.downWheel};
  result.AddWinLinesPos(winLines, lineWinConfigs_, ClosedRows + rowOffset);
  StopSpin(result, isReEnter, std::move(stopCfgs), std::move(endCallFunc));
}

void SlotGame::StopSpin(const CommonSpinResult& result, bool isReEnter, std::vector<SlotStopSpinCfg> stopCfgs,
                        std::function<void()> endCallFunc) {
  if (!isReEnter && (!running_ || stopping_)) return;
  if (!result.Wheel || result.Wheel->reels.empty()) return;
  const Ref<ISlotGameSystem> rules = GetSystem<ISlotGameSystem>();
  rules->HandleDownWheel(result.DownWheel, baseRandomReels_, AddBelowCount);
  BuildLines(result);
  FitResult();
  if (isReEnter) {
    // Stops the reels first: they may have been turning when the connection broke.
    InSpin = running_ = stopping_ = false;
    for (const Ref<UISGReel>& reel : Reels) reel->ResetCol();
    FastResetResult(result);
    return SendExCommand<SpinEndCommand>(true, this);
  }
  if (stopCfgs.empty())
    stopCfgs = GetStopSpinConfig(
        [&](int col) { return rules->GetCommonReelStopCfg(col % 5, SymbolSize, 0, float(kReelsBetweenStops)); });
  stopping_ = true;
  // Restarts the spin's time limit, because the reels still have to land after a late reply.
  rotatedTime_ = 0;
  endCallFunc_ = std::move(endCallFunc);
  const auto below = HiddenRows(result.DownWheel, AddBelowCount), above = HiddenRows(result.UpWheel, AddTopCount);
  auto values = gameResult.FinalValues;
  values.resize(Reels.size());  // a reel without a result lands on any symbols; otherwise it would turn for ever
  for (std::size_t i = 0; i < std::min({Reels.size(), values.size(), stopCfgs.size()}); ++i) {
    ReelStopCfg& cfg = *stopCfgs[i].action;
    cfg.stopDelay += GetExtraDelayTime(cfg.mulSpeed);
    Reels[i]->StopSpin(stopCfgs[i].action, &values[i], i < below.size() ? &below[i] : nullptr,
                       i < above.size() ? &above[i] : nullptr);
  }
  CheckDealWithReelStop();  // if all reels are locked, no reel's stop calls this function
}

void SlotGame::FastStop() {
  for (const Ref<UISGReel>& reel : Reels) reel->FastStop();
}
void SlotGame::ReSpinFastStop() {
  for (std::size_t i = 1; i < Reels.size(); ++i) Reels[i]->FastStop();
}

void SlotGame::CancelSpin() {
  for (const Ref<SlotGame>& board : std::vector(all_))
    if (board) board->Refuse();
}
bool SlotGame::IsAnyInSpin() {
  return std::ranges::any_of(all_, [](const Ref<SlotGame>& board) { return board && board->InSpin; });
}
void SlotGame::Refuse() {
  if (!running_ || stopping_) return;
  gameResult.FinalValues = shownBefore_;
  Slot2::TWheelInfo wheel;
  wheel.reels.emplace_back(Slot2::TReelInfo{});  // an empty reel, because StopSpin ignores results without reels
  StopSpin(CommonSpinResult{.Wheel = std::move(wheel)}, false);
  const auto isAsHigh = [](const auto& one, const auto& other) { return one.size() == other.size(); };
  if (std::ranges::equal(resultBefore_, shownBefore_, isAsHigh)) gameResult.FinalValues = resultBefore_;
  FastStop();
}

void SlotGame::OnBegStop(int col) { SendExCommand<ReelStartCommand>(col, this); }
void SlotGame::OnReelFallBottom(int col) { SendExCommand<ReelFallBottomCommand>(col, this); }
void SlotGame::OnReelFastFallBottom(int col) { SendExCommand<ReelFastFallBottomCommand>(col, this); }
void SlotGame::OnEndStop(int col) {
  ShowReelStop(col);
  SendExCommand<ReelStopCommand>(col, this);
}

void SlotGame::ShowReelStop(int col) {
  if (!bShowFirstStop || lineWinType != LineWinType::Animated || !lineAnim_) return;
  for (int row = 0; row < RowCount; ++row) {
    Node* const cell = OwnCell(col, row);
    const Cell at = InWindow({col, row});
    if (!cell || lineAnim_->Seen(at)) continue;
    lineAnim_->ShowFirstStop(
        at.x, at.y, cell->Position(), gameResult.GetSymbolValue(col, row),
        [this, cell = Ref(cell)] {
          if (cell) HideCell(*cell);
        },
        nullptr);
  }
}

void SlotGame::HideCell(Node& cell) {
  if (std::ranges::find(animLayers_, &cell, &Ref<Node>::Get) == animLayers_.end()) animLayers_.push_back(&cell);
  cell.SetActive(false);
}

void SlotGame::CheckDealWithReelStop() {
  const auto first = Reels.begin() + (InReSpin ? 1 : 0);
  if (!std::all_of(first, Reels.end(), [](const auto& reel) { return reel->Status() == ReelStatus::stop; })) return;
  running_ = stopping_ = false;
  if (const auto call = std::exchange(endCallFunc_, nullptr)) call();
  EndSpin();
}

void SlotGame::EndSpin() {
  InSpin = false;
  InResult = true;
  splashActive_ = int(SplashType::LineBefore);
  if (!Lines.empty()) splashCount_[std::size_t(SplashType::Line)] = true;
  SendCommand<ReelsRestCommand>();
  SendExCommand<SpinEndCommand>(false, this);
}

// --- Frames ---

void SlotGame::OnFrame() {
  if (IsCovered()) return;
  const float seconds = float(unscaledTime ? Time::RealDelta() : Time::Delta());
  if (InSpin) {
    rotatedTime_ += seconds;
    if (rotatedTime_ > kSpinTimeout && !bHasNotify) {
      // Starts the time again, so that the command is repeated until the spin's result arrives.
      rotatedTime_ = 0;
      SendExCommand<SpinTimeOutCommand>();
    }
    return UpdateReelByTime(seconds);
  }
  if (!Lines.empty() && splashActive_ >= 1 && Holds(SplashType::Line) && !isPauseShowLine_) ShowServerLine(seconds);
  if (!InResult || InSplashShow)
    UpdateReelByTime(seconds);
  else
    StepSplash();
}

void SlotGame::UpdateReelByTime(float seconds) {
  if (!InSpin && !InReSpin) return;
  ++spinReelTimes_;
  if (!node->Active()) return;
  for (std::size_t i = 0; i < Reels.size(); ++i) Reels[i]->UpdateCallFunc(seconds);
}

// Goes through the phases after a stop: before the paylines, paylines, after them.
void SlotGame::StepSplash() {
  if (splashActive_ >= int(SplashType::Max)) {
    InResult = false;
  } else if (splashActive_ >= 0 && !splashCount_[std::size_t(splashActive_)]) {
    if (splashActive_ == int(SplashType::Line) && Lines.size() > 1) splashCount_[std::size_t(SplashType::Line)] = true;
    ++splashActive_;
  }
}

void SlotGame::SplashChangeState(SplashType type, bool isShow, float delay) {
  const auto change = [this, type, isShow] {
    constexpr const char* kNames[] = {"LineBefore", "Line", "LineAfter"};
    LogInfo(std::string("OnSplashHide:") + kNames[std::size_t(type)]);
    splashCount_[std::size_t(type)] = isShow;
    InSplashShow = isShow;
    if (!isShow) ++splashActive_;
  };
  if (delay <= 0.01F)
    change();
  else
    ::After(*this, delay, change);
}

void SlotGame::ReleaseSplash() {
  splashCount_ = {};
  InSplashShow = false;
  splashActive_ = int(SplashType::Max);
}

Task<> SlotGame::Held(Task<> step) {
  try {
    co_await step;
  } catch (...) {
    for (const Ref<SlotGame>& board : all_)
      if (board && board->CheckInSplashShow()) board->ReleaseSplash();
    throw;
  }
}

// --- The whole board ---

void SlotGame::Reset() {
  InSpin = running_ = stopping_ = InSplashShow = isPauseShowLine_ = InResult = false;
  splashCount_ = {};
  splashActive_ = -1;
  ForgetWins();
  for (const Ref<UISGReel>& reel : Reels) {
    reel->SymbolScaleReset();
    reel->node->SetActive(true);
  }
}

void SlotGame::ForgetWins() {
  HideLines();
  Lines.clear();
  winOffset_ = 0;
  if (lineAnim_) lineAnim_->ClearAll();
}

void SlotGame::ShowAllSymbol(bool shown) {
  for (const Ref<UISGReel>& reel : Reels) reel->ShowCells(shown);
}

// Shows or hides a part of the board. It fades, unless a transition covers the screen.
static void ShowPart(Node& part, bool shown) {
  constexpr float kFadeTime = 0.4F;
  if (part.ActiveSelf() == shown) return;
  if (!IsScreenFree())
    part.SetActive(shown);
  else
    shown ? FadeIn(part) : FadeOut(part, kFadeTime);
}

// Shows or hides the reels, and their background: for "Board1", the node "Scene1" beside it.
void SlotGame::ShowScene(bool shown) {
  constexpr std::string_view kBoard = "Board";
  ShowPart(*node, shown);
  if (!node->Parent() || !node->name.starts_with(kBoard)) return;
  const std::string scene = "Scene" + node->name.substr(kBoard.size());
  const std::vector<Node*> all(node->Parent()->Children().begin(), node->Parent()->Children().end());
  for (Node* const beside : all)
    if (beside->name == scene) ShowPart(*beside, shown);
}

// Hides the reels' own symbols behind animated ones; otherwise both would be seen.
void SlotGame::HideBeneath() {
  for (const UILineAnimType type : {UILineAnimType::SymbolAfter1, UILineAnimType::SymbolAfter2})
    if (const UIOneLineAnim& layer = lineAnim_->Layer(type); !layer.isKept)
      for (const auto& [cell, living] : layer.allSymbol)
        if (living && living->ActiveSelf()) ContorlStaticSymbolDisplay(cell.x, cell.y, false);
}

void SlotGame::ControlShow(bool isShowSymbol) {
  if (isShowSymbol) {
    ShowAllSymbol(true);
    for (const Ref<Node>& hidden : animLayers_)
      if (hidden) hidden->SetActive(false);
    if (lineAnim_) HideBeneath();
  }
  animLayers_.clear();
  if (lineAnim_) lineAnim_->node->SetActive(true);
  ShowScene(true);
}

void SlotGame::ControlHide(bool isClearLines) {
  running_ = stopping_ = false;
  ShowScene(false);
  if (!isClearLines) return;
  HideLines();
  for (WinLine& line : Lines) line.isPlaying = false;
  winOffset_ = 0;
  winShowAge_ = 0;
  if (!lineAnim_) return;
  lineAnim_->Clear();
  lineAnim_->node->SetActive(false);
}

void SlotGame::ControlHide(int reelCount, bool shown) {
  running_ = stopping_ = false;
  for (std::size_t i = 0; i < std::min(Reels.size(), std::size_t(std::max(reelCount, 0))); ++i)
    Reels[i]->ShowCells(shown);
  if (lineAnim_) lineAnim_->node->SetActive(shown);
}

void SlotGame::RefreshCellsZOrderFromBottom(int col) {
  for (const Ref<UISGReel>& reel : Reels)
    if (col == -1 || reel->ID == col) reel->RefreshCellsZOrderFromBottom();
}

void SlotGame::SetSymbolMask(int mask) {
  for (const Ref<UISGReel>& reel : Reels) reel->openMask = mask;
}

void SlotGameEx::ChangeNet(std::vector<std::int32_t> commands) {
  NetWork& net = NetWork::Instance();
  net.RegIngorePauseCmdId(vexosdk::CMD_ID_PRIVATE);
  GameSDK::ModuleMgr().Module<GFW_GamePrivate>().SetGamePrivateToId(std::move(commands));
  net.Pause();
}
