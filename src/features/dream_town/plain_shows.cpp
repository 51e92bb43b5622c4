// What has no show of its own yet: whoever waits for it goes on at once.

#include "api/plat.h"
#include "features/dream_town/build_dream_system.h"
#include "features/dream_town/dream_panels.h"
#include "ui/panels/system_view.h"

namespace {

class PlainShow : public SystemView {
 protected:
  void GoOn(const std::function<void()>& next) {
    CloseSelf();
    if (next) next();
  }
};

}  // namespace

class UIBuildDreamOpenBox1 : public PlainShow {
  void OnOpen() override { GoOn(Data<UIBuildDreamOpenBox1Data>()->callBack); }
};
class UIBuildDreamOpenBox2 : public PlainShow {
  void OnOpen() override { GoOn(Data<UIBuildDreamOpenBox2Data>()->callBack); }
};
class UIBuildDreamOpenBox3 : public PlainShow {
  void OnOpen() override { GoOn(Data<UIBuildDreamOpenBox3Data>()->callBack); }
};
class UIBuildDreamOpenBox4 : public PlainShow {
  void OnOpen() override { GoOn(Data<UIBuildDreamOpenBox4Data>()->callBack); }
};
template const PanelClass& PanelOf<UIBuildDreamOpenBox1>();
template const PanelClass& PanelOf<UIBuildDreamOpenBox2>();
template const PanelClass& PanelOf<UIBuildDreamOpenBox3>();
template const PanelClass& PanelOf<UIBuildDreamOpenBox4>();

class UIBuildDreamIdleAward : public PlainShow {
  void OnOpen() override { GoOn({}); }
};
class UIBuildDreamCollect : public PlainShow {
  void OnOpen() override { GoOn(Data<UIBuildDreamCollectData>()->callback); }
};
template const PanelClass& PanelOf<UIBuildDreamIdleAward>();
template const PanelClass& PanelOf<UIBuildDreamCollect>();

class UIBuildDreamEndTip : public PlainShow {
  void OnOpen() override {
    GetNet<IPlatNet>()->ReqGetPlatInfo();
    GetNet<IPlatNet>()->ReqGetRankList(Define::C_Common::RankType::BuildDream, 0);
    BuildDreamSystem::Instance().ReqGetDreamTownData();
    GoOn({});
  }
};
template const PanelClass& PanelOf<UIBuildDreamEndTip>();

class UIBuildDreamExhibition : public PlainShow {
  void OnOpen() override { GoOn({}); }
};
class UIBuildDreamExhibitionDetail : public PlainShow {
  void OnOpen() override { GoOn({}); }
};
class UIBuildDreamExhibitionPreview : public PlainShow {
  void OnOpen() override { GoOn({}); }
};
template const PanelClass& PanelOf<UIBuildDreamExhibition>();
template const PanelClass& PanelOf<UIBuildDreamExhibitionDetail>();
template const PanelClass& PanelOf<UIBuildDreamExhibitionPreview>();
