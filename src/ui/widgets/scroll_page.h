#pragma once

#include "engine/ui/scroll_view.h"

// Turns a scroll view into pages: each child of its content is a page, and a swipe leads to the next page. At rest,
// only the visible page is active.
class ScrollPage : public Component {
 public:
  using ScrollPageChangeEvent = Notice<int, int>;  // number of pages, and index of the current one

  float smooting = 4;  // speed of the movement
  float offSet = 0;    // in pixels: a shorter swipe doesn't turn the page

  void SetPage(int pageIndex, bool bAnim = true);  // `bAnim` has no effect: the pages always move
  void SetNextPage(bool bAnim = true) { SetPage(GetCurrentPageIndex() + 1, bAnim); }
  void SetLastPage(bool bAnim = true) { SetPage(GetCurrentPageIndex() - 1, bAnim); }
  int GetPageCount() const { return int(pages.size()); }
  int GetCurrentPageIndex() const { return currentPageIndex; }
  int AddPageChangeListener(ScrollPageChangeEvent::Call listener) { return mOnPageChanged.Add(std::move(listener)); }
  void RemovePageChangeListener(int listener) { mOnPageChanged.Remove(listener); }
  void ControlShowPage();  // activates only the current page
  void ControlShowAllPage();
  void UpdatePages();  // counts the content's children again
  void ChangePage(int pageIndex);

  void OnWake() override;
  void OnEnable() override { StartRoutine(ShowWhenAtRest()); }
  void OnFrame() override;
  void CopyFrom(const Component& other) override;

 private:
  void EndDrag(const PointerEvent& event);
  Task<> ShowWhenAtRest();

  Ref<ScrollView> scrollRect;
  std::vector<float> pages;  // positions of the pages, from 0 to 1
  int currentPageIndex = 0;
  float targethorizontal = 0;
  bool isDrag = false;
  double startime = 0;
  ScrollPageChangeEvent mOnPageChanged;
};
