// The invitation to the dream town, and the feature's other small panels.

#include "api/goods.h"
#include "api/goods_ids.h"
#include "api/lobby_panels.h"
#include "api/panels/features.h"
#include "api/sound.h"
#include "features/dream_town/build_dream_system.h"
#include "features/dream_town/dream_panels.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "ui/panels/blocking_request.h"
#include "ui/panels/layer_manager.h"
#include "ui/popup/pop_back_view.h"
#include "ui/widgets/ui_common_rule.h"

namespace LayerID = Define::C_Layer::LayerID;

// The invitation to the dream town. If the player has no lounge pass, its button leads to the lounge.
class UIBuildDreamPop : public PopBackView {
  Element<Button> btn_daily{*this, "btn_daily"}, btn_close{*this, "btn_close"};
  BlockingRequest wait_{*this};
  bool isAsked_ = false;

  void OnListenButton() override {
    btn_close->Click([this] { ClickCloseButton(); });
    btn_daily->Click([this] { NavigateTo([this] { OpenTown(); }); });
  }
  void OnListenEvent() override {
    Listen<Rsp_GetDreamTownDataEvent>([this](const Rsp_GetDreamTownDataEvent&) {
      if (!std::exchange(isAsked_, false)) return;
      wait_.End();
      LayerManager::OpenPanel(LayerID::UIBuildDreamMain);
    });
  }
  void CloseButton() override { CloseSelf(); }
  void OpenTown() {
    isAsked_ = GetModel<IGoodsModel>()->CheckeExpireProp(int(Define::C_Common::PropId::LOUNGE_PASS), 0);
    if (!isAsked_)
      return void(LayerManager::OpenPanel(LayerID::UILoungeMain, UILoungeMainData{.openBuildDream = true}));
    wait_.Begin();
    BuildDreamSystem::Instance().ReqGetDreamTownData();
  }
};
template const PanelClass& PanelOf<UIBuildDreamPop>();

class UIBuildDreamRandomBox : public SystemView {
  Element<Image> BoxIcon{*this, "BoxIcon"};
  Element<Button> Btn{*this, "Btn"};

 public:
  UIBuildDreamRandomBox() { BNeedShowSound = true; }

 private:
  void OnInit() override {
    const auto answer = Data<UIBuildDreamRandomBoxData>()->msg;
    if (!answer || !answer->rewardInfo || answer->rewardInfo->rewardGoods.empty()) return;
    const std::string box = "goods_6_" + std::to_string(*answer->rewardInfo->rewardGoods.front()->id);
    BoxIcon->SetSprite(LoadSync<Sprite>(box, "common_sprites_async_abgoodsnew_builddream"));
  }
  void OnOpen() override { GetSystem<ISoundSystem>()->PlaySound("awesome_additional"); }
  void OnListenButton() override {
    Btn->Click([this] { CloseSelf(); });
  }
};
template const PanelClass& PanelOf<UIBuildDreamRandomBox>();

class UIBuildDreamRulePop : public UICommonRule {
  void OnListenEvent() override {
    UICommonRule::OnListenEvent();
    Listen<BuildDreamEndEvent>([this](const BuildDreamEndEvent&) { CloseSelf(); });
  }
};
template const PanelClass& PanelOf<UIBuildDreamRulePop>();
