#include "features/lobby/ui_lobby_notice.h"

#include <set>

#include "api/lobby_changes.h"
#include "engine/log.h"
#include "engine/tween.h"
#include "features/lobby/banners.h"

namespace {

constexpr Vec2 kPage{543, 192};
// Seconds between creating two pages, so that not all pages are created in the same frame.
constexpr float kBuildPause = 0.16F;

}  // namespace

void UILobbySubNotice::SetId(int id) {
  const std::string number = std::to_string(id);
  LogInfo("UILobbySubNotice RefreshPrefab: " + number);
  if (banner_) banner_->Destroy();
  id_ = id;
  banner_ = mResLoader->Instantiate("UILobbySubNotice" + number, transformPr.Get(), "modules_lobbysubnotice_" + number);
  if (!banner_) return LogError("UILobbySubNotice Not Exist: " + number);
  banner_->scale = {1, 1, 1};
  banner_->SetLocalPosition({});
  BindBanner(*banner_, id);
}

// The banner of this sale shows the multiplier of the store's largest pack.
void UILobbySubNotice::OnListenEvent() {
  constexpr int kMoreForLargerPacks = 3010;
  Listen<ShowStoreCoinGearEvent>([this](const ShowStoreCoinGearEvent&) {
    if (id_ == kMoreForLargerPacks) SetId(id_);
  });
}

void UILobbyNotice::InitParentScrollView(ScrollView& list, std::function<void()> onSwipe) {
  // Lets a drag that begins on a banner scroll the list, too.
  Strip->onBeginDrag.Add(list, [&list](const PointerEvent& event) { list.OnBeginDrag(event); });
  Strip->onDrag.Add(list, [&list](const PointerEvent& event) { list.OnDrag(event); });
  Strip->onEndDrag.Add(list, [&list](const PointerEvent& event) { list.OnEndDrag(event); });
  Loop().SetEndDragCallBack(std::move(onSwipe));
  Loop().SetMoveLabelCallback([this](int index) { SetLabel(index); });
}

void UILobbyNotice::InitLobbyNotice(const std::vector<int>& ids) {
  if (_sequenceTheme) _sequenceTheme->Kill();
  for (const Ref<Node>& page : list_) page->Destroy();
  for (const PointLabel& point : label_) point.obj->Destroy();
  list_.clear(), label_.clear();
  Loop().totalAds = 0;  // stops the automatic scrolling until all pages exist
  Strip->horizontal = ids.size() != 1;
  Node& content = *Strip->content;
  content.anchorMin = content.anchorMax = content.pivot = {0, 1};
  content.anchoredPosition = {};
  content.sizeDelta = {0, kPage.y};
  if (ids.empty()) return;

  // For endless scrolling, `ids` begins with a copy of the last banner. So the row starts at the second page.
  const std::size_t atOnce = std::min<std::size_t>(ids.size(), 2);
  for (std::size_t i = 0; i < atOnce; ++i) AddPage(ids[i]);
  if (atOnce > 1) Strip->SetContentPosition({-kPage.x, 0});
  _sequenceTheme = Sequence(*this);
  for (std::size_t i = atOnce; i < ids.size(); ++i)
    _sequenceTheme->AppendInterval(kBuildPause)->AppendCallback([this, id = ids[i]] { AddPage(id); });
  _sequenceTheme->AppendInterval(kBuildPause)->AppendCallback([this] { Loop().Init(); });

  const std::size_t banners = std::set<int>(ids.begin(), ids.end()).size();
  for (std::size_t i = 0; banners > 1 && i < banners; ++i) {
    Node* const point = dot->Copy(labelTrans.Get());
    point->scale = {1, 1, 1};
    point->SetActive(true);
    label_.push_back({point, point->Child(0)});
  }
}

void UILobbyNotice::AddPage(int id) {
  const auto page = mResLoader->Instantiate<UILobbySubNotice>("UILobbySubNotice", Strip->content.Get());
  if (!page) return;
  Node& place = *page->node;
  place.anchorMin = place.anchorMax = place.pivot = {0, 1};
  place.sizeDelta = kPage;
  place.anchoredPosition = {kPage.x * float(list_.size()), 0};
  page->SetId(id);
  list_.push_back(&place);
  place.name = "UILobbySubNotice" + std::to_string(id);
  Strip->content->sizeDelta.x = kPage.x * float(list_.size());
}

void UILobbyNotice::SetLabel(int index) {
  for (std::size_t i = 0; i < label_.size(); ++i)
    if (label_[i].light) label_[i].light->SetActive(index == int(i) + 1);
}
