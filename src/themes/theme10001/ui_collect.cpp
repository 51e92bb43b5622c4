#include "themes/theme10001/ui_collect.h"

#include "protocol/ThemeCommon.msg.h"
#include "slot/board/object_pool.h"
#include "slot/board/slot_game.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"
#include "themes/theme10001/ui_map.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10001 {

namespace {

void PlaySound(const char* name) { SlotSound::Instance().PlaySound(std::string("th10001_") + name); }

void Flash(Skeleton& light) {
  light.Show(true);
  if (const auto flash = light.Set(0, "play", false)) flash->onComplete = [&light] { light.Show(false); };
}

}  // namespace

void UICollect_10001::OnInit() {
  constexpr int kPoolSize = 10;
  AbstractMonoController::OnInit();
  pbCollectAnim = mResLoader->LoadSync<Template>("CollectCoin_10001");
  BEObjectPool::AddPoolItem(pbCollectAnim, kPoolSize);
  Refresh();
  lock_ = node->Add<BetLock>();
  lock_->Init(
      {.lock = ObjectLockTip, .tip = collectTipNode, .button = ButtonUnLock, .sounds = "th10001_"},
      [this] { return GetModel<ISlotGameModel>()->UnLockBgCoin; },
      [this](bool isLocked) {
        colelctLoopAniNode->Show(!isLocked);
        if (!isLocked) colelctLoopAniNode->Set(0, "play", true);
      });
}

void UICollect_10001::OnListenButton() {
  ButtonMap->Click([] {
    SlotSound::Instance().PlayClick();
    OpenMap({});
  });
}

void UICollect_10001::OnListenEvent() {
  Listen<RspNotifyEnterGameEvent>([this](const RspNotifyEnterGameEvent&) { Refresh(); });
  Listen<CollectProgressEvent>([this](const CollectProgressEvent&) { Refresh(); });
  Listen<SpinStartEvent>([this](const SpinStartEvent&) { mapSign->SetActive(false); });
  Listen<SpinEndEvent>([this](const SpinEndEvent&) { mapSign->SetActive(true); });
}

// --- The bar ---

void UICollect_10001::Refresh() {
  Tweens::Kill(collectCoinProgressImage.Get());
  collectCoinProgressImage->SetFill(Progress());
  const Ref<IThemeSystem> system = GetSystem<IThemeSystem>();
  const auto& steps = GetModel<IThemeModel>()->LocalThemeCfg->MapNodeInfo;
  const auto next = std::ranges::find_if(steps, [&](const MapNodeInfo& step) { return !system->MapNodeFinish(step); });
  const int picture = next == steps.end() ? 0 : BuildingAt(next->step);
  for (int i = 0; i < nextLevelImageList.Count(); ++i) nextLevelImageList[i]->SetActive(i == picture);
}

float UICollect_10001::Progress() const {
  const Ref<IThemeModel> model = GetModel<IThemeModel>();
  const int needed = model->MapInfo->mapNeedCredits;
  return needed > 0 ? std::clamp(float(model->CurProcess()) / float(needed), 0.F, 1.F) : 0;
}

float UICollect_10001::FilledBySpin() const {
  const auto& result = GetModel<ISlotGameModel>()->SpinResult;
  const auto brings = [&](E_FEATURE_GAME feature) {
    return result && std::ranges::count(result->featureList, int(feature)) > 0;
  };
  const bool isStepWon =
      brings(FeatureBonusGame) || (brings(FeatureFreeGame) && GetModel<IThemeModel>()->FreeGame->mapFg);
  return isStepWon ? 1 : Progress();
}

void UICollect_10001::FillUpTo(float part) {
  FillTo(*collectCoinProgressImage, part, 0.5F)->OnComplete([this, part] {
    if (part < 1) return;
    PlaySound("coin_collect");
    const auto flash = [this] { Flash(*hit); };
    Sequence(*this)->AppendCallback(flash)->AppendInterval(0.1F)->AppendCallback(flash);
  });
}

// --- Spin ends ---

Task<> UICollect_10001::HandleSpinEnd(E_FEATURE_GAME eState) {
  if (eState == FeatureMainGame) {
    co_await CollectCoins();
  } else if (eState == FeatureFreeGame) {
    const Ref<IThemeModel> model = GetModel<IThemeModel>();
    if (model->FreeGame->mapFg) co_await MovePiggy((*model->LocalThemeCfg)["SFG_end_showmap"]);
  } else if (eState == FeatureBonusGame) {
    co_await MovePiggy(0.5F);
  }
}

// The bar moves when the next spin may be under way already: what it shall show is worked out now.
Task<> UICollect_10001::CollectCoins() {
  constexpr float kRest = 0.3F;
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  const float filled = FilledBySpin(), arrived = kRest + (lock_->IsLocked() ? 0 : FlyCoins());
  Sequence(*this)->InsertCallback(arrived, [this, filled] { FillUpTo(filled); });
  co_await WaitTimeAsync(slot->HasFreeGame || slot->HasBonusGame ? arrived : kRest);
}

float UICollect_10001::FlyCoins() {
  constexpr float kFlight = 0.8F;
  Node* const layer = ReelCoinFlyLayer ? ReelCoinFlyLayer.Get() : node;
  const Vec3 end = coin_receive->Position();
  bool isFirst = true;
  SlotGame::instance->IterResultSymbol([&](const ResultSymbol& at, bool) {
    const Node* const cell = IsCoin(at.SymbolId) ? SlotGame::instance->GetCell(at.x, at.y) : nullptr;
    Node* const coin = cell ? BEObjectPool::Spawn(pbCollectAnim, layer) : nullptr;
    if (!coin) return;
    coin->scale = {1, 1, 1};
    coin->SetPosition(cell->Position());
    Sequence(*coin)
        ->SetOwner(*this)
        ->Append(ScaleTo(*coin, 1.15F, 0.15F))
        ->Append(ScaleTo(*coin, 1, 0.1F))
        ->AppendInterval(0.05F)
        ->Append(PathTo(*coin, {end}, kFlight)->SetEase(Ease::InQuad))
        ->Join(ScaleTo(*coin, 0.4F, kFlight / 2))
        ->AppendCallback([this, coin, isFirst] {
          BEObjectPool::Unspawn(coin);
          Arrive(isFirst);
        });
    isFirst = false;
  });
  return isFirst ? 0 : 0.9F;
}

void UICollect_10001::Arrive(bool isFirst) {
  if (isFirst) PlaySound("coin_fly");
  Flash(*spFull);
}

// However the map goes, the machine goes on.
Task<> UICollect_10001::MovePiggy(float delay) {
  ButtonMap->SetInteractable(false);
  co_await WaitTimeAsync(delay);
  const auto closed = std::make_shared<Promised<bool>>(*this);
  OpenMap({.advances = true, .closeBack = [closed] { closed->Set(true); }});
  co_await *closed;
  ButtonMap->SetInteractable(true);
}

}  // namespace Theme10001
