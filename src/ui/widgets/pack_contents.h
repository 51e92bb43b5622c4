#pragma once

#include "api/panels/sales.h"
#include "api/shop.h"
#include "protocol/PlatData/products.msg.h"
#include "ui/panels/layer_manager.h"

// Opens a page that lists what a pack contains. `isSold`: the page has a button to buy the pack.
inline void ShowPackContents(const IShopSystem::Product& pack, const std::string& name, int zfSceneID, bool isSold) {
  if (!pack) return;
  LayerManager::OpenPanel(
      Define::C_Layer::LayerID::GoodsInfoPopNormal,
      GoodsInfoPopNormalData{
          .goodsInfo = pack, .name = name, .zfSceneId = zfSceneID, .pro_Goods = pack->goods, .needShowBuyBtn = isSold});
}
