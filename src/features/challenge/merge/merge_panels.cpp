// Panels over the merge board: help, the list of levels, the final prize, splitting an item, and the list of items that
// merge into each other.

#include "api/goods_ids.h"
#include "api/notify.h"
#include "api/panels/sales.h"
#include "api/sound.h"
#include "api/user.h"
#include "base/texts.h"
#include "engine/frame.h"
#include "engine/ui/markup.h"
#include "features/challenge/blevel_model.h"
#include "features/challenge/blevel_skin.h"
#include "features/challenge/blevel_system.h"
#include "features/challenge/challenge_events.h"
#include "features/challenge/challenge_panels.h"
#include "features/challenge/merge/merge_item.h"
#include "features/challenge/messages.h"
#include "protocol/PlatData/challenge.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/stamp_packages.msg.h"
#include "protocol/PlatData/stamps.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/coins/coins.h"
#include "ui/coins/gold_kinds.h"
#include "ui/panels/button_request.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/system_view.h"
#include "ui/popup/unseen_rewards.h"
#include "ui/widgets/few_diamonds.h"
#include "ui/widgets/goods_cell.h"
#include "ui/widgets/ui_collect_coin.h"

using namespace PlatEvent;
namespace LayerID = Define::C_Layer::LayerID;

namespace {

BLevelModel& Data() { return BLevelModel::Instance(); }
BLevelSystem& Challenge() { return BLevelSystem::Instance(); }

}  // namespace

// --- Help, in two pages ---

class UIMergeHelper : public SystemView {
  Element<Button> Left{*this, "Left"}, Right{*this, "Right"}, CloseBtn{*this, "CloseBtn"};
  Element<Text> info1{*this, "info1"}, info2{*this, "info2"}, info3{*this, "info3"}, final{*this, "final"};
  Elements<Node> labels{*this, "Page{}", 2};
  int index = 0;

  void OnInit() override {
    const int multi = Challenge().Multi();
    const BLevelSystem::MultiWords words = Challenge().WordsOfMulti(multi);
    info1->SetText(Tagged(words.tokens)), info2->SetText(Tagged(words.rewards)), info3->SetText(Tagged(words.boosts));
    if (!::Data().LevelRewards.empty()) {
      const std::int64_t prize = ::Data().LevelRewards.back()->rewardInfo->coin;
      final->SetText(Coins::TransSymbolValue(prize, 3) + " X " + std::to_string(multi));
    }
    Picklabel(Data<UIMergeHelperData>()->index);
  }
  void OnListenButton() override {
    Left->Click([this] { Picklabel(index - 1); });
    Right->Click([this] { Picklabel(index + 1); });
    CloseBtn->Click([this] { ClickCloseButton(); });
  }
  void CloseButton() override { CloseSelf(); }
  void Picklabel(int page) {
    index = std::clamp(page, 0, labels.Count() - 1);
    for (int i = 0; i < labels.Count(); ++i) labels[i]->SetActive(i == index);
    Left->Show(index > 0);
    Right->Show(index + 1 < labels.Count());
  }
};
template const PanelClass& PanelOf<UIMergeHelper>();

// --- The list of levels, which also shows the prize of a finished level ---

class UIMergeLevel : public SystemView {
  Elements<Node> lvObj{*this, "Level{}", MergeBoard::kLevels, 1};
  Element<Button> CloseBtn{*this, "CloseBtn"};
  ButtonRequest prize_{*this, MERGE_COLLECT};
  int level_ = 0;  // the finished level whose prize this panel has requested

  void OnInit() override { ShowAll(); }
  void OnOpen() override {
    if (!Data<UIMergeLevelData>()->playAnim) return;
    CloseBtn->Show(false);
    prize_.lost = [this] { OnPrizeLost(); };
    StartRoutine(EndLevel());
  }
  Task<> EndLevel() {
    constexpr double kPause = 0.8, kMarkDelay = 0.1, kMarkTime = 1.167;
    co_await Seconds(kPause);
    const auto game = Challenge().Merging();
    if (!game) co_return CloseSelf();
    GetSystem<ISoundSystem>()->PlaySound("levelup_complete");
    co_await Seconds(kMarkDelay);
    ShowDone(level_ = game->lv);
    co_await Seconds(kMarkTime);
    prize_.Begin();
    ReqMergeCollect(4, -1, {}, -1, -1, level_, -1, -1);
  }
  void OnListenButton() override {
    CloseBtn->Click([this] {
      if (!::Data().PlayAnim()) ClickCloseButton();
    });
  }
  void CloseButton() override { CloseSelf(); }
  void OnListenEvent() override {
    Listen<ChallengeMergeAwardEvent>([this](const ChallengeMergeAwardEvent& event) {
      constexpr int kLevel = 4;
      if (event.msg->type != kLevel || !prize_.End()) return;
      ShowPrize(RewardInfo{.coin = *event.msg->coin, .gold = *event.msg->gold, .stamp = event.msg->stamp});
    });
  }
  void ShowPrize(const msg::Sub<RewardInfo>& reward) {
    UnseenRewards::Keep(BLevelSystem::kUnseenTitle, reward);
    GetSystem<INotifySystem>()->GetAwardByReward(reward, [self = Ref(this), reward] {
      UnseenRewards::MarkSeen(BLevelSystem::kUnseenTitle, reward);
      if (self) self->StartRoutine(self->ShowNext());
    });
  }
  // Called if the prize's reply is lost. Shows the prize if the server has paid it, or else starts the next level.
  void OnPrizeLost() {
    const auto game = Challenge().Merging();
    const auto& rewards = ::Data().LevelRewards;
    if (!game || !BLevelSystem::IsLevelReceive(game->status, level_) || std::size_t(level_) - 1 >= rewards.size())
      return StartNextLevel();
    const msg::Sub<RewardInfo> reward = msg::Clone(*rewards[std::size_t(level_) - 1]->rewardInfo);
    const int multi = Challenge().Multi();
    reward->coin = reward->coin * multi, reward->gold = reward->gold * multi;
    if (reward->stamp) reward->stamp->num = reward->stamp->num * multi;
    UnseenRewards::Hold(reward);
    ShowPrize(reward);
  }

  void ShowAll() {
    constexpr int kDigits = 13;
    const auto game = Challenge().Merging();
    const auto& rewards = ::Data().LevelRewards;
    for (int i = 0; game && i < std::min(lvObj.Count(), int(rewards.size())); ++i) {
      const auto& reward = rewards[std::size_t(i)]->rewardInfo;
      const bool isNow = game->lv == i + 1;
      lvObj[i]->Find("Coin")->Get<Text>()->SetText(Coins::TransGoldValue(reward->coin, kDigits) +
                                                   (reward->stamp ? "+" : ""));
      const Ref<Node> stamps = lvObj[i]->Find("Stamps"), diamonds = lvObj[i]->Find("Diamonds");
      stamps->SetActive(bool(reward->stamp));
      diamonds->SetActive(reward->gold > 0);
      if (reward->stamp)
        BLevelSkin::ShowStamps(*stamps->GetOrAdd<GoodsCell>(), {.type = Define::C_Common::GoodsCfgType::STAMP,
                                                                .param = msg::Serialize(*reward->stamp)});
      constexpr float kWidthBesideDiamonds = 120;
      if (reward->gold > 0) lvObj[i]->Find("Coin")->SetWidth(kWidthBesideDiamonds);
      if (reward->gold > 0)
        diamonds->GetOrAdd<GoodsCell>()->Show({.type = Define::C_Common::GoodsCfgType::DIAMOND, .num = *reward->gold});
      lvObj[i]->Find("Done")->SetActive(BLevelSystem::IsLevelReceive(game->status, i + 1));
      lvObj[i]->Find("Now")->SetActive(isNow);
    }
  }
  void ShowDone(int level) {
    if (level < 1 || level > lvObj.Count()) return;
    Node* const mark = lvObj[level - 1]->Find("Done");
    mark->SetActive(true);
    mark->scale = {2, 2, 1};
    ScaleTo(*mark, 1, 0.3F)->SetEase(Ease::OutBack);
  }
  Task<> ShowNext() {
    constexpr double kPause = 2;
    if (const int next = level_ + 1; next > 1 && next <= lvObj.Count()) {
      GetSystem<ISoundSystem>()->PlaySound("level_tips");
      lvObj[next - 2]->Find("Now")->SetActive(false);
      lvObj[next - 1]->Find("Now")->SetActive(true);
      PunchScale(*lvObj[next - 1], {0.1F, 0.1F, 0}, 0.6F);
      co_await Seconds(kPause);
    }
    StartNextLevel();
  }
  void StartNextLevel() {
    CloseSelf();
    GetArchitecture().SendEvent(SwitchNextLvEvent{});
  }
};
template const PanelClass& PanelOf<UIMergeLevel>();

// --- The final prize ---

class UIMergeLoopCollect : public SystemView {
  Element<Button> Btn{*this, "Btn"};
  Element<Text> CoinTxt{*this, "CoinTxt"}, DiTxt{*this, "DiTxt"};

  void OnInit() override {
    constexpr int kDigits = 13, kDiamondDigits = 3;
    const auto prize = Data<UIMergeLoopCollectData>()->msg;
    if (!prize) return;
    CoinTxt->SetText(Coins::TransGoldValue(*prize->coin, kDigits));
    DiTxt->SetText(Coins::TransGoldByType(std::to_string(*prize->gold), EGoldShowType::NotScale, kDiamondDigits));
    GetSystem<ISoundSystem>()->PauseMusic();
    GetSystem<ISoundSystem>()->PlaySound("challenge_complete");
  }
  void OnListenButton() override {
    Btn->Click([this] { StartRoutine(Collect()); });
  }
  Task<> Collect() {
    Btn->SetInteractable(false);
    const auto prize = Data<UIMergeLoopCollectData>()->msg;
    if (prize)
      UnseenRewards::MarkSeen(BLevelSystem::kUnseenTitle,
                              RewardInfo{.coin = *prize->coin, .gold = *prize->gold, .stamp = prize->stamp});
    if (prize && prize->coin > 0) co_await Fly(UICollectCoinType::Coin, *prize->coin);
    if (prize && prize->gold > 0) co_await Fly(UICollectCoinType::Diamond, *prize->gold);
    const auto goOn = Data<UIMergeLoopCollectData>()->callback;
    CloseSelf();
    if (goOn) goOn();
  }
  Task<> Fly(UICollectCoinType type, std::int64_t gained) {
    co_await FlyToBalance({.parent = node, .startTrans = Btn->node, .type = type, .coins = gained}, *node);
  }
};
template const PanelClass& PanelOf<UIMergeLoopCollect>();

// --- Splitting an item ---

class UISplitItemDialog : public SystemView {
  Element<Button> CloseBtn{*this, "CloseBtn"}, Button_{*this, "Button"};
  Element<Image> ContentOri{*this, "ContentOri"}, ContentLeft{*this, "ContentLeft"},
      ContentRight{*this, "ContentRight"};
  Element<Text> LvOri{*this, "LvOri"}, LvLeft{*this, "LvLeft"}, LvRight{*this, "LvRight"},
      DiamondTxt{*this, "DiamondTxt"};
  static constexpr int needDiamond = 5;

  void OnInit() override {
    const int id = Data<UISplitItemDialogData>()->id, half = ::Data().Items().Lower(id);
    const auto show = [](Image& picture, Text& level, int shown) {
      const auto* const item = ::Data().GetMergeItemData(shown);
      picture.SetSprite(MergeItem::PictureOf(shown));
      if (item) level.SetText("Lv." + std::to_string(item->level));
    };
    show(*ContentOri, *LvOri, id);
    show(*ContentLeft, *LvLeft, half);
    show(*ContentRight, *LvRight, half);
    DiamondTxt->SetText(GetModel<IUserModel>()->Diamond_S0());
    Button_->SetCaption(std::to_string(needDiamond));
  }
  void OnListenButton() override {
    CloseBtn->Click([this] { ClickCloseButton(); });
    Button_->Click([this] {
      const auto split = Data<UISplitItemDialogData>()->callback;
      const bool canPay = GetModel<IUserModel>()->Diamond() >= needDiamond;
      CloseSelf();
      if (!canPay)
        OpenDiamondShop();
      else if (split)
        split();
    });
  }
  void CloseButton() override { CloseSelf(); }
};
template const PanelClass& PanelOf<UISplitItemDialog>();

// --- An item's family ---

class UIItemInfoDialog : public SystemView {
  Element<Text> Title{*this, "Title"};
  Element<Button> CloseBtn{*this, "CloseBtn"};
  Elements<Node> levels_{*this, "Item{}", 8, 1};

  void OnInit() override {
    const auto wanted = Data<UIItemInfoDialogData>();
    for (int i = 0; i < levels_.Count(); ++i) {
      const auto* const item = ::Data().ItemOf(wanted->typeID, i + 1);
      levels_[i]->SetActive(item != nullptr);
      if (!item) continue;
      levels_[i]->Find("Picture")->Get<Image>()->SetSprite(MergeItem::PictureOf(item->serverID));
      levels_[i]->Find("Name")->Get<Text>()->SetText(item->name);
      levels_[i]->Find("Mark")->SetActive(wanted->lv == i + 1);
      std::string title = item->contentType;
      for (char& letter : title) letter = char(std::toupper(letter));
      Title->SetText(title);
    }
  }
  void OnListenButton() override {
    CloseBtn->Click([this] { ClickCloseButton(); });
  }
  void CloseButton() override { CloseSelf(); }
};
template const PanelClass& PanelOf<UIItemInfoDialog>();
