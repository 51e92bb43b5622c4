// The badge of a league division, and a label with the extra coins that players of this division get.

#include "api/base_classes.h"
#include "api/util.h"
#include "engine/element.h"
#include "engine/templates.h"
#include "engine/ui/markup.h"
#include "features/ranks/rank_model.h"
#include "features/ranks/rank_system.h"
#include "features/ranks/ui_theme_rank.h"
#include "ui/panels/layer_manager.h"
#include "ui/widgets/fit_picture.h"

class UserRank : public AbstractMonoController, public IUserRank {
  Element<Image> spRank{*this, "spRank"};
  Element<Text> lStep{*this, "lStep"};

  void InitSelf() override { ChangeUserRank(Divisions::Own(), true, true); }
  void ChangeUserRank(int dan, bool, bool) override {
    GetSystem<IUtilSystem>()->LoadRankLvSprite(std::to_string(std::max(1, dan)), spRank.Get(), KeepSize(*spRank));
    // Shows the "II" of "Silver II". The badge's colour stands for the first word.
    const std::string name = RankModel::Instance().GetLocalRanksCfg(dan).name;
    const std::size_t space = name.rfind(' ');
    lStep->SetText(space == name.npos ? "" : name.substr(space + 1));
  }
};

// A label that other pages show, with the extra coins of the player's division: "Silver II = 4% MORE COINS!"
class UIRankAdd : public AbstractMonoController {
  Element<Node> nRank{*this, "nRank"};
  Element<Text> lAdd{*this, "lAdd"};

  void OnInit() override {
    AbstractMonoController::OnInit();
    const int dan = Divisions::Own();
    const double more = GetSystem<IRankSystem>()->SectionStoreAdd();
    node->SetActive(more > 0);
    if (more <= 0) return;
    GetSystem<IUtilSystem>()->CreateUserRank(*nRank);
    lAdd->SetText(Tagged("<color=#FFFBFF>" + RankModel::Instance().GetLocalRanksCfg(dan).name +
                         " = </color><color=#FFEC00>" + Divisions::Percent(1 + more).substr(1) +
                         "</color><color=#FFFBFF> MORE COINS! </color>"));
  }
};

void AddRankParts() {
  Templates::Add<UserRank>("UserRank");
  Templates::Add<UIRankAdd>("UIRankAdd");
  Templates::Add<UIThemeRank>("UIThemeRank");
}
