#pragma once
// What is drawn of a machine's look. `scale`: pixels in a unit of the interface.

#include "looks/board_shape.h"
#include "looks/look.h"

// Fills the screen. The figures stand in the room above that board, around the screen's middle.
void DrawStage(Bitmap& into, float scale, const MachineLook& look, std::string_view scene, const BoardShape& board);
void DrawLoading(Bitmap& into, float scale, const MachineLook& look);  // the same place, seen from nearer

void DrawRim(Bitmap& into, float scale, const MachineLook& look, const BoardShape& board);
void DrawBed(Bitmap& into, float scale, const MachineLook& look, const BoardShape& board);
void DrawCells(Bitmap& into, float scale, const MachineLook& look, const BoardShape& board);  // a well for each

void DrawSymbol(Bitmap& into, const MachineLook& look, int number);
void DrawCoin(Bitmap& into, std::string_view jackpot);  // "MINI"

palette::House HouseOf(const MachineLook& look);  // while it is played

void DrawCard(Bitmap& into, float scale, const MachineLook& look);    // in the lobby
void DrawBanner(Bitmap& into, float scale, const MachineLook& look);  // a wide one, with room for a jackpot
void DrawName(Bitmap& into, const MachineLook& look);                 // both words, without a ground
