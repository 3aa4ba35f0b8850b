#pragma once

#include "engine/json/JsonRecord.h"
#include "game/serialization/BackendIapPack.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

class IapPack;

/// A pack that the store is asked about.
struct StoreLoadingIapPack {
  static constexpr int Consumable = 0;
  static constexpr int NonConsumable = 1;
  static constexpr int Subscription = 2;

  Text Id;
  int Type = Consumable;
  bool RemoveAds = false;

  static StoreLoadingIapPack Of(const IapPack& pack);
  std::string ToString() const;

  template <class Json>
  void Members(Json& json) {
    json("id", Id)("t", Type)("rA", RemoveAds);
  }
};

/// A pack as the store reports it.
struct StoreIapPack {
  Text Id;
  Text FormattedPrice;
  bool IsSubscribed = false;
  float Price = 0;
  Text FormattedIntroductoryPrice;
  std::optional<float> IntroductoryPrice;

  std::string ToString() const;

  template <class Json>
  void Members(Json& json) {
    json("id", Id)("formattedPrice", FormattedPrice)("subscribed", IsSubscribed)("price", Price);
    json("formattedIntroductoryPrice", FormattedIntroductoryPrice)("introductoryPrice", IntroductoryPrice);
  }
};

/// The store's message that a purchase has completed.
struct StoreManagerBuyCompleteData {
  Text Id;
  Text TransactionId;
  double Price = 0;
  Text CurrencyId;
  Text ReceiptData;
  Text Payload;

  template <class Json>
  void Members(Json& json) {
    json("id", Id)("transactionId", TransactionId)("price", Price)("currencyId", CurrencyId);
    json("receiptData", ReceiptData)("payload", Payload);
  }
};

/// A completed purchase. Its receipt and payload are written, but never read back.
struct Purchase {
  Text IapPackId;
  Text TransactionId;
  double Price = 0;
  Text CurrencyId;
  Text ReceiptData;
  Text Payload;

  /// By pack and transaction.
  bool operator==(const Purchase& other) const;
  size_t GetHashCode() const;
  std::string ToString() const;

  template <class Json>
  void Members(Json& json) {
    json.WriteOnly("ReceiptData", ReceiptData).WriteOnly("Payload", Payload);
    json("id", IapPackId)("tId", TransactionId)("p", Price)("cId", CurrencyId);
  }
};

/// The stored state of the subscription.
struct SubscriptionPreferences {
  Text ActiveSubscriptionId;  // absent while none is active
  Text ExpiredSubscriptionId;
  DateTime LastAwardedDate;  // the minimum: never
  DateTime ExpiryDate;       // UTC; the minimum until the server tells it

  template <class Json>
  void Members(Json& json) {
    json.BinaryDates();
    json("aSID", ActiveSubscriptionId)("eSID", ExpiredSubscriptionId)("lAD", LastAwardedDate)("eD", ExpiryDate);
  }
};

/// The server's answer to a gift code.
struct Coupon {
  int ResponseCode = 0;  // 400 and 404 refuse the code
  List<Shared<BackendRewardPack>> Rewards = nullptr;
  Text Code;  // what the user entered; no part of the answer

  template <class Json>
  void Members(Json& json) {
    json("responseCode", ResponseCode)("pRs", Rewards);
  }
};

}  // namespace Corvane::Enterprise
