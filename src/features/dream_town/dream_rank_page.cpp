#include "features/dream_town/dream_rank_page.h"

#include "features/dream_town/dearm_rank.h"

DearmRank* DreamRankPage::RankStrip() const {
  return _townList.size() > kRankPage ? _townList[kRankPage]->Get<DearmRank>() : nullptr;
}

void DreamRankPage::InitRank() {}
void DreamRankPage::TakeRankPoints(const PlatEvent::RankCommonAddPoint&) {}

void DreamRankPage::ShowDreamRank(int index) {
  ChangeBottomImg(index);
  dreamRank->SetActive(!BuildDreamModel::Instance().IsFinished());
}

void DreamRankPage::ChangeBottomImg(int index) {
  const bool isRank = index == kRankPage;
  dreamRank->SetActive(false);
  topStar->SetActive(!isRank);
  rank->SetActive(isRank);
  btn_down->SetActive(!isRank);
  top->Find("normal")->SetActive(!isRank);
  top->Find("rank")->SetActive(isRank);
}

void DreamRankPage::ShowTownDetail() {
  _showDetail = _showRankDetail = !_showDetail;
  buildDetail->SetActive(_showDetail);
  for (const Element<Node>* const part : {&dreamBuild, &buildBox, &dailyGift})
    (*part)->GetOrAdd<CanvasGroup>()->alpha = _showDetail ? 0 : 1;
}
void DreamRankPage::ShowRankDetail() { _showDetail = _showRankDetail = !_showRankDetail; }
