#pragma once
// Parts of the stamps' pages that several pages use.

#include "api/base_classes.h"
#include "engine/element.h"
#include "features/stamps/stamp_system.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/panels/button_request.h"

namespace Define::C_Common {
enum class PropId;
}

// The cover of one of the album's books of stamps, with the player's progress, such as "7/9".
class StampCover : public Component {
 public:
  void Show(const StampCapsuleItem& book);
  void ShowNew(bool isNew) { NewEffect->SetActive(isNew); }
  Element<Button> BtnItem{*this, "BtnItem"};

 private:
  Element<Image> Bg{*this, "Bg"};
  Element<Text> Num{*this, "Num"};
  Element<Node> NewEffect{*this, "NewEffect"}, Finish{*this, "Finish"};
};

// A picture of a book on the album's page, with a progress bar and the prize.
class UIEffectBook : public Component {
 public:
  void UpdateUI(int season, const PlatEvent::StampSeasonCfg& cfg);
  void UpdateUI(const PlatEvent::StampSeasonHistory& history);

 private:
  void Show(int owned, int all, std::int64_t coins, int season);
  Element<Text> Des{*this, "Des"}, AwardTxt{*this, "AwardTxt"}, ProgressText{*this, "ProgressText"};
  Element<Image> Progress{*this, "Progress"};
  Element<Node> nUnFinish{*this, "nUnFinish"}, nFinish{*this, "nFinish"};
};

class StampMenu : public AbstractMonoController {
 public:
  void Open(bool isOpen);
  bool IsOpen() const { return isOpen_; }
  int season = 0;  // number of the season that the page shows

 private:
  void OnListenButton() override;
  void OnListenEvent() override;
  Element<Button> MenuOff{*this, "MenuOff"}, Back{*this, "Back"}, History{*this, "History"}, Prizes{*this, "Prizes"},
      Collection{*this, "Collection"}, Rules{*this, "Rules"};
  Element<Node> MenuOn{*this, "MenuOn"};
  ButtonRequest history_{*this, PlatEvent::GET_STAMP_HISTORY, {&History}};
  bool isOpen_ = false;
};

// Tabs for the albums of this year, such as "2026 3RD". At first, the current season is selected.
class UIStampLabel : public Component {
 public:
  void CreateUI(std::function<void(int season)> callback);

 private:
  void OnSelectSeason(int season);
  Prototype<Node> pbItem{*this, "pbItem"};
  std::map<int, Ref<Node>> itemSeasonList;
  std::function<void(int season)> callback_;
  int curSeasonChoose = 0;
};

// A button for one kind of magic stamps. Shows how many the player has, and when the first one expires.
class MagicButton : public Component {
 public:
  void Show(StampSystem::PropId prop, bool isWanted);
  Element<Button> button{*this};

 private:
  Element<Text> Count{*this, "Count"}, Time{*this, "Time"};
};

std::string StampCoins(std::int64_t coins);
std::string DateOf(std::int64_t seconds);     // "Dec 24 2026"
std::string TimeOfDay(std::int64_t seconds);  // "13:05:09"
