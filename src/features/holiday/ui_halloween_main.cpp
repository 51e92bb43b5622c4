// The holiday's main page, with a tile for each part. Each part has its own dates.

#include "api/activities.h"
#include "api/constants.h"
#include "api/panels/features.h"
#include "api/plat_config.h"
#include "api/seasonal.h"
#include "api/server_clock.h"
#include "base/texts.h"
#include "features/holiday/halloween_system.h"
#include "features/holiday/holiday_clock.h"
#include "features/holiday/panel_ids.h"
#include "player/red_point/red_point_tips.h"
#include "protocol/PlatData/holiday.msg.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/open_panels.h"
#include "ui/popup/pop_back_view.h"
#include "ui/widgets/pop_tip.h"

using namespace PlatEvent;
using enum EnumHalloweenModule;
namespace LayerID = Define::C_Layer::LayerID;

// "OCT 5", in the player's time zone.
static std::string DateOf(std::int64_t millis) {
  constexpr const char* kMonths[] = {"JAN", "FEB", "MAR", "APR", "MAY", "JUN",
                                     "JUL", "AUG", "SEP", "OCT", "NOV", "DEC"};
  const std::time_t seconds = millis / 1000;
  std::tm local{};
  localtime_r(&seconds, &local);
  return std::string(kMonths[local.tm_mon]) + " " + std::to_string(local.tm_mday);
}

class UIHalloweenMainItem : public AbstractMonoController {
 public:
  std::function<void(const std::string& why)> onLocked;

  void UpdateItem(EnumHalloweenModule module) {
    module_ = module;
    Show(CurrentDates());
    AddRedPoint(*node, [module] { return HalloweenSystem::Instance().UnclaimedIn(module); }, {140, 140});
  }
  void UpdateTime() {
    if (const Dates now = CurrentDates(); now != shown_) Show(now);
  }

 private:
  enum class Dates { ToCome, Open, Over };
  Element<Node> nLock{*this, "nLock"}, nUnLock{*this, "nUnLock"};
  Element<Text> when_{*this, "nLock/timeBg/Text"};

  Dates CurrentDates() {
    const auto module = GetSystem<IHalloweenSystem>()->GetHolidayModuleCfg(module_);
    const std::int64_t now = GetSystem<IServerClock>()->GetServerTime() * 1000;
    return !module || now >= module->endTime ? Dates::Over : now < module->startTime ? Dates::ToCome : Dates::Open;
  }
  void Show(Dates dates) {
    shown_ = dates;
    nLock->SetActive(dates != Dates::Open);
    nUnLock->SetActive(dates == Dates::Open);
    if (dates == Dates::Over) when_->SetText("Finished");
    if (dates == Dates::ToCome)
      when_->SetText(DateOf(*GetSystem<IHalloweenSystem>()->GetHolidayModuleCfg(module_)->startTime));
    const double times =
        module_ == Shop ? GetSystem<ICLevelSystem>()->GetDoubleSellMultOf(CLevel::HalloweenPromoteShop, 0, 0) : 0;
    for (const auto* const face : {&nLock, &nUnLock}) {
      (*face)->Find("Percent")->SetActive(times > 0);
      (*face)->Find("Percent/lPercent")->Get<Text>()->SetText(TextOf(times) + "x");
    }
  }

  void OnListenButton() override {
    node->GetOrAdd<Button>()->Click([this] {
      const Dates dates = CurrentDates();
      if (dates == Dates::Open) return Open();
      onLocked(dates == Dates::ToCome ? "The event has not\nstarted yet!" : "The event has ended.");
    });
  }
  void Open() {
    switch (module_) {
      case Pass:
        return void(LayerManager::OpenPanel(LayerID::UIHalloweenPassInfo));
      case Rank:
        return void(LayerManager::OpenPanel(LayerID::UIHalloweenRank));
      case Pig:
        return void(LayerManager::OpenPanel(LayerID::UIHalloweenPromotePig));
      case Shop:
        return void(LayerManager::OpenPanel(LayerID::UIHalloweenPromoteShop));
      case Excharge:
        return void(LayerManager::OpenPanel(LayerID::UIHalloweenEXShop));
      case Marble:
        return void(LayerManager::OpenPanel(LayerID::UIHalloweenMarble));
    }
  }

  EnumHalloweenModule module_ = Pass;
  Dates shown_ = Dates::Over;
};

class UIHalloweenMain : public PopBackView {
  static constexpr int kModules = int(Marble);
  Element<Button> BtnClose{*this, "BtnClose"};
  Element<Text> lEndTime{*this, "lEndTime"};
  Element<Node> nUnLockTip{*this, "nUnLockTip"};
  Elements<UIHalloweenMainItem> tiles_{*this, "Tile{}", kModules, 1};
  Ref<Tween> tip_;

 public:
  UIHalloweenMain() { BContorlLobby = BNeedShowSound = true; }

 private:
  void OnInit() override {
    for (int i = 0; i < kModules; ++i) {
      tiles_[i]->onLocked = [this, i](const std::string& why) { ShowLockTip(*tiles_[i]->node, why); };
      tiles_[i]->UpdateItem(EnumHalloweenModule(i + 1));
    }
    const auto holidayCfg = GetModel<IPlatConfig>()->Section<HolidayCfg>();
    if (!holidayCfg) return;
    ShowHolidayClock(*lEndTime, holidayCfg->endTime, [] { CloseAllPages(); });
    Every(1, [this] {
      for (int i = 0; i < kModules; ++i) tiles_[i]->UpdateTime();
    });
  }

  void OnListenButton() override {
    BtnClose->Click([this] { ClickCloseButton(); });
  }
  void CloseButton() override { CloseSelf(); }

  // Shows a text above a tile: why the tile is locked.
  void ShowLockTip(const Node& tile, const std::string& text) {
    constexpr float kReadTime = 1.5F, kHeightAboveTile = 90;
    if (tip_) tip_->Kill();
    nUnLockTip->Find("Text")->Get<Text>()->SetText(text);
    const Rect place = tile.WorldRect();
    nUnLockTip->SetPosition({place.x + place.width / 2, place.y + place.height / 2, 0});
    nUnLockTip->anchoredPosition.y += kHeightAboveTile;
    tip_ = PopTip(*nUnLockTip, kReadTime);
  }
};
template const PanelClass& PanelOf<UIHalloweenMain>();
