#pragma once

#include <string>

#include "game/serialization/NativePermissionData.h"

namespace Corvane::Enterprise {

/// One thing that the user may allow, and how often the game may still ask for it.
class NativePermission {
 public:
  /// `Check` is not known yet; `Request` may be asked for; `Blocked` is denied, or out of requests.
  MEMBER_ENUM(State, Check, Request, Asking, Granted, Blocked);

  static constexpr int DefaultRequestTimes = 2;

  NativePermission(const std::string& id, int maxRequests);

  const NativePermissionData& GetData() const { return _data; }
  /// Takes a stored record over. Throws ArgumentError for that of another permission.
  void FillData(const NativePermissionData& data);

  const std::string& GetId() const { return *_data.Id; }
  State GetState() const { return static_cast<State>(_data.PermissionState); }
  void SetState(State state) { _data.PermissionState = static_cast<int>(state); }

  bool HasRequestsLeft() const { return _data.PermissionRequestsLeft > 0; }
  bool CanAskForPermission() const { return HasRequestsLeft() && GetState() != State::Granted; }
  void UseUpRequest() { _data.PermissionRequestsLeft -= HasRequestsLeft(); }

  std::string ToString() const;

 private:
  NativePermissionData _data;
};

}  // namespace Corvane::Enterprise
