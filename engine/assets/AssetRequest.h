#pragma once

#include <functional>
#include <memory>
#include <optional>

#include "engine/core/Background.h"

namespace Engine {

/// An open or a load that goes on in the background. A copy is the same request.
template <class T>
class AssetRequest {
 public:
  /// `prepare` runs on the pool. `finish` runs once, on the main thread, and is told whether it may use what was
  /// prepared: if not, that may still be under way.
  AssetRequest(std::function<void()> prepare, std::function<T(bool isPrepared)> finish)
      : _state(std::make_shared<State>(State{std::move(finish)})) {
    Background::Run(std::move(prepare), [state = _state](std::exception_ptr error) {
      if (!state->Result) state->Result = state->Finish(!error);
      state->Done.SetResult(*state->Result);
    });
  }

  /// Ends at the beginning of a frame, also when the result was taken early.
  Task<T> GetTask() const { return _state->Done.GetTask(); }

  /// Finishes the work on the spot, if need be.
  T GetResult() const {
    if (!_state->Result) _state->Result = _state->Finish(false);
    return *_state->Result;
  }

 private:
  struct State {
    std::function<T(bool)> Finish;
    std::optional<T> Result;
    TaskSource<T> Done;
  };

  std::shared_ptr<State> _state;
};

}  // namespace Engine
