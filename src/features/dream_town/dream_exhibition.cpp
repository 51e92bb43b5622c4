// The exhibition, which shows the towns that the player built in past seasons.

#include "base/texts.h"
#include "features/dream_town/build_dream_model.h"
#include "features/dream_town/build_dream_system.h"
#include "features/dream_town/dream_panels.h"
#include "features/dream_town/dream_star.h"
#include "features/dream_town/panel_ids.h"
#include "features/dream_town/town_books.h"
#include "protocol/PlatData/dream_town.msg.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/timestamp_converter.h"

using namespace PlatEvent;
using msg::Sub;
namespace LayerID = Define::C_Layer::LayerID;

// The server sends each town of a past season as one number: 100 x the town's number + its stars.
static constexpr int kTownUnit = 100;

// Base class of panels with several pages, which the player turns by arrows.
class DreamPages : public SystemView {
 protected:
  virtual void UpdatePage(int page) = 0;

  void ShowPages(int count) {
    for (const Ref<Node>& point : arrListPoint) point->Destroy();
    arrListPoint.clear();
    for (int i = 0; i < count; ++i) arrListPoint.emplace_back(Point.Make());
    Left->Show(false);
    Right->Show(false);
    if (count > 0) SetPage(0);
  }
  void OnListenButton() override {
    BtnClose->Click([this] { CloseSelf(); });
    Left->Click([this] { SetPage(_curPage - 1); });
    Right->Click([this] { SetPage(_curPage + 1); });
  }

 private:
  void SetPage(int page) {
    const int last = int(arrListPoint.size()) - 1;
    _curPage = page < 0 ? last : page > last ? 0 : page;
    for (int i = 0; i <= last; ++i) arrListPoint[std::size_t(i)]->Find("Light")->SetActive(i == _curPage);
    Left->Show(_curPage > 0);
    Right->Show(_curPage < last);
    UpdatePage(_curPage);
  }
  Element<Button> BtnClose{*this, "BtnClose"}, Left{*this, "Left"}, Right{*this, "Right"};
  Prototype<Node> Point{*this, "Points/Point"};
  std::vector<Ref<Node>> arrListPoint;
  int _curPage = 0;
};

class UIBuildDreamExhibition : public DreamPages {
  static constexpr int kTiles = 8;
  Element<Node> Tiles{*this, "Tiles"}, Empty{*this, "Empty"};
  Prototype<Node> pbItem{*this, "pbItem"};
  std::vector<Ref<Node>> _itemList;

 public:
  UIBuildDreamExhibition() { BNeedShowSound = true; }

 private:
  static std::vector<Sub<DreamTownCollection>> History() {
    const auto data = BuildDreamModel::Instance().UserDreamData();
    return data ? data->history : std::vector<Sub<DreamTownCollection>>();
  }
  void OnInit() override {
    for (int i = 0; i < kTiles; ++i) {
      _itemList.emplace_back(pbItem.Make(Tiles.Get()));
      _itemList.back()->name = "Season" + std::to_string(i);
      _itemList.back()->SetActive(false);
      _itemList.back()->Find("BtnItem")->Get<Button>()->Click([i] {
        const auto history = History();
        if (std::size_t(i) < history.size())
          LayerManager::OpenPanel(LayerID::UIBuildDreamExhibitionDetail,
                                  UIBuildDreamExhibitionDetailData{.info = history[std::size_t(i)]});
      });
    }
    ShowPages(1);
    if (!BuildDreamModel::Instance().UserDreamData()) BuildDreamSystem::Instance().ReqGetDreamTownData();
  }
  void OnListenEvent() override {
    Listen<Rsp_GetDreamTownDataEvent>([this](const Rsp_GetDreamTownDataEvent&) { ShowPages(1); });
    Listen<BuildDreamEndEvent>([this](const BuildDreamEndEvent&) { CloseSelf(); });
  }
  void UpdatePage(int) override {
    const auto history = History();
    Empty->SetActive(history.empty());
    for (std::size_t i = 0; i < kTiles; ++i) {
      _itemList[i]->SetActive(i < history.size());
      if (i < history.size())
        _itemList[i]->FindDeep("lDetail")->Get<Text>()->SetText("Season " + std::to_string(*history[i]->season));
    }
  }
};
template const PanelClass& PanelOf<UIBuildDreamExhibition>();

// One page of a past season: a town, or the player's place in the ranking.
class UIBuildDreamExhibitionItemDetail : public AbstractMonoController {
 public:
  void UpdateItem(const DreamTownCollection& season, int cardID) {
    season_ = season.season;
    cardID_ = cardID;
    const LocalBuildDreamCfg texts = TownBooks::TextsOf(cardID);
    TownBooks::ShowCard(*spIcon, texts.cardID, *mResLoader);
    lName->SetText(texts.name);
    lDetail->SetText(texts.details);
    const bool isRank = cardID == BuildDreamModel::kRankTown;
    nStar->SetActive(!isRank);
    nBuildName->SetActive(!isRank);
    nRank->SetActive(isRank);
    if (isRank) return ShowRank(season);
    for (int i = 0; i < buildings_.Count(); ++i)
      buildings_[i]->SetText(std::size_t(i) < texts.cardNameLst.size() ? texts.cardNameLst[std::size_t(i)] : "");
    UIBuildDreamStar::On(*nStar, *mResLoader).UpdateStar(cardID % kTownUnit);
  }

 private:
  void ShowRank(const DreamTownCollection& season) {
    std::int64_t rank = season.rank, score = season.rankPoint;
    const BuildDreamModel& town = BuildDreamModel::Instance();
    if (season.season == town.Cfg()->season && town.RankInfo) rank = town.RankInfo->rank, score = town.RankInfo->score;
    const std::string_view suffix = TimestampConverter::GetDaySuffix(rank % 100);
    lRank->SetText(FormatText("RANKING: {0}{1}", rank, suffix));
    lScore->SetText(std::to_string(score));
  }
  void OnListenButton() override {
    BtnFDJ->Click([this] {
      LayerManager::OpenPanel(LayerID::UIBuildDreamExhibitionPreview,
                              UIBuildDreamExhibitionPreviewData{.season = season_, .cardID = cardID_});
    });
  }

  Element<Button> BtnFDJ{*this, "BtnFDJ"};
  Element<Image> spIcon{*this, "spIcon"};
  Element<Text> lName{*this, "lName"}, lDetail{*this, "lDetail"}, lRank{*this, "lRank"}, lScore{*this, "lScore"};
  Element<Node> nStar{*this, "nStar"}, nBuildName{*this, "nBuildName"}, nRank{*this, "nRank"};
  Elements<Text> buildings_{*this, "nCard{}/lName", BuildDreamModel::kStars};
  Ref<ResLoader> mResLoader = ResLoader::Allocate(*this);
  int season_ = 0, cardID_ = 0;
};

class UIBuildDreamExhibitionDetail : public DreamPages {
  Element<Text> lSeason{*this, "lSeason"};
  Element<UIBuildDreamExhibitionItemDetail> card{*this, "Card"};
  std::vector<int> _cardIDList;

  void OnInit() override {
    const auto season = Data<UIBuildDreamExhibitionDetailData>()->info;
    if (season) {
      _cardIDList = season->bookID;
      std::ranges::sort(_cardIDList);
      if (season->rank > 0) _cardIDList.push_back(BuildDreamModel::kRankTown);
      lSeason->SetText("SEASON " + std::to_string(*season->season));
    }
    card->Show(!_cardIDList.empty());
    ShowPages(int(_cardIDList.size()));
  }
  void UpdatePage(int page) override {
    card->UpdateItem(*Data<UIBuildDreamExhibitionDetailData>()->info, _cardIDList[std::size_t(page)]);
  }
};
template const PanelClass& PanelOf<UIBuildDreamExhibitionDetail>();

// A large picture of a past season's town, with all of its buildings.
class UIBuildDreamExhibitionPreview : public SystemView {
  Element<Node> root{*this, "root"};
  Element<Button> BtnClose{*this, "BtnClose"};

  void OnInit() override {
    const int cardID = Data<UIBuildDreamExhibitionPreviewData>()->cardID;
    const int town = cardID < kTownUnit ? cardID : cardID / kTownUnit;
    const Ref<Node> made =
        BuildDreamSystem::Instance().GetSeasonPrefab("Town_" + std::to_string(town), *mResLoader, root.Get());
    if (!made) return;
    const bool isRank = town == BuildDreamModel::kRankTown;
    const Node* const way = isRank ? made->Find("Scroll/Viewport/Content") : made.Get();
    if (!way) return;
    for (const char* const part : isRank ? std::initializer_list{"top/botAdd", "top/midAdd", "bottom/lock", "Button"}
                                         : std::initializer_list{"btn_town", "miwu"})
      if (Node* const found = way->Find(part)) found->SetActive(false);
  }
  void OnListenButton() override {
    BtnClose->Click([this] { CloseSelf(); });
  }
};
template const PanelClass& PanelOf<UIBuildDreamExhibitionPreview>();
