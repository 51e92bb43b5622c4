// The page of one stamp, and the pop-up that announces a new season.

#include "features/stamps/panel_ids.h"
#include "features/stamps/stamp_item.h"
#include "features/stamps/stamp_panels.h"
#include "features/stamps/stamp_parts.h"
#include "protocol/PlatData/stamps.msg.h"
#include "rules/stamps.h"
#include "ui/panels/layer_manager.h"
#include "ui/popup/pop_back_view.h"
#include "ui/widgets/tab_look.h"

using namespace PlatEvent;
using Define::C_Common::PropId;
namespace LayerID = Define::C_Layer::LayerID;

// Shows a stamp, and how to get it. For a missing stamp, offers the player's magic stamps.
class UIStampItem : public SystemView {
  Element<Button> Back{*this, "Back"};
  Elements<Button> labels_{*this, "Label{}", 2};
  Element<Node> Main{*this, "Main"}, HowToGet{*this, "HowToGet"}, Shiny{*this, "Shiny"}, Normal{*this, "Normal"};
  Element<MagicButton> Mystic{*this, "Mystic"}, Magic{*this, "Magic"};
  Ref<StampItem> stampItem;
  int curSelect = 0;

  std::shared_ptr<UIStampItemData> Shown() { return Data<UIStampItemData>(); }
  int Kind() {
    const auto cfg = StampSystem::Instance().CfgAt(Shown()->index, Shown()->season);
    return cfg ? *cfg->type : 0;
  }

  void OnInit() override {
    if (const Ref<Node> made = mResLoader->Instantiate("StampItem", Main.Get()))
      stampItem = made->GetOrAdd<StampItem>();
    Shiny->SetActive(Kind() == StampRules::kShiny);
    Normal->SetActive(Kind() != StampRules::kShiny);
    ShowStamp();
    PickLabel(0);
  }
  // True if the player's goods have the stamp. For past seasons, they may know only stamps that are new since the
  // login.
  bool IsInGoods() { return StampSystem::Instance().CountOf(Shown()->stampID, Shown()->season) > 0; }
  void ShowStamp() {
    constexpr float kScale = 2;
    stampItem->SetData(Shown()->index, Shown()->relativeIndex, Shown()->season, kScale, false, true,
                       IsInGoods() ? nullptr : Shown()->prop);
  }

  void PickLabel(int tab) {
    curSelect = tab;
    for (int i = 0; i < labels_.Count(); ++i) ShowTabAs(*labels_[i]->node, i == tab);
    Main->SetActive(tab == 0);
    HowToGet->SetActive(tab == 1);
    const bool isMissing = !IsInGoods() && (!Shown()->prop || Shown()->prop->totalNum == 0);
    Mystic->Show(PropId::MYSTIC_STAMPS, isMissing && Kind() == StampRules::kCommon);
    Magic->Show(PropId::VERSATILE_STAMPS, isMissing);
  }

  void OnListenButton() override {
    Back->Click([this] { CloseSelf(); });
    for (int i = 0; i < labels_.Count(); ++i) labels_[i]->Click([this, i] { PickLabel(i); });
    Mystic->button->Click([this] { Use(PropId::MYSTIC_STAMPS); });
    Magic->button->Click([this] { Use(PropId::VERSATILE_STAMPS); });
  }
  void Use(PropId prop) {
    if (!StampSystem::Instance().CanUseMagic(prop)) return;
    MagicStampData data{.propId = prop};
    data.stampInfo = StampInfo{.season = Shown()->season, .stampID = Shown()->stampID, .num = 1};
    LayerManager::OpenPanel(LayerID::UIStampMagicExchangeDialog, std::move(data));
  }
  void OnListenEvent() override {
    Listen<UpdateStampEvent>([this](const UpdateStampEvent&) {
      ShowStamp();
      PickLabel(curSelect);
    });
  }
};
template const PanelClass& PanelOf<UIStampItem>();

// Announces a new season.
class UIStampTip : public PopBackView {
  Element<Button> BtnClose{*this, "BtnClose"}, BtnCollect{*this, "BtnCollect"};

  void OnListenButton() override {
    BtnClose->Click([this] { CloseSelf(); });
    // Opens the album. Meanwhile, this pop-up is only hidden, so that no other pop-up opens before the album is closed.
    BtnCollect->Click([this] {
      const auto end = [self = Ref(this)] {
        if (self) self->CloseSelf();
      };
      const Ref<UIPanel> album = LayerManager::OpenPanel(LayerID::UIStamp);
      if (!album) return CloseSelf();
      album->OnClosed(end);
      node->GetOrAdd<CanvasGroup>()->Set(false);
    });
  }
};
template const PanelClass& PanelOf<UIStampTip>();
