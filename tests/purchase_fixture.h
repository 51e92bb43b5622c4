#pragma once
// Tests purchases that are interrupted. The player must be charged once, get everything that was ordered, hear of it
// once, and never buy a permanent product twice.
//
//   const ProductCase kPack{.name = "Pack", .item = 344, .way = {"BtnBuy"}, .price = "ShopItem/buy"};
//   struct PackPurchases : PurchaseFixture {};
//   INSTANTIATE_TEST_SUITE_P(, PackPurchases, testing::ValuesIn(PurchaseFixture::Cases({kPack})),
//                            PurchaseFixture::Name);
//   TEST_P(PackPurchases, AreChargedOnceAndAwardedOnce) { Pay(); }

#include "framework/ui_panel.h"
#include "game_fixture.h"

struct ProductCase {
  // `name`: in the test's name; `events`: the gateway's events that offer the product (gateway/README.md)
  std::string name, events;
  int item = 0;                                   // the product's ID
  std::function<void(GameFixture& player)> open;  // opens the offer from the lobby, as a player does
  std::string button = {};                        // instead of `open`: a button in the lobby's column
  std::vector<std::string> way = {};  // buttons to tap after that, in this order; a button that isn't there is skipped
  std::string price;                  // the button that buys the product, and shows its price
  bool isOnce = false;                // true: a permanent product, which can be bought only once
  bool isAwarded = true;              // false: the product's own page shows what was bought, not the award panel
  int level = 20;
  bool isAskedFor = false;  // true: the game sends the gateway a request before the phone's payment opens
};

class PurchaseFixture;
struct Interruption {
  std::string name, phone;                                 // `phone`: how the phone replies (next_payments.txt)
  std::function<void(PurchaseFixture& player)> meanwhile;  // what the player does after pressing the price
  // `trouble`: the fault of the connection (NetworkFault), -1: none; `frame`: the number of the gateway's message at
  // which it happens
  int trouble = -1, frame = 0;
  double quiet = 10;  // number of seconds without a new panel after which none is expected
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
  void ComeAgain();               // logs out, and in again
  void SeeAll(double quiet = 3);  // closes all panels that open

 protected:
  // Presses a button on a page that has opened. Returns false if there is nothing to press, so that the page is closed.
  virtual bool PressOn(const std::string& /*page*/) { return false; }
  std::int64_t toldCoins_ = 0;

 private:
  static std::vector<UIPanel*> Pages();  // open pages, the uppermost last
  void Hear(const UIPanel& award);
  const ProductCase& Offer() const { return GetParam().sold; }

  int toldPurchases_ = 0;
  std::vector<Ref<UIPanel>> heard_;
};
