#include "api/sound.h"
#include "features/days/signed_panels.h"
#include "ui/coins/coins.h"
#include "ui/coins/gold_kinds.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/ui_collect_coin.h"

// Shows a day's coins from the calendar of new accounts, multiplied on the last day.
class UISigned_Award : public SystemView {
  Element<Image> SurfaceImg{*this, "SurfaceImg"};
  Element<Node> ContentIcon{*this, "ContentIcon"}, Fly{*this, "Fly"}, mutiEffect{*this, "mutiEffect"};
  Element<Text> ContentValue{*this, "ContentValue"}, Mult{*this, "Mult"};

 public:
  UISigned_Award() { NeedOpenAnim = NeedCloseAnim = BShowMask = true; }

 private:
  static constexpr int kDigits = 3;

  void OnInit() override {
    const auto data = Data<UISigned_AwardData>();
    if (data->sprite) SurfaceImg->SetSprite(data->sprite);
    ShowCoins(data->mult > 0 ? data->coins / data->mult : data->coins);
    Mult->SetText("X" + std::to_string(data->mult));
    Fly->SetActive(data->mult > 0);
    mutiEffect->SetActive(false);
  }
  void OnOpen() override {
    GetSystem<ISoundSystem>()->PlaySound("novice_sign_reward");
    StartRoutine(ShowCoins(Data<UISigned_AwardData>()->mult));
  }
  void OnClose() override {
    if (const auto callback = Data<UISigned_AwardData>()->callback) callback();
  }
  void ShowCoins(std::int64_t coins) { ContentValue->SetText(Coins::TransGoldValue(coins, kDigits)); }

  Task<> ShowCoins(int mult) {
    constexpr double kShowTime = 1;
    if (mult > 0)
      co_await Multiply();
    else
      co_await Seconds(kShowTime);
    Coins::ShowCoinFlyAnimation(
        {.parent = node, .startTrans = ContentIcon.Get(), .coins = Data<UISigned_AwardData>()->coins}, *node,
        [self = Ref(this)] {
          if (self && !self->Leaving()) self->CloseSelf();
        });
  }

  // The multiplier grows and falls onto the coins. Then the number of coins counts up.
  Task<> Multiply() {
    constexpr double kShowTime = 1.667;
    constexpr float kGrowTime = 0.8F, kPulseTime = 0.5F, kPulseScale = 1.1F, kDipTime = 0.1F, kDipDepth = 60,
                    kFallTime = 0.4F;
    co_await Seconds(kShowTime);
    SurfaceImg->Show(false);
    Fly->SetPosition(SurfaceImg->node->Position());
    ContentValue->node->scale = {0, 0, 1};
    ScaleTo(*ContentValue->node, 1, kGrowTime);
    co_await Sequence(*Fly)
        ->Append(ScaleTo(*Fly, kPulseScale, kPulseTime))
        ->Append(ScaleTo(*Fly, 1, kPulseTime))
        ->Finished();
    GetSystem<ISoundSystem>()->PlaySound("sign_fly");
    co_await LocalMoveTo(*Fly, Fly->LocalPosition() - Vec3{0, kDipDepth, 0}, kDipTime)->Finished();
    MoveTo(*Fly, ContentValue->node->Position(), kFallTime)->SetEase(Ease::OutBack);
    co_await Sequence(*Fly)
        ->Append(ScaleTo(*Fly, 1.2F, kFallTime / 2))
        ->Append(ScaleTo(*Fly, 0.3F, kFallTime / 2))
        ->Finished();
    Fly->SetActive(false);
    SurfaceImg->Show(true);
    mutiEffect->SetActive(true);
    GetSystem<ISoundSystem>()->PlaySound("sign_total");
    const auto data = Data<UISigned_AwardData>();
    co_await Coins::ShowCoinAnimation(*ContentValue, data->coins / data->mult, data->coins, {}, EGoldShowType::Default,
                                      kDigits)
        ->Finished();
  }
};
template const PanelClass& PanelOf<UISigned_Award>();
