#include "slot/tools/news_plate.h"

#include <deque>
#include <set>

#include "api/bases.h"
#include "api/config_texts/road.h"
#include "api/guide.h"
#include "api/parts.h"
#include "api/pop_scene.h"
#include "api/pop_ui.h"
#include "api/slot.h"
#include "api/theme_tools.h"
#include "engine/element.h"
#include "engine/time.h"
#include "engine/tween.h"
#include "slot/events/bars.h"
#include "slot/systems/turn.h"
#include "ui/panels/turns.h"
#include "ui/popup/pop_scene_manager.h"

using ToolID = Define::C_UILobby::LobbyBtnIDEnum;

namespace {

// One for each machine. Several news come one after the other.
class UINewsPlate : public AbstractMonoController {
 public:
  void Add(News news) {
    if (news.isOfAutoPlay) told.insert(news.feature);
    waiting_.push_back(std::move(news));
    if (!isShowing_) StartRoutine(ShowAll());
  }
  std::set<ToolID> told;  // since automatic play has begun

 private:
  Element<Button> Plate{*this, "Plate"};
  Element<Image> Picture{*this, "Picture"};
  Element<Text> lName{*this, "lName"}, lWords{*this, "lWords"};
  std::deque<News> waiting_;
  std::function<void()> open_;
  bool isShowing_ = false;

  void OnListenButton() override {
    Plate->Click([this] {
      const auto open = std::exchange(open_, nullptr);
      if (!open) return;
      node->GetOrAdd<CanvasGroup>()->Set(false);
      open();
    });
  }

  // Who stops between two spins is shown it at once; amid one, it comes at its end.
  void OnListenEvent() override {
    Listen<AutoSpinChangeEvent>([this](const AutoSpinChangeEvent& event) {
      if (!event.IsStart && !told.empty()) StartRoutine(OpenWaiting());
    });
  }
  Task<> OpenWaiting() {
    co_await Until([this] { return told.empty() || GetSystem<ISlotGameSystem>()->MayBegin(); });
    if (told.empty()) co_return;
    const Turn mine = co_await MyTurn(Comes::AfterSpin, *this);
    if (told.empty() || GetModel<ISlotGameModel>()->IsAutoSpin()) co_return;
    told.clear();
    GetSystem<IPopUISystem>()->PopSceneUI(PopScene::SpinFinish);
    co_await Until([] { return PopSceneManager::Instance().CheckPopSceneFinish(PopScene::SpinFinish); });
  }

  // The points of the last spin still lie there for a moment.
  Task<> ShowAll() {
    constexpr double kPointsLeave = 2, kStays = 5;
    constexpr float kFades = 0.3F;
    isShowing_ = true;
    auto* const group = node->GetOrAdd<CanvasGroup>();
    for (; !waiting_.empty(); waiting_.pop_front()) {
      Draw(waiting_.front());
      group->Set(false);
      co_await Seconds(kPointsLeave);
      group->Set(true);
      group->alpha = 0;
      FadeTo(*group, 1, kFades);
      co_await Seconds(kStays);
      co_await FadeTo(*group, 0, kFades)->Finished();
      group->Set(false);
    }
    isShowing_ = false;
  }
  void Draw(const News& news) {
    open_ = news.open;
    lName->SetText(GetModel<IRookieModel>()->GetRookieInfoCfg(int(news.feature)).name);
    lWords->SetText(news.words);
    GetSystem<IRookieRoadSystem>()->ShowRookieRoadImg(int(news.feature), *Picture);
  }
};

// None where there are no tools.
Node* PlaceOfNews() {
  Node* const layer = System<IThemeToolSystem>()->NodeTip();
  return layer ? layer->Find("Points") : nullptr;
}
UINewsPlate* PlateIn(Node& place) { return place.GetBelow<UINewsPlate>(Inactive::Include); }

}  // namespace

bool IsNewsPlaceTaken() {
  const Node* const place = PlaceOfNews();
  if (!place) return false;
  const auto lies = [strip = place->WorldRect()](const Node* other) {
    return other->ActiveSelf() && strip.Overlaps(other->WorldRect());
  };
  for (const Node* const plate : place->Children())
    if (const auto* const group = plate->Get<CanvasGroup>(); group && group->alpha > 0 && lies(plate)) return true;
  return std::ranges::any_of(place->Parent()->Children(),
                             [&](const Node* other) { return other != place && lies(other); });
}

void ShowNews(News news) {
  Node* const place = PlaceOfNews();
  if (!place) return;
  UINewsPlate* plate = PlateIn(*place);
  if (!plate) plate = ResLoader::Allocate(*place)->Instantiate<UINewsPlate>("UINewsPlate", place).Get();
  if (plate) plate->Add(std::move(news));
}

bool WaitsForAutoPlay(ToolID feature, const char* words) {
  Node* const place = PlaceOfNews();
  UINewsPlate* const plate = place ? PlateIn(*place) : nullptr;
  if (!Model<ISlotGameModel>()->IsAutoSpin()) {
    if (plate) plate->told.erase(feature);
    return false;
  }
  if (!plate || !plate->told.contains(feature)) ShowNews({.feature = feature, .words = words, .isOfAutoPlay = true});
  return true;
}
