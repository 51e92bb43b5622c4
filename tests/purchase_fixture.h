#pragma once
// Tests purchases that are interrupted. The player must pay only once, get everything that was ordered, and see it only
// once. A product that the player keeps forever must not be sold twice.
//
//   const ProductCase kPack{.name = "Pack", .item = 344, .way = {"BtnBuy"}, .price = "ShopItem/buy"};
//   struct PackPurchases : PurchaseFixture {};
//   INSTANTIATE_TEST_SUITE_P(, PackPurchases, testing::ValuesIn(PurchaseFixture::Cases({kPack})),
//                            PurchaseFixture::Name);
//   TEST_P(PackPurchases, AreChargedOnceAndAwardedOnce) { Pay(); }

#include "framework/ui_panel.h"
#include "game_fixture.h"

struct ProductCase {
  // `name` is a part of the test's name. `events` make the gateway offer the product (gateway/README.md).
  std::string name, events;
  int item = 0;                                   // ID of the product
  std::function<void(GameFixture& player)> open;  // leads from the lobby to the offer, by pressing buttons
  std::string button = {};  // button in the lobby that opens the offer; used if there is no `open`
  // Further buttons to tap before `price`, in this order. Buttons that aren't visible are skipped.
  std::vector<std::string> way = {};
  std::string price;      // the button that shows the product's price, and buys it
  bool isOnce = false;    // true if the player keeps the product forever, and so can buy it only once
  bool isAwarded = true;  // false if the product's own page shows what was bought, instead of the award panel
  int level = 20;
  bool isAskedFor = false;  // true if the game sends a request to the gateway before the phone's payment dialog opens
};

class PurchaseFixture;
struct Interruption {
  std::string name, phone;  // `phone`: how the phone replies when the game asks for the payment
  std::function<void(PurchaseFixture& player)> meanwhile;  // what the player does after pressing the price
  // `trouble`: how the connection breaks (a NetworkFault), or -1 if it doesn't break
  // `frame`: the gateway's message at which the connection breaks; 1 is the first message after the payment
  int trouble = -1, frame = 0;
  double quiet = 10;  // the purchase is over once no new panel has opened for this number of seconds
};

struct PayingCase {
  ProductCase sold;
  Interruption between;
};
void PrintTo(const PayingCase& each, std::ostream* out);

class PurchaseFixture : public GameFixture, public testing::WithParamInterface<PayingCase> {
 public:
  // Combines each product with each interruption. `can` returns false for combinations that are impossible.
  static std::vector<PayingCase> Cases(const std::vector<ProductCase>& all,
                                       const std::function<bool(const PayingCase&)>& can = {});
  static std::string Name(const testing::TestParamInfo<PayingCase>& info);

  void Pay();

  // --- What the player does during the payment ---
  void Open();        // opens the offer again
  void PressAgain();  // presses the price again, if the button is still there
  void CloseAll();
  void GoIntoAMachine();
  void ComeAgain();               // logs out, and logs in again
  void SeeAll(double quiet = 3);  // closes all panels that open

 protected:
  // Presses a button on a page that has opened. Returns false if the page should be closed instead.
  virtual bool PressOn(const std::string& /*page*/) { return false; }
  std::int64_t toldCoins_ = 0;

 private:
  static std::vector<UIPanel*> Pages();  // open pages, from the lowest to the highest
  void Hear(const UIPanel& award);
  const ProductCase& Offer() const { return GetParam().sold; }

  int toldPurchases_ = 0;
  std::vector<Ref<UIPanel>> heard_;
};
