#pragma once
// At certain moments the game shows pop-ups one after the other: after login, when the coins run out, back in the
// lobby. The server says which ones each moment may show and in which order; the features that own them decide.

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

  void PopSceneUI(PopScene popScene, bool init);  // begins the series, or shows what follows in it
  bool HasSeries(PopScene popScene);              // the server has a list for it, maybe an empty one
  bool CheckPopSceneFinish(PopScene popScene) const;
  void ForceExitAllPop();  // each series ends with the pop-up that is open

  // How often each gift was shown today: kept for each player.
  void LoadLocalValue();
  void ResetData();

 private:
  struct Series {
    std::vector<int> giftLst, popUILst;  // which pop-ups are gifts; all of them, in order
    int ctrlTimes = 0;                   // 1: each gift only so often a day
    int ctrlGiftNum = 0;                 // gifts in one run
    int showTimes = 0;                   // of this run
    int index = -1;                      // where it stands; -1: it doesn't run
    int steps = 0;                       // so far
    Ref<UIPanel> popUp;                  // that is open
  };
  enum class Step { Skipped, Waits };  // for the pop-up's close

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
