#include "api/activities.h"
#include "api/balance.h"
#include "api/connection.h"
#include "api/level.h"
#include "api/lobby.h"
#include "api/panels/features.h"
#include "api/plat_config.h"
#include "api/rank.h"
#include "api/remote_config.h"
#include "api/user.h"
#include "api/util.h"
#include "api/vip_model.h"
#include "base/numbers.h"
#include "base/texts.h"
#include "features/shop/shop_parts.h"
#include "player/plat/level_bonus.h"
#include "player/plat/vip_gifts.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/vip.msg.h"
#include "ui/coins/coins.h"
#include "ui/coins/gold_counter.h"
#include "ui/coins/gold_kinds.h"
#include "ui/coins/pending_diamonds.h"
#include "ui/panels/layer_manager.h"
#include "ui/widgets/fit_picture.h"
#include "ui/words.h"

static constexpr int kDigits = 12;  // amounts of coins with more digits are shortened, for example to thousands

void ShopPurse::OnInit() {
  AbstractMonoController::OnInit();
  GoldValue->node->GetOrAdd<GoldCounter>();
  BonusBox->SetActive(false);
  const bool showsMore = GetModel<IQHModel>()->GetExpandShow();
  BtnLevel->Show(showsMore);
  if (showsMore) Tier->Place({BtnLevel->node->Size().x, 0}, Tier->Size() - Vec2{BtnLevel->node->Size().x, 0});
  Refresh();
}

void ShopPurse::OnListenButton() {
  BtnVip->Click([this] { GetSystem<ILobbySystem>()->OpenVipInfo(); });
  BtnLevel->Click([] { LayerManager::OpenPanel(Define::C_Layer::LayerID::UILvlInfo); });
  BtnBonus->Click([this] { BonusBox->SetActive(!BonusBox->ActiveSelf()); });
}

void ShopPurse::OnListenEvent() {
  Listen<GoldChangeEvent>([this](const GoldChangeEvent& event) {
    Coins::ShowCoinAnimation(*GoldValue, event.OldGold, event.NewGold, {}, EGoldShowType::Default, kDigits);
  });
  Listen<DiamondChangeEvent>([this](const DiamondChangeEvent& event) {
    Coins::ShowDiomondAnimation(*DiamondValue, event.OldDiamond, event.NewDiamond, 1);
  });
  const auto show = [this](const auto&) { ShowVip(), ShowBonus(); };
  Listen<RspGetPlatInfoEvent>(show);
  Listen<RspVipLevelUpEvent>(show);
}

void ShopPurse::Refresh() {
  ShowBalances();
  ShowVip();
  ShowBonus();
}

void ShopPurse::ShowBalances() {
  GoldValue->SetText(Coins::TransGoldValue(GetModel<IUserModel>()->VisibleGold(), kDigits));
  DiamondValue->SetText(std::to_string(PendingDiamonds::Shown()));
}

void ShopPurse::ShowVip() {
  const Ref<IVipModel> vips = GetModel<IVipModel>();
  const auto vip = vips->VipInfo();
  const auto cfg = GetModel<IPlatConfig>()->PlatCfg();
  if (!vip || !cfg) return;
  lLevelMul->SetText(LevelBonus::Own().Total() + "X");
  GetSystem<IUtilSystem>()->ShowUserVipImg(vip->vipLv, nVip.Get(), 1, KeepSize(*nVip));
  const std::size_t next = std::size_t(*vip->vipLv) + 1;
  nNextVip->Show(next < cfg->vipCfg.size());
  if (next >= cfg->vipCfg.size()) {
    VipExp->SetText(std::to_string(*vip->vipExp));
    VipFill->SetFill(1);
    return Recharge->SetText("Highest VIP Level!"), void();
  }
  GetSystem<IUtilSystem>()->ShowUserVipImg(int(next), nNextVip.Get(), 1, KeepSize(*nNextVip));
  const int needed = cfg->vipCfg[next]->needExp, left = needed - vip->vipExp;
  VipExp->SetText(FormatText("{0}/{1}", *vip->vipExp, needed));
  VipFill->SetFill(needed > 0 ? float(*vip->vipExp) / float(needed) : 1);
  Recharge->SetText(vips->IsNewVip() ? FormatText("Recharge ${0} more to unlock {1}", VipGifts::DollarsFor(left),
                                                  Words::Vip(std::int64_t(next)))
                                     : FormatText("{0} POINTS TO {1}", left, Words::Vip(std::int64_t(next))));
}

void ShopPurse::ShowBonus() {
  const auto vip = GetModel<IVipModel>()->VipInfo();
  const auto level = GetModel<IVipModel>()->GetVipInfo(vip ? *vip->vipLv : 0);
  const double vipMul = RoundEven(level ? double(*level->coinMult) : 1, 2);
  const double rank = GetSystem<IRankSystem>()->SectionStoreAdd();
  const double running = GetSystem<ICLevelSystem>()->GetDoubleSellMult(0, 0), sale = running > 0 ? running : 1;
  lVipMul->SetText(TextOf(vipMul) + "X");
  lRankMul->SetText(rank > 0 ? TextOf(rank) + "X" : "0");
  lSaleMul->SetText(TextOf(sale) + "X");
  lBonus->SetText(TextOf(RoundEven((rank + vipMul) * sale, 1)) + "X");
}
