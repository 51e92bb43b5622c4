#pragma once
// Shows series of pop-ups at certain moments, such as a login. The server decides on the pop-ups of each series.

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

  // Shows the first pop-up of a series if `init` is true, else the next one.
  void PopSceneUI(PopScene popScene, bool init);
  bool HasSeries(PopScene popScene);  // true if the server has sent a list for this PopScene
  bool CheckPopSceneFinish(PopScene popScene) const;
  void ForceExitAllPop();  // ends all series, and closes their open pop-ups

  // Load and reset how often each gift was shown today.
  void LoadLocalValue();
  void ResetData();

 private:
  struct Series {
    std::vector<int> giftLst, popUILst;  // IDs of the gifts, and of all pop-ups
    int ctrlTimes = 0;                   // 1: each gift has a daily limit
    int ctrlGiftNum = 0;                 // maximum number of gifts in one run of the series
    int showTimes = 0;                   // number of gifts shown in this run of the series
    int index = -1;                      // index of the current pop-up in `popUILst`; -1: the series isn't running
    // Number of pop-ups that were tried. If it has changed, the series has already continued.
    int steps = 0;
    Ref<UIPanel> popUp;  // the pop-up that is open now
  };
  enum class Step { Skipped, Waits };  // Waits: the series continues when the pop-up closes

  void ReadSwitches();
  Step TryPopUp(PopScene popScene, Series& series, int key);
  bool IsExistModule(const PopUp& popUp) const;
  void Enter(PopScene popScene, Series& series, const PopUp& popUp, bool isGift);
  Task<> Await(PopScene popScene, Series& series, const PopUp& popUp);
  bool Join(PopScene popScene, Series& series, const PopUp& popUp);
  Task<> GoOnWithout(PopScene popScene, Series& series);
  void Finish(PopScene popScene, Series& series);
  void SaveToLocal() const;

  bool read_ = false;
  std::map<PopScene, Series> series_;
  GiftCounts gifts_;
};
