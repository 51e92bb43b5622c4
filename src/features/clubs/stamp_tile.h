#pragma once
// Shows stamps in the requests of club members.

#include "api/stamp.h"
#include "framework/res_loader.h"

IStampItem* ShowStamp(Node& place, const msg::Sub<PlatEvent::StampInfo>& stamp, ResLoader& loader, float scale = 1);
std::string StampName(const PlatEvent::StampInfo& stamp);
int CopiesOf(const PlatEvent::StampInfo& stamp);  // number of copies that the player owns
