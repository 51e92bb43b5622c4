#pragma once
// Draws the pictures of a machine. `scale`: pixels per unit of the interface.

#include "looks/board_shape.h"
#include "looks/look.h"

// Draws the background of the whole screen. Its figures are in the space above `board`.
void DrawStage(Bitmap& into, float scale, const MachineLook& look, std::string_view scene, const BoardShape& board);
// Draws the background of the loading screen. It is an enlarged part of the machine's scene.
void DrawLoading(Bitmap& into, float scale, const MachineLook& look);

void DrawRim(Bitmap& into, float scale, const MachineLook& look, const BoardShape& board);
void DrawBed(Bitmap& into, float scale, const MachineLook& look, const BoardShape& board);
// Draws the fields of a board's cells, which look sunken.
void DrawCells(Bitmap& into, float scale, const MachineLook& look, const BoardShape& board);

void DrawSymbol(Bitmap& into, const MachineLook& look, int number);
void DrawCoin(Bitmap& into, std::string_view jackpot);  // `jackpot`: text on the coin, such as "MINI"

palette::House HouseOf(const MachineLook& look);  // colours for the interface around this machine

void DrawCard(Bitmap& into, float scale, const MachineLook& look);    // draws the machine's tile in the lobby
void DrawBanner(Bitmap& into, float scale, const MachineLook& look);  // draws a wide tile with some space for a jackpot
void DrawName(Bitmap& into, const MachineLook& look);                 // draws the machine's name, without a background
