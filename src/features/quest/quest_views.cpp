#include "features/quest/quest_views.h"

#include "api/activities.h"
#include "api/constants.h"
#include "api/downloads.h"
#include "api/game_config.h"
#include "api/goods.h"
#include "api/machine.h"
#include "api/mission.h"
#include "api/panels/sales.h"
#include "api/plat.h"
#include "api/plat_config.h"
#include "api/plat_net.h"
#include "api/rank.h"
#include "api/report.h"
#include "api/scene.h"
#include "api/sound.h"
#include "api/storage.h"
#include "api/util.h"
#include "base/texts.h"
#include "engine/tween.h"
#include "features/quest/panel_ids.h"
#include "features/quest/quest_config.h"
#include "features/quest/quest_events.h"
#include "features/quest/quest_panels.h"
#include "features/quest/quest_system.h"
#include "player/config/sprite_atlas_manager.h"
#include "player/red_point/red_point_tips.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "protocol/PlatData/quest.msg.h"
#include "protocol/Rank.msg.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/panel_classes.h"
#include "ui/widgets/fit_picture.h"
#include "ui/widgets/time_txt_countdown.h"

using namespace PlatEvent;
using namespace QuestStatus;
namespace LayerID = Define::C_Layer::LayerID;

// --- Islands ---

void IsQuestlandItem::Init(const NewIsland& island, std::function<void()> open, std::function<void()> askForKey) {
  const QuestChapterCfg* const look = Journey().GetQuestChapterCfg(island.islandID);
  Tilte->SetText(look ? look->landName : "");
  const auto picture =
      SpriteAtlasManager::Instance().GetSprite("UIQuest", "island_" + std::to_string(*island.islandID));
  icon->node->Get<Image>()->SetSprite(picture);
  lockIcon->node->Get<Image>()->SetSprite(picture);
  value->SetText(FormatText("{0}/{1}", *island.userIslandStar, *island.islandStar));
  fill->SetFill(float(island.userIslandStar) / float(std::max(1, *island.islandStar)));
  icon->Click(std::move(open));
  lockIcon->Click(std::move(askForKey));
  SetItemState(island.islandStatus);
}
void IsQuestlandItem::SetItemState(int status) {
  icon->Show(status != kLocked);
  progress->SetActive(status != kLocked);
  lockIcon->Show(status == kLocked);
  Tilte->SetColor(status == kLocked ? Color{0.79F, 0.83F, 1, 1} : Color{1, 0.94F, 0.44F, 1});
  unlockeffect->SetActive(false);
}
void IsQuestlandItem::ShowUnlock() {
  constexpr float kGrowTime = 0.5F;
  GetSystem<ISoundSystem>()->PlaySound("Quest_maps_light");
  SetItemState(kOpen);
  unlockeffect->SetActive(true);
  PunchScale(*icon->node, {0.3F, 0.3F, 0}, kGrowTime);
}

// --- Cities ---

// A single reward is paid without a chest.
bool QuestThemeItem::HasChest() const { return city_ && city_->goods.size() > 1; }

void QuestThemeItem::Show(int islandID, const NewCity& city, bool isChestOpen) {
  islandID_ = islandID;
  city_ = msg::Clone(city);
  const int play = GetModel<IGameModel>()->GetServerGameType(city.sceneID);
  Content->SetSprite({});
  GetSystem<IUtilSystem>()->ShowThemeIcon(play, false, [image = Ref(Content.Get())](const AssetRef<Sprite>& sprite) {
    if (image && sprite) image->SetSprite(sprite);
  });
  SetState(city.cityStatus);
  ShowStars(city.cityStar);
  SetChest(isChestOpen);
  ShowFinger(false);
}

void QuestThemeItem::SetState(int status) {
  Lock->SetActive(status == kLocked);
  Lock->scale = {1, 1, 1};
  Bar->SetActive(status != kLocked);
  Star->SetActive(status != kLocked);
  FinishExtra->SetActive(status == kFinished);
  if (status == kLocked) ShowFinger(false);
}
void QuestThemeItem::ShowStars(int stars) {
  ValueTxt->SetText(FormatText("{0}/{1}", stars, *city_->cityStarCfg));
  ValueFill->SetFill(float(stars) / float(std::max(1, *city_->cityStarCfg)));
}
void QuestThemeItem::SetChest(bool isOpen) {
  Chest->Show(HasChest());
  Chest->node->Find("closed")->SetActive(!isOpen);
  Chest->node->Find("open")->SetActive(isOpen);
}

void QuestThemeItem::OnListenButton() {
  btn->Click([this] { EnterGame(); });
  Chest->Click([this] {
    if (onChest && Chest->node->Find("closed")->ActiveSelf()) onChest();
  });
}

void QuestThemeItem::EnterGame() {
  if (!city_ || Lock->ActiveSelf() || city_->cityStatus != kOpen) return;
  QuestModel& journey = Journey();
  if (GetSystem<ISceneSystem>()->IsInGame()) {  // leaves the current machine, and then enters the city's machine
    journey.IsInQuest(true);
    journey.GoToIslandSceneID = *city_->sceneID;
    if (!journey.OpenChapter()) {
      journey.OpenChapter(true);
      GetNet<IPlatNet>()->ReqGetRankList(Define::C_Common::RankType::QuestRank, 0);
    }
    journey.TabelParamsSave = {.islandID = islandID_, .cityID = *city_->cityID};
    GetSystem<IReportSystem>()->ReportClickAction(Define::C_Report::ClickAction::ClickQuestThemeIslandBtn);
    return GetSystem<IMachineSystem>()->ReqLeaveTable(false);
  }
  const std::string module = std::to_string(GetModel<IGameModel>()->GeLocalGameType(city_->sceneID));
  const Ref<IXZSystem> downloads = GetSystem<IXZSystem>();
  if (downloads->CheckXZByType(module)) {
    downloads->CanClearRecord(false);
    ShowFinger(false);
    const UILobbyXZThemeData covered{.sprite = Content->sprite, .holeType = 1, .parent = nHotNode.Get()};
    return downloads->StartXZTheme(module, covered, [self = Ref(this)](bool success, bool last) {
      if (self && success && last) self->EnterGame();
    });
  }
  journey.ResetCityunLock();
  JourneyGuide().EnterQuestTheme(islandID_, city_->cityID, city_->sceneID);
}

Task<> QuestThemeItem::ShowLockAnim() {
  constexpr float kShakeTime = 0.8F, kExitTime = 0.4F;
  GetSystem<ISoundSystem>()->PlaySound("Quest_slot_unlock");
  SetState(kLocked);
  co_await ShakePosition(*Lock->Find("Padlock"), kShakeTime, {8, 0, 0})->Finished();
  co_await ScaleTo(*Lock, 0, kExitTime)->SetEase(Ease::InBack)->Finished();
  SetState(kOpen);
  ShowFinger(true);
}
Task<> QuestThemeItem::OpenChest() {
  constexpr float kShakeTime = 0.6F;
  if (!HasChest()) co_return;
  co_await PunchScale(*Chest->node, {0.4F, 0.4F, 0}, kShakeTime)->Finished();
  SetChest(true);
}

// --- The pass's bar ---

static std::pair<int, int> PassProgress(int exp) {
  const auto cfg = GameApp::Interface().GetModel<IPlatConfig>()->PlatCfg();
  if (!cfg || !cfg->newIslandPassInfo) return {0, 0};
  int from = 0;
  for (const auto& level : cfg->newIslandPassInfo->levelCfgs) {
    if (level->exp > exp) return {exp - from, level->exp - from};
    from = *level->exp;
  }
  return {0, 0};  // the player has the last level, so there is no next one
}
// Stars of the level just completed: {collected, needed}. Both numbers are the same, so the bar is full.
static std::pair<int, int> FullLevel() {
  const auto cfg = GameApp::Interface().GetModel<IPlatConfig>()->PlatCfg();
  const auto pass = Journey().UserPassInfo();
  const auto level = std::size_t(pass ? *pass->lv : 0);
  if (!cfg || !cfg->newIslandPassInfo || level < 1 || level >= cfg->newIslandPassInfo->levelCfgs.size()) return {0, 0};
  const auto& levels = cfg->newIslandPassInfo->levelCfgs;
  const int need = levels[level]->exp - levels[level - 1]->exp;
  return {need, need};
}

static void ShowText(Text& text, std::pair<int, int> progress) {
  text.Show(progress.second > 0);
  text.SetText(FormatText("{0}/{1}", progress.first, progress.second));
}
static float PartOf(std::pair<int, int> progress) {
  return progress.second == 0 ? 1 : float(progress.first) / float(progress.second);
}
void QuestPassBar::Show(int stars) const {
  const auto progress = PassProgress(Journey().GetQuestStars() - stars);
  fill.SetFill(PartOf(progress));
  ShowText(text, progress);
}
void QuestPassBar::ShowFull() const {
  fill.SetFill(1);
  ShowText(text, FullLevel());
}
// Animates the bar up to the player's stars. After a new level, the bar stays full until the pass has shown that level.
void QuestPassBar::Grow(float seconds) const {
  const auto progress = Journey().PassLvUP ? FullLevel() : PassProgress(Journey().GetQuestStars());
  FillTo(fill, PartOf(progress), seconds);
  ShowText(text, progress);
}

// --- The buttons at the bottom ---

static constexpr auto kSeenPlace = "QuestRank";
static int PlaceInRanking() {  // the player's place, from 1; 0: none
  const auto& ranking = Journey().RankLst;
  return !ranking.empty() && ranking.back()->score > 0 ? int(*ranking.back()->rank) : 0;
}

void QuestFoot::Refresh() {
  Pass->Show(FindPanelClass(LayerID::UIQuestPassInfo));
  Rank->Show(FindPanelClass(LayerID::UIQuestRank));
  Collect->Show(FindPanelClass(LayerID::UIQuestCollectMain));
  Sale->Show(FindPanelClass(LayerID::UIQuestShop));
  ShowStarJourney();
  Bar().Show();
  ShowRank();
  const auto islandStampInfo = GetModel<IPlatModel>()->Section<UserIslandStampInfo>();
  const Ref<IGoodsModel> goods = GetModel<IGoodsModel>();
  const int round = islandStampInfo ? *islandStampInfo->round : 1;
  lProCollect->SetText(FormatText("{0}/{1}", goods->GetQuestCardNum(), goods->GetTotalQuestCardNum(round)));
}

// Shows the place in the ranking, and an arrow if it has changed since the ranking was last opened.
void QuestFoot::ShowRank() {
  const int place = PlaceInRanking(), last = GetSystem<IStorageSystem>()->GetDataByIdOr<int>(kSeenPlace);
  starRank->SetText(place > 0 ? "No. " + std::to_string(place) : "RANKING");
  up->SetActive(place > 0 && (last == 0 || place < last));
  down->SetActive(place > 0 && last > 0 && place > last);
}

// Shows the Star Journey's button with the time left, while that event runs.
void QuestFoot::ShowStarJourney() {
  const Ref<ICLevelSystem> activities = GetSystem<ICLevelSystem>();
  CLevelBtn->Show(activities->IsActiveOpen(CLevel::Star_Jounery));
  if (!CLevelBtn->node->ActiveSelf()) return;
  auto* const clock = starTime->node->GetOrAdd<TimeTxtCountdown>();
  clock->countdownTime = activities->CLevelEndTime(CLevel::Star_Jounery);
  clock->callback = [this] { CLevelBtn->Show(false); };
  clock->SetPlusDes("");
  clock->UpdateDay();
}

void QuestFoot::OnListenButton() {
  const auto leads = [](Element<Button>& button, int panel) {
    button->Click([panel] { LayerManager::OpenPanel(panel); });
  };
  leads(Rank, LayerID::UIQuestRank);
  leads(Collect, LayerID::UIQuestCollectMain);
  leads(Sale, LayerID::UIQuestShop);
  leads(CLevelBtn, LayerID::UIStarJounery);
  Pass->Click([this] {
    GetNet<IPlatNet>()->ReqNewIslandPass();
    LayerManager::OpenPanel(LayerID::UIQuestPassInfo);
  });
  const auto addPoint = [](Node& button, int (QuestSystem::*waiting)() const) {
    AddRedPoint(button, [waiting] { return (JourneyGuide().*waiting)(); }, {0.5F * button.Size().x - 14, 46});
  };
  addPoint(*Pass->node, &QuestSystem::UnclaimedInPass);
  addPoint(*Collect->node, &QuestSystem::UnopenedCases);
}
void QuestFoot::OnListenEvent() {
  Listen<RspGetRankListEvent>([this](const RspGetRankListEvent&) { Refresh(); });
  Listen<NewIslandPassEvent>([this](const NewIslandPassEvent&) { Refresh(); });
  Listen<RspOpenIslandStampBagEvent>([this](const RspOpenIslandStampBagEvent&) { Refresh(); });
  Listen<CLevelActiveEnterRefresh>([this](const CLevelActiveEnterRefresh&) { ShowStarJourney(); });
  Listen<QuestHideRankEvent>([this](const QuestHideRankEvent&) {
    GetSystem<IStorageSystem>()->SetDataById(kSeenPlace, PlaceInRanking());
    ShowRank();
  });
}
