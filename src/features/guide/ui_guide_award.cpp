#include "features/guide/guide_panels.h"
#include "slot/bars/button_auto_click.h"
#include "ui/coins/coins.h"
#include "ui/panels/pop_up_queue.h"
#include "ui/popup/pop_back_view.h"
#include "ui/widgets/ui_collect_coin.h"

namespace {

class GuideCollectView : public PopBackView {
 public:
  GuideCollectView() {
    NeedStopSpin = false;
    NeedOpenAnim = BShowMask = true;
  }

 protected:
  Element<Image> spIcon{*this, "spIcon"};
  Element<Button> BtnCollect{*this, "BtnCollect"};
  Element<Text> lAward{*this, "lAward"};

  void OnListenButton() override {
    BtnCollect->Click([this] { Collect(); });
  }
  void OnInit() override {
    constexpr int kDigits = 12;  // as the balance beside it
    lAward->SetText(Coins::TransGoldValue(Data<UIGuideAwardData>()->awardNum, kDigits));
  }

 private:
  const QueuedPopUp mine_{PopUpPriority::Award, *this};

  void Collect() {
    const auto data = Data<UIGuideAwardData>();
    Coins::ShowCoinFlyAnimation({.btn = BtnCollect,
                                 .parent = node,
                                 .startTrans = spIcon->node,
                                 .coins = data->awardNum,
                                 .startScale = {2.5f, 2.5f, 2.5f}},
                                *node, [self = Ref(this)] {
                                  if (self && !self->Leaving()) self->Finish();
                                });
  }
  void Finish() {
    const auto callback = Data<UIGuideAwardData>()->callback;
    CloseSelf();
    if (callback) callback();
  }
};

}  // namespace

// Gives a new player the first coins.
class UIGuideStart : public GuideCollectView {
  void OnInit() override {
    GuideCollectView::OnInit();
    PlaySpeech("New_players");
  }
};
template const PanelClass& PanelOf<UIGuideStart>();

// Gives coins to a player who has run out of them.
class UIGuideAward : public GuideCollectView {
  Element<Image> Words{*this, "Words"};
  Element<Text> BankruptcyText{*this, "BankruptcyText"};

  void OnInit() override {
    GuideCollectView::OnInit();
    Words->Show(false);
    BankruptcyText->Show(true);
    constexpr float kAutoClickDelay = 3;
    BtnCollect->node->GetOrAdd<ButtonAutoClick>()->waitTimeTostart = kAutoClickDelay;
  }
};
template const PanelClass& PanelOf<UIGuideAward>();
