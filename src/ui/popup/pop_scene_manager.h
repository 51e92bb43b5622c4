#pragma once
// At certain moments the game shows pop-ups one after the other: after login, when the coins run out, or back in the
// lobby. The server says which pop-ups a moment may show, and in which order. Their features decide whether to show
// them.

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

  void PopSceneUI(PopScene popScene, bool init);  // `init`: starts the series; else shows its next pop-up
  bool HasSeries(PopScene popScene);              // true if the server has a list for it, even an empty one
  bool CheckPopSceneFinish(PopScene popScene) const;
  void ForceExitAllPop();  // ends all series with their open pop-ups

  // Load and reset how often each gift was shown today, which is saved for each player.
  void LoadLocalValue();
  void ResetData();

 private:
  struct Series {
    std::vector<int> giftLst, popUILst;  // pop-ups that are gifts; all pop-ups, in order
    int ctrlTimes = 0;                   // 1: each gift has a limit per day
    int ctrlGiftNum = 0;                 // maximum number of gifts in one run
    int showTimes = 0;                   // number of gifts in this run
    int index = -1;                      // position in `popUILst`; -1: not running
    int steps = 0;                       // number of steps so far
    Ref<UIPanel> popUp;                  // the open pop-up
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
