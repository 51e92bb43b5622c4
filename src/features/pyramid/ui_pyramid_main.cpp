#include "api/activities.h"
#include "base/texts.h"
#include "features/pyramid/pyramid_pass.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "ui/coins/coins.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/goods_cell.h"
#include "ui/widgets/time_left_update.h"

using namespace PlatEvent;

// The pyramid's page: how to get points, and the rewards of all levels.
class UIPyramidMain : public SystemView {
  static constexpr int kKinds = 4;
  Element<Button> BtnClose{*this, "BtnClose"}, BtnAward{*this, "BtnAward"};
  Element<Image> spPro{*this, "spPro"};
  Element<Text> StarValue{*this, "StarValue"}, lCurMult{*this, "lCurMult"}, lNeedBet{*this, "lNeedBet"},
      TimeText{*this, "TimeText"};
  Element<GoodsCell> nextReward{*this, "nextReward"};
  Element<Node> Rows{*this, "Rows"}, nAwardTip{*this, "nAwardTip"}, Finish{*this, "Finish"};
  Elements<Text> points_{*this, "lPoint{}", kKinds}, basePoints_{*this, "Old_lPoint{}", kKinds},
      multipliers_{*this, "Mul_lPoint{}", kKinds};

 public:
  UIPyramidMain() { NeedOpenAnim = BNeedShowSound = true; }

 private:
  void OnListenButton() override {
    BtnClose->Click([this] { ClickCloseButton(); });
    BtnAward->Click([this] { nAwardTip->SetActive(!nAwardTip->ActiveSelf()); });
  }
  void CloseButton() override { CloseSelf(); }

  void OnInit() override {
    constexpr int kDigits = 9;
    const PyramidPass pass = PyramidPass::Now();
    if (!pass) return After(0, [this] { CloseSelf(); }), void();
    const double times = PyramidPass::Multiplier();
    lCurMult->SetText(TextOf(times) + "X");
    lNeedBet->SetText("Points are multiplied with bets of " + Coins::TransGoldValue(pass.cfg->betShow, kDigits) +
                      " or more");
    for (int i = 0; i < kKinds; ++i) {
      const int points = std::size_t(i) < pass.cfg->basePoint.size() ? pass.cfg->basePoint[std::size_t(i)] : 0;
      points_[i]->SetText(TextOf(times * points));
      basePoints_[i]->SetText(std::to_string(points));
      basePoints_[i]->Show(times > 1);
      multipliers_[i]->SetText(TextOf(times) + "X");
    }
    TimeText->node->GetOrAdd<TimeLeftUpdate>()->InitData(
        GetSystem<ICLevelSystem>()->CLevelEndTime(CLevel::Pyramid),
        [this](const std::string& text, std::chrono::seconds) { TimeText->SetText(text); }, [this] { CloseSelf(); },
        true);
    spPro->SetFill(pass.Progress());
    StarValue->SetText(pass.ProgressText());
    if (const auto goods = PyramidPass::RewardOf(pass.Next(), PyramidPass::kFree); !goods.empty())
      nextReward->Show(*goods.front());
    nextReward->ShowAsCollected(pass.IsAtEnd());
    Finish->SetActive(pass.IsAtEnd());
    for (const auto& level : pass.cfg->passCfg->levelCfgs)
      if (level->lv > 0) AddLevel(pass, *level);
  }
  // Scrolls to the player's level.
  void OnOpen() override {
    const PyramidPass pass = PyramidPass::Now();
    auto* const view = Rows->GetAbove<ScrollView>();
    if (!pass || !view) return;
    const float levels = float(pass.cfg->passCfg->levelCfgs.size()) - 1;
    After(0.05, [view = Ref(view), part = std::min(1.F, float(pass.player->lv) / levels)] {
      if (view) view->SetVerticalPosition(1 - part);
    });
  }

  void AddLevel(const PyramidPass& pass, const PassLevelCfg& level) {
    const Ref<Node> row = mResLoader->Instantiate("UIPyramidLevel", Rows.Get());
    if (!row) return;
    const bool isReached = pass.player->lv >= level.lv;
    row->Find("lLevel")->Get<Text>()->SetText(TextOf(*level.lv));
    row->Find("reached")->SetActive(isReached);
    row->Find("isBig")->SetActive(level.bigOrSmall == 1);
    for (const int track : {PyramidPass::kFree, PyramidPass::kGold}) {
      const std::string name = track == PyramidPass::kFree ? "free" : "gold";
      const auto goods = PyramidPass::RewardOf(level, track);
      row->Find(name)->SetActive(!goods.empty());
      if (goods.empty()) continue;
      auto* const cell = row->Find(name + "/Cell")->GetOrAdd<GoodsCell>();
      cell->Show(*goods.front());
      const bool isCollected = pass.IsCollected(level.lv, track);
      const bool isOwned = track == PyramidPass::kFree || pass.player->plusFlag == 1;
      row->Find(name + "/done")->SetActive(isCollected);
      row->Find(name + "/due")->SetActive(isReached && isOwned && !isCollected);
      if (track == PyramidPass::kGold) row->Find(name + "/lock")->SetActive(!isOwned);
    }
  }
};
template const PanelClass& PanelOf<UIPyramidMain>();
