#pragma once
// Base class of tests in which a player uses all features of the gateway.

#include "engine/folders.h"
#include "gateway/features/features.h"
#include "gateway/features/groups.h"
#include "sdk/modules/gfw_game_private.h"
#include "tables_fixture.h"

// The last message with this command that the gateway has sent since this object was created.
template <class T>
class LastSaid {
 public:
  explicit LastSaid(std::int32_t command) {
    GFW_GamePrivate::gamePrivateMsgEvent.Add(listener_, [this, command](std::int32_t id, std::string_view body) {
      if (id == command) last_ = msg::Parse<T>(body);
    });
  }
  const msg::Sub<T>& operator->() const { return last_; }

 private:
  Object listener_;
  msg::Sub<T> last_;
};

struct FeaturesTest : TablesTest {
  FeaturesTest() {
    Groups::areDrawn = false;
    AddFeatures(host);
  }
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
