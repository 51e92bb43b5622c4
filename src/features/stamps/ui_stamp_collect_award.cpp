#include "api/goods.h"
#include "api/notify.h"
#include "api/panels/features.h"
#include "api/player_flags.h"
#include "api/slot.h"
#include "api/sound.h"
#include "base/numbers.h"
#include "base/texts.h"
#include "features/stamps/panel_ids.h"
#include "features/stamps/stamp_events.h"
#include "features/stamps/stamp_item.h"
#include "features/stamps/stamp_panels.h"
#include "features/stamps/stamp_parts.h"
#include "protocol/PlatData/stamp_packages.msg.h"
#include "protocol/PlatData/stamps.msg.h"
#include "rules/stamps.h"
#include "ui/coins/coins.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/pop_up_queue.h"
#include "ui/panels/system_view.h"
#include "ui/popup/unseen_rewards.h"
#include "ui/widgets/row_moves.h"
#include "ui/widgets/ui_collect_coin.h"

using namespace PlatEvent;
using Define::C_Common::PluginBootState;
namespace LayerID = Define::C_Layer::LayerID;

// Shows new stamps from a pack or a spin, and then the coins for the books that they complete.
class UIStampCollectAward : public SystemView {
  const QueuedPopUp mine_{PopUpPriority::Stamps, *this};
  Element<Button> btn{*this, "btn"};
  Element<Node> Shade{*this, "Shade"}, title{*this, "title"}, Pack{*this, "Pack"}, Root{*this, "Root"},
      Pos{*this, "Pos"}, View{*this, "View"}, List{*this, "List"}, Kinds{*this, "Kinds"};
  // `packs_`: a picture for each type of pack; `kinds_`: a picture for each type of stamp
  Elements<Node> packs_{*this, "Pack{}", 3}, kinds_{*this, "Kind{}", 3};

  struct Card {
    Card(Component& view, const std::string& name)
        : card(view, name), Bg(view, name + "/Bg"), Coin(view, name + "/CoinTxt"), Btn(view, name + "/Btn") {}
    Element<Node> card;
    Element<Image> Bg;
    Element<Text> Coin;
    Element<Button> Btn;
  };
  Card book_{*this, "CompleteAward"}, album_{*this, "SeasonFinishAward"};
  Element<Text> Title{*this, "title/Title"}, ProgressTxt{*this, "SeasonFinishAward/ProgressTxt"};

  UIStampCollectAwardData shown_;
  std::vector<UIStampCollectAwardData> next_;
  std::vector<msg::Sub<StampInfo>> stamps_;
  std::vector<Ref<StampItem>> items_;
  bool isBuilt_ = false;
  int fullBook_ = 0;  // number of the book that was just completed, from 1; 0: none

 public:
  UIStampCollectAward() { BNeedShowSound = true; }

 private:
  static constexpr std::size_t kMaxInPack = 9;  // a larger pack is shown as a list
  // The longest list that is shown. A full album has fewer stamps, but thousands of duplicates would freeze the game.
  static constexpr std::size_t kMaxInList = 200;
  bool IsFromSpin() const { return shown_.stampSource == STAMP_SPIN; }
  bool IsFromMagic() const { return shown_.stampPackage->type == kFromMagicStamp; }
  bool IsList() const { return shown_.stampPackage->type == kOwnedStamps || stamps_.size() > kMaxInPack; }
  void Play(std::string_view sound) { GetSystem<ISoundSystem>()->PlaySound(sound); }
  bool HasShiny() const {
    return std::ranges::any_of(stamps_, [](const auto& stamp) {
      const auto cfg = StampSystem::Instance().GetCfgByInfoStampID(stamp->stampID, stamp->season);
      return cfg && cfg->type == StampRules::kShiny;
    });
  }

  void OnInit() override {
    shown_ = *Data<UIStampCollectAwardData>();
    if (shown_.stampPackage) stamps_ = shown_.stampPackage->stampList;
    // Removes stamps of albums that this version of the game doesn't have yet.
    std::erase_if(stamps_, [](const auto& stamp) {
      return !StampSystem::Instance().GetCfgByInfoStampID(stamp->stampID, stamp->season);
    });
    StampSystem::Instance().SortListByStarAndType(stamps_);
    if (stamps_.size() > kMaxInList) stamps_.resize(kMaxInList);
    StampModel::Instance().IsChangeMagic = false;
    for (const Element<Node>* const part : {&Pack, &View, &book_.card, &album_.card}) (*part)->SetActive(false);
    btn->Show(false);
    if (shown_.stampPackage && shown_.stampPackage->type == kOwnedStamps) Title->SetText("YOUR STAMPS");
  }
  // If the panel is already showing stamps, further ones are put in a queue.
  void OnOpen() override {
    if (std::exchange(isBuilt_, true))
      next_.push_back(*Data<UIStampCollectAwardData>());
    else
      StartRoutine(Show());
  }

  Task<> Show() {
    constexpr double kReadTime = 2;
    if (stamps_.empty()) {
      co_await NextFrame();
      co_return CloseSelf();
    }
    if (IsList()) {
      co_await ShowList();
    } else {
      MakeItems();
      if (IsFromMagic())
        Play(HasShiny() ? "stamps_gold" : "stamps_get");
      else
        co_await (IsFromSpin() ? ComeFromReels() : OpenPack());
      ShowWhatIsNew();
      co_await Seconds(kReadTime);
    }
    co_await PayForBooks();
    CloseSelf();
  }

  // --- Showing the stamps ---

  void Fill(StampItem& item, const msg::Sub<StampInfo>& stamp) {
    item.SetData(stamp, false, false);
    item.ShowMore(WrapSub(*stamp->num, 1));
  }
  // Creates all stamps in the middle of the screen. Later, each one moves to its own place in `Pos`.
  void MakeItems() {
    for (std::size_t i = 0; i < stamps_.size(); ++i) {
      const Ref<Node> made = mResLoader->Instantiate("StampItem", Root.Get());
      items_.emplace_back(made->GetOrAdd<StampItem>());
      Fill(*items_.back(), stamps_[i]);
      Node::Create("place", Pos.Get())->SetSize(made->Size());
    }
    auto* const grid = Pos->GetOrAdd<GridLayout>();
    grid->fixed = GridLayout::Count::Columns;
    grid->count = stamps_.size() == 4 ? 2 : std::min(3, int(stamps_.size()));
    RebuildLayout(*Pos);
  }
  void ShowWhatIsNew() {
    constexpr float kMaxScale = 1.15F, kGrowTime = 0.08F, kShrinkTime = 0.25F, kInterval = 0.07F;
    float rests = 0;
    for (const Ref<StampItem>& item : items_) {
      item->SetNew(false);
      Swell(*item->node, kMaxScale, kGrowTime, kShrinkTime)->SetDelay(rests);
      rests += kInterval;
    }
  }
  Task<> Spread(float scale) {
    constexpr float kFlightTime = 0.5F, kSingleScale = 1.7F;
    if (items_.size() == 1) scale = kSingleScale;
    Play("stamps_expand");
    for (std::size_t i = 0; i < items_.size(); ++i) {
      MoveTo(*items_[i]->node, Pos->Child(int(i))->Position(), kFlightTime);
      ScaleTo(*items_[i]->node, scale, kFlightTime);
    }
    co_await Seconds(kFlightTime);
  }

  Task<> ComeFromReels() {
    constexpr double kShowTime = 0.8, kPause = 0.5;
    constexpr float kEntryTime = 0.5F, kScale = 0.8F;
    Play("stamps_games");
    Root->scale = {0, 0, 1};
    ScaleTo(*Root, 1, kEntryTime)->SetEase(Ease::OutBack);
    co_await Seconds(kShowTime);
    co_await Guide();
    co_await Seconds(kPause);
    co_await Spread(kScale);
  }

  Task<> OpenPack() {
    constexpr float kShowTime = 0.8F, kShakeTime = 1, kFadeTime = 0.3F, kPause = 0.5F;
    Pack->SetActive(true);
    for (int kind = 0; kind < packs_.Count(); ++kind) packs_[kind]->SetActive(kind == shown_.stampPackage->type);
    Root->GetOrAdd<CanvasGroup>()->alpha = 0;
    Play("awesome_bag");
    Pack->scale = {0, 0, 1};
    ScaleTo(*Pack, 1, kShowTime / 2)->SetEase(Ease::OutBack);
    co_await Guide();
    co_await Seconds(kShowTime);
    Play("awesome_open");
    co_await ShakePosition(*Pack, kShakeTime, {16, 6, 0}, 16)->Finished();
    Play(HasShiny() ? "stamps_gold" : "stamps_get");
    FadeTo(*Pack, 0, kFadeTime);
    co_await FadeTo(*Root, 1, kFadeTime)->Finished();
    co_await Seconds(kPause);
    co_await Spread(1);
  }

  // If these are the player's first stamps ever, opens a guide that explains them, and waits until the guide is closed.
  Task<> Guide() {
    if (!StampSystem::Instance().IsGuided() || StampSystem::Instance().HasBoot(PluginBootState::StampBagGuide) ||
        std::exchange(StampModel::Instance().BShowStampGuide, true))
      co_return;
    const Ref<UIPanel> guide = LayerManager::OpenPanel(LayerID::UIStampBagGuide);
    if (!guide) co_return;
    const auto closed = std::make_shared<Promised<bool>>(*this);
    guide->OnClosed([closed] { closed->Set(true); });
    co_await *closed;
  }

  // Shows the types of the new stamps, and then a list of the stamps until the player presses the button.
  Task<> ShowList() {
    constexpr double kShowTime = 0.8, kKindsShowTime = 1;
    constexpr float kSlideTime = 0.8F, kSlide = 700;
    if (shown_.stampPackage->type != kOwnedStamps) Play("awesome_bag");
    for (int kind = 0; kind < kinds_.Count(); ++kind)
      kinds_[kind]->SetActive(std::ranges::any_of(stamps_, [kind](const auto& stamp) {
        const auto cfg = StampSystem::Instance().GetCfgByInfoStampID(stamp->stampID, stamp->season);
        return cfg && cfg->type == kind;
      }));
    co_await Seconds(kShowTime);
    co_await Guide();
    co_await Seconds(kKindsShowTime);
    Kinds->SetActive(false);
    View->SetActive(true);
    FillList();
    const Vec2 place = View->anchoredPosition;
    View->anchoredPosition.y -= kSlide;
    AnchorMoveTo(*View, place, kSlideTime);
    const auto collected = std::make_shared<Promised<bool>>(*this);
    btn->Show(true);
    btn->Click([collected] { collected->Set(true); });
    co_await *collected;
    btn->Show(false);
  }
  void FillList() {
    constexpr float kScale = 0.9F;
    for (const auto& stamp : stamps_) {
      const Ref<Node> made = mResLoader->Instantiate("StampItem", List.Get());
      auto* const item = made->GetOrAdd<StampItem>();
      Fill(*item, stamp);
      item->SetNew(true);
      made->scale = {kScale, kScale, 1};
    }
  }

  // --- Completed books ---

  Task<> PayForBooks() {
    auto& all = StampModel::Instance().FullBooks();
    while (!all.empty()) {
      const auto notice = all.front();
      all.pop_front();
      co_await PayForBooks(notice);
    }
  }
  Task<> PayForBooks(msg::Sub<PlatEvent::Rsp_NotifyAlbumCollect> notice) {
    if (!notice || notice->albumList.empty() || notice->coins.size() < notice->albumList.size()) co_return;
    LogInfo("收集完成 isAll:" + std::to_string(*notice->all));
    for (const Element<Node>* const part : {&title, &View, &Root, &Pack}) (*part)->SetActive(false);
    for (std::size_t i = 0; i < notice->albumList.size(); ++i) {
      if (const auto picture = StampSystem::Instance().GetStampEntry(notice->season, notice->albumList[i] + 1))
        book_.Bg->SetSprite(picture);
      fullBook_ = notice->albumList[i] + 1;
      co_await Pay(book_, notice->coins[i]);
    }
    if (notice->all == 1) {
      const int all = GetModel<IGoodsModel>()->GetSeasonStampCount(notice->season);
      ProgressTxt->SetText(FormatText("{0}/{1}", all, all));
      co_await Pay(album_, notice->seasonCoins);
    }
    UnseenRewards::MarkSeen(StampSystem::kRewardTitle, StampSystem::PaidFor(*notice));
  }
  Task<> Pay(Card& card, std::int64_t coins) {
    card.card->SetActive(true);
    card.Coin->SetText(StampCoins(coins));
    card.Btn->SetInteractable(true);
    const auto paid = std::make_shared<Promised<bool>>(*this);
    const auto click = card.Btn->onClick.Add(*this, [this, &card, coins, paid] {
      card.Btn->SetInteractable(false);
      Coins::ShowCoinFlyAnimation({.btn = card.Btn, .parent = node, .startTrans = card.Btn->node, .coins = coins},
                                  *node, [paid] { paid->Set(true); });
    });
    co_await *paid;
    card.Btn->onClick.Remove(click);
    card.card->SetActive(false);
  }

  // --- Closing ---

  void OnClose() override {
    if (IsFromSpin()) GetArchitecture().SendEvent(StampSpinAnimEnd{});
    const auto goOn = [call = std::exchange(shown_.callback, nullptr)] {
      if (call) call();
    };
    const bool isExplained = StampModel::Instance().BShowStampFullGuide ||
                             StampSystem::Instance().HasBoot(PluginBootState::StampBookFullGuide);
    const int full = StampSystem::Instance().IsGuided() && !isExplained ? fullBook_ : 0;
    ShowChallenge([full, goOn, next = std::move(next_)] {
      goOn();
      if (!next.empty()) LayerManager::OpenPanel(LayerID::UIStampCollectAward, Joined(next));
      if (full > 0 && next.empty()) LayerManager::OpenPanel(LayerID::UIStampBook, UIStampBookData{.labelIndex = full});
    });
  }
  // Joins all packs in the queue into one, so that the panel opens only once more.
  static UIStampCollectAwardData Joined(const std::vector<UIStampCollectAwardData>& all) {
    if (all.size() == 1) return all.front();
    UIStampCollectAwardData joined;
    std::vector<msg::Sub<StampPackage>> packages;
    for (const UIStampCollectAwardData& data : all) packages.push_back(data.stampPackage);
    joined.stampPackage = StampSystem::Joined(packages);
    joined.stampSource = all.front().stampSource;
    joined.callback = [all] {
      for (const UIStampCollectAwardData& data : all)
        if (data.callback) data.callback();
    };
    return joined;
  }
  static void ShowChallenge(const std::function<void()>& call) {
    const auto shiny = std::exchange(StampModel::Instance().ShinyCollectCfg, std::nullopt);
    if (!shiny) return call();
    const Ref<UIPanel> challenge = LayerManager::OpenPanel(
        LayerID::UIStampChallenge, UIStampChallengeData{.season = shiny->season, .addNum = shiny->addNum});
    challenge ? challenge->OnClosed(call) : call();
  }
};
template const PanelClass& PanelOf<UIStampCollectAward>();
