// A panel with all feature buttons, which slides in from the side. The lobby itself has only room for some of them.

#include "api/lobby.h"
#include "api/lobby_changes.h"
#include "api/lobby_modules.h"
#include "api/remote_config.h"
#include "app/lobby/ui_lobby_button.h"
#include "engine/log.h"
#include "features/lobby/ui_lobby_game_content.h"
#include "ui/panels/abstract_view.h"
#include "ui/panels/panel_classes.h"
#include "ui/panels/panel_transitions.h"

using namespace Define::C_UILobby;

class UILobbySliderBar : public AbstractView {
  Element<Button> BtnMask{*this, "BtnMask"}, BtnClose{*this, "BtnClose"};
  Element<Node> Root{*this, "Root"}, Bg{*this, "Bg"}, RightContent{*this, "RightContent"};

  static constexpr float kColumn = 108, kMargin = 18;
  static constexpr int kInColumn = 8;
  bool isShowAnim_ = false;

  void OnInit() override {
    node->GetOrAdd<PanelTransitions>()->opens = PanelTransitions::Way::Fades;  // doesn't grow, because it slides in
    auto* const grid = RightContent->GetOrAdd<GridLayout>();
    grid->columnFirst = true;
    grid->fixed = GridLayout::Count::Rows;
    grid->count = kInColumn;
    Fill();
  }
  // Fills the panel again when an offer begins or ends.
  void OnListenEvent() override {
    Listen<ShowLimitGiftChangeEvent>([this](const ShowLimitGiftChangeEvent&) { Fill(); });
    Listen<ShowNewTaskChangeEvent>([this](const ShowNewTaskChangeEvent&) { Fill(); });
    Listen<ShowHalloweenChangeEvent>([this](const ShowHalloweenChangeEvent&) { Fill(); });
  }
  void Fill() {
    constexpr float kButtonScale = 0.95F;
    for (Node* const old : std::vector(RightContent->Children().begin(), RightContent->Children().end()))
      old->Destroy();
    int count = 0;
    for (const int id : GetSystem<ILobbySystem>()->GetHallRightModuleCfg().rightLst) {
      const LobbyButton* const known = FindLobbyButton(LobbyBtnIDEnum(id));
      if (!known) {
        LogWarning("undefine moudule " + std::to_string(id));
        continue;
      }
      const auto button = mResLoader->Instantiate<UILobbyButton>("UILobbyButton", RightContent.Get());
      if (!button) break;
      button->InitItem(*known, LobbyBtnTypeEnum::Right);
      // If the button's offer has expired, InitItem has deleted the button and filled the panel again.
      if (!button) return;
      button->node->scale = {kButtonScale, kButtonScale, 1};
      count += button->node->ActiveSelf();
    }
    const int columns = (count + kInColumn - 1) / kInColumn, rows = columns == 0 ? 0 : (count + columns - 1) / columns;
    const float height = float(rows) * RightContent->Get<GridLayout>()->cell.y;
    RightContent->SetHeight(height);
    Bg->SetSize({float(columns) * kColumn + kMargin, height + 2 * kMargin});
  }
  void OnListenButton() override {
    BtnMask->Click([this] { SlideOut(); });
    BtnClose->Click([this] { SlideOut(); });
  }

  float HiddenWidth() const { return Bg->Size().x - kColumn - kMargin; }
  CanvasGroup& Group() { return *Root->GetOrAdd<CanvasGroup>(); }

  void OnOpen() override {
    isShowAnim_ = true;
    Group().alpha = 0;
    Root->sizeDelta.x = LobbyExtraWidth();
    Vec3 at = Root->LocalPosition();
    Root->SetLocalPosition({HiddenWidth(), at.y});
    Sequence(*Root)->Append(FadeTo(Group(), 1, 0.1F))->Append(LocalMoveTo(*Root, {0, at.y}, 0.3F))->OnComplete([this] {
      isShowAnim_ = false;
    });
  }
  void SlideOut() {
    if (std::exchange(isShowAnim_, true)) return;
    Sequence(*Root)
        ->Append(LocalMoveTo(*Root, {HiddenWidth(), Root->LocalPosition().y}, 0.4F))
        ->Insert(0.25F, FadeTo(Group(), 0, 0.15F))
        ->OnComplete([this] { CloseSelf(); });
  }
};
template const PanelClass& PanelOf<UILobbySliderBar>();
