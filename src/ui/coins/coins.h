#pragma once
// Amounts of coins on screens: as texts, counting, and flying to the balance.

#include <functional>
#include <string>
#include <vector>

#include "engine/node.h"

class Text;
class Tween;
struct CollectObjParams;
struct GoldTranCfg;
enum class EGoldShowType;

namespace Coins {

// Digits of what is offered, in the shop, in gifts and in pigs: so that it can be compared.
constexpr int kOffered = 4;
// In the room of so many digits: "1,500,000", or shorter, "1.5M".
std::string Written(std::int64_t gold, int digits);
// Rows of a list all have one unit: "0.5B", "12B".
std::vector<std::string> Written(const std::vector<std::int64_t>& gold, int digits);
std::string TransGoldByType(const std::string& gold, EGoldShowType type, int overPower = 15,
                            const GoldTranCfg* extraCfg = nullptr);
std::string TransGoldValue(std::int64_t gold, int overPower);
std::string TransSymbolValue(std::int64_t gold, int overPower);
double MultiplyGold_1(double gold);       // as shown
std::int64_t DivideGold_1(double gold);   // and back
int GetNumberOfDigits(std::int64_t num);  // with the separators
int GetIndent(int num, int maxNum);
std::string GetNumberIndent(std::int64_t num, int indentLevel, int overPower, EGoldShowType type);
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
