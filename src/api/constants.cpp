#include "api/constants.h"

namespace Define {

const C_Common::NewThemePass* C_Common::FindNewThemePass(int themeId) {
  for (const NewThemePass& pass : NewThemePassDic)
    if (pass.themeId == themeId) return &pass;
  return nullptr;
}

namespace {
struct ErrorText {
  int code;
  std::string_view text;
};
constexpr ErrorText kServerErrors[] = {
    {0, "SUCCESS"},
    {-1, "FAILED"},
    {-2, "UNKNOWN EXCEPTION"},
    {-3, "NO PERMISSION"},
    {-4, "DATA NOT PREPARED"},
    {-5, "CFG ERROR"},
    {-6, "ILLEGAL OPTION"},
    {-7, "DATA IS NULL"},
    {1, "LEVEL NOT ENOUGH"},
    {2, "ALREADY AWARD"},
    {3, "COIN NOT ENOUGH"},
    {4, "TIME NOT ARRIVE"},
    {10, "STAMP MAGIC NOT SELECT"},
    {11, "STAMP NOT ENOUGH"},
    {12, "STAMP MAGIC NOT ENOUGH"},
    {13, "BOARD IS FULL"},
    {14, "NO TREASURE CHEST"},
    {15, "MISMATCH"},
    {16, "NO MATCH KEY"},
    {17, "NO CHALLENGE DATA"},
    {18, "MULTI ERROR"},
    {19, "TIME HAS PASSED"},
    {20, "ITEM NOT ENOUGH"},
    {21, "TARGET NOT FINISH"},
    {22, "BUBBLE LOCK"},
    {23, "COLLECT ERROR"},
    {24, "NO CLUB DATA"},
    {25, "ALREADY IN CLUB"},
    {26, "NO PLAYER"},
    {27, "CLUB ID EXIST"},
    {28, "CLUB NAME EXIST"},
    {29, "ERROR CLUB NAME"},
    {30, "ERROR SIGN"},
    {31, "NO OPER AUTH"},
    {32, "CHAT NULL"},
    {33, "CLUB NAME NUMERIC"},
    {34, "DIAMOND NOT ENOUGH"},
    {35, "CHAT NOT EXIST"},
    {36, "CLUB IS FULL"},
    {37, "HELP IS OVER"},
    {38, "NO MORE STAMP"},
    {39, "CAN NOT REWARD"},
    {40, "CLUB LIMIT LV"},
    {41, "CLUB LIMIT VIP"},
    {42, "NO HELP"},
    {43, "GOLD HAS SEND"},
    {44, "MANAGER FULL"},
    {45, "VIPLV TOO LOW"},
    {46, "EXCHANGE NUM OUT"},
    {47, "HAS HELP"},
    {48, "DATA ERROR"},
    {49, "SOCIAL WIN NOT EXIST"},
    {50, "POINT IS NOT ENOUGH"},
    {51, "ISLAND GOLD STAMP BAG ERROR"},
    {52, "AWARD IS EXIST"},
    {53, "MISSION INCOMPLETE"},
    {54, "MISSION NOT EXIST"},
    {55, "WIN BOX NOT EXIST"},
    {56, "WIN BOX CAN NOT OPEN"},
    {57, "WIN BOX FULL"},
    {58, "NOT HAVE LOUNGE"},
    {59, "GUIDE HAVE SET"},
    {60, "ACTIVE NOT OPEN"},
    {61, "NOT ENOUGH GOLD MARBLE"},
    {62, "MARBLE SPIN REWARD NOT EXIST"},
};
}  // namespace

const std::string_view* C_Error::ServerErrorText(int code) {
  for (const ErrorText& row : kServerErrors)
    if (row.code == code) return &row.text;
  return nullptr;
}

}  // namespace Define
