#include "app/sdk/server_clock.h"

#include "sdk/modules/gfw_login.h"

std::int64_t ServerClock::GetServerTime() const { return BaseModule::Module<GFW_Login>().GetServerTime(); }
