#pragma once
// Amounts of coins on panels: written as texts, counting up, and flying to the balance.

#include <functional>
#include <string>

#include "engine/node.h"

class Text;
class Tween;
struct CollectObjParams;
struct GoldTranCfg;
enum class EGoldShowType;

struct NotiffyCoinAnimEndEvent {};  // sent when a counter has finished counting up a win

namespace Coins {

std::string TransGoldByType(const std::string& gold, EGoldShowType type, int overPower = 15,
                            const GoldTranCfg* extraCfg = nullptr);
// 1,500,000 is written as "1.5M" with `overPower` 3, and in full with `overPower` 12.
std::string TransGoldValue(std::int64_t gold, int overPower);
// the same, but keeps a decimal with any `overPower`
std::string TransSymbolValue(std::int64_t gold, int overPower);
// Converts the server's amount into the shown one. The server can set a factor for all shown amounts.
double MultiplyGold_1(double gold);
std::int64_t DivideGold_1(double gold);  // converts a shown amount into the server's
// Returns the smallest unit in which `gold` has at most `widest` characters. 0: none, 1: K, 2: M.
int GetIndent(std::int64_t gold, int widest);
std::string GetNumberIndent(std::int64_t num, int indentLevel, int overPower = 12, EGoldShowType type = {});
std::string GetShownNumberIndent(double num, int indentLevel, EGoldShowType type, int overPower);
std::string GetNumberIndentSymbol(std::int64_t num);
void TransGoldToM(Text& text, std::int64_t gold, EGoldShowType type);
// Counts up a label from one amount to another. `indentLevel`: the unit of all amounts; -1: each has its own.
Tween* ShowCoinAnimation(Text& txt, std::int64_t start, std::int64_t end, std::function<void()> callback = {},
                         EGoldShowType type = {}, int overPower = 3, int indentLevel = -1, float time = 1,
                         bool bNeedSep = true);
// Lets coins or diamonds fly to a balance, which then counts up to its new amount. `callback` is called once in any
// case.
void ShowCoinFlyAnimation(const CollectObjParams& objParams, Node& parent, std::function<void()> callback = {},
                          bool needShowCoin = true);
void ShowDiomondAnimation(Text& txt, std::int64_t start, std::int64_t end, float time);
Ref<Node> CollectFLy(Node& start, Node& end, Node& flyEffect, std::function<void()> cancelBack, float time,
                     float destroyTime, Node* parent = nullptr, float waitTime = 0);
void NotifyCoinAnimEnd();

}  // namespace Coins
