#pragma once
// How the rows of a list answer when their reward is taken. The list itself closes up: it places its rows by their
// size.
//
//   co_await SlideOut(row);                        // it is done with: those below it come up
//   co_await TurnOver({row}, [this] { Show(); });  // the same row goes on with something else
//   co_await SizeRow(*row, kLow)->Finished();      // it stays, in less room
//   Glide(*rows, [this] { Sort(); });              // whatever that does, each row moves to its new place

#include <functional>
#include <vector>

#include "engine/node.h"
#include "engine/tween.h"

// Leaves for `high` times its size, and comes back; 0 seconds: it is there at once. What places it isn't disturbed.
Tween* Swell(Node& node, float high, float rises, float falls);
Tween* SetMark(Node& mark);  // it falls onto what is done

Task<> SlideOut(Ref<Node> row);  // hidden at its end, and as it was before
Task<> TurnOver(std::vector<Ref<Node>> rows, std::function<void()> change);
Tween* SizeRow(Node& row, float height);
void Glide(Node& list, const std::function<void()>& change);
