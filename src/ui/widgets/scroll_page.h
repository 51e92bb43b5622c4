#pragma once

#include "engine/ui/scroll_view.h"

// Divides a scroll view into pages. A swipe leads to the next page.
class ScrollPage : public Component {
 public:
  using ScrollPageChangeEvent = Notice<int, int>;  // called with the number of pages, and the index of the current one

  float smooting = 4;  // how fast the view moves to the next page
  float offSet = 0;    // in pixels; a swipe that is shorter than this doesn't turn the page

  // moves to a page; `bAnim` has no effect, since the view always moves smoothly
  void SetPage(int pageIndex, bool bAnim = true);
  void SetNextPage(bool bAnim = true) { SetPage(GetCurrentPageIndex() + 1, bAnim); }
  void SetLastPage(bool bAnim = true) { SetPage(GetCurrentPageIndex() - 1, bAnim); }
  int GetPageCount() const { return int(pages.size()); }
  int GetCurrentPageIndex() const { return currentPageIndex; }
  int AddPageChangeListener(ScrollPageChangeEvent::Call listener) { return mOnPageChanged.Add(std::move(listener)); }
  void RemovePageChangeListener(int listener) { mOnPageChanged.Remove(listener); }
  void ControlShowPage();  // deactivates all pages except for the current one
  void ControlShowAllPage();
  void UpdatePages();  // call it after pages were added or removed
  void ChangePage(int pageIndex);

  void OnWake() override;
  void OnEnable() override { StartRoutine(ShowWhenAtRest()); }
  void OnFrame() override;
  void CopyFrom(const Component& other) override;

 private:
  void EndDrag(const PointerEvent& event);
  Task<> ShowWhenAtRest();

  Ref<ScrollView> scrollRect;
  std::vector<float> pages;  // for each page: its scroll position, from 0 to 1
  int currentPageIndex = 0;
  float targethorizontal = 0;
  bool isDrag = false;
  double startime = 0;
  ScrollPageChangeEvent mOnPageChanged;
};
