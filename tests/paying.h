#pragma once
// He pays, and something comes between. Whatever that is: he is charged for what he wanted and nothing else, has all of
// it, is told of it once, and what is his for good isn't sold to him again.
//
//   const Sold kPack{.name = "Pack", .item = 344, .way = {"BtnBuy"}, .price = "ShopItem/buy"};
//   struct InTheStore : Paying {};
//   INSTANTIATE_TEST_SUITE_P(, InTheStore, testing::ValuesIn(Paying::Cases({kPack})), Paying::Name);
//   TEST_P(InTheStore, HeIsChargedOnceAndToldOnce) { Pay(); }

#include "framework/ui_panel.h"
#include "game_fixture.h"

struct Sold {
  std::string name, events;                 // what it is, and what offers it to him (gateway/README.md)
  int item = 0;                             // its product
  std::function<void(WholeGame& he)> open;  // from the lobby, as a player gets there
  std::string button = {};                  // or by this one of the lobby's column
  std::vector<std::string> way = {};        // and by these taps, as far as they still lead
  std::string price;                        // what he presses then
  bool isOnce = false;                      // it is his for good
  bool isAwarded = true;                    // else its page shows what it has brought
  int level = 20;
  bool isAskedFor = false;  // the gateway has its word before the phone's payment opens
};

class Paying;
struct Between {
  std::string name, phone;                    // next_payments.txt
  std::function<void(Paying& he)> meanwhile;  // since he has pressed the price
  int trouble = -1, frame = 0;                // of the line, and which word of the gateway it meets
  double quiet = 10;                          // when nothing has come for so long, nothing will
};

struct PayingCase {
  Sold sold;
  Between between;
};
void PrintTo(const PayingCase& each, std::ostream* out);

class Paying : public WholeGame, public testing::WithParamInterface<PayingCase> {
 public:
  // Each, with all that can come between.
  static std::vector<PayingCase> Cases(const std::vector<Sold>& all,
                                       const std::function<bool(const PayingCase&)>& can = {});
  static std::string Name(const testing::TestParamInfo<PayingCase>& info);

  void Pay();

  // --- What he does meanwhile ---
  void Open();        // the offer, once more
  void PressAgain();  // if he still can
  void CloseAll();
  void GoIntoAMachine();
  void ComeAgain();               // logs out and in
  void SeeAll(double quiet = 3);  // what comes, and closes it

 protected:
  virtual bool PressOn(const std::string& /*page*/) { return false; }  // true: he doesn't just close it
  std::int64_t toldCoins_ = 0;

 private:
  static std::vector<UIPanel*> Pages();  // that lie open, the uppermost last
  void Hear(const UIPanel& award);
  const Sold& Offer() const { return GetParam().sold; }

  int toldPurchases_ = 0;
  std::vector<Ref<UIPanel>> heard_;
};
