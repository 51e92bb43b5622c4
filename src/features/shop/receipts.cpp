#include "features/shop/receipts.h"

#include "api/plat_net.h"
#include "api/service_locator.h"
#include "api/storage.h"
#include "engine/time.h"
#include "rules/receipts.h"

static constexpr auto kStorageKey = "SeenPurchases";
static std::vector<std::string> Seen() {
  return System<IStorageSystem>()->GetDataByIdOr<std::vector<std::string>>(kStorageKey);
}

void Receipts::OnConnect() {
  reported_.clear();
  confirmed_ = 0;
}

// Returns the receipt of a reported purchase. If the report has none, or one that was used before, makes a new receipt.
std::string Receipts::ReceiptOf(const std::string& info) {
  const bool isReceipt = info.starts_with(kReceipt) && std::ranges::count(reported_, info) == 0;
  reported_.push_back(isReceipt ? info : std::to_string(Time::WallMillis()) + '.' + std::to_string(reported_.size()));
  const std::string receipt = reported_.back();
  ConfirmSeen();
  return receipt;
}

bool Receipts::HasSeen(const std::string& receipt) { return std::ranges::count(Seen(), receipt) > 0; }

// Receipts end in a number that grows with each purchase, so a longer text is later.
bool Receipts::IsLater(const std::string& receipt, const std::string& than) {
  return std::pair(receipt.size(), receipt) > std::pair(than.size(), than);
}

void Receipts::MarkSeen(const std::string& receipt) {
  std::vector<std::string> seen = Seen();
  seen.push_back(receipt);
  System<IStorageSystem>()->SetDataById(kStorageKey, seen);
  ConfirmSeen();
}

void Receipts::ConfirmSeen() {
  constexpr int kSelf = 1;
  for (; confirmed_ < reported_.size() && HasSeen(reported_[confirmed_]); ++confirmed_)
    GameApp::Interface().GetNet<IPlatNet>()->RsqGetUserStatsInfo(kSelf);
}

// Removes a confirmed purchase from the saved list, with all entries that begin with its receipt.
void Receipts::OnConfirmed() {
  if (confirmed_ == 0) return;
  std::vector<std::string> seen = Seen();
  std::erase_if(seen, [this](const std::string& each) { return (each + ' ').starts_with(reported_.front() + ' '); });
  System<IStorageSystem>()->SetDataById(kStorageKey, seen);
  reported_.erase(reported_.begin());
  --confirmed_;
}
