// The jigsaw of a new machine. The player wins its nine pieces in the machine's features, such as free games.

#include "api/asset_names.h"
#include "api/goods_ids.h"
#include "api/lobby_panels.h"
#include "api/sound.h"
#include "api/user.h"
#include "base/texts.h"
#include "features/machine_pass/machine_look.h"
#include "features/machine_pass/machine_pass_events.h"
#include "features/machine_pass/machine_pass_panels.h"
#include "features/machine_pass/messages.h"
#include "features/machine_pass/new_slots_pass_model.h"
#include "features/machine_pass/new_slots_pass_system.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/machine_pass.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "ui/coins/coins.h"
#include "ui/panels/system_view.h"
#include "ui/popup/unseen_rewards.h"
#include "ui/widgets/great_prize.h"
#include "ui/widgets/ui_collect_coin.h"

using namespace PlatEvent;
namespace Sounds = Define::NewSlotsPass::C_Audio;

class UISawPuzzle : public SystemView {
  static constexpr int kCards = 9, kRow = 3;
  enum Status { kNew = 1 };

  Element<Node> board_{*this, "SawPuzzle"}, newPuzzle{*this, "NewPuzzle"}, rewardRoot{*this, "rewardRoot"},
      winEffect{*this, "winEffect"};
  Element<Button> closeButton{*this, "closeButton"}, infoButton{*this, "infoButton"};
  Elements<Node> cards_{*this, "Card{}", kCards, 1};
  Elements<GoodsCell> prizes_{*this, "Prize{}", 2};
  Element<Image> progress{*this, "progress"}, newPuzzleImage{*this, "newPuzzleImage"};
  Element<Text> progressText{*this, "progressText"}, rewardText{*this, "rewardText"}, lPrize{*this, "lPrize"},
      lHow{*this, "lHow"};
  bool isComplete_ = false, isAsked_ = false;
  msg::Sub<RewardInfo> unseen_;  // coins for a duplicate piece, until they fly to the balance

  static NewSlotsPassSystem& Passes() { return NewSlotsPassSystem::Instance(); }
  int Theme() { return Data<UISawPuzzleData>()->themeID; }
  bool IsNewCard() { return Data<UISawPuzzleData>()->rsp && Data<UISawPuzzleData>()->rsp->status == kNew; }

  // Shows the part of the machine's sign that belongs to a piece. The sign is enlarged, so that its frame is cut off.
  void ShowPart(Image& image, int card) {
    constexpr float kFrame = 1.14F;
    const Vec2 cell = image.node->Parent()->Size();
    MachineLook{Theme()}.Show(image, *mResLoader, "sign");
    image.node->SetSize(cell * (float(kRow) * kFrame));
    const int column = card % kRow, row = card / kRow;
    image.node->anchoredPosition = {cell.x * float(1 - column), cell.y * float(row - 1)};
  }

  void OnInit() override {
    const auto rsp = Data<UISawPuzzleData>()->rsp;
    if (!MachineLook{Theme()}.IsThere() || !Passes().HasPass(Theme())) return After(0, [this] { CloseSelf(); }), void();
    for (int card = 0; card < kCards; ++card) ShowPart(*cards_[card]->Find("showNormal/Picture")->Get<Image>(), card);
    constexpr int kDigits = 9;
    FillGreatPrize(prizes_, NewSlotsPassModel::Instance().PubCfgs().at(Theme())->goods, kDigits);
    board_->SetActive(!rsp || IsNewCard());
    newPuzzle->SetActive(bool(rsp));
    rewardRoot->scale = {};
    winEffect->SetActive(false);
    if (!rsp && Passes().SawPuzzleProgress(Theme()) == kCards) {
      lPrize->SetText("You have completed it and won");
      lHow->SetText("Further pieces become coins.");
    }
    if (rsp) ShowPart(*newPuzzleImage, std::clamp(*rsp->cardID - 1, 0, kCards - 1));
    InitSawPuzzleView(false);
  }

  void InitSawPuzzleView(bool showAnim) {
    constexpr float kGrowTime = 0.5F;
    const auto& cards = NewSlotsPassModel::Instance().NewSlotsInfos().at(Theme())->cardInfo;
    for (std::size_t i = 0; i < kCards; ++i) {
      const bool isHeld = i < cards.size() && cards[i]->cardNum != 0;
      cards_[int(i)]->Find("showNormal")->SetActive(isHeld);
      cards_[int(i)]->Find("showGrey")->SetActive(!isHeld);
    }
    const int now = Passes().SawPuzzleProgress(Theme());
    progressText->SetText(FormatText("{0}/{1}", now, kCards));
    const float part = float(now) / kCards;
    showAnim ? void(FillTo(*progress, part, kGrowTime)) : progress->SetFill(part);
  }

  void OnOpen() override {
    const auto rsp = Data<UISawPuzzleData>()->rsp;
    if (!rsp || !Passes().HasPass(Theme())) return;
    GetSystem<ISoundSystem>()->PlaySound(Sounds::PassPazzle);
    IsNewCard() ? ShowNewCard(*rsp->cardID - 1) : ShowCoins(rsp->reward);
  }

  void PlayAt(double seconds, std::string_view sound) {
    After(seconds, [this, sound] { GetSystem<ISoundSystem>()->PlaySound(sound); });
  }
  // Shows a new piece of the jigsaw (a "card"), then moves it to its place.
  void ShowNewCard(int card) {
    constexpr float kBoardDelay = 1, kFlightDelay = 1.833F, kLandDelay = 2.833F, kCloseDelay = 3.833F;
    const auto& cards = NewSlotsPassModel::Instance().NewSlotsInfos().at(Theme())->cardInfo;
    if (card < 0 || std::size_t(card) >= cards.size()) return CloseSelf();
    cards[std::size_t(card)]->cardNum = 1;
    isComplete_ = Passes().SawPuzzleProgress(Theme()) == kCards;
    board_->scale = {};
    newPuzzle->scale = {};
    ScaleTo(*newPuzzle, 1, performTime)->SetEase(Ease::OutBack);
    PlayAt(kFlightDelay, Sounds::PassPazzleTrans);
    After(kBoardDelay, [this] {
      Sequence(*this)->Append(ScaleTo(*board_, animScale.x, performTime / 2))->Append(ScaleTo(*board_, 1, performTime));
    });
    After(kFlightDelay, [this, card] {
      const float part = cards_[card]->Size().x / newPuzzle->Size().x;
      MoveTo(*newPuzzle, cards_[card]->WorldRect().Center(), kLandDelay - kFlightDelay)->SetEase(Ease::InOutQuad);
      ScaleTo(*newPuzzle, part, kLandDelay - kFlightDelay)->SetEase(Ease::InOutQuad);
    });
    After(kLandDelay, [this, card] {
      newPuzzle->SetActive(false);
      InitSawPuzzleView(true);
      PunchScale(*cards_[card], {0.2F, 0.2F, 0}, performTime);
      if (isComplete_) ShowComplete();
    });
    After(kCloseDelay, [this] {
      if (!isComplete_) CloseSelf();
    });
  }
  void ShowComplete() {
    constexpr double kShineDelay = 2.167, kAwardDelay = 3.167;
    GetSystem<ISoundSystem>()->PlaySound(Sounds::PassPazzleComplete);
    for (auto& card : cards_) PunchScale(*card, {0.1F, 0.1F, 0}, float(kShineDelay) / 2);
    After(kShineDelay, [this] { winEffect->SetActive(true); });
    After(kAwardDelay, [this] { AskForReward(); });
  }
  void AskForReward() {
    if (isComplete_ && !std::exchange(isAsked_, true)) Passes().CollectJigsaw(Theme());
  }
  void OnClose() override { AskForReward(); }

  void ShowCoins(const msg::Sub<RewardInfo>& reward) {
    constexpr float kTurnDelay = 1.8F, kGrowTime = 0.8F, kFlightDelay = 2.6F, kCloseDelay = 3.6F;
    constexpr int kDigits = 3;
    rewardText->SetText(Coins::TransGoldValue(reward->coin, kDigits));
    newPuzzle->scale = {};
    ScaleTo(*newPuzzle, 1, performTime)->SetEase(Ease::OutBack);
    PlayAt(kTurnDelay, Sounds::PassPazzleCol);
    After(kTurnDelay, [this] {
      ScaleTo(*newPuzzle, 0, kGrowTime)->SetEase(Ease::InBack);
      ScaleTo(*rewardRoot, 1, kGrowTime)->SetEase(Ease::OutBack);
    });
    unseen_ = reward;
    After(kFlightDelay, [this, reward] {
      unseen_ = nullptr;
      UnseenRewards::MarkSeen(NewSlotsPassSystem::kJigsawTitle, reward);
      Coins::ShowCoinFlyAnimation(
          {.parent = node->Parent(), .startTrans = rewardRoot, .type = UICollectCoinType::Coin, .coins = reward->coin},
          *node->Parent());
    });
    After(kCloseDelay, [this] { CloseSelf(); });
  }

  void OnListenButton() override {
    closeButton->Click([this] { ClickCloseButton(); });
    infoButton->Click([this] { Passes().OpenSawPuzzleRule(Theme(), 2); });
  }
  void CloseButton() override {
    if (const auto reward = std::exchange(unseen_, nullptr)) {
      GetModel<IUserModel>()->RevealCoins(reward->coin);
      UnseenRewards::MarkSeen(NewSlotsPassSystem::kJigsawTitle, reward);
    }
    CloseSelf();
  }
  void OnListenEvent() override {
    // Coins fly to the balance while this panel is open. Other prizes open the award panel, so this panel closes.
    Listen<ColNMCardRewardEvent>([this](const ColNMCardRewardEvent&) {
      const auto& prize = NewSlotsPassModel::Instance().PubCfgs().at(Theme())->goods;
      if (std::ranges::any_of(prize,
                              [](const auto& goods) { return goods->type != Define::C_Common::GoodsCfgType::GOLD; }))
        CloseSelf();
    });
  }
};
template const PanelClass& PanelOf<UISawPuzzle>();

// The rules of the pass and of the jigsaw.
class UISawPuzzleRule : public SystemView {
  Element<Button> closeButton{*this, "closeButton"};
  Element<Node> rule1{*this, "rule1"}, rule2{*this, "rule2"};

  void OnInit() override {
    const bool isFirst = Data<UISawPuzzleRuleData>()->type == 1;
    rule1->SetActive(isFirst);
    rule2->SetActive(!isFirst);
  }
  void OnListenButton() override {
    closeButton->Click([this] { ClickCloseButton(); });
  }
  void CloseButton() override { CloseSelf(); }
};
template const PanelClass& PanelOf<UISawPuzzleRule>();
