#include "features/hunts/ui_world_hunt_open.h"

#include "api/balance.h"
#include "api/panels/sales.h"
#include "api/sound.h"
#include "api/user.h"
#include "base/texts.h"
#include "features/hunts/hunt_events.h"
#include "features/hunts/hunt_offers.h"
#include "features/hunts/messages.h"
#include "features/hunts/panel_ids.h"
#include "features/hunts/world_cards.h"
#include "features/hunts/world_hunt_system.h"
#include "protocol/PlatData/hunts.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/coins/coins.h"
#include "ui/coins/gold_kinds.h"
#include "ui/panels/button_request.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/few_diamonds.h"

namespace LayerID = Define::C_Layer::LayerID;
using WorldCards::kBooks, WorldCards::Won;

struct UIWorldHuntLuckyTipData : UIPanelData {
  int needCost = 0;  // price of the extra card, in diamonds
};

// Exchanges the hunt's points for cards. Each card flies into its book, the set to which it belongs.
class UIWorldHuntOpen : public SystemView {
  Element<Button> BtnClose{*this, "BtnClose"}, BtnExchange{*this, "BtnExchange"};
  Element<Text> lNeedPoint{*this, "lNeedPoint"}, lTotalPoint{*this, "lTotalPoint"};
  Element<Node> compass{*this, "SpineZhiZhen"}, Cards{*this, "Cards"};
  Elements<Node> cards_{*this, "jiangli{}", WorldCards::kInBook, 1}, books_{*this, "k{}", kBooks, 1};
  std::vector<Vec3> places_;           // positions of the cards
  std::vector<std::size_t> shown_;     // number of cards that each book shows
  std::array<int, kBooks> doubles_{};  // each book's shown progress by duplicates
  bool isBusy_ = false;                // true: cards are being opened
  // The first reply says whether an extra card is for sale. The second reply brings the cards.
  ButtonRequest luck_{*this, PlatEvent::CHECK_OPEN_HUNT_LUCK}, won_{*this, PlatEvent::OPEN_HUNT_TREASURE};

 public:
  UIWorldHuntOpen() { BNeedShowSound = true; }

 private:
  void Play(std::string_view sound) { GetSystem<ISoundSystem>()->PlaySound(sound); }
  static WorldHuntSystem& World() {
    return dynamic_cast<WorldHuntSystem&>(*GameApp::Interface().GetSystem<IWorldHuntSystem>());
  }

  void OnInit() override {
    for (Element<Node>& card : cards_) places_.push_back(card->LocalPosition());
    PutCardsBack();
    ShowPoints();
    ShowBooks();
  }
  void PutCardsBack() {
    for (int i = 0; i < cards_.Count(); ++i) {
      Tweens::Kill(cards_[i].Get());
      cards_[i]->SetActive(false);
      cards_[i]->SetLocalPosition(places_[std::size_t(i)]);
    }
  }
  void OnListenButton() override {
    BtnClose->Click([this] {
      if (!isBusy_) CloseSelf();
    });
    BtnExchange->Click([this] { Exchange(); });
  }
  void OnListenEvent() override {
    // If a reply is lost, the server may have opened the cards all the same. Shows the sets of cards again.
    luck_.lost = won_.lost = [this] { StartRoutine(EndOpening(0)); };
    Listen<RspCheckOpenHuntLuckEvent>([this](const RspCheckOpenHuntLuckEvent& event) {
      luck_.End();
      if (event.extraCost < 1) return void(won_.Begin());
      const UIWorldHuntLuckyTipData offer{.needCost = event.extraCost};
      const Ref<UIPanel> question = LayerManager::OpenPanel(LayerID::UIWorldHuntLuckyTip, offer);
      if (!question) return luck_.lost();
      question->OnClosed([self = Ref(this)] {  // the timeout for the reply starts after the player's decision
        if (self) self->won_.Begin();
      });
    });
    Listen<RspOpenHuntTreasureEvent>([this](const RspOpenHuntTreasureEvent& event) {
      luck_.End(), won_.End();
      isBusy_ = true;
      StartRoutine(ShowOpening(event.msg));
    });
  }

  void Exchange() {
    if (std::exchange(isBusy_, true)) return;
    ShowPoints();
    luck_.Begin();
    ReqCheckOpenHuntLuck();
    World().ResetOpenings();
  }

  void ShowPoints() {
    const auto cfg = HuntOffers::WorldCfg();
    lNeedPoint->SetText(std::to_string(cfg ? *cfg->openCost : 0));
    lTotalPoint->SetText(WorldHuntSystem::Points());
    BtnExchange->SetInteractable(!isBusy_ && WorldHuntSystem::Openings() > 0);
  }

  // `full`: the set of cards (book) that is complete now. It is shown in full, although the server has already emptied
  // it.
  void ShowBooks(int full = -1) {
    const auto info = GetModel<IWorldHuntModel>()->TreaHuntInfo();
    const auto cfg = HuntOffers::WorldCfg();
    const bool isFirst = shown_.empty();
    const auto fill = [isFirst](const Node& bar, float part, bool hasBeenFull) {
      isFirst ? bar.Get<Image>()->SetFill(part) : Fill(*bar.Get<Image>(), part, hasBeenFull);
    };
    shown_.clear();
    for (int i = 0; i < kBooks; ++i) {
      const auto at = std::size_t(i);
      const bool isThere = info && cfg && at < info->codexInfo.size() && at < cfg->codex.size();
      books_[i]->SetActive(isThere);
      const std::size_t all = isThere ? cfg->codex[at]->cards.size() : 0;
      shown_.push_back(i == full ? all : isThere ? info->codexInfo[at]->cardIDs.size() : 0);
      if (!isThere) continue;
      const int doubles = info->codexInfo[at]->process, needed = cfg->codex[at]->process;
      books_[i]->Find("lName")->Get<Text>()->SetText(WorldCards::kNames[i]);
      books_[i]->Find("num/lNum")->Get<Text>()->SetText(FormatText("{0}/{1}", shown_.back(), all));
      fill(*books_[i]->Find("num/sliderNum"), all > 0 ? float(shown_.back()) / float(all) : 0, false);
      books_[i]->Find("dup/lDup")->Get<Text>()->SetText(FormatText("{0}/{1}", doubles, needed));
      fill(*books_[i]->Find("dup/sliderDup"), needed > 0 ? float(doubles) / float(needed) : 0, doubles < doubles_[at]);
      doubles_[at] = doubles;
    }
  }
  // `hasBeenFull`: fills the bar completely first, and then again from the start.
  static void Fill(Image& bar, float part, bool hasBeenFull) {
    constexpr float kFillTime = 0.5F, kPause = 0.5F;
    if (!hasBeenFull) return void(FillTo(bar, part, kFillTime));
    Sequence(bar)
        ->Append(FillTo(bar, 1, kFillTime))
        ->AppendInterval(kPause)
        ->AppendCallback([&bar] { bar.SetFill(0); })
        ->Append(FillTo(bar, part, kFillTime));
  }

  // Returns the set of cards (book) that is complete now; -1: none. The server has already removed its cards.
  int FullBook() const {
    const auto info = GetModel<IWorldHuntModel>()->TreaHuntInfo();
    for (std::size_t i = 0; info && i < shown_.size() && i < info->codexInfo.size(); ++i)
      if (info->codexInfo[i]->cardIDs.size() < shown_[i]) return int(i);
    return -1;
  }

  Task<> ShowOpening(msg::Sub<PlatEvent::Rsp_OpenHuntTreasure> answer) {
    constexpr float kStartDelay = 0.2F, kTurnTime = 1.5F, kGrowTime = 0.3F, kInterval = 0.117F, kFlightTime = 0.6F;
    constexpr float kReadTime = 0.5F, kReadTimePerCard = 0.35F, kExitTime = 0.4F, kExitTimePerCard = 0.4F;
    constexpr float kBurstTime = 0.5F;
    PutCardsBack();
    ShowPoints();
    co_await Seconds(kStartDelay);
    Play("worldhunt_compass");
    co_await RotateTo(*compass, {0, 0, compass->rotation.z - 1080}, kTurnTime)->SetEase(Ease::InOutCubic)->Finished();

    std::vector<Won> won = WorldCards::Ordered(*answer, WorldCards::StarsOf);
    won.resize(std::min(won.size(), std::size_t(cards_.Count())));
    const auto count = float(won.size());
    constexpr float kCardWidth = 162;  // width of a card with its gap
    // Centres the cards if there are fewer than four.
    Cards->anchoredPosition.x = kCardWidth / 2 * std::max(0.F, 4 - count);
    for (std::size_t i = 0; i < won.size(); ++i) {
      Node& card = *cards_[int(i)];
      WorldCards::Show(card, won[i].cardID, won[i].stars, true);
      card.Find("nNew")->SetActive(won[i].state != Won::Double);
      card.Find("nNew/Text")->Get<Text>()->SetText(won[i].state == Won::Extra ? "EXTRA" : "NEW");
      After(kInterval * double(i + 1), [this, &card] {
        card.SetActive(true);
        card.scale = {0, 0, 1};
        ScaleTo(card, 1, kGrowTime)->SetEase(Ease::OutBack);
        Play("worldhunt_reward_appears");
      });
    }
    co_await Seconds(kReadTime + kReadTimePerCard * count);
    Play("worldhunt_reward_fly");
    for (std::size_t i = 0; i < won.size(); ++i) {
      const int book = std::clamp(WorldCards::BookOf(won[i].cardID), 0, kBooks - 1);
      MoveTo(*cards_[int(i)], books_[book]->Position(), kFlightTime);
      ScaleTo(*cards_[int(i)], 0.2F, kFlightTime);
    }
    co_await Seconds(kFlightTime);
    Play("worldhunt_reward_hit");
    PutCardsBack();
    for (const int book : ChangedBooks()) PunchScale(*books_[book], {0.15F, 0.15F, 0}, kBurstTime);
    co_await Seconds(kBurstTime);
    co_await EndOpening(std::max(0.F, kExitTime + kExitTimePerCard * count - kBurstTime));
  }
  // Returns the sets of cards (books) for which new cards or duplicates have come.
  std::vector<int> ChangedBooks() const {
    const auto info = GetModel<IWorldHuntModel>()->TreaHuntInfo();
    std::vector<int> changed;
    for (std::size_t i = 0; info && i < shown_.size() && i < info->codexInfo.size(); ++i)
      if (info->codexInfo[i]->cardIDs.size() != shown_[i] || info->codexInfo[i]->process != doubles_[i])
        changed.push_back(int(i));
    return changed;
  }

  Task<> EndOpening(float wait) {
    constexpr float kGlowTime = 1, kPause = 1.2F;
    const int full = FullBook();
    ShowBooks(full);
    Node* const glow = full >= 0 ? books_[full]->Find("nFull") : nullptr;
    if (glow) {
      Play("worldhunt_light_flow");
      glow->SetActive(true);
    }
    co_await Seconds(wait);
    if (glow) {
      co_await Seconds(kGlowTime);
      glow->SetActive(false);
      if (GetModel<IWorldHuntModel>()->HasAward()) {
        if (const auto callback = Data<UIWorldHuntOpenData>()->callback) callback(full);
        co_return CloseSelf();
      }
      ShowBooks();
    }
    Play("worldhunt_compass_pop");
    co_await Seconds(kPause);
    isBusy_ = false;
    ShowPoints();
  }
};
template const PanelClass& PanelOf<UIWorldHuntOpen>();

// Offers an extra card for diamonds. The other cards are opened whether the player buys this card or not.
class UIWorldHuntLuckyTip : public SystemView {
  Element<Button> BtnCancel{*this, "BtnCancel"}, BtnOk{*this, "BtnOk"}, BtnAdd{*this, "BtnAdd"};
  Element<Text> lPoint{*this, "lPoint"}, lDiamond{*this, "lDiamond"};

  int Cost() { return Data<UIWorldHuntLuckyTipData>()->needCost; }
  bool CanPay() { return GetModel<IUserModel>()->Diamond() >= Cost(); }

  void OnInit() override {
    lPoint->SetText(std::to_string(Cost()));
    lDiamond->SetText(GetModel<IUserModel>()->Diamond_S0());
    ShowAffordable();
  }
  void ShowAffordable() {
    constexpr Color kTooFew{1, 0.12F, 0.28F};
    lDiamond->SetColor(CanPay() ? Color{} : kTooFew);
  }
  void OnListenEvent() override {
    Listen<DiamondChangeEvent>([this](const DiamondChangeEvent& event) {
      Coins::ShowDiomondAnimation(*lDiamond, event.OldDiamond, event.NewDiamond, 1);
      ShowAffordable();
    });
  }
  void OnListenButton() override {
    const auto open = [this](int use) {
      ReqOpenHuntTreasure(use);
      CloseSelf();
    };
    BtnAdd->Click([] { OpenDiamondShop(); });
    BtnCancel->Click([open] { open(0); });
    BtnOk->Click([this, open] { CanPay() ? open(1) : OpenDiamondShop(); });
  }
};
template const PanelClass& PanelOf<UIWorldHuntLuckyTip>();
