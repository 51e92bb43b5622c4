#include "themes/theme10011/frames.h"

#include "engine/frame.h"
#include "engine/resources.h"
#include "engine/tween.h"
#include "themes/theme10011/ui_theme.h"
#include "ui/delay_manager.h"

using DelayManager::WaitTimeAsync;

namespace Theme10011 {

Task<> Frames::Count(SlotGame& board, float seen) {
  constexpr float kShineTime = 2, kStartDelay = 0.67F, kPunchTime = 0.55F, kCountTime = 0.5F;
  Clear();
  std::vector<int> tops;
  for (const std::vector<int>& reel : board.gameResult.FinalValues) {
    const auto middle = std::ranges::find(reel, kScatter);
    tops.push_back(middle == reel.end() ? -1 : std::max(int(middle - reel.begin()) - 1, 0));
  }
  const int stacks = int(tops.size()) - int(std::ranges::count(tops, -1)), each = SpinsOfCell(stacks);
  const std::vector<Frame> frames = FramesOf(tops);
  const auto place = [&](int column, int row) { return board.Reels.at(std::size_t(column))->GetCellPos(row); };
  Play("scatter_transition");
  for (const Frame& frame : frames) {
    const Vec2 size{float(board.SymbolSize * frame.width), float(board.SymbolSize * frame.rows)};
    Image* const border = AddImage(layer.Get(), "Frame", size, Resources::Load<Sprite>("winframe"));
    border->keepAspect = border->rayTarget = false;
    border->node->SetPosition(
        (place(frame.column, frame.top) + place(frame.column + frame.width - 1, frame.top + frame.rows - 1)) * 0.5F);
    PunchScale(*border->node, {0.1F, 0.1F, 0}, kShineTime, 2);
  }
  co_await WaitTimeAsync(kShineTime);
  Play("scatter_light");
  co_await WaitTimeAsync(kStartDelay);
  Play("free_spin");
  int spins = 0;
  textSpins->SetText("0");
  tableMeter->SetActive(false);  // until the base game is shown again
  banner->SetActive(true);
  for (const Frame& frame : frames)
    for (int x = frame.column; x < frame.column + frame.width; ++x)
      for (int y = frame.top; y < frame.top + frame.rows; ++y) {
        spins += each;
        Text* const added = AddText(layer.Get(), "Added", {120, 80}, "+" + std::to_string(each), 54);
        added->style.bold = true;
        added->color = {1, 0.89F, 0.48F, 1};
        added->outline = {0.14F, 0.06F, 0.29F, 1};
        added->outlineWidth = 5;
        added->node->SetPosition(place(x, y));
        PunchScale(*added->node, {0.5F, 0.5F, 0}, kPunchTime, 1);
        After(*added->node, kPunchTime + kCountTime, [this, spins] {
          Play("freegame_time");
          textSpins->SetText(std::to_string(spins));
        });
        co_await WaitTimeAsync(kPunchTime);
      }
  co_await WaitTimeAsync(seen);
}

Task<> Frames::ShowDirection(SlotGame& board, bool isDown) {
  constexpr float kUpAngle = 90;
  const UISGReel& first = *board.Reels.front();
  const Vec3 high = first.GetCellPos(1), low = first.GetCellPos(kRows - 2);
  arrow->rotation.z = isDown ? -kUpAngle : kUpAngle;
  arrow->SetPosition(isDown ? high : low);
  arrow->SetActive(true);
  MoveTo(*arrow, isDown ? low : high, kPointTime)->SetEase(Ease::InOutQuad);
  co_await WaitTimeAsync(kPointTime);
  arrow->SetActive(false);
}

void Frames::Clear() {
  banner->SetActive(false);
  for (Node* const child : layer->Children()) child->DestroyLater();
}

}  // namespace Theme10011
