#pragma once
// Tells the server which purchases the player has seen. After a reconnect, the server reports the unseen ones again.

#include <memory>
#include <string>
#include <vector>

// Receipts of all purchases that are shown in one award, for example a pack and the capsules bought for it.
using ReceiptList = std::shared_ptr<std::vector<std::string>>;

class Receipts {
 public:
  void OnConnect();
  // Returns the receipt of a purchase that the server has just reported. If the report has none, the game makes one.
  std::string ReceiptOf(const std::string& info);
  static bool HasSeen(const std::string& receipt);
  static bool IsLater(const std::string& receipt, const std::string& than);
  void MarkSeen(const std::string& receipt);
  void OnConfirmed();

 private:
  void ConfirmSeen();

  // Receipts of purchases reported on this connection. A receipt is removed when the server has replied to its
  // confirmation.
  std::vector<std::string> reported_;
  std::size_t confirmed_ = 0;  // number of receipts, from the start of `reported_`, that were confirmed to the server
};
