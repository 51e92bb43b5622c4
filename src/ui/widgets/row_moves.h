#pragma once
// Animations for the rows of a list, after their reward was collected. The list places its rows by their size, and so
// closes gaps by itself.
//
//   co_await SlideOut(row);                        // removes the row, and those below it move up
//   co_await TurnOver({row}, [this] { Show(); });  // turns the row over, with new content
//   co_await SizeRow(*row, kLow)->Finished();      // gives the row another height
//   Glide(*rows, [this] { Sort(); });              // moves each row to its new place, after any change

#include <functional>
#include <vector>

#include "engine/node.h"
#include "engine/tween.h"

// Enlarges a node to `high` times its size, and back. `rises`: seconds, 0: at once. Layouts don't notice it.
Tween* Swell(Node& node, float high, float rises, float falls);
Tween* SetMark(Node& mark);  // a mark falls onto its place

Task<> SlideOut(Ref<Node> row);  // afterwards, the row is hidden, and has its old size
Task<> TurnOver(std::vector<Ref<Node>> rows, std::function<void()> change);
Tween* SizeRow(Node& row, float height);
void Glide(Node& list, const std::function<void()>& change);
