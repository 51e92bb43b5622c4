#include "features/lobby/ui_lobby_game_content.h"

#include "api/active.h"
#include "api/activities.h"
#include "api/lobby.h"
#include "api/lobby_areas.h"
#include "api/lobby_changes.h"
#include "api/lobby_events.h"
#include "api/lobby_model.h"
#include "api/lobby_modules.h"
#include "api/machine_events.h"
#include "api/plat.h"
#include "api/plat_config.h"
#include "api/plat_net.h"
#include "api/quest.h"
#include "api/remote_config.h"
#include "api/seasonal.h"
#include "api/server_clock.h"
#include "api/util.h"
#include "app/lobby/ui_lobby_button.h"
#include "engine/frame.h"
#include "engine/log.h"
#include "engine/templates.h"
#include "engine/tween.h"
#include "engine/ui/screen.h"
#include "features/lobby/banners.h"
#include "features/lobby/lobby_events.h"
#include "features/lobby/lobby_system.h"
#include "features/lobby/ui_lobby_game_entry.h"
#include "features/lobby/ui_lobby_notice.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/independent.msg.h"
#include "ui/delay_manager.h"
#include "ui/widgets/timer.h"

using Define::C_UILobby::LobbyEntryAreaEnum, Define::C_UILobby::LobbyBtnIDEnum, Define::C_UILobby::LobbyBtnTypeEnum;
using QHModelData::HallThemeCfg;

namespace {

// The list is smaller if there is a column of buttons beside it.
constexpr float kListScale = 1.28F, kListScaleBesideColumn = 1.14F, kColumnWidth = 108;
constexpr float kTopMargin = -155, kBottomMargin = 120;
constexpr float kBuildPause = 0.16F;    // seconds between building two areas that are below the first screen
constexpr std::size_t kFirstAreas = 4;  // number of areas that are built without a pause
constexpr float kBigMachineCenter = 120, kBigMachineHeight = 220;
constexpr int kFirstMachine = 1000;
constexpr int kOnPhone = 2, kOnWide = 4;  // machines side by side in a row, on phones and on wide screens
constexpr float kMachineDistance = 264;

}  // namespace

float LobbyExtraWidth() {
  constexpr float kExtraWidth = (kOnWide - kOnPhone) * kMachineDistance * kListScaleBesideColumn;
  return ScreenSize().x / PixelsPerUnit() < kDesign.x + kExtraWidth ? 0 : kExtraWidth;
}

void UILobbyGameContent::OnInit() {
  constexpr float kColumnDelay = 0.8F;
  AbstractMonoController::OnInit();
  ScrollViewList->onChange.Add(*this, [this](Vec2) { OnScroll(); });
  GetNet<IPlatNet>()->ReqSaveInfo();
  GetNet<IPlatNet>()->ReqAdvertisement();
  InitGameEntry();
  InitVersionTip();
  ::After(*this, kColumnDelay, [this] { InitRightUI(); });
}

void UILobbyGameContent::OnListenEvent() {
  // Builds the list again only if the banners have changed. Nothing else in the list depends on the day's offers.
  const auto showOffers = [this](bool reset) {
    // The player may have scrolled the list before the day's offers come.
    if (Banners(reset) != banners_ || Content().ChildCount() == 0) hasOffers_ ? InitGameEntry(reset) : Rearrange(reset);
    InitRightUI();
  };
  Listen<RspGetAdvertEvent>([this, showOffers](const RspGetAdvertEvent&) {
    showOffers(true);
    hasOffers_ = true;
  });
  Listen<ShowNormalGiftChangeEvent>([showOffers](const ShowNormalGiftChangeEvent&) { showOffers(false); });
  Listen<ShowLimitGiftChangeEvent>([this](const ShowLimitGiftChangeEvent&) { InitRightUI(); });
  Listen<ShowNewTaskChangeEvent>([this](const ShowNewTaskChangeEvent&) { InitRightUI(); });
  Listen<CLevelActiveEnterRefresh>([this](const CLevelActiveEnterRefresh&) {
    if (GetSystem<ILobbySystem>()->GetHallRightModuleCfg().rightLst != rightIds_) InitRightUI();
  });
  Listen<ShowHalloweenChangeEvent>([this](const ShowHalloweenChangeEvent&) {
    InitRightUI();
    // Removes the event's entry once the event is over.
    if (GetSystem<IHalloweenSystem>()->CheckIsShow() || !Content().Find("UIHalloweenLobbyEntry")) return;
    GetModel<ILobbyModel>()->LobbyContentY = Content().anchoredPosition.y;
    InitGameEntry();
  });
  Listen<EnterTableEvent>(
      [this](const EnterTableEvent&) { GetModel<ILobbyModel>()->LobbyContentY = Content().anchoredPosition.y; });
  // A machine may have tiles in several areas. Enters it as if the player had pressed the first of these tiles.
  Listen<GameEntryNotifyEvent>([this](const GameEntryNotifyEvent& event) {
    if (const auto tiles = Tiles(event.playID); !tiles.empty()) tiles.front()->EnterClick();
  });
  Listen<EnterThemeEvent>([this](const EnterThemeEvent& event) {
    if (const auto tiles = Tiles(event.playID); !tiles.empty()) tiles.front()->EnterGame();
  });
  Listen<JumpThemeEvent>([this](const JumpThemeEvent& event) { JumpToTheme(event.playID); });
  Listen<EnterThreeDSpinEvent>([this](const EnterThreeDSpinEvent& event) {
    constexpr float kDistanceFromTop = 320, kMoveTime = 0.5F, kPressDelay = 1;
    const auto tiles = Tiles(event.playID);
    const float at = tiles.empty() ? 0 : tiles.front()->node->anchoredPosition.y;
    AnchorMoveTo(Content(), {Content().anchoredPosition.x, std::abs(at + kDistanceFromTop * unit_)}, kMoveTime);
    ::After(*this, kPressDelay, [this, playID = event.playID] { PlayThemeClick(playID); });
  });
}

// --- The list ---

std::vector<UILobbyGameContent::Area> UILobbyGameContent::ShownAreas() {
  const Ref<IPlatModel> plat = GetModel<IPlatModel>();
  const auto abInfo = plat->Section<PlatEvent::UserABInfo>();
  const bool hasQuest =
      plat->IsNewQuest() && abInfo && abInfo->islandAB == 1 && !GetSystem<IQuestSystem>()->CheckIsNew();
  const bool hasHoliday = GetSystem<IHalloweenSystem>()->CheckIsShow();
  std::vector<Area> areas = GetSystem<ILobbySystem>()->GetHallThemeEntryCfg();
  std::erase_if(areas, [=](const Area& area) {
    return area.bHide || (area.area == int(LobbyEntryAreaEnum::Quest_Entry) && !hasQuest) ||
           (area.area == int(LobbyEntryAreaEnum::Halloween_Entry) && !hasHoliday);
  });
  return areas;
}

void UILobbyGameContent::InitGameEntry(bool reset) {
  node->sizeDelta.x = LobbyExtraWidth();
  const auto cfg = GetModel<IPlatConfig>()->PlatCfg();
  if (!cfg || cfg->hallPlayCfg.empty()) return LogError("没有收到 大厅机台配置信息+++++++++++++++++++++++++");
  if (building_) building_->Kill();
  int awaited = 0;  // ID of the machine that the player has pressed, and that opens once it is downloaded; 0: none
  for (const UILobbyGameEntry* const tile : Content().GetAllBelow<UILobbyGameEntry>())
    if (tile->IsAwaited()) awaited = tile->PlayId();
  const std::vector<Node*> old(Content().Children().begin(), Content().Children().end());
  for (Node* const child : old) child->Destroy();
  GetModel<ILobbyModel>()->HallPlayList.clear();
  small_.clear();

  // A column of buttons leaves less room for the machines.
  const bool hasColumn = !GetSystem<ILobbySystem>()->GetHallRightModuleCfg().rightLst.empty();
  unit_ = hasColumn ? kListScaleBesideColumn : kListScale;
  ScrollViewList->node->anchoredPosition.x = hasColumn ? -kColumnWidth / 2 : 0;
  y_ = kTopMargin;
  BuildNotices(reset);
  const std::vector<Area> areas = ShownAreas();
  // Builds the areas down to the player's last scroll position at once. The areas below follow with pauses.
  const float seen = GetModel<ILobbyModel>()->LobbyContentY + ScrollViewList->node->Size().y;
  std::size_t built = 0;
  for (; built < areas.size() && (built < kFirstAreas || -y_ * unit_ < seen); ++built) BuildArea(areas[built]);
  PutSmallMachines(small_.size());
  EndBuild();
  building_ = Sequence(*this);
  for (std::size_t i = built; i < areas.size(); ++i)
    building_->AppendInterval(kBuildPause)->AppendCallback([this, area = areas[i]] {
      BuildArea(area);
      EndBuild();
    });
  const bool isReduced = GetModel<IQHModel>()->GetShowTS();
  ScrollViewList->SetContentPosition({0, isReduced ? 0 : GetModel<ILobbyModel>()->LobbyContentY});
  InitJackpot();
  if (const auto tiles = Tiles(awaited); !tiles.empty()) tiles.front()->EnterGame();
}

std::vector<std::vector<int>> UILobbyGameContent::Banners(bool reset) {
  auto cfg = GetModel<IQHModel>()->GetHallButtonModuleCfg();
  if (!cfg.bShowNotice) return {};
  GetSystem<IActiveSystem>()->UpdateActive(cfg, reset);
  for (std::vector<int>& ids : cfg.noticeLst) DropUnknown(ids);
  std::erase_if(cfg.noticeLst, [](const std::vector<int>& ids) { return ids.empty(); });
  return cfg.noticeLst;
}
// Removes banners that this version of the game doesn't have. Then copies the first and the last banner to the other
// end again, as BannerLoop needs it.
void UILobbyGameContent::DropUnknown(std::vector<int>& ids) {
  if (std::ranges::all_of(ids, IsBanner)) return;
  if (ids.size() > 1) ids = {ids.begin() + 1, ids.end() - 1};
  std::erase_if(ids, [](int id) { return !IsBanner(id); });
  if (ids.size() < 2) return;
  const int first = ids.front(), last = ids.back();
  ids.push_back(first);
  ids.insert(ids.begin(), last);
}

// Builds the rows of banners above the machines. All rows move to their next banner at the same time.
void UILobbyGameContent::BuildNotices(bool reset) {
  constexpr float kGap = 10, kStrip = 200, kLineDistance = 4;
  mListNotice.clear();
  banners_ = Banners(reset);
  if (banners_.empty()) return;
  y_ -= kGap;
  for (const std::vector<int>& ids : banners_) {
    Node* const made = Put("UILobbyNotice", {0, y_});
    if (!made) continue;
    auto* const strip = made->GetOrAdd<UILobbyNotice>();
    mListNotice.push_back(strip);
    strip->InitParentScrollView(*ScrollViewList, [this] {
      for (const Ref<UILobbyNotice>& each : mListNotice) each->RestartAutoChangeTimer();
    });
    strip->InitLobbyNotice(ids);
    y_ -= kStrip;
  }
  Put("UILobbyGameLine", {-3, y_ + kLineDistance});
}

void UILobbyGameContent::Rearrange(bool reset) {
  const float moved = Content().anchoredPosition.y;
  const std::vector<int> seen = VisibleMachines();
  const auto placeOf = [this](int playID) {
    const auto tiles = Tiles(playID);
    return tiles.empty() ? 0 : -tiles.front()->node->anchoredPosition.y;
  };
  const float below = seen.empty() ? 0 : placeOf(seen.front()) - moved;
  // In a narrower window, the same machine can be twice as far down the list. Builds the list at once down to this
  // position.
  const float entered = std::exchange(GetModel<ILobbyModel>()->LobbyContentY, moved * kOnWide / kOnPhone);
  InitGameEntry(reset);
  GetModel<ILobbyModel>()->LobbyContentY = entered;
  const float at = moved > 0 && !seen.empty() ? placeOf(seen.front()) - below : 0;
  ScrollViewList->SetContentPosition({0, std::max(0.F, at)});
}

void UILobbyGameContent::EndBuild() { Content().SetHeight((kBottomMargin - y_) * unit_); }

void UILobbyGameContent::BuildArea(const Area& area) {
  switch (LobbyEntryAreaEnum(area.area)) {
    case LobbyEntryAreaEnum::High_New:
    case LobbyEntryAreaEnum::High_Hot:
    case LobbyEntryAreaEnum::Mid_Theme:
    case LobbyEntryAreaEnum::New_Theme:
      return BuildFramed(area);
    case LobbyEntryAreaEnum::Normal:
    case LobbyEntryAreaEnum::New_Normal:
      return BuildNormal(area);
    case LobbyEntryAreaEnum::Quest_Entry:
      return BuildFeature("UIQuestLobbyEntry");
    case LobbyEntryAreaEnum::Halloween_Entry:
      return BuildFeature("UIHalloweenLobbyEntry");
  }
}

// Builds an area of big machines, one below the other. They are in a frame if the area has one.
void UILobbyGameContent::BuildFramed(const Area& area) {
  constexpr float kRow = 185, kAroundRows = 215, kScaleInFrame = 0.9F;
  const std::string name = "UILobbyKuang_" + std::to_string(area.kuang);
  if (area.kuang < 1 || !Templates::Known(name)) {  // unknown frame: shows the machines without a frame
    for (const HallThemeCfg& machine : area.mainLst)
      if (PutMachine(machine, {0, y_ - kBigMachineCenter})) y_ -= kBigMachineHeight;
    return;
  }
  Node* const frame = Put(name, {0, y_});
  if (!frame) return;
  const bool isStretched = area.area == int(LobbyEntryAreaEnum::Mid_Theme);
  if (isStretched) frame->SetHeight(kRow * float(area.mainLst.size()) + kAroundRows);
  const float height = frame->Size().y;
  if (!isStretched) frame->anchoredPosition.y = (y_ - height / 2) * unit_;
  // A marker in the frame's art says where the first machine is.
  const Node* const marker = frame->Find("nEffect/marker");
  float at = marker ? Content().FromWorld(marker->Position()).y / unit_ : y_ - kAroundRows / 2;
  for (const HallThemeCfg& machine : area.mainLst) {
    if (const UILobbyGameEntry* tile = PutMachine(machine, {0, at}))
      tile->node->scale = tile->node->scale * kScaleInFrame;
    at -= kRow;
  }
  y_ -= height;
}

// Builds an area with one big machine, and rows of small machines below it. The small ones are spread evenly over the
// rows.
void UILobbyGameContent::BuildNormal(const Area& area) {
  constexpr float kMachineHeight = 236, kLineDistance = 42, kSpaceForLine = 70;
  const int most = LobbyExtraWidth() > 0 ? kOnWide : kOnPhone, count = int(area.secLst.size());
  const int rows = std::max(1, (count + most - 1) / most);
  const int columns = std::max(kOnPhone, (count + rows - 1) / rows);
  if (!area.mainLst.empty()) {
    PutMachine(area.mainLst.front(), {0, y_ - kBigMachineCenter});
    y_ -= kBigMachineHeight;
  }
  for (std::size_t i = 0; i < area.secLst.size(); ++i) {
    const int column = int(i) % columns;
    if (column == 0) y_ -= i == 0 ? kMachineHeight / 2 : kMachineHeight;
    small_.emplace_back(area.secLst[i], Vec2{kMachineDistance * (float(column) - float(columns - 1) / 2), y_});
  }
  if (!area.secLst.empty()) y_ -= kMachineHeight / 2;
  Put("UILobbyGameLine", {-3, y_ - kLineDistance});
  y_ -= kSpaceForLine;
}
void UILobbyGameContent::PutSmallMachines(std::size_t most) {
  for (std::size_t i = 0; i < most && !small_.empty(); ++i) {
    PutMachine(small_.front().first, small_.front().second);
    small_.pop_front();
  }
}

void UILobbyGameContent::BuildFeature(const std::string& name) {
  if (!Templates::Known(name)) return;
  Node* const entry = Put(name, {0, y_});
  if (!entry) return;
  const float height = entry->Size().y;
  entry->anchoredPosition.y = (y_ - height / 2) * unit_;
  y_ -= height;
}

Node* UILobbyGameContent::Put(std::string_view asset, Vec2 at) {
  Node* const made = mResLoader->Instantiate(asset, &Content()).Get();
  if (!made) return nullptr;
  made->anchorMin = made->anchorMax = {0.5F, 1};
  made->anchoredPosition = at * unit_;
  made->scale = {unit_, unit_, 1};
  return made;
}

UILobbyGameEntry* UILobbyGameContent::PutMachine(const HallThemeCfg& machine, Vec2 at) {
  Node* const made = Put("UILobbyGameEntry", at);
  if (!made) return nullptr;
  made->name = "GameEntry_" + std::to_string(machine.playID);
  auto* const tile = made->GetOrAdd<UILobbyGameEntry>();
  tile->InitGameEntry(machine);
  if (machine.playID > kFirstMachine && !tile->IsPassLocked())
    GetModel<ILobbyModel>()->HallPlayList.push_back(machine.playID);
  return tile;
}

std::vector<UILobbyGameEntry*> UILobbyGameContent::Tiles(int playID) {
  std::vector<UILobbyGameEntry*> tiles = Content().GetAllBelow<UILobbyGameEntry>(Inactive::Include);
  std::erase_if(tiles, [playID](const UILobbyGameEntry* tile) { return tile->PlayId() != playID; });
  return tiles;
}

void UILobbyGameContent::JumpToTheme(int playID) {
  constexpr float kDistanceFromTop = 540, kEntryDelay = 0.8F;
  if (const auto tiles = Tiles(playID); !tiles.empty()) {
    const float at = std::abs(tiles.front()->node->anchoredPosition.y);
    ScrollViewList->SetContentPosition({0, std::max(0.F, at - kDistanceFromTop)});
  }
  DelayManager::WaitTime(kEntryDelay, [this, self = Ref(this), playID] {
    if (self) GetSystem<ILobbySystem>()->EnterToTheme(playID);
  });
}

void UILobbyGameContent::PlayThemeClick(int playID) {
  constexpr float kStepTime = 0.1F, kFirstScale = 0.95F, kSecondScale = 0.9F;
  for (UILobbyGameEntry* tile : Tiles(playID))
    Sequence(*tile->node)
        ->Append(ScaleTo(*tile->node, unit_ * kFirstScale, kStepTime))
        ->Append(ScaleTo(*tile->node, unit_ * kSecondScale, kStepTime))
        ->Append(ScaleTo(*tile->node, unit_, kStepTime));
  ::After(*this, 3 * kStepTime, [this, playID] { GetSystem<ILobbySystem>()->EnterToTheme(playID); });
}

// --- The jackpot display, which moves from tile to tile ---

std::vector<int> UILobbyGameContent::VisibleMachines() {
  const float belowTop = 120 * unit_, aboveBottom = 130 * unit_;
  const float moved = Content().anchoredPosition.y, height = Content().Parent()->Size().y;
  std::vector<int> machines;
  for (const Node* child : Content().Children()) {
    const auto* tile = child->Get<UILobbyGameEntry>();
    const float at = child->anchoredPosition.y;
    const bool isVisible = at < -belowTop - moved && at > -moved - height + aboveBottom;
    if (!tile || !isVisible || tile->IsXZ() || !tile->IsOpen()) continue;
    if (std::ranges::count(Define::C_UILobby::LocalIgnoreJPTheme, tile->PlayId()) == 0)
      machines.push_back(tile->PlayId());
  }
  return machines;
}

void UILobbyGameContent::OnScroll() {
  constexpr double kPause = 1;
  if (std::exchange(listensToScroll_, false)) {
    const std::vector<int> machines = VisibleMachines();
    const Ref<ILobbySystem> lobby = GetSystem<ILobbySystem>();
    if (!machines.empty() && lobby->IsShowThemeChange(machines.front(), machines.back()))
      lobby->SetShowJackpotList(machines);
    ::After(*this, kPause, [this] { listensToScroll_ = true; }, Clocked::Real);
  }
  GetSystem<IUtilSystem>()->ToggleVisibility(Content(), *Content().Parent(), 0);
}

void UILobbyGameContent::InitJackpot() {
  constexpr float kShowTime = 5, kExitTime = 2, kShrinkTime = 0.4F;
  if (showing_) showing_->Kill();
  if (jackpot_) jackpot_->node->Destroy();
  if (GetModel<ILobbyModel>()->VisibleOnScreenId().empty()) {
    const std::vector<int> machines = VisibleMachines();
    if (!machines.empty()) GetSystem<ILobbySystem>()->IsShowThemeChange(machines.front(), machines.back());
    GetSystem<ILobbySystem>()->SetShowJackpotList(machines);
  }
  jackpot_ = mResLoader->Instantiate<UILobbyJackpot>("UILobbyJackpot", node);
  if (!jackpot_) return;
  jackpot_->node->scale = {0, 0, 1};
  showing_ = Sequence(*this)
                 ->AppendCallback([this] { ShowNextJackpot(); })
                 ->AppendInterval(kShowTime)
                 ->AppendCallback([this] {
                   if (jackpot_) ScaleTo(*jackpot_->node, 0, kShrinkTime);
                 })
                 ->AppendInterval(kExitTime)
                 ->SetLoops(-1);
}

void UILobbyGameContent::ShowNextJackpot() {
  const int playID = GetSystem<ILobbySystem>()->GetNextShowJackpot();
  if (playID < 0 || !jackpot_) return;
  for (UILobbyGameEntry* tile : Tiles(playID)) tile->SetJackpot(*jackpot_);
}

// --- The column of buttons ---

void UILobbyGameContent::InitRightUI() {
  constexpr int kButtons = 8;
  const std::vector<Node*> old(RightContent->Children().begin(), RightContent->Children().end());
  for (Node* const child : old) child->Destroy();
  const std::vector<int> ids = rightIds_ = GetSystem<ILobbySystem>()->GetHallRightModuleCfg().rightLst;
  if (ids.empty() != (unit_ == kListScale)) InitGameEntry();
  int count = 0;
  for (const int id : ids) {
    const bool isColumnFull = count == kButtons;
    const LobbyButton* const known = FindLobbyButton(isColumnFull ? LobbyBtnIDEnum::SliderBar : LobbyBtnIDEnum(id));
    if (!known) {
      LogWarning("undefine moudule " + std::to_string(id));
      continue;
    }
    const auto button = mResLoader->Instantiate<UILobbyButton>("UILobbyButton", RightContent.Get());
    if (!button) return;
    button->InitItem(*known, LobbyBtnTypeEnum::Right);
    // `button` is null if its offer has expired; InitRightUI has then already built the column again
    if (!button) return;
    if (isColumnFull) return;
    count += button->node->ActiveSelf();  // not Active(), which is false while the whole lobby is hidden
  }
}

void UILobbyGameContent::OnFrame() {
  constexpr std::size_t kMachinesPerFrame = 6;
  if (node->sizeDelta.x != LobbyExtraWidth()) Rearrange();
  PutSmallMachines(kMachinesPerFrame);
  // Builds the column of buttons again if a hidden button has left a gap.
  if (std::ranges::all_of(RightContent->Children(), &Node::ActiveSelf)) return;
  const std::int64_t now = GetSystem<IServerClock>()->GetServerMillTime();
  if (std::exchange(rightBuiltAt_, now) == now)
    return LogError("条件隐藏错误，隐藏条件需放在QHModelData.HallButtonModuleCfg GetHallButtonModuleCfg()剔除");
  InitRightUI();
}

void UILobbyGameContent::InitVersionTip() {
  const LobbyButton* const known = FindLobbyButton(LobbyBtnIDEnum::VersionTip);
  if (!GetSystem<ILobbySystem>()->CheckVersionTip() || !known) return;
  const auto button = mResLoader->Instantiate<UILobbyButton>("UILobbyButton", nVerTip.Get());
  if (!button) return;
  button->InitItem(*known, LobbyBtnTypeEnum::Right);
}
