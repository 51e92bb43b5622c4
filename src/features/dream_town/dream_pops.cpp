// The small panels around the dream town.

#include "api/constants.h"
#include "api/goods.h"
#include "api/lobby.h"
#include "api/mail.h"
#include "api/panel_ids.h"
#include "api/sound.h"
#include "features/dream_town/build_dream_system.h"
#include "features/dream_town/dream_panels.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/turns.h"
#include "ui/popup/pop_back_view.h"
#include "ui/widgets/ui_common_rule.h"

namespace LayerID = Define::C_Layer::LayerID;

// The invitation. It waits unseen until he is back from the town, so that the other pop-ups come after that.
class UIBuildDreamPop : public PopBackView {
  Element<Button> btn_daily{*this, "btn_daily"}, btn_close{*this, "btn_close"};
  bool waits_ = false, isAsked_ = false;

  void OnListenButton() override {
    btn_close->Click([this] { ClickCloseButton(); });
    btn_daily->Click([this] {
      constexpr double kPatience = 10;
      waits_ = true;
      Hide();
      isAsked_ = GetModel<IGoodsModel>()->CheckeExpireProp(int(Define::C_Common::PropId::LOUNGE_PASS), 0);
      if (isAsked_) {
        BuildDreamSystem::Instance().ReqGetDreamTownData();
        After(kPatience, [this] {
          if (isAsked_) CloseSelf();
        });
      } else if (!LayerManager::OpenPanel(LayerID::UILoungeMain, UILoungeMainData{.openBuildDream = true}))
        CloseSelf();
    });
  }
  void OnListenEvent() override {
    Listen<Rsp_GetDreamTownDataEvent>([this](const Rsp_GetDreamTownDataEvent&) {
      if (std::exchange(isAsked_, false) && !LayerManager::FindPanel("UIBuildDreamMain") &&
          !LayerManager::OpenPanel(LayerID::UIBuildDreamMain))
        CloseSelf();
    });
    Listen<BuildDreamEndEvent>([this](const BuildDreamEndEvent&) {
      if (waits_ && !LayerManager::FindPanel("UILoungeMain")) CloseAfterTheNews(Ref(this)).Detach();
    });
    Listen<NotifyCloseBuildPopEvent>([this](const NotifyCloseBuildPopEvent&) {
      if (waits_) CloseSelf();
    });
  }
  void CloseButton() override { CloseSelf(); }
  // With the season its town closes, too, and he reads why.
  static Task<> CloseAfterTheNews(Ref<UIBuildDreamPop> self) {
    co_await NextFrame();
    co_await Closed(LayerManager::FindPanel("UIBuildDreamEndTip"));
    if (self) self->CloseSelf();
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
