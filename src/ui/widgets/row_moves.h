#pragma once
// Animations for the rows of a list. The other rows move, so that no gaps stay.
//
//   co_await SlideOut(row);                        // removes the row; the rows below it move up
//   co_await TurnOver({row}, [this] { Show(); });  // turns the row over, with new content
//   co_await SizeRow(*row, kLow)->Finished();      // gives the row another height
//   Glide(*rows, [this] { Sort(); });              // moves each row to its new place, after any change

#include <functional>
#include <vector>

#include "engine/node.h"
#include "engine/tween.h"

// Enlarges a node to `high` times its size within `rises` seconds, and shrinks it again within `falls` seconds. Layouts
// don't react to this.
Tween* Swell(Node& node, float high, float rises, float falls);
// shows a mark, such as the tick on a collected reward; the mark starts large, as if it fell onto its place
Tween* SetMark(Node& mark);

Task<> SlideOut(Ref<Node> row);  // moves the row out; at the end, the row is hidden, and has its previous size again
Task<> TurnOver(std::vector<Ref<Node>> rows, std::function<void()> change);
Tween* SizeRow(Node& row, float height);
void Glide(Node& list, const std::function<void()>& change);
