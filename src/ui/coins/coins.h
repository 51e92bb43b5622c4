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
double MultiplyGold_1(double gold);                              // as shown
std::int64_t DivideGold_1(double gold);                          // and back
// The unit, 1 for K, in which an amount has no more digits and separators than that. A list has one for all its rows.
int GetIndent(std::int64_t gold, int widest);
std::string GetNumberIndent(std::int64_t num, int indentLevel, int overPower = 12, EGoldShowType type = {});
std::string GetShownNumberIndent(double num, int indentLevel, EGoldShowType type, int overPower);
std::string GetNumberIndentSymbol(std::int64_t num);
void TransGoldToM(Text& text, std::int64_t gold, EGoldShowType type);
// Rolls the text from one amount to the other; one that still rolls there comes to its end first. `indentLevel` -1:
// the amount chooses its unit (K, M ...) by itself. The callback runs once, also when the text is destroyed.
Tween* ShowCoinAnimation(Text& txt, std::int64_t start, std::int64_t end, std::function<void()> callback = {},
                         EGoldShowType type = {}, int overPower = 3, int indentLevel = -1, float time = 1,
                         bool bNeedSep = true);
// Flies coins or diamonds to a balance, which rolls to its new amount. The callback runs once, whatever happens.
void ShowCoinFlyAnimation(const CollectObjParams& objParams, Node& parent, std::function<void()> callback = {},
                          bool needShowCoin = true);
void ShowDiomondAnimation(Text& txt, std::int64_t start, std::int64_t end, float time);
Ref<Node> CollectFLy(Node& start, Node& end, Node& flyEffect, std::function<void()> cancelBack, float time,
                     float destroyTime, Node* parent = nullptr, float waitTime = 0);
void NotifyCoinAnimEnd();

}  // namespace Coins
