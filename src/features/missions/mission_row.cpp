#include "features/missions/mission_row.h"

#include "api/asset_names.h"
#include "api/challenge.h"
#include "api/goods.h"
#include "api/goods_ids.h"
#include "api/mission_progress.h"
#include "api/plat_config.h"
#include "api/seasonal.h"
#include "api/sign_in.h"
#include "api/sound.h"
#include "api/util.h"
#include "base/texts.h"
#include "engine/tween.h"
#include "engine/ui.h"
#include "engine/ui/markup.h"
#include "features/missions/mission_model.h"
#include "player/config/sprite_atlas_manager.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/holiday.msg.h"
#include "protocol/PlatData/missions.msg.h"
#include "ui/widgets/fit_picture.h"
#include "ui/widgets/goods_cell.h"
#include "ui/widgets/row_moves.h"
#include "ui/words.h"

using namespace PlatEvent;
using namespace MissionStatus;
namespace GoodsCfgType = Define::C_Common::GoodsCfgType;
using msg::Sub;

void MissionRow::OnListenButton() {
  Btn->Click([this] {
    if (collect) collect();
  });
}

void MissionRow::Show(const Sub<MissionInfo>& mission, MissionText page) {
  // Kinds of missions (`eventID`) that count coins. Their progress is shown in percent, because the numbers would be
  // too long.
  constexpr int kCountCoins[] = {4, 5, 10, 11, 18, 20, 22};
  mission_ = mission;
  node->SetActive(bool(mission));
  if (!mission) return;
  const int status = mission->status;
  if (const auto low = LowHeight()) {
    if (height_ <= 0) height_ = node->Size().y;
    node->SetHeight(status == kCollected ? *low : height_);
  }
  Award->SetActive(status != kCollected);
  Bar->SetActive(status == kRunning);
  Btn->Show(status == kDone);
  FinishTip->SetActive(status == kCollected);
  FinishTip->scale = {1, 1, 1};
  stars_->SetText(std::to_string(*mission->point));
  Confidition->SetText(Tagged(GetSystem<IMissionSystem>()->GetConfidtionStr(*mission, page)));

  const std::int64_t done = CountIn(mission->progress), all = CountIn(mission->target);
  Fill->SetFill(all > 0 ? float(double(done) / double(all)) : 0);
  const bool isPercent = std::ranges::count(kCountCoins, *mission->eventID) > 0;
  Value->SetText(isPercent ? std::to_string(PercentDone(*mission)) + "%" : FormatText("{0}/{1}", done, all));
  ShowRewards();
  ShowExtras(-1, false);
}

std::optional<float> MissionRow::LowHeight() const {
  const Node* const low = node->Find("Low");
  return low ? std::optional(low->Size().y) : std::nullopt;
}

// Shows the mission's rewards except for its stars.
void MissionRow::ShowRewards() {
  Node* const rewards = node->FindDeep("nItemList");
  if (!rewards) return;
  std::vector<Sub<GoodsCfg>> goods = mission_->propList;
  if (showsPoints && mission_->missionPoint > 0)
    goods.push_back(GoodsCfg{.type = GoodsCfgType::MissionPoint, .num = *mission_->missionPoint});
  for (int i = 0; i < rewards->ChildCount(); ++i) {
    const bool isThere = std::size_t(i) < goods.size() && mission_->status != kCollected;
    rewards->Child(i)->SetActive(isThere);
    if (!isThere) continue;
    rewards->Child(i)->GetOrAdd<GoodsCell>()->Show(*goods[std::size_t(i)]);
    // A pack of stamps counts as one reward, however many stamps it has.
    rewards->Child(i)->FindDeep("Info")->SetActive(goods[std::size_t(i)]->type != GoodsCfgType::STAMP);
  }
}

void MissionRow::ShowExtras(int place, bool isDoubled) {
  constexpr int kHolidayPoints = 100020;
  constexpr float kIconScale = 0.4F;
  if (!mission_) return;
  Double->SetActive(isDoubled && mission_->status != kCollected);
  const auto holidayCfg = GetModel<IPlatConfig>()->Section<HolidayCfg>();
  const bool isOn = GetSystem<IHalloweenSystem>()->CheckIsShow() && holidayCfg && place >= 0 &&
                    std::size_t(place) < holidayCfg->missionPassExp.size();
  const int points = isOn ? holidayCfg->missionPassExp[std::size_t(place)] : 0;
  nGood->SetActive(points > 0 && mission_->status != kCollected);
  if (points > 0)
    GetSystem<IGoodsSystem>()->ShowGoodsInfo(GoodsCfg{.type = kHolidayPoints, .num = points},
                                             {.image = nGood->Find("spIcon")->Get<Image>(),
                                              .lCount = nGood->Find("lCount")->Get<Text>(),
                                              .imageScale = kIconScale});
}

void MissionRow::ShowStep(int step, int all) {
  constexpr int kChallengeItems = 16;
  Image& picture = *node->Find("Content")->Get<Image>();
  if (mission_->eventID == kChallengeItems) {  // shows the icon of the current challenge game
    GetSystem<IUtilSystem>()->LoadButtonSprite(GetSystem<IBLevelSystem>()->GetIconPath(), &picture, KeepSize(picture));
  } else {
    const int icon = GetSystem<IMissionSystem>()->GetIconIdx(mission_->eventID, MissionText::Weekly);
    picture.SetSprite(SpriteAtlasManager::Instance().GetSprite("UIMission", "icon_" + std::to_string(icon)));
  }
  // The row of a finished mission is small, and has no room for the number of the step.
  const bool isOver = mission_->status == kCollected;
  const char* const words = step == all ? "( {0}/{1} )" : "( <color=\"#ff93a5\">{0}</color>/{1} )";
  node->Find("ProgressTxt")->Get<Text>()->SetText(isOver ? "" : Tagged(FormatText(words, step, all)));
}

std::string MissionRow::LeftOfWeek() {
  const std::chrono::weekday today(floor<std::chrono::days>(ISignedSystem::GetCurServerTime()));
  return today == std::chrono::Sunday ? Words::RemainingTime(ISignedSystem::TimeLeftToday())
                                      : FormatText("{0} Days Left", 7 - today.c_encoding());
}

void MissionRow::Lock(bool locked) {
  constexpr float kPause = 2, kExitTime = 0.5F;
  Node* const cover = node->FindDeep("UnLock");
  if (!cover || (!locked && opening_ && opening_->Playing())) return;
  if (locked || !cover->Active()) {
    if (opening_) opening_->Kill();
    cover->GetOrAdd<CanvasGroup>()->alpha = 1;
    return cover->SetActive(locked);
  }
  opening_ = Sequence(*cover)->AppendInterval(kPause)->Append(FadeTo(*cover, 0, kExitTime))->AppendCallback([cover] {
    cover->SetActive(false);
    cover->GetOrAdd<CanvasGroup>()->alpha = 1;
  });
}

void MissionRow::PulseChest(Node& chest, bool isReady) {
  constexpr float kMaxScale = 1.2F, kBeatTime = 0.5F;
  constexpr std::int64_t kId = 0;
  Tweens::Kill(chest, kId);
  chest.scale = {1, 1, 1};
  if (isReady) ScaleTo(chest, kMaxScale, kBeatTime)->SetLoops(-1, Loop::Yoyo)->SetTarget(chest)->SetId(kId);
}

Ref<Node> MissionRow::TakeStar() {
  const Ref<Node> star = Energy->Copy(Energy->Parent());
  Award->SetActive(false);
  if (Node* const rewards = node->FindDeep("nItemList"))
    for (Node* const reward : rewards->Children()) reward->SetActive(false);
  star->SetParent(node);
  return star;
}

Task<> MissionRow::ShowFinished(bool isHeard) {
  HideButton();
  if (height_ > 0) node->SetHeight(height_);
  if (isHeard) GetSystem<ISoundSystem>()->PlaySound(Define::Mission::Audio::MissionDailyComplete);
  co_await SetMark(*FinishTip)->Finished();
  if (const auto low = LowHeight()) co_await SizeRow(*node, *low)->Finished();
}
