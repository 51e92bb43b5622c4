#pragma once
// The benefits of a VIP tier, in the order in which pages show them.

#include <array>

#include "base/texts.h"
#include "protocol/PlatData/vip.msg.h"

struct VipBenefit {
  const char* tip;
  msg::Field<float> PlatEvent::VipCfg::* mult;  // null: a benefit without a multiplier
};
constexpr std::array<VipBenefit, 7> kVipBenefits = {{
    {"More coins for\nthe same price.", &PlatEvent::VipCfg::coinMult},
    {"Earn extra coins\nwith store bonuses.", &PlatEvent::VipCfg::storeCoinMult},
    {"Level up faster\nwith spins", &PlatEvent::VipCfg::expMult},
    {"More coins in\nbonus games.", &PlatEvent::VipCfg::bonusGameMult},
    {"Earn more coins\nin challenges.", &PlatEvent::VipCfg::coinMult},
    {"More club points\nfrom spins.", &PlatEvent::VipCfg::clubPtMult},
    {"Request 1 Royal\nstamp in the\nclub every week.", nullptr},
}};
