#pragma once
// Tests purchases that are interrupted. The player is charged once, and only for what was wanted, gets all of it, is
// told of it once, and can't buy a permanent product twice.
//
//   const ProductCase kPack{.name = "Pack", .item = 344, .way = {"BtnBuy"}, .price = "ShopItem/buy"};
//   struct PackPurchases : PurchaseFixture {};
//   INSTANTIATE_TEST_SUITE_P(, PackPurchases, testing::ValuesIn(PurchaseFixture::Cases({kPack})),
//   PurchaseFixture::Name); TEST_P(PackPurchases, AreChargedOnceAndAwardedOnce) { Pay(); }

#include "framework/ui_panel.h"
#include "game_fixture.h"

struct ProductCase {
  std::string name, events;  // the test's name for it, and the gateway's events that offer it (gateway/README.md)
  int item = 0;              // the product's ID
  std::function<void(GameFixture& player)> open;  // opens the offer from the lobby, as a player does
  std::string button = {};                        // instead of `open`: a button in the lobby's column
  std::vector<std::string> way = {};              // taps that follow; those whose button has gone are skipped
  std::string price;                              // the button that buys it
  bool isOnce = false;                            // true: it can be bought only once
  bool isAwarded = true;                          // false: its own page shows what was bought
  int level = 20;
  bool isAskedFor = false;  // the gateway gets a request before the phone's payment opens
};

class PurchaseFixture;
struct Interruption {
  std::string name, phone;                                 // `phone`: how the phone replies (next_payments.txt)
  std::function<void(PurchaseFixture& player)> meanwhile;  // what the player does after the press on the price
  int trouble = -1, frame = 0;  // what happens to the connection (-1: nothing), and at which message of the gateway
  double quiet = 10;            // seconds without a new panel, after which none is expected
};

struct PayingCase {
  ProductCase sold;
  Interruption between;
};
void PrintTo(const PayingCase& each, std::ostream* out);

class PurchaseFixture : public GameFixture, public testing::WithParamInterface<PayingCase> {
 public:
  // Combines each product with each interruption. `can`: false for pairs that are impossible.
  static std::vector<PayingCase> Cases(const std::vector<ProductCase>& all,
                                       const std::function<bool(const PayingCase&)>& can = {});
  static std::string Name(const testing::TestParamInfo<PayingCase>& info);

  void Pay();

  // --- What the player does meanwhile ---
  void Open();        // opens the offer again
  void PressAgain();  // presses the price again, if that is possible
  void CloseAll();
  void GoIntoAMachine();
  void ComeAgain();               // logs out and in
  void SeeAll(double quiet = 3);  // closes all panels that come

 protected:
  // True: it has pressed something, and the page isn't to be closed.
  virtual bool PressOn(const std::string& /*page*/) { return false; }
  std::int64_t toldCoins_ = 0;

 private:
  static std::vector<UIPanel*> Pages();  // open pages, the uppermost last
  void Hear(const UIPanel& award);
  const ProductCase& Offer() const { return GetParam().sold; }

  int toldPurchases_ = 0;
  std::vector<Ref<UIPanel>> heard_;
};
