#include <numeric>

#include "api/sound.h"
#include "base/texts.h"
#include "features/shop/capsules/capsules.h"
#include "ui/coins/coins.h"
#include "ui/panels/system_view.h"

// Shows all drawn balls and the sum of their multipliers. The award with the coins opens after this panel.
class UIGashaponEnd : public SystemView {
  Elements<CapsuleBall> balls{*this, "ball{}", 3, 1};
  Element<Text> mult{*this, "mult"}, lTogether{*this, "lTogether"};

 public:
  UIGashaponEnd() { NeedOpenAnim = NeedCloseAnim = BShowMask = true; }

 private:
  void OnInit() override {
    constexpr double kShowTime = 4;
    const auto data = Data<UIGashaponEndData>();
    for (int i = 0; i < balls.Count(); ++i) {
      balls[i]->node->SetActive(i < int(data->mults.size()));
      if (i < int(data->mults.size())) balls[i]->Show(data->mults[i], 'X');
    }
    const int all = std::accumulate(data->mults.begin(), data->mults.end(), 0);
    mult->SetText(Capsules::Times(all));
    if (data->more > 0) lTogether->SetText(FormatText("Your pack gets {0} more", Coins::TransGoldValue(data->more, 9)));
    After(kShowTime, [this] { CloseSelf(); });
  }
  void OnOpen() override { GetSystem<ISoundSystem>()->PlaySound("gachapom_awesome"); }
};
template const PanelClass& PanelOf<UIGashaponEnd>();
