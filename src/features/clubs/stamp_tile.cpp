#include "features/clubs/stamp_tile.h"

#include "api/game_app.h"
#include "api/goods.h"
#include "protocol/PlatData/stamps.msg.h"

using PlatEvent::StampInfo;

IStampItem* ShowStamp(Node& place, const msg::Sub<StampInfo>& stamp, ResLoader& loader, float scale) {
  const Ref<Node> made = loader.Instantiate("StampItem", &place);
  auto* const item = made ? made->Get<IStampItem>() : nullptr;
  if (!item) return nullptr;
  item->SetData(stamp, false, false);
  made->scale = {scale, scale, 1};
  return item;
}

std::string StampName(const StampInfo& stamp) {
  const auto album = GameApp::Interface().GetModel<IGoodsModel>()->GetSeasonStampList(stamp.season);
  for (std::size_t place = 0; place < album.size(); ++place)
    if (album[place]->stampID == stamp.stampID)
      return GameApp::Interface().GetSystem<IStampSystem>()->GetStampNameByID(int(place), stamp.season);
  return {};
}

int CopiesOf(const StampInfo& stamp) {
  const auto owned = GameApp::Interface().GetModel<IGoodsModel>()->GetUserStampInfo(stamp.season, stamp.stampID);
  return owned ? int(*owned->totalNum) : 0;
}
