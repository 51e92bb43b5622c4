#include "features/machine_pass/pass_board.h"

#include "base/texts.h"
#include "features/machine_pass/machine_look.h"
#include "features/machine_pass/new_slots_pass_model.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/machine_pass.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "ui/coins/coins.h"

void PassBoardView::SetData(int themeID, int index, std::function<void()> goOn) {
  themeID_ = themeID, index_ = index;
  MachineLook{themeID}.Show(*Icon, *loader_, "host");
  GoBtn->Click(std::move(goOn));
}

void PassBoardView::UpdateView() {
  NewSlotsPassSystem& passes = NewSlotsPassSystem::Instance();
  const MissionPart part(themeID_);
  missionDes->SetText(passes.GetMissionDes(themeID_));
  exTxt->SetText("+" + std::to_string(passes.GetCurMissionStars(themeID_)));
  missionFill->SetFill(part.part);
  missionTxt->SetText(part.Text());
  ShowLevel();
}

// Shows the stars for the next level. After the last level, more stars win the last reward again.
void PassBoardView::ShowLevel() {
  NewSlotsPassSystem& passes = NewSlotsPassSystem::Instance();
  const auto& userPass = passes.Cycle(themeID_, index_);
  const auto& levels = passes.ConfigOf(themeID_, index_).levelCfgs;
  const int top = passes.GetPassMaxLv(themeID_);
  const auto starsFor = [&](int level) { return *levels.at(std::size_t(level))->exp; };
  const bool isAtTop = userPass.lv >= top;
  int has = 0, needed = 0;
  if (isAtTop) {
    needed = NewSlotsPassModel::Instance().PubCfgs().at(themeID_)->up20Star;
    has = userPass.exp + (top - userPass.lv) * needed - starsFor(top);
    const auto& rewards = levels.at(std::size_t(top))->allRewardCfg;
    const bool isThere = rewards.size() > kPlusTrack && !rewards[kPlusTrack]->goodsCfg.empty();
    const std::int64_t coins = isThere ? *rewards[kPlusTrack]->goodsCfg.back()->num : 0;
    goldTxt->SetText(Coins::TransSymbolValue(coins, 3));
  } else {
    has = userPass.exp - starsFor(userPass.lv);
    needed = starsFor(userPass.lv + 1) - starsFor(userPass.lv);
    nextLvText->SetText(std::to_string(userPass.lv + 1));
  }
  gold->SetActive(isAtTop);
  badge_->SetActive(!isAtTop);
  passTxt->SetText(FormatText("{0}/{1}", has, needed));
  passFill->SetFill(float(has) / float(std::max(needed, 1)));
}

void PassPuzzleNodeView::SetBtn(std::function<void()> open) { Btn->Click(std::move(open)); }
void PassPuzzleNodeView::UpdateFill(int themeID) {
  const int has = NewSlotsPassSystem::Instance().SawPuzzleProgress(themeID);
  const auto all = int(NewSlotsPassModel::Instance().NewSlotsInfos().at(themeID)->cardInfo.size());
  Txt->SetText(FormatText("{0}/{1}", has, all));
  Fill->SetFill(float(has) / float(std::max(all, 1)));
}
