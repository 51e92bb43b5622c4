#pragma once
// The lobby's list: the machines in their areas, and beside it the feature buttons.

#include "api/base_classes.h"
#include "api/lobby.h"
#include "engine/element.h"

class Tween;
class UILobbyGameEntry;
class UILobbyJackpot;
class UILobbyNotice;

// The lobby's extra width on wide screens, which fit more machines side by side; else 0.
float LobbyExtraWidth();

class UILobbyGameContent : public AbstractMonoController {
 public:
  void InitGameEntry(bool reset = false);  // builds the list of machines and banners again
  void Rearrange(bool reset = false);      // the same, but the uppermost visible machine keeps its place
  void InitRightUI();

 private:
  using Area = QHModelData::HallThemeEntryCfg;
  Element<ScrollView> ScrollViewList{*this, "ScrollView"};
  Element<Node> RightContent{*this, "RightContent"}, nVerTip{*this, "nVerTip"};

  float unit_ = 1;  // scale of the machines and of the distances between them
  float y_ = 0;     // while the list is built: y position of its next part
  Ref<Tween> building_, showing_;
  // Machines whose small tiles must still be created, and the tiles' places.
  std::deque<std::pair<QHModelData::HallThemeCfg, Vec2>> small_;
  Ref<UILobbyJackpot> jackpot_;
  std::vector<Ref<UILobbyNotice>> mListNotice;
  std::vector<std::vector<int>> banners_;  // IDs of the banners in each row above the machines
  bool hasOffers_ = false;                 // true: the server has sent the day's offers
  bool listensToScroll_ = true;
  std::vector<int> rightIds_;  // IDs of the buttons in the column at the screen's right edge
  std::int64_t rightBuiltAt_ = -1;
  Ref<ResLoader> mResLoader = ResLoader::Allocate(*this);

  void OnInit() override;
  void OnListenEvent() override;
  void OnFrame() override;

  Node& Content() { return *ScrollViewList->content; }
  std::vector<Area> ShownAreas();
  std::vector<std::vector<int>> Banners(bool reset);
  static void DropUnknown(std::vector<int>& ids);
  void BuildNotices(bool reset);
  void BuildArea(const Area& area);
  void BuildFramed(const Area& area);
  void BuildNormal(const Area& area);
  void PutSmallMachines(std::size_t most);
  void BuildFeature(const std::string& name);
  void EndBuild();
  Node* Put(std::string_view asset, Vec2 at);
  UILobbyGameEntry* PutMachine(const QHModelData::HallThemeCfg& machine, Vec2 at);
  std::vector<UILobbyGameEntry*> Tiles(int playID);

  void OnScroll();
  std::vector<int> VisibleMachines();
  void InitJackpot();
  void ShowNextJackpot();

  void JumpToTheme(int playID);
  void PlayThemeClick(int playID);
  void InitVersionTip();
};
