#include "features/shop/receipts.h"

#include "api/parts.h"
#include "api/plat_net.h"
#include "api/storage.h"
#include "engine/time.h"
#include "rules/receipts.h"

static constexpr auto kSeen = "SeenPurchases";
static std::vector<std::string> Seen() {
  return System<IStorageSystem>()->GetDataByIdOr<std::vector<std::string>>(kSeen);
}

void Receipts::BeginLine() {
  told_.clear();
  said_ = 0;
}

// Each comes once on a line. A server that writes the same each time gives none.
std::string Receipts::Take(const std::string& info) {
  const bool isReceipt = info.starts_with(kReceipt) && std::ranges::count(told_, info) == 0;
  told_.push_back(isReceipt ? info : std::to_string(Time::WallMillis()) + '.' + std::to_string(told_.size()));
  const std::string receipt = told_.back();
  TellSeen();
  return receipt;
}

bool Receipts::HasSeen(const std::string& receipt) { return std::ranges::count(Seen(), receipt) > 0; }

// They end in a number.
bool Receipts::IsLater(const std::string& receipt, const std::string& than) {
  return std::pair(receipt.size(), receipt) > std::pair(than.size(), than);
}

void Receipts::Saw(const std::string& receipt) {
  std::vector<std::string> seen = Seen();
  seen.push_back(receipt);
  System<IStorageSystem>()->SetDataById(kSeen, seen);
  TellSeen();
}

void Receipts::TellSeen() {
  constexpr int kHimself = 1;
  for (; said_ < told_.size() && HasSeen(told_[said_]); ++said_)
    GameApp::Interface().GetNet<IPlatNet>()->RsqGetUserStatsInfo(kHimself);
}

// With it goes all that belongs to it: "receipt 5 jackpot".
void Receipts::TakeAnswer() {
  if (said_ == 0) return;
  std::vector<std::string> seen = Seen();
  std::erase_if(seen, [this](const std::string& each) { return (each + ' ').starts_with(told_.front() + ' '); });
  System<IStorageSystem>()->SetDataById(kSeen, seen);
  told_.erase(told_.begin());
  --said_;
}
