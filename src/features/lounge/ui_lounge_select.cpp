#include "api/downloads.h"
#include "api/game_config.h"
#include "api/lobby.h"
#include "api/lobby_changes.h"
#include "api/lobby_model.h"
#include "api/lobby_panels.h"
#include "api/plat_config.h"
#include "api/tables_model.h"
#include "api/util.h"
#include "features/lounge/lounge_system.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/scenes.msg.h"
#include "ui/coins/coins.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/fit_picture.h"

// Members choose between the lounge table and the normal table of a machine.
class UILoungeSelect : public SystemView {
  Element<Image> icon{*this, "icon"};
  Element<Text> loungeBet{*this, "nCardLounge/lMaxBet"}, normalBet{*this, "nCardNormal/lMaxBet"};
  Element<Button> loungeTable{*this, "nCardLounge/BtnSelect"}, normalTable{*this, "nCardNormal/BtnSelect"},
      BtnClose{*this, "BtnClose"}, BtnLeft{*this, "BtnLeft"}, BtnRight{*this, "BtnRight"};
  std::vector<int> machines_;
  int page_ = 0;

 public:
  UILoungeSelect() { NeedOpenAnim = NeedCloseAnim = BShowMask = true; }

 private:
  void OnListenButton() override {
    loungeTable->Click([this] { Choose(1); });
    normalTable->Click([this] { Choose(0); });
    BtnClose->Click([this] { CloseSelf(); });
    BtnLeft->Click([this] { SetPage(page_ - 1); });
    BtnRight->Click([this] { SetPage(page_ + 1); });
  }
  void OnListenEvent() override {
    Listen<ShowLoungeChangeEvent>([this](const ShowLoungeChangeEvent&) { CloseSelf(); });
  }

  void OnInit() override {
    const int tapped = Data<UILoungeSelectData>()->playID;
    for (const int machine : GetModel<ILobbyModel>()->HallPlayList)
      if (machine == tapped || CanEnter(machine)) machines_.push_back(machine);
    if (std::ranges::count(machines_, tapped) == 0) machines_.push_back(tapped);
    for (const auto& button : {&BtnLeft, &BtnRight}) (*button)->Show(machines_.size() > 1);
    SetPage(int(std::ranges::find(machines_, tapped) - machines_.begin()));
  }
  bool CanEnter(int machine) const {
    const std::string module = std::to_string(IGameModel::TransLocalThemeId(machine));
    return machine >= 0 && HasTable(machine) && !GetSystem<ILobbySystem>()->GetThemeIsLock(machine) &&
           !GetSystem<IXZSystem>()->CheckXZByType(module);
  }
  bool HasTable(int machine) const {
    const auto cfg = GetModel<IPlatConfig>()->PlatCfg();
    return cfg && std::ranges::any_of(cfg->hallPlayCfg, [machine](const auto& row) {
             return row->playID == machine && !row->sceneInfo.empty();
           });
  }

  void SetPage(int page) {
    const int count = int(machines_.size());
    page_ = (page + count) % count;
    const int machine = machines_[std::size_t(page_)];
    const auto table = GetModel<ITablesModel>()->GetSceneCfg(machine, -1);
    loungeBet->SetText(Coins::TransGoldValue(table ? *table->maxLoungeBet : 0, 9));
    normalBet->SetText(Coins::TransGoldValue(table ? *table->maxBet : 0, 9));
    GetSystem<IUtilSystem>()->ShowThemeIcon(machine, false, [self = Ref(this)](const AssetRef<Sprite>& picture) {
      if (self && picture) self->icon->SetSprite(picture);
    });
  }

  void Choose(int lounge) {
    const int machine = machines_[std::size_t(page_)];
    const auto callback = Data<UILoungeSelectData>()->callback;
    CloseSelf();
    if (callback) callback(machine, LoungePass() ? lounge : 0);  // the pass may have expired while this panel was open
  }
};
template const PanelClass& PanelOf<UILoungeSelect>();
