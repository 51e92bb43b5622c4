// After a login, the game sends its requests in a fixed order, whatever features it has.

#include "../ui/panel_fixture.h"
#include "api/lifecycle.h"
#include "api/login.h"
#include "api/plat.h"
#include "player/plat/plat_model.h"
#include "player/plat/plat_net.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatDefine.msg.h"

using namespace PlatEvent;

namespace {

// These requests must be sent in this order. Other requests may come in between.
constexpr int kOrdered[] = {GET_USER_ALL_SOCIAL_WIN, GET_MONTH_CARD_INFO, GET_RANK_LIST,          GET_DREAM_TOWN_INFO,
                            GET_RGPACK_INFO,         GET_STORE_INFO,      GET_TREASURE_USER_INFO, GET_NEW_ISLAND_PASS,
                            GET_ISLAND_PASS,         GET_MISSION_INFO,    GET_USER_DOLLAR_PUR,    CHECK_CLIENT_HALL};

struct AfterLogin : PanelFixture {
  struct Net : PlatNet {
    std::vector<int> sent;
    void Send(int cmdId, const msg::Message&) override {
      if (std::ranges::count(kOrdered, cmdId) != 0) sent.push_back(cmdId);
    }
  };
  Net& net = *new Net;
  Ref<ILoginSystem> login = GameApp::Interface().GetSystem<ILoginSystem>();

  AfterLogin() {
    GameApp::Interface().RegisterNet<IPlatNet>(&net);
    Run(0.02);  // lets the previous test's network objects end
    PlatModel::Instance().UserInfo() = UserCommonInfo{.level = 12};
  }
};

TEST_F(AfterLogin, RequestsKeepTheirOrder) {
  login->RequestOnlyLogin();
  EXPECT_EQ(net.sent,
            (std::vector<int>{GET_USER_ALL_SOCIAL_WIN, GET_MONTH_CARD_INFO, GET_RANK_LIST, GET_RANK_LIST, GET_RANK_LIST,
                              GET_DREAM_TOWN_INFO, GET_RGPACK_INFO, GET_STORE_INFO, GET_TREASURE_USER_INFO}));
  net.sent.clear();
  login->NetworkRequest();
  EXPECT_EQ(net.sent, (std::vector<int>{GET_NEW_ISLAND_PASS, GET_ISLAND_PASS, GET_MISSION_INFO, GET_USER_DOLLAR_PUR,
                                        GET_RANK_LIST, CHECK_CLIENT_HALL}));
}

TEST_F(AfterLogin, AFeatureRunsInItsPlaceAndItsErrorStopsNoOther) {
  auto& feature = dynamic_cast<Object&>(*login);
  Lifecycle::At(LifecycleEvent::Lobby, LobbyOrder::Mail, feature, [this] { net.sent.push_back(-1); });
  Lifecycle::At(LifecycleEvent::Lobby, LobbyOrder::SignIn, feature, [] { throw std::runtime_error("no record"); });
  login->NetworkRequest();
  ASSERT_EQ(net.sent.size(), 7u);
  EXPECT_EQ(net.sent[3], -1);
  EXPECT_EQ(net.sent.back(), CHECK_CLIENT_HALL);
}

}  // namespace
