#pragma once
// A player at the gateway with all its features.

#include "engine/folders.h"
#include "gateway/features/features.h"
#include "sdk/modules/gfw_game_private.h"
#include "tables_fixture.h"

struct FeaturesTest : TablesTest {
  FeaturesTest() { AddFeatures(host); }
  void Say(std::int32_t command, const msg::Message& message) {
    Module<GFW_GamePrivate>().SendGamePrivate(command, message);
    RunFor(0.1);
  }
  void Wish(const std::string& events) {
    ReplaceFile(folder / "events.txt", events);
    RunFor(1.5);
  }

  Gateway& gateway = **inside;
  Events& events = gateway.Add<Events>(folder / "events.txt");
  Goods& goods = gateway.Add<Goods>(gateway, *players);
  Store& store = gateway.Add<Store>(gateway, *players, goods);
  const FeatureHost host{gateway, *players, events, *tables, goods, store, 1};
};
