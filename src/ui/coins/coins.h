#pragma once
// Amounts of coins on screens: as texts, counting, and flying to the balance.

#include <functional>
#include <string>

#include "engine/node.h"

class Text;
class Tween;
struct CollectObjParams;
struct GoldTranCfg;
enum class EGoldShowType;

namespace Coins {

std::string TransGoldByType(const std::string& gold, EGoldShowType type, int overPower = 15,
                            const GoldTranCfg* extraCfg = nullptr);
std::string TransGoldValue(std::int64_t gold, int overPower);    // "1,500,000"; with 3 digits "1M"
std::string TransSymbolValue(std::int64_t gold, int overPower);  // with 3 digits "1.5M"
double MultiplyGold_1(double gold);      // multiplies a real amount by the factor for shown coins
std::int64_t DivideGold_1(double gold);  // the other way round: from the shown amount to the real one
// The smallest unit in which an amount has at most `widest` digits and separators; 0: none, 1: K. The rows of a list
// share one unit.
int GetIndent(std::int64_t gold, int widest);
std::string GetNumberIndent(std::int64_t num, int indentLevel, int overPower = 12, EGoldShowType type = {});
std::string GetShownNumberIndent(double num, int indentLevel, EGoldShowType type, int overPower);
std::string GetNumberIndentSymbol(std::int64_t num);
void TransGoldToM(Text& text, std::int64_t gold, EGoldShowType type);
// Counts up a text from one amount to another. A count that is still running there ends first. `indentLevel`: the unit
// of all amounts; -1: each amount has its own. `callback` is called once, also if the text is destroyed.
Tween* ShowCoinAnimation(Text& txt, std::int64_t start, std::int64_t end, std::function<void()> callback = {},
                         EGoldShowType type = {}, int overPower = 3, int indentLevel = -1, float time = 1,
                         bool bNeedSep = true);
// Flies coins or diamonds to a balance, which counts up to its new amount. `callback` is called once in any case.
void ShowCoinFlyAnimation(const CollectObjParams& objParams, Node& parent, std::function<void()> callback = {},
                          bool needShowCoin = true);
void ShowDiomondAnimation(Text& txt, std::int64_t start, std::int64_t end, float time);
Ref<Node> CollectFLy(Node& start, Node& end, Node& flyEffect, std::function<void()> cancelBack, float time,
                     float destroyTime, Node* parent = nullptr, float waitTime = 0);
void NotifyCoinAnimEnd();

}  // namespace Coins
