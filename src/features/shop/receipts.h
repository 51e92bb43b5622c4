#pragma once
// Which purchases he has seen, for the server: it tells each on each new line until it hears that. As it strikes out
// the one that it has told first on this line, it hears of them in that order, and until it has answered, the device
// knows.

#include <memory>
#include <string>
#include <vector>

// Of what one award tells: a purchase, and the capsules that he has bought for it.
using ReceiptList = std::shared_ptr<std::vector<std::string>>;

class Receipts {
 public:
  void BeginLine();
  std::string Take(const std::string& info);  // of a purchase that is told now; it has one of ours if it came without
  static bool HasSeen(const std::string& receipt);
  static bool IsLater(const std::string& receipt, const std::string& than);
  void Saw(const std::string& receipt);
  void TakeAnswer();

 private:
  void TellSeen();

  std::vector<std::string> told_;  // on this line, until the server has answered that he has seen them
  std::size_t said_ = 0;           // so many of them it has been told of
};
