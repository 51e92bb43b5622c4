#include "gateway/phone_store.h"

#include <nlohmann/json.hpp>

#include "engine/frame.h"
#include "engine/native_layer.h"
#include "gateway/play/wishes.h"

PhoneStore::PhoneStore(Store& store, const std::string& wishes) : store_(store) {
  wishes_.Watch(wishes);
  NativeLayer::SetPay([this](const NativeCall& order) { Take(order); });
}
PhoneStore::~PhoneStore() { NativeLayer::SetPay(nullptr); }

void PhoneStore::Take(const NativeCall& order) {
  constexpr double kPaying = 0.5;  // seconds that a payment takes
  if (isPaying_) return NativeLayer::Answer(order.receiver, "pay", 0, order.text);
  const auto wish = wishes_.Next();
  const std::string end = wish ? wish->what : "paid";
  if (end == "nothing") return;
  const double seconds = wish && !wish->numbers.empty() ? double(wish->Number()) : kPaying;
  isPaying_ = true;
  const auto text = nlohmann::json::parse(order.text, nullptr, false);
  const int item = text.is_object() ? text.value("goodsid", 0) : 0;
  ::After(
      time_, seconds,
      [this, order, end, goods = store_.Begin(store_.Customer(), item)] {
        const bool paid = end == "paid" && store_.Paid(goods);
        NativeLayer::Answer(order.receiver, "pay", paid ? 1 : 0, order.text);
        // The game gets the reply in the next frame. Until then, no other purchase can begin.
        ::After(time_, 0, [this] { isPaying_ = false; }, Clocked::Real);
      },
      Clocked::Real);
}
