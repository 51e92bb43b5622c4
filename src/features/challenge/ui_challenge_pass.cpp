// The challenge's pass. Each level has a free reward, and a golden one for players who have bought the golden pass.

#include "api/connection.h"
#include "api/mission.h"
#include "api/plat_config.h"
#include "api/plat_net.h"
#include "api/shop.h"
#include "base/texts.h"
#include "engine/frame.h"
#include "engine/ui.h"
#include "features/challenge/blevel_model.h"
#include "features/challenge/blevel_skin.h"
#include "features/challenge/blevel_system.h"
#include "features/challenge/challenge_events.h"
#include "features/challenge/challenge_panels.h"
#include "features/challenge/messages.h"
#include "features/challenge/panel_ids.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/pass_awards.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/panels/button_request.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/open_panels.h"
#include "ui/widgets/key_badge.h"
#include "ui/widgets/pass_side.h"
#include "ui/widgets/pass_strip.h"

using namespace PlatEvent;
namespace LayerID = Define::C_Layer::LayerID;

static std::string GoldenPassCaption() {
  const auto offer = BLevelSystem::Instance().GoldenPass();
  return offer ? "$" + TextOf(*offer->price) + " GOLDEN PASS" : "";
}

class UIChallengePassInfo_Merge : public BLevelView {
  Element<Button> CloseBtn{*this, "CloseBtn"}, BuyBtn{*this, "BuyBtn"};
  Element<Text> StarValue{*this, "StarValue"}, lLevel{*this, "lLevel"};
  Element<Image> Fill{*this, "Fill"};
  Element<Node> list_{*this, "Rows"}, Bottom{*this, "Bottom"};
  Prototype<Node> pbLevel{*this, "pbLevel"};
  std::vector<std::pair<msg::Sub<PassLevelCfg>, Ref<Node>>> rows_;
  // True if the pass was requested after a reconnect. The reply then doesn't open the panel with unclaimed rewards.
  bool isRe = false;

 public:
  UIChallengePassInfo_Merge() { BNeedShowSound = true; }

 private:
  void OnInit() override {
    AddKeyBadge(*BuyBtn, KeyCorner::AboveRight);
    pbLevel.Original()->SetActive(false);
    const auto cfg = GetModel<IPlatConfig>()->PlatCfg();
    if (!cfg || !cfg->challengePassInfo) return;
    for (const auto& level : cfg->challengePassInfo->levelCfgs) {
      if (level->lv < 1) continue;
      Node* const row = pbLevel.Make(list_.Get());
      row->Find("Number/Text")->Get<Text>()->SetText(std::to_string(*level->lv));
      row->Find("isBig")->SetActive(level->bigOrSmall == 1);
      for (const auto& [name, goods] : {std::pair("Free", &level->normalCfg), std::pair("Golden", &level->plusCfg)}) {
        auto& side = *row->Find(name)->GetOrAdd<PassSide>();
        side.Show(*goods);
        const int goldenLevel = goods == &level->plusCfg ? *level->lv : -1;
        const auto press = [this, goldenLevel, ready = Ref(side.node->Find("Ready"))] {
          if (ready->ActiveSelf()) CollectCurLv(goldenLevel);
        };
        side.node->GetOrAdd<Button>()->Click(press);
        side.Click([press](int) { press(); });
      }
      rows_.emplace_back(level, row);
    }
    UpdateUI();
  }
  void OnOpen() override {
    constexpr double kPause = 0.25;
    const bool hasComeFurther = Data<UIChallengePassInfo_MergeData>()->needAnim;
    StartRoutine(hasComeFurther ? ShowLastStep() : OfferRewards());
    After(kPause, [this, hasComeFurther] { ScrollToCurLv(hasComeFurther ? 1 : 0); });
  }
  void OnListenButton() override {
    CloseBtn->Click([this] { ClickCloseButton(); });
    BuyBtn->Click([] { BLevelSystem::Instance().BuyPass(); });
  }
  void CloseButton() override { CloseSelf(); }
  void OnListenEvent() override {
    Listen<ChallengePassEvent>([this](const ChallengePassEvent&) {
      UpdateUI();
      if (!std::exchange(isRe, false)) StartRoutine(OfferRewards());
    });
    Listen<RspNotifyUserPassInfoEvent>([this](const RspNotifyUserPassInfoEvent&) { UpdateUI(); });
    Listen<RspNotifyPayResultEvent>([this](const RspNotifyPayResultEvent&) { StartRoutine(OfferRewards()); });
    Listen<RspGetPlatInfoEvent>([this](const RspGetPlatInfoEvent&) {
      isRe = true;
      ReqChallengePass();
    });
  }

  // Shows how the progress moves to the level that the player has just reached.
  Task<> ShowLastStep() {
    constexpr double kPause = 1, kScrollTime = 0.9;
    constexpr float kFillTime = 0.9F;
    const auto progress = BLevelModel::Instance().UserPassInfo;
    const int level = progress ? std::min(int(rows_.size()), *progress->lv) : 0;
    if (level > 0) {
      const int needed = *rows_[std::size_t(level) - 1].first->exp;
      const int before = level > 1 ? *rows_[std::size_t(level) - 2].first->exp : 0;
      lLevel->SetText(std::to_string(level - 1));
      StarValue->SetText(std::to_string(before) + "/" + std::to_string(needed));
      Fill->SetFill(float(before) / float(std::max(needed, 1)));
      MarkRows(before);
      co_await Seconds(kPause);
      co_await FillTo(*Fill, 1, kFillTime)->Finished();
      ScrollToCurLv();
      co_await Seconds(kScrollTime);
      UpdateUI();
    }
    co_await OfferRewards();
  }

  // Offers unclaimed rewards as soon as no other panel covers this page.
  Task<> OfferRewards() {
    constexpr double kPause = 1;
    constexpr int kFrames = 3;  // between two panels, the page can be uncovered for a frame
    co_await Seconds(kPause);
    for (int uncovered = 0; uncovered < kFrames; uncovered = IsCovered(node) ? 0 : uncovered + 1) co_await NextFrame();
    CollectCurLv();
  }
  void ScrollToCurLv(int levelsBefore = 0) {
    constexpr float kRowsAbove = 2, kVisibleRows = 8, kScrollTime = 0.6F;
    const auto progress = BLevelModel::Instance().UserPassInfo;
    auto* const view = list_->GetAbove<ScrollView>();
    if (!progress || !view) return;
    const float down =
        (float(progress->lv - levelsBefore) - kRowsAbove) / std::max(1.F, float(rows_.size()) - kVisibleRows);
    ScrollTo(*view, {0, 1 - std::clamp(down, 0.F, 1.F)}, kScrollTime);
  }
  // Offers the player all unclaimed gifts. `goldenLevel`: only the golden gifts of this level; -1: all.
  void CollectCurLv(int goldenLevel = -1) {
    if (BLevelSystem::Instance().PassRewards() == 0) return;
    if (BLevelModel::Instance().UserPassInfo->plusFlag == 1)
      LayerManager::OpenPanel(LayerID::UICollectPassPlus_Merge,
                              UICollectPassPlus_MergeData{.CollectLevel = goldenLevel});
    else
      LayerManager::OpenPanel(LayerID::UICollectPass_Merge);
  }

  void UpdateUI() {
    const auto progress = BLevelModel::Instance().UserPassInfo;
    if (!progress || rows_.empty()) return;
    const bool isGolden = progress->plusFlag == 1;
    const auto next = std::ranges::find_if(rows_, [&](const auto& row) { return row.first->exp > progress->exp; });
    const int needed = next == rows_.end() ? *rows_.back().first->exp : *next->first->exp;
    lLevel->SetText(std::to_string(*progress->lv));
    StarValue->SetText(std::to_string(*progress->exp) + "/" + std::to_string(needed));
    Fill->SetFill(float(*progress->exp) / float(std::max(needed, 1)));
    MarkRows(progress->exp);
    const std::string offer = GoldenPassCaption();
    Bottom->SetActive(!isGolden && !offer.empty());
    BuyBtn->SetCaption(offer);
  }
  // Marks the levels that a player with this progress has reached, and their gifts.
  void MarkRows(int exp) {
    const auto progress = BLevelModel::Instance().UserPassInfo;
    const bool isGolden = progress->plusFlag == 1;
    for (const auto& [level, row] : rows_) {
      const bool isReached = level->exp <= exp;
      const auto show = [&row = *row, isReached](const char* side, bool isOpen, bool isCollected) {
        row.Find(side)->GetOrAdd<PassSide>()->Mark(
            {.isReady = isReached && isOpen && !isCollected, .isLocked = !isOpen, .isDone = isCollected});
      };
      show("Free", true, IMissionSystem::IsLevelReceive(progress->normalStatus, level->lv));
      show("Golden", isGolden, IMissionSystem::IsLevelReceive(progress->plusStatus, level->lv));
      row->Find("Number/Reached")->SetActive(isReached);
    }
  }
};
template const PanelClass& PanelOf<UIChallengePassInfo_Merge>();

// --- Unclaimed rewards ---

class PassPrizes : public BLevelView {
  Element<Button> BtnClose{*this, "BtnClose"}, CollectBtn{*this, "CollectBtn"};
  Element<Node> goods_{*this, "Mine"};
  static constexpr int kPass = 3;  // number of the challenge's pass in the server's messages
  static constexpr int kAll = -1;
  ButtonRequest rewards_{*this, COLLECT_PASS_AWARD};

 public:
  PassPrizes() { BNeedShowSound = true; }

 protected:
  using Goods = std::vector<msg::Sub<GoodsCfg>>;
  static bool IsGolden() { return BLevelModel::Instance().UserPassInfo->plusFlag == 1; }
  static void AddTo(Goods& all, const std::vector<msg::Sub<GoodsCfg>>& more) {
    for (const auto& thing : more) {
      const auto same = std::ranges::find_if(
          all, [&](const auto& each) { return each->type == thing->type && each->param == thing->param; });
      if (same == all.end())
        all.push_back(GoodsCfg{.type = *thing->type, .num = *thing->num, .param = *thing->param});
      else
        (*same)->num += *thing->num;
    }
  }
  virtual int Level() { return kAll; }  // level whose golden gifts are collected; kAll: all gifts of all levels
  // Adds the unclaimed rewards of `Level()` to `all`. For kAll, adds those of all levels that the player has reached.
  void AddWaiting(Goods& all, bool isGolden) {
    const auto progress = BLevelModel::Instance().UserPassInfo;
    for (const auto& level : GetModel<IPlatConfig>()->PlatCfg()->challengePassInfo->levelCfgs)
      if (level->exp <= progress->exp && (Level() == kAll || Level() == level->lv) &&
          !IMissionSystem::IsLevelReceive(isGolden ? progress->plusStatus : progress->normalStatus, level->lv))
        AddTo(all, isGolden ? level->plusCfg : level->normalCfg);
  }

  void OnInit() override {
    Goods goods;
    if (Level() == kAll) AddWaiting(goods, false);
    if (IsGolden()) AddWaiting(goods, true);
    goods_->GetOrAdd<PassShowAllReward>()->Show(goods);
  }
  void OnListenButton() override {
    BtnClose->Click([this] { ClickCloseButton(); });
    CollectBtn->Click([this] {
      if (rewards_.Begin()) GetNet<IPlatNet>()->RsqCollectPass(Level(), IsGolden(), kPass);
    });
  }
  void CloseButton() override { CloseSelf(); }
  void OnListenEvent() override {
    Listen<RspCollectPassAwardEvent>([this](const RspCollectPassAwardEvent& event) {
      if (event.Msg->type == kPass) CloseSelf();
    });
    Listen<RspGetPlatInfoEvent>([this](const RspGetPlatInfoEvent&) { CloseSelf(); });
  }
};

class UICollectPassPlus_Merge : public PassPrizes {
  int Level() override { return Data<UICollectPassPlus_MergeData>()->CollectLevel; }
};

class UICollectPass_Merge : public PassPrizes {
  Element<Button> BuyBtn{*this, "BuyBtn"};
  Element<Node> golden_{*this, "Golden"};

  void OnInit() override {
    PassPrizes::OnInit();
    Goods golden;
    AddWaiting(golden, true);
    golden_->GetOrAdd<PassShowAllReward>()->Show(golden);
    const std::string offer = GoldenPassCaption();
    BuyBtn->Show(!offer.empty());
    BuyBtn->SetCaption(offer);
  }
  void OnListenButton() override {
    PassPrizes::OnListenButton();
    BuyBtn->Click([this] {
      BLevelSystem::Instance().BuyPass();
      CloseSelf();
    });
  }
  // Closes this panel when the player has bought the golden pass. The page below then offers the golden gifts, too.
  void OnListenEvent() override {
    PassPrizes::OnListenEvent();
    Listen<RspNotifyUserPassInfoEvent>([this](const RspNotifyUserPassInfoEvent&) {
      if (IsGolden()) CloseSelf();
    });
  }
};
template const PanelClass& PanelOf<UICollectPass_Merge>();
template const PanelClass& PanelOf<UICollectPassPlus_Merge>();
