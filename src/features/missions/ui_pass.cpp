#include "features/missions/ui_pass.h"

#include "api/connection.h"
#include "api/mission.h"
#include "api/panels/features.h"
#include "api/plat_config.h"
#include "api/plat_net.h"
#include "api/remote_config.h"
#include "api/server_clock.h"
#include "base/texts.h"
#include "engine/time.h"
#include "engine/tween.h"
#include "features/missions/messages.h"
#include "features/missions/mission_counts.h"
#include "features/missions/mission_events.h"
#include "features/missions/mission_panels.h"
#include "features/missions/panel_ids.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/errors.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/coins/coins.h"
#include "ui/coins/gold_kinds.h"
#include "ui/panels/layer_manager.h"
#include "ui/widgets/key_badge.h"
#include "ui/words.h"

using namespace PlatEvent;
using msg::Sub;
namespace LayerID = Define::C_Layer::LayerID;
// The type of the pass whose levels are reached by missions. The game's other passes have other types.
static constexpr int kMissions = 1;

Sub<PassInfo> UIPass::Config() {
  const auto cfg = GetModel<IPlatConfig>()->PlatCfg();
  return cfg ? cfg->passInfo : nullptr;
}

void UIPass::OnInit() {
  for (const auto* const hidden : {&tipDialog, &tip_, &unlockTip_, &PreBig}) (*hidden)->SetActive(false);
  mask->Show(false);
  uiPassSingle.Original()->SetActive(false);
  AbstractMonoController::OnInit();
  if (const auto progress = GetModel<IMissionModel>()->UserPassInfo(); !progress || progress->plusFlag == 0)
    AddKeyBadge(*unlockButton, KeyCorner::AboveRight);
  ShowRows();
  UpdateUI();
}

void UIPass::OnEnable() {
  ReqMissionInfo();
  StartRoutine([](Ref<UIPass> self) -> Task<> {
    co_await NextFrame();  // the list can scroll to a row only after this frame, which places the rows
    self->ScrollToLevel();
    while (true) {
      self->ShowTime();
      co_await Seconds(1);
    }
  }(this));
}
void UIPass::OnDisable() {
  for (const auto* const tween : {&help_, &bubble_, &bar_})
    if (*tween) (*tween)->Kill();
  tip_->SetActive(false);
  tipDialog->SetActive(false);
  mask->Show(false);
}

void UIPass::OnListenButton() {
  const auto buyPass = [] { LayerManager::OpenPanel(LayerID::UIPassBuyPlus); };
  collectButton->Click([this] { Collect(); });
  unlockButton->Click(buyPass);
  golden->Click([this, buyPass] {
    if (unlockButton->node->ActiveSelf()) buyPass();
  });
  buyLevelButton->Click([] { LayerManager::OpenPanel(LayerID::UIPassBuyLevel); });
  tipButton->Click([this] { ShowHelp(!tipDialog->ActiveSelf()); });
  mask->Click([this] { ShowHelp(false); });
  box_->Click([this] { OpenChest(); });
  diamond->Click([this] {
    if (const auto progress = GetModel<IMissionModel>()->UserPassInfo())
      LayerManager::OpenPanel(LayerID::UIPassBuyLevelOne, UIPassBuyLevelOneData{.level = *progress->lv});
  });
  if (auto* const view = list_->GetAbove<ScrollView>())
    view->onChange.Add(*this, [this](Vec2) {
      tip_->SetActive(false);  // hides the tip, as the gift below it has moved away
      ShowNextGreat();
    });
}

void UIPass::OnListenEvent() {
  Listen<RspMissionInfoEvent>([this](const RspMissionInfoEvent&) { UpdateUI(); });
  Listen<RspNotifyUserPassInfoEvent>([this](const RspNotifyUserPassInfoEvent& event) {
    if (event.msg->type == kMissions) ShowLevelUp();
  });
  Listen<RspGoldExchangePassEvent>([this](const RspGoldExchangePassEvent&) { ShowLevelUp(); });
  Listen<RspOpenPassChestNormalEvent>([this](const RspOpenPassChestNormalEvent&) {
    chest_.End();
    UpdateUI();
  });
  // A reconnect or a new season may change the levels: shows them again, and requests the player's progress.
  Listen<RspGetPlatInfoEvent>([this](const RspGetPlatInfoEvent&) {
    ShowRows();
    ReqMissionInfo();
  });
  Listen<PassShowTipEvent>([this](const PassShowTipEvent& event) {
    if (event.Parent) ShowTip(event);
  });
  Listen<PassShowTipUnlockEvent>([this](const PassShowTipUnlockEvent& event) {
    unlockTip_->SetActive(event.Active && event.Level < GetSystem<IMissionSystem>()->GetPassCount(kMissions));
    if (!event.Parent) return;
    unlockTip_->SetParent(event.Parent.Get(), Keep::Local);
    unlockTip_->anchoredPosition = {0, event.YOffset};
  });
}

// --- Levels ---

void UIPass::ShowRows() {
  const auto cfg = Config();
  if (!cfg) return;
  std::size_t row = 0;
  for (const auto& level : cfg->levelCfgs) {
    if (level->normalCfg.empty() && level->plusCfg.empty()) continue;
    if (row == rows_.size()) rows_.push_back(uiPassSingle.Make(list_.Get())->GetOrAdd<UIPassSingle>());
    rows_[row]->node->name = "level" + std::to_string(*level->lv);
    rows_[row++]->Show(level);
  }
  for (std::size_t i = 0; i < rows_.size(); ++i) rows_[i]->node->SetActive(i < row);
  passFullBox->SetParent(list_.Get(), Keep::Local);
  passFullBox->SetAsLastSibling();
}

void UIPass::UpdateUI() {
  const auto progress = GetModel<IMissionModel>()->UserPassInfo();
  if (!progress) return;
  for (const auto& row : rows_) row->Update(*progress);
  UpdateButton(*progress);
  UpdateBoxState(*progress);
  passBuff->SetActive(progress->plusFlag == 1);
  if (!bar_ || !bar_->Playing()) ShowBar();
  ShowNextGreat();
}

void UIPass::ShowBar() {
  const auto progress = GetModel<IMissionModel>()->UserPassInfo();
  if (!progress) return;
  const PassStars stars(*progress);
  ShowPassNumber(progress->lv);
  ShowStars(stars.has, stars.needed);
}
void UIPass::ShowPassNumber(int level) {
  shownLevel_ = level;
  passNum->SetText(std::to_string(std::min(level + 1, GetSystem<IMissionSystem>()->GetPassCount(kMissions))));
}
void UIPass::ShowStars(int has, int needed) {
  shownStars_ = has;
  progressNum->SetText(FormatText("{0}/{1}", has, needed));
  progressMask->SetFill(needed > 0 ? std::clamp(float(has) / float(needed), 0.F, 1.F) : 1);
}
Tween* UIPass::CountStars(int from, int to, int needed) {
  constexpr float kCountTime = 0.5F;
  return TweenTo([from] { return float(from); },
                 [this, needed](float has) { ShowStars(int(std::lround(has)), needed); }, float(to), kCountTime);
}

// After a new level: first fills the bar, then shows the new level with its own bar.
void UIPass::ShowLevelUp() {
  constexpr float kPause = 0.5F, kGrowTime = 0.4F;
  const auto progress = GetModel<IMissionModel>()->UserPassInfo();
  const bool isUp = progress && shownLevel_ >= 0 && progress->lv > shownLevel_;
  if (isUp && node->Active() && !(bar_ && bar_->Playing())) {
    const PassStars stars(*progress);
    bar_ = Sequence(*progressMask->node)
               ->Append(CountStars(shownStars_, stars.needed, stars.needed))
               ->AppendInterval(kPause)
               ->AppendCallback([this, level = int(*progress->lv)] {
                 ShowPassNumber(level);
                 ScrollToLevel();
                 PunchScale(*passNum->node, {0.4F, 0.4F, 0}, kGrowTime);
               })
               ->AppendInterval(kPause)
               ->Append(CountStars(stars.needed, stars.has, stars.needed))
               ->AppendCallback([this] { ShowBar(); });
  }
  UpdateUI();
}

void UIPass::UpdateButton(const UserPassInfo& progress) {
  const int waiting = GetSystem<IMissionSystem>()->GetUnclaimedPass(kMissions, 0);
  const bool isOwned = progress.plusFlag != 0;
  collectButton->Show(waiting > 0);
  collectButton->SetCaption(waiting == 1 ? "COLLECT" : "COLLECT ALL");
  unlockButton->Show(!isOwned);
  const bool isNearTop = progress.lv + 1 >= GetSystem<IMissionSystem>()->GetPassCount(kMissions);
  buyLevelButton->Show(!isNearTop);
  buyLevelButtonFull->Show(isNearTop);
  buyLevelButtonFull->SetInteractable(false);
}

void UIPass::UpdateBoxState(const UserPassInfo& progress) {
  const PassStars stars(progress);
  const bool isReady = stars.IsChestReady();
  box_->SetInteractable(isReady);
  boxText_->SetText(!stars.isForChest ? "Reach the top to\nunlock mission chest!"
                    : isReady         ? "Open it!"
                              : FormatText("Get {0} / {1} Points\nTo Unlock the chest!", stars.has, stars.needed));
}

void UIPass::ScrollToLevel() {
  const auto progress = GetModel<IMissionModel>()->UserPassInfo();
  auto* const view = list_->GetAbove<ScrollView>();
  if (!progress || !view || rows_.empty()) return;
  const float room = list_->Size().y - view->node->Size().y, each = rows_[0]->node->Size().y;
  const float above = each * float(std::max(0, progress->lv - rows_[0]->Level()));
  if (room > 0) view->SetVerticalPosition(1 - std::clamp(above / room, 0.F, 1.F));
  ShowNextGreat();
}

// Great levels have larger gifts. Shows the next great level below the list, unless it is visible in the list.
void UIPass::ShowNextGreat() {
  const auto progress = GetModel<IMissionModel>()->UserPassInfo();
  const auto cfg = Config();
  auto* const view = list_->GetAbove<ScrollView>();
  if (!progress || !cfg || !view) return;
  int seen = 0;
  const float bottom = view->node->WorldRect().y;
  for (const auto& row : rows_) {
    const Rect place = row->node->WorldRect();
    if (row->node->ActiveSelf() && place.y + place.height / 2 > bottom) seen = row->Level();
  }
  const auto next = std::ranges::find_if(cfg->levelCfgs, [&](const Sub<PassLevelCfg>& level) {
    return level->bigOrSmall == 1 && level->lv > seen &&
           !(IMissionSystem::IsLevelReceive(progress->plusStatus, level->lv) &&
             IMissionSystem::IsLevelReceive(progress->normalStatus, level->lv));
  });
  PreBig->SetActive(next != cfg->levelCfgs.end());
  if (next == cfg->levelCfgs.end()) return;
  auto* const preview = PreBig->Find("UIPassSingle")->GetOrAdd<UIPassSingle>();
  if (std::exchange(previewed_, int((*next)->lv)) != (*next)->lv)
    preview->Show(*next, true);
  else
    preview->Update(*progress);
}

// --- The season ---

void UIPass::ShowTime() {
  const auto cfg = Config();
  if (!cfg || !cfg->cfg) return;
  const std::int64_t end = *cfg->cfg->endTime, left = end - GetSystem<IServerClock>()->GetServerTime();
  // The season is over: requests the next one, but only once.
  if (left < 0) {
    if (std::exchange(askedAtEnd_, end) != end) GetNet<IPlatNet>()->ReqGetPlatInfo();
    return;
  }
  const std::chrono::seconds rest(left);
  const auto days = floor<std::chrono::days>(rest).count();
  countdownText->SetText(days > 0 ? FormatText("Reset In {0} Days", days) : Words::RemainingTime(rest));
}

// --- Rewards ---

void UIPass::Collect() {
  if (const Ref<UIPanel> guide = LayerManager::FindPanel("UIMissionFrameGuide")) guide->CloseSelf();
  const auto progress = GetModel<IMissionModel>()->UserPassInfo();
  if (!progress) return;
  LayerManager::OpenPanel(
      progress->plusFlag != 0 ? LayerID::UIPassCollectPlus : LayerID::UIPassCollect,
      UIPassCollectData{.userPassInfo = progress, .IsPlus = progress->plusFlag != 0, .type = kMissions});
}
void UIPass::OpenChest() {
  if (chest_.Begin()) ReqOpenPassChest();
}

// --- Help and tips ---

void UIPass::ShowHelp(bool show) {
  constexpr float kMoveTime = 0.2F, kReadTime = 10;
  if (help_) help_->Kill();
  mask->Show(show);
  tipDialog->SetActive(show);
  if (!show) return;
  tipDialog->scale = {0, 0, 1};
  help_ = Sequence(*tipDialog)
              ->Append(ScaleTo(*tipDialog, 1, kMoveTime)->SetEase(Ease::OutBack))
              ->AppendInterval(kReadTime)
              ->AppendCallback([this] {
                mask->Show(false);
                tipDialog->SetActive(false);
              });
}

// Shows a gift's name in a tip above the gift. Near the screen's edge, the tip moves sideways.
void UIPass::ShowTip(const PassShowTipEvent& tip) {
  constexpr float kMoveTime = 0.2F, kReadTime = 5, kGap = 8;
  if (bubble_) bubble_->Kill();
  Node& words = *tip_->Find("Words");
  if (!coinText_) coinText_ = words.Copy(tip_.Get());
  // The price has colors of its own, and so a text of its own.
  const bool isPrice = tip.isCoin && GetModel<IQHModel>()->GetPassCoinShow();
  words.SetActive(!isPrice);
  coinText_->SetActive(isPrice);
  words.Get<Text>()->SetText(tip.Value);
  if (isPrice) {
    Text& price = *coinText_->Get<Text>();
    Coins::TransGoldToM(price, tip.coinNum, EGoldShowType::Default);
    price.SetText(price.GetText() + " Coins");
  }
  for (Node* const text : {&words, coinText_.Get()}) text->scale = {tip.TextScale, tip.TextScale, 1};
  tip_->SetActive(true);
  tip_->SetAsLastSibling();
  tip_->scale = {1, 1, 1};
  const Rect target = tip.Parent->WorldRect(), screen = node->WorldRect(), own = tip_->WorldRect();
  const float half = own.width / 2;
  const float x = std::clamp(target.x + target.width / 2, screen.x + half, screen.x + screen.width - half);
  tip_->SetPosition({x, target.y + target.height + kGap + own.height / 2, 0});
  tip_->scale = {0, 0, 1};
  bubble_ = Sequence(*tip_)
                ->Append(ScaleTo(*tip_, 1, kMoveTime)->SetEase(Ease::OutBack))
                ->AppendInterval(kReadTime)
                ->Append(ScaleTo(*tip_, 0, kMoveTime))
                ->OnComplete([this] { tip_->SetActive(false); });
}
