#include "api/report.h"
#include "api/sound.h"
#include "api/storage.h"
#include "base/texts.h"
#include "engine/frame.h"
#include "features/treasure/messages.h"
#include "features/treasure/panel_ids.h"
#include "features/treasure/treasure_data.h"
#include "features/treasure/treasure_system.h"
#include "features/treasure/treasure_views.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/panel_transitions.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/guide_mask.h"
#include "ui/widgets/pop_tip.h"
#include "ui/words.h"

namespace LayerID = Define::C_Layer::LayerID;
using namespace TreasureKeys;

namespace {

struct UITreasureMainGuideData : UIPanelData {
  Ref<Button> ButtonClick;
  std::function<void()> callback;
};

}  // namespace

// The page of the treasure week. It has a row with three keys for each day, and the three chests below.
class UITreasureMain : public SystemView {
  Element<Button> BtnClose{*this, "BtnClose"}, BtnRule{*this, "BtnRule"};
  Elements<Node> days_{*this, "d{}", TreasureKeys::kDays}, chests_{*this, "c{}", TreasureKeys::kKinds};
  Element<Node> DayRows{*this, "DayRows"}, nUnLockTip1{*this, "nUnLockTip1"}, tip{*this, "tip"},
      nFinger{*this, "nFinger"};
  Element<Text> coin{*this, "tip/pay/coin"};
  Ref<Tween> lockTip_;
  bool isGuided_ = false;

 public:
  UITreasureMain() { BNeedShowSound = true; }

 private:
  void OnListenButton() override {
    BtnClose->Click([this] { ClickCloseButton(); });
    BtnRule->Click([this] {
      GetSystem<IReportSystem>()->ReportClickAction(Define::C_Report::ClickAction::ClickTreasureRule);
      LayerManager::OpenPanel(LayerID::UITreasureRule);
    });
  }
  void OnListenEvent() override {
    Listen<RspGetTreasureUserInfoEvent>([this](const RspGetTreasureUserInfoEvent&) { ShowAll(); });
    Listen<RspTreasureOutCorKeyEvent>([this](const RspTreasureOutCorKeyEvent&) { ShowAll(); });
  }
  void CloseButton() override {
    ReqGetTreasureUserInfo();
    CloseSelf();
  }

  void OnInit() override {
    nUnLockTip1->SetActive(false);
    nFinger->SetActive(false);
    tip->SetActive(false);
    for (Element<Node>& day : days_) mResLoader->Instantiate("UITreasureItem", day.Get());
    for (Element<Node>& chest : chests_) mResLoader->Instantiate("UITreasureItemBox", chest.Get());
    for (Element<Node>& day : days_)
      for (int kind = 0; kind < kKinds; ++kind) {
        constexpr float kFirstX = -145, kDistance = 180;
        const Ref<Node> key = mResLoader->Instantiate("UITreasureItemKey", day->Child(0)->Find("nContent"));
        key->SetLocalPosition({kFirstX + kDistance * float(kind), 0, 0});
      }
    for (int kind = 0; kind < kKinds; ++kind)
      for (const char* const button : {"BtnUnLock", "BtnTip"})
        chests_[kind]->Child(0)->Find(button)->Get<Button>()->Click([this, kind] { Press(kind); });
    ShowAll();
    Guide();
    if (!Data<UITreasureMainData>()->isBack) TellOfPacks();
    constexpr double kPause = 3;
    if (Data<UITreasureMainData>()->isDone) After(kPause, [this] { ClickCloseButton(); });
  }

  // --- Days and chests ---

  void ShowAll() {
    for (int day = 0; day < days_.Count(); ++day) ShowDay(*days_[day]->Child(0), day);
    for (int kind = 0; kind < kKinds; ++kind) ShowChest(*chests_[kind]->Child(0), kind);
  }
  void ShowDay(const Node& row, int day) {
    const bool isToday = day == Treasures().Today(), isLast = day == TreasureKeys::kDays - 1;
    constexpr float kNameX = -269, kAboveOpenDay = 18;
    for (const char* const name : {"lTip1", "spTip2"}) {
      row.Find(name)->SetActive((name == std::string_view("spTip2")) == isToday);
      row.Find(name)->SetLocalPosition({kNameX, isLast ? kAboveOpenDay : 0, 0});
    }
    for (const char* const name : {"lTip1", "spTip2/lTip2"})
      row.Find(name)->Get<Text>()->SetText(TreasureViews::kDays[day]);
    row.Find("lTip3")->SetActive(isLast);
    row.Find("kuang")->SetActive(isLast);
    row.Find("qp")->SetActive(isToday);
    for (int kind = 0; kind < kKinds; ++kind)
      if (const std::vector<int> keys = Treasures().Keys(kind); std::size_t(day) < keys.size())
        TreasureViews::ShowKey(*row.Find("nContent")->Child(kind), kind, keys[std::size_t(day)], day);
  }
  void ShowChest(const Node& chest, int kind) {
    const int status = Treasures().ChestStatus(kind);
    const bool canOpen = status == kClosed && Treasures().isoping();
    TreasureViews::ShowChest(chest, kind);
    chest.Find("BtnUnLock")->SetActive(canOpen);
    chest.Find("BtnUnLock")->Get<Button>()->SetCaption(Treasures().Untried(kind) > 0 ? "OPEN" : "GET KEYS");
    chest.Find("BtnTip")->SetActive(status == kClosed && !canOpen);
    const int left = TreasureKeys::kDays - 1 - Treasures().Today();
    chest.Find("BtnTip")->Get<Button>()->SetCaption(left > 1 ? "IN " + Words::Count(left, "DAY") : "TOMORROW");
  }

  void Press(int kind) {
    if (isGuided_) return;
    if (!Treasures().isoping()) return ShowLockTip();
    CloseSelf();
    LayerManager::OpenPanel(LayerID::UITreasureOpen, TreasureKindData{.kind = kind});
  }
  void ShowLockTip() {
    constexpr float kReadTime = 6.5F;
    if (lockTip_) lockTip_->Kill();
    lockTip_ = PopTip(*nUnLockTip1, kReadTime);
  }

  // The most expensive chest needs platinum keys. If the player has none, a tip says how to get one.
  void TellOfPacks() {
    constexpr int kPlatinum = 2;
    constexpr double kPause = 1.75;
    constexpr float kReadTime = 4;
    const std::vector<int> keys = Treasures().Keys(kPlatinum);
    if (Treasures().ChestStatus(kPlatinum) != kClosed || std::ranges::count(keys, int(kNone)) < std::ssize(keys))
      return;
    coin->SetText("$" + TextOf(*Treasures().TreasureInfo()->userStatus->platinumUp));
    After(kPause, [this] { ShowFor(*tip, kReadTime); });
  }

  // Points a finger at the first closed chest for which the player has a key.
  void PointAtChest() {
    for (int kind = 0; kind < kKinds; ++kind) {
      if (Treasures().ChestStatus(kind) != kClosed || Treasures().Untried(kind) < 1) continue;
      const Rect button = chests_[kind]->Child(0)->Find("BtnUnLock")->WorldRect();
      nFinger->SetPosition(button.Center());
      nFinger->GetOrAdd<CanvasGroup>()->blocksRays = false;
      return nFinger->SetActive(true);
    }
  }

  // --- The guide, shown when the player can open a chest for the first time ---

  void Guide() {
    constexpr auto kSeen = "TreasureMainGuide";
    constexpr double kPause = 1;
    if (!Treasures().isoping() || Treasures().ChestStatus(0) != kClosed || Data<UITreasureMainData>()->isBack) return;
    const Ref<IStorageSystem> storage = GetSystem<IStorageSystem>();
    if (storage->GetDataByIdOr<int>(kSeen) == 1) {
      if (Data<UITreasureMainData>()->isFirst) After(kPause, [this] { PointAtChest(); });
      return;
    }
    storage->SetDataById(kSeen, 1);
    isGuided_ = true;
    After(kPause, [this] {
      const Ref<UIPanel> guide = LayerManager::OpenPanel(
          LayerID::UITreasureMainGuide,
          UITreasureMainGuideData{.ButtonClick = chests_[0]->Child(0)->Find("BtnUnLock")->Get<Button>()});
      isGuided_ = bool(guide);
      if (guide)
        guide->OnClosed([self = Ref(this)] {
          if (self) self->isGuided_ = false, self->Press(0);
        });
    });
  }
};
template const PanelClass& PanelOf<UITreasureMain>();

// The guide: darkens all but the button of the first chest that the player can open.
class UITreasureMainGuide : public SystemView {
  Element<Node> tipsGroup{*this, "tipsGroup"}, mask{*this, "GuideMask"};

 public:
  UITreasureMainGuide() { NeedStopSpin = false; }

 private:
  void OnOpen() override {
    constexpr float kMargin = -30, kFadeTime = 0.7F;
    constexpr double kStartDelay = 0.6;
    const Ref<Button> target = Data<UITreasureMainGuideData>()->ButtonClick;
    if (!target) return CloseSelf();
    GetSystem<ISoundSystem>()->PlaySound("common_guide_pop");
    mask->GetOrAdd<GuideMask>()->CreateCircleMaskoffset(target->node, kMargin);
    tipsGroup->GetOrAdd<CanvasGroup>()->alpha = 0;
    After(kStartDelay, [this, target] {
      FadeTo(*tipsGroup, 1, kFadeTime);
      if (target) target->Click(*this, [this] { CloseSelf(); });
    });
  }
  // Closes the guide if its button disappears, because the page was closed or the day of the chests has ended.
  void OnFrame() override {
    const Ref<Button> target = Data<UITreasureMainGuideData>()->ButtonClick;
    if (!target || !target->node->Active()) CloseSelf();
  }
};
template const PanelClass& PanelOf<UITreasureMainGuide>();
