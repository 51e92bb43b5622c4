#include "ui/panels/pop_up_queue.h"

#include "api/account.h"
#include "api/game_app.h"
#include "api/scene.h"
#include "api/slot.h"
#include "engine/frame.h"
#include "engine/input.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/open_panels.h"
#include "ui/popup/pop_back_view.h"

struct QueuedPopUp::Entry final : Follower {
  Entry(PopUpPriority what, Object& place, bool isOn);
  ~Entry() { OwnerDestroyed(); }
  void OwnerDestroyed() override {
    std::erase(all, this);
    Cancel(looks);
  }
  bool MayBegin() const;
  bool HasRoom() const;  // true if neither turning reels nor an open panel are in the way of this pop-up

  PopUpPriority what;
  bool isOn;
  std::int64_t player;
  std::shared_ptr<Promised<bool>> begins;
  TimerId looks;

  static std::vector<Entry*>& all;  // all shown and waiting entries, in the order of the queue
};
std::vector<QueuedPopUp::Entry*>& QueuedPopUp::Entry::all =
    *new std::vector<Entry*>;  // never destroyed, because some entries end only at exit

namespace {

std::int64_t Player() {
  const Ref<IAccountModel> account = GameApp::Interface().GetModel<IAccountModel>();
  return account ? account->UserID() : -1;
}

// True while the player enters or leaves a machine, or while the machine is being downloaded.
bool IsChangingPlace() {
  return LayerManager::IsShown("UILoadingTable") || LayerManager::IsShown("UILoadingFeatureTable");
}

// False during a change of scenes, after a logout, and while a finger is down, which could press the new pop-up.
bool MayOpen() {
  const std::string& scene = GameApp::Interface().GetSystem<ISceneSystem>()->GetCurSceneName();
  const bool isThere = scene.empty() || (scene != "LoginScene" && Scene::Active()->name == scene);
  return isThere && !IsChangingPlace() && !Input::PointerHeld();
}

bool AreReelsAtRest() {
  const GameApp& game = GameApp::Interface();
  return MayOpen() && (!game.GetSystem<ISceneSystem>()->IsInGame() || !game.GetModel<ISlotGameModel>()->IsInTurn());
}

}  // namespace

QueuedPopUp::Entry::Entry(PopUpPriority what, Object& place, bool isOn)
    : Follower(place), what(what), isOn(isOn), player(Player()), begins(std::make_shared<Promised<bool>>(place)) {
  all.insert(std::ranges::upper_bound(all, what, {}, &Entry::what), this);
}

bool QueuedPopUp::Entry::MayBegin() const {
  const auto first = std::ranges::find(all, false, &Entry::isOn);
  if (first == all.end() || *first != this) return false;
  if (what == PopUpPriority::Purchase) return !QueuedPopUp::IsOn(PopUpPriority::Purchase) && MayShowPurchase();
  return !QueuedPopUp::IsOn() && HasRoom();
}

bool QueuedPopUp::Entry::HasRoom() const {
  return AreReelsAtRest() && ((what < PopUpPriority::LevelRush && what != PopUpPriority::LevelUp) || !IsCovered());
}

QueuedPopUp::QueuedPopUp(std::unique_ptr<Entry> entry) : entry_(std::move(entry)) {}
QueuedPopUp::QueuedPopUp(PopUpPriority what, Object& place) : QueuedPopUp(std::make_unique<Entry>(what, place, true)) {}
QueuedPopUp::QueuedPopUp(QueuedPopUp&&) noexcept = default;
QueuedPopUp& QueuedPopUp::operator=(QueuedPopUp&&) noexcept = default;
QueuedPopUp::~QueuedPopUp() = default;

bool QueuedPopUp::IsOn() {
  return std::ranges::any_of(Entry::all,
                             [](const Entry* entry) { return entry->isOn && entry->what != PopUpPriority::Level; });
}
bool QueuedPopUp::CoversReels() {
  return std::ranges::any_of(Entry::all, [](const Entry* entry) {
    return entry->isOn && entry->what != PopUpPriority::Level && entry->what != PopUpPriority::LevelRush;
  });
}
bool QueuedPopUp::MayOpenAtOnce() { return !IsOn() && AreReelsAtRest(); }
// Whether the result of a purchase may be shown now. The server may report a purchase before the first scene is loaded.
bool QueuedPopUp::MayShowPurchase() {
  const bool isThere = !GameApp::Interface().GetSystem<ISceneSystem>()->GetCurSceneName().empty();
  return isThere && !IsOn(PopUpPriority::Award) && !IsOn(PopUpPriority::Stamps) &&
         (AreReelsAtRest() || (MayOpen() && IsCovered()));
}
bool QueuedPopUp::IsHis() const { return entry_->player == Player(); }
bool QueuedPopUp::IsOn(PopUpPriority what) {
  return std::ranges::any_of(Entry::all, [what](const Entry* entry) { return entry->isOn && entry->what == what; });
}
bool QueuedPopUp::IsAwaited() { return !Entry::all.empty(); }
bool QueuedPopUp::IsAwaited(PopUpPriority what) { return std::ranges::count(Entry::all, what, &Entry::what) > 0; }
bool QueuedPopUp::IsNextReady() {
  const auto next = std::ranges::find(Entry::all, false, &Entry::isOn);
  return next != Entry::all.end() && (*next)->HasRoom();
}
bool QueuedPopUp::IsDue() { return IsOn() || std::ranges::any_of(Entry::all, &Entry::MayBegin); }

// Waits until it is this pop-up's turn. More urgent pop-ups may arrive at the same moment, so waits 20 ms at least.
Task<QueuedPopUp> WaitInPopUpQueue(PopUpPriority what, Object& place) {
  constexpr double kPause = 0.02;
  QueuedPopUp mine(std::make_unique<QueuedPopUp::Entry>(what, place, false));
  const auto begins = mine.entry_->begins;
  mine.entry_->looks = Every(
      place, kPause,
      [entry = mine.entry_.get()] {
        if (!entry->MayBegin()) return;
        entry->isOn = true;
        Cancel(entry->looks);
        // copies the pointer, because `Set` continues a task that may delete the entry
        std::shared_ptr(entry->begins)->Set(true);
      },
      Clocked::Real);
  co_await *begins;
  co_return mine;
}

Task<> Closed(Ref<UIPanel> panel) {
  const auto isAside = [](const UIPanel& each) {
    const auto* const popUp = dynamic_cast<const PopBackView*>(&each);
    return popUp && popUp->IsAside();
  };
  co_await Until(
      [=] { return !panel || panel->State() == PanelState::Closed || (panel->Leaving() && !isAside(*panel)); });
}
