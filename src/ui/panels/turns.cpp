#include "ui/panels/turns.h"

#include "api/account.h"
#include "api/game_app.h"
#include "api/scene.h"
#include "api/slot.h"
#include "engine/frame.h"
#include "engine/input.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/open_panels.h"
#include "ui/popup/pop_back_view.h"

struct Turn::Entry final : Follower {
  Entry(Comes what, Object& place, bool isOn);
  ~Entry() { OwnerDestroyed(); }
  void OwnerDestroyed() override {
    std::erase(all, this);
    Cancel(looks);
  }
  bool MayBegin() const;

  Comes what;
  bool isOn;
  std::int64_t player;
  std::shared_ptr<Promised<bool>> begins;
  TimerId looks;

  static std::vector<Entry*>& all;  // in the order of the queue
};
std::vector<Turn::Entry*>& Turn::Entry::all = *new std::vector<Entry*>;  // never destroyed: some turns end at exit

namespace {

std::int64_t Player() {
  const Ref<IAccountModel> account = GameApp::Interface().GetModel<IAccountModel>();
  return account ? account->UserID() : -1;
}

// The player is entering or leaving a machine, or it is still being downloaded.
bool IsChangingPlace() {
  return LayerManager::IsShown("UILoadingTable") || LayerManager::IsShown("UILoadingFeatureTable");
}

// Nothing opens during a change of scenes, which would close it, after a logout, or during a press, which would end on
// it.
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

Turn::Entry::Entry(Comes what, Object& place, bool isOn)
    : Follower(place), what(what), isOn(isOn), player(Player()), begins(std::make_shared<Promised<bool>>(place)) {
  all.insert(std::ranges::upper_bound(all, what, {}, &Entry::what), this);
}

bool Turn::Entry::MayBegin() const {
  const auto first = std::ranges::find(all, false, &Entry::isOn);
  if (first == all.end() || *first != this) return false;
  if (what == Comes::Purchase) return !Turn::IsOn(Comes::Purchase) && MayShowBought();
  return !Turn::IsOn() && AreReelsAtRest() && ((what < Comes::LevelRush && what != Comes::LevelUp) || !IsCovered());
}

Turn::Turn(std::unique_ptr<Entry> entry) : entry_(std::move(entry)) {}
Turn::Turn(Comes what, Object& place) : Turn(std::make_unique<Entry>(what, place, true)) {}
Turn::Turn(Turn&&) noexcept = default;
Turn& Turn::operator=(Turn&&) noexcept = default;
Turn::~Turn() = default;

bool Turn::IsOn() {
  return std::ranges::any_of(Entry::all, [](const Entry* entry) { return entry->isOn && entry->what != Comes::Level; });
}
bool Turn::CoversReels() {
  return std::ranges::any_of(Entry::all, [](const Entry* entry) {
    return entry->isOn && entry->what != Comes::Level && entry->what != Comes::LevelRush;
  });
}
bool Turn::MayOpenAtOnce() { return !IsOn() && AreReelsAtRest(); }
// The server may report a purchase before the first scene is there.
bool Turn::MayShowBought() {
  const bool isThere = !GameApp::Interface().GetSystem<ISceneSystem>()->GetCurSceneName().empty();
  return isThere && !IsOn(Comes::Award) && !IsOn(Comes::Stamps) && (AreReelsAtRest() || (MayOpen() && IsCovered()));
}
bool Turn::IsHis() const { return entry_->player == Player(); }
bool Turn::IsOn(Comes what) {
  return std::ranges::any_of(Entry::all, [what](const Entry* entry) { return entry->isOn && entry->what == what; });
}
bool Turn::IsAwaited() { return !Entry::all.empty(); }
bool Turn::IsAwaited(Comes what) { return std::ranges::count(Entry::all, what, &Entry::what) > 0; }
bool Turn::IsDue() { return IsOn() || std::ranges::any_of(Entry::all, &Entry::MayBegin); }

// Checks after 20 ms for the first time, so that what comes at the same moment is queued, too. Not later: after a turn,
// a press on SPIN may have to wait for this.
Task<Turn> MyTurn(Comes what, Object& place) {
  constexpr double kLook = 0.02;
  Turn mine(std::make_unique<Turn::Entry>(what, place, false));
  const auto begins = mine.entry_->begins;
  mine.entry_->looks = Every(
      place, kLook,
      [entry = mine.entry_.get()] {
        if (!entry->MayBegin()) return;
        entry->isOn = true;
        Cancel(entry->looks);
        std::shared_ptr(entry->begins)->Set(true);  // this may delete the entry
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
