// Two panels for opened boxes: the boxes themselves, and the points that they bring to each town.

#include "api/panels/features.h"
#include "api/sound.h"
#include "features/dream_town/book_card.h"
#include "features/dream_town/dream_panels.h"
#include "features/dream_town/panel_ids.h"
#include "protocol/PlatData/dream_town.msg.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/system_view.h"

using namespace PlatEvent;
using msg::Sub;
namespace LayerID = Define::C_Layer::LayerID;

namespace {

constexpr int kPlaces = 4;
// Positions of one to four cards around the middle. The unit is the distance between two cards.
constexpr Vec2 kPositions[kPlaces][kPlaces] = {{{0, 0}},
                                               {{-0.5F, 0}, {0.5F, 0}},
                                               {{-0.5F, 0.5F}, {0.5F, 0.5F}, {0, -0.5F}},
                                               {{-0.5F, 0.5F}, {0.5F, 0.5F}, {-0.5F, -0.5F}, {0.5F, -0.5F}}};

void PlaceCard(Node& slot, int place, int count, Vec2 distance) {
  slot.anchoredPosition = kPositions[count - 1][place] * distance;
}
void RemoveAll(const Node& parent) {
  while (parent.ChildCount() > 0) parent.Child(0)->Destroy();
}

}  // namespace

class UIBuildDreamOpenBox1 : public SystemView {
  Elements<Node> slots_{*this, "nItem{}", kPlaces};  // one node for each kind of box
  Prototype<Node> pbItem{*this, "pbItem"};

  void OnOpen() override {
    constexpr int kFirstBox = 100011;
    constexpr float kShowTime = 2;
    constexpr Vec2 kDistance{300, 320};
    // The kinds of opened boxes, and the number of each.
    std::vector<std::pair<int, std::int64_t>> kinds;
    const auto& answer = *Data<UIBuildDreamOpenBox1Data>()->msg;
    for (std::size_t i = 0; i < answer.useItemID.size(); ++i) {
      const int kind = answer.useItemID[i] - kFirstBox;
      if (kind < 0 || kind >= kPlaces) continue;
      const std::int64_t count = i < answer.userItemNum.size() ? answer.userItemNum[i] : 1;
      const auto known = std::ranges::find(kinds, kind, [](const auto& each) { return each.first; });
      if (known == kinds.end())
        kinds.emplace_back(kind, count);
      else
        known->second += count;
    }
    for (Element<Node>& slot : slots_) slot->SetActive(false);
    for (std::size_t i = 0; i < kinds.size(); ++i) {
      const auto [kind, count] = kinds[i];
      PlaceCard(*slots_[kind], int(i), int(kinds.size()), kDistance);
      Show(*slots_[kind], kind, count);
    }
    GetSystem<ISoundSystem>()->PlaySound("bld_box_up");
    Sequence(*node)->AppendInterval(kShowTime)->OnComplete([self = Ref(this)] { self->End(); });
  }
  void Show(Node& slot, int kind, std::int64_t count) {
    constexpr float kGrowTime = 0.4F;
    slot.SetActive(true);
    RemoveAll(slot);
    Node& cell = *pbItem.Make(&slot);
    cell.SetLocalPosition({});
    for (int i = 0; i < kPlaces; ++i) cell.FindDeep("box" + std::to_string(i))->SetActive(i == kind);
    cell.FindDeep("num")->Get<Text>()->SetText(std::to_string(count));
    cell.scale = {0, 0, 1};
    ScaleTo(cell, 1, kGrowTime)->SetEase(Ease::OutBack);
  }
  void End() {
    const auto next = std::exchange(Data<UIBuildDreamOpenBox1Data>()->callBack, nullptr);
    CloseSelf();
    if (next) next();
  }
};
template const PanelClass& PanelOf<UIBuildDreamOpenBox1>();

class UIBuildDreamOpenBox2 : public SystemView {
  Elements<Node> slots_{*this, "nItem{}", kPlaces};
  Prototype<UIBuildDreamItemBox2> pbItem{*this, "pbItem"};

  enum class Next { Nothing, Stars, Ranking } next_ = Next::Nothing;

  // Decides which panel follows: new points in the ranking, or a town's new stars.
  void OnInit() override {
    for (Element<Node>& slot : slots_) slot->SetActive(false);
    for (const auto& town : Data<UIBuildDreamOpenBox2Data>()->addPoint) {
      if (town->addRankPoint < 1 && town->beforeLv == town->afterLv) continue;
      next_ = town->addRankPoint > 0 ? Next::Ranking : Next::Stars;
      break;
    }
  }
  void OnOpen() override { StartRoutine(Play()); }

  Task<> Play() {
    constexpr float kPause = 0.5F;
    const auto all = Data<UIBuildDreamOpenBox2Data>()->addPoint;
    for (std::size_t first = 0; first < all.size(); first += kPlaces)
      co_await ShowBatch(std::span(all).subspan(first, std::min<std::size_t>(kPlaces, all.size() - first)));
    co_await Sequence(*node)->AppendInterval(kPause)->Finished();
    End();
  }
  Task<> ShowBatch(std::span<const Sub<DreamBookAddPoint>> batch) {
    constexpr Vec2 kDistance{346, 500};
    constexpr float kSingleScale = 1.7F, kPause = 0.3F;
    const int count = int(batch.size());
    std::vector<Ref<UIBuildDreamItemBox2>> cards;
    for (int i = 0; i < kPlaces; ++i) {
      Node& slot = *slots_[i];
      slot.SetActive(i < count);
      RemoveAll(slot);
      if (i >= count) continue;
      PlaceCard(slot, i, count, kDistance);
      slot.scale = Vec3{1, 1, 1} * (count == 1 ? kSingleScale : 1);
      cards.emplace_back(pbItem.Make(&slot));
      cards.back()->node->SetLocalPosition({});
      cards.back()->UpdateItem(
          {.index = i, .info = batch[std::size_t(i)], .type = Data<UIBuildDreamOpenBox2Data>()->type});
    }
    co_await Until(
        [&cards] { return std::ranges::all_of(cards, [](const auto& card) { return card->IsPlayFinish; }); });
    co_await Sequence(*node)->AppendInterval(kPause)->Finished();
  }

  void End() {
    const auto data = Data<UIBuildDreamOpenBox2Data>();
    auto callBack = std::exchange(data->callBack, nullptr);
    const Next next = next_;
    CloseSelf();
    if (next == Next::Ranking)
      LayerManager::OpenPanel(LayerID::UIBuildDreamOpenBox4,
                              UIBuildDreamOpenBox4Data{.info = data->rankPointAdd, .callBack = std::move(callBack)});
    else if (next == Next::Stars)
      LayerManager::OpenPanel(
          LayerID::UIBuildDreamOpenBox3,
          UIBuildDreamOpenBox3Data{
              .finalRewardInfo = data->finalRewardInfo, .addPoint = data->addPoint, .callBack = std::move(callBack)});
    else if (callBack)
      callBack();
  }
};
template const PanelClass& PanelOf<UIBuildDreamOpenBox2>();
