#include "slot/machine/jackpot_bar.h"
#include "themes/theme10001/dialogs.h"
#include "ui/panels/abstract_view.h"

namespace Theme10001 {

namespace {

// The bar with the jackpots Mini, Minor, Major and Grand.
class UIJPProgress_10001 : public AbstractView {
  Elements<Text> TextJP{*this, "TextJP{}", JP_NUM};
  Elements<Button> ButtonUnLock{*this, "ButtonUnLock{}", JP_NUM};
  Elements<Node> objectMask{*this, "objectMask{}", JP_NUM}, objectUnlock{*this, "objectUnlock{}", JP_NUM},
      objectLock{*this, "objectLock{}", JP_NUM}, unlockEffect{*this, "unlockEffect{}", JP_NUM},
      lockEffect{*this, "lockEffect{}", JP_NUM};

  void OnInit() override {
    std::vector<JackpotBar::Row> rows;
    for (int i = 0; i < JP_NUM; ++i)
      rows.push_back({.score = TextJP[i],
                      .unlock = ButtonUnLock[i],
                      .lock = objectMask[i],
                      .opens = objectUnlock[i],
                      .closes = objectLock[i],
                      .opensEffect = unlockEffect[i],
                      .closesEffect = lockEffect[i]});
    node->Add<JackpotBar>()->Fill(std::move(rows));
  }
};

}  // namespace

void OpenJackpotBar() { UIKit::OpenPanel<UIJPProgress_10001>(UILevel::Common); }

}  // namespace Theme10001
