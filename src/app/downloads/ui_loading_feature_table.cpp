#include "api/constants.h"
#include "api/downloads.h"
#include "api/game_config.h"
#include "api/panels/game.h"
#include "api/tips.h"
#include "api/util.h"
#include "ui/panels/abstract_view.h"
#include "ui/panels/layer_manager.h"
#include "ui/widgets/fit_picture.h"

class UILoadingFeatureTable : public AbstractView {
  Element<Image> Bg{*this, "Bg"}, Sign{*this, "Sign"};
  Element<Node> root{*this, "root"};

  void OnInit() override { NeedStopSpin = false; }
  void OnOpen() override {
    const auto data = Data<UILoadingFeatureTableData>();
    GetSystem<IUtilSystem>()->ShowFeatureThemeLoadingImg(data->imgUrl, data->sceneID, Bg.Get(), KeepSize(*Bg));
    GetSystem<IUtilSystem>()->ShowThemeIcon(IGameModel::TransServerThemeId(data->sceneID), true,
                                            [sign = Ref(Sign.Get())](const AssetRef<Sprite>& picture) {
                                              if (sign) sign->SetSprite(picture);
                                            });
    LayerManager::HidePanel("UILoading");
    const std::string machine = std::to_string(data->sceneID);
    const Ref<IXZSystem> downloads = GetSystem<IXZSystem>();
    if (!downloads->CheckXZByType(machine)) return Finish();
    downloads->CanClearRecord(true);
    downloads->StartXZFeatureTheme(machine, *root, [self = Ref(this)](bool success, bool) {
      if (!self) return;
      if (success) return self->Finish();
      self->ShowFailure();
    });
  }
  // Tells the player that the download has failed, and then closes this screen.
  void ShowFailure() {
    UINetTipData tip{.tipType = Define::C_Common::LoginTip, .closeBack = [self = Ref(this)] {
                       if (self) self->CloseSelf();
                     }};
    tip.title = "NOT HERE YET";
    tip.text =
        "Your free games can't be downloaded right now. They're safe. Press the compass in any machine to play them "
        "later.";
    LayerManager::OpenPanel(Define::C_Layer::LayerID::UINetTip, std::move(tip));
  }
  void Finish() {
    if (const auto goOn = std::exchange(Data<UILoadingFeatureTableData>()->LoadFinishBack, nullptr)) goOn();
    CloseSelf();
  }
};
template const PanelClass& PanelOf<UILoadingFeatureTable>();
