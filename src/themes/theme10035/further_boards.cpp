#include "themes/theme10035/further_boards.h"

#include "engine/frame.h"
#include "engine/tween.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "slot/config/local_cfg.h"
#include "slot/systems/turn.h"
#include "ui/delay_manager.h"
#include "ui/panels/panel_transitions.h"

using DelayManager::WaitTimeAsync;

namespace Theme10035 {

namespace {

constexpr Vec2 kMiddle{0, 300};
constexpr float kSmallScale = 0.49F, kMoveTime = 0.4F;

// Positions of the boards above the reels, for one to four boards.
constexpr float kSideX = 178, kUpperY = 409, kLowerY = 195;
constexpr Vec2 kPlaces[kMaxBoards][kMaxBoards] = {
    {kMiddle},
    {{0, kUpperY}, {0, kLowerY}},
    {{0, kUpperY}, {-kSideX, kLowerY}, {kSideX, kLowerY}},
    {{-kSideX, kUpperY}, {kSideX, kUpperY}, {-kSideX, kLowerY}, {kSideX, kLowerY}}};
Vec2 RestOf(int number, int count) { return kPlaces[count - 1][number]; }

Slot2::TWheelInfo WheelOf(const Grid& cells) {
  Slot2::TWheelInfo wheel;
  for (const std::vector<int>& column : cells) wheel.reels.push_back(Slot2::TReelInfo{.symbols = column});
  return wheel;
}
Grid Grass(int rows) { return Grid(kReels, std::vector<int>(std::size_t(rows), kGrass)); }
Grid WithGrass(Grid cells) {
  for (std::vector<int>& column : cells) std::ranges::replace(column, 0, kGrass);
  return cells;
}

}  // namespace

void AnimateLions(SlotGame& board, int reel, const std::string& first, const std::string& idle) {
  board.IterResultSymbol(reel, [&](const ResultSymbol& at, bool) {
    Node* const made =
        IsLion(at.SymbolId) ? board.LineAnim()->CreateAnim(UILineAnimType::Symbol, at, true, false) : nullptr;
    auto* const lion = made ? made->Get<AbstractSlotSymbolAnim>() : nullptr;
    if (!lion) return;
    made->SetActive(true);
    if (first.empty()) return lion->ShowSymbolAnim(idle, true);
    lion->ShowSymbolAnim(first, false);
    lion->AddAnimation(0, idle, true);
  });
}

SlotGame& FurtherBoards::BoardAt(int number) const {
  return node->GetAbove<MachineView>()->BoardAt(FirstFurther + number);
}

void FurtherBoards::Fill(SlotGame& board, Grid cells) const {
  cells = WithGrass(std::move(cells));
  board.gameResult.FinalValues = cells;
  board.FastResetResult({.Wheel = WheelOf(cells),
                         .UpWheel = WheelOf(Grass(board.AddTopCount)),
                         .DownWheel = WheelOf(Grass(board.AddBelowCount))});
}

void FurtherBoards::Start(SlotGame& board, int lionReels) const {
  const auto starts = board.GetStartSpinConfig([&](int reel) {
    ReelStartCfg cfg = GetSystem<ISlotGameSystem>()->GetCommonReelStartCfg(reel, board.SymbolSize);
    cfg.locked = reel < lionReels;
    return cfg;
  });
  board.StartSpin(&starts);
  for (int reel = 0; reel < lionReels; ++reel) AnimateLions(board, reel, "", "loop");
}

void FurtherBoards::AnimateLanded(SlotGame& board, int reel) const {
  AnimateLions(board, reel, "start", "loop");
  board.IterResultSymbol(reel, [&](const ResultSymbol& at, bool) {
    if (IsWild(at.SymbolId)) board.LineAnim()->CreateAnim(UILineAnimType::Symbol, at, true);
  });
}

Task<> FurtherBoards::Play(Course course) {
  constexpr float kAnnounceTime = 1.5F, kFillTime = 0.1F, kEntryTime = 0.5F, kShowTime = 0.5F;
  const int count = std::min(int(course.boards.size()), kMaxBoards);
  light_ = &node->GetAbove<MachineView>()->LightOf(0);
  shown_ = count;
  Theme10035::Play("level_up");
  textBoards->SetText(count == 1 ? "1 MORE BOARD" : std::to_string(count) + " MORE BOARDS");
  announced->SetActive(true);
  announced->scale = {0.2F, 0.2F, 1};
  ScaleTo(*announced, 1, kEntryTime)->SetEase(Ease::OutBack);
  co_await WaitTimeAsync(kAnnounceTime + kFillTime * float(count));
  FadeOut(*announced);
  FadeOut(*words);
  for (int i = 0; i < count; ++i) {
    Node& frame = *frames[i];
    SlotGame& board = BoardAt(i);
    frame.SetActive(true);
    board.ControlShow(true);
    Fill(board, course.staying);
    frame.scale = Vec3{1, 1, 1} * (count == 1 ? 1 : kSmallScale);
    frame.anchoredPosition = {RestOf(i, count).x, -122};
    for (int reel = 0; reel < course.lionReels; ++reel) AnimateLions(board, reel, "", "loop");
    AnchorMoveTo(frame, RestOf(i, count), kEntryTime)->SetEase(Ease::OutBack);
  }
  co_await WaitTimeAsync(kEntryTime + kShowTime);
  for (int i = 0; i < count; ++i) Start(BoardAt(i), course.lionReels);
  for (int i = 0; i < count; ++i) co_await Land(i, course);
  // Shows the wins of all boards together.
  for (int i = 0; i < count; ++i) BoardAt(i).SplashChangeState(SplashType::LineBefore, false);
}

// Moves a board to the middle, lands its reels, and moves the board back.
Task<> FurtherBoards::Land(int number, const Course& course) {
  constexpr float kNextPause = 0.25F, kPause = 0.3F, kTurnTime = 1, kShowTime = 0.6F, kNextDelay = 1, kFrames = 4;
  const int count = shown_;
  Node& frame = *frames[number];
  const Ref<SlotGame> board = &BoardAt(number);
  frame.SetAsLastSibling();
  if (number > 0) {
    Theme10035::Play("freegame_next");
    co_await WaitTimeAsync(kNextPause);
  }
  if (course.lionReels < kReels) Light(*board, course.lionReels);
  co_await WaitTimeAsync(kPause);
  if (count > 1) {
    AnchorMoveTo(frame, kMiddle, kMoveTime);
    ScaleTo(frame, 1, kMoveTime);
  }
  co_await WaitTimeAsync(kTurnTime);
  if (!board || !board->InSpin) co_return;

  const Grid& cells = course.boards[std::size_t(number)];
  const int filled = FilledReels(cells);
  board->gameResult.FinalValues = WithGrass(cells);
  CommonSpinResult result{.Wheel = WheelOf(board->gameResult.FinalValues),
                          .UpWheel = WheelOf(Grass(board->AddTopCount)),
                          .DownWheel = WheelOf(Grass(board->AddBelowCount))};
  if (filled > 0) {
    Slot2::TWinWays way{.symbol = kCrowned, .lenth = filled};
    for (int x = 0; x < filled; ++x)
      for (int y = 0; y < kRows; ++y)
        if (cells[std::size_t(x)][std::size_t(y)] != 0) way.winPos.push_back(Slot2::TPosition{.x = x, .y = y});
    result.WinWays.push_back(std::move(way));
  }
  // A reel turns longer if all reels before it have a lion or a wild.
  const float late = (*AbstractSlotLocalCfg::instance)["MG_ting_scatter"];
  float delay = 0;
  const auto isAwaited = [filled, lions = course.lionReels](int reel) {
    return reel >= lions && reel <= filled && reel < kReels;
  };
  const auto stops = board->GetStopSpinConfig([&](int reel) {
    if (isAwaited(reel)) delay += late;
    return GetSystem<ISlotGameSystem>()->GetCommonReelStopCfg(reel, board->SymbolSize, delay, kFrames);
  });
  board->onReelStop = [this, board, filled, isAwaited](int reel) {
    Light(*board, isAwaited(reel + 1) ? reel + 1 : -1);
    SlotSound::Instance().PlayReelStopWithInterval(reel < filled ? "th10035_freegame_scatter" : "");
    AnimateLanded(*board, reel);
  };
  const auto stopped = std::make_shared<Promised<bool>>(*board);
  board->StopSpin(result, false, stops, [stopped, board] {
    board->SplashChangeState(SplashType::LineBefore, true);
    stopped->Set(true);
  });
  co_await *stopped;
  co_await NextFrame();  // the callback comes a frame before the spin is over
  if (!board) co_return;
  Light(*board, -1);
  board->onReelStop = nullptr;
  co_await WaitTimeAsync(kShowTime);
  if (count > 1) {
    AnchorMoveTo(frame, RestOf(number, count), kMoveTime);
    ScaleTo(frame, kSmallScale, kMoveTime);
  }
  co_await WaitTimeAsync(kNextDelay);
}

void FurtherBoards::Light(SlotGame& board, int reel) {
  light_->Hide();
  SlotSound::Instance().StopSound("th10035_freegame_round");
  if (reel < 0) return;
  light_->Show(board, reel);
  Theme10035::Play("freegame_round");
}

Task<> FurtherBoards::Leave() {
  constexpr float kExitTime = 0.5F;
  const int shown = std::exchange(shown_, 0);
  if (shown == 0) co_return;
  Theme10035::Play("withdraw_end");
  for (int i = 0; i < shown; ++i) {
    BoardAt(i).HideShowServerLine();
    AnchorMoveTo(*frames[i], {frames[i]->anchoredPosition.x, -122}, kExitTime);
  }
  co_await WaitTimeAsync(kExitTime);
  for (int i = 0; i < shown; ++i) {
    BoardAt(i).ControlHide(true);
    BoardAt(i).ForgetWins();
    frames[i]->SetActive(false);
  }
  FadeIn(*words);
}

}  // namespace Theme10035
