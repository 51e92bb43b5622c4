#pragma once
// Requests to the server about the store, and the handlers of its replies.

#include <span>

struct PlatHandler;

void ReqCollectStoreFreeCoin();
void ReqRefreshExchangeData();
void ReqExchange(int id, int num);
void ReqOpenStoreChest();
void ReqChangeCouponTakeEffect(int subPropID);
void ReqGachaCancel();
void ReqChangeSaveCouponTakeEffect(int subPropID);

std::span<const PlatHandler> ShopAnswers();
