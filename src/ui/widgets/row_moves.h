#pragma once
// Animations for the rows of a list, after their reward was collected. The list's layout places rows by their size, so
// gaps close by themselves.
//
//   co_await SlideOut(row);                        // removes the row; the rows below it move up
//   co_await TurnOver({row}, [this] { Show(); });  // turns the row over, with new content
//   co_await SizeRow(*row, kLow)->Finished();      // gives the row another height
//   Glide(*rows, [this] { Sort(); });              // moves each row to its new place, after any change

#include <functional>
#include <vector>

#include "engine/node.h"
#include "engine/tween.h"

// Enlarges a node to `high` times its size, in `rises` seconds, and back, in `falls` seconds. Layouts ignore the
// change.
Tween* Swell(Node& node, float high, float rises, float falls);
Tween* SetMark(Node& mark);  // lets a mark fall onto its place

Task<> SlideOut(Ref<Node> row);  // afterwards, the row is hidden, and has its previous size again
Task<> TurnOver(std::vector<Ref<Node>> rows, std::function<void()> change);
Tween* SizeRow(Node& row, float height);
void Glide(Node& list, const std::function<void()>& change);
