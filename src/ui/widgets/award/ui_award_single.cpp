#include "ui/panels/system_view.h"
#include "ui/widgets/award/award_data.h"

// A page with one picture, and a button to collect it.
class UIAwardSingle : public SystemView {
  Element<Image> ShowImg{*this, "ShowImg"};
  Element<Button> BtnCollect{*this, "BtnCollect"};

  void OnListenButton() override {
    BtnCollect->Click([this] { CloseSelf([this] { CallBack(); }); });
  }
  void OnClose() override { CallBack(); }
  void CallBack() {
    if (const auto call = std::exchange(Data<UIAwardSingleData>()->callback, nullptr)) call();
  }
};
template const PanelClass& PanelOf<UIAwardSingle>();
