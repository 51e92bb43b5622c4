#include "ui/widgets/scroll_page.h"

#include "engine/frame.h"
#include "engine/log.h"

namespace {

constexpr double kLayoutDelay = 0.1;  // seconds to wait at the start, until the layout has placed the pages
constexpr double kCheckInterval = 1;  // seconds between two checks whether the pages have stopped
constexpr float kAtRest = 0.01f;

}  // namespace

void ScrollPage::OnWake() {
  scrollRect = node->GetOrAdd<ScrollView>();
  startime = Time::Now();
  scrollRect->onBeginDrag.Add(*this, [this](const PointerEvent&) {
    isDrag = true;
    LogInfo("ScrollPage ControlShowAllPage:" + std::to_string(currentPageIndex));
    ControlShowAllPage();
  });
  scrollRect->onEndDrag.Add(*this, [this](const PointerEvent& event) { EndDrag(event); });
}

void ScrollPage::EndDrag(const PointerEvent& event) {
  isDrag = false;
  scrollRect->Stop();
  const float way = event.position.x - event.pressPosition.x;
  const int turn = std::abs(way) < offSet ? 0 : way < 0 ? 1 : -1;
  ChangePage(currentPageIndex + turn);
}

void ScrollPage::OnFrame() {
  if (Time::Now() - startime < kLayoutDelay) return;
  UpdatePages();
  if (isDrag || pages.empty()) return;
  const float at = scrollRect->HorizontalPosition();
  scrollRect->SetHorizontalPosition(Lerp(at, targethorizontal, std::clamp(Time::Delta() * smooting, 0.f, 1.f)));
}

void ScrollPage::UpdatePages() {
  const int count = scrollRect->content ? scrollRect->content->ChildCount() : 0;
  if (count == GetPageCount()) return;
  pages.clear();
  for (int i = 0; i < count; ++i) pages.push_back(count > 1 ? float(i) / float(count - 1) : 0);
  isDrag = false;
  if (count > 0) currentPageIndex = std::min(currentPageIndex, count - 1), targethorizontal = pages[currentPageIndex];
}

void ScrollPage::ChangePage(int pageIndex) {
  if (pages.empty()) return;
  currentPageIndex = std::clamp(pageIndex, 0, GetPageCount() - 1);
  scrollRect->content->Child(currentPageIndex)->SetActive(true);
  targethorizontal = pages[currentPageIndex];
  mOnPageChanged(GetPageCount(), currentPageIndex);
}

void ScrollPage::SetPage(int pageIndex, bool) {
  LogInfo("ScrollPage SetPage:" + std::to_string(pageIndex));
  isDrag = false;
  UpdatePages();
  ChangePage(pageIndex);
}

void ScrollPage::ControlShowPage() {
  for (int i = 0; i < scrollRect->content->ChildCount(); ++i)
    scrollRect->content->Child(i)->SetActive(i == currentPageIndex);
}
void ScrollPage::ControlShowAllPage() {
  for (int i = 0; i < scrollRect->content->ChildCount(); ++i) scrollRect->content->Child(i)->SetActive(true);
}

Task<> ScrollPage::ShowWhenAtRest() {
  for (float last = 0;;) {
    co_await Seconds(kCheckInterval);
    if (!scrollRect->content) continue;
    const float at = scrollRect->HorizontalPosition();
    if (std::abs(at - std::exchange(last, at)) < kAtRest && !isDrag) ControlShowPage();
  }
}

void ScrollPage::CopyFrom(const Component& other) {
  const auto& from = static_cast<const ScrollPage&>(other);
  smooting = from.smooting, offSet = from.offSet;
}
