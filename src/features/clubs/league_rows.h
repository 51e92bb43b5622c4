#pragma once
// Fills rows of the league's panels. Each row is made from a template.

#include "engine/node.h"
#include "protocol/Rank.msg.h"

namespace PlatEvent {
struct GoodsCfg;
}

namespace LeagueRows {

// Adds a cell for each of the goods.
void ShowGoods(Node& place, const std::vector<msg::Sub<PlatEvent::GoodsCfg>>& goods);
// `place`: rank in the list, from 0.
void ShowClub(Node& row, const PlatEvent::LeagueRankInfo& club, int place);
void ShowMember(Node& row, const PlatEvent::UserRankPointsInfo& member, int place);
void ShowHead(Node& place, const std::string& picUrl, const std::string& picUrl2, int frame, bool isSelf = false);
std::string ShortName(const std::string& name);
std::string Ordinal(int place);         // such as "3RD"
std::string Score(std::int64_t score);  // such as "12K"

}  // namespace LeagueRows
