#pragma once

#include <stop_token>

#include "game/platform/assets/AssetLoadThrottler.h"

namespace Corvane::World {

/// The pictures of a cell that shows one thing after another, and loads each in the background. A load whose token has
/// been stopped isn't wanted any more, and must change nothing.
class CellAssets : public SharedObject {
 public:
  /// None lets all loads run at once.
  void SetThrottler(Shared<AssetLoadThrottler> throttler) { _throttler = std::move(throttler); }

  /// For the next thing: gives up the last one.
  std::stop_token Begin();
  /// Gives back what has come, and cancels the rest.
  void GiveUp();
  /// Cancels what hasn't come yet. What is shown stays.
  void Cancel() { _wanted.request_stop(); }
  /// With the cell.
  void Dispose();

  /// Cancelled when the token is, also if the asset has come.
  template <class T>
  Task<Ref<T>> Load(AssetReference reference, std::stop_token token) {
    // Waiting takes a frame for each picture, in which the cell would be blank.
    if (IsAtHand(reference)) co_return _loader->Load<T>(reference);

    while (true) {
      try {
        const Task<Ref<T>> loading =
            _throttler ? _throttler->LoadAsync<T>(_loader, reference, token) : _loader->LoadAsync<T>(reference);
        const Ref<T> asset = co_await loading;
        ThrowIfCancelled(token);
        co_return asset;
      } catch (const OperationCancelled&) {
        // Cells share pictures, and one that gives a load up ends it for all who wait: those ask again.
        ThrowIfCancelled(token);
      }
    }
  }

 private:
  static bool IsAtHand(const AssetReference& reference);

  Shared<AssetLoader> _loader;
  Shared<AssetLoadThrottler> _throttler;
  std::stop_source _wanted;
};

}  // namespace Corvane::World
