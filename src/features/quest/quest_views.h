#pragma once
// Widgets that several screens of the journey share.

#include "api/base_classes.h"
#include "engine/element.h"
#include "features/quest/quest_model.h"
#include "ui/widgets/goods_cell.h"

// One island on the map.
class IsQuestlandItem : public AbstractMonoController {
 public:
  void Init(const PlatEvent::NewIsland& island, std::function<void()> open, std::function<void()> askForKey);
  void SetItemState(int status);
  void ShowUnlock();  // lights up an island that has just opened

 private:
  Element<Button> icon{*this, "icon"}, lockIcon{*this, "lockIcon"};
  Element<Node> progress{*this, "progress"}, unlockeffect{*this, "unlockeffect"};
  Element<Image> fill{*this, "progress/Fill"};
  Element<Text> value{*this, "progress/Value"}, Tilte{*this, "Tilte"};
};

// One city of an island: a machine with missions, and its chest.
class QuestThemeItem : public AbstractMonoController {
 public:
  void Show(int islandID, const PlatEvent::NewCity& city, bool isChestOpen);
  void SetState(int status);
  void ShowStars(int stars);
  void ShowFinger(bool show) { finger->SetActive(show); }
  void SetChest(bool isOpen);
  Task<> ShowLockAnim();
  Task<> OpenChest();
  Vec3 StarPlace() const { return Star->Position(); }
  std::function<void()> onChest;

 private:
  void OnListenButton() override;
  void EnterGame();
  bool HasChest() const;

  Element<Button> btn{*this, "btn"}, Chest{*this, "Chest"};
  Element<Image> Content{*this, "Content"}, ValueFill{*this, "Bar/Fill"};
  Element<Node> Lock{*this, "Lock"}, Bar{*this, "Bar"}, Star{*this, "Star"}, FinishExtra{*this, "FinishExtra"},
      finger{*this, "finger"}, nHotNode{*this, "nHotNode"};
  Element<Text> ValueTxt{*this, "Bar/Value"};
  msg::Sub<PlatEvent::NewCity> city_;
  int islandID_ = 0;
};

// The bar with the progress to the pass's next level.
struct QuestPassBar {
  Image& fill;
  Text& text;
  void Show(int stars = 0) const;  // shows the player's stars without the newest `stars`, which Grow then adds
  void ShowFull() const;           // shows a full bar, as the player has just completed a level
  void Grow(float seconds) const;
};

// Buttons for the journey's other screens, at the bottom of the map and of each island.
class QuestFoot : public AbstractMonoController {
 public:
  void Refresh();
  void ShowPass(int stars) { Bar().Show(stars); }
  void GrowPass(float seconds) { Bar().Grow(seconds); }
  Vec3 PassPlace() const { return passStar->Position(); }
  Button& CollectButton() { return *Collect; }

 private:
  void OnListenButton() override;
  void OnListenEvent() override;
  QuestPassBar Bar() { return {*passFill, *PassTxt}; }
  void ShowRank();
  void ShowStarJourney();

  Element<Button> Pass{*this, "Pass"}, Rank{*this, "Rank"}, Collect{*this, "Collect"}, Sale{*this, "Sale"},
      CLevelBtn{*this, "CLevelBtn"};
  Element<Image> passFill{*this, "passFill"};
  Element<Text> PassTxt{*this, "PassTxt"}, starRank{*this, "starRank"}, lProCollect{*this, "lProCollect"},
      starTime{*this, "starTime"};
  Element<Node> passStar{*this, "passStar"}, up{*this, "up"}, down{*this, "down"};
};
