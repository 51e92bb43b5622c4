#include "api/plat_config.h"
#include "api/sound.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/shop.msg.h"
#include "ui/panels/system_view.h"

// Shows the lowest and the highest multiplier that a capsule can have.
class NiuDanJiInfo : public SystemView {
  Element<Button> btn_close{*this, "btn_close"};
  Element<Text> miniMult{*this, "miniMult"}, maxMult{*this, "maxMult"};

 public:
  NiuDanJiInfo() { NeedOpenAnim = NeedCloseAnim = BShowMask = true; }

 private:
  void OnInit() override {
    int least = 100, most = 1;
    if (const auto cfg = GetModel<IPlatConfig>()->PlatCfg())
      for (const auto& capsule : cfg->gachaCfg) {
        least = std::min(least, *capsule->lowMul);
        most = std::max(most, *capsule->highMul);
      }
    miniMult->SetText(std::to_string(least / 10) + "X");
    maxMult->SetText(std::to_string(most / 10) + "X");
  }
  void OnOpen() override { GetSystem<ISoundSystem>()->PlaySound("gachapom_tips"); }
  void OnListenButton() override {
    btn_close->Click([this] { ClickCloseButton(); });
  }
  void CloseButton() override { CloseSelf(); }
};
template const PanelClass& PanelOf<NiuDanJiInfo>();
