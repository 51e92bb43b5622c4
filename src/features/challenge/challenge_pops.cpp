// The challenge's panels outside of its two games, the merge board and the water pipes.

#include "api/balance.h"
#include "api/panels/sales.h"
#include "api/user.h"
#include "base/texts.h"
#include "engine/ui/markup.h"
#include "features/challenge/blevel_model.h"
#include "features/challenge/blevel_skin.h"
#include "features/challenge/blevel_system.h"
#include "features/challenge/challenge_events.h"
#include "features/challenge/messages.h"
#include "player/config/sprite_atlas_manager.h"
#include "protocol/PlatData/challenge.msg.h"
#include "ui/coins/coins.h"
#include "ui/panels/layer_manager.h"
#include "ui/widgets/few_diamonds.h"

namespace LayerID = Define::C_Layer::LayerID;

static BLevelModel& Data() { return BLevelModel::Instance(); }

// Lets the player choose a multiplier before a game. The price of each turn and all rewards are multiplied by it.
class UIChallengeMutl : public BLevelView {
  static constexpr int multsConfig[] = {1, 2, 3, 5, 10};
  Elements<Button> multBtns{*this, "mult{}", std::size(multsConfig)};
  Element<Text> info1{*this, "info1"}, info2{*this, "info2"}, info3{*this, "info3"}, final{*this, "final"};
  Element<Button> CloseBtn{*this, "CloseBtn"}, Btn{*this, "Btn"};
  int curMult = 1;

  void OnInit() override {
    Btn->Show(false);
    for (int i = 0; i < multBtns.Count(); ++i) {
      const int multi = multsConfig[i];
      multBtns[i]->Show(std::ranges::count(::Data().CanChooseMults, multi) > 0);
      if (Node* const best = multBtns[i]->node->Find("Re")) best->SetActive(multi == ::Data().ReCommonedMult);
      multBtns[i]->Click([this, i] { Pick(i); });
    }
    UpdateUI();
  }
  void OnListenButton() override {
    CloseBtn->Click([this] { ClickCloseButton(); });
    Btn->Click([this] {
      BLevelSystem::Instance().ShowLoading(true);
      ReqChooseChallengeMult(curMult);
      CloseSelf();
    });
  }
  void CloseButton() override { CloseSelf(); }
  // When a new period begins, closes this panel and requests the new multipliers.
  void OnListenEvent() override {
    Listen<BLevelGameChangeEvent>([this](const BLevelGameChangeEvent&) {
      CloseSelf();
      BLevelSystem::Instance().AskForMulti();
    });
  }

  void Pick(int index) {
    constexpr float kPicked = 1.16F;
    curMult = multsConfig[index];
    for (int i = 0; i < multBtns.Count(); ++i) {
      const float scale = i == index ? kPicked : 1;
      multBtns[i]->node->scale = {scale, scale, scale};
    }
    Btn->Show(true);
    UpdateUI();
  }
  void UpdateUI() {
    constexpr int kDigits = 3;
    const BLevelSystem::MultiWords words = BLevelSystem::Instance().WordsOfMulti(curMult);
    info1->SetText(Tagged(words.tokens)), info2->SetText(Tagged(words.rewards)), info3->SetText(Tagged(words.boosts));
    final->SetText(Coins::TransSymbolValue(::Data().FinalReward, kDigits) + " X " + std::to_string(curMult));
  }
};
template const PanelClass& PanelOf<UIChallengeMutl>();

// Sells tokens for diamonds.
class UIChallengeGemDialog : public BLevelView {
  Elements<Node> offers_{*this, "I{}", 3, 1};
  Element<Button> CloseBtn{*this, "CloseBtn"};
  Element<Text> DiamondTxt{*this, "DiamondTxt"};

  void ShowOwn() { DiamondTxt->SetText(GetModel<IUserModel>()->Diamond_S0()); }
  void OnInit() override {
    ShowOwn();
    const auto& gems = ::Data().ChallengeGems;
    for (int i = 0; i < offers_.Count(); ++i) {
      const bool isThere = std::size_t(i) < gems.size();
      offers_[i]->SetActive(isThere);
      if (!isThere) continue;
      const int price = gems[std::size_t(i)]->gemsNum;
      offers_[i]->Find("LvOri")->Get<Text>()->SetText("x" + std::to_string(*gems[std::size_t(i)]->propNum));
      auto* const buy = offers_[i]->Find("BuyBtn")->Get<Button>();
      buy->SetCaption(std::to_string(price));
      buy->Click([this, price] { Buy(price); });
    }
  }
  void Buy(int price) {
    if (GetModel<IUserModel>()->Diamond() < price) return OpenDiamondShop();
    BLevelSystem::Instance().ShowLoading(true);
    ReqChallengeGetPropByGem(price);
    CloseSelf();
  }
  void OnListenButton() override {
    CloseBtn->Click([this] { ClickCloseButton(); });
  }
  void OnListenEvent() override {
    Listen<DiamondChangeEvent>([this](const DiamondChangeEvent&) { ShowOwn(); });
  }
  void CloseButton() override { CloseSelf(); }
};
template const PanelClass& PanelOf<UIChallengeGemDialog>();

// Appears during the spins of a slot machine, once the player has enough tokens, and invites the player to the
// challenge.
class UIBLevelSpinPop : public BLevelView {
  Element<Button> btn_close{*this, "btn_close"}, btn{*this, "btn"};
  Element<Image> Picture{*this, "Picture"};

  void OnInit() override {
    Picture->SetSprite(
        SpriteAtlasManager::Instance().GetSprite("ABButtonModuleRight", BLevelSystem::Instance().GetIconPath()));
  }
  void OnListenButton() override {
    btn_close->Click([this] { ClickCloseButton(); });
    btn->Click([this] {
      CloseSelf();
      BLevelSystem::Instance().OpenGame();
    });
  }
  void CloseButton() override { CloseSelf(); }
};
template const PanelClass& PanelOf<UIBLevelSpinPop>();

class UIBLevelEndTipsDialog : public BLevelView {
  Element<Button> CloseBtn{*this, "CloseBtn"};
  void OnListenButton() override {
    CloseBtn->Click([this] { ClickCloseButton(); });
  }
  void CloseButton() override { CloseSelf(); }
};
template const PanelClass& PanelOf<UIBLevelEndTipsDialog>();
