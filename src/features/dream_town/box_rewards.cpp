// Panels that follow an opened box. They show a town's new stars with their coins, or the player's new points in the
// ranking.

#include "api/goods_ids.h"
#include "api/sound.h"
#include "base/texts.h"
#include "features/dream_town/build_dream_model.h"
#include "features/dream_town/dream_panels.h"
#include "features/dream_town/dream_star.h"
#include "features/dream_town/town_books.h"
#include "protocol/PlatData/dream_town.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "ui/coins/coins.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/ui_collect_coin.h"

using namespace PlatEvent;
using msg::Sub;

static constexpr int kStars = BuildDreamModel::kStars;

struct UIBuildDreamItemBox3Data : UIPanelData {
  Sub<DreamBookAddPoint> data;
  std::string name;
  std::int64_t coins = 0;
  int index = 0;
  int bookIndex = 0;  // style of this town's pictures, 0 to 2; the code calls towns "books"
};

// A building of a town, with its star and the coins that this star pays.
class UIBuildDreamItemBox3 : public AbstractMonoController {
 public:
  void UpdateItem(const UIBuildDreamItemBox3Data& data) {
    constexpr int kDigits = 9;
    const bool isBuilt = data.index < data.data->beforeLv;
    nFinish->SetActive(isBuilt);
    nUnFinish->SetActive(!isBuilt);
    nEffect->SetActive(false);
    for (const Element<Node>* const side : {&nFinish, &nUnFinish}) (*side)->GetOrAdd<CanvasGroup>()->alpha = 1;
    lName->SetText(data.name);
    jp->SetText(Coins::TransGoldValue(data.coins, kDigits));
    UIBuildDreamStar::On(*nStar, *mResLoader).UpdateStar(data.index + 1, data.bookIndex);
  }
  void ShowCoinAnim(std::int64_t coins, Node& parent) {
    constexpr float kPause = 1, kFadeTime = 0.3F, kInterval = 0.25F;
    nEffect->SetActive(true);
    Sequence(*node)
        ->AppendInterval(kPause)
        ->AppendCallback([this, coins, parent = Ref(&parent)] {
          if (parent)
            Coins::ShowCoinFlyAnimation({.parent = parent, .startTrans = jinbi2.Get(), .coins = coins}, *parent);
          FadeTo(*nUnFinish, 0, kFadeTime);
        })
        ->AppendInterval(kInterval)
        ->AppendCallback([this] {
          nUnFinish->SetActive(false);
          nFinish->SetActive(true);
          nFinish->GetOrAdd<CanvasGroup>()->alpha = 0;
          FadeTo(*nFinish, 1, kFadeTime);
        })
        ->AppendInterval(kFadeTime)
        ->AppendCallback([this] { nEffect->SetActive(false); });
  }

 private:
  Element<Node> nUnFinish{*this, "nUnFinish"}, nFinish{*this, "nFinish"}, nEffect{*this, "nEffect"},
      jinbi2{*this, "jinbi2"};
  Element<Text> lName{*this, "lName"}, jp{*this, "jp"};
  Element<Node> nStar{*this, "nStar"};
  Ref<ResLoader> mResLoader = ResLoader::Allocate(*this);
};

// Shows the towns that have new stars, one page after the other.
class UIBuildDreamOpenBox3 : public SystemView {
  Element<Image> spIcon{*this, "spIcon"};
  Element<Text> lCardName{*this, "lCardName"};
  Element<Node> Page{*this, "Page"};
  Elements<Node> looks_{*this, "Di{}", 3}, slots_{*this, "nCard{}", kStars}, masks_{*this, "nMask{}", kStars},
      stars_{*this, "spStar{}", kStars};
  Prototype<UIBuildDreamItemBox3> pbItem{*this, "pbItem"};
  Prototype<Node> pbEffect{*this, "pbEffect"};

  std::vector<Ref<UIBuildDreamItemBox3>> _items;
  std::vector<Sub<DreamBookAddPoint>> _arrList;

  static std::int64_t CoinsOf(const DreamBookAddPoint& town) {
    return TownBooks::CoinsOf(town.bookID, town.beforeLv, town.afterLv);
  }
  void OnInit() override {
    const auto data = Data<UIBuildDreamOpenBox3Data>();
    std::ranges::copy_if(data->addPoint, std::back_inserter(_arrList),
                         [](const auto& town) { return town->beforeLv != town->afterLv; });
    for (Element<Node>& slot : slots_) {
      _items.emplace_back(pbItem.Make(slot.Get()));
      _items.back()->node->SetLocalPosition({});
    }
  }
  void OnOpen() override { StartRoutine(Play()); }

  Promised<bool>& Wait(float seconds) { return Sequence(*node)->AppendInterval(seconds)->Finished(); }

  Task<> Play() {
    for (const auto& town : _arrList) co_await ShowTown(town);
    const auto next = std::exchange(Data<UIBuildDreamOpenBox3Data>()->callBack, nullptr);
    CloseSelf();
    if (next) next();
  }
  Task<> ShowTown(Sub<DreamBookAddPoint> town) {
    constexpr float kShowTime = 1.5F, kPauseBeforeStars = 0.5F, kPauseBeforeCoins = 0.8F, kReadTime = 3.5F;
    const int before = std::max(0, *town->beforeLv), after = std::max(0, *town->afterLv);
    GetSystem<ISoundSystem>()->PlaySound("bld_raise_complete");
    ShowBefore(town);
    co_await Wait(kShowTime);
    for (int i = after; i < kStars; ++i) masks_[i]->SetActive(true);
    co_await Wait(kPauseBeforeStars);
    for (int i = 0; i < kStars; ++i) {
      stars_[i]->SetActive(i < after);
      if (i >= before && i < after) pbEffect.Make(stars_[i].Get())->SetLocalPosition({});
    }
    co_await Wait(kPauseBeforeCoins);
    // All coins fly from the first new star, as one sum. For the other new stars, `coins` is 0.
    std::int64_t coins = CoinsOf(*town);
    for (int i = before; i < std::min(after, kStars); ++i)
      _items[std::size_t(i)]->ShowCoinAnim(std::exchange(coins, 0), *node);
    co_await Wait(kReadTime);
  }
  void ShowBefore(const Sub<DreamBookAddPoint>& town) {
    constexpr float kGrowTime = 0.4F;
    const int style = TownBooks::StyleOf(town->bookID);
    const auto texts = TownBooks::TextsOf(town->bookID);
    Page->scale = {0.6F, 0.6F, 1};
    ScaleTo(*Page, 1, kGrowTime)->SetEase(Ease::OutBack);
    for (int i = 0; i < looks_.Count(); ++i) looks_[i]->SetActive(i == style);
    TownBooks::ShowCard(*spIcon, town->bookID, *mResLoader);
    lCardName->SetText(texts.name);
    for (int i = 0; i < kStars; ++i) {
      stars_[i]->SetActive(i < town->beforeLv);
      while (stars_[i]->ChildCount() > 0) stars_[i]->Child(0)->Destroy();
      masks_[i]->SetActive(false);
      const auto at = std::size_t(i);
      _items[at]->UpdateItem({.data = town,
                              .name = at < texts.cardNameLst.size() ? texts.cardNameLst[at] : "",
                              .coins = TownBooks::CoinsOf(town->bookID, i),
                              .index = i,
                              .bookIndex = style});
    }
  }
};
template const PanelClass& PanelOf<UIBuildDreamOpenBox3>();

// Shows the player's new points in the season's ranking. At certain numbers of points, the player wins a crown, which
// pays a reward.
class UIBuildDreamOpenBox4 : public SystemView {
  Element<Image> spPro{*this, "spPro"}, ContentIcon{*this, "nAward/ContentIcon"};
  Element<Text> lExp{*this, "lExp"}, lOld{*this, "lOld"}, lNew{*this, "lNew"},
      ContentValue{*this, "nAward/ContentValue"};
  Element<Node> nAward{*this, "nAward"};
  std::int64_t _curLevel = 0;  // ranking points shown while the panel counts up; no level, in spite of the name

  Sub<DreamTownRankPointAdd> Added() {
    const auto added = Data<UIBuildDreamOpenBox4Data>()->info;
    return added ? added : Sub<DreamTownRankPointAdd>(DreamTownRankPointAdd());
  }
  void OnInit() override {
    const auto added = Added();
    _curLevel = added->beforeRankPoint;
    lOld->SetText(std::to_string(*added->beforeRankPoint));
    lNew->SetText(std::to_string(*added->afterRankPoint));
    const ServerBuildDreamRankData crown = Crown();
    const std::int64_t total = crown.totalExp;
    spPro->SetFill(total > 0 ? float(_curLevel) / float(total) : 0);
    lExp->SetText(FormatText("{0}/{1}", _curLevel, total));
  }
  void OnOpen() override { StartRoutine(Play()); }

  Promised<bool>& Wait(float seconds) { return Sequence(*node)->AppendInterval(seconds)->Finished(); }
  // Returns the next crown that the player can win, and shows its reward. Crowns are the ranking's prizes.
  ServerBuildDreamRankData Crown() {
    ServerBuildDreamRankData crown = BuildDreamModel::Instance().GetDreamTownCrownProgress(_curLevel);
    TownBooks::ShowReward(crown.goodsCfg, *ContentIcon, *ContentValue);
    return crown;
  }

  Task<> Play() {
    constexpr float kPause = 0.5F, kShowTime = 0.8F;
    const std::int64_t after = Added()->afterRankPoint;
    co_await Wait(kPause);
    while (_curLevel < after) {
      const ServerBuildDreamRankData crown = Crown();
      if (crown.totalExp <= _curLevel) break;  // no crown needs more points: the player has won them all
      const bool isReached = after >= crown.totalExp;
      FillBar(isReached ? 1 : float(after) / float(crown.totalExp), crown.totalExp);
      co_await Wait(kPause);
      if (isReached) co_await PayCrown(crown);
      _curLevel = crown.totalExp;
      co_await Wait(kShowTime);
      if (crown.totalExp < after) spPro->SetFill(0);
    }
    co_await Wait(kPause);
    const auto next = std::exchange(Data<UIBuildDreamOpenBox4Data>()->callBack, nullptr);
    CloseSelf();
    if (next) next();
  }
  void FillBar(float end, std::int64_t total) {
    constexpr float kFillTime = 0.5F;
    TweenTo([this] { return spPro->fillAmount; },
            [this, total](float part) {
              spPro->SetFill(part);
              lExp->SetText(FormatText("{0}/{1}", std::llround(double(part) * double(total)), total));
            },
            end, kFillTime)
        ->SetEase(Ease::Linear)
        ->SetTarget(*this);
  }
  Task<> PayCrown(const ServerBuildDreamRankData& crown) {
    constexpr float kFlightTime = 1.5F;
    if (!Added()->rankRewardInfo || !crown.goodsCfg ||
        crown.goodsCfg->type != int(Define::C_Common::GoodsCfgType::GOLD))
      co_return;
    Coins::ShowCoinFlyAnimation({.parent = node, .startTrans = nAward.Get(), .coins = crown.goodsCfg->num}, *node);
    co_await Wait(kFlightTime);
  }
};
template const PanelClass& PanelOf<UIBuildDreamOpenBox4>();
