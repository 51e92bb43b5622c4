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
    {-2, "UNKNOWN ERROR"},
    {-3, "NO PERMISSION"},
    {-4, "THE DATA IS NOT READY"},
    {-5, "WRONG SETTINGS"},
    {-6, "THIS IS NOT POSSIBLE"},
    {-7, "THERE IS NO DATA"},
    {1, "YOUR LEVEL IS TOO LOW"},
    {2, "ALREADY COLLECTED"},
    {3, "NOT ENOUGH COINS"},
    {4, "IT IS NOT TIME YET"},
    {10, "NO MAGIC STAMP IS SELECTED"},
    {11, "NOT ENOUGH STAMPS"},
    {12, "NOT ENOUGH MAGIC STAMPS"},
    {13, "THE BOARD IS FULL"},
    {14, "NO TREASURE CHEST"},
    {15, "THESE DO NOT MATCH"},
    {16, "NO MATCHING KEY"},
    {17, "NO CHALLENGE DATA"},
    {18, "WRONG MULTIPLIER"},
    {19, "THE TIME IS UP"},
    {20, "NOT ENOUGH ITEMS"},
    {21, "IT IS NOT FINISHED YET"},
    {22, "THE BUBBLE IS LOCKED"},
    {23, "IT CANNOT BE COLLECTED"},
    {24, "THERE IS NO SUCH CLUB"},
    {25, "ALREADY IN A CLUB"},
    {26, "THERE IS NO SUCH PLAYER"},
    {27, "THIS CLUB ID IS TAKEN"},
    {28, "THIS CLUB NAME IS TAKEN"},
    {29, "THIS CLUB NAME IS NOT ALLOWED"},
    {30, "THIS TEXT IS NOT ALLOWED"},
    {31, "YOU ARE NOT ALLOWED TO DO THIS"},
    {32, "THE MESSAGE IS EMPTY"},
    {33, "A CLUB NAME NEEDS LETTERS"},
    {34, "NOT ENOUGH DIAMONDS"},
    {35, "THE MESSAGE IS GONE"},
    {36, "THE CLUB IS FULL"},
    {37, "THIS REQUEST IS OVER"},
    {38, "NO MORE STAMPS"},
    {39, "THERE IS NO REWARD YET"},
    {40, "YOUR LEVEL IS TOO LOW FOR THIS CLUB"},
    {41, "YOUR VIP TIER IS TOO LOW FOR THIS CLUB"},
    {42, "THERE IS NO SUCH REQUEST"},
    {43, "THE COINS HAVE BEEN SENT"},
    {44, "THE CLUB HAS ENOUGH ADMINS"},
    {45, "YOUR VIP TIER IS TOO LOW"},
    {46, "TOO MANY EXCHANGES"},
    {47, "YOU HAVE ALREADY HELPED"},
    {48, "DATA ERROR"},
    {49, "THIS WIN IS GONE"},
    {50, "NOT ENOUGH POINTS"},
    {51, "THE GOLD CASE CANNOT BE OPENED"},
    {52, "ALREADY REWARDED"},
    {53, "THE MISSION IS NOT FINISHED"},
    {54, "THERE IS NO SUCH MISSION"},
    {55, "THERE IS NO SUCH GEM"},
    {56, "THE GEM CANNOT BE OPENED"},
    {57, "NO ROOM FOR ANOTHER GEM"},
    {58, "YOU HAVE NO LOUNGE CARD"},
    {59, "YOU HAVE SEEN THIS GUIDE"},
    {60, "THE EVENT IS NOT OPEN"},
    {61, "NOT ENOUGH GOLD MARBLES"},
    {62, "THIS SPIN HAS NO REWARD"},
};
}  // namespace

const std::string_view* C_Error::ServerErrorText(int code) {
  for (const ErrorText& row : kServerErrors)
    if (row.code == code) return &row.text;
  return nullptr;
}

}  // namespace Define
