#pragma once
// Shows series of pop-ups, one after the other, at certain moments: after a login, when the player runs out of coins,
// or back in the lobby. The server says which pop-ups each moment may have, and in which order. The feature of each
// pop-up decides whether to show it.

#include <map>
#include <vector>

#include "api/game_app.h"
#include "ui/popup/gift_counts.h"

enum class PopScene;
struct PopUp;

class PopSceneManager : public IController {
 public:
  static PopSceneManager& Instance();
  IArchitecture& GetArchitecture() const override { return GameApp::Interface(); }

  // `init`: true: shows the first pop-up for this PopScene; false: shows the next one
  void PopSceneUI(PopScene popScene, bool init);
  bool HasSeries(PopScene popScene);  // true if the server has a list of pop-ups for this PopScene, even an empty one
  bool CheckPopSceneFinish(PopScene popScene) const;
  void ForceExitAllPop();  // ends all series, and closes their open pop-ups

  // Load and reset how often each gift was shown today, which is saved for each player.
  void LoadLocalValue();
  void ResetData();

 private:
  struct Series {
    std::vector<int> giftLst, popUILst;  // `popUILst`: all pop-ups, in their order; `giftLst`: those that are gifts
    int ctrlTimes = 0;                   // 1: there is a limit for how often a day each gift is shown
    int ctrlGiftNum = 0;                 // largest number of gifts that are shown each time the series runs
    int showTimes = 0;                   // number of gifts that were shown since the series has started
    int index = -1;                      // index of the current pop-up in `popUILst`; -1: the series isn't running
    // Number of pop-ups that this series has tried to show. Code that waits for a pop-up compares it, to notice that
    // the series has already continued.
    int steps = 0;
    Ref<UIPanel> popUp;  // the pop-up that is open now
  };
  enum class Step { Skipped, Waits };  // Waits: the series continues when the pop-up closes

  void ReadSwitches();
  Step TryPopUp(PopScene popScene, Series& series, int key);
  bool IsExistModule(const PopUp& popUp) const;
  void Enter(PopScene popScene, Series& series, const PopUp& popUp, bool isGift);
  bool Join(PopScene popScene, Series& series, const PopUp& popUp);
  Task<> GoOnWithout(PopScene popScene, Series& series);
  void Finish(PopScene popScene, Series& series);
  void SaveToLocal() const;

  bool read_ = false;
  std::map<PopScene, Series> series_;
  GiftCounts gifts_;
};
