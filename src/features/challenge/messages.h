#pragma once
// Functions that send requests to the server, and the table of functions that handle the replies.

#include <span>

#include "protocol/message.h"

struct PlatHandler;

namespace PlatEvent {
struct Merge_Wheel;
}

// --- Challenge games: merge board and pipe game ---
void ReqChallengePass();      // the reply sends ChallengePassEvent
void ReqChallengeProgress();  // the reply sends ChallengeSpinChallengeEvent
void ReqGetChallengeGameInfo();
void ReqChallengeGetPropByGem(int gemsNum);
void ReqChallengeUseProp(int itemID);
void ReqChooseChallengeMult(int mult);
void ReqNextMult();
void ReqChallengeTreasureAward(int type, int diamond, int boxType, int keyType, int isExt);
void ReqMergeMove(int type, int click = -1, int to = -1);
void ReqMergeMoveNew(int type, const msg::Message& tool);
void ReqMergeMoveTool1(msg::Sub<PlatEvent::Merge_Wheel> wheels);
void ReqMergeMoveTool2(std::vector<std::int64_t> disappearTS, std::vector<int> bubblePos);
void ReqMergeMoveTool3(std::int64_t disappearTS);
// Collects, sells or buys something on the merge board. `type` says what, and which arguments are sent:
//  1: fills an order (`targetID`, `pos`)
//  2: collects an item of coins or diamonds (`sellPos`)
//  3: buys the item that a bubble offers for a short time (`extPos`)
//  4: collects a level's prize (`lvReward`)
//  5: sells an item (`changePos`)
//  6: takes a sold item back (`undoPos`)
//  7: collects the final prize
void ReqMergeCollect(int type, int targetID, std::vector<int> pos, int sellPos, int extPos, int lvReward, int changePos,
                     int undoPos);
void ReqPipeStartTurn();
void ReqPipeCollectReward(int colType, int colLv);
void ReqPipeChangeColor(int originColor, int setColor);
void ReqSetPipeGameMult(int mult);
void ReqOpenPipeBox(int type, int diamond, int boxType, int keyType, int isExt, int boxMult);

std::span<const PlatHandler> ChallengeAnswers();
