#pragma once

#include <optional>

#include "engine/core/Event.h"
#include "engine/core/Text.h"
#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

/// The phone's store. Its events carry the store's JSON unread.
class IStorePlugin {
 public:
  Event<Text> OnBuyComplete;
  Event<Text> OnBuyPending;
  Event<Text> OnBuyFail;
  Event<Text> OnStoreDataLoad;
  /// With the pack's store id alone.
  Event<Text> OnIapRefundReceived;

  virtual ~IStorePlugin() = default;

  /// The phone is asked once; after that its messages tell of changes.
  virtual bool IsPaidUser() = 0;
  virtual bool IsStoreAvailable() = 0;
  virtual void StartLoadingStoreData(const Text& jsonData) = 0;
  virtual void StartBuying(const Text& iapId, const Text& typeId, const Text& configJson) = 0;
  virtual void ConfirmPurchaseProcessed(const Text& iapId, const Text& transactionId) = 0;
  /// Has the store tell of all that is paid, also of what was confirmed long ago.
  virtual void StartRestoring() = 0;
  virtual void OpenSubscriptionCenter(const Text& iapId) = 0;
};

/// IStorePlugin on the phone.
class StorePlugin : public Component, public IStorePlugin {
 public:
  Event<bool> OnPaidUserStatusChanged;

  bool IsPaidUser() override;
  bool IsStoreAvailable() override;
  void StartLoadingStoreData(const Text& jsonData) override;
  void StartBuying(const Text& iapId, const Text& typeId, const Text& configJson) override;
  void ConfirmPurchaseProcessed(const Text& iapId, const Text& transactionId) override;
  void StartRestoring() override;
  void OpenSubscriptionCenter(const Text& iapId) override;

  bool IsSubscriptionCenterAvailable();

 private:
  static constexpr const char* Getter = "getPurchaseManagerWrapper";

  // The phone's messages.
  void _OnStoreDataLoad(const Text& json);
  void _OnBuyPending(const Text& json);
  void _OnBuyComplete(const Text& json);
  void _OnBuyFail(const Text& json);
  void _OnPaidUserStatusChanged(const Text& flag);
  void _OnIapRefundReceived(const Text& iapId);

  std::optional<bool> _isPaidUser;

  FIELDS(Component)
};

}  // namespace Corvane::Enterprise
