#pragma once

#include <deque>

#include "game/platform/assets/AssetLoader.h"

namespace Corvane::World {

/// Lets only so many loads run at once, so that a list which is scrolled fast doesn't start dozens. The others wait in
/// their order.
class AssetLoadThrottler : public SharedObject {
 public:
  explicit AssetLoadThrottler(int maxConcurrentLoads);

  /// The token cancels a load that has not begun; one that has runs to its end.
  template <class T>
  Task<Ref<T>> LoadAsync(Shared<AssetLoader> loader, IAssetReference assetReference, std::stop_token token = {}) {
    const Task<> waiting = TakeSlot(token);
    co_await waiting;

    Task<Ref<T>> loading;
    try {
      ThrowIfCancelled(token);
      loading = loader->LoadAsync<T>(assetReference);
    } catch (...) {
      ReleaseSlot();
      throw;
    }
    loading.WhenDone([self = Shared<AssetLoadThrottler>(this)] { self->ReleaseSlot(); });
    co_return co_await loading;
  }

  /// Loads that wait are cancelled, those that run end as they would, and later ones fail with ObjectDisposedError.
  void Dispose();

 private:
  Task<> TakeSlot(std::stop_token token);
  void ReleaseSlot();

  int _freeSlots;
  std::deque<TaskSource<>> _waiting;  // also cancelled ones, until their turn
  bool _isHandingOver = false;
  bool _isDisposed = false;
};

}  // namespace Corvane::World
