#include "api/panel_ids.h"
#include "engine/templates.h"
#include "features/stamps/stamp_item.h"
#include "features/stamps/stamp_system.h"
#include "features/stamps/stamp_tool.h"
#include "ui/feature.h"

using namespace Define::C_Layer;

static constexpr PanelRow kPanels[] = {
    {LayerID::UIStamp, PanelOf<class UIStamp>},
    {LayerID::UIStampAlbum, PanelOf<class UIStampAlbum>},
    {LayerID::UIStampBagGuide, PanelOf<class UIStampBagGuide>},
    {LayerID::UIStampBook, PanelOf<class UIStampBook>},
    {LayerID::UIStampBookGuide, PanelOf<class UIStampBookGuide>},
    {LayerID::UIStampCollectAward, PanelOf<class UIStampCollectAward>},
    {LayerID::UIStampCollectDialog, PanelOf<class UIStampCollectDialog>},
    {LayerID::UIStampGuide, PanelOf<class UIStampGuide>},
    {LayerID::UIStampGuide1, PanelOf<class UIStampGuide1>},
    {LayerID::UIStampGuide2, PanelOf<class UIStampGuide2>},
    {LayerID::UIStampGuide3, PanelOf<class UIStampGuide3>},
    {LayerID::UIStampItem, PanelOf<class UIStampItem>},
    {LayerID::UIStampPrizes, PanelOf<class UIStampPrizes>},
    {LayerID::UIStampRoundFull, PanelOf<class UIStampRoundFull>},
    {LayerID::UIStampTip, PanelOf<class UIStampTip>},
};

void AddStampPictures();

namespace Stamps {

void Add(Feature& feature) {
  feature.System<IStampSystem, StampSystem>();
  feature.Model<IStampModel, StampModel>();
  feature.Panels(kPanels);
  Templates::Add<StampItem>("StampItem");
  Templates::Add<StampTips>("StampTips");
  Templates::Add<ToolStamp>("ToolStamp");
  AddStampPictures();
}

}  // namespace Stamps
