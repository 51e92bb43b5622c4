#pragma once
// Stamps of the journey's album, and the data that its screens share.

#include "api/base_classes.h"
#include "features/quest/quest_model.h"
#include "protocol/PlatData/quest.msg.h"
#include "rules/travel_stamps.h"
#include "ui/panels/abstract_view.h"

// A stamp of the album: its picture and name, or an empty place.
class UIQuestCollectCardItem : public AbstractMonoController {
 public:
  void Show(int stampID, bool isHeld);
  void ShowNew(bool isNew) { spNew->SetActive(isNew); }
  void ShowSplinters(int count);  // shows how many splinters the player gets for this duplicate
  void Select(bool isSelected) { nSelect->SetActive(isSelected); }
  int StampID() const { return stampID_; }
  std::function<void()> onPress;

 private:
  void OnListenButton() override;
  Element<Image> spIcon{*this, "spIcon"};
  Element<Node> spNew{*this, "spNew"}, nSelect{*this, "nSelect"}, splinters{*this, "splinters"},
      missing{*this, "missing"};
  Element<Text> lName{*this, "lName"}, lCount{*this, "lCount"};
  Element<Button> BtnItem{*this, "BtnItem"};
  int stampID_ = 0;
};

namespace QuestStamps {

// Slots below the album:
// - 0 to 3: travel cases, which are packs of stamps
// - 4: wild stamps, which are made from splinters of duplicates, and replace any missing stamp
constexpr int kCases = 4, kWild = 4;
int GoodsOf(int slot);
int Held(int slot);
int Splinters();  // number of splinters that make one wild stamp
// True for the gold travel case (a pack of stamps) in the album's first round: it can't be opened yet.
bool IsLocked(int slot);
std::int64_t SeasonEnd();  // Unix time in milliseconds; 0: not known yet

int Round();
bool Has(int stampID);
bool IsGroupPaid(int page, int group);
bool IsPagePaid(int page);
bool IsRoundOver();  // true: all pages of the album have paid their coins
std::int64_t GroupCoins(int page, int group);
std::int64_t PageCoins(int page);
int GainPercent(int round);                 // additional coins that rewards bring in this round, in percent
std::int64_t WithGain(std::int64_t coins);  // returns `coins` plus the additional coins of the current round
std::int64_t CoinsOf(const PlatEvent::CollectIslandStampReward& paid);  // sum of all coins in a reply

}  // namespace QuestStamps

struct UIQuestCollectInfoData : UIPanelData {
  int cardID = 0;
};
struct UIQuestCollectOpenAwardData : UIPanelData {
  int slot = 0;  // slot of the opened travel case, from 0 to 3 (see QuestStamps::kCases)
};
struct UIQuestCollectOpenData : UIPanelData {
  int slot = 0;
};
struct UIQuestWildExchangeDialogData : UIPanelData {
  int cardID = 0;
  std::function<void()> callback;  // called if the player agrees
};
struct UIQuestWildAwardDialogData : UIPanelData {
  int cardID = 0;
};
struct UIQuestNextRoundData : UIPanelData {
  std::function<void()> begin;  // called if the player begins the next round
};
