// Two guides that explain the piggy bank, shown in front of the store. IClientState::PiggyBankGuide has the current
// step.

#include "api/client_state.h"
#include "api/lobby_changes.h"
#include "features/shop/panel_ids.h"
#include "ui/panels/abstract_view.h"
#include "ui/panels/layer_manager.h"
#include "ui/widgets/guide_mask.h"

// Darkens the page except for the golden pig, which the guide explains.
class PiggyGuide : public AbstractView {
  Element<Node> Hole{*this, "Hole"}, root{*this, "root"};
  Element<::Button> Button{*this, "Button"};

 public:
  PiggyGuide() { NeedStopSpin = false; }

 protected:
  virtual void Next() = 0;

 private:
  void OnOpen() override {
    constexpr float kMargin = 10;
    if (const Ref<UIPanel> store = LayerManager::FindPanel("UILobbyShop"))
      if (Node* const pig = FindElement(*store->node, "BigPig")) {
        Hole->SetPosition(pig->Position());
        Hole->SetSize(pig->Size());
      }
    root->SetPosition(Hole->Position());
    node->GetOrAdd<GuideMask>()->CreateRectangleMask(Hole.Get(), kMargin);
  }
  void OnListenButton() override {
    Button->Click([this] {
      CloseSelf();
      Next();
    });
  }
};

class UIPiggyBankGuide : public PiggyGuide {
  void Next() override {
    GetModel<IClientState>()->PiggyBankGuide(2);
    LayerManager::OpenPanel(Define::C_Layer::LayerID::UIPiggyBankFullGuide);
  }
};
template const PanelClass& PanelOf<UIPiggyBankGuide>();

class UIPiggyBankFullGuide : public PiggyGuide {
  void OnInit() override { GetModel<IClientState>()->PiggyBankGuide(3); }
  void Next() override { SendCommand<Publish<NotiffyShowBankTipEvent>>(NotiffyShowBankTipEvent{.show = true}); }
};
template const PanelClass& PanelOf<UIPiggyBankFullGuide>();
