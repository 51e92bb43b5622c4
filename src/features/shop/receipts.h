#pragma once
// Confirms to the server which purchases the player has seen. The server reports each purchase again on each new
// connection until it is confirmed, and takes confirmations in the order of its reports on this connection. Until it
// replies, the device saves which purchases have been seen.

#include <memory>
#include <string>
#include <vector>

// Receipts of the purchases in one award: a pack, and the capsules bought for it.
using ReceiptList = std::shared_ptr<std::vector<std::string>>;

class Receipts {
 public:
  void OnConnect();
  // The receipt of a purchase just reported; if the server gives none, a new one.
  std::string ReceiptOf(const std::string& info);
  static bool HasSeen(const std::string& receipt);
  static bool IsLater(const std::string& receipt, const std::string& than);
  void MarkSeen(const std::string& receipt);
  void OnConfirmed();

 private:
  void ConfirmSeen();

  // Reported on this connection; removed when the server has replied to their confirmation.
  std::vector<std::string> reported_;
  std::size_t confirmed_ = 0;  // number of receipts in `reported_` that have been confirmed
};
