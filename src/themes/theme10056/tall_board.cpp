#include "themes/theme10056/tall_board.h"

#include "engine/resources.h"
#include "engine/tween.h"
#include "looks/board_shape.h"

namespace Theme10056 {

namespace {

void Draw(Node& part, const std::string& sprite, float scale, float lift) {
  const auto picture = Resources::Load<Sprite>(sprite);
  part.Get<Image>()->sprite = picture;
  part.SetSize({picture->size.x / scale, picture->size.y / scale});
  part.anchoredPosition = {0, lift};
}

}  // namespace

TallBoard::TallBoard(SlotGame& board, Node& frame) : board_(&board), frame_(&frame), windows_(board) {}

// Draws the board's rim and background. The rim is equally thick at every scale.
void TallBoard::DrawFrame(float scale) {
  if (std::exchange(framed_, heights_) == heights_) return;
  std::string shape;
  for (const int height : heights_) shape += (shape.empty() ? "" : "+") + std::to_string(height);
  Draw(*frame_->FindDeep("Rim"), "theme10056/rim_" + shape, scale, -BoardShape::kRim / scale);
  Draw(*frame_->FindDeep("Bed"), "theme10056/bed_" + shape, scale, 0);
}

void TallBoard::Show(const std::vector<int>& heights, bool grows) {
  constexpr float kShrinkTime = 0.2F, kInterval = 0.1F, kGrowTime = 0.3F;
  for (const Ref<Tween>& tween : std::exchange(growing_, {}))
    if (tween) tween->Kill();
  heights_ = heights;
  const BoardShape shape{.rows = heights_, .isStanding = true};
  const float scale = float(shape.Cell()) / float(board_->SymbolSize);
  if (!grows) {
    for (Node* const part : {board_->node, frame_.Get()}) part->scale = {scale, scale, 1};
    DrawFrame(scale);
    for (int reel = 0; reel < int(heights_.size()); ++reel) windows_.Open(reel, heights_[std::size_t(reel)]);
    return;
  }
  // The board shrinks first, then the reels grow.
  for (Node* const part : {board_->node, frame_.Get()}) growing_.push_back(ScaleTo(*part, scale, kShrinkTime));
  Tween* const reels = Sequence(*board_);
  reels->AppendInterval(kShrinkTime)->AppendCallback([this, scale] { DrawFrame(scale); });
  for (int reel = 0; reel < int(heights_.size()); ++reel)
    reels
        ->AppendCallback([this, reel, height = heights_[std::size_t(reel)]] { windows_.Open(reel, height, kGrowTime); })
        ->AppendInterval(kInterval);
  growing_.push_back(reels);
}

}  // namespace Theme10056
