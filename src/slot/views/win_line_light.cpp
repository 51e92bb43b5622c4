#include "slot/views/win_line_light.h"

#include "engine/draw/palette.h"
#include "engine/ui.h"
#include "slot/config/config_rows.h"
#include "slot/events/board.h"

namespace {

constexpr int kAllLines = -1;

void DrawStroke(Node& on, Vec2 from, Vec2 to, float thick, Color color) {
  const Vec2 way = to - from;
  Image* const stroke = AddImage(&on, "Stroke", {std::hypot(way.x, way.y) + thick / 2, thick});
  stroke->node->anchoredPosition = from + way / 2;
  stroke->node->rotation.z = std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float>;
  stroke->color = color;
  stroke->rayTarget = false;
}

}  // namespace

void WinLineLight::AddTo(SlotGame& board) {
  Node* const place = Node::Create("WinLines", board.node);
  if (board.LineAnim()) place->SetSiblingIndex(board.LineAnim()->node->SiblingIndex());
  place->Add<WinLineLight>()->board_ = &board;
}

void WinLineLight::OnListenEvent() {
  Listen<ShowLineEvent>([this](const ShowLineEvent& event) {
    if (!board_ || event.Slot != board_) return;
    Clear();
    if (event.IsShow) Show(event.LineId);
  });
  Listen<SpinStartEvent>([this](const SpinStartEvent&) { Clear(); });
}

void WinLineLight::Clear() {
  for (Node* const stroke : std::vector(node->Children().begin(), node->Children().end())) stroke->Destroy();
}

void WinLineLight::Show(int lineId) {
  for (const BaseLineWinConfig& line : board_->GetLineWinConfigs()) {
    const auto won = std::ranges::find(board_->Lines, line.lineId, &WinLine::LineID);
    if (won != board_->Lines.end() && !won->ServerSlots.empty() && (lineId == kAllLines || lineId == line.lineId))
      Draw(line, won->ServerSlots.front().y - line.lineInfo.front());
  }
}

void WinLineLight::Draw(const BaseLineWinConfig& line, int closedRows) {
  constexpr float kLineWidth = 8, kRimWidth = 14;
  const auto& tone = palette::ToneOf(std::uint32_t(line.lineId));
  const auto place = [&](std::size_t step) {
    const int reel = step < line.linePos.size() ? line.linePos[step] : int(step);
    const Cell at = board_->OnReel({reel, closedRows + line.lineInfo[step]});
    return node->FromWorld(board_->Reels.at(std::size_t(at.x))->GetCellPos(at.y));
  };
  for (const auto& [thick, color] : {std::pair{kRimWidth, tone.dark}, std::pair{kLineWidth, tone.light}})
    for (std::size_t step = 1; step < line.lineInfo.size(); ++step)
      DrawStroke(*node, place(step - 1), place(step), thick, color);
}
