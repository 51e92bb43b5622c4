#pragma once

#include "slot/machine/boards.h"
#include "themes/theme10001/define.h"

namespace Theme10001 {

constexpr BoardSetup kBoards[kBoardCount] = {
    {},
    {.strips = WheelIDType::FREE, .lines = WheelIDType::SUPER_FREE35},
    {.strips = WheelIDType::SUPER_FREE35, .lines = WheelIDType::SUPER_FREE35},
    {.rows = 4, .closedRows = 1, .strips = WheelIDType::SUPER_FREE35, .lines = WheelIDType::SUPER_FREE35},
    {.rows = 4, .strips = WheelIDType::SUPER_FREE45, .lines = WheelIDType::SUPER_FREE45},
    {.rows = 6, .closedRows = 3, .strips = WheelIDType::SUPER_FREE35, .lines = WheelIDType::SUPER_FREE35},
    {.rows = 6, .closedRows = 2, .strips = WheelIDType::SUPER_FREE45, .lines = WheelIDType::SUPER_FREE45},
    {.rows = 6, .closedRows = 1, .strips = WheelIDType::SUPER_FREE55, .lines = WheelIDType::SUPER_FREE55},
    {.rows = 6, .strips = WheelIDType::SUPER_FREE65, .lines = WheelIDType::SUPER_FREE65}};
constexpr const BoardSetup& BoardOf(SpinBoardType type) { return kBoards[std::size_t(type)]; }

}  // namespace Theme10001
