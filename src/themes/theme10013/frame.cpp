// The frame around a winning symbol. A large symbol has a single frame around all its cells.

#include "engine/resources.h"
#include "engine/templates.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "slot/board/slot_game.h"
#include "themes/theme10013/magic.h"
#include "themes/theme10013/ui_theme.h"

namespace Theme10013 {

namespace {

class UISymbolKuang_10013 : public AbstractSlotSymbolAnim {
  void OnShowKuang() override {
    constexpr float kOverlap = 4;
    const SlotFallGame::LayerArea large = LargeOnBoard();
    const bool isLarge = large.Has({x, y});
    const Cell size = isLarge ? Cell{large.width, large.height} : Cell{1, 1};
    const auto side = float(Slot->SymbolSize);
    node->SetSize({side * float(size.x) - kOverlap, side * float(size.y) + kOverlap});
    if (isLarge) {
      const Vec3 first = Slot->Reels[std::size_t(large.x)]->GetCellPos(large.y);
      const int lastX = large.x + size.x - 1, lastY = large.y + size.y - 1;
      node->SetPosition((first + Slot->Reels[std::size_t(lastX)]->GetCellPos(lastY)) * 0.5F);
    }
    node->SetActive(!isLarge || Cell{x, y} == Cell{large.x, large.y});
  }
  void OnHideKuang() override { node->SetActive(false); }

  SlotFallGame::LayerArea LargeOnBoard() const {
    const auto* const view = node->GetAbove<MachineView>();
    if (!view || view->Shown() == 0) return {};
    return Magic::LargeIn(OwnMessage<Slot2::TZidUvaFreeGame>(GetModel<ISlotGameModel>()->FreeGame));
  }
};

}  // namespace

void AddFrame() {
  Templates::Add("SymbolKuang_10013", [](Node& root) {
    auto* const frame = root.GetOrAdd<Image>();
    frame->sprite = Resources::Load<Sprite>("winframe");
    frame->keepAspect = frame->rayTarget = false;
    root.GetOrAdd<UISymbolKuang_10013>();
  });
}

}  // namespace Theme10013
