// The challenge's pass: a free reward for each of its levels, and another one for those who have bought it.

#include "api/connection.h"
#include "api/mission.h"
#include "api/notify.h"
#include "api/panel_ids.h"
#include "api/plat.h"
#include "api/shop.h"
#include "base/texts.h"
#include "features/challenge/blevel_system.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/goods_cell.h"
#include "ui/widgets/whole_list.h"

using namespace PlatEvent;

class UIChallengePassInfo_Merge : public SystemView {
  Element<Button> CloseBtn{*this, "CloseBtn"}, BuyBtn{*this, "BuyBtn"}, CollectBtn{*this, "CollectBtn"};
  Element<Text> StarValue{*this, "StarValue"}, lLevel{*this, "lLevel"};
  Element<Image> Fill{*this, "Fill"};
  Element<Node> list_{*this, "Rows"};
  Prototype<Node> pbLevel{*this, "pbLevel"};
  std::vector<std::pair<msg::Sub<PassLevelCfg>, Ref<Node>>> rows_;
  bool isAsked_ = false;

 public:
  UIChallengePassInfo_Merge() { BNeedShowSound = true; }

 private:
  void OnInit() override {
    ScrollWholeList(*list_);
    pbLevel.Original()->SetActive(false);
    const auto cfg = GetModel<IPlatModel>()->PlatCfg();
    if (!cfg || !cfg->challengePassInfo) return;
    for (const auto& level : cfg->challengePassInfo->levelCfgs) {
      if (level->lv < 1) continue;
      Node* const row = pbLevel.Make(list_.Get());
      row->Find("Number/Text")->Get<Text>()->SetText(std::to_string(*level->lv));
      if (!level->normalCfg.empty()) row->Find("Free/Cell")->GetOrAdd<GoodsCell>()->Show(*level->normalCfg.front());
      if (!level->plusCfg.empty()) row->Find("Golden/Cell")->GetOrAdd<GoodsCell>()->Show(*level->plusCfg.front());
      rows_.emplace_back(level, row);
    }
    UpdateUI();
  }
  void OnListenButton() override {
    CloseBtn->Click([this] { ClickCloseButton(); });
    BuyBtn->Click([] { BLevelSystem::Instance().BuyPass(); });
    CollectBtn->Click([this] { Collect(); });
  }
  void CloseButton() override { CloseSelf(); }
  void OnListenEvent() override {
    Listen<ChallengePassEvent>([this](const ChallengePassEvent&) { UpdateUI(); });
    Listen<RspNotifyPayResultEvent>([this](const RspNotifyPayResultEvent&) { GetNet<IPlatNet>()->ReqChallengePass(); });
    Listen<RspGetPlatInfoEvent>([this](const RspGetPlatInfoEvent&) { GetNet<IPlatNet>()->ReqChallengePass(); });
    Listen<RspCollectPassAwardEvent>([this](const RspCollectPassAwardEvent& event) {
      if (std::exchange(isAsked_, false)) GetSystem<INotifySystem>()->GetAwardByReward(event.Msg->rewards);
    });
  }

  void Collect() {
    constexpr double kPatience = 5;
    constexpr int kAll = -1, kPass = 3;
    if (std::exchange(isAsked_, true)) return;
    GetNet<IPlatNet>()->RsqCollectPass(kAll, 1, kPass);
    After(kPatience, [this] { isAsked_ = false; });
  }

  void UpdateUI() {
    const auto his = BLevelModel::Instance().UserPassInfo;
    if (!his || rows_.empty()) return;
    const bool isGolden = his->plusFlag == 1;
    const auto next = std::ranges::find_if(rows_, [&](const auto& row) { return row.first->exp > his->exp; });
    const int needed = next == rows_.end() ? *rows_.back().first->exp : *next->first->exp;
    lLevel->SetText(std::to_string(*his->lv));
    StarValue->SetText(std::to_string(*his->exp) + "/" + std::to_string(needed));
    Fill->SetFill(float(*his->exp) / float(std::max(needed, 1)));
    for (const auto& [level, row] : rows_) {
      const bool isReached = level->exp <= his->exp;
      const auto show = [&row = *row, isReached](const char* side, bool isOpen, bool isCollected) {
        Node& place = *row.Find(side);
        place.Find("Ready")->SetActive(isReached && isOpen && !isCollected);
        place.Find("Done")->SetActive(isCollected);
        place.Find("Lock")->SetActive(!isOpen);
      };
      show("Free", true, IMissionSystem::IsLevelReceive(his->normalStatus, level->lv));
      show("Golden", isGolden, IMissionSystem::IsLevelReceive(his->plusStatus, level->lv));
      row->Find("Number/Reached")->SetActive(isReached);
    }
    const auto offer = BLevelSystem::Instance().GoldenPass();
    BuyBtn->Show(!isGolden && offer);
    if (offer) BuyBtn->SetCaption("$" + TextOf(*offer->price) + " GOLDEN PASS");
    CollectBtn->SetInteractable(BLevelSystem::Instance().PassRewards() > 0);
  }
};
template const PanelClass& PanelOf<UIChallengePassInfo_Merge>();
