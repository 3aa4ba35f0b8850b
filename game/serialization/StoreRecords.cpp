/*
 * Turns a pack into the form in which the store is asked about it, and gives the store's records
 * their text, equality and hash.
 */
#include "game/serialization/StoreRecords.h"

#include "engine/core/Format.h"
#include "game/serialization/IapPack.h"

namespace Corvane::Enterprise {

StoreLoadingIapPack StoreLoadingIapPack::Of(const IapPack& pack) {
  // Subscription goes first: such a pack gets 2 even if IsConsumable is set, and others get 0 or
  // 1. The id is copied as it is, so CreateId must have run.
  const int oneTimeType = pack.IsConsumable ? Consumable : NonConsumable;
  return {pack.Id, pack.IsSubscription() ? Subscription : oneTimeType, pack.RemoveAds};
}

std::string StoreLoadingIapPack::ToString() const {
  return Format("[StoreIapPack: Id={0}, Type={1}], RemoveAds={2}", Id, Type, RemoveAds);
}

std::string StoreIapPack::ToString() const {
  return Format("[StoreIapPack: Id={0}, FormattedPrice={1}, IsSubscribed={2}, FormattedIntroductoryPrice={3}]", Id,
                FormattedPrice, IsSubscribed, FormattedIntroductoryPrice);
}

bool Purchase::operator==(const Purchase& other) const {
  // Price, receipt and payload do not count, so two reports of one transaction are equal even if
  // these differ.
  return IapPackId == other.IapPackId && TransactionId == other.TransactionId;
}

size_t Purchase::GetHashCode() const {
  const auto hashOf = [](const Text& text) { return text ? std::hash<Text>()(text) : 0; };
  // Must use the same fields as operator==, or equal purchases could hash differently. An absent
  // text counts as 0, and the factor makes the order of the two matter.
  return hashOf(IapPackId) * 397 ^ hashOf(TransactionId);
}

std::string Purchase::ToString() const {
  return Format("IapPackId: {0}, TransactionId: {1}, Price: {2}, CurrencyId: {3}, ReceiptData: {4}, Payload: {5}",
                IapPackId, TransactionId, Price, CurrencyId, ReceiptData, Payload);
}

}  // namespace Corvane::Enterprise
