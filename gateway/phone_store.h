#pragma once
// The stand-in for the phone's own store: it takes the money, has the gateway deliver the goods, and answers the game.
// A file can say how the next purchases end, one line for each:
//
//   cancelled     # the player cancels
//   nothing       # the phone never answers
//   paid 20       # after 20 seconds

#include "engine/object.h"
#include "gateway/play/wishes.h"
#include "gateway/store.h"

struct NativeCall;

class PhoneStore {
 public:
  PhoneStore(Store& store, const std::string& wishes);
  ~PhoneStore();

 private:
  void Take(const NativeCall& order);

  Store& store_;
  Wishes wishes_;
  Object time_;
  bool isPaying_ = false;  // true while the store's dialog is open; a second purchase is then refused
};
