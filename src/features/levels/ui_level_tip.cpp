#include "api/activities.h"
#include "api/level_model.h"
#include "api/panels/features.h"
#include "api/plat.h"
#include "api/product_model.h"
#include "api/user.h"
#include "api/vip_model.h"
#include "base/numbers.h"
#include "base/texts.h"
#include "engine/tween.h"
#include "engine/ui/layout.h"
#include "features/levels/level_parts.h"
#include "features/levels/level_system.h"
#include "protocol/PlatData/levels.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "ui/coins/coins.h"
#include "ui/coins/gold_kinds.h"
#include "ui/panels/layer_manager.h"
#include "ui/widgets/time_left_update.h"

using namespace std::chrono_literals;
using Define::C_Common::PropId;
namespace SubPropID = Define::C_Common::SubPropID;

namespace {

constexpr float kMoveTime = 0.25F;

// Returns the factor by which boosts multiply a level's coins.
int CoinTimes(const IProductModel& products) {
  const auto& props = products.PropExpireInfos();
  const auto found = props.find(int(PropId::DOUBLE_COIN));
  if (found == props.end() || found->second.empty()) return 1;
  return found->second.contains(int(SubPropID::X5)) ? 5 : 2;
}

}  // namespace

void UILevelTip::OnInit() {
  AbstractMonoController::OnInit();
  node->SetActive(false);
}

void UILevelTip::OnListenButton() {
  Mask->Click([this] { Close(); });
  InfoBtn->Click([] { LayerManager::OpenPanel(Define::C_Layer::LayerID::UILvlInfo); });
  rush->Click([this] {
    Close();
    PlayerLevels().ShowNewSprintLevelMain(1, false);
  });
}

void UILevelTip::Open() {
  UpdateUI();
  UpdateLevelRush();
  node->SetActive(true);
  Tweens::Kill(root.Get());
  root->scale = {};
  ScaleTo(*root, 1, kMoveTime);
}

void UILevelTip::Close() {
  Tweens::Kill(root.Get());
  ScaleTo(*root, 0, kMoveTime)->OnComplete([this] { node->SetActive(false); });
}

void UILevelTip::UpdateUI() {
  constexpr int kCoins = 2, kThing = 20, kDigits = 9;
  std::int64_t coins = 0, points = 0;
  if (const auto next = GetModel<IPlatModel>()->Section<PlatEvent::Pro_PointLevelUpInfo>())
    for (const auto& goods : next->rewardGoods) {
      if (goods->type == kCoins) coins = goods->num;
      if (goods->type == kThing) points = goods->num;
    }
  ShowCoins(coins);
  vipPoint->SetText("+" + TextOf(points) + " VIP points");
  nVip->SetActive(points > 0 && !GetModel<IVipModel>()->IsNewVip());
  const std::int64_t left =
      std::max<std::int64_t>(0, GetModel<ILevelModel>()->LastNeedExp() - GetModel<IUserModel>()->Exp());
  xpNum->SetText(Coins::TransGoldByType(TextOf(left), EGoldShowType::NotScale, kDigits));
  ShowMultiplier();
  constexpr float kAroundRows = 92;
  root->SetHeight(kAroundRows + Rows->Get<VerticalLayout>()->Preferred().y);
}

void UILevelTip::ShowCoins(std::int64_t coins) {
  constexpr int kDigits = 9;
  const int times = CoinTimes(*GetModel<IProductModel>());
  WinGold->SetText(Coins::TransGoldValue(coins, kDigits));
  DoubleGold->SetText(Coins::TransGoldValue(BoundedMul(coins, times), kDigits));
  nDouble->SetActive(times > 1);
}

void UILevelTip::ShowMultiplier() {
  const Ref<ILevelModel> levels = GetModel<ILevelModel>();
  const auto mult = levels->Mult();
  CurMult->SetText("x" + TextOf(mult && mult->lvMult > 0 ? float(mult->lvMult) : 1));
  // The next multiplier comes only with the login data. It is hidden once the player has reached its level.
  const bool isToCome = mult && mult->nextMultLv > levels->PerformLevel();
  nNext->SetActive(isToCome);
  if (!isToCome) return;
  NextMult->SetText("x" + TextOf(float(mult->nextMult)));
  AvaLvl->SetText(FormatText("(Available at level {0})", *mult->nextMultLv));
}

// Shows the next level that a running level rush asks for.
void UILevelTip::UpdateLevelRush() {
  const Ref<ICLevelSystem> activities = GetSystem<ICLevelSystem>();
  const auto info = activities->GetNewLevelRushInfo();
  const int left = info ? activities->GetNextLevelRush(info) : 0;
  rush->Show(left > 0);
  if (left < 1) return;
  lTarget->SetText(std::to_string(left) + " LEVEL LEFT");
  lLeftTime->node->GetOrAdd<TimeLeftUpdate>()->InitData(
      info->expireTime, [this](const std::string& text, std::chrono::seconds) { lLeftTime->SetText(text); },
      [this] { rush->Show(false); });
}
