#include "api/active.h"
#include "api/plat_config.h"
#include "api/rank.h"
#include "api/sound.h"
#include "api/util.h"
#include "api/vip_model.h"
#include "base/numbers.h"
#include "base/texts.h"
#include "features/lobby/bonus/bonus.h"
#include "features/lobby/lobby_events.h"
#include "features/lobby/messages.h"
#include "protocol/PlatData/lobby.msg.h"
#include "protocol/PlatData/lounge.msg.h"
#include "protocol/PlatData/vip.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/coins/coins.h"
#include "ui/panels/button_request.h"
#include "ui/panels/ui_mask.h"
#include "ui/widgets/fit_picture.h"
#include "ui/widgets/text_fitting.h"
#include "ui/widgets/ui_collect_coin.h"

// The reward of a timed bonus, with the extra coins for VIP level, rank and lounge.
class UILobbyBonusReward : public SystemView {
  Element<Animator> root{*this, "root"};
  Element<Image> spBg{*this, "spBg"}, vip{*this, "vip"};
  Element<Text> baseReward{*this, "baseReward"};
  Element<Node> nVip{*this, "nVip"}, nRank{*this, "nRank"}, nLounge{*this, "nLounge"};
  Element<Text> vipAdd{*this, "vipAdd"}, vipReward{*this, "vipReward"}, rankAdd{*this, "rankAdd"},
      rankReward{*this, "rankReward"}, loungeAdd{*this, "loungeAdd"}, loungeReward{*this, "loungeReward"};
  Element<Node> rank{*this, "rank"}, coin{*this, "coin"}, root1{*this, "root1"};
  Element<Text> textNum{*this, "textNum"};
  Element<Button> collect{*this, "collect"};

  static constexpr float RewardLen = 17;  // gap between the coin's picture and the total, in units of the screen
  ButtonRequest asked_{*this, PlatEvent::FIXED_TIME_COLLECT_AWARD, {&collect}};
  bool isCollected_ = false;

 public:
  UILobbyBonusReward() { NeedOpenAnim = BShowMask = true; }

 private:
  msg::Sub<PlatEvent::WinInfo> Win() {
    const BonusAward& award = Data<UILobbyBonusRewardData>()->Rsp;
    return award && award->winInfo ? award->winInfo : msg::Sub<PlatEvent::WinInfo>(PlatEvent::WinInfo());
  }

  void OnOpen() override {
    if (Mask()) Mask()->ControlOpactiy(0.5f);
    OnInitUI();
  }
  void OnListenButton() override {
    collect->Click([this] {
      const BonusAward& award = Data<UILobbyBonusRewardData>()->Rsp;
      if (award && asked_.Begin()) ReqReceiveFixedTimeAwardCollect(*award->type);
    });
  }
  void OnListenEvent() override {
    Listen<RspReceiveFixedTimeAwardCollectEvent>([this](const RspReceiveFixedTimeAwardCollectEvent&) { Collected(); });
  }

  void OnInitUI() {
    constexpr int kMaxCharacters = 13;  // longer totals are shortened
    constexpr float kWidth = 668, kHeight = 475, kRow = 185;
    root->SetInteger("state", 1);
    GetSystem<ISoundSystem>()->PlaySound("Regular_collection");
    const msg::Sub<PlatEvent::WinInfo> win = Win();
    const std::int64_t base = *win->baseWin;
    const int indent = Coins::GetIndent(win->totalWin, kMaxCharacters);
    const auto write = [&](Text& text, std::int64_t amount) { text.SetText(Coins::GetNumberIndent(amount, indent)); };
    write(*baseReward, base);
    write(*textNum, *win->totalWin);

    const auto vipInfo = GetModel<IVipModel>()->VipInfo();
    const int vipLv = vipInfo ? *vipInfo->vipLv : 0;
    GetSystem<IUtilSystem>()->ShowUserVipImg(vipLv, vip.Get(), 1, KeepSize(*vip));
    if (const auto cfg = GetModel<IVipModel>()->GetVipInfo(vipLv); vipLv > 0 && cfg) {
      const float share = float(RoundEven(double(*cfg->bonusGameMult) - 1, 2));
      vipAdd->SetText("+ " + TextOf(share * 100) + "%");
      write(*vipReward, BoundedAmount(share * float(base)));
    }
    const double rankShare = GetSystem<IRankSystem>()->SectionBonusAdd();
    if (rankShare > 0) {
      GetSystem<IUtilSystem>()->CreateUserRank(*rank);
      rankAdd->SetText("+ " + TextOf(rankShare * 100) + "%");
      write(*rankReward, BoundedAmount(rankShare * double(base)));
    }
    const bool hasLounge = GetModel<ILoungeModel>()->IsShowLounge();
    if (hasLounge) {
      const auto loungeCfg = GetModel<IPlatConfig>()->Section<PlatEvent::LoungeCfg>();
      const int more = loungeCfg ? *loungeCfg->fixMore : 0;
      loungeAdd->SetText("+ " + std::to_string(more) + "%");
      write(*loungeReward, base * more / 100);
    }
    nVip->Show(vipLv > 0);
    nRank->Show(rankShare > 0);
    nLounge->Show(hasLounge);
    spBg->node->SetSize({kWidth, kHeight + kRow * float((vipLv > 0) + (rankShare > 0) + hasLounge)});
    UpdateRewardText();
  }

  void UpdateRewardText() {
    IUtil::SetTextRealWidth(*textNum);
    IUtil::SetSpacingRelativePositionX(*coin, *textNum->node, RewardLen, IUtil::Align::Center);
  }

  // Ignores a second reply: after a disconnect, the player may have pressed COLLECT again.
  void Collected() {
    asked_.End();
    if (std::exchange(isCollected_, true)) return;
    constexpr float kCollectTime = 2.7F, kPause = 0.4F, kCloseTime = 0.7F;
    const CollectObjParams flight{.btn = collect,
                                  .parent = root1,
                                  .startTrans = coin,
                                  .type = UICollectCoinType::Coin,
                                  .coins = *Win()->totalWin};
    Coins::ShowCoinFlyAnimation(flight, *node, {});
    Sequence(*node)
        ->AppendInterval(kCollectTime)
        ->AppendCallback([this] { SendCommand<FixedTimeAwardCollectCommand>(); })
        ->AppendInterval(kPause)
        ->AppendCallback([this] { root->SetInteger("state", 2); })
        ->AppendInterval(kCloseTime)
        ->AppendCallback([this] { Leave(); });
  }
  void Leave() {
    const Ref<UILobbyBonusReward> self = this;
    if (const UICloseBack back = Data<UILobbyBonusRewardData>()->back) back();
    if (self) self->CloseSelf();
  }
};
template const PanelClass& PanelOf<UILobbyBonusReward>();
